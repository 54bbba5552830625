"""Missions: the walkie-talkie, a level crossing, the emptied brake pipe, a gang at work, and the speed trap."""

import numpy as np

import kit
from kit import band, peak, sound


def beep(frequency, seconds):
    return kit.fade(np.sin(2 * np.pi * frequency * kit.time(seconds)), 0.005, 0.02)


# The radio's icon follows how loud its clips are, so they are made loud; the radio's mixer turns them down.
@sound("missions/radio_noise", level=-8)
def radio_noise():
    """The squelch opens, and a call tone follows."""
    result = kit.silence(0.8)
    crackle = kit.noise(0.45, band(500, 3200, 2))
    crackle *= (1 + 0.6 * kit.wander(0.45, 30)) / np.abs(crackle).max()
    kit.put(result, kit.fade(crackle, 0.005, 0.06), 0)
    kit.put(result, 0.35 * beep(1175, 0.09), 0.48)
    kit.put(result, 0.35 * beep(1480, 0.14), 0.58)
    return result


@sound("missions/radio_pop", level=-9)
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


@sound("missions/helicopter", level=-17, loop=True, quality=1)
def helicopter():
    """Blades that beat the air eleven times a second, over the whine of a turbine."""
    seconds = 2
    time = kit.time(seconds)
    beat = np.exp(-9 * ((11 * time) % 1))
    blades = kit.noise(seconds, band(40, 700, 1))
    whine = sum(np.sin(2 * np.pi * pitch * time) for pitch in (610, 915, 1830)) / 3
    air = kit.noise(seconds, band(600, 4000, 1))
    return (0.15 + beat) * blades / np.abs(blades).max() + 0.05 * whine + 0.1 * (0.5 + beat) * air / np.abs(air).max()


@sound("missions/fire", level=-20, loop=True, quality=1)
def fire():
    """Tents burn: a low roar, and wood that cracks."""
    seconds = 5
    roar = kit.noise(seconds, band(60, 900, 1)) * (1 + 0.4 * kit.wander(seconds, 5))
    result = 0.6 * roar / np.abs(roar).max()
    for at in np.sort(kit.chance.uniform(0, seconds, 46)):
        crack = kit.struck(0.06, [(kit.chance.uniform(900, 3200), 1, 0.006), (kit.chance.uniform(300, 700), 0.7, 0.01)])
        kit.put(result, crack * kit.chance.uniform(0.1, 0.7), at, ring=True)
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


@sound("missions/siren", level=-20, loop=True, quality=1)
def siren():
    """An ambulance: up and down."""
    phase = _sweep([(0, 620), (0.7, 1150), (1.4, 620), (2.1, 1150), (2.8, 620)], 2.8)
    return kit.room(np.tanh(1.8 * np.sin(phase)), 0.8, 0.15, ring=True)


@sound("missions/first_cry", level=-17)
def first_cry():
    """Somebody new is here."""
    result = kit.silence(3.4)
    for start, long, pitch in [(0.1, 0.9, 430), (1.25, 0.8, 470), (2.25, 1.0, 445)]:
        phase = _sweep([(0, pitch * 0.85), (long * 0.2, pitch * 1.15), (long * 0.75, pitch), (long, pitch * 0.7)], long)
        phase += 0.5 * np.sin(2 * np.pi * 7 * kit.time(long))
        voice = sum(np.sin(phase * n) * a for n, a in enumerate((1, 0.9, 1.1, 0.6, 0.25, 0.3, 0.15), 1))
        kit.put(result, 0.3 * kit.fade(voice, 0.06, 0.25), start)
    return kit.room(result, 0.5, 0.2)


@sound("missions/bottle", level=-20)
def bottle():
    """Water gurgles out of a bottle."""
    result = kit.silence(1.4)
    for i, at in enumerate(np.arange(0, 1.1, 0.15)):
        phase = _sweep([(0, 260 + 24 * i), (0.09, 420 + 30 * i)], 0.09)
        kit.put(result, kit.fade(np.sin(phase), 0.01, 0.06), at)
    return kit.room(result, 0.3, 0.15)


