"""The picture of the map's land: sea, fields, woods, towns and roads."""

import json
import struct

import kit
import numpy
from map import land, plan
from map.land import noise
from palette import linear, mix
from painted_ground import METRES, SOFT, STONY, Canvas, step
from PIL import Image, ImageDraw, ImageFilter

SIZE = (2048, 1024)
TARMAC = 0.9


def clouds(x, z, size, seed):
    return (
        noise(x, z, size, seed) * 0.65
        + noise(x, z, size / 2.3, seed + 1) * 0.4
        + noise(x, z, size / 5.5, seed + 2) * 0.25
    )


def heights(canvas):
    """The land's height and steepness at every texel, from a grid of one unit."""
    xs, zs = numpy.arange(-230.0, 231), numpy.arange(-90.0, 177)
    grid = land.height_at(*numpy.meshgrid(xs, zs))
    slope = numpy.hypot(*numpy.gradient(grid))
    u, v = canvas.x + 230, canvas.z + 90
    i, j = (numpy.clip(w.astype(int), 0, size - 2) for w, size in ((u, len(xs)), (v, len(zs))))
    a, b = u - i, v - j
    read = lambda g: (g[j, i] * (1 - a) + g[j, i + 1] * a) * (1 - b) + (g[j + 1, i] * (1 - a) + g[j + 1, i + 1] * a) * b
    return read(grid), read(slope)


def paint_fields(canvas, where):
    """A patchwork in strips whose edges wander a little."""
    x = canvas.x + 2.2 * noise(canvas.x, canvas.z, 19, 21)
    z = canvas.z + 2.2 * noise(canvas.x, canvas.z, 23, 22)
    u, v = x * 0.94 + z * 0.34, z * 0.94 - x * 0.34
    row = numpy.floor(v / 4.2)
    chance = numpy.random.default_rng(8).uniform(0, 1, (512, 512))
    width = 5 + 5 * chance[row.astype(int) % 512, 3]
    column = numpy.floor((u + 37 * chance[row.astype(int) % 512, 5]) / width)
    pick = chance[row.astype(int) % 512, column.astype(int) % 512]
    crops = ["sprout", "grass", mix("leaf", "sprout", 0.4), mix("straw", "sprout", 0.35), "leaf", mix("grass", "yellow", 0.3),
             mix("soil", "dust", 0.5), mix("sprout", "leaf", 0.6), mix("grass", "deep_leaf", 0.35)]  # fmt: skip
    for i, crop in enumerate(crops):
        canvas.paint(where * (numpy.floor(pick * len(crops)) == i), crop, 0.55)
    furrows = numpy.where(pick * 97 % 1 < 0.5, u, v)
    canvas.darken(where * (0.07 + 0.07 * numpy.sin(furrows * 9)))
    edge = numpy.minimum((v / 4.2) % 1 * 4.2, ((u + 37 * chance[row.astype(int) % 512, 5]) / width) % 1 * width)
    canvas.paint(where * step(edge, 0.3, 0.15), mix("deep_leaf", "grass", 0.3))


SHADE = numpy.array((0.52, 0.46, 0.34))  # what a full shadow takes from red, green and blue


def triangles(model):
    """Of a finished model, in the world's units: (n, 3 corners, x y z)."""
    data = (kit.ASSETS / "map" / f"{model}.glb").read_bytes()
    size = struct.unpack("<I", data[12:16])[0]
    head, body = json.loads(data[20 : 20 + size]), data[28 + size :]

    def read(index, kind, width):
        accessor = head["accessors"][index]
        view = head["bufferViews"][accessor["bufferView"]]
        start = view.get("byteOffset", 0) + accessor.get("byteOffset", 0)
        return numpy.frombuffer(body, kind, accessor["count"] * width, start).reshape(-1, width)

    parts = []
    for part in (p for mesh in head["meshes"] for p in mesh["primitives"]):
        kind = {5121: "<u1", 5123: "<u2", 5125: "<u4"}[head["accessors"][part["indices"]]["componentType"]]
        points = read(part["attributes"]["POSITION"], "<f4", 3) * (-1, 1, 1) / METRES
        parts.append(points[read(part["indices"], kind, 1).reshape(-1, 3)])
    return numpy.concatenate(parts)


