"""The metal polish: a round tin with a star on its lid, on a frilled buffing pad."""
import math
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import polar
from kit.materials import BRASS, BRICK, CREAM, MUSTARD, NAVY, enamel, fabric, matt
from kit.outlines import around, circle, polygon, ring
from kit.shapes import cylinder, decal, lathe, plate, rod
from kit.skin import cushion, save_skin
from kit.tool import pieces


def polish():
    frill = [polar(1.55 + 0.07 * math.cos(math.radians(12 * degrees)), degrees) for degrees in range(0, 360, 5)]

    def puckers(x, y, share):
        return 0.42 - 0.26 * share ** 3 + 0.07 * share ** 2 * math.cos(12 * math.atan2(y, x))

    star = polygon([polar(0.56 if i % 2 == 0 else 0.17, 45 * i) for i in range(8)])
    stitch = rod((1.24, -0.08, 0.36), (1.24, 0.08, 0.36), 0.035, fabric(BRICK, 'thread'))
    return pieces(
        pad=cushion(frill, puckers, fabric('#F7DE8B', 'flannel')),
        stitches=stitch.around(24),
        tin=cylinder(0.98, 0.45, BRASS, 0.06).at(z=0.35),
        lid=lathe([(0, 0.7), (1.03, 0.7, 0.03), (1.03, 1, 0.1), (0.9, 1), (0.88, 0.96), (0, 0.96)], BRASS),
        label=cylinder(0.86, 0.03, enamel(NAVY, 'label')).at(z=0.95) + decal(ring(0.72, 0.77), matt(CREAM, 'line')).at(z=0.985),
        star=plate(star, 0.05, enamel(CREAM, 'star'), bevel=0).at(z=0.97)
        + decal(around(circle(0.055, (0.48, 0)), 4, 45), matt(MUSTARD, 'dots')).at(z=0.985))


if __name__ == '__main__':
    save_skin('metalpolish', polish())
