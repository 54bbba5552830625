"""The people of the stories. Each is one recipe, for the figure in the scenes and for the portrait beside the lines."""

import kit
from people import body, clothes, wardrobe
from people.body import SLIM_TRUNK
from people.face import face
from people.figure import Figure
from people.maths import smooth

FACE = {"head": 1.17, "broad": 1.06}  # a little larger than in the crowd, so that faces carry


# ---------------------------------------------------------------------------------------------------------- Karthik


def _karthik(m, girth=0.93):
    """Two years an assistant; his hair never lies."""
    figure = Figure(m, size=1.0, girth=girth, **FACE)
    face(figure, "skin", nose=0.92, jaw=0.95, brow=1.15, eyes=1.05)
    return figure


def woman(figure, skin, **details):
    """With studs in her ears."""
    figure.add(kit.ball(0.0085, (0.0865, 1.573, 0.002), "marigold", 6, 4), clothes.head_weights, sides=True)
    face(
        figure,
        skin,
        **{
            "lips": "red",
            "nose": 0.80,
            "jaw": 0.92,
            "brow": 0.75,
            "lashes": 0.9,
            "eyes": 1.07,
            "cheeks": 1.2,
            **details,
        }
    )


def _tousled(figure, colour="hair"):
    wardrobe.hair(figure, colour, front=1.688, temple=1.662, top=0.030)
    for path, thick in (
        (((-34, 1.690, 0.008), (-24, 1.716, 0.034), (4, 1.726, 0.058), (32, 1.716, 0.058)), 0.030),
        (((-6, 1.692, 0.010), (4, 1.716, 0.038), (30, 1.718, 0.056), (50, 1.700, 0.050)), 0.030),
        (((22, 1.690, 0.008), (32, 1.710, 0.032), (52, 1.706, 0.044), (70, 1.684, 0.036)), 0.026),
        (((190, 1.728, 0.014), (176, 1.731, 0.070), (150, 1.729, 0.100)), 0.018),
    ):
        wardrobe.lock(figure, colour, path, thick)


@kit.model
def karthik_casual(m):
    figure = _karthik(m)
    _tousled(figure)
    clothes.shirt(figure, "marigold", hem=0.88)
    wardrobe.open_front(figure, "white", None, 0.90, 0.044)
    wardrobe.collar(figure, "orange", spread=24, gap=0.024)
    body.arms(figure, "skin", "marigold", length=0.24, trim="orange")
    body.legs(figure, "blue", top=0.090, knee=0.062, calf=0.058, hem=0.052)
    body.shoes(figure, "white", "red")
    return figure.finish()


@kit.model
def karthik(m):
    """In uniform, with the driver's badge that he polishes."""
    figure = _karthik(m)
    _tousled(figure)
    clothes.shirt(figure, "sky", hem=0.97, flare=0.004)
    clothes.belt(figure, "black", height=0.98)
    wardrobe.collar(figure, kit.mix("sky", "white", 0.35), "skin")
    wardrobe.shoulder_boards(figure, "navy")
    wardrobe.buttons(figure, "navy")
    wardrobe.pocket(figure, "blue", 0.078, 1.270, 0.050, gap=0.012)
    wardrobe.panel(figure, "marigold", [(1.300, 0.058, 0.098), (1.314, 0.058, 0.098)], 0.016)
    body.arms(figure, "skin", "sky")
    body.legs(figure, "navy")
    body.shoes(figure, "black")
    return figure.finish()


# ------------------------------------------------------------------------------------------------------- the railway


@kit.model
def rajendran(m):
    """38 years a pilot: white moustache, flat cap, an old waistcoat over the uniform."""
    figure = Figure(m, size=0.99, girth=1.10, stoop=4, **FACE)
    face(figure, "skin_brown", "white", nose=1.15, jaw=1.04, brow=1.5, age=1.0)
    body.hair(figure, "white", crown=0)
    wardrobe.moustache(figure, "white", 0.040, 0.0120, 0.012)
    clothes.cap(figure, "navy", "charcoal", badge="marigold")
    clothes.shirt(figure, "sky", hem=1.06, flare=0)  # a longer one shows through the waistcoat as he walks
    wardrobe.waistcoat(figure, "navy", "sky", buttons="marigold")
    wardrobe.neckerchief(figure, "red")
    body.arms(figure, "skin_brown", "sky", length=0.44, cuff=0.046)
    body.legs(figure, "navy")
    body.shoes(figure, "black")
    return figure.finish()


