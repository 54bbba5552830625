"""The track itself and what ends it."""

import math

import kit
import numpy
from palette import mix
from PIL import Image

GAUGE, RAIL = 1.676, 0.172  # the rails' inner distance, and their height
SLEEPERS = 1.6  # a metre
# Half of the ballast's cross profile, from the middle out. It nearly fills the cribs between the sleepers: seen along the
# line from a cab, deeper ones would vanish behind the sleepers, which would run together into a pale band.
BED = [(0.0, -0.198), (0.62, -0.195), (1.05, -0.195), (1.75, -0.2), (2.3, -0.31), (3.3, -0.9)]
STONE = mix(mix("silver", "ivory", 0.6), "charcoal", 0.16)  # times the picture of the stones, whose mean is STONES
STONES = 0.18


def rail(x, places, foot=-RAIL):
    """One rail through the z places: a bright running surface on rusty flanks."""
    half = 0.036
    profile = [
        (x - 0.07, foot),
        (x - 0.012, foot + 0.03),
        (x - half, -0.045),
        (x - half, 0),
        (x + half, 0),
        (x + half, -0.045),
        (x + 0.012, foot + 0.03),
        (x + 0.07, foot),
    ]
    shape = kit.loft([[(px, py, z) for px, py in profile[::-1]] for z in places], "rust", closed=False)
    return shape.painted("steel", where=lambda c, n: n.y > 0.9)


def sleeper(z, lean=0, worn=0):
    """Concrete, with sloping shoulders; the ballast hides its foot. Dirt darkens all but its top, so that sleepers stay
    apart when one looks along the line."""
    low, high = -0.26, -RAIL - 0.004
    points = [
        (x, y, z + s * d)
        for s in (-1, 1)
        for x, y, d in ((-1.375, low, 0.14), (-1.35, high, 0.1), (1.35, high, 0.1), (1.375, low, 0.14))
    ]
    sides = [(0, 1, 2, 3), (7, 6, 5, 4), (1, 5, 6, 2), (0, 4, 5, 1), (3, 2, 6, 7)]
    shape = kit.Shape(points, [kit.Face(f, mix("concrete", "grey", 0.5 + worn)) for f in sides])
    return shape.painted(mix("charcoal", "rust", 0.3), where=lambda c, n: n.y < 0.6).turned(y=lean, about=(0, 0, z))


TILE = 6.25  # metres of track that one picture of the ballast covers
POLISHED = 0.99
PLAIN = 0.96  # where the picture is white, for rails and sleepers: so all of the track is one surface


def stones(size=512, across=84):
    """A picture of broken stone that repeats along the track. Every pixel belongs to the nearest stone, each of which has
    two facets that take the light differently."""
    chance = numpy.random.default_rng(7)
    grid = (across, across)
    places = numpy.stack(numpy.meshgrid(numpy.arange(across), numpy.arange(across), indexing="ij"), -1)
    places = places + chance.uniform(-0.35, 1.35, (*grid, 2))
    light, bulk = chance.triangular(0.3, 0.55, 1.0, grid), chance.uniform(0.8, 1.3, grid)
    ridge = chance.uniform(0, 2 * math.pi, grid)
    at = (numpy.stack(numpy.meshgrid(numpy.arange(size), numpy.arange(size), indexing="ij"), -1) + 0.5) * across / size
    cell = at.astype(int)
    nearest = numpy.full((size, size), 9.0)
    second, shade = nearest.copy(), nearest.copy()
    for i in range(-2, 3):
        for j in range(-2, 3):
            other = (cell + (i, j)) % across
            own = (other[..., 0], other[..., 1])
            offset = at - (places[own] - other + cell + (i, j))
            distance = numpy.hypot(offset[..., 0], offset[..., 1]) * bulk[own]
            lit = offset[..., 0] * numpy.cos(ridge[own]) + offset[..., 1] * numpy.sin(ridge[own]) > 0
            closer = distance < nearest
            second = numpy.where(closer, nearest, numpy.minimum(second, distance))
            shade = numpy.where(closer, light[own] * numpy.where(lit, 1.0, 0.72), shade)
            nearest = numpy.minimum(nearest, distance)
    gap = numpy.clip(0.4 + (second - nearest) * 3, 0, 1)  # the dark between stones
    picture = (shade * gap * 15).round() * 17
    picture[:, int(size * 0.94) :] = 255
    alpha = numpy.full((size, size), 255)
    alpha[:, int(size * 0.98) :] = 0
    return Image.fromarray(numpy.stack([picture, alpha], -1).astype(numpy.uint8), "LA")


def plain(shape):
    """Without the stones. The heads of the rails go where the picture's alpha marks polished metal."""
    shape = shape.mapped("skin", lambda p, n: (PLAIN, 0.5))
    return shape.mapped("skin", lambda p, n: (POLISHED, 0.5), where=lambda c, n: c.y > -0.001)


