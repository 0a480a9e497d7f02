"""Job 10, Walter's gramophone: a walnut box, a clockwork motor, and a horn that opens like a flower."""
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.appliance import PLATED, grained, on_back, on_front, on_left, on_right, record, tag
from kit.curves import evenly, filleted, frames, helix, polar, smooth
from kit.device import Device, line, pose
from kit.exploded import explode
from kit.hardware import corners, gear, jewel, rivet, screw, spring, washer
from kit.letters import HEAVY, LIGHT, text, text_on_arc
from kit.materials import BLUED_STEEL, BRASS, CREAM, DARK, INK, IVORY, STEEL, Material, enamel, fabric, matt
from kit.outlines import (around, circle, edging, grid, grown, mirrored, moved, oval, rectangle, ring, scaled, softened, stroke, turned,
                          union)
from kit.pictures import Picture, wood
from kit.shapes import ball, box, cylinder, decal, engraving, lathe, loft, mould, plate, rod, sweep, tube, wire
from kit.solid import NEAR, RIGHT, group

WALNUT = Material('walnut wood', '#7A4A2A', 0.4, coat=0.5)
EBONY = Material('dark wood', '#4A2A1A', 0.36, coat=0.6)
MAPLE = Material('pale wood', '#E6C48C', 0.6)
GRAIN = wood('walnut wood', 8, 8, '#4E2A16', '#A56C3C', 640, seed=7)
HORN = Material('horn brass', '#F0B64E', 0.26, metal=0.8, coat=0.4)
THROAT = Material('satin brass', '#F3BE55', 0.36, metal=0.5, coat=0.4)
CAST = enamel('#2F6B55', 'green iron')
WINE = '#A82A3A'

SIDE, WALL = 5.6, 0.22
FLOOR, RIM, DECK = 0.75, 2.55, 2.8
SPINDLE, TABLE = (-0.2, -0.15), 3.12
SOCKET = (0, 3.5)
BARREL, WINDER = (-1.2, 1.2), (0.95, 1.65)
GOVERNOR = (1.75, -0.55, 1.55)
BRIDGE, BRIDGE_POSTS = 1.98, [(-2.05, -0.6), (0.55, 2.0)]
DRAWER = rectangle(2.5, 0.62, 0.06, (0, 1.3))
SCREWS = corners(4.9, 4.9, DECK)
PETALS = 10


def rose(size):
    """Petals round a curl, between two leaves."""
    bloom = around(circle(0.2, (0.27, 0), 16), 5, 18) | circle(0.3, sides=16)
    curl = stroke([point[:2] for point in helix(0.03, 0, 1.9, 0.31, steps=14)], 0.06)
    leaves = mirrored(turned(oval(0.27, 0.12, (0.8, 0), 16), -12))
    return scaled((bloom - curl) | leaves, size)


def horn():
    spine = evenly(smooth([(0, 0, 4.1), (0, 0.12, 5.1), (0, -0.2, 6.3), (0, -1.3, 7.25), (0, -2.8, 7.85), (0, -3.9, 8.25)], 8), 60)
    stops = [*range(0, 44, 3), 45, 48, 51, 53, 55, 57, 58, 59]
    axes = frames(spine)

    def point(stop, angle, inset=0):
        share = stop / 59
        swell = abs(np.sin(np.radians(angle) * PETALS / 2)) ** 0.8
        radius = 0.27 + 0.55 * share + 1.15 * share ** 4 + 0.85 * share ** 14
        radius = radius * (1 + 0.05 * swell * share + 0.13 * swell * share ** 16) - inset
        side, up = axes[stop]
        x, y = polar(radius, angle)
        return spine[stop] + side * x + up * y + np.cross(side, up) * (inset * share ** 8 + 0.1 * swell * share ** 16)

    angles = np.arange(0, 360, 6)
    outside = [[point(stop, angle) for angle in angles] for stop in stops]
    inside = [[point(stop, angle, 0.05) for angle in angles] for stop in reversed(stops) if stop >= 24]
    bell = loft(outside + inside, HORN, 60)
    bell = bell.painted(THROAT, lambda centre, normal: np.dot(normal, spine[np.linalg.norm(spine - centre, axis=1).argmin()] - centre) > 0)
    seams = group(tube([point(stop, angle, 0.02) for stop in stops if stop >= 27], 0.055, BRASS, sides=5) for angle in angles[::6])
    lip = tube([point(59, angle, 0.02) for angle in range(0, 364, 3)], 0.075, enamel(WINE, 'wine enamel'), sides=6)
    ferrule = lathe([(0, 4), (0.36, 4, 0.03), (0.4, 4.14, 0.04), (0.34, 4.2), (0.36, 4.5, 0.03), (0, 4.5)], PLATED)
    return (bell + seams + lip + ferrule).turn(z=-8).at(*SOCKET)


