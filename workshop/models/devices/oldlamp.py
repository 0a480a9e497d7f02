"""Job 3, Amara's desk lamp. It is modelled standing, its shade to the left, and then laid down as the game expects it."""
import math
import sys
from pathlib import Path

import numpy as np
from mathutils import Matrix, Vector

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc, evenly, frames, polar, smooth
from kit.device import Device, line
from kit.electrics import bulb_cap, bulb_globe, plug, solder, winding
from kit.hardware import nut, places_around, rivet, screw, screw_head
from kit.letters import HEAVY, LIGHT, text, text_on_arc
from kit.materials import (BELL_BRASS, BRASS, BRICK, CHROME, CREAM, INK, IRON, PAPER, STEEL, TEAL, Material, enamel, fabric, matt,
                           plastic, rubber)
from kit.outlines import (around, blob, circle, edging, fluted, mirrored, moved, oval, rectangle, ring, scaled, softened, stroke, turned,
                          union)
from kit.pictures import Picture
from kit.shapes import ball, box, cylinder, decal, engraving, hoop, lathe, plate, rod, tube, wire
from kit.solid import DOWN, FAR, NEAR, group

ENAMEL = enamel(TEAL)
CREAM_ENAMEL = enamel(CREAM, 'cream enamel')
RIM_BRASS = BRASS.but(name='rim brass')
REFLECTOR = Material('reflector', '#FAFBF8', 0.5, coat=0.2)
PORCELAIN = Material('porcelain', '#F8F1DF', 0.25, coat=0.7)
CLOTH = fabric('#CF4029', 'cloth')
GOLD_LEAF = '#EFC668'

# The finale holds the lamp by a fixed turn, which stands it up along y and brings its front round by 70 degrees.
FINALE_TURN, SHOWN_TURN = 70, 12
LAID = Matrix.Rotation(math.radians(SHOWN_TURN - FINALE_TURN), 4, 'Y') @ Matrix.Rotation(math.radians(-90), 4, 'X')

FOOT, SHOULDER, CROWN = 2.15, 0.44, 0.74
FELT, SOLE, WEIGHT_TOP = 0.13, 0.19, 0.62
SIDES = 72
FOOT_SCREWS = places_around(3, 1.35, 72, FELT)
SWITCH = polar(1.2, 252)
INLET = 50
GROMMET = (0.92, 0.42)

KNUCKLE, ELBOW, WRIST = Vector((0, 0, 1.3)), Vector((1.6, 0, 4.2)), Vector((-0.4, 0, 6.7))
ELBOW_DISC, WRIST_DISC, CHEEK = 0.58, 0.44, 0.28
ARM = 0.215
BEAM = Vector((-0.42, -0.69, -0.59)).normalized()
NECK = Vector((-1.55, 0.16, 7.35))
# Along the beam, from the top of the neck.
SHADE_TOP, SOCKET_MOUTH, SHADE_MOUTH = 0.93, 1.5, 2.95
SHADE = 2.05


def on_beam(solid):
    return solid.aim(BEAM).at(*NECK)


def facing(solid, side, pivot):
    """Stands a solid on the front or the back of a joint."""
    return solid.turn(x=90 if side == NEAR else -90).at(*pivot)


def foot_height(place):
    return SHOULDER + CROWN * math.sqrt(1 - (math.hypot(*place) / FOOT) ** 2)


def leaf(length):
    return scaled(blob([(0, 0), (0.3, 0.2), (0.66, 0.17), (1, 0), (0.66, -0.17), (0.3, -0.2)], 4), length)


def transfer():
    """Gold lines, and a spray of leaves to either side of the switch."""
    picture = Picture('foot transfer', 2 * FOOT, 2 * FOOT, TEAL, 1024)
    picture.fill(ring(1.93, 1.97) | ring(0.78, 0.8), GOLD_LEAF)
    angles = range(-62, 8, 12)
    leaves = [moved(turned(leaf(0.34), angle + 90 + lean), *polar(1.46, angle)) for angle in angles for lean in (-42, 42)]
    spray = union(leaves) | stroke(arc(1.46, -66, 8), 0.03) | moved(turned(leaf(0.36), 96), *polar(1.46, 6))
    picture.fill(turned(mirrored(spray), 252 - 270), GOLD_LEAF)
    return picture.fill(text_on_arc('EVENING STAR', 0.2, 1.45, 72, HEAVY, 0.14), GOLD_LEAF)


