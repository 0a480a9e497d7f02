"""Job 24, the street's film projector: hammered grey, with two suns for reels and a moth that never misses a film."""
import sys
from pathlib import Path

import numpy as np
from shapely.geometry import Point

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.appliance import PLATED, grained
from kit.curves import arc, polar, smooth
from kit.device import line, pose
from kit.exploded import explode
from kit.hardware import knob, rivet, washer
from kit.letters import HEAVY, LIGHT, text
from kit.materials import BRASS, CREAM, DARK, GLASS, IVORY, STEEL, Material, enamel, matt, plastic, rubber
from kit.outlines import (around, blob, circle, edging, fluted, grid, grown, mirrored, moved, polygon, rectangle, ring, rosette, stroke,
                          turned, union)
from kit.pictures import Picture
from kit.placing import facing
from kit.recipe import Recipe, kit
from kit.shapes import ball, box, cylinder, decal, lathe, mould, plate, rod, shell, sweep, tube
from kit.solid import FAR, LEFT, NEAR, RIGHT, group

GREY, GOLD, CORAL, PLUM = '#868E92', '#F2AE2E', '#E8603C', '#5B3A4E'
BODY, SUN, RED, PALE = (enamel(colour, name) for colour, name in
                        ((GREY, 'grey enamel'), (GOLD, 'gold enamel'), (CORAL, 'coral enamel'), (CREAM, 'cream enamel')))
LINING = plastic('#6E7478', 'lining')
FILM = Material('film', '#5A3420', 0.25, coat=0.8)
PRINT, MARKS = matt(CORAL, 'print'), matt(PLUM, 'marks')

# Drawn as the player sees it: x to the right, y up, z towards the player. `upright` stands it on the bench.
OUTLINE = rectangle(5.6, 3.5, (1.3, 0.8, 0.45, 0.45), (-0.1, 1.75))
BACK, FRONT = -1.15, 1.2
AXIS = (1.75, 0.52)
HUBS, REEL = ((-1.95, 5.62), (1.95, 5.62)), 1.86
DOOR_SCREWS = [(-2.35, 2.85), (2.2, 0.5)]
BACK_SCREWS = [(-2.42, 0.48), (2.22, 0.48), (-2.35, 2.95), (1.95, 2.75)]


def upright(solid):
    return solid.turn(x=90)


def place(x, y, z=0):
    """A drawn point as it stands on the bench."""
    return x, -z, y


def hammered():
    """The paint of workshop tools: pale drops that ran together."""
    picture = Picture('hammered', 2, 2, GREY, 320, grainy=True)
    random = np.random.RandomState(24)
    x, y = picture.places()
    near = np.full((2, *x.shape), 9.0)
    for a, b in random.uniform(-1, 1, (230, 2)):
        away = np.hypot((x - a + 1) % 2 - 1, (y - b + 1) % 2 - 1)
        near[1] = np.minimum(near[1], np.maximum(near[0], away))
        near[0] = np.minimum(near[0], away)
    picture.wash(np.clip(1 - near[0] / 0.09, 0, 1) * 0.42, '#C3CACB')
    return picture.wash(np.clip(1 - (near[1] - near[0]) / 0.05, 0, 1) * 0.22, '#555D63')


HAMMERED = hammered()


def painted(solid):
    return grained(solid, HAMMERED)


def reel(name, wound, turn):
    """A sun: its rays are what is left between the windows."""
    window = blob([(0.62, -0.14), (1.1, -0.4), (1.5, -0.3), (1.56, 0), (1.5, 0.3), (1.1, 0.4), (0.62, 0.14)], 3)
    face = circle(REEL, sides=48) - around(window, 5, turn) - circle(0.2, sides=16)
    lip = lathe([(REEL - 0.12, -0.03), (REEL + 0.02, -0.03, 0.05), (REEL + 0.02, 0.13, 0.05), (REEL - 0.12, 0.13)], SUN, 48)
    rays = decal(around(stroke([(0.72, 0), (1.62, 0)], 0.07), 5, turn + 36) | around(circle(0.07, (1.66, 0)), 5, turn + 25)
                 | around(circle(0.07, (1.66, 0)), 5, turn + 47), matt(CREAM, 'ray')).at(z=0.09)
    cap = lathe([(0.2, 0), (0.52, 0), (0.5, 0.1, 0.05), (0.36, 0.14), (0.32, 0.26, 0.06), (0.2, 0.26)], PALE, 28)
    nut = plate(around(circle(0.13, (0.14, 0)), 3, 90) | circle(0.16), 0.14, RED, 0.03).at(z=0.24) + rivet(0.08, BRASS).at(z=0.37)
    front = plate(face, 0.09, SUN, 0.03, 0) + lip + rays + cap.at(z=0.08) + nut
    back = (plate(face, 0.09, SUN, 0) + lip).painted(SUN.but(name='far side'))
    edge = Picture(f'film edge {name}', 3.4, 3.4, FILM.colour, 320)
    edge.fill(union(ring(radius, radius + 0.025) for radius in np.arange(0.5, wound, 0.12)), '#9A6238')
    coil = lathe([(0.2, 0), (wound, 0), (wound, 0.5), (0.2, 0.5)], FILM, 44).printed(edge)
    return (front.at(z=0.3) + back.at(z=-0.35) + coil.at(z=-0.24)).named(name, spin=2.6)


