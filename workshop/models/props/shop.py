"""The shop as the mender sees it across the counter, in the world's own units: the bench's middle is the origin.

All that matters hangs within 9 of the middle, which is what the narrowest stage shows of the wall; the widest shows 38.
"""
import math
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

import numpy as np
from PIL import Image, ImageDraw, ImageFilter

from kit.curves import arc, polar, smooth
from kit.materials import Material, enamel, matt
from kit.model import Model
from kit.outlines import around, circle, grid, moved, polygon, rectangle, ring, stroke, union
from kit.pictures import Picture, wood
from kit.shapes import box, cylinder, decal, lathe, plate, tube
from kit.solid import Solid, group

WALL, HALF_WIDTH, CEILING, FLOOR = 25, 42, 31, -12.2
LEDGE_TOP, LEDGE_NEAR, LEDGE_FAR = 2.04, 14.0, 18.34
SHELF, SHELF_DEPTH, DADO = 17.5, 2.3, 3.7
WINDOW_HALF, SILL, LINTEL = 4.35, 4.3, 16.0
PHONE = 7.3, 9.4
DOOR, DOORSTEP = 17.2, -10
TO_SUN = (-0.60, -0.72, 0.35)
"""The game's shop shader has the same sun."""

CREAM, IVORY = enamel('#F1DFB4', 'cream'), enamel('#F6EBD0', 'ivory')
RED, CORAL, YELLOW = enamel('#E5493F', 'red'), enamel('#C9583A', 'coral'), enamel('#E8BC56', 'yellow')
TEAL, SLATE, BROWN = enamel('#4C9488', 'teal'), enamel('#5F7391', 'slate'), enamel('#7A3A1E', 'brown')
BRASS, STEEL = Material('brass', '#E6AC3E', 0.2), Material('steel', '#CFCBC0', 0.25)
DARK, LENS, TUBE = matt('#43302A', 'dark'), Material('lens', '#7DBBD0', 0.1), Material('tube', '#6FAE9C', 0.15)
FRAME, SAGE, OAK = matt('#E9DAB8', 'frame'), matt('#7C9E7E', 'sage'), matt('#B87C48', 'oak')
CLAY, LEAF, TOAST = matt('#CF6A42', 'clay'), matt('#5E9A3C', 'leaf'), matt('#B9703A', 'toast')
CRUMB = matt('#DDA564', 'crumb')
SHADE = Material('shade', '#FFE2A6', 0.6, glow=0.8)
GRAIN = wood('grain', 20, 9, '#A2663A', '#E4B07A', 768)
PANELLING = wood('panelling', 14, 9, '#8C5E3A', '#C99C6C', 512, seed=5)
EDGE = wood('edge', 20, 5, '#74401F', '#B47842', 512, seed=8)


def slab(width, height, depth, material, corner=0.1, bevel=None, at=(0, 0), out=0):
    """Things are modelled lying on their backs: x across, y up from where they stand, z towards the eye."""
    bevel = min(corner * 0.7, depth / 2.2) if bevel is None else bevel
    return plate(rectangle(width, height, corner, at), depth, material, bevel, under=0).at(z=out)


def button(radius, depth, material, at, out, sides=20):
    bevel = min(radius, depth) * 0.45
    profile = [(0, 0), (radius, 0), *arc(bevel, 0, 90, (radius - bevel, depth - bevel), 3), (0, depth)]
    return lathe(profile, material, sides).at(*at, out)


def bent(points, radius, material, steps=4):
    return tube(smooth(points, steps) if len(points) > 2 else points, radius, material, sides=8)


def turned(profile, material, sides=20):
    """A lathe whose axis is the thing's up."""
    return lathe(profile, material, sides).turn(x=-90)


def knob(radius, material):
    return lathe(arc(radius, -90, 90, steps=6), material, 12)


