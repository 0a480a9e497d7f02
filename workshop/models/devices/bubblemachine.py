"""Job 8, Milo's bubble machine: a whale that has swallowed a paper boat. Its jaw is the soap tray."""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc, polar, smooth
from kit.device import Device, line, pose
from kit.electrics import battery, board, capacitor, chip, lead, resistor
from kit.exploded import explode
from kit.hardware import boss, foot, gear, screw, spring, washer
from kit.letters import HEAVY, text
from kit.materials import BRASS, BRICK, CREAM, MUSTARD, NAVY, PAPER, STEEL, Material, enamel, matt, plastic, rubber
from kit.motors import can_motor, propeller
from kit.outlines import around, blob, circle, grid, grown, moved, oval, polygon, rectangle, ring, softened, stroke, union
from kit.pictures import Picture
from kit.placing import Wall, beyond, facing
from kit.shapes import ball, box, cylinder, decal, engraving, hoop, hull, lathe, loft, mould, plate, rod, tube
from kit.solid import DOWN, FAR, LEFT, NEAR, RIGHT, UP, group

MINT, CORAL, SEA = '#74CDB4', '#F0694F', '#2E7FB0'
SKIN, PALE, LIPS = enamel(MINT, 'mint plastic'), enamel(CREAM, 'cream plastic'), enamel(CORAL, 'coral plastic')
SPOTS, LINING = enamel('#B4EBD2', 'spots'), plastic('#3C9C80', 'lining')
SUNNY, WATER = enamel('#F6BE2C', 'yellow plastic'), enamel('#6FC3EE', 'blue plastic')
SOAP = Material('soap', '#5FC0F5', 0.08, coat=1, opacity=0.3)

FACE, RUMP, DECK, AXLE, MOUTH = -2.6, 3.2, 1.5, 3.2, 1.5
# Each is y, half the width, the underside and the top.
SECTIONS = [(-2.2, 2.5, 0.1, 5.45), (-1.1, 2.75, 0, 5.7), (0.3, 2.68, 0, 5.4), (1.7, 2.15, 0.1, 4.45), (2.7, 1.45, 0.55, 3.55),
            (RUMP, 1.0, 1.0, 3.1)]
WHEEL_Y, FAN_Y, BOARD_AT = -3.15, -0.55, (0, 1.85)
WELL = rectangle(1.75, 3.1, 0.15, (0, -0.45))
POSTS = [(-1.45, 1.0), (1.45, 1.0)]
POST_TOP = 3.75
SPOUT = (0, -0.9)


def section(y, half, low, high):
    def squarish(value):
        return math.copysign(abs(value) ** 0.78, value)

    return [(half * squarish(x), y, (high + low) / 2 + (high - low) / 2 * squarish(z)) for x, z in arc(1, 0, -360, steps=48)[:-1]]


def body(material, inset=0.0):
    _, half, low, high = SECTIONS[0]
    brow = [(FACE + inset + 0.38 * (1 - math.cos(turn)), 0.46 * (1 - math.sin(turn))) for turn in np.linspace(0, 1.2, 5)]
    rows = [(y, half - back, low + back, high - back) for y, back in brow[:4 if inset else 5]] + smooth(SECTIONS, 4)[1 if inset else 0:]
    return loft([section(min(y, RUMP - inset + y / 100), half - inset, low + inset, high - inset) for y, half, low, high in rows], material)


WHOLE = body(SKIN)
FLANK, BACK = Wall(WHOLE, RIGHT), Wall(WHOLE, UP)
FIN_AT = FLANK.spot((0, -0.1, 2.15))[0]


def on_axle(solid, y):
    return facing(solid, NEAR).at(0, y, AXLE)


def eye():
    # Flat behind, or it would show on the inside of the shell.
    white = ball(0.56, enamel('#FFF9EA', 'eye')).scaled(1, 1.12, 0.3).within(beyond((0, 0, -0.09), UP))
    pupil = ball(0.38, enamel('#2B2A3A', 'pupil')).scaled(1, 1.15, 0.36).at(-0.1, -0.02, 0.08)
    return white + pupil + ball(0.12, enamel('#FFF9EA', 'eye')).scaled(1, 1, 0.5).at(-0.2, 0.17, 0.19)


