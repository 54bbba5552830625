"""What a train says: horns, motors, wheels, brakes, doors."""

import numpy as np

import kit
from kit import band, peak, sound

# ---------------------------------------------------------------------------------------------------------- horn
# Two air horns, a third apart. The game plays the beginning, then the middle for as long as the button is held, then
# the end.

LOW, HIGH = 330.0, 415.0
MIDDLE = 2.0  # seconds; both tones fit into it a whole number of times


def horn_tone(pitch, strength, wobble):
    """An air horn's tone for a course of the pitch and of the strength, which also makes it brighter."""
    phase = 2 * np.pi * np.cumsum(pitch) / kit.RATE + wobble
    result = np.zeros(len(phase))
    for k in range(1, 19):
        frequency = pitch.max() * k
        # The bell of the horn favours two ranges, and swallows the highest tones.
        loud = k**-0.7 * np.exp(-((frequency / 4200) ** 1.6))
        loud *= 0.5 + peak(1150, 0.7)(frequency) + 0.7 * peak(2500, 0.5)(frequency)
        result += loud * strength ** (1 + 0.25 * k) * np.sin(k * phase + 2.4 * k * k)
    return result


def horn(pitches, seconds, strength, sink):
    """Both horns breathe a little, each on its own. Sink is how far the pitch lies below its own, as a share."""
    result = np.zeros(kit.count(seconds))
    for pitch in pitches:
        course = pitch * (1 - sink)
        breath = 1 + 0.06 * kit.wander(seconds, 9)
        result += horn_tone(course, strength * breath, 0.25 * kit.wander(seconds, 6))
    air = kit.noise(seconds, band(1500, 7000)) * 0.05 * strength
    return result + air


def horn_beginning(pitches):
    seconds = 2.5
    t = kit.time(seconds)
    strength = 1 - np.exp(-t / 0.055)
    return kit.fade(horn(pitches, seconds, strength, 0.07 * np.exp(-t / 0.045)), 0.004, 0.3)


def horn_middle(pitches):
    return horn(pitches, MIDDLE, np.ones(kit.count(MIDDLE)), np.zeros(kit.count(MIDDLE)))


def horn_end(pitches):
    seconds = 0.45
    t = kit.time(seconds)
    strength = np.exp(-((t / 0.16) ** 2))
    tone = kit.fade(horn(pitches, seconds, strength, 0.05 * (1 - strength)), 0.002, 0.1)
    return kit.fade(kit.room(tone, 1.4, 0.35, band(200, 2500, 1)), 0, 0.4)


for name, pitches in {"low": [LOW], "high": [HIGH], "both": [LOW, HIGH], "chord": [262.0, LOW, 392.0]}.items():
    sound(f"train/horn_{name}_start", level=-13)(lambda pitches=pitches: horn_beginning(pitches))
    sound(f"train/horn_{name}_middle", level=-13, loop=True)(lambda pitches=pitches: horn_middle(pitches))
    sound(f"train/horn_{name}_end", level=-14)(lambda pitches=pitches: horn_end(pitches))

# -------------------------------------------------------------------------------------------------------- engine
# Three layers of an electric locomotive. The game mixes them and turns their pitch with the speed.


def steady(seconds, tones):
    """Tones that breathe; their frequencies fit into the ring."""
    t = kit.time(seconds)
    result = np.zeros(len(t))
    for frequency, loud in tones:
        frequency = round(frequency * seconds) / seconds
        breath = 1 + 0.25 * kit.wander(seconds, 3)
        result += loud * breath * np.sin(2 * np.pi * frequency * t + kit.chance.uniform(0, 6.28))
    return result


@sound("train/engine_hum", level=-11, loop=True)
def engine_hum():
    """The transformer: twice the 50 Hz of the wire, and its harmonics."""
    tones = [
        (100 * k, loud) for k, loud in enumerate([0.8, 0.7, 0.55, 0.3, 0.3, 0.18, 0.2, 0.1, 0.12, 0.06, 0.08, 0.05], 1)
    ]
    # Small loudspeakers lose the deep tones; the cabinet's rattle tells of them there.
    cabinet = kit.noise(4, kit.total(peak(180, 0.5), peak(420, 0.4, 0.5), peak(1500, 0.5, 0.12)))
    return steady(4, tones) + 0.25 * cabinet


