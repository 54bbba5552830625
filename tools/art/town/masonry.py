"""Cheap building parts for what stands by the hundred, or far from the line. Fronts look towards +z."""

import math

import kit
from kit import mix

LIT = mix("lamp_yellow", "glass", 0.55)  # a drawn curtain by day


def settings(m, height=10):
    m.reach, m.shade, m.fade, m.dusty = 2.0, 0.62, (0, height, 0.86), (0.0, 1.0, 0.25)


def solid(m, shape):
    """Adds a shape that shows from afar too."""
    m.add(shape)
    m.simple += shape


def block(width, height, depth, at=(0, 0, 0), paint="white"):
    """A standing box without a sole."""
    return kit.box((width, height, depth), at, paint, stand=True).without(lambda p, n: n.y < -0.9)


def pane(width, height, x, y, paint="glass", material="paint", z=0):
    """A flat rectangle that stands on (x, y)."""
    w = width / 2
    return kit.sheet([(x - w, y, z), (x + w, y, z), (x + w, y + height, z), (x - w, y + height, z)], paint, material)


def arch(width, height, x, y, paint="glass", material="paint", z=0, pointed=0.0):
    w = width / 2
    spring = height - w * (1 + pointed)
    top = [(w * math.cos(a), spring + w * math.sin(a)) for a in (i * math.pi / 4 for i in range(5))]
    top[2] = (0, height)
    return kit.sheet([(x + u, y + v, z) for u, v in [(-w, 0), (w, 0)] + top], paint, material)


def floor(width, depth, at, paint):
    """A level rectangle, seen from above."""
    return kit.ground(width, depth, 1, 1, paint=paint).moved(*at)


def around(width, depth, draw, at=(0, 0, 0), sides=(0, 90, 180, 270), gap=0.08):
    """draw(length of the wall) gives flat shapes in z = 0; they are put onto the walls of a block."""
    shape = kit.Shape()
    for side in sides:
        length, out = (width, depth) if side % 180 == 0 else (depth, width)
        shape += kit.join(draw(length)).moved(z=out / 2 + gap).turned(y=side)
    return shape.moved(*at)


def bays(length, spacing):
    """The middles of as many bays as fit into a wall."""
    count = max(1, round(length / spacing))
    return [length * ((i + 0.5) / count - 0.5) for i in range(count)]


def gable(width, depth, rise, at, paint):
    """A roof with its ridge along x."""
    return kit.extrude([(-depth / 2, 0), (depth / 2, 0), (0, rise)], width, at, "x", paint)


def hipped(width, depth, rise, at, paint, top=None):
    """A roof that slopes on all sides, up to a ridge or to a flat of the size `top`."""
    top = top or (max(width - depth, 0.02), max(depth - width, 0.02))
    rings = [[(-w / 2, y, -d / 2), (-w / 2, y, d / 2), (w / 2, y, d / 2), (w / 2, y, -d / 2)] for (w, d), y in (((width, depth), 0), (top, rise))]
    return kit.loft(rings, paint).moved(*at)


def dome(radius, at, paint="white", sides=10, onion=0.0, finial="marigold"):
    r = radius
    profile = [(r * (1 - 0.14 * onion), 0), (r * (0.97 + 0.1 * onion), r * 0.38), (r * (0.78 + 0.17 * onion), r * (0.72 + 0.1 * onion)),
               (r * (0.42 + 0.1 * onion), r * (0.98 + 0.3 * onion)), (r * 0.05, r * (1.1 + 0.55 * onion))]
    spike = kit.lathe([(r * 0.07, profile[-1][1] - 0.1 * r), (0.01, profile[-1][1] + 0.55 * r)], at, finial, 4)
    return kit.lathe(profile, at, paint, sides) + spike


def chhatri(size, at, paint, cap=None):
    """A domed pavilion on four posts."""
    posts = [block(size * 0.12, size * 0.8, size * 0.12, (i * size * 0.4, 0, k * size * 0.4), paint) for i in (-1, 1) for k in (-1, 1)]
    eaves = hipped(size * 1.35, size * 1.35, size * 0.14, (0, size * 0.76, 0), paint, (size * 0.9, size * 0.9))
    return (kit.join(posts) + eaves + dome(size * 0.48, (0, size * 0.9, 0), cap or paint, 8, 0.4)).moved(*at)


def beam(a, b, size, paint):
    return kit.tube([a, b], size * 0.707, paint, 4, caps=False)


def named(group, name, recipe):
    """Registers one of several models that a function makes."""
    kit.MODELS[name] = (group, recipe)
