#!/usr/bin/env python3
"""Makes the game's sound effects: art/sounds/NAME.ogg, all of them or those that are named.

Needs numpy and sox. Each sound is the function of its name, with its loudness in decibels.
"""
import sys

import numpy as np

from synth import (BOARD, COIN, DIE, RATE, bell, chance, hertz, marimba, mix, moments, plucked,
                   room, rustle, save, struck, swell, tap, tune)

WOOD, LEATHER, GRASS = "wood", "leather", "grass"
SOUNDS = {}


def sound(decibels, is_loop=False):
    """A loop is repeated without a gap."""
    def note(make):
        SOUNDS[make.__name__] = (make, decibels, is_loop)
        return make
    return note


# Things on the board.

def knock(dice, pitch, ring=0.09, hard=1.0):
    """Wood that is touched by something small."""
    return mix((0, struck(pitch * dice.uniform(0.97, 1.03), ring, BOARD, 0.0005)),
               (0, tap(dice, 0.012, 900, 7000), 0.5 * hard))


def piece(dice, on=WOOD):
    """Ivory put down on the board, where it settles."""
    if on == LEATHER:
        return mix((0, struck(340, 0.14, BOARD, 0.002)), (0, tap(dice, 0.05, 200, 2200), 0.9),
                   (0.045, tap(dice, 0.02, 300, 2500), 0.15))
    ivory = mix((0, struck(1850, 0.035, DIE, 0.0003), 0.7), (0, knock(dice, 430, 0.11)))
    return room(mix((0, ivory), (0.052, ivory, 0.22), (0.084, ivory, 0.08)), 0.18, 0.12)


def captured(dice):
    """Two pieces meet, one slides away and is put on the bar."""
    clack = mix((0, struck(2150, 0.045, DIE, 0.0003)), (0, struck(1320, 0.04, DIE, 0.0003), 0.7),
                (0, knock(dice, 520, 0.06), 0.6))
    slide = rustle(dice, 0.2, 500, 3200) * swell(0.2, (0, 0), (0.3, 1), (1, 0))
    return room(mix((0, clack), (0.05, slide, 0.16), (0.27, piece(dice), 0.9)), 0.2, 0.12)


def die_hits(dice, on):
    """One die that meets the ground once."""
    pitch = dice.uniform(1900, 2700)
    if on == GRASS:
        return mix((0, tap(dice, 0.07, 700, 6000), 0.8), (0, struck(230, 0.06, BOARD, 0.003), 0.5))
    if on == LEATHER:
        return mix((0, struck(pitch * 0.8, 0.012, DIE, 0.0004), 0.22),
                   (0, tap(dice, 0.035, 200, 1900), 0.7), (0, struck(330, 0.05, BOARD, 0.001), 0.6))
    return mix((0, struck(pitch, 0.024, DIE, 0.0003), 0.8),
               (0, knock(dice, dice.uniform(480, 640), 0.06, 1.6), 0.7))


def roll(dice, on=WOOD):
    """Two dice thrown together: each bounces lower and sooner until it lies."""
    hits = []
    for begin in (0, dice.uniform(0.02, 0.06)):
        at, pause, level = begin, dice.uniform(0.13, 0.17), 1.0
        while pause > 0.022:
            hits.append((at, die_hits(dice, on), level * dice.uniform(0.8, 1.1)))
            at += pause * dice.uniform(0.9, 1.1)
            pause *= 0.42 if on == GRASS else dice.uniform(0.66, 0.78)
            level *= 0.45 if on == GRASS else dice.uniform(0.68, 0.8)
    return room(mix(*hits), 0.22, 0.1 if on == WOOD else 0.04)


# Things on the screen.

def coin(dice, size=1, ring=0.32):
    """One of size 2 rings an octave lower."""
    return struck(dice.uniform(2700, 3900) / size, ring, COIN, 0.0004)


def coins(dice, count, seconds, ring=0.25, size=1):
    """A handful, most of it at first."""
    return mix(*((at, coin(dice, size, ring * dice.uniform(0.5, 1.2)), dice.uniform(0.2, 0.7))
                 for at in seconds * dice.beta(1.1, 1.9, count)))


def glitter(dice, seconds, notes="C7 D7 E7 G7 A7 C8"):
    """Small bells at random, in tune."""
    return mix(*((at, bell(hertz(dice.choice(notes.split())), 0.5), dice.uniform(0.1, 0.4))
                 for at in np.sort(dice.uniform(0, seconds, round(seconds * 16)))))


