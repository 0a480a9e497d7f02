"""A device: its parts, what holds what, the job to do on it and its owner's story. Texts are pairs: (English, Vietnamese)."""
import json
import math
from dataclasses import dataclass

import numpy as np
from mathutils import Matrix

from . import hardware
from .model import Model, output_folder
from .solid import UP

DIRT_OF_TOOL = {'brush': 'dust', 'sponge': 'grime'}
SCREW_NAME = ('Screw', 'Ốc vít')


def pose(over=False, spin=0, tilt=0):
    """How a device is held: turned over left for right, then spun anticlockwise, then tilted towards the player."""
    turn = Matrix.Rotation(math.radians(tilt), 3, 'X') @ Matrix.Rotation(math.radians(spin), 3, 'Z')
    w, x, y, z = (turn @ Matrix.Rotation(math.pi if over else 0, 3, 'Y')).to_quaternion()
    # Poses are the one thing that a record keeps in the game's mirrored space.
    return _rounded((x, -z, y, w))


def line(english, vietnamese, mood='neutral', who=None):
    """Something said at the counter. Moods: neutral, happy, worried, serious. `who='nam'` is the player."""
    return {'vi': vietnamese, 'en': english, 'pose': mood} | ({'who': who} if who else {})


@dataclass
class Part:
    id: str
    name: tuple
    solid: object
    pivot: object
    out: object
    after: list
    fields: dict


