"""What the stories' people hold, each drawn in the motion that needs it. All hang from the bone hand_right without any
offset, but for the writing pad, which hangs from hand_left."""

import math

import kit
from people.motions import in_hand, palm
from people.things import _in_fist, _small


def held(m, shape, clip, lift=(0, 0, 0), bone="hand_right"):
    """Puts a shape into the model, drawn about the palm of somebody in that clip."""
    at = palm(clip, side=bone.partition("_")[2])
    m.add(in_hand(shape.moved(*at).moved(*lift), clip, bone=bone))


@kit.model
def walkie_talkie(m):
    _small(m)
    body = kit.box((0.058, 0.130, 0.034), (0, 0, 0), "charcoal", bevel=0.006)
    body = body + kit.cylinder(0.006, 0.070, (-0.020, 0.095, 0), paint="black", sides=6)
    body = body + kit.box((0.040, 0.026, 0.004), (0, 0.030, -0.018), "turquoise")
    body = body + kit.repeat(
        kit.box((0.036, 0.004, 0.004), paint="slate"), [(0, -0.045 + 0.011 * i, -0.018) for i in range(4)]
    )
    held(m, body.turned(x=-12), "radio", (-0.015, 0.030, -0.030))


@kit.model
def writing_pad(m):
    """A board with a clip and a page of figures; it lies on the left forearm."""
    _small(m)
    pad = kit.box((0.215, 0.010, 0.300), (0, 0, 0), "wood", bevel=0.003) + kit.box(
        (0.190, 0.005, 0.262), (0, 0.007, -0.012), "white"
    )
    pad = pad + kit.box((0.085, 0.014, 0.030), (0, 0.012, 0.136), "steel", bevel=0.003)
    pad = pad + kit.repeat(
        kit.box((0.150, 0.001, 0.005), paint="slate"), [(0, 0.0102, 0.085 - 0.026 * i) for i in range(7)]
    )
    held(m, pad.turned(x=-24), "write", (0.030, 0.045, 0.035), "hand_left")


@kit.model
def pen(m):
    _small(m)
    held(
        m, kit.tube([(-0.030, -0.050, 0.010), (0.012, 0.075, -0.022)], 0.0045, "blue", 5), "write", (-0.006, 0.0, 0.018)
    )


@kit.model
def parcel(m):
    """For the hands of `hold_parcel`: brown paper and string."""
    _small(m, 0.3)
    box = kit.box((0.34, 0.17, 0.25), (0, 0, 0), "sand", bevel=0.008)
    box = box + kit.box((0.346, 0.176, 0.014), paint="maroon") + kit.box((0.014, 0.176, 0.256), paint="maroon")
    box = box + kit.box((0.085, 0.003, 0.060), (0.09, 0.0875, 0.06), "white")
    at = palm("hold_parcel")
    held(m, box, "hold_parcel", (-at.x, 0.105, 0.035))


@kit.model
def lunch_boxes(m):
    """Four steel boxes, one on the other, in a frame with a handle. The lowest is soup."""
    _small(m, 0.3)
    tin = kit.lathe(
        [(0.01, 0), (0.070, 0.002), (0.074, 0.060), (0.078, 0.064), (0.070, 0.070), (0.01, 0.070)],
        paint="silver",
        sides=12,
    )
    stack = kit.repeat(tin, [(0, 0.074 * i, 0) for i in range(4)])
    frame = kit.tube(
        [
            (-0.083, 0.02, 0),
            (-0.083, 0.315, 0),
            (-0.03, 0.352, 0),
            (0.03, 0.352, 0),
            (0.083, 0.315, 0),
            (0.083, 0.02, 0),
        ],
        0.006,
        "steel",
        5,
    )
    carrier = stack + frame + kit.box((0.07, 0.018, 0.020), (0, 0.352, 0), "marigold", bevel=0.005)
    held(m, carrier.turned(y=90), "wait_still", (0.0, -0.350, 0.0))


@kit.model
def sweet(m):
    """What the thief leaves."""
    _small(m)
    held(m, kit.ball(0.020, (0, 0, 0), "marigold", 8, 5), "eating", (-0.035, 0.02, 0))


