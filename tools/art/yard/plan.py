"""Where everything in the shunting yard stands. The ground is painted from this plan, and `yard_props` writes it to
assets/templates/shunting/scenery/props.json: after a change, make `yard_ground` and `yard_props`.

Unlike the other scripts, this one is in the world's units of two metres, as the yard's templates are. The camera looks
from -z, so nothing tall may stand just on that side of the player's tracks."""

import json
import math
import random
import re
from dataclasses import dataclass
from functools import cache

import kit
import numpy

TEMPLATES = kit.ASSETS.parent / "templates" / "shunting"
GROUND, PLATFORM, DOCK = -0.2, 0.42, 0.45  # heights
REACH = 220  # of the ground and the through lines, either way along x
THROUGH_LINES = (-11, 14.7, 18.3)  # their z
BRIDGES = (-100, 88)  # their x
SHED_ROAD = [(36.5, 7.8), (82, 7.8)]

# Rectangles are (left, near, right, far).
ROADS = [
    (-REACH, -30, REACH, -26.6),
    (-REACH, 34, REACH, 37.6),
    (-REACH, 58, 20, 60.6),
    (18, 37.6, 20.8, 150),
    (-52, 37.6, -49.4, 150),
]
ROADS += [(x - 2.3, near, x + 2.3, far) for x in BRIDGES for near, far in ((-80, -42), (57, 150))]
APRONS = [(-52, -27.4, 16, -13.4), (-52, 22, -12, 34), (38, 3, 66, 7)]
LAWNS = [(-64, -7.6, -46, 5.8), (-62, 24, -53, 33), (-11, 24, -1, 33)]
PONDS = [(46, -20, 8, 3.8), (54, 27.5, 6, 3.4)]  # middle and radii
PATHS = [
    [(-90, -6), (-66, -7.6), (-44, -7.2), (-20, -6.8), (-8, -6), (2, -5), (12, -4.6), (26, -4.6), (48, -3), (70, -4)],
    [(-44, -7), (-43.6, 0), (-43, 6.3), (-20, 6.3), (-8, 5.8), (2, 3.4)],
    [(-53, -7.4), (-53, -1.6)],
    [(-43.6, -0.8), (-52, -0.8)],
    [(-2, 11.8), (8, 10.5), (20, 8), (27, 4.2), (38, 3.4)],
    [(22, -26.6), (24, -20), (31, -15.5), (44, -14.4), (62, -15), (70, -26.6)],
    [(8, 34), (12, 27), (24, 23), (40, 22), (62, 22.5), (70, 34)],
]
FIELDS = [
    (-REACH, -80, REACH, -42),
    (24, 49, REACH, 150),
    (-REACH, 84, 16, 150),
    (94, 22, REACH, 33),
    (94, -25, REACH, -15),
    (-REACH, -25, -106, -15),
    (94, -7, REACH, 11),
    (24, -42, REACH, -32),
    (-REACH, -42, -60, -32),
]


@dataclass
class Prop:
    model: str
    x: float
    z: float
    turn: float = 0
    y: float = GROUND
    scale: float = 1
    shade: float = 0  # radius of the darker ground round it


@cache
def tracks():
    """The player's tracks by name, each as its control points (x, z)."""
    text = re.sub(r"//.*", "", (TEMPLATES / "tracks.json").read_text())
    return {
        t["name"]: [(p["position"][0], p["position"][2]) for p in t["children"]] for t in json.loads(text)["children"]
    }


def z_on(line, x):
    return float(numpy.interp(x, *zip(*line)))


def several(model, places, **settings):
    """Places are (x, z) or (x, z, turn). A model without a folder is one of the yard's."""
    return [Prop(model if "/" in model else f"yard/yard_{model}", *place, **settings) for place in places]


def steps(start, end, step):
    return [start + i * step for i in range(int((end - start) / step) + 1)]


def crowd(chance, places, y=GROUND):
    return [Prop(f"yard/yard_travellers_{chance.randint(1, 8)}", x, z, chance.uniform(0, 360), y) for x, z in places]


