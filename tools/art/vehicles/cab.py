"""The locomotive's cab from within, made for the driver's eyes. It fits the locomotive's front end: same origin."""

import math

import kit
from PIL import Image, ImageDraw, ImageFont
from palette import COLOURS, mix
from vehicles.locomotive import BENDS, CAB_WINDOW, DOOR, DOOR_WINDOW, EAVE, FLOOR, HULL, SCREEN, WAIST, mirror

DRIVER = -0.62  # the seat's x: in India the driver sits on the left
GROUND, CEILING, BACK = 1.3, 3.46, 7.0
SLOPE = 52  # the instrument panel's, in degrees from level


class Dials:
    """The picture with the faces of all instruments: 512 pixels square, each dial in a square of its own."""

    PLACES = {
        "speed": (0, 0, 256),
        "brake": (256, 0, 128),
        "reservoir": (384, 0, 128),
        "volts": (256, 128, 128),
        "amps": (384, 128, 128),
    }

    def __init__(self):
        self.image = Image.new("RGB", (1024, 1024), "#" + COLOURS["charcoal"])

    def dial(self, name, top, step, unit, red=None):
        """A round face from 0 to `top` over 270 degrees, its scale red above `red`."""
        x, y, size = (2 * v for v in self.PLACES[name])
        draw, c, r = ImageDraw.Draw(self.image), (x + size / 2, y + size / 2), size / 2 - 2
        draw.ellipse((c[0] - r, c[1] - r, c[0] + r, c[1] + r), fill="#" + COLOURS["black"])
        at = lambda value, part: (
            c[0] + r * part * math.sin(self.angle(value / top)),
            c[1] - r * part * math.cos(self.angle(value / top)),
        )
        font = lambda part: ImageFont.truetype("/usr/share/fonts/truetype/noto/NotoSans-Bold.ttf", round(r * part))
        for i in range(round(top / step) * 2 + 1):
            value, long = i * step / 2, i % 2 == 0
            colour = "#" + COLOURS["red" if red is not None and value >= red else "white"]
            draw.line((*at(value, 0.92), *at(value, 0.78 if long else 0.85)), fill=colour, width=round(r * 0.03))
            if long:
                draw.text(at(value, 0.61), f"{value:g}", fill=colour, font=font(0.17), anchor="mm")
        draw.text((c[0], c[1] + r * 0.42), unit, fill="#" + COLOURS["silver"], font=font(0.15), anchor="mm")

    @staticmethod
    def angle(part):
        return math.radians(-135 + 270 * part)

    def face(self, name, radius):
        """A disc that shows the dial, upright in the origin and looking towards -z."""
        x, y, size = self.PLACES[name]
        disc = kit.plate(kit.circle(radius, 20), paint="white")
        return disc.mapped(
            "skin",
            lambda p, n: ((x + size * (0.5 + p.x / radius / 2)) / 512, 1 - (y + size * (0.5 - p.y / radius / 2)) / 512),
        ).scaled(z=-1)


def on_panel(shape, x, up):
    """Puts a shape, drawn upright and looking towards -z, onto the sloping panel at a height along its slope."""
    a = math.radians(SLOPE)
    return shape.turned(x=90 - SLOPE).moved(x, 2.09 + up * math.sin(a), 8.86 + up * math.cos(a))


def gauge(m, dials, name, x, up, radius):
    """A round instrument; its needle is a node that turns clockwise about z, from 0 at -135 degrees."""
    ring = kit.cylinder(radius * 1.14, 0.03, (0, 0, -0.004), "z", "black", sides=20, bevel=0.006)
    m.add(on_panel(ring, x, up))
    m.add(on_panel(dials.face(name, radius).moved(z=-0.0205), x, up))
    needle = (
        kit.plate(
            [
                (-0.05 * radius, -0.16 * radius),
                (0.05 * radius, -0.16 * radius),
                (0.015 * radius, 0.8 * radius),
                (-0.015 * radius, 0.8 * radius),
            ],
            paint="marigold",
        )
        .scaled(z=-1)
        .moved(z=-0.026)
    )
    hub = kit.cylinder(radius * 0.1, 0.01, (0, 0, -0.027), "z", "charcoal", sides=8)
    at = on_panel(kit.Shape([(0, 0, -0.026)]), x, up).points[0]
    node = m.node(f"needle_{name}", at, turn=(90 - SLOPE, 0, 0))
    m.add(on_panel((needle + hub).turned(z=135), x, up), node)


