"""Elephants, made to be seen from close by: a cow and her bull carry the same body, and the game hides the tusks of one.

The trunk is three parts that hang from each other, so that it can curl. The clips are `stand`, `walk`, `eat` and
`trumpet`.
"""

import math

import kit

SHOULDER = 1.45  # the height at which the legs hang
HIDE = kit.mix(kit.mix("slate", "grey", 0.65), "dust", 0.12)
DARK = kit.mix("slate", "charcoal", 0.4)
FRECKLED = kit.mix("grey", "pink", 0.4)  # ears' rims and the trunk's root, as old Asian elephants have them


SOIL = kit.mix("dust", "soil", 0.45)  # what it has waded and rolled in


def _hide(p):
    """Dusty above, where they throw it, and on the legs; patchy everywhere."""
    patches = 0.5 + 0.5 * math.sin(p.x * 5 + p.z * 3.1) * math.sin(p.y * 4.3 + p.z * 1.7)
    skin = kit.mix(HIDE, DARK, 0.3 * patches)
    thrown = 0.4 * min(1, max(0, p.y - 1.9)) * (0.6 + 0.4 * patches)
    waded = 0.75 * min(1, max(0, 1 - p.y / 1.15)) * (0.7 + 0.3 * patches)
    return kit.mix(skin, SOIL, max(thrown, waded))


def _freckled(p):
    return kit.mix(_hide(p), FRECKLED, 0.5 * min(1, max(0, (p.y - 0.7) / 1.3)))


def _between(rings, at):
    """The ring at a place from 0 to len(rings) - 1, on a smooth curve through all of them."""
    i = min(int(at), len(rings) - 2)
    t, last = at - i, len(rings) - 1
    a, b, c, d = (rings[min(max(k, 0), last)] for k in (i - 1, i, i + 1, i + 2))
    curve = lambda p, q, r, s: q + 0.5 * t * (r - p + t * (2 * p - 5 * q + 4 * r - s + t * (3 * (q - r) + s - p)))
    return [curve(*numbers) for numbers in zip(a, b, c, d)]


def _round(rings, paint, sides=12, steps=1, folds=0.0):
    """A body along z through (z, middle's y, half width, half height, fullness of the lower half). Its skin hangs in
    folds that are deepest at its flanks."""
    turns = [2 * math.pi * i / sides for i in range(sides)]
    loops = []
    for n in range((len(rings) - 1) * steps + 1):
        z, y, wide, high, belly = _between(rings, n / steps)
        loop = []
        for a in turns:
            up = math.sin(a)
            fold = 1 + folds * math.sin(n * 2.4 + 2 * math.sin(a * 3 + n * 0.6)) * (1 - max(up, 0) ** 2)
            spine = 1 - 0.16 * max(up, 0) ** 3  # narrow towards the back's ridge
            loop.append((wide * math.cos(a) * fold * spine, y + high * up * (belly if up < 0 else 1) * fold, z))
        loops.append(loop)
    return kit.loft(loops, paint)


def _limb(path, sizes, sides, up, steps, folds):
    """A limb along a path through rings of those sizes, with folds of loose skin between them."""
    count = (len(path) - 1) * steps
    points = [_between(path, i / steps) for i in range(count + 1)]
    fold = lambda i: 1 + (folds if i % 2 else -folds) * (0 < i < count)
    size = lambda i: _between([(size,) for size in sizes], i / steps)[0] * fold(i)
    return kit.sweep(kit.circle(1, sides), points, HIDE, up=up, scale=size)


def _trunk_of_body():
    rings = [
        (-1.58, 1.66, 0.16, 0.26, 1.0),
        (-1.46, 1.72, 0.48, 0.56, 1.0),
        (-1.14, 1.80, 0.74, 0.74, 0.98),
        (-0.70, 1.88, 0.80, 0.82, 1.04),
        (-0.20, 1.90, 0.86, 0.84, 1.16),
        (0.40, 1.86, 0.86, 0.80, 1.16),
        (0.90, 1.82, 0.76, 0.74, 1.04),
        (1.25, 1.88, 0.56, 0.64, 1.0),
        (1.45, 1.96, 0.34, 0.46, 1.0),
    ]
    return _round(rings, HIDE, 20, 3, 0.022).painted(_hide)


