"""The trains' colours, and which kinds of coach each has. A scheme paints a coach and returns the colour for lettering.
The first train that names a kind gives the model its own picture; the others get `liveries/<train>.<kind>.png`."""

from palette import mix


def banded(ground, band, roof, ink, lines=None):
    """Another colour along the windows, perhaps between two lines."""

    def scheme(paint):
        paint.coat(ground, (3.3, 5, roof))
        paint.band("side", 1.9, 2.92, band)
        for y in (1.84, 2.92) if lines else ():
            paint.band("side", y, y + 0.06, lines)
        return ink

    return scheme


def two_tone(upper, lower, ink, line=None):
    def scheme(paint):
        paint.coat(upper, (0, 1.88, lower), (1.84, 1.92, line or lower), (3.42, 5, "silver"))
        return ink

    return scheme


def patterned(ground, colours, ink, size, band=None):
    """Printed film: leaves and diamonds, the same on every coach."""

    def scheme(paint):
        paint.coat(ground, (3.42, 5, "silver"))
        for i in range(-40, 41):
            for row in range(4):
                x, y, r = i * 0.6 + row % 2 * 0.3, 1.15 + row * 0.6, size * (0.7 + (i * 7 + row * 3) % 5 / 8)
                if row != 1 or abs(x) > 6:
                    paint.area(
                        "side", [(x - r, y), (x, y - r), (x + r, y), (x, y + r)], colours[(i * i + row) % len(colours)]
                    )
        if band:
            paint.band("side", 1.95, 2.87, band, -9.3, 9.3)
        return ink

    return scheme


def royal(ground, gold, roof):
    def scheme(paint):
        paint.coat(ground, (3.3, 5, roof), (1.28, 1.34, gold), (1.85, 1.9, gold), (3.2, 3.26, gold))
        for i in range(-26, 27):
            paint.disc("side", (i * 0.4, 1.16), 0.07, gold)
        paint.emblem("side", (-7.4, 1.6), gold, 1.4)
        paint.emblem("side", (7.4, 1.6), gold, 1.4)
        return gold

    return scheme


def double_deck(paint):
    paint.coat("yellow", (0, 1.25, "red"), (2.1, 2.9, "orange"), (2.0, 2.06, "red"), (4.0, 5, "silver"))
    return "yellow"  # lettering would fall between the lower windows


def trial(paint):
    """Works primer, with hazard stripes along the sole bar."""
    paint.coat("grey", (1.0, 1.42, "yellow"), (3.3, 5, "slate"))
    for i in range(-20, 20):
        x = i * 0.6
        paint.area("side", [(x, 1.0), (x + 0.3, 1.0), (x + 0.6, 1.42), (x + 0.3, 1.42)], "black")
    return "black"


POWER = {"lhb_generator": "GENERATOR CAR"}
NIGHT = {**POWER, "lhb_berths": "AC THREE TIER", "lhb_pantry": "PANTRY CAR"}
DAY = {**POWER, "lhb_chairs": "AC CHAIR CAR"}
GUARD = {"icf_luggage": "LUGGAGE AND GUARD"}
COOLED = {**GUARD, "icf_air_conditioned": "AC THREE TIER"}
MAIL = {**COOLED, "icf_sleeper": "SLEEPER"}
SALOON = {**GUARD, "palace_saloon": "SALOON"}

TRAINS = {
    "lhb_rajdhani": (two_tone("red", "silver", "maroon"), NIGHT),
    "lhb_shatabdi": (two_tone(mix("blue", "sky", 0.2), "silver", "navy"), DAY),
    "lhb_gatimaan": (two_tone("blue", "grey", "white", "yellow"), DAY),
    "lhb_jan_shatabdi": (banded("white", "navy", "grey", "navy", "orange"), DAY),
    "lhb_tejas": (patterned("marigold", ("orange", "yellow", "red"), "maroon", 0.2, "charcoal"), DAY),
    "lhb_duronto": (patterned("sprout", ("yellow", "green", "grass", "orange"), "black", 0.38), NIGHT),
    "lhb_humsafar": (patterned("sky", ("blue", "white", "orange"), "navy", 0.13), NIGHT),
    "lhb_double_decker": (double_deck, {**POWER, "double_decker": ""}),
    "lhb_vistadome": (banded("teal", "charcoal", "white", "white", "yellow"), {**POWER, "vistadome": "VISTADOME"}),
    "icf_express": (banded("blue", "sky", "grey", "yellow"), MAIL),
    "icf_mail": (banded(mix("maroon", "brick", 0.4), mix("maroon", "brick", 0.4), "grey", "yellow", "cream"), MAIL),
    "icf_utkrisht": (two_tone("sand", "maroon", "cream", "orange"), MAIL),
    "icf_mahamana": (patterned("violet", ("yellow", "magenta"), "yellow", 0.1), MAIL),
    "icf_garib_rath": (banded("green", "yellow", "grey", "yellow"), COOLED),
    "icf_rajdhani": (banded("red", "cream", "cream", "cream"), COOLED),
    "icf_shatabdi": (banded("navy", "cream", "cream", "cream", "sky"), {**GUARD, "icf_chairs": "AC CHAIR CAR"}),
    "icf_palace_on_wheels": (royal("cream", "maroon", "ivory"), SALOON),
    "icf_deccan_odyssey": (royal("navy", "marigold", "slate"), SALOON),
    "icf_dummy": (trial, {**GUARD, "icf_chairs": "ON TRIAL"}),
}
