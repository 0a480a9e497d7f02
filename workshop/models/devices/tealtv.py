"""Job 13, Tung's television, which is also his cat's bed. The cabinet slides off backwards and leaves the chassis on its legs."""
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.appliance import PLATED, ZINC, on_back, on_front, on_right, tag, terminals, transformer, valve
from kit.curves import arc, polar, smooth, wound
from kit.device import Device, line, pose
from kit.electrics import board, capacitor, coil, lead, led, resistor, speaker
from kit.exploded import explode
from kit.faults import hang_on
from kit.hardware import corners, knob, screw, washer
from kit.letters import HEAVY, text
from kit.materials import BRASS, BRICK, COPPER, CREAM, DARK, INK, IVORY, MUSTARD, NAVY, STEEL, TEAL, Material, enamel, fabric, matt, plastic
from kit.outlines import around, blob, circle, edging, grid, grown, moved, oval, polygon, rectangle, ring, scaled, stroke, turned, union
from kit.pictures import Picture
from kit.shapes import ball, box, cylinder, decal, engraving, lathe, loft, mould, plate, rod, tube
from kit.solid import FAR, NEAR, group

PEACOCK = '#1E7F88'
BODY, PALE = enamel(PEACOCK), enamel(CREAM, 'cream enamel')
LINING = plastic('#185E66', 'lining')
BEECH = Material('beech wood', '#C98B4B', 0.42, coat=0.4)
HARDBOARD = matt('#B98A55', 'hardboard')

OUTLINE = rectangle(8.4, 6.2, 1.7)
# The cabinet and the tube are drawn face up, in heights from the middle towards the viewer.
BACK, SEAM, FACE = -2.6, 1.85, 2.3
SCREEN, SCREEN_SIZE = (-0.95, 0.15), (2.6, 2.1)
KNOBS = [(2.85, 1.5), (2.85, 0.05)]
GRILLE = (2.8, -1.6)
PANEL = rectangle(6.5, 4.3, 1.1)
PANEL_SCREWS = corners(5.3, 3.1)
DECK = -2.1
TOWER = 0.55
VALVES = [(-2.3, 1.5), (0.45, 1.55), (1.4, 1.55)]
TUNER_SCREWS = [(2.0, -0.95, TOWER + 0.08), (2.0, 0.35, TOWER + 0.08)]
AERIAL = (1.9, 0.2, 3.1)


def squircle(across, up, power=3.6, count=56):
    angles = np.radians(np.arange(count) * 360 / count)
    return [(across * np.sign(c) * abs(c) ** (2 / power), up * np.sign(s) * abs(s) ** (2 / power))
            for c, s in zip(np.cos(angles), np.sin(angles))]


def fish(size, at, flip=1):
    shape = (oval(0.5, 0.33) | polygon([(-0.35, 0), (-0.9, 0.36, 0.08), (-0.76, 0), (-0.9, -0.36, 0.08)])
             | blob([(-0.2, 0.2), (-0.12, 0.5), (0.2, 0.26)]))
    return moved(scaled(shape, size * flip, size), *at)


