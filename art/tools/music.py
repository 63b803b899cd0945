#!/usr/bin/env python3
"""Plays the game's music and writes it: art/sounds/NAME.ogg. Needs numpy and sox.

Each piece is repeated without a gap: what still rings at its end is heard at its beginning.
"""
import sys

import numpy as np

from synth import (BOARD, RATE, bell, chance, echo, marimba, moments, plucked, save, struck, tune)


def strings(pitch, seconds):
    """Soft and even, behind the others."""
    t = moments(seconds * 1.25)
    sound = sum(np.sin(2 * np.pi * pitch * n * detune * t + n * detune) / n ** 1.8
                for n in (1, 2, 3, 4) for detune in (0.9985, 1, 1.0017))
    return sound * np.interp(t, (0, 0.3 * seconds, 0.8 * seconds, t[-1]), (0, 1, 1, 0))


def drum(pitch, ring):
    """A frame drum, played with the fingers."""
    return struck(pitch, ring, BOARD, 0.002)


class Piece:
    def __init__(self, name, steps, step):
        self.dice = chance(name)
        self.step = step
        self.sound = np.zeros((round(steps * step * RATE), 2))

    def add(self, notes, instrument, ring=1.0, level=1.0, side=0.0, each=1):
        """A voice, from -1 (left) to 1 (right); each of its notes takes so many steps."""
        angle = (side + 1) * np.pi / 4
        places = np.arange(len(self.sound))
        for at, sound, loud in tune(notes, self.step * each, instrument, ring, level):
            begin = round((at + self.dice.normal(0, 0.004)) * RATE)
            loud *= self.dice.uniform(0.82, 1.05)
            where = places[(begin + np.arange(len(sound))) % len(places)]
            self.sound[where] += np.outer(sound * loud, (np.cos(angle), np.sin(angle)))

    def finish(self, wet=0.3):
        size = len(self.sound)
        for ear in (0, 1):
            answer = np.fft.rfft(echo(self.dice, 1.6), size)
            heard = np.fft.irfft(np.fft.rfft(self.sound[:, ear]) * answer, size)
            self.sound[:, ear] += wet * heard
        # It begins shortly before the first note, where least is heard.
        quiet = np.abs(self.sound[-RATE // 25:-RATE // 80]).sum(axis=1)
        return np.roll(self.sound, RATE // 25 - int(np.argmin(quiet)), axis=0)


def search():
    """While an opponent is looked for: light steps that go nowhere yet."""
    piece = Piece("search", 64, 60 / 96 / 2)
    piece.add("D4 A4 F4 A4 D5 A4 F4 A4 | D4 A4 F4 A4 E5 A4 F4 A4 | D4 B4 G4 B4 D5 B4 G4 B4 |"
              "D4 A4 F4 A4 C5 A4 F4 A4 | D4 Bb4 F4 Bb4 D5 Bb4 F4 Bb4 | E4 C5 G4 C5 E5 C5 G4 C5 |"
              "F4 C5 A4 C5 F5 C5 A4 C5 | E4 A4 E4 A4 C#5 A4 E4 A4", marimba, 0.9, 0.5, -0.35)
    piece.add("D3 - - D3 - - A3 - | D3 - - D3 - - A3 - | G3 - - G3 - - D3 - | D3 - - D3 - - A3 - |"
              "Bb2 - - Bb2 - - F3 - | C3 - - C3 - - G3 - | F3 - - F3 - - C3 - | A2 - - A2 - - E3 -",
              plucked, 1.1, 0.75)
    piece.add("- - - - - - - - | - - - - A5 - G5 F5 | G5 - - - D5 - - - | - - - - - - - - |"
              "F5 - - D5 - - F5 - | G5 - - E5 - - G5 - | A5 - - - G5 - F5 - | E5 - - - - - - -",
              plucked, 1.8, 0.7, 0.3)
    piece.add("D4+F4 D4+F4 D4+G4 D4+F4 D4+F4 E4+G4 F4+A4 E4+A4", strings, 2.5, 0.035, 0.1, each=8)
    piece.add("- - A5 - - - A5 - |" * 8, lambda pitch, ring: drum(pitch, 0.03), 1, 0.3, 0.5)
    return piece.finish()


def courtyard():
    """A slow waltz for strings on a warm evening."""
    piece = Piece("courtyard", 96, 60 / 88 / 2)
    chords = ("C3 G3 E4 C4", "E3 B3 G4 E4", "F3 C4 A4 F4", "G3 D4 B4 G4",
              "A3 E4 C5 A4", "F3 C4 A4 F4", "D3 A3 F4 D4", "G3 D4 F4 B4",
              "C3 G3 E4 C4", "E3 B3 G4 E4", "A3 E4 C5 A4", "F3 C4 A4 F4",
              "G3 C4 E4 G4", "D3 A3 F4 D4", "G3 D4 F4 B4", "C3 G3 E4 C4")
    low, middle, high, inner = zip(*(chord.split() for chord in chords))
    piece.add(" ".join(f"{a} - {b} {d} {c} {d}" for a, b, c, d in zip(low, middle, high, inner)),
              plucked, 1.9, 0.55, -0.3)
    piece.add("E5 - - - G5 - | B5 - - - G5 - | A5 - - - C6 - | B5 - - - - - |"
              "C6 - - - B5 A5 | A5 - - - F5 - | F5 - - E5 D5 - | D5 - - - - - |"
              "E5 - - - G5 - | B5 - - - G5 - | C6 - - - E6 - | C6 - A5 - - - |"
              "G5 - - - E5 - | F5 - - E5 D5 - | D5 - B4 - D5 - | C5 - - - - -",
              plucked, 2.2, 0.8, 0.25)
    piece.add("- G6 - - - E6 - - - G6 - - - E6 - -", bell, 1.8, 0.35, 0.5, each=6)
    piece.add(" ".join(f"{b}+{d}" for b, d in zip(middle, inner)), strings, 2.05, 0.05, 0, each=6)
    return piece.finish(0.36)


def harbour():
    """Two lutes and a frame drum by the sea."""
    piece = Piece("harbour", 96, 0.27)
    piece.add("A2 - E3 A3 - E3 | A2 - E3 A3 - E3 | D3 - A3 D4 - A3 | A2 - E3 A3 - E3 |"
              "F3 - C4 F4 - C4 | C3 - G3 C4 - G3 | E3 - B3 E4 - B3 | E3 - B3 G#3 - B3 |"
              "A2 - E3 A3 - E3 | G3 - D4 G4 - D4 | F3 - C4 F4 - C4 | E3 - B3 E4 - B3 |"
              "D3 - A3 D4 - A3 | A2 - E3 A3 - E3 | E3 - B3 G#3 - B3 | A2 - E3 A3 - E3",
              plucked, 1.2, 0.75, -0.3)
    piece.add("E5 - - C5 - D5 | E5 - - A4 - - | F5 - E5 D5 - F5 | E5 - - - - - |"
              "A5 - G5 F5 - A5 | G5 - - E5 - - | F5 - E5 D5 - C5 | B4 - - - - - |"
              "C5 - D5 E5 - A5 | B5 - A5 G5 - - | A5 - G5 F5 - E5 | E5 - - B4 - - |"
              "D5 - E5 F5 - D5 | C5 - - E5 - C5 | B4 - C5 D5 - G#4 | A4 - - - - -",
              plucked, 1.5, 0.8, 0.25)
    piece.add("A3 - - E4 - E4 |" * 16, lambda pitch, ring: drum(pitch, 0.12), 1, 0.3, 0.05)
    piece.add("A3+E4 A3+E4 A3+F4 A3+E4 A3+F4 G3+E4 G#3+E4 G#3+E4"
              " A3+E4 B3+G4 A3+F4 G#3+E4 A3+F4 A3+E4 G#3+E4 A3+E4", strings, 1.62, 0.045, 0, each=6)
    return piece.finish(0.3)


def accompany(chords, pattern):
    """One bar for each chord; the digits of the pattern stand for the chord's notes."""
    return " ".join("".join(chord.split()[int(sign) - 1] if sign.isdigit() else sign
                            for sign in pattern) for chord in chords)


def hand_drum(pitch, ring):
    return drum(pitch, 0.1 * ring)


def palace():
    """A minuet for harpsichord and strings."""
    piece = Piece("palace", 96, 60 / 100 / 2)
    g, c, d = "G2 B3 D4 G4", "C3 C4 E4 G4", "D3 A3 D4 F#4"
    e, a = "E3 B3 E4 G4", "A2 A3 C4 E4"
    chords = (g, d, e, g, c, g, a, d, g, d, e, c, a, g, d, g)
    def harpsichord(pitch, ring):
        return plucked(pitch, ring, 0.74, 0.14)
    piece.add(accompany(chords, "1 - 2+3 - 3+4 -"), harpsichord, 1.2, 0.45, -0.3)
    piece.add("B4 - D5 - G5 - | F#5 G5 A5 - D5 - | E5 - G5 - B5 - | A5 G5 D5 - - - |"
              "E5 - G5 E5 C5 - | D5 - G5 D5 B4 - | C5 - E5 C5 A4 G4 | F#4 - A4 - - - |"
              "B4 - D5 - G5 - | A5 G5 F#5 - A5 - | B5 - G5 - E5 - | G5 F#5 E5 - C5 - |"
              "A4 C5 E5 - A5 - | G5 - D5 - B4 - | A4 C5 D5 - F#5 - | G5 - - - - -",
              harpsichord, 1.7, 0.75, 0.25)
    piece.add(accompany(chords, "2+4"), strings, 1.8, 0.05, 0, each=6)
    return piece.finish(0.36)


def brazil():
    """A bossa nova for guitar and marimba."""
    piece = Piece("brazil", 128, 60 / 126 / 2)
    c, a = "C3 G2 B3 E4 G4", "A2 E3 G3 C4 E4"
    d, g, f = "D3 A2 C4 F4 A4", "G2 D3 B3 F4 A4", "F2 C3 A3 C4 E4"
    chords = (c, a, d, g, c, a, d, g, f, f, c, a, d, g, c, g)
    piece.add(accompany(chords, "1 - - 2 2 - - 1"), plucked, 1, 0.7, -0.1)
    piece.add(accompany(chords, "3+4+5 - - 3+4+5 - - 3+4+5 -"), plucked, 0.8, 0.3, -0.4)
    piece.add("E5 - - G5 - B5 - G5 | A5 - - E5 - - - - | F5 - - A5 - C6 - A5 | B5 - - G5 - - - - |"
              "G5 - E5 G5 - E5 - D5 | C5 - - E5 - - - - | D5 - F5 A5 - F5 - E5 | D5 - - - - - - - |"
              "A5 - - C6 - A5 - G5 | E5 - - F5 - A5 - - | G5 - - E5 - G5 - B5 | A5 - - - - - - - |"
              "A5 - F5 D5 - F5 - A5 | G5 - - D5 - B4 - D5 | C5 - - E5 - - - - | - - - - - B4 - D5",
              marimba, 1.6, 0.6, 0.3)
    piece.add("A5 - - A5 - - A5 - - - A5 - - A5 - - |" * 8, hand_drum, 0.3, 0.3, 0.5)
    return piece.finish(0.22)


def bazaar():
    """A lute over a drone and a goblet drum."""
    piece = Piece("bazaar", 96, 0.3)
    piece.add("D4 - Eb4 F#4 G4 - A4 - | Bb4 A4 G4 F#4 G4 - - - | A4 - Bb4 C5 D5 - C5 Bb4 |"
              "A4 - - - - - - - | D5 - Eb5 D5 C5 - Bb4 A4 | Bb4 - C5 Bb4 A4 - G4 - |"
              "F#4 G4 A4 G4 F#4 - Eb4 - | D4 - - - - - - - | G4 - G4 A4 Bb4 - A4 G4 |"
              "A4 - D5 - A4 - G4 F#4 | Eb4 - F#4 G4 F#4 - Eb4 - | D4 - - - - - - -",
              plucked, 1.5, 0.9, 0.25)
    piece.add("D3 - - A3 - - D3 - |" * 12, plucked, 1.4, 0.55, -0.3)
    piece.add("D3+A3 " * 12, strings, 2.4, 0.05, 0, each=8)
    piece.add("D3 A4 - A4 D3 - A4 - |" * 12, hand_drum, 1.2, 0.3, -0.1)
    piece.add("D6 - A6 - D6 -", bell, 1.8, 0.25, 0.5, each=16)
    return piece.finish(0.32)


def vegas():
    """A blues in swing time: vibraphone over a walking bass. Each beat has three steps."""
    piece = Piece("vegas", 144, 60 / 108 / 3)
    f, b, c = "F2 A2 C3 D3 A3 Eb4", "Bb2 D3 F3 D3 Ab3 D4", "C3 E3 G3 E3 Bb3 E4"
    chords = (f, b, f, f, b, b, f, f, c, b, f, c)
    piece.add(accompany(chords, "1 2 3 4"), plucked, 0.9, 0.9, -0.15, each=3)
    piece.add(accompany(chords, "5+6 - - - - 5+6 - - - - - -"), plucked, 0.8, 0.35, -0.4)
    call, rest = "C5 - D5 F5 - - Ab5 - F5 - - - |", "- - - - - - - - - - - - |"
    piece.add(call + "D5 - F5 - - - - - - - - - |" + call + "Eb5 - C5 - - - - - - - - - |"
              "F5 - G5 Bb5 - - Ab5 - F5 - - D5 | F5 - - - - - - - - - - - |" + call + rest +
              "G5 - - E5 - G5 Bb5 - G5 - - - | F5 - - D5 - F5 Ab5 - F5 - - - |"
              "C5 - D5 F5 - - F5 - - - - - |" + rest, marimba, 2.8, 0.6, 0.3)
    piece.add("- - - A6 - A6 " * 24, hand_drum, 0.4, 0.2, 0.5)
    return piece.finish(0.25)


def riviera():
    """A light waltz for mandolin and guitar."""
    piece = Piece("riviera", 96, 60 / 120 / 2)
    d, g, a = "D3 A3 D4 F#4", "G2 B3 D4 G4", "A2 G3 C#4 E4"
    b, e = "B2 B3 D4 F#4", "E3 B3 E4 G4"
    chords = (d, d, e, a, e, a, d, d, b, b, g, e, d, a, d, a)
    piece.add(accompany(chords, "1 - 2+3+4 - 2+3+4 -"), plucked, 0.9, 0.42, -0.3)
    piece.add("F#5 - A5 - D6 - | C#6 B5 A5 A5 A5 A5 | G5 - B5 - G5 - | E5 E5 E5 E5 E5 - |"
              "E5 - G5 - B5 - | A5 G5 E5 - C#5 - | D5 - F#5 - B5 - | A5 A5 A5 A5 A5 - |"
              "B5 - F#5 - B5 - | D6 C#6 B5 B5 B5 - | B5 - G5 - D5 - | E5 F#5 G5 G5 G5 - |"
              "F#5 - A5 - F#5 - | E5 - G5 - C#5 - | D5 D5 D5 D5 D5 - | - - - - E5 -",
              plucked, 1.1, 0.75, 0.25)
    piece.add(accompany(chords, "3+4"), strings, 1.5, 0.05, 0.1, each=6)
    return piece.finish(0.3)


PIECES = {
    "bg_search_cue": (-19, search),
    "music_courtyard": (-19, courtyard),
    "music_harbour": (-19, harbour),
    "music_palace": (-19, palace),
    "music_brazil": (-19, brazil),
    "music_bazaar": (-19, bazaar),
    "music_vegas": (-19, vegas),
    "music_riviera": (-19, riviera),
}

if __name__ == "__main__":
    for name in sys.argv[1:] or PIECES:
        decibels, play = PIECES[name]
        save(name, play(), decibels, is_loop=True)
