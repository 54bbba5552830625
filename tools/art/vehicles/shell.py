"""A vehicle's sheet metal: drawn flat with its openings, then folded round one end of the vehicle."""

import math

import numpy
from mathutils import Vector
from mathutils.geometry import delaunay_2d_cdt

import kit

WALL = 0.07  # thickness


def between(knots, at):
    """The value of a polyline of (place, value) at a place; level beyond its ends."""
    return float(numpy.interp(at, [k[0] for k in knots], [k[1] for k in knots]))


def arch(eave, top, inset, steps=4):
    """The (y, inset) knots of a roof that curves in from the eave as a quarter ellipse."""
    turns = [i / steps * math.pi / 2 for i in range(steps + 1)]
    return [(eave + (top - eave) * math.sin(a), inset * (1 - math.cos(a))) for a in turns]


def window(x1, x2, low, high, radius=0.0, steps=1):
    """A rectangular outline, with round corners if it has a radius."""
    x1, x2 = sorted((x1, x2))
    if not radius:
        return [(x1, low), (x2, low), (x2, high), (x1, high)]
    return kit.rounded(x2 - x1, high - low, radius, steps, ((x1 + x2) / 2, (low + high) / 2))


def mirror(outline):
    return [(-x, y) for x, y in outline[::-1]]


def pairs(*outlines):
    """Each outline and its twin on the other side."""
    return [ring for outline in outlines for ring in (outline, mirror(outline))]


def bounds(outline):
    """Left, right, low, high."""
    xs, ys = [p[0] for p in outline], [p[1] for p in outline]
    return min(xs), max(xs), min(ys), max(ys)


def grown(outline, by):
    left, right, low, high = bounds(outline)
    x, y = (left + right) / 2, (low + high) / 2
    wide, tall = 1 + 2 * by / (right - left), 1 + 2 * by / (high - low)
    return [(x + (px - x) * wide, y + (py - y) * tall) for px, py in outline]


