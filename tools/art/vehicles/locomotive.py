"""The electric locomotive for express trains: six axles, two cabs, one face that people know from afar."""

import math

import kit
from vehicles import running_gear
from vehicles.hull import Hull, Livery, pane

FLOOR, EAVE, ROOF = 1.02, 3.42, 3.80
LENGTH, WIDTH = 9.72, 1.54  # half of each
WAIST = 2.12  # the nose's crest
LEAN = 0.7  # how far the windscreen leans back


def form(x, v, z):
    """The nose leans back above and below its crest, the cab narrows towards it, the roof is rounded."""
    near = max(0, min(1, (z - LENGTH + 1.9) / 1.9))
    tip = max(0, min(1, (z - LENGTH + 0.9) / 0.9))
    if v <= EAVE:
        y, inset = v, 0
        back = 0.16 * (WAIST - v) / (WAIST - FLOOR) if v < WAIST else LEAN * (v - WAIST) / (EAVE - WAIST)
    else:
        turn = min(1, (v - EAVE) / 0.6) * math.pi / 2
        y, inset = EAVE + (ROOF - EAVE) * math.sin(turn), 1 - math.cos(turn)
        back = LEAN + 0.16 * math.sin(turn) + 0.25 * inset
    return x * (1 - 0.07 * tip) * (1 - 0.3 * inset), y, z - back * near


HULL = Hull(WIDTH, LENGTH, 0.3, form)
BENDS = [s * HULL.at(LENGTH - back) for s in (-1, 1) for back in (0.9, 1.9)]  # where the cab begins to narrow and lean


def emblem(paint, at):
    """A wheel between three-feathered wings."""
    x, y = at
    for s in (-1, 1):
        for i, length in enumerate((0.42, 0.34, 0.24)):
            top = y + 0.06 - i * 0.05
            paint.area(
                "front",
                [(x, top), (x + s * length, top), (x + s * (length - 0.05), top - 0.032), (x, top - 0.032)],
                "marigold",
            )
    paint.disc("front", at, 0.1, "red")
    paint.disc("front", at, 0.085, "cream")
    paint.disc("front", at, 0.05, "red")
    paint.disc("front", at, 0.022, "cream")


def livery():
    """Vermilion with a cream sash that sweeps round the nose."""
    paint = Livery(HULL, FLOOR, EAVE, "red")
    paint.band("side", 0, 1.28, "charcoal")
    paint.band("side", 1.28, 1.34, "marigold")
    for s in (-1, 1):
        # the sash runs level along the side and dives to the nose's crest
        sash = [
            (0, 1.72),
            (s * 6.2, 1.72),
            (s * 7.7, 1.5),
            (s * 12, 1.5),
            (s * 12, 2.06),
            (s * 8.1, 2.06),
            (s * 6.6, 2.3),
            (0, 2.3),
        ]
        paint.area("side", sash, "cream")
        paint.line("side", [(0, 2.37), (s * 6.62, 2.37), (s * 8.12, 2.13), (s * 12, 2.13)], "marigold", 0.05)
        paint.area("side", [(s * 8.55, 2.32), (s * 12, 2.32), (s * 12, 3.5), (s * 9.15, 3.5)], "charcoal")
    for s in (-5.4, -3.6, -1.8, 0, 1.8, 3.6, 5.4):
        paint.line("side", [(s, 1.34), (s, 3.42)], "maroon", 0.012)
    paint.text("side", (-4.5, 2.01), "TARVALO", 0.3, "red", "NotoSans-BoldItalic")
    paint.text("side", (-0.9, 2.01), "तारवालो", 0.3, "red", "NotoSansDevanagari-Bold")
    paint.text("side", (4.5, 2.01), "30412", 0.3, "red")
    paint.band("front", 0, 1.28, "charcoal")
    paint.band("front", 1.28, 1.34, "marigold")
    for s in (-1, 1):
        paint.area("front", [(0, 1.38), (s * 1.3, 1.5), (s * 1.3, 2.06), (0, 1.8)], "cream")
        paint.line("front", [(0, 1.87), (s * 1.3, 2.13)], "marigold", 0.05)
    paint.text("front", (0, 1.53), "30412", 0.13, "red")
    emblem(paint, (0, 2.2))
    paint.band("front", 2.32, 3.5, "charcoal")
    return paint


