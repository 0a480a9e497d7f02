"""Job 4, Toby's brick game. It is modelled face up and then laid face down, as it is worked on and as the game expects it."""
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc
from kit.device import Device, line, pose
from kit.electrics import battery, board, capacitor, chip, lead, resistor, speaker
from kit.faults import hang_on
from kit.hardware import screw, spring
from kit.letters import HEAVY, LIGHT, text
from kit.materials import BRASS, BRICK, CREAM, DARK, GLASS, MUSTARD, ORANGE, STEEL, Material, enamel, fabric, matt, plastic, rubber
from kit.outlines import (around, blob, circle, edging, grid, grown, moved, polygon, rectangle, ring, rosette, scaled, softened, stroke,
                          turned, union)
from kit.pictures import Picture
from kit.shapes import ball, box, cylinder, decal, engraving, hoop, lathe, mould, opening, plate, wire
from kit.solid import DOWN, UP, group

BLUE, GREEN, RED = '#28467F', '#2A9486', '#D43C26'
ORANGE_PLASTIC = enamel(ORANGE, 'orange plastic')
FRONT_PLASTIC = enamel(CREAM, 'cream plastic')
BACK_PLASTIC = enamel(BLUE, 'navy plastic')
MOULDED = matt('#B4C6E6', 'moulded letters')
LCD, LCD_FAINT, LCD_INK = '#A6B886', '#98AA79', '#1F2A19'

WIDTH, HEIGHT, WALL = 5.6, 8.6, 0.16
OUTLINE = rectangle(WIDTH, HEIGHT, (2.0, 2.0, 0.8, 0.8))
# Heights, from the back up.
SEAM, BOARD_BACK, BOARD_FACE, FLANGE, CEILING, FACE = 0.92, 1.0, 1.1, 1.42, 1.54, 1.7
SCREW_SEAT = 0.2

SCREEN_AT = (0, 1.62)
SCREEN_SIZE = (3.4, 3.4 * 275 / 256)
WINDOW = rectangle(SCREEN_SIZE[0] + 0.04, SCREEN_SIZE[1] + 0.04, 0.12, SCREEN_AT)
BEZEL = rectangle(4.36, 4.55, (1.25, 1.25, 0.4, 0.4), (0, 1.68))
BEZEL = softened(BEZEL | grown(WINDOW, 0.16), 0.2, 0.6)
CROSS_AT, ROUND_AT, SPEAKER_AT = (-1.4, -1.78), (1.42, -1.65), (-1.45, -3.46)
CROSS = moved(softened(rectangle(1.8, 0.64) | rectangle(0.64, 1.8), 0.16, 0.08), *CROSS_AT)
ROUND = 0.8
SMALL_KEYS = {(0.05, -3.28): ('ON', GREEN), (0.85, -3.28): ('TUNE', MUSTARD), (1.65, -3.28): ('PAUSE', RED)}
CROSS_DOMES = [(CROSS_AT[0] + x, CROSS_AT[1] + y) for x, y in ((0.58, 0), (0, 0.58), (-0.58, 0), (0, -0.58))]
POSTS = [(-2.28, 2.2), (2.28, 2.2), (2.28, -2.72), (-2.28, -2.72)]
WELL_AT, WELL_SIZE = (0, -2.3), (3.4, 1.62)
WELL = rectangle(*WELL_SIZE, 0.14, WELL_AT)
CELL, CELL_Z = 0.35, 0.47

HOUSE = ('..........',
         '..........',
         '....##....',
         '....##....',
         '..........',
         '..........',
         '..........',
         '..........',
         '..........',
         '.......#..',
         '.......#..',
         '..##..##..',
         '####..####',
         '.########.',
         '.#..##..#.',
         '.#..##..#.',
         '.########.',
         '.###..###.',
         '.###..###.',
         '.###..###.')
SEGMENTS = {'0': 'abcdef', '1': 'bc', '4': 'bcfg', '8': 'abcdefg', '9': 'abcdfg'}


def behind(solid, z=0):
    """Turns a solid over, to be seen from the back, where left is right."""
    return solid.turn(y=180).at(z=z)