def tone_arm():
    path = smooth([(*SOCKET, 3.68), (0.75, 2.75, 3.72), (1.7, 1.5, 3.9), (2.05, 0.55, 4), (2, -0.15, 4.03), (1.7, -0.6, 4.04),
                   (1.26, -0.92, 4.04)], 5)
    arm = tube(path, 0.24, PLATED, sides=14, sizes=[1, 0.8, 0.62, 0.55])
    pivot = lathe([(0, 3.4), (0.38, 3.4, 0.05), (0.42, 3.7, 0.2), (0.38, 3.99, 0.05), (0, 3.99)], BRASS).at(*SOCKET)
    mica = lathe([(0, 0.02), (0.5, 0.02), (0.5, 0.17), (0, 0.2)], Material('mica', '#F6E8C6', 0.2, coat=1))
    rim = washer(0.44, 0.6, 0.27) + rivet(0.045).at(0.52, 0, 0.27).around(6)
    stylus = rod((0, 0, 0.23), (0, -0.6, 0.23), 0.035, STEEL) + rivet(0.1, BRASS).at(z=0.19)
    needle = lathe([(0, -0.8), (0.04, -0.6), (0.08, -0.6), (0.08, -0.48), (0, -0.48)], STEEL).turn(x=-90).at(z=0.2)
    sound_box = on_front(mica + rim + stylus + needle).turn(z=-22).at(1.3, -0.84, 4.04)
    return arm + pivot + sound_box


def platter():
    baize = Picture('felt', 4.6, 4.6, '#2F7D55', 384, grainy=True)
    baize.wash(baize.noise(50, 50, 4, 2) * 0.35, '#1C5A3A')
    baize.fill(ring(1.9, 1.94) | moved(rose(0.7), 0, 0.95) | moved(rose(0.7), 0, -0.95), '#E3BC6A')
    disc = lathe([(0.09, -0.3), (0.3, -0.3), (0.34, -0.18), (2.24, -0.18, 0.03), (2.27, -0.02, 0.04), (0.09, -0.02)], PLATED, 64)
    felt = lathe([(0.09, -0.03), (2.17, -0.03), (2.17, 0), (0.09, 0)], fabric('#2F7D55', 'felt'), 64).printed(baize)
    return (disc + felt).at(*SPINDLE, TABLE)


def deck():
    top = mould(rectangle(SIDE + 0.4, SIDE + 0.4, 0.42),
                [(-0.12, RIM + 0.005), (0, RIM + 0.08, 0.05), (0, DECK - 0.06, 0.04), (-0.1, DECK)], WALNUT)
    top = top.printed(GRAIN, lambda centre, normal: normal.z > 0.99).painted(EBONY, lambda centre, normal: abs(normal.z) < 0.99)
    top = top.cut(cylinder(0.13, 1).at(*SPINDLE, RIM - 0.3), cylinder(0.13, 1).at(z=-0.6).at_each(SCREWS))
    stringing = decal(edging(rectangle(4.2, 4.2, 0.5, SPINDLE), 0.05) | moved(rose(1), SPINDLE[0], 1.0), matt('#E3BC6A', 'inlay'))
    scale = plate(rectangle(1.25, 0.36, 0.17), 0.03, BRASS, bevel=0.01) + decal(grid(rectangle(0.025, 0.18), 7, 1, 0.15), DARK).at(z=0.03)
    pointer = rod((0.1, 0.25, 0.06), (0.15, -0.14, 0.06), 0.035, STEEL) + ball(0.09, enamel(WINE, 'wine enamel')).at(0.15, -0.14, 0.1)
    return top + (stringing + (scale + pointer).at(1.45, -2.5)).at(z=DECK)


