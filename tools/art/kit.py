"""The art kit: what every model of the game is made with.

All numbers are metres in the game's axes: x right, y up, z forward. A model script builds Shapes, paints them with
names from the palette, and puts them into a Model's nodes; the kit bakes the shading and writes the files.

    @kit.model
    def bench(m):
        m.add(kit.box((1.8, 0.05, 0.4), (0, 0.45, 0), "wood", bevel=0.01))
"""

import math
import random
import sys
from pathlib import Path

import bmesh
import bpy
import numpy
from io_scene_gltf2.blender.exp.gltf2_blender_gather_primitives_extract import PrimitiveCreator
from mathutils import Euler, Matrix, Vector
from mathutils.bvhtree import BVHTree
from mathutils.geometry import delaunay_2d_cdt

from palette import linear, mix

ASSETS = Path(__file__).resolve().parents[2] / "assets" / "models"
MODELS = {}  # name -> (group, recipe)


def model(recipe):
    """Registers a function as the recipe of the model of that name; its folder's name is the model's group."""
    group = Path(sys.modules[recipe.__module__].__file__).parent.name
    MODELS[recipe.__name__] = (group, recipe)
    return recipe


# ---------------------------------------------------------------------------------------------------- shapes


class Face:
    """A polygon: corners by index, seen from outside so that (b-a)x(c-a) points at the viewer."""

    __slots__ = ("corners", "colour", "material", "uv")

    def __init__(self, corners, colour=(1, 1, 1), material="paint", uv=None):
        self.corners, self.colour, self.material, self.uv = tuple(corners), colour, material, uv


