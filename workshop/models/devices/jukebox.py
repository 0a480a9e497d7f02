"""Job 19, Lyra's jukebox, crowned with a fan of lights. It is drawn lying on its back, and everything comes out at the front."""
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.appliance import PLATED, on_front, record, star, tag, terminals, transformer, valve
from kit.curves import arc, helix, polar, smooth
from kit.device import Device, line, pose
from kit.electrics import board, lead, resistor, speaker
from kit.exploded import explode
from kit.faults import hang_on
from kit.hardware import corners, gear, screw, washer
from kit.letters import HEAVY, text
from kit.materials import BRASS, BRICK, CREAM, DARK, GLASS, INK, IVORY, MUSTARD, NAVY, STEEL, TEAL, Material, enamel, fabric, matt, plastic
from kit.outlines import (around, circle, edging, grid, grown, mirrored, moved, oval, polygon, rectangle, ring, scaled, sector, softened,
                          stroke, turned, union)
from kit.pictures import Picture
from kit.shapes import ball, box, cylinder, decal, lathe, plate, rod, tube, wire
from kit.solid import NEAR, group

CHERRY = '#8C142C'
BODY, PALE = enamel(CHERRY), enamel(CREAM, 'cream enamel')
MIRROR = PLATED.but(name='mirror', colour='#DDEBFF', metal=0.6)
LINING = Material('lining', '#F3D9A0', 0.5, glow=0.06)
BLACKED = plastic('#332A30', 'blacked')
LIGHTS = ('#FFC247', '#FF7A4A', '#FFE2A0', '#4FC8BC', '#FF8FB0')

HALF, SPRING, FACE = 3.1, 6.1, 3.3
"""Half the width, the height at which the arch begins, and the depth."""
SHELF = 5.15
OUTLINE = softened(circle(HALF, (0, SPRING), 72) | rectangle(2 * HALF, SPRING - 0.3, at=(0, (SPRING + 0.3) / 2)), 0.35, 0)
STAGE = softened(circle(2.15, (0, SPRING), 56) & rectangle(9, 4, at=(0, SPRING + 2))
                 | rectangle(4.3, SPRING - SHELF + 0.02, at=(0, (SPRING + SHELF) / 2)), 0.12, 0)
CELLAR = rectangle(4.1, 3.5, 0.25, (0, 2.5))
BACKBOARD = 1.0
TABLE = (-0.15, 2.3)
"""Where the turntable stands: across, and out from the back."""
SCREWS = [(x, 2.2 + y, FACE + 0.13) for x, y, _ in corners(3.9, 2.5)]
AMP_SCREWS = [(x, 1.55, BACKBOARD + 0.38) for x in (-0.35, 0.35)]


def standing(solid, x, z, y=SHELF):
    """Stands a solid on the shelf behind the window."""
    return solid.turn(x=-90).at(x, y, z)


def note(size, at=(0, 0)):
    heads = oval(0.2, 0.15, (-0.3, -0.35), 16) | oval(0.2, 0.15, (0.25, -0.25), 16)
    return moved(scaled(heads | stroke([(-0.15, -0.33), (-0.15, 0.35), (0.4, 0.45), (0.4, -0.23)], 0.1), size), *at)


def lamp(colour):
    return Material('lamp', colour, 0.2, coat=1, glow=0.14)


def backdrop():
    """A night sky behind the records; below the shelf, a bar of music."""
    sheet = Picture('backdrop', 4.6, 8.2, '#F0DFB4', 1024, (0, 4.5))
    sheet.fill(rectangle(5, 4, at=(0, 6.8)), '#2C3F8C')
    sheet.fill(moved(around(polygon([(0, 0), (3.4, 0.3), (3.4, -0.3)]), 18), 0, 5.6) & rectangle(5, 4, at=(0, 7)), '#4F74C8')
    sheet.fill(union(star(radius, polar(1.85, angle, (0, SPRING))) for angle, radius in zip(range(15, 180, 25), (0.12, 0.17) * 4)),
               '#FFE08A')
    sheet.fill(union(stroke([(-1.9, y), (1.9, y)], 0.025) for y in np.arange(1.15, 2.0, 0.2)), INK, 0.8)
    sheet.fill(union(note(0.62, at) for at in ((-1.55, 1.5), (-0.97, 1.7), (0.95, 1.5), (1.53, 1.7))), CHERRY)
    return sheet.fill(text('ONE MORE SONG', 0.185, (-0.25, 2.45), HEAVY, 0.05), CHERRY)


