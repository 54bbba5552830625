"""What towns are made of: terraces of 36 m in each region's colours, flats, towers, walls and hoardings."""

import kit
from kit import mix
from town.masonry import LIT, arch, around, bays, beam, block, chhatri, floor, gable, named, pane, settings, solid

STOREY = 3.1
SIGNS = ("red", "blue", "yellow", "green", "orange", "teal", "magenta")
WALLS = {
    "pastel": ("white", "cream", "mint", "pink", "sky", mix("yellow", "cream", 0.5), "plaster", mix("turquoise", "white", 0.4), mix("orange", "cream", 0.5)),
    "pink": tuple(mix("terracotta", "pink", share) for share in (0.25, 0.4, 0.55, 0.7)),
    "sand": ("sand", "plaster", "cream", mix("sand", "terracotta", 0.3), mix("sky", "blue", 0.25), "white"),
    "blue": (mix("sky", "blue", 0.3), mix("sky", "blue", 0.55), mix("sky", "violet", 0.25), "sky", "white", "sand"),
    "brick": ("brick", "ivory", "concrete", mix("brick", "dust", 0.4), "cream", mix("yellow", "dust", 0.5), "white"),
}


def windows(m, length, storeys, first=0, spacing=2.9, shape=pane, size=(1.25, 1.4), trim=None):
    """With a colour for `trim` they stand in frames, and a post parts each in two."""
    lit = lambda: (LIT, "lamp") if m.chance.random() < 0.4 else ("glass", "paint")
    shapes, (w, h) = [], size
    for x, y in [(x, s * STOREY + 1.0) for s in range(first, storeys) for x in bays(length, spacing)]:
        shapes.append(shape(w, h, x, y, *lit(), z=0.06 if trim else 0))
        if trim:
            shapes += [shape(w + 0.26, h + 0.24, x, y - 0.12, trim), pane(0.08, h, x, y, trim, z=0.1)]
    return shapes


def windows_from_afar(m, length, storeys, spacing=4.5):
    return windows(m, length, storeys, 0, spacing, size=(1.6, 1.3))


def tank(at, paint="black"):
    return kit.lathe([(0.7, 0), (0.7, 1.1), (0.2, 1.45)], at, paint, 6)


def house(m, x, width, storeys, style, sides):
    paint, depth = m.chance.choice(WALLS[style]), m.chance.uniform(9.5, 12)
    height, at = storeys * STOREY + 0.7, (x, 0, 6 - depth / 2 - m.chance.uniform(0, 0.8))
    trim = "white" if style != "brick" else "concrete"
    roof = mix(m.chance.choice(("concrete", "terracotta", "ivory")), "grey", 0.25)
    body = block(width, height, depth, at, paint)
    m.add(body + floor(width - 0.6, depth - 0.6, (x, height + 0.06, at[2]), roof))
    m.simple += body.painted(mix(roof, paint, 0.3), where=lambda p, n: n.y > 0.9)
    shape, frame = arch if style in ("pink", "sand", "blue") else pane, mix(trim, paint, 0.25)
    m.add(around(width, depth, lambda n: windows(m, n, storeys, 1, shape=shape, trim=frame), at, (0,)))
    m.add(around(width, depth, lambda n: windows(m, n, storeys, 0, 3.6, shape, trim=frame), at, (180, *sides)))
    m.simple += around(width, depth, lambda n: windows_from_afar(m, n, storeys, 6), at, (0, 180), 0.15)
    front = at[2] + depth / 2
    for s in range(1, storeys + 1):
        m.add(kit.box((width + 0.1, 0.14, depth + 1.0), (x, s * STOREY - 0.3, at[2]), trim))
    if storeys > 1 and m.chance.random() < 0.6:
        m.add(kit.box((width * 0.6, 1.0, 1.1), (x, STOREY + 0.3, front + 0.55), mix(paint, m.chance.choice(SIGNS), 0.35)))
    for shop in bays(width, 4):
        m.add(pane(2.8, 2.0, x + shop, 0, m.chance.choice(("slate", "charcoal", "dark_wood", "teal")), z=front + 0.08))
        m.add(pane(3.3, 0.65, x + shop, 2.05, m.chance.choice(SIGNS), "lamp", z=front + 0.1))
    if style == "pink" and m.chance.random() < 0.4:
        m.add(chhatri(2.4, (x, height, front - 1.8), paint, "cream"))
    elif m.chance.random() < 0.6:
        m.add(block(2.8, 2.3, 3.2, (x - width / 2 + 1.8, height, at[2] - 2), paint))
    m.add(tank((x + width / 4, height, at[2] - 1), m.chance.choice(("black", "black", "white", "blue"))))


