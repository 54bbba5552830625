"""What engines are put together from: cabs, lamps, buffer beams and what stands on the roof."""

import math
from dataclasses import dataclass

import kit
from palette import mix
from vehicles import running_gear
from vehicles.livery import Livery
from vehicles.shell import WALL, Shell, bounds, grown, pairs, window

WIRE = 5.6  # the contact wire's height
OVERHANG = 0.55  # of couplers and buffers beyond the frame
SILL, EYES = 1.15, 1.5  # above a cab's floor; the desks are made for these
PAINTED = {"paint": (1, 1, 1), "material": "skin"}  # for shapes that wear the livery
GLARE_FREE = mix(mix("mint", "slate", 0.6), "charcoal", 0.25)  # what the driver sees beside the land must be darker


def add_large(m, shape):
    """Adds a plain shape that shows from afar too."""
    m.add(shape)
    m.simple += shape


def finish(m, half_length, details, own, alike=True, **others):
    """Paints the engine. `own` and `others` draw colour schemes, the latter by the name of their picture; `details`
    draws the body's louvres and seams over each. Every scheme also gets a festive version, which players can buy."""
    m.dusty = (0.2, 1.7, 0.22)
    for name, scheme in {None: own, **others}.items():
        paint = Livery(half_length, alike)
        scheme(paint)
        details(paint)
        paint.save(name) if name else paint.dress(m)
        if "desk_front" in m.nodes:
            paint.festoon(name or m.name)


# ---------------------------------------------------------------------------------------------------- cabs


@dataclass
class Cab:
    """The room at the end of a shell. Its desk is a model of its own, which the game puts on the node `desk_<end>`."""

    shell: Shell
    screens: list  # outlines on the end
    windows: list  # outlines on the right side
    back: float = 0.0  # z of the rear wall; 0 for none, where two halves make one room
    door: tuple = ()  # from z to z
    driver: float = -0.62  # x of the driver's eyes
    depth: float = 1.3  # from the eyes to the foot of the windscreen
    guards: bool = False  # bars against stones
    walls: tuple = ("ivory", "grey")  # above and below the sill

    @property
    def floor(self):
        return min(bounds(screen)[2] for screen in self.screens) - SILL

    @property
    def seat(self):
        """The z of the driver's eyes."""
        return self.shell.place((1.1, self.floor + SILL, 0)).z - self.depth

    def doorway(self):
        return self.shell.side(*self.door, max(self.floor, self.shell.foot + 0.1), self.floor + 1.9)

    def door_window(self):
        return self.shell.side(self.door[0] + 0.13, self.door[1] - 0.13, self.floor + SILL, self.floor + 1.75, 0.05)

    def glazing(self):
        return self.screens + pairs(*self.windows)

    def openings(self):
        return self.glazing() + (pairs(self.doorway()) if self.door else [])


def add_cab(m, cab, end, more_openings=()):
    """The whole shell with the cab in it."""
    shell = cab.shell
    m.add(end(shell.outside(cab.openings() + list(more_openings)) + shell.reveals(cab.openings()) + _room(cab)))
    m.add(end(kit.join([shell.patch(grown(w, 0.035), "black", holes=[w]) for w in cab.glazing()])))
    panes = kit.join([shell.patch(w, "glass", -0.03, "glass") for w in cab.glazing()])
    m.add(end(panes + _plain_desk(cab) + _guards(cab)), m.node(f"cab_{end.name}"))
    dark = cab.glazing() + (pairs(cab.door_window()) if cab.door else [])
    m.simple += end(shell.outside(coarse=True) + kit.join([shell.patch(w, "glass", 0.03) for w in dark]))
    m.node(f"desk_{end.name}", end.point((0, cab.floor, cab.seat)), turn=(0, end.yaw, 0))
    m.node(f"driver_eyes_{end.name}", end.point((cab.driver, cab.floor + EYES, cab.seat)))
    _add_wipers(m, cab, end)
    if cab.door:
        _add_doors(m, cab, end)


