"""Temples, mosques, forts, and the buildings by which the great cities are known."""

import math

import kit
from kit import mix
from landmarks.stations import wing
from town.masonry import LIT, arch, around, bays, beam, block, chhatri, dome, gable, hipped, pane, settings, solid

SANDSTONE = mix("brick", "terracotta", 0.5)


def enclosure(m, width, depth, height, paint, stripes=None):
    for side, (length, out) in zip((0, 90, 180, 270), ((width, depth), (depth, width)) * 2):
        solid(m, block(length, height, 0.8, (0, 0, out / 2), paint).turned(y=side))
    if stripes:
        m.add(around(width + 0.8, depth + 0.8, lambda n: [pane(0.9, height - 0.4, x, 0, stripes) for x in bays(n, 2)]))


@kit.model
def gopuram(m):
    """A southern temple: the painted gate tower, in a wall with red stripes."""
    m.node("floodlights")
    settings(m, 12)
    enclosure(m, 44, 40, 4, "white", "red")
    solid(m, block(16, 7, 11, (0, 0, 18), "sand"))
    m.add(around(16, 11, lambda n: [pane(3.4, 5.6, 0, 0, "charcoal")], (0, 0, 18), (0, 180)))
    colours = ("pink", "turquoise", "marigold", "sky", "terracotta", "mint", "orange")
    for tier, paint in enumerate(colours):
        width, depth, y = 15 - tier * 1.15, 10 - tier * 0.95, 7 + tier * 3
        solid(m, hipped(width, depth, 3, (0, y, 18), mix(paint, "cream", 0.25), (width - 1, depth - 0.8)))
        m.add(kit.box((width + 0.8, 0.35, depth + 0.8), (0, y + 0.1, 18), "cream"))
        niches = lambda n: [arch(0.95, 2.1, x, 0.3, m.chance.choice(colours + ("navy", "white", "maroon"))) for x in bays(n, 1.5)]
        m.add(around(width, depth, niches, (0, y, 18)))
    solid(m, kit.cylinder(2.1, 8, (0, 28.6, 18), "x", "terracotta", 8))
    m.add(kit.join([kit.lathe([(0.35, 0), (0.02, 1.8)], (x, 30.5, 18), "marigold", 4) for x in bays(7.5, 1.4)]))
    solid(m, block(14, 5, 18, (0, 0, -5), "sand") + hipped(8, 8, 5, (0, 5, -9), "cream", (3.4, 3.4)) + dome(2.2, (0, 10, -9), "marigold", 8, 0.6))


def shikhara(radius, height, at, paint):
    profile = [(radius * (1 - 0.72 * (i / 6) ** 2.1), height * i / 6) for i in range(7)]
    crown = [(radius * 0.2, height), (radius * 0.42, height + radius * 0.14), (radius * 0.2, height + radius * 0.3), (0.02, height + radius * 0.75)]
    return kit.lathe(profile + crown, paint=paint, sides=8).moved(*at)


@kit.model
def spire_temple(m):
    """A northern temple: curved spires behind a hall."""
    m.node("floodlights")
    settings(m, 12)
    m.smooth, stone = 25, mix("sand", "terracotta", 0.35)
    solid(m, block(20, 1.6, 32, paint="concrete") + block(11, 7, 11, (0, 0, -7), stone) + shikhara(5.6, 19, (0, 7, -7), stone))
    m.add(kit.join([shikhara(2.6, 9, (i * 4.2, 7, -7 + k * 4.2), stone) for i, k in ((1, 0), (-1, 0), (0, 1), (0, -1))]))
    wing(m, 13, 13, 1, (0, 1.6, 6), "cream", stone)
    solid(m, kit.join([hipped(14 - i * 3.2, 14 - i * 3.2, 1.7, (0, 6.9 + i * 1.7, 6), stone, (10 - i * 3.2,) * 2) for i in range(4)]))
    m.add(beam((0, 29, -7), (0, 34, -7), 0.12, "slate") + kit.sheet([(0, 32, -7), (3.4, 33, -7), (0, 34, -7)], "orange", "leaf"))


def minaret(radius, height, at, paint, cap):
    profile = []
    for i in range(3):
        r, low, high = radius * (1 - 0.12 * i), height * i / 3, height * (i + 1) / 3
        profile += [(r, low), (r * 0.9, high - radius * 0.6), (r * 1.4, high)]
    return (kit.lathe(profile + [(radius * 0.6, height), (radius * 0.6, height + radius * 1.5)], paint=paint, sides=8) + dome(radius * 0.85, (0, height + radius * 1.5, 0), cap, 8, 0.6)).moved(*at)