def terrace(style, tallest):
    def recipe(m):
        settings(m)
        widths = m.chance.sample((7.0, 8.5, 9.5, 11.0), 4)
        x = -18
        for i, width in enumerate(widths):
            sides = (270,) if i == 0 else (90,) if i == 3 else ()
            house(m, x + width / 2, width - 0.3, m.chance.randint(max(1, tallest - 2), tallest), style, sides)
            x += width

    return recipe


def flats(width, depth, storeys, paint, accent):
    def recipe(m):
        height = storeys * STOREY + 0.8
        settings(m, height)
        solid(m, block(width, height, depth, paint=paint).painted("concrete", where=lambda p, n: n.y > 0.9))
        solid(m, block(4.4, height + 3, depth + 1.2, paint=accent))
        wide, frame = (2.0, 1.5), mix("white", accent, 0.15)
        m.add(around(width, depth, lambda n: windows(m, n, storeys, spacing=4.2, size=wide, trim=frame)))
        strips = lambda n: [pane(n * 0.86, 1.2, 0, s * STOREY + 1.1, *((LIT, "lamp") if m.chance.random() < 0.35 else (mix("glass", paint, 0.25),))) for s in range(storeys)]
        m.simple += around(width, depth, strips, gap=0.2)
        for s in range(1, storeys + 1, 1 if storeys < 9 else 3):
            m.add(kit.box((width + 0.9, 0.2, depth + 0.9), (0, s * STOREY - 0.25, 0), "white"))
        m.add(tank((width / 3, height, 0)) + tank((-width / 3, height, 1)))

    return recipe


for style in WALLS:
    for number, tallest in enumerate((2, 3, 4, 3) if style == "pastel" else (2, 3, 4), 1):
        named("town", f"terrace_{style}_{number}", terrace(style, tallest))
named("town", "flats_cream", flats(30, 13, 5, "cream", "terracotta"))
named("town", "flats_white", flats(26, 13, 7, "white", "teal"))
named("town", "flats_rose", flats(30, 13, 4, mix("pink", "cream", 0.5), "maroon"))
named("town", "tower_white", flats(21, 17, 19, "white", "sky"))
named("town", "tower_sand", flats(25, 16, 14, "plaster", "brick"))
named("town", "tower_blue", flats(19, 19, 26, mix("sky", "silver", 0.5), "navy"))


@kit.model
def shanties(m):
    """A lane of tin and tarpaulin, 30 m long."""
    settings(m, 3)
    for x in bays(30, 4.3):
        for z in (-2.6, 2.6):
            high, deep = m.chance.choice((2.3, 2.6, 4.6)), m.chance.uniform(4, 5)
            body = block(4, high, deep, (x, 0, z), m.chance.choice(WALLS["pastel"] + ("brick", "steel")))
            roof = m.chance.choice(("blue", "blue", "rust", "steel", "grey", "terracotta"))
            m.add(body + gable(4.3, deep + 0.6, 0.7, (x, high, z), roof))
            m.simple += body.painted(roof, where=lambda p, n: n.y > 0.9)
            m.add(around(4, deep, lambda n: [pane(0.9, 1.9, -0.8, 0, "dark_wood"), pane(0.8, 0.7, 0.9, 1.1, LIT, "lamp")], (x, 0, z), (0 if z > 0 else 180,)))


@kit.model
def railway_wall(m):
    """25 m of boundary wall, with painted advertisements."""
    settings(m, 2)
    solid(m, block(25, 3.0, 0.3, (0, -1, 0), "ivory"))
    for x in bays(25, 6.25):
        m.add(block(0.5, 3.3, 0.5, (x - 2.9, -1, 0), "brick"))
        if m.chance.random() < 0.7:
            paper, ink = mix(m.chance.choice(SIGNS), "white", 0.25), m.chance.choice(("marigold", "cream", "navy"))
            emblem = kit.plate(kit.circle(0.44, m.chance.choice((3, 4, 6, 10)), (x - 1.6, 1.1)), at=(0, 0, 0.24), paint=ink)
            m.add(pane(4.6, 1.2, x, 0.5, paper, z=0.2) + emblem + pane(2.6, 0.34, x + 0.55, 1.12, "white", z=0.24) + pane(1.9, 0.16, x + 0.2, 0.8, ink, z=0.24))


