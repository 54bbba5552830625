"""A snow leopard, made to be seen through a telescope: a skinned body with a coat of painted rosettes.

The clips are `stand`, `walk` and `growl`; one second of `walk` is 0.94 m of ground.
"""

import math
import random

import kit
import numpy
from people.figure import make_armature, skin
from people.maths import blend, smooth
from people.motions import curves
from PIL import Image, ImageDraw

# name: (parent, place of the joint); those of the left side are mirrored below
BONES = {
    "root": (None, (0, 0, 0)),
    "hips": ("root", (0, 0.60, -0.36)),
    "spine": ("hips", (0, 0.62, -0.08)),
    "chest": ("spine", (0, 0.60, 0.18)),
    "neck": ("chest", (0, 0.64, 0.40)),
    "head": ("neck", (0, 0.72, 0.58)),
    "jaw": ("head", (0, 0.685, 0.64)),
    "tail_1": ("hips", (0, 0.62, -0.58)),
    "tail_2": ("tail_1", (0, 0.46, -0.76)),
    "tail_3": ("tail_2", (0, 0.29, -0.94)),
    "tail_4": ("tail_3", (0, 0.22, -1.16)),
}
LEGS = {  # joints from the trunk to the paw
    "front": [("arm", (0.115, 0.50, 0.27)), ("forearm", (0.125, 0.315, 0.20)), ("paw", (0.12, 0.075, 0.25))],
    "back": [("thigh", (0.11, 0.56, -0.42)), ("shin", (0.125, 0.36, -0.33)), ("hock", (0.12, 0.20, -0.53))],
}
SOLE = {"front": (0.0, 0.27), "back": (0.05, -0.47)}  # y and z of the point that a leg's motion puts on the ground
for _joints in LEGS.values():
    for _side, _sign in (("right", 1), ("left", -1)):
        _parent = "chest" if _joints[0][0] == "arm" else "hips"
        for _bone, (_x, _y, _z) in _joints:
            BONES[f"{_bone}_{_side}"] = (_parent, (_sign * _x, _y, _z))
            _parent = f"{_bone}_{_side}"

FUR, BACK, PALE = kit.mix("silver", "ivory", 0.55), kit.mix("silver", "grey", 0.35), "white"

# ---------------------------------------------------------------------------------------------------- the coat

TILE = 0.8  # metres of body that the picture is wide
PLAIN = (0.5, 0.485)  # where it is white: between the rosettes above and the small spots below


def coat(size=512):
    """Rosettes that repeat along the body, from the spine at the top down to the belly; below them solid spots for legs
    and head."""
    chance, fine = random.Random(11), 4
    flat = 0.71  # the picture is that much lower than the coat
    wide = size * fine
    picture = Image.new("L", (wide, wide), 255)
    draw = ImageDraw.Draw(picture)

    def blob(x, y, width, height, turn, shade, ring=0):
        """On a ring about (x, y), it lies along it."""
        points = []
        for i in range(14):
            a = 2 * math.pi * i / 14
            reach = chance.uniform(0.82, 1.12)
            u, v = width * reach * math.cos(a), height * reach * math.sin(a)
            if ring:
                at = turn + u / ring
                points.append((x + (ring + v) * math.cos(at), y + (ring + v) * math.sin(at) * flat))
            else:
                points.append((x + u * math.cos(turn) - v * math.sin(turn), y + u * math.sin(turn) + v * math.cos(turn)))
        for shift in (-wide, 0, wide):
            draw.polygon([(px + shift, py) for px, py in points], fill=shade)

    columns, rows = 8, 6
    for row in range(rows):
        for column in range(columns):
            x = (column + 0.5 * (row % 2) + chance.uniform(-0.16, 0.16)) * wide / columns
            y = (row + 0.5 + chance.uniform(-0.12, 0.12)) * wide * 0.46 / rows
            radius = wide * 0.043 * chance.uniform(0.85, 1.15)
            if row == rows - 1:
                blob(x, y, radius * 0.4, radius * 0.25, 0, 150)  # towards the belly they fade
                continue
            blob(x, y, radius * 0.9, radius * 0.9 * flat, 0, 206)
            start, pieces = chance.uniform(0, 6.3), chance.choice((3, 4, 4, 5))
            for i in range(pieces):
                a = start + 2 * math.pi * i / pieces
                long = radius * 2.4 / pieces * chance.uniform(0.85, 1.1)
                blob(x, y, long, radius * 0.25, a, 52, radius)
    for row in range(7):
        for column in range(13):
            x = (column + 0.5 * (row % 2) + chance.uniform(-0.2, 0.2)) * wide / 13
            y = wide * (0.545 + 0.43 * (row + 0.5 + chance.uniform(-0.2, 0.2)) / 7)
            blob(x, y, wide * 0.0115 * chance.uniform(0.7, 1.3), wide * 0.0095, chance.uniform(0, 3), 62)
    return picture.resize((size, size), Image.LANCZOS).convert("RGB")


