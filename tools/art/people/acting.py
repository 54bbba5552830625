"""How the stories' people move: motions that bear a near camera. What crowds do as well is in motions.py."""

import math
from functools import partial

from mathutils import Vector

import kit
from people import motions
from people.maths import smooth
from people.motions import pulse, standing, step, wave_of
from people.pose import Pose

clip = partial(motions.clip, file="acting")
RUN_SPEED, RUN_CYCLE = 3.4, 0.68  # true metres a second; seconds for two steps
BEAT = 0.5  # of the dances: 120 a minute


@kit.model
def acting(m):
    return motions.export_clips(m.name)


def between(a, b, share):
    return Vector(a).lerp(Vector(b), share)


def gesture(pose, side, up, wrist, fingers, thumb, elbow=(0.6, -1.0, -0.5)):
    """Brings a hand from beside the hip to a place by a share."""
    low = Vector((0.25, 0.87, 0.06))
    way = low.lerp(Vector(wrist), up) + Vector((0.03, 0, 0.05)) * math.sin(math.pi * up)
    pose.reach(side, way, between((0.1, -1, 0.12), fingers, up), between((-0.25, 0.1, 1), thumb, up), elbow)


# ---------------------------------------------------------------------------------------------------------- standing


@clip(8.0, 6)
def listen(time):
    """Looks at whoever speaks, nods, shifts the weight."""
    pose = standing(time, 8.0, 0.8)
    nod = pulse(time, 1.2, 2.0, 0.35) + pulse(time, 2.2, 2.9, 0.33) + pulse(time, 5.6, 6.4, 0.35)
    tilt = pulse(time, 3.2, 5.4, 0.9)
    pose.bend("neck", 2 + 2 * nod, 0, 1.5 * tilt)
    pose.bend("head", -2 + 6 * nod, 2 * tilt, 5 * tilt)
    return pose


@clip(8.0, 6)
def wait_still(time):
    """Nearly still: for whoever must not draw the eye."""
    return standing(time, 8.0, 0.35)


@clip(8.0, 8)
def hands_on_hips(time):
    pose = standing(time, 8.0, 0.9)
    look = 16 * pulse(time, 1.0, 3.6, 0.9) - 12 * pulse(time, 4.6, 7.2, 0.9)
    pose.bend("head", -3, look * 0.7)
    pose.bend("neck", 1, look * 0.4)
    for side in ("right", "left"):
        pose.reach(side, (0.215, 1.00, 0.030), (-0.55, -0.45, 0.62), (-0.2, 0.6, -0.75), elbow=(1, 0.0, -0.35))
    return pose


# ----------------------------------------------------------------------------------------------------------- talking


@clip(8.0, 12)
def explain(time):
    """Weighs one thing against another with open hands."""
    pose = standing(time, 8.0, 0.9)
    both = pulse(time, 0.3, 7.4, 0.8)
    beat = wave_of(time, 1.0) * pulse(time, 0.8, 3.6, 0.5)
    weigh = wave_of(time, 2.0) * pulse(time, 3.6, 7.2, 0.6)
    for side, sign in (("right", 1), ("left", -1)):
        high = 1.10 + 0.025 * beat + 0.055 * weigh * sign
        gesture(pose, side, both, (0.21, high, 0.30), (0.12, 0.22, 0.95), (0.85, 0.45, -0.1))
    pose.bend("chest", 2 - beat, 3 * weigh, -2 * weigh)
    pose.bend("head", -1 + 3 * abs(beat), 3 * weigh, -4 * weigh)
    return pose


@clip(8.0, 12)
def insist(time):
    """A raised finger, then the hand comes down flat: that is how it is."""
    pose = standing(time, 8.0, 0.7)
    up, down = pulse(time, 0.4, 4.6, 0.7), pulse(time, 4.4, 7.2, 0.6)
    wag = wave_of(time, 0.6) * pulse(time, 1.2, 3.6, 0.4)
    wrist = between((0.20, 1.34, 0.30), (0.16, 1.08, 0.36), down)
    fingers = between((0.12 * wag, 1, 0.15), (-0.35, -0.1, 0.95), down)
    thumb = between((-0.7, 0.1, -0.7), (-0.9, 0.1, -0.3), down)
    gesture(pose, "right", min(1, up + down), wrist, fingers, thumb)
    pose.bend("chest", 1 + 3 * up, 3 * up)
    pose.bend("head", 2 * up + 4 * down + 2 * wag, -3 * up)
    return pose


