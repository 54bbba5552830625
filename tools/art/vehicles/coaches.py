"""Passenger coaches. A kind is a body and a row of windows; the trains that it runs in give it their colours."""

import math
from dataclasses import dataclass

import kit
from palette import mix
from vehicles import engine, running_gear
from vehicles.coach_liveries import TRAINS
from vehicles.engine import add_large
from vehicles.livery import Livery
from vehicles.shell import ENDS, WALL, Shell, arch, bounds, pairs

FLOOR, CEILING = 1.28, 3.6
UPPER_DECK, LOWER_DECK = 2.35, 0.5  # the double-decker's floors between the bogies
BAY = 1.8  # from one partition or pair of seat rows to the next


@dataclass
class Body:
    shell: Shell
    door: tuple  # from z to z
    bays: int  # in each half
    bogie: running_gear.Bogie
    pivot: float
    buffers: bool = False


LHB = Body(
    Shell(1.62, 11.75, [(0.98, 0.08), (1.25, 0)] + arch(3.25, 4.02, 1.15)), (10.45, 11.25), 5, running_gear.FIAT, 7.45
)
ICF = Body(
    Shell(1.62, 10.6, [(1.0, 0.14), (1.3, 0.03), (1.6, 0)] + arch(3.1, 4.02, 1.45, 5), corner=0.14),
    (8.3, 9.05),
    4,
    running_gear.ICF,
    7.39,
    True,
)
TALL = Body(
    Shell(1.58, 11.75, [(0.98, 0), (3.3, 0), (4.05, 0.25), (4.28, 0.6), (4.36, 1.1)]),
    LHB.door,
    5,
    running_gear.FIAT,
    7.45,
)


def bays(body):
    return [BAY * (i + 0.5) for i in range(body.bays)]


def wide(body, low=2.02, high=2.8, half=0.68):
    return [body.shell.side(z - half, z + half, low, high, 0.08) for z in bays(body)]


def narrow(body):
    return [body.shell.side(z + s - 0.3, z + s + 0.3, 2.02, 2.72, 0.07) for z in bays(body) for s in (-0.42, 0.42)]


def add_half(m, body, end, windows, glazed=True, door="door", more_doors=()):
    """One half of a coach; `windows` are those of the right side. `door` begins the names of the door leaves."""
    shell = body.shell
    doorways = [shell.side(*z, FLOOR, 3.1) for z in (body.door, *more_doors)]
    holes = pairs(*windows, *doorways)
    m.add(end(shell.outside(holes) + shell.reveals(holes)))
    add_saloon(m, shell, end, holes, windows, glazed)
    m.simple += end(shell.outside(coarse=True))
    for number, (z1, z2) in enumerate((body.door, *more_doors)):
        is_twin = z2 - z1 > 1.0
        leaves = (
            {"_inner": (z1, (z1 + z2) / 2 - 0.01), "_outer": ((z1 + z2) / 2 + 0.01, z2)} if is_twin else {"": (z1, z2)}
        )
        for suffix, (start, stop) in leaves.items():
            glass = shell.side(start + 0.17, stop - 0.17, 2.1, 2.8, 0.06)
            leaf = engine.door_leaf(shell, shell.side(start, stop, FLOOR, 3.1), glass)
            for hand, way in (("right", 1), ("left", -1)):
                name = f"{door}_{end.name}_{hand}" + (f"_{number + 1}" if number else "") + suffix
                m.add(end(leaf.scaled(x=way)), m.node(name, end.point((way * (shell.width - 0.05), FLOOR, stop))))
        rails = kit.join([engine.handrail(shell, z, 1.45, 2.6) for z in (z1 - 0.08, z2 + 0.08) if door == "door"])
        m.add(end(kit.both(rails + running_gear.ladder(shell.width - 0.16, (z1 + z2) / 2, 1.05, 0.7))))
    if end.name == "front":
        for hand, way in (("right", 1), ("left", -1)):
            m.node(f"step_{hand}", (way * 1.8, 0.84, sum(body.door) / 2))
    tip = shell.length + (0.55 if body.buffers else 0.25)
    add_large(m, end(kit.box((1.35, 2.2, tip - shell.length), (0, 2.35, (tip + shell.length) / 2), "charcoal")))
    m.add(end(kit.box((0.8, 1.9, 0.02), (0, 2.28, tip), "steel") + kit.box((0.35, 0.6, 0.03), (0, 2.65, tip), "glass")))
    m.add(end(kit.both(running_gear.hose((0.5, 0.95, shell.length - 0.05)))))
    if body.buffers:
        m.add(end(running_gear.buffers(shell.length)))
    running_gear.add_coupler(m, end, tip)