def _rosettes(middle):
    """Wraps the upper half of the picture round a part whose middle and half sizes at a point are middle(point)."""

    def place(p, _normal):
        y, wide, high = middle(p)
        down = math.atan2(abs(p.x) / wide, (p.y - y) / high) / math.pi
        return (p.z / TILE, 1 - 0.49 * down)

    return place


def _spots(path):
    """Round a leg, the same on its outer and its inner side."""

    def place(p, _normal):
        y = max(path[-1][1], min(path[0][1], p.y))
        a, b = next(pair for pair in zip(path, path[1:]) if y >= pair[1][1])
        middle = kit.Vector(a).lerp(kit.Vector(b), (a[1] - y) / (a[1] - b[1]))
        around = abs(math.atan2(abs(p.x) - middle.x, p.z - middle.z)) / math.pi
        return (0.3 * around + 0.1, 0.03 + 0.42 * max(0, min(1, p.y / 0.68)))

    return place


def _plain(shape):
    return shape.mapped("skin", lambda p, n: PLAIN)


def _fur(p):
    """Smoke grey above, white below."""
    return kit.mix(PALE, kit.mix(FUR, BACK, smooth(0.62, 0.84, p.y)), smooth(0.36, 0.60, p.y))


# ---------------------------------------------------------------------------------------------------- the body

TRUNK = [  # z, the middle's y, half width, half height
    (-0.665, 0.585, 0.045, 0.060),
    (-0.640, 0.585, 0.105, 0.125),
    (-0.560, 0.585, 0.152, 0.172),
    (-0.440, 0.585, 0.168, 0.190),
    (-0.300, 0.580, 0.160, 0.182),
    (-0.150, 0.575, 0.155, 0.172),
    (0.000, 0.570, 0.160, 0.176),
    (0.140, 0.572, 0.168, 0.188),
    (0.260, 0.588, 0.165, 0.190),
    (0.360, 0.618, 0.145, 0.168),
    (0.450, 0.655, 0.122, 0.140),
    (0.530, 0.692, 0.108, 0.122),
    (0.600, 0.715, 0.085, 0.095),
]


def _at(levels, z):
    for low, high in zip(levels, levels[1:]):
        if z <= high[0]:
            share = max(0, (z - low[0]) / (high[0] - low[0]))
            return [a + (b - a) * share for a, b in zip(low, high)][1:]
    return levels[-1][1:]


def _round(levels, sides):
    turns = [2 * math.pi * i / sides for i in range(sides)]
    return kit.loft([[(w * math.cos(a), y + h * math.sin(a), z) for a in turns] for z, y, w, h in levels], "white")


def _trunk():
    body = _round(TRUNK, 18).painted(_fur)
    return body.mapped("skin", _rosettes(lambda p: _at(TRUNK, p.z)))


TAIL = [(0, 0.64, -0.55), (0, 0.58, -0.65), (0, 0.46, -0.77), (0, 0.35, -0.88), (0, 0.265, -1.00), (0, 0.225, -1.12),
        (0, 0.225, -1.25), (0, 0.26, -1.37), (0, 0.32, -1.46), (0, 0.36, -1.50)]


def _tail():
    """As thick as an arm, and long enough to sleep under."""
    sizes = (0.050, 0.056, 0.060, 0.064, 0.067, 0.070, 0.072, 0.070, 0.055, 0.020)
    tail = kit.sweep(kit.circle(1, 10), TAIL, "white", up=(1, 0, 0), scale=lambda i: sizes[i])
    tail = tail.painted(lambda p: kit.mix(kit.mix(FUR, BACK, 0.5), "charcoal", 0.8 * smooth(-1.36, -1.44, p.z)))
    return tail.mapped("skin", _rosettes(lambda p: (_tail_height(p.z), 0.065, 0.065)))


