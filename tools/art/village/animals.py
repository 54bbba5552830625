"""Animals of villages and railway meadows. Legs and head are parts of their own; the clips `walk` and `graze` move them."""

import math

import kit
from nature.plants import blob


def _round(rings, paint, sides=8):
    """A body along z through (z, middle's y, half width, half height, fullness of the lower half)."""
    loops = []
    for z, y, wide, high, belly in rings:
        turns = [2 * math.pi * i / sides for i in range(sides)]
        loops.append([(wide * math.cos(a), y + high * math.sin(a) * (belly if math.sin(a) < 0 else 1), z) for a in turns])
    return kit.loft(loops, paint)


def _leg(paint, hoof, length, thick, hind):
    """Hangs from the origin; a hind leg has its hock turned back."""
    back = -0.10 * length if hind else 0.015
    path = [(0, 0.10 * length, 0), (0, -0.30 * length, 0.02 if hind else 0), (0, -0.55 * length, back), (0, -0.90 * length, back * 0.6), (0, -length, back * 0.6 + 0.02)]
    sizes = (thick * 1.7, thick * 1.25, thick * 0.72, thick * 0.62, thick * 0.85)
    shape = kit.sweep(kit.circle(1, 6), path, paint, up=(0, 0, 1), scale=lambda i: sizes[i])
    return shape.painted(hoof, where=lambda p, n: p.y < -0.91 * length)


def _head(paint, muzzle, size, goat):
    """Looks towards +z from the origin at the neck's foot."""
    thick = 0.72 if goat else 1.0
    neck = kit.sweep(kit.circle(1, 8), [(0, -0.10, -0.22), (0, 0.05, 0.10), (0, 0.17, 0.28)], paint, up=(1, 0, 0), scale=lambda i: (0.30, 0.215, 0.15)[i] * thick)
    skull = _round([(0.14, 0.24, 0.095, 0.12, 1), (0.28, 0.23, 0.125, 0.145, 1), (0.46, 0.14, 0.090, 0.110, 1), (0.62, 0.05, 0.080, 0.085, 1), (0.69, 0.03, 0.060, 0.055, 1)], paint, 8)
    skull = skull.painted(muzzle, where=lambda p, n: p.z > 0.56)
    eyes = kit.both(kit.box((0.025, 0.04, 0.045), (0.112, 0.25, 0.34), "black"))
    shape = neck + skull + eyes
    if not goat:  # the fold of skin below the throat
        fold = kit.loft([[(x, y, z) for x, y in ((0.035, top), (-0.035, top), (0, low))] for z, top, low in ((-0.16, -0.20, -0.42), (0.10, -0.08, -0.36), (0.34, 0.06, 0.00))], paint)
        shape = shape + fold
    return shape.scaled(size, size, size)


def _animal(m, at=(0, 0, 0), name="", coat="white", dark="grey", hoof="charcoal", horns=0.32, hump=0.0, scale=1.0, goat=False):
    """A four-legged body whose parts carry `name` before their own."""
    x0, y0, z0 = at
    leg = 0.66 * scale

    def place(shape):
        return shape.moved(*at)

    rings = [(-0.80, 1.00, 0.12, 0.18, 1), (-0.72, 1.00, 0.25, 0.28, 1), (-0.45, 0.98, 0.32, 0.32, 1.05), (0.0, 0.94, 0.35, 0.33, 1.18), (0.35, 0.97, 0.32, 0.36, 1.1),
             (0.60, 1.00, 0.25, 0.32, 1.1), (0.74, 1.04, 0.14, 0.20, 1)]
    shade = kit.mix(coat, dark, 0.5)
    body = _round(rings, coat, 9).painted(lambda p: kit.mix(coat, shade, max(0, min(1, (y0 + 1.05 * scale - p.y) / (0.45 * scale)))))
    m.add(place(body.scaled(scale, scale, scale)))
    if hump:
        m.add(place(kit.ball(0.21, (0, 1.23, 0.40), kit.mix(coat, shade, 0.25), 8, 5, squash=hump).scaled(scale, scale, scale)))
    tail = kit.tube([(0, 1.18, -0.76), (0, 1.05, -0.90), (0, 0.62, -0.92)] if not goat else [(0, 1.15, -0.76), (0, 1.32, -0.90)], 0.028 if not goat else 0.05, coat, 4)
    m.add(place(tail.scaled(scale, scale, scale)))
    if not goat:
        m.add(place(kit.ball(0.055, (0, 0.56, -0.92), dark, 5, 4, squash=2).scaled(scale, scale, scale)))
    walk = {}
    for end, z in (("front", 0.45), ("back", -0.52)):
        for side, x in (("right", 0.16), ("left", -0.16)):
            hinge = (x0 + x * scale, y0 + leg + 0.05 * scale, z0 + z * scale)
            node = m.node(f"{name}leg_{end}_{side}", hinge)
            m.add(_leg(coat, hoof, leg + 0.05 * scale, 0.075 * scale, end == "back").moved(*hinge), node)
            walk[node] = (end == "front") == (side == "right")
    hinge = (x0, y0 + 1.10 * scale, z0 + 0.66 * scale)
    head = m.node(f"{name}head", hinge)
    skull = _head(coat, dark, scale, goat)
    for side in (-1, 1):
        ear = kit.tube([(side * 0.09, 0.28, 0.19), (side * 0.19, 0.26 - 0.06 * goat, 0.18), (side * 0.31, 0.19 - 0.14 * goat, 0.20)], 0.05, shade, 4, scale=lambda i: (0.5, 1, 0.15)[i])
        horn = [(side * 0.05, 0.32, 0.19), (side * (0.05 + horns * 0.55), 0.35 + horns * 0.45, 0.17), (side * (0.05 + horns * 0.45), 0.35 + horns * 1.1, 0.20 - (0.2 if goat else 0))]
        horn = kit.sweep(kit.circle(0.036, 5), horn, hoof, up=(0, 0, 1), scale=lambda i: (1, 0.75, 0.2)[i])
        skull = skull + (ear + horn).scaled(scale, scale, scale)
    if goat:
        skull = skull + kit.tube([(0, 0.02, 0.58), (0, -0.16, 0.56)], 0.035, dark, 4, scale=lambda i: (1, 0.2)[i]).scaled(scale, scale, scale)
    m.add(skull.moved(*hinge), head)
    for node, first in walk.items():
        swing = 19 if first else -19
        m.clip("walk", node, [(0, (swing, 0, 0)), (0.3, (0, 0, 0)), (0.6, (-swing, 0, 0)), (0.9, (0, 0, 0)), (1.2, (swing, 0, 0))])
    m.clip("walk", head, [(0, (2, 0, 0)), (0.3, (-2, 0, 0)), (0.6, (2, 0, 0)), (0.9, (-2, 0, 0)), (1.2, (2, 0, 0))])
    return head


