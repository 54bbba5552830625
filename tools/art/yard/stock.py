"""The shunting yard's own vehicles. They are seen from far above, so each is known by its roof's colour and shape, and
each is a single draw call. The wagons are four-wheelers, 6.4 m over their buffers and the same from both ends."""

import math

import kit
from palette import mix
from town.masonry import pane
from vehicles import running_gear

REACH, BODY, WIDTH = 3.2, 2.75, 1.6  # half of the length over the buffers, of the body's length and of its width
FLOOR, EAVES = 1.25, 3.15


def four_sides(shape):
    return kit.both(kit.both(shape), "z")


def on_sides(flat, width=WIDTH):
    """Flat shapes drawn in (z, y), on both side walls."""
    return kit.both(kit.join(flat).moved(z=width + 0.025).turned(y=90))


def on_ends(flat, length=BODY):
    return kit.both(kit.join(flat).moved(z=length + 0.025), "z")


def chassis(m, body=BODY, reach=REACH, axles=(-1.6, 1.6), wheel=0.5, beam="charcoal"):
    m.far, m.shade, m.dusty = 0, 0.6, (0.2, 1.6, 0.2)
    m.add(kit.box((2 * WIDTH - 0.2, 0.36, 2 * body - 0.1), (0, FLOOR - 0.18, 0), "charcoal"))
    end = kit.box((2 * WIDTH - 0.1, 0.44, 0.14), (0, FLOOR - 0.22, body - 0.05), beam)
    end += running_gear.buffers(body, length=reach - body)
    end += kit.box((0.24, 0.22, reach - body), (0, 1.03, (reach + body) / 2), "black")
    m.add(kit.both(end, "z"))
    for z in axles:
        guard = kit.extrude(
            [(-0.45, 0.92), (0.45, 0.92), (0.16, 0.32), (-0.16, 0.32)], 0.08, (1.12, 0, z), "x", "black"
        )
        guard += kit.box((0.14, 0.1, 1.3), (1.22, 0.76, z), "slate") + kit.box(
            (0.2, 0.26, 0.26), (1.24, wheel, z), "silver"
        )
        m.add(running_gear.wheelset(wheel, 12).moved(0, wheel, z) + kit.both(guard))


def arched(half_width, foot, rise, steps=8):
    """A roof's outline in (x, y)."""
    turn = [math.pi * i / steps for i in range(steps + 1)]
    return [(half_width * math.cos(a), foot + rise * math.sin(a) ** 0.8 if 0 < a < 3.1 else foot) for a in turn]


def coach_body(m, paint, band):
    chassis(m)
    walls = kit.box((2 * WIDTH, EAVES - FLOOR, 2 * BODY), (0, FLOOR, 0), paint, stand=True).cut("y", [2.05, 2.95])
    m.add(walls.painted(band, where=lambda c, n: 2.05 < c.y < 2.95))
    windows = [pane(0.62, 0.62, z, 2.2) for z in (-2.1, -1.15, 1.15, 2.1)]
    door = [pane(0.9, 1.75, 0, FLOOR + 0.05, mix(paint, "black", 0.35)), pane(0.5, 0.6, 0, 2.22, z=0.02)]
    m.add(on_sides(windows + door) + on_ends([pane(0.7, 0.62, x, 2.2) for x in (-0.8, 0.8)]))
    m.add(kit.both(kit.box((0.3, 0.06, 1.3), (WIDTH, 0.75, 0), "silver")))


@kit.model
def yard_blue_coach(m):
    """A round blue roof with a row of white ventilators."""
    blue = (0.02, 0.2, 0.72)
    coach_body(m, "blue", "sky")
    roof = kit.extrude(arched(WIDTH + 0.07, EAVES, 0.7), 2 * BODY + 0.16, paint=blue)
    ribs = [
        kit.extrude(arched(WIDTH + 0.1, EAVES, 0.73), 0.1, (0, 0, z), paint=mix(blue, "sky", 0.3))
        for z in (-2.75, -0.92, 0.92, 2.75)
    ]
    cowl = kit.lathe([(0.22, 0), (0.22, 0.12), (0.4, 0.14), (0.3, 0.28), (0.02, 0.34)], paint="white", sides=10)
    m.add(roof + kit.join(ribs) + kit.repeat(cowl, [(0, EAVES + 0.66, z) for z in (-1.83, 0, 1.83)]))