def upright(thing, x, z, off=0, turn=0, name=None):
    """Stands a thing up with its back `off` the wall. With a name, the game can rock it."""
    thing = thing.turn(x=90).turn(z=turn)
    return (thing.named(name, moves=False) if name else thing).at(x, WALL - off, z)


def sheet(left, right, low, high, material, out=0):
    return Solid.of([(left, low, out), (right, low, out), (right, high, out), (left, high, out)], [(0, 1, 2, 3)], material)


def screen(name, width, height, out):
    """A face that the game paints on."""
    face = sheet(-width / 2, width / 2, -height / 2, height / 2, matt('#FFFFFF', name), out)
    return face.printed(Picture(name + ' blank', width, height, '#FBF3E1', (4, 4)))


def television():
    case = slab(3.4, 2.6, 1.7, CORAL, 0.4, at=(0, 1.55)) + slab(3.05, 2.25, 0.12, CREAM, 0.28, at=(0, 1.55), out=1.66)
    glass = slab(2.1, 1.75, 0.1, DARK, 0.3, at=(-0.35, 1.55), out=1.75) + slab(1.86, 1.5, 0.22, TUBE, 0.3, 0.2, (-0.35, 1.55), 1.76)
    dials = button(0.24, 0.2, YELLOW, (1.1, 2.2), 1.78) + button(0.24, 0.2, YELLOW, (1.1, 1.6), 1.78)
    slots = decal(moved(grid(rectangle(0.5, 0.06), 1, 4, 0.14), 1.1, 0.88), DARK).at(z=1.79)
    aerial = group(bent([(0, 2.8, 1.1), (x, y, 1.1)], 0.035, STEEL) + knob(0.09, STEEL).at(x, y, 1.1) for x, y in ((-1, 4.4), (0.85, 4.1)))
    feet = slab(0.35, 0.3, 1.3, BROWN, 0.05, at=(1.15, 0.15), out=0.3).mirrored()
    return case + glass + dials + slots + aerial + knob(0.25, BROWN).at(0, 2.85, 1.1) + feet


def camera():
    body = slab(2.5, 1.15, 1, SLATE, 0.2, at=(0, 0.58)) + slab(2.54, 0.55, 1.04, IVORY, 0.16, at=(0, 1.3))
    top = slab(0.95, 0.5, 0.9, IVORY, 0.14, at=(0, 1.65)) + slab(0.3, 0.25, 0.3, RED, 0.06, at=(0.85, 1.66), out=0.6)
    finder = slab(0.4, 0.22, 0.04, LENS, 0.04, at=(-0.85, 1.3), out=1.04)
    lens = button(0.68, 0.25, STEEL, (0.1, 0.78), 1) + button(0.56, 0.42, DARK, (0.1, 0.78), 1) + button(0.38, 0.52, LENS, (0.1, 0.78), 1)
    return body + top + finder + lens


def radio():
    case = slab(3.7, 2.3, 1.4, OAK, 0.42, at=(0, 1.2)) + slab(3.3, 1.92, 0.12, CREAM, 0.28, at=(0, 1.2), out=1.36)
    horn = button(0.8, 0.1, BRASS, (-0.72, 1.2), 1.46, 28) + button(0.68, 0.13, CREAM, (-0.72, 1.2), 1.46, 28)
    rays = decal(moved(around(stroke([(0.18, 0), (0.56, 0)], 0.075), 14), -0.72, 1.2), BROWN).at(z=1.6)
    scale = slab(1.2, 0.5, 0.04, IVORY, 0.08, at=(0.85, 1.65), out=1.48)
    ticks = decal(moved(grid(rectangle(0.03, 0.18), 8, 1, 0.13), 0.85, 1.65), OAK).at(z=1.53)
    needle = decal(rectangle(0.06, 0.42, at=(1.02, 1.65)), RED).at(z=1.54)
    dials = button(0.24, 0.22, BRASS, (0.52, 0.78), 1.48) + button(0.24, 0.22, BRASS, (1.2, 0.78), 1.48)
    handle = bent([(-1.15, 2.3, 0.9), (-1.05, 2.85, 0.9), (0, 3.05, 0.9), (1.05, 2.85, 0.9), (1.15, 2.3, 0.9)], 0.11, BROWN)
    return case + horn + rays + scale + ticks + needle + dials + handle