def arms():
    """Cast, behind the reels, with the spindles on them."""
    fork = union(stroke([(x * 0.36, 3.5), (x * 0.62, 4.3), (x, y)], 0.46) | circle(0.4, (x, y)) for x, y in HUBS)
    cast = plate(grown(grown(fork, 0.3), -0.3), 0.28, BODY, 0.03).at(z=-0.78)
    saddle = mould(rectangle(2.5, 0.95, 0.3), [(0.06, 0), (0, 0.1, 0.05), (0, 0.2, 0.06)], BODY).turn(x=-90).at(0, 3.46, -0.5)
    spindle = cylinder(0.13, 0.95, STEEL, 0.03, 16) + cylinder(0.28, 0.14, BRASS, 0.03, 24)
    bolts = rivet(0.09, BRASS).turn(x=-90).at_each([(x, 3.66, -0.25) for x in (-1, 1)])
    return painted(cast + saddle) + bolts + group(spindle.at(x, y, -0.5) for x, y in HUBS)


def film_path():
    """Threaded as it should be: over the sprocket, past the gate in a loop above and one below, and up again."""
    way = [(0.62, 3.42), (0.62, 3.1), (0.95, 2.86), (1.28, 2.92), (1.5, 2.6), (1.47, 2.2), (1.47, 1.3), (1.5, 0.92), (1.28, 0.6),
           (0.9, 0.72), (0.55, 0.95), (0.1, 1.0), (-0.3, 1.4), (-0.38, 2.4), (-0.4, 3.42)]
    ribbon = sweep([(x, y, AXIS[1]) for x, y in smooth(way, 4)], rectangle(0.34, 0.025), FILM)
    toothed = around(rectangle(0.1, 0.05, at=(0.3, 0)), 12) | circle(0.29)
    wheel = plate(toothed, 0.36, STEEL, 0) + cylinder(0.16, 0.46, BRASS, 0.03) + decal(around(circle(0.045, (0.22, 0)), 5), DARK).at(z=0.36)
    sprockets = group((wheel + rivet(0.06).at(z=0.46)).named(f'sprocket{index}', spin=3).at(x, y, AXIS[1] - 0.18)
                      for index, (x, y) in enumerate(((0.95, 2.54), (0.92, 1.06))))
    roller = cylinder(0.14, 0.44, PALE, 0.03) + rivet(0.06).at(z=0.44)
    return ribbon + sprockets + roller.at_each([(-0.22, 1.02, 0.3), (-0.56, 2.9, 0.3)])


def threading_card():
    card = Picture('threading card', 5.6, 3.5, '#EBDDB6', 768, (-0.1, 1.75))
    card.fill(edging(grown(OUTLINE, -0.42), 0.03), CORAL)
    card.fill(text('THREAD ME', 0.14, (-1.43, 2.88), HEAVY, 0.05) | text('like this', 0.15, (-1.43, 2.63), LIGHT), PLUM)
    arrow = polygon([(0.02, -0.12), (0.2, 0), (0.02, 0.12)])
    card.fill(moved(turned(arrow, -90), 0.38, 3.0) | moved(turned(arrow, 90), -0.14, 2.2), CORAL)
    return card