def cast_shadows(canvas):
    """Of everything that stands on the land, from 0 to 1."""
    from map.scenery import everything

    left, near = canvas.across[0][0], canvas.along[0][0]
    size = [round((edges[0][-1] - edges[0][0]) * canvas.FINE) for edges in (canvas.across, canvas.along)]
    image = Image.new("L", size)
    draw = ImageDraw.Draw(image)
    along = -plan.SUN[0] / plan.SUN[1], -plan.SUN[2] / plan.SUN[1]
    for model, copies in everything().by_model.items():
        shape = triangles(model)
        for x, y, z, turn, scale in copies:
            s, c = numpy.sin(numpy.radians(turn)), numpy.cos(numpy.radians(turn))
            px = x + scale * (shape[..., 0] * c + shape[..., 2] * s)
            pz = z + scale * (shape[..., 2] * c - shape[..., 0] * s)
            ground = land.height_at(x, z) if len(shape) < 300 else land.height_at(px, pz)
            rise = numpy.maximum(y + scale * shape[..., 1] - ground, 0)
            corners = numpy.stack([px + rise * along[0] - left, pz + rise * along[1] - near], -1) * canvas.FINE
            for triangle in corners:
                draw.polygon([tuple(corner) for corner in triangle], 255)
    columns, rows = ((v - edge) * canvas.FINE for v, edge in ((canvas.x, left), (canvas.z, near)))
    soft = image.filter(ImageFilter.GaussianBlur(0.12 * canvas.FINE))
    return numpy.asarray(soft)[rows.astype(int), columns.astype(int)] / 255


def mountain_shadows(canvas):
    """Where hills take the sun, from 0 to 1."""
    xs, zs = numpy.arange(-230.0, 231), numpy.arange(-90.0, 177)
    x, z = numpy.meshgrid(xs, zs)
    height, taken = land.height_at(x, z), numpy.zeros(x.shape)
    flat = numpy.hypot(plan.SUN[0], plan.SUN[2])
    for away in numpy.arange(1.5, 34, 1.5):
        there = land.height_at(x + away * plan.SUN[0] / flat, z + away * plan.SUN[2] / flat)
        taken = numpy.maximum(taken, there - height - away * plan.SUN[1] / flat)
    i, j = (canvas.x + 230).astype(int).clip(0, 459), (canvas.z + 90).astype(int).clip(0, 265)
    a, b = canvas.x + 230 - i, canvas.z + 90 - j
    read = lambda di, dj: taken[j + dj, i + di]
    smooth = (read(0, 0) * (1 - a) + read(1, 0) * a) * (1 - b) + (read(0, 1) * (1 - a) + read(1, 1) * a) * b
    return step(smooth, 0, 1.2) * 0.7


