"""Job 27, Lyra's boombox: it has heard everything, wears headphones, and is not impressed."""
import sys
from pathlib import Path

import numpy as np
from shapely.geometry import Point

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc, polar, smooth
from kit.device import line, pose
from kit.exploded import explode
from kit.hardware import knob, rivet
from kit.letters import HEAVY, LIGHT, text
from kit.materials import BRASS, CREAM, DARK, GLASS, STEEL, Material, enamel, matt, plastic, rubber
from kit.outlines import around, circle, edging, grid, grown, moved, polygon, rectangle, ring, sector, softened, stroke, union
from kit.pictures import Picture
from kit.recipe import Recipe, kit
from kit.shapes import ball, box, cylinder, decal, lathe, plate, rod, shell, sweep, tube, wire
from kit.solid import FAR, NEAR, UP, group

SILVER, RED, WINE, INK, AMBER = '#A3ADB8', '#D6322E', '#7E1F2B', '#2B2E38', '#F6B23C'
BODY = Material('silver paint', SILVER, 0.3, metal=0.55, coat=0.6)
LACQUER, PALE, COAL = enamel(RED, 'red lacquer'), enamel(CREAM, 'cream enamel'), plastic(INK, 'coal')
LINING = plastic('#8D949C', 'lining')
BRIGHT = Material('bright steel', '#D3DAE1', 0.2, metal=0.65, coat=0.8)

# Drawn as the player sees it: x to the right, y up, z towards the player. `upright` stands it on the bench.
HEAD = rectangle(5.5, 5.2, (1.5, 1.5, 1.2, 1.2), (0, 2.6))
CUP, CUPS = 1.95, ((-4.05, 2.35), (4.05, 2.35))
OUTLINE = softened(union([HEAD, *(circle(CUP, at, 48) for at in CUPS)]), 0.05, 0.3).simplify(0.01)
FRONT, SEAM, WALL = 1.25, -1.2, 0.2
EYES, MOUTH, NOSE = ((-1.2, 3.42), (1.2, 3.42)), (0, 1.42), (0, 2.52)
SCREWS = [(-4.6, 0.87), (4.6, 0.87), (-1.95, 4.6), (1.95, 4.6)]
TEAL = '#2E8F86'


def upright(solid):
    return solid.turn(x=90)


def behind(solid, x, y, z=FRONT - WALL):
    """On the inside of the front, looking away from the player."""
    return upright(solid.turn(y=180).at(x, y, z))


def sleeve():
    """What it has on the inside: the back of a record sleeve."""
    card = Picture('record sleeve', 11.9, 5.4, '#F1DFB8', 1024, (0, 2.6))
    for x, y in CUPS:
        card.fill(circle(1.75, (x, y), 56), WINE).fill(union(ring(r, r + 0.03, (x, y)) for r in np.arange(0.8, 1.7, 0.16)), '#A8434B')
        card.fill(circle(0.6, (x, y)), AMBER).fill(circle(0.1, (x, y)), WINE)
    card.fill(rectangle(4.3, 0.46, 0.1, (0, 3.85)), RED).fill(text('YOU FOUND THE B-SIDE', 0.23, (0, 3.85), HEAVY, 0.03), CREAM)
    for index, song in enumerate(('1  Mild Approval', '2  It Will Do', '3  Not Bad (Long Version)')):
        card.fill(text(song, 0.22, (0, 3.33 - 0.4 * index), LIGHT), INK)
    return card.fill(text('file under: quiet joy', 0.17, (0, 0.53), LIGHT), RED)


def eye(side):
    """A level meter. Its needle looks away, and its lid hangs."""
    dial = Picture(f'level meter {side}', 1.9, 1.9, '#FFF0CC', 320)
    scale = [polar(0.62, 150 - 120 * index / 6, (0, -0.2)) for index in range(7)]
    dial.fill(sector(0.66, 0.78, 30, 62).buffer(0), RED).fill(stroke(arc(0.66, 30, 150, (0, -0.2)), 0.035), INK)
    dial.fill(union(circle(0.04, place) for place in scale), INK).fill(text('VU', 0.2, (0, -0.62), HEAVY), INK)
    face = lathe([(0, 0), (0.82, 0), (0.82, 0.04), (0, 0.04)], Material('dial', '#FFF0CC', 0.4, glow=0.12), 40).printed(dial)
    needle = (rod((0, 0, 0), (0, 0.78, 0), 0.035, LACQUER) + cylinder(0.12, 0.1, COAL).at(z=-0.03)).turn(z=46)
    needle = needle.named(f'needle{side}').at(0, -0.34, 0.12)
    bezel = lathe([(0.8, -0.05), (1.0, -0.05), (1.0, 0.18, 0.08), (0.86, 0.24, 0.05), (0.8, 0.14)], BRIGHT, 44)
    half = circle(0.84, sides=44) & rectangle(2, 1, at=(0, 0.62))
    lid = plate(half, 0.07, Material('eyelid', '#5F6875', 0.35, metal=0.4, coat=0.5), 0.02).at(z=0.18)
    lid += rod((-0.83, 0.12, 0.21), (0.83, 0.12, 0.21), 0.045, COAL)
    return face.named(f'meter{side}', moves=False, glow='#FFD98A') + needle + bezel + lid.named(f'lid{side}')


