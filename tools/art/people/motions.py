"""How people move: clips for the shared skeleton, each a function from the time in seconds to a pose."""

import math

import bpy
from mathutils import Vector

import kit
from people.figure import make_armature
from people.maths import smooth
from people.pose import REST, Pose, turn

CLIPS = {}  # name -> (function, seconds, keys a second)
FILES = {"motions": []}  # model -> names of its clips
WALK_SPEED = 1.4  # true metres a second: 0.7 in the world
WALK_CYCLE = 0.9  # seconds for two steps


def clip(seconds, rate, file="motions"):
    def register(function):
        CLIPS[function.__name__] = (function, seconds, rate)
        FILES.setdefault(file, []).append(function.__name__)
        return function

    return register


def wave_of(time, seconds, shift=0.0):
    """-1 to 1 and back, once in so many seconds."""
    return math.sin(2 * math.pi * (time / seconds + shift))


def pulse(time, start, end, soft=0.5):
    """0, then 1 from start to end, with soft changes inside that time."""
    return smooth(start, start + soft, time) * smooth(end, end - soft, time)


def standing(time, seconds, sway=1.0):
    """Weight on one leg, then on the other; breath. The feet stay where they are."""
    pose = Pose()
    shift = wave_of(time, seconds) * sway
    shift = math.copysign(abs(shift) ** 0.6, shift)
    breath = wave_of(time, seconds / round(seconds / 3.2))
    pose.hips = Vector((0.045 * shift, -0.014 - 0.006 * abs(shift), -0.004))
    pose.bend("hips", 0, -4 * shift, 4.0 * shift)
    pose.bend("spine", 1 - 0.4 * breath, 2 * shift, -3.4 * shift)
    pose.bend("chest", 1 - 0.9 * breath, 2 * shift, -2.4 * shift)
    pose.bend("neck", 2 + 0.5 * breath, 0, 0.9 * shift)
    pose.bend("head", -2 + 0.4 * breath, 0, 0.9 * shift)
    pose.foot("right", 0.04, out=0.020, yaw=12)
    pose.foot("left", -0.03, out=0.020, yaw=16)
    for side, sign in (("right", 1), ("left", -1)):
        pose.hang(side, 3 + 2 * shift * sign, 9 + 0.6 * breath + 2 * shift * sign, 20 + 4 * shift * sign, 28)
    return pose


@clip(8.0, 6)
def idle(time):
    pose = standing(time, 8.0)
    look = 14 * pulse(time, 1.0, 3.4, 0.8) - 10 * pulse(time, 5.0, 7.2, 0.8)
    pose.bend("head", -2 + 0.15 * abs(look), look * 0.7)
    pose.bend("neck", 2, look * 0.4)
    return pose


def step(pose, side, phase, seconds, speed, on_ground=0.58, lift=0.035):
    """One foot of a walk: heel down, flat, heel up, through the air. On the ground it goes with the ground."""
    travel = speed * seconds * on_ground
    heel, ball = Vector((0, -0.085, -0.055)), Vector((0, -0.065, 0.12))  # from the ankle

    def planted(share):
        forward = travel * (0.5 - share)
        if share < 0.18:
            pitch, pivot = -17 * (1 - smooth(0, 0.18, share)), heel
        else:
            pitch, pivot = 44 * smooth(0.58, 1.12, share), ball
        return Vector((0, 0, forward)) + pivot - turn(pitch) @ pivot, pitch

    if phase < on_ground:
        share = phase / on_ground
        place, pitch = planted(share)
        toes = -max(0.0, pitch)
    else:
        share = (phase - on_ground) / (1 - on_ground)
        (start, start_pitch), (end, end_pitch) = planted(1.0), planted(0.0)
        ground = -travel / on_ground * (1 - on_ground)  # the speed at which the ground would take the foot along
        place = hermite(start, end, Vector((0, 0.10, ground)), Vector((0, -0.03, ground * 0.6)), share)
        place.y += lift * math.sin(math.pi * share) ** 2
        pitch = (
            start_pitch
            + (end_pitch - start_pitch) * smooth(0.05, 0.85, share)
            + 8 * math.sin(math.pi * min(1, share * 2.5)) * (share < 0.4)
        )
        toes = -max(0.0, start_pitch) * smooth(0.35, 0.0, share)
    pose.foot(side, place.z, place.y, -0.022, pitch, 5, toes)


