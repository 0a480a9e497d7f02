"""Job 9, Zoe's CD player. It rides on her handlebars, and has the bell to prove it. Its screws hide behind the grilles."""
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import filleted, polar
from kit.device import Device, line, pose
from kit.electrics import board, capacitor, chip, lead, led, resistor, speaker, winding
from kit.exploded import explode
from kit.hardware import boss, corners, foot, gear, knob, rivet, screw, washer
from kit.letters import HEAVY, LIGHT, text, text_on_arc
from kit.materials import BRASS, CHROME, CREAM, DARK, GLASS, IRON, IVORY, MUSTARD, STEEL, TEAL, Material, enamel, matt, plastic, rubber
from kit.outlines import around, circle, edging, grid, grown, heart, mirrored, oval, polygon, rectangle, ring, stroke, union
from kit.pictures import Picture
from kit.playthings import facing_front, printed_words, star
from kit.shapes import ball, box, cylinder, decal, dome, lathe, mould, plate, rod, tube
from kit.solid import NEAR, group

LILAC, PLUM, CORAL = '#A396E6', '#4C3A84', '#F0705A'
BODY, DEEP, PALE = enamel(LILAC), plastic(PLUM, 'plum plastic'), enamel(CREAM, 'cream enamel')
LINING = plastic('#CDBFF0', 'lining')
SILVER = CHROME.but(colour='#F2F5F8', metal=0.7, roughness=0.18, coat=1)

# The middle of the front is the origin of x and z.
WIDTH, HEIGHT = 10, 4.3
OUTLINE = rectangle(WIDTH, HEIGHT, 1.95)
TOP = HEIGHT / 2
FRONT, SEAM, WALL, BACK = -2.9, -2.2, -0.75, 2.7
SPEAKER = 3.05
WELL, WELL_FLOOR, WELL_RIM = (0, 0.25), TOP + 0.02, TOP + 0.62
KEYS = -1.98
SCREWS = [(side * (SPEAKER + x), z) for side in (-1, 1) for x, z in (polar(1.26, 50), polar(1.26, -50))]
KNOB = (0, -1.02)


def case():
    depth = BACK - SEAM
    stripes = ((2.1, TEAL), (2.45, MUSTARD), (2.8, CORAL))
    wall = [(0, z) for low, _ in stripes for z in (low, low + 0.25)]
    body = mould(OUTLINE, [(0, 0, 0.95), *wall, (0, depth, 0.06), (-0.2, depth, 0.03), (-0.24, BACK - WALL)], BODY)
    body = body.painted(LINING, lambda centre, normal: centre.z > 1 and abs(centre.y) < TOP - 0.18 and normal.dot(centre) < 0)
    body = body.painted(LINING, lambda centre, normal: normal.z > 0.99 and centre.z < depth - 0.1)
    for low, colour in stripes:
        body = body.painted(enamel(colour, 'stripe'), lambda centre, normal: low < centre.z < low + 0.25 and normal.dot(centre) > 1)
    body = facing_front(body.printed(chassis_print(), lambda centre, normal: normal.z > 0.99 and centre.z < depth - 0.1), y=BACK)
    turret = lathe([(2.02, TOP - 0.18), (1.98, TOP + 0.1, 0.1), (1.92, WELL_RIM, 0.08), (1.76, WELL_RIM, 0.03), (1.76, TOP - 0.18)],
                   BODY, 56)
    socket = washer(0.2, 0.34, 0.5, DEEP).at(3.1, 1.05, TOP - 0.2)
    feet = foot(0.42, 0.28, rubber(PLUM)).at_each(corners(5.2, 2.6, -TOP + 0.02)).at(y=-0.3)
    contacts = decal(grid(rectangle(0.3, 0.16, 0.05), 5, 1, 0.72), BRASS).at(0, KEYS, TOP)
    drive = cylinder(1.77, 0.015, DEEP, sides=48)
    drive += decal(ring(1.2, 1.26) | around(circle(0.14, (0.75, 0)), 6) | circle(0.3), BRASS).at(z=0.012)
    return body + drive.at(*WELL, TOP) + turret.at(*WELL) + socket + feet + contacts + handle() + back() + facing_front(chassis(), y=WALL)


