"""What sets the boards of the locations apart: colours, ground and ornaments. board.py draws them."""
import math
import random
from typing import Callable, NamedTuple

from svg import box, circle, grain, line, number, path, spot

ROOM = (-600, -345, 1200, 710)  # how much of the ground is drawn


class Piece(NamedTuple):
    ink: str
    side: str
    edge: str
    face: str
    light: str
    groove: str
    shine: float
    paint: str  # of its mark


class Board(NamedTuple):
    about: str
    ink: str
    wood: tuple  # light, middle, dark, dark hairs, light hairs
    metal: tuple  # light, middle, dark
    table: tuple  # light, middle, dark, darkest
    felt: tuple  # from the middle outwards
    points: tuple  # two kinds: ends, middle, inner line
    line: str  # around the points
    white: Piece
    black: Piece
    ground: Callable  # what the board stands on
    trim: Callable  # ornaments at given places of the frame
    emblem: Callable  # in the middle of each half, at most 220 x 50
    mark: Callable  # in the middle of a piece


# ---- shapes, as the text of a path

def polar(x, y, radius, turn):
    """The turn is in whole turns, from the top."""
    return spot(x + radius * math.sin(turn * math.tau), y - radius * math.cos(turn * math.tau))


def star(x, y, radius, rays, inner):
    return "M" + "L".join(polar(x, y, radius * (inner if i % 2 else 1), i / rays / 2)
                          for i in range(2 * rays)) + "Z"


def disc(x, y, radius):
    r = number(radius, 1)
    return f"M{spot(x - radius, y)}a{r} {r} 0 1 0 {number(2 * radius, 1)} 0a{r} {r} 0 1 0 " \
           f"{number(-2 * radius, 1)} 0Z"


def leaf(x, y, length, turn, width=0.09):
    return (f"M{spot(x, y)}Q{polar(x, y, length * 0.65, turn - width)} {polar(x, y, length, turn)}"
            f"Q{polar(x, y, length * 0.65, turn + width)} {spot(x, y)}Z")


def petals(x, y, radius, count):
    return "".join(leaf(x, y, radius, i / count, 0.6 / count) for i in range(count))


def crown(x, y, size):
    corners = ((-0.8, 0.45), (-1, -0.5), (-0.45, -0.02), (0, -0.72), (0.45, -0.02), (1, -0.5),
               (0.8, 0.45))
    return ("M" + "L".join(spot(x + a * size, y + b * size) for a, b in corners) + "Z"
            f"M{spot(x - 0.8 * size, y + 0.6 * size)}h{number(1.6 * size)}v{number(0.22 * size)}"
            f"h{number(-1.6 * size)}Z")


def wave(left, right, y, length, height):
    halves = round((right - left) / length * 2)
    return (f"M{spot(left, y)}q{number(length / 4)} {number(-height)} {number(length / 2)} 0"
            + f"t{number(length / 2)} 0" * (halves - 1))


def laurel(start, end):
    """Leaves along the x axis, pointing away from the middle on both sides."""
    return "".join(leaf(side * x, 0, 15, side * (0.25 + lean))
                   for side in (-1, 1) for x in range(start, end, 13) for lean in (-0.1, 0.1))


def lattice(step):
    left, top, width, height = ROOM
    return [(x, y) for y in range(top, top + height + step, step)
            for x in range(left, left + width + step, step)]


# ---- grounds

def planks(colours):
    left, top, width, height = ROOM
    plank = height / 6
    seams = [top + i * plank for i in range(1, 6)]
    chance = random.Random(3)
    dark, light = grain(left, top, width, height, 31, 9, swing=3, length=(160, 620))
    ends = "".join(f"M{number(chance.uniform(-590, 590))} {number(y)}v{number(plank)}"
                   for y in seams)
    seams += [top, top + height]  # where the next piece begins
    return [*(box(left, top + i * plank, width, plank, fill=colours[3], fill_opacity=0.13)
              for i in (0, 2, 4)),
            line(dark, colours[3], 1.3, stroke_opacity=0.3),
            line(light, colours[0], 1.3, stroke_opacity=0.35),
            line("".join(f"M{left} {number(y)}h{width}" for y in seams) + ends, colours[3], 2.4,
                 stroke_opacity=0.8),
            line("".join(f"M{left} {number(y + 2)}h{width}" for y in seams), colours[0], 1,
                 stroke_opacity=0.5)]


