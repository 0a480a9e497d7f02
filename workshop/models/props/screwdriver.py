"""The screwdriver: about one unit long, standing on its tip. The game spins its pieces, so each is a node of its own."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc
from kit.materials import BRASS, CREAM, STEEL, Material, enamel
from kit.model import save
from kit.outlines import around, circle, softened
from kit.shapes import cylinder, lathe, level, loft, plate
from kit.solid import group

HANDLE = Material('main', '#EE8A2C', 0.26, coat=1)
SHAFT = STEEL.but(name='shaft')
LENGTH = 5
"""Modelled large, so that its curves come out round, and shrunk at the end."""


def screwdriver():
    flutes = softened(circle(0.4) - around(circle(0.12, (0.46, 0)), 6), 0.035)
    blade = [level(0.13, 0.025, 0.008, 0), level(0.22, 0.08, 0.02, 0.3), level(0.21, 0.11, 0.04, 0.42), level(0.17, 0.17, 0.084, 0.62)]
    pieces = {
        'blade': loft(blade, SHAFT),
        'shank': cylinder(0.085, 1.9, SHAFT, sides=20).at(z=0.6),
        'ferrule': lathe([(0, 2.32), (0.16, 2.32, 0.03), (0.19, 2.58), (0, 2.58)], BRASS),
        'neck': lathe([(0, 2.55), (0.3, 2.55, 0.07), (0.35, 2.72, 0.07), (0.24, 2.9, 0.14), (0.35, 3.2), (0, 3.2)], HANDLE, sides=32),
        'collar': cylinder(0.375, 0.09, enamel(CREAM, 'grip'), 0.03, sides=32).at(z=3.14),
        'handle': plate(flutes, 1.3, HANDLE, bevel=0.05).at(z=3.22),
        'band': cylinder(0.375, 0.09, enamel(CREAM, 'grip'), 0.03, sides=32).at(z=4.5),
        'cap': lathe([(0, 4.58), (0.34, 4.58, 0.01), *arc((0.359, 0.16), 0, 90, (0, 4.63))], HANDLE, sides=32),
    }
    return group(solid.named(name, moves=False) for name, solid in pieces.items()).scaled(1 / LENGTH)


if __name__ == '__main__':
    save('screwdriver', screwdriver())
