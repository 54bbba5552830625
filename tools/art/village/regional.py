"""The houses, beasts and wayside things by which the regions differ. Cheap, for they stand by the hundred."""

import kit
from kit import mix
from town.masonry import LIT, arch, around, bays, beam, block, chhatri, gable, hipped, named, pane, settings, solid

MUD = mix("dust", "soil", 0.35)
BRIGHT = ("red", "magenta", "yellow", "orange", "blue", "green", "violet")


def openings(m, width, depth, at=(0, 0, 0), door="dark_wood", shape=pane):
    """A door in the front, and windows all round."""
    m.add(around(width, depth, lambda n: [shape(0.8, 0.9, x, 1.1, LIT, "lamp") for x in (-n * 0.3, n * 0.3)], at))
    solid(m, around(width, depth, lambda n: [shape(1.1, 2, 0, 0, door)], at, (0,)))


def walls(width, height, depth, at, paint):
    """Reaches 1 m into the ground, for a slope."""
    return block(width, height + 1, depth, (at[0], at[1] - 1, at[2]), paint)


def round_hut(radius, at, wall, roof="thatch"):
    return kit.lathe([(radius, -1), (radius, 2.2)], at, wall, 8) + kit.lathe([(radius + 0.6, 2), (0.05, 2.2 + radius)], at, roof, 8)


def kite(chance, hand, away):
    """Larger than life, or it would not show from a train. At night people fly it with a paper lantern on its string."""
    size, paints = chance.uniform(1.3, 1.8), chance.sample(BRIGHT, 2)
    halves = [kit.sheet([(0, -size, 0), (s * size, 0.15, 0.4), (0, size, 0)], paint, "leaf") for s, paint in zip((-1, 1), paints)]
    tail = kit.sheet([(0, -size, 0), (0.5, -size - 0.7, 0), (-0.5, -size - 0.7, 0)], paints[0], "leaf")
    at = [h + a for h, a in zip(hand, away)]
    string = kit.tube([hand, at], 0.03, "white", 3, caps=False)
    x, y, z = (h + 0.8 * a for h, a in zip(hand, away))
    lantern = kit.tube([(x, y - 1, z), (x, y - 0.2, z)], 0.32, LIT, 4, caps=False, material="lamp")
    return kit.join(halves, tail).turned(x=25, y=chance.uniform(0, 180), z=chance.uniform(-25, 25)).moved(*at), string + lantern


def fly_kites(m, hand, count):
    for i in range(count):
        paper, string = kite(m.chance, hand, (m.chance.uniform(-7, 7), 13 + 6 * i + m.chance.uniform(0, 4), m.chance.uniform(-4, 4)))
        solid(m, paper)
        m.add(string)


# Houses


@kit.model
def dhani(m):
    """A desert homestead: round huts in a mud wall with a white border."""
    settings(m, 3)
    for x, z, radius in ((-3.4, -1.5, 2.6), (3, -2.4, 2.2), (3.6, 3, 1.5)):
        solid(m, round_hut(radius, (x, 0, z), "white" if radius > 2.4 else MUD))
        m.add(pane(0.9, 1.7, x, 0, "dark_wood", z=z + radius + 0.02))
    ring = [(x, 0, z) for x, z in kit.circle(7.6, 10, start=3, height=6.4)]
    m.add(kit.sweep([(-0.25, -1), (0.25, -1), (0.2, 1.1), (-0.2, 1.1)], ring, MUD).painted("white", where=lambda p, n: n.y > 0.9))


def haveli(paint):
    """Flat roofs, an outside stair and a pavilion."""

    def recipe(m):
        settings(m, 6)
        solid(m, walls(10, 3.8, 8, (0, 0, 0), paint) + block(5, 3.2, 7, (-2.4, 3.8, -0.4), paint))
        m.add(kit.box((10.8, 0.15, 8.8), (0, 3.1, 0), "white") + kit.box((5.8, 0.15, 7.8), (-2.4, 6.4, -0.4), "white") + chhatri(2.2, (3.2, 3.8, 2.2), "cream"))
        m.simple += around(10, 8, lambda n: [pane(n, 0.4, 0, 2.9, "white"), pane(1, 1.2, n * 0.3, 1, "charcoal")]) + around(5, 7, lambda n: [pane(n * 0.6, 1.3, 0, 0.7, "slate")], (-2.4, 3.8, -0.4))
        m.add(around(5, 7, lambda n: [arch(0.9, 1.5, x, 0.7, "charcoal", pointed=0.4) for x in bays(n, 1.7)], (-2.4, 3.8, -0.4)))
        openings(m, 10, 8, shape=arch)

    return recipe


