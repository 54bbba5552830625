"""What the game's sounds are made with. A sound is an array of samples from -1 to 1, one row for each channel.

Loops are rings: everything here that takes `ring=True` lets what reaches beyond the end go on at the beginning, so a
loop has no seam.

    @kit.sound("train/hiss", level=-20)
    def hiss():
        return kit.fade(kit.noise(1, kit.band(2000, 9000)), 0.005, 0.8)
"""

import zlib
from pathlib import Path

import numpy as np

RATE = 44100
SOUNDS = {}  # name -> recipe with its settings
chance = np.random.default_rng(1)


def sound(name, level, loop=False, starts=False, quality=3, rate=RATE):
    """Registers a recipe. The level is the loudness in decibels where the sound is loudest. A loop that starts is one
    whose beginning is heard as such, like a melody's. The rate is that of the file."""

    def register(recipe):
        SOUNDS[name] = dict(recipe=recipe, level=level, loop=loop, starts=starts, quality=quality, rate=rate)
        return recipe

    return register


def make(name):
    """The finished samples. Each sound has chances of its own, so making some gives the same as making all."""
    global chance
    chance = np.random.default_rng(zlib.crc32(name.encode()))
    samples = np.atleast_2d(SOUNDS[name]["recipe"]())
    samples = samples - samples.mean(axis=1, keepdims=True)
    if not SOUNDS[name]["loop"]:
        samples = trimmed(samples)
    elif not SOUNDS[name]["starts"]:
        samples = turned(samples)
    samples = samples * 10 ** (SOUNDS[name]["level"] / 20) / loudness(samples)
    highest = np.abs(samples).max()
    ceiling = 0.84  # packing adds a little
    return np.tanh(samples / ceiling) * ceiling if highest > ceiling else samples


def turned(loop):
    """Packing is least exact at the ends, so a loop's seam goes to its quietest moment."""
    window = RATE // 50
    power = np.fft.irfft(
        np.fft.rfft((loop**2).sum(axis=0)) * np.fft.rfft(np.ones(window), loop.shape[1]), loop.shape[1]
    )
    return np.roll(loop, window // 2 - int(power.argmin()), axis=1)


def trimmed(samples):
    """Without the silence at the end: the game may wait until a sound is over."""
    heard = np.abs(samples).max(axis=0) > 0.002 * np.abs(samples).max()
    end = min(len(heard) - int(heard[::-1].argmax()) + RATE // 50, len(heard))
    return fade(samples[:, :end], 0, 0.02)


def loudness(samples):
    """The level of the loudest tenth of a second, or of the whole when it is shorter."""
    power = (samples**2).mean(axis=0)
    window = min(len(power), RATE // 10)
    energy = np.concatenate([[0], np.cumsum(power)])
    return np.sqrt((energy[window:] - energy[:-window]).max() / window)


# ------------------------------------------------------------------------------------------------------- time


def count(seconds):
    return int(round(seconds * RATE))


def time(seconds):
    return np.arange(count(seconds)) / RATE


def fade(samples, rise, fall, power=1.0):
    """Comes in and goes out within these seconds."""
    shape = np.ones(samples.shape[-1])
    up, down = count(rise), count(fall)
    if up:
        shape[:up] = np.sin(np.linspace(0, np.pi / 2, up)) ** 2
    if down:
        shape[-down:] *= np.cos(np.linspace(0, np.pi / 2, down)) ** (2 * power)
    return samples * shape


def put(onto, samples, at, ring=False):
    """Adds a sound to another from that second on."""
    start, room = count(at), onto.shape[-1]
    if ring:
        places = (start + np.arange(samples.shape[-1])) % room
        np.add.at(onto, (..., places), samples)
    else:
        part = samples[..., : max(room - start, 0)]
        onto[..., start : start + part.shape[-1]] += part


def silence(seconds, channels=1):
    return np.zeros((channels, count(seconds))) if channels > 1 else np.zeros(count(seconds))


# -------------------------------------------------------------------------------------------------- frequencies


def filtered(samples, curve):
    """Makes each frequency as loud as the curve says. The result is a ring if the samples are."""
    frequencies = np.fft.rfftfreq(samples.shape[-1], 1 / RATE)
    return np.fft.irfft(np.fft.rfft(samples) * curve(np.maximum(frequencies, 1)), samples.shape[-1])


def noise(seconds, curve, channels=1):
    """Noise with that colour; always a ring."""
    samples = filtered(chance.standard_normal((channels, count(seconds))), curve)
    samples /= np.sqrt((samples**2).mean())
    return samples if channels > 1 else samples[0]


def band(low, high, steepness=2):
    """Passes what lies between."""
    return lambda f: 1 / np.sqrt((1 + (low / f) ** (2 * steepness)) * (1 + (f / high) ** (2 * steepness)))


def peak(at, width, gain=1.0):
    """A resonance: width is its share of an octave."""
    return lambda f: gain * np.exp(-((np.log2(f / at) / width) ** 2))


def total(*curves):
    return lambda f: sum(curve(f) for curve in curves)


def wander(seconds, speed):
    """A slow movement around 0, mostly within -1 and 1; a ring."""
    return noise(seconds, band(0.2, speed, 3)) * 0.5


# ------------------------------------------------------------------------------------------------------- bodies


def struck(seconds, modes):
    """A body after a blow: its tones (frequency, loudness, seconds until they are a third)."""
    t = time(seconds)
    result = np.zeros(len(t))
    for frequency, loud, decay in modes:
        result += loud * np.sin(2 * np.pi * frequency * t) * np.exp(-t / decay)
    return fade(result, 0.0005, min(0.05, seconds / 4))


def room(samples, seconds, wet, curve=band(150, 4000, 1), ring=False, channels=None):
    """Puts a sound into a place with an echo of that length."""
    samples = np.atleast_2d(samples)
    channels = channels or samples.shape[0]
    length = count(seconds)
    echo = filtered(chance.standard_normal((channels, length)), curve) * np.exp(-6.9 * np.arange(length) / length)
    echo /= np.sqrt((echo**2).sum(axis=1, keepdims=True))
    size = samples.shape[1] if ring else samples.shape[1] + length
    if ring and length > size:  # a long echo goes round more than once
        echo = np.pad(echo, ((0, 0), (0, -length % size))).reshape(channels, -1, size).sum(axis=1)
    spread = np.fft.irfft(np.fft.rfft(samples, size) * np.fft.rfft(echo, size), size)
    dry = np.pad(samples, ((0, 0), (0, size - samples.shape[1])))
    result = dry + wet * spread
    return result if channels > 1 else result[0]


def pan(samples, side):
    """To two channels: -1 is left, 1 is right."""
    angle = (side + 1) * np.pi / 4
    return np.array([samples * np.cos(angle), samples * np.sin(angle)])


# --------------------------------------------------------------------------------------------------------- files

ASSETS = Path(__file__).resolve().parents[2] / "assets" / "sounds"