class Shape:
    """A painted mesh. Every operation leaves it as it is and returns a new one."""

    def __init__(self, points=(), faces=()):
        self.points = [Vector(p) for p in points]
        self.faces = list(faces)

    def __add__(self, other):
        start = len(self.points)
        moved = [Face([c + start for c in f.corners], f.colour, f.material, f.uv) for f in other.faces]
        return Shape(self.points + other.points, self.faces + moved)

    def warped(self, place):
        """Each point p moved to place(p)."""
        return Shape([place(p.copy()) for p in self.points], self.faces)

    def moved(self, x=0, y=0, z=0):
        by = Vector((x, y, z))
        return self.warped(lambda p: p + by)

    def scaled(self, x=1, y=1, z=1, about=(0, 0, 0)):
        at = Vector(about)
        scaled = self.warped(lambda p: at + Vector(((p.x - at.x) * x, (p.y - at.y) * y, (p.z - at.z) * z)))
        return scaled.flipped() if x * y * z < 0 else scaled

    def turned(self, x=0, y=0, z=0, about=(0, 0, 0)):
        """Turned by degrees about the axes through a point: +x nose down, +y to the right, +z counter-clockwise."""
        turn = rotation(x, y, z)
        at = Vector(about)
        return self.warped(lambda p: at + turn @ (p - at))

    def mirrored(self, axis="x"):
        return self.scaled(**{axis: -1})

    def flipped(self):
        """Inside out."""
        faces = [Face(f.corners[::-1], f.colour, f.material, f.uv and f.uv[::-1]) for f in self.faces]
        return Shape(self.points, faces)

    def painted(self, colour, material=None, where=None):
        """In a new colour; with `where`, only the faces for which where(middle, normal) holds. A function colour(point)
        paints softly across faces; it is asked when the model is finished."""
        colour, faces = colour if callable(colour) else linear(colour), []
        for f in self.faces:
            hit = where is None or where(self.middle(f), self.normal(f))
            faces.append(Face(f.corners, colour, material or f.material, f.uv) if hit else f)
        return Shape(self.points, faces)

    def mapped(self, material, uv, where=None):
        """Gives a picture's surface to faces: uv(point, normal) returns (u, v), v upwards from the picture's foot."""
        faces = []
        for f in self.faces:
            normal = self.normal(f)
            if where is None or where(self.middle(f), normal):
                places = [uv(self.points[c], normal) for c in f.corners]
                faces.append(Face(f.corners, f.colour, material, places))
            else:
                faces.append(f)
        return Shape(self.points, faces)

    def without(self, where):
        """Lacking the faces for which where(middle, normal) holds: what nobody ever sees."""
        return Shape(self.points, [f for f in self.faces if not where(self.middle(f), self.normal(f))])

    def bevelled(self, width, steps=1, angle=30):
        """With its edges broken where faces meet at more than the angle."""
        mesh = self._to_bmesh()
        sharp = [e for e in mesh.edges if len(e.link_faces) == 2 and e.calc_face_angle(0) > math.radians(angle)]
        bmesh.ops.bevel(
            mesh,
            geom=sharp,
            offset=width,
            offset_type="OFFSET",
            segments=steps,
            profile=0.5,
            affect="EDGES",
            clamp_overlap=True,
        )
        return self._from_bmesh(mesh)

    def welded(self, distance=1e-4):
        """With points that coincide made one, so that light runs smoothly across from part to part."""
        mesh = self._to_bmesh()
        bmesh.ops.remove_doubles(mesh, verts=mesh.verts[:], dist=distance)
        return self._from_bmesh(mesh)

    def cut(self, axis, places):
        """With extra edges where the axis has these values: for bends, and where the colour is to change."""
        mesh = self._to_bmesh()
        normal = Vector({"x": (1, 0, 0), "y": (0, 1, 0), "z": (0, 0, 1)}[axis])
        for place in places:
            bmesh.ops.bisect_plane(
                mesh,
                geom=mesh.verts[:] + mesh.edges[:] + mesh.faces[:],
                dist=1e-5,
                plane_co=normal * place,
                plane_no=normal,
            )
        return self._from_bmesh(mesh)

    def rough(self, amount, seed=1):
        """With every point moved a little, the same way each time: nothing that grows or is laid by hand is straight."""
        chance = random.Random(seed)
        return self.warped(lambda p: p + Vector([chance.uniform(-amount, amount) for _ in range(3)]))

    def middle(self, face):
        return sum((self.points[c] for c in face.corners), Vector()) / len(face.corners)

    def normal(self, face):
        ring = [self.points[c] for c in face.corners]
        total = Vector()
        for a, b in zip(ring, ring[1:] + ring[:1]):
            total += a.cross(b)
        return total.normalized()

    def _to_bmesh(self):
        """Colours, materials and picture places travel through as one style number per face."""
        mesh = bmesh.new()
        style = mesh.faces.layers.int.new("style")
        uv_layer = mesh.loops.layers.uv.new("uv")
        verts = [mesh.verts.new(p) for p in self.points]
        self._styles = {}
        for f in self.faces:
            try:
                face = mesh.faces.new([verts[c] for c in f.corners])
            except ValueError:  # the same face twice, or one without area
                continue
            face[style] = self._styles.setdefault((f.colour, f.material, f.uv is not None), len(self._styles))
            for loop, uv in zip(face.loops, f.uv or ()):
                loop[uv_layer].uv = uv
        mesh.normal_update()
        return mesh

    def _from_bmesh(self, mesh):
        style, uv_layer = mesh.faces.layers.int["style"], mesh.loops.layers.uv["uv"]
        styles = list(self._styles)
        mesh.verts.index_update()
        faces = []
        for face in mesh.faces:
            colour, material, has_uv = styles[face[style]]
            uv = [tuple(loop[uv_layer].uv) for loop in face.loops] if has_uv else None
            faces.append(Face([v.index for v in face.verts], colour, material, uv))
        shape = Shape([v.co for v in mesh.verts], faces)
        mesh.free()
        return shape


def rotation(pitch, yaw, roll):
    return Euler([math.radians(a) for a in (pitch, yaw, roll)], "ZXY").to_matrix()


def join(*shapes):
    """One shape of many, or of a list of them."""
    total = Shape()
    for shape in shapes:
        total = total + (shape if isinstance(shape, Shape) else join(*shape))
    return total


def both(shape, axis="x"):
    """The shape and its mirror image."""
    return shape + shape.mirrored(axis)


def repeat(shape, places):
    """A copy at each place (x, y, z)."""
    return join([shape.moved(*place) for place in places])


def _finish(points, faces, paint, material, bevel, steps=1):
    colour = linear(paint)
    shape = Shape(points, [Face(f, colour, material) for f in faces])
    return shape.bevelled(bevel, steps) if bevel else shape


