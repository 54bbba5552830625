"""What a driver can put on the cab's ledge. Each stands on y = 0 and shows its face towards -z, to the seat."""

import kit
from kit import ball, cylinder, lathe, tube


def slab(width, height, depth, paint, x=0, y=0, z=0):
    return kit.box((width, height, depth), (x, y, z), paint, stand=True)


def labelled(width, height, depth, paint, label):
    """Lying flat, with a label on top."""
    return slab(width, height, depth, paint) + slab(width * 0.7, height + 0.001, depth * 0.35, label, z=depth * 0.15)


def standing(width, height, frame, face):
    card = slab(width, height, 0.008, frame) + slab(width * 0.8, height * 0.75, 0.01, face, y=height * 0.1)
    return card.turned(x=12) + slab(0.02, height * 0.6, 0.03, frame, z=0.03)


def bottle(radius, height, paint, cap):
    body = lathe([(radius, 0), (radius, height * 0.7), (radius * 0.35, height * 0.9)], paint=paint)
    return (
        body
        + cylinder(radius * 0.4, height * 0.1, (0, height * 0.95, 0), paint=cap)
        + cylinder(radius * 1.03, height * 0.25, (0, height * 0.42, 0), paint="white")
    )


def cup(radius, height, paint, drink):
    return lathe([(radius * 0.7, 0), (radius, height), (radius * 0.88, height * 0.9)], paint=paint).painted(
        drink, where=lambda c, n: n.y > 0.99
    )


def rod(radius, length, paint, x=0, top=None, y=None):
    """Lying across the ledge."""
    return cylinder(radius, length, (x, y or max(radius, top or 0), 0), "x", paint, 10, top=top)


def ring(radius, thickness, paint):
    path = [(x, thickness, z) for x, z in kit.circle(radius, 12)]
    return tube(path + path[:1], thickness, paint, 6, caps=False)


def plate(radius):
    return lathe([(radius * 0.8, 0), (radius, 0.012), (radius * 0.85, 0.006)], paint="silver", sides=16)


def first_aid(paint, cross):
    return (
        slab(0.18, 0.12, 0.07, paint) + slab(0.07, 0.02, 0.072, cross, y=0.05) + slab(0.02, 0.07, 0.072, cross, y=0.025)
    )


def flag(*colours):
    cloth = [
        slab(0.12, 0.08 / len(colours), 0.002, c, 0.062, 0.12 + i * 0.08 / len(colours)) for i, c in enumerate(colours)
    ]
    return cylinder(0.025, 0.01, (0, 0.005, 0), paint="black") + slab(0.005, 0.21, 0.005, "wood") + kit.join(cloth)


def umbrella(length, paint):
    hook = [
        (length / 2, 0.025, 0),
        (length / 2 + 0.07, 0.025, 0),
        (length / 2 + 0.09, 0.02, -0.025),
        (length / 2 + 0.05, 0.01, -0.045),
    ]
    return rod(0.008, length, paint, top=0.028) + tube(hook, 0.007, "dark_wood")


def torch(paint):
    return rod(0.016, 0.13, paint, y=0.026) + rod(0.017, 0.04, "silver", 0.085, 0.027)


