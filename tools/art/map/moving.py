"""What moves on the map: the small train with its loads, cars, boats, an aeroplane, birds. Lengths are the world's units
until a shape is added to its model; everything looks towards +z."""

import math

import kit
from map.buildings import block
from painted_ground import in_metres
from palette import mix

LENGTH, WIDTH = 3.3, 1.5  # of a wagon's body


def settings(m):
    m.far, m.shade, m.reach, m.fade, m.stands = 0, 0.62, 0.8, (0, 2, 0.85), True


def wheels():
    return kit.join([kit.cylinder(0.26, 1.1, (0, 0.26, z), "x", "black", 8) for z in (-1.15, -0.55, 0.55, 1.15)])


def underframe(paint="charcoal"):
    return (
        wheels()
        + block(1.3, 0.2, LENGTH, y=0.34, paint=paint)
        + kit.box((0.2, 0.12, LENGTH + 0.6), (0, 0.42, 0), "black")
    )


def vault(width, foot, rise, length, paint):
    arc = [(width / 2 * math.cos(a), foot + rise * math.sin(a)) for a in [math.pi * i / 6 for i in range(7)]]
    return kit.extrude(arc, length, paint=paint)


def bands(shape, *marks):
    """Stripes round a body, each (from, to, paint)."""
    shape = shape.cut("y", sorted({y for low, high, _ in marks for y in (low, high)}))
    for low, high, paint in marks:
        shape = shape.painted(paint, where=lambda c, n, low=low, high=high: low < c.y < high and abs(n.y) < 0.5)
    return shape


def locomotive(m, body, stripe, roof):
    settings(m)
    side = [(-LENGTH / 2 - 0.1, 0.5), (LENGTH / 2 + 0.1, 0.5), (LENGTH / 2 + 0.14, 0.95), (LENGTH / 2 - 0.2, 1.72), (-LENGTH / 2 + 0.2, 1.72),
            (-LENGTH / 2 - 0.14, 0.95)]  # fmt: skip
    shell = bands(kit.extrude(side, WIDTH, along="x", paint=body, bevel=0.05), (0.85, 1.08, stripe))
    parts = [underframe(), shell, block(1.1, 0.16, 2.4, y=1.72, paint=roof)]
    for end in (1, -1):
        glass = kit.sheet([(-0.55, 1.16, 1.66), (0.55, 1.16, 1.66), (0.5, 1.56, 1.51), (-0.5, 1.56, 1.51)], "glass")
        lamp = kit.box((0.3, 0.14, 0.06), (0, 0.97, 1.78), "lamp_white")
        parts.append((glass.moved(z=0.03) + lamp).turned(y=0 if end > 0 else 180))
        arm = kit.tube([(0, 1.88, 0.95 * end), (0, 2.2, 0.45 * end), (0, 2.5, 0.85 * end)], 0.05, "red", 4)
        parts.append(arm + kit.box((1.0, 0.05, 0.12), (0, 2.52, 0.85 * end), "charcoal"))
    parts += [kit.both(kit.box((0.03, 0.3, 0.5), (WIDTH / 2 + 0.01, 1.35, z), "glass")) for z in (-0.9, 0, 0.9)]
    m.add(in_metres(kit.join(parts)))


@kit.model
def map_wap7(m):
    locomotive(m, "white", "red", "silver")


@kit.model
def map_wag9(m):
    locomotive(m, mix("green", "bottle", 0.4), "yellow", "slate")


def coach(m, body, stripe, roof):
    settings(m)
    shell = bands(block(WIDTH, 1.05, LENGTH, y=0.5, paint=body), (0.95, 1.32, stripe))
    parts = [underframe(), shell, vault(WIDTH + 0.06, 1.55, 0.3, LENGTH + 0.04, roof)]
    parts += [
        kit.both(kit.box((0.03, 0.26, 0.34), (WIDTH / 2 + 0.01, 1.14, z), "glass"))
        for z in (-1.2, -0.7, -0.2, 0.3, 0.8, 1.25)
    ]
    m.add(in_metres(kit.join(parts)))


