"""Hills with an outline of their own, for the skyline. They lie along x and reach 25 m into the ground."""

import math

from mathutils import noise

import kit
from kit import mix
from landmarks.monuments import shikhara
from nature.plants import blob
from town.masonry import beam, block, chhatri, named

SUNK = -25


def ramp(low, high, value):
    return max(0, min(1, (value - low) / (high - low)))


def wobble(x, z, size, seed=0):
    return noise.noise((x / size, z / size, seed + 0.37))


def hill(m, length, depth, levels, seed, sides=44, rough=0.2, lean=0):
    """A shape through contour lines from the foot up, each as (share of the foot's size, height).
    `lean` moves each contour along x by that share of its height."""
    m.far, m.smooth, m.reach, m.shade, m.fade = 0, 20, 30, 0.7, (0, 0, 1)
    rings, tallest = [], levels[-1][1]
    for share, height in [(1.15, SUNK)] + levels:
        ring = []
        for i in range(sides):
            u, v = math.cos(-2 * math.pi * i / sides), math.sin(-2 * math.pi * i / sides)
            out = share * (1 + rough * (1.4 * wobble(u, v, 0.6, seed + share) + 1.3 * wobble(u, v, 0.17, seed + share * 1.5)))
            rise = (min(height, tallest - height) * 3 + 10) * rough * wobble(u, v, 0.35, seed + share * 2)
            ring.append((u * out * length / 2 + lean * max(height, 0), height + rise, v * out * depth / 2))
        rings.append(ring)
    return kit.loft(rings)


def faceted(shape, paint):
    """Cut into triangles, with the diagonals alternating, and each painted by itself."""
    fans = [f.corners[i % 2 :] + f.corners[: i % 2] for i, f in enumerate(shape.faces)]
    faces = [kit.Face((fan[0], a, b)) for fan in fans for a, b in zip(fan[1:], fan[2:])]
    return kit.Shape(shape.points, [kit.Face(f.corners, kit.linear(paint(shape.middle(f), shape.normal(f)))) for f in faces])


def rock_and_scrub(rock, scrub, steep=0.62):
    """Rock where the normal's y is below `steep`."""
    return lambda p, n: mix(mix(rock, scrub, ramp(steep - 0.2, steep + 0.2, n.y)), "dark_wood", 0.22 + 0.3 * wobble(p.x + p.y, p.z, 60))


def ridge(seed, walled):
    """A quartzite ridge of the Aravallis, 640 m long; a wall with watch towers may follow its crest."""

    def recipe(m):
        m.far, m.smooth, m.reach, m.shade, m.fade = 0, 20, 30, 0.7, (0, 0, 1)
        crest = lambda x: (88 + 58 * wobble(x, 0, 130, seed) + 20 * wobble(x, 0, 27, seed)) * (1 - abs(x / 320) ** 2.6)

        def height(x, z):
            across = abs(z) / 130
            flank = 1 - 2 * across if across < 0.2 else 0.75 * (1 - across)
            gullies = 46 * wobble(x, z * 0.3, 38, seed) * across * (1 - across)
            return crest(x) * flank + gullies + 9 * wobble(x, z, 17, seed) * (across > 0) + SUNK * max(across, abs(x) / 320) ** 6

        m.add(faceted(kit.ground(640, 260, 40, 14, height), rock_and_scrub(mix("red_soil", "rust", 0.4), mix("soil", "leaf", 0.25), 0.72)))
        if not walled:
            return
        stone, xs = mix("sand", "dust", 0.3), range(-256, 257, 16)
        m.add(kit.loft([[(x, height(x, 0) + y, z) for z, y in ((2, -5), (-2, -5), (-2, 6), (2, 6))] for x in xs], stone))
        for x in xs[::4]:
            m.add(kit.lathe([(7, -9), (5.5, 11), (6.3, 13)], (x, height(x, 0), 0), stone, 6))
        top = max(xs[::4], key=crest)
        m.add(block(34, 34, 16, (top, crest(top) - 16, 0), stone) + kit.join([chhatri(8, (top + x, crest(top) + 18, 0), "cream") for x in (-12, 12)]))

    return recipe


named("landmarks", "ridge", ridge(1, False))
named("landmarks", "ridge_walled", ridge(5, True))


