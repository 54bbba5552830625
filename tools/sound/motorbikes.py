"""One large cylinder: every stroke can be counted while the bike stands."""

import numpy as np

import kit
from kit import band, peak, sound


def stroke(depth, length=0.16):
    thump = kit.struck(length, [(52 * depth, 1, 0.05), (98 * depth, 0.9, 0.04), (171 * depth, 0.6, 0.025), (410, 0.25, 0.012), (930, 0.1, 0.006)])
    puff = kit.noise(length, band(90, 900, 1))
    puff *= 0.5 / np.abs(puff).max() * np.exp(-kit.time(length) / 0.02)
    return thump / np.abs(thump).max() + puff


def strokes(seconds, a_second, unevenness, depth=1.0):
    result = kit.noise(seconds, kit.total(band(80, 700, 2), peak(230, 0.3, 1)))
    result *= 0.09 / np.abs(result).max()
    for i in range(round(seconds * a_second)):
        strength = kit.chance.uniform(1 - unevenness, 1) * (1 if i % 2 else 0.86)
        kit.put(result, strength * stroke(depth), i / a_second, ring=True)
    return result


@sound("missions/motorbike_idle", level=-19, loop=True, quality=1)
def motorbike_idle():
    return strokes(3, 9, 0.3)


@sound("missions/motorbike_running", level=-17, loop=True, quality=1)
def motorbike_running():
    return strokes(2, 27, 0.15, 1.25)


@sound("missions/motorbike_start", level=-17, quality=1)
def motorbike_start():
    """A kick, two coughs, and it runs."""
    result = kit.silence(1.35)
    kit.put(result, 0.35 * kit.struck(0.1, [(640, 1, 0.015), (1500, 0.6, 0.008)]), 0.02)
    at = 0.12
    for gap in (0.2, 0.17, 0.1, 0.08, 0.07, 0.065, 0.06, 0.06, 0.065, 0.07, 0.08, 0.09, 0.1):
        kit.put(result, (0.45 if at < 0.45 else 1.0) * stroke(1.1), at)
        at += gap
    return result
