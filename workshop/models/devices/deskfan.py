"""Job 25, Hanh's kitchen fan: a lotus on a lily pad. The frog chooses the speed, from very soft to very loud."""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc, polar, smooth
from kit.device import line, pose
from kit.electrics import plug
from kit.exploded import explode
from kit.hardware import places_around, rivet
from kit.letters import HEAVY, text, text_on_arc
from kit.materials import BRASS, CREAM, DARK, IVORY, Material, enamel, matt, plastic, rubber
from kit.outlines import (around, blob, circle, edging, grown, mirrored, moved, oval, polygon, rectangle, scaled, softened, stroke, turned,
                          union)
from kit.pictures import Picture
from kit.placing import facing
from kit.recipe import Recipe, kit
from kit.shapes import ball, box, cylinder, lathe, loft, plate, rod, shell, sweep, tube
from kit.solid import DOWN, FAR, NEAR, RIGHT, UP, group

PISTACHIO, LEAF, ROSE, PLUM, GOLD = '#B2C988', '#7B9E5C', '#E8638A', '#6B3A5E', '#F4C443'
BODY, DEEP, PALE = enamel(PISTACHIO, 'pistachio paint'), enamel(LEAF, 'leaf green'), enamel(CREAM, 'cream enamel')
PETAL, POD = enamel('#F7A9B8', 'petal'), enamel(GOLD, 'seed pod')
PLUM_PRINT = matt(PLUM, 'print')

PAD, TOP = 2.8, 0.95
NOTCH = polygon([(0, 0.75), (-1.0, 3.4), (1.0, 3.4)])
LEAF_OUTLINE = softened(circle(PAD, sides=56) - NOTCH, 0.2, 0.2)
# The base is narrower below.
SOLE_OUTLINE = scaled(LEAF_OUTLINE, 0.92)
HEAD = (0, 0.1, 5.75)
CAGE = 2.92
SOLE_SCREWS = places_around(3, 1.95, -90, 0)


def ahead(solid):
    """Drawn round the shaft, which points along z, and set on its neck: it blows towards the player."""
    return facing(solid, NEAR).at(*HEAD)


def lily_pad():
    leaf = Picture('lily pad', 5.7, 5.7, PISTACHIO, 768, grainy=True)
    x, y = leaf.places()
    reach, angle = np.hypot(x, y), np.arctan2(y, x)
    leaf.wash(np.clip(1 - reach / 2.9, 0, 1) * 0.5, '#DFEBC0').wash(np.clip(reach - 2.2, 0, 1) * 0.9, LEAF)
    leaf.wash(leaf.noise(7, 7, 3) * 0.22, LEAF)
    veins = []
    for index in range(13):
        way = 90 + 360 * (index + 0.5) / 13
        veins.append(stroke([polar(0.3, way), polar(1.7, way)], 0.05))
        veins += [stroke([polar(1.7, way), polar(2.6, way + side)], 0.035) for side in (-9, 9)]
    leaf.fill(union(veins), '#EEF5D2', 0.9)
    frog = (0, -1.85)
    speeds = (('pp', 172), ('p', 136), ('f', 44), ('ff', 8))
    marks = union(moved(text(word, 0.3, polar(1.05, degrees), HEAVY), *frog) for word, degrees in speeds)
    return leaf.fill(grown(marks, 0.06), PISTACHIO).fill(marks, PLUM)


def pond():
    """What one sees from below: two carp under the leaf."""
    water = Picture('pond', 5.7, 5.7, '#3E9C98', 768)
    rings = [((-0.9, 0.9), radius) for radius in (0.5, 0.8, 1.1)] + [((1.3, -1.1), radius) for radius in (0.4, 0.7)]
    water.fill(union(moved(edging(oval(radius, radius * 0.8), 0.035), *at) for at, radius in rings), '#7CC6BE')
    body = blob([(-0.95, 0), (-0.5, 0.27), (0.2, 0.3), (0.75, 0.1), (0.75, -0.1), (0.2, -0.3), (-0.5, -0.27)], 5)
    tail = blob([(0.62, 0), (1.15, 0.36), (1.3, 0.3), (1.05, 0), (1.3, -0.3), (1.15, -0.36)], 4)
    fins = union(polygon([(-0.2, side * 0.22), (0.15, side * 0.62, 0.1), (0.2, side * 0.2)]) for side in (-1, 1))
    patches = (oval(0.3, 0.2, (-0.45, 0.1)) | oval(0.25, 0.22, (0.3, -0.08))) & body
    for place, lean in (((-0.75, -0.75), 25), ((0.85, 0.65), 205)):
        def put(shape):
            return moved(turned(scaled(shape, 1.05), lean, (0, 0)), *place)
        water.fill(put(tail | fins), '#F3C9A8').fill(put(body), '#FFF3E0').fill(put(patches), '#EE6A3C')
        water.fill(put(circle(0.04, (-0.72, 0.1)) | circle(0.04, (-0.72, -0.1))), '#3A322C')
    return water


