"""The ground of the Indian south: fields, rocks, hills, water."""

import math

import kit
from kit import Vector
from nature.plants import blob

TILE = 24  # metres; field tiles lie side by side, each with its bank along two sides


def _bank(m):
    """The raised path between fields, along the tile's left and near sides."""
    half, profile = TILE / 2, [(-0.45, -0.1), (-0.25, 0.34), (0.25, 0.36), (0.45, -0.1)]
    earth, turf = kit.mix("soil", "dust", 0.35), kit.mix("grass", "dry_grass", 0.45)
    steps = [-half + TILE * i / 6 for i in range(7)]
    for path in (
        [(-half, 0.05 * math.sin(s * 1.3), s) for s in steps],
        [(s, 0.05 * math.sin(s * 1.1 + 1), -half) for s in steps],
    ):
        m.add(kit.sweep(profile, path, earth).painted(turf, where=lambda p, n: n.y > 0.9))
        far = kit.sweep(profile, path[::6], earth, caps=False)
        m.simple = m.simple + far.painted(turf, where=lambda p, n: n.y > 0.9)


def _rows(m, count, paint, height, lift, width=0.62):
    """Ridges across the tile, each with its own unevenness."""
    half = TILE / 2
    for r in range(count):
        x = -half + TILE * (r + 0.75) / (count + 0.5)
        wide = TILE / count * width / 2
        steps = [-half + 0.6 + (TILE - 0.6) * i / 5 for i in range(6)]
        points, faces = [], []
        for z in steps:
            top = lift + height * m.chance.uniform(0.75, 1.15)
            sway = m.chance.uniform(-0.06, 0.06)
            points += [(x - wide, lift * 0.5, z), (x + sway, top, z), (x + wide, lift * 0.5, z)]
        for i in range(len(steps) - 1):
            a = i * 3
            faces += [(a, a + 3, a + 4, a + 1), (a + 1, a + 4, a + 5, a + 2)]
        m.add(kit.Shape(points, [kit.Face(f) for f in faces]).painted(paint))


def _field(m):
    m.stands, m.reach, m.fade, m.smooth = False, 0.5, (-0.1, 0.5, 0.8), 60


@kit.model
def field_rice(m):
    """Young rice, set out in rows."""
    _field(m)

    def green(p):
        patch = 0.5 + 0.3 * math.sin(p.x * 0.5 + math.sin(p.z * 0.35)) + 0.2 * math.sin(p.z * 0.9)
        return kit.mix(kit.mix("deep_leaf", "leaf", patch), kit.mix("grass", "sprout", 0.3), min(1, max(0, p.y * 2)))

    m.add(kit.ground(TILE, TILE, 6, 6, lambda x, z: 0.05).painted(lambda p: kit.mix(green(p), "soil", 0.15)))
    m.simple = kit.ground(TILE, TILE, 3, 3, lambda x, z: 0.22).painted(green)
    rows, places = 19, 19
    for row in range(rows):
        tufts = []
        for place in range(places):
            x = (row + 0.9) * TILE / (rows + 0.6) - TILE / 2 + m.chance.uniform(-0.15, 0.15)
            z = (place + 0.9 + row % 2 * 0.4) * TILE / (places + 0.9) - TILE / 2
            turn = m.chance.uniform(-50, 50) + 90 * (place % 2)
            tufts.append(_rice(m.chance).turned(y=turn).moved(x, 0, z))
        m.add(kit.join(tufts).painted(green, "leaf"))
    _bank(m)


def _rice(chance):
    """Two blades that lean apart."""
    tall, wide, lean = chance.uniform(0.45, 0.70), chance.uniform(0.25, 0.45), chance.uniform(0.05, 0.25)
    points = [
        (-0.30, 0.02, 0),
        (0.12, 0.02, 0),
        (-wide, tall, lean),
        (-0.12, 0.02, 0.05),
        (0.30, 0.02, 0),
        (wide, tall * 0.85, -lean),
    ]
    return kit.Shape(points, [kit.Face((0, 1, 2)), kit.Face((3, 4, 5))])


