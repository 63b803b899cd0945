#!/usr/bin/env python3
"""Writes a soft shadow: gradients that fade out around a shape.

    soften.py '<rect x="0" y="0" width="120" height="44" rx="14"/>' [size] [lower] [name]

prints gradients for the `defs`, then what to paste in front of the shape, a rect or a circle. Size
is how far the shadow fades out (8 units if not said), lower how far it lies below the shape (half
of that), name what the gradients are called in the file (soft).
"""
import re
import sys

SPACE = 'gradientUnits="userSpaceOnUse"'


def fade(x, y, inner, outer, name):
    """From the shape's edge outwards, not quite evenly: so a blur looks."""
    middle = (inner + outer) / 2
    stops = "".join(f'<stop offset="{at / outer:.3g}" stop-color="#1a0000" '
                    f'stop-opacity="{opacity}"/>'
                    for at, opacity in ((inner, 0.38), (middle, 0.21), (outer, 0)))
    print(f'<radialGradient id="{name}" {SPACE} cx="{x:g}" cy="{y:g}" r="{outer:g}">{stops}'
          "</radialGradient>")


def soften_circle(x, y, r, size, name):
    fade(x, y, r, r + size, name)
    print(f'<circle cx="{x:g}" cy="{y:g}" r="{r + size:g}" fill="url(#{name})" '
          'shape-rendering="optimizeSpeed"/>')


def soften_rect(x, y, width, height, rounding, size, lower, name):
    # Drawn in the lower right quarter and mirrored, without most of what the shape hides.
    left, right = x + rounding, x + width - rounding
    top, foot = y + rounding + lower, y + height - rounding + lower
    end, low = right + rounding + size, foot + rounding + size
    inner_x, inner_y = right + 0.7 * rounding - 1, max(foot, foot + 0.7 * rounding - lower - 1)
    fade(right, foot, rounding, rounding + size, name)
    for part, line in (("side", f'x1="{right:g}" x2="{end:g}"'),
                       ("foot", f'x2="0" y1="{foot:g}" y2="{low:g}"')):
        print(f'<linearGradient id="{name}-{part}" {SPACE} {line} xlink:href="#{name}"/>')

    corner = f"M{inner_x:g} {foot:g}H{end:g}V{low:g}H{right:g}V{inner_y:g}H{inner_x:g}Z"
    side = f"M{right:g} {top:g}H{end:g}V{foot:g}H{right:g}Z"
    bottom = f"M{left:g} {y + height - 1:g}H{right:g}V{low:g}H{left:g}Z"
    across, up = f"{left + right:g}", f"{top + foot:g}"
    pieces = [(corner, "", ""), (corner, "", f"-1 0 0 1 {across} 0"),
              (corner, "", f"1 0 0 -1 0 {up}"), (corner, "", f"-1 0 0 -1 {across} {up}"),
              (side, "-side", ""), (side, "-side", f"-1 0 0 1 {across} 0"), (bottom, "-foot", "")]
    if size > lower:
        pieces.append((bottom, "-foot", f"1 0 0 -1 0 {up}"))
    print('<g shape-rendering="optimizeSpeed">')  # no smooth edges, so no seams
    for path, gradient, mirrored in pieces:
        transform = f' transform="matrix({mirrored})"' if mirrored else ""
        print(f'  <path d="{path}" fill="url(#{name}{gradient})"{transform}/>')
    print("</g>")


def main(shape, size=8, lower=None, name="soft"):
    said = {key: float(value) for key, value in re.findall(r'\b(\w+)="([-.\d]+)"', shape)}
    x, y, width, height, rx, cx, cy, r = (
        said.get(key, 0) for key in ("x", "y", "width", "height", "rx", "cx", "cy", "r"))
    size = float(size)
    lower = size / 2 if lower is None else float(lower)
    if r > 0:
        soften_circle(cx, cy + lower, r, size, name)
    else:
        soften_rect(x, y, width, height, min(rx, width / 2, height / 2), size, lower, name)


if __name__ == "__main__":
    if len(sys.argv) < 2:
        sys.exit(__doc__)
    main(*sys.argv[1:])
