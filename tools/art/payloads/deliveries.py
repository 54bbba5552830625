"""What the stories carry, and what it is loaded with. Loads stand on y = 0, the height of a wagon's deck."""

import math

import kit
from kit import mix
from nature.plants import crown
from payloads.loads import heap, load
from town.masonry import block, named


def digger(parked):
    """5.8 m long, with its arms folded. Unless it is parked its wheels turn about x."""

    def recipe(m):
        m.far, m.reach, m.shade, m.fade = 0.3, 0.8, 0.6, (0, 1.6, 0.8)
        yellow, dark = "marigold", "charcoal"
        for name, x, radius, z, width in (("wheels_front", 0.86, 0.46, 1.55, 0.36), ("wheels_back", 0.86, 0.68, -0.55, 0.42)):
            tyre = kit.cylinder(radius, width, (x, radius, z), "x", dark, 14)
            hub = kit.cylinder(radius * 0.5, width + 0.04, (x, radius, z), "x", yellow, 8) + kit.box((width + 0.06, radius * 0.8, 0.1), (x, radius, z), "black")
            m.add(kit.both(tyre + hub), "body" if parked else m.node(name, (0, radius, z)))
        m.add(kit.box((1.0, 0.34, 4.0), (0, 0.72, 0.4), dark))
        m.add(kit.box((1.06, 0.8, 1.75), (0, 1.28, 1.45), yellow, bevel=0.06) + kit.box((0.9, 0.5, 0.04), (0, 1.28, 2.34), dark))
        m.add(kit.box((1.5, 0.5, 1.5), (0, 1.14, -0.2), yellow, bevel=0.05))
        m.add(kit.both(kit.box((0.46, 0.08, 1.5), (0.86, 1.42, -0.55), yellow) + kit.box((0.46, 0.06, 1.0), (0.86, 0.98, 1.55), yellow)))
        m.add(kit.box((1.32, 1.24, 1.4), (0, 2.0, -0.2), "glass"))
        posts = [kit.tube([(x, 1.38, z), (x * 0.96, 2.62, z * 0.92 - 0.02)], 0.06, yellow, 4) for x in (-0.7, 0.7) for z in (-0.94, 0.54)]
        m.add(kit.join(posts) + kit.box((1.52, 0.12, 1.66), (0, 2.66, -0.2), yellow, bevel=0.04))
        m.add(kit.tube([(0.34, 1.6, 1.9), (0.34, 2.3, 1.9)], 0.05, "black", 6) + kit.cylinder(0.09, 0.14, (0, 2.79, -0.5), "y", "orange", 8))
        # the shovel in front
        m.add(kit.both(kit.tube([(0.66, 1.05, 1.0), (0.66, 0.95, 2.3), (0.66, 0.4, 2.75)], 0.09, yellow, 4)))
        profile = [(2.72, 0.12), (3.3, 0.08), (3.3, 0.14), (2.84, 0.2), (2.8, 0.72), (3.0, 0.95), (2.95, 0.98), (2.7, 0.78)]
        m.add(kit.extrude([(-z, y) for z, y in reversed(profile)], 2.0, along="x", paint=dark) + kit.both(kit.box((0.05, 0.8, 0.42), (0.98, 0.5, 2.98), dark)))
        # the folded arm behind
        m.add(kit.box((0.5, 0.8, 0.3), (0, 0.95, -1.18), dark))
        m.add(kit.tube([(0, 1.15, -1.3), (0, 2.1, -1.35), (0, 2.75, -1.75)], 0.15, yellow, 4) + kit.tube([(0, 1.35, -1.42), (0, 2.4, -1.72)], 0.06, "silver", 6))
        m.add(kit.tube([(0, 2.85, -1.72), (0, 1.55, -2.25)], 0.12, yellow, 4) + kit.tube([(0, 2.7, -1.9), (0, 1.8, -2.3)], 0.05, "silver", 6))
        scoop = [(-2.2, 1.55), (-2.42, 1.5), (-2.5, 1.15), (-2.3, 0.88), (-1.95, 0.9), (-2.2, 1.05), (-2.3, 1.25)]
        m.add(kit.extrude([(-z, y) for z, y in scoop], 0.62, along="x", paint=dark))

    return recipe