def _tail_height(z):
    return next((a[1] + (b[1] - a[1]) * (z - a[2]) / (b[2] - a[2]) for a, b in zip(TAIL, TAIL[1:]) if z >= b[2]), 0.36)


def _leg(end):
    """Of the right side, from within the trunk to broad furry paws."""
    if end == "front":
        path = [(0.060, 0.60, 0.26), (0.104, 0.50, 0.262), (0.122, 0.40, 0.235), (0.125, 0.31, 0.212), (0.124, 0.20, 0.226),
                (0.121, 0.11, 0.242), (0.12, 0.065, 0.252)]
        sizes = (0.050, 0.088, 0.082, 0.068, 0.056, 0.053, 0.058)
        paw = (0.12, 0.042, 0.285)
    else:
        path = [(0.050, 0.64, -0.44), (0.092, 0.54, -0.425), (0.122, 0.43, -0.375), (0.126, 0.35, -0.365), (0.124, 0.27, -0.44),
                (0.121, 0.205, -0.51), (0.12, 0.13, -0.508), (0.12, 0.065, -0.49)]
        sizes = (0.060, 0.110, 0.104, 0.082, 0.056, 0.047, 0.046, 0.054)
        paw = (0.12, 0.042, -0.445)
    leg = kit.sweep(kit.circle(1, 10), path, "white", up=(1, 0, 0), scale=lambda i: sizes[i])
    foot = kit.ball(0.068, (0, 0, 0), "white", 10, 6, squash=0.68).scaled(z=1.28).moved(*paw)
    for x in (-0.042, -0.014, 0.014, 0.042):
        foot += kit.ball(0.024, (paw[0] + x, 0.030, paw[2] + 0.074 - abs(x) * 0.35), "white", 7, 5, squash=1.05)
    return (leg + foot).painted(_fur).mapped("skin", _spots(path))


SKULL = [
    (0.500, 0.745, 0.070, 0.080),
    (0.545, 0.752, 0.112, 0.112),
    (0.610, 0.760, 0.128, 0.120),
    (0.670, 0.754, 0.121, 0.112),
    (0.702, 0.745, 0.107, 0.099),
    (0.722, 0.733, 0.084, 0.078),
    (0.738, 0.723, 0.067, 0.058),
    (0.790, 0.717, 0.059, 0.047),
    (0.815, 0.718, 0.045, 0.036),
    (0.825, 0.718, 0.020, 0.018),
]


MARKS = [  # z, degrees from the right side up, radius
    (0.700, 74, 0.007), (0.690, 55, 0.008), (0.675, 82, 0.008), (0.665, 64, 0.009), (0.668, 40, 0.008), (0.645, 76, 0.009),
    (0.640, 52, 0.010), (0.645, 26, 0.009), (0.615, 68, 0.010), (0.612, 38, 0.011), (0.618, 10, 0.010), (0.585, 80, 0.011),
    (0.582, 20, 0.012), (0.660, 6, 0.008), (0.560, 60, 0.012), (0.555, 38, 0.012), (0.690, 20, 0.006), (0.550, -2, 0.012),
]


def _mark(z, angle, radius):
    """A flat dark spot on both sides of the skull."""
    y, wide, high = _at(SKULL, z)
    a = math.radians(angle)
    spot = kit.ball(radius, (0, 0, 0), "charcoal", 7, 4, squash=0.3).scaled(z=1.35).turned(z=angle - 90)
    return kit.both(spot.moved(wide * math.cos(a), y + high * math.sin(a), z))


