"""Job 20, Kiki's computer: a cat with a window in its belly. Its tail is the mains cord; a small cat sits on the graphics card."""
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.curves import arc, evenly, smooth
from kit.device import Device, line, pose
from kit.electrics import capacitor, plug
from kit.exploded import explode
from kit.faults import hang_on, knot
from kit.hardware import foot, screw
from kit.letters import HEAVY, text
from kit.materials import BRASS, COPPER, GLASS, STEEL, Material, enamel, fabric, matt, plastic, rubber
from kit.motors import propeller
from kit.outlines import (around, blob, circle, edging, grid, grown, heart, mirrored, moved, oval, polygon, rectangle, ring, scaled,
                          softened, stroke, turned, union)
from kit.pictures import Picture
from kit.placing import beyond, facing
from kit.shapes import ball, box, cylinder, decal, lathe, mould, plate, tube
from kit.solid import DOWN, FAR, LEFT, NEAR, RIGHT, UP, group

CHARCOAL, MILK, PINK, AQUA, LILAC = '#3F4663', '#F6F0E6', '#FF7FB2', '#56DCE6', '#B08CF5'
CASE, BLACK, WHITE = enamel(CHARCOAL, 'charcoal enamel'), plastic('#33343E', 'black plastic'), enamel(MILK, 'white plastic')
CANDY, LINING = enamel(PINK, 'pink plastic'), enamel('#C9C4DC', 'lilac enamel')
DARK = matt('#1E1F2A', 'dark')
FRESH_PASTE = plastic('#56697F', 'fresh paste')
ALLOY, GOLD = STEEL.but(metal=0.55, roughness=0.36), BRASS.but(metal=0.6)

# The inside is drawn in (x, z), as seen through the window; its heights run from the back wall towards the player.
WIDTH, HEIGHT, DEPTH, WALL = 7.4, 7.8, 3.7, 0.2
BROW = 1.0
"""How much taller than its works the case is, for the face."""
TOP, CROWN = HEIGHT / 2 + BROW, HEIGHT + BROW
OUTLINE = rectangle(WIDTH, HEIGHT + BROW, 1.1, (0, BROW / 2))
SHELF = -2.0
BOARD_AT, BOARD_TOP = (-0.85, 0.95), 0.5
CPU, MEMORY, SLOT = (-1.3, 1.85), (0.5, 1.05), -0.85
FAN_HEIGHTS = (1.9, -0.65)
GLASS_SCREWS = [(x, y, 0) for y in (TOP - 0.58, 0.58 - HEIGHT / 2) for x in (-3.12, 3.12)]
BOARD_SCREWS = [(-0.08, 3.3), (1.3, -1.45)]


def inside(solid):
    return facing(solid, NEAR).at(0, DEPTH / 2, HEIGHT / 2)


def point(x, y, height):
    return x, DEPTH / 2 - height, y + HEIGHT / 2


def lit(solid, name, colour):
    return solid.painted(Material('light', colour, 0.3, glow=0.25)).named(name, moves=False, glow=colour)


def fan(size, name, colour):
    """In a square frame half a unit thick, with a ring of light."""
    radius = size * 0.45
    frame = plate(rectangle(size, size, 0.25) - circle(radius, sides=32), 0.42, BLACK, bevel=0.04, under=0)
    struts = plate(around(stroke([(0, 0), (radius, 0.25)], 0.09), 4), 0.05, BLACK, bevel=0)
    halo = lathe([(radius - 0.1, 0.3), (radius + 0.04, 0.3), (radius + 0.04, 0.48, 0.04), (radius - 0.1, 0.48, 0.04)], WHITE, 32)
    pads = decal(grid(circle(0.09, sides=10), 2, 2, size - 0.42), matt(colour, 'print')).at(z=0.42)
    blades = propeller(radius - 0.13, 0.38, 7, WHITE, 0.36) + decal(heart(radius * 0.36), matt(PINK, 'print')).at(z=0.38)
    return frame + struts + pads + lit(halo, f'{name}-light', colour) + blades.named(f'{name}-blades', spin=9).at(z=0.07)


