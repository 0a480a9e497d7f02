"""Job 22, Khai's air fryer: built like a pot-bellied stove, with a porthole in its drawer and a chimney for the hot air."""
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.appliance import ZINC, motor, on_back, on_front, tag, terminals
from kit.curves import arc, evenly, filleted, helix, polar, smooth
from kit.device import Device, line, pose
from kit.electrics import board, capacitor, chip, lead, led, plug, resistor
from kit.exploded import explode
from kit.hardware import places_around, rivet, screw, washer
from kit.letters import HEAVY, text, text_on_arc
from kit.materials import BRASS, BRICK, CREAM, DARK, GLASS, INK, IVORY, MUSTARD, STEEL, TEAL, Material, enamel, fabric, matt, rubber
from kit.outlines import around, blob, circle, grid, moved, oval, polygon, rectangle, ring, scaled, stroke, turned, union
from kit.pictures import Picture
from kit.shapes import ball, box, cylinder, decal, hoop, lathe, mould, plate, rod, sweep, tube, wire
from kit.solid import NEAR, group

SAGE = '#82A088'
BODY, PALE = enamel(SAGE), enamel(CREAM, 'cream enamel')
LINER = Material('liner', '#BFC8CE', 0.36, metal=0.4)
BEECH = Material('beech wood', '#C98B4B', 0.42, coat=0.4)
ELEMENT = Material('element', '#F0642E', 0.35, metal=0.2, glow=0.2)

RADIUS, WAIST, CHAMBER, SIDES = 3.44, 3.05, 2.15, 72
FLOOR, CEILING, DECK, TOP = 0.75, 4.05, 4.25, 7.0
WINDOW = circle(1.1, (0, 2.74), 56)
BELLY = smooth([(2.4, 0.45), (3.02, 0.95), (3.36, 1.75), (RADIUS, 2.55), (3.3, 3.45), (WAIST, DECK)], 3)
DOME = smooth([(WAIST, DECK + 0.14), (3.0, 5.1), (2.68, 5.95), (2.1, 6.62), (1.55, TOP - 0.05)], 4)
SCREWS = places_around(3, 1.1, 90, TOP - 0.35)
DIAL, DIAL_LEAN = (0, -2.645, 5.66), 24
DIAL_OUT = (0, *polar(1, 180 - DIAL_LEAN))
BOARD_AT = (0, -1.53, DECK + 0.2)


def door_outline(margin):
    """Arched, like the door of an oven."""
    return rectangle(4.44 + 2 * margin, 3.2 + 2 * margin, (1.35 + margin, 1.35 + margin, 0.3 + margin, 0.3 + margin), (0, FLOOR + 1.6))


def doorway(margin):
    """Everything in front of the chamber, as a tool."""
    return on_front(plate(door_outline(margin), 4, bevel=0), y=-0.9)


def girth(z):
    return np.interp(z, [height for _, height in BELLY], [radius for radius, _ in BELLY])


def piping(outline, radius, material):
    """A bead along an outline that is seen from the front, laid on the belly."""
    border = evenly(outline.exterior.coords, 65)
    return tube([(x, -np.sqrt((girth(z) + 0.03) ** 2 - x * x), z) for x, z in [*border, border[1]]], radius, material, sides=8)


def rail():
    """It carries the tea towel."""
    arms = group(wire([(3.2, y, 3.42), (RADIUS + 0.35, y, 3.42), (RADIUS + 0.6, y, 3.62)], 0.09, BRASS, 3) for y in (-0.95, 0.95))
    return arms + rod((RADIUS + 0.62, -1.25, 3.68), (RADIUS + 0.62, 1.25, 3.68), 0.19, BEECH, 0.12)


