"""Job 23, the table arcade that Vera confiscated. Her school's tag still hangs on it, and her name heads the scores."""
import functools
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc, polar
from kit.device import Device, line, pose
from kit.electrics import battery, board, capacitor, chip, lead, resistor, speaker
from kit.exploded import explode
from kit.faults import hang_on
from kit.hardware import boss, corners, foot, screw, washer
from kit.letters import HEAVY, LIGHT, text
from kit.materials import BRASS, BRICK, GLASS, INK, MUSTARD, ORANGE, STEEL, Material, enamel, fabric, matt, mix, plastic, rubber
from kit.outlines import around, circle, edging, grid, grown, moved, oval, polygon, rectangle, rosette, scaled, stroke, turned, union
from kit.pictures import Picture
from kit.placing import facing
from kit.shapes import ball, box, cylinder, decal, hoop, lathe, plate, wire
from kit.solid import FAR, LEFT, NEAR, RIGHT, group

SUN, NIGHT, RED, BLUE, GREEN, MILK = '#F7C521', '#252A5C', '#E4442F', '#3E8FD0', '#4DB35A', '#FFF6E0'
YELLOW, NAVY, CHERRY = enamel(SUN, 'yellow plastic'), enamel(NIGHT, 'navy plastic'), enamel(RED, 'red plastic')
DARK = matt('#15162E', 'dark')
BRIGHT = STEEL.but(metal=0.6, roughness=0.3)
SLATE, SLATE_NAME = '#2f6b4f', ['xanh bảng đen', 'blackboard green']
KEY_COLOURS = (RED, BLUE, GREEN, MILK)

# The side is drawn in (y, z), as seen from the right.
HALF, PANEL, BACK, FRONT, ROOF = 2.4, 0.28, 2.2, -1.7, 9.1
PROFILE = polygon([(FRONT - 0.25, 0, 0.2), (BACK + 0.15, 0, 0.2), (BACK + 0.15, 8.5, 0.7), (0.9, 9.4, 0.5), (-2.05, 9.4, 0.3),
                   (-2.05, 7.7, 0.3), (-0.7, 7.3, 0.6), (-1.55, 4.25, 0.5), (-3.45, 3.7, 0.35), (-3.45, 2.75, 0.3),
                   (FRONT - 0.25, 2.1, 0.5)])
SCREEN_LEAN, SCREEN_AT, SCREEN_SIZE = 74, (0, -0.7, 5.85), (3.6, 2.7)
DESK_LEAN, DESK_AT = 14, (0, -2.2, 3.66)
STICK, KEYS = (-1.3, -0.05), [(0.3, -0.38), (1.25, -0.3), (0.6, 0.42), (1.55, 0.48)]
SIDE_SCREWS = [(1.55, 0.75), (1.3, 8.1)]


def side_on(solid, x):
    return facing(solid, RIGHT).at(x)


def on_screen(solid):
    return solid.turn(x=SCREEN_LEAN).at(*SCREEN_AT)


def on_desk(solid):
    return solid.turn(x=DESK_LEAN).at(*DESK_AT)


def leaning(degrees):
    return 0, -math.sin(math.radians(degrees)), math.cos(math.radians(degrees))


def star(radius, at):
    return moved(polygon([polar(radius * (0.45 if step % 2 else 1), 90 + 36 * step) for step in range(10)]), *at)


def paint_bee(picture, at, size, heading=1):
    def placed(shape):
        return moved(scaled(shape, size * heading, size), *at)

    body = oval(1, 0.74)
    wings = turned(oval(0.36, 0.62, (-0.1, 1.05)), 22) | turned(oval(0.3, 0.52, (0.1, 1.0)), -14)
    feeler = stroke([(0.6, 0.5), (0.85, 1.05)], 0.08) | circle(0.12, (0.88, 1.1)) | polygon([(-0.9, 0.2), (-1.45, 0), (-0.9, -0.2)])
    picture.fill(placed(grown(wings, 0.09)), NIGHT).fill(placed(wings), '#DDF3FB').fill(placed(grown(body, 0.1) | feeler), NIGHT)
    face = circle(0.12, (0.6, 0.16)) | stroke(arc(0.2, 210, 330, (0.62, -0.1)), 0.06)
    picture.fill(placed(body), '#FFD84A').fill(placed(body & grid(rectangle(0.26, 2, at=(-0.28, 0)), 2, 1, 0.55) | face), NIGHT)


