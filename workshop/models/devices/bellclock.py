"""Job 1, Walter's bell clock. It is modelled face down, as it is worked on: everything comes off upwards."""
import functools
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc, polar, smooth
from kit.device import Device, line, pose
from kit.electrics import battery, coil, lead, solder
from kit.hardware import gear, hairspring, jewel, knob, places_around, rivet, screw, screw_head, spring, washer, wings
from kit.letters import HEAVY, LIGHT, text, text_on_arc
from kit.materials import (BELL_BRASS, BLUED_STEEL, BRASS, BRICK, CREAM, DARK, GLASS, IVORY, NAVY, ORANGE, PAPER, RUBY, STEEL, Material,
                           enamel, matt, metal, plastic)
from kit.outlines import (around, blob, circle, edging, grid, grown, heart, moved, oval, polygon, rectangle, ring, sector, softened,
                          spoke_windows, stroke, turned, union)
from kit.pictures import Picture
from kit.shapes import bore, box, cylinder, decal, dome, engraving, lathe, mould, plate, rod, wire
from kit.solid import group

ENAMEL = enamel(ORANGE)
ENGRAVED = matt('#8A3A0A', 'engraving')
STAMP = matt('#9A7D50', 'stamp')
GEAR_BRASS = metal('#ECB555', 'gear brass')
DEEP_BRASS = metal('#DD9F45', 'deep brass', 0.3)
NICKEL = metal('#B9BAB8', 'nickel', 0.3)

RADIUS, WELL, COVER = 3.12, 2.5, 2.74
# Heights, from the glass up.
DIAL, DIAL_BACK, FLANGE, DECK, LEDGE, SEAT, RIM, BACK = 0.33, 0.38, 0.54, 0.63, 1.55, 1.68, 1.76, 1.8
WAIST = 0.98
SIDES = 64

MODULE = 0.05
GREAT = (-1.12, 0.02)
CENTRE = polar((40 + 8) * MODULE / 2, 58.4, GREAT)
THIRD = polar((34 + 8) * MODULE / 2, -19, CENTRE)
ESCAPE = polar((26 + 8) * MODULE / 2, -41, THIRD)
BALANCE = (1.17, 1.1)
CELL = (-0.1, -1.5, DECK + 0.43)
COIL, COIL_TURN = (1.69, -0.85, DECK + 0.38), 60
HATCH = rectangle(2.24, 0.92, 0.16, (CELL[0] + 0.03, CELL[1]))
COVER_SCREWS = places_around(4, 2.47, 45, SEAT)
POSTS = places_around(4, 2.08, 52)


def dial():
    face = Picture('dial', 5.2, 5.2, '#F6E8C6', 1024)
    face.fill(ring(2.2, 2.7), '#D9BC86', 0.55, blur=0.14).fill(ring(2.0, 2.018), BRICK, 0.55)
    face.fill(around(rectangle(0.1, 0.022, at=(2.12, 0)), 60), NAVY, 0.7).fill(around(circle(0.058, (2.12, 0), 20), 12), ORANGE)
    for hour in range(1, 13):
        face.fill(text(str(hour), 0.36 if hour % 3 else 0.5, polar(1.6, 90 - 30 * hour), HEAVY), NAVY)
    face.fill(text('Early Bird', 0.15, (0, 0.92), LIGHT), BRICK)
    alarm = (0, -0.74)
    face.fill(circle(0.44, alarm, 48), '#F2CF96').fill(edging(circle(0.44, alarm, 48), 0.022), ORANGE)
    face.fill(moved(around(rectangle(0.08, 0.02, at=(0.35, 0)), 12), *alarm), BRICK)
    return cylinder(2.48, DIAL_BACK - DIAL, Material('tin', '#7C8B99', 0.45, metal=0.5), sides=64).at(z=DIAL - DIAL_BACK).printed(face)


def hand(length, width):
    """Points at twelve, with an eye two thirds of the way out."""
    eye = (0, length * 0.62)
    blade = polygon([(width * 0.3, -length * 0.2), (width * 0.42, eye[1]), (0.025, length), (-0.025, length), (-width * 0.42, eye[1]),
                     (-width * 0.3, -length * 0.2)])
    outline = softened(blade | oval(width, width * 1.45, eye) | circle(0.17), 0.02, 0.08) - oval(width * 0.45, width * 0.75, eye)
    return plate(outline, 0.04, enamel('#2B4A8C', 'blue enamel'), bevel=0.014, under=0)


