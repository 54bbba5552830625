"""Cement in sacks: what brings it to the train, and what shows where the train has to stand."""

import kit
from kit import mix


def sack(m, at, turn=0.0):
    ring = lambda x, w, h: [(x, 0.1 - h, -w), (x, 0.1 + h, -w), (x, 0.1 + h, w), (x, 0.1 - h, w)]
    bag = kit.loft([ring(-0.37, 0.16, 0.05), ring(-0.3, 0.22, 0.095), ring(-0.13, 0.22, 0.1), ring(0.13, 0.22, 0.1), ring(0.3, 0.22, 0.095), ring(0.37, 0.16, 0.05)], "ivory")
    bag = bag.painted("teal", where=lambda c, n: abs(c.x) < 0.1)
    return bag.turned(y=turn + m.chance.uniform(-4, 4)).moved(*at)


def stack(m, columns, rows, layers, at=(0, 0, 0), gaps=0):
    """Sacks on each other, lying across; the top layer lacks some."""
    x0, y0, z0 = at
    return kit.join([
        sack(m, (x0 + (i - (columns - 1) / 2) * 0.78, y0 + k * 0.18, z0 + (j - (rows - 1) / 2) * 0.48))
        for k in range(layers) for i in range(columns) for j in range(rows)
        if k < layers - 1 or i * rows + j >= gaps
    ])


@kit.model
def cement_sack(m):
    m.far, m.reach = 0, 0.5
    m.add(sack(m, (0, 0, 0)))


@kit.model
def cement_stack(m):
    """Fills the end of a covered wagon: 2.8 m wide, 1.6 m long."""
    m.far, m.reach = 0, 0.8
    m.add(stack(m, 3, 3, 8, gaps=3))


@kit.model
def cement_pallet(m):
    """Hangs from a crane: its hook holds the origin, 2 m above the pallet."""
    m.far, m.stands, m.reach = 0, False, 0.7
    m.add(kit.join([kit.box((1.6, 0.05, 0.2), (0, -1.85, z), "wood") for z in (-0.6, 0, 0.6)]) + kit.join([kit.box((0.12, 0.12, 1.5), (x, -1.93, 0), "dark_wood") for x in (-0.7, 0, 0.7)]))
    m.add(stack(m, 2, 3, 3, (0, -1.82, 0)))
    m.add(kit.join([kit.tube([(0, 0, 0), (x, -1.9, z)], 0.018, "charcoal", 3) for x in (-0.8, 0.8) for z in (-0.62, 0.62)]))


@kit.model
def cement_lorry(m):
    """7 m long, its front towards +z. The side towards -x hangs open."""
    m.far, m.reach, m.shade, m.fade = 0.25, 1.2, 0.6, (0, 2, 0.8)
    cab, dark = mix("orange", "marigold", 0.3), "charcoal"
    for z in (-2.3, -1.2, 2.4):
        m.add(kit.both(kit.cylinder(0.48, 0.32, (1.0, 0.48, z), "x", "black", 12) + kit.cylinder(0.22, 0.34, (1.0, 0.48, z), "x", "silver", 8)))
    m.add(kit.box((0.9, 0.3, 6.6), (0, 0.8, 0), dark) + kit.box((2.3, 0.14, 4.7), (0, 1.1, -1.1), "wood"))
    m.add(kit.box((2.3, 1.35, 1.75), (0, 1.5, 2.5), cab, bevel=0.1) + kit.box((2.2, 0.55, 1.5), (0, 2.35, 2.4), "cream", bevel=0.12))
    m.add(kit.box((2.0, 0.62, 0.04), (0, 1.82, 3.39), "glass") + kit.both(kit.box((0.04, 0.55, 0.9), (1.16, 1.82, 2.55), "glass")))
    m.add(kit.box((2.36, 0.26, 0.14), (0, 0.78, 3.42), "cream") + kit.join([kit.cylinder(0.12, 0.06, (x, 1.2, 3.4), "z", "lamp_white", 10) for x in (-0.85, 0.85)]))
    m.add(kit.box((1.1, 0.2, 0.05), (0, 1.22, 3.39), "teal") + kit.box((2.0, 0.16, 0.06), (0, 2.42, 3.16), "red"))
    board = mix("red", "brick", 0.4)
    m.add(kit.box((0.07, 0.6, 4.7), (1.15, 1.45, -1.1), board) + kit.box((2.3, 0.6, 0.07), (0, 1.45, -3.42), board) + kit.box((2.3, 1.1, 0.07), (0, 1.7, 1.22), board))
    m.add(kit.box((0.07, 0.6, 4.7), (-1.19, 0.8, -1.1), board) + kit.box((0.08, 0.1, 4.7), (1.16, 1.45, -1.1), "marigold") + kit.box((0.08, 0.1, 4.7), (-1.2, 0.8, -1.1), "marigold"))
    m.add(stack(m, 2, 9, 4, (0.32, 1.17, -1.1), gaps=9))