def box(size, at=(0, 0, 0), paint="white", bevel=0, material="paint", stand=False):
    """A block about its middle `at`, or standing on it."""
    x, y, z = (s / 2 for s in size)
    lift = y if stand else 0
    points = [(at[0] + i * x, at[1] + lift + j * y, at[2] + k * z) for i in (-1, 1) for j in (-1, 1) for k in (-1, 1)]
    faces = [(0, 1, 3, 2), (4, 6, 7, 5), (0, 4, 5, 1), (2, 3, 7, 6), (0, 2, 6, 4), (1, 5, 7, 3)]
    return _finish(points, faces, paint, material, bevel)


def loft(rings, paint="white", bevel=0, material="paint", caps=True, closed=True):
    """A skin over rings of equally many points. Seen from the last ring's end, rings run counter-clockwise in x and y
    (as one would write them on paper, with the rings following one another along +z)."""
    n = len(rings[0])
    points = [p for ring in rings for p in ring]
    faces = []
    for r in range(len(rings) - 1):
        for i in range(n if closed else n - 1):
            a, b = r * n + i, r * n + (i + 1) % n
            faces.append((a, b, b + n, a + n))
    if caps and closed:
        faces += [tuple(range(n))[::-1], tuple(range(len(points) - n, len(points)))]
    return _finish(points, faces, paint, material, bevel)


def extrude(outline, length, at=(0, 0, 0), along="z", paint="white", bevel=0, material="paint", caps=True):
    """A flat outline drawn out to a length, about its middle. Outline points are (x, y) along z, (z, y) along x,
    (x, z) along y; any direction round will do."""
    if area(outline) < 0:
        outline = outline[::-1]
    half = length / 2
    rings = [[(u, v, w) for u, v in outline] for w in (-half, half)]
    shape = loft(rings, paint, 0, material, caps)
    if along == "x":
        shape = shape.warped(lambda p: Vector((p.z, p.y, p.x))).flipped()
    elif along == "y":
        shape = shape.warped(lambda p: Vector((p.x, p.z, p.y))).flipped()
    shape = shape.moved(*at)
    return shape.bevelled(bevel) if bevel else shape


def area(outline):
    """Of a flat polygon; below zero if its points run clockwise."""
    return sum(a[0] * b[1] - b[0] * a[1] for a, b in zip(outline, outline[1:] + outline[:1])) / 2


def circle(radius, sides=12, at=(0, 0), start=0.5, height=None):
    """A flat ring of points; with a height, an ellipse."""
    turn = [2 * math.pi * (i + start) / sides for i in range(sides)]
    return [(at[0] + radius * math.cos(a), at[1] + (height or radius) * math.sin(a)) for a in turn]


def rounded(width, height, radius, steps=3, at=(0, 0)):
    """The outline of a rectangle with round corners."""
    x, y, outline = width / 2 - radius, height / 2 - radius, []
    for corner, (i, j) in enumerate(((1, 1), (-1, 1), (-1, -1), (1, -1))):
        for s in range(steps + 1):
            a = (corner + s / steps) * math.pi / 2
            outline.append((at[0] + i * x + radius * math.cos(a), at[1] + j * y + radius * math.sin(a)))
    return outline


def cylinder(
    radius, length, at=(0, 0, 0), along="y", paint="white", sides=12, bevel=0, top=None, material="paint", caps=True
):
    """A round bar about its middle; `top` is the radius at the far end, if it differs."""
    shape = extrude(circle(radius, sides), length, along="z", paint=paint, material=material, caps=caps)
    if top is not None:
        shape = shape.warped(lambda p: Vector((p.x * top / radius, p.y * top / radius, p.z)) if p.z > 0 else p)
    if bevel:
        shape = shape.bevelled(bevel, angle=50)
    if along == "x":
        shape = shape.warped(lambda p: Vector((p.z, p.x, p.y)))
    elif along == "y":
        shape = shape.warped(lambda p: Vector((p.y, p.z, p.x)))
    return shape.moved(*at)


def lathe(profile, at=(0, 0, 0), paint="white", sides=12, material="paint"):
    """A profile of (radius, y), from the foot up, turned about the upright axis."""
    rings = [
        [(r * math.cos(-a), y, r * math.sin(-a)) for a in (2 * math.pi * i / sides for i in range(sides))]
        for r, y in profile
    ]
    return loft(rings, paint, 0, material).moved(*at)