def back_shell():
    shell = WHOLE.cut(body(LINING, 0.16)).within(beyond((0, 0, DECK + 0.02), UP))
    wells = cylinder(0.42, 3, SKIN).at(z=POST_TOP + 0.01).at_each(POSTS).within(body(SKIN, 0.05))
    wells += cylinder(0.42, 0.16, SKIN).at(z=POST_TOP - 0.14).at_each(POSTS)
    seats = (cylinder(0.33, 3).at(z=POST_TOP + 0.02) + cylinder(0.15, 1).at(z=POST_TOP - 0.5)).at_each(POSTS)
    shell = shell.cut(on_axle(cylinder(MOUTH, 1), FACE + 0.4), seats, cylinder(0.17, 2).at(*SPOUT, 4.8),
                      facing(cylinder(0.42, 1), FAR).at(0, RUMP - 0.5, 2.2),
                      facing(cylinder(0.15, 1), RIGHT).at(2.1, *FIN_AT[1:]).mirrored())
    cheek = FLANK.drape(ball(0.36, enamel('#F79C8C', 'cheek')).scaled(1.25, 0.8, 0.12), (0, -0.72, 3.05))
    brow = FLANK.drape(tube([(x, y, 0) for x, y in arc(0.8, 60, 125)], 0.05, enamel('#2B2A3A', 'pupil')), (0, -1.45, 3.8))
    freckles = group(BACK.drape(lathe([(0, -0.02), (size, -0.02), (size * 0.8, 0.03), (0, 0.05)], SPOTS), (x, y, 0))
                     for x, y, size in ((0.55, 0.5, 0.32), (-0.4, 0.9, 0.25), (0.3, 1.45, 0.22), (-0.75, 0.15, 0.18), (-0.3, 1.95, 0.16),
                                        (1.2, -0.1, 0.17), (0.25, 2.35, 0.12)))
    return shell + wells.cut(seats) + freckles + (FLANK.stand(eye(), (0, -1.45, 3.75)) + cheek + brow).mirrored()


def sea():
    picture = Picture('sea', 5.6, 6, '#58B4D6', 640, (0, 0.3))
    for row, y in enumerate(np.arange(-2.4, 3.3, 0.5)):
        crests = union(stroke(arc(0.3, 200, 340, (x + 0.28 * (row % 2), y)), 0.06) for x in np.arange(-2.8, 2.9, 0.564))
        picture.fill(crests, '#D9F3F4' if row % 2 else SEA)
    fish = (oval(0.3, 0.17) | polygon([(0.18, 0), (0.52, 0.19), (0.52, -0.19)])) - circle(0.035, (-0.16, 0.04))
    for place in ((-1.95, -1.3), (-1.8, -0.6), (-2.0, 0.1)):
        picture.fill(moved(grown(fish, 0.05), *place), CREAM).fill(moved(fish, *place), CORAL)
    return picture.fill(rectangle(2.5, 1.0, 0.2, (0, 1.85)), CREAM).fill(text('ALL ABOARD', 0.22, (0, 1.85), HEAVY), NAVY)


def paper_boat():
    keel = hull([(x, y * 0.42, 0) for x in (-0.14, 0.14) for y in (-1, 1)] + [(0, -0.8, 0.42), (0, 0.8, 0.42), (-0.33, 0, 0.3),
                                                                             (0.33, 0, 0.3)], 0, PAPER)
    sail = hull([(0, -0.4, 0.3), (0, 0.4, 0.3), (-0.16, 0, 0.3), (0.16, 0, 0.3), (0, 0, 0.9)], 0, PAPER)
    flag = plate(polygon([(0, 0), (0.36, 0.1), (0, 0.22)]), 0.03, LIPS, bevel=0).turn(x=90).at(z=0.98)
    return keel + sail + flag.turn(z=150) + cylinder(0.02, 0.4, BRASS).at(z=0.8)


