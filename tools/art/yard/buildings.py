"""The shunting yard's buildings and what lies about in it. The camera looks down from -z, so the care goes into roofs
and into the walls on that side."""

import math

import kit
from palette import mix
from PIL import Image, ImageDraw, ImageFont
from town.masonry import arch, around, bays, beam, block, hipped, named, pane
from track.track import GAUGE
from vehicles.livery import FONTS, OPERATOR, OPERATOR_HINDI
from vehicles.running_gear import wheelset


def settings(m, height=4):
    m.far, m.reach, m.shade, m.fade, m.dusty = 0, 1.6, 0.62, (0, height, 0.86), (0, 0.8, 0.2)


def sheeted_roof(m, length, depth, eaves, rise, paint, odd, lights=(), sheet=1.1):
    """A gable along x of single sheets, no two quite alike: a few in the colours `odd`, and glazed in the columns
    `lights`."""
    columns, rows, roof = round(length / sheet), 3, []
    for side in (-1, 1):
        for column in range(columns):
            left, right = (length * ((column + i) / columns - 0.5) for i in (0, 1))
            for row in range(rows):
                tone = mix(paint, m.chance.choice(odd), m.chance.choice((0, 0.04, 0.08, 0.12, 0.12, 0.2, 0.45)))
                tone = mix("sky", "grey", 0.35) if row == 1 and column in lights else tone
                edge = lambda r, lift: [
                    (x, eaves + rise * (1 - r / rows) + lift + crest, side * depth / 2 * r / rows)
                    for x, crest in (
                        (left, 0),
                        (left * 0.2 + right * 0.8, 0),
                        (left * 0.1 + right * 0.9, 0.08),
                        (right, 0),
                    )
                ]
                roof.append(kit.facing(kit.loft([edge(row, 0), edge(row + 1, 0.05)], tone, closed=False), (0, 1, 0)))
    under = kit.extrude(
        [
            (-depth / 2, -0.14),
            (0, rise - 0.14),
            (depth / 2, -0.14),
            (depth / 2, -0.02),
            (0, rise - 0.02),
            (-depth / 2, -0.02),
        ],
        length,
        (0, eaves, 0),
        "x",
        "cream",
    )
    return kit.join(roof) + under + kit.box((length, 0.16, 0.5), (0, eaves + rise + 0.04, 0), mix(paint, "white", 0.35))


def lumpy(shape, amount):
    """Rough, and in triangles: the kit would take bent quadrangles for hidden."""
    fans = [kit.Face((f.corners[0], b, c), f.colour) for f in shape.faces for b, c in zip(f.corners[1:], f.corners[2:])]
    return kit.Shape(shape.points, fans).rough(amount)


def sack(m):
    """Lying along z."""
    rings = [
        [(x, y, z) for x, y in kit.circle(width, 6, start=0, height=height)]
        for z, width, height in ((-0.56, 0.36, 0.04), (-0.34, 0.42, 0.24), (0.34, 0.42, 0.24), (0.56, 0.36, 0.04))
    ]
    return kit.loft(rings, mix("bark", "thatch", m.chance.uniform(0.4, 1)), caps=False).turned(
        y=m.chance.uniform(-12, 12)
    )


def gabled_walls(length, depth, eaves, rise, paint):
    return kit.extrude(
        [(-depth / 2, 0), (depth / 2, 0), (depth / 2, eaves), (0, eaves + rise), (-depth / 2, eaves)],
        length,
        along="x",
        paint=paint,
    )


def tiled_roof(m, width, depth, rise, height):
    """Hipped, in courses of slightly different red."""
    courses = 5
    size = lambda i: (width - depth * i / courses * 0.98, depth * (1 - i / courses * 0.98))
    tone = lambda: mix("brick", "rust", m.chance.uniform(0.1, 0.75))
    parts = [
        hipped(*(s + 0.1 for s in size(i)), rise / courses, (0, height + rise * i / courses, 0), tone(), size(i + 1))
        for i in range(courses)
    ]
    return kit.join(parts) + kit.box((width - depth + 0.4, 0.16, 0.3), (0, height + rise, 0), "cream")