def add_blind(m, shell, end):
    """A shell without openings: a bonnet, or the back of a cab."""
    m.add(end(shell.outside()))
    m.simple += end(shell.outside(coarse=True))


def _room(cab):
    shell, floor = cab.shell, cab.floor
    ceiling = min(floor + 2.25, shell.top - 0.08)
    upper, lower = cab.walls
    room = shell.lining(cab.openings(), cab.back, floor, ceiling, upper, (floor + SILL - 0.12, lower))
    ahead = cab.seat + 0.1
    room = room.cut("z", [ahead]).painted(GLARE_FREE, where=lambda c, n: c.z > ahead and c.y > floor + SILL - 0.12)
    room += _drivers_things(cab)
    room += shell.level(floor, cab.back, -WALL, 1).painted("slate")
    room += shell.level(ceiling, cab.back, -WALL, -1).painted("white")
    ledge = shell.level(floor + SILL - 0.1, cab.back, -WALL, 1).painted("charcoal")
    edge = cab.seat + cab.depth - 0.2
    room += ledge.cut("z", [edge]).without(lambda c, n: c.z < edge)
    if cab.back:
        room += shell.bulkhead(cab.back, floor, ceiling, upper)
        room += _rear_wall(lower).moved(0, floor, cab.back)
        room += kit.box((0.5, 0.04, 0.14), (0, ceiling - 0.02, cab.back + 0.7), "lamp_white")
    return room


def _drivers_things(cab):
    """A sun visor over his screen, and beside it the timetable on its clip. They show from within only."""
    shell, eyes = cab.shell, cab.floor + EYES
    inside = lambda outline, paint, out: shell.patch(outline, paint, -WALL - out).flipped()
    screen = min((bounds(s) for s in cab.screens), key=lambda s: abs((s[0] + s[1]) / 2 - cab.driver))
    left, right, _, high = screen
    things = inside(window(left + 0.03, right - 0.03, high - 0.07, high + 0.05), mix("bottle", "charcoal", 0.5), 0.05)
    start, end = max(-s[0] for s in map(bounds, cab.screens)) + 0.07, shell.front
    if end - start < 0.16:  # no room on the front wall
        start, end = shell.flank + 0.05, min([bounds(w)[0] for w in cab.windows] or [shell.flank + 0.6]) - 0.08
    if end - start < 0.16:
        return things
    middle, half = (start + end) / 2, min(0.075, (end - start) / 2)
    paper = mix("sand", "grey", 0.35)  # no brighter than the land
    on_sheet = lambda left, right, low, top, paint, out: inside(window(-middle - half + left, -middle - half + right, eyes + low, eyes + top), paint, out)
    things += on_sheet(0, 2 * half, -0.25, -0.02, mix("wood", "charcoal", 0.4), 0.008)
    things += on_sheet(0.008, 2 * half - 0.008, -0.243, -0.04, paper, 0.012) + on_sheet(half - 0.025, half + 0.025, -0.045, -0.015, "slate", 0.018)
    for row in range(8):  # places with their times
        y, name = -0.068 - 0.022 * row, (0.35, 0.5, 0.42, 0.3, 0.47)[row % 5]
        for left, right in ((0.1, 0.1 + name), (0.72, 0.9)):
            things += on_sheet(left * 2 * half, right * 2 * half, y, y + 0.006, mix(paper, "black", 0.9 if row == 0 else 0.6), 0.014)
    return things


