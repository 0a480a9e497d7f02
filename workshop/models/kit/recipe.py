"""A device that the game itself puts together: kit pieces, which it makes by their names, and meshes for what gives it its character."""
import json
import math
import re
from pathlib import Path

import numpy as np

from .device import Device, _pair, _rounded, _vector, _words
from .model import Model, output_folder
from .solid import Solid

# From the modelling space to that of recipes: y up, z towards the player.
AXES = np.array([[1, 0, 0, 0], [0, 0, 1, 0], [0, -1, 0, 0], [0, 0, 0, 1]], float)
MODELS = Path(__file__).resolve().parents[3] / 'content' / 'made' / 'Models'
# What the game measures or concludes by itself.
WORKED_OUT = ('rot', 'quat', 'scale', 'box', 'dist', 'turns', 'outSeconds', 'headTop', 'job', 'faultGames')
BORROWED = ('screw', 'holds', 'screwLook', 'twist', 'housing', 'glow', 'spin')


class ReadyPiece:
    """Part of a solid whose faces the game has, or makes: a kit piece, or a node of another device's model."""
    joints = ()

    def __init__(self, what, points, frame=np.identity(4), glow=None, spin=None):
        """`what` is how a recipe names it, and `points` say about where it is."""
        self.what, self.points, self.frame, self.glow, self.spin = what, points, frame, glow, spin

    def __getattr__(self, name):
        raise TypeError(f'The game makes this piece, {self.what}: it can only be moved, turned and scaled.')

    def transformed(self, matrix):
        return ReadyPiece(self.what, self.points @ matrix[:3, :3].T + matrix[:3, 3], matrix @ self.frame, self.glow, self.spin)

    def node(self, part):
        return f'{part}.kit.{self.what["kind"]}' if 'kind' in self.what else self.what['base']

    def record(self, pivot):
        frame = AXES @ self.frame @ AXES.T
        # A mirrored piece is turned into place instead; hardly any would look different.
        turn = frame[:3, :3] @ np.diag([math.copysign(1, np.linalg.det(frame[:3, :3])), 1, 1])
        scale = np.linalg.norm(turn, axis=0)
        turn = turn / scale
        angles = (math.atan2(-turn[1, 2], turn[2, 2]), math.asin(max(-1, min(1, turn[0, 2]))), math.atan2(-turn[0, 1], turn[0, 0]))
        placing = {'at': _rounded(frame[:3, 3] - np.array(_vector(pivot))), 'rot': _rounded(angles)}
        if not np.allclose(scale, 1, atol=1e-4):
            placing['scale'] = _rounded(scale)
        return self.what | {name: numbers for name, numbers in placing.items() if any(numbers)}


def kit(kind, glow=None, spin=None, mat=None, **parameters):
    """A kit piece, to move and turn and to put together with solids like any other.

    At power-on it lights up in the colour `glow`, and turns at `spin`: an axis of its own and a speed, as ('y', 6). Only one piece
    of a kind can do so in a part. `mat` is the slot of its part's `mats` that it wears, which can make it clear.
    """
    def length(*names):
        return next((parameters[name] for name in names if name in parameters), 2 * parameters.get('r', 0.5))

    low, high = np.zeros(3), np.array([length('w', 'size'), length('l', 'd', 'len', 'size'), length('h', 'depth', 't')])
    what = {'kind': kind, 'p': parameters} | ({} if mat is None else {'mat': mat})
    return Solid([ReadyPiece(what, _corners(low, high) - high / 2, glow=glow, spin=spin)])


