#!/usr/bin/env python3
"""Plays the game's music and writes it: art/sounds/NAME.ogg. Needs numpy and sox.

Each piece is repeated without a gap: what still rings at its end is heard at its beginning.
A board's music is heard for hours. So its sheet has four paragraphs: a theme, a second one, the
first again, varied, and some bars without a melody. That makes 60 to 70 seconds; the file must stay
below 0.8 MB, since players download it while the board loads.
"""
import re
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


def accompany(chords, pattern):
    """One bar for each chord; the digits of the pattern stand for the chord's notes."""
    def bar(chord):
        notes = chord.split()
        return re.sub(r"(?<![A-G#b])\d", lambda digit: notes[int(digit[0]) - 1], pattern)
    return " ".join(map(bar, chords))


def read_sheet(sheet, chords):
    """The chord of each bar, and what is played over it: "Am: E5 - - C5 - D5 | F: 5 - - 4 - -"."""
    bars = [bar.split(":") for bar in sheet.split("|")]
    assert len({len(notes.split()) for _, notes in bars}) == 1, "The bars differ in length"
    played = [chords[name.strip()] for name, _ in bars]
    return played, " ".join(accompany([chord], notes) for chord, (_, notes) in zip(played, bars))


def hand_drum(pitch, ring):
    return drum(pitch, 0.1 * ring)


def courtyard():
    """A slow waltz for strings on a warm evening."""
    chords, melody = read_sheet(
        "C: E5 - - - G5 - | Em: B5 - - - G5 - | F: A5 - - - C6 - | G: B5 - - - - - |"
        "Am: C6 - - - B5 A5 | F: A5 - - - F5 - | Dm: F5 - - E5 D5 - | G7: D5 - - - - - |"

        "Am: C5 D5 E5 - A5 - | Em: G5 F5 E5 - B4 - | F: A4 B4 C5 - F5 - | C: E5 D5 C5 - G4 - |"
        "Dm: F4 G4 A4 - D5 - | Am: C5 D5 E5 - A5 - | Dm: F5 - E5 D5 A4 - | G7: B4 - - - D5 - |"

        "C: E5 - F5 E5 G5 - | Em: B5 - C6 B5 G5 - | Am: C6 - B5 C6 E6 - | F: C6 B5 A5 - - - |"
        "C/G: G5 - A5 G5 E5 - | Dm: F5 - G5 F5 D5 - | G7: D5 C5 B4 - D5 - | C: C5 - - - - - |"

        "F: 3 - - - - - | Em: 3 - - - - - | Dm: 3 - - - - - | C: 3 - - - - - |"
        "F: 3 - - - - - | Am: 3 - - - - - | Dm: 3 - - - - - | G7: 4 - - - - -",
        {"C": "C3 G3 E4 C4", "Em": "E3 B3 G4 E4", "F": "F3 C4 A4 F4", "G": "G3 D4 B4 G4",
         "Am": "A3 E4 C5 A4", "Dm": "D3 A3 F4 D4", "G7": "G3 D4 F4 B4", "C/G": "G3 C4 E4 G4"})
    piece = Piece("courtyard", 6 * len(chords), 60 / 88 / 2)
    piece.add(accompany(chords, "1 - 2 4 3 4"), plucked, 1.9, 0.55, -0.3)
    piece.add(melody, plucked, 2.2, 0.8, 0.25)
    piece.add("- G6 - - - A6 - - - G6 - - - E6 - - " * 2, bell, 1.8, 0.35, 0.5, each=6)
    piece.add(accompany(chords, "2+4"), strings, 2.05, 0.05, 0, each=6)
    return piece.finish(0.36)


