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


@sound("missions/winch", level=-14, loop=True, quality=1)
def winch():
    """An electric motor hauls something heavy up a ramp: gears, and a rope that creaks."""
    seconds = 4
    time = kit.time(seconds)
    strain = 1 + 0.15 * np.sin(2 * np.pi * 0.5 * time)
    gears = sum(np.sin(2 * np.pi * pitch * time + n) / (1 + 0.6 * n) for n, pitch in enumerate((148, 296, 444, 890, 1335)))
    result = 0.3 * strain * gears / np.abs(gears).max()
    rumble = kit.noise(seconds, kit.total(band(60, 500, 1), peak(760, 0.4, 0.6)))
    result += 0.35 * rumble / np.abs(rumble).max()
    for at in np.arange(0, seconds - 0.01, 0.25):  # the pawl
        kit.put(result, kit.struck(0.08, [(1150, 0.25, 0.012), (2600, 0.1, 0.006)]) * kit.chance.uniform(0.7, 1), at, ring=True)
    for at in (0.7, 2.1, 3.3):
        creak = kit.noise(0.5, peak(kit.chance.uniform(420, 700), 0.06)) * (1 + 0.8 * kit.wander(0.5, 40))
        kit.put(result, 0.2 * kit.fade(creak / np.abs(creak).max(), 0.15, 0.3), at, ring=True)
    return kit.room(result, 0.5, 0.12, ring=True)


@sound("places/workshop", level=-14, loop=True, quality=1)
def workshop():
    """A yard where bats are made: planes, a mallet, and a band saw behind the wall."""
    seconds = 9
    time = kit.time(seconds)
    blade = kit.noise(seconds, kit.total(band(300, 1800, 1), peak(1240, 0.04, 1.5))) * (1 + 0.5 * kit.wander(seconds, 2))
    result = 0.16 * blade / np.abs(blade).max() * (1 + 0.4 * np.sin(2 * np.pi * time / 3))
    for at in np.arange(0, seconds - 0.01, 0.9):
        stroke = kit.noise(0.55, band(900, 6000, 1)) * (1 + 0.5 * kit.wander(0.55, 60))
        kit.put(result, 0.5 * kit.fade(stroke / np.abs(stroke).max(), 0.2, 0.2) * kit.chance.uniform(0.7, 1), at, ring=True)
    for first in (1.4, 4.6, 7.3):
        for tap in range(4):
            knock = kit.struck(0.15, [(330, 1, 0.03), (820, 0.6, 0.018), (1650, 0.25, 0.008)])
            kit.put(result, 0.5 * knock * kit.chance.uniform(0.7, 1), first + 0.36 * tap, ring=True)
    return kit.room(result, 0.6, 0.18, ring=True)


@sound("missions/wagon_door", level=-16)
def wagon_door():
    """A heavy steel door on rusty rollers; it stops after 1.5 s."""
    seconds = 2.1
    result = kit.silence(seconds)
    rumble = kit.noise(1.5, kit.total(band(70, 900, 1), peak(240, 0.2, 2), peak(1250, 0.05, 0.5)))
    kit.put(result, 0.4 * kit.fade(rumble / np.abs(rumble).max(), 0.1, 0.15) * (1 + 0.3 * kit.wander(1.5, 9)), 0)
    for at in np.arange(0.05, 1.45, 0.13):
        roller = kit.struck(0.1, [(430, 1, 0.02), (1160, 0.5, 0.012)])
        kit.put(result, 0.3 * roller * kit.chance.uniform(0.5, 1), at + kit.chance.uniform(0, 0.03))
    kit.put(result, kit.struck(0.6, [(170, 1, 0.12), (415, 0.8, 0.09), (980, 0.4, 0.05)]), 1.48)
    return kit.room(result, 0.3, 0.12)


@sound("missions/plank", level=-17)
def plank():
    """Boards that scrape over paving and come to lie."""
    result = kit.silence(1.9)
    scrape = kit.noise(1.4, band(300, 3200, 1)) * (1 + 0.6 * kit.wander(1.4, 14))
    kit.put(result, 0.25 * kit.fade(scrape / np.abs(scrape).max(), 0.1, 0.1), 0)
    for at, blow in ((1.4, 1), (1.52, 0.5)):
        kit.put(result, blow * kit.struck(0.3, [(120, 1, 0.06), (265, 0.7, 0.04), (610, 0.3, 0.02)]), at)
    return result