def hermite(a, b, leave, arrive, t):
    return (
        a * (2 * t**3 - 3 * t**2 + 1)
        + leave * (t**3 - 2 * t**2 + t)
        + b * (3 * t**2 - 2 * t**3)
        + arrive * (t**3 - t**2)
    )


def walking(time, seconds, speed=WALK_SPEED, lean=2.0):
    pose = Pose()
    phase = time / seconds  # the right heel comes down at 0
    swing = math.cos(2 * math.pi * (phase - 0.02))  # 1 with the right foot in front
    over_right = math.sin(2 * math.pi * (phase + 0.02))  # 1 with the weight on the right foot
    pose.hips = Vector((0.020 * over_right, -0.038 - 0.024 * math.cos(4 * math.pi * phase), 0))
    pose.bend("hips", lean, -7 * swing, -2.2 * over_right)
    pose.bend("spine", lean * 0.4, 4 * swing, 1.4 * over_right)
    pose.bend("chest", 0, 5 * swing, 1.2 * over_right)
    pose.bend("neck", 1 - lean * 0.5, -2 * swing, 0)
    pose.bend("head", -1 - lean * 0.5, -2 * swing, -0.4 * over_right)
    step(pose, "right", phase % 1, seconds, speed)
    step(pose, "left", (phase + 0.5) % 1, seconds, speed)
    for side, sign in (("right", 1), ("left", -1)):
        forward = -sign * math.cos(2 * math.pi * (phase - 0.05))
        pose.hang(side, 1 + 20 * forward, 8, 17 + 9 * forward, 22)
    return pose


@clip(WALK_CYCLE, 30)
def walk(time):
    return walking(time, WALK_CYCLE)


@clip(WALK_CYCLE, 30)
def trolley(time):
    pose = walking(time, WALK_CYCLE, lean=6)
    sway = 0.006 * wave_of(time, WALK_CYCLE / 2)
    for side in ("right", "left"):
        pose.reach(side, (0.20, 1.08 + sway, 0.40), (-0.12, -0.25, 1), (-1, 0.15, 0.1), elbow=(0.5, -1, -0.6))
    return pose


@clip(8.0, 8)
def news(time):
    pose = standing(time, 8.0, 0.7)
    read = 6 * wave_of(time, 4.0)
    turn_page = pulse(time, 5.6, 7.2, 0.6)
    pose.bend("neck", 12, read * 0.3)
    pose.bend("head", 12 - 3 * turn_page, read)
    for side, sign in (("right", 1), ("left", -1)):
        pose.reach(side, (0.235, 1.17 + 0.004 * wave_of(time, 2.667), 0.27), (-0.25, 0.75, 0.6), (-0.55, 0.6, -0.6))
    return pose


@clip(8.0, 6)
def phone(time):
    pose = standing(time, 8.0)
    nod = pulse(time, 1.2, 2.0, 0.35) + pulse(time, 2.2, 3.0, 0.35) + pulse(time, 6.0, 6.8, 0.35)
    away = 14 * pulse(time, 3.2, 6.2, 1.0)
    pose.bend("neck", 3 + 2 * nod, -away * 0.4, -3)
    pose.bend("head", 1 + 5 * nod, -away * 0.6, -5)
    pose.reach("right", (0.150, 1.505, 0.090), (-0.20, 1, -0.38), (0.1, 0.35, 1), elbow=(0.45, -1, 0.5))
    talk = pulse(time, 3.4, 6.0, 0.8)
    pose.hang("left", 6 + 16 * talk, 10, 24 + 50 * talk + 6 * talk * wave_of(time, 0.8), 25)
    return pose


def to_mouth(pose, lifted, tilt=0.0):
    """The right hand from before the belly to the mouth."""
    low, high = Vector((0.13, 1.13, 0.27)), Vector((0.085 + 0.035 * tilt, 1.435 + 0.18 * tilt, 0.20 - 0.01 * tilt))
    middle = Vector((0.19, 1.30, 0.30))
    a, b = low.lerp(middle, lifted), middle.lerp(high, lifted)
    pose.reach(
        "right",
        a.lerp(b, lifted),
        Vector((-0.55, 0.05, 0.85)).lerp(Vector((-0.95, 0.25 + 0.15 * tilt, -0.10)), lifted),
        Vector((0.05, 1, 0.1)).lerp(Vector((-0.10, 1 - 1.35 * tilt, -0.25 - 0.75 * tilt)), lifted),
        elbow=(0.8, -1, 0.0),
    )


