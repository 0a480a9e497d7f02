"""Job 29, Vy's stage microphone: a singer in a ball gown, a flower behind her ear. Under the gown stands her amplifier."""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.appliance import on_front, valve
from kit.curves import arc, polar, smooth
from kit.device import line, pose
from kit.electrics import lead
from kit.exploded import explode
from kit.hardware import places_around, screw
from kit.letters import HEAVY, text
from kit.materials import BRICK, CREAM, DARK, MUSTARD, TEAL, Material, enamel, fabric, metal, rubber
from kit.outlines import around, blob, circle, edging, grid, heart, moved, oval, polygon, rectangle, ring, stroke, turned, union
from kit.pictures import Picture
from kit.playthings import star
from kit.recipe import Recipe, kit
from kit.shapes import ball, box, cylinder, hoop, lathe, loft, plate, rod, sweep, tube
from kit.solid import Solid, group

ROSE, PLUM = '#F0528F', '#7C2450'
PINK, SILK = enamel(ROSE, 'pink enamel'), enamel('#F56FA2', 'silk enamel')
PALE, RED, DEEP = enamel(CREAM, 'cream enamel'), enamel(BRICK, 'red enamel'), enamel(PLUM, 'plum enamel')
PEARL = Material('pearl', '#FFF4EC', 0.2, coat=1)
GOLD = metal('#F0BC58', 'gold', 0.28)
# Far enough from the silk's colour that the bow stays red when the gown is painted.
RIBBON = enamel('#AE2B20', 'ribbon')
LAMP = Material('footlight', '#FFE3A0', 0.3, coat=0.8, glow=0.3)

# The head, drawn face up: a pill as wide as two of RADIUS, and by two of LONGER higher. She looks up a little.
RADIUS, LONGER, HEAD, GAZE = 2.25, 0.42, 6.1, 16
FRONT, BACK, BAND = 1.36, 1.2, -0.1
EARS = [(x, BAND) for x in (-2.02, 2.02)]
FORWARD = (0, -math.cos(math.radians(GAZE)), math.sin(math.radians(GAZE)))
# Heights of the stage and of the gown.
DECK, HEM, WAIST, NECK = 0.5, 0.76, 2.3, 2.86
STAGE, PLEATS, SILK_WALL = 2.75, 16, 0.08
CUT = smooth([(2.34, HEM), (1.86, 1.25), (1.4, 1.66), (0.95, 2.05), (0.74, WAIST), (0.78, 2.56), (0.92, NECK - 0.06)], 2)
HOOKS = [-135, -45, 112.5]
PERCH = (1.84, 2.58)


def faced(solid, x=0, y=0, z=0):
    """What was drawn face up becomes her face."""
    return solid.at(x, y, z).turn(x=90 - GAZE).at(z=HEAD)


def bead(radius, material):
    return lathe(arc(radius, -90, 90, steps=6), material, 10, crease=180)


def pill(size, z, points=44):
    """One ring of the head, as large as `size` of its outline."""
    angles = np.radians((np.arange(points) + 0.5) * 360 / points)
    return [(size * RADIUS * math.cos(a), size * (RADIUS * math.sin(a) + math.copysign(LONGER, math.sin(a))), z) for a in angles]


def pill_outline(size):
    return polygon([point[:2] for point in pill(size, 0)])


def bulge(x, y):
    """How far the grille stands out over a point of the head's outline."""
    along, square = LONGER * abs(y), RADIUS ** 2 - LONGER ** 2
    size = max((math.sqrt(along ** 2 + square * (x * x + y * y)) - along) / square, abs(x) / RADIUS)
    return FRONT * math.sqrt(max(0, 1 - size ** 2.5))


def bowl(depth, wall, size=1, steps=9):
    """Half of the head's skin, its rim on z = 0."""
    sizes = np.sin(np.radians(np.linspace(4, 90, steps)))
    inner = (size * RADIUS - wall) / RADIUS
    return ([pill(size * share, -depth * math.sqrt(1 - share ** 2.5)) for share in sizes]
            + [pill(inner * share, (wall - depth) * math.sqrt(1 - share ** 2.5)) for share in sizes[::-1]])


def hoop_of(rings, material):
    """A ring of any section: all its outlines, joined to one another and the last to the first."""
    count = len(rings[0])
    index = np.arange(len(rings) * count).reshape(len(rings), count)
    faces = [(int(low[i - 1]), int(low[i]), int(up[i]), int(up[i - 1])) for low, up in zip(index, np.roll(index, -1, axis=0))
             for i in range(count)]
    return Solid.of([point for each in rings for point in each], faces, material)