def pillar(node):
    """A column of light in a spiral of chrome."""
    glass = cylinder(0.33, 4.3, lamp('#FFB24A'), sides=20).at(z=0.65).named(node, moves=False, glow='#FFB24A')
    ribbon = tube(helix(0.335, 4.2, 4, steps=14), 0.045, PLATED, sides=5).at(z=0.7)
    end = lathe([(0, 0), (0.45, 0, 0.06), (0.45, 0.2, 0.06), (0.38, 0.24), (0.43, 0.36, 0.05), (0.43, 0.46, 0.05), (0.37, 0.5),
                 (0.39, 0.68, 0.05), (0, 0.68)],
                PLATED, 20)
    return glass + ribbon + end + end.scaled(1, 1, -1).at(z=5.6)


def cabinet():
    case = plate(OUTLINE, FACE, BODY, bevel=0.2, under=0.25)
    case = case.cut(plate(STAGE | CELLAR, FACE, LINING, bevel=0).at(z=BACKBOARD))
    # Lugs on the walls take the screws. Any thicker, they would be in the amplifier's way.
    case = (case + cylinder(0.165, 0.5, LINING).at(z=-0.74).at_each(SCREWS)).cut(cylinder(0.125, 0.4, DARK).at(z=-0.64).at_each(SCREWS))
    case = case.printed(backdrop(), lambda centre, normal: normal.z > 0.99 and centre.z < BACKBOARD + 0.01)
    plinth = standing(box(2 * HALF + 0.3, FACE + 0.75, 0.5, BLACKED, 0.5, 0.1)
                      + box(2 * HALF + 0.36, FACE + 0.81, 0.1, PLATED, 0.53, 0.04).at(z=0.3), 0, FACE / 2 + 0.25, 0)
    pillars = group(standing(pillar(f'pillar-light{number}'), x, FACE + 0.1, 0.5) for number, x in ((0, -2.65), (10, 2.65)))
    fin = polygon([(-0.9, 0.1, 0.1), (1.0, 0.1, 0.1), (1.0, -0.1, 0.1), (-0.9, -0.04, 0.05)])
    fins = group(plate(scaled(fin, length, 1), 0.08, PLATED, bevel=0.03, under=0).at(0, y)
                 for length, y in ((1.1, 4.9), (0.9, 4.55), (0.7, 4.2)))
    flank = (fins + decal(note(1.3, (0, 2.5)) | star(0.22, (0.6, 3.5)) | star(0.16, (-0.7, 1.4)),
                          matt('#F3C969', 'gilt'))).turn(y=90).at(HALF - 0.002, 0, FACE / 2)
    rear = (plate(rectangle(4.4, 5.2, 0.4, (0, 3.8)), 0.05, matt('#B98A55', 'hardboard'), bevel=0)
            + (decal(grid(rectangle(0.14, 1.6, 0.06, (0, 2.7)), 9, 1, 0.4), DARK)
               + tag('DO NOT THUMP', 3.2, 0.9, ink=CHERRY).at(0, 5)).at(z=0.05)).turn(y=180)
    chute = tube(smooth([(1.75, 4.3, 1.4), (1.65, 3.7, 1.3), (1.78, 3.1, 1.3), (1.6, 2.6, 1.5)], 3), 0.16, BRASS, sides=10)
    wires = (lead([(-0.36, 3.75, 0.14), (-1.1, 3.55, 0.3), (-1.7, 3.1, 0.2), (-1.75, 2.3, 0.08)], TEAL, 0.055)
             + lead([(0, 3.75, 0.14), (-0.5, 3.25, 0.3), (-1.3, 2.95, 0.1)], MUSTARD, 0.055)
             + lead([(0.36, 3.75, 0.14), (0.6, 3.2, 0.3), (1.2, 2.95, 0.1)], BRICK, 0.055) + terminals(3).at(0, 3.75))
    posts = (cylinder(0.24, 0.29, BRASS).cut(cylinder(0.13, 1, DARK).at(z=0.02))).at_each(place[:2] for place in AMP_SCREWS)
    deck = standing(cylinder(0.84, 0.12, PLATED, 0.04, 40) + cylinder(0.78, 0.14, fabric(TEAL, 'felt'), sides=40)
                    + cylinder(0.04, 0.2, STEEL), *TABLE)
    ribs = group(tube([(HALF, 5.6, z), *((*point, z) for point in arc(HALF, 0, 180, (0, SPRING), 30)), (-HALF, 5.6, z)], 0.08, PLATED,
                      sides=6)
                 + ball(0.13, PLATED).at(HALF, 5.6, z).mirrored() for z in (1.15, 1.65, 2.15))
    socket = washer(0.07, 0.15, 0.04) + decal(circle(0.08, sides=10), DARK)
    sockets = socket.at_each(((index - 3) * 0.56, 4.72, FACE) for index in range(7))
    feet = cylinder(0.35, 0.2, BRASS, 0.06, 16).at(z=-0.19).at_each(corners(5.2, 2.9)) + tag('Property of Lyra', 3.4, 0.9).turn(x=180)
    return (case + ribs + sockets + standing(feet, 0, FACE / 2 + 0.25, 0) + plinth + pillars + flank.mirrored() + rear + chute
            + (wires + posts).at(z=BACKBOARD) + deck)