def hands():
    red = enamel('#D9523F', 'red enamel')
    alarm = plate(stroke([(0, -0.06), (0, 0.33)], 0.045) | circle(0.07), 0.025, red, bevel=0.008, under=0).turn(z=-205).at(0, -0.74)
    seconds = plate(stroke([(0, -0.42), (0, 1.9)], 0.032) | circle(0.08, (0, -0.42)), 0.015, red, bevel=0, under=0).named('bc-sec')
    hour, minute = hand(1.2, 0.19).named('bc-hour').turn(z=55), hand(1.85, 0.145).named('bc-min').turn(z=-58)
    cap = cylinder(0.07, 0.17, BRASS) + rivet(0.12, BRASS).at(z=0.16)
    return alarm + hour.at(z=0.04) + minute.at(z=0.095) + seconds.turn(z=152).at(z=0.145) + cap


def dial_back():
    """Night blue, turned on a rose engine: the maker's bird sings to a sun that rises behind the wheels."""
    gold, pale = '#E3BC6A', '#F3E2BA'
    back = Picture('dial back', 5, 5, '#24509A', 1024, grainy=True)
    x, y = back.places()
    reach, angle = np.hypot(x, y), np.arctan2(y, x)
    waves = np.cos((reach + 0.035 * np.cos(24 * angle)) * 2 * np.pi / 0.11) * np.clip(reach, 0, 1)
    back.wash(waves * 0.22, '#5F9BE0').wash(-waves * 0.3, '#122552').wash(np.clip(1 - reach / 1.7, 0, 1) ** 2 * 0.55, '#7FA6D6')
    back.fill(around(polygon([(0.8, 0.04), (1.5, 0), (0.8, -0.04)]), 24), gold, 0.55)
    back.fill(ring(1.86, 2.6), '#1A3670').fill(ring(1.85, 1.875) | ring(2.33, 2.35), gold)
    back.fill(around(circle(0.016, (2.41, 0), 10), 96), gold, 0.8)
    back.fill(text_on_arc('EARLY BIRD', 0.2, 2.0, 90, HEAVY, 0.22), gold)
    back.fill(text('No. 407', 0.17, (0, -2.1), HEAVY, 0.12), gold)
    star = polygon([polar(0.1 if index % 2 == 0 else 0.04, 90 + 36 * index) for index in range(10)])
    back.fill(union(moved(star, *polar(2.1, degrees)) for degrees in (-22, 0, 22, 158, 180, 202)), gold)

    body = blob([(-0.3, 0.02), (-0.1, -0.2), (0.2, -0.15), (0.34, 0.12), (0.3, 0.34), (0.1, 0.36), (0, 0.14)])
    tail = polygon([(-0.2, 0.06), (-0.62, 0.3), (-0.52, 0.12), (-0.62, 0.04), (-0.18, -0.12)])
    beak = polygon([(0.3, 0.32), (0.5, 0.38), (0.36, 0.26), (0.5, 0.22), (0.3, 0.18)])
    legs = stroke([(0, -0.18), (0.02, -0.32)], 0.025) | stroke([(0.12, -0.16), (0.14, -0.32)], 0.025)
    twig = stroke(smooth([(-0.5, -0.38), (0, -0.32), (0.55, -0.35)], 3), 0.035)
    leaves = turned(oval(0.13, 0.05, (0.55, -0.35)), 35, (0.42, -0.35)) | turned(oval(0.13, 0.05, (-0.5, -0.37)), -30, (-0.37, -0.37))
    perch = (-0.92, 0.88)
    back.fill(moved(grown(body | tail, 0.06), *perch), '#1A3670', 0.8, blur=0.04)
    back.fill(moved(body | tail, *perch), pale).fill(moved(body & circle(0.24, (0.3, -0.04)), *perch), ORANGE)
    back.fill(moved(beak | legs | twig | leaves | turned(oval(0.2, 0.085, (-0.07, 0.02)), -8, (0, 0)), *perch), gold)
    back.fill(moved(circle(0.03, (0.22, 0.26), 16), *perch), '#122552')
    for across, up in ((-0.22, 1.3), (0.08, 1.48)):
        note = oval(0.06, 0.045, (across, up)) | stroke([(across + 0.05, up), (across + 0.05, up + 0.2), (across + 0.13, up + 0.14)], 0.022)
        back.fill(note, pale)
    return back


