"""Job 32, Phúc's and Khai's ice machine. It is a mountain: the cable car is the crank, and the snow falls into the cup in its tunnel."""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[1]))

from kit.appliance import on_back, on_front
from kit.curves import arc, polar, smooth
from kit.device import line, pose
from kit.exploded import explode
from kit.hardware import gear, screw, washer
from kit.letters import HEAVY, text, text_on_arc
from kit.materials import BRICK, CREAM, DARK, INK, MUSTARD, STEEL, Material, enamel, matt, metal, plastic, rubber
from kit.outlines import around, circle, fluted, grown, polygon, rectangle, softened, stroke, turned, union
from kit.pictures import Picture
from kit.recipe import Recipe, kit
from kit.placing import Wall
from kit.shapes import ball, box, cylinder, decal, hoop, lathe, loft, plate, rod, tube, wire
from kit.solid import FAR, NEAR, Solid, group

COBALT, SNOW = '#2450C4', '#F7FBFF'
ROCK, DEEP = enamel(COBALT, 'cobalt enamel'), enamel('#17348C', 'deep enamel')
WHITE, RED, SUN = enamel(SNOW, 'snow enamel'), enamel(BRICK, 'red enamel'), enamel(MUSTARD, 'yellow enamel')
ICE = Material('ice', '#BFE8F7', 0.12, coat=1)
WOOD = Material('wood', '#A8683A', 0.6, coat=0.2)
GOLD = metal('#EDBB5A', 'brass', 0.28)
ALUMINIUM = Material('aluminium', '#DDE4EA', 0.3, metal=0.55, coat=0.4)

# Heights of the mountain, and how wide it is there.
GROUND, RIDGE, PEAK = 0.6, 6.1, 7.7
SLOPE = [(GROUND, 3.15), (1.9, 2.85), (3.2, 2.4), (4.5, 1.95), (5.4, 1.62), (RIDGE, 1.42)]
FACETS = 11
DRUM, WELL = 4.0, 1.12
GATE = -2.95
CUP = (0, -2.45)
# All on the near side: the peak would hide one behind it.
CAP_SCREWS = [(*polar(1.27, degrees), 6.86) for degrees in (190, 270, 350)]
HATCH = 2.75
HATCH_SCREWS = [(-1.23, 2.88), (1.23, 0.86)]
CAR = 38


def width_at(z):
    heights, widths = zip(*SLOPE)
    return float(np.interp(z, heights, widths))


def crag():
    """Facets like those of a cut stone, no two alike."""
    random = np.random.RandomState(32)
    points, rings = [], []
    for level, (z, radius) in enumerate(SLOPE):
        rings.append(range(len(points), len(points) + FACETS))
        rough = 0 if level == len(SLOPE) - 1 else 0.09
        points += [(*polar(radius * (1 + rough * random.uniform(-1, 1)), 360 * (index + level % 2 / 2) / FACETS),
                    z + (0.14 * random.uniform(-1, 1) if 0 < level < len(SLOPE) - 1 else 0)) for index in range(FACETS)]
    faces = [tuple(rings[0])[::-1], tuple(rings[-1])]
    for level, (low, up) in enumerate(zip(rings, rings[1:])):
        for index in range(FACETS):
            after = (index + 1) % FACETS
            if level % 2:
                faces += [(low[index], up[after], up[index]), (low[index], low[after], up[after])]
            else:
                faces += [(low[index], low[after], up[index]), (low[after], up[after], up[index])]
    return Solid.of(points, faces, ROCK, crease=4).bevelled(0.07, 1).creased(30)


def arch(width, height):
    """A tunnel's outline, its floor at 0."""
    return rectangle(width, height - width / 2, at=(0, (height - width / 2) / 2)) | circle(width / 2, (0, height - width / 2), 40)


