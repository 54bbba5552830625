"""The coach of glass at the end of the Kashmir train: a saloon, and behind it a room to look back from. The body comes
without bogies, for it takes the place of another coach's."""

import math

import kit
from palette import mix
from vehicles import running_gear
from vehicles.coach_liveries import TRAINS
from vehicles.coaches import BAY, FLOOR, LHB
from vehicles.livery import Livery
from vehicles.shell import FRONT, REAR, WALL, pairs, window

SHELL = LHB.shell
WALNUT, BRASS = mix("wood", "dark_wood", 0.45), mix("sand", "wood", 0.4)
LINING, CARPET = mix("ivory", "white", 0.5), mix("maroon", "red", 0.1)
SEAT, LOUNGE = mix("teal", "bottle", 0.45), mix("marigold", "terracotta", 0.55)
INSIDE = SHELL.width - WALL
LOW, HIGH = 1.74, 3.02  # of the windows
TOP, RIDGE = SHELL.top, 0.47  # the roof's flat middle
DOOR, WALL_BEHIND = 9.2, -3.75  # the walls at both ends of the saloon
ROWS = [7.2 - 1.2 * i for i in range(9)]
BLINDS = [6.3, 4.5, 2.7, 0.9, -0.9]


def stand(width, height, depth, x, y, z, paint, bevel=0):
    return kit.box((width, height, depth), (x, FLOOR + y, z), paint, bevel, stand=True)


def glazing(bays):
    """Side windows, and above them the roof's."""
    sides = [SHELL.side(z - 0.81, z + 0.81, LOW, HIGH, 0.1, 2) for z in bays]
    return sides + [SHELL.side(z - 0.81, z + 0.81, 3.24, 3.97) for z in bays]


def ridge(m, bays):
    """The middle of the roof: glass between ribs."""
    panes = [[(x, z + k) for x, k in ((-0.42, -0.78), (0.42, -0.78), (0.42, 0.78), (-0.42, 0.78))] for z in bays]
    outline = [(-RIDGE, -SHELL.length), (RIDGE, -SHELL.length), (RIDGE, SHELL.length), (-RIDGE, SHELL.length)]
    flat = kit.plate(outline, panes, 0.08, rim=LINING).turned(x=-90).scaled(z=-1).moved(y=TOP)
    flat = flat.painted("white", where=lambda c, n: n.y > 0.5).painted(LINING, where=lambda c, n: n.y < 0.5)
    m.add(flat)
    for z in bays:
        m.add(kit.facing(kit.sheet([(-0.42, TOP - 0.03, z - 0.78), (0.42, TOP - 0.03, z - 0.78), (0.42, TOP - 0.03, z + 0.78), (-0.42, TOP - 0.03, z + 0.78)], "glass", "glass"), (0, 1, 0)))


def rear_half(m, bays):
    """Like any other half, but with a window where the gangway would be."""
    end = window(-1.2, 1.2, 1.9, 3.45, 0.16, 3)
    holes = [*pairs(*glazing(bays)), end]
    metal = SHELL.wrap(SHELL._sheet(holes, 0, SHELL.foot, TOP, False).painted("white", "skin")).painted((1, 1, 1))
    m.add(REAR(metal + SHELL.reveals(holes) + SHELL.level(SHELL.foot, 0, 0, -1, True).painted("black")))
    m.add(REAR(SHELL.lining(holes, 0, FLOOR, TOP - 0.02, LINING, (LOW - 0.1, WALNUT))))
    for outline in holes:
        m.add(REAR(SHELL.patch(outline, "glass", -0.03, "glass")))
    running_gear.add_coupler(m, REAR, SHELL.length + 0.25)
    m.add(REAR(kit.both(kit.cylinder(0.09, 0.05, (1.35, 1.55, SHELL.length + 0.02), "z", "lamp_red", 10, material="lamp"))))


