#!/usr/bin/env python3
"""Draws what the coins store and the sales download (art/store/coins), from the shared pieces."""
import math

from locations import placed, sparkles
from svg import BRASS, Pieces, area, attributes, box, ellipse, glow, gradient, path, spot, write

GOLD = "#ffd764"


class Picture(Pieces):
    def __init__(self):
        super().__init__()
        self.drawings["own"] = "\n".join([gradient("brass", *BRASS),
                                          glow("light", "#fff3b8 0% 0.6", "#fff3b8 100% 0")])

    def panel(self, left, top, width, height):
        return self.piece("kit/panel_large_felt.svg", left + width / 2, top + height / 2, width / 900, height / 560)

    def treasure(self, x, y, scale):
        rays = "".join(f"M0 0L{spot(150 * math.cos(a), 150 * math.sin(a))}"
                       f"L{spot(150 * math.cos(a + 0.2), 150 * math.sin(a + 0.2))}Z"
                       for a in (i * math.pi / 7 for i in range(14)))
        return placed([box(-150, -150, 300, 300, fill="url(#light)"), path(rays, "url(#light)"),
                       self.piece("store/chest.vxf", -109, -122, 1.7),
                       self.piece("kit/coin_stack.svg", -108, 62, 1.05),
                       self.piece("kit/coin_stack.svg", 110, 66, 0.95),
                       placed([sparkles(3, 22, 280, 150, "#fff6c8")], -140, -130)], x, y, scale)

    def write(self, name, width, height, items, comment):
        write(f"store/coins/{name}.vxf", (0, 0, width, height), list(self.drawings.values()),
              [*items, area(0, 0, width, height)], comment)


def words(text, x, y, size, width, fill="#fff8e4", edge="#2a1206", anchor="middle"):
    style = attributes(dict(x=x, y=y, data_width=width, text_anchor=anchor, font_family="Fredoka",
                            font_weight=600, font_size=size, fill=fill, stroke=edge, stroke_width=size / 6,
                            stroke_linejoin="round", paint_order="stroke"))
    return f"<text{style}>{text}</text>"


def row(x, y):
    return [box(x, y + 1, 380, 41, 12, "#5a2c04"), box(x + 1.3, y + 2.3, 377.4, 38.4, 10.7, "#c79c5c"),
            box(x + 3.4, y + 4.4, 373.2, 34.2, 8.6, "url(#paper)")]


def showcase(name, size, panel_top, first_package, treasure, is_sale):
    """The game lays the packages over its six rows, and adds the buy button and the close button."""
    picture = Picture()
    picture.drawings["paper"] = gradient("paper", "#fffdf6", "#f3deb6")
    (width, height), (left, top) = size, first_package
    title, promise = ("Hot sale", "Twice the coins!") if is_sale else ("Coins store", "Play for higher stakes!")
    picture.write(name, width, height, [
        picture.panel(6, panel_top, width - 12, height - panel_top - 10),
        picture.treasure(*treasure),
        *(item for index in range(6) for item in row(left, top + 45 * index)),
        picture.piece(f"kit/ribbon_{'red' if is_sale else 'blue'}.svg", width / 2, panel_top + 6),
        words(title, width / 2, panel_top + 19, 38, 356),
        words("Coins", left + 84, top - 10, 22, 120, GOLD, anchor="start"),
        words("Price in $", left + 368, top - 10, 22, 140, GOLD, anchor="end"),
        words(promise, treasure[0], top - 10, 26, 290)], "The showcase of the coins store")


def special_sale(name, scale):
    picture = Picture()
    picture.write(name, 660 * scale, 500 * scale, [placed([
        picture.panel(10, 10, 640, 476), picture.treasure(330, 205, 0.52),
        picture.piece("kit/coin_stack_big.svg", 112, 250, 0.95),
        picture.piece("kit/coin_stack_big.svg", 548, 250, 0.95)], 0, 0, scale)],
        "What stands behind the special sale's texts")


def idle_offer():
    picture = Picture()
    picture.write("idle_offer", 860, 680, [
        picture.panel(14, 46, 832, 610), picture.treasure(250, 270, 0.95),
        box(470, 130, 280, 280, fill="url(#light)"), words("+", 450, 296, 84, 80, GOLD),
        picture.piece("kit/ribbon_red.svg", 430, 52, 1.2), words("Welcome back!", 430, 68, 44, 420)],
        "What stands behind the offer for idle players")


def coins(x, y, count):
    return [item for i in range(count) for item in (
        box(x - 19, y - i * 8 - 5, 38, 14, 7, "#d08a1c", stroke="#6b3a0c", stroke_width=1.4),
        ellipse(x, y - i * 8 - 2, 19, 6.5, "#ffdc5a", stroke="#a8691c", stroke_width=1.2))]


def chip(number, stacks):
    drawn = [item for stack in stacks for item in coins(*stack)]
    write(f"store/coins/chip_{number}.vxf", (0, 0, 40, 40), [], [placed(drawn, 20, 28, 0.42), area(0, 0, 40, 40)],
          "The picture of a coin package")


def bonus(percent):
    write(f"store/coins/bonus_{percent}.vxf", (0, 0, 72, 72), [gradient("red", "#f0604a", "#b3201c")],
          [box(0, 12, 72, 48, 16, "url(#red)"),
           words(f"{percent}%", 36, 48, 34, 72, edge="#7a1410"), area(0, 0, 72, 72)], "A package's extra coins")


if __name__ == "__main__":
    for name, is_sale in (("showcase", False), ("showcase_sale", True)):
        showcase(f"{name}_phone", (832, 556), 36, (42, 166), (600, 306, 1), is_sale)
        showcase(f"{name}_tablet", (772, 580), 52, (58, 183), (587, 325, 0.92), is_sale)
    special_sale("special_sale_phone", 1)
    special_sale("special_sale_tablet", 1.3)
    idle_offer()
    for number, stacks in enumerate(([(0, -10, 6), (-22, 6, 5), (22, 6, 4)], [(0, -10, 5), (-22, 6, 3), (22, 6, 2)],
                                     [(-16, -2, 5), (16, 6, 4)], [(-16, -2, 4), (16, 4, 2)],
                                     [(0, -4, 4)], [(0, -14, 2)]), 1):
        chip(number, stacks)
    for percent in (10, 20, 30, 50):
        bonus(percent)
