"""Job 7, Claire's first camera. It is drawn lying on its back, the lens up, and stood upright at the end."""
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.appliance import PLATED, ZINC, motor, on_front, star, tag, terminals
from kit.curves import arc, polar
from kit.device import Device, line, pose
from kit.electrics import battery, board, capacitor, chip, coil, lead, led, resistor
from kit.exploded import explode
from kit.hardware import boss, corners, gear, rivet, screw, spring, washer
from kit.letters import HEAVY, LIGHT, text, text_on_arc
from kit.materials import (BRASS, BRICK, CREAM, DARK, INK, IVORY, MUSTARD, NAVY, PAPER, STEEL, TEAL, Material, enamel, fabric, matt,
                           plastic, rubber)
from kit.outlines import (around, blob, circle, edging, fluted, grid, grown, heart, moved, oval, polygon, rectangle, ring, scaled, stroke,
                          union)
from kit.pictures import Picture
from kit.shapes import ball, box, cylinder, decal, engraving, hoop, lathe, level, loft, mould, plate, rod, shell, wire
from kit.solid import FAR, NEAR, UP, group

PEACH, COCOA = '#F5A888', '#7A4A38'
BODY, PALE, RED = enamel(PEACH), enamel(CREAM, 'cream enamel'), enamel(BRICK, 'red enamel')
LEATHER = Material('leather', COCOA, 0.6, coat=0.1)
BLACKED = plastic('#39343A', 'blacked')
REFLECTOR = Material('reflector', '#FFF3DC', 0.3, coat=0.6, glow=0.1)
CANARY = enamel('#F7C531', 'canary')

WIDTH, HEIGHT = 7.6, 5.6
OUTLINE = rectangle(WIDTH, HEIGHT, 1.25)
# Heights, from the back.
DOOR, CEILING, DECK, SEAM, FACE = 0.45, 1.28, 1.42, 1.55, 2.85
LENS = (0.65, -0.5)
STANDARD = FACE + 1.15
CHAMBER, BAY = (0.75, 0), (-2.4, 0)
FINDER = (2.52, 1.62)
NIP = (0.3, 2.15, 2.03)
SHOE = (-2.45, HEIGHT / 2, 1.0)
SCREWS = corners(6.2, 4.2)


def behind(solid, z):
    return solid.turn(y=180).at(z=z)


def on_top(solid, x, z):
    return solid.turn(x=-90).at(x, HEIGHT / 2, z)


def sun(radius, at):
    return circle(radius * 0.55, at, 24) | moved(around(stroke([(radius * 0.78, 0), (radius, 0)], radius * 0.18), 8), *at)


def cloud(width, at):
    puffs = circle(0.2, (-0.28, -0.04), 20) | circle(0.29, (0, 0.07), 24) | circle(0.19, (0.3, -0.05), 20)
    return moved(scaled(puffs | rectangle(0.58, 0.2, at=(0, -0.14)), width), *at)


def deck_print():
    """The maker's drawing of how the light gets in."""
    sheet = Picture('deck', WIDTH, HEIGHT, '#2C5A78', 768)
    sheet.fill(grid(rectangle(0.012, HEIGHT), 25, 1, 0.3) | grid(rectangle(WIDTH, 0.012), 1, 19, 0.3), '#7FB0C8', 0.3)
    sheet.fill(moved(around(polygon([(1.42, 0.05), (1.85, 0), (1.42, -0.05)]), 24), *LENS), '#F2C35A')
    sheet.fill(text('KEEP IN THE DARK', 0.17, (LENS[0], -2.5), HEAVY, 0.12), CREAM)
    return sheet.fill(sun(0.3, (2.95, -0.9)) | star(0.17, (2.95, -0.2)) | star(0.12, (3.15, 0.25)), CREAM)


