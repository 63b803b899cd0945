#!/usr/bin/env python3
"""Draws the store's items: art/items/NAME.vxf for the slot, art/items/animations/NAME.vxf for the
match, and the parcel that brings a gift. The local server's catalogue names them.
"""
import math
import random

import dice
import item_figures as figures
from board_effects import spark
from board_styles import star
from dice import Colours
from item_figures import Pose
from svg import area, circle, frame, glow, gradient, group, number, path, spot, use, write

STEP = 3  # frames between two key frames
GIFT_SIZE = 0.66


def save(name, view, definitions, items):
    """Writes a file of art/items, with the shared paints that it uses."""
    text = "".join(definitions + items)
    paints = [gradient(paint, *colours) for paint, colours in figures.PAINTS.items()
              if figures.paint(paint) in text]
    write(f"items/{name}", view, paints + definitions, items)


def transform(pose):
    return f"translate({spot(pose.x, pose.y)}) rotate({number(pose.turn, 1)}) scale({number(pose.scale)})"


def key_frames(frames, tracks):
    """Tracks are pairs of a definition's id and a function from the frame to a pose."""
    return [frame(at, [use(shape, data_name=f"part{i}", transform=transform(pose(at)),
                           opacity=None if pose(at).opacity == 1 else pose(at).opacity)
                       for i, (shape, pose) in enumerate(tracks)],
                  following - 1, tween=at != frames[-1])
            for at, following in zip(frames, [*frames[1:], frames[-1] + 1])]


def animation(name, view, definitions, frames, tracks, hit=()):
    clip = group([*hit, *key_frames(list(frames), tracks)], data_name="item")
    save(f"animations/{name}.vxf", view, definitions, [clip])


def between(at, first, last):
    return min(max((at - first) / (last - first), 0), 1)


def pop(part):
    """From 0 to 1, overshooting."""
    return 1 + 2.7 * (part - 1) ** 3 + 1.7 * (part - 1) ** 2


def within(whole, part, pivot):
    """The pose of a part of a figure that is placed and scaled as a whole."""
    return Pose(whole.x + (pivot[0] + part.x) * whole.scale, whole.y + (pivot[1] + part.y) * whole.scale,
                part.turn, max(whole.scale * part.scale, 0.01), whole.opacity * part.opacity)


def moving(parts, whole, phase):
    """The definitions and tracks of a figure, given its pose and its phase at each frame."""
    definitions = [group([group(part.shapes, transform=f"translate({spot(-part.pivot[0], -part.pivot[1])})")],
                         id=f"shape{i}") for i, part in enumerate(parts)]
    return definitions, [(f"shape{i}", lambda at, part=part: within(whole(at), part.motion(phase(at)), part.pivot))
                         for i, part in enumerate(parts)]


def burst(count, reach, first, last, size=1):
    """The tracks of sparks that fly out and fade."""
    def track(i):
        def pose(at):
            age = between(at, first + STEP * (i % 3), last)
            out = reach * (0.7 + 0.3 * (i % 2)) * (1 - (1 - age) ** 2)
            return Pose(out * math.sin(i / count * math.tau), -out * math.cos(i / count * math.tau),
                        age * 160, size * (1 - 0.3 * (i % 2)), min(1, age * 8, (1 - age) * 3))
        return "spark", pose
    return [track(i) for i in range(count)]


SPARK = group(spark("#ffe27a"), id="spark")


def slot_picture(name, shapes, definitions=()):
    save(f"{name}.vxf", (0, 0, 120, 100), list(definitions),
         [area(0, 0, 120, 100), group(shapes, transform="translate(60 50) scale(0.95)")])


def figure_picture(name, parts):
    slot_picture(name, [shape for part in parts if part.motion(0).opacity for shape in part.shapes])


