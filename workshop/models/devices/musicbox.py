"""Job 14, the music box of Lan's and Hanh's mother. Its two dancers are the sisters; her note to them lies in the locked drawer."""
import functools
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc, polar, smooth
from kit.device import Device, line, pose
from kit.exploded import explode
from kit.faults import hang_on
from kit.hardware import corners, gear, hairspring, jewel, knob, rivet, screw, spring, washer, wings
from kit.letters import HEAVY, LIGHT, text
from kit.materials import BLUED_STEEL, BRASS, GLASS, INK, PAPER, STEEL, Material, enamel, fabric, matt
from kit.outlines import (around, blob, circle, edging, grid, grown, heart, mirrored, moved, oval, polygon, rectangle, scaled, softened,
                          stroke, turned, union)
from kit.pictures import Picture, wood
from kit.placing import facing
from kit.shapes import ball, box, cylinder, decal, hoop, lathe, mould, plate, rod, tube
from kit.solid import NEAR, RIGHT, UP, group

DARK_WOOD, LIGHT_WOOD, BONE, ROSE, PLUM, JADE = '#50201E', '#A04E3A', '#F6EAD0', '#F08CA0', '#8A4A94', '#3E9A7E'
VARNISH = Material('rosewood', '#7E3326', 0.36, coat=0.6)
INLAY, VELVET = enamel(BONE, 'ivory'), fabric('#27665E', 'velvet fabric')
GOLD = BRASS.but(metal=0.8, roughness=0.3)
BRIGHT = STEEL.but(metal=0.6, roughness=0.3)

WIDTH, DEPTH, WALL = 7, 5.2, 0.32
OUTLINE = rectangle(WIDTH, DEPTH, 0.75)
INSIDE = grown(OUTLINE, -WALL)
PLINTH, FLOOR, BED, DECK, TOP = 0.85, 2.1, 2.2, 3.5, 3.66
DRAWER, DRAWER_Z = (4.9, 1.0), 1.45
STAGE, WINDOW = (0, 0.85), rectangle(4.3, 1.45, 0.45, (0, -1.36))
AXIS, DRUM_Y, BARREL = 2.82, -0.85, (2.25, 0.55)
DECK_SCREWS = corners(5.5, 3.7, TOP)
COMB_SCREWS = [(-1.0, -1.98, 2.72), (0.6, -1.98, 2.72)]


@functools.cache
def grain():
    return wood('rosewood', 8, 6, DARK_WOOD, LIGHT_WOOD, 768, seed=5)


def veneered(solid, top=None):
    """Grain on every varnished face, running round the walls; `top` is another picture for those that look up."""
    def across(centre, normal):
        return abs(normal.z) > 0.57

    for spin in (90, 0):
        solid = solid.turn(z=spin).turn(x=90).printed(grain(), across).turn(x=-90).turn(z=-spin)
    solid = solid.printed(grain(), across)
    return solid.printed(top, lambda centre, normal: normal.z > 0.57) if top else solid


def petal(length):
    return scaled(blob([(0, 0), (0.2, 0.25), (0.23, 0.55), (0.05, 0.95), (0, 1), (-0.05, 0.95), (-0.23, 0.55), (-0.2, 0.25)], 4), length)


def lotus(size):
    """Five petals, each parted from the one behind it."""
    flower = petal(1)
    for degrees, length in ((36, 0.92), (74, 0.8)):
        flower |= mirrored(turned(petal(length), degrees)) - grown(flower, 0.04)
    return scaled(flower, size)


def sprig(length):
    stem = smooth([(0, 0), (0.35, 0.07), (0.7, -0.02), (1, 0.05)], 4)
    leaves = [moved(turned(petal(0.2), -90 + side * 48), *stem[step])
              for step, side in ((2, 1), (4, -1), (6, 1), (8, -1), (10, 1), (12, 0))]
    return scaled(union([stroke(stem, 0.02), *leaves]), length)