def drive():
    """The motor, and the wheels that take its turn up to the rollers."""
    module = 0.06
    first = (-2.35, -0.62)
    second = polar((24 + 16) * module / 2, 62, first)
    third = polar((16 + 14) * module / 2, 95, second)
    wheels = ((24, first, IVORY, 4), (16, second, plastic(BRICK, 'red wheel'), 0), (14, third, BRASS, 0))
    train = group((gear(teeth, module, 0.14, material, spokes).at(z=0.06) + cylinder(0.09, 0.26, STEEL, 0.02)).at(*at)
                  for teeth, at, material, spokes in wheels)
    engine = motor(0.36, 0.95, TEAL, 0.75).turn(y=-90).at(-1.05, -1.64, 0.38) + box(0.3, 0.8, 0.3, IVORY).at(-1.5, -1.64)
    worm = (spring(0.2, 0.5, 5, 0.07, BRASS) + cylinder(0.19, 0.55, BRASS).at(z=-0.02)).turn(y=-90).at(-2.12, -1.64, 0.38)
    wires = (lead([(-1.0, -1.81, 0.35), (-0.5, -2.2, 0.15), (1.2, -2.22, 0.08), (2.3, -1.9, 0.1), (2.5, -1.5, 0.14)], BRICK)
             + lead([(-1.0, -1.51, 0.35), (-0.4, -2.02, 0.2), (1.2, -2.08, 0.08), (2.1, -1.75, 0.1), (2.16, -1.5, 0.14)], MUSTARD))
    return train + engine + worm + wires + terminals(2).at(2.33, -1.5)


def iris():
    """The shutter's six leaves, nearly closed."""
    leaf = polygon([(0.2, -0.12), (0.2, 0.1), *arc(1.1, 80, 22, steps=6)])
    leaves = plate(leaf, 0.03, ZINC, bevel=0).turn(x=3).at(z=0.12).around(6)
    seat = lathe([(0, 0), (1.32, 0), (1.32, 0.3, 0.05), (1.05, 0.3, 0.04), (1.05, 0.04), (0, 0.04)], BRASS, 48)
    return seat + decal(circle(1.05), DARK).at(z=0.04) + leaves + rivet(0.07).at(1.185, 0, 0.3).around(6)


def chassis():
    frame = mould(OUTLINE, [(0, DOOR, 0.04), (0.06, DOOR + 0.2, 0.1), (0.06, SEAM - 0.2, 0.1), (0, SEAM, 0.04), (-0.16, SEAM),
                            (-0.16, DECK)], PALE)
    frame = frame.printed(deck_print(), lambda centre, normal: normal.z > 0.9 and abs(centre.z - DECK) < 0.01)
    wells = union([rectangle(3.9, 4.5, 0.15, CHAMBER), rectangle(1.95, 3.1, 0.15, BAY)])
    frame = frame.cut(plate(wells, CEILING, BLACKED, bevel=0), cylinder(0.13, 2).at_each(SCREWS))
    marks = behind(decal(edging(rectangle(2.9, 3.2, 0.1), 0.04) | text('FILM', 0.5, weight=HEAVY), matt(PEACH)), CEILING).at(*CHAMBER)
    lug = cylinder(0.26, 0.12, BRASS, 0.04) + hoop(0.28, 0.11, BRASS).turn(x=90, z=90).at(z=0.32)
    lugs = lug.turn(y=90).at(WIDTH / 2 + 0.04, 1.2, 1).mirrored()
    shoe = on_top(washer(0.17, 0.36, 0.16).at(z=0.04), SHOE[0], SHOE[2])
    perch = on_top(washer(0.1, 0.34, 0.14).at(z=0.04), 2.45, 1)
    return frame + marks + lugs + shoe + perch + strap() + (drive() + iris().at(*LENS)).at(z=DECK)


def strap():
    loop = [(4.2, 1.12, 0.93), (4.22, 1.1, 1.08), (4.36, 0.93, 1.17), (4.62, 0.5, 1.02), (4.5, -0.9, 1.1), (4.7, -2.1, 1.2), (5.2, -1.9, 1.2),
            (5.1, -0.6, 1.1), (4.72, 0.5, 0.95), (4.38, 0.93, 0.83), (4.22, 1.1, 0.92), (4.2, 1.12, 1.07)]
    return wire(loop, 0.085, fabric('#A98BD0', 'cloth cord'), 5) + ball(0.24, PALE).at(4.66, 0.45, 0.98)


