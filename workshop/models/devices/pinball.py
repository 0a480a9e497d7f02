"""Job 18, Hector's pinball table, "High Tide". The show rolls the ball along a fixed path, so the playfield is built round that."""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc, smooth
from kit.device import Device, line, pose
from kit.electrics import board, capacitor, coil, lead, resistor
from kit.exploded import explode
from kit.hardware import rivet, screw, spring, washer
from kit.letters import HEAVY, text, text_on_arc
from kit.materials import BRASS, BRICK, CHROME, CREAM, DARK, GLASS, IRON, STEEL, TEAL, Material, enamel, matt, rubber
from kit.outlines import (around, blob, circle, edging, grid, grown, mirrored, moved, oval, polygon, rectangle, scaled, softened, stroke,
                          turned, union)
from kit.pictures import Picture, wood
from kit.playthings import facing_front, printed_words, star
from kit.shapes import ball, box, cylinder, decal, engraving, lathe, mould, plate, rod
from kit.solid import NEAR, group

NAVY, YELLOW, CORAL, AQUA, FOAM = '#1C3568', '#F7C52B', '#F0604A', '#4FC8C8', '#F6F1E0'
BLUE, SUN, PALE, RED = enamel(NAVY), enamel(YELLOW, 'yellow enamel'), enamel(CREAM, 'cream enamel'), enamel(CORAL, 'coral enamel')
SILVER = CHROME.but(colour='#F2F5F8', metal=0.7, roughness=0.16, coat=1)
PLY = Material('plywood', '#D9B27C', 0.6)

SLOPE = 0.13636
MIDDLE, WIDTH, NEAR_END, FAR_END = -0.3, 10.4, -8.1, 8.1
FIELD = rectangle(9.5, 13.7, 0.2, (MIDDLE, -0.8))
CENTRE = -0.55
FLOOR, RAIL, BACKBOX = 0.35, 1.45, 6.35
BALL, LANE = 0.45, 3.6375
BUMPERS = [((-3.2, 1.12), CORAL), ((0.75, 2.55), YELLOW), ((1.5, 0.4), AQUA)]
APRON_SCREWS = [(-4.2, -7), (2.5, -7)]
FIELD_SCREWS = [(-4.45, 5.45), (3.85, 5.45)]
BAR_SCREWS = [(MIDDLE - 4.3, -7.82), (MIDDLE + 4.3, -7.82)]
BACKGLASS, SCORE = 10.35, 6.95


def height(y):
    """Of the playfield."""
    return 2.3 + (7.5 + y) * SLOPE


def sloped(solid):
    """Shears what was built on level ground onto the playfield's slope; upright stays upright."""
    shear = np.identity(4)
    shear[2, 1], shear[2, 3] = SLOPE, height(0)
    return solid.transformed(shear)


def on_field(solid, x, y, up=0):
    return solid.turn(x=math.degrees(math.atan(SLOPE))).at(x, y, height(y) + up)


def waves(width, y, length, depth, shift=0):
    """Everything below a row of crests."""
    bites = union(circle(length * 0.56, (x + shift, y + length * 0.3), 24) for x in np.arange(-width, width, length))
    return rectangle(2 * width, depth, at=(0, y - depth / 2)) - bites


def fish(at, size=1, turn=0):
    shape = (oval(0.3, 0.17, (0.1, 0), 20) | polygon([(-0.12, 0), (-0.42, 0.2), (-0.35, 0), (-0.42, -0.2)])) - circle(0.035, (0.26, 0.04))
    return moved(turned(scaled(shape, size), turn), *at)


