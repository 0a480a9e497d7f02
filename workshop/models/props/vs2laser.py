"""The rust laser: a cream ray gun with copper coils, a red lens and a finned tail."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import smooth
from kit.materials import BRICK, CHROME, COPPER, CREAM, DARK, MUSTARD, NAVY, RUBY, enamel, plastic
from kit.outlines import oval, polygon
from kit.shapes import ball, box, cylinder, hoop, lathe, sweep
from kit.skin import GRIP, SLATE, along, barrel, flat, save_skin
from kit.solid import group
from kit.tool import pieces

BODY = enamel(CREAM, 'body')
RED = enamel(BRICK, 'red')


def gun():
    """Seen from its side, the grip towards -y."""
    grip = polygon([(3, 0), (4, 0), (4, -0.8, 0.4), (4.45, -2.2, 0.25), (3.55, -2.45, 0.25), (3.2, -0.9, 0.3)])
    belly = smooth([(0.36, 1.75), (0.68, 2.4), (0.78, 3.2), (0.62, 4.1), (0.3, 4.7)], 4)
    sign = polygon([(-0.3, 0, 0.06), (0.22, -0.32, 0.06), (0.22, 0.32, 0.06)])
    flash = polygon([(-0.15, 0.02), (0.05, -0.12), (0.03, -0.02), (0.17, -0.03), (-0.02, 0.11), (0, 0.02)])
    lens = along(ball(0.3, RUBY.but(glow=0.9)).scaled(1, 1, 0.8).named('orifice', moves=False), 0.12)
    return lens + barrel(cylinder(0.2, 1.6, SLATE, sides=20).at(z=0.3)) + pieces(
        hood=along(lathe([(0, 0.16), (0.44, 0.16, 0.05), (0.44, 0.4, 0.05), (0.24, 0.6), (0, 0.6)], CHROME, sides=28)),
        coils=group(along(hoop(0.3 + 0.07 * i, 0.17, COPPER), 0.85 + 0.32 * i) for i in range(3)),
        body=along(lathe([(0, 1.75), *belly, (0, 4.7)], BODY, sides=36)),
        belt=along(hoop(0.68, 0.14, RED), 2.4) + along(hoop(0.62, 0.12, RED), 4.08),
        tail=along(ball(0.32, CHROME), 4.7),
        fin=flat(polygon([(2.9, 0.6), (4.2, 0.4), (4.75, 1.3, 0.12), (3.9, 1.2, 0.4)]), 0.2, RED, 0.07),
        sign=flat(sign, 1.6, enamel(MUSTARD, 'sign'), 0.04).at(3.25),
        flash=flat(flash, 1.62, DARK, 0).at(3.28),
        grip=flat(grip, 0.74, plastic(NAVY, 'navy'), 0.22),
        rib=box(0.5, 0.1, 0.8, GRIP, bevel=0.04).turn(z=16).at_each([(3.72 + 0.1 * i, -1.25 - 0.33 * i, -0.4) for i in range(3)]),
        lever=sweep(smooth([(2.85, -0.6, 0), (2.75, -1.05, 0), (2.95, -1.5, 0)], 4), oval(0.13, 0.17), RED))


if __name__ == '__main__':
    save_skin('vs2laser', gun())