def chassis_print():
    sheet = Picture('chassis', WIDTH, HEIGHT, '#FFF3D8', 1024)
    for side, letter in ((-1, 'L'), (1, 'R')):
        at = (side * SPEAKER, 0)
        sheet.fill(union(edging(circle(radius, at, 48), 0.035) for radius in (0.62, 0.82, 1.02)), '#B497E0')
        sheet.fill(circle(0.45, at), PLUM).fill(text(letter, 0.46, at, HEAVY), CREAM)
    sheet.fill(edging(rectangle(3.2, 1.5, 0.15, (0, 0.95)), 0.03) | edging(rectangle(3.2, 1.5, 0.15, (0, -0.85)), 0.03), PLUM)
    sheet.fill(text('Tailwind', 0.44, (0, 1.08), HEAVY), CORAL).fill(text('STEREO  No. 9', 0.16, (0, 0.55), HEAVY, 0.15), PLUM)
    notes = [oval(0.13, 0.1, (x, y)) | stroke([(x + 0.11, y), (x + 0.11, y + 0.42)], 0.035)
             for x, y in ((-0.9, -1.15), (-0.3, -1), (0.3, -0.85), (0.9, -1))]
    return sheet.fill(grid(rectangle(2.7, 0.018, at=(0, -0.85)), 1, 5, 0, 0.2), '#A58650').fill(union(notes), PLUM)


def chassis():
    """What stays on the inner wall, as seen from the front."""
    posts = boss(WALL - SEAM - 0.02, LINING, 0.22, 0.14).at_each(SCREWS)
    wires = group(lead([(1.68, y, 0.06), (1.9, y * 1.25, 0.16), (2.3, y * 1.5, 0.12), (2.75, y * 1.3, 0.06)], colour, 0.055)
                  for y, colour in ((0.95, CORAL), (-0.95, TEAL)))
    studs = washer(0.06, 0.14, 0.18).at_each(place for y in (0.95, -0.85) for place in [(x, y + up) for x, up, _ in corners(2.8, 1.15)])
    return posts + wires.mirrored() + studs


def back():
    slots = mirrored(grid(rectangle(0.13, 1.5, 0.06, (2.75, 0)), 5, 1, 0.3))
    plate_ = plate(rectangle(3.3, 1.7, 0.3), 0.08, PALE, 0.03, 0) + printed_words('Tailwind', 0.44, CORAL, (0, 0.25), 0).at(z=0.08)
    plate_ += printed_words('KEEP OUT OF PUDDLES', 0.13, PLUM, (0, -0.4)).at(z=0.08)
    return facing_front(plate_ + decal(slots, matt(PLUM))).turn(z=180).at(y=BACK)


def handle():
    """Leans back, clear of the lid. Zoe has taped its grip and clamped her bell to it."""
    path = filleted([(-4.15, 0, 0), (-4.15, 0, 3.5, 1.2), (4.15, 0, 3.5, 1.2), (4.15, 0, 0)], 3)
    grip = winding(0.3, 3.2, 12, rubber(TEAL, 'grip tape')).turn(y=90).at(-1.6, 0, 3.5)
    ends = cylinder(0.32, 0.14, PALE, 0.04).turn(y=90).at(1.58, 0, 3.5).mirrored()
    bell = (cylinder(0.12, 0.4, STEEL) + cylinder(0.5, 0.12, DEEP, 0.04).at(z=0.28) + dome(0.55, 0.42, 0.05, BRASS).at(z=0.42)
            + rivet(0.1).at(z=0.83) + box(0.5, 0.2, 0.08, enamel(CORAL, 'coral'), 0.09).at(0.62, -0.1, 0.3))
    clamp = cylinder(0.26, 0.26, STEEL, 0.03).turn(y=90).at(-0.13)
    hinges = (cylinder(0.46, 0.62, DEEP, 0.12) + rivet(0.2, SILVER).at(z=0.62)).turn(y=90).at(3.85).mirrored()
    return (tube(path, 0.2, PALE) + grip + ends + (bell.turn(x=42) + clamp).at(-2.5, 0, 3.5) + hinges).turn(x=-33).at(0, 0.95, 1.62)