def alarm_clock():
    middle = (0, 1.25)
    case = button(1.05, 0.7, TEAL, middle, 0, 32) + button(0.98, 0.8, BRASS, middle, 0, 32) + button(0.84, 0.84, IVORY, middle, 0, 32)
    marks = around(rectangle(0.14, 0.05, at=(0.66, 0)), 12) | stroke([(-0.34, 0.2), (0, 0), (0.32, 0.46)], 0.07)
    dial = decal(moved(marks, *middle), DARK).at(z=0.85) + button(0.08, 0.05, RED, middle, 0.85, 10)
    bell = (turned([(0, 0), *arc(0.45, 0, 90, steps=5)], BRASS, 16) + knob(0.08, BRASS).at(y=0.48)).at(y=1.12).turn(z=-32).at(*middle, 0.4)
    leg = bent([(0.5, 0.5, 0.5), (0.78, 0, 0.6)], 0.09, BRASS)
    handle = bent([(-0.6, 2.5, 0.4), (-0.35, 2.9, 0.4), (0.35, 2.9, 0.4), (0.6, 2.5, 0.4)], 0.05, BRASS)
    return case + dial + (bell + leg).mirrored() + handle


def toaster():
    body = slab(2.9, 1.9, 1.6, YELLOW, 0.55, at=(0, 1.1)) + slab(3, 0.3, 1.66, DARK, 0.12, at=(0, 0.15))
    slice_ = slab(1.7, 1.2, 0.25, TOAST, 0.3, at=(-0.1, 2.3), out=1.05) + slab(1.36, 0.9, 0.04, CRUMB, 0.2, at=(-0.1, 2.3), out=1.28)
    fittings = button(0.26, 0.16, DARK, (0.62, 1.05), 1.6) + button(0.1, 0.08, RED, (0.05, 1.05), 1.6, 10)
    stripe = decal(rectangle(2, 0.06, at=(0, 0.62)), IVORY).at(z=1.61)
    return body + slice_ + fittings + stripe + slab(0.45, 0.25, 0.5, DARK, 0.08, at=(1.6, 1.35), out=0.7)


def telephone():
    side = [(1.35, 0.12), (1.25, 0.6), (0.8, 1.3), (0.55, 1.5)]
    outline = polygon(side + [(-x, y) for x, y in reversed(side)]).buffer(-0.15).buffer(0.2)
    body = plate(outline, 1.3, RED, 0.2, under=0) + slab(2.7, 0.16, 1.25, DARK, 0.06, at=(0, 0.08))
    holes = union(circle(0.075, polar(0.4, 60 + 30 * index, (0, 0.75)), 10) for index in range(10))
    dial = button(0.58, 0.1, IVORY, (0, 0.75), 1.3, 28) + decal(holes, DARK).at(z=1.41) + button(0.17, 0.16, RED, (0, 0.75), 1.3, 12)
    grip = tube(smooth([(-1.2, 1.75, 0.75), (-0.8, 2.02, 0.75), (0.8, 2.02, 0.75), (1.2, 1.75, 0.75)], 4), 0.19, RED, sides=12)
    cup = turned([(0, 0), (0.42, 0), *arc(0.42, 20, 90, steps=4)], RED, 16).turn(z=-14).at(1.2, 1.45, 0.75)
    return body + dial + grip + (cup + bent([(0.45, 1.4, 0.75), (0.5, 1.9, 0.75)], 0.07, STEEL)).mirrored()


