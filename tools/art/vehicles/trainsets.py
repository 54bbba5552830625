"""Trains without a locomotive: a driving car at each end, and cars between them."""

import kit
from vehicles import coaches, engine, running_gear
from vehicles.coaches import Body
from vehicles.engine import PAINTED, Cab, add_large
from vehicles.shell import ENDS, FRONT, REAR, Shell, arch, pairs, window

SECTION = [(0.85, 0.12), (1.25, 0)] + arch(3.2, 4.02, 1.0)
TRAIN18 = Body(Shell(1.62, 11.75, SECTION), (9.6, 10.5), 5, running_gear.FIAT, 7.45)
DEMU = Body(coaches.ICF.shell, (7.5, 8.7), 4, running_gear.ICF, 7.39, True)


def add_folding_steps(m, end, z):
    """Folded up below the doors, hinged along their lower edge."""
    for hand, way in (("right", 1), ("left", -1)):
        node = m.node(f"footstep_{end.name}_{hand}", end.point((way * 1.6, 0.98, z)))
        m.add(end(kit.box((0.04, 0.27, 0.88), (way * 1.62, 1.115, z), "steel")), node)


def add_car(m, body, windows, ends=ENDS, **options):
    for end in ends:
        coaches.add_half(m, body, end, windows, door="slide", **options)
        if body is TRAIN18:
            add_folding_steps(m, end, sum(body.door) / 2)
    running_gear.add_bogies(m, body.bogie, body.pivot)
    add_large(m, kit.box((2.9, 0.6, 9.6), (0, 0.62, 0), "slate"))
    m.reach = 0.7


def add_driving_end(m, cab, windows, glazed=True):
    """The cab, and the saloon behind it."""
    shell, holes = cab.shell, pairs(*windows)
    engine.add_cab(m, cab, FRONT, holes)
    m.add(shell.reveals(holes))
    saloon = Shell(shell.width, cab.back - 0.02, shell.section)
    shift = saloon.u(0) - shell.u(0)
    moved = [[(u + shift, y) for u, y in outline] for outline in windows]
    coaches.add_saloon(m, saloon, FRONT, pairs(*moved), moved, glazed)
    for hand, way in (("right", 1), ("left", -1)):
        m.node(f"step_{hand}", (way * 1.8, 0.84, -9))


def train18_scheme(ground, stripe, lower, driving):
    def scheme(paint):
        paint.coat(ground, (0, 1.2, lower))
        paint.band("side", 1.95, 2.9, "black", -11.3, 8.6 if driving else 11.3)
        for low, high in ((1.68, 1.84), (1.52, 1.58)):
            paint.band("side", low, high, stripe, -12, 9.0 if driving else 12)
        paint.text("side", (0, 3.1), "TRAIN 18", 0.16, stripe, "NotoSans-BoldItalic")
        if driving:
            paint.area("side", [(8.6, 1.95), (8.6, 2.9), (8.9, 3.3), (9.9, 2.5)], "black")
            paint.line("side", [(9.0, 1.76), (10.2, 1.68), (11.6, 1.35)], stripe, 0.16)
            paint.area(
                "front", [(0, 1.9), (0.5, 1.95), (0.85, 2.4), (1.08, 3.3), (0.8, 3.85), (0, 3.9)], "black", both=True
            )
            paint.line("front", [(0, 1.78), (0.58, 1.83), (0.96, 2.36), (1.2, 3.3)], stripe, 0.11, both=True)
            paint.emblem("front", (0, 1.5), stripe)

    return scheme


def finish_train18(m, driving):
    blue, orange = train18_scheme("white", "blue", "navy", driving), train18_scheme("orange", "white", "slate", driving)
    engine.finish(m, 11.9, lambda paint: None, blue, alike=not driving, **{f"{m.name}_orange": orange})