def paint_flower(picture, at, size, colour):
    picture.fill(moved(around(circle(size * 0.42, (size * 0.6, 0)), 5, 18), *at), colour).fill(circle(size * 0.36, at), '#FFD84A')


@functools.cache
def side_art():
    picture = Picture('side art', 6.2, 9.6, SUN, 768, (-0.5, 4.7))
    for step, colour in enumerate((ORANGE, RED, NIGHT)):
        top = 3.3 - 0.5 * step
        picture.fill(polygon([(-4, top - 1.9), (3, top + 1.2), (3, -1), (-4, -1)]), colour)
    cells = union(turned(circle(0.42, (x, y), 6), 30, (x, y)) for x, y in ((-1.2, 8.6), (-0.4, 8.6), (-0.8, 7.9), (0, 7.9), (0.4, 8.6)))
    picture.fill(edging(cells, 0.07), ORANGE).fill(circle(1.35, (0.65, 5.9)), MILK)
    paint_bee(picture, (0.68, 5.6), 0.82, -1)
    for place, colour in (((-0.9, 0.75), MILK), ((0.2, 1.3), '#F79AC0')):
        paint_flower(picture, place, 0.42, colour)
    return picture


def side_panel():
    sheet = plate(PROFILE, PANEL - 0.02, YELLOW, bevel=0.03).printed(side_art())
    return sheet + plate(grown(PROFILE, 0.07) - grown(PROFILE, -0.07), PANEL + 0.04, CHERRY, bevel=0.06).at(z=-0.01)


def tag():
    card = Picture('tag', 2.5, 1.3, '#F3DFAE', 448)
    card.fill(text('CONFISCATED', 0.2, (0.2, 0.3), HEAVY), BRICK).fill(text('Class 4B', 0.19, (0.2, -0.05), LIGHT), INK)
    card.fill(text('until Friday', 0.17, (0.2, -0.38), LIGHT), INK).fill(circle(0.17, (-0.98, 0)), '#B98A4A')
    outline = polygon([(-1.25, -0.3), (-0.9, -0.65), (1.25, -0.65), (1.25, 0.65), (-0.9, 0.65), (-1.25, 0.3)]) - circle(0.08, (-0.98, 0))
    string = wire([(-0.98, 0, 0.02), (-1.3, 0.08, 0.08), (-1.75, 0, 0.04), (-1.3, -0.1, -0.02), (-0.98, 0, 0.02)], 0.03,
                  fabric(BRICK, 'string'))
    return (plate(outline, 0.03, matt('#F3DFAE', 'paper'), bevel=0).printed(card) + string).at(1.75)


