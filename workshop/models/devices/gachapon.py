"""Job 12, Hector's capsule machine from the pier: a lighthouse. A capsule slides down inside the tower and lands in a rowing boat."""
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc, polar, smooth
from kit.device import Device, line, pose
from kit.exploded import explode
from kit.faults import hang_on
from kit.hardware import foot, gear, places_around, rivet, screw, spring, washer
from kit.letters import HEAVY, text_on_arc
from kit.materials import BRASS, CREAM, DARK, GLASS, INK, IRON, MUSTARD, NAVY, STEEL, TEAL, Material, enamel, matt, plastic, rubber
from kit.outlines import around, blob, circle, edging, grown, moved, polygon, rectangle, ring, softened, stroke, union
from kit.pictures import Picture
from kit.playthings import facing_front, printed_words, star
from kit.shapes import ball, box, cylinder, decal, engraving, lathe, loft, mould, plate, rod, tube
from kit.solid import FAR, NEAR, group

TOMATO, SEA = '#E8452C', '#2E7FB0'
RED, PALE, BLUE = enamel(TOMATO), enamel(CREAM, 'cream enamel'), enamel(NAVY, 'navy enamel')
LINING = plastic('#A5301F', 'lining')
TIMBER = Material('wood', '#C98F58', 0.55)
VARNISHED = enamel('#E89A38', 'varnished wood')
CAPSULE_COLOURS = ('#FF8FBD', MUSTARD, '#4FC0B0', '#6FA8F0', '#B497E0', '#8FCF5A', '#F07A4A')

machine = Device('gachapon', 12, ('Capsule machine', 'Máy bán trứng đồ chơi'), short_name=('Toy machine', 'Máy trứng'),
                 tip=('Start with the roof. The cash box is at the back.', 'Bắt đầu từ mái. Hộp tiền nằm ở phía sau.'), scale=2.8,
                 start=pose(spin=-14, tilt=-36), finish=pose(spin=-14, tilt=-44), palette={'body': TOMATO, 'trim': CREAM})

# The show fixes the size of a capsule and where it comes to rest.
CAPSULE = 1.3 / machine.scale
_, BOAT, RESTING = machine.point(0, 10.2, 9.6)

KEEL, WATER, GALLERY, FLOOR, EAVES = 2.15, 2.9, 7, 7.2, 10.1
HUB, PLATE = 5.6, -2.52
DRAWER = 2.62
GALLERY_SCREWS = places_around(3, 2.4, 90, FLOOR)
LOCK_SCREWS = [(-0.88, 3.55), (0.88, 3.55)]
DOOR = rectangle(1.4, 2.5, (0.68, 0.68, 0, 0), (0, 3.1))

# The lock's drums show what its puzzle, board 5, begins with, and the code once that is found.
FORGOTTEN, CODE = '592', '858'


def girth(z):
    return 2.55 - 0.45 * (z - WATER) / (GALLERY - WATER)


def facing_back(solid, x=0, y=0, z=0):
    return solid.turn(x=90, z=180).at(x, y, z)


def capsule(colour):
    lower = lathe([*arc(CAPSULE, -90, 0, steps=4), (0, 0)], plastic('#FAF6EF', 'capsule'), 16)
    return lower + lathe([(0, 0), (CAPSULE * 1.04, 0), *arc(CAPSULE, 16, 90, steps=4)], enamel(colour, 'capsule top'), 16)


