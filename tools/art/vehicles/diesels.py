"""Diesel locomotives: a deck with walkways, a cab, and narrow bonnets over the machinery."""

import kit
from vehicles import engine, running_gear
from vehicles.electrics import OLD_WALLS
from vehicles.engine import PAINTED, Cab, add_large
from vehicles.shell import ENDS, FRONT, REAR, End, Shell, arch, pairs, window

DECK = 1.6
BESIDE_BONNET = pairs(window(0.84, 1.4, 2.85, 3.5, 0.06))  # the panes that look along it
CRANK = 0.3  # from a wheel's middle to its pin; the clips in "bases/side-rods.json" know it too
CAB_DOOR = (0.16, 0.82)  # from the cab's middle; its pane is that half's side window


def add_deck(m, length, pilot, paint, railings):
    """The frame with both buffer beams; `railings` are the stretches (from z, to z) that have them."""
    add_large(
        m,
        kit.box((3.04, 0.35, 2 * length), (0, DECK - 0.175, 0), **PAINTED).painted(
            "slate", "paint", lambda c, n: abs(n.y) > 0.5
        ),
    )
    for end in ENDS:
        engine.add_buffer_beam(m, end, length, pilot, "red", paint)
        engine.add_markers(m, end, (1.2, DECK - 0.16, length))
        m.add(end(kit.both(running_gear.ladder(1.42, length - 0.7, DECK - 0.3))))
    for start, stop in railings:
        count = max(1, round((stop - start) / 1.4))
        posts = [
            kit.box((0.03, 0.95, 0.03), (1.47, DECK, start + (stop - start) * i / count), "white", stand=True)
            for i in range(count + 1)
        ]
        m.add(
            kit.both(
                kit.join(posts)
                + kit.box((0.035, 0.035, stop - start), (1.47, DECK + 0.95, (start + stop) / 2), "white")
            )
        )


def add_road_cab(m, middle, shell, screens=BESIDE_BONNET):
    """One room with a driving place for each direction, and doors in its rear half."""
    side = shell.side(0.06, 0.85, 2.85, 3.45, 0.05)
    for name, windows, door in (("front", [side], ()), ("rear", [], CAB_DOOR)):
        engine.add_cab(m, Cab(shell, screens, windows, door=door, driver=-1.12, walls=OLD_WALLS), End(name, middle))


def add_exhaust(m, at):
    m.add(kit.box((0.6, 0.3, 0.35), at, "black"))
    m.node("exhaust", (at[0], at[1] + 0.15, at[2]))


def bonnet_doors(paint, start, stop, top):
    for i in range(int((stop - start) / 0.62)):
        z = start + i * 0.62
        paint.hatch("side", z, z + 0.58, DECK + 0.12, top)
        if i % 3 != 2:
            paint.louvres("side", z + 0.08, z + 0.5, top - 0.55, top - 0.08)


def scheme(ground, band, roof, kind, number, cab, ink="black", warning=None):
    """A band at waist height that dips to a V on the ends. `cab` is the z of the cab's middle."""

    def paint_it(paint):
        paint.coat(ground, (0, DECK, "black"), (1.42, 1.5, band), (2.2, 2.68, band), (3.72, 5, roof))
        paint.area("ends", [(-0.8, 2.21), (0.8, 2.21), (0, 1.7)], band)
        if warning:
            paint.band("ends", DECK, 2.2, band)
            paint.chevrons("ends", DECK, 2.2, warning)
        paint.operator(2.44, ink, 1.5, 0.28, cab - 6.2 if cab > 0 else 1.4)
        paint.text("side", (cab, 2.44), number, 0.24, ink)
        paint.text("side", (cab, 1.95), kind, 0.16, band)
        paint.text("ends", (0, 2.44), number, 0.2, ink)

    return paint_it


# ---------------------------------------------------------------------------------------------------- ALCO


def add_alco(m, length, cab, cab_roof, short, long):
    """`short` and `long` are the bonnets, which begin at the cab's walls."""
    add_deck(m, length, engine.cowcatcher, "silver", [(1 - length, cab - 1.5), (cab + 1.5, length - 1)])
    add_road_cab(m, cab, Shell(1.52, 1.35, [(DECK, 0)] + cab_roof))
    for end, bonnet in ((End("front", cab + 1.35), short), (End("rear", cab - 1.35), long)):
        engine.add_blind(m, bonnet, end)
        engine.add_headlamp(m, end, bonnet.place((0, 3.25, 0.1)))
    tail = cab - 1.35 - long.length
    m.add(engine.fan((0, long.top, tail + 1.5), 0.6) + engine.horns((0, 3.95, cab + 1.45), 0.5))
    add_exhaust(m, (0, long.top + 0.1, tail + 3.8))
    running_gear.add_bogies(m, running_gear.TRIMOUNT, length - 3.45)
    engine.add_underslung(m, 3.4, "black", 1.3)


