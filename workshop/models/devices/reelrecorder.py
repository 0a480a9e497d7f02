"""Job 34, Lan's tape recorder: an oak owl with reels for eyes. It holds the words of a duet before it, and never forgets a note."""
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.appliance import grained, valve
from kit.curves import polar, smooth
from kit.device import line, pose
from kit.electrics import lead
from kit.exploded import explode
from kit.faults import hang_on
from kit.hardware import boss, corners
from kit.letters import HEAVY, LIGHT, text
from kit.materials import BRASS, BRICK, CREAM, DARK, STEEL, Material, enamel, fabric, matt, plastic, rubber
from kit.outlines import circle, grid, grown, mirrored, moved, oval, polygon, rectangle, ring, sector, softened, stroke, turned, union
from kit.pictures import Picture, wood
from kit.playthings import crescent, star
from kit.recipe import Recipe, kit
from kit.shapes import box, cylinder, decal, lathe, mould, plate, sweep
from kit.solid import group

OAK_PALE, ROSE, PLUM, INK = '#D3AF78', '#DB5F82', '#7A4A94', '#4A3A5E'
OAK, DEEP = Material('oak wood', '#8D6230', 0.42, coat=0.45), Material('dark oak wood', '#6B4727', 0.4, coat=0.45)
GRAIN = wood('oak wood', 12, 12, '#68451F', '#B18045', 512, seed=11)
FACE, HORN = enamel('#FFF4DC', 'cream enamel'), enamel('#E88A33', 'horn enamel')
TAPE, PUPIL = Material('tape', '#6A3F2A', 0.3, coat=0.4), enamel('#2B2A3A', 'pupil')

HALF = [(0, 4.5, 1.2), (1.9, 4.75, 0.8), (3.95, 6.15, 0.42), (4.55, 3.4, 1.6), (4.65, -1.2, 3.4), (3.3, -4.9, 2.4), (0, -5.35, 3)]
OUTLINE = polygon([(x, y, size) for x, y, size in HALF] + [(-x, y, size) for x, y, size in HALF[-2:0:-1]]).simplify(0.007)
FLOOR, RIM, DECK = 0.28, 2.3, 2.55
TOP = DECK + 0.09
EYES, EYE, PACK = (2.08, 2.05), 1.86, 1.45
SPOOL, RIBBON = TOP + 0.06, TOP + 0.31
LIPS = -0.5
BEAK = softened(polygon([(-1.24, 0.28), (1.24, 0.28), (0, -1.72)]), 0.2, 0)
BELLY, GRILLE = (0, -3.05), rectangle(4.3, 2.3, 1.05)
LEVEL = (0, 3.7)
SCREWS = [(side * x, y, DECK) for side in (-1, 1) for x, y in ((3.42, 5.02), (2.72, -1.5))]


def belly(solid, z=0):
    return solid.at(*BELLY, z)


def takes():
    """Pencilled inside by the one who kept count."""
    paper = Picture('notes', 4.7, 1.9, '#F3E4BF', 576)
    paper.fill(grid(rectangle(4.4, 0.02), 1, 4, 0, 0.54), '#CDB78A').fill(rectangle(0.03, 3, at=(-2.05, 0)), '#D98A8A')
    for row, (words, colour) in enumerate((('Take 1   Hanh laughed', INK), ('Take 2   Hanh laughed', INK),
                                           ('Take 3   Hanh laughed. Keep.', PLUM))):
        line = text(words, 0.2, (0, 0.54 - row * 0.54), HEAVY)
        paper.fill(moved(line, -1.9 - line.bounds[0], 0), colour)
    return paper


