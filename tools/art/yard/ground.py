"""The shunting yard's ground, paving and permanent way, from the plan. Lengths are the plan's world units until a shape
is added to its model."""

import math

import kit
import numpy
from palette import linear, mix
from painted_ground import METRES, SOFT, STONY, Canvas, grain, in_metres, step, unshaded
from track.track import GAUGE
from yard import plan
from yard.plan import z_on

# The ground's picture is finer round the yard: these places lie at these fractions of its width and height.
ACROSS = ((-plan.REACH, -90, 90, plan.REACH), (0, 0.12, 0.88, 1))
ALONG = ((-80, -32, 44, 150), (0, 0.12, 0.78, 1))
PICTURE = (2048, 1024)
SLAB = 2  # the side of an apron's slabs


def paint_country(canvas, chance):
    canvas.paint(1, mix("grass", "leaf", 0.55), SOFT)
    canvas.paint(step(canvas.clouds(14), -0.2, 0.7) * 0.6, mix("dry_grass", "grass", 0.4))
    canvas.paint(step(canvas.clouds(5), 0.2, 0.7) * 0.5, "leaf")
    crops = {
        crop: []
        for crop in ("sprout", "grass", "straw", "leaf", mix("soil", "dust", 0.4), mix("sprout", "yellow", 0.45))
    }
    for left, near, right, far in plan.FIELDS:
        rows = max(1, round((far - near) / 10))
        for row in range(rows):
            x, depth = left, (far - near) / rows
            while x < right - 4:
                end = min(right, x + chance.uniform(8, 17))
                crops[chance.choice(list(crops))].append(
                    (x + 0.3, near + row * depth + 0.3, end - 0.3, near + (row + 1) * depth - 0.3)
                )
                x = end
    canvas.paint(canvas.mask(plan.FIELDS, blur=0.3), mix("deep_leaf", "dust", 0.25))
    for number, (crop, fields) in enumerate(crops.items()):
        mask = canvas.mask(fields)
        canvas.paint(mask, crop)
        canvas.darken(mask * (0.1 + 0.1 * numpy.sin((canvas.x if number % 2 else canvas.z) * 4.2)))


def paint_settlements(canvas, props):
    yards = [
        (p.x, p.z, p.shade * 1.7, p.shade * 1.3) for p in props if p.shade > 2 and not p.model.startswith("nature")
    ]
    trodden = canvas.mask(
        plan.ROADS + plan.APRONS + [(-95, 37, 18, 45), (-71, -23, -50, -12)], ellipses=yards, blur=1.3
    )
    canvas.paint(canvas.ragged(numpy.clip(trodden * 1.9, 0, 1), 3, 0.25), mix("dust", "sand", 0.4), 0.6)
    for colour, grown, kind in (
        (mix("soil", "dust", 0.5), 0.9, SOFT),
        (mix("water", "grass", 0.35), 0, 0),
        (mix("water", "teal", 0.5), -1, 0),
    ):
        mask = canvas.mask(ellipses=[(x, z, a + grown, b + grown) for x, z, a, b in plan.PONDS], blur=0.7)
        canvas.paint(canvas.ragged(mask, 5, 0.4 if grown < 0 else 0.1), colour, kind)


