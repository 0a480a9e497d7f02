"""Lines of points, in the plane or in space: profiles for the lathe and paths for tubes."""
import math

import numpy as np


def sides_for(radius):
    """How many sides make a circle of this radius look round; always a multiple of four."""
    return 4 * min(24, max(2, round(10.5 * math.sqrt(abs(radius)))))


def polar(radius, degrees, centre=(0, 0)):
    angle = math.radians(degrees)
    return centre[0] + radius * math.cos(angle), centre[1] + radius * math.sin(angle)


def arc(radius, start, end, centre=(0, 0), steps=None):
    """Points from one angle to the other; `radius` may be a pair, for an ellipse."""
    across, along = (radius, radius) if np.isscalar(radius) else radius
    steps = steps or max(2, math.ceil(sides_for(max(across, along)) * abs(end - start) / 360))
    angles = np.radians(np.linspace(start, end, steps + 1))
    return [(centre[0] + across * math.cos(a), centre[1] + along * math.sin(a)) for a in angles]


def filleted(points, dimensions=2):
    """Rounds the corners of a line. A point with one number too many, (x, y, size), is a corner to round."""
    places = [np.array(point[:dimensions], float) for point in points]
    line = []
    for index, point in enumerate(points):
        if len(point) > dimensions and point[dimensions] > 0:
            line += _fillet(places[index - 1], places[index], places[(index + 1) % len(places)], point[dimensions])
        else:
            line.append(places[index])
    return [tuple(p) for index, p in enumerate(line) if index == 0 or np.linalg.norm(p - line[index - 1]) > 1e-5]


def _fillet(before, corner, after, size):
    back, on = np.linalg.norm(before - corner), np.linalg.norm(after - corner)
    size = min(size, back / 2, on / 2)
    start, end = corner + (before - corner) * size / back, corner + (after - corner) * size / on
    bend = math.acos(np.clip(np.dot(corner - before, after - corner) / (back * on), -1, 1))
    steps = max(1, math.ceil(min(8, 10 * math.sqrt(size)) * bend / (math.pi / 2) - 0.5))
    # A weighted quadratic curve is an exact arc of a circle.
    weight = math.cos(bend / 2)
    shares = [((1 - t) ** 2, 2 * t * (1 - t) * weight, t * t) for t in np.linspace(0, 1, steps + 1)]
    return [(a * start + b * corner + c * end) / (a + b + c) for a, b, c in shares]


def smooth(points, steps=6, closed=False):
    """A flowing line through all the points, with `steps` pieces between two of them. Any number of coordinates."""
    p = np.array(points, float)
    p = np.vstack([p[-1], p, p[0], p[1]]) if closed else np.vstack([2 * p[0] - p[1], p, 2 * p[-1] - p[-2]])
    line = []
    for a, b, c, d in zip(p, p[1:], p[2:], p[3:]):
        span = np.linalg.norm(c - b)
        leave = (c - a) * span / (np.linalg.norm(b - a) + span)
        arrive = (d - b) * span / (np.linalg.norm(d - c) + span)
        for t in np.arange(steps) / steps:
            line.append((1 + 2 * t) * (1 - t) ** 2 * b + t * (1 - t) ** 2 * leave + t * t * (3 - 2 * t) * c - t * t * (1 - t) * arrive)
    return [tuple(point) for point in (line if closed else line + [p[-2]])]


def helix(radius, height, turns, end_radius=None, steps=12):
    """Winds up the z axis. With no height and another end radius it is a flat spiral."""
    shares = np.linspace(0, 1, round(turns * steps) + 1)
    growth = 0 if end_radius is None else end_radius - radius
    return [(*polar(radius + growth * t, 360 * turns * t), height * t) for t in shares]


def evenly(path, count):
    """`count` points at equal distances along a path."""
    path = np.array(path, float)
    travelled = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(path, axis=0), axis=1))])
    stops = np.linspace(0, travelled[-1], count)
    return np.stack([np.interp(stops, travelled, column) for column in path.T], axis=1)


def frames(path):
    """For each point of a path the directions (side, up) across it; they twist as little as they can."""
    legs = np.diff(np.array(path, float), axis=0)
    legs /= np.linalg.norm(legs, axis=1)[:, None]
    ahead = np.vstack([legs[0], legs[:-1] + legs[1:], legs[-1]])
    ahead /= np.linalg.norm(ahead, axis=1)[:, None]
    up = np.array([0.0, 0, 1] if abs(ahead[0][2]) < 0.9 else [0.0, 1, 0])
    result = []
    for direction in ahead:
        up = up - direction * np.dot(up, direction)
        up /= np.linalg.norm(up)
        result.append((np.cross(up, direction), up))
    return result


def wound(path, radius, turns, steps=10):
    """A helix round a path, running out into the path at both ends: a telephone's lead."""
    count = round(turns * steps) + 1
    spine = evenly(path, count)
    line = []
    for index, (point, (side, up)) in enumerate(zip(spine, frames(spine))):
        x, y = polar(radius * min(1, index / steps, (count - 1 - index) / steps), 360 * index / steps)
        line.append(tuple(point + side * x + up * y))
    return line
