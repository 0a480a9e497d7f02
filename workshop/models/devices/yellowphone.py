"""Job 2, Hanh's yellow telephone. Its shell is screwed on from below, so it has to be turned over."""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc, filleted, polar, smooth, wound
from kit.device import Device, line, pose
from kit.electrics import TRACE, capacitor, chip, coil, lead, resistor, solder, winding
from kit.hardware import corners, gear, hairspring, nut, rivet, screw, washer
from kit.letters import HEAVY, text
from kit.materials import (BELL_BRASS, BLUED_STEEL, BOARD, BRASS, BRICK, COPPER, CREAM, DARK, INK, IRON, IVORY, MUSTARD, NAVY, PAPER, STEEL,
                           TEAL, Material, enamel, matt, plastic, rubber)
from kit.outlines import (circle, edging, grid, grown, heart, mirrored, moved, oval, polygon, rectangle, ring, rosette, scaled, softened,
                          stroke, turned, union)
from kit.pictures import Picture
from kit.shapes import box, cylinder, decal, engraving, lathe, level, loft, mould, plate, rod, sweep, tube, wire
from kit.solid import DOWN, group

YELLOW, RED = enamel(MUSTARD), enamel(BRICK, 'red enamel')
LINING = plastic('#E9B94F', 'lining')
ZINC = Material('zinc', '#A9B0B5', 0.55, metal=0.4)
SATIN = BRASS.but(name='satin brass', metal=0.6, roughness=0.38)
LIP = BELL_BRASS.but(name='bell lip')
SLATE = Material('slate', '#6C7986', 0.5, metal=0.3)
CORD = plastic('#CF4433', 'cord')
WHITE = matt('#F4F1E0', 'print')
BLUE = '#5ab9f6'

phone = Device('yellowphone', 2, ('Old telephone', 'Điện thoại bàn cũ'), short_name=('Telephone', 'Điện thoại'),
               tip=('Its screws are underneath: turn it over.', 'Ốc nằm ở mặt dưới: hãy lật máy lại.'), scale=1.8,
               start=pose(spin=-13, tilt=-20), finish=pose(spin=-13, tilt=-20), palette={'body': MUSTARD, 'dial': CREAM, 'cord': BRICK})

# The game lays the mended ringer lead through these points, so the ringer and the board are built round them.
LEAD = [phone.point(*point) for point in ((-0.6, 1.05, -4.6), (-0.85, 0.9, -3.4), (-1, 0.7, -2), (-0.8, 0.42, -0.6))]
PAD = LEAD[-1][:2]

# Heights.
UNDERSIDE, SEAM, FLOOR, BOARD_TOP, BROW, TOP = -0.5, -0.2, -0.14, 0.19, 0.85, 3.2
WALL = 0.14
CHIN, CREST = -3.4, 0.9
SLOPE = math.atan2(TOP - BROW, CREST - CHIN)
FACING = (0, -math.sin(SLOPE), math.cos(SLOPE))
CRADLE = 2.0
LAMP = (2.03, 1.6)
JACK = (-3.62, 0.75)
PLUNGERS = [(-0.72, CRADLE), (0.72, CRADLE)]
BASE_SCREWS = corners(5.3, 5.5)
FEET = [(x, y) for x in (-2.72, 2.72) for y in (-1.6, 1.6)]
BELLS = [(-1.58, 1.8), (1.58, 1.8)]
RINGER_PEGS = [(-2.45, 1.15), (2.45, 1.15)]
BOARD_SIZE, BOARD_AT = (4.2, 3.5), (0, PAD[1] - 1.375)
BOARD_SCREWS = [(-1.25, -0.3), (1.12, -2.25)]
BOARD_PEGS = [(1.9, 0.52), (-1.9, -2.6)]


def on_slope(solid):
    """Stands a solid on the sloping front, the middle of the dial being the origin."""
    return solid.turn(x=math.degrees(SLOPE)).at(0, (CHIN + CREST) / 2, (BROW + TOP) / 2)