@kit.model
def hoarding(m, paper="marigold", emblem="red", ink="navy", corners=10):
    settings(m)
    for x in (-3.5, 3.5):
        solid(m, block(0.35, 7, 0.35, (x, 0, 0), "slate"))
    solid(m, kit.box((11, 4.6, 0.3), (0, 8.6, 0), "charcoal"))
    poster = pane(10.6, 4.2, 0, 6.5, paper, "lamp", 0.2) + kit.plate(kit.circle(1.6, corners, (3, 8.6)), at=(0, 0, 0.28), paint=emblem, material="lamp")
    poster += kit.join([pane(w, h, -4.6 + w / 2, y, c, "lamp", 0.28) for w, h, y, c in ((5.4, 0.9, 9.2, ink), (4, 0.45, 8.2, "white"), (4.8, 0.45, 7.3, "white"))])
    solid(m, poster + poster.turned(y=180))


named("town", "hoarding_blue", lambda m: hoarding(m, "blue", "white", "yellow", 3))
named("town", "hoarding_green", lambda m: hoarding(m, "green", "yellow", "cream", 6))
named("town", "hoarding_pink", lambda m: hoarding(m, "magenta", "marigold", "white", 4))


@kit.model
def street_lamp(m):
    m.far = 0
    m.add(kit.tube([(0, 0, 0), (0, 7.4, 0), (0, 8, 1.6)], 0.08, "silver", 4, caps=False))
    m.add(kit.box((0.4, 0.16, 0.9), (0, 7.95, 1.8), "lamp_white", material="lamp"), m.node("lamp", (0, 7.7, 1.8)))


def road_vehicle(m, length, width, wheels):
    settings(m, 1.5)
    for z in wheels:
        m.add(kit.cylinder(width * 0.2, width + 0.06, (0, width * 0.2, z), "x", "black", 8))
    m.simple += block(width - 0.1, width * 0.4, wheels[-1] - wheels[0] + width * 0.4, (0, 0, sum(wheels) / 2), "black").without(lambda p, n: n.y > 0.9)
    for x in (-0.33, 0.33):
        m.add(pane(0.3, 0.18, x * width, width * 0.36, "lamp_white", "lamp", length / 2 + 0.03))


def car(paint):
    def recipe(m):
        road_vehicle(m, 3.9, 1.6, (-1.2, 1.2))
        solid(m, kit.extrude([(-1.95, 0.3), (1.95, 0.3), (1.95, 0.8), (1.0, 0.95), (-1.95, 0.95)], 1.6, along="x", paint=paint))
        cabin = kit.extrude([(-1.7, 0.95), (0.95, 0.95), (0.35, 1.5), (-1.25, 1.5)], 1.45, along="x", paint="glass")
        solid(m, cabin.painted(paint, where=lambda p, n: n.y > 0.9))

    return recipe


for paint in ("white", "red", "yellow"):
    named("town", f"car_{paint}", car(paint))


@kit.model
def lorry(m):
    road_vehicle(m, 7.4, 2.4, (-2.2, 2.4))
    solid(m, block(2.4, 2.1, 2.0, (0, 0.6, 2.7), "orange") + block(2.45, 1.9, 5.3, (0, 0.9, -1), "yellow"))
    m.add(pane(2.0, 0.75, 0, 1.75, z=3.73) + block(2.5, 0.7, 1.9, (0, 2.7, 2.8), "red") + kit.box((2.5, 0.3, 5.36), (0, 1.7, -1), "green"))
    solid(m, kit.extrude([(-1.2, 2.8), (1.2, 2.8), (0.7, 3.5), (-0.7, 3.5)], 5.1, (0, 0, -1), paint="blue"))
    m.add(kit.box((2.46, 0.7, 1.0), (0, 2.1, 2.9), "glass"))
    m.simple += block(2.46, 0.75, 1.3, (0, 1.75, 3.1), "glass").without(lambda p, n: n.y > 0.9 or n.z < -0.9)


@kit.model
def traffic_island(m):
    """A round garden before a station, with a tall flag."""
    settings(m, 2)
    solid(m, kit.lathe([(7, 0), (7, 0.35), (6.5, 0.35)], (0, 0, 0), "white", 16))
    solid(m, kit.lathe([(6.5, 0.35), (3.4, 0.6), (0, 0.7)], (0, 0, 0), "deep_leaf", 16))
    m.add(kit.lathe([(4.4, 0.5), (3.9, 1.0), (3.4, 0.6)], (0, 0, 0), "marigold", 16))
    solid(m, block(1.8, 1.6, 1.8, paint="ivory") + beam((0, 1.6, 0), (0, 19, 0), 0.24, "white"))
    for i, paint in enumerate(("green", "white", "marigold")):
        solid(m, kit.two_sided(pane(5.4, 1.2, 2.85, 15.2 + 1.2 * i, paint)))
    m.add(kit.cylinder(0.45, 0.06, (2.85, 17, 0), "z", "blue", 10))