def ground():
    """Snow to drive the sledge on, and blue sides with the machine's name."""
    outline = softened(circle(3.35) | rectangle(9, 4.2, 1.6, (0, -0.1)) | circle(1.95, (0, -2.3)), 0.5, 0.8)
    slab = plate(outline, GROUND, WHITE, bevel=0.12, under=0.06).painted(DEEP, lambda centre, normal: centre.z < GROUND * 0.55)
    feet = cylinder(0.35, 0.18, rubber('#2B3350'), 0.05, 16).at_each([(x, y, -0.17) for x in (-3.1, 3.1) for y in (-1.3, 1.1)])
    return slab + feet


def chalet():
    """The switch lives here. Its windows light up."""
    walls = box(1.3, 1.1, 0.85, WOOD, 0.05, 0.03)
    roof = plate(polygon([(-0.95, 0, 0.08), (0.95, 0, 0.08), (0, 0.78, 0.12)]), 1.5, RED, bevel=0.05).turn(x=90).at(0, 0.75, 0.8)
    drift = polygon([(-0.62, 0.34), (0, 0.85, 0.12), (0.62, 0.34), (0.4, 0.3), (0.2, 0.42), (0, 0.34), (-0.25, 0.42), (-0.45, 0.3)])
    snow = plate(drift, 1.6, WHITE, bevel=0.05).turn(x=90).at(0, 0.8, 0.76)
    windows = on_front(plate(rectangle(0.3, 0.32, 0.04), 0.05, Material('window', '#FFE08A', 0.3, glow=0.25), bevel=0.01)).at_each(
        [(-0.34, -0.55, 0.5), (0.34, -0.55, 0.5)]).named('chalet-light', False, glow='#FFD070')
    door = on_front(plate(rectangle(0.26, 0.5, 0.04), 0.06, SUN, bevel=0.02), 0, -0.55, 0.26)
    chimney = box(0.24, 0.24, 0.6, WOOD, bevel=0.03).at(0.38, 0.2, 1.1) + box(0.3, 0.3, 0.1, WHITE, bevel=0.04).at(0.38, 0.2, 1.68)
    return walls + roof + snow + windows + door + chimney


def skier(wall):
    """Two tracks wind down from the ridge, with somebody small at the end of them."""
    bends = smooth([(0.55, 5.2), (1.15, 4.75), (0.75, 4.25), (1.5, 3.75), (1.15, 3.3), (1.75, 2.85)], 6)
    tracks = []
    for side in (-0.06, 0.06):
        spots = [wall.spot((x + side, 0, z + side)) for x, z in bends]
        tracks.append(tube([tuple(np.add(place, np.multiply(normal, 0.01))) for place, normal in spots], 0.035, WHITE, 5))
    legs = cylinder(0.1, 0.2, DEEP, 0.03).at(z=0.06)
    coat = lathe([(0, 0.2), (0.2, 0.2, 0.05), (0.13, 0.52, 0.08), (0, 0.56)], RED, 14)
    head = ball(0.14, plastic('#F2C49A', 'face')).at(z=0.64) + lathe([(0, 0.68), (0.15, 0.68), (0.1, 0.8, 0.04), (0, 0.9)], SUN, 12)
    skis = box(0.09, 0.75, 0.05, SUN, 0.04, 0.015).at_each([(-0.1, 0, 0), (0.1, 0, 0)])
    place, normal = wall.spot((1.92, 0, 2.62))
    body = (legs + coat + head).scaled(1.25).aim(np.add(normal, (0, 0, 0.9)))
    return group(tracks) + (skis.scaled(1.25).turn(z=100).aim(normal) + body).at(*place)


