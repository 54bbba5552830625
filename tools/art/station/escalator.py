"""The escalator beside a footbridge's stairs."""

import kit
from station.platform import BRIDGE, HEIGHT


def escalator(x):
    """Climbs towards +z, to a landing from z = 0 that joins the bridge."""
    run, steps, half = 11.6, 29, 0.45
    rise = (BRIDGE - HEIGHT) / steps
    shape = kit.box((2 * half + 0.5, 0.3, 2.6), (0, BRIDGE - 0.16, 1.3), "concrete")
    for i in range(steps):
        y, near, far = HEIGHT + rise * (i + 1), -run + i * run / steps, -run + (i + 1) * run / steps
        shape += kit.sheet([(-half, y, near), (-half, y, near + 0.06), (half, y, near + 0.06), (half, y, near)], "yellow")
        shape += kit.sheet([(-half, y, near + 0.06), (-half, y, far), (half, y, far), (half, y, near + 0.06)], "slate")
        shape += kit.sheet([(-half, y - rise, near), (-half, y, near), (half, y, near), (half, y - rise, near)], "charcoal")
    top = [(-run - 0.4, HEIGHT + 1), (-run + 0.2, HEIGHT + 1.1), (-0.4, BRIDGE + 1), (0, BRIDGE + 1)]
    side = [(-run - 0.4, HEIGHT), (-run + 1, HEIGHT), (0, BRIDGE - 0.5)] + top[::-1]
    for s in (-1, 1):
        shape += kit.extrude(side, 0.12, (s * (half + 0.06), 0, 0), "x", "silver")
        shape += kit.tube([(s * (half + 0.06), y, z) for z, y in top], 0.06, "black", 4)
    shape += kit.extrude([(-run + 0.8, HEIGHT), (-run + 1, HEIGHT), (0, BRIDGE - 0.5), (0, BRIDGE - 0.4)], 2 * half, (0, 0, 0), "x", "steel")
    return shape.moved(x=x)