@sound("train/engine_blower", level=-12, loop=True)
def engine_blower():
    """The fans that cool the motors: air, and the beat of the blades."""
    air = kit.noise(4, lambda f: band(120, 2600, 1)(f) * f**-0.35)
    air *= 1 + 0.12 * kit.wander(4, 12)
    blades = steady(4, [(292, 1), (584, 0.45), (876, 0.2), (1168, 0.08), (48.7, 0.5)])
    return air + 0.33 * blades


@sound("train/engine_motor", level=-15, loop=True)
def engine_motor():
    """The motors and their gears at half speed: teeth, and beside them the turns of the wheels."""
    teeth = []
    for k, loud in enumerate([1, 0.6, 0.28, 0.12, 0.06], 1):
        teeth += [(410 * k, loud), (410 * k - 22, 0.35 * loud), (410 * k + 22, 0.3 * loud), (410 * k + 3.5, 0.5 * loud)]
    slots = [(1390, 0.12), (1412, 0.08), (2780, 0.04)]
    growl = kit.noise(4, kit.total(peak(90, 0.6), peak(410, 0.25, 0.5)))
    return steady(4, teeth + slots) + 0.5 * growl


@sound("train/engine_traction", level=-23.5, loop=True)
def engine_traction():
    """The converters under load: the growl of the current's pulses, and the whine of their switching above it."""
    growl = [(75 * k, k**-0.6 * (1 if k % 2 == 0 else 0.55)) for k in range(2, 13)]
    whine = [(600, 0.5), (612, 0.3), (1200, 0.22), (1800, 0.1), (2400, 0.04)]
    return steady(4, growl + whine) + 0.3 * kit.noise(4, kit.total(peak(130, 0.7), peak(700, 0.6, 0.3)))


def exhaust(beats, sharpness, colour):
    """Four seconds of a diesel's exhaust at so many beats a second; of every four, each is a little different."""
    phase = kit.time(4) * beats
    strength = np.array([1, 0.6, 0.85, 0.5])[phase.astype(int) % 4]
    pulses = strength * np.exp(-(phase % 1) * sharpness) * (1 - np.exp(-(phase % 1) * 40))
    return (0.12 + pulses) * kit.noise(4, colour)


@sound("train/alco_idle", level=-9, loop=True)
def alco_idle():
    """A big four-stroke at 400 rpm: single beats, and the clatter of its valve gear."""
    clatter = exhaust(27, 9, band(1200, 4000))
    return exhaust(7, 5, kit.total(peak(85, 0.7), peak(260, 0.6, 0.6))) + 0.1 * clatter


@sound("train/alco_load", level=-20, loop=True)
def alco_load():
    chug = exhaust(13, 4, kit.total(peak(110, 0.7), peak(380, 0.7, 0.7), peak(1100, 0.6, 0.2)))
    return chug + 0.1 * steady(4, [(52, 1), (104, 0.8), (156, 0.5), (1750, 0.1)])


@sound("train/emd_idle", level=-10, loop=True, quality=8)  # coarser packing leaves a click at the seam
def emd_idle():
    """Sixteen two-stroke cylinders fire too fast to count: a drone, with the gear-driven turbocharger above it."""
    drone = [(54 * k, k**-0.8) for k in range(1, 10)]
    return steady(4, drone + [(880, 0.12), (1760, 0.05)]) + 0.3 * kit.noise(4, peak(160, 0.8))


@sound("train/emd_load", level=-22.5, loop=True)
def emd_load():
    drone = [(120 * k, k**-0.7) for k in range(1, 9)]
    return steady(4, drone + [(2300, 0.4), (2325, 0.25), (4600, 0.08)]) + 0.5 * kit.noise(4, band(200, 3500, 1))


# -------------------------------------------------------------------------------------------------------- wheels
# One loop for each range of speed, with the joints of 13 m rails under the two axles of a bogie and, more softly,
# under the next coach's.


