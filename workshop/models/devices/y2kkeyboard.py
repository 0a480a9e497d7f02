"""Job 35, Milo's keyboard: clear as a fruit drop, with slices of orange set in it. What is typed on it comes out as a front page.

It is put together from kit pieces alone.
"""
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.device import line, pose
from kit.exploded import explode
from kit.recipe import Recipe, kit
from kit.solid import group

TANGERINE, PEEL, PULP, PITH = '#ff7a1a', '#f2601a', '#ff8f2e', '#fff1d6'
LEAF, INK, BRICK, SALMON, BRASS, PALE = '#4fa84a', '#4a2e1b', '#c23a26', '#f0907a', '#e3ad4d', '#e9dcc0'
MINT = '#30a46c'
CLEAR = [{'slot': 0, 'color': '$body', 'alpha': 0.56, 'preset': 'glossy'}]

WIDTH, DEPTH, CORNER = 11.8, 7.8, 2.5
SEAM, TOP = 1.5, 2.3
PITCH, KEYS = 0.83, (0, -0.6)
FLOOR = 1.42
ROLLER = (0, 2.72, 3.05)
SCREWS = [(x, y, TOP) for x in (-5.15, 5.15) for y in (-1.9, 0.7)]
ROWS = ('1234567890', 'QWERTYUIOP', 'ASDFGHJKL', 'ZXCVBNM,')


def words(text, width, height, colour=INK, weight=800):
    return kit('label', text=text, w=width, l=height, color=colour, weight=weight)


def key_place(column, row):
    return (column - 4.5) * PITCH, (2 - row) * PITCH


def slice_of_orange(radius):
    segment = kit('sphere', r=1, wSeg=10, hSeg=6, color=PULP).scaled(0.36 * radius, 0.21 * radius, 0.1).at(0.47 * radius, 0, 0.09)
    return kit('cyl', r=radius, h=0.16, seg=40, color=PEEL) + kit('cyl', r=0.9 * radius, h=0.18, seg=40, color=PITH) + segment.around(8)


def base():
    """The fruit along the front, and what turns the roller along the back."""
    tray = kit('shell', mat=0, w=WIDTH, l=DEPTH, r=CORNER, h=SEAM, top=False, wall=0.22, plate=0.22)
    posts = kit('cyl', r=0.27, h=TOP - 0.58, color=PITH).at(z=TOP / 2 - 0.06).at_each([place[:2] for place in SCREWS])
    fruit = slice_of_orange(0.62).at_each([(x, -3.2, 0.36) for x in np.linspace(-3.2, 3.2, 5)])
    card = kit('slab', w=7.4, l=3.4, h=0.06, r=0.3, color=PITH).at(*KEYS, 0.26)
    card += (words('NO PIPS INSIDE', 6.2, 1.1, PEEL).at(0, 0.55) + words('Do not squeeze', 4.2, 0.7).at(0, -0.6)).at(*KEYS, 0.3)
    wheels = kit('cyl', r=0.55, h=0.2, color=BRASS).at(1.4, 2.75, 0.62) + kit('cyl', r=0.12, h=0.7, color='#c4c9d0').at(1.4, 2.75, 0.5)
    wheels += kit('belt', c1=[-0.6, -2.75], r1=0.2, c2=[1.4, -2.75], r2=0.56, tube=0.07).at(z=0.62)
    return tray + posts + fruit + card + kit('motor', r=0.44, len=1.7, color=BRASS).at(-2, 2.75, 0.22) + wheels


def stem():
    """Its cord, which is green and has a leaf, as the cord of an orange should."""
    plug = kit('rbox', w=0.8, h=0.5, d=1.1, r=0.14, color=LEAF) + kit('port', type='usba').scaled(0.5).at(0, -0.85, -0.14)
    way = [[-0.2, -0.2, 1], [0, 0, 0.4], [0, 0, -0.5], [0.7, -0.35, -1.1], [2.2, -0.75, -1.05], [3.4, -0.78, -0.75]]
    cord = kit('cable', r=0.13, color=LEAF, points=way)
    return (cord + plug.turn(z=75).at(4, 0.62, -0.72)).at(-1.2, 4.05, 0.95)


