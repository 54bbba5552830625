"""Missions: the walkie-talkie, a level crossing, the emptied brake pipe, a gang at work, and the speed trap."""

import numpy as np

import kit
from kit import band, peak, sound


def beep(frequency, seconds):
    return kit.fade(np.sin(2 * np.pi * frequency * kit.time(seconds)), 0.005, 0.02)


@sound("missions/radio_noise", level=-19)
def radio_noise():
    """The squelch opens, and a call tone follows."""
    result = kit.silence(0.8)
    crackle = kit.noise(0.45, band(500, 3200, 2))
    crackle *= (1 + 0.6 * kit.wander(0.45, 30)) / np.abs(crackle).max()
    kit.put(result, kit.fade(crackle, 0.005, 0.06), 0)
    kit.put(result, 0.35 * beep(1175, 0.09), 0.48)
    kit.put(result, 0.35 * beep(1480, 0.14), 0.58)
    return result


@sound("missions/radio_pop", level=-20)
def radio_pop():
    return kit.struck(0.25, [(1175, 1, 0.05), (1760, 0.5, 0.03)])


@sound("missions/phone", level=-20)
def phone():
    """A telephone rings twice: two bells that take turns."""
    result = kit.silence(2.6)
    for ring in (0, 1.3):
        for stroke in range(14):
            pitch = 1320 if stroke % 2 else 1568
            kit.put(result, kit.struck(0.25, [(pitch, 1, 0.05), (pitch * 2.7, 0.3, 0.02)]), ring + stroke * 0.055)
    return result


@sound("missions/crossing_bell", level=-19, loop=True, quality=1)
def crossing_bell():
    """A hammer on a bronze bell, twice a second."""
    result = kit.silence(2)
    for stroke in range(4):
        bell = kit.struck(1.4, [(740, 1, 0.4), (1490, 0.6, 0.25), (2210, 0.45, 0.12), (3930, 0.2, 0.05)])
        kit.put(result, bell * (1 if stroke % 2 else 0.85), stroke * 0.5, ring=True)
    return kit.room(result, 0.5, 0.15, ring=True)


@sound("missions/brake_pipe", level=-22, loop=True, quality=1)
def brake_pipe():
    """Air escapes from the valve of a coach."""
    return kit.noise(3, kit.total(band(1800, 9000, 1), peak(3400, 0.25, 1.2))) * (1 + 0.08 * kit.wander(3, 3))


@sound("missions/track_work", level=-15, loop=True, quality=1)
def track_work():
    """Hammers on rail clips, and shovels in the ballast."""
    seconds = 8
    result = kit.silence(seconds)
    for pitch, beat in [(1320, 1.6), (1710, 2), (980, 8 / 3)]:
        for at in np.arange(0, seconds - 0.01, beat):
            blow = kit.struck(0.7, [(pitch, 1, 0.12), (pitch * 2.76, 0.5, 0.06), (pitch * 0.31, 0.6, 0.03)])
            kit.put(result, blow * kit.chance.uniform(0.6, 1), at + kit.chance.uniform(0, 0.3), ring=True)
    for at in kit.chance.uniform(0, seconds, 7):
        stones = kit.noise(0.4, band(700, 4500, 1))
        kit.put(result, 0.35 * kit.fade(stones / np.abs(stones).max(), 0.08, 0.3), at, ring=True)
    return kit.room(result, 0.6, 0.2, ring=True)


@sound("missions/speed_trap", level=-14)
def speed_trap():
    """Three rising pips, the last one held."""
    result = kit.silence(0.9)
    for at, pitch, length in [(0, 1175, 0.08), (0.1, 1480, 0.08), (0.2, 1760, 0.5)]:
        kit.put(result, beep(pitch, length) + 0.3 * beep(2 * pitch, length), at)
    return result


def _sweep(path, seconds):
    """A tone whose pitch follows (second, hertz)."""
    at, pitch = zip(*path)
    return 2 * np.pi * np.cumsum(np.interp(kit.time(seconds), at, pitch)) / kit.RATE


@sound("missions/elephants", level=-15, loop=True, quality=1)
def elephants():
    """A herd that doesn't mind: three trumpet, and all rumble."""
    seconds = 12
    result = 0.25 * kit.noise(seconds, band(18, 70, 2))
    result /= np.abs(result).max() * 4
    for start, pitch, long in [(0.8, 390, 1.5), (4.6, 520, 1.1), (8.1, 340, 1.8)]:
        phase = _sweep([(0, pitch * 0.7), (long * 0.25, pitch * 1.25), (long * 0.7, pitch * 1.1), (long, pitch * 0.6)], long)
        brass = sum(np.sin(phase * n + 0.4 * np.sin(phase * 0.5)) / n**0.6 for n in range(1, 11))
        rough = 1 + 0.45 * np.sin(2 * np.pi * 31 * kit.time(long)) + 0.25 * kit.wander(long, 25)
        kit.put(result, 0.22 * kit.fade(brass * rough, 0.12, 0.35), start, ring=True)
    return kit.room(result, 1.4, 0.25, ring=True)


@sound("missions/torch", level=-24, loop=True, quality=1)
def torch():
    """Fire in the wind."""
    seconds = 4
    result = kit.noise(seconds, band(60, 900, 1)) * (1 + 0.5 * kit.wander(seconds, 6))
    result /= np.abs(result).max() * 2
    for at in kit.chance.uniform(0, seconds, 24):
        kit.put(result, 0.5 * kit.struck(0.04, [(kit.chance.uniform(1500, 4000), 1, 0.006)]), at, ring=True)
    return result


@sound("missions/cracker", level=-12)
def cracker():
    """A string of them goes off."""
    result = kit.silence(1.6)
    for at in (0, 0.09, 0.15, 0.24, 0.29, 0.38, 0.5):
        bang = kit.noise(0.25, band(90, 6000, 1))
        bang *= np.exp(-kit.time(0.25) / 0.03) / np.abs(bang).max()
        kit.put(result, bang * kit.chance.uniform(0.6, 1), at)
    return kit.room(result, 1.2, 0.3)


@sound("missions/fist", level=-18)
def fist():
    """Two fists meet."""
    slap = kit.noise(0.12, band(300, 2600, 1))
    slap *= np.exp(-kit.time(0.12) / 0.012) / np.abs(slap).max()
    result = kit.silence(0.3)
    kit.put(result, kit.struck(0.25, [(110, 1, 0.04), (190, 0.5, 0.03)]), 0)
    kit.put(result, 0.6 * slap, 0)
    return result