def dial():
    """Across its forehead."""
    glass = Picture('tuning scale', 3.5, 0.5, INK, 512)
    glass.fill(grid(rectangle(0.02, 0.1, at=(0, -0.13)), 31, 1, 0.1) | grid(rectangle(0.03, 0.17, at=(0, -0.11)), 7, 1, 0.5), AMBER)
    glass.fill(union(text(str(88 + 4 * index), 0.14, (0.6 * index - 1.5, 0.1), HEAVY) for index in range(6)), AMBER)
    strip = plate(rectangle(3.5, 0.5, 0.2), 0.05, Material('scale', INK, 0.2, glow=0.15), 0).printed(glass)
    frame = plate(rectangle(3.72, 0.72, 0.3) - rectangle(3.44, 0.44, 0.18), 0.1, BRIGHT, 0.03, 0)
    return strip.named('tuning-scale', moves=False, glow='#4A3014') + frame + box(0.05, 0.42, 0.05, LACQUER, bevel=0).at(0.62, 0, 0.05)


def teeth():
    """The keys under the tape."""
    signs = (polygon([(0.09, -0.1), (-0.1, 0), (0.09, 0.1)]), rectangle(0.17, 0.17), polygon([(-0.09, -0.1), (0.1, 0), (-0.09, 0.1)]),
             grid(rectangle(0.06, 0.2), 2, 1, 0.12), circle(0.1))
    row = group((box(0.54, 0.4, 0.36, LACQUER if index == 4 else PALE, 0.07, 0.05)
                 + decal(sign, matt(CREAM if index == 4 else INK, 'sign')).at(z=0.36)).at(0.6 * (index - 2))
                for index, sign in enumerate(signs))
    return row.named('keys') + plate(rectangle(3.2, 0.5, 0.12), 0.04, COAL, 0)


def band():
    """The handle: the band of its headphones."""
    path = [(x, y, 0.1) for x, y in arc((4.1, 3.3), 6, 174, (0, 4.1), 22)]
    hoop = sweep(path, rectangle(1.0, 0.2, 0.08), BRIGHT)
    pad = sweep([(x, y, 0.1) for x, y in arc((4.1, 3.3), 58, 122, (0, 4.1), 12)], rectangle(1.2, 0.44, 0.2), enamel(WINE, 'padding'))
    yoke = (cylinder(0.5, 0.3, BRIGHT, 0.08, 28) + rivet(0.2, LACQUER).at(z=0.3)).turn(x=0)
    yokes = yoke.turn(y=90).at(4.02, 4.28, 0.1) + yoke.turn(y=-90).at(-4.02, 4.28, 0.1)
    yokes = yokes.cut(cylinder(CUP - WALL / 2, 2, sides=48).at(z=-1).at_each(CUPS))
    return hoop + pad + yokes