def programme():
    """The only channel that Inky watches."""
    picture = Picture('screen', 2 * SCREEN_SIZE[0], 2 * SCREEN_SIZE[1], '#3C9FC0', 512)
    x, y = picture.places()
    picture.wash((1.2 - y) / 4.5, '#1E5A96').wash(np.clip(np.sin((x + y * 0.4) * 3.4), 0, 1) * (y + 1) / 14, '#DFF6F0')
    picture.fill(oval(2.2, 0.75, (-1.2, -2.05)) | oval(2, 0.6, (1.4, -2.05)), '#EFCB86')
    for root, height, colour in ((-1.95, 2, '#4FAF6A'), (-1.6, 1.3, '#8CCB5E'), (1.65, 1.2, '#8CCB5E'), (2, 1.8, '#4FAF6A')):
        picture.fill(stroke(smooth([(root + 0.11 * (-1) ** step, -1.6 + height * step / 4) for step in range(5)]), 0.19), colour)
    for size, at, flip, colour in ((1.35, (0.15, 0.05), 1, '#F58A2A'), (0.5, (-1.2, 1.2), -1, '#F7D24A'),
                                   (0.42, (0.85, -1), -1, '#F58F9E')):
        eye = (at[0] + 0.27 * size * flip, at[1] + 0.07 * size)
        picture.fill(fish(size, at, flip), colour).fill(oval(0.15 * size, 0.08 * size, (at[0], at[1] - 0.1 * size)), '#FFE9B0', 0.7)
        picture.fill(circle(0.1 * size, eye, 20), '#FFFFFF').fill(circle(0.055 * size, eye, 16), '#22283A')
    picture.fill(union(ring(radius - 0.03, radius, at) for radius, at in ((0.09, (1.1, 0.45)), (0.13, (1.3, 0.85)), (0.18, (1.15, 1.35)))),
                 '#E8FAFF')
    picture.wash((np.sin(y * 62) > 0.4) * 0.07, '#0C2238')
    return picture.wash(((abs(x) / 2.6) ** 3.6 + (abs(y) / 2.1) ** 3.6 - 0.45) * 0.9, '#10283A')


def picture_tube():
    def rings(steps):
        return [[(x, y, z) for x, y in squircle(across, up, power)] for across, up, power, z in steps]

    across, up = SCREEN_SIZE
    bulge = [(across * share, up * share, 3.6, 2.42 - 0.42 * share ** 2.4) for share in (1, 0.92, 0.8, 0.6, 0.35, 0.05)]
    face = loft(rings([(across, up, 3.6, 1.85), *bulge]),
                Material('phosphor', '#3C9FC0', 0.22, coat=1)).printed(programme(), lambda centre, normal: normal.z > 0.3)
    cone = loft(rings([(0.36, 0.36, 2, -0.7), (0.6, 0.56, 2, -0.3), (1.4, 1.15, 2.4, 0.3), (2.2, 1.75, 3, 0.85),
                       (across - 0.06, up - 0.06, 3.6, 1.35),
                       (across - 0.03, up - 0.03, 3.6, 1.85)]), Material('graphite', '#66727C', 0.3, coat=0.8))
    band = loft(rings([(across + 0.02, up + 0.02, 3.6, z) for z in (1.4, 1.8)]), ZINC)
    neck = cylinder(0.3, 1.3, Material('neck', '#A9C4C6', 0.1, coat=1)).at(z=-1.9)
    pins = (cylinder(0.28, 0.16, plastic('#5A3422', 'valve foot'), 0.04).at(z=-2.05)
            + cylinder(0.03, 0.14, BRASS).at(0.17, 0, -2.18).around(6))
    anode = lathe([(0, 0), (0.3, 0), (0.2, 0.1), (0.08, 0.2), (0, 0.2)],
                  plastic(BRICK, 'anode cap')).aim((0, 0.68, -0.73)).at(0, 1.42, 0.56)
    return on_front((face.named('tv-screen', moves=False) + cone + band + neck + pins + anode).at(*SCREEN))


def yoke():
    """The coils that sweep the beam; they slide off the tube's neck."""
    core = lathe([(0.32, -1.6), (0.46, -1.6), (0.46, -1.35), (0.7, -0.85), (0.92, -0.78), (0.92, -0.7), (0.42, -0.72), (0.32, -0.9)],
                 IVORY, 24)
    turns = lathe([(0.45, -1.36), *((0.56 + 0.045 * step + 0.035 * (step % 2), -1.36 + 0.065 * step) for step in range(9)), (0.6, -0.8)],
                  COPPER, 24, 80)
    tabs = box(0.3, 0.2, 0.06, plastic(BRICK, 'red tab'), 0.06).at(0.55, 0, -1.55).around(3)
    return on_front((core + turns + tabs).at(*SCREEN))