named("payloads", "digger", digger(parked=False))
named("payloads", "load_digger", digger(parked=True))


@kit.model
def loading_ramp(m):
    """Leads from the rails up to a wagon's deck, which ends at z = 0. Its foot is a way of planks between the rails."""
    m.far, m.shade, m.reach = 0, 0.6, 1.4
    long, high, half = 13.0, 1.3, 1.45
    top = lambda z: high + 0.02 + min(0, z + 0.4) * (high - 0.04) / (long - 0.4)
    planks = []
    for i in range(36):
        z = 0.2 - i * long / 35
        y = top(z)
        planks.append(kit.box((2 * half, 0.07, long / 35 - 0.03), (0, y, z), m.chance.choice(("bark", "bark", "wood", "dark_wood"))))
    for i in range(40):
        planks.append(kit.box((2 * half, 0.07, 0.36), (0, 0.04, -long - 0.2 - i * 0.39), m.chance.choice(("bark", "wood", "dark_wood"))))
    m.add(kit.join(planks))
    for x in (-half - 0.06, half + 0.06):
        m.add(kit.tube([(x, high - 0.02, 0.2), (x, 0.02, -long)], 0.13, "marigold", 4))
        m.add(kit.join([kit.tube([(x * 0.93, -0.2, z), (x * 0.93, top(z) - 0.05, z)], 0.09, "steel", 4) for z in (-0.2, -2.6, -5.0, -7.4)]))
    m.add(kit.join([kit.tube([(-half, -0.1, z), (half, top(z) - 0.1, z)], 0.05, "steel", 4) for z in (-0.2, -2.6, -5.0)]))


@load
def load_calcite(m):
    heap(m, "white", 1.5)


@kit.model
def loading_chute(m):
    """Stands over a track at x = 0; the stone falls from y = 5.0. `gate` slides along z."""
    m.far, m.reach, m.shade, m.fade = 0, 2, 0.6, (0, 6, 0.8)
    white, steel = mix("white", "silver", 0.3), "teal"
    for x in (-2.9, 2.9):
        m.add(kit.join([block(0.4, 7.2, 0.4, (x, 0, z), steel) for z in (-2.6, 2.6)]) + kit.tube([(x, 0.4, -2.6), (x, 6.8, 2.6)], 0.1, steel, 4) + kit.tube([(x, 0.4, 2.6), (x, 6.8, -2.6)], 0.1, steel, 4))
    m.add(kit.box((6.6, 0.5, 6), (0, 7.3, 0), steel))
    rings = [[(-w, y, -d), (-w, y, d), (w, y, d), (w, y, -d)] for w, d, y in ((0.7, 1.1, 5.0), (0.7, 1.1, 5.8), (2.6, 2.6, 8.4), (2.6, 2.6, 11.5))]
    m.add(kit.loft(rings, white))
    m.add(kit.box((5.6, 0.3, 5.6), (0, 11.6, 0), steel) + kit.tube([(0, 12.2, 0), (11, 8.6, -1), (24, 1.0, -2)], 0.7, steel, 4))
    m.add(kit.join([block(0.3, y, 0.3, (x, 0, z), steel) for x, y, z in ((11, 8.2, -1.6), (11, 8.2, -0.4), (17.5, 4.4, -1.5))]))
    m.add(kit.lathe([(5, -0.3), (2.4, 2.2), (0.2, 3.6)], (25, 0, -2), "white", 9).rough(0.25))
    m.add(kit.box((1.6, 0.12, 2.4), (0, 4.98, 0), "rust"), m.node("gate", (0, 4.98, 0)))
    m.add(kit.join([kit.box((0.5, 0.3, 0.3), (x, 7.0, 2.95), "lamp_white", material="lamp") for x in (-1.6, 1.6)]))


