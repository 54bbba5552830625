"""What Delhi is known by: its station front, its monuments and its metro."""

import math

import kit
from kit import mix
from landmarks.monuments import SANDSTONE, minaret
from landmarks.stations import clocks, wing
from town.lettering import letters
from town.masonry import LIT, arch, around, bays, beam, block, chhatri, dome, pane, settings, solid

RED = mix("brick", "red", 0.3)
BUFF = mix("sand", "terracotta", 0.25)
FRONTS = (0, 180)


def tricolour(at, pole, width):
    flag = kit.join([kit.two_sided(pane(width, width * 0.22, width / 2, pole - width * 0.22 * (3 - i), paint)) for i, paint in enumerate(("green", "white", "orange"))])
    wheel = kit.cylinder(width * 0.09, 0.1, (width / 2, pole - width * 0.33, 0), "z", "navy", 8)
    return (beam((0, 0, 0), (0, pole, 0), width * 0.05, "slate") + flag + wheel).moved(*at)


@kit.model
def new_delhi_station(m):
    """Cream over a red sandstone arcade, with the name along the roof in letters 6 m high."""
    m.node("floodlights")
    settings(m, 12)
    top = wing(m, 136, 19, 1, (0, 0, 0), SANDSTONE, "cream", 5.6, 0.3)
    solid(m, block(132, 12, 16, (0, top, 0), "cream") + kit.box((135, 0.7, 20), (0, top + 12, 0), SANDSTONE))
    glass = lambda: (LIT, "lamp") if m.chance.random() < 0.5 else ("glass",)
    solid(m, around(132, 16, lambda n: [pane(7, 2, x, top + 1.2 + 3.7 * s, *glass()) for s in range(3) for x in bays(n, 8)], gap=0.15))
    m.add(kit.join([block(0.5, 12, 17.4, (x, top, 0), "white") for x in bays(132, 4)]))
    top += 12.3
    for x, words, height, foot in ((37, "नई दिल्ली", 6.4, 1.2), (-37, "NEW DELHI", 5.3, 2.4)):
        solid(m, block(48, 10.6, 17, (x, top, 0), "navy").painted("concrete", where=lambda p, n: n.y > 0.9))
        for side in FRONTS:
            solid(m, letters(words, height, (0, top + foot, 8.8), "yellow").turned(y=side).moved(x=x))
    tall_arches = lambda n: [s for x in bays(n, 6.8) for s in (arch(5, 15, x, 2, "cream", pointed=0.35), arch(3.4, 13.4, x, 2.6, LIT, "lamp", 0.12, 0.35))]
    end_tower = block(9, top + 2, 20.4, paint=SANDSTONE) + around(9, 20.4, tall_arches, gap=0.15) + kit.box((10, 0.7, 21.4), (0, top + 2, 0), "cream")
    solid(m, kit.both((end_tower + chhatri(7, (0, top + 2, 0), SANDSTONE, "white")).moved(x=66)))
    solid(m, block(24, 29, 21, paint=SANDSTONE) + kit.box((26, 0.9, 22), (0, 29, 0), "cream"))
    solid(m, around(24, 21, lambda n: [arch(15, 19, 0, 0, "cream", pointed=0.35), arch(12, 16.6, 0, 0, LIT, "lamp", 0.15, 0.35)], sides=FRONTS, gap=0.15))
    solid(m, block(9, 8, 9, (0, 29, 0), "cream") + dome(5, (0, 37, 0), "white", 10, 0.3) + tricolour((0, 42, 0), 12, 9))
    clocks(m, 9, (0, 33.4, 0))
    solid(m, kit.join([chhatri(3.6, (i * 9.6, 29.4, k * 8), SANDSTONE, "white") for i in (-1, 1) for k in (-1, 1)]))


@kit.model
def india_gate(m):
    m.node("floodlights")
    settings(m, 20)
    opening = [(5, 0)] + [(5 * math.cos(a), 20 + 5 * math.sin(a)) for a in (i * math.pi / 8 for i in range(9))] + [(-5, 0)]
    solid(m, kit.plate([(-14, 0), (-14, 32), (14, 32), (14, 0)] + opening, thickness=11, at=(0, 0, 5.5), paint=BUFF))
    solid(m, kit.box((31.5, 1.4, 14.5), (0, 30.6, 0), "plaster") + block(26, 6, 10, (0, 32, 0), BUFF) + kit.box((27, 0.6, 11), (0, 38, 0), "plaster"))
    solid(m, block(19, 2, 8.6, (0, 38, 0), BUFF) + block(13, 1.6, 7.6, (0, 40, 0), BUFF) + kit.ball(3.6, (0, 41.6, 0), BUFF, squash=0.4))
    solid(m, kit.both(block(9.8, 4, 12, (9.6, 0, 0), SANDSTONE) + kit.box((9.8, 0.9, 12), (9.6, 19.4, 0), "plaster")))
    shade = mix(BUFF, "dark_wood", 0.35)
    front = letters("INDIA", 2.8, (0, 33.4, 5.2), "dark_wood", "paint") + kit.both(pane(4.6, 11, 9.5, 6, shade, z=5.65) + kit.plate(kit.circle(1.7, 10, (9.5, 25)), at=(0, 0, 5.65), paint=shade))
    solid(m, front + front.turned(y=180) + around(28, 11, lambda n: [arch(4.4, 12, 0, 4, shade)], sides=(90, 270), gap=0.15))