def base():
    def floating(x, y, z):
        """Narrower below, and its edge turned up."""
        reach = math.hypot(x, y) / PAD
        return x * (0.9 + 0.1 * z / TOP), y * (0.9 + 0.1 * z / TOP), z + 0.1 * max(0, reach - 0.6) * (z > TOP / 2)

    leaf = shell(LEAF_OUTLINE, TOP - 0.1, 0.16, DEEP, 0.18).turn(y=180).at(z=TOP)
    leaf = leaf.printed(lily_pad()).turn(x=180)
    leaf = leaf.printed(pond(), lambda centre, normal: normal.z > 0.9 and -TOP + 0.05 < centre.z < -0.5).turn(x=-180)
    border = [*LEAF_OUTLINE.exterior.simplify(0.02).coords]
    # Its ends meet on a straight stretch, where they fit.
    joint = np.add(*border[:2]) / 2
    rim = tube([(x * 0.985, y * 0.985, TOP + 0.01) for x, y in (joint, *border[1:], joint)], 0.11, enamel('#E9A8A0', 'rim'), 6)
    dew = ball(1, Material('dew glass', '#DDF6FF', 0.03, coat=1, opacity=0.45)).scaled(1, 1, 0.6)
    drops = group(dew.scaled(size).at(x, y, TOP + 0.04) for size, x, y in ((0.16, -1.95, 0.9), (0.12, -1.6, 1.2), (0.22, 1.85, -0.5)))
    leaf, rim = leaf.warped(floating), rim + drops
    post = lathe([(0.1, 0.4), (0.1, 0), (0.22, 0), (0.28, 0.8), (0, 0.8), (0, 0.4)], DEEP, 14)
    posts = post.at(z=0.12).at_each(SOLE_SCREWS)
    stem = tube(smooth([(0, 0.5, 0.9), (0, 0.7, 2.2), (0, 0.55, 3.2), (0, 0.8, 3.85)], 6), 0.25, DEEP, 14, sizes=[1.25, 0.95, 0.9, 0.95])
    collar = lathe([(0, 0), (0.62, 0), (0.5, 0.14, 0.08), (0.34, 0.24), (0, 0.24)], BRASS, 28).at(0, 0.5, TOP - 0.02)
    lug = box(0.36, 0.6, 0.75, BRASS, 0.1).at(0, 0.8, 3.72)
    socket = lathe([(0, 0), (0.25, 0), (0.25, 0.75, 0.04), (0.13, 0.75), (0.13, 0.4), (0, 0.4)], DEEP, 14).turn(x=-90).at(0, 1.03, 0.45)
    return leaf + rim + posts + stem + collar + lug + socket + leaflet().at(0.2, 0.68, 2.1)


def leaflet():
    """A small leaf that grows from the stem."""
    path = smooth([(0, 0, 0), (0.5, -0.1, 0.35), (0.95, -0.1, 0.75)], 4)
    bud = lathe([(0, -0.1), (0.17, 0.05, 0.1), (0.2, 0.3, 0.15), (0.02, 0.72), (0, 0.72)], enamel(ROSE, 'bud'), 12)
    cup = lathe([(0, -0.14), (0.16, -0.06, 0.06), (0.2, 0.14), (0, 0.14)], DEEP, 12)
    return tube(path, 0.07, DEEP, 6) + (bud + cup).turn(y=24).at(0.97, -0.1, 0.82)


