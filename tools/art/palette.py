"""Every colour of the game's world. Models take their colours from here and nowhere else.

Written as on screen (sRGB). A colour gets a name for what it looks like, not for where it is used.
"""

COLOURS = {
    # whites to blacks, all a little warm
    "white": "f4efe2",
    "cream": "ecdcb4",
    "ivory": "ddd0b6",
    "silver": "b9bdbd",
    "grey": "8b8d8a",
    "slate": "5b6267",
    "charcoal": "373b3f",
    "black": "202225",
    # stone, earth, built things
    "concrete": "c2b8a3",
    "paving": "cdbb9a",
    "plaster": "e8d2a4",
    "ballast": "a0917f",
    "dust": "b89a72",
    "sand": "d9bd87",
    "soil": "9a6b45",
    "red_soil": "b0603a",
    "brick": "a8573f",
    "terracotta": "c26d49",
    "thatch": "c0a062",
    "wood": "8f6240",
    "dark_wood": "5b3f2d",
    "rust": "6d4a3a",
    "steel": "98a0a6",
    # paint
    "red": "c8372d",
    "maroon": "7c2630",
    "orange": "e7792b",
    "marigold": "f3ac2c",
    "yellow": "f7cc3b",
    "mint": "a9cfb4",
    "green": "3d8b57",
    "bottle": "1f4f43",
    "teal": "1f7f86",
    "turquoise": "46b3b0",
    "sky": "8fc3dc",
    "blue": "2d6cab",
    "navy": "20385f",
    "violet": "6c4a8c",
    "magenta": "c43a78",
    "pink": "eba2a5",
    # growing things, from fresh to dry
    "sprout": "a9c04e",
    "grass": "86a544",
    "leaf": "5f8f3c",
    "deep_leaf": "3d6b35",
    "dry_grass": "c9b463",
    "straw": "dcc67c",
    "bark": "7a5f47",
    "water": "4f8c94",
    # people
    "skin_light": "d9a37b",
    "skin": "b87b52",
    "skin_brown": "94593a",
    "skin_dark": "6d402b",
    "hair": "231d1c",
    "grey_hair": "a9a5a0",
    "iris": "4a2c1c",
    # lamps, lit
    "lamp_red": "ff4a36",
    "lamp_yellow": "ffc23a",
    "lamp_green": "3fe08a",
    "lamp_white": "fff3cf",
    # glass seen from outside
    "glass": "35505c",
}


def linear(colour):
    """The palette's colour (or one of your own mixing, already linear) as three linear numbers."""
    if not isinstance(colour, str):
        return tuple(colour)
    code = COLOURS[colour]
    parts = (int(code[i : i + 2], 16) / 255 for i in (0, 2, 4))
    return tuple(p / 12.92 if p <= 0.04045 else ((p + 0.055) / 1.055) ** 2.4 for p in parts)


def mix(a, b, amount):
    """A colour between two: 0 gives the first, 1 the second."""
    return tuple(p + (q - p) * amount for p, q in zip(linear(a), linear(b)))