def sounding_board():
    picture = wood('spruce wood', 6.6, 4.8, '#D2A465', '#F0D29A', 640, seed=9)
    staff = grid(rectangle(3.9, 0.022, at=(-0.2, 1.85)), 1, 5, 0.12)
    notes = [turned(oval(0.085, 0.06, (x, y)), 20, (x, y)) | stroke([(x + 0.07, y), (x + 0.07, y + 0.3)], 0.025)
             for x, y in zip(np.linspace(-1.8, 1.4, 8), 1.61 + 0.06 * np.array([0, 2, 5, 4, 2, 0, 1, 3]))]
    return picture.fill(union([staff, *notes]), INK)


def case():
    walls = mould(OUTLINE,
                  [(0.22, 0.42, 0.06), (0.22, 0.68, 0.1), (0.08, 0.72), (0, PLINTH + 0.05, 0.08), (0, TOP - 0.2), (0.08, TOP - 0.14),
                   (0.08, TOP + 0.06, 0.06), (-WALL, TOP + 0.06, 0.03), (-WALL, FLOOR)], VARNISH)
    slot = box(DRAWER[0], 3.9, DRAWER[1], bevel=0).at(0, -DEPTH / 2 + 1.75, DRAWER_Z - DRAWER[1] / 2)
    walls = veneered(walls.cut(slot, facing(cylinder(0.13, 1), RIGHT).at(3, BARREL[1], AXIS)))
    floor = plate(grown(INSIDE, -0.01), 0.02, matt('#E2BC80', 'spruce wood'), bevel=0).printed(sounding_board()).at(z=FLOOR)
    front = mirrored(moved(sprig(1.7), 0.62, 0)) | moved(lotus(0.72), 0, -0.32)
    end = edging(rectangle(3.3, 1.9, 0.3), 0.05)
    inlays = (facing(plate(front, 0.02, INLAY, bevel=0), NEAR).at(0, -DEPTH / 2, 2.75).around(2)
              + facing(plate(end, 0.02, INLAY, bevel=0), RIGHT).at(WIDTH / 2, 0, 2.25).mirrored())
    feet = lathe([(0, -0.1), (0.3, -0.1, 0.2), (0.46, 0.2, 0.2), (0.22, 0.34), (0.36, 0.43), (0, 0.43)], GOLD, 20).at_each(corners(6, 4.2))
    posts = cylinder(0.24, DECK - FLOOR, GOLD, 0.03, 12).at(z=FLOOR).at_each((x, y) for x, y, _ in DECK_SCREWS)
    posts = posts.cut(cylinder(0.15, 1, sides=8).at(z=-0.8).at_each(DECK_SCREWS))
    knuckles = rod((1.5, 0, 0), (1.95, 0, 0), 0.14, GOLD, 0.04).at(0, DEPTH / 2 + 0.1, TOP + 0.12).mirrored()
    bush = facing(washer(0.13, 0.36, 0.08, GOLD), RIGHT).at(WIDTH / 2, BARREL[1], AXIS)
    words = text('SWEET LOTUS', 0.3, (0, 0.22), HEAVY) | text('18 notes, one waltz', 0.2, (0, -0.3)) | edging(oval(2.05, 0.95), 0.04)
    label = plate(oval(2.2, 1.1), 0.02, PAPER, bevel=0) + decal(words, matt(INK, 'stamp')).at(z=0.02)
    return walls + floor + inlays + feet + posts + knuckles + bush + bedplate() + label.turn(y=180).at(z=0.42)


