"""What stands between and around the houses: shops, a temple, water, power, walls."""

import math

import kit
from nature.plants import blob
from village.houses import parapet, put, settings, steps, walls, water_tank, window


def _awning(width, colours, drop=0.55, reach=1.5):
    """Striped cloth with a scalloped edge, seen from above and from below."""
    stripes, count = [], 8
    for i in range(count):
        a, b = (-width / 2 + width * k / count for k in (i, i + 1))
        middle = (a + b) / 2
        points = [
            (a, 0, 0),
            (b, 0, 0),
            (b, -drop, reach),
            (a, -drop, reach),
            (b, -drop - 0.14, reach + 0.02),
            (middle, -drop - 0.24, reach + 0.02),
            (a, -drop - 0.14, reach + 0.02),
        ]
        stripes.append(
            kit.Shape(
                points, [kit.Face((3, 2, 1, 0), material="leaf"), kit.Face((6, 5, 4, 2, 3), material="leaf")]
            ).painted(colours[i % 2])
        )
    return kit.join(stripes)


def _goods(m, x, kind):
    """Wares on a table before the shop, and shelves inside."""
    colours = {
        "fruit": ("orange", "marigold", "green", "red"),
        "cloth": ("magenta", "teal", "violet", "marigold"),
        "tea": ("steel", "brick", "cream", "steel"),
        "pots": ("silver", "terracotta", "marigold", "steel"),
    }[kind]
    for shelf in range(3):
        m.add(kit.box((2.9, 0.05, 0.35), (x, 0.95 + 0.55 * shelf, 0.35), "wood"), fine=True)
        for i in range(6):
            high = m.chance.uniform(0.22, 0.42)
            m.add(
                kit.box(
                    (0.34, high, 0.25),
                    (x - 1.2 + 0.48 * i, 0.975 + 0.55 * shelf, 0.37),
                    colours[(i + shelf) % 4],
                    stand=True,
                ).without(lambda p, n: n.z < -0.5 or n.y < -0.5),
                fine=True,
            )
    m.add(kit.box((2.6, 0.75, 0.8), (x, 0.25, 2.35), "wood", stand=True, bevel=0.02))
    for i, colour in enumerate(colours):
        at = (x - 0.94 + 0.62 * i, 1.0, 2.35)
        if kind == "cloth":
            m.add(kit.box((0.52, 0.16 + 0.08 * (i % 2), 0.6), at, colour, stand=True, bevel=0.03))
        elif kind == "fruit":
            m.add(kit.box((0.56, 0.12, 0.66), at, "dark_wood", stand=True))
            m.add(kit.ball(0.27, (at[0], 1.10, at[2]), colour, 7, 4, squash=0.75).rough(0.03, i + 1))
        else:
            m.add(kit.lathe([(0.10, 0), (0.22, 0.10), (0.20, 0.24), (0.11, 0.30), (0.14, 0.36)], at, colour, 7))