def draw_octopus(picture, at, size):
    """The captain of the table."""
    def put(shape):
        return moved(scaled(shape, size), *at)

    curls = ([(0.1, -0.4), (0.2, -1.1), (0.5, -1.5), (0.8, -1.35), (0.68, -1.15)],
             [(0.4, -0.4), (0.9, -0.9), (1.4, -0.9), (1.55, -0.55), (1.3, -0.5)],
             [(0.6, -0.2), (1.2, -0.25), (1.6, 0.1), (1.55, 0.5), (1.3, 0.42)])
    arms = [smooth(curl, 8) for curl in curls]
    tapering = union(stroke(arm[step:step + 2], 0.48 - 0.01 * step) for arm in arms for step in range(len(arm) - 1))
    body = oval(0.85, 0.8, (0, 0.15), 48) | mirrored(tapering)
    cap = blob([(-0.75, 1.05), (0, 1.35), (0.75, 1.05), (0.55, 0.75), (-0.55, 0.75)])
    picture.fill(put(grown(body | cap, 0.07)), NAVY).fill(put(body), CORAL)
    picture.fill(put(mirrored(union(circle(0.05, arm[step], 10) for arm in arms for step in (8, 12, 16, 20, 24)))), '#FFC9B0')
    picture.fill(put(cap), FOAM).fill(put(rectangle(1.3, 0.24, 0.1, (0, 0.72))), NAVY).fill(put(star(0.17, (0, 1.04))), YELLOW)
    picture.fill(put(mirrored(oval(0.2, 0.24, (0.33, 0.2), 24))), FOAM).fill(put(mirrored(circle(0.11, (0.31, 0.18), 16))), NAVY)
    picture.fill(put(stroke(arc(0.22, 205, 335, (0, -0.06), 8), 0.07)), NAVY)


def field_picture():
    art = Picture('playfield', 9.5, 13.7, '#6FD0D8', 1024, (MIDDLE, -0.8))
    for index, colour in enumerate(('#4FB8D0', '#3A98C4', '#2C78B0', '#24589A')):
        art.fill(waves(7, 3.6 - 2.3 * index, 1.1, 14, 0.55 * index), colour)
    art.fill(waves(7, -6.2, 2.4, 3, 0.65), '#F0D494')
    art.fill(union(edging(circle(size, at, 20), 0.04) for at, size in (((-1.9, 0.3), 0.16), ((-1.6, 0.8), 0.11), ((-1.9, 1.3), 0.2),
                                                                     ((2.2, -2.3), 0.14), ((-4, -1.6), 0.15))), FOAM, 0.8)
    art.fill(fish((-1.3, 2.4), 1.2, 15) | fish((-2.1, 2.9), 0.9, 15) | fish((-3.7, -0.8), 1, -10), YELLOW)
    art.fill(moved(text_on_arc('HIGH TIDE', 0.56, 3.05, 116, HEAVY, 0.1), -0.64, 1.35), NAVY)
    for at, colour in BUMPERS:
        art.fill(star(1.2, at, 12, 0.78), FOAM).fill(circle(0.88, at), colour)
    draw_octopus(art, (CENTRE, -1.85), 1.3)
    art.fill(rectangle(1, 8.6, at=(3.7, -3.4)), '#F0D494')
    return art.fill(union(polygon([(LANE - 0.25, y), (LANE + 0.25, y), (LANE, y + 0.45)]) for y in (-3.8, -2.8, -1.8, -0.8)), CORAL)


def post(colour=RED):
    return cylinder(0.16, 0.7, colour, 0.04, 12) + cylinder(0.24, 0.2, rubber(FOAM), 0.08, 14).at(z=0.28)


def flipper(name, degrees):
    outline = (circle(0.36) | circle(0.17, (1.45, 0))).convex_hull
    bat = plate(outline, 0.6, SUN, 0.08) + plate(grown(outline, 0.06), 0.26, rubber(CORAL), 0.05).at(z=0.16) + rivet(0.15).at(z=0.6)
    return bat.named(name).turn(z=degrees)


