"""What stands about a station's throat. Wagons and buffers lie along z with the rails' tops at y = 0; the rest stands
on the ground and faces +z."""

import kit
from kit import mix
from nature.plants import blob
from town.masonry import LIT, around, bays, beam, block, gable, named, pane, settings, solid
from track.track import poured

WAGON = 13.4  # over the body; they are coupled every 14.5 m


def underframe(m):
    settings(m, 3)
    m.reach = 0.8
    solid(m, kit.box((2.9, 0.3, WAGON), (0, 1.1, 0), "charcoal") + kit.both(kit.box((2.2, 0.6, 2.9), (0, 0.6, 4.6), "black"), "z"))
    m.add(kit.box((0.3, 0.25, 14.5), (0, 1.05, 0), "black") + kit.join([kit.cylinder(0.48, 1.9, (0, 0.48, s * z), "x", "rust", 8) for s in (-1, 1) for z in (3.6, 5.6)]))


def ribs(height, paint):
    return kit.join([kit.box((3.2, height, 0.14), (0, 1.25 + height / 2, z), mix(paint, "black", 0.3)) for z in bays(WAGON, 1.7)])


def van(paint):
    def recipe(m):
        underframe(m)
        body = kit.extrude([(-1.5, 1.25), (1.5, 1.25), (1.5, 3.5), (0.8, 4), (-0.8, 4), (-1.5, 3.5)], WAGON, paint=paint)
        solid(m, body.painted(mix(paint, "grey", 0.5), where=lambda p, n: n.y > 0.5))
        m.add(ribs(2.2, paint) + around(3.2, WAGON, lambda n: [pane(2, 2, x, 1.35, mix(paint, "white", 0.12)) for x in (-3.4, 3.4)] + [pane(1.2, 0.35, 0, 2.7, "white")], sides=(90, 270), gap=0.02))

    return recipe


named("lineside", "stabled_van_brown", van(mix("brick", "rust", 0.5)))
named("lineside", "stabled_van_blue", van(mix("blue", "teal", 0.4)))


@kit.model
def stabled_coal_wagon(m):
    underframe(m)
    paint = mix("steel", "green", 0.3)
    solid(m, block(3, 1.9, WAGON, (0, 1.25, 0), paint) + gable(WAGON - 0.4, 2.8, 0.6, (0, 0, 0), "black").turned(y=90).moved(y=3.15))
    m.add(ribs(1.85, paint))


@kit.model
def stabled_tank_wagon(m):
    underframe(m)
    solid(m, kit.cylinder(1.35, WAGON - 1, (0, 2.6, 0), "z", "silver", 10))
    m.add(kit.cylinder(1.38, 1.4, (0, 2.6, 0), "z", "orange", 10) + kit.cylinder(0.4, 0.4, (0, 4.05, 0), "y", "charcoal", 6))


@kit.model
def siding_end(m):
    """A bank of earth behind a red and white beam, which faces -z."""
    settings(m, 1)
    m.stands = False
    solid(m, kit.extrude([(-0.6, -1), (4.5, -1), (1.4, 1), (-0.6, 1)], 3, along="x", paint="ballast"))
    solid(m, kit.join([kit.box((0.64, 0.5, 0.3), (x, 1.05, -0.75), "white" if i % 2 else "red") for i, x in enumerate(bays(3.2, 0.64))]))


@kit.model
def relay_hut(m):
    settings(m, 3)
    solid(m, block(6, 3.4, 3.4, (0, -0.3, 0), "plaster") + kit.box((6.7, 0.2, 4.1), (0, 3.2, 0), "concrete"))
    m.add(around(6, 3.4, lambda n: [pane(n, 0.8, 0, 0, "brick")], gap=0.03) + around(6, 3.4, lambda n: [pane(1, 2.1, -1.6, 0, "blue"), pane(1.2, 0.7, 1.3, 1.6, LIT, "lamp"), pane(1.6, 0.4, -1.6, 2.4, "yellow")], sides=(0, 180)))
    m.add(kit.box((2.4, 0.06, 1.5), (1, 3.8, 0), "navy").turned(x=25, about=(1, 3.8, 0)) + beam((1, 3.2, 0), (1, 3.8, 0), 0.15, "grey"))


@kit.model
def location_boxes(m):
    """Signalling cabinets; narrow enough to stand between two tracks."""
    settings(m, 1)
    m.far = 0
    for x, high in ((-1.1, 1.9), (0, 1.9), (1.1, 1.5)):
        m.add(block(0.7, 0.5, 0.4, (x, 0, 0), "charcoal") + block(0.95, high - 0.5, 0.55, (x, 0.5, 0), "silver") + gable(1.05, 0.7, 0.15, (x, high, 0), "grey"))


@kit.model
def sleeper_stacks(m):
    settings(m, 1)
    for x, layers, paint in ((-3.4, 5, "concrete"), (0, 3, "concrete"), (3.4, 4, "dark_wood")):
        solid(m, kit.join([block(2.75, 0.28, 0.4, (0, 0.3 * i, z), paint).turned(y=90 * i).moved(x=x) for i in range(layers) for z in (-1.05, 0, 1.05)]))


