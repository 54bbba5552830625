"""Small things that stand on platforms."""

import kit


@kit.model
def bench(m):
    """Slats on two cast feet; whoever sits on it looks towards +z."""
    foot = [(-0.22, 0), (-0.16, 0), (-0.13, 0.36), (0.13, 0.36), (0.18, 0), (0.24, 0), (0.2, 0.42), (-0.14, 0.42),
            (-0.27, 0.86), (-0.32, 0.84), (-0.2, 0.36)]
    m.add(kit.both(kit.extrude(foot, 0.06, (0.72, 0, 0), "x", "bottle")))
    for z in (-0.1, 0.02, 0.14):
        m.add(kit.box((1.8, 0.035, 0.1), (0, 0.437, z), "wood", bevel=0.008))
    for y, z in ((0.6, -0.19), (0.74, -0.235)):
        m.add(kit.box((1.8, 0.1, 0.03), (0, y, z), "wood", bevel=0.008).turned(x=-17, about=(0, y, z)))