def wedge(inset, bottom, material):
    """The body, made smaller all round by `inset`. A row is a height, half the width, the front, the back and the corners' radius."""
    rows = [(bottom, 3.36, CHIN - 0.06, 3.42, 0.8), (BROW, 3.33, CHIN, 3.4, 0.75, 0.45), (TOP, 2.95, CREST, 3.1, 0.68, 0.5),
            (TOP, 2.3, CREST + 0.6, 2.45, 0.3)]
    rings = []
    for z, half, front, back, corner in filleted(rows, 5):
        sunk = inset * np.interp(z, (bottom, BROW, TOP), (0, 0.7, 1))
        rings.append(level(2 * (half - inset), back - front - 2 * inset, corner - inset, z - sunk, (0, (front + back) / 2), steps=8))
    return loft(rings, material)


def saddle():
    """Two horns with the handset's seat between them."""
    # No deeper than the roof is thick, or it would show on the inside.
    outline = polygon([(-0.88, -0.155), (-0.74, -0.13), (0.74, -0.13), (0.88, -0.155), (0.82, 0.4), (0.88, 1.3, 0.16), (0.54, 1.3, 0.16),
                       (0.52, 0.8, 0.3), (-0.52, 0.8, 0.3), (-0.54, 1.25, 0.16), (-0.88, 1.25, 0.16), (-0.82, 0.4)])
    return mould(outline, [(0, -0.28, 0.12), (0, 0.28, 0.12)], YELLOW).turn(x=90, z=90).at(0, CRADLE, TOP)


def screw_post(x, y, height):
    """Hangs in a corner of the shell, tied to it by a web."""
    post = lathe([(0.16, 0), (0.29, 0), (0.29, height - 0.1), (0, height), (0, 0.6), (0.16, 0.6)], LINING, 14)
    web = box(0.24, 0.1, height - 0.45, LINING, bevel=0).at(0.36).turn(z=math.degrees(math.atan2(y, x)))
    return (post + web).at(x, y, FLOOR + 0.01)


def emblem():
    """A ringing bell, raised on the right flank."""
    bell = polygon([(-0.5, -0.3), (0.5, -0.3), (0.32, -0.02, 0.15), (0.3, 0.48, 0.3), (-0.3, 0.48, 0.3), (-0.32, -0.02, 0.15)])
    waves = mirrored(union(stroke(arc(radius, -8, 42, steps=4), 0.09) for radius in (0.66, 0.88)))
    relief = plate(turned(bell | circle(0.11, (0, -0.45)) | waves, 10), 0.07, IVORY, bevel=0)
    return relief.at(z=-0.03).turn(x=80.8, z=90).at(3.245, 1.1, 1.38)


def jack():
    """The socket of the cord, on the left flank."""
    lug = plate(stroke([JACK, (JACK[0] + 0.3, JACK[1])], 0.74), 0.62, YELLOW, bevel=0.12).at(z=0.05)
    return lug.cut(cylinder(0.13, 0.6, DARK).at(*JACK, 0.25)) + washer(0.13, 0.27, 0.04).at(*JACK, 0.66)


def shell():
    collar = lathe([(1.5, -0.12), (2.16, -0.12), (2.1, 0.1, 0.08), (1.5, 0.1)], YELLOW, 64)
    bezel = lathe([(1.9, 0.08), (2.06, 0.08), (2.03, 0.2), (1.97, 0.24), (1.9, 0.21)], SATIN, 64, 70)
    slots = engraving(grid(rectangle(0.13, 0.5, 0.064), 11, 1, 0.36), 0.4, matt(INK)).turn(x=90).at(0, CHIN, 0.24)
    vents = engraving(grid(rectangle(0.13, 1.2, 0.064), 9, 1, 0.36), 0.4, matt(INK)).turn(x=90).at(0, 3.3, 1.3)
    holes = on_slope(cylinder(1.52, 0.8, sides=64).at(z=-0.4) + cylinder(0.2, 0.8).at(*LAMP, -0.4))
    holes += cylinder(0.17, 0.8).at(z=TOP - 0.4).at_each(PLUNGERS)
    hollow = wedge(WALL, SEAM - 0.1, LINING)
    body = wedge(0, SEAM, YELLOW).cut(hollow).cut(slots, vents, holes)
    posts = group(screw_post(x, y, 1.4 if y > 0 else 1) for x, y, _ in BASE_SCREWS)
    guides = washer(0.17, 0.27, 0.05).at(z=TOP - 0.01).at_each(PLUNGERS)
    return body + posts + on_slope(collar + bezel) + saddle().at(1.55).mirrored() + guides + emblem() + jack().cut(wedge(0.06, SEAM - 0.1, YELLOW))