def oiling_card():
    """For those who come in from the back."""
    card = Picture('oiling card', 5.6, 3.5, '#DCE5DA', 768, (0.1, 1.75))
    card.fill(around(stroke([(0.7, 0), (6, 0)], 0.1), 20).intersection(rectangle(9, 9)).buffer(0), '#C3D3CC')
    card.fill(edging(rectangle(4.5, 2.5, 0.3, (0.1, 1.75)), 0.05), '#2E7F78')
    wing = blob([(0.05, 0.1), (0.3, 0.42), (0.72, 0.5), (0.74, 0.2), (0.5, -0.02), (0.5, -0.26), (0.3, -0.4), (0.05, -0.2)], 4)
    insect = mirrored(wing) | circle(0.1, (0, 0.22)) | stroke([(0, 0.2), (0, -0.4)], 0.12)
    card.fill(moved(insect, 0.1, 2.3), CORAL).fill(moved(mirrored(circle(0.12, (0.48, 0.26))), 0.1, 2.3), CREAM)
    return card.fill(text('OIL THE MOTOR,', 0.24, (0.1, 1.26), HEAVY) | text('not the film', 0.24, (0.1, 0.9), HEAVY), '#2E7F78')


def post(height):
    return lathe([(0.1, height - 0.4), (0.1, height), (0.2, height), (0.24, 0), (0, 0), (0, height - 0.4)], LINING, 14)


def chassis():
    rim = painted(plate(OUTLINE - grown(OUTLINE, -0.24), FRONT - BACK, BODY, 0.04).at(z=BACK))
    ways = cylinder(0.46, 2, LINING).turn(y=90).at(1.9, *AXIS) + cylinder(0.5, 2, LINING).turn(y=90).at(-3.6, *AXIS)
    inside = grown(OUTLINE, -0.2)
    rim = rim.cut(ways).painted(LINING, lambda centre, normal: abs(normal.z) < 0.5 and inside.contains(Point(centre.x, centre.y)))
    wall = plate(inside, 0.12, LINING, 0).printed(threading_card()).turn(y=180).printed(oiling_card()).turn(y=180)
    band = plate(grown(OUTLINE, 0.05) - grown(OUTLINE, -0.08), 0.16, PALE, 0.012).at(z=0.02).cut(ways)
    tunnel = lathe([(0.3, 0), (0.42, 0, 0.03), (0.42, 0.16, 0.03), (0.34, 0.2), (0.34, 1.5), (0.4, 1.54), (0.4, 1.7, 0.04), (0.3, 1.7)],
                   BRASS, 24)
    condenser = GLASS.but(colour='#BFE6F2', opacity=0.5)
    tunnel += lathe([(0, 1.6), (0.3, 1.6), (0.3, 1.66), *arc((0.3, 0.12), 0, 90, (0, 1.66), 3)], condenser, 20)
    seat = lathe([(0.6, 0), (0.92, 0), (0.92, 0.18, 0.07), (0.6, 0.18)], PALE, 36)
    seat += lathe([(0.46, 0.02), (0.66, 0.02), (0.66, 0.3, 0.04), (0.46, 0.3)], BRASS, 32)
    lamp_seat = plate(rectangle(1.7, 2.3, 0.35) - circle(0.46), 0.1, STEEL, 0.02).turn(y=-90).at(-2.87, *AXIS)
    posts = post(FRONT - 0.14).at(z=0.12).at_each(DOOR_SCREWS) + post(-BACK - 0.02).turn(x=180).at_each(BACK_SCREWS)
    sole = lathe([(0, 0), (0.36, 0), (0.32, 0.24, 0.06), (0.16, 0.3), (0, 0.26)], rubber(PLUM), 20)
    feet = sole.turn(x=90).at_each([(x, 0.02, z) for x in (-2.2, 2.0) for z in (-0.6, 0.8)])
    return upright(rim + wall + band + (tunnel.at(z=-2.7) + seat.at(z=2.7)).turn(y=90).at(0, *AXIS) + lamp_seat + posts + feet + arms()
                   + film_path())


