#pragma once

#include "localserver/game/bot/position.h"

#include <span>
#include <vector>

namespace bg::local {

/// One way to play a roll, a step for each die that is used.
struct Play {
  struct Step {
    std::int8_t from = 0;
    std::int8_t to = 0;
  };

  BoardView after;
  std::array<Step, 4> allSteps{};
  std::size_t stepCount = 0;

  std::span<const Step> steps() const { return {allSteps.data(), stepCount}; }
};

/// A legal play for each position that the roll can lead to. When nothing can move, that is one
/// play without steps.
std::vector<Play> legalPlays(const BoardView& board, std::array<int, 2> dice);

}  // namespace bg::local