@kit.model
def train18_driving(m):
    nose = [
        (0.85, 0.3),
        (1.25, 0.05),
        (1.55, 0),
        (1.95, 0.25),
        (2.5, 0.85),
        (3.2, 1.75),
        (3.6, 2.35),
        (3.85, 2.9),
        (4.02, 3.5),
    ]
    shell = Shell(1.62, 11.9, SECTION, nose, reach=4.6, corner=0.4, prow=0.55, taper=0.27, bowed=True)
    screen, side = window(-1.15, 1.15, 2.55, 3.5, 0.12, 2), shell.side(8.9, 10.2, 2.55, 2.95, 0.08)
    cab = Cab(shell, [screen], [side], 7.2, door=(7.4, 8.05), depth=1.35)
    add_car(m, TRAIN18, coaches.wide(TRAIN18, half=0.78), [REAR])
    add_driving_end(m, cab, [shell.side(z - 0.78, z + 0.78, 2.02, 2.8, 0.08) for z in coaches.bays(TRAIN18)[:3]])
    engine.add_headlamp(m, FRONT, shell.place((0, 2.15, 0.12)), radius=0.08, paint="black")
    engine.add_markers(m, FRONT, shell.place((0.72, 1.6, 0.0)))
    add_large(m, engine.plough(11.15, "slate").scaled(x=0.85) + kit.box((1.8, 0.3, 2.6), (0, 4.0, -8.5), **PAINTED))
    m.node("nose_front", (0, 1.8, 12.0))
    m.add(kit.join([coaches.chairs(z, "blue") for z in (-8.1, -6.3, -4.5, -2.7, -0.9, 0.9, 2.7, 4.5)]))
    finish_train18(m, True)


@kit.model
def train18_car(m):
    add_car(m, TRAIN18, coaches.wide(TRAIN18, half=0.78))
    m.add(coaches.furnished(TRAIN18, coaches.chairs, "blue"), m.node("furniture"))
    add_large(m, kit.box((1.8, 0.3, 2.6), (0, 4.0, -8.5), **PAINTED) + kit.box((1.8, 0.3, 2.6), (0, 4.0, 3), **PAINTED))
    finish_train18(m, False)


@kit.model
def train18_transformer(m):
    """The car with the pantograph."""
    engine.add_pantograph(m, REAR, -8.0, 3.98, "red")
    train18_car(m)


def demu_scheme(paint):
    paint.coat("cream", (0, 1.85, "teal"), (1.85, 1.93, "orange"), (2.95, 3.15, "teal"), (3.45, 5, "grey"))
    paint.band("front", 2.42, 3.45, "charcoal")
    paint.operator(1.55, "white", 1.6, 0.2)
    paint.text("front", (0, 2.17), "DEMU  16021", 0.14, "teal")


@kit.model
def demu_driving(m):
    """The power car: cab, engine room, and a few bays behind it."""
    nose = [(1.0, 0.2), (1.6, 0), (2.3, 0.1), (3.45, 0.6), (3.8, 0.9), (4.02, 1.5)]
    shell = Shell(1.62, 10.6, DEMU.shell.section, nose, reach=2.0, corner=0.3, prow=0.25, taper=0.08, bowed=True)
    cab = Cab(
        shell, pairs(window(0.05, 1.22, 2.52, 3.3, 0.08)), [shell.side(9.0, 9.8, 2.52, 3.05, 0.06)], 7.6, (7.8, 8.4)
    )
    add_car(m, DEMU, coaches.narrow(DEMU), [REAR], glazed=False)
    add_driving_end(m, cab, [shell.side(0.2, 0.8, 2.02, 2.72, 0.07)], False)
    engine.add_headlamp(m, FRONT, shell.place((0, 3.6, 0.15)))
    engine.add_markers(m, FRONT, shell.place((1.05, 1.62, 0.03)))
    engine.add_buffer_beam(m, FRONT, 10.55, engine.cowcatcher, paint="red")
    m.add(engine.grille(shell, 1.6, 4.0, 2.0, 2.9) + engine.grille(shell, 4.4, 6.8, 2.0, 2.9))
    m.add(engine.fan((0, 4.0, 2.8), 0.5) + kit.box((0.4, 0.3, 0.4), (0, 4.05, 5.5), "black"))
    m.node("exhaust", (0, 4.2, 5.5))
    engine.finish(m, 10.6, lambda paint: None, demu_scheme, alike=False)


@kit.model
def demu_car(m):
    add_car(m, DEMU, coaches.narrow(DEMU), glazed=False)
    m.add(coaches.furnished(DEMU, coaches.chairs, "dark_wood"), m.node("furniture"))
    coaches.add_ventilators(m)
    engine.finish(m, 10.6, lambda paint: None, demu_scheme)