def playfield():
    sockets = union(circle(0.3, at) for at, _ in BUMPERS)
    sheet = plate(FIELD - sockets, 0.25, PLY.but(roughness=0.35, coat=0.5), 0).printed(field_picture()).at(z=-0.25)
    inside = rectangle(9, 12, at=(MIDDLE, 1.55 - 6)) | oval(4.5, 4.15, (MIDDLE, 1.55), 72)
    arch = plate(FIELD - inside, 0.6, SUN, 0.04, 0)
    divider = plate(stroke([(3.05, -7.4), (3.05, 0.9)], 0.16), 0.6, SILVER, 0.04, 0)
    sling = polygon([(2.15, -4.85), (2.95, -4.4), (2.95, -2.75)])
    corners = list(sling.exterior.coords)[:3]
    slings = (plate(grown(sling, 0.2), 0.2, rubber(FOAM), 0.07).at(z=0.25) + plate(grown(sling, 0.15), 0.08, RED, 0.02).at(z=0.68)
              + (cylinder(0.12, 0.7, SILVER, sides=8) + rivet(0.1, BRASS).at(z=0.76)).at_each(corners))
    guides = plate(stroke([(2.5, -5.7), (3.4, -5.1)], 0.16), 0.5, SILVER, 0.04, 0)
    targets = (box(0.14, 0.6, 0.7, PALE) + rod((0.06, 0, 0.38), (0.1, 0, 0.38), 0.2, RED)).at_each((-4.65, y) for y in (-2.3, -1.5, -0.7))
    lamps = group(cylinder(0.22, 0.02, Material('insert', colour, 0.2, coat=1, glow=0.25)).at(CENTRE + x, y)
                  .named(f'insert{index}', moves=False, glow=colour)
                  for index, (x, y, colour) in enumerate(((-1.1, -4.4, '#FFD95A'), (-0.55, -4.65, '#FF9A5A'), (0, -4.75, '#FFF3C8'),
                                                          (0.55, -4.65, '#FF9A5B'), (1.1, -4.4, '#FFD95B'))))
    fixed = sheet + arch + divider + (slings + guides).mirrored().at(CENTRE) + targets + post().at_each([(2.75, -1.9), (-1.5, 3.1)])
    fixed = fixed.cut(cylinder(0.19, 2, DARK).at(z=-1).at_each(APRON_SCREWS + FIELD_SCREWS))
    moving = (on_field(flipper('flipL', -24), CENTRE - 2.1, -5.98, 0.02) + on_field(flipper('flipR', 204), CENTRE + 2.1, -5.98, 0.02)
              + ball(BALL, SILVER).named('ball').at(LANE, -5.7, height(-5.7) + BALL + 0.02))
    return sloped(fixed + lamps) + moving


def bumper(index):
    at, colour = BUMPERS[index]
    light = Material(f'bumper light {index}', colour, 0.2, coat=1, glow=0.35)
    skirt = lathe([(0, -0.2), (0.26, -0.2), (0.26, 0.01), (0.74, 0.01), (0.74, 0.07), (0.42, 0.22), (0.42, 0.72), (0, 0.72)], PALE, 28)
    hoop = lathe([(0.4, 0.5), (0.68, 0.56), (0.68, 0.62), (0.4, 0.62)], SILVER, 28)
    cap = lathe([(0, 0.72), (0.8, 0.72, 0.06), (0.8, 0.92, 0.1), (0.52, 1.08), (0, 1.08)], light, 28)
    cap += decal(star(0.42), matt(NAVY)).at(z=1.08)
    return on_field(skirt + hoop + cap.named(f'cap{index}', moves=False, glow=colour), *at)


def apron():
    notch = polygon([(CENTRE - 2.6, -6.5), (CENTRE, -7.2, 0.5), (CENTRE + 2.6, -6.5)])
    outline = softened(rectangle(7.65, 1.05, at=(-0.9, -7.05)) - notch, 0.08, 0)
    words = printed_words('3 BALLS', 0.2, NAVY, (-3, -6.98)) + printed_words('NO TILT', 0.2, NAVY, (1.42, -7))
    sheet = plate(outline, 0.5, PALE, 0.05, 0).at(z=0.01).cut(cylinder(0.19, 1, DARK).at_each(APRON_SCREWS))
    return sloped(sheet + words.at(z=0.51))


