"""The body: head with face, neck, arms, hands, legs and feet. Clothes lie on its profiles."""

import math

import kit
from people import skeleton
from people.figure import Profile, limb
from people.maths import add, mix, scaled, smooth
from people.skeleton import arm_weights, body_weights, foot_weights, head_weights, hem_weights, leg_weights

# height, middle's z, half width, front, back
HEAD = Profile(
    [
        (1.487, 0.040, 0.026, 0.034, 0.030),
        (1.500, 0.028, 0.046, 0.058, 0.050),
        (1.530, 0.012, 0.061, 0.079, 0.070),
        (1.562, 0.004, 0.070, 0.088, 0.088),
        (1.600, 0.000, 0.075, 0.089, 0.101),
        (1.640, 0.000, 0.077, 0.092, 0.105),
        (1.680, -0.002, 0.073, 0.085, 0.099),
        (1.712, -0.006, 0.056, 0.063, 0.078),
        (1.730, -0.010, 0.026, 0.030, 0.038),
    ],
    power=2.25,
)

TRUNK = Profile(
    [
        (0.800, -0.004, 0.150, 0.085, 0.105),
        (0.880, -0.004, 0.164, 0.100, 0.122),
        (0.950, 0.000, 0.163, 0.102, 0.118),
        (1.040, 0.004, 0.146, 0.098, 0.094),
        (1.140, 0.004, 0.150, 0.102, 0.094),
        (1.240, 0.002, 0.168, 0.110, 0.104),
        (1.320, 0.000, 0.178, 0.104, 0.106),
        (1.375, -0.004, 0.170, 0.084, 0.094),
        (1.415, -0.008, 0.128, 0.064, 0.076),
        (1.445, -0.010, 0.078, 0.054, 0.058),
        (1.470, -0.010, 0.056, 0.052, 0.050),
    ],
    power=2.2,
)

# a woman's, narrower at the shoulders and waist
SLIM_TRUNK = Profile(
    [
        (0.800, -0.004, 0.152, 0.085, 0.110),
        (0.880, -0.006, 0.168, 0.098, 0.128),
        (0.950, -0.002, 0.164, 0.100, 0.122),
        (1.050, 0.004, 0.128, 0.088, 0.084),
        (1.140, 0.004, 0.134, 0.094, 0.086),
        (1.215, 0.008, 0.150, 0.122, 0.092),
        (1.270, 0.008, 0.156, 0.124, 0.094),
        (1.335, 0.000, 0.160, 0.094, 0.094),
        (1.380, -0.004, 0.148, 0.074, 0.084),
        (1.415, -0.008, 0.110, 0.058, 0.068),
        (1.445, -0.010, 0.066, 0.050, 0.052),
        (1.470, -0.010, 0.050, 0.048, 0.046),
    ],
    power=2.15,
)


def head(figure, skin, brow="hair", lips=None, nose=1.0):
    """Without the very top, which is always under hair or a hat."""
    face = HEAD.body(skin, 14, [level[0] for level in HEAD.levels[:8]])
    figure.add(face.without(lambda middle, normal: normal.y > 0.95), head_weights)
    figure.add(HEAD_NECK.body(skin, 8, caps=False), body_weights)
    _nose(figure, skin, nose)
    ear = kit.loft(
        [_ear_ring(x, w) for x, w in ((0.070, 0.8), (0.084, 1.0), (0.090, 0.5))], kit.mix(skin, "maroon", 0.12)
    )
    figure.add(ear, head_weights, sides=True)
    figure.add(
        _on_face([(0.018, 1.607), (0.030, 1.600), (0.045, 1.606), (0.032, 1.616)], "white", 0.0015),
        head_weights,
        sides=True,
    )
    figure.add(
        _on_face([(0.026, 1.601), (0.037, 1.601), (0.038, 1.615), (0.026, 1.615)], "black", 0.003),
        head_weights,
        sides=True,
    )
    figure.add(
        _on_face([(0.014, 1.629), (0.048, 1.626), (0.036, 1.636), (0.016, 1.635)], brow, 0.003),
        head_weights,
        sides=True,
    )
    lips = kit.mix(skin, lips or "maroon", 0.6 if lips else 0.4)
    figure.add(
        _on_face([(0.0, 1.531), (0.015, 1.535), (0.030, 1.549), (0.013, 1.545), (0.0, 1.541)], lips, 0.003),
        head_weights,
        sides=True,
    )


HEAD_NECK = Profile(
    [(1.40, -0.012, 0.058, 0.050, 0.054), (1.46, -0.010, 0.052, 0.050, 0.052), (1.54, -0.004, 0.050, 0.050, 0.056)]
)


