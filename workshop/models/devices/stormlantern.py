"""Job 28, the watchman's storm lantern. Nothing burns in it: it keeps fireflies, who see the last one home."""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc, polar, smooth
from kit.device import line, pose
from kit.exploded import explode
from kit.hardware import knob, places_around
from kit.letters import HEAVY, text, text_on_arc
from kit.materials import BRASS, CREAM, DARK, GLASS, STEEL, Material, enamel, fabric, matt, rubber
from kit.outlines import around, blob, circle, moved, polygon, rectangle, ring, stroke, union
from kit.pictures import Picture
from kit.playthings import crescent, star
from kit.recipe import Recipe, kit
from kit.shapes import ball, cylinder, decal, lathe, plate, rod, tube
from kit.solid import DOWN, group

SIGNAL, NIGHT, MOSS, GLOW = '#E0351B', '#232F57', '#5E8C3E', '#D9FF5E'
BODY = Material('painted tin', SIGNAL, 0.3, metal=0.5, coat=0.7)
PALE, LINING = enamel(CREAM, 'cream enamel'), enamel('#8E2416', 'lining')
LIGHT_TAIL = Material('firefly light', '#E4FF7A', 0.3, glow=0.35)

TANK, WALL, DECK = 2.35, 0.92, 1.42
GLOBE, CAGE, CROWN = 1.4, 1.6, 5.25
FLY_SCREWS = places_around(2, 1.12, 20, DECK + 0.12)
FLIES = [(-0.55, -0.42, 1.3), (0.42, -0.56, 1.0), (0.02, -0.3, 2.05), (-0.25, 0.5, 1.65), (0.72, 0.05, 1.7), (-0.72, 0.1, 2.45),
         (0.5, -0.45, 2.75), (0.15, 0.55, 2.6), (-0.25, -0.55, 3.15)]


def way_home():
    """A map: the street by night, with a light at every corner."""
    chart = Picture('way home', 4.2, 4.2, NIGHT, 640)
    random = np.random.RandomState(28)
    specks = [circle(random.uniform(0.012, 0.03), polar(2.1 * random.rand() ** 0.5, 360 * random.rand()), 8) for _ in range(90)]
    chart.fill(union(specks), '#8FA6E0')
    path = smooth([(-1.5, -1.05), (-0.7, -0.75), (-0.35, -0.1), (0.4, 0.1), (0.75, 0.7), (0.2, 1.2)], 8)
    chart.fill(stroke(path, 0.26), '#3E5190').fill(union(circle(0.05, point) for point in path[::4]), GLOW)
    house = rectangle(0.5, 0.36) | polygon([(-0.34, 0.16), (0.34, 0.16), (0, 0.48)])
    for place, colour in (((-1.05, 0.25), '#D98A5A'), ((0.05, -0.75), '#C9604A'), ((1.25, 0.05), '#E3B45A'), ((-0.35, 0.75), '#7FA88A')):
        chart.fill(moved(house, *place), colour).fill(rectangle(0.13, 0.15, at=(place[0], place[1] - 0.02)), '#FFE9A0')
    chart.fill(moved(crescent(0.26), 1.1, 1.15), '#FFE9A8')
    return chart.fill(text_on_arc('THE WAY HOME', 0.2, 1.78, -90, HEAVY, 0.15), '#FFE9A8')


def good_night():
    """On the other side, where only a mender looks."""
    card = Picture('good night', 4.5, 4.5, '#F3E2BA', 448).fill(union(ring(r, r + 0.05) for r in (1.95, 2.06)), SIGNAL)
    card.fill(moved(crescent(0.62), 0, 0.35), '#E9A83A').fill(star(0.16, (0.62, 0.75)) | star(0.1, (0.85, 0.35)), SIGNAL)
    return card.fill(text('SLEEP WELL', 0.3, (0, -0.75), HEAVY, 0.08), NIGHT)


def on_tank(outline, material, height):
    """Flat letters laid round the tank's wall."""
    def bend(x, y, z):
        return (TANK + z) * math.sin(x / TANK), -(TANK + z) * math.cos(x / TANK), height + y
    return decal(outline, material).warped(bend)


