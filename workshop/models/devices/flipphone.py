"""Job 30, Zoe's old phone: a clam that opens on a pearl. It lies open on its back, as it is worked on."""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.device import line, pose
from kit.exploded import explode
from kit.hardware import screw, washer
from kit.letters import HEAVY, text
from kit.materials import DARK, NAVY, STEEL, TEAL, Material, enamel, fabric, matt, metal, rubber
from kit.outlines import (blob, circle, edging, grown, heart, moved, oval, polygon, rectangle, ring, scaled, softened, stroke, turned,
                          union)
from kit.pictures import Picture
from kit.playthings import star
from kit.recipe import Recipe, kit
from kit.shapes import ball, box, cylinder, decal, lathe, plate, wire
from kit.solid import DOWN, RIGHT, group

ICE, DEEP, CORAL, FOAM = '#84CBEE', '#3A8FBF', '#FF7A66', '#F6FBFD'
SHELL, TRIM, RED = enamel(ICE, 'ice enamel'), enamel(FOAM, 'white enamel'), enamel(CORAL, 'coral enamel')
GOLD = metal('#F0C46C', 'gold', 0.28)
PEARL = Material('pearl', '#FFF1EE', 0.12, coat=1)
GLASS_PANE = Material('glass', '#EAF4F8', 0.05, coat=1, opacity=0.08)

# Both halves fan out from the hinge, which lies on x. The lid is drawn flat, on y > 0, and then raised by so many degrees.
RAISED, AXIS = 26, 0.82
SCALLOPS = [(-2.28, 3.05), (-1.7, 3.74), (-0.9, 4.15), (0, 4.28), (0.9, 4.15), (1.7, 3.74), (2.28, 3.05)]
ANTENNA, FOOT = (0.42, 0.9, 0), (2.42, 3.3, -0.24)
# Heights of the lower half.
BAY, DECK, FACE = 0.5, 0.62, 1.2
BATTERY, BOARD = (0, -2.15), (0, -2.55)
PLATE_SCREWS = [(-1.6, -0.9), (1.6, -0.9)]
BEZEL_SCREWS = [(-1.62, 0.84), (1.62, 0.84)]
SCREEN, GLASS = (0, 2.3), (2.9, 2.0)
NAV = (0, -1.22)
CALLS = [((-1.2, -1.42), -12, '#4FB56A'), ((1.2, -1.42), 12, CORAL)]
KEYS = [(number, (math.sin(math.radians(16 * column)) * reach, 1.3 - math.cos(math.radians(16 * column)) * reach), 16 * column)
        for row, reach in enumerate((3.44, 4.04, 4.64, 5.24)) for column, number in zip((-1, 0, 1), ('123', '456', '789', '*0#')[row])]


def fan(size=0):
    """The lid's outline, scalloped like a shell, or a larger or smaller one."""
    core = polygon([(-1.95, 0.45, 0.42), (1.95, 0.45, 0.42), (2.55, 2.45), *SCALLOPS[::-1], (-2.55, 2.45)])
    return grown(softened(core | union(circle(0.48, tip) for tip in SCALLOPS), 0.33, 0.05), size)


def lower(outline):
    return scaled(outline, 1, -1)


def raised(solid):
    return solid.turn(x=RAISED).at(z=AXIS)


def lifted(x, y, z, origin=AXIS):
    """Where a place of the flat lid is; with an origin of 0, a direction."""
    up, along = math.sin(math.radians(RAISED)), math.cos(math.radians(RAISED))
    return x, y * along - z * up, origin + y * up + z * along


def half(outline, height):
    """A case open above. Its scallops are too tight for the kit's own shells."""
    inside = plate(grown(outline, -0.13), height, SHELL, bevel=0, under=0.16).at(z=0.13)
    return plate(outline, height, SHELL, bevel=0.03, under=0.26).cut(inside)


def rays(width, start, end):
    """Grooves that run from the hinge to the notches between the scallops."""
    notches = [np.add(a, b) / 2 for a, b in zip(SCALLOPS, SCALLOPS[1:])]
    return union(stroke([(x * share, (y + 0.9) * share - 0.9) for share in (start, end)], width) for x, y in notches)