def tower():
    bands = [WATER + 0.01, 3.75, 4.55, 5.35, 6.1, 6.55]
    outside = [(girth(z), z) for z in bands] + [(2.3, 6.66, 0.1), (2.66, 6.8, 0.05), (2.66, GALLERY - 0.005)]
    wall = lathe([*outside, (1.96, GALLERY - 0.005), (girth(WATER) - 0.14, WATER + 0.01)], RED, 56)
    wall = wall.painted(PALE, lambda centre, normal: 3.75 < centre.z < 4.55 or 5.35 < centre.z < 6.1)
    wall = wall.painted(LINING, lambda centre, normal: normal.xy.dot(centre.xy) < -1)
    door, hatch = facing_front(engraving(grown(DOOR, 0.04), 0.8), y=-2.4), box(1.86, 1.6, 0.6, bevel=0).at(0, 2.4, WATER + 0.1)
    socket = box(1.56, 1.2, 1.46, bevel=0).at(0, -2.2, HUB - 0.73)
    wall = wall.cut(door, hatch, socket, cylinder(0.17, 0.5, DARK).at(z=-0.38).at_each(GALLERY_SCREWS))
    porch = facing_front(plate((grown(DOOR, 0.2) - DOOR) & rectangle(3, 3, at=(0, WATER + 1.52)), 0.42, BLUE, 0.05, 0), y=-2.22)
    porthole = washer(0.26, 0.4, 0.16).at(z=-0.06) + cylinder(0.28, 0.05, Material('pane', '#FFD98A', 0.2, coat=1, glow=0.3))
    portholes = group(facing_front(porthole, 0, -girth(z), z).turn(z=turn)
                      for turn, z in ((58, 5.72), (-58, 5.72), (125, 4.95), (-125, 4.95), (180, 5.72)))
    buoy = group(tube([(*polar(0.42, 45 * index + step), 0) for step in (0, 15, 30, 45)], 0.15, PALE if index % 2 else BLUE, 10)
                 for index in range(8))
    return wall + porch + portholes + facing_front(buoy.at(z=0.12).turn(x=-6), 0, -girth(4.1), 4.1).turn(z=56)


def slide():
    """A helter-skelter of one turn, from under the gallery down to the door."""
    trough = [(0.72, 0.2), (0.8, -0.04), (1.15, -0.14), (1.52, -0.04), (1.62, 0.28), (1.55, 0.28), (1.46, 0.04), (1.15, -0.06),
              (0.85, 0.04), (0.78, 0.2)]
    rings = [[(*polar(radius, 250 - 335 * share), 6.35 - 3.2 * share + up) for radius, up in trough] for share in np.linspace(0, 1, 40)]
    return loft(rings, enamel('#3FB5C8', 'slide'))


def boat():
    floor = RESTING - CAPSULE
    outline = blob([(1.45, 0), (0.8, 0.56), (-0.3, 0.7), (-1.15, 0.52), (-1.3, 0), (-1.15, -0.52), (-0.3, -0.7), (0.8, -0.56)], 4)
    deck = list(outline.exterior.coords)[:-1]

    def hull_ring(size, z):
        return [(x * size ** 0.7, y * size, z + 0.09 * x * x * (z > 3.3)) for x, y in deck]
    body = loft([hull_ring(0.55, WATER - 0.05), hull_ring(0.85, 3.15), hull_ring(0.97, 3.36), hull_ring(1, 3.5), hull_ring(0.88, 3.5),
                 hull_ring(0.7, floor)], PALE)
    body = body.painted(TIMBER, lambda centre, normal: normal.z > 0.05)
    rim = hull_ring(0.96, 3.51)
    thwarts = box(0.26, 0.95, 0.06, TIMBER).at_each([(-0.8, 0, 3.38), (0.78, 0, 3.38)])
    return (body + tube(rim + rim[:1], 0.075, RED, 8) + thwarts).at(y=BOAT)


def sea_picture():
    water = Picture('sea', 7.6, 8.6, SEA, 1024, (0, -0.7))
    water.wash(water.noise(5, 6, 3) - 0.35, '#5FB8D8')
    crest = stroke(arc(0.13, 200, 340, (-0.125, 0), 5), 0.045) | stroke(arc(0.13, 200, 340, (0.125, 0), 5), 0.045)
    water.fill(union(moved(crest, *polar(3.05, degrees)) for degrees in range(-40, 230, 22)), '#F4FBFF')
    water.fill(union(moved(crest, x, y) for x, y in ((-1.8, -3.1), (1.9, -3.2), (-0.9, -4.3), (0.7, -4.35))), '#F4FBFF')
    water.fill(around(circle(0.2, (2.62, 0)), 48), '#F4FBFF').fill(circle(2.62), '#EAD9B0')
    water.fill(ring(1.72, 1.75) | ring(2.3, 2.33) | star(1.65, points=8, waist=0.3), '#B89A60')
    return water.fill(text_on_arc('LUCKY', 0.3, 2.02, 160, HEAVY, 0.3) | text_on_arc('LIGHT', 0.3, 2.02, 20, HEAVY, 0.3), NAVY)


