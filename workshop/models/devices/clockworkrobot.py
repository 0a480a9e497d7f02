"""Job 36, Walter's robot, modelled lying on its back. It is dressed for a dance, and its heart is the movement of the bell clock."""
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc, helix, polar, smooth
from kit.device import line, pose
from kit.exploded import explode
from kit.hardware import places_around, rivet, screw, washer
from kit.letters import HEAVY, LIGHT, text, text_on_arc
from kit.materials import BELL_BRASS, BLUED_STEEL, BRASS, BRICK, CREAM, DARK, GLASS, NAVY, STEEL, Material, enamel, matt
from kit.outlines import (blob, circle, cog, edging, grown, heart, mirrored, oval, polygon, rectangle, ring, sector, softened, stroke,
                          turned, union)
from kit.pictures import Picture
from kit.placing import Wall
from kit.recipe import Recipe
from kit.shapes import ball, box, cylinder, decal, lathe, mould, plate, rod, sweep, tube
from kit.solid import LEFT, group

BLUE = '#559CD6'
TIN = Material('blue tin', BLUE, 0.34, metal=0.5, coat=0.6)
COAT = Material('navy tin', '#2B3F75', 0.3, metal=0.5, coat=0.8)
ZINC = Material('tin', '#B3BDC5', 0.4, metal=0.6)
RED, PALE = enamel(BRICK, 'red enamel'), enamel('#FBEFD0', 'cream enamel')
ROSY, SATIN = enamel('#F6C9B4', 'rosy enamel'), enamel('#D9523F', 'satin')

TORSO = polygon([(x, y, corner) for x, y, corner in ((2.65, 3.5, 1.3), (3.5, -1.1, 3.6), (2.6, -3.95, 1.4))]
                + [(-x, y, corner) for x, y, corner in ((2.6, -3.95, 1.4), (3.5, -1.1, 3.6), (2.65, 3.5, 1.3))]).simplify(0.008)
BACK, FRONT, WALL = -2.1, 1.35, 0.15
HOLE, RIM, BELLY = 2.1, 2.52, (0, -0.95)
# Where the clock lies in it, and in the clock its battery.
CLOCK, CELL = (*BELLY, -1.1), (-0.06, -1.5, 1.06)
POSTS = places_around(4, 2.08, 52)
SCREWS = [(-2.05, 2.55), (2.05, 1.95), (-2.3, -2.85), (2.3, -2.85)]
HEART = (2.0, 1.95)
SHOULDER, HIP = (2.95, 2.2, -0.5), (1.5, -4.02, -0.62)
WINDER = (-3.42, -0.95, -1.3)
NECK, SKULL = 3.5, -0.4


def at_belly(solid, z=0):
    return solid.at(*BELLY, z)


def drawing():
    """In crayon, by a boy of seven. The robot's heart is the pin on which the mainspring turns."""
    paper = Picture('drawing', 5, 5.8, '#F7E9C6', 768, (0, -0.2))
    paper.wash(paper.noise(5, 6, 3) * 0.2, '#D9BC86')
    blue, sun = '#3E78B4', (1.6, 1.75)
    rays = union(stroke([polar(0.55, angle, sun), polar(0.8, angle, sun)], 0.08) for angle in range(0, 360, 45))
    paper.fill(circle(0.4, sun) | rays, '#F0A92C')
    meadow = [(x, -2.02 + 0.06 * np.sin(x * 5)) for x in np.linspace(-2.3, 2.3, 40)]
    paper.fill(stroke(meadow, 0.1) | union(stroke([(x, -2), (x + 0.08, -1.8)], 0.06) for x in np.linspace(-2.2, 2.2, 13)), '#5E9E4A')
    boy = [[(-1.35, 0.02), (-1.35, -1.2)], [(-1.85, -0.1), (-1.35, -0.35), (-0.72, -0.55)], [(-1.6, -1.95), (-1.35, -1.2), (-1.05, -1.95)],
           arc(0.18, 205, 335, (-1.35, 0.42), 6)]
    boy = union(stroke(points, 0.08) for points in boy) | edging(circle(0.42, (-1.35, 0.44)), 0.08)
    paper.fill(boy | union(circle(0.05, (x, 0.54)) for x in (-1.49, -1.21)), BRICK)
    friend = [[(-0.62, -0.6), (-0.72, -0.55)], [(0.62, -0.6), (1.05, -0.3), (1.1, 0.1)], [(-0.3, -1.5), (-0.32, -1.95)],
              [(0.3, -1.5), (0.55, -1.95)]]
    friend = union(stroke(points, 0.09) for points in friend) | union(edging(circle(0.13, (x, 0.34)), 0.05) for x in (-0.17, 0.17))
    paper.fill(friend | edging(rectangle(1.24, 1.2, 0.12, (0, -0.9)) | rectangle(0.84, 0.62, 0.14, (0, 0.3)), 0.09), blue)
    notes = union(oval(0.15, 0.11, (x, y)) | stroke([(x + 0.13, y), (x + 0.13, y + 0.5)], 0.06) for x, y in ((1.5, 0.2), (1.95, 0.45)))
    paper.fill(notes | text('ME', 0.32, (-1.35, 1.25), LIGHT) | text('TOCK', 0.32, (0, 1.0), LIGHT), blue)
    return paper.fill(text('Please wind him every day', 0.25, (0, -2.5), LIGHT), '#6A4A34')


