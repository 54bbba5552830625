"""The rescue helicopter, the seat on its rope, and the camp that it flies to."""

import math

import kit
from kit import mix
from town.masonry import named

RED, LINE, GREY = mix("red", "orange", 0.15), "marigold", mix("slate", "silver", 0.3)
SIDE, FLOOR, ROOF, BACK, FRONT = 1.2, 0.75, 2.55, -1.9, 1.95  # the cabin's inner walls


def frame(left, right, low, high):
    return [(left, low), (right, low), (right, high), (left, high)]


def livery(shape):
    """Red below, white above, and a line between them."""
    shape = shape.cut("y", (1.14, 1.24))
    shape = shape.painted(RED, where=lambda p, n: p.y < 1.14)
    return shape.painted(LINE, where=lambda p, n: 1.14 < p.y < 1.24)


def body(places):
    """Along z: (z, width, height, middle)."""
    return kit.loft([[(x, y, z) for x, y in kit.rounded(w, h, 0.34 * min(w, h), 4, (0, at))] for z, w, h, at in places])


def cabin(m):
    low, door, window = FLOOR - 0.15, frame(-1.15, 0.85, FLOOR, 2.4), frame(1.1, 1.75, 1.4, 2.25)
    small, wide = frame(-1.72, -1.32, 1.4, 2.25), frame(-1.7, 0.8, 1.35, 2.28)
    outline = frame(BACK, FRONT, low, ROOF)
    m.add(livery(kit.plate(outline, [door, window, small], 0.06, (SIDE + 0.06, 0, 0), "x", "white")))
    m.add(livery(kit.plate(outline, [wide, window], 0.06, (-SIDE - 0.06, 0, 0), "-x", "white")))
    for x, way, panes in ((SIDE + 0.03, "x", (window, small)), (-SIDE - 0.03, "-x", (window, wide))):
        m.add(kit.join([kit.plate(pane, (), 0, (x, 0, 0), way, "glass", "glass") for pane in panes]))
    hatch = frame(-0.5, 0.5, -0.15, 0.85)
    cockpit = [(-0.7, -FRONT - 1.3), (0.7, -FRONT - 1.3), (SIDE - 0.1, -FRONT - 0.2), (SIDE, -FRONT)]
    floor = kit.plate([*cockpit, (SIDE, -BACK), (-SIDE, -BACK), (-SIDE, -FRONT)], [hatch], 0.15, (0, 0, 0), "z", GREY, rim="yellow")
    m.add(floor.turned(x=-90).moved(y=FLOOR))
    m.add(kit.box((2.52, 0.14, 3.9), (0, ROOF + 0.05, 0.03), "white", bevel=0.05))
    m.add(kit.box((2.4, 1.9, 0.06), (0, 1.6, BACK + 0.02), GREY))
    # Three on the bench, one beside the way to the cockpit, and the crew's two seats.
    cloth = mix("navy", "blue", 0.4)
    m.add(kit.box((2.3, 0.1, 0.55), (0, FLOOR + 0.4, -1.55), cloth, bevel=0.03) + kit.box((2.3, 0.7, 0.08), (0, 1.6, -1.83), cloth, bevel=0.03))
    for x, z, back in ((-0.75, 1.25, 0.3), (-0.58, 2.35, -0.3), (0.58, 2.35, -0.3)):
        m.add(kit.box((0.55, 0.45, 0.5), (x, FLOOR, z), cloth, bevel=0.04, stand=True) + kit.box((0.55, 0.75, 0.09), (x, 1.55, z + back), cloth, bevel=0.04))