def back_wall():
    picture = Picture('tray', WIDTH, HEIGHT + BROW, '#B9B2D4', 704, (0, BROW / 2))
    cat = softened(rectangle(2.7, 2.0, 0.9) | mirrored(polygon([(0.3, 0.9), (1.2, 1.65), (1.32, 0.2)])), 0.12)
    face = mirrored(circle(0.15, (0.6, 0.05)) | stroke(arc(0.18, 180, 350, (0.18, -0.3)), 0.08) | stroke([(1.0, -0.3), (1.75, -0.15)], 0.07)
                    | stroke([(1.0, -0.5), (1.7, -0.6)], 0.07))
    picture.fill(moved(grown(cat, 0.08), -0.85, 1.3), '#5E4A8A').fill(moved(cat, -0.85, 1.3), MILK).fill(moved(face, -0.85, 1.3), '#5E4A8A')
    picture.fill(text('built by Kiki', 0.36, (-0.85, -0.27), HEAVY), '#5E4A8A')
    picture.fill(text('first try!', 0.24, (-0.3, -0.82), HEAVY), '#D9497F')
    return picture.fill(grid(circle(0.13, (-1.3, -2.9), 6), 9, 3, 0.36), '#4A4560')


def chassis():
    body = mould(OUTLINE, [(0, 0, 0.14), (0, DEPTH, 0.06), (-WALL, DEPTH, 0.03), (-WALL, WALL)], CASE)
    body = body.painted(LINING, lambda centre, normal: normal.xy.dot(centre.xy) < -1)
    body = body.printed(back_wall(), lambda centre, normal: normal.z > 0.99 and centre.z < 1)
    intakes = group(cylinder(1.05, 0.6, sides=32).turn(y=90).at(WIDTH / 2 - 0.4, y, DEPTH / 2) for y in FAN_HEIGHTS)
    outlet = box(3.8, 0.8, 2.2, bevel=0).at(-0.4, TOP, 0.35)
    grille = box(0.08, 0.1, 2.3, CASE, bevel=0).at_each((x, TOP - 0.12, 0.3) for x in np.linspace(-2.1, 1.3, 10))
    lugs = union(circle(0.36, (x, y), 20) for x, y, _ in GLASS_SCREWS) - union(circle(0.13, (x, y), 10) for x, y, _ in GLASS_SCREWS)
    shelf = box(WIDTH - 2 * WALL, 0.12, DEPTH - WALL - 0.3, LINING, bevel=0.03).at(0, SHELF, WALL)
    standoff = plate(circle(0.22, sides=6) - circle(0.14, sides=8), 0.17, GOLD, bevel=0)
    standoffs = standoff.at(z=WALL).at_each([(-3.0, -1.45), (-3.0, 3.1), *BOARD_SCREWS])
    grommets = plate(edging(rectangle(0.4, 1.3, 0.19), 0.12), 0.08, rubber(PINK)) + decal(rectangle(0.36, 1.25, 0.17), DARK)
    strip = lit(box(4.6, 0.14, 0.14, WHITE).at(0, TOP - WALL - 0.08, DEPTH - 0.3), 'strip-light', LILAC)
    shell = inside(body.cut(intakes, outlet) + grille + plate(lugs, 0.12, CASE, bevel=0).at(z=DEPTH - 0.12) + shelf + standoffs + strip
                   + grommets.at_each([(2.15, 1.9, WALL), (2.15, -0.6, WALL)]))
    power = lit(lathe([(0.24, 0), (0.34, 0), (0.33, 0.06), (0.24, 0.06)], WHITE), 'power-light', AQUA) + cylinder(0.22, 0.09, ALLOY, 0.03)
    ports = decal(grid(rectangle(0.2, 0.42, 0.04, (0, 0.5)), 1, 2, 0.62), matt(AQUA, 'print'))
    feet = foot(0.5, 0.86, rubber(PINK)).at_each([(-2.3, 1.1, 0.01), (2.3, 1.1, 0.01)]) + paw().mirrored()
    return shell + (power.at(y=-0.75) + ports).at(2.3, 0.15, CROWN) + feet + sockets() + ears() + tail() + far_side()


