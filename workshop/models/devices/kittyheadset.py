"""Job 11, Kiki's headset. It lies on the bench with its cups turned half outwards; a fish on the cord sets the volume."""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc, polar
from kit.device import Device, line, pose
from kit.electrics import board, chip, lead, led, speaker
from kit.exploded import explode
from kit.faults import hang_on, knot
from kit.hardware import boss, rivet, screw, washer
from kit.letters import HEAVY, text, text_on_arc
from kit.materials import BRASS, BRICK, DARK, INK, MUSTARD, STEEL, Material, enamel, fabric, matt, plastic, rubber
from kit.outlines import (blob, circle, grown, heart, mirrored, moved, oval, polygon, rectangle, ring, scaled, softened, stroke, turned,
                          union)
from kit.pictures import Picture
from kit.shapes import ball, box, cylinder, decal, engraving, hoop, lathe, plate, rod, sweep, wire
from kit.solid import UP, group

ROSE, BERRY, MILK, PLUM, AQUA = '#F58FB4', '#D9497F', '#FCF1E4', '#5E3A6B', '#6FD9DE'
PINK, DEEP, WHITE = enamel(ROSE, 'pink plastic'), enamel(BERRY, 'berry plastic'), enamel(MILK, 'white plastic')
PLUSH, CLOTH = fabric('#B995DB', 'plush fabric'), fabric(PLUM, 'speaker fabric')
LIGHT = Material('light', '#14505A', 0.25, coat=0.6, glow=0.15)

CUP, SWIVEL, CUP_AT = 1.85, 34, (2.75, -1.75, -0.15)
RIM, CAP_TOP = 1.0, 1.36
ARCH, ARCH_AT, BAND_DEPTH = (3.05, 3.15), (0, 1.35), 1.5
EAR_ANGLE = 52
CAP_SCREWS = [polar(1.42, 90), polar(1.42, 270)]


def on_cup(solid, side):
    """From a cup's own frame, in which its cap is up; `side` is 1 on the right and -1 on the left."""
    return solid.turn(y=side * SWIVEL).at(side * CUP_AT[0], *CUP_AT[1:])


def cup_axis(side):
    return np.array([side * math.sin(math.radians(SWIVEL)), 0, math.cos(math.radians(SWIVEL))])


def cup_point(side, x, y, z):
    across = np.array([cup_axis(side)[2], 0, -cup_axis(side)[0]])
    return tuple(np.array([side * CUP_AT[0], CUP_AT[1] + y, CUP_AT[2]]) + x * across + z * cup_axis(side))


def arch(outward, start, end):
    return arc((ARCH[0] + outward, ARCH[1] + outward), start, end, ARCH_AT, round(abs(end - start) / 5))


def paw(size):
    pad = blob([(0, 0.12), (0.26, -0.02), (0.42, -0.3), (0.28, -0.47), (0, -0.42), (-0.28, -0.47), (-0.42, -0.3), (-0.26, -0.02)], 4)
    toes = mirrored(turned(oval(0.135, 0.18, (0, 0.58), 20), -19, (0, -0.2)) | turned(oval(0.125, 0.165, (0, 0.52), 20), -53, (0, -0.24)))
    return scaled(pad | moved(toes, 0, -0.13), size)


def sleeping_cat():
    """Printed where only a repairer will see it."""
    picture = Picture('baffle', 3.5, 3.5, '#F9D7DF', 448)
    head = softened(oval(0.85, 0.66, (0, -0.05)) | mirrored(polygon([(0.2, 0.5), (0.78, 0.92), (0.82, 0.1)])), 0.07)
    picture.fill(grown(head, 0.06), BERRY).fill(head, MILK)
    lines = [arc(0.16, 200, 340, (0.38, 0.03)), arc(0.1, 180, 340, (0.1, -0.22)), [(0.62, -0.18), (1.08, -0.1)],
             [(0.62, -0.3), (1.04, -0.4)]]
    picture.fill(mirrored(union(stroke(points, 0.055) for points in lines)), PLUM).fill(heart(0.17, (0, -0.13)), BERRY)
    return picture.fill(text_on_arc('z z z', 0.26, 1.3, 35, HEAVY), PLUM)


