"""Job 28, the night watchman's lantern: signal red, and its lid throws cats on every wall it passes."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import polar, smooth
from kit.device import line, pose
from kit.electrics import led
from kit.exploded import explode
from kit.hardware import knob, rivet, washer
from kit.letters import HEAVY, text
from kit.materials import BRASS, CREAM, DARK, GLASS, STEEL, Material, enamel, matt, metal, rubber
from kit.outlines import around, blob, circle, edging, fluted, heart, moved, rectangle, ring, scaled, stroke, union
from kit.pictures import Picture
from kit.placing import facing
from kit.recipe import Recipe, kit
from kit.shapes import ball, cylinder, decal, hoop, lathe, plate, rod, tube, wire
from kit.solid import NEAR, group

SIGNAL, HONEY = '#E02A1F', '#FFC25A'
RED, PALE = enamel(SIGNAL, 'red enamel'), enamel(CREAM, 'cream enamel')
SHEET = Material('red steel', SIGNAL, 0.34, metal=0.55, coat=0.6)
TIN, WOOD = metal('#C9CDCB', 'tin', 0.34), Material('wood', '#A8692F', 0.5, coat=0.4)
PRINT = matt(SIGNAL, 'print')

RIM, CROWN, LID = 2.34, 6.5, 6.74
CAP_SCREWS = [(-1.72, 0, LID + 0.13), (1.72, 0, LID + 0.13)]
BURNER_SCREWS = [(*polar(1.25, angle), RIM + 0.1) for angle in (30, 150, 270)]


def tank():
    """Pot-bellied, with room where the oil used to be."""
    body = lathe([(0, 0.1), (1.9, 0.1), (2.1, 0, 0.06), (2.42, 0, 0.12), (2.5, 0.42, 0.2), (2.46, 1.3, 0.7), (1.86, 2.1, 0.3), (1.66, RIM, 0.06),
                  (1.5, RIM, 0.04), (1.5, 0.42, 0.06), (0, 0.42)], RED, 56)
    body = body.painted(TIN, lambda centre, normal: centre.z > 0.3 and centre.x ** 2 + centre.y ** 2 < 1.51 ** 2)
    band = lathe([(2.4, 0.5), (2.55, 0.5, 0.04), (2.56, 0.74, 0.04), (2.4, 0.74)], PALE, 56)
    card = Picture('bottom card', 3, 3, '#EBDDB6', 512)
    card.fill(edging(circle(1.38), 0.04), SIGNAL).fill(union(text(words, 0.25, (0, 0.58 - 0.46 * row), HEAVY) for row, words in enumerate(('TWO CELLS,', 'ONE WAY', 'HOME'))), SIGNAL)
    floor = plate(circle(1.46, sides=40), 0.03, matt('#EBDDB6', 'card'), 0).printed(card).at(z=0.42)
    shield = lathe([(2.25, 0.59), (2.63, 0.59, 0.03), (2.63, 1.37, 0.03), (2.25, 1.37)], PALE, 56)
    shield = shield.within(facing(plate(rectangle(2.3, 0.78, 0.34), 3, PALE, bevel=0), NEAR).at(z=0.98))
    # In short pieces: a line bends only where it has points.
    border = edging(rectangle(2.08, 0.58, 0.24), 0.022)
    name = decal(text('Nightcap', 0.28, (0, 0.04), HEAVY), PRINT)
    name += group(decal(border & rectangle(0.17, 1, at=(0.17 * step, 0)), PRINT) for step in range(-6, 7))
    plaque = shield + facing(name.warped(lambda x, y, z: (x, y, z - 0.19 * x * x)), NEAR).at(0, -2.63, 0.98)
    spout = lathe([(0, 0), (0.4, 0), (0.4, 0.16, 0.04), (0, 0.16)], BRASS, 24) + plate(fluted(0.36, 14, 0.04), 0.2, BRASS, 0.03).at(z=0.16)
    filler = (spout + rivet(0.09, BRASS).at(z=0.35)).turn(y=-38).at(-2.04, 0, 1.84).turn(z=-25)
    dimmer = rod((0, 0, -0.3), (0, 0, 0.34), 0.09, BRASS) + washer(0.1, 0.24, 0.06, BRASS).at(z=0.04) + knob(0.34, 0.26, PALE, 12).at(z=0.3)
    sockets = lathe([(0.2, -0.5), (0.34, -0.5), (0.34, 0.12, 0.05), (0.2, 0.12)], BRASS, 20).at_each([(x, 0, 2.0) for x in (-2.22, 2.22)])
    clips = wire([(0, 0, 0), (0.16, 0, 0.12), (0.3, 0, -0.06)], 0.05, STEEL, 3).at_each([(-1.46, 0.42, 0.5), (-1.46, -0.42, 0.5)])
    feet = cylinder(0.3, 0.14, rubber('#3B3036'), 0.04, 20).at(1.98, 0, -0.08).around(4, 45)
    return body + band + floor + plaque + filler + facing(dimmer, (0.8, 0, 0.6)).at(2.28, 0, 1.48).turn(z=-23) + sockets + clips + feet


def cells():
    """Side by side, in a sleeve with a pull tab."""
    pack = kit('battery', r=0.42, len=1.86, wrap='#2e7f78', band='#f3e2ba').turn(z=90).at(0, -0.45, 0.9)
    pack += kit('battery', r=0.42, len=1.86, wrap='#2e7f78', band='#f3e2ba').turn(z=-90).at(0, 0.45, 0.9)
    sleeve = plate(rectangle(1.2, 1.9, 0.4), 0.05, PALE, 0.015).at(z=1.32) + decal(heart(0.5), PRINT).at(z=1.372)
    return pack + sleeve


def light_board():
    """A ring of lamps round the middle, and the switches that should wake them."""
    disc = plate(circle(1.38, sides=48) - circle(0.24), 0.1, Material('circuit board', '#256B58', 0.4, coat=0.4), 0.02)
    gold = matt('#E9C46A', 'traces')
    disc += decal(around(stroke([(0.34, 0), (0.62, 0.12), (0.94, 0)], 0.05), 8) | ring(0.28, 0.34) | edging(circle(1.3, sides=48), 0.03), gold).at(z=0.1)
    lamps = group(led(0.15, '#FFD27A', 0.3).at(*polar(1.04, 45 * index + 22), 0.1) for index in range(8))
    parts = kit('board', w=3, l=3, seed=28, density=1.1).scaled(0.3).at(z=0.13)
    posts = cylinder(0.1, 0.3, STEEL, 0.02, 12).at(z=-0.3).at_each([(*polar(1.2, angle), 0) for angle in (0, 120, 240)])
    return (disc + lamps.named('lamps', moves=False, glow=HONEY) + parts + posts).at(z=1.74)


def burner():
    """Where the wick was, a flame of glass in a brass crown."""
    collar = lathe([(0.55, RIM - 0.06), (1.44, RIM - 0.06), (1.44, RIM + 0.02), (1.6, RIM + 0.02), (1.6, RIM + 0.1, 0.04), (0.84, RIM + 0.1), (0.8, 2.76, 0.1),
                    (0.68, 2.82), (0.55, 2.7)], BRASS, 44)
    collar = collar.cut(cylinder(0.07, 1, DARK, sides=10).turn(y=90).at(0.2, 0, 2.6).around(16),
                        cylinder(0.1, 1, DARK, sides=14).at_each([(x, y, RIM - 0.5) for x, y, _ in BURNER_SCREWS]))
    gallery = lathe([(0.78, 2.62), (0.95, 2.66), (0.95, 2.8, 0.03), (0.88, 2.8), (0.84, 2.7)], BRASS, 40)
    prongs = plate(blob([(-0.12, 0), (0.12, 0), (0.08, 0.3), (0, 0.4), (-0.08, 0.3)], 3), 0.04, BRASS, 0).turn(x=90).turn(z=90).turn(y=22).at(0.92, 0, 2.68)
    wick = cylinder(0.34, 0.16, PALE, 0.04, 24).at(z=2.72) + washer(0.2, 0.44, 0.06, BRASS).at(z=2.86)
    wick += plate(around(rectangle(0.45, 0.1, at=(0.42, 0)), 3), 0.08, BRASS, 0).at(z=2.66)
    flame = lathe([(0, 2.88), (0.2, 2.88), (0.36, 3.2, 0.2), (0.34, 3.5, 0.2), (0.12, 3.95, 0.2), (0, 4.15)],
                  Material('flame', '#FFC25A', 0.3, coat=0.6, glow=0.4), 24)
    heart_of_it = lathe([(0, 2.9), (0.12, 2.94), (0.2, 3.2, 0.1), (0, 3.56)], Material('ember', '#FFF3CF', 0.4, glow=0.5), 16)
    seats = washer(0.11, 0.22, 0.03, STEEL).at_each([(x, y, z - 0.02) for x, y, z in BURNER_SCREWS])
    return collar + gallery + prongs.around(9, 10) + wick + (flame + heart_of_it).named('flame', moves=False, glow=HONEY) + seats


def globe():
    glass = GLASS.but(name='lantern glass', colour='#FFF1CE', opacity=0.2)
    outside = [(0.76, 2.84), (0.86, 2.84), (1.5, 3.6, 0.5), (1.56, 4.3, 0.7), (1.2, 5.2, 0.5), (0.98, 5.9), (0.92, 5.9)]
    inside = [(1.1, 5.15, 0.5), (1.46, 4.3, 0.7), (1.4, 3.62, 0.5)]
    lip = lathe([(0.9, 5.9), (1.02, 5.9, 0.03), (1.02, 6.0, 0.04), (0.9, 6.0)], glass.but(opacity=0.5), 40)
    return lathe(outside + inside, glass, 48) + lip


def guard():
    """The cage that keeps a falling watchman from a new glass."""
    way = smooth([(1.74, 0, 2.5), (1.84, 0, 3.3), (1.86, 0, 4.2), (1.78, 0, 5.3), (1.68, 0, 6.1)], 5)
    ribs = tube(way, 0.07, STEEL, sides=8).around(6, 30)
    rings = group(hoop(radius, thickness, STEEL).at(z=z) for radius, thickness, z in ((1.74, 0.1, 2.5), (1.87, 0.075, 4.2), (1.68, 0.09, 6.1)))
    knots = ball(0.12, STEEL).at(1.87, 0, 4.2).around(6, 30)
    catch = plate(rectangle(0.44, 0.6, 0.12), 0.08, BRASS, 0.02) + rivet(0.08, STEEL).at(z=0.08)
    return ribs + rings + knots + facing(catch, NEAR).at(0, -1.94, 4.2)


def frame():
    """Two tubes that once fed the flame with air, and the crown that they carry."""
    way = smooth([(2.22, 0, 2.14), (2.3, 0, 2.5), (2.66, 0, 3.1), (2.74, 0, 4.4), (2.62, 0, 5.7), (2.2, 0, 6.3), (1.9, 0, CROWN)], 5)
    tubes = tube(way, 0.21, SHEET, sides=16)
    cuffs = hoop(0.21, 0.05, BRASS).at(2.74, 0, 4.4)
    crown = lathe([(1.3, CROWN - 0.2), (1.5, CROWN - 0.24, 0.04), (2.06, CROWN - 0.08, 0.06), (2.06, LID - 0.04, 0.05), (1.3, LID - 0.04, 0.03)], SHEET, 48)
    crown = crown.cut(cylinder(0.13, 1, DARK, sides=14).at_each([(x, y, CROWN - 0.4) for x, y, _ in CAP_SCREWS]))
    lugs = plate(circle(0.3) - circle(0.1), 0.12, BRASS, 0.03).turn(x=90).at_each([(x, 0.06, CROWN + 0.12) for x in (-2.24, 2.24)])
    return (tubes + cuffs).around(2) + crown + lugs


def cat():
    """Sitting, tail round its feet."""
    body = blob([(-0.2, 0), (0.2, 0), (0.22, 0.2), (0.1, 0.42), (-0.1, 0.42), (-0.22, 0.2)], 4) | circle(0.135, (0, 0.48))
    ears = union(moved(blob([(-0.07, 0), (0.07, 0), (side * 0.05, 0.16)], 1), side * 0.075, 0.54) for side in (-1, 1))
    return body | ears | stroke([(0.16, 0.04), (0.32, 0.06), (0.34, 0.24)], 0.07)


def top_cap():
    """The light goes out through six sitting cats."""
    brim = [(1.2, LID), (2.0, LID, 0.04), (2.0, LID + 0.12, 0.05), (1.5, LID + 0.13), (1.42, LID + 0.26, 0.08), (1.4, LID + 0.36)]
    wall = [(1.3, LID + 1.5), (1.18, LID + 1.5), (1.24, LID + 0.1), (1.2, LID)]
    chimney = lathe(brim + wall, SHEET, 60)
    doors = plate(scaled(cat(), 1.42), 1, DARK, 0).turn(x=90).at(0, -0.8, LID + 0.36)
    chimney = chimney.cut(doors.around(6)).cut(cylinder(0.12, 1, DARK, sides=14).at_each([(x, y, LID - 0.4) for x, y, _ in CAP_SCREWS]))
    shine = lathe([(1.1, LID + 0.2), (1.16, LID + 0.2), (1.14, LID + 1.46), (1.08, LID + 1.46)], Material('lamplight', '#FFDFA0', 0.5, glow=0.3), 40)
    hat = lathe([(1.0, LID + 1.46), (1.44, LID + 1.44, 0.05), (1.44, LID + 1.54, 0.05), (0.9, LID + 1.96, 0.5), (0.3, LID + 2.12, 0.1), (0.26, LID + 2.24),
                 (0, LID + 2.24), (0, LID + 1.8), (1.0, LID + 1.54)], SHEET, 52)
    band = lathe([(1.38, LID + 1.43), (1.48, LID + 1.43, 0.03), (1.48, LID + 1.55, 0.03), (1.38, LID + 1.55)], PALE, 52)
    knot = ball(0.26, BRASS).at(z=LID + 2.36) + rivet(0.05, BRASS).at(1.14, 0, LID + 1.72).around(12)
    return chimney + shine.named('catlight', moves=False, glow=HONEY) + hat + band + knot


def bail():
    """Hooks into the crown's ears, and stands up by itself."""
    bow = smooth([(2.24, -0.22, CROWN + 0.12), (2.5, -0.22, CROWN + 0.6), (2.52, -0.1, 8.2), (1.9, 0, 9.9), (0.9, 0, 10.4), (0, 0, 10.46)], 5)
    bow += [(-x, y, z) for x, y, z in reversed(bow[:-1])]
    hooks = ball(0.15, STEEL).at_each([(x, -0.19, CROWN + 0.12) for x in (-2.24, 2.24)])
    grip = lathe([(0, -0.86), (0.2, -0.86, 0.05), (0.28, -0.5, 0.2), (0.24, 0, 0.4), (0.28, 0.5, 0.2), (0.2, 0.86, 0.05), (0, 0.86)], WOOD, 20)
    rings = lathe([(0.2, -0.05), (0.31, -0.05, 0.02), (0.31, 0.05, 0.02), (0.2, 0.05)], BRASS, 20).at_each([(0, 0, -0.72), (0, 0, 0.72)])
    return tube(bow, 0.085, STEEL, sides=10) + hooks + (grip + rings).turn(y=90).at(z=10.44)