def crown():
    """Nine petals of coloured light round the window, each a node of its own, and a star on top."""
    frame = plate(softened(sector(2.17, 3.12, 0, 180), 0.06, 0), 0.12, PLATED, bevel=0.04, under=0)
    petals = []
    for index in range(9):
        reach = 3.0 + 0.2 * (4 - abs(index - 4))
        tip = reach * np.sin(np.radians(9))
        shape = turned(softened(polygon([polar(2.38, -8.5), polar(reach, -9), polar(reach, 9), polar(2.38, 8.5)])
                                | circle(tip, (reach - 0.08, 0)), 0.1, 0),
                       170 - 20 * index)
        colour = LIGHTS[abs(index - 4)]
        light = plate(grown(shape, -0.04), 0.26, lamp(colour), bevel=0.13, under=0).at(z=0.15)
        petals.append(plate(grown(shape, 0.05), 0.18, PLATED, bevel=0.04) + light.named(f'crown-light{index + 1}', False, glow=colour))
    bead = tube([(*point, 0.16) for point in arc(2.26, 0, 180)], 0.11, PLATED, sides=8)
    jewel = plate(softened(star(0.42, (0, 3.35)), 0.05, 0), 0.12, BODY, bevel=0.04, under=0).at(z=0.4)
    return (frame + group(petals) + bead + jewel).at(0, SPRING + 0.02, FACE + 0.005)


def window():
    pane = grown(STAGE, -0.03)
    rim = plate(pane - grown(pane, -0.12), 0.12, BRASS, bevel=0.03)
    glint = decal(stroke([(-1.6, 6.5), (-0.8, 7.6)], 0.1) | stroke([(-1.5, 6.2), (-1.15, 6.68)], 0.06),
                  GLASS.but(name='glint', opacity=0.4))
    return (rim + plate(grown(pane, -0.06), 0.04, GLASS, bevel=0).at(z=0.04) + glint.at(z=0.08)).at(z=FACE - 0.14)


def magazine():
    """Five records held up in a fan, like a hand of cards."""
    def single(colour):
        sheen = decal(ring(0.5, 0.53) | ring(0.63, 0.66), plastic('#6A6270', 'groove'))
        return cylinder(0.78, 0.04, BLACKED, sides=32) + (sheen + decal(ring(0.07, 0.33), matt(colour, 'label'))).at(z=0.04)

    colours = (TEAL, MUSTARD, '#F07FA8', '#F3E2BA', '#EE7416')
    clip = box(0.8, 0.14, 0.04, BRASS, bevel=0).at(0.4)
    fan = group((single(colour).at(1.2, 0, 0.04) + clip).turn(z=168 - 39 * index).at(z=0.09 * (2 - abs(index - 2)))
                for index, colour in enumerate(colours))
    hub = gear(14, 0.06, 0.1, BRASS, 0).at(z=0.28) + cylinder(0.13, 0.5, PLATED, 0.05).at(z=-0.06)
    return (fan + hub).at(0, 6.05, BACKBOARD + 0.07)


