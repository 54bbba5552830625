"""The crowd: who wears what."""

import kit
from people import body, clothes, wardrobe
from people.body import SLIM_TRUNK
from people.figure import Figure


def _townsman(figure, skin, shirt, trousers, moustache=True, **details):
    body.head(figure, skin)
    body.hair(figure, "hair", parting=0.25)
    if moustache:
        clothes.moustache(figure, "hair")
    clothes.shirt(figure, shirt, **details)
    body.arms(figure, skin, shirt)
    body.legs(figure, trousers)
    body.shoes(figure, "black")
    return figure.finish()


@kit.model
def man_shirt(m):
    """On his way to the office."""
    return _townsman(Figure(m), "skin_brown", "sky", "charcoal", collar="white", buttons="white")


@kit.model
def man_shirt_green(m):
    """His colleague, who likes to eat."""
    return _townsman(
        Figure(m, size=0.97, girth=1.12), "skin", "mint", "dark_wood", False, collar="mint", buttons="white"
    )


@kit.model
def man_shirt_maroon(m):
    return _townsman(Figure(m, size=1.0, girth=0.94), "skin_dark", "maroon", "ivory", collar="maroon", hem=0.90)


@kit.model
def man_lungi(m):
    """A farmer; his lungi is folded up to the knees, for the heat."""
    figure = Figure(m, size=0.98)
    body.head(figure, "skin_dark")
    body.hair(figure, "hair", crown=0.018)
    clothes.moustache(figure, "hair", 0.040)
    clothes.shirt(figure, "white", flare=0.030, collar="white")
    clothes.towel(figure, "orange", "maroon")
    body.arms(figure, "skin_dark", "white")
    clothes.skirt(figure, "teal", hem=0.44, hem_width=0.175, fold=0.58)
    body.bare_legs(figure, "skin_dark", 0.6)
    body.sandals(figure, "skin_dark")
    return figure.finish()


@kit.model
def man_dhoti(m):
    """A grandfather in white, with his stick."""
    figure = Figure(m, size=0.96, girth=0.96, stoop=9)
    body.head(figure, "skin_brown", brow="grey_hair")
    body.hair(figure, "grey_hair", front=1.706, temple=1.68)
    clothes.moustache(figure, "grey_hair", 0.040)
    clothes.glasses(figure)
    clothes.shirt(figure, "cream", hem=0.66, hem_width=0.19, buttons="ivory", collar="cream")
    body.arms(figure, "skin_brown", "cream", length=0.46, cuff=0.046)
    clothes.skirt(figure, "white", hem=0.16, hem_width=0.165, pleats=0.014, border="maroon")
    body.bare_legs(figure, "skin_brown", 0.3)
    body.sandals(figure, "skin_brown")
    clothes.stick(figure, "dark_wood")
    return figure.finish()


def sari(figure, skin, cloth, border, blouse, hair="hair", flowers=None):
    body.head(figure, skin, brow=hair, lips="red")
    body.hair(figure, hair, front=1.676, ear=1.59, nape=1.53)
    clothes.bun(figure, hair, flowers)
    clothes.bindi(figure, "red")
    figure.add(SLIM_TRUNK.body(skin, 12, [1.0, 1.05, 1.14], caps=False), clothes.body_weights)
    clothes.shirt(figure, blouse, hem=1.14, flare=0, trunk=SLIM_TRUNK)
    body.arms(figure, skin, blouse, length=0.17, width=0.054, cuff=0.050, trim=border)
    clothes.bangles(figure, "marigold")
    clothes.skirt(figure, cloth, border=border, pleats=0.016)
    clothes.pallu(figure, cloth, border)
    body.sandals(figure, skin)


@kit.model
def woman_sari(m):
    figure = Figure(m, size=0.95, girth=0.92)
    sari(figure, "skin", "magenta", "marigold", "teal", flowers="white")
    return figure.finish()


@kit.model
def woman_sari_green(m):
    figure = Figure(m, size=0.93, girth=0.98)
    sari(figure, "skin_brown", "green", "red", "maroon", flowers="marigold")
    return figure.finish()


@kit.model
def woman_sari_orange(m):
    figure = Figure(m, size=0.96, girth=0.94)
    sari(figure, "skin_light", "orange", "violet", "violet")
    return figure.finish()


