"""Job 16, Phúc's candyfloss machine, built like a little cart. The floss in the bowl comes with the show at the end of the job."""
import math
import sys
from pathlib import Path

import bmesh
import numpy as np
from mathutils import Euler
from PIL import Image

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.appliance import PLATED, ZINC, motor, on_back, on_front, on_right, star, tag, terminals, transformer
from kit.curves import arc, filleted, polar, wound
from kit.device import Device, line, pose
from kit.electrics import board, capacitor, chip, lead, resistor
from kit.exploded import explode
from kit.hardware import corners, knob, rivet, screw, washer
from kit.letters import HEAVY, text
from kit.materials import BRASS, BRICK, CREAM, DARK, IVORY, MUSTARD, NAVY, STEEL, TEAL, Material, enamel, fabric, matt, rubber
from kit.outlines import around, circle, edging, grid, grown, moved, polygon, rectangle, scaled, spoke_windows, stroke, union
from kit.pictures import Picture
from kit.shapes import ball, box, cylinder, decal, hoop, lathe, plate, rod, tube
from kit.solid import NEAR, Solid, group

SKY, ROSE = '#93D4F8', '#F07FA8'
BODY, PALE, PINK = enamel(SKY), enamel('#FBF0D8', 'cream enamel'), enamel(ROSE, 'pink enamel')
FLOSS = fabric('#FFA6D0', 'floss').but(glow=0.12)
ALUMINIUM = Material('aluminium', '#E4E9EE', 0.3, metal=0.5, coat=0.5)
BEECH = Material('beech wood', '#D59A58', 0.45, coat=0.3)

cart = Device('cottoncandy', 16, ('Candyfloss machine', 'Máy làm kẹo bông'), short_name=('Candyfloss', 'Kẹo bông'), scale=2,
              tip=('Start with the cap in the middle of the bowl.', 'Bắt đầu từ cái nắp ở giữa lòng chảo.'),
              start=pose(spin=-22, tilt=-36), finish=pose(spin=-20, tilt=-36), palette={'body': SKY, 'trim': ROSE})

# The show spins its floss from this height up.
RIM = cart.point(0, 11.2, 0)[2] + 0.1
LENGTH, DEPTH = 6, 4.2
OUTLINE = rectangle(LENGTH, DEPTH, 0.45)
FLOOR, EAVES, ROOF = 1.0, 4.0, 4.2
AXLE, WHEEL = (1.35, 1.35), 1.35
MOTOR, BELT = (1.85, 0.55), 2.95
DIAL = (-1.75, 1.85)
HOLDER = (3.75, -0.2)
SCREWS = corners(5.2, 3.4, ROOF)


def cloud(size, at):
    puffs = union(circle(radius, centre, 24)
                  for radius, centre in ((0.3, (-0.3, 0)), (0.38, (0, 0.2)), (0.3, (0.3, 0)), (0.28, (0, -0.12))))
    return moved(scaled(puffs, size), *at)


def bowl():
    height = RIM - ROOF
    outside = [(0.42, 0), (2.0, 0, 0.1), (2.62, 0.25, 0.4), (2.7, 0.72), (2.73, 0.95), (2.8, height - 0.1)]
    lip = [(2.98, height - 0.14, 0.06), (3.0, height + 0.04, 0.09), (2.74, height + 0.04, 0.08)]
    inside = [(2.66, height - 0.14), (2.05, 0.09, 0.6), (0.95, 0.09, 0.15), (0.55, 0.42, 0.08), (0.42, 0.42)]
    pan = lathe(outside + lip + inside, ALUMINIUM, 64)
    # The narrow hole is enamel too: sugar in it would be asked for, and no tool finds it.
    pan = pan.painted(BODY, lambda centre, normal: normal.xy.dot(centre.xy) > 0.3 or centre.xy.length < 0.45)
    pan = pan.painted(PINK, lambda centre, normal: centre.z > height - 0.15)
    return (pan + rivet(0.12, PALE).turn(y=90).at(2.7, 0, 0.85).around(20)).at(z=ROOF + 0.005)


