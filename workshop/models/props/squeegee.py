"""The squeegee: a strip of rubber in a brass channel, on a red handle."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import smooth
from kit.hardware import screw_head
from kit.materials import BRASS, BRICK, CREAM, STEEL, enamel
from kit.outlines import rectangle
from kit.shapes import box, cylinder, hoop, lathe
from kit.skin import GRIP, both_sides, flat, hanging, near, save_skin
from kit.tool import pieces


def squeegee():
    yoke = both_sides([(0.85, -0.22, 0.06), (0.85, -0.55, 0.12), (0.26, -1.05, 0.3), (0.22, -1.5)])
    handle = smooth([(0.27, 0), (0.26, 0.4), (0.38, 1.2), (0.34, 1.8), (0.12, 2.02)], 4)
    return flat(rectangle(3.7, 0.36, 0.05, (0, -0.16)), 0.09, GRIP, 0.03).named('lip', moves=False) + pieces(
        channel=box(3.5, 0.3, 0.26, BRASS, bevel=0.09).at(0, -0.4, -0.13),
        yoke=flat(yoke, 0.36, STEEL, 0.08),
        screws=screw_head(0.26, BRASS).at_each([(-0.52, -0.45, 0.17), (0.52, -0.45, 0.17)]),
        ferrule=near(cylinder(0.3, 0.26, BRASS, 0.06), -1.25),
        handle=near(lathe([(0, 0), *handle, (0, 2.02)], enamel(BRICK, 'handle'), sides=28), -1.45),
        rings=near(hoop(0.35, 0.08, enamel(CREAM, 'rings')).at_each([(0, 0, 1.0), (0, 0, 1.62)]), -1.45))


if __name__ == '__main__':
    save_skin('squeegee', hanging(squeegee(), 20), span=2.6)