def lamp():
    lens = lathe([(0, 0.05), (0.25, 0.05), (0.25, 0.2), (0.16, 0.34, 0.14), (0, 0.36)], Material('lens', '#E0301E', 0.12, coat=1, glow=0.2))
    holder = lathe([(0, -0.5), (0.18, -0.5, 0.04), (0.18, 0), (0.37, 0), (0.35, 0.13, 0.06), (0.25, 0.13), (0, 0.1)], BRASS)
    return on_slope((holder + lens.named('yp-light', moves=False)).at(*LAMP))


def plungers():
    """The handset holds them down; under the roof they share a rocker."""
    pins = cylinder(0.155, 1.2, IVORY, 0.08).at(z=TOP - 0.38).at_each(PLUNGERS)
    rocker = plate(stroke(PLUNGERS, 0.46), 0.07, BRASS).at(z=TOP - 0.44)
    return pins + rocker


def hole_places():
    return [polar(1.33, 58 + 28.5 * index) for index in range(10)]


def dial():
    """The number plate, and behind it the spring and the wheels that bring the finger wheel back."""
    face = Picture('number plate', 3.8, 3.8, '#EEDDB3', 768)
    face.fill(edging(circle(0.92, sides=64), 0.025) | edging(circle(1.74, sides=96), 0.025), BRICK)
    for digit, place in zip('1234567890', hole_places()):
        face.fill(grown(text(digit, 0.31, place, HEAVY), 0.012), NAVY)
    face.fill(heart(0.26, polar(1.33, 15)), BRICK)
    disc = cylinder(1.88, 0.08, PAPER, sides=64).printed(face).at(z=0.1)
    shaft = washer(0.17, 0.42, 0.04).at(z=0.18) + cylinder(0.15, 0.16, STEEL, 0.03, 8).at(z=0.18)
    pan = lathe([(0, 0), (1.47, 0), (1.47, 0.47), (1.42, 0.5), (1.36, 0.47), (1.35, 0.2), (0, 0.2)], SLATE, 40)
    great = gear(26, 0.06, 0.08, sweep=20).at(z=0.26) + hairspring(0.14, 0.46, 3, BLUED_STEEL, 0.1).at(z=0.42)
    idler = gear(8, 0.06, 0.2, STEEL, spokes=0).at(z=0.22) + gear(12, 0.06, 0.06, IVORY, spokes=0).at(z=0.38)
    governor = lathe([(0, 0.2), (0.28, 0.2), (0.28, 0.5, 0.03), (0.21, 0.5), (0.2, 0.4), (0, 0.4)], COPPER)
    arbors = cylinder(0.07, 0.36, STEEL, 0.03).at(z=0.2).at_each([(0, 0), polar(1, 40), polar(1.05, 78)])
    leaves = group(box(1.1, 0.05, 0.24, BRASS).at(0, y, 0.22) for y in (-0.92, -1.06)) + box(0.3, 0.36, 0.32, RED).at(0.5, -0.98, 0.2)
    drive = pan + great + idler.at(*polar(1, 40)) + governor.at(*polar(1.05, 78)) + arbors + leaves
    return on_slope(disc + shaft + drive.turn(y=180).at(z=0.1))


def finger_wheel():
    holes = circle(0.2, sides=8) | union(circle(0.275, place, 20) for place in hole_places())
    disc = plate(circle(1.78) - holes, 0.11, RED, bevel=0.04, under=0)
    card = Picture('card', 1.5, 1.5, '#F3E6C6', 384)
    card.fill(text('Home', 0.24, (0, 0.2), HEAVY), BRICK).fill(text('2 4 7', 0.26, (0, -0.23), HEAVY), NAVY)
    card.fill(stroke([(-0.46, -0.01), (0.46, -0.01)], 0.014), '#D9BC86')
    rim = lathe([(0.64, 0.1), (0.84, 0.1), (0.81, 0.23, 0.07), (0.66, 0.23, 0.04)], BRASS)
    # The finger stop is one piece with the card's ring, and stands still while the wheel turns under it.
    hook = stroke(smooth([polar(0.8, -14), polar(1.3, -21), polar(1.84, -20)], 4), 0.15) | circle(0.14, polar(1.84, -20))
    stop = plate(softened(hook, 0.03, 0.1), 0.09, BRASS, bevel=0.035).at(z=0.13)
    hub = rim + cylinder(0.68, 0.07, PAPER).printed(card).at(z=0.11) + stop
    return on_slope((disc.named('yp-wheel') + hub).at(z=0.25))


