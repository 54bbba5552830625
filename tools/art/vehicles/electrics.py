"""Electric locomotives. Each class is a shell, its fittings, and the colour schemes that it wears."""

import kit
from palette import mix
from vehicles import engine, running_gear
from vehicles.engine import PAINTED, Cab, add_large
from vehicles.shell import ENDS, FRONT, REAR, Shell, arch, pairs, window

OLD_WALLS = ("cream", "mint")
DEEP_GREEN = mix("green", "bottle", 0.55)


def on_nose(shell, x, y, out=0.0):
    return shell.place((x, y, out))


def numbers(paint, kind, number, y, colour, side_y, side_z, x=0.72, side_colour=None):
    """The class and the road number on both ends, and the number under the cab windows."""
    paint.text("ends", (-x, y), kind, 0.13, colour)
    paint.text("ends", (x, y), number, 0.14, colour)
    for z in (-side_z, side_z):
        paint.text("side", (z, side_y), number, 0.19, side_colour or colour)


def seams(paint, reach, low, high, pitch=1.5):
    for i in range(-int(reach / pitch), int(reach / pitch) + 1):
        paint.seam("side", i * pitch, low, high)


def add_roof_gear(m, roof, pantographs, paint="maroon", hatch="grey"):
    for end in ENDS:
        engine.add_pantograph(m, end, pantographs, roof, paint)
    m.add(engine.busbar(roof, pantographs - 0.55))
    for z in (-2.3, 2.3):
        add_large(m, kit.box((0.95, 0.16, 1.9), (-0.1, roof + 0.06, z), hatch))


# ---------------------------------------------------------------------------------------------------- WAP-7, WAG-9


def three_phase_cab(shell, guards):
    screen = [(0.07, 2.55), (1.1, 2.55), (1.14, 2.6), (1.1, 3.36), (1.05, 3.41), (0.07, 3.41)]
    side = [(shell.u(z), y) for z, y in ((9.15, 2.55), (8.3, 2.55), (8.3, 3.25), (9.15, 3.25))]
    return Cab(shell, pairs(screen), [side], back=7.0, door=(7.2, 7.85), guards=guards)


def three_phase_details(paint):
    seams(paint, 6.1, 1.3, 3.45)
    paint.hatch("ends", -0.42, 0.42, 1.38, 1.72)
    for z in (-6.6, 6.6):
        paint.hatch("side", z - 0.2, z + 0.2, 1.4, 1.7)


def wap7_white(paint):
    paint.coat("white", (0, 1.3, "charcoal"), (1.92, 2.24, "red"), (3.62, 5, "silver"))
    paint.area("ends", [(-1.17, 2.46), (1.17, 2.46), (1.1, 3.5), (-1.1, 3.5)], "charcoal")
    paint.operator(2.68, "navy", 1.55, 0.32)
    paint.emblem("side", (0, 1.6), "navy", 1.3)
    paint.tricolour("ends", (0, 1.55))
    numbers(paint, "WAP-7", "30412", 2.08, "white", 1.62, 8.6, 0.78, "black")
    paint.text("ends", (0, 2.36), "RPM", 0.08, "navy")


def wap7_vermilion(paint):
    paint.coat("red", (0, 1.3, "charcoal"), (1.3, 1.36, "marigold"), (3.5, 5, "grey"))
    sash = [(0, 1.72), (5.6, 1.72), (7.0, 1.55), (12, 1.55), (12, 2.25), (7.4, 2.25), (6.0, 2.42), (0, 2.42)]
    paint.area("side", sash, "cream", both=True)
    paint.line("side", [(0, 2.49), (6.02, 2.49), (7.42, 2.32), (12, 2.32)], "marigold", 0.05, both=True)
    paint.area("ends", [(0, 1.4), (1.3, 1.55), (1.7, 1.55), (1.7, 2.25), (0, 2.25)], "cream", both=True)
    paint.band("ends", 2.295, 2.345, "marigold")
    paint.band("ends", 2.44, 3.5, "charcoal")
    paint.area("side", [(8.05, 2.44), (12, 2.44), (12, 3.5), (8.05, 3.5)], "charcoal", both=True)
    paint.operator(2.06, "red", 1.9)
    paint.emblem("ends", (0, 1.6), "red")
    numbers(paint, "WAP-7", "30750", 2.08, "maroon", 1.9, 8.6, 0.78)