def plant(size=1.0):
    pot = turned([(0, 0), (0.45, 0), (0.6, 0.8), (0.68, 0.8), (0.7, 1.05), (0.58, 1.05), (0.56, 0.95), (0, 0.95)], CLAY)
    blade = turned([(0, 0), (0.13, 0.15), (0.2, 0.45), (0.13, 0.8), (0, 1.15)], LEAF, 8)
    rings = ((42, 7, 0.85), (20, 4, 1), (0, 1, 1.1))
    leaves = group(blade.scaled(length).turn(z=lean).turn(y=360 * index / count + lean) for lean, count, length in rings
                   for index in range(count))
    return (pot + leaves.at(y=0.9)).at(z=0.7).scaled(size)


def books():
    spines = ((0.6, 2.6, TEAL), (0.45, 2.9, CORAL), (0.7, 2.4, YELLOW), (0.5, 2.7, SLATE))
    row, x = [], 0
    for width, height, cloth in spines:
        bands = decal(rectangle(width * 0.7, 0.1, at=(x, height - 0.4)) | rectangle(width * 0.7, 0.4, at=(x, height - 0.9)), CREAM)
        row.append(slab(width, height, 1.7, cloth, 0.08, at=(x, height / 2)) + bands.at(z=1.71))
        x += width / 2 + 0.32
    return group(row)


def tin(radius, height, material):
    can = turned([(0, 0), (radius, 0), (radius, height), (0, height)], material)
    label = turned([(0, height * 0.25), (radius + 0.02, height * 0.25), (radius + 0.02, height * 0.7), (0, height * 0.7)], CREAM)
    lid = turned([(0, height), (radius + 0.06, height), (radius + 0.06, height + 0.25), (0, height + 0.3)], STEEL)
    return (can + label + lid).at(z=radius)


def board(width, depth, thickness, brackets):
    """A shelf whose top is at height 0."""
    plank = box(width, depth, thickness, OAK, bevel=0.09).printed(GRAIN, lambda centre, normal: True)
    plank = plank.at(0, -depth / 2, -thickness).turn(x=-90)
    arm = bent([(0, -thickness, depth * 0.7), (0, -thickness - 0.85, 0.1)], 0.09, OAK)
    bracket = arm + slab(0.24, 1.15, 0.16, OAK, 0.06, at=(0, -thickness - 0.55))
    return plank + group(bracket.at(x) for x in brackets)


def window():
    height, middle = LINTEL - SILL, (LINTEL + SILL) / 2
    jamb = slab(0.66, height + 0.1, 0.35, FRAME, 0.06, at=(WINDOW_HALF + 0.3, middle))
    lintel = slab(2 * WINDOW_HALF + 1.4, 0.7, 0.42, FRAME, 0.08, at=(0, LINTEL + 0.3))
    sill = slab(2 * WINDOW_HALF + 2, 0.42, 1.5, FRAME, 0.16, at=(0, SILL - 0.2))
    transom = slab(2 * WINDOW_HALF, 0.24, 0.2, FRAME, 0.05, at=(0, 12.6))
    bars = group(slab(0.16, LINTEL - 12.6, 0.16, FRAME, 0.04, at=(x, (LINTEL + 12.6) / 2)) for x in (-2.2, 0, 2.2))
    return jamb.mirrored() + lintel + sill + transom + bars + plant().at(4.3, SILL, 0.1)


def wall_clock():
    rim = plate(rectangle(3.7, 1.86, 0.3) - rectangle(3.14, 1.26, 0.1), 0.55, BROWN, 0.1, under=0)
    return rim + slab(3.4, 1.5, 0.36, DARK)


def calendar():
    pad = slab(3.2, 4, 0.14, IVORY, 0.04) + slab(3.4, 0.26, 0.26, BROWN, 0.1, at=(0, 2.02))
    loop = bent([(0, 1.78, 0.17), (0, 1.92, 0.34), (0, 2.16, 0.3), (0, 2.2, 0.1)], 0.045, STEEL, 2)
    cord = bent([(1.1, 2.1, 0.08), (0, 2.62, 0.08)], 0.025, BROWN).mirrored() + knob(0.09, BRASS).at(0, 2.62, 0.1)
    return pad + group(loop.at(0.42 * index) for index in range(-3, 4)) + cord