def case():
    walls = mould(OUTLINE, [(0, 0, 0.25), (0, RIM, 0.05), (-0.26, RIM, 0.03), (-0.26, FLOOR)], OAK)
    paper = plate(rectangle(4.7, 1.9, 0.1), 0.02, matt(CREAM, 'paper'), 0).printed(takes()).turn(z=-2).at(0, -2.5, FLOOR)
    feet = lathe([(0, -0.3), (0.34, -0.3, 0.06), (0.42, 0.02), (0, 0.02)], rubber('#5A4636'),
                 20).at_each([(-3, 3.6), (3, 3.6), (-2.6, -3.7), (2.6, -3.7)])
    night = (crescent(0.8, (0, 2.6), 30) | star(0.22, (1.3, 3.1)) | star(0.16, (-1.25, 2.2)) | star(0.13, (0.95, 1.75))
             | text('Listen twice', 0.42, (0, 0.9), HEAVY))
    brand = decal(night, matt('#5E3E20', 'branded')).at(z=FLOOR)
    wires = group(lead([(x, -0.2, FLOOR + 0.06), (x * 1.6, -0.75, FLOOR + 0.4), (x * 3, -1.35, FLOOR + 0.06)], colour, 0.055)
                  for x, colour in ((-0.3, ROSE), (0.3, PLUM)))
    posts = boss(RIM - FLOOR - 0.02, OAK, 0.25, 0.14).at(z=FLOOR).at_each([place[:2] for place in SCREWS])
    plumage = union(moved(ring(0.62, 0.7) & rectangle(1.5, 0.72, at=(0, -0.36)), 1.5 * column + 0.75 * (row % 2), 1.9 - 0.62 * row)
                    for row in range(4) for column in range(-1, 2 - row % 2))
    maker = decal(plumage | text('Keep away from mice', 0.4, (0, -1.6), HEAVY), matt('#5E3E20', 'branded')).turn(y=180)
    return grained(walls, GRAIN) + paper + brand + feet + wires + posts + maker


def drive():
    """A motor, the wheels that it turns, and the cord that runs round them."""
    bed = plate(rectangle(3.4, 3.5, 0.5), 0.12, STEEL, 0.03, 0)
    wheel = lathe([(0, 0.3), (1.05, 0.3), (1.1, 0.36), (1, 0.5), (1.1, 0.64), (1.05, 0.7), (0, 0.7)], BRASS, 40)
    holes = decal(union(turned(circle(0.18, (0.62, 0), 14), 60 * step) for step in range(6)), DARK).at(z=0.7)
    flywheel = (wheel + holes + cylinder(0.12, 1.1, STEEL)).named('flywheel', spin=3)
    motor = kit('motor', r=0.46, len=0.2, color='#b9bec5').turn(y=-90).at(-1.05 + 0.46, -1.05, 0.36)
    cord = kit('belt', c1=[-1.05, 1.05], r1=0.34, c2=[0.45, -0.5], r2=1.06, tube=0.07, color=ROSE).at(z=0.55)
    pulley = lathe([(0, 0), (0.36, 0), (0.3, 0.12), (0.36, 0.24), (0, 0.24)], BRASS, 24).at(-1.05, -1.05, 0.47)
    return (bed + flywheel.at(0.45, 0.5) + motor + cord + pulley).at(2.05, 1.95, FLOOR + 0.15)


def amplifier():
    """Two valves: they warm the voices."""
    cans = [[-1.2, -0.95, 0.22, 0.5, ROSE], [-0.6, -0.95, 0.22, 0.5, PLUM], [0.3, 1.05, 0.18, 0.4, '#3f7fb8']]
    sheet = kit('pcb', w=3.3, l=3.1, t=0.1, color='#b8862e', seed=8, chips=[[-0.9, 1, 0.9, 0.5]], caps=cans)
    lamps = valve(0.36, 1.35, 'valve0').at(0.55, 0.75, 0.1) + valve(0.36, 1.35, 'valve1').at(0.95, -0.6, 0.1)
    return (sheet + lamps).at(-2.15, 1.95, FLOOR + 0.2)


def speaker():
    legs = cylinder(0.1, RIM - FLOOR - 0.17, STEEL).at(z=FLOOR + 0.17 - RIM).at_each(corners(3, 1.9))
    return belly(kit('speakerDriver', r=1.3, depth=0.75, color='#b9bec5').turn(x=180), RIM - 0.16) + belly(
        plate(rectangle(3.6, 2.5, 0.5) - circle(1.22, sides=36), 0.1, STEEL, 0) + legs, RIM - 0.14)


