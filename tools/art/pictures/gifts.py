"""What people hand over in the stories, each on a table of its own. Upright things lean back a little."""

import math

import kit


def _table(m, cloth="cream"):
    m.shade, m.reach, m.far, m.fade = 0.55, 0.4, 0, (0, 0, 1)
    m.add(kit.box((3.0, 0.04, 3.0), (0, -0.02, 0), cloth))
    m.add(kit.box((3.0, 2.0, 0.04), (0, 1.0, -0.9), kit.mix(cloth, "white", 0.3)))


def _leaning(shape, by=-20):
    return shape.turned(x=by).moved(z=-0.05)


def _sheet(width, height, paint, edge=None):
    shape = kit.box((width, height, 0.006), (0, height / 2, 0), edge or paint)
    return shape + kit.box((width - 0.03, height - 0.03, 0.006), (0, height / 2, 0.002), paint) if edge else shape


def _line(y, left, right, paint="slate", z=0.007, thick=0.006):
    return kit.box((right - left, thick, 0.002), ((left + right) / 2, y, z), paint)


def _scribble(y, size=1.0, paint="blue", z=0.008):
    path = [(size * (-0.11 + 0.022 * i), y + size * 0.035 * math.sin(2.2 * i) * (1.3 - 0.08 * i), z) for i in range(11)]
    return kit.tube(path, 0.0035, paint, 5)


def _folded(paint, width=0.36, depth=0.44, high=0.09):
    return kit.box((width, high, depth), (0, 0, 0), paint, bevel=0.025, stand=True)


@kit.model
def gift_uniform(m):
    _table(m, "sand")
    m.add(
        _folded("sky")
        + kit.both(
            kit.box((0.11, 0.02, 0.07), (0.065, 0.1, 0.16), "white", bevel=0.006).turned(y=-22, about=(0.065, 0, 0.16))
        )
    )
    m.add(
        kit.both(
            kit.box((0.045, 0.016, 0.11), (0.14, 0.098, 0.10), "navy")
            + kit.box((0.045, 0.018, 0.014), (0.14, 0.099, 0.07), "marigold")
        )
    )
    m.add(kit.box((0.06, 0.012, 0.025), (-0.08, 0.097, -0.02), "marigold"))


@kit.model
def gift_suit(m):
    _table(m, "ivory")
    m.add(
        _folded("slate", 0.48, 0.52, 0.12)
        + kit.box((0.12, 0.02, 0.30), (0, 0.125, 0.11), "white")
        + kit.box((0.035, 0.024, 0.28), (0, 0.128, 0.11), "red")
    )
    m.add(
        kit.both(
            kit.box((0.07, 0.026, 0.32), (0.075, 0.128, 0.11), "charcoal", bevel=0.006).turned(
                y=9, about=(0.075, 0, 0.11)
            )
        )
    )


@kit.model
def gift_radio(m):
    """A guard's walkie-talkie."""
    _table(m, "sand")
    body = kit.box((0.12, 0.21, 0.05), (0, 0.105, 0), "charcoal", bevel=0.012)
    body += kit.box((0.082, 0.045, 0.006), (0, 0.168, 0.025), "sprout")
    for i in range(5):
        body += _line(0.045 + 0.018 * i, -0.038, 0.038, "black", z=0.026, thick=0.008)
    body += kit.cylinder(0.011, 0.15, (-0.038, 0.28, 0), paint="black")
    body += kit.cylinder(0.014, 0.022, (0.034, 0.22, 0), paint="marigold")
    m.add(_leaning(body, -16).moved(z=0.14))


@kit.model
def gift_safety_kit(m):
    """A vest with its reflecting bands, and a helmet beside it."""
    _table(m, "ivory")
    half = [(0.004, 0.0), (0.135, 0.0), (0.14, 0.19), (0.105, 0.235), (0.108, 0.33), (0.058, 0.345), (0.004, 0.22)]
    front = kit.plate(half, thickness=0.02, paint="orange")
    front += kit.box((0.128, 0.026, 0.006), (0.071, 0.055, 0), "yellow")
    front += kit.box((0.131, 0.026, 0.006), (0.0725, 0.125, 0), "yellow")
    front += kit.box((0.024, 0.115, 0.006), (0.083, 0.205, 0.002), "yellow")
    back = kit.plate([(-0.1, 0.1), (0.1, 0.1), (0.1, 0.33), (0.055, 0.342), (-0.055, 0.342), (-0.1, 0.33)], paint="rust")
    m.add((kit.both(front) + back.moved(z=-0.03)).turned(x=-50).moved(x=-0.06, z=0.13))
    dome = [(0.075 * math.cos(a), 0.075 * math.sin(a)) for a in (math.pi / 2 * i / 7 for i in range(8))]
    m.add(kit.lathe([(0.094, 0.0), (0.094, 0.007), *dome[:-1], (0.002, 0.075)], (0.165, 0.0, 0.06), "yellow", 20))


@kit.model
def gift_crackers(m):
    _table(m, "turquoise")
    for i in range(6):
        for side in (-1, 1):
            m.add(
                kit.cylinder(0.022, 0.13, (side * 0.075, 0.03, -0.16 + 0.06 * i), "x", "red", 9)
                + kit.cylinder(0.0225, 0.02, (side * 0.11, 0.03, -0.16 + 0.06 * i), "x", "marigold", 9)
            )
    m.add(kit.tube([(0, 0.04, -0.2), (0, 0.045, 0.0), (0.02, 0.05, 0.2), (0.08, 0.06, 0.27)], 0.006, "white", 5))