def thin_wheel(teeth, material, spokes=0):
    """Stamped from sheet, without a bevel: the clock has no triangles to spare."""
    pitch = teeth * MODULE / 2
    tooth = ((0, -1.1), (0.2, 0.9), (0.42, 0.9), (0.62, -1.1))
    outline = polygon([polar(pitch + height * MODULE, (index + along) * 360 / teeth) for index in range(teeth) for along, height in tooth])
    if spokes:
        outline -= spoke_windows(0.27, pitch - 0.17, spokes, 0.11).simplify(0.006)
    return plate(outline, 0.035, material, bevel=0, under=0)


def motion_work():
    """The wheels that slow the minutes down to hours. All stays below the movement's plate and under the photo."""
    minute = polar((12 + 30) * MODULE / 2, -28)
    hours = thin_wheel(32, GEAR_BRASS, spokes=5).at(z=0.085) + cylinder(0.17, 0.128, DEEP_BRASS, 0.01)
    cannon = thin_wheel(12, STEEL).at(z=0.035) + cylinder(0.08, 0.138, BLUED_STEEL, 0.015)
    wheel = thin_wheel(30, DEEP_BRASS, spokes=4).turn(z=4).at(z=0.035) + thin_wheel(10, STEEL).at(z=0.08)
    return hours + cannon + (wheel + cylinder(0.05, 0.04, STEEL) + low_jewel().at(z=0.115)).at(*minute)


def alarm_work():
    """The alarm's wheel with its notched cam, and the spring that drops into the notch when it is time to ring."""
    at = polar((32 + 18) * MODULE / 2, 38)
    cam = plate(circle(0.24) - turned(rectangle(0.2, 0.09, at=(0.24, 0)), 115), 0.02, enamel('#D9523F', 'red enamel'), bevel=0, under=0)
    wheel = cylinder(0.06, 0.09, STEEL) + thin_wheel(18, GEAR_BRASS).at(z=0.085) + cam.at(z=0.108)
    foot = (-0.42, -1.42)
    blade = stroke(smooth([foot, (-0.72, -1.05), (-0.8, -0.66), (-0.66, -0.44)], 4), 0.075) | circle(0.19, foot)
    click = plate(softened(blade, 0.02), 0.03, STEEL, bevel=0, under=0).at(z=0.085) + cylinder(0.12, 0.085, BRASS).at(*foot)
    slot = cylinder(0.11, 0.02, BLUED_STEEL, 0.008) + decal(turned(rectangle(0.2, 0.03), 30), DARK).at(z=0.02)
    return (wheel + low_jewel().at(z=0.118)).at(*at) + click + slot.at(*foot, 0.115)


def low_jewel():
    return cylinder(0.115, 0.014, BRASS, sides=14) + cylinder(0.065, 0.022, RUBY, sides=12)


def front():
    """The ring with its glass, the dial behind that, and the posts that carry the movement."""
    bezel = lathe([(2.42, 0.1), (2.56, 0.04), (2.72, -0.02, 0.1), (RADIUS - 0.04, 0.06, 0.2), (RADIUS + 0.01, 0.3), (2.52, 0.3),
                   (2.52, DIAL_BACK), (2.48, DIAL_BACK), (2.48, DIAL), (2.42, DIAL)], ENAMEL, SIDES)
    bezel = bezel.painted(BRASS, lambda centre, normal: centre.xy.length < 2.53 and centre.z > 0.1)
    glass_ring = lathe([(2.37, 0.13), (2.38, 0.0, 0.05), (2.56, -0.02, 0.05), (2.58, 0.06)], BRASS, SIDES)
    lip = lathe([(RADIUS - 0.05, 0.27), (RADIUS + 0.09, 0.27, 0.05), (RADIUS + 0.09, 0.4, 0.05), (RADIUS, 0.4), (RADIUS, 0.31)],
                BRASS, SIDES)
    glass = lathe([(0, -0.04), (1.2, -0.02), (2, 0.02), (2.4, 0.07), (2.4, 0.09), (0, 0.02)], GLASS, 48)
    post = lathe([(0, 0), (0.17, 0), (0.17, 0.05, 0.015), (0.11, 0.07), (0.11, FLANGE - DIAL_BACK), (0, FLANGE - DIAL_BACK)], BRASS)
    behind = (post.at_each(POSTS) + motion_work() + alarm_work()).at(z=DIAL_BACK)
    blued = Material('blued tin', '#24509A', 0.55, metal=0.3)
    sheet = dial().turn(y=180).painted(blued, lambda centre, normal: normal.z > 0.5).printed(dial_back())
    return bezel + glass_ring + lip + glass + behind + (sheet + hands().turn(y=180)).at(z=DIAL)


