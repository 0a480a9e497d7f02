"""Words in the game's hand-lettered face, as outlines: to print, to raise or to engrave."""
import functools
import math
from pathlib import Path

import bpy
import numpy as np
from mathutils.geometry import interpolate_bezier
from PIL import ImageFont
from shapely.geometry import LineString
from shapely.ops import polygonize

from .outlines import moved, scaled, turned, union

FONTS = Path(__file__).resolve().parents[3] / 'content' / 'fonts'
LIGHT, BOLD, HEAVY = '600SemiBold', '700Bold', '800ExtraBold'


def text(words, height, at=(0, 0), weight=BOLD, spacing=0):
    """One line, centred on `at`; `height` is that of a capital and `spacing` a share of it."""
    line = union(moved(glyph, x, 0) for glyph, x in _set(words, weight, spacing))
    return moved(scaled(line, height), *at)


def text_on_arc(words, height, radius, degrees=90, weight=BOLD, spacing=0.08):
    """Along a circle round the origin, centred on an angle; on the lower half it still reads upright."""
    side = 1 if math.sin(math.radians(degrees)) >= 0 else -1
    return union(turned(moved(scaled(glyph, height), 0, side * radius), degrees - side * (90 + math.degrees(x * height / radius)))
                 for glyph, x in _set(words, weight, spacing))


def _set(words, weight, spacing):
    """Each visible letter with the x of its middle, for capitals one unit high."""
    widths = [_advance(letter, weight) + spacing for letter in words]
    middles = np.cumsum(widths) - np.array(widths) / 2 - sum(widths) / 2
    return [(_glyph(letter, weight), x) for letter, x in zip(words, middles) if not letter.isspace()]


def _file(weight):
    return str(FONTS / f'PlaypenSans_{weight}.ttf')


@functools.cache
def _advance(letter, weight):
    font = ImageFont.truetype(_file(weight), 1000)
    return font.getlength(letter) / font.getmask('H').size[1]


@functools.cache
def _glyph(letter, weight):
    _, foot, _, top = _traced('H', weight).bounds
    glyph = scaled(moved(_traced(letter, weight), 0, -(foot + top) / 2), 1 / (top - foot))
    return moved(glyph, -_advance(letter, weight) / 2, 0).simplify(0.006)


@functools.cache
def _traced(letter, weight):
    curve = bpy.data.curves.new('letter', 'FONT')
    curve.font = bpy.data.fonts.load(_file(weight), check_existing=True)
    curve.body = letter
    holder = bpy.data.objects.new('letter', curve)
    loops = [_sampled(spline) for spline in holder.to_curve(bpy.context.evaluated_depsgraph_get()).splines]
    bpy.data.objects.remove(holder)
    # The strokes of this face overlap, so what is ink goes by winding number, not by counting borders.
    areas = polygonize(union(LineString(loop) for loop in loops))
    return union(area for area in areas if _winding(loops, area.representative_point().coords[0]))


def _sampled(spline):
    knots = list(spline.bezier_points)
    points = [tuple(point[:2]) for a, b in zip(knots, knots[1:] + knots[:1])
              for point in interpolate_bezier(a.co, a.handle_right, b.handle_left, b.co, 5)[:-1]]
    return points + points[:1]


def _winding(loops, point):
    turn = 0
    for loop in loops:
        x, y = (np.array(loop) - point).T
        angles = np.unwrap(np.arctan2(y, x))
        turn += angles[-1] - angles[0]
    return round(turn / (2 * math.pi))
