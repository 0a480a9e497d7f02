"""Job 31, the school's microscope. It shows what it sees in its eye; inside, half the street has scratched its name."""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.appliance import on_back, on_front
from kit.curves import arc, polar, smooth
from kit.device import line, pose
from kit.electrics import bulb_cap, bulb_globe
from kit.exploded import explode
from kit.hardware import places_around, screw, washer
from kit.letters import HEAVY, text, text_on_arc
from kit.materials import BRICK, DARK, INK, MUSTARD, STEEL, Material, enamel, matt, metal, rubber
from kit.outlines import around, blob, circle, edging, fluted, moved, oval, polygon, rectangle, softened, stroke, turned, union
from kit.pictures import Picture
from kit.recipe import Recipe, kit
from kit.shapes import ball, box, cylinder, decal, lathe, plate, shell, wire
from kit.solid import LEFT, NEAR, group

IVORY, NIGHT = '#F2E6C6', '#2B2D36'
CREAM, BLACK, RED = enamel(IVORY, 'ivory enamel'), enamel(NIGHT, 'black enamel'), enamel(BRICK, 'red enamel')
GOLD = metal('#E9B455', 'brass', 0.26)
GRIP = rubber('#33343C', 'rubber grip')
LENS = Material('lens', '#9FDCF0', 0.06, coat=1, glow=0.1)
SLIP = Material('slide glass', '#CFEFF2', 0.08, coat=1)

# The microscope is seen from its side: it looks left and down. Everything upright is drawn in x and z.
HEAD, EYE = (-0.2, 6.9), 1.16
NOSE, LEAN = (-1.1, 5.48), 28
FOOT, TABLE = 1.6, 3.35
PILLAR = 2.58
KNOB = (PILLAR, 3.55)
RACK = [(1.3, 0, 4.75), (1.3, 0, 2.35)]
PIECE = (math.cos(math.radians(50)), 0, math.sin(math.radians(50)))


def printed(words, height, at=(0, 0), spacing=0):
    return decal(text(words, height, at, HEAVY, spacing), matt(INK, 'ink'))


def screw_holes():
    return group(cylinder(0.14, 1.4, DARK).aim(LEFT).at(2.2, 0, z) for _, _, z in RACK)


def body():
    """Foot, arm and head are one casting."""
    spine = smooth([(2.05, 1.2), (PILLAR + 0.02, 2.6), (PILLAR + 0.02, 4.5), (1.75, 6.15), (0.3, 7.0)], 5)
    outline = softened(stroke(spine, 1.3) | circle(1.3, HEAD) | rectangle(1.6, 0.9, 0.2, (2.35, 1.7)), 0.15, 0.6)
    arm = plate(outline, 1.5, CREAM, bevel=0.32).at(z=-0.75).cut(cylinder(EYE + 0.1, 2).at(*HEAD, -0.4))
    skull = lathe([(0, -0.95), (1.5, -0.95, 0.3), (1.5, 0.95, 0.22), (EYE, 0.95, 0.04), (EYE, -0.35), (0, -0.35)], CREAM, 56)
    names = Picture('names', 2.4, 2.4, '#5F6B86', 384)
    names.fill(union(edging(circle(radius), 0.015) for radius in (0.9, 1.05)), '#7F8796')
    for word, size, at, turn in (('ZOE', 0.27, (-0.45, 0.58), 8), ('Lyra', 0.24, (0.48, 0.42), -9), ('AN', 0.22, (-0.62, 0.08), -6),
                                 ('KIKI!', 0.27, (0.3, -0.08), 7), ('Amara', 0.21, (-0.32, -0.42), 5), ('VY', 0.24, (0.36, -0.58), -7)):
        names.fill(moved(turned(text(word, size, weight=HEAVY), turn), *at), '#E9DDBB')
    skull = skull.printed(names, lambda centre, normal: normal.z > 0.9 and centre.z < 0)
    badge = washer(0.62, 0.86, 0.1, GOLD) + cylinder(0.64, 0.06, RED)
    badge += decal(text('3B', 0.55, weight=HEAVY), matt(IVORY, 'print')).at(z=0.06)
    mount = cylinder(0.6, 0.36, BLACK, 0.05).at(z=0.13).turn(y=LEAN).at(NOSE[0], 0, NOSE[1])
    socket = cylinder(0.56, 0.5, BLACK, 0.06).aim(PIECE).at(HEAD[0] + 1.3 * PIECE[0], 0, HEAD[1] + 1.3 * PIECE[2])
    pad = box(0.7, 1.0, 2.9, CREAM, 0.12, 0.06).at(1.85, 0, 2.1).cut(screw_holes())
    back_knob = on_back(focus_knob(), KNOB[0], 0.73, KNOB[1])
    return (foot() + on_front(arm) + on_front(skull, HEAD[0], 0, HEAD[1]) + on_back(badge, HEAD[0], 0.94, HEAD[1]) + mount + socket + pad
            + back_knob)