def fascia():
    window = moved(polygon(squircle(SCREEN_SIZE[0] - 0.06, SCREEN_SIZE[1] - 0.06)), *SCREEN)
    face = Picture('fascia', 8.4, 6.2, CREAM, 1024)
    for number in range(1, 9):
        face.fill(text(str(number), 0.15, polar(0.7, 235 - 32 * number, KNOBS[0]), HEAVY), INK)
    face.fill(union(circle(0.025 + 0.006 * step, polar(0.6, 200 - 28 * step, KNOBS[1]), 12) for step in range(9)), BRICK)
    face.fill(text('Night Owl', 0.27, (SCREEN[0], -2.5), HEAVY), TEAL)
    front = mould(OUTLINE, [(0, SEAM + 0.01), (0.05, SEAM + 0.2, 0.15), (-0.05, FACE + 0.08, 0.14), (-0.27, FACE + 0.06, 0.05),
                            (-0.32, FACE)], PALE)
    front = front.painted(BRASS, lambda centre, normal: centre.z < SEAM + 0.13 and abs(normal.z) < 0.9)
    front = front.printed(face, lambda centre, normal: normal.z > 0.99 and centre.z < FACE + 0.01)
    hollow = plate(grown(OUTLINE, -0.2), 0.4, bevel=0).at(z=FACE - 0.5)
    slots = engraving(grid(rectangle(1.4, 0.11, 0.054, GRILLE), 1, 6, 0, 0.24), 0.3, DARK).at(z=FACE)
    front = front.cut(hollow).cut(engraving(window, 1).at(z=FACE), slots, cylinder(0.13, 1).at(z=FACE - 0.5).at_each(KNOBS))
    bezel = plate(grown(window, 0.17) - window, 0.16, plastic('#3A3F44', 'mask'), bevel=0.06, under=0).at(z=FACE - 0.04)
    bezel += plate(grown(window, 0.25) - grown(window, 0.16), 0.09, BRASS, bevel=0.035, under=0).at(z=FACE - 0.01)
    # Down to the glass, or one sees past it.
    bezel += plate(grown(window, 0.12) - grown(window, -0.015), 0.31, plastic('#3A3F44', 'mask'), bevel=0).at(z=FACE - 0.29)
    lamp = washer(0.1, 0.17, 0.05) + led(0.1, '#F2A04C').named('tv-lamp', moves=False, glow='#FFB050')
    return on_front(front + bezel + lamp.at(1.3, -2.5, FACE))


def dial(index):
    radius, colour = ((0.52, BRICK), (0.44, MUSTARD))[index]
    bar = plate(stroke([(0, -radius * 0.6), (0, radius * 0.6)], 0.16), 0.2, PALE, bevel=0.06, under=0).at(z=0.36)
    solid = knob(radius, 0.42, enamel(colour, 'knob'), 14) + bar + cylinder(0.1, 0.55, STEEL).at(z=-0.55)
    return on_front(solid.turn(z=35 - 70 * index).at(*KNOBS[index], FACE + 0.01))


def paw(size):
    toes = union(oval(0.15, 0.2, polar(0.52, angle), 12) for angle in (28, 68, 112, 152))
    return scaled(toes | blob([(0, 0.18), (0.36, -0.2), (0.2, -0.34), (0, -0.28), (-0.2, -0.34), (-0.36, -0.2)], 3), size)


def doily():
    """Crocheted, and pressed flat by a cat."""
    lace = circle(1.3) | around(circle(0.24, (1.3, 0), 12), 16)
    lace -= around(circle(0.1, (1.3, 0), 8), 16) | around(oval(0.15, 0.07, (0.98, 0), 8), 16, 11.25)
    cloth = plate(lace, 0.03, fabric('#FBF3E1', 'lace'), bevel=0)
    return cloth + decal(paw(0.8) | edging(circle(0.75), 0.04), fabric('#E58C8C', 'pink thread')).at(z=0.03)


