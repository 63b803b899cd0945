"""The figures of the store's items, each about 100 x 100 around 0,0, for items.py.

A figure is a list of parts, the first at the back. A part that moves has a pivot and a motion: a
function from the phase of the loop (0 to 1) to its pose.
"""
import math
from typing import Callable, NamedTuple

from board_styles import crown, disc, polar, star
from svg import BRASS, INK, box, circle, ellipse, gradient, group, line, path


class Pose(NamedTuple):
    x: float = 0
    y: float = 0
    turn: float = 0
    scale: float = 1
    opacity: float = 1


class Part(NamedTuple):
    shapes: list
    pivot: tuple = (0, 0)
    motion: Callable = lambda phase: Pose()


PAINTS = {
    "brass": BRASS,
    "gold": ("#fff3b8", "#ffcf3c 45%", "#d98f14"),
    "green": ("#a6e86a", "#4cb034 55%", "#23802a"),
    "red": ("#ff7a62", "#dc2c2c 50%", "#94121a"),
    "ivory": ("#ffffff", "#fff6e2 55%", "#e9d3ac"),
    "blue": ("#4f8df5", "#1a46c0 55%", "#10277e"),
    "brown": ("#b9763a", "#8a4c20 55%", "#5e2f12"),
    "pink": ("#ffd3e2", "#ff8fb6"),
    "cheese": ("#ffe98a", "#ffbe32"),
}
OUTLINE = {"stroke": INK, "stroke_width": 2.2, "stroke_linejoin": "round"}


def paint(name):
    return f"url(#{name})"


def solid(d, fill):
    return path(d, paint(fill) if fill in PAINTS else fill, **OUTLINE)


def oval(x, y, wide, high, fill):
    return ellipse(x, y, wide, high, paint(fill) if fill in PAINTS else fill, **OUTLINE)


def stroke(d, colour=INK, width=2, **values):
    return line(d, colour, width, stroke_linecap="round", stroke_linejoin="round", **values)


def gleam(d, width=3):
    return stroke(d, "#fff", width, stroke_opacity=0.7)


def both_sides(*shapes):
    return [*shapes, group(shapes, transform="scale(-1 1)")]


def ground(y, wide):
    return ellipse(0, y, wide, 5, "#1a0a02", fill_opacity=0.28)


def swing(degrees, times=1):
    return lambda phase: Pose(turn=degrees * math.sin(phase * times * math.tau))


def blink(phase):
    return Pose(opacity=1 if 0.74 < phase < 0.81 else 0)


def rise(lag):
    """Drifts upwards and fades, as steam does."""
    def motion(phase):
        age = (phase + lag) % 1
        return Pose(y=6 - 12 * age, opacity=math.sin(age * math.pi))
    return motion


# Blessings.

def clover():
    leaf = [solid("M0 0C-10-12-26-18-23-33C-21-45-5-46 0-35C5-46 21-45 23-33C26-18 10-12 0 0Z", "green"),
            stroke("M0-6V-28", "#d6f7a8", 1.8), gleam("M-17-32Q-16-38-10-38", 2.4)]
    return [Part([stroke("M0-4Q2 30 16 45", INK, 8), stroke("M0-4Q2 30 16 45", "#4cb034", 4)]
                 + [group(leaf, transform=f"translate(0 -6) rotate({45 + 90 * i})") for i in range(4)]
                 + [oval(0, -6, 4, 4, "gold")], motion=swing(8))]


def horseshoe():
    outline = ("M-38-43H-15L-14-33C-27-14-24 21 0 21C24 21 27-14 14-33L15-43H38V-34L33-31"
               "C51 2 40 44 0 44C-40 44-51 2-33-31L-38-34Z")
    nails = "".join(disc(x * side, y, 2.7) for side in (-1, 1)
                    for x, y in ((26, -24), (31, -4), (27, 17), (12, 31)))
    return [Part([solid(outline, "gold"), path(nails, "#7a4810"), gleam("M-33-19Q-42 4-32 23", 2.4)],
                 motion=swing(14))]


