"""The cardboard box in which a device comes and goes. Its measures stand in content/Counter/parcel.json too."""
import random
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

import numpy as np

from kit.curves import smooth
from kit.letters import text
from kit.materials import Material, matt
from kit.model import Model
from kit.outlines import edging, moved, polygon, rectangle, stroke, turned, union
from kit.pictures import Picture
from kit.shapes import box, plate, tube
from kit.solid import Solid, group

WIDTH, DEPTH, HEIGHT, WALL = 7.2, 5.2, 4.3, 0.1
CARD, PRINT = Material('card', '#D4A46C', 0.85), '#7A4820'
PEANUT, STRING = matt('#FFF6E2', 'peanut'), matt('#EBD9AE', 'string')


def cardboard(name, width, height, pixels, at=(0, 0)):
    """One face: its flutes show through, and it is handled darker towards its edges and away from the light."""
    picture = Picture(name, width, height, '#E3B57E', pixels, at, grainy=True)
    x, y = picture.places()
    picture.wash((0.5 + 0.5 * np.sin(x * 34)) * 0.13 * (0.2 + picture.noise(4, 3, 2)), '#A8743F')
    picture.wash(picture.noise(5, 4, 7) * 0.3, '#C08E58').wash(picture.noise(70, 24, 9) * 0.2, '#F6D8A6')
    across, up = (x - at[0]) / width, (y - at[1]) / height
    from_edge = np.minimum((0.5 - abs(across)) * width, (0.5 - abs(up)) * height)
    picture.wash(0.13 + 0.2 * across - 0.16 * up + 0.3 * np.exp(-from_edge / 0.35) * (0.5 + picture.noise(9, 6, 3)), '#94602F')
    return picture.wash(np.exp(-from_edge / 0.045) * 0.8 * picture.noise(26, 16, 5), '#FBE6BE')


def front_print():
    """To the left of the label's lines, the game puts a picture of what is inside."""
    picture = cardboard('front print', WIDTH, HEIGHT, 768)
    glass = stroke([(-0.17, 0.24), (-0.16, 0.03), (0, -0.07), (0.16, 0.03), (0.17, 0.24), (-0.17, 0.24)], 0.05)
    glass |= stroke([(0, -0.07), (0, -0.26)], 0.05) | stroke([(-0.13, -0.26), (0.13, -0.26)], 0.05)
    arrow = polygon([(-0.11, 0.08), (0.11, 0.08), (0, 0.28)]) | rectangle(0.06, 0.28, at=(0, -0.03))
    arrows = moved(arrow, -0.14, 0) | moved(arrow, 0.14, 0) | rectangle(0.48, 0.05, at=(0, -0.26))
    frame = edging(rectangle(0.76, 0.84, 0.05), 0.05)
    picture.fill(moved(frame | glass, 1.95, -1.3) | moved(frame | arrows, 2.85, -1.3), PRINT, 0.85)

    def stuck(shape):
        return moved(turned(shape, 4), -1.65, -0.55)

    label = rectangle(2.6, 1.6, 0.1)
    picture.fill(moved(stuck(label), 0.03, -0.04), PRINT, 0.4, blur=0.03).fill(stuck(label), '#FFF6E0')
    picture.fill(stuck(label & rectangle(3, 0.46, at=(0, 0.58))), '#E8563A')
    picture.fill(stuck(text('MENDRY', 0.22, (0, 0.57), spacing=0.1)), '#FFF6E0')
    scribble = union(stroke([(x, y + 0.03 * np.sin(x * 34 + y * 9)) for x in np.linspace(-0.05, end, 40)], 0.035)
                     for y, end in ((0.02, 1.05), (-0.26, 0.95), (-0.54, 0.6)))
    return picture.fill(stuck(scribble), PRINT)


def everywhere(centre, normal):
    return True