@kit.model
def wap7(m):
    """Chamfered roof and cab corners, a face that leans back from the waist, twin lamps in the red band."""
    section = [(1.15, 0), (3.45, 0), (3.85, 0.42)]
    nose = [(1.15, 0.1), (2.3, 0), (3.5, 0.46), (3.85, 0.85)]
    shell = Shell(1.56, 9.73, section, nose, reach=1.7, corner=0.14, prow=0.16, taper=0.12)
    for end in ENDS:
        engine.add_cab(m, three_phase_cab(shell, guards=False), end)
        engine.add_headlamp(m, end, on_nose(shell, 0, 2.06, 0.07))
        engine.add_markers(m, end, on_nose(shell, 1.1, 1.62), upright=True)
        engine.add_buffer_beam(m, end, 9.7, engine.cowcatcher, paint="slate")
        m.add(end(engine.grille(shell, 4.3, 6.3, 2.5, 3.36) + engine.front_rail(shell, 2.38, 0.3, 1.15)))
        m.add(end(engine.horns((0, 3.85, 8.7), 0.5) + kit.cylinder(0.07, 0.14, (0, 3.92, 8.75), "y", "orange", 8)))
        add_large(m, end(kit.box((1.2, 0.24, 1.0), (0, 3.95, 7.75), "white")))
        m.simple += end(kit.both(shell.patch(shell.side(4.3, 6.3, 2.5, 3.36), "charcoal", 0.03)))
    add_roof_gear(m, 3.85, 5.6, "red")
    running_gear.add_bogies(m, running_gear.FLEXICOIL_CO, 6.0)
    engine.add_underslung(m, 4.2)
    engine.finish(m, 9.73, three_phase_details, wap7_white, wap7_vermilion=wap7_vermilion)


def wag9_green(paint):
    paint.coat(DEEP_GREEN, (0, 1.3, "charcoal"), (1.9, 2.26, "yellow"), (3.62, 5, "slate"))
    paint.operator(1.6, "yellow", 1.6, 0.26)
    paint.tricolour("ends", (0, 1.55))
    numbers(paint, "WAG-9", "31086", 2.08, "black", 2.08, 8.6, 0.78)


@kit.model
def wag9(m):
    """The WAP-7's elder sister for goods: a blunter face behind stone guards, a row of filters, no air conditioning."""
    section = [(1.15, 0), (3.45, 0), (3.85, 0.42)]
    nose = [(1.15, 0.04), (2.3, 0), (3.5, 0.36), (3.85, 0.7)]
    shell = Shell(1.56, 9.73, section, nose, reach=1.7, corner=0.14, prow=0.12, taper=0.11)
    for end in ENDS:
        engine.add_cab(m, three_phase_cab(shell, guards=True), end)
        engine.add_headlamp(m, end, on_nose(shell, 0, 2.06, 0.07))
        engine.add_markers(m, end, on_nose(shell, 1.1, 1.62), upright=True)
        engine.add_buffer_beam(m, end, 9.7, engine.plough, "red", "slate")
        for z in (0.4, 2.6, 4.8):
            m.add(end(engine.grille(shell, z, z + 1.5, 2.6, 3.36, "grey")))
            m.simple += end(kit.both(shell.patch(shell.side(z, z + 1.5, 2.6, 3.36), "charcoal", 0.03)))
        m.add(end(engine.horns((0, 3.85, 8.8), 0.5) + engine.front_rail(shell, 2.38, 0.3, 1.15)))
    add_roof_gear(m, 3.85, 5.9, "marigold")
    running_gear.add_bogies(m, running_gear.FLEXICOIL_CO, 6.0)
    engine.add_underslung(m, 4.2)
    engine.finish(m, 9.73, three_phase_details, wag9_green)