@kit.model
def yard_red_coach(m):
    """A wine-red roof with a long cream clerestory."""
    wine = mix("maroon", "magenta", 0.22)
    coach_body(m, mix("maroon", "red", 0.4), "cream")
    m.add(kit.extrude(arched(WIDTH + 0.07, EAVES, 0.45), 2 * BODY + 0.16, paint=mix(wine, "red", 0.3)))
    m.add(kit.box((0.9, 0.4, 4.2), (0, EAVES + 0.3, 0), wine, stand=True))
    m.add(on_sides([pane(0.5, 0.18, z * 0.8, EAVES + 0.48) for z in range(-2, 3)], 0.45))
    m.add(kit.extrude(arched(0.56, EAVES + 0.7, 0.16, 4), 4.5, paint="cream"))


@kit.model
def yard_tanker(m):
    """A white barrel with black straps and a dome."""
    chassis(m)
    radius, middle = 1.3, 2.55
    half = [(radius, 0.45), (radius, 2.1), (1.12, 2.45), (0.65, 2.66), (0.04, 2.72)]
    barrel = kit.lathe([(r, -y) for r, y in half[::-1]] + half, paint="white", sides=18).turned(x=90).moved(y=middle)
    m.add(barrel.painted("teal", where=lambda c, n: abs(c.z) < 0.4))
    strap = kit.cylinder(radius + 0.03, 0.2, (0, middle, 1.6), "z", "black", 18, caps=False)
    m.add(kit.both(strap + kit.box((2.3, 0.6, 0.5), (0, 1.5, 1.6), "black"), "z"))
    m.add(kit.lathe([(0.55, 0), (0.55, 0.36), (0.36, 0.48), (0.02, 0.52)], (0, middle + radius - 0.16, 0), "charcoal"))
    climb = lambda z: [(1.5, 0.8, z), (1.45, 3.0, z), (1.05, 3.6, z), (0.5, 3.95, z)]
    rungs = [kit.box((0.05, 0.05, 0.56), (1.48, 1.0 + i * 0.38, 0), "silver") for i in range(6)]
    m.add(kit.both(kit.join([kit.tube(climb(z), 0.04, "silver", 4) for z in (-0.28, 0.28)], rungs)))


@kit.model
def yard_van(m):
    """Planked walls under a ribbed green gable."""
    chassis(m)
    green, ridge = (0.035, 0.21, 0.08), EAVES + 0.7
    walls = kit.extrude(
        [(-WIDTH, FLOOR), (WIDTH, FLOOR), (WIDTH, EAVES), (0, ridge), (-WIDTH, EAVES)], 2 * BODY, paint="green"
    )
    walls = walls.cut("y", [FLOOR + 0.38 * i for i in range(1, 6)])
    m.add(walls.painted(mix("green", "bottle", 0.4), where=lambda c, n: int((c.y - FLOOR) / 0.38) % 2))
    slope = lambda lift: [
        (0, ridge + lift),
        (WIDTH + 0.12, EAVES - 0.05 + lift),
        (WIDTH + 0.12, EAVES - 0.08),
        (0, ridge - 0.03),
    ]
    ribs = [kit.extrude(slope(0.17), 0.16, (0, 0, i * 0.91), paint=mix(green, "mint", 0.3)) for i in range(-3, 4)]
    m.add(kit.both(kit.extrude(slope(0.08), 2 * BODY + 0.16, paint=green) + kit.join(ribs)))
    brace = lambda way: kit.sheet(
        [
            (-0.85 * way - 0.08, 1.4, 0.05),
            (-0.85 * way + 0.08, 1.4, 0.05),
            (0.85 * way + 0.08, 2.9, 0.05),
            (0.85 * way - 0.08, 2.9, 0.05),
        ],
        "cream",
    )
    m.add(
        on_sides([pane(2.1, 1.7, 0, 1.3, "cream"), pane(1.84, 1.46, 0, 1.42, "bottle", z=0.025), brace(1), brace(-1)])
    )
    m.add(four_sides(kit.box((0.14, EAVES - FLOOR, 0.14), (WIDTH - 0.03, FLOOR, BODY - 0.03), "bottle", stand=True)))


def wasp_stripes(width, low, high, count):
    """A flat panel of slanted stripes that faces +z."""
    step, lean = width / count, (high - low) * 0.6
    inside = lambda x: max(-width / 2, min(width / 2, x))
    stripes = []
    for i in range(-math.ceil(lean / step), count):
        x = i * step - width / 2
        corners = [(x, low), (x + step, low), (x + step + lean, high), (x + lean, high)]
        stripes.append(kit.sheet([(inside(u), v, 0) for u, v in corners], "black" if i % 2 else "marigold"))
    return kit.join(stripes)


