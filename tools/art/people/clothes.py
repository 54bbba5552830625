"""What people wear and carry on the body."""

import math

import kit
from people import skeleton
from people.body import HEAD, SLIM_TRUNK, TRUNK
from people.figure import Profile, cloth, limb
from people.maths import add, blend, mix, scaled, smooth
from people.motions import in_hand, palm
from people.skeleton import arm_weights, body_weights, head_weights, hem_weights, leg_weights, skirt_weights

TORSO = [1.04, 1.14, 1.24, 1.32, 1.375, 1.415, 1.445, 1.47]


def shirt(
    figure,
    colour,
    hem=0.87,
    flare=0.014,
    trunk=TRUNK,
    buttons=None,
    collar=None,
    stripes=None,
    border=None,
    hem_width=0.20,
):
    """A shirt that hangs over the hips; one tucked in has its hem at the belt (1.0), a tunic reaches down to the knees.
    `stripes` is a second colour for every other level."""
    heights = [
        hem,
        *([hem + 0.06] if border else []),
        *(h for h in (0.72, 0.87, 0.95, *TORSO[:-1], 1.46) if h > hem + 0.07),
    ]

    def ring(height):
        if height >= 0.87:
            return trunk.ring(height, 12, 0.008 + flare * smooth(1.06, 0.86, height))
        wide = mix((0.178 + flare,), (hem_width,), (0.87 - height) / (0.87 - hem))[0]
        return Profile([(0, 0, wide, wide * 0.74, wide * 0.80), (1, 0, wide, wide * 0.74, wide * 0.80)], 2.5).ring(
            height, 12
        )

    rings = [ring(h) for h in heights] + [trunk.ring(1.452, 12, -0.016)]  # the neckline is turned in
    for i, pair in enumerate(zip(rings, rings[1:])):
        paint = border if border and i == 0 else stripes if stripes and i % 2 else colour
        if stripes or border and i == 0:
            figure.add(kit.loft(pair, paint, caps=False), hem_weights)
    if not stripes:
        figure.add(kit.loft(rings[1 if border else 0 :], colour, caps=False), hem_weights)
    if hem < 0.95:
        _closed(figure, [mix(a, b, 0.03) for a, b in zip(*rings[:2])], colour)
    if collar:
        _collar(figure, collar, trunk)
    if buttons:
        strip = [
            [add(trunk.point(0, h, 0.010 + flare * smooth(1.06, 0.86, h)), (x, 0, 0)) for x in (0.006, -0.006)]
            for h in heights
            if h < 1.42
        ]
        figure.add(cloth(strip, buttons), hem_weights, crisp=True)


def _closed(figure, ring, colour):
    """Keeps eyes out from under a hem, most of all when its wearer sits."""
    face = kit.Shape(ring, [kit.Face(range(len(ring))[::-1])]).painted(kit.mix(colour, "black", 0.6))
    figure.add(face, hem_weights)


def _collar(figure, colour, trunk):
    """Two points in front, a low band behind."""
    low = [trunk.point(a, 1.438 - 0.036 * smooth(60, 12, abs(a)), 0.016) for a in range(-168, 169, 42)]
    high = [trunk.point(a, 1.474 - 0.030 * smooth(60, 12, abs(a)), 0.010) for a in range(-168, 169, 42)]
    figure.add(cloth([low, high], colour, both_sides=True), body_weights, crisp=True)


def belt(figure, colour, buckle="marigold", height=1.0, trunk=TRUNK):
    figure.add(
        kit.loft([trunk.ring(h, 12, 0.011) for h in (height - 0.02, height + 0.022)], colour, caps=False), body_weights
    )
    if buckle:
        x, y, z = trunk.point(0, height, 0.014)
        figure.add(kit.box((0.045, 0.034, 0.008), (x, y, z), buckle), body_weights, crisp=True)