def wag9hh_lime(paint):
    paint.coat("sprout", (0, 1.45, "charcoal"), (3.55, 5, "charcoal"))
    paint.area("side", [(0, 1.45), (7.0, 1.45), (5.2, 2.5), (0, 2.5)], "bottle", both=True)
    paint.line("side", [(0, 2.56), (5.24, 2.56), (7.12, 1.45)], "white", 0.07, both=True)
    paint.area("ends", [(0, 1.75), (0.6, 1.75), (1.3, 2.45), (1.3, 3.6), (0, 3.6)], "black", both=True)
    paint.operator(1.98, "white", 2.4)
    paint.text("side", (0, 1.98), "9000 HP", 0.2, "yellow", "NotoSans-BoldItalic")
    paint.emblem("ends", (0, 2.03))
    paint.text("ends", (0, 2.32), "WAG-9HH  90001", 0.11, "white")
    for z in (-8.6, 8.6):
        paint.text("side", (z, 1.95), "90001", 0.19, "black")


@kit.model
def wag9hh(m):
    """The 9,000 hp development of the WAG-9: a faceted face with one wide windscreen and the lamps in its brow."""
    section = [(1.1, 0.06), (1.45, 0), (3.55, 0), (3.92, 0.3)]
    nose = [(1.1, 0.25), (1.75, 0), (2.45, 0.12), (3.55, 0.6), (3.92, 0.75)]
    shell = Shell(1.56, 9.75, section, nose, reach=1.7, corner=0.3, taper=0.07)
    side = shell.side(8.3, 9.1, 2.58, 3.25, 0.06)
    for end in ENDS:
        engine.add_cab(m, Cab(shell, [window(-1.18, 1.18, 2.58, 3.42, 0.1, 2)], [side], 6.95, (7.15, 7.8)), end)
        engine.add_headlamp(m, end, on_nose(shell, 0, 3.7, 0.12), radius=0.09)
        engine.add_markers(m, end, on_nose(shell, 1.03, 1.75))
        engine.add_buffer_beam(m, end, 9.7, engine.plough, paint="yellow")
        m.add(end(engine.grille(shell, 0.3, 3.2, 2.8, 3.45) + engine.grille(shell, 3.5, 6.4, 2.8, 3.45)))
        m.simple += end(kit.both(shell.patch(shell.side(0.3, 6.4, 2.8, 3.45), "charcoal", 0.03)))
        add_large(m, end(kit.box((1.5, 0.2, 1.1), (0, 4.0, 7.9), "slate")))
    add_roof_gear(m, 3.92, 5.6, "marigold")
    running_gear.add_bogies(m, running_gear.FLEXICOIL_CO, 6.0)
    engine.add_underslung(m, 4.4)
    engine.finish(m, 9.75, lambda paint: seams(paint, 6.1, 1.45, 3.55), wag9hh_lime)


# ---------------------------------------------------------------------------------------------------- WAP-5


def wap5_mask(paint, colour="charcoal"):
    paint.band("ends", 2.42, 3.45, colour)
    paint.area("side", [(6.95, 2.42), (10, 2.42), (10, 3.45), (6.95, 3.45)], colour, both=True)


def wap5_white(paint):
    paint.coat("white", (0, 1.2, "slate"), (1.72, 1.98, "red"), (3.55, 5, "grey"))
    wap5_mask(paint)
    paint.operator(2.55, "red", 1.7, 0.34)
    paint.tricolour("ends", (0, 2.24), 0.3)
    numbers(paint, "WAP-5", "30004", 2.22, "black", 1.45, 7.5, 0.68)


def wap5_saffron(paint):
    paint.coat("orange", (0, 1.2, "charcoal"), (3.45, 5, "slate"))
    paint.area("side", [(0, 1.2), (6.2, 1.2), (4.2, 3.45), (0, 3.45)], "slate", both=True)
    paint.line("side", [(6.4, 1.2), (4.4, 3.45)], "white", 0.09, both=True)
    paint.area("ends", [(0, 1.45), (0.45, 1.45), (1.0, 2.45), (0, 2.45)], "charcoal", both=True)
    wap5_mask(paint)
    paint.operator(2.3, "white", 1.7, 0.34)
    numbers(paint, "WAP-5", "35027", 2.24, "white", 1.7, 7.5, 0.42)