def screen(m, name, x, up, width=0.3, height=0.2):
    """A display in its frame; the game writes on it."""
    frame = kit.box((width + 0.05, height + 0.05, 0.03), (0, 0, -0.008), "black", bevel=0.008)
    m.add(on_panel(frame, x, up))
    plate = kit.plate(
        [(-width / 2, -height / 2), (width / 2, -height / 2), (width / 2, height / 2), (-width / 2, height / 2)],
        paint=mix("sky", "navy", 0.3),
    )
    plate = plate.mapped("display", lambda p, n: (p.x / width + 0.5, p.y / height + 0.5)).scaled(z=-1).moved(z=-0.0245)
    m.add(on_panel(plate, x, up), m.node(f"display_{name}", on_panel(kit.Shape([(0, 0, 0)]), x, up).points[0]))


def lever(m, name, at, length, paint, knob):
    """A lever with a grip, upright in the middle of its slot; it leans 20 degrees either way."""
    x, y, z = at
    node = m.node(f"lever_{name}", (x, y - 0.03, z))
    arm = kit.box((0.016, length, 0.03), (x, y + length / 2 - 0.03, z), "silver", bevel=0.004)
    grip = kit.cylinder(0.021, 0.1, along="x", paint="black", sides=10, bevel=0.006)
    caps = kit.both(kit.cylinder(0.0215, 0.012, (0.036, 0, 0), "x", knob, sides=10))
    m.add(arm + (grip + caps).moved(x, y + length - 0.03, z), node)
    slot = kit.box((0.07, 0.014, 0.22), (x, y + 0.002, z), paint, bevel=0.005)
    m.add(slot + kit.box((0.024, 0.002, 0.18), (x, y + 0.0095, z), "black"))


def lining():
    """Walls with their window openings, seen from inside."""
    outline = [
        (-HULL.at(BACK), FLOOR),
        (HULL.at(BACK), FLOOR),
        (HULL.at(BACK), EAVE + 0.05),
        (-HULL.at(BACK), EAVE + 0.05),
    ]
    holes = [SCREEN, mirror(SCREEN), CAB_WINDOW, mirror(CAB_WINDOW), DOOR_WINDOW, mirror(DOOR_WINDOW)]
    flat = kit.plate(outline, holes, 0.05, rim="charcoal").moved(z=-0.05).without(lambda c, n: n.z > 0.5)
    flat = flat.cut("x", HULL.folds() + BENDS).cut("y", [WAIST, 2.3, EAVE])
    inward = lambda n: n.z < -0.5
    flat = flat.painted("cream", where=lambda c, n: inward(n))
    flat = flat.painted("mint", where=lambda c, n: inward(n) and c.y < 2.3)
    frames = []
    for hole in (SCREEN, mirror(SCREEN), CAB_WINDOW, mirror(CAB_WINDOW)):
        x, y = (sum(p[i] for p in hole) / len(hole) for i in (0, 1))
        ring = [(px + math.copysign(0.03, px - x), py + math.copysign(0.03, py - y)) for px, py in hole]
        frames.append(kit.plate(ring, [hole], 0.02, paint="charcoal").moved(z=-0.1))
    for side in (-1, 1):
        door = [(side * x, y) for x, y in DOOR]
        for a, b in zip(door, door[1:] + door[:1]):
            middle, size = ((a[0] + b[0]) / 2, (a[1] + b[1]) / 2, -0.105), (
                abs(a[0] - b[0]) + 0.03,
                abs(a[1] - b[1]) + 0.03,
            )
            frames.append(kit.box((*size, 0.02), middle, "grey"))
        frames.append(kit.box((0.14, 0.03, 0.05), (side * HULL.at(7.75), 2.2, -0.13), "silver"))
    return HULL.wrap(flat + kit.join(frames))


def room():
    """Floor, ceiling and the wall to the machine room, with its door, cupboard and fire extinguisher."""
    floor = kit.sheet([(-1.4, GROUND, BACK), (-1.4, GROUND, 9.45), (1.4, GROUND, 9.45), (1.4, GROUND, BACK)], "slate")
    roof = kit.sheet([(-1.4, CEILING, 8.9), (-1.4, CEILING, BACK), (1.4, CEILING, BACK), (1.4, CEILING, 8.9)], "white")
    wall = kit.sheet(
        [(-1.45, GROUND, BACK), (1.45, GROUND, BACK), (1.45, CEILING, BACK), (-1.45, CEILING, BACK)], "cream"
    )
    low = kit.sheet(
        [
            (-1.45, GROUND, BACK + 0.01),
            (1.45, GROUND, BACK + 0.01),
            (1.45, 2.3, BACK + 0.01),
            (-1.45, 2.3, BACK + 0.01),
        ],
        "mint",
    )
    door = kit.box((0.66, 1.9, 0.03), (0, GROUND + 0.96, BACK + 0.02), "grey", bevel=0.01)
    handle = kit.box((0.12, 0.03, 0.05), (0.24, 2.25, BACK + 0.05), "silver")
    cupboard = kit.box((0.62, 1.5, 0.3), (-1.05, 2.2, BACK + 0.15), "grey", bevel=0.015)
    vents = [kit.box((0.42, 0.015, 0.01), (-1.05, 1.7 + i * 0.05, BACK + 0.305), "charcoal") for i in range(6)]
    bottle = kit.cylinder(0.08, 0.45, (0.8, 1.75, BACK + 0.12), "y", "red", 12, bevel=0.03)
    neck = kit.cylinder(0.025, 0.1, (0.8, 2.02, BACK + 0.12), "y", "black", 8)
    return floor + roof + wall + low + door + handle + cupboard + kit.join(vents) + bottle + neck