def frog():
    """Sits and points with its nose."""
    skin, belly = enamel('#2F8F6B', 'frog'), enamel('#E6EFA8', 'belly')
    body = ball(0.5, skin).scaled(0.95, 1.05, 0.78).at(0, 0.12, 0.4) + ball(0.42, skin).scaled(1.05, 0.85, 0.72).at(0, -0.32, 0.66)
    body += ball(0.4, belly).scaled(0.9, 0.8, 0.85).at(0, -0.26, 0.36)
    thigh = ball(0.26, skin).scaled(0.8, 1.35, 0.8).turn(z=-25).at(0.46, 0.16, 0.22)
    foot = blob([(0, 0.1), (0.16, -0.02), (0.28, -0.2), (0.1, -0.14), (0.04, -0.3), (-0.06, -0.14), (-0.2, -0.16), (-0.12, 0.02)], 2)
    feet = plate(foot, 0.07, skin, 0).at(0.5, -0.22, 0) + plate(foot, 0.07, skin, 0).scaled(0.8).at(0.24, -0.6, 0)
    arm = rod((0.3, -0.36, 0.5), (0.25, -0.56, 0.04), 0.075, skin)
    eye = ball(0.17, skin).at(0.25, -0.36, 0.94) + ball(0.13, enamel(GOLD, 'eye')).at(0.28, -0.46, 0.97)
    eye += ball(0.07, matt('#2A2320', 'pupil')).scaled(1.2, 0.6, 0.8).at(0.3, -0.57, 0.98)
    smile = tube([(x, y, 0.62) for x, y in arc((0.4, 0.37), -160, -20, (0, -0.34), 8)], 0.022, matt('#1F5A44', 'smile'), 5)
    plinth = lathe([(0, -0.06), (0.74, -0.06), (0.7, 0.03, 0.03), (0, 0.03)], BRASS, 28)
    return body + (thigh + feet + arm + eye).mirrored() + smile + plinth


def cage_wire(points, thickness, material, closed=False):
    return tube(smooth(points, 3, closed=closed), thickness, material, 5)


def front_guard():
    """Its wires are petals too."""
    def over(reach, degrees):
        return *polar(reach, degrees), 1.62 - 0.62 * (reach / CAGE) ** 2.2

    petal = [(0.72, -5), (1.35, -12), (2.1, -13), (2.65, -7), (CAGE - 0.02, 0), (2.65, 7), (2.1, 13), (1.35, 12), (0.72, 5)]
    wires = group(cage_wire([over(reach, 30 * index + turn) for reach, turn in petal], 0.045, BRASS) for index in range(12))
    hoop_ = lathe([(CAGE - 0.07, 0.78), (CAGE + 0.1, 0.78, 0.04), (CAGE + 0.1, 1.02, 0.06), (CAGE - 0.07, 1.02)], PALE, 56)
    inner = tube([over(1.72, degrees) for degrees in range(0, 361, 10)], 0.035, BRASS, 5)
    badge = Picture('badge', 1.7, 1.7, CREAM, 320)
    flower = union(turned(blob([(0, 0), (0.17, 0.3), (0, 0.62), (-0.17, 0.3)], 4), lean) for lean in (-64, 64)) | union(
        turned(blob([(0, 0), (0.2, 0.32), (0, 0.72), (-0.2, 0.32)], 4), lean) for lean in (-32, 32))
    badge.fill(circle(0.85), ROSE).fill(circle(0.74), CREAM).fill(moved(flower, 0, -0.2), '#F3A0B4')
    badge.fill(moved(blob([(0, 0), (0.22, 0.34), (0, 0.8), (-0.22, 0.34)], 4), 0, -0.2), ROSE)
    badge.fill(stroke(arc(0.5, 200, 340, (0, 0.02)), 0.05), LEAF)
    disc = lathe([(0, 1.5), (0.8, 1.5), (0.84, 1.66, 0.06), (0, 1.72)], PALE, 40).printed(badge)
    clips = box(0.3, 0.2, 0.34, BRASS, 0.05).at(CAGE + 0.08, 0, 0.72).around(4, 45)
    return wires + hoop_ + inner + disc + clips + ribbons()


