"""Gives every triangle texels of its own, all at one scale, so that dirt and paint never show in two places."""
import math

import numpy as np
from mathutils.geometry import box_pack_2d

from .surface import components, face_normals, shared_edges

GUTTER = 1 / 200
"""Between two charts, as a share of the side of a square with the area of all of them."""


def unwrap(points, triangles):
    """UVs for each corner: the surface falls into charts by the axis that it faces, and the charts are packed."""
    corners = points[triangles]
    facing = face_normals(corners)
    axis = np.abs(facing * (1, 1.001, 1.05)).argmax(axis=1)
    rows = np.arange(len(triangles))
    sign = np.where(facing[rows, axis] < 0, -1, 1)
    flat = np.stack([corners[rows, :, (axis + 1) % 3] * sign[:, None], corners[rows, :, (axis + 2) % 3]], axis=2)
    charts = _charts(triangles, flat, corners[rows, :, axis].mean(axis=1), axis * 2 + (sign > 0))

    lows = [flat[chart].min(axis=(0, 1)) for chart in charts]
    sizes = [flat[chart].max(axis=(0, 1)) - low for chart, low in zip(charts, lows)]
    gutter = GUTTER * math.sqrt(sum(width * height for width, height in sizes))
    boxes = [[0, 0, float(width + gutter), float(height + gutter)] for width, height in sizes]
    side = max(box_pack_2d(boxes))
    for chart, low, box in zip(charts, lows, boxes):
        flat[chart] = (flat[chart] - low + box[:2] + gutter / 2) / side
    return flat


def project(corners, skin):
    """UVs for each corner of triangles that wear a picture."""
    seen = corners @ skin.projection[:3, :3].T + skin.projection[:3, 3]
    if not skin.wrapped:
        return seen[..., :2]
    middle = np.arctan2(seen[..., 2].mean(axis=1), seen[..., 1].mean(axis=1))[:, None] % math.tau
    angle = middle + (np.arctan2(seen[..., 2], seen[..., 1]) - middle + math.pi) % math.tau - math.pi
    return np.stack([seen[..., 0], 1 - angle / math.tau], axis=2)


def _charts(triangles, flat, depth, kinds):
    """Connected triangles of one kind. A chart that covers itself, as a spring's does, is halved by depth until it doesn't."""
    a, b = (corners // 3 for corners in shared_edges(triangles))
    while True:
        alike = kinds[a] == kinds[b]
        labels = components(len(triangles), a[alike], b[alike])
        order = np.argsort(labels, kind='stable')
        charts = np.split(order, np.flatnonzero(np.diff(labels[order])) + 1)
        folded = [chart for chart in charts if len(chart) > 8 and _covers_itself(flat[chart])]
        if not folded:
            return charts
        for chart in folded:
            kinds[chart[np.argsort(depth[chart], kind='stable')[:len(chart) // 2]]] = kinds.max() + 1


def _covers_itself(flat):
    probes = flat[::max(1, len(flat) // 150)].mean(axis=1)
    sides = np.cross(np.roll(flat, -1, axis=1) - flat, probes[:, None, None] - flat)
    return ((sides > 1e-9).all(axis=2).sum(axis=1) > 1).any()
