"""The menu's music: a morning on the line. A tanpura holds the key, a santoor and a bamboo flute take turns over a soft
tabla, all in the five notes of the interface's sounds."""

import numpy as np

import kit
from kit import band, peak, sound

STEP = 0.34  # seconds; eight steps are a bar
D3 = 146.83
NOTES = {"S": 0, "R": 2, "G": 4, "M": 5, "P": 7, "D": 9, "N": 11}  # half tones above the key


def pitch(note, octave):
    """ "G'" lies an octave above "G", "g" an octave below; "Gb" is half a tone lower."""
    octave += note.count("'") - note[0].islower()
    return D3 * 2 ** (octave + (NOTES[note[0].upper()] - note.count("b")) / 12)


def melody(bars):
    """The notes of a line with their step and length: "G - P ." is a long G, a P and a rest."""
    notes = []
    for step, word in enumerate(" ".join(bars).split()):
        if word == "-":
            notes[-1][2] += 1
        elif word != ".":
            notes.append([step, word, 1])
    return notes


# ------------------------------------------------------------------------------------------------------ instruments


def tanpura(frequency):
    """A long string over a curved bridge: its overtones light up one after the other, from high to low."""
    t = kit.time(5)
    result = np.zeros(len(t))
    brightest = 3 + 13 * np.exp(-t / 1.1)
    for k in range(1, 26):
        if frequency * k > 5000:
            break
        light = 0.25 + np.exp(-((np.log2(k / brightest) / 0.55) ** 2))
        result += k**-0.75 * light * np.exp(-t * (0.45 + 0.05 * k)) * np.sin(2 * np.pi * frequency * k * t + k)
    return kit.fade(result, 0.02, 1.5)


def santoor(frequency, loud):
    """A light hammer on three strings of nearly the same tuning."""
    modes = []
    for k in range(1, 12):
        for tune in [0.9991, 1.0, 1.0011]:
            modes.append((frequency * tune * k * np.sqrt(1 + 0.0003 * k * k), 0.33 * k**-1.35, 1.3 / k**0.8))
    note = kit.struck(3, modes)
    note[: kit.count(0.01)] += 0.04 * kit.fade(kit.noise(0.01, band(1200, 5000, 1)), 0.001, 0.008)
    return loud * note


def softened(course, seconds):
    """Without corners: nobody changes a pitch or a breath at once."""
    window = np.hanning(kit.count(seconds))
    around = len(window)
    return np.convolve(np.pad(course, around, "edge"), window / window.sum(), "same")[around:-around]


def blown(notes, seconds, step_seconds, octave):
    """How a wind instrument's tone runs through a melody: its phase, and how strongly it is blown. It glides from note to
    note and trembles on long ones."""
    length = kit.count(seconds)
    height, breath = np.full(length, np.nan), np.zeros(length)
    for step, note, steps in notes:
        start, end = kit.count(step * step_seconds), min(kit.count((step + steps) * step_seconds), length)
        height[start:end] = np.log2(pitch(note, octave))
        swell = np.minimum(1, np.arange(end - start) / kit.count(0.12)) * np.minimum(
            1, np.arange(end - start)[::-1] / kit.count(0.16)
        )
        breath[start:end] = np.maximum(breath[start:end], swell)
    known = np.flatnonzero(~np.isnan(height))
    height = np.interp(np.arange(length), known, height[known])
    height, breath = softened(height, 0.09), softened(breath, 0.05)
    t = kit.time(seconds)[:length]
    height += 0.006 * np.sin(2 * np.pi * 5.1 * t) * softened(breath, 0.5) ** 3
    return 2 * np.pi * np.cumsum(2**height) / kit.RATE, breath


