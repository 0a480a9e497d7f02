"""The feather duster: a plume of rose, plum and cream feathers on a turned wooden stick."""
import math
import random
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import smooth
from kit.materials import BRASS, TEAL, Material, enamel, fabric
from kit.shapes import hoop, lathe, loft
from kit.skin import hanging, near, save_skin
from kit.solid import group

PLUMES = [fabric(colour, f'feather {i}') for i, colour in enumerate(['#EE7FA2', '#F7B6C2', '#B9578F', '#FBE6D0'])]
ROOT = 2.1
"""How far from the middle of the plume its feathers are bound."""


def feather(length, spread, material):
    """Hangs from the origin and curls outwards along x; its edge is notched."""
    rings = []
    for step in range(15):
        t = step / 14
        width = 0.04 + 0.42 * math.sin(math.pi * t ** 1.5) ** 0.7 * (1 if step % 2 else 0.78) if step < 14 else 0.03
        x, z = spread * (0.55 * t + 0.5 * t ** 3), -length * (t - 0.12 * t ** 3)
        rings.append([(x + 0.05, 0, z), (x - 0.08 * width, -width, z - 0.1), (x - 0.04, 0, z), (x - 0.08 * width, width, z - 0.1)])
    return loft(rings, material, crease=80)


def plume():
    dice = random.Random(4)
    tiers = ((3, 4.3, 0.3), (6, 4, 0.85), (8, 3.4, 1.3), (9, 2.6, 1.35), (8, 1.7, 1))
    return group(feather(length * dice.uniform(0.93, 1.05), spread, PLUMES[(tier + dice.choice((0, 0, 1))) % 4]).at(0.1)
                 .turn(z=360 * (i + tier / 2) / count + dice.uniform(-8, 8))
                 for tier, (count, length, spread) in enumerate(tiers) for i in range(count))


def duster():
    """Along z."""
    stick = smooth([(0.15, 0.5), (0.13, 1.1), (0.22, 1.9), (0.24, 2.4), (0.14, 2.75)], 4)
    handle = (lathe([(0, 0.5), *stick, (0, 2.75)], Material('wood', '#C98B4A', 0.45, coat=0.4), sides=20)
              + lathe([(0, -0.15), (0.36, -0.15, 0.05), (0.2, 0.55, 0.05), (0, 0.55)], BRASS, sides=24)
              + hoop(0.22, 0.09, enamel(TEAL)).at_each([(0, 0, 1.95), (0, 0, 2.15)])
              + hoop(0.2, 0.08, BRASS).turn(x=90).at(z=2.92))
    return (plume().named('fluff') + handle.named('tilt', moves=False)).at(z=ROOT)


if __name__ == '__main__':
    save_skin('washduster', hanging(near(duster()), 8, 30))