def _head():
    skull = _round(SKULL, 16).painted(lambda p: kit.mix(PALE, kit.mix(FUR, BACK, 0.45), smooth(0.70, 0.80, p.y)))
    skull = skull.mapped("skin", lambda p, n: PLAIN)
    cheeks = kit.both(kit.ball(0.050, (0.068, 0.708, 0.640), PALE, 10, 7))
    pads = kit.both(kit.ball(0.034, (0.026, 0.703, 0.795), "white", 9, 6))
    nose = kit.ball(0.021, (0, 0.742, 0.822), kit.mix("skin_light", "slate", 0.5), 8, 5, squash=0.62)
    line = kit.box((0.005, 0.034, 0.01), (0, 0.716, 0.826), "charcoal")
    dots = kit.join([
        kit.both(kit.ball(0.0035, (x, y, z), "charcoal", 5, 3)) for x, y, z in ((0.042, 0.712, 0.821), (0.050, 0.703, 0.814), (0.040, 0.697, 0.821))
    ])
    marks = kit.join([_mark(z, a, r) for z, a, r in MARKS])
    # eyes of the palest green, with dark rims that run down beside the nose
    rim = kit.both(kit.ball(0.0275, (0.054, 0.770, 0.7120), "charcoal", 9, 6, squash=0.82))
    eye = kit.both(kit.ball(0.0200, (0.0555, 0.7705, 0.7215), kit.mix("mint", "straw", 0.35), 9, 6))
    pupil = kit.both(kit.ball(0.0105, (0.0575, 0.771, 0.7340), "black", 7, 5))
    glint = kit.both(kit.ball(0.0034, (0.0600, 0.7765, 0.7415), "white", 5, 3))
    lid = kit.ball(0.0300, (0, 0, 0), kit.mix(BACK, "charcoal", 0.35), 10, 6, squash=0.42).turned(z=-20, x=14)
    lids = kit.both(lid.moved(0.0535, 0.7905, 0.7130))  # it always looks a little offended
    tears = kit.both(kit.tube([(0.043, 0.758, 0.731), (0.034, 0.738, 0.757)], 0.006, "charcoal", 5))
    brow = kit.both(kit.ball(0.014, (0.040, 0.806, 0.703), "charcoal", 6, 4, squash=0.5))
    outer = kit.ball(0.038, (0, 0, 0), kit.mix(BACK, "charcoal", 0.55), 10, 6).scaled(z=0.42)
    inner = kit.ball(0.029, (0, -0.004, 0.026), FUR, 9, 6).scaled(z=0.42)
    ears = kit.both((outer + inner).turned(z=-22, x=-6).moved(0.090, 0.848, 0.605))
    mouth = kit.ball(0.042, (0, 0.700, 0.765), kit.mix("maroon", "black", 0.4), 8, 5, squash=0.35)
    fangs = kit.both(kit.tube([(0.022, 0.702, 0.806), (0.021, 0.670, 0.808)], 0.006, "ivory", 5, scale=lambda i: (1, 0.25)[i]))
    return skull + _plain(kit.join(marks, cheeks, pads, nose, line, dots, rim, eye, pupil, glint, lids, tears, brow, ears, mouth, fangs))


def _jaw():
    jaw = kit.sweep(
        kit.circle(1, 9), [(0, 0.682, 0.64), (0, 0.676, 0.71), (0, 0.675, 0.765), (0, 0.678, 0.802)], "white", up=(1, 0, 0),
        scale=lambda i: (0.052, 0.046, 0.037, 0.018)[i],
    )
    jaw = jaw.warped(lambda p: kit.Vector((p.x, min(p.y, 0.693), p.z)))  # the floor of the mouth, on which the tongue lies
    tongue = kit.ball(0.030, (0, 0.698, 0.752), kit.mix("pink", "red", 0.3), 8, 5, squash=0.4).scaled(z=1.3, about=(0, 0, 0.752))
    fangs = kit.both(kit.tube([(0.016, 0.694, 0.792), (0.0155, 0.715, 0.794)], 0.005, "ivory", 5, scale=lambda i: (1, 0.25)[i]))
    return _plain(jaw + tongue + fangs)


# ---------------------------------------------------------------------------------------------------- what follows which bone


def _steps(value, steps, width):
    weights = {steps[0][0]: 1.0}
    for bone, start in steps[1:]:
        weights = blend(weights, {bone: 1.0}, smooth(start - width, start + width, value))
    return weights


def _trunk_weights(p):
    x, y, z = p
    weights = _steps(z, [("hips", -9), ("spine", -0.17), ("chest", 0.09), ("neck", 0.39), ("head", 0.55)], 0.09)
    side, low = "right" if x > 0 else "left", smooth(0.02, 0.14, abs(x)) * smooth(0.70, 0.50, y)
    for bone, middle in ((f"arm_{side}", 0.27), (f"thigh_{side}", -0.42)):
        weights = blend(weights, {bone: 1.0}, 0.55 * low * smooth(0.16, 0.02, abs(z - middle)))
    return weights


