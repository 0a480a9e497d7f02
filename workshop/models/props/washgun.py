"""The water gun: a blue pistol with an orange trigger, a long lance and a stub of green hose."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc, smooth
from kit.hardware import nut
from kit.materials import BRASS, CHROME, CREAM, ORANGE, enamel, plastic, rubber
from kit.outlines import fluted, oval, polygon, turned
from kit.shapes import box, cylinder, hoop, lathe, plate, sweep, tube, wire
from kit.skin import GRIP, SLATE, along, barrel, flat, orifice, save_skin, trigger
from kit.tool import pieces

BODY = enamel('#3E8FD0', 'body')
BRIGHT = plastic(ORANGE, 'bright')


def gun():
    """Seen from its side, the grip towards -y."""
    grip = polygon([(4.1, 0), (5.2, 0), (5.2, -0.7, 0.4), (5.75, -2.1, 0.25), (4.8, -2.35, 0.25), (4.35, -0.8, 0.3)])
    guard = smooth([(3.2, -0.3, 0), (3.25, -1.1, 0), (3.75, -1.95, 0), (4.9, -2.15, 0)], 5)
    lever = sweep(smooth([(3.85, -0.2, 0), (3.8, -0.8, 0), (4.1, -1.55, 0)], 5), oval(0.15, 0.2), BRIGHT, sizes=(1, 1.1, 0.8))
    drop = polygon([(0, 0.3), *arc(0.19, 150, 390, (0, -0.06), 12)])
    hull_line = [(0, 2.7), (0.3, 2.7, 0.06), (0.5, 3.3, 0.3), (0.56, 5.3, 0.4), (0, 5.3)]
    return orifice(0.11) + trigger(lever, 3.85, -0.2) + barrel(cylinder(0.14, 2.4, CHROME, sides=20).at(z=0.5)) + pieces(
        nozzle=along(lathe([(0, 0), (0.22, 0, 0.04), (0.36, 0.25, 0.1), (0.3, 0.75, 0.06), (0, 0.75)], BRIGHT, sides=24)),
        ferrule=along(nut(0.5, 0.22, BRASS), 0.74),
        sleeve=along(plate(fluted(0.3, 10, 0.04), 0.95, GRIP, bevel=0.05), 1.8),
        body=along(lathe(hull_line, BODY, sides=32)),
        belt=along(hoop(0.5, 0.12, enamel(CREAM, 'belt')), 3.45),
        grip=flat(grip, 0.8, BODY, 0.24),
        rib=box(0.52, 0.11, 0.86, GRIP, bevel=0.045).turn(z=18).at_each([(4.87 + 0.11 * i, -0.95 - 0.32 * i, -0.43) for i in range(4)]),
        guard=tube(guard, 0.1, SLATE),
        drop=flat(turned(drop, 90), 1.12, enamel(CREAM, 'drop'), 0.04).at(4.3),
        coupling=(nut(0.62, 0.3, BRASS) + cylinder(0.22, 0.5, BRASS, 0.04)).aim((0.3, -1, 0)).at(5.27, -2.2),
        hose=wire([(5.38, -2.55, 0), (5.55, -2.9, 0), (5.95, -3.1, 0)], 0.19, rubber('#4E9F3D', 'hose')))


if __name__ == '__main__':
    save_skin('washgun', gun())
