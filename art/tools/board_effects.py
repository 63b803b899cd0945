#!/usr/bin/env python3
"""Draws the effects that a location's board plays for a double: things that burst out and fall.

The game puts point 0,0 on the middle of the board's right half, where the player's dice lie.
"""
import math
import random

from board_styles import crown, disc, leaf, star
from svg import box, circle, frame, group, line, number, path, spot, use, write

FRAMES = 55
STEP = 3  # frames between two key frames
ROOM = (-560, -340, 900, 700)


class Particle:
    """Thrown from a place at a frame; the air slows it down and it falls."""

    def __init__(self, chance, shape, origin, start, speed, turn, fall, life):
        self.shape, self.origin, self.start, self.fall, self.life = shape, origin, start, fall, life
        self.reach = (speed * math.sin(turn * math.tau), -speed * math.cos(turn * math.tau))
        self.spin = chance.uniform(-14, 14)
        self.size = chance.uniform(0.75, 1.25)

    def pose(self, at):
        age = min(max((at - self.start) / self.life, 0), 1)
        out = 1 - (1 - age) ** 3
        x = self.origin[0] + self.reach[0] * out
        y = self.origin[1] + self.reach[1] * out + self.fall * age ** 2
        return {"transform": f"translate({spot(x, y)}) rotate({number(self.spin * at % 360, 0)}) "
                             f"scale({number(self.size * min(1, 0.3 + age * 6))})",
                "opacity": min(1, age * 20, (1 - age) * 4)}


def fountain(chance, shapes, count):
    return [Particle(chance, chance.randrange(shapes), (0, 0), 1 + STEP * chance.randrange(4),
                     chance.uniform(90, 300), chance.uniform(-0.2, 0.11), 300, 45)
            for _ in range(count)]


def fireworks(chance, shapes, count):
    origins = ((10, -110), (-260, -70), (-130, 110))
    return [Particle(chance, burst % shapes, origin, 1 + 3 * STEP * burst, (115, 70)[i % 2],
                     i * len(origins) / count, 36, 36)
            for burst, origin in enumerate(origins) for i in range(count // len(origins))]


def draw(name, shapes, throw, count, sound):
    particles = throw(random.Random(name), len(shapes), count)
    frames = []
    for at in range(1, FRAMES + 1, STEP):
        items = [use(f"shape{each.shape}", data_name=f"particle{i}", **each.pose(at))
                 for i, each in enumerate(particles)]
        frames.append(frame(at, items, min(at + STEP - 1, FRAMES), tween=at < FRAMES,
                            sound=sound if at == 1 else None))
    write(f"effects/{name}.vxf", ROOM, [group(s, id=f"shape{i}") for i, s in enumerate(shapes)],
          [group(frames, data_name="effect")])


def spark(colour):
    return [circle(0, 0, 11, colour, fill_opacity=0.3), path(star(0, 0, 13, 4, 0.3), colour),
            circle(0, 0, 2.6, "#fff")]


def coin(mark):
    return [circle(0, 0, 12, "#6b3a06"), circle(0, 0, 10.8, "#ffd23c"),
            line(disc(0, 0, 8.4), "#c98a2a", 1), path(mark, "#b9741c")]


CARNIVAL = ("#ffd23c", "#ff4a8a", "#4fd8ff", "#ffffff", "#ff8a2a")

if __name__ == "__main__":
    draw("crowns", [coin(crown(0, 0, 5.6)), spark("#fff3c0")], fountain, 36, "coin_magic_06")
    draw("confetti", [[box(-8, -4, 16, 8, 1, colour)] for colour in CARNIVAL], fountain, 60,
         "success_playful_13")
    draw("feathers", [[path(leaf(0, 20, 40, 0, 0.07), colour), line("M0 25V-12", "#3a1b0a", 0.8)]
                      for colour in CARNIVAL], fountain, 30, "success_playful_13")
    draw("jackpot", [coin(star(0, 0, 6.4, 5, 0.45))], fountain, 40, "coin_silver_in_hands_06")
    draw("fireworks", [spark(colour) for colour in CARNIVAL[:3]], fireworks, 60, "coin_magic_06")
