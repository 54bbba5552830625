"""Trees and plants of the Indian south."""

import math

import bmesh

import kit
from kit import Vector


def blob(size, at=(0, 0, 0), paint="leaf", chance=None, rough=0.12, detail=2, material="leaf"):
    """An uneven ball: foliage, a boulder."""
    mesh = bmesh.new()
    bmesh.ops.create_icosphere(mesh, subdivisions=detail, radius=1)
    points = [v.co.copy() for v in mesh.verts]
    faces = [kit.Face([v.index for v in f.verts], material=material) for f in mesh.faces]
    mesh.free()
    if chance:
        points = [p * (1 + chance.uniform(-rough, rough)) for p in points]
    return kit.Shape(
        [Vector((p.x * size[0], p.y * size[1], p.z * size[2])) + Vector(at) for p in points], faces
    ).painted(paint, material)


def crown(m, clumps, shades):
    """Foliage of clumps (size, place), lit from above. They bulge where branches carry their leaves outwards. `shades` are
    three colours from the underside to the sunny top."""

    def inside(point, other, share):
        size, at = other
        return sum(((point[i] - at[i]) / size[i]) ** 2 for i in range(3)) < share

    paint = _sunlit(shades, min(at[1] - size[1] for size, at in clumps), max(at[1] + size[1] for size, at in clumps))
    masses, bosses = list(clumps), max(1, round(3 / len(clumps)))
    for size, at in clumps:
        others = [clump for clump in clumps if clump[1] is not at]
        turn = m.chance.uniform(0, 6)
        for i in range(bosses):
            rise = m.chance.uniform(-0.25, 0.75)
            around = math.sqrt(1 - rise * rise)
            way = (math.cos(turn + i * 6.3 / bosses) * around, rise, math.sin(turn + i * 6.3 / bosses) * around)
            place = [at[k] + 0.72 * way[k] * size[k] for k in range(3)]
            if not any(inside(place, other, 0.8) for other in others):
                masses.append(([m.chance.uniform(0.42, 0.56) * s for s in size], place))
    for mass in masses:
        others = [other for other in masses if other is not mass]
        shape = blob(*mass, paint, m.chance, 0.18, material="foliage")
        hidden = [{i for i, p in enumerate(shape.points) if inside(p, other, 0.88)} for other in others]
        shape.faces = [f for f in shape.faces if not any(within.issuperset(f.corners) for within in hidden)]
        m.add(shape)
    for size, at in clumps:
        m.simple += blob(size, at, paint, m.chance, 0.1, detail=1 if len(clumps) > 1 else 2, material="foliage")


def _sunlit(shades, low, high):
    """Dark below, bright above, with patches as the sun and the wind make them."""

    def paint(point):
        patch = 0.10 * math.sin(point.x * 2.1 + point.y) + 0.10 * math.sin(point.z * 2.3 - point.y * 1.7)
        light = 2 * max(0, min(0.999, (point.y - low) / (high - low) * 1.05 - 0.05 + patch))
        return kit.mix(shades[int(light)], shades[int(light) + 1], light % 1)

    return paint


def limb(m, path, radii, paint="bark", sides=7, from_afar=False):
    """A trunk or branch along a path."""

    def shape(corners):
        return kit.sweep(kit.circle(1, corners), path, paint, caps=False, up=(0, 0, 1), scale=lambda i: radii[i])

    m.add(shape(sides))
    if from_afar:
        m.simple = m.simple + shape(4)


def tree(m, reach=3.0):
    """Settings that all trees share."""
    m.smooth, m.reach, m.shade, m.fade = 85, reach, 0.5, (0, 1.5, 0.85)


@kit.model
def neem(m):
    """Airy and round, the shade tree of villages and platforms."""
    tree(m)
    limb(
        m, [(0, -0.2, 0), (0.05, 0.5, 0), (0.0, 1.9, 0.08), (-0.10, 4.6, 0.1)], (0.34, 0.22, 0.18, 0.10), from_afar=True
    )
    for end in ((1.5, 4.6, 0.5), (-1.5, 4.8, -0.4), (0.1, 5.0, 1.4), (0.2, 5.0, -1.5)):
        limb(m, [(-0.05, 2.7, 0.1), (end[0] * 0.5, 3.6, end[2] * 0.5), end], (0.11, 0.08, 0.04), sides=4)
    crown(
        m,
        [
            ((1.25, 0.95, 1.2), (1.75, 4.8, 0.6)),
            ((1.35, 1.0, 1.3), (-1.6, 4.9, -0.5)),
            ((1.2, 0.9, 1.15), (-0.2, 4.9, 1.7)),
            ((1.25, 0.95, 1.2), (0.5, 5.2, -1.6)),
            ((1.4, 1.0, 1.4), (0.5, 6.2, 0.4)),
            ((1.0, 0.75, 1.0), (-0.9, 6.3, 0.1)),
        ],
        ("deep_leaf", "leaf", kit.mix("grass", "leaf", 0.3)),
    )