@kit.model
def map_coach_blue(m):
    coach(m, "blue", mix("sky", "white", 0.3), mix("silver", "sky", 0.3))


@kit.model
def map_coach_humsafar(m):
    coach(m, mix("navy", "blue", 0.5), "orange", "silver")


@kit.model
def map_flatbed(m):
    settings(m)
    m.add(in_metres(underframe() + block(WIDTH, 0.1, LENGTH, y=0.54, paint="wood")))


@kit.model
def map_gondola(m):
    settings(m)
    wall = mix("maroon", "rust", 0.4)
    sides = kit.both(block(0.1, 0.8, LENGTH, WIDTH / 2 - 0.05, 0.54, 0, wall)) + kit.both(
        block(WIDTH, 0.8, 0.1, 0, 0.54, LENGTH / 2 - 0.05, wall), "z"
    )
    ribs = [
        kit.both(block(0.06, 0.8, 0.08, WIDTH / 2 + 0.02, 0.54, z, mix(wall, "black", 0.3)))
        for z in (-1.1, -0.4, 0.4, 1.1)
    ]
    m.add(in_metres(underframe() + block(WIDTH, 0.1, LENGTH, y=0.54, paint=wall) + sides + kit.join(ribs)))


@kit.model
def map_load_stone(m):
    """White stone, heaped in a gondola."""
    settings(m)
    heap = kit.extrude([(-0.62, 1.2), (0.62, 1.2), (0.3, 1.6), (-0.3, 1.62)], LENGTH - 0.3, paint="white").cut(
        "z", [-1, -0.4, 0.3, 0.9]
    )
    m.add(in_metres(heap.rough(0.07, 4)))


@kit.model
def map_load_digger(m):
    settings(m)
    tracks = kit.both(kit.extrude(kit.rounded(1.5, 0.4, 0.18, 2), 0.3, (0.42, 0.86, 0), "x", "charcoal"))
    cab = (
        block(0.9, 0.42, 1.1, 0, 1.05, -0.15, "marigold")
        + block(0.42, 0.5, 0.5, 0.2, 1.45, 0.1, "glass")
        + block(0.46, 0.06, 0.56, 0.2, 1.95, 0.1, "marigold")
    )
    arm = kit.tube([(-0.15, 1.4, 0.4), (-0.15, 2.15, 0.9), (-0.15, 1.4, 1.45)], 0.09, "marigold", 4)
    m.add(in_metres(tracks + cab + arm + kit.box((0.4, 0.3, 0.25), (-0.15, 1.25, 1.45), "charcoal")))


@kit.model
def map_load_turbine(m):
    settings(m)
    drum = kit.cylinder(0.55, 1.5, (0, 1.25, 0), "z", "teal", 12) + kit.cylinder(
        0.2, 2.2, (0, 1.25, 0), "z", "silver", 8
    )
    m.add(in_metres(drum + kit.both(block(0.9, 0.35, 0.2, 0, 0.64, 0.5, "wood"), "z")))


@kit.model
def map_load_timber(m):
    settings(m)
    planks = [
        block(0.36, 0.2, 2.9, x, 0.64 + i * 0.22, 0, mix("wood", "sand", m.chance.uniform(0.2, 0.7)))
        for i in range(3)
        for x in (-0.42, 0, 0.42)
    ]
    m.add(in_metres(kit.join(planks) + kit.both(block(1.3, 0.72, 0.07, 0, 0.62, 0.8, "charcoal"), "z")))


