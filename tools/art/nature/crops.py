"""Standing crops: clumps about 3 m across, which the terrain scatters over fields by the thousand."""

import math

import kit
from kit import mix
from town.masonry import named


def rosette(leaves, reach, rise, width, paint, foot=0.0):
    """Leaves of one triangle each, pointed at the stem."""
    leaf = kit.sheet([(0, foot, 0), (width / 2, foot + rise * 0.85, reach), (-width / 2, foot + rise, reach)], paint, "leaf")
    return kit.join([leaf.turned(y=360 * i / leaves) for i in range(leaves)])


def spike(radius, low, high, paint, sides=3):
    """A cone without a base."""
    ring = [(x, low, z) for x, z in kit.circle(radius, sides)]
    return kit.join([kit.facing(kit.sheet([a, b, (0, high, 0)], paint, "leaf"), (a[0] + b[0], 0.01, a[2] + b[2])) for a, b in zip(ring, ring[1:] + ring[:1])])


def blooms(chance, count, size, reach, height, paints):
    return kit.join([spike(size, 0, size, chance.choice(paints)).moved(reach * math.sin(i * 2.4), height * chance.uniform(0.8, 1.1), reach * math.cos(i * 2.4)) for i in range(count)])


def clump(plant, count):
    def recipe(m):
        m.far, m.smooth, m.shade, m.reach, m.fade = 0, 80, 0.95, 0.2, (0, 0.7, 0.7)
        for i in range(count):
            out, size = 1.6 * math.sqrt((i + 0.5) / count), m.chance.uniform(0.85, 1.1)
            m.add(plant(m.chance).scaled(size, size, size).turned(y=m.chance.uniform(0, 360)).moved(out * math.sin(i * 2.4), -0.05, out * math.cos(i * 2.4)))

    return recipe


def cotton(chance):
    return spike(0.65, 0.05, 0.95, mix("leaf", "bark", 0.25), 5) + blooms(chance, 4, 0.19, 0.3, 0.58, ("white",))


def tobacco(chance):
    return rosette(5, 0.7, 0.55, 0.6, mix("leaf", "teal", 0.12)) + rosette(4, 0.4, 0.7, 0.45, mix("grass", "mint", 0.3), 0.35)


def mustard(chance):
    return rosette(3, 0.4, 0.95, 0.5, "leaf") + spike(0.55, 0.85, 1.25, mix("yellow", "sprout", chance.uniform(0, 0.3)), 4)


def maize(chance):
    paint = mix("straw", "grass", chance.uniform(0, 0.6))
    return spike(0.09, 0, 2.1, paint) + rosette(3, 0.6, 0.7, 0.22, paint, 0.5) + rosette(2, 0.5, 0.6, 0.2, "straw", 1.2)


def sunflower(chance):
    head = kit.plate(kit.circle(0.3, 6), paint="yellow", material="leaf") + kit.plate(kit.circle(0.15, 4), at=(0, 0, 0.03), paint="dark_wood", material="leaf")
    return rosette(3, 0.45, 1.1, 0.5, "deep_leaf") + spike(0.05, 0, 1.55, "leaf") + head.turned(x=-40).moved(y=1.55)


def poppy(chance):
    return rosette(3, 0.4, 0.85, 0.5, mix("leaf", "mint", 0.4)) + blooms(chance, 3, 0.17, 0.33, 0.95, ("white", "pink", "magenta"))


def marigold(chance):
    return rosette(3, 0.45, 0.55, 0.6, "deep_leaf") + blooms(chance, 3, 0.22, 0.3, 0.6, ("orange", "orange", "marigold"))


def kash(chance):
    """The white plumed grass of Bengal's banks."""
    plume = kit.sheet([(0, 1.1, 0.25), (0.11, 1.6, 0.42), (0, 2.05, 0.75), (-0.11, 1.6, 0.42)], "white", "leaf")
    return rosette(3, 0.3, 1.3, 0.25, "grass") + kit.join([plume.turned(y=120 * i) for i in range(3)])


for plant, count in ((cotton, 5), (tobacco, 5), (mustard, 8), (maize, 7), (sunflower, 6), (poppy, 6), (marigold, 6), (kash, 4)):
    named("nature", f"crop_{plant.__name__}", clump(plant, count))
