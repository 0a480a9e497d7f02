"""What a broken part has and its mended twin hasn't: a knot, a loose wire."""
import numpy as np

from .curves import helix, smooth
from .shapes import tube
from .solid import group


def hang_on(device, part, solid, marked=True):
    """Shows a thing on a part until its puzzle is solved, and the usual mark if `marked`. It is modelled where it hangs, after the part."""
    host = device._parts[part]
    meshes = [_mesh(piece, host.pivot) for piece in solid.scaled(device.scale).pieces]
    device._fields.setdefault('damage', {'parts': []})['parts'].append({'id': part, 'cut': marked, 'meshes': meshes})


def knot(radius, thickness, materials, turns=3, seed=1):
    """A ball of loops round the origin, one strand of each material."""
    random, strands = np.random.RandomState(seed), []
    for material in materials:
        loop = np.array(helix(1, 0, turns, steps=9)[:-1])
        wild = loop * radius * (0.72 + 0.28 * random.rand(len(loop), 1)) + random.uniform(-0.3, 0.3, loop.shape) * radius
        lean = np.linalg.qr(random.normal(size=(3, 3)))[0]
        strands.append(tube(smooth(wild @ lean, 3), thickness, material, 6))
    return group(strands)


def _mesh(piece, pivot):
    """In the record's space, smooth all over."""
    triangles = [(face[0], face[index], face[index + 1]) for face in piece.faces for index in range(1, len(face) - 1)]
    points = (piece.points - pivot) @ np.array([[1, 0, 0], [0, 0, -1], [0, 1, 0]])
    corners = points[np.array(triangles)]
    normals = np.zeros_like(points)
    for corner in range(3):
        np.add.at(normals, np.array(triangles)[:, corner], np.cross(corners[:, 1] - corners[:, 0], corners[:, 2] - corners[:, 0]))
    normals /= np.maximum(np.linalg.norm(normals, axis=1), 1e-9)[:, None]
    material = piece.skins[0].material
    return {'pos': _flat(points), 'nrm': _flat(normals), 'idx': [int(index) for triangle in triangles for index in triangle],
            'solid': {'color': material.colour, 'rough': material.roughness, 'metal': material.metal}}


def _flat(rows):
    return [round(float(number), 3) + 0.0 for number in rows.flatten()]
