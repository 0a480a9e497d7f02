"""Job 15, An's space cat. It is modelled lying on its back. What drives it is a mouse in a wheel; what it thinks of is wool and fish."""
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc, polar, smooth
from kit.device import Device, line, pose
from kit.electrics import battery, board, lead, speaker
from kit.exploded import explode
from kit.hardware import boss, rivet, screw, spring, washer
from kit.letters import HEAVY, text
from kit.materials import BRASS, DARK, GLASS, MUSTARD, NAVY, STEEL, Material, enamel, fabric, matt, plastic, rubber
from kit.outlines import (blob, circle, cog, edging, grown, mirrored, moved, oval, polygon, rectangle, softened, spoke_windows, stroke,
                          turned, union)
from kit.pictures import Picture
from kit.playthings import crescent, small_board, star
from kit.shapes import ball, box, cylinder, decal, engraving, lathe, mould, plate, rod, tube, wire
from kit.solid import DOWN, LEFT, RIGHT, group

WHITE, ORANGE, PINK, SKY = '#F6F1E8', '#F47B20', '#F79AA8', '#4F9BE8'
SUIT, TRIM, ROSE = enamel(WHITE), enamel(ORANGE, 'orange enamel'), plastic(PINK, 'pink plastic')
LINING, JOINT = plastic('#7FA3DC', 'lining'), rubber('#5B6478')

HEAD_AT, BODY_AT, FACE_AT = (0, 2.05), (0, -2.2), (0, 1.9)
HEAD, BODY = rectangle(6.2, 4.7, 2.15, HEAD_AT).simplify(0.004), rectangle(4.1, 3.6, 1.5, BODY_AT).simplify(0.004)
HEAD_HALF, BODY_HALF, WALL = 1.75, 1.4, 0.16
FACE = rectangle(4.3, 2.7, 1.15, FACE_AT).simplify(0.004)
HEAD_SCREWS, BODY_SCREWS = [(-1.6, 2.05), (1.6, 2.05)], [(-0.72, -2.92), (0.72, -2.92)]
SHOULDER = (2.05, -1.55, 0)
PACK, RUMP = (0, -1.85), (0, -3.68)
TOES = [((-0.78, 0.22), 28, '#E8503C'), ((-0.29, 0.62), 9, MUSTARD), ((0.29, 0.62), -9, '#4FB86A'), ((0.78, 0.22), -28, SKY)]
PAW_AT = (0, -2.2)


def half(outline, height, rounding):
    """Half a pillow, open above, its seam at z = 0. Two halves meet inside, so that nobody looks through the seam."""
    centre, rise = (-rounding, -0.2), height - 0.2
    outer, inner = arc((rounding, rise), -90, 0, centre, 7), arc((rounding - WALL, rise - WALL), 0, -90, centre, 3)
    cup = mould(outline, [*outer, (0, -0.008, 0.04), (-WALL, 0.002), *inner], SUIT)
    middle = outline.centroid
    return cup.painted(LINING, lambda c, n: c.z < -0.02 and n.x * (c.x - middle.x) + n.y * (c.y - middle.y) + n.z * c.z < 0)


def hollow(outline, height, rounding):
    """The room inside `half`, to cut off what comes through its wall."""
    size = (rounding - WALL / 2, height - 0.2 - WALL / 2)
    return mould(outline.simplify(0.03), [*arc(size, -90, 0, (-rounding, -0.2), 4), (-WALL / 2, 0.1)])


def front_half(outline, height, rounding):
    return half(outline, height, rounding).scaled(1, 1, -1)


def arm_holes():
    return cylinder(0.2, 1).turn(y=90).at(SHOULDER[0] - 0.6, SHOULDER[1]).mirrored()


def dreams():
    sky = Picture('dreams', 4.2, 2.7, '#4A62B8', 640, HEAD_AT)
    sky.fill(moved(edging(oval(1.15, 0.95, sides=48), 0.02), *HEAD_AT), '#8FA0E0')
    sky.fill(union(star(0.11, (x, y), 4, 0.4) for x, y in ((-1.5, 2.8), (1.45, 1.25), (-1.2, 1.1), (1.3, 2.95), (0.3, 3.2))), '#FFE08A')
    return sky.fill(crescent(0.2, (-0.7, 3.05)), '#FFE08A')


