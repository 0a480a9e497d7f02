"""The lint roller: a sticky paper roll that has picked up some fluff, on a bent wire and a lilac handle."""
import random
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import polar, smooth, helix
from kit.materials import CHROME, CREAM, enamel, fabric, matt
from kit.shapes import cylinder, hoop, lathe, tube, wire
from kit.skin import along, near, save_skin
from kit.solid import group
from kit.tool import pieces

LILAC = enamel('#9B7BD0', 'lilac')
RADIUS = 0.62


def fluff():
    dice = random.Random(6)
    threads = []
    for i in range(11):
        x, turn = -1.15 + 0.23 * i, dice.uniform(20, 150)
        path = [(x + dice.uniform(-0.13, 0.13), *polar(RADIUS + 0.01, turn + 11 * step)) for step in range(3)]
        threads.append(wire(path, 0.03, fabric(('#8B8790', '#D9826B', '#5F87B8')[i % 3], f'lint {i % 3}'), 3))
    return group(threads)


def roller():
    handle = smooth([(0.24, 0), (0.26, 0.4), (0.38, 1.15), (0.33, 1.65), (0.12, 1.85)], 4)
    frame = [(1.4, 0, 0), (1.78, -0.08, 0), (1.8, -0.75, 0), (1.3, -0.98, 0), (0.3, -1.02, 0), (0, -1.3, 0), (0, -1.6, 0)]
    return along(cylinder(RADIUS, 2.8, matt('#FFF8E8', 'sticky paper'), 0.04), -1.4).named('tip', moves=False) + pieces(
        seam=tube([(z, x, y) for x, y, z in helix(RADIUS, 2.7, 1.5, steps=24)], 0.022, matt('#D9C7A0', 'seam'), 6).at(-1.35),
        hairs=fluff(),
        caps=along(cylinder(0.46, 0.18, LILAC, 0.07), 1.38).mirrored(),
        frame=wire(frame, 0.085, CHROME),
        handle=near(lathe([(0, 0), *handle, (0, 1.85)], LILAC, sides=28), -1.45),
        rings=near(hoop(0.26, 0.1, enamel(CREAM, 'rings')).at_each([(0, 0, 0.08), (0, 0, 0.3)]), -1.45))


if __name__ == '__main__':
    save_skin('vs2lint', roller().turn(z=180).turn(x=16), span=2.6)
