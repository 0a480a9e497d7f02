"""Job 26, Kiki's graphics card: a very long cat with three fans in its side. It is put together from kit pieces alone."""
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.device import line, pose
from kit.exploded import explode
from kit.recipe import Recipe, kit
from kit.solid import group

GRAPHITE, SOOT, PINK, CREAM, GOLD, AQUA = '#4b525e', '#2f343d', '#f48fb1', '#f6e7c6', '#f2b23a', '#5cc8c2'
COAT = [{'slot': 0, 'color': '$body', 'preset': 'glossy'}, {'slot': 1, 'color': '$dark', 'preset': 'plastic'}]

LENGTH, WIDTH = 7.9, 3.5
FANS, MOODS = (-2.55, 0, 2.55), (('^_^', PINK), ('o_o', GOLD), ('>_<', AQUA))
HOLE = 1.12
BOARD, SINK, SEAM, TOP = 0.28, 0.62, 0.66, 1.98
HEAD = (5.1, 0.8)
SCREWS = [(x, y, TOP) for x in (-3.5, 3.5) for y in (-1.32, 1.32)]


def words(text, width, height, colour=CREAM, weight=800, **more):
    return kit('label', text=text, w=width, l=height, color=colour, weight=weight, **more)


def bead(radius, colour, **more):
    return kit('sphere', r=radius, wSeg=14, hSeg=8, color=colour, **more)


def back_plate():
    """What it stands on: four paws in socks. The tail brings the power."""
    belly = kit('shell', mat=0, w=LENGTH, l=WIDTH, r=0.8, h=SEAM, top=False, wall=0.26, plate=0.16)
    leg = kit('rbox', mat=0, w=0.9, h=0.6, d=0.78, r=0.26).at(0, -0.18, 0.32)
    sock = kit('rbox', w=1, h=0.62, d=0.62, r=0.28, color=CREAM).at(0, -0.62, 0.32)
    toes = bead(0.12, PINK).scaled(1, 0.7, 1).at_each([(x, -0.93, 0.4) for x in (-0.26, 0, 0.26)])
    paws = (leg + sock + toes).at_each([(x, -WIDTH / 2) for x in (-3.1, -1.95, 1.95, 3.1)])
    toe = bead(0.1, PINK).scaled(1, 1, 0.4)
    step = bead(0.23, PINK).scaled(1, 0.85, 0.18) + toe.at_each([(-0.25, 0.2), (-0.09, 0.34), (0.09, 0.34), (0.25, 0.2)])
    trail = group(step.turn(z=-80 + 12 * (index % 2)).at(x, 0.36 * (-1) ** index, 0.17)
                  for index, x in enumerate(np.linspace(-2.9, 2.9, 6)))
    curl = [[0, 0, 0], [-0.6, 0, 0.05], [-1.25, 0.05, -0.55], [-1.3, 0.1, -1.7], [-0.75, 0.15, -2.45]]
    plug = kit('rbox', w=0.8, h=0.5, d=0.7, r=0.14, color=CREAM) + kit('rbox', w=0.6, h=0.36, d=0.4, r=0.08, color=PINK).at(0, 0.42)
    tail = kit('cable', r=0.25, color=GRAPHITE, points=curl) + plug.turn(z=-42).at(-0.55, 2.68, 0.15)
    underneath = words('TICKLE HERE', 4.6, 0.9, PINK, face=-1).at(0, 0.2) + words('375 W', 1.8, 0.42, face=-1).at(0, -0.7)
    # The frame, inside and out, of the slot that the board's contacts go through.
    slot = kit('box', mat=1, w=2.5, h=0.3, d=0.05).at_each([(0, y, 0.34) for y in (-1.77, -1.475)])
    return belly + slot + paws + trail + tail.at(-LENGTH / 2, 0.55, 0.34) + underneath.at(z=-0.006)


def board():
    chips = [[x, y, 0.62, 0.95] for x in (-1.36, 1.36) for y in (-0.75, 0.5)] + [[2.75, -0.7, 0.7, 0.4]]
    cans = [[x, 1.05, 0.15, 0.3, PINK] for x in (2.2, 2.67, 3.14)] + [[x, -1.05, 0.13, 0.26, GOLD] for x in (-3.1, -2.7)]
    fingers = kit('box', w=0.09, h=0.14, d=0.5, color='#e8b84a').at_each([(x, -1.58, 0.06) for x in np.linspace(-1.1, 1.1, 15)])
    return kit('pcb', w=7.1, l=2.8, t=0.12, color='#27406e', seed=8, chips=chips, caps=cans) + fingers