def sconce():
    arm = bent([(0, 0.7, 0), (0, 1.25, 0.5), (0, 1.2, 1.1), (0, 0.7, 1.2)], 0.06, BRASS) + button(0.36, 0.14, BRASS, (0, 0.7), 0)
    shade = turned([(0, 0), (0.85, -0.1), *smooth([(0.85, -0.04), (0.62, 0.3), (0.42, 0.62), (0, 0.8)], 3)], SHADE)
    return arm + shade.at(z=1.2) + turned([(0, 0.7), (0.22, 0.7), (0.18, 0.92), (0, 0.92)], BRASS, 12).at(z=1.2)


def tool_board():
    holes = decal(grid(circle(0.06, sides=6), 9, 10, 0.7), DARK).at(z=0.21)
    jaw = ring(0.22, 0.5) - rectangle(0.44, 0.6, at=(0, 0.35))
    spanner = plate(jaw | stroke([(0, -0.45), (0, -2.6)], 0.34), 0.12, STEEL, 0.03, under=0)
    hammer = slab(0.34, 3.2, 0.3, OAK, 0.12, at=(0, -1.4)) + slab(1.5, 0.6, 0.45, SLATE, 0.12, at=(0, 0.2))
    drivers = group(slab(0.42, 1.2, 0.36, grip, 0.18, at=(x, 0)) + slab(0.1, 1.3, 0.15, STEEL, 0.03, at=(x, -1.2))
                    for x, grip in ((0, RED), (0.9, YELLOW), (1.8, TEAL)))
    coil = plate(ring(0.5, 0.9), 0.35, CORAL, 0.1, under=0)
    tools = spanner.at(-2.2, 2.6) + spanner.scaled(0.75).at(-1, 2.7) + hammer.at(1.4, 2.6) + drivers.at(-2.2, -1.3) + coil.at(1.6, -2.1)
    return slab(6.8, 7.6, 0.2, matt('#D8AE74', 'hardboard'), 0.25) + holes + tools.at(z=0.22)


def door():
    """Its leaf hangs on the right, and lets customers in. Its panes show the street, which hangs behind it."""
    hinge = 3.2
    bars = slab(0.16, 6.6, 0.2, TEAL, 0.04, at=(0, 11.4), out=0.3) + slab(4.6, 0.16, 0.2, TEAL, 0.04, at=(0, 11.4), out=0.3)
    panes = rectangle(4.6, 6.6, 0.2, at=(0, 11.4))
    leaf = plate(rectangle(6.4, 26, 0.05, at=(0, 3)) - panes, 0.3, TEAL, 0.04, under=0) + bars
    leaf += slab(4.6, 6, 0.14, TEAL, 0.2, at=(0, 3.4), out=0.3) + knob(0.34, BRASS).at(-2.6, 7, 0.7)
    casing = slab(0.66, 26.4, 0.55, FRAME, 0.06, at=(3.5, 3)).mirrored() + slab(7.8, 0.7, 0.6, FRAME, 0.08, at=(0, 16.3))
    return leaf.at(-hinge).named('door_leaf', moves=False).at(hinge) + casing


def globe():
    ball = knob(1.02, TUBE).at(0, 1.75, 1.1)
    lands = decal(moved(polygon([(-0.5, 0.55), (0.1, 0.6), (0.2, 0.1), (-0.1, -0.35), (-0.45, 0.05)]).buffer(0.08), 0, 1.75), CRUMB)
    hoop = plate(ring(1.12, 1.26), 0.12, BRASS, 0.03, under=0).at(0, 1.75, 1.04)
    return ball + lands.at(z=2.13) + hoop + turned([(0, 0), (0.85, 0), (0.7, 0.2), (0.15, 0.3), (0.12, 0.6), (0, 0.6)], BROWN).at(z=1.1)