named("village", "haveli_blue", haveli(mix("sky", "blue", 0.4)))
named("village", "haveli_ochre", haveli(mix("sand", "marigold", 0.25)))
named("village", "haveli_red", haveli(mix("brick", "terracotta", 0.6)))


def bent_roof(width, depth, rise, at, paint):
    """Bengal's roof, whose ridge and eaves droop towards the corners."""
    rings = [[(x, y - 1.1 * (2 * x / width) ** 2, z) for z, y in ((depth / 2, 0), (-depth / 2, 0), (-depth / 4, rise * 0.72), (0, rise), (depth / 4, rise * 0.72))] for x in (width * (i / 6 - 0.5) for i in range(7))]
    return kit.loft(rings, paint).moved(*at)


@kit.model
def bengal_hut(m):
    settings(m, 3)
    solid(m, walls(7, 3, 4.6, (0, 0, 0), MUD) + bent_roof(9, 6.6, 2.8, (0, 3, 0), "thatch") + round_hut(1.4, (6.6, 0, 1.4), "straw"))
    openings(m, 7, 4.6)


@kit.model
def hill_farm(m):
    """A Bhil farmstead: low walls under a wide roof of country tiles, and maize drying on a platform."""
    settings(m, 3)
    solid(m, walls(11, 2.4, 8, (0, 0, 0), mix("red_soil", "dust", 0.5)) + gable(13, 11.6, 3, (0, 2.2, 0.6), mix("terracotta", "rust", 0.45)))
    m.add(kit.join([beam((x, -1, 6), (x, 2.3, 6), 0.18, "dark_wood") for x in bays(13, 3.2)]) + around(11, 8, lambda n: [pane(n, 0.5, 0, 0.2, "white")], gap=0.04))
    m.add(kit.join([beam((9.5 + x, -1, z), (9.5 + x, 2.2, z), 0.16, "dark_wood") for x in (-1.3, 1.3) for z in (-1.3, 1.3)]) + kit.lathe([(2.2, 2.2), (1.7, 3.4), (0.1, 4.2)], (9.5, 0, 0), "straw", 6))
    openings(m, 11, 8)


def coast_house(wall):
    """A steep tiled roof over a veranda, against the monsoon."""

    def recipe(m):
        settings(m, 5)
        solid(m, walls(9, 5.4, 6.5, (0, 0, 0), wall) + hipped(11, 8.5, 3.2, (0, 5.3, 0), "terracotta") + hipped(13, 10.5, 1.1, (0, 2.5, 0), "terracotta", (9, 6.5)))
        m.add(kit.join([beam((x, -1, z), (x, 2.5, z), 0.22, "white") for x in bays(15, 3) for z in (-4.8, 4.8)]))
        solid(m, around(9, 6.5, lambda n: [pane(0.9, 1, x, 3.9, "teal") for x in bays(n, 2.2)]))
        openings(m, 9, 6.5)

    return recipe


named("village", "coast_house_white", coast_house("white"))
named("village", "coast_house_sky", coast_house("sky"))


@kit.model
def palm_leaf_hut(m):
    """The round house of the Andhra coast, thatched almost to the ground."""
    settings(m, 3)
    m.smooth = 60
    solid(m, kit.lathe([(3, -1), (3, 1.6)], paint="white", sides=8) + kit.lathe([(4.3, 1.2), (2.6, 3.8), (0.05, 6)], paint=mix("thatch", "slate", 0.45), sides=10))
    m.add(kit.lathe([(3.05, -1), (3.05, 0.5)], paint="red_soil", sides=8) + pane(1, 1.4, 0, 0, "dark_wood", z=3.08))


@kit.model
def brick_farm(m):
    """The north: bare brick, a flat roof, and a stack of dung cakes under straw."""
    settings(m, 4)
    solid(m, walls(10, 3.8, 6, (0, 0, 0), "brick").painted("concrete", where=lambda p, n: n.y > 0.9) + block(4, 2.6, 5, (-2.9, 3.8, -0.4), "white"))
    m.add(kit.box((10.6, 0.15, 7.2), (0, 3, 0.3), "concrete") + kit.lathe([(1.5, -1), (1.6, 1.5), (0.9, 2.7), (0.05, 3.5)], (7.4, 0, 1.5), "straw", 7))
    openings(m, 10, 6, door="turquoise")


