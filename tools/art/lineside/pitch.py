"""A cricket ground. The pitch lies along z, with its middle at the origin."""

import math

import kit
from kit import mix

LENGTH = 20.12  # from wicket to wicket


@kit.model
def cricket_pitch(m):
    """Rolled earth with white creases."""
    m.far, m.stands, m.shade = 0, False, 0.2
    earth = mix("straw", "sand", 0.5)
    m.add(kit.ground(3.05, 23.5, 6, 24, lambda x, z: 0.02 + 0.004 * math.sin(7 * x + 3 * z), earth))
    for way in (-1, 1):
        wicket = way * LENGTH / 2
        lines = [((2.64, 0.06), 0, wicket), ((3.6, 0.06), 0, wicket - way * 1.22)]
        lines += [((0.06, 2.44), side * 1.32, wicket - way * 0.1) for side in (-1, 1)]
        for (wide, deep), x, z in lines:
            m.add(kit.ground(wide, deep, 1, 1, lambda x, z: 0.032, "white").moved(x, 0, z))


@kit.model
def stumps(m):
    """One wicket; the ball comes along +z. Each stump and each bail is a part, for the moment in which they fly."""
    m.far, m.reach = 0, 0.3
    for i, x in enumerate((-0.1, 0, 0.1)):
        part = m.node(f"stump_{i + 1}", (x, 0, 0))
        m.add(kit.cylinder(0.022, 0.71, (x, 0.355, 0), "y", "straw", 8) + kit.cylinder(0.023, 0.10, (x, 0.60, 0), "y", "red", 8), part)
    for i, x in enumerate((-0.05, 0.05)):
        part = m.node(f"bail_{i + 1}", (x, 0.725, 0))
        m.add(kit.cylinder(0.012, 0.105, (x, 0.725, 0), "x", "red", 6), part)


@kit.model
def sight_screen(m):
    """A dark wall behind the batter, 8 m wide, on wheels; it faces -z."""
    m.far, m.reach = 0, 0.6
    for i in range(8):
        m.add(kit.box((0.98, 2.9, 0.06), (i - 3.5, 1.85, 0), mix("navy", "teal", 0.35 if i % 2 else 0.25)))
    m.add(kit.box((8.2, 0.14, 0.14), (0, 3.34, 0), "white") + kit.box((8.2, 0.14, 0.14), (0, 0.36, 0), "white"))
    for x in (-3.6, 0, 3.6):
        m.add(kit.box((0.12, 3.1, 0.12), (x, 1.8, 0.12), "white") + kit.tube([(x, 2.6, 0.15), (x, 0.25, 1.3)], 0.05, "white", 5))
        m.add(kit.cylinder(0.22, 0.1, (x, 0.22, 0), "x", "charcoal", 12) + kit.cylinder(0.22, 0.1, (x, 0.22, 1.3), "x", "charcoal", 12))


@kit.model
def flying_ball(m):
    """Twice as large as it should be, or nobody would see where it goes. Its middle is the origin."""
    m.far, m.stands, m.shade = 0, False, 0.3
    m.add(kit.ball(0.075, (0, 0, 0), "red", 12, 8) + kit.cylinder(0.077, 0.012, (0, 0, 0), "x", "white", 14))


@kit.model
def boundary(m):
    """A white rope round the field, with small flags: 33 m by 56 m."""
    m.far, m.stands = 0, False
    around = [(16.5 * math.cos(a), 0.06, 28 * math.sin(a)) for a in (2 * math.pi * i / 72 for i in range(73))]
    m.add(kit.tube(around, 0.07, "white", 4, caps=False))
    for i, (x, _, z) in enumerate(around[:-1:4]):
        cloth = ("marigold", "teal", "red")[i % 3]
        m.add(kit.cylinder(0.025, 0.9, (x, 0.45, z), "y", "white", 5))
        m.add(kit.two_sided(kit.sheet([(0, 0, 0), (0.42, 0.13, 0), (0, 0.28, 0)], cloth)).turned(y=i * 20).moved(x, 0.62, z))
