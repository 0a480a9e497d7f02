"""The glazed dish for loose screws. At the bench's scale of 0.9 its floor is where screws are laid down."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import smooth
from kit.materials import Material
from kit.model import save
from kit.shapes import lathe

RADIUS, FLOOR = 0.96, 0.24


def screwdish():
    glaze = Material('main', '#E9DCBF', 0.35, coat=0.7)
    inside = smooth([(RADIUS - 0.09, 0.45), (RADIUS - 0.16, 0.32), (RADIUS - 0.26, FLOOR + 0.015), (RADIUS - 0.36, FLOOR)], 3)
    dish = lathe([(0, 0), (0.66, 0), (0.7, 0.13), (RADIUS - 0.05, 0.26, 0.1), (RADIUS, 0.45), (RADIUS, 0.5, 0.04),
                  (RADIUS - 0.08, 0.5, 0.04), *inside, (0, FLOOR)], glaze, sides=64)
    return dish.painted(glaze.but(name='rim', colour='#C98F55'), lambda centre, normal: centre.z > 0.47)


if __name__ == '__main__':
    save('screwdish', screwdish())