def wap5_dairy(paint):
    paint.coat("white", (0, 1.2, "navy"), (3.55, 5, "sky"))
    for i in range(-12, 13):
        paint.disc("all", (i * 0.8, 1.25), 0.52, "sky")
        paint.disc("all", (i * 0.8 + 0.4, 1.0), 0.46, "blue")
    for i in range(-13, 14):
        for y in (2.15, 2.6, 3.05) if abs(i) > 6 else ():
            paint.disc("side", (i * 0.48, y + 0.22 * (i % 2)), 0.09, "red")
    wap5_mask(paint, "navy")
    paint.text("side", (0, 2.75), "Anand Dairy", 0.55, "red", "NotoSerif-BoldItalic")
    paint.text("side", (0, 2.1), "ताज़ा दूध, हर सुबह", 0.22, "navy")
    numbers(paint, "WAP-5", "30078", 2.22, "red", 2.15, 7.6, 0.68)


def wap5_details(paint):
    for i in range(13):  # fluted sides
        paint.band("side", 1.35 + i * 0.16, 1.38 + i * 0.16, "black", -5.8, 5.8, 0.16)
    for z in (-5.2, -3.9, 3.9, 5.2):
        paint.louvres("side", z - 0.55, z + 0.55, 3.38, 3.72)


@kit.model
def wap5(m):
    """Short, on four axles, with a long slant from the lamps to the roof."""
    section = [(1.0, 0.12), (1.3, 0), (3.35, 0), (3.8, 0.5)]
    nose = [(1.0, 0.2), (1.6, 0), (1.95, 0.06), (3.5, 1.1), (3.8, 1.55)]
    shell = Shell(1.56, 8.6, section, nose, reach=2.1, corner=0.22, prow=0.14, taper=0.15, bowed=True)
    screen = [(0.05, 2.52), (1.2, 2.52), (1.2, 3.27), (1.14, 3.33), (0.05, 3.33)]
    side = shell.side(7.2, 8.15, 2.52, 3.2, 0.05)
    for end in ENDS:
        engine.add_cab(m, Cab(shell, pairs(screen), [side], 5.7, (5.85, 6.45), depth=1.25), end)
        engine.add_headlamp(m, end, on_nose(shell, 0, 1.85, 0.08), radius=0.105)
        engine.add_markers(m, end, on_nose(shell, 1.05, 1.55))
        engine.add_buffer_beam(m, end, 8.53, engine.plough, "slate", "slate")
        m.add(end(engine.horns((0, 3.8, 6.8), 0.4)))
    add_roof_gear(m, 3.8, 4.7, "slate")
    running_gear.add_bogies(m, running_gear.FLEXICOIL_BO, 5.1)
    engine.add_underslung(m, 4.0)
    engine.finish(m, 8.6, wap5_details, wap5_white, wap5_saffron=wap5_saffron, wap5_dairy=wap5_dairy)


# ---------------------------------------------------------------------------------------------------- WAP-4


def wap4_red(paint):
    paint.coat("red", (0, 1.32, "black"), (3.6, 5, "slate"))
    paint.band("side", 1.92, 2.32, "cream")
    paint.area("ends", [(0, 1.5), (1.15, 1.92), (1.7, 1.92), (1.7, 2.32), (1.05, 2.32), (0, 1.98)], "cream", both=True)
    paint.operator(2.12, "maroon", 1.9, 0.24)
    paint.emblem("ends", (0, 1.78), "maroon", 0.9)
    numbers(paint, "WAP-4", "22586", 2.44, "white", 1.62, 7.7, 0.76)


def wap4_details(paint):
    seams(paint, 5.7, 1.32, 3.4, 1.9)
    for z in (-4.75, -2.85, -0.95, 0.95, 2.85, 4.75):
        paint.louvres("side", z - 0.75, z + 0.2, 2.55, 3.25)
        paint.area("side", window(z + 0.33, z + 0.8, 2.7, 3.2, 0.08, 2), "silver")
        paint.area("side", window(z + 0.37, z + 0.76, 2.74, 3.16, 0.06, 2), "glass")


