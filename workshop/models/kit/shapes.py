"""The ways to make a solid. Each stands on z = 0 unless its numbers say otherwise; without a material it is a tool for `cut`."""
import math

import bmesh
import numpy as np
from mathutils import Vector
from mathutils.geometry import tessellate_polygon
from shapely.geometry import LinearRing

from .curves import arc, filleted, frames, sides_for, smooth
from .outlines import borders, circle, rectangle
from .solid import Solid, group


def lathe(profile, material=None, sides=None, crease=50):
    """Turns a profile of (radius, z) or (radius, z, rounding) round the z axis. Its last point is joined to its first."""
    line = filleted(profile)
    if not LinearRing(line).is_ccw:
        line.reverse()
    sides = sides or sides_for(max(radius for radius, _ in line))
    spokes = arc(1, 0, 360, steps=sides)[:-1]
    points, rings = [], []
    for radius, z in line:
        on_axis = radius < 1e-6
        rings.append([len(points)] * sides if on_axis else list(range(len(points), len(points) + sides)))
        points += [(0, 0, z)] if on_axis else [(x * radius, y * radius, z) for x, y in spokes]
    return Solid.of(points, _bands(rings + rings[:1]), material, crease=crease)


def cylinder(radius, height, material=None, bevel=0, sides=None):
    return lathe([(0, 0), (radius, 0, bevel), (radius, height, bevel), (0, height)], material, sides)


def rod(start, end, radius, material=None, bevel=0):
    along = np.subtract(end, start)
    return cylinder(radius, np.linalg.norm(along), material, bevel).aim(along).at(*start)


def ball(radius, material=None):
    """Round the origin."""
    return lathe(arc(radius, -90, 90), material)


def hoop(radius, thickness, material=None):
    """A ring of round wire round the origin."""
    return lathe(arc(thickness / 2, 0, 360, (radius, 0), max(8, sides_for(thickness / 2)))[:-1], material)


def dome(radius, height, wall, material=None):
    """A hollow half ball, open below: a bell, a lamp's shade."""
    outer, inner = arc((radius, height), 0, 90), arc((radius - wall, height - wall), 90, 0, steps=5)
    return lathe([(*outer[0], wall * 0.4), *outer[1:], *inner[:-1], (*inner[-1], wall * 0.4)], material)


def plate(outline, thickness, material=None, bevel=None, under=None):
    """An outline, holes and all, given a thickness and rounded edges; `under` is the bevel of the underside."""
    bevel = thickness / 4 if bevel is None else bevel
    under = bevel if under is None else under
    most = max(bevel, under)
    # Growing a shrunk outline never folds the faces over, as shrinking the real one would at every tight corner.
    core = outline.buffer(-most, join_style=2, mitre_limit=2).simplify(0.0005) if most else outline
    if core.is_empty:
        raise ValueError(f'A bevel of {most} leaves nothing of this outline.')
    below = [(most - under + x, under + y) for x, y in _quarter(under, -90)]
    above = [(most - bevel + x, thickness - bevel + y) for x, y in _quarter(bevel, 0)]
    return _moulded(core, filleted(below + above), material)


def box(width, depth, height, material=None, corner=0, bevel=None):
    """`corner` rounds the upright edges and `bevel` those above and below."""
    bevel = min(width, depth, height) / 8 if bevel is None else bevel
    return plate(rectangle(width, depth, max(corner, bevel * 1.3)), height, material, bevel)


def mould(outline, profile, material=None):
    """A lathe for any outline: the profile's (outward, z) or (outward, z, rounding) runs all round it, and both ends are closed flat.

    The profile starts on the underside and goes up the outer wall. It can go inward as far as the outline's corners are round.
    """
    inner = [(profile[0][0] - 1000, profile[0][1]), *profile, (profile[-1][0] - 1000, profile[-1][1])]
    return _moulded(outline, filleted(inner)[1:-1], material)


def shell(outline, height, wall, material=None, rounding=None):
    """Half a case, open above, its floor as thick as its wall. The outline's corners must be rounder than `rounding`."""
    rounding = 2 * wall if rounding is None else rounding
    return mould(outline, [(0, 0, rounding), (0, height, wall * 0.3), (-wall, height, wall * 0.2),
                           (-wall, wall, max(0, rounding - wall))], material)


def opening(outline, depth, lip=0.03, material=None):
    """A tool that sinks an outline into a surface at z = 0, leaving a rounded lip."""
    return mould(outline, [(0, -depth), (0, -lip), (lip * 0.3, -lip * 0.3), (lip * 1.2, lip * 0.1), (lip * 1.2, lip * 2)], material)


def bore(radius, depth, lip=0.02, material=None):
    return opening(circle(radius), depth, lip, material)


def engraving(outline, depth, material=None):
    """A tool that sinks letters or lines into a surface at z = 0."""
    return plate(outline, 2 * depth, material, bevel=0).at(z=-depth)


def decal(outline, material):
    """A print without thickness, a hair above z = 0."""
    points, faces = [], []
    for island in borders(outline):
        faces += [tuple(len(points) + index for index in face) for face in _filled(island)]
        points += [(x, y, 0.004) for line in island for x, y in line]
    return Solid.of(points, faces, material, casts=False)


