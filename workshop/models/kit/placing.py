"""Putting things on upright and on curved walls."""
import numpy as np
from mathutils import Vector
from mathutils.bvhtree import BVHTree

from .shapes import box

FAR_OFF = 40


def facing(solid, direction):
    """Turned until its z points along a direction, with its y as upright as can be: words stay level."""
    ahead = np.divide(direction, np.linalg.norm(direction))
    right = np.cross((0, 0, 1), ahead) if abs(ahead[2]) < 0.999 else np.array([1.0, 0, 0])
    right /= np.linalg.norm(right)
    frame = np.identity(4)
    frame[:3, :3] = np.column_stack([right, np.cross(ahead, right), ahead])
    return solid.transformed(frame)


def beyond(place, direction):
    """A tool that covers all on one side of a plane."""
    return box(FAR_OFF, FAR_OFF, FAR_OFF, bevel=0).aim(direction).at(*place)


class Wall:
    """The outside of a solid's first piece, as seen from one side."""

    def __init__(self, solid, side):
        piece = solid.pieces[0]
        self._tree = BVHTree.FromPolygons(piece.points.tolist(), piece.faces)
        self._side = Vector(side).normalized()

    def spot(self, near):
        """The place and the normal where the line of sight through a point meets the wall."""
        place, normal, _, _ = self._tree.ray_cast(Vector(near) + self._side * FAR_OFF, -self._side)
        if place is None:
            raise ValueError(f'There is no wall at {tuple(near)}.')
        return tuple(place), tuple(normal)

    def stand(self, solid, near):
        """A stiff thing, square on the wall."""
        place, normal = self.spot(near)
        return facing(solid, normal).at(*place)

    def drape(self, solid, near):
        """A relief that follows the wall. It bends only where it has points: tubes and balls do, wide plates don't."""
        def laid(*point):
            height = (Vector(point) - Vector(near)).dot(self._side)
            place, normal = self.spot(point)
            return Vector(place) + Vector(normal) * height

        return facing(solid, self._side).at(*near).warped(laid)