def bedplate():
    """The casting that carries the works, with the wheel that turns the dancers."""
    outline = softened(rectangle(4.4, 1.95, at=(-0.1, -1.27)) | rectangle(1.5, 1.8, at=(2.25, 0.3)) | stroke([(0, -0.5), STAGE], 0.7)
                       | stroke([(-1.9, -0.5), (-2.1, 0.7)], 0.9), 0.2)
    bed = plate(outline, BED - FLOOR, enamel('#2C5F66', 'casting'), bevel=0.03, under=0).at(z=FLOOR)
    bearings = box(0.16, 0.5, AXIS - BED - 0.09, GOLD).at_each([(-2.0, DRUM_Y, BED), (1.75, DRUM_Y, BED)])
    bench = box(2.9, 0.5, 0.38, GOLD).at(-0.2, -1.98, BED).cut(cylinder(0.13, 1, sides=8).at(z=-0.5).at_each(COMB_SCREWS))
    crown = gear(30, 0.052, 0.1, GOLD, sweep=20).at(z=0.3) + cylinder(0.2, 0.5, GOLD, 0.05) + cylinder(0.08, DECK - BED - 0.1, BRIGHT)
    return bed + bearings + bench + crown.at(*STAGE, BED)


def drum():
    random = np.random.RandomState(4)
    pin = cylinder(0.026, 0.58, BRIGHT, sides=5)
    pins = group(pin.turn(x=random.uniform(0, 360)).at(x) for x in np.linspace(-1.5, 1.1, 18) for _ in range(5))
    roll = rod((-1.65, 0, 0), (1.25, 0, 0), 0.48, GOLD, 0.05) + rod((-2.1, 0, 0), (1.85, 0, 0), 0.08, BRIGHT)
    wheel = gear(20, 0.05, 0.14, BLUED_STEEL, spokes=0).turn(y=90).at(1.35)
    return (roll + pins + wheel).turn(y=-90).named('pinned-drum', spin=0.7).turn(y=90).at(0, DRUM_Y, AXIS)


def comb():
    teeth = union(rectangle(0.1, 0.6 - 0.012 * index, at=(x, -1.76 + 0.006 * index)) for index, x in enumerate(np.linspace(-1.5, 1.1, 18)))
    back = polygon([(-1.62, -2.24, 0.08), (1.22, -2.24, 0.08), (1.22, -1.7), (-1.62, -1.84)])
    stamp = decal(text('18', 0.17, (-0.2, -2.02), HEAVY), matt(INK, 'stamp')).at(z=0.13)
    return (plate(back, 0.13, BRIGHT, bevel=0.025) + plate(teeth, 0.06, BRIGHT, bevel=0).at(z=0.05) + stamp).at(z=2.59)


def barrel():
    pot = lathe([(0, 0), (0.56, 0, 0.05), (0.56, 0.8, 0.03), (0.5, 0.8), (0.5, 0.62), (0, 0.62)], GOLD)
    coil = hairspring(0.12, 0.45, 4, BLUED_STEEL, 0.14).at(z=0.7) + cylinder(0.11, 0.85, BRIGHT)
    return (pot + coil + gear(22, 0.05, 0.12, GOLD, spokes=0).at(z=-0.12)).turn(y=90).at(BARREL[0] - 0.45, BARREL[1], AXIS)


def governor():
    """Two vanes that beat the air, so that the tune keeps its pace."""
    sails = mirrored(rectangle(0.5, 0.42, 0.14, (0.36, 0))) | rectangle(0.4, 0.12)
    vanes = plate(sails, 0.04, enamel(ROSE, 'vane'), bevel=0).turn(x=70).at(z=0.8)
    spindle = cylinder(0.05, 1.02, BRIGHT).at(z=0.03) + spring(0.09, 0.35, 4, 0.05, GOLD).at(z=0.15)
    bridge = box(0.2, 0.3, 1.08, GOLD).at(0.78) + plate(stroke([(0, 0), (0.78, 0)], 0.32), 0.08, GOLD).at(z=1.06)
    foot = plate(stroke([(0, 0), (0.78, 0)], 0.5), 0.08, GOLD)
    return ((vanes + spindle).named('vanes', spin=12) + bridge + foot + jewel(0.08).at(z=1.14)).turn(z=-80).at(-2.15, 0.95, BED + 0.01)


