"""The air duster: a sky-blue can with a trigger head, and a thin straw whose tip is the origin."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc, evenly
from kit.materials import BRICK, CREAM, MUSTARD, NAVY, enamel, matt, plastic
from kit.outlines import polygon
from kit.shapes import box, plate, rod, tube
from kit.solid import group
from kit.tool import band, pieces, save_tool, tin

RADIUS, HEIGHT = 0.68, 2.5
SPOUT = (-2.3, 0, 3.22)
HEAD = plastic('#3B4252', 'head')


def gust():
    """Three curling lines of wind, laid round the front of the can."""
    lines = [[(-0.42, 0.1), *arc(0.13, -90, 150, (0.12, 0.23), 10)], [(-0.5, -0.04), *arc(0.11, -90, 130, (0.42, 0.07), 10)],
             [(-0.36, -0.18), *arc(0.1, 90, -150, (0.16, -0.28), 10)]]
    reach = RADIUS + 0.014
    paths = [evenly([(x, 0, 1.3 + z) for x, z in line], 24) for line in lines]
    return group(tube([(x, -(reach ** 2 - x ** 2) ** 0.5, z) for x, _, z in path], 0.032, matt(NAVY), 6) for path in paths)


def airduster():
    trigger = plate(polygon([(-0.25, 0, 0.05), (0.85, 0.22, 0.08), (0.85, 0.36, 0.08), (-0.25, 0.2, 0.05)]), 0.44, HEAD, bevel=0.05)
    can = tin(RADIUS, HEIGHT, enamel('#58A9D8')) + pieces(
        label=band(RADIUS + 0.012, 0.75, 1.85, matt(CREAM)),
        stripe=band(RADIUS + 0.014, 1.93, 2.08, enamel(NAVY)),
        warn=band(RADIUS + 0.014, 0.52, 0.66, enamel(MUSTARD)),
        gust=gust(),
        head=box(0.8, 0.6, 0.56, HEAD, corner=0.24, bevel=0.12).at(z=2.9),
        lever=trigger.at(z=-0.22).turn(x=90).at(z=3.38),
        nozzle=rod((-0.3, 0, 3.22), (-0.72, 0, 3.22), 0.14, HEAD, 0.04),
        straw=rod((-0.6, 0, 3.22), SPOUT, 0.06, plastic(BRICK, 'straw'), 0.02))
    return can.at(*(-value for value in SPOUT)).turn(x=-48).turn(y=-32).turn(z=-20)


if __name__ == '__main__':
    save_tool('airduster', airduster())
