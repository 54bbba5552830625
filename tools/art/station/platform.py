"""Platforms and what stands over them. A platform's middle line is x = 0 and the rails' height y = 0; the middles of
the tracks beside it lie at x = 5.7 and -5.7."""

import math

import kit
import numpy
from palette import mix
from PIL import Image
from town.masonry import named

WIDTH, HEIGHT, LENGTH = 4.0, 0.84, 25  # half the width
RAMP = 9
TILE = 2.4  # metres that one picture of the paving covers
BRIDGE = 7.5  # the footbridge's floor, clear of the wires


def paving(size=256):
    """A picture of square stone slabs, each a little lighter or darker, with a white rim for everything plain."""
    chance = numpy.random.default_rng(3)
    picture = numpy.ones((size, size)) * 255
    slab = size * 7 // 8 // 4
    for i in range(4):
        for j in range(4):
            part = picture[i * slab * 8 // 7 : (i + 1) * slab * 8 // 7, j * slab : (j + 1) * slab]
            part[:] = chance.integers(12, 16) * 17 - 8 * chance.integers(0, 2)
            part[:2, :] = part[:, :2] = 150
    return Image.fromarray(picture.astype(numpy.uint8), "L")


def plain(shape):
    return shape.mapped("skin", lambda p, n: (0.95, 0.5))


def slab(m, length, top, steps=None):
    """A stretch of platform whose surface lies at top(z): coping stones, the yellow line not to cross, paving."""
    strips = [
        (-4.0, -3.7, "concrete"),
        (-3.7, -3.1, "paving"),
        (-3.1, -2.8, "yellow"),
        (-2.8, -1.4, "paving"),
        (-1.4, 0, "paving"),
        (0, 1.4, "paving"),
        (1.4, 2.8, "paving"),
        (2.8, 3.1, "yellow"),
        (3.1, 3.7, "paving"),
        (3.7, 4.0, "concrete"),
    ]
    steps = steps or max(1, round(length / 5))
    shape = kit.Shape()
    for i in range(steps):
        near, far = length * i / steps, length * (i + 1) / steps
        for left, right, colour in strips:
            tone = mix(colour, "sand", m.chance.uniform(0, 0.3)) if colour == "paving" else colour
            flat = kit.sheet(
                [(left, top(near), near), (left, top(far), far), (right, top(far), far), (right, top(near), near)], tone
            )
            if colour == "paving":
                flat = flat.mapped("skin", lambda p, n: ((p.x - left) / TILE * 0.875, p.z / TILE))
            else:
                flat = plain(flat)
            shape += flat
        for s in (-1, 1):
            edge = [
                (s * 4.0, top(near), near),
                (s * 4.0, top(far), far),
                (s * 4.0, top(far) - 0.16, far),
                (s * 4.0, top(near) - 0.16, near),
            ]
            wall = [
                (s * 3.9, top(near) - 0.16, near),
                (s * 3.9, top(far) - 0.16, far),
                (s * 3.9, -0.95, far),
                (s * 3.9, -0.95, near),
            ]
            under = [
                (s * 4.0, top(near) - 0.16, near),
                (s * 4.0, top(far) - 0.16, far),
                (s * 3.9, top(far) - 0.16, far),
                (s * 3.9, top(near) - 0.16, near),
            ]
            sides = (
                kit.sheet(edge, "concrete") + kit.sheet(wall, mix("brick", "dust", 0.5)) + kit.sheet(under, "concrete")
            )
            shape += plain(sides if s > 0 else sides.flipped())
    return shape


@kit.model
def platform(m):
    """25 m from z = 0."""
    m.reach, m.fade = 0.6, (-0.9, 0.8, 0.75)
    m.picture("skin", paving())
    m.add(slab(m, LENGTH, lambda z: HEIGHT))
    m.simple = slab(m, LENGTH, lambda z: HEIGHT, 1)


@kit.model
def platform_ramp(m):
    """A platform's end: it begins at z = 0 and slopes to the ground towards +z."""
    m.reach, m.fade = 0.6, (-0.9, 0.8, 0.75)
    m.picture("skin", paving())
    m.simple = slab(m, RAMP, lambda z: HEIGHT - z * 0.12, 1)
    m.add(slab(m, RAMP, lambda z: HEIGHT - z * 0.12))
    m.add(
        plain(
            kit.sheet(
                [
                    (-4, HEIGHT - RAMP * 0.12, RAMP),
                    (-4, -0.95, RAMP),
                    (4, -0.95, RAMP),
                    (4, HEIGHT - RAMP * 0.12, RAMP),
                ],
                "concrete",
            )
        ).flipped()
    )


def column(x, z, height=3.9):
    """Cast iron, on a masonry foot, with curved brackets that carry the roof."""
    foot = kit.box((0.44, 0.4, 0.44), (x, 0.2, z), "maroon", bevel=0.03)
    shaft = kit.lathe(
        [(0.11, 0.4), (0.11, 0.55), (0.085, 0.62), (0.07, height - 0.5), (0.1, height - 0.42), (0.1, height)],
        (x, 0, z),
        "bottle",
        8,
    )
    parts = []
    for s in (-1, 1):
        curve = [
            (x + s * (0.08 + 1.25 * (1 - math.cos(a))), height - 1.3 + 1.38 * math.sin(a), z)
            for a in (i * math.pi / 8 for i in range(5))
        ]
        parts.append(kit.tube(curve, 0.035, "bottle", 4))
        parts.append(kit.tube([(x + s * 0.07, height - 0.1, z), (x + s * 3.6, height + 0.42, z)], 0.05, "bottle", 4))
    return foot + shaft + kit.join(parts)


@kit.model
def canopy(m, roof="terracotta", iron="bottle"):
    """12.5 m of roof from z = 0, for the middle of a platform; it stands on the platform's surface."""
    m.reach = 1.0
    length, eave, ridge, half = 12.5, 4.4, 3.95, 3.85
    for z in (3.125, 9.375):
        m.add(column(0, z))
        m.simple += kit.tube([(0, 0, z), (0, 3.95, z)], 0.11, "bottle", 3, caps=False)
        m.add(kit.box((0.1, 0.08, 0.02), (0, 2.1, z + 0.09), "yellow"), fine=True)
    ribs = 24
    for s in (-1, 1):
        zigzag = [
            [(s * x, y + (0.035 if i % 2 else 0), i * length / ribs) for x, y in ((0.05, ridge), (half, eave))]
            for i in range(ribs + 1)
        ]
        sheet = kit.loft(zigzag, roof, closed=False)
        weathered = lambda p, n: int(p.z / length * 6) % 2 == (s > 0)
        m.add(kit.facing(sheet, (0, 1, 0)).painted(mix(roof, "charcoal", 0.1), where=weathered))
        flat = [
            (s * 0.05, ridge - 0.01, 0),
            (s * 0.05, ridge - 0.01, length),
            (s * half, eave - 0.01, length),
            (s * half, eave - 0.01, 0),
        ]
        below = kit.facing(kit.sheet(flat, "cream"), (0, -1, 0))
        m.add(below)
        m.simple += below + below.flipped().painted(roof).moved(y=0.05)
        for x in (1.3, 2.5, 3.7):
            m.add(
                kit.box((0.06, 0.08, length), (s * x, ridge + (eave - ridge) * x / half - 0.05, length / 2), iron)
            )
        # the toothed board along the eaves that every old station has
        teeth = 25
        outline = [(0, eave + 0.06), (length, eave + 0.06)]
        for i in range(teeth, 0, -1):
            outline += [(i * length / teeth, eave - 0.14), ((i - 0.5) * length / teeth, eave - 0.26)]
        outline.append((0, eave - 0.14))
        board = kit.two_sided(kit.plate(outline, at=(half + 0.02, 0, 0), facing="x", paint="cream"))
        m.add(board if s > 0 else board.mirrored(), fine=True)
    gutter = kit.box((0.22, 0.14, length), (0, ridge + 0.01, length / 2), "silver")
    m.add(gutter)
    for z in (3.125, 9.375):
        for s in (-1, 1):
            m.node(f"lamp_{'left' if s < 0 else 'right'}_{1 if z < 6 else 2}", (s * 2, 4.0, z))
            m.add(
                kit.box((0.14, 0.05, 1.2), (s * 2, 4.02, z), "lamp_white", material="lamp"),
                f"lamp_{'left' if s < 0 else 'right'}_{1 if z < 6 else 2}",
            )


named("station", "canopy_blue", lambda m: canopy(m, mix("blue", "slate", 0.35), "navy"))
named("station", "canopy_green", lambda m: canopy(m, mix("green", "slate", 0.5)))
named("station", "canopy_grey", lambda m: canopy(m, mix("grey", "slate", 0.4), "maroon"))


def stairs_from_afar(x, escalator=0):
    """The width of an escalator beside them is added on its side."""
    run = 40 * 0.29
    side = [(-run, HEIGHT - 0.05), (0, BRIDGE - 0.3), (0, BRIDGE + 0.9), (-run, HEIGHT + 0.9)]
    posts = kit.both(kit.tube([(1.1, 0, -0.2), (1.1, BRIDGE - 0.3, -0.2)], 0.14, "teal", 3, caps=False))
    return kit.extrude(side, 2.5 + escalator, (x + escalator / 2, 0, 0), "x", "teal") + posts.moved(x=x)


def stairs(x):
    """From the platform's surface up to the bridge, climbing towards +z; steps, stringers and railings."""
    rise, steps, depth, half = BRIDGE - HEIGHT, 40, 0.29, 1.2
    run = steps * depth
    shape = kit.Shape()
    for i in range(steps):
        y, z = HEIGHT + rise * (i + 1) / steps, -run + i * depth
        below = y - rise / steps
        shape += kit.sheet([(-half, y, z), (-half, y, z + depth), (half, y, z + depth), (half, y, z)], "concrete")
        shape += kit.sheet(
            [(-half, below, z), (-half, y, z), (half, y, z), (half, below, z)], "ivory" if i % 8 else "yellow"
        )
    low, high = (HEIGHT, -run), (BRIDGE, 0)
    for s in (-1, 1):
        side = [(low[1], low[0] - 0.02), (high[1], high[0] - 0.2), (high[1], high[0] + 0.12), (low[1], low[0] + 0.22)]
        shape += kit.extrude(side, 0.08, (s * (half + 0.04), 0, 0), "x", "teal")
        for up, size in ((1.0, 0.03), (0.55, 0.018)):
            shape += kit.tube(
                [(s * (half + 0.04), low[0] + up, low[1]), (s * (half + 0.04), high[0] + up, high[1])],
                size,
                "yellow" if up == 1.0 else "teal",
                4,
            )
        for i in range(9):
            part = i / 8
            shape += kit.box(
                (0.04, 1.0, 0.04), (s * (half + 0.04), HEIGHT + rise * part + 0.5, -run * (1 - part)), "teal"
            )
    slope = [
        (-half, low[0] - 0.05, low[1]),
        (half, low[0] - 0.05, low[1]),
        (half, high[0] - 0.25, 0),
        (-half, high[0] - 0.25, 0),
    ]
    shape += kit.facing(kit.sheet(slope, "slate"), (0, -1, 0))
    for z in (-0.2, -run * 0.48):
        top = BRIDGE + rise * z / run - 0.25
        shape += kit.both(kit.box((0.2, top, 0.2), (half - 0.1, top / 2, z), "teal"))
    return shape.moved(x=x)


@kit.model
def footbridge(m):
    """From one platform in x = 0 over two tracks to the next in x = 16.7; the stairs run along the platforms."""
    m.reach, m.far = 0.8, 0.12
    far, half = 16.7, 1.3
    m.add(stairs(0) + stairs(far))
    start, end = -1.3, far + 1.3
    middle, span = (start + end) / 2, end - start
    m.add(kit.box((span, 0.2, 2 * half), (middle, BRIDGE - 0.1, half), "concrete"))
    m.simple = (
        stairs_from_afar(0)
        + stairs_from_afar(far)
        + kit.box((span, 1.0, 2 * half), (middle, BRIDGE + 0.3, half), "teal")
    )
    m.simple += kit.box((span + 0.4, 0.3, 2 * half + 0.3), (middle, BRIDGE + 2.7, half), "terracotta")
    m.simple += kit.join(
        [
            kit.box((0.08, 1.8, 0.08), (start + span * i / 8, BRIDGE + 1.6, z), "teal")
            for i in range(9)
            for z in (0, 2 * half)
        ]
    )
    for z, gaps in ((0.0, True), (2 * half, False)):
        # a railing of panels; on the stairs' side it opens where they arrive
        pieces = [(start + 2.6, end - 2.6)] if gaps else [(start, end)]
        for a, b in pieces:
            m.add(kit.box((b - a, 0.84, 0.05), ((a + b) / 2, BRIDGE + 0.42, z), "teal"))
            m.add(kit.box((b - a, 0.06, 0.1), ((a + b) / 2, BRIDGE + 1.05, z), "yellow"))
            count = round((b - a) / 1.6)
            posts = [
                kit.box((0.07, 2.5, 0.07), (a + (b - a) * i / count, BRIDGE + 1.25, z), "teal")
                for i in range(count + 1)
            ]
            m.add(kit.join(posts))
    for x in (start, end):
        m.add(kit.box((0.05, 0.84, 2 * half), (x, BRIDGE + 0.42, half), "teal"))
    arch = [(-0.15, 2.45), (0.5, 2.85), (1.3, 3.0), (2.1, 2.85), (2.75, 2.45)]
    ribs = 44
    rings = [
        [(start - 0.2 + (span + 0.4) * i / ribs, BRIDGE + y + (0.03 if i % 2 else 0), z) for z, y in arch]
        for i in range(ribs + 1)
    ]
    roof = kit.loft(rings, "terracotta", closed=False)
    m.add(kit.facing(roof, (0, 1, 0)))
    under = kit.loft([rings[0], rings[-1]], "cream", closed=False).moved(y=-0.03)
    m.add(kit.facing(under, (0, -1, 0)))
    for x in (0, far):
        m.add(kit.both(kit.box((0.26, BRIDGE, 0.26), (1.1, BRIDGE / 2, 2 * half - 0.15), "teal")).moved(x=x))