def case():
    depth = FRONT - SEAM
    body = shell(OUTLINE, depth, WALL, BODY, 0.4).turn(y=180).at(z=FRONT)
    cups = union(circle(CUP + 0.1, at) for at in CUPS) - grown(HEAD, 0.02)
    inside = grown(OUTLINE, -WALL / 2)
    body = body.painted(LACQUER, lambda c, n: cups.contains(Point(c.x, c.y)) and not (abs(n.z) < 0.5 and inside.contains(Point(c.x, c.y))))
    body = body.painted(LINING, lambda c, n: abs(n.z) < 0.5 and inside.contains(Point(c.x, c.y)))
    body = body.turn(y=180).printed(sleeve(), lambda c, n: n.z > 0.9 and c.z < -FRONT + WALL + 0.1).turn(y=180)
    well = box(3.1, 1.5, 1, DARK, 0.2, bevel=0).at(*MOUTH, FRONT - 0.34)
    body = body.cut(well)
    pads = lathe([(1.5, -0.05), (1.9, -0.05), (1.94, 0.3, 0.16), (1.62, 0.42, 0.12), (1.5, 0.2)], enamel(WINE, 'padding'), 52)
    seats = cylinder(1.52, 0.03, COAL, sides=44) + decal(ring(0.5, 0.56) | ring(0.9, 0.96), matt('#4A4F5C', 'groove')).at(z=0.03)
    post = lathe([(0.1, 1.2), (0.1, 1.6), (0.2, 1.6), (0.26, 0), (0, 0), (0, 1.2)], LINING, 14).scaled(1, 1, (depth - WALL) / 1.6)
    posts = post.turn(x=180).at(z=FRONT - WALL).at_each(SCREWS)
    feet = lathe([(0, 0), (0.4, 0), (0.36, 0.2, 0.05), (0, 0.2)], rubber(WINE), 18).turn(x=90).at_each([(x, 0.03, 0) for x in (-1.5, 1.5)])
    eyes = group(eye(index).at(*at, FRONT) for index, at in enumerate(EYES))
    features = nose().at(*NOSE, FRONT) + dial().at(0, 4.62, FRONT - 0.02) + teeth().at(0, 0.42, FRONT - 0.02)
    return upright(body + posts + feet + eyes + features + (pads + seats).at(z=FRONT).at_each(CUPS) + band())


def grille():
    """Pressed steel, with a record's label in the middle."""
    holes = Picture('steel mesh', 3.2, 3.2, '#AEB6BF', 448, grainy=True)
    holes.fill(union(around(circle(0.045, (radius, 0), 8), round(radius * 42)) for radius in np.arange(0.62, 1.44, 0.14)), INK)
    words = text('LOUD', 0.15, (0, 0.17), HEAVY) | text('ENOUGH', 0.12, (0, -0.18), HEAVY)
    holes.fill(circle(0.5), RED).fill(ring(0.43, 0.46) | words, CREAM)
    steel = Material('steel grille', '#AEB6BF', 0.32, metal=0.8)
    dish = lathe([(0, 0.1), (1.44, 0.1), (1.47, 0.16), (0.9, 0.3), (0.5, 0.34), (0, 0.34)], steel, 48).printed(holes)
    rim = lathe([(1.36, 0.04), (1.49, 0.04), (1.49, 0.22, 0.04), (1.36, 0.22, 0.03)], BRIGHT, 48)
    return dish + rim + rivet(0.09).at(z=0.33)


def tape_door():
    window = rectangle(1.9, 0.62, 0.1, (0, 0.06))
    frame = plate(rectangle(3.05, 1.44, 0.22) - window, 0.12, BODY, 0.035)
    pane = plate(grown(window, 0.04), 0.04, GLASS.but(colour='#CFE0E8', opacity=0.18), 0).at(z=0.02)
    lip = plate(stroke([(-0.75, -0.53), (0, -0.45), (0.75, -0.53)], 0.07), 0.03, LACQUER, 0).at(z=0.12)
    return frame + pane + lip


def tape():
    label = Picture('tape label', 2.5, 1.2, '#F6E7C6', 448)
    label.fill(rectangle(2.5, 0.26, at=(0, 0.47)), RED).fill(text('for the street', 0.17, (0, 0.44), HEAVY), CREAM)
    label.fill(rectangle(1.5, 0.42, 0.2, (0, -0.02)), INK).fill(rectangle(2.5, 0.14, at=(0, -0.53)), TEAL)
    body = plate(rectangle(2.8, 1.26, 0.1), 0.24, COAL, 0.03) + plate(rectangle(2.5, 1.1, 0.08), 0.02, PALE, 0).printed(label).at(z=0.24)
    hub = plate(circle(0.17) - around(rectangle(0.07, 0.05, at=(0.1, 0)), 6) - circle(0.08), 0.05, PALE, 0)
    return body + group(hub.named(f'spool{index}', spin=3).at(x, -0.02, 0.255) for index, x in enumerate((-0.48, 0.48)))


def nose():
    return (knob(0.42, 0.42, BRIGHT, 14) + plate(stroke([(0, 0.08), (0, 0.27)], 0.07), 0.04, LACQUER, 0).at(z=0.39)).named('nose')


def quiff():
    """Three aerials, combed back like Lyra's hair."""
    strands = []
    for index, x in enumerate((0.36, 0, -0.36)):
        tip = (x * 1.5 + 0.95, 1.35 + 0.12 * index, 0)
        hair = smooth([(x, 0, 0), (x * 1.3, 0.7, 0.05), (x * 1.6 + 0.35, 1.25, 0), tip], 5)
        strands.append(tube(hair, 0.07, BRIGHT, 8, sizes=[1.2, 1, 0.8, 0.7]) + ball(0.14, LACQUER).at(*tip))
    return group(strands) + box(1.3, 0.26, 0.42, COAL, 0.1).at(0, 0, -0.21)


