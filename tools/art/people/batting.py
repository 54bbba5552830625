"""What a cricketer does at the wicket. She faces +z and looks to the left, at the bowler; the ball arrives 0.42 s after a
stroke begins."""

from functools import partial

from mathutils import Vector

import kit
from people import motions
from people.acting import between
from people.maths import smooth
from people.motions import pulse, wave_of
from people.pose import Pose

clip = partial(motions.clip, file="batting")
LOW, BACK = Vector((0.02, 0.93, 0.34)), Vector((0.26, 1.30, 0.18))


@kit.model
def batting(m):
    return motions.export_clips(m.name)


def at_the_wicket(lift, hit, through, blade_through, tap=0.0, stride=0.18, head=(0, 0)):
    """`lift` takes the bat back, `hit` brings it through to a place at which its blade points some way."""
    pose = Pose()
    pose.hips = Vector((-0.05 * hit, -0.10 + 0.03 * hit, 0))
    pose.foot("right", 0.0, out=0.08, yaw=4)
    pose.foot("left", 0.03 * hit, 0.05 * lift * (1 - hit), 0.08 + stride * hit, yaw=4 + 40 * hit)
    pose.bend("hips", 14 - 8 * hit, -16 * hit)
    pose.bend("spine", 14 - 9 * hit, 8 * lift - 18 * hit)
    pose.bend("chest", 8 - 5 * hit, 10 * lift - 22 * hit)
    pose.bend("neck", -6 + head[0] / 2, -26 + 10 * hit + head[1] / 2)
    pose.bend("head", -6 + head[0] / 2, -34 + 16 * hit + head[1] / 2)
    back = lift * (1 - hit)
    wrist = (LOW + Vector((0, tap, 0))).lerp(BACK, back).lerp(Vector(through), hit)
    blade = between((0.10, -1, 0.05), (0.55, 0.75, -0.35), back).lerp(Vector(blade_through), hit).normalized()
    palm = Vector((0, 0, 1))
    palm = (palm - blade * palm.dot(blade)).normalized()
    for side, sign, up in (("right", 1, 0.0), ("left", -1, 0.10)):
        mirrored = Vector((sign, 1, 1))
        fingers = palm.cross(blade) * -sign
        pose.reach(side, (wrist - blade * up) * mirrored, (fingers + palm * 0.4) * mirrored, -blade * mirrored, elbow=(0.8, -0.7, 0.3))
    return pose


@clip(2.4, 15)
def guard(time):
    """Waits over the bat, and taps the ground with it."""
    return at_the_wicket(0, 0, LOW, (0, -1, 0), tap=0.03 * max(0.0, wave_of(time, 0.6)) * pulse(time, 0.3, 1.5, 0.2))


@clip(3.2, 24)
def hit_for_six(time):
    """High over the bowler's head. The bat ends over the shoulder, and she looks after the ball."""
    lift, hit = smooth(0.0, 0.26, time), smooth(0.30, 0.56, time) * smooth(3.2, 2.7, time)
    after = pulse(time, 0.5, 2.7, 0.3)
    return at_the_wicket(lift, hit, (-0.27, 1.52, 0.20), (-0.45, 0.55, -0.75), stride=0.24, head=(-26 * after, 4 * after))


@clip(3.0, 24)
def miss(time):
    """Swings too late, and turns round to what is left of the wicket."""
    lift, hit = smooth(0.0, 0.30, time) * smooth(0.9, 0.6, time), smooth(0.42, 0.66, time) * smooth(1.5, 1.0, time)
    turned = pulse(time, 0.8, 2.9, 0.3)
    return at_the_wicket(lift, hit, (-0.22, 1.20, 0.40), (-0.75, 0.40, 0.2), head=(10 * turned, 128 * turned))


@clip(2.4, 24)
def block(time):
    """Steps forward and lets the ball die on a straight bat."""
    lift, hit = 0.5 * smooth(0.0, 0.22, time), smooth(0.24, 0.42, time) * smooth(2.4, 1.8, time)
    return at_the_wicket(lift, hit, (-0.16, 1.00, 0.38), (0.14, -1, -0.05), stride=0.26, head=(12 * hit, 0))
