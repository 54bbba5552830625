"""Houses of brick and timber under steep roofs, and what floats on the lake."""

import kit
from kit import mix
from town.masonry import LIT, around, arch, bays, beam, block, chhatri, gable, named, pane, settings, solid
from village.regional import walls

BRICK = mix("brick", "dust", 0.25)
WALNUT = mix("wood", "dark_wood", 0.45)
TIN = (mix("green", "steel", 0.35), mix("red", "rust", 0.45), mix("blue", "steel", 0.5), mix("steel", "slate", 0.3))


def steep(width, depth, rise, at, roof, wall):
    """A roof that sheds snow, with timbered gables at its ends."""
    return gable(width, depth, rise, at, roof).painted(wall, where=lambda p, n: abs(n.x) > 0.9)


def timbered(m, width, depth, storeys, at, wall, roof, rise=None):
    """Storeys of 2.9 m with timber bands between them, each with a row of windows."""
    x, y, z = at
    height, rise = storeys * 2.9, rise or depth * 0.62
    solid(m, walls(width, height, depth, at, wall) + steep(width + 1.6, depth + 2, rise, (x, y + height, z), roof, mix(WALNUT, "sand", 0.25)))
    m.add(kit.join([kit.box((width + 0.25, 0.22, depth + 0.25), (x, y + s * 2.9, z), WALNUT) for s in range(1, storeys + 1)]))
    glass = lambda: (LIT, "lamp") if m.chance.random() < 0.45 else ("glass",)
    openings = lambda n: [shape for s in range(storeys) for u in bays(n, 2.3) for shape in (pane(1.25, 1.65, u, s * 2.9 + 0.75, WALNUT), pane(0.9, 1.3, u, s * 2.9 + 0.9, *glass(), z=0.06))]
    m.add(around(width, depth, openings, at))
    m.simple += around(width, depth, lambda n: [pane(n * 0.8, 1.1, 0, s * 2.9 + 1, "charcoal") for s in range(storeys)], at, gap=0.15)
    lit = lambda n: [pane(n * 0.24, 1.1, n * 0.28 * (s * 2 % 3 - 1), s * 2.9 + 1, LIT, "lamp") for s in range(storeys)]
    m.simple += around(width, depth, lit, at, gap=0.2)
    m.add(kit.join([beam((x + s * (width / 2 + 0.82), y + height, z + k * depth * 0.3), (x + s * (width / 2 + 0.82), y + height + rise * 0.42, z), 0.2, WALNUT) for s in (-1, 1) for k in (-1, 1)]))
    return height


def house(wall, roof, width=9.0, storeys=2):
    """With a carved balcony in front."""

    def recipe(m):
        settings(m, 6)
        timbered(m, width, 7, storeys, (0, 0, 0), wall, roof)
        m.add(kit.box((width * 0.62, 0.18, 1.6), (0, 2.9, 4.2), WALNUT) + kit.box((width * 0.62, 0.75, 0.1), (0, 3.5, 4.95), mix(WALNUT, "sand", 0.35)))
        m.add(kit.join([beam((x, -0.5, 4.9), (x, 5.3, 4.9), 0.16, WALNUT) for x in (-width * 0.3, width * 0.3)]))
        m.add(pane(1.1, 2.1, 0, 0, "dark_wood", z=3.6))

    return recipe


named("village", "kashmir_house_green", house(BRICK, TIN[0]))
named("village", "kashmir_house_red", house(mix("plaster", "sand", 0.5), TIN[1], 8, 3))
named("village", "kashmir_house_blue", house(BRICK, TIN[2], 10))


@kit.model
def kashmir_barn(m):
    """Log walls below, hay under the roof."""
    settings(m, 4)
    solid(m, walls(8, 2.6, 6, (0, 0, 0), WALNUT) + steep(10, 8.6, 4.4, (0, 2.6, 0), mix("thatch", "slate", 0.4), "straw"))
    m.add(kit.join([kit.box((8.2, 0.1, 6.2), (0, y, 0), "dark_wood") for y in (0.5, 1.1, 1.7, 2.3)]) + pane(1.8, 2.1, 0, 0, "charcoal", z=3.15))


