"""The driver's desks, one for each family of engines. Walls and windows belong to the engine's own model."""

import math

import kit
from mathutils import Vector
from PIL import Image, ImageDraw, ImageFont
from palette import COLOURS, mix

# Desks are drawn about this point, which becomes their origin: on the cab's floor, abreast of the driver's eyes.
GROUND, SEAT = 1.3, 7.95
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
    m.add(on_panel(dials.face(name, radius).moved(z=-0.0205), x, up), "dials")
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


def lever(m, name, x, length, knob, ball=False):
    """Upright in the middle of its slot, with a T grip or a ball; it leans 20 degrees either way."""
    y, z = 2.068, 8.73
    node = m.node(f"lever_{name}", (x, y - 0.03, z))
    arm = kit.box((0.016, length, 0.03), (x, y + length / 2 - 0.03, z), "marigold" if ball else "silver")
    grip = kit.cylinder(0.021, 0.1, along="x", paint="black", sides=10)
    grip += kit.both(kit.cylinder(0.0215, 0.012, (0.036, 0, 0), "x", knob, sides=10))
    m.add(arm + (kit.ball(0.032, paint=knob) if ball else grip).moved(x, y + length - 0.03, z), node)
    slot = kit.box((0.07, 0.014, 0.22), (x, y + 0.002, z), "charcoal")
    m.add(slot + kit.box((0.024, 0.002, 0.18), (x, y + 0.0095, z), "black"))


def desk(paint, top, left=-1.25, right=1.25):
    """A console with a sloping panel and a padded edge."""
    a = math.radians(SLOPE)
    crest = (8.86 + 0.36 * math.cos(a), 2.09 + 0.36 * math.sin(a))
    profile = [(8.62, GROUND), (8.62, 1.9), (8.42, 1.98), (8.42, 2.04), (8.86, 2.09), crest]
    profile += [(9.17, crest[1]), (9.17, GROUND)]
    body = kit.extrude(profile, right - left, along="x", paint=paint, bevel=0.012)
    body = body.painted(top, where=lambda c, n: c.z < 8.9 and n.y > 0.9)
    return (body + kit.cylinder(0.032, right - left, (0, 2.01, 8.42), "x", "black", 8)).moved(x=(left + right) / 2)