def skirt(
    figure,
    colour,
    waist=1.02,
    hem=0.07,
    hem_width=0.185,
    border=None,
    pleats=0.0,
    knees=0.158,
    fold=None,
    under="charcoal",
    sides=16,
):
    """Cloth wrapped round both legs: sari, lungi, dhoti, school skirt. `pleats` deepens folds in front, `border` paints
    the hem, `fold` a second turn of cloth that hangs from the waist down to that height."""
    wrap = Profile(
        [
            (hem, 0.0, hem_width, hem_width * 0.82, hem_width * 0.80),
            (0.50, 0.006, knees, 0.118, 0.122),
            (0.72, 0.0, 0.176, 0.112, 0.128),
            (0.88, -0.004, 0.178, 0.112, 0.136),
            (0.95, -0.002, 0.172, 0.112, 0.128),
            (waist, 0.002, 0.150, 0.104, 0.104),
        ]
        if hem < 0.45
        else [
            (hem, 0.0, hem_width, hem_width * 0.78, hem_width * 0.80),
            (0.72, 0.0, (hem_width + 0.176) / 2, 0.118, 0.134),
            (0.88, -0.004, 0.178, 0.112, 0.136),
            (0.95, -0.002, 0.172, 0.112, 0.128),
            (waist, 0.002, 0.150, 0.104, 0.104),
        ],
        power=2.1,
    )

    def ring(height, gap=0.0):
        points = []
        for i in range(sides):
            angle = 360 * i / sides
            front = smooth(75, 10, abs((angle + 180) % 360 - 180))
            deep = (1 if i % 2 else -1) * (0.25 + front) * pleats * smooth(waist, hem, height)
            points.append(wrap.point(angle, height, gap + deep))
        return points

    heights = [
        hem,
        *([hem + 0.075] if border else []),
        *[h for h in (0.30, 0.50, 0.72, 0.88, 0.95) if h > hem + 0.09],
        waist,
    ]
    rings = [ring(h) for h in heights]
    figure.add(kit.loft(rings[1 if border else 0 :], colour, caps=False), skirt_weights)
    if border:
        figure.add(kit.loft(rings[:2], border, caps=False), skirt_weights)
    closed = ring(hem + 0.03, -0.01)
    figure.add(kit.Shape(closed, [kit.Face(range(sides)[::-1])]).painted(under), skirt_weights)
    if fold:
        rows = [ring(h, 0.010) for h in (fold, 0.72, 0.88)]
        figure.add(kit.loft(rows, kit.mix(colour, "white", 0.12), caps=False), skirt_weights)


def pallu(figure, colour, border, length=0.70):
    """The free end of a sari: from the right hip across the chest, over the left shoulder and down the back."""
    upper = [
        (0.150, 1.05, 0.03),
        (0.10, 1.16, 0.12),
        (0.045, 1.30, 0.14),
        (-0.015, 1.39, 0.09),
        (-0.055, 1.440, 0.0),
        (-0.045, 1.38, -0.11),
        (-0.03, 1.16, -0.13),
        (-0.02, 0.94, -0.165),
        (-0.02, length, -0.175),
    ]
    lower = [
        (0.172, 0.91, 0.04),
        (0.02, 0.95, 0.14),
        (-0.13, 1.04, 0.10),
        (-0.165, 1.22, 0.07),
        (-0.172, 1.392, -0.006),
        (-0.17, 1.33, -0.10),
        (-0.165, 1.14, -0.11),
        (-0.175, 0.93, -0.135),
        (-0.17, length - 0.02, -0.145),
    ]
    upper.insert(2, (0.075, 1.23, 0.14))  # over the breast the cloth needs more points to lie on
    lower.insert(2, (-0.06, 0.985, 0.14))
    over_sleeve = 0.016 if figure.fine else 0  # a portrait's sleeves are rounder
    steps = (0.0, 0.14, 0.5, 0.86, 1.0)
    folds = (0.0, 0.006, -0.004, 0.006, 0.0)
    rows = [
        [
            SLIM_TRUNK.outside(
                mix(a, b, t),
                0.026 + f + 0.012 * smooth(-0.05, 0.05, a[2]) + over_sleeve * smooth(1.24, 1.36, mix(a, b, t)[1]),
            )
            for t, f in zip(steps, folds)
        ]
        for a, b in zip(upper, lower)
    ]
    figure.add(cloth([row[1:4] for row in rows[:-1]], colour), body_weights)
    figure.add(cloth([row[1:4] for row in rows[-2:]], border), body_weights)
    for column in (0, 3):
        figure.add(cloth([row[column : column + 2] for row in rows], border), body_weights)
    lining = [[add(p, (0, 0, 0.004)) for p in row] for row in rows[6:]]
    figure.add(cloth(lining, kit.mix(colour, "black", 0.25)).flipped(), body_weights)


