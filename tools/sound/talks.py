"""What is heard behind a talk: a tune for its mood, and the place in which people stand. All are soft company for words
that are read, so no tune has a moment that calls for attention."""

import numpy as np

import kit
from kit import band, peak, sound
from music import D3, blown, flute, left_drum, level, melody, pad, pitch, right_drum, santoor, tanpura
from station import TALK, speak

# -------------------------------------------------------------------------------------------------------- instruments


def veena(frequency, loud):
    """A long-necked lute: a round string with a bright start."""
    string = kit.struck(1.6, [(frequency * k, k**-1.1 * (1 if k % 3 else 0.4), 0.9 / k**0.7) for k in range(1, 12)])
    return loud * string


def shehnai(notes, seconds, step_seconds, octave=1):
    """A reed in a wooden cone: the sound of weddings, and of whoever comes home with a cup."""
    phase, breath = blown(notes, seconds, step_seconds, octave)
    tone = sum(a * np.sin(n * phase + 0.3 * n) for n, a in enumerate((0.5, 0.9, 1, 0.7, 0.5, 0.35, 0.2, 0.1), 1))
    return breath * np.tanh(0.8 * tone)


def shaker(loud):
    grains = kit.noise(0.07, band(4500, 10000, 1))
    return 0.12 * loud * kit.fade(grains / np.abs(grains).max(), 0.012, 0.05)


# --------------------------------------------------------------------------------------------------------- arranging

# The root of a bar, with a chord over it in half tones above the key. Small letters are minor.
CHORDS = {
    "D": [0, 7, 16],
    "G": [-7, 0, 9],
    "A": [-5, 2, 7],
    "B": [-3, 4, 7],
    "d": [0, 7, 15],
    "g": [-7, 0, 8],
    "a": [-5, 2, 10],
    "F": [-9, 3, 10],
    "C": [-2, 5, 14],
}
# Strokes, an eighth of a bar each: both drums, the low one, the small one ringing or stopped, a shaker.
DRUMS = {"B": "low ring", "o": "low", "t": "ring", "k": "mute", "s": "shake"}


class Band:
    """Players who share a beat. Everything they play is a ring, so that a tune goes on for as long as people talk."""

    def __init__(self, step, roots):
        self.step, self.roots = step, roots.split()
        self.seconds = len(self.roots) * 8 * step
        self.mix = np.zeros((2, kit.count(self.seconds)))

    def add(self, part, decibels):
        self.mix += level(part, decibels)

    def plucked(self, instrument, bars, octave, decibels, side=0.0):
        part = np.zeros_like(self.mix)
        for step, note, steps in melody(bars):
            loud = (1 if step % 4 == 0 else 0.75) * kit.chance.uniform(0.9, 1.05)
            at = max(step * self.step + kit.chance.normal(0, 0.005), 0)
            kit.put(part, kit.pan(instrument(pitch(note, octave), loud), side), at, ring=True)
        self.add(part, decibels)

    def blown(self, instrument, bars, octave, decibels, side=0.0):
        tone = instrument(melody(bars), self.seconds, self.step, octave)
        self.add(kit.pan(tone, side), decibels)

    def chords(self, decibels):
        part = np.zeros_like(self.mix)
        for bar, root in enumerate(self.roots):
            tones = pad([D3 * 2 ** (tone / 12) for tone in CHORDS[root]], 9 * self.step + 0.5)
            kit.put(part, kit.pan(tones, 0), 8 * bar * self.step, ring=True)
        self.add(part, decibels)

    def bass(self, rhythm, decibels):
        """The root at each "x" of the rhythm, its fifth at each "v"."""
        part = np.zeros_like(self.mix)
        for bar, root in enumerate(self.roots):
            for place, stroke in enumerate(rhythm):
                if stroke in "xv":
                    low = D3 / 2 * 2 ** ((CHORDS[root][0] + (7 if stroke == "v" else 0)) / 12)
                    tone = kit.struck(1.2, [(low, 1, 0.45), (2 * low, 0.5, 0.25), (3 * low, 0.2, 0.1)])
                    kit.put(part, kit.pan(tone, 0), (8 * bar + place) * self.step, ring=True)
        self.add(part, decibels)

    def drums(self, bars, decibels):
        """The patterns follow one another through the bars, again and again."""
        part = np.zeros_like(self.mix)
        for bar in range(len(self.roots)):
            for place, stroke in enumerate(bars[bar % len(bars)]):
                at = (8 * bar + place) * self.step + abs(kit.chance.normal(0, 0.004))
                loud = kit.chance.uniform(0.85, 1.1) * (1 if place % 4 == 0 else 0.75)
                what = DRUMS.get(stroke, "")
                if "low" in what:
                    kit.put(part, kit.pan(1.2 * loud * left_drum(), -0.1), at, ring=True)
                if "ring" in what or "mute" in what:
                    kit.put(part, kit.pan(0.5 * loud * right_drum("ring" in what), 0.15), at, ring=True)
                if "shake" in what:
                    kit.put(part, kit.pan(2 * shaker(loud), 0.3), at, ring=True)
        self.add(part, decibels)

    def drone(self, decibels):
        part = np.zeros_like(self.mix)
        strings = [tanpura(D3 * share) for share in (0.75, 1.001, 0.9995, 0.5)]
        for n, at in enumerate(np.arange(0, self.seconds - 0.01, 2 * self.step)):
            kit.put(part, kit.pan(strings[n % 4], 0.3 * (n % 4 - 1.5)), at, ring=True)
        self.add(part, decibels)

    def play(self, echo=1.4, wet=0.22):
        return kit.room(self.mix, echo, wet, band(250, 4500, 1), ring=True)


