"""A picture of finished models in sunlight, to judge them by."""

import math
from pathlib import Path

import bpy
import numpy
from mathutils import Matrix, Vector

import kit
from palette import linear

FOLDER = Path("/tmp/preview")
numpy.bool = bool  # Blender 3.4's glTF reader still asks for this name


class Shown:
    """A model in the picture, written as NAME or NAME@X,Y,Z or NAME@X,Y,Z,YAW; without a place it stands to the right of
    the one before."""

    def __init__(self, word):
        self.name, _, place = word.partition("@")
        self.place = [float(v) for v in place.split(",")] if place else None


def render(shown, options):
    """Draws models as the game will load them. `from` and `to` place the eye and what it looks at, in the game's axes;
    `far` shows the distance versions, `lens` is in millimetres, `ground` is the ground's height, `sun` is where the
    light comes from, in degrees right of the models' front; `turn` turns every model to the right by degrees. `clip`
    shows a model's own clip at its end; `pose` puts people into one (walk:8 draws eight moments of it), with the model
    `held` in the right hand."""
    kit.clear()
    clip, _, moments = options.get("pose", "").partition(":")
    if clip:
        bpy.ops.import_scene.gltf(filepath=str(kit.ASSETS / "people" / "motions.glb"), bone_heuristic="BLENDER")
        bpy.ops.object.select_all(action="SELECT")
        bpy.ops.object.delete()
    right, moments = 0, int(moments or 1)
    for i, one in enumerate(shown * moments if len(shown) == 1 else shown):
        right = _place(one, right, options, clip and (clip, i / moments if moments > 1 else i * 0.381 % 1))
    if "clip" in options:
        _pose(options["clip"])
    corners = [corner for o in bpy.data.objects if o.type == "MESH" for corner in _corners(o)]
    low = Vector([min(c[i] for c in corners) for i in range(3)])
    high = Vector([max(c[i] for c in corners) for i in range(3)])
    _light(float(options.get("ground", 0)), float(options.get("sun", 38)))
    _camera(low, high, options)
    if "fill" in options:
        _fill(float(options["fill"]))
    scene = bpy.context.scene
    scene.render.engine = "CYCLES"
    scene.cycles.samples = int(options.get("samples", 48))
    scene.cycles.use_denoising = False
    scene.render.threads_mode, scene.render.threads = "FIXED", 3
    scene.render.resolution_x, scene.render.resolution_y = 960, 540
    scene.view_settings.view_transform = "Standard"
    FOLDER.mkdir(exist_ok=True)
    scene.render.filepath = str(FOLDER / f"{options.get('as', shown[0].name)}.png")
    bpy.ops.render.render(write_still=True)
    print(scene.render.filepath)


def _place(shown, right, options, pose):
    """Loads a model, and returns where one beside it may begin."""
    path = kit.ASSETS / kit.MODELS[shown.name][0] / f"{shown.name}{'.far' if 'far' in options else ''}.glb"
    before = set(bpy.data.objects)
    bpy.ops.import_scene.gltf(filepath=str(path), bone_heuristic="BLENDER")
    new = [o for o in bpy.data.objects if o not in before]
    for o in new:
        if pose and o.type == "ARMATURE":
            _pose_person(o, *pose)
            if "held" in options:
                _hold(o, options["held"])
    bpy.context.view_layer.update()
    for slot in (s for o in new for s in o.material_slots):
        slot.material = _material(slot.material.name.split(".")[0], path)
    x, y, z, yaw = [*(shown.place or (0, 0, 0)), float(options.get("turn", 0))][:4]
    for o in new:
        if not o.parent:
            o.matrix_world = Matrix.Rotation(-math.radians(yaw), 4, "Z") @ o.matrix_world
    bpy.context.view_layer.update()
    xs = [-corner.x for o in new if o.type == "MESH" for corner in _corners(o)]
    if not shown.place and right:
        x = right - min(xs)
    for o in new:
        if not o.parent:
            o.matrix_world = Matrix.Translation(kit.to_blender((x, y, z))) @ o.matrix_world
    bpy.context.view_layer.update()
    return max(xs) + x + (0.25 if pose else 0.6)


def _corners(o):
    """Of the box around an object as it is posed."""
    return [o.matrix_world @ Vector(c) for c in o.evaluated_get(bpy.context.evaluated_depsgraph_get()).bound_box]


def _pose_person(armature, clip, share):
    """Puts an armature into a moment of a clip, given as a share of its length."""
    action = next(a for a in bpy.data.actions if a.name.split("_skeleton")[0] == clip)
    moment = action.frame_range[0] + share * (action.frame_range[1] - action.frame_range[0])
    for curve in action.fcurves:
        target, _, field = curve.data_path.rpartition(".")
        getattr(armature.path_resolve(target), field)[curve.array_index] = curve.evaluate(moment)


def _hold(armature, name):
    path = kit.ASSETS / kit.MODELS[name][0] / f"{name}.glb"
    before = set(bpy.data.objects)
    bpy.ops.import_scene.gltf(filepath=str(path))
    bpy.context.view_layer.update()
    hand = armature.pose.bones["hand_right"]
    for o in set(bpy.data.objects) - before:
        for slot in o.material_slots:
            slot.material = _material(slot.material.name.split(".")[0], path)
        if not o.parent:
            place = hand.matrix @ hand.bone.matrix_local.to_3x3().inverted().to_4x4()
            o.parent, o.matrix_parent_inverse = armature, Matrix()
            o.matrix_basis = place