@clip(8.0, 8)
def drinking(time):
    pose = standing(time, 8.0)
    lifted, tilt = pulse(time, 1.2, 5.4, 1.1), pulse(time, 2.2, 4.5, 0.7)
    to_mouth(pose, lifted, tilt)
    pose.bend("neck", 2 - 8 * tilt)
    pose.bend("head", -2 - 14 * tilt)
    return pose


@clip(6.0, 8)
def eating(time):
    pose = standing(time, 6.0)
    lifted = pulse(time, 0.6, 2.4, 0.8)
    chew = pulse(time, 2.2, 5.6, 0.5) * wave_of(time, 0.6)
    to_mouth(pose, lifted)
    pose.bend("neck", 4 + 3 * lifted)
    pose.bend("head", 2 + 5 * lifted + 1.3 * chew)
    return pose


@clip(8.0, 6)
def fold_hands(time):
    """Arms crossed before the chest."""
    pose = standing(time, 8.0)
    breath = 0.006 * wave_of(time, 8 / 3)
    look = 12 * pulse(time, 2.0, 5.5, 1.0)
    pose.bend("head", 0, look)
    pose.reach("right", (-0.05, 1.185 + breath, 0.205), (-1, 0.12, -0.25), (0.1, 1, 0.15), elbow=(1, -1, 0.1))
    pose.reach("left", (-0.05, 1.225 + breath, 0.165), (-1, 0.05, -0.55), (0.1, 1, 0.1), elbow=(1, -1, 0.1))
    return pose


@clip(6.0, 8)
def head_rotate(time):
    """Looks up and down the line for the train."""
    pose = standing(time, 6.0, 0.8)
    look = pulse(time, 0.3, 2.8, 0.8) - pulse(time, 3.2, 5.7, 0.8)
    pose.bend("chest", 1 + 2 * abs(look), 10 * look)
    pose.bend("neck", 3 + 3 * abs(look), 18 * look)
    pose.bend("head", -2, 32 * look)
    return pose


@clip(5.0, 12)
def head_scratch(time):
    pose = standing(time, 5.0, 0.8)
    up = pulse(time, 0.4, 4.4, 0.9)
    scratch = pulse(time, 1.2, 3.7, 0.3) * wave_of(time, 0.3125)
    low, middle, high = (
        Vector((0.24, 0.90, 0.10)),
        Vector((0.33, 1.30, 0.26)),
        Vector((0.215, 1.600, 0.03 + 0.012 * scratch)),
    )
    wrist = low.lerp(middle, up).lerp(middle.lerp(high, up), up)
    pose.reach(
        "right",
        wrist,
        Vector((-0.05, -1, 0.25)).lerp(Vector((-0.75, 0.52, -0.42)), up),
        Vector((-0.2, 0.2, 1)).lerp(Vector((0, 0.4, 1)), up),
        elbow=Vector((0.4, -0.6, -0.7)).lerp(Vector((1, -0.2, 0.3)), up),
    )
    pose.bend("neck", 2 + 5 * up, 0, 2 * up)
    pose.bend("head", -2 + 7 * up, -6 * up, 4 * up)
    return pose


@clip(8.0, 10)
def conversation(time):
    pose = standing(time, 8.0)
    right, left = pulse(time, 0.4, 4.2, 0.7), pulse(time, 2.2, 6.2, 0.7)
    beat = wave_of(time, 0.8)
    nod = pulse(time, 5.6, 6.4, 0.35) + pulse(time, 6.6, 7.4, 0.35)
    for side, up, shift in (("right", right, 1), ("left", left, -1)):
        pose.hang(side, 3 + 16 * up, 9 + 5 * up, 15 + (62 + 9 * beat * shift) * up, 20 - 30 * up)
    pose.bend("chest", 1 + 2 * right, 4 * (left - right))
    pose.bend("head", -1 + 6 * nod + 1.5 * beat * right, 5 * wave_of(time, 4.0), 3 * wave_of(time, 8.0))
    return pose