def wool():
    """A planet of wool, and the fish that go round it."""
    yarn = fabric('#F0708A', 'wool')
    strand = lathe(arc(0.05, 0, 360, (0.56, 0), 4)[:-1], yarn, 16, crease=100)
    bands = group(strand.scaled(np.cos(index * 0.17)).at(z=index * 0.095).turn(x=x, z=z).scaled(size)
                  for x, z, size in ((80, 20, 0.95), (65, 100, 1), (100, 150, 1.06)) for index in (-2, -1, 0, 1, 2))
    shape = softened(oval(0.27, 0.15, (0.09, 0)) | polygon([(-0.1, 0), (-0.38, 0.17), (-0.32, 0), (-0.38, -0.17)]), 0.015)
    shape -= circle(0.03, (0.23, 0.03))
    fish = (plate(shape, 0.07, enamel(MUSTARD, 'fish'), 0.015, 0).at(z=0.2) + cylinder(0.03, 0.2, STEEL)).at(y=0.92).around(3, 0)
    return (ball(0.53, yarn) + bands).at(z=0.55) + fish.named('shoal', spin=1.5)


def mouse_wheel():
    """Seen from the front, the mouse runs along the bottom of it."""
    rims = group(lathe(arc(0.045, 0, 360, (0.95, z), 5)[:-1], BRASS, 28) for z in (0.16, 0.85))
    rungs = cylinder(0.03, 0.69, BRASS, sides=6).at(0.95, 0, 0.16).around(20)
    toothed = plate(cog(38, 0.05) - spoke_windows(0.22, 0.78, 5, 0.12), 0.07, BRASS, 0).at(z=0.04)
    wheel = (rims + rungs + toothed + cylinder(0.1, 0.2, STEEL)).named('wheel', spin=5)
    fur = plastic('#F4EFEA', 'mouse')
    body = lathe([(0, -0.42), *smooth([(0.14, -0.38), (0.27, -0.12), (0.2, 0.22), (0.04, 0.52)], 3), (0, 0.53)], fur).turn(y=90)
    ears = (cylinder(0.16, 0.05, fur, 0.02) + cylinder(0.1, 0.06, ROSE)).at_each([(0.1, 0.26, 0.14), (0.2, 0.27, -0.12)])
    face = ball(0.055, ROSE).at(0.54) + ball(0.04, DARK).at(0.32, 0.06, 0.13)
    tail = wire([(-0.4, 0, 0), (-0.62, 0.14, 0), (-0.58, 0.42, 0), (-0.4, 0.46, 0)], 0.025, ROSE, 4)
    feet = ball(0.07, ROSE).scaled(1.6, 0.7, 1).at_each([(0.22, -0.25, 0.1), (-0.24, -0.28, 0.1)])
    return wheel + (body + ears + face + tail + feet).scaled(1.25).at(0, -0.36, 0.7)


def leg():
    bellows = lathe([(0, 0), *[(0.42 + 0.09 * (index % 2), 0.09 * index) for index in range(7)], (0, 0.54)], JOINT, 18, crease=100)
    boot = plate(rectangle(1.45, 1.15, (0.56, 0.56, 0.3, 0.3)), 2.1, SUIT, 0.28).at(0, -0.5, -0.85)
    sole = plate(rectangle(1.55, 2.2, 0.62).simplify(0.008), 0.22, TRIM, 0.08).turn(x=90).at(0, -0.98, 0.2)
    pads = decal(oval(0.36, 0.3, (0, -0.2)) | union(circle(0.14, (x, y)) for x, y in ((-0.38, 0.36), (0, 0.56), (0.38, 0.36))), ROSE)
    toes = decal(mirrored(stroke([(0.2, -0.45), (0.2, -0.75)], 0.06)), matt(ORANGE)).at(z=1.25)
    return (bellows.turn(x=90).at(0, 0.52, -0.1) + boot + sole + toes + pads.turn(x=90).at(0, -1.2, 0.2)).turn(z=7).at(0.98, -4.42, -0.2)


