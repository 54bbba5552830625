"""Trees and rocks by which the regions differ."""

import math

import kit
from kit import Vector, mix
from nature.plants import blob, crown, limb, tree


def plume(spine, paint):
    """A frond along +z through (y, z, half width)."""
    return kit.loft([[(w, y, z), (-w, y, z)] for y, z, w in spine], paint, material="leaf", closed=False)


def blade(length, half_width, paint):
    """A drooping frond along +z in two triangles, for the distance."""
    points = [(0, 0, 0), (half_width, 0.1 * length, 0.5 * length), (-half_width, 0.1 * length, 0.5 * length), (0, -0.15 * length, length)]
    return kit.Shape(points, [kit.Face((0, 2, 1)), kit.Face((1, 2, 3))]).painted(paint, "leaf")


def fan(tips, stalk, reach, paint):
    """A palmyra's leaf along +z: a stalk, and a pleated half disc whose edge splits into points."""
    rim = []
    for k in range(2 * tips + 1):
        angle, r = math.radians(250) * (k / (2 * tips) - 0.5), reach if k % 2 else 0.8 * reach
        rim.append((math.sin(angle) * r, 0.1 * reach * (k % 2) - 0.22 * (r * math.sin(angle)) ** 2, stalk + math.cos(angle) * r))
    blades = [kit.Face((0, k + 1, k + 2)) for k in range(2 * tips)]
    leaf = kit.Shape([(0, 0, stalk)] + rim, blades).painted(paint, "leaf")
    for face in leaf.faces[::2]:
        face.colour = mix(paint, "black", 0.3)  # the pleats' other side
    return leaf + kit.Shape([(-0.06, 0, 0), (0.06, 0, 0), (0, 0, stalk)], [kit.Face((0, 2, 1))]).painted(mix(paint, "sprout", 0.4), "leaf")


@kit.model
def palmyra(m):
    """The straight dark palm of the south-east, with a ball of fans over a skirt of dry ones."""
    tree(m, 1.0)
    m.shade = 0.4
    top = Vector((0.15, 11, 0))
    limb(m, [(0, -0.3, 0), (0.05, 1.2, 0), top], (0.36, 0.22, 0.17), mix("bark", "charcoal", 0.5), 5, True)
    # The leaves' old bases thicken the trunk's head and close the crown from below.
    head = kit.lathe([(0.16, -0.9), (0.4, -0.15), (0.62, 0.5), (0.03, 1.1)], top, "leaf", 5, "leaf")
    head = head.painted(mix("thatch", "bark", 0.5), where=lambda p, n: p.y < top.y - 0.2).painted(mix("deep_leaf", "bottle", 0.5), where=lambda p, n: p.y >= top.y - 0.2)
    m.add(head.without(lambda p, n: abs(n.y) > 0.99))
    for i in range(18):
        share = i / 17
        rise = math.degrees(math.asin(0.97 - 1.42 * share))  # evenly over a ball
        paint = mix(mix("leaf", "grass", 0.25), mix("deep_leaf", "slate", 0.15), share**0.8)
        roll = m.chance.uniform(-40, 40)
        size = m.chance.uniform(0.9, 1.15)
        placed = lambda leaf: leaf.scaled(size, size, size).turned(z=roll).turned(x=-rise).turned(y=i * 137.5).moved(*top)
        m.add(placed(fan(7, 0.9, 1.15, paint)))
        m.simple += placed(fan(2, 0.9, 1.15, paint)) if i % 4 < 3 else kit.Shape()
    for i in range(5):
        dry = fan(4, 0.6, 0.75, mix("thatch", "bark", m.chance.uniform(0.2, 0.7)))
        m.add(dry.turned(z=m.chance.uniform(-25, 25)).turned(x=m.chance.uniform(48, 78)).turned(y=i * 72).moved(*top))
    m.simple += blob((0.85, 0.95, 0.85), top + Vector((0, 0.3, 0)), "deep_leaf", m.chance, 0.2, 1)


