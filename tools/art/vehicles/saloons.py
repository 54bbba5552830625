"""Coaches from within, for the views of passengers. From outside one sees the plain furniture of coaches.py instead,
and the walls between the two are the coach's own."""

import math

import kit
from palette import mix
from vehicles.coaches import BAY, CEILING, FLOOR, ICF, LHB, TALL, UPPER_DECK, bays, other_decks

WALL = 1.535  # the wall's inside, from the middle
LINING = mix("cream", "white", 0.35)
# Upholstery: dyed cloth that many journeys have faded, so that the land outside is the brighter.
SEA, INK, PLUM = mix("teal", "silver", 0.25), mix(mix("blue", "slate", 0.5), "silver", 0.2), mix("maroon", "slate", 0.2)
STRIPES = ((0.13, 0.17), (0.37, 0.41))  # woven into a seat, from its back


def thread(cloth):
    return mix(cloth, "cream", 0.5)


def stand(width, height, depth, x, y, z, paint):
    return kit.box((width, height, depth), (x, FLOOR + y, z), paint, stand=True)


def pad(length, profile, at, paint):
    """An upholstered part along x, from its (z, y) profile. Its underside and ends lie in its own shade."""
    shape = kit.extrude(profile, length, at, "x", paint)
    out = lambda c: abs(c.z - at[2])
    woven = lambda c, n: (n.y > 0.9 and any(a < out(c) < b for a, b in STRIPES)) or 0.3 < abs(n.y) < 0.9 and out(c) < 0.11
    return shape.painted(thread(paint), where=woven).painted(mix(paint, "black", 0.35), where=lambda c, n: n.y < -0.9 or abs(n.x) > 0.9)


def cushion(depth, thick=0.09, way=1):
    """The profile of a berth or seat whose back edge is at z = 0 and whose rounded front looks along `way`."""
    half = thick / 2
    return [
        (way * z, y)
        for z, y in ((0, -half), (0, half), *((z, half) for stripe in STRIPES for z in stripe), (depth - 0.06, half), (depth - 0.012, half - 0.02), (depth, 0), (depth - 0.03, -half))
    ]


def quilted(low, high, way, thick=0.1, rolls=3):
    """The profile of a backrest with horizontal rolls, its back at z = 0."""
    front = []
    for i in range(rolls):
        foot, top = (low + (high - low) * (i + s) / rolls for s in (0.05, 0.95))
        front += [(thick * 0.6, foot - 0.01), (thick, foot + 0.03), (thick, top - 0.03)]
    return [(way * z, y) for z, y in [(0, low)] + front + [(thick * 0.6, high), (0, high)]]


def curtain(x, z, low, high, paint, width=0.2, folds=5):
    """Gathered cloth that hangs in the plane of a wall at x."""
    inward = -math.copysign(1, x)
    ring = [(x + inward * (0.02 + 0.035 * (i % 2)), z + width * (i / folds - 0.5)) for i in range(folds + 1)]
    rows = [[(u, y, z + (w - z) * spread) for u, w in ring] for y, spread in ((low, 1.1), (low + 0.3, 0.75), (high, 1))]
    cloth = kit.loft(rows, paint, closed=False)
    return kit.facing(cloth, (inward, 0, 0)).painted(mix(paint, "black", 0.25), where=lambda c, n: n.z > 0.2)


def window(side, z, half, low, high, cloth=None):
    """The frame of a window, with a pair of curtains on a rail if there is a cloth for them."""
    hole = [(z - half, low), (z + half, low), (z + half, high), (z - half, high)]
    rim = [(z - half - 0.05, low - 0.06), (z + half + 0.05, low - 0.06), (z + half + 0.05, high + 0.05), (z - half - 0.05, high + 0.05)]
    shape = kit.plate(rim, [hole], at=(side * WALL, 0, 0), facing="-x" if side > 0 else "x", paint="silver")
    if cloth:
        shape += kit.box((0.05, 0.05, 2 * half + 0.16), (side * (WALL - 0.03), high + 0.06, z), "steel")
        shape += kit.join([curtain(side * WALL, z + s * (half - 0.04), low - 0.1, high + 0.05, cloth) for s in (-1, 1)])
    return shape


def suitcase(x, z, paint, y=0.0, turn=0):
    shape = kit.box((0.55, 0.36, 0.24), (0, 0.18, 0), paint, bevel=0.03) + kit.box((0.16, 0.03, 0.04), (0, 0.38, 0), "black")
    shape += kit.join([kit.box((0.03, 0.365, 0.245), (u, 0.18, 0), "charcoal") for u in (-0.17, 0.17)])
    return shape.turned(y=turn).moved(x, FLOOR + y, z)