def nose(m):
    front = body([(FRONT, 2.52, 2.02, 1.58), (2.7, 2.46, 1.98, 1.56), (3.4, 2.2, 1.66, 1.44), (3.95, 1.66, 1.2, 1.28), (4.25, 0.95, 0.7, 1.15)])
    front = front.without(lambda p, n: n.z < -0.99).cut("y", (1.14, 1.24, 1.34, 2.4)).cut("x", (-0.05, 0.05)).cut("z", (2.1,))
    pane = lambda p, n: 1.34 < p.y < 2.4 and p.z > 2.1 and not abs(p.x) < 0.05 and n.z < 0.97
    shell = livery(front.without(pane))
    m.add(kit.two_sided(shell, 0.03))
    m.add(front.without(lambda p, n: not pane(p, n)).painted("glass", "glass"))
    m.add(kit.box((1.9, 0.4, 0.35), (0, 1.2, 3.3), "charcoal", bevel=0.06))
    for x in (-0.58, 0.58):
        m.add(kit.tube([(x, FLOOR, 2.85), (x, 1.3, 2.8)], 0.025, "black", 5), fine=True)
    m.add(kit.ball(0.14, (0, 0.75, 3.7), "lamp_white", 8, 5, "lamp"))


def tail(m):
    m.add(livery(body([(-8.6, 0.3, 0.34, 2.5), (-4.6, 0.62, 0.66, 2.3), (-3.2, 1.5, 1.35, 1.95), (BACK, 2.52, 2.02, 1.58)])))
    fin = [(-8.9, 2.4), (-8.1, 2.4), (-8.6, 3.9), (-9.2, 3.9)]
    m.add(kit.extrude(fin, 0.12, along="x", paint=RED, bevel=0.03) + kit.box((2.6, 0.07, 0.6), (0, 2.5, -7.4), RED, bevel=0.02))
    m.add(kit.both(kit.box((0.06, 0.7, 0.75), (1.3, 2.55, -7.45), "white", bevel=0.02)))
    rotor = m.node("tail_rotor", (0.2, 3.2, -8.75))
    m.add(kit.cylinder(0.1, 0.24, (0.16, 3.2, -8.75), "x", "charcoal", 8), rotor)
    for turn in (0, 120, 240):
        m.add(kit.box((0.04, 0.95, 0.16), (0.26, 0.5, 0), "white").turned(x=turn).moved(0, 3.2, -8.75), rotor)


def rotor(m):
    m.add(kit.box((1.35, 0.62, 3.7), (0, 2.95, -0.5), "white", bevel=0.2) + kit.box((1.37, 0.1, 3.5), (0, 2.86, -0.5), LINE))
    m.add(kit.both(kit.cylinder(0.16, 0.7, (0.42, 3.05, -2.4), "z", "charcoal", 10)))
    m.add(kit.cylinder(0.12, 0.6, (0, 3.5, 0), "y", "steel", 10))
    main = m.node("rotor", (0, 3.75, 0))
    m.add(kit.cylinder(0.3, 0.16, (0, 3.75, 0), "y", "charcoal", 12), main)
    for turn in (0, 90, 180, 270):
        droop = lambda p: kit.Vector((p.x, p.y - 0.004 * p.z * p.z, p.z))
        blade = kit.box((0.3, 0.05, 5.4), (0, 0, 3.1), "charcoal").cut("z", (1.6, 3.1, 4.6, 5.3)).painted("yellow", where=lambda p, n: p.z > 5.3)
        m.add((blade.warped(droop) + kit.box((0.14, 0.08, 0.6), (0, 0, 0.4), "steel")).turned(y=turn).moved(0, 3.78, 0), main)