def glass():
    outline = rectangle(9.9, 13.7, 0.15, (MIDDLE, -0.6))
    frame = plate(outline - grown(outline, -0.26), 0.12, SILVER, 0.04)
    return sloped((frame + plate(grown(outline, -0.2), 0.05, GLASS.but(opacity=0.05), 0).at(z=0.03)).at(z=RAIL + 0.01))


def lock_bar():
    bar = plate(rectangle(WIDTH + 0.1, 1, (0.1, 0.1, 0.45, 0.45), (MIDDLE, -7.7)), 0.3, SILVER, 0.12, 0)
    rebate = box(10, 0.6, 0.3, bevel=0).at(MIDDLE, -7.2, -0.15)
    bar = bar.cut(rebate, cylinder(0.15, 1, DARK).at(z=-0.5).at_each(BAR_SCREWS))
    return sloped((bar + printed_words('PIER AMUSEMENTS', 0.26, NAVY, (MIDDLE, -7.72), 0.25).at(z=0.3)).at(z=RAIL + 0.005))


def side_picture():
    art = Picture('cabinet side', 16.4, 6.4, NAVY, 768, (0, 2.9))
    art.fill(waves(9, 2.2, 1.6, 4), YELLOW).fill(waves(9, 1.85, 1.6, 4), '#2C78B0').fill(waves(9, 0.95, 1.6, 4, 0.8), '#24589A')
    return art.fill(fish((1, 3.3), 2, 25) | fish((4.2, 3.9), 2.4, -15) | fish((-2.2, 2.95), 1.4, 10), YELLOW)


def floor_picture():
    grain = wood('cabinet floor', 9.6, 16.4, '#E0BE88', '#FBE8C0', 768)
    grain.fill(edging(rectangle(4.4, 1.5, 0.2, (-1.4, -0.2)), 0.05) | text('TABLE No. 3', 0.42, (-1.4, 0.05), HEAVY), BRICK, 0.8)
    grain.fill(text('Hector  9 999 990', 0.28, (-1.4, -0.55)), NAVY, 0.85)
    for at, size in (((0, 3.6), (6.2, 3.2)), ((-1.9, -2.8), (4.4, 2.6)), ((-1.7, -6), (4.6, 2.4))):
        grain.fill(edging(rectangle(*size, 0.2, at), 0.04), '#8A6234', 0.7)
    draw_octopus(grain, (0, 3.7), 0.85)
    return grain


def chimes():
    """Three bars, each with the coil that strikes it."""
    bars = group((box(0.62, length, 0.14, enamel(colour, 'chime'), 0.12).at(z=0.62) + rivet(0.09).at_each([(0, -0.9, 0.76), (0, 0.9, 0.76)])
                  + coil(0.3, 0.8, 5).turn(x=90).at(0, -1.85, 0.36)).at(0.8 * index - 0.8)
                 for index, (length, colour) in enumerate(((3.4, CORAL), (3, YELLOW), (2.6, AQUA))))
    return bars + box(2.5, 0.3, 0.62, PLY).at_each([(0, -0.9), (0, 0.9)])