@kit.model
def mosque(m):
    m.node("floodlights")
    settings(m)
    top = wing(m, 24, 13, 1, (0, 0, 0), "white", "mint", pointed=0.4)
    for x, radius in ((0, 4.4), (-7.6, 2.6), (7.6, 2.6)):
        solid(m, kit.cylinder(radius * 0.86, 2, (x, top + 1, 0), "y", "white", 10) + dome(radius, (x, top + 2, 0), "green", 10, 1))
    solid(m, kit.both(minaret(1.2, 21, (13, 0, 6), "white", "green")))


@kit.model
def church(m):
    m.node("floodlights")
    settings(m)
    top = wing(m, 11, 25, 1, (0, 0, -3), "white", "sky", pointed=0.6)
    solid(m, gable(25, 12, 5, (0, 0, 0), "terracotta").turned(y=90).moved(0, top, -3))
    top = wing(m, 5.5, 5.5, 3, (0, 0, 11), "white", "sky", pointed=0.6)
    solid(m, hipped(5.5, 5.5, 12, (0, top, 11), "white"))
    m.add(kit.box((0.25, 2.6, 0.25), (0, top + 13, 11), "marigold") + kit.box((1.4, 0.25, 0.25), (0, top + 13.4, 11), "marigold"))


@kit.model
def taj_mahal(m):
    m.node("floodlights")
    m.reach, m.shade, m.fade = 5, 0.7, (0, 10, 0.95)
    solid(m, block(190, 4, 112, paint=SANDSTONE) + block(96, 6, 96, (0, 4, 0), "white"))
    corners = [(28, 20), (20, 28), (-20, 28), (-28, 20), (-28, -20), (-20, -28), (20, -28), (28, -20)]
    solid(m, kit.extrude(corners, 26, (0, 23, 0), "y", "white") + block(22, 32, 58, (0, 10, 0), "white") + block(58, 32, 22, (0, 10, 0), "white"))
    shade = mix("silver", "slate", 0.45)
    solid(m, around(58, 58, lambda n: [arch(14, 25, 0, 10, shade, pointed=0.4)], gap=0.3))
    niches = lambda xs: lambda n: [arch(6, 9.5, x, y, shade, pointed=0.4) for x in xs for y in (11, 23.5)]
    solid(m, around(56, 56, niches((-15.6, 15.6)), gap=0.3) + around(67.9, 67.9, niches((0,)), gap=0.3).turned(y=45))
    solid(m, kit.cylinder(13, 12, (0, 42, 0), "y", "white", 16) + dome(15, (0, 48, 0), "white", 16, 1))
    for i in (-1, 1):
        solid(m, block(20, 15, 50, (i * 82, 4, 0), SANDSTONE) + kit.join([dome(6, (i * 82, 19, z), "white", 8, 1) for z in (-16, 0, 16)]))
        for k in (-1, 1):
            solid(m, chhatri(9.5, (i * 17, 36, k * 17), "white") + minaret(3, 38, (i * 45, 10, k * 45), "white", "white"))


@kit.model
def howrah_bridge(m):
    """The cantilever bridge, 420 m along x, its road 9 m above y = 0."""
    m.node("floodlights")
    m.reach, m.shade, m.stands = 0.5, 0.9, False
    outline = [(0, 30), (22, 30), (44, 31), (66, 37), (88, 47), (110, 60), (135, 78), (160, 54), (185, 32), (210, 10)]
    half = kit.Shape()
    for (a, high), (b, next_high) in zip(outline, outline[1:]):
        for z in (-11, 11):
            half += beam((a, high, z), (b, next_high, z), 1.9, "silver") + beam((b, 9, z), (b, next_high, z), 3 if b == 135 else 1.2, "silver")
            half += beam((a, high, z), (b, 9, z), 1.0, "silver") + beam((a, 9, z), (b, next_high, z), 1.0, "silver")
        half += beam((b, next_high, -11), (b, next_high, 11), 1.4, "silver") + beam((a, high, -11), (b, next_high, 11), 0.9, "silver")
    half += kit.join([beam((135, y, s * 11), (135, y + 18, -s * 11), 1.1, "silver") for y in (22, 40, 58) for s in (-1, 1)])
    half += block(12, 14, 30, (135, -6, 0), "concrete") + kit.extrude([(205, -4), (290, -4), (290, 0), (205, 9.5)], 24, paint="concrete")
    m.add(kit.both(half) + kit.box((420, 2.4, 24), (0, 8.4, 0), "slate"))
    m.add(kit.join([kit.box((1.4, 1.4, 25), (s * x, y + 1.4, 0), "lamp_white", material="lamp") for x, y in outline for s in (-1, 1)]))
    m.far = 0


@kit.model
def domed_tomb(m):
    m.node("floodlights")
    settings(m, 14)
    wing(m, 58, 58, 1, (0, 0, 0), SANDSTONE, "white", 5.5, 0.4)
    top = wing(m, 32, 32, 3, (0, 5.2, 0), SANDSTONE, "white", 6, 0.4)
    solid(m, kit.cylinder(9, 5, (0, top + 2.5, 0), "y", "ivory", 12) + dome(10, (0, top + 5, 0), "white", 12, 0.5))
    solid(m, kit.join([chhatri(5.5, (i * 12.5, top, k * 12.5), SANDSTONE, "white") for i in (-1, 1) for k in (-1, 1)]))