def dial_picture():
    face = Picture('radio dial', 2.3, 1.3, '#FFE9B0', 512)
    face.fill(grid(rectangle(0.018, 0.12, at=(0, -0.05)), 21, 1, 0.076) | grid(rectangle(0.03, 0.24, at=(0, -0.05)), 5, 1, 0.38), PLUM)
    face.fill(union(text(str(88 + 5 * index), 0.14, (0.38 * index - 0.76, 0.24), HEAVY) for index in range(5)), PLUM)
    return face.fill(text('FM', 0.16, (-0.66, -0.36), HEAVY) | heart(0.22, (0.62, -0.36)), CORAL)


def front_panel():
    depth = SEAM - FRONT - 0.01
    face = mould(OUTLINE, [(0, 0, 0.04), (0, depth, 0.55)], BODY)
    rims = lathe([(1.56, depth - 0.2), (1.86, depth - 0.3), (1.82, depth + 0.26, 0.14), (1.56, depth + 0.26, 0.05)], PALE, 56).at(SPEAKER)
    seats = (cylinder(1.57, 1, DEEP, sides=48).at(z=depth - 0.3)).at(SPEAKER).mirrored()
    holes = cylinder(0.98, 2, DEEP).at(SPEAKER, 0, -0.5).mirrored() + cylinder(0.13, 2).at(*KNOB, -0.5)
    holes += cylinder(0.13, 2, DEEP).at_each((*place, -0.5) for place in SCREWS)
    window = rectangle(2.1, 1.15, 0.3, (0, 0.72))
    dial = plate(rectangle(2.1, 1.15, 0.3), 0.03, Material('dial', CREAM, 0.3, glow=0.2), 0).printed(dial_picture())
    dial = dial.named('dial', moves=False, glow='#6E5024').at(0, 0.72)
    needle = box(0.05, 0.95, 0.04, enamel(CORAL, 'coral'), bevel=0).at(0.19, 0.72, 0.03)
    bezel = plate(grown(window, 0.1) - grown(window, -0.03), 0.13, SILVER, 0.04, 0)
    name = plate(text('Tailwind', 0.27, (0, -0.22), HEAVY), 0.03, DEEP, 0)
    lamps = led(0.09, CORAL).at(-0.85, -1.02) + led(0.09, '#7FE0B0').at(0.85, -1.02)
    trim = (dial + needle + bezel + name + lamps).at(z=depth)
    return facing_front(face.cut(seats).cut(holes) + rims.mirrored() + trim, y=SEAM - 0.01)


def grille(side):
    """A bicycle wheel: tyre, spokes and hub, over a coarse weave."""
    tyre = lathe([(1.24, 0), (1.53, 0), (1.53, 0.42, 0.1), (1.24, 0.42, 0.1)], DEEP, 48)
    weave = Picture('weave', 2.6, 2.6, CORAL, 384).fill(grid(circle(0.036, sides=10), 21, 21, 0.125), '#8A2F30')
    mesh = lathe([(0, 0.05), (1.26, 0.05), (1.26, 0.18), (0.7, 0.3), (0, 0.34)], plastic(CORAL, 'weave'), 48).printed(weave)
    spokes = group(rod((*polar(0.28, lean), 0.5), (1.3, 0, 0.3), 0.028, SILVER).around(8, start) for lean, start in ((60, 0), (-60, 22.5)))
    hub = lathe([(0, 0.3), (0.38, 0.3), (0.38, 0.54, 0.06), (0.2, 0.58), (0.17, 0.68, 0.06), (0, 0.7)], SILVER)
    reflector = box(0.2, 0.46, 0.08, enamel(MUSTARD, 'reflector'), 0.09).at(0.92, 0, 0.39).turn(z=90 - side * 50)
    return facing_front(tyre + mesh + spokes + hub + reflector, side * SPEAKER, FRONT + 0.08)


def loudspeaker(side):
    magnet = cylinder(0.56, 0.75, IRON, 0.05) + cylinder(0.58, 0.3, plastic(TEAL, 'magnet band'), 0.02).at(z=0.2)
    ears = plate(stroke([(0, -1.25), (0, 1.25)], 0.42) - circle(0.9), 0.06, STEEL, 0).at(z=1.22)
    ears += (cylinder(0.1, 1.24, IRON) + rivet(0.13, BRASS).at(z=1.27)).at_each([(0, -1.25), (0, 1.25)])
    cone = speaker(1.02, '#C98F58').at(z=0.86) + cylinder(0.4, 0.2, IRON).at(z=0.7)
    return facing_front(magnet + cone + ears, side * SPEAKER, WALL - 0.02)