@kit.model
def wap4(m):
    """The round nose: bowed in plan, domed above the windscreens."""
    section = [(1.15, 0)] + arch(3.35, 3.88, 0.8)
    nose = [(1.15, 0.16), (1.6, 0.03), (2.1, 0), (2.55, 0.07), (3.35, 0.34), (3.55, 0.46), (3.73, 0.7), (3.88, 1.15)]
    shell = Shell(1.57, 8.95, section, nose, reach=1.9, corner=0.45, prow=0.36, taper=0.03, bowed=True)
    screen, side = window(0.1, 1.12, 2.62, 3.3, 0.12, 2), shell.side(7.55, 8.3, 2.62, 3.2, 0.08)
    for end in ENDS:
        engine.add_cab(m, Cab(shell, pairs(screen), [side], 6.2, (6.4, 7.02), guards=True, walls=OLD_WALLS), end)
        engine.add_headlamp(m, end, on_nose(shell, 0, 2.3, 0.08), paint="silver")
        engine.add_markers(m, end, on_nose(shell, 1.0, 1.58, 0.03))
        engine.add_buffer_beam(m, end, 8.85, engine.cowcatcher, "black", "white")
        m.add(end(engine.horns((0, 3.8, 7.95), 0.45) + kit.cylinder(0.08, 0.2, (0, 3.88, 8.05), "y", "orange", 8)))
    add_roof_gear(m, 3.88, 5.3, "silver", "slate")
    running_gear.add_bogies(m, running_gear.TRIMOUNT, 5.3)
    engine.add_underslung(m, 3.0, "charcoal")
    engine.finish(m, 8.95, wap4_details, wap4_red)


# ---------------------------------------------------------------------------------------------------- the box cabs


def wam4_maroon(paint):
    paint.coat("maroon", (0, 1.4, "black"), (2.5, 3.4, "cream"), (1.62, 1.68, "cream"), (3.52, 5, "grey"))
    paint.area("ends", [(0, 1.78), (1.3, 2.51), (0, 2.51)], "cream", both=True)
    paint.operator(2.08, "cream", 1.9, 0.26)
    paint.emblem("ends", (0, 2.28), "maroon")
    numbers(paint, "WAM-4", "20615", 1.52, "cream", 2.08, 8.1, 0.5)


def wam4_details(paint):
    seams(paint, 6.1, 1.4, 3.45, 2.0)
    for z in (-5, -3, -1, 1, 3, 5):
        paint.louvres("side", z - 0.8, z - 0.02, 2.58, 3.32)
        paint.louvres("side", z + 0.02, z + 0.8, 2.58, 3.32)


@kit.model
def wam4(m):
    """An upright box with four small panes, and one great lamp on the roof's edge."""
    section = [(1.25, 0)] + arch(3.45, 3.85, 0.75, 3)
    shell = Shell(1.53, 8.95, section, [(3.45, 0), (3.7, 0.08), (3.85, 0.3)], corner=0.16, prow=0.2)
    screens = pairs(window(0.06, 0.42, 2.68, 3.32, 0.05), window(0.5, 1.3, 2.68, 3.32, 0.05))
    cab = Cab(shell, screens, [shell.side(7.7, 8.45, 2.68, 3.28, 0.05)], 6.5, (6.75, 7.38), -0.85, walls=OLD_WALLS)
    for end in ENDS:
        engine.add_cab(m, cab, end)
        engine.add_headlamp(m, end, (0, 3.72, 9.05), [(0, 0)], 0.19, 0.7, "maroon")
        engine.add_markers(m, end, on_nose(shell, 1.12, 1.95), upright=True)
        engine.add_buffer_beam(m, end, 8.93, engine.cowcatcher, "red", "black")
        m.add(end(engine.horns((0, 3.78, 8.6), 0.62) + engine.front_rail(shell, 2.55, 0.2, 1.25)))
    add_roof_gear(m, 3.85, 5.6, "red")
    running_gear.add_bogies(m, running_gear.TRIMOUNT, 5.4)
    engine.add_underslung(m, 3.0, "charcoal")
    engine.finish(m, 8.95, wam4_details, wam4_maroon)


