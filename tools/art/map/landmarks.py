"""What one remembers of the map: the dam, the statue, the stadium, the works, the port. See buildings.py."""

import math

import kit
from map.buildings import block, hipped, panes, settings
from painted_ground import in_metres
from palette import mix


@kit.model
def map_dam(m):
    """A white wall, bent upstream, with sluices in its middle; z = 0 is its crest, and the water falls towards -z."""
    settings(m, 5)
    m.stands = False
    wall = mix("concrete", "white", 0.55)
    top, foot, reach = 6.9, 0.2, 11.5
    bend = lambda x: 0.016 * x * x
    xs = [-reach + i * 2 * reach / 22 for i in range(23)]
    slope = lambda x: [(x, foot, bend(x) - 2.6), (x, top - 0.8, bend(x) - 0.75), (x, top - 0.8, bend(x) - 0.6), (x, top, bend(x) - 0.6),
                       (x, top, bend(x) + 0.5), (x, foot, bend(x) + 0.5)]  # fmt: skip
    body = kit.facing(kit.loft([slope(x) for x in xs], wall, closed=False), (0, 0, -1))
    parts = [body]
    for i, x in enumerate(xs[5:18]):
        pier = [(x, 1.2, bend(x) - 2.5), (x, top + 0.5, bend(x) - 0.9), (x, top + 0.5, bend(x) + 0.6)]
        outline = [(p[2], p[1]) for p in pier] + [(bend(x) + 0.6, 1.2)]
        parts.append(kit.extrude(outline, 0.32, (x, 0, 0), "x", mix("white", "cream", 0.3)))
        if i < 12:
            middle = x + reach / 22
            low, high = (middle, 0.4, bend(middle) - 2.72), (middle, top - 0.9, bend(middle) - 0.86)
            fall = [(a[0] + s * 0.34, a[1], a[2]) for a, s in ((low, -1), (high, -1), (high, 1), (low, 1))]
            parts.append(kit.facing(kit.sheet(fall, mix("white", "sky", 0.25 if i % 3 else 0.5)), (0, 0.3, -1)))
    road = [
        kit.box((2 * reach / 22 + 0.1, 0.12, 1.0), (x + reach / 22, top + 0.5, bend(x) - 0.05), "slate")
        for x in xs[:-1]
    ]
    parts += road
    for x in (-reach + 0.6, reach - 0.6):
        parts.append(
            block(1.6, 2.2, 1.6, x, top, bend(x), wall)
            + hipped(1.6, 1.6, top + 2.2, 0.7, "terracotta").moved(x=x, z=bend(x))
        )
    m.add(in_metres(kit.join(parts)))


@kit.model
def map_powerhouse(m):
    settings(m)
    parts = [block(4.6, 1.7, 1.8, paint="cream"), panes(4.6, 1.8, 1, 5, foot=0.5, size=(0.5, 0.8), sides=False)]
    parts.append(block(4.9, 0.2, 2.1, y=1.7, paint="teal"))
    for x in (-1.5, 0, 1.5):
        parts.append(block(0.7, 0.5, 0.6, x, 0, -1.6, "steel") + block(0.08, 0.5, 0.08, x, 0.5, -1.6, "white"))
    m.add(in_metres(kit.join(parts)))


@kit.model
def map_statue(m):
    """A bronze man in a long shawl, 9 high on a star-shaped base; he looks at the sea."""
    settings(m, 8)
    m.reach = 2.5
    bronze, dark = mix("rust", "ballast", 0.4), mix("rust", "charcoal", 0.35)
    star = [
        ((2.9 if i % 2 else 2.2) * math.cos(a), (2.9 if i % 2 else 2.2) * math.sin(a))
        for i, a in enumerate([math.pi * i / 8 for i in range(16)])
    ]
    parts = [kit.extrude(star, 0.7, (0, 0.35, 0), "y", mix("concrete", "white", 0.4))]
    parts.append(
        kit.lathe([(1.55, 0), (1.3, 1.4), (1.45, 1.45), (1.45, 1.6)], (0, 0.7, 0), mix("sand", "white", 0.3), 10)
    )
    ring = lambda y, w, d, z=0: [
        (w * math.cos(a), y, z - d * math.sin(a)) for a in [2 * math.pi * i / 12 for i in range(12)]
    ]
    foot = 2.3
    legs = kit.loft(
        [ring(foot, 0.74, 0.5), ring(foot + 1.4, 0.7, 0.46), ring(foot + 2.6, 0.82, 0.52)], mix(bronze, "sand", 0.25)
    )
    coat = kit.loft([ring(foot + 1.5, 0.98, 0.6), ring(foot + 2.9, 0.98, 0.6), ring(foot + 4.3, 1.06, 0.6), ring(foot + 4.9, 0.85, 0.5),
                     ring(foot + 5.15, 0.34, 0.32)], bronze)  # fmt: skip
    shawl = kit.both(
        kit.tube([(0.62, foot + 5.0, -0.2), (0.66, foot + 3.8, -0.55), (0.6, foot + 2.0, -0.6)], 0.3, dark, 5)
    )
    head = kit.ball(0.46, (0, foot + 5.75, -0.04), mix(bronze, "sand", 0.2), 10, 7, squash=1.2)
    arms = kit.both(
        kit.tube([(1.0, foot + 4.6, 0), (1.2, foot + 3.4, -0.05), (1.1, foot + 2.2, -0.2)], 0.26, bronze, 6)
    )
    feet = kit.both(kit.box((0.42, 0.3, 0.9), (0.34, foot + 0.1, -0.3), dark))
    m.add(in_metres(kit.join(parts) + (legs + coat + shawl + head + arms + feet)))