def foot():
    block = plate(rectangle(6.1, 4.1, 0.9, (0.15, 0)), FOOT, BLACK, bevel=0.22, under=0.1)
    slot = on_front(plate(rectangle(3.5, 0.74, 0.08), 3.7, matt('#54463A', 'drawer bay'), bevel=0), -0.5, 1.6, 0.56)
    block = block.cut(slot, cylinder(0.74, 1, matt('#6A6F7A', 'lamp well')).at(NOSE[0], 0, 1.0))
    band = plate(rectangle(6.2, 4.2, 0.95, (0.15, 0)) - rectangle(6.0, 4.0, 0.85, (0.15, 0)), 0.12, GOLD, bevel=0.04).at(z=0.02)
    band = band.cut(on_front(plate(rectangle(3.9, 1), 6, bevel=0), -0.5, 1, 0.56))
    feet = cylinder(0.34, 0.2, GRIP, 0.05, 16).at_each([(x, y, -0.19) for x in (-2.2, 2.5) for y in (-1.4, 1.4)])
    dial = washer(0.3, 0.42, 0.08, GOLD) + cylinder(0.3, 0.24, RED, 0.06) + box(0.07, 0.26, 0.05, CREAM, bevel=0.02).at(0, 0.1, 0.23)
    marks = decal(union(circle(0.045 + 0.012 * step, polar(0.62, 200 - 55 * step), 12) for step in range(5)), matt(IVORY, 'print'))
    # They go round the corner.
    marks = marks.warped(lambda x, y, z: (x, y, z - 0.89 + math.sqrt(0.81 - max(0, x - 0.1) ** 2)))
    words = printed('PLEASE DON’T LICK', 0.2, (0, 0.16), 0.06) + printed('THE SLIDES', 0.2, (0, -0.17), 0.06)
    notice = plate(rectangle(3.6, 0.86, 0.12), 0.05, GOLD, bevel=0.02) + words.at(z=0.05)
    desk = ruler().scaled(0.78).at(-0.72, -1.48, FOOT - 0.01) + apple().scaled(0.86).turn(z=12).at(1.1, -0.98, FOOT - 0.02)
    return block + band + feet + on_front(dial + marks, 2.2, -2.05, 0.8) + on_back(notice, 0.15, 2.03, 0.85) + desk


def ruler():
    sheet = Picture('ruler', 4.6, 0.44, '#F4C443', 640)
    sheet.fill(union(rectangle(0.02, 0.16 if step % 5 else 0.24, at=(0.084 * step - 2.1, 0.16)) for step in range(51)), INK)
    sheet.fill(union(text(str(number), 0.14, (0.42 * number - 2.1, -0.1), HEAVY) for number in range(1, 10)), INK)
    return plate(rectangle(4.6, 0.44, 0.05), 0.09, enamel('#F4C443', 'yellow ruler'), bevel=0.02).printed(sheet)


def apple():
    """For the teacher. Somebody got there first."""
    skin = lathe([(0, 0.1), *smooth([(0.16, 0.02), (0.42, 0.16), (0.54, 0.5), (0.4, 0.82), (0.18, 0.86), (0, 0.72)], 4)], RED, 28)
    leaf = ball(0.16, enamel('#6DB33A', 'leaf')).scaled(1.5, 0.7, 0.25).turn(y=-25, z=20).at(0.2, 0, 0.98)
    grub = enamel('#A8D84E', 'grub')
    worm = wire([(-0.3, -0.3, 0.5), (-0.46, -0.46, 0.6), (-0.5, -0.5, 0.78)], 0.085, grub, 4) + ball(0.13, grub).at(-0.5, -0.52, 0.84)
    eyes = ball(0.035, BLACK).at_each([(-0.6, -0.58, 0.88), (-0.48, -0.64, 0.88)])
    return skin + wire([(0, 0, 0.7), (0.02, 0, 0.9), (0.09, 0, 1.06)], 0.04, DARK, 4) + leaf + worm + eyes


