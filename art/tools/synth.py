"""Makes sounds for the tools beside it: struck wood and metal, plucked strings, noise, rooms."""
import subprocess
import zlib
from pathlib import Path

import numpy as np

SOUNDS = Path(__file__).resolve().parent.parent / "sounds"
RATE = 44100
ROUNDED, LOUDEST = 0.55, 0.8  # what sticks out further is rounded off, and nothing clips

# How the parts of struck things ring: (times the pitch, how long, how loud).
MARIMBA = ((1, 1, 1), (3.93, 0.28, 0.28), (9.2, 0.1, 0.1))
BELL = ((0.5, 1.2, 0.12), (1, 1, 1), (2.0, 0.7, 0.45), (3.01, 0.45, 0.3), (4.2, 0.3, 0.18),
        (5.43, 0.2, 0.1))
COIN = ((1, 1, 1), (1.52, 0.8, 0.8), (2.31, 0.6, 0.55), (3.44, 0.4, 0.3), (4.6, 0.3, 0.15))
BOARD = ((1, 1, 1), (1.66, 0.8, 0.7), (2.74, 0.55, 0.5), (4.1, 0.4, 0.28), (6.3, 0.25, 0.14))
DIE = ((1, 1, 1), (1.37, 0.8, 0.7), (1.93, 0.6, 0.4))

KEYS = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}


def chance(name):
    """Random numbers that are the same each time the sound is made."""
    return np.random.default_rng(zlib.crc32(name.encode()))


def hertz(note):
    """A4 is 440; # raises a note, b lowers it."""
    half = KEYS[note[0]] + note.count("#") - note.count("b") + 12 * (int(note[-1]) - 4)
    return 440 * 2 ** ((half - 9) / 12)


def moments(seconds):
    return np.arange(round(seconds * RATE)) / RATE


def band(sound, low, high):
    """Only what lies between two pitches, with soft slopes."""
    size = len(sound) + RATE // 4
    pitch = np.fft.rfftfreq(size, 1 / RATE)[1:]
    slopes = 1 / np.sqrt((1 + (low / pitch) ** 4) * (1 + (pitch / high) ** 4))
    spectrum = np.fft.rfft(sound, size)
    return np.fft.irfft(spectrum * np.concatenate(([0], slopes)), size)[:len(sound)]


def swell(seconds, *points):
    """How loud it is over time: (share of the length, level) with even ways between them."""
    at, levels = zip(*points)
    return np.interp(np.linspace(0, 1, round(seconds * RATE)), at, levels)


def rustle(dice, seconds, low, high):
    return band(dice.standard_normal(round(seconds * RATE)), low, high)


def struck(pitch, ring, parts=MARIMBA, attack=0.001):
    """A thing that was hit and rings for so many seconds."""
    t = moments(ring * 1.6)
    sound = sum(level * np.exp(-6.9 * t / (ring * long)) * np.sin(2 * np.pi * pitch * times * t)
                for times, long, level in parts if pitch * times < RATE / 2.2)
    return sound * np.minimum(1, t / attack) * np.minimum(1, (t[-1] - t) / 0.01)


def plucked(pitch, ring, bright=0.6, place=0.23):
    """A string: the further up, the sooner a part has faded."""
    t = moments(ring * 1.2)
    sound = np.zeros(len(t))
    for n in range(1, 19):
        part = n * pitch * np.sqrt(1 + 0.00012 * n * n)
        if part > 9000:
            break
        level = np.sin(np.pi * n * place) * bright ** (n - 1) ** 0.75 / n ** 0.5
        sound += level * np.exp(-6.9 * t / ring * n ** 0.6) * np.sin(2 * np.pi * part * t)
    return sound * np.minimum(1, t / 0.002) * np.minimum(1, (t[-1] - t) / 0.02)


def tap(dice, seconds, low, high):
    """The noise of a touch."""
    t = moments(seconds)
    return rustle(dice, seconds, low, high) * np.exp(-6.9 * t / seconds) * np.minimum(1, t / 0.0004)


def mix(*parts):
    """Parts with the second at which they begin and, unless it is 1, their level."""
    begins = [round(part[0] * RATE) for part in parts]
    whole = np.zeros(max(begin + len(part[1]) for begin, part in zip(begins, parts)))
    for begin, (_, sound, *level) in zip(begins, parts):
        whole[begin:begin + len(sound)] += sound * (level[0] if level else 1)
    return whole


def tune(notes, step, instrument, ring=0.9, level=1.0):
    """Parts for mix. "G4 B4+D5 - G5" is a note, two at once, a pause, a note; | helps to read."""
    steps = notes.replace("|", " ").split()
    return [(step * at, instrument(hertz(note), ring), level)
            for at, chord in enumerate(steps) if chord != "-" for note in chord.split("+")]


def marimba(pitch, ring):
    return struck(pitch, ring * 0.5, MARIMBA, 0.0015)


def bell(pitch, ring):
    return struck(pitch, ring, BELL, 0.002) * 0.5


def echo(dice, seconds):
    """What a room answers to a clap."""
    t = moments(seconds)
    answer = rustle(dice, seconds, 250, 5000) * np.exp(-6.9 * t / seconds)
    answer[:round(0.004 * RATE)] = 0
    return answer / np.sqrt(np.sum(answer ** 2))


def room(sound, seconds=0.5, wet=0.2):
    answer = echo(chance("room"), seconds)
    size = len(sound) + len(answer)
    heard = np.fft.irfft(np.fft.rfft(sound, size) * np.fft.rfft(answer, size), size)
    return mix((0, sound), (0, heard, wet))


def loudness(sound):
    """Of its loudest fifth of a second as an ear hears it: low notes count less."""
    mono = sound if sound.ndim == 1 else sound.mean(axis=1)
    power = band(mono, 250, 9000) ** 2
    window = RATE // 5
    sums = np.cumsum(np.concatenate((np.zeros(window), power, np.zeros(window))))
    return np.sqrt(np.max(sums[window:] - sums[:-window]) / window)


def level(sound, decibels):
    """As loud as asked."""
    sound = sound * 10 ** (decibels / 20) / loudness(sound)
    within = np.clip(sound, -ROUNDED, ROUNDED)
    rest = LOUDEST - ROUNDED
    return within + rest * np.tanh((sound - within) / rest)


def save(name, sound, decibels=-20, is_loop=False):
    """Writes art/sounds/NAME.ogg. One that is no loop begins and ends in silence."""
    if not is_loop:
        sound = band(np.concatenate((np.zeros(64), sound)), 90, 16000)
        loud = np.flatnonzero(np.abs(sound) > 0.001 * np.max(np.abs(sound)))
        sound = sound[:loud[-1] + 1]
        fade = min(len(sound) // 4, round(0.03 * RATE))
        sound[-fade:] *= np.linspace(1, 0, fade)
        sound[:32] *= np.linspace(0, 1, 32)
    sound = level(sound, decibels)
    SOUNDS.mkdir(exist_ok=True)
    raw = ["-t", "f32", "-r", str(RATE), "-c", str(sound.ndim), "-"]
    subprocess.run(["sox", "-D", *raw, "-C", "3", SOUNDS / f"{name}.ogg"],
                   input=sound.astype("<f4").tobytes(), check=True)