@kit.model
def yard_goods_shed(m):
    """44 m along x, on a loading dock whose +z edge is for the track."""
    settings(m)
    m.add(block(50, 1.3, 14.6, paint=mix("brick", "dust", 0.5)).painted("ballast", where=lambda c, n: n.y > 0.9))
    m.add(gabled_walls(36, 7.6, 5.6, 1.7, "plaster").moved(x=-5, z=0.8))
    doors = (
        lambda n: [
            pane(3.2, 2.9, x, 1.3, "dark_wood") + pane(1.7, 2.9, x + 0.9, 1.3, "teal", z=0.05) for x in bays(n, 7)
        ]
        if n > 10
        else [arch(1.6, 1.6, 0, 4.4)]
    )
    m.add(around(36, 7.6, doors, (-5, 0, 0.8)))
    m.add(
        sheeted_roof(m, 38, 10, 5.3, 2.2, mix("teal", "slate", 0.6), ("grey", "grey", "rust"), range(3, 35, 7)).moved(
            x=-5, z=0.8
        )
    )
    vent = kit.lathe([(0.3, 0), (0.3, 0.5), (0.55, 0.55), (0.5, 0.95), (0.02, 1.15)], paint="silver", sides=8)
    m.add(kit.repeat(vent, [(x - 5, 7.4, 0.8) for x in bays(36, 7)]))
    m.add(kit.extrude([(0, 0), (6, 0), (0, 1.3)], 5, (25, 0, -3), paint="ballast"))


@kit.model
def yard_engine_shed(m):
    """One road through it, along x."""
    settings(m)
    length, depth, eaves = 34, 10, 5.8
    m.add(gabled_walls(length, depth, eaves, 2.2, "brick"))
    windows = lambda n: [arch(2.0, 3.3, x, 1.5, "cream") + arch(1.6, 2.95, x, 1.65, z=0.04) for x in bays(n, 4.2)]
    doorway = lambda n: [arch(5.6, 6.2, 0, 0, "cream") + arch(4.8, 5.8, 0, 0, "black", z=0.05)]
    m.add(around(length, depth, lambda n: windows(n) if n > depth else doorway(n)))
    m.add(
        kit.both(
            kit.join(
                [
                    block(
                        0.6,
                        eaves - 0.2,
                        0.4,
                        (length * (i / 8 - 0.5) * 0.98, 0, depth / 2 + 0.15),
                        mix("brick", "cream", 0.25),
                    )
                    for i in range(9)
                ]
            ),
            "z",
        )
    )
    slate = mix("slate", "charcoal", 0.2)
    m.add(
        sheeted_roof(
            m, length + 1, depth + 1.2, eaves - 0.05, 2.45, slate, ("grey", "charcoal", "rust"), range(2, 32, 4)
        )
    )
    m.add(
        block(26, 1.1, 1.8, (0, 7.7, 0), "charcoal")
        + sheeted_roof(m, 27, 3, 8.8, 0.6, mix("brick", "slate", 0.3), ("rust", "terracotta"))
    )
    store = block(10, 3.2, 3.4, (6, 0, -6.7), "plaster") + around(
        10, 3.4, lambda n: [pane(1.1, 1.3, x, 1.1, "teal") for x in bays(n, 2.4)], (6, 0, -6.7)
    )
    m.add(store + kit.box((10.6, 0.16, 4), paint=mix("brick", "rust", 0.5)).turned(x=-10).moved(6, 3.5, -6.8))


