"""Job 21, Milo's puzzle cube: eight corners that turn round a ball with a timer in it. Solved, each side is a flower."""
import itertools
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc, polar
from kit.device import Device, line, pose
from kit.electrics import board, chip, led
from kit.exploded import explode
from kit.hardware import rivet, screw, washer
from kit.letters import HEAVY, text_on_arc
from kit.materials import BRASS, BRICK, CREAM, DARK, STEEL, TEAL, enamel, matt, mix, plastic
from kit.outlines import around, circle, heart, moved, oval, rectangle, ring, scaled, softened, stroke, turned, union
from kit.pictures import Picture
from kit.playthings import crescent, printed_words, star
from kit.shapes import cylinder, decal, hull, lathe, plate
from kit.solid import group

VIOLET = '#6B3FC0'
BODY, LINING, HONEY = enamel(VIOLET), plastic('#B9A0EC', 'lining'), enamel('#FFC93C', 'pollen')

HALF, GAP, FACET, HOLLOW, CORE = 3, 0.03, 1.05, 2.42, 2.3
TWIST = 24
DIAGONAL = np.ones(3) / np.sqrt(3)
TIP = (3 * HALF - FACET) / np.sqrt(3)


def sun():
    return circle(0.24) | around(stroke([(0.37, 0), (0.48, 0)], 0.11), 8)


def drop():
    return softened((circle(0.32, (0, -0.12)) | circle(0.02, (0, 0.52))).convex_hull, 0.04)


def leaf():
    return softened(circle(0.56, (0.27, 0)) & circle(0.56, (-0.27, 0)), 0.03) - stroke([(0, -0.6), (0, 0.18)], 0.06)


# By the axis and the sign of each side.
SIDES = {(2, 1): ('#FFF3D8', heart(0.84), '#F0604A'), (2, -1): ('#FF8FB8', softened(star(0.5), 0.04), '#FFF3D8'),
         (1, -1): ('#FF9420', sun(), '#FFF3D8'), (1, 1): ('#F0505A', crescent(0.44), '#FFF3D8'),
         (0, 1): ('#3CC0D8', drop(), '#FFF3D8'), (0, -1): ('#7CCB4E', leaf(), '#FFF3D8')}


def petal(colour, sign, ink):
    """In the quarter of a side where x and y are positive, with its quarter of the flower's middle."""
    outline = (circle(1.17, (1.57, 1.57), 48) | circle(0.02, (0.17, 0.17))).convex_hull - circle(0.98)
    tile = plate(softened(outline, 0.14, 0), 0.2, enamel(colour, 'petal'), 0.11, 0)
    stitches = decal(moved(around(stroke([(0.93, -0.05), (0.93, 0.05)], 0.05), 18, 5), 1.57, 1.57) - circle(1.3), enamel(ink, 'emblem'))
    emblem = plate(moved(turned(scaled(sign, 1.3), -45), 1.6, 1.6), 0.06, enamel(ink, 'emblem'), 0).at(z=0.19) + stitches.at(z=0.2)
    middle = plate(softened(circle(0.86) & rectangle(2, 2, at=(1.14, 1.14)), 0.08, 0), 0.26, HONEY, 0.1, 0)
    seeds = decal(union(circle(0.045, at, 8) for at in ((0.33, 0.33), (0.55, 0.33), (0.33, 0.55))), matt('#B8701C', 'seed')).at(z=0.26)
    return (tile + emblem + middle + seeds).at(z=-0.02)


def blank():
    """The corner where x, y and z are positive."""
    points = [point for point in itertools.product((GAP, HALF), repeat=3) if min(point) == GAP]
    points += [tuple(HALF - FACET * (axis == cut) for axis in range(3)) for cut in range(3)]
    hollow = lathe(arc(HOLLOW, -90, 90, steps=20), LINING, 40)
    drill = cylinder(0.17, 3.2, DARK, sides=12).at(z=1.8).aim(DIAGONAL)
    magnet = (washer(0.2, 0.3, 0.015, BRASS) + cylinder(0.2, 0.012, STEEL)).at(2.25, 2.25, 0).scaled(1, 1, -1).at(z=GAP)
    return hull(points, 0.16, BODY, 3).cut(hollow).cut(drill) + group(onto(magnet, axis) for axis in range(3))