@clip(8.0, 12)
def shrug(time):
    """Both palms up and shoulders high; afterwards a hand on the heart."""
    pose = standing(time, 8.0, 0.8)
    up, heart = pulse(time, 0.4, 3.4, 0.6), pulse(time, 4.0, 7.4, 0.8)
    gesture(pose, "left", up, (0.34, 1.16, 0.22), (0.62, 0.35, 0.70), (0.55, 0.25, -0.8), elbow=(0.3, -1, -0.2))
    if time < 3.7:
        gesture(pose, "right", up, (0.34, 1.16, 0.22), (0.62, 0.35, 0.70), (0.55, 0.25, -0.8), elbow=(0.3, -1, -0.2))
    else:
        gesture(pose, "right", heart, (0.07, 1.235, 0.215), (-0.95, 0.25, 0.05), (0.15, 1, 0.1), elbow=(1, -0.8, 0.1))
    pose.bend("chest", 1 - 2 * up + 2 * heart)
    pose.bend("head", -2 + 3 * heart, 0, 7 * up - 3 * heart)
    return pose


@clip(6.0, 10)
def radio(time):
    """The walkie-talkie before the mouth, then at the ear."""
    pose = standing(time, 6.0, 0.8)
    hear = pulse(time, 3.0, 5.7, 0.6)
    wrist = between((0.125, 1.365, 0.230), (0.165, 1.490, 0.110), hear)
    pose.reach(
        "right",
        wrist,
        between((-0.45, 0.85, -0.1), (-0.20, 1, -0.30), hear),
        between((-0.5, 0.2, -0.85), (0.1, 0.35, 1), hear),
        elbow=(0.5, -1, 0.2),
    )
    pose.bend("neck", 3, 0, -2 * hear)
    pose.bend("head", 3 + 2 * pulse(time, 4.0, 4.8, 0.35), -4 * hear, -4 * hear)
    return pose


# ------------------------------------------------------------------------------------------------- from hand to hand


@clip(3.0, 15)
def shake_hands(time):
    """Two people 0.86 m apart, face to face: their right hands meet in the middle."""
    pose = standing(time, 3.0, 0.25)
    shake = wave_of(time, 0.375) * pulse(time, 0.2, 1.9, 0.4)
    pose.foot("right", 0.10, out=0.015, yaw=8)
    pose.foot("left", -0.06, out=0.015, yaw=14)
    pose.bend("spine", 3)
    pose.bend("chest", 3, -8)
    pose.bend("neck", 0, 3)
    pose.bend("head", 2 + 3 * pulse(time, 0.6, 1.4, 0.4), 5)
    pose.reach("right", (0.065, 1.055 + 0.030 * shake, 0.345), (-0.16, 0.02, 1), (0.1, 1, -0.02), elbow=(0.8, -1, -0.6))
    return pose


def _offering(pose, far):
    """Both hands under a parcel: before the belly, or held out."""
    for side in ("right", "left"):
        pose.reach(
            side,
            between((0.175, 1.015, 0.235), (0.165, 1.105, 0.400), far),
            (-0.18, 0.08, 1),
            (0.80, 0.60, 0.1),
            elbow=(0.7, -1, -0.6),
        )


@clip(6.0, 6)
def hold_parcel(time):
    pose = standing(time, 6.0, 0.7)
    _offering(pose, 0)
    pose.bend("head", 4 + 8 * pulse(time, 1.0, 2.8, 0.7), 3 * wave_of(time, 6.0))
    return pose


@clip(2.4, 12)
def hand_over(time):
    """Holds a thing out with both hands, and keeps it there."""
    pose = standing(0.0, 8.0, 0.3)
    far = smooth(0.2, 1.1, time)
    _offering(pose, far)
    pose.hips += Vector((0, 0, 0.03 * far))
    pose.bend("spine", 1 + 4 * far)
    pose.bend("chest", 1 + 4 * far)
    pose.bend("head", 2 + 6 * pulse(time, 0.9, 1.9, 0.45))
    return pose