def towel():
    """Folded over the rail; its waves grow towards the hem."""
    steps = np.linspace(-0.82, 0.82, 25)
    cut = polygon([(-0.03, y) for y in steps[::-1]] + [(0.03, y) for y in steps])
    x = RADIUS + 0.62
    path = [(x - 0.27, 0, 2.55), (x - 0.25, 0, 3.1), (x - 0.23, 0, 3.66), *((x + across, 0, z) for across, z in arc(0.23, 150, 30, (0, 3.7), 4)),
            (x + 0.25, 0, 3.6), *((x + 0.27, 0, z) for z in (3.1, 2.5, 1.9, 1.5))]
    cloth = sweep(path, cut, fabric('#FFF4E0', 'tea towel'), crease=80)
    red = fabric('#E8564A', 'tea towel stripe')
    cloth = cloth.painted(red, lambda centre, normal: 0.42 < abs(centre.y) < 0.62 or (centre.z < 1.9 and centre.x > x))
    return cloth.warped(lambda x, y, z: (x + 0.1 * np.sin(y * 5.4) * np.clip((3.6 - z) / 1.6, 0, 1), y * (1 - 0.05 * (3.7 - z)), z))


def leg():
    path = smooth([(2.15, 0, 1.0), (2.72, 0, 0.82), (2.86, 0, 0.2), (2.72, 0, -0.25), (2.95, 0, -0.52)], 4)
    return tube(path, 0.27, BRASS, 14, [1.1, 1.25, 0.95, 0.6, 0.62]) + ball(0.27, BRASS).scaled(1.25, 1.1, 0.8).at(3.0, 0, -0.5)


def garland():
    """Doughnuts, fish and buns round the belly, between two lines."""
    frieze = Picture('frieze', 1.1, 2 * np.pi * 3.35, SAGE, (96, 1536), (2.1, 0))
    for index in range(21):
        frieze.fill(moved(turned(scaled(snack(2 + index % 3), 0.62), -90), 2.1, (index - 10) * frieze.height / 21), CREAM)
    return frieze.fill(grid(rectangle(0.05, 30, at=(2.1, 0)), 2, 1, 0.92), CREAM)


def on_console(solid):
    return solid.turn(x=90 - DIAL_LEAN).at(*DIAL)


def snack(index):
    """Chips, a drumstick, a fish, a doughnut, a bun."""
    return (union(turned(rectangle(0.16, 0.9, 0.03, (x, 0)), -x * 50, (0, -0.5)) for x in (-0.22, 0, 0.22)),
            turned(oval(0.36, 0.28, (0.15, 0)) | stroke([(0, 0), (-0.45, 0)], 0.13) | circle(0.1, (-0.5, 0.07))
                   | circle(0.1, (-0.5, -0.07)), 40),
            oval(0.38, 0.25, (0.12, 0)) | polygon([(-0.15, 0), (-0.55, 0.27), (-0.55, -0.27)]),
            ring(0.16, 0.45),
            (oval(0.48, 0.5, (0, -0.2)) & rectangle(1, 1, at=(0, 0.25))) - grid(stroke([(0, 0.05), (0.05, 0.35)], 0.06), 3, 1, 0.22))[index]


def deck_print():
    sheet = Picture('deck', 6.6, 6.6, '#E9D9AE', 768)
    gust = stroke([polar(0.95 + 0.16 * step, 14 * step) for step in range(7)], 0.16)
    sheet.fill(around(gust, 8), '#E8894A').fill(ring(2.3, 2.85), '#5F8560')
    return sheet.fill(text_on_arc('LITTLE WHIRLWIND', 0.26, 2.57, 270, HEAVY, 0.15)
                      | text_on_arc('HOT AIR ONLY', 0.26, 2.57, 90, HEAVY, 0.15), CREAM)


