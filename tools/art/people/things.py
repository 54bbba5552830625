"""What people carry. Things for one hand are drawn where a clip holds them and lie in the space of the bone hand_right:
the game hangs them there without any offset."""

import math

import kit
from people.motions import in_hand, palm
from people.pose import REST
from track.track import poured


def _small(m, reach=0.15):
    m.stands, m.fade, m.reach, m.far, m.shade = False, (0, 0, 1), reach, 0, 0.6


@kit.model
def newspaper(m):
    _small(m)
    right, left = palm("news"), palm("news", side="left")
    middle, half = (right + left) / 2, (right.x - left.x) / 2
    width, height = half + 0.015, 0.40
    # two leaves with a fold between, leaning away from the reader
    columns = [(-width, 0.0), (-width / 2, 0.022), (0, 0.060), (width / 2, 0.022), (width, 0.0)]
    rows = [[(x, y - 0.10, z + y * 0.30 + 0.012) for x, z in columns] for y in (0, height / 2, height)]
    width_of = len(columns)
    faces = [
        kit.Face((r * width_of + c, r * width_of + c + 1, (r + 1) * width_of + c + 1, (r + 1) * width_of + c))
        for r in range(2)
        for c in range(width_of - 1)
    ]
    sheet = kit.Shape([p for row in rows for p in row], faces).painted("ivory")
    print_ = kit.join(
        [
            _column(rows, a, b, low, high, paint)
            for a, b, low, high, paint in (
                (0.06, 0.94, 0.86, 0.94, "charcoal"),
                (0.06, 0.40, 0.50, 0.80, "sky"),
                (0.48, 0.94, 0.50, 0.80, "silver"),
                (0.06, 0.94, 0.08, 0.44, "silver"),
            )
        ]
    )
    paper = sheet + sheet.moved(z=-0.002).flipped() + print_.moved(z=0.002) + print_.moved(z=-0.004).flipped()
    m.add(in_hand(paper.moved(middle.x, middle.y, middle.z), "news"))


def _column(rows, left, right, low, high, paint):
    """A printed field on the left and on the right leaf, given in shares of a leaf."""

    def at(u, v):
        x = u * 4
        column = min(3, int(x))
        bottom, top = rows[0], rows[-1]
        low_point = kit.Vector(bottom[column]).lerp(kit.Vector(bottom[column + 1]), x - column)
        return low_point.lerp(kit.Vector(top[column]).lerp(kit.Vector(top[column + 1]), x - column), v)

    fields = kit.Shape()
    for start in (0, 0.5):
        middle = 0.5 if left < 0.5 < right else (left + right) / 2  # a leaf bends in its middle
        u = [start + share / 2 for share in (left, middle, right)]
        points = [at(a, v) for v in (low, high) for a in u]
        fields = fields + kit.Shape(points, [kit.Face((0, 1, 4, 3)), kit.Face((1, 2, 5, 4))])
    return fields.painted(paint)


def _phone():
    body = kit.box((0.076, 0.155, 0.010), (0, 0, 0), "charcoal", bevel=0.003)
    return body + kit.box((0.066, 0.138, 0.002), (0, 0, -0.0055), "sky", material="lamp")


@kit.model
def phone(m):
    """At the ear."""
    _small(m)
    at = palm("phone")
    m.add(in_hand(_phone().turned(y=90).turned(x=-14, z=8).moved(at.x - 0.022, at.y + 0.005, at.z + 0.012), "phone"))


@kit.model
def phone_text(m):
    """Before the chest, for writing."""
    _small(m)
    at = palm("texting")
    m.add(in_hand(_phone().turned(x=42).moved(at.x - 0.030, at.y + 0.030, at.z + 0.005), "texting"))


@kit.model
def bottle(m):
    _small(m)
    at = palm("drinking")
    profile = [
        (0.002, -0.11),
        (0.034, -0.108),
        (0.036, -0.03),
        (0.033, -0.02),
        (0.036, -0.01),
        (0.036, 0.05),
        (0.014, 0.095),
        (0.014, 0.105),
    ]
    shape = kit.lathe(profile, paint="sky", sides=9).painted(
        "blue", where=lambda p, n: -0.03 < p.y < 0.05 and abs(n.y) < 0.2
    )
    shape = shape + kit.cylinder(0.017, 0.022, (0, 0.115, 0), paint="white", sides=9)
    m.add(in_hand(shape.moved(at.x - 0.035, at.y, at.z), "drinking"))


