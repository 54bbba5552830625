"""Animals of villages and railway meadows, drawn as large as a cow; a goat is a smaller one with another face.

Legs and head are parts of their own, which the clips `walk` and `graze` move.
"""

import math
from dataclasses import dataclass

import kit
from nature.plants import blob

SHOULDER = 0.71  # the height at which the legs hang


@dataclass
class Looks:
    coat: str
    dark: str  # muzzle and tail's end, and mixed into the coat below
    hoof: str = "charcoal"
    horns: float = 0.26
    hump: float = 0.0
    size: float = 1.0
    goat: bool = False

    @property
    def shade(self):
        return kit.mix(self.coat, self.dark, 0.5)


def _round(rings, paint, sides=8):
    """A body along z through (z, middle's y, half width, half height, fullness of the lower half)."""
    turns = [2 * math.pi * i / sides for i in range(sides)]
    loops = [
        [(wide * math.cos(a), y + high * math.sin(a) * (belly if math.sin(a) < 0 else 1), z) for a in turns]
        for z, y, wide, high, belly in rings
    ]
    return kit.loft(loops, paint)


def _trunk(looks):
    rings = [
        (-0.80, 1.00, 0.12, 0.18, 1),
        (-0.72, 1.00, 0.25, 0.28, 1),
        (-0.45, 0.98, 0.32, 0.32, 1.05),
        (0.0, 0.94, 0.35, 0.33, 1.18),
        (0.35, 0.97, 0.32, 0.36, 1.1),
        (0.60, 1.00, 0.25, 0.32, 1.1),
        (0.74, 1.04, 0.14, 0.20, 1),
    ]
    trunk = _round(rings, looks.coat, 9).cut("y", [0.82])
    trunk = trunk.painted(kit.mix(looks.coat, looks.dark, 0.3), where=lambda p, n: p.y < 0.82)
    if looks.hump:
        trunk += kit.ball(0.21, (0, 1.23, 0.40), kit.mix(looks.coat, looks.shade, 0.25), 8, 5, squash=looks.hump)
    return trunk + _tail(looks)


def _tail(looks):
    if looks.goat:
        return kit.tube([(0, 1.15, -0.76), (0, 1.32, -0.90)], 0.05, looks.coat, 4)
    rope = kit.tube([(0, 1.18, -0.76), (0, 1.05, -0.90), (0, 0.62, -0.92)], 0.028, looks.coat, 4)
    return rope + kit.ball(0.055, (0, 0.56, -0.92), looks.dark, 5, 4, squash=2)


def _leg(looks, hind):
    """Hangs from the origin; a hind leg has its hock turned back."""
    back = -0.07 if hind else 0.01
    path = [
        (0, 0.07, 0),
        (0, -0.21, 0.02 * hind),
        (0, -0.39, back),
        (0, -0.64, back * 0.6),
        (0, -SHOULDER, back * 0.6 + 0.02),
    ]
    sizes = (0.128, 0.094, 0.054, 0.047, 0.064)
    shape = kit.sweep(kit.circle(1, 6), path, looks.coat, up=(0, 0, 1), scale=lambda i: sizes[i])
    return shape.painted(looks.hoof, where=lambda p, n: p.y < -0.64)


def _head(looks):
    """Looks towards +z from the origin at the neck's foot."""
    thick = (0.22, 0.155, 0.11) if looks.goat else (0.30, 0.215, 0.15)
    path = [(0, -0.10, -0.22), (0, 0.05, 0.10), (0, 0.17, 0.28)]
    neck = kit.sweep(kit.circle(1, 8), path, looks.coat, up=(1, 0, 0), scale=lambda i: thick[i])
    rings = [
        (0.14, 0.24, 0.095, 0.12, 1),
        (0.28, 0.23, 0.125, 0.145, 1),
        (0.46, 0.14, 0.090, 0.110, 1),
        (0.62, 0.05, 0.080, 0.085, 1),
        (0.69, 0.03, 0.060, 0.055, 1),
    ]
    skull = _round(rings, looks.coat).painted(looks.dark, where=lambda p, n: p.z > 0.56)
    eyes = kit.both(kit.box((0.025, 0.04, 0.045), (0.112, 0.25, 0.34), "black"))
    return neck + skull + eyes + kit.both(_ear(looks)) + kit.both(_horn(looks)) + _throat(looks)


def _ear(looks):
    drop = 0.14 * looks.goat
    path = [(0.09, 0.28, 0.19), (0.19, 0.26 - drop * 0.4, 0.18), (0.31, 0.19 - drop, 0.20)]
    return kit.tube(path, 0.05, looks.shade, 4, scale=lambda i: (0.5, 1, 0.15)[i])