def face_print():
    face = Picture('face', WIDTH, HEIGHT, PEACH, 1024)
    face.fill(rectangle(WIDTH, 2.9, at=(0, -1.45)) | grid(circle(0.22, (0, 0), 24), 18, 1, 0.44), CREAM)
    face.fill(text('Birdie', 0.5, (-0.1, 1.8), HEAVY), '#FFF6E2')
    dial = (-2.3, -1.2)
    face.fill(sun(0.2, polar(0.85, 145, dial)), '#E0861A').fill(cloud(0.42, polar(0.82, 90, dial)), '#4F8FB0')
    x, y = polar(0.82, 35, dial)
    return face.fill(circle(0.17, (x, y), 24) - circle(0.14, (x + 0.1, y + 0.06), 24), NAVY)


def front_shell():
    hood = shell(OUTLINE, FACE - SEAM - 0.01, 0.14, BODY, 0.42).scaled(1, 1, -1).at(z=FACE)
    hood = hood.printed(face_print(), lambda centre, normal: normal.z > 0.05 and centre.z > FACE - 0.45)
    slot = rectangle(3.2, 0.16, 0.07)
    hood = hood.cut(cylinder(1.1, 1).at(*LENS, FACE - 0.5), on_top(engraving(slot, 0.4, DARK), NIP[0], NIP[2]))
    lips = on_top(plate(grown(slot, 0.16) - grown(slot, 0.01), 0.14, PLATED, bevel=0.05, under=0).at(z=-0.02), NIP[0], NIP[2])
    window = rectangle(0.86, 0.66, 0.2)
    finder = (plate(grown(window, 0.14) - window, 0.2, PALE, bevel=0.06, under=0)
              + plate(window, 0.12, Material('finder', '#2E7FA6', 0.08, coat=1), bevel=0.03)
              + decal(stroke([(-0.26, 0.0), (-0.08, 0.18)], 0.06), matt('#DFF3FA', 'glint')).at(z=0.12)).at(*FINDER)
    dial = plate(fluted(0.5, 16, 0.05), 0.26, enamel(TEAL, 'teal enamel'), bevel=0.04, under=0)
    dial += plate(stroke([(0, 0), (-0.27, 0.2)], 0.11), 0.05, PALE, bevel=0.02, under=0).at(z=0.25)
    button = washer(0.42, 0.56, 0.14, PLATED) + lathe([(0, 0), (0.41, 0), (0.41, 0.3, 0.1), (0, 0.36)], RED)
    ready = washer(0.1, 0.17, 0.06) + led(0.1, '#8FD65A').named('ready-lamp', moves=False, glow='#9CFF6A')
    fittings = finder + dial.at(-2.3, -1.2) + button.at(-2.45, 0.95) + ready.at(-1.6, 1.8)
    posts = boss(FACE - DECK - 0.16, BODY, 0.22, 0.13).turn(y=180).at(z=FACE - 0.14).at_each(SCREWS)
    return hood + lips + fittings.at(z=FACE - 0.005) + posts


def bellows():
    """Five folds, from the flange on the shell to the plate that carries the lens."""
    folds = [level(size, size, size * 0.24, FACE + 0.12 + index * 0.09, steps=4)
             for index in range(11) for size in [3.4 - index * 0.05 - 0.34 * (index % 2 == 0)]]
    flange = plate(rectangle(3.6, 3.6, 0.9), 0.14, PLATED, bevel=0.05, under=0).at(z=FACE + 0.005)
    standard = plate(rectangle(3, 3, 0.8), 0.2, BODY, bevel=0.07).at(z=STANDARD - 0.2)
    mount = washer(0.6, 1.0, 0.05).at(z=STANDARD) + decal(circle(0.61), DARK).at(z=STANDARD)
    throat = cylinder(1.06, 0.3, BLACKED).at(z=FACE - 0.29)
    studs = rivet(0.09, BRASS).at_each(corners(2.24, 2.24, STANDARD))
    return (loft(folds, LEATHER, 35) + flange + standard + mount + throat + studs).at(*LENS)


