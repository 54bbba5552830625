"""Works, stores, mines, and what farmers and fishermen leave standing about."""

import kit
from kit import mix
from town.masonry import LIT, around, bays, beam, block, gable, hipped, named, pane, settings, solid


def stack(radius, height, at, paint, bands=()):
    """A chimney; `bands` are the colours of its top rings."""
    width = lambda y: radius * (1 - 0.45 * y / height)
    levels = [0] + [height * (1 - 0.07 * i) for i in range(len(bands), -1, -1)]
    rings = [kit.lathe([(width(a), a), (width(b), b)], at, c, 8) for a, b, c in zip(levels, levels[1:], (paint, *bands))]
    return kit.join(rings).painted("black", where=lambda p, n: n.y > 0.9)


def shed(wall, roof):
    def recipe(m):
        settings(m, 7)
        solid(m, block(42, 7, 17, paint=wall) + gable(43, 18.5, 3.4, (0, 7, 0), roof))
        m.add(gable(34, 3.4, 1.0, (0, 10.3, 0), "silver"))
        m.add(around(42, 17, lambda n: [s for x in bays(n, 8.4) for s in (pane(4, 4, x, 0, "slate"), pane(5.6, 0.9, x, 5.2, LIT, "lamp"))]))

    return recipe


named("works", "warehouse_brick", shed("brick", "grey"))
named("works", "warehouse_blue", shed("ivory", mix("blue", "steel", 0.4)))


@kit.model
def goods_shed(m):
    """Hides the end of a track, which enters from +z along x = 0. Its roof clears the masts."""
    settings(m)
    length, half, eaves, wall = 64, 9, 9.5, mix("brick", "dust", 0.2)
    doorway = [(3, 0), (3, 8.2), (-3, 8.2), (-3, 0)]
    outline = [(-half, 0), (-half, eaves), (0, eaves + 3), (half, eaves), (half, 0)]
    solid(m, kit.plate(outline + doorway, thickness=0.5, at=(0, 0, length / 2 - 0.25), paint=wall))
    solid(m, kit.plate(outline, thickness=0.5, at=(0, 0, 0.25 - length / 2), paint=wall))
    solid(m, kit.both(block(0.5, eaves, length - 1, (half - 0.25, 0, 0), wall)))
    solid(m, gable(length + 2, 2 * half + 2, 3.4, (0, 0, 0), "grey").turned(y=90).moved(y=eaves))
    solid(m, block(2 * half - 1.2, eaves, 0.3, (0, 0, 1 - length / 2), "black"))
    m.add(around(2 * half, length, lambda n: [pane(2.4, 3, x, 4.5, LIT, "lamp") for x in bays(n, 6)], sides=(90, 270)))


@kit.model
def mill(m):
    """A saw-tooth roof and a brick chimney."""
    settings(m)
    solid(m, block(48, 9, 28, paint=mix("brick", "dust", 0.3)) + stack(2.4, 44, (28, 0, -8), "brick", ("charcoal",)))
    for x in bays(48, 8):
        solid(m, kit.extrude([(x - 4, 9), (x + 4, 9), (x + 4, 12.6)], 28, paint="grey").painted("glass", where=lambda p, n: n.x > 0.9))
    lit = lambda: (LIT, "lamp") if m.chance.random() < 0.5 else ("glass", "paint")
    places = lambda n: [(x, y) for x in bays(n, 4) for y in (1.2, 5.2)]
    frame = lambda x, y: pane(2.4, 3, x, y - 0.2, "ivory") + pane(0.1, 2.6, x, y, "ivory", z=0.12) + pane(2, 0.1, x, y + 1.6, "ivory", z=0.12)
    m.add(around(48, 28, lambda n: [pane(2, 2.6, x, y, *lit(), z=0.08) + frame(x, y) for x, y in places(n)]))
    m.add(around(48, 28, lambda n: [kit.box((0.7, 8.5, 0.3), (x + 2, 4.25, 0), "brick") for x in bays(n, 4)[:-1]]))
    m.add(around(48, 28, lambda n: [kit.box((n, 0.5, 0.4), (0, 8.6, 0), "ivory")]))