def ribbons():
    """To see the wind by."""
    silk = Material('ribbon', PLUM, 0.45)
    streams = group(sweep(smooth([(x, 0, 0), (x * 1.6, -0.43, 0.08), (x * 1.2, -0.88, 0), (x * 2.1, -1.38, 0.12)], 4),
                          rectangle(0.17, 0.02), silk) for x in (-0.13, 0.13))
    bow = plate(mirrored(blob([(0, 0), (0.24, 0.15), (0.34, 0), (0.24, -0.15)], 3)), 0.06, silk, 0).at(z=0.02) + ball(0.08, silk).at(z=0.08)
    return (streams + bow).named('ribbons').at(0, -0.72, 1.66)


def blades():
    colours = Picture('petals', 5.3, 5.3, '#F7A9B8', 512, grainy=True)
    x, y = colours.places()
    reach = np.hypot(x, y)
    colours.wash(np.clip(1.5 - reach, 0, 1), '#FFF0E2').wash(np.clip((reach - 1.3) / 1.3, 0, 1) ** 1.5, ROSE)
    rings = []
    for share in np.linspace(0, 1, 10):
        out = 0.45 + 2.15 * share
        width = 0.3 + 0.56 * math.sin(math.pi * min(1, share * 0.93 + 0.07)) ** 0.8 if share < 1 else 0.03
        lean = 0.42 * (1 - 0.45 * share)
        # At the tip it is flat, or it would fold.
        curl = min(1, 3 * width)
        chord = [(out - 0.1 * curl * along * along, along * width * 0.92, 0.42 + along * width * lean + 0.06 * curl * along * along)
                 for along in np.linspace(-1, 1, 5)]
        rings.append([(a, b, c - 0.03) for a, b, c in chord] + [(a, b, c + 0.03) for a, b, c in chord[::-1]])
    petal = loft(rings, PETAL, 70)
    hub = lathe([(0.1, 0), (0.62, 0), (0.62, 0.66, 0.06), (0.1, 0.66)], PETAL, 28)
    pod = lathe([(0, 0.6), (0.4, 0.6), (0.56, 0.94, 0.06), (0.4, 1.02, 0.1), (0, 1.02)], POD, 28)
    seeds = rivet(0.075, enamel(LEAF, 'seed')).at_each([(0, 0, 1.0), *places_around(6, 0.3, 15, 1.0)])
    return (petal.printed(colours).around(5, 90) + hub + pod + seeds).named('lotus', spin=11).at(z=0.1)


def rear_guard():
    spokes = group(cage_wire([(*polar(0.85, turn), 0.04), (*polar(1.9, turn), 0.02), (*polar(CAGE - 0.1, turn), 0.66)], 0.04, BRASS)
                   for turn in range(0, 360, 18))
    rim = tube([(*polar(CAGE - 0.02, degrees), 0.68) for degrees in range(0, 361, 8)], 0.075, BRASS, 6)
    middle = tube([(*polar(1.85, degrees), 0.03) for degrees in range(0, 361, 10)], 0.035, BRASS, 5)
    return spokes + rim + middle + lathe([(0.62, 0.01), (0.98, 0.01), (0.98, 0.12, 0.03), (0.62, 0.12)], PALE, 36)


def housing():
    """A bud, open at the back."""
    body = lathe([(0.55, 0), (1.0, 0, 0.06), (1.24, -0.7, 0.5), (1.16, -1.6, 0.03), (1.02, -1.6), (1.02, -0.3), (0.55, -0.2)], BODY, 48)
    band = lathe([(1.14, -1.42), (1.215, -1.42, 0.02), (1.205, -1.28, 0.02), (1.14, -1.28)], PALE, 48)
    return body + band


def fork():
    """Holds the bud on its stem. On the screw's side it is whole: the mark of the hole needs something to lie on."""
    cheek = box(0.14, 0.66, 0.85, BRASS, 0.03)
    return cheek.at(0.28, 0.8, 3.85) + cheek.cut(cylinder(0.14, 1, DARK).turn(y=90).at(-0.5, 0, 0.32)).at(-0.28, 0.8, 3.85)