def scarf(figure, colour, ends=0.80):
    """A dupatta: lies in a curve on the chest, both ends hang down behind."""
    rows = []
    for i in range(9):
        side = -1 + i / 4  # from the left shoulder to the right
        x = side * 0.125
        sag = 1 - side * side
        if abs(side) > 0.99:
            low, high = (x * 1.25, 1.40, 0.02), (x * 0.72, 1.445, 0.0)
        else:
            low, high = (x * 1.12, 1.37 - 0.17 * sag, 0.2), (x * 0.88, 1.435 - 0.13 * sag, 0.2)
        rows.append([SLIM_TRUNK.outside(_front(p), 0.018) for p in (low, mix(low, high, 0.5), high)])
    figure.add(cloth(rows, colour), body_weights)
    for sign in (-1, 1):
        strip = []
        for y, z in ((1.445, 0.0), (1.40, -0.10), (1.20, -0.125), (1.0, -0.145), (ends, -0.165)):
            wide = 0.035 if y > 1.3 else 0.05
            middle = 0.123 if y > 1.42 else 0.105
            strip.append(
                [
                    SLIM_TRUNK.outside((sign * middle + w, y - abs(w) * (0.6 if y > 1.42 else 0), z), 0.020)
                    for w in (-wide, 0, wide)
                ]
            )
        figure.add(cloth(strip, colour, both_sides=True), body_weights)


def _front(point):
    """The point moved onto the front of the trunk."""
    x, y, z = point
    if z < 0.15:
        return point
    _, middle, side, front, _ = SLIM_TRUNK.at(y)
    return (x, y, middle + front * max(0.05, 1 - (abs(x) / side) ** 2.15) ** (1 / 2.15))


def towel(figure, colour, border):
    """A folded cloth over the left shoulder."""
    path = [
        (-0.115, 1.20, 0.2),
        (-0.115, 1.34, 0.2),
        (-0.118, 1.41, 0.05),
        (-0.118, 1.435, 0.0),
        (-0.118, 1.40, -0.09),
        (-0.115, 1.22, -0.115),
    ]
    rows = [[TRUNK.outside(_front((x + w, y, z)), 0.022) for w in (-0.045, 0.045)] for x, y, z in path]
    figure.add(cloth([r[::-1] for r in rows], colour), body_weights)
    for end in (rows[:2], rows[-2:]):
        a, b = end if end[0] is rows[0] else end[::-1]
        strip = [
            [add(p, (0, 0, 0.003 if end[0] is rows[0] else -0.003)) for p in row]
            for row in (a, [mix(p, q, 0.2) for p, q in zip(a, b)])
        ]
        figure.add(cloth(strip, border, both_sides=True), body_weights)


def bun(figure, colour, flowers=None):
    figure.add(kit.ball(0.046, (0, 1.575, -0.118), colour, 8, 5), head_weights)
    if flowers:
        ring = [
            (0.058 * math.sin(a), 1.580 + 0.056 * math.cos(a), -0.106) for a in (math.pi * i / 4 for i in range(-3, 4))
        ]
        figure.add(kit.tube(ring, 0.013, flowers, 5), head_weights)


