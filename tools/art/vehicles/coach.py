"""Passenger coaches: one shell with four doors, fitted out as an open-windowed sleeper or an air-conditioned coach."""

import math

import kit
from palette import mix
from vehicles import running_gear
from vehicles.hull import Hull, Livery, pane

FOOT, FLOOR, EAVE, TOP = 1.0, 1.28, 3.25, 4.02
LENGTH, WIDTH = 11.6, 1.6  # half of each
BOGIE = 7.45
PITCH = 1.86  # from one bay to the next
DOOR = (10.32, 11.06)  # a doorway's ends along the side


HULL = Hull(WIDTH, LENGTH, 0.08, lambda x, y, z: (x, y, z))
CORNERS = HULL.folds(1)


def rectangle(z1, z2, low, high, side=1):
    """An outline on the right or left side, between two places along it."""
    a, b = sorted((side * HULL.at(z1), side * HULL.at(z2)))
    return [(a, low), (b, low), (b, high), (a, high)]


def bays():
    """The middles of the bays in the front half."""
    return [PITCH * (i + 0.5) for i in range(5)]


def shell(paint, windows):
    """The front half's body with its doorways and windows; `windows` are (z1, z2, low, high)."""
    ends = [(-HULL.end, FOOT), (HULL.end, FOOT), (HULL.end, EAVE), (-HULL.end, EAVE)]
    holes = [rectangle(*w, side) for w in [(*DOOR, FLOOR, 3.2), *windows] for side in (-1, 1)]
    flat = kit.plate(ends, holes, 0.06, rim="silver").cut("x", CORNERS)
    flat = flat.without(lambda c, n: n.z < -0.5 and abs(c.x) < HULL.side)
    flat = flat.painted("cream", where=lambda c, n: n.z < -0.5)
    under = [HULL.place((u, FOOT, 0)) for u in (-HULL.end, *sorted(CORNERS), HULL.end)]
    return HULL.wrap(HULL.liveried(flat, paint)) + kit.sheet(under[::-1], "black") + roof(paint)


def roof(paint):
    """An arch over the front half, lined with cream, closed at its end."""
    arch = [(WIDTH * math.cos(a), EAVE + (TOP - EAVE) * math.sin(a)) for a in (i * math.pi / 12 for i in range(13))]
    outside = kit.loft([[(x, y, z) for x, y in arch] for z in (0, LENGTH)], "silver", closed=False)
    gable = kit.sheet([(x, y, LENGTH) for x, y in arch])
    gable = gable.mapped("skin", lambda p, n: paint.on_front(-p.x, p.y))
    return outside + outside.flipped().painted("cream").moved(y=-0.02) + gable


def doors(m, paint, end, turn, window):
    """Door leaves, hinged on the side of the coach's end."""
    for hand, side in (("right", 1), ("left", -1)):
        opening = rectangle(*window, side)
        leaf = kit.plate(rectangle(*DOOR, FLOOR, 3.2, side), [opening], 0.04, rim="silver").moved(z=-0.03)
        leaf = HULL.liveried(leaf.painted("cream", where=lambda c, n: n.z < -0.5), paint) + pane(opening, -0.05)
        hinge = running_gear.point(turn, (side * (WIDTH - 0.05), FLOOR, DOOR[1]))
        m.add(turn(HULL.wrap(leaf)), m.node(f"door_{end}_{hand}", hinge))