def at_ear(solid):
    """From the rim of the handset's right cup, which leans inward."""
    return solid.turn(y=11).at(3.3, CRADLE, 3.5)


def handset():
    cup = lathe([(0, 0), (1.04, 0), (1.06, 0.3, 0.2), (0.85, 1.05, 0.55), (0, 1.2)], YELLOW)
    spine = smooth([(x, CRADLE, z) for x, z in ((-3.4, 4.05), (-2.3, 4.34), (0, 4.52), (2.3, 4.34), (3.4, 4.05))], 8)
    grip = sweep(spine, oval(0.5, 0.42, sides=24), YELLOW, sizes=[1.2, 1.15, 0.98, 0.96, 0.98, 1.15, 1.2])
    body = (grip + at_ear(cup).mirrored()).melted(0.06, 3800, passes=40)
    cap = lathe([(0, -0.2), (0.6, -0.2), (0.78, -0.31), (0.96, -0.3), (1.07, -0.22), (1.11, -0.1), (1.09, 0.02), (0, 0.02)], RED, 40)
    band = lathe([(0.9, 0.01), (1.11, 0.01), (1.11, 0.08), (1.04, 0.12)], IVORY, 40)
    ear, mouth = (decal(holes, DARK).turn(y=180).at(z=-0.2) for holes in (rosette(0.07, 0.26, 1), rosette(0.055, 0.22, 2)))
    return body + at_ear(cap + band + ear) + at_ear(cap + band + mouth).scaled(-1, 1, 1) + handset_plug()


CORD_TOP = (-4.5, 1.25, 3.3)


def handset_plug():
    x, y, z = CORD_TOP
    elbow = tube(smooth([(-3.85, 1.62, 3.78), (-4.3, 1.37, 3.75), (x, y, z + 0.22), (x, y, z + 0.08)], 4), 0.17, IVORY, sizes=[1.35, 1, 1])
    return (elbow + cylinder(0.19, 0.12, BRASS, 0.03).at(*CORD_TOP)).at(-x, -y, -z).named('yp-plug').at(*CORD_TOP)


def cord():
    x, y, z = CORD_TOP
    sleeve = lathe([(0, 0), (0.18, 0, 0.03), (0.17, 0.18), (0.09, 0.36), (0, 0.36)], CORD)
    plug = cylinder(0.11, 0.36, BRASS, 0.04).at(z=-0.34)
    plug += lathe([(0, 0), (0.24, 0, 0.04), (0.22, 0.26, 0.08), (0.1, 0.46), (0, 0.46)], IVORY)
    path = [(x, y, z - 0.3), (x - 0.05, y - 0.2, 2.2), (-4.85, 0.1, 0.8), (-5.05, -1.3, -0.1), (-4.7, -2.45, -0.45), (-3.98, -2.3, -0.3),
            (-3.9, -1.2, 0.55), (-3.74, -0.2, 1.55), (-3.66, 0.5, 1.65), (*JACK, 1.1)]
    curls = tube(wound(smooth(path, 12), 0.21, 52, steps=9), 0.08, CORD, sides=5).creased(100)
    return sleeve.turn(y=180).at(x, y, z - 0.01) + curls + plug.at(*JACK, 0.71)