def _pose(clip):
    """Shows a clip's last moment, or with a share behind its name (sweep:0.5) an earlier one."""
    clip, _, share = clip.partition(":")
    end = 0
    for o in bpy.data.objects:
        for track in o.animation_data.nla_tracks if o.animation_data else ():
            track.mute = track.name != clip
            if not track.mute:
                o.animation_data.action = None
                end = track.strips[0].frame_end
    bpy.context.scene.frame_set(round(end * float(share or 1)))
    bpy.context.view_layer.update()


def _material(name, path):
    """The game's materials, as near as Blender gets: vertex colour times picture."""
    key = name if name not in ("skin", "display") else f"{name} {path.stem}"
    if key in bpy.data.materials and bpy.data.materials[key].get("ready"):
        return bpy.data.materials[key]
    result = kit.material(name).copy()
    result.name, result["ready"] = key, True
    nodes, links = result.node_tree.nodes, result.node_tree.links
    surface = nodes["Principled BSDF"]
    colour = nodes.new("ShaderNodeVertexColor").outputs["Color"]
    picture = path.with_name(f"{path.stem.split('.')[0]}.{name}.png")
    if picture.exists():
        image = nodes.new("ShaderNodeTexImage")
        image.image = bpy.data.images.load(str(picture))
        mix = nodes.new("ShaderNodeMixRGB")
        mix.blend_type, mix.inputs[0].default_value = "MULTIPLY", 1
        links.new(colour, mix.inputs[1])
        links.new(image.outputs["Color"], mix.inputs[2])
        colour = mix.outputs["Color"]
    if result.use_backface_culling and name != "glass":  # what the game would not draw: loud, so that holes are seen
        inside = nodes.new("ShaderNodeMixRGB")
        inside.inputs["Color2"].default_value = (1, 0, 0.8, 1)
        links.new(nodes.new("ShaderNodeNewGeometry").outputs["Backfacing"], inside.inputs["Fac"])
        links.new(colour, inside.inputs["Color1"])
        colour = inside.outputs["Color"]
    links.new(colour, surface.inputs["Base Color"])
    if name == "lamp":
        links.new(colour, surface.inputs["Emission"])
        surface.inputs["Emission Strength"].default_value = 1.5
    return result


def _light(ground, sun_from):
    scene = bpy.context.scene
    world = scene.world = bpy.data.worlds.new("sky")
    world.use_nodes = True
    nodes, links = world.node_tree.nodes, world.node_tree.links
    sky = nodes.new("ShaderNodeTexSky")
    sky.sky_type, sky.sun_disc = "NISHITA", False
    sky.sun_elevation, sky.sun_rotation, sky.dust_density = math.radians(38), math.radians(sun_from + 112), 2
    links.new(sky.outputs[0], nodes["Background"].inputs[0])
    nodes["Background"].inputs[1].default_value = 0.1
    sun = bpy.data.objects.new("sun", bpy.data.lights.new("sun", "SUN"))
    sun.data.energy, sun.data.angle, sun.data.color = 3.0, 0.012, (1, 0.9, 0.74)
    sun.rotation_euler = (math.radians(50), 0, math.radians(-sun_from))
    scene.collection.objects.link(sun)
    bpy.ops.mesh.primitive_plane_add(size=20000, location=(0, 0, ground - 0.005))
    earth = bpy.data.materials.new("earth")
    earth.use_nodes = True
    earth.node_tree.nodes["Principled BSDF"].inputs["Base Color"].default_value = (*linear("dust"), 1)
    earth.node_tree.nodes["Principled BSDF"].inputs["Roughness"].default_value = 1
    bpy.context.object.data.materials.append(earth)


def _fill(strength):
    """Light without shadows from where the eye is: rooms would be darker here than in the game."""
    lamp = bpy.data.objects.new("fill", bpy.data.lights.new("fill", "POINT"))
    lamp.data.energy, lamp.data.use_shadow, lamp.data.shadow_soft_size = strength, False, 0.5
    lamp.location = bpy.context.scene.camera.location
    bpy.context.scene.collection.objects.link(lamp)


def _camera(low, high, options):
    """From the front right and a little above, unless told otherwise, near enough to fill the picture."""
    camera = bpy.data.objects.new("camera", bpy.data.cameras.new("camera"))
    bpy.context.scene.collection.objects.link(camera)
    bpy.context.scene.camera = camera
    camera.data.lens = float(options.get("lens", 50))
    camera.data.clip_start, camera.data.clip_end = 0.02, 20000
    middle = (low + high) / 2
    if "from" in options:
        camera.location = kit.to_blender([float(v) for v in options["from"].split(",")])
        if "to" in options:
            middle = kit.to_blender([float(v) for v in options["to"].split(",")])
        camera.rotation_euler = (middle - camera.location).to_track_quat("-Z", "Y").to_euler()
    else:
        camera.rotation_euler = (kit.to_blender((-0.75, -0.32, -1))).to_track_quat("-Z", "Y").to_euler()
        bpy.context.view_layer.update()
        corners = [v for x in (low.x, high.x) for y in (low.y, high.y) for z in (low.z, high.z) for v in (x, y, z)]
        camera.location, _ = camera.camera_fit_coords(bpy.context.evaluated_depsgraph_get(), corners)
        camera.location += (camera.location - middle) * 0.06
