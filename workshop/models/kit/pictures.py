"""Pictures to print on solids, painted in the model's own units with the same outlines that solids are made of."""
import math

import numpy as np
from PIL import Image, ImageDraw, ImageFilter

from .materials import rgb
from .outlines import borders

OVERSAMPLING = 4


class Picture:
    """A sheet of `width` by `height` round `at`; `pixels` is its longer side, or both. `grainy` ones are kept as JPEG."""

    def __init__(self, name, width, height, ground, pixels=512, at=(0, 0), grainy=False):
        self.name, self.width, self.height, self.at, self.grainy = name, width, height, at, grainy
        if np.isscalar(pixels):
            pixels = [4 * round(pixels * side / max(width, height) / 4) for side in (width, height)]
        self.columns, self.rows = pixels
        self.colours = np.full((self.rows, self.columns, 3), rgb(ground))

    def places(self):
        """The x and the y of every pixel, for patterns that are computed."""
        x = ((np.arange(self.columns) + 0.5) / self.columns - 0.5) * self.width + self.at[0]
        y = (0.5 - (np.arange(self.rows) + 0.5) / self.rows) * self.height + self.at[1]
        return np.meshgrid(x, y)

    def noise(self, across, down, seed, octaves=3):
        """Clouds from 0 to 1 that repeat without a seam, with so many blotches across and down."""
        random = np.random.RandomState(seed)
        layers = [self._blotches(random.rand(down * 2 ** octave, across * 2 ** octave)) / 2 ** octave for octave in range(octaves)]
        return sum(layers) / (2 - 2 ** (1 - octaves))

    def fill(self, shape, colour, opacity=1, blur=0):
        return self.wash(self.cover(shape, blur) * opacity, colour)

    def wash(self, amount, colour):
        """Lays a colour over everything: `amount` is one share, or one for each pixel."""
        self.colours += (np.array(rgb(colour)) - self.colours) * np.clip(amount, 0, 1)[..., None]
        return self

    def cover(self, shape, blur=0):
        """How much of each pixel the shape covers."""
        mask = Image.new('L', (self.columns * OVERSAMPLING, self.rows * OVERSAMPLING))
        draw = ImageDraw.Draw(mask)
        # An island inside another's hole must be drawn after that hole.
        for island in sorted(borders(shape), key=lambda lines: -np.ptp(np.array(lines[0])[:, 0])):
            for index, line in enumerate(island):
                draw.polygon([self._pixel(point, mask.size) for point in line], fill=0 if index else 255)
        mask = mask.reduce(OVERSAMPLING)
        if blur:
            mask = mask.filter(ImageFilter.GaussianBlur(blur * self.columns / self.width))
        return np.asarray(mask) / 255

    def save(self, stem):
        path = f'{stem}.jpg' if self.grainy else f'{stem}.png'
        Image.fromarray(np.uint8(np.clip(self.colours, 0, 1) * 255 + 0.5)).save(path, quality=90, subsampling=0)
        return path

    def _pixel(self, point, size):
        return ((point[0] - self.at[0]) / self.width + 0.5) * size[0], (0.5 - (point[1] - self.at[1]) / self.height) * size[1]

    def _blotches(self, values):
        for axis, count in enumerate((self.rows, self.columns)):
            place = np.arange(count) * values.shape[axis] / count
            share = np.expand_dims(0.5 - 0.5 * np.cos(place % 1 * math.pi), 1 - axis)
            cell = place.astype(int)
            values = values.take(cell, axis) * (1 - share) + values.take(cell + 1, axis, mode='wrap') * share
        return values


def wood(name, width, height, dark, light, pixels=1024, seed=1):
    """Grain along x that repeats without a seam."""
    picture = Picture(name, width, height, dark, pixels, grainy=True)
    _, y = picture.places()
    rings = (0.5 + 0.5 * np.sin((y / height * 22 + picture.noise(3, 4, seed) * 7) * 2 * math.pi)) ** 1.6
    fibres = picture.noise(7, 130, seed + 1)
    pores = np.clip(picture.noise(30, 190, seed + 2, 2) - 0.64, 0, 1)
    clouds = picture.noise(3, 3, seed + 3)
    return picture.wash(0.54 + (rings - 0.5) * 0.24 + (fibres - 0.5) * 0.55 + (clouds - 0.5) * 0.45 - pores * 1.6, light)
