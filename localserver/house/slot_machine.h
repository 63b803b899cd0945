#pragma once

#include "runtime/world/random.h"

#include <array>
#include <cstdint>
#include <vector>

namespace bg::local::SlotMachine {

struct SymbolRule {
  std::int32_t id;
  std::int32_t weight;  ///< its share of the draws
  std::int32_t x2 = 0;  ///< what two and three in a line pay, in bets per line
  std::int32_t x3 = 0;
};
inline constexpr std::int32_t WILD = 7;
inline constexpr std::int32_t SCATTER = 8;
inline constexpr SymbolRule SYMBOLS[] = {{1, 7, 1, 8},  {2, 6, 1, 12}, {3, 5, 1, 15}, {4, 5, 2, 20},
                                         {5, 4, 2, 40}, {6, 3, 4, 80}, {WILD, 1},     {SCATTER, 3}};
inline constexpr std::int32_t LINE_COUNT = 9;
/// What a scatter on each reel wins.
inline constexpr std::int32_t FREE_SPINS = 5;

/// Symbol ids, row by row.
using Matrix = std::array<std::int32_t, 9>;

struct LineWin {
  std::int32_t line = 0;    ///< from 1
  std::int32_t length = 0;  ///< 2 or 3 symbols, from the left
  std::int32_t symbol = 0;
  std::int32_t pay = 0;  ///< in bets per line
};

Matrix draw(Random& random);
/// The best win on each of the first so many lines that has one.
std::vector<LineWin> winsOf(const Matrix& matrix, std::int32_t lines);
bool winsFreeSpins(const Matrix& matrix);

}  // namespace bg::local::SlotMachine