def lining():
    """The maker's paper, on the floor under the motor."""
    paper = Picture('lining paper', SIDE, SIDE, '#EBD6A4', 768)
    paper.fill(grid(rectangle(0.16, SIDE), 12, 1, 0.48), '#DDBF86').fill(edging(rectangle(4.85, 4.85, 0.2), 0.04), WINE)
    paper.fill(rectangle(3.5, 1.05, 0.2, (0, -1.85)), '#F8ECCB').fill(edging(rectangle(3.4, 0.95, 0.16, (0, -1.85)), 0.025), WINE)
    return paper.fill(text('Evening Rose', 0.3, (0, -1.72), HEAVY), WINE).fill(text('Oil me every spring', 0.16, (0, -2.1), LIGHT), INK)


def cabinet():
    outline = rectangle(SIDE, SIDE, 0.15)
    plinth = mould(rectangle(SIDE + 0.6, SIDE + 0.6, 0.55),
                   [(0, 0.3, 0.05), (0, 0.52, 0.06), (-0.12, 0.56), (-0.16, 0.68, 0.06), (-0.28, FLOOR)], EBONY)
    floor = plate(grown(outline, -0.1), 0.02, matt(CREAM, 'paper'), bevel=0).printed(lining()).at(z=FLOOR - 0.01)
    walls = plate(outline - rectangle(SIDE - 2 * WALL, SIDE - 2 * WALL), RIM - FLOOR, WALNUT, bevel=0.02).at(z=FLOOR)
    walls = grained(walls.cut(on_front(engraving(DRAWER, 0.4), y=-SIDE / 2), on_right(cylinder(0.13, 1).at(z=-0.5), SIDE / 2, *WINDER)),
                    GRAIN)
    walls = walls.painted(MAPLE, lambda centre, normal: normal.xy.dot(centre.xy) < -2)
    height = RIM - FLOOR
    column = lathe([(0, 0), (0.3, 0), (0.3, 0.14, 0.04), (0.18, 0.22), (0.28, 0.55, 0.2), (0.17, height - 0.34),
                    (0.26, height - 0.26, 0.04),
                    (0.18, height - 0.18), (0.29, height - 0.1, 0.03), (0.29, height - 0.02), (0, height - 0.02)], EBONY, 16)
    blocks = box(0.42, 0.42, height - 0.01, EBONY, bevel=0).at_each(corners(4.9, 4.9, FLOOR))
    blocks = blocks.cut(cylinder(0.13, 1, DARK).at(z=-0.8).at_each(SCREWS))
    feet = lathe([(0, 0), (0.3, 0, 0.1), (0.46, 0.2, 0.12), (0.36, 0.32), (0, 0.32)], BRASS, 20).at_each(corners(5.2, 5.2))
    gilt = matt('#E9C46F', 'inlay')
    panel = decal(edging(rectangle(4.4, 1.25, 0.3), 0.045), gilt)
    name = decal(text('Evening Rose', 0.3, (0, 2.05), HEAVY) | mirrored(moved(rose(0.48), 1.85, 1.3)), gilt)
    trim = (on_front(name, y=-SIDE / 2) + on_left(panel + decal(rose(1), gilt), -SIDE / 2, 0, 1.65)
            + on_right(panel + decal(moved(rose(0.9), -0.8, 0), gilt), SIDE / 2, 0, 1.65)
            + on_right(washer(0.13, 0.34, 0.08), SIDE / 2, *WINDER))
    plinth += tag('Sold to Miss Rosa, 1961', 3.8, 1).turn(x=180).at(z=0.3)
    return plinth + floor + walls + column.at_each(corners(SIDE - 0.04, SIDE - 0.04, FLOOR)) + blocks + feet + trim + bracket()


