"""Job 5, Khai's toaster. Its slots are empty: the toast comes with the show at the end of the job."""
import functools
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc, filleted, smooth
from kit.device import Device, line, pose
from kit.electrics import board, capacitor, chip, coil, lead, led, plug, resistor
from kit.hardware import boss, corners, foot, knob, rivet, screw, spring, washer
from kit.letters import HEAVY, text
from kit.materials import (BRASS, BRICK, CHROME, CREAM, DARK, GLASS, INK, IRON, IVORY, MUSTARD, STEEL, TEAL, Material, enamel, fabric,
                           mix, plastic, rubber)
from kit.outlines import edging, grid, grown, heart, mirrored, moved, oval, rectangle, scaled, softened, stroke, turned, union
from kit.pictures import Picture
from kit.shapes import box, cylinder, engraving, lathe, mould, plate, rod, tube, wire
from kit.solid import DOWN, RIGHT, group

RED, PALE = enamel(BRICK), enamel(CREAM, 'cream enamel')
LINING = plastic('#8E2A1C', 'lining')
ZINC = Material('zinc', '#A9B0B5', 0.42, metal=0.55)
POLISHED = CHROME.but(colour='#F2F5F8', metal=0.7, roughness=0.16, coat=1)
SLATE = Material('slate', '#4B5663', 0.42, metal=0.5)
MICA = Material('mica', '#E3CFA2', 0.5, coat=0.2)
ELEMENT = Material('element', '#F0602A', 0.35, metal=0.2, glow=0.08)
TOAST, CRUST = '#ECC184', '#A8642B'

toaster = Device('toaster2', 5, ('Café toaster', 'Máy nướng bánh mì'), short_name=('Toaster', 'Máy nướng'),
                 tip=('Pull off the lever and the knob before the shell.', 'Rút cần gạt và núm vặn ra trước khi tháo vỏ.'), scale=3,
                 start=pose(spin=-40, tilt=-30), finish=pose(spin=-34, tilt=-30), palette={'body': BRICK, 'trim': CREAM})

# The show fixes the rim, the middles of the slots and the lever's way down.
_, SLOT, RIM = toaster.point(0, 17, -2.25)
TRAVEL = 6.3 / toaster.scale

LENGTH, DEPTH, CORNER, WALL = 7, 4.5, 1.1, 0.12
OUTLINE = rectangle(LENGTH, DEPTH, CORNER)
UNDERSIDE, DECK, SHOULDER, ROOF = 0.98, 1.5, 4.8, RIM - 0.15
MOUTH = rectangle(5.05, 2.7, 0.3)
CAGE_END, CAGE_TOP, HEATER = 2.32, 5.25, 1.24
LEVER = (0.72, 4.62)
KNOB = (-0.56, 2.95)
GUIDE = (2.74, LEVER[0])
MAGNET = (2.96, 0.12)
TIMER = 2.5
TRAY_FLOOR = 1.12
SCREWS = corners(5.6, 3.1)


def on_front(solid, x=0, z=0):
    return solid.turn(x=90).at(x, -DEPTH / 2, z)


def on_end(solid, y=0, z=0, x=LENGTH / 2):
    """Stands a solid on the right end."""
    return solid.turn(x=90, z=90).at(x, y, z)


def belly(z):
    """How far the wall stands back from its widest place."""
    return -0.1 * ((z - 3) / 1.7) ** 2


def slice_outline(width):
    loaf = rectangle(0.82, 0.8, 0.08, (0, -0.1)) | mirrored(oval(0.31, 0.23, (0.2, 0.27)))
    return scaled(softened(loaf, 0.03), width)


def wheat():
    grain = lathe(arc(0.125, -90, 90, steps=6), PALE, 12).scaled(1, 2.05, 0.6).at(y=0.25)
    pairs = group(grain.scaled(size).turn(z=-36).at(0.02, y).mirrored() for y, size in ((-0.45, 1), (-0.13, 1), (0.19, 0.92)))
    stalk = wire([(0, -0.9, 0), (0, -0.3, 0), (0, 0.5, 0)], 0.04, PALE, 3)
    return pairs + grain.at(y=0.47) + stalk


def hugging(solid, x, z):
    """Lays a small relief on the curved front."""
    return on_front(solid, x, z).warped(lambda x, y, z: (x, y - belly(z), z))


