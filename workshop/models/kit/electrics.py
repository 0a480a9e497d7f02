"""Batteries, coils, circuit boards and what sits on them, speakers, bulbs and plugs."""
import math

from .curves import arc, smooth, wound
from .hardware import rivet
from .letters import HEAVY, text
from .materials import BOARD, BRASS, BRICK, COPPER, CREAM, DARK, INK, IRON, IVORY, MUSTARD, NAVY, STEEL, Material, matt, mix, plastic
from .outlines import circle, grown, rectangle, stroke, union
from .pictures import Picture
from .shapes import ball, box, cylinder, decal, lathe, plate, stack, tube, wire
from .solid import group

TRACE = '#D8B453'


def battery(length, radius, colour='#2E7F78', words='1.5 V'):
    """A cell lying along x round the origin, its plus end to the right and its label up; `length` is without the nub."""
    half = length / 2
    label = Picture('battery label', length, math.tau * radius, colour, 512)
    for band, left, right in ((CREAM, -0.5, -0.35), ('#D9523F', -0.35, -0.32), ('#E2A93B', 0.33, 0.5)):
        label.fill(rectangle((right - left) * length, label.height * 2, at=((left + right) * half, 0)), band)
    for y in (-label.height / 2, 0, label.height / 2):
        label.fill(text(words, radius * 0.72, (0, y), HEAVY), '#FBF3E1')
        dash, plus = radius * 0.17, length * 0.41
        signs = [[(x - dash, y), (x + dash, y)] for x in (-plus - 0.02, plus)] + [[(plus, y - dash), (plus, y + dash)]]
        label.fill(union(stroke(line, dash * 0.7) for line in signs), INK)
    edge = radius * 0.12
    sleeve = lathe([(radius * 0.78, -half), (radius, -half, edge), (radius, half, edge), (radius * 0.78, half)], plastic(colour, 'sleeve'))
    nub, tip = radius * 0.36, half + radius * 0.2
    can = lathe([(0, -half), (radius * 0.55, -half), (radius * 0.6, edge / 3 - half), (radius * 0.8, edge / 3 - half),
                 (radius * 0.8, half - edge / 3), (nub, half - edge / 3), (nub, tip, edge / 2), (0, tip)], STEEL)
    return (sleeve.wrapped(label, lambda centre, normal: normal.xy.dot(centre.xy) > radius * 0.3) + can).turn(y=90)


def winding(radius, length, turns, material=COPPER):
    """Wire wound tightly round the z axis."""
    pitch = length / turns
    ripple = [(radius - sunk * pitch, (turn + along) * pitch) for turn in range(turns) for along, sunk in ((0, 0.4), (0.28, 0), (0.72, 0))]
    return lathe([(0, 0), *ripple, (radius - 0.4 * pitch, length), (0, length)], material, crease=80)


def coil(radius, length, turns=14, bobbin=IVORY):
    """Copper on a bobbin with an iron core, standing on z = 0; `radius` is that of the bobbin's cheeks."""
    cheek = length * 0.08
    cheeks = cylinder(radius, cheek, bobbin, cheek * 0.35).at_each([(0, 0, 0), (0, 0, length - cheek)])
    core = cylinder(radius * 0.28, length + 2 * cheek, STEEL, cheek * 0.3).at(z=-cheek)
    return cheeks + core + winding(radius * 0.82, length - 2 * cheek, turns).at(z=cheek)


def solder(radius=0.09):
    return rivet(radius, STEEL).scaled(1, 1, 1.3)


def lead(points, colour, radius=0.045):
    """An insulated wire through a few points, soldered at both ends."""
    blobs = solder(radius * 2).at(z=-radius).at_each([points[0], points[-1]])
    return wire(points, radius, plastic(colour, 'wire')) + blobs


def coiled_lead(points, radius, turns, thickness, material):
    return tube(wound(smooth(points, 12), radius, turns), thickness / 2, material, sides=6)


def board(outline, traces, thickness=0.12, pads=None, print_=None, name='circuit board', pixels=512):
    """A circuit board: each trace is a line of points with a pad at both ends. `pads` are more gold, `print_` is white."""
    left, low, right, high = outline.bounds
    face = Picture(name, right - left, high - low, BOARD.colour, pixels, ((left + right) / 2, (low + high) / 2))
    width = max(face.width, face.height) / 70
    ends = [point for trace in traces for point in (trace[0], trace[-1])]
    copper = union([stroke(trace, width) for trace in traces] + [circle(width * 1.4, end) for end in ends] + ([pads] if pads else []))
    face.fill(grown(outline, -2 * width) - grown(copper, width), mix(BOARD.colour, '#124A2A', 0.35))
    face.fill(copper, TRACE).fill(union(circle(width * 0.5, end) for end in ends), INK)
    if print_:
        face.fill(print_, '#F4F1E0')
    return plate(outline, thickness, BOARD.but(name='board edge'), bevel=thickness / 6).printed(face)


