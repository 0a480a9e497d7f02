"""The dusting brush: one unit long, lying flat with the tips of its bristles at the origin and its handle towards the player."""
import random
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import smooth
from kit.materials import STEEL, Material, enamel
from kit.model import save
from kit.outlines import circle, polygon
from kit.shapes import box, level, loft, plate
from kit.solid import group

HANDLE = enamel('#3FAE96', 'main')
HAIR = [Material(f'bristles {i}', colour, 0.75) for i, colour in enumerate(['#EFCF8C', '#E2BA70', '#F5DDA6'])]
LENGTH = 7
"""Modelled large, so that its curves come out round, and shrunk at the end."""


def bristles():
    dice = random.Random(3)
    tufts = []
    for row in (-1, 0, 1):
        for column in range(-8, 9):
            x, z = 0.1 * column + 0.03 * row, 0.12 * row
            tip, splay = dice.uniform(0, 0.14), 1.22 + dice.uniform(-0.04, 0.04)
            rings = [level(0.04, 0.04, 0.019, tip, (x * splay, z * 0.7), 2), level(0.115, 0.13, 0.05, tip + 0.3, (x * 1.17, z), 2),
                     level(0.11, 0.13, 0.05, 1.55, (x, z), 2)]
            tufts.append(loft(rings, dice.choice(HAIR)).turn(x=90))
    return group(tufts)


def brush():
    side = smooth([(0.86, -2.1), (0.8, -2.55), (0.34, -3.2), (0.3, -4.2), (0.46, -5.7), (0.4, -6.6), (0.12, -6.98)])
    outline = polygon([*side, *[(-x, y) for x, y in reversed(side)]]) - circle(0.13, (0, -6.4))
    handle = plate(outline, 0.4, HANDLE, bevel=0.11).at(z=-0.2)
    ferrule = box(1.86, 0.8, 0.48, STEEL, bevel=0.1).at(0, -1.8, -0.24)
    ribs = box(1.92, 0.09, 0.54, STEEL, bevel=0.04).at(z=-0.27).at_each([(0, -1.6), (0, -2)])
    return (bristles() + ferrule + ribs + handle).scaled(1 / LENGTH)


if __name__ == '__main__':
    save('brush', brush())
