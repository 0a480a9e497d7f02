"""The paint brush: round and upright, since the game leans it. The lower two thirds of its tuft take the paint's colour."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import smooth
from kit.materials import BRASS, BRICK, CREAM, Material, enamel
from kit.outlines import fluted
from kit.shapes import hoop, lathe, sweep
from kit.tool import pieces, save_tool

ROOT = 0.95
"""Where the tuft leaves the ferrule."""


def lock(low, high, sizes, material):
    heights = [low + (high - low) * step / 6 for step in range(7)]
    return sweep([(0, 0, z - ROOT) for z in heights], fluted(0.3, 12, 0.025), material, sizes, crease=80)


def paintbrush():
    tuft = (lock(0.58, ROOT + 0.05, (1.06, 1, 0.8), Material('hair', '#E8C583', 0.75))
            + lock(0.25, 0.6, (0.8, 1.04, 1.1), Material('paint', '#FFFFFF', 0.35, coat=0.4))
            + lock(0, 0.26, (0.12, 0.52, 0.82), Material('wet paint', '#FFFFFF', 0.2, coat=1)))
    belly = smooth([(0.2, 1.5), (0.255, 1.9), (0.22, 2.5), (0.145, 3.1)])
    return pieces(
        cap=lathe([(0, 3.1), (0.147, 3.1), (0.11, 3.5, 0.1), (0, 3.52)], enamel(CREAM), sides=24),
        ferrule=lathe([(0, ROOT), (0.27, ROOT, 0.03), (0.215, 1.55, 0.02), (0, 1.55)], BRASS, sides=28)
        + hoop(0.228, 0.05, BRASS).at_each([(0, 0, 1.34), (0, 0, 1.44)]),
        handle=lathe([(0, 1.5), *belly, (0, 3.1)], enamel(BRICK), sides=24),
    ) + tuft.named('tuft').at(z=ROOT)


if __name__ == '__main__':
    save_tool('paintbrush', paintbrush())
