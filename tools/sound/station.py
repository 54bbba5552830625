"""A station: people, and the chime before an announcement."""

import subprocess
import tempfile
import wave

import numpy as np

import kit
from kit import band, peak, sound

# Small talk in the languages of the line. Of so many at once nobody understands a word.
TALK = {
    "hi": "चलो जल्दी करो गाड़ी आने वाली है। चाय पियोगे? हाँ, दो चाय देना भैया। सामान यहीं रख दो।",
    "ta": "வண்டி எப்போது வரும்? இன்னும் பத்து நிமிடம் ஆகும். தண்ணீர் வாங்கி வருகிறேன், இங்கே இரு.",
    "te": "రైలు ఎప్పుడు వస్తుంది? ఇంకా పది నిమిషాలు పడుతుంది. నీళ్ళు తీసుకొస్తాను, ఇక్కడే ఉండు.",
    "kn": "ರೈಲು ಯಾವಾಗ ಬರುತ್ತದೆ? ಇನ್ನೂ ಹತ್ತು ನಿಮಿಷ ಬೇಕು. ನೀರು ತರುತ್ತೇನೆ, ಇಲ್ಲೇ ಇರು.",
    "ml": "വണ്ടി എപ്പോൾ വരും? ഇനിയും പത്ത് മിനിറ്റ് എടുക്കും. ഞാൻ വെള്ളം വാങ്ങി വരാം.",
    "bn": "গাড়ি কখন আসবে? আরও দশ মিনিট লাগবে। আমি জল নিয়ে আসছি, এখানে থাকো।",
}


def speak(language, voice, pitch, speed):
    with tempfile.NamedTemporaryFile(suffix=".wav") as file:
        words = ["-v", f"{language}+{voice}", "-p", str(pitch), "-s", str(speed), "-w", file.name, TALK[language]]
        subprocess.run(["espeak-ng", *words], check=True)
        with wave.open(file.name) as talk:
            samples = np.frombuffer(talk.readframes(talk.getnframes()), "<i2") / 32768
            rate = talk.getframerate()
    places = np.arange(0, len(samples) - 1, rate / kit.RATE)
    return np.interp(places, np.arange(len(samples)), samples)


@sound("station/murmur", level=-11, loop=True, quality=2)
def murmur():
    """Some dozens of people under a roof, the nearest a few metres away."""
    seconds = 16
    crowd = np.zeros((2, kit.count(seconds)))
    voices = ["m1", "m3", "m4", "m7", "f1", "f2", "f3", "f4", "f5"]
    for person in range(54):
        talk = speak(
            list(TALK)[person % len(TALK)],
            voices[person % len(voices)],
            int(kit.chance.integers(15, 85)),
            int(kit.chance.integers(120, 190)),
        )
        talk /= np.sqrt((talk**2).mean())
        distance = kit.chance.uniform(1.5, 6)
        far = kit.filtered(np.pad(talk, (0, kit.RATE)), band(170, 5200 / distance**1.1, 1)) / distance
        kit.put(crowd, kit.pan(far, kit.chance.uniform(-0.9, 0.9)), kit.chance.uniform(0, seconds), ring=True)
    steps = kit.noise(seconds, kit.total(peak(140, 0.8), peak(500, 1, 0.3)), channels=2) * 0.3
    return kit.room(crowd, 1.6, 1.1, band(180, 2600, 1), ring=True) + steps


@sound("station/loudspeaker", level=-38, loop=True, quality=0)
def loudspeaker():
    """The hiss and mains hum of an open microphone."""
    seconds = 3
    hum = sum(np.sin(2 * np.pi * 100 * n * kit.time(seconds)) / n for n in (1, 2, 3, 5))
    return kit.noise(seconds, band(300, 3000, 2)) + 0.6 * hum


@sound("station/chime", level=-15)
def chime():
    """Three soft bells, high to low, out of loudspeakers along the platform."""
    result = kit.silence(2.6)
    for at, pitch in [(0, 880), (0.42, 698.5), (0.84, 523.3)]:
        bell = [(pitch, 1, 0.65), (pitch * 2.003, 0.35, 0.4), (pitch * 3.01, 0.12, 0.22), (pitch * 5.4, 0.05, 0.07)]
        kit.put(result, kit.struck(1.7, bell), at)
    speakers = kit.filtered(np.pad(result, (0, kit.RATE // 2)), band(260, 5000, 2))
    return kit.fade(kit.room(speakers, 1.5, 0.3, band(250, 3000, 1)), 0, 0.8)