@load
def load_turbine(m):
    """A water turbine: its wheel lies in a cradle, and its shaft beside it."""
    steel, bronze = mix("silver", "steel", 0.4), mix("marigold", "rust", 0.45)
    m.smooth = 40
    m.add(kit.join([kit.box((2.8, 0.35, 0.4), (0, 0.18, z), "wood") for z in (0.6, 3.4, -1.6, -5.2)]))
    m.add(kit.lathe([(1.45, 0.4), (1.45, 0.75), (1.05, 0.8), (0.95, 2.0), (1.2, 2.1), (1.2, 2.45), (0.5, 2.5), (0.4, 3.0)], (0, 0, 2), steel, 18))
    for i in range(9):
        a = 2 * math.pi * i / 9
        place = lambda r, t, y: (r * math.cos(a + t), y, 2 + r * math.sin(a + t))
        blade = [place(0.98, 0, 0.82), place(1.38, 0.2, 0.82), place(1.22, 0.5, 2.05), place(0.96, 0.35, 2.05)]
        thin = kit.sheet(blade, bronze)
        m.add(thin + thin.flipped())
    m.add(kit.cylinder(0.42, 5.0, (0, 0.85, -3.3), "z", steel, 14) + kit.join([kit.cylinder(0.75, 0.25, (0, 0.85, z), "z", bronze, 14) for z in (-0.9, -5.7)]))
    m.add(kit.both(kit.tube([(1.45, 0.1, 0.7), (0.5, 2.5, 2), (1.45, 0.1, 3.3)], 0.03, "black", 4)))


@load
def load_turf(m):
    """Rolls of lawn."""
    for z in (-5, -3.75, -2.5, -1.25, 0, 1.25, 2.5, 3.75, 5):
        for x, y in ((-0.62, 0.6), (0.62, 0.6), (0, 1.64)):
            roll = kit.cylinder(0.58, 1.1, (x, y, z), "z", "leaf", 12) + kit.cylinder(0.4, 1.12, (x, y, z), "z", "soil", 12) + kit.cylinder(0.24, 1.14, (x, y, z), "z", "grass", 10)
            m.add(roll)


@load
def load_tree(m):
    """A great tree that travels lying down: its roots in a bale at the front, eleven parrots in the crown."""
    m.smooth = 85
    m.add(kit.lathe([(0.2, -1.2), (1.15, -0.9), (1.3, 0), (1.1, 0.8), (0.4, 1.2)], paint="soil", sides=12).turned(x=90).moved(0, 1.35, 4.8))
    m.add(kit.join([kit.cylinder(1.32, 0.07, (0, 1.35, z), "z", "sand", 12) for z in (4.4, 5.2)]))
    m.add(kit.tube([(0, 1.35, 4.2), (0, 1.4, 1.5), (0, 1.35, -1)], 0.42, "bark", 9) + kit.join([kit.tube([(0, 1.35, -0.6), (x, y, -3.4)], 0.16, "bark", 5) for x, y in ((-0.7, 1.1), (0.7, 1.2), (0, 2.2))]))
    masses = ((0, 1.7, -2.4, 1.15), (-0.6, 1.25, -3.6, 1.05), (0.6, 1.35, -3.4, 1.05), (0, 1.9, -4.4, 1.05), (0.1, 1.2, -5.2, 0.9))
    crown(m, [((r, r * 0.9, r), (x, y, z)) for x, y, z, r in masses], ("deep_leaf", "leaf", mix("grass", "leaf", 0.3)))
    leaves = m.nodes["body"].shape.points
    for i in range(11):
        x, z = 0.8 * math.sin(i * 2.4), -1.7 - i * 0.34
        y = 0.1 + max(p.y for p in leaves if math.hypot(p.x - x, p.z - z) < 0.35)
        m.add(kit.ball(0.09, (x, y, z), "sprout", 6, 4).scaled(y=1.6, about=(x, y, z)) + kit.ball(0.055, (x, y + 0.17, z + 0.03), "red", 5, 3) + kit.box((0.03, 0.05, 0.24), (x, y - 0.12, z - 0.12), "green"))
    m.add(kit.join([kit.box((2.9, 0.3, 0.3), (0, 0.15, z), "wood") for z in (3.4, 0.4)]) + kit.both(kit.tube([(1.4, 0, 0.4), (0, 1.85, 0.4)], 0.03, "orange", 4)))