def carton(width, height, depth):
    card, tape = matt('#CBA06C', 'carton'), matt('#E6CFA0', 'carton tape')
    strip = decal(rectangle(0.3, height * 0.4, at=(0, height * 0.8)), tape)
    label = decal(rectangle(width * 0.32, height * 0.3, at=(-width * 0.25, height * 0.3)), IVORY)
    return slab(width, height, depth, card, 0.06, at=(0, height / 2)) + (strip + label).at(z=depth + 0.01)


def cartons():
    return carton(3.3, 1.7, 1.8) + carton(2.3, 1.25, 1.5).at(-0.25, 1.7)


def lantern():
    foot = turned([(0, 0), (0.7, 0), (0.7, 0.45), (0.5, 0.6), (0, 0.6)], SLATE)
    glass = turned([(0, 0.6), *smooth([(0.42, 0.6), (0.62, 1.1), (0.4, 1.75)], 3), (0, 1.75)], CREAM)
    cap = turned([(0, 1.75), (0.55, 1.75), (0.35, 2.15), (0.2, 2.3), (0, 2.3)], SLATE)
    return (foot + glass + cap).at(z=0.8) + bent([(-0.75, 0.5, 0.8), (-0.8, 1.9, 0.8), (0, 3, 0.8), (0.8, 1.9, 0.8), (0.75, 0.5, 0.8)], 0.05, STEEL)


def drawers():
    """A cabinet of small ones, for screws."""
    columns, rows, across, down = 4, 5, 1.5, 1.45
    places = [((column - (columns - 1) / 2) * across, (row - (rows - 1) / 2) * down) for column in range(columns) for row in range(rows)]
    front = group(slab(across - 0.16, down - 0.16, 0.16, OAK, 0.06, at=place) for place in places)
    cards = decal(union(rectangle(0.7, 0.3, at=(x, y + 0.26)) for x, y in places), IVORY).at(z=0.17)
    knobs = group(knob(0.13, BRASS).at(x, y - 0.25, 0.24) for x, y in places)
    case = slab(columns * across + 0.5, rows * down + 0.5, 1, BROWN, 0.12)
    return case + (front + cards + knobs).at(z=0.98)


def coat_rack():
    rail = slab(5.4, 0.7, 0.24, OAK, 0.1)
    pegs = group(bent([(x, -0.05, 0.2), (x, -0.1, 0.7), (x, 0.12, 0.85)], 0.09, BRASS) for x in (-1, 0.5, 2))
    bib = polygon([(-0.7, -0.9), (0.7, -0.9), (0.85, -2.4), (1.75, -2.9), (1.8, -6.6), (-1.8, -6.6), (-1.75, -2.9), (-0.85, -2.4)])
    apron = plate(bib.buffer(-0.1).buffer(0.2), 0.24, SLATE, 0.08, under=0).at(z=0.3)
    pocket = slab(1.9, 1.3, 0.08, matt('#6E829F', 'pocket'), 0.1, at=(0, -4.6), out=0.53)
    strap = bent([(-0.6, -0.95, 0.45), (0, 0.05, 0.6), (0.6, -0.95, 0.45)], 0.06, CREAM)
    cloth = polygon([(-0.1, 0), (0.1, 0), (0.75, -3), (0.2, -3.4), (-0.35, -3), (-0.75, -3.3)]).buffer(0.06)
    towel = plate(cloth, 0.3, CREAM, 0.08, under=0).at(2, -0.1, 0.35)
    return rail + pegs + (apron + pocket + strap).at(-1) + towel


def panelling():
    count = round(2 * HALF_WIDTH / 1.5)
    plank = box(DADO - FLOOR, 1.46, 0.2, OAK, bevel=0.05)
    planks = group(plank.at(index * 3.1, index * 1.9).printed(PANELLING, lambda centre, normal: True).at(-index * 3.1, -index * 1.9)
                   .turn(z=90).at((index - count / 2 + 0.5) * 1.5, (DADO + FLOOR) / 2) for index in range(count))
    return planks + sheet(-HALF_WIDTH, HALF_WIDTH, FLOOR, DADO, BROWN, 0.02)