def quilted(colours):
    """Buttoned velvet."""
    places = lattice(80)
    return [path("".join(star(x, y, 40, 2, 1) for x, y in places), colours[3], fill_opacity=0.25),
            path("".join(star(x + 40, y + 40, 9, 4, 0.35) for x, y in places), "#e2b257",
                 fill_opacity=0.55)]


def promenade(colours):
    """The waves of a mosaic pavement."""
    left, top, width, height = ROOM
    waves = "".join(wave(left - 150, left + width + 150, y, 150, 44)  # the ends are slanted
                    for y in range(top, top + height + 60, 60))
    return [line(waves, colours[3], 26, stroke_opacity=0.42)]


def tiles(colours):
    places = lattice(76)
    stars = "".join(star(x, y, 34, 8, 0.76) for x, y in places)
    return [path(stars, colours[3], fill_opacity=0.5),
            line(stars, "#e8c27a", 1.5, stroke_opacity=0.6),
            path("".join(star(x, y, 14, 8, 0.5) + star(x + 38, y + 38, 11, 4, 0.5)
                         for x, y in places), "#e8c27a", fill_opacity=0.55)]


def lights(colours):
    """A city at night, out of focus."""
    left, top, width, height = ROOM
    chance = random.Random(8)
    def scatter(count, least, most):
        return [(chance.uniform(left, left + width), chance.uniform(top, top + height),
                 chance.uniform(least, most)) for _ in range(count)]
    return [*(path("".join(disc(*each) for each in scatter(50, 8, 26)), colour, fill_opacity=0.2)
              for colour in ("#ff3d9a", "#4fd8ff", "#ffc24a")),
            path("".join(star(*each, 4, 0.22) for each in scatter(70, 3, 9)), "#fff3c0")]


def awning(colours):
    left, top, width, height = ROOM
    stripes = "".join(f"M{x} {top - 2}h30v{height + 4}h-30Z"  # over the edge of the next piece
                      for x in range(left + 15, left + width, 60))
    return [path(stripes, "#fffaf0", fill_opacity=0.3)]


def foliage(colours):
    chance = random.Random(4)
    places = [(x + chance.uniform(-20, 20), y + chance.uniform(-20, 20)) for x, y in lattice(44)
              if abs(x) > 310 or not -200 < y < 250]
    def leaves():
        return "".join(leaf(x, y, chance.uniform(30, 52), chance.random()) for x, y in places)
    blooms = chance.sample(places, 44)
    return [path(leaves(), colours[3], fill_opacity=0.6), path(leaves(), "#5f9e4a"),
            path(leaves(), "#8cc063", fill_opacity=0.7),
            path("".join(petals(x, y, 14, 5) for x, y in blooms), "#ffd9e4"),
            path("".join(disc(x, y, 3) for x, y in blooms), "#f2b63c")]


# After how many units a ground repeats itself, across and down.
REPEATS = {planks: (None, ROOM[3] / 3), quilted: (80, 80), promenade: (150, 60), tiles: (76, 76),
           awning: (60, None)}
BARE_BELOW_BOARD = (foliage,)


# ---- ornaments of the frame

def inlaid(shape, *colours):
    """One shape at each place, in the colours by turns."""
    def trim(places):
        return [path("".join(shape(x, y) for x, y in places[i::len(colours)]), colour)
                for i, colour in enumerate(colours)]
    return trim


def bulbs(places):
    return [path("".join(disc(x, y, radius) for x, y in places), colour, fill_opacity=opacity)
            for radius, colour, opacity in ((8, "#ff3d9a", 0.18), (5.5, "#ff3d9a", 0.35),
                                            (3.2, "#ff8ac4", 1), (1.5, "#ffffff", 1))]


# ---- emblems

def printed(filled="", drawn=""):
    """Faint on the felt, so that dice and pieces stand out."""
    def emblem(colour):
        return ([path(filled, colour, fill_opacity=0.4)] if filled else []) + (
            [line(drawn, colour, 1.6, stroke_opacity=0.4, stroke_linecap="round")] if drawn else [])
    return emblem