@sound("missions/fan", level=-22)
def fan():
    """A ceiling fan starts."""
    seconds = 2.6
    air = kit.noise(seconds, band(120, 1800, 1)) * np.interp(kit.time(seconds), [0, 1.5, 2.6], [0, 1, 0.2])
    phase = _sweep([(0, 2), (1.5, 11), (2.6, 11)], seconds)
    return air / np.abs(air).max() * (0.6 + 0.4 * np.sin(phase))


@sound("missions/tense", level=-21, loop=True, quality=1)
def tense():
    """A heart beats, and strings wait."""
    seconds = 8
    result = kit.silence(seconds)
    for at in np.arange(0, seconds - 0.01, 1):
        for later, loud in ((0, 1), (0.28, 0.7)):
            kit.put(result, loud * kit.struck(0.4, [(52, 1, 0.09), (78, 0.5, 0.06)]), at + later, ring=True)
    for pitch, loud in ((146.83, 0.10), (155.56, 0.07), (220, 0.05)):
        phase = 2 * np.pi * round(pitch * seconds) / seconds * kit.time(seconds)
        strings = sum(np.sin(n * phase) / n for n in range(1, 7))
        result = result + loud * strings * (0.7 + 0.3 * np.sin(2 * np.pi * kit.time(seconds) / 4))
    return kit.room(result, 1.5, 0.25, ring=True)


@sound("missions/film_song", level=-11, loop=True, quality=3)
def film_song():
    """The film's song: drums, a bass, and a tune that nobody gets out of their head. 120 beats a minute."""
    beat, beats = 0.5, 64
    seconds = beat * beats
    result = kit.silence(seconds)

    def note(pitch, long, overtones, decay):
        at = kit.time(long)
        tone = sum(a * np.sin(2 * np.pi * pitch * n * at + 0.15 * np.sin(2 * np.pi * 5.5 * at)) for n, a in overtones)
        return kit.fade(tone * np.exp(-at / decay), 0.008, 0.06)

    def hertz(step):  # from D
        return 293.66 * 2 ** (step / 12)

    for i in range(beats * 2):  # a drum with two heads, in eighths
        at, place = i * beat / 2, i % 8
        if place in (0, 3, 6):
            kit.put(result, 0.9 * kit.struck(0.5, [(68, 1, 0.12), (110, 0.5, 0.06)]), at, ring=True)
        if place in (2, 4, 7):
            slap = kit.noise(0.12, band(500, 4000, 1))
            slap *= np.exp(-kit.time(0.12) / 0.02) / np.abs(slap).max()
            kit.put(result, 0.35 * slap + 0.25 * kit.struck(0.12, [(410, 1, 0.04)]), at, ring=True)
        shaker = kit.noise(0.06, band(5000, 11000, 1))
        kit.put(result, (0.10 if i % 2 else 0.05) * kit.fade(shaker / np.abs(shaker).max(), 0.005, 0.04), at, ring=True)
    for bar, root in enumerate((-24, -24, -19, -17) * 4):
        for place, step in ((0, 0), (1.5, 0), (2.5, 7), (3, 12)):
            kit.put(result, 0.42 * note(hertz(root + step), 0.42, ((1, 1), (2, 0.5), (3, 0.2)), 0.35), (bar * 4 + place) * beat, ring=True)
    verse = [(0, 1), (2, 0.5), (4, 0.5), (7, 1), (4, 0.5), (7, 0.5), (9, 1.5), (7, 0.5), (4, 1), (2, 1),
             (0, 0.5), (2, 0.5), (4, 1), (2, 0.5), (0, 0.5), (-3, 2), (-5, 1), (-3, 1), (0, 2)]
    chorus = [(12, 1.5), (11, 0.5), (9, 1), (7, 1), (9, 0.5), (7, 0.5), (4, 1), (7, 2), (9, 1.5), (7, 0.5), (4, 1),
              (2, 1), (4, 0.5), (2, 0.5), (0, 1), (0, 2)]
    reed = ((1, 0.6), (2, 0.9), (3, 0.6), (4, 0.5), (5, 0.25), (6, 0.2))
    string = ((1, 1), (2, 0.6), (3, 0.45), (4, 0.3), (6, 0.15))
    at = 0.0
    for tune, sound_of, octave in ((verse, string, 0), (chorus, reed, 0), (verse, reed, 0), (chorus, string, 12)):
        start = at
        for step, long in tune:
            tone = note(hertz(step + octave), long * beat, sound_of, 0.9 if sound_of is reed else 0.3)
            kit.put(result, 0.20 * tone, at * beat % seconds, ring=True)
            at += long
        at = start + 16
    return kit.room(result, 0.9, 0.16, ring=True)