def ringer():
    """Two gongs on a frame, and between them the clapper that the coil shakes."""
    arms = [stroke([bell, peg], 0.6) | circle(0.5, bell) for bell, peg in zip(BELLS, RINGER_PEGS)]
    outline = softened(union(arms + [stroke(BELLS, 0.6), rectangle(1.7, 1.4, at=(0, 2.45))]), 0.15, 0.25).simplify(0.012)
    frame = plate(outline - union(circle(0.13, peg) for peg in RINGER_PEGS), 0.1, IRON, under=0).at(z=FLOOR)
    gong = lathe([(1.03, -0.02), *arc((1.06, 0.82), 2, 90, steps=8), *arc((1, 0.76), 90, 0, steps=3)], BELL_BRASS, 36)
    # The steep lip is a mesh of its own: nobody should have to hunt for dust that hardly shows from above.
    gong = gong.painted(LIP, lambda centre, normal: normal.z < 0.42).painted(SATIN, lambda centre, normal: normal.dot(centre) < -0.4)
    post = lathe([(0, 0), (0.26, 0), (0.24, 0.12), (0.11, 0.2), (0.11, 1.6), (0, 1.6)], STEEL, 16).at(z=FLOOR + 0.1)
    crown = washer(0.1, 0.28, 0.04, STEEL) + nut(0.36, 0.13).at(z=0.03) + rivet(0.12).at(z=0.16)
    bells = (post + gong.at(z=0.78) + crown.at(z=1.57)).at_each(BELLS)
    magnet = coil(0.4, 1.1, 9).at(z=-0.55).turn(y=90).at(0, 2.88, 0.46)
    yoke = box(0.09, 0.5, 0.8, STEEL, bevel=0.03).at(0.68, 2.88, FLOOR + 0.1).mirrored()
    weight = cylinder(0.17, 0.6, LIP, 0.12).at(z=-0.3).turn(y=90).at(0, 1.72, 0.95)
    clapper = wire([(0, 2.42, FLOOR + 0.1), (0, 2.4, 0.6), (0, 2.2, 0.92), (0, 1.75, 0.95)], 0.045, STEEL) + weight
    return frame + bells + magnet + yoke + clapper + solder(0.1).aim((0, -1, 0.4)).at(*LEAD[0]) + loose_lead()


def loose_lead():
    """Torn off its pad. It is one mesh with its origin at the model's, since the game swaps that mesh for the mended one."""
    tip = (PAD[0] + 0.22, PAD[1] + 0.12, 0.72)
    strands = group(rod(tip, np.add(tip, splay), 0.014, CORD) for splay in ((0.16, -0.06, 0.14), (0.02, -0.16, 0.16), (0.1, 0.04, 0.2)))
    return (wire([*LEAD[:3], (PAD[0], PAD[1] + 0.3, 0.45), tip], 0.08 / phone.scale, CORD) + strands).named('yp-lead', moves=False)


def scorched_face():
    """The game knows this picture by its name and size, and swaps it for a clean one with the same six traces."""
    face = Picture('board.m1', *BOARD_SIZE, BOARD.colour, (256, 280), BOARD_AT)

    def place(column, row):
        return BOARD_AT[0] + (column / 256 - 0.5) * BOARD_SIZE[0], BOARD_AT[1] + (0.5 - row / 280) * BOARD_SIZE[1]

    traces = ((24, 30, 232, 30), (232, 30, 232, 250), (24, 250, 150, 250), (24, 30, 24, 250), (80, 140, 200, 140), (150, 30, 150, 140))
    face.fill(union(stroke([place(*ends[:2]), place(*ends[2:])], 0.07) for ends in traces), TRACE)
    soot = face.cover(circle(0.34, PAD), 0.14) * (0.6 + face.noise(9, 9, 4))
    return face.wash(soot * 0.9, '#6B4A1E').wash(soot * 1.2 - 0.6, '#24170C')


def transformer():
    bobbin = winding(0.3, 0.5, 4).at(z=-0.25).turn(x=90).scaled(1.1, 1, 0.9).at(z=0.3)
    core = plate(rectangle(1.1, 0.86, 0.06) - rectangle(0.74, 0.54), 0.36, IRON, bevel=0.03).at(z=0.06)
    return bobbin + core + box(0.9, 0.7, 0.08, IVORY)