def nacre(name, side):
    """Mother of pearl: ice blue, with a breath of rose and lilac."""
    sheet = Picture(name, 5.6, 5, '#7FC8EE', 384, (0, 2.5 * side), grainy=True)
    clouds, others = sheet.noise(3, 3, 5), sheet.noise(4, 4, 9)
    sheet.wash(np.clip(clouds - 0.45, 0, 1) * 1.6, '#F6CFE2').wash(np.clip(others - 0.5, 0, 1) * 1.5, '#D9CDF7')
    sheet.wash(np.clip(0.45 - clouds, 0, 1) * 1.5, '#6FC0EA')
    grooves = rays(0.06, 0.4, 0.97)
    return sheet.fill(grooves if side > 0 else lower(grooves), '#5DB2DC', 0.8)


def knuckle(length):
    """A piece of the hinge, along x round the origin."""
    return washer(0.13, 0.36, length, SHELL).at(z=-length / 2).turn(y=90)


def post(radius, height):
    return cylinder(radius, height, TRIM, 0.03).cut(cylinder(0.13, 1, DARK).at(z=0.1))


def parcel():
    """She delivers even when the phone is off."""
    card = Material('kraft paper', '#CF9A5E', 0.8)
    ribbon = enamel(TEAL, 'ribbon')
    bow = ball(0.2, ribbon).scaled(1.25, 0.75, 0.5).turn(z=28).at(0.22, 0.08).mirrored() + ball(0.1, ribbon)
    bands = box(0.2, 0.99, 0.74, ribbon, bevel=0.02) + box(1.19, 0.2, 0.74, ribbon, bevel=0.02)
    return box(1.15, 0.95, 0.7, card, 0.08, 0.05) + bands.at(z=-0.02) + bow.at(z=0.76)


def sea_bed():
    """What the pearl came from."""
    bed = Picture('sea bed', 5.6, 5, '#3E9CC4', 512, (0, -2.5), grainy=True)
    x, y = bed.places()
    bed.wash(np.clip(-y / 4.6, 0, 1), '#1F5F8E').wash((0.5 + 0.5 * np.sin(3.1 * y + 1.3 * np.sin(2.1 * x))) ** 8 * 0.35, '#A9E6F0')
    bed.fill(blob([(-3, -5.4), (-2.6, -4.0), (-1, -4.25), (0.6, -3.95), (2.2, -4.2), (3.2, -5.4)]), '#F0D49A')
    for across, height, colour in ((-1.9, 1.5, '#4FAF7A'), (-1.55, 1.0, '#7CCB6E'), (1.7, 1.7, '#4FAF7A'), (2.05, 1.1, '#7CCB6E')):
        weed = [(across + 0.12 * math.sin(step * 1.7), -4.1 + height * step / 5) for step in range(6)]
        bed.fill(stroke(weed, 0.13), colour)
    fish = oval(0.3, 0.18) | polygon([(-0.22, 0), (-0.5, 0.2), (-0.5, -0.2)])
    for at, size, colour in (((-0.9, -1.4), 1.1, '#FFB347'), ((0.9, -2.0), -0.8, CORAL), ((0.2, -2.9), 0.7, '#FFE08A')):
        bed.fill(moved(scaled(fish, size, abs(size)), *at), colour)
        bed.fill(circle(0.04, (at[0] + 0.16 * size, at[1] + 0.05), 10), NAVY)
    bubbles = circle(0.06, (1.25, -1.2), 14) | circle(0.09, (1.25, -0.95), 14)
    return bed.fill(moved(star(0.3, points=5, waist=0.5), -0.4, -4.2), CORAL).fill(bubbles, FOAM)


