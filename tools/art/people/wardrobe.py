"""What makes the stories' people known from afar: hair, hats, coats and things about the neck."""

import math

import kit
from people import body
from people.body import HEAD, TRUNK
from people.figure import cloth, limb
from people.maths import add, mix, smooth
from people.skeleton import body_weights, head_weights, hem_weights


# ------------------------------------------------------------------------------------------------------------- hair


def lock(figure, colour, path, thick=0.020, tip=0.25, sides=6):
    """A tuft along points (angle round the head, height, gap), thickest near its root."""
    points = [HEAD.point(*place) for place in path]
    last = len(points) - 1
    rings = [
        (p, thick * (1 - (1 - tip) * (i / last) ** 1.6), thick * 0.62 * (1 - (1 - tip) * (i / last) ** 1.6))
        for i, p in enumerate(points)
    ]
    figure.add(limb(rings, colour, sides), head_weights)


def hair(
    figure,
    colour,
    front=1.682,
    temple=1.650,
    ear=1.600,
    nape=1.520,
    thick=0.014,
    top=0.022,
    lift=lambda angle: 0,
    sides=14,
):
    """Round over the head, down to a hairline given as heights; `lift(angle)` adds volume above a place."""
    sides *= HEAD.finer
    rows, middle = [], kit.Vector((0, 1.625, -0.004))
    for share, out in ((0.0, -0.45), (0.02, 0.8), (0.22, 1), (0.48, 1), (0.72, 1), (0.90, 1)):
        row = []
        for i in range(sides):
            angle = 360 * (i + 0.5) / sides
            line = body._hairline(angle, front, temple, ear, nape)
            place = kit.Vector(HEAD.point(angle, line + (1.7285 - line) * share**0.8))
            away = (place - middle).normalized()
            rise = smooth(1.64, 1.73, place.y)
            row.append(place + away * out * (thick + (top - thick) * rise + lift(angle) * smooth(0.02, 0.5, share)))
        rows.append(row)
    pole = kit.Vector((0, 1.7325 + top, -0.006)) + kit.Vector((0, 0.5 * (lift(0) + lift(180)), 0))
    count = len(rows[-1])
    cap = kit.Shape([*rows[-1], pole], [kit.Face((i, (i + 1) % count, count)) for i in range(count)]).painted(colour)
    # the pole points belong to the last row, so that the whole is one round surface
    figure.add((kit.loft(rows, colour, caps=False) + cap).welded(), head_weights)


def beard(figure, colour, low=1.478, side=1.585, thick=0.010, chin=0.0):
    """From ear to ear round the jaw, longer by `chin` in the middle."""
    rows = []
    for share, gap in ((0.0, -0.006), (0.2, 1.0), (0.75, 1.0), (1.0, 0.1)):
        row = []
        for angle in range(-96, 97, 16):
            front = smooth(70, 20, abs(angle))
            top = side + (1.532 - side) * smooth(80, 30, abs(angle))
            y = low + 0.018 * (1 - front) + (top - low) * share
            x, _, z = HEAD.point(angle, max(y, 1.490), thick * gap)
            row.append((x, y - chin * front * (1 - share), z + 0.004 * front + 0.3 * chin * front * (1 - share)))
        rows.append(row)
    figure.add(cloth(rows, colour), head_weights)


def moustache(figure, colour, width=0.036, thick=0.009, droop=0.006):
    """Two full tufts from under the nose."""
    _, middle, _, front, _ = HEAD.at(1.553)
    for sign in (1, -1):
        path = [
            (0.000, 1.5535, 0.012),
            (sign * width * 0.42, 1.5530, 0.012),
            (sign * width * 0.80, 1.5510 - droop * 0.5, 0.004),
            (sign * width * 1.12, 1.5490 - droop, -0.006),
        ]
        sizes = (0.75, 1.0, 0.72, 0.18)
        rings = [((x, y, middle + front + z), thick * s * 0.75, thick * s) for (x, y, z), s in zip(path, sizes)]
        figure.add(limb(rings, colour, 6, forward=(0, 1, 0)), head_weights)


# ------------------------------------------------------------------------------------------------------------- hats


def beanie(figure, colour, rim, pompom=None):
    hair(figure, colour, 1.660, 1.660, 1.660, 1.660, 0.026, 0.056, sides=12)
    figure.add(
        kit.loft(
            [HEAD.ring(h, 12, g) for h, g in ((1.640, 0.016), (1.645, 0.030), (1.676, 0.032), (1.682, 0.020))], rim
        ),
        head_weights,
    )
    if pompom:
        figure.add(kit.ball(0.030, (0, 1.808, -0.006), pompom, 8, 5), head_weights)


