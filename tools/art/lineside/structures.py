"""Bridges, tunnels, crossings and the railway's own buildings. The rails' tops lie in y = 0 and run along z. Pieces
for the double line are centred between its tracks, which lie at x = -2.65 and 2.65."""

import math

import kit
from kit import mix
from station.escalator import escalator
from station.platform import BRIDGE, stairs, stairs_from_afar
from town.masonry import LIT, around, bays, beam, block, hipped, named, pane, settings, solid

HALF = 6.4  # of a deck; the masts stand on it
STONE = mix("grey", "dust", 0.45)


def hanging(m):
    m.stands, m.reach, m.shade, m.fade = False, 1.2, 0.7, (-8, 0, 0.85)


def deck(length, paint="concrete"):
    return kit.box((2 * HALF, 0.7, length), (0, -1.2, 0), paint)


def pier(z, top=-1.5):
    return kit.extrude(kit.rounded(2 * HALF, 2.4, 1.1, 2), 14, (0, top - 7, z), "y", STONE)


def joint(z, top):
    """A pillar on each side over a pier: where the line climbs, the next span lies a little higher."""
    return kit.both(block(0.8, top + 2.6, 1.0, (HALF + 0.05, -2.6, z), mix("concrete", "grey", 0.6)))


@kit.model
def girder_span(m):
    """25 m of plate girders, with the pier at its start."""
    hanging(m)
    paint = mix("red", "rust", 0.5)
    solid(m, deck(25) + pier(-12.5) + kit.both(kit.box((0.4, 2.2, 24.8), (HALF, -1.3, 0), paint)) + joint(-12.5, 1.1))
    m.add(kit.both(kit.join([kit.box((0.7, 2.2, 0.14), (HALF, -1.3, z), paint) for z in bays(25, 2.5)])))
    m.add(kit.both(beam((HALF, 0.9, -12.5), (HALF, 0.9, 12.5), 0.08, "white") + kit.join([beam((HALF, -0.2, z), (HALF, 0.9, z), 0.07, "white") for z in bays(25, 2.5)])))


@kit.model
def truss_span(m):
    """50 m of through truss, clear of the wires, with the pier at its start."""
    hanging(m)
    paint, high, x = mix("steel", "sky", 0.25), 9.6, HALF + 0.2
    solid(m, deck(50, "slate") + pier(-25) + kit.both(kit.box((0.6, 1.3, 49.6), (x, -0.9, 0), paint) + beam((x, high, -18.75), (x, high, 18.75), 0.65, paint)))
    for i in range(4):
        a = -25 + 12.5 * i
        solid(m, kit.both(beam((x, -0.5, a), (x, high, a + 6.25), 0.55, paint) + beam((x, high, a + 6.25), (x, -0.5, a + 12.5), 0.55, paint)))
        m.add(kit.both(beam((x, -0.5, a + 6.25), (x, high, a + 6.25), 0.28, paint)))
        solid(m, beam((-x, high, a + 6.25), (x, high, a + 6.25), 0.5, paint))
        if i < 3:
            m.add(kit.both(beam((-x, high, a + 6.25), (x, high, a + 18.75), 0.25, paint)))


@kit.model
def viaduct_span(m):
    """25 m: one stone arch between two half piers, 45 m deep."""
    hanging(m)
    m.fade = (-30, 0, 0.75)
    ring = [(10.5 * math.cos(a), -13.5 + 10.5 * math.sin(a)) for a in (i * math.pi / 8 for i in range(9))]
    outline = [(-12.5, -45), (-12.5, -0.85), (12.5, -0.85), (12.5, -45), (10, -45)] + ring + [(-10, -45)]
    solid(m, kit.plate(outline, thickness=2 * HALF, at=(HALF, 0, 0), facing="x", paint=STONE, rim=mix(STONE, "charcoal", 0.25)))
    solid(m, kit.both(kit.box((0.5, 1.5, 25), (HALF + 0.1, -0.35, 0), "ivory")) + joint(-12.5, 0.7))


def bore():
    return [(6.9, -1.2)] + [(6.9 * math.cos(a), 5.6 + 4.4 * math.sin(a)) for a in (i * math.pi / 8 for i in range(9))] + [(-6.9, -1.2)]


HILL = [(-34, 4), (-24, 14), (-12, 17.5), (0, 18.5), (12, 17.5), (24, 14), (34, 4)]  # closes the cutting over a tunnel