def lucky_eye():
    return [Part([line(disc(0, -41, 6), INK, 6), line(disc(0, -41, 6), "#f4cf6b", 2.8),
                  oval(0, 5, 42, 42, "brass"), oval(0, 5, 37, 37, "blue"), circle(0, 7, 24, "#fff"),
                  gleam("M-29-6Q-23-21-8-25")]),
            Part([circle(0, 7, 16, "#5cc8f5"), circle(0, 7, 8.5, "#101430"), circle(-3.5, 3.5, 2.8, "#fff")],
                 motion=lambda phase: Pose(x=6 * math.sin(phase * math.tau)))]


def wishing_star():
    face = both_sides(ellipse(9, 0, 2.8, 4.4, INK), ellipse(16, 9, 4.4, 2.8, "#ff7a52", fill_opacity=0.7))
    return [Part([solid(star(0, 4, 50, 5, 0.54), "gold"), *face, stroke("M-6 10Q0 17 6 10"),
                  gleam("M-9-16L-1-32", 2.6)], motion=swing(12))]


# Gifts.

def coffee():
    steam = [Part([stroke(f"M{x}-22q-7-6 0-12t0-11", "#b98a5a", 6), stroke(f"M{x}-22q-7-6 0-12t0-11", "#fff", 3.4)],
                  motion=rise(lag)) for x, lag in ((-16, 0.35), (-2, 0.5), (12, 0.65))]
    return [Part([oval(0, 34, 46, 11, "ivory"), line("M-38 34a38 7.5 0 0 0 76 0", "#d79a34", 1.8),
                  stroke("M28-2C50-8 48 20 22 21", INK, 9.4), stroke("M28-2C50-8 48 20 22 21", "#fff6e2", 5),
                  solid("M-35-10C-35 18-22 35-2 35S31 18 31-10Z", "red"), gleam("M-27 4Q-25 17-17 24"),
                  path(crown(-2, 15, 9), "#ffd76a"), oval(-2, -10, 33, 10, "ivory"),
                  ellipse(-2, -9.4, 28, 7, "#6b3512"),
                  path("M-2-5C-16-9-9-15-2-11C5-15 12-9-2-5Z", "#f6dcb0")])] + steam


def rose():
    stem = "M0-4Q4 22-6 47"
    return [Part([stroke(stem, INK, 7), stroke(stem, "#3d9627", 3.2),
                  solid("M1 26C8 8 24 8 34 10C30 26 14 32 1 26Z", "green"),
                  solid("M-2 34C-8 18-22 16-32 19C-28 33-14 38-2 34Z", "green"),
                  solid("M-17 9L-8-4H8L17 9L5 4L0 13L-5 4Z", "green"),
                  solid("M-21-34Q-14-50 0-45Q16-51 22-34L0-6Z", "#a3141e"),
                  oval(0, -35, 14, 9, "red"), stroke("M6-36C2-42-9-38-5-33Q-1-30 2-34", "#6e0a12", 1.8),
                  solid("M27-36C10-36-10-22-12-4C10 8 32-6 27-36Z", "red"),
                  solid("M-27-36C-8-34 10-20 11-3C-12 9-32-6-27-36Z", "red"), gleam("M-21-27Q-22-15-15-8", 2.4)],
                 (-6, 47), swing(7))]


def pizza():
    slices = [oval(x, y, r, r, "red") for x, y, r in ((-15, -13, 7.5), (13, -10, 8), (-2, 11, 7))]
    herbs = "M-3-20q6-5 9 0q-5 5-9 0M-14 1q5-4 7 1q-4 3-7-1M7 5q5-3 6 2q-4 2-6-2M-2 26q4-3 5 1q-3 3-5-1"
    return [Part([solid("M-38-27Q0-42 38-27L24 3V15Q20 21 17 14L0 47L-15 17Q-19 27-22 18V4Z", "cheese"),
                  stroke("M-33-23Q0-35 33-23", "#e2502a", 4), *slices, path(herbs, "#3d9627"),
                  stroke("M-38-31Q0-49 38-31", INK, 15), stroke("M-38-31Q0-49 38-31", "#dd9440", 10.6),
                  gleam("M-30-37Q-16-42-2-42", 2.4)], motion=swing(9))]


