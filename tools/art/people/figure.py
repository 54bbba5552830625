"""A person under construction: shapes that follow the bones, then one skinned mesh."""

import math

import bpy

import kit
from people import skeleton
from people.maths import add, cross, mix, scaled, smooth, sub, unit


class Profile:
    """A body as levels from the foot up, each (height, middle's z, half width, front, back): gives its surface at any
    height and angle (0 in front, 90 to the right), for the body itself and for what lies on it."""

    finer = 1  # times as many points round it: 2 for a portrait

    def __init__(self, levels, power=2.0):
        self.levels, self.power = levels, power

    def at(self, height):
        for low, high in zip(self.levels, self.levels[1:]):
            if height <= high[0]:
                return mix(low, high, max(0, height - low[0]) / (high[0] - low[0]))
        return self.levels[-1]

    def point(self, angle, height, gap=0.0):
        _, middle, side, front, back = self.at(height)
        x, z = math.sin(math.radians(angle)), math.cos(math.radians(angle))
        fullness = (abs(x) ** self.power + abs(z) ** self.power) ** (-1 / self.power)
        depth = front if z > 0 else back
        return (x * fullness * (side + gap), height, middle + z * fullness * (depth + gap))

    def ring(self, height, sides, gap=0.0, start=0.0):
        sides *= self.finer
        return [self.point(360 * i / sides + start, height, gap) for i in range(sides)]

    def body(self, colour, sides=12, heights=None, gap=0.0, caps=True):
        """The surface between these heights (all levels unless told)."""
        heights = heights or [level[0] for level in self.levels]
        return kit.loft([self.ring(h, sides, gap) for h in heights], colour, caps=caps)

    def outside(self, point, gap=0.008):
        """The point, pushed out of the body if it lies in it or too near."""
        _, middle, side, front, back = self.at(point[1])
        x, z = point[0], point[2] - middle
        side, depth = side + gap, (front if z > 0 else back) + gap
        reach = (abs(x / side) ** self.power + abs(z / depth) ** self.power) ** (1 / self.power)
        return point if reach >= 1 or reach < 1e-3 else (x / reach, point[1], middle + z / reach)


def limb(rings, colour, sides=8, forward=(0, 0, 1), caps=True):
    """A round limb through (place, half width, half depth) after half depth; `forward` is the depth's direction."""
    loops, sides = [], sides * Profile.finer
    for i, (place, width, depth) in enumerate(rings):
        ahead = unit(sub(rings[min(i + 1, len(rings) - 1)][0], rings[max(i - 1, 0)][0]))
        across = unit(cross(ahead, forward))
        front = cross(across, ahead)
        turns = [2 * math.pi * k / sides for k in range(sides)]
        loops.append(
            [add(place, add(scaled(front, math.cos(a) * depth), scaled(across, math.sin(a) * width))) for a in turns]
        )
    return kit.loft(loops, colour, caps=caps)


def cloth(rows, colour, both_sides=False):
    """Cloth on the body, through rows of equally many points; its outside looks away from the body's axis."""
    width = len(rows[0])
    faces = [
        (r * width + c, r * width + c + 1, (r + 1) * width + c + 1, (r + 1) * width + c)
        for r in range(len(rows) - 1)
        for c in range(width - 1)
    ]
    shape = kit.Shape([p for row in rows for p in row], [kit.Face(f) for f in faces]).painted(colour)
    outwards = sum(shape.normal(f).dot(shape.middle(f) * kit.Vector((1, 0, 1))) for f in shape.faces)
    shape = shape if outwards > 0 else shape.flipped()
    return shape + _lining(shape) if both_sides else shape


def _lining(shape):
    """The sheet's other side, a little behind it."""
    outwards = [kit.Vector() for _ in shape.points]
    for face in shape.faces:
        for corner in face.corners:
            outwards[corner] += shape.normal(face)
    # turned round so that both sides are cut into the same triangles, or they would cross
    faces = [kit.Face((f.corners[0], *f.corners[:0:-1]), f.colour) for f in shape.faces]
    return kit.Shape([p - o.normalized() * 0.003 for p, o in zip(shape.points, outwards)], faces)


