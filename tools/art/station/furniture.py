"""Things that stand on platforms: on y = 0, their fronts towards +z."""

import math

import kit


def display(width, height, paint):
    """A surface on which the game writes, about the origin and facing +z."""
    flat = kit.plate(
        [(-width / 2, -height / 2), (width / 2, -height / 2), (width / 2, height / 2), (-width / 2, height / 2)],
        paint=paint,
    )
    # seen from its front, what faces +z has x running left
    return flat.mapped("display", lambda p, n: (0.5 - p.x / width, p.y / height + 0.5))


def both_sides(shape):
    """The shape and the same on its back: not mirrored, so that writing stays readable."""
    return shape + shape.turned(y=180)


@kit.model
def bench(m):
    """Slats on two cast feet."""
    strip = lambda a, b: kit.sheet([(-0.9, *a), (0.9, *a), (0.9, *b), (-0.9, *b)], "wood")
    # From its end, one broad piece would be all that shows of a bench, and look like a shard.
    legs = kit.sheet([(0.72, 0, 0.25), (0.72, 0.44, 0.2), (0.72, 0.44, 0.1), (0.72, 0, 0.17)], "bottle")
    legs += kit.sheet([(0.72, 0, -0.16), (0.72, 0.44, -0.15), (0.72, 0.84, -0.3), (0.72, 0, -0.24)], "bottle")
    m.simple = kit.two_sided(strip((0.44, 0.2), (0.44, -0.15)) + strip((0.54, -0.18), (0.8, -0.25)) + kit.both(legs))
    foot = [
        (-0.22, 0),
        (-0.16, 0),
        (-0.13, 0.36),
        (0.13, 0.36),
        (0.18, 0),
        (0.24, 0),
        (0.2, 0.42),
        (-0.14, 0.42),
        (-0.27, 0.86),
        (-0.32, 0.84),
        (-0.2, 0.36),
    ]
    m.add(kit.both(kit.extrude(foot, 0.06, (0.72, 0, 0), "x", "bottle")))
    for z in (-0.1, 0.02, 0.14):
        m.add(kit.box((1.8, 0.035, 0.1), (0, 0.437, z), "wood", bevel=0.008))
    for y, z in ((0.6, -0.19), (0.74, -0.235)):
        m.add(kit.box((1.8, 0.1, 0.03), (0, y, z), "wood", bevel=0.008).turned(x=-17, about=(0, y, z)))


@kit.model
def lamp_post(m):
    """Two lamps on swan necks."""
    m.simple = kit.tube([(0, 0, 0), (0, 5, 0)], 0.08, "bottle", 3, caps=False)
    m.simple += kit.box((1.7, 0.14, 0.25), (0, 4.85, 0), "lamp_white", material="lamp")
    m.add(
        kit.lathe(
            [
                (0.16, 0),
                (0.16, 0.25),
                (0.1, 0.32),
                (0.07, 0.9),
                (0.085, 0.95),
                (0.05, 1.0),
                (0.04, 4.7),
                (0.07, 4.75),
                (0.02, 4.95),
            ],
            (0, 0, 0),
            "bottle",
            8,
        )
    )
    lit = m.node("lamp", (0, 4.7, 0))
    for s in (-1, 1):
        neck = [
            (s * (0.04 + 0.85 * math.sin(a)), 4.45 + 0.42 * (1 - math.cos(a)), 0)
            for a in (i * math.pi / 8 * 1.25 for i in range(6))
        ]
        m.add(kit.tube(neck, 0.022, "bottle", 5))
        x, y = neck[-1][0], neck[-1][1]
        shade = kit.lathe([(0.24, -0.16), (0.2, -0.08), (0.07, 0.0), (0.03, 0.06)], (x, y - 0.04, 0), "bottle", 10)
        shade = shade.without(lambda c, n: n.y < -0.9)
        m.add(shade + shade.flipped().painted("white").moved(y=-0.004))
        m.add(
            kit.lathe(
                [(0.06, -0.22), (0.13, -0.17), (0.2, -0.145)], (x, y - 0.04, 0), "lamp_white", 10, material="lamp"
            ),
            lit,
        )