def body():
    """The back of the lower half, with the bay for the battery below."""
    case = plate(lower(fan()), DECK, SHELL, bevel=0.03, under=0.28)
    case = case.printed(sea_bed(), lambda centre, normal: normal.z > 0.95 and centre.z > DECK - 0.01)
    lining = matt('#2C6E93', 'bay')
    case = case.cut(plate(rectangle(2.75, 2.85, 0.25, BATTERY), BAY + 0.5, lining, bevel=0).at(z=-0.5))
    print_ = edging(rectangle(1.5, 1.2, 0.12, (0, -2.7)), 0.05) | text('SIM', 0.3, (0, -1.5), HEAVY)
    marks = decal(print_, matt(FOAM, 'print')).turn(y=180).at(z=BAY)
    posts = post(0.22, FACE - DECK - 0.2).at_each([(*at, DECK) for at in PLATE_SCREWS])
    tabs = group(knuckle(0.72).at(x, 0, AXIS) + box(0.66, 0.5, 0.38, SHELL, bevel=0.08).at(x, -0.34, DECK - 0.4) for x in (-1.48, 1.48))
    # Near the hinge, since the magnifier lies beside the lower corner while the phone gets its stickers.
    loop = wire([(-2.12, -1.2, 0.3), (-2.62, -1.12, 0.22), (-3.08, -1.2, 0.16), (-3.33, -1.6, 0.5)], 0.07, fabric(CORAL, 'cord'), 5)
    lug = (washer(0.09, 0.2, 0.14, GOLD).at(z=-0.07)).at(-2.24, -1.15, 0.3)
    shaker = kit('motor', r=0.12, len=0.5, color='#d8a24a').turn(z=-90).at(1.95, -2.5, DECK)
    return case + marks + posts + tabs + loop + lug + parcel().turn(z=-16).at(-3.45, -1.95, -0.1) + shaker


def cover():
    """The battery's cover, a small shell on the large one."""
    top = polygon([(-1.53, 0.7, 0.12), (1.53, 0.7, 0.12), (1.8, 1.6), (-1.8, 1.6)])
    outline = lower(grown(fan(-0.42), -0.05) & rectangle(6, 3.9, at=(0, 2.62)) | top)
    back = Picture('cover', 5, 5, DEEP, 384, (0, -2.5))
    back.fill(lower(rays(0.09, 0.3, 0.99)), ICE).fill(circle(0.62, BATTERY, 40), FOAM).fill(ring(0.52, 0.56, BATTERY), DEEP)
    back.fill(heart(0.6, BATTERY), CORAL)
    lid = plate(outline, 0.14, enamel(DEEP, 'deep enamel'), bevel=0.05, under=0.01).scaled(1, 1, -1)
    return lid.printed(back, lambda centre, normal: normal.z < -0.9)


def sim():
    gold = union(rectangle(0.24, 0.16, 0.03, (x, y)) for x in (-0.28, 0, 0.28) for y in (-0.12, 0.1))
    card = polygon([(-0.7, -0.5, 0.08), (0.7, -0.5, 0.08), (0.7, 0.24), (0.44, 0.5), (-0.7, 0.5, 0.08)])
    contact = decal(rectangle(0.92, 0.5, 0.08, (0, -0.02)), matt('#8A5A20', 'ink')).at(z=0.07)
    return plate(card, 0.07, enamel('#FFC94D', 'yellow card'), bevel=0.02) + contact + decal(gold, GOLD).at(z=0.076)


def board():
    sheet = kit('pcb', w=3.0, l=2.6, t=0.08, seed=11, color='#1f7f86', chips=[[0.78, -0.75, 0.8, 0.6], [0.85, 0.15, 0.5, 0.5]],
                caps=[[1.3, 0.6, 0.1, 0.12, '#e8b04a'], [-1.3, 1.05, 0.1, 0.12, '#e8b04a'], [1.25, 1.05, 0.1, 0.12, '#c4485f']])
    can = kit('shieldCan', w=1.5, l=1.3, h=0.13).at(-0.6, 0.55, 0.08)
    dome = lathe([(0, 0), (0.17, 0), (0.15, 0.03), (0, 0.06)], GOLD, 12)
    domes = dome.at_each([(x, y, 0.08) for x in (-1.1, -0.5, 0.1) for y in (-0.45, -0.85)])
    return (sheet + can + domes).at(*BOARD, DECK + 0.01)


