"""What buttons and rewards sound like: wood for touches, a santoor's strings for good news, all in one key."""

import numpy as np

import kit
from kit import band, sound

# D major without its fourth and seventh: any two of these notes go together.
D, E, FIS, A, B = 293.66, 329.63, 369.99, 440.0, 493.88


def wood(pitch, loud=1.0, decay=0.03):
    """A small wooden bar under a soft mallet."""
    bar = kit.struck(0.4, [(pitch, 1, decay), (pitch * 3.93, 0.3, decay * 0.4), (pitch * 9.2, 0.08, decay * 0.15)])
    bar[: kit.count(0.006)] += 0.15 * kit.fade(kit.noise(0.006, band(1000, 6000, 1)), 0.0005, 0.005)
    return loud * bar


def string(pitch, loud=1.0, decay=0.7):
    """Two strings tuned nearly the same, struck together."""
    modes = []
    for k in range(1, 12):
        stiff = k * np.sqrt(1 + 0.0004 * k * k)
        for tune in [0.9993, 1.0008]:
            modes.append((pitch * stiff * tune, 0.5 * k**-1.25, decay / k**0.75))
    return loud * kit.struck(min(3 * decay, 2.4), modes)


def phrase(seconds, notes, echo=0.12):
    """Notes at their times, in a small room; gone after that time."""
    result = kit.silence(seconds)
    for at, note in notes:
        kit.put(result, note, at)
    spread = kit.room(result, 0.7, echo, band(300, 5000, 1))[: len(result)]
    return kit.fade(spread, 0, 0.6 * seconds)


@sound("interface/shutter", level=-16)
def shutter():
    """A camera's two curtains."""
    result = kit.silence(0.22)
    for at, pitch in ((0, 2600), (0.085, 1700)):
        kit.put(result, kit.noise(0.06, kit.peak(pitch, 1.2)) * np.exp(-kit.time(0.06) / 0.009), at)
        kit.put(result, kit.struck(0.08, [(pitch / 6, 1.2, 0.015)]), at)
    return result


@sound("interface/click", level=-25)
def click():
    return kit.fade(wood(1250, decay=0.012)[: kit.count(0.12)], 0, 0.05)


@sound("interface/selection", level=-22)
def selection():
    return kit.fade(wood(2 * A, decay=0.05)[: kit.count(0.3)], 0, 0.1)


@sound("interface/goBack", level=-20)
def go_back():
    return phrase(0.5, [(0, wood(2 * A, 0.8, 0.03)), (0.07, wood(2 * D, 1, 0.045))], 0.05)


@sound("interface/popupClose", level=-21)
def popup_close():
    return phrase(0.35, [(0, wood(2 * FIS, 0.7, 0.02)), (0.05, wood(2 * D, 0.9, 0.03))], 0.05)


@sound("interface/popUpPositive", level=-18)
def popup_positive():
    return phrase(0.9, [(0, string(2 * D, 0.8, 0.35)), (0.09, string(2 * A, 1, 0.45))])


@sound("interface/deny", level=-18)
def deny():
    """Two dull knocks: no, but not unfriendly."""
    return phrase(0.5, [(0, wood(196, 1, 0.05)), (0.12, wood(185, 1, 0.07))], 0.04)


@sound("interface/equip", level=-18)
def equip():
    """A part snaps into its place."""
    snap = kit.struck(0.2, [(520, 1, 0.02), (1340, 0.8, 0.015), (2870, 0.5, 0.01)])
    return phrase(0.7, [(0, 0.6 * snap), (0.06, snap), (0.08, string(2 * D, 0.5, 0.3))])


def coin(loud=1.0, pitch=1.0):
    """Thin metal: high tones that don't fit together, and ring."""
    return loud * kit.struck(
        0.6,
        [
            (pitch * f, a, d)
            for f, a, d in [
                (2637, 1, 0.12),
                (3520, 0.7, 0.16),
                (5274, 0.4, 0.08),
                (7120, 0.25, 0.05),
                (9340, 0.1, 0.03),
            ]
        ],
    )


@sound("interface/coin", level=-20)
def one_coin():
    return phrase(0.7, [(0, coin(0.6)), (0.06, coin(1, 1.12))])


def pouring(seconds, every, piece):
    """Many small things, one after the other, for as long as a counter runs."""
    result = kit.silence(seconds)
    for at in np.arange(0, seconds, every):
        kit.put(result, piece(), at + kit.chance.uniform(0, 0.4 * every), ring=True)
    return result


@sound("interface/money", level=-22, loop=True)
def money():
    return pouring(1.6, 0.08, lambda: coin(kit.chance.uniform(0.5, 1), kit.chance.uniform(0.92, 1.15)))


