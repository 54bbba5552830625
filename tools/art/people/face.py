"""Faces that can be filmed from near: one sculpted surface, and on it eyes, brows, a nose and a mouth that show how
somebody feels."""

import math
from dataclasses import dataclass

import kit
from people.body import HEAD, HEAD_NECK, _ear_ring
from people.figure import cloth
from people.maths import smooth
from people.skeleton import body_weights, head_weights


@dataclass
class Mood:
    """Heights are in millimetres from those of a calm face."""

    brow_in: float = 0
    brow_out: float = 0
    lids: float = 0.92  # how far the eyes are open
    lower: float = 0  # how far the lower lids are up, from 0 to 1
    corners: float = 3.4  # of the mouth
    width: float = 1.0
    open: float = 0  # between the lips
    teeth: bool = False
    look: float = 0  # to the person's right


MOODS = {
    "neutral": Mood(),
    "happy": Mood(1.5, 2.5, 0.86, 0.55, 7.5, 1.18, 8.5, True),
    "sad": Mood(5.5, -2.5, 0.84, 0.1, -3.6, 0.86),
    "attitude": Mood(-1.0, 4.5, 0.70, 0.2, 4.6, 1.0, look=2.2),
    "angry": Mood(-5.5, 3.2, 0.78, 0.35, -3.2, 0.94, 4.0, True),
    "phone": Mood(1.5, 0.5, 1.0, 0.1, 2.4, 0.9, 4.0, True, -2.0),
    "walkie_walkie": Mood(-0.5, 1.0, 1.0, 0.1, 1.2, 0.9, 3.0, True),
    "fight": Mood(-6.5, 3.5, 0.72, 0.5, -1.5, 1.1, 6.5, True),
    "flirt": Mood(2.0, 5.0, 0.72, 0.4, 5.4, 1.05, look=-2.4),
    "shocked": Mood(6.0, 5.5, 1.38, -0.2, -0.6, 0.62, 14.0),
    "labour": Mood(6.0, -1.5, 0.52, 0.55, -2.6, 1.15, 6.5, True),
}


def face(
    figure,
    skin,
    hair="hair",
    lips=None,
    brow=1.0,
    nose=1.0,
    jaw=1.0,
    cheeks=1.0,
    eyes=1.0,
    lashes=0.0,
    age=0.0,
    bald=False,
):
    """The head without its hair. `lips` paints them, `lashes` lengthens them, `age` draws lines from 0 to 1."""
    head = _Head(figure, skin, jaw, cheeks)
    mood = MOODS[figure.mood]
    figure.add(head.skin(bald), head_weights)
    figure.add(HEAD_NECK.body(skin, 16 if figure.fine else 8, caps=False), body_weights)
    ear = kit.loft(
        [_ear_ring(x, w) for x, w in ((0.068, 0.85), (0.084, 1.05), (0.091, 0.55))], kit.mix(skin, "maroon", 0.10)
    )
    figure.add(ear, head_weights, sides=True)
    figure.add(head.nose(nose), head_weights)
    for sign in (1, -1):
        _eye(figure, head, mood, sign, eyes, lashes)
        _brow(figure, head, mood, sign, hair, brow)
    _mouth(figure, head, mood, lips)
    if age:
        _lines(figure, head, mood, age)