@kit.model
def yard_shunter(m):
    """The player's engine, 11.1 m over its buffers: the only orange thing on the rails, with wasp stripes on its ends."""
    orange, length, deck, cab = (0.95, 0.24, 0.015), 5.05, 1.5, -2.2
    chassis(m, length, 5.55, (-2.1, 0, 2.1), 0.58, "red")
    m.add(
        kit.box((2 * WIDTH + 0.1, deck - FLOOR, 2 * length), (0, FLOOR, 0), "white", stand=True).painted(
            "charcoal", where=lambda c, n: n.y > 0.5
        )
    )
    m.add(kit.both(kit.box((0.1, 0.16, 4.6), (1.42, 0.42, 0), "red")))
    m.add(kit.both(wasp_stripes(2 * WIDTH, 0, 0.55, 8).turned(x=-90).moved(0, deck + 0.02, length), "z"))

    def bonnet(start, end, top):
        outline = [
            (-1.1, deck),
            (1.1, deck),
            (1.1, top - 0.3),
            (0.8, top),
            (0.24, top + 0.04),
            (-0.24, top + 0.04),
            (-0.8, top),
            (-1.1, top - 0.3),
        ]
        shape = kit.extrude(outline, end - start, (0, 0, (start + end) / 2), paint=orange).cut("y", [1.85, 2.1])
        return shape.painted("white", where=lambda c, n: 1.85 < c.y < 2.1 or (n.y > 0.9 and abs(c.x) < 0.1))

    m.add(bonnet(cab + 1.2, 4.45, 3.1) + bonnet(-4.45, cab - 1.2, 2.8))
    m.add(on_ends([wasp_stripes(2.1, deck + 0.05, 2.45, 6)], 4.45))
    doors = [
        pane(0.7, 0.08, z * 0.95 - 1.75, y, mix(orange, "black", 0.7)) for z in range(-2, 3) for y in (2.25, 2.42, 2.59)
    ]
    m.add(on_sides(doors, 1.1))
    walls = kit.box((2 * WIDTH - 0.1, 2.4, 2.5), (0, deck, cab), orange, stand=True).cut("y", [1.85, 2.1])
    m.add(walls.painted("white", where=lambda c, n: 1.85 < c.y < 2.1))
    glazing = on_sides([pane(0.85, 0.8, z, 2.8) for z in (-0.55, 0.55)], WIDTH - 0.05)
    m.add((glazing + on_ends([pane(0.8, 0.55, x, 3.2) for x in (-0.98, 0, 0.98)], 1.25)).moved(z=cab))
    roof = kit.extrude(arched(WIDTH + 0.08, 3.9, 0.36), 2.9, (0, 0, cab), paint=orange).cut("x", [-0.24, 0.24])
    m.add(roof.painted("white", where=lambda c, n: abs(c.x) < 0.24))
    m.add(kit.lathe([(0.24, 0), (0.22, 0.25), (0.02, 0.36)], (0, 4.24, cab), "marigold", 8))
    m.add(kit.cylinder(0.24, 0.9, (0, 3.5, 0.9), "y", "black", 10, top=0.32))
    m.add(
        kit.cylinder(0.68, 0.14, (0, 3.16, 3.2), "y", "silver", 14)
        + kit.cylinder(0.56, 0.16, (0, 3.18, 3.2), "y", "black", 14)
    )
    m.add(kit.join([kit.box((1.1, 0.03, 0.1), paint="grey").turned(y=a) for a in (0, 60, 120)]).moved(0, 3.28, 3.2))
    for y, z in ((2.8, 4.5), (2.65, -4.5)):
        m.add(
            kit.cylinder(0.2, 0.3, (0, y, z), "z", "silver", 8).painted("lamp_white", where=lambda c, n: abs(n.z) > 0.9)
        )
    posts = [kit.box((0.06, 0.9, 0.06), (1.55, deck, z), "white", stand=True) for z in (-0.6, 1.0, 2.6, 4.2)]
    m.add(kit.both(kit.join(posts) + kit.box((0.07, 0.07, 4.86), (1.55, deck + 0.9, 1.8), "white")))
    m.node("exhaust", (0, 3.95, 0.9))
