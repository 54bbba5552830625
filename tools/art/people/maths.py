"""Vectors, soft steps and bone weights for people, as plain tuples."""

import math


def add(a, b):
    return tuple(p + q for p, q in zip(a, b))


def sub(a, b):
    return tuple(p - q for p, q in zip(a, b))


def scaled(a, factor):
    return tuple(p * factor for p in a)


def mix(a, b, t):
    return tuple(p + (q - p) * t for p, q in zip(a, b))


def dot(a, b):
    return sum(p * q for p, q in zip(a, b))


def cross(a, b):
    return (a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0])


def length(a):
    return math.sqrt(dot(a, a))


def unit(a):
    return scaled(a, 1 / length(a))


def smooth(start, end, value):
    """0 before `start`, 1 after `end`, softly between; `start` may be the greater one."""
    t = min(max((value - start) / (end - start), 0.0), 1.0)
    return t * t * (3 - 2 * t)


def blend(weights, others, share):
    """Two sets of bone weights mixed: all of the first at 0, all of the second at 1."""
    mixed = {bone: weight * (1 - share) for bone, weight in weights.items()}
    for bone, weight in others.items():
        mixed[bone] = mixed.get(bone, 0) + weight * share
    return {bone: weight for bone, weight in mixed.items() if weight > 0.01}
