"""Where everything lies on the map of the third season. The land, its picture and the tracks are made from this plan:
after a change, make `map_land` and `map_tracks`.

The map is in the world's units and looks inland from the sea: x runs from the north (left) to the south, z away from the
camera. Level land lies at 1, the sea at 0."""

import math

import numpy

PLAIN = 1.0
ACROSS, ALONG = (-230, 230), (-90, 176)  # the land's edges


def curve(points, step=1.0):
    """A smooth line through points of any dimension, as many short ones."""
    points = [numpy.array(p, float) for p in points]
    points = [2 * points[0] - points[1], *points, 2 * points[-1] - points[-2]]
    line = []
    for before, a, b, after in zip(points, points[1:], points[2:], points[3:]):
        count = max(1, round(float(numpy.linalg.norm(b - a)) / step))
        for i in range(count):
            t = i / count
            line.append(
                a
                + t * (b - before) / 2
                + t * t * (before - 2.5 * a + 2 * b - after / 2)
                + t**3 * (1.5 * (a - b) + (after - before) / 2)
            )
    return numpy.array([*line, points[-2]])


# The shore, from left to right; the sea lies below it.
COAST = curve(
    [(-230, 30), (-150, 18), (-118, 9), (-96, 11), (-78, 5), (-58, 1), (-44, 5), (-30, 8), (-12, 5), (4, 1), (20, 4),
     (30, 9), (37, 10), (44, 6), (54, 2), (68, 5), (78, 3), (92, -3), (108, -1), (124, 8), (160, 14), (230, 24)]
)  # fmt: skip

# Middle and radii.
ISLANDS = [(-38, -6, 7.5, 3.6), (-27.5, -8, 3, 1.9)]

# Water that flows from the dam into the sea, with its height.
RIVER = curve(
    [(23, 0.9, 66), (25, 0.85, 60), (31, 0.8, 52), (35, 0.75, 44), (31, 0.7, 35), (34, 0.6, 26), (40, 0.4, 18),
     (38, 0.1, 10), (37, 0, 2)]
)  # fmt: skip
RIVER_WIDTH = 3.4
LAKE = (22, 80, 17, 8.5, 6.2)  # middle, radii and height of the water behind the dam
DAM = (23, 68.5)

# The railway, with its heights: a ring of two lines that meet at both ends.
SOUTH, NORTH = (101, 1.4, 36), (-98, 1.4, 35)
MAIN_LINE = [
    SOUTH, (101, 1.35, 27), (97, 1.3, 19.5), (89, 1.3, 16), (78, 1.3, 15.5), (68, 1.3, 15.5), (56, 1.35, 17.2), (47, 1.5, 18.4),
    (33, 1.5, 18.4), (23, 1.3, 18), (12, 1.3, 18.6), (0, 1.3, 21.6), (-9, 1.3, 22.9), (-18, 1.3, 23), (-28, 1.3, 22.4), (-36, 1.3, 20),
    (-48, 1.3, 17), (-60, 1.3, 16), (-72, 1.3, 16), (-86, 1.3, 19), (-95, 1.35, 26), NORTH,
]  # fmt: skip
WORKS_LINE = [
    SOUTH, (100.5, 1.6, 45), (97, 1.9, 52.5), (90, 2.1, 56.3), (79, 2.1, 57.2), (67, 2.1, 55.8), (55, 2.1, 52), (43, 2.2, 50.2), (34, 2.5, 52),
    (22, 2.7, 55), (10, 2.8, 56), (-2, 2.7, 53.6), (-10, 2.5, 52.3), (-18, 2.4, 52), (-26, 2.3, 51.8), (-36, 2.1, 50), (-48, 1.8, 47),
    (-60, 1.6, 46), (-74, 1.5, 46), (-88, 1.45, 44), (-95.5, 1.4, 40.5), NORTH,
]  # fmt: skip

# Salt is won from the sea here: left, near, right, far.
SALT_PANS = (-108, 16, -94, 23)

# Each at its line.
STATIONS = {
    "Surat": (73, 15.5),
    "Bharuch": (18, 18),
    "Vadodarajn": (-18, 23),
    "Anand": (-66, 16),
    "MM_Quarry": (79, 57),
    "MM_Cement_Factory": (49, 50.5),
    "MM_Dam": (10, 56),
    "MM_Statue_Of_Unity": (-18, 52),
    "MM_Stadium": (-66, 46),
}

# Level ground: middle, radii, height.
TOWNS = {
    "Surat": (74, 23.5, 19, 10, 1.1),
    "Bharuch": (16.5, 25.5, 10.5, 7.5, 1.1),
    "Vadodarajn": (-18, 32, 15, 8, 1.1),
    "Anand": (-66, 23, 13, 7, 1.1),
    "MM_Quarry": (80, 60.5, 9, 3.2, 2.0),
    "MM_Cement_Factory": (51, 56, 9, 5, 2.0),
    "MM_Dam": (9, 60, 6, 3, 2.6),
    "MM_Statue_Of_Unity": (-18, 57, 7, 4, 2.4),
    "MM_Stadium": (-66, 53, 13, 7.5, 1.5),
}

# Meadows with animals: level areas one above the other (middle, size, height above the plain, width of the slope). The game
# knows the same heights (templates/map/meadows.json).
MEADOWS = [(-40, 37, 17, 7, 0.7, 4), (-41, 37.5, 7, 3, 1.5, 3.5), (69, 38, 15, 6, 0.9, 4), (70, 38.5, 6, 2.5, 2.0, 3.5)]

ROADS = [
    curve([(120, 27), (104, 24), (90, 24), (76, 26), (62, 25), (50, 25.5), (40, 26), (30, 26), (17, 27), (4, 28), (-8, 31),
           (-20, 34), (-34, 30), (-48, 25), (-64, 25), (-82, 28), (-104, 24), (-130, 27)]),
    curve([(50, 25.5), (55, 33), (56, 41), (59, 47), (64, 50.5), (66, 55.5), (66, 60)]),
    curve([(-20, 34), (-21, 42), (-16, 47), (-6, 49), (1, 51), (3, 55), (3, 60)]),
    curve([(-64, 25), (-60, 33), (-65, 40), (-75, 42), (-77.5, 46), (-77.5, 51)]),
]  # fmt: skip
ROAD_WIDTH = 1.5


# Towards the sun, as scenes/map.json sets it. The picture of the land holds the shadows of all that stands on it.
SUN = (-0.706, 0.604, -0.37)


def away_from(line, x, z):
    """The distance to a line of (x, ..., z), and the line's height there if it has one."""
    x, z = numpy.asarray(x, float), numpy.asarray(z, float)
    nearest, height = numpy.full(x.shape, math.inf), numpy.zeros(x.shape)
    for a, b in zip(line, line[1:]):
        along = b - a
        length = along[0] ** 2 + along[-1] ** 2
        t = numpy.clip(((x - a[0]) * along[0] + (z - a[-1]) * along[-1]) / max(length, 1e-9), 0, 1)
        distance = numpy.hypot(x - a[0] - t * along[0], z - a[-1] - t * along[-1])
        closer = distance < nearest
        nearest = numpy.where(closer, distance, nearest)
        if len(a) == 3:
            height = numpy.where(closer, a[1] + t * along[1], height)
    return nearest, height
