"""Houses of villages and small towns. Their fronts look towards +z."""

import math

import kit


def settings(m, height):
    m.reach, m.shade, m.fade, m.dusty, m.far = 2.2, 0.5, (0, height, 0.9), (0.0, 0.7, 0.35), 0.12
    m.node("lamp_windows")


def put(m, shape, at, facing=0, fine=False, node="body"):
    """Adds a shape drawn at the origin towards +z; `facing` 90 looks towards +x."""
    m.add(shape.turned(y=facing).moved(*at), node, fine)


def walls(width, height, depth, paint, dado=None, dado_height=0.8):
    """A plastered body; the lower part often has a colour of its own."""
    body = kit.box((width, height, depth), paint=paint, bevel=0.04, stand=True).without(lambda p, n: n.y < -0.9)
    if dado:
        body = body.cut("y", [dado_height]).painted(dado, where=lambda p, n: p.y < dado_height)
    return body


def window(m, at, facing=0, width=1.0, height=1.2, frame="white", shutters=None, shade=None):
    """`at` is the middle of the sill. Bars before the pane, as everywhere; a slab above against sun and rain."""
    outline = [(-width / 2, 0), (width / 2, 0), (width / 2, height), (-width / 2, height)]
    outer = [(x + math.copysign(0.09, x), y + (0.09 if y else -0.09)) for x, y in outline]
    put(m, kit.plate(outer, [outline], 0.05, (0, 0, 0.055), paint=frame), at, facing)
    put(m, kit.plate(outline, at=(0, 0, 0.012), paint="glass"), at, facing)
    put(
        m,
        kit.plate(
            [(x * 0.94, y * 0.94 + 0.03) for x, y in outline],
            at=(0, 0, 0.018),
            paint=kit.mix("lamp_yellow", "glass", 0.6),
            material="lamp",
        ),
        at,
        facing,
        node="lamp_windows",
    )
    for x in (-width * 0.25, 0, width * 0.25):
        put(
            m,
            kit.plate(
                [(x - 0.013, 0), (x + 0.013, 0), (x + 0.013, height), (x - 0.013, height)],
                at=(0, 0, 0.032),
                paint=frame,
            ),
            at,
            facing,
            True,
        )
    if shutters:
        for side in (-1, 1):
            leaf = kit.box((width * 0.46, height, 0.04), (0, height / 2, 0), shutters).turned(
                y=side * 22, about=(-side * width * 0.23, 0, 0)
            )
            put(m, leaf.moved(side * (width * 0.75 + 0.06), 0, 0.12), at, facing, True)
    if shade:
        put(m, kit.box((width + 0.6, 0.07, 0.55), (0, height + 0.22, 0.25), shade), at, facing)


def door(m, at, facing=0, width=1.0, height=2.1, paint="dark_wood", frame="white"):
    outline = [(-width / 2, 0), (width / 2, 0), (width / 2, height), (-width / 2, height)]
    outer = [(x + math.copysign(0.10, x), y + (0.10 if y else 0)) for x, y in outline]
    put(m, kit.plate(outer, [outline], 0.05, (0, 0, 0.06), paint=frame), at, facing)
    put(m, kit.plate(outline, at=(0, 0, 0.015), paint=paint), at, facing)
    for side in (-1, 1):
        for y in (0.25, 1.15):
            panel = [
                (side * width * 0.07, y),
                (side * width * 0.43, y),
                (side * width * 0.43, y + 0.7),
                (side * width * 0.07, y + 0.7),
            ]
            panel = panel if side > 0 else panel[::-1]
            put(m, kit.plate(panel, at=(0, 0, 0.028), paint=kit.mix(paint, "black", 0.3)), at, facing, True)


def parapet(m, width, depth, base, paint, coping, height=0.75, at=(0, 0)):
    """A low wall round a flat roof, with a lighter top."""
    x, z, thick = width / 2, depth / 2, 0.16
    for size, place in (
        ((width, thick), (0, z - thick / 2)),
        ((width, thick), (0, -z + thick / 2)),
        ((thick, depth - 2 * thick), (x - thick / 2, 0)),
        ((thick, depth - 2 * thick), (-x + thick / 2, 0)),
    ):
        place = (place[0] + at[0], base, place[1] + at[1])
        m.add(kit.box((size[0], height, size[1]), place, paint, stand=True).without(lambda p, n: n.y < -0.9))
        m.add(
            kit.box((size[0] + 0.08, 0.08, size[1] + 0.08), (place[0], base + height, place[2]), coping, stand=True),
            fine=True,
        )