def cabinet():
    """The left side, the floor, the front and the roof; all else comes out to the right or to the front."""
    floor = box(2 * HALF, BACK - FRONT - 0.1, 0.3, NAVY).at(0, (BACK + FRONT + 0.1) / 2, 0.15)
    wall = rectangle(2 * HALF, 2.75, at=(0, 1.55)) - rectangle(1.7, 1.4, 0.15, (-0.9, 1.35))
    grille = decal(moved(rosette(0.07, 0.23, 3), 1.2, 1.35), DARK).at(z=0.16)
    front = facing(plate(wall, 0.16, YELLOW, bevel=0) + grille, NEAR).at(y=FRONT + 0.16)
    roof = side_on(plate(stroke([(-1.6, ROOF), (0.85, ROOF), (BACK - 0.08, 8.25)], 0.16), 2 * HALF, YELLOW, bevel=0), -HALF)
    apron = side_on(plate(stroke([(FRONT, 2.45), (-3.3, 2.95), (-3.32, 3.46)], 0.14), 2 * HALF, NAVY, bevel=0), -HALF)
    shelf = side_on(plate(stroke([(-1.62, 7.7), (-0.3, 7.7), (0.1, 7.6)], 0.12), 2 * HALF, NAVY, bevel=0), -HALF)
    # Closes the gap between the control deck and the screen's glass.
    sill = side_on(plate(stroke([(-1.24, 3.81), (-0.6, 3.93)], 0.1), 2 * HALF, NAVY, bevel=0), -HALF)
    rails = box(2 * HALF, 0.2, 0.3, BRIGHT).at_each([(0, 1.08, 2.9), (0, 1.08, 6.6)])
    feet = foot(0.36, 0.4, rubber(NIGHT)).at_each(corners(3.8, 2.8, 0.16)).at(y=0.25)
    lining = Picture('lining', 6.2, 9.6, '#F2DFA8', 640, (-0.5, 4.7))
    lining.fill(union(edging(turned(circle(0.5, (x, y), 6), 30, (x, y)), 0.05) for row, y in enumerate(np.arange(0.4, 9.5, 0.75))
                      for x in np.arange(-3.4 + 0.433 * (row % 2), 2.6, 0.866)), '#E3B84A')
    lining.fill(rectangle(2.5, 2.6, 0.1, (0.6, 5.4)), MILK).fill(text('TRIES', 0.26, (0.6, 6.3), HEAVY), BRICK)
    tally = union(stroke([(x, -0.17), (x + 0.02, 0.17)], 0.035) for x in (-0.18, -0.06, 0.06, 0.18))
    tally |= stroke([(-0.27, -0.1), (0.29, 0.1)], 0.035)
    lining.fill(moved(grid(tally, 3, 3, 0.72, 0.55), 0.6, 5.15), '#3A4A7A')
    inner = side_on(plate(grown(PROFILE, -0.08), 0.02, matt('#F2DFA8'), bevel=0).printed(lining), -HALF - 0.01)
    posts = side_on(boss(2 * HALF - 0.02, NAVY, 0.2, 0.14).at_each(SIDE_SCREWS), -HALF)
    loom = group(lead([(-2.3, 1.7 - step, 1.6), (-2.2, 1.75 - step, 3), (-2.25, 0.3 - step, 3.6), (-2.2, -0.9 - step, 3.0)], colour, 0.06)
                 for step, colour in ((0, RED), (0.16, BLUE), (0.32, GREEN)))
    plugged = box(0.36, 0.68, 0.22, CHERRY) + box(0.42, 0.84, 0.26, NAVY).at(z=-0.2)
    loom += plugged.at_each([(-2.24, 1.54, 1.33), (-2.24, -1.06, 2.73)])
    eye = hoop(0.16, 0.07, BRASS).turn(x=90).at(-HALF - PANEL - 0.12, -1.6, 8.2)
    label = facing(tag().turn(z=-112), (-0.35, -1, 0)).at(-HALF - PANEL - 0.2, -1.65, 8.15)
    carcass = floor + front + roof + apron + shelf + sill + rails + feet
    return carcass + inner + posts + loom + eye + label + side_on(side_panel(), HALF).scaled(-1, 1, 1)


def back_door():
    words = text('BUSY BEE', 0.36, (0, 4.6), HEAVY) | text('2 x AA   3 V', 0.2, (0, 4.0), HEAVY)
    # Nothing on it is of the door's blue, or it would be painted with the door.
    vents = decal(grid(rectangle(3, 0.14, 0.069, (0, 6.6)), 1, 5, 0.34), matt('#34131F', 'vents'))
    label = decal(rectangle(3.2, 1.5, 0.2, (0, 4.35)), matt(MILK, 'print')) + decal(words, matt(BRICK, 'letters')).at(z=0.004)
    catch = washer(0.14, 0.3, 0.08, BRIGHT).at(0, 2.6) + box(0.5, 0.14, 0.26, CHERRY).at(0, 2.6)
    door = plate(rectangle(2 * HALF - 0.08, 7.7, 0.12, (0, 4.3)), 0.14, NAVY, bevel=0.04)
    return facing(door + (vents + label + catch).at(z=0.14), FAR).at(y=BACK - 0.1)


