"""A wooden frame on a strut: a grandmother and her grandchild."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc
from kit.materials import PAPER, Material
from kit.model import save
from kit.outlines import circle, oval, rectangle, stroke, union
from kit.pictures import Picture, wood
from kit.shapes import box, plate

WIDTH, HEIGHT, LEAN = 1.9, 2.3, 52
SKIN = '#E9BD94'


def smile(picture, x, y, size):
    for side in (-1, 1):
        picture.fill(oval(0.03, 0.036, (x + side * size * 0.36, y), 16), '#3C2216')
        picture.fill(oval(0.056, 0.036, (x + side * size * 0.6, y - size * 0.3), 16), '#DC8A70', 0.8)
    picture.fill(stroke(arc(size * 0.28, 205, 335, (x, y - size * 0.22), 8), 0.024), '#8F3F2C')


def photo():
    picture = Picture('photo', 1.5, 1.9, '#8DB8B0', 384)
    picture.fill(circle(0.22, (0.42, 0.58), 32), '#F6DC9C')
    picture.fill(oval(1, 0.75, (-0.45, -1.1)), '#6B9670').fill(oval(1, 0.75, (0.55, -1.25)), '#587F60')
    picture.fill(oval(0.5, 0.7, (-0.2, -0.85)), '#8A4A66').fill(oval(0.34, 0.37, (-0.2, 0.15)), SKIN)
    hair = [oval(0.37, 0.24, (-0.2, 0.43)), circle(0.14, (-0.2, 0.7)), oval(0.08, 0.17, (-0.53, 0.26)), oval(0.08, 0.17, (0.13, 0.26))]
    picture.fill(union(hair), '#F2EDE2')
    picture.fill(oval(0.35, 0.56, (0.33, -1.08)), '#DD7630').fill(oval(0.27, 0.28, (0.33, -0.33)), SKIN)
    picture.fill(union([oval(0.29, 0.17, (0.33, -0.11)), circle(0.1, (0.05, -0.2)), circle(0.1, (0.61, -0.2))]), '#5B3520')
    smile(picture, -0.2, 0.1, 0.33)
    smile(picture, 0.33, -0.36, 0.27)
    return picture


def photoframe():
    timber = Material('wood', '#A8713D', 0.45, coat=0.3)
    frame = plate(rectangle(WIDTH, HEIGHT, 0.12) - rectangle(WIDTH - 0.46, HEIGHT - 0.46, 0.04), 0.2, timber, bevel=0.06)
    frame = frame.printed(wood('wood grain', 4, 4, '#8E5A2C', '#C48C50', 256), lambda centre, normal: normal.z > 0.1)
    print_ = plate(rectangle(1.5, 1.9), 0.08, PAPER.but(roughness=0.35, coat=0.5), bevel=0).printed(photo()).at(z=0.02)
    strut = box(0.5, 0.06, 1.36, timber).turn(x=22).at(0, 1.55, 0)
    return ((frame + print_).at(y=HEIGHT / 2).turn(x=LEAN) + strut).at(y=-0.7)


if __name__ == '__main__':
    save('photoframe', photoframe())
