"""A solid is a value: every method gives a new one, and `a + b` puts two together."""
import math
from dataclasses import dataclass, replace

import bmesh
import bpy
import numpy as np
from mathutils import Euler, Matrix, Vector

UP, DOWN = (0, 0, 1), (0, 0, -1)
RIGHT, LEFT = (1, 0, 0), (-1, 0, 0)
FAR, NEAR = (0, 1, 0), (0, -1, 0)


@dataclass(frozen=True, eq=False)
class Skin:
    """What a face wears. A picture comes with the matrix from the model into it, so that it survives cuts and moves."""
    material: object
    projection: object = None
    wrapped: bool = False


@dataclass(frozen=True, eq=False)
class Joint:
    """A named node inside a part."""
    name: str
    frame: object
    moves: bool
    spin: float
    glow: str


@dataclass(frozen=True, eq=False)
class Piece:
    points: object
    faces: list
    skins: list
    """One for each face."""
    crease: float = 50
    """Edges that bend by more degrees than this stay sharp."""
    casts: bool = True
    joints: tuple = ()

    def transformed(self, matrix):
        back = np.linalg.inv(matrix)
        skins = {skin: skin if skin.projection is None else replace(skin, projection=skin.projection @ back) for skin in set(self.skins)}
        return replace(self, points=self.points @ matrix[:3, :3].T + matrix[:3, 3],
                       faces=self.faces if np.linalg.det(matrix) > 0 else [face[::-1] for face in self.faces],
                       skins=[skins[skin] for skin in self.skins],
                       joints=tuple(replace(joint, frame=matrix @ joint.frame) for joint in self.joints))

    def to_bmesh(self):
        mesh = bmesh.new()
        corners = [mesh.verts.new(point) for point in self.points]
        for face in self.faces:
            mesh.faces.new([corners[index] for index in face])
        mesh.verts.index_update()
        mesh.faces.index_update()
        mesh.normal_update()
        return mesh


class Solid:
    def __init__(self, pieces=()):
        self.pieces = tuple(pieces)

    @staticmethod
    def of(points, faces, material, **options):
        """From faces that run anticlockwise, seen from outside."""
        return Solid([Piece(np.array(points, float), faces, [Skin(material)] * len(faces), **options)])

    def __add__(self, other):
        return Solid(self.pieces + other.pieces)

    def bounds(self):
        points = np.vstack([piece.points for piece in self.pieces])
        return points.min(axis=0), points.max(axis=0)

    def transformed(self, matrix):
        return Solid(piece.transformed(np.array(matrix, float)) for piece in self.pieces)

    def at(self, x=0, y=0, z=0):
        """Moved by so much."""
        return self.transformed(Matrix.Translation((x, y, z)))

    def turn(self, x=0, y=0, z=0):
        """Turned round the origin: about x, then y, then z."""
        return self.transformed(Euler([math.radians(angle) for angle in (x, y, z)]).to_matrix().to_4x4())

    def aim(self, direction):
        """Turned the shortest way until its z axis points along a direction."""
        return self.transformed(Vector(UP).rotation_difference(Vector(direction)).to_matrix().to_4x4())

    def scaled(self, x, y=None, z=None):
        return self.transformed(np.diag([x, x if y is None else y, x if z is None else z, 1]))

    def mirrored(self):
        """Together with its mirror image, left for right."""
        return self + self.scaled(-1, 1, 1)

    def around(self, count, start=0):
        """Copies all round the z axis."""
        return group(self.turn(z=start + 360 * index / count) for index in range(count))

    def at_each(self, places):
        return group(self.at(*place) for place in places)

    def warped(self, move):
        """Every point sent through `move(x, y, z)`: bellies, tapers, bends."""
        return Solid(replace(piece, points=np.array([move(*point) for point in piece.points], float)) for piece in self.pieces)

    def creased(self, degrees):
        """Edges that bend by more than this look sharp, the others round."""
        return Solid(replace(piece, crease=degrees) for piece in self.pieces)

    def named(self, name, moves=True, spin=0, glow=None):
        """Becomes a node that the game can find. The origin as it is now is its pivot, and z its axis.

        At power-on it spins at `spin` and lights up in the colour `glow`. What moves leaves no baked shade on the rest.
        """
        joint = Joint(name, np.identity(4), moves, spin, glow)
        return Solid(replace(piece, joints=(joint,) + piece.joints) for piece in self.pieces)

    def painted(self, material, where=lambda centre, normal: True):
        """Another material on the faces that `where` picks: the inside of a shade, a band round a case."""
        skin = Skin(material)
        return self._dressed(lambda old: skin, where)

    def printed(self, picture, where=lambda centre, normal: normal.z > 0.5):
        """A picture laid from above on the faces that look up."""
        return self._dressed(lambda old: _print(old, picture, False), where)

    def wrapped(self, picture, where=lambda centre, normal: abs(normal.z) < 0.8):
        """A picture rolled round the z axis, its width along z. Its middle lies on top after `turn(y=90)`."""
        return self._dressed(lambda old: _print(old, picture, True), where)

    def cut(self, *tools):
        """Without what the tools cover. The cut wears the tool's material, or this solid's when the tool has none."""
        return self._carved('DIFFERENCE', group(tools))

    def within(self, tool):
        """Only what the tool covers: the half of a case."""
        return self._carved('INTERSECT', tool)

    def welded(self):
        """All pieces as one skin, without what is hidden inside; `bevelled` then rounds the seams."""
        return Solid([_boolean(self.pieces[0], 'UNION', self.pieces[1:])])

    def bevelled(self, width, steps=2):
        """Rounds the edges that are still sharp, such as those of a cut."""
        return Solid(_modified(piece, [('BEVEL', dict(width=width, segments=steps, angle_limit=math.radians(piece.crease)))])
                     for piece in self.pieces)

    def melted(self, grain, triangles=3000, passes=12):
        """All pieces run together into one soft form of one material, with nothing finer than `grain` left."""
        fused = _modified(self.welded().pieces[0], [('REMESH', dict(mode='VOXEL', voxel_size=grain)),
                                                    ('SMOOTH', dict(factor=1, iterations=passes))])
        return Solid([_modified(fused, [('DECIMATE', dict(ratio=min(1, triangles / (2 * len(fused.faces)))))])]).creased(180)

    def _dressed(self, dress, where):
        pieces = []
        for piece in self.pieces:
            mesh = piece.to_bmesh()
            new = {skin: dress(skin) for skin in set(piece.skins)}
            skins = [new[skin] if where(face.calc_center_median(), face.normal) else skin for face, skin in zip(mesh.faces, piece.skins)]
            pieces.append(replace(piece, skins=skins))
        return Solid(pieces)

    def _carved(self, operation, tool):
        pieces = []
        for piece in self.pieces:
            near = [other for other in tool.pieces if _boxes_meet(piece, other)]
            if near:
                pieces.append(_boolean(piece, operation, near))
            elif operation == 'DIFFERENCE':
                pieces.append(piece)
        return Solid(piece for piece in pieces if piece.faces)