@kit.model
def babul(m):
    """The flat thorn tree of dry country."""
    tree(m)
    limb(m, [(0, -0.3, 0), (0.2, 1.6, 0), (-0.3, 4, 0.1)], (0.24, 0.17, 0.08), "dark_wood", 5, True)
    limb(m, [(0.2, 1.5, 0), (1.7, 3.7, 0.4)], (0.13, 0.06), "dark_wood", 4)
    crown(m, [((2.5, 0.75, 2.3), (-0.6, 4.5, 0)), ((1.8, 0.6, 1.8), (1.9, 3.9, 0.5))], ("deep_leaf", mix("leaf", "dry_grass", 0.25), mix("grass", "dry_grass", 0.4)))


@kit.model
def eucalyptus(m):
    """Tall and pale; it lines the fields of the north."""
    tree(m)
    limb(m, [(0, -0.3, 0), (0.1, 5, 0), (-0.1, 12, 0.1)], (0.24, 0.17, 0.07), "ivory", 5, True)
    clumps = [((1.6, 1.7, 1.5), (0.6, 8.0, 0.2)), ((1.6, 2.1, 1.5), (-0.6, 9.9, -0.3)), ((1.4, 1.8, 1.4), (0.5, 11.5, 0.3)), ((1.0, 1.7, 1.0), (-0.1, 13.2, 0))]
    crown(m, clumps, ("deep_leaf", mix("leaf", "teal", 0.15), mix("grass", "mint", 0.25)))


@kit.model
def gulmohar(m):
    """In flower."""
    tree(m)
    limb(m, [(0, -0.3, 0), (0, 2, 0), (0.2, 4.6, 0)], (0.36, 0.25, 0.12), "bark", 6, True)
    for x, z in ((2.2, 0.7), (-2.1, -0.4)):
        limb(m, [(0, 1.9, 0), (x, 4.6, z)], (0.17, 0.08), sides=4)
    crown(m, [((2.6, 1.2, 2.6), (0, 5.9, 0)), ((2.1, 1, 2.1), (2.3, 5, 0.7)), ((2.1, 1, 2.2), (-2.2, 5.1, -0.5))], ("deep_leaf", mix(mix("red", "rust", 0.6), "leaf", 0.12), mix(mix("terracotta", "rust", 0.3), "red", 0.15)))


@kit.model
def forest_tree(m):
    """Broad and dark: a few of them close a canopy."""
    tree(m, 4)
    limb(m, [(0, -1.5, 0), (0.1, 3, 0), (0, 8, 0)], (0.55, 0.36, 0.25), "bark", 5, True)
    crown(m, [((4.6, 3.4, 4.4), (0.6, 9.6, 0.3)), ((3.8, 2.8, 4), (-2.4, 6.6, -0.8))], (mix("deep_leaf", "bottle", 0.6), "deep_leaf", "leaf"))


@kit.model
def tor(m):
    """Granite boulders piled on one another."""
    m.reach, m.smooth, m.shade = 3, 24, 0.7
    stone = mix("dust", "grey", 0.45)
    for size, at in (((5, 3.4, 4.2), (0, 1.2, 0)), ((3, 2.6, 3), (6, 0.8, 1.5)), ((3, 2.3, 2.7), (0.8, 5.8, 0)), ((2.2, 1.7, 2.4), (-5.4, 0.5, -1.5))):
        m.add(blob(size, at, mix(stone, "terracotta", m.chance.uniform(0, 0.2)), m.chance, 0.12, 2, "paint"))
        m.simple += blob([s * 0.97 for s in size], at, stone, m.chance, 0.09, 1, "paint")  # within, as it casts the shadow


