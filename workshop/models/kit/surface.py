"""Turns a piece into triangles with weighted normals, evenly enough for baked shade to have vertices to live on."""
import math

import numpy as np
from mathutils.geometry import delaunay_2d_cdt

FLAT = 0.99999
SLIVER = 2e-5


class Surface:
    """`triangles` index `points` and `normals`; a point on a sharp edge is there once for each side."""

    def __init__(self, piece, cell):
        self.piece = piece
        self._cell = cell
        self._points = [tuple(point) for point in piece.points]
        self._stops = {}
        triangles, self.skins, weights = [], [], []
        mesh = piece.to_bmesh()
        for region in _flat_regions(mesh, piece.skins):
            found = self._triangulate(region)
            triangles += found
            self.skins += [piece.skins[region[0].index]] * len(found)
            weights += [sum(face.calc_area() for face in region)] * len(found)
        self.points, self.normals, self.triangles = _smoothed(np.array(self._points), np.array(triangles), np.array(weights), piece.crease)

    def _triangulate(self, region):
        members = set(region)
        border = [loop for face in region for loop in face.loops if loop.edge.is_boundary or loop.link_loop_radial_next.face not in members]
        chains = [self._chain(loop.vert.index, loop.link_loop_next.vert.index) for loop in border]
        if len(region) == 1 and len(chains) <= 4 and all(len(chain) == 2 for chain in chains):
            return _split(region[0])
        return self._lattice([edge for chain in chains for edge in zip(chain, chain[1:])], region[0].normal)

    def _chain(self, a, b):
        """An edge with the stops that keep it shorter than a cell; both its faces get the same ones."""
        if a > b:
            return self._chain(b, a)[::-1]
        if (a, b) not in self._stops:
            start, end = self._points[a], self._points[b]
            count = max(1, round(math.dist(start, end) / self._cell))
            self._stops[a, b] = [a, *range(len(self._points), len(self._points) + count - 1), b]
            self._points += [tuple(p + (q - p) * step / count for p, q in zip(start, end)) for step in range(1, count)]
        return self._stops[a, b]

    def _lattice(self, edges, normal):
        """Fills a flat border with triangles round a lattice of new points."""
        known = list(dict.fromkeys(index for edge in edges for index in edge))
        local = {index: place for place, index in enumerate(known)}
        across = normal.orthogonal().normalized()
        axes = np.array([across, normal.cross(across)])
        origin = np.array(self._points[known[0]])
        flat = (np.array([self._points[index] for index in known]) - origin) @ axes.T
        pairs = [(local[a], local[b]) for a, b in edges]
        starts, ends = flat[np.array(pairs).T]
        seeds = np.vstack([flat, _inner_points(starts, ends, self._cell)])

        places, _, faces, sources, _, _ = delaunay_2d_cdt(seeds.tolist(), pairs, [], 0, 1e-6)
        if not faces:
            return []
        places, indices = np.array(places), []
        for place, source in zip(places, sources):
            if source and min(source) < len(known):
                indices.append(known[min(source)])
            else:
                indices.append(len(self._points))
                self._points.append(tuple(origin + place @ axes))
        corners = places[np.array(faces)]
        legs = corners - np.roll(corners, 1, axis=1)
        height = np.cross(legs[:, 0], legs[:, 1]) / np.linalg.norm(legs, axis=2).max(axis=1)
        keep = _inside(corners.mean(axis=1), starts, ends) & (height > SLIVER)
        return [tuple(indices[corner] for corner in face) for face, kept in zip(faces, keep) if kept]


def _flat_regions(mesh, skins):
    seen = set()
    for seed in sorted(mesh.faces, key=lambda face: -round(face.calc_area(), 6)):
        if seed in seen or seed.calc_area() < 1e-10:
            continue
        seen.add(seed)
        region = [seed]
        for face in region:
            for other in (loop.link_loop_radial_next.face for loop in face.loops):
                if other not in seen and skins[other.index] is skins[seed.index] and _lies_in(other, seed):
                    seen.add(other)
                    region.append(other)
        yield region


def _lies_in(face, seed):
    """A sliver's own normal can't be trusted, so its corners are asked instead."""
    if face.calc_area() > 1e-5:
        return face.normal.dot(seed.normal) > FLAT
    return all(abs((vertex.co - seed.verts[0].co).dot(seed.normal)) < 1e-6 for vertex in face.verts)