def tone_arm():
    post = cylinder(0.26, 0.12, BRASS, 0.04) + cylinder(0.14, 0.5, PLATED, 0.05).at(z=0.05)
    arm = tube(smooth([(0.1, 0.4, 0.5), (0, 0, 0.52), (-0.25, -0.8, 0.5), (-0.8, -1.15, 0.42)], 4), 0.075, PALE, sides=8)
    head = box(0.46, 0.26, 0.2, BODY, 0.1, 0.06).turn(z=25).at(-0.95, -1.22, 0.28) + ball(0.18, BRASS).at(0.1, 0.4, 0.5)
    return standing((post + arm + head).scaled(0.9, 0.7, 1), 1.25, 1.95, SHELF + 0.005)


def selector():
    keys = group(box(0.5, 0.75, 0.3, PALE if index != 6 else enamel(MUSTARD, 'key'), 0.1, 0.08).at((index - 3) * 0.56, 0, 0)
                 + decal(text('ABCDEF'[index], 0.24, weight=HEAVY) if index < 6 else star(0.17),
                         matt(CHERRY, 'letters')).at((index - 3) * 0.56, -0.08, 0.3)
                 for index in range(7))
    tray = box(4.2, 0.85, 0.26, PLATED, 0.2, 0.09).at(z=-0.16)
    return (tray + keys).turn(x=-50).at(0, 4.72, FACE + 0.46)


def crossed_wires():
    """While it is out of order, every key is wired to the star."""
    loops = []
    for index, colour in enumerate((BRICK, TEAL, MUSTARD, NAVY, '#8E5BC0')):
        start, end = (index - 3) * 0.56, 1.5 + 0.09 * index
        middle, rise = (start + end) / 2, 0.62 + 0.13 * (5 - index)
        loops.append(wire([(start, 0.26, 0.28), (start + 0.05, 0.34, 0.55), (middle, 0.3 - 0.1 * index, rise), (end, 0.1, 0.6),
                           (end, -0.02 + 0.05 * index, 0.28)], 0.075, plastic(colour, 'wire')))
    return group(loops).turn(x=-50).at(0, 4.72, FACE + 0.46)


def title_cards():
    cards = Picture('title cards', 4.3, 0.62, '#FBF3E1', 768)
    for index, (title, colour) in enumerate((('Lake Waltz', TEAL), ('Doo-Wop Duck', BRICK), ('Rainy Friday', NAVY))):
        x = (index - 1) * 1.38
        cards.fill(edging(rectangle(1.28, 0.46, 0.05, (x, 0)), 0.04) | rectangle(1.28, 0.09, at=(x, -0.17)), colour)
        cards.fill(text(title, 0.1, (x, 0.04), HEAVY), INK)
    holder = box(4.34, 0.66, 0.12, PLATED, 0.12, 0.04)
    return (holder + plate(rectangle(4.16, 0.52, 0.06), 0.02, matt(CREAM, 'paper'),
                           bevel=0).printed(cards).at(z=0.115)).at(0, 4.07, FACE + 0.005)


def grille():
    """A lyre, of course."""
    panel = rectangle(4.4, 3.05, 0.35)
    lugs = union(circle(0.36, (x, y - 2.2)) for x, y, _ in SCREWS) & panel
    horn = smooth([(0, -0.85), (0.6, -0.7), (0.85, -0.2), (0.58, 0.45), (0.62, 0.88), (0.88, 0.95)], 4)
    rays = union(stroke([polar(start, angle, (0, -0.1)), polar(2.6, angle, (0, -0.1))], 0.27)
                 for start, angle in ((1, -20), (1, 2), (1.2, 24))) & panel
    lyre = mirrored(stroke(horn, 0.32) | circle(0.22, (0.92, 0.9)) | rays) | rectangle(1.3, 0.22, at=(0, 0.55))
    lyre |= rectangle(1.1, 0.36, 0.12, (0, -1.15)) | circle(0.3, (0, 1.2))
    strings = group(rod((x, -0.8, 0.05), (x, 0.55, 0.05), 0.035, BRASS) for x in (-0.27, -0.09, 0.09, 0.27))
    fret = softened((panel - grown(panel, -0.34)) | lugs | lyre, 0.05, 0.06)
    holes = cylinder(0.13, 0.3).at(0, -2.2, -FACE - 0.3).at_each(SCREWS)
    return (plate(fret, 0.125, MIRROR, bevel=0.09, under=0).cut(holes) + strings).at(0, 2.2, FACE + 0.005)