PAINT = livery()

SCREEN = [(0.06, 2.46), (1.14, 2.46), (1.16, 2.52), (1.1, 3.22), (1.04, 3.28), (0.06, 3.28)]
CAB_WINDOW = [(HULL.at(z), y) for z, y in ((8.95, 2.42), (8.2, 2.42), (8.2, 3.12), (8.8, 3.12), (8.95, 2.95))]
DOOR = [(HULL.at(z), y) for z, y in ((7.85, 1.2), (7.2, 1.2), (7.2, 3.14), (7.85, 3.14))]
DOOR_WINDOW = [(HULL.at(z), y) for z, y in ((7.72, 2.42), (7.33, 2.42), (7.33, 3.02), (7.72, 3.02))]


def mirror(outline):
    return [(-x, y) for x, y in outline[::-1]]


def shell():
    """Half of the painted body, with its openings."""
    top = EAVE + 0.6
    outline = [(-HULL.end, FLOOR), (HULL.end, FLOOR), (HULL.end, top), (-HULL.end, top)]
    holes = [SCREEN, mirror(SCREEN), CAB_WINDOW, mirror(CAB_WINDOW), DOOR, mirror(DOOR)]
    flat = kit.plate(outline, holes, 0.06, rim="black")
    flat = flat.without(lambda c, n: n.z < -0.5 and (abs(c.x) > HULL.at(6.9) or c.y > EAVE))
    flat = flat.painted("ivory", where=lambda c, n: n.z < -0.5)
    flat = flat.cut("x", HULL.folds() + BENDS)
    flat = flat.cut("y", [WAIST, EAVE, EAVE + 0.2, EAVE + 0.4])
    flat = HULL.liveried(flat, PAINT)
    flat = flat.painted("grey", "paint", lambda c, n: c.y > EAVE and n.z > 0.5)
    return HULL.wrap(flat)


def inside():
    """The cab as seen through its windows."""
    low, high, back, front = 1.3, EAVE + 0.02, 6.9, 8.9
    room = kit.box((2.7, high - low, front - back), (0, (low + high) / 2, (front + back) / 2), "grey").flipped()
    room = room.without(lambda c, n: abs(n.x) > 0.5 or n.z < -0.5)
    room = room.painted("slate", where=lambda c, n: n.y > 0.5)
    desk = kit.box((2.5, 0.95, 0.55), (0, 1.78, 9.05), "slate", bevel=0.04)
    seat = kit.box((0.5, 0.12, 0.5), (0, 1.95, 8.1), "black")
    rest = kit.box((0.48, 0.75, 0.12), (0, 2.4, 7.85), "black").turned(x=-8, about=(0, 2, 7.85))
    return room + desk + kit.both((seat + rest).moved(x=0.62))


def deck():
    """The flat roof between the rounded edges, and the floor's underside."""
    round_it = [-HULL.end, *sorted(HULL.folds() + BENDS), HULL.end]
    ring = [HULL.place((u, EAVE + 0.6, 0)) for u in round_it]
    under = [HULL.place((u, FLOOR, 0)) for u in round_it]
    return kit.sheet(ring, "grey") + kit.sheet(under[::-1], "black")


def grille(z, width=1.74):
    """An air intake: a dark frame full of slats."""
    x, y, height = HULL.at(z), 2.91, 0.7
    frame = kit.box((width, height, 0.05), (x, y, 0.0), "charcoal")
    slats = [
        kit.plate(
            [
                (-width / 2 + 0.05, -0.035),
                (width / 2 - 0.05, -0.035),
                (width / 2 - 0.05, 0.035),
                (-width / 2 + 0.05, 0.035),
            ],
            paint="slate",
        )
        .turned(x=-35)
        .moved(x, y - 0.29 + i * 0.083, 0.045)
        for i in range(8)
    ]
    return frame + kit.join(slats)