def belly():
    whole = body(PALE)
    # It all but touches the shell: through a wider gap one sees a dashed line.
    half = whole.within(beyond((0, 0, DECK + 0.017), DOWN)).printed(sea(), lambda centre, normal: normal.z > 0.99)
    half = half.cut(engraving(grown(WELL, 0.14), 0.13), engraving(WELL, 1.05, plastic('#D9C393', 'well')))
    side = Wall(whole, RIGHT)
    pleats = group(side.drape(tube([(x, 0, 0) for x in np.linspace(-1.9, end, 12)], 0.05, enamel('#E0C48C', 'pleat'), 8,
                                   [0.4, 1, 1, 1, 1, 0.4]), (0, -0.1, z)) for z, end in ((1.2, 2.2), (0.88, 1.8), (0.58, 1.3)))
    feet = (foot(0.36, 0.5, rubber(CORAL))).at(z=0.3).at_each([(1.45, -1.6), (1.3, 0.9)]).mirrored()
    posts = boss(POST_TOP - 0.15 - DECK, PALE, 0.22).at(z=DECK).at_each(POSTS)
    cradle = box(1.1, 0.9, AXLE - 0.52 - DECK, PALE, 0.15).at(0, 0.5, DECK)
    rails = box(0.3, 0.2, 0.3, PALE).at_each([(1.0, -1.62, DECK), (1.0, -2.14, DECK)]).mirrored()
    wires = lead([(0.35, 0.0, 0.05), (0.8, 0.2, 0.3), (0.85, 0.9, 0.2), (0.75, 1.25, 0.05)], BRICK, 0.06)
    wires += lead([(-0.35, 0.0, 0.05), (-0.85, 0.1, 0.3), (-0.9, 0.8, 0.25), (-0.75, 1.25, 0.05)], MUSTARD, 0.06)
    springs = facing(spring(0.22, 0.2, 3, 0.04, end_radius=0.13), NEAR).at(0.42, 1.1, 0.62)
    springs += facing(spring(0.22, 0.2, 3, 0.04, end_radius=0.13), FAR).at(-0.42, -2.0, 0.62)
    return half + pleats.mirrored() + feet + posts + cradle + rails + springs + (wires + paper_boat().turn(z=8).at(1.95, -0.75)).at(z=DECK)


def tail():
    spine = smooth([(0, RUMP - 0.2, 2.05), (0, 3.75, 2.3), (0, 4.45, 3.1), (0, 4.7, 4.2), (0, 4.7, 4.9)], 5)
    fluke = ball(1, SKIN).scaled(1.35, 0.3, 0.72).at(1.05).turn(y=-32).at(0, 4.7, 4.65)
    whole = (tube(spine, 1, SKIN, 24, [0.98, 0.86, 0.68, 0.5, 0.42]) + fluke.mirrored()).melted(0.06, 2600, 30)
    peg = facing(cylinder(0.38, 0.5, PALE, 0.06), NEAR).at(0, RUMP + 0.1, 2.2)
    swim_ring = hoop(1.08, 0.62, LIPS).painted(PALE, lambda centre, normal: (centre.x > 0) == (centre.y > 0)).turn(z=45)
    return whole.within(beyond((0, RUMP + 0.06, 0), FAR)) + peg + facing(swim_ring, FAR).at(0, RUMP + 0.31, 2.12)


def fin():
    outline = blob([(-0.55, 0.1), (-0.1, 0.52), (0.7, 0.35), (1.55, -0.35), (1.75, -0.85), (1.1, -0.9), (0.1, -0.6)])
    paddle = plate(outline, 0.3, SKIN, bevel=0.14).cut(cylinder(0.15, 1).at(z=-0.2))
    flared = paddle.warped(lambda x, y, z: (x, y, z + 0.3 * max(0, x - 0.35) + 0.25 * max(0, -y - 0.3)))
    return facing(flared, RIGHT).at(FIN_AT[0] + 0.06, *FIN_AT[1:])


