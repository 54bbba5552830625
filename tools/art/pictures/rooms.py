"""Rooms that are only seen behind people who talk: three walls and a floor, open towards the eye at +z."""

import math

import kit


def _shell(m, wall, dado, floor, window=(0.0, 1.5, 1.5, 1.2), width=6.0, depth=4.0, height=3.3):
    """The window is (x, y, width, height) of its opening in the back wall."""
    m.shade, m.far, m.fade = 0.6, 0, (0, 0.8, 0.9)
    x, y, w, h = window
    hole = [(x - w / 2, y - h / 2), (x + w / 2, y - h / 2), (x + w / 2, y + h / 2), (x - w / 2, y + h / 2)]
    half = width / 2
    outline = [(-half, 0), (half, 0), (half, height), (-half, height)]
    m.add(kit.plate(outline, [hole], 0.18, (0, 0, -depth / 2), paint=wall, rim="white"))
    for sign in (-1, 1):
        m.add(kit.box((0.1, height, depth), (sign * (half + 0.05), height / 2, 0), wall))
        m.add(kit.box((0.03, 0.95, depth), (sign * (half - 0.012), 0.475, 0), dado))
    for left, right, top in (
        (-half, x - w / 2, 0.95),
        (x + w / 2, half, 0.95),
        (x - w / 2, x + w / 2, min(0.95, y - h / 2)),
    ):
        m.add(kit.box((right - left, top, 0.03), ((left + right) / 2, top / 2, -depth / 2 + 0.012), dado))
    m.add(kit.box((width, 0.1, depth + 1), (0, -0.05, 0.5), floor))
    for i in range(1, 4):
        m.add(kit.box((0.03, h, 0.03), (x - w / 2 + w * i / 4, y, -depth / 2 - 0.06), "dark_wood"))
    m.add(kit.box((w + 0.2, 0.05, 0.22), (x, y - h / 2 - 0.02, -depth / 2 + 0.06), "white"))
    return -depth / 2 + 0.03


def _picture(x, y, width, height, back, frame, *stripes):
    """A framed print of coloured bands, from the foot up."""
    shape = kit.box((width + 0.06, height + 0.06, 0.03), (x, y, back), frame)
    for i, paint in enumerate(stripes):
        part = height / len(stripes)
        shape = shape + kit.box((width, part, 0.012), (x, y - height / 2 + part * (i + 0.5), back + 0.016), paint)
    return shape


def _shelf(x, y, width, back, things):
    shape = kit.box((width, 0.035, 0.24), (x, y, back + 0.12), "wood")
    for i, (paint, high, wide) in enumerate(things):
        at = x - width / 2 + width * (i + 0.5) / len(things)
        shape = shape + kit.cylinder(wide, high, (at, y + 0.018 + high / 2, back + 0.12), paint=paint, sides=10)
    return shape


def _table(x, z, width, depth, height, paint, legs="dark_wood"):
    top = kit.box((width, 0.05, depth), (x, height, z), paint, bevel=0.01)
    places = [(x + i * (width / 2 - 0.06), height / 2, z + j * (depth / 2 - 0.06)) for i in (-1, 1) for j in (-1, 1)]
    return top + kit.repeat(kit.box((0.06, height, 0.06), paint=legs), places)


def _tiffin(x, y, z):
    tin = kit.lathe([(0.01, 0), (0.09, 0.002), (0.094, 0.08), (0.01, 0.086)], paint="silver", sides=12)
    return kit.repeat(tin, [(x, y + 0.088 * i, z) for i in range(4)])


@kit.model
def room_amma(m):
    """The gatekeeper's hut: stove, spices, flags, and lunch for somebody who drives."""
    back = _shell(m, "turquoise", "teal", "terracotta", (0.7, 1.65, 1.5, 1.15))
    m.add(_table(-1.5, back + 0.42, 1.7, 0.7, 0.82, "white"))
    m.add(kit.box((0.62, 0.12, 0.42), (-1.75, 0.91, back + 0.42), "charcoal", bevel=0.02))
    m.add(
        kit.lathe(
            [(0.05, 0), (0.17, 0.01), (0.19, 0.17), (0.20, 0.19), (0.02, 0.22)], (-1.75, 0.98, back + 0.42), "steel", 14
        )
    )
    m.add(_tiffin(-1.02, 0.85, back + 0.42))
    m.add(
        _shelf(
            -1.5,
            1.75,
            1.6,
            back,
            [
                ("marigold", 0.20, 0.06),
                ("red", 0.17, 0.06),
                ("green", 0.20, 0.06),
                ("maroon", 0.15, 0.06),
                ("yellow", 0.19, 0.06),
                ("steel", 0.24, 0.075),
            ],
        )
    )
    m.add(_picture(-1.0, 2.45, 0.36, 0.44, back, "marigold", "sky", "skin", "hair"))
    m.add(_picture(-1.9, 2.45, 0.46, 0.5, back, "white", "white", "ivory", "red"))
    for x, paint in ((1.86, "green"), (2.06, "red")):
        m.add(kit.tube([(x, 0.0, back + 0.35), (x + 0.05, 1.5, back + 0.06)], 0.018, "wood", 6))
        m.add(kit.box((0.07, 0.62, 0.07), (x + 0.04, 1.2, back + 0.12), paint, bevel=0.02))
    m.add(
        kit.lathe(
            [(0.02, 0), (0.16, 0.02), (0.21, 0.28), (0.12, 0.42), (0.14, 0.48), (0.02, 0.48)],
            (1.1, 0, back + 0.5),
            "brick",
            14,
        )
    )


