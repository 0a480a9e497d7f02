"""Ambient shadow for each vertex. The rays are the same in every run, so a model always comes out the same."""
import math

import numpy as np
from mathutils.bvhtree import BVHTree

from .surface import unit

RAYS = 40
DEEPEST = np.array([0.36, 0.29, 0.24])
"""The colour of a closed corner: warm, and never black."""
BURIED = 0.3
"""A vertex lies inside another piece when this share of its rays meets a face from behind."""


def obstacle(surfaces):
    """What casts shade, or None."""
    surfaces = [surface for surface in surfaces if surface.piece.casts and surface.skins[0].material.opacity == 1]
    if not surfaces:
        return None
    corners = np.vstack([surface.points[surface.triangles].reshape(-1, 3) for surface in surfaces])
    return BVHTree.FromPolygons(corners.tolist(), np.arange(len(corners)).reshape(-1, 3).tolist())


def ambient_colours(surface, tree, reach):
    if tree is None or surface.skins[0].material.opacity < 1:
        return np.ones((len(surface.points), 3))
    light, buried = _light(surface, tree, reach)
    return DEEPEST + (1 - DEEPEST) * _spread(light, buried, surface.triangles)[:, None]


def _light(surface, tree, reach):
    normals = surface.normals
    side = unit(np.cross(normals, (0.31, 0.53, 0.79)))
    directions = _hemisphere() @ np.stack([side, np.cross(normals, side), normals], axis=1)
    origins = surface.points + normals * reach * 0.006
    light, buried = np.ones(len(normals)), np.zeros(len(normals), bool)
    for index, origin in enumerate(origins.tolist()):
        blocked = behind = 0
        for direction in directions[index].tolist():
            _, facing, _, distance = tree.ray_cast(origin, direction, reach)
            if facing is not None:
                blocked += 1 - (distance / reach) ** 2
                behind += facing[0] * direction[0] + facing[1] * direction[1] + facing[2] * direction[2] > 0
        light[index], buried[index] = 1 - blocked / RAYS, behind > BURIED * RAYS
    return light, buried


def _hemisphere():
    """Directions round +z, denser where light counts for more."""
    steps = np.arange(RAYS) + 0.5
    spread, angles = np.sqrt(steps / RAYS * 0.94), steps * math.pi * (3 - math.sqrt(5))
    return np.stack([spread * np.cos(angles), spread * np.sin(angles), np.sqrt(1 - spread ** 2)], axis=1)


def _spread(light, buried, triangles):
    """Evens out the steps between rays. A buried vertex would smear black over what shows of its faces: it follows its neighbours."""
    a = np.concatenate([triangles.ravel(), np.roll(triangles, 1, axis=1).ravel()])
    b = np.concatenate([np.roll(triangles, 1, axis=1).ravel(), triangles.ravel()])
    open_neighbours = np.bincount(a, ~buried[b], len(light))
    around = np.bincount(a, light[b] * ~buried[b], len(light)) / np.maximum(open_neighbours, 1)
    around = np.where(open_neighbours > 0, around, np.where(buried, 0.6, light))
    return np.where(buried, around * 0.65, light * 0.7 + around * 0.3)