def bezel(hole, width, height, bevel):
    """Chrome round a hole in the wall; it lines the hole, too, so that no two surfaces lie in one place."""
    behind = 2 * WALL
    return plate(grown(hole, width) - hole, behind + height, POLISHED, bevel, under=0).at(z=-behind)


def behind_bezel(hole, width):
    return engraving(grown(hole, width / 2), 0.6)


WINDOW = softened(heart(1.9), 0.1, 0.22).simplify(0.005)
WINDOW_AT, WINDOW_RIM = 3.42, 0.17
TRACK, TRACK_RIM = stroke([(0, 0), (0, -TRAVEL)], 0.2), 0.11


def window():
    """Through it one sees the heart of the front element glow, between two ears of wheat."""
    rim = bezel(WINDOW, WINDOW_RIM, 0.12, bevel=0.07)
    pane = plate(grown(WINDOW, 0.04), 0.03, GLASS, bevel=0).at(z=-0.06)
    ears = group(hugging(wheat().turn(z=-side * 16), side * 1.75, WINDOW_AT - 0.12) for side in (-1, 1))
    return hugging(rim + pane, 0, WINDOW_AT) + ears


def browning_scale():
    face = Picture('browning scale', 1.8, 1.8, CREAM, 448)
    for step, colour in enumerate(('#F6DDA8', TOAST, '#D69A4E', CRUST, '#4A2A18')):
        shape = turned(moved(slice_outline(0.27), 0, 0.63), 96 - 48 * step)
        face.fill(grown(shape, 0.018), mix(colour, INK, 0.55)).fill(grown(shape, -0.008), colour)
    face.fill(heart(0.18, (0, -0.64)), BRICK)
    disc = lathe([(0.12, -0.12), (0.84, -0.12), (0.84, 0.05), (0.12, 0.05)], PALE).printed(face)
    return disc + lathe([(0.82, -0.12), (0.92, -0.12), (0.91, 0.09, 0.05), (0.82, 0.09, 0.03)], POLISHED)


def shell():
    stripes = ((1.7, 1.79), (1.88, 1.93))
    heights = [DECK + 0.06, *(z for stripe in stripes for z in stripe), *np.linspace(2.2, SHOULDER, 8)]
    wall = [(belly(z), z) for z in heights]
    shoulder = arc((0.68, ROOF - SHOULDER), 10, 90, (belly(SHOULDER) - 0.68, SHOULDER), 8)
    body = mould(OUTLINE, [(belly(DECK) - 0.04, DECK), *wall, *shoulder], RED)
    body = body.painted(PALE, lambda centre, normal: any(low < centre.z < high for low, high in stripes))
    hollow = mould(OUTLINE, [(-0.1 - WALL, DECK - 0.1), (-0.1 - WALL, ROOF - WALL, 0.6), (-0.9, ROOF - WALL)], LINING)
    ways = on_end(behind_bezel(TRACK, TRACK_RIM), *LEVER) + on_end(cylinder(0.12, 0.8).at(z=-0.4), *KNOB)
    body = body.cut(hollow).cut(engraving(MOUTH, 0.3).at(z=ROOF), ways, on_front(behind_bezel(WINDOW, WINDOW_RIM), 0, WINDOW_AT))
    trim = on_end(bezel(TRACK, TRACK_RIM, 0.03, bevel=0.04), *LEVER)
    posts = boss(0.9, LINING, 0.3, 0.18).turn(y=180).at(z=DECK + 0.9).at_each(SCREWS)
    name = plate(text('Good Morning', 0.36, weight=HEAVY), 0.06, PALE, bevel=0).at(z=-0.02)
    return body + trim + posts + on_end(browning_scale(), *KNOB) + window() + hugging(name, 0, 3.4).turn(z=180)


def top():
    slots = [rectangle(4.44, 0.76, 0.3, (0, y)) for y in (-SLOT, SLOT)]
    bead = [(0, -0.005), (0.01, 0.07), (-0.04, 0.13), (-0.11, 0.15), (-0.18, 0.12), (-0.22, 0.07)]
    lid = mould(rectangle(5.66, 3.2, 0.55), bead, POLISHED)
    lips = group(plate(grown(slot, 0.15) - slot, 0.21, POLISHED, bevel=0.07, under=0).at(z=-0.04) for slot in slots)
    clips = box(0.5, 0.05, 0.24, STEEL, bevel=0.015).at(z=-0.22).at_each(corners(3, 2.6))
    return (lid.cut(engraving(grown(union(slots), 0.05), 0.3)) + lips + clips).at(z=ROOF)