def spout():
    """The switch: three drops of water, which light up."""
    def jet(lean, size):
        path = smooth([(0, 0, 0), (0.08 * lean, 0, 0.6), (0.4 * lean, 0, 1.05), (0.85 * lean, 0, 1.1)] if lean else
                      [(0, 0, 0), (0, 0, 0.7), (0, 0, 1.4)], 4)
        return tube(path, 1, WATER, 12, [0.13, 0.15, size]) + ball(size * 1.08, WATER).at(*path[-1])

    drops = (jet(1, 0.27).around(3, 30) + jet(0, 0.3)).melted(0.035, 1600, 8).named('drops', moves=False, glow='#2E86C0')
    collar = washer(0.1, 0.42, 0.16, SUNNY) + cylinder(0.14, 0.5, STEEL).at(z=-0.4)
    return (drops + collar).at(*BACK.spot((*SPOUT, 0))[0]).at(z=0.03)


def grille():
    lip = lathe([(MOUTH - 0.16, -0.2), (MOUTH - 0.03, -0.2), (MOUTH - 0.03, 0.02), (MOUTH + 0.36, 0.02), (MOUTH + 0.32, 0.26, 0.14),
                 (MOUTH - 0.16, 0.26, 0.14)], LIPS)
    bars = around(stroke([(0.2, 0), (1.4, 0)], 0.1), 8, 22) | ring(0.8, 0.9) | circle(0.32)
    return on_axle(lip + plate(bars - circle(0.13), 0.1, enamel('#B8412F', 'throat'), bevel=0.02).at(z=-0.1), FACE)


def wand_wheel():
    wands = []
    for index in range(8):
        colour = (SUNNY, PALE, WATER, PALE)[index % 4]
        teeth = plate(around(rectangle(0.1, 0.05, at=(0.3, 0)), 12), 0.07, colour, bevel=0).at(z=-0.035)
        loop = lathe(arc(0.07, 0, 360, (0.38, 0), 6)[:-1], colour, 20, crease=80)
        wands.append(((loop + teeth).at(1.32) + rod((0.3, 0, 0), (0.96, 0, 0), 0.07, colour)).turn(z=45 * index))
    star = softened(polygon([polar(0.2 if step % 2 else 0.42, 90 + 36 * step) for step in range(10)]), 0.05, 0.03)
    hub = cylinder(0.52, 0.3, LIPS, 0.1).at(z=-0.12) + plate(star, 0.12, SUNNY, bevel=0.04, under=0).at(z=0.16)
    return on_axle((group(wands) + hub + cylinder(0.1, 0.9, STEEL).at(z=-1)).named('wands', spin=1.6), WHEEL_Y)


def tray():
    outline = rectangle(4.6, 2.1, (0.5, 0.5, 1.5, 1.5), (0, FACE - 1.36))
    jaw = mould(outline, [(-0.4, 0.6, 0.1), (0, 1.0, 0.4), (0, 1.9), (-0.1, 1.9), (-0.14, 1.3, 0.3), (-0.48, 1.25)], PALE)
    jaw = jaw.painted(WATER, lambda centre, normal: centre.z > 1.2 and normal.z > 0.02)
    rim = plate(grown(outline, 0.02) - grown(outline, -0.13), 0.16, LIPS, bevel=0.06).at(z=1.85)
    front = Wall(jaw, NEAR)
    teeth = group(front.stand(ball(0.17, enamel('#FFF9EA', 'eye')).scaled(1, 1.3, 0.5), (x, 0, 1.8)).at(0, 0.07, 0.27)
                  for x in (-1.85, -1.4, 1.4, 1.85))
    name = front.drape(plate(text('BIG PUFF', 0.34, weight=HEAVY, spacing=0.1), 0.05, LIPS, bevel=0).at(z=-0.01), (0, 0, 1.38))
    hooks = box(0.5, 0.36, 0.4, PALE).at(1.0, FACE - 0.2, 0.8).mirrored()
    soap = plate(grown(outline, -0.11) - rectangle(1, 0.16, at=(0, WHEEL_Y)), 0.03, SOAP, bevel=0).at(z=1.68)
    return jaw + rim + teeth + name + hooks + soap