def back_cover():
    lid = shell(OUTLINE, 0.5, 0.14, BODY, 0.3).at(z=-0.5)
    vents = grid(rectangle(0.14, 1.5, 0.07), 9, 1, 0.32)
    holes = plate(union(moved(vents, x, 2.35) for x, _ in CUPS), 1, COAL, 0) + cylinder(0.14, 1, DARK).at_each(SCREWS)
    lid = lid.cut(holes.at(z=-0.8))
    card = Picture('back label', 3.4, 1.1, RED, 448).fill(edging(rectangle(3.2, 0.9, 0.12), 0.03), CREAM)
    card.fill(text('NOT BAD', 0.36, (0, 0.12), HEAVY, 0.1) | text('3 V   two big cells', 0.14, (0, -0.28), HEAVY), CREAM)
    return upright((lid + plate(rectangle(3.4, 1.1, 0.2), 0.05, LACQUER, 0).printed(card).turn(y=180).at(0, 0.95, -0.49)).at(z=SEAM - 0.01))


def battery_tray():
    """Two big cells, sunk halfway: a deep tray would never come clean."""
    pan = plate(rectangle(4.2, 1.7, 0.2), 0.55, plastic(WINE, 'tray'), 0.06)
    cell = kit('battery', r=0.62, len=1.85, wrap=TEAL, band='#f3e2ba')
    cells = cell.turn(z=90).at_each([(-0.98, 0, 0.66), (0.98, 0, 0.66)])
    return pan + cells


def speaker_plugs():
    """Three braids from ear to ear, and their plugs."""
    strands = []
    for index, colour in enumerate((RED, AMBER, TEAL)):
        y = 0.16 * (index - 1)
        half = [(3.2, y * 2.4 - 0.2, 0.02), (2.5, y * 1.6, 0.42), (1.2, y - 0.1, 0.5)]
        way = [(-a, b, c) for a, b, c in half] + [(0, y + 0.05, 0.44)] + half[::-1]
        strand = tube(smooth(way, 4), 0.075, plastic(colour, 'braid'), 6)
        plugs = (box(0.42, 0.3, 0.3, plastic(colour, 'plug'), bevel=0.05) + box(0.2, 0.16, 0.14, BRASS, bevel=0).at(0.28, 0, 0.08))
        strands.append(strand + plugs.at(3.3, y * 2.4 - 0.2, -0.13) + plugs.turn(z=180).at(-3.3, y * 2.4 - 0.2, -0.13))
    comb = box(0.2, 0.8, 0.34, COAL, 0.06).at_each([(-1.2, -0.08, 0.34), (1.2, -0.08, 0.34)])
    return group(strands) + comb


def drive():
    """What pulls the tape."""
    base = plate(rectangle(3.5, 1.15, 0.3), 0.08, BRASS, 0.02)
    wheel = lathe([(0.08, 0.1), (0.5, 0.1), (0.5, 0.18), (0.45, 0.24), (0.5, 0.3), (0.5, 0.38, 0.03), (0.08, 0.38)], PALE, 30)
    wheel += decal(around(circle(0.07, (0.28, 0)), 5), matt(RED, 'print')).at(z=0.385) + cylinder(0.08, 0.48, STEEL, sides=10).at(z=0.02)
    belt = kit('belt', c1=[-1.05, 0], r1=0.18, c2=[1.05, 0], r2=0.47, tube=0.05).at(z=0.26)
    return base + wheel.named('flywheel', spin=4).at(1.05, 0) + belt + kit('motor', r=0.42, len=0.5).turn(y=-90).at(-1.05 + 0.42, 0, 0.52)


player = Recipe('boombox', 27, ('Boombox', 'Đài cát-xét'), short_name=('Boombox', 'Đài cát-xét'),
              tip=('Its screws are on the back of its head.', 'Ốc vít nằm sau gáy nó.'),
              start=pose(spin=-14, tilt=-50), finish=pose(spin=-14, tilt=-50), palette={'body': SILVER, 'trim': RED})
part = player.part
part('case', ('Case', 'Thân đài'), case(), after=['speakerL', 'speakerR', 'tuner', 'drive', 'tray', 'tape', 'quiff', 'grilleL', 'grilleR'],
     housing=True)