def _rear_wall(paint):
    """What hangs on the bulkhead, behind the crew: the door to the machine room between fuses and notices."""
    on = lambda width, height, x, y, colour, out=0.02: kit.box((width, height, out), (x, y, out / 2), colour).without(lambda c, n: n.z < -0.9)
    door = on(0.72, 1.92, 0, 0.96, "slate", 0.03) + on(0.62, 1.85, 0, 0.925, paint, 0.05)
    door += on(0.36, 0.46, 0, 1.45, "silver", 0.06) + on(0.3, 0.4, 0, 1.45, "glass", 0.07) + on(0.03, 0.14, 0.24, 1.0, "silver", 0.09)
    fuses = on(0.56, 0.7, -0.78, 1.62, "grey", 0.09) + on(0.5, 0.64, -0.78, 1.62, "slate", 0.1)
    fuses += kit.join([on(0.08, 0.1, -0.78 + x, y, "ivory", 0.13) for x in (-0.17, -0.06, 0.06, 0.17) for y in (1.48, 1.66)])
    fuses += on(0.4, 0.07, -0.78, 1.84, "marigold", 0.11)
    notices = on(0.5, 0.36, 0.8, 1.7, "wood") + on(0.2, 0.28, 0.68, 1.7, "white", 0.03) + on(0.18, 0.22, 0.92, 1.72, "sky", 0.03)
    rail = on(2.3, 0.04, 0, 1.06, "silver", 0.025)
    return door + fuses + notices + rail + kit.cylinder(0.08, 0.45, (0.55, 0.7, 0.1), "y", "red", 8)


def _plain_desk(cab):
    """What shows through the windows while the real desk is hidden. Where two halves make one room, the back of a chair
    of the rear half would stand before the face of whoever sits beside the driver: there are none."""
    desk = kit.box((2.2, 1.0, 0.4), (0, 0, cab.depth - 0.4), "slate", stand=True)
    if cab.back:
        chair = kit.box((0.48, 0.62, 0.12), (cab.driver, 0.6, -0.3), "navy", 0.04, stand=True)
        desk += kit.both(chair + kit.box((0.28, 0.18, 0.09), (cab.driver, 1.26, -0.3), "navy", 0.03, stand=True))
    return desk.moved(0, cab.floor, cab.seat)


def _guards(cab):
    bars = kit.Shape()
    for screen in cab.screens if cab.guards else ():
        left, right, low, high = bounds(screen)
        count = round((right - left) / 0.11)
        for x in [left + (right - left) * i / count for i in range(count + 1)]:
            bars += cab.shell.patch(window(x - 0.007, x + 0.007, low, high), "silver", 0.08)
        for y in (low, (low + high) / 2, high):
            bars += cab.shell.patch(window(left, right, y - 0.011, y + 0.011), "silver", 0.083)
    return bars


def _add_wipers(m, cab, end):
    """They rest along the foot of the outermost panes, out of the driver's view."""
    left, right, low, high = bounds(max(cab.screens, key=lambda screen: bounds(screen)[1]))
    length = 0.88 * min(right - max(left, 0), high - low)
    for hand, way in (("right", 1), ("left", -1)):
        u = way * (right - 0.1)
        normal = cab.shell.normal(u - way * length / 2, low + 0.2)
        pivot = cab.shell.place((u, low - 0.02, 0)) + normal * 0.045
        pitch, yaw = -math.degrees(math.asin(normal.y)), math.degrees(math.atan2(normal.x, normal.z))
        arm = kit.tube([(0, 0, 0), (-way * length * 0.6, 0.03, 0)], 0.009, "black", 3)
        arm += kit.tube([(-way * length * 0.25, 0.04, -0.015), (-way * length, 0.05, -0.015)], 0.011, "black", 3)
        node = m.node(f"wiper_{end.name}_{hand}", end.point(pivot), turn=(pitch, yaw + end.yaw, 0))
        m.add(end(arm.turned(pitch, yaw).moved(*pivot)), node)
        m.clip(f"wipers_{end.name}_sweep", node, [(0, (0, 0, 0)), (0.6, (0, 0, -86 * way)), (1.2, (0, 0, 0))])


def door_leaf(shell, outline, glass, inner="ivory"):
    outer = shell.patch(outline, (1, 1, 1), -0.025, "skin", [glass])
    lining = shell.patch(outline, inner, -0.06, holes=[glass]).flipped()
    return outer + lining + shell.patch(glass, "glass", -0.04, "glass")


def handrail(shell, z, low, high, paint="silver"):
    """Beside a door on the right side."""
    u = shell.u(z)
    path = [(u, low, 0), (u, low + 0.02, 0.07), (u, high - 0.02, 0.07), (u, high, 0)]
    return shell.wrap(kit.tube(path, 0.017, paint, 4, caps=False))


