"""Masts, with nodes where the wires hang, and the wires: contact wire at 5.6 m, its carrier above it."""

import kit

CONTACT, CARRIER = 5.6, 6.95
SETBACK = 3.1  # from the track's middle to the mast's
SPACING = 5.3  # between the middles of two tracks
SPAN = 50  # from mast to mast


def mast(x, height=8.2):
    """Two channels with lacing between them, on a concrete foot."""
    foot = kit.box((0.7, 1.25, 0.7), (x, -0.57, 0), "concrete")
    legs = [kit.box((0.07, height, 0.2), (x + s * 0.13, height / 2, 0), "steel") for s in (-1, 1)]
    lacing = []
    for i in range(13):
        low, high = 0.4 + i * 0.58, 0.98 + i * 0.58
        a, b = (-0.12, 0.12) if i % 2 else (0.12, -0.12)
        for z in (-0.08, 0.08):
            lacing.append(
                kit.two_sided(
                    kit.sheet(
                        [(x + a, low, z), (x + a, low + 0.05, z), (x + b, high + 0.05, z), (x + b, high, z)], "steel"
                    )
                )
            )
    return foot + kit.join(legs), kit.join(lacing)


def insulator(a, b):
    """Brown porcelain between two points of an arm."""
    size = lambda i: 1 if i % 2 else 0.5
    path = [tuple(p + (q - p) * i / 8 for p, q in zip(a, b)) for i in range(9)]
    return kit.tube(path, 0.085, "rust", 6, scale=size)


def bracket(m, at, hang, number):
    """The swinging arms from a mast's face at `at` to the track's middle at x = `hang`."""
    way = 1 if hang > at else -1
    foot, top = (at, 5.75, 0), (at, 7.5, 0)
    steady = (at + way * 0.55, 5.95, 0)
    m.add(insulator(foot, steady) + insulator(top, (at + way * 0.55, 7.35, 0)))
    m.add(kit.tube([steady, (hang, CARRIER + 0.05, 0)], 0.035, "silver", 6))
    m.add(kit.tube([(at + way * 0.55, 7.35, 0), (hang + way * 0.05, CARRIER + 0.1, 0)], 0.025, "silver", 5))
    m.add(kit.tube([(at + way * 1.0, 6.22, 0), (hang - way * 0.1, 6.1, 0)], 0.022, "silver", 5), fine=True)
    m.add(
        kit.tube(
            [(hang - way * 1.0, 6.11, 0), (hang - way * 0.9, 5.85, 0), (hang, CONTACT + 0.03, 0)], 0.014, "silver", 4
        ),
        fine=True,
    )
    m.node(f"wire_contact_{number}", (hang, CONTACT, 0))
    m.node(f"wire_carrier_{number}", (hang, CARRIER, 0))


def single(m, side):
    m.fade, m.reach, m.far = (0, 2, 0.85), 0.4, 1
    body, lacing = mast(side * SETBACK)
    m.add(body)
    m.add(lacing, fine=True)
    bracket(m, side * (SETBACK - 0.18), 0, 1)
    arms = [(side * SETBACK, 5.75, 0), (0, CARRIER + 0.05, 0), (side * SETBACK, 7.5, 0)]
    m.simple = kit.box((0.26, 9.1, 0.2), (side * SETBACK, 3.65, 0), "steel") + kit.tube(arms, 0.04, "silver", 3, caps=False)
    plate = kit.box((0.24, 0.3, 0.012), (side * SETBACK, 2.2, -0.12), "yellow")
    m.add(plate, fine=True)


@kit.model
def mast_right(m):
    """For a track whose middle is the origin, standing on its right."""
    single(m, 1)


@kit.model
def mast_left(m):
    single(m, -1)


@kit.model
def portal(m):
    """Spans two tracks: one in the origin, the next 5.3 m to its right."""
    m.fade, m.reach, m.far = (0, 2, 0.85), 0.4, 1
    for x in (-SETBACK, SPACING + SETBACK):
        body, lacing = mast(x, 8.6)
        m.add(body)
        m.add(lacing, fine=True)
    left, right = -SETBACK, SPACING + SETBACK
    for y in (8.1, 8.65):
        for z in (-0.18, 0.18):
            m.add(kit.box((right - left + 0.4, 0.07, 0.07), ((left + right) / 2, y, z), "steel"))
    web = []
    for i in range(14):
        a, b = left + i * (right - left) / 14, left + (i + 1) * (right - left) / 14
        low, high = (8.1, 8.65) if i % 2 else (8.65, 8.1)
        for z in (-0.18, 0.18):
            web.append(kit.tube([(a, low, z), (b, high, z)], 0.02, "steel", 3, caps=False))
    m.add(kit.join(web), fine=True)
    post = SPACING / 2
    m.add(kit.box((0.14, 2.9, 0.14), (post, 6.9, 0), "steel"))
    bracket(m, post - 0.07, 0, 1)
    bracket(m, post + 0.07, SPACING, 2)


@kit.model
def wires(m):
    """From one mast in z = 0 to the next: the carrier sags, the contact wire hangs level from it."""
    m.stands, m.shade, m.fade, m.smooth = False, 1, (0, 0, 1), 180
    copper = kit.mix("rust", "charcoal", 0.6)
    sag = lambda z: CARRIER - 1.0 * 4 * (z / SPAN) * (1 - z / SPAN)
    steps = [SPAN * i / 8 for i in range(9)]
    contact = kit.tube([(0, CONTACT, z) for z in steps], 0.014, copper, 3, "wire", False)
    carrier = kit.tube([(0, sag(z), z) for z in steps], 0.014, copper, 3, "wire", False)
    m.add(contact + carrier)
    for height in (lambda z: CONTACT, sag):
        m.simple += kit.tube([(0, height(z), z) for z in steps[::4]], 0.014, copper, 3, "wire", False)
    for z in steps[1:-1]:
        m.add(kit.tube([(0, CONTACT, z), (0, sag(z), z)], 0.007, copper, 3, "wire", False), fine=True)