@load
def load_chairs(m):
    """Stadium seats, stacked one in the other. They look at the platforms."""
    thick = 0.13  # from one to the next
    for i, z in enumerate((-5.2, -4.2, -3.2, -2.2, -1.2, -0.2, 0.8, 1.8, 2.8, 3.8, 4.8)):
        for x in (-0.95, 0, 0.95):
            paint, high = ("orange", "white", "teal")[(i + round(x)) % 3], m.chance.randint(8, 12)
            edges = [(out, 0.3 + k * thick + up) for k in range(high) for out, up in ((0.29, 0), (0.34, 0.03), (0.34, thick - 0.02))]
            top = 0.3 + high * thick
            seat = [(0.3, top), (-0.16, top - 0.05), (-0.26, top + 0.55), (-0.32, top + 0.55), (-0.38, 0.8), (-0.25, 0.3)]
            stack = kit.extrude(edges + seat, 0.7, along="x", paint=paint) + kit.box((0.5, 0.3, 0.5), (0, 0.15, 0), "charcoal")
            m.add(stack.turned(y=-90 if x < 0 else 90).moved(x, 0, z))


@load
def load_screen(m):
    """The panels of a very large screen, on edge in a frame."""
    m.add(kit.join([kit.box((2.8, 0.2, 0.3), (0, 0.1, z), "wood") for z in (-5, 0, 5)]))
    for i in range(7):
        x = -1.05 + i * 0.35
        m.add(kit.box((0.2, 2.3, 11.4), (x, 1.35, 0), "black") + kit.box((0.03, 2.1, 11.2), (x + 0.11, 1.35, 0), mix("navy", "black", 0.4)))
    m.add(kit.join([kit.tube([(-1.35, 0.1, z), (-1.35, 2.62, z), (1.35, 2.62, z), (1.35, 0.1, z)], 0.05, "marigold", 4) for z in (-5.4, -1.8, 1.8, 5.4)]))


@load
def load_pots(m):
    """Soup for a few hundred, filled to the rim."""
    m.smooth = 45
    for i, z in enumerate((-5.0, -3.0, -1.0, 1.0, 3.0, 5.0)):
        for x in (-0.72, 0.72):
            m.add(kit.lathe([(0.42, 0.12), (0.62, 0.3), (0.66, 1.0), (0.7, 1.1), (0.62, 1.1), (0.6, 1.0)], (x, 0, z), "silver" if (i + (x > 0)) % 2 else mix("terracotta", "marigold", 0.4), 14))
            m.add(kit.cylinder(0.6, 0.02, (x, 1.02, z), "y", mix("marigold", "terracotta", 0.35), 14))
            m.add(kit.both(kit.box((0.1, 0.1, 0.34), (0.74, 0.8, 0), "charcoal")).moved(x, 0, z))


@load
def load_concrete(m):
    """Steps for the stands, with room for more."""
    for z in (-4.2, 0, 4.2):
        for y in range(3):
            m.add(kit.extrude([(-1.3, y * 0.62 + 0.1), (1.3, y * 0.62 + 0.1), (1.3, y * 0.62 + 0.35), (0, y * 0.62 + 0.35), (0, y * 0.62 + 0.6), (-1.3, y * 0.62 + 0.6)], 3.6, (0, 0, z), "z", "concrete"))
            m.add(kit.box((2.6, 0.08, 0.12), (0, y * 0.62 + 0.05, z), "wood"))


@kit.model
def concrete_step(m):
    """One piece, as two hands carry it and as it lies on a wagon."""
    m.far = 0
    m.add(kit.box((0.62, 0.24, 0.4), (0, 0.12, 0), "concrete", bevel=0.03))


@kit.model
def ramp_plank(m):
    """3.2 m long, along x from the middle."""
    m.far = 0
    m.add(kit.box((3.2, 0.07, 0.55), (0, 0, 0), "wood") + kit.join([kit.box((0.05, 0.03, 0.5), (x, 0.045, 0), "dark_wood") for x in (-1.3, -0.9, -0.5, -0.1, 0.3, 0.7, 1.1)]))