def head():
    """The cup that melts the sugar and throws it out through a ring of slits."""
    cup = lathe([(0.12, 0), (0.5, 0), (0.9, 0.12, 0.05), (0.9, 0.22), (0.8, 0.22), (0.8, 0.62), (0.92, 0.62), (0.92, 0.74, 0.04),
                 (0.45, 0.8),
                 (0.3, 0.6), (0.12, 0.6)], PLATED, 40)
    cup = cup.painted(Material('slits', '#C2477A', 0.6), lambda centre,
                      normal: abs(normal.z) < 0.1 and 0.3 < centre.z < 0.55 and centre.xy.length > 0.7)
    bars = box(0.07, 0.11, 0.42, PALE, bevel=0).at(0.83, 0, 0.21).around(24)
    vanes = box(0.55, 0.3, 0.04, PINK, 0.12).turn(x=22).at(1.1, 0, 0.1).around(2, 30)
    return (cup + bars + vanes).at(z=ROOF + 0.72)


def cap():
    def stripe(centre, normal):
        return (np.degrees(np.arctan2(centre.y, centre.x)) + 360) // 30 % 2 == 0

    tent = lathe([(0, 0), (0.76, 0), (0.78, 0.1, 0.04), (0.36, 0.28, 0.2), (0.1, 0.56), (0, 0.56)], PALE, 36).painted(PINK, stripe)
    return (tent + ball(0.17, BRASS).at(z=0.66)).at(z=ROOF + 1.53)


def heater():
    """A china ring with a coiled wire in its groove; it lies under the head."""
    china = lathe([(0.2, 0), (0.95, 0, 0.04), (0.95, 0.2, 0.03), (0.85, 0.2), (0.82, 0.08), (0.56, 0.08), (0.53, 0.2), (0.2, 0.2)], PALE,
                  32)
    wire = tube(wound([(*point, 0.16) for point in arc(0.69, 8, 352)], 0.075, 22, 6), 0.025,
                Material('element', '#F0602A', 0.35, metal=0.2), sides=4)
    soot = decal(circle(0.81) - circle(0.57), matt('#7A5A48', 'soot')).at(z=0.08)
    return (china + soot + wire.named('sugar-heater', moves=False, glow='#FF6A2A') + washer(0.12, 0.3, 0.23).at(z=0.01)).at(z=ROOF + 0.44)


def awning():
    """The top of the cart, with a scalloped valance."""
    top = plate(grown(OUTLINE, 0.14), ROOF - EAVES - 0.005, PALE, bevel=0.07).at(z=EAVES + 0.005)
    top = top.cut(cylinder(0.3, 1).at(z=EAVES - 0.3), cylinder(0.13, 1).at(z=-0.6).at_each(SCREWS))
    rays = decal(around(polygon([(0.6, 0), (1.9, 0.25), (1.9, -0.25)]), 12) & circle(1.85), enamel(SKY, 'blue print')).at(z=ROOF)

    def valance(length, count):
        width = length / count
        flap = rectangle(width, 0.72, (0, 0, width / 2 - 0.001, width / 2 - 0.001), (0, -0.36))
        return group(plate(flap, 0.06, (PINK, PALE)[index % 2], bevel=0.02, under=0).turn(x=-22).at((index + 0.5) * width - length / 2)
                     for index in range(count))

    sides = on_front(valance(5.7, 9), 0, -DEPTH / 2 - 0.08, ROOF - 0.08) + on_right(valance(3.8, 7), LENGTH / 2 + 0.08, 0, ROOF - 0.08)
    return top + rays + sides + sides.turn(z=180)


def signboard():
    sign = Picture('signboard', LENGTH, 3, SKY, 768, (0, 2.5))
    sign.fill(union(cloud(size, at) for size, at in ((0.8, (-0.4, 1.45)), (0.6, (2.3, 3.0)))), '#FFFFFF', 0.9)
    sign.fill(grown(text('Sugar Cloud', 0.44, (-0.4, 2.95), HEAVY), 0.07), '#FFFFFF')
    sign.fill(text('Sugar Cloud', 0.44, (-0.4, 2.95), HEAVY), '#D83C78')
    sign.fill(circle(0.68, DIAL), CREAM).fill(edging(circle(0.68, DIAL), 0.05), '#D83C78')
    return sign.fill(union(circle(0.03 + 0.009 * step, polar(0.55, 210 - 40 * step, DIAL), 12) for step in range(7)), '#D83C78')


