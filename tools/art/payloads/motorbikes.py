"""Mrs. Gill's motorbikes, and what they ride on: from the platform over a ramp onto the last flat wagons."""

import math

import kit
from kit import mix
from payloads.loads import load
from town.masonry import named

WHEEL = 0.33
FRONT, BACK = 0.70, -0.70  # the axles


def wheel(x, z, sides=16):
    """Seen from the side: tyre, rim and spokes."""
    at = (x, WHEEL, z)
    ring = lambda radius, thick, paint, corners: kit.tube(
        [(radius * math.sin(2 * math.pi * i / sides), 0, radius * math.cos(2 * math.pi * i / sides)) for i in range(sides + 2)], thick, paint, corners, caps=False
    )
    tyre = ring(WHEEL - 0.045, 0.05, "black", 6) + ring(WHEEL - 0.1, 0.02, "silver", 4)
    spokes = [kit.box((2 * WHEEL - 0.18, 0.014, 0.014), paint="silver").turned(y=180 * i / 5 + 9) for i in range(5)]
    hub = kit.cylinder(0.06, 0.12, along="y", paint="steel", sides=8)
    return (tyre + hub + kit.join(spokes)).turned(z=90).moved(*at)


def mudguard(width, angle, radius, axle, paint):
    """One plate of it, that many degrees up from ahead."""
    turn = math.radians(angle)
    return kit.box((width, 0.024, 0.16), paint=paint).turned(x=90 - angle).moved(0, WHEEL + radius * math.sin(turn), axle + radius * math.cos(turn))


def body(paint, trim):
    """Without wheels and fork: a round tank, one thumping cylinder, a seat for two and a rack."""
    dark, chrome = "charcoal", "silver"
    tank = kit.ball(0.2, (0, 0.86, 0.17), paint, 12, 8).scaled(0.82, 0.78, 1.65, about=(0, 0.86, 0.17))
    stripe = kit.ball(0.2, (0, 0.862, 0.17), trim, 12, 8).scaled(0.85, 0.34, 1.5, about=(0, 0.862, 0.17))
    seat = kit.box((0.27, 0.1, 0.42), (0, 0.80, -0.25), "dark_wood", bevel=0.04) + kit.box((0.25, 0.09, 0.30), (0, 0.85, -0.58), "dark_wood", bevel=0.04)
    frame = kit.join([
        kit.tube([(0, 0.92, 0.43), (0, 0.40, 0.36), (0, 0.24, 0.05), (0, 0.28, -0.28)], 0.026, dark, 6),
        kit.both(kit.tube([(0.09, 0.78, -0.1), (0.11, 0.74, -0.55), (0.10, 0.76, -0.80)], 0.02, dark, 5)),
        kit.both(kit.tube([(0.08, 0.34, -0.18), (0.10, WHEEL, BACK)], 0.026, dark, 5)),
        kit.both(kit.tube([(0.12, 0.72, -0.56), (0.12, WHEEL + 0.03, BACK)], 0.03, chrome, 7)),
    ])
    engine = kit.box((0.24, 0.26, 0.40), (0, 0.38, 0.02), "steel", bevel=0.05) + kit.cylinder(0.13, 0.30, (0, 0.38, -0.02), "x", "silver", 12)
    fins = kit.join([kit.box((0.23, 0.016, 0.24), (0, 0.53 + 0.032 * i, 0.10), "steel") for i in range(6)]) + kit.box((0.13, 0.2, 0.14), (0, 0.60, 0.10), dark)
    pipe = kit.tube([(0.05, 0.66, 0.22), (0.13, 0.55, 0.32), (0.16, 0.30, 0.22), (0.17, 0.27, -0.20)], 0.024, chrome, 7)
    pipe = pipe + kit.tube([(0.17, 0.27, -0.20), (0.18, 0.33, -0.92)], 0.045, chrome, 8)
    fender = kit.join([mudguard(0.15, a, 0.40, BACK, paint) for a in range(45, 146, 20)])
    boxes = kit.both(kit.box((0.09, 0.26, 0.32), (0.15, 0.58, -0.22), paint, bevel=0.03))
    rack = kit.join([kit.tube([(x, 0.93, -0.66), (x, 0.93, -1.0)], 0.012, chrome, 4) for x in (-0.12, 0, 0.12)]) + kit.both(kit.tube([(0.12, 0.93, -0.95), (0.11, 0.76, -0.80)], 0.012, chrome, 4))
    roll = kit.cylinder(0.10, 0.42, (0, 1.03, -0.84), "x", trim, 10) + kit.join([kit.cylinder(0.104, 0.03, (x, 1.03, -0.84), "x", dark, 10) for x in (-0.12, 0.12)])
    lamp = kit.box((0.15, 0.09, 0.03), (0, 0.73, -1.045), "maroon") + kit.box((0.19, 0.12, 0.02), (0, 0.61, -1.05), "white")
    pegs = kit.both(kit.cylinder(0.018, 0.12, (0.19, 0.31, 0.0), "x", dark, 5))
    return kit.join([tank, stripe, seat, frame, engine, fins, pipe, fender, boxes, rack, roll, lamp, pegs])


