"""Puts houses, trees and landmarks on the map's land, and writes the map's templates: `tools/make-art map_scenery`."""

import json
import math
import random
from collections import defaultdict
from functools import cache

import kit
import numpy
from map import land, plan

TEMPLATES = kit.ASSETS.parent / "templates" / "map"


class Places:
    """What stands on the map: by model, each as (x, y, z, turn, scale)."""

    def __init__(self):
        self.by_model, self.taken, self.chance = defaultdict(list), [], random.Random(3)

    def put(self, model, x, z, turn=0, scale=1, y=None, room=0):
        height = fields()[-1](x, z) if y is None else y
        self.by_model[model].append((x, height, z, turn, scale))
        if room:
            self.taken.append((x, z, room))

    def is_free(self, x, z, room):
        return all(math.hypot(x - a, z - b) > room + r for a, b, r in self.taken)


class Field:
    """A function of the place, looked up on a grid."""

    STEP, LEFT, NEAR = 0.5, -124, -12

    def __init__(self, function):
        xs, zs = numpy.arange(self.LEFT, 125, self.STEP), numpy.arange(self.NEAR, 125, self.STEP)
        self.values = function(*numpy.meshgrid(xs, zs))

    def __call__(self, x, z):
        return float(self.values[round((z - self.NEAR) / self.STEP), round((x - self.LEFT) / self.STEP)])


TRACKS = [plan.curve(line) for line in (plan.MAIN_LINE, plan.WORKS_LINE)]


@cache
def fields():
    """The distances to tracks, roads, river, other water and the shore, and the height."""
    nearest = lambda lines: Field(lambda x, z: numpy.minimum.reduce([plan.away_from(line, x, z)[0] for line in lines]))
    cx, cz, a, b, _ = plan.LAKE
    lake = Field(lambda x, z: (numpy.hypot((x - cx) / a, (z - cz) / b) - 1) * b)
    return nearest(TRACKS), nearest(plan.ROADS), nearest([plan.RIVER]), lake, Field(land.inland), Field(land.height_at)


def clearance(x, z, roads=1.0):
    """The room between a place and whatever nothing may stand on."""
    tracks, road, river, lake, inland, _ = (field(x, z) for field in fields())
    return min(tracks - 1.5, road - roads, river - plan.RIVER_WIDTH / 2 - 0.8, lake - 0.6, inland - 3.2)


def direction(line, x, z):
    """The line's place nearest to a point, and its heading there."""
    i = int(numpy.argmin(numpy.hypot(line[:, 0] - x, line[:, -1] - z)))
    ahead = line[min(i + 2, len(line) - 1)] - line[max(i - 2, 0)]
    return line[i], math.degrees(math.atan2(ahead[0], ahead[-1]))


def crossing(line, other):
    distances = [float(plan.away_from(other, p[0], p[-1])[0]) for p in line]
    return line[int(numpy.argmin(distances))]


def put_railway(places):
    for name, (x, z) in plan.STATIONS.items():
        line = TRACKS[name.startswith("MM_")]
        at, heading = direction(line, x, z)
        turn = heading - 90 if -90 < heading - 90 < 90 else heading + 90
        places.put("map_station", at[0], at[2], turn, y=at[1] - 0.3)
        back = math.radians(turn)
        for along in (-4, 0, 4):
            places.taken.append(
                (
                    at[0] + 2.6 * math.sin(back) + along * math.cos(back),
                    at[2] + 2.6 * math.cos(back) - along * math.sin(back),
                    2.2,
                )
            )
    for model, line in (("map_bridge", TRACKS[0]), ("map_viaduct", TRACKS[1])):
        at = crossing(line, plan.RIVER)
        places.put(model, at[0], at[2], direction(line, at[0], at[2])[1] - 90, y=at[1])
    at = crossing(plan.ROADS[0], plan.RIVER)
    places.put("map_road_bridge", at[0], at[1], direction(plan.ROADS[0], *at)[1] - 90, y=plan.PLAIN + 0.12)


def put_landmarks(places):
    places.put("map_dam", *plan.DAM, y=0, room=4)
    places.put("map_powerhouse", 17.5, 62.5, 12, room=3)
    places.put("map_statue", -18, 61.5, room=4)
    places.put("map_stadium", -66, 54, room=9)
    places.put("map_cement_works", 50, 57, room=6.5)
    places.put("map_quarry", 80, 62.5, room=8)
    places.put("map_lighthouse", -41, -6, room=2.4)
    for x, z in (
        (-36, -5),
        (-34.5, -7),
        (-37.5, -7.6),
        (-43.5, -5),
        (-38.5, -4),
        (-35.2, -6),
        (-27.6, -8),
        (-26.8, -7.6),
        (-33.5, -5.6),
    ):
        places.put("map_palm", x, z, 40 * x, 1.1)
    places.put("map_pier", 79, 4.5, y=0, room=3)
    places.put("map_temple", 9, 24.5, 180, room=3.4)
    places.put("map_temple", -3, 39.5, 200, 0.8, room=3)
    places.put("map_shed", -74, 22.5, 0, room=3.4)
    places.put("map_shed", -74, 26, 0, room=3.4)
    places.put("map_shed", 60.5, 21.5, 0, room=3.4)