def grille():
    """Sunbeams over golden mesh, and a sash with her stage name."""
    weave = Picture('mesh', 4.2, 5.2, '#A8752E', 288, grainy=True)
    for turn in (45, -45):
        weave.fill(turned(grid(rectangle(9, 0.06), 1, 72, 0.12), turn), '#F7D98F' if turn > 0 else '#E0B257')
    mesh = loft(bowl(FRONT - 0.14, 0.1, 0.86), GOLD.but(name='gold mesh', metal=0.35, roughness=0.4), 80).scaled(1, 1, -1).at(z=0.06)
    mesh = mesh.printed(weave, lambda centre, normal: normal.z > 0.05)
    rim = plate(pill_outline(1) - pill_outline(0.78), 0.6, PINK, bevel=0.2, under=0.03).at(z=0.03)

    section = polygon([(-0.1, -0.1), (0.1, -0.1), (0.1, 0.05), (0.05, 0.1), (-0.05, 0.1), (-0.1, 0.05)])

    def beam(degrees):
        end = max(reach for reach in np.linspace(0.3, 2.95, 107) if bulge(*polar(reach, degrees, (0, BAND))) > 0.56)
        way = [polar(reach, degrees, (0, BAND)) for reach in np.linspace(0.3, end, 10)]
        path = [(x, y, bulge(x, y) - 0.07) for x, y in way]
        return sweep(path, section, PINK, sizes=[0.7, 1.35])

    beams = group(beam(degrees) for degrees in (*np.linspace(20, 160, 7), *np.linspace(-160, -20, 7)))
    words = Picture('stage name', 4.2, 0.88, CREAM, 512, (0, BAND))
    words.fill(text('ENCORE', 0.43, (0, BAND), HEAVY, 0.25), PLUM)
    words.fill(union(star(0.14, (x, BAND)) for x in (-1.55, 1.55)), BRICK)
    words.fill(union(rectangle(5, 0.04, at=(0, BAND + y)) for y in (-0.34, 0.34)), '#D9A441')
    sash = sweep([(x, BAND, bulge(x, BAND)) for x in np.linspace(-1.86, 1.86, 19)], rectangle(0.84, 0.24, 0.08), PALE)
    sash = sash.printed(words, lambda centre, normal: normal.z > 0.4)
    return mesh + rim + beams + sash + cylinder(0.26, 0.5, GOLD, 0.05).at_each([(*ear, 0.2) for ear in EARS])


def foam():
    pad = Picture('foam', 3.8, 4.6, '#F2B544', 240, grainy=True)
    pad.wash(np.clip(pad.noise(40, 50, 3, 2) - 0.5, 0, 1) * 1.8, '#9C5F1C')
    pad.wash(np.clip(pad.noise(44, 56, 8, 2) - 0.6, 0, 1) * 2, '#FFE3A0')
    rings = [pill(0.74, 0.17)] + [pill(0.74 * math.cos(a), 0.32 + 0.46 * math.sin(a)) for a in np.radians(np.linspace(0, 86, 8))]
    return loft(rings, fabric('#F2B544', 'foam'), 70).printed(pad, lambda centre, normal: normal.z > 0.1)


def capsule():
    """What hears her: a golden voice box that hangs in a ring by rubber bands."""
    face = Picture('diaphragm', 1.3, 1.3, '#F4D58E', 256)
    face.fill(union(ring(radius, radius + 0.025) for radius in (0.2, 0.28, 0.36, 0.44)), '#A66F2A')
    face.fill(around(stroke([(0.16, 0), (0.47, 0)], 0.03), 16), '#C98F3E').fill(circle(0.15), ROSE).fill(heart(0.17), CREAM)
    can = lathe([(0, -0.4), (0.44, -0.4, 0.06), (0.44, -0.22), (0.62, -0.16, 0.05), (0.62, 0.1, 0.05), (0.54, 0.1), (0.52, 0.04),
                 (0, 0.04)], GOLD, 40).printed(face, lambda centre, normal: normal.z > 0.9 and centre.z < 0.06)
    frame = lathe([(1.12, -0.12, 0.05), (1.28, -0.12, 0.05), (1.28, 0.1, 0.05), (1.12, 0.1, 0.05)], PALE, 32)
    posts = cylinder(0.06, 0.12, GOLD, 0.02, 8).at_each(places_around(8, 1.2, 22.5, 0.08))
    bands = [(*polar(1.2 if index % 2 else 0.64, index * 22.5), 0.1 if index % 2 else 0.0) for index in range(17)]
    return can + frame + posts + tube(bands, 0.045, rubber('#E0503C', 'rubber band'), 6)