def _split(face):
    corners = list(face.verts)
    if len(corners) == 4:
        a, b, c, d = (vertex.co for vertex in corners)
        if (b - a).cross(c - a).dot((c - a).cross(d - a)) <= 0:
            corners = corners[1:] + corners[:1]
    return [(corners[0].index, b.index, c.index) for b, c in zip(corners[1:], corners[2:])]


def _inner_points(starts, ends, cell):
    low, high = starts.min(axis=0), starts.max(axis=0)
    if (high - low).min() < cell:
        return np.empty((0, 2))
    rows = np.arange(low[1], high[1], cell * 0.87)
    points = np.array([(x + cell / 2 * (row % 2), y) for row, y in enumerate(rows) for x in np.arange(low[0], high[0], cell)])
    points = points[_inside(points, starts, ends)]
    legs, offsets = ends - starts, points[:, None] - starts
    along = np.clip((offsets * legs).sum(axis=2) / np.maximum((legs * legs).sum(axis=1), 1e-18), 0, 1)
    return points[np.linalg.norm(offsets - along[..., None] * legs, axis=2).min(axis=1) > cell * 0.4]


def _inside(points, starts, ends):
    x, y = points[:, :1], points[:, 1:]
    spans = (starts[:, 1] > y) != (ends[:, 1] > y)
    rise = np.where(ends[:, 1] == starts[:, 1], 1, ends[:, 1] - starts[:, 1])
    return (spans & (x < starts[:, 0] + (y - starts[:, 1]) * (ends[:, 0] - starts[:, 0]) / rise)).sum(axis=1) % 2 == 1


def unit(vectors):
    return vectors / np.maximum(np.linalg.norm(vectors, axis=-1, keepdims=True), 1e-20)


def face_normals(corners):
    return unit(np.cross(corners[:, 1] - corners[:, 0], corners[:, 2] - corners[:, 0]))


def shared_edges(triangles):
    """Pairs of corners (3 * triangle + place) at which the same edge starts, once in each direction."""
    starts, ends = triangles.ravel(), np.roll(triangles, -1, axis=1).ravel()
    keys = np.minimum(starts, ends).astype(np.int64) * (triangles.max() + 1) + np.maximum(starts, ends)
    order = np.argsort(keys, kind='stable')
    twins = (keys[order[:-1]] == keys[order[1:]]) & (starts[order[:-1]] == ends[order[1:]])
    return order[:-1][twins], order[1:][twins]


def components(count, first, second):
    """Gives each of `count` things the lowest number among those that it is linked with."""
    labels = np.arange(count)
    while (labels[first] != labels[second]).any():
        a, b = labels[first], labels[second]
        np.minimum.at(labels, np.maximum(a, b), np.minimum(a, b))
        while (labels != labels[labels]).any():
            labels = labels[labels]
    return labels


def _smoothed(points, triangles, weights, crease):
    """Large faces outweigh their bevels, so that flat stays flat and the bevel takes all the bend."""
    corners = points[triangles]
    facing = face_normals(corners)
    a, b = shared_edges(triangles)
    soft = (facing[a // 3] * facing[b // 3]).sum(axis=1) > math.cos(math.radians(crease))
    a, b = a[soft], b[soft]
    following = np.roll(np.arange(triangles.size).reshape(-1, 3), -1, axis=1).ravel()
    labels = components(triangles.size, np.concatenate([a, following[a]]), np.concatenate([following[b], b]))
    first, fans = np.unique(labels, return_inverse=True)

    cosines = (unit(np.roll(corners, -1, axis=1) - corners) * unit(np.roll(corners, 1, axis=1) - corners)).sum(axis=2)
    shares = (np.arccos(np.clip(cosines, -1, 1)) + 1e-6) * weights[:, None]
    normals = np.zeros((len(first), 3))
    np.add.at(normals, fans, (facing[:, None] * shares[..., None]).reshape(-1, 3))
    normals[~normals.any(axis=1)] = (0, 0, 1)
    return points[triangles.ravel()[first]], unit(normals), fans.reshape(-1, 3)
