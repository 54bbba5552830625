"""The map's houses, stations and landmarks: small, plain, and known by their outline and colour. Lengths are the world's
units until a shape is added to its model. The camera looks from -z."""

import math

import kit
from kit import Vector
from painted_ground import in_metres
from palette import mix


def settings(m, height=2):
    m.far, m.shade, m.reach, m.fade, m.smooth = 0, 0.6, 1.6, (0, 2 * height, 0.86), 40


def block(width, height, depth, x=0, y=0, z=0, paint="white"):
    return kit.box((width, height, depth), (x, y, z), paint, stand=True)


def gable(width, depth, eaves, rise, paint, overhang=0.14):
    """A ridged roof along x."""
    d = depth / 2 + overhang
    outline = [(-d, eaves - 0.06), (0, eaves + rise), (d, eaves - 0.06), (d, eaves - 0.14), (-d, eaves - 0.14)]
    return kit.extrude(outline, width + 2 * overhang, along="x", paint=paint)


def hipped(width, depth, eaves, rise, paint, overhang=0.14):
    w, d, ridge = width / 2 + overhang, depth / 2 + overhang, max(0.05, (width - depth) / 2)
    points = [
        (-w, eaves, -d),
        (w, eaves, -d),
        (w, eaves, d),
        (-w, eaves, d),
        (-ridge, eaves + rise, 0),
        (ridge, eaves + rise, 0),
    ]
    faces = [(0, 4, 5, 1), (2, 5, 4, 3), (1, 5, 2), (3, 4, 0), (0, 1, 2, 3)]
    shape = kit.Shape(points, [kit.Face(f, kit.linear(paint)) for f in faces])
    middle = Vector((0, eaves + rise / 3, 0))
    shape.faces = [
        kit.Face(f.corners if shape.normal(f).dot(shape.middle(f) - middle) > 0 else f.corners[::-1], f.colour)
        for f in shape.faces
    ]
    return shape


def panes(width, depth, floors, columns, storey=0.75, foot=0.25, size=(0.26, 0.34), paint="glass", sides=True):
    """Rows of windows on the walls towards -z and +z, and fewer on the other two."""
    w, h = size
    flat = []
    for floor in range(floors):
        y = foot + floor * storey
        for way, half, count, span in ((180, depth / 2, columns, width), (0, depth / 2, columns, width),
                                       (90, width / 2, max(1, columns - 1) * sides, depth), (-90, width / 2, max(1, columns - 1) * sides, depth)):  # fmt: skip
            for i in range(count):
                x = span * ((i + 0.5) / count - 0.5)
                sheet = kit.sheet(
                    [(x - w / 2, y, 0), (x + w / 2, y, 0), (x + w / 2, y + h, 0), (x - w / 2, y + h, 0)], paint
                )
                flat.append(sheet.moved(z=half + 0.012).turned(y=way))
    return kit.join(flat)


# Houses ----------------------------------------------------------------------------------------------------------------


def cottage(m, wall, roof, width=2.2, depth=1.7, eaves=1.05, rise=0.8, shape=gable):
    settings(m)
    walls = block(width, eaves, depth, paint=wall)
    if shape is gable:
        outline = [(-depth / 2, 0), (depth / 2, 0), (depth / 2, eaves), (0, eaves + rise - 0.08), (-depth / 2, eaves)]
        walls = kit.extrude(outline, width, along="x", paint=wall)
    door = kit.box((0.36, 0.62, 0.04), (width * 0.16, 0, -depth / 2), "dark_wood", stand=True)
    m.add(in_metres(walls + shape(width, depth, eaves, rise, roof) + panes(width, depth, 1, 2, foot=0.38) + door))


@kit.model
def map_house_1(m):
    cottage(m, "plaster", "terracotta")


@kit.model
def map_house_2(m):
    cottage(m, "white", mix("terracotta", "brick", 0.5), 2.6, 1.8, 1.1, 0.8, hipped)


@kit.model
def map_house_3(m):
    cottage(m, mix("sky", "white", 0.4), "terracotta", 2.0, 1.8, 1.5, 0.75)


@kit.model
def map_hut(m):
    cottage(m, mix("dust", "terracotta", 0.35), "thatch", 1.8, 1.5, 0.8, 0.85, hipped)