def _tail_weights(p):
    return _steps(-p[2], [("hips", -9), ("tail_1", 0.58), ("tail_2", 0.76), ("tail_3", 0.94), ("tail_4", 1.16)], 0.07)


def _leg_weights(end):
    trunk = "chest" if end == "front" else "hips"
    (first, at_first), (second, at_second), (third, at_third) = LEGS[end]

    def weights(p):
        side = "right" if p[0] > 0 else "left"
        down = _steps(-p[1], [(f"{first}_{side}", -9), (f"{second}_{side}", -at_second[1]), (f"{third}_{side}", -at_third[1])], 0.045)
        return blend(down, {trunk: 1.0}, 0.8 * smooth(at_first[1] - 0.02, at_first[1] + 0.10, p[1]))

    return weights


# ---------------------------------------------------------------------------------------------------- motions


def _turn(frm, to):
    """The pitch that takes one direction (y, z) to another."""
    return math.degrees(math.atan2(to[1], to[0]) - math.atan2(frm[1], frm[0]))


def _bent(hip, foot, long, short, knee):
    """Where the joint between two bones of these lengths lies; `knee` 1 bends it forwards, -1 backwards."""
    y, z = foot[0] - hip[0], foot[1] - hip[1]
    reach = min(math.hypot(y, z), (long + short) * 0.999)
    along = (long * long - short * short + reach * reach) / (2 * reach)
    off = math.sqrt(max(0, long * long - along * along)) * knee
    y, z = y / math.hypot(y, z), z / math.hypot(y, z)
    return (hip[0] + y * along + z * off, hip[1] + z * along - y * off)


def _step(end, forward, up):
    """The pitches of a leg's three bones for a paw that far forward of its place, and off the ground."""
    flat = [(place[1], place[2]) for _, place in LEGS[end]]
    (hip, knee, ankle), sole = flat, SOLE[end]
    heel = 34 * forward / 0.28 if end == "back" else 0  # the hock rises as the leg is left behind
    lift = (math.cos(math.radians(heel)), math.sin(math.radians(heel)))
    bone = (ankle[0] - sole[0], ankle[1] - sole[1])
    target = (
        sole[0] + up + bone[0] * lift[0] - bone[1] * lift[1],
        sole[1] + forward + bone[0] * lift[1] + bone[1] * lift[0],
    )
    long, short = math.dist(hip, knee), math.dist(knee, ankle)
    now = _bent(hip, target, long, short, 1 if end == "back" else -1)
    sub = lambda a, b: (a[0] - b[0], a[1] - b[1])
    first = _turn(sub(knee, hip), sub(now, hip))
    second = _turn(sub(ankle, knee), sub(target, now))
    return first, second - first, heel - second


STRIDE, STANCE, RAISE = 0.85, 0.62, 0.085  # metres of ground a cycle; share of it on the ground; height of a step
PHASES = {("back", "left"): 0, ("front", "left"): 0.25, ("back", "right"): 0.5, ("front", "right"): 0.75}


def walk(t):
    turns = {}
    for (end, side), phase in PHASES.items():
        at, reach = (t + phase) % 1, STRIDE * STANCE / 2
        if at < STANCE:
            forward, up = reach * (1 - 2 * at / STANCE), 0
        else:
            swing = (at - STANCE) / (1 - STANCE)
            forward, up = reach * (2 * smooth(0, 1, swing) - 1), RAISE * math.sin(math.pi * swing) ** 1.3
        for (bone, _), angle in zip(LEGS[end], _step(end, forward, up)):
            turns[f"{bone}_{side}"] = (angle, 0, 0)
    wave = lambda shift, times=1: math.sin(2 * math.pi * (times * t + shift))
    turns["spine"] = (1.2 * wave(0.1, 2), 3.5 * wave(0.2), 0)
    turns["chest"] = (0, -2.5 * wave(0.2), 0)
    turns["neck"] = (14 + 2 * wave(0.3, 2), -1.5 * wave(0.2), 0)
    turns["head"] = (-11 - 2 * wave(0.3, 2), 0, 0)
    for i in range(1, 5):
        turns[f"tail_{i}"] = (-3 * i + 2 * wave(0.1 * i, 2), 6 * wave(0.4 - 0.09 * i), 0)
    return turns