class Recipe(Device):
    """Written like any device. Its `save` gives a recipe, and one file with the meshes of all parts."""
    _base = None

    def borrow(self, key, *ids):
        """Parts of another device in their places, or all of them. Nodes of its model are then pieces of this one."""
        for part in _records(key):
            if ids and part['id'] not in ids:
                continue
            self.part(part['id'], (part['name'], part['nameVi']), self.piece_of(key, part['id']), _from_record(part['out']), part['after'],
                      _from_record(part['pos']), **{field: part[field] for field in BORROWED if field in part})

    def piece_of(self, key, id):
        """Another device's part as it lies there, to move and turn and to build into a part of one's own."""
        self._base = key
        part = next(part for part in _records(key) if part['id'] == id)
        frame = np.identity(4)
        frame[:3, 3] = pivot = _from_record(part['pos'])
        corners = _corners(_from_record(part['box']['min']), _from_record(part['box']['max']))
        return Solid([ReadyPiece({'base': id}, corners + pivot, frame)])

    def change(self, part, added=None, **fields):
        """Gives a borrowed part another solid on top, or fields such as `mats` and `out`."""
        if added:
            self._parts[part].solid += added.scaled(self.scale)
        self._parts[part].fields |= fields

    def save(self):
        corners = np.array([corner for part in self._parts.values() for corner in part.solid.bounds()])
        radius = math.dist(corners.min(axis=0), corners.max(axis=0)) / 2
        model = Model(self.key)
        parts = [self._with_pieces(part, radius, model) for part in self._parts.values()]
        job = self._job_record(parts, radius)
        wishes = {name: [{field: wish[field] for field in ('part', 'color', 'face') if field in wish} for wish in self._job.get(name, ())]
                  for name in ('paint', 'sticker')}
        device = {name: value for name, value in (self._fields | self._job).items() if name not in ('palette', 'damage', *wishes)}
        if any(wish.get('whole') for wish in self._job.get('paint', ())):
            device['paintWhole'] = True

        recipe = {'format': 'velmora.recipe/1', 'version': 1, 'key': self.key, 'slot': self.job,
                  **({'base': {'glb': f'{self._base}.glb'}} if self._base else {}),
                  **_pair('name', self.name), **_pair('tip', self.tip), 'palette': self._fields.get('palette', {}), 'device': device,
                  'parts': [{name: value for name, value in part.items() if value and name not in WORKED_OUT} for part in parts],
                  'job': {'brokenIds': _flagged(parts, broken=True), 'repairs': job['repairs'],
                          'dirtyIds': _flagged(parts, dirty=True, grime=False), 'grimeIds': _flagged(parts, grime=True), **wishes},
                  'shortName': _words(self.short_name), 'story': self._story,
                  'plan': {'lv': self.job, 'key': self.key, 'tasks': self._tasks, 'exact': True} | self._plan}
        if model.triangles:
            model.save()
        sheet = {'recipe': recipe} | ({'damage': self._fields['damage']} if 'damage' in self._fields else {})
        (output_folder() / f'{self.key}.json').write_text(json.dumps(sheet, ensure_ascii=False) + '\n', encoding='utf-8')

    def _with_pieces(self, part, radius, model):
        """The part's record, with its pieces, and with the screw as recipes have it."""
        ready = [piece for piece in part.solid.pieces if isinstance(piece, ReadyPiece)]
        solid = Solid(piece for piece in part.solid.pieces if not isinstance(piece, ReadyPiece))
        # The game takes the numbers off names that were taken twice.
        meshes = [re.sub(r'\.\d{3}$', '', name) for name in model.add(part.id, solid, part.pivot, radius)] if solid.pieces else []
        # Without names, all of a part gets dirty.
        borrowed = any('base' in piece.what for piece in ready)
        record = self._part_record(part, radius, [] if borrowed else [*meshes, *dict.fromkeys(piece.node(part.id) for piece in ready)])
        record['glow'] += [{'node': piece.node(part.id), 'color': piece.glow} for piece in ready if piece.glow]
        record['spin'] += [{'node': piece.node(part.id), 'axis': piece.spin[0], 'speed': piece.spin[1]} for piece in ready if piece.spin]

        # The workshop adds the file's hash.
        shell = [{'kind': 'mesh', 'p': {'file': f'{self.key}.glb', 'node': part.id}}] if solid.pieces else []
        look = record.pop('screwLook', None)
        screw = record['screw'] and {'holds': record.pop('holds')} | ({'look': look} if look else {})
        return {'id': part.id, 'pieces': shell + [piece.record(part.pivot) for piece in ready], 'distAuto': True} | record | {'screw': screw}


def _records(key):
    return json.loads((MODELS / f'{key}.json').read_text(encoding='utf-8'))['parts']


def _from_record(vector):
    return np.linalg.inv(AXES[:3, :3]) @ vector


def _corners(low, high):
    return np.array([[x, y, z] for x in (low[0], high[0]) for y in (low[1], high[1]) for z in (low[2], high[2])])


def _flagged(parts, **flags):
    return [part['id'] for part in parts if flags.items() <= part['job'].items()]
