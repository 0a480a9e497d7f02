"""Job 6, An's star projector: a ringed planet on three legs. A laser shines off a mirror, up through a turning disc of stars."""
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc, polar, smooth
from kit.device import Device, line, pose
from kit.electrics import battery, lead
from kit.exploded import explode
from kit.hardware import boss, gear, knob, places_around, rivet, screw, washer
from kit.letters import HEAVY, text_on_arc
from kit.materials import BRASS, BRICK, CHROME, COPPER, CREAM, DARK, GLASS, IVORY, MUSTARD, STEEL, TEAL, Material, enamel, plastic
from kit.outlines import around, circle, cog, edging, moved, oval, polygon, rectangle, ring, sector, softened, stroke, turned, union
from kit.pictures import Picture
from kit.playthings import crescent, fan, motor, small_board, star
from kit.shapes import ball, box, cylinder, hoop, lathe, plate, tube
from kit.solid import DOWN, group

MIDNIGHT, GOLD = '#14296A', '#F0C25A'
NIGHT, PALE, RED = enamel(MIDNIGHT), enamel(CREAM, 'cream enamel'), enamel(BRICK, 'red enamel')
LINING = plastic('#6F8BD0', 'lining')
STARLIGHT = Material('starlight', '#FFE08A', 0.3, coat=0.6, glow=0.4)

RADIUS, INNER, DECK, BOTTOM = 3, 2.82, -1, -2.55
RING, RING_TOP = 4.5, 0.14
RING_SCREWS = places_around(3, 3.42, 90, RING_TOP)
AXLE, DISC, BRIDGE = (0, 1.05), 0.5, 0.85
POSTS = [(-2.2, 0.1), (2.2, 0.1)]

# Each is a line through its stars, as (degrees round, degrees up).
CONSTELLATIONS = [
    [(-150, 40), (-136, 46), (-121, 42), (-108, 35), (-106, 20), (-86, 21), (-84, 38), (-108, 35)],
    [(12, 26), (24, 44), (40, 32), (56, 50), (72, 34)],
    [(105, 18), (122, 34), (126, 54), (146, 38), (122, 34)],
    [(168, 16), (182, 30), (196, 20)],
]
LONE_STARS = [(-64, 14), (-128, 17), (-100, 56), (-12, 16), (-10, 54), (46, 14), (88, 52), (84, 16), (148, 15), (180, 52), (-146, 22)]


def towards(round_, up):
    return np.array([*polar(np.cos(np.radians(up)), round_), np.sin(np.radians(up))])


def on_globe(solid, round_, up):
    """Bends a flat relief onto the planet, upright as seen from outside."""
    def bend(x, y, z):
        way = np.array([x, y, RADIUS])
        return way / np.linalg.norm(way) * (RADIUS + z)
    return solid.warped(bend).turn(x=90 - up).turn(z=round_ + 90)


def night_sky():
    sky = Picture('night sky', 6.1, 6.1, MIDNIGHT, 768, grainy=True)
    x, y = sky.places()
    fade = np.clip((2.95 - np.hypot(x, y)) / 0.7, 0, 1)
    milky_way = np.exp(-((y * 0.8 + x * 0.6 + 0.5) / 0.95) ** 2) * fade
    sky.wash(milky_way * (sky.noise(6, 6, 4, 4) * 1.3 - 0.15), '#4A6CD0').wash(milky_way ** 3 * (sky.noise(9, 9, 2) - 0.35), '#C8B8F0')
    random = np.random.RandomState(6)
    dust = [circle(random.uniform(0.01, 0.026), polar(2.75 * random.rand() ** 0.5, 360 * random.rand()), 8) for _ in range(240)]
    return sky.fill(union(dust), '#DDE4FF', 0.9)


def sleeping_moon():
    face = plate(crescent(0.78, turn=18), 0.14, STARLIGHT, bevel=0.04, under=0).at(z=-0.06)
    eye = stroke(arc(0.11, 205, 345, (-0.52, 0.04), 6), 0.04) | stroke(arc(0.12, 225, 315, (-0.34, -0.34), 6), 0.036)
    return face + plate(eye, 0.04, enamel('#8A5A20', 'moon face'), bevel=0).at(z=0.06)