def entrance():
    """Handrails and steps at the doorways, the gangway to the next coach."""
    rails = [
        kit.tube(
            [(HULL.at(z), 1.45, 0), (HULL.at(z), 1.45, 0.06), (HULL.at(z), 2.5, 0.06), (HULL.at(z), 2.5, 0)],
            0.016,
            "yellow",
            4,
            caps=False,
        )
        for z in (DOOR[0] - 0.1, DOOR[1] + 0.1)
    ]
    rails = HULL.wrap(kit.join(rails))
    steps = [kit.box((0.2, 0.03, 0.66), (WIDTH - 0.12, y, sum(DOOR) / 2), "steel") for y in (0.5, 0.78)]
    steps += [kit.box((0.16, 0.62, 0.03), (WIDTH - 0.12, 0.75, z), "charcoal") for z in DOOR]
    bellows = kit.plate(
        [(-0.72, 1.22), (0.72, 1.22), (0.72, 3.42), (-0.72, 3.42)],
        [[(-0.4, 1.3), (0.4, 1.3), (0.4, 3.2), (-0.4, 3.2)]],
        0.17,
        (0, 0, LENGTH + 0.17),
        paint="charcoal",
    )
    way = kit.sheet(
        [
            (-0.45, 1.25, LENGTH + 0.03),
            (0.45, 1.25, LENGTH + 0.03),
            (0.45, 3.25, LENGTH + 0.03),
            (-0.45, 3.25, LENGTH + 0.03),
        ],
        "slate",
    )
    hoses = running_gear.hose((0.5, 0.95, LENGTH - 0.05)) + running_gear.hose((-0.5, 0.95, LENGTH - 0.05), -0.1)
    return kit.both(rails + kit.join(steps)) + bellows + way + hoses


def inside(cloth, lit="cream"):
    """The front half's bays as seen through the windows: a partition, three tiers across, two along the other side."""
    shape = kit.sheet(
        [(-1.5, FLOOR, 0), (-1.5, FLOOR, LENGTH - 0.1), (1.5, FLOOR, LENGTH - 0.1), (1.5, FLOOR, 0)], "slate"
    )
    for z in bays():
        wall = kit.plate([(-1.52, FLOOR), (0.5, FLOOR), (0.5, 3.5), (-1.52, 3.5)], paint=lit)
        shape += wall.moved(z=z + PITCH / 2) + wall.flipped().moved(z=z + PITCH / 2 - 0.004)
        for s in (-1, 1):
            for y, unseen in ((1.72, -1), (3.0, 1)):
                berth = kit.box((1.95, 0.08, 0.6), (-0.52, y, z + s * (PITCH / 2 - 0.34)), cloth)
                shape += berth.without(lambda c, n: n.y * unseen > 0.5 or n.z * s > 0.5 or n.x < -0.5)
            back = kit.box((1.95, 0.55, 0.08), (-0.52, 2.1, z + s * (PITCH / 2 - 0.06)), cloth)
            shape += back.without(lambda c, n: n.y < -0.5 or n.z * s > 0.5 or n.x < -0.5)
        for y, unseen in ((1.72, -1), (2.9, 1)):
            berth = kit.box((0.55, 0.08, PITCH - 0.1), (1.22, y, z), cloth)
            shape += berth.without(lambda c, n: n.y * unseen > 0.5 or abs(n.z) > 0.5 or n.x > 0.5)
    end = kit.plate([(-1.52, FLOOR), (1.52, FLOOR), (1.52, 3.5), (-1.52, 3.5)], paint=lit)
    return shape + end.moved(z=9.7) + end.flipped().moved(z=9.68)


