"""What the stations of the Kashmir line are known by, and the mountains that stand over them."""

import kit
from kit import mix
from landmarks.halls import FRONTS, ribbons, streamlined, vaulted
from landmarks.hills import SUNK, faceted, ramp, wobble
from landmarks.stations import wing
from town.masonry import LIT, around, bays, beam, block, dome, gable, hipped, named, pane, settings, solid
from village.kashmir import TIN, WALNUT, steep

STONE = mix("slate", "sand", 0.45)
CONCRETE = mix("concrete", "white", 0.25)


# Stations ------------------------------------------------------------------------------------------------------------


def chalet(width, wall, roof, gables, storeys=1):
    """One steep roof over all, a gable at each x in `gables`, and a gallery along both fronts."""

    def recipe(m):
        settings(m, 10)
        top = wing(m, width, 13, storeys, (0, 0, 0), wall, WALNUT)
        solid(m, steep(width + 4, 19, 9.5, (0, top, 0), roof, WALNUT))
        for x in gables:
            high = wing(m, 9, 17.5, storeys + 1, (x, 0, 0), wall, WALNUT)
            solid(m, steep(21, 12, 7.5, (0, 0, 0), roof, WALNUT).turned(y=90).moved(x, high, 0))
            m.add(around(9, 17.5, lambda n: [pane(2.4, 2.2, 0, high + 0.8, LIT, "lamp")], (x, 0, 0), FRONTS, 1.9))
        m.add(kit.join([beam((x, 0, z), (x, top, z), 0.4, WALNUT) for x in bays(width + 3, 4.4) for z in (-8.8, 8.8)]))

    return recipe


named("landmarks", "hall_banihal", chalet(50, STONE, mix("slate", "blue", 0.15), (-15, 15)))
named("landmarks", "hall_wood", chalet(44, mix("wood", "sand", 0.35), TIN[0], (0,), 2))


@kit.model
def hall_srinagar(m):
    """A hall under a green roof in three tiers with a spire, as the valley's old shrines have it."""
    m.node("floodlights")
    settings(m, 14)
    wall = mix("brick", "sand", 0.45)
    for s in (-1, 1):
        top = wing(m, 34, 14, 2, (s * 27, 0, 0), wall, WALNUT)
        solid(m, hipped(38, 19, 6, (s * 27, top, 0), TIN[0], (20, 2)))
        solid(m, kit.lathe([(0.6, 6), (0.05, 10)], (s * 27, top, 0), "marigold", 5))
    y, size = wing(m, 21, 21, 3, (0, 0, 0), wall, WALNUT), 21
    for _ in range(3):
        solid(m, hipped(size + 7, size + 7, 4.6, (0, y, 0), TIN[0], (size - 5, size - 5)))
        y, size = y + 4.6, size - 6
        solid(m, block(size, 2.6, size, (0, y, 0), WALNUT))
        m.add(around(size, size, lambda n: [pane(1.1, 1.5, x, 0.5, LIT, "lamp") for x in bays(n, 2)], (0, y, 0)))
        y += 2.4
    solid(m, hipped(size + 3, size + 3, 7, (0, y, 0), TIN[0], (0.9, 0.9)) + kit.lathe([(0.7, 7), (0.3, 11), (0.8, 11.6), (0.05, 15)], (0, y, 0), "marigold", 6))


@kit.model
def hall_army(m):
    """Barrel roofs in field green, and the colours of the regiment."""
    vaulted(54, 3, mix("sand", "leaf", 0.25), mix("leaf", "slate", 0.5))(m)
    for x in bays(54, 18):
        m.add(around(5, 22, lambda n: [kit.plate(kit.circle(1.7, 5), paint="red"), kit.plate(kit.circle(0.8, 8), at=(0, 0, 0.1), paint="yellow")], (x, 11.6, 0), FRONTS, 0.3))


named("landmarks", "hall_cement", streamlined(46, 2, CONCRETE, mix("sky", "slate", 0.4), 12))


@kit.model
def hall_dam(m):
    """Ribs of concrete that lean like the dam's own, with a band of blue glass between them."""
    settings(m, 12)
    top = ribbons(m, 58, 15, 2, (0, 0, 0), CONCRETE, "white")
    rib = kit.extrude([(6.5, 0), (12, 0), (7.2, top + 6), (6.5, top + 6)], 1.3, along="x", paint=CONCRETE)
    solid(m, kit.join([kit.both(rib.moved(x), "z") for x in bays(56, 8)]))
    solid(m, kit.box((60, 1, 17), (0, top + 5.6, 0), mix("blue", "teal", 0.4)) + block(57, 5, 14, (0, top, 0), "glass"))


