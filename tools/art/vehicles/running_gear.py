"""What all vehicles run on and are coupled by."""

import math

import kit

GAUGE = 1.676
# Vehicles are drawn as their front half, and turned about for the rear.
ENDS = (("front", lambda shape: shape), ("rear", lambda shape: shape.turned(y=180)))
TREAD = GAUGE / 2 + 0.035  # a wheel's middle, from the vehicle's


def point(turn, at):
    """Where a point of the drawn half ends up."""
    return turn(kit.Shape([at])).points[0]


def wheelset(radius, sides=16, flanges=True):
    """Two wheels and their axle about the origin. Few ever see the flanges, which run inside the rails."""
    profile = [
        (radius * 0.25, 0.085),
        (radius * 0.84, 0.025),
        (radius, 0.06),
        (radius, -0.045),
        (radius + 0.03, -0.065),
    ]
    profile = profile if flanges else profile[:-1]
    rings = [
        [(x, r * math.cos(a), r * math.sin(a)) for a in (2 * math.pi * i / sides for i in range(sides))]
        for r, x in profile
    ]
    wheel = kit.loft(rings, "rust").flipped()
    wheel = wheel.painted("steel", where=lambda c, n: math.hypot(c.y, c.z) > radius * 0.85)
    wheel = wheel.painted("charcoal", where=lambda c, n: math.hypot(c.y, c.z) < radius * 0.1)
    wheels = kit.both(wheel.moved(x=TREAD))
    return wheels + kit.cylinder(0.085, 2 * TREAD, along="x", paint="charcoal", sides=6, caps=False)


def spring(at, height, radius=0.1, paint="charcoal", coils=2):
    """A coil spring, standing on a point."""
    profile = [(radius * 0.7, 0)]
    for i in range(coils):
        profile += [(radius, (i + 0.5) * height / coils), (radius * 0.7, (i + 1) * height / coils)]
    return kit.lathe(profile, at, paint, sides=6)


def buffer(at, paint="charcoal", length=0.55):
    """A side buffer that sticks out towards +z from a point on the buffer beam."""
    x, y, z = at
    foot = kit.box((0.36, 0.36, 0.05), (x, y, z + 0.025), paint)
    barrel = kit.cylinder(0.12, length * 0.6, (x, y, z + length * 0.3), "z", paint, sides=10)
    rod = kit.cylinder(0.085, length * 0.4, (x, y, z + length * 0.75), "z", "steel", sides=8, caps=False)
    plate = kit.extrude(kit.rounded(0.46, 0.34, 0.14, 2), 0.05, (x, y, z + length - 0.025), paint="slate")
    return foot + barrel + rod + plate


def coupler(paint="charcoal"):
    """A knuckle coupler that sticks out 0.6 m towards +z from the origin."""
    shank = kit.box((0.17, 0.2, 0.34), (0, 0, 0.17), paint)
    head = kit.extrude(
        [
            (-0.2, 0.3),
            (0.12, 0.3),
            (0.2, 0.42),
            (0.2, 0.6),
            (0.08, 0.62),
            (0.06, 0.47),
            (-0.04, 0.44),
            (-0.1, 0.62),
            (-0.22, 0.6),
        ],
        0.3,
        along="y",
        paint=paint,
    )
    return shank + head


def add_coupler(m, end, turn, z):
    """In a node of its own, with its pivot on the frame."""
    node = m.node(f"coupler_{end}", point(turn, (0, 1.03, z)))
    m.add(turn(coupler().moved(0, 1.03, z)), node)


def hose(at, lean=0.1, paint="black"):
    """A brake hose that hangs down from a point on the buffer beam."""
    x, y, z = at
    path = [(x, y, z), (x, y - 0.02, z + 0.12), (x + lean * 0.4, y - 0.2, z + 0.17), (x + lean, y - 0.42, z + 0.1)]
    return kit.tube(path, 0.028, paint, 5) + kit.box((0.05, 0.08, 0.06), (x, y, z), "red")


def from_afar(z, wheels, radius, length):
    """A bogie as one sees it in the distance: a dark block, and discs for wheels (their places from its middle)."""
    shape = kit.box((2.3, 0.35, length), (0, 0.7, z), "charcoal").without(lambda c, n: abs(n.y) > 0.5)
    for wheel in wheels:
        disc = [(1.18, radius + radius * y, z + wheel + radius * x) for x, y in kit.circle(1, 8)]
        shape += kit.both(kit.facing(kit.sheet(disc, "rust"), (1, 0, 0)))
    return shape