@kit.model
def loading_crane(m):
    """Rolls along a track at x = 0, below a platform's roof, with one leg beyond the goods that wait at x = 4. `box`
    runs across, `magnet` hangs from it."""
    m.far, m.reach, m.shade, m.fade = 0, 2, 0.62, (0, 5, 0.8)
    yellow, dark = "marigold", "charcoal"
    near, far, top = -2.4, 5.25, 4.4
    for x, foot in ((near, 0), (far, 0.84)):
        m.add(kit.join([kit.tube([(x, foot + 0.3, z), (x, top, z * 0.4)], 0.16, yellow, 4) for z in (-1.9, 1.9)]))
        m.add(kit.box((0.34, 0.34, 4.6), (x, foot + 0.4, 0), yellow) + kit.join([kit.cylinder(0.22, 0.2, (x, foot + 0.22, z), "x", dark, 10) for z in (-1.9, 1.9)]))
    m.add(kit.join([kit.box((far - near + 0.6, 0.4, 0.22), ((near + far) / 2, top + 0.1, z), yellow) for z in (-0.75, 0.75)]))
    box = m.node("box", (4.0, top, 0))
    m.add(kit.box((1.0, 0.4, 1.9), (4.0, top + 0.45, 0), "teal", bevel=0.04) + kit.cylinder(0.2, 1.2, (4.0, top + 0.5, 0), "z", dark, 8), box)
    magnet = m.node("magnet", (4.0, 3.75, 0), "box")
    m.add(kit.lathe([(0.62, 0.0), (0.62, 0.2), (0.34, 0.3), (0.1, 0.46)], (4.0, 3.75, 0), dark, 14) + kit.cylinder(0.64, 0.07, (4.0, 3.83, 0), "y", "red", 14), magnet)
    m.add(kit.join([kit.cylinder(0.025, 1.5, (4.0 + x, 4.9, 0), "y", "black", 5) for x in (-0.07, 0.07)]), magnet)


@kit.model
def load_jeep(m):
    """An open jeep for the post and the doctor, as it stands on a wagon."""
    m.far, m.reach, m.shade, m.fade = 0.3, 0.7, 0.6, (0, 1.4, 0.8)
    green, dark = mix("leaf", "soil", 0.4), "charcoal"
    for z in (-1.2, 1.2):
        m.add(kit.both(kit.cylinder(0.4, 0.26, (0.72, 0.4, z), "x", dark, 12) + kit.cylinder(0.18, 0.28, (0.72, 0.4, z), "x", green, 8)))
    m.add(kit.box((1.3, 0.3, 3.6), (0, 0.62, 0), dark) + kit.box((1.42, 0.5, 1.2), (0, 0.98, 1.2), green, bevel=0.05))
    m.add(kit.both(kit.box((0.07, 0.42, 2.2), (0.68, 0.95, -0.6), green)) + kit.box((1.42, 0.42, 0.07), (0, 0.95, -1.7), green))
    m.add(kit.both(kit.box((0.3, 0.08, 0.95), (0.76, 0.88, 1.2), green)) + kit.box((1.36, 0.5, 0.05), (0, 1.45, 0.56), "glass"))
    m.add(kit.join([kit.tube([(x, 1.15, z), (x, 1.95, z)], 0.035, dark, 4) for x in (-0.66, 0.66) for z in (-1.6, 0.5)]))
    m.add(kit.box((1.44, 0.07, 2.2), (0, 1.98, -0.55), mix("sand", green, 0.4), bevel=0.03))
    m.add(kit.join([kit.box((0.44, 0.5, 0.12), (x, 1.1, -0.5), "bark") + kit.box((0.44, 0.12, 0.46), (x, 0.86, -0.25), "bark") for x in (-0.33, 0.33)]))
    m.add(kit.join([kit.cylinder(0.1, 0.04, (x, 1.02, 1.82), "z", "lamp_white", 8) for x in (-0.45, 0.45)]) + kit.box((0.7, 0.3, 0.03), (0, 0.96, 1.81), dark))
    m.add(kit.box((0.5, 0.36, 0.02), (0, 1.2, -1.75), "white") + kit.box((0.3, 0.08, 0.03), (0, 1.2, -1.76), "red") + kit.box((0.08, 0.3, 0.03), (0, 1.2, -1.76), "red"))