def waves_beside(rows):
    return "".join(wave(start, start + 66, y, 22, 6) for start in (-98, 32) for y in rows)


# ---- marks of the pieces

def stamped(shape, ring=12.4):
    """Small and thin: a piece must read as light or dark before anything else."""
    def mark(colours):
        return [line(disc(0, 0.2, ring), colours.paint, 0.8, stroke_opacity=0.45),
                path(shape, colours.paint, fill_opacity=0.8, transform="scale(0.78)")]
    return mark


def chip(colours):
    """A casino's chip, with spots around its edge."""
    spots = "".join(f"M{polar(0, 0, 14.6, i / 6 - 0.024)}L{polar(0, 0, 14.6, i / 6 + 0.024)}"
                    for i in range(6))
    return [line(spots, colours.paint, 5), *stamped(star(0, 0.2, 6.6, 5, 0.45), 9.2)(colours)]


def ivory(paint):
    return Piece("#3a230e", "#b08d58", "#ead6ac", "#fbf1da", "#fffdf8", "#c7a468", 0.95, paint)


def porcelain(paint):
    return Piece("#1f2a38", "#a9b2bd", "#dde3ea", "#f7f9fc", "#ffffff", "#b9c4d0", 0.95, paint)


GARNET = Piece("#1c0303", "#4a0a0c", "#64100f", "#8f1c19", "#d0503f", "#3a0808", 0.55, "#f4cf6b")
GOLD = ("#fff3c0", "#f4cf6b", "#a8691c")
SILVER = ("#ffffff", "#d9e2ea", "#7f8d9c")
COPPER = ("#ffe2c8", "#f0a868", "#a0521e")