def on_case(solid, degrees):
    """Stands a solid on the outside of the case."""
    return solid.at(z=RADIUS - 0.04).turn(y=90).turn(z=degrees).at(z=WAIST)


def case():
    wall = smooth([(RADIUS - 0.01, 0.32), (RADIUS + 0.02, 0.9), (RADIUS, 1.45)], 2)
    body = lathe([(2.54, 0.32), *wall, (RADIUS - 0.03, RIM, 0.16), (COVER + 0.03, RIM, 0.06), (COVER + 0.015, LEDGE), (WELL, LEDGE, 0.04),
                  (WELL, FLANGE - 0.01), (2.3, FLANGE - 0.01), (2.3, 0.43), (2.54, 0.4)], ENAMEL, SIDES)
    # Each cover screw goes into a brass insert, in a lug that swells out of the wall.
    lug = lathe([(0, 1), (0.18, 1.18, 0.06), (0.2, LEDGE - 0.004, 0.03), (0, LEDGE - 0.004)], ENAMEL)
    drill = cylinder(0.115, 0.4, DARK).at(z=LEDGE - 0.29)
    insert = washer(0.11, 0.17, 0.02).at(z=LEDGE - 0.016)
    leg = lathe([(0, 0), (0.22, 0), (0.22, 0.12, 0.03), (0.12, 0.17), (0.1, 0.44, 0.05), (0.23, 0.62, 0.08), (0.15, 0.82, 0.06),
                 (0, 0.84)], BRASS)
    places = [place[:2] for place in COVER_SCREWS]
    return (body + lug.at_each(places)).cut(drill.at_each(places)) + insert.at_each(places) + on_case(leg, -55) + on_case(leg, -125)


def bells():
    stem = lathe([(0, 0), (0.26, 0), (0.26, 0.08), (0.09, 0.14), (0.09, 1.05), (0, 1.05)], STEEL, 16)
    nut = lathe([(0, 0), (0.2, 0), (0.2, 0.07, 0.03), (0.11, 0.09), (0.14, 0.24, 0.07), (0, 0.26)], STEEL)
    # Polished inside, a bell would mirror only its own shade and look like a hole.
    satin = BELL_BRASS.but(name='satin brass', metal=0.2, roughness=0.5)
    cup = dome(1.1, 1, 0.07, BELL_BRASS).painted(satin, lambda centre, normal: normal.dot(centre) < -0.5)
    bell = stem + cup.at(z=0.1) + nut.at(z=1.08)
    weight = [(0.12, 0.09, 0.02), (0.2, 0.14, 0.03), (0.2, 0.28, 0.05), (0.12, 0.38, 0.04), (0, 0.38)]
    head = lathe([(r, -z, *rest) for r, z, *rest in reversed(weight)] + weight, BELL_BRASS).turn(y=90)
    hammer = (rod((0, 0, 0), (0, 1.15, 0), 0.055, STEEL) + head.at(y=1.15)).named('bc-hammer').at(0, RADIUS - 0.3, WAIST)
    grommet = lathe([(0, 0), (0.28, 0), (0.28, 0.12, 0.04), (0.12, 0.18), (0, 0.18)], BRASS)
    return on_case(bell, 58) + on_case(bell, 122) + hammer + on_case(grommet, 90)


def main_plate():
    """Dark, so that the wheels stand out, and spotted with overlapping polished discs."""
    finish = Picture('spotted plate', 4.9, 4.9, '#434E5A', 768, grainy=True)
    x, y = finish.places()
    row = np.floor(y / 0.15)
    across, up = (x + row * 0.075) % 0.15 - 0.075, y % 0.15 - 0.04
    sheen = np.cos(2 * np.arctan2(up, across) + 0.8) * np.clip(np.hypot(across, up) * 14, 0, 1)
    finish.wash(sheen * 0.3, '#8794A3').wash(-sheen * 0.3, '#232A33')
    finish.fill(text('5 JEWELS', 0.13, (0.36, -0.56), HEAVY, 0.1), '#E3C27E', 0.9)
    # The plate is notched to pass the lugs of the case.
    outline = softened(circle(2.43) - union(circle(0.26, place[:2]) for place in COVER_SCREWS), 0.04, 0)
    disc = plate(outline, DECK - FLANGE, Material('plate', '#434E5A', 0.38, metal=0.7), bevel=0.02, under=0).printed(finish).at(z=FLANGE)
    seats = (washer(0.06, 0.12, 0.03) + decal(circle(0.07), DARK)).at_each([(0.1, -0.2), (0.72, -0.26)])
    return disc + (seats + jewel(0.095).at(0.41, -0.2)).at(z=DECK)


