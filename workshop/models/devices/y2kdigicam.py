"""Job 33, Amara's digital camera: a garden snail with its lens in the middle of its shell, modelled lying on its back."""
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc, polar, smooth
from kit.device import line, pose
from kit.electrics import board, capacitor, chip, coil, resistor
from kit.exploded import explode
from kit.hardware import boss, rivet
from kit.letters import HEAVY, LIGHT, text, text_on_arc
from kit.materials import BRASS, BRICK, INK, STEEL, Material, enamel, matt, plastic, rubber
from kit.outlines import (blob, circle, cog, fluted, grid, grown, mirrored, moved, oval, polygon, rectangle, ring, scaled, softened, stroke,
                          turned, union)
from kit.pictures import Picture
from kit.placing import beyond
from kit.recipe import Recipe, kit
from kit.shapes import ball, box, cylinder, decal, lathe, mould, plate, tube, wire
from kit.solid import DOWN, NEAR, group

CHAMPAGNE, COPPER, LEAF = '#F2D9B2', '#CF9468', '#5FAE48'
BODY = enamel(CHAMPAGNE, 'champagne')
ROSE, BAND = Material('rose gold', COPPER, 0.28, metal=0.45, coat=0.8), Material('pale band', '#FBEBCF', 0.28, metal=0.3, coat=0.8)
LINING, MOSS, GREEN = plastic('#F6DDBE', 'lining'), rubber('#4F9A45'), enamel(LEAF, 'leaf enamel')
PLATED = Material('chrome', '#F2F5F8', 0.18, metal=0.7, coat=1)
NIGHT = '#1B2440'

LENS = (0.95, 0.8)
FOOT = blob([(5.35, -2.5), (4.5, -3.28), (2.7, -3.3), (-2.6, -3.3), (-4.4, -3.05), (-5.25, -1.8), (-5.35, 0.1), (-5.05, 1.4), (-4.2, 1.95),
             (-3.35, 1.5), (-3.0, 0.3), (-2.2, -0.9), (0, -1.5), (2.8, -1.3), (4.6, -1.55)], 4)
OUTLINE = softened(circle(2.95, LENS, 48) | FOOT, 0.72, 0.6).simplify(0.014)
BACK, FRONT, WALL = -1.25, 0.85, 0.14
FLOOR = BACK + WALL
SCREWS = [(-4.25, -2.35), (4.2, -2.3), (-1.2, 2.0), (3.1, 2.1)]
SOLE, CELLS = rectangle(5, 0.98, 0.2), (0, -2.72, -0.2)
SLOT = plate(SOLE, 1.6, bevel=0).turn(x=90).at(0, CELLS[1] + 0.3, CELLS[2])
FLASH = (-4.15, -0.75)
# On the main board, from its middle.
CARD = (0, -1.45)


def at_lens(solid, z=0):
    return solid.at(*LENS, z)


def whorls():
    """A tube that winds in towards the lens and tapers, banded like the shells of garden snails."""
    count, spread, joint = 55, 1.4, 32
    turns = np.linspace(0, spread, count)
    path = [(*polar(2.72 - 0.84 * turn ** 0.9, 214 - 360 * turn), FRONT + 0.06 + 0.1 * turn) for turn in turns]
    sizes = 0.84 * (1 - 0.42 * turns)
    # Straight where its two lengths meet, so that no wedge is left between their ends.
    path[joint] = tuple(np.mean([path[joint - 1], path[joint + 1]], axis=0))
    places = np.array(path)
    middles = (places[1:] + places[:-1]) / 2

    def banded(length, first, last):
        """Each length goes by its own middles: the next whorl's may be nearer."""
        near = middles[first:last]
        return length.painted(BAND, lambda centre, normal: (first + np.linalg.norm(near - centre, axis=1).argmin()) % 6 in (2, 3))

    def dome(end, before, size):
        """Rounds an end off: places and sizes, from its tip on."""
        ahead = (end - before) / np.linalg.norm(end - before)
        return zip(*((tuple(end + ahead * size * np.sin(turn)), size * np.cos(turn)) for turn in np.radians((84, 66, 48, 32, 16))))

    (tip, shares), (core, core_shares) = dome(*places[:2], sizes[0]), dome(*places[:-3:-1], sizes[-1])
    # In two lengths, neither of which meets itself.
    outer = tube([*tip, *path[:joint + 1]], 1, ROSE, 16, [*shares, *sizes[:joint + 1]])
    inner = tube([*path[joint:], *core[::-1]], 1, ROSE, 16, [*sizes[joint:], *core_shares[::-1]])
    return banded(outer, 0, joint) + banded(inner, joint, count)