BOARDS = {
    "royal_palace": Board(
        "Walnut, green felt and gold on red velvet", "#1d0c04",
        wood=("#a9683a", "#84491f", "#5c2e10", "#2c1206", "#f0b67c"), metal=GOLD,
        table=("#7d1a26", "#5c101b", "#3a0810", "#1e0408"), felt=("#379c72", "#2a8760", "#1a6045"),
        points=(("#e3cfa8", "#eeddbb", "#8a5a24"), ("#24160f", "#33211a", "#a8793c")),
        line="#e6bb62", white=ivory("#b9822a"), black=GARNET, ground=quilted,
        trim=inlaid(lambda x, y: star(x, y, 5.5, 4, 0.45), "#f4cf6b"),
        emblem=printed(crown(0, 0, 22) + laurel(32, 90)), mark=stamped(crown(0, 0, 7.6))),
    "old_harbour": Board(
        "Birch, sea blue and a compass rose on the planks of the pier", "#3a2a18",
        wood=("#f3e2c0", "#dcbf8e", "#b8935c", "#7a5a30", "#fffaf0"), metal=GOLD,
        table=("#7fb8c4", "#5497a8", "#2c6677", "#1b4a58"), felt=("#5aa6cf", "#3f8cbb", "#2a6a96"),
        points=(("#e9dcc0", "#f4ead2", "#b58a4a"), ("#11294a", "#183860", "#7fb4e6")),
        line="#fff3d4", white=porcelain("#2a6fb0"), black=GARNET, ground=planks,
        trim=inlaid(lambda x, y: disc(x, y, 2.6), "#7a5a30"),
        emblem=printed(star(0, 0, 26, 4, 0.22), disc(0, 0, 16) + waves_beside((-4, 5))),
        mark=stamped(star(0, 0.2, 11, 4, 0.26))),
    "brazil": Board(
        "Grass and carnival colours on the promenade", "#2a1704",
        wood=("#ffd23c", "#f0ae1c", "#c07c0c", "#7a4a06", "#fff3c0"), metal=SILVER,
        table=("#b8a684", "#9c8a68", "#74644a", "#2a2620"), felt=("#4aa83e", "#379230", "#237024"),
        points=(("#e8e6d2", "#f4f2e2", "#5a9a40"), ("#10286e", "#18388c", "#7fa4f0")),
        line="#fffbe0", white=ivory("#1f8a3a"), black=GARNET, ground=promenade,
        trim=inlaid(lambda x, y: star(x, y, 6, 2, 0.75), "#1f8a3a", "#18388c", "#d8452f"),
        emblem=printed(disc(0, 0, 4), disc(0, 0, 24) + "M-106 0H-24M24 0H106"),
        mark=stamped(star(0, 0.2, 9.6, 12, 0.6))),
    "grand_bazaar": Board(
        "Cedar, mother of pearl and copper on glazed tiles", "#170a05",
        wood=("#6e3620", "#522412", "#36160a", "#1a0a04", "#c98a5a"), metal=COPPER,
        table=("#1f8a94", "#166a78", "#0e4654", "#08283a"), felt=("#e0b47c", "#d2a268", "#b07c46"),
        points=(("#0f6a74", "#157c86", "#9fe0dc"), ("#2c0e18", "#3e1522", "#c98a5a")),
        line="#fff3dc", white=porcelain("#0f7a84"), black=GARNET, ground=tiles,
        trim=inlaid(lambda x, y: star(x, y, 6.4, 8, 0.62), "#f6eee0", "#3fc0c0"),
        emblem=printed(star(0, 0, 14, 8, 0.5) + "".join(
            star(side * x, 0, size, 8, 0.62) for side in (-1, 1)
            for x, size in ((42, 12), (68, 9), (89, 6))), star(0, 0, 25, 8, 0.76)),
        mark=stamped(star(0, 0.2, 9.6, 8, 0.6))),
    "vegas": Board(
        "Black lacquer, leather, neon and chips under the lights", "#050208",
        wood=("#3c3446", "#241e2c", "#141018", "#050208", "#8a7aa0"), metal=GOLD,
        table=("#34125a", "#200a3c", "#120524", "#080210"), felt=("#40286a", "#2f1c52", "#1e1038"),
        points=(("#8fdcec", "#aeeaf4", "#1f7a9a"), ("#d42a80", "#ea4496", "#ffc0e0")),
        line="#f4e8ff", white=porcelain("#1f5ac0"), black=GARNET,
        ground=lights, trim=bulbs,
        emblem=printed("".join(star(x, 2, 24 - abs(x) / 6, 5, 0.42) for x in (-78, -44, 0, 44, 78))),
        mark=chip),
    "riviera": Board(
        "Mahogany, chrome and a turquoise bay below a striped awning", "#200804",
        wood=("#b8542c", "#923818", "#66220c", "#340e04", "#ffb488"), metal=SILVER,
        table=("#3f7fc4", "#2c66aa", "#1c4a86", "#10305c"), felt=("#2fb4b4", "#1c9ca4", "#127a88"),
        points=(("#ece6da", "#f8f4ea", "#7fb0b8"), ("#0e2448", "#163460", "#7fb4e6")),
        line="#ffffff", white=porcelain("#d8452f"), black=GARNET._replace(paint="#ffc8b4"),
        ground=awning, trim=inlaid(lambda x, y: disc(x, y, 2.4), "#e8eef4"),
        emblem=printed("M2-25V11H22Q19-10 2-25ZM-2-19V11H-19ZM-22 15H24L16 23H-15Z",
                       waves_beside((8, 17))),
        mark=stamped("M1-9V3.6H7.6Q6.6-4 1-9ZM-.6-6.6V3.6H-6.6ZM-7.4 5H8L5.4 7.8H-5Z")),
    "garden_terrace": Board(
        "White wood, linen and painted flowers among the leaves", "#3a3424",
        wood=("#fffdf4", "#ece6d4", "#c4bba0", "#8a8064", "#ffffff"), metal=COPPER,
        table=("#3f7a3a", "#2f6230", "#1f4624", "#122e18"), felt=("#d4dcb4", "#c2cea0", "#9fb07e"),
        points=(("#45803f", "#55924c", "#d4f0b4"), ("#4a1c48", "#5e285a", "#e0a8d8")),
        line="#fffdf4", white=porcelain("#d8527a"), black=GARNET._replace(paint="#ffe2c8"),
        ground=foliage, trim=inlaid(lambda x, y: petals(x, y, 7.5, 5), "#e0708f", "#6fa850"),
        emblem=lambda _: printed(petals(0, 0, 26, 8) + laurel(30, 90))("#45803f"),
        mark=stamped(petals(0, 0.2, 10.4, 6))),
}
