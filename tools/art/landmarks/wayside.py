"""Lesser monuments and works that belong to one region."""

import kit
from kit import mix
from landmarks.stations import wing
from nature.plants import blob
from town.lettering import letters
from town.masonry import arch, around, bays, block, chhatri, dome, gable, hipped, pane, settings, solid
from village.regional import bent_roof
from works.industry import stack

GOLDEN = mix("sand", "marigold", 0.15)


@kit.model
def cenotaphs(m):
    """A prince's chhatri among those of his family."""
    m.node("floodlights")
    settings(m, 6)
    for x, z, size in ((0, 0, 8), (-13, 3, 5), (12, -3, 5.6), (21, 4, 4), (-21, -4, 4)):
        solid(m, block(size * 1.3, size * 0.35 + 2, size * 1.3, (x, -2, z), GOLDEN) + chhatri(size, (x, size * 0.35, z), GOLDEN, "cream"))


@kit.model
def step_well(m):
    """The terrain has no holes, so the steps lead down from a raised terrace to water at ground level."""
    settings(m, 2)
    m.reach = 3
    square = lambda half, y: [(-half, y, -half), (-half, y, half), (half, y, half), (half, y, -half)]
    steps = [square(15.5 - 1.6 * (i // 2), 4.4 - 0.8 * ((i + 1) // 2)) for i in range(10)]
    pit = kit.loft([square(17, -2), square(17, 4.4)] + steps, GOLDEN, caps=False)
    solid(m, pit.painted(mix(GOLDEN, "dark_wood", 0.45), where=lambda p, n: abs(n.y) < 0.1 and max(abs(p.x), abs(p.z)) < 16) + kit.ground(19, 19, 1, 1, paint=mix("teal", "green", 0.4)).moved(y=0.6))
    solid(m, around(34, 34, lambda n: [pane(n, 0.5, 0, 3.8, "cream")] + [arch(2, 3, x, 0.2, "dark_wood", pointed=0.4) for x in bays(n, 3.8)]))
    for side in range(4):
        m.add(kit.join([gable(1.2, 3, 0.8, (14.9 - 1.6 * i, 3.6 - 0.8 * i, z), "cream") for i in range(4) for z in bays(26 - 3.2 * i, 5)]).turned(y=90 * side))
        solid(m, chhatri(3.4, (15.6, 4.4, 15.6), GOLDEN, "cream").turned(y=90 * side))
    top = wing(m, 17, 5, 1, (0, 4.4, -15), GOLDEN, "cream", pointed=0.4)
    solid(m, bent_roof(9, 6, 2.6, (0, top + 1, -15), "cream"))


@kit.model
def village_wall(m):
    """Encloses 110 m by 80 m, with the gate towards +z."""
    settings(m, 5)
    stone = mix("sand", "terracotta", 0.3)
    for side, (length, out) in zip((0, 90, 180, 270), ((110, 40), (80, 55)) * 2):
        solid(m, block(length, 8, 1.6, (0, -3, out), stone).turned(y=side))
        m.add(kit.join([arch(1.6, 1.3, x, 5, stone, "leaf", out + 0.8) for x in bays(length, 2.6)]).turned(y=side))
        solid(m, kit.lathe([(5, -3), (4, 7.5), (4.5, 8.6)], (length / 2, 0, out), stone, 8).turned(y=side))
    solid(m, block(14, 14, 6, (0, -3, 40), stone) + kit.both(chhatri(3.6, (4.6, 11, 40), "cream")))
    solid(m, around(14, 6, lambda n: [arch(7.4, 9, 0, 0, "white", pointed=0.4), arch(5.4, 7.6, 0, 0, "charcoal", z=0.1, pointed=0.4)], (0, 0, 40), (0, 180)))


@kit.model
def quarry(m):
    """Benches cut into a knoll of red sandstone, open towards +z."""
    settings(m, 4)
    m.reach, m.smooth = 6, 20
    solid(m, blob((58, 24, 27), (0, -3, -14), mix("soil", "dust", 0.4), m.chance, 0.14, 2, "paint").without(lambda p, n: p.y < -9))
    for level in range(4):
        for x in bays(84 - 16 * level, 13):
            depth = 38 - 7 * level + m.chance.uniform(-5, 5) + abs(x) * 0.25
            paint = mix("rust", "terracotta", m.chance.uniform(0.2, 0.7))
            solid(m, hipped(15, depth, 8, (x, 4 * level - 4 + m.chance.uniform(-0.6, 0.6), depth / 2 - 20 + 2 * level), paint, (13.4, depth - 2)).rough(0.9, level + round(x)).painted(mix("soil", "dust", m.chance.random()), where=lambda p, n: n.y > 0.9))


@kit.model
def terracotta_temple(m):
    """Bengal's brick temple: five towers on a bent cornice."""
    m.node("floodlights")
    settings(m, 8)
    brick = mix("brick", "terracotta", 0.5)
    solid(m, block(19, 3, 19, (0, -2, 0), "red_soil") + block(14, 7, 14, (0, 1, 0), brick) + bent_roof(16, 16, 2, (0, 8, 0), "brick"))
    solid(m, around(14, 14, lambda n: [arch(2.4, 4, x, 1, "charcoal", pointed=0.4) for x in (-3.2, 0, 3.2)]))
    for x, z, size in [(0, 0, 3.4)] + [(i * 5.2, k * 5.2, 1.8) for i in (-1, 1) for k in (-1, 1)]:
        solid(m, kit.lathe([(size, 7), (size, 8 + size * 2), (size * 1.25, 8 + size * 2), (size * 0.9, 8 + size * 3.2), (0.3, 8 + size * 4.2), (0.02, 8 + size * 5)], (x, 0, z), brick, 8))


@kit.model
def stupa(m):
    """White, with a gilded parasol, as at Amaravati."""
    m.node("floodlights")
    settings(m, 6)
    m.smooth = 50
    solid(m, kit.lathe([(19, -2), (19, 2.5), (15.5, 2.5), (15.5, 6)], paint="ivory", sides=16) + dome(14, (0, 6, 0), "white", 16) + block(4.4, 3, 4.4, (0, 20.5, 0), "marigold"))
    solid(m, kit.join([kit.lathe([(3.2 - i * 0.8, 0), (0.2, 1)], (0, 24.5 + 1.6 * i, 0), "marigold", 8) for i in range(3)]))
    m.add(kit.join([block(0.7, 8, 0.7, (x, 2.5, 17.4), "white").turned(y=90 * i) for x in bays(8, 1.6) for i in range(4)]))


@kit.model
def dairy(m):
    """A co-operative's plant: steel silos, a drying tower and a milk tanker."""
    settings(m, 8)
    solid(m, block(50, 11, 20, (-8, -2, 0), "white") + gable(51, 21, 2.6, (-8, 9, 0), "blue") + block(15, 32, 15, (-22, -2, -2), "white") + kit.box((16, 1.2, 16), (-22, 30, -2), "blue"))
    solid(m, around(50, 20, lambda n: [pane(4, 2, x, 4.5) for x in bays(n, 6)], (-8, 0, 0)))
    solid(m, around(15, 15, lambda n: [letters("MILK", 3.4, (0, 24, 0), "red")], (-22, 0, -2), gap=0.2))
    for x in (22, 29, 36):
        for z in (-4, 4):
            solid(m, kit.lathe([(3, -2), (3, 19), (0.3, 20.6)], (x, 0, z), "silver", 8))
    m.add(kit.cylinder(1.2, 7, (4, 2, 15), "x", "silver", 8) + block(2.2, 2.6, 2.3, (8.8, 0.3, 15), "blue") + kit.join([kit.cylinder(0.5, 2.4, (x, 0.45, 15), "z", "black", 6) for x in (1.6, 3, 8.6)]))


@kit.model
def cotton_mill(m):
    """Three storeys of brick, a stair tower, a tall chimney, and bales in the yard."""
    settings(m, 10)
    top = wing(m, 54, 18, 3, (0, 0, 0), "brick", "plaster", 5)
    solid(m, block(54, 3, 18, (0, -3, 0), "brick") + gable(55, 19, 3, (0, top, 0), "slate") + stack(3, 62, (35, -3, -3), "brick", ("white", "brick", "charcoal")))
    top = wing(m, 8, 8, 5, (-18, 0, 8), "brick", "plaster")
    solid(m, hipped(9, 9, 4, (-18, top, 8), "slate"))
    m.add(kit.join([block(3.4, m.chance.choice((2.2, 3.4)), 3, (x + 8, -1, 15), "white") for x in bays(28, 4)]))


@kit.model
def mile_tower(m):
    """A kos minar, one of those that marked the Mughals' road from Agra to Delhi."""
    settings(m, 4)
    solid(m, kit.lathe([(2.6, -1), (2.1, 4.4), (2.4, 4.6), (2.4, 5.1), (1.8, 5.3), (1.3, 10), (1.5, 10.3), (0.9, 11.3), (0.05, 11.7)], paint=mix("plaster", "brick", 0.35), sides=8))
