#pragma once

#include "localserver/game/bot/plays.h"

namespace bg::local {

/// The play that leaves the best position, by race, blots and the shots at them, points made,
/// primes, home board and bearing off.
Play bestPlay(const BoardView& board, std::array<int, 2> dice);

/// The winning chance, from 0 to 1, of the player who is about to roll. It does not depend on the
/// coming dice, which a fair opponent does not know when it doubles.
double winningChance(const BoardView& board);

}  // namespace bg::local
