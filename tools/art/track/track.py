"""The track itself and what ends it."""

import math

import kit
from palette import mix

GAUGE, RAIL = 1.676, 0.172  # the rails' inner distance, and their height
SLEEPERS = 1.6  # a metre
# Half of the ballast's cross profile, from the middle out. It nearly fills the cribs between the sleepers: seen along the
# line from a cab, deeper ones would vanish behind the sleepers, which would run together into a pale band. It is level up
# to the middle between two tracks, where it lies a little lower than under them, so that beds don't flicker where tracks
# join.
BED = [(0.0, -0.196), (1.05, -0.196), (1.75, -0.202), (2.72, -0.225), (3.02, -0.34), (3.7, -0.92)]
STONE = mix(mix("slate", "grey", 0.2), "dust", 0.1)  # the stones' mean; the game draws them
DRIPS = mix(STONE, "rust", 0.4)  # what trains leave between the rails


def rail(x, places, foot=-RAIL):
    """One rail through the z places: a bright running surface on rusty flanks."""
    half = 0.036
    profile = [
        (x - 0.07, foot),
        (x - 0.012, foot + 0.03),
        (x - half, -0.045),
        (x - half, 0),
        (x + half, 0),
        (x + half, -0.045),
        (x + 0.012, foot + 0.03),
        (x + 0.07, foot),
    ]
    return polished(kit.loft([[(px, py, z) for px, py in profile[::-1]] for z in places], "rust", closed=False))


def polished(rails):
    """With heads that wheels keep bright."""
    return rails.painted("steel", "metal", where=lambda c, n: n.y > 0.9)


def sleeper(z, lean=0, worn=0):
    """Concrete, with sloping shoulders; the ballast hides its foot. Dirt darkens all but its top, so that sleepers stay
    apart when one looks along the line."""
    low, high = -0.26, -RAIL - 0.004
    points = [
        (x, y, z + s * d)
        for s in (-1, 1)
        for x, y, d in ((-1.375, low, 0.14), (-1.35, high, 0.1), (1.35, high, 0.1), (1.375, low, 0.14))
    ]
    sides = [(0, 1, 2, 3), (7, 6, 5, 4), (1, 5, 6, 2), (0, 4, 5, 1), (3, 2, 6, 7)]
    shape = kit.Shape(points, [kit.Face(f, mix("concrete", "grey", 0.5 + worn)) for f in sides])
    return shape.painted(mix("charcoal", "rust", 0.3), where=lambda c, n: n.y < 0.6).turned(y=lean, about=(0, 0, z))


def bed(m, length, steps):
    """Ballast, darker where trains drip and rust, with a shoulder that was shovelled by hand."""
    profile = [(-x, y) for x, y in BED[:0:-1]] + BED
    by_hand = lambda x: m.chance.uniform(-0.07, 0.07) if abs(x) > 2 else 0
    shifts = [[(by_hand(x), by_hand(x) / 4) for x, _ in profile] for _ in range(steps)]
    shifts.append(shifts[0])  # the next piece goes on where this one ends
    rings = [
        [(x + aside, y + bump, length * i / steps) for (x, y), (aside, bump) in zip(profile[::-1], shift[::-1])]
        for i, shift in enumerate(shifts)
    ]
    return stony(kit.loft(rings, closed=False))


def stony(bed):
    """Dust and soil gather at the foot, or the bed would look like a wall from outside."""
    shoulder = lambda p: mix(STONE, mix("dust", "soil", 0.4), 0.55 * max(0, min(1, (-0.3 - p.y) / 0.6)))
    return bed.painted(shoulder, "ballast").painted(DRIPS, where=lambda c, n: abs(c.x) < 1.1)


def poured(radius, height):
    """Ballast as a wagon leaves it: the game draws the stones."""
    profile = [(radius, -0.2), (0.72 * radius, 0.34 * height), (0.4 * radius, 0.74 * height), (0.14 * radius, 0.96 * height), (0.001, height)]
    return kit.lathe(profile, sides=12).painted(STONE, "ballast")


def from_afar(length):
    """Every 12.5 m a cross section, and flat sleepers, which the game leaves out where they are too small to see."""
    sections = math.ceil(length / 12.5)
    places = [length * i / sections for i in range(sections + 1)]
    strip = lambda points: kit.loft([[(x, y, z) for x, y in points[::-1]] for z in places], "rust", closed=False)
    half = BED[1:2] + BED[3:]  # between the rails it is as wide as from near, or a dark strip would run ahead of a train
    shape = stony(strip([(-x, y) for x, y in half[::-1]] + half))
    count = round(length * SLEEPERS)
    for middle in ((i + 0.5) * length / count for i in range(count)):
        corners = [(x, -0.175, middle + z) for x, z in ((-1.35, -0.12), (-1.35, 0.12), (1.35, 0.12), (1.35, -0.12))]
        shape += kit.Shape(corners, [kit.Face((0, 1, 2, 3), mix(DRIPS, mix("concrete", "grey", 0.4), 0.7))])
    for side in (-1, 1):
        x = side * (GAUGE / 2 + 0.036)
        shape += polished(strip([(x - 0.085, -RAIL), (x - 0.036, 0), (x + 0.036, 0), (x + 0.085, -RAIL)]))
    return shape


def lay(m, length):
    """From z = 0, with a cross section about every 4 m, so that it can be bent along a curve."""
    m.fade, m.reach = (-0.9, -0.2, 0.95), 0.5
    sections = round(length / 4.2)
    m.add(bed(m, length, sections))
    places = [length * i / sections for i in range(sections + 1)]
    m.add(kit.both(rail(GAUGE / 2 + 0.036, places)))
    count = round(length * SLEEPERS)
    sleepers = [
        sleeper((i + 0.5) * length / count, m.chance.uniform(-0.6, 0.6), m.chance.uniform(0, 0.45)) for i in range(count)
    ]
    m.add(kit.join(sleepers))
    m.simple = from_afar(length)


@kit.model
def track(m):
    lay(m, 25)


@kit.model
def track_half(m):
    lay(m, 12.5)


@kit.model
def buffer_stop(m):
    """Ends a track: old rails bent into a frame, a striped beam. Trains come from -z."""
    m.far = 0
    side = GAUGE / 2 + 0.036
    for x in (-side, side):
        m.add(kit.tube([(x, 0.02, 1.9), (x, 1.05, 0.12), (x, 1.05, 0.0), (x, 0.02, -0.5)], 0.055, "rust", 5))
        m.add(kit.box((0.16, 0.12, 2.6), (x, 0.05, 0.7), "rust"))
    width = 2.7 / 9
    for i in range(9):
        m.add(kit.box((width, 0.34, 0.22), (-1.35 + (i + 0.5) * width, 1.08, -0.12), "white" if i % 2 else "red"))
    m.add(kit.both(kit.cylinder(0.2, 0.12, (0.98, 1.08, -0.28), "z", "charcoal", sides=12, bevel=0.02)))
    light = m.node("lamp_red", (0, 1.45, -0.12))
    m.add(kit.box((0.22, 0.3, 0.16), (0, 1.42, -0.1), "charcoal", bevel=0.02))
    m.add(
        kit.plate(kit.circle(0.075, 10), paint="lamp_red", material="lamp").scaled(z=-1).moved(0, 1.45, -0.186), light
    )
    heap = kit.ground(3.4, 2.6, 6, 5, lambda x, z: max(0, 0.55 - 0.3 * math.hypot(x, z * 1.3)) - 0.25, "sand")
    m.add(heap.rough(0.03).moved(z=2.0))