def mountain():
    portal = arch(2.5, 2.5)
    gate = on_front(plate(grown(portal, 0.4) & rectangle(4, 4, at=(0, 2)), 2.2, WHITE, bevel=0.14), 0, GATE + 2.2, GROUND - 0.02)
    porch = on_back(plate(rectangle(2.95, 2.6, 0.25, (0, 1.3)), 1.6, DEEP, bevel=0.1), 0, HATCH - 1.6, GROUND - 0.02)
    rock = (crag() + gate + porch).cut(
        cylinder(WELL, 4, matt('#9CC4EE', 'well')).at(z=DRUM - 0.42),
        on_front(plate(portal, 4, ICE, bevel=0), 0, -0.55, GROUND - 0.05),
        on_back(plate(rectangle(2.2, 2.05, 0.15, (0, 1.3)), 3.4, matt('#4A69C4', 'bay'), bevel=0), 0, 0.75, GROUND),
        on_back(plate(rectangle(3.1, 2.9, at=(0, 1.4)), 2, DEEP, bevel=0), 0, HATCH - 0.01, GROUND - 0.05),
        cylinder(0.13, 1, DARK).at_each([(x, y, z - 0.9) for x, y, z in CAP_SCREWS]),
        *(on_back(cylinder(0.12, 1, DARK), x, HATCH - 0.8, z) for x, z in HATCH_SCREWS))
    branch = stroke([(0, 0), (0.86, 0)], 0.09) | stroke([(0.42, 0.2), (0.55, 0), (0.42, -0.2)], 0.07)
    branch |= stroke([(0.66, 0.14), (0.76, 0), (0.66, -0.14)], 0.06)
    snowflake = decal(around(branch, 6, 30), matt(SNOW, 'print')).at(z=DRUM - 0.42)
    name = decal(text_on_arc('MOUNT BRRR', 0.24, 1.45, 90, HEAVY, 0.16), matt(COBALT, 'print')).at(0, 1.25)
    wires = group(wire([(x, 0.7, 1.95), (x, 0.82, 1.85), (0.8 * x, 0.85, 1.5), (0.6 * x, 0.7, 1.2)], 0.05, plastic(colour, f'wire {colour[1:]}'), 4)
                  for x, colour in ((-0.8, BRICK), (0.8, MUSTARD)))
    return (ground() + rock + snowflake + on_front(name, 0, GATE, GROUND - 0.02) + chalet().turn(z=18).at(-3.35, -0.75, GROUND) + wires
            + skier(Wall(crag(), NEAR)) + penguin().turn(z=-24).at(1.42, -3.3, GROUND))


def snow_cap():
    """It has melted and frozen again all round its edge."""
    angles = np.arange(0, 360, 6)
    drip = 0.5 + 0.3 * np.sin(np.radians(5 * angles + 40)) + 0.2 * np.sin(np.radians(8 * angles))
    hang = RIDGE - 0.32 - 0.62 * drip ** 1.6

    def ring_of(radius, heights):
        return [(*polar(float(size), float(angle)), float(z)) for size, angle, z in
                zip(np.broadcast_to(radius, angles.shape), angles, np.broadcast_to(heights, angles.shape))]

    skirt = np.array([width_at(z) for z in hang]) * 1.1 + 0.03
    lumps = 1 + 0.05 * np.sin(np.radians(3 * angles + 10)) + 0.03 * np.sin(np.radians(7 * angles))
    inside = [ring_of(0.2, RIDGE + 0.02), ring_of(1.5, RIDGE + 0.02), ring_of(skirt, hang)]
    outside = [ring_of(skirt + 0.1, hang - 0.04), ring_of(skirt + 0.2, hang + 0.06), ring_of(skirt + 0.17, hang + 0.2),
               ring_of(1.76 * lumps, RIDGE + 0.05), ring_of(1.45 * lumps, 6.55), ring_of(1.02 * lumps, 7.05), ring_of(0.7 * lumps, 7.42),
               ring_of(0.52, PEAK - 0.04), ring_of(0.4, PEAK), ring_of(0.1, PEAK)]
    seats = cylinder(0.3, 0.5, GOLD, 0.05).at_each([(x, y, z - 0.5) for x, y, z in CAP_SCREWS])
    return loft(inside + outside, WHITE, 60) + seats