def keys():
    """A soft mat with a key for each number. The pearl goes up, down, left and right."""
    mat = plate(lower(fan(-0.32)) & rectangle(6, 4.1, at=(0, -2.75)), 0.07, rubber('#7FD0D8', 'rubber mat'), bevel=0).at(z=0.88)
    mat = mat.cut(cylinder(0.34, 1).at_each([(*at, 0.5) for at in PLATE_SCREWS]))
    digits = Picture('digits', 5, 5, FOAM, 512, (0, -2.5))
    for number, at, turn in KEYS:
        # The 6 of this face has a nub; its 9, upside down, has none.
        figure, lean = ('9', turn + 180) if number == '6' else (number, turn)
        digits.fill(turned(text(figure, 0.27, at, HEAVY), lean, at), NAVY)
    caps = group(plate(moved(turned(rectangle(0.76, 0.44, 0.2), turn), *at), 0.34, TRIM, bevel=0.08, under=0) for _, at, turn in KEYS)
    caps = caps.at(z=0.94).printed(digits, lambda centre, normal: normal.z > 0.5).named('keylight', moves=False, glow='#2E7A96')
    calls = group(plate(moved(turned(rectangle(0.86, 0.42, 0.2), turn), *at), 0.34, enamel(colour, f'{word} key'), bevel=0.08, under=0)
                  for (at, turn, colour), word in zip(CALLS, ('green', 'red'))).at(z=0.94)
    pearl = ball(0.4, PEARL).scaled(1, 1, 0.72).named('pearl', moves=False, glow='#FFD9E6').at(*NAV, 1.18)
    return mat + caps + calls + pearl + cylinder(0.3, 0.3, TRIM).at(*NAV, 0.9)


def key_plate():
    hood = half(lower(fan()), FACE - DECK - 0.01).scaled(1, 1, -1).at(z=FACE)
    holes = union([moved(turned(rectangle(0.84, 0.52, 0.24), turn), *at) for _, at, turn in KEYS]
                  + [moved(turned(rectangle(0.94, 0.46, 0.22), turn), *at) for at, turn, _ in CALLS] + [circle(0.5, NAV)])
    hood = hood.printed(nacre('lower nacre', -1), lambda centre, normal: normal.z > 0.97 and centre.z > FACE - 0.02)
    hood = hood.cut(plate(holes, 1, bevel=0).at(z=FACE - 0.5), cylinder(0.14, 1, DARK).at_each([(*at, FACE - 0.5) for at in PLATE_SCREWS]))
    halo = washer(0.48, 0.66, 0.1, GOLD).at(*NAV, FACE - 0.02)
    arrow = polygon([(-0.09, 0), (0.09, 0), (0, 0.12)])
    return hood + halo + washer(0.15, 0.3, 0.05, GOLD).at_each([(*at, FACE - 0.01) for at in PLATE_SCREWS])


def lid():
    """Its ribs run on outside, as on any clam."""
    back = half(fan(), 0.5).at(z=-0.5)
    back = back.cut(plate(rays(0.09, 0.34, 1.05), 0.12, enamel(DEEP, 'deep enamel'), bevel=0).at(z=-0.54))
    porthole = washer(0.5, 0.7, 0.1, GOLD) + cylinder(0.52, 0.05, Material('small screen', '#1E3F5C', 0.1, coat=1))
    porthole += decal(circle(0.28) - circle(0.25, (0.13, 0.06)), matt('#9FEAFF', 'small moon')).at(z=0.055)
    posts = post(0.26, 0.4).at_each([(*at, -0.42) for at in BEZEL_SCREWS])
    neck = knuckle(2.14) + box(2.0, 0.62, 0.44, SHELL, bevel=0.08).at(0, 0.46, -0.46)
    socket = cylinder(0.22, 0.29, GOLD, 0.05).at(z=0.07).aim(ANTENNA).at(*FOOT)
    words = text('If found:', 0.3, (0, 3.05), HEAVY) | text('HURRY!', 0.5, (0, 2.3), HEAVY, 0.06) | text('Zoe', 0.34, (0, 1.55), HEAVY)
    label = decal(words | edging(rectangle(3.1, 2.4, 0.3, (0, 2.3)), 0.05), matt(DEEP, 'ink')).at(z=-0.37)
    return raised(back + porthole.turn(y=180).at(0, 2.2, -0.49) + posts + neck + socket + label)


def antenna():
    mast = cylinder(0.09, 0.92, GOLD).at(z=0.4) + cylinder(0.14, 0.5, TRIM, 0.04).at(z=0.37) + ball(0.24, RED).at(z=1.42)
    return raised(mast.aim(ANTENNA).at(*FOOT))