def rolled_cap(figure, colour, rim):
    """A flat woollen cap with a thick rolled rim."""
    top = [(x * 1.08, 1.742 + 0.06 * z, z * 1.08) for x, _, z in HEAD.ring(1.66, 12, 0.016)]
    lid = [(x * 0.8, 1.752 + 0.06 * z, z * 0.8) for x, _, z in top]
    figure.add(kit.loft([HEAD.ring(1.672, 12, 0.016), top, lid], colour), head_weights)
    figure.add(
        kit.loft(
            [HEAD.ring(h, 12, g) for h, g in ((1.656, 0.012), (1.662, 0.036), (1.690, 0.038), (1.698, 0.014))], rim
        ),
        head_weights,
    )


def beret(figure, colour, side=1):
    """Pulled down to one side."""
    figure.add(
        kit.loft([HEAD.ring(h, 12, g) for h, g in ((1.664, 0.012), (1.668, 0.018), (1.684, 0.018))], colour),
        head_weights,
    )
    rings = []
    for size, rise in ((1.0, 1.684), (1.32, 1.704), (1.25, 1.730), (0.7, 1.746)):
        rings.append(
            [
                (x * size + side * 0.026 * (size > 0.9) * (rise > 1.69), rise - side * x * 0.32, z * size - 0.004)
                for x, _, z in HEAD.ring(1.66, 12, 0.016)
            ]
        )
    figure.add(kit.loft(rings, colour), head_weights)


def sun_hat(figure, colour, band):
    rings = [HEAD.ring(1.676, 12, g) for g in (0.078, 0.018)]
    brim = [[(x, 1.662 + 0.25 * abs(x), z) for x, _, z in rings[0]], [(x, 1.680, z) for x, _, z in rings[1]]]
    figure.add(kit.two_sided(kit.loft(brim, colour, caps=False).flipped()), head_weights)
    figure.add(kit.loft([HEAD.ring(1.678, 12, 0.020), HEAD.ring(1.700, 12, 0.020)], band, caps=False), head_weights)
    top = [
        [(x * s, y, z * s) for x, _, z in HEAD.ring(1.68, 12, 0.018)]
        for s, y in ((1.0, 1.700), (0.94, 1.752), (0.6, 1.766))
    ]
    figure.add(kit.loft(top, colour), head_weights)


def hard_hat(figure, colour, band=None):
    """A round helmet with a brim and a ridge."""
    hair(figure, colour, 1.672, 1.672, 1.672, 1.672, 0.026, 0.044, sides=12)
    brim = [
        [HEAD.point(a, 1.668, g + 0.016 * smooth(70, 0, abs((a + 180) % 360 - 180))) for a in range(0, 360, 30)]
        for g in (0.020, 0.044)
    ]
    brim = [[(x, 1.676, z) for x, _, z in brim[0]], [(x, 1.664, z) for x, _, z in brim[1]]]
    figure.add(kit.two_sided(kit.loft(brim, colour, caps=False), 0.006), head_weights, crisp=True)
    ridge = [(0, 1.715, 0.100), (0, 1.757, 0.066), (0, 1.778, 0.0), (0, 1.752, -0.075), (0, 1.715, -0.112)]
    figure.add(kit.tube(ridge, 0.012, colour, 6), head_weights)
    if band:
        figure.add(kit.loft([HEAD.ring(h, 12, 0.0300) for h in (1.680, 1.694)], band, caps=False), head_weights)


def ear_flaps(figure, colour, fur):
    """A winter cap whose flaps hang over the ears."""
    rings = [HEAD.ring(h, 12, g) for h, g in ((1.660, 0.020), (1.700, 0.026), (1.728, 0.022))]
    figure.add(kit.loft([*rings, [(x * 0.5, 1.765, z * 0.5) for x, _, z in rings[-1]]], colour), head_weights)
    figure.add(
        kit.box((0.125, 0.052, 0.022), (0, 1.688, 0.112), fur, bevel=0.008).turned(x=-10, about=(0, 1.688, 0.112)),
        head_weights,
    )
    figure.add(
        kit.box((0.022, 0.125, 0.080), (0.096, 1.610, -0.004), fur, bevel=0.008).turned(z=4, about=(0.096, 1.67, 0)),
        head_weights,
        sides=True,
    )