def tune(name):
    return sound(f"music/talks/{name}", level=-18, loop=True, starts=True, quality=1)


# ------------------------------------------------------------------------------------------------------------- tunes


@tune("energetic")
def energetic():
    """A day with a train to catch."""
    players = Band(0.19, "D D G A  D D B A  G A D B  G A D D")
    ostinato = ["S P S' P S P S' P", "S P S' P S P R' P", "d S G S d S G S", "p R P R p R P R"]
    order = [0, 1, 2, 3, 0, 1, 2, 3, 2, 3, 0, 0, 2, 3, 0, 1]
    players.plucked(veena, [ostinato[i] for i in order], 0, -24, -0.3)
    rest = ". . . . . . . ."
    hook = ["S' . D P . G P .", "D . P G . R G .", "P . D S' . D R' .", "S' - . D P - . ."]
    players.plucked(santoor, [rest] * 4 + hook + ["G . P D . P D .", "R' . S' D . P D ."] + hook[2:] + hook, 1, -21, 0.3)
    players.bass("x..x..v.", -21)
    players.drums(["B.tkotks", "B.tkotkt", "BktkoBkt", "B.toktot"], -21)
    return players.play(0.9, 0.15)


@tune("fun")
def fun():
    """Somebody is up to something, and somebody else knows."""
    players = Band(0.23, "D D G D  A A D D  G D A D")
    rest = ". . . . . . . ."
    asks = ["S . G . P . G .", "D . P . . . . .", "D . S' . D . P .", "G . . . . . . ."]
    players.plucked(
        veena, asks + ["R . P . R . p .", "R . G . . . . .", "P . G . R . G .", "S . . . . . . ."] + asks[2:] + ["R . P . D . R .", "S . . s . . . ."], 1, -20, -0.3
    )
    answer = [rest, ". . . . P' D' P' G'", rest, ". . G' - R' S' . ."]
    players.blown(flute, answer + [rest, ". . . . G' R' S' D", rest, ". . S' . S' - . ."] + answer, 1, -24, 0.35)
    players.bass("x...v...", -22)
    players.drums(["o.k.t.k.", "o.k.t.ks", "o.k.t.k.", "o.kkt.tt"], -25)
    return players.play(0.7, 0.14)


@tune("funny_heated")
def funny_heated():
    """Two who are both right: a low reed grumbles, a flute talks back before it has finished."""
    players = Band(0.2, "d d a d  g d a d  d g a d")
    rest = ". . . . . . . ."
    grumble = ["S S . Gb - R . S", "Gb - M - Gb R S .", "p . p P - M . Gb", "R - Gb - S - . ."]
    players.blown(shehnai, grumble + [rest, "S . S . Gb R S .", rest, "P M Gb R S - . ."] + grumble, 0, -23, -0.4)
    back = [". . . . . . P P", ". . . . . . D Nb", ". . . . . . M M", ". . . . . . S' S'"]
    tirade = ["S' Nb P M P Nb S' .", ". . . . . . P' M'", "Gb' R' S' Nb P M Gb .", ". . . . . . S' ."]
    players.blown(flute, back + tirade + back, 2, -24, 0.4)
    players.bass("x.v.x.v.", -22)
    players.drums(["o.tko.tk", "o.tkoktk"], -24)
    return players.play(0.6, 0.12)


