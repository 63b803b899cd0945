/*
 * Draws the nine cells by weight and reads the wins from them, keeping no state between calls. A
 * drawn matrix goes to winsOf for the lines played and to winsFreeSpins for the scatters. The line
 * table relies on cells numbered row by row, 0 to 8.
 */
#include "localserver/house/slot_machine.h"

#include <algorithm>

namespace bg::local::SlotMachine {

namespace {

/// The cells of the matrix that each line crosses.
using Cells = std::array<std::size_t, 3>;
constexpr Cells LINES[LINE_COUNT] = {{0, 1, 2}, {6, 7, 8}, {3, 4, 5}, {0, 4, 8}, {6, 4, 2},
                                     {0, 4, 2}, {3, 7, 5}, {3, 1, 5}, {6, 4, 8}};

std::int32_t drawSymbol(Random& random) {
  std::int32_t total = 0;
  for (const SymbolRule& symbol : SYMBOLS) total += symbol.weight;
  std::int32_t left = random.below(total);
  // Each weight is taken off until the number falls below zero, so the symbols must be tried in
  // order: 7 leaves 0 after symbol 1 and picks symbol 2.
  const auto isDrawn = [&](const SymbolRule& symbol) { return (left -= symbol.weight) < 0; };
  return std::ranges::find_if(SYMBOLS, isDrawn)->id;
}

LineWin bestWin(const Matrix& matrix, std::int32_t line) {
  const Cells& cells = LINES[line - 1];
  LineWin best;
  for (const SymbolRule& symbol : SYMBOLS) {
    const auto fits = [&](std::size_t at) { return matrix[at] == symbol.id || matrix[at] == WILD; };
    const auto length =
        static_cast<std::int32_t>(std::ranges::find_if_not(cells, fits) - cells.begin());
    const std::int32_t pay = length == 3 ? symbol.x3 : length == 2 ? symbol.x2 : 0;
    // Wilds can fit several symbols, and the highest pay counts: 7, 7, 1 pays 8 as three of symbol
    // 1, not 4 as two of symbol 6.
    if (pay > best.pay) best = {line, length, symbol.id, pay};
  }
  return best;
}

}  // namespace

Matrix draw(Random& random) {
  Matrix matrix;
  for (std::int32_t& cell : matrix) cell = drawSymbol(random);
  return matrix;
}

std::vector<LineWin> winsOf(const Matrix& matrix, std::int32_t lines) {
  std::vector<LineWin> wins;
  for (std::int32_t line = 1; line <= lines; ++line) {
    if (const LineWin win = bestWin(matrix, line); win.pay > 0) wins.push_back(win);
  }
  return wins;
}

bool winsFreeSpins(const Matrix& matrix) {
  return std::ranges::all_of(Cells{0, 1, 2}, [&](std::size_t reel) {
    return matrix[reel] == SCATTER || matrix[reel + 3] == SCATTER || matrix[reel + 6] == SCATTER;
  });
}

}  // namespace bg::local::SlotMachine
