"""The document pad: a plump striped bag of cleaning powder, gathered and tied at one end."""
import math
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import polar, evenly
from kit.materials import BRICK, INK, PAPER, fabric, matt
from kit.outlines import borders, rectangle, stroke
from kit.shapes import box, decal, hoop, loft, wire
from kit.skin import cushion, near, save_skin
from kit.solid import group
from kit.tool import pieces

LINEN = fabric('#F3E7CB', 'linen')


def plump(x, y, share):
    return 0.12 + 0.8 * math.sqrt(max(0, 1 - share ** 2.4))


def pad():
    line = borders(rectangle(2.9, 2.2, 0.6))[0][0]
    border = [tuple(point) for point in evenly([*line, line[0]], 65)[:-1]]
    bag = cushion(border, plump, LINEN, 12)
    stripes = group(bag.scaled(1.008, 1.008, 1.015).within(box(width, 3, 2, bevel=0).at(x, 0, 0.05)).painted(fabric('#3D6FB0', 'stripe'))
                    for x, width in ((-0.85, 0.2), (-0.58, 0.08), (0.58, 0.08), (0.85, 0.2)))
    ruff = loft([[(*polar(radius * (1 + wave * math.cos(math.radians(7 * degrees))), degrees), z) for degrees in range(0, 360, 10)]
                 for radius, wave, z in ((0.5, 0.05, -0.3), (0.24, 0.08, 0.12), (0.36, 0.16, 0.4), (0.55, 0.2, 0.7), (0.2, 0.1, 0.6))],
                LINEN, crease=80)
    cord = fabric(BRICK, 'cord')
    tie = hoop(0.27, 0.14, cord).at(z=0.12) + wire([(0, 0.3, 0.12), (0.3, 0.42, 0.3), (0.62, 0.2, 0.26)], 0.055, cord).mirrored()
    return pieces(bag=bag, stripes=stripes, ruff=near(ruff + tie, -1.1).at(z=0.4),
                  label=box(0.66, 0.8, 0.06, PAPER, corner=0.1, bevel=0.02).at(z=0.88)
                  + decal(stroke([(-0.18, 0.2), (0.18, 0.2)], 0.07) | stroke([(-0.18, 0), (0.18, 0)], 0.07)
                          | stroke([(-0.18, -0.2), (0.05, -0.2)], 0.07), matt(INK, 'ink')).at(z=0.945))


if __name__ == '__main__':
    save_skin('docpad', pad().turn(z=180))