def eye(x, y, lean):
    """Half asleep, on its stalk."""
    stalk = tube(smooth([(x * 0.4 - 2.62, 1.4, 0.36), (x * 0.8 - 0.9, 2.1, 0.36), (x, y, 0.3)], 4), 0.24, BODY, 12, [1.2, 0.85, 0.8])
    white = lathe(arc(0.56, -90, 90, steps=9), enamel('#FFFDF5', 'eyeball'), 20)
    # Between the white and the lid.
    pupil = (lathe([(0, 0.4), (0.31, 0.4), *arc(0.585, 58, 90, steps=4)], enamel(NIGHT, 'pupil'), 24).aim((0.08, -0.06, 0.49))
             + ball(0.07, enamel('#FFFFFF', 'glint')).scaled(1, 1, 0.5).at(-0.01, -0.14, 0.57))
    lid = lathe(arc(0.61, -90, 90, steps=9), BODY, 20).within(beyond((0, 0.12, 0), (0, 1, 0.25)))
    return stalk + (white + pupil + lid).turn(z=lean).at(x, y, 0.3)


def leaf():
    """The shutter. Somebody has been at it."""
    shape = blob([(0, -1.0), (0.62, -0.55), (0.78, 0.15), (0.45, 0.85), (0, 1.15), (-0.45, 0.85), (-0.78, 0.15), (-0.62, -0.55)], 4)
    bites = circle(0.32, (0.82, 0.3), 14) | circle(0.24, (0.62, 0.76), 12) | circle(0.2, (-0.74, -0.2), 12)
    veins = stroke([(0, -0.9), (0, 0.95)], 0.06) | mirrored(union(stroke([(0, y), (0.34, y + 0.26)], 0.045) for y in (-0.5, -0.12, 0.26)))
    # Printed, as a decal would sink into the bend.
    face = Picture('leaf veins', 1.7, 2.3, LEAF, 256).fill(veins - grown(bites, 0.05), '#CDE9A8')
    blade = plate(softened(shape - bites, 0.03, 0), 0.16, GREEN, 0.05).printed(face)
    return (blade.warped(lambda x, y, z: (x, y, z + 0.12 * y * y))
            + wire([(0, -0.9, 0.2), (0.05, -1.2, 0.1), (0.1, -1.32, -0.4)], 0.07, GREEN, 4))


def front():
    cup = mould(OUTLINE, [(0, -FRONT, 0.5), (0, -0.01, 0.03), (-WALL, -0.01, 0.02), (-WALL, WALL - FRONT, 0.36)], BODY).scaled(1, 1, -1)
    # What would reach into the body, and into the hole for the barrel.
    within = lathe([(0, -3), (6, -3), (6, WALL), (2.7, WALL), (2.7, FRONT - 0.1), (1.3, FRONT - 0.1), (1.3, 5), (0, 5)], ROSE, 48)
    hollow = mould(OUTLINE, [(-WALL / 2, -FRONT + WALL / 2, 0.43), (-WALL / 2, 3)]).scaled(1, 1, -1)
    shell_ = at_lens(whorls().cut(within)).cut(hollow)
    smile = tube([(x, y, 0) for x, y in smooth([(-4.95, 0.35), (-4.5, 0.02), (-3.95, 0.02), (-3.5, 0.4)], 5)], 0.06,
                 enamel('#9A5A3C', 'smile'), 6)
    cheeks = decal(oval(0.3, 0.2, (-4.85, 0.72)) | oval(0.3, 0.2, (-3.55, 0.78)), matt('#F2A48C', 'blush'))
    window = rectangle(1.5, 0.72, 0.2, (-4.15, -1.15))
    lamp = plate(window, 0.05, Material('flash', '#FFF6DC', 0.2, coat=1, glow=0.15), 0.02, 0)
    bulb = plate(grown(window, 0.1) - window, 0.1, PLATED, 0.03, 0) + lamp.named('flash-lamp', moves=False, glow='#FFFFFF')
    ribs = decal(grid(rectangle(0.03, 0.6, at=(-4.15, -1.15)), 8, 1, 0.17), matt('#E3CF9E', 'ribs')).at(z=0.052)
    name = decal(text('Slowcoach', 0.5, (-0.4, -2.5), HEAVY) | text('2.1 MEGAPIXELS', 0.17, (3.55, -2.62), HEAVY), matt('#8A5A3A', 'print'))
    posts = boss(FRONT - 0.08, LINING, 0.24, 0.14).turn(y=180).at(z=FRONT - WALL + 0.02).at_each(SCREWS)
    return (cup.cut(at_lens(cylinder(1.3, 5, sides=48), -2), SLOT) + shell_ + (cheeks + bulb + ribs + name).at(z=FRONT) + smile.at(z=FRONT)
            + (eye(-5.2, 3.15, 10) + eye(-3.35, 3.4, -6)).cut(hollow) + leaf().turn(x=-10, y=14, z=-38).at(3.2, 3.1, 1.45) + posts)