@kit.model
def map_stadium(m):
    """A white bowl with coloured seats round a green pitch, under a ring of roof."""
    settings(m, 3)
    m.reach = 1.2
    sides = 28
    ring = lambda a, b, y: [
        (a * math.cos(t), y, b * math.sin(t)) for t in [2 * math.pi * i / sides for i in range(sides)]
    ]
    a, b = 7.4, 5.6

    def band(low, high, paint, up):
        shape = kit.loft([low, high], paint, caps=False)
        outward = shape.normal(shape.faces[0]).dot(shape.middle(shape.faces[0])) > 0
        return shape if outward == up else shape.flipped()

    parts = [
        kit.extrude(
            [(p[0], p[2]) for p in ring(a * 0.66, b * 0.62, 0)], 0.3, (0, 0.15, 0), "y", mix("grass", "leaf", 0.3)
        )
    ]
    parts.append(
        kit.extrude(
            [(p[0] * 0.2, p[2] * 0.55) for p in ring(a * 0.62, b * 0.6, 0)],
            0.34,
            (0, 0.17, 0),
            "y",
            mix("sand", "straw", 0.5),
        )
    )
    outer = band(ring(a * 0.94, b * 0.94, 0), ring(a * 1.04, b * 1.04, 2.4), "white", True)
    outer = outer.painted(
        mix("sky", "white", 0.3), where=lambda c, n: int((math.atan2(c.z, c.x) + math.pi) / math.pi * sides / 2) % 2
    )
    parts.append(outer)
    rows = [(0.64, 0.3), (0.74, 0.8), (0.84, 1.4), (0.94, 2.1)]
    for (s, y), (t, h), paint in zip(rows, rows[1:], ("orange", mix("blue", "sky", 0.2), "orange")):
        seats = band(ring(a * s, b * s, y), ring(a * t, b * t, h), paint, False)
        parts.append(seats)
    roof = band(ring(a * 0.84, b * 0.84, 2.75), ring(a * 1.07, b * 1.07, 2.4), mix("white", "cream", 0.3), True)
    parts.append(roof + roof.flipped().moved(y=-0.05))
    for x in (-1, 1):
        for z in (-1, 1):
            at = (x * a * 0.86, 0, z * b * 0.86)
            parts.append(kit.cylinder(0.13, 5.2, (at[0], 2.6, at[2]), paint="steel", sides=6))
            parts.append(kit.box((1.3, 0.8, 0.2), (at[0], 5.4, at[2]), "white").turned(y=x * z * 40, about=at))
    m.add(in_metres(kit.join(parts)))


@kit.model
def map_cement_works(m):
    settings(m, 4)
    dusty = mix("concrete", "white", 0.35)
    parts = [
        kit.lathe([(0.95, 0), (0.95, 3.2), (0.7, 3.5), (0.05, 3.7)], (x, 0, 1.3), mix(dusty, "white", 0.3), 12)
        for x in (-3.6, -1.6, 0.4)
    ]
    parts.append(block(6.2, 0.3, 0.5, -1.6, 3.75, 1.3, "teal"))
    parts.append(block(3.2, 2.0, 2.4, 3.6, 0, 1.2, dusty) + hipped(3.2, 2.4, 2.0, 0.6, "teal").moved(x=3.6, z=1.2))
    parts.append(block(1.5, 4.6, 1.5, 5.6, 0, 1.6, dusty) + panes(1.5, 1.5, 4, 2, 1.0).moved(x=5.6, z=1.6))
    kiln = kit.cylinder(0.42, 6.2, (0, 0, 0), "x", mix("rust", "steel", 0.3), 10).turned(z=4).moved(0.6, 1.1, -1.1)
    parts.append(kiln + kit.join([block(0.6, 0.9, 1.0, x, 0, -1.1, "slate") for x in (-1.8, 0.6, 3.0)]))
    chimney = kit.lathe([(0.4, 0), (0.26, 6.2), (0.3, 6.2), (0.3, 6.4)], (-5.2, 0, -0.2), "white", 10).cut(
        "y", [4.4, 5.0, 5.6, 6.2]
    )
    parts.append(chimney.painted("red", where=lambda c, n: 4.4 < c.y < 5.0 or 5.6 < c.y < 6.2))
    belt = kit.tube([(3.4, 2.7, 0.4), (0.9, 3.9, 1.3)], 0.2, "marigold", 4)
    m.add(in_metres(kit.join(parts) + belt))