def small_key_outline(place):
    return rectangle(0.62, 0.38, 0.17, place)


def figures(digits, x, y):
    """Seven-segment figures, in the screen's pixels."""
    bars = {'a': (0, 13, 1), 'b': (7, 6.5, 0), 'c': (7, -6.5, 0), 'd': (0, -13, 1), 'e': (-7, -6.5, 0), 'f': (-7, 6.5, 0), 'g': (0, 0, 1)}
    bar = polygon([(-6, 0), (-3.8, -2.2), (3.8, -2.2), (6, 0), (3.8, 2.2), (-3.8, 2.2)])
    return union(moved(turned(bar, 0 if bars[name][2] else 90), x + 22 * index + bars[name][0], y + bars[name][1])
                 for index, digit in enumerate(digits) for name in SEGMENTS[digit])


def screen_picture():
    """Laid out on 256 by 275 with a well of 10 by 20 cells, where the finale plays its own game. y runs down from 0 to -275."""
    def cell(column, row):
        return 17 + 12.67 * column, -17 - 12.67 * row

    def brick(at):
        return rectangle(10, 10, 0.4, at)

    picture = Picture('lcd', 256, 275, LCD, (768, 825), (128, -137.5))
    picture.fill(union(rectangle(10, 10, 0.8, cell(column, row)) for column in range(10) for row in range(20)), LCD_FAINT)
    picture.fill(figures('8888', 166, -56) | figures('8888', 166, -122), LCD_FAINT)
    bricks = [brick(cell(column, row)) for row, cells in enumerate(HOUSE) for column, mark in enumerate(cells) if mark == '#']
    bricks += [brick((186.3 + 12.67 * column, -182 - 12.67 * row)) for column, row in ((1, 0), (0, 1), (1, 1), (2, 1))]
    words = [text(word, 11, (199, y), HEAVY, 0.1) for word, y in (('SCORE', -26), ('BEST', -92), ('NEXT', -160))]
    sun = moved(circle(8, sides=24) | around(stroke([(12.5, 0), (17, 0)], 2.6), 8), 199, -238)
    ink = union([*bricks, *words, sun, edging(rectangle(132, 258.5, 2, (74, -137.4)), 1.4), figures('9890', 166, -56),
                 figures('9900', 166, -122)])
    return picture.fill(ink, LCD_INK)


def screen():
    """The panel is a mesh of its own, which its picture fills exactly."""
    panel = plate(rectangle(256, 275, at=(128, -137.5)), 4, Material('lcd', LCD, 0.55), bevel=0).printed(screen_picture())
    panel = panel.at(-128, 137.5).scaled(SCREEN_SIZE[0] / 256).named('bg-screen', moves=False).at(*SCREEN_AT, 1.42)
    inside = rectangle(SCREEN_SIZE[0] - 0.02, SCREEN_SIZE[1] - 0.02, 0.04, SCREEN_AT)
    frame = plate(grown(inside, 0.15) - inside, 0.26, STEEL, bevel=0.03).at(z=1.26)
    foil = plate(grown(inside, 0.05), 0.1, Material('foil', '#8E979F', 0.45, metal=0.5), bevel=0).at(z=1.3)
    stamp = behind(decal(text('LCD 10 x 20', 0.26, SCREEN_AT, HEAVY) | edging(rectangle(2.9, 0.66, 0.1, SCREEN_AT), 0.03), matt(BLUE)), 1.3)
    strip = box(3, 0.24, 0.19, rubber('#E9917A')) + behind(decal(grid(rectangle(0.05, 0.16), 24, 1, 0.12), DARK))
    return panel + frame + foil + stamp + strip.at_each([(0, SCREEN_AT[1] + side * 1.5, BOARD_FACE + 0.012) for side in (-1, 1)])