class Figure:
    """Shapes are drawn on the body of a grown person of 1.72 m. What the person differs in is told at the start: `size`
    of the whole, of the `head` beside the rest and how `broad` it is, `girth` of trunk and limbs, `stoop` in degrees.
    """

    # set by portraits.py
    mood, fine = "neutral", False  # how the person feels; round enough for a picture of the face
    taken_by = None  # called with the finished figure, in place of writing files

    def __init__(self, model, size=1.0, head=1.06, girth=1.0, stoop=0.0, broad=1.0):
        self.size, self.head, self.girth, self.stoop, self.broad = size, head, girth, stoop, broad
        self.model, self.weights = model, []
        self.crisp = []  # of each face: whether its edges stay as they are when a portrait rounds the rest
        model.smooth, model.reach, model.shade, model.fade = 80, 0.35, 0.5, (0.0, 1.2, 0.86)

    def add(self, shape, follows, sides=False, crisp=False):
        """Puts on a shape; follows(point) says how much it goes with which bones. With `sides`, on both sides."""
        for part in (shape, shape.mirrored()) if sides else (shape,):
            self.model.add(part)
            self.crisp += [crisp] * len(part.faces)
            self.weights += [follows(tuple(p)) for p in part.points]

    def _shaped(self, point):
        """Where a point of the standard body lies in this one, but for the size: surface and joints alike."""
        x, y, z = point
        neck = skeleton.joint("neck")
        on_head = smooth(1.44, 1.54, y) * (self.head - 1) if abs(x) < 0.16 else 0
        broad = 1 + (self.broad - 1) * smooth(1.44, 1.54, y) if abs(x) < 0.16 else 1
        x, y, z = x * (1 + on_head) * broad, y + (y - neck[1]) * on_head, z + (z - neck[2]) * on_head
        girth = 1 + (self.girth - 1) * smooth(1.50, 1.38, point[1])
        x, z = x * girth if abs(x) < 0.2 else x + math.copysign(0.2 * (girth - 1), x), z * girth
        bend = math.radians(self.stoop) * smooth(0.95, 1.35, y)
        waist = 1.0
        if bend:
            y, z = (
                waist + (y - waist) * math.cos(bend) - z * math.sin(bend),
                z * math.cos(bend) + (y - waist) * math.sin(bend),
            )
        return (x, y, z)

    def finish(self):
        """Makes the skinned mesh and writes the files."""
        node = self.model.nodes["body"]
        node.shape = node.shape.warped(lambda p: kit.Vector(self._shaped(p)))
        if self.taken_by:
            return self.taken_by()
        colours = kit.bake(self.model)["body"]
        path = kit.ASSETS / "people" / f"{self.model.name}.glb"
        self._skinned(colours)
        kit._report(path, kit.export(path, animations=True))
        kit.clear()
        thin = self._skinned(colours).modifiers.new("thin", "DECIMATE")
        thin.ratio = 300 / sum(len(f.corners) - 2 for f in node.shape.faces)
        far = path.with_suffix(".far.glb")
        kit._report(far, kit.export(far, animations=True))
        return True

    def _skinned(self, colours):
        body = kit.to_object("person", self.model.nodes["body"].shape, colours, smooth=self.model.smooth)
        bones = make_armature(self._shaped)
        bones.scale = (self.size,) * 3  # of the whole, so that clips that move the hips fit the short and the tall
        skin(body, self.weights, bones)
        return body


class Posed:
    """A finished figure in a pose: each bone's turn and place in its own proportions."""

    def __init__(self, figure, pose):
        self.figure = figure
        self.rest = {bone: kit.Vector(figure._shaped(place)) for bone, (_, place) in skeleton.BONES.items()}
        _, hips, (self.turns, _) = pose.solved()
        hips = self.rest["hips"] + hips - kit.Vector(skeleton.BONES["hips"][1])
        self.places = {"root": kit.Vector(), "hips": hips}
        for bone, (parent, _) in skeleton.BONES.items():
            if bone not in self.places:
                reach = self.turns[parent] @ (self.rest[bone] - self.rest[parent])
                self.places[bone] = self.places[parent] + reach

    def point(self, point, weights):
        total = sum(weights.values())
        moved = kit.Vector()
        for bone, weight in weights.items():
            moved += (self.places[bone] + self.turns[bone] @ (point - self.rest[bone])) * (weight / total)
        return moved * self.figure.size

    def body(self):
        shape = self.figure.model.nodes["body"].shape
        return kit.Shape([self.point(p, w) for p, w in zip(shape.points, self.figure.weights)], shape.faces)


def skin(body, weights, armature):
    """Lets a mesh follow an armature; the weights, by bone, are those of its points."""
    groups = {bone.name: body.vertex_groups.new(name=bone.name) for bone in armature.data.bones}
    for index, follows in enumerate(weights):
        strongest = sorted(follows.items(), key=lambda item: -item[1])[:4]
        total = sum(weight for _, weight in strongest)
        for bone, weight in strongest:
            groups[bone].add([index], weight / total, "REPLACE")
    body.parent = armature
    body.modifiers.new("bones", "ARMATURE").object = armature


def make_armature(place=lambda point: point, bones=skeleton.BONES):
    """A skeleton as a Blender armature. All bones point up, which leaves their rest rotation empty."""
    data = bpy.data.armatures.new("skeleton")
    armature = bpy.data.objects.new("skeleton", data)
    bpy.context.scene.collection.objects.link(armature)
    bpy.context.view_layer.objects.active = armature
    bpy.ops.object.mode_set(mode="EDIT")
    for name, (parent, joint) in bones.items():
        bone = data.edit_bones.new(name)
        bone.head = kit.to_blender(place(joint))
        bone.tail = bone.head + kit.Vector((0, 0, 0.05))
        bone.roll = 0
        bone.parent = data.edit_bones[parent] if parent else None
    bpy.ops.object.mode_set(mode="OBJECT")
    return armature