def ball(radius, at=(0, 0, 0), paint="white", sides=10, rings=6, material="paint", squash=1):
    """A sphere, flattened by `squash`."""
    profile = [
        (radius * math.sin(math.pi * i / rings) or 1e-4, -radius * squash * math.cos(math.pi * i / rings))
        for i in range(rings + 1)
    ]
    return lathe([(max(r, radius * 0.01), y) for r, y in profile], at, paint, sides, material)


def sweep(profile, path, paint="white", material="paint", caps=True, up=(0, 1, 0), scale=None):
    """A flat profile (right, up) drawn along a path of points; scale(i) may thin it on the way."""
    if area(profile) < 0:
        profile = profile[::-1]
    path, rings, before = [Vector(p) for p in path], [], None
    for i, point in enumerate(path):
        ahead = (path[min(i + 1, len(path) - 1)] - path[max(i - 1, 0)]).normalized()
        right = Vector(up).cross(ahead)
        if before and right.length < 0.3:  # nearly upright: keep the way it had
            right = before - ahead * before.dot(ahead)
        elif before and right.dot(before) < 0:
            right = -right
        before = right = right.normalized() if right.length > 1e-3 else Vector((1, 0, 0))
        over = ahead.cross(right)
        size = scale(i) if scale else 1
        rings.append([point + (right * u + over * v) * size for u, v in profile])
    return loft(rings, paint, 0, material, caps)


def tube(path, radius, paint="white", sides=6, material="paint", caps=True, scale=None):
    """A round bar along a path: handrails, pipes, wires, branches."""
    return sweep(circle(radius, sides), path, paint, material, caps, scale=scale)


def plate(outline, holes=(), thickness=0, at=(0, 0, 0), facing="z", paint="white", material="paint", rim=None):
    """A flat sheet with openings: walls with windows, a coach's side. Drawn in (x, y) and facing +z, or in (z, y) and
    facing +x or -x. With a thickness it gets a back and the openings get reveals, in the colour `rim` if given."""
    rings = [list(r) for r in (outline, *holes)]
    flat, edges = [], []
    for ring in rings:
        start = len(flat)
        flat += [Vector(p) for p in ring]
        edges += [(start + i, start + (i + 1) % len(ring)) for i in range(len(ring))]
    flat, _, triangles, _, _, _ = delaunay_2d_cdt(flat, edges, [], 0, 1e-6)
    inside = [t for t in triangles if encloses([flat[i] for i in t], rings)]
    inside = [t if area([flat[i] for i in t]) > 0 else t[::-1] for t in inside]
    shape = _finish([(p.x, p.y, 0) for p in flat], inside, paint, material, 0)
    if thickness:
        back = shape.flipped().moved(z=-thickness)
        shape = shape + back
        for n, ring in enumerate(rings):
            ring = ring if (area(ring) > 0) == (n == 0) else ring[::-1]
            walls = loft([[(x, y, z) for x, y in ring] for z in (-thickness, 0)], rim or paint, 0, material, False)
            shape = shape + walls
    if facing == "x":
        shape = shape.warped(lambda p: Vector((p.z, p.y, p.x))).flipped()
    elif facing == "-x":
        shape = shape.warped(lambda p: Vector((-p.z, p.y, p.x)))
    return shape.moved(*at)


def encloses(triangle, rings):
    """Whether a triangle's middle lies in the first ring and in none of the others."""
    x, y = sum(p.x for p in triangle) / 3, sum(p.y for p in triangle) / 3
    crossings = 0
    for ring in rings:
        for a, b in zip(ring, ring[1:] + ring[:1]):
            if (a[1] > y) != (b[1] > y) and x < a[0] + (y - a[1]) / (b[1] - a[1]) * (b[0] - a[0]):
                crossings += 1
    return crossings % 2 == 1


def sheet(outline, paint="white", material="paint"):
    """One flat face through points in space, seen from where they run counter-clockwise on paper with x right, y up."""
    return _finish(outline, [tuple(range(len(outline)))], paint, material, 0)