def glass():
    frame = plate(grown(BEZEL, -0.02) - grown(WINDOW, -0.02), 0.13, BACK_PLASTIC, bevel=0.05, under=0)
    dashes = group(decal(rectangle(0.36, 0.1, 0.05, (0.46 * index - 0.69, 3.7)), enamel(colour, 'dash'))
                   for index, colour in enumerate((ORANGE, MUSTARD, GREEN, RED)))
    name = decal(text('BRICK BY BRICK', 0.17, (0, -0.4), HEAVY, 0.22), matt(CREAM, 'print'))
    pane = plate(grown(WINDOW, 0.02), 0.04, GLASS, bevel=0).at(z=0.06)
    return (frame + pane + (dashes + name).at(z=0.13)).at(z=FACE - 0.065)


def front_shell():
    body = half_shell(FACE - SEAM - 0.012, FRONT_PLASTIC).turn(y=180).at(z=FACE)
    keys = union([grown(CROSS, 0.035), circle(ROUND + 0.035, ROUND_AT), *(grown(small_key_outline(place), 0.03) for place in SMALL_KEYS)])
    holes = opening(keys, 0.3, 0.05) + engraving(WINDOW, 0.3) + opening(moved(rosette(0.062, 0.2, 2), *SPEAKER_AT), 0.3, 0.015, DARK)
    body = body.cut(opening(BEZEL, 0.07).at(z=FACE)).cut(holes.at(z=FACE))
    words = union(text(word, 0.125, (x, y - 0.42), HEAVY, 0.08) for (x, y), (word, _) in SMALL_KEYS.items())
    prints = (decal(grown(CROSS, 0.17) - grown(CROSS, 0.125) | words, matt(BLUE, 'blue print'))
              + decal(ring(ROUND + 0.14, ROUND + 0.19, ROUND_AT), matt(ORANGE, 'orange print')))
    post = lathe([(0.125, BOARD_FACE), (0.21, BOARD_FACE, 0.02), (0.24, CEILING + 0.02), (0, CEILING + 0.02), (0, 1.5), (0.125, 1.5)],
                 FRONT_PLASTIC)
    nest = plate(ring(0.6, 0.67, SPEAKER_AT), 0.16, FRONT_PLASTIC, bevel=0.02).at(z=CEILING - 0.14)
    struts = [stroke([(side * 1.93, y), (side * 2.66, y)], 0.06) for side in (-1, 1) for y in (-0.2, 0.6, 1.4)]
    ribs = union([edging(rectangle(3.86, 4.1, 0.2, SCREEN_AT), 0.06), stroke([(0.08, -0.44), (0.08, -2.75)], 0.06), *struts])
    inside = nest + plate(ribs, 0.11, FRONT_PLASTIC, bevel=0).at(z=CEILING - 0.1) + post.at_each(POSTS)
    return body + prints.at(z=FACE) + inside


def half_shell(height, material):
    return mould(OUTLINE, [(0, 0, 0.3), (0, height, 0.05), (-WALL, height, 0.02), (-WALL, WALL, 0.14)], material)


def wrist_cord():
    z, top = 1.22, HEIGHT / 2
    eye = hoop(0.26, 0.11, BRASS).at(0, top + 0.18, z)
    cloth = fabric('#CF4029', 'cord')
    knot = hoop(0.11, 0.11, cloth).turn(y=90).turn(z=-35).at(0.15, top + 0.36, z)
    bead = lathe(arc(0.23, -90, 90), enamel(MUSTARD, 'bead')).at(0.68, top + 0.5, z)
    loop = [(0.2, top + 0.44), (0.68, top + 0.53), (1.6, top + 0.5), (2.7, top - 0.15), (3.3, 2.9), (3.5, 1.5), (3.42, 0.55), (3.15, 0.4),
            (3.02, 1.1), (3.02, 2.4), (2.6, 3.65), (1.6, top + 0.22), (0.68, top + 0.46), (0.2, top + 0.4)]
    return eye + knot + bead + wire([(x, y, z - 0.12 * max(0, x - 1)) for x, y in loop], 0.068, cloth)


def cross_key():
    key = mould(CROSS, [(0, 0), (0, 0.55, 0.09)], BACK_PLASTIC)
    key = key.cut(ball(0.5).at(*CROSS_AT, 0.55 + 0.45))
    arrows = moved(around(polygon([(0.48, -0.14, 0.03), (0.74, 0, 0.03), (0.48, 0.14, 0.03)]), 4), *CROSS_AT)
    flange = plate(grown(CROSS, 0.095), 0.08, BACK_PLASTIC, bevel=0.025)
    flange += behind(cylinder(0.17, 0.02, MOULDED)).at_each(CROSS_DOMES).at(z=0.008)
    return (key + flange + decal(arrows, matt(CREAM, 'print')).at(z=0.55)).at(z=FLANGE)