def paint_land():
    canvas = Canvas(SIZE, land.FINE_ACROSS, land.FINE_ALONG)
    x, z = canvas.x, canvas.z
    height, slope = heights(canvas)
    inland = land.inland(x, z) + 0.7 * clouds(x, z, 5, 31)

    canvas.paint(1, mix("grass", "leaf", 0.5), SOFT)
    canvas.paint(step(clouds(x, z, 14, 41), -0.1, 0.7) * 0.6, mix("dry_grass", "grass", 0.35))
    canvas.paint(step(clouds(x, z, 6, 44), 0.2, 0.7) * 0.5, "leaf")

    upland = step(height, 2.6, 4.5)
    canvas.paint(upland, mix("leaf", "grass", 0.3))
    canvas.paint(upland * step(clouds(x, z, 9, 47), -0.1, 0.5) * 0.8, mix("deep_leaf", "leaf", 0.4))
    ragged = height + 1.6 * clouds(x, z, 5, 50)
    canvas.paint(step(ragged, 9, 13) * 0.75, mix("dry_grass", "grass", 0.35))
    canvas.paint(step(ragged, 14, 17) * 0.8, mix("straw", "sand", 0.4))
    steep = slope + 0.3 * clouds(x, z, 3, 53)
    canvas.paint(step(steep, 0.95, 1.25) * 0.9, mix("dust", "terracotta", 0.22), 0.7)
    canvas.paint(step(steep, 1.35, 1.6) * 0.8, mix("ballast", "dust", 0.3), 0.7)

    town = numpy.zeros(x.shape)
    for cx, cz, a, b, _ in plan.TOWNS.values():
        out = numpy.hypot((x - cx) / a, (z - cz) / b) + 0.16 * clouds(x, z, 4, 57)
        town = numpy.maximum(town, step(out, 1.05, 0.85))
    fields = (1 - upland) * step(slope, 0.28, 0.18) * (1 - step(town, 0, 0.4)) * step(inland, 5, 5.6)
    paint_fields(canvas, fields * (step(clouds(x, z, 26, 61), -0.42, -0.36)))
    canvas.paint(town, mix("dust", "sand", 0.5), 0.6)
    cx, cz, a, b, _ = land.PIT
    canvas.paint(step(numpy.hypot((x - cx) / a, (z - cz) / b), 1.12, 0.98), mix("cream", "white", 0.3), 0.7)

    left, near, right, far = plan.SALT_PANS
    u, v = (x - left) / (right - left) * 6, (z - near) / (far - near) * 4
    pans = canvas.mask([plan.SALT_PANS], blur=0.15)
    edge = numpy.minimum(numpy.minimum(u % 1, 1 - u % 1) * 2.3, numpy.minimum(v % 1, 1 - v % 1) * 1.75)
    tone = numpy.random.default_rng(5).uniform(0, 1, (8, 8))[v.astype(int).clip(0, 7), u.astype(int).clip(0, 7)]
    canvas.paint(pans, mix("sand", "dust", 0.4), 0.7)
    canvas.paint(pans * step(edge, 0.12, 0.22), "white")
    canvas.paint(pans * step(edge, 0.12, 0.22) * step(tone, 0.3, 0.9), mix("turquoise", "pink", 0.35))

    tracks = [[(p[0], p[2]) for p in plan.curve(line)] for line in (plan.MAIN_LINE, plan.WORKS_LINE)]
    canvas.paint(canvas.ragged(canvas.mask(lines=tracks, width=3.4, blur=0.4), 2, 0.2), mix("dust", "grass", 0.3), 0.7)
    canvas.paint(canvas.mask(lines=tracks, width=2.0, blur=0.12), mix("ballast", "slate", 0.35), STONY)

    roads = [[tuple(p) for p in road] for road in plan.ROADS]
    canvas.paint(canvas.mask(lines=roads, width=plan.ROAD_WIDTH + 0.7, blur=0.2), mix("dust", "sand", 0.5), 0.6)
    canvas.paint(canvas.mask(lines=roads, width=plan.ROAD_WIDTH, blur=0.05), mix("slate", "ballast", 0.35), TARMAC)

    river, _ = plan.away_from(plan.RIVER[::3], x, z)
    river = river + 0.35 * clouds(x, z, 4, 64)
    cx, cz, a, b, _ = plan.LAKE
    lake = (numpy.hypot((x - cx) / a, (z - cz) / b) - 1) * b + 0.35 * clouds(x, z, 4, 67)
    half = plan.RIVER_WIDTH / 2
    banks = numpy.maximum(step(river, half + 0.9, half + 0.3), step(lake, 0.9, 0.4))
    canvas.paint(banks * step(inland, 0, 1), mix("sand", "dust", 0.3), 0.7)
    fresh = numpy.maximum(step(river, half + 0.06, half - 0.06), step(lake, 0.06, -0.06))
    canvas.paint(fresh, mix("turquoise", "water", 0.4), 0)
    canvas.paint(numpy.maximum(step(river, half, half - 1.4), step(lake, 0, -4)) * 0.75, mix("teal", "blue", 0.25))

    beach = step(inland, 3.2, 2.2) * (1 - fresh)
    canvas.paint(beach, mix("sand", "cream", 0.45), 0.7)
    canvas.paint(step(inland, 0.7, 0.3) * (1 - fresh), mix("sand", "dust", 0.4))
    sea = step(inland, 0.06, -0.06)
    canvas.paint(sea, mix("turquoise", "mint", 0.35), 0)
    canvas.paint(step(inland, 0, -5) * sea, mix("turquoise", "teal", 0.25))
    canvas.paint(step(inland, -4, -15) * sea, mix("teal", "blue", 0.35))
    canvas.paint(step(inland, -14, -45) * sea * 0.8, mix("blue", "navy", 0.35))
    for off, wide, strength in ((-0.45, 0.28, 0.9), (-1.9, 0.2, 0.45)):
        wave = numpy.abs(inland - off - 0.35 * noise(x, z, 7, 71))
        canvas.paint(step(wave, wide, wide * 0.4) * strength * step(noise(x, z, 5, 73), -0.6, 0.1), "white")
    shade = numpy.maximum(cast_shadows(canvas), mountain_shadows(canvas))
    canvas.texels[..., :3] *= 1 - shade[..., None] * SHADE
    return canvas.image()