@kit.model
def hall_bat_factory(m):
    """Brick under a red roof, and a cricket bat as tall as the house on each front."""
    chalet(46, mix("brick", "sand", 0.3), TIN[1], (-17,))(m)
    blade = kit.box((3, 11, 0.7), (0, 5.5, 0), mix("sand", "cream", 0.5), bevel=0.25) + kit.box((2.2, 2.6, 0.05), (0, 7, 0.38), "red")
    bat = blade + kit.lathe([(0.45, 10.8), (0.5, 16.5)], paint="navy", sides=8) + kit.ball(1.2, (4.2, 1.2, 0.4), "red")
    solid(m, kit.join([bat.turned(z=-9).moved(6, 0.5, 10.4).turned(y=turn) for turn in FRONTS]))


# Works and places ----------------------------------------------------------------------------------------------------


@kit.model
def great_dam(m):
    """A wall across the valley, with water leaping from its gates. 360 m show; its ends lie in the hills."""
    settings(m, 60)
    m.far, height, half = 0, 74, 245
    wall = kit.extrude([(-9, -20), (52, -20), (7, 58), (7, height), (-9, height)], 2 * half, along="x", paint=CONCRETE)
    m.add(wall.painted(mix("concrete", "slate", 0.25), where=lambda p, n: n.y < 0.8 and n.z > 0.3))
    for x in range(-140, 141, 20):
        m.add(kit.extrude([(8, 56), (58, -20), (62, -20), (13, 60), (13, height + 5), (8, height + 5)], 3, (x, 0, 0), "x", mix("concrete", "white", 0.5)))
    for x in (-50, -30, -10, 10, 30, 50):
        fall = [(11, 62), (30, 34), (57, -4), (76, 1)]
        foam = kit.loft([[(x - 7, y + 1.4, z), (x + 7, y + 1.4, z)] for z, y in fall], "white", closed=False)
        m.add(kit.facing(foam, (0, 0.4, 1)))
        m.add(kit.box((13, 9, 2), (x, height - 5, 9.5), mix("blue", "steel", 0.4)))
    m.add(kit.box((2 * half, 1.2, 0.6), (0, height + 0.6, 7), "white") + block(12, 16, 14, (-70, height - 2, 0), "white") + block(12, 16, 14, (70, height - 2, 0), "white"))
    m.add(kit.join([hipped(15, 17, 4, (x, height + 14, 0), TIN[2]) for x in (-70, 70)]))
    m.add(block(120, 15, 22, (0, 0, 96), "ivory") + gable(122, 25, 5, (0, 15, 96), TIN[2]) + around(120, 22, lambda n: [pane(5, 8, x, 3, LIT, "lamp") for x in bays(n, 10)], (0, 0, 96)))


@kit.model
def cement_works(m):
    """The preheater's tower, a kiln on its piers, and silos white with dust."""
    settings(m, 20)
    pale = mix("concrete", "white", 0.5)
    solid(m, kit.join([kit.lathe([(8, 0), (8, 30), (1, 33)], (x, 0, 0), pale, 12) for x in (-44, -26, -8)]) + kit.box((58, 3, 4), (-24, 33, 0), mix("sky", "slate", 0.4)))
    for y in range(0, 60, 12):
        solid(m, kit.box((17, 1, 17), (26, y + 11.5, 0), "silver"))
        m.add(kit.lathe([(2.6, 2), (3.4, 9)], (23, y, 3), "white", 8) + kit.lathe([(2.6, 2), (3.4, 9)], (30, y, -3), "steel", 8))
    solid(m, kit.join([beam((26 + x, 0, z), (26 + x, 60, z), 1, mix("sky", "slate", 0.4)) for x in (-8, 8) for z in (-8, 8)]))
    solid(m, kit.tube([(34, 14, 8), (34, 9, 74)], 3, mix("rust", "dust", 0.4), 10))
    m.add(kit.join([block(7, y, 3, (34, 0, z), pale) for z, y in ((20, 10), (42, 8.4), (64, 6.8))]))
    solid(m, kit.lathe([(3, 0), (1.9, 78)], (46, 0, -6), "white", 8) + kit.lathe([(2.2, 66), (2.1, 72)], (46, 0, -6), "red", 8))
    solid(m, beam((-4, 32, 0), (20, 52, 0), 3, mix("sky", "slate", 0.4)))


@kit.model
def timber_mosque(m):
    """Cedar logs under a tiered roof with a spire."""
    m.node("floodlights")
    settings(m, 8)
    solid(m, block(12, 7, 12, (0, -1, 0), mix("brick", "sand", 0.4)))
    m.add(around(12, 12, lambda n: [pane(1.6, 3.2, x, 1, LIT, "lamp") for x in bays(n, 3.4)]))
    solid(m, hipped(16, 16, 3, (0, 6, 0), TIN[0], (9, 9)) + block(8, 2, 8, (0, 8.8, 0), WALNUT) + hipped(11, 11, 3, (0, 10.6, 0), TIN[0], (5, 5)))
    solid(m, block(4, 2.4, 4, (0, 13.4, 0), WALNUT) + hipped(5.6, 5.6, 5, (0, 15.6, 0), TIN[0]) + kit.lathe([(0.3, 5), (0.05, 8)], (0, 15.4, 0), "marigold", 5))