def gear_train():
    frame = softened(stroke([(0, 0), (-1.0, -1.5)], 0.5) | stroke([(0, 0), (1.0, -1.5)], 0.5) | stroke([(-1, -1.44), (1, -1.44)], 0.5)
                     | stroke([(0, 0), (0.86, 0.62)], 0.5), 0.1)
    frame &= rectangle(4, 3.36)
    wheels = gear(26, 0.062, 0.14, SUNNY, hole=0.13) + gear(8, 0.062, 0.2, LIPS, spokes=0).at(0.86, 0.62)
    wheels += gear(14, 0.062, 0.14, WATER, spokes=0).at(-0.7, -1.03)
    pins = cylinder(0.08, 0.26, STEEL, 0.03).at_each([(0.86, 0.62), (-0.7, -1.03)])
    return on_axle(plate(frame - circle(0.13), 0.16, plastic(NAVY, 'frame'), bevel=0.04) + (wheels + pins).at(z=0.17), -1.8)


def fan():
    duct = lathe([(1.28, 0), (1.42, 0, 0.05), (1.38, 0.8, 0.04), (1.26, 0.8, 0.04)], WATER)
    struts = plate(around(stroke([(0.2, 0), (1.3, 0)], 0.16), 3, 90) | ring(0.1, 0.35), 0.08, WATER, bevel=0.02)
    stand = box(1.0, 0.3, 0.7, WATER).at(0, -1.53, 0.05)
    return on_axle(duct + struts + stand + propeller(1.18, 0.6, 5, SUNNY).named('blades', spin=14).at(z=0.14), FAN_Y)


def motor():
    return on_axle(can_motor(0.62, 1.55, LIPS), 1.25)


def switch_board():
    traces = [[(-0.95, 0.3), (-0.5, 0.3), (-0.3, 0.1)], [(0.95, 0.3), (0.6, 0.3), (0.4, 0.1)], [(-0.9, -0.35), (0, -0.35), (0.2, -0.15)]]
    sheet = board(rectangle(2.3, 1.05, 0.2), traces, 0.1, name='switch board')
    plugs = group(cylinder(0.11, 0.3, plastic(colour, 'wire'), 0.04).at(-0.85 + 0.28 * index, 0.28)
                  for index, colour in enumerate((BRICK, MUSTARD, SEA)))
    fitted = chip(0.6, 0.34, 4).at(0.15, -0.12) + capacitor(0.19, 0.45, CORAL).at(0.82, 0.1) + resistor(0.42).at(-0.68, -0.22) + plugs
    return (sheet + fitted.at(z=0.1)).at(*BOARD_AT, DECK + 0.02)


def battery_cover():
    lid = plate(grown(WELL, 0.11), 0.12, LIPS, bevel=0.04)
    marks = grid(rectangle(0.9, 0.08, 0.039, (0, -1.5)), 1, 3, 0.18) | text('2 x AA', 0.24, (0, -0.6), HEAVY)
    return (lid + decal(marks, matt(CREAM, 'print')).at(z=0.12)).turn(y=180).at(z=0.11)


whale = Device('bubblemachine', 8, ('Bubble machine', 'Máy thổi bong bóng'), short_name=('Bubble whale', 'Máy bong bóng'),
               tip=('Unhook the soap tray downwards, then pull off the wheel.', 'Gỡ khay xà phòng xuống dưới rồi rút bánh xe ra.'),
               start=pose(spin=-42, tilt=-34), finish=pose(spin=-16, tilt=-36), palette={'body': MINT, 'belly': CREAM, 'lips': CORAL})

whale.part('belly', ('Belly', 'Bụng cá'), belly(), after=['gears', 'fan', 'motor', 'board', 'battery1', 'battery2'], housing=True)
whale.part('gears', ('Gear train', 'Bộ bánh răng'), gear_train(), after=['shell'])
whale.part('fan', ('Fan', 'Quạt gió'), fan(), after=['motor'])
whale.part('motor', ('Motor', 'Mô tơ'), motor(), after=['shell'])
whale.part('board', ('Switch board', 'Bo công tắc'), switch_board(), after=['shell'])
whale.part('shell', ('Back shell', 'Lưng cá'), back_shell(), after=['grille', 'spout', 'tail', 'finL', 'finR'], housing=True)
whale.part('grille', ('Mouth grille', 'Lưới miệng'), grille(), NEAR, after=['wheel'])
whale.part('wheel', ('Wand wheel', 'Vòng thổi'), wand_wheel(), NEAR, after=['tray'], pivot=(0, WHEEL_Y, AXLE))
whale.part('tray', ('Soap tray', 'Khay xà phòng'), tray(), DOWN)
whale.part('spout', ('Spout', 'Vòi phun'), spout(), twist=True)
whale.part('tail', ('Tail', 'Đuôi cá'), tail(), FAR)
whale.part('finL', ('Left fin', 'Vây trái'), fin(), RIGHT)
whale.part('finR', ('Right fin', 'Vây phải'), fin().scaled(-1, 1, 1), LEFT)
for number, side in ((1, 1), (2, -1)):
    cell = battery(2.75, 0.38).turn(x=180).turn(z=-90 * side).at(0.42 * side, -0.45 - 0.05 * side, 0.62)
    whale.part(f'battery{number}', ('Battery', 'Pin'), cell, DOWN, after=['batcover'])