HOMES = {  # by how near the town's middle a house stands
    "Surat": (["map_tower_1", "map_tower_2", "map_tower_1", "map_block_2"], ["map_block_1", "map_block_2", "map_block_3", "map_tower_2"], ["map_house_1", "map_house_2", "map_block_1"]),
    "Vadodarajn": (["map_block_3", "map_tower_2", "map_block_2"], ["map_block_1", "map_block_3", "map_house_2"], ["map_house_1", "map_house_2", "map_house_3"]),
    "Bharuch": (["map_block_1", "map_house_3"], ["map_house_1", "map_house_2", "map_house_3"], ["map_house_1", "map_hut"]),
    "Anand": (["map_block_3", "map_house_2"], ["map_house_1", "map_house_2", "map_house_3"], ["map_house_1", "map_hut"]),
}  # fmt: skip


def put_towns(places):
    chance = places.chance
    for name, (cx, cz, a, b, _) in plan.TOWNS.items():
        homes = HOMES.get(name, (["map_house_1"], ["map_house_2", "map_hut"], ["map_hut"]))
        for row in range(-9, 10):
            for column in range(-9, 10):
                x, z = cx + column * 2.95 + (row % 2) * 1.45 + chance.uniform(
                    -0.3, 0.3
                ), cz + row * 2.55 + chance.uniform(-0.25, 0.25)
                out = math.hypot((x - cx) / a, (z - cz) / b)
                if out > 1 or clearance(x, z, 0.9) < 1.2 or not places.is_free(x, z, 1.1) or chance.random() < 0.1:
                    continue
                model = chance.choice(homes[min(2, int(out * 3))])
                places.put(
                    model, x, z, chance.choice((0, 180)) + chance.uniform(-5, 5), chance.uniform(0.9, 1.08), room=1.3
                )


def put_villages(places):
    chance = places.chance
    for cx, cz in (
        (-30, 14),
        (-52, 33),
        (46, 34),
        (60, 32),
        (-10, 14.5),
        (-84, 38),
        (20, 37),
        (-78, 57),
        (-30, 45),
        (88, 34),
        (-98, 17),
        (52, 12),
    ):
        for _ in range(40):
            r, t = 4.2 * math.sqrt(chance.random()), chance.uniform(0, 2 * math.pi)
            x, z = cx + r * math.cos(t), cz + r * 0.8 * math.sin(t)
            if clearance(x, z) > 1.1 and places.is_free(x, z, 1.1):
                places.put(
                    chance.choice(("map_house_1", "map_hut", "map_hut", "map_house_2")),
                    x,
                    z,
                    chance.uniform(-40, 40),
                    0.9,
                    room=1.3,
                )


def put_plants(places):
    chance = places.chance

    def scatter(count, models, where, room=0.75, size=(0.8, 1.25), area=(-112, 112, 0, 112)):
        for _ in range(count):
            x, z = chance.uniform(*area[:2]), chance.uniform(*area[2:])
            if where(x, z) and clearance(x, z) > 0.4 and places.is_free(x, z, room):
                places.put(chance.choice(models), x, z, chance.uniform(0, 360), chance.uniform(*size), room=room * 0.8)

    noise = lambda x, z, size, seed: float(land.noise(numpy.float64(x), numpy.float64(z), size, seed))
    _, _, river, _, inland, height = fields()
    meadow = lambda x, z: any(abs(x - m[0]) < m[2] / 2 + 2 and abs(z - m[1]) < m[3] / 2 + 2 for m in plan.MEADOWS)
    scatter(
        3400,
        ["map_wood"],
        lambda x, z: height(x, z) > 2.9 and noise(x, z, 13, 81) > -0.25 and height(x, z) < 10 + 3 * noise(x, z, 5, 82),
        1.0,
        (0.8, 1.5),
        (-118, 118, 34, 118),
    )
    scatter(500, ["map_palm"], lambda x, z: inland(x, z) < 6.5, 0.7, (0.8, 1.3), (-112, 112, -2, 18))
    scatter(420, ["map_tree_1", "map_tree_1", "map_tree_2"], lambda x, z: river(x, z) < 5.5, 0.7, area=(18, 48, 6, 64))
    scatter(
        900,
        ["map_tree_1", "map_tree_1", "map_tree_2", "map_bush"],
        lambda x, z: height(x, z) < 2.6 and noise(x, z, 9, 83) > 0.2 and not meadow(x, z),
        area=(-112, 112, 5, 64),
    )
    scatter(
        160,
        ["map_tree_1", "map_tree_2", "map_tree_3", "map_palm"],
        lambda x, z: any(math.hypot((x - t[0]) / t[2], (z - t[1]) / t[3]) < 1.15 for t in plan.TOWNS.values()),
        0.5,
        (0.7, 1),
        (-100, 100, 5, 66),
    )
    for road in plan.ROADS:
        for i, (a, b) in enumerate(zip(road[::3], road[3::3])):
            ahead = (b - a) / max(1e-6, math.hypot(*(b - a)))
            x, z = a[0] - ahead[1] * 1.7 * (-1) ** i, a[1] + ahead[0] * 1.7 * (-1) ** i
            if clearance(x, z, 1.0) > 0.3 and places.is_free(x, z, 0.5):
                places.put("map_tree_1", x, z, i * 50, 0.75, room=0.5)