def water_tank(m, at, paint="black"):
    """The round plastic tank on every roof, on a little brick stand."""
    m.add(kit.box((1.3, 0.35, 1.3), at, "brick", stand=True).without(lambda p, n: n.y < -0.9))
    ribs = [
        (0.56, 0),
        (0.60, 0.12),
        (0.57, 0.30),
        (0.60, 0.42),
        (0.57, 0.60),
        (0.60, 0.72),
        (0.56, 0.95),
        (0.24, 1.16),
        (0.22, 1.26),
        (0.02, 1.28),
    ]
    m.add(kit.lathe([(r, y + 0.35) for r, y in ribs], at, paint, 10))


def steps(m, at, count=3, width=1.6, paint="concrete", rise=0.15):
    for i in range(count):
        m.add(
            kit.box(
                (width, rise * (count - i), 0.32), (at[0], at[1], at[2] + 0.16 + 0.32 * i), paint, stand=True
            ).without(lambda p, n: n.y < -0.9)
        )


def clothes_line(m, start, end, colours):
    """Washing on a rope between two poles."""
    for x, y, z in (start, end):
        m.add(kit.tube([(x, y - 1.7, z), (x, y + 0.05, z)], 0.025, "steel", 4), fine=True)
    for i, colour in enumerate(colours):
        share = (i + 0.6) / (len(colours) + 0.2)
        x, y, z = (a + (b - a) * share for a, b in zip(start, end))
        wide, drop = 0.26 + 0.08 * (i % 2), 0.75 + 0.30 * ((i * 7) % 3) / 2
        sheet = kit.Shape(
            [
                (x - wide, y, z),
                (x + wide, y, z),
                (x + wide * 0.95, y - drop, z + 0.08),
                (x - wide * 0.95, y - drop, z + 0.05),
            ],
            [kit.Face((0, 1, 2, 3), kit.linear(colour), "leaf")],
        )
        m.add(sheet, fine=True)


def tiled_roof(m, width, depth, eaves, ridge, at=(0, 0), paint="terracotta", columns=13, overhang=0.55):
    """A gable roof of clay tiles, ridge along x. Its rows show as ribs that run down the slope."""
    half, z = width / 2 + overhang * 0.7, depth / 2 + overhang
    drop = (ridge - eaves) / (depth / 2) * overhang

    def tiles(p):
        stain = 0.5 + 0.5 * math.sin(p.x * 3.1 + p.z * 1.7) * math.sin(p.z * 2.3 - p.x)
        return kit.mix(kit.mix(paint, "brick", 0.55 * stain), "dust", 0.12)

    for side in (-1, 1):
        points, faces = [], []
        for i in range(2 * columns + 1):
            x, lift = -half + half * i / columns, 0.075 * (i % 2)
            points += [
                (x, eaves - drop + lift, side * z),
                (x, (eaves + ridge) / 2 - 0.03 + lift, side * (z - overhang) * 0.52),
                (x, ridge + lift, 0),
            ]
        for i in range(2 * columns):
            for row in (0, 1):
                a = i * 3 + row
                faces.append(kit.Face((a, a + 1, a + 4, a + 3) if side < 0 else (a, a + 3, a + 4, a + 1)))
        slope = kit.Shape(points, faces).painted(tiles).moved(at[0], 0, at[1])
        m.add(slope)
        under = (
            kit.Shape(
                [
                    (-half, eaves - drop - 0.02, side * z),
                    (half, eaves - drop - 0.02, side * z),
                    (half, ridge - 0.03, 0),
                    (-half, ridge - 0.03, 0),
                ],
                [kit.Face((0, 1, 2, 3) if side < 0 else (3, 2, 1, 0))],
            )
            .painted("dark_wood")
            .moved(at[0], 0, at[1])
        )
        m.add(under)
        m.add(
            kit.box((2 * half, 0.13, 0.05), (at[0], eaves - drop + 0.015, side * (z + 0.01) + at[1]), "dark_wood")
        )  # covers the tiles' ends
    m.add(
        kit.tube([(-half - 0.05, ridge + 0.05, 0), (half + 0.05, ridge + 0.05, 0)], 0.13, "brick", 6).moved(
            at[0], 0, at[1]
        )
    )


