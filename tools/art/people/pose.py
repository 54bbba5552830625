"""Poses people by what matters to them: where the feet stand, where the hands reach, how the trunk leans.

Angles are in degrees and signed as everywhere in the game: positive turns go right, nose down, and counter-clockwise
as seen from behind. A Pose is filled by its owner and then solved into one turn for each bone.
"""

import math

from mathutils import Euler, Matrix, Vector

from people import skeleton

REST = {bone: Vector(place) for bone, (_, place) in skeleton.BONES.items()}
PARENT = {bone: parent for bone, (parent, _) in skeleton.BONES.items()}
SIDES = {"right": 1, "left": -1}


def turn(pitch=0.0, yaw=0.0, roll=0.0):
    return Euler((math.radians(pitch), math.radians(yaw), math.radians(roll)), "ZXY").to_matrix()


class Pose:
    def __init__(self):
        self.hips = Vector()  # moved from where they are when standing straight
        self.trunk = {bone: turn() for bone in ("hips", "spine", "chest", "neck", "head")}
        self.feet, self.arms = {}, {}
        for side in SIDES:
            self.foot(side)
            self.hang(side)

    def bend(self, bone, pitch=0.0, yaw=0.0, roll=0.0):
        """Turns a bone of the trunk against the one below it."""
        self.trunk[bone] = turn(pitch, yaw, roll)

    def foot(self, side, forward=0.0, up=0.0, out=0.0, pitch=0.0, yaw=6.0, toes=0.0):
        """Puts the ankle so far from its place below the standing hips. `yaw` points the toes outwards."""
        sign = SIDES[side]
        place = REST[f"foot_{side}"] + Vector((sign * out, up, forward))
        self.feet[side] = (place, turn(pitch, sign * yaw), turn(toes))

    def hang(self, side, forward=0.0, out=9.0, elbow=12.0, inward=12.0):
        """Lets an arm hang or swing: upper arm forwards and away from the body, elbow bent, forearm turned inwards."""
        sign = SIDES[side]
        upper = turn(-forward, 0, sign * out) @ Vector((0, -1, 0))
        front = (turn(-forward, 0, sign * out) @ turn(0, -sign * inward)) @ Vector((0, 0, 1))
        fore = upper * math.cos(math.radians(elbow)) + front * math.sin(math.radians(elbow))
        self.arms[side] = ("hang", upper, fore, None)

    def reach(self, side, wrist, fingers, thumb, elbow=(0.5, -1.0, -0.4)):
        """Brings the wrist to a place, given like the directions of fingers, thumb and elbow for a straight chest and
        for the right arm: x is away from the body's middle on either side."""
        mirror = Matrix.Diagonal((SIDES[side], 1, 1))
        self.arms[side] = (
            "reach",
            mirror @ Vector(wrist),
            mirror @ Vector(elbow),
            (mirror @ Vector(fingers), mirror @ Vector(thumb)),
        )

    def solved(self):
        """The turn of each bone against its parent, and the place of the hips."""
        turns, places = {"root": Matrix.Identity(3)}, {"root": Vector()}

        def put(bone, whole):
            parent = PARENT[bone]
            turns[bone] = whole
            if bone not in places:
                places[bone] = places[parent] + turns[parent] @ (REST[bone] - REST[parent])

        places["hips"] = REST["hips"] + self.hips
        for bone, bend in self.trunk.items():
            put(bone, turns[PARENT[bone]] @ bend)
        for side in SIDES:
            self._leg(side, turns, places, put)
            self._arm(side, turns, places, put)
        local = {bone: turns[PARENT[bone]].transposed() @ turns[bone] for bone in turns if PARENT[bone]}
        return local, places["hips"], (turns, places)

    def _leg(self, side, turns, places, put):
        thigh, shin, foot, toes = (f"{part}_{side}" for part in ("thigh", "shin", "foot", "toes"))
        ankle, sole, toe_bend = self.feet[side]
        hip = places["hips"] + turns["hips"] @ (REST[thigh] - REST["hips"])
        knee = _joint_between(
            hip, ankle, (REST[shin] - REST[thigh]).length, (REST[foot] - REST[shin]).length, sole @ Vector((0, 0.25, 1))
        )
        side_axis = _across(ankle - hip, knee - (hip + ankle) / 2, sole @ Vector((0, 0, 1)))
        rest_axis = Vector((-1, 0, 0))
        put(thigh, _turn_between(REST[shin] - REST[thigh], rest_axis, knee - hip, side_axis))
        put(shin, _turn_between(REST[foot] - REST[shin], rest_axis, ankle - knee, side_axis))
        put(foot, sole)
        put(toes, sole @ toe_bend)

    def _arm(self, side, turns, places, put):
        shoulder, upper, lower, hand = (f"{part}_{side}" for part in ("shoulder", "upper_arm", "lower_arm", "hand"))
        kind, first, second, grip = self.arms[side]
        chest = turns["chest"]
        along = REST[lower] - REST[upper]
        lengths = along.length, (REST[hand] - REST[lower]).length
        rest_axis = _across(along, Vector((0, 0, -1)), None)
        if kind == "hang":
            put(shoulder, chest)
            one, two = chest @ first, chest @ second
        else:
            wrist = places["chest"] + chest @ (first - REST["chest"])
            lift = max(0.0, min(1.0, (first.y - 1.25) / 0.4)) * 16  # a raised arm takes the shoulder along
            put(shoulder, chest @ turn(0, 0, SIDES[side] * lift))
            start = places[shoulder] + turns[shoulder] @ (REST[upper] - REST[shoulder])
            elbow = _joint_between(start, wrist, *lengths, chest @ second)
            one, two = elbow - start, wrist - elbow
        axis = _across(one + two, one.normalized() - two.normalized(), chest @ Vector((0, 0, -1)))
        put(upper, _turn_between(along, rest_axis, one, axis))
        forearm = _turn_between(along, rest_axis, two, axis)
        if not grip:
            put(lower, forearm)
            put(hand, forearm)
            return
        fingers, thumb = chest @ grip[0], chest @ grip[1]
        held = _turn_between(
            along, Vector((0, 0, 1)), fingers, thumb - fingers * (fingers.dot(thumb) / fingers.length_squared)
        )
        put(lower, _twisted(forearm, two.normalized(), held, 0.6))
        put(hand, held)