def wag5_brown(paint):
    paint.coat(mix("brick", "rust", 0.45), (0, 1.4, "black"), (2.05, 2.45, "yellow"), (3.55, 5, "slate"))
    paint.band("ends", 1.4, 1.95, "yellow")
    paint.chevrons("ends", 1.4, 1.95, "black")
    paint.operator(2.25, "black", 1.9, 0.24)
    numbers(paint, "WAG-5", "23026", 2.25, "black", 2.25, 8.6, 0.55)


def wag5_details(paint):
    seams(paint, 6.5, 1.4, 3.45, 1.6)
    for z in (-5.6, -2.4, 0.8, 4.0):
        paint.disc("side", (z, 2.98), 0.29, "silver")
        paint.disc("side", (z, 2.98), 0.24, "glass")
        paint.louvres("side", z + 0.95, z + 2.25, 2.6, 3.35)


@kit.model
def wag5(m):
    """A flat face under a peaked roof, portholes along the sides, the braking resistors in a hump."""
    section = [(1.25, 0)] + arch(3.48, 3.85, 0.6, 3)
    shell = Shell(1.53, 9.45, section, [(3.48, 0), (3.85, 0.15)], corner=0.28)
    screens = pairs(window(0.3, 1.2, 2.68, 3.32, 0.1, 2))
    side = shell.side(8.25, 8.95, 2.68, 3.28, 0.08)
    for end in ENDS:
        engine.add_cab(m, Cab(shell, screens, [side], 7.1, (7.35, 7.98), -0.75, guards=True, walls=OLD_WALLS), end)
        engine.add_headlamp(m, end, (0, 3.68, 9.6), depth=0.6, paint="silver")
        engine.add_markers(m, end, on_nose(shell, 1.1, 2.25))
        engine.add_buffer_beam(m, end, 9.43, engine.cowcatcher, "black", "yellow")
        m.add(
            end(
                kit.both(kit.box((1.0, 0.03, 0.26), (0.78, 3.42, 9.55), "charcoal"))
                + engine.horns((0, 3.85, 9.0), 0.55)
            )
        )
    add_roof_gear(m, 3.85, 6.2, "marigold")
    add_large(m, kit.box((1.1, 0.4, 1.5), (-0.15, 4.02, -3.9), "slate"))
    running_gear.add_bogies(m, running_gear.TRIMOUNT, 5.7)
    engine.add_underslung(m, 3.6, "charcoal")
    engine.finish(m, 9.45, wag5_details, wag5_brown)


def wag7_blue(paint):
    paint.coat("blue", (0, 1.42, "black"), (1.95, 2.5, "white"), (2.17, 2.28, "red"), (3.55, 5, "silver"))
    paint.operator(1.68, "white", 1.9, 0.24)
    numbers(paint, "WAG-7", "27512", 1.7, "white", 1.7, 8.85, 0.5)


def wag7_tiger(paint):
    paint.coat("red", (0, 1.42, "black"), (1.95, 2.5, "white"), (2.17, 2.28, "navy"), (3.55, 5, "white"))
    paint.band("ends", 1.42, 2.58, "marigold")
    paint.area("side", [(8.2, 1.42), (10, 1.42), (10, 2.58), (8.7, 2.58)], "marigold", both=True)
    for y in (1.62, 1.92, 2.22):
        paint.area("ends", [(0.3, y - 0.12), (1.7, y + 0.08), (1.7, y + 0.26)], "black", both=True)
        paint.area("side", [(8.6, y + 0.3), (10, y + 0.06), (10, y + 0.24)], "black", both=True)
    paint.operator(1.68, "white", 1.9, 0.24)
    numbers(paint, "WAG-7", "27002", 3.47, "white", 1.7, 6.3, 0.8)