def two_sided(thin, gap=0.004):
    """A sheet with a back, for what is seen from both sides. The gap keeps the two from flickering."""
    back, away = thin.flipped(), [Vector() for _ in thin.points]
    for face in thin.faces:
        for corner in face.corners:
            away[corner] -= thin.normal(face)
    back.points = [p + a.normalized() * gap for p, a in zip(back.points, away)]
    return thin + back


def facing(flat, way):
    """A flat shape, turned inside out if it looks away from a direction."""
    return flat if flat.normal(flat.faces[0]).dot(Vector(way)) > 0 else flat.flipped()


def ground(width, depth, columns, rows, height=lambda x, z: 0, paint="soil", material="paint"):
    """A sheet about the origin whose height follows a function of (x, z)."""
    points = []
    for r in range(rows + 1):
        for c in range(columns + 1):
            x, z = width * (c / columns - 0.5), depth * (r / rows - 0.5)
            points.append((x, height(x, z), z))
    step = columns + 1
    faces = [
        (r * step + c, (r + 1) * step + c, (r + 1) * step + c + 1, r * step + c + 1)
        for r in range(rows)
        for c in range(columns)
    ]
    return _finish(points, faces, paint, material, 0)


# ---------------------------------------------------------------------------------------------------- models


class Node:
    """A named part with its pivot. Places are the model's, so parts are drawn where they sit."""

    def __init__(self, name, at=(0, 0, 0), parent=None, turn=(0, 0, 0), hidden=False):
        self.name, self.at, self.parent, self.turn, self.hidden = name, Vector(at), parent, rotation(*turn), hidden
        self.shape, self.fine = Shape(), Shape()


class Model:
    """What a recipe fills. Its settings steer the shading that is baked into the colours."""

    def __init__(self, name):
        self.name = name
        self.nodes = {"body": Node("body")}
        self.clips = {}  # name -> {node name: [(seconds, (pitch, yaw, roll)), ...]}
        self.chance = random.Random(name)  # for irregularity that is the same in every run
        self.simple = Shape()  # what is seen from afar, where thinning the model out would spoil it
        self.shade = 0.55  # how dark the deepest corner gets
        self.reach = 1.2  # how far away a thing still takes light
        self.stands = True  # whether ground at y = 0 takes light from below
        self.fade = (0.0, 2.5, 0.88)  # from this height to that one colours rise from the given brightness to full
        self.dusty = (0.0, 0.0, 0.0)  # the same two heights, and how much dust lies on the lower one
        self.smooth = 38  # edges flatter than this many degrees look round
        self.far = 0.1  # the distance version's share of triangles; 0 for none

    def picture(self, material, image):
        """Puts a picture beside the model, for its faces of that material."""
        path = ASSETS / MODELS[self.name][0] / f"{self.name}.{material}.png"
        path.parent.mkdir(parents=True, exist_ok=True)
        image.save(path, optimize=True)

    def node(self, name, at=(0, 0, 0), parent="body", turn=(0, 0, 0), hidden=False):
        """Adds a part that moves, switches, or marks a place; `at` is its hinge, `turn` how the axes lie about which
        it moves, as pitch, yaw and roll. A hidden one has the scale 0 until the game gives it 1."""
        self.nodes[name] = Node(name, at, parent, turn, hidden)
        return name

    def clip(self, name, node, keys):
        """Lets a part turn about its hinge, as keys (seconds, (pitch, yaw, roll)) from where it is drawn. Parts that
        share a clip's name move together."""
        self.clips.setdefault(name, {})[node] = keys

    def add(self, shape, node="body", fine=False):
        """Puts a shape into a part; fine detail is left out of the distance version."""
        part = self.nodes[node]
        if fine:
            part.fine = part.fine + shape
        else:
            part.shape = part.shape + shape


def prune(m):
    """Drops the faces that nobody can see: those closed in by the body or by their own part, and soles on the
    ground. Other parts do not count as cover, since they move."""
    body = m.nodes["body"].shape + m.nodes["body"].fine
    for node in m.nodes.values():
        cover = node.shape + node.fine + (Shape() if node.name == "body" else body)
        solid = [f.corners for f in cover.faces if f.material not in ("glass", *LEAVES)]
        tree = BVHTree.FromPolygons(cover.points, solid) if solid else None
        for shape in (node.shape, node.fine):
            shape.faces = [f for f in shape.faces if _seen(m, shape, f, tree)]


