"""What waits at level crossings, looking towards +z. The nodes wheels_front and wheels_back turn about their axles."""

import math

import kit


def _settings(m, height):
    m.reach, m.shade, m.fade, m.dusty, m.far = 1.2, 0.5, (0, height, 0.88), (0.1, 0.8, 0.25), 0.12


def _wheel(m, node, at, radius, width, hub="silver", sides=14):
    tyre = kit.cylinder(radius, width, at, "x", "charcoal", sides, bevel=radius * 0.12)
    side = math.copysign(1, at[0]) if at[0] else 1
    disc = kit.cylinder(radius * 0.58, width * 0.3, (at[0] + side * width * 0.42, at[1], at[2]), "x", hub, 10)
    m.add(tyre + disc, node)
    m.add(
        kit.cylinder(radius * 0.2, width * 0.3, (at[0] + side * width * 0.52, at[1], at[2]), "x", "red", 6),
        node,
        fine=True,
    )


def _arch(x, y, z, radius, paint="black"):
    """The dark wheel house, drawn on the side of the body."""
    outline = [(radius * math.cos(a), radius * math.sin(a)) for a in (math.pi * i / 8 for i in range(9))]
    outline = [(z + u, y + v) for u, v in outline] + [(z - radius, y - 0.2), (z + radius, y - 0.2)]
    return kit.plate(outline, facing="x" if x > 0 else "-x", at=(x, 0, 0), paint=paint)