def base():
    outline = softened(circle(3.55, sides=64) | circle(2.3, (0, -2.45), 48), 0.3, 1.5)
    water = mould(outline, [(-0.1, KEEL, 0.12), (0, KEEL + 0.3, 0.1), (0, WATER + 0.08, 0.06), (-0.16, WATER + 0.08, 0.04),
                            (-0.18, WATER)], BLUE)
    water = water.printed(sea_picture(), lambda centre, normal: normal.z > 0.99 and centre.z < WATER + 0.01)
    feet = foot(0.42, 0.25, rubber(CREAM)).at_each([(-2, 1.8, KEEL), (2, 1.8, KEEL), (-1.3, -3.2, KEEL), (1.3, -3.2, KEEL)])
    stone = ball(0.36, matt('#9A96A0', 'rock'))
    rocks = group(stone.scaled(size, size * 0.75, size * 0.8).turn(z=degrees + 90).at(*polar(2.98, degrees), WATER + 0.06)
                  for degrees, size in ((-140, 1.3), (-155, 0.9), (-169, 0.6), (-22, 1.1), (-8, 0.7), (150, 0.9)))
    starfish = plate(softened(star(0.3), 0.04), 0.1, enamel(MUSTARD, 'starfish'), 0.03, 0).at(*polar(2.98, -140), WATER + 0.38)
    column = lathe([(0, WATER), (0.5, WATER), (0.5, 3.05), (0.26, 3.15), (0.26, 6.55), (0, 6.55)], BRASS)
    arms = group(rod((0, 0, 6.25 - 3.2 * share), (*polar(0.95, 250 - 335 * share), 6.22 - 3.2 * share), 0.06, STEEL)
                 for share in (0.05, 0.25, 0.45, 0.65))
    ramp = box(1.1, 1.5, 0.1, enamel('#3FB5C8', 'slide'), 0.1).at(0, -1.85, WATER)
    rider = capsule(CAPSULE_COLOURS[2]).turn(x=30).at(*polar(1.15, 250 - 335 * 0.3), 6.3 - 3.2 * 0.3 + CAPSULE)
    label = (plate(rectangle(3, 1.4, 0.3), 0.04, PALE, 0) + printed_words('LUCKY LIGHT', 0.26, TOMATO, (0, 0.2)).at(z=0.04)
             + printed_words('A PRIZE EVERY TIME', 0.14, NAVY, (0, -0.28)).at(z=0.04)).turn(x=180).at(0, -0.4, KEEL)
    return water + feet + rocks + starfish + boat() + column + arms + slide() + ramp + rider + label


def gallery():
    deck = lathe([(1.2, GALLERY), (2.95, GALLERY, 0.06), (2.95, FLOOR, 0.05), (1.2, FLOOR)], BLUE, 56)
    post = cylinder(0.045, 0.62, PALE, sides=8) + lathe(arc(0.09, -90, 90, (0, 0.66), 4), BRASS, 10)
    rails = group(lathe(arc(0.04, 0, 360, (2.82, FLOOR + z), 6)[:-1], PALE, 48) for z in (0.28, 0.56))
    marks = around(star(0.13, (2.36, 0)), 12, 15) | ring(1.86, 1.9) | around(rectangle(0.4, 0.05, at=(1.55, 0)), 20)
    deck += decal(marks, PALE).at(z=FLOOR)
    return deck + post.at(2.82, 0, FLOOR).around(18) + rails


def dosing_wheel():
    pockets = around(circle(0.5, (1.14, 0)), 5, 18)
    whisk = spring(0.09, 0.5, 5, 0.04).turn(y=90).at(0.3, 0, 0.3).around(5, 54)
    wheel = plate(circle(1.8) - pockets, 0.2, plastic(TEAL, 'wheel'), 0.04) + cylinder(0.36, 0.36, BRASS, 0.06).at(z=0.02) + whisk
    return wheel.at(z=FLOOR + 0.01)


