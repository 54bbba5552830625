"""What wagons carry. Each load stands on y = 0, the height of a wagon's deck, and is at most 12.2 m long."""

import math

import kit
from PIL import Image, ImageDraw, ImageFont
from town.lettering import letters


def stack(piece, across, layers, width, height):
    """Layers of long pieces, each layer one fewer than the one below; piece() draws one along z."""
    spots = [
        ((i - (across - row - 1) / 2) * width, height * (0.5 + row * 0.87))
        for row in range(layers)
        for i in range(across - row)
    ]
    return kit.join([piece().moved(x, y) for x, y in spots])


def pipe(radius, length, paint, sides=10):
    return kit.cylinder(radius, length, along="z", paint=paint, sides=sides) + kit.cylinder(
        radius * 0.85, length + 0.02, along="z", paint="black", sides=sides
    )


def heap(m, paint, level):
    """Loose goods up to about that height in an open wagon."""
    height = (
        lambda x, z: level
        + 0.55 * (1 - (x / 1.44) ** 2) * abs(math.sin(z / 12.6 * 3 * math.pi + math.pi / 2))
        + m.chance.uniform(0, 0.1)
    )
    m.add(kit.ground(2.88, 12.6, 6, 24, height, paint))
    m.smooth, m.shade = 10, 1  # nothing shades it, but its uneven faces would blacken themselves


def load(recipe):
    """Loads are simple enough to need no distance version."""

    def make(m):
        m.far = 0
        recipe(m)

    kit.MODELS[recipe.__name__] = ("payloads", make)


@load
def load_gas_pipes(m):
    m.add(stack(lambda: pipe(0.34, 12, "yellow"), 4, 3, 0.69, 0.68))


@load
def load_water_pipes(m):
    m.add(kit.both(stack(lambda: pipe(0.68, 5.8, "concrete", 14), 2, 2, 1.38, 1.36).moved(z=3), "z"))


@load
def load_square_pipes(m):
    m.add(
        kit.repeat(
            pipe(0.28, 12, "steel", 4), [(x * 0.43 - 1.075, 0.2 + y * 0.42, 0) for x in range(6) for y in range(3)]
        )
    )


@load
def load_logs(m):
    def log():
        trunk = kit.cylinder(m.chance.uniform(0.23, 0.28), m.chance.uniform(5.3, 5.9), along="z", paint="bark", sides=7)
        return trunk.painted("sand", where=lambda c, n: abs(n.z) > 0.5)

    m.add(kit.join([stack(log, 5, 4, 0.54, 0.52).moved(z=z) for z in (-3.05, 3.05)]))


@load
def load_boards(m):
    for z in (-4, 0, 4):
        m.add(
            kit.join(
                [
                    kit.box(
                        (2.6, 0.42, 3.7),
                        (0, 0.05 + i * 0.47, z),
                        m.chance.choice(("sand", "thatch", "straw")),
                        stand=True,
                    )
                    for i in range(4)
                ]
            )
        )
        m.add(kit.join([kit.box((2.63, 1.9, 0.06), (0, 0, z + s), "charcoal", stand=True) for s in (-1.1, 1.1)]))


@load
def load_cars(m):
    for z, paint in ((-4.1, "red"), (0, "white"), (4.1, "blue")):
        body = kit.extrude(
            [(-1.85, 0.22), (1.85, 0.22), (1.8, 0.75), (0.95, 0.9), (-1.8, 0.9)],
            1.6,
            along="x",
            paint=paint,
            bevel=0.06,
        )
        cabin = kit.extrude([(-1.72, 0.88), (0.92, 0.88), (0.3, 1.42), (-1.45, 1.42)], 1.45, along="x", paint="glass")
        wheels = [kit.cylinder(0.29, 1.64, (0, 0.29, s), "x", "black", 10) for s in (-1.15, 1.15)]
        m.add((body + cabin + kit.box((1.47, 0.05, 1.8), (0, 1.44, -0.57), paint) + kit.join(wheels)).moved(z=z))


# ------------------------------------------------------------------------------------------------------------- containers

LINES = {"teal": "SAGAR", "orange": "MALABAR", "blue": "HIMAL", "maroon": "DECCAN"}  # by their paint
SIDE = 0.75  # the share of a container's picture that shows its side; the rest is an end with its doors