@kit.model
def yard_turntable(m):
    """14 m across; its bridge lies along x, with the rails' tops 0.4 m above the ground."""
    settings(m, 0)
    m.add(
        kit.lathe([(7.6, 0), (7.6, 0.3), (7.0, 0.3), (7.0, 0.06)], paint="concrete", sides=36).without(
            lambda c, n: math.hypot(c.x, c.z) < 1
        )
    )
    m.add(kit.cylinder(7, 0.08, (0, 0.04, 0), paint=mix("rust", "charcoal", 0.5), sides=36))
    m.add(kit.tube([(x, 0.1, z) for x, z in kit.circle(6.2, 36) + kit.circle(6.2, 36)[:1]], 0.08, "steel", 4))
    m.add(
        kit.join(
            [block(0.62, 0.26, 3.9, (i * 0.68, 0, 0), mix("wood", "bark", m.chance.random())) for i in range(-10, 11)]
        )
    )
    girder = kit.extrude(
        [(-6.6, 0.2), (6.6, 0.2), (6.6, 0.7), (3, 1.25), (-3, 1.25), (-6.6, 0.7)],
        0.3,
        (0, 0, 2.05),
        paint=mix("teal", "silver", 0.2),
    )
    m.add(kit.both(girder + kit.box((14, 0.16, 0.14), (0, 0.32, GAUGE / 2 + 0.036), "steel"), "z"))
    m.add(block(1.8, 2.1, 1.5, (5, 0.2, 3), "cream") + hipped(2.3, 2, 0.5, (5, 2.3, 3), "terracotta"))


@kit.model
def yard_cabin(m):
    """The signal cabin, tall enough to overlook the yard. One material, so that the game can make it see-through."""
    settings(m, 6)
    m.add(
        block(7.4, 5.6, 3.8, paint="brick")
        + block(7.6, 0.3, 4, (0, 2.7, 0), "cream")
        + block(7.8, 3, 4.2, (0, 5.6, 0), "cream")
    )
    m.add(around(7.8, 4.2, lambda n: [pane(1.05, 1.5, x, 6.5) for x in bays(n, 1.3)]))
    m.add(
        around(
            7.4,
            3.8,
            lambda n: [
                arch(1.2, 1.9, x, y, "cream") + arch(0.9, 1.65, x, y + 0.1, "bottle", z=0.04)
                for x in bays(n, 2.4)
                for y in (0.5, 3.2)
            ],
        )
    )
    m.add(kit.box((9.6, 0.18, 5.8), (0, 5.55, 0), "concrete") + tiled_roof(m, 9.2, 5.6, 1.7, 8.6))
    m.add(
        around(
            9.4,
            5.6,
            lambda n: [kit.box((n, 0.08, 0.08), (0, 6.55, 0), "white")]
            + [block(0.07, 0.95, 0.07, (x, 5.6, 0), "white") for x in bays(n, 1.2)],
            gap=0,
        )
    )
    m.add(kit.join([block(0.42, 0.2, 1.2, (5 + i * 0.38, 5.4 - i * 0.38, -1.4), "concrete") for i in range(15)]))
    m.add(
        kit.join(
            [
                beam((4.8, 6.5, z), (10.5, 0.9, z), 0.08, "white") + beam((4.8, 5.4, z), (10.3, 0, z), 0.18, "bottle")
                for z in (-2, -0.8)
            ]
        )
    )


@kit.model
def yard_water_tower(m):
    """A riveted tank on a steel trestle. One material, so that the game can make it see-through."""
    settings(m, 8)
    top, iron = 9, mix("slate", "teal", 0.3)
    leg = lambda y: 2.3 - 0.6 * y / top
    side = beam((leg(0), 0, leg(0)), (leg(top), top, leg(top)), 0.26, iron) + block(
        0.9, 0.4, 0.9, (leg(0), 0, leg(0)), "concrete"
    )
    for low, high in ((0.3, 3.2), (3.2, 6.1), (6.1, 9)):
        side += kit.both(beam((leg(low), low, leg(low)), (-leg(high), high, leg(high)), 0.11, iron))
        side += beam((leg(high), high, leg(high)), (-leg(high), high, leg(high)), 0.16, iron)
    m.add(
        kit.join([side.turned(y=a) for a in (0, 90, 180, 270)])
        + kit.cylinder(0.2, top, (0, top / 2, 0), paint="charcoal", sides=6)
    )
    m.add(kit.cylinder(3.1, 0.16, (0, top, 0), paint=iron, sides=20))
    tank = kit.lathe([(2.5, y) for y in (0, 1.2, 2.1, 3.3)], (0, top, 0), "ivory", 20)
    m.add(tank.painted("teal", where=lambda c, n: 1.2 < c.y - top < 2.1))
    cone = kit.lathe([(2.75, 0), (0.4, 1.0), (0.4, 1.3), (0.02, 1.5)], (0, top + 3.3, 0), "slate", 20)
    m.add(
        cone.painted(
            mix("slate", "grey", 0.4), where=lambda c, n: int((math.atan2(c.x, c.z) + math.pi) / math.pi * 10) % 2
        )
    )