def tuner():
    traces = [[(-1.35, -0.5), (-0.3, -0.5), (-0.1, -0.25)], [(-1.35, -0.2), (-0.7, -0.2)], [(0.1, -0.55), (1.35, -0.55)]]
    sheet = board(rectangle(3.1, 1.45, 0.14), traces, 0.1, print_=text('FM TUNER', 0.12, (-0.7, 0.02), HEAVY), name='tuner board',
                  pixels=384)
    aerial = (cylinder(0.13, 1.9, IRON, 0.02) + winding(0.2, 0.9, 10).at(z=0.45)).turn(y=90).at(-1.45, 0.42, 0.21)
    vanes = plate(circle(0.42) & rectangle(1, 0.5, at=(0, 0.2)), 0.03, STEEL, 0).at_each((0, 0, 0.08 + 0.09 * index) for index in range(5))
    wheel = gear(20, 0.045, 0.08, IVORY, spokes=0).at(z=0.56) + cylinder(0.07, 0.72, BRASS)
    cans = group((box(0.28, 0.28, 0.3, STEEL) + cylinder(0.08, 0.33, plastic(colour, 'slug'))).at(x, -0.3)
                 for x, colour in ((-0.1, CORAL), (0.26, MUSTARD), (0.62, TEAL)))
    return facing_front(sheet + (aerial + (vanes + wheel).at(1, 0.05) + cans).at(z=0.1), 0, WALL - 0.19, 0.95)


def amplifier():
    traces = [[(-1.35, -0.52), (0.2, -0.52), (0.4, -0.3)], [(-1.3, 0.5), (-1.3, -0.2), (-0.9, -0.2)], [(0.6, -0.55), (1.35, -0.55)],
              [(0.2, 0.1), (0.6, 0.1), (0.8, 0.4)]]
    sheet = board(rectangle(3.1, 1.45, 0.14), traces, 0.1, print_=text('LOUD', 0.13, (1, -0.34), HEAVY), name='amplifier board', pixels=384)
    sink = box(1.1, 0.34, 0.1, STEEL, bevel=0) + box(0.06, 0.34, 0.5, STEEL, bevel=0).at_each((x, 0) for x in np.linspace(-0.52, 0.52, 6))
    fitted = (sink.at(-0.45, 0.45) + chip(0.9, 0.36, 6, 'AMP').at(-0.45, -0.08) + capacitor(0.26, 0.62, PLUM).at(1.1, 0.3)
              + capacitor(0.17, 0.42, CORAL).at(0.5, 0.42) + resistor(0.42).at(0.5, -0.12))
    return facing_front(sheet + fitted.at(z=0.1), 0, WALL - 0.19, -0.85)


def tuning_knob():
    mark = plate(stroke([(0, 0.1), (0, 0.34)], 0.08), 0.05, enamel(CORAL, 'coral'), 0.015, 0).at(z=0.42)
    return facing_front(knob(0.56, 0.46, PALE, 16) + mark + cylinder(0.11, 0.6, STEEL).at(z=-0.55), KNOB[0], FRONT - 0.01, KNOB[1])


def keys():
    play, square = polygon([(-0.1, -0.13), (0.14, 0), (-0.1, 0.13)]), rectangle(0.2, 0.2, 0.02)
    skip = grid(polygon([(-0.08, -0.11), (0.09, 0), (-0.08, 0.11)]), 2, 1, 0.16)
    signs = (skip, square, play, grid(rectangle(0.07, 0.22), 2, 1, 0.13), skip)
    row = []
    for index, (sign, colour) in enumerate(zip(signs, (CREAM, MUSTARD, CORAL, TEAL, CREAM))):
        key = box(0.66, 0.52, 0.42, enamel(colour, 'key'), 0.14, 0.09) + decal(sign, matt(PLUM)).turn(z=0 if index else 180).at(z=0.42)
        row.append(key.at(0.72 * (index - 2)))
    return (group(row) + box(3.3, 0.3, 0.1, DEEP).at(z=0.02)).at(0, KEYS - 0.09, TOP + 0.01)


