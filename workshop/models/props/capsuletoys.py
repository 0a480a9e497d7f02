"""What the capsules of the pier's machine hold: a duck in a sailor's cap, a whale and a crab. Each stands on z = 0 and looks to the front."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import smooth
from kit.materials import CREAM, INK, NAVY, enamel, plastic
from kit.model import Model
from kit.outlines import circle
from kit.shapes import ball, lathe, sweep, wire

YELLOW, ORANGE, RED = plastic('#FFC93C', 'duck'), plastic('#F2792B', 'beak'), plastic('#EF5138', 'crab')
BLUE, PALE, DARK = plastic('#4E9FD6', 'whale'), enamel(CREAM, 'cap'), enamel(INK, 'eye')


def eyes(apart, y, z, size=0.075):
    eye = ball(size, DARK) + ball(size * 0.36, PALE).at(-size * 0.3, -size * 0.75, size * 0.45)
    return eye.at(-apart, y, z) + eye.at(apart, y, z)


def sailor_cap():
    crown = lathe([(0, 0), (0.2, 0), (0.2, 0.08), (0.3, 0.17, 0.04), (0.26, 0.23, 0.04), (0, 0.25)], PALE)
    return crown + lathe([(0.19, 0), (0.225, 0.01, 0.01), (0.225, 0.09, 0.01), (0.19, 0.1)], enamel(NAVY, 'band')) + ball(0.055, RED).at(z=0.26)


def duck():
    body = ball(1, YELLOW).scaled(0.56, 0.66, 0.44).at(0, 0.08, 0.43)
    tail = ball(1, YELLOW).scaled(0.2, 0.3, 0.13).turn(x=42).at(0, 0.66, 0.66)
    wing = ball(1, YELLOW).scaled(0.11, 0.34, 0.22).turn(x=16)
    beak = ball(1, ORANGE).scaled(0.17, 0.2, 0.05)
    head = ball(0.38, YELLOW) + beak.at(0, -0.4, -0.03) + beak.scaled(0.85).turn(x=14).at(0, -0.36, -0.1) + eyes(0.17, -0.32, 0.1)
    return (body + tail + wing.turn(z=-8).at(-0.53, 0.12, 0.5) + wing.turn(z=8).at(0.53, 0.12, 0.5) + head.at(0, -0.3, 1.02)
            + sailor_cap().turn(x=-6, y=12).at(0.06, -0.26, 1.33))


def whale():
    body = ball(1, BLUE).scaled(0.62, 0.74, 0.52).at(0, -0.08, 0.52)
    body = body.painted(PALE, lambda centre, normal: normal.z < -0.25)
    stalk = sweep(smooth([(0, 0.4, 0.5), (0, 0.78, 0.66), (0, 0.92, 1)], 4), circle(0.2), BLUE, sizes=(1.5, 0.9, 0.5))
    fluke = ball(1, BLUE).scaled(0.3, 0.15, 0.07)
    flukes = fluke.turn(y=-24, z=16).at(0.24, 0.96, 1.1) + fluke.turn(y=24, z=-16).at(-0.24, 0.96, 1.1)
    fin = ball(1, BLUE).scaled(0.26, 0.15, 0.06)
    fins = fin.turn(y=28, z=-20).at(0.66, -0.12, 0.34) + fin.turn(y=-28, z=20).at(-0.66, -0.12, 0.34)
    jet = [wire([(0, 0, 0), (side * 0.04, 0, 0.2), (side * 0.2, 0, 0.32), (side * 0.32, 0, 0.16)], 0.05, PALE) for side in (-1, 1)]
    return body + stalk + flukes + fins + (jet[0] + jet[1]).at(0, -0.2, 1) + eyes(0.36, -0.6, 0.66)


def crab():
    body = ball(1, RED).scaled(0.62, 0.44, 0.36).at(0, 0, 0.46)
    pincer = ball(1, RED).scaled(0.13, 0.1, 0.24)
    claw = pincer.turn(y=-24).at(-0.1, 0, 0.1) + pincer.scaled(0.8).turn(y=30).at(0.12, 0, 0.06)
    arm = wire([(0.46, -0.14, 0.5), (0.74, -0.26, 0.56), (0.78, -0.3, 0.84)], 0.08, RED) + claw.at(0.8, -0.3, 1)
    legs = [wire([(0.4, y, 0.36), (0.7, y * 1.6, 0.4), (0.84, y * 2, 0.04)], 0.06, RED) for y in (-0.12, 0.08, 0.26)]
    side = arm + legs[0] + legs[1] + legs[2] + wire([(0.17, -0.2, 0.7), (0.18, -0.22, 0.84), (0.19, -0.24, 0.98)], 0.05, RED)
    return body + side.mirrored() + eyes(0.19, -0.25, 1.03, 0.11)


if __name__ == '__main__':
    toys = Model('capsuletoys')
    for name, toy in (('duck', duck()), ('whale', whale()), ('crab', crab())):
        toys.add(name, toy)
    toys.save()
