"""Flat shapes. They are Shapely polygons: `a | b` joins, `a - b` cuts, `a & b` keeps what is common."""
from shapely import affinity
from shapely.geometry import LineString, Polygon
from shapely.geometry.polygon import orient
from shapely.ops import unary_union

from .curves import arc, filleted, polar, sides_for, smooth


def polygon(points):
    """A point (x, y, size) is a rounded corner."""
    return Polygon(filleted(points))


def blob(points, steps=6):
    """A smooth closed shape through the points."""
    return Polygon(smooth(points, steps, closed=True))


def circle(radius, at=(0, 0), sides=None):
    return Polygon(arc(radius, 0, 360, at, sides or sides_for(radius))[:-1])


def oval(across, along, at=(0, 0), sides=None):
    """An ellipse with these two radii."""
    return Polygon(arc((across, along), 0, 360, at, sides)[:-1])


def ring(inner, outer, at=(0, 0)):
    return circle(outer, at) - circle(inner, at)


def sector(inner, outer, start, end):
    """The piece of a ring between two angles."""
    return Polygon(arc(outer, start, end) + arc(inner, end, start))


def rectangle(width, height, corner=0, at=(0, 0)):
    """`corner` is one radius, or four: upper right, upper left, lower left, lower right."""
    corners = corner if isinstance(corner, (tuple, list)) else (corner,) * 4
    points = []
    for quarter, (radius, (x, y)) in enumerate(zip(corners, ((1, 1), (-1, 1), (-1, -1), (1, -1)))):
        centre = (at[0] + x * (width / 2 - radius), at[1] + y * (height / 2 - radius))
        points += arc(radius, 90 * quarter, 90 * quarter + 90, centre) if radius else [centre]
    return Polygon(points).simplify(1e-6)


def stroke(points, width):
    """A line with round ends."""
    return LineString(points).buffer(width / 2, sides_for(width / 2) // 4)


def heart(width, at=(0, 0)):
    half = smooth([(0, -0.46), (0.3, -0.19), (0.5, 0.16), (0.42, 0.39), (0.2, 0.44), (0, 0.25)], 4)
    return moved(scaled(Polygon(half + [(-x, y) for x, y in half[-2:0:-1]]), width), *at)


def cog(teeth, module):
    """A toothed disc. Two of one module mesh when their centres are (teeth + teeth) * module / 2 apart."""
    flank = ((0.33, -1.15), (0.23, 0.1), (0.09, 1))
    tooth = [(-along, out) for along, out in flank] + list(reversed(flank))
    return Polygon([polar((teeth / 2 + out) * module, (index + along) * 360 / teeth) for index in range(teeth) for along, out in tooth])


def fluted(radius, flutes, depth):
    """A disc with a rippled edge, for knobs and handles."""
    ripple = ((0, 0), (0.3, 0), (0.55, depth), (0.75, depth))
    return Polygon([polar(radius - sunk, (index + along) * 360 / flutes) for index in range(flutes) for along, sunk in ripple])


def spoke_windows(hub, rim, spokes, width, sweep=0):
    """The openings between the spokes of a wheel; `sweep` bends the spokes by so many degrees."""
    spoke = stroke([polar(rim * 1.1 * step / 4, sweep * step / 4) for step in range(5)], width)
    return softened(ring(hub, rim) - around(spoke, spokes), width * 0.3, inner=0)


def union(shapes):
    return unary_union(list(shapes))


def moved(shape, x, y):
    return affinity.translate(shape, x, y)


def turned(shape, degrees, about=(0, 0)):
    return affinity.rotate(shape, degrees, origin=about)


def scaled(shape, x, y=None):
    return affinity.scale(shape, x, x if y is None else y, origin=(0, 0))


def mirrored(shape):
    """The shape together with its mirror image across the y axis."""
    return shape | scaled(shape, -1, 1)


def around(shape, count, start=0):
    """Copies all round the origin."""
    return union(turned(shape, start + 360 * index / count) for index in range(count))


def grid(shape, columns, rows, step_x, step_y=None):
    """Copies in rows, centred on where the shape is: the slots of a grille, the cells of a screen."""
    step_y = step_x if step_y is None else step_y
    return union(moved(shape, (column - (columns - 1) / 2) * step_x, (row - (rows - 1) / 2) * step_y)
                 for column in range(columns) for row in range(rows))


def rosette(hole, step, rings):
    """A hole with rings of holes round it: the grille over a speaker."""
    return union([circle(hole)] + [around(circle(hole, (step * index, 0)), 6 * index) for index in range(1, rings + 1)])


def grown(shape, distance):
    """Wider all round; a negative distance shrinks."""
    return shape.buffer(distance, sides_for(distance) // 4)


def edging(shape, width):
    """A line along the shape's border."""
    return grown(shape, width / 2) - grown(shape, -width / 2)


def softened(shape, outer, inner=None):
    """Rounds the outer corners, and the inner ones alike or by a radius of their own."""
    inner = outer if inner is None else inner
    return grown(grown(grown(shape, -outer), outer + inner), -inner).simplify(0.002)


def borders(shape):
    """For each island of a shape its closed lines: the outer one anticlockwise, then the holes clockwise."""
    islands = [orient(island) for island in getattr(shape, 'geoms', [shape]) if isinstance(island, Polygon) and not island.is_empty]
    return [[list(line.coords)[:-1] for line in (island.exterior, *island.interiors)] for island in islands]