def blessing(name, parts):
    last = 61
    shown = lambda at: min(between(at, 1, 7), 1 - between(at, 52, last))
    whole = lambda at: Pose(scale=1.4 * pop(between(at, 1, 16)) + 0.8 * between(at, 49, last), opacity=shown(at))
    definitions, tracks = moving(parts, whole, lambda at: at / 45)
    halo = group([glow("light", "#fff6c8 0% 0.95", "#ffd75a 55% 0.55", "#ffd75a 100% 0",
                       gradientUnits="userSpaceOnUse", cx=0, cy=0, r=130),
                  circle(0, 0, 130, "url(#light)", fill_opacity=0.6), path(figures.rays(130, 12), "url(#light)")], id="halo")
    halo_track = ("halo", lambda at: Pose(turn=at * 1.5, scale=0.3 + 0.8 * between(at, 1, 13), opacity=shown(at)))
    animation(name, (-170, -170, 340, 340), [halo, SPARK, *definitions], range(1, last + 1, STEP),
              [halo_track, *tracks, *burst(12, 140, 7, 55)])


def gift(name, parts):
    last = 91
    size = lambda at: GIFT_SIZE * (1.25 * pop(between(at, 1, 16)) - 0.25 * between(at, 70, last))
    definitions, tracks = moving(parts, lambda at: Pose(scale=size(at), opacity=between(at, 1, 4)),
                                 lambda at: (at - 1) / 45)
    animation(name, (-90, -90, 180, 180), definitions, range(1, last + 1, STEP), tracks,
              [area(-24, -24, 48, 48)])


def mascot(name, parts):
    last = 121
    definitions, tracks = moving(parts, lambda at: Pose(scale=0.85), lambda at: (at - 1) / (last - 1))
    animation(name, (-70, -70, 140, 140), definitions, range(1, last + 1, STEP), tracks)


# The cup comes in from the right and is shaken; at frame 21 the dice leave it.
CUP_WAY = {1: (150, -30, 20), 5: (-510, -40, -8), 7: (-504, -62, 14), 9: (-514, -36, -16), 11: (-504, -62, 14),
           13: (-514, -36, -16), 15: (-502, -60, 12), 17: (-490, -70, 18), 21: (-436, -50, -98),
           24: (-420, -46, -104), 30: (180, -60, -60)}


def cup(name, parts):
    animation(name, (-600, -140, 860, 220), [group(parts[0].shapes, id="cup")], CUP_WAY,
              [("cup", lambda at: Pose(*CUP_WAY[at], 1.2))])