def goggles(figure, frame, lens, height=1.668):
    """Pushed up onto the forehead."""
    band = [HEAD.ring(h, 14, 0.026) for h in (height - 0.008, height + 0.010)]
    figure.add(kit.loft(band, frame, caps=False), head_weights)
    for sign in (-1, 1):
        x, _, z = HEAD.point(sign * 24, height, 0.030)
        disc = kit.cylinder(0.026, 0.020, (0, 0, 0), "z", frame, 10).moved(z=0.0) + kit.cylinder(
            0.020, 0.004, (0, 0, 0.011), "z", lens, 10
        )
        figure.add(disc.turned(y=sign * 20).moved(x, height + 0.004, z), head_weights, crisp=True)


def headset(figure, colour, pads):
    """Over the head, with a microphone at the mouth."""
    arc = [(0.098 * math.cos(a), 1.615 + 0.148 * math.sin(a), -0.004) for a in (math.pi * i / 10 for i in range(11))]
    figure.add(kit.tube(arc, 0.009, colour, 6), head_weights)
    for sign in (-1, 1):
        figure.add(kit.cylinder(0.036, 0.030, (sign * 0.100, 1.603, -0.004), "x", pads, 10, bevel=0.006), head_weights)
    path = [(0.106, 1.590, 0.010), (0.100, 1.556, 0.070), (0.050, 1.538, 0.112)]
    figure.add(kit.tube(path, 0.004, colour, 5), head_weights, crisp=True)
    figure.add(kit.ball(0.010, (0.046, 1.537, 0.114), "black", 7, 4), head_weights)


def spectacles(figure, colour="charcoal", width=0.0245, height=0.0200, lens=None, at=1.6065, out=0.104):
    """Round rims, a bridge and sides. Dark ones have a lens colour; a higher place puts them up into the hair."""
    for sign in (-1, 1):
        turns = [2 * math.pi * i / 14 for i in range(15)]

        def rim(scale, gap):
            return [
                (
                    sign * 0.0335 + width * scale * math.cos(a),
                    at + height * scale * math.sin(a),
                    out - 0.25 * abs(sign * 0.0335 + width * scale * math.cos(a)) + gap,
                )
                for a in turns
            ]

        figure.add(cloth([rim(1.10, 0), rim(0.90, 0)], colour), head_weights, crisp=True)
        if lens:
            figure.add(kit.Shape(rim(0.95, -0.001)[:-1], [kit.Face(range(14))]).painted(lens), head_weights, crisp=True)
        figure.add(
            kit.tube([(sign * 0.058, at + 0.002, out - 0.014), (sign * 0.084, at + 0.002, 0.0)], 0.0022, colour, 4),
            head_weights,
            crisp=True,
        )
    figure.add(
        kit.tube([(-0.010, at + 0.004, out - 0.002), (0.010, at + 0.004, out - 0.002)], 0.0022, colour, 4),
        head_weights,
        crisp=True,
    )


# ---------------------------------------------------------------------------------------------------- over the shirt


def panel(figure, colour, rows, gap=0.020, trunk=TRUNK, crisp=True, sides=False):
    """Cloth flat on the chest: rows (height, left, right) as seen by the wearer, in x."""

    def at(x, y):
        _, middle, side, front, _ = trunk.at(y)
        return (x, y, middle + front * max(0.02, 1 - (abs(x) / (side + gap)) ** trunk.power) ** (1 / trunk.power) + gap)

    count = 5 if figure.fine else 3
    points = [[at(low + (high - low) * i / (count - 1), y) for i in range(count)] for y, low, high in rows]
    figure.add(cloth(points, colour), hem_weights, sides=sides, crisp=crisp)


def open_front(figure, inner, lapels, depth=1.10, wide=0.058, trunk=TRUNK, gap=0.020):
    """The V of a jacket: what shows of the shirt, and lapels beside it."""
    top, steps = 1.448, (0, 0.25, 0.5, 0.75, 1.0)
    heights = [depth + (top - depth) * t for t in steps]
    widths = [wide * t**0.85 for t in steps]
    panel(figure, inner, [(y, -w, w) for y, w in zip(heights, widths)], gap, trunk)
    if lapels:
        edge = [0.016, 0.040, 0.052, 0.034, 0.004]
        panel(
            figure,
            lapels,
            [(y, w - 0.003, w + e) for y, w, e in zip(heights, widths, edge)],
            gap + 0.006,
            trunk,
            sides=True,
        )