def side():
    """The right side's fittings, flat."""
    rail = [
        kit.tube(
            [(HULL.at(z), 1.35, 0), (HULL.at(z), 1.37, 0.08), (HULL.at(z), 2.78, 0.08), (HULL.at(z), 2.8, 0)],
            0.018,
            "yellow",
            4,
            caps=False,
        )
        for z in (7.95, 7.1)
    ]
    grilles = [grille(z) for z in (0.95, 2.85, 4.75)]
    sill = kit.box(
        (HULL.at(0) - HULL.at(9.3), 0.07, 0.05), ((HULL.at(0) + HULL.at(9.3)) / 2, FLOOR + 0.04, 0.015), "charcoal"
    )
    return kit.join(rail + grilles) + sill


def face():
    """The nose's fittings, flat: the lamps' housings and the rails that the crew hold on to."""
    lamps = kit.extrude(kit.rounded(0.86, 0.36, 0.16, 3), 0.16, (0, 1.86, 0.02), paint="charcoal", bevel=0.03)
    rings = kit.both(kit.cylinder(0.135, 0.05, (0.2, 1.86, 0.1), "z", "silver", sides=14))
    small = kit.extrude(kit.rounded(0.44, 0.2, 0.09, 2), 0.09, (0.98, 1.68, 0.02), paint="charcoal")
    rail = kit.tube(
        [(0.1, 2.33, 0), (0.1, 2.33, 0.07), (1.1, 2.33, 0.07), (1.1, 2.33, 0)], 0.016, "silver", 4, caps=False
    )
    grab = kit.tube([(1.13, 1.36, 0), (1.13, 1.36, 0.08), (1.13, 1.56, 0.08)], 0.016, "silver", 4, caps=False)
    return lamps + rings + kit.both(small + rail + grab)


def beam():
    """Below the nose: buffer beam, buffers, hoses and the guard that clears the track."""
    z = LENGTH - 0.1
    bar = kit.box((2.84, 0.44, 0.2), (0, 1.0, z - 0.08), "charcoal", bevel=0.03)
    stripe = kit.box((2.7, 0.06, 0.02), (0, 1.17, z + 0.025), "marigold")
    buffers = kit.both(running_gear.buffer((0.98, 1.0, z)))
    hoses = running_gear.hose((0.42, 0.95, z)) + running_gear.hose((0.58, 0.95, z), 0.06)
    guard = kit.sweep(
        [(-0.03, -0.06), (0.03, -0.06), (0.03, 0.06), (-0.03, 0.06)],
        [(-1.3, 0.3, z - 0.25), (-0.9, 0.26, z + 0.1), (0.9, 0.26, z + 0.1), (1.3, 0.3, z - 0.25)],
        "yellow",
    )
    for i in range(-4, 5):
        x = i * 0.27
        foot = z + 0.1 - max(0, abs(x) - 0.9) * 0.9
        guard += kit.tube(
            [(x, 0.84, z - 0.1), (x, 0.28, foot)], 0.035, "charcoal" if i % 2 else "yellow", 4, caps=False
        )
    steps = kit.both(
        kit.join(
            [kit.box((0.12, 0.03, 0.5), (1.38, y, 7.52), "steel") for y in (0.42, 0.72, 1.0)]
            + [kit.box((0.1, 0.72, 0.03), (1.38, 0.72, 7.52 + s * 0.26), "charcoal") for s in (-1, 1)]
        )
    )
    return bar + stripe + buffers + kit.both(hoses) + guard + steps


def roof():
    """Half of what lies on the roof, but for the pantograph."""
    hatch = kit.box((1.9, 0.1, 4.3), (0, ROOF + 0.05, 2.25), "silver", bevel=0.03)
    vents = [kit.box((0.7, 0.09, 1.0), (x, ROOF + 0.14, z), "slate") for x in (-0.48, 0.48) for z in (1.0, 2.3, 3.6)]
    cooler = kit.box((1.3, 0.2, 0.9), (0, ROOF + 0.08, 8.05), "silver", bevel=0.05)
    horns = [
        kit.cylinder(0.035, 0.34, (x, ROOF + 0.1, 8.75), "z", "marigold", sides=8, top=0.09) for x in (-0.14, 0.14)
    ]
    wire = [(0.93, ROOF + 0.3, 0), (0.93, ROOF + 0.3, 4.6), (0.45, ROOF + 0.3, 5.1)]
    posts = [insulator((0.93, ROOF, z)) for z in (0.6, 2.4, 4.2)]
    return (
        hatch
        + kit.join(vents)
        + cooler
        + kit.join(horns)
        + kit.tube(wire, 0.02, "rust", 5, caps=False)
        + kit.join(posts)
    )