@clip(6.0, 12)
def write(time):
    """On a pad in the left hand; looks up between the lines."""
    pose = standing(time, 6.0, 0.6)
    up = pulse(time, 3.6, 5.4, 0.5)
    line = (time % 1.8) / 1.8
    scribble = 0.006 * wave_of(time, 0.24) * (1 - up)
    pose.reach("left", (0.140, 1.120, 0.235), (-0.55, 0.25, 0.80), (0.80, 0.45, 0.40), elbow=(0.6, -1, -0.5))
    pose.reach(
        "right",
        (0.075 + 0.05 * line * (1 - up), 1.225 + scribble, 0.285),
        (-0.75, -0.45, 0.45),
        (-0.35, 0.85, 0.30),
        elbow=(0.9, -1, -0.2),
    )
    pose.bend("neck", 14 - 11 * up)
    pose.bend("head", 16 - 16 * up, -2 + 8 * up)
    return pose


# ------------------------------------------------------------------------------------------------------------- crowds


@clip(1.2, 20)
def clap(time):
    pose = standing(0.6 * time, 8.0, 0.3)
    apart = 0.5 - 0.5 * math.cos(2 * math.pi * time / 0.4)
    bounce = 0.006 * wave_of(time, 0.4)
    for side in ("right", "left"):
        pose.reach(
            side,
            (0.028 + 0.085 * apart, 1.225 + bounce, 0.275),
            (-0.02 + 0.25 * apart, 0.68, 0.74),
            (0, 0.74, -0.68),
            elbow=(0.8, -1, -0.3),
        )
    pose.bend("head", -3 + 2 * wave_of(time, 1.2), 0, 2 * wave_of(time, 1.2))
    return pose


@clip(2.0, 15)
def cheer(time):
    """Both arms up, on the toes."""
    pose = Pose()
    hop = abs(wave_of(time, 1.0))
    pose.hips = Vector((0, -0.045 + 0.040 * hop, 0))
    for side, sign in (("right", 1), ("left", -1)):
        pose.foot(side, 0.0, 0.035 * hop, 0.03, 24 * hop, 10, -24 * hop)
        pose.reach(
            side, (0.26, 1.72 + 0.06 * hop * sign, 0.10), (0.2, 1, 0.05), (-0.75, 0.1, -0.6), elbow=(1, -0.4, -0.1)
        )
    pose.bend("chest", -4)
    pose.bend("head", -10)
    return pose


@clip(4.0, 10)
def point(time):
    """Points at something ahead to the right, and looks there."""
    pose = standing(time, 4.0, 0.4)
    pose.reach(
        "right",
        (0.36, 1.40 + 0.008 * wave_of(time, 2.0), 0.44),
        (0.62, 0.12, 0.78),
        (-0.6, 0.55, 0.5),
        elbow=(0.5, -1, -0.3),
    )
    pose.bend("chest", 0, 10)
    pose.bend("neck", 0, 6)
    pose.bend("head", -3, 14)
    return pose


@clip(2.0, 15)
def startle(time):
    """Jumps back with both hands up, and stays so."""
    pose = Pose()
    back = smooth(0.0, 0.22, time)
    settle = smooth(0.3, 1.0, time)
    hop = math.sin(math.pi * min(1.0, time / 0.22))
    pose.hips = Vector((0, -0.03 - 0.05 * back + 0.03 * settle, -0.04 * back))
    pose.foot("right", 0.04, 0.04 * hop, 0.03, yaw=14)
    pose.foot("left", -0.04 - 0.14 * back, 0.04 * hop, 0.04, yaw=18)
    pose.bend("spine", -6 * back + 2 * settle)
    pose.bend("chest", -6 * back + 2 * settle)
    pose.bend("head", 2 * back)
    for side in ("right", "left"):
        gesture(pose, side, back, (0.22, 1.36 - 0.04 * settle, 0.26), (0.25, 0.95, 0.15), (-0.9, 0.2, -0.1))
    return pose


# ------------------------------------------------------------------------------------------------------- on the move


@clip(RUN_CYCLE, 30)
def run(time):
    pose = Pose()
    phase = time / RUN_CYCLE
    swing, over = math.cos(2 * math.pi * (phase - 0.02)), math.sin(2 * math.pi * (phase + 0.06))
    pose.hips = Vector((0.012 * over, -0.085 + 0.034 * math.cos(4 * math.pi * (phase - 0.42)), 0))
    pose.bend("hips", 7, -10 * swing, -2 * over)
    pose.bend("spine", 4, 6 * swing, 1.5 * over)
    pose.bend("chest", 2, 9 * swing, 1 * over)
    pose.bend("neck", -3, -3 * swing)
    pose.bend("head", -6, -2 * swing)
    step(pose, "right", phase % 1, RUN_CYCLE, RUN_SPEED, 0.34, 0.17)
    step(pose, "left", (phase + 0.5) % 1, RUN_CYCLE, RUN_SPEED, 0.34, 0.17)
    for side, sign in (("right", 1), ("left", -1)):
        forward = -sign * math.cos(2 * math.pi * (phase - 0.05))
        pose.hang(side, 2 + 38 * forward, 13, 84 + 14 * forward, 20)
    return pose