def lever():
    """Each material is one piece, or the show would move only the smaller ones."""
    grip = plate(rectangle(1.15, 0.72, 0.3), 0.36, PALE, bevel=0.16).at(z=-0.18).turn(z=90).at(0.6)
    inlay = plate(stroke([(0.62, -0.26), (0.62, 0.26)], 0.14), 0.05, RED, bevel=0.025, under=0).at(z=0.16)
    return (grip + inlay + rod((-0.5, 0, 0), (0.4, 0, 0), 0.08, STEEL, 0.02)).at(LENGTH / 2, *LEVER)


def browning_knob():
    pointer = plate(stroke([(0, 0.06), (0, 0.27)], 0.08), 0.06, RED, bevel=0.02, under=0).at(z=0.42)
    return on_end((knob(0.43, 0.46, PALE, 14) + pointer).at(z=0.07) + cylinder(0.09, 0.56, STEEL).at(z=-0.45), *KNOB)


def element_path():
    """Up and down, and round a heart in the middle."""
    runs = [(x, y * side, 0.15) for x, side in ((2, 1), (1.69, -1), (1.38, 1), (1.07, -1)) for y in (-1.42, 1.42)]
    lobe = smooth([(0.07, -0.75), (0.5, -0.25), (0.8, 0.3), (0.68, 0.7), (0.32, 0.78), (0, 0.45)], 3)
    right = filleted([runs[0][:2], *runs[1:], (0.07, -1.42, 0.15), *lobe])
    return right + [(-x, y) for x, y in right[-2::-1]]


@functools.cache
def mica():
    """Flaky, and tanned along the wire."""
    sheet = Picture('mica', 4.6, 3.7, '#EAD9B0', 512, grainy=True)
    sheet.wash(sheet.noise(9, 7, 3, 4) - 0.3, '#C9B083').wash((sheet.noise(60, 50, 8, 2) - 0.66) * 4, '#FFF6DE')
    return sheet.fill(stroke(element_path(), 0.2), '#C9803A', 0.55, blur=0.09).fill(heart(1.2, (0, 0.1)), CRUST, 0.6, blur=0.08)


def heater(node):
    """A sheet of mica standing on the deck, wired on both sides."""
    height, path = CAGE_TOP - DECK - 0.2, element_path()
    sheet = plate(rectangle(4.5, height, 0.1), 0.03, MICA, bevel=0).printed(mica())
    element = tube([(x, y, 0.045) for x, y in path], 0.052, ELEMENT, sides=4).creased(100).named(node, moves=False, glow='#FF5A1E')
    straps = box(1.3, 0.15, 0.03, ZINC, bevel=0).at(z=0.085).at_each(corners(3.07, 1.5))
    half = sheet + element + straps + rivet(0.11, BRASS).at(*path[0], 0.03).mirrored()
    return (half + half.turn(y=180)).turn(x=90).at(z=DECK + 0.12 + height / 2)


def cage():
    """Two end plates with the middle and the back heater between them, and the rod that the carriage rides on."""
    height = CAGE_TOP - DECK
    blank = rectangle(2.86, height, (0.2, 0.2, 0, 0), (0, height / 2))
    ways = mirrored(stroke([(SLOT, 0.55), (SLOT, height + 1)], 0.18))
    louvres = grid(stroke([(-0.3, 2), (0.3, 2)], 0.14), 2, 6, 1.25, 0.42)
    ends = on_end(plate(blank - ways, 0.07, ZINC), 0, DECK, CAGE_END - 0.04)
    ends += on_end(plate(blank - louvres, 0.07, ZINC), 0, DECK, -CAGE_END - 0.03)
    sills = box(2 * CAGE_END, 0.3, 0.11, ZINC).at(z=DECK).at_each((0, y) for y in (-HEATER, 0, HEATER))
    rails = box(2 * CAGE_END, 0.2, 0.12, ZINC).at(z=CAGE_TOP - 0.1).at_each([(0, 0), (0, HEATER)])
    cheeks = box(0.16, 0.06, height - 0.2, ZINC, bevel=0.015).at(CAGE_END - 0.1, -HEATER - 0.08, DECK).mirrored()
    guards = cylinder(0.025, height - 0.1, STEEL).at_each((0.92, y, DECK + 0.05) for y in (-0.13, 0.13, HEATER - 0.13)).mirrored()
    bracket = box(0.72, 0.5, 0.08, ZINC, 0.1).at(-0.1)
    guide = bracket + cylinder(0.07, 3.51, STEEL, 0.03).at(z=0.04) + spring(0.15, LEVER[1] - DECK - 0.42, 7, 0.06, BRASS).at(z=0.11)
    heaters = heater('middle-element') + heater('back-element').at(y=HEATER)
    return ends + sills + rails + cheeks + guards + heaters + guide.at(*GUIDE, DECK)