@kit.model
def power_station(m):
    settings(m, 30)
    solid(m, block(60, 24, 26, paint="silver") + block(34, 40, 20, (-8, 0, -8), mix("blue", "steel", 0.6)))
    solid(m, kit.join([stack(4, 105, (x, 0, -28), "concrete", ("red", "white", "red", "white", "red")) for x in (-18, 8)]))
    solid(m, around(60, 26, lambda n: [pane(n - 6, 1.6, 0, y, LIT, "lamp") for y in (8, 18)], gap=0.2))
    solid(m, beam((30, 22, 0), (62, 1, 0), 3, "rust"))


@kit.model
def cooling_tower(m):
    settings(m, 40)
    shell = kit.lathe([(24, 0), (18.5, 18), (14.5, 36), (13.4, 48), (14.4, 60)], paint="concrete", sides=16)
    solid(m, shell.painted("charcoal", where=lambda p, n: n.y > 0.9))


@kit.model
def blast_furnace(m):
    settings(m, 20)
    solid(m, kit.lathe([(8, 0), (8, 16), (5, 34), (2.5, 38), (2.5, 48)], paint="rust", sides=8) + block(30, 12, 20, (4, 0, 8), "slate"))
    solid(m, kit.join([kit.lathe([(4, 0), (4, 28), (2.6, 31), (0.1, 32)], (x, 0, -4), "steel", 8) for x in (16, 25, 34)]) + stack(2.6, 66, (43, 0, -4), "brick", ("white", "red")))
    solid(m, beam((0, 44, 0), (-42, 0, 0), 2.6, "charcoal") + kit.tube([(0, 47, 0), (6, 52, 0), (16, 32, -4)], 1.2, "rust", 5))
    solid(m, pane(16, 3, 4, 1, "orange", "lamp", 18.2))


@kit.model
def oil_tank(m):
    settings(m)
    solid(m, kit.lathe([(10, 0), (10, 11), (0.1, 12.6)], paint="white", sides=14))
    solid(m, kit.lathe([(10.1, 7.6), (10.1, 9)], paint="orange", sides=14).without(lambda p, n: abs(n.y) > 0.9))


@kit.model
def silos(m):
    settings(m, 20)
    solid(m, kit.join([kit.lathe([(4, 0), (4, 22), (0.4, 25)], (x, 0, 0), "silver", 10) for x in (-8.4, 0, 8.4)]))
    solid(m, block(4, 31, 4, (15, 0, 0), "ivory") + kit.box((26, 1.6, 2), (2, 25.6, 0), "teal"))


@kit.model
def brick_kiln(m):
    settings(m, 4)
    solid(m, hipped(34, 16, 3, (0, 0, 0), mix("brick", "dust", 0.4), (30, 12)) + stack(1.9, 28, (0, 0, 0), "brick", ("white", "charcoal")))
    m.add(kit.join([block(3.4, m.chance.uniform(0.8, 1.8), 1.6, (x, 0, z), m.chance.choice(("brick", "terracotta", "dust"))) for x in bays(32, 4.6) for z in (11, 14)]))


@kit.model
def headframe(m):
    """The winding tower over a coal shaft."""
    settings(m)
    legs = [beam((x, 0, z), (x * 0.6, 24, z * 0.6), 0.6, "maroon") for x in (-3.5, 3.5) for z in (-3, 3)] + [beam((17, 0, z), (2, 24, z * 0.6), 0.7, "maroon") for z in (-3, 3)]
    solid(m, kit.join(legs) + kit.box((6.5, 0.8, 5), (0, 24, 0), "maroon") + block(12, 7, 10, (24, 0, 0), "brick") + gable(13, 11, 2.5, (24, 7, 0), "slate"))
    solid(m, kit.join([kit.cylinder(2.6, 0.3, (0, 27, z), "z", "charcoal", 10) for z in (-1, 1)]))
    m.add(kit.join([kit.box((7.2 - y * 0.11, 0.4, 6.2 - y * 0.1), (0, y, 0), "maroon") for y in (8, 16)]))


def heap(radius, height, paint):
    def recipe(m):
        m.far, m.smooth = 0, 89
        profile = [(radius, -0.4), (radius * 0.72, height * 0.34), (radius * 0.42, height * 0.72), (radius * 0.14, height * 0.97), (0.001, height)]
        m.add(kit.lathe(profile, paint=paint, sides=12).scaled(x=1.4))

    return recipe