def lens():
    band = Picture('lens ring', 2.7, 2.7, CREAM, 512)
    band.fill(text_on_arc('WATCH THE BIRDIE', 0.135, 1.06, 90, HEAVY, 0.14), COCOA)
    band.fill(text_on_arc('60 mm', 0.135, 1.06, 270, HEAVY), BRICK)
    eye = Picture('lens coating', 1.8, 1.8, '#101B38', 384)
    eye.fill(ring(0.5, 0.74), '#2B62A8', 0.9, 0.05).fill(ring(0.33, 0.38), '#8A63C8', 0.8, 0.02)
    eye.fill(circle(0.3, (0.25, -0.4)), '#4FC2C8', 0.5, 0.12)
    eye.fill(oval(0.17, 0.13, (-0.3, 0.36)) | circle(0.06, (-0.52, 0.1), 16), '#F4FAFF', 0.95)
    grip = plate(fluted(1.34, 36, 0.05) - circle(0.9), 0.3, BRASS, bevel=0.02).at(z=0.06)
    barrel = lathe([(0, 0.08), (1.26, 0.08), (1.26, 0.66, 0.05), (0.88, 0.66), (0.88, 0.4), (0, 0.4)], PALE, 48)
    barrel = barrel.printed(band, lambda centre, normal: normal.z > 0.9 and centre.z > 0.6)
    glass = lathe([(0, 0.41), (0.82, 0.41), *arc((0.82, 0.22), 0, 90, (0, 0.5), 6)], Material('coated', NAVY, 0.08, coat=1),
                  40).printed(eye)
    return (grip + barrel + glass + washer(0.79, 0.9, 0.24, BLACKED).at(z=0.45)).at(*LENS, STANDARD)


def flash():
    """A reflector of twelve petals round a bulb with a curl of wire."""
    def petals(radius, z):
        return [(*polar(radius * (1 + 0.11 * (radius / 1.3) ** 2 * abs(np.sin(np.radians(angle * 6)))), angle),
                 z - 0.05 * radius * abs(np.sin(np.radians(angle * 6)))) for angle in range(0, 360, 5)]
    outside = [petals(radius, z) for radius, z in ((0.3, -0.1), (0.8, 0.1), (1.15, 0.42), (1.32, 0.75), (1.3, 0.82))]
    inside = [petals(radius, z) for radius, z in ((1.22, 0.8), (1.07, 0.48), (0.75, 0.2), (0.3, 0.06))]
    dish = loft(outside + inside, BODY, 70).painted(REFLECTOR, lambda centre, normal: normal.z > 0.05)
    bulb = ball(0.42, Material('flash bulb', '#F9C93C', 0.15, coat=1, glow=0.12)).at(z=0.5).named('flash-bulb', moves=False, glow='#FFF2B0')
    head = dish + bulb + washer(0.2, 0.42, 0.18).at(z=0.05) + lathe([(0, -0.62), (0.42, -0.62, 0.2), (0.45, 0), (0, 0)], PALE)
    stem = cylinder(0.15, 1.3, BRASS).at(z=0.08) + cylinder(0.3, 0.2, PLATED, 0.06).at(z=0.22)
    return head.at(SHOE[0] - 0.25, SHOE[1] + 1.5, SHOE[2] + 0.35) + on_top(stem, SHOE[0], SHOE[2]).warped(leaning)


def leaning(x, y, z):
    return x - 0.25 * max(0, y - SHOE[1] - 0.4), y, z


def birdie():
    """The one to watch. It nods on a spring."""
    tail = ball(0.2, CANARY).scaled(2.3, 0.7, 1).turn(z=38).at(0.55, 0.16)
    body = (ball(0.46, CANARY).scaled(1.15, 0.95, 0.92) + ball(0.35, CANARY).at(-0.24, 0.46) + tail).melted(0.05, 1100, 6)
    wing = ball(0.2, enamel('#EE9A1C', 'wing')).scaled(1.6, 1, 0.45).turn(z=18).at_each([(0.12, 0, 0.37), (0.12, 0, -0.37)])
    beak = lathe([(0, 0), (0.11, 0), (0, 0.27)], RED).turn(y=-90).at(-0.53, 0.44)
    eyes = ball(0.055, BLACKED).at_each([(-0.37, 0.54, 0.29), (-0.37, 0.54, -0.29)])
    bird = (body + wing + beak + eyes).turn(y=-6).at(2.55, HEIGHT / 2 + 1.15, 1)
    return bird + on_top(spring(0.14, 0.55, 4, 0.06, BRASS).at(z=0.23) + cylinder(0.085, 0.24, BRASS).at(z=0.07), 2.45, 1)