def flat_roofed(m, wall, trim, width, depth, floors, columns, roof="sand"):
    """Walls with a parapet, bands at the floors, and a tank on the roof."""
    settings(m, 4)
    storey = 0.75
    top = floors * storey + 0.1
    parts = [block(width, top, depth, paint=wall), panes(width, depth, floors, columns)]
    parts += [block(width + 0.1, 0.09, depth + 0.1, y=i * storey - 0.05, paint=trim) for i in range(1, floors + 1)]
    rim = block(width + 0.04, 0.2, depth + 0.04, y=top, paint=trim)
    parts.append(rim.painted(mix(roof, "cream", 0.3), where=lambda c, n: n.y > 0.5))
    parts.append(block(width * 0.34, 0.5, depth * 0.4, width * 0.2, top + 0.18, depth * 0.12, wall))
    parts.append(kit.cylinder(0.2, 0.36, (-width * 0.25, top + 0.4, depth * 0.1), paint="charcoal", sides=7))
    m.add(in_metres(kit.join(parts)))


@kit.model
def map_block_1(m):
    flat_roofed(m, mix("pink", "white", 0.35), "white", 2.6, 2.0, 2, 3)


@kit.model
def map_block_2(m):
    flat_roofed(m, mix("mint", "white", 0.3), "white", 2.2, 2.0, 3, 3)


@kit.model
def map_block_3(m):
    flat_roofed(m, mix("marigold", "cream", 0.6), "white", 3.0, 2.0, 3, 4)


@kit.model
def map_tower_1(m):
    flat_roofed(m, "white", mix("sky", "blue", 0.25), 2.2, 2.2, 7, 3)


@kit.model
def map_tower_2(m):
    flat_roofed(m, mix("cream", "white", 0.4), mix("terracotta", "white", 0.25), 2.6, 2.0, 5, 4)


@kit.model
def map_shed(m):
    """A long factory hall with a toothed roof."""
    settings(m)
    parts = [block(4.4, 1.2, 2.4, paint=mix("brick", "cream", 0.25)), panes(4.4, 2.4, 1, 6, foot=0.4)]
    tooth = [(-0.55, 1.2), (0.55, 1.2), (0.55, 1.85)]
    for i in range(4):
        roof = kit.extrude(tooth, 2.5, (i * 1.1 - 1.65, 0, 0), "z", mix("slate", "sky", 0.35))
        parts.append(roof.painted("glass", where=lambda c, n: abs(n.x) > 0.95))
    chimney = kit.lathe([(0.26, 0), (0.17, 3.4), (0.2, 3.4), (0.2, 3.55)], (1.7, 0, 1.5), "brick", 8)
    m.add(
        in_metres(kit.join(parts) + chimney.cut("y", [3.0, 3.2]).painted("white", where=lambda c, n: 3.0 < c.y < 3.2))
    )


@kit.model
def map_temple(m):
    """Curved white spires in a row, the highest behind, each with a flag."""
    settings(m, 4)
    stone = mix("white", "cream", 0.4)
    spire = [(1, 0), (0.98, 0.5), (0.86, 1.3), (0.62, 2.1), (0.34, 2.7), (0.3, 2.75), (0.34, 2.85), (0.04, 3.0)]
    parts = [block(3.4, 0.35, 5.0, paint="sand"), block(2.6, 0.3, 4.2, y=0.35, paint=stone)]
    for z, size in ((1.1, 1.05), (-0.3, 0.7), (-1.4, 0.5)):
        tower = kit.lathe([(r * size, y * size * 1.2) for r, y in spire], (0, 0.65, z), stone, 8)
        parts.append(tower.painted("marigold", where=lambda c, n, s=size: c.y > 0.65 + 2.72 * s * 1.2))
        top = 0.65 + 3 * size * 1.2
        parts.append(block(0.04, 0.8, 0.04, 0, top, z, "charcoal"))
        parts.append(
            kit.two_sided(kit.sheet([(0, top + 0.8, z), (0, top + 0.45, z), (0.75, top + 0.62, z)], "orange"), 0.01)
        )
    m.add(in_metres(kit.join(parts)))


# The railway -----------------------------------------------------------------------------------------------------------


@kit.model
def map_station(m):
    """A platform along x, whose track lies at z = 0; the building behind it looks at the sea."""
    settings(m)
    parts = [block(11, 0.42, 1.7, z=2.1, paint="paving").painted("white", where=lambda c, n: n.z < -0.5)]
    parts.append(block(5.0, 1.35, 1.6, z=4.1, paint="cream"))
    parts.append(hipped(5.0, 1.6, 1.35, 0.85, "terracotta").moved(z=4.1))
    parts.append(
        panes(5.0, 1.6, 1, 6, foot=0.45, size=(0.36, 0.6), paint=mix("bottle", "teal", 0.3), sides=False).moved(z=4.1)
    )
    tower = block(1.1, 2.5, 1.1, z=4.0, paint="white") + hipped(1.1, 1.1, 2.5, 0.7, "terracotta").moved(z=4.0)
    clock = kit.cylinder(0.32, 0.06, (0, 2.05, 3.43), "z", "white", 10) + kit.box(
        (0.05, 0.24, 0.08), (0, 2.13, 3.42), "black"
    )
    parts += [tower, clock]
    for x in (-3.6, 3.6):
        parts += [block(0.1, 1.2, 0.1, x + i, 0.42, 2.2, "teal") for i in (-1.2, 1.2)]
        parts.append(block(3.2, 0.1, 1.5, x, 1.6, 2.1, mix("teal", "white", 0.2)))
    parts.append(block(1.7, 0.5, 0.08, 0, 0.95, 1.5, "yellow"))
    m.add(in_metres(kit.join(parts)))


