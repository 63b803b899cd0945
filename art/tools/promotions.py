#!/usr/bin/env python3
"""Draws the pictures that promotions download, and the button that stands on an announcement.

The game puts its buttons at fixed places, for which each picture leaves room.
"""
import math

from locations import garden_terrace, old_harbour, placed, royal_palace, sparkles
from svg import (BRASS, INK, Pieces, area, attributes, box, ellipse, frame, glow, gradient, group,
                 line, path, write)

CREAM, GOLD = "#fff8e4", "#ffd764"
RED, BLUE, GREEN, PURPLE = (("#d8402c", "#701014"), ("#3f8ed8", "#16346e"), ("#2fa070", "#0f4a34"),
                            ("#8a3ac0", "#34105e"))
ANNOUNCEMENT, PREMIUM, COUPON = (820, 640), (770, 620), (780, 530)


def text(words, x, y, size, fill=CREAM, anchor="middle", edge="#2a1206", **values):
    style = attributes(dict(x=x, y=y, text_anchor=anchor, font_family="Fredoka", font_weight=600,
                            font_size=size, fill=fill, stroke=edge, stroke_width=size / 6,
                            stroke_linejoin="round", paint_order="stroke") | values)
    return f"<text{style}>{words}</text>"


def star(x, y, scale=1):
    return placed([path("M0-12L3-4L11-3.6L4.8 1.6L6.8 9.3L0 5L-6.8 9.3L-4.8 1.6L-11-3.6L-3-4Z", GOLD,
                        stroke=INK, stroke_width=1.5, stroke_linejoin="round")], x, y, scale)


def crown(x, y, scale):
    return placed([path("M-50 30L-62-28L-28-2L0-44L28-2L62-28L50 30Z", "url(#rim)", stroke=INK,
                        stroke_width=3, stroke_linejoin="round"),
                   box(-53, 28, 106, 15, 6, GOLD, stroke=INK, stroke_width=3),
                   path("M0-4L10 9L0 22L-10 9Z", "#d0262e", stroke=INK, stroke_width=2),
                   star(-62, -32, 0.8), star(0, -48), star(62, -32, 0.8)], x, y, scale)


PARCEL = (gradient("body", "#2457b4", "#5ba6f6 30%", "#2f78d8 68%", "#1b4596", x2=1, y2=0),
          gradient("lid", "#a4d4ff", "#4b97ee 45%", "#2a6bca"),
          gradient("ribbon", "#d98f14", "#fff0a8 35%", "#ffcf3c 62%", "#c97f10", x2=1, y2=0),
          gradient("bow", "#fff3b8", "#ffcf3c 50%", "#d98f14"),
          glow("ground", "#1a0000 55% 0.4", "#1a0000 100% 0"))


def present(x, y, scale):
    edge = dict(stroke=INK, stroke_width=1.3, stroke_linejoin="round")
    loop = [path("M0-35C-9-63-45-69-44-48C-43-34-17-33 0-35Z", "url(#bow)", **edge),
            path("M-8-38C-15-52-36-58-35-48C-34-40-19-37-8-38Z", "#a8620c"),
            line("M-39-50Q-36-61-24-58", "#fff", 1.8, stroke_opacity=0.8, stroke_linecap="round")]
    tail = path("M-2-35L-26-15L-17-15L-15-8L4-32Z", "url(#bow)", **edge)
    return placed([ellipse(0, 45, 60, 11, "url(#ground)"),
                   box(-42, -16, 84, 62, 4, "url(#body)", **edge), box(-9, -16, 18, 62, 0, "url(#ribbon)", **edge),
                   box(-41.3, -11, 82.6, 5, 0, "#0a1e50", fill_opacity=0.35),
                   box(-48, -34, 96, 23, 5, "url(#lid)", **edge), box(-9, -34, 18, 23, 0, "url(#ribbon)", **edge),
                   box(-45, -32, 90, 5, 2.5, "#fff", fill_opacity=0.4),
                   tail, group([tail], transform="scale(-1 1)"), *loop, group(loop, transform="scale(-1 1)"),
                   ellipse(0, -36, 8, 6.5, "url(#bow)", **edge)], x, y, scale)


def framed(scene, x, y, scale):
    """A location's picture around x, y: its definitions, and the drawing."""
    drawings, items = scene()
    drawings = [*drawings, f'<clipPath id="window">{box(0, 0, 184, 184, 10)}</clipPath>']
    rim = box(-4, -4, 192, 192, 13, "url(#rim)", stroke=INK, stroke_width=1.5)
    return drawings, placed([rim, group(items, clip_path="url(#window)")], x - 92 * scale, y - 92 * scale, scale)