def cabinet():
    outside = [(-0.55, BACK, 0.3), (-0.3, -2.0, 0.4), (0, -1.0, 0.6), (0, SEAM, 0.04)]
    body = mould(OUTLINE, outside, BODY)
    hollow = mould(OUTLINE, [(-0.68, BACK + 0.15), (-0.44, -1.95), (-0.14, -0.98), (-0.14, SEAM + 0.1)], LINING)
    hatch = grown(PANEL, -0.25) - union(circle(0.42, place[:2]) for place in PANEL_SCREWS)
    body = body.cut(hollow).cut(engraving(hatch, 0.4).at(z=BACK), cylinder(0.13, 1).at(z=BACK - 0.5).at_each(PANEL_SCREWS))
    body = on_front(body).cut(box(2.3, 3.1, 1, corner=0.3, bevel=0).at(0, -0.6, -3.5))
    gills = on_right(plate(grid(rectangle(1.7, 0.12, 0.059), 1, 4, 0, 0.42), 0.07, BRASS, bevel=0.03, under=0), 4.19, -0.35, 0).mirrored()
    socket = washer(0.13, 0.5, 0.05).at(*AERIAL)
    return body.cut(cylinder(0.13, 1).at(*AERIAL).at(z=-0.5)) + gills + socket + doily().scaled(0.92).at(-1.1, -0.4, 3.1)


def vent_panel():
    sheet = Picture('back panel', 6.5, 4.3, '#B98A55', 640, grainy=True)
    sheet.wash(sheet.noise(60, 40, 3, 2) * 0.3, '#8E6238').fill(rectangle(3.7, 1.05, 0.15, (0, -1.3)), CREAM)
    sheet.fill(text('KEEP THE VENTS CLEAR', 0.17, (0.35, -1.13), HEAVY), BRICK).fill(text('This means you, Inky', 0.17, (0.35, -1.5)), NAVY)
    sheet.fill(moved(turned(paw(0.5), 15), -1.48, -1.35), INK)
    slots = grid(rectangle(0.17, 0.85, 0.08, (0, 0.6)), 11, 2, 0.42, 1.05).simplify(0.01)
    holes = slots | union(circle(0.13, place[:2]) for place in PANEL_SCREWS)
    return on_back(plate(PANEL - holes, 0.1, HARDBOARD, bevel=0).printed(sheet), y=-BACK + 0.005)


def aerial():
    foot = lathe([(0, -0.3), (0.11, -0.3), (0.11, 0.06), (0.62, 0.06), *arc((0.62, 0.5), 5, 90, (0, 0.1), 6)], PALE)
    ear = (cylinder(0.085, 1.2, PLATED) + cylinder(0.06, 2.1, PLATED) + cylinder(0.04, 2.8, PLATED) + ball(0.15, BRASS).at(z=0.1)
           + ball(0.2, enamel(BRICK, 'knob')).at(z=2.85))
    tip = np.array([0.2, 0, 0.45]) + 2.75 * np.array([np.sin(np.radians(34)), 0, np.cos(np.radians(34))])
    toy = plate(turned(fish(0.62, (0, 0)), 90), 0.14, fabric('#F58A2A', 'felt'), bevel=0.04) + ball(0.05, DARK).at(0.05, 0.17, 0.13)
    dangling = rod(tip, tip - (0, 0, 0.9), 0.018, fabric(CREAM, 'string')) + on_front(toy, tip[0], 0.07, tip[2] - 1.18)
    return (foot + ear.turn(y=34).at(0.2, 0, 0.45) + ear.turn(y=-40).at(-0.2, 0, 0.45) + dangling).at(*AERIAL)


