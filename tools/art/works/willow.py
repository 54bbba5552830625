"""Where a willow becomes a bat: what stands in the yards of the sawmill and of the factory. All face +z."""

import kit
from kit import mix

WILLOW = mix("cream", "straw", 0.35)


def bat(paint="red"):
    """0.96 m long, standing on its toe; its face looks to +z."""
    blade = kit.box((0.108, 0.56, 0.045), (0, 0.28, 0), WILLOW, bevel=0.012)
    return blade + kit.tube([(0, 0.55, 0), (0, 0.95, 0)], 0.017, paint, 7)


@kit.model
def bat_rack(m):
    """Two rows of finished bats lean on a frame, 2.6 m wide."""
    m.far, m.reach = 0, 0.5
    for x in (-1.3, 1.3):
        m.add(kit.box((0.07, 1.25, 0.07), (x, 0.62, -0.1), "wood") + kit.box((0.07, 0.07, 0.8), (x, 0.04, 0), "wood"))
    m.add(kit.box((2.66, 0.07, 0.05), (0, 0.82, -0.05), "wood") + kit.box((2.66, 0.06, 0.3), (0, 0.1, 0.12), "wood"))
    for i in range(13):
        m.add(bat(("red", "navy", "teal")[i % 3]).turned(x=-9).moved(-1.14 + 0.19 * i, 0.13, 0.14))


@kit.model
def bat_bench(m):
    """A bench 2.2 m long and 0.85 m high, with a bat that is being shaped, and shavings."""
    m.far, m.reach = 0, 0.5
    m.add(kit.box((2.2, 0.08, 0.75), (0, 0.81, 0), "wood", bevel=0.01))
    for x in (-0.95, 0.95):
        m.add(kit.join([kit.box((0.09, 0.77, 0.09), (x, 0.385, z), "dark_wood") for z in (-0.28, 0.28)]))
    m.add(kit.box((1.9, 0.05, 0.5), (0, 0.22, 0), "dark_wood"))
    m.add(bat("white").turned(x=90).turned(y=90).moved(-0.5, 0.875, 0.05) + kit.box((0.1, 0.12, 0.3), (0.75, 0.91, -0.1), "red", bevel=0.02))
    m.add(kit.join([kit.box((0.11, 0.1, 0.7), (-0.7 + 0.13 * i, 0.30 + 0.1 * (i % 2), 0), WILLOW) for i in range(11)]))
    for _ in range(26):
        x, z = m.chance.uniform(-1.4, 1.4), m.chance.uniform(0.3, 1.1)
        m.add(kit.box((0.13, 0.015, 0.05), (x, 0.02, z), WILLOW).turned(y=m.chance.uniform(0, 180), about=(x, 0, z)))


@kit.model
def saw_horse(m):
    """A willow trunk of 2.6 m on two trestles, at the height of a saw; split clefts lie beside it."""
    m.far, m.reach = 0, 0.5
    for x in (-0.8, 0.8):
        for way in (-1, 1):
            m.add(kit.tube([(x, 0, 0.36 * way), (x, 0.82, -0.14 * way)], 0.04, "dark_wood", 5))
    trunk = kit.cylinder(0.24, 2.6, (0, 0.86, 0), "x", "bark", 11)
    m.add(trunk.painted(WILLOW, where=lambda c, n: abs(n.x) > 0.5))
    for i, (x, y) in enumerate(((-0.5, 0), (0, 0), (0.5, 0), (-0.25, 0.2), (0.25, 0.2))):
        cleft = kit.extrude([(-0.2, 0), (0.2, 0), (0, 0.2)], 0.75, (x, y, 0.95), "z", WILLOW)
        m.add(cleft.turned(y=m.chance.uniform(-6, 6), about=(x, 0, 0.95)))