def dome():
    outer, inner = arc(RADIUS, 4, 74, steps=14), arc(INNER, 73, 0, steps=7)
    cap = lathe([(RADIUS, 0.01), *outer, *inner[:-1], (INNER, 0.01)], NIGHT, 64)
    cap = cap.painted(LINING, lambda centre, normal: normal.dot(centre) < -1).printed(night_sky(), lambda c, normal: normal.dot(c) > 2)
    band = lathe([(2.9, 0.16), (3.07, 0.16, 0.04), (3.05, 0.38, 0.05), (2.9, 0.38)], BRASS, 64)
    collar = lathe([(0.66, 2.66), (0.98, 2.76), (0.98, 3, 0.05), (0.86, 3.03), (0.84, 3.2, 0.05), (0.66, 3.2, 0.03)], BRASS)
    eye = lathe([(0, 2.95), (0.67, 2.95), *arc((0.67, 0.3), 0, 90, (0, 3.08), 6)], Material('eye', '#7FD0F0', 0.06, coat=1, glow=0.3))

    def spark(radius, points=5):
        outline = softened(star(radius, points=points, waist=0.5 if points == 5 else 0.36), 0.015, 0)
        return plate(outline, 0.1, STARLIGHT, 0.012, 0).at(z=-0.04)

    named = list(dict.fromkeys(place for figure in CONSTELLATIONS for place in figure))
    stars = group(on_globe(spark(0.27 if index % 3 == 0 else 0.2).turn(z=23 * index), *place) for index, place in enumerate(named))
    stars += group(on_globe(spark(0.19, 4), *place) for place in LONE_STARS) + on_globe(sleeping_moon(), -46, 36)
    lines = []
    for figure in CONSTELLATIONS:
        for start, end in zip(figure, figure[1:]):
            ways = np.linspace(towards(*start), towards(*end), 5)
            lines.append(tube([tuple(way / np.linalg.norm(way) * RADIUS) for way in ways], 0.024, BRASS, sides=6))
    return cap + band + collar + group(lines) + (stars + eye).named('stars', moves=False, glow='#FFE9A8')


def moon_phase(share):
    """What is lit of a moon of radius 0.27, `share` of the way from new to new."""
    lit = rectangle(0.3, 0.6, at=(0.15 if share < 0.5 else -0.15, 0)) & circle(0.27, sides=32)
    bulge = np.cos(share * 2 * np.pi)
    terminator = oval(max(0.005, 0.27 * abs(bulge)), 0.27, sides=32)
    return lit - terminator if bulge > 0 else lit | terminator


def rocket():
    """Lies along y."""
    hull = lathe([(0, -0.5), *smooth([(0.17, -0.5), (0.28, -0.05), (0.23, 0.35), (0.02, 0.72)], 4), (0, 0.72)], PALE)
    hull = hull.painted(RED, lambda centre, normal: centre.z > 0.36)
    fin = plate(polygon([(0.15, -0.05), (0.48, -0.4, 0.1), (0.46, -0.72), (0.15, -0.45)]), 0.07, RED).at(z=-0.035).turn(x=90)
    flame = lathe([(0, -0.95), (0.13, -0.62, 0.1), (0.1, -0.5), (0, -0.5)], enamel(MUSTARD, 'flame'))
    porthole = (washer(0.08, 0.13, 0.05) + cylinder(0.09, 0.035, enamel(TEAL, 'porthole'))).at(0, 0.08, 0.25)
    return (hull + fin.around(3, 90) + flame).turn(x=-90) + porthole


def moon_ring():
    face = Picture('moon phases', 9.1, 9.1, '#F6E4B8', 1024)
    face.fill(ring(2.9, 3.3), '#E9B565').fill(ring(3.3, 3.34) | ring(4.3, 4.33), BRICK)
    face.fill(around(rectangle(0.1, 0.02, at=(4.25, 0)), 96), MIDNIGHT)
    for index in range(12):
        degrees = 15 + 30 * index
        place = polar(3.8, degrees)
        face.fill(circle(0.31, place, 32), MIDNIGHT).fill(moved(turned(moon_phase(index / 12), degrees + 90), *place), '#FFDF86')
        face.fill(star(0.12, polar(3.9, degrees + 15), 4, 0.35, degrees), BRICK)
    disc = lathe([(3.03, 0), (RING - 0.06, 0), (RING - 0.06, RING_TOP), (3.03, RING_TOP)], PALE, 72)
    disc = disc.printed(face)
    rim = lathe([(RING - 0.1, -0.03), (RING + 0.06, -0.03, 0.05), (RING + 0.06, 0.2, 0.06), (RING - 0.1, 0.2, 0.04)], BRASS, 72)
    stalk = washer(0.04, 0.16, 0.07) + cylinder(0.05, 0.5, BRASS)
    ship = (stalk + rocket().scaled(1.3).turn(x=16).at(z=0.78)).at(3.95, 0, RING_TOP).turn(z=-60)
    moon = (stalk + ball(0.3, enamel('#E9917A', 'moon')).at(z=0.66)).at(*polar(3.95, 180), RING_TOP)
    return disc + rim + ship + moon