def round_key():
    key = lathe([(0, 0), (0.3, 0, 0.03), (0.32, 0.36), (0.66, 0.36), (0.68, 0, 0.03), (ROUND + 0.12, 0),
                 (ROUND + 0.12, 0.08, 0.02), (ROUND, 0.08), (ROUND, 0.58, 0.16), (0.55, 0.58, 0.04), (0.48, 0.55),
                 (0, 0.55)], ORANGE_PLASTIC)
    arrow = stroke(arc(0.27, 110, 380), 0.085) | turned(polygon([(0.11, 0, 0.02), (0.43, 0, 0.02), (0.27, 0.21, 0.02)]), 20)
    key += box(0.42, 0.06, 0.32, ORANGE_PLASTIC, bevel=0).at(0.49, 0, 0.06).around(6)
    return (key + decal(arrow, matt(CREAM, 'print')).at(z=0.55)).at(*ROUND_AT, FLANGE)


def small_keys():
    """Three in a row on one runner."""
    keys = group(mould(small_key_outline(place), [(0, 0.04), (0, 0.46, 0.1)], enamel(colour, 'key'))
                 for place, (_, colour) in SMALL_KEYS.items())
    runner = plate(rectangle(2.4, 0.56, 0.2, (0.85, -3.28)), 0.08, plastic('#8D939B', 'runner'), bevel=0.025)
    stems = group(behind(cylinder(0.15, 0.02, enamel(colour, 'key')), 0.008).at(*place) for place, (_, colour) in SMALL_KEYS.items())
    return (keys + runner + stems).at(z=FLANGE)


def rubber_pad():
    """A dome under each key, and in each dome the black pill that closes a contact."""
    salmon = rubber('#E87A62')
    outline = union([circle(1.0, CROSS_AT), circle(0.92, ROUND_AT), rectangle(2.3, 0.7, 0.3, (0.8, -3.24)),
                     stroke([CROSS_AT, ROUND_AT], 0.9), stroke([ROUND_AT, (1.4, -3.2)], 0.7), stroke([(-0.8, -2), (0, -3.1)], 0.45)])
    height = FLANGE - BOARD_FACE - 0.02

    def button(radius):
        bump = lathe([(0, 0.15), (radius * 0.62, 0.15), (radius * 0.82, 0), (radius * 0.92, -0.01), (radius, 0.01), (radius, 0.08),
                      (radius * 0.72, height * 0.64), (radius * 0.6, height * 0.68), (radius * 0.6, height, 0.03), (0, height)], salmon, 20)
        return bump + cylinder(radius * 0.48, 0.11, rubber('#35322F', 'carbon'), sides=20).at(z=0.05)

    holes = union(circle(0.26, place, 12) for place in (*CROSS_DOMES, *SMALL_KEYS)) | circle(0.56, ROUND_AT, 20)
    sheet = plate(softened(outline, 0.1, 0.2) - holes, 0.09, salmon, bevel=0.015)
    return (sheet + button(0.3).at_each([*CROSS_DOMES, *SMALL_KEYS]) + button(0.62).at(*ROUND_AT)).at(z=BOARD_FACE + 0.012)


def loudspeaker():
    wires = (lead([(0.3, 0.22, 0.16), (0.45, 0.2, 0.01), (0.62, -0.05, 0.02), (0.8, -0.14, 0.02)], '#CF4433', 0.04)
             + lead([(0.26, -0.28, 0.16), (0.42, -0.4, 0.01), (0.62, -0.36, 0.02), (0.8, -0.3, 0.02)], '#3F9A5F', 0.04))
    connector = box(0.3, 0.38, 0.2, plastic(MUSTARD, 'connector')).at(0.84, -0.22, -0.05)
    return (speaker(0.58) + wires + connector).at(*SPEAKER_AT, CEILING - 0.29)


