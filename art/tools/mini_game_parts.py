"""What the drawings of the mini-games share: the cabinet, buttons, plates and text styles."""
import math

from svg import BRASS, INK, area, attributes, box, circle, frame, gradient, grain, group, line, mix
from svg import number, path, shape, spot

# Light, middle, dark, and the outline of the label.
FACES = {"green": ("#c8f08a", "#6cc23c", "#3d9627", "#1f5a14"),
         "red": ("#ff9a7d", "#ec4a38", "#c42822", "#6e0f0c"),
         "blue": ("#9fdcff", "#3f9be8", "#2370c4", "#123f78"),
         "yellow": ("#fff0a0", "#ffc62e", "#f09a12", "#8a4a06"),
         "off": ("#e4d9c8", "#c6b8a3", "#ab9b85", "#7d6e58")}
GOLD = "#ffd764"
CREAM = "#fff6df"
CAPTION = "#e0bd8a"
WINDOW = (-105, -60, 211, 122)
VIEW = (-124, -134, 248, 270)
QUICK = {"shape_rendering": "optimizeSpeed"}

PAINTS = [gradient("brass", *BRASS),
          gradient("wood", "#b8743a", "#a05f2b 12%", "#7c431b 60%", "#5b2d10"),
          gradient("felt", "#1b6148", "#2b8262 38%", "#1f6b50 75%", "#14503d")]
PAINTS += [gradient(name, light, middle + " 42%", dark)
           for name, (light, middle, dark, _) in FACES.items()]


def placed(items, x=0, y=0, scale=1, turn=0, **values):
    return group(items, transform=pose(x, y, scale, turn), **values)


def pose(x=0, y=0, scale=1, turn=0):
    return f"translate({spot(x, y)}) rotate({number(turn)}) scale({number(scale, 3)})"


def text(words, x, y, size, fill=CREAM, name=None, width=None, edge=None, anchor="middle", **values):
    style = {"data_name": name, "data_width": width, "x": x, "y": y, "text_anchor": anchor,
             "font_family": "Fredoka", "font_weight": 600, "font_size": size, "fill": fill}
    if edge:
        style |= {"stroke": edge, "stroke_width": size * 0.18, "stroke_linejoin": "round",
                  "paint_order": "stroke"}
    return f"<text{attributes(style | values)}>{words}</text>"


def prose(words, x, y, size, fill, name=None, width=None, **values):
    return text(words, x, y, size, fill, name, width, font_family="Rubik", font_weight=500, **values)


def kit(file, view, x, y, scale, name=None):
    """A shared piece with its point 0,0 at x, y."""
    left, top, width, height = (side * scale for side in view)
    return shape("image", data_name=name, xlink_href=f"../kit/{file}.svg", x=x + left, y=y + top,
                 width=width, height=height)


def corner_button(name, file, x):
    return kit(file, (-6, -4, 56, 56), x, -123, 0.6, name)


def button(name, x, y, width, height, colour, label=None, size=12, sign=None):
    """In the look of the kit's buttons. It is drawn twice as large and halved, so that the game has
    sizes left when it fits a label."""
    w, h = 2 * width, 2 * height

    def state(face, sunk=0, shine=0.3):
        _, _, dark, edge = FACES[face]
        ink = "#f3ecdf" if face == "off" else "#fff"
        items = [box(0, sunk, w, h - sunk, 14, mix(edge, "#000000", 0.45)),
                 box(1.2, 1.2 + sunk, w - 2.4, h - 2.4 - sunk, 12.8, "url(#brass)"),
                 box(3.4, 3.2 + sunk, w - 6.8, h - 6.4 - sunk, 10.8, edge),
                 box(4.2, 3.8 + sunk, w - 8.4, h - 11.6, 10, dark if sunk else f"url(#{face})"),
                 box(6.4, 5.2 + sunk, w - 12.8, h * 0.34, 7.5, "#fff", fill_opacity=shine)]
        if sign:
            strokes = [line(sign, paint, thick, stroke_linecap="round")
                       for paint, thick in ((edge, 9), (ink, 5))]
            items.append(placed(strokes, w / 2, h / 2 - 1.5 + sunk))
        else:
            items.append(text(label, w / 2, h / 2 + size * 0.62 + sunk, 2 * size, ink, "label",
                              w - 14, edge, data_lines="many", data_height=h - 10))
        return items

    states = {"up": state(colour), "over": state(colour, shine=0.55),
              "down": state(colour, 3.4, 0.1), "disabled": state("off")}
    frames = [frame(i, items, label=key) for i, (key, items) in enumerate(states.items(), 1)]
    return placed(frames + [area(0, 0, w, h)], x, y, 0.5, data_name=name)


def minus(name, x, y, width, height):
    return button(name, x, y, width, height, "yellow", sign="M-9 0H9")


def plus(name, x, y, width, height):
    return button(name, x, y, width, height, "yellow", sign="M-9 0H9M0-9V9")


def plate(x, y, width, height, name=None):
    return box(x, y, width, height, 6, "#241006", stroke="#d9a544", stroke_width=0.9, data_name=name)


def wood():
    dark, light = grain(-110, -122, 220, 244, 5, step=2.4, swing=1.2, length=(30, 120))
    return [box(-113, -125, 226, 250, 10, "#7c431b"),
            box(-111, -122, 222, 244, 0, "url(#wood)", **QUICK),
            line(dark, "#3a1b0a", 0.45, stroke_opacity=0.3),
            line(light, "#ffd9a0", 0.4, stroke_opacity=0.18)]


def cabinet(window="url(#felt)"):
    shadow = [box(-115 - i, -126 - i, 230 + 2 * i, 255 + 2 * i, 13 + i, "none", stroke="#000",
                  stroke_width=2, stroke_opacity=0.3 - i * 0.05) for i in (1, 3, 5)]
    rim = [box(-113.5, -125.5, 227, 251, 11, "none", stroke=paint, stroke_width=thick)
           for paint, thick in ((INK, 5), ("#e9b94f", 2.6))]
    return shadow + wood() + rim + [box(*WINDOW, 0, window, **QUICK), window_rim()]


def window_rim():
    return group([box(-105.8, -60.8, 212.6, 123.6, 3, "none", stroke=paint, stroke_width=thick)
                  for paint, thick in ((INK, 3.6), ("#e9b94f", 1.7))])


def title(words, name=None):
    return text(words, 0, -103, 19, CREAM, name, 150, "#4a230a", data_shadow="0 1.5 #2a1206 0.6")


def star(radius, inner=0.45, points=5):
    corners = [(radius * (inner if i % 2 else 1), math.pi * i / points) for i in range(2 * points)]
    return "M" + "L".join(spot(r * math.sin(a), -r * math.cos(a)) for r, a in corners) + "Z"


def sparkle(x, y, radius, colour="#fffbe0"):
    return path(star(radius, 0.28, 4), colour, transform=pose(x, y))


def rays(radius, colour, opacity, count=12):
    def tip(step):
        return spot(radius * math.sin(math.pi * step / count), radius * math.cos(math.pi * step / count))
    return path("".join(f"M0 0L{tip(2 * i)}L{tip(2 * i + 1)}Z" for i in range(count)), colour,
                fill_opacity=opacity)


def chip(x, y, colour, scale=1):
    return placed([circle(0, 1.5, 10, INK), circle(0, 0, 10, colour, stroke=INK, stroke_width=0.8),
                   circle(0, 0, 8, "none", stroke=CREAM, stroke_width=3, stroke_dasharray="4.2 4.18"),
                   circle(0, 0, 4.8, "none", stroke=CREAM, stroke_width=0.8)], x, y, scale)