def joint(loud):
    """An axle falls over a gap: the coach thuds, rail and wheel ring."""
    vary = lambda f, spread=0.03: f * (1 + spread * kit.chance.standard_normal())
    body = [(vary(62), 1.3, 0.055), (vary(118), 0.9, 0.04), (vary(205), 0.5, 0.03)]
    steel = [
        (vary(f, 0.01), 0.3 * loud, d)
        for f, loud, d in [
            (415, 1, 0.03),
            (730, 0.9, 0.022),
            (1180, 0.7, 0.016),
            (1890, 0.45, 0.012),
            (3050, 0.25, 0.008),
        ]
    ]
    hit = kit.struck(0.35, body + steel)
    hit[: kit.count(0.02)] += 0.5 * kit.fade(kit.noise(0.02, band(500, 5000, 1)), 0.0005, 0.019)
    return loud * hit * kit.chance.uniform(0.85, 1.1)


def track(kmh, joints, joint_loud, roar):
    speed = kmh / 3.6
    seconds = joints * 13 / speed
    turns = np.round(speed / 2.88 * seconds) / seconds  # of a wheel, in a second
    t = kit.time(seconds)
    rolling = kit.noise(seconds, roar)
    rolling *= (
        1
        + 0.14 * np.sin(2 * np.pi * turns * t)
        + 0.1 * np.sin(4 * np.pi * turns * t + 1)
        + 0.1 * kit.wander(seconds, 8)
    )
    for n in range(joints):
        for metres, loud in [(0, 1), (2.9, 0.92), (8.4, 0.4), (11.3, 0.36)]:
            kit.put(rolling, joint(joint_loud * loud), (13 * n + metres) / speed, ring=True)
    return kit.room(rolling, 0.35, 0.22, band(80, 1500, 1), ring=True)


@sound("train/track_slow", level=-16.5, loop=True)
def track_slow():
    return track(20, 2, 5.0, kit.total(peak(70, 0.7), peak(320, 0.8, 0.35), peak(1500, 0.6, 0.08)))


@sound("train/track_mid", level=-14, loop=True)
def track_mid():
    return track(50, 4, 3.6, kit.total(peak(80, 0.8), peak(450, 0.9, 0.6), peak(1700, 0.7, 0.2)))


@sound("train/track_fast", level=-14.5, loop=True)
def track_fast():
    return track(95, 7, 2.5, kit.total(peak(95, 0.9), peak(600, 1.0, 0.9), peak(2000, 0.8, 0.38)))


@sound("train/track_rush", level=-17.5, loop=True)
def track_rush():
    """The air along a fast train, in gusts, and the rails' high song."""
    air = kit.noise(6, lambda f: band(180, 5200, 1)(f) * f**-0.3) * (1 + 0.22 * kit.wander(6, 2.5))
    rails = kit.noise(6, kit.total(peak(1150, 0.08), peak(1900, 0.07, 0.6))) * (1 + 0.5 * kit.wander(6, 1))
    return air + 0.22 * rails


@sound("train/switch", level=-17, loop=True)
def switch():
    """Over the blades and the gap of a switch: hard, uneven knocks."""
    seconds = 3.0
    clatter = 0.5 * kit.noise(seconds, kit.total(peak(110, 0.8), peak(700, 0.9, 0.5)))
    for at in np.arange(0, seconds, 0.375):
        for shift, loud in [(0, 1), (0.085, 0.8), (0.21, 0.55)]:
            kit.put(clatter, joint(2.6 * loud), at + shift + kit.chance.uniform(-0.012, 0.012), ring=True)
    return clatter


@sound("train/bridge", level=-12, loop=True)
def bridge():
    """Girders carry the wheels' rumble: hollow, with a ring to it."""
    rumble = kit.noise(
        4,
        kit.total(peak(58, 0.35, 1.2), peak(104, 0.25), peak(172, 0.2, 0.8), peak(310, 0.3, 0.4), peak(640, 0.5, 0.2)),
    )
    for at in np.arange(0, 4, 0.5):
        for shift in [0, 0.11]:
            kit.put(rumble, joint(1.8), at + shift, ring=True)
    return kit.room(rumble, 0.9, 0.5, kit.total(peak(170, 0.3), peak(520, 0.3, 0.6), peak(1240, 0.25, 0.3)), ring=True)


@sound("train/tunnel", level=-17, loop=True)
def tunnel():
    """Walls give everything back, the high tones least."""
    roar = kit.noise(4, kit.total(peak(75, 0.9), peak(260, 0.8, 0.9), peak(800, 0.8, 0.5)))
    roar *= 1 + 0.2 * kit.wander(4, 5)
    for at in np.arange(0, 4, 0.8):
        for shift in [0, 0.18]:
            kit.put(roar, joint(1.6), at + shift, ring=True)
    return kit.room(roar, 1.8, 0.8, band(60, 900, 1), ring=True)