def deck():
    chart = Picture('star chart', 5.4, 5.4, '#EAD9B0', 768)
    chart.fill(union(edging(circle(radius, sides=72), 0.018) for radius in (0.7, 1.3, 1.9, 2.25)), '#A58650')
    chart.fill(around(rectangle(1.55, 0.014, at=(1.47, 0)), 12), '#A58650').fill(ring(2.27, 2.8), MIDNIGHT)
    chart.fill(text_on_arc('LITTLE  NIGHT', 0.19, 2.44, 90, HEAVY, 0.3) | text_on_arc('KEEP LOOKING UP', 0.17, 2.44, -90, HEAVY, 0.2), GOLD)
    chart.fill(star(0.68, points=8, waist=0.42), '#E9B565')
    chart.fill(circle(0.64, polar(1.55, -45)), '#3A322C').fill(moved(around(rectangle(1.3, 0.05), 4), *polar(1.55, -45)), '#A58650')
    chart.fill(turned(edging(rectangle(1.9, 1.04, 0.12, (1.45, 0)), 0.035), 225), BRICK)
    chart.fill(turned(stroke([(0.5, 0), (2.1, 0)], 0.05) | star(0.24, (1.6, 0), 8, 0.4), 225), BRICK)
    return cylinder(2.66, 0.1, PALE, sides=64).printed(chart).at(z=DECK - 0.1)


def leg():
    spine = smooth([(2.05, 0, -1.95), (2.6, 0, -2.45), (2.85, 0, -3.2), (2.95, 0, -3.75)], 4)
    socket = lathe([(0, 0), (0.42, 0), (0.42, 0.14, 0.06), (0.26, 0.24), (0, 0.24)], BRASS).aim((0.74, 0, -0.68)).at(2.15, 0, -1.98)
    return tube(spine, 0.2, BRASS, sizes=[1.1, 1, 0.65]) + socket + ball(0.32, RED).at(2.96, 0, -3.85)


def bowl():
    outer, inner = arc(RADIUS, -58, 0, steps=12), arc(INNER, 0, -23, steps=3)
    body = lathe([(0, BOTTOM + 0.4), (1.2, BOTTOM + 0.4), (1.2, BOTTOM), *outer, *inner, (0, inner[-1][1])], NIGHT, 64)
    body = body.painted(LINING, lambda centre, normal: normal.dot(centre) < -1 and centre.z > -1.2)
    body = body.painted(LINING, lambda centre, normal: centre.xy.length < 1.21 and centre.z < -2)
    sink = group(washer(radius - 0.09, radius, 0.22, COPPER) for radius in (0.55, 0.8, 1.05)) + cylinder(0.3, 0.26, BRASS, 0.06)
    body += sink.turn(x=180).at(z=BOTTOM + 0.4)
    lugs = (plate(rectangle(0.85, 0.7, (0.34, 0, 0, 0.34), (3.33, 0)), 0.36, BRASS, 0.05).at(z=-0.37)
            .cut(cylinder(0.14, 1, DARK).at(3.42, 0, -0.33)).around(3, 90))
    dial = washer(0.2, 0.58, 0.12, PALE).at(z=-0.06) + knob(0.36, 0.36, RED, 12)
    stud = plate(star(0.2), 0.08, BRASS, 0).at(z=-0.04)
    trim = on_globe(dial, -90, -32) + group(on_globe(stud, turn, -30) for turn in range(-66, 250, 24))
    mirror = (box(0.62, 0.08, 0.72, BRASS) + box(0.5, 0.04, 0.6, CHROME).at(0, -0.045, 0.06)).turn(x=-45).at(0, -0.22, 0.12)
    mirror = (cylinder(0.36, 0.12, BRASS, 0.03) + mirror).turn(z=-45)
    posts = (boss(BRIDGE - DECK, BRASS, 0.2, 0.13)).at_each(POSTS)
    socket = washer(0.5, 0.6, 0.2, RED).at(*AXLE)
    clips = box(0.07, 0.5, 0.6, BRASS).at(0.92).mirrored().turn(z=-45).at(1.3, 1.3)
    wires = (lead([(1.95, 0.58, 0.06), (1.5, 0.2, 0.08), (0.7, 0.3, 0.06), (0.45, 0.5, 0.06)], BRICK)
             + lead([(0.6, 2, 0.06), (0, 1.95, 0.1), (-0.55, 2, 0.06)], TEAL)
             + lead([(-1.85, 0.55, 0.06), (-1.7, 0, 0.08), (-2, -0.6, 0.06)], MUSTARD))
    return body + lugs + trim + leg().around(3, 90) + deck() + (mirror + posts + socket + clips + wires).at(z=DECK)


