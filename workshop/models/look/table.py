"""A still life for judging light and materials: the things of the shop on the mat, laid out for the bench's camera."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

import random

from kit.curves import smooth
from kit.electrics import battery, board, capacitor, chip, coil, led, resistor
from kit.hardware import gear, screw
from kit.materials import BELL_BRASS, BRASS, BRICK, NAVY, STEEL, enamel, matt
from kit.model import Model
from kit.outlines import blob, circle, rectangle
from kit.shapes import ball, box, cylinder, dome, lathe, plate, tube
from kit.solid import group
from props.desk import desk
from props.lamp import TURN_ON_BENCH, lamp
from props.mat import THICKNESS, mat
from props.mug import mug
from props.photoframe import photoframe
from props.screwdish import FLOOR, screwdish
from props.screwdriver import screwdriver


def dish_of_screws():
    lying = screw(0.36, 0.5).at(z=0.2).turn(y=80).at(z=FLOOR + 0.14)
    return screwdish() + group(lying.turn(z=turn).at(x, y) for x, y, turn in ((-0.25, 0.25, 30), (0.33, 0.1, 110), (-0.1, -0.33, 190)))


def brush():
    half = [(0.1, 0.6), (0.4, 0.6), (0.8, 0.33), (1.4, 0.2), (2.6, 0.27), (3.5, 0.3), (3.9, 0.17)]
    outline = blob(half + [(x, -y) for x, y in reversed(half)]) - circle(0.08, (3.45, 0))
    ferrule = box(0.5, 1.36, 0.36, STEEL, bevel=0.06) + box(0.06, 1.4, 0.4, STEEL, bevel=0.02).at(0.12, 0, -0.02).mirrored()
    chance = random.Random(8)
    tufts = []
    for index in range(90):
        y, z = (index // 3 / 29 - 0.5) * 1.2, 0.09 + index % 3 * 0.09
        tip = (-1.2 + chance.uniform(-0.06, 0.06), y * 1.12 + chance.gauss(0, 0.02), z * 0.8)
        colour = chance.choice(('#E8D2A4', '#E8D2A4', '#D3AE74'))
        tufts.append(tube(smooth([(-0.2, y, z), (-0.7, y * 1.05, z), tip], 2), 0.04, matt(colour, 'bristle'), 5, sizes=(1, 1, 0.5)))
    return plate(outline, 0.3, enamel('#3C9F8F'), bevel=0.08).at(z=0.03) + ferrule + group(tufts)


def wheel():
    return gear(40, 0.07, 0.16, sweep=20) + gear(8, 0.07, 0.45, STEEL, spokes=0) + cylinder(0.08, 0.75, STEEL, 0.03)


def bell():
    base = lathe([(0, 0), (1.4, 0), (1.4, 0.16, 0.06), (1.2, 0.3, 0.08), (0.3, 0.34), (0.2, 0.9), (0, 0.9)], enamel('#EE7416'))
    button = cylinder(0.06, 0.4, STEEL).at(z=1.3) + ball(0.22, STEEL).scaled(1, 1, 0.55).at(z=1.72)
    return base + dome(1.12, 0.95, 0.07, BELL_BRASS).at(z=0.45) + cylinder(0.18, 0.1, BRASS, 0.03).at(z=1.37) + button


def circuit():
    traces = [[(-1.2, 0.7), (-0.2, 0.7), (0.1, 0.4)], [(-1.2, -0.7), (0.4, -0.7), (0.7, -0.4), (1.2, -0.4)],
              [(-1.2, 0), (-0.9, 0), (-0.6, -0.3), (0.2, -0.3)], [(0.5, 0.1), (1.2, 0.1), (1.2, 0.7)]]
    on_top = (chip(1, 0.5, 5, 'VM 7').at(-0.25, 0.15) + capacitor(0.24, 0.6, NAVY).at(0.8, 0.55) + resistor().at(-0.4, -0.7)
              + led(0.14, BRICK).at(1.1, -0.4))
    return board(rectangle(3, 2.1, 0.15), traces) + on_top.at(z=0.12)


THINGS = {
    'mug': (mug().turn(z=17), -3.9, 6.6),
    'lamp': (lamp().turn(z=TURN_ON_BENCH), 5.2, 9.6),
    'photoframe': (photoframe().turn(z=-12), 0, 6.4),
    'bell': (bell(), -2.2, 2.4),
    'gear': (wheel(), 1.8, 1.4),
    'board': (circuit().turn(z=10), -2.4, -1.6),
    'battery': (battery(2.2, 0.45).turn(z=-20).at(z=0.45), 1.2, -1.6),
    'spool': (coil(0.6, 1.2).at(z=0.1), 3.6, -1.3),
    'brush': (brush().turn(z=14), -1.6, -4.8),
    'screwdriver': (screwdriver().scaled(4).turn(y=86, z=8).at(z=0.05), -3.6, -7.3),
    'screwdish': (dish_of_screws(), 2.6, -6.6),
}

model = Model('table')
model.add('desk', desk(), shaded=False)
model.add('mat', mat().at(0, 1, THICKNESS), shaded=False)
for name, (solid, x, y) in THINGS.items():
    model.add(name, solid.at(x, y, THICKNESS), (x, y, THICKNESS))
model.save()
