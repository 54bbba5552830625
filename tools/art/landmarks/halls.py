"""Station buildings in the manner of their regions, so that no two stations share one. Both long sides are fronts."""

import math

import kit
from kit import mix
from landmarks.monuments import SANDSTONE, minaret, shikhara
from landmarks.stations import clocks, colonial, wing
from town.masonry import LIT, arch, around, bays, block, chhatri, dome, gable, hipped, named, pane, settings, solid

FRONTS = (0, 180)


def ribbons(m, width, depth, storeys, at, wall, band):
    """A block with a ribbon of windows and a ledge for each storey of 4 m. Returns the height of its top."""
    glass = lambda: (LIT, "lamp") if m.chance.random() < 0.5 else ("glass",)
    solid(m, block(width, storeys * 4, depth, at, wall))
    solid(m, around(width, depth, lambda n: [pane(4.6, 1.9, x, s * 4 + 1.1, *glass()) for s in range(storeys) for x in bays(n - 1, 5.6)], at, gap=0.15))
    for s in range(1, storeys + 1):
        solid(m, kit.box((width + 1.4, 0.45, depth + 1.4), (at[0], at[1] + s * 4 - 0.15, at[2]), band))
    return at[1] + storeys * 4


def gate_tower(width, wall, trim, tiers):
    """The south: a temple's gate tower over the entrance, with a storey for each colour in `tiers`."""

    def recipe(m):
        m.node("floodlights")
        settings(m, 12)
        top = wing(m, width, 14, 1 if width < 60 else 2, (0, 0, 0), wall, trim)
        for x in (-width / 2 + 4, width / 2 - 4):
            solid(m, hipped(7, 7, 3, (x, top, 0), tiers[0], (3.4, 3.4)) + dome(2, (x, top + 3, 0), "marigold", 8, 0.6))
        y = wing(m, 19, 17, 2, (0, 0, 0), wall, trim)
        for i, paint in enumerate(tiers):
            wide, deep = 17 - i * 1.7, 13 - i * 1.7
            solid(m, hipped(wide, deep, 3, (0, y, 0), mix(paint, "cream", 0.2), (wide - 1.3, deep - 1.3)))
            m.add(kit.box((wide + 0.8, 0.35, deep + 0.8), (0, y + 0.1, 0), "white"))
            m.add(around(wide, deep, lambda n: [arch(1.0, 2.0, x, 0.3, "white") for x in bays(n - 2, 2.2)], (0, y, 0), FRONTS))
            y += 3
        solid(m, kit.cylinder(2.2, wide - 1, (0, y + 0.7, 0), "x", trim, 8))
        m.add(kit.join([kit.lathe([(0.35, 0), (0.02, 1.8)], (x, y + 2.7, 0), "marigold", 4) for x in bays(wide - 1.5, 1.5)]))

    return recipe


def temple_town(width, wall, stone, spires):
    """Curved temple spires on the roof, each given as (x, radius)."""

    def recipe(m):
        m.node("floodlights")
        settings(m, 12)
        wing(m, width, 14, 1, (0, 0, 0), wall, stone)
        wing(m, width * 0.62, 15, 2, (0, 0, 0), wall, stone)
        for x, radius in spires:
            top = wing(m, 2.1 * radius, 17, 2 if radius < 5 else 3, (x, 0, 0), stone, "white")
            solid(m, shikhara(radius, radius * 2.7, (x, top, 0), stone))

    return recipe


def sultanate(width, wall, trim, cap, towers):
    """A tall pointed gateway between two minarets of the height `towers`, and a dome on each wing."""

    def recipe(m):
        m.node("floodlights")
        settings(m, 12)
        top = wing(m, width, 14, 1 if width < 60 else 2, (0, 0, 0), wall, trim, pointed=0.45)
        gate = top + 8
        solid(m, block(17, gate, 17, paint=wall) + kit.box((18, 0.6, 18), (0, gate, 0), trim))
        solid(m, around(17, 17, lambda n: [arch(11, gate - 1.5, 0, 0, trim, pointed=0.45), arch(9, gate - 3, 0, 0, LIT, "lamp", 0.12, 0.45)], sides=FRONTS, gap=0.15))
        solid(m, dome(5.4, (0, gate, 0), cap, 10, 1))
        for s in (-1, 1):
            solid(m, dome(3.6, (s * width * 0.37, top, 0), cap, 8, 1) + minaret(towers / 17, towers, (s * 10.5, 0, 0), wall, cap))

    return recipe


def fortress(width, wall, trim, bastions):
    """Battlements between round bastions, which stand at the given distances from the middle."""

    def recipe(m):
        m.node("floodlights")
        settings(m, 12)
        for wide, deep, storeys in ((width, 14, 2), (16, 17, 3)):
            top = wing(m, wide, deep, storeys, (0, 0, 0), wall, trim, 6, 0.35)
            m.add(kit.join([block(1.5, 1.4, 0.6, (x, top, z * deep / 2), wall) for x in bays(wide, 2.8) for z in (-1, 1)]))
        solid(m, kit.both(chhatri(4.4, (4.6, top, 0), wall, trim)))
        for x in bastions:
            tower = kit.lathe([(8.6, 0), (7.4, 13), (8.4, 13.6), (8.4, 15)], (x, 0, 0), wall, 10)
            solid(m, kit.both(tower + chhatri(6, (x, 15, 0), wall, trim)))

    return recipe


