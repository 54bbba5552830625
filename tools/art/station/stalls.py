"""What is sold and stacked on the platforms of each region. Nothing is deeper than the tea stall, so people pass."""

import kit
from kit import mix
from town.lettering import letters
from town.masonry import bays, beam, block, dome, hipped, named, pane

COVERS = ("red", "yellow", "blue", "white", "green", "orange", "magenta")


def kiosk(words, paint, board, ink, goods):
    def recipe(m):
        m.reach = 0.6
        m.simple = block(2.6, 2.2, 1.3, paint=paint) + kit.box((2.9, 0.6, 1.6), (0, 2.5, 0), board)
        m.add(block(2.6, 0.95, 1.3, paint=paint) + block(2.5, 2.2, 0.3, paint="dark_wood") + kit.box((2.9, 0.6, 1.6), (0, 2.5, 0), board) + kit.box((2.75, 0.05, 1.5), (0, 0.95, 0), "silver"))
        m.add(kit.join([block(0.07, 2.2, 0.07, (x, 0, z), "white") for x in (-1.28, 1.28) for z in (-0.63, 0.63)] + [kit.box((2.5, 0.04, 0.6), (0, y, 0), "wood") for y in (1.32, 1.72)]))
        shelves = [pane(0.26, 0.3, x, y, m.chance.choice(goods), z=0.17) for x in bays(2.4, 0.34) for y in (1.35, 1.75)]
        counter = [block(0.3, m.chance.uniform(0.08, 0.25), 0.3, (x, 0.95, 0.42), m.chance.choice(goods)) for x in bays(2.3, 0.55)]
        front = kit.join(shelves, counter) + pane(2.3, 0.2, 0, 0.55, board, z=0.67) + letters(words, 0.36, (0, 2.32, 0.82), ink)
        m.add(front + front.turned(y=180))

    return recipe


named("station", "book_stall", kiosk("BOOKS", "wood", "navy", "white", COVERS))
named("station", "milk_stall", kiosk("MILK", "white", "blue", "white", ("white", "sky", "pink", "cream")))
named("station", "coffee_stall", kiosk("COFFEE", "cream", "maroon", "yellow", ("silver", "white", "marigold")))
named("station", "sweet_stall", kiosk("SWEETS", "pink", "bottle", "cream", ("white", "marigold", "terracotta", "cream")))
named("station", "snack_stall", kiosk("VADA PAV", "yellow", "red", "white", ("marigold", "thatch", "green")))


def barrow(fruit, shade):
    def recipe(m):
        m.reach = 0.5
        m.simple = block(1.9, 1.1, 1, paint=fruit[0])
        m.add(kit.box((1.9, 0.14, 1), (0, 0.78, 0), "blue") + kit.join([kit.cylinder(0.36, 0.05, (x, 0.36, z), "z", "charcoal", 10) + kit.cylinder(0.27, 0.07, (x, 0.36, z), "z", "silver", 6) for x in (-0.55, 0.55) for z in (-0.45, 0.45)]))
        m.add(kit.join([kit.lathe([(0.32, 0.85), (0.24, 1.08), (0.04, 1.25)], (x, 0, 0), paint, 6).scaled(z=1.4) for x, paint in zip(bays(1.8, 0.6), fruit)]))
        m.add(beam((0.3, 0.8, 0), (0.3, 2.5, 0), 0.04, "silver") + kit.lathe([(1.05, 2.2), (0.02, 2.6)], (0.3, 0, 0), shade, 8))

    return recipe


named("station", "fruit_barrow", barrow(("orange", "yellow", "red"), "turquoise"))
named("station", "coconut_barrow", barrow(("grass", "yellow", "leaf"), "orange"))


@kit.model
def water_pots(m):
    """A pyau: clay pots under a stone canopy, free to all travellers."""
    m.reach, stone = 0.6, mix("terracotta", "pink", 0.45)
    m.simple = block(2.1, 2.5, 1.1, paint=stone)
    m.add(block(2.2, 0.7, 1.1, paint=stone) + kit.join([block(0.14, 1.5, 0.14, (x, 0.7, z), stone) for x in (-1, 1) for z in (-0.45, 0.45)]))
    m.add(hipped(2.8, 1.7, 0.25, (0, 2.2, 0), stone, (2, 1)) + kit.both(dome(0.48, (0.5, 2.45, 0), "cream", 6, 0.5)))
    m.add(kit.join([kit.lathe([(0.12, 0.7), (0.28, 0.95), (0.1, 1.2), (0.14, 1.26)], (x, 0, 0), paint, 6) for x, paint in ((-0.6, "brick"), (0, "red"), (0.6, "brick"))]))


@kit.model
def parcels(m):
    """Bales and crates that wait for the luggage van."""
    m.reach = 0.5
    m.simple = block(2.4, 1, 1, paint="thatch")
    for layer, count in enumerate((3, 2)):
        for x in bays(0.85 * count, 0.85):
            m.add(block(0.78, 0.6, 1 - 0.15 * layer, paint=m.chance.choice(("thatch", "white", "wood", "ivory", "blue"))).turned(y=m.chance.uniform(-8, 8)).moved(x, 0.6 * layer, 0))


@kit.model
def milk_churns(m):
    m.reach, m.smooth = 0.4, 60
    m.simple = block(1.8, 0.7, 0.8, paint="silver")
    m.add(kit.join([kit.lathe([(0.2, 0), (0.2, 0.5), (0.11, 0.64), (0.14, 0.76)], (x, 0, z), "silver", 6) for x in bays(1.8, 0.45) for z in (-0.22, 0.22)]))


@kit.model
def potted_palms(m):
    m.reach, m.far = 0.4, 0
    frond = kit.sheet([(0, 0.5, 0), (0.16, 1.3, 0.35), (0, 1.5, 0.7), (-0.16, 1.3, 0.35)], "leaf", "leaf")
    m.add(kit.both((kit.lathe([(0.2, 0), (0.3, 0.55)], paint="terracotta", sides=6) + kit.join([frond.turned(y=51 * i) for i in range(7)])).moved(x=0.7)))