def diagram():
    """The circuit, as the factory printed it on the chassis."""
    sheet = Picture('chassis', 5.7, 3.9, '#D8C58E', 768, (0, 0.2))
    runs = [[(-2.3, 1.5), (-2.3, 0.8), (-1.5, 0.8), (-1.5, 1.75), (0.45, 1.75)], [(0.45, 1.55), (0.45, 0.85), (1.4, 0.85), (1.4, 1.55)],
            [(-2.6, -1.2), (-2.6, 0.5), (0.9, 0.5), (0.9, -1.3)]]
    sheet.fill(union(stroke(run, 0.035) for run in runs) | edging(rectangle(5.45, 3.65, 0.2, (0, 0.2)), 0.025), BRICK)
    owl = (-0.95, -0.2)
    body = oval(0.5, 0.52) | polygon([(-0.48, 0.1), (-0.46, 0.62), (0, 0.35), (0.46, 0.62), (0.48, 0.1)])
    eyes = union(ring(0.08, 0.19, (x, 0.14)) for x in (-0.2, 0.2)) | polygon([(-0.07, -0.04), (0.07, -0.04), (0, -0.2)])
    return sheet.fill(moved(body - eyes, *owl), TEAL).fill(text('NIGHT OWL  No. 13', 0.17, (-0.95, -1), HEAVY), TEAL)


def chassis():
    deck = box(5.6, 3.8, 0.2, Material('cadmium', '#D8C58E', 0.42, metal=0.35), 0.25, 0.05).at(y=0.2)
    deck = deck.printed(diagram(), lambda centre, normal: normal.z > 0.99).at(z=DECK - 0.2)
    neck = box(2.2, 2.6, 1.0, BODY, 0.3, 0.05).at(0, -0.45, -3.25)
    rail = box(5.4, 2.7, 0.26, BEECH, 0.6, 0.1).at(0, -0.1, -3.42)
    leg = (lathe([(0, 0), (0.3, 0), (0.19, 1.2), (0, 1.2)], BEECH, 16)
           + lathe([(0, 1.2), (0.2, 1.2), (0.16, 1.6, 0.06), (0, 1.6)], BRASS, 16))
    legs = group(leg.aim((x * 0.2, y * 0.38, -1)).at(x, y - 0.1, -3.3) for x, y, _ in corners(4.3, 1.7))
    sockets = (cylinder(0.43, 0.1, IVORY, 0.03, 20) + decal(around(circle(0.04, (0.2, 0), 8), 7), DARK).at(z=0.1)).at_each(VALVES)
    cradle = box(0.5, 0.4, 0.12, plastic(BRICK, 'red tab')).at_each([(-2.1, -1.45), (0.2, -1.45)])
    pillars = cylinder(0.11, 0.14, BRASS).at_each((x - 0.95, y - 0.25) for x, y, _ in corners(2.7, 1.4))
    power = transformer(1.15, 1.05).turn(z=90).at(2.1, -0.3) + capacitor(0.3, 1.2, BRICK).at(2.35, 1.35) + terminals(3).at(-0.95, 1.75)
    wires = (lead([(-1.31, 1.75, 0.14), (-1.55, 1.4, 0.3), (-1.85, 1.3, 0.06)], TEAL)
             + lead([(-0.59, 1.75, 0.14), (-0.3, 1.3, 0.3), (0, 1.3, 0.06)], MUSTARD)
             + lead([(-0.95, 1.75, 0.14), (-0.7, 1, 0.25), (0.6, 0.85, 0.1), (1.5, 0.6, 0.15), (1.9, 0.2, 0.5)], BRICK))
    bracket = box(0.6, 0.1, 0.9, ZINC).at(2.35, -1.685)  # behind the speaker
    height = TOWER - DECK
    shelf = box(1.35, 1.9, 0.08, ZINC,
                0.12).at(2.4, -0.3, height - 0.08).cut(cylinder(0.13, 4).at_each(place[:2] for place in TUNER_SCREWS))
    tower = (shelf + cylinder(0.09, height - 0.04, BRASS).at_each([(2.65, -1.1), (2.65, 0.5)])
             + box(0.08, 0.5, height - 0.04, ZINC).at(2.75, -0.3))
    rail += tag('Night Owl  No. 13', 3, 0.9).turn(x=180).at(0, -0.1, -3.42)
    return deck + neck + rail + legs + (sockets + cradle + pillars + power + wires + bracket + tower).at(z=DECK)


