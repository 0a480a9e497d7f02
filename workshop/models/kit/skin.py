"""Tool skins: the special tools that stand in for the plain ones.

Each is modelled as the player sees it, its working end at the origin. The game gives it its size, swings it round until its body
hangs towards the player, and tips it about x; it finds what moves by the names of the nodes.
"""
import math

from .materials import DARK, plastic, rubber
from .outlines import polygon
from .shapes import box, cylinder, loft, plate
from .tool import save_tool

SLATE = plastic('#3B4252', 'slate')
GRIP = rubber('#2A2F3A', 'grip')


def flat(outline, thickness, material, bevel):
    """A plate with z = 0 through its middle."""
    return plate(outline, thickness, material, bevel).at(z=-thickness / 2)


def along(solid, x=0):
    """From along z to along a gun's barrel, which runs from the nozzle towards x."""
    return solid.turn(y=90).at(x)


def near(solid, y=0):
    """From along z to towards the player."""
    return solid.turn(x=90).at(y=y)


def both_sides(side):
    return polygon([*side, *[(-x, y, *rest) for x, y, *rest in reversed(side)]])


def slots(count, length, step, material=DARK):
    """Vents side by side along x, half sunk into z = 0."""
    return box(step * 0.45, length, 0.1, material, bevel=step * 0.14).at(z=-0.05).at_each([(step * i, 0) for i in range(count)])


def orifice(radius):
    """The mouth of a gun's barrel, where its jet starts."""
    return along(cylinder(radius, 0.06, DARK, sides=16).named('orifice', moves=False), -0.02)


def barrel(solid):
    """Lays a solid along the barrel, as the line by which the gun is aimed."""
    return along(solid.named('tilt', moves=False))


def trigger(solid, x, y):
    """Hinged at a point of a gun's side, so that it is pulled towards the grip."""
    return solid.at(-x, -y).turn(x=-90).named('trigger').turn(x=90).at(x, y)


def cushion(border, height, material, rings=9):
    """Something soft lying on z = 0, from its border and its `height(x, y, share)`; the share is 1 at the border, 0 in the middle."""
    shares = [math.cos(math.pi / 2 * ring / rings) for ring in range(rings)] + [0.02]
    top = [[(x * share, y * share, height(x * share, y * share, share)) for x, y in border] for share in shares]
    return loft([[(x * 0.97, y * 0.97, 0) for x, y in border], *top], material, crease=80)


def hanging(solid, rise=0, skew=0):
    """Turned so that its body lies away from the player, `rise` degrees above the bench: the game's tipping then lowers it.

    The game sizes a skin by the longest side of its box, so a slim one that lies askew in it is drawn larger.
    """
    return solid.turn(z=90 - _heading(_middle(solid))).turn(x=rise).turn(z=skew)


def before_setup(solid, pitch, yaw, handle=None, swing=20):
    """Laid so that the skin's `setupRot` in the game's table sets it upright.

    The game swings the tool by where its handle points before that turn. Of all headings this takes the one that leaves the body
    `swing` degrees further to the right; `handle` is the piece that the game goes by, if not the whole.
    """
    def laid(piece, heading):
        return piece.turn(z=heading + yaw).turn(x=-pitch)

    def miss(heading):
        seen, used = _heading(_middle(guide)) + heading, _heading(_middle(laid(guide, heading)))
        return abs((seen - used - swing + 180) % 360 - 180) + 8 * (1 - math.sin(math.radians(seen)))

    guide = handle or solid
    return laid(solid, min(range(0, 360, 5), key=miss))


def save_skin(key, solid, span=3.2):
    """The smaller the `span` of the model, the more the game enlarges it, and the farther round a contact it may wipe."""
    low, high = solid.bounds()
    save_tool(key, solid.scaled(span / max(high - low)))


def _middle(solid):
    return sum(solid.bounds()) / 2


def _heading(point):
    return math.degrees(math.atan2(point[1], point[0]))