class Device:
    """Further keywords of any method go into the record or the plan as they are, under the names that the game reads."""

    def __init__(self, key, job, name, short_name, tip, scale=1, start=None, finish=None, **fields):
        """`scale` enlarges the finished model, for a device whose size the game fixes."""
        self.key, self.job, self.name, self.short_name, self.tip, self.scale = key, job, name, short_name, tip, scale
        self._fields = fields | {field: value for field, value in (('startRot', start), ('finishRot', finish)) if value}
        self._parts, self._tasks = {}, []
        self._plan, self._story, self._job = {}, {}, {}

    def point(self, x, y, z):
        """Where a point of the record (y up, z towards the player) lies while modelling."""
        return x / self.scale, -z / self.scale, y / self.scale

    def part(self, id, name, solid, out=UP, after=(), pivot=None, found=None, **fields):
        """A part, modelled in its place. It comes off along `out` once the parts in `after` and its screws are out.

        `found` is the name of a lost thing, which leaves the job when it is taken out.
        """
        if id in self._parts:
            raise ValueError(f'There is a part "{id}" already.')
        solid = solid.scaled(self.scale)
        pivot = sum(solid.bounds()) / 2 if pivot is None else np.multiply(pivot, self.scale)
        if found:
            fields['found'] = _words(found)
        self._parts[id] = Part(id, name, solid, pivot, np.divide(out, np.linalg.norm(out)), list(after), fields)

    def screw(self, id, at, holds, out=UP, after=(), solid=None, name=SCREW_NAME, **fields):
        """A screw whose head rests at `at` on the part that it holds. `solid` is one of your own, shaped like `hardware.screw`."""
        # Slots that all point the same way would look printed.
        solid = (solid or hardware.screw()).turn(z=20 + 37 * len(self._parts))
        self.part(id, name, solid.aim(out).at(*at), out, after, at, screw=True, holds=holds, **fields)

    def screws(self, places, holds, prefix='s', **options):
        """Screws named s0, s1 and so on."""
        for index, place in enumerate(places):
            self.screw(f'{prefix}{index}', place, holds, **options)

    def clean(self, part, tool='brush', **fields):
        self._tasks.append({'part': part, 'tool': tool} | fields)

    def repair(self, part, fault, game='tape', tier=0, **fields):
        self._tasks.append({'part': part, 'game': game, 'tier': tier} | _pair('fault', fault) | fields)

    def plan(self, **fields):
        self._plan |= fields

    def wishes(self, **fields):
        """More of the record's job layer, such as `paint` and `sticker`."""
        self._job |= fields

    def story(self, who, name, opening, after, **fields):
        # The job's number tells the customer's visits apart: only the lowest greets as the first.
        self._story = {'who': who, 'name': _words(name), 'device': _words(self.name), 'story': self.job, 'open': opening, 'after': after,
                       'arrive': 'neutral', 'handover': 'happy', 'pickup': {'great': 'happy', 'fine': 'happy', 'rough': 'worried'},
                       'annoyed': 'serious', 'rainy': False} | fields

    def save(self):
        corners = np.array([corner for part in self._parts.values() for corner in part.solid.bounds()])
        low, high = corners.min(axis=0), corners.max(axis=0)
        radius = round(math.dist(low, high) / 2, 4)
        model = Model(self.key)
        parts = [self._part_record(part, radius, model.add(part.id, part.solid, part.pivot, radius)) for part in self._parts.values()]
        screws = sum(part['screw'] for part in parts)
        record = {'key': self.key, 'job': self.job, **_pair('name', self.name), **_pair('tip', self.tip), 'radius': radius,
                  'center': _vector((low + high) / 2), 'bounds': _box(low, high), 'partCount': len(parts) - screws, 'screwCount': screws,
                  **self._fields, 'parts': parts, 'game': self._job_record(parts, radius)}
        plan = {'lv': self.job, 'key': self.key, 'tasks': self._tasks, 'exact': True} | self._plan
        whole = {'record': record, 'plan': plan, 'story': self._story, 'shortName': _words(self.short_name)}
        model.save()
        (output_folder() / f'{self.key}.json').write_text(json.dumps(whole, ensure_ascii=False, indent=1) + '\n', encoding='utf-8')

    def _task(self, id, kind):
        return next((task for task in self._tasks if task['part'] == id and kind in task), None)

    def _part_record(self, part, radius, meshes):
        low, high = part.solid.bounds() - part.pivot
        is_screw, twists = part.fields.get('screw', False), part.fields.get('twist', False)
        screws = [other.id for other in self._parts.values() if other.fields.get('holds') == part.id]
        joints = {joint.name: joint for piece in part.solid.pieces for joint in piece.joints}.values()
        record = {'id': part.id, **_pair('name', part.name), 'screw': is_screw, 'after': list(dict.fromkeys(screws + part.after)),
                  'strict': True, 'out': _vector(part.out), 'outGiven': True,
                  'dist': round(0.12 * radius + 1.1 * float(np.abs(part.out) @ (high - low)), 4),
                  'pos': _vector(part.pivot), 'rot': [0, 0, 0], 'quat': [0, 0, 0, 1], 'scale': 1, 'box': _box(low, high),
                  'turns': 3 if is_screw else int(twists), 'outSeconds': 0.55 if is_screw else 0.5 if twists else 0.35,
                  'glow': [{'node': joint.name, 'color': joint.glow} for joint in joints if joint.glow],
                  'spin': [{'node': joint.name, 'axis': 'y', 'speed': joint.spin} for joint in joints if joint.spin]}
        if is_screw:
            reach = max(((piece.points - part.pivot) @ part.out).max() for piece in part.solid.pieces)
            record['headTop'] = _vector(part.pivot + part.out * reach)
        cleaning, repair = self._task(part.id, 'tool'), self._task(part.id, 'game')
        kind = cleaning and DIRT_OF_TOOL.get(cleaning['tool'], 'dust')
        record['job'] = {'broken': bool(repair), 'dirty': bool(cleaning), 'grime': kind == 'grime'}
        if cleaning:
            record |= {'dirt': True, 'dirtKind': kind, 'dirtNodes': meshes}
        if repair:
            record |= {'breaks': repair['fault'], 'breaksVi': repair['faultVi'], 'faultGames': [repair['game']]}
        return record | part.fields

    def _job_record(self, parts, radius):
        repairs = [{'id': task['part'], 'game': task['game'], 'fallback': 'tape', 'tier': task['tier'], 'slot': slot,
                    'fault': task['fault'], 'faultVi': task['faultVi']} for slot, task in enumerate(t for t in self._tasks if 'game' in t)]
        live = [{field: part[field] for field in ('id', 'screw', 'out', 'dist', 'scale')}
                | {'broken': part['job']['broken']} | ({'dirt': part['dirtKind']} if part['job']['dirty'] else {}) for part in parts]
        counts = {flag: sum(part['job'][flag] for part in parts) for flag in ('dirty', 'grime', 'broken')}
        return {'job': self.job, 'key': self.key, 'tasks': counts, 'mistakeLimit': 10, 'radius': radius, 'repairs': repairs,
                'parts': live} | self._job


def _rounded(numbers):
    return [round(float(number), 4) + 0.0 for number in numbers]


def _vector(v):
    """Into the space of records and .glb files: y up, z towards the player."""
    return _rounded((v[0], v[2], -v[1]))


def _box(low, high):
    return {'min': _vector((low[0], high[1], low[2])), 'max': _vector((high[0], low[1], high[2]))}


def _pair(field, texts):
    return {field: texts[0], field + 'Vi': texts[1]}


def _words(texts):
    return {'vi': texts[1], 'en': texts[0]}