def foot():
    outer, inner = arc((FOOT, CROWN), 0, 90, (0, SHOULDER), 14), arc((FOOT - 0.12, CROWN - 0.1), 90, 0, (0, SHOULDER), 6)
    body = lathe([(FOOT, 0.2), *outer, *inner, (FOOT - 0.12, 0.2)], ENAMEL, SIDES)
    body = body.painted(matt('#D9C9A0', 'primer'), lambda centre, normal: normal.dot(centre) < 0)
    body = body.printed(transfer(), lambda centre, normal: normal.z > 0.45)
    band = lathe([(FOOT - 0.13, 0.1), (FOOT + 0.09, 0.1, 0.06), (FOOT + 0.09, 0.27, 0.06), (FOOT - 0.01, 0.33), (FOOT - 0.13, 0.2)],
                 RIM_BRASS, SIDES)
    post = lathe([(0.125, 0.2), (0.22, 0.2, 0.03), (0.22, 0.88), (0, 0.88), (0, 0.72), (0.125, 0.72)], BRASS)
    grommet = lathe([(0, -0.1), (0.24, -0.1), (0.24, 0.08, 0.05), (0.13, 0.12, 0.02), (0, 0.1)], BRASS)
    return body + band + post.at_each(place[:2] for place in FOOT_SCREWS) + grommet.at(*GROMMET, foot_height(GROMMET))


def collar():
    """The lower arm is pushed into its sleeve."""
    rose = lathe([(0, 1.08), (0.66, 1.08), (0.66, 1.2, 0.04), (0.52, 1.23), (0.5, 1.32, 0.04), (0, 1.34)], BRASS)
    sleeve = lathe([(0, -0.1), (0.2, -0.1), (0.42, 0.02), (0.42, 0.2, 0.12), (0.3, 0.3), (0.3, 0.44), (0.35, 0.46, 0.02),
                    (0.35, 0.56, 0.03), (0.15, 0.56), (0.15, 0.1), (0, 0.1)], BELL_BRASS)
    return rose + nut(0.62, 0.12, BRASS, 0.14).at(z=0.96) + sleeve.aim(ELBOW - KNUCKLE).at(*KNUCKLE)


def switch():
    """The cap stands in its off position, and has room to sink."""
    seat = lathe([(0.34, -0.2), (0.52, -0.2), (0.52, 0.1, 0.04), (0.34, 0.1)], BRASS)
    ring_nut = plate(fluted(0.46, 16, 0.035) - circle(0.335), 0.1, BELL_BRASS, bevel=0.015, under=0).at(z=0.1)
    cap = lathe([(0, 0), (0.32, 0), (0.32, 0.46, 0.12), (0.16, 0.51), (0, 0.52)], enamel('#D43C26', 'red enamel'))
    return (seat + ring_nut + cap.named('ol-switch')).at(*SWITCH, foot_height(SWITCH))


def wiring():
    """Under the foot: from the inlet to a porcelain block, through the switch, and up to the cord."""
    body = box(0.7, 0.5, 0.42, plastic('#4A3328', 'bakelite'), 0.1) + solder(0.08).turn(x=180).at_each([(-0.19, 0), (0.19, 0)])
    terminals = screw_head(0.2, BRASS).turn(x=180).at_each([(-0.2, 0), (0.2, 0)])
    block = (box(0.85, 0.5, 0.3, PORCELAIN, 0.08) + terminals).at(-0.3, 0.45, 0.72)
    x, y = SWITCH
    runs = (([polar(2.1, INLET) + (0.46,), polar(1.9, INLET - 3) + (0.5,), (1.6, 0.75, 0.68), (1.2, -0.15, 0.72), (0.35, -0.6, 0.7),
              (x + 0.19, y + 0.3, 0.5), (x + 0.19, y, 0.4)], '#CF4433'),
            ([(x - 0.19, y, 0.4), (x - 0.15, y + 0.3, 0.5), (-0.62, -0.45, 0.72), (-0.7, 0, 0.74), (-0.5, 0.3, 0.8)], '#CF4433'),
            ([polar(2.1, INLET + 4) + (0.46,), polar(1.85, INLET) + (0.5,), (1.34, 0.85, 0.68), (0.95, 0.1, 0.74), (0.3, 0, 0.74),
              (-0.1, 0.3, 0.8)], '#3F6FB0'),
            ([(-0.1, 0.6, 0.8), (0.2, 0.85, 0.76), (0.65, 0.72, 0.76), (*GROMMET, 0.98)], '#E2A93B'))
    wires = group(wire(points, 0.05, plastic(colour, 'wire'), 4) for points, colour in runs)
    return body.at(x, y, 0.44) + block + wires