def paw():
    """A front foot."""
    toes = group(lathe(arc(0.17, -90, 90, steps=4), CANDY, 10).scaled(1, 0.5, 0.85).at(x, y, 0) for x, y in ((-0.42, -0.86), (0, -1.02), (0.42, -0.86)))
    # It stands right under the case.
    foot_ = lathe(arc(0.82, -90, 90, steps=9), WHITE, 28).scaled(1.05, 1.25, 0.75).at(z=0.18).within(beyond((0, 0, 0.44), DOWN))
    return (foot_ + toes).at(1.75, 0.05 - DEPTH / 2, -0.43)


def ears():
    outline = softened(polygon([(1.15, -0.3), (3.55, -1.1), (3.42, 2.0)]), 0.3, 0)
    inner = softened(polygon([(1.98, 0.16), (3.2, 0.0), (3.14, 1.32)]), 0.14, 0)
    pair = plate(mirrored(outline), 0.8, CASE, bevel=0.24).cut(cylinder(0.15, 1).at(3.12, -0.58, 0.4).mirrored())
    pair += lit(plate(mirrored(inner), 0.08, WHITE, under=0).at(z=0.78), 'ear-lights', PINK)
    return facing(pair, NEAR).at(0, 0.72 - DEPTH / 2, CROWN)