def cable_car():
    """Turn it to shave the ice. A sun hangs at the other end, to keep the balance."""
    hub = washer(0.2, 0.44, 0.22, GOLD) + cylinder(0.3, 0.33, RED, 0.06).at(z=0.01) + ball(0.17, GOLD).at(z=0.42)
    arm = rod((-1.9, 0, 0.14), (2.45, 0, 0.14), 0.09, STEEL) + hoop(0.16, 0.09, GOLD).turn(y=90).at_each([(-1.85, 0, 0.14), (2.4, 0, 0.14)])
    cabin = box(1.15, 0.86, 0.86, RED, 0.18, 0.12) + box(1.2, 0.9, 0.1, SUN, 0.2, 0.03).at(z=0.26)
    glass = Material('cabin window', '#CBEBF8', 0.15, coat=1)
    cabin += box(0.92, 0.9, 0.32, glass, 0.05, 0.02).at(z=0.44) + box(1.19, 0.6, 0.32, glass, 0.05, 0.02).at(z=0.44)
    cabin += box(0.1, 0.93, 0.34, RED, bevel=0.02).at(z=0.43) + box(1.28, 1.0, 0.12, WHITE, 0.2, 0.05).at(z=0.84)
    hanger = rod((0, 0, 0.9), (0, 0, 1.35), 0.06, STEEL)
    rays = plate(fluted(0.5, 12, 0.1), 0.16, SUN, bevel=0.05).at(z=-0.08) + cylinder(0.33, 0.24, enamel('#F9D65A', 'sun'), 0.06).at(z=-0.12)
    smile = union(circle(0.04, (x, 0.06), 10) for x in (-0.1, 0.1)) | stroke(arc(0.13, 210, 330, (0, 0.02), 6), 0.035)
    sun = on_front(rays + decal(smile, matt(INK, 'ink')).at(z=0.12)).turn(z=CAR) + rod((0, 0, 0.35), (0, 0, 0.95), 0.05, STEEL)
    return (hub + arm + (cabin + hanger).at(2.4, 0, -1.25) + sun.at(-1.85, 0, -0.85)).turn(z=-CAR).at(z=PEAK + 0.01)


def drum():
    """The ice goes in at the top."""
    can = lathe([(0, 0), (0.95, 0, 0.06), (1.02, 0.14, 0.04), (1.02, 1.72), (1.07, 1.76, 0.03), (1.07, 1.86, 0.03), (0.92, 1.86, 0.03),
                 (0.92, 0.1), (0, 0.1)], ALUMINIUM, 44)
    ribs = group(hoop(1.02, 0.08, ALUMINIUM).at(z=z) for z in (0.5, 1.25))
    cubes = ((-0.36, -0.34, 20, 8), (0.42, -0.22, -14, -10), (0.02, 0.42, 40, 6))
    blocks = group(box(0.74, 0.74, 0.7, ICE, 0.1, 0.1).turn(x=tilt, z=turn).at(x, y, 1.12) for x, y, turn, tilt in cubes)
    return (can + ribs + blocks + cylinder(0.85, 1.1, ICE).at(z=0.12)).at(z=DRUM)


def blade():
    """Three knives in a wheel, and the teeth that turn it."""
    slots = union(turned(rectangle(0.16, 0.62, 0.06, (0, 0.58)), 120 * index + 14) for index in range(3))
    disc = plate(circle(0.98) - slots, 0.16, STEEL, bevel=0.04).at(z=0.14) + gear(30, 0.062, 0.12, GOLD, 0)
    knife = box(0.14, 0.6, 0.05, RED, bevel=0.01).at(0.11, 0.58, 0.3)
    return (disc + group(knife.turn(z=120 * index + 14) for index in range(3)) + cylinder(0.2, 0.36, GOLD, 0.04)).at(z=DRUM - 0.4)


def spout():
    """Icicles hang round the place where the snow comes out."""
    inner = grown(arch(2.5, 2.5), -0.05)
    rim = (inner - grown(inner, -0.2)) & rectangle(4, 2, at=(0, 2.3))
    frost = Material('icicle', '#8FD8F4', 0.1, coat=1)
    icicles = group(lathe([(0, 0.08), (0.12, 0.08), (0.09, -0.4 * length), (0, -length)], frost, 8)
                    .at(1.04 * math.cos(math.radians(angle)), GATE + 0.22, GROUND + 1.25 + 1.04 * math.sin(math.radians(angle)))
                    for angle, length in zip(range(14, 170, 19), (0.5, 0.72, 0.44, 0.56, 0.3, 0.5, 0.42, 0.76, 0.52)))
    chute = lathe([(0.38, 0), (0.5, 0, 0.05), (0.58, 0.34, 0.04), (0.38, 0.34)], GOLD, 28).at(*CUP, 2.6)
    return on_front(plate(rim, 0.4, WHITE, bevel=0.09), 0, GATE + 0.45, GROUND) + icicles + chute