def deck():
    picture = Picture('ivory deck', 6.4, 4.6, BONE, 768)
    garland = scaled(around(moved(turned(petal(0.3), -55), 0, 1.32), 22), 1, 0.8)
    picture.fill(moved(garland, *STAGE) - grown(WINDOW, 0.18), JADE).fill(edging(grown(INSIDE, -0.13), 0.03), '#C99A3E')
    picture.fill(mirrored(moved(lotus(0.66), 2.28, 0.35)), ROSE).fill(mirrored(moved(turned(sprig(1.0), -90), 2.3, 0.3)), JADE)
    sheet = plate(grown(INSIDE, -0.03) - WINDOW - circle(0.14, STAGE), TOP - DECK - 0.005, INLAY, bevel=0.03).printed(picture)
    frame = plate(edging(WINDOW, 0.14), 0.09, GOLD, bevel=0.04, under=0).at(z=0.14)
    return (sheet + frame + plate(grown(WINDOW, 0.02), 0.03, GLASS, bevel=0).at(z=0.1)).at(z=DECK + 0.005)


def girl(colour, hair):
    """She faces -x, leaning back from her sister's hands."""
    dress, skin, black = enamel(colour, 'dress'), enamel('#F7D2B0', 'porcelain'), enamel('#35262B', 'hair')
    gown = lathe([(0, 0.3), *smooth([(0.56, 0.3), (0.44, 0.65), (0.2, 1.2), (0.23, 1.52), (0.1, 1.75)], 3), (0, 1.76)], dress, 24)
    gown = gown.warped(lambda x, y, z: (x + 0.22 * max(0, 1.2 - z) ** 2, y, z + 0.05 * max(0, 1 - z) * np.sin(6 * np.arctan2(y, x))))
    legs = cylinder(0.1, 0.5, INLAY, 0.04, 10).at_each([(0, -0.12), (0, 0.12)])
    arms = group(tube(smooth([(0.06, side * 0.1, 1.57), (-0.36, side * 0.4, 1.42), (-0.8, side * 0.36, 1.5)], 3), 0.075, dress, 8)
                 + ball(0.095, skin).at(-0.84, side * 0.36, 1.51) for side in (-1, 1))
    face = group(ball(0.04, black).at(-0.295, side * 0.13, 2.04)
                 + ball(0.06, enamel(ROSE, 'dress')).scaled(0.5, 1, 1).at(-0.245, side * 0.2, 1.94)
                 for side in (-1, 1))
    head = ball(0.33, skin).at(z=2.03) + ball(0.35, black).at(0.07, 0, 2.1) + face + hair(black)
    return (gown + legs + arms + head + hoop(0.2, 0.08, GOLD).at(z=1.2)).turn(y=13).at(0.48)


def bun(black):
    return ball(0.19, black).at(0.22, 0, 2.48) + rod((0.22, -0.36, 2.42), (0.22, 0.36, 2.6), 0.03, GOLD)


def bob(black):
    return lathe([(0, 0), (0.36, 0, 0.1), (0.33, 0.35), (0, 0.35)], black).at(0.13, 0, 1.8) + ball(0.1, INLAY).at(0, -0.3, 2.3)


def dancers():
    leaf = lathe(arc(1, -90, 90, steps=6), enamel('#F7BFC6', 'petal'), 12, crease=90).scaled(0.36, 0.25, 0.07)
    flower = leaf.turn(y=-20).at(0.98, 0, 0.22).around(12) + lathe([(0, 0), (0.6, 0), (0.92, 0.36, 0.05), (0, 0.38)], INLAY)
    pair = (girl(PLUM, bun) + girl(ROSE, bob).turn(z=180)).scaled(1.22).at(z=0.38)
    return (flower + pair.turn(z=12) + cylinder(0.11, 0.2, BRIGHT).at(z=-0.18)).at(*STAGE, TOP + 0.02)


