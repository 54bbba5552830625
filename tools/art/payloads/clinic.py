"""The clinic that comes by train: what makes one of a flat wagon, and what it gives its patients."""

import math

import kit
from kit import mix


def _cross(size, at, paint="green", thick=0.02):
    """On a face that looks to the right."""
    bar = lambda y, z: kit.box((thick, y, z), at, paint)
    return bar(size, size * 0.34) + bar(size * 0.34, size)


def _chest(x, z, size, paint, turn=0):
    wide, high, long = size
    box = kit.box((wide, high, long), (0, high / 2, 0), paint, bevel=0.02)
    box += kit.box((wide + 0.03, 0.05, long + 0.03), (0, high * 0.72, 0), mix(paint, "charcoal", 0.35))
    box += _cross(high * 0.42, (wide / 2 + 0.005, high * 0.36, 0)) + _cross(high * 0.42, (-wide / 2 - 0.005, high * 0.36, 0))
    return box.turned(y=turn).moved(x, 0.04, z)


@kit.model
def clinic_wagon(m):
    """Rails round a flat wagon's deck, an awning over its rear half, and room for a marksman in front."""
    m.far, m.shade, m.reach, m.fade = 0.25, 0.6, 1.4, (0, 1.0, 0.85)
    wide, long = 1.42, 6.1
    planks = [
        kit.box((2.84, 0.04, 0.29), (0, 0.02, -long + 0.16 + i * 0.305), m.chance.choice(("wood", "bark", mix("wood", "sand", 0.3))))
        for i in range(40)
    ]
    m.add(kit.join(planks))

    # rails: two bars, and a canvas below them under the awning
    posts = [-long + i * 2 * long / 8 for i in range(9)]
    rail = kit.join([kit.tube([(wide, 0, z), (wide, 0.92, z)], 0.028, "turquoise", 5) for z in posts])
    rail += kit.join([kit.tube([(wide, y, -long), (wide, y, long)], 0.025, "turquoise", 5) for y in (0.48, 0.92)])
    canvas = kit.box((0.02, 0.80, 5.4), (wide - 0.01, 0.46, -3.2), "cream")
    m.add(kit.both(rail + canvas))
    ends = kit.join([kit.tube([(-wide, y, z), (wide, y, z)], 0.025, "turquoise", 5) for y in (0.48, 0.92) for z in (-long, long)])
    m.add(ends)

    # the awning, striped, and sagging a little between its bows
    front, back, top = -0.3, -5.9, 2.35
    bows = [front + (back - front) * i / 4 for i in range(5)]
    arch = [(-wide, top - 0.42), (-wide * 0.72, top - 0.12), (0, top), (wide * 0.72, top - 0.12), (wide, top - 0.42)]
    for z in bows:
        m.add(kit.tube([(-wide, 0, z), *[(x, y, z) for x, y in arch], (wide, 0, z)], 0.03, "silver", 5))
    count = 16
    for i in range(count):
        a, b = (front + 0.15 + (back - 0.3 - front) * (i + k) / count for k in (0, 1))
        sag = lambda z: 0.05 * abs(math.sin(math.pi * (z - front) / (back - front) * 4))
        rows = [[(x * 1.05, y + 0.05 - (sag(z) if abs(x) < wide else 0), z) for x, y in arch] for z in (b, a)]
        cloth = kit.loft(rows, "white" if i % 2 else "turquoise", closed=False)
        upwards = sum(cloth.normal(f).y for f in cloth.faces) > 0
        m.add(kit.two_sided(cloth if upwards else cloth.flipped(), 0.01))
        for side in (1, -1):  # a fringe
            x = side * wide * 1.05
            y = arch[0][1] + 0.05
            flap = kit.sheet([(x, y, a), (x, y, b), (x, y - 0.26, (a + b) / 2)], "white" if i % 2 else "turquoise")
            m.add(kit.two_sided(flap, 0.01))
    sign = kit.box((0.03, 0.62, 0.62), (wide + 0.03, 0.46, -3.2), "white", bevel=0.01) + _cross(0.42, (wide + 0.05, 0.46, -3.2))
    m.add(kit.both(sign))

    # benches, chests of ice and vaccine, a stove with its pot
    bench = kit.box((0.40, 0.07, 2.2), (-1.05, 0.45, -4.3), "wood", bevel=0.015) + kit.box((0.38, 0.07, 2.1), (-1.05, 0.51, -4.3), "maroon", bevel=0.03)
    bench += kit.repeat(kit.box((0.34, 0.42, 0.08), (0, 0.21, 0), "dark_wood"), [(-1.05, 0, -3.4), (-1.05, 0, -5.2)])
    m.add(bench)
    m.add(_chest(0.98, -4.9, (0.62, 0.52, 0.9), "white") + _chest(0.98, -3.8, (0.56, 0.44, 0.7), "sky", 6) + _chest(0.95, -4.85, (0.4, 0.3, 0.5), "turquoise", -12).moved(y=0.52))
    m.add(_chest(0.95, 4.9, (0.6, 0.46, 0.8), "white", 8) + _chest(-0.9, 5.2, (0.5, 0.4, 0.6), "turquoise", -10))
    stove = kit.cylinder(0.2, 0.5, (1.0, 0.32, -1.4), paint="charcoal", sides=10) + kit.tube([(1.0, 0.5, -1.4), (1.0, 2.6, -1.4)], 0.05, "slate", 6)
    stove += kit.lathe([(0.09, 0), (0.12, 0.06), (0.10, 0.15), (0.03, 0.18)], (1.0, 0.58, -1.4), "silver", 9)
    m.add(stove)


@kit.model
def vaccine_dart(m):
    """0.16 m long, to be seen from behind in flight: a barrel of vaccine, a needle, and a tuft that keeps it straight. It
    flies towards +z and spins about it, as `spinning`."""
    m.far, m.stands, m.shade, m.reach, m.fade, m.smooth = 0, False, 0.75, 0.05, (0, 0, 1), 50
    part = m.node("spinning")
    barrel = kit.cylinder(0.0085, 0.062, (0, 0, 0.005), "z", "turquoise", 12, bevel=0.001)
    barrel += kit.cylinder(0.0089, 0.012, (0, 0, 0.006), "z", "white", 12) + kit.cylinder(0.0089, 0.004, (0, 0, -0.014), "z", "white", 12)
    barrel += kit.cylinder(0.0085, 0.012, (0, 0, 0.042), "z", "silver", 12, top=0.003)
    barrel += kit.cylinder(0.0013, 0.034, (0, 0, 0.064), "z", "silver", 6, top=0.0005)
    m.add(barrel, part)
    for ring, (count, flare, length, paint) in enumerate(((9, 0.020, 0.044, "orange"), (8, 0.012, 0.052, "marigold"), (6, 0.005, 0.056, "red"))):
        for i in range(count):
            a = 2 * math.pi * (i + ring / 3) / count
            x, y = math.cos(a), math.sin(a)
            tuft = [(0.004 * x, 0.004 * y, -0.022), ((0.005 + flare * 0.55) * x, (0.005 + flare * 0.55) * y, -0.022 - length * 0.5),
                    ((0.004 + flare) * x, (0.004 + flare) * y, -0.022 - length)]
            m.add(kit.tube(tuft, 0.0030, paint, 5, scale=lambda i: (0.8, 1.25, 0.35)[i]), part)