@kit.model
def field_dry(m):
    """Ploughed red earth after the harvest, with stubble left in places."""
    _field(m)
    m.smooth = 15
    m.add(kit.ground(TILE, TILE, 1, 1, lambda x, z: 0.02, "soil"))

    def earth(p):
        patch = 0.5 + 0.5 * math.sin(p.x * 0.4 + 1.3 * math.sin(p.z * 0.25))
        return kit.mix(kit.mix("soil", "red_soil", 0.55 * patch), "dust", max(0, min(0.6, 0.15 + p.y * 2.5)))

    _rows(m, 24, earth, 0.11, 0.04, 0.9)
    m.simple = kit.ground(TILE, TILE, 3, 3, lambda x, z: 0.10).painted(earth)
    for _ in range(60):
        x, z = m.chance.uniform(-11, 11), m.chance.uniform(-11, 11)
        if math.sin(x * 0.4 + z * 0.3) > 0.1:
            points = [
                (-0.12, 0.08, 0),
                (0.02, 0.08, 0),
                (-0.14, 0.40, 0.05),
                (0, 0.08, 0),
                (0.12, 0.08, 0),
                (0.10, 0.34, -0.05),
            ]
            stubble = kit.Shape(points, [kit.Face((0, 1, 2)), kit.Face((3, 4, 5))]).painted("straw", "leaf")
            m.add(stubble.turned(y=m.chance.uniform(0, 180)).moved(x, 0, z), fine=True)
    _bank(m)


def stone(size, at, chance, detail=2):
    """A weathered boulder: flat-ish planes, lighter above."""

    def paint(p):
        return kit.mix(
            kit.mix("ballast", "soil", 0.25), "ivory", max(0, min(0.75, (p.y - at[1]) / size[1] * 0.5 + 0.4))
        )

    return blob(size, at, paint, chance, 0.13, detail, "paint").turned(y=chance.uniform(0, 360), about=at)


@kit.model
def rocks(m):
    """Granite boulders as they lie about the Deccan."""
    m.smooth, m.reach, m.fade, m.far = 28, 1.5, (0, 1, 0.8), 0.25
    for size, at in (
        ((1.5, 1.1, 1.2), (0, 0.65, 0)),
        ((0.9, 0.7, 1.0), (1.7, 0.35, 0.5)),
        ((0.95, 0.65, 0.8), (0.25, 2.0, -0.1)),
        ((0.5, 0.35, 0.45), (-1.6, 0.18, 0.9)),
    ):
        m.add(stone(size, at, m.chance))


@kit.model
def pebbles(m):
    """Three loose stones, of eight triangles each."""
    m.far, m.smooth, m.shade = 0, 1, 0
    for radius, x, z in ((0.15, 0, 0), (0.09, 0.33, 0.12), (0.07, -0.14, 0.36)):

        def ring(corners, reach, y):
            angles = [2 * math.pi * i / corners + x * 9 for i in range(corners)]
            reaches = [reach * m.chance.uniform(0.8, 1.15) for _ in angles]
            return [(x + math.cos(a) * r, y * m.chance.uniform(0.8, 1.1), z - math.sin(a) * r) for a, r in zip(angles, reaches)]

        faces = ((0, 1, 4), (1, 5, 4), (1, 2, 5), (2, 3, 5), (3, 6, 5), (3, 0, 6), (0, 4, 6), (4, 5, 6))
        colour = kit.mix("ballast", "ivory", m.chance.uniform(0, 0.3))
        points = ring(4, radius * 1.2, -0.01) + ring(3, radius * 0.6, radius * 0.9)
        m.add(kit.Shape(points, [kit.Face(face, colour) for face in faces]))


def _hill(m, length, depth, columns, rows, height, colours):
    """A landform seen from afar; `height` is in metres over (x, z) from -1 to 1. Its edge lies in the ground."""
    m.stands, m.shade, m.fade, m.smooth, m.far, m.reach = False, 0.45, (0, 1, 1), 180, 0.3, 120

    def rise(x, z):
        u, v = 2 * x / length, 2 * z / depth
        return height(u, v) * max(0, 1 - u * u) ** 0.7 * max(0, 1 - v * v) ** 0.7 - 6

    top = max(rise(length * (i / 20 - 0.5), 0) for i in range(21))

    def paint(p):
        u = max(0, min(0.999, (p.y + 6) / top + 0.20 * math.sin(p.x * 0.043 + 2 * math.sin(p.z * 0.031)))) * (
            len(colours) - 1
        )
        return kit.mix(colours[int(u)], colours[int(u) + 1], u % 1)

    sheet = kit.ground(length, depth, columns, rows, rise)

    def uneven(p):
        if max(abs(p.x) * 2 / length, abs(p.z) * 2 / depth) < 0.99:
            p += Vector((m.chance.uniform(-0.3, 0.3) * length / columns, 0, m.chance.uniform(-0.3, 0.3) * depth / rows))
        return Vector((p.x, rise(p.x, p.z), p.z))

    m.add(sheet.warped(uneven).painted(paint))


@kit.model
def hill_green(m):
    """A wooded ridge of the Western Ghats: steep, folded by the rains."""

    def height(u, v):
        fold = 0.5 + 0.5 * math.sin(u * 11 + 2.2 * math.sin(v * 3))
        return 130 * (0.75 + 0.25 * math.sin(u * 4 + 0.8)) * (1 - 0.32 * fold * min(1, abs(v) * 2.2))

    _hill(
        m,
        900,
        420,
        26,
        12,
        height,
        ("leaf", "deep_leaf", kit.mix("deep_leaf", "bottle", 0.4), "deep_leaf", kit.mix("leaf", "deep_leaf", 0.5)),
    )