def lens_ring():
    grip = plate(fluted(1.52, 24, 0.07).simplify(0.01) - circle(1.2, sides=32), 0.5, MOSS, 0.04)
    marks = decal(text_on_arc('ASLEEP', 0.17, 1.35, 110, HEAVY, 0.1) | text_on_arc('SLOW', 0.17, 1.35, 30, HEAVY, 0.1)
                  | text_on_arc('SLOWER', 0.17, 1.35, 250, HEAVY, 0.1), matt('#FBEBCF', 'print')).at(z=0.5)
    return at_lens(grip + marks, 1.5)


def lens():
    """Two barrels that slide out of each other, with the wheels and the motor that push them."""
    band = Picture('lens band', 2.5, 2.5, '#2A3050', 384)
    band.fill(text_on_arc('SNAIL ZOOM', 0.15, 0.885, 90, HEAVY, 0.16) | text_on_arc('3 x', 0.15, 0.885, 270, HEAVY), CHAMPAGNE)
    coating = Picture('lens coating', 1.7, 1.7, '#0F1834', 384)
    coating.fill(ring(0.45, 0.7), '#2F6FB8', 0.9, 0.05).fill(ring(0.3, 0.36), '#8A5FCF', 0.8, 0.02)
    coating.fill(circle(0.3, (0.22, -0.36)), '#4FD0A8', 0.55, 0.12)
    coating.fill(oval(0.17, 0.12, (-0.28, 0.34)) | circle(0.05, (-0.5, 0.08), 16), '#F4FAFF')
    outer = lathe([(0, -0.1), (1.14, -0.1), (1.14, 2.1, 0.05), (1.06, 2.1), (1.06, 1.9), (0, 1.9)], PLATED, 44)
    inner = lathe([(0, 1.8), (1.03, 1.8), (1.03, 2.55, 0.05), (0.78, 2.5), (0.76, 2.3), (0, 2.3)], BODY, 44)
    inner = inner.printed(band, lambda centre, normal: normal.z > 0.9 and centre.z > 2.4)
    glass = lathe([(0, 2.31), (0.75, 2.31), *arc((0.75, 0.2), 0, 90, (0, 2.33), 5)], Material('coated', NIGHT, 0.08, coat=1),
                  36).printed(coating)
    flange = plate(softened(circle(1.75) | circle(0.5, (1.78, -0.19)) | circle(0.4, (-1.8, -0.5)) | circle(0.4, (0.4, -1.95)), 0.1, 0.3)
                   - circle(0.3, (1.78, -0.19), 16), 0.1, STEEL, 0).at(z=-0.45)
    drive = (plate(cog(44, 0.066) - circle(1.14, sides=36), 0.14, BRASS, 0).at(z=-0.32)
             + plate(cog(10, 0.066), 0.2, STEEL, 0).at(1.78, -0.19, -0.3))
    motor = kit('motor', r=0.34, len=0.62, color='#c9ced4').turn(y=90).at(1.78 - 0.34, -0.19, 0.18)
    studs = rivet(0.13, BRASS).at_each([(-1.8, -0.5, -0.35), (0.4, -1.95, -0.35)])
    return at_lens(outer + inner + glass + flange + drive + motor + studs)