def back():
    head = half(HEAD, HEAD_HALF, 1.1).printed(dreams(), lambda centre, normal: normal.z > 0.999 and centre.z < -1)
    bay = engraving(rectangle(2.16, 1.31, 0.18, PACK), 0.1, enamel(NAVY, 'navy enamel')).at(z=-BODY_HALF)
    contact = box(0.22, 0.3, 0.03, BRASS, bevel=0).at(*PACK, 0.07 - BODY_HALF)
    socket = lathe([(0, -0.5), (0.36, -0.5), (0.36, -1.4, 0.06), (0.27, -1.4, 0.02), (0.27, -1), (0, -1)], JOINT).at(*RUMP)
    body = half(BODY, BODY_HALF, 0.62).cut(arm_holes(), bay, cylinder(0.3, 1).at(*RUMP, -1.6))
    body += contact.at_each((x, y) for x in (-0.8, 0.8) for y in (-0.27, 0.27)) + socket
    posts = (boss(1.5, LINING, 0.2, 0.13).at(z=WALL - HEAD_HALF).at_each(HEAD_SCREWS)
             + boss(1.87, LINING, 0.16, 0.12).at(z=WALL - BODY_HALF).at_each(BODY_SCREWS))
    neck = plate(rectangle(2.78, 0.38, 0.19, (0, -0.45)), 1.116, TRIM, 0, 0.14).at(z=-1.12).cut(hollow(BODY, BODY_HALF, 0.62))
    badge = (decal(circle(0.8, sides=40) - star(0.5), matt(ORANGE)) + decal(edging(circle(0.94, sides=40), 0.05), matt(NAVY))).turn(y=180)
    nerves = lead([(0.5, 0.75, -1.54), (0.5, 0.1, -0.3), (0.55, -0.36, 0.03), (0.9, -0.8, -0.4), (1.2, -1.2, -1.19)], ORANGE, 0.05)
    nerves = nerves.warped(lambda x, y, z: (x, y, min(z, -0.02))).mirrored()
    return (head + body + posts + neck + leg().mirrored() + badge.at(*HEAD_AT, -HEAD_HALF) + nerves
            + wool().at(*HEAD_AT, WALL - HEAD_HALF) + mouse_wheel().at(0, -1.8, WALL - BODY_HALF))


def helmet():
    shell = front_half(HEAD, HEAD_HALF, 1.1).cut(engraving(FACE, 0.7).at(z=HEAD_HALF))
    shape = polygon([(-1, -0.45), (1, -0.45), (0.1, 1.55, 0.55)])
    ear = plate(softened(shape, 0.3, 0), 0.85, TRIM, 0.28) + plate(softened(grown(shape, -0.42), 0.1, 0), 0.1, ROSE, 0.04, 0).at(z=0.82)
    ears = ear.turn(z=-27).at(1.95, 4.2, 0.04).cut(plate(grown(HEAD, -0.14), 2, bevel=0).at(z=-0.5)).mirrored()
    cup = lathe([(0, 0), (0.62, 0), (0.62, 0.3, 0.12), (0.36, 0.36), (0, 0.36)], TRIM) + rivet(0.26, BRASS).at(z=0.35)
    whiskers = group(rod((2.42, 1.35 + 0.2 * index, 1.6), (3.5, 1.3 + 0.5 * index, 1.75), 0.04, STEEL, 0.02)
                     + ball(0.085, TRIM).at(3.5, 1.3 + 0.5 * index, 1.75) for index in (-1, 0, 1))
    mast = (washer(0.06, 0.26, 0.2, TRIM).at(z=-0.08) + spring(0.11, 0.75, 6, 0.05)).turn(x=-90)
    lamp = plate(softened(star(0.46), 0.06), 0.2, Material('beacon', '#FFD35A', 0.3, coat=0.6, glow=0.3), 0.06).at(0, 1.05, -0.1)
    top = (mast + lamp.named('beacon', moves=False, glow='#FFD35A')).at(0, 4.33, 0.55)
    return shell + ears + (cup.turn(y=80).at(2.92, 2.3, 0.68) + whiskers).mirrored() + top


def visor():
    frame = plate(grown(FACE, 0.16) - grown(FACE, -0.12), 0.22, TRIM, 0.09, 0.02)
    pane = mould(grown(FACE, -0.08), [(0, 0.06), (0, 0.14), (-0.4, 0.26), (-0.95, 0.31)], GLASS)
    return (frame + pane).at(z=HEAD_HALF + 0.005)


