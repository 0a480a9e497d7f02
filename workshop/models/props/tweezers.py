"""The tweezers: two steel legs with fine points, joined under a coral grip."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.hardware import rivet
from kit.materials import BRASS, STEEL, plastic, rubber
from kit.outlines import polygon, rectangle, stroke
from kit.shapes import box
from kit.skin import flat, hanging, save_skin
from kit.tool import pieces


def leg():
    outline = polygon([(0.04, 0), (0.1, 0), (0.42, -1, 0.5), (0.6, -2, 0.8), (0.24, -4.3), (0, -4.3), (0.3, -2.05, 0.8), (0.22, -1.1, 0.5)])
    pad = flat(stroke([(0.44, -1.7), (0.42, -2.35), (0.34, -2.9)], 0.4), 0.46, plastic('#E8694A', 'pads'), 0.13)
    ribs = box(0.26, 0.06, 0.5, rubber('#A23A22', 'ribs'), bevel=0.025).at_each([(0.44 - 0.015 * i * i, -1.8 - 0.3 * i, -0.25) for i in range(4)])
    return flat(outline, 0.3, STEEL, 0.02) + pad + ribs


def tweezers():
    return pieces(legs=leg().mirrored(),
                  heel=flat(rectangle(0.62, 0.9, 0.28, (0, -4.2)), 0.42, plastic('#E8694A', 'heel'), 0.12),
                  pin=rivet(0.12, BRASS).at(0, -4.25, 0.2))


if __name__ == '__main__':
    save_skin('tweezers', hanging(tweezers(), 18, 42))