def insulator(at, height=0.28):
    profile = [(0.04, 0)] + [
        p for i in range(2) for p in ((0.075, (i + 0.3) * height / 2), (0.04, (i + 0.9) * height / 2))
    ]
    return kit.lathe(profile, at, "terracotta", 6)


def pantograph(m, name, turn):
    """A single arm, folded down; its clip raises it to the wire at 5.6 m."""
    base, hinge, elbow, head = 4.0, (0, 4.03, 5.25), (0, 4.09, 6.68), (0, 4.16, 4.95)
    for x in (-0.45, 0.45):
        for z in (5.2, 6.3):
            m.add(turn(insulator((x, ROOF, z), 0.2)))
    frame = [kit.box((0.06, 0.05, 1.35), (x, base, 5.75), "maroon") for x in (-0.45, 0.45)]
    frame += [kit.box((0.96, 0.05, 0.06), (0, base, z), "maroon") for z in (5.2, 6.3)]
    m.add(turn(kit.join(frame)))
    lower = m.node(f"{name}_lower", running_gear.point(turn, hinge))
    m.add(turn(kit.tube([hinge, elbow], 0.045, "maroon", 6) + kit.cylinder(0.05, 0.5, hinge, "x", "maroon", 8)), lower)
    upper = m.node(f"{name}_upper", running_gear.point(turn, elbow), lower)
    arms = [kit.tube([(x * 0.2, elbow[1], elbow[2]), (x, head[1], head[2])], 0.022, "maroon", 5) for x in (-0.4, 0.4)]
    m.add(turn(kit.join(arms) + kit.cylinder(0.04, 0.26, elbow, "x", "maroon", 8)), upper)
    bow = m.node(f"{name}_head", running_gear.point(turn, head), upper)
    for z in (-0.16, 0.16):
        path = [
            (-0.95, -0.16, 0),
            (-0.78, -0.02, 0),
            (-0.55, 0.03, 0),
            (0.55, 0.03, 0),
            (0.78, -0.02, 0),
            (0.95, -0.16, 0),
        ]
        strip = kit.tube(path, 0.022, "steel", 4, caps=False) + kit.box((1.1, 0.025, 0.05), (0, 0.055, 0), "charcoal")
        m.add(turn(strip.moved(*head).moved(z=z)), bow)
    m.add(turn(kit.both(kit.box((0.03, 0.03, 0.36), (0.42, head[1], head[2]), "steel"))), bow)

    # What pitches up at the front pitches down at the rear, so the angles are turned like the shapes.
    for part, pitch in ((lower, -33), (upper, 54), (bow, -21)):
        m.clip(f"{name}_raise", part, [(0, (0, 0, 0)), (11 / 30, running_gear.point(turn, (pitch, 0, 0)))])


