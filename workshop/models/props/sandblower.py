"""The bulb blower: a rubber pear with a ribbed waist, a brass valve and a slim spout."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import smooth
from kit.materials import BRASS, CHROME, CREAM, DARK, Material, plastic, rubber
from kit.outlines import fluted
from kit.shapes import cylinder, hoop, lathe, plate
from kit.skin import hanging, near, save_skin
from kit.solid import group
from kit.tool import pieces


def blower():
    """Along z, from the spout's end."""
    pear = smooth([(0.3, 1.75), (0.5, 2.1), (0.95, 2.75), (1.12, 3.5), (0.92, 4.2), (0.35, 4.6)], 4)
    return cylinder(0.06, 0.05, DARK, sides=12).at(z=-0.02).named('orifice', moves=False) + pieces(
        spout=lathe([(0, 0), (0.1, 0, 0.03), (0.2, 1.45), (0, 1.45)], plastic(CREAM, 'spout'), sides=20),
        collar=plate(fluted(0.38, 12, 0.04), 0.42, CHROME, bevel=0.05).at(z=1.4),
        bulb=lathe([(0, 1.75), *pear, (0, 4.6)], Material('rubber', '#E8694A', 0.5), sides=40),
        ribs=group(hoop(radius, 0.1, rubber('#B8432B', 'ribs')).at(z=z) for radius, z in ((1.07, 3.15), (1.115, 3.45), (1.08, 3.75))),
        valve=cylinder(0.28, 0.26, BRASS, 0.08).at(z=4.55))


if __name__ == '__main__':
    save_skin('sandblower', hanging(near(blower()), 14, 42))
