"""Job 21, Milo's puzzle cube: eight corners that turn round a ball with a timer in it. Solved, each side is a flower.

The ball is a ladybird, and the spots on her back are its vents.
"""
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
from kit.letters import HEAVY, text, text_on_arc
from kit.materials import BRASS, BRICK, CREAM, DARK, STEEL, enamel, matt, plastic
from kit.outlines import around, blob, circle, heart, moved, oval, polygon, rectangle, ring, softened, turned, union
from kit.pictures import Picture
from kit.placing import facing
from kit.playthings import printed_words
from kit.shapes import ball, cylinder, decal, hull, lathe, plate, tube
from kit.solid import group

VIOLET = '#6B3FC0'
BODY, LINING, HONEY = enamel(VIOLET), plastic('#B9A0EC', 'lining'), enamel('#FFC42E', 'pollen')
SHELL, FACE = enamel('#F2402F', 'shell'), enamel('#2B2436', 'face')

HALF, GAP, EDGE, FACET, HOLLOW, CORE = 3, 0.035, 0.2, 1.05, 2.42, 2.3
TWIST = 24
BUTTON = 0.92
DIAGONAL = np.ones(3) / np.sqrt(3)
TIP = (3 * HALF - FACET) / np.sqrt(3)


def leaf(reach, length, width):
    """A petal that points away from the middle of its side."""
    return blob([(reach, 0), (reach + length * 0.45, width / 2), (reach + length, 0), (reach + length * 0.45, -width / 2)], 6)


def clover():
    return [moved(turned(heart(2.06), -45), 1.7, 1.7)]


def daisy():
    return [turned(oval(0.92, 0.5, (1.86, 0), 32), degrees) for degrees in (21, 69)]


def sunflower():
    return [softened(turned(leaf(0.75, 2.05, 0.8), degrees), 0.06, 0) for degrees in (15.5, 45, 74.5)]


def poppy():
    ruffles = [circle(0.6, polar(reach, degrees)) for reach, degrees in ((1.95, 21), (2.28, 45), (1.95, 69))]
    return [softened(union([*ruffles, (ruffles[0] | ruffles[2] | circle(0.1, (0.78, 0.78))).convex_hull]), 0.1, 0.08)]


def aster():
    return [turned(oval(0.95, 0.31, (1.78, 0), 24), degrees) for degrees in (14, 45, 76)]


def cosmos():
    return [turned(softened(polygon([(0.8, 0), (2.0, 0.62, 0.5), (2.72, 0.5, 0.2), (2.55, 0), (2.72, -0.5, 0.2), (2.0, -0.62, 0.5)]), 0.05),
                   degrees) for degrees in (22, 68)]


# By the axis and the sign of each side.
SIDES = {(2, 1): (clover, '#FF4F6D'), (2, -1): (cosmos, '#FF9CC8'), (1, -1): (daisy, '#FFF8E8'),
         (1, 1): (poppy, '#FF9A3C'), (0, 1): (sunflower, '#FFD02E'), (0, -1): (aster, '#4CC3E8')}


def petals(shape, colour, button):
    """In the quarter of a side where x and y are positive, with its quarter of the flower's middle unless a button sits there."""
    flower = group(plate(outline, 0.27, enamel(colour, 'petal'), 0.13, 0) for outline in shape())
    if button:
        return flower.at(z=-0.02)
    middle = plate(softened(circle(0.84, sides=32) & rectangle(2, 2, at=(1.05, 1.05)), 0.05, 0), 0.24, HONEY, 0.07, 0)
    return (flower + middle).at(z=-0.02)


def blank():
    """The corner where x, y and z are positive."""
    points = [point for point in itertools.product((GAP, HALF), repeat=3) if min(point) == GAP]
    points += [tuple(HALF - FACET * (axis == cut) for axis in range(3)) for cut in range(3)]
    hollow = lathe(arc(HOLLOW, -90, 90, steps=20), LINING, 40)
    drill = cylinder(0.17, 3.2, DARK, sides=12).at(z=1.8).aim(DIAGONAL)
    magnet = (washer(0.2, 0.3, 0.015, BRASS) + cylinder(0.2, 0.012, STEEL)).at(2.25, 2.25, 0).scaled(1, 1, -1).at(z=GAP)
    return hull(points, EDGE, BODY, 4).cut(hollow).cut(drill) + group(onto(magnet, axis) for axis in range(3))


def onto(solid, axis):
    """From the side that looks along z to the one that looks along `axis`."""
    matrix = np.identity(4)
    matrix[:3, :3] = np.roll(np.identity(3), axis + 1, axis=0)
    return solid.transformed(matrix)


BLANK = blank()
NOTCHED = BLANK.cut(cylinder(BUTTON + 0.07, 3, LINING, sides=40).at(z=HALF - 1.5))