def cabinet():
    outline = rectangle(WIDTH, FAR_END - NEAR_END, 0.5, (MIDDLE, 0))
    rim = RAIL + height(0)
    walls = plate(outline, rim, BLUE, 0.06, 0.15).warped(lambda x, y, z: (x, y, z + SLOPE * y * (z > 1)))
    walls = walls.turn(z=-90).turn(x=-90).printed(side_picture(), lambda centre, normal: abs(normal.z) > 0.99).turn(x=90).turn(z=90)
    walls = walls.painted(SUN, lambda centre, normal: normal.z > 0.5)
    well = plate(grown(FIELD, 0.03), 8, PLY, 0).at(z=FLOOR)
    barrel = facing_front(cylinder(0.2, 1.2).at(z=-0.6), LANE, NEAR_END + 0.2, height(-5.7) + BALL - 0.1)
    walls = walls.cut(well).cut(barrel, sloped(cylinder(0.15, 1, DARK).at(0, -0.05, RAIL - 0.6).at_each(BAR_SCREWS)))
    walls = walls.at(-MIDDLE).printed(floor_picture(), lambda centre, normal: normal.z > 0.999).at(MIDDLE)
    ledges = sloped(box(0.3, 13, 0.25, PLY, bevel=0).at(4.62, -0.8, -0.51).mirrored().at(MIDDLE))
    leg = lathe([(0, -2.5), (0.5, -2.5, 0.08), (0.5, -2.3, 0.08), (0.24, -2.2), (0.5, 0), (0.62, 0.05), (0.62, 1.5, 0.2), (0, 1.7)],
                SILVER, 20)
    legs = leg.at_each((MIDDLE + x, y) for x in (-5.02, 5.02) for y in (-7.85, 7.85)).cut(well.at(z=-0.02))
    buttons = (washer(0.3, 0.48, 0.1, SILVER) + cylinder(0.32, 0.3, RED, 0.12)).turn(y=90).at(WIDTH / 2, -6.2, 2.9).mirrored().at(MIDDLE)
    door = (plate(rectangle(3.4, 2.1, 0.3), 0.12, SILVER, 0.05, 0) + printed_words('ONE COIN', 0.24, NAVY, (0, -0.58)).at(z=0.12)
            + (box(0.7, 0.9, 0.12, SUN, 0.12) + decal(rectangle(0.1, 0.56), DARK).at(z=0.12)).at(0.6, 0.3, 0.12).mirrored())
    wires = group(lead([(x, -2.2 + 0.2 * index, 0.1), (x + 0.5, -1.6 + 0.3 * index, 0.15), (1.2 + 0.2 * index, 0.6, 0.1),
                        (1 + 0.5 * index, 1.85, 0.1)], colour, 0.08)
                  for index, (x, colour) in enumerate(((0.15, CORAL), (0.4, YELLOW), (0.65, TEAL))))
    words = printed_words('HIGH TIDE', 0.62, CORAL, (0, 0.4)) + printed_words('DOES NOT FLOAT', 0.3, NAVY, (0, -0.55))
    label = plate(rectangle(6, 2.6, 0.4), 0.05, PALE, 0) + words.at(z=0.05)
    return (walls + label.turn(x=180).at(MIDDLE) + ledges + legs + buttons + facing_front(door, MIDDLE, NEAR_END, 1.7) + backbox()
            + (chimes().at(2.65, -2.6) + wires).at(z=FLOOR))


def backglass_outline():
    return rectangle(8.6, 4.5, (2.1, 2.1, 0.3, 0.3))


def back_picture():
    art = Picture('backbox back', WIDTH, 7.9, NAVY, 512, (0, 9.5))
    art.fill(circle(2.9, (0, 9.9), 64), YELLOW).fill(circle(2.7, (0, 9.9), 64), AQUA)
    draw_octopus(art, (0, 10), 1.3)
    return art.fill(grid(rectangle(0.2, 0.7, 0.09, (0, 6.35)), 13, 1, 0.55), '#0E1A36')