@kit.model
def khejri(m):
    """Lopped for fodder every winter: a gnarled trunk with a few tight tufts."""
    tree(m)
    limb(m, [(0, -0.3, 0), (0.25, 1.8, 0), (-0.1, 3.4, 0.1), (0.1, 5.6, 0)], (0.34, 0.26, 0.2, 0.1), "dark_wood", 5, True)
    for x, z in ((1.7, 0.4), (-1.6, -0.5)):
        limb(m, [(0, 2.8, 0), (x, 4.5, z)], (0.16, 0.09), "dark_wood", 4)
    tufts = [((1.5, 1.15, 1.5), (0.1, 6, 0)), ((1.2, 0.9, 1.2), (1.9, 4.8, 0.4)), ((1.15, 0.85, 1.2), (-1.8, 4.7, -0.5))]
    crown(m, tufts, (mix("deep_leaf", "slate", 0.3), mix("leaf", "grey", 0.25), mix("grass", "grey", 0.25)))


@kit.model
def teak(m):
    """In the dry season, when its large leaves turn brown."""
    tree(m)
    pale = mix("bark", "ivory", 0.25)
    limb(m, [(0, -1, 0), (0.1, 4, 0), (0, 10, 0)], (0.36, 0.26, 0.14), pale, 5, True)
    for end in ((2.2, 7.6, 0.8), (-2, 8.4, -0.9)):
        limb(m, [(0.1, 4.6, 0), end], (0.16, 0.08), pale, 3)
    clumps = [((2.2, 1.7, 2.2), (0.2, 10.6, 0.3)), ((2, 1.4, 2), (2.2, 8, 0.8)), ((2.1, 1.5, 2), (-2, 8.7, -0.9)), ((1.6, 1.1, 1.7), (0.2, 7.2, -1.9))]
    crown(m, clumps, (mix("dark_wood", "deep_leaf", 0.5), mix("wood", "leaf", 0.3), mix("thatch", "wood", 0.45)))


@kit.model
def palash(m):
    """The flame of the forest: crooked, and orange all over."""
    tree(m)
    limb(m, [(0, -0.5, 0), (0.4, 1.6, 0), (-0.2, 3, 0.2), (0.2, 5, 0)], (0.3, 0.24, 0.18, 0.1), "charcoal", 5, True)
    limb(m, [(0.3, 1.8, 0), (2, 3.9, 0.4)], (0.15, 0.08), "charcoal", 4)
    crown(m, [((2.1, 1.7, 2), (-0.4, 5.4, 0)), ((1.6, 1.2, 1.6), (2, 4.3, 0.4))], (mix("rust", "leaf", 0.4), mix("terracotta", "rust", 0.45), mix("terracotta", "dust", 0.25)))


@kit.model
def sal(m):
    """Straight and close-set, with a narrow crown."""
    tree(m)
    limb(m, [(0, -1, 0), (0, 6, 0), (0.1, 13, 0)], (0.4, 0.3, 0.16), "dark_wood", 5, True)
    clumps = [((1.9, 2.3, 1.9), (0, 13.7, 0)), ((2.2, 2.2, 2.1), (1.0, 11.5, 0.4)), ((2.2, 2.1, 2.2), (-1.0, 10.7, -0.5)), ((1.8, 1.6, 1.9), (0.4, 9.0, 0.8))]
    crown(m, clumps, ("bottle", "deep_leaf", "leaf"))


@kit.model
def chikoo(m):
    """A low glossy dome, planted in rows."""
    tree(m)
    limb(m, [(0, -0.3, 0), (0, 1.6, 0)], (0.24, 0.2), "dark_wood", 4, True)
    crown(m, [((2.9, 2.2, 2.9), (0, 3, 0))], (mix("bottle", "black", 0.3), "bottle", mix("deep_leaf", "green", 0.4)))


@kit.model
def mangrove(m):
    """A thicket on stilt roots."""
    tree(m)
    for i in range(6):
        x, z = 2 * math.sin(i * 1.05), 1.6 * math.cos(i * 1.05)
        limb(m, [(x, -0.3, z), (x * 0.8, 0.4, z * 0.8), (x * 0.3, 1, z * 0.3)], (0.06, 0.07, 0.09), "dark_wood", 3)
    crown(m, [((2.8, 1.6, 2.4), (-0.9, 1.5, 0)), ((2.2, 1.2, 2.2), (1.8, 1.0, 0.5))], ("bottle", mix("leaf", "teal", 0.2), mix("grass", "mint", 0.3)))


