"""The microfibre cloth: a soft, rumpled square with a sewn hem, one corner turned over, and a tag."""
import math
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import evenly
from kit.materials import BRICK, fabric
from kit.outlines import borders, polygon
from kit.shapes import box, tube
from kit.skin import cushion, save_skin
from kit.tool import pieces

CLOTH = fabric('#3F9FBC', 'cloth')
HEM = fabric('#FBF0D2', 'hem')


def folds(x, y, share=0):
    rumple = 0.13 * math.sin(3.4 * x + 2.2 * y + 0.9 * math.sin(2.3 * y)) + 0.05 * math.sin(5.5 * y - 2 * x)
    return 0.24 + rumple + 0.22 * math.exp(-(x * x + y * y))


def draped(solid):
    return solid.warped(lambda x, y, z: (x, y, z + folds(x, y)))


def cloth():
    square = polygon([(1.6, -1.2, 0.25), (1.6, 0.25, 0.08), (0.65, 1.2, 0.08), (-1.6, 1.2, 0.25), (-1.6, -1.2, 0.25)])
    line = borders(square)[0][0]
    border = [(x + 0.05 * math.sin(4 * y), y + 0.06 * math.sin(3.4 * x)) for x, y in evenly([*line, line[0]], 81)[:-1]]
    corner = borders(polygon([(0.47, -0.47, 0.05), (-0.47, 0.47, 0.05), (-0.5, -0.5, 0.25)]))[0][0]
    flap = [(x + 0.17, y + 0.17) for x, y in evenly([*corner, corner[0]], 37)[:-1]]

    def hem(points, z):
        return tube([(x, y, z) for x, y in [*points, *points[:2]]], 0.06, HEM, 8)

    turned_over = cushion(flap, lambda x, y, share: 0.16 - 0.05 * share, fabric('#7FC4D4', 'back'), 4) + hem(flap, 0.1)
    return pieces(
        cloth=cushion(border, folds, CLOTH, 16),
        hem=draped(hem(border, 0)),
        flap=draped(turned_over.at(0.95, 0.55)),
        tag=draped(box(0.4, 0.34, 0.05, fabric(BRICK, 'tag'), bevel=0.015).at(-1.72, -0.55)))


if __name__ == '__main__':
    save_skin('microfiber', cloth().turn(z=180))