@kit.model
def light_bulb(m):
    """Held up by somebody who waves with it. It is as large as a pear, or nobody would know it from a train."""
    _small(m)
    glass = kit.lathe(
        [(0.020, 0), (0.024, 0.02), (0.056, 0.075), (0.058, 0.105), (0.036, 0.145), (0.004, 0.158)],
        paint="lamp_white",
        sides=10,
        material="lamp",
    )
    screw = kit.lathe([(0.004, -0.05), (0.018, -0.045), (0.021, 0.0)], paint="steel", sides=8)
    held(m, glass + screw, "wave", (0, 0.05, 0))


@kit.model
def frying_pan(m):
    """Held up by its handle, as by somebody who digs with it."""
    _small(m)
    bowl = kit.lathe([(0.001, 0), (0.115, 0), (0.150, 0.045), (0.138, 0.045), (0.108, 0.010), (0.001, 0.010)], paint="charcoal", sides=14)
    handle = kit.tube([(0, -0.05, 0), (0, 0.19, 0)], 0.014, "dark_wood", 6)
    held(m, bowl.turned(x=90).moved(0, 0.31, 0) + handle, "wave")


@kit.model
def sock(m):
    """Knitted in Kashmir, with a light bulb in its toe."""
    _small(m)
    leg = kit.lathe([(0.052, -0.24), (0.046, -0.12), (0.050, -0.04)], paint="red", sides=10)
    cuff = kit.lathe([(0.056, -0.05), (0.058, 0.02), (0.040, 0.03)], paint="ivory", sides=10)
    stripes = kit.repeat(kit.lathe([(0.051, 0), (0.051, 0.022)], paint="ivory", sides=10), [(0, -0.12 - 0.05 * i, 0) for i in range(2)])
    foot = kit.tube([(0, -0.24, -0.01), (0, -0.27, 0.05), (0, -0.275, 0.12)], 0.050, "red", 8)
    toe = kit.ball(0.066, (0, -0.28, 0.15), "marigold", 10, 6)
    held(m, leg + cuff + stripes + foot + toe, "wait_still", (0, -0.02, 0))


@kit.model
def engine_key(m):
    """Held out on a palm, bit first. It is longer than a hand, or nobody would know it across a platform."""
    _small(m)
    ring = [(0.034 * math.sin(a), 0.034 * math.cos(a), 0) for a in (math.tau * i / 12 for i in range(13))]
    key = kit.tube(ring, 0.008, "marigold", 6).turned(y=90) + kit.tube([(0, 0, 0.034), (0, 0, 0.205)], 0.008, "marigold", 6)
    key += kit.box((0.010, 0.046, 0.016), (0, -0.026, 0.196), "marigold") + kit.box((0.010, 0.036, 0.016), (0, -0.021, 0.166), "marigold")
    tag = kit.box((0.006, 0.062, 0.040), (0.052, -0.040, -0.030), "red", bevel=0.002).turned(z=20)
    held_out = 2.0  # seconds into the motion
    shape = (key + tag).scaled(1.35).moved(*palm("hand_over", held_out)).moved(0, 0.085, -0.02)
    m.add(in_hand(shape, "hand_over", held_out))


@kit.model
def torch(m):
    """A stick with burning cloth; the game adds the flame at `flame`."""
    _small(m)
    stick = kit.tube([(0, 0, -0.16), (0, 0, 0.46)], 0.016, "dark_wood", 6)
    cloth = (
        kit.lathe([(0.020, 0), (0.042, 0.03), (0.046, 0.09), (0.026, 0.14)], paint="rust", sides=8)
        .turned(x=90)
        .moved(z=0.42)
    )
    glow = (
        kit.lathe(
            [(0.030, 0), (0.050, 0.05), (0.036, 0.13), (0.004, 0.25)], paint="lamp_yellow", sides=7, material="lamp"
        )
        .turned(x=90)
        .moved(z=0.47)
    )
    m.add(_in_fist(stick + cloth))
    m.add(_in_fist(glow), m.node("flame", at=tuple(_in_fist(kit.Shape([(0, 0, 0.50)])).points[0])))


@kit.model
def cricket_bat(m):
    """Passes down through both fists."""
    _small(m, 0.3)
    handle = kit.tube([(0, 0, 0.20), (0, 0, -0.14)], 0.016, "red", 7)
    blade = kit.box((0.045, 0.108, 0.56), (0, 0, -0.42), "straw", bevel=0.012)
    m.add(_in_fist(handle + blade))