def circuit_board():
    holes = union(circle(0.16, place) for place in BOARD_SCREWS) | union(circle(0.09, place) for place in BOARD_PEGS)
    outline = rectangle(*BOARD_SIZE, 0.2, BOARD_AT) - holes
    resin = BOARD.but(name='board edge', roughness=0.55, coat=0.1)
    sheet = plate(outline, 0.11, resin, bevel=0.02).printed(scorched_face()).at(z=BOARD_TOP - 0.11)
    runs = [[(-1.45, -0.95), (-1.45, -1.2), (-1.25, -1.4)], [(-0.75, -0.62), (-0.5, -0.37), (-0.5, -0.1)], [(-1.4, -2.15), (-1.15, -2.15)],
            [(0.1, -1.35), (0.45, -1.35), (0.6, -1.2)], [(0.15, -2.15), (0.35, -2.15), (0.55, -1.95)], [(1.45, -0.85), (1.45, -1.2)]]
    ends = [end for run in runs for end in (run[0], run[-1])]
    gold = union([stroke(run, 0.045) for run in runs] + [circle(0.075, end) for end in ends])
    gold |= union(ring(0.17, 0.38, place) for place in BOARD_SCREWS)
    words = text('BELL', 0.13, (PAD[0], 0.58), HEAVY) | text('TEL 247', 0.11, (-0.45, -2.6), HEAVY, 0.1)
    words |= edging(rectangle(1.24, 1, 0.06, (1.05, -0.25)), 0.02)
    prints = decal(gold, plastic(TRACE, 'trace')) + decal(words, WHITE)
    pad = cylinder(0.17, 0.03, Material('board.m3', '#3A2A14', 0.85), 0.012).at(*PAD)
    block = box(0.8, 0.4, 0.42, RED, bevel=0.07) + decal(text('1 uF', 0.14), WHITE).at(z=0.42)
    fitted = (transformer().at(1.05, -0.25) + block.at(-0.45, -1.3) + chip(1.1, 0.42, 6, 'RING 2').at(-0.5, -2)
              + capacitor(0.22, 0.58).at(-0.02, -0.55) + capacitor(0.17, 0.4, TEAL).at(-1.3, -1.7)
              + resistor(0.56).at(1.1, -1.33) + resistor(0.56, (TEAL, BRICK, NAVY)).at(1.1, -1.63))
    bus = union(stroke(run, 0.07) for run in ([(-1.7, 0.3), (1.7, 0.3), (1.7, -1.9)], [(-1.7, 0.3), (-1.7, -2.4), (0.4, -2.4)]))
    backs = decal(scaled(gold | bus, -1, 1), SATIN) + solder(0.08).at_each((-x, y) for x, y in ends)
    return sheet + (prints + pad + fitted).at(z=BOARD_TOP) + backs.turn(y=180).at(z=BOARD_TOP - 0.11)


def maker_label():
    label = Picture('label', 3.3, 2, '#F6E8C6', 512)
    label.fill(edging(rectangle(3.08, 1.78, 0.16), 0.03), BRICK).fill(text('Hello Dear', 0.36, (0, 0.42), HEAVY), BRICK)
    label.fill(text('TABLE TELEPHONE No. 247', 0.115, (0, -0.02), HEAVY, 0.08), INK)
    label.fill(text('Lan: Sundays at 4', 0.17, (-0.14, -0.48)), NAVY).fill(heart(0.22, (1.2, -0.48)), NAVY)
    return plate(rectangle(3.3, 2, 0.24), 0.02, PAPER, bevel=0).printed(label)


def lining_print():
    """The steel inside the base shows where everything goes."""
    sheet = Picture('lining', 6.6, 6.6, '#6F7B85', 768, grainy=True)
    sheet.wash(sheet.noise(3, 120, 5) * 0.5, '#A3ACB2').fill(grown(vents(), 0.025), '#DDE1E3').fill(vents(), DARK.colour)
    places = [rectangle(*BOARD_SIZE, 0.2, BOARD_AT)] + [circle(1, bell) for bell in BELLS]
    sheet.fill(union(edging(place, 0.035) for place in places), '#39444E', 0.7)
    sheet.fill(rectangle(2.1, 1.4, 0.08, (0.35, -0.85)), '#E9D7AC').fill(text('WIRING', 0.13, (0.35, -0.36), HEAVY, 0.2), BRICK)
    loop = edging(rectangle(1.5, 0.6, 0.05, (0.35, -1)), 0.03) - rectangle(0.14, 0.2, at=(0.7, -1.3)) - rectangle(0.64, 0.2, at=(0.2, -0.7))
    turns = union(stroke(arc(0.08, 0, 180, (x, -0.7)), 0.03) for x in (-0.04, 0.12, 0.28, 0.44))
    sheet.fill(loop | turns | grid(rectangle(0.035, 0.26, at=(0.7, -1.3)), 2, 1, 0.14), NAVY).fill(circle(0.13, (-0.4, -1)), BRICK)
    stamp = edging(rectangle(1.3, 0.42, 0.08), 0.035) | text('PASSED', 0.19, weight=HEAVY, spacing=0.1)
    return sheet.fill(moved(turned(stamp, 8), -0.5, -2.15), CREAM, 0.85)


