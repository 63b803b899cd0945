"""The moving pieces of the mini-games: the deck, the symbols of the reels, and the result clips."""
import math

from mini_game_parts import FACES, GOLD, PAINTS, placed, pose, rays, sparkle, star, text
from svg import INK, area, box, circle, ellipse, frame, gradient, group, line, path, use, write

RED = "#cf2420"
BLACK = "#1f1a24"
HEART = "M0 9C-4 4-9.5 1-9.5-4A4.9 4.9 0 0 1 0-5.4A4.9 4.9 0 0 1 9.5-4C9.5 1 4 4 0 9Z"
STEM = "M-1 2H1Q1.2 8 4 9.5H-4Q-1.2 8-1 2Z"
SUITS = (("M0-9.5C4-4.5 9-2 9 2.4A4.5 4.5 0 0 1 0 3.6A4.5 4.5 0 0 1-9 2.4C-9-2-4-4.5 0-9.5Z" + STEM, BLACK),
         (HEART, RED),
         ("".join(f"M{x - 4.5} {y}a4.5 4.5 0 0 1 9 0a4.5 4.5 0 0 1-9 0Z"
                  for x, y in ((0, -5), (-4.8, 2), (4.8, 2))) + "M-2-2H2V3H-2Z" + STEM, BLACK),
         ("M0-10Q3.5-4.5 8 0Q3.5 4.5 0 10Q-3.5 4.5-8 0Q-3.5-4.5 0-10Z", RED))
# Strokes in a box of 8 x 12. As paths, a face is one picture.
RANKS = ("M0 12L4 0L8 12M1.5 8.5H6.5",
         "M.5 3C.5-1 7.5-1 7.5 3.2C7.5 6.5 1.5 8.5 .5 12H8",
         "M.7 0H7.3L3.5 4.7C9.5 4.2 9 12.2 3.8 12Q1.5 12 .3 10.3",
         "M6 12V0L0 8.5H8.3",
         "M7.2 0H1.5L1 5.3C9.8 2.3 9.5 12.2 3.7 12Q1.5 12 .3 10.5",
         "M6.5 .4C2-1 .3 3.5 .3 8.3A3.7 3.7 0 1 0 .3 8.2",
         "M.3 0H7.7L3 12",
         "M4 5.5A2.9 2.75 0 1 0 3.9 5.5ZM4 5.5A3.6 3.25 0 1 1 3.9 5.5Z",
         "M1.5 11.6C6 13 7.7 8.5 7.7 3.7A3.7 3.7 0 1 0 7.7 3.8",
         "M-.8 1.2L.2 0V12M6.2 0C9.8 0 9.8 12 6.2 12C2.6 12 2.6 0 6.2 0Z",
         "M3.5 0H7V8.5C7 13.2 .7 13.2 .7 8.8",
         "M4 0C9.2 0 9.2 12 4 12C-1.2 12-1.2 0 4 0ZM4.7 8.7L8.2 12.8",
         "M.7 0V12M7.5 0L.7 7.2M3.2 4.9L7.8 12")
ROUND = {"stroke_linecap": "round", "stroke_linejoin": "round"}


def outlined(d, fill, width=1.3):
    return path(d, fill, stroke=INK, stroke_width=width, stroke_linejoin="round")