def bracket():
    """Cast, with a scroll: it carries the arm and the horn behind the box."""
    back = on_back(plate(rectangle(1.1, 1.4, 0.4), 0.1, BRASS, bevel=0.04, under=0) + rivet(0.09).at_each(corners(0.6, 0.9, 0.1)), 0,
                   SIDE / 2, 1.65)
    neck = wire([(0, SIDE / 2, 1.35), (0, 3.3, 1.6), (0, 3.52, 2.3), (*SOCKET, 3.2)], 0.17, BRASS)
    scroll = tube([(0, 3.85 + x, 1.9 + y) for x, y, _ in helix(0.06, 0, 1.5, 0.36, steps=14)], 0.06, BRASS, sides=6)
    return back + neck + scroll + lathe([(0, 2.9), (0.2, 2.9), (0.38, 3.25, 0.06), (0.38, 3.39), (0, 3.39)], BRASS).at(*SOCKET)


def motor_bed():
    """The cast bed with what stays on it: the spindle, the wheels that lead to the governor, and the winding shaft."""
    module = 0.07
    middle = (0.92, -0.2)
    arms = union(stroke([SPINDLE, end], 0.55) for end in (BARREL, *BRIDGE_POSTS, middle, (1.75, 0.35), (1.75, -1.2)))
    bed = plate(softened(arms | circle(0.9, BARREL), 0.1, 0.25), 0.14, CAST, bevel=0.05, under=0)
    posts = lathe([(0, 0), (0.27, 0), (0.19, 0.3, 0.1), (0.2, BRIDGE - FLOOR), (0.12, BRIDGE - FLOOR), (0.12, 0.6), (0, 0.6)], BRASS, 16)
    spindle = cylinder(0.08, TABLE + 0.28 - FLOOR, STEEL, 0.04) + gear(12, module, 0.3, STEEL, 0).at(z=0.15)
    spindle += cylinder(0.16, 0.2, BRASS, 0.03).at(z=0.45)
    wheel = gear(20, module, 0.1, BRASS, 4, 18).at(z=0.2) + cylinder(0.07, 0.5, STEEL) + jewel(0.09).at(z=0.5)
    shaft = rod((0.25, WINDER[0], WINDER[1]), (2.3, WINDER[0], WINDER[1]), 0.09, STEEL)
    shaft += spring(0.15, 0.6, 5, 0.09, BRASS).turn(y=90).at(0.3, *WINDER) + gear(12, 0.06, 0.1, BLUED_STEEL, 0).turn(y=90).at(1.5, *WINDER)
    stands = box(0.16, 0.4, WINDER[1] - FLOOR + 0.18, CAST).at_each([(1.15, WINDER[0], FLOOR), (2.0, WINDER[0], FLOOR)])
    forks = box(0.36, 0.12, GOVERNOR[2] - FLOOR - 0.07, CAST).at_each([(GOVERNOR[0], 0.35), (GOVERNOR[0], -1.45)])
    arbor = cylinder(0.1, BRIDGE - FLOOR, STEEL).at(*BARREL)
    return (bed + posts.at_each(BRIDGE_POSTS) + spindle.at(*SPINDLE) + wheel.at(*middle) + forks + arbor).at(z=FLOOR) + shaft + stands


def barrel():
    """Open above, so that the spring shows."""
    drum = lathe([(0.11, 0.1), (1.08, 0.1), (1.08, 0.95, 0.03), (0.99, 0.95, 0.02), (0.99, 0.74), (0.24, 0.74), (0.24, 0.97),
                  (0.11, 0.97)], BRASS, 40)
    drum = drum.painted(Material('greased', '#C99A4A', 0.5, metal=0.3), lambda centre, normal: abs(centre.z - 0.74) < 0.01)
    coil = sweep(helix(0.27, 0, 5, 0.96, steps=20), rectangle(0.055, 0.2), BLUED_STEEL).at(z=0.83)
    return (gear(34, 0.07, 0.12, BRASS, 0, hole=0.11) + drum + coil).at(*BARREL, FLOOR + 0.2)