class _Head:
    def __init__(self, figure, skin, jaw, cheeks):
        self.figure, self.colour, self.jaw, self.cheeks = figure, skin, jaw, cheeks

    def half_width(self, y):
        return HEAD.at(y)[2] * (1 + (self.jaw - 1) * smooth(1.60, 1.51, y))

    def sculpted(self, x, y):
        """How far the face stands out from a plain egg."""

        def bump(cx, cy, wide, high, out):
            return out * math.exp(-(((abs(x) - cx) / wide) ** 2) - ((y - cy) / high) ** 2)

        return (
            bump(0.046, 1.572, 0.020, 0.016, 0.0050 * self.cheeks)
            + bump(0.032, 1.607, 0.016, 0.013, -0.0050)
            + bump(0.020, 1.637, 0.030, 0.010, 0.0030)
            + bump(0.0, 1.545, 0.022, 0.016, 0.0045)
            + bump(0.0, 1.508, 0.018, 0.010, 0.0060)
        )

    def at(self, x, y, lift=0.0):
        """The point of the face that is seen there from the front."""
        _, middle, _, front, _ = HEAD.at(y)
        share = min(abs(x) / self.half_width(y), 0.97)
        return (x, y, middle + front * (1 - share**HEAD.power) ** (1 / HEAD.power) + self.sculpted(x, y) + lift)

    def skin(self, whole):
        """Without the very top, unless that is bare."""
        fine = self.figure.fine
        front = range(-84, 85, 6) if fine else (-76, -52, -34, -17, 0, 17, 34, 52, 76)
        angles = [*front, *(range(96, 265, 12) if fine else (104, 142, 180, 218, 256))]
        heights = (
            [1.487 + i * 0.0075 for i in range(30)]
            if fine
            else (1.487, 1.500, 1.515, 1.535, 1.557, 1.580, 1.607, 1.632, 1.660, 1.700)
        )
        if whole:
            heights = [*[h for h in heights if h < 1.70], 1.700, 1.714, 1.724, 1.730]
        rings = []
        for y in heights:
            wide, ring = self.half_width(y) / HEAD.at(y)[2], []
            for angle in angles:
                x, _, z = HEAD.point(angle, y)
                ring.append((x * wide, y, z + self.sculpted(x, y) * smooth(0.0, 0.05, z)))
            rings.append(ring)
        if whole:
            rings.append([(x * 0.45, 1.7325, z * 0.45) for x, _, z in rings[-1]])
        return (
            kit.loft(rings, self.colour)
            .without(lambda middle, normal: normal.y > 0.95 and not whole)
            .painted(self.blushing())
        )

    def blushing(self):
        """Skin, warmer on cheeks, nose and chin."""
        plain, warm = kit.linear(self.colour), kit.mix(self.colour, "red", 0.5)
        spots = [(self.figure._shaped(p), r) for p, r in (((0.046, 1.566, 0.075), 0.022), ((0, 1.567, 0.11), 0.014))]

        def colour(point):
            near = sum(
                math.exp(-((abs(point[0]) - s[0]) ** 2 + (point[1] - s[1]) ** 2) / (r * r))
                for s, r in spots
                if point[2] > 0.03
            )
            return tuple(a + (b - a) * min(near, 1) * 0.26 for a, b in zip(plain, warm))

        return colour

    def nose(self, size):
        """A ridge from between the brows to a round tip; its rim lies in the face."""
        fine = self.figure.fine
        marks = [  # height, half width, how far it stands out
            (1.622, 0.0065, 0.000),
            (1.606, 0.0085, 0.004),
            (1.590, 0.0110, 0.010),
            (1.576, 0.0150, 0.017),
            (1.567, 0.0170, 0.0185),
            (1.559, 0.0150, 0.013),
            (1.554, 0.0100, 0.002),
        ]
        steps = 12 if fine else 4
        rows = []
        for y, wide, out in marks:
            row = []
            for i in range(steps + 1):
                a = math.pi * i / steps
                x = -math.cos(a) * wide * (0.75 + 0.25 * size)
                row.append(self.at(x, y, -0.004 + (out * size + 0.004) * math.sin(a) ** 0.8))
            rows.append(row)
        return cloth(rows[::-1], self.colour).painted(self.blushing())

    def strip(self, low, high, colour, lift, steps=None):
        """Between two curves y(t) over x(t), each a function of t from 0 to 1 giving (x, y)."""
        steps = (16 if self.figure.fine else 4) if steps is None else steps
        rows = [[self.at(*edge(i / steps), lift) for i in range(steps + 1)] for edge in (low, high)]
        return _forwards(cloth(rows, colour))

    def patch(self, outline, colour, lift):
        """A flat spot; its middle lies on the face too."""
        ring = [self.at(x, y, lift) for x, y in outline]
        cx, cy = sum(p[0] for p in ring) / len(ring), sum(p[1] for p in ring) / len(ring)
        faces = [kit.Face((i, (i + 1) % len(ring), len(ring))) for i in range(len(ring))]
        return _forwards(kit.Shape([*ring, self.at(cx, cy, lift)], faces).painted(colour))


def _forwards(shape):
    return shape if sum(shape.normal(f).z for f in shape.faces) > 0 else shape.flipped()


def _eye(figure, head, mood, sign, size, lashes):
    inner, outer, middle = 0.0155, 0.0155 + 0.0345 * size, 1.6065
    upper, lower = 0.0150 * mood.lids * size, 0.0088 * (1 - 0.62 * mood.lower) * size
    steps = 14 if figure.fine else 5

    def at(t, high):
        """Along the upper or lower lid, from the nose outwards."""
        arch = math.sin(math.pi * t ** (0.88 if high else 1.15)) ** 0.8 if 0 < t < 1 else 0
        return (sign * (inner + (outer - inner) * t), middle + 0.0022 * t + (upper if high else -lower) * arch)

    ts = [i / steps for i in range(steps + 1)]
    white = [at(t, True) for t in ts] + [at(t, False) for t in ts[-2:0:-1]]
    figure.add(head.patch(white, "white", 0.0018), head_weights, crisp=True)
    centre = (sign * (inner + outer) / 2 + mood.look * 0.0013, middle + 0.0018)
    for radius, colour, lift in ((0.0118, "iris", 0.0026), (0.0066, "black", 0.0034)):
        ring = _circle(centre, radius * size, 24 if figure.fine else 8)
        figure.add(head.patch(_clipped(ring, white), colour, lift), head_weights, crisp=True)
    glint = _circle((centre[0] + 0.0036, centre[1] + 0.0042), 0.0026 * size, 10 if figure.fine else 4)
    figure.add(head.patch(_clipped(glint, white), "white", 0.0042), head_weights, crisp=True)
    thick = 0.0020 + 0.0014 * lashes
    figure.add(
        head.strip(lambda t: at(t, True), lambda t: _up(at(t, True), thick * (0.5 + t)), "black", 0.0046, steps),
        head_weights,
        crisp=True,
    )
    lid = kit.mix(head.colour, "maroon", 0.16 + 0.1 * lashes)
    figure.add(
        head.strip(lambda t: _up(at(t, True), 0.0012), lambda t: _up(at(t, True), 0.0060), lid, 0.0034, steps),
        head_weights,
        crisp=True,
    )