def onto(solid, axis):
    """From the side that looks along z to the one that looks along `axis`."""
    matrix = np.identity(4)
    matrix[:3, :3] = np.roll(np.identity(3), axis + 1, axis=0)
    return solid.transformed(matrix)


BLANK = blank()


def corner(*signs):
    petals = group(onto(petal(*SIDES[axis, sign]).at(z=HALF), axis) for axis, sign in enumerate(signs))
    return (BLANK + petals).scaled(*signs)


def lower_half():
    corners = group(corner(x, y, -1) for x in (-1, 1) for y in (-1, 1))
    studs = group(rivet(0.3, HONEY).at(z=TIP).aim((x, y, -1)) for x in (-1, 1) for y in (-1, 1))
    cup = lathe([*arc(CORE, -90, -2, steps=6), (CORE - 0.16, -0.08), (CORE - 0.3, -0.75), (0, -0.75)], plastic(CREAM, 'core'), 48)
    floor = Picture('core floor', 4.1, 4.1, '#FFF0C8', 640)
    floor.fill(around(oval(0.42, 0.24, (0.72, 0)), 8), '#FF8FB8').fill(circle(0.42), '#FFC93C').fill(ring(1.3, 1.33), VIOLET)
    floor.fill(text_on_arc('POSY CUBE', 0.28, 1.64, 90, HEAVY, 0.2), VIOLET)
    floor.fill(text_on_arc('ONE TURN AT A TIME', 0.19, 1.64, -90, HEAVY, 0.14), VIOLET)
    cup = cup.printed(floor, lambda centre, normal: normal.z > 0.99)
    return corners + studs + cup


def bearing():
    """The ring of balls on which the upper half turns."""
    cage = lathe([(1.72, -0.06), (2.24, -0.06, 0.02), (2.24, 0.06, 0.02), (1.72, 0.06)], BRASS, 48)
    return cage + lathe(arc(0.17, -90, 90, steps=6), STEEL, 12).at(1.96, 0, 0.05).around(16)


def cell():
    can = lathe([(0, 0), (0.92, 0, 0.05), (0.92, 0.26, 0.06), (0, 0.26)], STEEL)
    return (can + (printed_words('+', 0.5, BRICK, (0, 0.3)) + printed_words('3 V', 0.3, '#4A2E1B', (0, -0.28))).at(z=0.26)).at(z=-0.74)


def timer_board():
    traces = [[polar(0.62, turn), polar(0.95, turn), polar(1.2, turn + 22), polar(1.42, turn + 22)] for turn in range(0, 360, 45)]
    sheet = board(circle(1.62), traces, 0.1, name='timer board')
    lamps = group(led(0.13, colour).named(f'lamp{index}', moves=False, glow=colour).at(*polar(1.3, 90 * index), 0.1)
                  for index, colour in enumerate(('#3CC0D8', '#F0604A', '#7CCB4E', '#FFB02E')))
    return (sheet + chip(0.8, 0.7, 5, 'TICK').at(z=0.1) + lamps).at(z=-0.42)


def core_vent():
    """A slotted dome with a sprung post for each upper corner."""
    cap = lathe([*arc(CORE - 0.12, 7, 90, steps=10), *arc(CORE - 0.24, 90, 7.5, steps=6)], plastic(TEAL, 'core dome'), 40)
    slots = plate(around(oval(0.46, 0.15, (0.92, 0), 16), 8, 22.5), 2, plastic(mix(TEAL, '#000000', 0.3), 'slot'), 0).at(z=1.2)
    seat = washer(0.17, 0.36, 0.24, BRASS).at(z=CORE - 0.16) + decal(circle(0.18), DARK).at(z=CORE - 0.08)
    return (cap.cut(slots) + cylinder(0.34, 0.12, HONEY, 0.05).at(z=CORE - 0.15) + seat.aim(DIAGONAL).around(4)).turn(z=TWIST)