def flex(points, twist=0.62):
    """Two cloth-covered strands, twisted round each other once in so many units."""
    path = np.array(smooth(points, 12))
    turns = np.linalg.norm(np.diff(path, axis=0), axis=1).sum() / twist
    spine = evenly(path, round(turns * 8))
    strands = [[], []]
    for index, (point, (side, up)) in enumerate(zip(spine, frames(spine))):
        x, y = polar(0.052, 45 * index)
        strands[0].append(point + side * x + up * y)
        strands[1].append(point - side * x - up * y)
    return group(tube(strand, 0.066, CLOTH, sides=6) for strand in strands)


def mains_lead():
    """Lies close round the foot, so that the lamp needs no more room when it turns."""
    relief = lathe([(0, 0), (0.22, 0), (0.22, 0.2, 0.04), (0.17, 0.22), (0.19, 0.3), (0.15, 0.33), (0.17, 0.41), (0.13, 0.46), (0, 0.46)],
                   rubber('#3F332B'))
    round_foot = [(*place, 0.13) for place in arc(FOOT + 0.27, 0, -65, steps=5)]
    lead = flex([polar(2.4, INLET) + (0.46,), polar(2.7, INLET - 11) + (0.38,), polar(2.62, INLET - 28) + (0.2,), *round_foot,
                 (0.15, -2.6, 0.28)])
    return relief.at(z=FOOT - 0.1).turn(y=90, z=INLET).at(z=0.46) + lead + plug(0.72).turn(x=-25, z=175).at(0.22, -2.6, 0.28)


def weight():
    """Cast, with a window for the switch and a hole for each post."""
    holes = union(circle(0.27, place[:2]) for place in FOOT_SCREWS) | circle(0.3)
    outline = softened(circle(1.76) - holes - rectangle(0.95, 1.5, 0.15, (SWITCH[0], SWITCH[1] - 0.15)), 0.06, 0)
    words = text('2 LB', 0.34, weight=HEAVY)
    height = WEIGHT_TOP - SOLE - 0.02
    casting = plate(outline, height, IRON.but(colour='#8A9098', metal=0.55), bevel=0.05)
    cast_in = engraving(words, 0.03, matt('#34373B', 'cast letters'))
    return casting.cut(cast_in.at(-0.3, 0.72, height), cast_in.turn(x=180).at(-0.3, 0.72)).at(z=SOLE + 0.01)


def felt_pad():
    """Glued to a steel disc, on which the screws' heads rest."""
    places = [place[:2] for place in FOOT_SCREWS]
    felt = plate(circle(1.96, sides=SIDES) - union(circle(0.3, place) for place in places), FELT, fabric('#9C3526', 'felt'), 0, 0.04)
    felt += decal(around(rectangle(0.03, 0.11, at=(1.8, 0)), 60), fabric('#E2B883', 'stitches')).turn(x=180)
    disc = plate(circle(1.99, sides=SIDES) - union(circle(0.125, place) for place in places), SOLE - FELT, STEEL, 0.015)
    label = Picture('maker label', 1.8, 1.3, PAPER.colour, 384)
    label.fill(edging(oval(0.76, 0.53, sides=48), 0.025), BRICK).fill(text('Evening Star', 0.14, (0, 0.06), HEAVY), TEAL)
    label.fill(text('40 W at most', 0.095, (0, -0.2), LIGHT), INK).fill(moved(around(leaf(0.1), 5, 90), 0, 0.32), BRICK)
    disc += decal(ring(0.5, 0.55) | ring(1.72, 1.77) | around(leaf(0.32), 5, 90), matt('#7D838A', 'stamp')).at(z=SOLE - FELT)
    return felt + disc.at(z=FELT) + plate(oval(0.84, 0.6), 0.012, PAPER, bevel=0).printed(label).turn(x=180).at(z=0.002)