def contact(place, radius):
    """Two gold combs that lie in each other."""
    zigzag = [(side * turn * radius * 0.62, (row + 0.5) * radius * 0.44 - radius * 1.1) for row in range(5)
              for turn in [1 if row % 2 else -1] for side in (-1, 1)]
    return moved(circle(radius) - stroke(zigzag, radius * 0.13), *place)


def board_outline():
    notches = union(circle(0.135, place) for place in POSTS) | rectangle(2.6, 1.7, 0.3, (-1.75, -3.85))
    return softened(grown(OUTLINE, -WALL - 0.07) - notches, 0.04, 0)


def key_side(outline):
    pads = [*CROSS_DOMES, *SMALL_KEYS]
    fingers = union(grid(rectangle(0.13, 0.36, at=(0, SCREEN_AT[1] + side * 1.5)), 13, 1, 0.24) for side in (-1, 1))
    gold = union([fingers, contact(ROUND_AT, 0.5), *(contact(place, 0.29) for place in pads)])
    traces = [[(-0.5, -1.78), (-0.3, -1.58), (-0.3, -0.45)], [(-1.4, -0.88), (-1.1, -0.58), (-0.7, -0.58)],
              [(-2.3, -1.6), (-2.3, -0.4), (-1.9, 0)], [(-1.05, -2.4), (-0.4, -2.4), (0, -2), (0, -0.45)],
              [(0.05, -2.92), (0.3, -2.6), (0.3, -0.45)], [(0.85, -2.92), (0.6, -2.6), (0.6, -0.45)], [(1.42, -1.08), (1.42, -0.45)],
              [(1.9, -3), (1.9, -2.5), (2.25, -2.15), (2.25, -0.4), (1.9, 0)]]
    traces += [[(x, 0.5), (x, 1 + x * 0.3), (x + 0.24, 1.24 + x * 0.3), (x + 0.24, 2.74)] for x in (-1.44, -0.96, -0.48, 0, 0.48, 0.96)]
    return board(outline, traces, 0.05, gold, name='key side', pixels=768).at(z=BOARD_BACK + 0.05)


def tiny_part():
    return box(0.36, 0.2, 0.04, STEEL, bevel=0) + box(0.2, 0.21, 0.05, plastic('#35322F', 'chip'), bevel=0)


def chip_side(outline):
    """As seen from the back. The lower half lies against the battery well and carries nothing tall."""
    traces = [[(x, 0.95), (x, 0.3 - abs(x) * 0.3), (x * 2.3, 0.3 - abs(x) * 1.9), (x * 2.3, -1.4 - abs(x) * 0.6)]
              for x in (-0.6, -0.3, 0, 0.3, 0.6)]
    traces += [[(x, 2.45), (x, 2.8), (x * 1.7, 3.3), (x * 1.7, 3.55)] for x in (-0.6, -0.3, 0, 0.3, 0.6)]
    traces += [[(side * 0.95, 1.7 + step), (side * 1.4, 1.7 + step), (side * 1.8, 1.3 + step * 1.2)]
               for side in (-1, 1) for step in (-0.3, 0.2)]
    traces += [[(-2.15, -0.7), (-2.15, -2.1), (-1.6, -2.65), (-1.6, -3.15), (-0.9, -3.15)],
               [(2.15, -0.7), (2.15, -2.1), (1.75, -2.5), (0.6, -2.5)]]
    silk = union([text('No. 9 rev C', 0.2, (-0.75, -3.65), HEAVY), text('3 V', 0.24, (-0.5, -2.55), HEAVY),
                  text('+', 0.3, (-1.85, -0.95), HEAVY), text('-', 0.3, (1.85, -1.05), HEAVY),
                  edging(rectangle(1.85, 1.7, 0.06, (0, 1.7)), 0.03)])
    panel = board(scaled(outline, -1, 1), traces, 0.05, print_=silk, name='chip side', pixels=768)
    crystal = box(0.7, 0.3, 0.2, STEEL, 0.14, 0.04)
    parts = (chip(1.5, 1.1, 8, '4 BIT').at(0, 1.7) + capacitor(0.25, 0.55, ORANGE).at(-1.7, 0.35) + capacitor(0.2, 0.48).at(1.75, 0.4)
             + crystal.turn(z=30).at(-1.45, 2.85) + resistor(0.6).turn(z=-30).at(1.45, 2.85)
             + resistor(0.6, (GREEN, BRICK, MUSTARD)).turn(z=90).at(1.15, 0.1)
             + group(tiny_part().turn(z=90).at(x * 2.3, -1.05) for x in (-0.6, -0.3, 0, 0.3, 0.6))
             + lead([(-2.15, -0.7, 0.05), (-1.9, -0.35, 0.26), (-1.2, -0.3, 0.3), (-0.95, 0.5, 0.05)], '#CF4433', 0.055)
             + lead([(2.15, -0.7, 0.05), (2.25, -0.1, 0.24), (2.25, 0.7, 0.26), (1.8, 1.0, 0.05)], '#35322F', 0.055))
    return behind(panel + parts.at(z=0.05), BOARD_BACK + 0.05)


