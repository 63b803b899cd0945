#!/usr/bin/env python3
"""Draws the boards that the game downloads, and the grid of columns that lies over each of them.

A board is a table seen from the player's chair, a little narrower at its far end. All boards share
their places; what sets them apart is in board_styles.py.
"""
import random

from board_styles import BARE_BELOW_BOARD, BOARDS, REPEATS, ROOM
from svg import (area, box, circle, ellipse, frame, glow, gradient, grain, group, line,
                 mix, number, path, spot, use, write)

PITCH = 40.2  # from column to column
FIRST = 35  # the middle of the first column beside the bar
BAR = FIRST - PITCH / 2
SIDE = FIRST + PITCH * 5.5
FAR, NEAR = -204, 250  # ends of the playing field
FAR_TIP, NEAR_TIP = -8, 47  # of the points
WELL, WELL_END = 266, 315  # where the cube and the pieces borne off lie
EDGE, HEAD, FOOT = 346, -240, 290  # of the frame
GRID = (-251, -212)  # where the game puts the grid's point 0,0
DUSK = 0.6  # how dark the ground is at the sides


# ---- places

def narrow(y):
    return 1 + 0.000207 * (y - 10)


def at(x, y):
    return f"{number(x * narrow(y), 1)} {number(y, 1)}"


def field(left, far, right, near, corner=0):
    """A rectangle of the table."""
    if not corner:
        return f"M{at(left, far)}L{at(right, far)}L{at(right, near)}L{at(left, near)}Z"
    r, c = corner, corner * 0.45
    return (f"M{at(left + r, far)}L{at(right - r, far)}"
            f"C{at(right - c, far)} {at(right, far + c)} {at(right, far + r)}L{at(right, near - r)}"
            f"C{at(right, near - c)} {at(right - c, near)} {at(right - r, near)}"
            f"L{at(left + r, near)}"
            f"C{at(left + c, near)} {at(left, near - c)} {at(left, near - r)}L{at(left, far + r)}"
            f"C{at(left, far + c)} {at(left + c, far)} {at(left + r, far)}Z")


def column(cell):
    """Middle of a column, and whether it lies at the far side: 2 to 13 run along that from right to
    left, 14 to 25 back along the near one."""
    place = 13 - cell if cell < 14 else cell - 14
    x = FIRST + PITCH * (place - 6) if place > 5 else -(FIRST + PITCH * (5 - place))
    return x, cell < 14


def slot(cell, index):
    """Where a piece stands in a cell, 0 at the base."""
    if cell == 0 or cell == 27:
        y = -186 + index * 11.6 if cell == 0 else 236 - index * 11.6
        return 290.5 * narrow(y), y
    if cell == 1 or cell == 26:
        return 0, -34 - index * 34 if cell == 1 else 78 + index * 34
    x, far = column(cell)
    y = -179 + index * 37 if far else 224 - index * 37.5
    return x * narrow(y), y


def point(cell, inset=0):
    x, far = column(cell)
    half = PITCH / 2 - 1.6 - inset
    base, tip = ((FAR + 1 + inset * 0.2, FAR_TIP - inset * 10) if far
                 else (NEAR - 1 - inset * 0.2, NEAR_TIP + inset * 10))
    return f"M{at(x - half, base)}L{at(x + half, base)}L{at(x, tip)}Z"


# ---- the board

def hairs(colours, seed, upright, *places):
    """The grain of one or more pieces of wood."""
    dark = light = ""
    for i, (left, far, right, near) in enumerate(places):
        more = grain(left, far, right - left, near - far, seed + i, 3.4, upright, 1, (70, 300), at)
        dark, light = dark + more[0], light + more[1]
    return [line(dark, colours[3], 1.15, stroke_opacity=0.3),
            line(light, colours[4], 1, stroke_opacity=0.22)]


def grown(place):
    """Neighbours overlap a little, so that no seam shows between them."""
    left, top, width, height = place
    return left - 2, top - 2, width + 4, height + 4