def bogie(m, name, z, first):
    node = m.node(name, (0, 0.6, z))
    frame = [
        (-1.75, 0.5),
        (-1.7, 0.66),
        (-0.85, 0.68),
        (-0.55, 0.5),
        (0.55, 0.5),
        (0.85, 0.68),
        (1.7, 0.66),
        (1.75, 0.5),
        (1.0, 0.46),
        (0.6, 0.34),
        (-0.6, 0.34),
        (-1.0, 0.46),
    ]
    outside = kit.extrude(frame, 0.14, (1.12, 0, 0), "x", "slate")
    for axle in (-1.28, 1.28):
        outside += kit.box((0.2, 0.26, 0.3), (1.12, 0.46, axle), "charcoal")
        outside += kit.cylinder(0.1, 0.08, (1.24, 0.46, axle), "x", "marigold", sides=8)
        outside += running_gear.spring((1.14, 0.58, axle), 0.2, 0.12)
    outside += kit.join([running_gear.spring((1.12, 0.48, s * 0.28), 0.5, 0.14) for s in (-1, 1)])
    outside += kit.tube([(1.24, 0.92, -0.1), (1.2, 0.42, 0.75)], 0.035, "silver", 5)
    middle = kit.box((1.9, 0.22, 1.3), (0, 0.62, 0), "black")
    m.add((kit.both(outside.without(lambda c, n: n.x < -0.4)) + middle).moved(z=z), node)
    for i, axle in enumerate((1.28, -1.28)):
        wheels = m.node(f"wheels_{first + i}", (0, 0.4575, z + axle), node)
        m.add(running_gear.wheelset(0.4575, flanges=False).moved(0, 0.4575, z + axle), wheels)


def underfloor():
    """Water tanks, batteries and air between the bogies."""
    boxes = [
        ((0.8, 0.55, 1.7), (0.95, 0.72, 1.6), "slate"),
        ((0.8, 0.6, 1.2), (0.95, 0.7, -0.4), "charcoal"),
        ((0.7, 0.5, 1.9), (0.98, 0.75, -2.6), "slate"),
    ]
    shape = kit.join([kit.box(size, at, paint) for size, at, paint in boxes])
    shape += kit.cylinder(0.17, 1.2, (1.15, 0.78, 3.6), "z", "charcoal", sides=8)
    return shape + shape.turned(y=180)


def from_afar(paint, windows, door_window):
    """The front half in the distance: no openings, but dark panes on the walls."""
    flat = kit.plate([(-HULL.end, FOOT), (HULL.end, FOOT), (HULL.end, EAVE), (-HULL.end, EAVE)]).cut(
        "x", HULL.folds(1)[::2]
    )
    flat = HULL.liveried(flat, paint)
    panes = [
        kit.plate(rectangle(*w, side), paint="black").moved(z=0.02) for w in [*windows, door_window] for side in (-1, 1)
    ]
    gear = running_gear.from_afar(BOGIE, (-1.28, 1.28), 0.4575, 3.4)
    boxes = kit.box((2.5, 0.55, 4.6), (0, 0.74, 2.3), "slate").without(lambda c, n: abs(n.y) > 0.5)
    bellows = kit.box((1.44, 2.2, 0.17), (0, 2.32, LENGTH + 0.085), "charcoal").without(lambda c, n: n.z < -0.5)
    return (
        HULL.wrap(flat + kit.join(panes))
        + roof(paint).without(lambda c, n: n.y < 0 and abs(n.z) < 0.5)
        + gear
        + boxes
        + bellows
    )


def lights(m, turn, windows):
    """What shows at night instead of the bays: warm panes behind the windows, and here and there somebody's outline."""
    somebody = [
        (-0.19, 0),
        (0.19, 0),
        (0.17, 0.14),
        (0.06, 0.2),
        (0.1, 0.29),
        (0.07, 0.4),
        (-0.07, 0.4),
        (-0.1, 0.29),
        (-0.06, 0.2),
        (-0.17, 0.14),
    ]
    for window in windows:
        for side in (-1, 1):
            glow = mix("lamp_yellow", "lamp_white", m.chance.uniform(0.3, 0.8))
            pane = rectangle(*window, side)
            flat = kit.plate(pane, paint=glow, material="lamp").moved(z=-0.08)
            if m.chance.random() < 0.35:
                x = (pane[0][0] + pane[1][0]) / 2 + m.chance.uniform(-0.08, 0.08)
                outline = [(x + px, pane[0][1] + py) for px, py in somebody]
                flat += kit.plate(outline, paint="black", material="lamp").moved(z=-0.07)
            m.add(turn(HULL.wrap(flat)), "lamp_windows")