def fork(paint):
    """Turns about the steering head."""
    dark, chrome = "charcoal", "silver"
    legs = kit.both(kit.tube([(0.085, 0.98, 0.42), (0.085, WHEEL, FRONT)], 0.024, chrome, 7))
    bar = kit.tube([(-0.36, 1.06, 0.24), (-0.30, 1.07, 0.30), (-0.12, 1.04, 0.42), (0.12, 1.04, 0.42), (0.30, 1.07, 0.30), (0.36, 1.06, 0.24)], 0.014, chrome, 6)
    grips = kit.both(kit.tube([(0.28, 1.07, 0.31), (0.37, 1.06, 0.23)], 0.022, "black", 6))
    mirrors = kit.both(kit.tube([(0.27, 1.07, 0.32), (0.33, 1.24, 0.34)], 0.008, chrome, 4) + kit.cylinder(0.055, 0.015, (0.34, 1.26, 0.34), "z", chrome, 10))
    lamp = kit.cylinder(0.095, 0.14, (0, 0.95, 0.55), "z", chrome, 12) + kit.cylinder(0.085, 0.02, (0, 0.95, 0.625), "z", "lamp_white", 12)
    fender = kit.join([mudguard(0.14, a, 0.385, FRONT, paint) for a in range(50, 171, 20)])
    return legs + bar + grips + mirrors + lamp + fender + kit.box((0.24, 0.05, 0.09), (0, 0.98, 0.42), dark)


def motorbike(paint, trim):
    """2.2 m long. `fork` turns about y, the wheels about x; `seat` is where a rider's feet would stand;
    `lamp_brake` is lit while it brakes."""

    def recipe(m):
        m.far, m.reach, m.shade, m.fade, m.smooth = 0.3, 0.5, 0.6, (0, 0.7, 0.8), 50
        m.add(body(paint, trim))
        m.add(wheel(0, BACK), m.node("wheel_back", (0, WHEEL, BACK)))
        m.add(fork(paint), m.node("fork", (0, 0.95, 0.43)))
        m.add(wheel(0, FRONT), m.node("wheel_front", (0, WHEEL, FRONT), "fork"))
        m.add(kit.box((0.15, 0.09, 0.04), (0, 0.73, -1.06), "lamp_red", material="lamp"), m.node("lamp_brake", (0, 0.73, -1.06)))
        m.node("seat", (0, 0, -0.25))

    return recipe


PUPILS = {"red": ("red", "cream"), "green": ("bottle", "marigold"), "blue": ("blue", "white")}
for colour, paints in PUPILS.items():
    named("payloads", f"motorbike_{colour}", motorbike(*paints))

HALF, LONG = 1.5, 6.4  # a flat wagon's deck
RAIL = 0.34


def rails(z_from, z_to):
    """What keeps a bike on the deck."""
    posts = range(int((z_to - z_from) / 1.6) + 1)
    side = kit.tube([(HALF + 0.02, RAIL, z_from), (HALF + 0.02, RAIL, z_to)], 0.045, "marigold", 5)
    side = side + kit.join([kit.box((0.07, RAIL, 0.07), (HALF + 0.02, RAIL / 2, z_from + 0.05 + i * (z_to - z_from - 0.1) / (len(posts) - 1)), "steel") for i in posts])
    return kit.both(side)


