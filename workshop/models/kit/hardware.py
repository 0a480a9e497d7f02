"""What holds things together and what turns: screws, bosses, springs, gears, knobs."""
from .curves import helix, polar, smooth
from .materials import BRASS, DARK, RUBY, STEEL
from .outlines import circle, cog, fluted, mirrored, oval, rectangle, softened, spoke_windows, turned
from .shapes import cylinder, decal, engraving, lathe, plate, tube


def screw_head(width, material=STEEL, cross=False):
    """A domed head standing on z = 0, its slot dark."""
    radius, height = width / 2, width * 0.3
    head = lathe([(0, 0), (radius, 0), (radius, height * 0.6, height * 0.3), (radius * 0.55, height * 0.94), (0, height)], material)
    slot = rectangle(width * (0.62 if cross else 1.2), width * 0.15)
    return head.cut(engraving(slot | turned(slot, 90) if cross else slot, height * 0.55, DARK).at(z=height))


def screw(width=0.46, length=0.55, material=STEEL, cross=True):
    """The head stands on z = 0 and the thread hangs below it, half as wide."""
    crest, root = width * 0.25, width * 0.18
    turns = max(3, round(length / (width * 0.2)))
    pitch = length / (turns + 1)
    thread = [point for turn in range(turns) for point in ((root, (turn + 0.6) * pitch - length), (crest, (turn + 1.1) * pitch - length))]
    shank = lathe([(0, -length), (root * 0.6, -length), *thread, (root, -pitch * 0.4), (root, 0.01), (0, 0.01)], material, 12, crease=40)
    return screw_head(width, material, cross) + shank


def nut(width, height, material=STEEL, hole=0):
    outline = softened(circle(width / 2, sides=6), width * 0.08)
    return plate(outline - circle(hole) if hole else outline, height, material, bevel=min(height, width) * 0.12)


def washer(inner, outer, height, material=BRASS):
    bevel = min(height, outer - inner) * 0.35
    return lathe([(inner, 0), (outer, 0), (outer, height, bevel), (inner, height, bevel)], material)


def rivet(radius, material=STEEL):
    return lathe([(0, 0), (radius, 0), (radius * 0.85, radius * 0.35), (radius * 0.5, radius * 0.6), (0, radius * 0.7)], material)


def boss(height, material, radius=0.24, hole=0.12):
    """A post with a flared foot and a dark hole for a screw."""
    floor = height * 0.25
    post = lathe([(0, 0), (radius * 1.35, 0), (radius, radius * 0.35), (radius, height, radius * 0.12), (hole, height), (hole, floor),
                  (0, floor)], material)
    return post + decal(circle(hole), DARK).at(z=max(floor, height - hole))


def foot(radius, height, material):
    """A rubber foot that hangs below z = 0."""
    return lathe([(0, -height * 0.8), (radius * 0.4, -height * 0.8), (radius * 0.5, -height), (radius * 0.85, -height, height * 0.3),
                  (radius, 0), (0, 0)], material)


def spring(radius, length, turns, thickness, material=STEEL, end_radius=None):
    return tube(helix(radius, length, turns, end_radius, steps=14), thickness / 2, material, sides=6)


def hairspring(inner, outer, turns, material, height=0.04):
    return tube(helix(inner, 0, turns, outer, steps=26), 0.012, material, sides=4).scaled(1, 1, height / 0.024).creased(100)


def gear(teeth, module, thickness, material=BRASS, spokes=5, sweep=0, hole=0):
    """A wheel with `spokes`, or with none a solid pinion. Its pitch circle has the radius teeth * module / 2."""
    outline = cog(teeth, module)
    if spokes:
        radius = teeth * module / 2
        outline -= spoke_windows(radius * 0.24, radius - module * 3.5, spokes, module * 1.2 + radius * 0.06, sweep)
    return plate(outline - circle(hole) if hole else outline, thickness, material, bevel=min(thickness / 6, module * 0.24), under=0)


def jewel(radius):
    """A ruby bearing in a brass ring, with the steel pivot showing."""
    stone = lathe([(0, 0), (radius, 0), (radius * 0.9, radius * 0.35), (radius * 0.55, radius * 0.55), (0, radius * 0.55)], RUBY)
    return washer(radius * 0.95, radius * 1.55, radius * 0.4) + stone + cylinder(radius * 0.22, radius * 0.62, STEEL)


def knob(radius, height, material, flutes=18):
    """Knurled, with a smooth raised cap."""
    grip = plate(fluted(radius, flutes, radius * 0.09), height * 0.86, material, bevel=radius * 0.03, under=0)
    top = smooth([(radius * 0.8, height * 0.85), (radius * 0.68, height), (radius * 0.52, height * 0.95), (0, height * 0.92)], 2)
    return grip + lathe([(0, height * 0.5), (radius * 0.8, height * 0.5), *top], material)


def wings(width, thickness, material=BRASS):
    """The flat bow of a winding key, lying on z = 0."""
    bow = softened(mirrored(oval(width * 0.225, width * 0.195, (width * 0.275, 0))) | circle(width * 0.125), width * 0.04)
    return plate(bow - mirrored(oval(width * 0.12, width * 0.095, (width * 0.295, 0))), thickness, material, bevel=thickness * 0.3)


def places_around(count, radius, start=0, z=0):
    return [(*polar(radius, start + 360 * index / count), z) for index in range(count)]


def corners(width, depth, z=0):
    return [(x * width / 2, y * depth / 2, z) for x, y in ((-1, 1), (1, 1), (1, -1), (-1, -1))]