def alco_details(paint):
    bonnet_doors(paint, -4.9, 2.6, 3.55)
    paint.mesh("side", -7.6, -5.3, 2.3, 3.5)
    paint.louvres("side", 6.4, 7.4, 2.85, 3.5)


@kit.model
def wdm3d(m):
    """Square shoulders, and a stub of a short bonnet."""
    section = [(DECK, 0), (3.7, 0), (3.88, 0.2)]
    short = Shell(0.8, 1.7, section, [(3.5, 0), (3.88, 0.25)], corner=0.1, prow=0.12)
    add_alco(m, 8.75, 5.0, [(3.62, 0), (4.0, 0.55)], short, Shell(0.8, 11.8, section))
    engine.finish(m, 8.75, alco_details, scheme("blue", "cream", "sky", "WDM-3D", "11348", 5.0, "navy"), alike=False)


@kit.model
def wdg3a(m):
    """Round bonnets under an arched cab roof; the short one holds the braking resistors."""
    section = [(DECK, 0)] + arch(3.5, 3.9, 0.5, 3)
    dome = [(3.4, 0), (3.7, 0.12), (3.9, 0.5)]
    short, long = (Shell(0.8, length, section, dome, corner=0.45) for length in (2.9, 11.2))
    add_alco(m, 9.0, 4.1, arch(3.58, 4.1, 1.2), short, long)
    m.add(engine.fan((0, 3.9, 6.6), 0.35))
    engine.finish(
        m,
        9.0,
        alco_details,
        scheme("orange", "cream", "charcoal", "WDG-3A", "13521", 4.1, "maroon", "red"),
        alike=False,
    )


@kit.model
def wds4d(m):
    """The shunter: a low bonnet, a tall cab at the back, three axles in a rigid frame."""
    add_deck(m, 5.0, engine.plough, "yellow", [(-1.6, 4.0)])
    shell = Shell(1.52, 1.35, [(DECK, 0)] + arch(3.6, 4.0, 1.1))
    add_road_cab(m, -3.2, shell, BESIDE_BONNET + [window(-0.7, 0.7, 3.05, 3.5, 0.06)])
    engine.add_blind(m, Shell(0.8, 6.3, [(DECK, 0)] + arch(2.75, 3.0, 0.4, 3), corner=0.2), End("front", -1.85))
    engine.add_headlamp(m, FRONT, (0, 3.1, 4.5), [(0, 0)], 0.15)
    engine.add_headlamp(m, REAR, (0, 3.76, 4.7), [(0, 0)], 0.15)
    m.add(kit.cylinder(0.15, 0.9, (0, 3.4, 2.2), "y", "black", 10, top=0.19) + engine.horns((0, 3.98, -2.2)))
    m.node("exhaust", (0, 3.85, 2.2))
    frame = m.node("bogie_front", (0, 0.7, 0))
    m.add(
        kit.box((1.5, 0.9, 9.2), (0, 0.85, 0), "black") + kit.both(kit.box((0.4, 0.6, 1.0), (1.1, 0.95, 3.4), "slate")),
        frame,
    )
    m.simple += kit.box((1.9, 1.2, 7.0), (0, 0.65, 0), "charcoal")
    for i, z in enumerate((2.1, 0, -2.1)):
        weight = kit.extrude([(-0.36, -0.2), (0.36, -0.2), (0.2, -0.42), (-0.2, -0.42)], 0.08, (0.95, 0, 0), "x", "red")
        m.add(
            (running_gear.wheelset(0.546) + kit.both(weight)).moved(0, 0.546, z),
            m.node(f"wheels_{i + 1}", (0, 0.546, z), frame),
        )
    # Side rods on crank pins at the top of the wheels, which the game moves round with them.
    pin, out = 0.546 + CRANK, 1.06
    rod = kit.box((0.05, 0.1, 4.2), (out, pin, 0), "silver", bevel=0.015)
    rod += kit.join([kit.cylinder(0.095, 0.09, (out, pin, z), "x", "steel", 10) for z in (2.1, 0, -2.1)])
    m.add(kit.both(rod), m.node("rods", (0, pin, 0), frame))

    def details(paint):
        bonnet_doors(paint, -1.6, -0.9, 2.75)
        paint.louvres("side", 3.6, 4.2, 1.8, 2.7)
        paint.mesh("front", -0.5, 0.5, 2.25, 2.8)

    engine.finish(
        m, 5.0, details, scheme("green", "yellow", "grey", "WDS-4D", "19702", -3.2, warning="black"), alike=False
    )


# ---------------------------------------------------------------------------------------------------- EMD

EMD_CAB = [(DECK, 0), (3.68, 0), (4.12, 0.62)]
EMD_BONNET = [(DECK, 0), (3.72, 0), (3.92, 0.22)]


def add_emd_cab(m, end, shell, door=()):
    screens = pairs([(0.06, 2.95), (1.36, 2.95), (1.36, 3.45), (1.2, 3.62), (0.06, 3.62)])
    windows = [] if door else [shell.side(0.1, 1.0, 2.95, 3.5, 0.05)]
    engine.add_cab(m, Cab(shell, screens, windows, door=door, driver=-1.05), end)
    m.add(end(engine.horns((0, 4.1, 0.4), 0.3)))


