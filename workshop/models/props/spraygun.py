"""The spray gun, aiming at the origin from the left and lying on its side. The game turns it half round."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import smooth
from kit.hardware import knob, nut
from kit.materials import BRASS, CHROME, STEEL, TEAL, enamel, plastic, rubber
from kit.outlines import fluted, oval, polygon
from kit.shapes import box, cylinder, hoop, lathe, plate, sweep, wire
from kit.tool import pieces, save_tool

NOZZLE = (-0.8, 0, 0.9)
"""The game starts the jet here."""
BODY = enamel(TEAL, 'body')
BLACK = plastic('#3B4252', 'fittings')
BRUSHED = STEEL.but(name='brushed steel', roughness=0.42)


def flat(outline, thickness, material, bevel):
    return plate(outline, thickness, material, bevel).at(z=-thickness / 2)


def along(solid, x):
    """From along z to along the barrel, which runs from the nozzle towards x."""
    return solid.turn(y=90).at(x)


def gun():
    """Seen from its side: the cup is towards y, the grip towards -y."""
    grip = polygon([(2.3, 0), (3.3, 0), (3.35, -0.8, 0.5), (4, -2.7, 0.25), (3.05, -2.95, 0.25), (2.55, -0.9, 0.4)])
    trigger = smooth([(1.85, 0.2, 0), (1.75, -0.6, 0), (1.95, -1.3, 0), (1.8, -2, 0)], 5)

    def upward(solid):
        return solid.turn(x=-90).turn(z=-16).at(1.35, 0.35)

    def downward(solid):
        return solid.turn(x=90).turn(z=16).at(3.52, -2.75)

    return pieces(
        nose=along(lathe([(0, 0), (0.1, 0), (0.3, 0.3), (0, 0.3)], BRASS, sides=20), 0),
        cap=along(cylinder(0.42, 0.26, CHROME, 0.08), 0.24),
        horn=box(0.42, 0.16, 0.24, CHROME, bevel=0.06).at_each([(0.14, -0.33, -0.12), (0.14, 0.33, -0.12)]),
        ring=along(plate(fluted(0.53, 18, 0.04), 0.36, BLACK, bevel=0.04), 0.48),
        body=along(lathe([(0, 0), (0.42, 0), (0.48, 0.5, 0.3), (0.46, 2.5, 0.2), (0, 2.5)], BODY, sides=32), 0.82),
        hump=flat(polygon([(2, 0.2), (3.3, 0.2), (3.25, 0.95, 0.25), (2.4, 0.85, 0.4)]), 0.62, BODY, 0.16),
        hook=wire([(2.6, 0.8, 0), (2.65, 1.35, 0), (3.05, 1.55, 0), (3.35, 1.3, 0)], 0.1, BODY),
        grip=flat(grip, 0.74, BODY, 0.22),
        rib=box(0.5, 0.11, 0.8, rubber('#17584F'), bevel=0.045).turn(z=16).at_each([(3.08 + 0.1 * i, -1.25 - 0.34 * i, -0.4) for i in range(4)]),
        trigger=sweep(trigger, oval(0.17, 0.17), BLACK, sizes=(1, 1, 0.9, 0.7)),
        pivot=cylinder(0.15, 1.06, CHROME, 0.05).at(1.85, 0, -0.53),
        knob1=along(knob(0.3, 0.45, BLACK), 3.3),
        knob2=along(knob(0.22, 0.36, BLACK), 3.25).at(y=0.62),
        inletnut=downward(nut(0.6, 0.35, BRASS) + cylinder(0.16, 0.75, BRASS, 0.04)),
        stem=upward(cylinder(0.16, 0.6, CHROME)),
        nut=upward(nut(0.56, 0.22, BRASS).at(z=0.25)),
        cup=upward(lathe([(0, 0.5), (0.22, 0.5), (0.78, 1.05, 0.3), (0.82, 2.3), (0, 2.3)], BRUSHED, sides=36)),
        rim=upward(hoop(0.83, 0.13, CHROME).at(z=2.3)),
        lid=upward(lathe([(0, 2.3), (0.8, 2.3), (0.72, 2.52, 0.12), (0.16, 2.58), (0.16, 2.75, 0.06), (0, 2.75)], BRUSHED, sides=36)))


def spraygun():
    return gun().turn(x=18).turn(y=-34).turn(z=180).at(*NOZZLE)


if __name__ == '__main__':
    save_tool('spraygun', spraygun())
