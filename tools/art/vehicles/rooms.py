"""Rooms of a coach that only their own views show."""

import kit
from vehicles.coaches import CEILING, FLOOR


def stand(width, height, depth, x, z, paint, y=0, bevel=0):
    return kit.box((width, height, depth), (x, FLOOR + y, z), paint, bevel, stand=True)


def mirror(m, x, z):
    """Shows a pale wall with two slanting streaks of light."""
    bottom, glass = FLOOR + 1.225, kit.mix("sky", "slate", 0.35)
    shape = kit.plate([(x - 0.185, bottom), (x + 0.185, bottom), (x + 0.185, bottom + 0.45), (x - 0.185, bottom + 0.45)], paint=glass).scaled(z=-1).moved(z=z)
    for left, width in ((-0.12, 0.09), (0.01, 0.035)):
        points = [(x + left, bottom), (x + left + width, bottom), (x + left + width + 0.12, bottom + 0.45), (x + left + 0.12, bottom + 0.45)]
        shape += kit.plate(points, paint=kit.mix("sky", "white", 0.75)).scaled(z=-1).moved(z=z - 0.002)
    return shape


@kit.model
def washroom(m):
    """A closed cubicle about x = z = 0, with its window towards +x."""
    m.stands, m.far, m.reach, m.shade, m.fade = False, 0, 0.5, 1, (0, 0, 1)
    half, height = 0.48, 2.1
    # Cut into tiles, each a little different; their corners also carry the shade of the room's corners.
    shell = kit.box((2 * half, height, 2 * half), (0, FLOOR + 0.02, 0), "ivory", stand=True).flipped()
    places = [half * (i / 3 - 1) for i in range(1, 6)]
    shell = shell.cut("y", [FLOOR + 0.158 * i for i in range(1, 7)] + [FLOOR + 1.35, FLOOR + 1.85]).cut("x", places).cut("z", places)
    for face in shell.faces:
        middle, normal = shell.middle(face), shell.normal(face)
        if normal.y > 0.9:
            face.colour = kit.mix("slate", "charcoal", m.chance.uniform(0, 0.5))
        elif middle.y < FLOOR + 0.95:
            face.colour = kit.mix("mint", "turquoise", m.chance.uniform(0.25, 0.65))
    m.add(shell)
    frosted = kit.mix("white", "slate", 0.3)  # the lamp shines on it after dark, when the colour of the sky would be wrong
    m.add(stand(0.02, 0.62, 0.56, half - 0.01, 0, "steel", 1.04) + kit.box((0.03, 0.54, 0.48), (half - 0.015, FLOOR + 1.35, 0), frosted))
    m.add(kit.join([kit.cylinder(0.008, 0.54, (half - 0.05, FLOOR + y, 0), "z", "silver", 5) for y in (1.22, 1.35, 1.48)]))
    m.add(stand(0.42, 0.5, 0.02, 0.05, half - 0.01, "steel", 1.2) + mirror(m, 0.05, half - 0.028))
    m.add(kit.box((0.36, 0.05, 0.06), (0.05, FLOOR + 1.78, half - 0.03), "lamp_white", material="lamp"))
    m.add(kit.lathe([(0.04, 0), (0.17, 0.08), (0.2, 0.18), (0.175, 0.18), (0.13, 0.09), (0.01, 0.06)], (0.05, FLOOR + 0.78, half - 0.2), "silver", 28))
    m.add(kit.tube([(0.05, FLOOR + 1.04, half), (0.05, FLOOR + 1.08, half - 0.14), (0.05, FLOOR + 1.02, half - 0.17)], 0.014, "steel"))
    m.add(kit.cylinder(0.025, 0.8, (0.05, FLOOR + 0.4, half - 0.2), "y", "steel", 6) + stand(0.08, 0.16, 0.07, 0.34, half - 0.04, "pink", 1.06, 0.01))
    m.add(kit.lathe([(0.11, 0), (0.12, 0.2), (0.19, 0.4), (0.14, 0.4), (0.01, 0.25)], (0.22, FLOOR, -0.24), "white", 12))
    m.add(stand(0.02, 1.85, 0.6, 0.01 - half, -0.1, "cream") + stand(0.04, 0.03, 0.13, 0.03 - half, 0.1, "steel", 1) + stand(0.14, 0.18, 0.01, -0.3, half - 0.005, "red", 1.4))