# ---------------------------------------------------------------------------------------------- brakes and couplers


# The game plays it at a tenth of its level at most.
@sound("train/brake_squeal", level=-9, loop=True)
def brake_squeal():
    """Blocks on the wheels: a wheel sings at its own tones, now one and now another, over the rubbing."""
    seconds = 4
    t = kit.time(seconds)
    result = np.zeros(len(t))
    for frequency, loud in [(1235, 0.5), (2290, 1), (2318, 0.6), (3480, 0.5), (4730, 0.22), (6050, 0.08)]:
        frequency = round(frequency * seconds) / seconds
        singing = np.clip(0.55 + 0.6 * kit.wander(seconds, 2.5), 0.05, None)
        result += loud * singing * np.sin(2 * np.pi * frequency * t + 1.5 * kit.wander(seconds, 14))
    rubbing = kit.noise(seconds, kit.total(peak(900, 0.8, 0.8), peak(3200, 0.7)))
    turns = 1 + 0.4 * np.sin(2 * np.pi * 2.0 * t)
    return kit.room(result + 0.45 * rubbing * turns, 0.5, 0.3, band(400, 5000, 1), ring=True)


@sound("train/brake_release", level=-16)
def brake_release():
    """Air leaves the brakes: a pop, then a hiss that sinks."""
    t = kit.time(1.6)
    bright = kit.noise(1.6, band(3000, 9000, 1)) * np.exp(-t / 0.22)
    dull = kit.noise(1.6, band(700, 3500, 1)) * np.exp(-t / 0.5) * 0.6
    hiss = kit.fade(bright + dull, 0.012, 0.5)
    kit.put(hiss, kit.struck(0.1, [(140, 2, 0.02), (310, 1, 0.012)]), 0)
    return hiss


@sound("train/couple", level=-13)
def couple():
    """Two couplers close: the knuckles hit and lock, then the coach takes the push."""
    clank = kit.silence(1.4)
    steel = [(182, 1, 0.09), (467, 0.9, 0.12), (803, 0.8, 0.1), (1320, 0.6, 0.07), (2210, 0.4, 0.05), (3620, 0.2, 0.03)]
    for at, loud in [(0, 1), (0.07, 0.45), (0.16, 0.7)]:
        modes = [(f * kit.chance.uniform(0.97, 1.03), loud * a, d) for f, a, d in steel]
        kit.put(clank, kit.struck(0.7, modes), at)
    kit.put(clank, 1.6 * kit.struck(0.6, [(48, 1, 0.12), (83, 0.7, 0.08)]), 0.02)
    return kit.fade(kit.room(clank, 0.8, 0.25), 0, 0.3)


# --------------------------------------------------------------------------------------------------------- doors


def slide(seconds):
    """Rollers on a rail, faster in the middle."""
    t = kit.time(seconds)
    rollers = kit.noise(seconds, kit.total(peak(260, 0.6), peak(900, 0.7, 0.5), peak(2400, 0.6, 0.2)))
    return rollers * np.sin(np.pi * t / seconds) ** 0.7 * (1 + 0.3 * kit.wander(seconds, 25))


def latch(loud):
    return loud * kit.struck(0.3, [(95, 1.2, 0.05), (340, 0.8, 0.03), (980, 0.5, 0.02), (2300, 0.3, 0.01)])


def chime(notes):
    """The warning of a powered door."""
    result = kit.silence(0.95)
    for i, note in enumerate(notes):
        kit.put(result, kit.struck(0.5, [(note, 0.5, 0.12), (2 * note, 0.1, 0.06)]), 0.17 * i)
    return result


@sound("train/door_open", level=-17)
def door_open():
    """Hinged doors swing for 0.6 s; those further down the train are heard a little later."""
    result = kit.silence(1.3)
    for late, loud in ((0, 1), (0.06, 0.5), (0.15, 0.25)):
        kit.put(result, latch(1.6 * loud), 0.02 + late)
        kit.put(result, latch(loud), 0.6 + late)
    kit.put(result, 0.15 * slide(0.5), 0.1)
    return kit.fade(kit.room(result, 0.35, 0.3), 0, 0.2)


