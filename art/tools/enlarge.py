#!/usr/bin/env python3
"""Writes the tablet drawing of a phone symbol: the same, 1.3 times as large.

    enlarge.py general_popup [how much]

Texts and instances are enlarged themselves, so that what the game scales still starts at 1.
"""
import re
import sys
import xml.etree.ElementTree as ET

from svg import ART, number

SVG = "{http://www.w3.org/2000/svg}"
HREF = "{http://www.w3.org/1999/xlink}href"
SIZES = ("x", "y", "dy", "width", "height", "font-size", "stroke-width", "data-width",
         "data-height")


def grow(element, times):
    def larger(lengths):
        return " ".join(number(float(length.removesuffix("px")) * times)
                        for length in re.split(r"[ ,]+", lengths.strip()))

    def larger_transform(found):
        """Enlarges the lengths in it: all of a translation, the centre of a rotation."""
        kind, values = found[1], re.split(r"[ ,]+", found[2].strip())
        first = {"translate": 0, "rotate": 1, "matrix": 4}.get(kind, len(values))
        return f"{kind}({' '.join(values[:first] + [larger(v) for v in values[first:]])})"

    kind = element.tag.removeprefix(SVG) if isinstance(element.tag, str) else "comment"
    is_object = kind in ("image", "text", "tspan") or element.get("data-area")
    if is_object:
        for name in SIZES:
            if element.get(name):
                element.set(name, larger(element.get(name)))
        if element.get("style"):
            element.set("style", re.sub(r"(font-size|stroke-width):([\d.]+)",
                                        lambda found: f"{found[1]}:{larger(found[2])}", element.get("style")))
        if element.get("data-shadow"):
            x, y, rest = element.get("data-shadow").split(" ", 2)
            element.set("data-shadow", f"{larger(x)} {larger(y)} {rest}")
    if is_object or kind == "g" and (element.get("data-name") or holds_children(element)):
        if element.get("transform"):
            element.set("transform", re.sub(r"(\w+)\(([^)]*)\)", larger_transform, element.get("transform")))
    elif kind not in ("defs", "comment"):
        element.set("transform", f"scale({times:g}) {element.get('transform', '')}".strip())
        return
    if kind in ("g", "text"):
        for child in element:
            grow(child, times)


def holds_children(group):
    return any(e.get("data-name") or e.tag in (SVG + "image", SVG + "text") for e in group.iter()
               if isinstance(e.tag, str))


def enlarge(name, times):
    ET.register_namespace("", SVG[1:-1])
    ET.register_namespace("xlink", "http://www.w3.org/1999/xlink")
    ET.register_namespace("sodipodi", "http://sodipodi.sourceforge.net/DTD/sodipodi-0.dtd")
    parser = ET.XMLParser(target=ET.TreeBuilder(insert_comments=True))
    source = next(ART.glob(f"**/phone/{name}.svg"))
    target = source.parent.parent / "tablet" / source.name
    root = ET.parse(source, parser).getroot()
    root.set("viewBox", " ".join(number(float(v) * times) for v in root.get("viewBox").split()))
    for child in root:
        grow(child, times)
    for image in root.iter(SVG + "image"):
        image.set(HREF, image.get(HREF).replace("/phone/", "/tablet/"))
    target.parent.mkdir(exist_ok=True)
    target.write_text(ET.tostring(root, encoding="unicode") + "\n")
    print(target.relative_to(ART.parent))


if __name__ == "__main__":
    if len(sys.argv) < 2:
        sys.exit(__doc__)
    enlarge(sys.argv[1], float(sys.argv[2]) if len(sys.argv) > 2 else 1.3)