def body():
    walls = plate(OUTLINE - grown(OUTLINE, -0.13), EAVES - FLOOR - 0.005, BODY, bevel=0.02).at(z=FLOOR + 0.005)
    walls = walls.cut(on_front(cylinder(0.11, 1).at(z=-0.5), DIAL[0], -DEPTH / 2, DIAL[1]))
    walls = walls.turn(x=-90).printed(signboard(), lambda centre, normal: normal.z > 0.99 and centre.z > DEPTH / 2 - 0.01).turn(x=90)
    skirting = plate(grown(OUTLINE, 0.05) - grown(OUTLINE, -0.05), 0.14, BRASS, bevel=0.03).at(z=FLOOR + 0.01)
    lugs = (cylinder(0.3, 0.5, BODY) + washer(0.12, 0.2, 0.305).at(z=0.2)).cut(cylinder(0.13, 1, DARK).at(z=0.1)).at(z=EAVES - 0.51)
    louvres = on_back(plate(grid(rectangle(1.7, 0.12, 0.059), 1, 4, 0, 0.32), 0.07, PALE, bevel=0.03, under=0), -1.4, DEPTH / 2 - 0.01, 2.2)
    price = on_right(tag('1 cloud, 1 coin', 2.7, 0.7, '#FBF0D8', '#D83C78'), LENGTH / 2, 0, 1.56)
    return walls + skirting + lugs.at_each(place[:2] for place in SCREWS) + louvres + price + handle() + holder()


def handle():
    bar = filleted([(-LENGTH / 2 + 0.05, 1.3, 2.4), (-3.7, 1.3, 2.5, 0.5), (-4.1, 1.3, 3.6, 0.4), (-4.6, 1.3, 3.75)], 3)
    side = tube(bar, 0.09, BRASS) + ball(0.19, PINK).at(*bar[-1])
    return side + side.scaled(1, -1, 1) + rod((-4.6, -1.2, 3.75), (-4.6, 1.2, 3.75), 0.15, BEECH, 0.05)


def holder():
    return (rod((LENGTH / 2 - 0.05, HOLDER[1], 2.9), (HOLDER[0] - 0.2, HOLDER[1], 2.9), 0.07, BRASS)
            + hoop(0.22, 0.1, BRASS).at(*HOLDER, 2.9))


class Web(Picture):
    """A picture with holes. What wears it must be a little see-through itself, or the game would fill them."""

    opacity = 1

    def save(self, stem):
        path = super().save(stem)
        picture = Image.open(path)
        picture.putalpha(Image.fromarray(np.uint8(255 * np.clip(self.opacity, 0, 1))))
        picture.save(path)
        return path


def wisps():
    """Fine threads of sugar that cross in all directions, with holes between them."""
    web = Web('floss wisps', 3, 3, '#FFD6E7', 512)
    threads = [1 - np.abs(2 * web.noise(size, size, seed, 2) - 1) for seed, size in enumerate((7, 11, 16, 23, 32))]
    fine = sum(np.clip(thread - 0.84, 0, 1) / 0.16 for thread in threads)
    tufts = np.clip(web.noise(9, 9, 9, 2) * 2.6 - 0.9, 0, 1)
    web.opacity = tufts * (0.3 + 0.2 * fine)
    return web