@kit.model
def room_ashok(m):
    """What is left of a cinema."""
    back = _shell(m, "violet", "maroon", "dark_wood", (-1.9, 1.7, 1.1, 1.1))
    m.add(_picture(-0.55, 1.95, 0.85, 1.2, back, "marigold", "red", "orange", "marigold", "navy"))
    m.add(_picture(0.55, 1.95, 0.85, 1.2, back, "white", "teal", "turquoise", "pink", "magenta"))
    for x, y in ((1.55, 2.3), (2.2, 1.75), (1.6, 1.35)):
        m.add(kit.cylinder(0.27, 0.04, (x, y, back + 0.03), "z", "steel", 18))
        holes = [
            (x + 0.15 * math.cos(a), y + 0.15 * math.sin(a), back + 0.055)
            for a in (2 * math.pi * i / 5 for i in range(5))
        ]
        m.add(kit.repeat(kit.cylinder(0.055, 0.012, (0, 0, 0), "z", "charcoal", 10), holes))
    m.add(
        kit.box((1.9, 0.42, 0.75), (0, 0.25, back + 0.7), "red", bevel=0.06)
        + kit.box((1.9, 0.6, 0.22), (0, 0.72, back + 0.38), "red", bevel=0.07)
    )
    m.add(kit.both(kit.box((0.2, 0.62, 0.8), (1.02, 0.36, back + 0.68), "maroon", bevel=0.06)))
    m.add(_table(1.95, back + 0.6, 0.6, 0.5, 0.75, "wood"))
    m.add(
        kit.box((0.30, 0.26, 0.42), (1.95, 0.93, back + 0.6), "charcoal", bevel=0.02)
        + kit.cylinder(0.06, 0.16, (1.95, 0.95, back + 0.88), "z", "silver", 12)
    )


@kit.model
def room(m):
    """Where relief crews sleep."""
    back = _shell(m, "cream", "sky", "wood", (0.5, 1.7, 1.4, 1.15))
    m.add(
        kit.box((2.1, 0.3, 0.95), (-1.75, 0.28, back + 0.55), "white", bevel=0.05)
        + kit.box((1.4, 0.06, 0.99), (-1.42, 0.44, back + 0.55), "blue", bevel=0.02)
    )
    m.add(kit.box((0.42, 0.13, 0.62), (-2.48, 0.48, back + 0.55), "marigold", bevel=0.05))
    m.add(_picture(-1.75, 1.9, 0.9, 0.6, back, "dark_wood", "grass", "sky", "white"))
    m.add(kit.box((0.9, 0.07, 0.04), (2.05, 1.95, back), "dark_wood"))
    for x, paint in ((1.8, "sky"), (2.15, "orange")):
        m.add(kit.box((0.30, 0.85, 0.10), (x, 1.48, back + 0.08), paint, bevel=0.04))
    m.add(_table(0.6, back + 0.4, 0.95, 0.55, 0.74, "wood") + _tiffin(0.32, 0.765, back + 0.4))
    m.add(
        kit.cylinder(0.07, 0.03, (0.85, 0.78, back + 0.4), paint="teal")
        + kit.tube([(0.85, 0.78, back + 0.4), (0.85, 1.1, back + 0.4)], 0.012, "teal", 6)
    )
    m.add(kit.lathe([(0.15, 0), (0.07, 0.15), (0.01, 0.16)], (0.85, 1.06, back + 0.4), "marigold", 12))


@kit.model
def office(m):
    """Control office: a map of the line, files, and a clock that everybody obeys."""
    back = _shell(m, "ivory", "bottle", "slate", (-1.9, 1.7, 1.2, 1.2))
    m.add(kit.box((2.3, 1.15, 0.04), (0.35, 1.95, back), "navy"))
    for y, paint in ((2.25, "lamp_green"), (1.98, "lamp_yellow"), (1.7, "lamp_green")):
        m.add(kit.box((2.1, 0.025, 0.02), (0.35, y, back + 0.025), "white"))
        m.add(
            kit.repeat(
                kit.cylinder(0.03, 0.02, (0, 0, 0), "z", paint, 8, material="lamp"),
                [(-0.55 + 0.45 * i + (y - 2) * 0.5, y, back + 0.035) for i in range(5)],
            )
        )
    m.add(
        kit.cylinder(0.24, 0.05, (2.1, 2.35, back + 0.02), "z", "dark_wood", 20)
        + kit.cylinder(0.20, 0.02, (2.1, 2.35, back + 0.05), "z", "white", 20)
    )
    m.add(
        kit.box((0.02, 0.15, 0.01), (2.1, 2.42, back + 0.065), "black")
        + kit.box((0.11, 0.02, 0.01), (2.15, 2.35, back + 0.065), "black")
    )
    for i in range(3):
        m.add(
            kit.box((0.62, 0.42, 0.5), (2.15, 0.24 + 0.44 * i, back + 0.28), "steel", bevel=0.015)
            + kit.box((0.16, 0.03, 0.03), (2.15, 0.30 + 0.44 * i, back + 0.55), "charcoal")
        )
    m.add(_table(-0.1, back + 0.85, 2.3, 0.8, 0.76, "wood"))
    for i, paint in enumerate(("maroon", "teal", "marigold", "maroon", "blue")):
        m.add(
            kit.box((0.36, 0.05, 0.27), (-0.85, 0.81 + 0.052 * i, back + 0.85), paint).turned(
                y=5 * (i % 3) - 5, about=(-0.85, 0, back + 0.85)
            )
        )
    m.add(
        kit.box((0.26, 0.09, 0.2), (0.55, 0.83, back + 0.85), "red", bevel=0.03)
        + kit.box((0.30, 0.045, 0.07), (0.55, 0.90, back + 0.85), "red", bevel=0.02)
    )
