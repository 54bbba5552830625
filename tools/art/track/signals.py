"""What tells drivers where they are and what lies ahead. All of it faces a train that comes along +z."""

import kit
from palette import mix
from PIL import Image, ImageDraw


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


def hood(at):
    """The roof over a lens."""
    x, y, z = at
    arc = [(LENS * 1.15 * px, LENS * 1.15 * py) for px, py in kit.circle(1, 12, start=0)[:7]]
    rings = [[(x + px, y + py - (0.1 * LENS if d else 0), z - d) for px, py in arc] for d in (0.24, 0)]
    return kit.two_sided(kit.loft(rings, "black", closed=False))


LAMPS = {"green": 0.44, "yellow": 0, "red": -0.44}  # heights above the head's middle
HEAD, LENS = (0.44, 1.36), 0.18  # far larger than real lenses, or a phone's screen would show nothing of them


def lit(colour):
    """The three lenses as drivers see them while one of them shines."""
    scale = 200
    picture = Image.new("RGB", tuple(round(side * scale) for side in HEAD))
    draw = ImageDraw.Draw(picture)
    for name, y in LAMPS.items():
        middle = HEAD[0] / 2 * scale, (HEAD[1] / 2 - y) * scale
        for share in (1 - i / 12 for i in range(12)):
            paint = mix(f"lamp_{name}", "white", 0.6 * (1 - share) ** 2) if name == colour else mix("black", "glass", 1 - share)
            draw.regular_polygon((middle, 1.1 * LENS * scale * share), 24, fill=on_screen(paint))
    return picture


def on_screen(colour):
    return tuple(round(255 * part ** (1 / 2.2)) for part in colour)


@kit.model
def signal(m):
    """Three lights, top to bottom green, yellow and red."""
    m.reach = 0.5
    m.simple = kit.tube([(0, 0, 0), (0, 4.3, 0)], 0.095, "silver", 4, caps=False)
    m.simple += kit.box((0.7, 0.4, 0.7), (0, 0.05, 0), "concrete") + kit.box((0.6, 1.0, 0.4), (0.75, 0.5, 0.1), "silver")
    m.simple += kit.box((0.56, 1.5, 0.04), (0, 5.0, -0.125), "black") + kit.box((0.3, 1.2, 0.22), (0, 5.0, 0.02), "charcoal")
    m.simple += kit.two_sided(kit.plate(kit.rounded(0.68, 1.62, 0.28, 1), paint="white")).moved(0, 5.0, -0.095)
    m.add(kit.cylinder(0.085, 5.2, (0, 2.6, 0), "y", "silver", 10))
    m.add(kit.box((0.7, 0.4, 0.7), (0, 0.05, 0), "concrete", bevel=0.05))
    m.add(kit.extrude(kit.rounded(0.62, 1.56, 0.26, 3), 0.05, (0, 5.0, -0.12), paint="black"))
    m.add(kit.extrude(kit.rounded(0.68, 1.62, 0.28, 3), 0.03, (0, 5.0, -0.1), paint="white"))
    m.add(kit.box((0.3, 1.2, 0.22), (0, 5.0, 0.02), "charcoal", bevel=0.03))
    for name, y in LAMPS.items():
        m.add(hood((0, 5 + y, -0.15)))
        m.picture(name, lit(name))
    lenses = kit.join([kit.plate(kit.circle(LENS, 12, (0, y)), paint="white") for y in LAMPS.values()])
    lenses = lenses.mapped("display", lambda p, n: (0.5 - p.x / HEAD[0], p.y / HEAD[1] + 0.5))
    m.add(facing_driver(lenses).moved(0, 5, -0.17), m.node("SignalRed", (0, 5, -0.17)))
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
    m.simple = kit.tube([(0, 0, 0), (0, 2.2, 0)], 0.05, "steel", 3, caps=False)
    m.simple += kit.two_sided(kit.plate(kit.circle(0.42, 8), paint="black")).moved(0, 2.45, -0.04)
    m.simple += facing_driver(kit.plate(kit.circle(0.4, 8), paint="yellow")).moved(0, 2.45, -0.064)
    for i in range(7):
        m.add(kit.cylinder(0.04, 0.32, (0, 0.16 + i * 0.32, 0), "y", "black" if i % 2 else "white", 8, caps=i == 6))
    disc = kit.cylinder(0.42, 0.025, (0, 2.45, -0.05), "z", "black", 24)
    face = kit.plate(kit.circle(0.39, 24), paint="yellow")
    face = face.mapped("display", lambda p, n: (0.5 - p.x / 0.78, p.y / 0.78 + 0.5))
    m.add(disc)
    m.add(facing_driver(face).moved(0, 2.45, -0.064), m.node("display", (0, 2.45, -0.064)))


@kit.model
def stop_marker(m):
    """One dash of the row before a stop point. The game scales it by (0.05, 0.05, 0.4): then it is 0.6 m by 5.6 m."""
    m.far, m.stands, m.shade, m.fade = 0, False, 1, (0.0, 1.0, 1.0)
    m.add(kit.box((12, 1, 14), paint="white"))