def main_board():
    traces = [[(-1.9, 0.6), (-1.2, 0.9), (-0.8, 0.9)], [(-1.8, -0.9), (-1.2, -0.9), (-0.7, -0.5)], [(0.4, -2), (0.4, -1.3), (0.2, -0.8)],
              [(1.9, -0.7), (1.4, -0.7), (0.8, -0.3)], [(0.9, 1.45), (0.9, 1.2), (0.5, 0.9)], [(-0.95, 1.45), (-0.9, 1.3), (-0.3, 1.1)]]
    sheet = board(circle(2.3, sides=48), traces, 0.08, print_=text_on_arc('TAKE YOUR TIME', 0.2, 2.02, 90, HEAVY, 0.2), name='snail board',
                  pixels=448)
    eye_ = Picture('sensor', 1.5, 1.2, '#2C3A66', 192)
    x, y = eye_.places()
    for index, colour in enumerate(('#FF7FA8', '#FFD36E', '#7FE8B8', '#7FB8FF')):
        eye_.wash(np.exp(-((x + y * 0.6 - 0.55 + 0.36 * index) / 0.17) ** 2) * 0.7, colour)
    window = plate(rectangle(1.5, 1.2), 0.02, Material('sensor', '#2C3A66', 0.1, coat=1), 0).printed(eye_)
    sensor = box(1.9, 1.55, 0.16, matt('#EDE6D6', 'ceramic'), 0.06, 0.02) + window.at(z=0.16)
    socket = plate(rectangle(1.8, 1.3, 0.06, CARD) - rectangle(1.62, 1.3, at=(CARD[0], CARD[1] - 0.12)), 0.14, STEEL, 0.02)
    socket += decal(text('CARD', 0.34, CARD, HEAVY), matt('#DDF2DC', 'silk print')).at(z=0.004)
    fitted = (sensor + chip(0.7, 0.5, 5, 'JPEG').at(-1.45, 0.2) + chip(0.55, 0.4, 4).at(1.5, 0.55) + socket
              + capacitor(0.16, 0.26, BRICK).at(1.4, -1.05) + capacitor(0.16, 0.26, LEAF).at(1.62, -0.6)
              + resistor(0.4).at(-1.45, -0.75))
    return at_lens(sheet + fitted.at(z=0.08), FLOOR + 0.12)


def flash_board():
    sheet = kit('pcb', w=1.5, l=2.6, t=0.08, color='#2f8f4e', seed=3, chips=[[0.14, 0.75, 0.6, 0.4]],
                caps=[[0.3, -0.75, 0.34, 0.62, '#27406e'], [-0.45, -0.95, 0.18, 0.36, BRICK]])
    return (sheet + coil(0.27, 0.42, 6, GREEN).at(-0.3, 0.05, 0.08)).at(*FLASH, FLOOR + 0.12)


def card():
    face = Picture('memory card', 1.56, 1.16, '#2C68A4', 384)
    face.fill(rectangle(1.36, 0.7, 0.06, (0, -0.16)), '#FFF6DC').fill(text('A YEAR', 0.25, (0, -0.04), HEAVY), BRICK)
    face.fill(text('Jan - Dec', 0.17, (0, -0.34), LIGHT), INK).fill(grid(rectangle(0.1, 0.2, 0.03, (0, 0.42)), 7, 1, 0.18), '#F0C766')
    shape = polygon([(-0.78, -0.58), (0.78, -0.58), (0.78, 0.58), (-0.58, 0.58), (-0.78, 0.38)])
    return at_lens(plate(shape, 0.07, plastic('#2C68A4', 'card'), 0.015).printed(face).at(*CARD), FLOOR + 0.22)


def lettuces():
    """On the floor of the shell: what a snail dreams of, row by row."""
    bed = Picture('lettuces', 10.8, 7.2, '#8A5F42', 720, (0, 0.2), grainy=True)
    bed.wash(bed.noise(22, 14, 4) * 0.5, '#6B4630').fill(grid(rectangle(10.8, 0.07, at=(0, 0.3)), 1, 8, 0, 0.95), '#A97B58', 0.7)
    for row in range(8):
        for column in range(11):
            at = (column - 4.95 + 0.5 * (row % 2), row * 0.95 - 3.05)
            size = 0.34 + 0.05 * ((row * 7 + column * 3) % 3)
            head = (union(circle(size * 0.55, polar(size * 0.55, 60 * step + 13 * column, at), 10) for step in range(6))
                    | circle(size * 0.6, at, 10))
            eaten = union(circle(size * 0.5, polar(size, 40 * column + 70 * step, at), 10) for step in range((row * 5 + column) % 4))
            bed.fill(head - eaten, '#6FB54A').fill(scaled_about(head, 0.55, at) - eaten, '#B5DE7C')
    return bed