@kit.model
def name_board(m):
    """The station's name in black on yellow, readable from both sides; the game writes it."""
    m.far = 0
    for x in (-1.75, 1.75):
        m.add(kit.box((0.13, 2.5, 0.13), (x, 1.25, 0), "white", bevel=0.015))
        m.add(kit.box((0.15, 0.5, 0.15), (x, 0.25, 0), "black"))
        m.add(kit.ball(0.09, (x, 2.56, 0), "white", 8, 5))
    m.add(kit.box((3.7, 1.36, 0.06), (0, 1.72, 0), "black"))
    # a tube over the board lights both of its faces at night
    m.add(kit.both(kit.box((0.05, 0.56, 0.05), (0.9, 2.68, 0), "black")))
    m.add(kit.sheet([(-1, 2.97, -0.1), (-1, 2.97, 0.1), (1, 2.97, 0.1), (1, 2.97, -0.1)], "black"))
    tube = kit.box((2.0, 0.09, 0.14), (0, 2.92, 0), "lamp_white", material="lamp")
    m.add(tube.without(lambda p, n: n.y > 0.9 or abs(n.x) > 0.9), m.node("lamp", (0, 2.93, 0)))
    node = m.node("display", (0, 1.72, 0))
    m.add(both_sides(display(3.56, 1.22, "yellow").moved(z=0.034)).moved(y=1.72), node)


def clock_hands(half_width, *hands):
    """The outline of two hands that meet in the middle, each (length, degrees from twelve), as a dial that faces +z shows them."""
    way = lambda degrees, r: (-r * math.sin(math.radians(degrees)), r * math.cos(math.radians(degrees)))
    outline = []
    for (length, turn), (_, other) in zip(hands, hands[::-1]):
        between = (other - turn) % 360 / 2
        outline += [way(turn - 3, length), way(turn + 3, length), way(turn + between, half_width / math.sin(math.radians(between)))]
    return outline


@kit.model
def station_clock(m):
    """Hangs from a canopy, its faces towards +z and -z; it stands 0.75 m below its hanger at y = 0. Case, dials, hours and
    hands are one surface: by themselves they would be so small that the game leaves them out from a few metres on."""
    m.stands, m.reach, m.far = False, 0.3, 0
    y, inner, radius, rim, depth = -0.75, 0.27, 0.36, 0.41, 0.1
    m.add(kit.cylinder(0.02, 0.45, (0, -0.2, 0), "y", "bottle", 6))
    turns = [30 * hour + turn for hour in range(12) for turn in ((-4, 4, 15) if hour % 3 == 0 else (-2, 2, 15))]
    ring = lambda r: [(r * math.cos(math.radians(t)), r * math.sin(math.radians(t))) for t in turns]
    hours = kit.loft([[(*p, depth) for p in ring(r)] for r in (radius, inner)], caps=False)
    from_hour = lambda p: abs((math.degrees(math.atan2(p.y, p.x)) + 15) % 30 - 15)
    hours = hours.painted("black", where=lambda p, n: from_hour(p) < 1)
    hands = clock_hands(0.022, (0.255, 120), (0.17, 250))
    dial = hours + (kit.plate(ring(inner), [hands]) + kit.plate(hands, paint="black")).moved(z=depth)
    case = [(radius, -depth), (rim, -depth), (rim, depth), (radius, depth)]
    case = kit.loft([[(*p, z) for p in ring(r)] for r, z in case], "bottle", caps=False)
    m.add((case + both_sides(dial)).welded().moved(y=y))