def mainspring():
    drum = lathe([(0.12, 0.08), (1.45, 0.08), (1.45, 0.85, 0.03), (1.35, 0.85, 0.02), (1.35, 0.6), (0.28, 0.6), (0.28, 0.88), (0.12, 0.88)],
                 BRASS, 36)
    coil = sweep(helix(0.32, 0, 6, 1.32, steps=16), rectangle(0.05, 0.2), BLUED_STEEL).at(z=0.7)
    return plate(cog(32, 0.098) - circle(0.13), 0.12, BRASS, 0) + drum + coil + cylinder(0.1, 0.98, STEEL, 0.03)


def body():
    """The back of the coat, with its tails, and what is hidden in it."""
    cup = mould(TORSO, [(0, BACK, 0.8), (0, 0, 0.05), (-WALL, 0, 0.02), (-WALL, BACK + WALL, 0.6)], TIN)
    cup = cup.painted(ZINC, lambda centre, normal: BACK + 0.1 < centre.z < -0.02 and (normal.z > 0.3 or normal.xy.dot(centre.xy) < 0))
    # Open at the rim: the chest plate holds the limbs in their slots.
    arms = cylinder(0.34, 8).at(z=-4).turn(y=90) + box(8, 0.68, 0.7, bevel=0)
    legs = (cylinder(0.43, 1.2).at(z=-0.6).turn(x=90) + box(0.86, 1.2, 0.8, bevel=0)).at(HIP[0], -3.9, HIP[2]).mirrored()
    neck = (cylinder(0.42, 0.8).at(z=-0.4).turn(x=90) + box(0.84, 0.8, 0.6, bevel=0)).at(0, NECK, SKULL)
    keyhole = cylinder(0.17, 0.5, sides=8).turn(y=90).at(-3.6, *WINDER[1:])
    cup = cup.cut(arms.at(0, *SHOULDER[1:]), legs, neck, keyhole)
    paper = plate(rectangle(5, 5.8, 0.1, (0, -0.2)) & grown(TORSO, -0.75), 0.02, matt(CREAM, 'paper'),
                  bevel=0).printed(drawing()).at(z=BACK + WALL)
    arbor = washer(0.12, 0.36, 0.08).at(z=0.02) + cylinder(0.09, 0.2, STEEL)
    shaft = rod((-3.4, 0, 0), (-1.9, 0, 0), 0.1, STEEL) + plate(cog(12, 0.08), 0.14, BLUED_STEEL, 0).turn(y=90).at(-2.05)
    skirt = smooth([(2.1, -3.0), (3.3, -4.3), (3.5, -5.6), (3.0, -6.9), (2.2, -6.5), (1.1, -5.4), (0.25, -4.6)], 3)
    skirt = polygon(skirt + [(-x, y - 0.25) for x, y in reversed(skirt)]) - grown(TORSO, -0.35)
    tails = plate(skirt, 0.14, COAT, 0.04).painted(SATIN, lambda centre, normal: normal.z > 0.5).at(z=-1.95)
    buttons = rivet(0.2, BRASS).turn(y=180).at_each([(-0.75, -2.2, BACK), (0.75, -2.2, BACK)])
    seam = stroke([(0, -3.1), (0, -0.1)], 0.05) | stroke([(0, 1.8), (0, 2.6)], 0.05) | edging(rectangle(4, 1.1, 0.3, (0, -2.2)), 0.05)
    seam = decal(seam, matt(NAVY, 'print')).turn(y=180)
    words = decal(text('TOCK', 0.95, (0, 1.1), HEAVY) | text('Wind me and I waltz', 0.3, (0, 0.2), HEAVY), matt(CREAM, 'print')).turn(y=180)
    return (cup + paper + at_belly(arbor, BACK + WALL + 0.01) + shaft.at(0, WINDER[1], WINDER[2]) + tails + buttons
            + (seam + words).at(z=BACK))