def door():
    """A porthole on the gate, the speed and the name."""
    port, top = (1.22, 1.82), 0.36
    lid = painted(mould(OUTLINE, [(-0.02, 0), (0, 0.06), (0, top, 0.3)], BODY))
    lid = lid.cut(cylinder(0.8, 2, LINING, sides=40).at(*port, -1), cylinder(0.13, 1, LINING).at(z=-0.5).at_each(DOOR_SCREWS))
    rim = lathe([(0.74, 0.04), (0.98, 0.3), (0.98, 0.44, 0.07), (0.86, 0.5, 0.05), (0.74, 0.44, 0.03)], BRASS, 40)
    rim += rivet(0.055).at(0.9, 0, 0.47).around(8, 22)
    pane = lathe([(0, 0.3), (0.76, 0.24), (0.76, 0.3), (0, 0.38)], GLASS.but(colour='#D8F0F4', opacity=0.16), 32)
    name = plate(rectangle(2.35, 0.66, 0.33), 0.07, PALE, 0.025, 0) + decal(text('Little Moth', 0.29, (0, 0), HEAVY), PRINT).at(z=0.07)
    scale = plate(circle(0.66, sides=32), 0.05, PALE, 0.02, 0)
    scale += decal(union(circle(0.03 + 0.009 * index, polar(0.55, 215 - 31 * index), 8) for index in range(9)), MARKS).at(z=0.05)
    speed = knob(0.4, 0.36, RED, 14) + box(0.07, 0.3, 0.04, PALE, bevel=0.015).at(0, 0.16, 0.34)
    dial = scale + speed.turn(z=-28).at(z=0.05)
    seats = washer(0.13, 0.3, 0.05).at_each(DOOR_SCREWS)
    trim = (rim + pane).at(*port) + name.at(-1.2, 0.78, top) + dial.at(-1.0, 2.12, top) + seats.at(z=top)
    return upright((lid + trim).at(z=FRONT + 0.01))


def gate():
    """The block that holds the film flat before the lens. Its window lies across it."""
    body = box(0.42, 1.56, 0.74, PLATED, 0.06, 0.05).cut(box(1, 0.34, 0.36, DARK, 0.05, bevel=0).at(0, 0, 0.2))
    rails = box(0.05, 1.3, 0.1, BRASS, bevel=0).at_each([(-0.22, 0, 0.08), (-0.22, 0, 0.58)])
    lever = cylinder(0.12, 0.1, BRASS, 0.03).at(0, 0.45, 0.74) + rod((0, 0.45, 0.8), (0.02, -0.2, 0.82), 0.05, BRASS)
    lever += ball(0.12, RED).at(0.02, -0.24, 0.84)
    return body + rails + lever + rivet(0.07, BRASS).at(0, -0.58, 0.74)


def old_strip():
    """Four frames of a couple who dance. He treads on her foot in each."""
    width, height, frame = 2.2, 0.56, 0.53
    film = Picture('old film', width, height, '#3A241C', 640)
    film.fill(grid(rectangle(0.055, 0.045, 0.012), 21, 2, 0.104, 0.48), CREAM)
    for index in range(4):
        x, lean = (index - 1.5) * frame, 9 * (-1) ** index
        film.fill(rectangle(0.48, 0.38, 0.03, (x, 0)), '#F2C98A').fill(circle(0.055, (x + 0.16, 0.11)), '#FFF0C4')
        film.fill(rectangle(0.48, 0.08, 0.02, (x, -0.15)), '#B98550')
        him = stroke([(0.07, -0.13), (0.06, 0.02)], 0.07) | circle(0.045, (0.06, 0.1)) | stroke([(0.05, 0.03), (-0.05, 0.02)], 0.025)
        her = polygon([(-0.03, 0.04), (-0.09, 0.04), (-0.15, -0.13), (0.0, -0.13)])
        her |= circle(0.042, (-0.06, 0.09)) | circle(0.02, (-0.095, 0.12))
        him |= stroke([(0.055, -0.05), (0.035, -0.108), (0.002, -0.11)], 0.03)
        her |= stroke([(-0.01, -0.137), (0.035, -0.137)], 0.03)
        film.fill(moved(turned(him, lean, (0, -0.14)), x, 0), '#4A2E24').fill(moved(turned(her, lean, (0, -0.14)), x, 0), '#A8432E')
    return plate(rectangle(width, height, 0.03), 0.03, FILM, 0).printed(film)