def focus_knob():
    """Coarse, and on it the fine one."""
    coarse = plate(fluted(0.92, 28, 0.05), 0.44, GOLD, bevel=0.05).at(z=0.1) + cylinder(0.7, 0.16, BLACK)
    fine = plate(fluted(0.52, 20, 0.05), 0.3, BLACK, bevel=0.05).at(z=0.54) + cylinder(0.34, 0.05, RED, 0.02).at(z=0.82)
    return coarse + fine


def rack():
    bar = box(0.22, 0.92, 2.86, STEEL, 0.05, 0.03).at(1.41, 0, 2.12)
    teeth = box(0.16, 0.5, 0.075, GOLD, bevel=0.02).at_each([(1.24, 0, 2.75 + 0.15 * step) for step in range(11)])
    rail = box(0.12, 0.5, 1.75, GOLD, bevel=0.02).at(1.3, 0, 2.68)
    return (bar + teeth + rail).cut(screw_holes())


def stage():
    """The slide under its clips holds a leaf of moss, and whoever lives there."""
    table = plate(rectangle(3.3, 3.1, 0.4) - circle(0.38), 0.24, BLACK, bevel=0.06)
    marks = union(rectangle(0.025, 0.2 if step % 5 else 0.32, at=(0.16 * (step - 8), -1.32)) for step in range(17))
    slide = box(2.3, 0.8, 0.07, SLIP, 0.03, 0.01)
    label = decal(rectangle(0.6, 0.66, 0.04, (0.78, 0)), matt('#FFF8E4', 'paper')) + printed('MOSS', 0.15, (0.78, 0)).at(z=0.004)
    drop = ball(0.27, Material('moss', '#6CB544', 0.3, coat=0.8)).scaled(1, 0.85, 0.25)
    clip = wire([(0, 0, 0.06), (-0.12, -0.5, 0.2), (-0.3, -0.95, 0.12), (-0.75, -1.05, 0.14)], 0.07, STEEL, 5)
    clip += cylinder(0.15, 0.14, GOLD, 0.04)
    clips = clip.at(1.15, 1.2) + clip.scaled(-1, 1, 1).at(-1.15, 1.2)
    tray = slide + (label + drop).at(z=0.075)
    bracket = box(1.7, 1.3, 0.5, CREAM, 0.15, 0.08).at(1.3, 0, -0.5) + box(0.3, 1.3, 0.9, CREAM, 0.1, 0.06).at(2.09, 0, -0.66)
    return (table + (decal(marks, matt(IVORY, 'print')) + clips + tray).at(z=0.24) + bracket).at(NOSE[0], 0, TABLE)


def objective(length, colour):
    barrel = lathe([(0, 0), (0.3, 0), (0.3, length * 0.42, 0.03), (0.24, length * 0.47), (0.24, length * 0.8, 0.03), (0.15, length, 0.02),
                    (0.1, length), (0.1, length - 0.05), (0, length - 0.05)], GOLD, 24)
    band = cylinder(0.315, 0.13, enamel(colour, f'band {colour[1:]}')).at(z=length * 0.2)
    return barrel + band + ball(0.1, LENS).at(z=length - 0.06)


def turret():
    dome = lathe([(0, -0.1), (0.74, -0.1, 0.08), (0.8, 0.1, 0.1), (0.62, 0.42, 0.2), (0, 0.6)], BLACK, 36)
    rim = plate(fluted(0.84, 32, 0.04), 0.16, GOLD, bevel=0.03).at(z=-0.06)
    lenses = group(objective(length, colour).at(z=0.42).turn(y=LEAN).turn(z=180 + 120 * index)
                   for index, (length, colour) in enumerate(((1.25, BRICK), (0.95, MUSTARD), (1.1, '#3C7FC0'))))
    return (dome + rim + lenses).turn(y=180 + LEAN).at(NOSE[0], 0, NOSE[1])


