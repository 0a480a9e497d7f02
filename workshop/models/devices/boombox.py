"""Job 27, the record shop's cassette player: silver and red, with two dancing needles for eyes."""
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import polar, smooth
from kit.device import line, pose
from kit.exploded import explode
from kit.hardware import knob, rivet, washer
from kit.letters import HEAVY, LIGHT, text
from kit.materials import BRASS, CHROME, CREAM, DARK, GLASS, IRON, STEEL, Material, enamel, matt, metal, plastic, rubber
from kit.outlines import around, circle, edging, grown, mirrored, moved, polygon, rectangle, ring, sector, stroke, union
from kit.pictures import Picture
from kit.recipe import Recipe, kit
from kit.shapes import ball, box, cylinder, decal, lathe, mould, plate, rod, shell, tube, wire
from kit.solid import NEAR, group

SILVER, SCARLET, INKY = '#B4BCC2', '#D6332B', '#2C2F3A'
BODY, RED = Material('silver', SILVER, 0.3, metal=0.55, coat=0.5), enamel(SCARLET, 'red enamel')
BLACK, PALE, PRINT = plastic(INKY, 'black plastic'), enamel(CREAM, 'cream enamel'), matt(INKY, 'print')

# Drawn as the player sees it: x to the right, y up, z towards the player. `upright` stands it on the bench.
OUTLINE = rectangle(10.4, 5.6, 0.85, (0, 2.8))
BACK, FRONT = -1.5, 0.9
SPEAKERS = [(-3.35, 1.95), (3.35, 1.95)]
WINDOW, SCALE = (0, 1.62), (0.35, 4.42)
SCREWS = [(-4.72, 0.5), (4.72, 0.5), (-4.72, 3.62), (4.72, 3.62)]
HATCH = (0, 1.7)


def upright(solid):
    return solid.turn(x=90)


def place(x, y, z=0):
    """A drawn point as it stands on the bench."""
    return x, -z, y


def case():
    """The tub with all that stays in it: rails, posts and a card for whoever looks."""
    tub = shell(OUTLINE, FRONT - BACK - 0.04, 0.18, BODY, 0.3).at(z=BACK)
    back = Picture('back card', 4.4, 1.5, CREAM, 512).fill(edging(rectangle(4.1, 1.2, 0.14), 0.03), SCARLET)
    back.fill(text('Keep away from', 0.24, (0, 0.2), HEAVY) | text('neighbours', 0.24, (0, -0.12), HEAVY), SCARLET).fill(text('6 x 1.5 V', 0.14, (0, -0.42), HEAVY), INKY)
    tub += plate(rectangle(4.4, 1.5, 0.2), 0.04, PALE, 0).printed(back).turn(y=180).at(0, HATCH[1], BACK + 0.005)
    tub = tub.cut(box(5.2, 1.2, 0.9, BLACK, 0.1, 0).at(-0.1, 5.5, -0.85))
    inside = Picture('inside card', 10, 5.2, '#EADFC2', 768, (0, 2.8))
    inside.fill(edging(rectangle(9.4, 4.6, 0.6, (0, 2.8)), 0.05), SCARLET)
    inside.fill(text('LEFT', 0.42, (-3.35, 4.0), HEAVY) | text('RIGHT', 0.42, (3.35, 4.0), HEAVY), SCARLET)
    inside.fill(text('(if in doubt, dance)', 0.24, (0, 3.5), LIGHT), INKY)
    card = plate(grown(OUTLINE, -0.3), 0.03, matt('#EADFC2', 'card'), 0).printed(inside).at(z=BACK + 0.18)
    post = lathe([(0.1, 1.6), (0.1, 2.1), (0.2, 2.1), (0.26, 0), (0, 0), (0, 1.6)], BODY, 14)
    posts = post.at_each([(x, y, BACK + 0.18) for x, y in SCREWS])
    trim = plate(grown(OUTLINE, 0.05) - grown(OUTLINE, -0.06), 0.16, RED, 0.012).at(z=FRONT - 0.5)
    feet = lathe([(0, 0), (0.4, 0), (0.36, 0.16, 0.05), (0, 0.18)], rubber(INKY), 20).turn(x=90).at_each([(x, 0.02, z) for x in (-4, 4) for z in (-1.0, 0.4)])
    ears = (cylinder(0.34, 0.34, RED, 0.05, 28) + rivet(0.12, CHROME).at(z=0.33)).turn(y=90)
    sides = ears.at(5.16, 4.7, -0.35) + ears.turn(y=180).at(-5.16, 4.7, -0.35)
    return upright(tub + card + posts + trim + feet + sides)


