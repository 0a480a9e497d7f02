"""The work mat: one unit square with its top at height 0, to be stretched to the bench's width and depth."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

import numpy as np

from kit.curves import arc
from kit.materials import Material
from kit.model import save
from kit.outlines import rectangle, stroke, union
from kit.pictures import Picture
from kit.shapes import plate

BLUE, LINE = '#2B547C', '#DCECF8'
COLUMNS, ROWS, SQUARE, MARGIN = 4, 7, 2.7, 0.62
WIDTH, DEPTH, THICKNESS = COLUMNS * SQUARE + 2 * MARGIN, ROWS * SQUARE + 2 * MARGIN, 0.118
RIGHT, TOP = COLUMNS * SQUARE / 2, ROWS * SQUARE / 2


def rulings(per_square, width):
    upright = [rectangle(width, 2 * TOP + width, at=(x, 0)) for x in np.linspace(-RIGHT, RIGHT, COLUMNS * per_square + 1)]
    return union(upright + [rectangle(2 * RIGHT + width, width, at=(0, y)) for y in np.linspace(-TOP, TOP, ROWS * per_square + 1)])


def ticks():
    marks = []
    for side in (-1, 1):
        for index, x in enumerate(np.linspace(-RIGHT, RIGHT, COLUMNS * 25 + 1)):
            length = 0.12 if index % 5 else 0.2
            marks.append(rectangle(0.016, length, at=(x, side * (TOP + length / 2))))
        for index, y in enumerate(np.linspace(-TOP, TOP, ROWS * 25 + 1)):
            length = 0.12 if index % 5 else 0.2
            marks.append(rectangle(length, 0.016, at=(side * (RIGHT + length / 2), y)))
    return union(marks)


def guides():
    y = SQUARE / 2
    lines = [arc(SQUARE, 0, 360, (0, y), 128)] + [[(-side * SQUARE, y - SQUARE), (side * SQUARE, y + SQUARE)] for side in (-1, 1)]
    return union(stroke(line, 0.018) for line in lines)


def mat():
    """At its usual size."""
    print_ = Picture('mat print', WIDTH, DEPTH, BLUE, 2048, grainy=True)
    print_.colours *= 1 + (print_.noise(3, 5, 8, 6)[..., None] - 0.5) * 0.16
    worn = np.clip(1.25 - print_.noise(6, 9, 3, 5) * 0.7, 0.5, 1)
    layers = ((rulings(5, 0.016), 0.13), (rulings(1, 0.022), 0.34), (guides(), 0.13), (ticks(), 0.26))
    print_.wash(np.max([print_.cover(shape) * strength for shape, strength in layers], axis=0) * worn, LINE)
    sheet = plate(rectangle(WIDTH, DEPTH, 0.45), THICKNESS, Material('mat', BLUE, 0.65), bevel=0.03, under=0)
    return sheet.printed(print_).at(z=-THICKNESS)


if __name__ == '__main__':
    save('mat', mat().scaled(1 / WIDTH, 1 / DEPTH, 1), shaded=False)