@kit.model
def tunnel(m):
    """25 m of lining."""
    m.stands, m.reach, m.shade, m.fade = False, 0.1, 1, (0, 0, 1)
    lining = kit.loft([[(x, y, z) for x, y in bore()] for z in (-13, 13)], mix("charcoal", "black", 0.5), closed=False)
    solid(m, lining.flipped())
    # A rib over the joint, through which daylight would show in curves.
    rib = kit.loft([[(x * size, 5 + (y - 5) * size, 12.4) for x, y in bore()] for size in (0.97, 1.1)], "charcoal", closed=False)
    solid(m, kit.two_sided(rib))
    m.add(kit.both(kit.box((0.2, 0.25, 1.4), (6.6, 4.4, 0), "lamp_white", material="lamp")))


def tunnel_hill(growth, bare):
    """25 m of the ground over a tunnel, with patches of `growth` on `bare` earth. It meets its neighbours on HILL."""

    def recipe(m):
        m.stands, m.reach, m.shade, m.fade = False, 0.1, 1, (0, 0, 1)
        profile = [p for a, b in zip(HILL, HILL[1:]) for p in (a, ((a[0] + b[0]) / 2, (a[1] + b[1]) / 2))] + HILL[-1:]
        phase = m.chance.uniform(-14, 14)

        def ring(z, swell):
            rise = lambda x: swell * m.chance.uniform(-0.3, 0.6)
            return [(x + swell * m.chance.uniform(-1.5, 1.5), y + rise(x), z) for x, y in profile]

        rings = [ring(z, swell) for z, swell in ((-13.5, 0), (-7, 0.7), (0, 1), (7, 0.7), (13.5, 0))]
        hill = kit.facing(kit.loft(rings, growth, closed=False), (0, 1, 0))
        patches = lambda p: mix(growth, bare, 0.25 + 0.25 * math.sin(p.x * 0.3 + phase * math.cos(p.z * math.pi / 27)))
        solid(m, hill.painted(patches, "earth"))

    return recipe


for number in (1, 2, 3):
    named("lineside", f"tunnel_hill_green_{number}", tunnel_hill(mix("deep_leaf", "bark", 0.2), mix("deep_leaf", "bark", 0.45)))
    named("lineside", f"tunnel_hill_dry_{number}", tunnel_hill(mix("leaf", "dark_wood", 0.45), mix("dust", "bark", 0.6)))


@kit.model
def tunnel_portal(m):
    """Faces +z."""
    m.stands, m.reach, m.shade, m.fade = False, 2, 0.7, (-1, 14, 0.8)
    solid(m, kit.plate([(-34, -1.2)] + HILL + [(34, -1.2)] + bore(), thickness=1.5, at=(0, 0, 0.4), paint=mix(STONE, "soil", 0.3)))
    solid(m, kit.plate([(-11, -1.2), (-11, 13), (11, 13), (11, -1.2)] + bore(), thickness=1, at=(0, 0, 1.4), paint=STONE))
    solid(m, kit.box((24, 0.9, 2), (0, 13.2, 1), "ivory") + kit.both(block(2, 15.6, 2.2, (10.6, -1.2, 1.2), STONE)))
    m.add(kit.tube([(x * 1.09, y * 1.06, 1.4) for x, y in bore()], 0.55, "ivory", 4) + pane(4, 1.2, 0, 11.3, "yellow", z=1.5))


def crossing_road(m):
    """A road 7 m wide along x, the posts of its barriers, and the keeper's hut."""
    settings(m, 2)
    m.stands = False
    solid(m, kit.extrude([(-16, -1.0), (16, -1.0), (7, -0.04), (-7, -0.04)], 7, paint=mix("slate", "charcoal", 0.4)))
    post = block(0.5, 2.4, 0.5, (8.5, -1, 4.1), "white")
    solid(m, post + post.turned(y=180))
    solid(m, block(3.4, 4.6, 3.4, (11, -2, 8), "cream") + hipped(4.4, 4.4, 1.3, (11, 2.6, 8), "terracotta"))
    m.add(around(3.4, 3.4, lambda n: [pane(1.2, 1.0, 0, 0.9, LIT, "lamp")], (11, 0, 8)))


def barrier():
    """Lowered over half of the road's width, with its weight behind the post."""
    stripes = kit.join([kit.box((0.16, 0.16, 1), (8.5, 1, 3.5 - i), "black" if i % 2 else "yellow") for i in range(8)])
    lamp = kit.cylinder(0.35, 0.2, (8.5, 1, 0), "x", "lamp_red", 8, material="lamp")
    return stripes + lamp + kit.box((0.4, 0.5, 0.9), (8.5, 1, 4.9), "black")


@kit.model
def level_crossing(m):
    """Its barriers are always down."""
    crossing_road(m)
    m.add(barrier() + barrier().turned(y=180))
    bar = beam((8.5, 1, 4), (8.5, 1, -4), 0.22, "yellow")
    m.simple += bar + bar.turned(y=180)