def cup():
    """A glass like those that stand on every café table of the street."""
    tulip = lathe([(0, 0), (0.56, 0, 0.04), (0.56, 0.08, 0.04), (0.16, 0.2, 0.1), (0.16, 0.34, 0.08), (0.6, 0.62, 0.2), (0.78, 1.22, 0.03),
                   (0.72, 1.22, 0.03), (0.54, 0.68, 0.16), (0, 0.5)], Material('milk glass', '#7FE0D0', 0.12, coat=1), 36)
    band = lathe([(0.68, 0.98), (0.8, 0.98, 0.03), (0.82, 1.1, 0.03), (0.7, 1.1)], GOLD, 36)
    return (tulip + band + cylinder(0.5, 0.1, GOLD).at(z=-0.09)).at(*CUP, GROUND + 0.27)


def tray():
    """A frozen lake, for what misses the cup."""
    lake = Picture('lake', 2.5, 3.6, '#BDE9F7', 320, (0, -2.55), grainy=True)
    lake.wash(lake.noise(3, 4, 6) * 0.5, '#8FD0EC')
    for start in (0, 130, 250):
        track = [polar(0.7 + 0.15 * math.sin(math.radians(3 * angle)), angle, (0.1, -2.7)) for angle in range(start, start + 110, 10)]
        lake.fill(stroke(track, 0.03), '#FFFFFF', 0.9)
    outline = softened(rectangle(2.2, 2.4, at=(0, -1.9)) | circle(1.1, (0, -3.1)), 0.05)
    rim = plate(outline - grown(outline, -0.1), 0.08, WHITE, bevel=0.03, under=0).at(z=0.14)
    lake = plate(outline, 0.16, ICE, bevel=0.04).printed(lake)
    return (lake + rim + ball(0.15, GOLD).scaled(1.6, 1, 0.7).at(0, -4.22, 0.1)).at(z=GROUND + 0.01)


def penguin():
    """It only came to look."""
    coat, orange = enamel('#22284A', 'penguin'), SUN
    body = ball(0.3, coat).scaled(1, 0.9, 1.35).at(z=0.38) + ball(0.24, WHITE).scaled(0.9, 0.7, 1.2).at(0, -0.13, 0.34)
    head = ball(0.21, coat) + lathe([(0, 0), (0.07, 0), (0, 0.17)], orange, 8).turn(x=90).at(0, -0.18, -0.01)
    eyes = ball(0.035, WHITE).at_each([(-0.08, -0.18, 0.07), (0.08, -0.18, 0.07)])
    feet = ball(0.11, orange).scaled(1, 1.5, 0.4).at_each([(-0.13, -0.12, 0.03), (0.13, -0.12, 0.03)])
    scarf = hoop(0.2, 0.1, RED).at(z=0.69) + box(0.1, 0.06, 0.3, RED, bevel=0.02).at(0.14, -0.22, 0.4)
    return body + (head + eyes).at(z=0.86) + feet + scarf


