"""Elephants, made to be seen from close by: a cow and her bull carry the same body, and the game hides the tusks of one.

The trunk is three parts that hang from each other, so that it can curl. The clips are `stand`, `walk`, `eat` and
`trumpet`.
"""

import math

import kit

SHOULDER = 1.45  # the height at which the legs hang
HIDE = kit.mix("slate", "grey", 0.45)
DARK = kit.mix("slate", "charcoal", 0.4)
FRECKLED = kit.mix("grey", "pink", 0.4)  # ears' rims and the trunk's root, as old Asian elephants have them


def _hide(p):
    """Dusty above, where they throw it, and a little darker below."""
    dust = 0.22 * min(1, max(0, p.y - 1.7)) + 0.05 * math.sin(p.x * 7 + p.z * 5) * math.sin(p.y * 9)
    return kit.mix(HIDE, "dust", max(0, dust))


def _freckled(p):
    return kit.mix(HIDE, FRECKLED, 0.55 * min(1, max(0, (p.y - 0.7) / 1.3)))


def _round(rings, paint, sides=12):
    """A body along z through (z, middle's y, half width, half height, fullness of the lower half)."""
    turns = [2 * math.pi * i / sides for i in range(sides)]
    loops = [
        [(wide * math.cos(a), y + high * math.sin(a) * (belly if math.sin(a) < 0 else 1), z) for a in turns]
        for z, y, wide, high, belly in rings
    ]
    return kit.loft(loops, paint)


def _trunk_of_body():
    rings = [
        (-1.58, 1.72, 0.16, 0.26, 1.0),
        (-1.48, 1.74, 0.46, 0.55, 1.0),
        (-1.20, 1.78, 0.70, 0.74, 1.0),
        (-0.75, 1.84, 0.82, 0.84, 1.03),
        (-0.20, 1.86, 0.87, 0.86, 1.10),
        (0.40, 1.84, 0.85, 0.82, 1.10),
        (0.90, 1.84, 0.74, 0.74, 1.04),
        (1.25, 1.90, 0.54, 0.62, 1.0),
        (1.45, 1.96, 0.34, 0.46, 1.0),
    ]
    body = _round(rings, HIDE, 14)
    return body.painted(_hide)


def _tail():
    rope = kit.tube([(0, 0, 0), (0, -0.35, -0.16), (0, -0.95, -0.16)], 0.05, HIDE, 5, scale=lambda i: (1.5, 1, 0.6)[i])
    return rope + kit.ball(0.06, (0, -1.02, -0.16), "charcoal", 5, 4, squash=2.4)


def _leg(hind):
    """Hangs from the origin: a pillar with a knee, and pale nails on a broad foot."""
    bend = -0.06 if hind else 0.04
    path = [(0, 0.52, 0), (0, 0.22, 0), (0, -0.20, 0), (0, -0.62, bend), (0, -1.05, bend * 0.5), (0, -1.28, 0), (0, -SHOULDER, 0.02)]
    sizes = (0.16, 0.33, 0.32, 0.235, 0.205, 0.225, 0.255)
    leg = kit.sweep(kit.circle(1, 10), path, HIDE, up=(0, 0, 1), scale=lambda i: sizes[i])
    leg = leg.painted(DARK, where=lambda p, n: p.y < -1.28)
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
    skull = _round(rings, HIDE, 12)
    domes = kit.both(kit.ball(0.25, (0.155, 0.50, 0.24), HIDE, 9, 7))
    jaw = kit.tube([(0, -0.34, 0.20), (0, -0.50, 0.50), (0, -0.56, 0.72)], 0.17, HIDE, 8, scale=lambda i: (1.2, 0.9, 0.35)[i])
    brow = kit.both(kit.ball(0.085, (0.335, 0.11, 0.50), DARK, 8, 6, squash=0.75))
    eye = kit.both(kit.ball(0.042, (0.392, 0.095, 0.535), "black", 7, 5))
    glint = kit.both(kit.ball(0.012, (0.425, 0.112, 0.552), "white", 4, 3))
    return skull + domes + jaw + brow + eye + glint


def _ear():
    """The right one, from its hinge at the side of the head: flat, wide above and pointed below."""
    outline = [(0.02, 0.34), (0.26, 0.42), (0.50, 0.34), (0.62, 0.10), (0.58, -0.18), (0.42, -0.46), (0.27, -0.66),
               (0.16, -0.50), (0.05, -0.22)]  # backwards, up
    back = [(0.035, y, -z) for z, y in outline]
    front = [(-0.02, y, -z) for z, y in outline]
    middle_back, middle_front = (0.065, 0, -0.28), (0.0, 0, -0.28)
    points = back + front + [middle_back, middle_front]
    count, faces = len(outline), []
    for i in range(count):
        j = (i + 1) % count
        faces.append(kit.Face((i, 2 * count, j), HIDE))
        faces.append(kit.Face((count + i, count + j, 2 * count + 1), HIDE))
        faces.append(kit.Face((i, j, count + j, count + i), FRECKLED))
    ear = kit.Shape(points, faces)
    return ear


def _piece_of_trunk(path, sizes):
    return kit.sweep(kit.circle(1, 9), path, HIDE, up=(1, 0, 0), scale=lambda i: sizes[i]).painted(_freckled)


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
        m.add(ear.turned(y=-24 * sign).moved(*hinge), ears[-1])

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
