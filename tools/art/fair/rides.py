"""A fair. `fairground` is what stands still; `fair_rides` has the same origin and holds all that moves, so that it is
drawn in one piece. templates/scenery/fair.json moves its nodes."""

import math

import kit
from town.masonry import beam, block, hipped, solid

BRIGHT = ("red", "blue", "yellow", "green")
WHEEL, BOAT, RANGER = (0, 15, 0), (-27, 13, 0), (39, 11.5, 0)  # hubs
TOWER, TOWER_HEIGHT = 22, 32
RING = -48  # the middle of the tractor's round


def trestle(hub, spread, gap, paint):
    x, y, _ = hub
    legs = [beam((x + s * spread, 0, z * 1.8), (x, y, z), 0.45, paint) for s in (-1, 1) for z in (-gap, gap)]
    return kit.join(legs) + kit.cylinder(0.55, 2 * gap + 0.8, hub, "z", "marigold", 8, material="lamp")


@kit.model
def fairground(m):
    m.reach, m.shade = 0.5, 0.85
    solid(m, trestle(WHEEL, 6, 1.6, "white") + trestle(BOAT, 7, 2, "turquoise") + trestle(RANGER, 3, 1.8, "violet"))
    for x, width in ((WHEEL[0], 15), (BOAT[0], 17), (TOWER, 8), (RANGER[0], 9)):
        solid(m, block(width, 1.1, 8, (x, -0.6, 0), "maroon").painted("ivory", where=lambda p, n: n.y > 0.9))
    for i in range(8):
        solid(m, block(1.5, TOWER_HEIGHT / 8, 1.5, (TOWER, i * TOWER_HEIGHT / 8, 0), ("red", "white")[i % 2]))
    solid(m, kit.lathe([(1, 0), (2.2, 0.6), (2.2, 1.4), (0.1, 3.4)], (TOWER, TOWER_HEIGHT, 0), "marigold", 8, "lamp"))
    m.add(kit.join([beam((TOWER + s * 0.8, 1, 0.8), (TOWER + s * 0.8, TOWER_HEIGHT, 0.8), 0.16, "yellow") for s in (-1, 1)]).painted("yellow", "lamp"))
    m.add(kit.lathe([(1.6, -0.3), (1.9, 1.6), (0.1, 3.4)], (RING, 0, 0), "straw", 8))


def add_wheel(m, radius=12.5, seats=12):
    m.node("wheel", WHEEL)
    rim = [(x, y + WHEEL[1]) for x, y in kit.circle(radius, seats)]
    for i, ((x, y), (u, v)) in enumerate(zip(rim, rim[1:] + rim[:1])):
        for z in (-1.3, 1.3):
            m.add(beam((0, WHEEL[1], z), (x, y, z), 0.18, "white") + beam((x, y, z), (u, v, z), 0.3, "marigold").painted("marigold", "lamp"), "wheel")
        paint = BRIGHT[i % 4]
        seat = kit.cylinder(0.95, 0.9, (x, y - 1.6, 0), "y", paint, 8) + kit.lathe([(1.1, -0.6), (0.05, 0)], (x, y, 0), paint, 8)
        m.add(seat + beam((x, y, 0), (x, y - 1.6, 0), 0.1, "white"), m.node(f"seat_{i + 1}", (x, y, 0), "wheel"))


def add_boat(m):
    x, y, _ = BOAT
    arc = lambda radius, steps: [(x + radius * math.sin(a), y - radius * math.cos(a)) for a in (0.14 * i for i in steps)]
    hull = kit.extrude(arc(11.8, range(-3, 4)) + arc(10.2, range(4, -5, -1)), 2.8, paint="orange")
    trim = kit.join([kit.tube([(u, v, z) for u, v in arc(10.2, range(-4, 5))], 0.16, "yellow", 4, "lamp") for z in (-1.4, 1.4)])
    arms = kit.join([beam((x, y, z), (u, v, z), 0.25, "white") for u, v in arc(10.2, (-3, 3)) for z in (-1.3, 1.3)])
    riders = kit.join([kit.box((0.5, 0.9, 2), (u, v, 0), BRIGHT[i % 4]) for i, (u, v) in enumerate(arc(9.9, range(-2, 3)))])
    m.add(hull + trim + arms + riders, m.node("boat", BOAT))