@kit.model
def shop_row(m):
    """Four shops under one roof, each with its own awning and wares."""
    settings(m, 5)
    m.add(kit.box((14.6, 0.25, 6.4), (0, 0, 0.4), "paving", stand=True, bevel=0.03))
    m.add(kit.box((14.4, 4.4, 3.0), (0, 0.2, -1.4), "cream", stand=True).without(lambda p, n: n.y < -0.9))
    shops = (
        ("fruit", "green", ("red", "white"), "marigold"),
        ("tea", "maroon", ("teal", "cream"), "red"),
        ("cloth", "violet", ("magenta", "white"), "blue"),
        ("pots", "teal", ("marigold", "cream"), "green"),
    )
    for i, (kind, inside, stripes, board) in enumerate(shops):
        x = -5.4 + 3.6 * i
        m.add(
            kit.plate(
                [(x - 1.6, 0.25), (x + 1.6, 0.25), (x + 1.6, 3.0), (x - 1.6, 3.0)],
                at=(0, 0, 0.13),
                paint=kit.mix(inside, "black", 0.45),
            )
        )
        m.add(kit.box((0.4, 4.4, 1.4), (x - 1.8, 0.2, 0.7), "ivory", stand=True).without(lambda p, n: n.y < -0.9))
        _goods(m, x, kind)
        m.add(_awning(3.3, stripes).moved(x, 3.05, 1.42))
        m.add(kit.box((3.3, 0.8, 0.12), (x, 3.2, 1.46), board, stand=True, bevel=0.02))
        for k, wide in enumerate((0.5, 0.3, 0.62, 0.4)):  # letters, as far as one can tell from a train
            m.add(
                kit.box((wide, 0.26, 0.02), (x - 1.0 + 0.66 * k, 3.47, 1.53), "white", stand=True).without(
                    lambda p, n: n.z < 0.5
                ),
                fine=True,
            )
        m.add(kit.ball(0.11, (x, 2.75, 1.7), "lamp_yellow", 6, 4, material="lamp"), "lamp_windows")
    m.add(kit.box((0.4, 4.4, 1.4), (7.2, 0.2, 0.7), "ivory", stand=True).without(lambda p, n: n.y < -0.9))
    m.add(kit.box((14.8, 0.18, 4.7), (0, 4.5, -0.7), "terracotta", stand=True, bevel=0.02))
    parapet(m, 14.4, 4.2, 4.68, "cream", "terracotta", 0.5, (0, -0.7))
    water_tank(m, (4.8, 4.68, -1.6))
    for x in (-4.5, 0, 4.5):
        window(m, (x, 1.6, -2.9), 180, shade="white")