def cup(side, baffle):
    bowl = lathe([(0, 0), (CUP - 0.1, 0, 0.1), (CUP, 0.4, 0.4), (CUP - 0.04, RIM - 0.01, 0.04), (CUP - 0.19, RIM - 0.01, 0.03),
                  (CUP - 0.19, 0.14), (0, 0.14)], PINK, 48)
    bowl = bowl.printed(baffle, lambda centre, normal: normal.z > 0.99 and centre.z < 0.2)
    holes = decal(union(circle(0.09, polar(radius, 360 * step / count), 8) for radius, count in ((0.35, 6), (0.7, 12))
                        for step in range(count)), DARK).turn(y=180)
    yoke = sweep([(x, y, 0.48) for x, y in arc(CUP + 0.17, 0, 180, steps=20)], rectangle(0.24, 0.5, 0.1), WHITE)
    pins = (cylinder(0.33, 0.34, WHITE, 0.08) + rivet(0.18, BRASS).at(z=0.34)).turn(y=90).at(CUP - 0.02, 0, 0.48).mirrored()
    posts = boss(RIM - 0.16, PINK, 0.18, 0.11).at(z=0.14).at_each(CAP_SCREWS)
    wires = group(lead([(-0.37 - step * 1.1, 1.58 - step * 0.35, 0.5), (-0.85 - step, 1.1 - step / 2, 0.3),
                        (-1.27 - step, 0.4, 0.18)], colour)
                  for step, colour in ((0, BRICK), (0.17, '#2E9C8F')))
    return on_cup(bowl + holes + yoke + pins + posts + wires, side)


def band():
    bow = plate(stroke(arch(0, 4, 176), 0.66), BAND_DEPTH, PINK, bevel=0.24).at(z=-BAND_DEPTH / 2 + 0.2)
    top = BAND_DEPTH / 2 + 0.2
    name = moved(text_on_arc('PURR', 0.3, ARCH[1], 90, HEAVY, 0.3), *ARCH_AT)
    marks = decal(name | mirrored(union(circle(0.07, point, 12) for point in arch(0, 20, 65)[::2])), matt(MILK, 'print')).at(z=top)
    x, y, z = cup_point(1, 0, CUP + 0.17, 0.48)
    slider = box(0.26, 1.4, 0.8, STEEL.but(metal=0.7), bevel=0.08).at(x, y + 0.7, z - 0.4) + ball(0.36, WHITE).at(x, y + 0.1, z)
    cuff = box(0.86, 0.62, BAND_DEPTH + 0.16, DEEP, 0.3, 0.2).at(x + 0.02, y + 1.2, -BAND_DEPTH / 2 + 0.12)
    baffle = sleeping_cat()
    socket = on_cup(washer(0.13, 0.27, 0.16, WHITE).turn(x=90).turn(z=-20).at(*polar(CUP - 0.04, 250), 0.48), 1)
    return bow + marks + (slider + cuff).mirrored() + cup(1, baffle) + cup(-1, baffle) + socket


def head_pad():
    """Quilted in five."""
    path = [(x, y, 0.2) for x, y in arc((ARCH[0] - 0.62, ARCH[1] - 0.62), 32, 148, ARCH_AT, 50)]
    puffs = [0.78 + 0.22 * abs(math.sin(math.pi * step / 10)) ** 0.5 for step in range(51)]
    return sweep(path, rectangle(0.56, 1.3, 0.27), PLUSH, [0.35, *puffs[1:-1], 0.35], crease=80)