@kit.model
def mango(m):
    """A dense dark dome with low branches."""
    tree(m)
    limb(m, [(0, -0.2, 0), (0, 0.5, 0.02), (0.08, 1.6, 0), (0.05, 3.2, 0)], (0.45, 0.30, 0.26, 0.24), from_afar=True)
    crown(
        m,
        [
            ((2.1, 1.5, 2.0), (1.1, 3.5, 0.7)),
            ((2.0, 1.4, 2.1), (-1.3, 3.4, 0.3)),
            ((1.9, 1.4, 1.8), (0.0, 3.5, -1.5)),
            ((1.9, 1.4, 1.9), (0.4, 4.9, 0.2)),
            ((1.3, 1.0, 1.3), (-1.0, 4.9, -0.3)),
        ],
        ("bottle", "deep_leaf", "leaf"),
    )
    fruit = [
        blob(
            (0.10, 0.14, 0.10),
            (2.9 * math.sin(a), 2.65 + 0.2 * math.sin(a * 5), 2.7 * math.cos(a)),
            "marigold",
            detail=1,
        )
        for a in (0.4, 1.3, 2.1, 3.3, 4.2, 5.4)
    ]
    m.add(kit.join(fruit), fine=True)


@kit.model
def banyan(m):
    """A roof of leaves on many trunks; air roots hang from the branches."""
    tree(m, 5)
    limb(
        m, [(0, -0.3, 0), (0, 0.6, 0), (0.1, 2.0, 0), (0, 5.4, 0.1)], (1.35, 0.85, 0.70, 0.55), sides=9, from_afar=True
    )
    for angle, length in ((0.3, 4.2), (1.5, 3.8), (2.7, 4.4), (3.9, 3.9), (5.2, 4.1)):
        x, z = math.cos(angle), math.sin(angle)
        limb(
            m,
            [(0, 2.4, 0), (x * length * 0.5, 4.1, z * length * 0.5), (x * length, 4.9, z * length)],
            (0.42, 0.28, 0.14),
            sides=5,
        )
        for share in (0.55, 0.95):
            r = length * share + m.chance.uniform(-0.3, 0.3)
            turn = angle + m.chance.uniform(-0.15, 0.15)
            foot = (math.cos(turn) * r, -0.1, math.sin(turn) * r)
            limb(
                m,
                [foot, (foot[0] * 0.97, 2.5, foot[2] * 0.97), (foot[0] * 0.95, 4.8, foot[2] * 0.95)],
                (0.15, 0.07, 0.06),
                "wood",
                3,
            )
    clumps = [
        (
            (2.1 + 0.4 * math.sin(i * 2.1), 1.15, 2.1),
            (4.0 * math.cos(a), 5.3 + 0.35 * math.sin(i * 2.5), 4.0 * math.sin(a)),
        )
        for i, a in enumerate((0.2, 1.2, 2.2, 3.3, 4.3, 5.3))
    ]
    crown(
        m,
        [*clumps, ((3.0, 1.5, 2.8), (0.7, 6.4, 0.5)), ((2.2, 1.2, 2.2), (-1.6, 6.3, -0.8))],
        ("bottle", "deep_leaf", "leaf"),
    )