def front_half(m, bays):
    holes = pairs(*glazing(bays), SHELL.side(*LHB.door, FLOOR, 3.1))
    metal = SHELL.wrap(SHELL._sheet(holes, 0, SHELL.foot, TOP, False).painted("white", "skin")).painted((1, 1, 1))
    m.add(metal + SHELL.reveals(holes) + SHELL.level(SHELL.foot, 0, 0, -1, True).painted("black"))
    m.add(SHELL.lining(holes, 0, FLOOR, TOP - 0.02, LINING, (LOW - 0.1, WALNUT)))
    for outline in pairs(*glazing(bays)):
        m.add(SHELL.patch(outline, "glass", -0.03, "glass"))
    running_gear.add_coupler(m, FRONT, SHELL.length + 0.25)
    m.add(kit.box((1.35, 2.2, 0.25), (0, 2.35, SHELL.length + 0.12), "charcoal"))
    for hand, way in (("right", 1), ("left", -1)):
        leaf = SHELL.side(LHB.door[0] - 0.02, LHB.door[1] + 0.02, FLOOR, 3.1)
        glass = SHELL.side(LHB.door[0] + 0.14, LHB.door[1] - 0.14, 2.0, 2.9, 0.06)
        shape = SHELL.patch(leaf, "teal", 0.02, holes=[glass]) + SHELL.patch(leaf, LINING, -WALL, holes=[glass]).flipped()
        m.add((shape + SHELL.patch(glass, "glass", 0, "glass")).scaled(x=way), m.node(f"door_{hand}", (way * SHELL.width, FLOOR, 10.85)))


def chair(cloth, wide=0.5):
    """Faces +z, on a foot that turns; its place is the seat's middle."""
    dark = mix(cloth, "black", 0.3)
    seat = kit.box((wide - 0.04, 0.15, 0.5), (0, 0.4, 0.02), cloth, 0.05) + kit.box((wide - 0.08, 0.05, 0.44), (0, 0.31, 0), WALNUT)
    curve = [(-0.2, 0.4), (-0.24, 0.62), (-0.26, 0.82), (-0.3, 0.98), (-0.32, 1.06)]
    outline = curve + [(z - 0.11 + 0.02 * i, y) for i, (z, y) in enumerate(curve)][::-1]
    back = kit.extrude(outline, wide - 0.06, along="x", paint=cloth, bevel=0.02)
    back = back.painted(WALNUT, where=lambda c, n: n.z < -0.6)
    rest = kit.box((0.3, 0.15, 0.05), (0, 0.97, -0.275), mix("ivory", "white", 0.6), 0.02).turned(x=-9, about=(0, 0.97, -0.275))
    seams = kit.join([kit.box((wide - 0.1, 0.012, 0.01), (0, y, z + 0.004), dark) for z, y in ((-0.235, 0.6), (-0.255, 0.8))])
    foot = kit.cylinder(0.05, 0.28, (0, 0.15, 0), "y", "steel", 8) + kit.cylinder(0.17, 0.03, (0, 0.015, 0), "y", "steel", 10)
    return seat + back + rest + seams + foot


def armrest(x):
    return kit.box((0.05, 0.035, 0.4), (x, 0.63, -0.02), WALNUT, 0.012) + kit.box((0.03, 0.24, 0.04), (x, 0.5, -0.12), "steel")


def pair(x, z, cloth, turn=0):
    seats = kit.join([chair(cloth).moved(x=s * 0.255) for s in (-1, 1)]) + kit.join([armrest(s * 0.51) for s in (-1, 0, 1)])
    return seats.turned(y=turn).moved(x, FLOOR, z)