def court(rank, colour):
    """The head of a jack (11), queen or king."""
    hair = {11: "#8a4a1c", 12: "#e8a62a", 13: "#d9d4cc"}[rank]
    hat = {11: outlined("M-7-4Q-8-12 1-11Q9-10 7-4Z", "#2f7fd0", 0.6) + outlined("M2-9Q4-15 9-14Q8-9 2-9Z", GOLD, 0.5),
           12: outlined("M-5-5L-6.5-11L-2.5-8.5L0-13L2.5-8.5L6.5-11L5-5Z", GOLD, 0.6),
           13: outlined("M-6-4L-7.5-13L-3.5-9L0-14L3.5-9L7.5-13L6-4Z", GOLD, 0.6)}[rank]
    beard = [outlined("M-4.8 1Q0 3.5 4.8 1Q4 9 0 10Q-4 9-4.8 1Z", hair, 0.5)] if rank == 13 else []
    return [outlined("M-9 15Q-9 6 0 6Q9 6 9 15Z", RED if colour == RED else "#2a4f9a", 0.6),
            line("M0 8V15", GOLD, 2),
            ellipse(0, 0 if rank == 12 else -1.5, 7, 8.5 if rank == 12 else 5.5, hair),
            ellipse(0, 0, 4.8, 6, "#ffd9b0", stroke=INK, stroke_width=0.5), *beard,
            circle(-1.9, -0.8, 0.7, INK), circle(1.9, -0.8, 0.7, INK),
            line("M-1.5 3Q0 4 1.5 3", RED, 0.8), hat]


def card_face(rank, suit):
    """32 x 46, centred on its upper edge. Rank and suit lie in the 14 units that a fan leaves free."""
    pip, colour = SUITS[suit - 1]
    picture = (placed(court(rank, colour), 6, 30.5, 0.9) if rank > 10
               else path(pip, colour, transform=pose(5, 34, 0.92)))
    return [box(-16.8, 0.6, 32.8, 46.4, 4, "#000", fill_opacity=0.3),
            box(-16, 0, 32, 46, 3.5, "#fffcf2", stroke="#6b5236", stroke_width=0.6),
            line(RANKS[rank - 1], colour, 2, transform=pose(-12.8, 3.8, 0.98), **ROUND),
            path(pip, colour, transform=pose(-9, 23.5, 0.52)), picture]


def card_back():
    teeth = "".join(f"M{x} 4h5.5l-2.75 13ZM{x} 42h5.5l-2.75-13Z" for x in (-11, -5.5, 0, 5.5))
    return [box(-16, 0, 32, 46, 3.5, "#fffcf2", stroke="#6b5236", stroke_width=0.6),
            box(-13.5, 2.5, 27, 41, 2, "#a81c1c"), path(teeth, "#e9b94f"),
            circle(0, 23, 4.6, "#e9b94f"), path(star(3.6), "#a81c1c", transform=pose(0, 23))]


def draw_deck():
    faces = [card_face(rank, suit) for suit in range(1, 5) for rank in range(1, 14)]
    frames = [frame(i, items) for i, items in enumerate(faces + [card_back()], 1)]
    write("minigames/playing_card.svg", (-18, -1, 36, 49), [], frames + [area(-16, 0, 32, 46)],
          "Spades, hearts, clubs and diamonds, each from the ace to the king; then the back")


def shine(x, y, wide, high, turn=-35):
    return ellipse(0, 0, wide, high, "#fff", fill_opacity=0.7, transform=pose(x, y, 1, turn))


def ball(x, y, radius, paint):
    return circle(x, y, radius, f"url(#{paint})", stroke=INK, stroke_width=1.3)