def buttons(x):
    colours = ("green", "red", "marigold", "white", "blue", "white", "black", "black")
    spots = [(x + i % 4 * 0.055, 2.085, 8.7 + i // 4 * 0.06) for i in range(len(colours))]
    return kit.join([kit.cylinder(0.017, 0.03, at, "y", colour, 8) for at, colour in zip(spots, colours)])


def toggles(x, up, count=7):
    base, tip = kit.box((0.034, 0.05, 0.012), (0, 0, -0.004), "black"), kit.box(
        (0.012, 0.035, 0.012), (0, 0.004, -0.02), "silver"
    )
    return kit.join([on_panel(base + tip.turned(x=25 if i % 3 else -25), x + i * 0.05, up) for i in range(count)])


def telltales(x, up):
    colours = ("red", "marigold", "marigold", "green", "green", "white")
    lamp = lambda colour: kit.cylinder(0.014, 0.02, (0, 0, -0.008), "z", colour, 8)
    return kit.join([on_panel(lamp(colour), x + i * 0.05, up) for i, colour in enumerate(colours)])


def handwheel(x):
    """The tap changer's wheel of the older electrics."""
    rim = [(x + a, 2.16, 8.64 + b) for a, b in kit.circle(0.15, 16)]
    spokes = [kit.box((0.3, 0.012, 0.018), paint="silver").turned(y=a).moved(x, 2.16, 8.64) for a in (0, 60, 120)]
    hub = kit.cylinder(0.04, 0.11, (x, 2.12, 8.64), "y", "marigold", 10)
    return kit.tube(rim + rim[:1], 0.014, "black", 5, caps=False) + kit.join(spokes) + hub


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


def belongings(x):
    """What a crew brings along: tea in a steel tumbler, the working timetable."""
    cup = kit.lathe([(0.026, 0), (0.036, 0.092), (0.032, 0.088)], (x, 2.07, 8.62), "silver", 12)
    book = kit.box((0.2, 0.014, 0.28), paint="blue") + kit.box((0.19, 0.012, 0.27), (0, 0.01, 0), "white")
    return cup.painted("terracotta", where=lambda c, n: n.y > 0.99) + book.turned(y=12).moved(x + 0.35, 2.075, 8.64)


def seat(x, paint):
    cushion = kit.box((0.5, 0.13, 0.5), (x, 1.86, 7.85), paint, bevel=0.04)
    rest = kit.box((0.48, 0.6, 0.1), (x, 2.2, 7.6), paint, bevel=0.04).turned(x=-9, about=(x, 1.9, 7.6))
    return cushion + rest + kit.cylinder(0.07, 0.5, (x, 1.55, 7.85), "y", "charcoal", 8)


def fan(m):
    """Every driver's friend: a small fan in its cage, under the ceiling."""
    at = (0.9, 3.15, 8.45)
    x, y, z = at
    m.add(kit.box((0.03, 0.4, 0.03), (x, y + 0.22, z + 0.04), "charcoal"))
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


def instruments(m, speed, small, diesel=False):
    """The speedometer at x = speed, and four gauges in a square whose left column is at x = small."""
    dials = Dials()
    m.node("dials", (0, GROUND, SEAT))  # the game lights them
    dials.dial("speed", 180, 20, "km/h", red=150)
    dials.dial("brake", 10, 2, "brake")
    dials.dial("reservoir", 12, 2, "air", red=10)
    dials.dial("volts", *((12, 2, "rpm x100", 11) if diesel else (30, 5, "kV", 27.5)))
    dials.dial("amps", 800, 200, "A", red=600)
    gauge(m, dials, "speed", speed, 0.2, 0.105)
    for name, x, up in (("volts", 0, 0.25), ("amps", 0, 0.1), ("brake", 0.17, 0.25), ("reservoir", 0.17, 0.1)):
        gauge(m, dials, name, small + x, up, 0.062)
    m.picture("skin", dials.image.resize((512, 512), Image.LANCZOS).quantize(64, dither=Image.NONE))


def controls(m, driver, length, ball=False):
    lever(m, "throttle", driver + 0.24, length, "black" if ball else "marigold", ball)
    lever(m, "brake", driver - 0.22, length, "red", ball)
    lever(m, "reverser", driver + 0.38, 0.13, "white", ball)


def screens(m, x):
    """The game's displays lie on them: see templates/trip/cab/desk.json."""
    screen(m, "driver", x, 0.2)
    screen(m, "train", x + 0.4, 0.2)


def finish(m):
    m.stands, m.reach, m.shade, m.fade, m.far = False, 0.5, 0.5, (0, 0.9, 0.8), 0
    for node in list(m.nodes.values()):
        node.shape = node.shape.moved(0, -GROUND, -SEAT)
        if node.parent:
            node.at -= Vector((0, GROUND, SEAT))


@kit.model
def cab(m):
    """Three-phase electrics."""
    m.add(desk("slate", "charcoal") + buttons(-0.74) + toggles(-0.1, 0.045) + telltales(0.34, 0.3))
    m.add(handset(0.0, 8.68) + belongings(0.2) + kit.both(seat(0.62, "blue")))
    instruments(m, -0.62, -1.03)
    screens(m, -0.28)
    controls(m, -0.62, 0.2)
    fan(m)
    finish(m)


@kit.model
def cab_trainset(m):
    m.add(desk("white", "navy", -1.15, 1.15) + buttons(-0.74) + buttons(0.2) + telltales(0.4, 0.3) + handset(0.0, 8.68))
    m.add(on_panel(kit.box((2.2, 0.33, 0.006), paint="navy"), 0, 0.185) + kit.both(seat(0.62, "navy")))
    instruments(m, -0.62, -1.03)
    screens(m, -0.28)
    controls(m, -0.62, 0.14)
    finish(m)


@kit.model
def cab_tap_changer(m):
    """The older electrics: green hammer paint, brass and bakelite, no screens."""
    m.add(
        desk(mix("mint", "bottle", 0.7), "bottle") + on_panel(kit.box((1.5, 0.33, 0.006), paint="black"), -0.4, 0.185)
    )
    m.add(handwheel(-0.03) + toggles(-0.18, 0.09, 10) + telltales(-0.1, 0.27) + toggles(-1.1, 0.2, 3))
    m.add(belongings(0.35) + kit.both(seat(0.75, "dark_wood")))
    instruments(m, -0.78, -0.52)
    controls(m, -0.75, 0.2, ball=True)
    fan(m)
    finish(m)


@kit.model
def cab_alco(m):
    """A control stand on the driver's side only, before the bonnet's end wall."""
    m.add(
        desk("grey", "slate", -1.42, -0.05) + toggles(-0.48, 0.09) + telltales(-0.45, 0.27) + seat(-1.12, "dark_wood")
    )
    pipes = [kit.tube([(x, 2.37, 9.12), (x, 3.5, 9.12)], 0.014, "terracotta", 5) for x in (-0.42, -0.35)]
    fuses = [kit.box((0.05, 0.1, 0.04), (-0.2 + i % 5 * 0.1, 2.65 + i // 5 * 0.18, 9.08), "black") for i in range(10)]
    m.add(kit.box((0.6, 0.5, 0.1), (0, 2.74, 9.14), "slate") + kit.join(pipes, fuses) + handset(-0.45, 8.68))
    instruments(m, -1.12, -0.86, diesel=True)
    controls(m, -1.12, 0.22, ball=True)
    fan(m)
    finish(m)


@kit.model
def cab_emd(m):
    m.add(desk("ivory", "black", -1.4, 1.4) + buttons(-1.15) + toggles(0.5, 0.1) + telltales(0.5, 0.27))
    m.add(handset(-0.42, 8.68) + belongings(-0.15) + kit.both(seat(1.05, "black")))
    instruments(m, -1.05, -0.8, diesel=True)
    screens(m, -0.28)
    controls(m, -1.05, 0.18)
    fan(m)
    finish(m)
