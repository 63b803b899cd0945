#!/usr/bin/env python3
"""Draws the rolling dice: cubes turned in space, 27 frames each.

The dice come in from the right, tumble and lie still from frame 23 on, where their clips dots1 and
dots2 show what was rolled. For a new pair add its colours at the end.
"""
import math
from typing import NamedTuple

from svg import ellipse, frame, glow, gradient, group, mix, number, path, use, write

HALF = 18.5  # of an edge
ROUND = 5.2  # of corners and edges
TILT = math.radians(25)  # how far the viewer leans back from looking straight down
LIGHT = (-0.32, -0.30, 0.9)

# Each face: the way that it looks, and its two sides. Top, bottom, front, back, right, left.
FACES = (((0, 0, 1), (1, 0, 0), (0, 1, 0)), ((0, 0, -1), (1, 0, 0), (0, -1, 0)),
         ((0, 1, 0), (1, 0, 0), (0, 0, -1)), ((0, -1, 0), (1, 0, 0), (0, 0, 1)),
         ((1, 0, 0), (0, 1, 0), (0, 0, -1)), ((-1, 0, 0), (0, -1, 0), (0, 0, -1)))
# What they show, for each value on top. Opposite faces make seven.
VALUES = {1: (1, 6, 2, 5, 3, 4), 2: (2, 5, 6, 1, 3, 4), 3: (3, 4, 2, 5, 6, 1),
          4: (4, 3, 2, 5, 1, 6), 5: (5, 2, 1, 6, 3, 4), 6: (6, 1, 5, 2, 3, 4)}
PIPS = {1: ((0, 0),), 2: ((-1, -1), (1, 1)), 3: ((-1, -1), (0, 0), (1, 1)),
        4: ((-1, -1), (1, -1), (-1, 1), (1, 1)), 5: ((-1, -1), (1, -1), (0, 0), (-1, 1), (1, 1)),
        6: ((-1, -1), (1, -1), (-1, 0), (1, 0), (-1, 1), (1, 1))}


class Colours(NamedTuple):
    dark: str
    middle: str
    light: str
    ink: str
    pip: str
    hole: str  # around a pip
    top: tuple  # of the upper face of a die at rest


class Way(NamedTuple):
    """How one die comes: from where, to where, and how it bounces (height, then frame)."""
    start: tuple
    end: tuple
    turned: float
    rolls: int
    spin: float
    bounce: tuple


WAYS = (Way((392, -64), (72, 20), -14, 9, 0.9, (64, 7, 30, 13, 9, 18)),
        Way((440, 16), (164, 40), 17, 8, -0.9, (50, 6, 24, 12, 8, 17)))
STILL = 23
ROOM = (-20, -150, 520, 270)


def about(axis, angle):
    """The matrix of a turn around an axis."""
    size = math.hypot(*axis)
    x, y, z = (a / size for a in axis)
    c, s = math.cos(angle), math.sin(angle)
    k = 1 - c
    return ((c + x * x * k, x * y * k - z * s, x * z * k + y * s),
            (y * x * k + z * s, c + y * y * k, y * z * k - x * s),
            (z * x * k - y * s, z * y * k + x * s, c + z * z * k))


def turn(matrix, point):
    return tuple(sum(row[i] * point[i] for i in range(3)) for row in matrix)


def after(matrix, first):
    """First the one turn, then the other."""
    columns = [turn(matrix, column) for column in zip(*first)]
    return tuple(zip(*columns))


def seen(point):
    """Where the viewer sees a point: x, and y down the screen."""
    return point[0], point[1] * math.cos(TILT) - point[2] * math.sin(TILT)


class Die:
    def __init__(self, matrix, at, colours, still):
        self.matrix, self.at, self.colours, self.still = matrix, at, colours, still
        looks = [(turn(matrix, face[0]), i) for i, face in enumerate(FACES)]
        self.faces = sorted((look[1] * math.sin(TILT) + look[2] * math.cos(TILT), i, look)
                            for look, i in looks
                            if look[1] * math.sin(TILT) + look[2] * math.cos(TILT) > 0.02)

    def point(self, face, u, v):
        """A point of a face, as written in a path."""
        out, across, down = FACES[face]
        x, y = seen(turn(self.matrix,
                         [across[i] * u + down[i] * v + out[i] * HALF for i in range(3)]))
        return f"{number(x + self.at[0], 1)} {number(y + self.at[1], 1)}"

    def body(self):
        colours = self.colours
        inner = HALF - ROUND
        corners = [seen(turn(self.matrix, (x, y, z)))
                   for x in (-inner, inner) for y in (-inner, inner) for z in (-inner, inner)]
        outline = "M" + "L".join(f"{number(x + self.at[0], 1)} {number(y + self.at[1], 1)}"
                                 for x, y in around(corners)) + "Z"
        edge = self.shade(0.86)
        items = [path(outline, colour, stroke=colour, stroke_width=width, stroke_linejoin="round")
                 for colour, width in ((colours.ink, 2 * ROUND + 2.4), (edge, 2 * ROUND))]
        for _, face, look in self.faces:
            light = max(0, sum(a * b for a, b in zip(look, LIGHT)))
            fill = "url(#top)" if self.still and face == 0 else self.shade(0.12 + 0.88 * light)
            items.append(path(self.tile(face), fill))
        return items

    def shade(self, light):
        dark, middle, bright = self.colours[:3]
        if light < 0.6:
            return mix(dark, middle, light / 0.6)
        return mix(middle, bright, (light - 0.6) / 0.4)

    def tile(self, face, size=HALF - 2.4, corner=3.4):
        """A face: a square with round corners."""
        s, c = size, size - corner
        sides = (((-c, -s), (c, -s), (s, -s)), ((s, -c), (s, c), (s, s)),
                 ((c, s), (-c, s), (-s, s)), ((-s, c), (-s, -c), (-s, -s)))
        d = "M" + self.point(face, -c, -s)
        for i, (_, end, tip) in enumerate(sides):
            following = sides[(i + 1) % 4][0]
            d += (f"L{self.point(face, *end)}"
                  f"Q{self.point(face, *tip)} {self.point(face, *following)}")
        return d + "Z"

    def pips(self, top):
        """The pips of all faces to be seen, with that value on top."""
        dots = holes = ""
        for _, face, _ in self.faces:
            value = VALUES[top][face]
            radius = 3.35 if value > 1 else 4.6
            for x, y in PIPS[value]:
                dots += self.disc(face, x * 8.9, y * 8.9, radius)
                if self.still:
                    holes += self.disc(face, x * 8.9, y * 8.9, radius + 0.9)
        dots = path(dots, self.colours.pip)
        return [path(holes, self.colours.hole, fill_opacity=0.75), dots] if self.still else [dots]

    def disc(self, face, x, y, r):
        k = r * 0.5523
        p = lambda u, v: self.point(face, x + u, y + v)
        return (f"M{p(r, 0)}C{p(r, k)} {p(k, r)} {p(0, r)}S{p(-r, k)} {p(-r, 0)}"
                f"S{p(-k, -r)} {p(0, -r)}S{p(r, -k)} {p(r, 0)}Z")


