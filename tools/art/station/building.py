"""The small station's building: an arcade towards the platform, tiled roofs, a gable with the station's name."""

import math

import kit
from PIL import Image, ImageDraw, ImageFont
from palette import COLOURS
from station.furniture import display

WIDE, DEEP, HIGH = 11.0, 6.5, 4.3  # half the width; the rooms' depth behind z = 0; their walls' height
PORCH, EAVE = 3.0, 3.35  # the arcade's depth and height
SIGNS = (
    ("टिकट घर", "TICKETS"),
    ("स्टेशन मास्टर", "STATION MASTER"),
    ("प्रतीक्षालय", "WAITING ROOM"),
    ("पार्सल", "PARCELS"),
)
DOORS = (-8.8, -4.4, 4.4, 8.8)
WINDOWS = (-6.6, -2.2, 2.2, 6.6)


def signs():
    """One picture with the boards over the doors."""
    image = Image.new("RGB", (1024, 512), "#" + COLOURS["blue"])
    draw = ImageDraw.Draw(image)
    for i, (above, below) in enumerate(SIGNS):
        x, y = i % 2 * 512 + 256, i // 2 * 256 + 128
        draw.rectangle((x - 246, y - 118, x + 246, y + 118), outline="#" + COLOURS["white"], width=5)
        for words, font, size, up in ((above, "NotoSansDevanagari-Bold", 92, -46), (below, "NotoSans-Bold", 52, 62)):
            face = ImageFont.truetype(f"/usr/share/fonts/truetype/noto/{font}.ttf", size)
            draw.text((x, y + up), words, fill="#" + COLOURS["white"], font=face, anchor="mm")
    return image.resize((512, 256), Image.LANCZOS).quantize(16, dither=Image.NONE)


def sign(i, at):
    """One of the boards, facing +z."""
    x, y, wide, high = i % 2 * 0.5, 0.5 - i // 2 * 0.5, 1.2, 0.6
    board = kit.plate([(-wide / 2, -high / 2), (wide / 2, -high / 2), (wide / 2, high / 2), (-wide / 2, high / 2)])
    board = board.mapped("skin", lambda p, n: (x + 0.25 - p.x / wide / 2, y + 0.25 + p.y / high / 2))
    return board.moved(0, 0, 0.025).moved(*at) + kit.box((wide + 0.05, high + 0.05, 0.04), at, "white")


def arcade(length, arches, rise=2.45, gap=0.5):
    """A wall's outline from (-length/2, 0), cut by round arches."""
    outline, pitch = [], length / arches
    for i in range(arches):
        left, right = -length / 2 + i * pitch + gap / 2, -length / 2 + (i + 1) * pitch - gap / 2
        radius, middle = (right - left) / 2, (left + right) / 2
        outline += [(-length / 2 + i * pitch, 0), (left, 0)]
        outline += [
            (middle - radius * math.cos(a), rise - 0.35 * radius + radius * 0.8 * math.sin(a))
            for a in (j * math.pi / 8 for j in range(9))
        ]
        outline += [(right, 0)]
    return outline + [(length / 2, 0), (length / 2, EAVE), (-length / 2, EAVE)]


def tiles(low, high, rows, thick=0.035):
    """A tiled slope between two edges (left and right end each): every row lies on the one below."""
    (a, b), (c, d) = low, high
    at = lambda p, q, part: tuple(u + (v - u) * part for u, v in zip(p, q))
    shape = kit.Shape()
    for i in range(rows):
        near, far = i / rows, (i + 1) / rows
        lift = lambda p: (p[0], p[1] + thick, p[2])
        left, right = lift(at(a, c, near)), lift(at(b, d, near))
        up_left, up_right = at(a, c, far), at(b, d, far)
        row = kit.sheet([left, right, up_right, up_left], ("terracotta", "brick", "terracotta")[i % 3])
        edge = kit.sheet([left, right, at(b, d, near), at(a, c, near)], "terracotta")
        shape += kit.facing(row, (0, 1, 0)) + kit.two_sided(edge)
    return shape