def _nose(figure, skin, size):
    bridge, tip = (0, 1.612, 0.088), (0, 1.570, 0.090 + 0.024 * size)
    wing, foot = (0.017 * size, 1.563, 0.084), (0, 1.558, 0.088)
    points = [bridge, tip, wing, (-wing[0], wing[1], wing[2]), foot]
    faces = [(0, 1, 2), (0, 3, 1), (1, 4, 2), (1, 3, 4)]
    figure.add(kit.Shape(points, [kit.Face(f) for f in faces]).painted(skin), head_weights)


def _ear_ring(x, size):
    return [
        (x, 1.600 + 0.030 * size * math.sin(a), -0.006 + 0.019 * size * math.cos(a))
        for a in (-2 * math.pi * i / 6 for i in range(6))
    ]


def _on_face(outline, colour, lift):
    """A flat patch lying on the face: points are (x, y), seen from the front."""
    points = []
    for x, y in outline:
        _, middle, side, front, _ = HEAD.at(y)
        points.append((x, y, middle + front * (1 - (abs(x) / side) ** HEAD.power) ** (1 / HEAD.power) + lift))
    shape = kit.Shape(points, [kit.Face(range(len(points)))]).painted(colour)
    return shape if shape.normal(shape.faces[0]).z > 0 else shape.flipped()


def hair(
    figure,
    colour,
    front=1.680,
    temple=1.655,
    ear=1.605,
    nape=1.525,
    thickness=0.014,
    crown=0.012,
    parting=0.0,
    sides=14,
):
    """A cap of hair down to a hairline, given as heights round the head; `parting` lifts one side."""
    rows = []
    for share, lift in ((0.0, 1), (0.35, 1), (0.7, 1), (1.0, 0.8), (1.02, -0.5)):
        row = []
        for i in range(sides):
            angle = 360 * (i + 0.5) / sides
            line = _hairline(angle, front, temple, ear, nape)
            height = 1.728 - (1.728 - line) * share**1.4
            x, y, z = HEAD.point(angle, height, thickness * lift)
            row.append((x, y + crown * smooth(1.66, 1.73, height) * (1 + parting * x * 12), z))
        rows.append(row)
    figure.add(kit.loft(rows[::-1], colour, caps=False) + _lid(rows[0], colour), head_weights)


def _lid(row, colour):
    middle = add(
        scaled((sum(p[0] for p in row), sum(p[1] for p in row), sum(p[2] for p in row)), 1 / len(row)), (0, 0.006, 0)
    )
    faces = [kit.Face((i, (i + 1) % len(row), len(row))) for i in range(len(row))]
    return kit.Shape([*row, middle], faces).painted(colour)


def _hairline(angle, front, temple, ear, nape):
    angle = abs((angle + 180) % 360 - 180)
    marks = ((0, front), (38, front + 0.002), (62, temple), (88, ear), (112, ear - 0.02), (150, nape), (180, nape))
    for (a, low), (b, high) in zip(marks, marks[1:]):
        if angle <= b:
            return low + (high - low) * (angle - a) / (b - a)
    return nape


def arms(figure, skin, sleeve=None, length=0.22, width=0.057, cuff=0.055, trim=None):
    """Bare arms with hands, and sleeves from the shoulder down to `length` along the arm (0.52 ends at the wrist)."""
    shoulder, direction = skeleton.joint("upper_arm_right"), skeleton.ARM_DIRECTION

    def at(down):
        return add(shoulder, scaled(direction, down))

    bare = [
        (0.0, 0.046, 0.048),
        (0.10, 0.043, 0.046),
        (0.25, 0.036, 0.038),
        (0.30, 0.038, 0.038),
        (0.36, 0.037, 0.036),
        (0.45, 0.028, 0.026),
        (0.525, 0.023, 0.019),
    ]
    if sleeve:
        seen = [ring for ring in bare if ring[0] > length]
        t = length - 0.02
        thick = next(
            (mix(a, b, (t - a[0]) / (b[0] - a[0])) for a, b in zip(bare, bare[1:]) if a[0] <= t <= b[0]), bare[-1]
        )
        bare = [thick, *seen] if seen else []
        cut = [
            ((0.090, 1.348, -0.006), 0.036, 0.046),
            ((0.138, 1.366, -0.008), width * 0.80, width * 0.94),
            (at(0.025), width * 0.92, width * 1.02),
            (at(0.09), width * 0.90, width * 0.96),
            *([(at(0.26), (width + cuff) * 0.45, (width + cuff) * 0.47)] if length > 0.3 else []),
            (at(length), cuff, cuff),
            (at(length - 0.012), cuff * 0.7, cuff * 0.7),
        ]
        figure.add(limb(cut, sleeve, 8, caps=False), arm_weights, sides=True)
        if trim:
            figure.add(
                limb(
                    [(at(d), cuff + 0.003, cuff + 0.003) for d in (length - 0.03, length + 0.002)], trim, 8, caps=False
                ),
                arm_weights,
                sides=True,
            )
    if bare:
        figure.add(limb([(at(d), w, h) for d, w, h in bare], skin, 7, caps=False), arm_weights, sides=True)
    _hand(figure, skin, at)