named("works", "coal_heap", heap(9, 6.5, "black"))
named("works", "salt_heap", heap(3, 2.4, "white"))


@kit.model
def haystack(m):
    m.far, m.smooth = 0, 70
    m.add(kit.lathe([(1.7, -0.2), (2.0, 1.3), (1.3, 2.6), (0.05, 3.6)], paint="thatch", sides=7).rough(0.1))


@kit.model
def containers(m):
    settings(m, 4)
    for z in (-3.9, -1.3, 1.3, 3.9):
        for x in (-6.3, 6.3):
            for level in range(m.chance.randint(1, 3)):
                solid(m, block(12.2, 2.55, 2.44, (x, level * 2.6, z), m.chance.choice(("maroon", "blue", "orange", "teal", "silver", "red", "navy"))))


@kit.model
def gantry_crane(m):
    settings(m)
    solid(m, kit.join([beam((x, 0, z), (x * 0.4, 16, z), 0.9, "marigold") for x in (-5, 5) for z in (-12, 12)]))
    solid(m, kit.join([kit.box((1.1, 1.6, 32), (x, 16.4, 0), "marigold") for x in (-2, 2)]) + kit.box((5, 2.6, 4), (0, 14.6, 3), "white"))


def lattice(m, foot, top, height, paints, panels):
    width = lambda y: foot + (top - foot) * (y / height) ** 0.7
    for i in range(panels):
        low, high = height * i / panels, height * (i + 1) / panels
        a, b, paint = width(low), width(high), paints[i % len(paints)]
        for side in (0, 90, 180, 270):
            m.add((beam((a, low, a), (b, high, b), 0.26, paint) + beam((a, low, a), (-b, high, b), 0.14, paint)).turned(y=side))
    m.simple += kit.join([kit.tube([(foot, 0, foot), (top, height, top)], 0.25, paints[0], 3, caps=False).turned(y=side) for side in (0, 90, 180, 270)])


@kit.model
def pylon(m):
    m.reach, m.shade = 0.3, 0.9
    lattice(m, 3.4, 0.4, 32, ("steel",), 6)
    for y, reach in ((21, 6), (25.5, 5), (30, 4)):
        solid(m, kit.extrude([(-reach, y), (reach, y), (0, y + 1.1)], 0.3, paint="steel"))


@kit.model
def radio_mast(m):
    m.reach, m.shade = 0.3, 0.9
    lattice(m, 2.2, 0.5, 38, ("red", "white"), 7)
    solid(m, kit.box((2.2, 2.4, 2.2), (0, 35, 0), "white") + kit.box((0.6, 0.6, 0.6), (0, 38.4, 0), "lamp_red", material="lamp"))


@kit.model
def wind_turbine(m):
    """`rotor` turns about z."""
    m.reach, m.shade, m.far = 0.5, 0.9, 0
    m.add(kit.lathe([(1.9, -4), (1.0, 58)], sides=8) + kit.box((2.4, 2.4, 7), (0, 59, -0.8)))
    blade = kit.extrude([(-0.5, 0), (0.5, 0), (1.6, 6), (0.15, 27), (-0.3, 27)], 0.4, (0, 0, 3.1))
    m.add(kit.join([blade.turned(z=a) for a in (15, 135, 255)]).moved(y=59), m.node("rotor", (0, 59, 3.1)))


@kit.model
def fishing_boat(m):
    m.far, m.stands = 0, False
    rings = [[(-w, y + 0.75, z), (-w * 0.5, -0.2, z * 0.85), (w * 0.5, -0.2, z * 0.85), (w, y + 0.75, z)] for z, w, y in ((-4.5, 0.1, 0.5), (-2, 1.0, 0), (2, 1.0, 0), (4.8, 0.05, 0.8))]
    m.add(kit.loft(rings, "blue").painted("wood", where=lambda p, n: n.y > 0.8) + beam((0, 0.5, 0.8), (0, 6.6, 0.8), 0.1, "wood"))
    m.add(kit.sheet([(0, 1.4, 0.7), (0, 6.5, 0.7), (0.6, 1.5, -3.4)], "cream", "leaf"))