def _tail():
    rope = kit.tube([(0, 0, 0), (0, -0.35, -0.16), (0, -0.95, -0.16)], 0.05, HIDE, 5, scale=lambda i: (1.5, 1, 0.6)[i])
    return rope + kit.ball(0.06, (0, -1.02, -0.16), "charcoal", 5, 4, squash=2.4)


def _leg(hind):
    """Hangs from the origin: a pillar with a knee, and pale nails on a broad foot."""
    bend = -0.06 if hind else 0.04
    path = [(0, 0.52, 0), (0, 0.22, 0), (0, -0.20, 0), (0, -0.62, bend), (0, -1.05, bend * 0.5), (0, -1.28, 0), (0, -SHOULDER, 0.02)]
    sizes = (0.16, 0.33, 0.32, 0.235, 0.205, 0.225, 0.255)
    # Above the knee it widens to the shoulder, and sinks into the flank, so that nobody sees where it begins.
    grown = lambda y: min(1, max(0, (y + 0.55) / 0.75)) ** 1.5
    leg = _limb(path, sizes, 12, (0, 0, 1), 3, 0.03)
    leg = leg.warped(lambda p: (p.x * (1 - 0.45 * grown(p.y)), p.y, p.z * (1 + 0.55 * grown(p.y)))).painted(_hide)
    for turn in (-50, -17, 17, 50):
        a = math.radians(turn)
        nail = kit.ball(0.052, (0.235 * math.sin(a), -SHOULDER + 0.075, 0.02 + 0.235 * math.cos(a)), "ivory", 6, 4, squash=1.2)
        leg += nail
    return leg


def _head():
    """Looks towards +z from the origin at the neck."""
    rings = [
        (-0.30, 0.02, 0.34, 0.44, 1.0),
        (0.05, 0.14, 0.44, 0.54, 1.05),
        (0.35, 0.16, 0.44, 0.54, 1.15),
        (0.60, 0.08, 0.35, 0.46, 1.2),
        (0.78, -0.04, 0.23, 0.32, 1.2),
        (0.86, -0.12, 0.14, 0.20, 1.0),
    ]
    skull = _round(rings, HIDE, 16, 2, 0.008)
    domes = kit.both(kit.ball(0.25, (0.155, 0.50, 0.24), HIDE, 9, 7))
    jaw = kit.tube([(0, -0.34, 0.20), (0, -0.50, 0.50), (0, -0.56, 0.72)], 0.17, HIDE, 8, scale=lambda i: (1.2, 0.9, 0.35)[i])
    brow = kit.both(kit.ball(0.085, (0.335, 0.11, 0.50), DARK, 8, 6, squash=0.75))
    eye = kit.both(kit.ball(0.034, (0.396, 0.088, 0.537), "black", 7, 5))
    glint = kit.both(kit.ball(0.008, (0.426, 0.1, 0.548), "silver", 4, 3))
    return (skull + domes + jaw + brow).painted(_hide) + eye + glint