def cheek(radius, pivot, side, towards):
    """Half a joint: a toothed brass disc on one side, with a tang to the ferrule that it belongs to."""
    disc = lathe([(0.135, 0.012), (radius, 0.012, 0.02), (radius, CHEEK - 0.04, 0.07), (radius * 0.78, CHEEK - 0.04),
                  (radius * 0.72, CHEEK, 0.02), (0.135, CHEEK)], BELL_BRASS)
    teeth = decal(around(rectangle(radius * 0.4, 0.035, at=(radius * 0.68, 0)), 18), matt('#8A6420', 'teeth')).turn(x=180).at(z=0.012)
    tang = box(0.42, 0.36, 0.2, BRASS, 0.05).at(radius + 0.02, 0, 0.015)
    way = towards - pivot
    bearing = math.degrees(math.atan2(way.z, way.x))
    return facing(disc + teeth + tang.turn(z=bearing if side == NEAR else -bearing), side, pivot)


def arm_tube(start, end, start_gap, end_gap):
    """Cream, with a turned brass ferrule and a teal line at either end."""
    way = (end - start).normalized()
    start, end = start + way * start_gap, end - way * end_gap
    ferrule = lathe([(0, 0), (0.27, 0, 0.06), (0.27, 0.17), (0.25, 0.2), (0.29, 0.23), (0.29, 0.3, 0.02), (0, 0.31)], BRASS)
    ferrule += cylinder(ARM + 0.006, 0.05, ENAMEL).at(z=0.38)
    return rod(start + way * 0.1, end - way * 0.1, ARM, CREAM_ENAMEL) + ferrule.aim(way).at(*start) + ferrule.aim(-way).at(*end)


def lower_arm():
    way = (ELBOW - KNUCKLE).normalized()
    pin = rod(KNUCKLE + way * 0.16, KNUCKLE + way * 0.62, 0.135, STEEL, 0.03)
    # Hollow, for the end of the wing screw.
    cap = lathe([(0, 0.13), (0.135, 0.13), (0.135, 0), (0.28, 0), (0.25, 0.09, 0.03), (0.15, 0.165), (0, 0.19)], BELL_BRASS)
    return (pin + arm_tube(KNUCKLE, ELBOW, 0.57, ELBOW_DISC + 0.04) + cheek(ELBOW_DISC, ELBOW, FAR, KNUCKLE)
            + facing(cap.at(z=CHEEK), FAR, ELBOW))


def upper_arm():
    return (arm_tube(ELBOW, WRIST, ELBOW_DISC + 0.04, WRIST_DISC + 0.04) + cheek(ELBOW_DISC, ELBOW, NEAR, WRIST)
            + cheek(WRIST_DISC, WRIST, FAR, ELBOW))


def butterfly(span, material):
    """A hub on z = 0 with two ears that rise from it, splayed wide so that they show from the front."""
    ear = softened(oval(0.19, 0.165, (0.31, 0), 24) | rectangle(0.24, 0.17, at=(0.14, 0)), 0.02, 0.12)
    ears = plate(scaled(ear, span), 0.17, material, bevel=0.08).turn(y=-17).at(z=0.06).mirrored()
    hub = lathe([(0, 0), (0.3, 0), (0.3, 0.06, 0.02), (0.22, 0.09), (0.2, 0.36, 0.1), (0, 0.38)], material)
    return hub + ears


def wing_screw():
    thread = winding(0.12, 0.68, 7, STEEL).at(z=-0.66)
    return facing((butterfly(1.6, CHROME).turn(z=28) + thread).at(z=CHEEK), NEAR, ELBOW)