def symbol_pictures():
    """By id, from the cheapest; then the wild and the scatter. Each fits a circle of 18."""
    cherries = [line("M-8 2Q-5-9 4-14Q4-5 8 4", "#2d6a1a", 2.2, **ROUND),
                outlined("M4-14Q12-18 17-10Q9-7 4-14Z", "url(#green)", 1),
                ball(-8.5, 7, 7.6, "red"), ball(8, 9, 7.6, "red"),
                shine(-11, 4, 2.6, 1.5), shine(5.5, 6, 2.6, 1.5)]
    grapes = [line("M0-10Q0-15 3-17", "#5b3a1e", 2.2, **ROUND),
              outlined("M0-12Q-7-19-14-13Q-7-8 0-12Z", "url(#green)", 1)]
    for x, y in ((0, 12), (-4.6, 4), (4.6, 4), (-9, -4.5), (9, -4.5), (0, -4.5)):
        grapes += [ball(x, y, 5.2, "plum"), shine(x - 1.6, y - 2, 1.7, 1)]
    bell = [ball(0, -14, 2.8, "yellow"), ball(0, 13, 3.8, "red"),
            outlined("M-15 11Q-15 8-12 5.5Q-10 3-10-3C-10-16 10-16 10-3Q10 3 12 5.5Q15 8 15 11Z", "url(#yellow)"),
            line("M-11.5 6.5H11.5", "#b8700c", 1.2), shine(-5, -4, 4.5, 1.4, -75)]
    die = [placed([box(-13, -11.5, 26, 26, 6, "#123f78", stroke=INK, stroke_width=1.3),
                   box(-13, -14, 26, 26, 6, "url(#blue)", stroke=INK, stroke_width=1.3)] +
                  [circle(x, y - 1, 2.6, "#fff") for x, y in ((-6.5, -6.5), (6.5, -6.5), (0, 0), (-6.5, 6.5), (6.5, 6.5))],
                  turn=-12)]
    gem = [outlined("M-17-4L-9-13H9L17-4L0 16Z", "#1fae6a"), path("M-9-13H9L6-4H-6Z", "#b9ffd9"),
           path("M-16.3-4L-9-12.5L-6-4ZM16.3-4L9-12.5L6-4ZM-6-4H6L0 15Z", "#5fe0a0"),
           path("M6-4H16.3L0 15.3Z", "#128450"), outlined("M-17-4L-9-13H9L17-4L0 16Z", "none"),
           sparkle(-8, -9, 5)]
    seven_path = "M-12-15H13V-9C6-2 3.5 6 3.5 16H-7C-6.5 7-3-1 2.5-6.5H-12Z"
    seven = [outlined(seven_path, INK, 5), path(seven_path, "url(#red)", stroke=GOLD, stroke_width=2,
                                                stroke_linejoin="round")]
    wild = [outlined("M-14 3L-17-12L-8-5L0-16L8-5L17-12L14 3Z", "url(#yellow)"),
            *(circle(x, y, 2, "#ec4a38", stroke=INK, stroke_width=0.8) for x, y in ((-16.5, -12), (0, -15.5), (16.5, -12))),
            box(-18, 2, 36, 14.5, 4, "#7a2fb0", stroke=INK, stroke_width=1.3),
            line("M-14.5 5.5L-12.5 13L-10 7L-7.5 13L-5.5 5.5M-2.2 5.5V13M1.5 5.5V13H5.5M8.7 5.5V13C16.5 13.5 16.5 5 8.7 5.5Z",
                 "#fff", 1.9, **ROUND)]
    scatter = [circle(0, 0, 17, "#1c3f8f", stroke=INK, stroke_width=1.3), rays(16, "#6fb6ff", 0.55, 10),
               circle(0, 0, 15.6, "none", stroke=GOLD, stroke_width=1.4),
               outlined(star(14.5, 0.48), "url(#yellow)", 1.1), shine(-2.5, -3, 3, 1.2, -55)]
    return cherries, grapes, bell, die, gem, seven, wild, scatter


def keyed(keys, poses):
    """Frames that move evenly from one key frame to the next."""
    return [frame(key, poses(index), last=(keys[index + 1] - 1 if key != keys[-1] else None),
                  tween=key != keys[-1]) for index, key in enumerate(keys)]