@kit.model
def bus(m):
    """The red and cream bus that links the villages, luggage on its roof."""
    _settings(m, 3)
    length, width = 10.2, 2.5
    shell = kit.extrude(kit.rounded(width, 2.50, 0.28, 3, (0, 1.83)), length, paint="cream", bevel=0.10)
    shell = shell.cut("y", [1.12, 1.50, 1.60])
    shell = shell.painted("red", where=lambda p, n: p.y < 1.12).painted(
        "marigold", where=lambda p, n: 1.50 < p.y < 1.60
    )
    m.add(shell)
    for side in (-1, 1):
        x = side * (width / 2 + 0.012)
        for i in range(7):
            z = -4.35 + 1.18 * i
            if side < 0 and i == 6:
                continue  # the door
            outline = [(z, 1.74), (z + 1.02, 1.74), (z + 1.02, 2.58), (z, 2.58)]
            m.add(kit.plate(outline, facing="x" if side > 0 else "-x", at=(x, 0, 0), paint="glass"))
            m.add(kit.box((0.03, 0.035, 1.02), (x, 2.16, z + 0.51), "silver"), fine=True)
        for z in (-2.9, 3.0):
            m.add(_arch(x, 0.62, z, 0.60))
    door = [(2.60, 0.75), (3.55, 0.75), (3.55, 2.62), (2.60, 2.62)]
    m.add(kit.plate([(z + 1.05, y) for z, y in door], facing="-x", at=(-width / 2 - 0.012, 0, 0), paint="maroon"))
    m.add(
        kit.plate(
            [(3.78, 1.55), (4.47, 1.55), (4.47, 2.5), (3.78, 2.5)],
            facing="-x",
            at=(-width / 2 - 0.02, 0, 0),
            paint="glass",
        ),
        fine=True,
    )
    front, back = length / 2 + 0.012, -length / 2 - 0.012
    for x in (-0.57, 0.57):
        m.add(
            kit.plate(
                [(x - 0.53, 1.68), (x + 0.53, 1.68), (x + 0.50, 2.58), (x - 0.50, 2.58)],
                at=(0, 0, front),
                paint="glass",
            )
        )
    m.add(kit.box((1.7, 0.28, 0.06), (0, 2.83, length / 2), "black"), fine=True)
    m.add(
        kit.plate(
            [(-0.75, 2.74), (0.75, 2.74), (0.75, 2.93), (-0.75, 2.93)],
            at=(0, 0, front + 0.03),
            paint="lamp_yellow",
            material="lamp",
        ),
        m.node("lamp_sign"),
    )
    m.add(kit.plate([(-0.62, 0.98), (0.62, 0.98), (0.62, 1.40), (-0.62, 1.40)], at=(0, 0, front), paint="charcoal"))
    m.add(
        kit.repeat(kit.box((1.24, 0.035, 0.03), paint="silver"), [(0, 1.06 + 0.09 * i, front) for i in range(4)]),
        fine=True,
    )
    m.add(
        kit.plate([(1.0, 1.75), (-1.0, 1.75), (-1.0, 2.55), (1.0, 2.55)], at=(0, 0, 0), paint="glass")
        .flipped()
        .moved(0, 0, back)
    )
    for z in (front + 0.05, back - 0.05):
        m.add(kit.box((2.46, 0.22, 0.16), (0, 0.70, z), "charcoal", bevel=0.03))
    head, tail = m.node("lamp_head"), m.node("lamp_tail")
    for x in (-0.93, 0.93):
        m.add(kit.cylinder(0.16, 0.05, (x, 1.18, front), "z", "silver", 10))
        m.add(
            kit.plate(kit.circle(0.125, 10, (x, 1.18)), at=(0, 0, front + 0.03), paint="lamp_white", material="lamp"),
            head,
        )
        m.add(
            kit.plate(kit.circle(0.09, 8, (x, 1.18)), paint="lamp_red", material="lamp")
            .turned(y=180)
            .moved(0, 0, back - 0.01),
            tail,
        )
        m.add(kit.box((0.06, 0.42, 0.24), (x * 1.5, 2.18, 5.0), "black", bevel=0.02), fine=True)
        m.add(kit.tube([(x * 1.32, 2.55, 4.9), (x * 1.5, 2.42, 5.0)], 0.02, "black", 4), fine=True)
    # the roof rack, always full
    for x in (-0.95, 0.95):
        m.add(kit.tube([(x, 3.1, -4.2), (x, 3.36, -4.2), (x, 3.36, 0.6), (x, 3.1, 0.6)], 0.025, "steel", 4), fine=True)
    for size, at, paint in (
        ((0.9, 0.45, 0.6), (-0.3, 3.08, -3.5), "teal"),
        ((0.8, 0.38, 1.1), (0.45, 3.08, -2.5), "brick"),
        ((1.2, 0.30, 0.7), (-0.2, 3.08, -1.4), "straw"),
        ((0.6, 0.50, 0.5), (0.35, 3.08, -0.4), "violet"),
    ):
        m.add(kit.box(size, at, paint, stand=True, bevel=0.06).turned(y=at[2] * 9, about=at))
    for name, z in (("wheels_front", 3.0), ("wheels_back", -2.9)):
        axle = m.node(name, (0, 0.48, z))
        for x in (-1.13, 1.13):
            _wheel(m, axle, (x, 0.48, z), 0.48, 0.28)