@kit.model
def iyer(m):
    """Station master; round from other people's lunches."""
    figure = Figure(m, size=0.95, girth=1.27, **FACE)
    face(figure, "skin", "grey_hair", nose=1.1, jaw=1.14, cheeks=1.9, age=0.6)
    body.hair(figure, "grey_hair", crown=0)
    wardrobe.moustache(figure, "grey_hair", 0.022, 0.0085, 0.0)
    wardrobe.spectacles(figure)
    clothes.cap(figure, "white", "red", badge="marigold")
    clothes.shirt(figure, "white", hem=0.90)
    wardrobe.tie(figure, "black", gap=0.014)
    wardrobe.collar(figure, "white")
    wardrobe.shoulder_boards(figure, "black")
    body.arms(figure, "skin", "white", length=0.47, cuff=0.044)
    body.legs(figure, "white")
    body.shoes(figure, "black")
    return figure.finish()


@kit.model
def raman(m):
    """The guard: long and thin, like his train."""
    figure = Figure(m, size=1.07, girth=0.88, head=1.13, broad=1.06)
    face(figure, "skin_dark", nose=1.2, jaw=0.90, cheeks=0.5, age=0.4)
    body.hair(figure, "hair", crown=0)
    wardrobe.moustache(figure, "hair", 0.030, 0.0060, 0.002)
    clothes.cap(figure, "navy", "red", badge="silver")
    clothes.shirt(figure, "navy", hem=0.88)
    wardrobe.open_front(figure, "white", kit.mix("navy", "blue", 0.25), 1.10)
    wardrobe.tie(figure, "red", gap=0.024)
    wardrobe.collar(figure, "white", gap=0.026, spread=12)
    wardrobe.shoulder_boards(figure, "red", "silver")
    body.arms(figure, "skin_dark", "navy", length=0.49, cuff=0.044, trim="marigold")
    body.legs(figure, "navy")
    body.shoes(figure, "black")
    return figure.finish()


@kit.model
def amma(m):
    """Keeps a crossing's gate: a sari for every day, the railway's waistcoat over it."""
    figure = Figure(m, size=0.93, girth=1.08, **FACE)
    woman(figure, "skin_brown", jaw=0.98, nose=0.92, cheeks=1.6, brow=0.95, age=0.6)
    wardrobe.hair(figure, "hair", front=1.680, temple=1.640, ear=1.585)
    wardrobe.lock(
        figure,
        "grey_hair",
        ((-4, 1.688, 0.013), (-32, 1.684, 0.016), (-62, 1.655, 0.016), (-88, 1.620, 0.014)),
        0.009,
        0.5,
    )
    clothes.bun(figure, "hair", "white")
    clothes.bindi(figure, "red")
    figure.add(SLIM_TRUNK.body("skin_brown", 12, [1.0, 1.05, 1.14], caps=False), clothes.body_weights)
    clothes.shirt(figure, "maroon", hem=1.14, flare=0, trunk=SLIM_TRUNK)
    body.arms(figure, "skin_brown", "maroon", length=0.17, width=0.054, cuff=0.050, trim="marigold")
    clothes.bangles(figure, "red")
    clothes.skirt(figure, "bottle", border="marigold", pleats=0.016)
    clothes.pallu(figure, "bottle", "marigold")
    body.sandals(figure, "skin_brown")
    return figure.finish()


@kit.model
def kavitha(m):
    """Plans and tests: straight fringe, round glasses, everything at right angles."""
    figure = Figure(m, size=0.96, girth=0.90, **FACE)
    woman(figure, "skin_light")
    wardrobe.hair(figure, "hair", front=1.660, temple=1.600, ear=1.530, nape=1.500, thick=0.026, top=0.026)
    wardrobe.spectacles(figure, "maroon", 0.0255, 0.0225)
    clothes.shirt(figure, "violet", hem=0.62, trunk=SLIM_TRUNK)
    wardrobe.collar(figure, "white", "skin_light", SLIM_TRUNK)
    wardrobe.lanyard(figure, "marigold", trunk=SLIM_TRUNK)
    body.arms(figure, "skin_light", "violet", length=0.40, width=0.054, cuff=0.044, trim="white")
    body.legs(figure, "white", top=0.086, knee=0.064, calf=0.058, hem=0.048)
    body.shoes(figure, "black")
    return figure.finish()


def _rajiv(m):
    figure = Figure(m, size=1.03, girth=1.0, **FACE)
    face(figure, "skin_light", nose=1.0, jaw=1.08, brow=1.3)
    wardrobe.hair(figure, "hair", front=1.690, temple=1.650, thick=0.012, top=0.028)
    for side, turn in ((-34, 8), (-12, 4), (12, -2), (34, -8)):
        path = (
            (side, 1.690, 0.006),
            (side * 0.9, 1.712, 0.046),
            (side * 0.8 + turn, 1.730, 0.066),
            (side * 0.8, 1.733, 0.040),
            (side, 1.731, 0.010),
        )
        wardrobe.lock(figure, "hair", path, 0.030, 0.6)
    wardrobe.spectacles(figure, "marigold", 0.026, 0.020, "charcoal", 1.688, 0.118)
    clothes.shirt(figure, "red", hem=0.93, flare=0.008)
    wardrobe.open_front(figure, "white", None, 0.98, 0.048)
    wardrobe.collar(figure, "maroon", spread=26, gap=0.026)
    body.arms(figure, "skin_light", "red", length=0.49, width=0.060, cuff=0.046, trim="maroon")
    body.legs(figure, "charcoal", top=0.090, knee=0.060, calf=0.056, hem=0.050)
    body.shoes(figure, "white", "red")
    return figure