@tune("sad")
def sad():
    """An empty chair at the table."""
    players = Band(0.46, "d g F C  d g a d")
    players.drone(-27)
    players.chords(-26)
    players.blown(
        flute,
        ["P - - - Gb - R -", "S - - - - - db -", "Gb - - - M - Gb -", "R - - - - - . ."]
        + ["P - - - Db - P -", "M - Gb - R - S -", "R - - - Gb - R -", "S - - - - - . ."],
        1,
        -21,
        0.15,
    )
    return players.play(2.6, 0.45)


@tune("tense")
def tense():
    """Nobody says it yet."""
    players = Band(0.3, "d d g d  d d a a")
    players.chords(-27)
    players.bass("x.x.....", -19)
    rest = ". . . . . . . ."
    players.plucked(
        santoor, [rest, ". . . . Rb - S -", rest, ". . Db - P - . .", rest, ". . . . Gb - Rb -", rest, ". . Rb - S - . ."], 1, -27, 0.3
    )
    players.drums(["k..k..k.", "k..k..kk"], -31)
    return players.play(2.2, 0.4)


REST = ". . . . . . . ."
STROLL = "D B G A  D B G A  G A D B  G A D D"
_stroll = ["G - P - D - P -", "G - R - S - . .", "R - G - P - D -", "P - - - . . . ."]
_home = ["D - S' - D - P -", "R' - S' - D - - -", "P - D - P - G -", "D - P - G - . ."]
STROLL_SANTOOR = _stroll + _stroll[:3] + ["R - - - . . . ."] + _home + ["R - G - P - G -", "R - G - R - - -", "S - - - . . . .", REST]
STROLL_FLUTE = [REST] * 7 + [". . . . P - D -"] + ["S' - - - - - D -", "R' - - - - - - -", "P - - - - - - -", "D - - - - - . ."] + [REST] * 4


@tune("upbeat")
def upbeat():
    """The way to work, when the work is good."""
    players = Band(0.25, STROLL)
    players.plucked(santoor, STROLL_SANTOOR, 1, -21, -0.25)
    players.blown(flute, STROLL_FLUTE, 1, -26, 0.3)
    players.chords(-29)
    players.bass("x..xv...", -22)
    players.drums(["B.kst.ks", "o.kst.ot"], -25)
    return players.play(1.1, 0.2)


CLIMB = "d d F C  d d F C  g F C a  g F C d"
_climb = ["S - Gb - M - P -", "P - - - M - Gb -", "Gb - M - P - Nb -", "P - - - - - . ."]
_higher = ["M - P - Db - Nb -", "S' - - - Nb - P -", "Nb - S' - R' - Gb' -", "R' - - - - - . ."]
CLIMB_VEENA = _climb * 2 + _higher + _higher[:3] + ["S' - - - - - . ."]
CLIMB_FLUTE = [REST] * 4 + _climb + _higher + ["M' - - - Gb' - R' -", "Gb' - - - R' - S' -", "R' - - - S' - Nb -", "S' - - - - - . ."]
CLIMB_DRUMS = ["o.......", "o.....o.", "o.......", "o...o.oo", "o..ko.k.", "o..ko.kk", "o..ko.k.", "o.kko.oo"]


@tune("uprising")
def uprising():
    """One stands up, then another: each line is higher than the one before, and has more players."""
    players = Band(0.27, CLIMB)
    players.chords(-25)
    players.bass("x...x.x.", -21)
    players.plucked(veena, CLIMB_VEENA, 0, -22, -0.25)
    players.blown(flute, CLIMB_FLUTE, 1, -22, 0.25)
    players.drums(CLIMB_DRUMS + ["B.tkB.tk", "B.tkBktt"] * 4, -22)
    return players.play(1.6, 0.25)