def bubble(pitch, seconds=0.09):
    """A round drop whose pitch rises."""
    t = moments(seconds)
    way = 2 * np.pi * np.cumsum(pitch * (1 + 0.5 * t / seconds)) / RATE
    return np.sin(way) * np.minimum(1, t / 0.004) * np.exp(-5 * t / seconds)


def snare(dice, hard=1.0):
    return mix((0, tap(dice, 0.09, 900, 7500), hard), (0, struck(215, 0.08, BOARD, 0.001), 0.3))


def drum_roll(dice, seconds, level=lambda share: 1.0):
    step = 1 / 24
    count = round(seconds / step)
    return mix(*((at * step, snare(dice), level(at / count) * (1 if at % 2 else 0.86) *
                  dice.uniform(0.9, 1.1)) for at in range(count)))


def applause(dice):
    """Some thirty people, who stop one after the other."""
    claps = []
    for _ in range(32):
        at, end = dice.uniform(0, 0.4), dice.uniform(1.8, 3.4)
        pause, low = dice.uniform(0.16, 0.26), dice.uniform(600, 1200)
        hand, near = tap(dice, 0.03, low, low * 3), dice.uniform(0.25, 1)
        while at < end:
            claps.append((at, hand, near * dice.uniform(0.7, 1) * min(1, 2 * (end - at))))
            at += pause * dice.uniform(0.88, 1.12)
    return room(mix(*claps), 0.9, 0.35)


def cue(*parts, seconds=0.9, wet=0.24):
    """Tunes and other parts in a friendly room."""
    joined = [part for each in parts for part in (each if isinstance(each, list) else [each])]
    return room(mix(*joined), seconds, wet)


def reel(dice, pitch, pause):
    """A turning reel for a second, to be repeated."""
    hits = [(at * pause, knock(dice, pitch, 0.03, 0.6), 0.8 + 0.2 * (at % 2))
            for at in range(round(1 / pause))]
    return mix(*hits, (0, np.zeros(RATE)))[:RATE]


# On the board.

@sound(-22)
def bg_piece_dropped(dice):
    return piece(dice)


@sound(-23)
def bg_piece_dropped_leather(dice):
    return piece(dice, LEATHER)


@sound(-20)
def bg_piece_captured(dice):
    return captured(dice)


for number in range(1, 9):
    SOUNDS[f"bg_dice_roll_{number}"] = (roll, -20, False)
for number in range(1, 6):
    SOUNDS[f"bg_dice_roll_leather_{number}"] = (lambda dice: roll(dice, LEATHER), -21, False)


@sound(-22)
def bg_dice_roll_grass(dice):
    return roll(dice, GRASS)


@sound(-29)  # the game plays it at three times its volume
def bg_cup_shake(dice):
    """Dice in a leather cup, shaken to and fro."""
    hits = []
    for turn in range(6):
        for _ in range(4):
            hollow = mix((0, struck(dice.uniform(640, 820), 0.045, BOARD, 0.0006)),
                         (0, struck(dice.uniform(1900, 2600), 0.014, DIE, 0.0004), 0.35))
            hits.append((turn * 0.105 + dice.uniform(0, 0.045), hollow, dice.uniform(0.4, 1)))
    return room(mix(*hits), 0.12, 0.1)


@sound(-19)
def lightning_dice_01(dice):
    t = moments(0.7)
    sweep = 2 * np.pi * np.cumsum(300 + 1900 * np.exp(-5 * t)) / RATE
    buzz = np.sin(sweep + 2.2 * np.sin(sweep * 0.51)) * np.exp(-5 * t) * np.minimum(1, t / 0.01)
    sparks = [(at, tap(dice, 0.02, 2200, 11000), dice.uniform(0.1, 0.45))
              for at in np.sort(dice.uniform(0, 0.8, 34))]
    return room(mix((0, roll(dice), 0.8), (0, buzz, 0.4), *sparks), 0.5, 0.16)


@sound(-26, is_loop=True)
def bg_clock_tick(dice):
    """One second of a wooden clock."""
    tick = mix((0, struck(1480, 0.035, BOARD, 0.0004)), (0, tap(dice, 0.008, 2000, 9000), 0.3))
    tock = mix((0, struck(1110, 0.035, BOARD, 0.0004)), (0, tap(dice, 0.008, 1500, 7000), 0.3))
    return mix((0.002, tick), (0.502, tock, 0.75), (0, np.zeros(RATE)))[:RATE]