def frame():
    tank = lathe([(TANK - 0.14, 0), (TANK, 0, 0.03), (TANK, 1.05, 0.12), (1.72, 1.42, 0.12), (1.72, 1.62, 0.05), (1.56, 1.62, 0.03),
                  (1.56, 1.3), (TANK - 0.2, 0.95), (TANK - 0.14, 0.9)], BODY, 60)
    tank = tank.painted(LINING, lambda c, n: c.xy.length < TANK - 0.1 and n.xy.dot(c.xy) < 0)
    floor = cylinder(TANK - 0.12, 0.1, PALE, sides=48).printed(way_home()).turn(x=180).printed(good_night()).turn(x=-180).at(z=WALL - 0.1)
    bands = lathe([(TANK - 0.02, 0.06), (TANK + 0.06, 0.06, 0.03), (TANK + 0.06, 0.2, 0.03), (TANK - 0.02, 0.2)], BRASS, 60)
    bands += lathe([(1.68, 1.5), (1.78, 1.5, 0.03), (1.78, 1.62, 0.03), (1.68, 1.62)], BRASS, 48)
    words = on_tank(text('LAST ONE HOME', 0.34, weight=HEAVY, spacing=0.06), matt('#FFF0CC', 'print'), 0.64)
    words += on_tank(union(star(0.14, (x, 0)) for x in (-2.1, 2.1, -2.6, 2.6)), matt('#FFD34A', 'stars'), 0.64)
    words += group(lathe([(TANK, z), (TANK + 0.012, z), (TANK + 0.012, z + 0.05), (TANK, z + 0.05)], PALE, 60) for z in (0.32, 0.93))
    pipe = tube(smooth([(2.2, 0, 0.75), (2.85, 0, 1.3), (2.95, 0, 2.6), (2.9, 0, 4.2), (2.5, 0, 5.1), (1.85, 0, 5.3)], 5), 0.23, BODY, 12)
    collar = lathe([(0.22, -0.1), (0.34, -0.1, 0.04), (0.34, 0.1, 0.04), (0.22, 0.1)], BRASS, 16)
    pipes = (pipe + collar.at(2.95, 0, 2.6) + collar.at(2.91, 0, 4.1)).mirrored()
    crown = lathe([(1.68, CROWN), (2.06, CROWN, 0.05), (2.06, CROWN + 0.26, 0.05), (1.68, CROWN + 0.26, 0.03)], BODY, 52)
    dial = (knob(0.36, 0.3, BRASS, 14) + cylinder(0.15, 0.5, BRASS).at(z=-0.3)).named('knob')
    dial = dial.turn(y=90).turn(z=18).at(*polar(TANK + 0.12, 18), 0.64)
    return tank + floor + bands + words + pipes + crown + bail() + dial


def bail():
    """The handle, folded back."""
    hoop = tube([(x, 0, y) for x, y in arc((2.42, 2.9), 0, 180, (0, 0), 22)], 0.09, BRASS, 7)
    wood = Material('wooden grip', '#A8683A', 0.45, coat=0.4)
    grip = tube([(x, 0, y) for x, y in arc((2.42, 2.9), 66, 114, (0, 0), 8)], 0.24, wood, 12, sizes=[0.7, 1, 1.05, 1, 0.7])
    ears = cylinder(0.26, 0.18, BRASS, 0.04, 18).turn(y=90).at(2.32).mirrored()
    return (hoop + grip + ears).turn(x=-62).at(0, 0.1, CROWN + 0.12)


def top_cap():
    skirt = lathe([(1.62, 5.53), (2.14, 5.53, 0.04), (2.08, 5.78, 0.08), (1.15, 6.32, 0.2), (0.95, 6.5), (0.95, 6.9), (0.82, 6.9),
                   (0.82, 6.45), (1.02, 6.24), (1.66, 5.9), (1.62, 5.6)], BODY, 52)
    hole = plate(star(0.19), 1.4, LINING, 0)
    stars = group(hole.aim((0.62, 0, 0.78)).at(1.02, 0, 5.4).turn(z=45 * index) for index in range(8))
    lamp = lathe([(0.7, 5.7), (1.4, 5.75), (1.0, 6.12), (0.7, 6.12)], Material('lamplight', '#FFF3B8', 0.5, glow=0.2), 32)
    hat = lathe([(0, 6.98), (1.24, 6.86), (1.3, 6.92, 0.04), (0.85, 7.24, 0.3), (0.2, 7.42, 0.1), (0, 7.42)], BODY, 44)
    pillars = rod((0.88, 0, 6.85), (0.88, 0, 7.05), 0.07, BRASS).around(4, 45)
    stripes = lathe([(2.09, 5.6), (2.135, 5.6), (2.12, 5.68), (2.08, 5.68)], PALE, 52)
    stripes += lathe([(1.2, 6.83), (1.34, 6.86, 0.03), (1.34, 6.96, 0.03), (1.2, 6.98)], BRASS, 44)
    stripes += lathe([(0.94, 6.62), (1.04, 6.62, 0.02), (1.04, 6.78, 0.02), (0.94, 6.78)], BRASS, 36) + ball(0.19, BRASS).at(z=7.5)
    return skirt.cut(stars) + lamp.named('cap-light', moves=False, glow='#C9E85A') + hat + pillars + stripes


