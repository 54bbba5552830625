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
        flat = flat.mapped(
            "skin", lambda p, n: livery.on_front(-p.x, p.y), lambda c, n: out(n) and abs(c.x) < self.front
        )
        flat = flat.mapped(
            "skin", lambda p, n: livery.on_side(self.end - p.x, p.y, 1), lambda c, n: out(n) and c.x >= self.front
        )
        return flat.mapped(
            "skin", lambda p, n: livery.on_side(-self.end - p.x, p.y, -1), lambda c, n: out(n) and c.x <= -self.front
        )


class Livery:
    """The picture of a vehicle's paint, 512 pixels square: the side's left half, its right half, and the front.
    Both sides and both ends show the same. Drawn in metres: along the side from its middle, or from the front's."""

    SIZE, STRIP = 512, 176  # of the picture, and the height of each half of the side in it
    FINE = 160  # pixels a metre while drawing

    def __init__(self, hull, foot, top, base):
        self.foot, self.top = foot, top
        self.half = {"side": hull.end - hull.front, "front": 2.0}
        high = round((top - foot) * self.FINE)
        self.pictures = {
            where: Image.new("RGB", (round(2 * half * self.FINE), high), "#" + COLOURS[base])
            for where, half in self.half.items()
        }

    def _up(self, y, low, high):
        """A height on the vehicle as one in the picture, between two of its rows counted from the foot."""
        part = (y - self.foot) / (self.top - self.foot)
        return (low + min(max(part * (high - low), 0.5), high - low - 0.5)) / self.SIZE

    def on_side(self, s, y, half):
        u = s / self.half["side"] + (0 if half > 0 else 1)
        low = self.SIZE - self.STRIP * (2 if half > 0 else 1)
        return min(max(u, 0.001), 0.999), self._up(y, low, low + self.STRIP)

    def on_front(self, x, y):
        return 0.5 + x / self.half["front"] / 2, self._up(y, 0, self.SIZE - 2 * self.STRIP)

    def _pixels(self, where, points):
        picture = self.pictures[where]
        return picture, [(picture.width / 2 + x * self.FINE, (self.top - y) * self.FINE) for x, y in points]

    def area(self, where, points, colour):
        picture, points = self._pixels(where, points)
        ImageDraw.Draw(picture).polygon(points, fill="#" + COLOURS[colour])

    def band(self, where, low, high, colour, start=-20, end=20):
        self.area(where, [(start, low), (end, low), (end, high), (start, high)], colour)

    def line(self, where, points, colour, width=0.015):
        picture, points = self._pixels(where, points)
        ImageDraw.Draw(picture).line(points, fill="#" + COLOURS[colour], width=round(width * self.FINE), joint="curve")

    def disc(self, where, at, radius, colour):
        picture, ((x, y),) = self._pixels(where, [at])
        r = radius * self.FINE
        ImageDraw.Draw(picture).ellipse((x - r, y - r, x + r, y + r), fill="#" + COLOURS[colour])

    def text(self, where, at, words, height, colour, font="NotoSans-Bold"):
        """Centred on a point; the height is that of a capital letter."""
        picture, ((x, y),) = self._pixels(where, [at])
        face = ImageFont.truetype(f"/usr/share/fonts/truetype/noto/{font}.ttf", round(height * self.FINE / 0.714))
        ImageDraw.Draw(picture).text(
            (x, y + height * self.FINE / 2), words, fill="#" + COLOURS[colour], font=face, anchor="ms"
        )

    def save(self, m):
        whole = Image.new("RGB", (self.SIZE, self.SIZE))
        strip = self.pictures["side"].resize((2 * self.SIZE, self.STRIP), Image.LANCZOS)
        whole.paste(strip.crop((0, 0, self.SIZE, self.STRIP)), (0, 0))
        whole.paste(strip.crop((self.SIZE, 0, 2 * self.SIZE, self.STRIP)), (0, self.STRIP))
        rest = self.SIZE - 2 * self.STRIP
        whole.paste(self.pictures["front"].resize((self.SIZE, rest), Image.LANCZOS), (0, 2 * self.STRIP))
        m.picture("skin", whole.quantize(128, dither=Image.NONE))


def pane(outline, depth=-0.035):
    """Window glass, flat, to be folded with the hull."""
    return kit.plate(outline, paint="glass", material="glass").moved(z=depth)