def add_ranger(m):
    x, y, _ = RANGER
    arm = kit.box((0.8, 13.5, 0.8), (x, y - 2.4, 0), "magenta") + kit.box((2.6, 1.8, 1.6), (x, y + 4.6, 0), "yellow", material="lamp")
    car = kit.box((6, 1.7, 2), (x, y - 9.4, 0), "blue", 0.3) + kit.box((5.2, 0.5, 2.1), (x, y - 9.1, 0), "lamp_white", material="lamp")
    m.add(arm + car, m.node("ranger", RANGER))


def add_tractor(m):
    """It draws a trailer of children round a haystack, turning left."""
    x = RING + 7
    m.node("round", (RING, 0, 0))
    body = kit.box((0.8, 0.75, 1.9), (x, 1.1, 0.9), "red", 0.1) + kit.box((1.2, 0.5, 1), (x, 1.05, -0.3), "red") + kit.box((0.5, 0.7, 0.35), (x, 1.65, -0.3), "white")
    body += kit.ball(0.16, (x, 2.15, -0.3), "skin", 6, 4) + beam((x + 0.25, 1.4, 1.4), (x + 0.25, 2.3, 1.4), 0.09, "black") + hipped(1.4, 1.5, 0.15, (x, 2.5, -0.3), "marigold")
    body += kit.join([beam((x + s * 0.6, 1.2, -0.8), (x + s * 0.6, 2.5, -0.8), 0.06, "black") for s in (-1, 1)])
    body += beam((x, 0.7, -0.7), (x, 0.7, -1.8), 0.1, "black") + kit.box((1.7, 0.6, 2.4), (x, 1.2, -2.9), "blue")
    body += kit.join([kit.box((0.35, 0.55, 0.3), (x + (i % 2 - 0.5) * 0.8, 1.75, -2.2 - i * 0.45), BRIGHT[i]) for i in range(4)])
    m.add(body, "round")
    for name, radius, z in (("wheels_front", 0.42, 1.5), ("wheels_back", 0.72, -0.3), ("wheels_trailer", 0.45, -2.9)):
        wheel = lambda s: kit.cylinder(radius, 0.35, (x + s * 0.8, radius, z), "x", "black", 10) + kit.box((0.38, radius * 1.3, radius * 0.4), (x + s * 0.8, radius, z), "yellow")
        m.add(wheel(-1) + wheel(1), m.node(name, (x, radius, z), "round"))


@kit.model
def fair_rides(m):
    m.reach, m.shade, m.far, m.stands, m.fade = 0.3, 0.9, 0, False, (0, 0, 1)
    add_wheel(m)
    add_boat(m)
    add_ranger(m)
    add_tractor(m)
    gondola = kit.lathe([(1.1, 1), (2.7, 1.2), (2.7, 1.7), (1.9, 1.8), (1.9, 3), (1.1, 3.2)], (TOWER, 0, 0), "blue", 10)
    m.add(gondola + kit.cylinder(2, 0.3, (TOWER, 3, 0), "y", "yellow", 10, material="lamp"), m.node("gondola", (TOWER, 0, 0)))


@kit.model
def hot_air_balloon(m):
    m.reach, m.shade, m.far, m.stands = 0.3, 0.9, 0, False
    skin = kit.lathe([(1, 3.6), (3, 6.5), (5.6, 10.5), (6.4, 13.5), (5.6, 16.5), (3.2, 18.6), (0.05, 19.3)], paint="marigold", sides=16)
    gore = lambda p: int((math.atan2(p.z, p.x) + math.pi) / math.pi * 8) % 4
    m.add(skin.painted("red", where=lambda p, n: gore(p) == 0).painted("turquoise", where=lambda p, n: gore(p) == 2))
    m.add(kit.box((1.5, 1.1, 1.5), paint="thatch", stand=True) + kit.join([beam((x, 1, z), (x, 3.7, z), 0.06, "dark_wood") for x in (-0.7, 0.7) for z in (-0.7, 0.7)]))


@kit.model
def sky_lantern(m):
    """A twentieth of its size: the festival scales its lanterns by 20."""
    m.reach, m.shade, m.far, m.stands, m.fade = 0.001, 1, 0, False, (0, 0, 1)
    m.add(kit.lathe([(0.012, 0), (0.022, 0.04), (0.016, 0.055), (0.001, 0.06)], paint="orange", sides=6, material="lamp"))
