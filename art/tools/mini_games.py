#!/usr/bin/env python3
"""Draws the mini-games: their three panels and their popup here, the rest in mini_game_pieces.py.

A panel is 232 x 256 around 0,0, with its playing window in the middle. The game shows it about
twice as large on phones and tablets.
"""
from mini_game_parts import (CAPTION, CREAM, GOLD, PAINTS, QUICK, VIEW, WINDOW, button, cabinet, chip,
                             corner_button, kit, minus, placed, plate, plus, prose, rays, sparkle,
                             text, title)
from mini_game_pieces import card_face, draw_announcements, draw_deck, draw_symbols
from svg import INK, box, circle, frame, gradient, group, line, path, spot, write

LINES = ((1, 1, 1), (3, 3, 3), (2, 2, 2), (1, 2, 3), (3, 2, 1), (1, 2, 1), (2, 3, 2), (2, 1, 2), (3, 2, 3))
LINE_COLOURS = ("#e53528", "#2b86e0", "#f09a12", "#37a52c", "#a043d6", "#e8489b", "#12a8a8", "#d65a12", "#5a5fe0")
REEL_LEFTS = (-92, -30, 32)


def close_button(name="close_btn"):
    return corner_button(name, "close_btn", 84)


def buy_button():
    return button("buy_btn", -80, 76, 160, 38, "green", "$ Buy Coins $", 16)


def large_balance(title_name):
    return [text("Your balance", 0, -14, 15, CREAM, title_name, 180, INK),
            text("$0", 0, 22, 30, "#ff0000", "balance_txt", 190, CREAM)]


def high_or_low():
    def side(name, x, colour, label):
        return [button(f"{name}_btn", x, 67, 105, 31, colour, label, 15),
                plate(x + 2, 100, 101, 20, f"{name}_potential_win_bg"),
                text("Win", x + 7, 113.5, 10, CAPTION, f"{name}_potential_win_title", 24, anchor="start"),
                text("$0", x + 98, 114.5, 13, GOLD, f"{name}_potential_win_txt", 66, anchor="end")]

    points = "".join(f"M{-105 + 26.375 * i:.1f} {y}h26.4l-13.2 {way * 44}Z"
                     for i in range(8) for y, way in ((-60, 1), (62, -1)) if (i + (way > 0)) % 2)
    return cabinet() + [
        path(points, "#0c3a2b", fill_opacity=0.25), title("High or Low"),
        text("Bet", -104, -74, 13, CREAM, "bet_title", 30, "#4a230a", anchor="start"),
        plate(-40, -91, 114, 25, "bet_bg"), text("$0", 17, -73.5, 14, GOLD, "bet_txt", 106),
        minus("low_bet_btn", -74, -92, 32, 27), plus("raise_bet_btn", 76, -92, 32, 27),
        text("7", -52, -27, 30, "#ff8a70", "left_score_txt", 60, "#350508"),
        text("?", 52, -27, 30, CREAM, "right_score_txt", 60, INK),
        *side("low", -107, "blue", "Lower"), *side("high", 3, "red", "Higher"),
        *large_balance("balance_title"), buy_button(), close_button(),
        placed([], scale=0.76, data_name="dice")]


