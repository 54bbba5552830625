"""The garage: a roundhouse of 16 bays about a turntable. Rails' tops are at y = 0. The camera stands at z = -29 and looks
along +z, so the bays behind it are left out, and the columns that would stand in its way."""

import math

import kit

BAY = 22.5  # degrees
BAYS = range(-5, 4)  # bay 0 lies on +z
PIT, RING, WALL = 13.6, 20.0, 36.0  # radii of the turntable, the columns and the outer wall
EAVES, HEAD, LANTERN = 9.5, 11.0, 14.0  # heights of the wall, the columns and the windows above them
FLOOR = -0.08
INDOORS = (99, 100)  # a fade that never ends: the hall is darker than the train that it shows
DOORS = (-2, 1)  # the bays that lead out into the yard


def half_width(radius):
    return radius * math.tan(math.radians(BAY / 2))


def ring(inner, outer, y, paint, sides=64):
    """A flat band, seen from above."""
    band = kit.lathe([(outer, y), (inner, y)], paint=paint, sides=sides)
    return kit.Shape(band.points, [face for face in band.faces if len(face.corners) == 4])


def beam(start, end, width, paint):
    return kit.tube([start, end], width / 2, paint, sides=4)


def rails(length, z=0):
    return kit.both(
        kit.box((0.09, 0.16, length), (0.875, -0.08, z), "steel") + kit.box((0.3, 0.03, length), (0.875, -0.07, z), "rust")
    )


def arch(x, sill, width, height):
    spring, radius = sill + height - width / 2, width / 2
    curve = [(x + radius * math.cos(a * math.pi / 8), spring + radius * math.sin(a * math.pi / 8)) for a in range(9)]
    return [(x - radius, sill), (x + radius, sill)] + curve


def wall(is_door):
    """One bay of the outer wall, drawn at z = 0 and facing +z."""
    half = half_width(WALL)
    windows = [(-4.7, 2.0), (4.7, 2.0)] if is_door else [(-4.2, 2.7), (0, 2.7), (4.2, 2.7)]
    holes = [arch(x, 2.8, width, 5.4) for x, width in windows]
    door = [arch(0, FLOOR + 0.01, 5, 7.6)] if is_door else []
    outline = [(-half, FLOOR), (half, FLOOR), (half, EAVES + 0.6), (-half, EAVES + 0.6)]
    shape = kit.plate(outline, holes + door, 0.5, paint="plaster", rim="cream")
    for opening in holes + door:
        shape += kit.tube([(x, y, 0.04) for x, y in opening[1:] + opening[:1]], 0.2, "brick", sides=4)
    for x, width in windows:
        shape += kit.box((width + 0.7, 0.2, 0.5), (x, 2.7, 0.1), "cream")
        shape += kit.repeat(kit.box((0.09, 5.2, 0.08), (x, 5.4, -0.2), "bottle"), [(-width / 6, 0, 0), (width / 6, 0, 0)])
        shape += kit.repeat(kit.box((width, 0.09, 0.08), (x, 0, -0.2), "bottle"), [(0, y, 0) for y in (3.8, 4.8, 5.8, 6.8)])
    for left, right in [(-half, -2.7), (2.7, half)] if is_door else [(-half, half)]:
        shape += kit.box((right - left, 1.9, 0.1), ((left + right) / 2, FLOOR, 0.05), "teal", stand=True)
        shape += kit.box((right - left, 0.16, 0.14), ((left + right) / 2, 1.9, 0.05), "marigold")
    shape += kit.box((1.3, EAVES, 0.9), (half, FLOOR, 0.3), "brick", stand=True).cut("y", [2, 5])
    return shape + kit.box((2 * half, 0.45, 0.5), (0, EAVES - 0.5, 0.2), "brick")


def column():
    profile = [(0.5, FLOOR), (0.5, 0.9), (0.3, 1.2), (0.24, HEAD - 1.2), (0.5, HEAD - 0.7), (0.5, HEAD - 0.5)]
    shape = kit.lathe(profile, paint="bottle", sides=10)
    shape += kit.cylinder(0.52, 0.3, (0, 0.5, 0), paint="marigold", sides=10)
    bracket = [(2.4 - 2.2 * math.cos(a * math.pi / 10), HEAD - 2.9 + 2.2 * math.sin(a * math.pi / 10), 0) for a in range(6)]
    return shape + kit.both(kit.tube(bracket, 0.1, "bottle", sides=4))


def truss(start, end, depth, panels):
    """A lattice girder below the line from start to end."""
    def point(share, drop):
        return tuple(a + (b - a) * share - (drop if axis == 1 else 0) for axis, (a, b) in enumerate(zip(start, end)))

    chords = [beam(point(0, drop), point(1, drop), 0.26, "bottle") for drop in (0, depth)]
    web = [beam(point(i / panels, depth * (i % 2)), point((i + 1) / panels, depth * (1 - i % 2)), 0.14, "bottle") for i in range(panels)]
    return kit.join(chords, web)