@sound("interface/moneyEnd", level=-19)
def money_end():
    return phrase(1.2, [(0, coin(0.7)), (0.05, coin(0.8, 0.9)), (0.12, coin(1, 1.12)), (0.12, string(4 * D, 0.5, 0.4))])


@sound("interface/gems", level=-22, loop=True)
def gems():
    """Glass in the game's key."""
    notes = [4 * D, 4 * FIS, 4 * A, 4 * B, 8 * D]

    def glass():
        pitch = notes[kit.chance.integers(len(notes))]
        return kit.chance.uniform(0.5, 1) * kit.struck(0.5, [(pitch, 1, 0.14), (pitch * 2.76, 0.3, 0.05)])

    return pouring(1.6, 0.1, glass)


@sound("interface/ticket", level=-22, loop=True)
def ticket():
    """A printer that feeds paper."""

    def feed():
        paper = kit.fade(kit.noise(0.05, band(1500, 8000, 1)), 0.003, 0.04)
        paper += 0.8 * kit.struck(0.05, [(640, 1, 0.01), (1480, 0.6, 0.008)])
        return kit.chance.uniform(0.7, 1) * paper

    return pouring(1.2, 0.1, feed)


@sound("interface/levelUnlock", level=-17)
def level_unlock():
    """A lock springs open, and what lies behind it shines."""
    lock = kit.struck(0.25, [(430, 1, 0.03), (1120, 0.8, 0.02), (2560, 0.4, 0.012)])
    rise = [(0.2 + 0.07 * i, string(p, 0.7, 0.6)) for i, p in enumerate([2 * D, 2 * FIS, 2 * A, 4 * D])]
    return phrase(1.8, [(0, lock), (0.1, 1.3 * lock)] + rise, 0.2)


@sound("interface/levelComplete", level=-16)
def level_complete():
    notes = [
        (0, D, 0.8),
        (0, 2 * D, 0.7),
        (0.15, 2 * FIS, 0.8),
        (0.3, 2 * A, 0.9),
        (0.52, 4 * D, 1),
        (0.52, 2 * A, 0.6),
        (0.52, 2 * D, 0.6),
        (0.52, D, 0.8),
    ]
    return phrase(3.2, [(at, string(pitch, loud, 0.9)) for at, pitch, loud in notes], 0.22)


@sound("interface/WeekCompleted", level=-16)
def week_completed():
    """The week's seven days go up the scale, and arrive."""
    days = [D, FIS, A, B, 2 * D, 2 * E, 2 * FIS]
    run = [(0.11 * i, string(2 * p, 0.65, 0.5)) for i, p in enumerate(days)]
    arrival = [(0.85, string(p, 0.75, 1.0)) for p in [D, 2 * D, 2 * A, 4 * FIS, 4 * A]]
    return phrase(3.6, run + arrival, 0.22)


@sound("interface/buildComplete", level=-16)
def build_complete():
    """Three strokes of a hammer, and the whistle's chord."""
    hammer = kit.struck(0.3, [(890, 1, 0.05), (2170, 0.8, 0.06), (3650, 0.4, 0.04), (150, 0.8, 0.03)])
    chord = [(0.5, string(p, 0.8, 0.9)) for p in [D, 2 * D, 2 * FIS, 2 * A]]
    return phrase(2.2, [(0, 0.7 * hammer), (0.16, 0.8 * hammer), (0.32, hammer)] + chord, 0.2)


@sound("interface/serviceComplete", level=-17)
def service_complete():
    """A ratchet tightens the last bolt."""
    tooth = kit.struck(0.05, [(1650, 1, 0.006), (3900, 0.6, 0.004)])
    ratchet = [(0.035 * i, 0.6 * tooth) for i in range(9)]
    chord = [(0.42, string(2 * D, 0.8, 0.6)), (0.5, string(2 * A, 0.9, 0.7))]
    return phrase(1.7, ratchet + chord, 0.15)


@sound("interface/wheelTick", level=-22)
def wheel_tick():
    return kit.fade(wood(1900, decay=0.008)[: kit.count(0.07)], 0, 0.03)


@sound("interface/wheelOpen", level=-19)
def wheel_open():
    return phrase(0.5, [(0.05 * i, string(2 * pitch, 0.8, 0.2)) for i, pitch in enumerate([D, FIS, A, 2 * D])])


@sound("interface/wheelSpin", level=-26)
def wheel_spin():
    """A tremolo that rises and falls; the last note has died away before the loop repeats."""
    pitches = [D, FIS, A, B, 2 * D, B, A, FIS] * 2
    result = kit.silence(2)
    for i, pitch in enumerate(pitches):
        kit.put(result, kit.fade(wood(2 * pitch, decay=0.035)[: kit.count(0.12)], 0, 0.04), i / 8)
    return result