def cake():
    icing = "M-36-4V8q5 11 11 3q6 14 13 3q6 13 12 1q6 12 12-1q7 11 13-3q6 8 11-3V-4Z"
    berries = [oval(x, y, 4.6, 4.6, "red") for x, y in ((-24, -8), (24, -8), (-11, -2), (11, -2))]
    flicker = lambda phase: Pose(turn=10 * math.sin(phase * 2 * math.tau), scale=1 + 0.15 * math.sin(phase * 3 * math.tau))
    return [Part([oval(0, 36, 47, 11, "brass"), solid("M-36-4V30a36 11 0 0 0 72 0V-4Z", "brown"),
                  line("M-35 21a35 10 0 0 0 70 0", "#fff0cf", 4), solid(icing, "pink"), oval(0, -4, 36, 11, "pink"),
                  box(-3.6, -30, 7.2, 24, 2, "#7fd0f5", **OUTLINE), stroke("M-2-20l4-4M-2-12l4-4", "#fff", 2), *berries]),
            Part([circle(0, -38, 11, "#ffd23c", fill_opacity=0.3),
                  path("M0-49C9-38 6-31 0-31S-9-38 0-49Z", paint("gold"), stroke="#d9600a", stroke_width=1.5)],
                 (0, -31), flicker)]


# Mascots.

def lucky_cat():
    whiskers = stroke("M19-11l13-2M19-7l12 3", INK, 1.2)
    ear = [solid("M9-37L27-48Q32-36 28-25Z", "ivory"), path("M16-35L25-41L25-30Z", "#ff8f9e")]
    return [Part([ground(46, 36), solid("M-20-4C-36 14-34 44-20 45H20C34 44 36 14 20-4Z", "ivory"),
                  *both_sides(oval(16, 42, 11, 6, "ivory"))]),
            Part([solid("M18 14C38 16 46 0 45-16C44-27 30-27 30-16C30-6 26-2 18-1Z", "ivory"),
                  ellipse(37.5, -15, 3.6, 4.2, "#ff8f9e")], (22, 8), swing(15, 3)),
            Part([oval(-4, 26, 13, 16, "gold"), path(crown(-4, 26, 7.4), "#a8690f"), oval(-20, 19, 9, 6.6, "ivory"),
                  solid("M-21-2Q0 10 21-2L22 4Q0 17-22 4Z", "red"), oval(0, 11, 4.6, 4.6, "gold")]),
            Part([*both_sides(*ear), oval(0, -18, 30, 23, "ivory"),
                  path("M-6-39.4Q-20-38-26-27Q-12-22-6-39.4Z", "#f2a03c"),
                  *both_sides(stroke("M7-19Q12-26 17-19", INK, 2.4), whiskers, stroke("M0-11Q3-4 8-9", INK, 1.6),
                              ellipse(16, -12, 4, 2.4, "#ffb3bc")), path("M-3-14H3L0-10Z", "#e2566a")],
                 (0, 0), swing(4))]


def owl():
    flap = lambda side: lambda phase: Pose(turn=-side * 34 * max(0, math.sin(phase * 4 * math.tau)) * (phase < 0.5))
    wing = [solid("M24-6C42 0 42 24 30 35C22 26 20 8 24-6Z", "brown"), stroke("M31 8Q34 17 30 25", "#dca468", 1.6)]
    feathers = "".join(f"M{x - 4} {y}q4 5 8 0" for x, y in ((-10, 13), (0, 13), (10, 13), (-5, 21), (5, 21), (0, 29)))
    return [Part([ground(47, 38), box(-34, 36, 68, 11, 3, paint("red"), **OUTLINE), box(-28, 39, 61, 5, 0, "#fff6e2"),
                  solid("M-29-46Q-16-38-10-39Q0-42 10-39Q16-38 29-46Q33-28 30-14C36 20 22 37 0 37S-36 20-30-14Q-33-28-29-46Z", "brown"),
                  ellipse(0, 18, 19, 17, "#f8e0b4"), stroke(feathers, "#b9763a", 1.6),
                  *both_sides(oval(10, 36, 7, 3.6, "gold"), oval(13.6, -17, 14, 14, "brass"), circle(13.6, -17, 10.6, "#fff")),
                  solid("M-5-7Q0-12 5-7L0 4Z", "#ff9f2a")]),
            Part(wing, (24, -4), flap(1)), Part([group(wing, transform="scale(-1 1)")], (-24, -4), flap(-1)),
            Part([path(disc(-13, -17, 6) + disc(13, -17, 6), "#201008"), path(disc(-15, -19, 2) + disc(11, -19, 2), "#fff")],
                 motion=lambda phase: Pose(x=3.4 * math.sin(phase * math.tau))),
            Part(both_sides(circle(13.6, -17, 11, "#b9763a"), stroke("M5-16Q13.6-10 22-16")), motion=blink)]


