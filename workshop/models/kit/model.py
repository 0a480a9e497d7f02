"""Finishes solids (triangles, normals, UVs, baked shade) and writes them as a .glb file."""
import math
import sys
import tempfile
from pathlib import Path

import bpy
import numpy as np
from mathutils import Matrix

from .materials import linear
from .shade import ambient_colours, obstacle
from .surface import Surface
from .unwrap import project, unwrap

CELL = 0.09
"""The longest edge of a triangle, as a share of the model's radius."""
REACH = 0.16
"""How far one surface shades another, likewise."""


def output_folder():
    """The folder named after `--` on Blender's command line."""
    folder = Path(sys.argv[sys.argv.index('--') + 1])
    folder.mkdir(parents=True, exist_ok=True)
    return folder


def save(name, solid, **options):
    """Writes a thing of one part, such as a prop."""
    model = Model(name)
    model.add(None, solid, **options)
    model.save()


class Model:
    """A root node with an empty node for each part, and under that one mesh for each material."""

    def __init__(self, name):
        bpy.data.batch_remove(list(bpy.data.objects))
        self.name = name
        self.triangles = {}
        self._root = _node(name, None, Matrix())
        self._materials = {}
        self._scratch = tempfile.TemporaryDirectory()

    def add(self, name, solid, at=(0, 0, 0), radius=None, shaded=True):
        """Adds a part with its pivot `at`, or without a name fills the root. Gives the names of its opaque meshes.

        `radius` is the size that its shade is scaled to; by default its own.
        """
        radius = radius or math.dist(*solid.bounds()) / 2
        surfaces = [Surface(piece, radius * CELL if shaded else math.inf) for piece in solid.pieces]
        colours = _shade(surfaces, radius * REACH) if shaded else [np.ones((len(each.points), 3)) for each in surfaces]
        starts = np.cumsum([0] + [len(surface.points) for surface in surfaces])
        points = np.vstack([surface.points for surface in surfaces])
        vertices = np.hstack([points, np.vstack([surface.normals for surface in surfaces]), np.vstack(colours)])
        triangles = np.vstack([surface.triangles + start for surface, start in zip(surfaces, starts)])
        uvs = _uvs(points, triangles, [skin for surface in surfaces for skin in surface.skins])
        self.triangles[name or self.name] = len(triangles)

        part = _node(name, self._root, Matrix.Translation(at)) if name else self._root
        meshes, nodes = {}, {}
        wearers = ((surface.piece.joints, skin.material) for surface in surfaces for skin in surface.skins)
        for index, wearer in enumerate(wearers):
            meshes.setdefault((tuple(joint.name for joint in wearer[0]), wearer[1]), (wearer[0], []))[1].append(index)
        opaque = []
        for (_, material), (joints, chosen) in meshes.items():
            mesh = self._mesh(_joint_node(joints, part, nodes), material, vertices, triangles[chosen], uvs[chosen])
            if material.opacity == 1:
                opaque.append(mesh.name)
        return opaque

    def save(self):
        bpy.ops.export_scene.gltf(filepath=str(output_folder() / f'{self.name}.glb'), export_format='GLB', export_animations=False)
        parts = ', '.join(f'{name} {count}' for name, count in self.triangles.items())
        print(f'{self.name}: {sum(self.triangles.values())} triangles ({parts})')

    def _mesh(self, parent, material, vertices, triangles, uvs):
        used, faces = np.unique(triangles, return_inverse=True)
        back = np.array(parent.matrix_world.inverted())
        points, normals, colours = np.hsplit(vertices[used], 3)
        finish = self._material(material)
        name = f'{parent.name}.{finish.name}'.replace(' ', '-')
        mesh = bpy.data.meshes.new(name)
        mesh.from_pydata((points @ back[:3, :3].T + back[:3, 3]).tolist(), [], faces.reshape(-1, 3).tolist())
        mesh.materials.append(finish)
        mesh.uv_layers.new().data.foreach_set('uv', uvs.ravel())
        shade = mesh.color_attributes.new('shade', 'FLOAT_COLOR', 'POINT')
        shade.data.foreach_set('color', np.hstack([colours, np.ones((len(used), 1))]).ravel())
        mesh.color_attributes.active_color = shade
        mesh.color_attributes.render_color_index = 0
        mesh.polygons.foreach_set('use_smooth', [True] * len(triangles))
        mesh.use_auto_smooth, mesh.auto_smooth_angle = True, math.pi
        mesh.normals_split_custom_set_from_vertices((normals @ back[:3, :3].T).tolist())
        return _node(name, parent, parent.matrix_world, mesh)

    def _material(self, material):
        if material not in self._materials:
            self._materials[material] = _blender_material(material, Path(self._scratch.name))
        return self._materials[material]


def _node(name, parent, frame, mesh=None):
    node = bpy.data.objects.new(name, mesh)
    if node.name != name:
        raise ValueError(f'The node name "{name}" is taken, or too long.')
    bpy.context.scene.collection.objects.link(node)
    node.parent = parent
    if mesh is None:
        node.matrix_world = frame
    return node


def _joint_node(joints, parent, nodes):
    for joint in joints:
        if joint.name not in nodes:
            place, turn, _ = Matrix(joint.frame.tolist()).decompose()
            nodes[joint.name] = _node(joint.name, parent, Matrix.LocRotScale(place, turn, None))
        parent = nodes[joint.name]
    return parent


def _shade(surfaces, reach):
    """What stands still shades everything; what moves shades only itself."""
    movers = [next((joint.name for joint in reversed(surface.piece.joints) if joint.moves), None) for surface in surfaces]
    trees = {name: obstacle(surface for surface, mover in zip(surfaces, movers) if mover in (None, name)) for name in set(movers)}
    return [ambient_colours(surface, trees[mover], reach) for surface, mover in zip(surfaces, movers)]


def _uvs(points, triangles, skins):
    """All plain faces of a part share one sheet; a printed face has the place of its picture."""
    uvs = np.zeros((len(triangles), 3, 2))
    wearers = {}
    for index, skin in enumerate(skins):
        wearers.setdefault(None if skin.projection is None else skin, []).append(index)
    for skin, chosen in wearers.items():
        uvs[chosen] = project(points[triangles[chosen]], skin) if skin else unwrap(points, triangles[chosen])
    return uvs


def _blender_material(material, scratch):
    result = bpy.data.materials.new(material.name)
    result.use_nodes = result.use_backface_culling = True
    result.blend_method = 'OPAQUE' if material.opacity == 1 else 'BLEND'
    tree = result.node_tree
    inputs = tree.nodes['Principled BSDF'].inputs
    colour = linear(material.colour)
    values = {'Base Color': (*colour, 1), 'Roughness': material.roughness, 'Metallic': material.metal, 'Alpha': material.opacity,
              'Clearcoat': material.coat, 'Clearcoat Roughness': 0.15, 'Emission': (*colour, 1), 'Emission Strength': material.glow}
    for name, value in values.items():
        inputs[name].default_value = value
    if material.picture:
        texture = tree.nodes.new('ShaderNodeTexImage')
        texture.image = bpy.data.images.load(material.picture.save(scratch / result.name))
        for name in ('Base Color', 'Emission') if material.glow else ('Base Color',):
            tree.links.new(texture.outputs['Color'], inputs[name])
    return result