def draw_symbols():
    paints = [gradient(name, *FACES[name][:3]) for name in ("red", "green", "blue", "yellow")]
    paints.append(gradient("plum", "#d59bf5", "#9440cf", "#63209a"))
    halo = group([circle(0, 0, 17, "#ffe066", fill_opacity=0.75), rays(22, "#ffb400", 0.8),
                  sparkle(-19, -10, 4), sparkle(19, 11, 4)], id="halo")
    for symbol, picture in enumerate(symbol_pictures(), 1):
        swing = (10, 8, 22, 35, 0, 6, 8, 36)[symbol - 1]

        def poses(index):
            return [use("halo", data_name="halo", opacity=(0, 1, 0.8, 1, 0)[index],
                        transform=pose(20, 20, (0.6, 1, 0.9, 1, 0.6)[index], 15 * index)),
                    use("picture", data_name="picture",
                        transform=pose(20, 20, (1, 1.14, 0.92, 1.14, 1)[index],
                                       (0, -swing, 0, swing, 0)[index]))]
        write(f"minigames/slots_symbol_{symbol}.svg", (-8, -8, 56, 56),
              paints + [halo, group(picture, id="picture")],
              keyed((1, 7, 14, 21, 30), poses) + [area(0, 0, 40, 40)])


def ribbon(words, colour, size, half=31):
    _, _, dark, edge = FACES[colour]
    tails = "".join(f"M{s * (half - 6)} -8H{s * (half + 6)}L{s * (half + 2)} 3L{s * (half + 6)} 14H{s * (half - 6)}Z"
                    for s in (-1, 1))
    return [outlined(tails, dark, 1), box(-half, -12, 2 * half, 23, 4, f"url(#{colour})", stroke=INK, stroke_width=2.6),
            box(-half, -12, 2 * half, 23, 4, "none", stroke=GOLD, stroke_width=1.1),
            text(words, 0, size * 0.33, size, "#fff", width=2 * half - 4, edge=edge)]


def draw_announcement(name, words, colour, size, keys, scales, stars=0, reach=40, fades=False, half=31):
    """A ribbon that pops up; a cheerful one has rays behind it, and throws stars."""
    drawings = PAINTS + [group(ribbon(words, colour, size, half), id="ribbon"),
                         group([rays(reach, "#ffe680", 0.4)], id="rays"),
                         group([outlined(star(5), GOLD, 0.7)], id="star")]

    def poses(index):
        time = (keys[index] - 1) / (keys[-1] - 1)
        is_last = index == len(keys) - 1
        shown = 0 if index == 0 or (fades and is_last) else 1
        items = [use("rays", data_name="rays", opacity=0 if is_last else shown,
                     transform=pose(scale=0.4 + min(time * 3, 0.6), turn=70 * time))] if stars else []
        for i in range(stars):
            way, far = 2 * math.pi * (i + 0.3) / stars, reach * time ** 0.5 * (1 + i % 2 * 0.35)
            items.append(use("star", data_name=f"star_{i}", opacity=0 if is_last else shown,
                             transform=pose(far * math.cos(way), far * 0.7 * math.sin(way),
                                            reach / 55 + 0.3, 160 * time)))
        return items + [use("ribbon", data_name="ribbon", opacity=shown,
                            transform=pose(scale=scales[index], turn=-12 if index == 0 else 0))]
    write(f"minigames/{name}.svg", (-130, -110, 260, 220), drawings, keyed(keys, poses))


def draw_announcements():
    pop = ((1, 6, 10, 17, 24), (0.2, 1.25, 0.95, 1, 1))
    draw_announcement("mini_game_win", "YOU WIN", "green", 13, *pop, stars=8)
    draw_announcement("mini_game_blackjack", "BLACKJACK", "yellow", 10.5, *pop, stars=12, reach=55)
    draw_announcement("mini_game_tie", "TIE", "blue", 15, (1, 6, 10), (0.2, 1.15, 1))
    draw_announcement("mini_game_lose", "YOU LOSE", "red", 12, (1, 8, 10), (1.6, 0.95, 1))
    show = (1, 6, 10, 34, 42)
    draw_announcement("slots_big_win", "BIG WIN", "red", 15, show, (0.3, 2.5, 2.1, 2.25, 2.8),
                      stars=14, reach=90, fades=True, half=34)
    draw_announcement("slots_free_spins", "FREE SPINS", "blue", 13, show, (0.3, 2.2, 1.9, 2, 2.5),
                      stars=14, reach=90, fades=True, half=40)