def wing_nut():
    """Its sleeve reaches into the joint, and takes the screw from the other side."""
    sleeve = lathe([(0.1, -0.2), (0.13, -0.2), (0.13, 0.01), (0.1, 0.01)], BRASS)
    return facing((butterfly(1.35, BELL_BRASS).turn(z=-35) + sleeve).at(z=CHEEK), FAR, WRIST)


def lamp_holder():
    """The brass neck on its ball joint, with the porcelain socket that reaches through the shade."""
    neck = lathe([(0, -0.16), (0.17, -0.16, 0.03), (0.17, -0.02), (0.26, 0), (0.48, 0.08, 0.16), (0.5, 0.44), (0.54, 0.46, 0.015),
                  (0.54, 0.54, 0.015), (0.5, 0.56), (0.52, 0.76, 0.06), (0.7, 0.84, 0.04), (0.7, SHADE_TOP - 0.01), (0, SHADE_TOP - 0.01)],
                 BELL_BRASS)
    thread = [(0.42 - 0.025 * (step % 2), 1.04 + 0.05 * step) for step in range(8)]
    socket = lathe([(0, 0.9), (0.42, 0.9), *thread, (0.42, SOCKET_MOUTH, 0.03), (0.33, SOCKET_MOUTH), (0.33, 1), (0, 1)], PORCELAIN, 28)
    lining = lathe([(0.315, 1), (0.335, 1), (0.335, SOCKET_MOUTH + 0.01), (0.315, SOCKET_MOUTH + 0.01)], BRASS)
    tongue = box(0.3, 0.14, 0.03, BRASS, 0.05).at(0.05, 0, 1)
    # No screws' heads: whoever is told that a screw comes first would turn these. They keep clear of the ball joint.
    rivets = rivet(0.2, BELL_BRASS).at(z=0.43).turn(x=90).at(z=0.27).around(2, 110)
    hub = NECK + BEAM * 0.34
    way = (hub - WRIST).normalized()
    stalk = rod(WRIST + way * (WRIST_DISC + 0.04), hub - way * 0.3, 0.17, BRASS, 0.03) + ball(0.25, STEEL).at(*(hub - way * 0.52))
    return on_beam(neck + socket + lining + tongue + rivets) + stalk + cheek(WRIST_DISC, WRIST, NEAR, hub)


def shade_line(inset):
    """The profile of the shade, so far in from its outside."""
    top = SHADE_TOP + inset
    return smooth([(0.72 - inset / 3, top), (1.28 - inset * 0.6, top + 0.3 - inset * 0.3), (1.76 - inset, SHADE_TOP + 0.95),
                   (1.95 - inset, SHADE_TOP + 1.6), (SHADE - inset, SHADE_MOUTH)], 4)


def shade():
    """Enamel outside, and inside a lining of its own that glows with the bulb."""
    outer, inner = shade_line(0), shade_line(0.05)
    skin = lathe([(0.44, SHADE_TOP), *outer, *shade_line(0.03)[::-2], (0.44, SHADE_TOP + 0.03)], ENAMEL, SIDES)
    lining = lathe([(0.44, SHADE_TOP + 0.05), *inner, *shade_line(0.04)[::-2], (0.44, SHADE_TOP + 0.04)], REFLECTOR, SIDES)
    drills = vent(cylinder(0.085, 0.4).at(z=-0.2))
    skin, lining = skin.cut(drills), lining.cut(drills)
    eyelets = vent(lathe([(0.075, -0.06), (0.135, -0.01), (0.11, 0.03), (0.075, 0.02)], BRASS, 14, crease=100))
    radius, z = outer[12]
    stripe = lathe([(radius - 0.006, z - 0.05), (radius + 0.024, z), (radius + 0.018, z + 0.05), (radius - 0.02, z)], CREAM_ENAMEL, SIDES)
    bead = hoop(SHADE + 0.01, 0.17, BRASS).at(z=SHADE_MOUTH)
    return on_beam(skin + eyelets + stripe + bead + lining.named('ol-inner', moves=False, glow='#ffcf80'))


def vent(solid):
    """Stands a solid on each of the shade's vent holes."""
    (r0, z0), (radius, z), (r1, z1) = shade_line(0)[2:5]
    return solid.aim((z1 - z0, 0, r0 - r1)).at(radius, 0, z).around(10)


