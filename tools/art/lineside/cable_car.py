"""A cable car up a mountain, and the wooden halt from which tourists see it."""

import kit
from palette import mix

WALNUT, PINE = mix("wood", "dark_wood", 0.4), mix("wood", "sand", 0.4)
ARM, HEIGHT = 2.9, 15  # metres from a tower's middle to its ropes, and up to them


def beam(a, b, thick, paint):
    return kit.tube([a, b], thick / 2, paint, 4)


@kit.model
def cable_car_tower(m):
    """The ropes run along z. Its foot reaches far into a slope."""
    m.far, m.reach, m.shade, m.fade = 0, 3, 0.7, (0, 8, 0.8)
    m.add(kit.cylinder(0.75, HEIGHT + 8, (0, HEIGHT / 2 - 4, 0), "y", mix("silver", "white", 0.4), 10, top=0.42))
    m.add(kit.lathe([(1.5, -6), (1.5, 0.5), (1.2, 0.7)], (0, 0, 0), "concrete", 10))
    m.add(kit.box((2 * ARM + 0.6, 0.5, 0.6), (0, HEIGHT + 0.2, 0), "red", 0.08))
    for side in (-1, 1):
        m.add(kit.box((0.25, 0.3, 4.4), (side * ARM, HEIGHT - 0.05, 0), "slate"))
        wheels = [kit.cylinder(0.24, 0.14, (side * ARM, HEIGHT - 0.12, z), "x", "charcoal", 10) for z in (-1.9, -1.15, -0.4, 0.4, 1.15, 1.9)]
        m.add(kit.join(wheels) + beam((side * 0.4, HEIGHT - 1.6, 0), (side * ARM, HEIGHT, 0), 0.18, "red"))
    m.node("up", (ARM, HEIGHT - 0.35, 0))
    m.node("down", (-ARM, HEIGHT - 0.35, 0))


@kit.model
def cable_car_station(m):
    """Where people get in: a roof over the great wheel, open towards +z."""
    m.far, m.reach, m.shade = 0, 3, 0.65
    m.add(kit.box((11, 6, 13), (0, -2.9, 0), "concrete", stand=True))
    m.add(kit.join([beam((x, 2, z), (x, 8.6, z), 0.45, WALNUT) for x in (-4.9, 4.9) for z in (-5.8, 0, 5.8)]))
    m.add(kit.box((9.6, 3, 0.3), (0, 3.1, -5.9), PINE, stand=True) + kit.join([kit.box((0.3, 1.1, 12), (x, 3.1, 0), PINE, stand=True) for x in (-4.9, 4.9)]))
    roof = [(-7.2, 7.6), (0, 12.2), (7.2, 7.6), (7.2, 8.1), (0, 12.8), (-7.2, 8.1)]
    m.add(kit.extrude(roof, 15.5, (0, 0, 0), "z", mix("green", "steel", 0.35)))
    gable = kit.extrude([(-5.6, 8.5), (5.6, 8.5), (0, 12)], 0.2, (0, 0, 0), "z", WALNUT)
    m.add(gable.moved(z=6.4) + gable.moved(z=-6.4))
    m.add(kit.cylinder(ARM, 0.3, (0, 6.6, -1), "y", "red", 18) + kit.cylinder(0.5, 2.2, (0, 7.6, -1), "y", "slate", 8))
    m.node("up", (ARM, 6.6, 0))
    m.node("down", (-ARM, 6.6, 0))


def cabin(paint):
    """Hangs from the rope at its origin."""

    def recipe(m):
        m.far, m.reach, m.shade, m.stands = 0, 0.8, 0.7, False
        m.add(kit.tube([(0, 0, 0), (0.32, -0.7, 0), (0.32, -1.7, 0), (0, -2.25, 0)], 0.07, "slate", 6) + kit.box((0.2, 0.22, 0.6), (0, 0, 0), "charcoal"))
        floor, eave = -4.5, -2.45
        m.add(kit.box((2.1, 0.75, 2.3), (0, floor + 0.35, 0), paint, 0.14) + kit.box((2.15, 0.2, 2.35), (0, eave, 0), paint, 0.07))
        m.add(kit.join([beam((x, floor + 0.6, z), (x, eave, z), 0.12, "white") for x in (-0.98, 0.98) for z in (-1.08, 0, 1.08)]))
        m.add(kit.box((1.9, 1.35, 2.1), (0, floor + 1.35, 0), "glass", material="glass"))
        m.add(kit.box((2.14, 0.1, 2.34), (0, floor + 0.45, 0), "white"))
        m.add(kit.both(kit.box((0.35, 0.42, 0.3), (0.45, floor + 0.95, 0.3), "navy", 0.05) + kit.ball(0.13, (0.45, floor + 1.32, 0.3), "skin", 8, 5)))

    return recipe


for name, paint in (("red", "red"), ("yellow", "marigold"), ("blue", "teal")):
    recipe = cabin(paint)
    recipe.__name__, recipe.__module__ = f"cable_car_cabin_{name}", __name__
    kit.model(recipe)


@kit.model
def lake_halt(m):
    """A deck of planks, 24 m long, beside a track in x = 0; people get off onto it to the left."""
    m.far, m.reach, m.shade, m.stands = 0, 1, 0.65, False
    near, wide, top = -1.75, 2.9, 0.84
    for i in range(40):
        m.add(kit.box((wide, 0.07, 0.57), (near - wide / 2, top - 0.035, -11.7 + 0.6 * i), mix(PINE, "sand", m.chance.uniform(0, 0.35))))
    m.add(kit.join([beam((x, -2.5, z), (x, top - 0.07, z), 0.2, WALNUT) for x in (near - 0.25, near - wide + 0.15) for z in range(-11, 12, 4)]))
    m.add(kit.join([kit.box((0.14, 0.2, 24), (x, top - 0.17, 0), WALNUT) for x in (near - 0.1, near - wide + 0.1)]))
    back = near - wide + 0.08
    posts = [z for z in range(-12, 13, 3) if z not in (0,)]
    m.add(kit.join([beam((back, top, z), (back, top + 1.05, z), 0.11, WALNUT) for z in posts]))
    for start, end in ((-12, -3), (3, 12)):
        m.add(kit.join([kit.box((0.07, 0.08, end - start), (back, top + y, (start + end) / 2), WALNUT) for y in (0.5, 1.02)]))
    m.add(kit.join([kit.box((0.45, 0.09, 2.6), (back - 0.25 - 0.4 * i, top - 0.22 - 0.3 * i, 0), PINE) for i in range(5)]))
    for z in (-9, 9):
        m.add(beam((back, top, z), (back, top + 2.9, z), 0.12, WALNUT) + kit.lathe([(0.16, 0), (0.2, 0.3), (0.03, 0.45)], (back, top + 2.75, z), "lamp_yellow", 8, "lamp"))
        m.add(kit.box((0.45, 0.07, 1.7), (back + 0.42, top + 0.45, z * 0.62), PINE) + kit.join([kit.box((0.4, 0.45, 0.08), (back + 0.42, top, z * 0.62 + s), WALNUT, stand=True) for s in (-0.7, 0.7)]))