def floss():
    """A cloud of spun sugar that stands on z = 0: soft lobes, and round them thin layers of threads in which it fades out."""
    random = np.random.RandomState(4)
    middle, web = np.array((0, 0, 1.2)), wisps()
    rings = ((1, 0, 0, 0.92), (4, 0.3, -0.66, 0.5), (6, 0.56, -0.12, 0.58), (4, 0.4, 0.5, 0.56), (1, 0.1, 0.78, 0.5))
    lobes = [((*polar(far, 360 * (index + random.rand() / 2) / count), height + random.uniform(-0.08, 0.08)),
              size + random.uniform(-0.05, 0.05)) for count, far, height, size in rings for index in range(count)]

    def reach(direction):
        """How far the lobes go from the middle; they run together softly."""
        total = 0
        for place, size in lobes:
            along = np.dot(place, direction)
            inside = size ** 2 - np.dot(place, place) + along ** 2
            total += math.exp(14 * (along + math.sqrt(inside))) if inside > 0 else 0
        return math.log(total) / 14

    def layer(off, uneven, material):
        mesh = bmesh.new()
        bmesh.ops.create_icosphere(mesh, subdivisions=4, radius=1)
        directions = [np.array(vertex.co) for vertex in mesh.verts]
        points = [middle + direction * (reach(direction) + off + random.uniform(-uneven, uneven)) for direction in directions]
        mesh.verts.index_update()
        return Solid.of(points, [tuple(vertex.index for vertex in face.verts) for face in mesh.faces], material, crease=180)

    def veil(off):
        """Printed from three sides, turned another way than the others."""
        turn = Euler(random.uniform(0, 6, 3)).to_matrix().to_4x4()
        skin = layer(off, 0.3 * off, FLOSS.but(opacity=0.99)).transformed(turn)
        for angles in ({}, {'x': 90}, {'y': 90}):
            back = Euler([math.radians(-angles.get(axis, 0)) for axis in 'xyz']).to_matrix().to_4x4()
            skin = skin.turn(**angles).printed(web, lambda centre, normal: abs(normal.z) > 0.57).transformed(back)
        return skin.transformed(turn.inverted())

    return layer(0, 0.012, FLOSS) + group(veil(off) for off in (0.05, 0.11, 0.18))


