"""The heat gun: a red pistol with a perforated steel muzzle that glows at its mouth."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.materials import BRICK, DARK, MUSTARD, STEEL, Material, enamel, plastic
from kit.outlines import fluted, polygon, stroke
from kit.shapes import ball, box, lathe, plate, wire
from kit.skin import GRIP, SLATE, along, flat, hanging, orifice, save_skin, slots
from kit.solid import group
from kit.tool import pieces

BODY = enamel(BRICK, 'body')


def gun():
    """Seen from its side, the grip towards -y."""
    grip = polygon([(2.75, 0), (3.85, 0), (3.8, -0.9, 0.4), (4.1, -2.45, 0.25), (3.1, -2.6, 0.25), (2.9, -1, 0.3)])
    holes = group(along(ball(0.075, DARK).scaled(0.4, 1, 1.5).at(0.47).around(10, 18 * i), 0.72 + 0.3 * i) for i in range(3))
    return orifice(0.2) + pieces(
        ember=along(lathe([(0, 0), (0.3, 0, 0.04), (0.34, 0.18), (0, 0.18)], Material('ember', '#FF8A2A', glow=1), sides=24)),
        muzzle=along(lathe([(0, 0.16), (0.34, 0.16), (0.48, 0.5, 0.1), (0.48, 1.6), (0, 1.6)], STEEL, sides=28)),
        holes=holes,
        collar=along(plate(fluted(0.66, 14, 0.05), 0.4, SLATE, bevel=0.06), 1.5),
        body=along(lathe([(0, 1.85), (0.62, 1.85), (0.8, 2.5, 0.4), (0.8, 4, 0.15), (0, 4)], BODY, sides=36)),
        back=along(lathe([(0, 3.95), (0.76, 3.95), (0.66, 4.4, 0.25), (0, 4.45)], SLATE, sides=36)),
        vents=slots(4, 0.6, 0.26).at(2.8, 0, 0.77),
        grip=flat(grip, 0.84, BODY, 0.26),
        inlay=flat(stroke([(3.42, -1.15), (3.58, -2.1)], 0.44), 0.92, GRIP, 0.1),
        switch=box(0.4, 0.6, 0.4, plastic(MUSTARD, 'switch'), bevel=0.12).at(2.8, -1.15, -0.2),
        lead=wire([(3.6, -2.45, 0), (3.68, -2.85, 0), (3.95, -3.05, 0)], 0.15, GRIP))


if __name__ == '__main__':
    save_skin('heatgun', hanging(gun(), 10, 20))