@kit.model
def auto_rickshaw(m):
    """Three wheels, a canvas top, and room for more people than seats."""
    _settings(m, 1.8)
    m.smooth = 45
    half = 0.64

    def tapered(shape):
        return shape.warped(lambda p: kit.Vector((p.x * (1 - 0.52 * max(0, p.z - 0.35) / 0.85), p.y, p.z)))

    tub = [(-1.28, 0.42), (-1.10, 0.30), (0.42, 0.30), (0.42, 0.42), (-0.38, 0.44), (-0.42, 0.90), (-1.24, 0.94)]
    m.add(kit.extrude(tub, 2 * half, along="x", paint="green", bevel=0.02))
    cowl = [
        (0.38, 0.30),
        (1.00, 0.52),
        (1.14, 0.80),
        (1.06, 1.06),
        (0.92, 1.12),
        (0.86, 0.98),
        (0.70, 0.44),
        (0.38, 0.42),
    ]
    m.add(tapered(kit.extrude(cowl, 2 * half, along="x", paint="green")).bevelled(0.02))
    m.add(kit.box((1.16, 0.14, 0.50), (0, 0.90, -0.72), "maroon", stand=True, bevel=0.03))
    m.add(kit.box((1.16, 0.50, 0.12), (0, 1.00, -1.05), "maroon", stand=True, bevel=0.03))
    m.add(kit.box((0.50, 0.12, 0.34), (0, 0.74, 0.05), "black", stand=True, bevel=0.02))
    m.add(kit.box((0.30, 0.34, 0.24), (0, 0.40, 0.05), "charcoal", stand=True))
    top = [
        (-1.26, 0.94),
        (-1.22, 1.44),
        (-1.06, 1.66),
        (-0.50, 1.74),
        (0.40, 1.73),
        (0.82, 1.62),
        (0.80, 1.57),
        (0.40, 1.67),
        (-0.50, 1.68),
        (-1.02, 1.60),
        (-1.16, 1.42),
        (-1.20, 0.94),
    ]
    m.add(kit.extrude(top, 2 * half + 0.04, along="x", paint="yellow"))
    for side in (-1, 1):
        facing = "x" if side > 0 else "-x"
        quarter = [(-1.24, 0.92), (-0.72, 0.92), (-0.60, 1.68), (-1.04, 1.64), (-1.21, 1.42)]
        for out, look in ((0.0, facing), (-0.012, "-x" if side > 0 else "x")):
            m.add(kit.plate(quarter, facing=look, at=(side * (half + out), 0, 0), paint="yellow"))
        m.add(kit.tube([(side * 0.53, 1.06, 0.86), (side * 0.58, 1.62, 0.76)], 0.022, "black", 5))
        m.add(kit.tube([(side * 0.62, 0.42, -0.36), (side * 0.62, 1.68, -0.48)], 0.022, "black", 5))
        m.add(kit.box((0.10, 0.12, 0.03), (side * 0.66, 1.20, 0.90), "black"), fine=True)
        m.add(kit.box((0.30, 0.05, 0.60), (side * 0.56, 0.50, -0.84), "black"))
    m.add(
        kit.plate([(-0.52, 1.08), (0.52, 1.08), (0.56, 1.58), (-0.56, 1.58)], paint="glass", material="glass")
        .turned(x=-11, about=(0, 1.08, 0))
        .moved(0, 0, 0.87)
    )
    m.add(tapered(kit.box((1.30, 0.06, 0.06), (0, 0.62, 1.04), "yellow")), fine=True)
    m.add(kit.tube([(-0.26, 1.14, 0.62), (0.26, 1.14, 0.62)], 0.022, "black", 5), fine=True)
    m.add(
        kit.plate([(-0.20, 0), (0.20, 0), (0.20, 0.11), (-0.20, 0.11)], paint="white")
        .turned(y=180)
        .moved(0, 0.55, -1.285),
        fine=True,
    )
    head, tail = m.node("lamp_head"), m.node("lamp_tail")
    m.add(kit.cylinder(0.105, 0.10, (0, 0.93, 1.12), "z", "silver", 10))
    m.add(kit.plate(kit.circle(0.088, 10, (0, 0.93)), at=(0, 0, 1.176), paint="lamp_white", material="lamp"), head)
    for x in (-0.5, 0.5):
        m.add(
            kit.plate(
                [(x - 0.06, 0.66), (x + 0.06, 0.66), (x + 0.06, 0.78), (x - 0.06, 0.78)],
                paint="lamp_red",
                material="lamp",
            )
            .turned(y=180)
            .moved(0, 0, -1.29),
            tail,
        )
    front = m.node("wheels_front", (0, 0.23, 0.98))
    _wheel(m, front, (0, 0.23, 0.98), 0.23, 0.11, sides=12)
    m.add(
        kit.extrude(
            [(0.30 * math.cos(a), 0.30 * math.sin(a)) for a in (math.pi * i / 6 for i in range(7))],
            0.17,
            along="x",
            paint="yellow",
        ).moved(0, 0.26, 0.98)
    )
    back = m.node("wheels_back", (0, 0.23, -0.84))
    for x in (-0.56, 0.56):
        _wheel(m, back, (x, 0.23, -0.84), 0.23, 0.12, sides=12)