def _add_doors(m, cab, end):
    shell, (z1, z2) = cab.shell, cab.door
    leaf = door_leaf(shell, cab.doorway(), cab.door_window(), cab.walls[1])
    for hand, way in (("right", 1), ("left", -1)):
        hinge = end.point((way * (shell.width - 0.05), cab.floor, z1))
        m.add(end(leaf.scaled(x=way)), m.node(f"door_{end.name}_{hand}", hinge))
    rails = kit.join([handrail(shell, z, cab.floor + 0.1, cab.floor + 1.45) for z in (z1 - 0.09, z2 + 0.09)])
    m.add(end(kit.both(rails + running_gear.ladder(shell.width - 0.1, (z1 + z2) / 2, shell.foot))))


# ---------------------------------------------------------------------------------------------------- lamps


def _lens(at, radius, colour):
    return kit.plate(kit.circle(radius, 12), at=at, paint=colour, material="lamp")


def _node(m, name):
    return name if name in m.nodes else m.node(name)


def add_headlamp(m, end, at, lenses=((-0.15, 0), (0.15, 0)), radius=0.115, depth=0.4, paint="charcoal"):
    """Lenses at (x, y) from a point, in one housing whose face is at that point. `beam_<end>` marks it."""
    x, y, z = at
    width, height = (2 * (max(abs(lens[i]) for lens in lenses) + radius + 0.045) for i in (0, 1))
    outline = kit.rounded(width + 0.002, height + 0.002, radius + 0.045, 3)
    m.add(end(kit.extrude(outline, depth, (x, y, z - depth / 2), paint=paint)))
    for dx, dy in lenses:
        m.add(end(kit.cylinder(radius + 0.022, 0.03, (x + dx, y + dy, z + 0.01), "z", "silver", sides=12)))
        m.add(end(_lens((x + dx, y + dy, z + 0.03), radius, "lamp_white")), _node(m, f"lamp_head_{end.name}"))
        m.simple += end(kit.plate(kit.circle(radius * 1.2, 6), at=(x + dx, y + dy, z + 0.03), paint="silver"))
    m.node(f"beam_{end.name}", end.point((x, y, z + 0.06)), turn=(0, end.yaw, 0))


def add_markers(m, end, at, upright=False):
    """A white and a red lamp in one housing, at a point on the right and at its twin on the left."""
    dx, dy = (0, 0.095) if upright else (0.095, 0)
    outline = kit.rounded(0.2 + 2 * dx, 0.2 + 2 * dy, 0.09, 2)
    m.add(end(kit.both(kit.extrude(outline, 0.3, at, paint="charcoal").moved(z=-0.1))))
    for name, way, colour in (("marker", 1, "lamp_white"), ("tail", -1, "lamp_red")):
        lens = _lens(at, 0.066, colour).moved(way * dx, way * dy, 0.056)
        m.add(end(kit.both(lens)), _node(m, f"lamp_{name}_{end.name}"))


# ---------------------------------------------------------------------------------------------------- below the nose


def add_buffer_beam(m, end, z, pilot, beam="charcoal", paint="charcoal"):
    """The beam at the frame's end with all that hangs on it. `pilot(z, paint)` draws what clears the track."""
    add_large(m, end(kit.box((2.8, 0.5, 0.4), (0, 1.05, z - 0.2), beam)))
    hoses = running_gear.hose((0.42, 1.0, z), cock="green") + running_gear.hose((0.6, 1.0, z), 0.06, "white")
    m.add(end(running_gear.buffers(z) + kit.both(hoses) + pilot(z, paint)))
    m.simple += end(kit.both(kit.box((0.36, 0.36, 0.55), (0.98, 1.05, z + 0.27), "slate")) + plough(z, paint))
    running_gear.add_coupler(m, end, z + OVERHANG)
    m.node(f"nose_{end.name}", end.point((0, 1.8, z + 0.15)), turn=(0, end.yaw, 0))