@kit.model
def rajiv(m):
    """Driver and rival: hair, jacket and smile arrive first."""
    return _rajiv(m).finish()


@kit.model
def rajiv_dusty(m):
    """Taken for a statue: white with stone dust, and with a garland."""
    figure = _rajiv(m)

    def dusty(colour):
        if callable(colour):
            return lambda point: dusty(colour(point))
        return kit.mix(colour, "white", 0.8)

    for face_ in m.nodes["body"].shape.faces:
        face_.colour = dusty(face_.colour)
    clothes.scarf(figure, "marigold", 1.02)
    return figure.finish()


@kit.model
def farida(m):
    """Builds track, dam and stadium; her helmet is the yellow one with the stripe."""
    figure = Figure(m, size=0.97, girth=0.97, **FACE)
    woman(figure, "skin", brow=1.0)
    body.hair(figure, "hair", front=1.676, ear=1.585, nape=1.52, crown=0)
    clothes.braid(figure, "hair", ribbon="marigold")
    wardrobe.hard_hat(figure, "yellow", "blue")
    clothes.vest(figure, "orange", "yellow", collar="blue", trunk=SLIM_TRUNK)
    body.arms(figure, "skin", "blue", length=0.34, width=0.054, cuff=0.050)
    body.legs(figure, "navy", knee=0.068, calf=0.064, hem=0.056)
    body.shoes(figure, "dark_wood", width=1.08)
    return figure.finish()


# --------------------------------------------------------------------------------------------- Karthik's other clothes


@kit.model
def karthik_suit(m):
    """Bunty brought it in the only size they had."""
    figure = Figure(m, size=1.0, girth=1.22, head=1.17, broad=1.0)
    face(figure, "skin", nose=0.92, jaw=0.95, brow=1.15, eyes=1.05)
    _tousled(figure)
    clothes.shirt(figure, "slate", hem=0.74, hem_width=0.235)
    wardrobe.open_front(figure, "white", kit.mix("slate", "black", 0.3), 1.06, 0.062)
    wardrobe.tie(figure, "red", gap=0.026)
    wardrobe.collar(figure, "white", gap=0.044, spread=12)
    wardrobe.buttons(figure, "black", (0.92, 1.0), 0.030)
    body.arms(figure, "skin", "slate", length=0.585, width=0.072, cuff=0.064)
    body.legs(figure, "slate", top=0.098, knee=0.086, calf=0.086, hem=0.078, end=0.03)
    body.shoes(figure, "black")
    return figure.finish()


@kit.model
def karthik_summer(m):
    """For the mountains in June: a thin pullover round the neck, in case Rajendran is right."""
    figure = _karthik(m)
    _tousled(figure)
    clothes.shirt(figure, "white", hem=0.88, stripes="turquoise")
    wardrobe.muffler(figure, "marigold", "orange", 0.20)
    body.arms(figure, "skin", "white", length=0.24, trim="turquoise")
    body.legs(figure, "sand", top=0.090, knee=0.062, calf=0.058, hem=0.052)
    body.shoes(figure, "white", "red")
    return figure.finish()


@kit.model
def karthik_winter(m):
    """ "You have no coat," they said. Now he has."""
    figure = _karthik(m, girth=0.97)
    body.hair(figure, "hair", crown=0, front=1.672)
    wardrobe.beanie(figure, "red", "maroon", "white")
    wardrobe.quilted(figure, "marigold", zipper="orange")
    body.arms(figure, "skin", "marigold", length=0.49, width=0.076, cuff=0.058, trim="red")
    body.legs(figure, "navy", knee=0.070, calf=0.066)
    body.shoes(figure, "dark_wood", width=1.15)
    return figure.finish()


@kit.model
def rajendran_winter(m):
    """He is cold in June too."""
    figure = Figure(m, size=0.99, girth=1.18, stoop=4, **FACE)
    face(figure, "skin_brown", "white", nose=1.15, jaw=1.04, brow=1.5, age=1.0)
    body.hair(figure, "white", crown=0)
    wardrobe.moustache(figure, "white", 0.040, 0.0120, 0.012)
    wardrobe.ear_flaps(figure, "navy", "ivory")
    clothes.shirt(figure, "bottle", hem=0.46, hem_width=0.24, flare=0.03)
    wardrobe.buttons(figure, "marigold", (0.92, 1.02, 1.12, 1.22), 0.032)
    clothes.belt(figure, "dark_wood", height=1.0)
    wardrobe.muffler(figure, "red", "marigold", 0.30)
    body.arms(figure, "skin_brown", "bottle", length=0.50, width=0.074, cuff=0.060, trim="ivory")
    body.legs(figure, "navy", knee=0.070, calf=0.066)
    body.shoes(figure, "black", width=1.12)
    return figure.finish()