@kit.model
def manned_crossing(m):
    """The barriers are the nodes gate_1 and gate_2. They turn about x: 0 is down, 75 is up."""
    crossing_road(m)
    m.far = 0
    for name, way in (("gate_1", 0), ("gate_2", 180)):
        hinge = (8.5, 1, 4.1) if way == 0 else (-8.5, 1, -4.1)
        m.add(barrier().turned(y=way), m.node(name, hinge, turn=(0, way, 0)))
    aerial = kit.tube([(12, 2.8, 9), (12, 5.2, 9)], 0.04, "grey", 6)
    m.add(aerial + kit.join([kit.box((0.9 - 0.12 * i, 0.03, 0.03), (12, 5.1 - 0.22 * i, 9), "grey") for i in range(4)]))


@kit.model
def road_bridge(m):
    """A road over the line, with its ramps: 240 m along x."""
    hanging(m)
    level = lambda x: 10.2 - 13 * max(0, (abs(x) - 20) / 100) ** 1.15
    xs = list(range(-120, 121, 20))
    strip = lambda low, high, width, z, paint: kit.loft([[(x, level(x) + y, z + w) for w, y in ((width, low), (-width, low), (-width, high), (width, high))] for x in xs], paint)
    solid(m, strip(-1.3, 0, 4.6, 0, "concrete").painted("slate", where=lambda p, n: n.y > 0.9) + strip(-0.2, 1, 0.15, 4.7, "white") + strip(-0.2, 1, 0.15, -4.7, "white"))
    for x in (11, 32, 53, 74):
        solid(m, kit.both(block(1.5, level(x) + 5, 6, (x, -6, 0), "concrete")))
    m.add(kit.both(pane(16, 1.7, 0, 9.2, "yellow", z=4.95) + pane(11, 0.5, 0, 9.8, "navy", z=5.02), "z"))


@kit.model
def signal_cabin(m):
    settings(m, 5)
    solid(m, block(8, 4, 4.4, paint="brick") + block(8.4, 2.8, 4.8, (0, 4, 0), "cream") + hipped(10, 6.4, 1.8, (0, 6.8, 0), "terracotta"))
    m.add(around(8.4, 4.8, lambda n: [pane(1.2, 1.4, x, 5, LIT, "lamp") for x in bays(n, 1.6)]) + around(8, 4.4, lambda n: [pane(3.4, 0.8, 0, 2.8, "yellow")]))
    m.add(beam((4.6, 0, 2), (4.6, 4, -2), 0.7, "slate"))


@kit.model
def footbridge_stairs(m):
    """From a platform about x = 0 up to the spans, which begin in z = 0; an escalator runs beside the steps."""
    m.reach = 0.8
    m.add(stairs(0) + escalator(1.9) + kit.both(kit.box((0.26, BRIDGE, 0.26), (1.1, BRIDGE / 2, 2.45), "teal")))
    m.simple = stairs_from_afar(0, escalator=1.2)


@kit.model
def footbridge_span(m):
    """10 m of roofed walkway along x, between z = 0 and 2.6."""
    hanging(m)
    solid(m, kit.box((10, 0.3, 2.6), (0, BRIDGE - 0.15, 1.3), "concrete") + kit.join([kit.box((10, 1.1, 0.08), (0, BRIDGE + 0.35, z), "teal") for z in (0, 2.6)]))
    solid(m, kit.extrude([(-0.3, 2.45), (1.3, 3.05), (2.9, 2.45)], 10, (0, BRIDGE, 0), "x", "terracotta").painted("cream", where=lambda p, n: n.y < -0.9))
    m.simple += kit.join([kit.box((0.25, 2.5, 0.25), (x, BRIDGE, 1.3), "teal", stand=True) for x in (-2.5, 2.5)])
    for z in (0, 2.6):
        m.add(kit.box((10, 0.08, 0.12), (0, BRIDGE + 0.95, z), "yellow") + kit.join([beam((x, BRIDGE, z), (x + s * 1.25, BRIDGE + 2.45, z), 0.08, "teal") for x in bays(10, 2.5) for s in (-1, 1)]))
    m.add(kit.box((1.2, 0.06, 0.2), (0, BRIDGE + 2.38, 1.3), "lamp_white", material="lamp"))


@kit.model
def yard_light(m):
    m.reach, m.far = 0.3, 0
    m.add(kit.lathe([(0.3, 0), (0.14, 22)], paint="silver", sides=5))
    m.add(kit.cylinder(1.1, 0.45, (0, 22, 0), "y", "lamp_white", 6, material="lamp"))