def add_saloon(m, shell, end, holes, windows, glazed=True):
    """The walls from within and what fills the windows: glass by day, a warm glow by night, dark panes from afar."""
    room = shell.lining(holes, 0, FLOOR, shell.top - 0.1, "ivory") + shell.level(shell.top - 0.1, 0, -WALL, -1)
    m.add(end(room + shell.level(FLOOR, 0, -WALL, 1).painted("slate")))
    if "lamp_windows" not in m.nodes:
        m.node("lamp_windows", hidden=True)
    for outline in pairs(*windows):
        left, right, low, high = bounds(outline)
        plain = [(left, low), (right, low), (right, high), (left, high)]
        if glazed:
            m.add(end(shell.patch(plain, "glass", -0.03, "glass")))
        else:
            bars = [
                [(left, y), (right, y), (right, y + 0.02), (left, y + 0.02)]
                for y in (low + 0.14 * i for i in range(1, 5))
            ]
            m.add(end(kit.two_sided(kit.join([shell.patch(bar, "silver", -0.01) for bar in bars]))))
        glow = mix("lamp_yellow", "lamp_white", m.chance.uniform(0.3, 0.8))
        m.add(end(shell.patch(plain, glow, -0.06, "lamp")), "lamp_windows")
        m.simple += end(shell.patch(plain, "black", 0.02))


def berths(z, cloth):
    """One bay: three tiers across the coach, two along its other side."""
    shape = kit.box((2.05, 2.2, 0.04), (-0.5, FLOOR, z + BAY / 2), "cream", stand=True)
    shape += kit.box((0.55, 2.2, 0.04), (1.27, FLOOR, z + BAY / 2), "cream", stand=True)
    for way in (-1, 1):
        shape += kit.box((1.95, 0.55, 0.08), (-0.52, 2.1, z + way * 0.83), cloth)
        shape += kit.join([kit.box((1.95, 0.09, 0.58), (-0.52, y, z + way * 0.58), cloth) for y in (1.72, 3.0)])
    return shape + kit.join([kit.box((0.55, 0.09, BAY - 0.1), (1.25, y, z), cloth) for y in (1.72, 2.95)])


def chairs(z, cloth):
    """Two rows, facing the middle of the coach."""
    seat = kit.box((0.46, 0.14, 0.48), (0, 1.7, 0), cloth) + kit.box((0.46, 0.75, 0.11), (0, 2.08, 0.27), cloth)
    return kit.repeat(seat.scaled(x=2.1), [(x, 0, z) for x in (-1.02, 1.02)])


def furnished(body, bay, cloth):
    half = kit.join([bay(z, cloth) for z in bays(body)])
    wall = kit.box((3.05, 2.2, 0.05), (0, FLOOR, BAY * body.bays + 0.05), "cream", stand=True)
    wall += kit.box(
        (0.65, 1.85, 0.08), (0.3 if bay is berths else 0, FLOOR, BAY * body.bays + 0.05), "steel", stand=True
    )
    middle = kit.box((2.05, 2.2, 0.04), (-0.5, FLOOR, 0), "cream", stand=True) if bay is berths else kit.Shape()
    return kit.both(half + wall, "z") + middle


