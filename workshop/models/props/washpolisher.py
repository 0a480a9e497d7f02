"""The polisher: a woolly pad that spins under a navy head, with a loop in front and a grip behind."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc
from kit.hardware import knob
from kit.materials import CHROME, CREAM, ORANGE, Material, enamel, fabric, matt, plastic
from kit.outlines import around, sector
from kit.shapes import ball, cylinder, decal, hoop, lathe, tube
from kit.skin import GRIP, before_setup, near, save_skin
from kit.solid import group
from kit.tool import pieces

BODY = enamel('#3D5A96', 'body')
WOOL = fabric('#FBF0D2', 'wool')


def pad():
    tufts = ball(0.3, WOOL).scaled(1, 1, 0.8).at(1.42, 0, 0.24).around(18)
    foam = cylinder(1.36, 0.3, Material('foam', ORANGE, 0.9), 0.12).at(z=0.25)
    return (tufts + foam + decal(around(sector(0.9, 1.16, 0, 55), 3), matt(CREAM, 'marks')).at(z=0.555)).named('spinpivot')


def polisher():
    loop = [(x, y, 1.25 + 0.3 * y) for x, y in arc((1.02, 1.05), -15, 195, steps=16)]
    motor = lathe([(0, 0), (0.6, 0), (0.64, 1.3, 0.4), (0.42, 2, 0.4), (0.48, 3.1, 0.25), (0, 3.15)], BODY, sides=32)

    def behind(solid):
        return near(solid).turn(x=-10).at(z=1.15)

    return pad() + cylinder(1.2, 0.2, WOOL).named('tip', moves=False) + pieces(
        head=lathe([(0, 0.55), (0.6, 0.55), (0.76, 0.9, 0.2), (0.72, 1.8, 0.35), (0, 1.9)], BODY, sides=36),
        cap=lathe([(0, 1.8), (0.44, 1.8), (0.4, 1.98, 0.08), (0, 2.02)], CHROME, sides=28),
        loop=tube([(0.6, -0.4, 1.15), *loop, (-0.6, -0.4, 1.15)], 0.15, GRIP),
        motor=behind(motor),
        belt=behind(hoop(0.61, 0.12, enamel(CREAM, 'belt')).at(z=1.3)),
        wrap=behind(group(hoop(0.43 + 0.01 * i, 0.11, GRIP).at(z=2.15 + 0.22 * i) for i in range(4))),
        dial=behind(knob(0.2, 0.2, plastic(ORANGE, 'dial')).turn(x=-90).at(0, 0.48, 1.68)))


if __name__ == '__main__':
    save_skin('washpolisher', before_setup(polisher(), 33, 11))
