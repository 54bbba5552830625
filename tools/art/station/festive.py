"""What a station puts up when a new train is sent off: an arch, bunting, a carpet and something to speak from."""

import math

import kit
from vehicles.dressing import _garland as garland


@kit.model
def opening_arch(m):
    """Spans the platform from x = -2.3 to 2.3; the train's guests walk through it towards +z."""
    post = kit.cylinder(0.09, 3.3, (2.3, 1.65, 0), "y", "white", 8)
    post += kit.join([kit.cylinder(0.095, 0.3, (2.3, 0.45 + 0.6 * i, 0), "y", "orange", 8) for i in range(5)])
    post += kit.cylinder(0.24, 0.34, (2.3, 0.17, 0), "y", "terracotta", 10, top=0.3) + kit.ball(0.34, (2.3, 0.5, 0), "green", 8, 5)
    cloth = kit.box((4.6, 0.62, 0.05), (0, 3.35, 0), "maroon", bevel=0.02)
    cloth += kit.box((4.62, 0.07, 0.08), (0, 3.04, 0), "marigold") + kit.box((4.62, 0.07, 0.08), (0, 3.66, 0), "marigold")
    swags = [lambda t, i=i: (-2.2 + 1.1 * (i + t), 3.0 - 0.34 * math.sin(math.pi * t), 0.09) for i in range(4)]
    m.add(kit.both(post) + cloth)
    m.add(kit.join([garland(swag, 12, ("marigold", "orange"), 0.06) for swag in swags]), fine=True)
    m.add(kit.join([garland(lambda t, x=x: (x, 3.0 - 0.6 * t, 0.09), 7, ("white", "magenta"), 0.06) for x in (-2.2, -1.1, 0, 1.1, 2.2)]), fine=True)


@kit.model
def bunting(m):
    """Flags on a line along z, 12.5 m long, from 3.2 m up to hang between two lamp posts."""
    m.far, m.stands = 0, False
    sag = lambda z: 3.3 - 0.5 * math.sin(math.pi * z / 12.5)
    m.add(kit.tube([(0, sag(z), z) for z in (0, 2, 4, 6.25, 8.5, 10.5, 12.5)], 0.012, "white", 3))
    colours = ("orange", "white", "green", "marigold", "magenta", "turquoise")
    for i in range(25):
        z = 0.25 + 0.5 * i
        flag = kit.plate([(-0.19, 0), (0.19, 0), (0, -0.38)], paint=colours[i % 6], facing="x")
        m.add(kit.two_sided(flag).moved(y=sag(z), z=z))


@kit.model
def red_carpet(m):
    """Two metres wide and eight long, from z = 0."""
    m.far = 0
    m.add(kit.box((2, 0.02, 8), (0, 0.01, 4), "red") + kit.both(kit.box((0.1, 0.024, 8), (0.9, 0.012, 4), "marigold")))


@kit.model
def rostrum(m):
    """A speaker stands behind it, at z = -0.5, and faces +z."""
    m.far = 0
    m.add(kit.extrude([(-0.34, 0), (0.34, 0), (0.3, 1.1), (-0.3, 1.1)], 0.42, along="z", paint="maroon", bevel=0.02))
    m.add(kit.box((0.74, 0.05, 0.52), (0, 1.12, 0), "wood", bevel=0.01) + kit.box((0.5, 0.34, 0.02), (0, 0.74, 0.22), "white"))
    m.add(kit.cylinder(0.13, 0.02, (0, 0.74, 0.235), "z", "marigold", 14))
    m.add(garland(lambda t: (0.33 - 0.66 * t, 1.08 - 0.16 * math.sin(math.pi * t), 0.25), 11, ("marigold", "orange"), 0.045))
    m.add(kit.tube([(0.1, 1.14, 0.05), (0.1, 1.3, 0.04), (0.04, 1.42, -0.1)], 0.012, "black", 5))
    m.add(kit.ball(0.035, (0.03, 1.43, -0.13), "charcoal", 8, 5))
