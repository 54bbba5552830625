"""What the Works line serves. Each of its stations is known by one of these at first sight."""

import math

import kit
from kit import mix
from landmarks.hills import ramp, wobble
from people import body, clothes
from people.figure import Figure, Posed
from people.motions import standing
from people.crowd import sari
from town.masonry import LIT, around, bays, beam, block, gable, named, pane, settings, solid
from works.industry import stack

CHALK = mix("white", "silver", 0.25)


@kit.model
def white_quarry(m):
    """Terraces of white stone round a pit that is open towards +z."""
    settings(m, 10)
    m.smooth, m.reach, m.shade, m.far = 12, 14, 0.72, 0
    levels, sides, rows = 7, 26, []
    for level in range(levels + 1):
        radius, height = 66 + level * 15, level * 9.5
        for out, up in ((0, height - (9.5 if level else 12)), (2.5, height)) if level else ((0, -1),):
            rows.append((radius + out, up, level))
    rows += [(186, levels * 9.5 + 7, 9), (225, levels * 6, 9), (300, -20, 9)]
    points, faces = [], []
    for r, (radius, up, level) in enumerate(rows):
        for i in range(sides + 1):
            a = math.pi * (1.16 * i / sides - 0.08)
            bulge = 1 + 0.10 * wobble(math.cos(a) * 3, math.sin(a) * 3, 1.1, level // 2) + 0.05 * wobble(math.cos(a) * 9, math.sin(a) * 9, 1, level)
            low = 1 - 0.75 * ramp(0.75, 1.05, abs(math.cos(a))) if level else 1  # the walls sink towards the mouth
            points.append((math.cos(a) * radius * bulge * 1.12, up * low if up > 0 else up, -math.sin(a) * radius * bulge * 0.8))
    for r in range(len(rows) - 1):
        for i in range(sides):
            a, b = r * (sides + 1) + i, (r + 1) * (sides + 1) + i
            faces += [kit.Face(f) for f in (((a, b, b + 1), (a, b + 1, a + 1)) if (r + i) % 2 else ((a, b, a + 1), (b, b + 1, a + 1)))]
    shape = kit.Shape(points, faces)
    if sum(shape.normal(f).y for f in shape.faces) < 0:
        shape = shape.flipped()

    def paint(f):
        p, n = shape.middle(f), shape.normal(f)
        if math.hypot(p.x / 1.12, p.z / 0.8) > 178:
            return mix(mix("dry_grass", "leaf", 0.4 + 0.5 * wobble(p.x, p.z, 40)), "soil", 0.35)
        shade = abs(wobble(p.x, p.z + p.y * 3, 22))
        return mix(CHALK, "dust", 0.42 + 0.3 * shade) if n.y > 0.7 else mix("white", "grey", 0.04 + 0.5 * shade)

    m.add(kit.Shape(shape.points, [kit.Face(f.corners, kit.linear(paint(f))) for f in shape.faces]))


@kit.model
def stone_crusher(m):
    """Where the quarry's wagons are filled: belts climb to a white tower."""
    settings(m, 14)
    solid(m, block(12, 26, 12, (0, 0, 0), CHALK) + gable(13, 14, 3, (0, 26, 0), "teal"))
    solid(m, block(16, 9, 14, (46, 0, 6), mix(CHALK, "dust", 0.2)) + gable(17, 16, 3, (46, 9, 6), "teal"))
    solid(m, beam((38, 8, 4), (5, 25, 0), 2.6, "teal") + beam((-5, 22, 0), (-40, 6, 8), 2.2, "teal"))
    solid(m, kit.join([beam((x, 0, z), (x, y, z), 0.8, "steel") for x, y, z in ((26, 14, 3), (14, 20, 1.5), (-18, 16, 3), (-32, 9, 6))]))
    m.add(around(12, 12, lambda n: [pane(8, 1.4, 0, y, LIT, "lamp") for y in (6, 12, 18)]))
    for x, z, r in ((-44, 9, 9), (-62, 2, 11), (68, 10, 8)):
        solid(m, kit.lathe([(r, -0.5), (r * 0.5, r * 0.45), (0.2, r * 0.8)], (x, 0, z), "white", 9).rough(0.5))


@kit.model
def kiln_works(m):
    """A heater tower with its cyclones, the long kiln, and silos; all of it white with dust."""
    settings(m, 24)
    m.far = 0
    dusty, steel = mix("ivory", "concrete", 0.4), mix("silver", "dust", 0.25)
    posts = [beam((x, 0, z), (x, 78, z), 1.8, dusty) for x in (-9, 9) for z in (-8, 8)]
    solid(m, kit.join(posts + [kit.box((21, 1.2, 19), (0, y, 0), dusty) for y in range(13, 79, 13)]))
    for i, y in enumerate(range(15, 78, 13)):
        x = 4 if i % 2 else -4
        solid(m, kit.lathe([(0.8, 0), (3.6, 5), (3.6, 9), (1.4, 10.5)], (x, y, 2), steel, 9))
    solid(m, kit.tube([(-4, 80, 2), (-4, 86, 0), (-14, 84, -4), (-15, 20, -6), (-26, 12, -8)], 1.7, steel, 7) + stack(3, 92, (-30, 0, -12), dusty, ("red", "white", "red")))
    solid(m, kit.tube([(11, 9.5, 0), (78, 6, 0)], 2.7, mix("rust", "dust", 0.45), 10) + kit.join([kit.tube([(x, 9.6 - (x - 11) * 0.052, 0), (x + 2, 9.5 - (x - 11) * 0.052, 0)], 3.3, "charcoal", 10) for x in (22, 44, 66)]))
    solid(m, kit.join([block(5, 7, 7, (x + 1, 0, 0), dusty) for x in (22, 44, 66)]) + block(18, 15, 16, (86, 0, 0), dusty) + gable(19, 18, 4, (86, 15, 0), "sky"))
    for i in range(4):
        solid(m, kit.lathe([(7.5, 0), (7.5, 38), (1, 41)], (-52 - i * 16.5, 0, 4), mix(dusty, "white", 0.4), 12))
    solid(m, kit.box((64, 4, 4), (-77, 43, 4), "sky") + beam((-46, 43, 4), (-16, 12, 6), 3, "sky") + block(9, 48, 9, (-112, 0, 4), dusty))
    solid(m, block(60, 12, 22, (30, 0, -34), dusty) + gable(62, 25, 5, (30, 12, -34), "sky"))
    m.add(around(18, 16, lambda n: [pane(n - 4, 1.6, 0, y, LIT, "lamp") for y in (4, 9)], (86, 0, 0)))


@kit.model
def lake_dam(m):
    """Its crest lies at y = 0 along x; the water falls towards +z."""
    settings(m, 4)
    m.far, m.reach, m.shade, m.stands = 0, 8, 0.7, False
    half, foot, wall = 190, -46, mix("concrete", "silver", 0.3)
    profile = [(-7, foot), (34, foot), (26, -34), (7, -4), (7, 0), (-7, 0)]
    m.add(kit.extrude([(-z, y) for z, y in reversed(profile)], 2 * half, along="x", paint=wall).painted(mix(wall, "dust", 0.5), where=lambda p, n: p.y < -24))
    openings = bays(230, 23)
    for x in openings:
        slope = [(x + s * 7.5, y, z + 0.5) for y, z in ((-1.5, 7), (-4, 7.6), (-34, 27), (foot + 2, 36)) for s in (-1, 1)]
        faces = [kit.Face((i, i + 1, i + 3, i + 2)) for i in (0, 2, 4)]
        chute = kit.Shape([kit.Vector(p) for p in slope], faces)
        chute = chute if chute.normal(chute.faces[1]).z > 0 else chute.flipped()
        m.add(chute.painted(mix("white", "sky", 0.18)))
        m.add(block(15, 5.5, 1, (x, -4, 7.4), "steel"))
    for x in [openings[0] - 11.5] + [o + 11.5 for o in openings]:
        m.add(block(3.4, 20, 20, (x, -12, 3), wall) + block(2.2, 9, 3, (x, 8, 4), mix("marigold", "dust", 0.2)))
        m.add(kit.extrude([(-27, -34), (-7, -4), (-7, 0), (-10, 0), (-30, -34)], 3.4, (x, 0, 0), "x", wall))
    m.add(kit.box((240, 2.2, 4.5), (0, 17.5, 4), mix("marigold", "dust", 0.2)) + kit.box((2 * half, 1.1, 0.5), (0, 0.55, -6.6), "white") + kit.box((2 * half, 1.1, 0.5), (0, 0.55, 6.6), "white"))
    m.add(block(70, 20, 20, (138, foot, 44), "ivory") + gable(72, 22, 4, (138, foot + 20, 44), "teal"))
    m.add(around(70, 20, lambda n: [pane(5, 9, x, 5, LIT, "lamp") for x in bays(n, 8)], (138, foot, 44)))


@kit.model
def colossus(m):
    """A woman of bronze with a lantern held up, 90 m tall, on a hall of stone. Nobody has given her a name."""
    settings(m, 20)
    m.smooth, m.reach, m.shade, m.far = 50, 9, 0.62, 0
    bronze = mix(mix("rust", "marigold", 0.16), "bottle", 0.22)
    figure = Figure(kit.Model("sitter"), girth=1.04)
    sari(figure, bronze, bronze, bronze, bronze, bronze)
    figure.taken_by = lambda: True
    figure.finish()
    pose = standing(0, 8, 0)
    pose.foot("right", 0.12, out=0.03, yaw=10)
    pose.reach("right", (0.30, 1.80, 0.16), (0.1, 1, 0.15), (-1, 0.2, 0.2), elbow=(1, -0.6, 0.1))
    pose.reach("left", (0.16, 1.02, 0.20), (-0.6, 0.1, 0.6), (0.2, 1, 0.2), elbow=(0.8, -1, -0.5))
    pose.bend("head", -3, 8)
    posed = Posed(figure, pose)
    hand = posed.places["hand_right"] + posed.turns["hand_right"] @ kit.Vector((0, -0.08, 0))
    size, base = 54, 26
    tone = lambda p, n: mix(bronze, "teal" if n.y > 0.2 else "black", max(0, 0.10 + 0.25 * n.y))
    lady = posed.body().scaled(size, size, size).moved(y=base)
    solid(m, kit.Shape(lady.points, [kit.Face(f.corners, kit.linear(tone(lady.middle(f), lady.normal(f)))) for f in lady.faces]))
    x, y, z = hand * size
    y += base + 3
    solid(m, kit.lathe([(3.4, 0), (3.4, 0.8), (2.6, 0.8), (2.6, 7)], (x, y, z), LIT, 8, "lamp") + kit.lathe([(3.8, 7), (2.2, 9.6), (0.5, 10.6), (0.5, 12)], (x, y, z), bronze, 8))
    solid(m, kit.join([block(0.5, 7, 0.5, (x + 2.8 * math.cos(a), y, z + 2.8 * math.sin(a)), bronze) for a in (i * math.pi / 2 for i in range(4))]))
    for wide, low, high in ((74, -3, 3), (58, 3, 8), (40, 8, 22), (44, 22, base)):
        solid(m, block(wide, high - low, wide * 0.86, (0, low, 0), mix("sand", "ivory", 0.5) if wide != 44 else "plaster"))
    solid(m, around(40, 34.4, lambda n: [pane(3.2, 10, x, 9.5, LIT, "lamp") for x in bays(n - 4, 6)]))


@kit.model
def stadium(m):
    """A white bowl under a ring of roof, with flags about its rim, lit galleries and four masts of floodlights."""
    settings(m, 16)
    m.smooth, m.reach, m.shade = 30, 10, 0.7
    oval = lambda shape: shape.scaled(x=1.22)
    solid(m, oval(kit.lathe([(96, 0), (96, 9), (108, 26), (112, 34)], paint="white", sides=40)))
    solid(m, oval(kit.lathe([(112, 34), (84, 41), (78, 40.4), (104, 31), (60, 6)], paint="ivory", sides=40)).painted("orange", where=lambda p, n: p.y < 28))
    ribs = []
    for i in range(40):
        a = 2 * math.pi * (i + 0.5) / 40
        place = lambda r, y: (1.22 * r * math.cos(a), y, r * math.sin(a))
        ribs.append(kit.tube([place(98, 0), place(99, 9), place(112, 27), place(114, 35), place(84, 42.5)], 0.9, "teal", 4, caps=False))
    solid(m, kit.join(ribs))
    flags = []
    for i, colour in enumerate(("marigold", "red", "turquoise", "white") * 10):
        flag = kit.tube([(0, 34, 113), (0, 47, 113)], 0.35, "steel", 4) + kit.box((8, 4.6, 0.3), (4, 44.6, 113), colour)
        flags.append(flag.scaled(x=1 / 1.22).turned(y=9 * i + 4.5))
    m.add(oval(kit.join(flags)))
    m.node("floodlights")
    lit = lambda wide, foot, top: [kit.sheet([(-wide, *foot), (wide, *foot), (wide, *top), (-wide, *top)], LIT, "lamp").turned(y=i * 9) for i in range(40)]
    m.add(oval(kit.join(lit(5, (1.5, 96.4), (7.5, 96.4)))))  # the doors
    for low in (13, 20):
        m.add(oval(kit.join(lit(5.4, (low, 99.3 + 0.706 * (low - 13)), (low + 4, 102.1 + 0.706 * (low - 13))))))
    m.add(oval(kit.join(lit(6.3, (41.2, 83.5), (42.8, 81)))))  # the field's light on the roof's inner edge
    for x in (-1, 1):
        for z in (-1, 1):
            foot, top = kit.Vector((x * 112, 0, z * 84)), kit.Vector((x * 104, 72, z * 76))
            solid(m, beam(foot, top, 2.4, "steel"))
            panel = kit.box((17, 12, 1), (0, 0, 0), "charcoal") + kit.join([kit.box((2.6, 2.6, 0.4), (u, v, 0.6), "lamp_white", material="lamp") for u in bays(16, 4) for v in bays(11, 3.6)])
            solid(m, panel.turned(x=22).turned(y=math.degrees(math.atan2(-x, -z))).moved(*top))