@kit.model
def coconut_palm(m):
    """Leans a little, as they do; a head of feathered leaves over nuts."""
    tree(m, 1.5)
    path = [(0, -0.2, 0), (0.10, 0.5, 0), (0.45, 2.6, 0.1), (0.75, 5.0, 0.15), (0.85, 7.4, 0.1), (0.84, 8.3, 0.08)]
    limb(m, path, (0.30, 0.19, 0.145, 0.13, 0.12, 0.15), kit.mix("bark", "ivory", 0.45), from_afar=True)
    top = Vector((0.84, 8.35, 0.08))
    for i in range(14):
        angle = i * 2.4 + m.chance.uniform(-0.15, 0.15)
        rise = 1.15 - 1.5 * (i / 13) + m.chance.uniform(-0.1, 0.1)  # the young leaves stand, the old ones hang
        length, paint = m.chance.uniform(2.9, 3.5), ("grass", "leaf", "leaf", "deep_leaf")[min(3, i // 4)]
        m.add(_frond(top, angle, rise, length, m.chance, paint, 10))
        if i % 3 < 2:
            m.simple = m.simple + _frond(top, angle, rise, length, m.chance, paint, 3)
    for a in (0.2, 1.5, 2.7, 3.9, 5.1):
        m.add(
            blob(
                (0.15, 0.18, 0.15),
                top + Vector((0.24 * math.cos(a), -0.28, 0.24 * math.sin(a))),
                "marigold" if a > 3 else "grass",
                detail=1,
            ),
            fine=True,
        )


def _frond(root, angle, rise, length, chance, paint, steps):
    """A rib that bends under its weight, with leaflets hanging to both sides."""
    out = Vector((math.cos(angle), 0, math.sin(angle)))
    side = Vector((-out.z, 0, out.x))
    rib = [
        root
        + out * length * (t * (1 - 0.12 * t)) * math.cos(rise * 0.5)
        + Vector((0, length * (rise * 0.8 * t - 0.95 * t * t), 0))
        for t in (i / steps for i in range(steps + 1))
    ]
    points, faces = [], []
    for i in range(1, steps + 1):
        t = (i - 0.3) / steps
        reach = length * 0.27 * math.sin(math.pi * min(1, 0.22 + 0.74 * t)) ** 0.8
        ahead = (rib[i] - rib[i - 1]).normalized()
        for sign in (-1, 1):
            tip = (
                rib[i]
                + side * sign * reach * chance.uniform(0.85, 1.1)
                + ahead * reach * 0.5
                - Vector((0, reach * chance.uniform(0.45, 0.75), 0))
            )
            start = len(points)
            points += [rib[i - 1], rib[i].lerp(rib[min(i + 1, steps)], 0.25), tip]
            faces.append(
                kit.Face((start, start + 1, start + 2), kit.mix(paint, "deep_leaf", 0.25 if sign > 0 else 0.0), "leaf")
            )
    return kit.Shape(points, faces)


@kit.model
def shrub(m):
    tree(m, 0.8)
    m.fade = (0, 0.8, 0.8)
    crown(
        m,
        [
            ((0.75, 0.55, 0.7), (0.1, 0.45, 0.1)),
            ((0.6, 0.42, 0.6), (-0.6, 0.33, -0.1)),
            ((0.5, 0.38, 0.55), (0.3, 0.3, -0.65)),
        ],
        ("deep_leaf", "leaf", kit.mix("grass", "leaf", 0.3)),
    )


@kit.model
def banana(m):
    """A clump of broad leaves, as behind every village house."""
    tree(m, 1.0)
    for i, (x, z, height) in enumerate(((0, 0, 2.3), (0.55, 0.35, 1.7), (-0.4, 0.5, 1.4))):
        limb(
            m,
            [(x, -0.1, z), (x * 1.1, height * 0.5, z * 1.1), (x * 1.15, height, z * 1.15)],
            (0.13, 0.10, 0.06),
            "grass",
            5,
            from_afar=i == 0,
        )
        for k in range(7 - i):
            leaf = _broad_leaf(
                Vector((x * 1.15, height, z * 1.15)), k * 2.4 + i, 1.25 - 0.17 * k, height * m.chance.uniform(0.62, 0.8)
            )
            m.add(leaf)
            if i == 0:
                m.simple = m.simple + leaf


def _broad_leaf(root, angle, rise, length):
    """One large leaf, folded along its rib."""
    out = Vector((math.cos(angle), 0, math.sin(angle)))
    side = Vector((-out.z, 0, out.x))
    rib = [
        root + out * length * t * math.cos(rise * 0.6) + Vector((0, length * (rise * t - 0.9 * t * t), 0))
        for t in (0, 0.25, 0.6, 0.88, 1.0)
    ]
    points, faces = list(rib), []
    for sign, paint in ((-1, "grass"), (1, "leaf")):
        edge = [
            rib[i] + side * sign * length * wide - Vector((0, length * wide * 0.35, 0))
            for i, wide in ((1, 0.15), (2, 0.19), (3, 0.11))
        ]
        start = len(points)
        points += edge
        for corners in ((0, 1, start), (1, 2, start + 1, start), (2, 3, start + 2, start + 1), (3, 4, start + 2)):
            faces.append(kit.Face(corners, kit.linear(paint), "leaf"))
    return kit.Shape(points, faces)


@kit.model
def grass_tuft(m):
    m.far, m.fade, m.shade = 0, (0, 0.45, 0.6), 0.8
    points, faces = [], []
    for i in range(19):
        angle, lean = i * 2.4, m.chance.uniform(0.1, 0.5)
        out = Vector((math.cos(angle), 0, math.sin(angle)))
        side = Vector((-out.z, 0, out.x)) * 0.022
        root, height = out * m.chance.uniform(0.02, 0.18), m.chance.uniform(0.28, 0.6)
        bend = root + out * lean * 0.35 * height + Vector((0, height * 0.65, 0))
        tip = root + out * lean * height * 1.3 + Vector((0, height * (1 - lean * 0.35), 0))
        start = len(points)
        points += [root - side, root + side, bend + side * 0.8, bend - side * 0.8, tip]
        colour = kit.linear(("grass", "sprout", "dry_grass", "leaf")[i % 4])
        faces += [
            kit.Face((start, start + 1, start + 2, start + 3), colour, "leaf"),
            kit.Face((start + 3, start + 2, start + 4), colour, "leaf"),
        ]
    m.add(kit.Shape(points, faces))


def _blades(m, count, reach, heights, colours):
    points, faces = [], []
    for i in range(count):
        angle, out = i * 2.4, reach * ((i + 0.5) / count) ** 0.5
        root = Vector((math.cos(angle) * out, -0.03, math.sin(angle) * out))
        turn = m.chance.uniform(0, math.pi)
        side = Vector((math.cos(turn), 0, math.sin(turn))) * 0.035
        tip = root + Vector((m.chance.uniform(-0.12, 0.12), m.chance.uniform(*heights), m.chance.uniform(-0.12, 0.12)))
        start = len(points)
        points += [root - side, root + side, tip]
        faces.append(kit.Face((start, start + 1, start + 2), kit.linear(colours[i % len(colours)]), "leaf"))
    m.add(kit.Shape(points, faces))


@kit.model
def meadow_grass(m):
    """So simple that a meadow can be full of it."""
    m.far = 0
    _blades(m, 16, 0.55, (0.16, 0.36), ("grass", "sprout", "leaf"))


@kit.model
def weeds(m):
    """A coarse tuft that takes hold on bare ground and beside the ballast."""
    m.far = 0
    points, faces = [], []
    for i in range(11):
        out = Vector((math.cos(i * 2.4), 0, math.sin(i * 2.4)))
        root, side = out * 0.05 + Vector((0, -0.02, 0)), Vector((-out.z, 0, out.x)) * 0.04
        tip = out * (0.06 + 0.026 * i) + Vector((0, m.chance.uniform(0.3, 0.38) - 0.015 * i, 0))
        faces.append(kit.Face(tuple(range(3 * i, 3 * i + 3)), kit.linear(("grass", "sprout", "leaf")[i % 3]), "leaf"))
        points += [root - side, root + side, tip]
    m.add(kit.Shape(points, faces))


@kit.model
def meadow_flowers(m):
    m.far = 0
    _blades(m, 8, 0.35, (0.14, 0.28), ("grass", "leaf"))
    points, faces = [], []
    for i in range(7):
        angle, out, height = i * 2.4, 0.12 + 0.045 * i, m.chance.uniform(0.22, 0.36)
        middle, size = Vector((math.cos(angle) * out, height, math.sin(angle) * out)), 0.045
        start = len(points)
        points += [middle + Vector(v) * size for v in ((-1, 0, -1), (1, 0.3, -1), (1, 0, 1), (-1, 0.3, 1))]
        faces.append(kit.Face((start, start + 1, start + 2, start + 3), kit.linear(("white", "pink", "yellow", "white")[i % 4]), "leaf"))
    m.add(kit.Shape(points, faces))