def eyepiece():
    tube = lathe([(0, 0), (0.4, 0), (0.4, 1.1, 0.03), (0.5, 1.14, 0.03), (0.5, 1.42, 0.05), (0.44, 1.46), (0, 1.46)], CREAM, 32)
    rings = washer(0.39, 0.46, 0.12, GOLD).at_each([(0, 0, 0.25), (0, 0, 0.9)])
    cup = lathe([(0.28, 1.4), (0.5, 1.4, 0.05), (0.62, 1.85, 0.08), (0.5, 1.9, 0.05), (0.34, 1.62)], GRIP, 32)
    glass = ball(0.3, LENS).scaled(1, 1, 0.4).at(z=1.5)
    return (tube + rings + cup + glass).aim(PIECE).at(HEAD[0] + 1.81 * PIECE[0], 0, HEAD[1] + 1.81 * PIECE[2])


def water_bear(eye):
    """It lives in the moss by the school gate. The game paints the same one when the screen lights up."""
    x, y = eye.places()
    eye.wash(np.clip(1.1 - np.hypot(x, y) * 0.85, 0, 1), '#D8F8DC')
    for at, radius in (((-0.78, 0.42), 0.12), ((-0.5, 0.74), 0.08), ((0.2, 0.86), 0.06)):
        eye.fill(edging(circle(radius, at, 24), 0.035), '#FFFFFF')
    dark, fur, face, pale = '#9A4520', '#F0874A', '#FFAE74', '#FFDDB8'

    def puff(across, along, wide, high, colour, line=0.045):
        eye.fill(oval(wide + line, high + line, (across, along)), dark).fill(oval(wide, high, (across, along)), colour)

    for across, along in ((-0.62, -0.55), (-0.24, -0.66), (0.14, -0.64), (0.9, 0.42)):
        puff(across, along, 0.11, 0.17, fur)
    for across, along, wide, high in ((-0.6, -0.16, 0.31, 0.34), (-0.27, -0.12, 0.37, 0.43), (0.08, -0.06, 0.4, 0.47)):
        puff(across, along, wide, high, fur)
    puff(0.46, 0.1, 0.42, 0.39, face)
    eye.fill(oval(0.19, 0.14, (0.55, -0.06)), pale).fill(oval(0.05, 0.055, (0.55, -0.05)), dark)
    for across in (0.3, 0.74):
        eye.fill(oval(0.075, 0.095, (across, 0.18)), '#3A2418').fill(circle(0.028, (across + 0.025, 0.22), 12), '#FFFFFF')


def screen():
    eye = Picture('eye', 2.2, 2.2, '#6CCFA6', 512)
    water_bear(eye)
    pane = decal(circle(1.1, sides=48), Material('screen glass', '#6CCFA6', 0.12, coat=1)).at(z=0.1).printed(eye)
    frame = lathe([(0, -0.02), (1.12, -0.02), (1.12, 0.02), (1.48, 0.02), (1.48, 0.24, 0.06), (1.16, 0.24, 0.03), (1.09, 0.1), (0, 0.1)],
                  GOLD, 56)
    marks = decal(text_on_arc('LOOK', 0.18, 1.32, 90, HEAVY, 0.3) | text_on_arc('CLOSER', 0.18, 1.32, -90, HEAVY, 0.3), matt(INK, 'ink'))
    return frame + pane + marks.at(z=0.24)


def prism():
    """It sends half of the light up to the eyepiece, and half into the eye."""
    bed = plate(softened(circle(1.06) - rectangle(0.5, 0.5, at=(1.05, 0)), 0.06), 0.1, GOLD, bevel=0.03)
    corner = polygon([(-0.55, -0.45, 0.05), (0.55, -0.45, 0.05), (-0.55, 0.6, 0.05)])
    wedge = plate(corner, 0.6, Material('prism glass', '#A9E6F4', 0.06, coat=1), bevel=0.04)
    rainbow = group(decal(stroke([(0.1, -0.62 - 0.07 * step), (0.78 - 0.07 * step, -0.5 - 0.1 * step)], 0.06), matt(colour, f'ray {step}'))
                    for step, colour in enumerate(('#E8503A', '#F2A93B', '#F4D94A', '#5CB85C')))
    mirror = box(0.9, 0.1, 0.62, BLACK, bevel=0.03) + box(0.78, 0.04, 0.5, STEEL, bevel=0.01).at(0, -0.06, 0.06)
    pins = cylinder(0.09, 0.2, RED, 0.03).at_each(places_around(3, 0.86, 100))
    return bed + (wedge + mirror.turn(z=-44).at(0.32, 0.42) + pins + rainbow).at(z=0.1)