def _ear():
    """The right one, from its hinge at the side of the head: wide above, where its edge curls over, and pointed below.
    Thorns have torn its rim."""
    outline = [
        (0.02, 0.34), (0.14, 0.42), (0.30, 0.43), (0.44, 0.38), (0.55, 0.28), (0.60, 0.15), (0.62, 0.02), (0.555, -0.02),
        (0.61, -0.10), (0.57, -0.22), (0.52, -0.32), (0.44, -0.33), (0.45, -0.44), (0.37, -0.55), (0.27, -0.66), (0.20, -0.56),
        (0.14, -0.42), (0.05, -0.22),
    ]  # backwards, up  # fmt: skip
    middle = (0.28, -0.02)
    count = len(outline)

    def ring(share, out):
        places = [(middle[0] + (z - middle[0]) * share, middle[1] + (y - middle[1]) * share) for z, y in outline]
        curl = lambda y: 0.07 * max(0, y - 0.25) / 0.18 * (share == 1)
        return [(out + 0.04 * math.sin(9 * y + 5 * z) * share + curl(y), y, -z) for z, y in places]

    rings = [ring(1, 0.03), ring(0.72, 0.055), ring(1, -0.01), ring(0.72, 0.015)]
    points = [p for r in rings for p in r] + [(0.065, middle[1], -middle[0]), (0.02, middle[1], -middle[0])]
    faces = []
    for i in range(count):
        j = (i + 1) % count
        rim = kit.mix(HIDE, FRECKLED, 0.5) if outline[i][1] < 0.2 else HIDE
        faces.append(kit.Face((i, count + i, count + j, j), rim))
        faces.append(kit.Face((count + i, 4 * count, count + j), HIDE))
        faces.append(kit.Face((2 * count + i, 2 * count + j, 3 * count + j, 3 * count + i), rim))
        faces.append(kit.Face((3 * count + i, 3 * count + j, 4 * count + 1), HIDE))
        faces.append(kit.Face((i, j, 2 * count + j, 2 * count + i), rim))
    return kit.Shape(points, faces)


def _piece_of_trunk(path, sizes):
    return _limb(path, sizes, 10, (1, 0, 0), 4, 0.05).painted(_freckled)


def _tusk():
    path = [(0.20, -0.26, 0.70), (0.25, -0.44, 0.90), (0.26, -0.50, 1.10), (0.23, -0.47, 1.28)]
    return kit.tube(path, 0.055, "cream", 7, scale=lambda i: (1.05, 1, 0.75, 0.22)[i])


@kit.model
def elephant(m):
    m.smooth, m.reach, m.fade, m.far, m.shade = 80, 1.2, (0, 1.6, 0.85), 0.15, 0.5
    m.add(_trunk_of_body())
    m.add(_tail().moved(0, 2.05, -1.50), m.node("tail", (0, 2.05, -1.50)))

    legs = {}
    for end, z in (("front", 0.82), ("back", -0.98)):
        for side, x in (("right", 0.44), ("left", -0.44)):
            leg = legs[end, side] = m.node(f"leg_{end}_{side}", (x, SHOULDER, z))
            m.add(_leg(end == "back").moved(x, SHOULDER, z), leg)

    neck = (0, 2.14, 1.34)
    head = m.node("head", neck)
    m.add(_head().moved(*neck), head)
    tusks = m.node("tusks", neck, parent=head)
    m.add(kit.both(_tusk()).moved(*neck), tusks)
    ears = []
    for side, sign in (("right", 1), ("left", -1)):
        hinge = (0.40 * sign, neck[1] + 0.16, neck[2] + 0.16)
        ear = _ear() if sign > 0 else _ear().mirrored()
        ears.append(m.node(f"ear_{side}", hinge, parent=head))
        m.add(ear.turned(y=-40 * sign).moved(*hinge), ears[-1])

    # Each piece begins inside the one above it.
    root, elbow, tip = (0, 1.98, 2.10), (0, 1.30, 2.36), (0, 0.68, 2.40)
    upper = m.node("trunk_upper", root, parent=head)
    m.add(_piece_of_trunk([(0, 2.14, 1.98), (0, 1.84, 2.20), (0, 1.52, 2.31), (0, 1.22, 2.36)],
                          (0.235, 0.205, 0.172, 0.142)), upper)
    middle = m.node("trunk_middle", elbow, parent=upper)
    m.add(_piece_of_trunk([(0, 1.40, 2.345), (0, 1.12, 2.375), (0, 0.86, 2.39), (0, 0.62, 2.40)],
                          (0.148, 0.132, 0.115, 0.098)), middle)
    end = m.node("trunk_tip", tip, parent=middle)
    m.add(_piece_of_trunk([(0, 0.76, 2.395), (0, 0.52, 2.41), (0, 0.32, 2.47), (0, 0.24, 2.56)],
                          (0.102, 0.090, 0.080, 0.062)), end)

    _clips(m, legs, head, ears, (upper, middle, end))