@kit.model
def wind_palace(m):
    """Jaipur's pink screen of small bay windows."""
    m.node("floodlights")
    settings(m, 14)
    pink = mix("terracotta", "pink", 0.4)
    for x in bays(49.5, 4.5):
        top = wing(m, 4.2, 6 + (x % 9 < 1) * 1.5, 6 - max(0, round(abs(x) / 9 + 0.1)), (x, 0, 0), pink, "white", 6, 0.3)
        solid(m, dome(2.2, (x, top, 0.8), pink, 6, 0.4))


@kit.model
def assembly_hall(m):
    """Bengaluru's granite seat of government."""
    m.node("floodlights")
    settings(m, 14)
    granite = mix("ivory", "silver", 0.4)
    top = wing(m, 110, 22, 3, (0, 0, 0), granite, "white", 5)
    solid(m, kit.join([block(8, 4, 8, (x, top, 6), granite) + dome(3.8, (x, top + 4, 6), granite, 8, 0.8) for x in (-50, -19, 19, 50)]))
    solid(m, block(32, 3, 34, (0, top, 0), granite) + block(16, 9, 16, (0, top + 3, 0), granite) + dome(8, (0, top + 12, 0), granite, 12, 0.8))
    m.add(kit.join([kit.cylinder(0.8, top, (x, top / 2, z), "y", "white", 6) for x in bays(30, 3.8) for z in (-15.5, 15.5)]))


@kit.model
def fort(m):
    """Walls and round bastions about a palace. They reach 14 m down, for a hilltop is never level."""
    m.node("floodlights")
    settings(m, 10)
    stone = mix("sand", "dust", 0.6)
    corners = [(-55, -20), (-20, -32), (25, -30), (58, -12), (50, 24), (8, 32), (-42, 26)]
    solid(m, kit.extrude(corners, 23, (0, -2.5, 0), "y", stone))
    for (x, z), (u, w) in zip(corners, corners[1:] + corners[:1]):
        solid(m, kit.lathe([(7.5, -14), (5.5, 11), (6.2, 11.4), (6.2, 13)], (x, 0, z), stone, 8))
        m.add(kit.join([block(1.8, 1.6, 1.8, (x + (u - x) * i / 10, 9, z + (w - z) * i / 10), stone) for i in range(2, 9)]))
    top = wing(m, 36, 18, 2, (0, 9, 0), "plaster", "cream", 6, 0.4)
    solid(m, kit.join([chhatri(5, (x, top, 0), "plaster") for x in (-14, 0, 14)]))


@kit.model
def lighthouse(m):
    settings(m)
    for i in range(5):
        solid(m, kit.lathe([(4 - i * 0.35, i * 6), (3.65 - i * 0.35, i * 6 + 6)], paint="red" if i % 2 else "white", sides=10))
    solid(m, kit.cylinder(3.2, 0.6, (0, 30.3, 0), "y", "charcoal", 10) + kit.cylinder(1.7, 3, (0, 32, 0), "y", "lamp_white", 8, material="lamp") + dome(2, (0, 33.5, 0), "red", 8))


@kit.model
def big_top(m):
    settings(m, 4)
    tent = kit.lathe([(10, 0), (10, 3.4), (4.5, 6), (0.1, 10.5)], sides=16)
    solid(m, tent.painted("red", where=lambda p, n: int((math.atan2(p.z, p.x) + math.pi) / math.pi * 8) % 2))
    m.add(kit.sheet([(0, 10.5, 0), (2, 11.2, 0), (0, 11.9, 0)], "yellow", "leaf") + kit.lathe([(10.15, 3.1), (10.15, 3.5)], paint="yellow", sides=16, material="lamp").without(lambda p, n: abs(n.y) > 0.9))


@kit.model
def market_stalls(m):
    settings(m, 3)
    for x in bays(20, 4):
        solid(m, hipped(3.8, 3.8, 1.2, (x, 2.3, 0), m.chance.choice(("red", "marigold", "blue", "magenta", "turquoise", "white"))))
        solid(m, block(3, 0.9, 2, (x, 0, 0), "wood"))
        m.simple += kit.box((0.2, 1.4, 0.2), (x, 0.9, 0), "wood", stand=True)
        m.add(block(2.6, 0.3, 1.6, (x, 0.9, 0), m.chance.choice(("orange", "green", "yellow", "red"))))
        m.add(kit.join([beam((x + i, 0, k), (x + i, 2.3, k), 0.08, "wood") for i in (-1.7, 1.7) for k in (-1.7, 1.7)]) + kit.box((0.3, 0.3, 0.3), (x, 2.05, 0), "lamp_white", material="lamp"))