def gables(m, width, depth, eaves, ridge, paint, at=(0, 0)):
    """The wall triangles under a gable roof."""
    for side in (-1, 1):
        outline = [(-depth / 2, eaves), (depth / 2, eaves), (0, ridge - 0.04)]
        m.add(
            kit.plate(
                outline, facing="x" if side > 0 else "-x", paint=paint, at=(side * (width / 2 - 0.02) + at[0], 0, at[1])
            )
        )


@kit.model
def house_turquoise(m):
    """One storey in bright plaster, a veranda in front, washing on the roof."""
    settings(m, 4)
    m.add(kit.box((8.4, 0.45, 8.6), (0, 0, 0.6), "concrete", stand=True, bevel=0.03))
    m.add(walls(7.6, 3.45, 6.0, "turquoise", "teal", 1.15).moved(0, 0, -0.4))
    m.add(kit.box((8.2, 0.16, 8.2), (0, 3.42, 0.5), "cream", stand=True, bevel=0.02))
    for x in (-3.7, -1.3, 1.3, 3.7):
        m.add(kit.box((0.24, 2.97, 0.24), (x, 0.45, 4.3), "white", stand=True))
        m.add(kit.box((0.34, 0.18, 0.34), (x, 0.45, 4.3), "teal", stand=True), fine=True)
        m.add(kit.box((0.34, 0.14, 0.34), (x, 3.28, 4.3), "teal", stand=True), fine=True)
    parapet(m, 7.6, 6.0, 3.58, "turquoise", "cream", 0.7, (0, -0.4))
    door(m, (0, 0.45, 2.6), paint="wood")
    for x in (-2.4, 2.4):
        window(m, (x, 1.35, 2.6), shutters="marigold")
        window(m, (math.copysign(3.8, x), 1.35, -0.6), math.copysign(90, x), shade="cream")
    window(m, (0, 1.35, -3.4), 180, 1.4, shade="cream")
    steps(m, (0, 0, 4.9), 2, paint="paving")
    water_tank(m, (2.5, 3.58, -2.2))
    clothes_line(m, (-3.2, 5.3, -1.6), (0.9, 5.3, -0.9), ("red", "white", "marigold", "sky", "magenta"))


@kit.model
def house_pink(m):
    """Two storeys with a balcony and a stair to the roof: a house that the family built on to."""
    settings(m, 7)
    m.add(kit.box((7.6, 0.35, 7.6), (0, 0, 0.2), "concrete", stand=True, bevel=0.03))
    m.add(walls(7.0, 3.3, 6.6, "pink", "maroon", 1.0))
    m.add(kit.box((7.5, 0.18, 8.1), (0, 3.3, 0.55), "cream", stand=True, bevel=0.02))
    m.add(walls(7.0, 3.1, 6.0, "pink").moved(0, 3.45, -0.3))
    m.add(kit.box((7.6, 0.16, 7.0), (0, 6.5, 0.0), "cream", stand=True, bevel=0.02))
    parapet(m, 7.0, 6.0, 6.66, "pink", "cream", 0.7, (0, -0.3))
    # the balcony's rail
    for x in (-3.55, -1.2, 1.2, 3.55):
        m.add(kit.box((0.14, 0.95, 0.14), (x, 3.48, 4.45), "maroon", stand=True))
    m.add(kit.box((7.3, 0.09, 0.12), (0, 4.36, 4.45), "maroon", stand=True))
    m.add(
        kit.repeat(
            kit.box((0.035, 0.9, 0.035), paint="white", stand=True), [(-3.3 + 0.44 * i, 3.48, 4.45) for i in range(16)]
        ),
        fine=True,
    )
    for x in (-3.2, 3.2):
        m.add(kit.cylinder(0.13, 3.0, (x, 1.8, 4.2), paint="white", sides=8))
    door(m, (-1.4, 0.35, 3.3), paint="teal")
    door(m, (1.6, 3.48, 2.7), paint="teal")
    window(m, (1.5, 1.2, 3.3), width=1.5, shade=None)
    window(m, (-1.5, 4.35, 2.7), width=1.5)
    for y, z in ((1.2, 0), (4.4, -0.4)):
        window(m, (3.5, y, z), 90, shade="cream")
        window(m, (-3.5, y, z), -90, shade="cream")
        window(m, (0, y, -3.3), 180, shade="cream")
    steps(m, (-1.4, 0, 4.0), 2, paint="paving")
    # the stair's head on the roof
    m.add(walls(2.4, 2.2, 2.2, "cream").moved(-2.2, 6.6, -1.9))
    m.add(kit.box((2.8, 0.12, 2.6), (-2.2, 8.8, -1.9), "maroon", stand=True))
    door(m, (-2.2, 6.66, -0.8), width=0.85, height=1.9, paint="sky")
    water_tank(m, (2.2, 6.66, -2.1), "navy")