@kit.model
def woman_old(m):
    """A grandmother in a pale sari."""
    figure = Figure(m, size=0.90, girth=1.0, stoop=12)
    sari(figure, "skin_brown", "ivory", "blue", "sky", hair="grey_hair")
    clothes.glasses(figure)
    return figure.finish()


def _salwar(figure, skin, tunic, border, trousers):
    body.head(figure, skin, lips="red")
    body.hair(figure, "hair", front=1.678, ear=1.58, nape=1.53)
    clothes.braid(figure, "hair", ribbon=border)
    clothes.shirt(figure, tunic, hem=0.52, trunk=SLIM_TRUNK, border=border)
    body.arms(figure, skin, tunic, length=0.34, width=0.054, cuff=0.044)
    clothes.scarf(figure, border)
    body.legs(figure, trousers, knee=0.072, calf=0.068, hem=0.048)
    body.sandals(figure, skin)
    return figure.finish()


@kit.model
def woman_salwar(m):
    """A student."""
    return _salwar(Figure(m, size=0.96, girth=0.90), "skin_light", "yellow", "magenta", "magenta")


@kit.model
def woman_salwar_blue(m):
    return _salwar(Figure(m, size=0.94, girth=0.96), "skin_brown", "blue", "turquoise", "white")


@kit.model
def man_backpack(m):
    """A traveller."""
    figure = Figure(m, size=1.02, girth=0.95)
    body.head(figure, "skin")
    body.hair(figure, "hair", crown=0.016, parting=0.5)
    clothes.shirt(figure, "marigold", hem=0.90, stripes="orange")
    body.arms(figure, "skin", "marigold")
    clothes.backpack(figure, "teal", "turquoise")
    body.legs(figure, "blue", top=0.088, knee=0.058, calf=0.054, hem=0.050)
    body.shoes(figure, "white", "red")
    return figure.finish()


@kit.model
def girl(m):
    """In her school's pinafore, with ribbons."""
    figure = Figure(m, size=0.74, head=1.28, girth=0.92)
    body.head(figure, "skin")
    body.hair(figure, "hair", front=1.672, ear=1.585, nape=1.53)
    for x in (-0.085, 0.085):
        clothes.braid(figure, "hair", x, 0.20, "red")
    clothes.shirt(figure, "white", hem=1.0, flare=0, collar="white")
    clothes.pinafore(figure, "navy")
    body.arms(figure, "skin", "white", length=0.16)
    body.bare_legs(figure, "skin", 0.7)
    body.shoes(figure, "black")
    clothes.socks(figure, "white")
    return figure.finish()


@kit.model
def boy(m):
    figure = Figure(m, size=0.68, head=1.32, girth=0.95)
    body.head(figure, "skin_brown")
    body.hair(figure, "hair", crown=0.020, parting=-0.5)
    clothes.shirt(figure, "red", hem=0.90, stripes="white")
    body.arms(figure, "skin_brown", "red", length=0.18)
    body.legs(figure, "navy", top=0.096, knee=0.082, end=0.50)
    body.bare_legs(figure, "skin_brown", 0.58)
    body.shoes(figure, "white", "blue")
    return figure.finish()


@kit.model
def station_master(m):
    """White uniform and cap; he waves the trains off."""
    figure = Figure(m, size=1.01, girth=1.06)
    body.head(figure, "skin_brown")
    body.hair(figure, "hair", crown=0)
    clothes.moustache(figure, "hair", 0.042)
    clothes.cap(figure, "white", "black", badge="marigold")
    clothes.shirt(figure, "white", collar="white", hem=0.80)
    clothes.tie(figure, "black")
    clothes.epaulettes(figure, "black")
    body.arms(figure, "skin_brown", "white", length=0.47, cuff=0.044)
    body.legs(figure, "white")
    body.shoes(figure, "black")
    return figure.finish()


@kit.model
def porter(m):
    """In red with a wound turban, and a brass badge on his arm."""
    figure = Figure(m)
    body.head(figure, "skin_dark")
    body.hair(figure, "hair", crown=0)
    clothes.moustache(figure, "hair", 0.044)
    clothes.turban(figure, "red", "white")
    clothes.shirt(figure, "red", hem=0.76, hem_width=0.20, collar="red")
    body.arms(figure, "skin_dark", "red", length=0.30, cuff=0.052, trim="marigold")
    body.legs(figure, "ivory", top=0.092, knee=0.080, calf=0.074, hem=0.056)
    body.sandals(figure, "skin_dark")
    return figure.finish()