def loft(rings, material=None, crease=50):
    """A skin over rings of equally many points, each anticlockwise seen from the next; the first and the last are closed."""
    count = len(rings[0])
    indices = [list(range(count * ring, count * ring + count)) for ring in range(len(rings))]
    faces = _bands(indices) + [tuple(indices[0][::-1]), tuple(indices[-1])]
    return Solid.of([point for ring in rings for point in ring], faces, material, crease=crease)


def level(width, depth, corner, z, at=(0, 0), steps=6):
    """A rounded rectangle as a ring for `loft`."""
    points = []
    for quarter, (x, y) in enumerate(((1, 1), (-1, 1), (-1, -1), (1, -1))):
        centre = (at[0] + x * (width / 2 - corner), at[1] + y * (depth / 2 - corner))
        points += arc(corner, 90 * quarter, 90 * quarter + 90, centre, steps)
    return [(x, y, z) for x, y in points]


def hull(corners, rounding, material=None, steps=5):
    """The convex body between some corners, all its edges rounded: a wedge."""
    mesh = bmesh.new()
    bmesh.ops.convex_hull(mesh, input=[mesh.verts.new(corner) for corner in corners])
    mesh.normal_update()
    bmesh.ops.dissolve_limit(mesh, angle_limit=0.01, verts=mesh.verts[:], edges=mesh.edges[:])
    mesh.verts.index_update()
    faces = [tuple(vertex.index for vertex in face.verts) for face in mesh.faces]
    body = Solid.of([vertex.co[:] for vertex in mesh.verts], faces, material, crease=5)
    return body.bevelled(rounding, steps).creased(50) if rounding else body


def sweep(path, section, material=None, sizes=None, crease=50):
    """Draws an outline along a path of points; `sizes` scale it, spread evenly from the first point to the last."""
    line = borders(section)[0][0]
    scales = np.interp(np.linspace(0, 1, len(path)), np.linspace(0, 1, len(sizes)), sizes) if sizes else np.ones(len(path))
    rings = [[np.add(point, (side * x + up * y) * scale) for x, y in line] for point, (side, up), scale in zip(path, frames(path), scales)]
    return loft(rings, material, crease)


def tube(path, radius, material=None, sides=None, sizes=None):
    return sweep(path, circle(radius, sides=sides), material, sizes, crease=75)


def wire(points, radius, material=None, steps=6):
    """A tube that flows through a few points."""
    return tube(smooth(points, steps), radius, material)


def stack(layers, radius, sides=None):
    """Cylinders on top of each other, from (height, material): the bands of a resistor."""
    tops = np.cumsum([height for height, _ in layers])
    return group(cylinder(radius, height, material, sides=sides).at(z=top - height) for (height, material), top in zip(layers, tops))


def _quarter(radius, start):
    return arc(radius, start, start + 90, steps=max(1, min(8, round(11 * math.sqrt(radius))))) if radius else [(0, 0)]


def _bands(rings):
    """Faces between each ring of indices and the next; a ring may be one point said many times."""
    faces = []
    for lower, upper in zip(rings, rings[1:]):
        for index in range(len(lower)):
            face = tuple(dict.fromkeys((lower[index - 1], lower[index], upper[index], upper[index - 1])))
            if len(face) > 2:
                faces.append(face)
    return faces


def _moulded(outline, profile, material):
    points, faces = [], []
    for island in borders(outline):
        bottom, top = [], []
        for line in island:
            line, rings = np.array(line), []
            mitres = _mitres(line)
            for outward, z in profile:
                rings.append(list(range(len(points), len(points) + len(line))))
                points += [(x, y, z) for x, y in line + mitres * outward]
            faces += _bands(rings)
            bottom.append(rings[0])
            top.append(rings[-1])
        faces += [face[::-1] for face in _cap(bottom, points)] + _cap(top, points)
    return Solid.of(points, faces, material)


def _mitres(line):
    legs = np.roll(line, -1, axis=0) - line
    outward = legs[:, ::-1] * (1, -1) / np.linalg.norm(legs, axis=1)[:, None]
    before = np.roll(outward, 1, axis=0)
    return (outward + before) / np.maximum(1 + (outward * before).sum(axis=1), 0.4)[:, None]


def _cap(rings, points):
    if len(rings) == 1:
        return [tuple(rings[0])]
    indices = [index for ring in rings for index in ring]
    return [tuple(indices[corner] for corner in face) for face in _filled([[points[index][:2] for index in ring] for ring in rings])]


def _filled(lines):
    """Anticlockwise triangles between an outer line and its holes."""
    flat = [Vector(point) for line in lines for point in line]
    triangles = tessellate_polygon([[Vector((*point, 0)) for point in line] for line in lines])
    turn = sum((flat[b] - flat[a]).cross(flat[c] - flat[a]) for a, b, c in triangles)
    return [tuple(triangle) if turn > 0 else tuple(triangle[::-1]) for triangle in triangles]