def ear(side):
    outline = polygon([(-1.2, -0.6), (1.2, -0.6), (0.95, 0.9, 0.9), (0.05, 2.25, 0.42), (-0.95, 0.9, 0.9)])
    inner = softened(grown(outline, -0.34) & rectangle(4, 4, at=(0, 2.22)), 0.14)
    root = arch(0.35, EAR_ANGLE, EAR_ANGLE + 5)[0]

    def placed(shape):
        return moved(turned(shape, EAR_ANGLE - 85), *root)

    shell = plate(softened(placed(outline) - polygon(arch(0.35, 0, 180)), 0.06), 1.0, PINK, bevel=0.26).at(z=-0.3)
    shell = shell.cut(engraving(placed(inner), 0.16, WHITE).at(z=0.7))
    lamp = plate(placed(grown(inner, -0.07)), 0.2, LIGHT.but(colour='#7A2450'), bevel=0.08, under=0).at(z=0.52)
    tufts = union(stroke(points, 0.11)
                  for points in ([(-0.2, 0.36), (-0.33, 0.72)], [(0.02, 0.36), (0.02, 0.95)], [(0.24, 0.36), (0.36, 0.7)]))
    fur = plate(placed(tufts), 0.06, DEEP, bevel=0.03, under=0).at(z=0.71)
    return (shell + fur).scaled(side, 1, 1) + lamp.scaled(side, 1, 1).named(f'ear-light{side + 1}', moves=False, glow='#D0387C')


def cushion(side):
    def pleated(x, y, z):
        pinch = 1 - 0.035 * max(0, math.cos(12 * math.atan2(y, x))) ** 4
        return x * pinch, y * pinch, z * pinch ** 3

    roll = lathe([(0.85, -0.03, 0.15), (CUP + 0.1, -0.03, 0.3), (CUP + 0.1, -0.95, 0.5), (0.85, -0.95, 0.42)], PLUSH, 72).warped(pleated)
    letter = decal(text('R' if side < 0 else 'L', 0.75, weight=HEAVY), fabric(MILK, 'stitched letter')).turn(y=180).at(z=-0.2)
    return on_cup(roll + cylinder(0.95, 0.14, CLOTH).at(z=-0.2) + letter, side)


def cap(side):
    lid = lathe([(0, RIM + 0.2), (CUP - 0.2, RIM + 0.2), (CUP - 0.2, RIM + 0.01), (CUP - 0.03, RIM + 0.01), (CUP - 0.08, CAP_TOP, 0.2),
                 (0, CAP_TOP)], WHITE, 48).cut(cylinder(0.12, 1).at(z=RIM).at_each(CAP_SCREWS))
    halo = lathe(arc(0.085, 0, 180, (1.08, CAP_TOP - 0.01), 4), LIGHT, 48).named(f'halo{side + 1}', moves=False, glow='#20A0A8')
    beans = plate(paw(1.32), 0.08, DEEP, bevel=0.06, under=0).at(0, 0.03, CAP_TOP - 0.01)
    return on_cup(lid + halo + beans, side)


def driver(side):
    label = decal(ring(0.36, 0.42) | text('32', 0.3, weight=HEAVY), matt(MILK, 'print'))
    terminals = box(0.5, 0.22, 0.05, plastic(MUSTARD, 'tags')).at(0, -0.72, -0.3)
    return on_cup((speaker(1.08, ROSE).turn(y=180) + label + terminals).at(z=0.65), side)


def sound_board():
    traces = [[(-0.9, 0.3), (-0.55, 0.3), (-0.4, 0.15)], [(0.9, 0.3), (0.55, 0.3), (0.4, 0.15)],
              [(-0.75, -0.5), (-0.3, -0.5), (-0.2, -0.3)], [(0.75, -0.5), (0.3, -0.5), (0.2, -0.3)], [(-0.4, 0.72), (0.4, 0.72)]]
    sheet = board(circle(1.15), traces, 0.08, print_=moved(paw(0.36), 0, -0.8), name='sound board')
    lamps = led(0.09, AQUA).at(0.98).around(6)
    return on_cup((sheet + (chip(0.7, 0.5, 5, 'MEW').at(0, 0.08) + lamps).at(z=0.08)).at(z=0.7), 1)