def poster(name, size, colours, items, sun=(0, 0), drawings=()):
    """A brass-framed picture. The items are drawn around its centre, and rays spread from `sun`."""
    width, height = size
    left, top = -width / 2, -height / 2
    inside = (left + 12, top + 12, width - 24, height - 24, 24)
    rays = "".join(f"M{sun[0]} {sun[1]}" + "".join(
        f"L{sun[0] + 900 * math.cos(a):.0f} {sun[1] + 900 * math.sin(a):.0f}" for a in (start, start + 0.17)) + "Z"
        for start in (i * math.pi / 9 for i in range(18)))
    light = group([path(rays, "#fff", fill_opacity=0.07),
                   placed([sparkles(name, 40, width / 2, height / 2, "#fff6c8")], left, top, 2)],
                  clip_path="url(#inside)", opacity=0.7)
    write(f"popups/{name}.vxf", (0, 0, width, height),
          [gradient("poster", *colours), gradient("rim", *BRASS),
           f'<clipPath id="inside">{box(*inside)}</clipPath>', *drawings],
          [placed([box(left + 1.5, top + 1.5, width - 3, height - 3, 33, "url(#rim)", stroke=INK, stroke_width=3),
                   box(*inside, "url(#poster)", stroke=INK, stroke_width=3), light, *items], -left, -top)],
          "A promotion's picture")


def announcement(name, colours, title, picture, words, drawings=(), sun=(0, -45)):
    poster(name, ANNOUNCEMENT, colours, [text(title, 0, -228, 56), *picture, text(words, 0, 272, 30, GOLD)],
           sun, drawings)


def benefits(rows, x, y, step, size):
    return [item for i, row in enumerate(rows)
            for item in (star(x, y + i * step - size / 3, size / 26),
                         text(row, x + size, y + i * step, size, anchor="start"))]


def premium(name, title, words):
    poster(name, PREMIUM, PURPLE,
           [text(title, 0, -222, 58), crown(0, -90, 1.6),
            *benefits(["50% more XP for your moves", "Reach new boards sooner"], -220, 50, 52, 32),
            text(words, -335, 198, 28, GOLD, "start")], (0, -90))


def announcement_button():
    def state(number, label, face, sink=0):
        return frame(number, [
            box(-43, -6 + sink, 270, 66 - sink, 17, "url(#rim)", stroke=INK, stroke_width=2),
            box(-38, -1 + sink, 260, 56 - sink, 13, f"url(#{face})", stroke="#5a2c04", stroke_width=1.5),
            box(-34, 2 + sink, 252, 22, 10, "#fff", fill_opacity=0.3),
            text("OK", 92, 37 + sink, 28, "#fff", edge="#8a4a06", data_name="label", data_width=244)], label=label)

    write("promotions/announcement_btn.svg", (-46, -9, 276, 72),
          [gradient("rim", *BRASS), gradient("face", "#ffe98a", "#ffc933 42%", "#f59f12"),
           gradient("lit", "#fff3bf", "#ffd560 45%", "#f6ad36")],
          [state(1, "up", "face"), state(2, "over", "lit"), state(3, "down", "face", 3),
           state(4, "disabled", "face"), area(-43, -6, 270, 66)])


if __name__ == "__main__":
    drawings, picture = framed(old_harbour, 0, -42, 1.6)
    announcement("old_harbour", BLUE, "Old Harbour", [picture], "Higher stakes, by the sea", drawings)
    drawings, picture = framed(garden_terrace, 0, -42, 1.6)
    announcement("friends", GREEN, "A table for two", [picture], "Invite a friend to the Garden Terrace", drawings)
    pieces = Pieces()
    treasure = pieces.piece("kit/coin_stack_big.svg", 205, -30, 1.25)
    announcement("gifts", RED, "Gifts are free", [present(-160, 5, 2.9), treasure],
                 "Make a friend's day with free coins", [*PARCEL, *pieces.drawings.values()], (-160, 0))
    pieces = Pieces()
    announcement("dice", GREEN, "New in the store", [pieces.piece("items/lucky_dice.vxf", -210, -212, 3.5)],
                 "Roll in style", pieces.drawings.values())
    drawings, picture = framed(royal_palace, 0, 0, 0.95)
    phone = placed([box(-112, -185, 224, 370, 28, "#22222c", stroke=INK, stroke_width=3),
                    box(-100, -155, 200, 310, 8, "#155a3e"), line("M-20-170H20", "#666", 5), picture], -225, 25)
    stores = [text(store, 252, -139 + 122 * i, 26, anchor="start")
              for i, store in enumerate(("Phone", "Tablet", "Android", "Others"))]
    poster("mobile", ANNOUNCEMENT, BLUE, [text("Play anywhere", 0, -228, 56), phone, *stores], (-225, 25), drawings)

    pieces = Pieces()
    poster("coupon", COUPON, RED, [pieces.piece("kit/coin_stack_big.svg", -150, -45, 1.45)], (-150, -55),
           pieces.drawings.values())
    pieces = Pieces()
    poster("invitation", COUPON, RED, [pieces.piece("kit/coin_stack_big.svg", 165, 45, 1.2)],
           (-150, -55), pieces.drawings.values())
    drawings, picture = framed(royal_palace, 110, 110, 1.14)
    write("popups/royal_palace.vxf", (0, 0, 220, 220), [gradient("rim", *BRASS), *drawings], [picture],
          "The picture of an invitation")
    poster("vip", (910, 598), PURPLE,
           [text("Join the VIP club", 0, -205, 60), crown(-270, -62, 1.5),
            *benefits(["Welcome bonus", "Free monthly gift", "Personal VIP manager", "Early access to new content"],
                      -110, -125, 48, 31)], (-270, -62))
    premium("premium", "Go Premium", "Your first week is free")
    premium("premium_trial", "Premium trial", "Your free trial is running")
    premium("premium_active", "You are Premium", "Thank you for subscribing!")
    announcement_button()
