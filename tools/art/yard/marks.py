"""What the shunting game draws over the yard. Unlit, and white where the game tints them; a dark rim sets them off from
whatever lies behind."""

import math

import kit
from PIL import Image, ImageDraw

WHITE, RIM = (1, 1, 1), (0.012, 0.012, 0.012)


def unshaded(m):
    m.far, m.shade, m.fade, m.stands = 0, 1, (0, 0, 1), False


def rimmed(outer, inner):
    """A white figure in a dark one, facing +z."""
    return kit.plate(outer, [inner], paint=RIM) + kit.plate(inner, paint=WHITE)


def laid_flat(shape):
    """From facing +z to facing up; what pointed up points to +z."""
    return shape.turned(x=-90).turned(y=180)


def symmetric(right):
    return right + [(-x, y) for x, y in right[::-1] if x]


def ring(inner, outer, paint, sides=48):
    return kit.plate(kit.circle(outer, sides), [kit.circle(inner, sides)], paint=paint)


@kit.model
def yard_coach_marker(m):
    """An arrow that stands on its tip."""
    unshaded(m)
    outer = symmetric([(0, 0), (1.5, 1.62), (0.72, 1.62), (0.72, 2.6)])
    m.add(rimmed(outer, symmetric([(0, 0.25), (1.11, 1.45), (0.55, 1.45), (0.55, 2.43)])))


@kit.model
def yard_switch_arrow(m):
    unshaded(m)
    outer = symmetric([(0, 0.85), (0.95, 0.05), (0.95, -0.9), (0, -0.15)])
    m.add(laid_flat(rimmed(outer, symmetric([(0, 0.69), (0.83, -0.01), (0.83, -0.65), (0, 0.0)]))))


@kit.model
def yard_lock_circle(m):
    """A disc of 1 m radius; its picture gives it a firm rim and a faint inside."""
    unshaded(m)
    size = 256
    picture = Image.new("LA", (size, 4))
    opacity = lambda r: 235 if r > 0.965 else round(40 + 80 * r**4)
    picture.putdata([(255, opacity(x / size)) for _ in range(4) for x in range(size)])
    m.picture("skin", picture)
    disc = kit.lathe([(1, 0), (0.001, 0)], paint=WHITE, sides=72).without(lambda c, n: n.y < 0.5 or c.length < 1e-4)
    m.add(disc.mapped("skin", lambda p, n: (0.02 + 0.975 * math.hypot(p.x, p.z), 0.5)))


@kit.model
def yard_stop_point(m):
    """A bay for one wagon: a solid frame round stripes that run along the track as the picture scrolls in x."""
    unshaded(m)
    size = 128
    picture = Image.new("LA", (size * 4, size * 4), (255, 70))
    draw = ImageDraw.Draw(picture)
    for start in (-512, 0, 512):
        draw.polygon(
            [(start + x, y) for x, y in ((200, 0), (0, 256), (200, 512), (420, 512), (220, 256), (420, 0))], (255, 200)
        )
    draw.rectangle((0, 0, 512, 40), (255, 255))
    draw.rectangle((0, 472, 512, 512), (255, 255))
    m.picture("skin", picture.resize((size, size), Image.LANCZOS))
    outer, inner = kit.rounded(3.3, 6.1, 0.5), kit.rounded(2.7, 5.5, 0.25)
    frame = kit.plate(outer, [inner], paint=WHITE) + kit.plate(kit.rounded(3.54, 6.34, 0.62), [outer], paint=RIM)
    m.add(laid_flat(frame).mapped("skin", lambda p, n: (0.5, 0.01)))
    m.add(laid_flat(kit.plate(inner, paint=WHITE)).mapped("skin", lambda p, n: (p.z / 2.75, 0.5 + p.x / 3.4)))