# ------------------------------------------------------------------------------------------------------------ Kashmir


@kit.model
def khalid(m):
    """Assistant in Kashmir, in his long woollen gown."""
    figure = Figure(m, size=0.99, girth=0.95, **FACE)
    face(figure, "skin_light", nose=1.15, jaw=0.98, brow=1.2)
    body.hair(figure, "hair", crown=0)
    wardrobe.beard(figure, "hair", thick=0.007)
    wardrobe.rolled_cap(figure, "soil", "dust")
    clothes.shirt(figure, "dust", hem=0.50, hem_width=0.245, flare=0.036, border="soil")
    wardrobe.panel(figure, "soil", [(1.16, -0.026, 0.026), (1.30, -0.030, 0.030), (1.44, -0.034, 0.034)], 0.022)
    wardrobe.muffler(figure, "teal")
    body.arms(figure, "skin_light", "dust", length=0.46, width=0.070, cuff=0.074, trim="soil")
    body.legs(figure, "charcoal", knee=0.068, calf=0.064)
    body.shoes(figure, "dark_wood", width=1.1)
    return figure.finish()


@kit.model
def gill(m):
    """Mrs. Gill, retired teacher, with goggles."""
    figure = Figure(m, size=0.94, girth=1.06, **FACE)
    woman(figure, "skin_light", hair="grey_hair", jaw=1.0, nose=0.95, cheeks=1.5, age=0.8)
    wardrobe.hair(figure, "grey_hair", front=1.680, temple=1.640, ear=1.585)
    clothes.bun(figure, "grey_hair")
    wardrobe.goggles(figure, "dark_wood", "marigold")
    clothes.shirt(figure, "dark_wood", hem=0.92, trunk=SLIM_TRUNK)
    wardrobe.open_front(figure, "turquoise", "soil", 0.96, 0.046, SLIM_TRUNK)
    wardrobe.muffler(figure, "turquoise", "white", 0.16)
    body.arms(figure, "skin_light", "dark_wood", length=0.49, width=0.060, cuff=0.050, trim="soil")
    body.legs(figure, "turquoise", knee=0.084, calf=0.080, hem=0.048)
    body.shoes(figure, "black", width=1.12)
    return figure.finish()


@kit.model
def nasreen(m):
    """Nasreen Dar, who wants only sixes."""
    figure = Figure(m, size=0.99, girth=0.93, **FACE)
    woman(figure, "skin_light", brow=1.0)
    body.hair(figure, "hair", front=1.676, ear=1.585, nape=1.52, crown=0)
    clothes.braid(figure, "hair", ribbon="turquoise")
    clothes.sports_cap(figure, "teal", "marigold")
    clothes.shirt(figure, "white", hem=0.90, trunk=SLIM_TRUNK, border="teal")
    wardrobe.collar(figure, "teal", "skin_light", SLIM_TRUNK)
    wardrobe.panel(figure, "teal", [(1.225, -0.10, 0.10), (1.262, -0.10, 0.10)], 0.016, SLIM_TRUNK)
    body.arms(figure, "skin_light", "white", length=0.22, width=0.054, cuff=0.054, trim="teal")
    body.legs(figure, "white", knee=0.078, calf=0.080, hem=0.060)
    for height in (0.16, 0.25, 0.34, 0.43, 0.54):
        figure.add(
            kit.box((0.125, 0.078, 0.045), (0.096, height, 0.082), "ivory", bevel=0.012),
            clothes.leg_weights,
            sides=True,
        )
    body.shoes(figure, "white", "teal")
    return figure.finish()


@kit.model
def dolma(m):
    """Captain Dolma flies the helicopter."""
    figure = Figure(m, size=0.97, girth=0.96, **FACE)
    woman(figure, "skin_light", nose=0.72, cheeks=1.8, eyes=0.98)
    wardrobe.hair(figure, "hair", front=1.672, temple=1.615, ear=1.555, nape=1.520, thick=0.018)
    wardrobe.headset(figure, "charcoal", "marigold")
    clothes.shirt(figure, "deep_leaf", hem=0.97, flare=0.006, trunk=SLIM_TRUNK)
    wardrobe.panel(figure, "silver", [(y, -0.005, 0.005) for y in (1.0, 1.1, 1.2, 1.3, 1.4)], 0.018, SLIM_TRUNK)
    wardrobe.pocket(figure, "marigold", 0.070, 1.30, 0.040, SLIM_TRUNK)
    wardrobe.muffler(figure, "orange")
    clothes.belt(figure, "charcoal", "silver", trunk=SLIM_TRUNK)
    body.arms(figure, "skin_light", "deep_leaf", length=0.48, width=0.058, cuff=0.046)
    body.legs(figure, "deep_leaf", knee=0.070, calf=0.066)
    body.shoes(figure, "black", width=1.1)
    return figure.finish()