def partition(z, width, x, edge):
    """A wall across the coach, two-toned, with a metal post where it meets the gangway. Its edges are cut off, so that
    shade can lie in the corners."""
    left, right = x - width / 2, x + width / 2
    shape = stand(width, 2.3, 0.04, x, 0, z, LINING).cut("x", [left + 0.16, right - 0.16])
    shape = shape.cut("y", [FLOOR + 0.42, FLOOR + 1.2, FLOOR + 1.64, FLOOR + 2.0])
    shape = shape.painted(mix("slate", "silver", 0.4), where=lambda c, n: c.y < FLOOR + 0.42)
    return shape + stand(0.03, 2.3, 0.05, edge, 0, z, "silver")


class OnPartition:
    """Flat things on a partition's face at z, seen from where one looks against `way`. Heights count from the floor."""

    def __init__(self, z, way):
        self.z, self.way, self.things = z, way, kit.Shape()

    def put(self, width, height, x, y, paint, out=0.01):
        self.things += kit.box((width, height, 0.008), (x, FLOOR + y, self.z + self.way * out), paint)

    def notice(self, x, y, headline, lines=4, width=0.2, height=0.27):
        """A sheet under a coloured headline."""
        self.put(width, height, x, y, "white", 0.02)
        self.put(width - 0.03, 0.035, x, y + height / 2 - 0.035, headline, 0.024)
        for i in range(lines):
            self.put((width - 0.05) * (1, 0.8, 0.95, 0.6)[i % 4], 0.009, x, y + height / 2 - 0.085 - 0.036 * i, "grey", 0.024)

    def route_map(self, x, y):
        """The line with its branches, a dot for each station."""
        self.put(0.6, 0.31, x, y, "white", 0.02)
        self.put(0.6, 0.045, x, y + 0.133, "navy", 0.024)
        stations = [(-0.25, -0.1), (-0.14, -0.1), (-0.03, 0.0), (0.08, 0.0), (0.19, 0.06), (0.25, 0.06)]
        branches = [[(-0.03, 0.0), (0.05, -0.1), (0.2, -0.1)], [(-0.14, -0.1), (-0.2, 0.03), (-0.2, 0.07)]]
        for line, paint in ((stations, "red"), (branches[0], "blue"), (branches[1], "green")):
            for a, b in zip(line, line[1:]):
                self._stroke(x, y, a, b, paint)
        for u, v in stations + [p for branch in branches for p in branch[1:]]:
            self.put(0.022, 0.022, x + u, y + v, "charcoal", 0.03)

    def _stroke(self, x, y, a, b, paint):
        length, turn = math.dist(a, b), math.degrees(math.atan2(b[1] - a[1], b[0] - a[0]))
        bar = kit.box((length + 0.01, 0.012, 0.004), paint=paint).turned(z=turn)
        self.things += bar.moved(x + (a[0] + b[0]) / 2, FLOOR + y + (a[1] + b[1]) / 2, self.z + self.way * 0.026)

    def shawl(self, x, paint):
        """Thrown over its hook, one end longer than the other. Both end above the backrest."""
        for aside, low, cloth in ((0.05, 1.24, mix(paint, "black", 0.25)), (-0.02, 1.15, paint)):
            fold = lambda wide, out: [(-wide, 0), (-wide, out), (-wide * 0.4, out * 0.5), (wide * 0.1, out), (wide * 0.6, out * 0.6), (wide, out), (wide, 0)]
            rows = [(0.1, low, 0.05), (0.098, low + 0.03, 0.05), (0.096, low + 0.05, 0.05), (0.08, 1.4, 0.06), (0.015, 1.54, 0.05)]
            ring = lambda wide, y, out: [(x + aside * (1.54 - y) * 4 + u, FLOOR + y, self.z + self.way * v) for u, v in fold(wide, out)]
            hanging = kit.loft([ring(*row) for row in rows], cloth, caps=False)
            hanging = hanging.painted(thread(cloth), where=lambda c, n: FLOOR + low + 0.03 < c.y < FLOOR + low + 0.05)
            self.things += hanging if self.way > 0 else hanging.flipped()

    def bag(self, x, paint):
        """Of cloth, by its strap."""
        out = self.z + self.way * 0.045
        strap = [(x - 0.1, FLOOR + 1.32, out), (x - 0.01, FLOOR + 1.54, out), (x + 0.01, FLOOR + 1.54, out), (x + 0.1, FLOOR + 1.32, out)]
        self.things += kit.tube(strap, 0.009, thread(paint), 4, caps=False) + kit.box((0.25, 0.19, 0.06), (x, FLOOR + 1.24, out), paint, 0.02)
        for y in (1.2, 1.28):
            self.things += kit.box((0.252, 0.018, 0.062), (x, FLOOR + y, out), thread(paint))