def collar(figure, colour, skin=None, trunk=TRUNK, gap=0.016, spread=16):
    """Open at the neck, with two points `spread` degrees from the middle; `skin` shows between them."""
    if skin:
        panel(figure, skin, [(1.375, -0.002, 0.002), (1.43, -0.032, 0.032), (1.447, -0.040, 0.040)], gap * 0.6, trunk)
    half = [
        (spread * 0.4, 1.412, 1.398),
        (spread, 1.432, 1.368),
        (spread + 16, 1.448, 1.392),
        (62, 1.466, 1.424),
        (104, 1.475, 1.438),
        (150, 1.478, 1.442),
    ]
    marks = half + [(360 - angle, high, low) for angle, high, low in half[::-1]]
    low = [trunk.point(angle, y, gap) for angle, _, y in marks]
    high = [trunk.point(angle, y, gap * 0.7) for angle, y, _ in marks]
    figure.add(cloth([low, high], colour, both_sides=True), body_weights, crisp=True)


def tie(figure, colour, trunk=TRUNK, gap=0.022):
    rows = [(1.06, 0.003), (1.09, 0.024), (1.20, 0.021), (1.30, 0.016), (1.385, 0.010)]
    panel(figure, colour, [(y, -w, w) for y, w in rows], gap, trunk)
    panel(figure, kit.mix(colour, "black", 0.15), [(1.380, -0.011, 0.011), (1.412, -0.018, 0.018)], gap + 0.006, trunk)


def shoulder_boards(figure, colour, stripe="marigold"):
    """On the slope of both shoulders."""
    for wide, long, lift, paint in ((0.046, 0.078, 0.0, colour), (0.046, 0.012, 0.003, stripe)):
        board = kit.box((long, 0.010, wide), (0.022 if paint == stripe else 0, lift, 0), paint)
        figure.add(board.turned(z=-30).moved(0.112, 1.427, -0.008), body_weights, sides=True, crisp=True)


def buttons(figure, colour, heights=(1.06, 1.14, 1.22, 1.30), gap=0.014, trunk=TRUNK):
    for y in heights:
        panel(figure, colour, [(y - 0.006, -0.006, 0.006), (y + 0.006, -0.006, 0.006)], gap, trunk)


def pocket(figure, colour, x=0.085, y=1.27, size=0.058, trunk=TRUNK, gap=0.018):
    panel(
        figure,
        colour,
        [(y - size / 2, x - size / 2, x + size / 2), (y + size / 2, x - size / 2, x + size / 2)],
        gap,
        trunk,
    )


def muffler(figure, colour, end=None, length=0.26, side=1):
    """A thick scarf round the neck; one end hangs on the chest."""
    rings = []
    sides = 12 * TRUNK.finer
    for y, out in ((1.410, 0.030), (1.424, 0.054), (1.456, 0.050), (1.478, 0.024), (1.470, -0.012)):
        rings.append(
            [
                TRUNK.point(360 * i / sides, 1.448, out - 0.006 * math.cos(2 * math.pi * i / sides + 1))
                for i in range(sides)
            ]
        )
        rings[-1] = [(x, y - 0.014 * smooth(0, 0.1, z), z) for x, _, z in rings[-1]]
    figure.add(kit.loft(rings, colour, caps=False), body_weights)
    if end:
        rows = [(1.43, 0.022), (1.34, 0.034), (1.43 - length, 0.038)]
        panel(figure, colour, [(y, side * 0.05 - w, side * 0.05 + w) for y, w in rows], 0.042, crisp=False)
        panel(figure, end, [(1.43 - length - d, side * 0.05 - 0.038, side * 0.05 + 0.038) for d in (0.03, 0)], 0.042)


def neckerchief(figure, colour):
    rings = [TRUNK.ring(1.448, 12, gap) for gap in (0.026, 0.036, -0.004)]
    rings = [
        [(x, y + dy - 0.02 * smooth(0, 0.08, z), z) for x, y, z in ring]
        for ring, dy in zip(rings, (-0.014, 0.004, 0.022))
    ]
    figure.add(kit.loft(rings, colour, caps=False), body_weights)
    panel(figure, colour, [(1.345, -0.004, 0.004), (1.385, -0.030, 0.030), (1.425, -0.050, 0.050)], 0.028)


def lanyard(figure, colour, card="white", trunk=TRUNK, gap=0.020):
    panel(figure, colour, [(1.20, 0.004, 0.010), (1.32, 0.030, 0.036), (1.43, 0.052, 0.058)], gap, trunk, sides=True)
    panel(figure, card, [(1.135, -0.026, 0.026), (1.205, -0.026, 0.026)], gap + 0.006, trunk)
    panel(figure, colour, [(1.182, -0.026, 0.026), (1.196, -0.026, 0.026)], gap + 0.008, trunk)