@kit.model
def qazi(m):
    """Dr. Qazi vaccinates whoever stands still."""
    figure = Figure(m, size=0.94, girth=0.90, stoop=5, **FACE)
    face(figure, "skin_light", "white", nose=1.3, jaw=0.90, brow=1.2, age=0.8)
    wardrobe.hair(figure, "white", front=1.706, temple=1.690, ear=1.590, thick=0.020, top=0.012)
    wardrobe.beard(figure, "white", chin=0.030)
    wardrobe.moustache(figure, "white", 0.026, 0.0075, 0.008)
    wardrobe.spectacles(figure, "marigold", 0.021, 0.017)
    clothes.shirt(figure, "white", hem=0.56, hem_width=0.215)
    wardrobe.open_front(figure, "turquoise", "ivory", 1.04)
    wardrobe.buttons(figure, "silver", (0.90, 0.98), 0.022)
    wardrobe.stethoscope(figure)
    body.arms(figure, "skin_light", "white", length=0.47, cuff=0.050)
    body.legs(figure, "soil")
    body.shoes(figure, "dark_wood")
    return figure.finish()


@kit.model
def wani(m):
    """Best shot of the camp, afraid of needles."""
    figure = Figure(m, size=1.06, girth=1.14, head=1.13, broad=1.06)
    face(figure, "skin", nose=1.1, jaw=1.12, brow=1.5)
    wardrobe.hair(figure, "hair", front=1.694, temple=1.665, ear=1.615, nape=1.555, thick=0.006, top=0.008)
    wardrobe.moustache(figure, "hair", 0.030, 0.0070, 0.004)
    wardrobe.beret(figure, "maroon")
    clothes.shirt(figure, "deep_leaf", hem=0.90)
    wardrobe.collar(figure, kit.mix("deep_leaf", "sand", 0.25), "skin")
    wardrobe.pocket(figure, kit.mix("deep_leaf", "black", 0.2), 0.080, 1.26, 0.062)
    wardrobe.pocket(figure, kit.mix("deep_leaf", "black", 0.2), -0.080, 1.26, 0.062)
    clothes.belt(figure, "soil", "marigold", 1.0)
    body.arms(figure, "skin", "deep_leaf", length=0.47, cuff=0.052)
    body.legs(figure, "deep_leaf", knee=0.072, calf=0.066)
    body.shoes(figure, "black", width=1.12)
    return figure.finish()


# ------------------------------------------------------------------------------------------------------------- guests


def _minister(m):
    figure = Figure(m, size=0.96, girth=1.22, **FACE)
    face(figure, "skin", "grey_hair", nose=1.1, jaw=1.14, cheeks=1.8, age=0.4, bald=True)
    wardrobe.hair(figure, "grey_hair", front=1.722, temple=1.705, ear=1.595, thick=0.014, top=-0.006)
    clothes.shirt(figure, "white", hem=0.56, hem_width=0.215)
    wardrobe.waistcoat(figure, "violet", "white", depth=1.36, buttons="marigold")
    wardrobe.garland(figure)
    body.arms(figure, "skin", "white", length=0.46, width=0.060, cuff=0.058)
    body.legs(figure, "white", knee=0.074, calf=0.068, hem=0.052)
    body.shoes(figure, "dark_wood")
    return figure


@kit.model
def minister(m):
    """Wanted to drive since he was six."""
    return _minister(m).finish()


@kit.model
def minister_beginner(m):
    """He has brought a driver's cap."""
    figure = _minister(m)
    clothes.cap(figure, "navy", "charcoal", badge="marigold")
    return figure.finish()


def _meena(m, mood="neutral"):
    figure = Figure(m, size=0.94, girth=0.96, **FACE)
    if figure.mood == "neutral":  # a portrait has its own
        figure.mood = mood
    woman(figure, "skin")
    wardrobe.hair(figure, "hair", front=1.680, temple=1.640, ear=1.585)
    clothes.bun(figure, "hair", "white")
    clothes.bindi(figure, "red")
    figure.add(SLIM_TRUNK.body("skin", 12, [1.0, 1.05, 1.14], caps=False), clothes.body_weights)
    clothes.shirt(figure, "teal", hem=1.14, flare=0, trunk=SLIM_TRUNK)
    wardrobe.belly(figure, "magenta")
    body.arms(figure, "skin", "teal", length=0.17, width=0.054, cuff=0.050, trim="marigold")
    clothes.bangles(figure, "marigold")
    clothes.skirt(figure, "magenta", border="marigold", pleats=0.016)
    clothes.pallu(figure, "magenta", "marigold")
    body.sandals(figure, "skin")
    return figure.finish()