def paint_railway(canvas, chance):
    own = list(plan.tracks().values())
    through = [[(-plan.REACH, z), (plan.REACH, z)] for z in plan.THROUGH_LINES]
    gravel = canvas.ragged(canvas.mask([(-86, -12, 70, 19)], own + through, 5, blur=1), 3, 0.2)
    canvas.paint(gravel, mix("sand", "silver", 0.45), 0.9)
    canvas.paint(gravel * step(canvas.clouds(7), -0.1, 0.8) * 0.7, mix("dust", "red_soil", 0.2))
    canvas.paint(gravel * step(canvas.noise(1.2, 7), 0.2, 1) * 0.35, "ballast")
    busy = canvas.mask(lines=own + through + [plan.SHED_ROAD], width=3.6, blur=0.7)
    weeds = gravel * step(canvas.clouds(5) + 0.35 * canvas.noise(0.5) - 1.3 * busy, -0.2, 0.15)
    canvas.paint(weeds * 0.9, mix("leaf", "dry_grass", 0.35), SOFT)
    canvas.paint(weeds * step(canvas.clouds(2), 0, 0.6) * 0.7, "leaf")
    lawns = canvas.mask(plan.LAWNS)
    canvas.paint(lawns, mix("grass", "leaf", 0.6), SOFT)
    canvas.darken(lawns * 0.12 * (numpy.sin(canvas.x * 2.6) > 0))
    canvas.paint(
        canvas.ragged(canvas.mask(lines=plan.PATHS, width=0.9, blur=0.3), 1.5, 0.3) * 0.85,
        mix("sand", "cream", 0.3),
        0.6,
    )

    # The player's tracks lie on dark stone, which sets them off from all the others.
    canvas.paint(
        canvas.ragged(canvas.mask(lines=through + [plan.SHED_ROAD], width=2.7, blur=0.25), 0.8),
        mix("ballast", "silver", 0.12),
        STONY,
    )
    canvas.paint(canvas.mask(lines=through, width=1.1, blur=0.25) * 0.4, "rust")
    ends = [[(line[0][0] - 1.2, line[0][1]), *line, (line[-1][0] + 1.2, line[-1][1])] for line in own]
    canvas.paint(
        canvas.ragged(canvas.mask(lines=ends, width=2.75, blur=0.2), 0.7, 0.2), mix("ballast", "slate", 0.6), STONY
    )
    bed = canvas.mask(lines=ends, width=2.1, blur=0.15)
    canvas.paint(bed, mix("slate", "charcoal", 0.3))
    canvas.darken(bed * (0.12 + 0.14 * canvas.noise(0.25)))
    canvas.darken(canvas.mask(lines=own, width=0.5, blur=0.15) * step(canvas.noise(1.5, 2), -0.3, 0.8) * 0.55)
    stains = [
        (chance.uniform(36, 70), chance.uniform(2.5, 12), size := chance.uniform(0.2, 0.9), size * 0.7)
        for _ in range(30)
    ]
    stains += [
        (chance.uniform(-42, 30), chance.uniform(-7, 7), size := chance.uniform(0.15, 0.5), size * 0.7)
        for _ in range(30)
    ]
    canvas.darken(canvas.ragged(canvas.mask(ellipses=stains, blur=0.2), 0.6, 0.4) * 0.4)