def base():
    body = lathe([(0, 0.45), *BELLY, (WAIST - 0.2, DECK), (0, DECK)], BODY, SIDES)
    body = body.wrapped(garland(), lambda centre, normal: 1.56 < centre.z < 2.64)
    chamber = circle(CHAMBER + 0.03, sides=48) | rectangle(2 * CHAMBER, 1, at=(0, -0.45))
    body = body.cut(plate(chamber, CEILING - FLOOR, LINER, bevel=0).at(z=FLOOR)).cut(doorway(0))
    body = body.creased(25).printed(deck_print(), lambda centre, normal: normal.z > 0.99 and centre.z > DECK - 0.01)
    band = lathe([(WAIST - 0.2, DECK - 0.02), (WAIST + 0.04, DECK - 0.05, 0.03), (WAIST + 0.15, DECK + 0.05, 0.07),
                  (WAIST + 0.04, DECK + 0.13, 0.03), (WAIST - 0.2, DECK + 0.13)], BRASS, SIDES)
    feet = leg().around(4, 45).cut(doorway(0.02)).cut(cylinder(CHAMBER + 0.06, 1).at(z=FLOOR - 0.03))
    rails = box(0.16, 1.6, 0.08, STEEL).at(CHAMBER - 0.05, -0.1, 1.86).mirrored()
    posts = lathe([(0, 0), (0.24, 0), (0.15, 0.2), (0.15, 0.3), (0, 0.3)], BRASS,
                  12).at_each([(-0.7, BOARD_AT[1]), (0.7, BOARD_AT[1])]).scaled(1, 1, 0.65)
    thermostat = cylinder(0.36, 0.24, IVORY, 0.05) + cylinder(0.26, 0.3, STEEL, 0.04) + box(1.05, 0.16, 0.05, BRASS).at(z=0.12)
    fuse = (cylinder(0.13, 0.6, Material('fuse', '#BFE0E4', 0.1, coat=1))
            + cylinder(0.15, 0.16, STEEL).at_each([(0, 0, -0.08), (0, 0, 0.52)])).turn(x=90).at(0, 0.3, 0.24)
    wires = (lead([(0.36, 1.8, 0.14), (1.1, 1.75, 0.3), (1.75, 1.0, 0.2), (1.8, 0.6, 0.18)], BRICK, 0.055)
             + lead([(1.8, -0.4, 0.18), (1.7, -1.0, 0.25), (1.25, -1.5, 0.06)], MUSTARD, 0.055)
             + lead([(-0.36, 1.8, 0.14), (-1.1, 1.75, 0.3), (-1.75, 1.0, 0.2), (-1.8, 0.5, 0.2)], TEAL, 0.055)
             + lead([(-1.8, -0.35, 0.2), (-1.7, -1.0, 0.25), (-1.25, -1.5, 0.06)], TEAL, 0.055))
    works = (posts + thermostat.turn(z=90).at(1.8, 0.1) + (fuse + box(0.42, 0.95, 0.12, IVORY)).at(-1.8, 0.05) + terminals(3).at(0, 1.8)
             + wires
             + washer(0.14, 0.85, 0.06, ZINC) + decal(circle(0.15), DARK))
    label = tag('Little Whirlwind  1400 W', 2.8, 0.85).turn(x=180).at(z=0.45)
    return body + band + feet + rails + works.at(z=DECK) + label + cord() + rail() + towel()


def cord():
    path = smooth([(0, 3.2, 1.4), (-0.1, 3.8, 1.2), (-0.9, 4.0, 0.3), (-2.2, 3.6, -0.3), (-3.5, 2.5, -0.42), (-4.1, 1.0, -0.4)], 5)
    grommet = on_back(cylinder(0.24, 0.3, rubber(CREAM), 0.08), 0, 3.15, 1.4)
    return tube(path, 0.11, fabric('#D9773A', 'cloth cord'), sides=8) + grommet + plug(0.8).turn(z=-106).at(*path[-1])