lantern = Recipe('stormlantern', 28, ('Storm lantern', 'Đèn bão'), short_name=('Storm lantern', 'Đèn bão'),
                 tip=('The handle first, then the lid.', 'Tháo quai trước, rồi tới nắp.'),
                 start=pose(spin=-16, tilt=-38), finish=pose(spin=-16, tilt=-44), palette={'body': SIGNAL, 'trim': CREAM})
part = lantern.part
part('base', ('Tank', 'Bình đèn'), tank(), after=['cells', 'frame'], housing=True, dirtNodes=['base.red-enamel'])
part('cells', ('Battery pack', 'Cụm pin'), cells(), after=['board'])
part('board', ('Light board', 'Bo đèn'), light_board(), after=['burner'])
part('burner', ('Burner', 'Họng đèn'), burner(), after=['globe'])
part('globe', ('Globe', 'Bóng kính'), globe(), after=['guard'])
part('guard', ('Wire guard', 'Lồng sắt'), guard(), after=['frame'])
part('frame', ('Frame', 'Khung đèn'), frame(), after=['topcap'], housing=True)
part('topcap', ('Lid', 'Nắp đèn'), top_cap(), after=['bail'])
part('bail', ('Handle', 'Quai xách'), bail())
lantern.screws(CAP_SCREWS, holds='topcap', solid=kit('screw', head='slot', size=1.1, color='#e3ad4d'))
lantern.screws(BURNER_SCREWS, holds='burner', prefix='b', after=['globe'], solid=kit('screw', size=0.9, color='#e3ad4d'))

