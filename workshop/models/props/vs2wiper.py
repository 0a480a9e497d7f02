"""The window wiper: a wide green head with a rubber lip and a fleece roll, and a clear tank in its handle."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.hardware import rivet
from kit.materials import CHROME, CREAM, PAPER, enamel, fabric
from kit.outlines import rectangle
from kit.shapes import box, cylinder, lathe
from kit.skin import GRIP, along, both_sides, flat, hanging, near, save_skin
from kit.tool import pieces

BODY = enamel('#67B23A', 'body')


def wiper():
    head = both_sides([(1.9, -0.2, 0.08), (1.9, -0.55, 0.15), (0.55, -1.05, 0.5), (0.36, -1.6)])
    fleece = along(lathe([(0, 0), *[(0.19 + 0.035 * (i % 2), 0.2 * i) for i in range(18)], (0, 3.4)], fabric('#FBF0D2', 'fleece'), 16, 80))
    return flat(rectangle(4.1, 0.34, 0.06, (0, -0.14)), 0.1, GRIP, 0.03).named('lip', moves=False) + pieces(
        head=flat(head, 0.42, BODY, 0.12),
        fleece=fleece.at(-1.7, -0.42, 0.28),
        pin=rivet(0.13, CHROME).at(0, -1.05, 0.2),
        collar=near(cylinder(0.44, 0.24, enamel(CREAM, 'collar'), 0.07), -1.45),
        water=near(lathe([(0, 0), (0.36, 0), (0.46, 0.55, 0.4), (0.4, 1.2), (0, 1.2)], enamel('#7CC4EC', 'water'), sides=28), -1.65),
        marks=box(0.26, 0.05, 0.04, PAPER, bevel=0.01).at_each([(0, -2 - 0.22 * i, 0.42) for i in range(3)]),
        end=near(lathe([(0, 0), (0.45, 0, 0.05), (0.42, 0.75, 0.3), (0, 0.8)], BODY, sides=28), -2.8))


if __name__ == '__main__':
    save_skin('vs2wiper', hanging(wiper(), 20), span=2.6)