@sound("music/last_evening", level=-18, quality=1)
def last_evening():
    """For the film that ends the third season: what has climbed for so long strolls home."""
    players = Band(0.25, CLIMB + "  " + STROLL)
    players.chords(-26)
    players.bass("x...x.x.", -22)
    players.plucked(veena, CLIMB_VEENA + [REST] * 16, 0, -22, -0.25)
    players.plucked(santoor, [REST] * 16 + STROLL_SANTOOR, 1, -21, -0.25)
    players.blown(flute, CLIMB_FLUTE + STROLL_FLUTE, 1, -24, 0.25)
    players.drums(CLIMB_DRUMS * 2 + ["B.kst.ks", "o.kst.ot"] * 8, -24)
    return kit.fade(players.play(1.5, 0.25), 1, 2)


@tune("victory")
def victory():
    """Drums and a reed in the street: they did it."""
    players = Band(0.2, "D D G D  D B A A  G G D B  G A D D")
    cheer = ["S . S R G - P -", "G - P - D - - -", "S' - D - P - D -", "P - - - - - . ."]
    again = ["S . S R G - P -", "D - S' - D - - -", "P - D - P - G -", "R - - - - - . ."]
    parade = ["D - D S' D - P -", "S' - - - D - - -", "P - P D P - G -", "D - - - P - - -", "P - D - S' - R' -", "S' - D - P - R -", "S - - - - - - -", ". . . . . . . ."]
    players.blown(shehnai, cheer + again + parade, 1, -21, 0.2)
    players.plucked(santoor, cheer + again + parade, 1, -26, -0.35)
    players.bass("x..x..v.", -22)
    players.drums(["BstkoBks", "BktsoBkt"], -20)
    return players.play(0.9, 0.18)


# ------------------------------------------------------------------------------------------------------------ places


def place(name, decibels):
    return sound(f"places/{name}", level=decibels, loop=True, quality=1)


def far_talk(people, seconds, distance):
    """Voices from the next room or the other side of a square."""
    result = np.zeros((2, kit.count(seconds)))
    for person in range(people):
        words = speak(list(TALK)[person % len(TALK)], ("m1", "f2", "m4", "f4", "m7")[person % 5], 30 + 9 * (person % 6), 150)
        muffled = kit.filtered(np.pad(words, (0, kit.RATE)), band(180, 4200 / distance, 1)) / np.sqrt((words**2).mean())
        kit.put(result, kit.pan(muffled, kit.chance.uniform(-0.8, 0.8)), kit.chance.uniform(0, seconds), ring=True)
    return result


def ceiling_fan(seconds, turns):
    """Three blades, and a bearing that ticks. The turns in these seconds are whole, so that it is a ring."""
    air = kit.noise(seconds, kit.total(band(70, 900, 1), peak(240, 0.5, 0.6)))
    return air * (1 + 0.3 * np.sin(2 * np.pi * 3 * turns / seconds * kit.time(seconds)))


def clock(seconds):
    result = kit.silence(seconds)
    for at in np.arange(0, seconds - 0.01, 0.5):
        pitch_of_tick = 2100 if at % 1 else 1750
        kit.put(result, kit.struck(0.05, [(pitch_of_tick, 1, 0.006), (pitch_of_tick * 1.9, 0.5, 0.003)]), at, ring=True)
    return result


def birds(seconds, songs):
    """Bulbuls and sparrows: short phrases that slide."""
    result = np.zeros((2, kit.count(seconds)))
    for _ in range(songs):
        at, low, side = kit.chance.uniform(0, seconds), kit.chance.uniform(2100, 3600), kit.chance.uniform(-0.9, 0.9)
        near = kit.chance.uniform(0.2, 1)
        for call in range(int(kit.chance.integers(2, 5))):
            t = kit.time(kit.chance.uniform(0.06, 0.14))
            slide = low * (1 + 0.25 * np.sin(np.pi * t / t[-1] + call)) * 2 * np.pi
            chirp = kit.fade(np.sin(np.cumsum(slide) / kit.RATE), 0.01, 0.03)
            kit.put(result, kit.pan(near * chirp, side), at + 0.17 * call, ring=True)
    return result