def shade_ring():
    """Tall, so that it shows under the shade's rim once the bulb is out."""
    sleeve = lathe([(0.43, 0), (0.72, 0), (0.72, 0.06, 0.02), (0.53, 0.1), (0.53, 0.5), (0.43, 0.5)], BRASS)
    grip = plate(ring(0.45, 0.72), 0.26, BRASS, bevel=0.06)
    return on_beam((sleeve + grip.at(z=0.42)).at(z=SHADE_TOP + 0.06))


def bulb():
    radius, foot_z = 0.72, SOCKET_MOUTH + 0.06
    milk = Material('milk bulb', '#FFFAEC', 0.16, coat=1)
    stamp = decal(text('40 W', 0.13, weight=LIGHT), matt('#B89A62', 'stamp'))
    stamp = stamp.warped(lambda x, y, z: (x, y, z + radius * 1.45 + math.sqrt(radius ** 2 - x * x - y * y)))
    globe = bulb_globe(radius, milk).named('ol-globe', moves=False, glow='#ffd9a0') + stamp
    return on_beam(bulb_cap(0.305, foot_z - 1.03, STEEL).at(z=1.04) + globe.at(z=foot_z))


def cord():
    """Follows the arms from the neck down to the foot, a brass ferrule at either end."""
    top, bottom = NECK - BEAM * 0.17, Vector((*GROMMET, foot_height(GROMMET) + 0.13))
    ferrule = lathe([(0, 0), (0.16, 0, 0.02), (0.16, 0.2, 0.03), (0.13, 0.28), (0, 0.28)], BRASS)
    path = [top - BEAM * 0.1, top - BEAM * 0.45, (-0.5, 0.6, 7.95), (0.35, 0.35, 7.35), (0.85, 0.1, 6.3), (1.55, 0.05, 5.45),
            (2.4, 0.1, 4.9), (2.62, 0.15, 4.05), (2.1, 0.2, 3.1), (1.35, 0.3, 2.35), bottom + Vector((0.04, 0, 0.55)),
            bottom + Vector((0, 0, 0.1))]
    return flex([tuple(point) for point in path]) + ferrule.aim(-BEAM).at(*top) + ferrule.at(*bottom)


def laid(vector):
    return tuple(LAID @ Vector(vector))


def held(tilt):
    """Standing as in the finale, and leaning towards the player by so much."""
    w, x, y, z = (Matrix.Rotation(math.radians(tilt), 3, 'X') @ Matrix.Rotation(math.radians(FINALE_TURN), 3, 'Y')).to_quaternion()
    return [round(number, 4) for number in (x, -z, y, w)]


def part(id, name, solid, out, **fields):
    lamp.part(id, name, solid.transformed(LAID), laid(out), **fields)


lamp = Device('oldlamp', 3, ('Old desk lamp', 'Đèn bàn cũ'), short_name=('Desk lamp', 'Đèn bàn'),
              tip=('First the bulb, then the shade. Look behind the arm, and under the foot.',
                   'Tháo bóng đèn trước, rồi tới chụp đèn. Nhớ xem sau tay đèn và dưới đế.'),
              start=held(44), finish=held(35), wearUp='-z', palette={'body': TEAL, 'arms': CREAM, 'cord': BRICK})