def scaled_about(shape, size, at):
    return moved(scaled(moved(shape, -at[0], -at[1]), size), *at)


def no_card():
    """Until it is mended. Her garden shows when the power comes on."""
    view = Picture('no card', 3.5, 2.6, '#26304A', 384)
    card_ = polygon([(-0.42, -0.52), (0.42, -0.52), (0.42, 0.52), (-0.2, 0.52), (-0.42, 0.3)])
    view.fill(moved(stroke([*card_.exterior.coords], 0.07), 0, 0.25) | text('?', 0.5, (0, 0.25), HEAVY), '#F4C66A')
    return view.fill(text('NO CARD', 0.28, (0, -0.75), HEAVY), '#F4C66A')


def rear():
    """The screen, and the buttons round it, seen from behind."""
    frame = rectangle(3.9, 3.0, 0.35)
    screen_ = plate(rectangle(3.5, 2.6), 0.03, Material('screen', '#26304A', 0.3, glow=0.3),
                    0).printed(no_card()).named('snail-screen', moves=False)
    bezel = plate(frame, 0.12, enamel('#3A4262', 'bezel'), 0.04, 0) + screen_.at(z=0.12)
    pad = (plate(fluted(0.62, 4, 0.12), 0.14, PLATED, 0.04, 0) + cylinder(0.24, 0.2, GREEN, 0.04)).at(-3.3, -1.35)
    keys = group(cylinder(0.22, 0.14, BODY, 0.04).at(x, y) for x, y in ((-3.2, -2.65), (-2.5, -2.75)))
    words = decal(text('one picture a day', 0.3, (0.9, -2.45), LIGHT), matt('#8A5A3A', 'print'))
    return (bezel.scaled(0.89, 0.89, 1).at(-LENS[0], LENS[1]) + (pad + keys).scaled(-1, 1, 1) + words.at(-0.95)).turn(y=180).at(z=BACK)


def back():
    cup = mould(OUTLINE, [(0, BACK, 0.5), (0, 0, 0.03), (-WALL, 0, 0.02), (-WALL, FLOOR, 0.36)], BODY)
    # The upper screws sit where the back is round already.
    seats = cylinder(0.27, 0.13, BODY, 0.02).at(z=BACK).at_each(SCREWS[2:])
    cup = (cup + seats).cut(SLOT, cylinder(0.14, 1).at(z=BACK - 0.3).at_each(SCREWS))
    floor = plate(grown(OUTLINE, -0.55), 0.02, matt('#8A5F42', 'paper'), 0).printed(lettuces()).at(z=FLOOR)
    floor = floor.cut(cylinder(0.2, 0.4).at(z=FLOOR - 0.2).at_each(SCREWS))
    cord = wire([(5.18, -2.58, -0.2), (5.5, -2.5, -0.14), (5.85, -1.9, 0), (6.1, -0.8, -0.4), (5.85, 0.45, -0.7), (5.3, -0.2, -0.7),
                 (5.5, -1.5, -0.4), (5.48, -2.1, -0.32), (5.18, -2.35, -0.3)], 0.11, MOSS, 5)
    # A bright frame between the halves.
    frame = plate(grown(OUTLINE, 0.045).simplify(0.002) - grown(OUTLINE, -0.09), 0.22, PLATED, 0).at(z=-0.225).cut(SLOT.scaled(0.998, 1, 1))
    return cup + frame + floor + rear() + cord


def cells():
    tray = plate(rectangle(4.7, 0.9, 0.2) - rectangle(4.5, 0.72, 0.12), 0.9, LINING, 0.03).at(z=-0.45)
    pair = kit('battery', r=0.34, len=2.1, wrap=LEAF, band=CHAMPAGNE).turn(z=90).at_each([(-1.1, 0), (1.12, 0)])
    bars = box(0.06, 0.5, 0.5, BRASS, bevel=0).at(2.22, 0, -0.25).mirrored()
    return (tray + pair + bars).turn(x=90).at(*CELLS)