def backbox():
    outline = rectangle(WIDTH, 7.9, (3, 3, 0.3, 0.3), (0, 9.5))
    depth = FAR_END - BACKBOX
    hollow = moved(grown(backglass_outline(), 0.03), 0, BACKGLASS) | rectangle(5.06, 1.46, 0.2, (0, SCORE))
    body = plate(outline, depth, BLUE, 0.15).painted(SUN, lambda centre, normal: abs(normal.z) < 0.99 and centre.y > 5.86)
    body = body.cut(engraving(hollow, 0.6, PALE).at(z=depth)).printed(back_picture(), lambda centre, normal: normal.z < -0.99)
    border = moved(grown(backglass_outline(), 0.42), 0, BACKGLASS).exterior
    marquee = [border.interpolate(share, normalized=True).coords[0] for share in np.arange(34) / 34]
    bulb = lathe(arc(0.17, -20, 90, (0, 0.05), 3) + [(0, 0)], Material('bulb', '#FFE08A', 0.2, coat=1, glow=0.4), 10)
    bulbs = bulb.at_each((x, y, depth) for x, y in marquee if y > BACKGLASS - 2.4).named('marquee', moves=False, glow='#FFE08A')
    lamps = (bulb.scaled(1.4) + washer(0.2, 0.34, 0.06)).at_each((x, BACKGLASS + y, depth - 0.6) for x in (-2.4, 0, 2.4) for y in (-1, 1))
    stars = plate(star(0.6, (3.75, SCORE)), 0.1, SUN, 0.02, 0).at(z=depth).mirrored()
    return facing_front(body + bulbs + lamps + stars, MIDDLE, FAR_END)


def backglass():
    art = Picture('backglass', 8.6, 4.5, '#FFD870', 1024)
    art.fill(moved(around(polygon([(0, 0), (7, -0.7), (7, 0.7)]), 16), 0, -1.2), '#FFB84A').fill(circle(1.35, (0, -1.1), 48), '#FFF0B8')
    art.fill(rectangle(2.9, 0.14, at=(-2.9, -0.85)) | grid(rectangle(0.1, 1, at=(-2.9, -1.35)), 6, 1, 0.5), NAVY)
    wheel = edging(circle(0.62, sides=40), 0.06) | around(rectangle(0.62, 0.035, at=(0.31, 0)), 8)
    art.fill(moved(wheel, -3, 0) | stroke([(-3.35, -0.8), (-3, 0), (-2.65, -0.8)], 0.07), NAVY)
    art.fill(moved(around(circle(0.12, (0.62, 0), 14), 8), -3, 0), CORAL)
    art.fill(polygon([(2.75, -1.5), (3.45, -1.5), (3.3, 0.1), (2.9, 0.1)]), FOAM)
    art.fill(rectangle(0.6, 0.3, at=(3.1, -0.95)) | rectangle(0.5, 0.3, at=(3.1, -0.35)), CORAL)
    art.fill(polygon([(2.78, 0.3), (3.42, 0.3), (3.1, 0.65)]), CORAL)
    art.fill(rectangle(0.56, 0.07, at=(3.1, 0.1)), NAVY).fill(waves(5, -1.3, 0.8, 2), '#3A98C4')
    draw_octopus(art, (0, -0.72), 0.92)
    title = text('HIGH TIDE', 0.78, (0, 1.3), HEAVY, 0.04)
    art.fill(waves(5, -1.8, 0.8, 2, 0.4), '#24589A').fill(grown(title, 0.13), NAVY).fill(title, FOAM)
    outline = backglass_outline()
    pane = plate(grown(outline, -0.05), 0.1, Material('painted pane', FOAM, 0.2, coat=1), 0).printed(art)
    frame = plate(outline - grown(outline, -0.16), 0.24, SUN, 0.05)
    return facing_front(pane.at(z=0.04) + frame, MIDDLE, BACKBOX + 0.14, BACKGLASS)


def display():
    figures = Picture('score', 4.5, 1.05, '#1B2140', 512).fill(text('000000', 0.62, weight=HEAVY, spacing=0.16), '#FFCF3A')
    panel = plate(rectangle(4.5, 1.05), 0.04, Material('display', '#1B2140', 0.3, glow=0.3), 0).printed(figures)
    panel = panel.named('score-screen', moves=False)
    frame = plate(rectangle(5, 1.4, 0.2) - rectangle(4.46, 1.01, 0.1), 0.2, SILVER, 0.05)
    return facing_front(box(4.8, 1.25, 0.4, IRON) + panel.at(z=0.41) + frame.at(z=0.4), MIDDLE, BACKBOX + 0.52, SCORE)