def wing():
    """Three feathers that reach for the paper."""
    feathers = [stroke(smooth([(3.95, -0.3), (3.75 + 0.2 * index, -1.7 - 0.35 * index), (2.75 + 0.25 * index, -2.9 - 0.55 * index)], 4),
                       0.78)
                for index in range(3)]
    return group(plate(softened(feather, 0.05).simplify(0.02), 0.1 + 0.035 * index, DEEP, 0.035, 0)
                 for index, feather in enumerate(feathers))


def deck():
    opening = moved(GRILLE, *BELLY)
    shafts = mirrored(circle(0.2, EYES, 14))
    bores = union(circle(0.14, place[:2], 14) for place in SCREWS)
    top = plate(OUTLINE - opening - bores, DECK - RIM - 0.01, OAK, 0.08, 0.02).at(z=RIM + 0.01)
    mask = softened(mirrored(circle(2.28, EYES, 48)) | polygon([(-1.5, 0.6), (1.5, 0.6), (0, -1.75)]), 0.25, 0.4)
    face = plate((mask - shafts).simplify(0.01), 0.1, FACE, 0.04, 0).at(z=DECK - 0.005)
    spindles = cylinder(0.15, 0.6, STEEL, 0.04, 16).at_each([(-EYES[0], EYES[1], TOP - 0.1), (EYES[0], EYES[1], TOP - 0.1)])
    brows = plate(softened(polygon([(0.95, 3.5), (3.4, 4.62), (4.05, 4.2), (3.3, 3.85)]), 0.1), 0.16, DEEP, 0.05, 0).at(z=DECK)
    feathers = union(moved(ring(0.2, 0.26) & rectangle(0.6, 0.3, at=(0, -0.15)), x, y) for x, y in
                     [(0.6 * column + 0.3 * (row % 2), 4.25 - 0.32 * row) for row in range(2) for column in range(-2, 3)])
    tufts = decal(feathers & grown(OUTLINE, -0.3), matt('#86603A', 'feathers')).at(z=DECK)
    return grained(top, GRAIN) + face + spindles + brows.mirrored() + tufts + wing().mirrored().at(z=DECK - 0.005)


def grille():
    """Breast feathers, sawn out of oak, over the loudspeaker's cloth."""
    scale = union(moved(sector(0.2, 0.37, 190, 350), 0.84 * column + 0.42 * (row % 2), 0.42 * row) for row in range(-3, 4)
                  for column in range(-3, 3))
    panel = plate((grown(GRILLE, 0.14) - (scale & grown(GRILLE, -0.14))).simplify(0.008), 0.12, DEEP, 0).at(z=DECK + 0.005)
    cloth = plate(grown(GRILLE, -0.04), 0.03, fabric('#4A2D20', 'grille cloth'), 0).at(z=DECK - 0.1)
    frame = plate(grown(GRILLE, -0.04) - grown(GRILLE, -0.13), 0.08, DEEP, 0).at(z=DECK - 0.07)
    return belly(panel + cloth + frame)


def song():
    """The words, in Lan's hand."""
    sheet = Picture('song card', 3.9, 2.5, '#FBF1D8', 640)
    sheet.fill(text('The Ferry Song', 0.32, (0, 0.88), HEAVY), INK).fill(text('for two voices', 0.17, (0, 0.55), LIGHT), '#8A6A4A')
    for side, colour, name in ((0.01, ROSE, 'Lan'), (-0.66, PLUM, 'Hanh')):
        sheet.fill(union(rectangle(3.3, 0.016, at=(0.12, side + 0.1 * row)) for row in range(-2, 3)), '#B9A68C')
        heights = (0, 1, 2, 1, 3, 2, 0, 1) if side > 0 else (-2, -1, 0, -1, 1, 0, -2, -1)
        notes = union(oval(0.085, 0.065, (-1.05 + 0.36 * index, side + 0.05 * height), 12)
                      | stroke([(-0.975 + 0.36 * index, side + 0.05 * height), (-0.975 + 0.36 * index, side + 0.05 * height + 0.3)], 0.025)
                      for index, height in enumerate(heights))
        sheet.fill(notes, colour).fill(text(name, 0.15, (-1.6, side), HEAVY), colour)
    sheet.fill(text('(do not laugh here)', 0.14, (0.75, -1.1), LIGHT), BRICK)
    page = plate(rectangle(3.9, 2.5, 0.12), 0.035, matt('#FBF1D8', 'paper'), 0).printed(sheet)
    clip = plate(rectangle(0.9, 0.24, 0.08), 0.08, BRASS, 0.02).at(0.9, 1.2, 0.03).mirrored()
    return belly(page.turn(z=2) + clip, DECK + 0.2)