def _seen(m, shape, face, tree):
    normal, middle = shape.normal(face), shape.middle(face)
    if m.stands and normal.y < -0.99 and middle.y < 0.01:
        return False
    ring = [shape.points[c] for c in face.corners]
    if not tree or face.material in ("glass", *LEAVES) or max((p - middle).length for p in ring) > 1.2:
        return True  # a large face costs little, and a few lines of sight say little about it
    warp = max((p - middle).dot(normal) for p in ring)  # lines of sight must start above a face that is not flat
    turn = normal.to_track_quat("Z", "Y").to_matrix()
    directions = [turn @ d for d in DIRECTIONS]
    edges = [p.lerp(q, 0.5).lerp(middle, 0.06) for p, q in zip(ring, ring[1:] + ring[:1])]
    places = [middle] + [p.lerp(middle, part) for p in ring for part in (0.06, 0.5)] + edges
    return any(_escapes(tree, place + normal * (0.002 + 2 * warp), way) for place in places for way in directions)


def _escapes(tree, point, way):
    """Whether somebody can look along this line at the point, from outside or from within a room. Surfaces seen from
    their back are not drawn, so only those hide it whose front faces away from it."""
    for _ in range(20):
        hit, normal, _, _ = tree.ray_cast(point, way, 0.8)
        if hit is None:
            return True
        if normal.dot(way) > 0:
            return False
        point = hit + way * 0.001
    return True


def bake(m):
    """The shaded colour of every corner of every face: {node name: [[colour, ...] per face]}, fine faces last."""
    whole = join([node.shape + node.fine for node in m.nodes.values()])
    solid = [f for f in whole.faces if f.material not in ("glass", "lamp")]
    if m.stands and whole.points:
        size = 4 + max(max(abs(p.x), abs(p.z)) for p in whole.points)
        floor = ground(size * 2, size * 2, 1, 1).moved(y=min(-0.01, min(p.y for p in whole.points)))
        points, polygons = whole.points + floor.points, [f.corners for f in solid]
        polygons += [[c + len(whole.points) for c in f.corners] for f in floor.faces]
    else:
        points, polygons = whole.points, [f.corners for f in solid]
    tree = BVHTree.FromPolygons(points, polygons) if polygons else None
    known, result = {}, {}
    for name, node in m.nodes.items():
        shape, colours = node.shape + node.fine, []
        for face in shape.faces:
            normal, middle = shape.normal(face), shape.middle(face)
            corners = []
            for corner in face.corners:
                point = shape.points[corner]
                # a little inside the face, so that a corner stuck into another part does not blacken it all
                probe = point.lerp(middle, 0.12) + normal * 0.004
                key = tuple(round(v, 2) for v in (*probe, *normal))
                if key not in known:
                    known[key] = _openness(tree, probe, normal, m.reach) if tree else 1
                corners.append(_shaded(m, face, point, known[key]))
            colours.append(corners)
        result[name] = colours
    return result


def _directions(count=40):
    """Even directions over a half sphere about +z, more of them upright, as light counts."""
    result = []
    for i in range(count):
        r, a = math.sqrt((i + 0.5) / count), i * math.pi * (3 - math.sqrt(5))
        result.append(Vector((r * math.cos(a), r * math.sin(a), math.sqrt(1 - r * r))))
    return result


DIRECTIONS = _directions()


def _openness(tree, point, normal, reach):
    turn = normal.to_track_quat("Z", "Y").to_matrix()
    taken = 0
    for direction in DIRECTIONS:
        distance = tree.ray_cast(point, turn @ direction, reach)[3]
        if distance is not None:
            taken += 1 - distance / reach
    return 1 - taken / len(DIRECTIONS)


def _between(low, high, value):
    return max(0, min(1, (value - low) / (high - low))) if high > low else 1


def _shaded(m, face, point, openness):
    if face.material == "lamp":
        return face.colour
    low, high, dim = m.fade
    light = (m.shade + (1 - m.shade) * openness) * (dim + (1 - dim) * _between(low, high, point.y))
    colour = face.colour(point) if callable(face.colour) else face.colour
    low, high, amount = m.dusty
    if amount:
        colour = mix(colour, "dust", amount * (1 - _between(low, high, point.y)))
    return tuple(c * light for c in colour)