def _joint_between(start, end, first, second, towards):
    """Where the knee or elbow of a limb lies that reaches from start to end and bends towards a direction."""
    way = end - start
    distance = min(way.length, (first + second) * 0.9995)
    way.normalize()
    along = (first**2 - second**2 + distance**2) / (2 * distance)
    out = (towards - way * towards.dot(way)).normalized()
    return start + way * along + out * math.sqrt(max(0.0, first**2 - along**2))


def _across(along, bend, otherwise):
    """The axis about which a limb bends; a straight limb takes the other direction."""
    axis = along.cross(bend)
    return (axis if axis.length > 1e-5 else along.cross(otherwise)).normalized()


def _turn_between(rest_along, rest_side, along, side):
    """The turn that brings one pair of directions onto another; the first of each pair counts in full."""
    return _frame(along, side) @ _frame(rest_along, rest_side).transposed()


def _frame(along, side):
    x = along.normalized()
    y = (side - x * side.dot(x)).normalized()
    return Matrix((x, y, x.cross(y))).transposed()


def _twisted(forearm, axis, hand, share):
    """The forearm turned about itself by a share of the hand's turn, as wrists can't twist."""
    mark = Vector((0, 0, 1))
    ours, theirs = forearm @ mark, hand @ mark
    ours, theirs = ours - axis * ours.dot(axis), theirs - axis * theirs.dot(axis)
    angle = math.atan2(axis.dot(ours.cross(theirs)), ours.dot(theirs))
    return Matrix.Rotation(angle * share, 3, axis) @ forearm