def toes():
    """Six keys, three to a foot, on one perch."""
    play, square = polygon([(-0.1, -0.13), (0.14, 0), (-0.1, 0.13)]), rectangle(0.2, 0.2, 0.02)
    skip = grid(polygon([(-0.08, -0.11), (0.09, 0), (-0.08, 0.11)]), 2, 1, 0.16)
    signs = (turned(skip, 180, (0, 0)), play, skip, square, circle(0.12), grid(rectangle(0.07, 0.22), 2, 1, 0.13))
    feet = []
    for index, sign in enumerate(signs):
        foot, toe = divmod(index, 3)
        material = enamel(BRICK, 'red enamel') if index == 4 else HORN
        key = plate(rectangle(0.66, 1.25, 0.32).simplify(0.01), 0.42, material, 0.13, 0.03) + decal(sign, matt(CREAM, 'sign')).at(z=0.42)
        place = (foot - 0.5) * 2.9 + (toe - 1) * 0.62, -4.75 + 0.06 * (toe == 1), DECK + 0.01
        feet.append(key.at(0, -0.42).turn(z=(toe - 1) * 15).at(*place))
    return group(feet) + cylinder(0.07, 4.2, BRASS).turn(y=90).at(-2.1, -4.75, DECK + 0.2)


def beak():
    """It covers the heads, and glows while it listens."""
    hollow = plate(grown(BEAK, -0.14), 0.72, DARK, 0).at(z=-0.02) + box(4, 0.26, 0.62, DARK, bevel=0).at(0, LIPS, -0.02)
    body = plate(BEAK, 0.95, HORN, 0.26, 0).cut(hollow)
    lamps = cylinder(0.13, 0.05, Material('listening lamp', '#FF5A3C', 0.2, coat=1, glow=0.2), 0.015,
                     14).named('rec-lamp', moves=False, glow='#FF5A3C')
    return (body + (lamps.at(-0.36) + cylinder(0.13, 0.05, DARK, sides=14).at(0.36)).at(0, -0.06, 0.945)).at(z=TOP + 0.005)


def heads():
    """One wipes, one writes, one reads. The rubber wheel presses the tape on."""
    base = plate(grown(BEAK, -0.2), 0.06, BRASS, 0)
    block = box(0.28, 0.3, 0.48, STEEL, 0.07, 0.03)
    blocks = group((block + box(0.05, 0.31, 0.3, plastic(colour, 'head mark'), bevel=0).at(z=0.1)).at(x, LIPS + 0.22, 0.05)
                   for x, colour in ((-0.4, BRICK), (0, PLUM), (0.4, ROSE)))
    wheel = (cylinder(0.19, 0.4, rubber('#3A322C'), 0.03, 20) + cylinder(0.06, 0.52, STEEL, sides=10)).at(0.06, LIPS - 0.24, 0.06)
    return (base + blocks + wheel).at(z=TOP)