def tail():
    """The mains cord, ringed like a tabby's."""
    x = -WIDTH / 2
    path = [(x - 0.3, 0.6, 1.15), (x - 1.0, 0.45, 1.0), (x - 1.55, 0.1, 1.7), (x - 1.45, -0.2, 2.8), (x - 0.95, -0.35, 3.8), (x - 1.2, -0.4, 4.9)]
    grommet = box(0.5, 0.8, 0.55, CANDY, bevel=0.12).at(x - 0.25, 0.6, 0.88)
    line = evenly(smooth(path), 37)
    cord = tube(line, 0.23, rubber(CHARCOAL), 12).painted(
        rubber(PINK), lambda centre, normal: np.linalg.norm((line[1:] + line[:-1]) / 2 - centre, axis=1).argmin() // 3 % 2)
    return grommet + cord + plug(1.0, WHITE).turn(z=90).turn(x=90, y=-14).at(*path[-1]).at(0.03, 0, -0.1)


def far_side():
    """Somebody walked over the back with wet feet."""
    pads = union(circle(0.15, at, 16) for at in ((-0.36, 0.2), (-0.13, 0.42), (0.15, 0.42), (0.37, 0.2)))
    step = softened(oval(0.34, 0.27, (0, -0.12)), 0.05) | pads
    trail = ((-1.9, -2.5, -35), (-0.35, -1.9, -20), (-1.0, -0.2, -35), (0.65, 0.3, -20), (0.2, 2.0, -35), (1.9, 2.4, -20))
    prints = decal(union(moved(turned(scaled(step, 1.3), lean), x, y) for x, y, lean in trail), matt(PINK, 'print'))
    return facing(prints, FAR).at(0, DEPTH / 2, HEIGHT / 2 + BROW / 2)


def sockets():
    """The back of the machine."""
    shield = plate(rectangle(1.0, 3.0, 0.12, (-0.9, 5.6)), 0.04, ALLOY, bevel=0)
    holes = (decal(grid(rectangle(0.26, 0.5, 0.04, (-0.9, 6.2)), 2, 2, 0.42, 0.7), matt('#3E8FD0', 'print'))
             + group(decal(ring(0.06, 0.15, (-0.9, y)), matt(colour, 'print')) for y, colour in ((5.2, PINK), (4.8, AQUA), (4.4, LILAC))))
    vents = decal(moved(grid(circle(0.11, sides=6), 5, 8, 0.32), 0.6, 5.6) | grid(rectangle(2.4, 0.16, 0.07, (0, 3.0)), 1, 3, 0.36), DARK)
    inlet = plate(rectangle(1.0, 0.7, 0.15, (-0.6, 1.15)), 0.08, BLACK) + box(0.36, 0.55, 0.14, CANDY).at(0.6, 1.15)
    return facing(shield + holes.at(z=0.04) + vents + inlet, LEFT).at(-WIDTH / 2)


def window():
    """The face is on its brow."""
    pane = rectangle(6.2, 6.3, 0.9, (0, -0.3))
    pane = softened(pane - union(circle(0.52, (x, y)) for x, y, _ in GLASS_SCREWS[2:]), 0.22)
    holes = union(circle(0.13, (x, y), 12) for x, y, _ in GLASS_SCREWS)
    frame = plate(grown(OUTLINE, -0.03) - pane - holes, 0.14, CASE, bevel=0.05, under=0)
    bead = plate(edging(grown(pane, 0.1), 0.12), 0.12, CANDY, bevel=0.05, under=0).at(z=0.1)
    brow = TOP - 0.92
    eyes = lit(plate(mirrored(stroke(arc((0.46, 0.4), 12, 168, (1.35, brow - 0.12)), 0.19)), 0.08, WHITE, bevel=0.03, under=0), 'eyes', AQUA)
    whiskers = mirrored(union(stroke([(2.12, brow + step), (2.66, brow + step * 1.9)], 0.07) for step in (-0.2, 0, 0.2)))
    mouth = mirrored(stroke(arc(0.2, 185, 350, (0.2, brow - 0.28)), 0.09))
    cheeks = decal(mirrored(oval(0.2, 0.13, (0.82, brow - 0.36))), matt(PINK, 'print'))
    nose = plate(heart(0.36, (0, brow - 0.08)), 0.08, CANDY, bevel=0.03, under=0)
    face = eyes + nose + decal(whiskers | mouth, matt(MILK, 'print')) + cheeks
    return inside((frame + bead + face.at(z=0.14) + plate(grown(pane, 0.03), 0.04, GLASS, bevel=0).at(z=0.05)).at(z=DEPTH + 0.01))


def front_panel():
    outline = rectangle(DEPTH - 0.2, 6.6, 0.6, (0, 0.45))
    eyes = union(circle(1.12, (0, y), 32) for y in FAN_HEIGHTS)
    guard = union(ring(radius, radius + 0.09) for radius in (0.36, 0.72)) | around(stroke([(0.3, 0), (1.2, 0)], 0.09), 6)
    guards = union(moved(guard, 0, y) for y in FAN_HEIGHTS)
    rims = lathe([(1.06, 0.02), (1.24, 0.02), (1.24, 0.34, 0.07), (1.06, 0.34, 0.07)], WHITE, 36)
    name = decal(text('GG', 0.56, (0, -2.3), HEAVY, 0.1) | mirrored(heart(0.32, (0.95, -2.3))), matt(PINK, 'print')).at(z=0.24)
    lights = group(lit(rims.at(y=y), f'front-light{index}', colour) for index, (y, colour) in enumerate(zip(FAN_HEIGHTS, (PINK, AQUA))))
    panel = plate(outline - eyes, 0.24, CASE, bevel=0.1, under=0) + plate(guards, 0.08, BLACK, bevel=0).at(z=0.1) + name + lights
    return facing(panel, RIGHT).at(WIDTH / 2 + 0.01, 0, HEIGHT / 2)


def dust_filter():
    """Its clip hooks over the glass like a tuft of hair."""
    holes = decal(grid(circle(0.085, sides=6), 15, 9, 0.25), DARK).at(z=0.06)
    outline = rectangle(4.3, 2.7, 0.35)
    frame = plate(outline - grown(outline, -0.2), 0.12, WHITE, bevel=0.04, under=0)
    tuft = polygon([(-0.6, 0.12), (0.6, 0.12), (0.56, -0.3, 0.1), (0.26, -0.14), (0, -0.52, 0.1), (-0.26, -0.14), (-0.56, -0.3, 0.1)])
    clip = box(1.2, 1.2, 0.12, WHITE, bevel=0.04).at(0.4, -1.84) + plate(tuft, 0.12, WHITE, bevel=0.05).turn(x=90).at(0.4, -2.38)
    return (frame + clip + plate(rectangle(4.0, 2.4, 0.2), 0.04, matt('#A9A4C6', 'mesh'), bevel=0).at(z=0.02) + holes).at(-0.4, 0.25, CROWN + 0.01)


def main_board():
    face = Picture('main board', 4.9, 5.3, '#3B3468', 768, BOARD_AT)
    traces = [[(CPU[0] + 0.7, CPU[1] + step), (0.3, CPU[1] + step)] for step in np.linspace(-0.6, 0.6, 8)]
    traces += [[(CPU[0] + step, CPU[1] - 0.8), (CPU[0] + step, 0.5 - step / 2), (CPU[0] + step + 0.5, -step / 2),
                (CPU[0] + step + 0.5, SLOT)]
               for step in np.linspace(-0.6, 0.6, 7)]
    face.fill(union(stroke(trace, 0.05) for trace in traces), '#D8B453').fill(text('NINE LIVES', 0.2, (-1.4, -1.4), HEAVY, 0.1), MILK)
    face.fill(edging(rectangle(2.1, 2.1, 0.1, CPU), 0.04), MILK)
    sheet = plate(rectangle(4.9, 5.3, 0.15, BOARD_AT), 0.12, plastic('#3B3468', 'board edge'), bevel=0.02).printed(face)
    socket = box(1.6, 1.6, 0.1, BLACK).at(*CPU) + decal(grid(circle(0.035, CPU, 6), 9, 9, 0.15), GOLD).at(z=0.1)
    slots = box(0.26, 2.9, 0.16, WHITE).at_each((x, 1.85) for x in MEMORY) + box(2.8, 0.26, 0.3, CANDY).at(-1.3, SLOT)
    slots += box(0.3, 1.06, 0.12, WHITE).at(1.42, 1.4)
    cooler = box(0.5, 2.2, 0.5, ALLOY, bevel=0.08).at(-2.95, 1.55)
    cooler += decal(grid(rectangle(0.36, 0.06, at=(-2.95, 1.55)), 1, 9, 0.22), DARK).at(z=0.5)
    cans = group(capacitor(0.13, 0.3, PINK).at(x, 3.3) for x in (-2.0, -1.55, -1.1, -0.65))
    cell = cylinder(0.3, 0.1, ALLOY, 0.03).at(-2.7, -0.1) + box(0.9, 0.75, 0.16, enamel(AQUA, 'aqua plastic')).at(0.7, -0.15)
    slots += box(2.5, 0.1, 1.68, plastic(LILAC, 'riser'), bevel=0).at(-1.3, SLOT)
    return inside(sheet.at(z=BOARD_TOP - 0.12) + (socket + slots + cooler + cans + cell).at(z=BOARD_TOP))


PASTE = blob([(-0.4, -0.34), (-0.12, -0.45), (0.28, -0.4), (0.43, -0.14), (0.34, 0.16), (0.05, 0.24), (-0.31, 0.19), (-0.44, -0.06)])
"""Pressed flat on the lid."""
LID_TOP = 0.19


def on_processor(solid):
    return inside(solid.at(*CPU, BOARD_TOP + 0.11 + LID_TOP))


def dried_paste():
    cracks = union(stroke(line, 0.035) for line in [
        [(-0.6, 0.1), (-0.2, 0.02), (0.05, 0.16), (0.6, 0.05)], [(-0.15, -0.6), (-0.08, -0.2), (-0.2, 0.02), (-0.1, 0.6)],
        [(0.05, 0.16), (0.2, -0.2), (0.12, -0.6)], [(0.05, 0.16), (0.25, 0.6)]])
    return on_processor(decal(grown(PASTE, 0.03), matt('#4A4038', 'crack')).at(z=0.01)
                        + decal(grown(PASTE, 0.03) - cracks, matt('#9C845C', 'dry paste')).at(z=0.014))


def processor():
    lid = box(1.15, 1.15, 0.12, ALLOY, 0.12)
    lid += decal(text('MEW 8', 0.18, (0, 0.4), HEAVY), DARK).at(z=0.12)
    carrier = box(1.5, 1.5, 0.07, plastic('#2F8F4E', 'chip board'), bevel=0.015)
    carrier += decal(polygon([(-0.72, -0.72), (-0.5, -0.72), (-0.72, -0.5)]), GOLD).at(z=0.07)
    paste = decal(PASTE, FRESH_PASTE).at(z=LID_TOP + 0.005)
    return inside((carrier + lid.at(z=0.07) + paste).at(*CPU, BOARD_TOP + 0.11))


def heatsink():
    fins = box(0.06, 2.2, 1.0, ALLOY, bevel=0).at_each((x, 0, 0.3) for x in np.linspace(-1.05, 1.05, 12))
    pipes = group(tube([(side * (0.3 + 0.95 * abs(x)), y, 0.55 + z) for x, z in [(0, -0.42), *arc((1, 0.42), -60, 90, steps=5)]], 0.09,
                       COPPER, 8)
                  for side in (-1, 1) for y in (-0.6, 0, 0.6))
    return inside((box(1.3, 1.5, 0.34, COPPER) + fins + pipes).at(*CPU, BOARD_TOP + 0.31))


def memory(index):
    spreader = box(0.2, 2.7, 0.75, WHITE, bevel=0.04).at(z=0.14) + box(0.07, 2.6, 0.16, GOLD, bevel=0)
    stripes = decal(grid(polygon([(-0.2, 0.25), (0, 0.25), (0.3, 0.8), (0.1, 0.8)]), 5, 1, 0.45), matt(LILAC, 'print'))
    bar = lit(box(0.24, 2.7, 0.26, WHITE, bevel=0.08).at(z=0.88), f'memory-light{index}', (PINK, AQUA)[index])
    return inside((spreader + facing(stripes, RIGHT).at(0.1).around(2) + bar).at(MEMORY[index], 1.85, BOARD_TOP + 0.17))


def graphics_card():
    """Stood on edge, to show its fans, on a riser from the board."""
    outline = softened(polygon([(-2.45, -1.05), (2.45, -1.05), (2.45, 1.05), (-2.1, 1.05), (-2.45, 0.7)]), 0.15)
    middles = (-1.2, 1.15)
    wells = union(circle(0.88, (x, 0), 32) for x in middles)
    shroud = plate(outline - wells, 0.62, WHITE, bevel=0.08, under=0).at(z=0.1) + plate(outline, 0.12, BLACK, bevel=0.03)
    rotor = propeller(0.82, 0.4, 6, CANDY) + decal(circle(0.17), matt(MILK, 'print')).at(z=0.4)
    fans = group(rotor.named(f'card-blades{index}', spin=11).at(x, 0, 0.3) for index, x in enumerate(middles))
    chevrons = union(stroke([(-0.2, side * 0.85), (-0.02, side * 0.55), (0.16, side * 0.85)], 0.1) for side in (-1, 1))
    lights = lit(plate(chevrons, 0.04, WHITE, bevel=0), 'card-light', AQUA).at(z=0.72)
    words = decal(text('PURR 900', 0.3, weight=HEAVY, spacing=0.1), matt('#D9497F', 'print')).turn(x=-90).at(-0.6, 1.05, 0.42)
    fingers = box(2.5, 0.1, 0.14, GOLD, bevel=0).at(-0.55, -0.03, -0.14)
    return inside((shroud + fans + lights + words + fingers).at(-0.75, SLOT + 0.03, 2.34))


def lucky_cat():
    ink = matt('#33343E', 'print')
    body = ball(0.4, WHITE).scaled(1, 0.9, 0.95).at(z=0.39) + ball(0.4, WHITE).scaled(1.15, 0.9, 0.9).at(z=0.9)
    ear = lathe([(0, 0), (0.18, 0), (0.03, 0.3), (0, 0.3)], CANDY, 10).turn(y=22).at(0.25, 0, 1.12)
    eye = lathe([(0, 0), (0.055, 0), (0, 0.03)], ink, 8).turn(x=90).at(0.17, -0.335, 0.93)
    paw = tube([(0.3, -0.1, 0.5), (0.52, -0.16, 0.62), (0.58, -0.2, 0.95)], 0.1, WHITE, 8) + ball(0.12, CANDY).at(0.58, -0.2, 0.98)
    cat = body + (ear + eye).mirrored() + paw + ball(0.09, GOLD).at(0, -0.35, 0.56) + cylinder(0.45, 0.08, CANDY, 0.03)
    return cat.at(*point(0.85, SLOT + 1.09, 2.72))


def power_supply():
    label = Picture('supply label', 3.55, 1.3, '#33343E', 512)
    bolt = polygon([(-1.15, 0.48), (-1.55, -0.08), (-1.27, -0.08), (-1.38, -0.48), (-0.95, 0.1), (-1.24, 0.1)])
    label.fill(bolt, '#F6BE2C').fill(text('750 W', 0.46, (0.35, 0.12), HEAVY), MILK).fill(rectangle(2.1, 0.1, 0.04, (0.35, -0.38)), PINK)
    block = box(3.55, 1.4, 2.9, BLACK, bevel=0.08).printed(label, lambda centre, normal: normal.z > 0.99)
    guard = decal(circle(1.15), DARK) + plate(union(ring(radius, radius + 0.06) for radius in (0.3, 0.57, 0.84, 1.1))
                                                | around(rectangle(2.3, 0.07), 4), 0.03, ALLOY, bevel=0)
    return inside((block + guard.turn(x=-90).at(0, 0.7, 1.45)).at(-0.97, -2.9, WALL + 0.1))


STRANDS = [fabric(colour, 'braid') for colour in (PINK, MILK, AQUA, MILK, PINK)]


def cables():
    """Five braided strands in their combs, from the supply up to the board."""
    path = np.array([*arc(1, -90, 0, (1.25, -1.95), 9), *((2.25, y) for y in np.linspace(-1.7, 0.5, 9)), *arc(0.65, 0, 90, (1.6, 0.75), 7)])
    # Side by side, however the bunch bends.
    legs = np.gradient(path, axis=0)
    aside = legs[:, ::-1] * (1, -1) / np.linalg.norm(legs, axis=1)[:, None]
    heights = [3.55 - 2.1 * min(1, max(0, (y + 1.6) / 3)) ** 2 - 0.6 * max(0, -2.3 - y) for _, y in path]
    strands = [tube(np.column_stack([path + aside * (index - 2) * 0.21, heights]), 0.105, braid, 6) for index, braid in enumerate(STRANDS)]
    plugs = box(0.42, 1.1, 0.4, BLACK).at(1.05, -2.95, 2.95) + box(0.38, 1.1, 1.0, BLACK).at(1.45, 1.4, 0.6)
    return inside(group(strands) + plugs + box(1.16, 0.16, 0.3, BLACK).at(2.25, -1.2, 3.33))


def thumbscrew():
    return screw(0.56, 0.4, ALLOY) + plate(circle(0.34, sides=12) - circle(0.27, sides=12), 0.08, CANDY, bevel=0.02)


pc = Device('gamingpc', 20, ('Gaming computer', 'Máy tính chơi game'), short_name=('Gaming PC', 'Máy tính'),
            tip=('Take off the glass, and work from the outside in.', 'Tháo mặt kính ra rồi gỡ dần từ ngoài vào trong.'),
            start=pose(spin=-20, tilt=-54), finish=pose(spin=-18, tilt=-56), palette={'body': CHARCOAL, 'trim': PINK, 'light': AQUA})

# Dust alone: chipped edges would show as flakes all over the face.
DUSTY = [{'kind': 'Dust', 'amount': 0.5}]
pc.part('chassis', ('Case', 'Vỏ máy'), chassis(), NEAR, after=['board', 'psu', 'fan0', 'fan1', 'filter'], housing=True, wear=DUSTY)
pc.part('board', ('Main board', 'Bo mạch chủ'), main_board(), NEAR, after=['cpu', 'ram0', 'ram1', 'gpu', 'cables'])
pc.part('cpu', ('Processor chip', 'Chip xử lý'), processor(), NEAR, after=['heatsink'])
pc.part('heatsink', ('Heatsink fins', 'Lá tản nhiệt'), heatsink(), NEAR, after=['cooler'])
pc.part('cooler', ('Cooler fan', 'Quạt tản nhiệt'), inside(fan(2.4, 'cooler', AQUA).at(*CPU, BOARD_TOP + 1.63)), NEAR, after=['glass'])
for index, (height, colour) in enumerate(zip(FAN_HEIGHTS, (PINK, AQUA))):
    pc.part(f'ram{index}', ('Memory module', 'Thanh nhớ'), memory(index), NEAR, after=['cables', 'cat'])
    intake = facing(fan(2.3, f'intake{index}', colour), LEFT).at(*point(WIDTH / 2 - WALL - 0.02, height, DEPTH / 2))
    pc.part(f'fan{index}', ('Case fan', 'Quạt thùng'), intake, NEAR, after=['cables', 'front'])
pc.part('gpu', ('Graphics card', 'Card đồ họa'), graphics_card(), NEAR, after=['cat', 'cables'])
pc.part('cat', ('Lucky cat', 'Mèo may mắn'), lucky_cat(), NEAR, after=['glass'])
pc.part('psu', ('Power supply', 'Bộ nguồn'), power_supply(), NEAR, after=['cables'])
pc.part('cables', ('Power cables', 'Bó dây nguồn'), cables(), NEAR, after=['cat'])
pc.part('glass', ('Glass side', 'Mặt kính'), window(), NEAR, after=['filter'], housing=True, wear=DUSTY)
pc.part('front', ('Front grille', 'Mặt lưới trước'), front_panel(), RIGHT)
pc.part('filter', ('Filter tray', 'Khay lọc bụi'), dust_filter(), UP, wear=[{'kind': 'Yellowed', 'amount': 0.3}])
pc.screws([point(x, y, DEPTH + 0.13) for x, y, _ in GLASS_SCREWS], holds='glass', out=NEAR, solid=thumbscrew())
for index, (place, cover) in enumerate(zip(BOARD_SCREWS, ('glass', 'gpu'))):
    pc.screw(f'b{index}', point(*place, BOARD_TOP), 'board', NEAR, after=[cover], solid=screw(0.5, 0.2))

pc.clean('cooler', 'air', faces=['+z', '-z'], bothSides=True, res=512, tough=0.5)
pc.clean('front', 'air', face='-x', bothSides=True, tough=0.1)
pc.clean('glass', 'brush', face='+z', bothSides=True, res=512, tough=0.6)
pc.clean('filter', 'vacuum', toolSkin='tweezers', face='+y', res=512, tough=0.35)
pc.repair('cpu', ('the paste has dried to dust', 'keo tản nhiệt khô cong'), game='paste', dmgKind='scale')
hang_on(pc, 'cpu', dried_paste())
pc.repair('cables', ('the cables are in one knot', 'dây nguồn rối thành một búi'), game='untangle', board=2)
hang_on(pc, 'cables', inside(knot(0.85, 0.1, STRANDS[:3]).scaled(1, 1, 0.8).at(2.25, -0.1, 2.75)))
pc.plan(role='practice', intro='paste, tweezers', age=['filter:0.01', 'chassis:0.35'], basePart='chassis', twins=True, winTune='rock',
        loose=['cat'], deviceScale=0.86,
        faceUp=[f'{id}:0,0,1' for id in ('cpu', 'gpu', 'board', 'cooler', 'cat', 'glass')] + ['filter:0,1,0', 'front:-1,0,0'])
explode(pc, '+z', cascade=0, aim='0,0.6,0.85', turn=-40, sink=3.6, lift=0.3,
        out=dict(board=3.6, b=4.4, cpu=4.8, heatsink=5.4, cooler=6.2, ram=5, gpu=5, cat=6, psu=3.8, fan=3.4, cables=6.2, glass=7.4,
                 s=8.4, front=1, filter=1))

pc.story('kiki', ('Kiki', 'Kiki'), opening=[
    line('FORTY viewers! Forty! And right at the last boss it went like a hairdryer and fainted!',
         'BỐN MƯƠI người xem! Bốn mươi đó anh! Thế mà vừa tới trùm cuối thì nó rú lên như máy sấy tóc rồi xỉu luôn!', 'worried'),
    line('I built it myself! I only keep snacks on top because it keeps them warm. Is that bad? Your face says that is bad.',
         'Em tự ráp đấy! Em để bánh trên nóc chỉ vì nó giữ ấm thôi mà. Vậy không tốt hả anh? Nhìn mặt anh là biết không tốt rồi.', 'surprised'),
    line('Crumbs out, dust out, fresh paste. The cat can stay.', 'Gắp vụn bánh, thổi bụi, tra keo mới. Con mèo thì được ở lại.', who='nam'),
], after=[
    line("Is it even on? It's ON! It's so quiet I can hear myself lose!",
         'Nó chạy chưa vậy? CHẠY RỒI! Êm tới mức em nghe được tiếng mình thua luôn!',
         'laugh'),
    line('Zoe asked if I could stream the fair live. The whole street! I said yes before she finished.',
         'Chị Zoe hỏi em phát trực tiếp hội chợ được không. Cả khu phố luôn! Chị ấy chưa nói xong em đã gật rồi.', 'happy'),
])
pc.save()