def meal(x, z):
    """Rice, a chapati and three curries on a steel plate, with a tumbler of water."""
    top = FLOOR + 0.77
    shape = kit.lathe([(0.115, 0), (0.155, 0.022), (0.11, 0.006), (1e-4, 0.006)], (x, top, z), "silver", 14)
    shape += kit.lathe([(0.055, 0), (0.04, 0.03), (1e-4, 0.042)], (x - 0.035, top + 0.004, z - 0.02), "white", 8)
    shape += kit.lathe([(0.052, 0.005), (1e-4, 0.012)], (x + 0.045, top + 0.004, z - 0.05), kit.mix("sand", "orange", 0.25), 11)
    for u, v, curry in ((0.075, 0.045, "orange"), (0.0, 0.085, "brick"), (-0.075, 0.055, kit.mix("yellow", "orange", 0.4))):
        at = (x + u, top + 0.004, z + v)
        shape += kit.lathe([(0.024, 0), (0.034, 0.028), (0.029, 0.02)], at, "silver", 8)
        shape += kit.lathe([(0.032, 0.021), (1e-4, 0.023)], at, curry, 8)
    return shape + kit.lathe([(0.024, 0), (0.031, 0.105), (0.025, 0.07), (1e-4, 0.07)], (x + 0.21, top, z + 0.03), "silver", 8)


def flowers(x, z):
    """Marigolds in a brass pot."""
    top = FLOOR + 0.77
    shape = kit.lathe([(0.022, 0), (0.038, 0.035), (0.02, 0.075), (0.028, 0.09)], (x, top, z), "marigold", 9)
    for i, (u, v, y) in enumerate(((0, 0, 0.17), (0.04, 0.02, 0.14), (-0.035, 0.03, 0.145), (0.0, -0.045, 0.135))):
        shape += kit.tube([(x, top + 0.08, z), (x + u, top + y, z + v)], 0.004, "leaf", 3, caps=False)
        shape += kit.ball(0.026, (x + u, top + y, z + v), ("orange", "yellow")[i % 2], 6, 4, squash=0.75)
    return shape


def table(z):
    """At the right wall, between two benches."""
    shape = stand(1, 0.05, 0.72, 1.02, z, "white", 0.72) + stand(0.08, 0.72, 0.08, 0.8, z, "steel") + meal(0.85, z - 0.18) + meal(1.1, z + 0.18)
    shape += flowers(1.42, z)
    for way in (-1, 1):
        shape += stand(1, 0.45, 0.4, 1.02, z + way * 0.64, "maroon", bevel=0.03) + stand(1, 0.6, 0.1, 1.02, z + way * 0.84, "maroon", 0.45, 0.03)
    return shape


@kit.model
def dining_car(m):
    """For `lhb_pantry`: tables at the windows towards +z, the kitchen towards -z."""
    m.stands, m.far, m.reach, m.shade, m.fade = False, 0, 0.4, 0.7, (0, 0, 1)
    m.add(kit.both(kit.join([table(0.48 + 1.8 * i) for i in range(5)])) + stand(0.8, 0.012, 9.2, 0, 4.3, "red"))
    m.add(kit.box((2.5, 0.04, 18), (0, CEILING, 0), "white") + kit.both(stand(3.05, 2.3, 0.05, 0, 9.05, "wood") + stand(0.65, 1.85, 0.08, 0, 9.05, "steel"), "z"))
    m.add(kit.join([kit.box((0.22, 0.03, 1), (0, CEILING - 0.03, 1.8 * i - 8.1), "lamp_white", material="lamp") for i in range(10)]))
    m.add(kit.both(stand(1.05, 1.05, 0.3, 1, -1.1, "wood") + stand(1.1, 0.04, 0.45, 1, -1.1, "cream", 1.05)))
    m.add(kit.both(stand(0.7, 0.86, 7.2, 1.17, -5.2, "steel") + stand(0.76, 0.04, 7.2, 1.15, -5.2, "silver", 0.86) + stand(0.34, 0.03, 7.2, 1.33, -5.2, "silver", 1.6)))
    for i in range(12):
        z = -1.95 - 0.58 * i
        for side in (-1, 1):
            m.add(stand(0.02, 0.7, 0.5, side * 0.815, z, "silver", 0.08) + stand(0.16, 0.2, 0.2, side * 1.3, z, m.chance.choice(("red", "marigold", "green", "cream")), 1.63))
        size = m.chance.uniform(0.14, 0.22)
        pot = kit.cylinder(size, 1.3 * size, (1.1, FLOOR + 0.94 + 0.65 * size, z), "y", m.chance.choice(("silver", "terracotta", "charcoal")), 10)
        m.add(pot + stand(0.46, 0.04, 0.46, 1.1, z, "black", 0.9) + kit.cylinder(0.88 * size, 0.01, (1.1, FLOOR + 0.945 + 1.3 * size, z), "y", m.chance.choice(("orange", "yellow", "white")), 10))
        m.add(meal(-1.1, z).moved(y=0.135))