@kit.model
def ambulance(m):
    """A white van with a red stripe; its beacon is a lamp, and its back doors stand open."""
    _settings(m, 2.2)
    half = 0.92
    side = [
        (-2.45, 0.42), (2.20, 0.42), (2.42, 0.60), (2.44, 0.98), (2.30, 1.12), (1.72, 1.26), (1.02, 2.08), (0.80, 2.20),
        (-2.36, 2.24), (-2.45, 2.14),
    ]
    shell = kit.extrude(side, 2 * half, along="x", paint="white", bevel=0.05).cut("y", [0.92, 1.10])
    m.add(shell.painted("red", where=lambda p, n: 0.92 < p.y < 1.10 and abs(n.x) > 0.5))
    m.add(kit.plate([(-0.78, 1.32), (0.78, 1.32), (0.70, 2.02), (-0.70, 2.02)], paint="glass")
          .warped(lambda p: kit.Vector((p.x, p.y, 1.67 - (p.y - 1.32) * 0.855 + 0.02))))
    for way in (-1, 1):
        x, facing = way * (half + 0.012), "x" if way > 0 else "-x"
        m.add(kit.plate([(0.42, 1.32), (1.50, 1.32), (0.98, 1.98), (0.42, 1.98)], facing=facing, at=(x, 0, 0), paint="glass"))
        m.add(kit.plate([(-1.5, 1.45), (-0.5, 1.45), (-0.5, 1.95), (-1.5, 1.95)], facing=facing, at=(x, 0, 0), paint="glass"))
        for wide, high in ((0.42, 0.13), (0.13, 0.42)):  # the red cross on its side
            z, y = -0.02, 1.70
            outline = [(z - wide / 2, y - high / 2), (z + wide / 2, y - high / 2), (z + wide / 2, y + high / 2), (z - wide / 2, y + high / 2)]
            m.add(kit.plate(outline, facing=facing, at=(x + way * 0.004, 0, 0), paint="red"))
        for z in (-1.55, 1.55):
            m.add(_arch(x, 0.40, z, 0.44))
        m.add(kit.box((0.05, 1.55, 0.86), (way * (half + 0.02), 1.32, -2.86), "white", bevel=0.015))
        m.add(kit.cylinder(0.10, 0.04, (way * 0.68, 0.86, 2.44), "z", "silver", 10))
        m.add(kit.plate(kit.circle(0.08, 10, (way * 0.68, 0.86)), at=(0, 0, 2.465), paint="lamp_white", material="lamp"), fine=True)
    m.add(kit.plate([(0.80, 0.60), (-0.80, 0.60), (-0.80, 2.08), (0.80, 2.08)], paint="charcoal").flipped().moved(0, 0, -2.47))
    m.add(kit.box((0.62, 0.10, 0.05), (0, 0.85, -2.50), "steel") + kit.box((0.52, 0.12, 0.9), (0, 0.95, -2.75), "cream", bevel=0.04))
    m.add(kit.box((1.76, 0.20, 0.14), (0, 0.52, 2.40), "charcoal", bevel=0.03))
    m.add(kit.box((1.10, 0.13, 0.24), (0, 2.29, 0.45), "blue", bevel=0.04, material="lamp"), m.node("lamp_beacon"))
    for name, z in (("wheels_front", 1.55), ("wheels_back", -1.55)):
        axle = m.node(name, (0, 0.36, z))
        for x in (-0.82, 0.82):
            _wheel(m, axle, (x, 0.36, z), 0.36, 0.22)