def tape():
    """From reel to reel, past the heads: a wide smile, held up by a roller in either cheek."""
    roller = lathe([(0, 0), (0.38, 0), (0.38, 0.12, 0.03), (0.26, 0.16), (0.26, 0.48), (0.38, 0.52), (0.38, 0.64, 0.04), (0.15, 0.68),
                    (0, 0.68)], BRASS, 24)
    half = [polar(EYE + 0.05, 212, (-EYES[0], EYES[1])), (-3.24, LIPS + 0.38), (-3.12, LIPS + 0.08), (-2.86, LIPS), (-1.5, LIPS), (0, LIPS)]
    path = half + [(-x, y) for x, y in half[-2::-1]]
    ribbon = sweep([(x, y, 0) for x, y in path], rectangle(0.05, 0.3), TAPE).at(z=RIBBON)
    return ribbon + roller.at(-2.84, LIPS + 0.3, DECK + 0.1).mirrored()


def salad():
    """What fifty years in a cupboard make of a tape."""
    random, heap = np.random.RandomState(4), []
    for start in (-1.9, 1.7):
        points = [(start + 0.5 * np.cos(step * 1.9) + random.uniform(-0.45, 0.45), LIPS - 0.5 + 0.42 * np.sin(step * 2.3)
                   + random.uniform(-0.3, 0.3),
                   0.2 + 0.12 * random.rand() + 0.05 * step) for step in range(12)]
        heap.append(sweep(smooth(points, 4), rectangle(0.03, 0.24), TAPE, crease=80))
    return group(heap).at(z=TOP)


def reel(side):
    """An eye: its tape is the iris, its hub the pupil."""
    colour = enamel(ROSE if side < 0 else PLUM, 'reel enamel')
    petal = softened(sector(0.78, 1.55, -24, 24), 0.14, 0)
    flange = (circle(EYE, sides=56) - union(turned(petal, 90 + 72 * index) for index in range(5))).simplify(0.006)
    pack = lathe([(0.2, 0.06), (PACK, 0.06), (PACK, 0.42), (0.2, 0.42)], TAPE, 48)
    rounds = decal(union(ring(radius, radius + 0.025) for radius in (0.95, 1.2)), matt('#8A5A3E', 'tape edge')).at(z=0.42)
    spool = (plate(circle(EYE, sides=56) - circle(0.2, sides=12), 0.07, colour, 0) + plate(flange, 0.08, colour, 0.025).at(z=0.42) + pack
             + rounds)
    hub = lathe([(0.18, 0.4), (0.62, 0.4), (0.62, 0.62, 0.08), (0.18, 0.66)], PUPIL, 28) + cylinder(0.2, 0.04, PUPIL, sides=12).at(z=0.63)
    glint = cylinder(0.15, 0.03, FACE, sides=14).at(-0.22, 0.24, 0.65)
    return ((spool + hub).named(f'spool{side}', spin=2.2 * side) + glint).at(side * EYES[0], EYES[1], SPOOL)


def level_eye():
    """A third eye, which opens the wider the louder one sings."""
    fan = Picture('level', 1.5, 1.5, '#12351F', 192)
    fan.fill(sector(0.1, 0.66, 45, 135) | sector(0.1, 0.66, 225, 315), '#7CF08A').fill(circle(0.2), '#0B1F13')
    glass = cylinder(0.54, 0.05, Material('level glass', '#12351F', 0.12, coat=1, glow=0.35), 0,
                     36).printed(fan).named('level-lamp', moves=False, glow='#7CF08A')
    bezel = lathe([(0.5, 0), (0.74, 0), (0.74, 0.14, 0.05), (0.58, 0.3, 0.05), (0.5, 0.24)], BRASS, 36)
    return (bezel + glass.at(z=0.14) + cylinder(0.52, 0.13, DARK, sides=24).at(z=0.01)).at(*LEVEL, TOP + 0.005)


recorder = Recipe('reelrecorder', 34, ('Tape recorder', 'Máy ghi âm'), short_name=('Tape recorder', 'Máy ghi âm'),
                  tip=('Take off the beak; the tape comes before its reels.', 'Tháo cái mỏ ra; gỡ băng trước, rồi tới hai cuộn.'),
                  start=pose(spin=-4, tilt=-6), finish=pose(spin=-4, tilt=-6), palette={'body': OAK_PALE, 'face': CREAM})