def lid():
    """Modelled shut, then swung open about its hinge."""
    picture = wood('rosewood lid', 7.4, 5.6, DARK_WOOD, LIGHT_WOOD, 896, seed=7)
    picture.fill(edging(grown(OUTLINE, -0.55), 0.06) | edging(grown(OUTLINE, -0.7), 0.025), BONE)
    flower = turned(moved(lotus(1.75), 0, -0.6), 180)
    picture.fill(turned(mirrored(moved(sprig(2.0), 0.25, -0.95)), 180), '#9CC49A').fill(grown(flower, 0.03), BONE)
    picture.fill(grown(flower, -0.09), ROSE)
    top = mould(OUTLINE,
                [(-WALL, 0.25), (-WALL, 0, 0.03), (0.08, 0, 0.05), (0.08, 0.3, 0.08), (-0.1, 0.36), (-0.35, 0.62, 0.2), (-0.6, 0.62)],
                VARNISH)
    glass = Picture('looking glass', 4.2, 3.4, '#6FAFC2', 320)
    _, y = glass.places()
    glass.wash(0.35 - y / 4, '#D8ECEA')
    glass.fill(turned(rectangle(0.5, 6, at=(-0.5, 0)) | rectangle(0.14, 6, at=(0.05, 0)), -32), '#FFFFFF', 0.45)
    mirror = plate(oval(1.95, 1.55), 0.05, Material('mirror', '#FFFFFF', 0.12, coat=1), bevel=0).printed(glass)
    bead = lathe(arc(0.11, 0, 90, steps=2) + [(0, 0)], GOLD, 8, crease=90)
    beads = bead.at_each((x, y, 0.05) for x, y in arc((2.16, 1.76), 0, 360, steps=48)[:-1])
    frame = plate(oval(2.08, 1.68) - oval(1.9, 1.5), 0.14, GOLD, bevel=0.05, under=0)
    buttons = rivet(0.12, GOLD).at_each(corners(5.3, 3.5, 0.04))
    lining = plate(grown(INSIDE, -0.01), 0.05, VELVET, bevel=0) + (mirror + frame).at(z=0.05) + beads + buttons
    hasp = facing(plate(heart(0.6), 0.07, GOLD), NEAR).at(0, -DEPTH / 2 - 0.08, 0.08)
    shut = veneered(top, picture) + lining.turn(x=180).at(z=0.25) + hasp
    knuckles = rod((1.98, 0, 0), (2.5, 0, 0), 0.14, GOLD, 0.04).mirrored()
    leaves = box(0.52, 0.32, 0.1, GOLD, bevel=0.03).at(2.24, -0.14, 0.05).mirrored()
    return ((shut.at(0, -DEPTH / 2 - 0.26, 0.03) + leaves).turn(x=-104) + knuckles).at(0, DEPTH / 2 + 0.1, TOP + 0.12)