def vents():
    return union(moved(rosette(0.075, 0.27, 2), *bell) for bell in BELLS)


def base():
    """A red plinth on four feet, lined with a steel plate."""
    outline = rectangle(6.72, 6.88, 0.8, (0, -0.02))
    profile = [(-0.16, UNDERSIDE), (0, UNDERSIDE + 0.06), (0.07, UNDERSIDE + 0.18), (0.06, SEAM - 0.04), (0, SEAM - 0.005)]
    plinth = mould(outline, profile, RED).painted(matt('#A93220', 'underside'), lambda centre, normal: normal.z < -0.99)
    lining = plate(grown(outline, -WALL - 0.04), FLOOR - SEAM + 0.01, ZINC, bevel=0).printed(lining_print()).at(z=SEAM - 0.01)
    drills = cylinder(0.165, 1, sides=12).at(z=-0.8).at_each(place[:2] for place in BASE_SCREWS)
    rise = BOARD_TOP - 0.11 - FLOOR
    insert = lathe([(0.15, 0), (0.3, 0), (0.3, rise), (0.15, rise)], BRASS, 16) + decal(circle(0.16), DARK)
    peg = lathe([(0, 0), (0.17, 0), (0.17, rise), (0.075, rise), (0.075, rise + 0.15), (0, rise + 0.19)], BRASS, 12)
    pin = lathe([(0, 0), (0.115, 0), (0.11, 0.2), (0, 0.25)], BRASS, 12)
    posts = insert.at_each(BOARD_SCREWS) + peg.at_each(BOARD_PEGS) + pin.at_each(RINGER_PEGS)
    rim = mould(rectangle(3.5, 2.2, 0.34), [(0.05, 0), (0, 0.05), (-0.07, 0.05), (-0.1, 0.005)], SATIN)
    pad = lathe([(0, 0), (0.44, 0), (0.4, 0.2), (0.32, 0.26), (0.2, 0.26), (0.16, 0.21), (0, 0.21)], rubber(CREAM), 20)
    below = (maker_label() + rim).turn(z=180).at(0, -0.75) + decal(vents(), DARK) + pad.at_each(FEET)
    return (plinth + lining).cut(drills) + (posts + terminals()).at(z=FLOOR) + below.turn(y=180).at(z=UNDERSIDE)


def terminals():
    """Two strips beside the board, with the wires that run along the walls."""
    studs = rivet(0.13, BRASS).at_each((0, y, 0.2) for y in (-0.4, 0, 0.4))
    strip = (box(0.44, 1.3, 0.2, IVORY, 0.1) + studs).at(2.6, -1.2).mirrored()
    runs = (([(2.6, -0.8, 0.3), (2.5, -0.4, 0.4), (2.55, 0.1, 0.15), (2.5, 0.5, 0.05)], TEAL),
            ([(2.6, -1.2, 0.3), (2.88, -0.85, 0.36), (2.9, -0.2, 0.14), (2.85, 0.45, 0.05)], CREAM),
            ([(-2.6, -0.8, 0.3), (-2.55, -0.35, 0.4), (-2.8, 0.1, 0.2), (-2.92, 0.55, 0.05)], '#CF4433'),
            ([(-2.6, -1.2, 0.3), (-2.34, -0.85, 0.36), (-2.35, -0.2, 0.14), (-2.5, 0.4, 0.05)], NAVY))
    return strip + group(lead(points, colour) for points, colour in runs)


phone.part('base', ('Base', 'Đế máy'), base(), after=['board', 'bells', 'shell'], housing=True, dirtSides=True)
phone.part('board', ('Circuit board', 'Bo mạch'), circuit_board(), after=['bells'])
# The lead takes no dust, as its mesh is replaced during the job.
phone.part('bells', ('Bells', 'Bộ chuông'), ringer(), after=['shell'],
           dirtNodes=[f'bells.{name}' for name in ('bell-brass', 'satin-brass', 'iron', 'steel', 'copper', 'cream-plastic')])
phone.part('shell', ('Shell', 'Vỏ máy'), shell(), housing=True,
           after=['s0', 's1', 's2', 's3', 'handset', 'cord', 'dial', 'lamp', 'plungers'])