def cell():
    label = Picture('cell label', 1.9, 1.4, '#D5D9DE', 320)
    label.fill(rectangle(1.3, 1.1, 0.12, (-0.12, 0)), PLUM).fill(text('9 LIVES', 0.2, (-0.12, 0.2), HEAVY), MILK)
    label.fill(union(heart(0.24, (x - 0.12, -0.2)) for x in (-0.34, 0, 0.34)), ROSE).fill(rectangle(0.3, 1.4, at=(0.8, 0)), MUSTARD)
    return on_cup(box(1.9, 1.4, 0.34, plastic('#D5D9DE', 'foil'), 0.15, 0.09).printed(label).at(z=0.7), -1)


def microphone():
    """Its windscreen is a ball of wool."""
    start = cup_point(-1, *polar(CUP - 0.06, 290), 0.48)
    path = [(start[0] + 0.03, start[1] - 0.11, start[2] + 0.03), (start[0] + 0.15, start[1] - 0.55, start[2] + 0.15),
            (-1.75, -4.45, 1.1), (-0.75, -4.2, 1.6), (-0.25, -3.7, 1.8)]
    wool = fabric(AQUA, 'wool')
    turns = group(lathe(arc(0.06, 0, 360, (math.sqrt(0.25 - z * z), z), 5)[:-1], wool, 20, crease=90) for z in (-0.2, -0.07, 0.07, 0.2))
    yarn = ball(0.48, wool) + turns.turn(x=60, z=20) + turns.turn(y=65, z=10).scaled(1.07)
    plug = rod(start, path[1], 0.2, DEEP, 0.06)
    return wire(path, 0.11, rubber(MILK, 'boom')) + plug + yarn.at(*path[-1])


def fish():
    outline = softened(oval(0.8, 0.46) | polygon([(0.5, 0), (1.25, 0.5), (1.1, 0), (1.25, -0.5)]), 0.09)
    marks = circle(0.07, (-0.5, 0.1)) | stroke(arc(0.5, -40, 40, (-0.78, 0)), 0.05) | text('+', 0.32, (0.02, 0), HEAVY)
    marks |= stroke([(0.36, 0), (0.54, 0)], 0.07)
    return (plate(outline, 0.42, enamel('#F8B73A', 'fish'), bevel=0.14) + decal(marks, matt(INK, 'print')).at(z=0.42)).at(z=-0.21)


def cord():
    start = cup_point(1, *polar(CUP + 0.09, 250), 0.48)
    z, braid = start[2], fabric(BERRY, 'braided cord')
    upper = [(start[0] - 0.02, start[1] - 0.1, z), (2.3, -4.25, z), (2.5, -4.9, z), (3.3, -5.0, z), (3.5, -4.4, z + 0.1),
             (2.9, -4.35, z + 0.25), (2.5, -5.1, z + 0.25), (1.4, -5.55, z)]
    lower = [(-0.3, -5.55, z), (-1.0, -5.5, z), (-1.7, -5.25, z), (-2.3, -5.25, z)]
    jack = cylinder(0.2, 0.6, WHITE, 0.08) + cylinder(0.09, 1.15, BRASS, 0.07) + hoop(0.08, 0.05, DARK).at_each([(0, 0, 0.8), (0, 0, 0.95)])
    return (wire(upper, 0.1, braid) + wire(lower, 0.1, braid) + fish().at(0.45, -5.55, z) + jack.turn(y=-90).at(*lower[-1])
            + rod(start, (start[0] - 0.13, start[1] - 0.44, z + 0.08), 0.19, WHITE, 0.06))


headset = Device('kittyheadset', 11, ('Kitty headset', 'Tai nghe tai mèo'), short_name=('Headset', 'Tai nghe'),
                 tip=('The cushions twist off from behind.', 'Xoay đệm tai từ phía sau để gỡ ra.'),
                 start=pose(spin=-7, tilt=12), finish=pose(tilt=16), palette={'body': ROSE, 'trim': MILK, 'light': AQUA})

# Dust alone: with any other wear, or none, the edges are chipped, which shows as black flakes all over a thin band.
headset.part('band', ('Headband', 'Quai đeo'), band(), after=['driverL', 'driverR', 'cord', 'pad'], housing=True,
             wear=[{'kind': 'Dust', 'amount': 0.5}])