def lens():
    """Screws into the front along z."""
    barrel = lathe([(0.34, -0.62), (0.44, -0.62, 0.03), (0.44, 0.1), (0.62, 0.1, 0.04), (0.62, 0.5), (0.74, 0.55, 0.04), (0.74, 0.98, 0.06),
                    (0.84, 1.04, 0.05), (0.84, 1.3, 0.06), (0.7, 1.3, 0.03), (0.56, 1.02), (0.34, 0.9)], BRASS, 32)
    grip = plate(fluted(0.83, 18, 0.05) - circle(0.7), 0.32, RED, 0).at(z=0.6)
    glass = lathe([(0, 0.85), (0.62, 0.85), (0.64, 1.06), *arc((0.64, 0.2), 0, 90, (0, 1.06), 4)],
                  Material('lens glass', '#6FC3E0', 0.04, coat=1, glow=0.12), 32)
    return barrel + grip + glass.named('lens-glass', moves=False, glow='#FFF0C0')


def moth():
    """Rests with its wings open, its head up."""
    upper = blob([(0.06, 0.1), (0.3, 0.42), (0.72, 0.5), (0.74, 0.22), (0.42, -0.02), (0.08, -0.06)], 3)
    lower = blob([(0.06, -0.02), (0.4, 0.02), (0.56, -0.18), (0.4, -0.42), (0.16, -0.34)], 3)
    wings = plate(mirrored(lower), 0.05, BRASS, 0)
    wings += plate(mirrored(upper), 0.06, Material('wing', '#F6D27A', 0.3, coat=0.5), 0.015, 0).at(z=0.05)
    spots = decal(mirrored(circle(0.1, (0.52, 0.28)) | circle(0.05, (0.3, 0.14))), PRINT).at(z=0.11)
    spots += decal(mirrored(circle(0.045, (0.52, 0.28))), MARKS).at(z=0.116)
    fur = matt('#7A5236', 'moth')
    body = ball(0.1, fur).scaled(0.95, 2.9, 1.1).at(0, -0.04, 0.12) + ball(0.1, fur).at(0, 0.24, 0.14)
    feeler = tube(smooth([(0.04, 0.3, 0.15), (0.1, 0.46, 0.2), (0.24, 0.52, 0.2)], 3), 0.018, BRASS, sides=5)
    return wings + spots + body + feeler.mirrored()


def hood():
    """Drawn standing on its closed end; the light comes out through its slots."""
    width, height, length = 2.0, 2.2, 1.55
    outline = rectangle(width, height, 0.5)
    above = group(plate(rectangle(1.9, 0.13, 0.06), 0.9, LINING, 0).turn(x=90).at(0, height / 2 + 0.3, 0.42 + 0.26 * index)
                  for index in range(4))
    beside = group(plate(rectangle(0.13, 1.25, 0.06), 1.2, LINING, 0).turn(y=90).at(0.3, 0, 0.36 + 0.28 * index) for index in range(4))
    house = painted(shell(outline, length, 0.14, BODY, 0.42)).cut(above, beside)
    glow = plate(rectangle(width - 0.34, height - 0.34, 0.34) - rectangle(width - 0.4, height - 0.4, 0.3), length - 0.3,
                 Material('lamplight', '#FFE2A0', 0.5, glow=0.25), 0).at(z=0.2).named('lamplight', moves=False, glow='#FFC860')
    cap = lathe([(0, 0), (0.62, 0), (0.6, 0.12, 0.05), (0.42, 0.16), (0.38, 0.3, 0.06), (0, 0.3)], PALE, 32)
    cap += decal(around(circle(0.05, (0.51, 0), 8), 8), MARKS).at(z=0.15)
    band = plate(grown(outline, 0.05) - grown(outline, -0.08), 0.18, PALE, 0.012).at(z=length - 0.2)
    return house + glow + cap.turn(x=180) + band


def lamp():
    """The bulb before its mirror, and three knobs to aim it by. The light goes along z."""
    dish = lathe([(0.16, 0.04), (0.46, 0.12, 0.2), (0.7, 0.46), (0.7, 0.63), (0.76, 0.63, 0.02), (0.74, 0.34), (0.5, -0.02, 0.2),
                  (0.16, -0.1)], PLATED, 36) + washer(0.3, 0.76, 0.08, PALE).at(z=-0.26)
    aim = cylinder(0.05, 0.4, BRASS, sides=8).at(z=-0.2) + plate(fluted(0.15, 8, 0.025), 0.14, RED, 0.02).at(z=-0.42)
    socket = cylinder(0.24, 0.46, IVORY, 0.05, 24).at(z=-0.4) + washer(0.1, 0.28, 0.08).at(z=0.02)
    bulb = lathe([(0, 0.1), (0.12, 0.1), (0.25, 0.42, 0.12), (0.25, 0.56, 0.12), (0, 0.74)], GLASS.but(colour='#FFE9B8', opacity=0.3), 18)
    coil = tube([(*polar(0.05, 90 * index), 0.36 + 0.02 * index) for index in range(11)], 0.022,
                Material('filament', '#FFB63C', 0.4, glow=0.3), 5)
    coil += rod((0.05, 0, 0.08), (0.05, 0, 0.36), 0.016, STEEL) + rod((-0.14, 0, 0.08), (-0.05, 0, 0.56), 0.016, STEEL)
    return dish + aim.at(0.56).around(3, 90) + socket + bulb + coil.named('filament', moves=False, glow='#FFD27A')


