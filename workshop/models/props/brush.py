"""The dusting brush: flat, with a mint handle, leaning away from the player."""
import random
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import polar, smooth
from kit.materials import BRASS, STEEL, Material, enamel
from kit.hardware import rivet
from kit.outlines import circle, polygon
from kit.shapes import box, level, loft, plate
from kit.solid import group
from kit.tool import pieces, save_tool

HAIR = [Material(f'bristles {i}', colour, 0.75) for i, colour in enumerate(['#EFCF8C', '#E2BA70', '#F5DDA6'])]
LEAN = 44
"""Degrees above the bench."""
HAIR_LENGTH = 1.3
WIDEN = 1 / 0.75
"""The game narrows the brush again."""


def bristles():
    dice = random.Random(3)
    tufts = []
    for row in (-1, 0, 1):
        for column in range(-7, 8):
            x, z = (0.118 * column + 0.03 * row) * WIDEN, 0.12 * row
            tip, splay = dice.uniform(0, 0.14), 1.24 + dice.uniform(-0.03, 0.03)
            rings = [level(0.09, 0.05, 0.02, tip, (x * splay, z * 0.7), 1), level(0.19, 0.13, 0.05, tip + 0.28, (x * 1.18, z), 1),
                     level(0.17, 0.13, 0.05, HAIR_LENGTH + 0.2, (x, z), 1)]
            tufts.append(loft(rings, dice.choice(HAIR), crease=70).turn(x=-90))
    return group(tufts)


def brush():
    side = smooth([(0.88, 1.9), (0.8, 2.16), (0.38, 2.5), (0.3, 2.95), (0.42, 3.6), (0.37, 4.02), (0.12, 4.25)])
    outline = polygon([*side, *[(-x, y) for x, y in reversed(side)]]) - circle(0.12, (0, 3.82))
    handle = plate(outline, 0.42, enamel('#3FAE96'), bevel=0.12).at(z=-0.21).scaled(WIDEN, 1, 1)
    ribs = box(1.98, 0.09, 0.56, STEEL, bevel=0.04).at(z=-0.28).at_each([(0, 1.46), (0, 1.88)])
    rivets = rivet(0.07, BRASS).at(z=0.25).at_each([(-0.5, 1.67), (0.5, 1.67)])
    ferrule = (box(1.92, 0.74, 0.5, STEEL, bevel=0.1).at(0, 1.67, -0.25) + ribs + rivets).scaled(WIDEN, 1, 1)

    # A kit tells the pieces apart by their own bounds: hair is low and flat, the handle flat, and the ferrule tall.
    hair = pieces(hair=bristles().at(z=-0.6)).at(z=0.6)
    body = pieces(handle=handle) + pieces(ferrule=ferrule.turn(y=90)).turn(y=-90)
    root_y, root_z = polar(HAIR_LENGTH, LEAN)
    tuft = hair.turn(x=LEAN).at(0, -root_y, -root_z).named('tuft').at(0, root_y, root_z)
    return pieces(body=body.turn(x=LEAN)) + tuft


if __name__ == '__main__':
    save_tool('brush', brush())
