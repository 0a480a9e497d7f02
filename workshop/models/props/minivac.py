"""The little vacuum cleaner: a flat mouth, a wand, a clear cup with its pleated filter, and a coral motor with a loop to hold."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc, smooth
from kit.materials import CHROME, CREAM, GLASS, PAPER, enamel, plastic, rubber
from kit.outlines import fluted, oval
from kit.shapes import box, cylinder, hoop, lathe, level, loft, plate, sweep
from kit.tool import pieces, save_tool

CORAL = enamel('#E8694A', 'shell')
SLATE = plastic('#3B4252', 'slate')
IVORY = enamel(CREAM, 'ivory')


def motor():
    """Along z, from the wand's lower end; the loop lies towards x."""
    loop = smooth([(0.6, 0, 4.15), (1.35, 0, 4.25), (1.7, 0, 4.9), (1.45, 0, 5.55), (0.5, 0, 5.5)], 5)
    return pieces(
        wand=cylinder(0.24, 1.1, SLATE, sides=20),
        coupler=lathe([(0, 0.95), (0.32, 0.95, 0.05), (0.4, 1.35), (0, 1.35)], IVORY, sides=28),
        cupbase=lathe([(0, 1.3), (0.42, 1.3), (0.88, 1.75, 0.15), (0.88, 1.98, 0.03), (0, 1.98)], IVORY, sides=40),
        cup=cylinder(0.85, 1.6, GLASS.but(name='clear cup', opacity=0.42), sides=40).at(z=1.96),
        filter=lathe([(0, 2.35), (0.3, 2.35, 0.12), (0.36, 2.6), (0, 2.6)], PAPER, sides=24),
        pleat=plate(fluted(0.46, 12, 0.1), 1, PAPER, bevel=0).at(z=2.55),
        ring=hoop(0.87, 0.16, CHROME).at(z=3.56),
        head=lathe([(0, 3.55), (0.9, 3.55, 0.05), *smooth([(0.93, 3.9), (0.92, 4.7), (0.78, 5.45)], 4), (0, 5.45)], CORAL, sides=40),
        cap=lathe([(0, 5.42), *arc((0.78, 0.5), 0, 90, (0, 5.42))], IVORY, sides=40),
        grip=sweep(loop, oval(0.24, 0.2), CORAL),
        button=cylinder(0.24, 0.16, CHROME, 0.07).turn(x=90).at(0, -0.86, 4.15),
        vents=box(0.7, 0.1, 0.07, SLATE, bevel=0.03).at_each([(0, -0.87 + 0.012 * i * i, 4.62 + 0.2 * i) for i in range(3)]))


def minivac():
    mouth = loft([level(2.1, 0.88, 0.26, 0.16), level(2.1, 0.88, 0.3, 0.34), level(1.8, 0.76, 0.3, 0.52), level(0.7, 0.62, 0.3, 0.85, (0, 0.1))],
                 SLATE, crease=70)
    return pieces(
        brush=box(2.2, 0.96, 0.2, rubber('#23262E'), corner=0.3, bevel=0.05),
        mouth=mouth,
        neck=cylinder(0.31, 0.55, SLATE, 0.08).turn(x=-45).at(0, 0.02, 0.62),
    ) + motor().turn(x=-45).turn(z=-18).at(0.05, 0.25, 0.85)


if __name__ == '__main__':
    save_tool('minivac', minivac())