def behind(solid, x, y):
    """On the far side of the wall, where it looks away from the player."""
    return upright(solid.turn(y=180).at(x, y))


def cover():
    lid = painted(shell(OUTLINE, 0.62, 0.14, BODY, 0.34).at(z=-0.62))
    vents = grid(rectangle(0.13, 1.1, 0.06, (-1.72, 2.2)), 4, 1, 0.3)
    rose = moved(rosette(0.07, 0.24, 2), -1.55, 0.95)
    lid = lid.cut((plate(vents, 1, LINING, 0) + plate(rose, 1, LINING, 0) + cylinder(0.13, 1, LINING).at_each(BACK_SCREWS)).at(z=-0.9))
    words = Picture('back card', 2.5, 1.15, CREAM, 384).fill(edging(rectangle(2.3, 0.95, 0.12), 0.025), CORAL)
    words.fill(text('Shows the street', 0.2, (0, 0.22), HEAVY) | text('to the street', 0.2, (0, -0.06), HEAVY), CORAL)
    card = plate(rectangle(2.5, 1.15, 0.2), 0.05, PALE, 0).printed(words.fill(text('220 V', 0.12, (0, -0.32), HEAVY), PLUM))
    return upright((lid + card.turn(y=180).at(0.85, 1.75, -0.61)).at(z=BACK - 0.01))


def works():
    """The motor and the flywheel that keeps the film even, on one plate."""
    wheel = lathe([(0.1, 0.3), (0.62, 0.3), (0.62, 0.36), (0.56, 0.42), (0.62, 0.48), (0.62, 0.54), (0.5, 0.54), (0.46, 0.46), (0.22, 0.46),
                   (0.2, 0.6, 0.03), (0.1, 0.6)], PALE, 32) + cylinder(0.1, 0.66, STEEL, 0.03, 12)
    wheel += decal(around(circle(0.08, (0.34, 0)), 5), PRINT).at(z=0.464)
    base = plate(stroke([(-0.7, 0), (0.65, 0)], 1.05), 0.11, BRASS, 0.02).at(z=-0.03)
    return base + wheel.named('flywheel', spin=5).at(0.66, 0) + kit('motor', r=0.46, len=0.62).turn(y=-90).at(-0.24, 0, 0.54)


projector = Recipe('projector', 24, ('Film projector', 'Máy chiếu phim'), short_name=('Projector', 'Máy chiếu'),
                   tip=('The film is in front, the works are at the back.', 'Phim ở mặt trước, máy ở mặt sau.'),
                   start=pose(spin=-24, tilt=-46), finish=pose(spin=-24, tilt=-46), palette={'body': GREY, 'trim': GOLD})
part = projector.part
part('chassis', ('Projector case', 'Thân máy chiếu'), chassis(),
     after=['reel0', 'reel1', 'gate', 'lens', 'lamp', 'fan', 'motor', 'board'], housing=True)
for index, (x, y) in enumerate(HUBS):
    part(f'reel{index}', ('Film reel', 'Cuộn phim'), upright(reel(f'sun{index}', (1.62, 0.95)[index], 18 * index).at(x, y)), NEAR,
         twist=True)
part('door', ('Film door', 'Cửa phim'), door(), NEAR, housing=True)
part('gate', ('Film gate', 'Cửa sổ phim'), upright(gate().at(1.9, 1.75, 0.14)), NEAR, after=['door'])
part('strip', ('Old film strip', 'Đoạn phim cũ'), upright(old_strip().turn(z=3).at(-1.38, 0.6, 0.14)), NEAR, after=['door'],
     found=('An old film strip', 'Một đoạn phim cũ'))