def capsules():
    """A heap as it lies once it has been poured out, no wider than the lantern's rings."""
    random = np.random.RandomState(5)
    places = [(-0.5, -1.25, 0), (-0.56, -0.78, 0.8), (-1.19, -0.63, 0), (-1.32, -0.25, 0.84), (-0.39, -0.07, 1.37), (-0.54, 0.08, 0.47),
              (-1.31, 0.29, 0), (-1.13, 0.73, 0.8), (-0.8, 1.08, 0), (-0.24, 0.99, 0.8), (0.09, 1.34, 0), (0.28, 0.46, 0.23),
              (0.69, 1.16, 0.69), (1.14, 0.72, 0), (1.32, 0.28, 0.8), (1.33, -0.19, 0), (0.46, -0.03, 1), (1.18, -0.64, 0.8),
              (0.89, -1.01, 0), (0.48, -0.89, 1.35), (0.18, -0.46, 0.23), (0.23, -1.33, 0.57)]
    pile = group(capsule(CAPSULE_COLOURS[index * 3 % 7]).turn(x=random.uniform(0, 130), z=random.uniform(0, 360)).at(*place)
                 for index, place in enumerate(places))
    return pile.at(z=FLOOR + 0.22 + CAPSULE)


def lantern():
    curve = smooth([(1.98, FLOOR + 0.2), (2.2, 8.65), (1.98, EAVES - 0.15)], 4)
    glass = lathe([*curve, *[(radius - 0.05, z) for radius, z in reversed(curve)]], GLASS.but(opacity=0.12), 48)
    frames = group(lathe([(1.88, z), (2.08, z, 0.04), (2.08, z + 0.24, 0.05), (1.88, z + 0.24)], BRASS, 48)
                   for z in (FLOOR + 0.005, EAVES - 0.245))
    return glass + frames + tube([(radius + 0.02, 0, z) for radius, z in curve], 0.055, BRASS, 8).around(6)


def roof():
    slope = smooth([(2.42, EAVES + 0.16), (1.75, EAVES + 0.62), (0.95, EAVES + 1.25), (0.3, EAVES + 1.55)], 3)
    cone = lathe([(0, EAVES + 0.5), (1.8, EAVES + 0.1), (1.85, EAVES), (2.45, EAVES, 0.06), *slope, (0, EAVES + 1.56)], RED, 48)
    ribs = tube([(radius, 0, z) for radius, z in slope], 0.05, RED, 6).around(12)
    scallop = cylinder(0.24, 0.07, PALE, sides=14).turn(y=90).within(box(1, 1, 0.4, bevel=0).at(z=-0.3))
    scallops = scallop.at(2.34, 0, EAVES + 0.02).around(28)
    body = blob([(0.75, 0.1), (0.55, 0.42), (0.05, 0.42), (-0.4, 0.2), (-0.62, 0.3), (-0.5, 0), (0, -0.14), (0.55, -0.12)], 4)
    flukes = polygon([(-0.5, 0.12), (-0.48, 0.62, 0.05), (-0.68, 0.44), (-0.95, 0.46, 0.05)])
    whale = plate(softened(body | flukes, 0.02) - circle(0.05, (0.46, 0.16)), 0.12, BRASS, 0.025).at(z=-0.06)
    vane = ball(0.28, BRASS).at(z=0.15) + cylinder(0.05, 0.8, BRASS) + facing_front(whale, z=0.78)
    lamp = ball(0.26, Material('lamp', '#FFE08A', 0.2, glow=0.5)).named('beacon', moves=False, glow='#FFE08A').at(z=EAVES + 0.36)
    return cone + ribs + scallops + vane.at(z=EAVES + 1.55) + lamp