def fittings(z, way, chance):
    """On a partition's face between the seats and the upper berth, looking along `way`: veneer, and on it a mirror
    with a notice or a route map, a picture frame, and what hangs on the hooks."""
    wall = OnPartition(z, way)
    wall.put(1.86, 0.47, -0.52, 1.4, mix("silver", "wood", 0.35))
    wall.put(1.8, 0.41, -0.52, 1.4, mix("cream", "wood", 0.42), 0.014)
    if chance.random() < 0.5:
        wall.route_map(-1.0, 1.42)
    else:
        wall.put(0.3, 0.34, -1.14, 1.4, "silver", 0.02)
        wall.put(0.26, 0.3, -1.14, 1.4, mix("sky", "slate", 0.3), 0.024)
        wall.notice(-0.78, 1.41, chance.choice(("navy", "green")), 3)
    wall.put(0.5, 0.31, -0.42, 1.414, "dark_wood", 0.024)  # the frame of a city's picture
    for x in (-0.14, 0.04, 0.22):
        wall.things += kit.box((0.02, 0.05, 0.05), (x, FLOOR + 1.53, z + way * 0.04), "steel")
    if chance.random() < 0.65:
        hung, paint = chance.choice((wall.shawl, wall.bag)), chance.choice(("maroon", "teal", mix("marigold", "wood", 0.4), mix("magenta", "maroon", 0.5)))
        hung(0.04, paint)
    return wall.things


def ladder(z):
    """To the upper berths, on a partition's edge."""
    posts = [kit.tube([(0.5, FLOOR + y, z + s * 0.1) for y in (0.55, 1.95)], 0.01, "silver", 3, caps=False) for s in (-1, 1)]
    rungs = [kit.box((0.02, 0.02, 0.2), (0.5, FLOOR + 0.65 + 0.3 * i, z), "silver") for i in range(5)]
    return kit.join(posts, rungs)


def berth_bay(m, z, cloth, drapes):
    """Three tiers face each other across the coach, two lie along its other side."""
    shape = partition(z + BAY / 2, 2.03, -0.51, 0.5) + partition(z + BAY / 2, 0.53, 1.27, 1.0) + ladder(z + BAY / 2 - 0.12)
    bedding = mix("white", "sky", 0.12)
    for way in (-1, 1):
        wall = z + way * (BAY / 2 - 0.02)
        shape += pad(1.98, quilted(FLOOR + 0.56, FLOOR + 1.12, -way), (-0.52, 0, wall), cloth)
        shape += fittings(wall, -way, m.chance)
        for y in (0.445, 1.72):
            shape += pad(1.98, cushion(0.6, way=-way), (-0.52, FLOOR + y - 0.045, wall), cloth)
            shape += kit.box((1.98, 0.03, 0.03), (-0.52, FLOOR + y - 0.1, wall - way * 0.56), "silver")
        # The upper berths hang from chains; some are made up for the night.
        shape += kit.join([kit.tube([(x, FLOOR + 1.68, wall - way * 0.56), (x, FLOOR + 2.3, wall - way * 0.1)], 0.012, "steel", 3, caps=False) for x in (0.38, -0.9)])
        if m.chance.random() < 0.6:
            shape += kit.box((0.34, 0.11, 0.5), (-1.28, FLOOR + 1.77, wall - way * 0.3), bedding, 0.03)
            shape += kit.box((0.42, 0.09, 0.46), (0.18, FLOOR + 1.77, wall - way * 0.3), m.chance.choice((bedding, "maroon", "wood")), 0.03)
        shape += kit.box((0.08, 0.04, 0.05), (0.4, FLOOR + 1.45, wall - way * 0.03), "lamp_white", material="lamp")
        shape += kit.box((0.08, 0.05, 0.01), (0.44, FLOOR + 1.57, wall - way * 0.005), "marigold")
        if m.chance.random() < 0.75:
            paint = m.chance.choice(("maroon", "teal", "navy", "orange", "charcoal"))
            shape += suitcase(m.chance.uniform(-1.1, 0), wall - way * 0.3, paint)
    side = lambda length, y, at, paint=cloth: pad(length, cushion(0.56, way=-1), (0, 0, 0), paint).turned(y=90).moved(WALL, FLOOR + y, at)
    shape += side(0.8, 0.4, z - 0.44) + side(0.8, 0.4, z + 0.44) + side(BAY - 0.1, 1.67, z)
    for way in (-1, 1):
        back = quilted(FLOOR + 0.5, FLOOR + 1.1, -way, 0.08)
        shape += pad(0.5, back, (1.27, 0, z + way * (BAY / 2 - 0.02)), cloth)
    shape += kit.box((0.03, 0.03, BAY - 0.1), (WALL - 0.53, FLOOR + 1.61, z), "silver")
    # The table below the window, and what travellers leave on it.
    shape += kit.box((0.36, 0.03, 0.45), (-1.36, FLOOR + 0.72, z), "silver", 0.01) + stand(0.04, 0.71, 0.04, -1.48, 0, z, "steel")
    shape += kit.cylinder(0.032, 0.2, (-1.42, FLOOR + 0.83, z + 0.12), "y", "sky", 6) + kit.cylinder(0.034, 0.03, (-1.42, FLOOR + 0.945, z + 0.12), "y", "blue", 6)
    shape += m.chance.choice((kit.box((0.16, 0.07, 0.12), (-1.3, FLOOR + 0.77, z - 0.1), "orange"), kit.cylinder(0.035, 0.08, (-1.32, FLOOR + 0.775, z - 0.1), "y", "terracotta", 6), kit.box((0.15, 0.03, 0.21), (-1.34, FLOOR + 0.75, z - 0.1), "red")))
    # The alarm chain's handle above each window.
    shape += kit.box((0.03, 0.06, 0.2), (-WALL + 0.02, FLOOR + 1.66, z), "red")
    return shape