def hood():
    inner = [(radius - 0.13, z - 0.05 * (z > 6)) for radius, z in reversed(DOME)]
    well = [(1.5, TOP - 0.35), (0.55, TOP - 0.35), (0.55, TOP - 0.45), (1.6, TOP - 0.45)]
    shell = lathe([*DOME, *well, *inner[2:]], BODY, SIDES)
    shell = shell.cut(cylinder(0.13, 1).at(z=-0.5).at_each(SCREWS), on_console(cylinder(1.17, 1.6, sides=48).at(z=-0.9)))
    lamps = group((washer(0.13, 0.24, 0.2).at(z=-0.1) + led(0.14, colour).named(node, moves=False, glow=colour)).turn(x=86)
                  .at(0, -3.03, 4.84).turn(z=angle) for node, colour, angle in (('heat-lamp', '#FF7A3A', -31), ('ready-lamp', '#9CE86A', 31)))
    rib = tube([(radius + 0.01, 0, z) for radius, z in DOME[2:14]], 0.075, PALE, sides=6)
    return shell + lamps + group(rib.turn(z=90 + angle) for angle in range(-100, 101, 20))


def timer_dial():
    face = Picture('timer face', 2.3, 2.3, CREAM, 512)
    for index in range(5):
        face.fill(moved(scaled(snack(index), 0.34), *polar(0.79, 200 - 55 * index)),
                  ('#D9922A', '#A8642B', '#3E7FB0', '#E0608A', '#A8642B')[index])
    face.fill(text('MINUTES', 0.1, (0, -0.8), HEAVY, 0.1), INK)
    console = lathe([(0.12, -0.1), (1.04, -0.1), (1.04, 0.14), (0.12, 0.14)], PALE, 48).printed(face)
    console += lathe([(1.02, -0.36), (1.16, -0.36), (1.15, 0.2, 0.06), (1.02, 0.2, 0.04)], BRASS, 48)
    return on_console(console)


def timer_knob():
    bar = (plate(stroke([(0, -0.3), (0, 0.32)], 0.2), 0.24, BEECH, bevel=0.08, under=0).at(z=0.24)
           + rivet(0.06, enamel(BRICK)).at(0, 0.28, 0.48))
    return on_console((cylinder(0.5, 0.26, BEECH, 0.09) + bar).turn(z=-55).at(z=0.15) + cylinder(0.09, 0.6, STEEL).at(z=-0.44))


def vent_cap():
    """A chimney with a hat, on a grille."""
    slots = around(stroke([polar(0.98 + 0.08 * step, 8 * step) for step in range(5)], 0.1), 14).simplify(0.008)
    disc = plate(circle(1.46, sides=56) - slots, 0.1, PALE, bevel=0).at(z=0.28)
    rim = lathe([(1.38, 0), (1.48, 0), (1.53, 0.32), (1.62, 0.34), (1.58, 0.46, 0.06), (1.38, 0.44, 0.04)], BRASS, 56)
    pipe = lathe([(0.58, 0.3), (0.88, 0.3), (0.74, 0.55, 0.12), (0.7, 1.3), (0.58, 1.3)], BODY, 32)
    rings = lathe([(0.66, -0.08), (0.8, -0.08, 0.05), (0.8, 0.08, 0.05), (0.66, 0.08)], BRASS, 32).at_each([(0, 0, 0.78), (0, 0, 1.32)])
    posts = cylinder(0.06, 0.5, BRASS).at_each(places_around(4, 0.62, 45, 1.25))
    hat = lathe([(0, 1.62), (1.0, 1.56), (1.16, 1.5, 0.05), (1.14, 1.64, 0.06), (0.34, 2.12, 0.2), (0, 2.16)], BODY, 40)
    knob = lathe([(0, 2.1), (0.16, 2.1), (0.12, 2.2, 0.04), (0.26, 2.38, 0.1), (0.16, 2.54, 0.08), (0, 2.56)], BEECH, 20)
    return (disc + rim + pipe + rings + posts + hat + knob).at(z=TOP - 0.345)