@kit.model
def loco_pilot(m):
    """Blue shirt, bright waistcoat, cap against the sun."""
    figure = Figure(m, girth=1.03)
    body.head(figure, "skin")
    body.hair(figure, "hair", crown=0)
    clothes.sports_cap(figure, "navy", "navy")
    clothes.vest(figure, "orange", "yellow", collar="blue")
    body.arms(figure, "skin", "blue")
    body.legs(figure, "navy")
    body.shoes(figure, "black")
    return figure.finish()


@kit.model
def guard(m):
    """Rides in the last coach."""
    figure = Figure(m, size=1.0, girth=1.0)
    body.head(figure, "skin_brown")
    body.hair(figure, "hair", crown=0)
    clothes.cap(figure, "navy", "red", badge="silver")
    clothes.shirt(figure, "white", collar="white", hem=0.97, flare=0.004)
    clothes.belt(figure, "black", height=0.98)
    clothes.tie(figure, "navy")
    clothes.epaulettes(figure, "navy")
    body.arms(figure, "skin_brown", "white")
    body.legs(figure, "navy")
    body.shoes(figure, "black")
    return figure.finish()


WARES = ("terracotta", "cream", "terracotta", "red", "marigold", "terracotta", "cream", "steel")


@kit.model
def vendor(m):
    """Sells tea and biscuits along the train."""
    figure = Figure(m, size=0.97)
    body.head(figure, "skin_dark")
    body.hair(figure, "hair", crown=0.016)
    clothes.moustache(figure, "hair")
    clothes.shirt(figure, "turquoise", collar="turquoise")
    clothes.vendor_tray(figure, WARES)
    body.arms(figure, "skin_dark", "turquoise")
    body.legs(figure, "soil")
    body.sandals(figure, "skin_dark")
    return figure.finish()


@kit.model
def cleaner(m):
    """Keeps the platform clean, in the station's orange."""
    figure = Figure(m, size=0.93, girth=0.98)
    body.head(figure, "skin_dark", lips="maroon")
    body.hair(figure, "hair", crown=0, ear=1.59, nape=1.53)
    clothes.headscarf(figure, "marigold")
    clothes.shirt(figure, "sky", hem=0.60, trunk=SLIM_TRUNK, border="blue")
    clothes.vest(figure, "orange", "white", trunk=SLIM_TRUNK)
    body.arms(figure, "skin_dark", "sky", length=0.30, width=0.054, cuff=0.048)
    body.legs(figure, "blue", knee=0.070, calf=0.066, hem=0.048)
    body.sandals(figure, "skin_dark")
    clothes.broom(figure, "thatch")
    return figure.finish()


@kit.model
def track_worker(m):
    figure = Figure(m, size=0.99, girth=1.02)
    body.head(figure, "skin_dark")
    body.hair(figure, "hair", crown=0)
    clothes.moustache(figure, "hair", 0.040)
    clothes.helmet(figure, "yellow")
    clothes.vest(figure, "orange", "yellow", collar="slate")
    body.arms(figure, "skin_dark", "slate", length=0.34, cuff=0.050)
    body.legs(figure, "slate", hem=0.060)
    body.shoes(figure, "dark_wood")
    return figure.finish()


def _warm(figure, skin, coat, trim, legs, cap, hair="hair"):
    """For the snow: a long woollen cloak as people in Kashmir wear it, with something on the head."""
    body.head(figure, skin, brow=hair)
    body.hair(figure, hair, crown=0)
    cap(figure)
    clothes.shirt(figure, coat, hem=0.44, hem_width=0.23, flare=0.03, border=trim)
    wardrobe.muffler(figure, trim, coat, 0.30)
    body.arms(figure, skin, coat, length=0.50, width=0.076, cuff=0.064, trim=trim)
    body.legs(figure, legs, knee=0.070, calf=0.066)
    body.shoes(figure, "dark_wood", width=1.12)
    return figure.finish()