def chair(cloth):
    """Faces -z; its seat's middle is at the origin, 0.45 m above the floor."""
    shape = pad(0.45, cushion(0.48, 0.13, -1), (0, 0.385, 0.24), cloth)
    bands = (0.88, 0.84, 0.79, 0.76)  # woven into its front
    front = [(0.22 + 0.152 * (y - 0.72), y) for y in bands]
    back = kit.extrude([(0.2, 0.42), (0.3, 0.42), (0.39, 1.16), (0.35, 1.2), (0.29, 1.18), *front, (0.22, 0.72)], 0.45, along="x", paint=cloth)
    woven = lambda c, n: n.z < -0.5 and any(low < c.y < high for high, low in zip(bands[::2], bands[1::2]))
    shape += back.painted(thread(cloth), where=woven).painted(mix(cloth, "black", 0.4), where=lambda c, n: n.z > 0.5)
    shape += kit.box((0.31, 0.22, 0.02), (0, 1.05, 0.268), "white").turned(x=7, about=(0, 1.05, 0.268))
    shape += kit.box((0.35, 0.28, 0.015), (0, 0.78, 0.365), "charcoal").turned(x=7, about=(0, 0.78, 0.365))
    return shape


def chair_pair(x, cloth):
    """Two seats on one frame, with three armrests."""
    shape = kit.join([chair(cloth).moved(x=s * 0.245) for s in (-1, 1)])
    shape += kit.join([kit.box((0.045, 0.04, 0.4), (s * 0.48, 0.65, 0.06), "charcoal") for s in (-1, 0, 1)])
    shape += kit.box((0.88, 0.06, 0.3), (0, 0.29, 0.02), "steel") + kit.both(kit.box((0.05, 0.28, 0.3), (0.3, 0, 0.02), "steel", stand=True))
    return shape.moved(x, FLOOR, 0)


def chair_rows(z, cloth):
    """The two rows of a bay, which look towards the coach's middle."""
    pair = chair_pair(-1.025, cloth) + chair_pair(1.025, cloth)
    return kit.repeat(pair, [(0, 0, z - 0.45), (0, 0, z + 0.45)])