def rollers():
    x, y, z = NIP
    roller = cylinder(0.23, 3.1, STEEL, 0.04) + cylinder(0.07, 3.4, STEEL).at(z=-0.15)
    tyres = cylinder(0.245, 0.36, rubber('#E2765C'), 0.03).at_each([(0, 0, 0.1), (0, 0, 2.64)])
    pair = (roller + tyres).at(z=-1.55).turn(y=90).at_each([(0, 0, -0.275), (0, 0, 0.275)])
    cheeks = box(0.09, 0.62, 1.1, BRASS, bevel=0.02).at(1.64, 0, DECK - z + 0.01).mirrored()
    wheel = gear(10, 0.045, 0.1, IVORY, 0).turn(y=-90).at_each([(-1.7, 0, -0.25), (-1.7, 0, 0.25)])
    sill = box(3.3, 0.62, 0.05, BRASS, bevel=0).at(z=DECK - z + 0.01)
    return (pair + cheeks + wheel + sill).at(x, y, z)


def flash_board():
    traces = [[(-0.6, -0.7), (-0.6, -0.3), (-0.3, 0)], [(0.55, -0.75), (0.55, 0.1)], [(-0.1, -0.8), (0.25, -0.8)]]
    sheet = board(rectangle(1.6, 2.1, 0.15), traces, 0.08, print_=text('FLASH', 0.14, (0, -0.45), HEAVY), name='flash board', pixels=256)
    can = capacitor(0.27, 1.15, '#27406E').turn(y=90).at(-0.58, 0.65, 0.29)
    fitted = can + coil(0.2, 0.36, 5).at(0.25, 0.05) + resistor(0.4).at(-0.35, 0.1) + chip(0.4, 0.22, 3).at(0.05, -0.78)
    legs = cylinder(0.08, 0.35, BRASS).at(z=-0.35).at_each([(-0.68, 0.9), (-0.68, 0.1)])
    return (sheet + fitted.at(z=0.08) + legs).at(-2.5, 0.62, DECK + 0.36)


def snapshot(name, draw, words):
    """A print with its white border, 2.7 by 3.2."""
    card = Picture(name, 2.7, 3.2, '#9FD6E6', 448)
    draw(card)
    card.fill(rectangle(3, 3.6) - rectangle(2.3, 2.25, 0.03, (0, 0.28)), '#FDF8EC').fill(text(words, 0.19, (0, -1.22), LIGHT), NAVY)
    return plate(rectangle(2.7, 3.2, 0.08), 0.03, PAPER, bevel=0).printed(card)


def meadow(card):
    card.fill(sun(0.42, (0.6, 0.9)), '#F7B92C').fill(cloud(0.9, (-0.5, 0.95)), '#FFFFFF')
    card.fill(oval(1.5, 0.75, (-0.7, -0.4)), '#8CC163').fill(oval(1.5, 0.65, (0.8, -0.55)), '#5FA655')
    for x, y in ((-0.75, 0.05), (-0.3, -0.15), (0.35, -0.15), (0.8, -0.08), (0, -0.55), (-0.7, -0.5)):
        card.fill(moved(around(circle(0.055, (0.08, 0), 10), 5), x, y), '#FFFFFF').fill(circle(0.05, (x, y), 10), '#F08A3C')


def kitchen_waltz(card):
    """Her parents, dancing in the kitchen, and a quarter of her thumb."""
    card.wash(np.ones((card.rows, card.columns)), '#F0C98A').fill(rectangle(3, 0.7, at=(0, -0.75)), '#B9744A')
    card.fill(grid(rectangle(0.36, 0.42, at=(0.62, 0.8)), 2, 2, 0.42, 0.48), '#FFF6D8')
    card.fill(polygon([(0.2, 1.2), (0.2, 0.35), (-1.2, -0.8), (-1.2, 0.3)]), '#FFF6D8', 0.35, 0.05)
    card.fill(stroke([(-0.42, -0.1), (-0.55, -0.65)], 0.17) | stroke([(-0.3, -0.1), (-0.22, -0.65)], 0.17), NAVY)
    card.fill(oval(0.25, 0.38, (-0.35, 0.15)), TEAL)
    card.fill(blob([(0.12, 0.42), (0.3, 0.05), (0.62, -0.48), (0.15, -0.55), (-0.15, -0.4)]), BRICK)
    card.fill(circle(0.21, (-0.35, 0.75), 24) | circle(0.21, (0.18, 0.62), 24) | circle(0.11, (0.38, 0.76), 16), INK)
    card.fill(circle(0.17, (-0.31, 0.69), 24) | circle(0.16, (0.12, 0.57), 24) | stroke([(-0.2, 0.25), (0.15, 0.12)], 0.1), '#F2B890')
    card.fill(heart(0.22, (-0.05, 1.1)), BRICK).fill(oval(0.4, 0.55, (-1.1, -0.75)), '#EE9478', 0.95, 0.05)