def braid(figure, colour, x=0.0, length=0.36, ribbon=None):
    """A plait down the back, or a short one at each side."""
    top = (x, 1.545, -0.085 if not x else -0.055)
    ends = [
        (top, 0.022, 0.020),
        ((x * 1.1, 1.49, -0.105 if not x else -0.065), 0.024, 0.022),
        ((x * 1.2, 1.545 - length * 0.55, -0.118 if not x else -0.03), 0.020, 0.018),
        ((x * 1.2, 1.545 - length, -0.128 if not x else 0.01), 0.012, 0.012),
    ]
    figure.add(limb(ends, colour, 6), _braid_weights)
    if ribbon:
        for place in (ends[1][0], mix(ends[2][0], ends[3][0], 0.85)):
            figure.add(kit.box((0.060, 0.026, 0.026), place, ribbon), _braid_weights)


def _braid_weights(point):
    return blend({"head": 1.0}, {"chest": 1.0}, smooth(1.50, 1.30, point[1]))


def cap(figure, colour, band, peak="black", badge=None):
    """A uniform cap with a wide top."""
    rings = [HEAD.ring(1.666, 12, 0.021), HEAD.ring(1.692, 12, 0.022)]
    figure.add(kit.loft(rings, band, caps=False), head_weights)
    top = [(p[0] * 1.20, 1.732 + 0.012 * smooth(-0.1, 0.1, p[2]), p[2] * 1.16) for p in HEAD.ring(1.66, 12, 0.012)]
    lid = [(p[0] * 0.8, p[1] + 0.014, p[2] * 0.8) for p in top]
    figure.add(kit.loft([rings[1], top, lid], colour), head_weights)
    _peak(figure, peak, 1.672, 0.055)
    if badge:
        figure.add(kit.box((0.030, 0.030, 0.010), (0, 1.706, 0.114), badge), head_weights, crisp=True)


def sports_cap(figure, colour, peak):
    rings = [HEAD.ring(h, 12, g) for h, g in ((1.664, 0.020), (1.690, 0.021), (1.715, 0.022), (1.734, 0.016))]
    figure.add(kit.loft(rings, colour), head_weights)
    _peak(figure, peak, 1.668, 0.075)


def _peak(figure, colour, height, reach):
    inner = [HEAD.point(a, height, 0.018) for a in (-62, -36, -12, 12, 36, 62)]
    outer = [
        add(p, (p[0] * 0.10, -0.012 - 0.010 * (1 - abs(t)), reach * (1 - abs(t) ** 2.5)))
        for p, t in zip(inner, (-1, -0.6, -0.2, 0.2, 0.6, 1))
    ]
    figure.add(cloth([outer, inner], colour, both_sides=True), head_weights, crisp=True)


def turban(figure, colour, second):
    """Wound cloth: three thick turns, each a little askew."""
    for i, (height, paint) in enumerate(((1.668, colour), (1.702, second), (1.734, colour))):
        rings = []
        for rise, gap in ((-0.022, 0.008), (-0.010, 0.030), (0.014, 0.030), (0.026, 0.006)):
            tilt = (0.10, -0.14, 0.08)[i]
            ring = HEAD.ring(min(height, 1.69), 12, gap - 0.006 * i)
            rings.append(
                [(x * (1 - 0.10 * i), height + rise + x * tilt + z * 0.12, z * (1 - 0.10 * i)) for x, _, z in ring]
            )
        figure.add(kit.loft(rings, paint), head_weights)


def moustache(figure, colour, width=0.034):
    _, middle, _, front, _ = HEAD.at(1.552)
    row = [
        (-width, 1.543, middle + front - 0.009),
        (0, 1.556, middle + front + 0.008),
        (width, 1.543, middle + front - 0.009),
    ]
    low = [add(p, (0, -0.011, 0.0)) for p in row]
    figure.add(cloth([low, row], colour), head_weights)


def glasses(figure, colour="charcoal"):
    for sign in (-1, 1):
        turns = [2 * math.pi * i / 8 for i in range(9)]
        rims = [
            [(sign * 0.034 + wide * math.cos(a), 1.606 + wide * 0.8 * math.sin(a), 0.098) for a in turns]
            for wide in (0.024, 0.019)
        ]
        figure.add(cloth(rims, colour), head_weights, crisp=True)
        figure.add(kit.box((0.003, 0.005, 0.10), (sign * 0.076, 1.608, 0.048), colour), head_weights, crisp=True)