@kit.model
def gift_punch(m):
    """A boxing glove."""
    _table(m, "sky")
    m.add(
        kit.ball(0.125, (0, 0.235, 0), "red", 16, 10, squash=1.05)
        + kit.cylinder(0.085, 0.12, (0, 0.09, 0), paint="white", sides=16)
        + kit.cylinder(0.092, 0.05, (0, 0.03, 0), paint="red", sides=16)
    )
    m.add(kit.ball(0.058, (0.115, 0.205, 0.045), "red", 12, 8, squash=1.25))


@kit.model
def gift_medal(m):
    _table(m, "navy")
    ribbon = kit.both(kit.box((0.045, 0.24, 0.008), (0.045, 0.27, 0), "orange").turned(z=14, about=(0.045, 0.27, 0)))
    disc = kit.cylinder(0.085, 0.016, (0, 0.1, 0.01), "z", "marigold", 24) + kit.cylinder(
        0.066, 0.006, (0, 0.1, 0.02), "z", "yellow", 24
    )
    wheel = kit.repeat(kit.box((0.009, 0.10, 0.006), paint="marigold"), [(0, 0.1, 0.025)]) + kit.box(
        (0.10, 0.009, 0.006), (0, 0.1, 0.025), "marigold"
    )
    m.add(_leaning(ribbon + disc + wheel))


@kit.model
def gift_donation(m):
    """What the signalmen put together."""
    _table(m, "mint")
    m.add(
        kit.lathe(
            [(0.01, 0), (0.12, 0.004), (0.12, 0.20), (0.125, 0.205), (0.125, 0.235), (0.01, 0.24)],
            (-0.03, 0, -0.04),
            "teal",
            18,
        )
    )
    m.add(
        kit.box((0.08, 0.008, 0.016), (-0.03, 0.242, -0.04), "black")
        + kit.box((0.13, 0.09, 0.012), (-0.03, 0.11, 0.083), "white")
        + kit.box((0.03, 0.06, 0.012), (-0.03, 0.11, 0.086), "red")
        + kit.box((0.06, 0.03, 0.013), (-0.03, 0.11, 0.086), "red")
    )
    m.add(
        kit.repeat(
            kit.cylinder(0.028, 0.009, paint="marigold", sides=14),
            [(0.15, 0.005 + 0.01 * i, 0.08) for i in range(5)] + [(0.2, 0.005, 0.15), (0.1, 0.005, 0.17)],
        )
    )


@kit.model
def gift_autograph(m):
    _table(m, "wood")
    m.add(
        _sheet(0.30, 0.22, "white").turned(x=-86).moved(0, 0.01, 0.10)
        + _scribble(0.11, 1.1, "magenta").turned(x=-86).moved(0, 0.014, 0.10)
    )
    m.add(kit.tube([(0.09, 0.02, 0.12), (0.22, 0.035, -0.02)], 0.009, "navy", 7))


@kit.model
def gift_autograph_framed(m):
    _table(m, "pink")
    star = [
        (
            0.03 * (1 if i % 2 else 2.1) * math.sin(math.pi * i / 5),
            0.03 * (1 if i % 2 else 2.1) * math.cos(math.pi * i / 5),
        )
        for i in range(10)
    ]
    picture = (
        _sheet(0.36, 0.30, "white", "dark_wood")
        + kit.extrude(star, 0.008, (0, 0.205, 0.01), "z", "marigold")
        + _scribble(0.095, 1.2, "magenta", 0.012)
    )
    m.add(_leaning(picture, -12))


@kit.model
def gift_certificate(m):
    _table(m, "bottle")
    page = _sheet(0.40, 0.29, "white", "marigold") + _line(0.235, -0.10, 0.10, "navy", thick=0.016)
    page = (
        page
        + kit.join([_line(0.19 - 0.026 * i, -0.14 + 0.01 * i, 0.14 - 0.01 * i) for i in range(3)])
        + _scribble(0.065, 0.6).moved(-0.09)
    )
    m.add(_leaning(page + kit.cylinder(0.028, 0.012, (0.11, 0.07, 0.01), "z", "red", 14), -14))


@kit.model
def gift_letter(m):
    _table(m, "terracotta")
    page = _sheet(0.26, 0.25, "white").moved(0, 0.07, -0.012) + kit.join(
        [_line(0.27 - 0.026 * i, -0.09, 0.09 - 0.03 * (i == 3), z=-0.004) for i in range(4)]
    )
    envelope = kit.box((0.34, 0.20, 0.012), (0, 0.10, 0), "cream") + kit.box(
        (0.045, 0.055, 0.004), (0.125, 0.155, 0.008), "blue"
    )
    m.add(
        _leaning(
            page + envelope + _line(0.09, -0.10, 0.04, "navy", 0.008) + _line(0.065, -0.10, 0.0, "navy", 0.008), -14
        )
    )


@kit.model
def gift_bat(m):
    _table(m, "grass")
    bat = kit.box((0.11, 0.5, 0.045), (0, 0.27, 0), "straw", bevel=0.014) + kit.cylinder(
        0.017, 0.24, (0, 0.62, 0), paint="red", sides=9
    )
    m.add(bat.turned(x=-78).turned(y=38).moved(0.19, 0.03, 0.24) + kit.ball(0.037, (0.15, 0.037, 0.16), "red", 12, 8))