def hatch():
    """A map of the runs. Each is a syrup."""
    runs = Picture('piste map', 2.85, 2.5, CREAM, 512, (0, 1.25))
    # The ground hides what is low on it from whoever turns the machine round.
    runs.fill(text('RUNS OPEN', 0.17, (0, 2.25), HEAVY, 0.08), INK)
    runs.fill(polygon([(-1.2, 0.35), (0, 2.05, 0.1), (1.2, 0.35)]), COBALT)
    runs.fill(polygon([(-0.3, 1.65), (0, 2.05, 0.1), (0.3, 1.65), (0.14, 1.55), (0, 1.66), (-0.15, 1.55)]), SNOW)
    for colour, way in (('#F05A66', [(0, 1.6), (-0.25, 1.3), (-0.1, 1.0), (-0.62, 0.53)]),
                        ('#7EDB5A', [(0.03, 1.6), (0.2, 1.26), (0.02, 0.92), (0.2, 0.48)]),
                        ('#FFC83C', [(0.08, 1.6), (0.42, 1.22), (0.4, 0.92), (0.82, 0.53)])):
        runs.fill(stroke(smooth(way, 5), 0.09), colour)
    runs.fill(text('1', 0.2, (-0.78, 0.5), HEAVY) | text('2', 0.2, (0.02, 0.5), HEAVY) | text('3', 0.2, (0.62, 0.5), HEAVY), SNOW)
    panel = rectangle(2.85, 2.5, 0.22, (0, 1.25)) - union(circle(0.1, (-x, z - GROUND)) for x, z in HATCH_SCREWS)
    return on_back(plate(panel, 0.14, enamel(CREAM, 'cream enamel'), bevel=0.03).printed(runs), 0, HATCH + 0.01, GROUND + 0.02)


def board():
    sheet = kit('pcb', w=2.1, l=0.95, t=0.08, seed=9, color='#1d7f6a', chips=[[-0.55, 0.05, 0.5, 0.45], [0.2, -0.2, 0.3, 0.25]],
                caps=[[0.75, 0.22, 0.13, 0.3, '#c23a26'], [0.75, -0.15, 0.13, 0.3, '#c23a26']])
    spacers = cylinder(0.07, 0.14, GOLD, sides=10).at_each([(x, y, -0.14) for x in (-0.93, 0.93) for y in (-0.36, 0.36)])
    return on_back(sheet + spacers, 0, 0.95, GROUND + 1.72)


def syrup():
    """Strawberry, lime and mango trees on a sledge."""
    runner = wire([(0, -1.35, 0.42), (0, -1.42, 0.22), (0, -1.15, 0.06), (0, 0.9, 0.06), (0, 1.15, 0.1)], 0.06, RED, 5)
    slats = box(0.24, 2.3, 0.09, WOOD, 0.06, 0.03).at_each([(x, -0.05, 0.26) for x in (-0.3, 0, 0.3)])
    ties = box(0.96, 0.14, 0.14, WOOD, 0.04, 0.03).at_each([(0, y, 0.13) for y in (-0.8, 0.75)])

    def tree(colour, name):
        leaves = enamel(colour, f'{name} syrup')
        tiers = group(lathe([(0, 0), (radius, 0, 0.08), (radius * 0.42, 0.62, 0.05), (0, 0.62)], leaves, 20).at(z=z)
                      for radius, z in ((0.44, 0.16), (0.37, 0.56), (0.28, 0.94)))
        tip = ball(0.15, WHITE).scaled(1, 1, 0.6).at(z=1.53) + cylinder(0.05, 0.24, GOLD, sides=8).at(z=1.5) + ball(0.09, GOLD).at(z=1.76)
        return cylinder(0.2, 0.2, WOOD, sides=12) + tiers + tip

    trees = tree('#EF4F62', 'strawberry').at(0, -0.78) + tree('#76C843', 'lime').at(0, 0.02) + tree('#FFB52E', 'mango').at(0, 0.8)
    return (runner.at(0.33).mirrored() + slats + ties + trees.at(z=0.34)).turn(z=8).at(3.78, -0.35, GROUND + 0.01)


ice = Recipe('shavedice', 32, ('Shaved ice machine', 'Máy đá bào'), short_name=('Shaved ice', 'Đá bào'),
             tip=('The cable car comes off first, then the snow cap.', 'Tháo cáp treo trước, rồi tới chỏm tuyết.'),
             start=pose(spin=-10, tilt=-40), finish=pose(spin=-10, tilt=-40), palette={'body': COBALT, 'trim': SNOW})
