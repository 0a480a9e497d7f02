"""Hand tools: what they share, and the tree of nodes by which the game moves, bends and recolours them.

A tool's working end is at the origin, the long way of its face along x. The camera looks almost straight down, so tools lean
away from the player to show their shape.
"""
from .curves import arc
from .materials import CHROME, STEEL
from .model import save
from .shapes import hoop, lathe
from .solid import group


def pieces(**solids):
    """A node for each solid: a tool kit recolours by these names."""
    return group(solid.named(name, moves=False) for name, solid in solids.items())


def save_tool(key, solid):
    """The game moves `outer` and bends `inner`."""
    save(key, solid.named('inner', moves=False).named('outer', moves=False))


def band(radius, low, high, material):
    """A thin sleeve round the z axis."""
    return lathe([(radius - 0.05, low), (radius, low, 0.008), (radius, high, 0.008), (radius - 0.05, high)], material, sides=40)


def tin(radius, height, material):
    """An aerosol can without its button, standing on z = 0; the valve's cup ends 0.62 radii above `height`."""
    top = height + radius * 0.62
    shoulder = arc((radius * 0.94, radius * 0.52), 0, 68, (0, height), 6)
    return pieces(
        foot=lathe([(0, 0.12), (radius * 0.8, 0.02), (radius * 0.95, 0, 0.04), (radius * 0.95, 0.14), (0, 0.14)], STEEL, sides=40),
        body=lathe([(0, 0.1), (radius, 0.1), (radius, height), (0, height)], material, sides=40),
        seam0=hoop(radius, 0.11, STEEL).at(z=0.1),
        seam1=hoop(radius, 0.11, STEEL).at(z=height),
        dome=lathe([(0, height), *shoulder, (0, shoulder[-1][1])], CHROME, sides=40),
        cup=lathe([(0, top - 0.16), (radius * 0.44, top - 0.16, 0.04), (radius * 0.44, top, 0.05), (0, top)], STEEL, sides=28))