def marquee():
    sign = Picture('marquee', 4.7, 1.35, NIGHT, 768)
    words = text('BUSY BEE', 0.51, (0.4, 0), HEAVY, 0.02)
    sign.fill(union(star(0.07, place) for place in ((-0.9, 0.5), (0.5, -0.52), (1.9, 0.5), (2.2, -0.45), (-2.15, -0.45))), MILK)
    sign.fill(grown(moved(words, 0.03, -0.05), 0.06), RED).fill(words, '#FFD84A')
    paint_bee(sign, (-1.85, -0.12), 0.3)
    face = plate(rectangle(4.7, 1.35), 0.1, Material('sign', NIGHT, 0.3, glow=0.35), bevel=0).printed(sign)
    rails = box(4.72, 0.14, 0.22, BRIGHT).at_each([(0, -0.7, 0.01), (0, 0.7, 0.01)])
    return facing(face + rails, NEAR).at(0, -1.72, 8.48)


def lamp_board():
    traces = [[(x, -0.38), (x + 0.3, -0.38), (x + 0.45, -0.2)] for x in np.arange(-1.9, 1.6, 0.8)]
    sheet = board(rectangle(4.3, 1.1, 0.12), traces, 0.09, name='lamp board')
    bulbs = group((washer(0.16, 0.25, 0.1)
                   + lathe([(0, 0), *arc(0.21, -40, 90, (0, 0.2), 5)], Material('bulb', colour, 0.2, coat=1, glow=0.3))
                   .named(f'bulb{index}', moves=False, glow=colour)).at(-1.6 + 0.8 * index, 0.12, 0.09)
                  for index, colour in enumerate((RED, SUN, GREEN, SUN, BLUE)))
    return facing(sheet + bulbs, NEAR).at(0, -1.1, 8.35)


def game_picture():
    picture = Picture('game lcd', *SCREEN_SIZE, '#5CB8EC', 640)
    _, y = picture.places()
    picture.wash(0.4 - y / 2, '#CDEFF8')
    picture.fill(union(circle(radius, place) for radius, place in ((0.2, (1.0, 0.5)), (0.27, (1.25, 0.55)), (0.18, (1.5, 0.48)))),
                 '#FFFFFF')
    picture.fill(oval(1.3, 0.6, (-1, -1.15)) | oval(1.4, 0.8, (1.2, -1.2)), '#8ED36A').fill(rectangle(4, 0.34, at=(0, -1.2)), '#3F9A4A')
    for x, top, colour in ((-1.35, -0.45, RED), (0.15, -0.6, MILK), (1.2, -0.2, '#F76AAE')):
        picture.fill(stroke([(x, -1.1), (x, top)], 0.06), '#2F7A3A')
        paint_flower(picture, (x, top), 0.24, colour)
    picture.fill(union(circle(0.065, place) for place in arc(0.75, 40, 130, (0.4, -0.45), 3)), ORANGE)
    paint_bee(picture, (-0.6, 0.05), 0.3)
    picture.fill(rectangle(4, 0.42, at=(0, 1.15)), NIGHT).fill(text('BEST', 0.17, (-1.3, 1.13), HEAVY), MILK)
    return picture.fill(text('MISS V  99950', 0.17, (0.65, 1.13), HEAVY), '#FFD84A')


def screen():
    panel = plate(rectangle(*SCREEN_SIZE), 0.04, Material('lcd', NIGHT, 0.4), bevel=0).printed(game_picture())
    frame = plate(rectangle(3.95, 3.0, 0.1) - rectangle(3.58, 2.68), 0.26, BRIGHT, bevel=0.03).at(z=-0.2)
    rear = box(3.7, 2.8, 0.14, plastic('#8E979F', 'foil')).at(z=-0.18) + box(1.6, 0.9, 0.1, plastic(MUSTARD, 'ribbon')).at(0, -0.7, -0.27)
    return on_screen((panel.named('arcade-screen', moves=False) + frame + rear).at(z=-0.14))


