#!/usr/bin/env python3
"""Draws what the lobby downloads: a picture of each location, with its board, and the banners."""
import math
import random
from collections import defaultdict

from svg import (BRASS, INK, Pieces, area, attributes, box, circle, ellipse, gradient, group, line,
                 mix, path, spot, write)

SIDE = 184
BANNER = (336, 118)


def outline(points):
    return "M" + "L".join(spot(x, y) for x, y in points) + "Z"


def polygon(points, fill, **values):
    return path(outline(points), fill, **values)


def oval(x, y, wide, high):
    wide = round(wide, 2)  # an arc whose radius is rounded apart from its chord is no half
    half = f"a{wide:g} {high:.2f} 0 0 1"
    return f"M{x - wide:.2f} {y:.2f}{half} {2 * wide:g} 0{half} {-2 * wide:g} 0Z"


def placed(items, x, y, scale=1, turn=0):
    return group(items, transform=f"translate({spot(x, y)}) rotate({turn}) scale({scale})")


def sparkles(seed, count, width, height, colour="#fff"):
    chance = random.Random(seed)
    d = ""
    for _ in range(count):
        x, y, r = chance.uniform(4, width - 4), chance.uniform(4, height), chance.uniform(1, 3)
        tips = [(x + r, y), (x, y + r), (x - r, y), (x, y - r)]
        d += f"M{spot(x, y - r)}" + "".join(f"Q{spot(x, y)} {spot(*tip)}" for tip in tips)
    return path(d, colour, fill_opacity=0.85)


def cloud(x, y, scale=1, colour="#fff"):
    return placed([path("M-18 0a6 6 0 0 1 5-9a9 9 0 0 1 16-4a7 7 0 0 1 11 4a5 5 0 0 1 3 9Z", colour,
                        fill_opacity=0.9)], x, y, scale)


def sun(x, y, radius, colour="#fff6c8"):
    return group([circle(x, y, radius * k, colour, fill_opacity=a)
                  for k, a in ((2.6, 0.12), (1.7, 0.2), (1, 1))])