@kit.model
def map_car(m):
    """The body is white; the game gives it its colour."""
    settings(m)
    body = kit.extrude([(-0.62, 0.16), (0.62, 0.16), (0.62, 0.42), (0.3, 0.46), (0.12, 0.72), (-0.36, 0.72), (-0.56, 0.46), (-0.62, 0.42)], 0.6,
                       along="x", paint=(0.9, 0.9, 0.9), bevel=0.03)  # fmt: skip
    m.add(in_metres(body))
    m.node("trim")
    glass = kit.both(
        kit.sheet([(0.315, 0.47, 0.24), (0.315, 0.47, -0.48), (0.315, 0.66, -0.34), (0.315, 0.66, 0.1)], "glass")
    )
    screen = kit.sheet(
        [(-0.25, 0.49, 0.31), (0.25, 0.49, 0.31), (0.22, 0.69, 0.17), (-0.22, 0.69, 0.17)], "glass"
    ).moved(z=0.01)
    m.add(
        in_metres(
            glass + screen + kit.join([kit.cylinder(0.15, 0.64, (0, 0.15, z), "x", "black", 8) for z in (-0.38, 0.38)])
        ),
        "trim",
    )


def hull(length, width, height, paint, deck):
    ring = lambda z, w: [(-w / 2, height, z), (-w / 2 * 0.7, 0, z), (w / 2 * 0.7, 0, z), (w / 2, height, z)]
    sections = [(-0.5, 0.75), (-0.2, 1), (0.15, 1), (0.38, 0.65), (0.5, 0.06)]
    shape = kit.loft(
        [
            [(x, y + (0.18 * height if t > 0.4 else 0), z) for x, y, z in ring(t * length, w * width)]
            for t, w in sections
        ],
        paint,
    )
    return shape.painted(deck, where=lambda c, n: n.y > 0.6)


@kit.model
def map_ferry(m):
    settings(m)
    m.stands = False
    body = hull(5.2, 1.9, 0.7, mix("blue", "navy", 0.3), "wood").moved(y=-0.15)
    house = (
        block(1.3, 0.6, 2.6, 0, 0.5, -0.4, "white")
        + panes_along(2.6, 1.3, 0.68, -0.4)
        + block(1.0, 0.5, 1.0, 0, 1.1, 0.3, "white")
    )
    funnel = kit.cylinder(0.2, 0.7, (0, 1.4, -0.9), paint="orange", sides=8)
    m.add(in_metres(body + house + funnel + block(1.5, 0.06, 2.9, 0, 1.08, -0.4, "orange")))


def panes_along(length, width, y, z):
    return kit.both(
        kit.join(
            [
                kit.box((0.03, 0.24, 0.28), (width / 2 + 0.01, y + 0.14, z + length * ((i + 0.5) / 5 - 0.5)), "glass")
                for i in range(5)
            ]
        )
    )


@kit.model
def map_dhow(m):
    """A fishing boat under a slanting sail."""
    settings(m)
    m.stands = False
    sail = kit.two_sided(
        kit.sheet([(0, 0.7, 1.5), (0.25, 0.8, -1.1), (0.1, 3.2, -0.9)], mix("white", "cream", 0.4)), 0.02
    )
    m.add(in_metres(hull(3.0, 1.0, 0.5, mix("teal", "blue", 0.3), "wood").moved(y=-0.1) + kit.tube([(0, 0.3, 0.2), (0, 2.5, 0.1)], 0.05, "wood", 4)
                    + sail + kit.tube([(0, 0.6, 1.6), (0.1, 3.3, -1.0)], 0.04, "wood", 4)))  # fmt: skip


@kit.model
def map_plane(m):
    """A small red aeroplane with a propeller."""
    settings(m)
    m.stands = False
    ring = lambda z, r, y=0: [
        (r * math.cos(a), y + r * math.sin(a), z) for a in [2 * math.pi * i / 8 for i in range(8)]
    ]
    body = kit.loft([ring(-1.5, 0.1, 0.12), ring(-0.4, 0.3, 0.03), ring(0.5, 0.36), ring(1.1, 0.28)], "red")
    wing = kit.box((4.2, 0.08, 0.72), (0, 0.34, 0.35), "white") + kit.both(
        kit.box((0.7, 0.09, 0.73), (1.76, 0.34, 0.35), "red")
    )
    tail = kit.box((1.4, 0.06, 0.4), (0, 0.16, -1.35), "white") + kit.box((0.07, 0.6, 0.45), (0, 0.42, -1.4), "red")
    floats = kit.both(
        kit.box((0.2, 0.2, 1.7), (0.6, -0.62, 0.2), "white", bevel=0.06)
        + kit.tube([(0.2, -0.2, 0.3), (0.6, -0.55, 0.3)], 0.04, "steel", 4)
    )
    m.add(in_metres(body + wing + tail + floats + kit.box((0.42, 0.22, 0.5), (0, 0.34, 0.2), "glass")))
    m.node("propeller", at=(0, 0, 2.3))
    m.add(
        in_metres(
            kit.box((1.1, 0.12, 0.04), (0, 0, 1.17), "charcoal")
            + kit.cylinder(0.08, 0.16, (0, 0, 1.16), "z", "marigold", 6)
        ),
        "propeller",
    )