@kit.model
def snack(m):
    """A samosa in a piece of newspaper."""
    _small(m)
    at = palm("eating")
    samosa = (
        kit.Shape(
            [(-0.045, 0, -0.030), (0.045, 0, -0.030), (0, 0.006, 0.045), (0, 0.062, 0)],
            [kit.Face(f) for f in ((0, 1, 2), (0, 3, 1), (1, 3, 2), (2, 3, 0))],
        )
        .painted("marigold")
        .bevelled(0.012, angle=20)
    )
    paper = kit.lathe([(0.012, -0.028), (0.045, -0.005), (0.062, 0.022)], paint="ivory", sides=7)
    m.add(
        in_hand(
            (samosa + paper + paper.flipped().scaled(0.98, 1, 0.98)).moved(at.x - 0.035, at.y + 0.03, at.z), "eating"
        )
    )


@kit.model
def signal_flag(m):
    """The game tints the white cloth."""
    _small(m)
    at = palm("flag")
    columns, rows = 8, (0.20, 0.35, 0.50, 0.64)

    def place(column, y):
        """It hangs from the stick in waves that grow towards its free end, which droops."""
        out = column / columns
        return (0.50 * out, y - 0.13 * out**1.7 - 0.02 * out * math.sin(y * 20), 0.055 * out * math.sin(out * 11 - y * 4))

    points = [place(column, y) for y in rows for column in range(columns + 1)]
    wide = columns + 1
    faces = [
        kit.Face((r * wide + c, r * wide + c + 1, (r + 1) * wide + c + 1, (r + 1) * wide + c))
        for r in range(len(rows) - 1)
        for c in range(columns)
    ]
    sheet = kit.Shape(points, faces).painted(lambda p: kit.mix("white", "grey", 0.35 * abs(math.sin(p.x * 23))))
    m.add(in_hand(kit.tube([(0, -0.06, 0), (0, 0.66, 0)], 0.009, "wood", 6).moved(*at), "flag"))
    m.add(in_hand((sheet + sheet.moved(z=-0.004).flipped()).moved(*at), "flag"), m.node("cloth"))


# Long tools pass through the fist along the hand's z axis.
_ALONG_HAND = (REST["hand_right"] - REST["lower_arm_right"]).normalized()


def _in_fist(shape):
    return shape.moved(*(_ALONG_HAND * 0.085))


@kit.model
def sledgehammer(m):
    _small(m)
    head = kit.box((0.075, 0.19, 0.075), (0, 0, 0.70), "charcoal", bevel=0.01)
    m.add(_in_fist(kit.tube([(0, 0, -0.22), (0, 0, 0.70)], 0.018, "wood", 5) + head))


@kit.model
def pinch_bar(m):
    _small(m)
    m.add(_in_fist(kit.tube([(0, -0.05, -1.12), (0, 0, -0.98), (0, 0, 0.45)], 0.017, "slate", 5)))


# What is worn or carried on the head lies in the space of the bone `head`.
_CROWN = 0.25


@kit.model
def head_pan(m):
    """A steel pan of ballast."""
    _small(m)
    m.add(kit.lathe([(0.01, 0), (0.12, 0.01), (0.26, 0.11), (0.24, 0.11)], (0, _CROWN, 0), "steel", 10))
    m.add(kit.lathe([(0.24, 0.10), (0.13, 0.17), (0.01, 0.20)], (0, _CROWN, 0), "ballast", 7))


@kit.model
def head_luggage(m):
    """A porter's load: a trunk and a suitcase."""
    _small(m)
    m.add(kit.box((0.46, 0.20, 0.66), (0, _CROWN, 0), "navy", bevel=0.025, stand=True))
    m.add(kit.box((0.38, 0.16, 0.52), (0, _CROWN + 0.20, 0), "marigold", bevel=0.03, stand=True).turned(y=9))


@kit.model
def dust_mask(m):
    _small(m)
    m.add(kit.ball(0.068, (0, 0.045, 0.062), "sky", 8, 4, squash=0.72))


@kit.model
def barrow(m):
    """A gang's hand trolley, for the clip `trolley`: it stands at the person's own place, before the hands."""
    m.fade, m.reach, m.far = (0, 0.8, 0.85), 0.6, 0
    grip = palm("trolley")
    middle = grip.z + 0.75
    m.add(kit.both(kit.tube([(0.24, grip.y, grip.z - 0.08), (0.26, 0.42, middle - 0.4)], 0.018, "slate", 5)))
    m.add(kit.box((0.62, 0.26, 0.9), (0, 0.36, middle), "yellow", bevel=0.02, stand=True))
    m.add(kit.lathe([(0.29, 0.6), (0.16, 0.73), (0.01, 0.78)], paint="ballast", sides=7).scaled(1, 1, 1.4).moved(z=middle))
    m.add(kit.both(kit.cylinder(0.24, 0.06, (0.36, 0.24, middle), along="x", paint="black", sides=10)))