def ripples(seed, top, height, width=SIDE):
    chance = random.Random(seed)
    d = "".join(f"M{spot(chance.uniform(0, width), top + chance.uniform(2, height))}"
                f"h{chance.randint(5, 15)}" for _ in range(width // 8))
    return line(d, "#fff", 0.9, stroke_opacity=0.5, stroke_linecap="round")


def palm(x, y, scale, lean=0, leaves=("#14703c", "#2aa04e")):
    fronds = [placed([path("M0 0Q14-13 32 2Q15-4 0 0Z", leaves[i % 2])], 5, -56, 1, turn)
              for i, turn in enumerate((35, 5, -25, -60))]
    mirrored = group(fronds, transform="matrix(-1 0 0 1 10 0)")
    return placed([path("M-3 0Q-3-30 3.5-56H7Q2-30 3.5 0Z", "#6b4220"), *fronds, mirrored,
                   circle(3, -53, 2.4, "#4a2a10"), circle(7.5, -53, 2.4, "#4a2a10")],
                  x, y, scale, lean)


def sailboat(x, y, scale, hull="#c8362a"):
    return placed([path("M1-4V-34Q13-20 16-4Z", "#fffaf0"), path("M-1-4V-28L-13-4Z", "#ffe2b0"),
                   path("M-16-2H18L12 5H-11Z", hull), path("M1-34l7 2l-7 2Z", hull)], x, y, scale)


def arch(x, y, width, height):
    """Path data of a round-headed opening whose sill has its middle at x, y."""
    r = width / 2
    return f"M{spot(x - r, y)}v{r - height}a{r} {r} 0 0 1 {width} 0v{height - r}Z"


def dome(x, y, r, fill):
    body = (f"M{-r * 0.8} 0C{-r * 1.5} {-r} {-r * 0.2} {-r * 1.2} 0 {-r * 1.9}"
            f"C{r * 0.2} {-r * 1.2} {r * 1.5} {-r} {r * 0.8} 0Z")
    return placed([line(f"M0 {-r * 1.8}v-6", "#ffe27a", 1.2), path(body, fill),
                   ellipse(-r * 0.4, -r * 0.7, r * 0.14, r * 0.3, "#fff", fill_opacity=0.45)], x, y)


def die(x, y, scale, turn, count=5, face="#fffaf0", pip="#b3201c"):
    places = {3: [(-1, -1), (0, 0), (1, 1)], 5: [(-1, -1), (1, -1), (0, 0), (-1, 1), (1, 1)],
              6: [(a, b) for a in (-1, 1) for b in (-1, 0, 1)]}[count]
    return placed([box(-8, -7, 17, 17.5, 4, mix(face, "#2a1206", 0.55)), box(-8, -8, 16, 16, 3.6, face),
                   *(circle(a * 4.1, b * 4.1, 1.55, pip) for a, b in places)], x, y, scale, turn)


def board(wood, felt, points, pieces):
    """The location's board, lying open in front of its scene."""
    def at(u, v):
        return SIDE / 2 + u * (60 + 25 * v), 121 + 34 * v + 17 * v * v

    def quad(left, top, right, bottom, fill, **values):
        return polygon([at(left, top), at(right, top), at(right, bottom), at(left, bottom)], fill,
                       **values)

    items = [ellipse(92, 174, 92, 10, "#000", fill_opacity=0.3),
             box(7, 171, 170, 7, 2, mix(wood, "#000000", 0.4)),
             quad(-1, 0, 1, 1, wood, stroke=mix(wood, "#000000", 0.55), stroke_linejoin="round"),
             line(f"M{spot(*at(-0.99, 0.98))}L{spot(*at(0.99, 0.98))}", "#ffe9b0", 0.8)]
    middles = []
    for left in (-0.92, 0.05):
        items.append(quad(left, 0.09, left + 0.87, 0.92, felt))
        triangles = ["", ""]  # one path for each colour
        for i in range(6):
            u = left + i * 0.145
            middles.append(u + 0.0725)
            for base, tip, kind in ((0.09, 0.46, i % 2), (0.92, 0.56, 1 - i % 2)):
                triangles[kind] += outline([at(u, base), at(u + 0.145, base), at(u + 0.0725, tip)])
        items += map(path, triangles, points)
    # The pieces at one place of all the stacks share their paths: the rims, then the tops.
    layers = defaultdict(lambda: ["", ""])
    for column, far, count, side in ((0, True, 3, 0), (4, True, 2, 1), (6, True, 3, 1), (11, True, 2, 0),
                                     (0, False, 3, 1), (4, False, 2, 0), (6, False, 3, 0),
                                     (11, False, 2, 1)):
        for n in range(count):
            v = 0.14 + n * 0.11 if far else 0.87 - (count - 1 - n) * 0.085
            (x, y), r = at(middles[column], v), 4.1 + 1.8 * v
            layers[n, side][0] += oval(x, y + 1, r, r * 0.55)
            layers[n, side][1] += oval(x, y - 0.6, r, r * 0.55)
    for (_, side), (rims, tops) in sorted(layers.items()):
        items += [path(rims, mix(pieces[side], "#000000", 0.5)), path(tops, pieces[side])]
    return items + [die(126, 143, 0.62, -16), die(139, 146, 0.62, 14, 3)]


def sky(*colours):
    return gradient("sky", *colours), box(0, 0, SIDE, 125, fill="url(#sky)")


def royal_palace():
    air, back = sky("#27307a", "#8a55a8 45%", "#ffb56e 90%")
    items = [back, sparkles(1, 16, SIDE, 46), box(26, 80, 132, 36, fill="#e9cfa4"),
             box(26, 77, 132, 4, fill="#fff3d4")]
    for x, top, half, r in ((34, 62, 9, 9), (150, 62, 9, 9), (61, 68, 7, 7), (123, 68, 7, 7),
                            (92, 56, 20, 19)):
        items += [box(x - half, top, 2 * half, 116 - top, fill="#fff0cf"),
                  box(x + half * 0.55, top, half * 0.45, 116 - top, fill="#e2c391"),
                  dome(x, top, r, "url(#gold)"), box(x - half - 1.5, top - 1, 2 * half + 3, 3.5, 1, "#c98f2e")]
    windows = "".join(arch(x, y, 5, 11) for x in (34, 61, 123, 150) for y in (86, 106))
    windows += "".join(arch(x, 76, 6, 13) for x in (81, 92, 103))
    windows += "".join(arch(x, 106, 5, 16) for x in (48.5, 135.5))
    items += [path(windows, "#ffb52e", stroke="#8a4f22", stroke_width=0.8),
              path(arch(92, 116, 20, 32), "#7a1212", stroke="#d79a34", stroke_width=2),
              box(0, 114, SIDE, 70, fill="url(#ground)")]
    curtain = [path("M0 0H34Q30 46 9 72Q17 98 15 130H0Z", "#9c1620"),
               line("M10 0Q10 40 4 70M22 0Q20 42 7 70M6 76Q10 100 7 128", "#610a12", 2),
               line("M34 0Q30 46 9 72Q17 98 15 130M0 73H11", "#f4cf6b", 1.6)]
    items += [*curtain, group(curtain, transform=f"matrix(-1 0 0 1 {SIDE} 0)")]
    return ([air, gradient("gold", "#fff0a8", "#e0a02c", x2=1), gradient("ground", "#a01c26", "#4c0a10")],
            items + board("#9a5f2d", "#1f7f58", ("#f1d6a6", "#3a1b0a"), ("#fbf1da", "#c4402a")))


def lighthouse(x, y, scale=1):
    return placed([polygon([(0, -66), (-120, -88), (-120, -50)], "#fff8c8", fill_opacity=0.35),
                   path("M-30 8Q-26-8-12-6Q0-12 14-6Q28-8 34 8Z", "#5d6470"),
                   path("M-12-4L-7-58H7L12-4Z", "#fffaf0"),
                   path("M-11-15L-9.9-27H9.9L11-15ZM-8.9-38L-7.9-48H7.9L8.9-38Z", "#d8452f"),
                   path("M4-58H7L12-4H6Z", "#203050", fill_opacity=0.18),
                   box(-6, -71, 12, 12, fill="#ffe27a", stroke="#27384e", stroke_width=1.4),
                   box(-10, -60, 20, 3, 1, "#27384e"), path("M-9-71L0-80L9-71Z", "#d8452f"),
                   path(arch(0, -4, 6, 9), "#27384e")], x, y, scale)


def gulls(*places):
    return line("".join(f"M{x} {y}q4-4 7 1q3-5 7-1" for x, y in places), "#fff", 1.4,
                stroke_linecap="round")


def old_harbour():
    air, back = sky("#3f9be0", "#bfe6f7 55%", "#ffeec8 72%")
    houses = []
    for x, height, wall in ((0, 26, "#e9a23c"), (15, 33, "#c8553a"), (30, 23, "#f3e2c0")):
        houses += [box(x, 90 - height, 15, height, fill=wall),
                   path(f"M{x - 1} {90 - height}l8.5-9l8.5 9Z", "#5a3030"),
                   path("".join(f"M{x + a} {90 - height + b}h3v4h-3Z" for a in (3, 9) for b in (4, 13)),
                        "#27384e")]
    return ([air, gradient("sea", "#4fb4dc", "#1f6c9e"), gradient("ground", "#b98a55", "#6b4522")],
            [back, cloud(38, 28), cloud(104, 20, 0.7), box(0, 86, SIDE, 42, fill="url(#sea)"),
             ripples(2, 88, 34), *houses, box(0, 89, 52, 5, fill="#6a6f7a"), lighthouse(142, 100, 1.08),
             sailboat(80, 104, 1.15), gulls((62, 44), (84, 34)), box(0, 126, SIDE, 58, fill="url(#ground)"),
             line("M0 127H184M0 137H184M0 150H184M0 166H184", "#4a2c12", 1, stroke_opacity=0.6),
             *board("#e6cd9c", "#4a97c6", ("#fff6e0", "#173a63"), ("#f7f9fc", "#d8452f"))])


def brazil():
    air, back = sky("#ff6f61", "#ffb347 40%", "#ffe98a 72%")
    waves = "".join(f"M-12 {y}" + "q8-7 16 0t16 0" * 7 for y in range(129, 190, 12))
    flags = [polygon([(x, y), (x + 11, y + 0.5), (x + 5.5, y + 11)], colour)
             for x, colour in zip(range(2, 184, 14), ("#1faa4a", "#ffe11a", "#2350c8") * 5)
             for y in [4 + 10 * math.sin(x / 184 * math.pi + 0.08)]]
    return ([air, gradient("sea", "#2fc4c0", "#12879c")],
            [back, sun(74, 62, 15), path("M0 92V74Q18 54 34 72Q52 62 70 92Z", "#4f9a68"),
             path("M60 92Q78 62 98 78Q108 26 128 32Q146 38 156 92Z", "#23784e"),
             path("M128 32Q146 38 156 92H134Q140 56 128 32Z", "#175a3c"),
             line("M82 71L120 34", "#3a2a18", 0.7), box(97, 54, 7, 5, 1.5, "#d8452f"),
             box(0, 90, SIDE, 30, fill="url(#sea)"), ripples(3, 92, 14),
             path("M0 108Q70 118 184 106V184H0Z", "#f7dfa4"), box(0, 123, SIDE, 61, fill="#e9dcc0"),
             line(waves, "#5a5248", 5), palm(14, 124, 1.2, 8), palm(171, 122, 0.95, -14), *flags,
             *board("#f2c21e", "#3aa838", ("#fffaf0", "#1d3a9c"), ("#f7fff0", "#d8552a"))])


def lantern(x, y, colour):
    return placed([line("M0 0V-60", "#2a1206", 0.8), circle(0, 12, 16, "#ffd764", fill_opacity=0.2),
                   path("M-5 4L-8 12L-4 21H4L8 12L5 4Z", colour, stroke="#8a4f22"),
                   ellipse(0, 12, 2.6, 5, "#fff6c8"), path("M-6 5L0-2L6 5ZM-5 20H5L0 26Z", "#d79a34")], x, y)


def stall(x, stripe, spices):
    return placed([box(2, 6, 46, 28, fill="#4a1c0c"),
                   *(path(f"M{i * 10} 0h10v10a5 5 0 0 1-10 0Z", (stripe, "#fff0d0")[i % 2]) for i in range(5)),
                   *(path(f"M{4 + i * 14} 30l7-12l7 12Z", spice) for i, spice in enumerate(spices)),
                   box(1, 29, 48, 5, 1, "#d79a34")], x, 82)


def grand_bazaar():
    air, back = sky("#123c66", "#2a8a9c 45%", "#ffc878 88%")
    items = [back, sparkles(4, 14, SIDE, 50), dome(92, 62, 14, "#1fb0b0"), box(72, 60, 40, 56, fill="#f0c48a"),
             box(16, 74, 56, 42, fill="#c9844a"), box(112, 70, 56, 46, fill="#d89858"),
             path(arch(92, 118, 24, 46), "#ffd764", stroke="#7a3a18", stroke_width=2),
             box(85, 84, 14, 30, fill="#a8202a"), path("M92 89l5 10l-5 10l-5-10Z", "#f4cf6b"),
             stall(20, "#e8452f", ("#ffb52e", "#d8452f", "#7ab040")),
             stall(114, "#15808c", ("#c8362a", "#ffe27a", "#e87a1c")),
              box(0, 116, SIDE, 68, fill="#10606e"),
              path("".join(f"M{x} {y - 6}l6 6l-6 6l-6-6Z" for x in range(1, 190, 14) for y in range(124, 190, 14)),
                   "#2a9aa4")]
    opening = "M0 0H184V120H168V62C168 28 120 26 92 6C64 26 16 28 16 62V120H0Z"
    items += [path(opening, "#6b2c16"),
              line("M168 120V62C168 28 120 26 92 6C64 26 16 28 16 62V120", "#f4cf6b", 2.4),
              line("M176 120V60C176 22 128 18 104 2M8 120V60C8 22 56 18 80 2", "#3fc8c0", 3,
                   stroke_dasharray="3 4"),
              lantern(32, 44, "#e8452f"), lantern(152, 50, "#ffa826")]
    return [air], items + board("#7a3418", "#e6b478", ("#15808c", "#4a1418"), ("#eafcff", "#d8702a"))


def vegas():
    air, back = sky("#14063a", "#53148a 55%", "#f0429c")
    chance = random.Random(7)
    items = [back, sparkles(5, 18, SIDE, 60),
             path("M40 120L-6 0H22ZM146 120L160 0H192Z", "#9fe8ff", fill_opacity=0.2)]
    lit = ""
    for x, width, top in ((0, 20, 70), (21, 18, 52), (40, 24, 82), (120, 20, 78), (141, 22, 46), (164, 20, 66)):
        items.append(box(x, top, width, 122 - top, fill="#1c0c44", stroke="#8a4ae0", stroke_width=0.8))
        lit += "".join(f"M{a} {b}h2.4v3h-2.4Z" for a in range(x + 3, x + width - 3, 5)
                       for b in range(top + 4, 118, 6) if chance.random() < 0.62)
    wheel = [circle(0, 0, 48, "#ff4fb0", fill_opacity=0.25), circle(0, 0, 42, "#d79a34"), circle(0, 0, 36, "#2a1206")]
    for i in range(18):
        colour = "#1faa4a" if i == 0 else ("#17121e", "#e0262e")[i % 2]
        wheel.append(placed([path("M0 0L-6.1-34.5A35 35 0 0 1 6.1-34.5Z", colour),
                             circle(0, -39, 1.7, "#fffbe0")], 0, 0, 1, i * 20))
    wheel += [circle(0, 0, 21, "#7a3a18", stroke="#f4cf6b", stroke_width=1.6),
              line("M-11-11L11 11M11-11L-11 11", "#ffe27a", 3, stroke_linecap="round"),
              circle(0, 0, 5.5, "#ffe27a"), circle(19, -20, 3, "#fff")]
    return ([air, gradient("ground", "#4a1484", "#180630")],
            items + [path(lit, "#ffe27a"), placed(wheel, 92, 68), box(0, 116, SIDE, 68, fill="url(#ground)"),
                     line("M0 116H184", "#5ff0ff", 1.6),
                     *board("#2a2434", "#3c2470", ("#8fe4f4", "#f0328c"), ("#e6ecff", "#c4302a"))])


def riviera():
    air, back = sky("#2f9cf0", "#c8f0ff 70%")
    villas = []
    for x, y, wall in ((160, 50, "#fff0d0"), (140, 62, "#ffc0a0"), (164, 70, "#ffe08a"), (120, 78, "#fffaf0"),
                       (144, 82, "#f8b0b0"), (167, 88, "#fff0d0")):
        villas += [box(x, y, 17, 13, fill=wall), path(f"M{x - 2} {y}l4-5h13l4 5Z", "#d0603a"),
                   path(f"M{x + 3} {y + 4}h3v5h-3ZM{x + 11} {y + 4}h3v5h-3Z", "#2a7a9c")]
    yacht = [path("M-16-8L-9-17H10L20-8ZM-6-17L-3-22H6L10-17Z", "#f0f6fa"), path("M-9-14H10L14-10H-12Z", "#1d4a78"),
             path("M-30-8H38L26 4H-27Z", "#fff"), path("M-28-1H31L29 1H-27.6Z", "#1d4a78"),
             line("M-40 5H30", "#fff", 1.4, stroke_opacity=0.7)]
    awning = [path(f"M{i * 23} 0h23v12a11.5 9 0 0 1-23 0Z", ("#2f72c0", "#fffaf0")[i % 2]) for i in range(8)]
    return ([air, gradient("sea", "#1f9cd0", "#4fe8dc"), gradient("ground", "#fff0d8", "#d8b888")],
            [back, sun(44, 48, 11), cloud(96, 50, 0.8), box(0, 78, SIDE, 48, fill="url(#sea)"), ripples(6, 80, 38),
             path("M100 100Q112 66 138 58Q158 36 184 36V106Z", "#4f9a52"),
             path("M94 102Q130 94 184 100V110Q130 108 94 102Z", "#f7dfa4"), *villas, placed(yacht, 52, 104),
             box(0, 124, SIDE, 60, fill="url(#ground)"), *awning,
             *board("#a8402a", "#22b0b0", ("#fffaf0", "#173a63"), ("#ffffff", "#d8452f"))])


def blossoms(seed, places):
    chance = random.Random(seed)
    leaves, flowers = [], []
    for x, y in places:
        for _ in range(3):
            leaves.append(circle(x + chance.uniform(-6, 6), y + chance.uniform(-6, 6), chance.uniform(4, 7),
                                 chance.choice(("#2a7a3c", "#3f9a48", "#58b050"))))
        a, b = x + chance.uniform(-5, 5), y + chance.uniform(-5, 5)
        flowers += [circle(a, b, 3.4, chance.choice(("#ff8fc0", "#ffd0e4", "#f0609c"))), circle(a, b, 1.2, "#fff3a0")]
    return leaves + flowers


def garden_terrace():
    air, back = sky("#6fc0f0", "#eafadc 75%")
    bow = [(92 + 78 * math.cos(i * math.pi / 16), 84 - 72 * math.sin(i * math.pi / 16)) for i in range(17)]
    posts = [(x, y) for x in (13, 171) for y in (98, 112, 126)]
    return ([air, gradient("ground", "#4f9a48", "#1f5a2c")],
            [back, sun(116, 50, 10), cloud(66, 54, 0.9), path("M0 90Q46 62 100 84T184 76V120H0Z", "#9cd08a"),
             path("M0 100Q80 78 184 98V120H0Z", "#6fb868"),
             line("".join(f"M{x} 98v20" for x in range(8, 184, 12)), "#fffaf0", 4.4),
             box(0, 95, SIDE, 4.5, fill="#fff"), box(0, 116, SIDE, 68, fill="url(#ground)"),
             *blossoms(8, bow + posts),
             *board("#f6f0e2", "#d0dcb0", ("#5a9a50", "#5a2458"), ("#fff0f8", "#c4502a"))])


def with_trophy(scene):
    """A tournament is played at one of the locations, for a cup."""
    drawings, items = scene()
    cup = [line("M-19-58H-31Q-31-36-14-34M19-58H31Q31-36 14-34", "#e0a02c", 5),
           path("M-21-66H21Q22-30 5-24V-12H15V-4H-15V-12H-5V-24Q-22-30-21-66Z", "url(#cup)", stroke=INK,
                stroke_width=2, stroke_linejoin="round"), box(-21, -5, 42, 11, 2, "#4a2410", stroke=INK)]
    return [*drawings, gradient("cup", "#e0a02c", "#fff3b0 30%", "#c07c1c", x2=1, y2=0)], [*items, placed(cup, 92, 146)]


def harbour_cup():
    return with_trophy(old_harbour)


def carnival_cup():
    return with_trophy(brazil)


def royal_masters():
    return with_trophy(royal_palace)


def vegas_open():
    return with_trophy(vegas)


def riviera_millions():
    return with_trophy(riviera)


def label(words, x, y, size, fill="#fff8e4", edge="#2a1206"):
    style = attributes(dict(x=x, y=y, data_width=180, text_anchor="middle", font_family="Fredoka",
                            font_weight=600, font_size=size, fill=fill, stroke=edge, stroke_width=size / 5.5,
                            stroke_linejoin="round", paint_order="stroke"))
    return f"<text{style}>{words}</text>"


def card(x, y, turn, suit, rank):
    """The rank is the path of a letter or figure."""
    heart = "M0 13C-20-2-9-17 0-6C9-17 20-2 0 13Z"
    spade = "M0-14C20 2 9 14 1.5 6L5 15H-5L-1.5 6C-9 14-20 2 0-14Z"
    colour, shape = ("#d0262e", heart) if suit == "heart" else ("#1c1c2c", spade)
    return placed([box(-26, -37, 52, 74, 6, "#fffaf0", stroke=INK, stroke_width=2), placed([path(shape, colour)], 3, 10),
                   placed([line(rank, colour, 2.8, stroke_linecap="round", stroke_linejoin="round")], -19, -30)],
                  x, y, 1, turn)


ACE, KING, SEVEN = "M0 14L5.5 0L11 14M2 9.5H9", "M1 0V14M10 0L1 8M4 6L10.5 14", "M0 0H10L4 14"


def banner(name, colours, picture, title, offer, drawings=()):
    width, height = BANNER
    rays = "".join(f"M78 62L{spot(78 + 320 * math.cos(a), 62 + 320 * math.sin(a))}"
                   f"L{spot(78 + 320 * math.cos(a + 0.2), 62 + 320 * math.sin(a + 0.2))}Z"
                   for a in (i * math.pi / 7 for i in range(14)))
    write(f"banners/{name}.vxf", (0, 0, width, height), [gradient("back", *colours), gradient("brass", *BRASS), *drawings],
          [box(0, 0, width, height, fill="url(#back)"), path(rays, "#fff", fill_opacity=0.1),
           sparkles(name, 14, width, height, "#fff6c8"), *picture, label(title, 222, 52, 30),
           label(offer, 222, 86, 24, "#ffd764"), area(0, 0, width, height)], f"The lobby's banner for {title}")


if __name__ == "__main__":
    for scene in (royal_palace, old_harbour, brazil, grand_bazaar, vegas, riviera, garden_terrace,
                  harbour_cup, carnival_cup, royal_masters, vegas_open, riviera_millions):
        drawings, items = scene()
        write(f"locations/{scene.__name__}.vxf", (0, 0, SIDE, SIDE), drawings, [*items, area(0, 0, SIDE, SIDE)],
              "A location's picture in the lobby")

    banner("old_harbour", ("#6fc0f0", "#2a7ab8"),
           [box(0, 96, 336, 22, fill="#1f6c9e"), ripples(1, 98, 18, width=336), lighthouse(84, 100, 1.1),
            sailboat(32, 100, 1.15)], "Old Harbour", "Play by the sea")
    pieces = Pieces()
    banner("high_or_low", ("#3f7ae0", "#1c2c78"), [pieces.piece("items/lucky_dice.vxf", 8, 2, 1.04)],
           "High or Low", "Guess the roll", pieces.drawings.values())
    banner("blackjack", ("#2fa070", "#0f4a34"),
           [card(56, 62, -12, "heart", KING), card(94, 58, 12, "spade", ACE)], "Blackjack", "Beat the dealer")
    reels = [item for x in (31, 63, 95) for item in (
        box(x, 34, 29, 50, 4, "#fffaf0"),
        placed([line(SEVEN, "#d0262e", 3.4, stroke_linecap="round", stroke_linejoin="round")], x + 6, 47, 1.7))]
    banner("slots", ("#a83ad0", "#44106e"),
           [box(24, 27, 107, 64, 10, "url(#brass)", stroke=INK, stroke_width=2), *reels], "Slots", "Spin and win")
    pieces = Pieces()
    banner("store", ("#e8452f", "#86141a"), [pieces.piece("kit/coin_stack_big.svg", 64, 54, 0.62)],
           "More coins", "Visit the store", pieces.drawings.values())