def station(chance):
    props = []
    for z, start, end, roofed in ((11.85, -68.5, -6, (-47, -34.5)), (21.15, -68.5, -6, (-47, -47))):
        props += several("station/platform", [(x, z, 90) for x in steps(start, end - 1, 12.5)], y=0)
        props += several("station/platform_ramp", [(end, z, 90), (start, z, -90)], y=0)
        props += several("canopy", [(x, z) for x in steps(*roofed, 12.5)], y=PLATFORM)
        props += several("station/lamp_post", [(x, z + 0.3) for x in (-65, -25, -13.5)], y=PLATFORM)
        props += several("station/bench", [(x, z + 0.5, 180) for x in (-26.5, -23, -15.5)], y=PLATFORM, scale=1.3)
        props += crowd(
            chance,
            [
                (x + chance.uniform(-0.6, 0.6), z + chance.uniform(-0.9, 0.3))
                for x in steps(-27, -11, 2.6) + [-63, -52, -46, -39, -33]
            ],
            PLATFORM,
        )
    props += several("name_board", [(-8.6, 12.1), (-66.4, 12.1), (-8.6, 21.6)], y=PLATFORM)
    props += several("station/tea_stall", [(-19.4, 12.7, 180)], y=PLATFORM, scale=1.3)
    props += several("porters", [(-11.8, 11, 40), (-36, 20.6)], y=PLATFORM)
    props += several("station/footbridge", [(-55, 21.15, 90)], y=-0.04, scale=1.114)
    props += several("station/station_building", [(-32, 25.6, 180)], y=0.1, scale=1.35) + several(
        "name_plate", [(-32, 25.6)], y=0.1, scale=1.35
    )
    props += several("fence", [(x, 23.1) for x in (-65.4, -59.1, -52.9, -46.6, -43, -21, -15.4, -9.1)], y=PLATFORM)
    props += several("village/auto_rickshaw", [(x, 30.5, 20) for x in steps(-22, -15, 1.4)])
    props += several("town/car_white", [(-47, 26.5), (-15, 26, 90)]) + several(
        "town/car_yellow", [(-45.4, 26.4), (-48.8, 26.6)]
    )
    props += several("village/bus", [(-45, 32.4, 90)]) + crowd(chance, [(-42, 30.5), (-19, 27), (-23, 32.5), (-49, 30)])
    props += several("flower_bed", [(-57.5, 26), (-6, 26), (-57.5, 31), (-6, 31)])
    props += several("nature/gulmohar", [(-3, 28.5), (-60.5, 28.5, 70)], scale=1.25, shade=2.5)
    return props + several(
        "nature/coconut_palm", [(-10, 25), (-10, 32, 90), (-54, 25, 200), (-54, 32, 30)], scale=1.2, shade=1
    )


def sidings(chance):
    props = several(
        "buffer_stop", [(-40, z, -90) for z in (-3.6, 0, 3.6)] + [(64, 0, 90), (-130, 9, -90), (82, 7.8, 90)], y=0
    )
    props += several("semaphore", [(1, 12.6, -70), (-76, 11.6, -70), (74, 20.3, -70)])
    props += several("lamp", [(x, -8.2) for x in (-22, -6, 28, 56)] + [(14, 11.5), (68, 3), (-44.5, -6.4)])
    props += several("office", [(-55, 0.5)], shade=4.6) + several(
        "flower_bed", [(-56.4, -4.6), (-51, -3.6, 90), (-48.8, 2.4, 90)]
    )
    props += several(
        "hedge",
        [(-46.4, z, 90) for z in (-4.8, 3.2)]
        + [(x, z) for x in (-61.6, -57.1, -48.6) for z in (-7.3, 5.5)]
        + [(-63.7, z, 90) for z in (-4.8, 3.2)],
    )
    props += several("nature/gulmohar", [(-61, -3.5)], shade=2.4) + several(
        "nature/banana", [(-61.5, 2.6), (-60.4, 3.6, 80), (-48.4, -5.4, 30)], scale=1.2, shade=0.8
    )
    props += several("rodding", [(x, -3.5) for x in (3.9, 8.9, 13.9)]) + several("rodding", [(9, -5.4, 90)], scale=0.7)
    props += several("hut", [(-13.5, -7.8), (21, 11), (-72, 1), (60, -5.6)], shade=1.7)
    props += several(
        "sleepers",
        [
            (-33, -8.2),
            (-31.2, -8.1, 8),
            (17.6, 11.3),
            (-76, 2),
            (-78, 1.6, 10),
            (-76.4, -0.4),
            (52, -5.5),
            (50, -5.8, 12),
        ],
        shade=1.1,
    )
    props += several("spare_rails", [(-26.5, -8.3), (12, 12.2), (-78, -3.4), (-78, 4.6), (45, -7.6)])
    props += several("drums", [(-11, -8.2), (23.4, 11.2), (57.6, -6), (-42.5, -8.2)], shade=0.9)
    props += several("cable_drums", [(-2, -7.8), (-84, 1)]) + several("stone", [(-69, -4.4), (30.5, -6.8)])
    props += several("gang", [(-17, -7.6), (15, 9.4), (-74, -2.4), (48, -4.4)])
    return (
        props
        + several("village/cow", [(24, -7.4, 70), (5, 11.4, 250)], scale=1.25)
        + several("village/cow_brown", [(25.6, -6.6, 130)], scale=1.25)
    )