@kit.model
def cricket_ball(m):
    _small(m)
    m.add(_in_fist(kit.ball(0.036, (-0.02, -0.02, 0), "red", 9, 6)))


@kit.model
def cracker(m):
    """A string of them, for throwing."""
    _small(m)
    sticks = [(0.016 * math.cos(a), 0.016 * math.sin(a), 0) for a in (math.pi * i / 3 for i in range(6))]
    m.add(
        _in_fist(
            kit.repeat(kit.cylinder(0.011, 0.10, (0, 0, 0), "z", "red", 6), sticks)
            + kit.tube([(0, 0, 0.05), (0.01, 0.02, 0.09)], 0.003, "cream", 4)
        )
    )


@kit.model
def dart_gun(m):
    """The vaccinators' long air gun, at the shoulder in `aim`; `muzzle` is where darts leave."""
    _small(m, 0.3)
    at, left = palm("aim"), palm("aim", side="left")
    way = (left - at).normalized()
    start, end = at - way * 0.26, at + way * 0.86

    def along(a, b):
        return [tuple(at + way * a), tuple(at + way * b)]

    up = kit.Vector((0, 0.035, 0))
    gun = kit.tube(along(-0.04, 0.86), 0.014, "slate", 7).moved(*up) + kit.tube(
        along(0.10, 0.44), 0.024, "wood", 6
    ).moved(*(up * 0.5))
    gun = (
        gun
        + kit.tube(along(-0.30, 0.02), 0.030, "wood", 6)
        + kit.tube(along(0.04, 0.24), 0.017, "charcoal", 7).moved(*(up * 2.0))
    )
    gun = gun + kit.tube(along(0.80, 0.86), 0.020, "turquoise", 7).moved(*up)
    m.add(in_hand(gun, "aim"))
    m.node("muzzle", at=tuple(in_hand(kit.Shape([end + up]), "aim").points[0]))


@kit.model
def crate(m):
    """Before the chest, for `hold_crate`."""
    _small(m, 0.4)
    box = kit.box((0.40, 0.26, 0.30), (0, 0, 0), "wood", bevel=0.008)
    slats = [kit.box((0.41, 0.055, 0.31), (0, y, 0), "sand", bevel=0.004) for y in (-0.09, 0, 0.09)]
    at = palm("hold_crate")
    held(m, box + kit.join(slats), "hold_crate", (-at.x, 0.110, 0.075))


@kit.model
def sack(m):
    """A bag of cement in the arms."""
    _small(m, 0.4)
    bag = kit.box((0.52, 0.17, 0.30), (0, 0, 0), "ivory", bevel=0.055)
    bag = bag + kit.box((0.20, 0.174, 0.306), (0, 0, 0), "teal", bevel=0.050)
    at = palm("hold_crate")
    held(m, bag, "hold_crate", (-at.x, 0.075, 0.075))


@kit.model
def sacks(m):
    """Two bags of cement in the arms."""
    _small(m, 0.4)
    bag = kit.box((0.58, 0.17, 0.34), (0, 0, 0), "ivory", bevel=0.055) + kit.box((0.22, 0.174, 0.346), (0, 0, 0), "teal", bevel=0.050)
    at = palm("hold_crate")
    held(m, bag + bag.turned(y=4).moved(0.02, 0.165, 0), "hold_crate", (-at.x, 0.075, 0.085))


@kit.model
def megaphone(m):
    _small(m)
    horn = kit.lathe(
        [(0.022, 0), (0.030, 0.06), (0.085, 0.24), (0.092, 0.24), (0.034, 0.05), (0.024, -0.01)],
        paint="white",
        sides=10,
    )
    body = horn.painted("red", where=lambda p, n: p.y > 0.20)
    held(m, body.turned(x=78), "radio", (-0.02, 0.02, 0.0))


@kit.model
def tea_glasses(m):
    """Two, full to the rim."""
    _small(m)
    glass = kit.lathe([(0.001, 0), (0.026, 0.002), (0.032, 0.086), (0.001, 0.083)], paint="terracotta", sides=9)
    held(m, kit.repeat(glass, [(0, 0, 0), (0.0, 0, 0.075)]), "hold_parcel", (-0.03, 0.02, 0.0))
