"""Makes the sounds that were asked for and tells how they came out. Called by tools/make-sounds."""

import subprocess
import sys
import tempfile
import wave
import zlib
from pathlib import Path

import numpy as np

import kit
import announcements, cricket, goods, interface, missions, motorbikes, music, station, talks, tour, train, weather  # noqa: E401, F401 - each registers its recipes


def write_wave(path, samples):
    with wave.open(str(path), "wb") as file:
        file.setnchannels(samples.shape[0])
        file.setsampwidth(2)
        file.setframerate(kit.RATE)
        file.writeframes((samples.T * 32767).round().astype("<i2").tobytes())


def read_wave(path):
    with wave.open(str(path)) as file:
        frames = np.frombuffer(file.readframes(file.getnframes()), "<i2")
        return frames.reshape(-1, file.getnchannels()).T / 32768


def pack(name, samples):
    """Writes the Ogg file and gives back what a player will hear."""
    target = kit.ASSETS / f"{name}.ogg"
    target.parent.mkdir(parents=True, exist_ok=True)
    with tempfile.TemporaryDirectory() as folder:
        plain = Path(folder) / "sound.wav"
        write_wave(plain, samples)
        # A fixed serial number: the same recipe gives the same file.
        serial = str(zlib.crc32(name.encode()) & 0x7FFFFFFF)
        quality = str(kit.SOUNDS[name]["quality"])
        rate = kit.SOUNDS[name]["rate"]
        resample = ["--resample", str(rate)] if rate != kit.RATE else []
        subprocess.run(["oggenc", "-Q", "-q", quality, *resample, "--serial", serial, "-o", target, plain], check=True)
        subprocess.run(["oggdec", "-Q", "-o", plain, target], check=True)
        return target, read_wave(plain)


def decibels(level):
    return 20 * np.log10(max(level, 1e-6))


def seam(samples):
    """The step from the end to the beginning, beside the usual steps near them."""
    around = np.concatenate([samples[:, -200:], samples[:, :200]], axis=1)
    steps = np.abs(np.diff(around, axis=1))
    return steps[:, 199].max() / (np.percentile(steps, 90) + 1e-5)


def main(wanted):
    for name in kit.SOUNDS:
        if wanted and not any(part in name for part in wanted):
            continue
        path, heard = pack(name, kit.make(name))
        highest = np.abs(heard).max()
        line = f"{name:28} {heard.shape[1] / kit.SOUNDS[name]['rate']:6.2f} s  {decibels(highest):6.1f} dB"
        line += f"  {decibels(kit.loudness(heard)):6.1f} dB  {path.stat().st_size / 1000:6.1f} kB"
        if kit.SOUNDS[name]["loop"]:
            line += f"  seam {seam(heard):.2f}"
        print(line + ("  CLIPS" if highest > 0.999 else ""))


main(sys.argv[1:])