@kit.model
def hill_table(m):
    """A table mountain of the Deccan: a flat top over a band of bare rock."""

    def height(u, v):
        slope = (
            1 - math.hypot(u, v) + 0.10 * math.sin(math.atan2(v, u) * 5 + 1) + 0.05 * math.sin(math.atan2(v, u) * 11)
        )
        return 95 * min(1, max(0, slope * 1.5)) ** 1.3 + (26 if slope > 0.62 else 0)

    _hill(m, 620, 520, 22, 18, height, ("dry_grass", "grass", "dry_grass", "soil", "terracotta", "dry_grass"))


@kit.model
def hill_boulders(m):
    """A heap of round granite, with scrub between the stones."""
    m.smooth = 180
    _hill(
        m,
        260,
        220,
        12,
        10,
        lambda u, v: 52 * (0.8 + 0.2 * math.sin(u * 5)) * max(0, 1 - math.hypot(u, v)) ** 0.8,
        ("dry_grass", "grass", "leaf"),
    )
    m.smooth, m.reach = 32, 25
    for i in range(16):
        turn, out = i * 2.4, 78 * math.sqrt((i + 0.2) / 16)
        x, z, size = math.cos(turn) * out, math.sin(turn) * out * 0.85, m.chance.uniform(13, 20) * (1.25 - out / 105)
        ground = 52 * max(0, 1 - math.hypot(x / 130, z / 110)) ** 0.8 * 0.9 - 6
        m.add(stone((size * 1.25, size * 0.95, size), (x, ground + size * 0.35, z), m.chance, 2 if size > 14 else 1))


@kit.model
def pond(m):
    """A village tank with a worn rim, reeds and lotus."""
    m.stands, m.fade, m.reach, m.smooth, m.far = False, (-0.5, 0.5, 0.85), 1.0, 60, 0.3
    sides = 20
    edge = [
        (1 + 0.10 * math.sin(3 * a) + 0.07 * math.sin(5 * a + 1), a)
        for a in (2 * math.pi * i / sides for i in range(sides))
    ]

    def ring(radius, y):
        return [(radius * r * 1.25 * math.sin(a), y, radius * r * math.cos(a)) for r, a in edge]

    bank = kit.loft([ring(10.4, -0.05), ring(8.9, 0.40), ring(8.0, 0.34), ring(6.8, -0.25)], "soil", caps=False)
    bank = bank.flipped() if bank.normal(bank.faces[sides]).y < 0 else bank
    m.add(
        bank.painted(
            lambda p: kit.mix(
                "dust", "grass", max(0, min(1, 0.5 + 0.6 * math.sin(p.x * 0.7) * math.cos(p.z * 0.6) + p.y))
            )
        )
    )
    surface = kit.Shape(ring(7.35, 0.0), [kit.Face(range(sides), material="water")]).painted("water", "water")
    m.add(surface if surface.normal(surface.faces[0]).y > 0 else surface.flipped())
    for i in range(16):
        turn, out = i * 2.4, m.chance.uniform(1.5, 5.5)
        x, z, size = 1.2 * out * math.cos(turn), out * math.sin(turn), m.chance.uniform(0.25, 0.45)
        pad = [(x + size * math.sin(a), 0.025, z + size * math.cos(a)) for a in (2 * math.pi * k / 7 for k in range(7))]
        m.add(kit.Shape(pad, [kit.Face(range(7))]).painted("leaf" if i % 3 else "grass"), fine=True)
        if i % 4 == 0:
            m.add(kit.lathe([(0.04, 0.03), (0.14, 0.15), (0.02, 0.26)], (x, 0, z), "pink", 6), fine=True)
    for i in range(26):
        r, a = edge[(i * 3) % 7 + (8 if i % 2 else 0)]
        x, z = 7.2 * r * 1.25 * math.sin(a) + m.chance.uniform(-0.7, 0.7), 7.2 * r * math.cos(a) + m.chance.uniform(
            -0.7, 0.7
        )
        tall, lean = m.chance.uniform(0.8, 1.5), m.chance.uniform(-0.2, 0.2)
        blade = kit.Shape(
            [(x - 0.045, -0.1, z), (x + 0.045, -0.1, z), (x + lean, tall, z + lean)],
            [kit.Face((0, 1, 2), kit.linear("grass"), "leaf")],
        )
        m.add(blade.turned(y=i * 50, about=(x, 0, z)), fine=True)