def sole():
    """What it glides on."""
    pad = plate(grown(SOLE, 0.12), 0.16, MOSS, 0.05) + plate(grown(SOLE, -0.03), 0.12, MOSS, 0).at(z=-0.1)
    waves = union(stroke([(x + 0.12 * np.sin(y * 5), y) for y in np.linspace(-0.36, 0.36, 7)], 0.07) for x in np.linspace(-2.1, 2.1, 12))
    return (pad + plate(waves, 0.05, MOSS, 0).at(z=0.15)).turn(x=90).at(0, -3.3, CELLS[2])


camera = Recipe('y2kdigicam', 33, ('Digital camera', 'Máy ảnh số'), short_name=('Digicam', 'Máy ảnh số'),
                tip=('Turn it over: the screws are in its back.', 'Lật máy lại: ốc nằm ở lưng.'),
                start=pose(spin=-5, tilt=-4), finish=pose(spin=-5, tilt=-4), palette={'body': CHAMPAGNE, 'shell': COPPER})
part = camera.part
part('back', ('Back shell', 'Vỏ lưng'), back(), after=['board', 'flash'], housing=True)
part('flash', ('Flash board', 'Bo đèn chớp'), flash_board(), after=['front'])
part('board', ('Main board', 'Bo mạch chính'), main_board(), after=['lens', 'card'])
part('card', ('Memory card', 'Thẻ nhớ'), card(), after=['lens'])
part('lens', ('Lens unit', 'Cụm ống kính'), lens(), after=['front'])
part('front', ('Front shell', 'Vỏ trước'), front(), after=['ring', 'cells', 's0', 's1', 's2', 's3'], housing=True)
part('ring', ('Zoom ring', 'Vòng zoom'), lens_ring(), twist=True)
part('cells', ('Battery tray', 'Khay pin'), cells(), out=NEAR, after=['sole'])
part('sole', ('Battery door', 'Nắp pin'), sole(), out=NEAR)
camera.screws([(x, y, BACK) for x, y in SCREWS], holds='back', out=DOWN, solid=kit('screw', size=0.85))

camera.clean('front', 'brush', face='+y', bothSides=True, res=512)
camera.clean('ring', 'brush', face='+y', bothSides=True)
camera.repair('board', ('dew has crept along the tracks', 'sương đêm bò vào đường mạch'), game='traces', tier=2, board=341,
              dmgKind='water')
camera.repair('flash', ('the current never reaches the flash', 'dòng điện không tới được đèn chớp'), game='currentmaze', tier=2)
camera.plan(role='practice', basePart='back', deviceScale=0.97, layTurn=['cells:90,0,0'])
explode(camera, last='ring', lift=-0.1,
        out=dict(flash=1.4, board=1.4, card=2, lens=2.6, front=4.6, ring=5.5, cells=0.8, sole=1.6, s=1.6))
camera.story('amara', ('Amara', 'Amara'), opening=[
    line('This is the only snail I allow near my lettuces. One picture every morning, for a whole year.',
         'Đây là con ốc sên duy nhất em cho bén mảng tới luống xà lách. Sáng nào cũng một tấm, suốt cả năm.'),
    line('Now it says there is no card in it. No card, no year! And the street wants to see the pictures at the fair.',
         'Giờ nó báo không có thẻ nhớ. Mất thẻ là mất cả năm! Mà phố mình đang muốn treo ảnh khu vườn ở hội chợ.', 'worried'),
    line("A year can't have crawled far.", 'Một năm thì bò đi đâu xa được.', who='nam'),
], after=[
    line('It had the whole year tucked under its shell! January is a twig. June is a riot.',
         'Hoá ra nó giấu cả năm trong vỏ! Tháng Giêng là một cái que. Tháng Sáu là cả một đám hội.', 'happy'),
    line('And here you are, on the step, eating my first tomato. That one goes in the middle.',
         'Còn đây là anh, ngồi bậc cửa ăn quả cà chua đầu mùa của em. Tấm đó treo chính giữa.'),
])
camera.save()
