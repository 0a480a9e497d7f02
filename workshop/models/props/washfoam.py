"""The foam gun: a pink pistol with a wide bell, and a bottle of soap screwed under it."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import smooth
from kit.hardware import knob
from kit.materials import CHROME, CREAM, PAPER, TEAL, enamel, matt, plastic
from kit.outlines import fluted, oval, polygon, stroke
from kit.shapes import ball, cylinder, lathe, plate, sweep
from kit.skin import SLATE, along, barrel, flat, orifice, save_skin, trigger
from kit.solid import group
from kit.tool import band, pieces

BODY = enamel('#EE7FA2', 'body')
IVORY = enamel(CREAM, 'ivory')


def bottle():
    """Hanging from z = 0."""
    side = [(0, -2.05), (0.66, -2.05, 0.2), (0.66, -0.75, 0.3), (0.3, -0.4), (0, -0.4)]
    bubbles = group(ball(radius, enamel('#4FB6CE', 'bubbles')).scaled(1, 0.3, 1).at(x, y * (0.68 ** 2 - x * x) ** 0.5, z)
                    for x, z, radius in ((-0.14, -1.45, 0.17), (0.18, -1.28, 0.12), (0.17, -1.58, 0.08)) for y in (-1, 1))
    return pieces(bottle=lathe(side, enamel('#7FD4C4', 'soap'), sides=32), label=band(0.675, -1.75, -1.08, PAPER), bubbles=bubbles,
                  screwcap=plate(fluted(0.42, 14, 0.04), 0.32, SLATE, bevel=0.04).at(z=-0.45))


def gun():
    """Seen from its side, the grip towards -y."""
    grip = polygon([(3, 0), (4, 0), (4, -0.7, 0.4), (4.5, -2.15, 0.25), (3.6, -2.4, 0.25), (3.2, -0.8, 0.3)])
    lever = sweep(smooth([(2.75, -0.2, 0), (2.65, -0.85, 0), (2.9, -1.55, 0)], 5), oval(0.15, 0.2), SLATE, sizes=(1, 1.1, 0.8))
    bell = lathe([(0, 0.06), (0.5, 0.06), (0.5, 0), (0.64, 0, 0.05), (0.6, 0.25), (0.36, 0.9), (0, 0.9)], IVORY, sides=32)
    froth = group(ball(radius, matt('#FFF6EA', 'foam')).at(-0.02, y, z) for y, z, radius in ((0.3, 0.2, 0.22), (-0.28, 0.25, 0.18),
                                                                                         (0.2, -0.3, 0.19), (-0.3, -0.2, 0.23)))
    return orifice(0.2) + trigger(lever, 2.75, -0.2) + barrel(bell) + pieces(
        froth=froth,
        dial=along(plate(fluted(0.52, 16, 0.05), 0.3, plastic(TEAL, 'dial'), bevel=0.04), 0.8),
        body=along(lathe([(0, 1.05), (0.42, 1.05, 0.08), (0.56, 2.4, 0.6), (0.54, 4.15, 0.4), (0, 4.15)], BODY, sides=32)),
        grip=flat(grip, 0.8, BODY, 0.24),
        inlay=flat(stroke([(3.68, -0.95), (3.98, -1.9)], 0.36), 0.88, IVORY, 0.08),
        knob=knob(0.26, 0.36, plastic(TEAL, 'knob')).turn(x=-90).at(2, 0.48),
        pin=cylinder(0.16, 1.18, CHROME, 0.05).at(2.8, 0, -0.59),
    ) + bottle().turn(x=-90).turn(z=-8).at(1.6, -0.3)


if __name__ == '__main__':
    save_skin('washfoam', gun())