def rear_cover():
    tip = lathe([(0, -1.66), (0.96, -1.66), (1.0, -1.61), (1.18, -1.61, 0.02), (1.14, -1.85, 0.2), (0.64, -2.4, 0.4), (0.08, -3, 0.06),
                 (0, -3)], BODY, 40)
    tip = tip.warped(lambda x, y, z: (x * (k := 1 + 0.07 * max(0, min(1, -1.75 - z)) * math.cos(5 * math.atan2(y, x))), y * k, z))
    # No slot where an ear stands.
    slot = box(0.1, 0.5, 0.5, DARK, bevel=0).at(0, 1.12, -2.06)
    slots = group(slot.turn(z=18 + 36 * index) for index in range(10) if index % 5 != 2)
    ears = cylinder(0.24, 0.54, DEEP, 0.05, 16).turn(x=180).at_each([(x, 0, -1.7) for x in (-1, 1)])
    return (tip + ears).cut(slots, cylinder(0.13, 0.4, DARK).at_each([(x, 0, -2.3) for x in (-1, 1)]))


def motor():
    mount = lathe([(0.3, -0.32), (0.96, -0.32), (0.96, -0.42, 0.02), (0.3, -0.42)], PALE, 32)
    gear = lathe([(0, -1.4), (0.72, -1.4), (0.72, -1.28), (0, -1.28)], BRASS, 28)
    turner = kit('motor', r=0.66, len=0.7, color='#e8b04a').turn(y=-90).at(0.66, 0, -0.86)
    return mount + gear + turner


def sole():
    card = Picture('sole', 5.4, 5.4, PLUM, 512)
    card.fill(edging(grown(scaled(SOLE_OUTLINE, 1, -1), -0.28), 0.045), '#F3A0B4')
    card.fill(text_on_arc('KEEP THE SOUP OUT', 0.25, 1.2, 90, HEAVY, 0.12) | text('220 V', 0.3, (0, -0.15), HEAVY), '#F3A0B4')
    sheet = plate(SOLE_OUTLINE, 0.1, plastic(PLUM, 'sole'), 0.02)
    sheet = sheet.turn(x=180).printed(card).turn(x=-180).cut(cylinder(0.15, 1, DARK).at(z=-0.5).at_each(SOLE_SCREWS))
    pad = lathe([(0, 0), (0.34, 0), (0.3, -0.2, 0.05), (0, -0.2)], rubber('#4A3347'), 16)
    return sheet + pad.at_each((*polar(2, degrees), 0.01) for degrees in (-30, 55, 125, 210))


def cord():
    """Tied up in a bundle behind the notch."""
    silk = Material('braid', ROSE, 0.8)
    loops = [(0.0, 2.4, 0.45), (0.1, 2.9, 0.4), (0.9, 3.5, 0.3), (1.7, 3.3, 0.25), (1.5, 2.95, 0.3), (0.6, 3.3, 0.42), (-0.5, 3.4, 0.35),
             (-1.4, 3.15, 0.25), (-1.3, 3.55, 0.3), (-0.3, 3.55, 0.45), (0.7, 3.65, 0.42), (1.6, 3.6, 0.3), (2.15, 3.32, 0.25)]
    tie = lathe([(0.24, -0.13), (0.33, -0.13, 0.03), (0.33, 0.13, 0.03), (0.24, 0.13)], PALE, 20).turn(y=90).at(0.1, 3.45, 0.38)
    gland = lathe([(0, -0.2), (0.2, -0.2), (0.24, 0.3, 0.05), (0.14, 0.5), (0, 0.5)], rubber(PLUM), 14).turn(x=-90).at(0, 2.0, 0.45)
    return tube(smooth(loops, 5), 0.1, silk, 7) + tie + gland + plug(0.85, IVORY).turn(z=-20).at(2.15, 3.32, 0.25)


fan = Recipe('deskfan', 25, ('Desk fan', 'Quạt bàn'), short_name=('Desk fan', 'Quạt bàn'),
             tip=('The petals in front, the works behind.', 'Cánh hoa phía trước, máy phía sau.'),
             start=pose(spin=-20, tilt=-44), finish=pose(spin=-20, tilt=-44), palette={'body': PISTACHIO, 'trim': ROSE})
part = fan.part
part('base', ('Lily pad base', 'Đế lá sen'), base(), after=['housing', 'frog', 'board', 'cord'], housing=True,
     dirtNodes=['base.lily-pad'])