@load
def load_bike_deck(m):
    """A way for bikes along a whole wagon, and over the gap to the next one in front."""
    m.add(kit.join([kit.box((0.5, 0.03, 2 * LONG), (x, 0.015, 0), "slate") for x in (-0.65, 0.65)]) + kit.box((0.8, 0.03, 2 * LONG), (0, 0.014, 0), "sand"))
    m.add(kit.box((2.6, 0.035, 1.5), (0, 0.02, LONG + 0.5), "steel") + kit.join([kit.box((2.5, 0.012, 0.05), (0, 0.042, LONG + z), "silver") for z in (0.0, 0.25, 0.5, 0.75, 1.0)]))
    m.add(rails(-LONG - 0.5, LONG + 0.5))


def tied_bike(paint, trim):
    """Seen only from beside the line."""
    dark = "charcoal"
    wheels = kit.join([kit.cylinder(WHEEL, 0.09, (0, WHEEL, z), "x", "black", 10) + kit.cylinder(WHEEL - 0.09, 0.095, (0, WHEEL, z), "x", "silver", 8) for z in (BACK, FRONT)])
    tank = kit.ball(0.2, (0, 0.86, 0.17), paint, 7, 5).scaled(0.82, 0.78, 1.65, about=(0, 0.86, 0.17))
    seat = kit.box((0.26, 0.11, 0.74), (0, 0.82, -0.42), "dark_wood") + kit.box((0.42, 0.24, 0.32), (0, 0.58, -0.22), paint)
    engine = kit.box((0.24, 0.36, 0.44), (0, 0.42, 0.02), "steel") + kit.tube([(0.17, 0.27, 0.2), (0.18, 0.33, -0.92)], 0.04, "silver", 4)
    front = kit.both(kit.tube([(0.085, 0.98, 0.42), (0.085, WHEEL, FRONT)], 0.024, "silver", 3)) + kit.box((0.72, 0.04, 0.05), (0, 1.06, 0.34), dark)
    guards = kit.join([mudguard(0.15, a, 0.39, z, paint) for z in (BACK, FRONT) for a in (60, 90, 120)])
    roll = kit.cylinder(0.11, 0.42, (0, 1.0, -0.8), "x", trim, 7) + kit.cylinder(0.09, 0.12, (0, 0.95, 0.56), "z", "silver", 7)
    return kit.join([wheels, tank, seat, engine, front, guards, roll])


@kit.model
def load_bikes(m):
    """The rest of the club, tied down."""
    m.far, m.smooth = 0.25, 50
    paints = [("maroon", "sand"), ("teal", "white"), ("marigold", "black"), ("charcoal", "red"), ("green", "cream"), ("navy", "marigold")]
    for i, z in enumerate((-4.8, -2.4, 0, 2.4, 4.8)):
        side = 0.45 if i % 2 else -0.45
        m.add(tied_bike(*paints[i]).turned(y=10 * side).moved(side, 0.02, z))
        m.add(kit.both(kit.tube([(0.6, 0, 0), (0, 0.80, 0)], 0.014, "orange", 3)).moved(side, 0.02, z - 0.1))


DECK, PLATFORM = 1.33, 0.84  # heights above the rails
RAMP_END, RAMP_FOOT, WAY_END = -6.6, -12.0, -27.0


def barrier(start, end):
    """Red and white planks from one point of the platform to another."""
    (x1, z1), (x2, z2) = start, end
    long = math.hypot(x2 - x1, z2 - z1)
    count = round(long / 1.05)
    step = long / count
    parts = [kit.box((0.06, 0.2, step), (0, y, (i + 0.5) * step), ("red", "white")[(i + (y < 0.6)) % 2]) for i in range(count) for y in (0.42, 0.80)]
    parts += [kit.box((0.07, 0.95, 0.07), (0, 0.475, z), "white") + kit.box((0.5, 0.05, 0.1), (0, 0.025, z), "charcoal") for z in [0.3 + i * (long - 0.6) / 4 for i in range(5)]]
    return kit.join(parts).turned(y=math.degrees(math.atan2(x2 - x1, z2 - z1))).moved(x1, PLATFORM, z1)