def _load(pose, sway=0.0):
    """A crate before the chest."""
    for side in ("right", "left"):
        pose.reach(side, (0.205, 1.030 + sway, 0.275), (-0.25, 0.05, 1), (0.75, 0.65, 0.15), elbow=(0.8, -1, -0.6))
    return pose


@clip(motions.WALK_CYCLE, 30)
def carry_crate(time):
    return _load(motions.walking(time, motions.WALK_CYCLE, lean=-3), 0.006 * wave_of(time, motions.WALK_CYCLE / 2))


@clip(6.0, 6)
def hold_crate(time):
    pose = _load(standing(time, 6.0, 0.5))
    pose.bend("spine", -3)
    return pose


# -------------------------------------------------------------------------------------------------------- at the work


@clip(6.0, 10)
def drive(time):
    """Seated as in `sit`, the right hand on the throttle and the left on the brake."""
    pose = motions.sit(time * 8 / 6)
    push, ease = pulse(time, 0.8, 3.2, 0.5), pulse(time, 3.6, 5.2, 0.5)
    pose.reach(
        "right", (0.235, 1.215, 0.400 + 0.055 * push), (-0.25, -0.35, 0.9), (-0.9, 0.25, -0.1), elbow=(0.8, -1, -0.4)
    )
    pose.reach(
        "left", (0.235, 1.215, 0.420 - 0.045 * ease), (-0.25, -0.35, 0.9), (-0.9, 0.25, -0.1), elbow=(0.8, -1, -0.4)
    )
    pose.bend("neck", 2, -4 * ease + 3 * push)
    pose.bend("head", 3 + 8 * pulse(time, 2.6, 3.6, 0.4), -5 * ease + 4 * push)
    return pose


@clip(8.0, 6)
def sit_still(time):
    """As `sit`, hands in the lap, eyes ahead."""
    pose = motions.sit(0.0)
    breath = wave_of(time, 8 / 3)
    pose.bend("chest", 4 - breath)
    pose.bend("neck", 1 + 0.5 * breath)
    pose.bend("head", -3, 2 * wave_of(time, 8.0))
    for side in ("right", "left"):
        pose.reach(side, (0.145, 1.050, 0.290), (-0.15, -0.30, 1), (-1, 0.25, 0.1), elbow=(0.8, -0.6, -0.7))
    return pose


@clip(4.0, 6)
def sit_asleep(time):
    """As `sit_still`, the chin on the chest; it rises a little with each snore."""
    pose = sit_still(0.0)
    breath = wave_of(time, 4.0)
    pose.bend("chest", 9 - 1.5 * breath, 0, 3)
    pose.bend("neck", 24 - 2 * breath, 0, 5)
    pose.bend("head", 24 - 3 * breath, 6, 7)
    return pose


@clip(4.0, 8)
def labour(time):
    """Sits back, both hands on the belly, and breathes."""
    pose = sit_still(0.0)
    breath, pain = wave_of(time, 1.0), pulse(time, 0.6, 3.4, 1.0)
    pose.bend("spine", -9 * pain)
    pose.bend("chest", -6 * pain - 3 * breath)
    pose.bend("neck", 8 * pain)
    pose.bend("head", -16 * pain + 3 * breath, 5 * wave_of(time, 2.0))
    for side in ("right", "left"):
        pose.reach(side, (0.10, 1.18 + 0.012 * breath, 0.24), (-0.75, -0.2, 0.6), (-0.2, 0.9, 0.2), elbow=(1, -0.5, -0.5))
    return pose


@clip(1.5, 10)
def refuse(time):
    """Sits, and has no use for what is held out: shakes the head, waves it away."""
    pose = sit_still(0.0)
    way = wave_of(time, 0.75)
    pose.bend("head", 2, 16 * way)
    pose.reach("right", (0.20 + 0.08 * way, 1.30, 0.36), (0.1, 0.9, 0.4), (-0.9, 0.2 * way, 0.3), elbow=(1, -0.7, -0.3))
    pose.reach("left", (0.10, 1.16, 0.24), (-0.75, -0.2, 0.6), (-0.2, 0.9, 0.2), elbow=(1, -0.5, -0.5))
    return pose