def pendant(x, y, z, ceiling):
    shape = kit.cylinder(0.03, ceiling - y, (0, (ceiling + y) / 2, 0), paint="black", sides=4)
    shape += kit.lathe([(0.7, 0), (0.5, 0.3), (0.12, 0.5)], (0, y, 0), "bottle")
    return shape.moved(x, 0, z)


def bunting(half, y, z):
    colours = ("orange", "white", "green", "marigold", "magenta")
    places = [(half * (i / 6 - 1), y - 0.9 * (1 - (i / 6 - 1) ** 2), z) for i in range(13)]
    flags = [
        kit.extrude([(-0.2, 0), (0.2, 0), (0, -0.55)], 0.02, place, paint=colours[i % 5]) for i, place in enumerate(places[1:-1])
    ]
    return kit.join(flags, kit.tube(places, 0.02, "cream", sides=3))


# What stands about in the bays. All face -z, towards the turntable.


def drums(chance):
    drum = [(0.3, 0), (0.3, 0.28), (0.32, 0.3), (0.3, 0.32), (0.3, 0.58), (0.32, 0.6), (0.3, 0.62), (0.3, 0.9), (0.001, 0.9)]
    places = [(0, 0, 0), (0.7, 0, 0.1), (1.4, 0, 0), (0.3, 0, -0.7), (0.35, 0.9, 0.05)]
    return kit.join([kit.lathe(drum, at, chance.choice(("blue", "red", "marigold", "teal")), sides=10) for at in places])


def wheelsets(chance):
    wheel = kit.cylinder(0.55, 0.14, (0.87, 0.55, 0), "x", "slate", 16) + kit.cylinder(0.17, 0.5, (0.95, 0.55, 0), "x", "marigold", 8)
    axle = kit.both(wheel) + kit.cylinder(0.09, 1.8, (0, 0.55, 0), "x", "steel", 6)
    return kit.repeat(axle, [(0, 0, 1.25 * i) for i in range(chance.randint(2, 3))]).turned(y=35)


def workbench(chance):
    shape = kit.box((2.8, 0.1, 0.9), (0, 0.95, 0), "wood") + kit.both(kit.box((0.7, 0.9, 0.8), (1, 0, 0), "slate", stand=True))
    shape += kit.box((2.8, 1.2, 0.06), (0, 1, 0.42), "dark_wood", stand=True)
    for i in range(7):
        shape += kit.box((0.08, chance.uniform(0.3, 0.7), 0.05), (0.35 * i - 1.05, 1.65, 0.36), chance.choice(("silver", "red", "marigold")))
    shape += kit.box((0.9, 1.4, 0.6), (2.1, 0, 0), "red", 0.03, stand=True)
    return shape + kit.repeat(kit.box((0.7, 0.04, 0.04), (2.1, 0, -0.31), "silver"), [(0, y, 0) for y in (0.4, 0.7, 1, 1.25)])


def crates(chance):
    def crate(at, size):
        shape = kit.box((size, size, size), paint=chance.choice(("wood", "thatch")), stand=True)
        shape += kit.repeat(kit.box((size + 0.04, 0.12, size + 0.04), paint="dark_wood"), [(0, 0.1, 0), (0, size - 0.1, 0)])
        return shape.turned(y=chance.uniform(-15, 15)).moved(*at)

    return crate((0, 0, 0), 1.3) + crate((1.5, 0, 0.2), 1.1) + crate((0.2, 1.3, 0), 0.9)


def gantry():
    """A workshop crane astride a track."""
    legs = kit.both(kit.both(beam((2.9, 0, 1.3), (2.9, 6.4, 0), 0.32, "marigold"), "z") + kit.box((0.3, 0.3, 3), (2.9, 0.15, 0), "charcoal"))
    hoist = kit.box((0.9, 0.6, 0.7), (0.6, 5.9, 0), "red") + kit.cylinder(0.04, 1.8, (0.6, 4.8, 0), paint="black", sides=4)
    return legs + kit.box((6.6, 0.55, 0.45), (0, 6.5, 0), "marigold") + hoist + kit.ball(0.22, (0.6, 3.8, 0), "yellow")


def floor():
    bands = [(PIT, PIT + 0.35, "marigold"), (PIT + 0.35, 16.5, "terracotta"), (16.5, 16.7, "cream"), (16.7, 19, "concrete")]
    bands += [(r, r + 3, "concrete") for r in range(19, 37, 3)] + [(37, 46, "dust"), (46, 190, "grass")]
    return kit.join([ring(inner, outer, FLOOR, paint) for inner, outer, paint in bands])