def sample(word, colour):
    stain = decal(blob([(-0.2, 0.1), (0.1, 0.0), (0.22, 0.3), (0, 0.55), (-0.18, 0.4)]), matt(colour, f'stain {word}'))
    label = decal(rectangle(0.6, 0.5, 0.04, (0, -0.5)), matt('#FFF8E4', 'paper')) + printed(word, 0.14, (0, -0.5)).at(z=0.006)
    return box(0.68, 1.7, 0.06, SLIP, 0.03, 0.01) + (stain + label).at(z=0.062)


def drawer():
    """Slides for every lesson, and one for Toby."""
    tray = shell(rectangle(3.3, 2.2, 0.08), 0.56, 0.09, Material('wood', '#B4743F', 0.55, coat=0.3), 0.06)
    front = on_front(plate(rectangle(3.8, 1.0, 0.16), 0.2, CREAM, bevel=0.07), 0, -1.08, 0.28)
    pull = on_front(cylinder(0.12, 0.16, GOLD) + ball(0.2, GOLD).scaled(1, 1, 0.8).at(z=0.26), 0, -1.27, 0.2)
    dial = fluted(0.34, 18, 0.03)
    ticks = around(rectangle(0.035, 0.09, at=(0, 0.25)), 12)
    lock = plate(dial, 0.12, BLACK, bevel=0.02) + decal(ticks, matt(IVORY, 'ticks')).at(z=0.123) + cylinder(0.13, 0.26, GOLD, 0.03)
    lock += decal(polygon([(-0.07, 0.5), (0.07, 0.5), (0, 0.38)]), matt(BRICK, 'mark')).at(z=0.005)
    samples = (('ONION', '#B58AD0'), ('FLY', '#4A4A52'), ('JAM', '#D8404A'), ('SOCK', '#5C9A4A'))
    slides = group(sample(*each).turn(y=-7).at(0.72 * (index - 1.5), 0, 0.2) for index, each in enumerate(samples))
    face = on_front(lock, 1.35, -1.285, 0.2) + on_front(printed('SLIDES', 0.24), 0, -1.285, 0.58)
    inside = rectangle(2.9, 1.8, 0.06)
    lid = plate(rectangle(3.3, 2.2, 0.08) - inside, 0.05, GOLD, bevel=0.01, under=0)
    lid += plate(inside, 0.03, Material('lid glass', '#EAF6F8', 0.05, coat=1, opacity=0.14), bevel=0)
    return (tray + front + pull + face + slides + lid.at(z=0.56)).at(-0.5, -0.95, 0.22)


def lamp():
    cap = bulb_cap(0.26, 0.3).at(z=0.02)
    globe = bulb_globe(0.3, Material('bulb', '#FFE9A8', 0.1, coat=1, glow=0.4)).at(z=0.2).named('stage-lamp', moves=False, glow='#FFE2A0')
    return (cylinder(0.5, 0.08, CREAM, 0.02) + (cap + globe).scaled(0.82).at(z=0.06)).at(NOSE[0], 0, 1.0)


def condenser():
    rim = lathe([(0.62, 0), (1.0, 0), (1.0, 0.2, 0.08), (0.84, 0.34, 0.06), (0.62, 0.34)], GOLD, 40)
    glass = lathe([(0, 0.2), (0.64, 0.2), *arc((0.64, 0.3), 0, 90, (0, 0.26), 6)],
                  Material('condenser glass', '#DFF4F6', 0.05, coat=1, opacity=0.35), 32)
    return (rim + glass).at(NOSE[0], 0, FOOT + 0.01)


def board():
    sheet = kit('pcb', w=2.9, l=0.95, t=0.08, seed=4, color='#8a5a2a', chips=[[-0.9, 0, 0.55, 0.4]],
                caps=[[-0.25, 0.15, 0.13, 0.3, '#24877c'], [-0.25, -0.2, 0.13, 0.3, '#24877c']])
    cell = kit('battery', r=0.2, len=1.3, wrap='#c23a26').turn(z=90).at(0.7, 0, 0.3)
    clips = box(0.08, 0.44, 0.42, GOLD, bevel=0.01).at_each([(0.02, 0, 0.08), (1.4, 0, 0.08)])
    return (sheet + cell + clips).at(-0.5, 0.95, 0.24)