part('lens', ('Lens', 'Ống kính'), lens().turn(y=90).at(2.9, -AXIS[1], AXIS[0]), RIGHT, twist=True)
part('hood', ('Lamp house', 'Hộp đèn'),
     facing(hood(), RIGHT).at(-4.55, -AXIS[1], AXIS[0]) + facing(moth().named('moth').turn(z=20), NEAR).at(-3.78, -1.53, 1.9), LEFT)
part('lamp', ('Lamp mirror', 'Gương đèn'), lamp().turn(y=90).at(-3.62, -AXIS[1], AXIS[0]), LEFT, after=['hood'])
part('cover', ('Back cover', 'Nắp lưng'), cover(), FAR, housing=True)
part('fan', ('Cooling fan', 'Quạt làm mát'), behind(kit('blower', r=0.6, h=0.66, color='#f3e2ba'), -1.6, 2.12), FAR, after=['cover'])
part('motor', ('Motor', 'Mô-tơ'), behind(works(), 0.6, 2.32), FAR, after=['cover'])
part('board', ('Power board', 'Bo nguồn'), behind(kit('board', w=11, l=3.4, seed=5, density=1.4).scaled(0.34), -0.1, 0.92), FAR,
     after=['cover'])
SCREW = dict(size=1.1, color='#e3ad4d')
projector.screws([place(x, y, FRONT + 0.42) for x, y in DOOR_SCREWS], holds='door', out=NEAR, solid=kit('screw', head='slot', **SCREW))
projector.screws([place(x, y, BACK - 0.63) for x, y in BACK_SCREWS], holds='cover', prefix='b', out=FAR, solid=kit('screw', **SCREW))

projector.clean('reel0', 'brush', face='+z', bothSides=True,
                nodes=[f'sun0.{name}' for name in ('gold-enamel', 'ray', 'cream-enamel', 'coral-enamel')])
projector.clean('door', 'sponge', face='+z', bothSides=True, res=512, strength=2, tough=0.6)
projector.clean('fan', 'air')
projector.repair('board', ('its voltages have wandered off', 'điện áp trôi lung tung'), game='radio', board=1)
projector.repair('lamp', ('the light misses the film', 'ánh sáng chiếu lệch khỏi phim'), game='laser', tier=1)
projector.plan(role='practice', intro='film strip', basePart='chassis', age=['reel1:0.3'],
               layTurn=['hood:90,0,0', 'cover:0,180,0'],
               faceUp=[f'{id}:0,0,1' for id in ('reel0', 'reel1', 'door', 'gate', 'hood')] + ['cover:0,0,-1', 'lamp:-1,0,0'])
explode(projector, '+z', aim='0,1,0.2', lift=-0.1, last='door',
        out=dict(reel=3.4, door=2.6, s=3.6, lens=0.5, hood=0.9, lamp=0.45, cover=3.8, fan=1.4, motor=1.8, board=1.4, b=4.6))

projector.story('claire', ('Claire', 'Claire'), rainy=True, opening=[
    line('Thirty fairs, all on film, all in one biscuit tin. The light in them is pure honey.',
         'Ba mươi mùa hội chợ, trên phim cả, nằm gọn trong một hộp bánh quy. Ánh sáng trong đó vàng như mật ong.'),
    line('I want the street to watch itself, on the chapel wall. But all I get is a brown smudge that growls.',
         'Tôi muốn cả phố được xem lại chính mình, trên bức tường nhà nguyện. Mà giờ chỉ có một vệt nâu gầm gừ.',
         'worried'),
    line("Then let's get the light out of the box and onto the wall.", 'Vậy mình đưa ánh sáng ra khỏi hộp, lên tường thôi.', who='nam'),
], after=[
    line('Look at that light! And this little strip was inside? Two people dancing. He treads on her foot in every single frame.',
         'Nhìn ánh sáng kìa! Còn mẩu phim này kẹt bên trong à? Hai người khiêu vũ. Khung hình nào ông ấy cũng giẫm lên chân bà.',
         'surprised'),
    line("It's Walter and Rosa. Not a word to him! He'll find her on the wall, at the fair.",
         'Là ông Walter với bà Rosa. Đừng nói gì với ông nhé! Để ông gặp bà trên tường, ngay giữa hội chợ.', 'happy'),
])
projector.save()