@kit.model
def winter_man(m):
    cap = lambda figure: wardrobe.rolled_cap(figure, "soil", "sand")
    return _warm(Figure(m, size=1.0, girth=1.04), "skin_light", kit.mix("soil", "slate", 0.4), "sand", "charcoal", cap)


@kit.model
def winter_man_old(m):
    cap = lambda figure: wardrobe.rolled_cap(figure, "ivory", "grey")
    return _warm(Figure(m, size=0.96, stoop=9), "skin", "slate", "maroon", "dark_wood", cap, "grey_hair")


@kit.model
def winter_man_jacket(m):
    """A traveller from the plains, who has heard about the snow."""
    figure = Figure(m, size=1.01)
    body.head(figure, "skin_brown")
    body.hair(figure, "hair", crown=0)
    clothes.moustache(figure, "hair")
    wardrobe.beanie(figure, "teal", "navy")
    wardrobe.quilted(figure, "navy", zipper="silver")
    body.arms(figure, "skin_brown", "navy", length=0.49, width=0.076, cuff=0.058, trim="teal")
    body.legs(figure, "slate", knee=0.070, calf=0.066)
    body.shoes(figure, "dark_wood", width=1.15)
    return figure.finish()


@kit.model
def winter_woman(m):
    scarf = lambda figure: clothes.headscarf(figure, "marigold")
    return _warm(Figure(m, size=0.95), "skin_light", kit.mix("magenta", "maroon", 0.5), "marigold", "maroon", scarf)


@kit.model
def winter_woman_green(m):
    scarf = lambda figure: clothes.headscarf(figure, "ivory")
    return _warm(Figure(m, size=0.93, girth=1.04), "skin", "bottle", "ivory", "charcoal", scarf)


@kit.model
def winter_child(m):
    cap = lambda figure: wardrobe.beanie(figure, "red", "white", "white")
    return _warm(Figure(m, size=0.70, head=1.3, girth=0.98), "skin_light", "blue", "red", "navy", cap)


@kit.model
def winter_grandmother(m):
    """She digs out trains."""
    scarf = lambda figure: clothes.headscarf(figure, "ivory")
    figure = Figure(m, size=0.90, girth=1.0, stoop=12)
    clothes.glasses(figure)
    return _warm(figure, "skin_brown", "sky", "blue", "navy", scarf, "grey_hair")


def _warm_worker(figure, skin, jacket, trim, legs):
    """Whoever works on a snowy platform wears a padded jacket."""
    wardrobe.quilted(figure, jacket)
    body.arms(figure, skin, jacket, length=0.49, width=0.076, cuff=0.058, trim=trim)
    body.legs(figure, legs, knee=0.070, calf=0.066)
    body.shoes(figure, "dark_wood", width=1.12)
    return figure.finish()


@kit.model
def winter_porter(m):
    figure = Figure(m)
    body.head(figure, "skin_dark")
    body.hair(figure, "hair", crown=0)
    clothes.moustache(figure, "hair", 0.044)
    clothes.turban(figure, "red", "white")
    return _warm_worker(figure, "skin_dark", "red", "marigold", "ivory")


@kit.model
def winter_guard(m):
    figure = Figure(m)
    body.head(figure, "skin_brown")
    body.hair(figure, "hair", crown=0)
    clothes.cap(figure, "navy", "red", badge="silver")
    return _warm_worker(figure, "skin_brown", "navy", "white", "navy")


@kit.model
def winter_vendor(m):
    figure = Figure(m, size=0.97)
    body.head(figure, "skin_dark")
    body.hair(figure, "hair", crown=0.016)
    clothes.moustache(figure, "hair")
    wardrobe.rolled_cap(figure, "soil", "sand")
    clothes.vendor_tray(figure, WARES)
    return _warm_worker(figure, "skin_dark", "turquoise", "sand", "soil")


@kit.model
def winter_cleaner(m):
    figure = Figure(m, size=0.93, girth=0.98)
    body.head(figure, "skin_dark", lips="maroon")
    body.hair(figure, "hair", crown=0, ear=1.59, nape=1.53)
    clothes.headscarf(figure, "marigold")
    clothes.broom(figure, "thatch")
    return _warm_worker(figure, "skin_dark", "orange", "white", "blue")