def wag7_details(paint):
    seams(paint, 6.9, 1.42, 3.5, 1.7)
    for z in (-5.95, -4.25, -0.85, 0.85, 4.25, 5.95):
        paint.louvres("side", z - 0.7, z + 0.7, 2.62, 3.4)
    for z in (-2.55, 2.55):
        paint.area("side", window(z - 0.4, z + 0.4, 2.8, 3.3, 0.06), "glass")


@kit.model
def wag7(m):
    """All flat plates: an upright chest, the windscreens folded back above it, three panes abreast."""
    section = [(1.25, 0), (3.52, 0), (3.86, 0.55)]
    shell = Shell(1.58, 9.65, section, [(2.55, 0), (3.52, 0.3), (3.86, 0.55)], reach=1.3, corner=0.06)
    screens = pairs(window(0.46, 1.36, 2.7, 3.34, 0.04)) + [window(-0.34, 0.34, 2.7, 3.34, 0.04)]
    side = shell.side(8.45, 9.25, 2.7, 3.3, 0.04)
    for end in ENDS:
        engine.add_cab(m, Cab(shell, screens, [side], 7.25, (7.5, 8.12), -0.85, guards=True, walls=OLD_WALLS), end)
        engine.add_headlamp(m, end, on_nose(shell, 0, 2.23, 0.12))
        engine.add_markers(m, end, on_nose(shell, 1.22, 1.72), upright=True)
        engine.add_buffer_beam(m, end, 9.65, engine.cowcatcher, "red", "silver")
        m.add(end(engine.horns((0, 3.86, 8.95), 0.5) + engine.front_rail(shell, 2.56, 0.45, 1.35)))
    add_roof_gear(m, 3.86, 6.2, "red")
    running_gear.add_bogies(m, running_gear.TRIMOUNT, 5.9)
    engine.add_underslung(m, 3.8, "charcoal")
    engine.finish(m, 9.65, wag7_details, wag7_blue, wag7_tiger=wag7_tiger)


def wcam3_yellow(paint):
    paint.coat("navy", (0, 1.4, "black"), (1.85, 2.4, "yellow"), (1.72, 1.8, "red"), (3.55, 5, "grey"))
    paint.band("ends", 1.85, 3.55, "yellow")
    paint.area("side", [(8.2, 2.39), (11, 2.39), (11, 3.55), (8.9, 3.55)], "yellow", both=True)
    paint.operator(2.12, "navy", 2.0, 0.26)
    paint.text("ends", (0, 1.56), "AC / DC", 0.13, "white")
    numbers(paint, "WCAM-3", "21936", 2.3, "navy", 2.12, 8.9, 0.62)


def wcam3_details(paint):
    seams(paint, 6.9, 1.4, 3.5, 1.15)
    for i in range(-6, 6):
        paint.louvres("side", i * 1.15 + 0.12, i * 1.15 + 1.03, 2.55 if i % 3 else 2.95, 3.4)


@kit.model
def wcam3(m):
    """For both currents round Mumbai: long, with a ship's prow, and resistor banks the length of the roof."""
    section = [(1.25, 0), (3.5, 0), (3.8, 0.35)]
    nose = [(1.25, 0.22), (2.05, 0), (3.5, 0.42), (3.8, 0.6)]
    shell = Shell(1.56, 10.05, section, nose, reach=1.9, corner=0.08, prow=0.55)
    screens = pairs([(0.1, 2.66), (1.34, 2.66), (1.34, 3.2), (1.15, 3.36), (0.1, 3.36)])
    side = shell.side(8.6, 9.5, 2.66, 3.26, 0.04)
    for end in ENDS:
        engine.add_cab(m, Cab(shell, screens, [side], 7.2, (7.4, 8.02), walls=OLD_WALLS), end)
        engine.add_headlamp(m, end, (0, 3.68, 9.72), depth=0.7, paint="navy")
        engine.add_markers(m, end, on_nose(shell, 1.1, 1.95, 0.04), upright=True)
        engine.add_buffer_beam(m, end, 9.93, engine.cowcatcher, "red", "red")
        engine.add_pantograph(m, end, 6.6, 3.8, "red")
        m.add(
            end(engine.horns((0, 3.8, 8.9), 0.6) + kit.join([engine.fan((0, 4.15, z), 0.45) for z in (1.0, 2.3, 3.6)]))
        )
        add_large(m, end(kit.box((1.7, 0.36, 4.3), (0, 3.98, 2.3), "slate")))
    running_gear.add_bogies(m, running_gear.TRIMOUNT, 6.0)
    engine.add_underslung(m, 4.0, "charcoal")
    engine.finish(m, 10.05, wcam3_details, wcam3_yellow)