def _horn(looks):
    long, back = looks.horns, 0.2 * looks.goat
    path = [
        (0.05, 0.32, 0.19),
        (0.05 + long * 0.55, 0.35 + long * 0.45, 0.17),
        (0.05 + long * 0.45, 0.35 + long * 1.1, 0.20 - back),
    ]
    return kit.sweep(kit.circle(0.036, 5), path, looks.hoof, up=(0, 0, 1), scale=lambda i: (1, 0.75, 0.2)[i])


def _throat(looks):
    """A goat's beard, or the fold of skin below a cow's throat."""
    if looks.goat:
        return kit.tube([(0, 0.02, 0.58), (0, -0.16, 0.56)], 0.035, looks.dark, 4, scale=lambda i: (1, 0.2)[i])
    fold = ((-0.16, -0.20, -0.42), (0.10, -0.08, -0.36), (0.34, 0.06, 0.00))  # z, top, foot
    return kit.loft([[(0.035, top, z), (-0.035, top, z), (0, foot, z)] for z, top, foot in fold], looks.coat)


def _animal(m, looks, at=(0, 0, 0), name=""):
    """Puts an animal into the model; `name` comes before the names of its parts. Returns its head."""
    size = looks.size

    def part(name, shape, hinge):
        hinge = [a + h * size for a, h in zip(at, hinge)]
        m.add(shape.scaled(size, size, size).moved(*hinge), m.node(name, hinge))
        return name

    m.add(_trunk(looks).scaled(size, size, size).moved(*at))
    for end, z in (("front", 0.45), ("back", -0.52)):
        for side, x in (("right", 0.16), ("left", -0.16)):
            leg = part(f"{name}leg_{end}_{side}", _leg(looks, end == "back"), (x, SHOULDER, z))
            swing = 19 if (end == "front") == (side == "right") else -19
            m.clip("walk", leg, _to_and_fro(swing))
    head = part(f"{name}head", _head(looks), (0, 1.10, 0.66))
    m.clip("walk", head, [(0, (2, 0, 0)), (0.3, (-2, 0, 0)), (0.6, (2, 0, 0)), (0.9, (-2, 0, 0)), (1.2, (2, 0, 0))])
    return head


def _to_and_fro(swing):
    return [(0, (swing, 0, 0)), (0.3, (0, 0, 0)), (0.6, (-swing, 0, 0)), (0.9, (0, 0, 0)), (1.2, (swing, 0, 0))]


def _graze(m, head):
    """Down to the grass, a few bites, and up for a look round."""
    keys = [
        (0, (0, 0, 0)),
        (1.4, (82, 0, 0)),
        (2.2, (76, 6, 0)),
        (3.0, (84, -4, 0)),
        (3.8, (76, -8, 0)),
        (4.6, (83, 4, 0)),
        (6.0, (0, 0, 0)),
        (7.0, (-4, 22, 0)),
        (8.0, (0, 0, 0)),
    ]
    m.clip("graze", head, keys)


def _settings(m):
    m.smooth, m.reach, m.fade, m.far, m.shade = 75, 0.6, (0, 1.2, 0.85), 0.2, 0.5


@kit.model
def cow(m):
    """Humped, as cows are here; grazes beside the line."""
    _settings(m)
    _graze(m, _animal(m, Looks("ivory", "slate", hump=1.0)))


@kit.model
def cow_brown(m):
    _settings(m)
    _graze(m, _animal(m, Looks("soil", "dark_wood", "black", horns=0.20, hump=0.8, size=0.95)))


@kit.model
def goat(m):
    _settings(m)
    _graze(m, _animal(m, Looks("dark_wood", "black", horns=0.20, size=0.56, goat=True)))


@kit.model
def bullock_cart(m):
    """Two white bullocks under a yoke before a cart of straw."""
    _settings(m)
    for side, x in (("left_", -0.62), ("right_", 0.62)):
        _animal(m, Looks("white", "grey", horns=0.38, hump=1.1), (x, 0, 2.55), side)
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
        rim = [
            (x, 0.72 + 0.67 * math.cos(a), -0.35 + 0.67 * math.sin(a))
            for a in (2 * math.pi * i / 14 for i in range(15))
        ]
        m.add(kit.tube(rim, 0.055, "maroon", 4, caps=False), axle)
        m.add(kit.cylinder(0.12, 0.22, (x, 0.72, -0.35), "x", "marigold", 8), axle)
        for i in range(6):
            a = math.pi * i / 6
            spoke = kit.box((0.05, 1.30, 0.06), (0, 0, 0), "red").turned(x=math.degrees(a))
            m.add(spoke.moved(x, 0.72, -0.35), axle, fine=i % 2 == 1)
    m.add(kit.tube([(-0.95, 0.72, -0.35), (0.95, 0.72, -0.35)], 0.045, "steel", 5))
