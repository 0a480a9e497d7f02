"""The mud spatula: a round-nosed steel trowel on a cranked neck and a wooden handle."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import smooth
from kit.materials import BRASS, CHROME, Material, enamel, metal
from kit.shapes import cylinder, hoop, lathe, plate, tube
from kit.skin import both_sides, hanging, near, save_skin
from kit.tool import pieces


def spatula():
    blade = both_sides(smooth([(0.12, 0), (0.6, -0.2), (0.92, -0.9), (1, -1.7), (0.75, -2.1), (0.2, -2.2)], 4))
    handle = smooth([(0.26, 0), (0.3, 0.4), (0.42, 1.2), (0.36, 1.75), (0.12, 1.98)], 4)
    return pieces(
        blade=plate(blade, 0.1, metal('#9AA6B0', 'brushed steel', 0.36), bevel=0.035),
        spine=tube(smooth([(0, -0.8, 0.08), (0, -1.8, 0.12), (0, -2.25, 0.36), (0, -2.8, 0.45)], 4), 0.12, CHROME, sizes=(0.3, 1, 1, 1)),
        ferrule=near(cylinder(0.3, 0.36, BRASS, 0.06), -2.55).at(z=0.45),
        handle=near(lathe([(0, 0), *handle, (0, 1.98)], Material('wood', '#C98B4A', 0.45, coat=0.4), sides=28), -2.85).at(z=0.45),
        rings=near(hoop(0.39, 0.11, enamel('#4E9F3D', 'rings')).at_each([(0, 0, 1.12), (0, 0, 1.4)]), -2.85).at(z=0.45))


if __name__ == '__main__':
    save_skin('mudspatula', hanging(spatula(), 14, 42), span=2.6)