@kit.model
def barrack(m):
    """A round-roofed hut of the camp."""
    settings(m, 4)
    roof = [(4.4, 0), (4.1, 1.9), (2.9, 3.6), (0, 4.5), (-2.9, 3.6), (-4.1, 1.9), (-4.4, 0)]
    solid(m, kit.extrude(roof, 16, along="x", paint=mix("leaf", "slate", 0.4)).painted("cream", where=lambda p, n: abs(n.x) > 0.9))
    m.add(around(8, 16, lambda n: [pane(1.4, 2.2, 0, 0, "maroon"), pane(1, 1, -2.4, 1.1, LIT, "lamp"), pane(1, 1, 2.4, 1.1, LIT, "lamp")], sides=FRONTS).turned(y=90))
    m.add(block(0.7, 2.2, 0.7, (-4, 4, 0), "slate"))


@kit.model
def watch_tower(m):
    settings(m, 8)
    solid(m, kit.join([beam((x * 1.3, -1, z * 1.3), (x, 9, z), 0.35, WALNUT) for x in (-1.8, 1.8) for z in (-1.8, 1.8)]))
    solid(m, block(5, 1.2, 5, (0, 9, 0), mix("leaf", "slate", 0.4)) + hipped(6.4, 6.4, 2.4, (0, 12.6, 0), TIN[0]))
    m.add(kit.join([beam((x, 10, z), (x, 12.7, z), 0.25, WALNUT) for x in (-2.2, 2.2) for z in (-2.2, 2.2)]))


def stacked(length, radius, rows, paint, end):
    """Trunks or clefts in a heap, their ends towards +z."""

    def recipe(m):
        m.far, m.smooth = 0, 40
        for row in range(rows):
            for i in range(2 * rows - row):
                x = (i - (2 * rows - row - 1) / 2) * 2 * radius
                log = kit.cylinder(radius, length * m.chance.uniform(0.92, 1), (x, radius * (1 + 1.74 * row), 0), "z", paint, 6)
                m.add(log.painted(end, where=lambda p, n: abs(n.z) > 0.9))

    return recipe


named("works", "willow_logs", stacked(7, 0.42, 4, "bark", mix("sand", "cream", 0.5)))
named("works", "willow_clefts", stacked(2.4, 0.4, 5, mix("sand", "cream", 0.4), mix("sand", "cream", 0.7)))


# Mountains -----------------------------------------------------------------------------------------------------------


def peak(seed, length, depth, height, forest):
    """A range with sharp ridges: cedar at its foot up to `forest`, then rock, then snow that never melts."""

    def recipe(m):
        m.far, m.smooth, m.reach, m.shade, m.fade = 0, 20, 40, 0.75, (0, 0, 1)
        dark, rock = mix(mix("deep_leaf", "dry_grass", 0.2), "slate", 0.35), mix("slate", "violet", 0.1)

        def top(x):
            summit = 1 - abs(2 * x / length) ** 1.5
            return height * summit * (0.72 + 0.62 * wobble(x, 0, length / 5, seed) + 0.3 * abs(wobble(x, 3, length / 13, seed)))

        def rise(x, z):
            across = abs(2 * z / depth)
            ribs = 0.3 * height * wobble(x + 0.25 * z, z * 0.22, length / 15, seed + 2) * across * (1 - across) * 2.4
            return top(x) * (1 - across) ** 1.15 + ribs + SUNK * max(across, abs(2 * x / length)) ** 6

        def paint(p, n):
            line = forest + 0.16 * height * wobble(p.x, p.z, 90, seed)
            ground = mix(mix(dark, mix("leaf", "dry_grass", 0.3), 0.2 + 0.4 * wobble(p.x, p.z, 50)), mix(rock, "grey", 0.3 + 0.5 * wobble(p.x, p.y, 40)), ramp(line - 12, line + 18, p.y))
            return mix(ground, "white", ramp(0.46, 0.6, p.y / height + 0.24 * (n.y - 0.6) + 0.1 * wobble(p.x, p.z, 45)))

        m.add(faceted(kit.ground(length, depth, 36, 16, rise), paint))

    return recipe


named("landmarks", "snow_range_1", peak(3, 1000, 520, 330, 90))
named("landmarks", "snow_range_2", peak(8, 900, 460, 260, 110))
named("landmarks", "snow_range_3", peak(15, 760, 480, 380, 80))