def stilts():
    return at_belly(lathe([(0, 0), (0.15, 0), (0.13, 1.34), (0, 1.34)], BRASS, 8).at_each(POSTS), BACK + WALL + 0.04)


def dance_drum():
    """Where the clock has its battery. Its pins are the steps of a waltz."""
    steps = [(turn, row) for row in range(8) for turn in range(0, 360, 60) if (turn // 60 + row) % 3 != 1]
    pins = group(cylinder(0.035, 0.12, STEEL, sides=6).turn(y=90).at(0.33, 0, 0.2 * row - 0.7).turn(z=turn + row * 13)
                 for turn, row in steps)
    drum = cylinder(0.36, 1.7, BELL_BRASS, 0.05, 24).at(z=-0.85) + cylinder(0.1, 2.05, STEEL).at(z=-1.02)
    return (drum + pins).named('dance-drum', spin=1.2).turn(y=90)


def evening_dress():
    """Pressed into the plate: a shirt front, lapels, and two pockets."""
    window = circle(RIM + 0.06, BELLY, 64)
    shirt = polygon([(-0.85, 3.3), (0.85, 3.3), (1.75, 0.5), (-1.75, 0.5)]) - window
    lapel = polygon([(0.75, 3.3), (1.55, 3.32, 0.2), (2.75, 2.35, 0.2), (2.35, 2.0), (2.95, 1.75, 0.15), (2.3, 0.6), (1.3, 0.9),
                     (1.36, 1.7)])
    lapels = mirrored(softened(lapel - grown(window, 0.02), 0.05, 0))
    return (plate(softened(shirt, 0.05, 0), 0.045, PALE, 0.015, 0).at(z=0.005) + plate(lapels, 0.12, COAT, 0.04, 0)).at(z=FRONT - 0.005)


def bow_tie():
    wing = polygon([(0.1, -0.2, 0.1), (1.0, -0.52, 0.22), (1.0, 0.52, 0.22), (0.1, 0.2, 0.1)])
    folds = decal(mirrored(stroke([(0.25, 0.02), (0.62, 0.12)], 0.05) | stroke([(0.25, -0.06), (0.62, -0.17)], 0.05)),
                  matt('#8E2417', 'folds'))
    return (plate(mirrored(wing), 0.36, RED, 0.14, 0.03) + folds.at(z=0.36)
            + lathe([(0, 0), (0.27, 0), (0.27, 0.2, 0.12), (0, 0.26)], BRASS, 16).at(z=0.25))


def rosette():
    """First prize."""
    pleats = plate(polygon([polar(0.62 - 0.07 * (step % 2), step * 7.5) for step in range(48)]), 0.1, RED, 0.02, 0)
    ribbons = plate(polygon([(-0.1, 0), (0.3, 0), (0.42, -0.95), (0.2, -0.82), (0, -0.95)]), 0.05, RED, 0.012, 0)
    disc = cylinder(0.42, 0.06, PALE, 0.02, 40).at(z=0.1) + decal(text('1', 0.42, (0, 0), HEAVY), matt(NAVY, 'print')).at(z=0.16)
    return pleats + disc + (ribbons + ribbons.scaled(-1, 1, 1)).at(z=-0.02)


def chest():
    cup = mould(TORSO, [(0, -FRONT, 0.55), (0, -0.01, 0.03), (-WALL, -0.01, 0.02), (-WALL, WALL - FRONT, 0.4)], TIN).scaled(1, 1, -1)
    cup = (cup + evening_dress()).cut(at_belly(cylinder(HOLE, 3, sides=56), -0.5),
                                      cylinder(0.13, 1, sides=8).at_each([(x, y, FRONT - 0.5) for x, y in SCREWS]))
    pinstripe = decal(edging(grown(TORSO, -0.62), 0.055) - grown(circle(RIM, BELLY), 0.1) - rectangle(8, 4, at=(0, 2.9))
                      - union(circle(0.13, place) for place in SCREWS), matt(CREAM, 'print')).at(z=FRONT)
    studs = ball(0.13, BRASS).scaled(1, 1, 0.6).at_each([(0, 2.25, FRONT + 0.05), (0, 1.8, FRONT + 0.05)])
    return (cup + bow_tie().at(0, 3.0, FRONT + 0.03) + studs + pinstripe
            + rosette().turn(z=-22).at(-2.12, 1.75, FRONT + 0.11))


def porthole():
    bezel = lathe([(HOLE - 0.1, 0), (RIM, 0), (RIM, 0.1, 0.04), (2.42, 0.3, 0.12), (2.1, 0.34, 0.08), (2.0, 0.2)], BRASS, 48)
    pane = lathe([(0, 0.44), *[(r, 0.44 - 0.24 * (r / 2.06) ** 2) for r in (0.7, 1.4, 2.06)], (2.06, 0.14), (0, 0.38)], GLASS, 40)
    print_ = decal(text_on_arc('TICK  TOCK  TICK  TOCK', 0.2, 2.26, 90, HEAVY, 0.2), matt('#7A4E14', 'print')).at(z=0.335)
    hinge = cylinder(0.14, 0.9, BRASS, 0.04).turn(x=-90).at(-RIM - 0.02, -0.45, 0.14)
    return at_belly(bezel + pane + print_ + hinge, FRONT + 0.01)


def heart_lock():
    """Opened by its little dial."""
    shape = heart(1.95)
    case = plate(shape, 0.4, RED, 0.16, 0.02).at(z=0.02) + plate(grown(shape, 0.07), 0.12, BRASS, 0)
    dial = lathe([(0, 0), (0.42, 0), (0.4, 0.16, 0.05), (0.3, 0.18), (0, 0.18)], BELL_BRASS, 32)
    marks = decal(union(turned(rectangle(0.035, 0.1, at=(0, 0.24)), 36 * step) for step in range(10)), DARK).at(z=0.18)
    lock = (case + (dial + marks + ball(0.12, BRASS).at(z=0.2)).at(0, 0.08, 0.41)).turn(z=-8).at(*HEART, FRONT + 0.13)
    return lock.cut(cylinder(0.36, 0.45, DARK).at(*SCREWS[1], FRONT))


def skull():
    side = [(0, 0), (1.45, 0, 0.1), (2.0, 0.55, 0.5), (2.02, 1.55)]
    return lathe([*side, *arc((2.02, 1.95), 0, 90, (0, 1.55), 12)[1:]], TIN, 44)


def head():
    """Bald, with glasses, a little like its owner."""
    bare = skull().turn(x=-90)
    front = Wall(bare, (0, 0, 1))
    face = skull().scaled(1.012).turn(x=-90).at(0, -0.02).within(
        plate(rectangle(3.2, 2.2, 1.05, (0, 1.48)), 4, PALE, 0).at(z=0.4)).painted(PALE).creased(30)
    eye = lathe([(0, 0), (0.56, 0), *arc((0.56, 0.26), 0, 90, (0, 0.08), 4), (0, 0.34)], Material('eye', '#FFE7A0', 0.15, coat=1, glow=0.2),
                24)
    pupil = ball(0.2, enamel('#2B2A3A', 'pupil')).scaled(1, 1.25, 0.4).at(0.02, -0.04, 0.3) + ball(0.07, PALE).at(-0.07, 0.12, 0.38)
    eyes = group(front.stand((eye.named(f'eye{index}', moves=False, glow='#FFD98A') + pupil).at(z=-0.05), (x, 1.78, 0))
                 for index, x in enumerate((-0.78, 0.78)))
    rims = group(front.stand(lathe(arc(0.085, 0, 360, (0.66, 0.13), 7)[:-1], BRASS, 28), (x, 1.78, 0)) for x in (-0.78, 0.78))
    bridge = tube(smooth([(-0.2, 1.9, 2.13), (0, 2.0, 2.2), (0.2, 1.9, 2.13)], 4), 0.06, BRASS)
    brows = group(front.stand(ball(0.17, PALE).scaled(2.5, 1, 0.8).turn(z=side * -12), (side * 0.82, 2.72, 0)) for side in (-1, 1))
    nose = front.stand(ball(0.24, RED), (0, 1.32, 0))
    smile = front.drape(tube(smooth([(-0.55, 0.12, 0.0), (-0.3, -0.08, 0), (0, -0.14, 0), (0.3, -0.08, 0), (0.55, 0.12, 0)], 5), 0.055,
                             COAT, 8),
                        (0, 0.85, 0))
    cheeks = group(front.stand(cylinder(0.2, 0.035, ROSY, sides=16), (side * 1.1, 1.05, 0)) for side in (-1, 1))
    ear = (lathe([(0, -0.2), (0.55, -0.2), (0.55, 0.14, 0.1), (0.3, 0.24), (0.26, 0.5, 0.08), (0, 0.52)], BRASS,
                 20)).turn(y=90).at(1.98, 1.65)
    bell = (lathe([(0, -0.15), (0.1, -0.15), (0.1, 0.3), (0, 0.3)], STEEL)
            + lathe([(0, 0.12), (0.62, 0.1, 0.03), *arc((0.6, 0.5), 10, 90, (0, 0.15), 5)], BELL_BRASS, 24) + rivet(0.11).at(z=0.66))
    collar = lathe([(1.0, -0.3), (1.35, -0.3), (1.5, 0.12, 0.05), (1.3, 0.12), (1.0, 0)], PALE, 28).turn(x=-90)
    neck = lathe([(0, -0.64), (0.62, -0.64, 0.03), (0.62, -0.52, 0.03), (0.39, -0.52), (0.39, 0.1), (0, 0.1)], ZINC, 24)
    return (bare + face + eyes + rims + bridge + brows + nose + smile + cheeks + ear.mirrored() + bell.turn(x=-90).at(0, 3.45)
            + collar + neck.turn(x=-90)).at(0, NECK + 0.32, SKULL)


def glove():
    """Opens towards +y."""
    hand = softened(ring(0.36, 0.86) - sector(0, 2, 50, 130), 0.12, 0)
    return plate(hand.simplify(0.02), 0.72, PALE, 0.14).at(0, 0.55, -0.36) + cylinder(0.36, 0.5, PALE, 0.1).turn(x=-90).at(0, -0.55)


def arm(side, points, turn):
    path = smooth([(0.25, 0, 0), *points], 4)
    sleeve = tube(path, 0.5, TIN, 14, [1, 0.92, 0.86, 0.82])
    ahead = np.subtract(path[-1], path[-2])
    cuff = lathe([(0, -0.1), (0.52, -0.1, 0.05), (0.56, 0.3, 0.06), (0, 0.3)], PALE, 20).aim(ahead).at(*path[-1])
    link = ball(0.11, BRASS).at(*np.add(path[-1], (0, 0, 0.54)))
    angle = np.degrees(np.arctan2(ahead[1], ahead[0])) - 90
    hand = glove().turn(y=turn).at(0, 0.75).turn(z=angle).at(*path[-1])
    joint = lathe([(0, -0.3), (0.3, -0.3), (0.3, 0.04), (0.74, 0.04, 0.1), (0.74, 0.34, 0.2), (0, 0.44)], BRASS, 24).turn(y=90)
    return (joint + sleeve + cuff + link + hand).scaled(side, 1, 1).at(side * SHOULDER[0], *SHOULDER[1:])


def leg(side, lean):
    """A trouser leg with a stripe, a spat with its buttons, and a shoe that shines. It hangs on a peg."""
    trouser = lathe([(0, -0.12), (0.5, -0.12), (0.82, 0.12, 0.2), (0.76, 1.25, 0.05), (0, 1.25)], TIN, 22).turn(x=90)
    stripe = box(0.12, 0.95, 0.5, COAT, bevel=0.03).at(side * 0.77, -0.73, -0.25)
    spat = lathe([(0, 1.15), (0.68, 1.15, 0.05), (0.86, 2.05), (0, 2.05)], PALE, 22).turn(x=90)
    buttons = cylinder(0.09, 0.07, BRASS, sides=10).at_each([(side * 0.42, -y, 0.62 + y * 0.06) for y in (1.35, 1.62, 1.89)])
    toe = blob([(0, -2.05), (0.66, -1.7), (0.86, -0.8), (0.72, 0.3), (0.6, 0.85), (0, 1.05), (-0.6, 0.85), (-0.72, 0.3), (-0.86, -0.8),
                (-0.66, -1.7)], 3)
    shoe = mould(toe, [(0.08, 0, 0.04), (0.08, 0.16, 0.03), (0, 0.18), (0, 0.5, 0.2), (-0.25, 0.82, 0.2), (-0.45, 0.88)], COAT)
    shoe += plate(rectangle(1.15, 0.85, 0.35, (0, 0.42)).simplify(0.02), 0.2, DARK, 0).at(z=-0.19)
    count = text('ONE', 0.42, (0, 0.85), HEAVY) if side < 0 else text('TWO', 0.36, (0, 1.15), HEAVY) | text('THREE', 0.3, (0, 0.6), HEAVY)
    shoe += decal(count.simplify(0.012), matt(CREAM, 'print')).turn(y=180, z=180)
    limb = trouser + stripe + spat + buttons + shoe.turn(x=-90).at(0, -2.75, 0.05)
    return (cylinder(0.38, 0.5, ZINC).turn(x=-90).at(0, -0.1) + limb.turn(z=lean)).at(side * HIP[0], *HIP[1:])


def key():
    loops = mirrored(oval(0.56, 0.5, (0.69, 0), 20)) | circle(0.32, sides=16)
    bow = plate(loops - mirrored(oval(0.3, 0.25, (0.74, 0), 14)), 0.26, BELL_BRASS, 0.07).turn(z=90)
    stem = cylinder(0.17, 1.1, BRASS).turn(y=-90) + washer(0.1, 0.36, 0.16).turn(y=-90).at(-0.05)
    return (stem + bow.at(-1.35, 0, -0.13) + ball(0.26, BRASS).at(-1.35)).at(*WINDER)


robot = Recipe('clockworkrobot', 36, ('Clockwork robot', 'Rô-bốt dây cót'), short_name=('Robot', 'Rô-bốt'),
               tip=('One screw hides under his heart.', 'Có một con ốc nấp dưới trái tim.'),
               start=pose(spin=-6, tilt=4), finish=pose(spin=-6, tilt=4), palette={'body': BLUE, 'coat': NAVY})
part = robot.part
part('body', ('Body', 'Thân'), body(), after=['mainspring', 'head', 'armL', 'armR', 'legL', 'legR'], housing=True)
# Its limbs lift out, so that nobody has to hold the body on edge, where its inside doesn't show.
part('legL', ('Left leg', 'Chân trái'), leg(-1, -3), after=['chest'])
part('legR', ('Right leg', 'Chân phải'), leg(1, 16), after=['chest'])
part('mainspring', ('Mainspring', 'Hộp dây cót'), at_belly(mainspring(), BACK + WALL + 0.14), after=['movement', 'key'])
works = (robot.piece_of('bellclock', 'movement') + robot.piece_of('bellclock', 'coil') + dance_drum().at(*CELL)).at(*CLOCK)
part('movement', ('Movement', 'Bộ máy'), works + stilts(), after=['chest'])
part('head', ('Head', 'Đầu'), head(), after=['chest'])
part('armL', ('Arm', 'Cánh tay'), arm(-1, [(0.9, 0.1, 0.1), (1.75, 0.75, 0.4), (2.05, 1.6, 0.6)], 0), after=['chest'])
part('armR', ('Arm', 'Cánh tay'), arm(1, [(0.95, -0.1, 0.15), (1.8, -0.75, 0.5), (1.75, -1.6, 0.9)], 0), after=['chest'])
part('chest', ('Chest plate', 'Tấm ngực'), chest(), after=['door', 'heart'], housing=True,
     wear=[{'kind': 'Chipped', 'amount': 0.9, 'where': 'Edges', 'on': 'paint'}])
part('door', ('Porthole', 'Cửa kính'), porthole(), after=['heart'])
part('heart', ('Heart lock', 'Khoá trái tim'), heart_lock())
part('key', ('Winding key', 'Khoá lên dây'), key(), out=LEFT, twist=True)
for index, (x, y) in enumerate(SCREWS):
    robot.screw(f's{index}', (x, y, FRONT + (0.115 if index < 2 else 0)), 'chest', after=['heart'] if index == 1 else [],
                solid=screw(0.52, 0.45))

robot.clean('chest', 'refinish')
robot.clean('head', 'wire', toolSkin='washgrinder', face='+y', view='+y', bothSides=True, res=512, tough=0.3)
robot.clean('legL', 'wire', toolSkin='washgrinder', bothSides=True)
robot.repair('heart', ('its number was lost seventy years ago', 'mã số thất lạc đã bảy mươi năm'), game='safelock', tier=1)
robot.repair('movement', ('frayed wire on the coil', 'dây cuộn bị sờn đứt'), tier=2, board=8)
LIMBS = ['head', 'armL', 'armR', 'legL', 'legR', 'key']
robot.plan(role='practice', basePart='body', winTune='gymnopedie', upright=LIMBS, faceUp=[f'{id}:0,1,0' for id in LIMBS])
explode(robot, last='heart', lift=-0.1, turn=-40,
        out=dict(mainspring=1.3, movement=2.4, chest=4.2, s=5.2, door=5.6, heart=6.8, key=0.5),
        x=dict(armL=0.7, armR=-0.7), z=dict(head=-0.9, leg=0.8))

robot.story('walter', ('Walter', 'Ông Walter'), opening=[
    line("I danced at the fair. I can't deny it. He is wearing the rosette; I'd feel a fool.",
         'Ta có khiêu vũ ở hội chợ, chối cũng chẳng được. Bông hoa giải thưởng thì để nó đeo, chứ ta đeo thì kỳ lắm.'),
    line('This is Tock. He taught me to waltz when I was seven. Then he stopped, and I locked his heart and lost the number.',
         'Đây là Tock. Năm ta lên bảy, nó dạy ta nhảy van. Rồi nó đứng im. Ta khoá trái tim nó lại, và làm lạc mất mã số.', 'worried'),
    line("He'll have the same works as Rosa's clock. I'd know them anywhere.",
         'Máy bên trong chắc giống hệt chiếc đồng hồ của bà Rosa. Cháu nhìn là nhận ra ngay.', who='nam'),
], after=[
    line('One, two, three... He still leads. No, put the wrapping away. I am not taking him home.',
         'Một, hai, ba... Nó vẫn đòi dẫn bước. Thôi, cất giấy gói đi. Ta không mang nó về đâu.', 'happy'),
    line('He is yours. Put him in the window. When I first came in here, my mornings were too quiet. They are not, now.',
         'Nó là của cậu. Đặt nó ở cửa sổ nhé. Hồi mới tới đây, buổi sáng nhà ta vắng quá. Giờ thì không vắng nữa.', 'happy'),
    line('Wind him every day. I walk past at eight, and I shall look.',
         'Nhớ lên dây cho nó mỗi ngày. Tám giờ sáng nào ta cũng đi ngang, và ta sẽ nhìn vào đấy.', 'happy'),
], gift=True)
robot.save()