def pinion(height):
    return gear(8, MODULE, height, STEEL, spokes=0)


def escape_wheel():
    tooth = ((0, 0.5), (0.12, 0.5), (0.32, 0.39), (0.84, 0.37))
    teeth = polygon([polar(radius, (index + along) * 24) for index in range(15) for along, radius in tooth])
    return plate(teeth - spoke_windows(0.11, 0.29, 4, 0.065), 0.05, STEEL, bevel=0.008, under=0)


def balance():
    wheel = plate(circle(0.62) - spoke_windows(0.12, 0.51, 3, 0.085), 0.09, GEAR_BRASS, bevel=0.018, under=0)
    weights = cylinder(0.038, 0.07, STEEL).turn(y=90).at(0.6, 0, 0.045).around(12)
    return wheel + weights + hairspring(0.1, 0.44, 5, BLUED_STEEL).at(z=0.125)


def wheels():
    """Each wheel drives the next one's pinion, and so they lie on two levels by turns."""
    drum = lathe([(0, 0), (0.44, 0), (0.44, 0.28, 0.03), (0.37, 0.28, 0.015), (0.35, 0.25), (0, 0.25)], DEEP_BRASS)
    great = gear(40, MODULE, 0.11, GEAR_BRASS).turn(z=2).at(z=0.12) + drum.at(z=0.2)
    centre = pinion(0.28).turn(z=14).at(z=0.08) + gear(34, MODULE, 0.085, DEEP_BRASS, sweep=20).at(z=0.34)
    third = gear(26, MODULE, 0.085, GEAR_BRASS, spokes=4).turn(z=3).at(z=0.1) + pinion(0.32).turn(z=8).at(z=0.18)
    escape = pinion(0.26).at(z=0.05) + escape_wheel().at(z=0.3)
    train = ((great, GREAT, 0.56), (centre, CENTRE, 0.56), (third, THIRD, 0.58), (escape, ESCAPE, 0.42),
             (balance().at(z=0.52), BALANCE, 0.7))
    return group((wheel + cylinder(0.05, arbor, STEEL, 0.014)).at(*place, DECK) for wheel, place, arbor in train)


def bridge(start, end, fingers, height, screws, material=NICKEL, width=0.36):
    """A root along the wall between two angles, and from it a finger to each pivot: {angle at the root: pivot}."""
    arms = [stroke([polar(2.1, angle), pivot], width) | circle(width * 0.66, pivot) for angle, pivot in fingers.items()]
    root = sector(1.88, 2.27, start, end)
    body = plate(softened(union([root, *arms]) & circle(2.27), 0.07), 0.11, material, bevel=0.028, under=0)
    if material is NICKEL:
        body = body.printed(stripes(), lambda centre, normal: normal.z > 0.99)
    pillars = cylinder(0.13, height, BRASS).at(z=-height).at_each(polar(2.08, angle) for angle in screws)
    heads = group(screw_head(0.24, BLUED_STEEL).turn(z=angle * 7).at(*polar(2.08, angle)) for angle in screws)
    return (body + pillars + (heads + jewel(0.09).at_each(fingers.values())).at(z=0.11)).at(z=DECK + height)


@functools.cache
def stripes():
    picture = Picture('striped nickel', 4.8, 4.8, '#96989A', 512)
    x, y = picture.places()
    across = (x + y * 0.25) / 0.17 % 1
    return picture.wash(np.minimum(across * 1.15, (1 - across) * 9), '#E4E5E3')