@kit.model
def mesa(m):
    """A table of basalt, with wind turbines on it."""
    levels = [(1, 0), (0.84, 16), (0.7, 44), (0.655, 68), (0.3, 70)]
    m.add(faceted(hill(m, 620, 280, levels, 2), rock_and_scrub(mix("dust", "rust", 0.6), mix("dry_grass", "leaf", 0.3))))
    blade = kit.extrude([(-0.8, 0), (0.8, 0), (2, 6), (0, 26)], 0.5, (0, 0, 2.5))
    for x in (-130, -45, 40, 125):
        m.add(kit.lathe([(2, 62), (1.2, 122)], (x, 0, 0), sides=5) + kit.join([blade.turned(z=x + a) for a in (0, 120, 240)]).moved(x, 122, 0))


@kit.model
def scarp(m):
    """A long cliff of red sandstone over a slope of scree."""
    levels = [(1, 0), (0.8, 20), (0.78, 36), (0.765, 38), (0.75, 54), (0.3, 57)]
    m.add(faceted(hill(m, 660, 250, levels, 3, 56), rock_and_scrub(mix("brick", "rust", 0.3), mix("soil", "dust", 0.3))))


def monolith(seed, height, lean):
    """Bare granite, streaked by the rains, with boulders in the scrub at its foot and a white shrine on top."""

    def recipe(m):
        profile = ((1, 0), (0.84, 0.08), (0.7, 0.22), (0.6, 0.48), (0.48, 0.72), (0.34, 0.89), (0.18, 0.98), (0.06, 1))
        rock = hill(m, 420, 290, [(share, up * height) for share, up in profile], seed, 44, 0.16, lean)
        # The streaks are broader than the mesh's faces, or each face would be a stripe.
        granite = lambda p: mix(mix("dust", "grey", 0.4), "slate", 0.45 * ramp(-0.4, 0.5, wobble(p.x, p.z, 85)))
        m.add(rock.painted(lambda p: mix(mix("deep_leaf", "leaf", 0.3), granite(p), ramp(8, 34, p.y + 18 * wobble(p.x, p.z, 85)))))
        m.smooth, m.shade = 80, 1  # shade that differs from face to face would show as stripes
        for i in range(14):
            size, turn = m.chance.uniform(7, 15), m.chance.uniform(0, 2 * math.pi)
            m.add(blob((size * 1.3, size, size), (165 * math.cos(turn), 10, 114 * math.sin(turn)), mix("dust", "grey", 0.6), m.chance, 0.12, 1, "paint"))
        m.add((block(12, 14, 9, (0, -8, 0)) + kit.lathe([(4, 6), (1.5, 13), (0.1, 15)], paint="cream", sides=4)).moved(lean * height, height, 0))

    return recipe


named("landmarks", "granite_dome", monolith(4, 118, 0.3))
named("landmarks", "granite_whaleback", monolith(9, 64, -1))


@kit.model
def spoil_tip(m):
    """The terraces of an open-cast mine's waste."""
    levels = [(1, 0), (0.88, 18), (0.76, 18), (0.64, 37), (0.52, 37), (0.4, 56), (0.1, 56)]
    m.add(faceted(hill(m, 460, 270, levels, 6, 28, 0.09), lambda p, n: mix("charcoal", "grey" if n.y > 0.95 else "rust", 0.2 + 0.3 * wobble(p.x, p.z, 40))))
    m.add(block(16, 12, 10, (0, 54, 0), "marigold") + beam((6, 62, 0), (52, 92, 0), 2, "marigold") + beam((-6, 66, 0), (0, 84, 0), 1.4, "white") + beam((0, 84, 0), (52, 92, 0), 0.8, "white"))


@kit.model
def pavagadh(m):
    """The lone volcanic hill of the Panchmahals: cliff above cliff, and the temple on the summit."""
    levels = [(1, 0), (0.8, 28), (0.63, 68), (0.56, 108), (0.44, 130), (0.37, 166), (0.24, 182), (0.14, 208), (0.085, 244), (0.04, 248)]
    m.add(faceted(hill(m, 860, 560, levels, 7, 48, 0.24, 0.5), rock_and_scrub(mix("rust", "dust", 0.4), mix("wood", "leaf", 0.4), 0.5)))
    temple = block(40, 18, 22, (0, -18, 0), "cream") + shikhara(9, 26, (-8, 0, 0), "white") + shikhara(6, 13, (11, 0, 0), "white")
    m.add((temple + beam((-8, 30, 0), (-8, 44, 0), 0.7, "slate") + kit.sheet([(-8, 36, 0), (8, 40, 0), (-8, 44, 0)], "red", "leaf")).moved(124, 255, 0))
