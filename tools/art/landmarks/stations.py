"""Station buildings. Both long sides are fronts, for they are seen from the platforms and from the town."""

import kit
from kit import mix
from town.masonry import LIT, arch, around, bays, block, chhatri, dome, gable, hipped, named, pane, settings, solid

STOREY = 5.2


def wing(m, width, depth, storeys, at, wall, trim, spacing=4.2, pointed=0.0):
    """A block with rows of framed arches and a band above each row. Returns the height of its top."""
    height = storeys * STOREY
    solid(m, block(width, height, depth, at, wall))

    def openings(length):
        shapes = []
        for s in range(storeys):
            for x in bays(length, spacing):
                inside = (LIT, "lamp") if m.chance.random() < 0.45 else ("charcoal", "paint")
                shapes += [arch(2.9, 3.9, x, s * STOREY + 0.5, trim, pointed=pointed), arch(2.1, 3.4, x, s * STOREY + 0.5, *inside, z=0.08, pointed=pointed)]
        return shapes

    m.add(around(width, depth, openings, at))
    far = lambda n: [pane(2.1, 3.0, x, s * STOREY + 0.8, *((LIT, "lamp") if m.chance.random() < 0.45 else ("slate",))) for s in range(storeys) for x in bays(n, spacing)]
    m.simple += around(width, depth, far, at, gap=0.2)
    for s in range(1, storeys + 1):
        solid(m, kit.box((width + 0.7, 0.45, depth + 0.7), (at[0], at[1] + s * STOREY - 0.15, at[2]), trim))
    return at[1] + height


def clocks(m, size, at):
    # Ten past ten, in one bold piece: thin separate parts are culled in the distance.
    hands = [(0, -0.14), (0.58, 0.28), (0.48, 0.42), (0, 0.12), (-0.74, 0.5), (-0.82, 0.38)]

    def face(_):
        r = size * 0.33
        return [kit.plate(kit.circle(r * 1.15, 14), paint="charcoal"), kit.plate(kit.circle(r, 14), at=(0, 0, 0.08), paint="lamp_white", material="lamp"),
                kit.plate([(x * r, y * r) for x, y in hands], at=(0, 0, 0.16), paint="black")]

    solid(m, around(size, size, face, at, gap=0.15))


def turret(m, size, storeys, at, wall, trim, roof, rise):
    top = wing(m, size, size, storeys, at, wall, trim)
    solid(m, hipped(size + 1.2, size + 1.2, rise, (at[0], top, at[2]), roof))
    m.add(kit.lathe([(0.25, rise - 0.6), (0.02, rise + 2.2)], (at[0], top, at[2]), trim, 4))


@kit.model
def chennai_central(m):
    """Red with white bands, round arches, corner towers and the clock tower."""
    m.node("floodlights")
    settings(m, 14)
    red, roof = mix("red", "brick", 0.45), mix("maroon", "brick", 0.4)
    for s in (-1, 1):
        top = wing(m, 42, 16, 2, (s * 27, 0, 0), red, "white")
        solid(m, hipped(44, 17, 4, (s * 27, top, 0), roof))
        for x in (27, 52):
            for z in (-7, 7) if x > 30 else (-8, 8):
                turret(m, 8.4 if x > 30 else 5, 4 if x > 30 else 3, (s * x, 0, z), red, "white", roof, 7 if x > 30 else 4)
    wing(m, 17, 20, 3, (0, 0, 0), red, "white")
    top = wing(m, 9.5, 9.5, 3, (0, 3 * STOREY, 0), red, "white")
    solid(m, block(8.6, 8, 8.6, (0, top, 0), red) + kit.box((10.2, 0.7, 10.2), (0, top + 8, 0), "white"))
    clocks(m, 8.6, (0, top + 4, 0))
    solid(m, hipped(8.6, 8.6, 9, (0, top + 8.3, 0), roof, (1.4, 1.4)) + dome(1.1, (0, top + 17.3, 0), "white", 6, 1, "white"))
    for i in (-1, 1):
        for k in (-1, 1):
            solid(m, kit.lathe([(0.75, 0), (0.75, 10), (1.0, 10.2), (0.02, 13.5)], (i * 4.6, top, k * 4.6), "white", 6))


@kit.model
def howrah_station(m):
    """A long red front with square towers."""
    m.node("floodlights")
    settings(m, 14)
    red = mix("brick", "red", 0.3)
    wing(m, 130, 17, 3, (0, 0, 0), red, "plaster")
    for x in (-64, -38, -11, 11, 38, 64):
        top = wing(m, 9, 20, 5 if abs(x) < 20 else 4, (x, 0, 0), red, "plaster")
        for z in (-5.5, 5.5):
            solid(m, hipped(11, 11, 1.6, (x, top, z), "maroon", (6, 6)) + dome(3, (x, top + 1.6, z), red, 8))
    solid(m, block(7, 7, 7, (0, 3 * STOREY, 5), red))
    clocks(m, 7, (0, 3 * STOREY + 3.6, 5))