cube = Device('easycube', 21, ('Puzzle cube', 'Khối xoay'), short_name=('Puzzle cube', 'Khối xoay'),
              tip=('Each upper corner has a screw in its tip.', 'Mỗi góc phía trên có một con ốc ở chóp.'),
              start=pose(spin=-48, tilt=-32), finish=pose(spin=-48, tilt=-32), palette={'body': VIOLET, 'trim': CREAM})

UPPER = [(1, -1), (-1, -1), (-1, 1), (1, 1)]
part = cube.part
part('base', ('Lower half', 'Nửa dưới'), lower_half(), after=['cell'], housing=True)
part('cell', ('Coin cell', 'Pin cúc'), cell(), after=['board'])
part('board', ('Timer board', 'Bo bấm giờ'), timer_board(), after=['bearing'])
part('bearing', ('Ball bearing', 'Vòng bi'), bearing(), after=['vent'])
part('vent', ('Core vent', 'Chụp lõi'), core_vent(), after=[f'corner{index}' for index in range(4)])
for index, (x, y) in enumerate(UPPER):
    way = np.array([*polar(np.sqrt(2), np.degrees(np.arctan2(y, x)) + TWIST), 1]) / np.sqrt(3)
    part(f'corner{index}', ('Corner', 'Góc xoay'), corner(x, y, 1).turn(z=TWIST), out=way)
    cube.screw(f's{index}', way * TIP, f'corner{index}', way, solid=screw(0.62, 1.2, BRASS))

cube.clean('vent', 'air', toolSkin='sandblower', face='+y', view='+y', bothSides=True, tough=0.45, look='Sand', strength=2)
cube.clean('bearing', 'brush', face='+y', bothSides=True)
cube.repair('board', ('sand has scratched the tracks', 'cát làm xước đường mạch'), game='traces', tier=1, dmgKind='scratch')
cube.wishes(sticker=[{'part': 'corner0', 'face': '+y'}])
cube.plan(role='practice', intro='bulb blower', basePart='base', slots=['cell'], upright=[f'corner{index}' for index in range(4)])
explode(cube, aim='0,1,0.1', cascade=0, sink=3.2, last='corner1', lift=-0.4,
        out=dict(corner=0.9, s=1.7, cell=1.2, board=1.8, bearing=2.4, vent=3), y=dict(corner=4.8, s=4.8))

cube.story('milo', ('Milo', 'Milo'), rainy=True, opening=[
    line('PAPER BOY CHALLENGES TOBY! Match on Saturday! Whole street expected!',
         'CẬU BÉ GIAO BÁO THÁCH ĐẤU TOBY! Thứ Bảy tranh tài! Cả phố sẽ tới xem!', 'happy'),
    line('In other news: champion trains in sandpit. Cube goes crunch. Timer says he took minus four seconds.',
         'Tin khác: nhà vô địch tập luyện trong hố cát. Khối xoay kêu rào rạo. Đồng hồ báo âm bốn giây.', 'worried'),
    line('That would be a record. Let me get the sandpit out first.', 'Thế thì kỷ lục rồi. Để chú lấy hố cát ra trước đã.', who='nam'),
], after=[
    line('CUBE TURNS LIKE BUTTER! Local mender a genius, sources say!',
         'KHỐI XOAY TRƠN NHƯ BƠ! Nguồn tin cho hay chú thợ là thiên tài!', 'happy'),
    line('Small print: I can only do the side with the hearts. But Toby can only do none.',
         'Dòng chữ nhỏ: cháu mới xếp được mỗi mặt trái tim. Nhưng Toby thì chưa được mặt nào.', 'happy'),
])
cube.save()