def service_bell():
    dome = lathe([(0, 0.2), *arc((0.72, 0.74), 0, 90, (0, 0.2), 7)], BRASS, 28)
    return cylinder(0.82, 0.2, BROWN, 0.06, 28) + dome + cylinder(0.05, 1.1, BRASS, sides=8) + knob(0.14, BRASS).at(z=1.14)


def ledge():
    top = box(2 * HALF_WIDTH, LEDGE_FAR - LEDGE_NEAR, 0.62, OAK, bevel=0.18).turn(x=35)
    # Printed at a slant, so that the grain runs on over the front edge.
    top = top.printed(Picture('ledge blank', 18, 4.5, '#D39552', (4, 4)), lambda centre, normal: True).turn(x=-35)
    return top.at(0, (LEDGE_NEAR + LEDGE_FAR) / 2, LEDGE_TOP - 0.62)


def counter_front():
    panels = group(slab(2.16, 1.6, 0.16, SAGE, 0.06, at=(2.25 * (index + 0.5), 0.4)) for index in range(-16, 16))
    rail = slab(2 * HALF_WIDTH, 0.3, 0.26, SAGE, 0.05, at=(0, 1.33))
    back = box(2 * HALF_WIDTH, 2.6, 1.5 - FLOOR, matt('#44573F', 'deep sage'), bevel=0).at(0, 16.15, FLOOR)
    nosing = box(2 * HALF_WIDTH, 0.6, 1, OAK, bevel=0.16).printed(EDGE, lambda centre, normal: True)
    nosing = nosing.turn(x=90).at(0, LEDGE_NEAR + 0.9, LEDGE_TOP - 0.38)
    return (panels + rail).turn(x=90).at(y=14.85) + nosing, back


def cast_on_wall(picture, corners, faces, towards):
    """How much of each pixel is open to a light from that direction."""
    depth = np.maximum(WALL - corners[:, 1], 0) / -towards[1]
    x = ((corners[:, 0] - towards[0] * depth - picture.at[0]) / picture.width + 0.5) * picture.columns
    y = (0.5 - (corners[:, 2] - towards[2] * depth - picture.at[1]) / picture.height) * picture.rows
    places = list(zip(x.tolist(), y.tolist()))
    mask = Image.new('L', (picture.columns, picture.rows), 255)
    draw = ImageDraw.Draw(mask)
    for face in faces:
        draw.polygon([places[index] for index in face], fill=0)
    return mask


def wall_light(things):
    """No colours: red is how much of the sun reaches the wall, green how much of the room, blue the plaster's mottle."""
    picture = Picture('wall light', 2 * HALF_WIDTH, CEILING - DADO, '#FFFFFF', (1700, 640), (0, (CEILING + DADO) / 2), grainy=True)
    pieces = [piece for piece in things.pieces if piece.casts]
    starts = np.cumsum([0] + [len(piece.points) for piece in pieces])
    corners = np.vstack([piece.points for piece in pieces])
    faces = [[int(start) + index for index in face] for piece, start in zip(pieces, starts) for face in piece.faces]

    def openness(directions, blur):
        masks = (cast_on_wall(picture, corners, faces, each).filter(ImageFilter.GaussianBlur(blur)) for each in directions)
        return sum(np.asarray(mask) / 255 for mask in masks) / len(directions)

    def spiral(count):
        return [polar(math.sqrt((index + 0.5) / count), index * 137.5) for index in range(count)]

    sun = openness([np.add(TO_SUN, (x * 0.07, 0, z * 0.07)) for x, z in spiral(8)], 1.3)
    room = openness([(x * 0.93, -math.sqrt(1 - 0.865 * (x * x + z * z)), z * 0.93) for x, z in spiral(32)], 4)
    mottle = 0.5 + (picture.noise(90, 45, 3) - 0.5) * 0.55 + (picture.noise(9, 5, 4) - 0.5) * 0.5
    picture.colours = np.dstack([sun, room, mottle]) ** (1 / 2.2)
    return picture