whale.part('batcover', ('Battery cover', 'Nắp pin'), battery_cover(), DOWN)
whale.screws([(x, y, POST_TOP + 0.02) for x, y in POSTS], holds='shell', solid=screw(0.6, 0.7))
whale.screw('f0', (FIN_AT[0] + 0.36, *FIN_AT[1:]), 'finL', RIGHT, solid=screw(0.56, 0.7))
whale.screw('f1', (-FIN_AT[0] - 0.36, *FIN_AT[1:]), 'finR', LEFT, solid=screw(0.56, 0.7))

whale.clean('tray', 'scraper', face='+y', look='Sticky', bothSides=True, strength=2, res=512, tough=0.05)
whale.clean('shell', 'sponge', faces=['+y', '+x', '-x', '+z', '-z'], strength=1.5, res=512, tough=0.95)
whale.clean('belly', 'brush', face='+y', view='+y', bothSides=True, res=512, tough=0.09, nodes=['belly.sea'])
whale.repair('board', ('soap has eaten through the wires', 'xà phòng ăn đứt mấy sợi dây'), game='rewire', tier=1, dmgKind='scale')
whale.wishes(paint=[{'part': 'shell', 'color': '#f4a6c6', 'nameEn': 'Pink', 'nameVi': 'Hồng', 'face': '+x', 'whole': True}])
whale.plan(role='practice', intro='scraper', basePart='belly', paintSameOnly=True,
           paintColor='#f4a6c6', paintMore=['tail', 'finL', 'finR'], upright=['shell'], faceUp=['tray:0,1,0', 'fan:0,0,1'])
explode(whale, cascade=0, sink=1.8, last='spout', lift=-0.2,
        out=dict(grille=0.8, wheel=1.7, tray=1, spout=7.2, tail=0.9, fin=0.8, f=1.5, battery=1.8, batcover=2.8, s=7.4),
        y=dict(shell=5.6, grille=5.6, wheel=5.6, fin=5.6, f=5.6, tail=5.6, gears=1.8, fan=2, motor=2, board=2.2),
        z=dict(tray=1.2, motor=-0.7))

whale.story('milo', ('Milo', 'Milo'), asks=True, opening=[
    line('WHALE FALLS SILENT! I park it by my papers. Bubbles bring a crowd, and a crowd buys news.',
         'CÁ VOI BỖNG IM TIẾNG! Cháu đặt nó cạnh sạp báo. Có bong bóng là có đám đông, có đám đông là bán được báo.', 'worried'),
    line('I made the soap extra strong, with syrup. And could it be pink? Nobody walks past a pink whale.',
         'Cháu pha thêm xi-rô cho xà phòng thật đặc. Chú sơn nó màu hồng được không ạ? Cá voi hồng thì ai cũng phải dừng lại.'),
    line("Syrup. I'll get the scraper.", 'Xi-rô cơ à. Để chú lấy cái dao cạo.', who='nam'),
], after=[
    line('LOCAL MAN SAVES WHALE! That is you. Front page, if they ever let me write it.',
         'NGƯỜI TRONG PHỐ CỨU SỐNG CÁ VOI! Là chú đấy. Lên trang nhất luôn, nếu người ta cho cháu viết.', 'happy'),
    line('Toby can pop one. One.', 'Toby được chọc vỡ một quả. Đúng một quả thôi.', 'happy'),
])
whale.save()