class Shell:
    """Half of a body, a cab or a bonnet, from z = 0 to its end. Flat shapes for it have the axes u (from the middle of
    the end round to z = 0, positive on the right), y, and w (out of the metal).

    width, length   from the middle
    section         knots (y, inset) of the side, from the foot to the top
    nose            knots (y, setback) of the end, seen from the side
    reach           how far back from the end the nose distorts the sides; more than its largest setback
    corner          radius of the upright corners
    prow            how far the end's edges lie behind its middle; along a V, or a curve if it is `bowed`
    taper           the share of its width that the body loses over the reach; along a curve if it is `bowed`
    """

    def __init__(self, width, length, section, nose=(), reach=1.0, corner=0.08, prow=0.0, taper=0.0, bowed=False):
        self.width, self.length, self.section, self.nose = width, length, list(section), list(nose) or [(0, 0)]
        self.reach, self.corner, self.prow, self.taper, self.bowed = reach, corner, prow, taper, bowed
        self.is_shaped = bool(nose or prow or taper)
        self.foot, self.top = section[0][0], section[-1][0]
        self.front = width - corner  # the u where the corner begins
        self.flank = self.front + corner * math.pi / 2  # and where it ends

    def u(self, z):
        """The u of a place on the right side."""
        return self.flank + self.length - self.corner - z

    def side(self, z1, z2, low, high, radius=0.0, steps=1):
        """An outline on the right side."""
        return window(self.u(z1), self.u(z2), low, high, radius, steps)

    def place(self, point):
        u, y, w = point
        turn = min(max((abs(u) - self.front) / self.corner, 0), math.pi / 2)
        x = min(abs(u), self.front) + (self.corner + w) * math.sin(turn)
        z = self.length - self.corner + (self.corner + w) * math.cos(turn) - max(abs(u) - self.flank, 0)
        near, power = max(0, (z - w * math.cos(turn) - self.length) / self.reach + 1), 2 if self.bowed else 1
        z -= (between(self.nose, y) + self.prow * (x / self.width) ** power) * near
        x *= (1 - between(self.section, y) / self.width) * (1 - self.taper * near**power)
        return Vector((math.copysign(x, u), y, z))

    def normal(self, u, y):
        across = self.place((u + 0.02, y, 0)) - self.place((u - 0.02, y, 0))
        return across.cross(self.place((u, y + 0.02, 0)) - self.place((u, y - 0.02, 0))).normalized()

    def wrap(self, flat):
        """Folds a small flat shape onto the metal."""
        return flat.warped(self.place)

    def fit(self, flat):
        """Folds a flat shape that is large enough to cross creases."""
        left, right, low, high = bounds(flat.points)
        flat = flat.cut("x", [u for u in self._creases() if left + 0.01 < u < right - 0.01])
        knots = self.section + (self.nose if min(abs(left), abs(right)) < self._shaped() or left * right < 0 else [])
        return self.wrap(flat.cut("y", sorted({y for y, _ in knots if low + 0.01 < y < high - 0.01})))

    def patch(self, outline, paint, out=0.012, material="paint", holes=()):
        """A flat piece that lies on the metal."""
        flat = kit.plate(outline, holes, paint=paint, material=material).moved(z=out)
        return self.fit(flat)

    def outside(self, holes=(), coarse=False):
        """The painted metal with its roof and its underside."""
        metal = self.wrap(self._sheet(holes, 0, self.foot, self.top, coarse).painted("white", "skin"))
        roof = self.level(self.top, 0, 0, 1, coarse).painted((1, 1, 1), "skin")
        return metal.painted((1, 1, 1)) + roof + self.level(self.foot, 0, 0, -1, True).painted("black")

    def reveals(self, holes, paint="black"):
        """The wall's thickness round its openings."""
        rings = [hole if kit.area(hole) < 0 else hole[::-1] for hole in holes]
        walls = [kit.loft([[(u, y, w) for u, y in ring] for w in (-WALL, 0)], paint, caps=False) for ring in rings]
        return kit.join([self.fit(wall) for wall in walls])

    def lining(self, holes, back, floor, ceiling, paint, dado=None):
        """The walls from within, from z = back to the end. `dado` is a (height, colour) for their lower part."""
        flat = self._sheet(holes, back, floor, ceiling, False, [dado[0]] if dado else []).painted(paint)
        if dado:
            flat = flat.painted(dado[1], where=lambda c, n: c.y < dado[0])
        return self.wrap(flat.flipped().moved(z=-WALL))

    def level(self, y, back, w, way, coarse=False):
        """A floor (way 1) or a ceiling (-1) that fills the shell at a height, from z = back to the end."""
        limit = self.u(back)
        us = [-limit] + [u for u in self._creases(coarse) if abs(u) < limit - 0.01] + [limit]
        return kit.facing(kit.sheet([self.place((u, y, w)) for u in us]), (0, way, 0))

    def bulkhead(self, z, floor, ceiling, paint):
        """A wall across the shell that faces its end."""
        heights = [floor] + [y for y, _ in self.section if floor < y < ceiling] + [ceiling]
        right = [self.place((self.u(z), y, -WALL)) for y in heights]
        return kit.facing(kit.sheet(right + [(-p.x, p.y, p.z) for p in right[::-1]], paint), (0, 0, 1))

    def _shaped(self):
        """The u up to which the nose distorts the sides."""
        return self.u(self.length - self.reach) if self.is_shaped else 0

    def _creases(self, coarse=False):
        steps = 1 if coarse or self.corner < 0.15 else 3
        us = [self.front + (self.flank - self.front) * i / steps for i in range(steps + 1)]
        parts = 3 if self.bowed and not coarse else 1
        if self.prow:
            us += [self.front * i / parts for i in range(parts)]
        if self.is_shaped:
            us += [self.flank + (self._shaped() - self.flank) * (i + 1) / parts for i in range(parts)]
        return sorted({round(s * u, 5) for u in us for s in (-1, 1)})

    def _sheet(self, holes, back, low, high, coarse, levels=()):
        """The flat metal, with edges wherever it will bend."""
        limit = self.u(back)
        rings = [window(-limit, limit, low, high), *holes]
        lines = [(a, b) for ring in rings for a, b in zip(ring, ring[1:] + ring[:1])]
        lines += [((u, low), (u, high)) for u in self._creases(coarse) if abs(u) < limit]
        lines += [((-limit, y), (limit, y)) for y in [y for y, _ in self.section] + list(levels) if low < y < high]
        shaped = min(self._shaped(), limit)
        lines += [((-shaped, y), (shaped, y)) for y, _ in self.nose if low < y < high]
        points = [Vector(p) for line in lines for p in line]
        points, _, triangles, *_ = delaunay_2d_cdt(points, [(i, i + 1) for i in range(0, len(points), 2)], [], 0, 1e-4)
        kept = [t for t in triangles if kit.encloses([points[i] for i in t], rings)]
        return kit.Shape([(p.x, p.y, 0) for p in points], [kit.Face(t) for t in kept])


class End:
    """Where a half that was drawn towards +z goes: to the front as it is, or turned about to the rear. Its z = 0 comes
    to lie at `middle`. Calling it moves a shape there."""

    def __init__(self, name, middle=0.0):
        self.name, self.middle, self.yaw = name, middle, 0 if name == "front" else 180

    def __call__(self, shape):
        return shape.turned(y=self.yaw).moved(z=self.middle)

    def point(self, at):
        return self(kit.Shape([at])).points[0]


FRONT, REAR = ENDS = End("front"), End("rear")