def carriage():
    """Two racks that carry the bread, joined to the slider that the lever pushes down."""
    z = LEVER[1]
    spine = box(4.7, 0.07, 0.24, STEEL, bevel=0.02).at(0.2, 0, -0.12)
    rungs = box(0.16, 0.56, 0.05, STEEL, 0.06).at_each((x, 0, 0.1) for x in np.linspace(-1.8, 1.8, 7))
    racks = (spine + rungs).at_each([(0, -SLOT, z), (0, SLOT, z)])
    bar = box(0.09, 2 * SLOT + 0.3, 0.4, BRASS, bevel=0.03).at(2.5, 0, z - 0.2)
    slider = box(0.48, 0.44, 0.5, BRASS, bevel=0.06).at(*GUIDE, z - 0.25).cut(cylinder(0.085, 1).at(*GUIDE, z - 0.5))
    keeper = box(0.66, 0.2, 0.06, BRASS).at(2.8, MAGNET[1], z - 0.06) + cylinder(0.22, 0.09, IRON, 0.02).at(*MAGNET, z - 0.14)
    return racks + bar + slider + keeper


def magnet():
    """Holds the carriage down until the timer lets go."""
    tail = wire([(0.14, -0.08, 0.16), (0.34, -0.16, 0.3), (0.34, -0.1, 0.6), (0.22, -0.1, 0.8)], 0.03, plastic(TEAL, 'wire'), 4)
    return (coil(0.31, 0.86, 10) + tail.turn(z=120)).at(*MAGNET, DECK + 0.07)


def timer():
    traces = [[(-0.3, -0.95), (-0.3, -0.6), (-0.1, -0.4)], [(0.25, -0.95), (0.25, -0.4)], [(-0.36, -0.2), (-0.36, 0.5), (-0.2, 0.66)],
              [(0.05, 0.55), (0.05, 0.8), (0.3, 1.05)], [(-0.3, 1.15), (0, 1.15)]]
    sheet = board(rectangle(1.02, 2.7, 0.1), traces, 0.09, print_=text('TIMER', 0.11, (0, -1.14), HEAVY), name='timer board')
    pot = cylinder(0.27, 0.28, STEEL, 0.04) + washer(0.1, 0.18, 0.42)
    fitted = (pot.at(0.12, 0.1) + chip(0.6, 0.3, 4).at(0, 0.85) + capacitor(0.16, 0.42).at(-0.22, -0.38)
              + resistor(0.42).at(0.02, -0.78) + led(0.08, '#F2A04C').at(0.3, -0.42))
    return on_end(sheet + fitted.at(z=0.09), KNOB[0] - 0.12, KNOB[1] - 0.1, TIMER)


def crumb_tray():
    outline = rectangle(5.7, 2.3, 0.25, (0.6, 0))
    pan = mould(outline, [(0, 0, 0.04), (0, 0.22, 0.02), (-0.06, 0.22, 0.02), (-0.09, 0.05, 0.04)], ZINC)
    ribs = plate(grid(stroke([(0.5, -0.72), (0.5, 0.72)], 0.14), 7, 1, 0.7), 0.04, ZINC, bevel=0.03, under=0).at(z=0.045)
    # Flat enough for the lever, which comes down over it.
    pull = plate(rectangle(0.27, 2.44, (0.13, 0.05, 0.05, 0.13), (LENGTH / 2 + 0.145, 0)), 0.32, PALE, bevel=0.08).at(z=-0.05)
    neck = box(0.2, 1.7, 0.16, ZINC).at(LENGTH / 2, 0, 0.03)
    return (pan + ribs + pull + neck).at(z=TRAY_FLOOR)


