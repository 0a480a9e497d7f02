"""What things that stand upright share: their four sides, wood all round, motors, transformers, valves and records."""
import numpy as np

from .curves import arc, polar
from .electrics import winding
from .hardware import washer
from .letters import HEAVY, text
from .materials import BRASS, COPPER, CREAM, DARK, GLASS, INK, IRON, IVORY, STEEL, Material, matt, plastic
from .outlines import around, circle, moved, polygon, rectangle, ring, scaled, union
from .pictures import Picture
from .shapes import box, cylinder, decal, lathe
from .solid import group

ZINC = Material('zinc', '#B4BBC0', 0.42, metal=0.55)
PLATED = Material('chrome', '#F2F5F8', 0.18, metal=0.7, coat=1)
"""Chrome that stays bright where there is nothing bright to mirror."""


def on_front(solid, x=0, y=0, z=0):
    """What was drawn face up now faces the player, its top up."""
    return solid.turn(x=90).at(x, y, z)


def on_back(solid, x=0, y=0, z=0):
    return solid.turn(x=90, z=180).at(x, y, z)


def on_right(solid, x=0, y=0, z=0):
    return solid.turn(x=90, z=90).at(x, y, z)


def on_left(solid, x=0, y=0, z=0):
    return solid.turn(x=90, z=-90).at(x, y, z)


def grained(solid, picture):
    """A picture that repeats, such as wood, on every side."""
    def level(centre, normal):
        return abs(normal.z) >= max(abs(normal.x), abs(normal.y)) - 1e-4

    solid = solid.printed(picture, level).turn(x=90).printed(picture, level).turn(y=90).printed(picture, level)
    return solid.turn(y=-90).turn(x=-90)


def star(radius, at=(0, 0), points=5, waist=0.45):
    return polygon([polar(radius * (waist if index % 2 else 1), 90 + 180 * index / points, at) for index in range(2 * points)])


def motor(radius, length, colour, shaft=0.4):
    """A can with a coloured band, standing on z = 0, its shaft up."""
    can = lathe([(0, 0), (radius, 0, radius * 0.12), (radius, length, radius * 0.16), (radius * 0.3, length),
                 (radius * 0.26, length + radius * 0.14), (0, length + radius * 0.14)], ZINC)
    band = cylinder(radius * 1.025, length * 0.45, plastic(colour, 'motor band')).at(z=length * 0.25)
    vents = decal(around(circle(radius * 0.12, (radius * 0.58, 0), 10), 6), DARK).at(z=length)
    return can + band + vents + cylinder(radius * 0.11, shaft, STEEL).at(z=length)


def transformer(width, height):
    """Copper wound through a stack of iron, standing on z = 0."""
    leaves = group(box(width, width * 0.1, height, IRON, bevel=0).at(y=(index - 1.5) * width * 0.115) for index in range(4))
    copper = winding(height * 0.4, width * 0.56, 8, COPPER).at(z=-width * 0.28).turn(y=90).scaled(1, 1.25, 1).at(z=height / 2)
    strap = box(width * 1.04, width * 0.5, height * 0.07, BRASS, bevel=0).at(z=height)
    return leaves + copper + strap + box(width * 1.35, width * 0.5, height * 0.06, BRASS, bevel=0)


def valve(radius, height, node):
    """A radio valve standing on its foot. Its heater is the node that glows."""
    foot, shoulder = height * 0.22, height - radius * 0.8
    crown = arc((radius, radius * 0.8), 0, 70, (0, shoulder), 4)
    globe = lathe([(0, foot), (radius * 0.82, foot), (radius, height * 0.5, height * 0.2), *crown, (0, height)],
                  GLASS.but(name='valve glass', opacity=0.22), 20)
    getter = lathe([(0, height - radius * 0.42), (radius * 0.78, height - radius * 0.42), (radius * 0.36, height - radius * 0.08),
                    (0, height - radius * 0.03)], PLATED, 20)
    anodes = box(radius * 0.16, radius * 0.8, height * 0.42, IRON, bevel=0).at(radius * 0.5, 0, height * 0.3).mirrored()
    micas = cylinder(radius * 0.7, 0.025, IVORY, sides=12).at_each([(0, 0, height * 0.28), (0, 0, height * 0.72)])
    heater = cylinder(radius * 0.3, height * 0.52, Material('heater', '#FF8A2A', 0.4, glow=0.2), sides=10).at(z=foot)
    base = cylinder(radius * 0.88, foot, plastic('#5A3422', 'valve foot'), radius * 0.1, 20)
    band = cylinder(radius * 0.9, foot * 0.25, BRASS, sides=20).at(z=foot * 0.8)
    return base + band + anodes + micas + getter + globe + heater.named(node, moves=False, glow='#FF8A2A')


def record(radius, colour, title, line, emblem, label=0.4, thickness=0.06):
    """A black disc with sheen on its grooves. The label's radius is a share of the disc's; `emblem` is drawn for a label of radius 1."""
    face = Picture(f'record {title}', 2, 2, '#221E22', 640, grainy=True)
    x, y = face.places()
    reach, angle = np.hypot(x, y), np.arctan2(y, x)
    grooved = (reach > label + 0.07) & (reach < 0.96)
    face.wash(grooved * (0.07 + 0.42 * np.cos(angle - 0.9) ** 14) * (0.7 + 0.3 * np.cos(reach * 330)), '#A79FB0')
    face.fill(union(ring(gap, gap + 0.009) for gap in (0.64, 0.8)), '#121013', 0.8)
    face.fill(circle(label, sides=64), colour).fill(circle(label * 0.93, sides=64) - circle(label * 0.9, sides=64), CREAM)
    letters = text(title, label * 0.19, weight=HEAVY)
    letters = scaled(letters, min(1, 1.4 * label / (letters.bounds[2] - letters.bounds[0])))
    face.fill(moved(letters, 0, -label * 0.32) | text(line, label * 0.11, (0, -label * 0.62)), CREAM)
    face.fill(scaled(emblem, label), CREAM).fill(circle(0.02), INK)
    hole = 0.09 / radius
    shellac = Material('shellac', '#221E22', 0.36, coat=0.3)
    disc = lathe([(hole, 0), (1, 0), (1, thickness / radius), (hole, thickness / radius)], shellac, 64)
    return disc.printed(face).scaled(radius)


def terminals(count, step=0.36):
    """A strip along x with a brass eyelet for each wire."""
    eyelets = (washer(0.05, 0.12, 0.05) + decal(circle(0.06, sides=8), DARK)).at_each(
        ((index - (count - 1) / 2) * step, 0, 0.08) for index in range(count))
    return box(count * step + 0.1, 0.4, 0.08, IVORY, 0.08, bevel=0) + eyelets


def tag(words, width, height, ground=CREAM, ink=INK):
    """A small printed label lying on z = 0."""
    size = min(height * 0.42, width / len(words) * 1.05)
    letters = decal(text(words, size, weight=HEAVY), matt(ink, 'ink')).at(z=0.004)
    return decal(rectangle(width, height, height * 0.15), matt(ground, 'label')) + letters