@kit.model
def house_yellow(m):
    """A town house: narrow, three storeys, a shop below and living rooms above."""
    settings(m, 9)
    m.add(walls(5.2, 10.0, 8.0, "cream"))
    for i, y in enumerate((3.3, 6.5, 9.7)):
        m.add(kit.box((5.6, 0.16, 8.7), (0, y, 0.3), "terracotta", stand=True))
        if i < 2:
            m.add(kit.box((4.6, 0.10, 1.0), (0, y + 0.12, 4.5), "white", stand=True))
            m.add(kit.box((4.6, 0.07, 0.07), (0, y + 1.1, 4.95), "teal", stand=True))
            m.add(
                kit.repeat(
                    kit.box((0.04, 0.9, 0.04), paint="teal", stand=True),
                    [(-2.28 + 0.456 * k, y + 0.2, 4.95) for k in range(11)],
                ),
                fine=True,
            )
            door(m, (-1.1, y + 0.2, 4.0), width=0.9, paint="green")
            window(m, (1.1, y + 1.0, 4.0), width=1.3, frame="teal")
        window(m, (2.6, 1.3 + i * 3.2, 0.5), 90, shade="white")
        window(m, (-2.6, 1.3 + i * 3.2, -0.9), -90, shade="white")
    m.add(walls(4.6, 2.6, 0.1, "slate").moved(0, 0.25, 4.0))  # the shop's rolled shutter
    m.add(
        kit.repeat(kit.box((4.5, 0.03, 0.03), paint="charcoal"), [(0, 0.5 + 0.3 * i, 4.06) for i in range(8)]),
        fine=True,
    )
    m.add(kit.box((4.9, 0.65, 0.12), (0, 2.75, 4.32), "red", stand=True, bevel=0.02))
    m.add(kit.box((3.9, 0.20, 0.03), (0, 2.98, 4.39), "white", stand=True), fine=True)
    parapet(m, 5.2, 8.0, 9.86, "cream", "terracotta", 0.8)
    water_tank(m, (1.2, 9.86, -2.4))


