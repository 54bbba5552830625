"""A vehicle's paint: a picture drawn in metres and projected onto its faces of the material `skin`."""

import math

from PIL import Image, ImageDraw, ImageFont

import kit
from palette import linear
from vehicles.shell import grown

FONTS = "/usr/share/fonts/truetype/noto"
OPERATOR, OPERATOR_HINDI = "TARVALO", "तारवालो"


def _rgba(colour, opacity=1.0):
    encode = lambda c: 12.92 * c if c <= 0.0031308 else 1.055 * c ** (1 / 2.4) - 0.055
    return (*(round(255 * encode(c)) for c in linear(colour)), round(255 * opacity))


class Livery:
    """Two strips for the sides, above the pictures of the front and the rear. Roofs take the colour that the side has
    at their height.

    `where` is "side" (drawn in z and y), "front", "rear" or "ends" (x and y), or "all". A vehicle that is the same when
    turned about (`alike`) has one side in both strips, at twice the resolution."""

    WIDTH = 1024  # pixels
    FINE = 200  # pixels a metre while drawing
    LOW, HIGH, HALF_END = 0.8, 4.4, 1.7  # metres that the picture covers

    def __init__(self, half_length, alike=True, strip=256, end=512):
        """`strip` and `end` are the heights in pixels of a side and of an end."""
        self.length, self.alike, self.strip, self.end = half_length + 0.05, alike, strip, end
        self.height = 2 * strip + end
        views = {"right": self.length, "front": self.HALF_END, "rear": self.HALF_END}
        views.update({} if alike else {"left": self.length})
        rows = round((self.HIGH - self.LOW) * self.FINE)
        self.views = {name: Image.new("RGB", (round(2 * half * self.FINE), rows)) for name, half in views.items()}

    # ------------------------------------------------------------------------------------------------ drawing

    def _on(self, where, points):
        """For each view meant: something to draw with, and the points in its pixels."""
        groups = {"side": ("right", "left"), "ends": ("front", "rear"), "all": self.views}
        for name in groups.get(where, (where,)):
            if name in self.views:
                view, way = self.views[name], -1 if name == "left" else 1
                pixels = [(view.width / 2 + way * x * self.FINE, (self.HIGH - y) * self.FINE) for x, y in points]
                yield ImageDraw.Draw(view, "RGBA"), pixels

    def area(self, where, points, colour, opacity=1.0, both=False):
        """A polygon; with `both`, its mirror image about the middle too."""
        for way in (1, -1) if both else (1,):
            for draw, pixels in self._on(where, [(way * x, y) for x, y in points]):
                draw.polygon(pixels, fill=_rgba(colour, opacity))

    def band(self, where, low, high, colour, start=-20, end=20, opacity=1.0, both=False):
        self.area(where, [(start, low), (end, low), (end, high), (start, high)], colour, opacity, both)

    def coat(self, colour, *bands):
        """The ground colour, and bands (low, high, colour) all round."""
        for low, high, paint in ((0, 5, colour), *bands):
            self.band("all", low, high, paint)

    def line(self, where, points, colour, width=0.015, opacity=1.0, both=False):
        for way in (1, -1) if both else (1,):
            for draw, pixels in self._on(where, [(way * x, y) for x, y in points]):
                draw.line(pixels, fill=_rgba(colour, opacity), width=round(width * self.FINE), joint="curve")

    def disc(self, where, at, radius, colour, both=False):
        self.area(where, kit.circle(radius, 24, at), colour, both=both)

    def text(self, where, at, words, height, colour, font="NotoSans-Bold"):
        """Centred on a point; the height is that of a capital letter."""
        font = font if words.isascii() else "NotoSansDevanagari-Bold"
        face = ImageFont.truetype(f"{FONTS}/{font}.ttf", round(height * self.FINE / 0.714))
        for draw, ((x, y),) in self._on(where, [at]):
            draw.text((x, y + height * self.FINE / 2), words, fill=_rgba(colour), font=face, anchor="ms")

    # ------------------------------------------------------------------------------------------------ motifs

    def seam(self, where, x, low, high):
        self.line(where, [(x, low), (x, high)], "black", 0.012, 0.3)

    def hatch(self, where, x1, x2, low, high):
        """The gap round a door or a cover."""
        self.line(where, [(x1, low), (x2, low), (x2, high), (x1, high), (x1, low)], "black", 0.015, 0.45)

    def louvres(self, where, x1, x2, low, high, pitch=0.075):
        """Slats pressed into the metal, which keep its colour."""
        self.hatch(where, x1, x2, low, high)
        x1, x2 = min(x1, x2) + 0.04, max(x1, x2) - 0.04
        for i in range(int((high - low - 0.04) / pitch)):
            y = low + 0.04 + i * pitch
            self.band(where, y, y + pitch * 0.45, "black", x1, x2, 0.7)

    def mesh(self, where, x1, x2, low, high):
        """A dark opening behind wire."""
        self.band(where, low, high, "black", x1, x2)
        steps = max(1, round(abs(x2 - x1) / 0.09))
        for i in range(steps + 1):
            x = x1 + (x2 - x1) * i / steps
            self.line(where, [(x, low), (x, high)], "slate", 0.02)
        self.line(where, [(x1, low), (x2, low), (x2, high), (x1, high), (x1, low)], "grey", 0.03)

    def gasket(self, outline, colour="black", width=0.035):
        self.area("side", grown(outline, width), colour)

    def chevrons(self, where, low, high, colour, pitch=0.44):
        """Warning stripes that rise from the middle."""
        for i in range(-3, 6):
            x, lean = i * pitch, high - low
            stripe = [(x, low), (x + pitch / 2, low), (x + pitch / 2 + lean, high), (x + lean, high)]
            self.area(where, [(max(px, 0), py) for px, py in stripe], colour, both=True)

    def tricolour(self, where, at, width=0.33):
        x, y = at
        for i, colour in enumerate(("green", "white", "orange")):
            low = y + (i - 1.5) * width / 4.5
            self.band(where, low, low + width / 4.5, colour, x - width / 2, x + width / 2)
        self.disc(where, at, width / 11, "navy")

    def emblem(self, where, at, colour="marigold", size=1.0):
        """The operator's wheel between wings."""
        x, y = at
        for way in (-1, 1):
            for i, length in enumerate((0.42, 0.34, 0.24)):
                feather = [(0, 0), (length, 0), (length - 0.05, -0.032), (0, -0.032)]
                self.area(where, [(x + way * a * size, y + (b + 0.06 - i * 0.05) * size) for a, b in feather], colour)
        for radius, paint in ((0.1, "maroon"), (0.085, "cream"), (0.05, "maroon"), (0.022, "cream")):
            self.disc(where, at, radius * size, paint)

    def operator(self, y, colour, apart=2.2, height=0.3, middle=0.0):
        """The operator's name in both scripts."""
        self.text("side", (middle - apart, y), OPERATOR_HINDI, height, colour)
        self.text("side", (middle + apart, y), OPERATOR, height, colour)

    def garlands(self, y):
        """Swags of marigolds all round, as for a festival."""
        for where, half, span in (("side", self.length, 1.6), ("ends", self.HALF_END, 1.0)):
            for i in range(round(half / 0.07)):
                x = i * 0.07
                sag = 0.2 * span * abs(math.cos(x / span * math.pi))
                self.disc(where, (x, y - sag), 0.065, ("orange", "marigold", "magenta", "white")[i // 2 % 4], both=True)

    # ------------------------------------------------------------------------------------------------ using

    def project(self, shape):
        """Gives the shape's `skin` faces their places in the picture."""
        faces = []
        for face in shape.faces:
            if face.material == "skin":
                middle, normal = shape.middle(face), shape.normal(face)
                uv = [self._uv(shape.points[c], middle, normal) for c in face.corners]
                face = kit.Face(face.corners, face.colour, "skin", uv)
            faces.append(face)
        return kit.Shape(shape.points, faces)

    def _uv(self, point, middle, normal):
        up = min(max((point.y - self.LOW) / (self.HIGH - self.LOW), 0.02), 0.98)
        if abs(normal.z) > max(abs(normal.x), 0.25):
            across = min(max(point.x / self.HALF_END, -0.98), 0.98) / 4
            return 0.25 - across if normal.z > 0 else 0.75 + across, up * self.end / self.height
        is_right = (normal.x if abs(normal.x) > 0.1 else middle.x + 0.001) > 0
        way = (1 if is_right else -1) / self.length
        if self.alike:
            is_upper = middle.z * way < 0
            u = point.z * way + is_upper
        else:
            is_upper, u = is_right, (point.z * way + 1) / 2
        return min(max(u, 0.001), 0.999), (self.end + self.strip * (is_upper + up)) / self.height

    def image(self, colours=96):
        whole = Image.new("RGB", (self.WIDTH, self.height))
        if self.alike:
            side = self.views["right"].resize((2 * self.WIDTH, self.strip), Image.LANCZOS)
            strips = [side.crop((i * self.WIDTH, 0, (i + 1) * self.WIDTH, self.strip)) for i in (0, 1)]
        else:
            strips = [self.views[name].resize((self.WIDTH, self.strip), Image.LANCZOS) for name in ("right", "left")]
        for i, (strip, end) in enumerate(zip(strips, ("front", "rear"))):
            whole.paste(strip, (0, i * self.strip))
            picture = self.views[end].resize((self.WIDTH // 2, self.end), Image.LANCZOS)
            whole.paste(picture, (i * self.WIDTH // 2, 2 * self.strip))
        return whole.quantize(colours, Image.MAXCOVERAGE, dither=Image.NONE)

    def save(self, name, colours=96):
        """As one of the pictures that a template can give a vehicle in place of its model's own."""
        path = kit.ASSETS / "vehicles" / "liveries" / f"{name}.png"
        path.parent.mkdir(parents=True, exist_ok=True)
        self.image(colours).save(path, optimize=True)

    def festoon(self, name, y=2.5):
        """Hangs garlands over the finished paint, and saves that as the New Year skin. `templates/skins/` offers both."""
        self.garlands(y)
        self.save(f"{name}_new_year", 224)  # with fewer, the flowers would shift the paint, each coach's differently
        is_variant = (kit.ASSETS / "vehicles" / "liveries" / f"{name}.png").exists()
        for skin, picture in (
            (name, f"liveries/{name}.png" if is_variant else f"{name}.skin.png"),
            (f"{name}_new_year", f"liveries/{name}_new_year.png"),
        ):
            page = kit.ASSETS.parent / "materials" / "skins" / f"{skin}.json"
            page.write_text(f'{{ "shader": "skin", "textures": {{ "_MainTex": "models/vehicles/{picture}"}} }}\n')

    def dress(self, m):
        """Makes this the finished model's own paint."""
        for node in m.nodes.values():
            node.shape, node.fine = self.project(node.shape), self.project(node.fine)
        m.simple = self.project(m.simple)
        m.picture("skin", self.image())