def opening(x, z, width, low, high, door):
    """What fills a hole in the back wall: a frame, a door with panels or a barred window between open shutters."""
    middle, height = (low + high) / 2, high - low
    frame = kit.plate(
        [
            (x - width / 2 - 0.09, low - (0 if door else 0.09)),
            (x + width / 2 + 0.09, low - (0 if door else 0.09)),
            (x + width / 2 + 0.09, high + 0.09),
            (x - width / 2 - 0.09, high + 0.09),
        ],
        [[(x - width / 2, low + 0.001), (x + width / 2, low + 0.001), (x + width / 2, high), (x - width / 2, high)]],
        0.06,
        (0, 0, z + 0.04),
        paint="white",
    )
    if door:
        leaf = kit.box((width, height, 0.06), (x, middle, z - 0.12), "bottle")
        panels = [
            kit.box((width / 2 - 0.16, height * 0.36, 0.02), (x + s * width / 4, low + height * p, z - 0.085), "green")
            for s in (-1, 1)
            for p in (0.27, 0.72)
        ]
        return frame + leaf + kit.join(panels)
    pane = kit.sheet(
        [
            (x - width / 2, low, z - 0.15),
            (x + width / 2, low, z - 0.15),
            (x + width / 2, high, z - 0.15),
            (x - width / 2, high, z - 0.15),
        ],
        "glass",
    )
    bars = [
        kit.box((0.02, height, 0.02), (x - width / 2 + width * i / 6, middle, z - 0.08), "white") for i in range(1, 6)
    ]
    shutters = [kit.box((width / 2, height, 0.04), (x + s * width * 0.78, middle, z + 0.06), "bottle") for s in (-1, 1)]
    slats = [
        kit.box(
            (width / 2 - 0.12, 0.03, 0.02), (x + s * width * 0.78, low + height * (i + 0.5) / 6, z + 0.085), "green"
        )
        for s in (-1, 1)
        for i in range(6)
    ]
    thin = kit.join(bars + slats).without(lambda c, n: n.z < 0.5)
    return frame + pane + thin + kit.join(shutters).without(lambda c, n: n.z < -0.5)


def from_afar():
    """Plain walls with dark arches, roofs without tiles, the gable."""
    walls = kit.box((2 * WIDE, HIGH, DEEP), (0, HIGH / 2, -DEEP / 2), "plaster") + kit.box(
        (2 * WIDE, EAVE, PORCH), (0, EAVE / 2, PORCH / 2), "cream"
    )
    for i in range(9):
        x = -WIDE + (i + 0.5) * 2 * WIDE / 9
        arch = [(x - 0.95, 0.2), (x + 0.95, 0.2), (x + 0.95, 2.1), (x + 0.5, 2.75), (x - 0.5, 2.75), (x - 0.95, 2.1)]
        walls += kit.plate(arch, at=(0, 0, PORCH + 0.02), paint="dark_wood")
    for x in DOORS + WINDOWS:
        walls += (
            kit.plate([(x - 0.6, 0.9), (x + 0.6, 0.9), (x + 0.6, 2.3), (x - 0.6, 2.3)], paint="bottle")
            .turned(y=180)
            .moved(z=-DEEP - 0.02)
        )
    return walls


