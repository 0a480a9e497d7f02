"""Small motors and what they turn. All stand on z = 0 and turn about z."""
import math

import numpy as np

from .curves import polar
from .letters import HEAVY, text
from .materials import BRASS, DARK, INK, STEEL, matt
from .outlines import circle, rectangle, softened
from .shapes import box, cylinder, decal, lathe, loft, plate


def can_motor(radius, length, cap, words='3 V'):
    """A toy's motor: a steel can with a flat towards +y and -y, on a plastic `cap` with two tags. The shaft is half a radius long."""
    outline = softened(circle(radius) & rectangle(3 * radius, 1.6 * radius), radius * 0.12)
    can = plate(outline, length * 0.8, STEEL.but(metal=0.7, roughness=0.34), bevel=radius * 0.1, under=0).at(z=length * 0.2)
    end = plate(outline, length * 0.2, cap, bevel=radius * 0.04)
    nose = cylinder(radius * 0.32, radius * 0.16, BRASS, radius * 0.05) + cylinder(radius * 0.1, radius * 0.5, STEEL)
    tags = box(radius * 0.22, radius * 0.3, radius * 0.07, BRASS).at(radius * 0.35, radius * 0.9, length * 0.08).mirrored()
    marks = decal(text(words, radius * 0.36, (0, -length * 0.06), HEAVY), matt(INK, 'stamp'))
    marks += decal(rectangle(radius * 0.2, radius * 0.3, radius * 0.09, (radius * 0.25, length * 0.22)), DARK).mirrored()
    return can + end + tags + nose.at(z=length) + marks.turn(x=90).at(0, -0.8 * radius, length * 0.58).around(2)


def propeller(radius, height, blades, material, hub=0.32, sweep=24):
    """Round-tipped, pitched blades on a hub; `hub` is a share of the radius and `sweep` bends the blades back."""
    wall, rings = radius * 0.02, []
    for share in np.sin(np.linspace(0, math.pi / 2, 10)):
        reach = radius * (hub * 0.9 + (1 - hub * 0.9) * share)
        width = (0.8 + 0.2 * math.sin(math.pi * share)) * (1 - 0.7 * share ** 10)
        chord = [(*polar(reach, sweep * share ** 2 + along * width * 150 / blades), height * (0.47 + 0.38 * along * width))
                 for along in np.linspace(-1, 1, 5)]
        rings.append([(x, y, z - wall) for x, y, z in chord] + [(x, y, z + wall) for x, y, z in chord[::-1]])
    nave = lathe([(0, 0), (radius * hub, 0), (radius * hub, height, radius * 0.08), (0, height)], material)
    return loft(rings, material, crease=70).around(blades) + nave