part = recorder.part
DUSTY = [{'kind': 'Dust', 'amount': 0.5}]
part('case', ('Oak case', 'Thùng gỗ sồi'), case(), after=['drive', 'amp', 'speaker'], housing=True, wear=DUSTY)
part('drive', ('Tape drive', 'Bộ kéo băng'), drive(), after=['deck'])
part('amp', ('Amplifier board', 'Bo khuếch đại'), amplifier(), after=['deck'])
part('speaker', ('Speaker', 'Loa'), speaker(), after=['deck'])
part('deck', ('Wooden deck', 'Mặt gỗ'), deck(), after=['grille', 'heads', 'reelL', 'reelR', 'keys', 'level'], housing=True, wear=DUSTY)
part('grille', ('Speaker grille', 'Lưới loa'), grille(), after=['song'], wear=DUSTY)
part('song', ('Song card', 'Bản nhạc'), song())
part('keys', ('Toe keys', 'Phím chân cú'), toes())
part('heads', ('Tape heads', 'Đầu từ'), heads(), after=['tape'])
part('reelL', ('Rose reel', 'Cuộn hồng'), reel(-1), after=['tape'])
part('reelR', ('Plum reel', 'Cuộn tím'), reel(1), after=['tape'])
part('tape', ('Tape', 'Cuộn băng'), tape(), after=['beak'])
part('beak', ('Beak', 'Cái mỏ'), beak())
part('level', ('Magic eye', 'Mắt đo tiếng'), level_eye())
recorder.screws(SCREWS, holds='deck', solid=kit('screw', head='slot', size=0.95, color='#e3ad4d'))
hang_on(recorder, 'tape', salad())

recorder.clean('song', 'brush', toolSkin='docpad', face='+y', bothSides=True, res=512)
recorder.clean('deck', 'brush', face='+y', view='+y', bothSides=True, res=512, tough=0.6)
recorder.repair('tape', ('fifty years of tape in one tangle', 'cuộn băng năm mươi năm rối thành một búi'), game='untangle', tier=1)
recorder.repair('drive', ('the drive cord has slipped its wheels', 'dây kéo tuột khỏi bánh xe'), game='pullcord', tier=1, board=4)
recorder.plan(role='practice', basePart='case', age=['reelL:0.4', 'reelR:0.4'])
explode(recorder, last='beak', lift=-0.1, turn=-40,
        out=dict(drive=1.6, amp=1.6, speaker=1.6, deck=3.8, s=4.8, grille=4.8, keys=4.6, song=5.8, heads=4.6, reel=5.2, level=4.8, tape=6,
                 beak=7))
recorder.story('lan', ('Lan', 'Bà Lan'), opening=[
    line('Hanh and I made one recording in our lives. Fifty years ago. Hanh will tell you forty, and that she sang the high part.',
         'Cả đời tôi với chị Hạnh thu âm đúng một lần. Năm mươi năm trước. Chị ấy sẽ bảo bốn mươi, và bảo chính chị hát bè cao.'),
    line('Vy is to learn it for the fair. The tape has come off in a heap. Kindly do not bend the corners of the song card.',
         'Cô Vy cần học bài đó cho hội chợ. Băng thì sổ ra một đống. Còn bản nhạc, xin anh đừng làm quăn góc.', 'worried'),
    line("I'll untangle it one verse at a time.", 'Để cháu gỡ từng câu một.', who='nam'),
], after=[
    line('There. That is Hanh, laughing in the second verse. We did it three times, and she laughed three times.',
         'Đấy. Chị Hạnh đấy, cười ngay câu thứ hai. Thu ba lần thì chị ấy cười cả ba.', 'happy'),
    line('I was very cross. I have just asked Vy to leave a little room there. In case Hanh is listening.',
         'Hồi đó tôi giận lắm. Vừa nãy tôi dặn cô Vy chừa chỗ ấy ra một chút. Lỡ chị Hạnh có nghe.', 'happy'),
])
recorder.save()