@kit.model
def rail_stack(m):
    settings(m, 0.3)
    solid(m, kit.join([block(0.3, 0.3, 2.6, (x, 0, 0), "dark_wood") for x in (-5, 0, 5)]))
    solid(m, kit.join([block(13, 0.18, 0.13, (m.chance.uniform(-0.4, 0.4), 0.3 + 0.18 * layer, z), "rust") for layer in (0, 1) for z in bays(2 - 0.66 * layer, 0.33)]))


@kit.model
def cable_drums(m):
    settings(m, 1)
    m.far = 0
    for x, radius, cable in ((-2.2, 1.1, "black"), (0.2, 0.85, "orange"), (2.2, 0.95, "black")):
        side = kit.cylinder(radius, 0.09, (0, 0, 0.5), "z", "thatch", 16) + kit.cylinder(0.13, 0.3, (0, 0, 0.5), "z", "charcoal", 6)
        side = side.painted(mix("thatch", "wood", 0.5), where=lambda p, n: abs(n.z) > 0.9)
        drum = kit.cylinder(radius * 0.72, 1, along="z", paint=mix(cable, "grey", 0.15), sides=12, caps=False) + kit.both(side, "z")
        m.add(drum.turned(y=x * 14).moved(x, radius * 0.98, 0))


@kit.model
def ballast_heap(m):
    m.far, m.smooth = 0, 50
    m.add(poured(2, 1.6).scaled(x=2.6))


@kit.model
def water_column(m):
    """Left from the days of steam, with its arm swung along the track. No red on it: it stands among signals."""
    m.far, m.reach = 0, 0.4
    m.add(kit.lathe([(0.45, 0), (0.4, 1.2), (0.22, 1.4)], paint="black", sides=6) + kit.tube([(0, 1.3, 0), (0, 5, 0), (0.4, 5.4, 0), (2.8, 5.4, 0), (3, 5, 0)], 0.2, "steel", 5))
    m.add(kit.tube([(3, 5, 0), (3, 3, 0)], 0.16, "dark_wood", 4) + kit.ball(0.32, (0, 5.6, 0), "black", 6, 3))


@kit.model
def yard_tank(m):
    """Pressed steel on a trestle."""
    settings(m, 6)
    solid(m, kit.box((7, 3.2, 4.6), (0, 9.6, 0), mix("red", "rust", 0.5)) + kit.join([beam((x, -0.5, z), (x, 8, z), 0.35, "slate") for x in (-3, 3) for z in (-1.9, 1.9)]))
    m.add(kit.join([beam((s * 3, y, z), (-s * 3, y + 4, z), 0.14, "slate") for s in (-1, 1) for y in (0, 4) for z in (-1.9, 1.9)]) + beam((0, -0.5, 0), (0, 8, 0), 0.3, "black"))
    m.add(around(7, 4.6, lambda n: [pane(0.95, 1.2, x, y, mix("red", "rust", 0.25)) for x in bays(n, 1.17) for y in (8.25, 9.75)], gap=0.04))


@kit.model
def plinthed_engine(m):
    """A narrow-gauge steam engine, kept in a station's garden. It looks towards +z."""
    settings(m, 3)
    m.reach = 0.8
    solid(m, block(3, 0.9, 10, (0, -0.2, 0), "white") + kit.box((2.1, 0.3, 8), (0, 1.6, 0), "red") + kit.cylinder(0.8, 4.6, (0, 2.55, 1.2), "z", "green", 8))
    solid(m, block(2.1, 2.2, 2.6, (0, 1.75, -2.4), "green") + kit.box((2.4, 0.15, 3), (0, 4, -2.4), "black") + kit.lathe([(0.25, 3.2), (0.4, 4.5)], (0, 0, 3), "black", 6))
    m.add(kit.cylinder(0.84, 0.9, (0, 2.55, 3.15), "z", "black", 8) + kit.ball(0.4, (0, 3.45, 1), "marigold", 6, 4) + kit.join([kit.cylinder(0.55, 1.6, (0, 1.25, z), "x", "red", 8) for z in (-2, -0.7, 0.6, 1.9)]))
    m.simple += block(1.6, 0.8, 5, (0, 0.7, 0), "maroon")
    m.add(around(2.1, 2.6, lambda n: [pane(n * 0.6, 0.7, 0, 1.2, "charcoal")], (0, 1.75, -2.4), gap=0.03) + kit.both(kit.box((0.06, 0.12, 4), (0.85, 1.1, 0), "silver")))


@kit.model
def flower_bed(m):
    """Clipped hedge and bougainvillea in a whitewashed kerb, 9 m along x."""
    settings(m, 1)
    m.smooth = 60
    solid(m, block(9, 0.5, 2, (0, -0.2, 0), "white") + block(8.4, 0.9, 1.4, paint="deep_leaf"))
    for x, flower in ((-2.8, "magenta"), (0, "marigold"), (2.8, "magenta")):
        m.add(blob((1.2, 0.8, 0.85), (x, 0.95, 0), "leaf", m.chance, 0.15).without(lambda p, n: p.y < 0.7).painted(flower, where=lambda p, n: m.chance.random() < 0.45))
        bush = kit.lathe([(1.0, 0.9), (0.85, 1.45), (0.01, 1.72)], (x, 0, 0), "leaf", 6).without(lambda p, n: abs(n.y) > 0.99)
        m.simple += bush.painted(lambda p, flower=flower: kit.mix("leaf", flower, 0.15 + 0.5 * (p.y - 0.9) / 0.8))