@kit.model
def water_tap(m):
    """A tiled trough with four taps, under a small roof."""
    m.simple = kit.box((2, 2.2, 0.6), paint="white", stand=True).painted("blue", where=lambda p, n: n.y > 0.9)
    m.add(kit.box((2.0, 0.78, 0.62), (0, 0.39, 0), "white", bevel=0.015))
    m.add(kit.box((2.06, 0.1, 0.68), (0, 0.05, 0), "blue"))
    m.add(kit.box((2.02, 0.12, 0.64), (0, 0.62, 0), "sky"))
    m.add(kit.box((1.84, 0.02, 0.44), (0, 0.775, 0.03), "slate"))
    m.add(
        kit.box((2.0, 0.9, 0.12), (0, 1.2, -0.25), "white", bevel=0.015)
        + kit.box((2.02, 0.14, 0.13), (0, 1.42, -0.25), "sky")
    )
    for x in (-0.72, -0.24, 0.24, 0.72):
        m.add(kit.tube([(x, 1.08, -0.2), (x, 1.08, -0.06), (x, 1.0, -0.04)], 0.02, "marigold", 6), fine=True)
        m.add(kit.box((0.07, 0.015, 0.02), (x, 1.12, -0.1), "marigold"), fine=True)
    m.add(kit.both(kit.box((0.06, 1.6, 0.06), (0.95, 1.5, -0.25), "blue")))
    roof = kit.extrude([(-0.55, 2.3), (0.6, 2.12), (0.6, 2.16), (-0.55, 2.34)], 2.5, along="x", paint="blue")
    m.add(roof)
    m.add(display(1.5, 0.24, "white").moved(0, 1.2, -0.186), m.node("display", (0, 1.2, -0.186)))


@kit.model
def dustbin(m):
    m.simple = kit.box((1.0, 0.8, 0.4), paint="green", stand=True)
    for s, colour in ((-1, "green"), (1, "blue")):
        m.add(
            kit.lathe(
                [(0.17, 0.22), (0.21, 0.78), (0.225, 0.8), (0.2, 0.77), (0.19, 0.74)], (s * 0.28, 0, 0), colour, 10
            )
        )
    m.add(
        kit.both(kit.box((0.05, 0.95, 0.05), (0.55, 0.475, 0), "silver"))
        + kit.box((1.15, 0.05, 0.05), (0, 0.93, 0), "silver")
    )