def bezel():
    window = rectangle(3.5, 2.6, 0.35)
    frame = plate(rectangle(2 * HALF - 0.08, 3.6, 0.08, (0, 0)) - window, 0.12, NAVY, bevel=0.04)
    marks = decal(edging(grown(window, 0.14), 0.05) | union(star(0.13, (x, y)) for x in (-2.14, 2.14) for y in (-0.8, 0, 0.8)),
                  matt(SUN, 'print'))
    return on_screen(frame + marks.at(z=0.12) + plate(grown(window, 0.03), 0.03, GLASS, bevel=0).at(z=0.04))


def control_panel():
    art = Picture('panel art', 4.8, 2.1, NIGHT, 640)
    art.fill(edging(rectangle(4.45, 1.8, 0.2), 0.05), SUN).fill(circle(0.72, STICK), SUN)
    art.fill(moved(around(polygon([(0.46, -0.13), (0.66, 0), (0.46, 0.13)]), 4), *STICK), RED)
    art.fill(union(circle(0.43, key) for key in KEYS), SUN)
    holes = union(circle(0.33, key, 24) for key in KEYS) | circle(0.22, STICK)
    return on_desk(plate(rectangle(2 * HALF - 0.08, 2.0, 0.12) - holes, 0.14, NAVY, bevel=0.04).printed(art))


def joystick():
    shaft = cylinder(0.1, 1.15, BRIGHT).at(z=-0.1) + lathe([(0, 0.16), (0.38, 0.16), (0.3, 0.24), (0.11, 0.36), (0, 0.36)], rubber(NIGHT))
    return on_desk((shaft + ball(0.47, CHERRY).at(z=1.3)).at(*STICK))


def key_board():
    traces = [[(-0.7, y), (-0.3, y), (x - 0.3, key)] for y, (x, key) in zip((-0.5, -0.7, 0.4, 0.7), KEYS)]
    sheet = board(rectangle(4.2, 1.75, 0.15), traces, 0.08, name='key board').at(z=-0.3)
    cap = [(0, -0.22), (0.3, -0.22), (0.3, 0.36, 0.08), (0.16, 0.34), (0, 0.32)]
    keys = group(lathe(cap, enamel(colour, 'key')).named(f'key-light{index}', moves=False, glow=mix(colour, '#000000', 0.4)).at(*place)
                 for index, (place, colour) in enumerate(zip(KEYS, KEY_COLOURS)))
    switches = (box(0.26, 0.36, 0.16, plastic('#35322F', 'chip')) + box(0.1, 0.16, 0.19, CHERRY)).at(0.42, 0, -0.22).around(4).at(*STICK)
    return on_desk(sheet + keys + switches)


def loose_plugs():
    """While it is out of order, each button's lead lies about with its plug, below the panel."""
    plugs = []
    # Each goes round the other buttons.
    ways = (([(-0.15, -0.3), (-0.1, -0.05)], (-0.3, 0.05), 130), ([(0.85, -0.62), (0.3, -0.79)], (-0.15, -0.62), 205),
            ([(0.1, 0.46), (-0.15, 0.42)], (-0.45, 0.5), 160), ([(1.1, 0.66), (0.6, 0.81)], (0.15, 0.72), 175))
    for (x, y), colour, (way, end, heading) in zip(KEYS, KEY_COLOURS, ways):
        cord = wire([(x - 0.2, y, -0.14), *((*place, -0.08) for place in way), (*end, -0.1)], 0.055, plastic(colour, 'wire'))
        body = box(0.34, 0.24, 0.18, plastic(colour, 'plug'), 0.05) + box(0.16, 0.1, 0.06, BRASS).at(0.22, 0, 0.06)
        plugs.append(cord + body.turn(z=heading).at(*end, -0.2))
    return on_desk(group(plugs))