def film_pack():
    label = Picture('film label', 3.8, 4.4, '#39343A', 512)
    label.fill(rectangle(3.3, 3.9, 0.15), MUSTARD).fill(rectangle(3.3, 1.2, at=(0, -0.75)), CREAM).fill(sun(0.85, (0, 0.9)), CREAM)
    label.fill(text('SUNNY FILM', 0.32, (0, -0.55), HEAVY), BRICK).fill(text('10 pictures', 0.22, (0, -1.03)), COCOA)
    pack = box(3.76, 4.36, 0.6, BLACKED, 0.14, 0.06).printed(label, lambda centre, normal: normal.z > 0.99)
    return behind(pack, DOOR + 0.66).at(*CHAMBER)


def battery_pack():
    tray = shell(rectangle(1.86, 3, 0.16), 0.45, 0.06, IVORY, 0.05)
    cells = group(battery(2.3, 0.37, '#3E7FB0').turn(z=side * 90).at(side * 0.42, 0, 0.44) for side in (-1, 1))
    contacts = box(0.4, 0.08, 0.55, BRASS, bevel=0.02).at(z=0.08).at_each(corners(0.84, 2.62))
    lining = decal(rectangle(1.6, 2.5, 0.1), matt(NAVY, 'print')).at(z=0.06)
    return behind(tray + lining + cells + contacts, CEILING - 0.01).at(*BAY)


def film_door():
    back = Picture('door', WIDTH, HEIGHT, PEACH, 768)
    panel = rectangle(6.2, 4.2, 0.6)
    back.fill(panel, COCOA).fill(edging(grown(panel, -0.16), 0.035) & grid(rectangle(0.17, 0.17), 25, 17, 0.26), '#E9C9A0')
    for step, words in enumerate(('1  Look', '2  Click', '3  Wait')):
        back.fill(text(words, 0.36, (-1.3, 0.9 - 0.9 * step), HEAVY), CREAM)
    back.fill(rectangle(1.7, 2, 0.08, (1.45, 0)), CREAM).fill(rectangle(1.4, 1.35, at=(1.45, 0.18)), '#9FD6E6')
    back.fill(heart(0.8, (1.45, 0.18)), BRICK)
    lid = shell(OUTLINE, DOOR - 0.01, 0.12, BODY,
                0.3).scaled(1, 1, -1).printed(back, lambda centre, normal: normal.z > 0.99 and centre.z > -0.05)
    knuckles = rod((0, -0.45, 0), (0, 0.45, 0), 0.13, PLATED, 0.04).at_each([(-WIDTH / 2 - 0.04, y, -0.27) for y in (-0.9, 0.9)])
    catch = box(0.34, 1, 0.14, PLATED, 0.12).at(3.4, 0, -0.06)
    return behind(lid + knuckles + catch + behind(tag('Claire, age 9', 2.6, 0.7), -0.12), 0)


camera = Device('instantcamera', 7, ('Instant camera', 'Máy ảnh lấy liền'), short_name=('Camera', 'Máy ảnh'),
                tip=('The screws are behind the film door.', 'Ốc nằm sau nắp phim.'),
                start=pose(spin=22, tilt=-44), finish=pose(spin=20, tilt=-46), palette={'body': PEACH, 'trim': CREAM})


def part(id, name, solid, out=NEAR, **fields):
    camera.part(id, name, on_front(solid), out, **fields)