@clip(6.0, 8)
def texting(time):
    pose = standing(time, 6.0, 0.7)
    tap = 0.004 * wave_of(time, 0.5) * pulse(time, 0.5, 4.0, 0.4)
    pose.bend("neck", 15)
    pose.bend("head", 17 - 5 * pulse(time, 4.2, 5.6, 0.5), 2 * wave_of(time, 3.0))
    pose.reach("right", (0.075, 1.165, 0.27), (-0.35, 0.45, 0.75), (0.65, 0.55, -0.1))
    pose.reach("left", (0.085, 1.150 + tap, 0.255), (-0.45, 0.45, 0.70), (0.2, 0.9, -0.35))
    return pose


@clip(8.0, 6)
def sit(time):
    """On a seat 0.45 m high, above the person's place; the feet stand in front of it."""
    pose = Pose()
    breath, look = wave_of(time, 8 / 3), 16 * pulse(time, 0.8, 3.4, 1.0) - 12 * pulse(time, 4.4, 7.0, 1.0)
    pose.hips = Vector((0, 0.555 - 0.94, 0))
    pose.bend("hips", -8)
    pose.bend("spine", 7)
    pose.bend("chest", 4 - breath)
    pose.bend("neck", 1 + 0.5 * breath, look * 0.4)
    pose.bend("head", -3, look * 0.7)
    pose.foot("right", 0.44, out=0.02, yaw=8)
    pose.foot("left", 0.40, out=0.03, yaw=10)
    pose.reach("left", (0.145, 1.050, 0.290), (-0.15, -0.30, 1), (-1, 0.25, 0.1), elbow=(0.8, -0.6, -0.7))
    # the right hand hangs over the knee; whoever has a stick holds it upright so
    pose.reach("right", (0.125, 1.110, 0.415), (0.0, -1, 0.22), (-0.6, 0.0, 0.8), elbow=(0.8, -0.6, -0.5))
    return pose


@clip(2.5, 12)
def wave(time):
    pose = standing(time, 2.5, 0.4)
    side = wave_of(time, 2.5 / 3)
    pose.reach(
        "right", (0.34 + 0.07 * side, 1.66, 0.12), (0.35 * side, 1, 0.08), (-1, 0.35 * side, 0.05), elbow=(1, -1, -0.2)
    )
    pose.bend("head", -4, 4, 2)
    return pose


@clip(4.0, 12)
def flag(time):
    """A flag held out to the side and swung a little: for those who see trains off."""
    pose = standing(time, 4.0, 0.4)
    swing = wave_of(time, 2.0)
    pose.reach(
        "right",
        (0.50 + 0.02 * swing, 1.42 + 0.03 * swing, 0.16),
        (0.95, 0.25, 0.35),
        (-0.2 + 0.28 * swing, 1, 0.0),
        elbow=(0.3, -1, -0.3),
    )
    pose.bend("head", -2, 10)
    return pose


def steadying(pose):
    """The right hand up at the rim of a load on the head."""
    pose.bend("neck")
    pose.bend("head")
    pose.reach("right", (0.27, 1.74, 0.05), (-0.1, 1, 0), (0, 0, -1), elbow=(1, -0.3, 0.4))
    return pose


@clip(WALK_CYCLE, 30)
def carry(time):
    return steadying(walking(time, WALK_CYCLE, lean=0))


@clip(8.0, 6)
def carry_idle(time):
    return steadying(standing(time, 8.0, 0.5))


def braced(lean):
    """Feet apart, bent over the work."""
    pose = Pose()
    pose.hips = Vector((0, -0.05 - 0.002 * lean, -0.003 * lean))
    for bone, share in (("hips", 0.5), ("spine", 0.3), ("chest", 0.2)):
        pose.bend(bone, lean * share)
    pose.bend("head", 14 - 0.2 * lean)
    pose.foot("right", -0.14, out=0.07, yaw=20)
    pose.foot("left", 0.18, out=0.06, yaw=8)
    return pose


