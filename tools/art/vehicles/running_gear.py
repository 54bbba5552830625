"""What all vehicles run on and are coupled by."""

import math
from dataclasses import dataclass
from typing import Callable

import kit

GAUGE = 1.676
TREAD = GAUGE / 2 + 0.035  # a wheel's middle, from the vehicle's
FRAME = 1.14  # a bogie's side frame, from the middle


def wheelset(radius, sides=22):
    """Two wheels and their axle about the origin. A pale mark on each shows it turning."""
    profile = [(radius * 0.84, 0.025), (radius, 0.06), (radius, -0.045)]
    rings = [[(x, y, z) for y, z in kit.circle(r, sides)] for r, x in profile]
    wheel = kit.loft(rings, "rust").flipped().painted("steel", where=lambda c, n: math.hypot(c.y, c.z) > radius * 0.85)
    mark = [(0.03, radius * y, z) for y, z in ((0.55, -0.03), (0.8, -0.04), (0.8, 0.04), (0.55, 0.03))]
    wheel += kit.facing(kit.sheet(mark, "ivory"), (1, 0, 0))
    axle = kit.cylinder(0.085, 2 * TREAD, along="x", paint="charcoal", sides=4, caps=False)
    return kit.both(wheel.moved(x=TREAD)) + axle


def spring(at, height, radius=0.1, paint="charcoal", coils=2):
    """A coil spring that stands on a point."""
    profile = [(radius * 0.7, 0)]
    for i in range(coils):
        profile += [(radius, (i + 0.5) * height / coils), (radius * 0.7, (i + 1) * height / coils)]
    return kit.lathe(profile, at, paint, sides=6).without(lambda c, n: abs(n.y) > 0.99)


def buffers(z, paint="charcoal", length=0.55):
    """The pair of side buffers on a beam at z."""
    x, y = 0.98, 1.05
    barrel = kit.cylinder(0.12, length * 0.6, (x, y, z + length * 0.3), "z", paint, sides=8)
    rod = kit.cylinder(0.085, length * 0.4, (x, y, z + length * 0.75), "z", "steel", sides=6, caps=False)
    return kit.both(barrel + rod + kit.cylinder(0.23, 0.05, (x, y, z + length - 0.025), "z", "slate", sides=12))


def add_coupler(m, end, tip):
    """A knuckle coupler that reaches to z = tip, in a node with its pivot on the frame."""
    head = [(-0.2, 0.3), (0.12, 0.3), (0.2, 0.42), (0.2, 0.62), (0.08, 0.62), (0.0, 0.45), (-0.1, 0.62), (-0.22, 0.6)]
    shape = kit.box((0.17, 0.2, 0.34), (0, 0, 0.17), "charcoal") + kit.extrude(head, 0.3, along="y", paint="charcoal")
    pivot = (0, 1.03, tip - 0.58)
    m.add(end(shape.moved(*pivot)), m.node(f"coupler_{end.name}", end.point(pivot)))


def hose(at, lean=0.1, cock="red"):
    """A brake hose that hangs from a point on the buffer beam."""
    x, y, z = at
    path = [(x, y, z), (x, y - 0.02, z + 0.12), (x + lean * 0.4, y - 0.2, z + 0.17), (x + lean, y - 0.42, z + 0.1)]
    return kit.tube(path, 0.028, "black", 4, caps=False) + kit.box((0.05, 0.08, 0.06), (x, y, z), cock)


def ladder(x, z, top, width=0.52):
    """Steps up to a door on the right side."""
    count = round((top - 0.45) / 0.3)
    treads = [kit.box((0.14, 0.03, width), (x, 0.45 + i * (top - 0.45) / count, z), "steel") for i in range(count)]
    cheeks = [kit.box((0.1, top - 0.43, 0.03), (x, 0.43, z + s * width / 2), "charcoal", stand=True) for s in (-1, 1)]
    return kit.join(treads, cheeks)


# ---------------------------------------------------------------------------------------------------- bogies


@dataclass
class Bogie:
    axles: tuple  # their z from the pivot, the foremost first
    wheel: float  # radius
    side: Callable  # draws the right side frame, given the bogie


