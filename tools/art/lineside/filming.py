"""What a film crew brings: a camera on its tripod, a lamp, and a chair that nobody sits on; and the camera of a
photographer of the press. All face +z."""

import math

import kit


def _tripod(m, top, spread, paint="charcoal"):
    for i in range(3):
        a = 2 * math.pi * i / 3 + math.pi / 6
        m.add(kit.tube([(0, top, 0), (spread * math.cos(a), 0, spread * math.sin(a))], 0.022, paint, 5))
    m.add(kit.cylinder(0.07, 0.08, (0, top, 0), "y", "steel", 8))


@kit.model
def film_camera(m):
    """The clip "film" follows a dance: from one side to the other and back."""
    m.far, m.reach = 0, 0.5
    _tripod(m, 1.25, 0.55)
    head = m.node("head", (0, 1.3, 0))
    m.clip("film", head, [(0, (0, 0, 0)), (1.5, (3, 16, 0)), (3, (-2, 4, 0)), (4.5, (3, -16, 0)), (6, (0, 0, 0))])
    m.add(kit.box((0.22, 0.28, 0.52), (0, 1.46, 0), "charcoal", bevel=0.02), head)
    m.add(kit.cylinder(0.085, 0.20, (0, 1.46, 0.34), "z", "black", 12) + kit.cylinder(0.065, 0.02, (0, 1.46, 0.45), "z", "sky", 12), head)
    m.add(kit.box((0.30, 0.19, 0.10), (0, 1.48, 0.48), "black").without(lambda c, n: abs(n.z) > 0.9), head)
    for z in (0.14, -0.17):
        m.add(kit.cylinder(0.155, 0.07, (0, 1.76, z), "x", "slate", 14) + kit.cylinder(0.05, 0.08, (0, 1.76, z), "x", "silver", 8), head)
    m.add(kit.tube([(0.12, 1.40, -0.2), (0.16, 1.28, -0.62)], 0.014, "steel", 5), head)


@kit.model
def press_camera(m):
    """Its flash stands beside it."""
    m.far, m.reach = 0, 0.4
    _tripod(m, 1.25, 0.4)
    m.add(kit.box((0.24, 0.17, 0.13), (0, 1.39, 0), "black", bevel=0.015) + kit.box((0.09, 0.05, 0.10), (0, 1.50, 0), "charcoal"))
    m.add(kit.cylinder(0.065, 0.15, (0, 1.38, 0.14), "z", "charcoal", 12) + kit.cylinder(0.05, 0.02, (0, 1.38, 0.22), "z", "sky", 12))
    m.add(kit.tube([(0.14, 1.33, 0), (0.22, 1.36, 0), (0.22, 1.60, 0)], 0.014, "steel", 5) + kit.box((0.11, 0.10, 0.07), (0.22, 1.62, 0), "charcoal"))
    m.add(kit.plate([(0.175, 1.58), (0.265, 1.58), (0.265, 1.66), (0.175, 1.66)], at=(0, 0, 0.04), paint="lamp_white", material="lamp"))


@kit.model
def film_light(m):
    m.far, m.reach = 0, 0.5
    _tripod(m, 1.9, 0.5, "steel")
    m.add(kit.box((0.52, 0.40, 0.16), (0, 2.08, 0), "charcoal", bevel=0.02))
    m.add(kit.plate([(-0.23, 1.91), (0.23, 1.91), (0.23, 2.25), (-0.23, 2.25)], at=(0, 0, 0.085), paint="lamp_white", material="lamp"))
    for way in (-1, 1):
        m.add(kit.box((0.02, 0.38, 0.22), (way * 0.31, 2.08, 0.14), "black").turned(y=way * 24, about=(way * 0.27, 2.08, 0.08)))


@kit.model
def film_chair(m):
    m.far, m.reach = 0, 0.4
    for x in (-0.26, 0.26):
        m.add(kit.tube([(x, 0, 0.24), (-x, 0.55, -0.2)], 0.016, "wood", 4) + kit.tube([(x, 0, -0.24), (-x, 0.55, 0.2)], 0.016, "wood", 4))
        m.add(kit.tube([(x, 0.55, -0.2), (x, 1.02, -0.26)], 0.016, "wood", 4) + kit.box((0.04, 0.03, 0.44), (x, 0.76, 0), "wood"))
    m.add(kit.box((0.50, 0.02, 0.42), (0, 0.54, 0), "navy") + kit.box((0.52, 0.20, 0.02), (0, 0.92, -0.25), "navy"))