def face_picture():
    glow = '#8FF0F0'
    face = Picture('cat face', 4.3, 2.7, '#18204A', 640)
    eyes = mirrored(oval(0.43, 0.54, (0.98, 0.2), 40))
    face.fill(eyes, '#3F9FD0', 0.8, blur=0.12).fill(eyes, glow).fill(mirrored(oval(0.22, 0.4, (0.95, 0.2), 32)), '#18204A')
    face.fill(union(star(0.17, (x + 0.13, 0.42), 4, 0.4) for x in (-0.95, 0.95)), '#FFFFFF')
    face.fill(polygon([(-0.17, -0.2, 0.06), (0.17, -0.2, 0.06), (0, -0.42, 0.06)]), PINK)
    face.fill(mirrored(stroke(arc(0.22, 180, 345, (0.22, -0.48), 10), 0.075)), glow)
    return face.fill(mirrored(oval(0.28, 0.14, (1.35, -0.62))), PINK, 0.75, blur=0.04)


def screen():
    outline = rectangle(4.3, 2.7, 1.15)
    panel = plate(outline, 0.04, Material('screen', '#18204A', 0.4, glow=0.45), 0).printed(face_picture()).named('cat-screen', moves=False)
    tray = plate(outline, 0.14, STEEL, 0.02).at(z=-0.14) + box(1, 0.5, 0.4, plastic(MUSTARD, 'ribbon')).at(0, -0.9, -0.52)
    return (panel + tray).at(*FACE_AT, 1.44)


def brain():
    bridge = plate(stroke([(-1.6, 0), (1.6, 0)], 0.5), 0.1, STEEL, 0.02).at(z=-0.1)
    stands = cylinder(0.12, 1.25, STEEL, sides=12).at_each([(x, 0) for x in (-1.6, 1.6)])
    return (small_board(2.9, 1.5, 'NAPS') + bridge + stands).at(*HEAD_AT, 0.04)


def paw_pad():
    return blob([(0, 0.2), (0.36, 0), (0.6, -0.42), (0.36, -0.66), (0, -0.58), (-0.36, -0.66), (-0.6, -0.42), (-0.36, 0)], 4)


def toe_shapes():
    return [moved(turned(oval(0.21, 0.28), lean), *at) for at, lean, _ in TOES]


def belly():
    holes = moved(grown(union([paw_pad(), *toe_shapes()]), 0.03), *PAW_AT)
    bib = plate(rectangle(2.75, 2.2, 0.85, (0, -2.15)) - holes, 0.08, enamel(NAVY, 'navy enamel'), 0.02, 0).at(z=BODY_HALF - 0.01)
    shell = front_half(BODY, BODY_HALF, 0.62).cut(engraving(grown(holes, 0.02).simplify(0.006), 0.4).at(z=BODY_HALF), arm_holes())
    throat = smooth([(-1.2, -0.45, -0.08), (-1.15, -0.6, 0.7), (0, -0.66, 1.22), (1.15, -0.6, 0.7), (1.2, -0.45, -0.08)], 5)
    collar = tube(throat, 0.19, TRIM, 12).cut(hollow(BODY, BODY_HALF, 0.62).scaled(1, 1, -1), box(4, 2, 1, bevel=0).at(0, -0.6, -0.996))
    return shell + bib + collar + ball(0.24, BRASS).at(0, -0.8, 1.48)


def paw_keys():
    toes = group(plate(shape, 0.6, Material('toe', colour, 0.25, coat=0.8, glow=0.12), 0.13, 0).named(f'toe{index}', False, glow=colour)
                 for index, (shape, (_, _, colour)) in enumerate(zip(toe_shapes(), TOES)))
    mat = plate(rectangle(2.3, 1.9, 0.7, (0, 0.1)), 0.08, rubber('#E9917A'), 0.02).at(z=-0.06)
    return (toes + plate(paw_pad(), 0.6, ROSE, 0.15, 0) + mat).at(*PAW_AT, 1.05)


def key_board():
    traces = [[at, (at[0] * 1.25, -0.35), (at[0] * 1.25, -0.8)] for at, _, _ in TOES[::3]] + [[at, (at[0], -0.1)] for at, _, _ in TOES[1:3]]
    sheet = board(rectangle(2.6, 2.2, 0.6), traces, 0.1, print_=text('PURR', 0.17, (0, -0.85), HEAVY), name='paw board', pixels=384)
    switches = group((box(0.36, 0.36, 0.12, STEEL) + cylinder(0.12, 0.22, plastic(colour, 'switch'), 0.03)).at(*at)
                     for at, _, colour in TOES)
    return (sheet + (switches + speaker(0.36).at(0, -0.34)).at(z=0.1)).at(*PAW_AT, 0.64)


