"""The angle grinder: a spinning disc under its guard, a cast gear head, a teal barrel and its battery."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.materials import BRICK, CREAM, MUSTARD, STEEL, TEAL, Material, enamel, matt, plastic
from kit.outlines import around, ring, sector
from kit.shapes import ball, box, cylinder, decal, hoop, lathe, plate
from kit.skin import GRIP, SLATE, before_setup, near, save_skin, slots
from kit.solid import group
from kit.tool import pieces

BODY = enamel(TEAL, 'body')
CAST = STEEL.but(name='cast', roughness=0.45)
RISE = 14


def disc():
    marks = decal(around(sector(0.62, 1.02, 0, 50), 3), matt(CREAM, 'marks')).at(z=0.125)
    face = decal(ring(0.3, 1.08), matt(BRICK, 'label')).at(z=0.12)
    return (cylinder(1.4, 0.12, matt('#5B5650', 'stone'), 0.04) + face + marks).named('spinpivot')


def raised(solid):
    return solid.turn(x=-RISE).at(z=0.62)


def battery():
    pack = box(1.7, 0.95, 1.3, SLATE, corner=0.26, bevel=0.16).at(0, -4.5, -0.65)
    lights = ball(0.08, Material('charge', '#9BE15D', glow=0.8)).at_each([(0.26 * i, -4.55, 0.64) for i in (-1, 0, 1)])
    return raised(pieces(battery=pack + lights + box(1.5, 0.2, 1.16, plastic(MUSTARD, 'latch'), bevel=0.07).at(0, -3.98, -0.58)))


def grinder():
    guard = plate(sector(0.2, 1.54, 185, 355), 0.1, SLATE, bevel=0.03).at(z=0.2) + plate(sector(1.46, 1.56, 185, 355), 0.3, SLATE, bevel=0.02)
    side = lathe([(0, 0), (0.16, 0), (0.16, 0.5), (0.42, 0.55, 0.05), (0.42, 0.66, 0.05), (0.24, 0.72), (0.3, 1.5, 0.3), (0.26, 1.9, 0.1),
                  (0, 1.9)], GRIP, sides=20)
    motor = lathe([(0, 0.9), (0.6, 0.9, 0.08), (0.68, 1.6, 0.4), (0.64, 2.5, 0.3), (0.48, 3, 0.3), (0.56, 3.95), (0, 3.95)], BODY, sides=32)
    return disc() + battery() + pieces(
        guard=guard,
        head=cylinder(0.52, 0.95, CAST, 0.2).at(z=0.15) + raised(near(cylinder(0.52, 1, CAST, 0.1))),
        lock=cylinder(0.2, 0.14, plastic(BRICK, 'lock'), 0.05).at(z=1.08),
        side=side.aim((-1, -0.25, 0.2)).at(-0.4, -0.35, 0.7),
        motor=raised(near(motor)),
        wrap=raised(near(group(hoop(0.5 + 0.012 * i, 0.12, GRIP).at(z=3.05 + 0.2 * i) for i in range(4)))),
        vents=raised(slots(3, 0.55, 0.2).turn(z=-90).at(0, -1.15, 0.62)),
        switch=raised(box(0.36, 0.6, 0.16, plastic(MUSTARD, 'switch'), bevel=0.06).at(0, -2.15, 0.6)))


if __name__ == '__main__':
    save_skin('washgrinder', before_setup(grinder(), 62, -39, handle=battery(), swing=28))