def depot(chance):
    props = several("turntable", [(33, 7.8)]) + several("engine_shed", [(54, 7.8)])
    props += several("vehicles/wdp4", [(44.5, 7.8, -90)], y=0) + several("vehicles/wagon_brake", [(76, 7.8, 90)], y=0)
    props += several("wheelsets", [(41, 4.4), (49.5, 4.2), (69, 11)]) + several(
        "drums", [(44.6, 4.3), (62, 4.2), (63.6, 4.6)]
    )
    props += several("works/oil_tank", [(39.5, 11.4), (43, 11.4)], scale=0.28, shade=1.8) + several("gang", [(52.4, 4)])
    # A coal train waits at the signal on the far line.
    props += several("vehicles/wdg4", [(65.5, 18.3, 90)], y=0) + several(
        "vehicles/wagon_brake", [(22.25, 18.3, 90)], y=0
    )
    wagons = [(x, 18.3, 90) for x in steps(29.15, 57, 6.9)]
    props += several("vehicles/wagon_open", wagons, y=0) + several("payloads/load_coal", wagons, y=0.65)
    return props + several("sand", [(26.6, 11.2)]) + several("coal", [(66.5, 11.4)])


def goods_yard(chance):
    props = several("goods_shed", [(-34, -15.6)])
    props += several("crane", [(-23, -15.5, 120)], y=DOCK) + several(
        "crates", [(-25.6, -13.6), (-40, -18.2, 180)], y=DOCK
    )
    props += several("sacks", [(-26, -17.4), (-44, -18.3), (-33, -18.3), (-23, -13.2)], y=DOCK) + several(
        "porters", [(-30, -18.4), (-36, -18.4, 70)], y=DOCK
    )
    props += several(
        "lorry", [(-42, -21.3, 180), (-35, -21.3, 176), (-28, -21.4, 184), (-3, -22.4, 70), (9, -23.5, -80)], shade=1.3
    )
    props += (
        several("tarpaulin", [(-14, -15.6), (-14, -18.6)])
        + several("tarpaulin_tan", [(-9.6, -15.6)])
        + several("sacks", [(-9.8, -18.4), (-7, -18.8, 80)])
    )
    props += several("logs", [(-3, -15.2), (1.4, -15.4), (-1, -17.8, 4)], shade=1.8) + several(
        "crates", [(5.6, -18.6), (-18, -23, 50), (-50, -16)]
    )
    props += several("tarpaulin_tan", [(11, -15.4), (11.4, -18, 3)]) + several(
        "drums", [(14, -20), (12.4, -20.4), (-49.6, -19)]
    )
    props += several("village/bullock_cart", [(-12, -22.6, 110)], scale=1.2) + several(
        "porters", [(-8, -21), (4, -20.6, 90)]
    )
    props += (
        several("coal", [(-56, -15.4), (-60, -15.4)])
        + several("sand", [(-64, -15.4)])
        + several("stone", [(-68, -15.4)])
    )
    props += (
        several("hut", [(-54.6, -22.6)], shade=1.7)
        + several("logs", [(-67.6, -21.4, 10)])
        + several("gang", [(-63, -18.4)])
    )
    props += (
        several("crates", [(-47, -23.6, 20), (-22.6, -20.6), (2, -23.6, 70)])
        + several("cable_drums", [(-14.4, -24.4)])
        + several("village/auto_rickshaw", [(-50, -24, 60)])
    )
    return (
        props
        + several("lorry", [(-60, -20.5, 150)])
        + several("town/railway_wall", [(x, -25.8) for x in (-90, -77.5, -65, -33, -20.5, 8)], y=0)
    )