@clip(4.0, 10)
def kneel(time):
    """On the right knee beside somebody, both hands at work."""
    pose = Pose()
    reach = wave_of(time, 2.0)
    pose.hips = Vector((0, -0.455, -0.02))
    pose.bend("hips", 12)
    pose.bend("spine", 12 + 2 * reach)
    pose.bend("chest", 8 + 2 * reach, 4 * wave_of(time, 4.0))
    pose.bend("head", 12 - 8 * pulse(time, 2.4, 3.8, 0.5))
    pose.foot("left", 0.30, out=0.02, yaw=4)
    pose.foot("right", -0.40, 0.045, 0.02, 62, 0, -62)
    for side, sign in (("right", 1), ("left", -1)):
        pose.reach(
            side,
            (0.13, 0.98 + 0.02 * reach * sign, 0.44 + 0.02 * reach),
            (-0.3, -0.55, 0.78),
            (-0.8, 0.5, 0.1),
            elbow=(0.8, -1, -0.4),
        )
    return pose


@clip(4.0, 8)
def aim(time):
    """A long gun at the right shoulder; the breath moves it a little."""
    pose = Pose()
    breath = 0.004 * wave_of(time, 4.0)
    pose.hips = Vector((0, -0.035, -0.01))
    pose.foot("right", -0.16, out=0.05, yaw=42)
    pose.foot("left", 0.20, out=0.03, yaw=-4)
    pose.bend("hips", 4, 18)
    pose.bend("spine", 3, 6)
    pose.bend("chest", 2, 6)
    pose.bend("neck", 4, -14, -6)
    pose.bend("head", 3, -15, -8)
    pose.reach("right", (0.135, 1.375 + breath, 0.200), (-0.55, 0.05, 0.83), (-0.1, 1, 0.0), elbow=(1, -0.55, -0.1))
    pose.reach("left", (-0.145, 1.385 + breath, 0.440), (-0.15, 0.15, 1), (0.8, 0.5, 0.2), elbow=(0.2, -1, 0.1))
    return pose


@clip(1.8, 20)
def throw(time):
    """Overarm, once."""
    pose = Pose()
    back, go = smooth(0.1, 0.75, time) * smooth(1.15, 0.80, time), smooth(0.80, 1.12, time) * smooth(1.8, 1.3, time)
    pose.hips = Vector((0, -0.03 - 0.02 * go, -0.05 * back + 0.07 * go))
    pose.foot("right", -0.14, out=0.03, yaw=30, pitch=20 * go, toes=-20 * go)
    pose.foot("left", 0.18, out=0.03, yaw=4)
    pose.bend("hips", 2 + 6 * go, 26 * back - 10 * go)
    pose.bend("spine", -6 * back + 10 * go, 10 * back - 6 * go)
    pose.bend("chest", -6 * back + 8 * go, 14 * back - 10 * go)
    pose.bend("head", 2, -34 * back + 14 * go)
    rest, high, far = Vector((0.24, 1.02, 0.18)), Vector((0.34, 1.62, -0.20)), Vector((0.10, 1.30, 0.50))
    over = Vector((0.24, 1.84, 0.22)) - (high + far) / 2
    share = smooth(0.80, 1.12, time)
    wrist = (
        rest.lerp(high, back / max(0.01, back + go) * min(1, back + go))
        if time < 0.8
        else high.lerp(far, share) + over * math.sin(math.pi * share)
    )
    if time > 1.12:
        wrist = far.lerp(rest, smooth(1.2, 1.8, time))
    pose.reach(
        "right",
        wrist,
        between((0, 0.9, -0.2), (-0.2, -0.4, 0.9), share),
        between((-0.9, 0.2, -0.3), (-0.9, -0.2, -0.2), share),
        elbow=(1, -0.2, -0.4),
    )
    pose.reach(
        "left",
        between((0.24, 1.0, 0.16), (0.16, 1.38, 0.48), back),
        between((0, -0.4, 0.9), (0, 0.2, 1), back),
        (-0.6, 0.6, 0.2),
        elbow=(0.6, -1, -0.3),
    )
    return pose