PROPS = {
    "ash_tray": cup(0.05, 0.025, "silver", "slate"),
    "biscuit": rod(0.028, 0.13, "yellow")
    + rod(0.029, 0.04, "red")
    + cylinder(0.027, 0.014, (0.11, 0.007, -0.02), paint="thatch"),
    "bottle": bottle(0.035, 0.22, "steel", "black"),
    "calendar": standing(0.13, 0.1, "red", "white"),
    "cap": lathe([(0.09, 0), (0.085, 0.045), (0.05, 0.08), (0.005, 0.09)], paint="navy")
    + cylinder(0.07, 0.006, (0, 0.003, -0.09), paint="navy"),
    "coffee": cup(0.035, 0.07, "terracotta", "wood"),
    "file": labelled(0.23, 0.02, 0.17, "pink", "white"),
    "first_aid_kit": first_aid("red", "white"),
    "first_aid_box": first_aid("white", "red"),
    "flag": flag("green", "white", "orange"),
    "green_flag": flag("green"),
    "hankie": labelled(0.11, 0.008, 0.11, "white", "sky"),
    "id_card": labelled(0.055, 0.003, 0.085, "white", "blue") + ring(0.05, 0.003, "orange").moved(z=0.09),
    "lighter": slab(0.024, 0.06, 0.012, "orange") + slab(0.02, 0.016, 0.011, "silver", y=0.06),
    "magazine1": labelled(0.16, 0.006, 0.21, "magenta", "white"),
    "magazine2": labelled(0.16, 0.006, 0.21, "teal", "yellow"),
    "mask": labelled(0.14, 0.006, 0.08, "sky", "white") + kit.both(ring(0.032, 0.002, "white").moved(x=0.09)),
    "meal": plate(0.12)
    + ball(0.05, (0, 0.012, -0.035), "white", squash=0.5)
    + kit.both(cup(0.032, 0.035, "silver", "marigold").moved(0.04, 0.005, 0.05)),
    "mirror": standing(0.09, 0.12, "black", "sky"),
    "newspaper": labelled(0.26, 0.01, 0.17, "ivory", "slate"),
    "old_book": slab(0.125, 0.032, 0.18, "straw", 0.003, 0.002)
    + slab(0.135, 0.004, 0.19, "maroon", y=0.034)
    + slab(0.006, 0.036, 0.19, "maroon", -0.064),
    "pad": slab(0.15, 0.005, 0.21, "wood")
    + slab(0.135, 0.008, 0.18, "white")
    + slab(0.06, 0.016, 0.02, "silver", z=0.09),
    "paper": labelled(0.15, 0.002, 0.2, "white", "silver"),
    "phone": slab(0.072, 0.009, 0.15, "black") + slab(0.064, 0.01, 0.135, "blue"),
    "photo_frame": standing(0.11, 0.14, "marigold", "turquoise")
    + ball(0.02, (0, 0.085, 0.014), "skin")
    + ball(0.03, (0, 0.04, 0.012), "magenta"),
    "sanitizer": bottle(0.022, 0.1, "mint", "white"),
    "steel_box": kit.join(
        [cylinder(0.055, 0.045, (0, 0.023 + i * 0.048, 0), paint="silver", bevel=0.006) for i in range(3)]
    )
    + slab(0.116, 0.16, 0.012, "steel"),
    "torch": torch("black"),
    "umbrella": umbrella(0.4, "black"),
    "walkie_talkie": slab(0.055, 0.12, 0.032, "black")
    + slab(0.04, 0.025, 0.034, "sprout", y=0.08)
    + slab(0.008, 0.21, 0.008, "black", -0.018),
    "wallet": labelled(0.11, 0.018, 0.085, "dark_wood", "wood"),
    "watch": slab(0.2, 0.003, 0.018, "dark_wood") + cup(0.021, 0.01, "marigold", "white"),
    "crack": labelled(0.15, 0.03, 0.055, "red", "yellow"),
    "pass_pass": labelled(0.05, 0.008, 0.07, "green", "pink"),
    "pen": rod(0.005, 0.13, "white") + rod(0.006, 0.045, "blue", 0.05),
    "red_flag": flag("red"),
    "specs": kit.both(
        ring(0.024, 0.002, "black").turned(x=90).moved(0.03, 0.026)
        + slab(0.003, 0.003, 0.12, "black", 0.056, 0.035, 0.06)
    )
    + slab(0.016, 0.003, 0.003, "black", y=0.032),
    "torch2": torch("yellow"),
    "tumbler": cup(0.036, 0.092, "silver", "terracotta"),
    "umbrella2": umbrella(0.22, "magenta"),
    "vada": plate(0.09) + kit.both(ring(0.022, 0.014, "thatch").moved(0.038, 0.005)),
    "hand_bag": kit.box((0.22, 0.14, 0.08), paint="maroon", bevel=0.02, stand=True)
    + ring(0.06, 0.005, "black").turned(x=90).moved(y=0.14),
    "banana": tube(
        [(i * 0.03, 0.017, i * i * 0.004) for i in range(-3, 4)],
        0.017,
        "yellow",
        scale=lambda i: 0.3 if i in (0, 6) else 1,
    ),
    "poori_cone": rod(0.003, 0.15, "ivory", top=0.04) + ball(0.036, (0.075, 0.04, 0), "marigold"),
    "water_bottle": bottle(0.04, 0.27, "sky", "blue"),
}


def _recipe(shape):
    def make(m):
        m.far, m.reach, m.fade = 0, 0.05, (0, 0, 1)
        m.add(shape)

    return make


kit.MODELS.update({f"prop_{name}": ("props", _recipe(shape)) for name, shape in PROPS.items()})