@clip(2.0, 15)
def hammer(time):
    """A slow lift over the head, a quick blow, a breath."""
    raised = smooth(0.2, 1.2, time) * smooth(1.6, 1.35, time)
    pose = braced(40 - 44 * raised)
    arms, tool = math.radians(-32 + 92 * raised), math.radians(-8 + 140 * raised)
    handle = Vector((0, math.sin(tool), math.cos(tool)))
    wrist = Vector((0.06, 1.38 + 0.42 * math.sin(arms), 0.04 + 0.42 * math.cos(arms)))
    for side, back in (("right", 0), ("left", 0.11)):
        pose.reach(side, wrist - handle * back, (-0.5, -handle.z, handle.y), handle)
    return pose


@clip(1.6, 15)
def crowbar(time):
    """Rams the bar into the ballast, and levers."""
    lifted, lever = pulse(time, 0.0, 0.7, 0.3), pulse(time, 0.75, 1.55, 0.35)
    pose = braced(20 - 10 * lifted - 8 * lever)
    bar = Vector((0, 1, -0.55 - 0.25 * lever)).normalized()
    wrist = Vector((0.08, 1.13 + 0.16 * lifted - 0.06 * lever, 0.34 - 0.07 * lever))
    for side, up in (("right", 0), ("left", 0.17)):
        pose.reach(side, wrist + bar * up, (-0.8, -bar.z * 0.6, bar.y * 0.6), bar)
    return pose


def palm(clip_name, time=0.0, side="right"):
    """Where the middle of a hand is."""
    _, _, (turns, places) = CLIPS[clip_name][0](time).solved()
    along = (REST[f"hand_{side}"] - REST[f"lower_arm_{side}"]).normalized()
    return places[f"hand_{side}"] + turns[f"hand_{side}"] @ (along * 0.085)


def in_hand(shape, clip_name, time=0.0, at_rest=False, bone="hand_right"):
    """A thing drawn where a person of that clip holds it, brought into the space of a bone, or to where that hand is at
    rest."""
    _, _, (turns, places) = CLIPS[clip_name][0](time).solved()
    hand, back = places[bone], turns[bone].transposed()
    offset = REST[bone] if at_rest else Vector()
    return shape.warped(lambda p: offset + back @ (p - hand))


@kit.model
def motions(m):
    """What people on platforms do."""
    return export_clips(m.name)


def export_clips(file):
    """The armature with the clips of one file, as the model of that name."""
    armature = make_armature()
    animation = armature.animation_data_create()
    for bone in armature.pose.bones:
        bone.rotation_mode = "QUATERNION"
    for name in FILES[file]:
        function, seconds, rate = CLIPS[name]
        action = bpy.data.actions.new(name)
        _fill(action, function, seconds, rate)
        track = animation.nla_tracks.new()
        track.name = name
        track.strips.new(name, 0, action)
    scene = bpy.context.scene
    scene.render.fps = 120  # every clip's keys fall on whole frames
    kit.export(kit.ASSETS / "people" / f"{file}.glb", animations=True, sampled=False)
    return True


def _fill(action, function, seconds, rate):
    """One curve for each number of each bone's turn, and for the place of the hips."""
    count = round(seconds * rate)
    keys = [function(seconds * i / count if i < count else 0.0).solved() for i in range(count + 1)]
    frames = [i * 120 / rate for i in range(count + 1)]
    for bone in keys[0][0]:
        turns = []
        for local, _, _ in keys:
            q = local[bone].to_quaternion()
            q = q.__class__((q.w, q.x, -q.y, -q.z))  # the file's x runs the other way
            turns.append(-q if turns and turns[-1].dot(q) < 0 else q)
        curves(action, bone, "rotation_quaternion", frames, turns)
    moved = [(-hips.x, hips.y - 0.94, hips.z) for _, hips, _ in keys]
    curves(action, "hips", "location", frames, moved)


def curves(action, bone, what, frames, values):
    still = all(max(abs(a - b) for a, b in zip(values[0], value)) < 1e-5 for value in values)
    if still:
        frames, values = [frames[0], frames[-1]], [values[0], values[-1]]
    for part in range(len(values[0])):
        curve = action.fcurves.new(f'pose.bones["{bone}"].{what}', index=part, action_group=bone)
        curve.keyframe_points.add(len(frames))
        curve.keyframe_points.foreach_set("co", [v for f, value in zip(frames, values) for v in (f, value[part])])
        for point in curve.keyframe_points:
            point.interpolation = "LINEAR"