def around(points):
    """The corners of the outline around some points."""
    def half(ordered):
        chain = []
        for p in ordered:
            while len(chain) > 1 and ((chain[-1][0] - chain[-2][0]) * (p[1] - chain[-2][1]) <=
                                      (chain[-1][1] - chain[-2][1]) * (p[0] - chain[-2][0])):
                chain.pop()
            chain.append(p)
        return chain[:-1]

    ordered = sorted({(round(x, 3), round(y, 3)) for x, y in points})
    return half(ordered) + half(ordered[::-1])


def height(way, time):
    fall, t1, second, t2, third, t3 = way.bounce
    if time < t1:
        return fall * (1 - (time / t1) ** 2)
    for top, start, end in ((second, t1, t2), (third, t2, t3)):
        if time < end:
            return top * (1 - ((time - start) / (end - start) * 2 - 1) ** 2)
    return 0


def pose(way, time):
    """Place on the felt, height above it, and turn of a die."""
    part = 1 - (1 - min(time / 27, 1)) ** 2.6
    x, y = (a + (b - a) * part for a, b in zip(way.start, way.end))
    matrix = at_rest(way)
    left = max(0, 1 - time / (STILL - 1))
    if left:
        dx, dy = way.end[0] - way.start[0], way.end[1] - way.start[1]
        across = (-dy / math.hypot(dx, dy), dx / math.hypot(dx, dy), 0)
        # In the air it turns across its way, at the end over its own edges.
        edge = turn(matrix, (0, 1, 0))
        edge = edge if edge[1] * across[1] > 0 else tuple(-e for e in edge)
        free = min(1, left * 2.2)
        axis = [e * (1 - free) + a * free for e, a in zip(edge, across)]
        matrix = after(about(axis, -way.rolls * math.pi / 2 * left ** 1.75), matrix)
        matrix = after(about((0, 0, 1), way.spin * left), matrix)
    return x, y, height(way, time), matrix


def at_rest(way):
    return about((0, 0, 1), math.radians(way.turned))


def shadow(x, y, above):
    grow = 1 + above / 90
    r = 20 * grow + 5
    return ellipse(x + 3 + above * 0.25, y + 2 + above * 0.05, r, r * 0.86, "url(#shadow)",
                   fill_opacity=1 / grow ** 1.4)


def picture(number_of_frame, colours):
    still = number_of_frame >= STILL
    shadows, dice = [], []
    for index, way in enumerate(WAYS, 1):
        x, y, above, matrix = pose(way, 27 if number_of_frame == 27 else number_of_frame - 1)
        middle = max(turn(matrix, (a, b, c))[2] for a in (-HALF, HALF) for b in (-HALF, HALF)
                     for c in (-HALF, HALF)) + above
        at = (x, y - middle * math.sin(TILT) - above * 0.35)
        die = Die(matrix, at, colours, still)
        shadows.append(shadow(x, y, above))
        pips = ([use(f"dots{index}", data_name=f"dots{index}", x=at[0], y=at[1])] if still
                else die.pips((5, 2)[index - 1]))
        dice.append((y, die.body() + pips))
    return shadows + [item for _, items in sorted(dice, key=lambda d: d[0]) for item in items]


def definitions(colours):
    drawings = [gradient("top", *colours.top, x2=0.25),
                glow("shadow", "#0d0603 64% 0.5", "#0d0603 82% 0.28", "#0d0603 100% 0")]
    for index, way in enumerate(WAYS, 1):
        die = Die(at_rest(way), (0, 0), colours, True)
        drawings.append(group([frame(value, die.pips(value)) for value in VALUES],
                              id=f"dots{index}"))
    return drawings


def draw(name, colours, comment):
    frames = [frame(i, picture(i, colours)) for i in range(1, 28)]
    write(name, ROOM, definitions(colours), frames, comment)


if __name__ == "__main__":
    draw("board/white_dice.svg",
         Colours("#a98f68", "#eadcc0", "#fffdf6", "#4a3016", "#5a1512", "#c9b48d",
                 ("#ffffff", "#fffaf0 55%", "#f3e6cb")), "The White player's dice")
    draw("board/red_dice.svg",
         Colours("#5c0d10", "#b3211f", "#ef5a46", "#350508", "#fff8e6", "#7d1114",
                 ("#ff7a62", "#e2402f 50%", "#c62a22")), "The Black player's dice")
