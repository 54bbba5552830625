"""Trees and rocks by which the regions differ."""

import math

import kit
from kit import mix
from nature.plants import blob, crown, limb, tree


@kit.model
def palmyra(m):
    """The straight dark palm of the south-east, with a ball of fans."""
    tree(m, 1.0)
    limb(m, [(0, -0.3, 0), (0.05, 1.2, 0), (0.15, 11, 0)], (0.36, 0.22, 0.17), mix("bark", "charcoal", 0.5), 5, True)
    for i in range(26):
        rise = 80 - 140 * i / 25
        edge = [(math.sin(a) * r, 0.12 * (k % 2), 1.0 + math.cos(a) * r) for k, (a, r) in enumerate(((k - 3) * 0.45, 0.8 if k % 2 else 1.2) for k in range(7))]
        paint = "thatch" if rise < -42 else mix("deep_leaf", "leaf", (rise + 40) / 120)
        fan = kit.Shape([(0, 0, 0.2)] + edge, [kit.Face((0, k + 1, k + 2)) for k in range(6)]).painted(paint, "leaf")
        roll = m.chance.uniform(-50, 50)
        m.add(fan.turned(z=roll).turned(x=-rise).turned(y=i * 137.5).moved(0.15, 11, 0))
        if i % 2 == 0 or rise < -42:  # from afar: fewer and plainer fans in the same places
            plain = kit.Shape([(0, 0, 0.2)] + edge[::3], [kit.Face((0, 1, 2)), kit.Face((0, 2, 3))]).painted(paint, "leaf")
            m.simple += plain.scaled(x=1.25).turned(z=roll).turned(x=-rise).turned(y=i * 137.5).moved(0.15, 11, 0)
    m.simple += blob((1.15, 1.1, 1.15), (0.15, 11.3, 0), mix("deep_leaf", "leaf", 0.6), m.chance, 0.2, 1)


@kit.model
def babul(m):
    """The flat thorn tree of dry country."""
    tree(m)
    limb(m, [(0, -0.3, 0), (0.2, 1.6, 0), (-0.3, 4, 0.1)], (0.24, 0.17, 0.08), "dark_wood", 5, True)
    limb(m, [(0.2, 1.5, 0), (1.7, 3.7, 0.4)], (0.13, 0.06), "dark_wood", 4)
    crown(m, [((2.5, 0.75, 2.3), (-0.6, 4.5, 0)), ((1.8, 0.6, 1.8), (1.9, 3.9, 0.5))], ("deep_leaf", mix("leaf", "dry_grass", 0.25), mix("grass", "dry_grass", 0.4)), 60, 0.34)


@kit.model
def eucalyptus(m):
    """Tall and pale; it lines the fields of the north."""
    tree(m)
    limb(m, [(0, -0.3, 0), (0.1, 5, 0), (-0.1, 12, 0.1)], (0.24, 0.17, 0.07), "ivory", 5, True)
    crown(m, [((1.7, 2.7, 1.6), (0.5, 8.6, 0.1)), ((1.4, 2.6, 1.4), (-0.3, 12.2, 0))], ("deep_leaf", mix("leaf", "teal", 0.15), mix("grass", "mint", 0.25)), 70, 0.45)


@kit.model
def gulmohar(m):
    """In flower."""
    tree(m)
    limb(m, [(0, -0.3, 0), (0, 2, 0), (0.2, 4.6, 0)], (0.36, 0.25, 0.12), "bark", 6, True)
    for x, z in ((2.2, 0.7), (-2.1, -0.4)):
        limb(m, [(0, 1.9, 0), (x, 4.6, z)], (0.17, 0.08), sides=4)
    crown(m, [((2.6, 1.2, 2.6), (0, 5.9, 0)), ((2.1, 1, 2.1), (2.3, 5, 0.7)), ((2.1, 1, 2.2), (-2.2, 5.1, -0.5))], ("deep_leaf", mix("red", "orange", 0.15), mix("red", "orange", 0.6)), 110, 0.4)


@kit.model
def forest_tree(m):
    """Broad and dark: a few of them close a canopy."""
    tree(m, 4)
    limb(m, [(0, -1.5, 0), (0.1, 3, 0), (0, 8, 0)], (0.55, 0.36, 0.25), "bark", 5, True)
    crown(m, [((4.6, 3.4, 4.4), (0.6, 9.6, 0.3)), ((3.8, 2.8, 4), (-2.4, 6.6, -0.8))], (mix("deep_leaf", "bottle", 0.6), "deep_leaf", "leaf"), 80, 0.7)


@kit.model
def tor(m):
    """Granite boulders piled on one another."""
    m.reach, m.smooth = 3, 50
    stone = mix("dust", "grey", 0.45)
    for size, at in (((5, 3.4, 4.2), (0, 1.2, 0)), ((3, 2.6, 3), (6, 0.8, 1.5)), ((3, 2.3, 2.7), (0.8, 5.8, 0)), ((2.2, 1.7, 2.4), (-5.4, 0.5, -1.5))):
        m.add(blob(size, at, mix(stone, "terracotta", m.chance.uniform(0, 0.2)), m.chance, 0.09, 2, "paint"))
        m.simple += blob([s * 1.08 for s in size], at, stone, m.chance, 0.09, 1, "paint")