def lemonade():
    """It has dried round the chip's legs and eats them. A pip has stayed in it."""
    runs = [stroke(line, width) for line, width in (([(0.7, 0.9), (0.76, 0.1)], 0.3), ([(-0.42, 0.9), (-0.46, 0.24)], 0.22),
                                                    ([(0.14, 0.9), (0.2, -0.42)], 0.28))]
    lakes = [circle(0.56, (0.5, 0.98)), circle(0.46, (-0.5, 1.06)), circle(0.34, (1.06, 1.2))]
    drops = [circle(0.15, (-1.22, 0.62)), circle(0.09, (-0.48, -0.08)), circle(0.12, (0.24, -0.84)), circle(0.13, (1.62, 1.5))]
    puddle = softened(union(runs + lakes), 0.06, 0.14) | union(drops)
    gleams = [[(1.12, 1.4), (1.22, 1.34), (1.27, 1.22)], [(0.27, 0.2), (0.28, -0.2)], [(-0.8, 1.0), (-0.74, 0.82), (-0.62, 0.74)],
              [(-1.18, 0.68), (-1.16, 0.66)], [(0.28, -0.79), (0.29, -0.8)]]
    film = [decal(outline, Material(name, colour, 0.15)).at(z=height) for outline, name, colour, height in (
        (grown(puddle, 0.035), 'rim', '#B9801C', 0.006), (puddle, 'lemonade', '#F7DE58', 0.012),
        (union(stroke(line, 0.06) for line in gleams), 'gleam', '#FFFBD2', 0.018))]
    random, crumbs = np.random.RandomState(4), [matt(colour, 'crust') for colour in ('#EAF8EC', '#7CCDB8')]
    crust = [ball(random.uniform(0.045, 0.1), crumbs[random.randint(2)]).at(x, random.uniform(0.95, 1.14), random.uniform(0.05, 0.18))
             for x in np.linspace(-0.76, 0.76, 34)]
    pip = ball(0.09, matt('#FFF4D0', 'pip')).scaled(1.7, 1, 0.8).turn(z=35).at(0.34, 0.66, 0.06)
    return behind(group([*film, *crust, pip]).at(z=0.05), BOARD_BACK + 0.05)


def main_board():
    outline = board_outline()
    return key_side(outline) + chip_side(outline)


def name_tape():
    """Its first owner's name, crossed out by the second."""
    torn = [(1.3 + 0.05 * (step % 2), 0.17 * step - 0.51) for step in range(7)]
    tape = plate(polygon(torn + [(-x, -y) for x, y in torn]), 0.015, matt('#F0D9A0', 'masking tape'), bevel=0)
    first = decal(text('Nadia', 0.2, (-0.55, 0.26), LIGHT), matt('#7A6A55', 'pencil'))
    second = decal(text('TOBY', 0.4, (0.2, -0.17), HEAVY, 0.06) | stroke([(-1.05, 0.2), (-0.05, 0.31)], 0.04), matt(BRICK, 'felt pen'))
    return tape + first.at(z=0.015) + second.at(z=0.018)


