"""The steam cleaner: a round yellow boiler with a gauge and a loop to hold, and a wand that ends in a brass cone."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import smooth
from kit.hardware import knob
from kit.materials import BRASS, BRICK, CHROME, CREAM, DARK, MUSTARD, PAPER, TEAL, enamel, matt, plastic
from kit.outlines import circle, fluted, oval, sector, stroke
from kit.shapes import ball, cylinder, decal, hoop, lathe, plate, sweep
from kit.skin import SLATE, along, before_setup, hanging, orifice, save_skin
from kit.tool import pieces

BOILER = enamel(MUSTARD, 'boiler')
IVORY = enamel(CREAM, 'ivory')
WAND = 2.6


def gauge():
    return (lathe([(0, 0), (0.56, 0), (0.56, 0.3, 0.08), (0.44, 0.3), (0.44, 0.24), (0, 0.24)], CHROME, sides=28)
            + decal(circle(0.44), PAPER).at(z=0.245) + decal(sector(0.26, 0.38, -20, 50), matt(BRICK, 'red')).at(z=0.25)
            + decal(sector(0.3, 0.38, 56, 200), matt(TEAL, 'green')).at(z=0.25)
            + decal(stroke([(0, 0), (0.1, 0.3)], 0.07) | circle(0.08), DARK).at(z=0.26))


def boiler():
    """Standing along z."""
    belly = smooth([(1.2, 0), (1.42, 0.6), (1.36, 1.4), (1, 2.1), (0.62, 2.4)], 4)
    return pieces(
        tank=lathe([(0, 0), *belly, (0, 2.4)], BOILER, sides=40),
        foot=lathe([(0, -0.3), (1.2, -0.3, 0.14), (1.28, 0.1, 0.05), (0, 0.1)], SLATE, sides=40),
        belt=hoop(1.42, 0.13, IVORY).at(z=0.5),
        neck=lathe([(0, 2.3), (0.7, 2.3), (0.66, 3.1, 0.25), (0, 3.1)], IVORY, sides=32),
        cap=knob(0.42, 0.42, plastic(BRICK, 'cap')).at(z=3.08))


def steamer():
    """Seen from its side."""
    loop = smooth([(3.5, 0, 0), (4.7, 0.05, 0), (5.35, -0.7, 0), (5.1, -1.7, 0), (4.3, -2, 0)], 5)
    nozzle = orifice(0.1) + along(lathe([(0, 0), (0.14, 0), (0.32, 0.55), (0, 0.55)], BRASS, sides=20).named('tip', moves=False)) + pieces(
        collar=along(plate(fluted(0.38, 12, 0.04), 0.3, plastic(BRICK, 'collar'), bevel=0.04), 0.52),
        wand=along(cylinder(0.17, WAND + 1.3, CHROME, sides=20), 0.8),
        sleeve=along(plate(fluted(0.27, 10, 0.03), 1.1, SLATE, bevel=0.05), 2.6))
    kettle = pieces(
        spout=along(lathe([(0, 0), (0.27, 0, 0.06), (0.42, 1.2), (0, 1.2)], IVORY, sides=24), 1.75),
        loop=sweep(loop, oval(0.26, 0.3), SLATE),
        button=ball(0.26, plastic(BRICK, 'button')).scaled(1.5, 1, 1).at(4.35, 0.36),
        gauge=gauge().at(3.25, -1.45, 1.25),
    ) + boiler().turn(x=-90).at(3.25, -2.7)
    return nozzle + kettle.at(-1.75).scaled(0.85).at(1.75 + WAND)


if __name__ == '__main__':
    save_skin('vs2steam', before_setup(hanging(steamer(), 12), -25, 11))