@kit.model
def mumbai_terminus(m):
    """Gothic, in buff stone, under a ribbed dome."""
    m.node("floodlights")
    settings(m, 16)
    stone = mix("dust", "sand", 0.4)
    for s in (-1, 1):
        top = wing(m, 38, 16, 3, (s * 28, 0, 0), stone, "white", pointed=0.5)
        solid(m, gable(38, 17, 5.5, (s * 28, top, 0), "terracotta"))
        top = wing(m, 13, 30, 3, (s * 50, 0, 0), stone, "white", pointed=0.5)
        solid(m, gable(30, 13, 8, (0, 0, 0), "terracotta").painted(stone, where=lambda p, n: abs(n.x) > 0.9).turned(y=90).moved(s * 50, top, 0))
        for x, z in ((43, 15), (57, 15), (43, -15), (57, -15), (10, 11), (10, -11)):
            high = 21 if x > 20 else 27
            solid(m, kit.lathe([(1.6, 0), (1.6, high), (2.1, high + 0.4), (0.05, high + 7)], (s * x, 0, z), stone, 6))
    top = wing(m, 19, 21, 5, (0, 0, 0), stone, "white", pointed=0.5)
    solid(m, kit.lathe([(8, 0), (8, 7), (8.8, 7.4), (7.6, 8)], (0, top, 0), stone, 8) + dome(7.6, (0, top + 8, 0), "ivory", 8, 0.7, "white"))
    clocks(m, 8, (0, top + 3.4, 4.2))


def modern(width, storeys, wall, accent):
    """Ribbons of windows behind upright fins, and a raised middle with the clock."""

    def recipe(m):
        m.node("floodlights")
        settings(m, 12)
        height = storeys * 4
        solid(m, block(width, height, 16, paint=wall) + kit.box((width + 2, 0.6, 19), (0, height, 0), accent) + kit.box((width + 1, 0.4, 21), (0, 4, 0), accent))
        solid(m, around(width, 16, lambda n: [pane(n / 4 - 2, 2, x, s * 4 + 1, *((LIT, "lamp") if m.chance.random() < 0.5 else ("glass",))) for s in range(storeys) for x in bays(n, n / 4)], gap=0.15))
        for x in bays(width, 4):
            m.add(block(0.45, height, 17.4, (x, 0, 0), "white"))
        solid(m, block(width / 4, height + 5, 19.5, paint=accent) + block(7, height + 14, 7, paint=wall) + kit.box((8.4, 0.5, 8.4), (0, height + 14, 0), accent))
        m.add(around(width / 4, 19.5, lambda n: [pane(2.2, height - 2, x, 5, LIT, "lamp") for x in bays(n - 2, 3.6)], sides=(0, 180)))
        clocks(m, 7, (0, height + 10, 0))

    return recipe


def rajput(width, wall, cap):
    """Pointed arches, pavilions on the roof and a dome."""

    def recipe(m):
        m.node("floodlights")
        settings(m, 12)
        top = wing(m, width, 15, 2, (0, 0, 0), wall, "white", pointed=0.35)
        for x in (-width / 2 + 3, -width / 4, width / 4, width / 2 - 3):
            for z in (-5, 5):
                solid(m, chhatri(4.2, (x, top, z), wall, cap))
        top = wing(m, 17, 18, 4, (0, 0, 0), wall, "white", pointed=0.35)
        solid(m, dome(5.6, (0, top, 0), cap, 10, 0.7) + kit.join([chhatri(2.8, (i * 7, top, k * 7.4), wall, cap) for i in (-1, 1) for k in (-1, 1)]))

    return recipe


def colonial(width, wall, trim):
    """Two storeys of verandas under tiles, with a clock turret."""

    def recipe(m):
        m.node("floodlights")
        settings(m, 10)
        top = wing(m, width, 14, 2, (0, 0, 0), wall, trim)
        solid(m, hipped(width + 2, 16, 4, (0, top, 0), "terracotta"))
        for x in (-width / 2 + 4, width / 2 - 4):
            wing(m, 9, 17, 2, (x, 0, 0), wall, trim)
            solid(m, gable(18, 10.5, 4.4, (0, 0, 0), "terracotta").painted(wall, where=lambda p, n: abs(n.x) > 0.9).turned(y=90).moved(x, top, 0))
        top = wing(m, 12, 18, 3, (0, 0, 0), wall, trim)
        solid(m, block(6, 6, 6, (0, top, 0), wall) + hipped(7.6, 7.6, 4, (0, top + 6, 0), "terracotta"))
        clocks(m, 6, (0, top + 3.2, 0))

    return recipe


named("landmarks", "hall_modern_blue", modern(72, 3, "white", "blue"))
named("landmarks", "hall_modern_ochre", modern(64, 2, "plaster", "maroon"))
named("landmarks", "jaipur_station", rajput(104, mix("terracotta", "pink", 0.5), "cream"))
named("landmarks", "hall_sandstone", rajput(64, mix("brick", "terracotta", 0.6), "white"))
named("landmarks", "hall_golden", rajput(60, "sand", "plaster"))
named("landmarks", "hall_cream", colonial(60, "cream", "maroon"))
named("landmarks", "hall_brick", colonial(68, "brick", "white"))
named("landmarks", "hall_stone", colonial(64, mix("grey", "dust", 0.4), "white"))