@kit.model
def bike_ramp(m):
    """About the last flat wagon, beside a platform on the left: a steel floor over the track, level with the platform,
    and a ramp from there to the deck. Barriers lead along the platform towards it."""
    m.far, m.shade, m.reach = 0, 0.6, 1.4
    left, right = -1.75, 1.62
    planks = []
    for i in range(50):
        z = WAY_END + 0.15 + i * 0.3
        planks.append(kit.box((right - left + 0.3, 0.05, 0.275), ((left + right) / 2 - 0.1, PLATFORM - 0.02 + m.chance.uniform(-0.004, 0), z), m.chance.choice(("wood", "bark", "wood", "dark_wood"))))
    m.add(kit.join(planks))
    m.add(kit.join([kit.box((0.12, 0.3, 15.0), (x, PLATFORM - 0.18, (WAY_END + RAMP_FOOT) / 2), "teal") for x in (-1.2, 0, 1.2)]))
    m.add(kit.join([kit.box((0.14, PLATFORM, 0.14), (x, PLATFORM / 2 - 0.1, z), "teal") for x in (-1.2, 1.2) for z in (-26.5, -22, -17, -12.4)]))
    top = lambda z: PLATFORM + (DECK - PLATFORM) * (z - RAMP_FOOT) / (RAMP_END - RAMP_FOOT)
    slope = math.degrees(math.atan2(DECK - PLATFORM, RAMP_END - RAMP_FOOT))
    middle = (RAMP_END + RAMP_FOOT) / 2
    m.add(kit.box((3.0, 0.06, 5.45), (0, 0, 0), "slate").turned(x=-slope).moved(0, top(middle) - 0.02, middle))
    m.add(kit.join([kit.box((2.8, 0.014, 0.07), (0, 0.012, 0), "marigold").turned(x=-slope).moved(0, top(z), z) for z in [RAMP_FOOT + 0.3 + 0.45 * i for i in range(12)]]))
    for x in (-1.52, 1.52):
        m.add(kit.tube([(x, top(RAMP_FOOT) + RAIL, RAMP_FOOT), (x, top(RAMP_END) + RAIL, RAMP_END)], 0.05, "marigold", 5))
        m.add(kit.join([kit.box((0.07, RAIL + 0.1, 0.07), (x, top(z) + RAIL / 2 - 0.05, z), "steel") for z in (-12, -10.2, -8.4, -6.7)]))
    m.add(kit.tube([(-1.84, PLATFORM + RAIL, WAY_END), (right, PLATFORM + RAIL, WAY_END), (right, PLATFORM + RAIL, RAMP_FOOT), (1.52, top(RAMP_FOOT) + RAIL, RAMP_FOOT)], 0.05, "marigold", 5))
    m.add(kit.join([kit.box((0.07, RAIL + 0.05, 0.07), (right, PLATFORM + RAIL / 2, z), "steel") for z in (-27, -24.5, -22, -19.5, -17, -14.5)]))
    lane = [((x, z), (x, z + 8.4)) for x in (-5.2, -1.84) for z in [-111 + 8.4 * i for i in range(10)]]
    for start, end in lane + [((-5.2, -27), (-3.5, -19.4)), ((-3.5, -19.4), (-1.75, -12.6)), ((-5.2, -111), (-1.84, -111))]:
        m.add(barrier(start, end))


@load
def bike_marker(m):
    """Hangs above the place where a bike is to stand, and turns."""
    arrow = [(0, 0), (0.85, 0.95), (0.36, 0.95), (0.36, 1.9), (-0.36, 1.9), (-0.36, 0.95), (-0.85, 0.95)]
    m.add(kit.extrude(arrow, 0.3, paint="lamp_yellow", material="lamp"))


@load
def bike_place(m):
    """The frame on the deck round that place."""
    corner = kit.box((0.7, 0.012, 0.16), (0.72, 0, 1.35), "lamp_yellow", material="lamp") + kit.box((0.16, 0.012, 0.7), (1.0, 0, 1.05), "lamp_yellow", material="lamp")
    m.add(kit.both(kit.both(corner), "z"))