def tuner():
    """A tin box with a comb of plates that the channel knob turns."""
    foot = plate(rectangle(1.6, 1.9, 0.15, (2.5, -0.3)) - union(circle(0.13, place[:2]) for place in TUNER_SCREWS), 0.075, BRASS,
                 bevel=0.02)
    can = box(0.95, 1.75, 0.6, ZINC, 0.08, 0.04).at(2.8, -0.3, 0.07)
    vanes = on_front(plate(circle(0.42) & rectangle(1, 0.7, at=(0, 0.05)), 0.03, STEEL,
                           bevel=0)).at_each((2.85, -0.9 + 0.14 * step, 0.92) for step in range(7))
    shaft = rod((2.85, -1.45, 0.95), (2.85, 0.2, 0.95), 0.07, BRASS)
    return (foot + can + vanes + shaft + coil(0.17, 0.45, 5).at(2.75, 0.38, 0.7)).at(z=TOWER + 0.005)


def sprung_coil():
    """What the tuner's coil looks like while it is out of tune."""
    curls = [(2.75, 0.4, 1.0), (2.7, 0.75, 1.3), (2.2, 0.65, 1.62), (1.65, 0.15, 1.6), (1.4, -0.4, 1.35)]
    return tube(wound(smooth(curls, 8), 0.24, 9), 0.055, COPPER, 6).at(z=TOWER)


def picture_board():
    traces = [[(-1.3, -0.6), (-0.7, -0.6), (-0.4, -0.3), (0.3, -0.3)], [(-1.3, 0.1), (-0.9, 0.1), (-0.6, 0.4), (0.1, 0.4)],
              [(0.6, 0.65), (0.6, 0.1), (1.3, 0.1)], [(-0.1, -0.65), (1.3, -0.65)], [(0.7, -0.3), (1.3, -0.3)]]
    sheet = board(rectangle(3.1, 1.8, 0.15), traces, 0.08, print_=text('PICTURE', 0.15, (-0.2, 0.68), HEAVY), name='picture board',
                  pixels=384)
    fitted = (resistor(0.5).at(-0.95, -0.25) + resistor(0.5, (MUSTARD, BRICK, INK)).at(0.45, -0.48) + capacitor(0.17, 0.3).at(1.15, 0.55)
              + capacitor(0.14, 0.26, MUSTARD).at(-1.15, 0.55))
    return (sheet + fitted.at(z=0.08)).at(-0.95, -0.25, DECK + 0.145)


tv = Device('tealtv', 13, ('Teal television', 'Ti vi xanh két'), short_name=('Television', 'Ti vi'),
            tip=('The cabinet slides off backwards, the front after it.', 'Rút vỏ thùng ra phía sau, rồi mới tháo mặt trước.'),
            start=pose(spin=-22, tilt=-42), finish=pose(spin=-18, tilt=-46), palette={'body': PEACOCK, 'front': CREAM})