TIE = 0.42  # the distance between sleepers


@kit.model
def map_track(m):
    """Ten sleepers with their rails, to be laid along the lines; broader than it ought to be."""
    settings(m)
    m.shade, m.stands = 1, False
    parts = []
    for i in range(10):
        tone = mix("bark", "dark_wood", m.chance.uniform(0.2, 0.8))
        sleeper = kit.box((1.5, 0.1, 0.2), (0, -0.24, TIE * (i + 0.5)), tone, stand=True)
        parts.append(sleeper.without(lambda c, n: n.y < 0.5 and abs(n.z) < 0.5))
    profile = [(0.56, -0.14), (0.53, 0), (0.42, 0), (0.39, -0.14)]
    rings = [[(u, v, TIE * 10 * i / 3) for u, v in profile] for i in range(4)]
    rail = kit.loft(rings, mix("rust", "black", 0.5), closed=False)
    parts.append(kit.both(rail.painted(mix("silver", "white", 0.5), where=lambda c, n: n.y > 0.9)))
    m.add(in_metres(kit.join(parts)))


@kit.model
def map_bridge(m):
    """A steel bridge along x over the river, with the rails at y = 0: three bows on stone piers."""
    settings(m)
    m.stands = False
    steel, parts = mix("red", "maroon", 0.3), []
    parts.append(kit.box((15, 0.22, 2.3), (0, -0.42, 0), "charcoal"))
    for span in (-5, 0, 5):
        bow = [(span + 2.45 * math.cos(a), -0.3 + 1.75 * math.sin(a)) for a in [math.pi * i / 8 for i in range(9)]]
        for z in (-1.12, 1.12):
            parts.append(kit.tube([(x, y, z) for x, y in bow], 0.11, steel, 4))
            parts += [kit.box((0.07, y + 0.4, 0.07), (x, (y - 0.4) / 2, z), steel) for x, y in bow[1:-1]]
            parts.append(kit.box((5, 0.26, 0.12), (span, -0.34, z), steel))
        parts += [kit.box((0.08, 0.08, 2.3), (x, y, 0), steel) for x, y in bow[3:6]]
    for x in (-7.4, -2.5, 2.5, 7.4):
        parts.append(kit.box((0.8, 2.4, 2.7), (x, -1.7, 0), mix("sand", "concrete", 0.5)))
    m.add(in_metres(kit.join(parts)))


@kit.model
def map_viaduct(m):
    """Stone arches along x, with the rails at y = 0."""
    settings(m)
    m.stands = False
    stone, outline = mix("sand", "brick", 0.2), [(-7.5, -0.3), (-7.5, -3.6)]
    for middle in (-5, 0, 5):
        outline += [(middle - 1.9, -3.6)] + [
            (middle - 1.9 * math.cos(a), -2.4 + 1.5 * math.sin(a)) for a in [math.pi * i / 8 for i in range(9)]
        ]
        outline += [(middle + 1.9, -3.6)]
    outline += [(7.5, -3.6), (7.5, -0.3)]
    wall = kit.plate(outline[::-1], thickness=2.2, paint=stone, rim=mix(stone, "bark", 0.3)).moved(z=1.1)
    m.add(in_metres(wall + kit.box((15.2, 0.18, 2.6), (0, -0.32, 0), mix(stone, "white", 0.3))))


@kit.model
def map_road_bridge(m):
    """Along x, with its road at y = 0."""
    settings(m)
    m.stands = False
    deck = kit.box((10, 0.24, 2.1), (0, -0.12, 0), mix("slate", "ballast", 0.35)).painted(
        "concrete", where=lambda c, n: n.y < 0.5
    )
    rails = kit.both(kit.box((10, 0.3, 0.12), (0, 0.12, 1.0), "white"), "z")
    piers = kit.join([kit.box((0.5, 1.4, 1.8), (x, -0.9, 0), "concrete") for x in (-2.6, 0, 2.6)])
    m.add(in_metres(deck + rails + piers))