@kit.model
def yard_switch_pad(m):
    """A button of 4 m radius round a switch; its picture makes the inside translucent."""
    unshaded(m)
    picture = Image.new("LA", (8, 8), (255, 255))
    picture.paste((255, 95), (0, 0, 4, 8))
    m.picture("skin", picture)
    blue = (0.03, 0.55, 0.9)
    rim = ring(3.2, 3.65, blue) + ring(3.65, 4.0, WHITE) + ring(4.0, 4.12, RIM)
    m.add(laid_flat(rim).mapped("skin", lambda p, n: (0.75, 0.5)))
    m.add(laid_flat(kit.plate(kit.circle(3.2, 48), paint=blue)).mapped("skin", lambda p, n: (0.25, 0.5)))


@kit.model
def yard_point_lever(m):
    """A weighted hand lever and a target disc, larger than life. The rods run towards +z, to a track 5.2 m away."""
    m.far = 0
    blue = (0.03, 0.45, 0.8)
    m.add(kit.box((3.4, 0.3, 1.5), (0, 0, 0), "concrete", bevel=0.06, stand=True))
    m.add(kit.join([kit.box((0.14, 0.1, 4.0), (x, 0.12, 2.4), "charcoal") for x in (-0.9, 0.8)]))
    m.add(kit.extrude([(-0.6, 0.3), (0.6, 0.3), (0.3, 0.85), (-0.3, 0.85)], 0.5, (0.8, 0, 0), paint="charcoal"))
    arm = kit.cylinder(0.11, 2.4, (0, 1.2, 0), paint="white", sides=6) + kit.cylinder(
        0.42, 0.36, (0, 1.2, 0), "z", "black"
    )
    arm += kit.cylinder(0.17, 0.6, (0, 2.4, 0), paint=blue, sides=8)
    m.add(arm.turned(z=-32).moved(0.8, 0.55, 0))
    m.add(kit.cylinder(0.11, 1.9, (-0.9, 1.2, 0), paint="charcoal", sides=6))
    disc = kit.cylinder(0.95, 0.1, along="z", paint="white", sides=20) + kit.cylinder(
        0.8, 0.14, along="z", paint=blue, sides=20
    )
    arrows = [(0.66, 0), (0.22, 0.38), (0.22, 0.12), (-0.22, 0.12), (-0.22, 0.38), (-0.66, 0)]
    disc += kit.extrude(arrows + [(x, -y) for x, y in arrows[-2:0:-1]], 0.18, paint="white").turned(z=90)
    m.add(disc.turned(x=35).moved(-0.9, 2.3, -0.1))


@kit.model
def yard_pointing_hand(m):
    """A flat glove that stands on its fingertip, to be seen from -z."""
    unshaded(m)

    def part(width, height, x, y, depth, paint=WHITE, turn=0, rim_depth=None):
        """A rounded bar with its rim behind it. Parts whose rims lie at the very back merge into one outline."""
        bar = lambda grown, colour: kit.plate(
            kit.rounded(
                width + 2 * grown, height + 2 * grown, min(width / 2 - 0.01, height / 2 - 0.01, 0.9) + grown, 4
            ),
            paint=colour,
        )
        shape = bar(0, paint).moved(z=depth) + bar(0.16, RIM).moved(z=depth + 0.03 if rim_depth is None else rim_depth)
        return shape.turned(z=turn).moved(x, y).flipped()

    m.add(kit.join([part(0.62, 1.8, 0.78 * i + 0.04, 2.35 + 0.2 * i, 0.1) for i in (1, 2, 3)]))
    m.add(part(0.74, 3.4, 0, 1.86, 0, rim_depth=0.2) + part(3.06, 2.1, 1.16, 3.75, 0, rim_depth=0.2))
    m.add(
        part(0.7, 2.1, -0.65, 3.45, 0, turn=-35, rim_depth=0.2)
        + part(2.6, 0.55, 1.16, 4.95, -0.1, kit.mix("marigold", "yellow", 0.3))
    )