def coin_plate():
    shield = rectangle(2.2, 2.05, 0.55)
    face = plate(shield, 0.16, STEEL, 0.05).cut(engraving(rectangle(0.1, 0.42, 0.04, (0.86, 0.5)), 0.1, DARK).at(z=0.16))
    frame = edging(grown(shield, -0.12), 0.03) - circle(0.3, (0.86, 0.5)) - circle(0.24, (-0.8, 0.66))
    face += decal(frame, matt(NAVY)).at(z=0.16) + washer(0.14, 0.3, 0.2, STEEL)
    face += washer(0.3, 0.76, 0.03, BLUE).at(z=0.15) + decal(star(0.17, (-0.8, 0.66)), matt(TOMATO)).at(z=0.16)
    works = box(1.5, 1.4, 0.5, IRON, 0.1).at(z=-0.5) + gear(18, 0.065, 0.08, BRASS, 4).at(z=-0.58)
    return facing_front((face + works).cut(cylinder(0.13, 0.6, DARK).at(z=-0.3)), 0, PLATE + 0.16, HUB)


def crank():
    """A ship's wheel. The show turns it about its own up, so it is a node inside its part."""
    rim = lathe([(0.52, 0), (0.7, 0, 0.05), (0.7, 0.16, 0.05), (0.52, 0.16, 0.04)], VARNISHED)
    spoke = lathe([(0, 0.1), (0.05, 0.1), (0.05, 0.74), (0.095, 0.92, 0.05), (0.05, 1.02), (0, 1.02)], VARNISHED, 10).turn(y=90).at(z=0.08)
    hub = cylinder(0.22, 0.22, BRASS, 0.06) + cylinder(0.11, 0.5, BRASS).at(z=-0.42) + rivet(0.045, BRASS).at(0.61, 0, 0.16).around(8)
    return facing_front((rim + spoke.around(8) + hub).named('crank'), 0, PLATE - 0.1, HUB)


def cash_box():
    pan = mould(rectangle(1.76, 1.95, 0.16, (0, DRAWER - 1.02)), [(0, 0, 0.04), (0, 0.38, 0.02), (-0.07, 0.38, 0.02), (-0.15, 0.07, 0.06)],
                enamel(SEA, 'tin')).at(z=WATER + 0.12)
    coin = cylinder(0.24, 0.05, BRASS, 0.012, 20) + decal(star(0.15), matt('#9A6A20', 'stamp')).at(z=0.05)
    coins = coin.at_each([(-0.4, 1.1, 3.085), (-0.36, 2.05, 3.085), (-0.12, 1.58, 3.085), (0.4, 1.95, 3.085), (0.36, 1.2, 3.085)])
    front = facing_back(plate(rectangle(2.4, 1.1, 0.2), 0.14, BLUE, 0.04), 0, DRAWER - 0.06, 3.57)
    # Each hole ends in a cup, or one would see the tower's wall through it.
    front += group(facing_back(cylinder(0.2, 0.2, BLUE).at(z=-0.22), x, DRAWER, z) for x, z in LOCK_SCREWS)
    return coins + pan + front.cut(group(facing_back(cylinder(0.14, 1, DARK).at(z=-0.18), x, DRAWER, z) for x, z in LOCK_SCREWS))


def drums(figures, radius):
    drum = cylinder(radius, 0.28, PALE, 0.03).at(z=-0.14).turn(y=90).at(z=0.12)
    return group((drum + printed_words(figure, 0.2, INK).at(z=radius + 0.122)).at(0.35 * index - 0.35)
                 for index, figure in enumerate(figures))


def code_lock():
    case = plate(rectangle(2.3, 0.86, 0.4), 0.12, BRASS, 0.03) + box(1.2, 0.8, 0.3, BRASS, 0.12)
    inlay = decal(rectangle(2.14, 0.7, 0.33) - rectangle(1.24, 1), enamel(NAVY, 'inlay')).at(z=0.12)
    return facing_back(inlay + case + drums(CODE, 0.33).within(box(3, 2, 1, bevel=0).at(z=0.02)), 0, DRAWER + 0.085, 3.55)