@kit.model
def temple(m):
    """A village temple of the south: a stepped tower full of colour over the gate, a striped wall around the yard."""
    settings(m, 9)
    m.smooth = 40
    m.add(kit.box((11.5, 0.4, 14.5), (0, 0, -3.0), "paving", stand=True, bevel=0.04))
    # the gate and its tower: each tier smaller, with pillars, niches and figures
    m.add(kit.box((5.0, 3.6, 3.0), (0, 0.4, 2.6), "ivory", stand=True, bevel=0.05))
    put(m, kit.plate([(-0.9, 0), (0.9, 0), (0.9, 2.5), (-0.9, 2.5)], at=(0, 0, 0.02), paint="dark_wood"), (0, 0.4, 4.1))
    for x in (-2.1, -1.25, 1.25, 2.1):
        m.add(kit.box((0.26, 3.3, 0.26), (x, 0.4, 4.15), "terracotta", stand=True))
    y, paints = 4.0, ("turquoise", "pink", "marigold", "green", "sky")
    for tier in range(5):
        wide, deep, high = 4.7 - 0.62 * tier, 2.8 - 0.34 * tier, 1.12 - 0.09 * tier
        m.add(kit.box((wide + 0.42, 0.17, deep + 0.42), (0, y, 2.6), "cream", stand=True, bevel=0.04))
        body = kit.box((wide, high, deep), (0, y + 0.17, 2.6), paints[tier], stand=True)
        m.add(body.without(lambda p, n: abs(n.y) > 0.9))
        count = 7 - tier
        for i in range(count):
            x = (i - (count - 1) / 2) * wide / count
            figure = ("red", "white", "violet", "marigold", "green", "magenta")[(i * 2 + tier) % 6]
            for side in (1, -1):
                z = 2.6 + side * (deep / 2 + 0.06)
                m.add(
                    kit.extrude(
                        [(-0.15, 0), (0.15, 0), (0.11, high * 0.55), (0, high * 0.92), (-0.11, high * 0.55)],
                        0.16,
                        (x, y + 0.17, z),
                        paint=figure,
                    ).without(lambda p, n, s=side: n.z * s < -0.5),
                    fine=tier > 2 or side < 0,
                )
        for side in (-1, 1):
            for z in (2.6 - deep * 0.25, 2.6 + deep * 0.25):
                m.add(
                    kit.box(
                        (0.12, high * 0.8, 0.3),
                        (side * (wide / 2 + 0.05), y + 0.17, z),
                        "red" if tier % 2 else "white",
                        stand=True,
                    ),
                    fine=True,
                )
        y += high + 0.17
    barrel = [(1.0 * math.cos(a), 0.95 * math.sin(a)) for a in (math.pi * i / 7 for i in range(8))]
    m.add(kit.extrude(barrel, 2.3, (0, y, 2.6), "x", "marigold", bevel=0.03))
    for i in range(5):
        m.add(
            kit.lathe(
                [(0.05, 0), (0.12, 0.12), (0.04, 0.24), (0.07, 0.32), (0.01, 0.55)],
                (-0.9 + 0.45 * i, y + 0.9, 2.6),
                "yellow",
                6,
            )
        )
    # the shrine behind, with its small dome
    m.add(walls(4.6, 3.0, 5.0, "cream", "terracotta", 1.0).moved(0, 0.3, -5.6))
    m.add(kit.box((5.2, 0.22, 5.6), (0, 3.35, -5.6), "white", stand=True, bevel=0.04))
    for size, base, paint in ((2.6, 3.57, "turquoise"), (2.0, 4.37, "pink")):
        m.add(kit.box((size, 0.8, size), (0, base, -5.9), paint, stand=True, bevel=0.05))
    m.add(
        kit.lathe(
            [(0.85, 0), (1.05, 0.35), (0.85, 0.85), (0.30, 1.20), (0.10, 1.25), (0.16, 1.45), (0.02, 1.85)],
            (0, 5.17, -5.9),
            "marigold",
            10,
        )
    )
    # the wall in red and white stripes
    for start, end in (
        ((-5.4, 2.6), (-2.5, 2.6)),
        ((2.5, 2.6), (5.4, 2.6)),
        ((-5.4, -9.8), (5.4, -9.8)),
        ((-5.4, 2.6), (-5.4, -9.8)),
        ((5.4, 2.6), (5.4, -9.8)),
    ):
        (x0, z0), (x1, z1) = start, end
        across = abs(x1 - x0) > abs(z1 - z0)
        length = max(abs(x1 - x0), abs(z1 - z0))
        size = (length, 1.7, 0.28) if across else (0.28, 1.7, length)
        axis, count = ("x", "z")[not across], round(length / 0.75)
        first = min((x0, x1) if across else (z0, z1))
        band = kit.box(size, ((x0 + x1) / 2, 0.3, (z0 + z1) / 2), "white", stand=True).without(lambda p, n: n.y < -0.9)
        band = band.cut(axis, [first + length * i / count for i in range(1, count)])
        m.add(
            band.painted(
                "brick",
                where=lambda p, n, a=axis, f=first, w=length / count: int((getattr(p, a) - f) / w) % 2 == 0
                and abs(n.y) < 0.5,
            )
        )
    steps(m, (0, 0, 4.25), 2, 2.6, "ivory", 0.2)