def cradle():
    """Holds the battery between a spring and a leaf."""
    walls = plate(rectangle(2.5, 0.98, 0.13) - rectangle(2.36, 0.84, 0.07), 0.34, IVORY, bevel=0.022, under=0)
    marks = decal(edging(rectangle(1.3, 0.42, 0.06), 0.03) | rectangle(0.08, 0.18, at=(0.7, 0)) | text('- AA +', 0.2), STAMP)
    floor = box(2.4, 0.9, 0.03, IVORY, 0.1, bevel=0) + marks.at(z=0.03)
    leaf = box(0.04, 0.46, 0.72, BRASS, bevel=0.012) + box(0.2, 0.3, 0.035, BRASS, 0.05, bevel=0.01).at(0.09, 0, 0.69)
    contacts = leaf.at(1.11) + leaf.at(1.14).turn(z=180) + spring(0.24, 0.2, 3, 0.04, end_radius=0.13).turn(y=90).at(-1.11, 0, 0.43)
    return (walls + floor + contacts).at(CELL[0] - 0.03, CELL[1], DECK)


def beside_coil(along, aside):
    return polar(aside, COIL_TURN + 90, polar(along, COIL_TURN, COIL))


def wiring():
    """From the battery's two leaves to the forks in which the coil's core rests."""
    fork = plate(softened(rectangle(0.34, 0.46, at=(0, 0.23)) - stroke([(0, 0.38), (0, 1)], 0.2), 0.03), 0.045, BRASS, bevel=0.01)
    forks = fork.at(z=-0.0225).turn(x=90, z=90).at_each([(-0.52, 0), (0.52, 0)]).turn(z=COIL_TURN).at(*COIL[:2], DECK)
    red = lead([(1.08, -1.5, 0.76), (1.25, -1.66, 0.8), (1.46, -1.7, 0.5), (*beside_coil(-0.66, -0.1), 0.05)], '#CF4433')
    teal = lead([(-1.37, -1.5, 0.76), (-1.62, -1.4, 0.8), (-1.82, -1.1, 0.5), (-1.5, -0.98, 0.36), (-0.7, -0.92, 0.34), (0.3, -0.92, 0.14),
                 (0.9, -0.8, 0.2), (1.2, -0.46, 0.12), (*beside_coil(0.62, 0.3), 0.05)], '#3F9A8F')
    return forks + (red + teal).at(z=DECK)


def movement():
    bridges = (bridge(110, 170, {150: GREAT, 120: CENTRE}, 0.54, (118, 140, 162))
               + bridge(14, 36, {25: BALANCE}, 0.69, (25,), width=0.33)
               + bridge(-8, 11, {1: ESCAPE}, 0.4, (2,), BRASS, 0.3))
    return main_plate() + wheels() + bridges + cradle() + wiring()


def drive_coil():
    tail = wire([(0.27, 0.05, 0.12), (0.37, 0.1, 0.3), (0.36, 0.04, 0.62), (0.28, -0.02, 0.84)], 0.028, plastic('#CF4433', 'wire'), 4)
    body = coil(0.36, 0.96, 13) + (tail + solder(0.06).turn(y=90).at(0.28, 0, 0.85)).turn(z=180)
    return body.at(z=-0.48).turn(y=90, z=COIL_TURN).at(*COIL)


def back_cover():
    """A pressed disc: its raised panel steps round the four screws."""
    disc = lathe([(0, BACK - 0.12), (1.78, BACK - 0.12), (1.92, LEDGE), (COVER, LEDGE), (COVER, SEAT, 0.06), (0, SEAT)], ENAMEL, SIDES)
    outline = softened(circle(2.52, sides=SIDES) - union(circle(0.35, place[:2]) for place in COVER_SCREWS), 0.2, 0)
    rise = BACK - SEAT
    panel = mould(outline, [(0.06, -0.01), (0, rise * 0.3), (-0.05, rise, 0.06)], ENAMEL).at(z=SEAT)
    flourish = stroke(smooth([(-0.72, -0.42), (-0.3, -0.37), (0.2, -0.41), (0.6, -0.36)], 3), 0.035)
    words = text('For Rosa', 0.3, (-0.05, -0.08), LIGHT) | flourish | heart(0.24, (1.16, -0.1))
    words |= text_on_arc('WIND BELL', 0.19, 2.12, 90, HEAVY, 0.2)
    words |= text('+', 0.26, polar(0.56, 215, BALANCE), HEAVY) | text('-', 0.26, polar(0.56, 300, BALANCE), HEAVY)
    shafts = [(*CENTRE, BACK), (*BALANCE, BACK)]
    holes = bore(0.125, 0.4).at_each(COVER_SCREWS) + cylinder(0.14, 1).at(z=-0.5).at_each(shafts)
    recess = engraving(grown(HATCH, 0.1), 0.05, ENGRAVED).at(z=BACK)
    body = (disc + panel).welded().cut(holes, engraving(words, 0.022, ENGRAVED).at(z=BACK), recess)
    return body.cut(engraving(HATCH, 0.5).at(z=BACK)) + washer(0.125, 0.2, 0.02).at(z=-0.008).at_each(shafts)