def blackjack():
    actions = (("hit", "green"), ("stand", "red"), ("double", "blue"), ("split", "yellow"))
    table = [box(-109, 65, 218, 57, 7, "#3a1b0a", stroke="#d9a544", stroke_width=0.9),
             line("M-105-22Q0 28 106-22", "#e9d38f", 0.8, stroke_opacity=0.35),
             prose("Blackjack pays 3 to 2. Dealer hits soft 17.", 0, 77, 8.5, CAPTION),
             plate(24, -91, 83, 25), chip(37, -79, "#cf2420", 0.85)]
    game = [group(table, data_name="table"), text("$0", 76, -73.5, 14, GOLD, "tokens_txt", 56)]
    game += [button(f"{name}_btn", -106 + 53 * i, 82, 53, 36, colour, name, 13)
             for i, (name, colour) in enumerate(actions)]
    welcome = [placed(card_face(13, 2), -7, -52, 1.2, -12), placed(card_face(1, 1), 14, -53, 1.2, 10),
               chip(-66, -14, "#2b6fd0", 1.3), chip(-78, -32, "#cf2420", 1.15),
               chip(70, -18, "#cf2420", 1.3), chip(84, -36, "#2a2630", 1.05),
               button("play_btn", -70, 14, 140, 38, "green", "PLACE BET!", 17)]
    return cabinet() + [
        title("Blackjack"), plate(-107, -91, 126, 25), kit("coin", (-24, -23, 48, 50), -94, -79, 0.42),
        text("$0", -33, -73.5, 14, "#ffff00", "balance_txt", 96),
        plate(-64, 78, 128, 34, "bet_bg"), text("$0", 0, 101, 17, GOLD, "bet_txt", 118),
        minus("low_bet_btn", -106, 77, 39, 36), plus("raise_bet_btn", 67, 77, 39, 36),
        buy_button(), close_button(), group(game, data_name="game"),
        group(welcome, data_name="play_popup")]


def points_badge():
    def badge(fill, ink):
        return [box(-16, -0.5, 32, 12, 6, fill, stroke=INK, stroke_width=0.7),
                text("21", 0, 9.2, 10.5, ink, "points_txt", 31)]
    return [frame(1, badge(GOLD, INK)), frame(2, badge("#9db8aa", INK))]


def reel(number, left):
    cells = [placed([box(0, 0, 60, 41, data_name="bg", data_area="true", fill_opacity=0)], 0, 41 * i,
                    data_name=f"slot_{i}") for i in range(4)]
    return placed(cells, left, -101, data_name=f"wheel_{number}")


def pay_line(number):
    """It grows from the left, frame by frame. Lines that share a row run beside each other."""
    rows, colour = LINES[number - 1], LINE_COLOURS[number - 1]
    shift = (0, 0, 0, -12, 12, 12, 12, -12, -12)[number - 1]
    heights = [-80.5 + 41 * row + shift / 4 for row in rows]
    start = heights[0] + shift * 0.75
    corners = [(-98, start), *zip((-62, 0, 62), heights), (100, heights[2])]

    def lit(count):
        d = "M" + "L".join(spot(*corner) for corner in corners[:count])
        return [line(d, paint, width, stroke_linejoin="round", stroke_linecap="round")
                for paint, width in (("#fff", 3), (colour, 1.7))]
    steps = [frame(1, [], last=3)] + [frame(2 * count, lit(count), last=2 * count + 1) for count in range(2, 6)]
    return group([group(steps, data_name="mcLine"), circle(-98.5, start, 5.8, colour, stroke="#fff", stroke_width=0.9),
                  text(number, -98.5, start + 3.2, 9, "#fff")], data_name=f"line_{number}")


def field(name, label, x, y, width, height, size):
    middle = x + width / 2
    return [plate(x, y, width, height),
            text(label, middle, y + height * 0.37, 9, CAPTION, f"{name}_label", width - 4),
            text("9", middle, y + height * 0.85, size, GOLD, f"{name}_txt", width - 5)]


def playfield():
    items = [box(left, -60, 60, 122, 0, "url(#drum)", **QUICK) for left in REEL_LEFTS]
    items += [circle(x, -52 + 15.2 * i, 2.2, GOLD if i % 2 else "#fffbe0") for x in (-98.5, 99) for i in range(8)]
    items += [reel(number, left) for number, left in enumerate(REEL_LEFTS, 1)]
    items += [group([pay_line(number) for number in range(1, 10)], data_name="lineNumbers")]
    return items + [
        minus("linesDown_btn", -109, -93, 26, 28), *field("lines", "Lines", -82, -92, 32, 26, 13),
        plus("linesUp_btn", -49, -93, 26, 28), button("maxlines_btn", -21, -93, 58, 28, "blue", "Max Lines", 10),
        *field("winAmount", "Total Bet", 40, -92, 68, 26, 13),
        minus("betDown_btn", -109, 75, 27, 38), *field("bet", "Bet", -81, 76, 48, 36, 14),
        plus("betUp_btn", -32, 75, 27, 38), button("autospin_btn", -2, 72, 48, 44, "blue", "Auto Spin", 11),
        button("spin_btn", 48, 69, 61, 50, "green", "Spin", 14.5)]