def desk():
    """One long console with a sloping panel; its edge is padded."""
    a = math.radians(SLOPE)
    top = (8.86 + 0.36 * math.cos(a), 2.09 + 0.36 * math.sin(a))
    profile = [
        (8.62, GROUND),
        (8.62, 1.9),
        (8.42, 1.98),
        (8.42, 2.04),
        (8.86, 2.09),
        top,
        (top[0] + 0.1, top[1] + 0.01),
        (9.44, 2.34),
        (9.5, GROUND),
    ]
    body = kit.extrude(profile, 2.62, along="x", paint="slate", bevel=0.012)
    body = body.painted("charcoal", where=lambda c, n: c.z < 8.9 and n.y > 0.9)
    edge = kit.cylinder(0.032, 2.62, (0, 2.01, 8.42), "x", "black", 8)
    foot = kit.box((0.5, 0.05, 0.28), (DRIVER, GROUND + 0.1, 8.45), "charcoal", bevel=0.01).turned(
        x=-20, about=(0, GROUND + 0.1, 8.45)
    )
    return body + edge + foot


def switches():
    """Rows of buttons beside the levers, guarded toggles on the panel, lamps that tell of faults."""
    parts = []
    for i, colour in enumerate(("green", "red", "marigold", "white", "blue", "white", "black", "black")):
        x, z = DRIVER - 0.14 + i % 4 * 0.055, 8.7 + i // 4 * 0.06
        parts.append(kit.cylinder(0.017, 0.03, (x, 2.085, z), "y", colour, 8, bevel=0.004))
    for i in range(7):
        tip = kit.box((0.012, 0.035, 0.012), (0, 0.004, -0.02), "silver").turned(x=25 if i % 3 else -25)
        parts.append(
            on_panel(kit.box((0.034, 0.05, 0.012), (0, 0, -0.004), "black") + tip, DRIVER + 0.52 + i * 0.05, 0.055)
        )
    for i, colour in enumerate(("red", "marigold", "marigold", "green", "green", "white")):
        parts.append(on_panel(kit.cylinder(0.012, 0.02, (0, 0, -0.008), "z", colour, 8), 0.34 + i * 0.045, 0.3))
    mushroom = kit.lathe(
        [(0.018, 0), (0.018, 0.03), (0.042, 0.035), (0.036, 0.055), (0.01, 0.062)], (-1.2, 2.06, 8.66), "red", 12
    )
    plate = kit.box((0.12, 0.01, 0.12), (-1.2, 2.063, 8.66), "yellow", bevel=0.004)
    return kit.join(parts) + mushroom + plate


def handset(x, z):
    """The radio's telephone in its cradle, with a curly cord."""
    cradle = kit.box((0.09, 0.03, 0.24), (x, 2.075, z), "black", bevel=0.008)
    grip = kit.box((0.045, 0.03, 0.2), (x, 2.125, z), "charcoal", bevel=0.01)
    ends = [kit.box((0.06, 0.045, 0.055), (x, 2.11, z + s * 0.085), "charcoal", bevel=0.01) for s in (-1, 1)]
    cord = [
        (x + 0.06 + 0.012 * math.cos(i * 1.6), 2.085 + 0.012 * math.sin(i * 1.6), z - 0.1 + i * 0.007)
        for i in range(28)
    ]
    return cradle + grip + kit.join(ends) + kit.tube(cord, 0.004, "black", 3)


def belongings():
    """What a crew brings along: tea in a steel tumbler, the working timetable, marigolds over the windscreen."""
    cup = kit.lathe([(0.026, 0), (0.036, 0.092), (0.032, 0.088)], (0.2, 2.07, 8.62), "silver", 12)
    cup = cup.painted("terracotta", where=lambda c, n: n.y > 0.99)
    book = kit.box((0.2, 0.014, 0.28), (0.55, 2.075, 8.64), "blue", bevel=0.003).turned(y=12, about=(0.55, 2.075, 8.64))
    page = kit.box((0.19, 0.012, 0.27), (0.55, 2.085, 8.64), "white").turned(y=12, about=(0.55, 2.075, 8.64))
    flowers = []
    for i in range(34):
        x = -1.05 + i * 2.1 / 33
        sag = 0.05 * (1 - math.cos(i / 33 * 6 * math.pi)) / 2
        spot = HULL.place((x, 3.33 - sag, -0.15))
        flowers.append(kit.ball(0.024, spot, ("marigold", "orange", "marigold", "yellow")[i % 4], 6, 4, squash=0.8))
    return cup + book + page + kit.join(flowers)


