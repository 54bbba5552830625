"""Rain, thunder and wind, all around the listener."""

import numpy as np

import kit
from kit import band, peak, sound


@sound("weather/rain", level=-30, loop=True)
def rain():
    """A veil of countless drops, and in front of it the single ones that fall near."""
    seconds = 4.8
    veil = kit.noise(seconds, lambda f: band(450, 4500, 1)(f) * f**-0.45, channels=2)
    veil *= 1 + 0.08 * kit.wander(seconds, 4)
    for _ in range(900):
        pitch = kit.chance.lognormal(np.log(2600), 0.5)
        drop = kit.struck(0.03, [(min(pitch, 9000), 1, kit.chance.uniform(0.001, 0.005))])
        loud = kit.chance.pareto(2.2) * 0.5
        kit.put(
            veil, kit.pan(min(loud, 4) * drop, kit.chance.uniform(-1, 1)), kit.chance.uniform(0, seconds), ring=True
        )
    return veil


@sound("weather/wind", level=-20, loop=True)
def wind():
    seconds = 12
    result = np.zeros((2, kit.count(seconds)))
    for centre, width in [(180, 0.9), (420, 0.35), (660, 0.25), (1100, 0.6)]:
        gusts = 0.2 + np.clip(0.5 + 0.6 * kit.wander(seconds, 0.7), 0, None) ** 1.5
        result += kit.noise(seconds, peak(centre, width), channels=2) * gusts * (180 / centre) ** 0.5
    return result


def thunder(distance, strokes):
    """Each stroke cracks near by and rolls on from farther away; distance takes the crack."""
    seconds = 7
    result = np.zeros((2, kit.count(seconds)))
    for at, loud in strokes:
        t = kit.time(seconds - at)
        for curve, rise, decay, share in [
            (band(700, 6000 / distance, 1), 0.004, 0.16, 1.2 / distance**2),
            (band(120, 900 / distance, 1), 0.02, 0.6, 0.9 / distance),
            (band(25, 160, 1), 0.09, 1.9, 1.3),
        ]:
            rumble = kit.noise(seconds - at, curve, channels=2)
            rolls = 0.3 + np.clip(0.5 + 0.6 * kit.wander(seconds - at, 4), 0, None)
            kit.put(result, loud * share * rumble * rolls * (1 - np.exp(-t / rise)) * np.exp(-t / decay), at)
    return kit.fade(result, 0.002, 2.5)


@sound("weather/thunder_near", level=-11)
def thunder_near():
    return thunder(1, [(0, 1), (0.09, 0.7), (0.35, 0.9), (1.1, 0.35)])


@sound("weather/thunder_far", level=-17)
def thunder_far():
    return thunder(3.5, [(0, 0.6), (0.5, 1), (1.6, 0.7), (2.6, 0.4)])


@sound("weather/thunder_rolling", level=-14)
def thunder_rolling():
    return thunder(1.9, [(0, 0.5), (0.4, 1), (0.8, 0.5), (1.5, 0.8), (2.4, 0.5)])