def paint_aprons(canvas, chance):
    tones = canvas.chance.uniform(0, 1, (64, 64))
    for left, near, right, far in plan.APRONS:
        mask = canvas.mask([(left, near, right, far)], blur=0.05)
        canvas.paint(mask, mix("concrete", "silver", 0.6), 0.62)
        canvas.darken(
            mask
            * (
                0.12
                + 0.2
                * tones[((canvas.z - near) // SLAB).astype(int) % 64, ((canvas.x - left) // SLAB).astype(int) % 64]
            )
        )
        canvas.paint(mask * step(canvas.clouds(5), 0, 0.9) * 0.7, "dust")
        drips = [
            (chance.uniform(left, right), chance.uniform(near, far), size := chance.uniform(0.2, 0.7), size)
            for _ in range(int(right - left) // 2)
        ]
        canvas.darken(mask * canvas.ragged(canvas.mask(ellipses=drips, blur=0.25), 0.7, 0.4) * 0.35)
    bends = [
        [(x + 7 * (1 - math.cos(a)) + gauge, -18.5 - (7.6 - gauge) * math.sin(a)) for a in plan.steps(0, 1.5, 0.1)]
        for x in (-42, -35, -28, -6)
        for gauge in (-0.45, 0.45)
    ]
    canvas.darken(canvas.mask(lines=bends, width=0.25) * 0.22)


@kit.model
def yard_ground(m):
    """One flat sheet for the ground shader: materials/shunting/ground.json."""
    unshaded(m)
    canvas, props = Canvas(PICTURE, ACROSS, ALONG), sum(plan.props().values(), [])
    paint_country(canvas, m.chance)
    paint_settlements(canvas, props)
    paint_railway(canvas, m.chance)
    paint_aprons(canvas, m.chance)
    canvas.darken(
        0.45
        * canvas.mask(
            ellipses=[(p.x + 0.3 * p.shade, p.z + 0.1 * p.shade, p.shade, p.shade * 0.75) for p in props if p.shade],
            blur=0.5,
        )
    )
    m.picture("colour", canvas.image())
    m.picture("grain", grain())
    sheet = kit.ground(3, 3, 3, 3, paint=(1, 1, 1))
    sheet = sheet.warped(lambda p: kit.Vector((ACROSS[0][round(p.x + 1.5)], plan.GROUND, ALONG[0][round(p.z + 1.5)])))
    m.add(in_metres(sheet.mapped("display", lambda p, n: (numpy.interp(p.x, *ACROSS), numpy.interp(p.z, *ALONG)))))


def patch(left, near, right, far, lift, paint):
    return kit.ground(right - left, far - near, 1, 1, paint=paint).moved(
        (left + right) / 2, plan.GROUND + lift, (near + far) / 2
    )


@kit.model
def yard_paving(m):
    """Roads with their centre lines, and the joints between the slabs of the aprons."""
    unshaded(m)
    parts = []
    for left, near, right, far in plan.ROADS:
        along_x = right - left > far - near
        parts.append(patch(left, near, right, far, 0.03 if along_x else 0.015, mix("charcoal", "ballast", 0.22)))
        if along_x and far < 40:
            middle = (near + far) / 2
            parts += [
                patch(x, middle - 0.06, x + 1.3, middle + 0.06, 0.05, "ivory") for x in plan.steps(-140, 130, 3.4)
            ]
    for left, near, right, far in plan.APRONS:
        joint = mix("rust", "slate", 0.6)
        parts += [patch(x - 0.025, near, x + 0.025, far, 0.02, joint) for x in plan.steps(left, right, SLAB)]
        parts += [patch(left, z - 0.025, right, z + 0.025, 0.02, joint) for z in plan.steps(near, far, SLAB)]
    m.add(in_metres(kit.join(parts)))


@kit.model
def yard_sleeper_bed(m):
    """The sleepers of the player's tracks. Where tracks run together at a switch, they share long timbers."""
    unshaded(m)
    pitch, half = 0.5, 0.76
    lines = list(plan.tracks().values()) + [plan.SHED_ROAD]
    parts = []
    for x in plan.steps(-130 + pitch / 2, 82, pitch):
        crossings = sorted(
            (z_on(line, x), z_on(line, x + 0.5) - z_on(line, x - 0.5))
            for line in lines
            if line[0][0] <= x < line[-1][0]
        )
        groups = []
        for crossing in crossings:
            if groups and crossing[0] - groups[-1][-1][0] < 2 * half + 0.1:
                groups[-1].append(crossing)
            else:
                groups.append([crossing])
        for group in groups:
            near, far, slope = group[0][0], group[-1][0], sum(slope for _, slope in group) / len(group)
            tone = mix(mix("bark", "ballast", 0.45), "dark_wood", m.chance.uniform(0.3, 0.7))
            timber = kit.box((0.23, 0.09, far - near + 2 * half), paint=tone, stand=True).without(
                lambda c, n: n.y < -0.5 or n.z > 0.5
            )
            turn = -math.degrees(math.atan(slope)) + m.chance.uniform(-1, 1) / len(group)
            parts.append(
                timber.turned(y=turn).moved(x, plan.GROUND, (near + far) / 2 + m.chance.uniform(-0.025, 0.025))
            )
    rail = rails(2 * (plan.SHED_ROAD[1][0] - plan.SHED_ROAD[0][0]), 1)
    m.add(
        in_metres(kit.join(parts))
        + rail.turned(y=90).moved(METRES * plan.SHED_ROAD[0][0], 0, METRES * plan.SHED_ROAD[0][1])
    )


def rails(length, sections, head=mix("silver", "white", 0.5)):
    """In metres, from z = 0; twice as broad as real ones, or they would vanish from the air."""
    x = GAUGE / 2 + 0.06
    profile = [(x + 0.11, -0.23), (x + 0.08, 0), (x - 0.08, 0), (x - 0.11, -0.23)]
    rail = kit.loft(
        [[(u, v, length * i / sections) for u, v in profile] for i in range(sections + 1)],
        mix("rust", "black", 0.6),
        closed=False,
    )
    return kit.both(rail.painted(head, where=lambda c, n: n.y > 0.9))


@kit.model
def yard_through_line(m):
    """25 m of track on concrete sleepers, paler than the player's."""
    unshaded(m)
    sleeper = lambda z: kit.box(
        (2.8, 0.14, 0.36), (0, -0.4, z), mix("ballast", "slate", m.chance.uniform(0.1, 0.35)), stand=True
    )
    m.add(kit.join([sleeper(i + 0.5) for i in range(25)]).without(lambda c, n: n.y < -0.5) + rails(25, 1, "grey"))


@kit.model
def yard_rails(m):
    """6 m of bare rails, for LaidPieces. They are evenly coloured, so that they don't flicker where they overlap."""
    unshaded(m)
    m.add(rails(6, 4))