@kit.model
def meena(m):
    """Soon a mother; polite in any disaster."""
    return _meena(m)


@kit.model
def meena_labour(m):
    """Very soon."""
    return _meena(m, "labour")


@kit.model
def ashok(m):
    """Cousin with a cinema that has closed; dressed for its reopening."""
    figure = Figure(m, size=0.98, girth=1.12, **FACE)
    face(figure, "skin_brown", nose=1.05, jaw=1.08, cheeks=1.6, brow=1.2)
    wardrobe.hair(
        figure,
        "hair",
        front=1.680,
        temple=1.640,
        ear=1.575,
        thick=0.030,
        top=0.044,
        lift=lambda a: 0.008 * (int(a / 26) % 2),
    )
    wardrobe.moustache(figure, "hair", 0.024, 0.0060, 0.0)
    clothes.shirt(figure, "violet", hem=0.88, stripes="turquoise")
    wardrobe.collar(figure, "marigold", "skin_brown", spread=24, gap=0.022)
    body.arms(figure, "skin_brown", "turquoise", length=0.25, trim="violet")
    body.legs(figure, "ivory", knee=0.072, calf=0.074, hem=0.078)
    body.shoes(figure, "maroon")
    return figure.finish()


@kit.model
def bunty(m):
    """Courier, always with something to sign."""
    figure = Figure(m, size=0.95, girth=0.92, **FACE)
    face(figure, "skin_brown", nose=1.0, jaw=0.92, eyes=1.1)
    body.hair(figure, "hair", crown=0)
    clothes.sports_cap(figure, "red", "yellow")
    clothes.shirt(figure, "red", hem=0.88)
    wardrobe.collar(figure, "yellow", "skin_brown")
    wardrobe.strap(figure, "yellow", "terracotta")
    body.arms(figure, "skin_brown", "red", trim="yellow")
    body.legs(figure, "charcoal", top=0.096, knee=0.080, end=0.47)
    body.bare_legs(figure, "skin_brown", 0.55)
    clothes.socks(figure, "yellow")
    body.shoes(figure, "white", "red")
    return figure.finish()


@kit.model
def roshni(m):
    """Directs films, and everybody else."""
    figure = Figure(m, size=0.95, girth=0.92, **FACE)
    woman(figure, "skin_brown", nose=0.9)
    wardrobe.hair(figure, "hair", front=1.676, temple=1.625, ear=1.560, nape=1.525, thick=0.020, top=-0.004)
    wardrobe.beret(figure, "marigold", -1)
    clothes.shirt(figure, "charcoal", hem=0.80, trunk=SLIM_TRUNK)
    wardrobe.muffler(figure, "red", "marigold", 0.34)
    body.arms(figure, "skin_brown", "charcoal", length=0.46, width=0.054, cuff=0.046)
    body.legs(figure, "terracotta", knee=0.066, calf=0.064, hem=0.062)
    body.shoes(figure, "white", "black")
    return figure.finish()


@kit.model
def bijli(m):
    """Bijli Kumar beats ten men a film, and fears trains."""
    figure = Figure(m, size=1.05, girth=1.08, **FACE)
    face(figure, "skin_light", nose=1.0, jaw=1.10, brow=1.4)
    wardrobe.hair(
        figure,
        "hair",
        front=1.688,
        temple=1.640,
        ear=1.575,
        nape=1.495,
        thick=0.020,
        top=0.034,
        lift=lambda a: 0.022 * smooth(70, 10, abs((a + 180) % 360 - 180)),
    )
    wardrobe.spectacles(figure, "charcoal", 0.029, 0.022, "black")
    clothes.shirt(figure, "white", hem=0.92, flare=0.008)
    wardrobe.open_front(figure, "skin_light", "marigold", 1.12, 0.060)
    wardrobe.neckerchief(figure, "magenta")
    clothes.belt(figure, "marigold", "white", 0.985)
    body.arms(figure, "skin_light", "white", length=0.48, width=0.062, cuff=0.056, trim="marigold")
    body.legs(figure, "magenta", top=0.090, knee=0.060, calf=0.070, hem=0.088)
    body.shoes(figure, "white", "marigold")
    return figure.finish()


@kit.model
def emma(m):
    """Teaches everybody from the start."""
    figure = Figure(m, size=0.97, girth=0.93, **FACE)
    woman(figure, "skin_light", hair="soil", brow=0.9)
    wardrobe.hair(figure, "soil", front=1.680, temple=1.640, ear=1.570, nape=1.52)
    clothes.braid(figure, "soil", ribbon="turquoise")
    wardrobe.sun_hat(figure, "straw", "teal")
    clothes.shirt(figure, "mint", hem=0.88, trunk=SLIM_TRUNK)
    wardrobe.collar(figure, "white", "skin_light", SLIM_TRUNK)
    wardrobe.lanyard(figure, "red", trunk=SLIM_TRUNK)
    body.arms(figure, "skin_light", "mint", length=0.26, width=0.054, cuff=0.052)
    body.legs(figure, "soil", knee=0.066, calf=0.060)
    body.shoes(figure, "dark_wood")
    return figure.finish()