def drawer():
    """Its front is a piece of the belly."""
    skin = lathe([*((radius + 0.05, z) for radius, z in BELLY), *((radius - 0.16, z) for radius, z in reversed(BELLY))], PALE, SIDES)
    view = on_front(plate(WINDOW, 2, bevel=0), y=-2.2)
    front = skin.within(doorway(-0.04)).cut(view).creased(25) + piping(door_outline(-0.12), 0.075, BRASS)
    pane = lathe([(RADIUS - 0.09, 1.6), (RADIUS - 0.06, 1.6), (RADIUS - 0.06, 3.8), (RADIUS - 0.09, 3.8)], GLASS, SIDES).within(view)
    window = piping(WINDOW, 0.17, BRASS) + pane
    pan = mould(circle(CHAMBER - 0.1, sides=56), [(0, 0, 0.25), (0, 0.98, 0.03), (-0.1, 0.98, 0.03), (-0.12, 0.1, 0.2)],
                LINER).at(z=FLOOR + 0.04)
    ribs = plate(around(stroke([polar(0.4 + 0.3 * step, 13 * step) for step in range(5)], 0.22), 6), 0.12, LINER, bevel=0.06,
                 under=0).at(z=FLOOR + 0.13)
    tongue = box(1.6, 1.2, 0.5, LINER).at(0, -2.62, 1.05).within(lathe([(0, 0.45), *BELLY, (0, DECK)], LINER, SIDES))
    posts = group(rod((x, -3.1, 1.28), (x, -4.0, 1.28), 0.12, BRASS, 0.04) + washer(0.1, 0.24, 0.12).turn(x=90).at(x, -3.22, 1.28)
                  for x in (-0.72, 0.72))
    grip = lathe([(0, -1.15), (0.2, -1.15, 0.1), (0.27, -0.6, 0.2), (0.23, 0), (0.27, 0.6, 0.2), (0.2, 1.15, 0.1), (0, 1.15)], BEECH, 20)
    return front + window + pan + ribs + tongue + posts + grip.turn(y=90).at(0, -4.02, 1.28)


def rack():
    reach = CHAMBER - 0.14
    bars = group(rod((x, -half, 0), (x, half, 0), 0.05, STEEL) for x in np.linspace(-1.7, 1.7, 9) for half in [np.sqrt(reach ** 2 - x ** 2)])
    ties = group(rod((-1.85, y, -0.03), (1.85, y, -0.03), 0.05, STEEL) for y in (-0.75, 0.75))
    return (bars + ties + hoop(reach, 0.14, STEEL)).at(z=2.02)


def doughnut():
    dough = hoop(0.68, 0.78, Material('dough', '#D9984A', 0.7, glow=0.08))

    def dripping(x, y, z):
        low = z < 0.2 and np.hypot(x, y) > 0.9
        return x, y, z + low * 0.09 * np.sin(7 * np.arctan2(y, x))

    icing = lathe([*arc(0.42, 8, 165, (0.68, 0), 7), (0.68, 0.1)], Material('icing', '#F58FB4', 0.3, coat=0.6, glow=0.1),
                  56).warped(dripping)
    sprinkles = group(box(0.2, 0.06, 0.05, matt(('#FFF6E2', MUSTARD, '#4FC8BC')[index % 3], 'sprinkle'), bevel=0).turn(z=index * 67)
                      .turn(y=np.degrees(np.arcsin(offset / 0.42)))
                      .at(0.68 + offset, 0, np.sqrt(0.42 ** 2 - offset ** 2) - 0.01).turn(z=index * 20)
                      for index in range(18) for offset in [0.17 * np.sin(index * 2.4)])
    return (dough + icing + sprinkles).at(0, -1.35, 2.48)


