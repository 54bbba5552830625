"""A village cricket match: willow on leather, a wicket, and those who watch."""

import numpy as np

import kit
from kit import band, peak, sound


def crowd(seconds, rise, fall, people=26):
    """Voices that shout "aah" together, each at a pitch and with a slide of their own."""
    result = kit.silence(seconds)
    t = kit.time(seconds)
    for _ in range(people):
        pitch, near = kit.chance.uniform(150, 460), kit.chance.uniform(0.3, 1)
        slide = 1 + 0.22 * np.exp(-((t - kit.chance.uniform(0.2, 0.7)) ** 2) / 0.3) + 0.012 * kit.wander(seconds, 5)
        phase = 2 * np.pi * np.cumsum(pitch * slide) / kit.RATE
        voice = sum(np.sin(n * phase) / n**0.8 for n in range(1, 9))
        start = kit.chance.uniform(0, 0.25)
        shape = np.clip((t - start) / rise, 0, 1) * np.clip((seconds - t - kit.chance.uniform(0, 0.6)) / fall, 0, 1) ** 1.5
        result += near * voice * shape
    throat = kit.total(peak(760, 0.35), peak(1180, 0.3, 0.8), peak(2600, 0.4, 0.35), band(200, 5000, 1))
    return kit.filtered(result, throat)


def clapping(seconds, people=22):
    result = kit.silence(seconds)
    for _ in range(people):
        clap = kit.noise(0.06, peak(kit.chance.uniform(700, 1900), 0.7))
        clap = kit.fade(clap / np.abs(clap).max(), 0.001, 0.055) * kit.chance.uniform(0.3, 1)
        beat = kit.chance.uniform(0.17, 0.25)
        for at in np.arange(kit.chance.uniform(0.2, 0.7), seconds - 0.6, beat):
            kit.put(result, clap, at + kit.chance.uniform(0, 0.03))
    return result


def loud(samples):
    return samples / np.abs(samples).max()


@sound("missions/bat", level=-11)
def bat():
    """A ball off the middle of the blade."""
    crack = kit.struck(0.35, [(430, 1, 0.035), (910, 0.9, 0.022), (1650, 0.6, 0.012), (3100, 0.35, 0.006)])
    kit.put(crack, 0.5 * loud(kit.fade(kit.noise(0.02, band(900, 7000, 1)), 0, 0.018)), 0)
    return kit.room(crack, 0.5, 0.12)


@sound("missions/six", level=-15, quality=1)
def six():
    """The crowd rises, and two bars of a drum."""
    result = loud(crowd(3.4, 0.35, 1.6)) + 0.5 * loud(clapping(3.4))
    for at in (0.9, 1.15, 1.4, 1.53, 1.65, 1.9):
        kit.put(result, 0.5 * kit.struck(0.4, [(95, 1, 0.09), (190, 0.5, 0.05), (410, 0.3, 0.02)]), at)
    return kit.room(result, 1.0, 0.2)


@sound("missions/wicket", level=-10)
def wicket():
    """Three stumps and two bails."""
    result = kit.silence(1.0)
    for at, pitch, near in [(0, 620, 1), (0.035, 880, 0.8), (0.07, 1240, 0.5), (0.24, 1490, 0.35), (0.36, 1330, 0.3), (0.47, 760, 0.45), (0.58, 820, 0.25)]:
        kit.put(result, near * kit.struck(0.25, [(pitch, 1, 0.03), (pitch * 2.6, 0.5, 0.014), (pitch * 0.5, 0.4, 0.025)]), at)
    return kit.room(result, 0.5, 0.12)


@sound("missions/out", level=-15, quality=1)
def out():
    """One cry, and then everybody claps."""
    result = loud(crowd(4.2, 0.08, 2.4, 34)) + 0.7 * loud(clapping(4.2, 30))
    return kit.room(result, 1.0, 0.2)