def lanes():
    """Stretches of the roads between two fractions of their length, a little to the left or right of their middle."""
    for name, road, start, end, aside in (("coast north", 0, 0.06, 0.36, 0.34), ("coast middle", 0, 0.3, 0.58, -0.34), ("coast south", 0, 0.66, 0.94, 0.34),
                                          ("port", 0, 0.72, 0.9, -0.34), ("quarry", 1, 0.04, 0.98, 0.34), ("dam", 2, 0.06, 0.98, 0.34), ("stadium", 3, 0.1, 0.98, 0.34)):  # fmt: skip
        line = plan.ROADS[road]
        part = line[int(start * len(line)) : int(end * len(line)) : 3]
        points = []
        for i, at in enumerate(part):
            ahead = part[min(i + 1, len(part) - 1)] - part[max(i - 1, 0)]
            ahead = ahead / math.hypot(*ahead)
            x, z = at[0] + ahead[1] * aside, at[1] - ahead[0] * aside
            bridge = plan.PLAIN + 0.15 if float(plan.away_from(plan.RIVER, x, z)[0]) < 5.5 else 0
            points.append(
                {"name": f"CP{i:04}", "position": vector(x, max(bridge, float(land.height_at(x, z)) + 0.04), z)}
            )
        yield {"name": name, "components": {"Spline": {}}, "children": points}


def number(value):
    return int(value) if value == int(value) else round(value, 2)


def line_of(fields):
    return json.dumps(fields, ensure_ascii=False)


def write(name, comment, children):
    lines = ",\n".join("    " + line_of(child) for child in children)
    (TEMPLATES / f"{name}.json").write_text(
        f'// {comment}\n// Written by `tools/make-art map_scenery` from tools/art/map/plan.py.\n{{\n  "children": [\n{lines}\n  ]\n}}\n'
    )


def vector(*values):
    return [number(float(v)) for v in values]


@cache
def everything():
    places = Places()
    for step in (put_railway, put_landmarks, put_towns, put_villages, put_plants):
        step(places)
    return places


@kit.model
def map_scenery(m):
    places = everything()
    children = []
    for model, copies in sorted(places.by_model.items()):
        pieces = {
            "piece": f"models/map/{model}.glb",
            "places": [vector(*c[:3]) for c in copies],
            "headings": [round(c[3]) for c in copies],
        }
        if any(c[4] != 1 for c in copies):
            pieces["scales"] = [vector(c[4], c[4], c[4]) for c in copies]
        children.append({"name": model.removeprefix("map_"), "components": {"PlacedPieces": pieces}})
        print(model, len(copies))
    write("scenery", "Everything on the land that does not move.", children)

    splines = []
    for name, line in (("main line", plan.MAIN_LINE), ("works line", plan.WORKS_LINE)):
        points = plan.curve(line, 4)
        controls = [{"name": f"CP{i:04}", "position": vector(*p)} for i, p in enumerate(points)]
        splines.append({"name": name, "components": {"Spline": {}}, "children": controls})
    write("tracks", "The railway: a ring of two lines, which meet at both ends.", splines)
    stations = [{"name": name, "position": vector(x, plan.PLAIN, z), "components": {"StationNodeGenerateInput": {"stationName": name}}}
                for name, (x, z) in plan.STATIONS.items()]  # fmt: skip
    write("stations", "Where the stations are, for tools/make-map.", stations)

    write("lanes", "Where cars drive: each has a lane of its own, to and fro.", list(lanes()))

    areas = [{"centre": vector(x, rise, z), "size": vector(width, depth), "rounding": land.ROUNDING / 2, "slope": slope}
             for x, z, width, depth, rise, slope in plan.MEADOWS]  # fmt: skip
    write("meadows", "The heights of the meadows on which animals walk. It is never drawn: the land's mesh has the same heights.",
          [{"name": "heights", "layer": 30, "position": [0, plan.PLAIN, 0], "components": {"Terrain": {"areas": areas}}}])  # fmt: skip
    return True