part('frog', ('Frog switch', 'Công tắc ếch'), frog().at(0, -1.85, TOP + 0.1), (0, -1, 0.4), twist=True)
part('frontguard', ('Front guard', 'Lồng trước'), ahead(front_guard()), NEAR, twist=True)
part('blades', ('Fan blades', 'Cánh quạt'), ahead(blades()), NEAR, after=['frontguard'])
part('rearguard', ('Back guard', 'Lồng sau'), ahead(rear_guard()), NEAR, after=['blades'])
part('rearcover', ('Rear cover', 'Nắp sau'), ahead(rear_cover()), FAR)
part('motor', ('Motor', 'Mô-tơ'), ahead(motor()), FAR, after=['rearcover', 'blades'])
part('housing', ('Motor housing', 'Vỏ mô-tơ'), ahead(housing()) + fork(), UP, after=['rearguard', 'motor'],
     wear=[{'kind': 'Chipped', 'amount': 0.9, 'where': 'All', 'on': 'paint'}])
part('sole', ('Bottom plate', 'Tấm đáy'), sole(), DOWN)
board = kit('board', w=8, l=5, seed=9, density=1.5).scaled(0.38)
part('board', ('Speed board', 'Bo tốc độ'), board.turn(x=180).at(0, -0.2, 0.7), DOWN, after=['sole'])
part('cord', ('Power cord', 'Dây điện'), cord(), FAR)
fan.screw('t0', (0.355, 0.8, 4.17), 'housing', RIGHT, solid=kit('screw', head='slot', size=1, color='#e3ad4d'))
fan.screws([(x, HEAD[1] + 2.25, HEAD[2]) for x in (-1, 1)], holds='rearcover', out=FAR, solid=kit('screw', size=0.9, color='#e3ad4d'))
fan.screws([(x, y, 0) for x, y, _ in SOLE_SCREWS], holds='sole', prefix='b', out=DOWN, solid=kit('screw', size=1, color='#d3d7da'))

fan.clean('blades', 'sponge', toolSkin='washfoam', face='+z', bothSides=True)
fan.clean('base', 'sponge', face='+y', view='+y', res=512, strength=2, tough=0.25,
          nodes=['base.lily-pad'])
fan.clean('housing', 'refinish')
fan.repair('cord', ('the cord has slipped out of its socket', 'dây điện tuột khỏi ổ'), game='pullcord', teach=True)
fan.repair('board', ('soft and loud have changed places', 'gió nhẹ gió mạnh đấu lộn chỗ'), game='rewire', tier=2)
fan.plan(role='practice', intro='pullcord, foam gun', basePart='base', age=['frontguard:0.5'], upright=['frog'],
         faceUp=[f'{id}:0,0,1' for id in ('frontguard', 'blades', 'rearguard')] + ['sole:0,-1,0', 'housing:0,0,-1'])
explode(fan, '+y', aim='0,1,0.3', turn=-140, last='frontguard',
        out=dict(frontguard=2.1, blades=1.4, rearguard=0.7, frog=0.3, rearcover=1.6, s=2.1, motor=0.7, cord=0.2, sole=1.2, b=2, t0=0.6))

fan.story('hanh', ('Hanh', 'Bà Hạnh'), opening=[
    line("You haven't heard? The choir for the fair rehearses in my kitchen. Eleven people and a pot of soup! Vy fainted on a high note.",
         'Cậu chưa nghe gì à? Đội hát hội chợ tập ngay trong bếp nhà ta. Mười một người với một nồi canh! Con Vy hát nốt cao mà xỉu luôn.'),
    line('And now the frog has gone mad! On “very soft” it blew the sheet music into the soup. On “very loud” it only sighs.',
         'Thế mà con ếch lại dở chứng! Vặn “thật khẽ” thì nó thổi bay bản nhạc vào nồi canh. Vặn “thật to” thì nó thở dài.', 'worried'),
    line("I'll teach him to read music again. And the paint is on me.",
         'Để cháu dạy nó đọc nhạc lại. Sơn mới thì cháu tặng bà.', who='nam'),
], after=[
    line('Oh, that is a proper breeze! Lan undid a button. One! You did not hear it from me.',
         'Ôi, gió thế này mới là gió! Lan nó cởi hẳn một cái cúc. Một cái! Đừng bảo là ta kể nhé.', 'laugh'),
    line('We want to sing our old duet, she and I. She says she has forgotten it. She was humming it over the washing-up.',
         'Ta muốn hát lại bài song ca ngày xưa với nó. Nó bảo quên rồi. Thế mà lúc rửa bát nó cứ ngân nga suốt.', 'happy'),
])
fan.save()