part('chassis', ('Body', 'Thân máy'), chassis(), after=['rollers', 'board', 'cells', 'picture', 'flash', 'birdie'])
part('shell', ('Front shell', 'Vỏ trước'), front_shell(), after=['lens', 'print', 's0', 's1', 's2', 's3'], housing=True)
part('lens', ('Bellows', 'Hộp xếp'), bellows(), after=['lensfront'])
part('lensfront', ('Lens', 'Ống kính'), lens(), twist=True)
part('rollers', ('Rollers', 'Trục cán'), rollers(), after=['shell'])
part('board', ('Flash board', 'Bo đèn chớp'), flash_board(), after=['shell'])
part('flash', ('Flash', 'Đèn chớp'), flash(), UP)
part('birdie', ('Birdie', 'Chú chim'), birdie(), UP)
part('print', ('Test print', 'Ảnh chụp thử'), snapshot('test print', meadow, 'Hello!').at(NIP[0], 3.55, NIP[2] - 0.015), UP)
part('door', ('Film door', 'Nắp phim'), film_door(), FAR, housing=True)
part('film', ('Film pack', 'Hộp phim'), film_pack(), FAR, after=['door'])
part('cells', ('Battery pack', 'Khay pin'), battery_pack(), FAR, after=['door'])
part('picture', ('Stuck picture', 'Tấm ảnh kẹt'), behind(snapshot('stuck picture', kitchen_waltz, 'Mum and Dad').turn(z=6), CEILING - 0.05)
     .at(*CHAMBER), FAR, after=['film'], found=('Her very first picture', 'Tấm ảnh đầu tiên của cô ấy'))
camera.screws([(x, -DOOR, y) for x, y, _ in SCREWS], holds='chassis', out=FAR, after=['door'], solid=screw(0.5, 1.3))

camera.clean('shell', 'sponge', toolSkin='microfiber', face='+z', bothSides=True, res=512, tough=0.25)
camera.clean('door', 'sponge', face='-z', bothSides=True, res=512, tough=0.25)
camera.repair('cells', ('the batteries are flat, and in the wrong way round', 'pin đã cạn, lại còn lắp ngược'), game='battery', teach=True,
              dmgKind='leak')
camera.plan(role='practice', intro='battery, microfiber', basePart='chassis', keep=['birdie'],
            faceUp=[f'{id}:0,0,1' for id in ('shell', 'lens', 'lensfront', 'board', 'flash', 'print')]
            + [f'{id}:0,0,-1' for id in ('door', 'film', 'cells')], layTurn=['door:0,180,0'])
explode(camera, '+z', basePart='rollers', aim='0,1,0.2', cascade=0, sink=1.6, last='lensfront', lift=-0.9,
        out=dict(board=1.3, shell=3.4, rollers=3.4, lens=5, lensfront=6.2, flash=0.7, birdie=1, print=0.6, film=2, cells=2, s=3.2,
                 door=4.4), z=dict(print=3.4))

camera.story('claire', ('Claire', 'Claire'), opening=[
    line('Three hundred weddings, and it all began with this camera. I was nine. It had the kindest light.',
         'Ba trăm đám cưới, tất cả bắt đầu từ chiếc máy này. Năm ấy tôi lên chín. Ánh sáng của nó hiền lắm.'),
    line('It swallowed my very first picture and never said another word. I never saw what I took.',
         'Nó nuốt luôn tấm ảnh đầu tiên của tôi rồi im bặt. Tôi chưa từng biết mình đã chụp được gì.', 'worried'),
    line("Then it has kept you waiting long enough. Let's ask it nicely.",
         'Vậy là nó bắt chị chờ đủ lâu rồi. Để tôi hỏi nó nhẹ nhàng xem sao.', who='nam'),
], after=[
    line('Mum and Dad, dancing in the kitchen. Look at that window! And a quarter of my thumb.',
         'Bố mẹ tôi, đang khiêu vũ trong bếp. Nhìn ô cửa sổ kìa! Và một góc ngón tay cái của tôi.', 'happy'),
    line('I have been trying to take that picture ever since. Now stand by your lamp, and watch the birdie.',
         'Hoá ra bao năm nay tôi vẫn cố chụp lại đúng tấm này. Nào, anh đứng cạnh cây đèn và nhìn chú chim nhé.', 'happy'),
])
camera.save()