valves = [f'valve{index}' for index in range(len(VALVES))]
tv.part('chassis', ('Chassis', 'Khung máy'), chassis(), after=['board', 'tuner', 'speaker', *valves])
tv.part('aerial', ('Aerial', 'Ăng-ten'), aerial())
tv.part('vents', ('Vent panel', 'Tấm thông gió'), vent_panel(), FAR, housing=True)
tv.part('cabinet', ('Cabinet', 'Vỏ thùng'), cabinet(), FAR, after=['vents', 'aerial'], housing=True)
tv.part('knob0', ('Channel knob', 'Núm dò kênh'), dial(0), NEAR)
tv.part('knob1', ('Volume knob', 'Núm âm lượng'), dial(1), NEAR)
tv.part('fascia', ('Front panel', 'Mặt trước'), fascia(), NEAR, after=['cabinet', 'knob0', 'knob1'], housing=True)
tv.part('yoke', ('Deflection coil', 'Cuộn lái tia'), yoke(), FAR, after=['cabinet'])
tv.part('tube', ('Glass picture tube', 'Bóng đèn hình'), picture_tube(), NEAR, after=['fascia', 'yoke'])
tv.part('speaker', ('Speaker', 'Loa'), on_front(speaker(0.8).at(*GRILLE, 1.74)).at(-0.05, 0, 0.1), NEAR, after=['fascia'])
tv.part('tuner', ('Tuner', 'Bộ dò kênh'), tuner(), after=['fascia'])
tv.part('board', ('Picture board', 'Bo hình'), picture_board(), after=['tube'])
for id, place in zip(valves, VALVES):
    tv.part(id, ('Valve', 'Đèn điện tử'), valve(0.38, 1.7, f'{id}-heater').at(*place, DECK + 0.105), after=['cabinet', 'yoke'])
tv.screws([(x, -BACK + 0.105, z) for x, z, _ in PANEL_SCREWS], holds='vents', out=FAR, solid=screw(0.56, 0.5))
tv.screws(TUNER_SCREWS, holds='tuner', prefix='t', after=['cabinet'], solid=screw(0.5, 0.45))

tv.clean('tube', 'sponge', toolSkin='vs2wiper', face='+z', bothSides=True, res=512, tough=0.04)
tv.clean('vents', 'air', face='-z', bothSides=True, res=512, tough=0.25)
tv.clean('cabinet', 'sponge', face='+y', res=512, tough=0.7)
tv.clean('fascia', 'sponge', face='+z', view='+z', strength=1.5, res=512, tough=0.7)
tv.repair('board', ('the tracks have cracked in the heat', 'đường mạch nứt vì nóng'), game='traces', teach=True,
          dmgKind='crack', dmgScale=1.3)
tv.repair('tuner', ('the tuner has drifted off every channel', 'bộ dò trôi khỏi mọi kênh'), game='radio', tier=1,
          dmgKind='rust', dmgScale=1.3)
hang_on(tv, 'tuner', sprung_coil())
tv.plan(role='practice', intro='traces, window wiper', basePart='chassis', twins=True, upright=['cabinet'], loose=['knob0', 'knob1'],
        faceUp=['fascia:0,0,1', 'speaker:0,0,1', 'vents:0,0,-1', 'board:0,1,0', 'tuner:0,1,0'])
explode(tv, '+z', basePart='fascia', aim='0,1,0.5', turn=-35, cascade=0, first=['aerial'], last='knob0', lift=0.3,
        out=dict(cabinet=4.8, vents=6, s=7, fascia=4.4, knob=5.8, tube=2.6, speaker=1.6, aerial=1.4, t=1.4, tuner=0.7, valve=0.5))

tv.story('tung', ('Tung', 'Anh Tùng'), rainy=True, opening=[
    line('Television. Gone cold.', 'Ti vi. Nguội.', 'serious'),
    line("Inky's bed, that.", 'Giường của Mực.', 'worried'),
    line("So the picture is not the urgent part. I'll have it warm by tonight.",
         'Vậy hình ảnh không phải chuyện gấp. Tối nay nó sẽ ấm lại thôi anh.', who='nam'),
], after=[
    line('Warm. Dancing, too.', 'Ấm. Có nhảy múa.', 'happy'),
    line("She's purring. Thanks.", 'Nó ưng rồi.', 'happy'),
])
tv.save()