# ------------------------------------------------------------------------------------------------------------- extras


# Passengers who sit before a camera. Their tops are tucked in, for a loose hem gapes in a lap.


@kit.model
def passenger_clerk(m):
    figure = Figure(m, size=0.99, girth=1.0, **FACE)
    face(figure, "skin_brown", nose=1.05, jaw=1.02, age=0.3)
    body.hair(figure, "hair", parting=0.25)
    wardrobe.moustache(figure, "hair", 0.028, 0.0070, 0.0)
    clothes.shirt(figure, "sky", hem=0.97, flare=0.004)
    clothes.belt(figure, "black", height=0.98)
    wardrobe.collar(figure, kit.mix("sky", "white", 0.4), "skin_brown")
    wardrobe.buttons(figure, "white")
    wardrobe.pocket(figure, "blue", 0.078, 1.270, 0.050, gap=0.012)
    body.arms(figure, "skin_brown", "sky")
    body.legs(figure, "charcoal")
    body.shoes(figure, "black")
    return figure.finish()


@kit.model
def passenger_grandmother(m):
    figure = Figure(m, size=0.90, girth=1.0, stoop=12, **FACE)
    woman(figure, "skin_brown", hair="grey_hair", lips=None, nose=0.95, age=0.9, cheeks=1.0, lashes=0.3)
    wardrobe.hair(figure, "grey_hair", front=1.680, temple=1.640, ear=1.585)
    clothes.bun(figure, "grey_hair")
    clothes.bindi(figure, "red")
    wardrobe.spectacles(figure)
    figure.add(SLIM_TRUNK.body("skin_brown", 12, [1.0, 1.05, 1.14], caps=False), clothes.body_weights)
    clothes.shirt(figure, "sky", hem=1.14, flare=0, trunk=SLIM_TRUNK)
    body.arms(figure, "skin_brown", "sky", length=0.17, width=0.054, cuff=0.050, trim="blue")
    clothes.bangles(figure, "marigold")
    clothes.skirt(figure, "ivory", border="blue", pleats=0.016)
    clothes.pallu(figure, "ivory", "blue")
    body.sandals(figure, "skin_brown")
    return figure.finish()


@kit.model
def passenger_bride(m):
    """On her honeymoon, with henna still on her hands."""
    figure = Figure(m, size=0.96, girth=0.90, **FACE)
    woman(figure, "skin_light")
    wardrobe.hair(figure, "hair", front=1.680, temple=1.640, ear=1.570, nape=1.52)
    clothes.braid(figure, "hair", ribbon="magenta")
    clothes.bindi(figure, "red")
    clothes.shirt(figure, "yellow", hem=0.97, flare=0.002, trunk=SLIM_TRUNK)
    clothes.belt(figure, "magenta", "marigold", 0.985, trunk=SLIM_TRUNK)
    body.arms(figure, "skin_light", "yellow", length=0.34, width=0.054, cuff=0.044, trim="magenta")
    clothes.bangles(figure, "red")
    clothes.scarf(figure, "magenta")
    body.legs(figure, "magenta", knee=0.076, calf=0.070, hem=0.048)
    body.sandals(figure, "skin_light")
    return figure.finish()


@kit.model
def passenger_groom(m):
    figure = Figure(m, size=1.0, girth=0.95, **FACE)
    face(figure, "skin_dark", nose=1.05, jaw=1.0, brow=1.2, eyes=1.05)
    wardrobe.hair(figure, "hair", front=1.682, temple=1.645, ear=1.580, thick=0.022, top=0.024)
    clothes.shirt(figure, "maroon", hem=0.97, flare=0.004)
    clothes.belt(figure, "dark_wood", height=0.98)
    wardrobe.collar(figure, kit.mix("maroon", "white", 0.25), "skin_dark")
    wardrobe.buttons(figure, "ivory")
    body.arms(figure, "skin_dark", "maroon", length=0.25)
    body.legs(figure, "ivory")
    body.shoes(figure, "dark_wood")
    return figure.finish()


def _worker(m, skin, shirt, helmet, moustache=None, **build):
    """One of Farida's twelve: vest and helmet, and under them their own shirt."""
    figure = Figure(m, **{**FACE, **build})
    face(figure, skin, nose=1.1, brow=1.2, age=0.3 if moustache == "grey_hair" else 0)
    body.hair(figure, moustache or "hair", crown=0)
    if moustache:
        wardrobe.moustache(figure, moustache, 0.032, 0.0085, 0.004)
    wardrobe.hard_hat(figure, helmet)
    clothes.vest(figure, "orange", "yellow", collar=shirt)
    body.arms(figure, skin, shirt, length=0.34, cuff=0.050)
    body.legs(figure, "slate", hem=0.060)
    body.shoes(figure, "dark_wood", width=1.06)
    return figure.finish()