def container_picture(paint):
    """Corrugated steel with the line's name, and rust where rain runs off."""
    width, height = 384, 160
    rgb = lambda colour: tuple(round(255 * c ** (1 / 2.2)) for c in kit.linear(colour))
    image = Image.new("RGB", (width, height), rgb(paint))
    draw, edge = ImageDraw.Draw(image), round(width * SIDE)
    for x in range(0, edge, 8):
        draw.rectangle((x, 6, x + 3, height - 8), fill=rgb(kit.mix(paint, "black", 0.28)))
    font = ImageFont.truetype("/usr/share/fonts/truetype/noto/NotoSans-Bold.ttf", 46)
    draw.text((edge / 2, height * 0.42), LINES[paint], fill=rgb("white"), font=font, anchor="mm")
    for x in (edge + 12, edge + 34, edge + 60, edge + 82):
        draw.line((x, 8, x, height - 10), fill=rgb("silver"), width=3)
    draw.line((edge + 48, 4, edge + 48, height), fill=rgb("black"), width=2)
    for box in ((0, 0, edge, 5), (0, height - 8, width, height), (0, 0, 4, height), (edge - 4, 0, edge + 3, height), (width - 4, 0, width, height)):
        draw.rectangle(box, fill=rgb(kit.mix(paint, "rust", 0.35)))
    return image


def container(length, z):
    def place(p, n):
        along, across, up = (p.z - z) / length + 0.5, p.x / 2.44 + 0.5, p.y / 2.6
        if abs(n.x) > 0.5:
            return (SIDE * (along if n.x > 0 else 1 - along), up)
        if abs(n.z) > 0.5:
            return (SIDE + (1 - SIDE) * (across if n.z < 0 else 1 - across), up)
        return (0.02 + 0.1 * along, 0.985)

    return kit.box((2.44, 2.6, length), (0, 0, z), stand=True).mapped("skin", place)


@load
def load_containers(m):
    """Two short ones. Their pictures are the paints that the game draws for each wagon."""
    for paint in LINES:
        to = kit.ASSETS / "payloads" / "liveries" / f"container_{paint}.png"
        to.parent.mkdir(exist_ok=True)
        container_picture(paint).save(to, optimize=True)
    m.picture("skin", container_picture("teal"))
    m.add(container(6.05, -3.07) + container(6.05, 3.07))


@load
def load_container_long(m):
    m.picture("skin", container_picture("teal"))
    m.add(container(12.19, 0))


# ------------------------------------------------------------------------------------------------------------------ heaps


@load
def load_coal(m):
    heap(m, "black", 1.7)


@load
def load_fine_coal(m):
    heap(m, "charcoal", 1.55)


@load
def load_iron_ore(m):
    heap(m, "brick", 1.35)


@load
def load_ballast(m):
    heap(m, "ballast", 1.5)


@load
def load_oxygen(m):
    """A tank in its frame, for what a hospital breathes."""
    tank = kit.cylinder(1.06, 9.2, (0, 1.32, 0), "z", "white", 18, bevel=0.2)
    m.add(tank + kit.join([kit.cylinder(1.075, 0.5, (0, 1.32, z), "z", "turquoise", 18) for z in (-3.4, 3.4)]))
    side = letters("OXYGEN", 0.62, (0, 1.05, 1.075), "blue", "paint").turned(y=90) + letters("O2", 0.62, (0, 1.05, 1.075), "blue", "paint").turned(y=90).moved(z=2.6)
    m.add(side.without(lambda c, n: False) + side.turned(y=180))
    posts = kit.join([kit.box((0.14, 2.5, 0.14), (1.12, 0, z), "teal", stand=True) for z in (-4.9, 4.9)])
    rails = kit.box((0.12, 0.14, 9.9), (1.12, 0.07, 0), "teal") + kit.box((0.12, 0.12, 9.9), (1.12, 2.44, 0), "teal")
    m.add(kit.both(posts + rails))
    m.add(kit.join([kit.box((2.3, 0.14, 0.14), (0, y, z), "teal") for y in (0.07, 2.44) for z in (-4.9, 4.9)]))
    m.add(kit.join([kit.box((1.9, 0.5, 0.24), (0, 0.3, z), "slate") for z in (-2.9, 0, 2.9)]))
    m.add(kit.cylinder(0.3, 0.24, (0, 2.45, 0), "y", "silver", 10) + kit.box((0.5, 0.04, 7), (0.62, 2.4, 0), "silver"))