@kit.model
def work_site(m):
    """A gang's stores, along z beside the line: new sleepers and rails, a heap of ballast, a shelter with a seat."""
    for layer in range(3):
        for i in range(5 - layer):
            m.add(kit.box((2.75, 0.2, 0.25), (0, 0.2 * layer, -9 + 0.36 * (i + layer / 2)), "concrete", stand=True))
    for z in (-4.5, -2.5, -0.5, 1.5):
        m.add(kit.box((2.75, 0.18, 0.25), (0, 0, z), "concrete", stand=True))
    for x in (-0.85, 0.85):
        m.add(kit.box((0.09, 0.16, 8), (x, 0.18, -1.5), "rust", stand=True))
    m.add(poured(1.6, 1.1).scaled(1, 1, 1.4).moved(z=6))
    m.add(kit.box((0.5, 0.45, 1.6), (0, 0, 11), "dark_wood", bevel=0.02, stand=True))
    m.add(kit.repeat(kit.box((0.06, 2.4, 0.06), paint="wood", stand=True), [(x, 0, z) for x in (-1.2, 1.2) for z in (9.6, 12.4)]))
    m.add(kit.extrude([(-1.45, 2.32), (0, 2.82), (1.45, 2.32), (0, 2.76)], 3.2, (0, 0, 11), "z", "blue"))


@kit.model
def suitcase(m):
    """Stands on its wheels, the handle drawn out."""
    m.fade, m.reach, m.far = (0, 0.5, 0.85), 0.4, 0
    m.add(kit.box((0.42, 0.60, 0.24), (0, 0.05, 0), "teal", bevel=0.035, stand=True))
    for x in (-0.13, -0.045, 0.045, 0.13):
        m.add(kit.box((0.030, 0.50, 0.012), (x, 0.10, 0.122), "turquoise", stand=True))
    m.add(
        kit.tube(
            [(-0.09, 0.62, -0.08), (-0.09, 0.98, -0.08), (0.09, 0.98, -0.08), (0.09, 0.62, -0.08)], 0.010, "charcoal", 5
        )
    )
    m.add(
        kit.repeat(
            kit.cylinder(0.028, 0.03, along="x", paint="black", sides=8),
            [(x, 0.028, z) for x in (-0.16, 0.16) for z in (-0.08, 0.08)],
        )
    )


@kit.model
def backpack(m):
    """Put down on the ground."""
    m.fade, m.reach, m.far = (0, 0.5, 0.85), 0.4, 0
    rings = [
        [(x * w, y, z * d) for x, z in kit.rounded(0.30, 0.20, 0.07, 2)]
        for y, w, d in (
            (0.0, 0.90, 0.85),
            (0.05, 1.05, 1.05),
            (0.26, 1.06, 1.05),
            (0.40, 0.92, 0.85),
            (0.46, 0.60, 0.5),
        )
    ]
    m.add(kit.loft([ring[::-1] for ring in rings], "marigold"))
    m.add(kit.box((0.22, 0.17, 0.06), (0, 0.05, 0.115), "orange", bevel=0.015, stand=True))
    m.add(
        kit.tube(
            [(-0.04, 0.44, -0.02), (-0.03, 0.50, -0.02), (0.03, 0.50, -0.02), (0.04, 0.44, -0.02)], 0.009, "charcoal", 4
        )
    )


@kit.model
def luggage_trolley(m):
    """For the clip `trolley`: it stands at the person's own place, before the hands."""
    m.fade, m.reach, m.far = (0, 0.8, 0.85), 0.6, 0
    grip = palm("trolley")
    bar = [
        (x, y, z)
        for x, y, z in (
            (-0.27, 0.24, grip.z + 0.02),
            (-0.27, grip.y, grip.z),
            (0.27, grip.y, grip.z),
            (0.27, 0.24, grip.z + 0.02),
        )
    ]
    m.add(kit.tube(bar, 0.016, "steel", 6))
    front = grip.z + 0.95
    m.add(kit.box((0.56, 0.035, 0.95), (0, 0.22, grip.z + 0.49), "steel", bevel=0.008))
    m.add(kit.both(kit.tube([(0.26, 0.24, front), (0.26, 0.42, front + 0.03)], 0.014, "steel", 5)))
    m.add(
        kit.repeat(
            kit.cylinder(0.09, 0.04, along="x", paint="black", sides=12),
            [(x, 0.09, z) for x in (-0.24, 0.24) for z in (grip.z + 0.12, front - 0.12)],
        )
    )
    m.add(kit.box((0.46, 0.30, 0.62), (0, 0.24, grip.z + 0.46), "maroon", bevel=0.03, stand=True))
    m.add(
        kit.box((0.40, 0.22, 0.46), (0.02, 0.54, grip.z + 0.44), "blue", bevel=0.03, stand=True).turned(
            y=7, about=(0, 0, grip.z + 0.44)
        )
    )
    m.add(kit.ball(0.17, (-0.03, 0.84, grip.z + 0.42), "marigold", 9, 5, squash=0.7))
