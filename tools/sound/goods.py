"""What loads goods: diggers, and stone that falls into wagons."""

import numpy as np

import kit
from kit import band, peak, sound


@sound("missions/digger", level=-20, loop=True, quality=1)
def digger():
    """A slow diesel: one stroke of noise after the other, over a hum."""
    seconds = 3
    result = 0.35 * kit.noise(seconds, kit.total(band(45, 420, 2), peak(92, 0.2, 2)))
    result /= np.abs(result).max()
    for at in np.arange(0, seconds - 0.001, 1 / 16):
        stroke = kit.struck(0.12, [(62, 1, 0.03), (124, 0.7, 0.02), (310, 0.25, 0.012)])
        kit.put(result, stroke * kit.chance.uniform(0.75, 1), at, ring=True)
    return result


@sound("missions/stone_pours", level=-17, loop=True, quality=1)
def stone_pours():
    seconds = 4
    result = kit.noise(seconds, band(250, 5200, 1)) * (1 + 0.25 * kit.wander(seconds, 4))
    result *= 0.5 / np.abs(result).max()
    for at in kit.chance.uniform(0, seconds, 90):
        stone = kit.struck(0.1, [(kit.chance.uniform(500, 2200), 1, 0.02), (180, 0.8, 0.03)])
        kit.put(result, 0.3 * stone * kit.chance.uniform(0.3, 1), at, ring=True)
    return result