def coin_door():
    door = plate(rectangle(1.95, 1.62, 0.2), 0.14, BRIGHT, bevel=0.05)
    slots = box(0.52, 0.72, 0.1, Material('coin light', ORANGE, 0.25, coat=1, glow=0.2)).at_each([(-0.42, 0.26), (0.42, 0.26)])
    marks = decal(grid(rectangle(0.08, 0.46, 0.03, (0, 0.26)), 2, 1, 0.84), DARK).at(z=0.23)
    words = decal(text('1 COIN', 0.2, (0, -0.44), HEAVY), matt(NIGHT, 'print')).at(z=0.14)
    till = box(1.5, 1.2, 0.6, plastic(RED, 'till')).at(z=-0.6)
    lights = slots.named('coin-light', moves=False, glow='#FF7A1E').at(z=0.13)
    return facing(door + lights + marks + words + till, NEAR).at(-0.9, FRONT - 0.01, 1.35)


def main_board():
    traces = [[(x, -0.1), (x, -0.6 - abs(x) / 2), (x * 2.2, -1.0 - abs(x)), (x * 2.2, -1.75)] for x in (-0.6, -0.3, 0, 0.3, 0.6)]
    traces += [[(x, 1.1), (x, 1.4), (x * 2, 1.8)] for x in (-0.6, -0.2, 0.2, 0.6)]
    sheet = board(rectangle(3.6, 4.2, 0.15), traces, print_=text('HIVE 8', 0.18, (1.25, -0.3), HEAVY), name='game board')
    fitted = (chip(1.7, 1.0, 8, 'BZZZ').at(0, 0.5) + capacitor(0.2, 0.4, ORANGE).at(-1.35, 1.1) + capacitor(0.2, 0.4).at(-1.35, 0.4)
              + resistor(0.55).turn(z=90).at(1.35, 0.7) + chip(0.7, 0.35, 4).at(-1.2, -0.4))
    return facing(sheet + fitted.at(z=0.12), FAR).at(0.1, 1.2, 4.9)


def battery_pack():
    cells = battery(2.7, 0.36).at_each((0, y, 0.46) for y in (-0.4, 0.4))
    holder = plate(rectangle(3.3, 1.85, 0.15), 0.1, NAVY) + box(0.14, 1.8, 0.8, NAVY).at(1.56).mirrored()
    return (cells + holder).at(0.1, 0.35, 0.47)


arcade = Device('miniarcade', 23, ('Mini arcade', 'Máy game thùng mini'), short_name=('Mini arcade', 'Game thùng'),
                tip=('Twist off the joystick. The right side has two screws.', 'Vặn cần điều khiển ra. Tấm hông bên phải có hai con ốc.'),
                start=pose(spin=-30, tilt=-44), finish=pose(spin=-22, tilt=-48), palette={'body': SUN, 'trim': RED, 'panel': NIGHT})

arcade.part('cabinet', ('Cabinet', 'Thùng máy'), cabinet(), LEFT, after=['board', 'battery', 'screen', 'keys', 'lamps', 'speaker'],
            housing=True)
arcade.part('board', ('Game board', 'Bo trò chơi'), main_board(), FAR, after=['door'])
arcade.part('battery', ('Battery pack', 'Hộp pin'), battery_pack(), RIGHT, after=['side'])
arcade.part('speaker', ('Speaker', 'Loa'), facing(speaker(0.85, RED), NEAR).at(1.2, FRONT + 0.58, 1.35), RIGHT, after=['side'])
arcade.part('screen', ('Screen', 'Màn hình'), screen(), RIGHT, after=['bezel'])
arcade.part('bezel', ('Screen glass', 'Mặt kính'), bezel(), RIGHT, after=['side'])
arcade.part('keys', ('Button board', 'Bo nút bấm'), key_board(), leaning(DESK_LEAN + 15), after=['panel'])
arcade.part('panel', ('Control deck', 'Bàn điều khiển'), control_panel(), leaning(DESK_LEAN), after=['stick'])
arcade.part('stick', ('Joystick', 'Cần điều khiển'), joystick(), leaning(DESK_LEAN), twist=True)
arcade.part('lamps', ('Lamp board', 'Bo đèn'), lamp_board(), NEAR, after=['marquee'])
arcade.part('marquee', ('Sign', 'Biển tên'), marquee(), NEAR, dirtSides=True)
arcade.part('coins', ('Coin door', 'Cửa bỏ xu'), coin_door(), NEAR)
arcade.part('door', ('Back door', 'Cửa sau'), back_door(), FAR)
arcade.part('side', ('Side panel', 'Tấm hông'), side_on(side_panel(), HALF + 0.02), RIGHT, housing=True)
arcade.screws([(HALF + PANEL, *place) for place in SIDE_SCREWS], holds='side', out=RIGHT, solid=screw(0.56, 0.6))