def board():
    chips = [[-2.4, -0.9, 1.5, 1.5], [0.2, 0.8, 1.2, 0.7], [2.4, -0.7, 0.8, 1.3], [-2.7, 1.1, 0.9, 0.5]]
    cans = [[-0.6, -1.1, 0.2, 0.36, PEEL], [0, -1.1, 0.2, 0.36, PEEL], [0.6, -1.1, 0.2, 0.36, BRICK], [1.9, 1.2, 0.26, 0.4],
            [3.2, 1.2, 0.2, 0.36]]
    lamp = kit('sphere', r=0.16, half=True, color='#d8f7a0', glow='#b8ff6a').at(3.5, 0.2, 0.12)
    return (kit('pcb', w=8.2, l=3.9, t=0.12, color=LEAF, seed=5, chips=chips, caps=cans) + lamp).at(*KEYS, 0.42)


def pads():
    """A soft dome under every key."""
    dome = kit('sphere', r=0.25, half=True, squash=0.8, wSeg=10, hSeg=4, color=SALMON)
    sheet = kit('slab', w=8.4, l=4.25, h=0.1, r=0.35, color=SALMON).at(z=0.05)
    return (sheet + dome.at(z=0.1).at_each(key_place(column, row) for row in range(5) for column in range(10))).at(*KEYS, 1.05)


def tray():
    frame = kit('shell', w=9, l=4.85, r=0.5, h=0.55, top=False, color=PITH, wall=0.16, plate=0.1)
    return (frame + words('NO CRUMBS', 5.6, 1.6, PEEL).at(0, 0.2, 0.105)).at(*KEYS, FLOOR)


def letters():
    """Rows of keys with their signs. The last letters leave room for the enter key."""
    keys = group(kit('keycapGrid', cols=len(word), rows=1, pitch=PITCH, h=0.85, color=PITH, legend=PITH)
                 .at((len(word) - 10) / 2 * PITCH, (2 - row) * PITCH) for row, word in enumerate(ROWS))
    signs = group(words(letter, 0.5, 0.5).at(*key_place(column, row), 0.86) for row, word in enumerate(ROWS)
                  for column, letter in enumerate(word))
    return (keys + signs).at(*KEYS, FLOOR + 0.12)


def big_keys():
    """A writer of headlines needs one of them more than all others."""
    def key(width, column, row):
        low = kit('rbox', w=width * PITCH - 0.1, h=0.85, d=PITCH - 0.1, r=0.14, color=PALE)
        return low.at(*key_place(column, row), 0.425)

    shout = group(words('!', 0.9, 0.62, BRICK).at(x) for x in (-0.4, 0, 0.4)).at(*key_place(8, 4), 0.86)
    return (key(7, 3, 4) + key(3, 8, 4) + shout + key(1, 9, 2) + key(2, 8.5, 3)).at(*KEYS, FLOOR + 0.12)


def cover():
    # With sharper corners, a thin triangle shows as a scratch across the clear plate.
    holes = [{'kind': 'rr', 'w': 8.55, 'l': 4.4, 'r': 0.4, 'z': -KEYS[1]}, {'kind': 'rr', 'w': 8.7, 'l': 1.9, 'r': 0.4, 'z': -ROLLER[1]}]
    holes += [{'kind': 'circle', 'r': 0.16, 'x': x, 'z': -y} for x, y, _ in SCREWS]
    shell = kit('shell', mat=0, w=WIDTH, l=DEPTH, r=CORNER, h=TOP - SEAM - 0.02, wall=0.22, plate=0.18, holes=holes)
    return shell.at(z=SEAM + 0.02)


def roller():
    """A typewriter's, with a tangerine to turn it by at either end."""
    rubber = kit('cyl', axis='x', r=0.95, h=8.2, seg=40, color='#3a322c') + kit('cyl', axis='x', r=0.2, h=11, color=BRASS)
    caps = kit('cyl', axis='x', r=1.02, h=0.2, seg=40, color=BRASS).at_each([(-4.1, 0), (4.1, 0)])
    leaf = kit('propeller', r=1.15, color=LEAF).scaled(0.8, 2.4, 1).turn(z=35).at(0, 0, 0.88)
    fruit = kit('sphere', r=0.95, wSeg=32, hSeg=20, color=PEEL) + leaf
    return (rubber + caps + fruit.at_each([(-6.15, 0), (6.15, 0)])).at(*ROLLER)


def paper():
    sheet = kit('box', w=6.4, h=0.04, d=3.7, color='#fbf3e1')
    text = (words('THE DAILY PEEL', 5.4, 0.66).at(0, 1.4) + kit('label', text='', w=5.6, l=0.05, bg=INK).at(0, 1)
            + words('FIAR A HIT!', 5.8, 1.4, BRICK).at(0, 0.25) + words('By Milo, our man on the spot', 4.6, 0.4, weight=600).at(0, -0.5))
    # The right headline lies inside the sheet until the mended keys type it (FrontPage).
    right = words('FAIR A HIT!', 5.8, 1.4, BRICK).at(0, 0.25)
    return (sheet + text.at(z=0.025) + right).at(0, 1.75, 1).turn(x=27).at(*ROLLER)