@clip(2.0, 15)
def wave_torch(time):
    """A burning stick swung from side to side, high before the body."""
    pose = standing(0.0, 8.0, 0.2)
    side, up = wave_of(time, 2.0), abs(math.cos(math.pi * time))
    pose.foot("right", 0.14, out=0.05, yaw=12)
    pose.foot("left", -0.14, out=0.05, yaw=24)
    pose.hips = Vector((0.03 * side, -0.05, 0.02))
    pose.bend("spine", 3, 10 * side)
    pose.bend("chest", 2, 12 * side)
    pose.bend("head", -2, -14 * side)
    pose.reach(
        "right",
        (0.17 + 0.22 * side, 1.40 + 0.07 * up, 0.40 - 0.06 * abs(side)),
        (-0.75 + 0.35 * side, 0.30, 0.55),
        (0.42 * side, 0.88, 0.25),
        elbow=(1, -0.7, -0.2),
    )
    pose.reach("left", (0.34, 1.12, 0.16), (0.6, 0.2, 0.7), (-0.5, 0.8, 0.0), elbow=(0.6, -1, -0.3))
    return pose


@clip(3.0, 20)
def bat(time):
    """Waits over the bat, steps in and drives the ball; the player looks to the left, at the bowler."""
    pose = Pose()
    lift, hit = pulse(time, 0.9, 1.62, 0.45), smooth(1.42, 1.66, time) * smooth(2.9, 2.2, time)
    tap = 0.012 * wave_of(time, 0.45) * (time < 0.9)
    pose.hips = Vector((-0.05 * hit, -0.10 + 0.02 * hit, 0))
    pose.foot("right", 0.0, out=0.08, yaw=4)
    pose.foot(
        "left",
        0.03 * hit,
        0.05 * pulse(time, 1.15, 1.45, 0.15),
        0.08 + 0.10 * smooth(1.15, 1.45, time) * smooth(2.9, 2.3, time),
        yaw=4 + 40 * hit,
    )
    pose.bend("hips", 14 - 6 * hit, -14 * hit)
    pose.bend("spine", 14 - 8 * hit, 8 * lift - 16 * hit)
    pose.bend("chest", 8 - 4 * hit, 10 * lift - 20 * hit)
    pose.bend("neck", -6, -26 + 10 * hit)
    pose.bend("head", -6, -34 + 16 * hit)
    low, back, through = Vector((0.02, 0.93 + tap, 0.34)), Vector((0.26, 1.28, 0.20)), Vector((-0.24, 1.36, 0.36))
    wrist = low.lerp(back, lift * (1 - hit)).lerp(through, hit)
    blade = (
        between((0.10, -1, 0.05), (0.55, 0.75, -0.35), lift * (1 - hit))
        .lerp(Vector((-0.55, 0.80, -0.1)), hit)
        .normalized()
    )
    across = Vector((0, 0, 1))
    palm = (across - blade * across.dot(blade)).normalized()
    for side, sign, up in (("right", 1, 0.0), ("left", -1, 0.10)):
        at = wrist - blade * up
        fingers = palm.cross(blade) * -1 if sign > 0 else palm.cross(blade)
        mirrored = Vector((sign, 1, 1))
        pose.reach(side, at * mirrored, (fingers + palm * 0.4) * mirrored, -blade * mirrored, elbow=(0.8, -0.7, 0.3))
    return pose


@clip(2.4, 20)
def bowl(time):
    """The last two steps and the delivery; the arm comes over straight."""
    pose = Pose()
    gather, release = pulse(time, 0.2, 1.15, 0.45), smooth(0.95, 1.45, time)
    after = smooth(1.35, 1.9, time)
    turn = release * 320
    pose.hips = Vector((0, -0.04 - 0.05 * after + 0.03 * gather, -0.06 * gather + 0.10 * release))
    pose.foot(
        "right", -0.16 + 0.30 * smooth(1.4, 1.8, time), 0.10 * pulse(time, 1.35, 1.85, 0.25), 0.03, yaw=30 - 20 * after
    )
    pose.foot("left", 0.20, 0.16 * pulse(time, 0.3, 1.0, 0.35), 0.03, yaw=4)
    pose.bend("hips", 4 + 14 * after, 30 * gather - 16 * after)
    pose.bend("spine", -8 * gather + 16 * after, 12 * gather - 12 * after)
    pose.bend("chest", -6 * gather + 12 * after, 14 * gather - 14 * after)
    pose.bend("head", -8 * after, -40 * gather + 20 * after)
    angle = math.radians(-70 - turn)
    wrist = Vector(
        (0.22 - 0.14 * after, 1.378 + 0.50 * math.sin(angle), 0.50 * math.cos(angle) * (1 if release > 0 else 0.6))
    )
    along = (wrist - Vector((0.16, 1.378, 0))).normalized()
    pose.reach("right", wrist, along, Vector((-1, 0, 0)).lerp(Vector((-0.6, 0, 0.5)), after), elbow=(1, 0, -0.2))
    pose.reach(
        "left",
        between((0.24, 0.95, 0.14), (0.14, 1.74, 0.22), gather).lerp(Vector((0.26, 1.05, -0.18)), after),
        between((0, -1, 0.2), (0, 1, 0.1), gather),
        (-0.8, 0.1, 0.5),
        elbow=(0.8, -0.6, -0.2),
    )
    return pose


