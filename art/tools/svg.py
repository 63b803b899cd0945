"""Writes symbols for the tools beside it."""
import math
import random
import re
from pathlib import Path

ART = Path(__file__).resolve().parent.parent
INK = "#3a1b0a"
BRASS = ("#fff3c0", "#f4cf6b 28%", "#d79a34 55%", "#a8691c 80%", "#e2b257")


def number(value, places=2):
    text = f"{value:.{places}f}".rstrip("0").rstrip(".") if places else f"{value:.0f}"
    return "0" if text in ("-0", "") else text


def attributes(values):
    """stroke_width=2 becomes stroke-width="2"; what is None is left out."""
    return "".join(
        f' {name.rstrip("_").replace("xlink_", "xlink:").replace("_", "-")}='
        f'"{number(value) if isinstance(value, (int, float)) else value}"'
        for name, value in values.items() if value is not None)


def shape(kind, fill=None, **values):
    return f"<{kind}{attributes(values | {'fill': fill})}/>"


def path(d, fill=None, **values):
    return shape("path", fill, d=d, **values)


def line(d, colour, width, **values):
    return path(d, "none", stroke=colour, stroke_width=width, **values)


def box(x, y, width, height, radius=0, fill=None, **values):
    return shape("rect", fill, x=x, y=y, width=width, height=height, rx=radius or None, **values)


def circle(x, y, radius, fill=None, **values):
    return shape("circle", fill, cx=x, cy=y, r=radius, **values)


def ellipse(x, y, wide, high, fill=None, **values):
    return shape("ellipse", fill, cx=x, cy=y, rx=wide, ry=high, **values)


def use(name, **values):
    return shape("use", xlink_href="#" + name, **values)


def area(x, y, width, height):
    return box(x, y, width, height, data_area="true", fill_opacity=0)


def indent(text):
    return "\n".join("  " + row for row in text.split("\n"))


def group(items, **values):
    if not items:
        return f"<g{attributes(values)}/>"
    return f"<g{attributes(values)}>\n" + indent("\n".join(items)) + "\n</g>"


def frame(first, items, last=None, label=None, tween=False, sound=None):
    """Only the first frame is to be seen in a drawing program."""
    return group(items, data_frames=f"{first}-{last}" if last and last != first else str(first),
                 data_label=label, data_tween="true" if tween else None, data_sound=sound,
                 style=None if first == 1 else "display:none")


def gradient(name, *colours, x1=0, y1=0, x2=0, y2=1, kind="linear", **values):
    """Colours as "#fff 40% 0.5": where it stands and how opaque it is may be left out."""
    stops = ""
    for index, colour in enumerate(colours):
        parts = colour.split()
        place = next((p[:-1] for p in parts if p.endswith("%")), 100 * index / (len(colours) - 1))
        opacity = next((p for p in parts[1:] if not p.endswith("%")), None)
        stops += shape("stop", offset=float(place) / 100, stop_color=parts[0], stop_opacity=opacity)
    ends = {} if kind == "radial" else {"x1": x1, "y1": y1, "x2": x2, "y2": y2}
    return f"<{kind}Gradient{attributes({'id': name} | ends | values)}>{stops}</{kind}Gradient>"


def glow(name, *colours, **values):
    return gradient(name, *colours, kind="radial", **values)


def mix(one, other, part):
    """A colour on the way from one to the other."""
    pairs = ((int(one[i:i + 2], 16), int(other[i:i + 2], 16)) for i in (1, 3, 5))
    return "#" + "".join(f"{round(a * (1 - part) + b * part):02x}" for a, b in pairs)


def spot(x, y):
    return f"{number(x, 1)} {number(y, 1)}"


def grain(x, y, width, height, seed, step=3.2, upright=False, swing=2.4, length=(60, 240),
          place=spot):
    """The hairs of wood, as a path of dark ones and a path of light ones."""
    chance = random.Random(seed)
    phase = chance.random() * 7
    along, across = (height, width) if upright else (width, height)
    hairs = {"dark": "", "light": ""}

    def bend(u, v):
        wave = math.sin(u * 0.011 + phase + v * 0.04)
        return v + swing * (wave + 0.5 * math.sin(u * 0.027 + phase * 2 + v * 0.09))

    v = 0.0
    while v < across:
        u = -chance.random() * 60
        while u < along:
            size = chance.uniform(*length)
            start, end = max(u, 0), min(u + size, along)
            if end - start > 12:
                points = [(start + (end - start) * i / 3,) for i in range(4)]
                points = [(p, bend(p, v)) for p, in points]
                if upright:
                    points = [(b, a) for a, b in points]
                first, *rest = (place(x + a, y + b) for a, b in points)
                hairs["dark" if chance.random() < 0.68 else "light"] += f"M{first}C{' '.join(rest)}"
            u += size + chance.uniform(6, 50)
        v += step * chance.uniform(0.55, 1.5)
    return hairs["dark"], hairs["light"]


class Pieces:
    """Copies shared pieces into downloaded art, which refers to nothing outside itself."""

    def __init__(self):
        self.drawings = {}

    def piece(self, file, x, y, scale_x=1, scale_y=None):
        name = re.sub(r"\W", "-", file)
        text = re.sub(r'( id="|url\(#|href="#)', rf"\g<1>{name}-", (ART / file).read_text())
        text = re.sub(r"</?svg[^>]*>|<!--.*?-->|<rect[^>]*data-area[^>]*>", "", text)
        self.drawings[name] = "".join(re.findall(r"<defs>(.*?)</defs>", text, re.S)).strip()
        body = re.sub(r"<defs>.*?</defs>", "", text, flags=re.S).strip()
        return group([body], transform=f"translate({spot(x, y)}) scale({scale_x:.4g} {scale_y or scale_x:.4g})")


def write(name, view, drawings, items, comment=None, **values):
    """Writes art/NAME. View is the room around 0,0: left, top, width, height."""
    note = f"  <!-- {comment} -->\n" if comment else ""
    kept = "  <defs>\n" + indent(indent("\n".join(drawings))) + "\n  </defs>\n" if drawings else ""
    body = kept + indent("\n".join(items))
    if "<text" in body:
        values["xml:space"] = "preserve"  # otherwise Inkscape drops typed spaces
    (ART / name).write_text(
        '<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" '
        f'viewBox="{" ".join(number(v) for v in view)}"{attributes(values)}>\n'
        f'{note}{body}\n</svg>\n')
    print(f"art/{name}")