part = machine.part
part('base', ('Sea', 'Mặt biển'), base(), after=['tower'], housing=True)
part('tower', ('Tower', 'Thân tháp'), tower(), after=['gallery', 'coinplate', 'cashbox'], housing=True)
part('cashbox', ('Cash box', 'Hộp tiền'), cash_box(), out=FAR, after=['lock'])
part('lock', ('Code lock', 'Khoá số'), code_lock(), out=FAR)
hang_on(machine, 'lock', facing_back(drums(FORGOTTEN, 0.38).within(box(3, 2, 1, bevel=0).at(z=0.02)), 0, DRAWER + 0.085, 3.55))
part('coinplate', ('Coin plate', 'Mặt bỏ xu'), coin_plate(), out=NEAR, after=['helm'])
part('helm', ("Ship's wheel", 'Bánh lái'), crank(), out=NEAR)
part('gallery', ('Gallery', 'Ban công'), gallery(), after=['wheel'])
part('wheel', ('Dispenser wheel', 'Mâm chia trứng'), dosing_wheel(), after=['lantern'])
part('lantern', ('Lantern glass', 'Lồng kính'), lantern(), after=['capsules'])
part('capsules', ('Capsules', 'Trứng đồ chơi'), capsules(), after=['roof'])
part('roof', ('Roof', 'Mái tháp'), roof(), twist=True)
machine.screws(GALLERY_SCREWS, holds='gallery', after=['lantern'], solid=screw(0.6, 0.36))
machine.screws([(x, DRAWER + 0.205, z) for x, z in LOCK_SCREWS], holds='lock', prefix='k', out=FAR, solid=screw(0.46, 0.36))

machine.clean('coinplate', 'spray', face='+z', view='+z', bothSides=True, strength=2, tough=0.08)
machine.clean('roof', 'spray', face='+y', view='+y', strength=1.2, res=512, tough=0.18)
machine.clean('cashbox', 'vacuum', face='+y', bothSides=True, strength=2.2, look='Sand', tough=0.5)
machine.repair('lock', ('nobody remembers the code', 'không ai còn nhớ mã số'), game='manifold', tier=1, board=5, noTeach=True,
               dmgKind='rust')
machine.plan(role='teach', intro='manifold, spray', basePart='base', loose=['helm', 'lock'],
             faceUp=['coinplate:0,0,1', 'helm:0,0,1', 'lock:0,0,-1', 'cashbox:0,1,0'], upright=['roof', 'tower', 'lantern', 'capsules'],
             layTurn=['lock:0,180,0'])
explode(machine, aim='0,1,0.25', sink=10, basePart='tower', last='roof', lift=-0.5,
        out=dict(cashbox=4, lock=6, k=8, coinplate=2, helm=4.5, gallery=4.5, s=7, wheel=8.5, lantern=11, capsules=15, roof=20),
        y=dict(tower=2, cashbox=2, lock=2, k=2, coinplate=2, helm=2))

machine.story('hector', ('Hector', 'Chú Hector'), opening=[
    line('Forty years at the end of my pier, this one. In the great storm a trawler steered home by it.',
         'Nó đứng ở cuối cầu tàu của tôi bốn mươi năm trời. Trận bão lớn năm ấy, có chiếc tàu cá nhờ nó mà tìm được đường về.'),
    line('Two screws, and anybody has my coins: the cash box must lock again. I told its code to nobody. It seems that includes me.',
         'Tháo hai con ốc là ai cũng vớ được xu của tôi: hộp tiền phải khoá lại được. Mã số tôi chẳng nói cho ai. Hình như kể cả tôi.',
         'thinking'),
    line("I'll ask the lock. It may be more talkative.", 'Để cháu hỏi cái khoá. Biết đâu nó chịu nói.', who='nam'),
], after=[
    line('Five coins and half the beach! I remembered it as a fortune. The sea must have had the rest.',
         'Năm đồng xu với nửa bãi cát! Tôi nhớ là cả một gia tài cơ mà. Chắc biển lấy mất phần còn lại.', 'laugh'),
    line('She goes to the fair, and every child gets a turn at the wheel. You had the first one, sailor.',
         'Tôi sẽ mang nó ra hội chợ, đứa nhỏ nào cũng được cầm lái một lần. Lượt đầu tiên là của anh rồi đấy, thuỷ thủ.', 'happy'),
])
machine.save()
