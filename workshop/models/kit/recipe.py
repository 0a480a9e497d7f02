"""A device that the game itself puts together: kit pieces, which it makes by their names, and meshes for what gives it its character."""
import json
import math
import re

import numpy as np

from .device import Device, _pair, _rounded, _vector, _words
from .model import Model, output_folder
from .solid import Solid

# From the modelling space to that of recipes: y up, z towards the player.
AXES = np.array([[1, 0, 0, 0], [0, 0, 1, 0], [0, -1, 0, 0], [0, 0, 0, 1]], float)
# What the game measures or concludes by itself.
WORKED_OUT = ('rot', 'quat', 'scale', 'box', 'dist', 'turns', 'outSeconds', 'headTop', 'job', 'faultGames')


class KitPiece:
    """Part of a solid that has no faces of its own. It is modelled y up, as docs/recipes.md says of its kind."""
    joints = ()

    def __init__(self, kind, parameters, glow, spin, frame, points):
        self.kind, self.parameters, self.glow, self.spin, self.frame, self.points = kind, parameters, glow, spin, frame, points

    def __getattr__(self, name):
        raise TypeError(f'The game makes the kit piece "{self.kind}": it can only be moved, turned and scaled.')

    def transformed(self, matrix):
        points = self.points @ matrix[:3, :3].T + matrix[:3, 3]
        return KitPiece(self.kind, self.parameters, self.glow, self.spin, matrix @ self.frame, points)

    def record(self, pivot):
        frame = AXES @ self.frame @ AXES.T
        # A mirrored piece is turned into place instead; hardly any would look different.
        turn = frame[:3, :3] @ np.diag([math.copysign(1, np.linalg.det(frame[:3, :3])), 1, 1])
        scale = np.linalg.norm(turn, axis=0)
        turn = turn / scale
        angles = (math.atan2(-turn[1, 2], turn[2, 2]), math.asin(max(-1, min(1, turn[0, 2]))), math.atan2(-turn[0, 1], turn[0, 0]))
        placing = {'at': _rounded(frame[:3, 3] - np.array(_vector(pivot))), 'rot': _rounded(angles)}
        record = {'kind': self.kind, 'p': self.parameters} | {name: numbers for name, numbers in placing.items() if any(numbers)}
        if not np.allclose(scale, 1, atol=1e-4):
            record['scale'] = _rounded(scale)
        return record


def kit(kind, glow=None, spin=None, **parameters):
    """A kit piece, to move and turn and to put together with solids like any other.

    At power-on it lights up in the colour `glow`, and turns at `spin`: an axis of its own and a speed, as ('y', 6). Only one piece
    of a kind can do so in a part.
    """
    size = [parameters.get(name, parameters.get(other, 2 * parameters.get('r', 0.5))) for name, other in (('w', 'w'), ('l', 'd'), ('h', 'h'))]
    box = np.array([[x, y, z] for x in (-0.5, 0.5) for y in (-0.5, 0.5) for z in (-0.5, 0.5)]) * size
    return Solid([KitPiece(kind, parameters, glow, spin, np.identity(4), box)])


class Recipe(Device):
    """Written like any device. Its `save` gives a recipe, and one file with the meshes of all parts."""

    def save(self):
        corners = np.array([corner for part in self._parts.values() for corner in part.solid.bounds()])
        radius = math.dist(corners.min(axis=0), corners.max(axis=0)) / 2
        model = Model(self.key)
        parts = [self._with_pieces(part, radius, model) for part in self._parts.values()]
        job = self._job_record(parts, radius)
        wishes = {name: [{field: wish[field] for field in ('part', 'color', 'face') if field in wish} for wish in self._job.get(name, ())]
                  for name in ('paint', 'sticker')}
        device = {name: value for name, value in (self._fields | self._job).items() if name not in ('palette', *wishes)}
        if any(wish.get('whole') for wish in self._job.get('paint', ())):
            device['paintWhole'] = True

        recipe = {'format': 'velmora.recipe/1', 'version': 1, 'key': self.key, 'slot': self.job,
                  **_pair('name', self.name), **_pair('tip', self.tip), 'palette': self._fields.get('palette', {}), 'device': device,
                  'parts': [{name: value for name, value in part.items() if value and name not in WORKED_OUT} for part in parts],
                  'job': {'brokenIds': _flagged(parts, broken=True), 'repairs': job['repairs'],
                          'dirtyIds': _flagged(parts, dirty=True, grime=False), 'grimeIds': _flagged(parts, grime=True), **wishes},
                  'shortName': _words(self.short_name), 'story': self._story,
                  'plan': {'lv': self.job, 'key': self.key, 'tasks': self._tasks, 'exact': True} | self._plan}
        if model.triangles:
            model.save()
        (output_folder() / f'{self.key}.json').write_text(json.dumps({'recipe': recipe}, ensure_ascii=False) + '\n', encoding='utf-8')

    def _with_pieces(self, part, radius, model):
        """The part's record, with its pieces, and with the screw as recipes have it."""
        kits = [piece for piece in part.solid.pieces if isinstance(piece, KitPiece)]
        solid = Solid(piece for piece in part.solid.pieces if not isinstance(piece, KitPiece))
        names = {piece: f'{part.id}.kit.{piece.kind}' for piece in kits}
        # The game takes the numbers off names that were taken twice.
        meshes = [re.sub(r'\.\d{3}$', '', name) for name in model.add(part.id, solid, part.pivot, radius)] if solid.pieces else []
        record = self._part_record(part, radius, [*meshes, *dict.fromkeys(names.values())])
        record['glow'] += [{'node': names[piece], 'color': piece.glow} for piece in kits if piece.glow]
        record['spin'] += [{'node': names[piece], 'axis': piece.spin[0], 'speed': piece.spin[1]} for piece in kits if piece.spin]

        # The workshop adds the file's hash.
        shell = [{'kind': 'mesh', 'p': {'file': f'{self.key}.glb', 'node': part.id}}] if solid.pieces else []
        look = record.pop('screwLook', None)
        screw = record['screw'] and {'holds': record.pop('holds')} | ({'look': look} if look else {})
        return {'id': part.id, 'pieces': shell + [piece.record(part.pivot) for piece in kits], 'distAuto': True} | record | {'screw': screw}


def _flagged(parts, **flags):
    return [part['id'] for part in parts if flags.items() <= part['job'].items()]