def finish(m, body, windows, bay=None, cloth="blue", details=lambda paint: None):
    """Running gear, the seats that show through the windows, and a livery for each train that has this kind."""
    m.dusty, m.reach = (0.2, 1.5, 0.25), 0.7
    running_gear.add_bogies(m, body.bogie, body.pivot)
    boxes = kit.box((0.8, 0.55, 1.7), (0.95, 0.72, 1.4), "slate") + kit.box(
        (0.8, 0.5, 2.4), (0.95, 0.75, -2.6), "charcoal"
    )
    add_large(m, boxes + boxes.turned(y=180))
    if bay:
        m.add(furnished(body, bay, cloth), m.node("furniture"))
    trains = [(train, scheme, kinds[m.name]) for train, (scheme, kinds) in TRAINS.items() if m.name in kinds]
    for number, (train, scheme, words) in enumerate(trains):
        paint = Livery(body.shell.length, strip=224, end=64)
        ink = scheme(paint)
        details(paint)
        for outline in windows:
            for way in (-1, 1):
                paint.gasket([(way * (body.shell.u(0) - u), y) for u, y in outline])
        paint.text("side", (0, 1.62), words, 0.17, ink)
        paint.operator(1.62, ink, 4.6, 0.17)
        paint.band("side", 2.98, 3.17, "yellow", -1.3, 1.3)
        paint.text("side", (0, 3.075), train.split("_", 1)[1].replace("_", " ").upper(), 0.11, "black")
        paint.save(f"{train}.{m.name}") if number else paint.dress(m)
        if train == "icf_express":
            paint.festoon(m.name, 3.25)


def add_coach(m, body, windows, bay=None, cloth="blue", details=lambda paint: None, **options):
    for end in ENDS:
        add_half(m, body, end, windows, **options)
    finish(m, body, windows, bay, cloth, details)


def add_coolers(m, z=9.9, top=4.02):
    for end in ENDS:
        add_large(m, end(kit.box((1.9, 0.36, 2.3), (0, top - 0.04, z), "silver")))
        m.add(
            end(
                kit.join([kit.cylinder(0.36, 0.04, (0, top + 0.15, z + s), "y", "charcoal", 10) for s in (-0.55, 0.55)])
            )
        )


def add_ventilators(m):
    m.add(
        kit.join(
            [kit.box((0.28, 0.14, 0.4), (x, 3.98, (i - 4) * BAY), "grey") for i in range(9) for x in (-0.55, 0.55)]
        )
    )


def lavatories(paint):
    paint.band("side", 2.2, 2.72, "black", 9.55, 10.1, both=True)
    paint.band("side", 2.24, 2.68, "silver", 9.59, 10.06, both=True)


@kit.model
def lhb_berths(m):
    add_coolers(m)
    add_coach(m, LHB, wide(LHB, half=0.6), berths)


@kit.model
def lhb_chairs(m):
    add_coolers(m)
    add_coach(m, LHB, wide(LHB, half=0.76), chairs, door="slide")


@kit.model
def lhb_pantry(m):
    add_coolers(m)
    add_coach(m, LHB, narrow(LHB)[::2])


@kit.model
def lhb_generator(m):
    """Feeds the train's air conditioning; the guard rides in it."""

    def details(paint):
        for z in (-5.4, -3.6, -1.8, 1.8, 3.6, 5.4):
            paint.louvres("side", z - 0.7, z + 0.7, 1.95, 3.0)

    m.add(kit.both(engine.fan((0, 4.02, 2.2), 0.5) + kit.box((0.35, 0.3, 0.6), (0, 4.05, 4.4), "black"), "z"))
    add_coach(m, LHB, [LHB.shell.side(8.9, 9.6, 2.1, 2.8, 0.08)], details=details, more_doors=[(6.8, 8.2)])


@kit.model
def icf_sleeper(m):
    """Open windows behind bars."""
    add_ventilators(m)
    add_coach(m, ICF, narrow(ICF), berths, "turquoise", lavatories, glazed=False)