@kit.model
def cement_crane(m):
    """A mast crane that lifts pallets. "jib" turns about y with its hook 4.6 m out, at z; "hook" is 3.4 m high."""
    m.far, m.reach, m.shade, m.fade = 0, 1.2, 0.62, (0, 5, 0.82)
    yellow, dark = "marigold", "charcoal"
    m.add(kit.box((1.7, 0.3, 1.7), (0, 0.15, 0), "concrete", bevel=0.04) + kit.box((0.7, 0.2, 0.7), (0, 0.4, 0), dark))
    m.add(kit.join([kit.box((0.1, 4.2, 0.1), (x, 2.4, z), yellow) for x in (-0.26, 0.26) for z in (-0.26, 0.26)]))
    for i in range(5):
        y = 0.6 + i * 0.8
        for turn in (0, 90, 180, 270):
            m.add(kit.tube([(-0.26, y, 0.26), (0.26, y + 0.75, 0.26)], 0.03, yellow, 4).turned(y=turn))
    jib = m.node("jib", (0, 4.6, 0))
    m.add(kit.cylinder(0.42, 0.2, (0, 4.6, 0), "y", dark, 12) + kit.box((1.0, 1.1, 1.0), (0, 5.2, -0.1), "teal", bevel=0.06) + kit.box((0.9, 0.55, 0.04), (0, 5.35, 0.41), "glass"), jib)
    m.add(kit.both(kit.tube([(0.3, 5.75, -1.9), (0.16, 5.75, 4.8)], 0.06, yellow, 4)) + kit.tube([(0, 6.25, -1.6), (0, 6.2, 4.5)], 0.05, yellow, 4), jib)
    m.add(kit.join([kit.tube([(0, 6.22, z + 0.35), (x, 5.75, z)], 0.03, yellow, 4) for x in (-0.2, 0.2) for z in (0.6, 1.4, 2.2, 3.0, 3.8)]), jib)
    m.add(kit.box((0.9, 0.8, 0.6), (0, 5.6, -2.0), "concrete"), jib)
    m.add(kit.cylinder(0.03, 2.2, (0, 4.6, 4.6), "y", "black", 5), jib)
    hook = m.node("hook", (0, 3.4, 4.6), jib)
    m.add(kit.box((0.2, 0.3, 0.14), (0, 3.55, 4.6), "red") + kit.tube([(0, 3.4, 4.6), (0.1, 3.3, 4.6), (0, 3.22, 4.6)], 0.03, dark, 5), hook)


@kit.model
def cement_ramp(m):
    """From a platform up into a covered wagon: 2.2 m long, its upper end at the origin, 0.44 m above the lower one; it
    falls towards +x."""
    m.far, m.stands, m.reach = 0, False, 0.5
    boards = [kit.box((2.24, 0.05, 0.36), (1.1, -0.025, z), paint) for z, paint in ((-0.76, "wood"), (-0.38, "straw"), (0, "wood"), (0.38, "bark"), (0.76, "wood"))]
    cleats = [kit.box((0.06, 0.04, 1.86), (x, 0.01, 0), "dark_wood") for x in (0.3, 0.75, 1.2, 1.65, 2.05)]
    m.add((kit.join(boards) + kit.join(cleats)).turned(z=-11.3))


@kit.model
def parking_marker(m):
    """A bay on the platform to the right for a door 2.3 m wide. Its middle is that of the track, at rail height."""
    m.far, m.stands, m.shade, m.fade = 0, False, 1, (0, 1, 1)
    y = 0.862
    flat = lambda x1, x2, z1, z2, paint: kit.sheet([(x1, y, z1), (x1, y, z2), (x2, y, z2), (x2, y, z1)], paint)
    m.add(flat(1.75, 6.2, -0.2, 0.2, "marigold") + kit.join([flat(1.75, 4.4, s * 1.25 - 0.08, s * 1.25 + 0.08, "white") for s in (-1, 1)]))
    for z in (-0.85, 0.85):
        for x in (2.2, 3.0, 3.8):
            m.add(kit.sheet([(x, y, z), (x + 0.5, y, z + 0.28), (x + 0.5, y, z - 0.28)], "marigold"))


@kit.model
def wagon_arrow(m):
    """Points down at its origin."""
    m.far, m.stands, m.shade, m.fade = 0, False, 0.8, (0, 1, 1)
    head = kit.lathe([(0, 0), (0.55, 0.7), (0.2, 0.7), (0.2, 1.5), (0, 1.5)], (0, 0, 0), "lamp_yellow", 16)
    m.add(head.scaled(z=0.5))


def tag(paint):
    """A board on a covered wagon's side, to the right of its door; its middle is the origin and it faces +x."""

    def recipe(m):
        m.far, m.stands, m.reach = 0, False, 0.3
        m.add(kit.box((0.05, 0.7, 0.95), (0, 0, 0), "white", bevel=0.02) + kit.box((0.03, 0.58, 0.83), (0.02, 0, 0), paint))
        m.add(kit.box((0.04, 0.24, 0.5), (0.025, -0.06, 0), "white", bevel=0.02) + kit.box((0.04, 0.1, 0.1), (0.025, 0.11, 0.16), "white"))

    return recipe


kit.MODELS["tag_empty"] = ("works", tag("marigold"))
kit.MODELS["tag_loaded"] = ("works", tag("green"))
