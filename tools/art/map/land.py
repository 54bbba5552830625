"""The lie of the map's land, and its mesh."""

from functools import cache

import kit
import numpy
from map import plan
from map.plan import PLAIN, away_from, curve
from painted_ground import in_metres, step, unshaded

CELL = 2  # the side of the mesh's cells where one looks; the game computes the meadows' heights on the same ones
ROUNDING = 2  # twice the radius of a meadow's corners


def eased(t):
    t = numpy.clip(t, 0, 1)
    return t * t * (3 - 2 * t)


def blend(a, b, t):
    return a + (b - a) * t


@cache
def _chance(seed):
    return numpy.random.default_rng(seed).uniform(-1, 1, (256, 256))


def noise(x, z, size, seed):
    """Smooth, from -1 to 1, with features of this size."""
    grid, u, v = _chance(seed), (x + 0.31 * z) / size, (z - 0.23 * x) / size
    i, j = numpy.floor(u).astype(int), numpy.floor(v).astype(int)
    a, b = eased(u - i), eased(v - j)
    at = lambda di, dj: grid[(j + dj) % 256, (i + di) % 256]
    return blend(blend(at(0, 0), at(1, 0), a), blend(at(0, 1), at(1, 1), a), b)


def inland(x, z):
    """How far behind the shore."""
    shore = z - numpy.interp(x, plan.COAST[:, 0], plan.COAST[:, 1])
    for cx, cz, a, b in plan.ISLANDS:
        shore = numpy.maximum(shore, (1 - numpy.hypot((x - cx) / a, (z - cz) / b)) * b)
    return shore


def mountains(x, z):
    """Ridges along the back, highest round the dam and lower towards the north."""
    height = numpy.interp(x, (-230, -120, -84, -50, -20, 8, 34, 70, 100, 230), (12, 9, 5, 6, 13, 20, 20, 16, 18, 14))
    start = numpy.interp(x, (-230, -90, -60, -20, 0, 40, 70, 100, 120, 230), (60, 63, 69, 61, 63, 63, 68, 58, 44, 46))
    rise = eased((z - start) / 30)
    ridge = 1 - numpy.abs(noise(x, z, 15, 3) * 0.75 + noise(x, z, 7, 4) * 0.25)
    shape = 0.3 + 0.85 * ridge**3 * (0.8 + 0.4 * noise(x, z, 31, 5)) + 0.07 * noise(x, z, 5, 7)
    return height * rise * shape


# Single hills: middle, radius, height.
HILLS = [(-3, 39, 8, 4.6), (87, 42, 6, 1.6), (-84, 34, 7, 1.0), (12, 41, 7, 1.3), (110, 18, 10, 1.6), (-118, 34, 14, 2.2), (-18, 62, 7, 3.4), (80, 74, 15, 6.5)]  # fmt: skip
# The quarry's floor, cut into its hill.
PIT = (80, 65.3, 7.4, 5.4, 2.0)


def level(height, x, z, area, slope):
    cx, cz, a, b, to = area
    out = numpy.hypot((x - cx) / a, (z - cz) / b)
    return blend(height, to, eased(1 - (out - 1) * min(a, b) / slope))


def height_at(x, z):
    x, z = numpy.asarray(x, float), numpy.asarray(z, float)
    height = PLAIN + mountains(x, z)
    for cx, cz, radius, rise in HILLS:
        out = numpy.hypot(x - cx, z - cz) / radius
        height = height + rise * eased(1 - out) * (1 + 0.25 * noise(x, z, 4, 9))
    cx, cz, a, b, surface = plan.LAKE
    lake = numpy.hypot((x - cx) / a, (z - cz) / b)
    height = blend(height, numpy.maximum(height, surface + 1.5), eased(1 - (lake - 1.3) * 3))  # its rim
    height = blend(height, surface, eased(1 - (lake - 1) * 4))
    for name, area in plan.TOWNS.items():
        height = level(height, x, z, area, 4)
    height = level(height, x, z, PIT, 2.5)
    for line in (plan.MAIN_LINE, plan.WORKS_LINE):
        away, to = away_from(curve(line), x, z)
        height = blend(height, to - 0.3, eased(1 - (away - 1.6) / 3))
    for road in plan.ROADS:
        away, _ = away_from(road, x, z)
        height = blend(height, numpy.minimum(height, height * 0.3 + 0.7 * PLAIN), eased(1 - (away - 1) / 4) * 0.5)
    for cx, cz, width, depth, rise, slope in plan.MEADOWS:
        outside = numpy.hypot(
            numpy.maximum(numpy.abs(x - cx) - (width - ROUNDING) / 2, 0),
            numpy.maximum(numpy.abs(z - cz) - (depth - ROUNDING) / 2, 0),
        )
        height = blend(height, PLAIN + rise, eased(1 - (outside - ROUNDING / 2) / slope))
    away, water = away_from(plan.RIVER, x, z)
    width = plan.RIVER_WIDTH / 2 + 0.2
    height = blend(height, water, eased(1 - (away - width) / 2.2))
    return height * eased(inland(x, z) / 3.5)


def _lines():
    fine_x, fine_z = numpy.arange(-114, 115, CELL), numpy.arange(-8, 117, CELL)
    xs = [-230, -200, -176, -156, -140, -128, -120, *fine_x, 120, 128, 140, 156, 176, 200, 230]
    zs = [-90, -50, -28, -16, -11, *fine_z, 120, 125, 132, 142, 156, 176]
    return numpy.array(xs, float), numpy.array(zs, float)


# The land's picture is finer where one looks: these places lie at these fractions of its width and height.
FINE_ACROSS = ((plan.ACROSS[0], -104, 104, plan.ACROSS[1]), (0, 0.08, 0.92, 1))
FINE_ALONG = ((plan.ALONG[0], -12, 100, plan.ALONG[1]), (0, 0.07, 0.92, 1))


@kit.model
def map_land(m):
    """One sheet for the ground shader: materials/map/land.json."""
    from map.ground import paint_land

    unshaded(m)
    m.smooth = 180
    m.picture("colour", paint_land())
    xs, zs = _lines()
    x, z = numpy.meshgrid(xs, zs)
    y = height_at(x, z)
    points = numpy.stack([x, y, z], -1).reshape(-1, 3)
    columns, faces = len(xs), []
    for r in range(len(zs) - 1):
        for c in range(columns - 1):
            a, b = r * columns + c, r * columns + c + 1
            faces += [(a, b + columns, b), (a, a + columns, b + columns)]
    sheet = kit.Shape(points, [kit.Face(f) for f in faces])
    at = lambda p, n: (numpy.interp(p.x, *FINE_ACROSS), numpy.interp(p.z, *FINE_ALONG))
    m.add(in_metres(sheet.mapped("display", at)))