@sound("missions/applause", level=-20, loop=True, quality=1)
def applause():
    """Some thirty people on a platform, each with their own pair of hands."""
    seconds = 6
    result = kit.silence(seconds)
    for person in range(30):
        pitch, beat, near = kit.chance.uniform(700, 1900), kit.chance.uniform(0.2, 0.3), kit.chance.uniform(0.25, 1)
        clap = kit.noise(0.06, peak(pitch, 0.7))
        clap = kit.fade(clap / np.abs(clap).max(), 0.001, 0.055)
        for at in np.arange(kit.chance.uniform(0, beat), seconds - 0.05, beat):
            kit.put(result, near * kit.chance.uniform(0.6, 1) * clap, at + kit.chance.uniform(0, 0.03), ring=True)
    return kit.room(result, 0.8, 0.25, ring=True)


@sound("missions/avalanche", level=-13, quality=1)
def avalanche():
    """A crack high up, then a roar that comes nearer and settles."""
    seconds = 14
    time = kit.time(seconds)
    near = np.clip(time / 9, 0, 1) ** 1.5 * np.clip((seconds - time) / 4, 0, 1)
    roar = kit.noise(seconds, band(30, 260, 1)) * (1 + 0.5 * kit.wander(seconds, 4))
    hiss = kit.noise(seconds, band(900, 5000, 1)) * near
    result = near * roar / np.abs(roar).max() + 0.25 * hiss / np.abs(hiss).max()
    kit.put(result, 0.5 * kit.struck(1.2, [(90, 1, 0.3), (170, 0.6, 0.15), (410, 0.3, 0.05)]), 0.1)
    return result


@sound("missions/plug", level=-17)
def plug():
    """A heavy plug goes in and locks."""
    result = kit.silence(0.4)
    kit.put(result, kit.struck(0.2, [(240, 1, 0.04), (900, 0.5, 0.02)]), 0)
    kit.put(result, kit.struck(0.25, [(520, 1, 0.05), (1900, 0.4, 0.03)]), 0.11)
    return result


@sound("missions/smash", level=-12, quality=2)
def smash():
    """An engine runs through crates and barrels: one blow, then boards and tin that come down."""
    result = kit.silence(1.9)
    blow = kit.noise(0.5, band(50, 900, 1)) * np.exp(-kit.time(0.5) / 0.09)
    kit.put(result, 1.3 * blow / np.abs(blow).max(), 0)
    kit.put(result, kit.struck(0.6, [(62, 1, 0.16), (118, 0.7, 0.09)]), 0)
    for i in range(34):
        at = 0.01 + 1.3 * kit.chance.uniform(0, 1) ** 2.2
        crack = kit.noise(0.07, peak(kit.chance.uniform(500, 2600), 0.8)) * np.exp(-kit.time(0.07) / 0.012)
        kit.put(result, kit.chance.uniform(0.25, 0.8) * (1.2 - 0.6 * at) * crack / np.abs(crack).max(), at)
    for at, pitch in ((0.12, 310), (0.41, 270), (0.73, 350)):
        kit.put(result, 0.25 * kit.struck(0.4, [(pitch, 1, 0.07), (pitch * 2.3, 0.6, 0.05), (pitch * 3.9, 0.3, 0.03)]), at)
    return kit.room(result, 0.5, 0.12)