def flute(notes, seconds, step_seconds=STEP, octave=2):
    """Bamboo: nearly a pure tone, with breath in it."""
    phase, breath = blown(notes, seconds, step_seconds, octave)
    tone = (
        np.sin(phase)
        + 0.28 * breath * np.sin(2 * phase + 0.5)
        + 0.12 * breath**2 * np.sin(3 * phase + 1)
        + 0.03 * np.sin(4 * phase)
    )
    air = kit.filtered(kit.chance.standard_normal(len(phase)), kit.total(peak(1200, 0.8), peak(3500, 0.9, 0.5))) * 0.35
    return breath * (tone + air)


def right_drum(ring):
    """The small drum is tuned to the key; a resting finger takes its ring."""
    decay = 0.22 if ring else 0.035
    drum = kit.struck(
        0.6,
        [(2 * D3 * k, a, decay / k**0.5) for k, a in [(1, 0.4), (2.01, 1), (3.02, 0.6), (4.03, 0.25), (5.05, 0.12)]],
    )
    drum[: kit.count(0.008)] += 0.35 * kit.fade(kit.noise(0.008, band(900, 5000, 1)), 0.0005, 0.007)
    return drum


def left_drum():
    """The large one: the wrist presses the skin, and the tone rises."""
    t = kit.time(0.7)
    course = 78 + 16 * (1 - np.exp(-t / 0.07))
    return kit.fade(np.exp(-t / 0.2) * np.sin(2 * np.pi * np.cumsum(course) / kit.RATE), 0.003, 0.2)


def pad(frequencies, seconds):
    """A harmonium far behind the others."""
    t = kit.time(seconds)
    result = np.zeros(len(t))
    for frequency in frequencies:
        for tune in [0.9985, 1.0015]:
            for k in range(1, 7):
                result += k**-1.6 * np.sin(2 * np.pi * frequency * tune * k * t + kit.chance.uniform(0, 6.28))
    return kit.fade(result, 0.9, 0.9)


# ------------------------------------------------------------------------------------------------------------ score

MORNING = ["G - P - D - P -", "G - R - S - - -", "R - G - P - G R", "S - - - d - S -"]
DEPARTURE = ["S' - - D P - D -", "S' - R' - S' - - -", "D - P - G - P D", "P - - - - - - -"]
RIVER = ["G P D S' D - P -", "G - P - R - - -", "S R G - P - G R", "S - - - - - - -"]
REST = [". . . . . . . ."]
FAR_HILLS = ["P - - - - - D P", "G - - - - - - -", "R - - G P - - -", "G - R - S - - -"]
HOME = ["S - - - R - G -", "P - - - - - - -", "D - - P G - R -", "S - - - - - - -"]

SANTOOR = REST * 2 + MORNING + DEPARTURE + REST * 4 + MORNING + RIVER + REST * 2
FLUTE = REST * 10 + FAR_HILLS + REST * 4 + HOME + REST * 2
# The roots below, a bar each: they turn under the same drone.
ROOTS = "D D  D D B A  G G A A  D B G A  D D B A  G A D D  D D".split()
CHORDS = {"D": [0, 7, 16], "B": [-3, 4, 7], "G": [-7, 0, 9], "A": [-5, 2, 7]}  # in half tones above the key


def level(samples, decibels):
    return samples * 10 ** (decibels / 20) / np.sqrt((samples**2).mean() + 1e-12)