def sample():
    """A woollen cloud on a paper cone, to show what is for sale."""
    cone = lathe([(0, 0), (0.03, 0), *((0.03 + 0.09 * z, z) for z in np.linspace(0.3, 3.3, 11)), (0, 3.3)], matt('#FBF3E1', 'paper'), 16)
    cone = cone.painted(matt('#4F9FDA', 'blue paper'), lambda centre, normal: centre.z // 0.3 % 2 == 0)
    return (cone + floss().at(z=2.9)).at(z=-0.4).turn(y=12).at(*HOLDER, 2.9)


def wheel():
    spokes = plate(circle(WHEEL - 0.18, sides=48) - spoke_windows(0.3, WHEEL - 0.33, 10, 0.11).simplify(0.01), 0.14, PALE, bevel=0)
    tyre = lathe([(WHEEL - 0.22, -0.05, 0.05), (WHEEL, -0.05, 0.1), (WHEEL, 0.21, 0.1), (WHEEL - 0.22, 0.21, 0.05)], PINK, 48)
    hub = lathe([(0, -0.05), (0.3, -0.05), (0.3, 0.2, 0.05), (0.16, 0.24), (0.14, 0.36, 0.06), (0, 0.38)], BRASS, 20)
    return on_front(spokes + tyre + hub, AXLE[0], -DEPTH / 2 - 0.16, AXLE[1])


def floor_print():
    tin = Picture('cart floor', LENGTH, DEPTH, '#FBF0D8', 768)
    tin.fill(grid(rectangle(0.3, DEPTH), 10, 1, 0.6), '#F6B9CE').fill(rectangle(3.1, 0.75, 0.3, (0.9, -1.45)), '#3F86C0')
    tin.fill(text('NO SUGAR IN HERE', 0.19, (0.9, -1.45), HEAVY), '#FFFFFF').fill(circle(0.95), SKY)
    return tin.fill(around(star(0.1, (0.78, 0)), 10), '#FFFFFF')


def undercarriage():
    floor = plate(grown(OUTLINE, 0.06), 0.22, BODY, bevel=0.06)
    floor = floor.printed(floor_print(), lambda centre, normal: normal.z > 0.99).at(z=FLOOR - 0.22)
    bearers = box(0.5, 0.07, 0.8, BRASS, bevel=0.02).at_each((AXLE[0], y, FLOOR - 0.25) for y in (-DEPTH / 2 - 0.1, DEPTH / 2 + 0.1))
    leg = lathe([(0, 0), (0.24, 0, 0.08), (0.24, 0.2, 0.08), (0.12, 0.26), (0.2, FLOOR - 0.2), (0, FLOOR - 0.2)], BRASS, 16)
    column = lathe([(0, 0), (0.6, 0), (0.6, 0.1, 0.04), (0.3, 0.2, 0.1), (0.24, 1.5), (0.34, 1.55), (0.34, 1.75, 0.04), (0, 1.75)], PINK,
                   24)
    spindle = column + cylinder(0.1, ROOF + 1.3 - FLOOR, STEEL, 0.03) + rivet(0.08, BRASS).at(0.47, 0, 0.1).around(4, 45)
    seat = washer(0.5, 0.74, 0.06, ZINC).at(*MOTOR) + box(1.9, 0.3, 0.1, IVORY).at(DIAL[0] + 0.1, -1.4)
    power = transformer(1.2, 1).at(-1.9, 1) + terminals(3).at(-0.2, 1.55)
    wires = (lead([(-0.56, 1.55, 0.14), (-0.95, 1.65, 0.35), (-1.5, 1.3, 0.5)], MUSTARD)
             + lead([(0.16, 1.55, 0.14), (0.7, 1.6, 0.3), (1.3, 1.15, 0.06)], BRICK)
             + lead([(-0.2, 1.55, 0.14), (-0.8, 0.9, 0.2), (-1.2, 0, 0.08), (-1.7, -0.6, 0.15), (-1.6, -1.16, 0.06)], TEAL))
    floor += tag('Sugar Cloud  400 W', 3.4, 0.9).turn(x=180).at(z=FLOOR - 0.22)
    return (floor + bearers + leg.at_each([(-2.4, -1.6), (-2.4, 1.6)]) + wheel() + wheel().scaled(1, -1, 1)
            + (spindle + seat + power + wires).at(z=FLOOR))


def pulley(radius, material, hole):
    rim = lathe([(radius - 0.2, 0), (radius + 0.06, 0), (radius - 0.04, 0.08), (radius - 0.04, 0.2), (radius + 0.06, 0.28),
                 (radius - 0.2, 0.28)],
                material, 28)
    web = circle(radius - 0.15, sides=28) - circle(hole)
    return rim + plate(web - around(circle(radius * 0.16, (radius * 0.48, 0), 12), 5)
                       if radius > 0.6 else web, 0.12, material, bevel=0).at(z=0.08)


def belt_drive():
    """The large wheel is the motor's, so that the head turns faster than it does."""
    run = (circle(0.36) | circle(0.78, MOTOR)).convex_hull
    belt = plate(grown(run, 0.04) - grown(run, -0.04), 0.13, rubber(BRICK), bevel=0).at(z=0.075)
    return (pulley(0.36, BRASS, 0.11) + pulley(0.78, BRASS, 0.08).at(*MOTOR) + belt).at(z=BELT - 0.14)


def speed_board():
    traces = [[(-0.7, -0.6), (-0.7, 0.2), (-0.4, 0.5)], [(0.7, -0.6), (0.7, 0)], [(-0.3, 0.85), (0.2, 0.85), (0.6, 0.45)],
              [(-0.3, -0.75), (0.3, -0.75)]]
    sheet = board(rectangle(2, 2.1, 0.15), traces, 0.08, print_=text('SPEED', 0.15, (0.55, 0.86), HEAVY), name='speed board', pixels=384)
    pot = cylinder(0.3, 0.16, STEEL, 0.04) + washer(0.1, 0.18, 0.24)
    fitted = pot.at(-0.1, -0.31) + chip(0.55, 0.28, 4).at(0.05, 0.45) + capacitor(0.15, 0.3).at(0.62, 0.2) + resistor(0.4).at(-0.6, 0.8)
    return on_front(sheet + fitted.at(z=0.08), DIAL[0] + 0.1, -1.36, FLOOR + 1.16)


def speed_knob():
    pointer = plate(stroke([(0, 0.04), (0, 0.27)], 0.09), 0.06, PALE, bevel=0.02, under=0).at(z=0.36)
    return on_front((knob(0.43, 0.4, PINK, 12) + pointer).turn(z=30) + cylinder(0.085, 0.45, STEEL).at(z=-0.45), DIAL[0],
                    -DEPTH / 2 - 0.01, DIAL[1])


cart.part('base', ('Cart', 'Gầm xe'), undercarriage(), after=['motor', 'board'])
cart.part('sample', ('Woolly cloud', 'Cây kẹo mẫu'), sample(), (0.21, 0, 1))
cart.part('cap', ('Sugar cap', 'Nắp đổ đường'), cap(), twist=True)
cart.part('head', ('Spinning head', 'Đầu quay'), head(), after=['cap'], pivot=(0, 0, ROOF + 1.1))
cart.part('heater', ('Heater', 'Vòng nhiệt'), heater(), after=['head'])
cart.part('bowl', ('Bowl', 'Lòng chảo'), bowl(), after=['heater', 'sample'], dirtNodes=['bowl.aluminium'])
cart.part('awning', ('Awning', 'Mái hiên'), awning(), after=['bowl'], housing=True)
cart.part('knob', ('Speed knob', 'Núm tốc độ'), speed_knob(), NEAR)
cart.part('body', ('Cart body', 'Thùng xe'), body(), after=['awning', 'knob'], housing=True)
cart.part('belt', ('Belt drive', 'Bộ dây đai'), belt_drive(), after=['body'])
cart.part('motor', ('Motor', 'Mô-tơ'), motor(0.68, 1.55, NAVY, 0.55).at(*MOTOR, FLOOR + 0.065), after=['belt'])
cart.part('board', ('Speed board', 'Bo tốc độ'), speed_board(), after=['body'])
cart.screws(SCREWS, holds='awning', after=['bowl'], solid=screw(0.52, 0.6))

cart.clean('bowl', 'scraper', toolSkin='heatgun', face='+y', bothSides=True, res=512, nodes=['bowl.aluminium'], tough=0.5,
           look='Burnt', strength=1.6)
cart.clean('awning', 'sponge', face='+y', bothSides=True, res=512, tough=0.3)
cart.clean('body', 'sponge', face='+z', view='+z', strength=1.5, res=512, tough=0.5)
cart.repair('board', ('the contacts of the speed control have slid apart', 'tiếp điểm bo tốc độ trượt lệch nhau'), game='slidecircuit',
            board=2, noTeach=True, dmgKind='leak')
cart.repair('heater', ("the heater's circuit is broken", 'mạch mâm nhiệt bị hở'), game='rotate', tier=1, board=4)
cart.plan(role='practice', intro='slidecircuit, heat gun', basePart='base', loose=['knob'],
          faceUp=['board:0,0,1', 'bowl:0,1,0', 'awning:0,1,0'])
explode(cart, sink=8, last='cap', lift=0,
        out=dict(sample=6, motor=1.5, board=1.5, belt=2.8, body=7.6, awning=10, s=11.4, bowl=12, heater=15, head=16.4, cap=17.8, knob=2),
        y=dict(knob=7.6), x=dict(sample=-1))

cart.story('phuc', ('Phúc', 'Chú Phúc'), opening=[
    line("Clouds! Pink clouds, fresh clouds! That's what I'll shout at the fair. Have a sesame sweet.",
         'Mây đây! Mây hồng, mây mới ra lò đây! Hôm hội chợ tôi sẽ rao thế đấy. Anh ăn cái kẹo vừng đi.', 'happy'),
    line('Last night I had a trial run. It made one long brown string, and threw it at my wife.',
         'Tối qua tôi chạy thử. Nó kéo ra đúng một sợi nâu dài ngoẵng, rồi quăng thẳng vào bà xã tôi.', 'worried'),
    line('Too hot and too slow. And I think half the sugar is in the works.',
         'Nóng quá mà lại quay chậm. Chắc nửa chỗ đường chui vào máy rồi chú ạ.',
         who='nam'),
], after=[
    line('Clouds! Real clouds! Here, the first is yours. And the second. You look thin.',
         'Mây! Mây thật rồi! Đây, cây đầu tiên của anh. Cả cây thứ hai nữa. Trông anh gầy quá.', 'happy'),
    line('These, and my doughnuts. Khai may bring his toast, if he likes. Somebody has to come second.',
         'Có món này, lại thêm bánh vòng của tôi. Ông Khải thích thì cứ mang bánh mì nướng ra. Phải có người về nhì chứ.', 'happy'),
])
cart.save()
