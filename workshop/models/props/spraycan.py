"""The spray can. The game gives its label, stripes and cap the colour of the paint."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.materials import BRICK, CREAM, STEEL, enamel, plastic
from kit.shapes import cylinder, rod
from kit.tool import band, pieces, save_tool, tin

RADIUS, HEIGHT = 0.7, 2.4
BUTTON = 3.05


def spraycan():
    can = tin(RADIUS, HEIGHT, STEEL) + pieces(
        label=band(RADIUS + 0.012, 0.26, 2.26, enamel(BRICK)),
        stripe=band(RADIUS + 0.02, 1.45, 1.85, enamel(CREAM)) + band(RADIUS + 0.02, 1.24, 1.33, enamel(CREAM)),
        capring=band(RADIUS * 0.66, 2.6, 2.8, plastic(BRICK)),
        actuator=cylinder(0.22, 0.44, plastic(BRICK), 0.07).at(z=2.82),
    ) + pieces(nozzle=rod((0.1, 0, 0), (-0.04, 0, 0), 0.09, plastic('#3B4252', 'nozzle'), 0.02)).at(-0.26, 0, BUTTON)
    return can.at(1.9, 0, -BUTTON).turn(x=-48).turn(y=-36).turn(z=-18).at(z=0.4)


if __name__ == '__main__':
    save_tool('spraycan', spraycan())