def pol_house(m, x, width, storeys):
    """Gujarat's town house: each timber storey juts out over the one below."""
    paint = m.chance.choice(("turquoise", "mint", "cream", "sky", mix("yellow", "cream", 0.4), "white"))
    inside = lambda: (LIT, "lamp") if m.chance.random() < 0.4 else ("charcoal",)
    for s in range(storeys):
        depth, at = 9 + s * 0.9, (x, s * 3, 0)
        m.add(kit.box((width, 3, depth), at, paint, stand=True) if s else walls(width, 3, depth, at, paint))
        m.add(around(width, depth, lambda n: [pane(n - 0.8, 1.9, 0, 0.2, "wood" if s else "dark_wood")] + [pane(0.9, 1.3, u, 0.7, *inside(), z=0.08) for u in bays(n - 1, 2.2)], at, (0, 180)))
        m.add(around(width, depth, lambda n: [pane(n, 0.3, 0, 2.7, "dark_wood"), pane(1, 1.2, 0, 0.9, "dark_wood")], at, (90, 270), 0.04))
    m.simple += walls(width, storeys * 3, depth, (x, 0, 0), paint) + around(width, depth, lambda n: [pane(n - 1.4, storeys * 3 - 4.2, 0, 3.4, "wood")], (x, 0, 0), (0, 180), 0.15)
    solid(m, gable(width + 0.3, depth + 2, 2, (x, storeys * 3, 0), m.chance.choice(("steel", "terracotta", "rust"))))


def pol(widths, kites):
    def recipe(m):
        settings(m)
        x = -sum(widths) / 2
        for width in widths:
            pol_house(m, x + width / 2, width - 0.15, m.chance.randint(2, 3 if len(widths) > 1 else 2))
            x += width
        fly_kites(m, (0, 7.5, 0), kites)

    return recipe


named("town", "pol_1", pol((7, 6, 8, 6, 8), 1))
named("town", "pol_2", pol((6, 8, 7, 7, 7), 2))
named("town", "pol_3", pol((8, 7, 6, 8, 6), 0))
named("village", "pol_house", pol((8,), 0))
named("village", "pol_house_kites", pol((7,), 3))
named("village", "pol_house_kite", pol((9,), 1))


@kit.model
def bird_tower(m):
    """A chabutro, where a Gujarati village feeds its pigeons."""
    settings(m)
    solid(m, kit.lathe([(2.4, -1), (2.4, 0.8), (0.9, 1), (0.7, 7), (2.6, 8.6), (2.6, 9.3)], paint="white", sides=8) + chhatri(3.4, (0, 9.3, 0), "turquoise", "marigold"))


# Beasts


def legs(places, height, radius, paint):
    return kit.join([kit.tube([(x, -0.1, z + x * 0.5), (x, height, z)], radius, paint, 4, caps=False, scale=lambda i: 0.6 + 0.8 * i) for x, z in places])


def beast(m, body, detail):
    m.smooth, m.reach = 70, 0.6
    solid(m, body)
    m.add(detail)


def camel(cloth):
    def recipe(m):
        coat = mix("dust", "wood", 0.45)
        trunk = kit.tube([(0, 1.75, -1.05), (0, 1.8, -0.6), (0, 1.75, 0.4), (0, 1.75, 0.85)], 0.48, coat, 6, scale=lambda i: (0.5, 1, 1, 0.6)[i])
        neck = kit.tube([(0, 1.8, 0.7), (0, 1.65, 1.25), (0, 2.0, 1.6), (0, 2.65, 1.65), (0, 2.72, 1.85), (0, 2.6, 2.25)], 0.2, coat, 4, scale=lambda i: (1.4, 1, 0.8, 0.8, 0.9, 0.5)[i])
        hump = kit.lathe([(0.56, 1.65 if cloth else 1.95), (0.45, 2.25), (0.12, 2.6)], paint=cloth or coat, sides=6).scaled(z=1.3).moved(z=-0.1)
        beast(m, trunk + neck + hump + legs([(x, z) for x in (-0.22, 0.22) for z in (-0.7, 0.55)], 1.6, 0.1, coat), beam((0, 1.8, -1.05), (0, 1.1, -1.2), 0.06, "dark_wood"))

    return recipe


named("village", "camel", camel(None))
named("village", "camel_saddled", camel("red"))