@sound(-20)
def bg_no_moves(dice):
    return cue(tune("E5 - C5", 0.11, marimba), tune("E4 - C4", 0.11, plucked, 0.6, 0.6))


@sound(-20)
def bg_turn_message(dice):
    return cue(tune("G4 D5", 0.12, marimba), tune("- G5", 0.12, bell, 0.8, 0.4))


@sound(-19)
def bg_win_cue(dice):
    return cue(tune("G4+B4 - G4+B4 G4+B4 C5+E5 - D5+G5 - - E5+G5+C6", 0.125, plucked, 1.7),
               tune("C3 - - - C3 - G3 - - C3", 0.125, plucked, 1.5, 0.7),
               tune("- - - - G5 - B5 - - C6+E6", 0.125, bell, 1.4, 0.4))


@sound(-20)
def bg_lose_cue(dice):
    return cue(tune("A4 - G4 - E4 - - D4+F4+A4", 0.17, plucked, 1.7),
               tune("A3 - - - C3 - - D3", 0.17, plucked, 1.6, 0.6))


@sound(-20)
def bg_win_applause(dice):
    return applause(dice)


@sound(-21, is_loop=True)
def bg_drum_roll_loop(dice):
    whole = drum_roll(dice, 2)
    whole[:len(whole) - 2 * RATE] += whole[2 * RATE:]
    return whole[:2 * RATE]


@sound(-19)
def bg_drum_roll_ending(dice):
    crash = rustle(dice, 1.6, 2500, 12000) * np.exp(-3.6 * moments(1.6))
    hit = mix((0, snare(dice, 1.4)), (0, struck(150, 0.25, BOARD, 0.001), 1.2), (0, crash, 0.34))
    return room(mix((0, drum_roll(dice, 1.25, lambda share: 0.25 + 0.75 * share ** 1.5), 0.7),
                    (1.25, hit)), 0.5, 0.12)


# In the lobby.

@sound(-28)
def bg_mouse_click(dice):
    return mix((0, knock(dice, 760, 0.045, 0.5)), (0.03, knock(dice, 980, 0.03), 0.2))


@sound(-35)
def bg_mouse_over(dice):
    return knock(dice, 1250, 0.03, 0.3)


@sound(-28)
def bg_mouse_over_woodbox(dice):
    return room(mix((0, knock(dice, 330, 0.13)), (0.07, knock(dice, 392, 0.1), 0.5)), 0.15, 0.15)


@sound(-26)
def bg_swipe_levels(dice):
    rising = np.linspace(0, 1, round(0.34 * RATE))
    low, high = rustle(dice, 0.34, 350, 900), rustle(dice, 0.34, 1100, 3600)
    return (low * (1 - rising) + high * rising) * np.sin(np.pi * rising ** 0.7) ** 2


@sound(-23)
def bg_chat_cue(dice):
    return mix((0, bubble(620)), (0.085, bubble(880), 0.9))


@sound(-25)
def bg_search_counter(dice):
    return mix((0, marimba(hertz("A5"), 0.3)), (0, knock(dice, 880, 0.03), 0.3))


@sound(-21)
def bg_zero_coins(dice):
    return cue((0, coins(dice, 4, 0.3), 0.35), tune("- A4 F4 D4", 0.16, plucked, 1.1))


@sound(-19)
def bg_unlock_level_cue(dice):
    return cue((0, captured(dice), 0.5), (0.5, glitter(dice, 1.0), 0.3),
               tune("- - - - D4 F#4 A4 D5 F#5 A5+D6", 0.095, plucked, 1.6))


@sound(-19)
def bg_xp_level_up(dice):
    return cue(tune("G4 B4 D5 G5 - B4+D5+G5 - - C5+E5+G5 - D5+G5+B5", 0.12, plucked, 1.6),
               tune("- - - G5 - D6 - - E6 - G6", 0.12, bell, 1.2, 0.4),
               (1.2, glitter(dice, 0.9, "G6 B6 D7 G7"), 0.3))


@sound(-20)
def bg_invite_bonus_cue(dice):
    return cue(tune("E5 A5 C#6 E6", 0.1, bell, 1.1, 0.6),
               tune("A4 - - E5+A5", 0.1, plucked, 1.3), (0.3, coins(dice, 7, 0.5), 0.2))