def bogie(m, name, z, first):
    """Three axles in a frame; the springs and boxes that show from outside."""
    node = m.node(name, (0, 0.9, z))
    frame = [
        (-2.65, 0.82),
        (-2.5, 0.98),
        (-0.35, 0.98),
        (0, 0.9),
        (0.35, 0.98),
        (2.5, 0.98),
        (2.65, 0.82),
        (2.6, 0.66),
        (2.3, 0.62),
        (2.2, 0.78),
        (1.5, 0.78),
        (1.35, 0.6),
        (0.5, 0.6),
        (0.35, 0.74),
        (-0.35, 0.74),
        (-0.5, 0.6),
        (-1.35, 0.6),
        (-1.5, 0.78),
        (-2.2, 0.78),
        (-2.3, 0.62),
        (-2.6, 0.66),
    ]
    outside = kit.extrude(frame, 0.14, (1.16, 0, 0), "x", "slate", bevel=0.02)
    for axle in (-1.85, 0, 1.85):
        outside += kit.box((0.2, 0.3, 0.34), (1.14, 0.545, axle), "charcoal")
        outside += kit.cylinder(0.115, 0.1, (1.27, 0.545, axle), "x", "marigold", sides=10)
        for s in (-0.3, 0.3):
            outside += running_gear.spring((1.16, 0.5, axle + s), 0.3, 0.085)
    for s in (-0.93, 0.93):
        outside += kit.cylinder(0.1, 0.34, (1.22, 0.74, s), "z", "charcoal", sides=8)
        outside += running_gear.spring((1.2, 0.97, s * 0.6), 0.2, 0.13, coils=2)
    outside += kit.box((0.2, 0.3, 0.24), (1.16, 0.78, 2.72), "slate")
    outside += kit.box((0.2, 0.3, 0.24), (1.16, 0.78, -2.72), "slate")
    outside = outside.without(lambda c, n: n.x < -0.4)  # seen from outside only
    middle = kit.box((2.1, 0.3, 4.6), (0, 0.8, 0), "black")
    m.add((kit.both(outside) + middle).moved(z=z), node)
    for i, axle in enumerate((1.85, 0, -1.85)):
        wheels = m.node(f"wheels_{first + i}", (0, 0.545, z + axle), node)
        m.add(running_gear.wheelset(0.545, flanges=False).moved(0, 0.545, z + axle), wheels)


def tank():
    """Between the bogies: transformer, air reservoirs, battery boxes."""
    block = kit.box((2.5, 0.72, 3.3), (0, 0.66, 0), "slate", bevel=0.06)
    ribs = kit.both(
        kit.join([kit.box((0.05, 0.5, 0.05), (1.27, 0.66, -1.35 + i * 0.3), "charcoal") for i in range(10)])
    )
    air = kit.both(kit.cylinder(0.2, 1.0, (1.05, 0.75, 2.35), "z", "charcoal", sides=10))
    return block + ribs + air + air.turned(y=180)


def lamps(m, end, turn):
    """Every lamp group is a node: the game lights them one by one."""

    def put(name, x, y, out, radius, colour):
        lens = kit.plate(kit.circle(radius, 12, (x, y)), paint=colour, material="lamp").moved(z=out)
        m.add(turn(HULL.wrap(lens)), name)

    head, marker, tail = (m.node(f"lamp_{n}_{end}") for n in ("head", "marker", "tail"))
    for s in (-1, 1):
        put(head, s * 0.2, 1.86, 0.13, 0.105, "lamp_white")
        put(marker, s * 1.08, 1.68, 0.068, 0.065, "lamp_white")
        put(tail, s * 0.89, 1.68, 0.068, 0.065, "lamp_red")
    ceiling = m.node(f"lamp_cab_{end}")
    m.add(turn(kit.box((0.5, 0.03, 0.2), (0, 3.4, 8.0), "lamp_white", material="lamp")), ceiling)


def doors(m, end, turn):
    for hand, flip in (("right", 1), ("left", -1)):
        outline, window = (DOOR, DOOR_WINDOW) if flip > 0 else (mirror(DOOR), mirror(DOOR_WINDOW))
        leaf = kit.plate(outline, [window], 0.04, rim="black").moved(z=-0.03)
        leaf = HULL.liveried(leaf, PAINT)
        shape = HULL.wrap(leaf + pane(window, -0.05))
        hinge = running_gear.point(turn, (flip * (WIDTH - 0.05), 1.2, 7.2))
        m.add(turn(shape), m.node(f"door_{end}_{hand}", hinge))