def _frame(half, paint="slate"):
    """A side frame from the (z, y) outline of its front half, which runs from the top's middle round to the bottom's."""
    return kit.extrude(half + [(-z, y) for z, y in half[::-1] if z], 0.14, (FRAME, 0, 0), "x", paint)


def _axle_boxes(bogie, cap):
    box = kit.box((0.2, 0.28, 0.32), (FRAME, bogie.wheel, 0), "charcoal")
    box += kit.cylinder(0.105, 0.09, (FRAME + 0.13, bogie.wheel, 0), "x", cap, sides=10)
    return kit.repeat(box, [(0, 0, z) for z in bogie.axles])


def _damper(start, end, paint="silver"):
    return kit.tube([(FRAME + 0.13, y, z) for z, y in (start, end)], 0.04, paint, 5, caps=False)


def _sandboxes(bogie):
    z = bogie.axles[0] + 0.85
    box = kit.box((0.22, 0.34, 0.28), (FRAME, 0.78, z), "slate")
    return kit.both(box + kit.tube([(FRAME, 0.62, z), (TREAD, 0.12, z - 0.25)], 0.02, "black", 3, caps=False), "z")


def _welded(bogie):
    """Three-phase electrics: a box frame that dips between the axles, on coil springs with dampers."""
    tip = bogie.axles[0] + 0.7
    inner = bogie.axles[0] - 0.5
    shape = _frame(
        [(0, 0.9), (inner - 0.3, 0.9), (inner, 1.0), (tip, 1.0), (tip, 0.8), (inner, 0.8), (inner - 0.3, 0.66)]
    )
    for z in bogie.axles:
        shape += kit.join([spring((FRAME + 0.02, 0.48, z + s), 0.32, 0.09) for s in (-0.29, 0.29)])
    shape += kit.both(spring((FRAME + 0.06, 0.9, 0.45), 0.34, 0.15, coils=3) + _damper((0.9, 0.6), (1.0, 1.2)), "z")
    return shape + _axle_boxes(bogie, "marigold") + _sandboxes(bogie)


def _equalised(bogie):
    """ALCO diesels and the older electrics: a cast frame over drop equalisers, brake cylinders outside."""
    first = bogie.axles[0]
    shape = _frame([(0, 1.05), (first + 0.3, 1.05), (first + 0.7, 0.9), (first + 0.7, 0.78), (0.3, 0.84)], "charcoal")
    beam = [(0.1, 0.78), (0.45, 0.42), (first - 0.45, 0.42), (first - 0.1, 0.78)]
    beam += [(first - 0.1, 0.62), (first - 0.4, 0.28), (0.4, 0.28), (0.1, 0.62)]
    half = kit.extrude(beam, 0.06, (FRAME + 0.1, 0, 0), "x", "slate")
    half += kit.join([spring((FRAME + 0.05, 0.42, first / 2 + s), 0.42, 0.12, "grey", 3) for s in (-0.16, 0.16)])
    half += kit.cylinder(0.11, 0.36, (FRAME + 0.15, 1.0, first - 0.3), "z", "slate", sides=8)
    return shape + kit.both(half, "z") + _axle_boxes(bogie, "silver") + _sandboxes(bogie)


def _cast(bogie):
    """EMD diesels: a deep cast frame that arches over each axle."""
    first = bogie.axles[0]
    half = [(0, 1.12), (0.45, 1.12), (0.8, 0.98), (first - 0.8, 0.98), (first - 0.45, 1.12), (first + 0.5, 1.12)]
    half += [(first + 0.7, 0.9), (first - 0.45, 0.9), (first - 0.7, 0.55), (0.7, 0.55), (0.45, 0.9)]
    shape = _frame(half, "charcoal")
    for z in bogie.axles:
        shape += kit.join([spring((FRAME + 0.02, 0.56, z + s), 0.36, 0.11, "grey") for s in (-0.26, 0.26)])
    shape += kit.both(_damper((first, 0.6), (first, 1.1), "blue"), "z")
    return shape + _axle_boxes(bogie, "blue") + _sandboxes(bogie)