def _clips(m, legs, head, ears, trunk):
    upper, middle, tip = trunk

    def sway(clip, node, length, *keys):
        m.clip(clip, node, [(length * i / (len(keys) - 1), turn) for i, turn in enumerate(keys)])

    # Always three feet on the ground: the legs of one side follow each other.
    for (end, side), leg in legs.items():
        phase = {("back", "right"): 0, ("front", "right"): 0.25, ("back", "left"): 0.5, ("front", "left"): 0.75}[end, side]
        swing = [17 * math.sin(2 * math.pi * (i / 8 + phase)) for i in range(9)]
        sway("walk", leg, 2.0, *((angle, 0, 0) for angle in swing))
        sway("stand", leg, 8.0, (0, 0, 0), (0, 0, 0))
        sway("eat", leg, 8.0, (0, 0, 0), (0, 0, 0))
        sway("trumpet", leg, 4.0, (0, 0, 0), (0, 0, 0))

    sway("walk", head, 2.0, (2, 0, 0), (-2, 2, 0), (2, 0, 0), (-2, -2, 0), (2, 0, 0))
    sway("walk", upper, 2.0, (-4, 0, 4), (0, 0, 0), (-4, 0, -4), (0, 0, 0), (-4, 0, 4))
    sway("walk", middle, 2.0, (-8, 0, 5), (-3, 0, 0), (-8, 0, -5), (-3, 0, 0), (-8, 0, 5))
    sway("walk", tip, 2.0, (-14, 0, 6), (-6, 0, 0), (-14, 0, -6), (-6, 0, 0), (-14, 0, 6))

    sway("stand", head, 8.0, (0, 0, 0), (3, 7, 0), (0, 0, 0), (2, -9, 0), (0, 0, 0))
    sway("stand", upper, 8.0, (0, 0, 6), (-5, 0, -6), (0, 0, 6), (-5, 0, -6), (0, 0, 6))
    sway("stand", middle, 8.0, (-4, 0, 9), (-12, 0, -8), (-4, 0, 9), (-14, 0, -8), (-4, 0, 9))
    sway("stand", tip, 8.0, (-10, 0, 8), (-34, 0, -8), (-10, 0, 8), (-40, 0, -8), (-10, 0, 8))

    sway("eat", head, 8.0, (0, 0, 0), (6, 0, 0), (4, 0, 0), (-2, 4, 0), (0, 0, 0))
    sway("eat", upper, 8.0, (0, 0, 0), (14, 0, 0), (10, 0, 0), (24, 0, 0), (0, 0, 0))
    sway("eat", middle, 8.0, (-6, 0, 0), (-4, 0, 10), (-10, 0, -10), (62, 0, 0), (-6, 0, 0))
    sway("eat", tip, 8.0, (-12, 0, 0), (-50, 0, 0), (30, 0, 0), (96, 0, 0), (-12, 0, 0))

    sway("trumpet", head, 4.0, (0, 0, 0), (-20, 0, 0), (-24, 5, 0), (-20, -5, 0), (0, 0, 0))
    sway("trumpet", upper, 4.0, (0, 0, 0), (-62, 0, 0), (-70, 0, 0), (-62, 0, 0), (0, 0, 0))
    sway("trumpet", middle, 4.0, (-6, 0, 0), (-38, 0, 0), (-44, 0, 5), (-38, 0, -5), (-6, 0, 0))
    sway("trumpet", tip, 4.0, (-12, 0, 0), (-34, 0, 0), (-26, 0, 0), (-34, 0, 0), (-12, 0, 0))

    for ear, sign in zip(ears, (1, -1)):
        out, shut = (0, -30 * sign, 0), (0, 0, 0)
        sway("walk", ear, 2.0, shut, (0, -10 * sign, 0), shut)
        sway("stand", ear, 8.0, shut, out, shut, out, shut, shut, out, shut, shut)
        sway("eat", ear, 8.0, shut, out, shut, shut, out, shut)
        sway("trumpet", ear, 4.0, shut, (0, -58 * sign, 0), (0, -50 * sign, 0), (0, -58 * sign, 0), shut)