def walls():
    plain = cardboard('wall', WIDTH, HEIGHT, 384)

    def side(width, outside):
        card = box(width, HEIGHT, WALL, CARD, bevel=0.035).printed(plain, everywhere)
        return card.printed(outside, lambda centre, normal: normal.z > 0.1).at(y=HEIGHT / 2, z=-WALL).turn(x=90)

    front, back = (side(WIDTH, outside).at(y=-DEPTH / 2) for outside in (front_print(), plain))
    end = side(DEPTH - 0.02, plain).at(y=-WIDTH / 2)
    return front + back.turn(z=180) + end.turn(z=90) + end.turn(z=-90) + box(WIDTH - WALL, DEPTH - WALL, WALL, CARD, bevel=0)


def flap_pair(name, length, reach, turn, hinge):
    """The one that opens the positive way has this hinge, and reaches from it towards +y before it is turned."""
    middle = (0, reach / 2 - WALL / 2)
    leaf = plate(rectangle(length, reach, 0.07, middle), WALL, CARD, 0.035).at(z=-WALL / 2)
    leaf = leaf.printed(cardboard(name + ' card', length, reach, 640, middle), everywhere)
    x, y, z = hinge
    return leaf.turn(z=turn).named(name + '_p1').at(x, y, z) + leaf.turn(z=turn + 180).named(name + '_n1').at(-x, -y, z)


def flaps():
    return (flap_pair('flapL', WIDTH, DEPTH / 2 - 0.015, 0, (0, WALL / 2 - DEPTH / 2, HEIGHT + WALL / 2))
            + flap_pair('flapS', DEPTH - 2.4 * WALL, DEPTH * 0.4, 90, (WIDTH / 2 - WALL * 1.5, 0, HEIGHT - WALL / 2)))


def packing():
    dice = random.Random(4)
    peanut = tube(smooth([(-0.36, -0.1, 0), (-0.14, 0.09, 0), (0.14, -0.09, 0), (0.36, 0.1, 0)], 2), 0.25, PEANUT, 7, [0.5, 1, 0.9, 1, 0.5])
    places = [((column - 4.5) * 0.66, (row - 3) * 0.66) for column in range(10) for row in range(7)]
    bed = box(WIDTH - 2 * WALL, DEPTH - 2 * WALL, 0.1, matt('#FBEBC8', 'packing'), bevel=0).at(z=HEIGHT * 0.52)
    return bed + group(peanut.turn(dice.uniform(0, 90), dice.uniform(-25, 25), dice.uniform(0, 180))
                       .at(x + dice.uniform(-0.1, 0.1), y + dice.uniform(-0.1, 0.1), HEIGHT * 0.52 + dice.uniform(0.22, 0.5))
                       for x, y in places)


def twine():
    """For a box that is not taped: down both ends, and four strips over the lid that fly off."""
    top, end = HEIGHT + WALL, WIDTH / 2 + 0.03
    ends = group(tube([(x, y, 0), (x, y, top)], 0.05, STRING, 6) for x in (-end, end) for y in (-1, 1))
    strips = group(tube([(0, 0, 0.04), (-side * end, 0, 0.04)], 0.05, STRING, 6).named(f'strip{index}').at(side * end, y, top)
                   for index, (side, y) in enumerate(((-1, -1), (-1, 1), (1, -1), (1, 1))))
    return (ends + strips).named('twine')


def blob():
    x, y = WIDTH * 0.66, DEPTH * 0.72
    quad = Solid.of([(-x, -y, 0.03), (x, -y, 0.03), (x, y, 0.03), (-x, y, 0.03)], [(0, 1, 2, 3)], matt('#FFFFFF', 'shadow'))
    return quad.printed(Picture('blob blank', 2 * x, 2 * y, '#000000', (4, 4)))


if __name__ == '__main__':
    model = Model('parcel')
    model.add(None, walls() + packing() + twine(), radius=7)
    model.add('lid', flaps(), shaded=False)
    model.add('blob', blob(), shaded=False)
    model.save()