# Brown rust can't be told from red enamel.
lantern.clean('frame', 'wire', toolSkin='vs2laser', face='+z', view='+z', look='BlackRust', bothSides=True, strength=2.4)
lantern.clean('topcap', 'wire', toolSkin='vs2laser', face='+y', view='+y', look='BlackRust', bothSides=True, strength=2.4)
lantern.clean('base', 'vacuum', face='+y', view='+y', look='Sand', strength=1.8, nodes=['base.red-enamel'])
lantern.repair('board', ('it has forgotten its signals', 'nó quên mất nhịp chớp'), game='simon', tier=1)
lantern.plan(role='practice', basePart='base', faceUp=['guard:0,0,1', 'topcap:0,1,0', 'frame:0,0,1', 'bail:0,0,1'], upright=['globe', 'burner'])
explode(lantern, aim='0,1,0.25', sink=5.2, basePart='base', last='topcap', lift=-0.4,
        out=dict(cells=1.5, board=2.8, burner=4.2, b=4.9, globe=5.6, guard=7.4, frame=5.2, topcap=8.6, s=9.6, bail=10))

lantern.story('tung', ('Tung', 'Anh Tùng'), opening=[
    line("Lantern. Won't wake.", 'Đèn. Không tỉnh.', 'serious'),
    line('Fair ends late. Children.', 'Hội tan khuya. Trẻ con.', 'worried'),
    line("So somebody has to light the whole street home. It'll be awake before you are.",
         'Vậy là phải có người soi cho cả phố về nhà. Nó sẽ tỉnh trước cả anh.', who='nam'),
], after=[
    line('Look. Cats.', 'Nhìn kìa. Mèo.', 'surprised'),
    line('On every wall. Inky approves.', 'Khắp các tường. Mực duyệt.', 'happy'),
])
lantern.save()