@sound(-23)
def coin_magic_06(dice):
    return cue((0, glitter(dice, 0.9, "C6 D6 E6 G6 A6 C7"), 0.6),
               (0.05, struck(1650, 0.7, COIN, 0.0004), 0.5))


@sound(-25)
def coin_silver_in_hands_06(dice):
    return room(coins(dice, 18, 0.75, 0.16, size=2), 0.2, 0.1)


@sound(-19)
def success_playful_13(dice):
    return cue(tune("D5 - F#5 D5 A5 - F#5 A5 D6", 0.1, marimba, 1.0),
               tune("D3 - A3 - D3 - A3 - D3+D4", 0.1, plucked, 0.9, 0.6))


@sound(-20)
def tournament_next_round(dice):
    return cue(tune("D4 A4 D5 - A4+F#5", 0.13, plucked, 1.4),
               (0, drum_roll(dice, 0.5, lambda share: share), 0.1))


@sound(-19)
def tournament_win_match(dice):
    return cue(tune("D4+A4 - D4+A4 F#4+D5 - A4+E5 - D5+F#5", 0.13, plucked, 1.6),
               tune("- - - - - - - A5+D6", 0.13, bell, 1.3, 0.4))


@sound(-19)
def tournament_win(dice):
    chords = ("D4+F#4+A4 - D4+F#4+A4 D4+F#4+A4 | G4+B4+D5 - A4+C#5+E5 - |"
              "D4+A4+D5+F#5 - - - | - A4+D5+F#5+A5")
    return cue(tune(chords, 0.13, plucked, 2.0),
               tune("D3 - - D3 | G3 - A3 - | D3 - - - | - D3", 0.13, plucked, 1.8, 0.8),
               tune("- - - - | D6 - E6 - | F#6 - - - | - A6", 0.13, bell, 1.5, 0.4),
               (1.0, applause(dice), 0.12), (1.7, glitter(dice, 1.2, "D7 F#7 A7"), 0.25))


# In the small games.

@sound(-19)
def minigame_win(dice):
    return cue(tune("C5 E5 G5 C6", 0.09, marimba, 1.1), tune("- - - E6", 0.09, bell, 1.0, 0.5))


@sound(-19)
def minigame_big_win(dice):
    return cue(tune("C5 E5 G5 C6 G5 C6 E6 - C5+E5+G5+C6", 0.09, marimba, 1.3),
               tune("- - - - - - - - C4+G4+E6", 0.09, plucked, 1.8),
               (0.7, coins(dice, 16, 0.9), 0.25))


@sound(-20)
def minigame_tie(dice):
    return cue(tune("G4 C5 G4", 0.13, marimba, 1.0))


@sound(-20)
def minigame_lose(dice):
    return cue(tune("E5 Eb5 D5 - G4", 0.13, marimba, 1.1))


@sound(-19)
def slots_win(dice):
    return cue(tune("E5 G5 B5 E6", 0.08, bell, 1.0, 0.7), (0.2, coins(dice, 10, 0.7), 0.3))


@sound(-19)
def slots_big_win(dice):
    return cue(tune("E5 G#5 B5 E6 B5 E6 G#6 - E5+B5+E6", 0.09, bell, 1.2, 0.7),
               tune("E3 - - - - - - - E3+B3+G#4+E5", 0.09, plucked, 2.0),
               (0.3, coins(dice, 34, 1.8), 0.28))


@sound(-27, is_loop=True)
def slot_roll(dice):
    return reel(dice, 620, 1 / 16)


@sound(-23)
def slot_day(dice):
    return marimba(hertz("C5"), 0.6)


@sound(-20)
def slot_last_day(dice):
    return cue(tune("C5+G5 C6", 0.08, marimba, 0.9), tune("- E6", 0.08, bell, 1.0, 0.5))


@sound(-37)
def slot_coin(dice):
    """While coins are counted the game plays it every 20 ms: what rings would become a screech."""
    return knock(dice, 880, 0.02, 0.6)


@sound(-23)
def slot_numbers_up(dice):
    return cue(tune("C5 D5 E5 G5 A5 C6", 0.055, marimba, 0.5))


@sound(-19)
def slot_total_win(dice):
    return cue(tune("G4 C5 E5 G5+C6", 0.1, plucked, 1.5), (0.3, coins(dice, 14, 0.8), 0.25))


if __name__ == "__main__":
    for name in sys.argv[1:] or SOUNDS:
        make, decibels, is_loop = SOUNDS[name]
        save(name, make(chance(name)), decibels, is_loop)