def battery_cover():
    lid = plate(grown(HATCH, 0.07), 0.1, ENAMEL, bevel=0.035, under=0)
    tongue = plate(grown(HATCH, -0.03) - grown(HATCH, -0.1), 0.07, ENAMEL, bevel=0.012).at(z=-0.06)
    x, y = HATCH.centroid.coords[0]
    ribs = plate(grid(rectangle(0.07, 0.5, 0.034, (x + 0.72, y)), 3, 1, 0.16), 0.04, ENAMEL, bevel=0.02, under=0).at(z=0.095)
    arrow = polygon([(x - 0.8, y + 0.12, 0.03), (x - 0.5, y + 0.12, 0.03), (x - 0.65, y - 0.14, 0.03)])
    lid = lid.cut(engraving(arrow | text('OPEN', 0.18, (x + 0.02, y), HEAVY, 0.12), 0.02, ENGRAVED).at(z=0.1))
    return (lid + tongue + ribs).at(z=BACK - 0.048)


def stem(height):
    """Goes through the back cover and stands on it with a collar."""
    return lathe([(0, -0.2), (0.11, -0.2), (0.11, 0), (0.28, 0), (0.28, 0.06, 0.02), (0.14, 0.1), (0.13, height), (0, height)], BRASS)


def winding_key():
    return (stem(0.24) + wings(1.56, 0.12, BELL_BRASS).at(z=0.2) + rivet(0.11).at(z=0.32)).turn(z=20).at(*CENTRE, BACK)


def setting_knob():
    return (stem(0.1) + knob(0.33, 0.24, BRASS).at(z=0.08)).at(*BALANCE, BACK)


def old_photo():
    """Walter and Rosa in a rowing boat, in the browns of an old print."""
    dark, mid, pale, skin = '#5A3C26', '#9A7550', '#F0DFBC', '#E6C69C'
    snap = Picture('old photo', 1.5, 1.85, '#DEC79C', 448)
    snap.fill(circle(0.16, (0.42, 0.6), 32), pale).fill(oval(0.75, 0.3, (-0.45, 0.12)) | oval(0.7, 0.2, (0.55, 0.1)), '#B2956A')
    snap.fill(rectangle(2, 1, at=(0, -0.42)), '#C7AE82')
    snap.fill(oval(0.27, 0.4, (-0.22, -0.33)), mid).fill(oval(0.23, 0.36, (0.22, -0.35)), pale)
    snap.fill(circle(0.215, (0.19, 0.16), 32) | circle(0.1, (0.38, 0.02)), dark)
    for x, y in ((-0.2, 0.22), (0.18, 0.12)):
        snap.fill(oval(0.165, 0.18, (x, y), 32), skin)
        snap.fill(union(stroke(arc(0.03, 20, 160, (x + side, y - 0.005), 5), 0.016) for side in (-0.065, 0.065)), dark)
        snap.fill(stroke(arc(0.06, 205, 335, (x, y - 0.04), 6), 0.017), dark)
    snap.fill(oval(0.16, 0.075, (0.17, 0.265)), dark)
    snap.fill(turned(rectangle(0.3, 0.14, 0.03, (-0.2, 0.43)) | stroke([(-0.44, 0.36), (0.04, 0.36)], 0.05), 8, (-0.2, 0.3)), dark)
    snap.fill(polygon([(-0.28, 0.04), (-0.12, -0.05), (-0.12, 0.04), (-0.28, -0.05)]).buffer(0.008), dark)
    snap.fill(blob([(-0.62, -0.24), (0, -0.3), (0.62, -0.24), (0.42, -0.5), (-0.42, -0.5)]), '#6E4A2C')
    snap.fill(rectangle(2, 0.4, at=(0, -0.67)), '#C7AE82').fill(grid(stroke([(-0.1, -0.5), (0.1, -0.5)], 0.016), 3, 1, 0.42), pale)
    snap.wash(snap.noise(4, 5, 2) * 0.22, '#B08A56')
    snap.fill(rectangle(2, 2.4) - rectangle(1.28, 1.36, 0.03, (0, 0.13)), '#FAF0D8')
    snap.fill(text('The lake, 1962', 0.105, (0, -0.72), LIGHT), dark)
    deckle = rectangle(1.48, 1.83) - union(circle(0.028, point) for point in along_border(1.49, 1.84, 0.115))
    return plate(deckle, 0.02, PAPER, bevel=0).printed(snap).turn(z=7).at(-1.2, -0.02, DIAL_BACK + 0.125)


