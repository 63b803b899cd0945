#pragma once

#include "rules/position/board_state.h"
#include "runtime/data/enumeration.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace bg {

/// The positions from which a game can start. The match plays Custom; those whose names begin with
/// Testing are for development.
ENUMERATION(OpeningType, Original, Custom, Nackgammon, TestingBug64, TestingBug54, TestingBug63,
            TestingBug53, TestingBug15, TestingBug12, TestingFullHouse, TestingOneDice,
            TestingTurkishMars, TestingEnding, TestingBiggerDice, TestingSmallerDice,
            TestingTwoDice)

/// The starting positions of the pieces, in the order in which they are placed.
struct Opening {
  struct Stack {
    std::int32_t count;
    std::int32_t column;
  };

  std::vector<Stack> white;
  std::vector<Stack> black;
  std::optional<std::int32_t> roll;  ///< if set, the roll of every turn

  /// One of the fixed openings: any but Custom.
  static const Opening& fixed(OpeningType type);
  /// From a position with 15 pieces of each colour; any other throws.
  static Opening custom(const BoardState& state);
};

}  // namespace bg