def parcel():
    """It flies in, rocks, and opens at frame 102."""
    def box(at):
        away = (1 - between(at, 1, 49)) ** 2
        rocking = 11 * (-1) ** (at // STEP) if 61 <= at <= 73 or 85 <= at <= 100 else 0
        return Pose(-420 * away, -30 * abs(math.sin(away ** 0.5 * 3 * math.pi)), rocking - 50 * away,
                    0.8 + 0.6 * away + 0.15 * between(at, 85, 100), min(between(at, 1, 7), 1 - between(at, 100, 109)))

    def lid(at):
        off = between(at, 100, 115)
        return box(at)._replace(x=box(at).x - 70 * off, y=box(at).y - 40 * off, turn=box(at).turn - 80 * off,
                                opacity=min(between(at, 1, 7), 1 - off))

    base, top = figures.parcel()
    save("gift_background.svg", (-500, -110, 600, 220), [group(base, id="box"), group(top, id="lid"), SPARK],
         key_frames(list(range(1, 131, STEP)), [("box", box), ("lid", lid), *burst(10, 80, 100, 130, 0.8)]))


def glitter(at, colour, has_bolts):
    """Sparks in the wake of the rolling dice."""
    chance = random.Random(at)
    stars = bolts = ""
    for way in dice.WAYS:
        for lag in range(1, 5 if at < 25 else 0):
            x, y, above, _ = dice.pose(way, max(at - 1 - lag, 0))
            stars += star(x + 14 + chance.uniform(-20, 20), y - above * 0.7 - 8 + chance.uniform(-26, 26), 11 - 1.6 * lag, 4, 0.3)
        if has_bolts and at < 25 and at % 3:
            x, y, above, _ = dice.pose(way, at - 1)
            bolts += "M" + "L".join(spot(x + chance.uniform(-16, 16), y - above * 0.7 - 28 - 14 * i) for i in range(5))
    return ([path(stars, colour)] if stars else []) + (
        [figures.stroke(bolts, "#4fb4ff", 7, stroke_opacity=0.55), figures.stroke(bolts, "#fff", 2.4)] if bolts else [])


def dice_pair(name, colours, sparks):
    is_lightning = name == "lightning_dice"
    frames = [frame(at, dice.picture(at, colours) + glitter(at, sparks, is_lightning),
                    label="lightning" if is_lightning and at == 1 else None) for at in range(1, 28)]
    save(f"animations/{name}.vxf", (-20, -210, 540, 330), dice.definitions(colours), [group(frames, data_name="item")])

    shapes = []
    for at, turned, value in (((17, -11), 0.42, 5), ((-15, 12), -0.3, 6)):
        die = dice.Die(dice.about((0, 0, 1), turned), at, colours, True)
        shapes.append(group([dice.shadow(at[0] - 1, at[1] + 5, 0), *die.body(), *die.pips(value)], transform="scale(1.2)"))
    shapes.append(path(star(-42, -34, 8, 4, 0.3) + ("" if is_lightning else star(44, 32, 11, 4, 0.3)), "#ffc53a"))
    if is_lightning:
        shapes.append(figures.solid("M40-14L18 22H32L24 50L56 10H41L54-14Z", "gold"))
    slot_picture(name, shapes, dice.definitions(colours)[:2])


DICE = {  # the dice, and their sparks
    "lucky_dice": (Colours("#8a550c", "#e3a52c", "#ffe48a", "#4a2a04", "#14603a", "#fff3b8", ("#fff3b8", "#ffd75a 55%", "#f0b432")), "#ffe27a"),
    "emerald_dice": (Colours("#06502c", "#12b060", "#7cf0a8", "#032a16", "#fff6c8", "#086a38", ("#9cffc4", "#2fd47c 50%", "#14b060")), "#c8ffdc"),
    "sapphire_dice": (Colours("#0c2470", "#1f56d8", "#6aa8ff", "#06123c", "#ffffff", "#12308c", ("#8cc4ff", "#3a7cf5 50%", "#2258dc")), "#bfe0ff"),
    "candy_dice": (Colours("#b02a6a", "#ff78b0", "#ffc8de", "#5c1034", "#ffffff", "#d8488a", ("#ffd3e6", "#ff9cc6 50%", "#ff7ab2")), "#ffd3e6"),
    "onyx_dice": (Colours("#08080c", "#23232c", "#565666", "#000000", "#ffd75a", "#000000", ("#6a6a7c", "#30303c 50%", "#1c1c24")), "#ffd75a"),
    "amethyst_dice": (Colours("#3a1070", "#7a34d0", "#c08cff", "#1e063e", "#fff0b0", "#4c1890", ("#d8b0ff", "#9c58f0 50%", "#7c38d4")), "#e6ccff"),
    "lightning_dice": (Colours("#0a1440", "#182c78", "#3c5cc0", "#040820", "#fff25a", "#4fd8ff", ("#4a70dc", "#223c9c 50%", "#162a74")), "#fff25a"),
    "diamond_dice": (Colours("#5aa0c4", "#b8e8fa", "#ffffff", "#1e4c6c", "#1a6cc0", "#ffffff", ("#ffffff", "#c8f0ff 40%", "#ffffff 55%", "#a8dcf8")), "#ffffff"),
}
FIGURES = {
    blessing: ("clover", "horseshoe", "lucky_eye", "wishing_star"),
    gift: ("coffee", "rose", "pizza", "cake"),
    mascot: ("lucky_cat", "owl", "frog"),
    cup: ("leather_cup", "jade_cup", "royal_cup"),
}

if __name__ == "__main__":
    for name, look in DICE.items():
        dice_pair(name, *look)
    for animate, names in FIGURES.items():
        for name in names:
            parts = getattr(figures, name)()
            figure_picture(name, parts)
            animate(name, parts)
    parcel()