def along_border(width, height, step):
    border = rectangle(width, height).exterior
    return [border.interpolate(distance).coords[0] for distance in np.arange(step / 2, border.length, step)]


clock = Device('bellclock', 1, ('Bell alarm clock', 'Đồng hồ báo thức'), short_name=('Bell clock', 'Đồng hồ'),
               tip=('It all comes apart from the back.', 'Mọi thứ đều tháo từ mặt sau.'),
               start=pose(over=True, tilt=8), finish=pose(over=True, tilt=8), palette={'body': ORANGE, 'dial': CREAM, 'hands': NAVY})

clock.part('face', ('Clock face', 'Mặt đồng hồ'), front(), after=['shell', 'photo'])
clock.part('shell', ('Shell', 'Vỏ'), case() + bells(), after=['movement', 'photo'], housing=True)
clock.part('photo', ('Old photo', 'Tấm ảnh cũ'), old_photo(), after=['movement'], found=('An old photo', 'Một tấm ảnh cũ'))
clock.part('movement', ('Movement', 'Bộ máy'), movement(), after=['cover', 'coil', 'battery'])
clock.part('coil', ('Coil', 'Cuộn dây'), drive_coil(), after=['cover'])
clock.part('cover', ('Back cover', 'Nắp lưng'), back_cover(), after=['battery', 'batcover', 'key', 'knob'], housing=True)
clock.part('key', ('Winding key', 'Khoá lên dây'), winding_key())
clock.part('knob', ('Setting knob', 'Núm chỉnh giờ'), setting_knob())
clock.part('battery', ('Battery', 'Pin'), battery(1.9, 0.385).at(*CELL), after=['batcover'])
clock.part('batcover', ('Battery cover', 'Nắp pin'), battery_cover())
clock.screws(COVER_SCREWS, holds='cover', solid=screw(0.44, 0.41))

clock.clean('cover', 'brush', face='+y', bothSides=True, res=512, tough=0.3)
clock.repair('coil', ('frayed wire on the coil', 'dây cuộn bị sờn đứt'), teach=True)
# The key and the knob stay on the cover: a first job should be short.
clock.plan(role='tutorial', intro='screws, brush, tape', keep=['key', 'knob'], basePart='face', winTune='gymnopedie',
           rebuild=['face', 'shell', 'movement', 'battery'])
clock.plan(finale=dict(
    axis='-y', aim='0,1,0.4', lift=-0.2, spread=0.1, near=4.6, baseOut=4, last='-',
    parts=[dict(id='face', dir='-y'), dict(id='shell', home=True)]
    + [dict(id=id, dir='+y', push=push) for id, push in dict(movement=1.4, coil=1, cover=2, battery=2.4, batcover=2.6).items()]
    + [dict(id=f's{n}', dir='+y', push=10) for n in range(4)]))

clock.story('walter', ('Walter', 'Ông Walter'), opening=[
    line('I gave this clock to Rosa the summer we met. It has woken the house ever since.',
         'Ta tặng Rosa chiếc đồng hồ này vào mùa hè quen bà ấy. Từ đó, sáng nào nó cũng gọi cả nhà dậy.'),
    line('On Tuesday it let me sleep till noon. The mornings are much too quiet without it.',
         'Thứ Ba vừa rồi nó để ta ngủ tới tận trưa. Thiếu tiếng chuông, buổi sáng vắng quá cậu ạ.', 'worried'),
    line("Leave it with me. I'll have it ringing by breakfast.",
         'Ông cứ để đó cho cháu. Sáng mai nó lại reo vang thôi ạ.', who='nam'),
], after=[
    line('There it is, that dreadful racket! And this was inside? The two of us, on the lake...',
         'Đúng cái tiếng inh ỏi ấy rồi! Còn tấm này nằm bên trong sao? Hai chúng ta, trên hồ...', 'surprised'),
    line('She always said she had put it where I would look every morning.',
         'Bà ấy vẫn bảo đã cất nó ở nơi sáng nào ta cũng nhìn.'),
])
clock.save()