def quilted(figure, colour, hem=0.88, rolls=5, thick=0.030, trunk=TRUNK, zipper=None):
    """A padded jacket in thick rolls, with a high collar."""
    rings, top = [], 1.40
    for i in range(rolls):
        low, high = hem + (top - hem) * i / rolls, hem + (top - hem) * (i + 1) / rolls
        for t, gap in ((0.03, 0.35), (0.28, 1.30), (0.72, 1.30)):
            rings.append(trunk.ring(low + (high - low) * t, 12, thick * gap))
    rings += [trunk.ring(1.415, 12, thick * 0.7), trunk.ring(1.448, 12, 0.034), trunk.ring(1.448, 12, 0.030)]
    rings[-1] = [(x, 1.498, z) for x, _, z in rings[-1]]
    rings.append([(x * 0.8, 1.494, z * 0.8) for x, _, z in rings[-1]])
    figure.add(kit.loft(rings, colour, caps=False), hem_weights)
    bottom = [mix(a, b, 0.03) for a, b in zip(*rings[:2])]
    figure.add(
        kit.Shape(bottom, [kit.Face(range(len(bottom))[::-1])]).painted(kit.mix(colour, "black", 0.6)), hem_weights
    )
    if zipper:
        panel(
            figure,
            zipper,
            [(y, -0.006, 0.006) for y in (hem + 0.02, 1.0, 1.1, 1.2, 1.3, 1.38, 1.43)],
            thick * 1.35,
            trunk,
        )


def waistcoat(figure, colour, shirt, hem=0.92, trunk=TRUNK, depth=1.16, buttons=None):
    """Sleeveless, over a shirt whose V it shows."""
    heights = [hem, 1.04, 1.14, 1.24, 1.32, 1.375, 1.41, 1.44]
    rings = [trunk.ring(h, 12, 0.020 + 0.010 * smooth(1.06, 0.86, h)) for h in heights] + [trunk.ring(1.45, 12, -0.012)]
    figure.add(kit.loft(rings, colour, caps=False), hem_weights)
    bottom = [mix(a, b, 0.03) for a, b in zip(*rings[:2])]
    figure.add(
        kit.Shape(bottom, [kit.Face(range(len(bottom))[::-1])]).painted(kit.mix(colour, "black", 0.6)), hem_weights
    )
    open_front(figure, shirt, None, depth, 0.050, trunk, 0.024)
    if buttons:
        for y in (0.98, 1.04, 1.10):
            panel(figure, buttons, [(y - 0.006, -0.006, 0.006), (y + 0.006, -0.006, 0.006)], 0.028, trunk)


def strap(figure, colour, bag=None):
    """Across the chest from the left shoulder, with a bag at the right hip."""
    rows = []
    for i in range(7):
        t = i / 6
        x, y = -0.11 + 0.25 * t, 1.41 - 0.40 * t
        rows.append((y, x - 0.018, x + 0.018))
    panel(figure, colour, rows[::-1], 0.030)
    if bag:
        figure.add(kit.box((0.10, 0.20, 0.26), (0.225, 0.90, 0.0), bag, bevel=0.02), hem_weights)


def belly(figure, colour, size=0.10):
    """A child on its way, under the cloth."""
    shape = kit.ball(0.150, (0, 1.055, 0.070), colour, 12, 8, squash=0.98)
    figure.add(shape.scaled(1, 1, 0.80 + size, about=(0, 1.055, 0.07)), body_weights)


def stethoscope(figure):
    path = [
        (-0.06, 1.445, 0.03),
        (-0.07, 1.38, 0.115),
        (-0.045, 1.27, 0.145),
        (0.01, 1.23, 0.150),
        (0.055, 1.28, 0.145),
        (0.07, 1.38, 0.115),
        (0.06, 1.445, 0.03),
    ]
    figure.add(kit.tube(path, 0.006, "charcoal", 5), body_weights, crisp=True)
    figure.add(kit.cylinder(0.018, 0.010, (0.01, 1.215, 0.152), "z", "silver", 9), body_weights, crisp=True)


def garland(figure, colour="marigold", second="orange"):
    """Flowers round the neck, down to the belt."""
    for sign in (1, -1):
        for i in range(9):
            t = i / 8
            x, y = sign * (0.085 * (1 - t**2.2) + 0.012), 1.425 - 0.36 * t
            _, middle, side, front, _ = TRUNK.at(y)
            z = middle + front * max(0.05, 1 - (abs(x) / side) ** 2.2) ** 0.45 + 0.030
            figure.add(kit.ball(0.023, (x, y, z), colour if i % 2 else second, 6, 4), body_weights)