def backpack(figure, colour, pocket, strap="charcoal"):
    body = [
        [
            (x * w, y, -0.115 - d * (1 - z))
            for x, z in ((0.12, 1), (0.135, 0.4), (0.10, 0), (-0.10, 0), (-0.135, 0.4), (-0.12, 1))
        ]
        for y, w, d in (
            (0.99, 0.92, 0.10),
            (1.03, 1.05, 0.15),
            (1.20, 1.05, 0.16),
            (1.34, 0.95, 0.14),
            (1.40, 0.7, 0.08),
        )
    ]
    figure.add(kit.loft(body, colour), body_weights)
    figure.add(kit.box((0.17, 0.13, 0.05), (0, 1.10, -0.275), pocket, bevel=0.012), body_weights)
    for sign in (-1, 1):
        path = [
            (sign * 0.10, 1.10, 0.2),
            (sign * 0.105, 1.30, 0.2),
            (sign * 0.10, 1.40, 0.05),
            (sign * 0.10, 1.43, 0.0),
            (sign * 0.09, 1.39, -0.11),
        ]
        rows = [[TRUNK.outside(_front((x + w, y, z)), 0.018) for w in (0.020, -0.020)] for x, y, z in path]
        figure.add(cloth(rows, strap), body_weights)


def vest(figure, colour, stripe, collar=None, trunk=TRUNK):
    """A bright working waistcoat with reflecting bands; with a `collar`, that of the shirt under it."""
    heights = [0.90, 1.02, 1.065, 1.17, 1.215, 1.32, 1.375, 1.41, 1.44]
    rings = [trunk.ring(h, 12, 0.020 + 0.010 * smooth(1.06, 0.86, h)) for h in heights] + [
        trunk.ring(1.445, 12, -0.012)
    ]
    shape = kit.loft(rings, colour, caps=False)
    bands = shape.painted(stripe, where=lambda p, n: 1.02 < p.y < 1.065 or 1.17 < p.y < 1.215)
    figure.add(bands, hem_weights)
    _closed(figure, [mix(a, b, 0.03) for a, b in zip(*rings[:2])], colour)
    if collar:
        _collar(figure, collar, trunk)


def tie(figure, colour):
    rows = [
        [add(_front((w * side, y, 0.2)), (0, 0, 0.020)) for side in (-1, 1)]
        for y, w in (
            (1.08, 0.004),
            (1.12, 0.026),
            (1.20, 0.024),
            (1.28, 0.020),
            (1.36, 0.014),
            (1.41, 0.012),
            (1.43, 0.018),
        )
    ]
    figure.add(cloth(rows, colour, both_sides=True), body_weights, crisp=True)


def bangles(figure, colour):
    """Rings at both wrists."""

    def at(down):
        return add(skeleton.joint("upper_arm_right"), scaled(skeleton.ARM_DIRECTION, down))

    figure.add(limb([(at(d), 0.030, 0.030) for d in (0.475, 0.500)], colour, 7, caps=False), arm_weights, sides=True)


def bindi(figure, colour):
    figure.add(kit.box((0.010, 0.010, 0.004), (0, 1.642, 0.093), colour), head_weights, crisp=True)


def socks(figure, colour):
    figure.add(
        limb([((0.096, y, -0.015), 0.040, 0.045) for y in (0.24, 0.06)], colour, 8, caps=False), leg_weights, sides=True
    )


def pinafore(figure, colour):
    """A pleated skirt with a bib."""
    skirt(figure, colour, waist=1.05, hem=0.52, hem_width=0.225, pleats=0.012)
    heights = (1.03, 1.14, 1.24, 1.30)
    bib = [
        [TRUNK.point(a * (1.0 - 0.35 * smooth(1.1, 1.3, h)), h, 0.016) for a in (-60, -30, 0, 30, 60)] for h in heights
    ]
    back = [[TRUNK.point(180 + a * 0.7, h, 0.016) for a in (-60, -30, 0, 30, 60)] for h in heights]
    figure.add(cloth(bib, colour) + cloth(back, colour), body_weights)
    for sign in (-1, 1):
        path = [
            (sign * 0.088, 1.29, 0.2),
            (sign * 0.092, 1.36, 0.2),
            (sign * 0.095, 1.42, 0.05),
            (sign * 0.095, 1.44, 0.0),
            (sign * 0.09, 1.39, -0.11),
            (sign * 0.085, 1.29, -0.13),
        ]
        rows = [[TRUNK.outside(_front((x + w, y, z)), 0.018) for w in (0.022, -0.022)] for x, y, z in path]
        figure.add(cloth(rows, colour), body_weights)


