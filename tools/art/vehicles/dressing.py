"""What rides on an engine besides its own parts: the crew, and the garlands of festive trips."""

import math

import kit
from town.lettering import letters


def _seated(shirt, cap):
    """A person whose eyes are in the origin, with the hands on the desk. Only seen through the cab's windows."""
    head = kit.ball(0.105, (0, 0, -0.06), "skin", 8, 5, squash=1.15)
    face = kit.both(kit.box((0.022, 0.016, 0.01), (0.04, 0.005, 0.04), "black"))
    face += kit.box((0.07, 0.014, 0.01), (0, -0.055, 0.036), "black")
    hat = kit.cylinder(0.1, 0.08, (0, 0.095, -0.06), "y", cap, 8, top=0.125)
    hat += kit.box((0.16, 0.012, 0.09), (0, 0.055, 0.06), "black")
    chest = kit.box((0.4, 0.56, 0.22), (0, -0.43, -0.1), shirt, bevel=0.05)
    tie = kit.box((0.04, 0.28, 0.01), (0, -0.33, 0.013), "navy")
    arm = kit.tube([(0.21, -0.22, -0.1), (0.25, -0.48, 0.08)], 0.055, shirt, 5)
    arm += kit.tube([(0.25, -0.48, 0.08), (0.2, -0.48, 0.45)], 0.04, "skin", 5)
    leg = kit.tube([(0.1, -0.76, -0.12), (0.12, -0.76, 0.32), (0.12, -1.45, 0.36)], 0.075, "navy", 5)
    return head + face + hat + chest + tie + kit.both(arm + leg)


def _crew(m, shirt, cap):
    m.stands, m.far, m.reach, m.fade = False, 0, 0.1, (0, 0, 1)
    m.add(_seated(shirt, cap))


@kit.model
def crew_driver(m):
    _crew(m, "white", "navy")


@kit.model
def crew_assistant(m):
    _crew(m, "sky", "navy")


def _garland(path, count, colours, radius=0.062):
    """Flower heads along path(t), t from 0 to 1."""
    heads = [(path(i / (count - 1)), colours[i // 2 % len(colours)]) for i in range(count)]
    return kit.join([kit.ball(radius, at, colour, 5, 3) for at, colour in heads])


@kit.model
def engine_garlands(m):
    """Swags of marigolds and mango leaves on a bamboo pole, for the node `nose_<end>`."""
    m.stands, m.far, m.reach, m.fade = False, 0, 0.1, (0, 0, 1)
    m.add(kit.cylinder(0.025, 2.3, (0, 0.2, 0), "x", "thatch", 5))
    swag = lambda t: (0.1 + t, 0.2 - 0.42 * math.sin(math.pi * t), 0.04)
    tassel = lambda t: (1.1, 0.1 - 0.6 * t, 0.04)
    m.add(kit.both(_garland(swag, 14, ("marigold", "orange")) + _garland(tassel, 7, ("white", "magenta"))))
    wreath = lambda t: (0.24 * math.sin(2 * math.pi * t), -0.1 + 0.3 * math.cos(2 * math.pi * t), 0.11)
    m.add(_garland(wreath, 17, ("magenta", "white")))
    leaf = kit.plate([(0, 0), (-0.045, -0.1), (0, -0.24), (0.045, -0.1)], paint="green", material="leaf")
    m.add(kit.both(kit.repeat(leaf, [(0.36 + 0.16 * i, 0.19, 0.03) for i in range(4)])))


@kit.model
def record_banner(m):
    """A cloth with the speed that everybody is here for, for the anchor `banner`."""
    m.stands, m.far, m.reach, m.fade = False, 0, 0.1, (0, 0, 1)
    m.add(kit.box((1.7, 0.62, 0.03), (0, 0, 0.05), "white", bevel=0.01))
    m.add(kit.both(kit.box((1.7, 0.05, 0.035), (0, 0.28, 0.052), "red"), "y") + letters("206", 0.4, (0, -0.2, 0.07), "red", "paint"))
    m.add(kit.both(_garland(lambda t: (0.85, 0.3 - 0.6 * t, 0.08), 7, ("marigold", "orange"), 0.05)))


@kit.model
def warning_beacon(m):
    """Stands on a cab's roof; the lens is a lamp."""
    m.far = 0
    m.add(kit.cylinder(0.13, 0.06, (0, 0.03, 0), "y", "charcoal", 10))
    m.node("lens", at=(0, 0.06, 0))
    m.add(kit.cylinder(0.11, 0.2, (0, 0.16, 0), "y", "lamp_red", 12, top=0.08, material="lamp"), "lens")