def street(number):
    """36 m of old town: tall houses wall to wall, each under its own roof."""

    def recipe(m):
        settings(m, 9)
        x = -18
        for i, width in enumerate(m.chance.sample((7.5, 8.5, 9.5, 10.5), 4)):
            wall = m.chance.choice((BRICK, BRICK, mix("brick", "sand", 0.5), mix("plaster", "sand", 0.4)))
            storeys, depth = m.chance.choice((2, 3, 3)), m.chance.uniform(8, 9.5)
            at = (x + width / 2, 0, 5 - depth / 2)
            height = timbered(m, width - 0.5, depth, storeys, at, wall, TIN[(i + number) % 4])
            for shop in bays(width - 1, 3.6):
                m.add(pane(2.6, 2, at[0] + shop, 0, m.chance.choice(("charcoal", "dark_wood", "teal")), z=5.12))
            if storeys == 3:  # a lattice bay hangs over the street
                m.add(kit.box((3, 2.1, 1.1), (at[0], height - 1.5, 5.5), WALNUT) + pane(2.5, 1.3, at[0], height - 2.1, LIT, "lamp", 6.07))
            x += width

    return recipe


for number in (1, 2, 3):
    named("town", f"terrace_timber_{number}", street(number))


@kit.model
def houseboat(m):
    """Carved cedar on a flat hull, 28 m long, with a veranda at each end and a sun deck on the roof."""
    settings(m, 3)
    hull = kit.loft([[(x, 0.9, z), (x, -0.4, z * 0.8), (x, -0.4, -z * 0.8), (x, 0.9, -z)] for x, z in ((-15.5, 0.4), (-12, 2.3), (12, 2.3), (15.5, 0.4))], WALNUT, caps=False)
    cedar = mix("wood", "sand", 0.3)
    solid(m, kit.facing(hull, (0, -1, 0)) if False else hull)
    solid(m, block(20, 3, 4, (0, 0.8, 0), cedar) + kit.box((26, 0.25, 5.2), (0, 3.9, 0), mix("dark_wood", "wood", 0.5)))
    m.add(kit.box((25, 0.2, 4.5), (0, 0.9, 0), "wood") + kit.join([beam((s * x, 0.9, z), (s * x, 3.9, z), 0.2, WALNUT) for s in (-1, 1) for x in (11.2, 12.7) for z in (-2, 2)]))
    m.add(around(20, 4, lambda n: [shape for x in bays(n, 2.5) for shape in (arch(1.6, 2, x, 1.3, "white"), arch(1.2, 1.7, x, 1.35, LIT, "lamp", 0.06))]))
    m.simple += around(20, 4, lambda n: [pane(1.4, 1.8, x, 1.3, "ivory") for x in bays(n, 2.5)])
    m.add(kit.join([pane(26, 0.45, 0, 3.5, "ivory", z=2.62), pane(26, 0.45, 0, 3.5, "ivory", z=2.62).turned(y=180)]))
    m.add(block(6, 0.12, 3.4, (3, 6, 0), "red") + kit.join([beam((3 + x, 4, z), (3 + x, 6, z), 0.12, "white") for x in (-2.8, 2.8) for z in (-1.5, 1.5)]))


def shikara(awning):
    """The lake's taxi, under an awning with curtains."""

    def recipe(m):
        m.far = 0
        settings(m, 1)
        m.add(kit.loft([[(x, y, z), (x, -0.15, z * 0.6), (x, -0.15, -z * 0.6), (x, y, -z)] for x, y, z in ((-5, 0.9, 0.05), (-2.5, 0.35, 0.8), (2, 0.35, 0.8), (4.6, 0.75, 0.05))], "wood", caps=False))
        m.add(kit.two_sided(kit.ground(8, 1.5, 2, 1, paint="yellow").scaled(x=0.8).moved(-0.2, 0.32, 0)))
        m.add(kit.join([beam((x, 0.3, z), (x, 2, z), 0.08, "white") for x in (-2, 1.4) for z in (-0.7, 0.7)]))
        m.add(kit.extrude([(-0.95, 1.95), (0.95, 1.95), (0, 2.5)], 4, (-0.3, 0, 0), "x", awning) + kit.box((4, 0.25, 1.95), (-0.3, 1.88, 0), "white"))
        m.add(kit.box((0.3, 0.6, 1.3), (-1.7, 0.7, 0), "red") + kit.box((1.2, 0.25, 1.3), (-1, 0.5, 0), "red"))

    return recipe


named("village", "shikara_red", shikara("red"))
named("village", "shikara_yellow", shikara("marigold"))
named("village", "shikara_green", shikara("green"))