def sliding_door(m):
    """A wall of walnut and glass, with a leaf that slides to the right."""
    m.add(kit.both(stand(0.94, 0.75, 0.07, 1.07, 0, DOOR, WALNUT) + stand(0.07, 2.2, 0.09, 0.59, 0, DOOR, BRASS) + stand(0.05, 2.2, 0.07, 1.5, 0, DOOR, WALNUT)))
    clear = mix("sky", "white", 0.4)
    glass = kit.both(kit.plate([(0.63, 0.75), (1.48, 0.75), (1.48, 2.05), (0.63, 2.05)], paint=clear, material="glass"))
    m.add(glass.moved(y=FLOOR, z=DOOR))
    m.add(kit.extrude([(-1.52, 2.05), (1.52, 2.05), (1.3, 2.5), (0.9, 2.7), (-0.9, 2.7), (-1.3, 2.5)], 0.07, (0, FLOOR, DOOR), "z", WALNUT))
    m.add(stand(1.1, 0.12, 0.1, 0, 2.02, DOOR, BRASS))
    leaf = m.node("glass_door", (0, FLOOR, DOOR - 0.06))
    frame = kit.plate([(-0.56, 0.02), (0.56, 0.02), (0.56, 2.02), (-0.56, 2.02)], [[(-0.48, 0.14), (0.48, 0.14), (0.48, 1.94), (-0.48, 1.94)]], 0.04, paint=BRASS)
    pane = kit.plate([(-0.48, 0.14), (0.48, 0.14), (0.48, 1.94), (-0.48, 1.94)], paint=clear, material="glass").moved(z=-0.02)
    # Two bands of frosted stars, so that nobody walks through it.
    stars = [kit.box((0.06, 0.06, 0.012), (0, 0, 0), "white").turned(z=45).moved(0.15 * (i - 2.5), y, -0.02) for i in range(6) for y in (1.2, 1.36)]
    handle = kit.both(kit.cylinder(0.016, 0.5, (0.44, 1.0, 0.045), "y", "steel", 6), "z")
    m.add((frame + pane + kit.join(stars) + handle).moved(y=FLOOR, z=DOOR - 0.06), leaf)


def suitcase(width, height, depth, paint):
    shape = kit.box((width, height, depth), (0, height / 2, 0), paint, 0.035) + kit.box((0.16, 0.03, 0.04), (0, height + 0.015, 0), "black")
    return shape + kit.join([kit.box((0.03, height + 0.006, depth + 0.006), (u * width * 0.3, height / 2, 0), mix(paint, "black", 0.5)) for u in (-1, 1)])


def rack(m):
    """Beside the door: three shelves, the middle one with room for one more."""
    for x in (-1.5, -0.72):
        m.add(kit.join([stand(0.04, 2.1, 0.04, x, 0, z, BRASS) for z in (7.92, 9.02)]))
    for y in (0.18, 0.82, 1.46):
        m.add(stand(0.8, 0.03, 1.12, -1.11, y, 8.47, WALNUT) + stand(0.03, 0.06, 1.12, -0.72, y + 0.02, 8.47, BRASS))
    cases = [(-1.12, 0.21, 8.2, (0.5, 0.42, 0.3), "teal"), (-1.1, 0.21, 8.72, (0.58, 0.34, 0.4), "maroon"), (-1.12, 0.85, 8.78, (0.5, 0.4, 0.28), "navy"),
             (-1.12, 1.49, 8.2, (0.56, 0.3, 0.42), "terracotta"), (-1.12, 1.49, 8.75, (0.5, 0.36, 0.3), "charcoal")]
    for x, y, z, size, paint in cases:
        m.add(suitcase(*size, paint).moved(x, FLOOR + y, z))
    bag = kit.box((0.46, 0.3, 0.3), (0, 0.16, 0), mix("orange", "red", 0.2), 0.07)
    bag += kit.tube([(-0.12, 0.3, 0), (-0.08, 0.42, 0), (0.08, 0.42, 0), (0.12, 0.3, 0)], 0.016, "dark_wood", 5)
    bag += kit.box((0.3, 0.14, 0.03), (0, 0.14, 0.155), mix("orange", "white", 0.25), 0.01) + kit.join([kit.box((0.035, 0.305, 0.306), (x, 0.16, 0), "dark_wood") for x in (-0.14, 0.14)])
    m.add(bag.turned(y=90).moved(-1.08, FLOOR + 0.85, 8.25), m.node("bag", (-1.08, FLOOR + 0.85, 8.25)))