def base():
    skirt = mould(OUTLINE, [(-0.14, UNDERSIDE, 0.12), (0, UNDERSIDE + 0.3, 0.15), (-0.02, DECK - 0.004, 0.06)], POLISHED)
    skirt = skirt.painted(SLATE, lambda centre, normal: abs(normal.z) > 0.999)
    tunnel = box(6.4, 2.36, 0.27, IRON, bevel=0).at(0.9, 0, TRAY_FLOOR - 0.02)
    chutes = engraving(grid(rectangle(4.2, 0.8, 0.2), 1, 2, 0, 1.3), 0.2, IRON).at(z=DECK)
    drills = cylinder(0.18, 1).at(z=UNDERSIDE - 0.2).at_each(SCREWS) + cylinder(0.11, 0.2, DARK).at(*MAGNET, DECK - 0.1)
    feet = foot(0.38, 0.42, rubber(CREAM)).at_each(corners(4, 3.3, UNDERSIDE))
    clip = box(0.08, 0.7, 0.16, IVORY).at_each((TIMER + x, KNOB[0] - 0.3, DECK) for x in (-0.055, 0.145))
    run = [(-2.75, 0.32, 0.05), (-2.72, 0.83, 0.3), (-2.45, 1.38, 0.14), (-2, 1.7, 0.08), (0, 1.79, 0.06), (2.2, 1.66, 0.05)]
    wires = lead(run, TEAL, 0.055) + lead(run, MUSTARD, 0.055).scaled(1, -1, 1)
    terminals = (box(0.5, 1.1, 0.05, IVORY, 0.12, bevel=0) + washer(0.1, 0.18, 0.07).at_each([(0, -0.32), (0, 0.32)])).at(-2.75, 0, DECK)
    return skirt.cut(tunnel).cut(chutes, drills) + feet + clip + terminals + wires.at(z=DECK) + reel().turn(x=180).at(z=UNDERSIDE)


def reel():
    """Under the base: the maker's plate, on the drum that the cord is wound round."""
    label = Picture('label', 2.9, 1.2, '#F6E8C6', 512)
    label.fill(edging(rectangle(2.72, 1.02, 0.42), 0.025), BRICK).fill(text('Good Morning', 0.23, (0, 0.16), HEAVY), BRICK)
    label.fill(text('2 SLICES  800 W', 0.115, (0, -0.22), HEAVY, 0.1), INK)
    return plate(rectangle(2.9, 1.2, 0.5), 0.26, IVORY, bevel=0.04, under=0).printed(label)


def mains_cord():
    turns = [point for across, along in ((1.62, 0.75), (1.84, 0.97))
             for point in ((-across, -along), (across, -along), (across, along), (-across - 0.2, along))]
    path = filleted([(-0.6, -0.75), *((*point, 0.7) for point in turns[1:4]), (-1.82, -0.97, 0.7), *((*point, 0.9) for point in turns[5:7]),
                     (-1.95, 0.97), (-2.7, 0.97, 0.5), (-2.7, 0.45)])
    # Its end rises to the plug, which is thicker.
    cable = tube([(x, y, np.interp(x, (-2.6, -1.95), (0.24, 0.12))) for x, y in path], 0.1, fabric(BRICK, 'cloth cord'), sides=8)
    grommet = cylinder(0.15, 0.24, rubber(CREAM), 0.06).at(*path[0])
    # It is there once the cord is mended.
    tape = group(cylinder(0.12 + 0.01 * (n % 2), 0.34, plastic(colour, 'tape'), sides=10).turn(y=90).at(-0.5 + 0.31 * n, 0.75, 0.12)
                 for n, colour in enumerate((MUSTARD, '#3E7CC2', CREAM))).named('mended-tape', moves=False)
    return (cable + grommet + tape + plug(0.72).turn(z=-90).at(*path[-1], 0.24)).turn(x=180).at(z=UNDERSIDE - 0.005)