@sound("train/door_slide_open", level=-19)
def door_slide_open():
    """No longer than the 0.98 s that a sliding door takes: the game stops the sound then."""
    result = chime((880, 1109))
    kit.put(result, latch(0.8), 0.02)
    kit.put(result, 0.3 * slide(0.8), 0.08)
    return kit.fade(result, 0, 0.1)


@sound("train/door_slide_close", level=-19)
def door_slide_close():
    result = chime((1109, 880, 1109))
    kit.put(result, 0.3 * slide(0.75), 0.02)
    kit.put(result, latch(1.6)[: len(kit.silence(0.17))], 0.77)
    return kit.fade(result, 0, 0.06)


@sound("train/door_close", level=-15)
def door_close():
    result = kit.silence(1.3)
    kit.put(result, 0.15 * slide(0.5), 0.05)
    for late, loud in ((0, 3), (0.07, 1.4), (0.18, 0.7)):
        kit.put(result, latch(loud), 0.58 + late)
    return kit.fade(kit.room(result, 0.35, 0.3), 0, 0.2)


# -------------------------------------------------------------------------------------------------------- cab and roof


@sound("train/pantograph_motor", level=-18, loop=True)
def pantograph_motor():
    """Air fills the bellows while a small compressor throbs."""
    throb = (0.6 + 0.4 * np.sin(2 * np.pi * 14 * kit.time(2))) * kit.noise(2, peak(240, 0.5))
    return 0.6 * kit.noise(2, band(1800, 5500)) + throb + 0.3 * steady(2, [(196, 1), (392, 0.5), (784, 0.2)])


@sound("train/pantograph_spark", level=-14)
def pantograph_spark():
    """The head knocks against the wire and bounces twice; each gap draws an arc that buzzes with the 50 Hz."""
    result = kit.silence(1.1)
    kit.put(result, kit.struck(0.7, [(310, 1, 0.08), (740, 0.6, 0.15), (1630, 0.3, 0.2)]), 0)
    for at, length, loud in ((0, 0.16, 1), (0.22, 0.09, 0.7), (0.38, 0.05, 0.4)):
        buzz = np.abs(np.sin(2 * np.pi * 50 * kit.time(length))) ** 6
        kit.put(result, kit.fade(loud * buzz * kit.noise(length, band(900, 9000, 1)), 0.002, 0.03), at)
    return kit.fade(kit.room(result, 0.3, 0.2), 0, 0.2)


@sound("train/wipers", level=-11, loop=True, starts=True)
def wipers():
    """One stroke there and back. The game plays it at a pitch of 0.6, which makes it as long as the models' clip."""
    length = 0.73
    sweep = np.sin(2 * np.pi * kit.time(length) / length) ** 2
    result = sweep * (kit.noise(length, band(1200, 4200)) + 0.5 * kit.noise(length, peak(330, 0.2)))
    for at, pitch in ((0.345, 190), (0.66, 160)):
        kit.put(result, 2 * kit.struck(0.07, [(pitch, 1, 0.015), (2.7 * pitch, 0.4, 0.01)]), at, ring=True)
    return result


@sound("train/heat_warning", level=-17)
def heat_warning():
    """Two notes of the desk's buzzer."""
    result = kit.silence(0.6)
    for at, pitch in ((0, 990), (0.25, 780)):
        kit.put(result, kit.fade(steady(0.2, [(pitch, 1), (3 * pitch, 0.2)]), 0.008, 0.03), at)
    return result


@sound("train/engine_failure", level=-13)
def engine_failure():
    """The main breaker trips, and everything that turns runs down."""
    t = kit.time(4.5)
    turns = np.cumsum(np.exp(-t / 1.4)) / kit.RATE
    whine = sum(loud * np.sin(2 * np.pi * f * turns) for f, loud in ((120, 1), (240, 0.6), (610, 0.35), (1450, 0.12)))
    result = (0.5 * whine + 0.25 * kit.noise(4.5, band(150, 2500, 1))) * np.exp(-t / 1.6)
    kit.put(result, 2.5 * kit.struck(0.8, [(70, 1, 0.12), (165, 0.7, 0.07), (520, 0.4, 0.05), (1900, 0.2, 0.02)]), 0)
    return kit.fade(kit.room(result, 0.5, 0.25), 0.003, 0.8)