def back_shell():
    pillar = lathe([(0, 0.12), (0.33, 0.12), (0.33, 0.32, 0.04), (0.22, 0.38), (0.21, BOARD_BACK), (0, BOARD_BACK)], BACK_PLASTIC)
    housing = plate(grown(WELL, 0.09), 0.82, BACK_PLASTIC, bevel=0.05).at(z=0.1)
    body = (half_shell(SEAM, BACK_PLASTIC) + pillar.at_each(POSTS) + housing).welded()
    drills = lathe([(0, -0.1), (0.27, -0.1), (0.26, SCREW_SEAT), (0.125, SCREW_SEAT), (0.125, 1.2), (0, 1.2)]).at_each(POSTS)
    words = text('BRICK BY BRICK', 0.25, (0, 3.1), HEAVY, 0.12) | text('No. 9', 0.22, (0, 2.58), HEAVY, 0.1)
    grip = grid(rectangle(3.2, 0.09, 0.044, (0, -0.4)), 1, 4, 0.24)
    body = body.cut(drills, engraving(grown(WELL, 0.12), 0.08), behind(engraving(words, 0.012, MOULDED) + engraving(grip, 0.04)))
    body = body.cut(engraving(WELL, 0.85))
    lip = plate(grown(OUTLINE, -WALL - 0.01) - grown(OUTLINE, -WALL - 0.06), 0.14, BACK_PLASTIC, bevel=0.01).at(z=SEAM - 0.08)
    return body + lip + well_fittings() + behind(name_tape().turn(z=6).at(0, 1.25))


def well_fittings():
    """A spring and a leaf for each cell, and its outline on the floor."""
    half = WELL_SIZE[0] / 2
    leaf = box(0.05, 0.44, 0.5, STEEL, bevel=0.012).at(half - 0.04, 0, 0.25)
    coil = spring(0.24, 0.24, 3, 0.04, end_radius=0.13).turn(y=90).at(0.02 - half, 0, CELL_Z)
    mark = edging(rectangle(1.7, 0.4, 0.06), 0.03) | rectangle(0.08, 0.18, at=(-0.9, 0)) | text('+  AAA  -', 0.17)
    bay = leaf + coil + behind(decal(mark, MOULDED), 0.85)
    return (bay.at(y=0.39) + bay.turn(z=180).at(y=-0.39)).at(*WELL_AT)


def cell(side):
    body = battery(2.98, CELL).at(0.07).turn(x=180).at(y=0.39)
    return body.turn(z=0 if side > 0 else 180).at(*WELL_AT, CELL_Z)


def battery_cover():
    x, y = WELL_AT
    lid = plate(grown(WELL, 0.095), 0.1, ORANGE_PLASTIC, bevel=0.035, under=0)
    ribs = plate(grid(rectangle(1.1, 0.08, 0.039, (x, y + 0.4)), 1, 3, 0.17), 0.04, ORANGE_PLASTIC, bevel=0.02, under=0).at(z=0.095)
    arrow = polygon([(x - 0.17, y - 0.4, 0.03), (x + 0.17, y - 0.4, 0.03), (x, y - 0.66, 0.03)])
    lid = lid.cut(engraving(arrow | text('OPEN', 0.19, (x, y - 0.14), HEAVY, 0.14), 0.02, matt('#8A3A0A', 'engraving')).at(z=0.1))
    tongues = box(0.5, 0.1, 0.06, ORANGE_PLASTIC).at_each([(x + across, y + 0.73, -0.055) for across in (-1, 1)])
    return behind(lid + ribs + tongues, 0.078)


def part(id, name, solid, out=UP, **fields):
    """Lays a part face down; `out` is its way once it lies so."""
    game.part(id, name, behind(solid, FACE), out, **fields)


game = Device('brickgame', 4, ('Brick game', 'Máy xếp gạch'), short_name=('Brick game', 'Xếp gạch'),
              tip=('The glass lifts off the front. All the rest comes out from the back.',
                   'Mặt kính gỡ ở phía trước. Còn lại tháo từ mặt sau.'),
              start=pose(over=True, spin=5, tilt=6), finish=pose(over=True, tilt=12), wearUp='-y',
              palette={'front': CREAM, 'back': BLUE, 'key': ORANGE, 'screen': LCD})