@kit.model
def map_gull(m):
    """Its wings form a V, whose height the game lets pulse."""
    settings(m)
    m.stands, m.shade = False, 1
    wing = kit.both(
        kit.sheet([(0, 0, 0.16), (0.42, 0.2, 0.1), (0.9, 0.1, -0.14), (0.4, 0.18, -0.1), (0, 0, -0.14)], "white")
    )
    m.add(
        in_metres(
            kit.two_sided(wing, 0.01)
            + kit.loft(
                [[(x * w, y * w, z) for x, y in kit.circle(0.09, 5)] for z, w in ((-0.42, 0.4), (0, 1), (0.36, 0.25))],
                "white",
            )
        )
    )


@kit.model
def map_windmill(m):
    """A wind turbine; `rotor` turns about z."""
    settings(m)
    m.add(
        in_metres(
            kit.lathe([(0.16, 0), (0.08, 4.6)], paint="white", sides=7)
            + kit.box((0.2, 0.22, 0.6), (0, 4.7, 0), "white")
        )
    )
    m.node("rotor", at=(0, 9.4, -0.8))
    blade = kit.two_sided(kit.sheet([(-0.12, 0.1, 0), (0.1, 0.1, 0), (0.03, 2.1, 0), (-0.03, 2.1, 0)], "white"), 0.03)
    m.add(
        in_metres(
            kit.join([blade.turned(z=a) for a in (0, 120, 240)]).moved(0, 4.7, -0.4)
            + kit.cylinder(0.12, 0.16, (0, 4.7, -0.4), "z", "white", 7)
        ),
        "rotor",
    )


@kit.model
def map_freighter(m):
    """A long red ship with containers on deck."""
    settings(m)
    m.stands = False
    parts = [hull(11, 2.6, 1.3, mix("red", "maroon", 0.4), "slate").moved(y=-0.35)]
    for row in range(5):
        for column in (-0.78, 0, 0.78):
            for layer in range(m.chance.choice((1, 2, 2))):
                paint = m.chance.choice(("orange", "blue", "teal", "white", "marigold", "green"))
                parts.append(kit.box((0.74, 0.6, 1.45), (column, 1.22 + 0.62 * layer, 3.0 - 1.5 * row), paint))
    parts += [
        block(2.2, 1.9, 1.1, 0, 0.9, -4.3, "white"),
        kit.box((2.24, 0.26, 1.14), (0, 2.45, -4.3), "glass"),
        block(0.6, 1.0, 0.6, 0, 2.8, -4.5, "orange"),
    ]
    m.add(in_metres(kit.join(parts)))


@kit.model
def map_cloud(m):
    settings(m)
    m.stands, m.shade, m.reach, m.smooth, m.fade = False, 0.9, 3, 180, (0, 1, 1)
    puffs = (
        (0, 0, 0, 2.6),
        (2.6, -0.3, 0.3, 1.9),
        (-2.7, -0.2, -0.2, 2.0),
        (4.6, -0.7, 0, 1.2),
        (-4.7, -0.6, 0.2, 1.3),
        (0.9, 0.5, 1.1, 2.0),
    )
    shape = kit.join([kit.ball(r, (x, y, z), (0.92, 0.92, 0.92), 10, 7, squash=0.72) for x, y, z, r in puffs])
    m.add(in_metres(shape.warped(lambda p: kit.Vector((-p.z, max(p.y, -0.75), p.x)))))