def cloth():
    weave = Picture('grille cloth', 4.2, 3.2, '#1F6F70', 512, grainy=True)
    x, y = weave.places()
    weave.wash((np.sin((x + y) * 20) > 0.8) * 0.35 + (np.sin((x - y) * 20) > 0.8) * 0.35, '#E9C46F')
    outline = rectangle(4.04, 3.1, 0.2) - union(circle(0.2, (x, y - 2.35)) for x, y, _ in SCREWS)
    return plate(outline, 0.06, fabric('#1F6F70', 'cloth'), bevel=0).printed(weave).at(0, 2.35, FACE - 0.07)


def amplifier():
    traces = [[(-1.1, -0.45), (-0.5, -0.45), (-0.3, -0.25)], [(0.2, -0.45), (1.1, -0.45)], [(-1.1, 0.55), (-0.3, 0.55)],
              [(0.1, 0), (0.1, 0.55), (1.1, 0.55)]]
    outline = rectangle(3.7, 1.45, 0.15) - union(circle(0.13, (x, 0)) for x, _, _ in AMP_SCREWS)
    sheet = board(outline, traces, 0.085, print_=text('AMPLIFIER', 0.14, (0, -0.6), HEAVY), name='amplifier board')
    valves = group((valve(0.26, 1.15, f'amp-heater{index}').turn(x=-90).at(z=0.34) + box(0.5, 0.1, 0.6, IVORY).at(y=-0.05)).at(x, -0.1)
                   for index, x in enumerate((-1.5, -0.92)))
    fitted = valves + transformer(0.7, 0.55).at(1.25, 0.2) + resistor(0.45).at(1.25, -0.42)
    return (sheet + fitted.at(z=0.085)).at(0, 1.55, BACKBOARD + 0.295)


def loudspeaker():
    baffle = plate(rectangle(4.04, 1.5, 0.25) - circle(1.05) | ring(1.05, 1.35), 0.1, Material('pale wood', '#D9B077', 0.6), bevel=0.02)
    return (baffle + speaker(1.2, '#3E6FA8').at(z=-0.38)).at(0, 2.4, FACE - 0.25)


def coin_box():
    tin = box(1.3, 0.9, 0.7, enamel(TEAL, 'tin'), 0.15, 0.05).cut(box(1.14, 0.79, 0.7, matt('#1B625B', 'tin lining'), 0.1, 0).at(z=0.4))
    coins = group(cylinder(0.2, 0.05, BRASS, 0.015, 14).turn(x=tilt, y=tilt / 2).at(x, y, z)
                  for x, y, z, tilt in ((-0.33, -0.13, 0.45, 8), (0.05, 0.15, 0.45, -10), (0.32, -0.14, 0.47, 14), (-0.2, 0.12, 0.54, -16),
                                        (0, -0.12, 0.57, 6)))
    return standing((tin + coins).scaled(1.2, 1, 1.1), 0.95, 2.56, 0.755)


jukebox = Device('jukebox', 19, ('Jukebox', 'Máy hát tự động'), short_name=('Jukebox', 'Máy hát'),
                 tip=('Everything comes out at the front.', 'Mọi thứ đều tháo từ mặt trước.'),
                 start=pose(spin=-22, tilt=-44), finish=pose(spin=-16, tilt=-44), palette={'body': CHERRY, 'trim': '#F2F5F8'})


def part(id, name, solid, out=NEAR, **fields):
    jukebox.part(id, name, on_front(solid), out, **fields)