def heater():
    spiral = [(x, y, 0) for x, y, _ in helix(0.6, 0, 2.75, 2.05, steps=28)]
    element = tube(spiral, 0.11, ELEMENT, sides=8).named('fryer-element', moves=False, glow='#FF5A1E')
    # Two arms reach the wall of the chamber, the third carries the block.
    spider = group(box(reach, 0.3, 0.04, ZINC, bevel=0).at(reach / 2, 0, -0.15).turn(z=angle)
                   for reach, angle in ((2.5, 60), (2.5, 120), (2.05, 270))) + cylinder(0.45, 0.06, ZINC).at(z=-0.16)
    block = box(1.5, 0.95, 0.3, IVORY, 0.15).at(0, -2.45, -0.15) + cylinder(0.16, 0.26, IVORY, 0.04).at(0.6, 0, -0.13)
    pins = on_front(washer(0.05, 0.12, 0.04), y=-2.92).at(0.4).mirrored()
    return (element + spider + block + pins).scaled(0.86, 0.86, 1).at(z=3.48)


def fan():
    blade = plate(blob([(0.3, -0.12), (0.9, -0.4), (1.45, -0.3), (1.5, 0.2), (1.0, 0.36), (0.3, 0.12)], 3), 0.04, enamel('#E8894A', 'fan'),
                  bevel=0)
    hub = lathe([(0.09, -0.14), (0.42, -0.14, 0.05), (0.42, 0.14, 0.1), (0.09, 0.2)], BRASS, 20)
    return (blade.turn(x=24).around(7) + hub).named('fryer-fan', spin=14).at(z=DECK + 1.72)


def fan_guard():
    """Three legs over the fan; the hood is screwed to them."""
    leg = tube(filleted([(2.3, 0, DECK + 0.03), (2.2, 0, 5.6, 0.6), (1.6, 0, TOP - 0.62, 0.3), (1.25, 0, TOP - 0.6)], 3), 0.1, ZINC,
               sides=8)
    nut = washer(0.13, 0.27, 0.26).at(1.1, 0, TOP - 0.73) + cylinder(0.24, 0.08, ZINC, 0.03).at(2.3, 0, DECK + 0.005)
    return (leg + nut).around(3, 90) + hoop(2.02, 0.12, ZINC).at(z=5.85)


def timer_board():
    traces = [[(-1, -0.3), (-0.6, -0.3), (-0.4, -0.1)], [(1, -0.3), (0.55, -0.3)], [(-1, 0.3), (-0.3, 0.3)],
              [(0.3, 0.33), (0.8, 0.33), (1, 0.1)]]
    sheet = board(rectangle(2.5, 1.3, 0.25), traces, 0.08, print_=text('TIMER', 0.13, (0, -0.48), HEAVY), name='timer board', pixels=384)
    bell = lathe([(0, 0), (0.34, 0), *arc((0.34, 0.28), 0, 90, (0, 0.08))], BRASS) + rivet(0.07).at(z=0.35)
    fitted = bell.at(0.65, 0.08) + chip(0.55, 0.28, 4).at(-0.1, 0.05) + capacitor(0.15, 0.36).at(-0.85, 0) + resistor(0.4).at(-0.2, 0.45)
    return (sheet + fitted.at(z=0.08)).at(*BOARD_AT)


fryer = Device('airfryer', 22, ('Air fryer', 'Nồi chiên không dầu'), short_name=('Air fryer', 'Nồi chiên'),
               tip=('The screws are under the vent cap.', 'Ốc nằm dưới nắp thoát khí.'),
               start=pose(spin=-24, tilt=-42), finish=pose(spin=-20, tilt=-44), palette={'body': SAGE, 'drawer': CREAM})
fryer.part('base', ('Body', 'Thân nồi'), base(), after=['motor', 'board', 'heater'], housing=True)
fryer.part('drawer', ('Drawer', 'Ngăn chiên'), drawer(), NEAR)
fryer.part('doughnut', ('Doughnut', 'Bánh vòng'), doughnut(), NEAR, after=['drawer'],
           found=('A practice doughnut', 'Một chiếc bánh vòng làm thử'))