@kit.model
def buffalo(m):
    trunk = kit.tube([(0, 1.05, -1), (0, 1, -0.6), (0, 1, 0.45), (0, 1.1, 0.95), (0, 1.15, 1.2), (0, 0.9, 1.6)], 0.5, "charcoal", 6, scale=lambda i: (0.55, 1, 1, 0.5, 0.45, 0.25)[i])
    horn = kit.tube([(0.1, 1.3, 1.2), (0.5, 1.35, 1), (0.4, 1.6, 0.8)], 0.06, "grey", 3)
    beast(m, trunk + legs([(x, z) for x in (-0.25, 0.25) for z in (-0.65, 0.5)], 0.8, 0.11, "charcoal"), kit.both(horn))


@kit.model
def guardian_horse(m):
    """Painted clay, 6 m high: they stand in rows at the edge of Tamil villages."""
    trunk = kit.tube([(0, 3, -1.7), (0, 3, -1.1), (0, 3, 1), (0, 4, 1.6), (0, 5.3, 1.8), (0, 4.7, 2.9)], 0.8, "white", 6, scale=lambda i: (0.6, 1, 1, 0.7, 0.55, 0.3)[i])
    plinth = block(2.2, 1.6, 4.4, (0, -1, 0), "red_soil")
    trappings = kit.box((1.66, 1.3, 1.3), (0, 3.25, -0.1), "red") + kit.cylinder(0.72, 0.3, (0, 4.1, 1.6), "y", "marigold", 6) + kit.both(beam((0.2, 5.5, 1.7), (0.25, 6.1, 1.6), 0.18, "white"))
    beast(m, trunk + plinth + legs([(x, z) for x in (-0.45, 0.45) for z in (-1.1, 1)], 2.8, 0.26, "white"), trappings + beam((0, 3.2, -1.7), (0, 1.5, -2.1), 0.25, "black"))


# Work in the fields


@kit.model
def drying_floor(m):
    """Chillies and turmeric, spread out in the sun."""
    settings(m, 1)
    m.dusty, m.shade, m.fade = (0, 0, 0), 0.9, (0, 0, 1)
    for i, x in enumerate(bays(24, 6)):
        solid(m, hipped(5.4, 12, 1.2, (x, -0.6, 0), "marigold" if i == 2 else "red", (4.2, 10.8)))
        solid(m, kit.lathe([(2.2, -0.5), (0.2, 2)], (x, 0, -8.6), "marigold" if i == 2 else mix("red", "maroon", 0.3), 7))


@kit.model
def tobacco_barn(m):
    """Leaves cure on racks beside it."""
    settings(m, 5)
    solid(m, walls(7, 6.5, 7, (-7, 0, 0), "white") + gable(8, 8.4, 2.4, (-7, 6.5, 0), "steel"))
    openings(m, 7, 7, (-7, 0, 0))
    for z in (-3, 0, 3):
        solid(m, gable(12, 1.1, 1.5, (5, 0.5, z), mix("thatch", "wood", m.chance.uniform(0.2, 0.8))))
        m.add(kit.join([beam((x, -1, z), (x, 2.2, z), 0.14, "dark_wood") for x in (-1.1, 5, 11.1)]))


@kit.model
def stone_stacks(m):
    """Sawn sandstone under a derrick."""
    settings(m, 2)
    for x in bays(20, 4):
        for z in (-3, 2):
            solid(m, walls(3, m.chance.uniform(0.8, 3.4), 3.6, (0, 0, 0), mix("brick", "dust", m.chance.uniform(0, 0.6))).turned(y=m.chance.uniform(-12, 12)).moved(x, 0, z))
    solid(m, beam((0, -1, -7), (0, 17, -7), 0.5, "marigold") + beam((0, 1, -7), (9, 13, 0), 0.45, "marigold") + kit.both(beam((0, 17, -7), (10, -1, -10), 0.3, "marigold")))
    m.add(beam((0, 17, -7), (9, 13, 0), 0.1, "black") + beam((9, 13, 0), (9, 7, 0), 0.1, "black") + kit.box((2.4, 1.2, 1.6), (9, 6.4, 0), "terracotta"))


@kit.model
def wind_pump(m):
    """Lifts brine from pan to pan."""
    m.far, m.reach = 0, 0.3
    m.add(kit.join([beam((1.1, -1, 1.1), (0, 8, 0), 0.16, "dark_wood").turned(y=90 * i) for i in range(4)]))
    m.add(kit.join([kit.sheet([(0, 0, 0), (-0.8, 2.8, 0), (0.8, 2.8, 0.3)], "white" if i % 2 else "red", "leaf").turned(z=60 * i) for i in range(6)]).moved(0, 8, 0.6))