keyboard = Recipe('y2kkeyboard', 35, ('Clear keyboard', 'Bàn phím trong suốt'), short_name=('Keyboard', 'Bàn phím'),
                  tip=('Take the paper out, then the roller.', 'Rút tờ giấy ra, rồi tới trục cuốn.'),
                  start=pose(spin=-8, tilt=-3), finish=pose(spin=-8, tilt=-3), palette={'body': TANGERINE})
part = keyboard.part
part('base', ('Base', 'Đế'), base() + stem(), after=['board'], housing=True, mats=CLEAR)
part('board', ('Main board', 'Bo mạch chính'), board(), after=['pads'])
part('pads', ('Rubber mat', 'Tấm đệm cao su'), pads(), after=['tray'])
part('tray', ('Key tray', 'Khay phím'), tray(), after=['keys', 'bigkeys'])
part('keys', ('Letter keys', 'Phím chữ'), letters(), after=['cover'])
part('bigkeys', ('Big keys', 'Phím lớn'), big_keys(), after=['cover'])
part('cover', ('Clear cover', 'Nắp trong'), cover(), after=['roller'], housing=True, mats=CLEAR)
part('roller', ('Paper roller', 'Trục cuốn giấy'), roller(), after=['paper'])
part('paper', ('Front page', 'Trang nhất'), paper())
keyboard.screws(SCREWS, holds='cover', solid=kit('screw', size=0.9, color=BRASS))

keyboard.clean('tray', 'vacuum', face='+y', look='Debris', bothSides=True, strength=2, res=512)
keyboard.clean('keys', 'sponge', face='+y', bothSides=True, strength=2, res=512)
keyboard.repair('pads', ('the rubber mat is torn', 'tấm đệm cao su bị rách'), tier=1, board=7, dmgKind='torn')
keyboard.repair('board', ('marmalade has eaten the solder', 'mứt cam ăn mòn mối hàn'), game='solder', tier=3)
keyboard.wishes(paint=[{'part': 'keys', 'color': MINT, 'face': '+y'}])
# Yellowed plastic would turn white in hard-edged patches, with only crumbs to rub off it.
keyboard.plan(role='practice', basePart='base', age=['tray:0.2', 'bigkeys:0.3'], paintColor=MINT, paintSameOnly=True, deviceScale=1.09)
explode(keyboard, last='paper', lift=-0.2, turn=-40,
        out=dict(board=1, pads=1.8, tray=2.8, keys=3.8, bigkeys=3.8, cover=5.2, s=6.4, roller=6.4, paper=7))

keyboard.story('milo', ('Milo', 'Milo'), asks=True, opening=[
    line("PAPER BOY GETS FRONT PAGE! The whole fair in two hundred words, by six o'clock. They are letting me write it!",
         'CẬU BÉ GIAO BÁO LÊN TRANG NHẤT! Cả hội chợ trong hai trăm chữ, sáu giờ phải nộp. Người ta cho cháu viết thật!', 'happy'),
    line('So far I have “FIAR A HIT!” The letters keep changing places. And paint them green. An orange has leaves.',
         'Giờ cháu mới có mỗi dòng “HỘI CHỢ THẮNG NỚL!” Chữ cứ nhảy lung tung. Chú sơn phím chữ màu xanh lá nhé. Cam thì phải có lá.', 'worried'),
    line("Six o'clock. Hold the front page.", 'Sáu giờ. Bảo họ chừa trang nhất nhé.', who='nam'),
], after=[
    line('FAIR A HIT! Every letter at its post! Duet moves street to tears! Doughnuts gone! Mr Walter DANCES!',
         'HỘI CHỢ THẮNG LỚN! Chữ nào đứng đúng chỗ nấy! Song ca làm cả phố rơi lệ! Bánh vòng hết sạch! Ông Walter KHIÊU VŨ!', 'happy'),
    line('Small print, last line: “All of it mended by one man.” They wanted to cut that. I said no.',
         'Dòng chữ nhỏ cuối bài: “Mọi thứ đều do một người sửa.” Toà soạn đòi cắt câu đó. Cháu không chịu.', 'happy'),
])
keyboard.save()