def plasters():
    """Vy has seen to her already."""
    def strip(turn, rise):
        way = [polar(reach, turn) for reach in np.linspace(-0.95, 0.95, 9)]
        path = [(x, y, BACK - FRONT + bulge(x * FRONT / BACK, y * FRONT / BACK) + rise) for x, y in way]
        band = sweep(path, polygon([(-0.27, -0.05), (0.27, -0.05), (0.23, 0.05), (-0.23, 0.05)]), Material('plaster', '#F6C79A', 0.75))
        return band.printed(pad, lambda centre, normal: normal.z > 0.6)

    pad = Picture('plaster', 2.2, 2.2, '#F6C79A', 256)
    pad.fill(turned(rectangle(0.62, 0.62, 0.08), 40), '#FFE6C8').fill(turned(grid(circle(0.035, sides=8), 11, 11, 0.16), 40), '#D89A66')
    pad.fill(turned(rectangle(0.6, 0.6, 0.08), 40), '#FFE6C8').fill(heart(0.4), ROSE)
    return (strip(-50, 0.01) + strip(40, 0.09)).turn(y=180).at(-0.2, 0.2)


def head():
    """The back of the head between two raised arms, on a neck that unscrews."""
    lining = Picture('lining', 4.4, 5.3, PLUM, 384)
    lining.fill(edging(pill_outline(0.78), 0.035), '#C4638C')
    lining.fill(text('Sing to the', 0.23, (0, 0.62), HEAVY) | text('LAST ROW', 0.29, (0, 0.12), HEAVY, 0.06), '#FFD9A0')
    lining.fill(heart(0.65, (0, -0.75)), ROSE).fill(union(star(0.11, (x, -0.72)) for x in (-0.75, 0.75)), '#FFD9A0')
    back = loft(bowl(BACK, 0.13), PINK, 60).printed(lining, lambda centre, normal: normal.z > 0.2 and centre.z < -0.05)
    # What holds the grille's screws ends inside the wall.
    back += cylinder(0.25, 0.5, PINK).at_each([(*ear, -0.5) for ear in EARS]).within(loft(bowl(BACK - 0.05, 0.1, 0.97)[:9]))
    back = back.cut(cylinder(0.14, 1, DARK).at_each([(*ear, -0.25) for ear in EARS]))
    back += cylinder(0.07, 0.88, GOLD, sides=10).at_each([(*polar(1.2, turn), -1.03) for turn in (20, 160, 200, 340)])
    plaster = plasters()
    piping = plate(pill_outline(1.025) - pill_outline(0.93), 0.07, GOLD, bevel=0.02).at(z=-0.045)
    perch = rod((1.41, 2.08, -0.2), (PERCH[0], PERCH[1], -0.2), 0.14, GOLD) + cylinder(0.17, 0.36, GOLD, 0.03).at(*PERCH, -0.34)
    way = smooth([(0, NECK + 0.42), (1.2, NECK + 0.5), (2.26, NECK + 1.25), (2.62, NECK + 2.3), (2.62, HEAD + BAND)], 4)
    arms = tube([(x, 0, z) for x, z in way], 0.15, GOLD, 12).mirrored()
    pearls = (cylinder(0.32, 0.42, GOLD, 0.06) + ball(0.3, PEARL).at(z=0.52)).turn(y=90).at(2.28, 0, HEAD + BAND).mirrored()
    neck = lathe([(0, NECK + 0.03), (0.78, NECK + 0.03, 0.05), (0.74, NECK + 0.2, 0.05), (0.34, NECK + 0.28), (0.3, NECK + 0.6, 0.08),
                  (0, NECK + 0.6)], GOLD)
    return faced(back + plaster + piping + perch) + arms + pearls + neck


