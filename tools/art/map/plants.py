"""The map's trees: few faces, since there are hundreds."""

import math

import kit
from painted_ground import in_metres
from palette import mix


def settings(m):
    m.far, m.shade, m.reach, m.fade, m.smooth = 0, 0.62, 0.9, (0, 3.5, 0.72), 80


def crown(radius, y, paint, squash=0.85, x=0, z=0, rings=4):
    return kit.ball(radius, (x, y, z), paint, 6, rings, "foliage", squash)


def trunk(height, radius=0.09):
    return kit.cylinder(radius, height, (0, height / 2, 0), paint="bark", sides=3, caps=False)


@kit.model
def map_tree_1(m):
    settings(m)
    m.add(in_metres(trunk(0.9) + crown(0.85, 1.35, mix("leaf", "grass", 0.3))))


@kit.model
def map_tree_2(m):
    settings(m)
    m.add(in_metres(trunk(1.0) + crown(0.6, 1.7, mix("deep_leaf", "leaf", 0.5), 1.45)))


@kit.model
def map_tree_3(m):
    """In flower."""
    settings(m)
    m.add(in_metres(trunk(0.9) + crown(0.8, 1.4, mix("red", "orange", 0.55), 0.6)))


@kit.model
def map_wood(m):
    """A clump of crowns for the hillsides."""
    settings(m)
    parts = []
    for i in range(3):
        a, r = i * 2.2, 0.4 + 0.4 * i
        tone = mix("deep_leaf", "leaf", m.chance.uniform(0.1, 0.8))
        size = m.chance.uniform(0.7, 1.0)
        parts.append(kit.ball(size * 1.1, (r * math.cos(a), 0.6 * size, r * math.sin(a)), tone, 5, 3, "foliage", 1))
    m.add(in_metres(kit.join(parts).without(lambda c, n: n.y < -0.2)))


@kit.model
def map_palm(m):
    settings(m)
    parts = [kit.tube([(0, 0, 0), (0.12, 0.9, 0), (0.05, 1.9, 0.08)], 0.07, "bark", 4, caps=False)]
    for i in range(7):
        a = 2 * math.pi * i / 7
        out = lambda r, y, s: (
            0.05 + r * math.cos(a) - s * math.sin(a),
            1.9 + y,
            0.08 + r * math.sin(a) + s * math.cos(a),
        )
        for (r, y, s), (r2, y2, s2) in (((0, 0, 0.05), (0.5, 0.16, 0.16)), ((0.5, 0.16, 0.16), (1.0, -0.28, 0.03))):
            parts.append(
                kit.sheet(
                    [out(r, y, s), out(r2, y2, s2), out(r2, y2, -s2), out(r, y, -s)],
                    mix("leaf", "sprout", 0.35),
                    "leaf",
                )
            )
    m.add(in_metres(kit.join(parts)))


@kit.model
def map_bush(m):
    settings(m)
    m.add(
        in_metres(
            kit.ball(0.42, (0, 0.22, 0), mix("leaf", "sprout", 0.3), 6, 3, "foliage", 0.8).without(
                lambda c, n: n.y < -0.5
            )
        )
    )