def harbour():
    """Two lutes and a frame drum by the sea."""
    chords, melody = read_sheet(
        "Am: E5 - - C5 - D5 | Am: E5 - - A4 - - | Dm: F5 - E5 D5 - F5 | Am: E5 - - - - - |"
        "F: A5 - G5 F5 - A5 | C: G5 - - E5 - - | E: F5 - E5 D5 - C5 | E: B4 - - - - - |"
        "Am: C5 - D5 E5 - A5 | G: B5 - A5 G5 - - | F: A5 - G5 F5 - E5 | E: E5 - - B4 - - |"
        "Dm: D5 - E5 F5 - D5 | Am: C5 - - E5 - C5 | E: B4 - C5 D5 - G#4 | Am: A4 - - - - - |"

        "C: E5 F5 G5 - - E5 | G: D5 E5 D5 - - B4 | Am: C5 D5 E5 - - C5 | Em: B4 C5 B4 - - G4 |"
        "F: A4 C5 F5 - E5 F5 | C: G5 - - E5 - C5 | Dm: D5 E5 F5 - - A5 | E: G#5 - - E5 - - |"

        "Am: E5 - D5 C5 - D5 | Am: E5 - C5 A4 - - | Dm: F5 - G5 A5 - F5 | Am: E5 - C5 E5 - - |"
        "Dm: D5 E5 F5 D5 - F5 | Am: E5 - C5 A4 - C5 | E: B4 C5 D5 B4 - G#4 | Am: A4 - - - - - |"

        "Am: 5 - - - - - | F: 5 - - - - - | C: 5 - - - - - | G: 5 - - - - - |"
        "Dm: 5 - - - - - | Am: 5 - - - - - | F: 5 - - - - - | E: 5 - - - - -",
        {"Am": "A2 E3 A3 A3 E4", "Dm": "D3 A3 D4 A3 F4", "F": "F3 C4 F4 A3 F4",
         "C": "C3 G3 E4 G3 E4", "G": "G3 D4 G4 B3 G4", "Em": "E3 B3 E4 G3 E4",
         "E": "E3 B3 G#3 G#3 E4"})
    piece = Piece("harbour", 6 * len(chords), 0.27)
    piece.add(accompany(chords, "1 - 2 3 - 2"), plucked, 1.2, 0.75, -0.3)
    piece.add(melody, plucked, 1.5, 0.8, 0.25)
    piece.add("A3 - - E4 - E4 |" * len(chords), hand_drum, 1.2, 0.3, 0.05)
    piece.add(accompany(chords, "4+5"), strings, 1.62, 0.045, 0, each=6)
    return piece.finish(0.3)


def palace():
    """A minuet for harpsichord and strings."""
    chords, melody = read_sheet(
        "G: B4 - D5 - G5 - | D: F#5 G5 A5 - D5 - | Em: E5 - G5 - B5 - | G: A5 G5 D5 - - - |"
        "C: E5 - G5 E5 C5 - | G: D5 - G5 D5 B4 - | Am: C5 - E5 C5 A4 G4 | D: F#4 - A4 - - - |"
        "G: B4 - D5 - G5 - | D: A5 G5 F#5 - A5 - | Em: B5 - G5 - E5 - | C: G5 F#5 E5 - C5 - |"
        "Am: A4 C5 E5 - A5 - | G: G5 - D5 - B4 - | D: A4 C5 D5 - F#5 - | G: G5 - - - - - |"

        "Em: G5 - - F#5 E5 - | B7: A5 - - G5 F#5 - | Em: B5 - - A5 G5 - | Am: C6 - - - A5 - |"
        "D: A5 - - G5 F#5 - | G: D6 - - B5 G5 - | A7: G5 - E5 - C#5 - | D: D5 - - - - - |"

        "G: B4 C5 D5 E5 G5 - | D: A5 G5 F#5 G5 A5 - |"
        "Em: B5 A5 G5 F#5 E5 - | C: G5 F#5 E5 D5 C5 - |"
        "Am: A4 B4 C5 D5 E5 - | G: G5 F#5 G5 D5 B4 - | D: A4 C5 D5 E5 F#5 - | G: G5 - - - - - |"

        "C: 4 - 3 - 2 - | G: 4 - 3 - 2 - | Am: 4 - 3 - 2 - | D: 4 - 3 - 2 -",
        {"G": "G2 B3 D4 G4", "D": "D3 A3 D4 F#4", "Em": "E3 B3 E4 G4", "C": "C3 C4 E4 G4",
         "Am": "A2 A3 C4 E4", "B7": "B2 A3 D#4 F#4", "A7": "A2 G3 C#4 E4"})
    def harpsichord(pitch, ring):
        return plucked(pitch, ring, 0.74, 0.14)
    piece = Piece("palace", 6 * len(chords), 60 / 100 / 2)
    piece.add(accompany(chords, "1 - 2+3 - 3+4 -"), harpsichord, 1.2, 0.45, -0.3)
    piece.add(melody, harpsichord, 1.7, 0.75, 0.25)
    piece.add(accompany(chords, "2+4"), strings, 1.8, 0.05, 0, each=6)
    return piece.finish(0.36)