# ---------------------------------------------------------------------------------------------------- files

LEAVES = ("leaf", "foliage")  # seen from both sides
LOOKS = {  # roughness, metal, alpha: how a material looks wherever the game does not say more
    "paint": (0.7, 0, 1),
    "metal": (0.3, 1, 1),  # polished, as on the head of a rail
    "ballast": (0.9, 0, 1),  # which the game breaks up into stones
    "earth": (0.9, 0, 1),  # grown over, as the land around it
    "wire": (0.7, 0, 1),  # never thinner than a pixel
    "leaf": (0.8, 0, 1),
    "foliage": (0.8, 0, 1),  # a crown's smooth surface, which the game breaks up into leaves
    "glass": (0.1, 0, 0.55),
    "lamp": (0.4, 0, 1),
    "skin": (0.5, 0, 1),
    "display": (0.6, 0, 1),
    "water": (0.1, 0, 0.8),
}


def material(name):
    """The shared material of that name."""
    if name in bpy.data.materials:
        return bpy.data.materials[name]
    result = bpy.data.materials.new(name)
    result.use_nodes = True
    surface = result.node_tree.nodes["Principled BSDF"]
    roughness, metal, alpha = LOOKS[name]
    surface.inputs["Roughness"].default_value = roughness
    surface.inputs["Metallic"].default_value = metal
    surface.inputs["Alpha"].default_value = alpha
    surface.inputs["Base Color"].default_value = (1, 1, 1, 1)
    result.blend_method = "BLEND" if alpha < 1 else "OPAQUE"
    result.use_backface_culling = name not in LEAVES
    return result


AXES = Matrix(((-1, 0, 0), (0, 0, -1), (0, 1, 0)))  # from the game's to Blender's; the exporter goes on to the file's


def to_blender(p):
    return AXES @ Vector(p)


def to_object(name, shape, colours, smooth=38):
    """A Blender object of a shape, with one colour for each corner of each face."""
    mesh = bpy.data.meshes.new(name)
    # the axes differ by a mirror, so faces are read backwards
    mesh.from_pydata([to_blender(p) for p in shape.points], [], [f.corners[::-1] for f in shape.faces])
    names = sorted({f.material for f in shape.faces})
    for n in names:
        mesh.materials.append(material(n))
    mesh.polygons.foreach_set("material_index", [names.index(f.material) for f in shape.faces])
    mesh.polygons.foreach_set("use_smooth", [True] * len(shape.faces))
    layer = mesh.color_attributes.new("colour", "BYTE_COLOR", "CORNER")
    alphas = [LOOKS[f.material][2] for f in shape.faces]
    layer.data.foreach_set("color", [v for face, a in zip(colours, alphas) for c in face[::-1] for v in (*c, a)])
    if any(f.uv for f in shape.faces):
        places = mesh.uv_layers.new(name="uv")
        flat = [v for f in shape.faces for uv in (f.uv or [(0, 0)] * len(f.corners))[::-1] for v in uv]
        places.data.foreach_set("uv", flat)
    mesh.use_auto_smooth = True
    mesh.auto_smooth_angle = math.radians(smooth)
    mesh.validate()
    result = bpy.data.objects.new(name, mesh)
    bpy.context.scene.collection.objects.link(result)
    return result


def build(m, colours):
    """The model's nodes as Blender objects, by name."""
    objects = {}
    for name, node in m.nodes.items():
        shape = node.shape + node.fine
        if shape.faces:
            back = node.turn.transposed()
            made = to_object(name, shape.warped(lambda p: back @ (p - node.at)), colours[name], m.smooth)
            made.modifiers.new("even", "WEIGHTED_NORMAL").keep_sharp = True
        else:
            made = bpy.data.objects.new(name, None)
            bpy.context.scene.collection.objects.link(made)
        objects[name] = made
        made.matrix_world = place = _place(node)
        if node.parent:
            made.parent = objects[node.parent]
            made.matrix_local = _place(m.nodes[node.parent]).inverted() @ place
        if node.hidden:
            made.scale = (0, 0, 0)
    for name, moves in m.clips.items():
        for node, keys in moves.items():
            _animate(objects[node], name, keys)
    return objects