def shop():
    mended = ((television, -7.1, 0.35, 6), (camera, -3.5, 0.75, 0), (radio, 0.25, 0.55, 0), (alarm_clock, 3.75, 1.2, 0),
              (toaster, 7.15, 0.45, -6))
    stock = ((books(), -13.4, 0.4), (tin(0.8, 1.7, CORAL), -15.2, 0.5), (plant(1.5), -18, 0), (tin(0.75, 2.1, TEAL), 11.8, 0.6),
             (tin(0.6, 1.2, YELLOW), 13.5, 0.9), (books(), 15.2, 0.4), (plant(1.3), 19.2, 0.2),
             (globe(), -21.8, 0.1), (cartons(), -25.3, 0.3), (lantern(), 22.2, 0.4), (cartons(), 25.2, 0.2))
    shelf = upright(board(2 * HALF_WIDTH, SHELF_DEPTH, 0.42, (-29, -19, -9.6, 9.6, 19, 29)), 0, SHELF)
    shelf += group(upright(thing(), x, SHELF, off, turn, thing.__name__) for thing, x, off, turn in mended)
    clock, page = (-7.05, 14.9), (-7.05, 10.75)
    fitted = {
        'shelf': shelf,
        'stock': group(upright(thing, x, SHELF, off) for thing, x, off in stock),
        'window': upright(window(), 0, 0),
        'timepieces': upright(wall_clock(), *clock) + upright(calendar(), *page),
        'sconce': upright(board(4, 1.9, 0.32, (-1.3, 1.3)), *PHONE) + upright(sconce(), 7.2, 14, name='wall_lamp'),
        'tools': upright(tool_board(), -14.8, 10.6),
        'drawers': upright(drawers(), -23.9, 10.2),
        'door': upright(door(), DOOR, 0, 0.2),
        'rack': upright(coat_rack(), 24.9, 12.6),
        'rail': upright(slab(2 * HALF_WIDTH, 0.4, 0.36, OAK, 0.1), 0, DADO),
    }

    model = Model('shop')
    for name, solid in fitted.items():
        model.add(name, solid, radius=9, shaded=name not in ('door', 'rail'))
    phone = upright(telephone(), *PHONE, 0.35)
    things = group([*fitted.values(), phone])
    plaster = sheet(-HALF_WIDTH, HALF_WIDTH, DADO, CEILING, matt('#FFFFFF', 'plaster')).printed(wall_light(things))
    front, body = counter_front()
    unshaded = {
        'counter_wall': upright(plaster, 0, 0),
        'panelling': upright(panelling(), 0, 0),
        'floor': sheet(-HALF_WIDTH, HALF_WIDTH, LEDGE_FAR - 1, WALL, BROWN, FLOOR) + body,
        'Ledge': ledge(),
        'BackPicture': upright(screen('street', 2 * WINDOW_HALF, LINTEL - SILL, 0.03), 0, (LINTEL + SILL) / 2),
        'DoorPicture': upright(screen('outdoors', 6.4, LINTEL - DOORSTEP, 0.2), DOOR, (LINTEL + DOORSTEP) / 2, 0.2),
        'clockScreen': upright(screen('clock', 3.2, 1.28, 0.38), *clock),
        'calendarPage': upright(screen('calendar', 3.16, 3.95, 0.16), *page),
    }
    for name, solid in unshaded.items():
        model.add(name, solid, shaded=False)
    model.add('front', front, radius=14)
    model.add('telephone', phone, at=(PHONE[0], WALL - 1, PHONE[1]), radius=9)
    model.add('bell', service_bell().at(4.3, 15.9, LEDGE_TOP), at=(4.3, 15.9, LEDGE_TOP), radius=5)
    model.save()


if __name__ == '__main__':
    shop()