def arm(side, lift):
    path = smooth([(0.35, 0, 0), (0.8, lift * 0.2, 0.1), (1.15, lift * 0.7, 0.3)], 4)
    sleeve = tube(path, 0.33, JOINT, 14, [1, 0.85] * 4 + [1])
    ahead = np.subtract(path[-1], path[-2])
    mitten = (cylinder(0.47, 0.24, TRIM, 0.09) + ball(0.54, SUIT).at(z=0.6)).aim(ahead).at(*path[-1])
    x, y, z = np.add(path[-1], ahead / np.linalg.norm(ahead) * 0.6)
    beans = ball(0.2, ROSE).scaled(1, 1, 0.5).at(x, y, z + 0.48) + group(
        ball(0.085, ROSE).at(*polar(0.31, lift * 58 + turn, (x, y)), z + 0.41) for turn in (-45, 0, 45))
    shoulder = cylinder(0.17, 0.5, STEEL).at(z=-0.4) + lathe([(0, 0.02), (0.52, 0.02, 0.06), (0.52, 0.42, 0.2), (0, 0.46)], TRIM)
    return (shoulder.turn(y=90) + sleeve + mitten + beans).at(*SHOULDER).scaled(side, 1, 1)


def tail():
    path = np.array(smooth([(0, 0, 0.15), (0, -0.04, -0.35), (1.1, -0.3, -0.65), (2.3, -0.2, -0.5), (3, 0.35, -0.4), (2.95, 1, -0.3)], 6))
    middles = (path[1:] + path[:-1]) / 2
    ringed = tube(path, 0.24, SUIT, 14).painted(
        TRIM, lambda centre, normal: np.linalg.norm(middles - centre, axis=1).argmin() // 3 % 2 == 1)
    return (ringed + ball(0.34, TRIM).at(*path[-1])).at(*RUMP, -1.2)


def battery_pack():
    cells = battery(1.7, 0.25, ORANGE).at_each((0, y, 0.3) for y in (-0.27, 0.27))
    holder = plate(rectangle(2.1, 1.25, 0.15) - rectangle(1.86, 1.08, 0.08), 0.34, LINING, 0.02) + box(2, 1.15, 0.05, LINING, 0.1, 0)
    lining = decal(rectangle(1.8, 1.02, 0.08), matt(NAVY, 'print')).at(z=0.05)
    return (cells + holder + lining).turn(y=180).at(*PACK, 0.06 - BODY_HALF)


def jetpack():
    tank = lathe([(0, -0.85), (0.5, -0.85, 0.15), (0.52, 0.45), *smooth([(0.5, 0.55), (0.34, 0.95), (0.03, 1.25)], 3), (0, 1.25)], SUIT)
    tank = tank.painted(TRIM, lambda centre, normal: centre.z > 0.5)
    nozzle = lathe([(0, -0.8), (0.24, -0.8), (0.42, -1.25), (0.34, -1.25), (0, -1)], BRASS)
    fin = plate(polygon([(0.4, 0), (0.95, -0.6, 0.15), (0.95, -1.1, 0.05), (0.4, -0.75)]), 0.1, TRIM).at(z=-0.05)
    rockets = ((tank + nozzle).turn(x=-90) + fin).at(0.72, -0.05, 1.16).mirrored()
    cover = box(2.6, 2.4, 0.8, enamel(NAVY, 'navy enamel'), 0.45, 0.14).at(0, -0.32)
    cover = cover.cut(box(2.2, 2.12, 0.82, LINING, 0.25, 0).at(0, -0.36, -0.2))
    return (cover + rockets).turn(y=180).at(*PACK, -BODY_HALF - 0.005)


cat = Device('spacecatbot', 15, ('Space cat robot', 'Rô-bốt mèo vũ trụ'), short_name=('Space cat', 'Mèo máy'),
             tip=('Two of the screws are under the jetpack.', 'Có hai con ốc nằm dưới ba lô phản lực.'),
             start=pose(spin=-6, tilt=6), finish=pose(spin=-6, tilt=6), palette={'body': WHITE, 'trim': ORANGE})

part = cat.part
part('back', ('Back shell', 'Vỏ lưng'), back(), after=['brain', 'keyboard', 'battery', 'tail'], housing=True)
part('brain', ('Brain board', 'Bo não'), brain(), after=['screen'])
part('screen', ('Face screen', 'Màn hình mặt'), screen(), after=['helmet'])
part('helmet', ('Helmet', 'Mũ phi hành'), helmet(), after=['visor', 's0', 's1'], housing=True)
part('visor', ('Visor', 'Kính mũ'), visor())
part('keyboard', ('Paw board', 'Bo phím'), key_board(), after=['paw'])
part('paw', ('Paw keys', 'Phím chân mèo'), paw_keys(), after=['belly'])
part('belly', ('Belly', 'Vỏ bụng'), belly(), after=['armL', 'armR', 'b0', 'b1'], housing=True)
part('armL', ('Arm', 'Cánh tay'), arm(-1, -0.9), out=LEFT)
part('armR', ('Waving arm', 'Tay vẫy'), arm(1, 0.75), out=RIGHT)
part('tail', ('Tail', 'Đuôi'), tail(), out=DOWN, after=['jetpack'])
part('battery', ('Battery pack', 'Khay pin'), battery_pack(), out=DOWN, after=['jetpack'])
part('jetpack', ('Jetpack', 'Ba lô phản lực'), jetpack(), out=DOWN)
cat.screws([(x, y, -HEAD_HALF) for x, y in HEAD_SCREWS], holds='back', out=DOWN, solid=screw(0.56, 0.9))
cat.screws([(x, y, -BODY_HALF) for x, y in BODY_SCREWS], holds='back', prefix='b', out=DOWN, after=['jetpack'],
           solid=screw(0.52, 0.6))

cat.clean('helmet', 'brush', toolSkin='washduster', face='+y', view='+y', bothSides=True, res=512, tough=0.18)
cat.clean('belly', 'brush', toolSkin='washduster', face='+y', view='+y', bothSides=True, tough=0.14)
cat.repair('keyboard', ('it has forgotten its tune', 'nó quên mất điệu nhạc'), game='simon', dmgKind='pop')
cat.repair('battery', ('the cells are in a muddle', 'pin lắp lộn xộn'), game='battery', tier=1, dmgKind='corrode')
cat.wishes(sticker=[{'part': 'helmet', 'face': '+y'}], stickerScale=0.6)
cat.plan(role='teach', intro='simon, feather duster', basePart='back', faceUp=['battery:0,-1,0', 'jetpack:0,-1,0'],
         layTurn=['battery:0,180,0'])
explode(cat, last='visor', lift=0.1,
        out=dict(brain=1.6, screen=2.2, helmet=4.2, visor=5.2, keyboard=1.4, paw=2.2, belly=4.2, arm=1, tail=1.4, battery=1.4,
                 jetpack=3.2, s=2, b=0.9))

cat.story('an', ('An', 'An'), asks=True, opening=[
    line('The talk went well. Too well. They want me back, and somebody promised them a robot. It may have been me.',
         'Buổi nói chuyện ổn lắm anh. Ổn quá luôn. Tụi nhỏ đòi em quay lại, mà ai đó lỡ hứa mang rô-bốt tới. Hình như là em.'),
    line('This is Commander Mittens. I got her when I was six. She has been orbiting the top of my wardrobe ever since.',
         'Đây là Chỉ huy Mướp. Em có nó từ hồi sáu tuổi. Bấy lâu nay nó bay trên quỹ đạo nóc tủ áo.', 'worried'),
    line("We'll have her cleared for launch.", 'Anh sẽ cho Chỉ huy sẵn sàng cất cánh.', who='nam'),
    line('Could she have some stickers on her helmet? Um… as mission badges. Real astronauts have them.',
         'Anh dán cho nó vài hình lên mũ phi hành nhé? Ừm… làm phù hiệu ấy. Phi hành gia thật ai cũng có.', 'happy'),
], after=[
    line('She remembers the tune! Every note. I used to tap it out under the blanket.',
         'Nó nhớ ra điệu nhạc rồi! Không sót nốt nào. Hồi nhỏ em vẫn trùm chăn bấm điệu đó.', 'happy'),
    line('I might even leave the lights on this time. Half of them.', 'Lần này có khi em dám để đèn sáng. Một nửa thôi.', 'happy'),
])
cat.save()
