"""Ground that is painted from a plan, for landscapes seen from above. Lengths are the world's units of two metres."""

import numpy
from palette import linear
from PIL import Image, ImageDraw, ImageFilter

METRES = 2  # in a world unit
ALBEDO = (0.5, 0.5, 0.54)  # level ground takes the full sun, and would be glaring in the palette's own colours
SOFT, STONY = 0.5, 1.0  # what the ground shader makes of the picture's alpha; 0 is water


def in_metres(shape):
    return shape.scaled(METRES, METRES, METRES)


def unshaded(m):
    m.far, m.shade, m.fade, m.stands, m.reach = 0, 1, (0, 0, 1), False, 0.01


def step(value, low, high):
    return numpy.clip((value - low) / (high - low), 0, 1)


class Canvas:
    """Linear colours and the kind of surface for every texel, painted through masks from 0 to 1. The picture may be
    finer where one looks most: `across` and `along` are places, and the fractions of its width and height where they
    lie."""

    FINE = 8  # pixels a unit in which masks are drawn

    def __init__(self, size, across, along):
        width, height = size
        self.across, self.along = across, along
        xs = numpy.interp((numpy.arange(width) + 0.5) / width, across[1], across[0])
        zs = numpy.interp((numpy.arange(height) + 0.5) / height, along[1], along[0])
        self.x, self.z = numpy.meshgrid(xs, zs)
        self.texels = numpy.zeros((height, width, 4))
        self.chance = numpy.random.default_rng(4)

    def noise(self, size, stretch=1):
        """Smooth, about -1 to 1, with features of this size; `stretch` draws them out along x."""
        grid = self.chance.uniform(-1, 1, (256, 256))
        u, v = (self.x + 0.3 * self.z) / size / stretch, self.z / size
        i, j = numpy.floor(u).astype(int), numpy.floor(v).astype(int)
        a, b = ((t := f % 1) * t * (3 - 2 * t) for f in (u, v))
        at = lambda di, dj: grid[(j + dj) % 256, (i + di) % 256]
        return (at(0, 0) * (1 - a) + at(1, 0) * a) * (1 - b) + (at(0, 1) * (1 - a) + at(1, 1) * a) * b

    def clouds(self, size):
        return self.noise(size) * 0.65 + self.noise(size / 2.3) * 0.4 + self.noise(size / 5.5) * 0.25

    def mask(self, rectangles=(), lines=(), width=1, ellipses=(), blur=0.1):
        left, near = self.across[0][0], self.along[0][0]
        pixel = lambda x, z: ((x - left) * self.FINE, (z - near) * self.FINE)
        image = Image.new("L", [round(v) for v in pixel(self.across[0][-1], self.along[0][-1])])
        draw = ImageDraw.Draw(image)
        for x1, z1, x2, z2 in rectangles:
            draw.rectangle(pixel(x1, z1) + pixel(x2, z2), 255)
        for line in lines:
            draw.line([pixel(*p) for p in line], 255, round(width * self.FINE), "curve")
        for x, z, a, b in ellipses:
            draw.ellipse(pixel(x - a, z - b) + pixel(x + a, z + b), 255)
        columns, rows = (p.astype(int) for p in pixel(self.x, self.z))
        return numpy.asarray(image.filter(ImageFilter.GaussianBlur(blur * self.FINE)))[rows, columns] / 255

    def ragged(self, soft_mask, size=2, edge=0.12):
        """A blurred mask with a frayed outline."""
        return step(soft_mask + 0.38 * self.clouds(size) * step(soft_mask, 0, 0.15), 0.5 - edge, 0.5 + edge)

    def paint(self, mask, colour, kind=None):
        self.texels[..., :3] += (numpy.array(linear(colour)) - self.texels[..., :3]) * numpy.asarray(mask)[..., None]
        if kind is not None:
            self.texels[..., 3] += (kind - self.texels[..., 3]) * mask

    def darken(self, amount):
        self.texels[..., :3] *= (1 - amount)[..., None]

    def image(self):
        """The far edge at the top. Coarse steps, which the grain hides, keep the file small."""
        colour = (numpy.clip(self.texels[..., :3] * ALBEDO, 0, 1) ** (1 / 2.2) * 85).round() * 3
        kind = (self.texels[..., 3:] * 8).round() * 31.8
        return Image.fromarray(numpy.concatenate([colour, kind], -1)[::-1].astype(numpy.uint8), "RGBA")


def grain(size=256):
    """The ground shader's tiling detail: grass in red, gravel in green, patches in blue, bare soil in alpha."""
    chance, frequency = numpy.random.default_rng(2), numpy.hypot(*numpy.meshgrid(*[numpy.fft.fftfreq(size)] * 2))

    def layer(feature, spread):
        waves = numpy.fft.fft2(chance.normal(size=(size, size))) * frequency * numpy.exp(-((frequency * feature) ** 2))
        values = numpy.fft.ifft2(waves).real
        return numpy.clip(0.5 + values * spread / values.std(), 0, 1)

    layers = numpy.stack([layer(5, 0.13), layer(8, 0.2), layer(45, 0.1), layer(6, 0.1)], -1)
    return Image.fromarray(((layers * 15).round() * 17).astype(numpy.uint8), "RGBA")
