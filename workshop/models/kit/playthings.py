"""What toys have in common: stars and moons, small motors and fans, crowded little boards."""
from .curves import polar
from .electrics import board, capacitor, chip, led, resistor
from .hardware import corners, washer
from .letters import HEAVY, text
from .materials import BRASS, BRICK, DARK, STEEL, TEAL, matt, plastic
from .outlines import blob, circle, moved, polygon, rectangle, softened, turned, union
from .shapes import box, cylinder, decal, lathe, plate


def star(radius, at=(0, 0), points=5, waist=0.48, turn=0):
    """One point is up."""
    spikes = [polar(radius * (waist if index % 2 else 1), 90 + turn + 180 * index / points, at) for index in range(2 * points)]
    return polygon(spikes)


def crescent(radius, at=(0, 0), turn=0):
    """Open to the right."""
    bitten = circle(radius, sides=40) - circle(radius * 0.8, (radius * 0.48, radius * 0.1), 40)
    return moved(turned(softened(bitten, radius * 0.04, 0), turn), *at)


def facing_front(solid, x=0, y=0, z=0):
    """Stands a solid on a wall that faces the player."""
    return solid.turn(x=90).at(x, y, z)


def motor(radius, height, cap=BRICK):
    """A can motor standing on its plastic end; the shaft ends 0.7 radii above `height`."""
    end = cylinder(radius * 0.98, height * 0.2, plastic(cap, 'motor end'), radius * 0.08)
    can = lathe([(0, height * 0.18), (radius, height * 0.18), (radius, height, radius * 0.16), (radius * 0.36, height),
                 (radius * 0.34, height + radius * 0.2, radius * 0.06), (0, height + radius * 0.2)], STEEL)
    holes = decal(circle(radius * 0.11, (radius * 0.6, 0)), DARK).at(z=height).around(2)
    tags = box(radius * 0.3, radius * 0.3, height * 0.07, BRASS, bevel=0).at(radius, 0, height * 0.06).around(2)
    return end + can + holes + tags + cylinder(radius * 0.11, radius * 0.7, STEEL).at(z=height)


def fan(width, height, frame, blades, node):
    """A square frame standing on z = 0; its rotor is a node that spins at power-on."""
    reach = width * 0.45
    eyes = union(circle(width * 0.035, place[:2]) for place in corners(width * 0.8, width * 0.8))
    case = plate(rectangle(width, width, width * 0.14) - circle(reach) - eyes, height, frame, bevel=width * 0.012)
    struts = box(width * 0.94, width * 0.06, height * 0.1, frame, bevel=0).turn(z=45)
    leaf = blob([(0.2, -0.14), (0.6, -0.3), (0.9, -0.16), (0.88, 0.24), (0.55, 0.26), (0.2, 0.12)], 3)
    blade = plate(leaf, 0.05, blades, bevel=0).turn(x=24).scaled(reach).at(z=height * 0.52)
    hub = cylinder(reach * 0.36, height * 0.8, blades, reach * 0.06).at(z=height * 0.12)
    cap = washer(reach * 0.08, reach * 0.22, height * 0.06).at(z=height * 0.92)
    return case + struts + (blade.around(6) + hub + cap).named(node, spin=9)


def small_board(width, depth, words, lamp='#F2A04C'):
    """A board with a chip in its left half and the rest of its parts in the right, about twice as wide as deep; 0.1 thick."""
    x, y = width / 2, depth / 2
    traces = [[(-0.85 * x, 0.72 * y), (0.1 * x, 0.72 * y), (0.25 * x, 0.45 * y)], [(-0.1 * x, 0.1 * y), (0.8 * x, 0.1 * y)],
              [(-0.85 * x, -0.4 * y), (0, -0.4 * y), (0.12 * x, -0.7 * y), (0.85 * x, -0.7 * y)]]
    sheet = board(rectangle(width, depth, depth * 0.12), traces, 0.1, print_=text(words, depth * 0.13, (-0.42 * x, -0.7 * y), HEAVY),
                  name=f'{words.lower()} board', pixels=384)
    fitted = (chip(width * 0.32, depth * 0.32, 5).at(-0.45 * x, 0.18 * y) + resistor(depth * 0.36).at(0.45 * x, -0.35 * y)
              + capacitor(depth * 0.15, depth * 0.34, TEAL).at(0.3 * x, 0.45 * y) + led(depth * 0.08, lamp).at(0.76 * x, 0.5 * y))
    return sheet + fitted.at(z=0.1)


def printed_words(words, height, colour, at=(0, 0), spacing=0.08):
    return decal(text(words, height, at, HEAVY, spacing), matt(colour, 'print'))