def disc_tray():
    slot = rectangle(0.7, 0.95, 0.12, (0, -1))
    pan = plate(circle(1.73, sides=56) - slot, 0.2, plastic('#6F55A0', 'tray'), 0.04) + box(0.8, 1.05, 0.03, DARK, bevel=0).at(0, -1, 0.01)
    grooves = decal((ring(0.82, 0.86) | ring(1.5, 1.54)) - grown(slot, 0.08), matt(LILAC, 'groove')).at(z=0.2)
    sled = box(0.52, 0.4, 0.16, STEEL).at(0, -0.92, 0.03) + ball(0.12, enamel('#4FA8F0', 'pickup')).at(0, -0.92, 0.14)
    rails = rod((0.2, -1.46, 0.08), (0.2, -0.54, 0.08), 0.035, BRASS).mirrored()
    spindle = cylinder(0.42, 0.08, IVORY, 0.02).at(z=0.2) + cylinder(0.19, 0.24, IVORY, 0.06).at(z=0.2)
    return (pan + grooves + sled + rails + spindle).at(*WELL, WELL_FLOOR)


def disc():
    face = Picture('disc', 3.3, 3.3, '#E4E8F0', 640)
    x, y = face.places()
    angle = np.arctan2(y, x)
    for index, colour in enumerate(('#FF9EC7', '#FFD36E', '#8FE8C0', '#8FC8FF')):
        face.wash(np.cos(angle - 0.2 - 0.26 * index) ** 40 * 0.85, colour)
    face.fill(ring(0.2, 0.5), '#B9BFD0').fill(edging(circle(1.55, sides=64), 0.03), '#B9BFD0')
    face.fill(text_on_arc('UPHILL MIX', 0.3, 1.05, -90, HEAVY) | text_on_arc('by Zoe', 0.26, 1.05, 100, LIGHT), PLUM)
    face.fill(heart(0.34, (1.05, 0.3)) | star(0.2, (-1.08, 0.3)), CORAL)
    blank = lathe([(0.21, 0), (1.62, 0), (1.62, 0.05), (0.21, 0.05)], Material('disc', '#E4E8F0', 0.2, metal=0.3, coat=1), 56)
    return blank.printed(face).named('cd', spin=7).at(*WELL, WELL_FLOOR + 0.29)


def lid():
    frame = lathe([(1.5, 0), (1.92, 0), (1.92, 0.2, 0.12), (1.5, 0.26, 0.06)], PALE, 56)
    pane = lathe([(0, 0.3), (1.52, 0.12), (1.52, 0.17), (0.8, 0.3), (0, 0.35)], GLASS.but(colour='#E2D4FF', opacity=0.14), 48)
    tab = box(0.9, 0.34, 0.12, enamel(CORAL, 'coral'), 0.15).at(0, -1.76, 0.18)
    hinge = cylinder(0.14, 1.2, SILVER, 0.04).turn(y=90).at(-0.6, 1.84, 0.16)
    return (frame + pane + tab + hinge).at(*WELL, WELL_RIM + 0.005)


def aerial():
    mast = cylinder(0.12, 1.1, SILVER, 0.02) + cylinder(0.085, 2, SILVER, 0.02) + cylinder(0.055, 2.9, SILVER)
    pennant = plate(polygon([(0, 0), (1.15, 0.3, 0.08), (0, 0.66)]), 0.05, enamel(MUSTARD, 'pennant'), 0.012).turn(x=90)
    top = (mast + pennant.at(0.03, 0.025, 2.05) + ball(0.15, enamel(CORAL, 'coral')).at(z=2.92)).turn(x=8, y=16).at(z=0.42)
    return (cylinder(0.18, 0.34, SILVER) + ball(0.22, SILVER).at(z=0.45) + top).at(3.1, 1.05, TOP + 0.04)


player = Device('cdboombox', 9, ('CD player', 'Đài đĩa CD'), short_name=('CD player', 'Đài CD'),
                tip=('The screws hide behind the two wheels.', 'Ốc vít nấp sau hai bánh xe.'),
                start=pose(spin=-14, tilt=-44), finish=pose(spin=-14, tilt=-44), palette={'body': LILAC, 'trim': CREAM})