part('front', ('Front shell', 'Vỏ trước'), front_shell() + wrist_cord(), DOWN, housing=True,
     after=['glass', 'screen', 'speaker', 'dpad', 'rotate', 'keysSmall'])
part('glass', ('Screen glass', 'Mặt kính'), glass(), DOWN)
part('dpad', ('Cross key', 'Phím chữ thập'), cross_key(), after=['pad'])
part('rotate', ('Round key', 'Phím tròn'), round_key(), after=['pad'])
part('keysSmall', ('Small keys', 'Hàng phím nhỏ'), small_keys(), after=['pad'])
part('pad', ('Rubber pad', 'Đệm cao su'), rubber_pad(), after=['board'])
part('screen', ('Screen', 'Màn hình'), screen(), after=['board'])
part('speaker', ('Speaker', 'Loa'), loudspeaker(), after=['board'])
part('board', ('Circuit board', 'Bo mạch'), main_board(), after=['back'])
part('back', ('Back shell', 'Vỏ sau'), back_shell(), after=['battery1', 'battery2'], housing=True)
part('battery1', ('Battery', 'Pin'), cell(1), after=['batcover'])
part('battery2', ('Battery', 'Pin'), cell(-1), after=['batcover'])
part('batcover', ('Battery cover', 'Nắp pin'), battery_cover())
game.screws([(-x, y, FACE - SCREW_SEAT) for x, y in POSTS], holds='back', solid=screw(0.46, 1.05))

game.clean('front', 'sponge', face='-y', view='-y', strength=1.5, res=512, tough=0.5)
game.clean('pad', 'sponge', bothSides=True, strength=2, res=512, tough=0.8)
game.clean('back', 'brush', tough=0.5)
game.repair('board', ('lemonade has eaten the solder', 'nước chanh ăn mòn mối hàn'), game='solder', teach=True)
hang_on(game, 'board', behind(lemonade(), FACE), marked=False)
game.plan(role='practice', intro='two parts to clean', basePart='front', loose=['speaker', 'keysSmall'],
          faceUp=['board:0,1,0', *(f'{id}:0,-1,0' for id in ('glass', 'screen', 'speaker', 'pad', 'dpad', 'rotate', 'keysSmall'))],
          deviceScale=0.94, winTune='rock')
game.plan(finale=dict(
    axis='-y', aim='0,1,0.6', lift=-0.1, spread=0.1, near=5.7, baseOut=3, stagger=0.02,
    parts=[dict(id='front', dir='-y', delay=-0.07), dict(id='glass', scale=0.7), dict(id='screen', home=True),
           dict(id='speaker', home=True), dict(id='pad', scale=0.2), dict(id='board', scale=0.6)]
    + [dict(id=id, dir='-y', scale=0.5) for id in ('dpad', 'rotate', 'keysSmall')] + [dict(id=f's{n}', push=7) for n in range(4)]))

game.story('toby', ('Toby', 'Toby'), opening=[
    line("I found Mum's old game in the attic. Her record is 9900, and I had 9890. One brick to go!",
         'Cháu tìm thấy máy cũ của mẹ trên gác xép. Kỷ lục của mẹ là 9900, cháu được 9890, còn đúng một viên gạch!', 'happy'),
    line('Then it froze. All by itself. The lemonade was only standing near it.',
         'Thế rồi nó đứng im. Tự nó đấy ạ. Cốc nước chanh chỉ để gần đó thôi.', 'worried'),
    line("Lemonade gets about. Let's have a look inside.", 'Nước chanh hay đi lung tung lắm. Để chú mở ra xem nào.', who='nam'),
], after=[
    line("It's falling again! And the keys don't stick to my thumbs!", 'Gạch lại rơi rồi! Phím cũng hết dính tay luôn!', 'happy'),
    line("Don't tell Mum. I want to see her face.", 'Chú đừng kể với mẹ cháu nhé. Cháu muốn xem mẹ tròn mắt cơ.', 'happy'),
])
game.save()
