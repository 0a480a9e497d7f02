"""A device's exploded view, said in distances."""
import math
import re

import numpy as np

# So small a spread that the planner finds room for every part's step; `near` makes the step one unit of the record long.
SPREAD, STEP_OF_RADIUS, SCREW_STEP, SCREW_LEAD = 0.02, 1.5, 0.5, 0.4
HEAD_START = 0.12
AXES = dict(zip('xyz', np.identity(3)))


def explode(device, axis='+y', sink=0, out=None, x=None, y=None, z=None, cascade=0.12, first=(), **fields):
    """Writes the plan's `finale` block. Call it after the last part.

    `out`, `x`, `y` and `z` say how far parts fly, by id ('s' stands for s0, s1 and so on): along their own way out, and along the
    scene's axes, in the record's units. What they say of one part adds up; a part that none names stays with the body. The device
    stacks along `axis`, which stands upright on the stage, and all of it sinks by `sink`, so that the stack stays in the middle.
    The further a part flies the sooner it starts, by up to `cascade` seconds; those in `first` get out of the way before all others.
    """
    parts = {id: part for id, part in device._parts.items() if 'found' not in part.fields}
    corners = np.array([corner for part in device._parts.values() for corner in part.solid.bounds()])
    radius = math.dist(corners.min(axis=0), corners.max(axis=0)) / 2
    layers = {id: _layer(device._parts, id) for id in parts}
    deepest, up = max(layers.values()), AXES[axis[1]] * (1 if axis[0] == '+' else -1)

    ways = {id: np.zeros(3) for id in parts}
    for along, distances in ((None, out), (AXES['x'], x), (AXES['y'], y), (AXES['z'], z)):
        for name, distance in (distances or {}).items():
            for id in _named(parts, name):
                ways[id] += distance * (_in_scene(parts[id].out) if along is None else along)

    longest = max(np.linalg.norm(way) for way in ways.values())
    entries = []
    for id, way in ways.items():
        flight, screw = way - sink * up, parts[id].fields.get('screw', False)
        length = np.linalg.norm(flight)
        # Only what gets away from the sinking body may start before it.
        leads = not sink or (np.linalg.norm(np.cross(way, up)) < 0.01 and flight @ way > 0)
        delay = 0 if id in first else cascade * (1 - leads * np.linalg.norm(way) / longest) + HEAD_START * bool(first)
        steps = length / (SCREW_STEP if screw else 1) - (deepest - layers[id] + 1 + SCREW_LEAD * screw)
        entries.append({'id': id, 'home': True} if length < 0.01 else
                       {'id': id, 'dir': ','.join(f'{round(each / length, 3) + 0:g}' for each in flight),
                        'push': round(float(steps), 2), 'delay': round(float(delay), 3)})

    # A base has a count of steps of its own; with as many as any part of its layer, it needs no rule here.
    base = fields.get('basePart') or next(iter(parts))
    device.plan(finale={'axis': axis, 'aim': '0,1,0.35', 'spread': SPREAD, 'widen': 1.6, 'stagger': 0, 'hold': 1.4, 'last': '-', 'basePart': base,
                        'baseOut': deepest - layers.get(base, deepest) + 1,
                        'near': round((deepest + 1) / (SPREAD * STEP_OF_RADIUS * radius), 3), **fields, 'parts': entries})


def _named(parts, name):
    ids = [name] if name in parts else [id for id in parts if re.fullmatch(name + r'(\d+|[LR]\d*)', id)]
    if not ids:
        raise ValueError(f'The exploded view names "{name}", which is no part.')
    return ids


def _in_scene(way):
    return np.array([-way[0], way[2], -way[1]])


def _layer(parts, id):
    """How many must come off before it, one after the other. A found thing has left the job by then."""
    above = parts[id].after + [other.id for other in parts.values() if other.fields.get('holds') == id]
    return max((_layer(parts, other) + ('found' not in parts[other].fields) for other in above), default=0)