part = player.part
part('case', ('Case', 'Thân đài'), case(), after=['tuner', 'amp', 'speakerL', 'speakerR', 'tray', 'keys', 'aerial'], housing=True)
part('tuner', ('Tuner board', 'Bo dò đài'), tuner(), out=NEAR, after=['front'])
part('amp', ('Amplifier board', 'Bo khuếch đại'), amplifier(), out=NEAR, after=['front'])
for side, letter in ((-1, 'L'), (1, 'R')):
    part(f'speaker{letter}', ('Speaker', 'Loa'), loudspeaker(side), out=NEAR, after=['front'])
    part(f'grille{letter}', ('Speaker grille', 'Lưới loa'), grille(side), out=NEAR, twist=True)
part('front', ('Front panel', 'Mặt trước'), front_panel(), out=NEAR, after=['knob'], housing=True)
part('knob', ('Tuning knob', 'Núm dò đài'), tuning_knob(), out=NEAR)
part('tray', ('Disc tray', 'Khay đĩa'), disc_tray(), after=['disc'])
part('disc', ('Disc', 'Đĩa CD'), disc(), after=['lid'])
part('lid', ('Disc lid', 'Nắp đĩa'), lid())
part('keys', ('Keys', 'Hàng phím'), keys(), after=['lid'])
part('aerial', ('Aerial', 'Ăng-ten'), aerial())
for index, (x, z) in enumerate(SCREWS):
    player.screw(f's{index}', (x, FRONT + 0.3, z), 'front', NEAR, after=['grilleL' if x < 0 else 'grilleR'], solid=screw(0.5, 0.9))

player.clean('tray', 'vacuum', face='+y', bothSides=True, strength=2, tough=0.5)
player.clean('grilleL', 'brush', face='+z', bothSides=True, tough=0.12)
player.clean('front', 'sponge', face='+z', view='+z', strength=1.5, res=512, tough=0.4)
player.repair('tuner', ('every station has slipped off the dial', 'đài nào cũng lệch sóng'), game='radio', dmgKind='cap')
player.repair('amp', ('joints shaken loose by cobblestones', 'mối hàn bong vì đường xóc'), game='solder', tier=1)
player.plan(role='teach', intro='radio, vacuum', basePart='case', twins=True, loose=['knob', 'keys'],
            faceUp=[f'{id}:0,0,1' for id in ('tuner', 'amp', 'speakerL', 'speakerR', 'grilleL', 'grilleR', 'front', 'knob', 'aerial')])
explode(player, '+z', aim='0,1,1.6', turn=-40, sink=2.5, last='knob', lift=-0.4,
        out=dict(tuner=2.2, amp=2.2, speaker=2.4, front=4, knob=5.4, s=5.4, grille=6.4, tray=0.5, disc=1.1, lid=1.6, keys=0.7,
                 aerial=0.6))

player.story('zoe', ('Zoe', 'Zoe'), opening=[
    line("Can't stop, eleven parcels! This rides on my handlebars, and it took the steps by the bakery rather hard.",
         'Em đi liền đây, còn mười một gói hàng! Cái đài này em buộc trên ghi đông, mà hôm qua em lỡ phi xuống bậc thềm tiệm bánh.'),
    line('Now it only hisses. Have you ever ridden up Chapel Hill to a hiss? Also there may be a croissant in it.',
         'Giờ nó chỉ kêu xè xè. Anh đạp xe lên dốc bằng tiếng xè xè bao giờ chưa? À, hình như trong đó có vụn bánh sừng bò.', 'worried'),
    line("Go on. I'll get the music in and the breakfast out.", 'Em cứ đi đi. Anh sẽ cho nhạc vào và lấy bữa sáng ra.', who='nam'),
], after=[
    line("That's my uphill song! I'll be four minutes early everywhere.",
         'Đúng bài leo dốc của em rồi! Giờ tới đâu em cũng sớm bốn phút cho xem.', 'happy'),
    line("Oh, and I've been delivering bunting. The street's putting on a fair! You didn't hear it from me. Bye!",
         'À, hôm nay em toàn giao cờ dây. Phố mình sắp mở hội chợ đó! Đừng nói là em kể nha. Em đi đây!', 'happy'),
])
player.save()