def drawer():
    width, height = DRAWER[0] - 0.08, DRAWER[1] - 0.1
    tray = mould(rectangle(width, 3.4, 0.2, (0, 1.7)), [(0, 0), (0, height - 0.1), (-0.14, height - 0.1), (-0.14, 0.14)], VARNISH)
    front = plate(rectangle(width + 0.3, height + 0.24, 0.14), 0.16, VARNISH, bevel=0.06, under=0)
    inlay = plate(mirrored(edging(rectangle(1.5, 0.62, 0.14, (1.55, 0)), 0.045)), 0.02, INLAY, bevel=0).at(z=0.16)
    pulls = lathe([(0, 0), (0.08, 0), (0.07, 0.14), (0.17, 0.22, 0.08), (0, 0.36)], GOLD).at(1.55, 0, 0.16).mirrored()
    note = Picture('note', 2.7, 1.9, '#FBF3E1', 448)
    note.fill(text('Take turns,', 0.27, (0, 0.45), LIGHT) | text('my girls.', 0.27, (-0.2, -0.05), LIGHT), '#3A4A7A')
    note.fill(text('Má', 0.24, (0.5, -0.58), LIGHT), '#3A4A7A').fill(heart(0.26, (1.02, -0.58)), '#D9523F')
    letter = plate(rectangle(2.7, 1.9), 0.03, PAPER, bevel=0).printed(note).turn(z=7).at(-0.65, 1.7, 0.2)
    thimble = lathe([(0, 0), (0.3, 0), (0.3, 0.08), (0.26, 0.1), (0.21, 0.52, 0.14), (0, 0.55)], BRIGHT).at(1.5, 0.8, 0.18)
    keepsakes = letter + thimble + hoop(0.55, 0.17, enamel(JADE, 'jade')).at(1.5, 2.3, 0.27)
    felt = plate(rectangle(width - 0.3, 3.1, 0.08, (0, 1.7)), 0.04, VELVET, bevel=0).at(z=0.14)
    dial = facing(lock(), NEAR).at(0, -0.16, height / 2)
    whole = veneered(tray + facing(front, NEAR).at(z=height / 2)) + facing(inlay + pulls, NEAR).at(z=height / 2) + felt + keepsakes + dial
    return whole.at(0, -DEPTH / 2 - 0.03, DRAWER_Z - height / 2)


def cover():
    """It lies over what is in the drawer until the lock lets go."""
    sheet = plate(rectangle(DRAWER[0] - 0.42, 3.06, 0.08), 0.06, VARNISH, bevel=0.015)
    edge = plate(edging(rectangle(DRAWER[0] - 0.8, 2.7, 0.25), 0.05), 0.015, INLAY, bevel=0)
    leaves = [moved(turned(petal(0.34), side * turn), side * x, y)
              for side in (-1, 1) for x, y, turn in ((0.85, -0.2, -60), (0.95, -0.2, -115), (1.3, -0.2, -60), (1.4, -0.2, -115))]
    flower = plate(moved(lotus(0.9), 0, -0.4), 0.015, INLAY, bevel=0) + group(plate(leaf, 0.015, INLAY, bevel=0) for leaf in leaves)
    bolt = box(0.7, 0.36, 0.07, GOLD).at(y=-1.4) + cylinder(0.1, 0.14, GOLD, 0.03).at(0, -1.3)
    return (sheet + (edge + flower).at(z=0.06) + bolt.at(z=0.05)).at(0, 1.67 - DEPTH / 2, DRAWER_Z + 0.29)


def lock():
    face = Picture('lock dial', 1.2, 1.2, BONE, 256)
    face.fill(around(rectangle(0.025, 0.09, at=(0, 0.5)), 24), INK)
    face.fill(union(text(f'{number}', 0.13, polar(0.36, 90 - 45 * number), HEAVY) for number in range(8)), INK)
    escutcheon = plate(softened(circle(0.68) | polygon([(-0.2, 0.6), (0, 0.92), (0.2, 0.6)]), 0.03), 0.1, GOLD, bevel=0.04)
    dial = cylinder(0.57, 0.1, INLAY, 0.03).printed(face).at(z=0.09) + knob(0.23, 0.28, GOLD, 10).at(z=0.18)
    return escutcheon + dial


def winder():
    bow = wings(1.9, 0.14, GOLD).at(z=-0.07).turn(x=90).at(z=0.85)
    shaft = lathe([(0, -0.7), (0.1, -0.7), (0.1, 0.12), (0.2, 0.16), (0.13, 0.3), (0.16, 0.7), (0, 0.7)], GOLD)
    return facing((bow + shaft).turn(z=25).named('key'), RIGHT).at(WIDTH / 2, BARREL[1], AXIS)


music = Device('musicbox', 14, ('Music box', 'Hộp nhạc'), short_name=('Music box', 'Hộp nhạc'),
               tip=('Lift the dancers off before the deck.', 'Nhấc hai vũ công ra trước rồi mới tháo mặt sàn.'),
               start=pose(spin=-22, tilt=-36), finish=pose(spin=-18, tilt=-40), palette={'body': LIGHT_WOOD, 'trim': BONE})