@kit.model
def flag_pole(m):
    m.far = 0
    m.add(tricolour((0, 0, 0), 16, 5))


@kit.model
def red_fort(m):
    """The Lahori Gate, and 240 m of wall."""
    m.node("floodlights")
    settings(m, 14)
    solid(m, block(240, 20, 7, (0, -2, 0), RED) + kit.box((240, 0.7, 8), (0, 14, 0), mix(RED, "cream", 0.25)))
    solid(m, around(240, 7, lambda n: [arch(3, 2.6, x, 18, RED, pointed=0.3) for x in bays(n, 4)], sides=FRONTS, gap=0).painted(RED, "leaf"))
    for x in (66, 118):
        solid(m, kit.both(kit.lathe([(8.4, -2), (7, 21), (8, 22)], (x, 0, 1), RED, 8) + chhatri(7.5, (x, 22, 1), RED, "white")))
    top = wing(m, 30, 18, 5, (0, 0, 2), RED, mix(RED, "cream", 0.4), 5, 0.35)
    solid(m, around(30, 18, lambda n: [arch(13, 19, 0, 0, "cream", pointed=0.4), arch(10.6, 17, 0, 0, "charcoal", z=0.15, pointed=0.4)], (0, 0, 2), FRONTS, 0.45))
    solid(m, kit.join([chhatri(2.7, (x, top, 9), RED, "white") for x in bays(23, 3.3)]) + kit.both(minaret(0.8, 37, (13, 0, 11), RED, "white")))
    bands = kit.join([kit.lathe([(7.3, y), (7.3, y + 0.6)], paint="cream", sides=8) for y in (9, 18, 27)])
    solid(m, kit.both((kit.lathe([(7, -2), (6.8, 30), (8, 31)], paint=RED, sides=8) + bands + chhatri(9, (0, 31, 0), RED, "white")).moved(21, 0, 5)))
    solid(m, tricolour((0, top, 2), 24, 12))


def striped(shape, paint, x, count):
    """Every other of `count` upright strips round the axis at x."""
    return shape.painted(paint, where=lambda p, n: int((math.atan2(p.z, p.x - x) + math.pi) / (2 * math.pi) * count) % 2)


@kit.model
def jama_masjid(m):
    """Three striped domes between two minarets, on a high plinth."""
    m.node("floodlights")
    settings(m, 14)
    solid(m, block(96, 10, 44, (0, -2, 4), RED))
    solid(m, kit.join([block(46 - 2.5 * i, 3 + i, 26 - 3 * i, (0, -2, 26), mix(SANDSTONE, "cream", 0.2 * (i % 2))) for i in range(8)]))
    solid(m, around(96, 44, lambda n: [arch(3.4, 5.4, x, 0.6, "charcoal", pointed=0.4) for x in bays(n, 6)], (0, 0, 4), gap=0.15))
    solid(m, block(76, 14, 22, (0, 8, 0), RED) + kit.box((77, 1.2, 23), (0, 21, 0), "white") + block(22, 25, 25, (0, 8, 0), RED))
    arcade = lambda n: [s for x in bays(n, 6.3) for s in (arch(5.2, 10, x, 8, "white", pointed=0.4), arch(3.8, 8.6, x, 8, "charcoal", z=0.15, pointed=0.4))]
    solid(m, around(76, 22, arcade, gap=0.15))
    solid(m, around(22, 25, lambda n: [pane(18, 23, 0, 8, "white"), arch(13, 19.5, 0, 8, LIT, "lamp", 0.15, 0.4)], sides=FRONTS, gap=0.15))
    for x, radius, foot in ((0, 11.5, 36), (-24, 8.4, 26), (24, 8.4, 26)):
        solid(m, kit.lathe([(radius * 0.84, 20), (radius * 0.84, foot)], (x, 0, 0), "white", 12) + striped(dome(radius, (x, foot, 0), "white", 24, 1), "silver", x, 24))
    solid(m, kit.both(striped(minaret(2.7, 52, (42, 8, 0), RED, "white"), "cream", 42, 8)))