def corner(*signs):
    upper = signs[2] > 0
    flowers = group(onto(petals(*SIDES[axis, sign], button=upper and axis == 2).at(z=HALF), axis) for axis, sign in enumerate(signs))
    return ((NOTCHED if upper else BLANK) + flowers).scaled(*signs)


def lower_half():
    corners = group(corner(x, y, -1) for x in (-1, 1) for y in (-1, 1))
    studs = group(rivet(0.3, HONEY).at(z=TIP).aim((x, y, -1)) for x in (-1, 1) for y in (-1, 1))
    cup = lathe([*arc(CORE, -90, -2, steps=6), (CORE - 0.16, -0.08), (CORE - 0.3, -0.75), (0, -0.75)], plastic(CREAM, 'core'), 48)
    floor = Picture('core floor', 4.1, 4.1, '#FFF0C8', 640)
    # Close round the middle, since the rim hides the floor's nearer edge from whoever looks in at a slant.
    floor.fill(around(oval(0.25, 0.14, (0.42, 0)), 8), '#FF8FB8').fill(circle(0.25), '#FFC93C').fill(ring(1.16, 1.19), VIOLET)
    floor.fill(text_on_arc('POSY CUBE', 0.2, 0.92, 90, HEAVY, 0.2) | text_on_arc('ONE TURN AT A TIME', 0.14, 0.92, -90, HEAVY, 0.14), VIOLET)
    floor.fill(around(oval(0.14, 0.08, (1.5, 0)), 16), '#FF8FB8')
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
    """Printed like the dial of a stopwatch, with a lamp for each quarter."""
    traces = [[polar(0.62, turn), polar(0.85, turn), polar(1.02, turn + 18), polar(1.16, turn + 18)] for turn in range(-23, 247, 45)]
    ticks = around(rectangle(0.14, 0.035, at=(1.5, 0)), 60) | around(rectangle(0.2, 0.07, at=(1.47, 0)), 12)
    sheet = board(circle(1.62), traces, 0.1, print_=ticks | text('SECONDS', 0.16, (0, -0.69), HEAVY, 0.1), name='timer board')
    lamps = group(led(0.15, colour).named(f'lamp{index}', moves=False, glow=colour).at(*polar(1.22, 90 * index), 0.1)
                  for index, colour in enumerate(('#3CC0D8', '#F0604A', '#7CCB4E', '#FFB02E')))
    return (sheet + chip(0.8, 0.7, 5, 'TICK').at(z=0.1) + lamps).at(z=-0.42)


def patch(radius, spread, material, sides=20):
    """A piece of a ball's skin round the z axis."""
    rim = np.radians(spread)
    return lathe([*arc(radius, 90 - spread, 90, steps=5), (0, radius - 0.1), (radius * np.sin(rim) * 0.9, radius * np.cos(rim) - 0.05)],
                 material, sides)


def core_vent():
    """The ladybird: her spots are the vents, a sprung post for each upper corner stands on her back, and a button on top."""
    back = CORE - 0.12
    dome = lathe([*arc(back, 7, 90, steps=14), *arc(back - 0.12, 90, 7.5, steps=6)], SHELL, 48)
    split = tube([(0, y, z) for y, z in arc(back + 0.005, 12, 90, steps=10)], 0.05, FACE, 6)
    spots = group((patch(back + 0.02, 9, FACE) + decal(around(circle(0.045, (0.17, 0), 6), 6), matt('#8A7FA0', 'mesh')).at(z=back + 0.025))
                  .aim((*polar(np.cos(np.radians(up)), degrees), np.sin(np.radians(up))))
                  for degrees, up in ((2, 22), (178, 22), (58, 58), (122, 58), (70, 20), (110, 20), (0, 58), (180, 58)))
    head = patch(back + 0.05, 24, FACE, 36)
    eye = ball(0.22, enamel('#FFFFFF', 'eye')).scaled(1, 1.15, 0.35) + ball(0.12, FACE).scaled(1, 1.2, 0.4).at(-0.03, -0.03, 0.055)
    eyes = (eye.at(z=back + 0.03).turn(x=-4, y=8.5)).mirrored()
    cheeks = ball(0.12, enamel('#FF8FA8', 'cheek')).scaled(1.2, 0.8, 0.2).at(z=back + 0.05).turn(x=6, y=14).mirrored()
    smile = tube([(x, y, np.sqrt((back + 0.07) ** 2 - x * x - y * y)) for x, y in arc((0.17, 0.15), 190, 350, (0, -0.2), 6)], 0.032,
                 enamel('#FF8FA8', 'cheek'), 6)
    looks = facing(head + eyes + cheeks + smile, (0, -np.cos(np.radians(34)), np.sin(np.radians(34))))
    seat = washer(0.17, 0.36, 0.24, BRASS).at(z=CORE - 0.16) + decal(circle(0.18), DARK).at(z=CORE - 0.08)
    button = lathe([(0, back - 0.1), (BUTTON, back - 0.1), (BUTTON, HALF + 0.1, 0.05), (BUTTON * 0.8, HALF + 0.32, 0.25), (0, HALF + 0.4)],
                   HONEY, 40)
    seeds = group(rivet(0.07, matt('#B8701C', 'seed')).at(*polar(reach, turn), HALF + 0.4 - 0.16 * reach ** 2)
                  for reach, count in ((0.28, 5), (0.56, 10)) for turn in np.arange(count) * 360 / count)
    return (dome + split + spots + looks + seat.aim(DIAGONAL).around(4) + button + seeds).turn(z=TWIST)