@sound("music/menu", level=-14, loop=True, starts=True, quality=2)
def menu():
    bars = len(ROOTS)
    assert len(SANTOOR) == len(FLUTE) == bars
    seconds = bars * 8 * STEP
    empty = lambda: np.zeros((2, kit.count(seconds)))
    drone, strings, wind, drums, below = empty(), empty(), empty(), empty(), empty()

    plucks = [tanpura(D3 * share) for share in [0.75, 1.001, 0.9995, 0.5]]
    for n in range(bars * 2):
        for string, pluck in enumerate(plucks):
            at = (4 * n + string) * STEP + kit.chance.normal(0, 0.012)
            kit.put(drone, kit.pan(pluck * kit.chance.uniform(0.85, 1), 0.3 * (string - 1.5)), max(at, 0), ring=True)

    for step, note, steps in melody(SANTOOR):
        loud = (1.0 if step % 4 == 0 else 0.8) * kit.chance.uniform(0.9, 1.05)
        at = max(step * STEP + kit.chance.normal(0, 0.007), 0)
        kit.put(strings, kit.pan(santoor(pitch(note, 1), loud), -0.25), at, ring=True)
        if steps >= 4:  # a long note is kept alive with small, quick strokes
            for stroke in range(5):
                soft = 0.16 + 0.05 * stroke
                kit.put(
                    strings, kit.pan(santoor(pitch(note, 1), soft), -0.2), at + (2 + 0.33 * stroke) * STEP, ring=True
                )

    kit.put(wind, kit.pan(flute(melody(FLUTE), seconds), 0.25), 0, ring=True)

    for bar in range(2, bars - 1):
        for step, drum, loud in [
            (0, "both", 1),
            (1, "mute", 0.3),
            (2, "ring", 0.6),
            (3, "mute", 0.35),
            (4, "ring", 0.55),
            (5, "mute", 0.3),
            (5.5, "low", 0.5),
            (6, "low", 0.7),
            (7, "ring", 0.6),
        ]:
            at = (8 * bar + step) * STEP + abs(kit.chance.normal(0, 0.006))
            loud *= kit.chance.uniform(0.85, 1.1)
            if drum != "low":
                kit.put(drums, kit.pan(0.5 * loud * right_drum(drum != "mute"), 0.15), at, ring=True)
            if drum in ("both", "low"):
                kit.put(drums, kit.pan(1.3 * loud * left_drum(), -0.1), at, ring=True)

    for bar, root in enumerate(ROOTS):
        chord = [D3 * 2 ** (tone / 12) for tone in CHORDS[root]]
        kit.put(below, kit.pan(pad(chord, 9 * STEP), 0), 8 * bar * STEP, ring=True)
        bass = kit.struck(2.2, [(chord[0] / 2, 3.0, 0.8), (chord[0], 0.8, 0.4)])
        kit.put(below, kit.pan(1.6 * bass, 0), 8 * bar * STEP, ring=True)

    dry = level(drone, -27) + level(strings, -20) + level(wind, -25) + level(drums, -26) + level(below, -27)
    return kit.room(dry, 2.2, 0.35, band(250, 4500, 1), ring=True)


# Against the clock, eight bars for each root: a low string that never rests, and hammers that climb with every line.
RACE_STEP = 0.17
RACE_ROOTS = "B B G A  B B G A  D B G A  B G A A".split()
CLIMB = ["d S G S d S G P", "G P D P G P D S'", "D S' G' S' D S' R' S'", "d S G S P G S d"]


@sound("music/race", level=-20, loop=True, starts=True, quality=2)
def race():
    bar = 8 * RACE_STEP
    empty = lambda: np.zeros((2, kit.count(len(RACE_ROOTS) * bar)))
    strings, drums, below = empty(), empty(), empty()
    for number, root in enumerate(RACE_ROOTS):
        start, low = number * bar, D3 / 2 * 2 ** (CHORDS[root][0] / 12)
        for step in range(8):
            at = start + step * RACE_STEP
            string = kit.struck(0.5, [(low * k, k**-1.2, 0.3 / k) for k in range(1, 9)])
            kit.put(below, kit.pan(string * (1 if step in (0, 3, 6) else 0.45), 0), at, ring=True)
            if number % 8 > 1:
                note = CLIMB[number % 4].split()[step]
                kit.put(strings, kit.pan(santoor(pitch(note, 1), 0.9 if step % 4 == 0 else 0.6), 0.3), at, ring=True)
            if step in (0, 3, 6):
                kit.put(drums, kit.pan(left_drum(), -0.1), at, ring=True)
            else:
                kit.put(drums, kit.pan(right_drum(step == 4) * (0.55 if step == 4 else 0.3), 0.15), at, ring=True)
    return level(strings, -23) + level(drums, -20) + level(below, -20)