@kit.model
def roundhouse(m):
    m.far, m.stands, m.reach, m.fade = 0, False, 2.5, (*INDOORS, 0.5)
    m.node("bulbs")
    m.add(floor())
    clutter = (drums, workbench, wheelsets, crates)
    for bay in range(-8, 8):
        end = 80 if bay in DOORS else 33
        shape = rails(end - PIT, (end + PIT) / 2) + kit.box((1.2, 0.02, 11), (0, FLOOR + 0.01, 25.5), "charcoal")
        if bay in BAYS:
            half = half_width(RING)
            shape += wall(bay in DOORS).turned(y=180).moved(z=WALL)
            shape += column().moved(half, 0, RING) + truss((-half, HEAD, RING), (half, HEAD, RING), 0.7, 8)
            shape += truss((half, HEAD, RING), (half_width(WALL), EAVES, WALL), 1.1, 10)
            shape += bunting(half, 7.9, RING) + pendant(0, 7, 24, 10.6) + pendant(0, 7, 31, 10)
            shape += clutter[bay % 4](m.chance).moved(-4.2, FLOOR, 29 + 2 * (bay % 3))
            shape += clutter[(bay + 2) % 4](m.chance).moved(3, FLOOR, 22.5 + 2 * (bay % 2))
            bulb = kit.ball(0.5, paint="lamp_white", material="lamp", squash=0.7)
            m.add(kit.repeat(bulb, [(0, 6.9, 24), (0, 6.9, 31)]).turned(y=bay * BAY), "bulbs")
            if bay not in DOORS:
                shape += kit.box((2.6, 0.4, 0.3), (0, 1.05, 33), "red") + kit.both(kit.box((0.25, 1, 0.9), (0.87, 0.45, 33.4), "charcoal"))
        if bay in (0, -3):
            shape += gantry().moved(z=27)
        m.add(shape.turned(y=bay * BAY))


@kit.model
def roundhouse_roof(m):
    """Apart from the hall, since it must let the light through."""
    m.far, m.stands, m.fade = 0, False, (*INDOORS, 0.6)
    for bay in BAYS:
        inner, outer = half_width(RING), half_width(WALL)
        shape = kit.Shape()
        for i in range(8):  # sheets between purlins
            edges = [(inner + (outer - inner) * s, HEAD + (EAVES - HEAD) * s + 0.3, RING + (WALL - RING) * s) for s in (i / 8, (i + 1) / 8)]
            rings = [[(-x, y, z), (x, y, z), (x, y + 0.1, z), (-x, y + 0.1, z)] for x, y, z in edges]
            shape += kit.loft(rings, "ivory" if i in (2, 5) else "slate")
        panes = [kit.rounded(1.5, 1.9, 0.1, 1, (x, HEAD + 1.5)) for x in (-2.85, -0.95, 0.95, 2.85)]
        outline = [(-inner, HEAD), (inner, HEAD), (inner, LANTERN + 4), (-inner, LANTERN + 4)]
        shape += kit.plate(outline, panes, 0.2, paint="teal", rim="cream").turned(y=180).moved(z=RING)
        m.add(shape.turned(y=bay * BAY))


@kit.model
def turntable(m):
    m.far, m.stands, m.fade = 0, False, (0, 1, 1)
    edge = PIT - 0.1
    m.add(ring(edge, PIT + 0.05, FLOOR - 0.02, "black"))
    for inner, outer, paint in [(0.01, 3.4, "slate"), (3.4, 3.6, "marigold"), (3.6, 8.4, "slate"), (8.4, 8.5, "charcoal"), (8.5, edge - 0.6, "slate")]:
        m.add(ring(inner, outer, FLOOR, paint))
    rim = ring(edge - 0.6, edge, FLOOR, "charcoal", 96)
    m.add(rim.painted("marigold", where=lambda middle, _: int(math.degrees(math.atan2(middle.x, middle.z)) % 360 / 3.75) % 2))
    for seam in range(24):
        m.add(kit.box((0.06, 0.01, edge - 4.2), (0, FLOOR + 0.005, (edge + 3) / 2), "charcoal").turned(y=seam * 15 + 7.5))
    m.add(kit.box((4.2, 0.02, 2 * edge - 1.6), (0, FLOOR + 0.01, 0), "charcoal"))
    m.add(kit.both(kit.box((0.12, 0.03, 2 * edge - 1.6), (2.1, FLOOR + 0.01, 0), "cream")))


@kit.model
def turntable_rails(m):
    m.far, m.stands, m.fade = 0, False, (0, 1, 1)
    m.add(kit.both(kit.box((0.09, 0.1, 2 * PIT - 0.4), (0.875, -0.05, 0), "silver")))
    m.add(kit.repeat(kit.box((2.7, 0.04, 0.26), (0, -0.06, 0), "dark_wood"), [(0, 0, 0.7 * i) for i in range(-18, 19)]))
