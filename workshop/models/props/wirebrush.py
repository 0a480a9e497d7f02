"""The wire brush: three rows of brass wire under a beech block, its red handle cranked up to the right."""
import random
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import smooth
from kit.materials import BRASS, BRICK, DARK, STEEL, Material, enamel
from kit.hardware import rivet
from kit.outlines import circle, polygon
from kit.shapes import box, hoop, lathe, plate
from kit.solid import group
from kit.tool import pieces, save_tool

BEECH = Material('beech wood', '#D9A866', 0.55)
WIRE = 0.72


def bristles():
    """Bundles that fan out wider than the block, so that they are seen from above."""
    dice = random.Random(8)
    bundle = lathe([(0, 0), (0.05, 0), (0.1, WIRE - 0.04), (0.05, WIRE + 0.04), (0, WIRE)], BRASS.but(roughness=0.4), sides=6, crease=20)
    return group(bundle.turn(z=dice.uniform(0, 60)).aim((0.035 * column + dice.uniform(-0.04, 0.04), 0.3 * row, -1))
                 .at(0.22 * column, 0.17 * row) for row in (-1, 0, 1) for column in range(-5, 6))


def wirebrush():
    side = smooth([(0, 0.17), (0.5, 0.21), (1.4, 0.33), (2.1, 0.3), (2.42, 0.1)])
    outline = polygon([*side, *[(x, -y) for x, y in reversed(side)]]) - circle(0.12, (2, 0))

    def crank(solid):
        return solid.turn(y=-16).at(1.75, 0, WIRE + 0.2)

    return pieces(
        block=box(2.75, 0.62, 0.36, BEECH, corner=0.28, bevel=0.1).at(z=WIRE + 0.02),
        face=box(2.55, 0.5, 0.06, DARK, corner=0.22).at(z=WIRE - 0.02),
        pins=rivet(0.07, STEEL).at(z=WIRE + 0.38).at_each([(-0.9, 0), (0, 0), (0.9, 0)]),
        neck=crank(box(0.9, 0.36, 0.3, BEECH, bevel=0.09).at(-0.25, 0, -0.02)),
        handle=crank(plate(outline, 0.4, enamel(BRICK), bevel=0.1).at(z=-0.07)),
        hole=crank(hoop(0.13, 0.07, DARK).at(2, 0, 0.31)),
    ) + pieces(bristles=bristles()).named('tuft').at(z=WIRE)


if __name__ == '__main__':
    save_tool('wirebrush', wirebrush())