def next_piece(start, size, period, i):
    """How far the ground lies beyond its first piece, and the transform of its pattern along that
    axis: it goes on as it repeats itself, or else as its mirror image."""
    if period:
        offset = i * ((size - 1) // period) * period
        return offset, offset, 1
    return i * size, i * size + (2 * start + size if i % 2 else 0), -1 if i % 2 else 1


def surroundings(board):
    """The ground around the room, for pages of any shape. The game shows the group that it needs; the
    pieces are children of their own, so that it draws only those that show."""
    left, top, width, height = ROOM
    repeats = REPEATS.get(board.ground, (None, None))

    def piece(i, place, patterns, colour, **dark):
        return group([area(*place), box(*grown(place), fill=colour), *patterns,
                      box(*grown(place), **dark)], data_name=f"piece_{i + 3}")

    above, beside = [], []
    for i in (-2, 2, -1, 1):  # the nearer ones cover the edges of the farther ones
        offset, y, turn = next_piece(top, height, repeats[1], i)
        shifts = (-width / 2, width / 2, 0) if board.ground in BARE_BELOW_BOARD else (0,)
        patterns = [use("pattern", transform=f"translate({spot(x, y)}) scale(1 {turn})")
                    for x in shifts]
        above.append(piece(i, (left, top + offset, width, height), patterns,
                           board.table[1 if i < 0 else 2], fill="url(#dusk)"))
        offset, x, turn = next_piece(left, width, repeats[0], i)
        pattern = use("pattern", transform=f"translate({spot(x, 0)}) scale({turn} 1)")
        beside.append(piece(i, (left + offset, top, width, height), [pattern], "url(#table)",
                            fill=board.table[3], fill_opacity=DUSK))
    return [group(above, data_name="ground_above_and_below", style="display:none"),
            group(beside, data_name="ground_beside", style="display:none")]


def table():
    """The ground, and the shadow of the board on it."""
    hidden = field(-EDGE + 10, HEAD + 30, EDGE - 10, FOOT - 10)  # by the board, so left out
    shades = [path(field(-EDGE - 4 - i * 3.4, HEAD + 18 - i * 1.4, EDGE + 4 + i * 3.4,
                         FOOT + 10 + i * 3.4, 30 + i * 3) + hidden) for i in range(12)]
    return [box(*grown(ROOM), fill="url(#table)"), use("pattern"),
            box(*grown(ROOM), fill="url(#dusk)"),
            group(shades, fill="#000", fill_opacity=0.05, fill_rule="evenodd")]


def rail(y, inner):
    """Its outer corners lie below the brass."""
    return (f"M{at(-EDGE + 30, y)}L{at(EDGE - 30, y)}L{at(EDGE - 10, (y * 2 + inner) / 3)}"
            f"L{at(EDGE - 36, inner)}L{at(-EDGE + 36, inner)}"
            f"L{at(-EDGE + 10, (y * 2 + inner) / 3)}Z")


def corner(x, y, down):
    """A brass plate on a corner of the frame."""
    def plate(inset, size=46, width=15):
        def p(across, along):
            return at(x * (EDGE - across), y + down * along)
        i, w, m = inset, width - inset, size - inset
        return (f"M{p(m, i)}L{p(22, i)}C{p(9, i)} {p(i, 9)} {p(i, 22)}L{p(i, m)}"
                f"Q{p(width / 2, m + 3)} {p(w, m - 5)}L{p(w, width + 9)}Q{p(w + 0.4, w + 0.4)} "
                f"{p(width + 9, w)}L{p(m - 5, w)}Q{p(m + 3, width / 2)} {p(m, i)}Z")
    stud = (x * (EDGE - 12) * narrow(y + down * 12), y + down * 12)
    return [path(plate(0), "#1d0c04"), path(plate(1.3), "url(#corner)"),
            circle(stud[0], stud[1] + 1.4, 3.6, "#1e0d04", fill_opacity=0.45),
            circle(*stud, 3, "#5a2f08"), circle(*stud, 2.3, "url(#stud)")]


def frame_of(board):
    wood = board.wood
    inlay = field(-WELL_END - 11, FAR - 13, WELL_END + 11, NEAR + 9, 9)
    mitres = "".join(f"M{at(x * (EDGE - 5), y)}L{at(x * (EDGE - 36), inner)}" for x in (-1, 1)
                     for y, inner in ((HEAD + 5, FAR), (FOOT - 4, NEAR)))
    stiles = [(x, HEAD + 40, x + EDGE - SIDE - 6, FOOT - 40) for x in (-EDGE + 4, SIDE + 3)]
    rails = [(-EDGE + 44, y, EDGE - 44, y + 30) for y in (HEAD + 4, NEAR + 5)]
    items = [path(field(-EDGE - 2, HEAD - 2, EDGE + 2, FOOT + 9, 24), board.ink),
             path(field(-EDGE, HEAD + 20, EDGE, FOOT + 7, 22), mix(wood[2], "#000000", 0.35)),
             path(field(-EDGE, HEAD, EDGE, FOOT, 22), "url(#stile)"), *hairs(wood, 7, True, *stiles),
             path(rail(HEAD, FAR), "url(#rail-far)"), path(rail(FOOT, NEAR), "url(#rail-near)"),
             *hairs(wood, 9, False, *rails),
             line(mitres, wood[3], 1.4, stroke_opacity=0.55),
             line(field(-EDGE + 2.4, HEAD + 2.4, EDGE - 2.4, FOOT - 2.4, 20), wood[4], 2,
                  stroke_opacity=0.5)]
    for x in (-1, 1):
        items += corner(x, HEAD, 1) + corner(x, FOOT, -1)
    studs = [(x * narrow(y), y) for y in (HEAD + 12, FOOT - 16) for x in range(-280, 281, 35)]
    studs += [(x * (EDGE - 11) * narrow(y), y) for x in (-1, 1) for y in range(-170, 221, 39)]
    return items + [line(inlay, wood[3], 3.8), line(inlay, "url(#brass)", 2.4), *board.trim(studs)]


def well(board, place, radius, fill):
    left, far, right, near = place
    r = radius
    return [path(field(left - 2.6, far - 2.2, right + 2.6, near + 2.8, r + 2.4),
                 mix(board.wood[2], "#000000", 0.5)),
            path(field(left - 2.2, near - 14, right + 2.2, near + 2.6, r + 2), board.wood[4],
                 fill_opacity=0.75),
            path(field(left - 0.4, far - 0.4, right + 0.4, near + 0.4, r), board.ink),
            path(field(left, far, right, near, r), fill)]


def sunk(place, radius, depth, steps, opacity):
    """The shadow that the edge throws into a well, deepest at the far side."""
    left, far, right, near = place
    outer = field(left, far, right, near, radius)
    layers = []
    for i in range(1, steps + 1):
        d = depth * i / steps
        layers.append(path(outer + field(left + d / 2, far + d, right - d / 2, near - d * 0.22,
                                         max(radius - d * 0.2, 2))))
    return group(layers, fill="#000", fill_opacity=opacity, fill_rule="evenodd")


PATCH = ((SIDE - BAR) / 2, (NEAR - FAR) / 4)


def nap(seed, count):
    """Short hairs of a patch of felt; sixteen of them make the field. Level and upright ones are drawn
    in half the time of slanting ones."""
    chance = random.Random(seed)
    d = ""
    for _ in range(count):
        x, y = chance.uniform(0, PATCH[0]), chance.uniform(0, PATCH[1])
        d += f"M{number(x, 1)} {number(y, 1)}{chance.choice('hv')}1.9"
    return d


def vein(cell, index):
    """A hair of the inlaid wood, from somewhere near the base towards the tip."""
    chance = random.Random(cell * 10 + index)
    x, far = column(cell)
    base, tip = (FAR + 2, FAR_TIP) if far else (NEAR - 2, NEAR_TIP)
    side = (index - 4) * 4 + chance.uniform(-1.5, 1.5)
    start = chance.choice((0, 0, 0.1, 0.3))
    ends = (start, min(start + chance.uniform(0.2, 0.6), 0.85))
    return "M" + "L".join(at(x + side * (1 - part), base + (tip - base) * part) for part in ends)


def playing_field(board):
    items = []
    for row in range(4):
        far = FAR + row * PATCH[1]
        wide = narrow(far + PATCH[1] / 2)
        for left in (-SIDE, -SIDE + PATCH[0], BAR, BAR + PATCH[0]):
            items.append(use("nap", transform=f"translate({number(left * wide, 1)} {number(far, 1)}) "
                                              f"scale({number(wide, 3)} 1)"))
    middle = (FAR_TIP + NEAR_TIP) / 2
    items += [use("emblem", transform=moved(side * (BAR + SIDE) / 2, middle)) for side in (-1, 1)]
    for kind, (_, _, inner) in enumerate(board.points):
        cells = [c for c in range(2, 26) if c % 2 != kind]
        def all_points(inset=0):
            return "".join(point(c, inset) for c in cells)
        items += [path(all_points(), "#000", fill_opacity=0.6, transform="translate(0 1.4)"),
                  path(all_points(), board.line), path(all_points(1.5), f"url(#point{kind})")]
        if kind == 0:
            veins = "".join(vein(c, i) for c in cells for i in range(9))
            items.append(line(veins, inner, 0.9, stroke_opacity=0.3))
        items.append(line(all_points(4.2), inner, 0.9, stroke_opacity=0.55))
    return items


def bar(board):
    items = [path(field(-BAR + 0.6, FAR, BAR - 0.6, NEAR), "url(#bar)"),
             *hairs(board.wood, 12, True, (-BAR + 2, FAR, BAR - 3, NEAR)),
             line(f"M{at(-BAR + 1.6, FAR)}L{at(-BAR + 1.6, NEAR)}", board.wood[4], 1.3,
                  stroke_opacity=0.7),
             line(f"M{at(BAR - 1.4, FAR)}L{at(BAR - 1.4, NEAR)}", "#000", 1.6, stroke_opacity=0.35),
             box(-9, -2, 18, 48, 4, board.wood[3]), box(-7.8, -0.8, 15.6, 45.6, 3, "url(#brass)"),
             box(-1, -0.8, 2, 45.6, fill="#6b3a06", fill_opacity=0.6)]
    for x in (-4.6, 4.6):
        for y in (6, 22, 38):
            items += [circle(x, y, 1.9, "#7a4a10"), circle(x, y + 0.3, 1.3, "#ffe9a0")]
    return items


def pip_counts():
    plates, texts = [], []
    for name, y in (("op_pip_count", 3), ("my_pip_count", 37)):
        x = 290.5 * narrow(y)
        plates += [box(x - 25, y - 14.5, 50, 29, 8, "#1d0c04"),
                   box(x - 23.8, y - 13.3, 47.6, 26.6, 7, "url(#brass)"),
                   box(x - 21.6, y - 11.2, 43.2, 22.4, 5.4, "#24100a")]
        texts.append(f'<text data-name="{name}" data-width="42" x="{number(x, 1)}" y="{y + 7}" '
                     'text-anchor="middle" font-family="Fredoka" font-weight="600" font-size="19" '
                     'fill="#ffe9a8">167</text>')
    return plates + texts


# ---- the pieces

def piece(name, colours, mark):
    """A piece from above, and on its edge in the trays. A metal rim sets a dark piece off from a
    dark point."""
    r = 18.2
    shade = [ellipse(1.2, 3.4 + i * 0.25, r - 1.6 + i * 0.62, r - 1.8 + i * 0.62) for i in range(8)]
    a, b = number(r - 1), number(1 - r)
    lying = [group(shade, fill="#0d0603", fill_opacity=0.055),
             circle(0, 1.9, r, colours.ink), circle(0, 0, r, colours.ink),
             path(f"M{b} 0A{a} {a} 0 0 0 {a} 0V1.9A{a} {a} 0 0 1 {b} 1.9Z", colours.side),
             circle(0, 0, r - 1, "url(#brass)" if name == "black" else f"url(#{name}-rim)"),
             circle(0, 0, r - 3.3, colours.groove),
             circle(0, 0.35, r - 4, f"url(#{name}-face)"), *mark(colours),
             line("M-14.3-6.6A15.8 15.8 0 0 1 7.6-13.8", "#fff", 1.7, stroke_opacity=colours.shine,
                  stroke_linecap="round")]
    standing = [box(-19, -6.7, 38, 13.4, 3.4, colours.ink),
                box(-18.1, -5.8, 36.2, 11.6, 2.6, f"url(#{name}-roll)"),
                box(-17, -5.5, 34, 1.6, 0.8, "#fff", fill_opacity=colours.shine * 0.8),
                box(-18.1, 1.6, 36.2, 1, fill=colours.groove, fill_opacity=0.8),
                box(-18.1, 2.6, 36.2, 0.8, fill="#fff", fill_opacity=0.18),
                box(-18.1, 3.8, 36.2, 2, 1, colours.side, fill_opacity=0.55)]
    _, side, edge, face, light, *_ = colours
    return [glow(f"{name}-face", light, f"{face} 55%", edge, cx=0.42, cy=0.3, r=0.75),
            gradient(f"{name}-rim", light, face, side),
            gradient(f"{name}-roll", side, f"{face} 22%", f"{light} 42%", f"{edge} 70%", side,
                     x2=1, y2=0),
            group([frame(1, lying, label="normal"), frame(2, standing, label="vertical top"),
                   frame(3, standing, label="vertical bottom")], id=name)]


def opening():
    """The pieces where a match begins, for the eye of the designer: the game places them."""
    placed = []
    for name, stacks in (("White", {2: 2, 13: 5, 18: 3, 20: 5}),
                         ("Black", {25: 2, 14: 5, 9: 3, 7: 5})):
        places = [slot(cell, i) for cell, count in stacks.items() for i in range(count)]
        placed += [(y, x, name, i) for i, (x, y) in enumerate(places, 1)]
    return [use(name.lower(), data_name=f"{name}_{i}", x=round(x), y=round(y))
            for y, x, name, i in sorted(placed)]


def luminance(colour):
    red, green, blue = ((int(colour[i:i + 2], 16) / 255) ** 2.2 for i in (1, 3, 5))
    return 0.2126 * red + 0.7152 * green + 0.0722 * blue


def check_contrast(name, board):
    """What must be told apart differs in brightness, so that colour-blind players see it too."""
    felt, first, second = board.felt[1], board.points[0][0], board.points[1][0]
    for one, other, least in ((felt, first, 2), (felt, second, 2), (first, second, 2),
                              (board.white.face, board.black.face, 7)):
        dark, light = sorted(luminance(colour) + 0.05 for colour in (one, other))
        if light / dark < least:
            raise ValueError(f"{name}: {one} and {other} differ by {light / dark:.1f}, not {least}")


def draw(name, board):
    check_contrast(name, board)
    wood, felt, metal = board.wood, board.felt, board.metal
    span = {"gradientUnits": "userSpaceOnUse"}
    drawings = [
        gradient("brass", metal[0], f"{metal[1]} 30%", f"{metal[2]} 80%", metal[1]),
        gradient("corner", metal[0], f"{metal[1]} 40%", metal[2]),
        glow("stud", metal[0], f"{metal[1]} 35%", metal[2], cx=0.4, cy=0.3, r=0.75),
        gradient("rail-far", wood[0], wood[1], y1=HEAD, y2=FAR, **span),
        gradient("rail-near", wood[0], wood[2], y1=NEAR, y2=FOOT, **span),
        gradient("stile", wood[1], wood[1], wood[2], y1=HEAD, y2=FOOT, **span),
        gradient("bar", wood[2], f"{wood[0]} 12%", wood[1], f"{wood[1]} 90%", wood[2],
                 x1=-BAR, x2=BAR, y2=0, **span),
        gradient("felt", mix(felt[1], felt[2], 0.6), f"{felt[1]} 20%", f"{felt[0]} 52%",
                 f"{felt[1]} 82%", mix(felt[1], felt[2], 0.4), y1=FAR, y2=NEAR, **span),
        gradient("table", board.table[1], f"{board.table[0]} 30%", board.table[2]),
        gradient("dusk", f"{board.table[3]} {DUSK}", f"{board.table[3]} 30% 0",
                 f"{board.table[3]} 70% 0", f"{board.table[3]} {DUSK}", x2=1, y2=0),
        gradient("well", mix(felt[2], "#000000", 0.45), mix(felt[1], "#000000", 0.15)),
        *(gradient(f"point{i}", ends, middle, ends, y1=FAR, y2=NEAR, **span)
          for i, (ends, middle, _) in enumerate(board.points)),
        group([line(nap(5, 420), "#000", 0.7, stroke_opacity=0.16),
               line(nap(6, 330), "#fff", 0.7, stroke_opacity=0.1)], id="nap"),
        group(board.emblem(board.line), id="emblem"),
        group(board.ground(board.table), id="pattern"),
        *piece("white", board.white, board.mark), *piece("black", board.black, board.mark)]
    # Without the area, the first touch of the bare board would draw it again for a hit mask.
    items = [area(*ROOM), *surroundings(board), *table(), *frame_of(board)]
    for place in ((-WELL_END, FAR, -WELL, NEAR), (WELL, FAR, WELL_END, -17),
                  (WELL, 57, WELL_END, NEAR)):
        items += well(board, place, 5, "url(#well)") + [sunk(place, 5, 16, 9, 0.055)]
    halves = ((-SIDE, FAR, -BAR, NEAR), (BAR, FAR, SIDE, NEAR))
    for half in halves:
        items += well(board, half, 3, "url(#felt)")
    items += [*playing_field(board), *(sunk(half, 3, 20, 10, 0.05) for half in halves)]
    items += bar(board) + pip_counts() + opening()
    write(f"boards/{name}.vxf", ROOM, drawings, items, board.about)


# ---- the grid

def moved(x, y):
    return f"translate({number(x, 1)} {number(y, 1)})"


def lit(cell, origin, shine, fill, edge):
    """A cell that can be chosen glows, and so does a lamp on the frame beyond its pieces."""
    lamp = None
    lane = []
    if cell in (0, 27):
        far, near = (FAR, -17) if cell == 0 else (57, NEAR)
        shape = lambda inset: field(WELL + inset, far + inset, WELL_END - inset, near - inset, 5)
    elif cell in (1, 26):
        far, near = (FAR, 19) if cell == 1 else (25, NEAR)
        shape = lambda inset: field(-BAR + inset, far + inset, BAR - inset, near - inset, 4)
        lamp = (0, FAR - 15) if cell == 1 else (0, NEAR + 9)
    else:
        x, is_far = column(cell)
        shape = lambda inset: point(cell, inset)
        y = FAR - 14 if is_far else NEAR + 10
        lamp = (x * narrow(y), y)
        # A full stack covers its point, so the light also runs around the stack.
        far, near = (FAR, FAR_TIP + 2) if is_far else (NEAR_TIP + 3, NEAR)
        around = field(x - PITCH / 2 + 0.3, far, x + PITCH / 2 - 0.3, near, 9)
        lane = [path(around, shine, fill_opacity=0.42), line(around, edge, 1.6)]
    rays = [path(shape(0), stroke_width=2 + i * 2.4) for i in range(5)]
    items = [*lane, group(rays, fill="none", stroke=shine, stroke_opacity=0.16, stroke_linejoin="round"),
             path(shape(0), fill, fill_opacity=1 if lane else 0.55),
             line(shape(0.4), "#3a1b0a", 4.6, stroke_linejoin="round"),
             line(shape(0.4), edge, 2.4, stroke_linejoin="round")]
    if lamp:
        x, y = lamp
        halo = [circle(x, y, 5.5 + i * 1.5) for i in range(5)]
        items += [group(halo, fill=shine, fill_opacity=0.16),
                  circle(x, y, 5.2, "#3a1b0a"), circle(x, y, 4, edge),
                  circle(x, y - 1, 1.7, "#fff")]
    return group(items, transform=moved(-origin[0], -origin[1]))


def touched(cell):
    """The rectangle that a finger hits."""
    if cell in (0, 27):
        far, near = (FAR, -17) if cell == 0 else (57, NEAR)
        return WELL * narrow((far + near) / 2) - 6, far - 6, WELL_END - WELL + 24, near - far + 12
    far, near = (FAR - 10, 19) if cell < 14 else (25, NEAR + 10)
    x = 0 if cell in (1, 26) else column(cell)[0] * narrow((far + near) / 2)
    return x - 20.2, far, 40.4, near - far


def draw_grid():
    cells = []
    for cell in range(28):
        origin = [round(v, 1) for v in slot(cell, 0)]
        places = [slot(cell, i) for i in range(15 if cell in (0, 27) else 5)]
        slots = [group([], data_name=f"Box_X_Y_{i}", transform=moved(x - origin[0], y - origin[1]))
                 for i, (x, y) in enumerate(places, 1)]
        left, top, width, height = touched(cell)
        finger = area(left - origin[0], top - origin[1], width, height)
        frames = [frame(1, [], label="normal")]
        for i, label, colours in ((2, "highlight", ("#fff04a", "#ffdc1e", "#fffbc0")),
                                  (3, "selected", ("#7df0ff", "#4fd8ff", "#eaffff"))):
            frames.append(frame(i, [lit(cell, origin, *colours)], label=label))
        cells.append(group(frames + slots + [finger], data_name=f"Cell_{cell}",
                           transform=moved(origin[0] - GRID[0], origin[1] - GRID[1])))
    write("board/grid.svg", (-109, -28, 720, 520), [], cells,
          "The columns as the White player sees them, and the places of the pieces")


if __name__ == "__main__":
    draw_grid()
    for each in BOARDS.items():
        draw(*each)