@kit.model
def helicopter(m):
    """12 m long, on its skids at y = 0. "rotor" turns about y and "tail_rotor" about x. "door" and "hatch" slide back
    along z, by 1.9 and 1.05 m. The rope runs out of "winch"; the seats stand 0.45 m over the floor, which is at 0.75."""
    m.reach, m.shade, m.fade = 1.1, 0.5, (0, 2, 0.92)
    m.far = 0  # what has a distance version gets a shadow on the ground below it, also in the air
    cabin(m)
    nose(m)
    tail(m)
    rotor(m)
    for x in (-1.35, 1.35):
        m.add(kit.tube([(x, 0.07, -2.2), (x, 0.07, 2.3), (x, 0.2, 2.7), (x, 0.45, 2.95)], 0.07, "charcoal", 8))
        for z in (-1.3, 1.4):
            m.add(kit.tube([(x, 0.07, z), (x * 0.93, 0.4, z), (x * 0.6, 0.62, z)], 0.05, "charcoal", 6))
    door, glass = m.node("door", (1.3, FLOOR, 0)), frame(-0.9, 0.6, 1.4, 2.2)
    m.add(livery(kit.plate(frame(-1.2, 0.9, FLOOR - 0.04, 2.45), [glass], 0.05, (1.33, 0, 0), "x", "white")), door)
    m.add(kit.plate(glass, (), 0, (1.31, 0, 0), "x", "glass", "glass") + kit.box((0.04, 0.06, 0.3), (1.36, 1.3, 0.7), "black"), door)
    m.add(kit.both(kit.box((0.05, 0.06, 4.0), (1.29, 2.48, -1.1), "charcoal")).without(lambda p, n: p.x < 0))
    hatch = m.node("hatch", (0, 0.58, -0.35))
    m.add(kit.box((1.1, 0.05, 1.1), (0, 0.57, -0.35), RED, bevel=0.01), hatch)
    m.add(kit.cylinder(0.14, 0.4, (0, 2.36, -0.35), "x", "yellow", 12) + kit.both(kit.box((0.05, 0.3, 0.2), (0.22, 2.4, -0.35), "charcoal")))
    m.node("winch", (0, 2.22, -0.35))


@kit.model
def rescue_seat(m):
    """Hangs from the rope's end at the origin. Whoever rides on it faces the shaft, with the feet at (0, -1.75, 0.3)."""
    m.far, m.stands, m.reach = 0, False, 0.4
    m.add(kit.cylinder(0.045, 1.5, (0, -0.75, 0), "y", "yellow", 8) + kit.cylinder(0.1, 0.14, (0, -0.07, 0), "y", "red", 10))
    for turn in (0, 120, 240):
        m.add(kit.box((0.3, 0.05, 0.42), (0, -1.33, 0.26), "orange", bevel=0.015).turned(y=turn))
    m.add(kit.cylinder(0.12, 0.2, (0, -1.42, 0), "y", "red", 10))


# The camp ------------------------------------------------------------------------------------------------------------


def tent(cloth, burnt):
    """A ridge tent of 5 x 3.4 m, open towards +z."""

    def recipe(m):
        m.far, m.reach, m.shade = 0, 1.5, 0.6
        wood = "black" if burnt else "wood"
        poles = [[(0, 0, z), (0, 2.3, z)] for z in (-2.5, 2.5)] + [[(0, 2.3, -2.5), (0, 2.3, 2.5)]]
        for x in (-1.7, 1.7):
            poles += [[(x, 0, z), (0, 2.3, z)] for z in ((-2.5, -0.8, 0.9, 2.5) if burnt else (-2.5, 2.5))]
        m.add(kit.join([kit.tube(way, 0.05, wood, 5) for way in poles]))
        pieces = [(1.7, -2.5, -0.9, 0.62), (-1.7, -2.5, -1.5, 0.9)] if burnt else [(1.7, -2.5, 2.5, 1), (-1.7, -2.5, 2.5, 1)]
        for x, back, front, up in pieces:
            sheet = kit.sheet([(x, 0.02, back), (x, 0.02, front), (x * (1 - up), 2.34 * up, front - (0.4 if burnt else 0)), (x * (1 - up), 2.34 * up, back)], cloth)
            m.add(kit.two_sided(kit.facing(sheet, (x, 1, 0)), 0.01))
        if not burnt:
            m.add(kit.two_sided(kit.sheet([(-1.7, 0, -2.5), (1.7, 0, -2.5), (0, 2.3, -2.5)], cloth), 0.01))
        else:
            ash = kit.ground(4.4, 5.6, 8, 8, lambda x, z: 0.18 * max(0, 1 - (x / 2.2) ** 2 - (z / 2.8) ** 2) + 0.01 * math.sin(9 * x + 7 * z), "black")
            m.add(ash)

    return recipe


named("works", "camp_tent", tent(mix("orange", "sand", 0.35), False))
named("works", "camp_tent_burnt", tent(mix("charcoal", "wood", 0.25), True))