def flower():
    """Turn it, and she sings louder."""
    blush = Picture('petals', 2.2, 2.2, '#FFFDF6', 256, grainy=True)
    x, y = blush.places()
    reach = np.hypot(x, y)
    blush.wash(np.clip(1.25 - reach / 0.52, 0, 1) ** 0.8, '#F9B81E').wash(np.clip(reach - 0.72, 0, 1) * 1.3, '#FFB9CF')
    leaf = blob([(0.02, -0.12), (0.42, -0.38), (0.85, -0.28), (0.98, 0.08), (0.66, 0.32), (0.25, 0.2)], 4)
    petal = plate(leaf, 0.09, PEARL, bevel=0.035).turn(x=-17, y=-20)
    petals = petal.at(z=0.1).around(5, 12).printed(blush, lambda centre, normal: normal.z > 0.3)
    return petals + cylinder(0.15, 0.68, GOLD, 0.03).at(z=-0.38) + ball(0.13, enamel('#F9B81E', 'pollen')).at(z=0.26)


def pleated(radius, z):
    """A ring of the gown, whose folds deepen towards the hem."""
    depth = 0.075 * np.clip((WAIST - z) / (WAIST - HEM), 0, 1) ** 0.8
    return [(*polar(radius * (1 + depth * math.cos(math.radians(PLEATS * angle))), angle), z)
            for angle in np.arange(0, 360, 360 / PLEATS / 6)]


def hook(degrees):
    """Where a screw holds the gown to its stage: the place, and the way out."""
    radii, heights = zip(*CUT)
    return (*polar(np.interp(1.12, heights, radii) + 0.2, degrees), 1.2), (*polar(0.75, degrees), 0.66)


def gown():
    """Silk pleats with a lace hem; the song comes out through the hearts."""
    inside = [(radius - SILK_WALL, z) for radius, z in CUT[::-2]]
    skirt = hoop_of([pleated(*each) for each in CUT + inside], SILK)
    skirt = skirt.painted(PALE, lambda centre, normal: normal.xy.dot(centre.xy) < 0)
    cutter = on_front(plate(heart(0.36), 1, bevel=0).at(z=1.5)).at(z=1.28)
    skirt = skirt.cut(cutter.around(PLEATS, 180 / PLEATS))
    lace = [(x, y, z) for x, y, z in pleated(CUT[0][0], HEM)]
    # The lace is joined where it runs straight.
    seam = tuple(np.mean(lace[1:3], axis=0))
    hem = tube([seam, *lace[2:], *lace[:2], seam], 0.085, PALE, 6) + bead(0.08, PEARL).at_each(pleated(2.17, 0.96)[::6])
    seats = group(cylinder(0.27, 0.3, GOLD, 0.05).at(z=-0.3).aim(way).at(*place) for place, way in map(hook, HOOKS))
    belt = lathe([(0.66, WAIST - 0.14), (0.83, WAIST - 0.14, 0.05), (0.83, WAIST + 0.14, 0.05), (0.66, WAIST + 0.14)], RIBBON, 32)
    loop = plate(blob([(0, 0), (0.5, 0.34), (0.86, 0.2), (0.82, -0.2), (0.48, -0.28)], 4), 0.2, RIBBON, bevel=0.08)
    bow = (loop.turn(y=-14).mirrored() + ball(0.17, RIBBON).scaled(1, 1.1, 0.9).at(z=0.12)).turn(x=-8)
    necklace = bead(0.125, PEARL).at_each(places_around(20, 0.92, 0, NECK - 0.06))
    return skirt + hem + seats + belt + on_front(bow.scaled(1.2), 0, -0.8, WAIST) + necklace


def floor():
    """Polished boards, with the steps of a waltz."""
    boards = Picture('stage floor', 5.6, 5.6, '#C98A4B', 352, grainy=True)
    x, y = boards.places()
    plank = np.floor(y / 0.42)
    boards.wash(0.5 + 0.5 * np.sin(plank * 2.4) + boards.noise(4, 60, 2) - 0.6, '#E3AB68')
    boards.fill(grid(rectangle(6, 0.025), 1, 15, 0.42), '#7E4A22').fill(ring(2.26, 2.33), PLUM).fill(ring(2.2, 2.22), PLUM)
    sole = oval(0.16, 0.26, (0, 0.12)) | oval(0.11, 0.12, (0, -0.32))
    for index in range(6):
        step = moved(turned(sole, -25 if index % 2 else 15), 0.22 if index % 2 else -0.24, 1.35 if index % 2 else 1.3)
        boards.fill(turned(step, 60 * index - 25, (0, 0)), PLUM if index % 2 else BRICK)
        boards.fill(turned(text(str(index % 3 + 1), 0.26, (0.62, 1.35), HEAVY), 60 * index - 25, (0, 0)), '#7E4A22')
    return boards