def display():
    """One unread message."""
    glass = Picture('message', *GLASS, '#2B3C8C', 464, SCREEN)
    x, y = glass.places()
    glass.wash(np.clip((y - SCREEN[1]) / GLASS[1] + 0.5, 0, 1), '#5C7FE0')
    envelope(glass)
    frame = box(3.35, 2.45, 0.2, STEEL, 0.15, 0.04)
    frame += box(GLASS[0] + 0.16, GLASS[1] + 0.16, 0.06, Material('frame', '#23283C', 0.5), 0.08, 0.02).at(z=0.17)
    tail = kit('ribbon', w=0.8, l=0.36, color='#e08a3a').at(0, -1.28, 0.02)
    screen = decal(rectangle(*GLASS), Material('screen', '#2B3C8C', 0.15, coat=1)).at(*SCREEN).printed(glass)
    return raised(((frame + tail).at(*SCREEN) + screen.at(z=0.23)).at(z=-0.36))


def envelope(glass):
    """The letter is as wide as 1.5, and a record seals it."""
    at = (SCREEN[0], SCREEN[1] - 0.05)

    def put(shape, colour):
        glass.fill(moved(shape, *at), colour)

    put(rectangle(1.7, 1.12, 0.1), '#FFF6E0')
    put(stroke([(-0.78, 0.48), (0, -0.1), (0.78, 0.48)], 0.07), '#D9B98A')
    put(stroke([(-0.78, -0.48), (-0.25, 0.05)], 0.05) | stroke([(0.78, -0.48), (0.25, 0.05)], 0.05), '#D9B98A')
    put(circle(0.33, (0, -0.12), 48), '#23283C')
    put(circle(0.13, (0, -0.12), 32), '#FF7F6B')
    put(circle(0.035, (0, -0.12), 16), '#FFF6E0')
    put(circle(0.2, (0.85, 0.56), 32), '#FF5A5A')


def bezel():
    window = moved(rectangle(3.02, 2.12, 0.14), *SCREEN)
    frame = plate(fan(-0.02) - window, 0.16, SHELL, bevel=0.07, under=0).at(z=0.01)
    frame = frame.printed(nacre('upper nacre', 1), lambda centre, normal: normal.z > 0.97)
    holes = cylinder(0.14, 1, DARK).at_each([(*at, -0.5) for at in BEZEL_SCREWS])
    ear = plate(union(circle(0.06, (0.2 * step, 0.8 + 0.02 * step * step)) for step in range(-3, 4)), 0.4, DARK, bevel=0).at(z=0.06)
    rim = plate(grown(window, 0.14) - grown(window, 0.01), 0.06, GOLD, bevel=0.02, under=0).at(z=0.16)
    pane = plate(window, 0.03, GLASS_PANE, bevel=0).at(z=0.03)
    # What Zoe would like to have a sticker on.
    scratch = decal(union([stroke([(1.87, 2.93), (1.99, 2.75), (1.96, 2.7), (2.08, 2.5)], 0.045), stroke([(1.96, 2.91), (2.05, 2.78)], 0.03)]),
                    matt('#4C7F9C', 'scratch')).at(z=0.175)
    return raised(frame.cut(holes, ear) + scratch + rim + pane + washer(0.15, 0.3, 0.05, GOLD).at_each([(*at, 0.16) for at in BEZEL_SCREWS]))


def pin():
    cap = cylinder(0.36, 0.14, GOLD, 0.04).at(z=1.87) + ball(0.27, PEARL).at(z=2.12)
    return (cylinder(0.1, 4.1, STEEL).at(z=-2.05) + cap).turn(y=90).at(z=AXIS)


INWARD = lifted(0, 0, 1, 0)
# Leaning back as it does at the end, it will lie on the counter; a steeper view from above would stand it on its edge.
phone = Recipe('flipphone', 30, ('Flip phone', 'Điện thoại gập'), short_name=('Flip phone', 'Điện thoại gập'),
               tip=('The battery sits under the small shell at the back.', 'Pin nằm dưới vỏ sò nhỏ ở mặt sau.'),
               start=pose(spin=-10, tilt=-8), finish=pose(spin=-10, tilt=-26), palette={'body': ICE, 'trim': FOAM})