def town(chance):
    props = several("town/railway_wall", [(x, 21.4) for x in steps(8, 60, 12.5) + [-90, -79]], y=0)
    shops = (
        "village/shop_row",
        "village/house_pink",
        "village/shop_row",
        "village/house_turquoise",
        "village/house_yellow",
        "village/house_tiled",
    )
    x = -92
    while x < 80:
        model = chance.choice(shops if x < 16 else shops[3:] + ("village/house_tiled", "village/hut"))
        width = 8 if model.endswith("row") else 5.4
        if not any(left - width < x < right for left, near, right, far in ROADS if near == 37.6):
            props.append(Prop(model, x + width / 2, 41 + chance.uniform(0, 0.8), 180, shade=width / 2))
        x += width + (chance.uniform(0, 0.6) if x < 16 else chance.uniform(1, 6))
    kinds = [f"town/terrace_{kind}" for kind in ("pastel_1", "pastel_2", "pastel_4", "brick_1", "sand_1", "sand_2")]
    for z in (52.5, 65.5, 77):
        for x in (-133, -114, -83, -63, -38, -18, 4):
            props.append(
                Prop(chance.choice(kinds), x + chance.uniform(-0.6, 0.6), z + chance.uniform(-0.6, 0.6), 180, shade=6)
            )
    for x in (-138, -128, -118, -110, -54, -46, -39, -24, -16, -8, 3, 11, 18):
        props.append(
            Prop(
                chance.choice(shops[3:] + ("village/hut",)),
                x,
                -35 + chance.uniform(-1, 1) if x > -100 else 28,
                chance.choice((0, 180)),
                shade=2.8,
            )
        )
    props += several("village/temple", [(41, 28.5, -90)], shade=4.5) + several(
        "nature/banyan", [(26, 29)], scale=1.3, shade=4.5
    )
    props += several(
        "village/house_tiled",
        [(6, 27, 180), (66, 27.5, 160), (-72, 27, 180), (-82, 28, 170), (76, -20, 180)],
        shade=2.8,
    )
    props += several("village/hut", [(17, 29.5, 180), (74, 29), (33, -22, 200)], shade=2.2) + several(
        "works/haystack", [(29.5, -22.5), (28, -20.8), (70.5, 25), (20, 27)], shade=1.2
    )
    props += several("village/cow", [(36.5, -17.4, 100), (57, -17.6, 250), (22, 24.6, 80)], scale=1.25) + several(
        "village/cow_brown", [(55.6, -22.6, 300), (35, -18.6, 40)], scale=1.25
    )
    props += several("works/fishing_boat", [(43, -19.6, 70)], y=-0.15, scale=0.7) + several(
        "nature/rocks", [(52.6, -17.2, 30), (39, -22.4, 200)], scale=0.8
    )
    props += several("village/goat", [(60, -20, 20), (61, -21, 100), (59.4, -21.6, 200)], scale=1.25)
    props += crowd(
        chance, [(x + chance.uniform(-3, 3), 38.4) for x in steps(-84, 14, 9)] + [(35, 25), (44, 23.4), (26, -17.4)]
    )
    traffic = ("town/car_white", "town/car_red", "town/car_yellow", "yard/yard_lorry", "village/auto_rickshaw")
    for z, turn in ((-29.1, -90), (-27.5, 90), (34.9, -90), (36.7, 90)):
        props += [Prop(chance.choice(traffic), x + chance.uniform(-11, 11), z, turn) for x in steps(-130, 130, 32)]
    for x in BRIDGES:
        props += (
            several("lineside/road_bridge", [(x, 7.5, 90)], y=0)
            + several("village/bus", [(x - 1.1, 3)], y=5.1)
            + several("town/car_red", [(x - 1.1, 14)], y=5.1)
        )
        props += several("lorry", [(x + 1.1, 9, 180)], y=5.1) + several(
            "village/auto_rickshaw", [(x + 1.2, -1, 180)], y=5.1
        )
    return props


def within(rectangles, x, z, margin=0):
    return any(
        left - margin < x < right + margin and near - margin < z < far + margin for left, near, right, far in rectangles
    )


