"""Goods wagons. All run on the same four-wheeled bogies and are 13.8 m long over their couplers."""

import math

import kit
from palette import mix
from vehicles import running_gear
from vehicles.engine import add_large
from vehicles.shell import ENDS, window

LENGTH, WIDTH = 6.4, 1.52  # half of each, over the floor
BROWN = mix("brick", "rust", 0.55)


def frame(m, paint):
    """Sole bars, couplers, brake gear and everything else below the floor."""
    m.dusty, m.shade = (0.2, 2.6, 0.35), 0.5
    bars = kit.both(kit.box((0.1, 0.28, 2 * LENGTH - 0.12), (WIDTH - 0.14, 1.08, 0), paint))
    ends = kit.both(kit.box((2 * WIDTH - 0.1, 0.3, 0.1), (0, 1.08, LENGTH - 0.05), paint), "z")
    spine = kit.box((0.4, 0.36, 2 * LENGTH - 0.2), (0, 0.98, 0), "charcoal")
    cylinder = kit.cylinder(0.2, 0.9, (0.75, 0.75, 1.2), "z", "charcoal", sides=8)
    rim = [(WIDTH - 0.01, 0.95 + 0.2 * y, -1.6 + 0.2 * z) for y, z in kit.circle(1, 10)]
    wheel = kit.tube(rim + rim[:1], 0.022, "marigold", 3, caps=False) + kit.box(
        (0.02, 0.04, 0.4), (WIDTH - 0.01, 0.95, -1.6), "marigold"
    )
    rigging = kit.tube([(0.75, 0.7, 0.7), (0.3, 0.66, -2.6)], 0.03, "rust", 4)
    steps = [kit.box((0.14, 0.03, 0.4), (s * (WIDTH - 0.06), 0.55, s * (LENGTH - 0.3)), "rust") for s in (-1, 1)]
    steps += [
        kit.box((0.03, 0.5, 0.03), (s * WIDTH, 0.8, s * (LENGTH - 0.3) + d), "rust")
        for s in (-1, 1)
        for d in (-0.19, 0.19)
    ]
    m.add(bars + ends + spine)
    m.add(cylinder + wheel + rigging + kit.join(steps), fine=True)
    for end in ENDS:
        m.add(end(running_gear.hose((0.45, 0.95, LENGTH))), fine=True)
        running_gear.add_coupler(m, end, LENGTH + 0.5)
    m.simple += kit.box((2 * WIDTH - 0.2, 0.3, 2 * LENGTH), (0, 1.08, 0), paint)
    running_gear.add_bogies(m, running_gear.CASNUB, 4.5)