def epaulettes(figure, colour):
    for sign in (-1, 1):
        figure.add(
            kit.box((0.075, 0.010, 0.042), (0, 0, 0), colour).turned(z=-sign * 24).moved(sign * 0.118, 1.432, -0.006),
            body_weights,
            crisp=True,
        )


def stick(figure, colour):
    """A walking stick, upright on the ground while its owner stands."""
    grip = palm("idle")
    shape = kit.tube(
        [
            (grip.x, 0.06, grip.z + 0.03),
            (grip.x, grip.y + 0.02, grip.z + 0.03),
            (grip.x, grip.y + 0.05, grip.z),
            (grip.x, grip.y + 0.03, grip.z - 0.05),
        ],
        0.012,
        colour,
        6,
    )
    figure.add(in_hand(shape, "idle", at_rest=True), lambda _point: {"hand_right": 1.0})


def helmet(figure, colour):
    rings = [
        HEAD.ring(h, 12, g) for h, g in ((1.655, 0.034), (1.662, 0.018), (1.700, 0.022), (1.730, 0.026), (1.752, 0.010))
    ]
    rings[-1] = [(x, 1.762, z) for x, _, z in rings[-1]]
    figure.add(kit.loft(rings, colour), head_weights)
    figure.add(kit.box((0.022, 0.014, 0.17), (0, 1.762, -0.008), colour, bevel=0.004), head_weights)


def headscarf(figure, colour):
    """Tied behind, against dust."""
    rings = [
        [HEAD.point(a, h - 0.09 * smooth(50, 150, abs((a + 180) % 360 - 180)), g) for a in range(0, 360, 30)]
        for h, g in ((1.668, 0.010), (1.674, 0.022), (1.715, 0.022), (1.734, 0.014))
    ]
    figure.add(kit.loft(rings, colour), head_weights)
    figure.add(kit.box((0.05, 0.11, 0.02), (0.01, 1.53, -0.115), colour), head_weights)


def vendor_tray(figure, wares):
    """A flat basket before the belly, hung from the neck."""
    figure.add(kit.box((0.52, 0.07, 0.32), (0, 1.00, 0.33), "thatch", stand=True, bevel=0.012), body_weights)
    for i, colour in enumerate(wares):
        x, z = -0.18 + 0.12 * (i % 4), 0.26 + 0.14 * (i // 4)
        figure.add(kit.cylinder(0.045, 0.10, (x, 1.11, z), paint=colour, sides=6, top=0.035), body_weights)
    for sign in (-1, 1):
        path = [
            (sign * 0.24, 1.06, 0.36),
            (sign * 0.16, 1.30, 0.18),
            (sign * 0.085, 1.44, 0.03),
            (sign * 0.05, 1.45, -0.07),
        ]
        figure.add(kit.tube(path, 0.008, "maroon", 4), body_weights)


def broom(figure, colour):
    """Long, of palm ribs; held beside the right foot."""
    grip = palm("idle")
    shape = kit.tube(
        [(grip.x, grip.y + 0.30, grip.z - 0.04), (grip.x, grip.y, grip.z), (grip.x + 0.02, 0.42, grip.z + 0.10)],
        0.013,
        "wood",
        5,
    )
    shape = shape + kit.tube(
        [(grip.x + 0.02, 0.46, grip.z + 0.10), (grip.x + 0.03, 0.04, grip.z + 0.16)],
        1,
        colour,
        6,
        scale=lambda i: (0.022, 0.075)[i],
    )
    figure.add(in_hand(shape, "idle", at_rest=True), lambda _point: {"hand_right": 1.0})