def build(m, paint, windows, door_window, cloth):
    """What both kinds have in common."""
    paint.save(m)
    m.dusty, m.reach = (0.2, 1.5, 0.25), 0.7
    m.node("lamp_windows", hidden=True)
    for end, turn in running_gear.ENDS:
        m.add(turn(shell(paint, windows) + entrance() + inside(cloth)))
        doors(m, paint, end, turn, door_window)
        running_gear.add_coupler(m, end, turn, LENGTH - 0.4)
        m.simple += turn(from_afar(paint, windows, door_window))
        lights(m, turn, windows)
    m.add(underfloor())
    bogie(m, "bogie_front", BOGIE, 1)
    bogie(m, "bogie_rear", -BOGIE, 3)


def stripes(base, band, words, number):
    """The express livery's family look: a light band along the windows, edged in marigold."""
    paint = Livery(HULL, FOOT, EAVE, base)
    paint.band("side", 0, 1.12, "charcoal")
    paint.band("side", 1.12, 1.17, "marigold")
    paint.band("side", 2.0, 2.94, band, -10.1, 10.1)
    paint.band("side", 1.9, 1.95, "marigold", -10.1, 10.1)
    for s in (-1, 1):
        paint.text("side", (s * 9.6, 1.55), number, 0.2, band)
    paint.text("side", (-2.5, 1.55), words, 0.17, band)
    paint.text("side", (2.5, 1.55), "TARVALO", 0.2, band, "NotoSans-BoldItalic")
    return paint


@kit.model
def coach_sleeper(m):
    """Open windows behind bars; some have their shutters down."""
    windows = [(z + s * 0.42 - 0.3, z + s * 0.42 + 0.3, 2.08, 2.76) for z in bays() for s in (-1, 1)]
    build(m, stripes("blue", "cream", "SLEEPER CLASS", "S 4"), windows, (10.5, 10.88, 2.2, 2.8), "turquoise")
    for _, turn in running_gear.ENDS:
        for side in (-1, 1):
            bars = []
            for z1, z2, low, high in windows:
                bars += [
                    kit.plate(rectangle(z1, z2, low + h, low + h + 0.018, side), paint="silver")
                    for h in (0.12, 0.25, 0.38, 0.51)
                ]
                if m.chance.random() < 0.3:
                    shutter = kit.plate(
                        rectangle(z1, z2, low + m.chance.choice((0.0, 0.34)), high, side), paint="silver"
                    )
                    bars += [shutter.moved(z=-0.02), shutter.flipped().moved(z=-0.022)]
            m.add(turn(HULL.wrap(kit.join(bars).moved(z=-0.02))), fine=True)
    vents = [
        kit.box((0.3, 0.1, 0.4), (x, TOP - 0.03, z), "silver")
        for z in (-9, -6.4, -3.8, -1.2, 1.2, 3.8, 6.4, 9)
        for x in (-0.45, 0.45)
    ]
    m.add(kit.join(vents), fine=True)


@kit.model
def coach_air_conditioned(m):
    """Sealed wide windows, cooling units on the roof."""
    windows = [(z - 0.62, z + 0.62, 2.1, 2.78) for z in bays()]
    build(m, stripes("maroon", "ivory", "AC 3 TIER", "B 2"), windows, (10.5, 10.88, 2.2, 2.8), "blue")
    for _, turn in running_gear.ENDS:
        m.add(turn(HULL.wrap(kit.join([pane(rectangle(*w, side)) for w in windows for side in (-1, 1)]))))
        cooler = kit.box((1.7, 0.3, 2.3), (0, TOP - 0.02, 9.2), "grey", bevel=0.06)
        fans = [kit.cylinder(0.34, 0.04, (0, TOP + 0.14, 9.2 + s * 0.55), "y", "charcoal", sides=12) for s in (-1, 1)]
        m.add(turn(cooler + kit.join(fans)))
