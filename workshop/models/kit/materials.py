"""What things are made of. The game reads meaning from a material's name (board, glass, rubber, wood, fabric)."""
from dataclasses import dataclass, replace

CREAM = '#F3E2BA'
BRICK = '#C23A26'
ORANGE = '#EE7416'
MUSTARD = '#EBA51C'
TEAL = '#24877C'
NAVY = '#27406E'
INK = '#4A2E1B'


@dataclass(frozen=True)
class Material:
    name: str
    colour: str
    roughness: float = 0.5
    metal: float = 0
    coat: float = 0
    opacity: float = 1
    glow: float = 0
    """How strongly it shines by itself, in its own colour or picture; at most 1."""
    picture: object = None

    def but(self, **changes):
        return replace(self, **changes)


def enamel(colour, name='enamel'):
    return Material(name, colour, 0.34, coat=0.6)


def plastic(colour, name='plastic'):
    return Material(name, colour, 0.42, coat=0.25)


def metal(colour, name='metal', roughness=0.26):
    return Material(name, colour, roughness, metal=1)


def rubber(colour, name='rubber'):
    return Material(name, colour, 0.8)


def fabric(colour, name='fabric'):
    return Material(name, colour, 0.95)


def matt(colour, name='paint'):
    return Material(name, colour, 0.7)


BRASS = metal('#E3AD4D', 'brass', 0.26)
BELL_BRASS = metal('#F0B64E', 'bell brass', 0.2)
STEEL = metal('#D3D7DA', 'steel', 0.28)
CHROME = metal('#E6E7E6', 'chrome', 0.14)
BLUED_STEEL = Material('blued steel', '#2F55A8', 0.24, metal=0.7, coat=0.5)
IRON = Material('iron', '#565B61', 0.5, metal=0.8)
COPPER = Material('copper', '#E8803F', 0.32, metal=0.7)
RUBY = Material('ruby', '#E0184A', 0.1, coat=1, glow=0.15)
GLASS = Material('glass', '#EAF4F4', 0.05, coat=1, opacity=0.08)
PAPER = matt('#FBF3E1', 'paper')
IVORY = plastic(CREAM, 'cream plastic')
DARK = matt('#3A322C', 'dark')
BOARD = Material('circuit board', '#2F8F4E', 0.4, coat=0.4)


def rgb(colour):
    """'#RRGGBB' as three numbers from 0 to 1."""
    return tuple(int(colour[index:index + 2], 16) / 255 for index in (1, 3, 5))


def linear(colour):
    return tuple(c / 12.92 if c < 0.04045 else ((c + 0.055) / 1.055) ** 2.4 for c in rgb(colour))


def mix(colour, other, share):
    return '#' + ''.join(f'{round(255 * (a + (b - a) * share)):02X}' for a, b in zip(rgb(colour), rgb(other)))
