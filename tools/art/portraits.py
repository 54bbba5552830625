"""Photographs the cast: runs inside Blender, for tools/make-story-pictures and for looking at faces and motions.

    blender --background --factory-startup --python tools/art/portraits.py -- FOLDER WORD...

A word is NAME:MOOD for a portrait, or NAME:strip:CLIP*MOMENTS[:HELD] for a row of moments of a motion.
"""

import math
import sys
from pathlib import Path

HERE = Path(__file__).resolve().parent
sys.path.insert(0, str(HERE))
sys.dont_write_bytecode = True

import bpy  # noqa: E402
from mathutils import Vector  # noqa: E402

import kit  # noqa: E402
from make import load_recipes  # noqa: E402
from people import motions  # noqa: E402
from people.figure import Figure, Posed, Profile  # noqa: E402

SIZE = 448


class Sitter:
    """A finished figure in a pose, as Blender objects."""

    def __init__(self, name, mood, pose, held=None, fine=True):
        seen = []
        Profile.finer = 2 if fine else 1
        Figure.mood, Figure.fine, Figure.taken_by = mood, fine, lambda figure: seen.append(figure) or True
        kit.MODELS[name][1](kit.Model(name))
        self.figure, self.pose = seen[0], pose
        posed = Posed(self.figure, pose)
        self.turns, self.places = posed.turns, posed.places
        shape, posed = self.figure.model.nodes["body"].shape, posed.body()
        colours = [
            [f.colour(shape.points[c]) if callable(f.colour) else f.colour for c in f.corners] for f in shape.faces
        ]
        self.objects = []
        for crisp in (False, True):
            chosen = [i for i, flag in enumerate(self.figure.crisp) if flag == crisp]
            part = _compact(posed.points, [shape.faces[i] for i in chosen])
            if part.faces:
                self._show(part, [colours[i] for i in chosen], 0 if crisp or not fine else 1)
        for thing in held.split("+") if held else ():
            self._hold(thing)

    def _show(self, shape, colours, rounded):
        made = kit.to_object("sitter", shape, colours, 180 if rounded else 50)
        for slot in made.material_slots:
            slot.material = _material(slot.material.name)
        if rounded:
            made.modifiers.new("round", "SUBSURF").render_levels = rounded
        self.objects.append(made)

    def _hold(self, name):
        """A thing for the right hand or the head, from its recipe."""
        name, _, bone = name.partition("@")
        bone = bone or "hand_right"
        model = kit.Model(name)
        kit.MODELS[name][1](model)
        for node in model.nodes.values():
            shape = node.shape + node.fine
            if shape.faces:
                held = shape.warped(lambda p: (self.places[bone] + self.turns[bone] @ p) * self.figure.size)
                self._show(held, [[f.colour] * len(f.corners) for f in held.faces], 0)

    def head(self):
        return (self.places["head"] + self.turns["head"] @ Vector((0, 0.1, 0.0))) * self.figure.size

    def top(self):
        """The height of a hat's highest point."""
        return max((made.matrix_world @ v.co).z for made in self.objects for v in made.data.vertices)


def _compact(points, faces):
    """A shape of these faces with only the points that they use."""
    used = sorted({c for f in faces for c in f.corners})
    number = {old: new for new, old in enumerate(used)}
    return kit.Shape(
        [points[i] for i in used], [kit.Face([number[c] for c in f.corners], f.colour, f.material) for f in faces]
    )


def _material(name):
    """Vertex colours, a little soft at the edges of the light."""
    key = f"portrait {name.split('.')[0]}"
    if key in bpy.data.materials:
        return bpy.data.materials[key]
    result = bpy.data.materials.new(key)
    result.use_nodes = True
    surface = result.node_tree.nodes["Principled BSDF"]
    colour = result.node_tree.nodes.new("ShaderNodeVertexColor").outputs["Color"]
    result.node_tree.links.new(colour, surface.inputs["Base Color"])
    surface.inputs["Roughness"].default_value = 0.62
    surface.inputs["Specular"].default_value = 0.25
    return result