# Dust alone: with any other wear, or none, the edges are chipped, which shows as white flakes on the plinth.
part('cabinet', ('Cabinet', 'Thùng máy'), cabinet(), after=['magazine', 'amplifier'], housing=True, wear=[{'kind': 'Dust', 'amount': 0.5}])
part('crown', ('Crown of lights', 'Vòm đèn'), crown())
part('titles', ('Title cards', 'Bảng tên bài hát'), title_cards(), after=['selector'])
part('selector', ('Selector keys', 'Phím chọn bài'), selector())
part('window', ('Window glass', 'Kính'), window(), after=['crown', 'selector'])
part('arm', ('Tone arm', 'Cần kim'), tone_arm(), after=['window'])
single = record(0.82, MUSTARD, 'Doo-Wop Duck', 'side A', note(0.55, (0, 0.55)), 0.46, 0.05)
part('record', ('Record', 'Đĩa hát'), standing(single, *TABLE, SHELF + 0.145), (0, -1, 0.2), after=['arm'])
part('magazine', ('Record rack', 'Giá đĩa'), magazine(), after=['record'])
part('grille', ('Chrome grille', 'Lưới loa mạ crôm'), grille(), dirtNodes=['grille.mirror'])
part('cloth', ('Grille cloth', 'Vải loa'), cloth(), after=['grille', 'titles'])
part('speaker', ('Speaker', 'Loa'), loudspeaker(), after=['cloth'])
part('coins', ('Coin box', 'Hộp tiền xu'), coin_box(), after=['speaker'])
part('amplifier', ('Amplifier board', 'Bo khuếch đại'), amplifier(), after=['coins'])
jukebox.screws([(x, -z, y) for x, y, z in SCREWS], holds='grille', out=NEAR, solid=screw(0.5, 0.6, BRASS))
for index, ((x, y, z), cover) in enumerate(zip(AMP_SCREWS, ('speaker', 'coins'))):
    jukebox.screw(f't{index}', (x, -z, y), 'amplifier', NEAR, after=[cover], solid=screw(0.5, 0.34))

jukebox.clean('grille', 'wire', toolSkin='metalpolish', face='+z', bothSides=True, res=512, nodes=['grille.mirror'], tough=0.35)
jukebox.clean('crown', 'brush', face='+z', bothSides=True, res=512, tough=0.4)
jukebox.clean('cloth', 'brush', face='+z', bothSides=True, tough=0.12)
jukebox.repair('amplifier', ('the current loses its way to the speaker', 'dòng điện lạc đường tới loa'), game='currentmaze', teach=True,
               dmgKind='pop', dmgScale=1.3)
jukebox.repair('selector', ('every key is wired to the same song', 'phím nào cũng nối vào cùng một bài'), game='rewire', tier=1,
               dmgKind='crack', dmgScale=1.6)
hang_on(jukebox, 'selector', on_front(crossed_wires()))
jukebox.plan(role='practice', intro='currentmaze, metal polish', basePart='cabinet', holeSize=0.85,
             faceUp=[f'{id}:0,0,1' for id in ('crown', 'titles', 'window', 'magazine', 'grille', 'cloth', 'speaker', 'amplifier')]
             + ['coins:0,1,0'])
explode(jukebox, '+z', sink=3.8, lift=0.3,
        out=dict(magazine=3.4, amplifier=3.2, t=3.8, coins=3.8, record=4, arm=4.6, speaker=4.6, cloth=5.6, window=5.6, grille=6.8,
                 titles=6.6, selector=7.2, crown=7.4, s=7.8))

jukebox.story('lyra', ('Lyra', 'Lyra'), opening=[
    line('It holds six songs. Whichever key you press, it plays "Doo-Wop Duck".',
         'Nó có sáu bài. Bấm phím nào nó cũng hát "Chú vịt đu-oáp".', 'serious'),
    line('Four hundred and twelve times since Monday. I have had better weeks.',
         'Bốn trăm mười hai lần, tính từ thứ Hai. Tôi từng có những tuần dễ chịu hơn.'),
    line('Is that the one with the quacking in the... No. Sorry. I will start at once.',
         'Có phải cái bài có đoạn quạc quạc... À thôi. Xin lỗi chị. Tôi làm ngay đây.', who='nam'),
], after=[
    line('A different song. Well. That is not unpleasant.', 'Một bài khác. Chà. Nghe cũng không đến nỗi.', 'happy'),
    line('Leave the duck in. Zoe wants it for the fair. I said I would think about it, which was careless.',
         'Cứ để con vịt lại. Zoe muốn mở nó ở hội chợ. Tôi lỡ bảo để tôi nghĩ đã, thật là sơ suất.'),
])
jukebox.save()
