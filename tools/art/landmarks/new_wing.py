"""A station grows: the wing that Anand gets, half built and finished. Both continue hall_anand towards +x."""

import kit
from kit import mix
from landmarks.halls import ribbons
from town.masonry import bays, block, pane, settings, solid

WIDTH, DEPTH, STOREYS = 18, 14, 2
CONCRETE = mix("concrete", "grey", 0.3)


@kit.model
def new_wing(m):
    settings(m, 10)
    top = ribbons(m, WIDTH, DEPTH, STOREYS, (0, 0, 0), "white", "teal")
    solid(m, block(WIDTH - 8, 1.2, DEPTH - 6, (0, top, 0), "teal"))


def scaffold(x, z, height, way):
    """A bay of bamboo poles and planks, 3 m wide, before a wall that looks along `way`."""
    poles = [kit.tube([(x + s * 1.5, 0, z + way * d), (x + s * 1.5, height + 1, z + way * d)], 0.05, "wood", 4, caps=False) for s in (-1, 1) for d in (0.2, 1.2)]
    decks = [kit.box((3.2, 0.07, 1.0), (x, y, z + way * 0.7), mix("wood", "dust", 0.4)) for y in range(2, height + 1, 2)]
    rails = [kit.tube([(x - 1.6, y + 1, z + way * 1.2), (x + 1.6, y + 1, z + way * 1.2)], 0.04, "wood", 4, caps=False) for y in range(2, height + 1, 2)]
    brace = kit.tube([(x - 1.5, 0.2, z + way * 1.25), (x + 1.5, height, z + way * 1.25)], 0.04, "wood", 4, caps=False)
    return kit.join(poles, decks, rails) + brace


@kit.model
def new_wing_shell(m):
    """Columns, slabs and the first bricks, with the bars for another storey sticking out of the roof."""
    settings(m, 10)
    for storey in range(1, STOREYS + 1):
        solid(m, kit.box((WIDTH, 0.35, DEPTH), (0, storey * 4 - 0.2, 0), CONCRETE))
    columns = [(x, z) for x in (-8.6, -3, 3, 8.6) for z in (-6.6, 0, 6.6)]
    solid(m, kit.join([block(0.45, STOREYS * 4, 0.45, (x, 0, z), CONCRETE) for x, z in columns]))
    bars = [kit.tube([(x + u, 8, z + v), (x + u * 1.3, 9.3, z + v * 1.3)], 0.025, "rust", 3, caps=False) for x, z in columns for u in (-0.15, 0.15) for v in (-0.15, 0.15)]
    m.add(kit.join(bars), fine=True)
    for z in (-6.6, 6.6):
        solid(m, kit.join([block(5.1, high, 0.25, (x, 0, z), "brick") for x, high in ((-5.8, 3.6), (0, 2.2), (5.8, 1.1))]))
        solid(m, block(5.1, 1.6, 0.25, (-5.8, 4, z), "brick"))
        way = 1 if z > 0 else -1
        m.add(kit.join([scaffold(x, z, 8, way) for x in (-7, -3.8, -0.6)]))
        net = kit.sheet([(-8.6, 4.2, 0), (0.9, 4.2, 0), (0.9, 8.8, 0), (-8.6, 8.8, 0)], mix("green", "teal", 0.3))
        m.add(kit.two_sided(net).moved(z=z + way * 1.32))
    # What lies about: sand, bricks, a water drum.
    m.add(kit.lathe([(2.4, 0), (1.2, 0.9), (0.05, 1.5)], (12.4, 0, 3), "sand", 9) + kit.lathe([(1.7, 0), (0.8, 0.6), (0.05, 0.9)], (12.6, 0, -1.8), "slate", 8))
    m.add(kit.box((1.8, 0.9, 1.1), (11.4, 0, -5), "brick", stand=True) + kit.cylinder(0.3, 0.9, (10.6, 0.45, 0.6), "y", "blue", 9))