@sound("missions/snow_cutter", level=-15, loop=True, quality=1)
def snow_cutter():
    """A diesel at work, and blades that throw snow."""
    seconds = 4
    time = kit.time(seconds)
    engine = sum(np.sin(2 * np.pi * 45 * n * time) / n for n in range(1, 7)) * (1 + 0.3 * np.sin(2 * np.pi * 22.5 * time))
    spray = kit.noise(seconds, band(700, 5500, 1)) * (1 + 0.5 * np.sin(2 * np.pi * 9 * time))
    return 0.5 * engine / np.abs(engine).max() + 0.6 * spray / np.abs(spray).max()


@sound("missions/dart_gun", level=-16)
def dart_gun():
    """Air that leaves a long barrel."""
    result = kit.silence(0.7)
    puff = kit.noise(0.5, band(250, 3200, 1)) * np.exp(-kit.time(0.5) * 16)
    kit.put(result, 0.6 * kit.fade(puff, 0.002, 0.1), 0.01)
    kit.put(result, kit.struck(0.3, [(140, 1, 0.05), (310, 0.5, 0.03), (1250, 0.25, 0.01)]), 0)
    return kit.room(result, 0.9, 0.2)


@sound("missions/dart_flight", level=-20, quality=1)
def dart_flight():
    """Slowed down, for the eye that follows it: air that flutters past feathers, and one long deep breath."""
    seconds = 3
    time = kit.time(seconds)
    near = np.clip(time / 0.4, 0, 1) * np.clip((seconds - time) / 0.25, 0, 1) * (0.5 + 0.5 * (time / seconds) ** 2)
    flutter = kit.noise(seconds, band(350, 1500, 1)) * (1 + 0.7 * np.sin(2 * np.pi * (7 * time + 0.8 * time**2)))
    deep = np.sin(2 * np.pi * (62 * time - 4 * time**2)) + 0.5 * np.sin(2 * np.pi * (93 * time - 6 * time**2))
    return near * (0.16 * flutter + 0.5 * deep)


@sound("missions/leopard", level=-14)
def leopard():
    """A growl that begins low in the throat, opens, and ends in a huff."""
    seconds = 2.0
    time = kit.time(seconds)
    pitch = 64 + 26 * np.exp(-(((time - 0.75) / 0.35) ** 2)) + 3 * kit.wander(seconds, 9)
    phase = 2 * np.pi * np.cumsum(pitch) / kit.RATE
    throat = sum(np.sin(phase * n + 0.5 * np.sin(phase * 0.5)) / n**0.35 for n in range(1, 26))
    rattle = 1 + 0.75 * np.sin(2 * np.pi * np.cumsum(23 + 5 * kit.wander(seconds, 4)) / kit.RATE)
    breath = kit.noise(seconds, band(500, 3500, 1)) * 2.2
    voice = kit.filtered((throat + breath) * rattle, lambda f: band(90, 420, 1)(f) + 0.5 * band(650, 1300, 2)(f))
    shape = np.clip(time / 0.25, 0, 1) * np.exp(-np.clip(time - 1.05, 0, None) * 5)
    result = voice / np.abs(voice).max() * shape
    kit.put(result, 0.35 * kit.fade(kit.noise(0.28, band(300, 2600, 1)) / 3, 0.03, 0.2), 1.5)
    return kit.room(result, 1.1, 0.14)


@sound("missions/snow_steps", level=-24, loop=True, quality=1)
def snow_steps():
    """Four soft paws in dry snow."""
    result = kit.silence(1.8)
    for i in range(8):
        crunch = kit.noise(0.16, band(900, 5200, 1)) * (1 + 0.8 * kit.wander(0.16, 160))
        kit.put(result, (0.5 if i % 2 else 0.7) * kit.fade(crunch / 4, 0.02, 0.12), i * 0.225 + (0.03 if i % 2 else 0), ring=True)
    return result