def chip(width, depth, legs, words=None):
    """Stands on a board, with so many legs on each long side."""
    height, step = min(width, depth) * 0.3, width / legs
    leg = box(step * 0.45, depth * 0.2, height * 0.65, STEEL, bevel=0)
    feet = leg.at_each([((index + 0.5) * step - width / 2, side * depth * 0.56) for index in range(legs) for side in (-1, 1)])
    body = box(width, depth, height, plastic('#35322F', 'chip')) + feet
    return body + decal(text(words, depth * 0.26), matt('#CFC8B8', 'chip print')).at(z=height) if words else body


def resistor(length=0.6, bands=(BRICK, NAVY, MUSTARD)):
    """Lies along x on its bent legs."""
    radius, body = length * 0.17, plastic('#E2C594', 'resistor')
    rings = [layer for colour in bands for layer in ((length * 0.1, plastic(colour, 'band')), (length * 0.08, body))][:-1]
    span = sum(height for height, _ in rings)
    ends = ball(radius, body).scaled(1, 1, 1.2).at_each([(0, 0, -span * 0.7), (0, 0, span * 0.7)])
    barrel = stack(rings, radius * 0.9).at(z=-span / 2) + ends
    leg = wire([(length * 0.45, 0, radius), (length * 0.68, 0, radius * 0.85), (length * 0.74, 0, 0)], radius * 0.22, STEEL, steps=3)
    return barrel.turn(y=90).at(z=radius) + (leg + solder(radius * 0.6).at(length * 0.74)).mirrored()


def capacitor(radius, height, colour=NAVY):
    waist = [(radius, height * 0.12), (radius * 0.9, height * 0.18), (radius, height * 0.24)]
    can = lathe([(0, 0), (radius, 0), *waist, (radius, height, radius * 0.2), (radius * 0.72, height), (radius * 0.72, height * 0.96),
                 (0, height * 0.96)], plastic(colour, 'capacitor'))
    score = rectangle(radius * 1.1, radius * 0.08) | rectangle(radius * 0.08, radius * 1.1)
    lid = cylinder(radius * 0.72, height * 0.08, STEEL).at(z=height * 0.9)
    return can + lid + decal(score, DARK).at(z=height * 0.98)


def led(radius, colour, glow=0.35):
    profile = [(0, 0), (radius * 1.2, 0), (radius * 1.2, radius * 0.3), (radius, radius * 0.3), *arc(radius, 0, 90, (0, radius))]
    return lathe(profile, Material('led', colour, 0.15, coat=1, glow=glow))


def speaker(radius, cone='#8A5A34'):
    """Stands on its magnet, the cone up; it is 0.45 of its radius high."""
    basket = lathe([(0.4, 0.18), (0.9, 0.34), (1, 0.34), (1, 0.45, 0.03), (0.88, 0.45, 0.02), (0.86, 0.37), (0.4, 0.21)], STEEL, 40)
    paper = lathe([(0, 0.2), (0.87, 0.38), (0.8, 0.44, 0.04), (0.72, 0.39), (0.3, 0.27), (0.2, 0.35, 0.1), (0, 0.37)],
                  matt(cone, 'cone'), 40)
    return (cylinder(0.45, 0.2, IRON, 0.03) + basket + paper).scaled(radius)


def bulb_cap(radius, height, material=BRASS):
    """The threaded foot of a light bulb, its contact at z = 0."""
    tip = lathe([(0, 0), (radius * 0.35, 0), (radius * 0.8, height * 0.2), (0, height * 0.2)], DARK)
    return tip + winding(radius, height * 0.8, 4, material).at(z=height * 0.2)


def bulb_globe(radius, material):
    """The glass of a light bulb: its neck, 0.42 of the radius, stands on z = 0."""
    neck = smooth([(radius * 0.42, 0), (radius * 0.5, radius * 0.35), (radius * 0.72, radius * 0.72)], 3)
    return lathe([(0, 0), *neck, *arc(radius, -30, 90, (0, radius * 1.45))], material)


def plug(width, material=IVORY):
    """A mains plug lying along x: the cord enters at the origin and the pins point to +x."""
    body = lathe([(0, 0), (0.17, 0), (0.2, 0.35, 0.1), (0.46, 0.62, 0.2), (0.48, 1), (0.55, 1.02, 0.03), (0.55, 1.14, 0.04), (0, 1.14)],
                 material)
    pins = group(cylinder(0.075, 0.55, BRASS, 0.05).at(0, y, 1.1) for y in (-0.24, 0.24))
    return (body.scaled(0.65, 1, 1) + pins).turn(y=90).scaled(width / 1.1)