@kit.model
def lotus_temple(m):
    """Three rings of nine marble petals."""
    m.node("floodlights")
    settings(m, 6)
    m.smooth, m.reach = 30, 8

    def petal(spine):
        """`spine` lists (radius, height, half width) from the foot to the tip."""
        return kit.two_sided(kit.loft([[(w, y, r - 0.55 * w), (0, y, r), (-w, y, r - 0.55 * w)] for r, y, w in spine], "white", closed=False), 0.15)

    inner = petal([(15, 3, 5), (17, 14, 6), (15, 24, 5.4), (10.5, 32, 3.4), (4.5, 38, 0.05)])
    middle = petal([(27, 3, 9), (27, 11, 8), (24.5, 19, 4.8), (20, 27, 0.05)])
    outer = petal([(25, 3, 9), (31, 8, 7), (36, 11, 3.6), (41, 12.5, 0.05)])
    for i in range(9):
        solid(m, inner.turned(y=40 * i) + middle.turned(y=40 * i + 20) + outer.turned(y=40 * i))
    solid(m, kit.lathe([(40, -2), (40, 1.5), (35, 1.5), (35, 3)], paint=SANDSTONE, sides=18) + kit.lathe([(20, 3), (18, 9)], paint=LIT, sides=9, material="lamp"))


@kit.model
def qutb_minar(m):
    """Five fluted storeys, and the ruined screen of arches at their foot."""
    m.node("floodlights")
    settings(m, 20)
    radius = lambda y: 7.2 - y * 0.075
    for i, (low, high) in enumerate(((0, 28), (28, 44), (44, 56), (56, 65), (65, 72))):
        paint = "ivory" if i >= 3 else SANDSTONE
        solid(m, striped(kit.lathe([(radius(low), low), (radius(high), high - 2)], paint=paint, sides=20), mix(paint, "dark_wood", 0.3), 0, 20))
        solid(m, kit.lathe([(radius(high), high - 2.4), (radius(high) + 1.5, high - 0.6), (radius(high) + 1.5, high + 0.6)], paint=BUFF))
    for x, high in ((20, 11), (31, 16), (42, 9)):
        opening = [(3, 0), (3, high * 0.55), (0, high * 0.82), (-3, high * 0.55), (-3, 0)]
        solid(m, kit.plate([(-5.5, 0), (-5.5, high), (1, high + 1), (5.5, high - 1), (5.5, 0)] + opening, thickness=2.4, at=(x, 0, 8), paint=BUFF))


DECK = 14  # the height of the metro's rails


def metro_deck(length):
    return kit.extrude([(-1.6, -2.2), (1.6, -2.2), (4.4, -0.6), (4.4, 0.9), (4, 0.9), (4, 0), (-4, 0), (-4, 0.9), (-4.4, 0.9), (-4.4, -0.6)], length, (0, DECK, 0), "x", "concrete")


def metro_pier(x):
    return kit.lathe([(1.1, -8), (1.1, DECK - 4.4), (2.3, DECK - 2.2)], (x, 0, 0), "concrete", 6)


@kit.model
def metro_viaduct(m):
    """30 m along x. The pieces overlap a little, so that curves show no gaps."""
    settings(m)
    m.stands = False
    solid(m, metro_deck(31.4) + metro_pier(0) + kit.both(pane(31.4, 0.5, 0, DECK, "blue", z=4.46), "z"))
    m.add(beam((0, DECK, 0), (0, DECK + 6, 0), 0.2, "slate") + beam((0, DECK + 5.6, -3), (0, DECK + 5.6, 3), 0.14, "slate"))


@kit.model
def metro_bridge(m):
    """A bowstring of 120 m along x, which carries the metro over the railway."""
    settings(m)
    m.stands = False
    bow = [(x, DECK + 24 * (1 - (x / 60) ** 2), 4.6) for x in range(-60, 61, 10)]
    hangers = [beam(top, (top[0], DECK, 4.6), 0.4, "white") for top in bow[1:-1]]
    solid(m, metro_deck(121) + kit.both(metro_pier(59)) + kit.both(kit.tube(bow, 0.9, "blue", 4) + kit.join(hangers), "z"))
    solid(m, kit.join([beam((x, y, -z), (x, y, z), 0.6, "blue") for x, y, z in bow[2:-2:2]]))


@kit.model
def metro_train(m):
    """Four steel cars with a red band, on the deck."""
    m.stands, m.fade = False, (0, 0, 1)
    for x in bays(80, 20):
        solid(m, kit.extrude([(-1.5, 0.3), (1.5, 0.3), (1.5, 3.6), (0.9, 4.2), (-0.9, 4.2), (-1.5, 3.6)], 19.4, (x, DECK, 2), "x", "silver"))
        side = lambda n: [pane(n, 0.5, 0, 1.5, "red")] + [pane(min(n - 0.6, 3), 1.1, u, 2.2, mix(LIT, "glass", 0.5), "lamp") for u in bays(n, 3.8)]
        solid(m, around(19.4, 3, side, (x, DECK, 2)))