def mesh(radius):
    """Pressed steel: rings held by twelve ribs."""
    rings = union(ring(r, r + 0.07) for r in np.arange(0.34, radius, 0.27)) | circle(0.2) | around(stroke([(0.2, 0), (radius, 0)], 0.05), 12)
    return plate(rings.intersection(circle(radius)).buffer(0), 0.06, STEEL, 0)


def front():
    """Two big rings, the dial between them, and the name where nobody can miss it."""
    face = mould(OUTLINE, [(-0.04, 0), (0, 0.05), (0, 0.3, 0.16)], BODY)
    tools = [cylinder(1.42, 2, BLACK, sides=40).at(x, y, -1) for x, y in SPEAKERS]
    tools += [plate(rectangle(2.66, 1.86, 0.2, WINDOW), 2, BLACK, 0).at(z=-1), plate(rectangle(4.4, 0.84, 0.2, SCALE), 2, BLACK, 0).at(z=-1)]
    tools += [cylinder(0.13, 2, BLACK, sides=14).at(x, y, -1) for x, y in SCREWS]
    face = face.cut(*tools)
    cone = lathe([(1.38, 0.1), (1.7, 0.28), (1.72, 0.42, 0.08), (1.56, 0.5, 0.06), (1.4, 0.38)], RED, 40)
    cone += (mesh(1.46).at(z=0.26) + rivet(0.07, CHROME).at(1.62, 0, 0.46).around(6, 30))
    sleeve = plate(grown(rectangle(2.66, 1.86, 0.2, WINDOW), 0.12) - grown(rectangle(2.66, 1.86, 0.2, WINDOW), -0.02), 0.08, CHROME, 0.02).at(z=0.29)
    frame = plate(grown(rectangle(4.4, 0.84, 0.2, SCALE), 0.1) - grown(rectangle(4.4, 0.84, 0.2, SCALE), -0.04), 0.08, CHROME, 0.02).at(z=0.29)
    pane = plate(rectangle(4.36, 0.8, 0.18, SCALE), 0.03, GLASS.but(opacity=0.14), 0).at(z=0.26)
    plaque = plate(rectangle(2.5, 0.5, 0.25, (0, 3.06)), 0.06, RED, 0.02, 0) + decal(text('Big Talk', 0.3, (0, 3.06), HEAVY), matt(CREAM, 'letters')).at(z=0.06)
    tune = (knob(0.44, 0.4, BLACK, 20) + box(0.08, 0.34, 0.04, PALE, bevel=0.01).at(0, 0.18, 0.4)).turn(z=-35).at(3.55, 4.42, 0.3)
    tune += decal(union(circle(0.03, polar(0.62, 200 - 22 * index, (3.55, 4.42)), 8) for index in range(11)), PRINT).at(z=0.302)
    seats = washer(0.13, 0.27, 0.03, STEEL).at_each([(x, y, 0.3) for x, y in SCREWS])
    return upright((face + cone.at_each([(x, y, 0) for x, y in SPEAKERS]) + sleeve + frame + pane + plaque.at(z=0.3) + tune + seats).at(z=FRONT))


def speaker(x, y):
    driver = kit('speakerDriver', r=1.36).turn(x=180).at(x, y, FRONT - 0.06)
    return upright(driver)