def stand(t):
    wave = lambda shift, times=1: math.sin(2 * math.pi * (times * t + shift))
    turns = {"spine": (0.7 * wave(0, 3), 0, 0)}
    look = 26 * (smooth(0.08, 0.18, t) - smooth(0.42, 0.50, t)) - 32 * (smooth(0.55, 0.64, t) - smooth(0.88, 0.97, t))
    turns["neck"] = (4 * wave(0.1), 0.5 * look, 0)
    turns["head"] = (-3, 0.6 * look, 0.1 * look)
    for i in range(1, 5):
        turns[f"tail_{i}"] = (1.5 * wave(0.1 * i), (3 + 3 * i) * wave(0.3 - 0.1 * i, 2), 0)
    return turns


def growl(t):
    """It ducks, looks round at its flank and says what it thinks of it."""
    duck = smooth(0, 0.10, t) - smooth(0.72, 1, t)
    snarl = smooth(0.14, 0.26, t) - smooth(0.62, 0.74, t)
    shake = math.sin(2 * math.pi * 9 * t) * snarl
    turns = {"spine": (-2 * duck, 9 * duck, 0), "chest": (6 * duck, 12 * duck, 0)}
    turns["neck"] = (10 * duck, 34 * duck, 0)
    turns["head"] = (-14 * duck - 6 * snarl, 30 * duck + 1.5 * shake, 9 * duck)
    turns["jaw"] = (30 * snarl + 2 * shake, 0, 0)
    for end, low in (("front", 0.5), ("back", 0.1)):
        for side in ("right", "left"):
            for (bone, _), angle in zip(LEGS[end], _step(end, 0.05 * duck * low, 0)):
                turns[f"{bone}_{side}"] = (angle, 0, 0)
    for i in range(1, 5):
        turns[f"tail_{i}"] = (-9 * duck, 16 * duck * math.sin(2 * math.pi * (2.5 * t - 0.12 * i)), 0)
    return turns


CLIPS = {"stand": (stand, 270, 5), "walk": (walk, 27, 1), "growl": (growl, 72, 2)}  # frames, and those from key to key


def _animate(armature):
    animation = armature.animation_data_create()
    for bone in armature.pose.bones:
        bone.rotation_mode = "QUATERNION"
    for name, (motion, length, step) in CLIPS.items():
        action, frames = kit.bpy.data.actions.new(name), range(0, length + 1, step)
        poses = [motion(frame / length) for frame in frames]
        for bone in BONES:
            turns = []
            for pose in poses:
                q = kit.rotation(*pose.get(bone, (0, 0, 0))).to_quaternion()
                q = q.__class__((q.w, q.x, -q.y, -q.z))  # the file's x runs the other way
                turns.append(-q if turns and turns[-1].dot(q) < 0 else q)
            curves(action, bone, "rotation_quaternion", list(frames), turns)
        track = animation.nla_tracks.new()
        track.name = name
        track.strips.new(name, 0, action)


@kit.model
def snow_leopard(m):
    m.smooth, m.reach, m.fade, m.shade = 80, 0.5, (0, 0.6, 0.85), 0.55
    m.picture("skin", coat())
    weights = []
    parts = [(_trunk(), _trunk_weights), (_tail(), _tail_weights), (_head(), lambda p: {"head": 1.0}), (_jaw(), lambda p: {"jaw": 1.0})]
    parts += [(leg, _leg_weights(end)) for end in LEGS for leg in (_leg(end), _leg(end).mirrored())]
    for shape, follows in parts:
        m.add(shape)
        weights += [follows(tuple(p)) for p in shape.points]
    bones = make_armature(bones=BONES)
    skin(kit.to_object("leopard", m.nodes["body"].shape, kit.bake(m)["body"], smooth=m.smooth), weights, bones)
    _animate(bones)
    path = kit.ASSETS / "nature" / f"{m.name}.glb"
    kit._report(path, kit.export(path, animations=True, sampled=False))
    return True