cube = Device('easycube', 21, ('Puzzle cube', 'Khối xoay'), short_name=('Puzzle cube', 'Khối xoay'),
              tip=('Each upper corner has a screw in its tip.', 'Mỗi góc phía trên có một con ốc ở chóp.'),
              start=pose(spin=-48, tilt=-32), finish=pose(spin=-48, tilt=-32), palette={'body': VIOLET, 'trim': CREAM})

# Dust alone: chipped edges show as black flakes all over the petals.
DUSTY = [{'kind': 'Dust', 'amount': 0.5}]
UPPER = [(1, -1), (-1, -1), (-1, 1), (1, 1)]
part = cube.part
part('base', ('Lower half', 'Nửa dưới'), lower_half(), after=['cell'], housing=True, wear=DUSTY)
part('cell', ('Coin cell', 'Pin cúc'), cell(), after=['board'])
part('board', ('Timer board', 'Bo bấm giờ'), timer_board(), after=['bearing'])
part('bearing', ('Ball bearing', 'Vòng bi'), bearing(), after=['vent'])
part('vent', ('Core vent', 'Chụp lõi'), core_vent(), after=[f'corner{index}' for index in range(4)])
for index, (x, y) in enumerate(UPPER):
    way = np.array([*polar(np.sqrt(2), np.degrees(np.arctan2(y, x)) + TWIST), 1]) / np.sqrt(3)
    part(f'corner{index}', ('Corner', 'Góc xoay'), corner(x, y, 1).turn(z=TWIST), out=way, wear=DUSTY)
    cube.screw(f's{index}', way * TIP, f'corner{index}', way, solid=screw(0.62, 1.2, BRASS))

cube.clean('vent', 'air', toolSkin='sandblower', face='+y', view='+y', bothSides=True, look='Sand', strength=2, tough=0.8)
cube.clean('bearing', 'brush', face='+y', bothSides=True, tough=0.15)
cube.clean('corner0', 'brush', look='Sand', strength=1.8, res=512, tough=0.6)
cube.repair('board', ('sand has scratched the tracks', 'cát làm xước đường mạch'), game='traces', tier=1, board=4, dmgKind='scratch')
cube.wishes(sticker=[{'part': 'corner0', 'face': '+y'}], stickerScale=0.8)
cube.plan(role='practice', intro='bulb blower', basePart='base', slots=['cell'], upright=[f'corner{index}' for index in range(4)])
explode(cube, aim='0,1,0.1', cascade=0, sink=3.2, last='corner1', lift=-0.4,
        out=dict(corner=0.9, s=1.7, cell=1.2, board=1.8, bearing=2.4, vent=3), y=dict(corner=4.8, s=4.8))

cube.story('milo', ('Milo', 'Milo'), rainy=True, asks=True, opening=[
    line('PAPER BOY CHALLENGES TOBY! Match on Saturday! Whole street expected!',
         'CẬU BÉ GIAO BÁO THÁCH ĐẤU TOBY! Thứ Bảy tranh tài! Cả phố sẽ tới xem!', 'happy'),
    line('In other news: champion trains in sandpit. Cube goes crunch. Timer says he took minus four seconds.',
         'Tin khác: nhà vô địch tập luyện trong hố cát. Khối xoay kêu rào rạo. Đồng hồ báo âm bốn giây.', 'worried'),
    line('That would be a record. Let me get the sandpit out first.', 'Thế thì kỷ lục rồi. Để chú lấy hố cát ra trước đã.', who='nam'),
    line('LATE NEWS: champion demands stickers! On one corner, so that Toby knows whose cube it is!',
         'TIN GIỜ CHÓT: nhà vô địch đòi dán hình! Dán lên một góc, cho Toby biết khối này của ai!', 'happy'),
], after=[
    line('CUBE TURNS LIKE BUTTER! Local mender a genius, sources say!',
         'KHỐI XOAY TRƠN NHƯ BƠ! Nguồn tin cho hay chú thợ là thiên tài!', 'happy'),
    line('Small print: I can only do the side with the hearts. But Toby can only do none.',
         'Dòng chữ nhỏ: cháu mới xếp được mỗi mặt trái tim. Nhưng Toby thì chưa được mặt nào.', 'happy'),
])
cube.save()