def paytable():
    def place(name, x, y):
        return box(x, y, 40, 36, data_name=name, data_area="true", fill_opacity=0)

    places, fields = [], []
    for index in range(6):
        x, y, name = -106 + 71 * (index % 3), -86 + 48 * (index // 3), f"symbol_{index + 1}"
        places.append(place(f"{name}_pic", x - 1, y))
        for count, down in ((3, 17), (2, 33)):
            fields += [text(f"{count}×", x + 38, y + down, 9, "#8a6a46", f"{name}_x{count}", 14, anchor="start"),
                       text("80", x + 51, y + down, 12, "#a8400c", f"{name}_x{count}_pays", 19, anchor="start")]
    for name, y in (("wild", 16), ("scatter", 66)):
        places.append(place(f"{name}Pic", -103, y + 2))
        fields += [text(name.upper(), -56, y + 13, 13, "#7a2a12", f"{name}_txt", 156, anchor="start"),
                   prose("Substitute any regular symbol", -56, y + 32, 10, "#5b3a1e", f"{name}Descr_txt", 158,
                         anchor="start", data_lines="many", data_height=28)]
    return [title("Paytable"), box(-109, -92, 218, 213, 7, "#fbeed2", stroke=INK, stroke_width=1.4),
            line("M-102-42H102M-102 10H102M-102 61H102", "#d9bf90", 0.8), *places,
            group(fields, data_name="textFields")]


def slots():
    hidden = {"style": "display:none"}
    return cabinet("#4a0d12") + [
        title("Slots", "gameTitle"), group(playfield(), data_name="playfield"),
        group(large_balance("balanceTitle_txt")), buy_button(),
        group(paytable(), data_name="paytable", **hidden),
        corner_button("info_btn", "info_btn", -110), corner_button("hide_btn", "left_btn", 84), close_button()]


def wins_in_row():
    return [box(*WINDOW, 0, "url(#night)", **QUICK), placed([rays(58, "#fff", 0.1)], 0, 0),
            kit("coin_stack", (-40, -44, 80, 92), -78, 34, 0.5), kit("coin_stack", (-40, -44, 80, 92), 80, 34, 0.5),
            sparkle(-66, -36, 7), sparkle(-84, -18, 4), sparkle(58, -24, 5),
            text("WOW", 0, -22, 32, GOLD, "title", 110, "#4a230a"),
            text("5 wins in a row", 0, 5, 17, CREAM, "txt", 196, INK),
            button("share_btn", -48, 19, 96, 33, "blue", "Share", 15),
            kit("close_btn", (-6, -4, 56, 56), 77, -57, 0.58, "close_btn")]


if __name__ == "__main__":
    drum = gradient("drum", "#b9a27c", "#fbf0d6 14%", "#fffdf6 50%", "#fbf0d6 86%", "#b9a27c")
    write("minigames/high_or_low_panel.svg", VIEW, PAINTS, high_or_low())
    write("minigames/blackjack_panel.svg", VIEW, PAINTS, blackjack())
    write("minigames/blackjack_points.svg", (-18, -2, 36, 15), [], points_badge(), "In play; waiting")
    write("minigames/slots_panel.svg", VIEW, PAINTS + [drum], slots())
    write("minigames/wins_in_row_popup.svg", (-107, -62, 215, 126),
          PAINTS + [gradient("night", "#8a2fb0", "#3d1466")], wins_in_row())
    draw_deck()
    draw_symbols()
    draw_announcements()
