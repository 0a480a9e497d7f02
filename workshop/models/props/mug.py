"""A terracotta mug of coffee, its ear to the right."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import smooth
from kit.materials import CREAM, Material, enamel
from kit.model import save
from kit.outlines import circle, heart, oval
from kit.pictures import Picture
from kit.shapes import cylinder, lathe, sweep


def coffee():
    top = Picture('coffee', 1.8, 1.8, '#B07A48', 256)
    top.fill(circle(0.79, sides=64), '#4A2410', blur=0.035).fill(heart(0.62), '#C9965F', blur=0.04).fill(heart(0.46), '#EBD3AC', blur=0.02)
    return cylinder(0.875, 0.1, Material('coffee', '#4A2410', 0.25)).printed(top).turn(z=20).at(z=1.42)


def mug():
    glaze = Material('main', '#C8683A', 0.42, coat=0.5)
    wall = smooth([(0.86, 0.2), (0.96, 0.55), (0.99, 1.1), (1, 1.7)], 3)
    body = lathe([(0, 0), (0.72, 0), (0.74, 0.1), *wall, (1.01, 1.86, 0.07), (0.88, 1.86, 0.07), (0.87, 1.7), (0.84, 0.4, 0.2), (0, 0.3)],
                 glaze, sides=64)
    body = body.painted(enamel(CREAM, 'inner glaze'), lambda centre, normal: centre.z < 1.8 and normal.xy.dot(centre.xy) < -0.1)
    ear = smooth([(0.93, 0, 1.45), (1.3, 0, 1.56), (1.63, 0, 1.28), (1.58, 0, 0.84), (1.25, 0, 0.55), (0.9, 0, 0.5)], 5)
    return body + coffee() + sweep(ear, oval(0.15, 0.11), glaze, sizes=(1.25, 1, 1, 1, 1.2)).turn(z=-50)


if __name__ == '__main__':
    save('mug', mug())