@kit.model
def yard_office(m):
    """A tiled bungalow with its veranda towards -z."""
    settings(m)
    m.add(
        block(14.6, 0.4, 8.4, paint="concrete")
        + block(13, 3.6, 5, (0, 0, 1), "plaster")
        + tiled_roof(m, 14.4, 7.6, 2.2, 3.5).moved(z=0.3)
    )
    m.add(around(13, 5, lambda n: [pane(1.1, 1.5, x, 1.1, "teal") for x in bays(n, 2.6)], (0, 0, 1)))
    m.add(kit.join([block(0.3, 3.2, 0.3, (x, 0.4, -3.2), "white") for x in bays(15.6, 2.6)]))


@kit.model
def yard_hut(m):
    """Where a gang keeps its tools."""
    settings(m)
    m.add(
        gabled_walls(4.4, 3, 2.2, 0.7, "white")
        + sheeted_roof(m, 5, 3.8, 2.1, 0.9, mix("slate", "rust", 0.5), ("rust", "grey"), sheet=0.8)
    )
    m.add(around(4.4, 3, lambda n: [pane(0.9, 1.8, -0.7, 0, "blue"), pane(0.8, 0.7, 0.8, 1)], sides=(180,), gap=0.03))


@kit.model
def yard_canopy(m):
    """25 m of platform roof along x."""
    settings(m)
    m.add(sheeted_roof(m, 25, 6.4, 3.9, 0.9, mix("brick", "slate", 0.5), ("rust", "grey", "brick"), sheet=1.25))
    post = kit.cylinder(0.12, 4.6, (0, 2.3, 0), paint="bottle", sides=6) + block(0.45, 0.4, 0.45, paint="maroon")
    m.add(
        kit.repeat(
            post + kit.both(beam((0, 2.8, 0), (0, 4, 2.2), 0.1, "bottle"), "z"), [(x, 0, 0) for x in bays(25, 6.25)]
        )
    )
    teeth = [(i * 0.25 - 12.5, 3.42 if i % 2 else 3.6) for i in range(101)]
    m.add(kit.plate([(12.5, 3.9), (-12.5, 3.9)] + teeth, paint="cream").moved(z=3.22).turned(y=180))


@kit.model
def yard_buffer_stop(m):
    """A striped beam on a block of concrete. Wagons come from -z and touch it at z = 0."""
    settings(m, 1)
    m.add(
        kit.extrude(
            [(0.6, -0.4), (3, -0.4), (3, 0.2), (1.5, 1.4), (0.6, 1.4)], 2.5, along="x", paint="concrete", bevel=0.06
        )
    )
    m.add(
        kit.join(
            [kit.box((0.46, 0.6, 0.42), ((i - 3) * 0.46, 1.15, 0.42), "white" if i % 2 else "red") for i in range(7)]
        )
    )
    m.add(kit.both(kit.cylinder(0.24, 0.24, (0.98, 1.05, 0.12), "z", "charcoal", 10)))
    m.add(block(0.12, 0.7, 0.12, (0, 1.4, 1), "charcoal") + kit.ball(0.24, (0, 2.2, 1), "lamp_red", 8, 4))


@kit.model
def yard_semaphore(m):
    """A signal of the old kind, whose arm lies along z."""
    settings(m)
    m.add(
        block(0.26, 7, 0.26, paint="white")
        + block(0.3, 1.4, 0.3, paint="black")
        + block(0.9, 0.08, 0.9, (0.3, 5.2, 0), "charcoal")
    )
    arm = (
        kit.box((0.1, 0.46, 2.2), (-0.2, 0, 0.9), "red")
        .cut("z", [1.3, 1.6])
        .painted("white", where=lambda c, n: 1.3 < c.z < 1.6)
    )
    m.add((arm + kit.cylinder(0.32, 0.14, (-0.2, 0, -0.4), "x", "charcoal", 8)).turned(x=35).moved(y=6.4))
    m.add(kit.lathe([(0.2, 0), (0.01, 0.6)], (0, 7, 0), "black", 6))