scope = Recipe('microscope', 31, ('Microscope', 'Kính hiển vi'), short_name=('Microscope', 'Kính hiển vi'),
               tip=('The eye twists out. The stage slides off to the left.', 'Vặn con mắt để tháo ra. Bàn mẫu trượt sang trái.'),
               start=pose(spin=14, tilt=-44), finish=pose(spin=14, tilt=-44), palette={'body': IVORY, 'trim': NIGHT})

part = scope.part
part('body', ('Arm', 'Thân kính'), body(), after=['rack', 'knob', 'turret', 'eyepiece', 'prism', 'lamp', 'board'], housing=True,
     dirtNodes=['body.ivory-enamel'])
part('prism', ('Prism', 'Lăng kính'), on_front(prism(), HEAD[0], 0.33, HEAD[1]), NEAR, after=['screen'])
part('screen', ('Screen', 'Màn hình'), on_front(screen(), HEAD[0], -0.95, HEAD[1]), NEAR, twist=True)
part('eyepiece', ('Eyepiece', 'Thị kính'), eyepiece(), PIECE)
part('turret', ('Lens turret', 'Mâm vật kính'), turret(), LEFT)
part('stage', ('Stage', 'Bàn mẫu'), stage(), LEFT)
part('rack', ('Focus rack', 'Thanh răng'), rack(), LEFT, after=['stage'])
part('knob', ('Focus knob', 'Núm chỉnh nét'), on_front(focus_knob(), KNOB[0], -0.75, KNOB[1]), NEAR)
part('condenser', ('Condenser lens', 'Kính tụ sáng'), condenser(), after=['stage'])
part('lamp', ('Lamp', 'Bóng đèn'), lamp(), after=['condenser'])
part('drawer', ('Slide drawer', 'Ngăn tiêu bản'), drawer(), NEAR)
part('board', ('Lamp board', 'Bo đèn'), board(), NEAR, after=['drawer'])
scope.screws(RACK, holds='rack', prefix='r', out=LEFT, solid=screw(0.44, 0.7))

scope.clean('turret', 'air', face='+x', bothSides=True, tough=0.45)
scope.clean('body', 'sponge', face='+z', view='+z', res=512, strength=2, tough=0.25,
            nodes=['body.ivory-enamel'])
scope.clean('stage', 'sponge', face='+y', bothSides=True, res=512)
scope.repair('prism', ('the light misses the prism', 'ánh sáng đi trượt lăng kính'), game='laser', tier=2, dmgKind='glass')
scope.repair('drawer', ('nobody remembers the numbers', 'không ai còn nhớ mã số'), game='manifold', tier=3, board=11,
             dmgKind='scratch')
scope.plan(role='practice', intro='', basePart='body',
           faceUp=['prism:0,0,1', 'screen:0,0,1', 'knob:0,0,1', 'rack:1,0,0', 'turret:1,0,0', 'drawer:0,1,0', 'stage:0,1,0'])
explode(scope, aim='0,1,0.2', turn=-30, cascade=0, lift=0.1, last='screen',
        out=dict(prism=1.2, screen=2.2, eyepiece=1.2, turret=1.4, stage=1.4, rack=0.9, r=1.3, knob=1.2, drawer=2, board=0.8))

scope.story('vera', ('Vera', 'Cô Vera'), opening=[
    line("The school's microscope. Twenty-six years of service. Now it sees nothing at all, like the back row.",
         'Kính hiển vi của trường. Phục vụ hai mươi sáu năm. Giờ nó chẳng thấy gì nữa, y như mấy em ngồi bàn cuối.', 'serious'),
    line('We need it for our stall at the fair. Toby is to run it. He has promised the public a monster.',
         'Gian hàng của trường ở hội chợ cần nó. Toby sẽ đứng quầy. Em ấy đã hứa với bà con là có quái vật.'),
    line("Then I'll clean it well. Monsters hate dust.", 'Vậy tôi phải lau thật kỹ. Quái vật ghét bụi lắm.', who='nam'),
], after=[
    line('Sharp to the very edge. Nine out of ten. Nobody gets ten.', 'Nét tới tận mép. Chín điểm. Không ai được mười cả.', 'happy'),
    line('And that is a monster. From the moss by our own gate. It is waving. Very well: ten.',
         'Và đó đúng là quái vật. Ở ngay đám rêu cổng trường. Nó đang vẫy tay kìa. Thôi được: mười điểm.', 'surprised'),
])
scope.save()