fryer.part('rack', ('Steel rack', 'Vỉ chiên'), rack(), NEAR, after=['doughnut'])
fryer.part('heater', ('Heater', 'Mâm nhiệt'), heater(), NEAR, after=['rack'])
fryer.part('cap', ('Vent cap', 'Nắp thoát khí'), vent_cap(), twist=True)
fryer.part('knob', ('Timer knob', 'Núm hẹn giờ'), timer_knob(), DIAL_OUT)
fryer.part('dial', ('Timer dial', 'Mặt số hẹn giờ'), timer_dial(), DIAL_OUT, after=['knob'])
fryer.part('hood', ('Top cover', 'Chụp trên'), hood(), after=['dial'], housing=True)
fryer.part('guard', ('Fan guard', 'Lồng quạt'), fan_guard(), after=['hood'])
fryer.part('fan', ('Fan', 'Cánh quạt'), fan(), after=['guard'])
fryer.part('motor', ('Motor', 'Mô-tơ'), motor(0.75, 1.3, TEAL, 0.55).at(z=DECK + 0.065), after=['fan'])
fryer.part('board', ('Timer board', 'Bo hẹn giờ'), timer_board(), after=['fan'])
fryer.screws(SCREWS, holds='hood', after=['cap'], solid=screw(0.52, 0.4))

fryer.clean('drawer', 'spray', toolSkin='crustscraper', face='+y', bothSides=True, res=512, tough=0.6)
fryer.clean('hood', 'sponge', face='+y', res=512, tough=0.2)
fryer.repair('board', ("icing has set on the timer's contacts", 'đường phủ đóng cứng trên tiếp điểm hẹn giờ'), game='rewire', tier=1,
             dmgKind='scale')
fryer.repair('heater', ("the heater's circuit is broken", 'mạch mâm nhiệt bị hở'), game='rotate', tier=2, dmgKind='burn', dmgScale=1.2)
fryer.plan(role='practice', intro='crust scraper', basePart='base', loose=['knob'],
           faceUp=['dial:0,0,1', 'drawer:0,1,0', 'hood:0,1,0', 'heater:0,1,0'])
explode(fryer, aim='0,1,0.2', cascade=0, sink=3.2, last='cap', lift=0,
        out=dict(drawer=2, rack=1.4, heater=0.8, knob=1.9, dial=1, motor=0.8, board=0.8, fan=1.6, guard=2.6, hood=5.2, s=6.2, cap=7),
        y=dict(knob=5.2, dial=5.2))

fryer.story('khai', ('Khai', 'Chú Khải'), rainy=True, opening=[
    line('This is for vegetables. A serious café does not need tricks. It has simply stopped, that is all.',
         'Cái này tôi dùng nướng rau củ. Quán cà phê đứng đắn thì cần gì chiêu trò. Tự dưng nó ngừng chạy, thế thôi.', 'serious'),
    line('These vegetables smell of icing, Khai.', 'Rau củ nhà chú sao thơm mùi đường thế.', who='nam'),
    line("Sixty doughnuts a night, with the blinds down! Phúc says I'll come second at the fair. Second!",
         'Mỗi đêm sáu chục cái bánh vòng, buông rèm kín mít! Ông Phúc bảo hội chợ này tôi về nhì. Về nhì đấy!', 'worried'),
], after=[
    line('Listen to it purr! And you found number fifty-nine. That was my roundest.',
         'Nghe nó chạy êm chưa kìa! Cậu còn tìm ra cái số năm mươi chín nữa. Cái tròn nhất của tôi đấy.', 'happy'),
    line('Between us: I bought one of his, to study it. I studied four. The man is an artist.',
         'Nói nhỏ cậu nghe: tôi mua một cái của ông ấy về nghiên cứu. Nghiên cứu hết bốn cái. Ông ấy đúng là nghệ sĩ.', 'happy'),
])
fryer.save()