arcade.clean('panel', 'sponge', toolSkin='vs2steam', face='+y', bothSides=True, strength=2.2, res=512, tough=0.15)
arcade.clean('side', 'sponge', toolSkin='vs2steam', face='-x', bothSides=True, strength=2, res=512, tough=0.15)
arcade.clean('marquee', 'sponge', toolSkin='vs2steam', face='+z', bothSides=True, strength=2, tough=0.15)
arcade.repair('keys', ('the buttons have come unplugged', 'mấy cái nút tuột hết giắc'), game='plugmatch', tier=1)
hang_on(arcade, 'keys', loose_plugs(), marked=False)
arcade.repair('lamps', ('half the lamps stay dark', 'một nửa số đèn không sáng'), game='lightboard', tier=1, dmgKind='pop', dmgScale=1.4)
arcade.wishes(paint=[{'part': 'door', 'color': SLATE, 'nameEn': SLATE_NAME[1], 'nameVi': SLATE_NAME[0], 'face': '-z', 'whole': True}])
arcade.plan(role='practice', intro='steam cleaner', basePart='cabinet', paintColor=SLATE, paintName=SLATE_NAME, paintSameOnly=True,
            winTune='rock', deviceScale=0.9,
            faceUp=['side:-1,0,0', 'lamps:0,0,1', 'marquee:0,0,1', 'coins:0,0,1', 'keys:0,1,0', 'screen:0,0,1', 'door:0,0,-1',
                    'board:0,0,-1', 'speaker:0,0,1'],
            layTurn=['door:0,180,0', 'board:0,180,0'])
explode(arcade, aim='0,1,0.3', turn=-25, last='marquee', lift=0.1,
        out=dict(board=1.4, door=2.8, battery=1.5, speaker=1.2, screen=0.8, bezel=2, side=2.5, s=3, keys=0.5, panel=1.2, stick=2.4,
                 lamps=1.4, marquee=2.6, coins=2), y=dict(marquee=1.6, door=2.6, board=1))

arcade.story('vera', ('Vera', 'Cô Vera'), asks=True, opening=[
    line('I confiscated this nineteen years ago, until Friday. I did not say which Friday.',
         'Tôi tịch thu cái này mười chín năm trước, hẹn thứ Sáu trả. Tôi không nói là thứ Sáu nào.', 'serious'),
    line('The buttons have come unplugged. In a drawer. And paint the back blackboard green, so that it passes for a teaching aid.',
         'Mấy cái nút tuột hết giắc rồi. Nằm trong ngăn kéo mà tuột. Anh sơn mặt sau màu xanh bảng đen nhé, cho giống đồ dùng dạy học.'),
    line('I hear the best score belongs to a “Miss V”.', 'Nghe nói kỷ lục thuộc về một “Cô V” nào đó.', who='nam'),
    line('It is a common initial.', 'Tên vần V thì thiếu gì.', 'serious'),
], after=[
    line('Lamps, full marks. Buttons, full marks. And the record is still there. Not that I looked.',
         'Đèn, mười điểm. Nút, mười điểm. Kỷ lục vẫn còn nguyên. Không phải là tôi có nhìn đâu.', 'happy'),
    line("It goes to the school's stall at the fair. Whoever beats it may have it back. I am not worried.",
         'Tôi sẽ đem ra gian hàng của trường ở hội chợ. Ai phá được kỷ lục thì được nhận lại. Tôi không lo.', 'happy'),
])
arcade.save()