def chip():
    carrier = kit('rbox', w=1.45, d=1.45, h=0.1, r=0.03, color='#2f8f4e').at(z=0.05)
    die = kit('rbox', w=0.95, d=0.95, h=0.14, r=0.04, color='#d3d7da').at(z=0.15)
    return carrier + die + words('MEOW', 0.85, 0.36, '#5b6068').at(z=0.225)


def heatsink():
    """Two blocks of fins on one copper plate, and the pipes between them."""
    fins = kit('heatsink', w=2.9, l=2.7, h=0.62, fins=13, color='#d3d9df')
    pipe = kit('heatpipe', r=0.13, points=[[-3.1, 0.3, 0], [-1.2, 0.3, 0], [0, 0.14, 0], [1.2, 0.3, 0], [3.1, 0.3, 0]])
    base = kit('rbox', w=1.5, d=1.5, h=0.12, r=0.04, color='#c77b45').at(z=0.04)
    return fins.at_each([(-1.85, 0), (1.85, 0)]) + base + pipe.at_each([(0, y) for y in (-0.75, 0, 0.75)])


def fan(mood, colour):
    """Its face spins with it."""
    pair = kit('propeller', r=1.0, color=colour).scaled(1, 3.2, 2).at(z=-0.08)
    hub = kit('cyl', r=0.5, h=0.46, seg=36, color=CREAM).at(z=0.28) + kit('cyl', r=0.5, rTop=0.42, h=0.06, seg=36, color=CREAM).at(z=0.54)
    return group(pair.turn(z=60 * index) for index in range(3)) + hub + words(mood, 0.82, 0.62, SOOT).at(z=0.575)


def shroud():
    """Each fan has a rim of its own colour, so that it finds home."""
    holes = [{'kind': 'circle', 'x': x, 'r': HOLE} for x in FANS]
    shell = kit('shell', mat=0, w=LENGTH, l=WIDTH, r=0.8, h=TOP - SEAM, wall=0.26, plate=0.22, bevel=0.12, holes=holes,
                screwHoles=[place[:2] for place in SCREWS], screwSize=0.4).at(z=SEAM)
    rims = group(kit('torus', r=HOLE + 0.04, tube=0.09, color=colour).at(x, 0, TOP) for x, (_, colour) in zip(FANS, MOODS))
    stripe = kit('rbox', mat=1, w=0.2, h=0.06, d=0.85, r=0.02)
    stripes = group(stripe.scaled(1, size, 1).at(x + way, 1.72 - 0.42 * size, TOP + 0.005)
                    for x in (-1.28, 1.28) for way, size in ((-0.3, 0.55), (0, 1), (0.3, 0.55)))
    name = words('LONG CAT', 2.3, 0.34).at(0, -1.46, TOP + 0.006)
    return shell + rims + stripes + name + head()


def head():
    skull = kit('rbox', mat=0, w=2.8, h=1.4, d=2.4, r=0.66).at(0.05, 0, 1.39)
    ear = kit('cyl', mat=0, r=0.64, rTop=0.07, h=0.95, seg=24).turn(x=-90).scaled(1, 1, 0.62).at(0, 1.45, 1.34)
    ear += kit('cyl', r=0.42, rTop=0.04, h=0.72, seg=20, color=PINK).turn(x=-90).scaled(1, 1, 0.3).at(0, 1.38, 1.72)
    # As wide as the collar leaves room for.
    face = kit('slab', w=2, l=1.74, h=0.24, r=0.56, color=CREAM).at(z=2.05)
    face += kit('slab', w=1.72, l=1.46, h=0.24, r=0.44, color='#20242c').at(z=2.09)
    sleepy = words('- . -', 1.7, 0.9, '#98a4b2').at(0, 0.02, 2.215)
    # They stand out from the face, or those beside the body would end in it.
    whisker = kit('cyl', r=0.03, h=0.62, axis='x', seg=6, color=CREAM)
    whiskers = group(whisker.turn(y=side * -38).turn(z=side * lean).at(side * 1.09, y, 2.35) for side in (-1, 1) for lean, y in ((12, -0.1), (-8, -0.42)))
    collar = kit('torus', r=0.98, tube=0.14, axis='x', color='#e0476b').scaled(1, 1.12, 0.82).at(-0.96, -0.12, 1.36)
    bell = bead(0.27, '#e8b84a').at(-0.98, -1.08, 1.9) + kit('box', w=0.3, h=0.05, d=0.06, color=SOOT).at(-0.98, -1.08, 2.16)
    return (skull + ear.turn(z=-14).at(0.54) + ear.turn(z=14).at(-0.44) + (face + sleepy + whiskers).at(0.2) + collar + bell).at(*HEAD)


