"""The skeleton that all people share, and how their skin follows it.

Every bone's rest rotation is none: a bone is a joint's place, and turning it turns what hangs below it about the
axes of the person (x to its right, y up, z forward). So one set of motions fits everybody.
"""
from people.maths import add, blend, length, scaled, smooth, sub

ARM_LENGTHS = (0.275, 0.245)
ARM_DIRECTION = (0.60, -0.80, 0.0)  # arms hang away from the body at rest, so that shoulders bend well both ways


def _right_arm():
    shoulder = (0.160, 1.378, -0.008)
    elbow = add(shoulder, scaled(ARM_DIRECTION, ARM_LENGTHS[0]))
    wrist = add(elbow, scaled(ARM_DIRECTION, ARM_LENGTHS[1]))
    return shoulder, elbow, wrist


_SHOULDER, _ELBOW, _WRIST = _right_arm()

# name: (parent, place of the joint) of a grown person; those of the left side are mirrored below
BONES = {
    "root": (None, (0, 0, 0)),
    "hips": ("root", (0, 0.94, 0)),
    "spine": ("hips", (0, 1.06, 0)),
    "chest": ("spine", (0, 1.21, 0)),
    "neck": ("chest", (0, 1.44, -0.012)),
    "head": ("neck", (0, 1.52, 0)),
}
for _name, _parent, _place in [
    ("shoulder", "chest", (0.04, 1.39, 0)),
    ("upper_arm", "shoulder", _SHOULDER),
    ("lower_arm", "upper_arm", _ELBOW),
    ("hand", "lower_arm", _WRIST),
    ("thigh", "hips", (0.088, 0.90, 0)),
    ("shin", "thigh", (0.092, 0.49, 0.008)),
    ("foot", "shin", (0.095, 0.085, -0.02)),
    ("toes", "foot", (0.10, 0.02, 0.10)),
]:
    for _side, _sign in (("right", 1), ("left", -1)):
        BONES[f"{_name}_{_side}"] = (
            _parent if _parent in ("hips", "chest") else f"{_parent}_{_side}",
            (_sign * _place[0], _place[1], _place[2]),
        )


def joint(bone):
    return BONES[bone][1]


# --- Weights: which bones a point of the surface follows, and how much ---


def body_weights(point):
    """Trunk, neck and head: by height, and near the shoulder a little with the arm."""
    x, y, _ = point
    weights = _by_steps(y, [("hips", 0), ("spine", 1.04), ("chest", 1.19), ("neck", 1.445), ("head", 1.51)], 0.05)
    pull = 0.55 * smooth(0.10, 0.20, abs(x)) * smooth(1.18, 1.34, y)
    if pull > 0 and y < 1.46:
        weights = blend(weights, {f"upper_arm_{_side_of(x)}": 1.0}, pull)
    return weights


def head_weights(_point):
    return {"head": 1.0}


def arm_weights(point):
    side = _side_of(point[0])
    down = _along(point, joint(f"upper_arm_{side}"), joint(f"hand_{side}"))
    weights = _by_steps(
        down,
        [(f"upper_arm_{side}", -9), (f"lower_arm_{side}", ARM_LENGTHS[0]), (f"hand_{side}", sum(ARM_LENGTHS))],
        0.035,
    )
    return blend(weights, {"chest": 0.5, f"shoulder_{side}": 0.5}, 0.7 * (1 - smooth(-0.04, 0.05, down)))


def leg_weights(point):
    side = _side_of(point[0])
    return _leg(point[1], side)


def foot_weights(point):
    side = _side_of(point[0])
    toes = smooth(0.07, 0.13, point[2])
    return blend({f"foot_{side}": 1.0}, {f"toes_{side}": 1.0}, toes)


def hem_weights(point):
    """A shirt over the hips gives way to the legs, less so behind, where one sits on it."""
    give = 0.85 if point[2] > 0 else 0.35 + 0.65 * smooth(0.86, 0.76, point[1])
    return blend(body_weights(point), skirt_weights(point), give * smooth(1.02, 0.86, point[1]))


def skirt_weights(point):
    """Cloth around both legs: each side goes with its leg, the middle spans between them."""
    x, y, _ = point
    rightness = smooth(-0.15, 0.15, x)
    legs = blend(_cloth_leg(y, "left"), _cloth_leg(y, "right"), rightness)
    return blend({"hips": 1.0}, legs, smooth(0.98, 0.80, y))


def _cloth_leg(y, side):
    return blend({f"thigh_{side}": 1.0}, {f"shin_{side}": 1.0}, 0.85 * smooth(0.62, 0.34, y))


def _leg(y, side):
    weights = _by_steps(-y, [(f"thigh_{side}", -9), (f"shin_{side}", -0.49), (f"foot_{side}", -0.07)], 0.05)
    return blend(weights, {"hips": 1.0}, smooth(0.83, 0.95, y))


def _by_steps(value, steps, width):
    """The bone whose step the value has reached, with a soft change of `width` to both sides of each step."""
    weights = {steps[0][0]: 1.0}
    for bone, start in steps[1:]:
        weights = blend(weights, {bone: 1.0}, smooth(start - width, start + width, value))
    return weights


def _along(point, start, end):
    axis = sub(end, start)
    offset = sub(point, start)
    return sum(a * b for a, b in zip(axis, offset)) / length(axis)


def _side_of(x):
    return "right" if x > 0 else "left"