def plants(chance, built):
    """Trees in groves wherever there is room and the camera can see them, and shrubs along the railway's edges."""
    railway = [
        (-REACH, -14, REACH, -8),
        (-REACH, 11.7, REACH, 21.3),
        (-134, -9, 92, 12.5),
        (-72, 20, 0, 24),
        (-72, -26, 17, -13),
    ]
    taken = (
        ROADS
        + APRONS
        + LAWNS
        + railway
        + [(x - a, z - b, x + a, z + b) for x, z, a, b in PONDS]
        + [(x - 3, -45, x + 3, 60) for x in BRIDGES]
    )
    taken += [(p.x - 9, p.z - 3.3, p.x + 9, p.z + 3.3) for p in built if "terrace" in p.model]
    solid = [p for p in built if "terrace" not in p.model]
    kinds = (
        "mango",
        "neem",
        "neem",
        "mango",
        "forest_tree",
        "babul",
        "coconut_palm",
        "coconut_palm",
        "palmyra",
        "mango",
        "neem",
        "forest_tree",
        "banana",
    )
    props = []
    for _ in range(2600):
        x, z = chance.uniform(-140, 150), chance.uniform(-46, 90)
        grove = math.sin(x * 0.13 + 1) * math.sin(z * 0.17) + 0.5 * math.sin(x * 0.31 + z * 0.2)
        odds = 0.035 if within(FIELDS, x, z, -1.5) else 0.95 if grove > -0.1 else 0.12
        if (
            chance.random() > odds
            or within(taken, x, z, 1.2)
            or any(math.hypot(p.x - x, p.z - z) < max(p.shade, 1) + 1.1 for p in solid + props)
        ):
            continue
        in_front = -50 < x < 75 and -24 < z < 0  # where a tall tree would hide the tracks from the lowest camera
        kind = chance.choice(("mango", "neem", "banana") if in_front else kinds)
        scale = chance.uniform(0.7, 0.9) if kind == "forest_tree" else chance.uniform(1.05, 1.5)
        props.append(
            Prop(f"nature/{kind}", x, z, chance.uniform(0, 360), scale=scale, shade=1.1 if "palm" in kind else 2.2)
        )
    props += several(
        "nature/neem",
        [(-88, -1), (-92, -5, 80), (-110, -2), (-118, 1, 40), (-126, -4), (73, -5), (79, -3, 120)],
        scale=1.2,
        shade=2.2,
    )
    for z, start, end in (
        (-13.8, 18, 84),
        (-8.6, -96, -46),
        (-8.6, 34, 84),
        (22.2, 0, 84),
        (20.6, 0, 84),
        (12.6, 0, 12),
        (6.4, -96, -64),
        (-25, 18, 84),
        (32.8, 0, 84),
    ):
        for x in steps(start, end, 2.3):
            if chance.random() < 0.42 and not any(math.hypot(p.x - x, p.z - z) < 2.4 for p in solid):
                props.append(
                    Prop(
                        "nature/shrub",
                        x,
                        z + chance.uniform(-0.3, 0.3),
                        chance.uniform(0, 360),
                        scale=chance.uniform(0.9, 1.7),
                        shade=0.7,
                    )
                )
    lines = list(tracks().values()) + [SHED_ROAD] + [[(-REACH, z), (REACH, z)] for z in THROUGH_LINES]
    for _ in range(620):
        x, z = chance.uniform(-96, 84), chance.uniform(-14, 21)
        on_track = any(line[0][0] - 3 < x < line[-1][0] + 3 and abs(z_on(line, x) - z) < 2.2 for line in lines)
        if not (
            on_track
            or within(
                APRONS
                + LAWNS
                + [
                    (-74, 9, 0, 24),
                    (28, 3, 64, 12),
                    (-2, -4, 23, -2),
                    (6, -9, 15, -5),
                    (-71, -18, -52, -13),
                    (37, -8, 41, -5),
                ],
                x,
                z,
                1,
            )
            or any(math.hypot(p.x - x, p.z - z) < 1.8 for p in solid + props)
        ):
            model, shade = ("nature/shrub", 0.6) if chance.random() < 0.25 else ("yard/yard_weeds", 0)
            props.append(
                Prop(
                    model,
                    x,
                    z,
                    chance.uniform(-30, 30) + chance.choice((0, 180)),
                    scale=chance.uniform(0.8, 1.2),
                    shade=shade,
                )
            )
    return props


@cache
def props():
    """By the part of the yard that they belong to."""
    parts = {
        part.__name__.replace("_", " "): part(random.Random(part.__name__))
        for part in (station, sidings, depot, goods_yard, town)
    }
    return {**parts, "plants": plants(random.Random(1), sum(parts.values(), []))}


@kit.model
def yard_props(m):
    def entry(number, prop):
        fields = {
            "name": f"{prop.model.split('/')[1].removeprefix('yard_')} {number}",
            "base": f"models/{prop.model}.glb",
        }
        fields["position"] = [round(prop.x, 2), prop.y, round(prop.z, 2)]
        fields |= {"angles": [0, round(prop.turn), 0]} if prop.turn else {}
        fields |= {"scale": round(prop.scale, 2)} if prop.scale != 1 else {}
        return "      " + json.dumps(fields)

    groups = [
        f'    {{ "name": "{name}", "children": [\n'
        + ",\n".join(entry(*item) for item in enumerate(group, 1))
        + "\n    ] }"
        for name, group in props().items()
    ]
    path = TEMPLATES / "scenery" / "props.json"
    path.parent.mkdir(exist_ok=True)
    path.write_text(
        '// Written by `tools/make-art yard_props` from tools/art/yard/plan.py.\n{\n  "children": [\n'
        + ",\n".join(groups)
        + "\n  ]\n}\n"
    )
    return True