def chair_bay(m, z, cloth, drapes):
    """Two rows and the racks above them."""
    shape = chair_rows(z, cloth)
    for side in (-1, 1):
        shape += kit.join([kit.box((0.022, 0.022, BAY), (side * x, FLOOR + 1.72, z), "silver") for x in (1.12, 1.22, 1.32, 1.42)])
        shape += kit.box((0.05, 0.06, BAY), (side * 1.05, FLOOR + 1.73, z), "steel") + kit.box((0.4, 0.03, 0.03), (side * 1.3, FLOOR + 1.69, z), "steel")
        shape += kit.box((0.16, 0.02, 0.3), (side * 1.2, FLOOR + 1.67, z + 0.3), "lamp_white", material="lamp")
        if m.chance.random() < 0.6:
            paint = m.chance.choice(("maroon", "teal", "navy", "orange", "charcoal"))
            shape += suitcase(side * 1.26, z + m.chance.uniform(-0.4, 0.4), paint, 1.74, 90).scaled(y=0.8, about=(0, FLOOR + 1.74, 0))
    return shape


def ceiling_fan(x, z):
    """A caged fan as older coaches have them, in pairs."""
    cage = kit.lathe([(0.19, 0), (0.15, 0.1), (0.05, 0.14)], paint="charcoal", sides=8)
    blades = kit.join([kit.box((0.15, 0.008, 0.07), (0.09, -0.01, 0), "silver").turned(z=12, y=90 * i) for i in range(4)])
    return (cage.without(lambda c, n: n.y < -0.9) + blades).moved(x, CEILING - 0.17, z)


def interior(m, body, bay, cloth, panes=None, drapes=None, fans=False, glazed_roof=False):
    """A saloon's furniture, linings and lamps. `panes` are the half width, foot and top of the
    windows, if all coaches with this saloon have the same."""
    m.stands, m.far, m.reach, m.shade, m.fade = False, 0, 0.6, 0.45, (0, 0, 1)
    end = BAY * body.bays
    for z in [way * z for z in bays(body) for way in (-1, 1)]:
        made = bay(m, abs(z), cloth, drapes)
        m.add(made if z > 0 else made.scaled(z=-1))
        for side in (-1, 1):
            if panes:
                m.add(window(side, z, *panes, drapes))
            foot = [(side * WALL, y, z + s * BAY / 2) for y, s in ((FLOOR, -1), (FLOOR + 0.42, -1), (FLOOR + 0.42, 1), (FLOOR, 1))]
            m.add(kit.facing(kit.sheet(foot, mix("slate", "silver", 0.4)), (-side, 0, 0)))
        if fans:
            m.add(kit.join([ceiling_fan(x, z) for x in (-0.85, 0.1)]))
    aisle, wide = (0.75, 0.44) if bay is berth_bay else (0, 0.95)
    m.add(stand(wide, 0.008, 2 * end, aisle, 0, 0, mix("slate", "silver", 0.35)))
    m.add(kit.join([stand(0.035, 0.012, 2 * end, aisle + s * (wide / 2 - 0.05), 0, 0, "marigold") for s in (-1, 1)]))
    if glazed_roof:
        m.add(kit.both(kit.box((0.05, 0.05, 2 * end), (0.62, CEILING + 0.2, 0), "silver")))
        m.add(kit.box((0.9, 0.06, 2 * end), (0, CEILING + 0.22, 0), "white") + kit.box((0.1, 0.03, 2 * end), (0, CEILING + 0.18, 0), "lamp_white", material="lamp"))
    else:
        m.add(kit.box((2.5, 0.04, 2 * end), (0, CEILING, 0), "white"))
        # A sunk channel for the air runs between the lamps.
        m.add(kit.join([kit.box((0.05, 0.02, 2 * end), (aisle + x, CEILING - 0.02, 0), "silver") for x in (-0.22, 0.22)]))
        for z in [way * z for z in bays(body) for way in (-1, 1)]:
            m.add(kit.box((0.26, 0.03, 1.0), (aisle, CEILING - 0.03, z), "lamp_white", material="lamp"))
            m.add(kit.box((0.26, 0.02, 0.36), (aisle, CEILING - 0.03, z + BAY / 2), "grey"))
    door = aisle if bay is berth_bay else 0
    m.add(kit.both(bulkhead(end + 0.05, door), "z"))
    m.node("picture", (0, FLOOR, 0))
    for way in (-1, 1):
        m.add(view(door - 0.9, FLOOR + 1.3, 0.32, way * (end + 0.012), -way), "picture")
        for z in [s * z for z in bays(body) for s in (-1, 1)] if bay is berth_bay else ():
            m.add(view(-0.42, FLOOR + 1.29, 0.22, z + way * (BAY / 2 - 0.055), -way), "picture")


