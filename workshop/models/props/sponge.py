"""The sponge: a soft yellow block full of pores, on a green scourer."""
import random
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.materials import Material
from kit.outlines import rectangle
from kit.shapes import ball, mould
from kit.solid import group
from kit.tool import pieces, save_tool

FOAM = Material('foam', '#F7CB45', 0.95)
SCOURER = Material('scourer fabric', '#3C9A6B', 1)
WIDTH, DEPTH, HEIGHT = 2.6, 1.7, 0.85


def pores():
    """Pits in the top and the four sides, none touching another."""
    dice, found = random.Random(5), []
    for _ in range(900):
        x, y, z = dice.uniform(-1.05, 1.05), dice.uniform(-0.62, 0.62), dice.uniform(0.2, 0.68)
        place = dice.choice([(x, y, HEIGHT), (x, y, HEIGHT), (x, -DEPTH / 2, z), (x, DEPTH / 2, z), (-WIDTH / 2, y, z), (WIDTH / 2, y, z)])
        radius = dice.choice([0.05, 0.06, 0.07, 0.09, 0.13])
        if len(found) < 70 and all(sum((a - b) ** 2 for a, b in zip(place, other)) > (radius + size + 0.09) ** 2 for other, size in found):
            found.append((place, radius))
    return group(ball(radius).at(*place) for place, radius in found)


def sponge():
    outline = rectangle(WIDTH, DEPTH, 0.42)
    foam = mould(outline, [(0, 0.2, 0.04), (0, HEIGHT, 0.24)], FOAM).cut(pores())
    pad = mould(outline, [(0.02, 0, 0.1), (0.02, 0.24, 0.05)], SCOURER)
    return pieces(foam=foam, pad=pad)


if __name__ == '__main__':
    save_tool('sponge', sponge())
