"""The scraper: a broad amber blade with a pale ground edge, and a ribbed navy grip."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import smooth
from kit.hardware import rivet
from kit.materials import BRASS, MUSTARD, NAVY, enamel, plastic, rubber
from kit.outlines import circle, polygon, rectangle
from kit.shapes import box, hoop, hull, plate
from kit.tool import pieces, save_tool

AMBER = enamel(MUSTARD, 'blade')


def both_sides(side):
    return polygon([*side, *[(-x, y, *rest) for x, y, *rest in reversed(side)]])


def scraper():
    edge = hull([(x * width, y, z) for x in (-1, 1) for width, y, z in ((1.15, 0, 0), (1.15, 0, 0.04), (1.14, 0.42, 0), (1.14, 0.42, 0.15))],
                0.012, enamel('#FBE3A4', 'edge'), 2)
    blade = both_sides(smooth([(1.15, 0.4), (1.1, 1.1), (0.92, 1.8), (0.52, 2.4), (0.4, 2.9)]))
    grip = both_sides(smooth([(0.42, 2.9), (0.4, 3.4), (0.52, 4.5), (0.46, 5.3), (0.15, 5.65)])) - circle(0.16, (0, 5.1))
    return pieces(
        edge=edge,
        blade=plate(blade, 0.15, AMBER, bevel=0.04),
        shoulder=plate(rectangle(1.16, 0.62, 0.2, (0, 2.7)), 0.46, AMBER, bevel=0.12).at(z=-0.15),
        pin=rivet(0.11, BRASS).at(0, 2.7, 0.31),
        grip=plate(grip, 0.52, plastic(NAVY, 'grip'), bevel=0.14).at(z=-0.18),
        rib=box(0.5, 0.12, 0.08, rubber('#1B2B4A'), bevel=0.035).at(z=0.32).at_each([(0, 3.4 + 0.28 * i) for i in range(5)]),
        hang=hoop(0.18, 0.08, rubber('#1B2B4A')).at(0, 5.1, 0.32),
    ).turn(x=38)


if __name__ == '__main__':
    save_tool('scraper', scraper())