card = Recipe('gpu', 26, ('Graphics card', 'Card đồ họa'), short_name=('GPU', 'Card hình'),
              tip=('Lift the fans out first.', 'Nhấc ba cái quạt ra trước.'),
              start=pose(spin=-8, tilt=10), finish=pose(spin=-8, tilt=10), palette={'body': GRAPHITE, 'dark': SOOT, 'trim': PINK})
part = card.part
# Chipped plastic is pale, and makes a dark cat look ill.
DUSTY = [{'kind': 'Dust', 'amount': 0.6}]
part('backplate', ('Back plate', 'Tấm lưng'), back_plate(), after=['board'], housing=True, mats=COAT, wear=DUSTY)
part('board', ('Graphics board', 'Bo đồ họa'), board().at(z=BOARD), after=['chip'])
part('chip', ('Graphics chip', 'Chip đồ họa'), chip().at(z=BOARD + 0.13), after=['heatsink'])
part('heatsink', ('Heatsink fins', 'Lá tản nhiệt'), heatsink().at(z=SINK), after=['shroud'])
part('shroud', ('Cat cover', 'Vỏ mèo'), shroud(), after=['fan0', 'fan1', 'fan2'], housing=True, mats=COAT, wear=DUSTY)
NAMES = (('Pink fan', 'Quạt hồng'), ('Yellow fan', 'Quạt vàng'), ('Blue fan', 'Quạt xanh'))
for index, (x, (mood, colour)) in enumerate(zip(FANS, MOODS)):
    part(f'fan{index}', NAMES[index], fan(mood, colour).at(x, 0, 1.38), pivot=(x, 0, 1.6), twist=True,
         spin=[{'node': f'fan{index}', 'axis': 'y', 'speed': (9, 11, 13)[index]}])
card.screws(SCREWS, holds='shroud', solid=kit('screw', size=0.9, color='#e3ad4d'))

card.clean('fan1', 'air')
# The label with its face stays clean: its dirt would lie as a rectangle on that of the hub.
card.change('fan1', dirtNodes=['fan1.kit.propeller', 'fan1.kit.cyl'])
card.clean('shroud', 'brush', face='+y', bothSides=True, res=512, tough=0.3)
# Dust on the walls between the fins is seen from a few slanting views only.
card.clean('heatsink', 'air', face='+y', look='Grime', bothSides=True, strength=2.4, res=512)
card.repair('chip', ('its paste has turned to toffee', 'keo tản nhiệt cứng như kẹo'), game='paste', tier=1)
card.repair('board', ('the current loses its way', 'dòng điện đi lạc'), game='currentmaze', tier=1)
card.plan(role='practice', basePart='backplate', age=['fan0:0.2', 'fan2:0.2'], deviceScale=0.84)
explode(card, aim='0,1,0.35', turn=-20, sink=2.6, last='fan1',
        out=dict(board=1.2, chip=2, heatsink=2.9, shroud=4.4, s=5.6, fan=5.8))

card.story('kiki', ('Kiki', 'Kiki'), opening=[
    line('Meet Noodle! He turns my camera into the internet. Nine hundred people want to watch the fair! NINE HUNDRED! In pyjamas!',
         'Đây là Mèo Dài! Nó biến cái camera của em thành mạng! Chín trăm người đòi xem hội chợ! CHÍN TRĂM! Mặc đồ ngủ xem!', 'happy'),
    line('Only he pants. And then everyone on the screen is a green square. Hector was a green square for an hour. He liked it.',
         'Mà nó cứ thở hồng hộc. Xong ai lên hình cũng thành cục vuông xanh lè. Chú Hector làm cục vuông cả tiếng. Chú ấy khoái lắm.',
         'worried'),
    line('Some air, fresh paste, and a map for the current.', 'Thổi bụi, tra keo mới, rồi chỉ đường cho dòng điện.', who='nam'),
], after=[
    line("He purrs! All three of him! Soon it's the whole street on one screen, and nobody is a square!",
         'Nó kêu gừ gừ kìa! Cả ba cái mặt luôn! Sắp tới là nguyên khu phố trên một màn hình, không ai vuông hết!', 'laugh'),
    line('Lyra says she will only do the music if nobody makes a fuss. So I told just the nine hundred.',
         'Chị Lyra bảo chỉ chịu lo phần nhạc nếu không ai làm rùm beng. Nên em chỉ kể cho chín trăm người đó thôi.', 'happy'),
])
card.save()