@kit.model
def date_palm(m):
    """The wild date of the west coast: a leaning trunk under a grey-green ball of fronds."""
    tree(m, 1.0)
    limb(m, [(0, -0.3, 0), (0.5, 3.4, 0), (0.6, 7, 0)], (0.3, 0.24, 0.3), "dark_wood", 5, True)
    spine = [(0, 0, 0.06), (0.3, 1.3, 0.34), (0.15, 2.4, 0.26), (-0.5, 3.2, 0.02)]
    for i in range(28):
        rise = 80 - 125 * i / 27
        paint = "thatch" if rise < -30 else mix(mix("deep_leaf", "grey", 0.2), mix("grass", "mint", 0.4), (rise + 30) / 110)
        roll = m.chance.uniform(-40, 40)
        placed = lambda frond: frond.turned(z=roll).turned(x=-rise).turned(y=i * 137.5).moved(0.6, 7, 0)
        m.add(placed(plume(spine, paint)))
        if i % 3:
            m.simple += placed(blade(3.2, 0.5, paint))


@kit.model
def casuarina(m):
    """The feathery grey-green spire of the east coast's beaches."""
    tree(m)
    limb(m, [(0, -0.3, 0), (0.1, 6, 0), (0.7, 13, 0)], (0.24, 0.16, 0.05), "bark", 4, True)
    clumps = [((1.75, 2.3, 1.7), (0.1, 6.0, 0)), ((1.4, 2.9, 1.4), (0.25, 8.2, 0.1)), ((0.85, 3.2, 0.85), (0.45, 10.6, 0))]
    crown(m, clumps, (mix("deep_leaf", "slate", 0.3), mix("deep_leaf", "leaf", 0.3), mix("leaf", "grey", 0.25)))


@kit.model
def bamboo(m):
    """A clump whose canes arch outwards."""
    tree(m, 1.0)
    for i in range(22):
        high, out = m.chance.uniform(7, 12), 1.5 + 0.18 * i
        cane = [(0, -0.3, 0.4), (0, high * 0.55, 0.4 + out * 0.2), (0, high * 0.9, out * 0.6), (0, high, out * 1.1)]
        shape = kit.tube(cane[:2], 0.07, "grass", 3, caps=False)
        for k in range(6):
            foot = kit.Vector(cane[1 + k // 3]).lerp(kit.Vector(cane[2 + k // 3]), k % 3 / 3)
            leaves = plume([(0, 0, 0.02), (0.1, 1.2, 0.42), (-0.5, 2.6, 0.02)], mix("deep_leaf", "grass", m.chance.uniform(0.1, 0.5) + k * 0.08))
            shape += leaves.turned(z=m.chance.uniform(-60, 60)).turned(x=-65 + 13 * k, y=m.chance.uniform(-70, 70)).moved(*foot)
        m.add(shape.turned(y=i * 137.5))
        spray = blade(0.62 * high + 0.5 * out, 1.1, mix("deep_leaf", "grass", 0.25 + i % 5 * 0.1))
        m.simple += spray.turned(z=i * 50).turned(x=-88 + 7 * out).moved(0, 0.4 * high, 0.7).turned(y=i * 137.5)
    m.simple += kit.lathe([(0.5, -0.3), (1.3, 6)], paint=mix("leaf", "grass", 0.4), sides=5, material="leaf").without(lambda p, n: n.y < -0.99)


@kit.model
def thor(m):
    """The candelabra spurge of stony ground."""
    m.far, m.smooth = 0, 80
    for i in range(9):
        x, z, high = 0.33 * i**0.6 * math.sin(i * 2.4), 0.33 * i**0.6 * math.cos(i * 2.4), 2.2 - 0.1 * i
        limb(m, [(x * 0.3, -0.1, z * 0.3), (x, 0.7, z), (x * 1.15, high, z * 1.15)], (0.12, 0.17, 0.08), mix("leaf", "mint", 0.25), 3)