@kit.model
def house_tiled(m):
    """Whitewash and clay tiles, a deep veranda on wooden posts."""
    settings(m, 4)
    m.add(kit.box((9.4, 0.5, 7.6), (0, 0, 0.5), "red_soil", stand=True, bevel=0.04))
    m.add(walls(8.6, 2.98, 5.0, "white", "sky", 1.2).moved(0, 0, -0.5))
    gables(m, 8.6, 5.0, 3.0, 5.0, "white", (0, -0.5))
    tiled_roof(m, 8.6, 5.0, 3.05, 5.0, (0, -0.5))
    # the veranda's lower roof
    z0, z1, y0, y1 = 2.0, 4.5, 2.62, 2.12
    columns, points, faces = 24, [], []
    for i in range(columns + 1):
        x, lift = -4.75 + 9.5 * i / columns, 0.07 * (i % 2)
        points += [(x, y0 + lift, z0), (x, y1 + lift, z1)]
    for i in range(columns):
        faces.append(kit.Face((2 * i, 2 * i + 1, 2 * i + 3, 2 * i + 2)))
    m.add(
        kit.Shape(points, faces).painted(lambda p: kit.mix("terracotta", "brick", 0.3 + 0.3 * math.sin(p.x * 4 + p.z)))
    )
    m.add(
        kit.Shape(
            [(-4.75, y1 - 0.004, z1), (4.75, y1 - 0.004, z1), (4.75, y0 - 0.004, z0), (-4.75, y0 - 0.004, z0)],
            [kit.Face((3, 2, 1, 0))],
        ).painted("dark_wood")
    )
    m.add(kit.box((9.5, 0.13, 0.05), (0, y1 + 0.02, z1 + 0.01), "dark_wood"))
    for x in (-4.3, -1.45, 1.45, 4.3):
        m.add(kit.cylinder(0.09, 1.75, (x, 1.35, 4.1), paint="dark_wood", sides=6, top=0.075))
    door(m, (0, 0.5, 2.0), paint="teal")
    for x in (-2.7, 2.7):
        window(m, (x, 1.3, 2.0), frame="teal")
    window(m, (4.3, 1.4, -0.5), 90, frame="teal")
    window(m, (-4.3, 1.4, -0.5), -90, frame="teal")
    steps(m, (0, 0, 4.3), 2, paint="paving")
    m.add(kit.box((2.2, 0.42, 0.5), (-3.0, 0.5, 3.7), "wood", bevel=0.02, stand=True), fine=True)


@kit.model
def hut(m):
    """Mud walls with a white pattern at the foot, under thick thatch."""
    settings(m, 3)
    m.smooth = 50
    m.add(kit.extrude(kit.rounded(5.8, 4.8, 0.5, 2), 0.3, (0, 0.15, 0), "y", "red_soil"))
    ring = kit.rounded(5.0, 4.0, 0.55, 2)
    wall = kit.loft(
        [[(x * s, y, -z * s) for x, z in ring] for y, s in ((0.28, 1.03), (0.62, 1.01), (0.72, 1.005), (2.3, 0.97))],
        "terracotta",
        caps=False,
    )
    m.add(wall.painted("white", where=lambda p, n: 0.62 < p.y < 0.72))
    # thatch: a hipped heap that sags over the eaves, rough at its edge
    eaves = [(x * 1.42, -z * 1.48) for x, z in kit.rounded(5.0, 4.0, 1.1, 3)]
    rows = [
        [(x * s, y + sag * math.cos(i * 2.1), z * t) for i, (x, z) in enumerate(eaves)]
        for y, s, t, sag in (
            (1.98, 0.90, 0.88, 0.0),
            (1.86, 1.0, 1.0, 0.06),
            (2.12, 1.01, 1.01, 0.05),
            (2.95, 0.74, 0.66, 0.03),
            (3.75, 0.46, 0.30, 0.02),
            (4.05, 0.36, 0.06, 0),
        )
    ]

    def straw(p):
        streak = 0.5 + 0.5 * math.sin(math.atan2(p.x, p.z) * 23 + p.y * 3)
        return kit.mix(kit.mix("thatch", "straw", 0.5 * streak), "dark_wood", 0.28 * max(0, min(1, (2.3 - p.y) * 2)))

    m.add(kit.loft(rows, "thatch").rough(0.03, 4).painted(straw))
    m.add(kit.tube([(-1.35, 4.08, 0), (0, 4.14, 0), (1.35, 4.08, 0)], 0.13, "thatch", 6))
    door(m, (0.3, 0.3, 1.95), height=1.75, paint="wood", frame="dark_wood")
    window(m, (-1.4, 1.15, 1.95), width=0.55, height=0.55, frame="dark_wood")
    pot = [(0.10, 0), (0.22, 0.12), (0.20, 0.28), (0.09, 0.36), (0.13, 0.42)]
    for x, z, size in ((1.7, 2.35, 1.0), (2.1, 2.2, 0.75)):
        m.add(kit.lathe([(r * size, y * size) for r, y in pot], (x, 0.3, z), "brick", 8), fine=True)