for side, letter in ((1, 'L'), (-1, 'R')):
    headset.part(f'driver{letter}', ('Speaker', 'Loa'), driver(side), cup_axis(side), after=['board' if side > 0 else 'battery'])
    headset.part(f'cap{letter}', ('Paw cap', 'Nắp chân mèo'), cap(side), cup_axis(side), housing=True)
    headset.part(f'cushion{letter}', ('Ear cushion', 'Đệm tai'), cushion(side), -cup_axis(side), twist=True)
    headset.part(f'ear{letter}', ('Cat ear', 'Tai mèo'), ear(side), (side * 0.35, 0.5, 0.8))
    headset.screws([cup_point(side, x, y, CAP_TOP) for x, y in CAP_SCREWS], f'cap{letter}', f's{letter}', out=cup_axis(side),
                   solid=screw(0.46, 0.7))
headset.part('board', ('Sound board', 'Bo âm thanh'), sound_board(), cup_axis(1), after=['capL'])
headset.part('battery', ('Battery', 'Pin'), cell(), cup_axis(-1), after=['capR'])
headset.part('pad', ('Head pad', 'Đệm đầu'), head_pad(), UP)
headset.part('mic', ('Microphone', 'Micrô'), microphone(), (0, -0.7, 0.7))
headset.part('cord', ('Cord', 'Dây cắm'), cord(), (0, -0.7, 0.7))

headset.clean('cushionR', 'brush', toolSkin='vs2lint', look='Lint', faces=['+y', '-y'], bothSides=True, res=512, tough=0.3)
headset.clean('capR', 'brush', look='Lint', face='+y', view='+y', strength=2, res=512, tough=0.3)
headset.repair('cord', ('the wires are knotted inside the cord', 'mấy sợi dây bên trong xoắn rối'), game='untangle', dmgScale=1.5)
hang_on(headset, 'cord', knot(0.85, 0.1, [fabric(colour, 'wire') for colour in (BERRY, AQUA, MUSTARD)], seed=7)
        .scaled(1, 1, 0.7).at(2.35, -4.95, cup_point(1, *polar(CUP + 0.14, 250), 0.48)[2]))
headset.wishes(sticker=[{'part': 'capL', 'face': '+y'}], stickerScale=1.4)
headset.plan(role='practice', intro='untangle, lint roller', basePart='band',
             faceUp=['cushionL:0,-1,0', 'cushionR:0,-1,0'] + [f'{id}:0,1,0' for id in ('capL', 'capR', 'driverL', 'driverR', 'battery')],
             layTurn=[f'{id}:0,180,0' for id in ('cushionL', 'capR', 'driverR', 'battery')])
explode(headset, '-z', last='earL', lift=0.1,
        out=dict(driver=1.2, board=2, battery=2, cap=3.2, sL=4, sR=4, cushion=1, ear=1.8, pad=1.6, mic=1.4, cord=1.6))

headset.story('kiki', ('Kiki', 'Kiki'), asks=True, opening=[
    line('Emergency! I spin my chair when I win, and I won a LOT, and now all twelve viewers hear only my left side!',
         'Cấp cứu anh ơi! Cứ thắng là em xoay ghế, mà em thắng NHIỀU lắm, giờ cả mười hai người xem chỉ nghe được bên trái!', 'worried'),
    line('The fluff is from my blanket. Oh, and stickers! Chat voted. Seven to five!',
         'Bông xù là từ cái chăn của em đấy. À, dán cả hình nữa nhé! Mọi người bỏ phiếu rồi, bảy thắng năm!', 'happy'),
    line('Try spinning the other way every second win.', 'Lần sau cứ thắng hai ván thì em xoay ngược lại một lần nhé.', who='nam'),
], after=[
    line('Left! Right! Left! I have two sides again, and the ears light up!',
         'Trái! Phải! Trái! Em lại có đủ hai bên rồi, tai còn sáng nữa!',
         'happy'),
    line("I'm thanking you live tonight. If you watch, that makes thirteen!",
         'Tối nay lên sóng em sẽ cảm ơn anh. Anh mà vào xem là thành mười ba người đấy!', 'laugh'),
])
headset.save()