# ---------------------------------------------------------------------------------------------------- WAG-12


def wag12_blue(paint):
    paint.coat("blue", (0, 1.35, "charcoal"), (3.62, 5, "navy"))
    paint.area("side", [(-10, 1.6), (5.6, 1.6), (6.2, 1.85), (-10, 1.85)], "sky")
    paint.area("side", [(-10, 1.92), (6.37, 1.92), (6.55, 2.0), (-10, 2.0)], "white")
    paint.area("front", [(0, 2.0), (0.75, 2.0), (1.27, 2.45), (1.2, 4.1), (0, 4.1)], "black", both=True)
    paint.line("front", [(0, 1.94), (0.78, 1.94), (1.34, 2.42), (1.27, 3.6)], "sky", 0.07, both=True)
    paint.operator(2.45, "white", 2.0, 0.36, -1.0)
    paint.text("front", (0, 2.3), "WAG-12B  60027", 0.12, "white")
    paint.text("side", (8.0, 2.05), "60027", 0.2, "white")
    paint.tricolour("front", (0, 1.62))


def wag12_details(paint):
    seams(paint, 6.1, 1.35, 3.6, 2.0)
    for z in (-7.2, -5.0, -1.0, 3.0, 5.0):
        paint.mesh("side", z - 0.8, z + 0.8, 3.0, 3.55)


@kit.model
def wag12(m):
    """One section of the twin: a cab at one end, a gangway to its mate at the other."""
    section = [(1.15, 0), (3.6, 0), (3.98, 0.38)]
    nose = [(1.15, 0.12), (1.9, 0), (2.5, 0.1), (3.6, 0.5), (3.85, 0.68), (3.98, 0.95)]
    shell = Shell(1.56, 9.1, section, nose, reach=1.7, corner=0.32, prow=0.2, taper=0.05, bowed=True)
    screens = pairs([(0.03, 2.62), (1.16, 2.62), (1.1, 3.48), (0.03, 3.48)])
    engine.add_cab(m, Cab(shell, screens, [shell.side(7.7, 8.5, 2.62, 3.3, 0.06)], 6.4, (6.6, 7.25)), FRONT)
    engine.add_headlamp(m, FRONT, on_nose(shell, 0, 3.73, 0.1), radius=0.085, paint="black")
    engine.add_markers(m, FRONT, on_nose(shell, 1.08, 1.7, 0.02))
    engine.add_buffer_beam(m, FRONT, 9.05, engine.plough, paint="yellow")
    engine.add_blind(m, Shell(1.56, 9.3, section), REAR)
    add_large(m, REAR(kit.box((1.3, 2.3, 0.3), (0, 2.4, 9.45), "black")))
    running_gear.add_coupler(m, REAR, 9.6)
    engine.add_pantograph(m, REAR, -4.6, 3.98, "marigold")  # named "rear", since a trip starts with that one up
    m.add(engine.busbar(3.98, 4.0) + engine.fan((0, 4.1, -5.2), 0.55) + engine.fan((0, 4.1, -6.8), 0.55))
    add_large(
        m, kit.box((1.7, 0.16, 3.4), (0, 4.04, -6.0), "slate") + kit.box((1.4, 0.2, 1.0), (0, 4.06, 7.2), **PAINTED)
    )
    running_gear.add_bogies(m, running_gear.FLEXICOIL_BO, 5.1)
    engine.add_underslung(m, 4.4)
    engine.finish(m, 9.3, wag12_details, wag12_blue, alike=False)