def view(x, low, half, z, way):
    """The picture of a city, 16 to 9, on a wall at z that looks along `way`. The game chooses the city."""
    high = low + half * 9 / 8
    plate = kit.sheet([(x - half, low, z), (x + half, low, z), (x + half, high, z), (x - half, high, z)])
    right = lambda p: (x - p.x) * way / half  # from -1 to 1, as one looks at it
    return kit.facing(plate.mapped("display", lambda p, n: (right(p) / 2 + 0.5, (p.y - low) / (high - low))), (0, 0, way))


def bulkhead(z, x):
    """The end wall with its sliding door, a picture frame and an extinguisher."""
    shape = stand(3.05, 2.3, 0.05, 0, 0, z, LINING) + stand(0.74, 1.95, 0.06, x, 0, z, "steel") + stand(0.64, 1.88, 0.08, x, 0, z, "silver")
    shape += stand(0.34, 0.8, 0.1, x, 0.95, z, mix("glass", "sky", 0.4)) + stand(0.04, 0.3, 0.12, x - 0.25, 0.85, z, "black")
    shape += kit.box((0.7, 0.1, 0.07), (x, FLOOR + 2.05, z), "green") + stand(0.7, 0.42, 0.06, x - 0.9, 1.27, z, "dark_wood")
    return shape + kit.cylinder(0.06, 0.38, (x - 0.55, FLOOR + 0.6, z - 0.08), "y", "red", 8)


@kit.model
def lhb_berths_interior(m):
    interior(m, LHB, berth_bay, INK, (0.6, 2.02, 2.8), "navy")


@kit.model
def lhb_chairs_interior(m):
    interior(m, LHB, chair_bay, INK, (0.78, 2.02, 2.8), mix("marigold", "sand", 0.4))


@kit.model
def icf_berths_interior(m):
    interior(m, ICF, berth_bay, SEA, fans=True)


@kit.model
def icf_chairs_interior(m):
    interior(m, ICF, chair_bay, PLUM)


@kit.model
def vistadome_interior(m):
    """Open to the skylights."""
    interior(m, LHB, chair_bay, PLUM, (0.78, 1.85, 2.92), glazed_roof=True)


@kit.model
def double_decker_interior(m):
    """The upper deck, with a bulkhead and the head of the stairs at each end."""
    m.stands, m.far, m.reach, m.shade = False, 0, 0.5, 0.65
    end, ceiling = 3 * BAY, 4.2
    seats = kit.both(kit.join([chair_rows(z, PLUM) for z in bays(TALL)[:3]]), "z").scaled(x=0.94).moved(y=UPPER_DECK - FLOOR)
    m.add(seats + kit.box((3.0, 0.1, 2 * end), (0, UPPER_DECK - 0.05, 0), "slate"))
    m.add(other_decks() + kit.box((1.9, 0.04, 2 * end), (0, ceiling, 0), "white"))
    m.add(kit.box((0.7, 0.012, 2 * end), (0, UPPER_DECK, 0), "maroon", stand=True))
    outline = [(0.42, UPPER_DECK), (1.5, UPPER_DECK), (1.5, 3.3), (1.25, 4.05), (0.95, ceiling), (0.42, ceiling)]
    bulkhead = kit.both(kit.two_sided(kit.plate(outline, paint="cream")).moved(z=end))
    bulkhead += kit.box((0.84, 0.16, 0.05), (0, ceiling - 0.08, end), "charcoal")
    bulkhead += kit.box((0.6, 0.07, 0.06), (0, ceiling - 0.08, end), "lamp_yellow", material="lamp")
    treads = [kit.box((0.84, 0.2, 0.26), (0, UPPER_DECK - 0.3 - 0.2 * i, end + 0.13 + 0.26 * i), "grey") for i in range(5)]
    rail = [(0.4, UPPER_DECK, end - 0.1), (0.4, UPPER_DECK + 0.95, end - 0.1), (0.4, FLOOR + 0.95, end + 1.3)]
    m.add(kit.both(bulkhead + kit.join(treads) + kit.both(kit.tube(rail, 0.018, "yellow", 5)), "z"))
    for z in [way * z for z in bays(TALL)[:3] for way in (-1, 1)]:
        m.add(kit.both(kit.box((0.12, 0.03, 1.3), (0.5, ceiling - 0.03, z), "lamp_white", material="lamp")))
        m.add(kit.both(kit.box((0.3, 0.02, BAY), (1.12, 3.92, z), "steel")))
        colour = m.chance.choice(("maroon", "teal", "navy", "orange"))
        m.add(kit.box((0.24, 0.14, 0.45), (m.chance.choice((-1.06, 1.06)), 4.0, z), colour))
