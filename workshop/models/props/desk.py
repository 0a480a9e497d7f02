"""The bench top: planks from left to right, their upper side at height 0."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.materials import DARK, Material
from kit.model import save
from kit.pictures import wood
from kit.shapes import box
from kit.solid import group

WIDTH, PLANK, SEAM, THICKNESS = 56, 3.1, 0.05, 0.6
PLANKS, FAR_EDGE = 10, 17


def desk():
    grain = wood('wood grain', 16, 8, '#5F4529', '#B8935F', 2048)
    plank = box(WIDTH, PLANK - SEAM, THICKNESS, Material('wood', '#6B4E2F', 0.6, coat=0.1), bevel=0.05).at(z=-THICKNESS)
    planks = []
    for index in range(PLANKS):
        # Each plank is cut from another place of the same grain.
        x, y = index * 5.3, index * 3.37
        cut = plank.at(x, y).printed(grain, lambda centre, normal: normal.z > 0.8).at(-x, -y)
        planks.append(cut.at(y=FAR_EDGE - (index + 0.5) * PLANK))
    under_seams = box(WIDTH - 0.2, PLANKS * PLANK - 0.2, 0.2, DARK, bevel=0).at(0, FAR_EDGE - PLANKS * PLANK / 2, -0.4)
    return group(planks) + under_seams


if __name__ == '__main__':
    save('desk', desk(), shaded=False)