@kit.model
def wagon_covered(m):
    """Ribbed steel walls, a sliding door in the middle of each side, a low arched roof."""
    frame(m, BROWN)
    low, high, top = 1.2, 3.3, 3.75
    arch = [(WIDTH * math.cos(a), high + (top - high) * math.sin(a)) for a in (i * math.pi / 6 for i in range(7))]
    outline = [(-WIDTH, low), (WIDTH, low)] + arch
    body = kit.loft([[(x, y, z) for x, y in outline] for z in (-LENGTH, LENGTH)], BROWN)
    body = body.painted("grey", where=lambda c, n: c.y > high and abs(n.z) < 0.5)
    # Hollow, since stories load it through its doors.
    wall, lining = 0.07, mix("wood", "bark", 0.5)
    side = kit.plate(window(-LENGTH, LENGTH, low, high), [window(-1.08, 1.08, 1.3, 3.12)], wall, (WIDTH, 0, 0), "x", BROWN)
    end = kit.plate(outline, (), wall, (0, 0, LENGTH), paint=BROWN)
    ceiling = [(x * 0.95, y - wall) for x, y in arch]
    roof = kit.extrude(arch + ceiling[::-1], 2 * LENGTH, paint="grey", caps=False)
    floor = kit.box((2 * WIDTH - 0.1, 0.1, 2 * LENGTH - 0.1), (0, 1.25, 0), "wood")
    inside = lambda c, n: abs(c.x) < WIDTH - wall / 2 and abs(c.z) < LENGTH - wall / 2 and low < c.y < high + 0.2
    m.add((kit.both(side) + kit.both(end, "z")).painted(lining, where=inside) + roof + floor)
    m.simple += body + kit.both(kit.box((0.08, 1.98, 2.3), (WIDTH + 0.05, 2.22, 0), BROWN)).without(
        lambda c, n: abs(n.x) < 0.5
    )
    post = kit.box((0.06, high - low, 0.09), (WIDTH + 0.03, (low + high) / 2, 0), BROWN).without(
        lambda c, n: n.x < -0.5 or abs(n.y) > 0.5
    )
    m.add(
        kit.both(kit.repeat(post, [(0, 0, z) for z in (-6.35, -5.3, -4.25, -3.2, -2.15, 2.15, 3.2, 4.25, 5.3, 6.35)]))
    )
    m.add(kit.both(kit.box((0.06, 0.1, 2 * LENGTH), (WIDTH + 0.02, high - 0.03, 0), BROWN)))
    ribs = [kit.box((0.07, 2.0, 0.06), (x, 2.25, LENGTH + 0.03), BROWN) for x in (-0.9, -0.3, 0.3, 0.9)]
    m.add(kit.both(kit.join(ribs).without(lambda c, n: n.z < -0.5 or abs(n.y) > 0.5), "z"), fine=True)
    for side, hand in ((1, "right"), (-1, "left")):
        door = m.node(f"door_{hand}", (side * (WIDTH + 0.05), 2.2, 0))
        leaf = kit.box((0.06, 1.98, 2.3), (WIDTH + 0.07, 2.22, 0), BROWN)
        bars = [kit.box((0.05, 1.9, 0.07), (WIDTH + 0.12, 2.22, z), BROWN) for z in (-1.1, -0.36, 0.36, 1.1)]
        bars.append(kit.box((0.05, 0.08, 2.25), (WIDTH + 0.12, 2.2, 0), BROWN))
        bars.append(kit.box((0.05, 0.05, 0.4), (WIDTH + 0.16, 2.05, 0.6), "marigold"))
        shape = leaf + kit.join(bars).without(lambda c, n: n.x < -0.5)
        m.add(shape if side > 0 else shape.mirrored(), door)
    rail = kit.box((0.05, 0.06, 4.7), (WIDTH + 0.09, 1.2, 1.15), "charcoal")
    m.add(kit.both(rail) + kit.both(rail.moved(y=2.05)), fine=True)
    plate = kit.plate(
        [(4.6, 2.3), (5.0, 2.3), (5.0, 2.6), (4.6, 2.6)], at=(WIDTH + 0.01, 0, -0.05), facing="x", paint="cream"
    )
    m.add(kit.both(plate), fine=True)
    ladder = [kit.tube([(x, 1.25, LENGTH + 0.09), (x, 3.5, LENGTH + 0.09)], 0.018, "cream", 4) for x in (1.05, 1.38)]
    ladder += [kit.box((0.33, 0.025, 0.025), (1.215, 1.5 + i * 0.32, LENGTH + 0.09), "cream") for i in range(6)]
    ladder = kit.join(ladder).without(lambda c, n: n.z < -0.5 or abs(n.x) > 0.9)
    m.add(ladder + ladder.turned(y=180), fine=True)


@kit.model
def wagon_flat(m):
    """A planked deck with stakes; `load` marks where a payload stands."""
    frame(m, "teal")
    deck = 1.3
    planks = []
    for i in range(16):
        z = -LENGTH + (i + 0.5) * LENGTH / 8
        shade = m.chance.choice(("bark", "bark", "wood", "dark_wood"))
        planks.append(
            kit.box(
                (2 * WIDTH - 0.04, 0.07, LENGTH / 8 - 0.025),
                (0, deck - 0.035 + m.chance.uniform(-0.006, 0.006), z),
                shade,
            )
        )
    m.add(kit.join(planks))
    m.simple += kit.box((2 * WIDTH + 0.05, 0.16, 2 * LENGTH), (0, deck - 0.08, 0), "teal").painted(
        "wood", where=lambda c, n: n.y > 0.5
    )
    m.add(kit.both(kit.box((0.05, 0.16, 2 * LENGTH), (WIDTH, deck - 0.06, 0), "teal")))
    stake = kit.box((0.07, 0.62, 0.09), (WIDTH + 0.05, deck + 0.12, 0), "marigold")
    m.add(kit.both(kit.repeat(stake, [(0, 0, z) for z in (-5.6, -3.4, -1.15, 1.15, 3.4, 5.6)])))
    m.node("load", (0, deck, 0))