@place("office", -13)
def office():
    """A fan, a clock, keys that are struck with two fingers, and the talk next door."""
    seconds = 14
    result = level(far_talk(5, seconds, 4), -30) + level(np.atleast_2d(ceiling_fan(seconds, 26)), -29)
    desk = kit.silence(seconds)
    for start in (1.2, 5.1, 9.4):
        for at in np.cumsum(kit.chance.uniform(0.1, 0.32, 11)):
            key = kit.noise(0.03, peak(kit.chance.uniform(1500, 2600), 0.7))
            kit.put(desk, 0.5 * kit.fade(key / np.abs(key).max(), 0.001, 0.025), start + at, ring=True)
    result += kit.pan(desk, 0.4) * 0.12 + kit.pan(clock(seconds), -0.5) * 0.05
    return kit.room(result, 0.5, 0.25, ring=True)


@place("room", -17)
def room():
    """At home: a fan, a clock, birds behind the window, and a pot on the stove."""
    seconds = 13
    window = kit.filtered(birds(seconds, 9), band(900, 3500, 1))
    result = level(np.atleast_2d(ceiling_fan(seconds, 19)), -30) + level(window, -35) + kit.pan(clock(seconds), 0.4) * 0.06
    pot = kit.silence(seconds)
    for at in kit.chance.uniform(0, seconds, 60):
        start = kit.chance.uniform(180, 320)
        bubble = kit.fade(np.sin(2 * np.pi * np.cumsum(np.linspace(start, 1.7 * start, kit.count(0.05))) / kit.RATE), 0.01, 0.03)
        kit.put(pot, bubble * kit.chance.uniform(0.2, 1), at, ring=True)
    result += kit.pan(kit.filtered(pot, band(150, 1200, 1)), -0.6) * 0.05
    return kit.room(result, 0.4, 0.2, ring=True)


@place("outside_station", -12)
def outside_station():
    """The square before a station: three-wheelers, a bicycle bell, vendors, and birds in the one old tree."""
    seconds = 16
    result = level(far_talk(12, seconds, 2.5), -28) + level(birds(seconds, 16), -33)
    street = kit.noise(seconds, band(50, 420, 1), channels=2) * (1 + 0.5 * kit.wander(seconds, 0.8))
    result += level(street, -31)
    for at, side, speed in ((1.5, -1, 1), (8.8, 1, 0.85)):
        long = 5.0
        t = kit.time(long)
        beat = 2 * np.pi * np.cumsum(31 * speed * (1.05 - 0.1 * t / long)) / kit.RATE  # a two-stroke engine passes
        engine = kit.filtered(np.exp(3 * (np.sin(beat) - 1)) + 0.03 * kit.chance.standard_normal(len(t)), band(90, 1800, 1))
        passing = engine / np.abs(engine).max() * np.sin(np.pi * t / long) ** 2
        course = side * np.cos(np.pi * t / long)
        kit.put(result, 0.12 * np.array([passing * np.sqrt((1 - course) / 2), passing * np.sqrt((1 + course) / 2)]), at, ring=True)
    for at in (6.2, 6.45, 13.3, 13.55):
        bell = kit.struck(0.7, [(2640, 1, 0.16), (4180, 0.5, 0.1), (6900, 0.2, 0.05)])
        kit.put(result, kit.pan(0.035 * bell, -0.6), at, ring=True)
    return kit.room(result, 0.7, 0.12, ring=True)


@place("coach", -13)
def coach():
    """A full coach on the line: wheels under the floor, rail joints, fans, and neighbours who have shared their lunch."""
    seconds = 14
    floor = kit.noise(seconds, kit.total(band(35, 260, 1), peak(520, 0.5, 0.15)), channels=2)
    result = level(floor, -27) + level(far_talk(9, seconds, 2), -27) + level(np.atleast_2d(ceiling_fan(seconds, 40)), -36)
    for joint in range(10):
        for wheel, loud in ((0, 1), (0.13, 0.8), (0.55, 0.5), (0.68, 0.4)):
            knock = kit.struck(0.2, [(74, 1, 0.04), (150, 0.6, 0.025), (410, 0.15, 0.01)])
            kit.put(result, kit.pan(0.1 * loud * knock, 0), joint * seconds / 10 + wheel, ring=True)
    return kit.room(result, 0.35, 0.15, ring=True)