def bed(m, length, steps):
    """Ballast whose stones lie a little differently everywhere, darker where trains drip and rust."""
    profile = [(-x, y) for x, y in BED[:0:-1]] + BED
    heights = [[m.chance.uniform(-1, 1) * (0.005 if abs(x) < 1.4 else 0.02) for x, _ in profile] for _ in range(steps)]
    heights.append(heights[0])  # the next piece goes on where this one ends
    rings = [
        [(x, y + bump, length * i / steps) for (x, y), bump in zip(profile[::-1], bumps[::-1])]
        for i, bumps in enumerate(heights)
    ]
    shape = kit.loft(rings, "ballast", closed=False)
    for face in shape.faces:
        middle = shape.middle(face)
        worn = 1 if abs(middle.x) < 1.2 else 0.15
        face.colour = mix(STONE, "rust", worn * m.chance.uniform(0.3, 0.5))
    # From a cab the slopes are foreshortened most, so their stones are drawn at twice the size.
    size = lambda n: 2 if n.y < 0.9 else 1
    return shape.mapped("skin", lambda p, n: (0.47 + p.x / 7.8 / size(n), p.z / TILE / size(n)))


def from_afar(length):
    """Every 12.5 m a cross section, and flat sleepers, which the game leaves out where they are too small to see. The bed
    below them has nearly their mean colour, so that little changes there."""
    sections = math.ceil(length / 12.5)
    places = [length * i / sections for i in range(sections + 1)]
    strip = lambda points, paint: kit.loft([[(x, y, z) for x, y in points[::-1]] for z in places], paint, closed=False)
    stone = mix("black", mix(STONE, "rust", 0.1), 0.8 * STONES)
    shape = strip([(-3.3, -0.9), (-1.9, -0.23), (-1.35, -0.2)], stone) + strip(
        [(1.35, -0.2), (1.9, -0.23), (3.3, -0.9)], stone
    )
    shape += strip([(-1.35, -0.2), (1.35, -0.2)], mix(stone, mix("concrete", "rust", 0.2), 0.12))
    count = round(length * SLEEPERS)
    for middle in ((i + 0.5) * length / count for i in range(count)):
        corners = [(x, -0.175, middle + z) for x, z in ((-1.35, -0.12), (-1.35, 0.12), (1.35, 0.12), (1.35, -0.12))]
        shape += kit.Shape(corners, [kit.Face((0, 1, 2, 3), mix(stone, mix("concrete", "grey", 0.4), 0.5))])
    for side in (-1, 1):
        x = side * (GAUGE / 2 + 0.036)
        shape += strip([(x - 0.085, -RAIL), (x - 0.036, 0), (x + 0.036, 0), (x + 0.085, -RAIL)], "rust").painted(
            "steel", where=lambda c, n: n.y > 0.9
        )
    return plain(shape)


def lay(m, length):
    """From z = 0, with a cross section about every 4 m, so that it can be bent along a curve."""
    m.fade, m.reach = (-0.9, -0.2, 0.8), 0.5
    m.picture("skin", stones())
    sections = round(length / 4.2)
    m.add(bed(m, length, sections))
    places = [length * i / sections for i in range(sections + 1)]
    m.add(plain(kit.both(rail(GAUGE / 2 + 0.036, places))))
    count = round(length * SLEEPERS)
    sleepers = [
        sleeper((i + 0.5) * length / count, m.chance.uniform(-0.6, 0.6), m.chance.uniform(0, 0.45)) for i in range(count)
    ]
    m.add(plain(kit.join(sleepers)))
    m.simple = from_afar(length)


@kit.model
def track(m):
    lay(m, 25)


@kit.model
def track_half(m):
    lay(m, 12.5)


@kit.model
def buffer_stop(m):
    """Ends a track: old rails bent into a frame, a striped beam. Trains come from -z."""
    m.far = 0
    side = GAUGE / 2 + 0.036
    for x in (-side, side):
        m.add(kit.tube([(x, 0.02, 1.9), (x, 1.05, 0.12), (x, 1.05, 0.0), (x, 0.02, -0.5)], 0.055, "rust", 5))
        m.add(kit.box((0.16, 0.12, 2.6), (x, 0.05, 0.7), "rust"))
    width = 2.7 / 9
    for i in range(9):
        m.add(kit.box((width, 0.34, 0.22), (-1.35 + (i + 0.5) * width, 1.08, -0.12), "white" if i % 2 else "red"))
    m.add(kit.both(kit.cylinder(0.2, 0.12, (0.98, 1.08, -0.28), "z", "charcoal", sides=12, bevel=0.02)))
    light = m.node("lamp_red", (0, 1.45, -0.12))
    m.add(kit.box((0.22, 0.3, 0.16), (0, 1.42, -0.1), "charcoal", bevel=0.02))
    m.add(
        kit.plate(kit.circle(0.075, 10), paint="lamp_red", material="lamp").scaled(z=-1).moved(0, 1.45, -0.186), light
    )
    heap = kit.ground(3.4, 2.6, 6, 5, lambda x, z: max(0, 0.55 - 0.3 * math.hypot(x, z * 1.3)) - 0.25, "sand")
    m.add(heap.rough(0.03).moved(z=2.0))