@kit.model
def wagon_open(m):
    """High ribbed sides, for coal and ore."""
    paint = mix("blue", "slate", 0.55)
    frame(m, paint)
    walls = kit.plate(
        window(-WIDTH, WIDTH, -LENGTH, LENGTH),
        [window(0.07 - WIDTH, WIDTH - 0.07, 0.07 - LENGTH, LENGTH - 0.07)],
        2.0,
        paint=paint,
    )
    add_large(m, walls.turned(x=-90).moved(y=3.2) + kit.box((2.9, 0.1, 12.7), (0, 1.25, 0), "rust"))
    posts = [kit.box((0.09, 2.0, 0.12), (WIDTH + 0.04, 2.2, i * 1.4 - 6.3), paint) for i in range(10)]
    doors = [kit.box((0.05, 1.1, 1.15), (WIDTH + 0.02, 1.8, z), "slate") for z in (-4.2, 0, 4.2)]
    m.add(kit.both(kit.join(posts, doors) + kit.box((0.14, 0.12, 2 * LENGTH), (WIDTH + 0.03, 3.2, 0), paint)))
    m.add(kit.both(kit.join([kit.box((3.0, 0.12, 0.1), (0, y, LENGTH + 0.04), paint) for y in (1.8, 2.5, 3.2)]), "z"))


@kit.model
def wagon_tank(m):
    frame(m, "black")
    half = [(1.38, 0.25), (1.38, 5.3), (1.2, 5.7), (0.7, 5.95), (0.05, 6.05)]
    barrel = kit.lathe([(r, -y) for r, y in half[::-1]] + half, paint="silver", sides=18).turned(x=90).moved(y=2.65)
    add_large(m, barrel.painted("orange", where=lambda c, n: abs(c.z) < 0.2))
    straps = [kit.cylinder(1.41, 0.1, (0, 2.65, z), "z", "charcoal", 18, caps=False) for z in (-4.5, 4.5)]
    saddles = [kit.box((2.3, 0.6, 0.5), (0, 1.5, z), "black") for z in (-4.5, 4.5)]
    dome = kit.cylinder(0.4, 0.3, (0, 4.1, 0), "y", "slate") + kit.box((1.5, 0.04, 1.8), (0, 4.04, 0), "charcoal")
    climb = lambda z: [(1.5, 1.1, z), (1.5, 3.1, z), (1.15, 3.7, z), (0.7, 4.05, z)]
    rungs = [kit.box((0.03, 0.03, 0.4), (1.5, 1.3 + i * 0.3, 0.7), "charcoal") for i in range(7)]
    ladder = kit.join([kit.tube(climb(z), 0.02, "charcoal", 4) for z in (0.5, 0.9)], rungs)
    m.add(kit.join(straps, saddles) + dome + kit.both(ladder))


@kit.model
def wagon_container(m):
    """A bare frame of girders with twist locks."""
    frame(m, "red")
    girder = [(-6.3, 1.3), (6.3, 1.3), (6.3, 1.0), (3.0, 1.0), (2.3, 0.55), (-2.3, 0.55), (-3.0, 1.0), (-6.3, 1.0)]
    add_large(m, kit.both(kit.extrude(girder, 0.16, (1.2, 0, 0), "x", "red")))
    for z in (-6.1, -3.0, 0, 3.0, 6.1):
        m.add(
            kit.box((2.9, 0.16, 0.3), (0, 1.21, z), "red")
            + kit.both(kit.box((0.12, 0.1, 0.2), (1.36, 1.33, z), "yellow"))
        )


@kit.model
def wagon_brake(m):
    """The guard's van: a cabin between two verandas."""
    frame(m, BROWN)
    roof = kit.extrude([(-1.55, 3.4), (1.55, 3.4), (1.0, 3.7), (0, 3.8), (-1.0, 3.7)], 8.4, paint="grey")
    add_large(
        m, kit.box((3.0, 0.1, 12.8), (0, 1.25, 0), "slate") + kit.box((2.7, 2.1, 4.4), (0, 2.35, 0), BROWN) + roof
    )
    panes = [kit.box((2.74, 0.6, 0.6), (0, 2.7, z), "glass") for z in (-1.2, 1.2)] + [
        kit.box((0.7, 1.85, 4.44), (0, 2.25, 0), "charcoal")
    ]
    posts = [
        kit.box((0.05, top - 1.3, 0.05), (1.42, 1.3, z), "cream", stand=True) for z, top in ((4.0, 3.4), (6.3, 2.3))
    ]
    rails = [
        kit.tube([(1.42, y, 2.2), (1.42, y, 6.2), (1.32, y, 6.3), (0, y, 6.3)], 0.022, "cream", 4) for y in (1.8, 2.3)
    ]
    m.add(kit.join(panes) + kit.both(kit.both(kit.join(posts, rails)), "z"))
    m.add(kit.box((0.26, 0.3, 0.16), (0, 2.1, -6.36), "black"))
    lens = kit.plate(kit.circle(0.095, 10), at=(0, 2.1, 6.445), paint="lamp_red", material="lamp")
    m.add(lens.turned(y=180), m.node("lamp_tail_rear"))
