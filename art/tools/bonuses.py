#!/usr/bin/env python3
"""Draws the daily bonus's prizes, and the coin clips of the mega bonus."""
import random
import re

from svg import ART, frame, group, number, shape, spot, write

# The reels' cells are 100 x 100.
PRIZES = {  # name: the drawing that it shows, its place and scale, and the caption
    "100": ("kit/coin.svg", 50, 38, 1.35, "100"),
    "250": ("kit/coin_stack.svg", 50, 38, 0.8, "250"),
    "500": ("store/pouch.vxf", 9, -2, 0.64, "500"),
    "1000": ("store/chest.vxf", 9, -2, 0.64, "1,000"),
    "5000": ("store/vault.vxf", 11, 1, 0.61, "5,000"),
    "lucky_dice": ("items/lucky_dice.vxf", 2, 0, 0.8, "Dice"),
    "clover": ("items/clover.vxf", 6, 5, 0.73, "Clover"),
}

# By device: the coins' size, the button's centre from the button clip's point 0,0, and the
# balance's centre from the field clip's.
DEVICES = {
    "phone": (0.9, (47, 30), (10, -24)),
    "tablet": (1.25, (66, 42), (14, -32)),
    "web": (0.8, (95, 60), (-55, -48)),
}
COINS = 12


def prize(name, source, x, y, scale, caption):
    drawing = (ART / source).read_text()
    drawing = drawing[drawing.index(">") + 1:drawing.rindex("</svg>")]
    drawing = re.sub(r"<!--.*?-->|<rect[^>]*data-area[^>]*>", "", drawing)
    kept = re.search(r"<defs>(.*)</defs>", drawing, re.S)
    rows = lambda text: [row.strip() for row in text.split("\n") if row.strip()]
    write(f"prizes/daily_{name}.vxf", (0, 0, 100, 100), rows(kept[1]), [
        group(rows(drawing.replace(kept[0], "")), transform=f"translate({x} {y}) scale({scale})"),
        '<text x="50" y="91" text-anchor="middle" font-family="Fredoka" font-weight="600" '
        'font-size="24" fill="#ffe27a" stroke="#5a2408" stroke-width="6" stroke-linejoin="round" '
        f'paint-order="stroke">{caption}</text>'])


def coin(index, x, y, size, turn, opacity):
    """`turn` narrows the coin as it spins."""
    image = shape("image", xlink_href="../../kit/coin.svg", x=-24, y=-23, width=48, height=50)
    return group([image], data_name=f"coin{index}", opacity=opacity,
                 transform=f"translate({spot(x, y)}) scale({number(size * turn)} {number(size)})")


def clip(name, last, place_at, comment):
    """`place_at(coin, part)` tells x, y and size; each coin flies for 60 % of the clip."""
    frames = []
    for first in range(1, last + 1, 3):
        coins = []
        for index in range(COINS):
            part = ((first - 1) / (last - 1) - 0.4 * index / (COINS - 1)) / 0.6
            part = min(max(part, 0), 1)
            turn = 0.55 if (first // 3 + index) % 3 == 0 else 1
            opacity = min(1, part * 8, (1 - part) * 6)
            coins.append(coin(index, *place_at(index, part), turn, opacity))
        frames.append(frame(first, coins, min(first + 2, last), tween=first < last))
    write(name, (-300, -420, 600, 840), [], frames, comment)


def coin_clips(device, size, button, field):
    chance = random.Random(7)
    spreads = [(chance.uniform(-95, 95), chance.uniform(170, 270)) for _ in range(COINS)]

    def rising(index, part):
        side, high = spreads[index]
        return (button[0] + side * size * part, button[1] - high * size * (1 - (1 - part) ** 2),
                size * (0.7 + 0.4 * part))

    def arriving(index, part):
        side, high = spreads[index]
        left = 1 - part ** 1.6
        return (field[0] + (side * 0.7 + 90) * size * left ** 1.5, field[1] + high * size * left,
                size * (1.1 - 0.5 * part))

    clip(f"bonuses/{device}/mega_bonus_button_coins.svg", 28, rising, "Coins rise from the button")
    clip(f"bonuses/{device}/mega_bonus_field_coins.svg", 28, arriving, "Coins fly into the balance")


if __name__ == "__main__":
    for prize_name, look in PRIZES.items():
        prize(prize_name, *look)
    for device_name, measures in DEVICES.items():
        coin_clips(device_name, *measures)