part = ice.part
part('mountain', ('Mountain', 'Thân núi'), mountain(), after=['blade', 'spout', 'tray', 'board', 'motor', 'syrup'], housing=True)
part('blade', ('Blade wheel', 'Mâm dao'), blade(), after=['drum', 'motor'])
part('drum', ('Ice drum', 'Trống đá'), drum(), after=['cap'])
part('cap', ('Snow cap', 'Chỏm tuyết'), snow_cap(), after=['crank'], housing=True)
part('crank', ('Cable car', 'Cáp treo'), cable_car(), pivot=(0, 0, PEAK))
part('spout', ('Snow spout', 'Miệng tuyết'), spout(), NEAR, after=['cup'])
part('cup', ('Cup', 'Ly'), cup(), NEAR)
part('tray', ('Drip tray', 'Khay hứng'), tray(), NEAR, after=['cup'])
part('hatch', ('Back door', 'Cửa sau'), hatch(), FAR)
part('board', ('Switch board', 'Bo công tắc'), board(), FAR, after=['motor'])
part('motor', ('Motor', 'Mô-tơ'), kit('motor', r=0.42, len=1.1, color='#d6a03a').at(-0.1, 1.75, GROUND + 0.3), FAR, after=['hatch'])
part('syrup', ('Syrup trees', 'Cây xi-rô'), syrup())
ice.screws(CAP_SCREWS, holds='cap', prefix='c', solid=screw(0.46, 0.9))
ice.screws([(x, HATCH + 0.15, z) for x, z in HATCH_SCREWS], holds='hatch', prefix='h', out=FAR, solid=screw(0.42, 0.5))

ice.clean('tray', 'scraper', look='Sticky', face='+y', bothSides=True, res=512)
ice.clean('cap', 'scraper', look='Sticky', face='+y', tough=2)
ice.clean('drum', 'spray', toolSkin='washgun', look='Sticky', face='+y', bothSides=True)
ice.repair('board', ('syrup has glued the switch', 'xi-rô dính chặt công tắc'), game='slidecircuit', tier=1, dmgKind='leak')
ice.plan(role='practice', intro='water gun', basePart='mountain', deviceScale=0.88, loose=['cup'],
         upright=['cap', 'drum', 'syrup', 'cup', 'crank'], faceUp=['board:0,0,-1', 'hatch:0,0,-1'], layTurn=['hatch:0,180,0'])
explode(ice, aim='0,1,0.2', sink=2, cascade=0, last='crank', lift=0.1,
        out=dict(blade=1.2, drum=2.2, cap=4.2, c=5, crank=5.6, spout=1.2, cup=2.2, tray=0, hatch=1.8, h=2.3, board=0.9, motor=1.2,
                 syrup=0.8))

ice.story('phuc', ('Phúc', 'Chú Phúc'), opening=[
    line('Ice! Fresh ice from the mountain! One stall, two names: Phúc and Khai. Have a lychee, you look warm.',
         'Đá đây! Đá tươi từ trên núi xuống đây! Một quầy, hai tên: Phúc và Khải. Ăn quả vải đi, trông anh nóng quá.', 'happy'),
    line('We shook hands on it with syrup on our fingers. Then we both touched the switch. It has not moved since Sunday.',
         'Hai ông bắt tay làm hoà mà tay còn dính xi-rô. Rồi cả hai cùng bấm công tắc. Từ Chủ nhật tới giờ nó cứng đơ.', 'worried'),
    line('So peace has stuck. Now for the mountain.', 'Vậy là hoà bình dính chặt rồi. Giờ tới ngọn núi.', who='nam'),
], after=[
    line('It snows! In October! Khai cried a little. He says it was the lemon.',
         'Tuyết rơi rồi! Giữa tháng Mười! Ông Khải rơm rớm nước mắt. Ổng bảo tại chanh.', 'happy'),
    line('His doughnut goes on top of my ice. I thought of it. He thought of it. We thought of it. Eat, eat!',
         'Bánh vòng của ổng đặt lên trên đá của tôi. Tôi nghĩ ra. Ổng nghĩ ra. Hai đứa cùng nghĩ ra. Ăn đi, ăn đi!', 'happy'),
])
ice.save()