def _animate(made, clip, keys):
    made.rotation_mode = "QUATERNION"
    rest, action = made.matrix_local.to_quaternion(), bpy.data.actions.new(f"{clip} {made.name}")
    curves = [action.fcurves.new("rotation_quaternion", index=i) for i in range(4)]
    last = rest
    for time, turn in keys:
        now = rest @ (AXES @ rotation(*turn) @ AXES.inverted()).to_quaternion()
        now.make_compatible(last)
        last = now
        for curve, value in zip(curves, last):
            curve.keyframe_points.insert(time * FRAMES, value).interpolation = "LINEAR"
    track = (made.animation_data or made.animation_data_create()).nla_tracks.new()
    track.name = clip
    track.strips.new(clip, 0, action)


def _place(node):
    turn = AXES @ node.turn @ AXES.inverted()
    return Matrix.Translation(to_blender(node.at)) @ turn.to_4x4()


def build_far(m, colours):
    """All parts in one mesh, without fine detail, thinned to the model's share of triangles."""
    shape, shades = Shape(), []
    for name, node in m.nodes.items():
        shape = shape + node.shape
        shades += colours[name][: len(node.shape.faces)]
    made = to_object("body", shape, shades, smooth=m.smooth)
    all_triangles = sum(len(f.corners) - 2 for n in m.nodes.values() for f in (n.shape + n.fine).faces)
    left = sum(len(f.corners) - 2 for f in shape.faces)
    thin = made.modifiers.new("thin", "DECIMATE")
    thin.ratio = min(1, max(60, m.far * all_triangles) / max(1, left))
    return made


FRAMES = 30  # a second of a clip


def clear():
    """Empties Blender for the next model."""
    bpy.ops.wm.read_factory_settings(use_empty=True)
    bpy.context.scene.render.fps = FRAMES


def _corner_colours(creator, attribute):
    """Blender 3.4's exporter looks the colours of corners up by vertex; this reads them by corner."""
    colours = numpy.empty(len(creator.blender_mesh.loops) * 4, dtype=numpy.float32)
    creator.blender_mesh.color_attributes[0].data.foreach_get("color", colours)
    for i in range(4):
        creator.dots[f"COLOR_0{i}"] = colours[i::4]


def export(path, animations=False, sampled=True):
    """Writes everything in Blender's scene to a .glb, and returns its number of triangles. Clips get a key for every
    frame, or keep just the keys they have if they are not `sampled`."""
    path.parent.mkdir(parents=True, exist_ok=True)
    PrimitiveCreator._PrimitiveCreator__get_color_attribute = _corner_colours
    has_uv = any(o.type == "MESH" and o.data.uv_layers for o in bpy.data.objects)
    bpy.ops.export_scene.gltf(
        filepath=str(path),
        export_format="GLB",
        export_apply=True,
        export_texcoords=has_uv,
        export_colors=True,
        export_animations=animations,
        export_skins=animations,
        export_force_sampling=sampled,
        export_morph=False,
        export_yup=True,
        export_cameras=False,
        export_lights=False,
    )
    graph, count = bpy.context.evaluated_depsgraph_get(), 0
    for o in bpy.data.objects:
        if o.type == "MESH":
            mesh = o.evaluated_get(graph).to_mesh()
            mesh.calc_loop_triangles()
            count += len(mesh.loop_triangles)
    return count


def make(name):
    """Runs a model's recipe and writes its files. A recipe that builds and exports by itself returns True."""
    group, recipe = MODELS[name]
    clear()
    m = Model(name)
    path = ASSETS / group / f"{name}.glb"
    if not recipe(m):
        prune(m)
        colours = bake(m)
        build(m, colours)
        _report(path, export(path, animations=bool(m.clips)))
        if m.far:
            clear()
            if m.simple.faces:
                m.nodes, m.clips = {"body": Node("body")}, {}
                m.add(m.simple)
                build(m, bake(m))
            else:
                build_far(m, colours)
            far = path.with_suffix(".far.glb")
            _report(far, export(far))


def _report(path, triangles):
    print(f"{path.relative_to(ASSETS)}: {triangles:,} triangles, {path.stat().st_size:,} bytes")