for letter, (x, y) in zip('LR', CUPS):
    part(f'grille{letter}', ('Metal grille', 'Lưới kim loại'), upright(grille().at(x, y, FRONT + 0.02)), NEAR, twist=True)
    cone = kit('speakerDriver', r=1.27, depth=1.1, color='#c23a26')
    part(f'speaker{letter}', ('Speaker', 'Loa'), behind(cone, x, y), FAR, after=['cables'])
part('door', ('Tape door', 'Cửa băng'), upright(tape_door().at(*MOUTH, FRONT + 0.01)), NEAR)
part('tape', ('Cassette', 'Băng cát-xét'), upright(tape().at(*MOUTH, FRONT - 0.33)), NEAR, after=['door'])
part('quiff', ('Aerials', 'Ăng-ten'), upright(quiff().at(0, 5.3, -0.72)), UP)
part('back', ('Back cover', 'Nắp lưng'), back_cover(), FAR, housing=True)
part('cables', ('Speaker cables', 'Dây loa'), behind(speaker_plugs(), 0, 2.7, -0.15), FAR, after=['back'])
board = kit('board', w=9, l=3.2, seed=12, density=1.5).scaled(0.36)
part('tuner', ('Tuner board', 'Bo dò đài'), behind(board, 0, 4.05), FAR, after=['cables'])
part('drive', ('Tape motor', 'Mô-tơ băng'), behind(drive(), 0, 2.72), FAR, after=['cables'])
part('tray', ('Battery tray', 'Khay pin'), behind(battery_tray(), 0, 1.2, FRONT - WALL - 0.25), FAR, after=['cables'])
player.screws([(x, -SEAM + 0.51, y) for x, y in SCREWS], holds='back', out=FAR, solid=kit('screw', size=1.1, color='#d3d7da'))

player.clean('grilleL', 'wire', toolSkin='washpolisher', face='+z', bothSides=True)
player.clean('case', 'sponge', face='+z', view='+z', bothSides=True, res=512, strength=2, tough=0.2)
player.clean('tray', 'vacuum', face='-z', bothSides=True, strength=2)
player.repair('tuner', ('it hears two stations at once', 'bắt hai đài cùng một lúc'), game='radio', tier=2)
player.repair('cables', ('left and right are plugged in anyhow', 'dây trái phải cắm lung tung'), game='plugmatch', tier=2)
player.wishes(sticker=[{'part': 'back', 'face': '-z'}])
player.plan(role='practice', intro='polisher', basePart='case', twins=True, deviceScale=0.95,
          faceUp=[f'{id}:0,0,1' for id in ('grilleL', 'grilleR', 'door', 'tape')]
          + [f'{id}:0,0,-1' for id in ('back', 'tuner', 'drive', 'tray', 'cables')], layTurn=['back:0,180,0'])
explode(player, '+z', aim='0,1,0.6', turn=-40, lift=-0.1, last='door',
        out=dict(grille=2.2, door=1.6, tape=0.9, quiff=0.8, back=3.6, s=4.3, cables=2.6, speaker=1.2, tuner=1.2, drive=1.2, tray=1.4))

player.story('lyra', ('Lyra', 'Lyra'), asks=True, opening=[
    line("They want me to do the music for the fair. I said no. I've made a list. It's alphabetical.",
         'Người ta nhờ tôi lo phần nhạc cho hội chợ. Tôi bảo không. Danh sách tôi lập rồi. Xếp theo vần.', 'neutral'),
    line("This was my first. It plays the weather in the left ear and a waltz in the right. Both are about rain.",
         'Cái này là cái đầu tiên của tôi. Tai trái nó phát thời tiết, tai phải phát điệu van. Cả hai đều nói về mưa.'),
    line("It doesn't look too pleased on the label.", 'Hình trên nhãn trông nó chẳng vui mấy nhỉ.', who='nam'),
    line('That is the face it has.', 'Mặt nó vốn thế.'),
    line("Put some stickers on the back cover. Nobody will see them. I'll know.",
         'Dán vài hình lên nắp lưng nhé. Chẳng ai thấy đâu. Tôi biết là được.'),
], after=[
    line('Listen to that bass. My ribs have opinions.', 'Nghe tiếng trầm kìa. Xương sườn tôi cũng phải lên tiếng.', 'happy'),
    line("Fine. I'll do it. Walter has asked for a waltz. I found four. It's nothing.",
         'Thôi được. Để tôi lo. Ông Walter xin một điệu van. Tôi kiếm được bốn. Có gì đâu.', 'happy'),
])
player.save()
