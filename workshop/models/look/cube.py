"""A cube of side 2 on which any mirroring shows: each face has its name printed and an F raised in its upper left corner."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.letters import HEAVY, text
from kit.materials import BRASS, BRICK, CREAM, MUSTARD, NAVY, ORANGE, TEAL, enamel
from kit.model import save
from kit.outlines import circle, rectangle, stroke
from kit.pictures import Picture
from kit.shapes import box, plate

# Name, axis in the file's own space, colour, and the turn that takes the top face there with its letters upright.
FACES = (
    ('TOP', '+Y', ORANGE, (0, 0, 0)),
    ('BOTTOM', '-Y', '#7D4A7C', (180, 0, 0)),
    ('FRONT', '+Z', TEAL, (90, 0, 0)),
    ('BACK', '-Z', NAVY, (90, 0, 180)),
    ('RIGHT', '+X', BRICK, (90, 0, 90)),
    ('LEFT', '-X', '#5E8F2E', (90, 0, -90)),
)


def face(name, axis, colour):
    """A panel whose picture fills the UV square, with a mustard dot in the corner (0, 0)."""
    picture = Picture(name.lower(), 1.8, 1.8, colour, 256)
    picture.fill(text(name, 0.25 if len(name) > 5 else 0.31, (0, -0.05), HEAVY) | text(axis, 0.3, (0.45, 0.55), HEAVY), CREAM)
    picture.fill(stroke([(-0.3, -0.6), (0.6, -0.6)], 0.07) | stroke([(0.45, -0.47), (0.6, -0.6), (0.45, -0.73)], 0.07), CREAM)
    picture.fill(circle(0.13, (-0.65, -0.62)), MUSTARD)
    panel = plate(rectangle(1.8, 1.8, 0.08), 0.04, enamel(CREAM), bevel=0.01, under=0).printed(picture)
    return panel.at(z=0.96) + plate(text('F', 0.42, (-0.55, 0.52), HEAVY), 0.05, BRASS, under=0).at(z=1)


cube = box(1.96, 1.96, 1.96, enamel(CREAM), bevel=0.06).at(z=-0.98)
save('cube', sum((face(name, axis, colour).turn(*turn) for name, axis, colour, turn in FACES), cube))