def frog():
    hop = lambda height: lambda phase: Pose(y=-height * max(0, math.sin(phase * 2 * math.tau)) * (phase < 0.5))
    eye = [oval(17, -20, 11.6, 11.6, "green"), circle(17, -20, 8, "#fff"), circle(16, -19, 4.4, "#201008"),
           circle(14.6, -21, 1.5, "#fff")]
    return [Part([oval(0, 39, 45, 9, "#2f8f5a"), stroke("M0 39L-34 43M0 39L34 43", "#1c6640", 1.4)]),
            Part([*both_sides(oval(26, 26, 13, 12, "green")), oval(0, 18, 24, 22, "green"), ellipse(0, 23, 14, 15, "#f4f7c0"),
                  *both_sides(solid("M12 18L11 35L5 41H25L19 35L21 17", "#6cc23c")), oval(0, -5, 33, 19, "green"),
                  *both_sides(*eye, ellipse(23, 1, 4.6, 3, "#ff8f7a", fill_opacity=0.8)), stroke("M-16-1Q0 12 16-1")],
                 motion=hop(10)),
            Part(both_sides(circle(17, -20, 8.6, "#6cc23c"), stroke("M11-19Q17-15 23-19")), motion=blink),
            Part([solid("M-10-26L-15-44L-6-37L0-48L6-37L15-44L10-26Z", "gold"), circle(0, -32, 2.6, "#dc2c2c")],
                 motion=hop(19))]


# Cups.

def cup(colours, emblem):
    """The colours of its side, from the left edge to the right."""
    stitches = {"stroke_dasharray": "3.4 3.4"}
    return [Part([gradient("side", *colours, x2=1, y2=0),
                  solid("M-36-34L-29 38A29 9 0 0 0 29 38L36-34Z", paint("side")),
                  stroke("M-33-18A34 10 0 0 0 33-18M-30 22A30 9 0 0 0 30 22", "#f8dc9a", 1.5, **stitches),
                  solid("M-30 30A30 9 0 0 0 30 30L29 38A29 9 0 0 1-29 38Z", "gold"), *emblem,
                  oval(0, -34, 38, 12, "gold"), oval(0, -34, 31, 7.6, "#0d2a20"), gleam("M-33-37Q-22-44-2-44", 1.6)])]


def leather_cup():
    return cup(("#3c1a0b", "#8f4a22 22%", "#c47a42 36%", "#8f4a22 70%", "#4a200c"), [solid(star(0, 11, 14, 5, 0.46), "gold")])


def jade_cup():
    petals = [oval(0, -8, 4.4, 7, "ivory")]
    flower = [group(petals, transform=f"translate(0 11) rotate({60 * i})") for i in range(6)]
    return cup(("#0b4a36", "#1f9a6c 22%", "#8af0c0 36%", "#1f9a6c 70%", "#0b4a36"), flower + [oval(0, 11, 4, 4, "gold")])


def royal_cup():
    jewels = both_sides(solid("M23 1l4 7l-4 7l-4-7Z", "red"))
    return cup(("#250a52", "#5f27b8 22%", "#b48af8 36%", "#5f27b8 70%", "#250a52"), [solid(crown(0, 10, 15), "gold"), *jewels])


# The parcel that brings a gift.

def parcel():
    """The box and its lid."""
    bow = both_sides(solid("M0-24C10-46 32-40 24-27Q16-21 0-24Z", "gold"))
    return ([box(-27, -12, 54, 44, 4, paint("red"), **OUTLINE), box(-6, -12, 12, 44, 0, paint("gold"), **OUTLINE)],
            [*bow, box(-32, -24, 64, 15, 4, paint("red"), **OUTLINE), box(-7, -24, 14, 15, 0, paint("gold"), **OUTLINE),
             oval(0, -26, 6, 5, "gold")])


def rays(radius, count):
    return "".join(f"M0 0L{polar(0, 0, radius, i / count)}L{polar(0, 0, radius, (i + 0.5) / count)}Z"
                   for i in range(count))