phone.part('lamp', ('Call lamp', 'Đèn báo'), lamp(), out=FACING)
phone.part('plungers', ('Plungers', 'Chốt gác máy'), plungers())
phone.part('dial', ('Number disc', 'Mặt số'), dial(), out=FACING, after=['wheel'])
phone.part('wheel', ('Finger wheel', 'Đĩa quay số'), finger_wheel(), out=FACING)
phone.part('cord', ('Curly cord', 'Dây xoắn'), cord(), after=['handset'])
phone.part('handset', ('Handset', 'Ống nghe'), handset())
phone.screws([(x, y, UNDERSIDE) for x, y, _ in BASE_SCREWS], holds='base', out=DOWN, solid=screw(0.6, 0.8))
phone.screws([(x, y, BOARD_TOP) for x, y in BOARD_SCREWS], holds='board', prefix='b', after=['shell'], solid=screw(0.56, 0.32))

phone.clean('bells', 'brush', face='+y', view='+y', bothSides=True, tough=0.3, nodes=['bells.bell-brass'])
# Where fingers and a kitchen have been, grease; inside, dust.
phone.clean('wheel', 'sponge', face='+y', strength=2, res=512, tough=0.9)
phone.clean('shell', 'sponge', faces=['+y', '-x'], strength=1.5, res=512, tough=0.8)
# Two broad sides, and the first that is worth turning a part over.
phone.clean('base', 'brush', faces=['+y', '-y'], bothSides=True, strength=1.5, res=512, tough=0.4,
            nodes=['base.lining', 'base.underside', 'base.label'])
phone.repair('board', ('the wire to the bells has burnt off', 'dây chuông bị cháy đứt'), game='rewire', dmgScale=0.45)
phone.plan(role='tutorial', intro='flip, rewire', keep=['lamp', 'plungers'], basePart='base',
           paintColor=BLUE, paintMore=['handset'], paintSameOnly=True)
phone.wishes(paint=[{'part': 'shell', 'color': BLUE, 'nameEn': 'sky blue', 'nameVi': 'xanh da trời', 'face': '+y'}],
             paintMain=MUSTARD)
phone.plan(finale=dict(
    axis='+y', aim='0,1,0.35', basePart='shell', lift=-0.16, spread=0.1, near=5, last='handset', turn=-360,
    parts=[dict(id='shell', home=True), dict(id='handset', scale=0.5), dict(id='cord', home=True),
           dict(id='dial', scale=0.3), dict(id='wheel', scale=0.45), dict(id='base', dir='-y', push=5, delay=-0.14),
           dict(id='board', dir='-y', push=2.2), dict(id='bells', dir='-y', push=-0.6, delay=0.06)]
    + [dict(id=f'b{n}', dir='-y', push=3.6, delay=0.05) for n in range(2)] + [dict(id=f's{n}', dir='-y', push=8.4) for n in range(4)]))

phone.story('hanh', ('Hanh', 'Bà Hạnh'), asks=True, opening=[
    line('My sister Lan calls every Sunday at four. Forty years, and we have never run out of gossip.',
         'Chủ nhật nào đúng bốn giờ em Lan của ta cũng gọi. Bốn mươi năm rồi mà hai chị em chưa hết chuyện.'),
    line('Last week I sat right beside it, and it never rang. Now she thinks I am sulking!',
         'Tuần trước ta ngồi ngay bên cạnh mà nó chẳng reo tiếng nào. Giờ bà ấy tưởng ta đang dỗi!', 'worried'),
    line("We can't have that. It will ring long before Sunday.",
         'Thế thì không được rồi. Chưa tới Chủ nhật là nó reo lại thôi bà ạ.', who='nam'),
    line("And do paint the shell sky blue. The yellow was Lan's idea, but you didn't hear that from me.",
         'À, cậu sơn vỏ máy màu xanh da trời nhé. Màu vàng là do em Lan chọn, mà đừng bảo là ta nói đấy.'),
], after=[
    line('Oh, that is the voice! I could hear it from the bottom of the garden.',
         'Ôi, đúng tiếng nó đây rồi! Ở tận cuối vườn ta cũng nghe thấy.', 'happy'),
    line("I'll call her first, for once. I have two weeks of news, and you are in it.",
         'Lần này ta sẽ gọi trước. Chuyện dồn cả hai tuần rồi, có cả cậu trong đó đấy.', 'happy'),
])
phone.save()