def group(solids):
    return Solid(piece for solid in solids for piece in solid.pieces)


def _print(skin, picture, wrapped):
    material = skin.material.but(name=picture.name, colour='#FFFFFF', picture=picture)
    projection = np.identity(4)[[2, 0, 1, 3] if wrapped else [0, 1, 2, 3]]
    projection[0] /= picture.width
    projection[0, 3] = 0.5 - picture.at[0] / picture.width
    if not wrapped:
        projection[1] /= picture.height
        projection[1, 3] = 0.5 - picture.at[1] / picture.height
    return Skin(material, projection, wrapped)


def _boxes_meet(a, b):
    return (a.points.min(axis=0) < b.points.max(axis=0)).all() and (b.points.min(axis=0) < a.points.max(axis=0)).all()


def _boolean(piece, operation, tools):
    return _modified(piece, [('BOOLEAN', dict(operation=operation, solver='EXACT', operand_type='COLLECTION'))], tools)


def _modified(piece, modifiers, tools=()):
    """Runs Blender's modifiers over a piece; its skins travel as material slots."""
    skins = list(dict.fromkeys(skin for each in (piece, *tools) for skin in each.skins))
    slots = [bpy.data.materials.new('slot') for _ in skins]
    subject, *others = objects = [_object(each, skins, slots) for each in (piece, *tools)]
    toolbox = bpy.data.collections.new('tools')
    for other in others:
        toolbox.objects.link(other)
    bpy.context.scene.collection.objects.link(subject)
    for kind, settings in modifiers:
        modifier = subject.modifiers.new(kind, kind)
        for name, value in (settings | {'collection': toolbox} if tools else settings).items():
            setattr(modifier, name, value)

    mesh = subject.evaluated_get(bpy.context.evaluated_depsgraph_get()).data
    worn = [skin if skin.material else piece.skins[0] for skin in skins]
    # A cut through a folded edge can leave the same sliver twice.
    faces = {frozenset(face.vertices): face for face in mesh.polygons if len(set(face.vertices)) == len(face.vertices)}.values()
    result = replace(piece, points=np.array([vertex.co for vertex in mesh.vertices]),
                     faces=[tuple(face.vertices) for face in faces], skins=[worn[face.material_index] for face in faces])
    bpy.data.batch_remove([*objects, *(each.data for each in objects), *slots, toolbox])
    return result


def _object(piece, skins, slots):
    mesh = bpy.data.meshes.new('piece')
    mesh.from_pydata(piece.points.tolist(), [], piece.faces)
    for slot in slots:
        mesh.materials.append(slot)
    mesh.polygons.foreach_set('material_index', [skins.index(skin) for skin in piece.skins])
    return bpy.data.objects.new('piece', mesh)