def tuner():
    """The lit dial, with two needles that think that they are eyes."""
    dial = Picture('dial', 4.3, 0.78, '#FFE9B4', 640, SCALE)
    for index in range(13):
        x = SCALE[0] - 0.72 + 0.22 * index
        dial.fill(rectangle(0.03, 0.2 if index % 3 else 0.34, 0, (x, SCALE[1] - 0.2)), INKY)
    dial.fill(text('88  94  100  106', 0.16, (SCALE[0] + 0.6, SCALE[1] + 0.18), HEAVY), SCARLET)
    lit = Material('dial light', '#FFE9B4', 0.5, glow=0.3)
    plate_ = plate(rectangle(4.3, 0.78, 0.16, SCALE), 0.06, lit, 0).printed(dial)
    eye = plate(circle(0.3), 0.05, PALE, 0.015) + decal(sector(0.2, 0.24, 20, 160), matt(SCARLET, 'scale')).at(z=0.051)
    needle = plate(polygon([(-0.022, 0), (0.022, 0), (0.006, 0.23), (-0.006, 0.23)]), 0.012, PRINT, 0).turn(z=24).at(0, -0.08, 0.055)
    eyes = (eye + needle + rivet(0.04, DARK).at(0, -0.08, 0.05)).at_each([(SCALE[0] + x, SCALE[1], 0.06) for x in (-1.82, -1.16)])
    pointer = box(0.05, 0.7, 0.04, RED, bevel=0.01).at(SCALE[0] + 0.4, SCALE[1], 0.07)
    works = kit('board', w=11, l=2.2, seed=27, density=1.5).scaled(0.34).turn(x=0).at(SCALE[0], SCALE[1] + 0.06, -0.34)
    drum = (cylinder(0.3, 0.22, PALE, 0.03) ).at(SCALE[0] + 2.2, SCALE[1] - 0.08, -0.14)
    legs = box(0.12, 0.5, 0.42, IRON, bevel=0.02).at_each([(SCALE[0] + x, SCALE[1], -0.36) for x in (-2.0, 1.5)])
    return upright((plate_.named('dial-light', moves=False, glow='#FFD58A') + eyes + pointer + works + drum + legs).at(z=FRONT - 0.12))


def deck():
    """What turns the tape: two spindles, a flywheel, a belt and a motor."""
    base = plate(rectangle(3.0, 2.1, 0.2, WINDOW), 0.12, IRON, 0.03).at(z=-0.66)
    spindle = cylinder(0.15, 0.5, BLACK, 0.02, 20) + around_teeth(0.15)
    spindles = group((spindle.named(f'spindle{index}', spin=3)).at(x, WINDOW[1] + 0.1, -0.54) for index, x in enumerate((-0.58, 0.58)))
    wheel = (lathe([(0.08, 0), (0.52, 0), (0.52, 0.16, 0.03), (0.3, 0.16), (0.28, 0.08), (0.08, 0.08)], BRASS, 32)).at(0.9, WINDOW[1] - 0.62, -0.92)
    head = box(0.5, 0.3, 0.26, CHROME, 0.05).at(0, WINDOW[1] - 0.78, -0.54) + cylinder(0.13, 0.34, rubber(INKY), 0.03).at(0.56, WINDOW[1] - 0.78, -0.54)
    engine = kit('motor', r=0.4, len=0.6).turn(x=180).at(-0.95, WINDOW[1] - 0.5, -0.66)
    belt = tube(smooth([(-1.3, 0.9, -1.2), (-0.9, 0.72, -1.2), (0.9, 0.5, -1.2), (1.4, 1.0, -1.2), (0.9, 1.5, -1.2), (-0.9, 1.46, -1.2)], 4, closed=True), 0.035, rubber('#26211F'), sides=6)
    return upright((base + spindles + wheel + head + engine + belt).at(z=FRONT - 0.1))


def around_teeth(radius):
    return box(0.06, 0.06, 0.4, BLACK, bevel=0.01).at(radius, 0, 0.06).around(6)


def cassette():
    """Written by hand, crossed out twice."""
    outline = rectangle(2.3, 1.44, 0.1, WINDOW)
    holes = union(circle(0.2, (x, WINDOW[1] + 0.1)) for x in (-0.58, 0.58))
    shell_ = plate(outline - holes, 0.26, PALE, 0.03)
    label = Picture('tape label', 2.3, 1.44, '#FBF3E1', 512, WINDOW)
    label.fill(rectangle(2.3, 0.34, 0, (0, WINDOW[1] - 0.3)), SCARLET).fill(text('FAIR MIX', 0.17, (0, WINDOW[1] + 0.44), HEAVY), INKY)
    label.fill(text('nothing slow', 0.13, (0, WINDOW[1] - 0.3), HEAVY), CREAM)
    sticker = plate(rectangle(2.06, 1.2, 0.08, WINDOW) - grown(holes, 0.06) - rectangle(0.7, 0.3, 0.1, (0, WINDOW[1] + 0.1)), 0.015, matt('#FBF3E1', 'paper'), 0).printed(label).at(z=0.26)
    spool = plate(circle(0.34) - circle(0.19), 0.1, Material('tape', '#4A2A1E', 0.25, coat=0.8), 0).at_each([(x, WINDOW[1] + 0.1, 0.08) for x in (-0.58, 0.58)])
    hub = plate(circle(0.2, sides=24) - circle(0.16, sides=24) | around(rectangle(0.05, 0.05, 0, (0.15, 0)), 6), 0.2, BODY, 0)
    hubs = group(hub.named(f'hub{index}', spin=3).at(x, WINDOW[1] + 0.1, 0.03) for index, x in enumerate((-0.58, 0.58)))
    dots = rivet(0.04, STEEL).at_each([(x, WINDOW[1] + y, 0.26) for x in (-1.08, 1.08) for y in (-0.64, 0.64)])
    return upright((shell_ + sticker + spool + hubs + dots).at(z=FRONT - 0.42))