def governor():
    """Three weights on leaf springs, which fly out and pull a disc against a brake."""
    leaf = sweep(smooth([(0.1, 0, -0.55), (0.27, 0, 0), (0.1, 0, 0.55)], 4), rectangle(0.03, 0.12), BLUED_STEEL)
    weights = (leaf + ball(0.21, BRASS).at(0.38)).around(3, 90)
    collars = cylinder(0.15, 0.14, BRASS, 0.03).at_each([(0, 0, -0.64), (0, 0, 0.5)]) + cylinder(0.46, 0.05, STEEL, 0.015).at(z=0.64)
    return on_front(cylinder(0.06, 1.94, STEEL).at(z=-0.97) + weights + collars, *GOVERNOR)


def bridge():
    hub = union([stroke([BRIDGE_POSTS[0], SPINDLE], 0.44), stroke([BRIDGE_POSTS[1], SPINDLE], 0.44), stroke([SPINDLE, BARREL], 0.36),
                 circle(0.45, SPINDLE), circle(0.32, BARREL), *(circle(0.36, post) for post in BRIDGE_POSTS)])
    holes = union(circle(0.12, place) for place in (SPINDLE, *BRIDGE_POSTS))
    spider = plate(softened(hub, 0.1, 0.25) - holes, 0.14, CAST, bevel=0.04, under=0)
    return (spider + (washer(0.1, 0.27, 0.1).at(*SPINDLE) + jewel(0.12).at(*BARREL)).at(z=0.14)).at(z=BRIDGE + 0.005)


def crank():
    arm = tube(filleted([(-0.45, 0, 0), (0.65, 0, 0, 0.3), (0.75, -0.85, -0.45, 0.3), (1.2, -0.85, -0.45)], 3), 0.1, PLATED)
    grip = lathe([(0, 0), (0.17, 0), (0.15, 0.2, 0.1), (0.3, 0.7, 0.25), (0.18, 0.98, 0.1), (0, 1)], IVORY).turn(y=90).at(1.1, -0.85, -0.45)
    return (arm + grip + cylinder(0.18, 0.16, BRASS, 0.04).turn(y=90).at(0.09)).at(SIDE / 2, *WINDER)


def drawer():
    """A tin of needles, and two tickets to a dance."""
    tray = box(2.42, 1.05, 0.5, MAPLE, bevel=0.02)
    tray = tray.cut(box(2.26, 0.9, 0.6, fabric(WINE, 'velvet'), bevel=0).at(z=0.15))
    front = on_front(plate(rectangle(2.66, 0.76, 0.1), 0.1, EBONY, bevel=0.04, under=0) + ball(0.16, BRASS).at(z=0.27)
                     + cylinder(0.07, 0.2, BRASS), 0, -0.53, 0.27)
    tin = cylinder(0.38, 0.22, enamel('#3E7FB0', 'tin'), 0.04)
    tin += decal(text_on_arc('NEEDLES', 0.1, 0.24, 90, HEAVY) | circle(0.05), matt(CREAM)).at(z=0.22)
    tickets = tag('DANCE', 1, 0.44).turn(z=12).at(0.45, 0.12, 0.16) + tag('DANCE', 1, 0.44, '#F2B8B0').turn(z=-9).at(0.52, -0.12, 0.18)
    return (tray + front + tin.at(-0.62, 0, 0.15) + tickets).at(0, -SIDE / 2 + 0.52, 1.03)


gramophone = Device('gramophone', 10, ('Horn gramophone', 'Máy hát loa kèn'), short_name=('Gramophone', 'Máy hát kèn'),
                    tip=('The horn twists off; the motor is under the deck.', 'Vặn loa kèn ra; bộ máy nằm dưới mặt gỗ.'),
                    start=pose(spin=-30, tilt=-38), finish=pose(spin=-28, tilt=-38), palette={'body': '#7A4A2A', 'horn': '#F0B64E'})
