"""The trees and flowers of the Kashmir valley."""

import math

import kit
from kit import mix
from nature.crops import clump, rosette
from nature.plants import crown, limb, tree
from town.masonry import named


@kit.model
def poplar(m):
    """The slender column that lines every road of the valley."""
    tree(m)
    limb(m, [(0, -0.5, 0), (0.05, 5, 0), (0, 15, 0)], (0.26, 0.18, 0.05), mix("bark", "ivory", 0.35), 5, True)
    clumps = [((1.15, 3.0, 1.15), (0.1, 5.2, 0)), ((1.3, 3.8, 1.3), (-0.1, 9.6, 0.1)), ((0.8, 3.4, 0.8), (0.05, 14.4, 0))]
    crown(m, clumps, (mix("deep_leaf", "leaf", 0.3), "leaf", mix("grass", "sprout", 0.4)))


@kit.model
def willow(m):
    """A short trunk under a fountain of hanging branches."""
    tree(m)
    limb(m, [(0, -0.4, 0), (0.1, 1.4, 0), (-0.1, 3.6, 0.1)], (0.5, 0.36, 0.24), "dark_wood", 6, True)
    clumps = [((2.4, 1.7, 2.4), (0, 6.0, 0))]
    for i in range(6):
        turn = i * math.pi / 3 + 0.2
        clumps.append(((1.15, 2.3 + 0.3 * (i % 2), 1.15), (2.5 * math.cos(turn), 3.9 - 0.25 * (i % 2), 2.5 * math.sin(turn))))
    crown(m, clumps, (mix("leaf", "deep_leaf", 0.4), mix("grass", "leaf", 0.4), mix("sprout", "mint", 0.3)))


@kit.model
def walnut(m):
    """A wide pale-green dome on a silver trunk."""
    tree(m)
    limb(m, [(0, -0.4, 0), (0.1, 1.6, 0), (0, 4.2, 0.1)], (0.48, 0.34, 0.22), mix("bark", "silver", 0.55), 6, True)
    for x, z in ((2.2, 0.6), (-2.1, -0.7)):
        limb(m, [(0, 1.8, 0), (x, 4.4, z)], (0.2, 0.1), mix("bark", "silver", 0.55), 4)
    clumps = [((2.7, 1.9, 2.6), (0, 6.4, 0.2)), ((2.2, 1.5, 2.1), (2.4, 5.0, 0.7)), ((2.2, 1.6, 2.2), (-2.3, 5.1, -0.7))]
    crown(m, clumps, ("deep_leaf", mix("leaf", "grass", 0.3), mix("grass", "sprout", 0.5)))


@kit.model
def chinar(m):
    """The plane tree of the old gardens, as wide as a house."""
    tree(m, 5)
    limb(m, [(0, -0.5, 0), (0.1, 2.4, 0), (0, 7, 0.2)], (1.0, 0.7, 0.4), mix("bark", "ivory", 0.3), 7, True)
    for x, z in ((3.4, 1.2), (-3.2, 0.8), (0.4, -3.3)):
        limb(m, [(0, 3, 0), (x, 7.4, z)], (0.36, 0.16), mix("bark", "ivory", 0.3), 4)
    clumps = [((4.2, 3.2, 4.2), (0, 11.6, 0)), ((3.4, 2.6, 3.3), (3.9, 8.6, 1.4)), ((3.5, 2.7, 3.4), (-3.7, 8.8, 1)), ((3.2, 2.5, 3.2), (0.4, 8.4, -3.8))]
    crown(m, clumps, (mix("deep_leaf", "leaf", 0.3), mix("leaf", "grass", 0.5), mix("marigold", "grass", 0.6)))


def skirt(radius, foot, top, paint, turn=0.0, sides=9):
    """A tier of a conifer: a cone whose edge hangs in points."""
    ring = []
    for i in range(2 * sides):
        angle, out = math.pi * i / sides + turn, radius * (1 if i % 2 == 0 else 0.68)
        ring.append((out * math.cos(angle), foot - (0.32 * radius if i % 2 == 0 else 0), out * math.sin(angle)))
    faces = [kit.facing(kit.sheet([a, b, (0, top, 0)], paint, "leaf"), (a[0] + b[0], 0.5, a[2] + b[2])) for a, b in zip(ring, ring[1:] + ring[:1])]
    return kit.join(faces)


@kit.model
def deodar(m):
    """The cedar of the slopes, in tiers that carry the snow."""
    tree(m)
    m.smooth, m.fade = 30, (0, 4, 0.8)
    limb(m, [(0, -1.5, 0), (0, 3, 0)], (0.36, 0.26), "dark_wood", 5, True)
    tiers = 7
    for i in range(tiers):
        share = i / (tiers - 1)
        radius, foot = 3.3 * (1 - 0.82 * share), 2.6 + 12.2 * share
        paint = mix(mix("bottle", "deep_leaf", 0.35), mix("leaf", "teal", 0.25), 0.25 + 0.5 * share)
        m.add(skirt(radius, foot, foot + 1.2 + 1.1 * radius, paint, i * 0.5))
    for foot, top, radius in ((2.2, 9, 3.0), (7, 13.6, 2.1), (11.4, 18, 1.2)):
        m.simple += skirt(radius, foot, top, mix(mix("bottle", "deep_leaf", 0.5), "leaf", foot / 30), foot, 4)


@kit.model
def almond(m):
    """In blossom, before its leaves come."""
    tree(m)
    limb(m, [(0, -0.3, 0), (0.1, 1.2, 0), (-0.1, 2.6, 0.1)], (0.24, 0.18, 0.1), "dark_wood", 5, True)
    for x, z in ((1.3, 0.4), (-1.2, -0.4)):
        limb(m, [(0.1, 1.2, 0), (x, 3, z)], (0.12, 0.06), "dark_wood", 4)
    clumps = [((1.7, 1.2, 1.7), (0, 4.0, 0)), ((1.3, 0.95, 1.3), (1.4, 3.2, 0.5)), ((1.3, 0.95, 1.3), (-1.4, 3.3, -0.4))]
    crown(m, clumps, (mix("pink", "violet", 0.25), mix("pink", "white", 0.35), mix("pink", "white", 0.75)))


def tulip(*paints):
    def plant(chance):
        paint = mix(*paints, chance.uniform(0, 0.5)) if len(paints) == 2 else chance.choice(paints)
        cup = kit.lathe([(0.05, 0), (0.15, 0.1), (0.11, 0.27)], (0, 0.5, 0), paint, 4, "leaf").without(lambda p, n: abs(n.y) > 0.95)
        return rosette(3, 0.22, 0.5, 0.2, mix("leaf", "mint", 0.3)) + cup

    return plant


for name, paints in {
    "red": ("red", "orange"),
    "yellow": ("yellow", "marigold"),
    "pink": ("pink", "magenta"),
    "white": ("white", "cream"),
    "violet": ("violet", "magenta"),
}.items():
    named("nature", f"crop_tulip_{name}", clump(tulip(*paints), 9))