def door():
    """A clear lid with a red sill, so that one can watch the tape go round."""
    outline = rectangle(2.56, 1.76, 0.16, WINDOW)
    frame = plate(outline - grown(outline, -0.2), 0.16, BLACK, 0.03)
    pane = plate(grown(outline, -0.18), 0.05, GLASS.but(colour='#F4E6E0', opacity=0.16), 0).at(z=0.06)
    sill = box(1.3, 0.2, 0.14, RED, 0.08, 0.03).at(0, WINDOW[1] - 0.76, 0.14) + decal(polygon([(-0.1, -0.04), (0.1, -0.04), (0, 0.06)]), matt(CREAM, 'sign')).at(0, WINDOW[1] - 0.76, 0.281)
    return upright((frame + pane + sill).at(z=FRONT + 0.06))


def amplifier():
    """Down below, with a plug for each speaker."""
    green = kit('board', w=12, l=4, seed=9, density=1.2, big=True).scaled(0.32).at(0, 0, 0)
    plugs = group((box(0.36, 0.3, 0.24, plastic(colour, 'plug'), 0.05) + wire([(0, 0.1, 0.2), (side * 0.3, 0.5, 0.4), (side * 0.7, 0.7, 0.2)], 0.05, plastic(colour, 'wire'), 4))
                  .at(side * 1.1, 0.3, 0.18) for side, colour in ((-1, SCARLET), (1, '#3F7FB8')))
    return upright((green + plugs).at(0, 0.98, BACK + 0.36))


def keys():
    """Piano keys along the top; the red one records over things."""
    tray = box(4.9, 1.0, 0.2, BLACK, 0.1, 0.03)
    cap = mould(rectangle(0.7, 0.74, 0.08), [(0, 0), (0, 0.3, 0.05), (-0.1, 0.34, 0.04)], BODY)
    caps = group((cap.painted(RED) if index == 0 else cap).at(-1.95 + 0.78 * index, 0, 0.18) for index in range(6))
    signs = [circle(0.1), polygon([(-0.1, -0.1), (0.12, 0), (-0.1, 0.1)]), polygon([(0.1, -0.1), (-0.12, 0), (0.1, 0.1)]),
             mirrored(polygon([(0.02, -0.1), (0.18, 0), (0.02, 0.1)])), rectangle(0.18, 0.18), mirrored(rectangle(0.06, 0.2, 0, (0.06, 0)))]
    marks = group(decal(sign, matt(CREAM, 'sign') if index == 0 else PRINT).at(-1.95 + 0.78 * index, 0, 0.525) for index, sign in enumerate(signs))
    return (tray + caps + marks).at(-0.1, 0.4, 5.22)


def handle():
    bow = smooth([(-5.82, 0.35, 4.7), (-5.82, 0.35, 5.6), (-5.4, 0.35, 6.35), (-4.2, 0.35, 6.5), (0, 0.35, 6.5)], 4)
    bow += [(-x, y, z) for x, y, z in reversed(bow[:-1])]
    grip = lathe([(0, -1.9), (0.24, -1.9, 0.06), (0.3, -1.7, 0.05), (0.3, 1.7, 0.05), (0.24, 1.9, 0.06), (0, 1.9)], BLACK, 16)
    grip += lathe([(0.28, -0.06), (0.33, -0.06, 0.02), (0.33, 0.06, 0.02), (0.28, 0.06)], RED, 16).at_each([(0, 0, 0.5 * index) for index in range(-3, 4)])
    pads = (cylinder(0.3, 0.14, CHROME, 0.04, 24)).turn(y=90)
    return tube(bow, 0.15, metal('#DDE1E4', 'steel', 0.2), sides=10) + grip.turn(y=90).at(0, 0.35, 6.5) + pads.at(5.66, 0.35, 4.7) + pads.at(-5.8, 0.35, 4.7)


