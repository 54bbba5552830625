"""What lies and stands on the line after an avalanche."""

import kit
from kit import mix
from nature.plants import blob, limb
from town.masonry import named

SNOW = mix("white", "sky", 0.12)


def heap(over_track):
    """Snow with broken cedars in it: 28 m along the line, beside the track or on it. z runs along the line."""

    def recipe(m):
        m.smooth, m.reach, m.shade, m.far = 60, 3, 0.75, 0
        for i in range(9 if over_track else 7):
            size = m.chance.uniform(3.5, 6)
            across = m.chance.uniform(-16, 6) if over_track else m.chance.uniform(-17, -8)
            at = (across, -0.5, m.chance.uniform(-11, 11))
            m.add(blob((size * 1.2, size * (0.75 if over_track else 0.5), size), at, SNOW, m.chance, 0.12, 2, "paint"))
        for i in range(3):
            x, z, turn = m.chance.uniform(-16, -8), m.chance.uniform(-10, 10), m.chance.uniform(-3, 3)
            limb(m, [(x, 1.5, z), (x + 2 + turn, 4.5, z + turn), (x + 4 + turn, 5.5, z + 2 * turn)], (0.3, 0.22, 0.08), "dark_wood", 5)

    return recipe


named("works", "snow_heap", heap(False))
named("works", "snow_heap_line", heap(True))

WIRES = {"red": "red", "yellow": "yellow", "green": "green"}


@kit.model
def wire_board(m):
    """Where the lines of two trains meet, 1.8 m wide, its middle at the origin; it faces +z. The sockets lie 0.52 m
    apart and 0.26 m above the middle; from the left: brake, power, water."""
    m.far, m.stands, m.reach = 0, False, 0.5
    m.add(kit.box((1.8, 1.15, 0.1), (0, 0, -0.06), mix("navy", "slate", 0.3), bevel=0.03) + kit.box((1.68, 1.03, 0.02), (0, 0, 0), "silver"))
    m.add(kit.join([kit.box((0.1, 1.6, 0.1), (x, -1.2, -0.06), "steel") for x in (-0.7, 0.7)]))
    for x, paint in zip((0.52, 0, -0.52), WIRES.values()):
        m.add(kit.cylinder(0.16, 0.05, (x, 0.26, 0.02), "z", paint, 20) + kit.cylinder(0.1, 0.02, (x, 0.26, 0.05), "z", "black", 16))
        m.add(kit.box((0.3, 0.05, 0.02), (x, 0.02, 0.02), paint))


@kit.model
def wire_light(m):
    """The ring that shows which socket is next."""
    m.far, m.stands = 0, False
    m.add(kit.join([kit.box((0.06, 0.06, 0.03), (0, 0.215, 0.04), "lamp_white", material="lamp").turned(z=15 * i) for i in range(24)]))


def plug(paint):
    def recipe(m):
        m.far, m.stands, m.reach = 0, False, 0.3
        m.add(kit.cylinder(0.12, 0.16, (0, 0, 0.06), "z", paint, 18) + kit.cylinder(0.14, 0.05, (0, 0, 0.13), "z", mix(paint, "white", 0.08), 18))
        m.add(kit.cylinder(0.05, 0.03, (0, 0, 0.17), "z", "white", 10))

    return recipe


for name, paint in WIRES.items():
    named("works", f"wire_plug_{name}", plug(paint))


# The snow cutter ------------------------------------------------------------------------------------------------------


@kit.model
def snow_cutter(m):
    """A rotary plough of 9 m. Its coupler is at the origin and its front towards +z; "drum" turns about x."""
    m.reach, m.shade, m.far = 1.5, 0.6, 0.6
    orange, dark = mix("orange", "marigold", 0.35), "charcoal"
    m.add(kit.box((2.7, 0.5, 6.6), (0, 1.05, 3.7), dark, bevel=0.06) + kit.box((2.7, 1.9, 3.4), (0, 2.25, 3.9), orange, bevel=0.12))
    m.add(kit.box((2.6, 2.3, 2.0), (0, 2.45, 1.5), orange, bevel=0.12) + kit.box((2.8, 0.14, 2.3), (0, 3.65, 1.5), dark, bevel=0.04))
    for turn in (0, 90, 180, 270):
        m.add(kit.box((1.9, 0.85, 0.04), (0, 2.95, 1.02), "glass").turned(y=turn).moved(z=1.5))
    m.add(kit.box((2.72, 0.22, 3.42), (0, 1.75, 3.9), "white") + kit.cylinder(0.22, 0.9, (0.8, 3.6, 4.6), "y", dark, 8))
    for z in (1.4, 4.6):
        for x in (-0.84, 0.84):
            m.add(kit.cylinder(0.46, 0.14, (x, 0.46, z), "x", "slate", 16))
    # The mouth: a hood over the drum, with cheeks that reach down to the rails.
    hood = [(6.0, 0.25), (6.0, 2.7), (7.2, 2.9), (8.4, 2.5), (8.5, 2.2), (7.2, 2.55), (6.25, 2.4), (6.25, 0.25)]
    m.add(kit.extrude(hood, 3.3, along="x", paint=orange))
    m.add(kit.both(kit.extrude([(6.0, 0.2), (6.0, 2.7), (7.2, 2.9), (8.4, 2.5), (8.1, 0.2)], 0.1, (1.65, 0, 0), "x", mix(orange, "white", 0.25))))
    m.add(kit.tube([(0, 2.7, 6.9), (0, 3.7, 6.9), (0.7, 4.3, 6.9)], 0.32, dark, 10))
    drum = m.node("drum", (0, 1.25, 7.35))
    m.add(kit.cylinder(0.3, 3.1, (0, 1.25, 7.35), "x", "steel", 12), drum)
    for i in range(14):
        blade = kit.box((0.3, 0.78, 0.07), (0, 0.6, 0), "red" if i % 2 else "white").turned(x=i * 102).moved(-1.43 + 0.22 * i, 1.25, 7.35)
        m.add(blade, drum)


@kit.model
def snow_drift(m):
    """8 m of buried track, its middle at the origin."""
    m.smooth, m.far, m.reach, m.shade = 70, 0, 2, 0.8

    def height(x, z):
        ripple = 0.16 * kit.math.sin(x * 1.9 + z) + 0.12 * kit.math.sin(z * 1.7 - x)
        return (1.35 + ripple) * max(0, 1 - (x / 3.6) ** 4) * max(0, 1 - (z / 4.5) ** 6) - 0.35

    m.add(kit.ground(7.2, 9, 10, 10, height, SNOW))
