"""Large letters as flat shapes, in any script. Unlike a picture they cost no draw call, and they stay sharp."""

import numpy
from PIL import Image, ImageDraw, ImageFont

import kit

FONTS = "/usr/share/fonts/truetype/noto"
PIXELS = 160  # to the em


def _outlines(ink):
    """The closed borders between ink and paper, through the corners of the pixels."""
    onwards = {}
    for y, x in zip(*numpy.nonzero(ink)):
        corners = ((x, y), (x + 1, y), (x + 1, y + 1), (x, y + 1))
        for i, neighbour in enumerate((ink[y - 1, x], ink[y, x + 1], ink[y + 1, x], ink[y, x - 1])):
            if not neighbour:
                onwards.setdefault(corners[i], []).append(corners[(i + 1) % 4])
    for start in list(onwards):
        ring, at = [], start
        while onwards[at]:
            ring.append(at)
            at = onwards[at].pop()
        if len(ring) > 12:
            yield ring


def _thinned(points, tolerance=2.2):
    """Leaves out the points that lie within the tolerance of a chord, and the last one."""
    (ax, ay), (bx, by) = points[0], points[-1]
    away = [abs((bx - ax) * (y - ay) - (by - ay) * (x - ax)) / numpy.hypot(bx - ax, by - ay) for x, y in points]
    worst = int(numpy.argmax(away))
    return points[:1] if away[worst] <= tolerance else _thinned(points[: worst + 1]) + _thinned(points[worst:])


def letters(words, height, at, paint="white", material="lamp"):
    """Faces +z, centred on `at` and standing on it; `height` is that of a Latin capital."""
    font = ImageFont.truetype(f"{FONTS}/{'NotoSans' if words.isascii() else 'NotoSansDevanagari'}-Bold.ttf", PIXELS)
    image = Image.new("L", (PIXELS * (len(words) + 1), 2 * PIXELS))
    middle, base, size = image.width / 2, 1.4 * PIXELS, height / (0.714 * PIXELS)
    ImageDraw.Draw(image).text((middle, base), words, 255, font, "ms")
    rings = []
    for ring in _outlines(numpy.array(image) > 127):
        half = len(ring) // 2
        # Seen from its front, what faces +z has x running left.
        rings.append([((middle - x) * size, (base - y) * size) for x, y in _thinned(ring[: half + 1]) + _thinned(ring[half:] + ring[:1])])
    return kit.plate(rings[0], rings[1:], at=at, paint=paint, material=material)