def _hand(figure, skin, at):
    palm = [
        (0.505, 0.020, 0.022),
        (0.545, 0.019, 0.033),
        (0.595, 0.018, 0.038),
        (0.655, 0.014, 0.034),
        (0.695, 0.008, 0.022),
    ]
    figure.add(limb([(add(at(d), (0, 0, 0.004)), w, h) for d, w, h in palm], skin, 6), arm_weights, sides=True)
    thumb = [((0.535, 0.018), 0.010), ((0.575, 0.043), 0.011), ((0.612, 0.050), 0.007)]
    figure.add(limb([(add(at(d), (0, 0, z)), r, r) for (d, z), r in thumb], skin, 4), arm_weights, sides=True)


def legs(figure, colour, top=0.094, knee=0.066, calf=0.062, hem=0.056, end=0.075, start=0.92, sides=9):
    """Two legs, or trouser legs, down to the height `end`."""
    seat = [  # narrows to a wedge between the legs
        [(x * wide, y, z * deep) for x, y, z in TRUNK.ring(height, 10)]
        for height, wide, deep in ((0.80, 0.15, 0.62), (0.86, 0.66, 0.88), (0.95, 1, 1), (1.0, 1, 1))
    ]
    figure.add(kit.loft(seat, colour), hem_weights)
    rings = [
        ((0.080, start, 0.0), top * 0.82, top * 0.96),
        ((0.088, 0.78, 0.0), top * 0.86, top * 0.98),
        ((0.092, 0.62, 0.008), (top + knee) * 0.49, (top + knee) * 0.52),
        ((0.093, 0.49, 0.012), knee, knee * 1.04),
        ((0.095, 0.36, -0.004), calf, calf * 1.08),
        ((0.096, 0.20, -0.014), (calf + hem) * 0.47, (calf + hem) * 0.5),
        ((0.097, 0.075, -0.014), hem, hem * 1.12),
    ]
    kept = [ring for ring in rings if ring[0][1] > end]
    if len(kept) < len(rings):
        a, b = kept[-1], rings[len(kept)]
        t = (a[0][1] - end) / (a[0][1] - b[0][1])
        kept.append((mix(a[0], b[0], t), a[1] + (b[1] - a[1]) * t, a[2] + (b[2] - a[2]) * t))
    # open ends stay wide when a portrait rounds the rest
    figure.add(limb(kept, colour, sides, caps=not figure.fine), leg_weights, sides=True)


def bare_legs(figure, skin, start=0.5):
    """Shins for whoever wears something short."""
    rings = [
        ((0.093, start, 0.010), 0.050, 0.054),
        ((0.095, 0.36, -0.006), 0.047, 0.055),
        ((0.096, 0.2, -0.016), 0.034, 0.038),
        ((0.097, 0.07, -0.016), 0.031, 0.036),
    ]
    figure.add(limb(rings, skin, 8, caps=False), leg_weights, sides=True)


def shoes(figure, colour, sole="charcoal", width=1.0):
    rings = [
        (z, w * width, h)
        for z, w, h in (
            (-0.078, 0.022, 0.040),
            (-0.055, 0.036, 0.074),
            (0.010, 0.039, 0.082),
            (0.070, 0.045, 0.058),
            (0.130, 0.045, 0.044),
            (0.180, 0.022, 0.028),
        )
    ]
    shape = _foot(rings, colour).painted(sole, where=lambda middle, normal: middle.y < 0.013)
    figure.add(shape, foot_weights, sides=True)


def sandals(figure, skin, strap="dark_wood"):
    shoes(figure, skin, strap, 0.92)
    figure.add(_foot([(0.060, 0.046, 0.068), (0.095, 0.048, 0.058)], strap), foot_weights, sides=True)


def _foot(rings, colour, sole=0.022):
    """Cross-sections from heel to toe, each (z, half width, height), over a flat sole."""
    loops = []
    for z, width, height in rings:
        x = 0.100 + z * 0.06
        side = [(width, 0.0), (width + 0.002, sole), (width * 0.42, height)]
        loops.append([(x + w, y, z) for w, y in side] + [(x - w, y, z) for w, y in side[::-1]])
    return kit.loft(loops, colour)