phone.part('body', ('Back shell', 'Vỏ lưng'), body(), after=['board', 'lid', 'sim'], housing=True)
phone.part('board', ('Phone board', 'Bo điện thoại'), board(), after=['keys'])
phone.part('keys', ('Keypad', 'Bàn phím'), keys(), after=['plate'])
phone.part('plate', ('Key frame', 'Khung phím'), key_plate(), housing=True)
phone.part('lid', ('Lid', 'Nắp gập'), lid(), after=['display', 'pin', 'antenna'], housing=True)
phone.part('display', ('Screen', 'Màn hình'), display(), INWARD, after=['bezel'])
phone.part('bezel', ('Screen frame', 'Khung màn hình'), bezel(), INWARD)
phone.part('antenna', ('Antenna', 'Ăng-ten'), antenna(), lifted(*ANTENNA, 0))
phone.part('pin', ('Hinge pin', 'Chốt bản lề'), pin(), RIGHT)
phone.part('cover', ('Battery cover', 'Nắp pin'), cover(), DOWN)
phone.part('battery', ('Battery', 'Pin'),
           kit('pouchCell', w=2.3, l=2.05, h=0.3, text='3.7 V', color='#e9b949').turn(y=180).at(BATTERY[0], BATTERY[1] - 0.18, 0.4),
           DOWN, after=['cover'])
phone.part('sim', ('SIM card', 'Thẻ SIM'), sim().turn(y=180).at(0, -2.7, BAY - 0.01), DOWN, after=['battery'])
phone.screws([(*at, FACE + 0.04) for at in PLATE_SCREWS], holds='plate', solid=screw(0.44, 0.6))
phone.screws([lifted(*at, 0.22) for at in BEZEL_SCREWS], holds='bezel', prefix='b', out=INWARD, solid=screw(0.44, 0.55))

phone.clean('plate', 'sponge', face='+y', bothSides=True, res=512)
phone.clean('bezel', 'sponge', face='+y', bothSides=True)
phone.repair('keys', ('every key types its neighbour', 'phím nào cũng gõ ra số bên cạnh'), game='manifold', tier=1, board=3, dmgKind='leak')
phone.repair('battery', ("the battery's cells don't match", 'các lõi pin lắp lẫn loại'), game='battery', tier=2, dmgKind='bulge')
phone.wishes(sticker=[{'part': 'bezel', 'face': '+y'}], stickerScale=0.7)
phone.plan(role='practice', intro='', basePart='body',
           faceUp=['battery:0,-1,0', 'sim:0,-1,0', 'keys:0,1,0', 'display:0,1,0', 'cover:0,-1,0'])
explode(phone, aim='0,1,0.6', turn=-35, cascade=0, sink=0.8, last='bezel', lift=0,
        out=dict(board=1.1, keys=2.2, plate=3.4, s=4.1, antenna=0.7, pin=1.2, cover=2.7, battery=1.8, sim=0.95, b=0.95),
        y=dict(display=1.6, bezel=3.1, b=3.1))

phone.story('zoe', ('Zoe', 'Zoe'), rainy=True, asks=True, opening=[
    line('Found it in my old raincoat! There is a message on it that I never opened. I was late that day. I am late every day.',
         'Em thấy nó trong cái áo mưa cũ! Có một tin nhắn em chưa kịp mở. Hôm đó em đang trễ giờ. Mà hôm nào em chẳng trễ.'),
    line("The keys type what they like, so I can't get in. And there's a scratch on the frame round the screen. Could you stick something nice on it?",
         'Phím gõ lung tung nên em không vào được. Viền quanh màn hình có vết xước, anh dán cái gì xinh xinh lên giùm em nha?', 'worried'),
    line("A letter that waits in the rain. Let's get it delivered.", 'Một bức thư nằm đợi dưới mưa. Để anh giao nó cho em.', who='nam'),
], after=[
    line("It's from Lyra! “New record in. You would like it. I close at seven.” That was two YEARS ago!",
         'Của chị Lyra! “Đĩa mới về. Chắc em thích. Bảy giờ chị đóng cửa.” Hai NĂM trước rồi!', 'surprised'),
    line('What time is it? I can make that. Bye!', 'Mấy giờ rồi anh? Kịp chán! Em đi đây!', 'happy'),
])
phone.save()