def add_emd(m, length, cab, face, tail, door=()):
    """The leading cab, whose middle is at z = cab, and the long bonnet back to z = tail with its winged radiator."""
    add_deck(m, length, engine.plough, "charcoal", [(max(tail, 1 - length), cab - 1.6)])
    add_emd_cab(m, End("front", cab), face, door)
    engine.add_blind(m, Shell(0.8, cab - 1.35 - tail, EMD_BONNET, prow=0.2), End("rear", cab - 1.35))
    wings = [(-0.8, 3.35), (0.8, 3.35), (1.25, 3.75), (1.25, 4.02), (-1.25, 4.02), (-1.25, 3.75)]
    add_large(m, kit.extrude(wings, 3.7, (0, 0, tail + 2.3), **PAINTED))
    m.add(kit.join([engine.fan((0, 4.02, tail + z), 0.7) for z in (1.4, 3.2)]) + engine.fan((0, 3.92, cab - 2.6), 0.55))
    add_exhaust(m, (0, 4.0, cab - 5.5))
    running_gear.add_bogies(m, running_gear.HTSC, length - 3.5)
    engine.add_underslung(m, length - 4.6, "charcoal", 1.3)

    def details(paint):
        bonnet_doors(paint, tail + 4.4, cab - 3.6, 3.6)
        paint.mesh("side", tail + 0.6, tail + 4.0, 2.75, 3.32)
        paint.mesh("side", cab - 3.4, cab - 1.7, 2.9, 3.6)

    return details


def add_long_hood_end(m, cab, tail):
    """With a single cab, the driver looks back along the bonnet."""
    shell = Shell(1.52, 1.35, EMD_CAB)
    screens = pairs(window(0.84, 1.4, 2.95, 3.55, 0.06))
    engine.add_cab(m, Cab(shell, screens, [], door=CAB_DOOR, driver=-1.08), End("rear", cab))
    engine.add_headlamp(m, REAR, (0, 3.2, 0.08 - tail), ((0, -0.14), (0, 0.14)))


@kit.model
def wdg4(m):
    """A square cab behind a low snout."""
    details = add_emd(m, 10.05, 7.0, Shell(1.52, 1.5, EMD_CAB, [(2.9, 0), (4.12, 0.15)], prow=0.18), -9.3)
    add_long_hood_end(m, 7.0, -9.3)
    snout = Shell(0.95, 1.3, [(DECK, 0), (2.66, 0), (2.82, 0.22)], [(2.6, 0), (2.82, 0.22)], prow=0.25)
    engine.add_blind(m, snout, End("front", 8.3))
    engine.add_headlamp(m, FRONT, (0, 3.86, 8.5))
    red, blue = scheme("red", "yellow", "slate", "WDG-4", "12114", 7.0), scheme(
        "navy", "white", "sky", "WDG-4", "12007", 7.0, "navy", "blue"
    )
    record = scheme("white", "red", "navy", "WDG-4", "206", 7.0, "navy")
    engine.finish(m, 10.05, details, red, alike=False, wdg4_blue=blue, wdg4_record=record)


@kit.model
def wdp4(m):
    """The cab runs out into a full-width, pointed nose."""
    nose = [(DECK, 0.12), (2.1, 0), (2.65, 0.15), (2.9, 0.75), (3.68, 1.05), (4.12, 1.4)]
    details = add_emd(m, 9.45, 6.7, Shell(1.52, 2.65, EMD_CAB, nose, reach=2.0, corner=0.2, prow=0.5), -8.8)
    add_long_hood_end(m, 6.7, -8.8)
    engine.add_headlamp(m, FRONT, (0, 3.86, 8.3))
    engine.finish(m, 9.45, details, scheme("white", "blue", "navy", "WDP-4", "20012", 6.7, "white"), alike=False)


@kit.model
def wdp4d(m):
    """A flat-faced cab at each end."""
    face = Shell(
        1.52, 1.8, EMD_CAB, [(DECK, 0.1), (2.75, 0), (3.68, 0.3), (4.12, 0.6)], reach=1.2, corner=0.15, prow=0.2
    )
    details = add_emd(m, 10.6, 8.6, face, -7.5, CAB_DOOR)
    add_emd_cab(m, End("rear", -8.6), face, CAB_DOOR)
    for end, inwards in ((FRONT, End("rear", 8.6)), (REAR, End("front", -8.6))):
        back = Shell(1.52, 1.35, EMD_CAB)
        engine.add_blind(m, back, inwards)
        m.add(inwards(back.lining([], 0, DECK, 4.04, "ivory") + back.level(4.04, 0, -0.07, -1)))
        engine.add_headlamp(m, end, (0, 3.86, 10.15))
    engine.finish(m, 10.6, details, scheme("turquoise", "yellow", "navy", "WDP-4D", "40152", 8.6, "navy"), alike=False)
