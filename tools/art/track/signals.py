"""What tells drivers where they are and what lies ahead. All of it faces a train that comes along +z."""

import kit


def facing_driver(shape):
    """Draw it facing +z, as one would on paper."""
    return shape.turned(y=180)


def plate(width, height, paint, at):
    """A surface on which the game writes, about a point and looking at the driver."""
    flat = kit.plate(
        [(-width / 2, -height / 2), (width / 2, -height / 2), (width / 2, height / 2), (-width / 2, height / 2)],
        paint=paint,
    )
    # on paper x runs right; seen from the front of something that faces +z it runs left
    flat = flat.mapped("display", lambda p, n: (0.5 - p.x / width, p.y / height + 0.5))
    return facing_driver(flat).moved(*at)


def lamp(m, name, at, colour, radius=0.1):
    """A lens under its hood, in a node of its own."""
    x, y, z = at
    lens = facing_driver(kit.plate(kit.circle(radius, 12), paint=colour, material="lamp")).moved(x, y, z - 0.02)
    m.add(lens, m.node(name, at))
    hood = [(radius * 1.15 * px, radius * 1.15 * py) for px, py in kit.circle(1, 12, start=0)[:7]]
    rings = [[(x + px, y + py - (0.1 * radius if d else 0), z - d) for px, py in hood] for d in (0.24, 0)]
    m.add(kit.two_sided(kit.loft(rings, "black", closed=False)))


@kit.model
def signal(m):
    """Three lights, top to bottom green, yellow and red."""
    m.reach, m.far = 0.5, 0
    m.add(kit.cylinder(0.085, 5.2, (0, 2.6, 0), "y", "silver", 10))
    m.add(kit.box((0.7, 0.4, 0.7), (0, 0.05, 0), "concrete", bevel=0.05))
    m.add(kit.extrude(kit.rounded(0.5, 1.5, 0.2, 3), 0.05, (0, 5.0, -0.12), paint="black"))
    m.add(kit.extrude(kit.rounded(0.56, 1.56, 0.22, 3), 0.03, (0, 5.0, -0.1), paint="white"))
    m.add(kit.box((0.3, 1.2, 0.22), (0, 5.0, 0.02), "charcoal", bevel=0.03))
    for i, (name, colour) in enumerate((("green", "lamp_green"), ("yellow", "lamp_yellow"), ("red", "lamp_red"))):
        lamp(m, f"lamp_{name}", (0, 5.44 - i * 0.44, -0.15), colour)
    ladder = [kit.tube([(x, 0.2, 0.75), (x, 4.35, 0.2)], 0.016, "silver", 4, caps=False) for x in (-0.17, 0.17)]
    ladder += [kit.box((0.34, 0.02, 0.02), (0, 0.45 + i * 0.32, 0.717 - i * 0.0425), "silver") for i in range(12)]
    m.add(kit.join(ladder), fine=True)
    m.add(kit.box((0.7, 0.04, 0.5), (0, 4.2, 0.3), "silver"), fine=True)
    rail = [
        (-0.33, 4.2, 0.1),
        (-0.33, 5.1, 0.1),
        (-0.33, 5.1, 0.53),
        (0.33, 5.1, 0.53),
        (0.33, 5.1, 0.1),
        (0.33, 4.2, 0.1),
    ]
    m.add(kit.tube(rail, 0.016, "silver", 4), fine=True)
    box = kit.box((0.6, 1.0, 0.4), (0.75, 0.5, 0.1), "silver", bevel=0.02)
    m.add(box)
    m.add(plate(0.36, 0.22, "white", (0, 3.55, -0.1)), m.node("display", (0, 3.55, -0.1)))
    m.add(kit.box((0.4, 0.26, 0.02), (0, 3.55, -0.088), "black"))


@kit.model
def kilometre_post(m):
    """A painted stone with the distance on both faces."""
    m.far = 0
    stone = [(-0.2, 0), (0.2, 0), (0.2, 0.72), (0.14, 0.84), (0, 0.89), (-0.14, 0.84), (-0.2, 0.72)]
    m.add(kit.extrude(stone, 0.16, paint="white", bevel=0.015))
    m.add(kit.box((0.42, 0.16, 0.18), (0, 0.08, 0), "charcoal"))
    m.add(plate(0.32, 0.44, "white", (0, 0.5, -0.083)), m.node("display", (0, 0.5, -0.083)))
    m.add(facing_driver(plate(0.32, 0.44, "white", (0, 0.5, -0.083))), "display")


@kit.model
def speed_board(m):
    """A yellow disc on a striped post; the game writes the speed on it."""
    m.far = 0
    for i in range(7):
        m.add(kit.cylinder(0.04, 0.32, (0, 0.16 + i * 0.32, 0), "y", "black" if i % 2 else "white", 8, caps=i == 6))
    disc = kit.cylinder(0.42, 0.025, (0, 2.45, -0.05), "z", "black", 24)
    face = kit.plate(kit.circle(0.39, 24), paint="yellow")
    face = face.mapped("display", lambda p, n: (0.5 - p.x / 0.78, p.y / 0.78 + 0.5))
    m.add(disc)
    m.add(facing_driver(face).moved(0, 2.45, -0.064), m.node("display", (0, 2.45, -0.064)))