@clip(2.0, 20)
def punch(time):
    """One blow to the air with the right fist, from a boxer's guard."""
    pose = Pose()
    hit = smooth(0.55, 0.72, time) * smooth(1.25, 0.85, time)
    bob = 0.012 * wave_of(time, 0.5)
    pose.hips = Vector((0, -0.06 + bob, 0.04 * hit))
    pose.foot("right", -0.16, out=0.05, yaw=30, pitch=16 * hit, toes=-16 * hit)
    pose.foot("left", 0.16, out=0.05, yaw=8)
    pose.bend("hips", 4, 16 - 26 * hit)
    pose.bend("spine", 4, 6 - 12 * hit)
    pose.bend("chest", 4, 6 - 14 * hit)
    pose.bend("head", 4, -22 + 38 * hit)
    pose.reach(
        "right",
        between((0.12, 1.30, 0.24), (0.02, 1.42, 0.50), hit),
        between((-0.3, 0.8, 0.3), (-0.1, 0, 1), hit),
        between((-0.7, 0, -0.6), (-0.9, 0.3, 0), hit),
        elbow=(0.7, -1, -0.1),
    )
    pose.reach("left", (0.09, 1.33, 0.33), (-0.3, 0.8, 0.3), (-0.7, 0, -0.6), elbow=(0.7, -1, 0.0))
    return pose


# ------------------------------------------------------------------------------------------------------------- dances


def dancing(time, bounce=0.030, sway=0.035, wide=0.09):
    """Knees on the beat, hips from side to side every second one. The feet stay."""
    pose = Pose()
    down, side = 0.5 + 0.5 * math.cos(2 * math.pi * time / BEAT), wave_of(time, 2 * BEAT, 0.25)
    pose.hips = Vector((sway * side, -0.045 - bounce * down, 0))
    pose.bend("hips", 2, 6 * side, 6 * side)
    pose.bend("spine", 0, -4 * side, -5 * side)
    pose.bend("chest", 0, -2 * side, -3 * side)
    pose.bend("head", -2 + 3 * down, 3 * side, 4 * side)
    for foot, sign in (("right", 1), ("left", -1)):
        heel = 18 * smooth(0.2, 1, -side * sign)
        pose.foot(foot, 0, 0, wide, heel, 18, -heel)
    return pose, down, side


def _arms(pose, side, upper, elbow_out=(1, -0.2, -0.2)):
    wrist, fingers, thumb = upper
    pose.reach(side, wrist, fingers, thumb, elbow=elbow_out)


@clip(4.0, 20)
def dance_1(time):
    """Arms high, hands turning, shoulders bouncing."""
    pose, down, side = dancing(time, 0.045, 0.02)
    for hand, sign in (("right", 1), ("left", -1)):
        twist = wave_of(time, BEAT * 2) * sign
        _arms(pose, hand, ((0.34, 1.66 - 0.06 * down, 0.10), (0.25 + 0.45 * twist, 1, 0.1), (-0.9, 0.35 * twist, -0.3)))
    return pose