def _settings(m):
    m.smooth, m.reach, m.fade, m.far, m.shade = 75, 0.6, (0, 1.2, 0.85), 0.2, 0.5


@kit.model
def cow(m):
    """A humped cow with painted horns; grazes beside the line."""
    _settings(m)
    head = _animal(m, coat="ivory", dark="slate", hoof="charcoal", hump=1.0, horns=0.26)
    _graze(m, head)


@kit.model
def cow_brown(m):
    _settings(m)
    head = _animal(m, coat="soil", dark="dark_wood", hoof="black", hump=0.8, horns=0.20, scale=0.95)
    _graze(m, head)


@kit.model
def goat(m):
    _settings(m)
    head = _animal(m, coat="dark_wood", dark="black", horns=0.20, scale=0.56, goat=True)
    _graze(m, head)


def _graze(m, head):
    """Down to the grass, a few bites, and up for a look round."""
    keys = [(0, (0, 0, 0)), (1.4, (82, 0, 0)), (2.2, (76, 6, 0)), (3.0, (84, -4, 0)), (3.8, (76, -8, 0)), (4.6, (83, 4, 0)), (6.0, (0, 0, 0)), (7.0, (-4, 22, 0)), (8.0, (0, 0, 0))]
    m.clip("graze", head, keys)


@kit.model
def bullock_cart(m):
    """Two white bullocks under a yoke before a cart of straw."""
    _settings(m)
    for side, x in (("left_", -0.62), ("right_", 0.62)):
        _animal(m, (x, 0, 2.55), side, coat="white", dark="grey", hump=1.1, horns=0.38)
    m.add(kit.tube([(-1.05, 1.50, 3.12), (1.05, 1.50, 3.12)], 0.055, "wood", 6))
    m.add(kit.tube([(0, 0.88, -0.9), (0, 1.0, 1.2), (0, 1.48, 3.2)], 0.055, "wood", 6))
    m.add(kit.box((1.35, 0.09, 2.7), (0, 0.92, -0.35), "wood", stand=True, bevel=0.015))
    for x in (-0.64, 0.64):
        for z in (-1.55, -0.75, 0.05, 0.85):
            m.add(kit.box((0.055, 0.62, 0.055), (x, 1.0, z), "dark_wood", stand=True), fine=True)
        m.add(kit.box((0.06, 0.07, 2.7), (x, 1.55, -0.35), "wood"))

    def straw(p):
        return kit.mix("thatch", "straw", 0.5 + 0.5 * math.sin(p.x * 17 + p.z * 9) * math.sin(p.y * 13))

    m.add(blob((0.80, 0.72, 1.38), (0, 1.42, -0.4), straw, m.chance, 0.06, material="paint"))
    axle = m.node("wheels", (0, 0.72, -0.35))
    for x in (-0.86, 0.86):
        rim = [(x, 0.72 + 0.67 * math.cos(a), -0.35 + 0.67 * math.sin(a)) for a in (2 * math.pi * i / 14 for i in range(15))]
        m.add(kit.tube(rim, 0.055, "maroon", 4, caps=False), axle)
        m.add(kit.cylinder(0.12, 0.22, (x, 0.72, -0.35), "x", "marigold", 8), axle)
        for i in range(6):
            a = math.pi * i / 6
            spoke = kit.box((0.05, 1.30, 0.06), (0, 0, 0), "red").turned(x=math.degrees(a))
            m.add(spoke.moved(x, 0.72, -0.35), axle, fine=i % 2 == 1)
    m.add(kit.tube([(-0.95, 0.72, -0.35), (0.95, 0.72, -0.35)], 0.045, "steel", 5))
