"""A vehicle's outer skin, drawn flat and folded round the vehicle, and the livery painted on it."""

import math

from mathutils import Vector
from PIL import Image, ImageDraw, ImageFont

import kit
from palette import COLOURS


class Hull:
    """The front half of a vehicle's skin, unrolled: u runs from the middle of the front round to the middle of the
    sides (positive to the right), v up, w out of the skin. The rear half is the same, turned about."""

    def __init__(self, half_width, half_length, corner, form):
        """`form(x, v, z)` bends the upright box into the vehicle's real shape: leaning front, curved roof."""
        self.half_width, self.half_length, self.corner, self.form = half_width, half_length, corner, form
        self.front = half_width - corner  # where the front ends and the corner begins
        self.side = self.front + corner * math.pi / 2  # where the corner ends and the side begins
        self.end = self.side + half_length - corner  # the middle of the side

    def at(self, z):
        """The u of a place on the right side."""
        return self.side + self.half_length - self.corner - z

    def place(self, p):
        u, v, w = p
        way = abs(u)
        if way <= self.front:
            x, z, out = way, self.half_length, (0, 1)
        elif way <= self.side:
            turn = (way - self.front) / self.corner
            out = (math.sin(turn), math.cos(turn))
            x, z = self.front + self.corner * out[0], self.half_length - self.corner + self.corner * out[1]
        else:
            x, z, out = self.half_width, self.half_length - self.corner - (way - self.side), (1, 0)
        x, z = x + out[0] * w, z + out[1] * w
        return Vector(self.form(x if u >= 0 else -x, v, z))

    def folds(self, steps=2):
        """Where flat faces need edges, so that they can go round the corners."""
        ways = [self.front + (self.side - self.front) * i / steps for i in range(steps + 1)]
        return [s * w for s in (-1, 1) for w in ways]

    def wrap(self, flat):
        """Folds a flat shape round the vehicle."""
        return flat.warped(self.place)

    def liveried(self, flat, livery):
        """For a flat shape, before it is folded: gives the faces that look outwards their places in the livery's picture."""
        out = lambda n: n.z > 0.5
        flat = flat.mapped("skin", lambda p, n: livery.on_front(-p.x, p.y), lambda c, n: out(n) and abs(c.x) < self.front)
        flat = flat.mapped("skin", lambda p, n: livery.on_side(self.end - p.x, p.y, 1),
                           lambda c, n: out(n) and c.x >= self.front)
        return flat.mapped("skin", lambda p, n: livery.on_side(-self.end - p.x, p.y, -1),
                           lambda c, n: out(n) and c.x <= -self.front)


class Livery:
    """The picture of a vehicle's paint, 512 pixels square: the side's left half, its right half, and the front.
    Both sides and both ends show the same. Drawn in metres: along the side from its middle, or from the front's."""

    SIZE, STRIP, FINE = 512, 128, 4

    def __init__(self, hull, foot, base):
        self.half_side, self.foot = hull.end - hull.front, foot
        self.side_scale = self.SIZE / self.half_side
        self.front_scale = (self.SIZE - 2 * self.STRIP) / 2.5
        self.side = Image.new("RGB", (2 * self.SIZE * self.FINE, self.STRIP * self.FINE), "#" + COLOURS[base])
        self.face = Image.new("RGB", (self.SIZE * self.FINE, (self.SIZE - 2 * self.STRIP) * self.FINE),
                              "#" + COLOURS[base])

    def on_side(self, s, y, half):
        u = s / self.half_side if half > 0 else 1 + s / self.half_side
        row = (y - self.foot) * self.side_scale
        top = self.SIZE - self.STRIP * (2 if half > 0 else 1)
        return min(max(u, 0.001), 0.999), (top + min(max(row, 0.5), self.STRIP - 0.5)) / self.SIZE

    def on_front(self, x, y):
        half = (self.SIZE - 2 * self.STRIP) - 0.5
        return ((self.SIZE / 2 + x * self.front_scale) / self.SIZE,
                min(max((y - self.foot) * self.front_scale, 0.5), half) / self.SIZE)

    def _pixels(self, where, points):
        picture = self.side if where == "side" else self.face
        scale = (self.side_scale if where == "side" else self.front_scale) * self.FINE
        return picture, scale, [(picture.width / 2 + x * scale, picture.height - (y - self.foot) * scale)
                                for x, y in points]

    def area(self, where, points, colour):
        picture, _, points = self._pixels(where, points)
        ImageDraw.Draw(picture).polygon(points, fill="#" + COLOURS[colour])

    def band(self, where, low, high, colour, start=-20, end=20):
        self.area(where, [(start, low), (end, low), (end, high), (start, high)], colour)

    def line(self, where, points, colour, width=0.015):
        picture, scale, points = self._pixels(where, points)
        ImageDraw.Draw(picture).line(points, fill="#" + COLOURS[colour], width=round(width * scale), joint="curve")

    def disc(self, where, at, radius, colour):
        picture, scale, ((x, y),) = self._pixels(where, [at])
        r = radius * scale
        ImageDraw.Draw(picture).ellipse((x - r, y - r, x + r, y + r), fill="#" + COLOURS[colour])

    def text(self, where, at, words, height, colour, font="NotoSans-Bold"):
        """Centred on a point; the height is that of a capital letter."""
        picture, scale, ((x, y),) = self._pixels(where, [at])
        face = ImageFont.truetype(f"/usr/share/fonts/truetype/noto/{font}.ttf", round(height * scale / 0.714))
        ImageDraw.Draw(picture).text((x, y + height * scale / 2), words, fill="#" + COLOURS[colour], font=face,
                                     anchor="ms")

    def save(self, m):
        whole = Image.new("RGB", (self.SIZE, self.SIZE))
        strip = self.side.resize((2 * self.SIZE, self.STRIP), Image.LANCZOS)
        whole.paste(strip.crop((0, 0, self.SIZE, self.STRIP)), (0, 0))
        whole.paste(strip.crop((self.SIZE, 0, 2 * self.SIZE, self.STRIP)), (0, self.STRIP))
        height = self.SIZE - 2 * self.STRIP
        whole.paste(self.face.resize((self.SIZE, height), Image.LANCZOS), (0, 2 * self.STRIP))
        m.picture("skin", whole.quantize(128, dither=Image.NONE))


def pane(outline, depth=-0.035):
    """Window glass, flat, to be folded with the hull."""
    return kit.plate(outline, paint="glass", material="glass").moved(z=depth)