@clip(4.0, 20)
def dance_2(time):
    """Steps to the side and back, and swings the arms across."""
    pose, down, side = dancing(time, 0.025, 0.0)
    travel = 0.16 * wave_of(time, 4 * BEAT)
    pose.hips += Vector((travel, 0, 0))
    for foot, sign in (("right", 1), ("left", -1)):
        lifted = 0.09 * max(0.0, wave_of(time, 2 * BEAT, 0.0 if sign > 0 else 0.5))
        pose.foot(foot, 0.0, lifted, 0.07 + sign * travel, 8 * (lifted > 0.02), 14)
    across = wave_of(time, 2 * BEAT)
    for hand, sign in (("right", 1), ("left", -1)):
        _arms(
            pose,
            hand,
            (
                (0.20 + 0.18 * across * sign, 1.18 + 0.05 * down, 0.34),
                (0.5 * across * sign, 0.35, 0.8),
                (-0.5, 0.8, -0.1),
            ),
            (0.8, -1, -0.3),
        )
    pose.bend("chest", 2, 12 * across)
    pose.bend("head", 0, -8 * across)
    return pose


@clip(4.0, 20)
def dance_3(time):
    """One hand screws in a lamp, the other strokes a dog; then they change."""
    pose, down, side = dancing(time, 0.035, 0.045)
    change = smooth(1.8, 2.0, time) * smooth(4.0, 3.8, time)
    for hand, high in (("right", 1 - change), ("left", change)):
        screw, pat = wave_of(time, BEAT), 0.035 * wave_of(time, BEAT)
        wrist = between((0.32, 1.00 + pat, 0.28), (0.24, 1.72, 0.16), high)
        fingers = between((0.2, -0.15, 1), (0.3 * screw, 1, 0.15), high)
        _arms(
            pose,
            hand,
            (wrist, fingers, between((-0.95, 0.1, 0.2), (-0.8, 0.2, -0.6 * screw - 0.3), high)),
            (1, -0.6, -0.2),
        )
    return pose


@clip(4.0, 20)
def dance_4(time):
    """A hand at the back of the head, one on the hip, and the hips do the rest."""
    pose, down, side = dancing(time, 0.022, 0.075, 0.07)
    change = smooth(1.8, 2.0, time) * smooth(4.0, 3.8, time)
    for hand, high in (("right", 1 - change), ("left", change)):
        wrist = between((0.225, 1.00, 0.04), (0.235, 1.560, 0.010), high) + Vector((0.12, 0, 0.08)) * math.sin(
            math.pi * high
        )
        _arms(
            pose,
            hand,
            (
                wrist,
                between((-0.5, -0.5, 0.6), (-0.85, 0.35, -0.4), high),
                between((-0.2, 0.6, -0.75), (0, -0.4, 1), high),
            ),
            (1, 0.0, -0.1),
        )
    return pose


@clip(4.0, 20)
def dance_5(time):
    """Claps on one side, then on the other, and kicks."""
    pose, down, side = dancing(time, 0.030, 0.02, 0.06)
    way = wave_of(time, 4 * BEAT)
    apart = 0.5 - 0.5 * math.cos(2 * math.pi * time / BEAT)
    kick = max(0.0, -wave_of(time, 4 * BEAT, 0.25)) ** 2
    other = max(0.0, wave_of(time, 4 * BEAT, 0.25)) ** 2
    pose.foot("right", 0.20 * kick, 0.13 * kick, 0.05, -14 * kick, 12)
    pose.foot("left", 0.20 * other, 0.13 * other, 0.05, -14 * other, 12)
    pose.hips += Vector((0.05 * (other - kick), 0, 0))
    pose.bend("chest", 0, 18 * way)
    pose.bend("head", -2, -6 * way, 3 * way)
    for hand, sign in (("right", 1), ("left", -1)):
        middle = Vector((sign * 0.14 * way, 1.34, 0.34))
        _arms(
            pose,
            hand,
            (middle + Vector((0.028 + 0.12 * apart, 0, 0)), (0.2 * apart, 0.7, 0.7), (0, 0.7, -0.7)),
            (0.9, -1, -0.2),
        )
    return pose


@clip(4.0, 8)
def ride(time):
    """On a motorbike: hands on the bar, feet on the pegs, which are at the height of the person's place."""
    pose = Pose()
    sway = wave_of(time, 4.0)
    pose.hips = Vector((0, -0.285, -0.04))
    pose.bend("hips", 4)
    pose.bend("spine", 6)
    pose.bend("chest", 5 + 0.6 * sway)
    pose.bend("neck", -3)
    pose.bend("head", -9, 2 * sway)
    for side in ("right", "left"):
        pose.foot(side, 0.26, out=0.11, yaw=10)
        pose.reach(side, (0.325, 1.06, 0.47), (-0.35, -0.2, 1), (-1, 0.1, -0.3), elbow=(1.0, -0.7, -0.3))
    return pose