def guard():
    """Bowed round the glass."""
    def belly(z):
        return CAGE - 0.1 + 0.1 * math.sin(math.pi * (z - 1.7) / 3.5)

    stave = tube([(belly(z), 0, z) for z in np.linspace(1.7, 5.2, 9)], 0.06, STEEL, 6)
    hoops = group(tube([(*polar(belly(z), degrees), z) for degrees in range(0, 361, 9)], thickness, STEEL, 6)
                  for z, thickness in ((1.72, 0.075), (3.45, 0.05), (5.18, 0.075)))
    return stave.around(6, 0) + hoops


def globe():
    clear = GLASS.but(colour='#F4FFE8', opacity=0.16)
    outer = [(1.26, 1.72), (1.34, 1.78, 0.05), (GLOBE, 2.7, 0.8), (GLOBE - 0.03, 3.7, 0.8), (1.08, 5.05, 0.1)]
    return lathe([*outer, (1.0, 5.05), (GLOBE - 0.11, 3.7, 0.8), (GLOBE - 0.08, 2.7, 0.8), (1.26, 1.8)], clear, 40)


def firefly(index):
    """Flies along -y, its light behind."""
    body = ball(0.1, matt('#3A2A20', 'firefly')).scaled(0.9, 1.5, 0.85) + ball(0.075, matt('#B5482C', 'firefly head')).at(0, -0.17, 0.02)
    wing = plate(blob([(0, 0), (0.1, 0.1), (0.16, 0.32), (0.04, 0.3)], 2), 0.02, Material('wing', '#F3E8C0', 0.3, coat=0.5), 0)
    wings = wing.turn(y=-26, z=-26).at(0.04, -0.06, 0.08).mirrored()
    tail = ball(0.125, LIGHT_TAIL).scaled(1, 1.35, 0.95).named(f'fly{index}', moves=False, glow=GLOW).at(0, 0.2, -0.01)
    return body + wings + tail


def inky():
    """Sits in the grass, and wants one."""
    coat = Material('black cat', '#23222C', 0.4, coat=0.4)
    body = lathe([(0, 0), (0.2, 0), (0.23, 0.14, 0.1), (0.11, 0.4, 0.1), (0, 0.44)], coat, 14).scaled(0.95, 1.15, 1)
    ear = lathe([(0, 0), (0.065, 0), (0, 0.14)], coat, 6).turn(y=22).at(0.085, 0, 0.1)
    head = ball(0.155, coat).scaled(1.1, 0.95, 0.92) + ear.mirrored()
    head += ball(0.035, Material('cat eye', '#FFD34A', 0.2, glow=0.3)).at(0.06, -0.135, 0.03).mirrored()
    tail = tube(smooth([(0.12, 0.14, 0.05), (0.34, 0.1, 0.05), (0.36, -0.14, 0.05), (0.2, -0.24, 0.06)], 3), 0.045, coat, 6)
    return body + head.turn(x=-28).at(0, -0.05, 0.5) + tail


def fireflies():
    """A tuft of grass, each fly on a wire of its own."""
    foot = WALL - DECK + 0.01
    disc = lathe([(0, 0), (1.1, 0), (1.1, foot), (1.2, foot), (1.3, 0), (1.3, 0.12, 0.03), (0, 0.12)], BRASS, 36)
    hill = lathe([(0, 0.1), (0.96, 0.1), (0.8, 0.3, 0.2), (0, 0.4)], fabric(MOSS, 'moss'), 20)
    hill = hill.warped(lambda x, y, z: (x, y, z + 0.05 * math.sin(5 * x) * math.cos(4 * y)))
    stem, green = Material('stalk', '#7FA84A', 0.5), enamel('#7DB04A', 'grass')
    swarm = []
    for index, (x, y, z) in enumerate(FLIES):
        stalk = smooth([(x * 0.45, y * 0.45, 0.25), (x * 0.6, y * 0.6, z * 0.5), (x, y, z - 0.08)], 4)
        swarm.append(tube(stalk, 0.028, stem, 4) + firefly(index).scaled(1.45).turn(x=18, z=70 * index).at(x, y, z))
    random = np.random.RandomState(3)
    blades = []
    for _ in range(15):
        turn, lean, height = random.uniform(-40, 220), random.uniform(0.15, 0.5), random.uniform(0.6, 1.2)
        way = smooth([(0.25, 0, 0.25), (0.3 + lean * 0.3, 0, height * 0.6), (0.3 + lean, 0, height)], 3)
        blades.append(tube(way, 0.05, green, 4, sizes=[1, 0.8, 0.1]).turn(z=turn))
    toadstool = cylinder(0.07, 0.3, PALE, sides=10) + lathe([(0, 0.24), (0.2, 0.24), (0.15, 0.38, 0.1), (0, 0.44)], BODY, 14)
    toadstools = toadstool.at(0.62, -0.36, 0.26) + toadstool.scaled(0.7).at(0.74, -0.12, 0.22)
    holes = decal(circle(0.14), DARK).at(z=0.125).at_each([(x, y) for x, y, _ in FLY_SCREWS])
    return (disc + hill + group(swarm + blades) + toadstools + inky().scaled(1.4).turn(z=18).at(-0.12, -0.56, 0.27) + holes).at(z=DECK)