def seat(x):
    """High-backed, on a pillar."""
    cushion = kit.box((0.52, 0.13, 0.5), (x, 1.86, 7.85), "blue").bevelled(0.045, 3)
    rest = kit.box((0.5, 0.72, 0.12), (x, 2.28, 7.6), "blue").bevelled(0.045, 3).turned(x=-9, about=(x, 1.9, 7.6))
    head = kit.box((0.3, 0.18, 0.1), (x, 2.74, 7.54), "blue").bevelled(0.04, 3)
    arms = [kit.box((0.06, 0.05, 0.34), (x + s * 0.3, 2.1, 7.82), "black", bevel=0.015) for s in (-1, 1)]
    pillar = kit.cylinder(0.07, 0.5, (x, 1.55, 7.85), "y", "charcoal", 8) + kit.box(
        (0.44, 0.05, 0.44), (x, GROUND + 0.03, 7.85), "charcoal"
    )
    return cushion + rest + head + kit.join(arms) + pillar


def fan(m):
    """Every driver's friend: a small fan in its cage, under the ceiling."""
    at = (1.05, 3.12, 8.95)
    x, y, z = at
    m.add(kit.box((0.05, 0.16, 0.05), (x, y + 0.18, z + 0.04), "charcoal"))
    for r in (0.05, 0.1, 0.135):
        ring = [
            (x + r * math.cos(a), y + r * math.sin(a), z - 0.06 + r * 0.15)
            for a in (i * math.pi / 8 for i in range(17))
        ]
        m.add(kit.tube(ring, 0.003, "silver", 3, caps=False))
    m.add(kit.cylinder(0.035, 0.1, (x, y, z + 0.04), "z", "charcoal", 10))
    blades = m.node("fan", at)
    blade = kit.plate(
        [(-0.012, 0.01), (0.012, 0.01), (0.045, 0.11), (-0.02, 0.12)], thickness=0.002, paint="teal"
    ).turned(y=20)
    m.add(kit.join([blade.turned(z=i * 90) for i in range(4)]).moved(*at), blades)


@kit.model
def cab(m):
    m.stands, m.reach, m.shade, m.fade, m.far = False, 0.5, 0.5, (1.3, 2.2, 0.8), 0
    dials = Dials()
    dials.dial("speed", 180, 20, "km/h", red=150)
    dials.dial("brake", 10, 2, "brake", red=None)
    dials.dial("reservoir", 12, 2, "air", red=10)
    dials.dial("volts", 30, 5, "kV", red=27.5)
    dials.dial("amps", 800, 200, "A", red=600)
    m.add(lining() + room() + desk() + switches() + belongings() + handset(0.0, 8.68))
    gauge(m, dials, "speed", DRIVER, 0.2, 0.105)
    gauge(m, dials, "brake", DRIVER - 0.24, 0.25, 0.062)
    gauge(m, dials, "reservoir", DRIVER - 0.24, 0.1, 0.062)
    gauge(m, dials, "volts", DRIVER - 0.41, 0.25, 0.062)
    gauge(m, dials, "amps", DRIVER - 0.41, 0.1, 0.062)
    screen(m, "driver", DRIVER + 0.34, 0.2)
    screen(m, "train", DRIVER + 0.74, 0.2)
    lever(m, "throttle", (DRIVER + 0.24, 2.068, 8.73), 0.24, "charcoal", "marigold")
    lever(m, "brake", (DRIVER - 0.28, 2.068, 8.73), 0.24, "charcoal", "red")
    lever(m, "reverser", (DRIVER + 0.38, 2.068, 8.73), 0.13, "charcoal", "white")
    m.add(seat(DRIVER) + seat(-DRIVER))
    fan(m)
    light = m.node("lamp_cab", (0, CEILING, 7.9))
    m.add(kit.box((0.5, 0.03, 0.2), (0, CEILING - 0.01, 7.9), "lamp_white", material="lamp"), light)
    m.node("driver_eyes", (DRIVER, 2.78, 7.95))
    for name, at in (("left", (-1.1, 2.39, 9.3)), ("middle", (0, 2.39, 9.3)), ("right", (1.0, 2.39, 9.3))):
        m.node(f"prop_{name}", at)
    m.picture("skin", dials.image.resize((512, 512), Image.LANCZOS).quantize(64, dither=Image.NONE))