def brazil():
    """A bossa nova for guitar and marimba."""
    chords, melody = read_sheet(
        "C: E5 - - G5 - B5 - G5 | Am: A5 - - E5 - - - - |"
        "Dm: F5 - - A5 - C6 - A5 | G: B5 - - G5 - - - - |"
        "C: G5 - E5 G5 - E5 - D5 | Am: C5 - - E5 - - - - |"
        "Dm: D5 - F5 A5 - F5 - E5 | G: D5 - - - - - - - |"
        "F: A5 - - C6 - A5 - G5 | F: E5 - - F5 - A5 - - |"
        "C: G5 - - E5 - G5 - B5 | Am: A5 - - - - - - - |"
        "Dm: A5 - F5 D5 - F5 - A5 | G: G5 - - D5 - B4 - D5 |"
        "C6: C5 - - E5 - - - - | G: - - - - - B4 - D5 |"

        "F: - A5 - A5 - F5 A5 - | Em: - G5 - G5 - E5 G5 - |"
        "Dm: - F5 - F5 - D5 F5 - | C: - E5 - G5 - - - - |"
        "F: - C6 - C6 - A5 C6 - | Em: - B5 - B5 - G5 B5 - |"
        "Dm: - A5 - F5 - D5 - F5 | G: G5 - - - - - - - |"

        "C: E5 - G5 B5 - G5 E5 - | Am: A5 - G5 E5 - - C5 - |"
        "Dm: F5 - A5 C6 - A5 F5 - | G: B5 - A5 G5 - - D5 - |"
        "C: E5 - G5 E5 - C5 - E5 | Am: C5 - - E5 - A5 - - |"
        "G: F5 - D5 F5 - A5 - B5 | C6: C6 - - G5 - - - - |"

        "F: - - - - - - - - | Em: - - - - - - - - | Dm: - - - - - - - - | G: - - - - - - - -",
        {"C": "C3 G2 B3 E4 G4", "Am": "A2 E3 G3 C4 E4", "Dm": "D3 A2 C4 F4 A4",
         "G": "G2 D3 B3 F4 A4", "F": "F2 C3 A3 C4 E4", "Em": "E2 B2 B3 D4 G4",
         "C6": "C3 G2 A3 E4 G4"})
    piece = Piece("brazil", 8 * len(chords), 60 / 126 / 2)
    piece.add(accompany(chords, "1 - - 2 2 - - 1"), plucked, 1, 0.7, -0.1)
    piece.add(accompany(chords, "3+4+5 - - 3+4+5 - - 3+4+5 -"), plucked, 0.8, 0.3, -0.4)
    piece.add(melody, marimba, 1.6, 0.6, 0.3)
    piece.add("A5 - - A5 - - A5 - - - A5 - - A5 - - |" * (len(chords) // 2),
              hand_drum, 0.3, 0.3, 0.5)
    return piece.finish(0.22)


def bazaar():
    """A lute over a drone and a goblet drum."""
    chords, melody = read_sheet(
        "D: D4 - Eb4 F#4 G4 - A4 - | D: Bb4 A4 G4 F#4 G4 - - - |"
        "D: A4 - Bb4 C5 D5 - C5 Bb4 | D: A4 - - - - - - - |"
        "D: D5 - Eb5 D5 C5 - Bb4 A4 | D: Bb4 - C5 Bb4 A4 - G4 - |"
        "D: F#4 G4 A4 G4 F#4 - Eb4 - | D: D4 - - - - - - - |"

        "G: D5 - - - Bb4 - C5 - | G: D5 - Eb5 D5 Bb4 - G4 - |"
        "D: A4 - - - D5 - C5 - | D: A4 - - - - - - - |"
        "G: Bb4 - - - G4 - A4 - | G: Bb4 A4 G4 - Bb4 A4 G4 - |"
        "D: A4 - G4 - F#4 - Eb4 - | D: D4 - - - - - - - |"

        "D: D4 Eb4 F#4 Eb4 F#4 G4 A4 - | D: Bb4 A4 Bb4 A4 G4 - F#4 G4 |"
        "D: A4 G4 A4 Bb4 D5 C5 Bb4 C5 | D: A4 - - - - - - - |"
        "G: G4 - G4 A4 Bb4 - A4 G4 | D: A4 - D5 - A4 - G4 F#4 |"
        "D: F#4 - Eb4 - F#4 G4 Eb4 - | D: D4 - - - - - - - |"

        "G: 2 - - 2 - - 2 - | D: 2 - - 2 - - 2 - | G: 2 - - 2 - - 2 - | D: 2 - - 2 - - 2 -",
        {"D": "D3 A3", "G": "G3 D4"})
    piece = Piece("bazaar", 8 * len(chords), 0.3)
    piece.add(melody, plucked, 1.5, 0.9, 0.25)
    piece.add(accompany(chords, "1 - - 2 - - 1 -"), plucked, 1.4, 0.55, -0.3)
    piece.add(accompany(chords, "1+2"), strings, 2.4, 0.05, 0, each=8)
    piece.add("D3 A4 - A4 D3 - A4 - |" * len(chords), hand_drum, 1.2, 0.3, -0.1)
    piece.add("D6 - A6 - D6 - D6 - D6 - D6 - D6 -", bell, 1.8, 0.25, 0.5, each=16)
    return piece.finish(0.32)


def vegas():
    """A blues in swing time: vibraphone over a walking bass. Each beat has three steps."""
    chords, melody = read_sheet(
        "F: C5 - D5 F5 - - Ab5 - F5 - - - | Bb: D5 - F5 - - - - - - - - - |"
        "F: C5 - D5 F5 - - Ab5 - F5 - - - | F: Eb5 - C5 - - - - - - - - - |"
        "Bb: F5 - G5 Bb5 - - Ab5 - F5 - - D5 | Bb: F5 - - - - - - - - - - - |"
        "F: C5 - D5 F5 - - Ab5 - F5 - - - | F: - - - - - - - - - - - - |"
        "C: G5 - - E5 - G5 Bb5 - G5 - - - | Bb: F5 - - D5 - F5 Ab5 - F5 - - - |"
        "F: C5 - D5 F5 - - F5 - - - - - | C: - - - - - - - - - - - - |"

        "Bb: D5 - - - - F5 - - Ab5 - - - | Bb: Ab5 - - F5 - - D5 - - Bb4 - - |"
        "F: C5 - - - - Eb5 - - F5 - - - | F: A5 - - F5 - - Eb5 - - C5 - - |"
        "G: B4 - - - - D5 - - F5 - - - | G: G5 - - F5 - - D5 - - B4 - - |"
        "C: C5 - - - - E5 - - G5 - - - | C: Bb5 - - G5 - - E5 - - - - - |"

        "F: F5 - Ab5 C6 - - Ab5 - F5 - - - | Bb: D5 - F5 Ab5 - - F5 - D5 - - - |"
        "F: C5 - D5 F5 - - Ab5 - F5 Eb5 - C5 | F: Eb5 - C5 A4 - - - - - - - - |"
        "C: G5 - E5 G5 - - Bb5 - G5 E5 - - | Bb: F5 - D5 F5 - - Ab5 - F5 D5 - - |"
        "F: C5 - D5 F5 - - A5 - - F5 - - | C: - - - - - - - - - - - - |"

        "F: - - - - - - - - - - - - | Bb: - - - - - - - - - - - - |"
        "G: - - - - - - - - - - - - | C: - - - - - - - - - - - -",
        {"F": "F2 A2 C3 D3 A3 Eb4", "Bb": "Bb2 D3 F3 D3 Ab3 D4", "C": "C3 E3 G3 E3 Bb3 E4",
         "G": "G2 B2 D3 E3 B3 F4"})
    piece = Piece("vegas", 12 * len(chords), 60 / 112 / 3)
    piece.add(accompany(chords, "1 2 3 4"), plucked, 0.9, 0.9, -0.15, each=3)
    piece.add(accompany(chords, "5+6 - - - - 5+6 - - - - - -"), plucked, 0.8, 0.35, -0.4)
    piece.add(melody, marimba, 2.8, 0.6, 0.3)
    piece.add("- - - A6 - A6 " * (2 * len(chords)), hand_drum, 0.4, 0.2, 0.5)
    return piece.finish(0.25)


def riviera():
    """A light waltz for mandolin and guitar."""
    chords, melody = read_sheet(
        "D: F#5 - A5 - D6 - | D: C#6 B5 A5 A5 A5 A5 | Em: G5 - B5 - G5 - | A: E5 E5 E5 E5 E5 - |"
        "Em: E5 - G5 - B5 - | A: A5 G5 E5 - C#5 - | D: D5 - F#5 - B5 - | D: A5 A5 A5 A5 A5 - |"
        "Bm: B5 - F#5 - B5 - | Bm: D6 C#6 B5 B5 B5 - | G: B5 - G5 - D5 - | Em: E5 F#5 G5 G5 G5 - |"
        "D: F#5 - A5 - F#5 - | A: E5 - G5 - C#5 - | D: D5 D5 D5 D5 D5 - | A: - - - - E5 - |"

        "G: B5 - - - G5 - | D: F#5 - - - A5 - | Em: G5 - - F#5 E5 - | Bm: D5 - - - F#5 - |"
        "G: B4 - D5 - G5 - | D: F#5 - A5 - D6 - | Em: B5 - - A5 G5 - | A: E5 - - - - - |"
        "G: B5 - - A5 G5 - | D: F#5 - - - A5 - | Em: G5 - - F#5 E5 - | Bm: D5 - F#5 - B5 - |"
        "G: D6 - - C#6 B5 - | D: A5 - F#5 - D5 - | A: C#5 - E5 - G5 - | D: F#5 - - - D5 - |"

        "D: F#5 G5 A5 - D6 - | D: D6 C#6 A5 A5 A5 A5 | Em: G5 A5 B5 - G5 - | A: E5 E5 C#5 E5 E5 - |"
        "Em: E5 F#5 G5 - B5 - | A: A5 G5 E5 - C#5 - | D: D5 D5 D5 D5 D5 - | D: - - - - - - |"

        "Bm: 4 - 4 4 4 - | G: 4 - 4 4 4 - | Em: 4 - 4 4 4 - | A: 4 - 4 4 4 -",
        {"D": "D3 A3 D4 F#4", "G": "G2 B3 D4 G4", "A": "A2 G3 C#4 E4", "Bm": "B2 B3 D4 F#4",
         "Em": "E3 B3 E4 G4"})
    piece = Piece("riviera", 6 * len(chords), 60 / 120 / 2)
    piece.add(accompany(chords, "1 - 2+3+4 - 2+3+4 -"), plucked, 0.9, 0.42, -0.3)
    piece.add(melody, plucked, 1.1, 0.75, 0.25)
    piece.add(accompany(chords, "3+4"), strings, 1.5, 0.05, 0.1, each=6)
    return piece.finish(0.3)


PIECES = {
    "bg_search_cue": (-22, search),
    "music_courtyard": (-19, courtyard),
    "music_harbour": (-20, harbour),
    "music_palace": (-19, palace),
    "music_brazil": (-19, brazil),
    "music_bazaar": (-17, bazaar),
    "music_vegas": (-18, vegas),
    "music_riviera": (-19, riviera),
}

if __name__ == "__main__":
    for name in sys.argv[1:] or PIECES:
        decibels, play = PIECES[name]
        save(name, play(), decibels, is_loop=True)