def base_tray():
    """Where the night leaves what it has blown in."""
    floor = Picture('tray floor', 4.6, 4.6, '#C9A26A', 384).fill(union(ring(r, r + 0.05) for r in (0.7, 1.3, 1.9)), '#A9824E')
    pan = lathe([(0, -0.62), (2.3, -0.62), (2.72, -0.5, 0.08), (2.62, -0.02, 0.05), (2.48, -0.02), (2.5, -0.38, 0.05), (0, -0.4)], BODY, 52)
    pan = pan.printed(floor, lambda c, n: n.z > 0.9 and c.z < -0.3)
    sole = lathe([(1.6, -0.72), (2.2, -0.72, 0.04), (2.24, -0.6), (1.6, -0.6)], rubber('#4A2A22'), 40)
    return pan + sole


lantern = Recipe('stormlantern', 28, ('Storm lantern', 'Đèn bão'), short_name=('Lantern', 'Đèn bão'),
                 tip=('The cap and the base both twist off.', 'Nắp và đế đều vặn ra được.'),
                 start=pose(spin=-10, tilt=-46), finish=pose(spin=-10, tilt=-46), palette={'body': SIGNAL, 'trim': BRASS.colour})
part = lantern.part
part('frame', ('Lantern frame', 'Khung đèn'), frame(), after=['flies', 'battery', 'board'], housing=True)
part('topcap', ('Top cap', 'Nắp chụp'), top_cap(), twist=True)
part('guard', ('Wire guard', 'Lồng sắt'), guard(), after=['topcap'])
part('globe', ('Glass globe', 'Bầu kính'), globe(), after=['guard'])
part('flies', ('Fireflies', 'Đom đóm'), fireflies(), after=['globe'])
part('base', ('Base tray', 'Khay đế'), base_tray(), DOWN, twist=True)
battery = kit('battery', r=0.4, len=2.6, wrap='#2e7f78', band='#f3e2ba')
part('battery', ('Battery', 'Pin'), battery.turn(z=90).at(0, 0.75, 0.4), DOWN, after=['base'])
board = kit('board', w=7, l=3.6, seed=6, density=1.4).scaled(0.36)
part('board', ('Timer board', 'Bo hẹn giờ'), board.turn(x=180).at(0, -0.75, 0.8), DOWN, after=['base'])
lantern.screws(FLY_SCREWS, holds='flies', after=['globe'], solid=kit('screw', head='slot', size=0.9, color='#f0c060'))

lantern.clean('topcap', 'wire', toolSkin='vs2laser')
lantern.clean('base', 'vacuum', face='+y', bothSides=True, strength=2)
lantern.repair('flies', ('half of them have gone out', 'một nửa đã tắt'), game='lightboard', tier=2)
lantern.plan(role='practice', intro='laser cleaner', basePart='frame', upright=['flies', 'topcap'], faceUp=['base:0,1,0'])
explode(lantern, sink=2.2, aim='0,1,0.35', last='topcap', lift=0.2,
        out=dict(topcap=5.6, guard=4.2, globe=2.8, flies=1.1, s=2, base=2.2, battery=1.1, board=0.8))

lantern.story('tung', ('Tung', 'Anh Tùng'), opening=[
    line('Fair ends late.', 'Hội tan khuya.', 'neutral'),
    line('Dark path. Small children.', 'Đường tối. Trẻ con.', 'worried'),
    line("So you'll stand at the corner, and see everybody home. With fireflies?",
         'Vậy là anh sẽ đứng ở góc đường, soi cho mọi người về. Bằng đom đóm à?', who='nam'),
    line('Inky likes them.', 'Inky thích chúng.'),
], after=[
    line('All nine. Good.', 'Đủ chín con. Tốt.', 'happy'),
    line('Everybody gets home.', 'Ai cũng về.', 'happy'),
])
lantern.save()