part = gramophone.part
# Dust alone: with any other wear, or none, the edges are chipped, which shows as white flakes on walnut.
DUSTY = [{'kind': 'Dust', 'amount': 0.5}]
part('cabinet', ('Wooden cabinet', 'Thùng gỗ'), cabinet() + motor_bed(), after=['barrel', 'governor', 'crank', 'drawer'], housing=True,
     wear=DUSTY)
part('horn', ('Brass horn', 'Loa kèn đồng'), horn())
part('arm', ('Tone arm', 'Cần kim'), tone_arm(), after=['horn'])
disc = record(2.12, WINE, 'The Lake Waltz', 'for Rosa', moved(rose(0.55), 0, 0.45))
part('record', ('Record', 'Đĩa hát'), disc.at(*SPINDLE, TABLE + 0.005), after=['arm'], pivot=(*SPINDLE, TABLE))
part('platter', ('Felt platter', 'Mâm nỉ'), platter(), after=['record'], pivot=(*SPINDLE, TABLE - 0.1))
part('deck', ('Wooden deck', 'Mặt gỗ'), deck(), after=['platter'], housing=True, wear=DUSTY)
part('bridge', ('Motor bracket', 'Cầu giữ máy'), bridge(), after=['deck'])
part('barrel', ('Spring barrel', 'Hộp dây cót'), barrel(), after=['bridge'])
part('governor', ('Governor', 'Bộ điều tốc'), governor(), after=['deck'])
part('crank', ('Crank', 'Tay quay'), crank(), RIGHT)
part('drawer', ('Needle drawer', 'Ngăn đựng kim'), drawer(), NEAR)
gramophone.screws(SCREWS, holds='deck', solid=screw(0.5, 0.7, BRASS, cross=False))
gramophone.screws([(*post, BRIDGE + 0.145) for post in BRIDGE_POSTS], holds='bridge', prefix='t', after=['deck'], solid=screw(0.5, 0.6))

gramophone.clean('horn', 'wire', bothSides=True, res=512, tough=0.5)
gramophone.clean('record', 'brush', face='+y', bothSides=True, res=512, tough=0.15)
gramophone.clean('platter', 'brush', face='+y', bothSides=True, tough=0.15)
gramophone.repair('barrel', ('the lock on the mainspring has jammed', 'khóa hãm dây cót bị kẹt'), game='safelock', teach=True,
                  dmgKind='rust')
gramophone.plan(role='practice', intro='safe lock, wire', basePart='cabinet', faceUp=['drawer:0,1,0', 'barrel:0,1,0'])
explode(gramophone, sink=3.2, last='horn', lift=0.5,
        out=dict(barrel=2.2, governor=2.2, bridge=2.6, t=3.2, deck=3.6, s=4.4, platter=4.8, record=5.6, arm=6, horn=7, crank=1,
                 drawer=1.6))

gramophone.story('walter', ('Walter', 'Ông Walter'), rainy=True, opening=[
    line('That photograph you found sent me up to the attic. At my age! And there were all her records.',
         'Tại tấm ảnh cậu tìm ra mà ta phải leo lên gác xép. Ở cái tuổi này! Đĩa hát của bà ấy còn nguyên trên đó.'),
    line('We had one waltz, Rosa and I. This thing plays it like a cow in a fog, and then gives up.',
         'Ta với Rosa có chung một bản van. Cái máy này hát nó rền như bò lạc trong sương, rồi tắt ngấm.', 'worried'),
    line("The spring has only been asleep. I'll wake it gently.", 'Dây cót chỉ ngủ quên thôi ạ. Cháu sẽ gọi nó dậy thật khẽ.', who='nam'),
], after=[
    line('One, two, three... This is where I always trod on her foot. She said it kept her awake.',
         'Một, hai, ba... Tới đoạn này là ta thế nào cũng giẫm chân bà ấy. Bà ấy bảo nhờ vậy mà khỏi buồn ngủ.', 'happy'),
    line('They say there will be dancing at the fair. Nonsense, of course. Which evening is it?',
         'Nghe đâu hội chợ có cả khiêu vũ. Vớ vẩn thật. Mà tối nào ấy nhỉ?', 'happy'),
])
gramophone.save()