def _fiat(bogie):
    """LHB coaches and train sets: a dipped frame, one large spring and a yaw damper."""
    shape = _frame([(0, 0.52), (0.55, 0.52), (0.85, 0.84), (1.5, 0.84), (1.5, 0.72), (0.95, 0.68), (0.62, 0.32)])
    shape += kit.join([spring((FRAME, 0.58, z), 0.16, 0.13, coils=1) for z in bogie.axles])
    shape += spring((FRAME + 0.04, 0.52, 0), 0.5, 0.2, coils=3) + _damper((0.1, 0.45), (-1.0, 0.95), "marigold")
    return shape + _axle_boxes(bogie, "blue")


def _swing_link(bogie):
    """ICF coaches: a straight frame on pairs of springs, with the bolster's plank slung below it."""
    shape = _frame([(0, 0.92), (1.95, 0.92), (1.95, 0.76)], "charcoal")
    for z in bogie.axles:
        shape += kit.box((0.16, 0.06, 0.8), (FRAME, 0.4, z), "charcoal")
        shape += kit.join([spring((FRAME, 0.43, z + s), 0.33, 0.1, "slate") for s in (-0.29, 0.29)])
    shape += kit.box((0.24, 0.08, 1.0), (FRAME, 0.3, 0), "charcoal")
    shape += kit.join([spring((FRAME + 0.02, 0.34, s), 0.42, 0.14, "slate") for s in (-0.22, 0.22)])
    return shape + _axle_boxes(bogie, "marigold")


def _three_piece(bogie):
    """Wagons: cast side frames with their springs in the window between the wheels."""
    half = [(0.5, 0.88), (1.28, 0.66), (1.3, 0.42), (1.0, 0.42), (0.7, 0.56), (0.42, 0.26)]
    hole = [(-0.3, 0.38), (0.3, 0.38), (0.36, 0.7), (-0.36, 0.7)]
    shape = kit.plate(half + [(-z, y) for z, y in half[::-1]], [hole], 0.14, (1.17, 0, 0), "x", "charcoal")
    shape += kit.join([kit.cylinder(0.1, 0.08, (1.2, bogie.wheel, z), "x", "rust", sides=8) for z in bogie.axles])
    return shape + kit.join([spring((1.1, 0.38, z), 0.34, 0.09) for z in (-0.17, 0.17)])


FLEXICOIL_CO = Bogie((1.85, 0, -1.85), 0.546, _welded)
FLEXICOIL_BO = Bogie((1.4, -1.4), 0.546, _welded)
TRIMOUNT = Bogie((1.9, 0, -1.9), 0.546, _equalised)
HTSC = Bogie((1.9, 0, -1.9), 0.546, _cast)
FIAT = Bogie((1.28, -1.28), 0.4575, _fiat)
ICF = Bogie((1.448, -1.448), 0.4575, _swing_link)
CASNUB = Bogie((1.0, -1.0), 0.5, _three_piece)


def add_bogies(m, bogie, pivot):
    """Both bogies, their pivots that far from the middle, with their wheels; and their distance version."""
    side = bogie.side(bogie).without(lambda c, n: n.x < -0.4)  # seen from outside only
    span = 2 * bogie.axles[0]
    frame = kit.both(side) + kit.box((2.0, 0.3, span - 0.5), (0, 0.72, 0), "black")
    far = kit.box((2.4, 0.45, span + 1.1), (0, 0.72, 0), "charcoal").without(lambda c, n: abs(n.y) > 0.5)
    for axle in bogie.axles:
        disc = [(1.0, bogie.wheel + y, axle + z) for z, y in kit.circle(bogie.wheel, 8)]
        far += kit.both(kit.facing(kit.sheet(disc, "rust"), (1, 0, 0)))
    number = 0
    for name, z in (("bogie_front", pivot), ("bogie_rear", -pivot)):
        m.add(frame.moved(z=z), m.node(name, (0, 0.7, z)))
        m.simple += far.moved(z=z)
        for axle in bogie.axles:
            number += 1
            hub = (0, bogie.wheel, z + axle)
            m.add(wheelset(bogie.wheel).moved(*hub), m.node(f"wheels_{number}", hub, name))