@kit.model
def yard_crane(m):
    """A hand crane for the dock, with a crate on its hook; the jib points to +z."""
    settings(m)
    paint = mix("teal", "slate", 0.4)
    m.add(
        kit.cylinder(1.1, 0.6, (0, 0.3, 0), paint="charcoal")
        + block(1.5, 1.5, 2.6, (0, 0.6, -0.5), paint)
        + block(1.6, 0.9, 0.9, (0, 0.8, -2), "charcoal")
    )
    m.add(kit.both(beam((0.6, 1, 0.7), (0.1, 6, 5), 0.24, paint) + beam((0.6, 2, -1.5), (0, 4, -0.6), 0.16, paint)))
    m.add(
        beam((0, 4, -0.6), (0, 6, 5), 0.08, "black")
        + beam((0, 6, 5), (0, 2.6, 5), 0.08, "black")
        + crate(m, 1.3).moved(0, 1.4, 5)
    )


@kit.model
def yard_lamp(m):
    """A lamp standard with two arms along z."""
    settings(m)
    m.add(block(0.6, 0.4, 0.6, paint="concrete") + kit.cylinder(0.13, 8, (0, 4, 0), paint="silver", sides=6, top=0.08))
    m.add(
        kit.both(
            beam((0, 7.6, 0), (0, 8.1, 1), 0.1, "silver") + kit.box((0.4, 0.16, 0.8), (0, 8.1, 1.25), "white"), "z"
        )
    )


@kit.model
def yard_name_board(m):
    """The station's name in two scripts, towards -z, and large enough to be read from the air."""
    settings(m)
    picture = Image.new("RGB", (512, 224), "#202225")
    draw = ImageDraw.Draw(picture)
    draw.rounded_rectangle((8, 8, 503, 215), 16, "#f3ac2c")
    for words, font, size, y in (
        (OPERATOR_HINDI, "NotoSansDevanagari-Bold", 96, 108),
        (f"{OPERATOR} JN", "NotoSans-Bold", 70, 194),
    ):
        draw.text((256, y), words, "#202225", ImageFont.truetype(f"{FONTS}/{font}.ttf", size), "ms")
    m.picture("skin", picture.quantize(16))
    face = (
        pane(5.4, 2.3, 0, 0, (1, 1, 1))
        .mapped("skin", lambda p, n: (0.5 - p.x / 5.4, p.y / 2.3))
        .turned(y=180)
        .moved(z=-0.14)
    )
    m.add((face + block(5.5, 2.34, 0.1, (0, -0.02, 0), "black")).turned(x=18).moved(y=1.2))
    m.add(kit.both(block(0.2, 3.5, 0.2, (2.85, 0, 0.4), "white") + block(0.24, 0.7, 0.24, (2.85, 0, 0.4), "black")))


@kit.model
def yard_name_plate(m):
    """Covers the blank `display` of a station building that stands in the same place and faces -z."""
    settings(m, 0)
    m.stands = False
    picture = Image.new("RGB", (384, 56), "#f3ac2c")
    font = ImageFont.truetype(f"{FONTS}/NotoSans-Bold.ttf", 52)
    ImageDraw.Draw(picture).text((192, 47), f"{OPERATOR} JN", "#202225", font, "ms")
    m.picture("skin", picture.quantize(8))
    face = pane(4.28, 0.62, 0, 0, (1, 1, 1)).mapped("skin", lambda p, n: (0.5 - p.x / 4.28, p.y / 0.62))
    m.add(face.turned(y=180).moved(0, 3.71, -3.33))