def plunger():
    shaft = cylinder(0.16, 2.9, STEEL, 0.03).at(z=-1.9) + spring(0.26, 0.7, 4, 0.08, BRASS).at(z=0.2)
    shaft += washer(0.16, 0.5, 0.16, SILVER).at(z=0.02)
    return facing_front(shaft + ball(0.58, RED).scaled(1, 1, 0.8).at(z=1.3), LANE, NEAR_END, height(-5.7) + BALL - 0.1)


def lamp_board():
    places = [(x, y) for x in (-2.2, -1.1, 0, 1.1, 2.2) for y in (-0.5, 0.75)]
    traces = [[(x, 0.4), (x + 0.55, 0.1), (x + 0.55, -1.2)] for x in (-2.2, -1.1, 0, 1.1)] + [[(-2.7, 1.3), (2.7, 1.3)]]
    sheet = board(rectangle(6, 3, 0.2), traces, 0.14, print_=text('LAMPS', 0.2, (2.3, -1.2), HEAVY), name='lamp board')
    lamps = group((cylinder(0.3, 0.18, BRASS, sides=14) + lathe([(0, 0), *arc(0.27, -50, 90, (0, 0.4), 5)],
                                                               enamel((CORAL, YELLOW, AQUA)[index % 3], 'lamp'), 14)).at(*place, 0.14)
                  for index, place in enumerate(places))
    return (sheet + lamps).at(MIDDLE, 3.6, FLOOR + 0.01)


def relay_board():
    traces = [[(-1.9, -0.9), (0.3, -0.9), (0.6, -0.6)], [(-1.9, -0.5), (-0.6, -0.5)], [(0.9, -0.95), (1.9, -0.95)], [(0.7, 1), (1.9, 1)]]
    sheet = board(rectangle(4.2, 2.4, 0.2), traces, 0.14, print_=text('KICK', 0.2, (0.2, -0.3), HEAVY), name='relay board')
    fitted = (coil(0.36, 0.72, 6).at(z=0.06).at_each([(-1.5, 0.5), (-0.65, 0.5), (0.2, 0.5)]) + capacitor(0.36, 0.8, NAVY).at(1.4, 0.35)
              + resistor(0.7).at(1.35, -0.5))
    return (sheet + fitted.at(z=0.14)).at(MIDDLE - 1.9, -2.8, FLOOR + 0.01)


def coin_tray():
    pan = mould(rectangle(4.4, 2.2, 0.35), [(0, 0, 0.08), (0, 0.7, 0.04), (-0.12, 0.7, 0.04), (-0.2, 0.1, 0.08)], enamel(TEAL, 'tray'))
    coin = cylinder(0.36, 0.07, BRASS, 0.015, 18) + decal(star(0.22), matt('#9A6A20', 'stamp')).at(z=0.07)
    return (pan + coin.at_each([(-1.3, 0.3, 0.1), (-1.1, 0.15, 0.17), (1.2, -0.3, 0.1)])).at(MIDDLE - 1.7, -6, FLOOR + 0.01)


def on_slope(places, up):
    return [(x, y, height(y) + up) for x, y in places]


table = Device('pinball', 18, ('Pinball machine', 'Bàn bắn bi'), short_name=('Pinball', 'Bàn bi'),
               tip=('The bar at the front holds the glass.', 'Thanh chặn phía trước giữ tấm kính.'),
               start=pose(spin=-12, tilt=-24), finish=pose(spin=-12, tilt=-24), palette={'body': NAVY, 'trim': YELLOW})

part = table.part
part('cabinet', ('Cabinet', 'Thùng bàn'), cabinet(), after=['lamps', 'relays', 'coins', 'backglass', 'display'], housing=True)
part('lamps', ('Lamp board', 'Bo đèn'), lamp_board(), after=['field'])
part('relays', ('Relay board', 'Bo rơ-le'), relay_board(), after=['field'])
part('coins', ('Coin tray', 'Khay xu'), coin_tray(), after=['field'])
part('field', ('Playfield', 'Mặt bàn'), playfield(), after=['apron', 'bump0', 'bump1', 'bump2', 'plunger'])
for index in range(3):
    part(f'bump{index}', ('Bumper', 'Nấm nảy'), bumper(index), after=['glass'])
