"""The bench's lamp. It stands in the far right corner, turned 52 degrees clockwise, and leans over the mat from there."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

import numpy as np

from kit.curves import smooth
from kit.electrics import bulb_globe
from kit.hardware import knob, washer
from kit.materials import BRASS, CREAM, Material, enamel
from kit.model import save
from kit.shapes import ball, cylinder, hoop, lathe, rod

NAVY = Material('main', '#24498F', 0.3, coat=0.8)
LINING = Material('lining', '#FFE2B0', 0.6, glow=0.6)
BULB = Material('bulb', '#FFF0D2', 0.3, glow=1)

TURN_ON_BENCH = -51.6
# As seen on the bench, from the middle of the foot.
KNEE = (0.5, -1.5, 4.6)
NECK = (-0.75, -4.9, 5.5)
LIGHT_FALLS = (-0.5, -0.42, -1)


def foot():
    top = smooth([(1.28, 0.3), (1.05, 0.48), (0.6, 0.62), (0, 0.67)], 4)
    collar = lathe([(0, 0.6), (0.36, 0.6), (0.36, 0.72, 0.04), (0.22, 0.78), (0.2, 0.95), (0, 0.95)], BRASS)
    switch = washer(0.12, 0.22, 0.12) + cylinder(0.13, 0.26, enamel(CREAM), 0.06)
    body = lathe([(0, 0), (1.3, 0), (1.32, 0.2), *top], NAVY)
    return body + hoop(1.31, 0.14, BRASS).at(z=0.18) + collar + ball(0.26, BRASS).at(z=1) + switch.turn(x=14).at(0, -0.8, 0.5)


def arms():
    hinge = np.cross(np.subtract(KNEE, (0, 0, 1)), np.subtract(NECK, KNEE))
    joint = cylinder(0.33, 0.36, NAVY, 0.07).at(z=-0.18) + knob(0.24, 0.2, BRASS).at(z=0.18) + knob(0.24, 0.2, BRASS).at(z=0.18).turn(x=180)
    return rod((0, 0, 1), KNEE, 0.11, BRASS) + rod(KNEE, NECK, 0.11, BRASS) + joint.aim(hinge).at(*KNEE) + ball(0.25, BRASS).at(*NECK)


def head():
    """Hangs from the origin. The node "light" sits in the bulb, and its up axis points away from where the light falls."""
    outer = smooth([(1.42, -1.85), (1.27, -1.4), (0.98, -1.02), (0.62, -0.76), (0.42, -0.68)], 4)
    inner = [(radius - 0.05, z - 0.03) for radius, z in reversed(outer)]
    shade = lathe([*outer, (0.4, -0.48, 0.05), (0, -0.48), (0, -0.71), *inner], NAVY, sides=72)
    shade = shade.painted(LINING, lambda centre, normal: normal.z < 0)
    socket = lathe([(0, -0.5), (0.34, -0.5), (0.34, -0.36, 0.04), (0.25, -0.3, 0.03), (0.23, -0.1), (0, -0.1)], BRASS)
    bulb = bulb_globe(0.42, BULB).turn(x=180).at(z=0.6).named('light', moves=False).at(z=-1.32)
    return shade + hoop(1.42, 0.11, BRASS).at(z=-1.86) + socket + bulb


def lamp():
    return (foot() + arms() + head().aim(np.negative(LIGHT_FALLS)).at(*NECK)).turn(z=-TURN_ON_BENCH)


if __name__ == '__main__':
    save('lamp', lamp())