@kit.model
def station_building(m):
    """22 m wide. The platform lies before it, towards +z; the street behind."""
    m.reach, m.far, m.fade = 1.6, 0.08, (0, 1.5, 0.85)
    m.picture("skin", signs())
    plinth = kit.box((2 * WIDE + 0.6, 0.3, DEEP + PORCH + 0.6), (0, 0.0, (PORCH - DEEP) / 2), "brick")
    floor = kit.sheet([(-WIDE, 0.155, 0), (-WIDE, 0.155, PORCH), (WIDE, 0.155, PORCH), (WIDE, 0.155, 0)], "paving")
    m.add(plinth + kit.facing(floor, (0, 1, 0)))

    rect = lambda x, width, low, high: [
        (x - width / 2, low),
        (x + width / 2, low),
        (x + width / 2, high),
        (x - width / 2, high),
    ]
    holes = [rect(x, 1.2, 0.16, 2.4) for x in DOORS] + [rect(x, 1.1, 1.0, 2.3) for x in WINDOWS]
    # cut into bands, so that the shade of the eaves does not run down the wall in rays
    wall = kit.plate(
        [(-WIDE, 0), (WIDE, 0), (WIDE, HIGH), (-WIDE, HIGH)], holes, 0.2, paint="plaster", rim="white"
    ).cut("y", [0.95, 2.5, 3.7])
    wall = wall.without(lambda c, n: n.z < -0.5).painted("maroon", where=lambda c, n: c.y < 0.95 and n.z > 0.5)
    wall = wall.painted("plaster", where=lambda c, n: abs(c.x) > WIDE - 0.01)
    m.add(wall + wall.turned(y=180).moved(z=-DEEP))
    end = kit.plate([(-DEEP, 0), (0, 0), (0, HIGH), (-DEEP, HIGH)], at=(WIDE, 0, 0), facing="x", paint="plaster").cut(
        "y", [0.95, 3.7]
    )
    m.add(kit.both(end.painted("maroon", where=lambda c, n: c.y < 0.95)))
    back = kit.join(
        [opening(x, 0, 1.2, 0.16, 2.4, True) for x in DOORS] + [opening(x, 0, 1.1, 1.0, 2.3, False) for x in WINDOWS]
    )
    m.add(back, fine=True)
    m.add(back.turned(y=180).moved(z=-DEEP), fine=True)

    arches = kit.plate(arcade(2 * WIDE, 9), thickness=0.32, at=(0, 0, PORCH), paint="cream", rim="white").cut(
        "y", [2.2, 2.9]
    )
    m.add(arches)
    for s in (-1, 1):
        side = kit.plate(
            [(p[0] + PORCH / 2, p[1]) for p in arcade(PORCH - 0.32, 1)],
            thickness=0.32,
            at=(WIDE, 0, -0.16),
            facing="x",
            paint="cream",
            rim="white",
        )
        m.add(side if s > 0 else side.mirrored())
    for i in range(10):
        x = -WIDE + i * 2 * WIDE / 9
        m.add(
            kit.box((0.62, 0.5, 0.44), (max(-WIDE + 0.2, min(WIDE - 0.2, x)), 0.3, PORCH - 0.16), "maroon", bevel=0.02)
        )
        m.add(kit.box((0.6, 0.1, 0.42), (max(-WIDE + 0.2, min(WIDE - 0.2, x)), 1.72, PORCH - 0.16), "white"))
    m.add(kit.box((2 * WIDE + 0.1, 0.12, 0.42), (0, EAVE - 0.06, PORCH - 0.14), "white"))
    for i, pillar in enumerate((2, 3, 6, 7)):
        m.add(sign(i, (-WIDE + pillar * 2 * WIDE / 9, 2.72, PORCH + 0.02)), fine=True)

    out = 0.5
    m.simple += from_afar()
    m.add(
        tiles(
            ((-WIDE - out, EAVE - 0.05, PORCH + out), (WIDE + out, EAVE - 0.05, PORCH + out)),
            ((-WIDE - out, HIGH - 0.1, 0), (WIDE + out, HIGH - 0.1, 0)),
            7,
        )
    )
    m.simple += tiles(
        ((-WIDE - out, EAVE - 0.05, PORCH + out), (WIDE + out, EAVE - 0.05, PORCH + out)),
        ((-WIDE - out, HIGH - 0.1, 0), (WIDE + out, HIGH - 0.1, 0)),
        1,
    )
    left, right, near, far, eave, ridge = -WIDE - out, WIDE + out, out, -DEEP - out, HIGH, 6.7
    middle = (near + far) / 2
    top = ((left + 3.6, ridge, middle), (right - 3.6, ridge, middle))
    roof = lambda rows: (
        tiles(((left, eave, near), (right, eave, near)), top, rows)
        + tiles(((left, eave, far), (right, eave, far)), top, rows)
        + tiles(((left, eave, far), (left, eave, near)), (top[0], top[0]), rows)
        + tiles(((right, eave, far), (right, eave, near)), (top[1], top[1]), rows)
    )
    m.add(roof(9))
    m.simple += roof(1)
    under = [(left, eave, near), (right, eave, near), (right, eave, far), (left, eave, far)]
    ceiling = kit.sheet(under, "white")
    porch = kit.sheet(
        [
            (left, EAVE - 0.05, PORCH + out),
            (right, EAVE - 0.05, PORCH + out),
            (right, HIGH - 0.1, 0),
            (left, HIGH - 0.1, 0),
        ],
        "white",
    )
    m.add(kit.facing(ceiling, (0, -1, 0)) + kit.facing(porch, (0, -1, 0)))
    m.add(kit.tube([top[0], top[1]], 0.1, "brick", 5))
    for end, corners in (
        (top[0], ((left, eave, near), (left, eave, far))),
        (top[1], ((right, eave, near), (right, eave, far))),
    ):
        m.add(kit.join([kit.tube([end, corner], 0.08, "brick", 4) for corner in corners]))

    # the gable over the middle arch carries the name and a clock
    gable = [
        (-2.6, EAVE - 0.1),
        (2.6, EAVE - 0.1),
        (2.6, 4.55),
        (1.7, 4.75),
        (1.1, 5.5),
        (0, 5.85),
        (-1.1, 5.5),
        (-1.7, 4.75),
        (-2.6, 4.55),
    ]
    face = kit.extrude(gable, 0.3, (0, 0, PORCH + 0.1), paint="cream")
    m.add(face)
    m.simple += face + display(4.28, 0.62, "yellow").painted("yellow", "paint").moved(0, 4.02, PORCH + 0.27)
    m.add(
        kit.sweep(
            [(-0.12, -0.05), (0.12, -0.05), (0.12, 0.06), (-0.12, 0.06)],
            [(x, y, PORCH + 0.1) for x, y in gable[2:]],
            "white",
            up=(0, 0, 1),
        )
    )
    m.add(kit.box((4.4, 0.74, 0.04), (0, 4.02, PORCH + 0.27), "black"))
    m.add(display(4.28, 0.62, "yellow").moved(0, 4.02, PORCH + 0.295), m.node("display", (0, 4.02, PORCH + 0.295)))
    m.add(
        kit.cylinder(0.42, 0.08, (0, 5.02, PORCH + 0.26), "z", "maroon", 16)
        + kit.plate(kit.circle(0.36, 16), paint="white").moved(0, 5.02, PORCH + 0.305)
    )
    for i in range(12):
        mark = kit.box((0.03, 0.07, 0.002), (0, 0.3, 0), "black").without(lambda c, n: n.z < 0.5).turned(z=30 * i)
        m.add(mark.moved(0, 5.02, PORCH + 0.307), fine=True)
    for hand, length, width in (("hour", 0.2, 0.025), ("minute", 0.29, 0.016)):
        at = (0, 5.02, PORCH + 0.31)
        m.add(
            kit.plate(
                [(-width, -0.04), (width, -0.04), (width * 0.5, length), (-width * 0.5, length)], paint="black"
            ).moved(*at),
            m.node(f"{hand}_front", at),
        )
    lit = kit.join(
        [kit.plate(rect(x, 1.1, 1.0, 2.3), paint="lamp_yellow", material="lamp").moved(z=-0.13) for x in WINDOWS]
    )
    m.add(lit + lit.turned(y=180).moved(z=-DEEP), m.node("lamp_windows", hidden=True))
    lamps = m.node("lamp", (0, 3.1, PORCH / 2))
    for x in (-8.55, -3.67, 1.22, 6.1):
        m.add(kit.box((1.2, 0.05, 0.12), (x, 3.3, PORCH / 2), "lamp_white", material="lamp"), lamps)
