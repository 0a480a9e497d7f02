"""The crust scraper: a razor blade clamped in a broad steel jaw, on a stout orange grip with a slide."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import smooth
from kit.hardware import screw_head
from kit.materials import BRASS, CHROME, CREAM, DARK, ORANGE, STEEL, enamel, matt, plastic
from kit.outlines import circle, stroke
from kit.shapes import box, hull, plate
from kit.skin import SLATE, both_sides, flat, hanging, save_skin, slots
from kit.tool import pieces

BODY = enamel(ORANGE, 'body')


def scraper():
    jaw = both_sides([(1.2, -0.42, 0.06), (1.2, -0.9, 0.15), (0.5, -1.5, 0.3), (0.42, -1.9)])
    grip = both_sides(smooth([(0.5, -1.55), (0.44, -2.2), (0.58, -3.3), (0.5, -4), (0.15, -4.3)], 4)) - circle(0.16, (0, -3.85))
    edge = hull([(x, y, z) for x in (-1.12, 1.12) for y, z in ((0, 0), (0, 0.02), (-0.2, 0), (-0.2, 0.08))], 0, CHROME)
    return pieces(
        edge=edge,
        blade=box(2.24, 0.4, 0.08, STEEL.but(name='brushed steel', roughness=0.45), bevel=0.01).at(y=-0.4),
        jaw=flat(jaw, 0.34, SLATE, 0.09),
        screws=screw_head(0.3, BRASS).at_each([(-0.72, -0.72, 0.16), (0.72, -0.72, 0.16)]),
        grip=flat(grip, 0.56, BODY, 0.15),
        track=plate(stroke([(0, -2), (0, -3.2)], 0.3), 0.04, DARK, bevel=0).at(z=0.26),
        slide=box(0.42, 0.6, 0.18, plastic(CREAM, 'slide'), bevel=0.07).at(0, -2.3, 0.28)
        + slots(3, 0.3, 0.15, matt('#A88E56', 'ridges')).turn(z=-90).at(0, -2.15, 0.43))


if __name__ == '__main__':
    save_skin('crustscraper', hanging(scraper(), 18, 42), span=2.6)