def blind(m, side, z, number):
    """A roller blind that hangs from its top, where it is scaled from."""
    x, name = side * (INSIDE - 0.05), f"blind_{number}"
    m.add(kit.cylinder(0.045, 1.72, (x, HIGH + 0.03, z), "z", BRASS, 8))
    cloth = [(x, LOW, z - 0.86), (x, HIGH, z - 0.86), (x, HIGH, z + 0.86), (x, LOW, z + 0.86)]
    paint, pattern = mix("cream", "sand", 0.35), mix("terracotta", "sand", 0.35)
    shape = kit.two_sided(kit.facing(kit.sheet(cloth, paint), (-side, 0, 0)))
    for y, thick in ((LOW + 0.1, 0.035), (LOW + 0.19, 0.02)):
        shape += kit.box((0.012, thick, 1.66), (x, y, z), pattern)
    shape += kit.join([kit.box((0.014, 0.13, 0.13), (x, 0, 0), pattern).turned(x=45).moved(0, LOW + 0.4, z + 0.3 * i) for i in range(-2, 3)])
    m.add(shape + kit.box((0.03, 0.04, 1.68), (x, LOW, z), WALNUT), m.node(name, (x, HIGH, z)))


def lamp(m, z, number):
    """A brass ring with a milky shade, below a rib of the roof."""
    m.add(kit.cylinder(0.02, 0.08, (0, TOP - 0.13, z), "y", BRASS, 6) + kit.lathe([(0.17, 0), (0.2, 0.02), (0.2, 0.05), (0.1, 0.08)], (0, TOP - 0.25, z), BRASS, 12))
    m.add(kit.lathe([(0.02, -0.07), (0.11, -0.05), (0.17, 0)], (0, TOP - 0.24, z), "lamp_white", 12, "lamp"), m.node(f"lamp_{number}", (0, TOP - 0.24, z)))


def screen(m, number, x, y, z, width, turn=0):
    """A flat screen that faces -z, unless it is turned."""
    height = width * 9 / 16
    case = kit.box((width + 0.06, height + 0.06, 0.05), (0, 0, 0.03), "black", 0.012)
    m.add(case.turned(y=turn).moved(x, y, z))
    picture = kit.plate([(-width / 2, -height / 2), (width / 2, -height / 2), (width / 2, height / 2), (-width / 2, height / 2)])
    picture = picture.mapped("display", lambda p, n: (p.x / width + 0.5, p.y / height + 0.5)).turned(y=180).moved(z=0.002)
    m.add(picture.turned(y=turn).moved(x, y, z), m.node(f"screen_{number}", (x, y, z)))


def partition(m):
    """A carved arch leads to the room behind."""
    arch = [(0.55 * math.cos(a), 1.55 + 0.5 * math.sin(a) ** 0.7) for a in [math.pi * i / 10 for i in range(11)]]
    opening = [(0.55, -0.01), *arch, (-0.55, -0.01)]
    wall = [(-1.53, 0), (1.53, 0), (1.53, 1.97), (1.3, 2.42), (0.9, 2.68), (-0.9, 2.68), (-1.3, 2.42), (-1.53, 1.97)]
    panes = [[(s * x, y) for x, y in ((0.72, 0.85), (1.42, 0.85), (1.42, 1.85), (0.72, 1.85))] for s in (-1, 1)]
    m.add(kit.plate(wall, [opening, *panes], 0.07, (0, FLOOR, WALL_BEHIND), paint=WALNUT, rim=BRASS))
    for s in (-1, 1):  # a lattice of stars, as carpenters of the valley join it without a nail
        for i in range(3):
            for k in range(4):
                star = kit.join([kit.box((0.24, 0.018, 0.03), (0, 0, 0), BRASS).turned(z=60 * t) for t in range(3)])
                m.add(star.moved(s * (0.84 + 0.235 * i), FLOOR + 0.98 + 0.25 * k, WALL_BEHIND - 0.035))


