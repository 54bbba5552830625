"""The tour through Kashmir: a chime and a sentence from the coach's loudspeaker at each sight, and the valley's own
instrument, the santoor, for its music."""

import numpy as np

import kit
from announcements import speak
from kit import band, peak, sound
from music import pitch, santoor, tanpura

# What the passengers hear. The subtitles, in every language, say a little more.
SENTENCES = {
    "welcome": "Welcome to Kashmir.",
    "tulips": "On your right, the tulip garden.",
    "lake": "On your right, Dull Lake.",
    "cable_car": "On your left, the Gool marg Gondola.",
    "goodbye": "Thank you for travelling with us.",
}


def chime():
    """Three soft bars, upwards."""
    result = kit.silence(1.5)
    for i, tone in enumerate((587.3, 740, 880)):
        bar = kit.struck(1.2, [(tone, 1, 0.35), (tone * 2.76, 0.12, 0.08), (tone * 2, 0.15, 0.2)])
        kit.put(result, 0.5 * bar, 0.22 * i)
    return result


def from_the_ceiling(speech):
    """Small loudspeakers in a quiet room with soft seats."""
    speech = kit.filtered(np.pad(speech, (0, kit.count(0.3))), lambda f: band(180, 6500, 2)(f) * (1 + peak(2600, 0.9, 0.35)(f)))
    return kit.room(np.tanh(1.2 * speech / np.abs(speech).max()), 0.3, 0.1, band(300, 4000, 1))


def register(name, words):
    def recipe():
        said = from_the_ceiling(speak(None, words))
        result = kit.silence(1.25 + len(said) / kit.RATE + 0.1)
        kit.put(result, 0.55 * chime(), 0)
        kit.put(result, said, 1.25)
        return result

    sound(f"missions/tour/{name}", level=-10, quality=1, rate=22050)(recipe)


for name, words in SENTENCES.items():
    register(name, words)


@sound("missions/tour/music", level=-14, loop=True, starts=True, quality=2)
def music():
    """Eight slow bars beside the water."""
    step, steps = 0.3, 128
    result = kit.silence(step * steps)
    for bar in range(0, steps, 32):
        kit.put(result, 0.3 * tanpura(pitch("s", 0)), bar * step, ring=True)
        kit.put(result, 0.22 * tanpura(pitch("p", 0)), (bar + 16) * step, ring=True)
    tune = """
        S . R G - . P - | D - P G - . R - | G . R S - . d - | S - - - . . . . |
        P . D S' - . D - | P - G P - . D - | G . P G R . S - | R - - - . . . . |
        S . R G - . P - | D - S' D - . P - | G . P D P . G - | R - G - S - - - |
        D . P G - . R - | G - R S - . d - | p . d S R . G - | S - - - - . . . """
    for at, note in enumerate(tune.replace("|", "").split()):
        if note in ".-":
            continue
        loud = 0.5 if at % 8 == 0 else 0.38
        kit.put(result, santoor(pitch(note, 1), loud), at * step, ring=True)
        if at % 16 == 8:  # the hammer falls again, ever more softly
            for again in range(1, 5):
                kit.put(result, santoor(pitch(note, 1), 0.2 / again), (at + 0.5 * again) * step, ring=True)
    return kit.room(result, 1.6, 0.2, ring=True)
