"""What a train without brakes meets on the line. Each thing has its middle at the origin, for it flies and tumbles."""

import kit
from kit import mix

APPLE, STRAW = mix("red", "orange", 0.15), mix("straw", "marigold", 0.35)


def light(m):
    m.far, m.stands, m.reach, m.shade = 0, False, 0.5, 0.6


@kit.model
def apple_crate(m):
    """1.1 m wide, 0.7 m high, full to the brim."""
    light(m)
    wood = ("wood", mix("wood", "sand", 0.35), mix("wood", "bark", 0.3))
    boards = [kit.box((1.1, 0.17, 0.04), (0, y, s * 0.4), m.chance.choice(wood)) for s in (-1, 1) for y in (-0.25, -0.03, 0.19)]
    boards += [kit.box((0.04, 0.17, 0.76), (s * 0.53, y, 0), m.chance.choice(wood)) for s in (-1, 1) for y in (-0.25, -0.03, 0.19)]
    posts = [kit.box((0.07, 0.68, 0.07), (x * 0.5, 0, z * 0.36), wood[2]) for x in (-1, 1) for z in (-1, 1)]
    m.add(kit.join(boards + posts) + kit.box((1.04, 0.5, 0.76), (0, -0.06, 0), "dark_wood"))
    apples = []
    for i in range(5):
        for k in range(3):
            at = (-0.4 + 0.2 * i + m.chance.uniform(-0.03, 0.03), 0.24 + m.chance.uniform(0, 0.06), -0.24 + 0.24 * k + m.chance.uniform(-0.03, 0.03))
            apples.append(kit.ball(0.12, at, m.chance.choice((APPLE, APPLE, mix(APPLE, "marigold", 0.35), mix("leaf", "marigold", 0.4))), 7))
    m.add(kit.join(apples))


@kit.model
def oil_barrel(m):
    """0.62 m across and 0.95 m high, with a white band."""
    light(m)
    profile = [(0.0, -0.475), (0.3, -0.475), (0.31, -0.45), (0.29, -0.43), (0.29, -0.17), (0.31, -0.15), (0.29, -0.13)]
    half = profile + [(r, -y) for r, y in profile[::-1]]
    barrel = kit.lathe(half, paint=mix("blue", "teal", 0.3), sides=14)
    m.add(barrel.painted("white", where=lambda c, n: abs(c.y) < 0.12 and abs(n.y) < 0.5))


@kit.model
def hay_bale(m):
    """1.4 m long, 0.65 m high, tied twice."""
    light(m)
    m.add(kit.box((1.4, 0.65, 0.7), (0, 0, 0), STRAW, bevel=0.07))
    m.add(kit.join([kit.box((0.05, 0.68, 0.73), (x, 0, 0), mix("bark", "orange", 0.3), bevel=0.03) for x in (-0.36, 0.36)]))
    stalks = []
    for i in range(26):
        at = (m.chance.uniform(-0.66, 0.66), m.chance.uniform(-0.28, 0.3), m.chance.choice((-0.36, 0.36)))
        stalks.append(kit.box((0.24, 0.025, 0.02), (0, 0, 0), mix(STRAW, m.chance.choice(("white", "bark")), 0.3)).turned(z=m.chance.uniform(-60, 60)).moved(*at))
    m.add(kit.join(stalks))


@kit.model
def barrier_board(m):
    """2.6 m of red and white: the line is closed."""
    light(m)
    m.add(kit.join([kit.box((0.325, 0.3, 0.05), (-1.1375 + 0.325 * i, 0, 0), "red" if i % 2 else "white") for i in range(8)]))


@kit.model
def barrier_post(m):
    light(m)
    m.add(kit.box((0.12, 1.5, 0.12), (0, 0, 0), "wood") + kit.box((0.14, 0.1, 0.9), (0, -0.7, 0), "dark_wood"))


@kit.model
def hand_cart(m):
    """A bed of 2.2 by 1.3 m on two tall wheels, its shafts towards +z. Its deck is 0.25 m above the middle."""
    light(m)
    wood, rim = mix("wood", "orange", 0.25), mix("blue", "teal", 0.4)
    m.add(kit.join([kit.box((0.2, 0.06, 2.2), (-0.55 + 0.22 * i, 0.22, 0), mix(wood, "bark", m.chance.uniform(0, 0.35))) for i in range(6)]))
    m.add(kit.both(kit.box((0.06, 0.28, 2.2), (0.67, 0.36, 0), rim) + kit.tube([(0.5, 0.14, 0.9), (0.42, 0.1, 2.3)], 0.05, wood, 5)))
    m.add(kit.cylinder(0.05, 1.7, (0, 0, 0), "x", "slate", 8))
    for x in (-0.82, 0.82):
        hoop = [(0.56 * kit.math.cos(a), 0.56 * kit.math.sin(a)) for a in (kit.math.pi * i / 9 for i in range(18))]
        m.add(kit.tube([(x, b, c) for b, c in hoop + hoop[:1]], 0.05, rim, 4))
        m.add(kit.join([kit.box((0.05, 1.1, 0.06), (0, 0, 0), wood).turned(x=30 * i).moved(x=x) for i in range(6)]) + kit.cylinder(0.1, 0.14, (x, 0, 0), "x", rim, 8))


@kit.model
def brake_panel(m):
    """Five sockets in an arc above the place of the loose cables, 3.1 m wide, its middle at the origin; it faces +z."""
    m.far, m.stands, m.reach = 0, False, 0.5
    frame = mix("charcoal", "steel", 0.25)
    m.add(kit.box((3.1, 1.62, 0.14), (0, 0, -0.1), frame, bevel=0.05) + kit.box((2.9, 1.42, 0.02), (0, 0, -0.02), mix("silver", "sand", 0.2)))
    m.add(kit.join([kit.cylinder(0.04, 0.03, (x, y, 0.0), "z", "slate", 6) for x in (-1.36, 1.36) for y in (-0.62, 0.62)]))
    for x, y, paint in ((-1.2, 0.04, "yellow"), (-0.72, 0.4, "red"), (0, 0.5, "green"), (0.72, 0.4, "red"), (1.2, 0.04, "yellow")):
        m.add(kit.cylinder(0.19, 0.06, (x, y, 0.02), "z", paint, 20) + kit.cylinder(0.115, 0.02, (x, y, 0.06), "z", "black", 16))
    m.add(kit.join([kit.box((0.14, 0.05, 0.02), (-0.76 + 0.19 * i, 0.0, 0.0), "marigold" if i % 2 else "black") for i in range(9)]))