def stage():
    disc = lathe([(0, 0), (STAGE - 0.15, 0), (STAGE, 0.08, 0.08), (STAGE, DECK, 0.1), (0, DECK)], DEEP, 64)
    disc = disc.printed(floor(), lambda centre, normal: normal.z > 0.95)
    trim = hoop(STAGE, 0.12, GOLD).at(z=DECK / 2)
    lamp = cylinder(0.17, 0.07, GOLD, 0.025, 12)
    lamps = group(lamp.at(*polar(2.54, 15 + 30 * index), DECK) + bead(0.12, LAMP).named(f'footlight{index}', False, glow='#FFD27A')
                  .at(*polar(2.54, 15 + 30 * index), DECK + 0.1) for index in range(12))
    shoe = ball(0.2, RED).scaled(0.95, 1.75, 0.95).at(0.3, -2.5, DECK + 0.12)
    column = lathe([(0, DECK), (0.4, DECK, 0.06), (0.4, DECK + 0.14), (0.2, DECK + 0.3, 0.06), (0.17, NECK - 0.35),
                    (0.24, NECK - 0.33, 0.03), (0.24, NECK - 0.05, 0.03), (0, NECK - 0.05)], GOLD)
    posts = []
    for place, way in map(hook, HOOKS):
        inner = np.subtract(place, np.multiply(way, 0.42))
        posts.append(rod((*inner[:2], DECK), tuple(inner), 0.17, GOLD) + ball(0.2, GOLD).at(*inner))
    posts = group(posts).cut(*(cylinder(0.14, 2, DARK).at(z=-0.56).aim(way).at(*place) for place, way in map(hook, HOOKS)))
    cradle = box(0.62, 0.12, 0.5, RED, 0.05).at_each([(-1.2, y, DECK) for y in (-0.9, 0.9)])
    wires = (lead([(-1.2, 1.0, DECK + 0.05), (-0.7, 1.25, DECK + 0.12), (0.14, 0.92, DECK + 0.05)], BRICK)
             + lead([(0.6, -0.62, DECK + 0.05), (0.85, -0.95, DECK + 0.12), (1.35, -0.39, DECK + 0.05)], TEAL)
             + lead([(0.57, 0.18, DECK + 0.05), (0.32, 0.05, DECK + 0.3), (0.17, 0.02, DECK + 0.6)], MUSTARD))
    feet = cylinder(0.3, 0.16, rubber('#45343C'), 0.04, 16).at(z=-0.16).at_each(places_around(4, 2.1, 45))
    return disc + trim + lamps + shoe.mirrored() + column + posts + cradle + wires + feet


def amplifier():
    sheet = kit('pcb', w=2.1, l=0.95, t=0.1, seed=7, color='#6a3f94', chips=[[0.12, 0.1, 0.42, 0.34], [0.5, -0.27, 0.3, 0.2]],
                caps=[[0.88, 0.28, 0.11, 0.32, '#24877c'], [0.88, -0.02, 0.11, 0.32, '#24877c'], [-0.88, 0.1, 0.09, 0.24]])
    bulb = valve(0.26, 0.82, 'voice-valve').at(-0.45, 0, 0.1)
    dial = cylinder(0.2, 0.12, PALE, 0.03) + cylinder(0.13, 0.22, RED, 0.04) + box(0.04, 0.18, 0.03, PALE, bevel=0).at(z=0.21)
    spacers = cylinder(0.07, 0.12, GOLD).at_each([(x, y, -0.12) for x in (-0.94, 0.94) for y in (-0.36, 0.36)])
    return (sheet + bulb + dial.at(0.57, -0.2, 0.1) + spacers).turn(z=-60).at(*polar(1.02, 30), DECK + 0.13)


mic = Recipe('pinkmic', 29, ('Stage microphone', 'Micro sân khấu'), short_name=('Microphone', 'Micro'),
             tip=('Unscrew her head, and the gown lifts off.', 'Vặn đầu micro ra là nhấc được váy.'),
             start=pose(spin=-8, tilt=-42), finish=pose(spin=-8, tilt=-42), palette={'body': ROSE, 'trim': CREAM})