part('apron', ('Front plate', 'Tấm chắn'), apron(), after=['glass'])
part('plunger', ('Plunger', 'Cần bắn'), plunger(), out=NEAR)
part('glass', ('Table glass', 'Kính bàn'), glass(), after=['bar', 'backglass', 'display'])
part('bar', ('Lock bar', 'Thanh chặn'), lock_bar())
part('backglass', ('Back glass', 'Kính tranh'), backglass(), out=NEAR, dirtSides=True)
part('display', ('Score display', 'Bảng điểm'), display(), out=NEAR)
SQUARE = (0, -SLOPE, 1)
table.screws(on_slope(BAR_SCREWS, RAIL + 0.305), holds='bar', out=SQUARE, solid=screw(0.66, 0.6))
table.screws(on_slope(APRON_SCREWS, 0.51), holds='apron', prefix='a', out=SQUARE, after=['glass'], solid=screw(0.7, 0.7))
table.screws(on_slope(FIELD_SCREWS, 0.6), holds='field', prefix='f', out=SQUARE, after=['glass'], solid=screw(0.72, 0.8, BRASS))

table.clean('backglass', 'sponge', toolSkin='squeegee', face='+z', bothSides=True, strength=1.6, res=512, tough=0.04)
table.clean('coins', 'vacuum', face='+y', bothSides=True, strength=2.2, look='Sand', tough=0.6)
table.clean('field', 'sponge', face='+y', view='+y', strength=2.4, res=512, tough=0.4)
table.repair('lamps', ('the lamps light in the wrong places', 'đèn sáng lung tung'), game='lightboard', dmgKind='pop', dmgScale=1.3)
table.repair('relays', ('salt air has eaten the solder', 'hơi muối ăn mòn mối hàn'), game='solder', tier=2, dmgKind='corrode')
table.plan(role='teach', intro='lightboard, squeegee', basePart='cabinet', twins=True, loose=['bump0', 'bump1', 'bump2', 'plunger'],
           faceUp=['backglass:0,0,1', 'display:0,0,1'], winTune='rock')
explode(table, first=['plunger'], lift=0.3,
        out=dict(plunger=2.2),
        y=dict(lamps=3.4, relays=3.4, coins=3.4, field=5, bump=7, apron=6.4, a=7.6, f=6.6, glass=10, bar=11.2, s=12.4),
        z=dict(glass=0.8, bar=1, s=1.1))

table.story('hector', ('Hector', 'Chú Hector'), opening=[
    line("The last table from the pier. I rowed it ashore myself, with an octopus pushing. You'll find him on the glass.",
         'Cái bàn cuối cùng của cầu tàu đấy. Chính tay tôi chèo thuyền chở nó vào bờ, có con bạch tuộc đẩy giúp. Trên kính có hình nó đấy.'),
    line('The night we closed, I switched it off last. I have not had the heart to try it since. Well, once. It smoked.',
         'Đêm đóng cửa, tôi tắt nó sau cùng. Từ đó tôi chẳng nỡ bật lại. À, có một lần. Nó bốc khói.', 'worried'),
    line("Then it's time the tide came in again.", 'Vậy thì tới lúc con nước lên lại rồi chú.', who='nam'),
], after=[
    line('Those three chimes... I can smell the chips and the wet planks. No, that is salt in my eye. Old salt.',
         'Ba tiếng chuông ấy... Tôi ngửi thấy cả mùi khoai chiên với ván ướt. Không, muối vào mắt thôi. Muối từ hồi đó.', 'happy'),
    line('Free play at the fair! And if you saw a score written inside, it is perfectly true.',
         'Hội chợ này cho chơi miễn phí! Còn nếu anh thấy số điểm ghi bên trong thì nó hoàn toàn có thật đấy.', 'happy'),
])
table.save()