@kit.model
def map_quarry(m):
    """Steps of white stone in the hillside, open towards -z."""
    settings(m, 4)
    m.stands = False
    parts = []
    for i, (reach, back) in enumerate(((5.4, 0.6), (6.2, 2.0), (6.9, 3.3), (7.4, 4.6))):
        arc = [
            (reach * math.cos(t), -0.4 + back + 0.42 * reach * math.sin(t))
            for t in [math.pi * j / 12 for j in range(13)]
        ]
        arc = [(x * (1 + 0.05 * math.sin(5 * x + i)), z + 0.25 * math.sin(3 * x + 2 * i)) for x, z in arc]
        low, high = [(x, i * 1.15 - 0.6, z) for x, z in arc], [(x * 1.03, (i + 1) * 1.15, z + 0.12) for x, z in arc]
        shelf = [(x * 1.16, (i + 1) * 1.15 + 0.03, z + 1.7) for x, z in arc]
        tone = mix("cream", "white", 0.3 + 0.2 * (i % 2))
        parts.append(kit.facing(kit.loft([low, high], mix(tone, "ballast", 0.3), closed=False), (0, 0, -1)))
        parts.append(kit.facing(kit.loft([high, shelf], tone, closed=False), (0, 1, 0)))
    heap = kit.lathe([(1.2, 0), (0.7, 0.55), (0.05, 1.0)], paint="white", sides=9)
    parts += [heap.scaled(s, s, s).moved(x, 0, z) for x, z, s in ((-3.4, -0.4, 1), (-1.6, 0.4, 0.7), (3.2, -0.2, 0.9))]
    m.add(in_metres(kit.join(parts)))


@kit.model
def map_lighthouse(m):
    settings(m, 5)
    tower = kit.lathe([(0.62, 0), (0.42, 3.6)], paint="white", sides=10).cut("y", [0.9, 1.8, 2.7])
    tower = tower.painted("red", where=lambda c, n: int(c.y / 0.9) % 2 and abs(n.y) < 0.9)
    top = kit.cylinder(0.62, 0.12, (0, 3.66, 0), paint="white", sides=10) + kit.cylinder(
        0.3, 0.6, (0, 4.0, 0), paint="yellow", sides=8
    )
    m.add(in_metres(tower + top + kit.lathe([(0.45, 4.3), (0.03, 4.75)], paint="red", sides=8) + block(1.7, 0.8, 1.2, 1.3, 0, 0.3, "white")
                    + hipped(1.7, 1.2, 0.8, 0.5, "terracotta").moved(x=1.3, z=0.3)))  # fmt: skip


@kit.model
def map_pier(m):
    """A quay into the sea towards -z, with a crane and containers."""
    settings(m)
    m.stands = False
    parts = [
        kit.box((2.6, 0.9, 9), (0, 0.25, -4), mix("concrete", "sand", 0.4)),
        kit.box((9, 0.9, 2.6), (0, 0.25, -8), mix("concrete", "sand", 0.4)),
    ]
    for i, paint in enumerate(("red", "blue", "orange", "teal", "marigold", "green", "red", "white")):
        parts.append(kit.box((1.5, 0.62, 0.62), (-3.4 + (i % 4) * 1.62, 1.02 + (i // 4) * 0.64, -7.5), paint))
    yellow = "marigold"
    for x in (2.1, 3.7):
        parts += [kit.tube([(x, 0.7, z), (x, 3.6, z)], 0.09, yellow, 4) for z in (-8.9, -7.5)]
    parts += [kit.box((2.0, 0.22, 0.22), (2.9, 3.6, z), yellow) for z in (-8.9, -7.5)]
    parts.append(
        kit.box((0.3, 0.3, 5.4), (2.9, 3.9, -9.4), yellow) + kit.box((0.5, 0.5, 0.6), (2.9, 3.6, -10.4), "white")
    )
    m.add(in_metres(kit.join(parts)))