def aerial():
    mast = group(rod((0, 0, z), (0, 0, z + length), radius, CHROME) for z, length, radius in ((0, 1.5, 0.09), (1.4, 1.4, 0.065), (2.7, 1.2, 0.045)))
    return (cylinder(0.16, 0.3, BLACK, 0.04).at(z=-0.2) + mast + ball(0.12, RED).at(z=3.95)).turn(y=26).at(3.9, 0.7, 5.78)


boombox = Recipe('boombox', 27, ('Cassette player', 'Đài cassette'), short_name=('Boombox', 'Đài cassette'),
                 tip=('The tape comes out first.', 'Lấy băng ra trước đã.'),
                 start=pose(spin=-10, tilt=-52), finish=pose(spin=-10, tilt=-52), palette={'body': SILVER, 'trim': SCARLET})
part = boombox.part
part('case', ('Base', 'Thân đài'), case(), after=['speakerL', 'speakerR', 'tuner', 'deck', 'amp', 'keys'], housing=True)
part('amp', ('Amplifier board', 'Bo khuếch đại'), amplifier(), NEAR, after=['speakerL', 'speakerR', 'deck'])
part('deck', ('Tape deck', 'Cơ băng'), deck(), NEAR, after=['front'])
part('tuner', ('Tuner board', 'Bo dò đài'), tuner(), NEAR, after=['front'])
for side, (x, y) in zip('LR', SPEAKERS):
    part(f'speaker{side}', (f'{"Left" if side == "L" else "Right"} speaker', f'Loa {"trái" if side == "L" else "phải"}'), speaker(x, y), NEAR, after=['front'])
part('front', ('Front panel', 'Mặt trước'), front(), NEAR, after=['cassette'], housing=True)
part('cassette', ('Tape box', 'Hộp băng'), cassette(), NEAR, after=['door'])
part('door', ('Tape door', 'Cửa băng'), door(), NEAR)
part('keys', ('Key tray', 'Khay phím'), keys(), after=['handle'])
part('handle', ('Handle', 'Quai xách'), handle())
part('aerial', ('Aerial', 'Ăng-ten'), aerial(), twist=True)
boombox.screws([place(x, y, FRONT + 0.33) for x, y in SCREWS], holds='front', out=NEAR, solid=kit('screw', size=1.05, color='#dfe3e6'))

boombox.clean('handle', 'wire', toolSkin='washpolisher', face='+y', strength=1.4)
boombox.clean('cassette', 'vacuum', face='+z', view='+z', strength=1.8, nodes=['cassette.cream-enamel'])
boombox.repair('tuner', ('every station is half a street away', 'đài nào cũng lệch nửa con phố'), game='radio', tier=2)
boombox.repair('amp', ('left and right have swapped places', 'loa trái loa phải đổi chỗ cho nhau'), game='plugmatch', tier=1)
boombox.wishes(sticker=[{'part': 'front', 'face': '+z'}])
boombox.plan(role='practice', basePart='case', faceUp=[f'{id}:0,0,1' for id in ('front', 'speakerL', 'speakerR', 'tuner', 'deck', 'cassette', 'door', 'amp')])
explode(boombox, '+z', aim='0,1,0.2', lift=-0.1, last='front',
        out=dict(amp=1.2, deck=2.2, tuner=2.6, speaker=2, front=4, s=5, cassette=5.4, door=6.6, keys=0.8, handle=1, aerial=1))

boombox.story('lyra', ('Lyra', 'Lyra'), opening=[
    line('I have agreed to do the music. I was tired, and Zoe was persistent.',
         'Tôi đã nhận lo phần nhạc. Lúc ấy tôi mệt, còn Zoe thì lì.', 'serious'),
    line('This is what I danced to at sixteen. It now plays two stations at once, one in each wrong ear.',
         'Hồi mười sáu tôi nhảy theo cái đài này. Giờ nó bắt hai đài cùng lúc, mỗi đài vào nhầm một tai.'),
    line('You danced?', 'Chị từng nhảy cơ ạ?', who='nam'),
    line('It was dark.', 'Hồi đó tối lắm.'),
], after=[
    line('The left is on the left. One gets used to less.', 'Bên trái nằm bên trái. Người ta quen với ít hơn thế cơ.', 'happy'),
    line('If my foot is tapping, that is the floor.', 'Nếu thấy chân tôi nhịp nhịp, đó là tại cái sàn.', 'happy'),
])
boombox.save()