@kit.model
def worker_1(m):
    return _worker(m, "skin_dark", "slate", "yellow", "hair", size=0.99, girth=1.04)


@kit.model
def worker_2(m):
    return _worker(m, "skin_brown", "teal", "white", size=1.03, girth=0.92)


@kit.model
def worker_3(m):
    return _worker(m, "skin", "maroon", "yellow", "grey_hair", size=0.95, girth=1.16, stoop=4)


@kit.model
def worker_4(m):
    figure = Figure(m, size=0.93, girth=0.98, **FACE)
    woman(figure, "skin_dark")
    body.hair(figure, "hair", crown=0, ear=1.585, nape=1.52)
    clothes.braid(figure, "hair", ribbon="red")
    wardrobe.hard_hat(figure, "white")
    clothes.shirt(figure, "magenta", hem=0.60, trunk=SLIM_TRUNK, border="marigold")
    clothes.vest(figure, "orange", "yellow", trunk=SLIM_TRUNK)
    body.arms(figure, "skin_dark", "magenta", length=0.34, width=0.054, cuff=0.048)
    body.legs(figure, "violet", knee=0.070, calf=0.066, hem=0.048)
    body.shoes(figure, "dark_wood")
    return figure.finish()


@kit.model
def dancer_man(m):
    """From the back row."""
    figure = Figure(m, size=1.0, girth=0.95, **FACE)
    face(figure, "skin_brown", nose=1.0)
    wardrobe.hair(figure, "hair", top=0.030)
    clothes.shirt(figure, "turquoise", hem=0.76, hem_width=0.215, border="marigold")
    wardrobe.waistcoat(figure, "magenta", "turquoise", hem=0.98, buttons="marigold")
    body.arms(figure, "skin_brown", "turquoise", length=0.48, width=0.060, cuff=0.054, trim="marigold")
    body.legs(figure, "white", knee=0.086, calf=0.080, hem=0.050)
    body.shoes(figure, "marigold")
    return figure.finish()


@kit.model
def dancer_woman(m):
    figure = Figure(m, size=0.95, girth=0.90, **FACE)
    woman(figure, "skin")
    wardrobe.hair(figure, "hair", front=1.680, temple=1.640, ear=1.585)
    clothes.bun(figure, "hair", "marigold")
    clothes.bindi(figure, "magenta")
    figure.add(SLIM_TRUNK.body("skin", 12, [1.0, 1.05, 1.14], caps=False), clothes.body_weights)
    clothes.shirt(figure, "magenta", hem=1.14, flare=0, trunk=SLIM_TRUNK)
    body.arms(figure, "skin", "magenta", length=0.17, width=0.054, cuff=0.050, trim="marigold")
    clothes.bangles(figure, "marigold")
    clothes.skirt(figure, "turquoise", hem=0.16, hem_width=0.33, border="marigold", pleats=0.050, knees=0.235)
    clothes.scarf(figure, "marigold")
    body.bare_legs(figure, "skin", 0.30)
    body.sandals(figure, "skin", "marigold")
    return figure.finish()


@kit.model
def soldier(m):
    """A neighbour with a jeep."""
    figure = Figure(m, size=1.0, girth=1.0, **FACE)
    face(figure, "skin_light", nose=1.0, jaw=1.02)
    body.hair(figure, "hair", crown=0)
    clothes.sports_cap(figure, "deep_leaf", "deep_leaf")
    clothes.shirt(figure, "deep_leaf", hem=0.90)
    wardrobe.collar(figure, kit.mix("deep_leaf", "sand", 0.25), "skin_light")
    clothes.belt(figure, "soil", "marigold", 1.0)
    body.arms(figure, "skin_light", "deep_leaf", length=0.47, cuff=0.048)
    body.legs(figure, "deep_leaf", knee=0.070, calf=0.066)
    body.shoes(figure, "black", width=1.1)
    return figure.finish()


@kit.model
def medic(m):
    """Of the ambulance and of Dr. Qazi's team."""
    figure = Figure(m, size=0.96, girth=0.95, **FACE)
    woman(figure, "skin_brown")
    wardrobe.hair(figure, "hair", front=1.680, temple=1.640, ear=1.585)
    clothes.bun(figure, "hair")
    clothes.shirt(figure, "white", hem=0.78, trunk=SLIM_TRUNK, border="turquoise")
    wardrobe.collar(figure, "turquoise", "skin_brown", SLIM_TRUNK)
    wardrobe.lanyard(figure, "turquoise", trunk=SLIM_TRUNK)
    body.arms(figure, "skin_brown", "white", length=0.47, width=0.054, cuff=0.050, trim="turquoise")
    body.legs(figure, "turquoise", knee=0.068, calf=0.064)
    body.shoes(figure, "white")
    return figure.finish()