def lights():
    """Sun from the front left, sky all round, and a rim from behind that parts the figure from dark panels."""
    scene = bpy.context.scene
    scene.world = bpy.data.worlds.new("studio")
    scene.world.use_nodes = True
    background = scene.world.node_tree.nodes["Background"]
    background.inputs[0].default_value, background.inputs[1].default_value = (0.80, 0.88, 1, 1), 0.62
    for way, energy, colour in (
        ((0.75, -0.75, -1.0), 2.5, (1, 0.93, 0.82)),
        ((-0.9, -0.5, 1.0), 2.2, (1, 0.85, 0.62)),
    ):
        sun = bpy.data.objects.new("sun", bpy.data.lights.new("sun", "SUN"))
        sun.data.energy, sun.data.angle, sun.data.color = energy, 0.12, colour
        sun.rotation_euler = kit.to_blender(way).to_track_quat("-Z", "Y").to_euler()
        scene.collection.objects.link(sun)


def settings(width, height, samples):
    scene = bpy.context.scene
    scene.render.engine = "CYCLES"
    scene.cycles.samples, scene.cycles.use_denoising = samples, False
    scene.cycles.max_bounces, scene.cycles.use_adaptive_sampling, scene.cycles.adaptive_threshold = 2, True, 0.03
    scene.render.threads_mode, scene.render.threads = "FIXED", 3
    scene.render.film_transparent = True
    scene.render.resolution_x, scene.render.resolution_y = width, height
    scene.view_settings.view_transform = "Standard"


def camera(eye, target, lens=85):
    made = bpy.data.objects.new("camera", bpy.data.cameras.new("camera"))
    made.data.lens, made.location = lens, kit.to_blender(eye)
    made.rotation_euler = (kit.to_blender(target) - made.location).to_track_quat("-Z", "Y").to_euler()
    bpy.context.scene.collection.objects.link(made)
    bpy.context.scene.camera = made


def posture(mood):
    """How the body goes with the face, and what is in the hand."""
    held = {"phone": "phone", "walkie_walkie": "walkie_talkie"}.get(mood)
    clip = {"phone": "phone", "walkie_walkie": "radio", "attitude": "fold_hands", "shocked": "startle"}.get(
        mood, "idle"
    )
    pose = motions.CLIPS[clip][0]({"shocked": 1.0}.get(mood, 0.0))
    nod, turn, tilt = {
        "happy": (-3, 3, 4), "sad": (9, -4, 4), "attitude": (-6, 5, 5), "angry": (5, 4, 0), "flirt": (2, -6, 8), "shocked": (-5, 0, 0), "fight": (6, 8, 0)
    }.get(mood, (0, 4, 0))  # fmt: skip
    if mood not in ("phone", "walkie_walkie"):
        pose.bend("head", nod - 2, turn, tilt)
        pose.bend("neck", 2 + nod * 0.4, 0, tilt * 0.4)
    return pose, held


def take(path, name, mood, side=1):
    """Head and shoulders. The player's side of the screen is the left: `side` 1 looks to the right, -1 to the left."""
    kit.clear()
    sitter = Sitter(name, mood, *posture(mood))
    lights()
    above = 0.315  # what the picture shows above its middle
    target = Vector((0, max(sitter.head().y - 0.105, sitter.top() - above), 0))
    camera(target + Vector((1.1 * side, 0.10, 3.6)), target, 196)
    settings(SIZE, SIZE, 16)
    bpy.context.scene.render.filepath = str(path)
    bpy.ops.render.render(write_still=True)


def strip(path, name, clip, moments, held=None, mood="neutral", seconds=None):
    """A motion as a row of moments, to judge it by."""
    kit.clear()
    function, length, _ = motions.CLIPS[clip]
    for i in range(moments):
        sitter = Sitter(name, mood, function((seconds or length) * i / moments), held, fine=False)
        for made in sitter.objects:
            made.location = kit.to_blender((((moments - 1) / 2 - i) * 1.15, 0, 0))
    lights()
    bpy.ops.mesh.primitive_plane_add(size=200)
    camera((1.15 * moments * 0.42, 1.4, 2.62 * moments), (0, 0.93, 0), 78)
    settings(260 * moments, 470, 10)
    bpy.context.scene.render.film_transparent = False
    bpy.context.scene.render.filepath = str(path)
    bpy.ops.render.render(write_still=True)


def main(words):
    folder = Path(words.pop(0))
    load_recipes()
    for word in words:
        name, mood, clip, held = [*word.split(":"), *([""] * 3)][:4]
        if mood == "strip":
            clip, _, moments = clip.partition("*")
            strip(folder / f"{name}-{clip}.png", name, clip, int(moments or 6), held)
        else:
            take(folder / f"{name}-{mood}.png", name, mood, 1 if name.startswith("karthik") else -1)


if __name__ == "__main__":
    main(sys.argv[sys.argv.index("--") + 1 :])