def plough(z, paint):
    """A V of plate."""
    ring = lambda y, out: [(-1.3, y, z - 0.4), (1.3, y, z - 0.4), (1.3, y, z - 0.2 + out / 2), (0, y, z + out)]
    rings = [ring(y, out) + [(-1.3, y, z - 0.2 + out / 2)] for y, out in ((0.8, 0.02), (0.45, 0.12), (0.18, 0.38))]
    return kit.loft(rings, paint)


def cowcatcher(z, paint):
    """A V of bars."""
    foot = lambda x: (x, 0.2, z + 0.42 - abs(x) * 0.42)
    rail = kit.sweep(window(-0.03, 0.03, -0.05, 0.05), [foot(-1.3), foot(0), foot(1.3)], paint)
    xs = [i * 0.21 for i in range(-6, 7)]
    bars = [kit.tube([(x, 0.82, z - 0.05), foot(x)], 0.04, paint, 4, caps=False) for x in xs]
    return rail + kit.join(bars) + kit.box((2.4, 0.55, 0.05), (0, 0.55, z - 0.35), "black")


def add_underslung(m, length, paint="slate", top=1.2, reservoirs=True):
    """Transformer or fuel tank between the bogies."""
    outline = [(-1.1, 0.28), (1.1, 0.28), (1.35, 0.55), (1.35, top), (-1.35, top), (-1.35, 0.55)]
    add_large(m, kit.extrude(outline, length, paint=paint))
    count = int(length / 0.45)
    ribs = [kit.box((0.05, 0.45, 0.05), (1.36, 0.82, (i - (count - 1) / 2) * 0.45), "charcoal") for i in range(count)]
    air = kit.cylinder(0.22, 2.5, (0, 0.7, length / 2 + 0.3), "x", "charcoal", sides=10)
    m.add(kit.both(kit.join(ribs)) + (kit.both(air, "z") if reservoirs else kit.Shape()))


# ---------------------------------------------------------------------------------------------------- on the roof


def insulator(at, height=0.28):
    profile = [(0.04, 0), (0.08, height * 0.2), (0.04, height * 0.45), (0.08, height * 0.7), (0.03, height)]
    return kit.lathe(profile, at, "terracotta", 5)


def horns(at, apart=0.16, paint="silver"):
    x, y, z = at
    horn = lambda dx, length: kit.cylinder(0.03, length, (x + dx, y + 0.1, z), "z", paint, sides=8, top=0.085)
    return horn(-apart, 0.44) + horn(apart, 0.32) + kit.box((2 * apart + 0.06, 0.2, 0.08), (x, y, z - 0.1), "charcoal")


def fan(at, radius):
    """A cooling fan under its grating."""
    x, y, z = at
    ring = kit.cylinder(radius, 0.14, (x, y + 0.05, z), "y", "slate", 14).painted("black", where=lambda c, n: n.y > 0.5)
    spokes = [kit.box((2 * radius - 0.04, 0.02, 0.04), paint="grey").turned(y=a) for a in (0, 45, 90, 135)]
    return ring + kit.join(spokes).moved(x, y + 0.125, z)


def busbar(roof, reach, x=0.62):
    """The 25 kV line between the pantographs, and the main circuit breaker."""
    line = [
        (0.3, roof + 0.3, -reach),
        (x, roof + 0.3, 0.6 - reach),
        (x, roof + 0.3, reach - 0.6),
        (0.3, roof + 0.3, reach),
    ]
    posts = [insulator((x, roof, (reach - 0.6) * i / 1.5)) for i in (-1.5, -0.5, 0.5, 1.5)]
    breaker = insulator((-0.3, roof, 0.4), 0.42) + kit.cylinder(
        0.09, 0.8, (-0.3, roof + 0.42, 0.1), "z", "terracotta", 6
    )
    return kit.tube(line, 0.02, "red", 4, caps=False) + kit.join(posts) + breaker