@kit.model
def tea_stall(m):
    """A kiosk with a striped awning, a stove with its kettle, jars of biscuits, glasses, bananas on a string."""
    m.reach = 0.8
    wide, deep = 2.4, 1.5
    m.simple = kit.box((wide, 2.1, deep), paint="teal", stand=True) + kit.box((2.7, 0.4, 2.2), (0, 2.3, 0.3), "red")
    m.add(kit.box((wide, 0.08, deep), (0, 0.04, 0), "concrete"))
    counter = kit.box((wide, 0.9, 0.5), (0, 0.53, deep / 2 - 0.25), "teal", bevel=0.015)
    m.add(counter + kit.box((wide + 0.1, 0.05, 0.62), (0, 1.0, deep / 2 - 0.24), "wood", bevel=0.012))
    for i in range(5):
        m.add(
            kit.box(
                (0.36, 0.6, 0.02), (-0.92 + i * 0.46, 0.52, deep / 2 + 0.005), "marigold" if i % 2 else "turquoise"
            ),
            fine=True,
        )
    for x in (-wide / 2 + 0.04, wide / 2 - 0.04):
        for z, high in ((-deep / 2 + 0.04, 2.56), (deep / 2 - 0.04, 2.24)):
            m.add(kit.box((0.07, high, 0.07), (x, high / 2, z), "bottle"))
    back = kit.box((wide, 2.3, 0.04), (0, 1.2, -deep / 2 + 0.02), "mint")
    sides = kit.both(kit.box((0.04, 1.0, deep - 0.5), (wide / 2 - 0.03, 0.55, -0.25), "teal"))
    m.add(back + sides)
    for y in (1.25, 1.65, 2.0):
        m.add(kit.box((wide - 0.1, 0.03, 0.26), (0, y, -deep / 2 + 0.16), "wood"))
        x = -wide / 2 + 0.18
        while x < wide / 2 - 0.15:  # tins and packets, as they come
            width, height = m.chance.uniform(0.08, 0.16), m.chance.uniform(0.12, 0.26)
            colour = m.chance.choice(("red", "yellow", "blue", "green", "orange", "white", "magenta", "turquoise"))
            m.add(
                kit.box((width, height, 0.14), (x, y + 0.015 + height / 2, -deep / 2 + 0.16), colour).without(
                    lambda c, n: n.z < -0.5
                ),
                fine=True,
            )
            x += width + m.chance.uniform(0.015, 0.05)
    stripes = 12
    for i in range(stripes):
        a, b = -wide / 2 - 0.15 + i * (wide + 0.3) / stripes, -wide / 2 - 0.15 + (i + 1) * (wide + 0.3) / stripes
        low, high = (2.12, deep / 2 + 0.7), (2.62, -deep / 2 - 0.1)
        colour = "red" if i % 2 else "cream"
        strip = kit.sheet(
            [(a, low[0], low[1]), (a, high[0], high[1]), (b, high[0], high[1]), (b, low[0], low[1])], colour
        )
        flap = kit.sheet(
            [
                (a, low[0], low[1]),
                (b, low[0], low[1]),
                (b, low[0] - 0.16, low[1]),
                ((a + b) / 2, low[0] - 0.22, low[1]),
                (a, low[0] - 0.16, low[1]),
            ],
            colour,
        )
        m.add(kit.two_sided(kit.facing(strip, (0, 1, 0))) + kit.two_sided(kit.facing(flap, (0, 0, 1))))
    top = 1.025
    stove = kit.box((0.5, 0.16, 0.4), (-0.75, top + 0.08, deep / 2 - 0.28), "charcoal", bevel=0.01)
    kettle = kit.lathe(
        [(0.11, 0), (0.15, 0.05), (0.14, 0.13), (0.07, 0.19), (0.06, 0.2), (0.015, 0.23)],
        (-0.75, top + 0.17, deep / 2 - 0.28),
        "silver",
        10,
    )
    spout = kit.tube(
        [
            (-0.64, top + 0.24, deep / 2 - 0.28),
            (-0.53, top + 0.3, deep / 2 - 0.28),
            (-0.49, top + 0.38, deep / 2 - 0.28),
        ],
        0.02,
        "silver",
        5,
    )
    handle = kit.tube(
        [
            (-0.85, top + 0.33, deep / 2 - 0.28),
            (-0.8, top + 0.46, deep / 2 - 0.28),
            (-0.7, top + 0.46, deep / 2 - 0.28),
            (-0.65, top + 0.33, deep / 2 - 0.28),
        ],
        0.012,
        "black",
        4,
    )
    m.add(stove + kettle)
    m.add(spout + handle, fine=True)
    for i, colour in enumerate(("wood", "straw", "terracotta")):
        jar = kit.lathe(
            [(0.09, 0), (0.1, 0.03), (0.1, 0.2), (0.075, 0.23)], (0.05 + i * 0.25, top, deep / 2 - 0.3), colour, 8
        )
        m.add(jar + kit.cylinder(0.08, 0.05, (0.05 + i * 0.25, top + 0.25, deep / 2 - 0.3), "y", "red", 8), fine=True)
    for i in range(6):
        m.add(
            kit.lathe(
                [(0.022, 0), (0.032, 0.09)],
                (-0.35 + i % 3 * 0.08, top, deep / 2 - 0.16 + i // 3 * 0.08),
                "terracotta",
                6,
            ),
            fine=True,
        )
    for i in range(5):
        fruit = [
            (0.98 + 0.03 * i - 0.06, 1.9 - 0.03 * (i % 2), deep / 2 - 0.02),
            (0.98 + 0.05 * i - 0.1, 1.8, deep / 2 + 0.02),
            (0.98 + 0.045 * i - 0.09, 1.71, deep / 2),
        ]
        m.add(kit.tube(fruit, 0.022, "yellow", 5), fine=True)
    m.add(display(1.9, 0.28, "yellow").moved(0, 2.3, -deep / 2 + 0.05), m.node("display", (0, 2.3, -deep / 2 + 0.05)))
    m.add(kit.ball(0.06, (0.3, 2.12, 0.1), "lamp_white", 8, 5, "lamp"), m.node("lamp", (0.3, 2.12, 0.1)))