toaster.part('base', ('Base', 'Đế máy'), base(), after=['cage', 'timer', 'magnet', 'crumb', 'cord', 'shell'], housing=True)
toaster.part('cage', ('Heater cage', 'Khung nhiệt'), cage(), after=['heater', 'carriage', 'magnet'])
toaster.part('heater', ('Heater', 'Tấm nhiệt'), heater('front-element').at(y=-HEATER), after=['shell'])
toaster.part('timer', ('Timer board', 'Bo hẹn giờ'), timer(), after=['carriage'])
toaster.part('magnet', ('Magnet coil', 'Cuộn hút'), magnet(), after=['carriage'])
toaster.part('carriage', ('Bread lift', 'Giá nâng bánh'), carriage(), after=['shell'])
toaster.part('shell', ('Shell', 'Vỏ máy'), shell(), after=['s0', 's1', 's2', 's3', 'top', 'lever', 'knob'], housing=True)
toaster.part('top', ('Chrome top', 'Nắp mạ crôm'), top())
toaster.part('lever', ('Lever', 'Cần gạt'), lever(), out=RIGHT)
toaster.part('knob', ('Browning knob', 'Núm chỉnh độ vàng'), browning_knob(), out=RIGHT)
toaster.part('crumb', ('Crumb tray', 'Khay vụn bánh'), crumb_tray(), out=RIGHT, dirtLook='Debris')
toaster.part('cord', ('Mains cord', 'Dây điện'), mains_cord(), out=DOWN)
toaster.screws([(x, y, UNDERSIDE) for x, y, _ in SCREWS], holds='base', out=DOWN, solid=screw(0.62, 0.95))

toaster.clean('crumb', 'brush', look='Debris', face='+y', bothSides=True, strength=2.4, res=512, tough=0.06)
toaster.clean('top', 'brush', face='+y', res=512, tough=0.3)
toaster.clean('shell', 'sponge', face='+z', view='+z', strength=1.5, res=512, tough=0.5,
              nodes=['shell.enamel', 'shell.cream-enamel', 'shell.chrome'])
toaster.repair('heater', ('the current reaches only one side', 'điện chỉ tới được một bên'), game='rotate', teach=True)
toaster.repair('cord', ('the cord is frayed at the plug', 'dây điện bị sờn ở phích cắm'), tier=1, board=5)
toaster.plan(role='practice', basePart='base', loose=['magnet', 'knob', 'lever'], upright=['cage'], faceUp=['heater:0,0,1', 'timer:-1,0,0'],
             deviceScale=0.95)
# The front, with room on both sides of the heart.
toaster.wishes(sticker=[{'part': 'shell', 'face': '+z'}])
toaster.plan(finale=dict(
    axis='+y', aim='0,1,0.3', basePart='-', lift=-0.4, spread=0.1, near=3.7, last='-',
    parts=[dict(id=id, home=True) for id in ('base', 'cage', 'timer', 'magnet', 'heater', 'carriage')]
    + [dict(id='shell', dir='+y', push=2.5, delay=0.08), dict(id='top', push=3.4), dict(id='cord', scale=0.7)]
    + [dict(id=id, dir='-x', scale=0.28) for id in ('lever', 'knob', 'crumb')]))

toaster.story('khai', ('Khai', 'Chú Khải'), rainy=True, asks=True, opening=[
    line('I opened my café with one table, one kettle and this toaster. It has never had a day off.',
         'Hồi mở quán, tôi chỉ có một cái bàn, một cái ấm và cái máy nướng này. Nó chưa nghỉ ngày nào.'),
    line('Now it browns one side only. I have been serving the toast pale side down!',
         'Giờ nó chỉ nướng vàng có một mặt. Mấy hôm nay tôi toàn phải úp mặt trắng xuống đĩa!', 'worried'),
    line("Your secret is safe. Let's see which wire has given up.",
         'Cháu giữ bí mật cho chú. Để xem sợi dây nào đình công đây.', who='nam'),
    line('And put a few stickers on the shell. The customers like them. …Fine, I like them.',
         'Cậu dán thêm vài hình lên vỏ máy nhé. Khách thích lắm. …Thôi được, tôi thích.', 'happy'),
], after=[
    line('Both sides alike! I can look my regulars in the eye again.',
         'Hai mặt giống hệt nhau! Giờ tôi lại dám nhìn thẳng mặt khách quen rồi.', 'happy'),
    line('Come over when the rain stops. The first slice is yours, with the good butter.',
         'Tạnh mưa thì ghé quán nhé. Lát đầu tiên là của cậu, phết loại bơ ngon nhất.', 'happy'),
])
toaster.save()