@kit.model
def icf_air_conditioned(m):
    add_coolers(m, 9.2)
    add_coach(m, ICF, wide(ICF, 2.08, 2.7, 0.55), berths, details=lavatories)


@kit.model
def icf_chairs(m):
    add_coolers(m, 9.2)
    add_coach(m, ICF, wide(ICF, 2.05, 2.75, 0.7), chairs, details=lavatories)


@kit.model
def icf_luggage(m):
    add_ventilators(m)
    add_coach(m, ICF, narrow(ICF)[:3], details=lavatories, glazed=False, more_doors=[(4.6, 6.2)])


def upper_deck():
    """The double-decker's seats upstairs, on their floor."""
    seats = kit.join([chairs(z, "red") for z in bays(TALL)[:3]]).scaled(x=0.94).moved(y=UPPER_DECK - FLOOR)
    return kit.both(seats, "z") + kit.box((3.0, 0.1, 6 * BAY), (0, UPPER_DECK - 0.05, 0), "slate")


def other_decks():
    """Its seats downstairs and over the bogies, which are only seen through the windows."""
    below = kit.join([chairs(z, "red") for z in bays(TALL)[:3]]).scaled(x=0.94).moved(y=LOWER_DECK - FLOOR)
    ends = kit.join([chairs(z, "red") for z in bays(TALL)[3:]]).scaled(x=0.96)
    wall = kit.box((3.0, 2.0, 0.05), (0, FLOOR, 5 * BAY + 0.05), "cream", stand=True)
    return kit.both(below + ends + wall, "z")


@kit.model
def double_decker(m):
    """Two decks between the bogies, one over them."""
    side = TALL.shell.side
    decks = [side(z - 0.7, z + 0.7, low, low + 0.62, 0.08) for z in bays(TALL)[:3] for low in (1.32, 3.2)]
    add_large(m, kit.box((3.1, 0.7, 10.4), (0, 0.66, 0), "slate"))
    m.add(upper_deck() + other_decks(), m.node("furniture"))
    add_coach(m, TALL, decks + wide(TALL)[3:])


@kit.model
def vistadome(m):
    """Tall windows, and more of them in the roof."""
    skylights = [LHB.shell.side(z - 0.72, z + 0.72, 3.36, 3.9) for z in bays(LHB)]
    add_coach(m, LHB, wide(LHB, 1.85, 2.92, 0.78) + skylights, chairs, "red", door="slide")


@kit.model
def palace_saloon(m):
    """Arched windows under a clerestory roof."""
    shape = [(-0.42, 2.0), (0.42, 2.0), (0.42, 2.55), (0.3, 2.75), (0, 2.92), (-0.3, 2.75), (-0.42, 2.55)]
    windows = [[(ICF.shell.u(1.2 * i + 0.6) + u, y) for u, y in shape] for i in range(6)]
    add_large(m, kit.box((1.5, 0.3, 17), (0, 4.0, 0), "cream") + kit.box((1.75, 0.07, 17.4), (0, 4.18, 0), "marigold"))
    m.add(kit.join([kit.box((1.52, 0.11, 0.7), (0, 4.05, (i - 6.5) * 1.2), "glass") for i in range(14)]))
    add_coach(m, ICF, windows, chairs, "maroon", lavatories)


@kit.model
def coach_garlands(m):
    """Swags of marigolds under the eaves, for festive trips. They end short of every coach's end doors."""
    m.stands, m.far, m.reach, m.fade = False, 0, 0.1, (0, 0, 1)
    for i in range(-4, 4):
        swag = [(1.66, 3.2 - 0.3 * math.sin(math.pi * k / 6), BAY * (i + k / 6)) for k in range(7)]
        m.add(kit.both(kit.tube(swag, 0.055, ("marigold", "orange")[i % 2], 4, caps=False)))
    for i in range(-4, 5):
        m.add(kit.both(kit.tube([(1.67, 3.26, BAY * i), (1.67, 2.6, BAY * i)], 0.045, ("white", "magenta")[i % 2], 4)))