def wipers(m, end, turn):
    """At rest they lie along the windscreen's foot, out of the driver's view."""
    slope = -math.degrees(math.atan2(LEAN, EAVE - WAIST))
    for hand, side in (("right", 1), ("left", -1)):
        x = 1.06
        arm = kit.tube([(x, 2.42, 0.05), (x - 0.45, 2.465, 0.05)], 0.012, "black", 4)
        arm += kit.tube([(x - 0.14, 2.475, 0.03), (x - 0.84, 2.5, 0.03)], 0.014, "black", 4)
        spot = running_gear.point(turn, HULL.place((side * x, 2.42, 0.05)))
        node = m.node(f"wiper_{end}_{hand}", spot, turn=(slope, 0 if end == "front" else 180, 0))
        m.add(turn(HULL.wrap(arm if side > 0 else arm.mirrored())), node)
        m.clip(f"wipers_{end}_sweep", node, [(0, (0, 0, 0)), (0.6, (0, 0, -88 * side)), (1.2, (0, 0, 0))])


def from_afar():
    """The front half in the distance: no openings, but dark panes and grilles on the body."""
    top = EAVE + 0.6
    flat = kit.plate([(-HULL.end, FLOOR), (HULL.end, FLOOR), (HULL.end, top), (-HULL.end, top)])
    flat = HULL.liveried(flat.cut("x", HULL.folds(1) + BENDS).cut("y", [WAIST, EAVE, EAVE + 0.3]), PAINT)
    flat = flat.painted("grey", "paint", lambda c, n: c.y > EAVE)
    for outline, colour in ((SCREEN, "glass"), (CAB_WINDOW, "glass"), (DOOR_WINDOW, "glass")):
        for ring in (outline, mirror(outline)):
            flat += kit.plate(ring, paint=colour).moved(z=0.015)
    for side in (-1, 1):
        row = [(side * HULL.at(z), y) for z, y in ((5.6, 2.56), (0.1, 2.56), (0.1, 3.26), (5.6, 3.26))]
        flat += kit.plate(row, paint="charcoal").moved(z=0.02)
    flat += kit.plate(kit.rounded(0.86, 0.36, 0.16, 1, (0, 1.86)), paint="charcoal").moved(z=0.05)
    flat += kit.both(kit.plate(kit.circle(0.1, 6, (0.2, 1.86)), paint="white")).moved(z=0.07)
    nose = kit.box((2.84, 0.44, 0.2), (0, 1.0, LENGTH - 0.18), "charcoal") + kit.both(
        kit.box((0.4, 0.34, 0.55), (0.98, 1.0, LENGTH + 0.17), "slate")
    )
    guard = kit.box((2.3, 0.12, 0.1), (0, 0.28, LENGTH), "yellow")
    above = kit.box((1.9, 0.2, 4.3), (0, ROOF + 0.1, 2.25), "slate") + kit.box(
        (1.3, 0.2, 0.9), (0, ROOF + 0.08, 8.05), "silver"
    )
    arm = kit.box((0.9, 0.1, 1.5), (0, 4.08, 5.8), "maroon")
    gear = running_gear.from_afar(6.0, (-1.85, 0, 1.85), 0.545, 5.4) + kit.box(
        (2.5, 0.72, 1.65), (0, 0.66, 0.825), "slate"
    )
    return HULL.wrap(flat) + deck() + nose + guard + above + arm + gear


@kit.model
def locomotive(m):
    """Both halves are alike but for their names."""
    PAINT.save(m)
    m.dusty = (0.2, 1.6, 0.25)
    for end, turn in running_gear.ENDS:
        m.add(turn(shell() + deck()))
        m.add(turn(HULL.wrap(pane(SCREEN) + pane(mirror(SCREEN)) + pane(CAB_WINDOW) + pane(mirror(CAB_WINDOW)))))
        m.add(turn(inside()), m.node(f"cab_{end}"))
        flat = side()
        m.add(turn(HULL.wrap(flat) + HULL.wrap(flat.mirrored()) + HULL.wrap(face())))
        m.add(turn(beam() + roof()))
        m.simple += turn(from_afar())
        doors(m, end, turn)
        wipers(m, end, turn)
        lamps(m, end, turn)
        pantograph(m, f"pantograph_{end}", turn)
        running_gear.add_coupler(m, end, turn, LENGTH - 0.05)
    bogie(m, "bogie_front", 6.0, 1)
    bogie(m, "bogie_rear", -6.0, 4)
    m.add(tank())