part('stand', ('Base', 'Đế đèn'), foot() + collar() + switch() + wiring() + mains_lead(), (0, 0, 1), after=['post', 'weight', 'cord'])
part('weight', ('Iron weight', 'Quả nặng'), weight(), DOWN, after=['felt'])
part('felt', ('Felt pad', 'Tấm nỉ'), felt_pad(), DOWN)
part('post', ('Lower arm', 'Tay đèn dưới'), lower_arm(), ELBOW - KNUCKLE, after=['arm', 'cord'])
# From above, where the lower arm goes in, its own end hides where this one belongs.
part('arm', ('Upper arm', 'Tay đèn trên'), upper_arm(), NEAR, after=['head', 'wing', 't0'], faceToFit=True)
part('wing', ('White wing nut', 'Tán tai hồng trắng'), wing_screw(), NEAR, twist=True, pivot=laid(ELBOW - Vector(FAR) * CHEEK))
part('head', ('Lamp holder', 'Đui đèn'), lamp_holder(), NEAR, after=['shade', 'cord', 't0'])
part('t0', ('Brass wing nut', 'Tán tai hồng vàng'), wing_nut(), FAR, twist=True, pivot=laid(WRIST + Vector(FAR) * CHEEK))
part('cord', ('Cloth cord', 'Dây bọc vải'), cord(), (0.7, -0.55, 0.45), dist=2)
# Only the reflector is dirty: the lamp arrives in its own colour, and all that counts is seen when one looks into the shade.
part('shade', ('Shade', 'Chụp đèn'), shade(), BEAM, after=['ring'], dist=3, housing=True, dirtNodes=['ol-inner.reflector'], dirtInside=True)
part('ring', ('Shade ring', 'Vòng giữ chụp'), shade_ring(), BEAM, after=['bulb'], twist=True, pivot=laid(NECK + BEAM * 1.35))
part('bulb', ('Bulb', 'Bóng đèn'), bulb(), BEAM, twist=True, pivot=laid(NECK + BEAM * 2.2))
lamp.screw('s0', laid(WRIST + Vector(NEAR) * CHEEK), 'head', laid(NEAR), solid=screw(0.48, 0.5))
for index, place in enumerate(FOOT_SCREWS, 1):
    lamp.screw(f's{index}', laid(place), 'felt', laid(DOWN), solid=screw(0.46, 0.5))

lamp.clean('shade', 'sponge', faces=['+x', '+z', '-y', '+y', '-z'], view='+x+z', strength=2.5, res=512, tough=0.3)
# Soil from the potting shed. Not on the cord, nor on the steep rim all round, where the last of it would be a hunt.
lamp.clean('stand', 'sponge', look='Mud', face='-z', view='-z', bothSides=True, strength=1.8, res=512, tough=0.24,
           nodes=['stand.foot-transfer', 'stand.brass', 'stand.bell-brass', 'ol-switch.red-enamel'])
lamp.clean('felt', 'brush', look='Lint', face='+z', bothSides=True, strength=2, res=512, tough=0.2)
lamp.repair('head', ('frayed wire in the lamp holder', 'dây trong đui đèn bị sờn'), game='rewire', dmgKind='fray')
lamp.plan(role='tutorial', intro='zoom, turning', loose=['ring', 'wing', 't0'], basePart='stand', faceUp=['felt:0,0,1'],
          deviceScale=1.12, winTune='gymnopedie')
lamp.plan(finale=dict(
    basePart='-', axis='-z', aim='0,1,0.2', lift=0, turn=-40, yaw=0, spread=0.1, near=3.3, last='bulb',
    parts=[dict(id=id, home=True) for id in ('stand', 'post', 'arm', 'head', 'cord', 's0', 't0', 'wing')]
    + [dict(id='shade', scale=0.5), dict(id='ring', scale=0.8), dict(id='bulb', scale=1.1), dict(id='weight', scale=0.6)]
    + [dict(id=f's{n}', push=11) for n in (1, 2, 3)]))

lamp.story('amara', ('Amara', 'Amara'), opening=[
    line('This lamp stands in my potting shed. Every tomato on our street began its life under it.',
         'Cây đèn này ở trong lán ươm của em. Cây cà chua nào trên phố mình cũng lớn lên dưới ánh nó.'),
    line('Now it blinks all night, and forty seedlings have no idea when to sleep.',
         'Giờ nó cứ chớp suốt đêm, bốn mươi cây con chẳng biết lúc nào mà ngủ.', 'worried'),
    line('Sounds like a tired wire. Tell them the sun is back tonight.',
         'Chắc có sợi dây bị sờn thôi. Em bảo tụi nhỏ là tối nay mặt trời về nhé.', who='nam'),
], after=[
    line('Not a flicker, and twice as bright! How much of my garden was in that shade?',
         'Hết chớp rồi, lại còn sáng gấp đôi! Chắc nửa khu vườn của em bám trong cái chụp ấy nhỉ?', 'happy'),
    line('The first ripe tomato is yours.', 'Quả cà chua chín đầu tiên là của anh nhé.', 'happy'),
])
lamp.save()
