"""The sanding block: cork, with paper wrapped up both ends and a ribbed rubber back."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.hardware import rivet
from kit.materials import STEEL, Material, rubber
from kit.shapes import box
from kit.tool import pieces, save_tool

PAPER = Material('paper', '#AD5C33', 1)


def sandblock():
    paper = box(2.62, 1.36, 0.3, PAPER, corner=0.06, bevel=0.04)
    flaps = box(0.42, 1.2, 0.66, PAPER, bevel=0.09).at_each([(-1.1, 0, 0.02), (1.1, 0, 0.02)])
    return pieces(
        paper=paper + flaps,
        block=box(2.44, 1.24, 0.56, Material('cork', '#DDB27A', 0.85), bevel=0.1).at(z=0.08),
        clips=box(0.14, 1.3, 0.1, STEEL, bevel=0.04).at_each([(-1.02, 0, 0.64), (1.02, 0, 0.64)])
        + rivet(0.05, STEEL).at_each([(x, y, 0.74) for x in (-1.02, 1.02) for y in (-0.45, 0.45)]),
        grip=box(1.66, 0.92, 0.56, rubber('#3D3D42', 'grip rubber'), corner=0.42, bevel=0.24).at(z=0.5),
        rib=box(0.09, 0.5, 0.08, rubber('#26262A', 'rib rubber'), bevel=0.035).at_each([(0.22 * i, 0, 1.03) for i in range(-2, 3)]))


if __name__ == '__main__':
    save_tool('sandblock', sandblock())