@kit.model
def water_tower(m):
    """The town's concrete tank on its legs, seen long before the station."""
    m.reach, m.fade, m.smooth, m.dusty = 4, (0, 18, 0.88), 40, (0, 3, 0.3)
    for i in range(8):
        a = 2 * math.pi * (i + 0.5) / 8
        x, z = math.cos(a), math.sin(a)
        m.add(kit.tube([(3.1 * x, -0.1, 3.1 * z), (2.8 * x, 13.2, 2.8 * z)], 0.26, "concrete", 6, caps=False))
    for y in (3.6, 7.0, 10.4):
        radius = 3.1 - 0.3 * y / 13.2
        ring = [
            (radius * math.cos(a), y, radius * math.sin(a)) for a in (2 * math.pi * (i + 0.5) / 8 for i in range(9))
        ]
        m.add(kit.tube(ring, 0.17, "concrete", 4, caps=False))
    tank = [
        (0.4, 12.5),
        (2.9, 12.9),
        (4.3, 14.1),
        (4.35, 14.3),
        (4.35, 17.0),
        (4.6, 17.05),
        (4.6, 17.3),
        (2.6, 18.2),
        (0.7, 18.5),
        (0.65, 18.9),
        (0.02, 19.0),
    ]
    banded = lambda shape: shape.painted("sky", where=lambda p, n: 14.3 < p.y < 17.0).painted("white", where=lambda p, n: p.y > 17.1)
    m.add(banded(kit.lathe(tank, paint="cream", sides=16)))
    m.simple += banded(kit.lathe([(2.9, 12.9), (4.35, 14.3), (4.35, 17.0), (0.02, 19.0)], paint="cream", sides=8))
    for x, z in ((1, 0), (0, 1), (-1, 0), (0, -1)):
        m.simple += kit.tube([(3.1 * x, -0.1, 3.1 * z), (2.8 * x, 13.2, 2.8 * z)], 0.45, "concrete", 3, caps=False)
    rail = [(4.5 * math.cos(a), 18.1, 4.5 * math.sin(a)) for a in (2 * math.pi * i / 12 for i in range(13))]
    m.add(kit.tube(rail, 0.04, "white", 3, caps=False), fine=True)
    m.add(
        kit.repeat(kit.box((0.05, 0.85, 0.05), paint="white", stand=True), [(p[0], 17.3, p[2]) for p in rail[:-1]]),
        fine=True,
    )
    for x in (-0.22, 0.22):
        m.add(kit.tube([(x, 0, 3.35), (x, 13.0, 3.15), (x, 14.2, 4.6), (x, 18.2, 4.75)], 0.035, "steel", 4), fine=True)
    m.add(
        kit.repeat(
            kit.box((0.44, 0.035, 0.035), paint="steel"), [(0, 0.5 + 0.6 * i, 3.35 - 0.2 * i / 21) for i in range(21)]
        ),
        fine=True,
    )


@kit.model
def power_pole(m):
    """A concrete pole of the village line. Wires hang from the nodes wire_1 to wire_3."""
    m.reach, m.fade = 1.0, (0, 6, 0.88)
    m.add(kit.cylinder(0.19, 8.4, (0, 4.1, 0), paint="concrete", sides=6, top=0.11))
    m.add(kit.box((2.0, 0.10, 0.10), (0, 7.75, 0.12), "steel"))
    m.add(kit.both(kit.tube([(0.85, 7.72, 0.12), (0.05, 7.0, 0.1)], 0.025, "steel", 4)), fine=True)
    insulator = [(0.02, 0), (0.075, 0.05), (0.05, 0.10), (0.075, 0.15), (0.03, 0.22)]
    for i, (x, y) in enumerate(((-0.9, 7.8), (0, 8.28), (0.9, 7.8))):
        m.add(kit.lathe(insulator, (x, y, 0.12 if x else 0), "brick", 6), fine=True)
        m.node(f"wire_{i + 1}", (x, y + 0.2, 0.12 if x else 0))
    m.add(kit.box((0.42, 0.55, 0.30), (0, 4.6, 0.28), "silver", bevel=0.03), fine=True)


@kit.model
def field_wall(m):
    """Four metres of dry stone, to be set end to end along x."""
    m.reach, m.fade, m.smooth, m.far = 0.8, (0, 1, 0.75), 25, 0.2
    core = kit.mix("ballast", "black", 0.55)
    m.add(kit.box((4.0, 0.66, 0.26), paint=core, stand=True))
    m.simple = kit.box((4.0, 0.80, 0.46), paint=kit.mix("ballast", "dust", 0.4), stand=True)
    for count, height, deep in ((6, 0.13, 0.30), (7, 0.40, 0.27), (6, 0.66, 0.23)):
        wide = 4.0 / count
        for i in range(count):
            size = (wide * 0.60, m.chance.uniform(0.17, 0.21), deep * m.chance.uniform(0.95, 1.1))
            colour = kit.mix(("ballast", "ivory", "dust", "grey")[m.chance.randrange(4)], "soil", 0.22)
            m.add(blob(size, (wide * (i + 0.5) - 2, height, 0), colour, m.chance, 0.10, 1, "paint"))