def laser():
    barrel = lathe([(0, 0), (0.2, 0), (0.2, 0.05), (0.28, 0.05), (0.28, 0.4, 0.03), (0.24, 0.42), (0.24, 1.7, 0.04), (0, 1.7)], BRASS)
    beam = cylinder(0.15, 0.04, Material('diode', '#58F08A', 0.1, coat=1, glow=0.5)).at(z=-0.03).named('diode', False, glow='#58F08A')
    label = Picture('laser label', 1.1, 0.9, BRICK, 256)
    warning = polygon([(-0.36, -0.28, 0.08), (0.36, -0.28, 0.08), (0, 0.36, 0.08)])
    label.fill(warning, GOLD).fill(star(0.17, (0, -0.07), 8, 0.4), '#3A322C')
    block = box(1.1, 0.9, 0.74, RED, 0.08, 0.05).printed(label, lambda centre, normal: normal.z > 0.99).at(1.55)
    fins = box(0.07, 1.04, 0.6, STEEL, bevel=0.02).at_each((x, 0, 0.05) for x in np.linspace(1.12, 1.98, 6))
    return ((barrel + beam).turn(y=90).at(0.6, 0, 0.38) + block + fins).turn(z=225).at(z=DECK + 0.01)


def star_disc():
    slide = Picture('star slide', 3, 3, '#1B2160', 512)
    for index, colour in enumerate(('#3A4FB0', '#7A4FB5', '#24877C', '#B0487A')):
        slide.fill(softened(sector(0.42, 1.24, 90 * index + 4, 90 * index + 86), 0.08, 0), colour)
    slide.fill(crescent(0.26, polar(0.85, 45)) | star(0.28, polar(0.85, 135)), '#FFE08A')
    planet = circle(0.17) | turned(edging(oval(0.32, 0.09), 0.035), 20)
    comet = circle(0.1, (0.16, 0)) | polygon([(0.16, 0.1), (-0.32, 0.12), (-0.1, 0), (-0.3, -0.1), (0.16, -0.1)])
    slide.fill(moved(planet, *polar(0.85, 225)) | moved(turned(comet, 45), *polar(0.85, 315)), '#FFE08A')
    slide.fill(around(circle(0.025, polar(1.1, 16)) | circle(0.02, polar(0.6, 70)) | circle(0.03, polar(1.08, 74)), 4), '#FFFFFF')
    rim = plate(cog(44, 0.064) - circle(1.28), 0.12, BRASS, bevel=0)
    wheel = cylinder(1.3, 0.08, plastic(MIDNIGHT, 'slide')).at(z=0.02).printed(slide) + rim + washer(0.1, 0.3, 0.16) + rivet(0.12).at(z=0.12)
    return wheel.named('slide', spin=0.7).at(*AXLE, DISC)


def lens():
    arms = softened(stroke([POSTS[0], (0, 0), POSTS[1]], 0.52) | circle(0.86), 0.1, 0.5) - circle(0.6)
    barrel = lathe([(0.58, 0.05), (0.74, 0.05), (0.74, 0.5), (0.8, 0.52), (0.8, 0.82, 0.05), (0.62, 0.82, 0.03), (0.58, 0.6)], RED)
    glass = lathe([(0, 0.55), (0.6, 0.55), *arc((0.6, 0.26), 0, 90, (0, 0.66), 5)], GLASS.but(colour='#9FDCF5', opacity=0.45))
    return (plate(arms, 0.12, BRASS, 0.03) + barrel + hoop(0.77, 0.09, BRASS).at(z=0.3) + glass).at(z=BRIDGE)


def vent():
    slots = around(stroke([(0.62, 0), (1.12, 0)], 0.16), 14)
    grille = plate(circle(1.5) - slots, 0.14, PALE, 0.03) + plate(star(0.4), 0.08, BRASS, 0.02, 0).at(z=0.13)
    return (grille + hoop(1.47, 0.14, BRASS).at(z=0.09)).turn(x=180).at(z=BOTTOM - 0.005)