def add_pantograph(m, end, z, roof, paint="maroon"):
    """A single arm, folded down with its elbow towards the end; its clip raises it to the wire."""
    name, base = f"pantograph_{end.name}", roof + 0.2
    hinge, elbow, head = (0, base + 0.03, z - 0.5), (0, base + 0.09, z + 0.93), (0, base + 0.16, z - 0.8)
    feet = [insulator((x, roof, z + dz), 0.2) for x in (-0.45, 0.45) for dz in (-0.55, 0.55)]
    frame = [kit.box((0.06, 0.05, 1.35), (x, base, z), paint) for x in (-0.45, 0.45)]
    frame += [kit.box((0.96, 0.05, 0.06), (0, base, z + dz), paint) for dz in (-0.55, 0.55)]
    m.add(end(kit.join(feet, frame)))
    m.simple += end(kit.box((0.9, 0.1, 1.5), (0, base, z), paint))
    if end.name == "rear":  # the one that is up on nearly every train
        m.simple += end(_raised_from_afar(hinge, WIRE, paint))
    lower = m.node(f"{name}_lower", end.point(hinge))
    m.add(end(kit.tube([hinge, elbow], 0.045, paint, 5, "wire") + kit.cylinder(0.05, 0.5, hinge, "x", paint, 6)), lower)
    upper = m.node(f"{name}_upper", end.point(elbow), lower)
    m.add(end(kit.join([kit.tube([(x / 5, *elbow[1:]), (x, *head[1:])], 0.022, paint, 4, "wire") for x in (-0.4, 0.4)])), upper)
    bow = m.node(f"{name}_head", end.point(head), upper)
    horn = [(0.55, 0.04, 0), (0.78, -0.02, 0), (0.95, -0.16, 0)]
    strip = kit.tube([(-x, y, 0) for x, y, _ in horn[::-1]] + horn, 0.025, "steel", 4, "wire", caps=False)
    strips = kit.both(strip.moved(z=0.16), "z") + kit.both(kit.box((0.03, 0.03, 0.36), (0.42, 0, 0), "steel"))
    m.add(end(strips.moved(*head)), bow)

    rise = WIRE - base - 0.22
    first, second = (math.degrees(math.asin(share * rise / arm)) for share, arm in ((0.565, 1.43), (0.445, 1.73)))
    way = -1 if end.yaw else 1  # what pitches up at the front pitches down at the rear
    for part, pitch in ((lower, -first), (upper, first + second), (bow, -second)):
        m.clip(f"{name}_raise", part, [(0, (0, 0, 0)), (11 / 30, (way * pitch, 0, 0))])


def _raised_from_afar(hinge, wire, paint):
    x, y, z = hinge
    elbow, bow = (x, y + 0.56 * (wire - y), z + 1.15), (x, wire - 0.06, z - 0.3)
    arms = kit.tube([hinge, elbow], 0.05, paint, 3, caps=False) + kit.tube([elbow, bow], 0.045, paint, 3, caps=False)
    return arms + kit.box((1.7, 0.06, 0.36), bow, "steel")


def grille(shell, z1, z2, low, high, paint="slate"):
    """An air intake on both sides: a dark box full of slats. Finer or paler ones shimmer on coarse screens."""
    left, right, _, _ = bounds(shell.side(z1, z2, low, high))
    box = kit.box((right - left, high - low, 0.05), ((left + right) / 2, (low + high) / 2, 0), "charcoal")
    slat = kit.plate(window(left + 0.03, right - 0.03, -0.055, 0.055), paint=paint).turned(x=-35)
    count = round((high - low) / 0.17)
    slats = kit.repeat(slat, [(0, low + (i + 0.5) * (high - low) / count, 0.045) for i in range(count)])
    return kit.both(shell.wrap(box + slats))


def front_rail(shell, y, start, end):
    """What the crew hold on to while they clean the windscreens."""
    path = [(start, y, 0), (start, y, 0.07), (end, y, 0.07), (end, y, 0)]
    return kit.both(shell.wrap(kit.tube(path, 0.014, "silver", 4, caps=False)))