@kit.model
def yard_lorry(m):
    """A painted goods carrier with a crown over its cab and a load of sacks."""
    settings(m, 1.5)
    body, cab = mix("dark_wood", "brick", 0.5), mix("teal", "mint", 0.25)
    m.add(kit.join([kit.cylinder(0.52, 2.5, (0, 0.52, z), "x", "black", 8) for z in (-2, 2.6)]))
    m.add(
        block(2.3, 1.9, 1.7, (0, 0.7, 1.9), cab)
        + kit.box((1.7, 1, 1.2), (0, 1.2, 3.3), cab, bevel=0.2)
        + block(2.4, 0.25, 0.2, (0, 0.55, 3.9), "white")
    )
    m.add(kit.box((2.34, 0.65, 1.0), (0, 2.1, 2.0), "glass") + pane(2, 0.7, 0, 1.75, z=2.77))
    crown = kit.extrude(
        [(-1.25, 2.6), (1.25, 2.6), (1.25, 3), (0.5, 3.3), (-0.5, 3.3), (-1.25, 3)], 1.9, (0, 0, 2), paint="cream"
    )
    m.add(crown.painted("maroon", where=lambda c, n: abs(n.z) > 0.9))
    sides = block(2.45, 1.6, 4.8, (0, 0.95, -1.4), body).cut("y", [1.5, 1.8, 2.3])
    m.add(sides.painted("cream", where=lambda c, n: 1.5 < c.y < 1.8))
    for i in range(10):
        m.add(sack(m).turned(y=90).moved(i % 2 * 1.1 - 0.55, 2.66, i // 2 * 0.9 - 3.2))


@kit.model
def yard_fence(m):
    """12.5 m of white palings along x."""
    settings(m, 0)
    pales = [kit.two_sided(pane(0.22, 1.25, x, 0, "white"), 0.04) for x in bays(12.5, 0.5)]
    m.add(
        kit.join(pales)
        + kit.box((12.5, 0.1, 0.12), (0, 0.95, 0), "white")
        + block(0.3, 1.5, 0.3, (-6.25, 0, 0), "brick")
    )


@kit.model
def yard_hedge(m):
    """Clipped, 9 m along x."""
    settings(m, 1)
    bush = kit.extrude(
        [(-0.6, 0), (0.6, 0), (0.6, 0.8), (0.35, 1.15), (-0.35, 1.15), (-0.6, 0.8)],
        9,
        along="x",
        paint=mix("deep_leaf", "bottle", 0.3),
    )
    m.add(lumpy(bush.cut("x", bays(9, 0.9)), 0.1).painted("deep_leaf", where=lambda c, n: n.y > 0.9))


@kit.model
def yard_weeds(m):
    """Tufts of tall grass, over about 3 m."""
    settings(m, 0)
    m.shade = 0.85
    for _ in range(7):
        x, z, paint = (
            m.chance.gauss(0, 0.9),
            m.chance.gauss(0, 0.5),
            mix("deep_leaf", "grass", m.chance.uniform(0.1, 0.8)),
        )
        for turn in range(0, 360, 60):
            blade = kit.sheet([(0.12, 0, 0), (-0.12, 0, 0), (0, m.chance.uniform(0.45, 0.9), 0.45)], paint, "leaf")
            m.add(blade.turned(y=turn + m.chance.uniform(-20, 20)).moved(x, 0, z))


@kit.model
def yard_rodding(m):
    """10 m of the rods by which the cabin works the switches, along x."""
    settings(m, 0)
    m.add(
        kit.join(
            [kit.box((10, 0.07, 0.08), (0, 0.2, z), "slate") for z in (-0.2, 0, 0.2)],
            [block(0.25, 0.2, 0.8, (x, 0, 0), "concrete") for x in bays(10, 2.5)],
        )
    )


@kit.model
def yard_flower_bed(m):
    """Marigolds and bougainvillea inside a whitewashed kerb, 6 m along x."""
    settings(m, 0)
    m.add(kit.extrude(kit.rounded(6, 2, 0.9), 0.3, (0, 0.15, 0), "y", "white"))
    m.add(kit.extrude(kit.rounded(5.6, 1.6, 0.7), 0.36, (0, 0.18, 0), "y", "deep_leaf"))
    for i in range(14):
        at = (-2.3 + i * 0.355, 0.45, (i % 2 - 0.5) * 0.7)
        m.add(
            kit.ball(
                m.chance.uniform(0.3, 0.48),
                at,
                m.chance.choice(("leaf", "leaf", "grass", "magenta", "orange", "pink")),
                6,
                3,
            )
        )


# ---------------------------------------------------------------------------------------------------- stacks


def crate(m, size):
    wood = mix("thatch", "wood", m.chance.uniform(0, 0.7))
    battens = [
        block(0.12, size + 0.04, size + 0.08, (x * size, 0, 0), mix(wood, "dark_wood", 0.5)) for x in (-0.35, 0.35)
    ]
    return block(size, size, size, paint=wood) + kit.join(battens)


@kit.model
def yard_crates(m):
    settings(m, 1)
    for x, y, z, size in (
        (0, 0, 0, 1.5),
        (1.6, 0, 0.2, 1.3),
        (-1.5, 0, -0.2, 1.1),
        (0.3, 0, -1.5, 1.0),
        (0.6, 1.5, 0.1, 1.1),
        (1.7, 0, -1.2, 0.8),
    ):
        m.add(crate(m, size).turned(y=m.chance.uniform(-14, 14)).moved(x, y, z))


@kit.model
def yard_sacks(m):
    m.smooth = 70
    settings(m, 1)
    for layer in range(3):
        for i in range(5 - layer):
            for k in range(3 - (layer > 1)):
                m.add(sack(m).moved((i - 2 + layer / 2) * 0.8, 0.22 + layer * 0.36, (k - 1 + (layer > 1) / 2) * 1.05))


def tarpaulin(m, paint):
    """A stack of grain, roped down under a sheet."""
    settings(m, 1)
    outline = [(-2, 0), (2, 0), (1.8, 1.4), (0.9, 2), (0, 2.25), (-0.9, 2), (-1.8, 1.4)]
    m.add(lumpy(kit.extrude(outline, 7, along="x", paint=paint).cut("x", [-2.4, -1.2, 0, 1.2, 2.4]), 0.1))
    m.add(
        kit.join(
            [
                kit.tube([(x, y * 1.05, z * 1.05) for z, y in outline[1:] + outline[:1]], 0.05, "straw", 3)
                for x in (-2.4, 0, 2.4)
            ]
        )
    )


named("yard", "yard_tarpaulin", lambda m: tarpaulin(m, mix("bottle", "thatch", 0.15)))
named("yard", "yard_tarpaulin_tan", lambda m: tarpaulin(m, mix("rust", "sand", 0.2)))


@kit.model
def yard_drums(m):
    settings(m, 1)
    for i in range(8):
        paint = m.chance.choice((mix("blue", "slate", 0.4), mix("blue", "slate", 0.4), "rust", "brick", "silver"))
        at = (i % 3 * 0.8 - 0.8 + m.chance.uniform(-0.08, 0.08), 0, i // 3 * 0.8 - 0.8)
        m.add(kit.lathe([(0.36, 0), (0.36, 1.05), (0.29, 1.05), (0.29, 0.97)], at, paint, 8))


@kit.model
def yard_sleepers(m):
    """Stacked crosswise to dry."""
    settings(m, 1)
    for layer in range(4):
        row = [
            block(
                2.75,
                0.2,
                0.32,
                (m.chance.uniform(-0.1, 0.1), layer * 0.2, (i - 2) * 0.56),
                mix("bark", "dark_wood", m.chance.random()),
            )
            for i in range(5 - (layer == 3))
        ]
        m.add(kit.join(row).turned(y=90 * layer))


@kit.model
def yard_spare_rails(m):
    settings(m, 1)
    m.add(kit.join([block(0.3, 0.2, 2.2, (x, 0, 0), "dark_wood") for x in (-4, 0, 4)]))
    m.add(
        kit.join(
            [
                block(
                    11,
                    0.18,
                    0.15,
                    (m.chance.uniform(-0.5, 0.5), 0.2, (i - 2.5) * 0.3),
                    mix("rust", "terracotta", m.chance.uniform(0, 0.5)),
                )
                for i in range(6)
            ]
        )
    )


@kit.model
def yard_wheelsets(m):
    settings(m, 1)
    m.add(kit.join([wheelset(0.52, 10).turned(y=90).moved(i * 1.2 - 1.8, 0.52, 0) for i in range(4)]))


@kit.model
def yard_logs(m):
    settings(m, 1)
    for layer in range(3):
        for i in range(5 - layer):
            at = (m.chance.uniform(-0.4, 0.4), 0.36 + layer * 0.62, (i - 2 + layer / 2) * 0.74)
            log = kit.cylinder(0.37, 7, at, "x", mix("bark", "wood", m.chance.random()), 7)
            m.add(log.painted("sand", where=lambda c, n: abs(n.x) > 0.9))


@kit.model
def yard_cable_drums(m):
    settings(m, 1)
    drum = kit.both(kit.cylinder(1, 0.12, (0.55, 1, 0), "x", "thatch", 12)) + kit.cylinder(
        0.68, 1, (0, 1, 0), "x", "charcoal", 10
    )
    m.add(
        drum.turned(y=70)
        + drum.turned(y=100).moved(2.2, 0, 0.3)
        + drum.moved(y=-1).turned(z=90).moved(-2.1, 0.62, -0.4)
    )


def heap(m, paint):
    """Tipped between three low walls of old sleepers; open towards -z."""
    settings(m, 1)
    height = lambda x, z: 1.9 * max(0, 1 - math.hypot(x / 3.2, (z - 0.5) / 3)) ** 0.9 - 0.2
    m.smooth = 10
    m.add(lumpy(kit.ground(6.4, 5.6, 10, 9, height, paint), 0.09).without(lambda c, n: c.y < -0.1))
    m.add(kit.both(block(0.3, 0.9, 4.6, (3.3, 0, 0.6), "bark")) + block(6.9, 0.9, 0.3, (0, 0, 2.9), "bark"))


named("yard", "yard_coal", lambda m: heap(m, "charcoal"))
named("yard", "yard_sand", lambda m: heap(m, "dust"))
named("yard", "yard_stone", lambda m: heap(m, "slate"))


# ---------------------------------------------------------------------------------------------------- people


def figure(m, top, legs, head="hair", long=False):
    """Somebody 2 m tall, as small and stiff as the figures of a model railway."""
    skin = m.chance.choice(("skin", "skin_brown", "skin_light"))
    if long:
        shape = kit.lathe([(0.33, 0), (0.24, 1.05)], paint=legs, sides=6)
    else:
        shape = kit.both(block(0.2, 1, 0.24, (0.13, 0, 0), legs))
    shape += kit.lathe([(0.25, 0.95), (0.31, 1.52), (0.1, 1.66)], paint=top, sides=6).scaled(z=0.7)
    shape += kit.both(beam((0.32, 1.54, 0), (0.4, 0.95, 0.08), 0.14, top if long else skin))
    return shape + kit.ball(0.19, (0, 1.82, 0), skin, 6, 4).painted(head, where=lambda c, n: n.y > 0.5 or n.z < -0.3)


def traveller(m):
    if m.chance.random() < 0.5:
        sari = m.chance.choice(("magenta", "orange", "turquoise", "violet", "green", "pink"))
        return figure(m, sari, mix(sari, "marigold", 0.15), long=True)
    return figure(
        m,
        m.chance.choice(("white", "white", "sky", "mint", "cream", "blue")),
        m.chance.choice(("navy", "slate", "ivory")),
    )


def gathered(m, figures, radius):
    settings(m, 0)
    m.shade = 0.8
    for i, shape in enumerate(figures):
        m.add(
            shape.turned(y=m.chance.uniform(-50, 50))
            .moved(z=-radius * m.chance.uniform(0.6, 1.2))
            .turned(y=360 * i / len(figures))
        )


def family(m, count):
    gathered(m, [traveller(m).scaled(*[0.65 if i == 3 else 1] * 3) for i in range(count)], 0.35 * count - 0.2)
    m.add(block(0.8, 0.45, 0.5, (0.4 * count + 0.2, 0, 0.2), m.chance.choice(("wood", "navy", "maroon"))))


for number, count in enumerate((1, 2, 3, 4, 1, 2, 2, 3), 1):
    named("yard", f"yard_travellers_{number}", lambda m, count=count: family(m, count))


@kit.model
def yard_gang(m):
    gathered(m, [figure(m, "orange", "slate", head) for head in ("yellow", "white", "yellow")], 1.1)


@kit.model
def yard_porters(m):
    loaded = figure(m, "red", "white", "red") + block(0.9, 0.35, 0.6, (0, 2, 0), "thatch")
    gathered(m, [loaded, figure(m, "red", "white", "white")], 1.0)