def _up(point, by):
    return (point[0], point[1] + by)


def _circle(centre, radius, sides):
    turns = [2 * math.pi * i / sides for i in range(sides)]
    return [(centre[0] + radius * math.cos(a), centre[1] + radius * math.sin(a)) for a in turns]


def _clipped(ring, window):
    """The part of a convex ring that lies in a convex window."""
    if kit.area(window) < 0:
        window = window[::-1]
    for a, b in zip(window, window[1:] + window[:1]):

        def inside(p):
            return (b[0] - a[0]) * (p[1] - a[1]) - (b[1] - a[1]) * (p[0] - a[0])

        kept = []
        for p, q in zip(ring, ring[1:] + ring[:1]):
            here, there = inside(p), inside(q)
            if here >= 0:
                kept.append(p)
            if (here >= 0) != (there >= 0):
                t = here / (here - there)
                kept.append((p[0] + (q[0] - p[0]) * t, p[1] + (q[1] - p[1]) * t))
        ring = kept or ring[:1] * 3
    return ring


def _brow(figure, head, mood, sign, colour, thick):
    def middle(t):
        rise = mood.brow_in * (1 - t) + mood.brow_out * t
        if figure.mood in ("attitude", "flirt") and sign < 0:
            rise = -1.5  # only one brow is up
        arch = 0.0042 * math.sin(math.pi * min(1, t * 0.9))
        return (sign * (0.0125 + 0.0415 * t), 1.6315 + arch - 0.002 * t + 0.001 * rise)

    def edge(way):
        return lambda t: _up(
            middle(t), way * 0.0030 * thick * (0.55 + 0.9 * math.sin(math.pi * min(1, 0.25 + t * 0.72)))
        )

    figure.add(head.strip(edge(-1), edge(1), colour, 0.0042, 12 if figure.fine else 3), head_weights, crisp=True)


def _mouth(figure, head, mood, lips):
    wide, height, gap = 0.0245 * mood.width, 1.5425, 0.001 * mood.open
    red = kit.mix(head.colour, lips or "maroon", 0.62 if lips else 0.36)

    def line(t, drop=0.0):
        u = 2 * t - 1
        return (u * wide, height + 0.001 * mood.corners * (u * u - 0.35) - drop * (1 - u * u) ** 0.7)

    def upper(t):
        u = 2 * t - 1
        return _up(line(t), 0.0062 * (1 - u * u) ** 0.8 - 0.0012 * math.exp(-((u / 0.16) ** 2)) + 0.0004)

    def lower(t):
        return line(t, gap + 0.0078)

    steps = 18 if figure.fine else 6
    figure.add(head.strip(line, upper, red, 0.0030, steps), head_weights, crisp=True)
    figure.add(
        head.strip(lower, lambda t: line(t, gap), kit.mix(red, "pink", 0.14), 0.0036, steps), head_weights, crisp=True
    )
    dark = kit.mix("maroon", "black", 0.55)
    figure.add(
        head.strip(lambda t: line(t, gap + 0.0006), lambda t: _up(line(t), 0.0007), dark, 0.0042, steps),
        head_weights,
        crisp=True,
    )
    if mood.teeth:
        figure.add(
            head.strip(
                lambda t: line(0.09 + 0.82 * t, min(gap * 0.62, 0.0055)),
                lambda t: line(0.09 + 0.82 * t, 0.0003),
                "white",
                0.0050,
                steps,
            ),
            head_weights,
            crisp=True,
        )


def _lines(figure, head, mood, age):
    """From the nose past the mouth, and under the eyes."""
    shade = kit.mix(head.colour, "maroon", 0.20 + 0.16 * age)
    smile = 0.004 * smooth(0, 8, mood.corners)
    for sign in (1, -1):

        def fold(t, by=0.0):
            return (sign * (0.0200 + (0.0140 + smile) * math.sin(1.5 * t) + by), 1.5640 - 0.030 * t)

        def bag(t, by=0.0):
            return (sign * (0.020 + 0.026 * t), 1.5915 - 0.0035 * math.sin(math.pi * t) - by)

        for curve, thick in ((fold, 0.0016), (bag, 0.0012)):
            figure.add(
                head.strip(curve, lambda t, c=curve, w=thick: c(t, w * math.sin(math.pi * t)), shade, 0.0022),
                head_weights,
                crisp=True,
            )