def streamlined(width, storeys, wall, band, tower):
    """The nineteen-thirties: round ends, long ledges, and a stepped clock tower at x = `tower`."""

    def recipe(m):
        m.node("floodlights")
        settings(m, 12)
        top = ribbons(m, width, 15, storeys, (0, 0, 0), wall, band)
        ledges = [kit.cylinder(8.2, 0.45, (width / 2, s * 4 - 0.17, 0), "y", band, 12) for s in range(1, storeys + 1)]
        solid(m, kit.both(kit.cylinder(7.5, top - 0.1, (width / 2, top / 2, 0), "y", wall, 12) + kit.join(ledges)))
        solid(m, block(13, top + 4, 18, (tower, 0, 0), band) + block(7, top + 15, 7, (tower, 0, 0), wall) + block(4, top + 18, 4, (tower, 0, 0), band))
        solid(m, around(13, 18, lambda n: [pane(1.8, top, x, 2, LIT, "lamp") for x in bays(n - 2, 3.4)], (tower, 0, 0), FRONTS, 0.15))
        clocks(m, 7, (tower, top + 11, 0))

    return recipe


def vaulted(width, vaults, wall, roof):
    """A row of barrel vaults with glazed ends."""

    def recipe(m):
        m.node("floodlights")
        settings(m, 12)
        top = ribbons(m, width, 16, 2, (0, 0, 0), wall, roof)
        half = width / vaults / 2
        bow = lambda r: [(r * math.cos(a), 0.62 * r * math.sin(a)) for a in (i * math.pi / 8 for i in range(9))]
        for x in bays(width, 2 * half):
            solid(m, kit.extrude(bow(half), 20, (x, top, 0), "z", roof) + kit.extrude(bow(half - 1.3), 20.4, (x, top + 0.3, 0), "z", LIT, material="lamp"))
            m.add(kit.join([block(0.35, 0.5 * half, 20.8, (x + u * half, top, 0), "white") for u in (-0.35, 0, 0.35)]))

    return recipe


def bungalow(width, wall, trim, roof, gables):
    """A country station: one storey under a deep roof, with a cross gable at each x in `gables`."""

    def recipe(m):
        m.node("floodlights")
        settings(m, 8)
        top = wing(m, width, 12, 1, (0, 0, 0), wall, trim)
        solid(m, hipped(width + 5, 18, 5, (0, top, 0), roof))
        m.add(kit.join([block(0.35, top, 0.35, (x, 0, z), trim) for x in bays(width + 4, 4.2) for z in (-8.4, 8.4)]))
        for x in gables:
            high = wing(m, 10, 18.6, 2, (x, 0, 0), wall, trim)
            solid(m, gable(20, 12, 4.6, (0, 0, 0), roof).painted(wall, where=lambda p, n: abs(n.x) > 0.9).turned(y=90).moved(x, high, 0))

    return recipe


for city, recipe in {
    "agra": sultanate(84, SANDSTONE, "white", "white", 27),
    "ahmedabad": sultanate(96, mix("sand", "dust", 0.5), "cream", "sand", 38),
    "anand": streamlined(44, 2, "white", "teal", -13),
    "anantapur": gate_tower(52, "white", "red", ("marigold", "terracotta", "marigold")),
    "bharuch": bungalow(58, "sky", "white", "terracotta", (-19, 19)),
    "bhubaneshwar": temple_town(84, "plaster", mix("red_soil", "dust", 0.4), ((0, 7),)),
    "kilns": vaulted(56, 4, mix("ivory", "concrete", 0.4), "sky"),
    "dahod": bungalow(44, "brick", "cream", "slate", (0,)),
    "lake": streamlined(50, 2, "white", "blue", 15),
    "godhra": bungalow(54, "yellow", "maroon", "maroon", (-14,)),
    "kharagpur": colonial(108, "white", "red"),
    "kota": fortress(72, mix("sand", "terracotta", 0.25), "white", (36,)),
    "mathura": temple_town(80, "cream", mix("pink", "terracotta", 0.55), ((0, 5.6), (-21, 3.8), (21, 3.8))),
    "palwal": bungalow(50, "plaster", "brick", "bottle", (13,)),
    "quarry": bungalow(46, "white", "teal", "teal", (-12, 12)),
    "sawai": fortress(44, mix("pink", "terracotta", 0.7), "cream", (22,)),
    "solapur": streamlined(58, 2, "cream", "brick", 0),
    "stadium": vaulted(84, 3, "white", "orange"),
    "colossus": temple_town(64, "ivory", mix("rust", "dust", 0.5), ((-24, 3.4), (24, 3.4))),
    "surat": streamlined(72, 4, "ivory", "orange", 20),
    "tatanagar": vaulted(72, 3, "concrete", "navy"),
    "vaaniyambadi": sultanate(50, "white", "mint", "green", 20),
    "valsad": bungalow(66, "white", "teal", "terracotta", (-23, 0, 23)),
    "vijayawada": gate_tower(84, "cream", "maroon", ("pink", "turquoise", "marigold", "sky", "orange")),
    "vishakapatnam": vaulted(90, 5, "white", "turquoise"),
}.items():
    named("landmarks", f"hall_{city}", recipe)
