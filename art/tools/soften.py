#!/usr/bin/env python3
"""Writes a soft shadow: a shape a dozen times, growing, each layer faint.

    soften.py '<rect x="0" y="0" width="120" height="44" rx="14"/>' [size] [lower]

prints a group to paste in front of the shape. Size is how far the shadow fades out (8 units if not
said), lower how far it lies below the shape (half of that).
"""
import re
import sys

LAYERS = 12


def soften(shape, size, lower):
    bare = re.sub(r'\s(fill|stroke|style|opacity|id|data-name)[\w-]*="[^"]*"', "", shape.strip())
    # Layers as faint as these need no smooth edges, which take most of the time.
    print(f'<g transform="translate(0 {lower:g})" fill="none" stroke="#1a0a02" '
          'stroke-opacity="0.04" stroke-linejoin="round" shape-rendering="optimizeSpeed">')
    for layer in range(1, LAYERS + 1):
        print("  " + bare.replace("/>", f' stroke-width="{2 * size * layer / LAYERS:.3g}"/>'))
    print("</g>")


if __name__ == "__main__":
    if len(sys.argv) < 2:
        sys.exit(__doc__)
    far = float(sys.argv[2]) if len(sys.argv) > 2 else 8
    soften(sys.argv[1], far, float(sys.argv[3]) if len(sys.argv) > 3 else far / 2)