def lounge(m):
    """Armchairs that look out to both sides and back, a low table, and a samovar."""
    for z, turn in ((-5.6, 60), (-6.9, 75), (-8.2, 100), (-9.5, 130)):
        for side in (-1, 1):
            seat = chair(LOUNGE, 0.62) + kit.join([kit.box((0.08, 0.2, 0.44), (x, 0.53, 0), LOUNGE, 0.03) for x in (-0.32, 0.32)])
            m.add(seat.turned(y=side * turn).moved(side * 0.98, FLOOR, z))
    m.add(kit.cylinder(0.24, 0.03, (0, FLOOR + 0.5, -8.8), "y", WALNUT, 14) + kit.cylinder(0.03, 0.5, (0, FLOOR + 0.25, -8.8), "y", BRASS, 8))
    m.add(kit.lathe([(0.035, 0), (0.05, 0.05), (0.05, 0.07)], (0.08, FLOOR + 0.515, -8.75), "white", 8) + kit.lathe([(0.03, 0), (0.05, 0.06), (0.03, 0.14), (0.02, 0.16)], (-0.07, FLOOR + 0.515, -8.85), "sky", 8))
    m.add(stand(0.85, 0.95, 0.42, -1.1, 0, -4.15, WALNUT, 0.01) + stand(0.9, 0.04, 0.48, -1.1, 0.95, -4.15, BRASS, 0.01))
    m.add(kit.lathe([(0.09, 0), (0.05, 0.04), (0.14, 0.12), (0.16, 0.24), (0.1, 0.36), (0.05, 0.4), (0.07, 0.46), (0.02, 0.52)], (-1.2, FLOOR + 0.99, -4.15), mix("orange", "marigold", 0.4), 14))
    m.add(kit.join([kit.lathe([(0.025, 0), (0.04, 0.05)], (-0.98 + 0.1 * i, FLOOR + 0.99, -4.08 - 0.06 * (i % 2)), "white", 8) for i in range(3)]))
    m.add(kit.both(kit.tube([(0.4, FLOOR + 0.75, -11.5), (1.35, FLOOR + 0.75, -11.5)], 0.02, BRASS, 6)) + kit.tube([(-0.4, FLOOR + 0.75, -11.5), (0.4, FLOOR + 0.75, -11.5)], 0.02, BRASS, 6))


def floor(m):
    m.add(stand(3.08, 0.01, 23.2, 0, -0.01, 0, mix("wood", "sand", 0.3)).cut("x", [-1.2, -0.8, 0.8, 1.2]))
    m.add(stand(0.72, 0.008, DOOR - WALL_BEHIND, 0, 0, (DOOR + WALL_BEHIND) / 2, CARPET) + stand(2.3, 0.008, 6.6, 0, 0, -7.9, CARPET))
    for s in (-1, 1):
        m.add(stand(0.03, 0.012, DOOR - WALL_BEHIND, s * 0.31, 0, (DOOR + WALL_BEHIND) / 2, BRASS) + stand(0.03, 0.012, 6.4, s * 1.05, 0, -7.9, BRASS))
    for i in range(21):
        z = DOOR - 0.4 - 0.6 * i
        m.add(stand(0.16, 0.013, 0.16, 0, 0, z, BRASS).turned(y=45, about=(0, 0, z)))


@kit.model
def glass_coach(m):
    m.far, m.reach, m.shade, m.fade = 0, 0.5, 0.62, (0, 0, 1)
    bays = [BAY * (i + 0.5) for i in range(6)]
    front_half(m, bays[:5])
    rear_half(m, bays)
    ridge(m, bays[:5] + [-z for z in bays])
    floor(m)
    sliding_door(m)
    rack(m)
    for i, z in enumerate(ROWS):
        for x in (-1.0, 1.0):
            if (x, i) not in ((-1.0, 0), (1.0, 4)):  # the rack, and room for the legs of two rows that face each other
                m.add(pair(x, z, SEAT, 180 if (x, i) == (1.0, 3) else 0))
    for i, z in enumerate(BLINDS):
        blind(m, 1, z, 2 * i + 1)
        blind(m, -1, z, 2 * i + 2)
    for i, z in enumerate((7.2, 5.4, 3.6, 1.8, 0, -1.8)):
        lamp(m, z, i + 1)
    screen(m, 1, 0, FLOOR + 2.37, DOOR - 0.07, 0.62)
    for number, z in ((2, 5.4), (3, 1.8)):
        for side in (1, -1):
            screen(m, number + (2 if side < 0 else 0), side * 1.16, FLOOR + 1.9, z, 0.44)
    partition(m)
    lounge(m)
    paint = Livery(SHELL.length, strip=224, end=64)
    ink = TRAINS["lhb_vistadome"][0](paint)
    paint.text("side", (0, 1.5), "VISTADOME", 0.17, ink)
    paint.operator(1.5, ink, 4.6, 0.17)
    paint.dress(m)