mic.part('stage', ('Stage', 'Sân khấu'), stage(), after=['board', 'speaker', 'battery'], housing=True)
mic.part('board', ('Amplifier board', 'Bo khuếch đại'), amplifier(), after=['gown'])
mic.part('speaker', ('Speaker', 'Loa'), kit('speakerDriver', r=0.7, depth=0.42, color='#c4485f').turn(x=180).at(0, -1.05, DECK + 0.45),
         after=['gown'])
mic.part('battery', ('Battery', 'Pin'),
         kit('battery', r=0.31, len=1.62, wrap='#24877c').turn(z=180).at(-1.2, 0, DECK + 0.34), after=['gown'])
mic.part('gown', ('Gown', 'Váy'), gown(), after=['head'], housing=True)
mic.part('head', ('Head', 'Đầu micro'), head(), after=['capsule'], twist=True)
mic.part('capsule', ('Voice capsule', 'Củ thu âm'), faced(capsule(), z=-0.03), FORWARD, after=['foam'])
mic.part('foam', ('Foam', 'Mút lọc tiếng'), faced(foam()), FORWARD, after=['grille'])
mic.part('grille', ('Grille', 'Lưới micro'), faced(grille()), FORWARD, after=['flower'])
mic.part('flower', ('Flower knob', 'Núm hoa'), faced(flower().turn(x=-8, y=10), *PERCH, 0.36), FORWARD)
mic.screws([faced(Solid.of([(*ear, 0.7)], [], None)).bounds()[0] for ear in EARS], holds='grille', prefix='g', out=FORWARD,
           solid=screw(0.44, 0.75))
for index, (place, way) in enumerate(map(hook, HOOKS)):
    mic.screw(f's{index}', place, 'gown', way, solid=screw(0.46, 0.6))

mic.clean('grille', 'brush', face='+z', bothSides=True, res=512)
mic.clean('foam', 'brush', face='+z', bothSides=True)
mic.repair('board', ("the amplifier's voltage has drifted", 'điện áp bo khuếch đại bị trôi'), game='radio', tier=1, board=2)
mic.wishes(paint=[{'part': 'gown', 'color': '#f5c518', 'nameEn': 'Sunny yellow', 'nameVi': 'Vàng nắng', 'face': '+z'}])
mic.plan(role='practice', intro='', basePart='stage', age=['gown:0.5'], paintColor='#f5c518', paintSameOnly=True, winTune='furquavel',
         upright=['board'],
         faceUp=[f'{id}:0,0,1' for id in ('grille', 'foam', 'capsule', 'flower', 'head')], layTurn=['head:0,60,0'])
explode(mic, aim='0,1,0.2', sink=2.2, cascade=0, last='flower', lift=0.1,
        out=dict(board=0.7, speaker=0.7, battery=0.7, gown=2, head=3, capsule=0.9, foam=1.6, grille=2.5, g=3, flower=2.9, s=0.6),
        y=dict(capsule=3, foam=3, grille=3, g=3, flower=3, s=2))

mic.story('vy', ('Vy', 'Chị Vy'), rainy=True, asks=True, opening=[
    line('Patient is pink, female, about sixty. Mm-hm-hmm... Lost her voice on Tuesday. So did I, but I have had the honey tea.',
         'Bệnh nhân nữ, màu hồng, chừng sáu mươi. Ừm hưm hưm... Mất giọng từ thứ Ba. Tôi cũng thế, nhưng tôi có trà mật ong.', 'worried'),
    line("We sing at the fair, she and I. Lan is sewing me a yellow dress, so she needs a yellow gown. One doesn't argue with Lan.",
         'Tôi với cô ấy sẽ hát ở hội chợ. Bà Lan may cho tôi váy vàng, nên cô ấy cũng phải váy vàng. Ai cãi được bà Lan.'),
    line("Then let's have a look at her throat.", 'Vậy để tôi khám họng cho cô ấy.', who='nam'),
], after=[
    line('La, la, laaa! Clear as a bell. I am discharging her tonight.',
         'La, la, laaa! Trong như chuông. Tối nay tôi cho cô ấy xuất viện.', 'happy'),
    line('Lan says she has a song for me too. A very old one. I asked whose it was, and she counted her pins.',
         'Bà Lan bảo còn một bài hát cho tôi nữa. Bài cũ lắm. Tôi hỏi của ai thì bà quay ra đếm kim.', 'happy'),
])
mic.save()