# Dust alone: with any other wear, or none, the edges are chipped, which shows as white flakes on rosewood.
music.part('case', ('Wooden case', 'Thân gỗ'), case(), after=['drum', 'barrel', 'governor', 'drawer', 'lid'], housing=True,
           wear=[{'kind': 'Dust', 'amount': 0.5}])
music.part('drum', ('Pinned drum', 'Trục gai'), drum(), after=['comb'])
music.part('comb', ('Comb', 'Lược thép'), comb(), after=['deck'])
music.part('barrel', ('Spring barrel', 'Hộp cót'), barrel(), after=['deck', 'winder'])
music.part('governor', ('Air brake', 'Cánh hãm'), governor(), after=['deck'])
music.part('deck', ('Ivory deck', 'Mặt sàn ngà'), deck(), after=['dancer'])
music.part('dancer', ('Dancers', 'Hai vũ công'), dancers(), pivot=(*STAGE, TOP + 1.6), twist=True)
music.part('lid', ('Wooden lid', 'Nắp gỗ'), lid(), UP, wear=[{'kind': 'Chipped', 'amount': 0.9, 'where': 'All', 'on': 'wood'}])
music.part('drawer', ('Drawer', 'Ngăn kéo'), drawer(), NEAR)
music.part('winder', ('Winding key', 'Chìa lên cót'), winder(), RIGHT, twist=True)
music.screws(DECK_SCREWS, holds='deck', solid=screw(0.5, 0.6, GOLD, cross=False))
music.screws(COMB_SCREWS, holds='comb', prefix='c', after=['deck'], solid=screw(0.44, 0.45, BLUED_STEEL, cross=False))

music.clean('lid', 'brush', face='-z', bothSides=True, tough=0.12)
music.clean('lid', 'refinish')
music.clean('case', 'brush', face='+z', res=512, tough=1, nodes=['case.rosewood', 'case.ivory'])
music.repair('drawer', ('nobody remembers the numbers', 'không ai còn nhớ mã số'), game='safelock')
hang_on(music, 'drawer', cover(), marked=False)
music.plan(role='practice', intro='refinishing', basePart='case', upright=['dancer', 'drawer'], faceUp=['lid:0,0,-1'])
explode(music, sink=2, last='dancer', lift=-0.1,
        out=dict(drum=2, barrel=2, governor=2, comb=2.4, c=3, deck=3.4, s=4.4, dancer=4.8, lid=2.6, drawer=2.2, winder=1.2),
        z=dict(lid=-0.8))

music.story('lan', ('Lan', 'Bà Lan'), rainy=True, opening=[
    line("This was our mother's. Hanh and I both wanted it, so Mother locked it. Hanh will tell you forty years ago. It was forty-three.",
         'Hộp này của má tôi. Tôi với chị Hạnh cùng đòi, nên má khoá luôn. Chị ấy sẽ bảo là bốn mươi năm. Bốn mươi ba mới đúng.'),
    line('Something slides about in the drawer. And the lid needs new varnish: even coats, please. I shall notice.',
         'Trong ngăn kéo có vật gì cứ trượt qua trượt lại. Nắp cũng cần quét véc-ni mới, anh quét cho đều nhé. Tôi nhìn ra ngay đấy.',
         'serious'),
    line("I'll listen to the lock. They usually tell.", 'Để cháu nghe thử ổ khoá. Thường thì nó chịu nói đấy ạ.', who='nam'),
], after=[
    line('“Take turns, my girls.” Forty-three years, and that is all it says.',
         '“Hai đứa thay phiên nhau nhé.” Bốn mươi ba năm, mà má viết có vậy.',
         'surprised'),
    line('Hanh may have it first. Until Thursday, at four.', 'Cho chị Hạnh giữ trước. Tới bốn giờ chiều thứ Năm.', 'happy'),
])
music.save()