def drive():
    pinion = gear(14, 0.075, 0.14, IVORY, spokes=0).at(z=1.24)
    return (motor(0.48, 1.1, TEAL) + pinion).at(*AXLE, DECK + 0.01)


projector = Device('starprojector', 6, ('Star projector', 'Máy chiếu sao'), short_name=('Star projector', 'Máy chiếu sao'),
                   tip=('The dome twists off. The vent underneath holds the fan.', 'Xoay để mở vòm. Lưới gió ở mặt dưới giữ cái quạt.'),
                   start=pose(spin=-8, tilt=-32), finish=pose(spin=-8, tilt=-32), palette={'body': MIDNIGHT, 'trim': CREAM})

part = projector.part
part('bowl', ('Bowl', 'Thân máy'), bowl(), after=['ring', 'laser', 'fan', 'motor', 'battery', 'board', 'vent'], housing=True)
part('laser', ('Laser', 'Đèn laser'), laser(), after=['lens'])
part('fan', ('Cooling fan', 'Quạt gió'), fan(1.5, 0.5, plastic(TEAL, 'fan frame'), IVORY, 'rotor').at(1.55).turn(z=-45).at(z=DECK + 0.01),
     after=['lens', 'vent'])
part('motor', ('Motor', 'Mô-tơ'), drive(), after=['disc'])
part('battery', ('Battery', 'Pin'), battery(1.66, 0.33).turn(z=-45).at(1.28, 1.32, DECK + 0.34), after=['disc'])
part('board', ('Dimmer board', 'Bo chỉnh sáng'), small_board(1.6, 0.85, 'DUSK').turn(z=45).at(-1.3, 1.3, DECK + 0.01), after=['disc'])
part('disc', ('Star disc', 'Đĩa sao'), star_disc(), after=['lens'])
part('lens', ('Lens', 'Thấu kính'), lens(), after=['dome'])
part('ring', ('Moon ring', 'Vành trăng'), moon_ring(), after=['dome'])
part('dome', ('Star dome', 'Vòm sao'), dome(), twist=True, housing=True)
part('vent', ('Vent grille', 'Lưới gió'), vent(), out=DOWN)
projector.screws([(x, y, BRIDGE + 0.12) for x, y in POSTS], holds='lens', after=['dome'], solid=screw(0.48, 0.6))
projector.screws(RING_SCREWS, holds='ring', prefix='r', solid=screw(0.5, 0.45))

projector.clean('dome', 'brush', faces=['+y', '+x', '-x', '+z', '-z'], strength=1.5, res=512, tough=0.5)
projector.clean('vent', 'air', face='-y', view='-y', bothSides=True, tough=0.1)
projector.clean('ring', 'brush', face='+y', res=512, tough=0.12, nodes=['ring.moon-phases'])
projector.repair('laser', ('the beam misses its mirror', 'tia laser chiếu lệch gương'), game='laser')
projector.plan(role='teach', intro='laser, air', basePart='bowl', loose=['motor', 'board'], faceUp=['vent:0,-1,0'],
               upright=['dome'])
explode(projector, sink=3, last='dome', lift=0.3,
        out=dict(ring=0.9, r=2, laser=3, fan=3, motor=3, battery=3, board=3, disc=3.7, lens=4.4, s=5.4, dome=8, vent=0.6))

projector.story('an', ('An', 'An'), rainy=True, opening=[
    line('Um. I have to give a talk at the school on Friday. To thirty children. With my face.',
         'Dạ... thứ Sáu này em phải nói chuyện ở trường. Trước ba mươi đứa nhỏ. Tụi nó sẽ nhìn em.', 'worried'),
    line('If this works, the room is dark and they all look at the ceiling. But the Great Bear has slid onto the floor.',
         'Nếu máy chạy thì phòng sẽ tối, ai cũng nhìn lên trần. Mà chòm Gấu Lớn lại tuột xuống sàn mất rồi.'),
    line("Let's put him back in the sky, then.", 'Vậy để anh đưa chú gấu về lại bầu trời.', who='nam'),
], after=[
    line('Oh! There is Mizar, and little Alcor beside it! That light set out eighty years ago, and did you know that...',
         'Ôi! Sao Mizar kìa, cả Alcor bé xíu bên cạnh! Ánh sáng ấy lên đường từ tám mươi năm trước, mà anh biết không...', 'happy'),
    line('Sorry. That was the first ten minutes of the talk. I think I can do it.',
         'Em xin lỗi. Đó là mười phút đầu của bài nói. Chắc là em làm được.', 'happy'),
])
projector.save()
