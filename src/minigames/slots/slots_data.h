#pragma once

#include "runtime/data/record.h"

#include <array>
#include <cstdint>
#include <optional>

namespace bg::Slots {

namespace SlotsConst {
inline constexpr std::int32_t NUM_SYMBOLS = 8;
inline constexpr std::size_t NUM_WHEELS = 3;
inline constexpr std::int32_t NUM_LINES = 9;
/// The row, from 1 at the top, that each line crosses on each reel.
inline constexpr std::size_t LINES_IN_WHEELS[NUM_LINES][NUM_WHEELS] = {
    {1, 1, 1}, {3, 3, 3}, {2, 2, 2}, {1, 2, 3}, {3, 2, 1},
    {1, 2, 1}, {2, 3, 2}, {2, 1, 2}, {3, 2, 3}};
}  // namespace SlotsConst

/// A symbol as the paytable explains it.
struct SymbolRecord {
  static constexpr std::int32_t REGULAR = 0;
  static constexpr std::int32_t WILD = 1;
  static constexpr std::int32_t SCATTER = 2;

  std::int32_t id = 0;
  std::int32_t type = REGULAR;
  double x2 = 0;  ///< what two in a line pay
  double x3 = 0;
};
FIELDS(SymbolRecord, id, type, x2, x3)

/// The percentages are of the line base, a ninth of the balance.
struct SlotsConfig {
  /// Sorts the symbols by id, and drops those that have no picture.
  static SlotsConfig from(const Value& json);

  double minBetPerc = 0;
  double maxBetPerc = 0;
  double defaultBetPerc = 0;
  double stepPerc = 0;
  std::int32_t minBetAbs = 0;  ///< per line; 0: none
  std::int32_t lines = 1;
  std::int32_t publishWinInRow = 0;
  List<SymbolRecord> slots;
  std::int32_t freeSpins = 0;
  std::int32_t scatters = 0;   ///< the free spins that one scatter win grants
  std::int32_t autoSpins = 0;  ///< the length of an auto-spin run
};
FIELDS(SlotsConfig, minBetPerc, maxBetPerc, defaultBetPerc, stepPerc, minBetAbs, lines,
       publishWinInRow, slots, freeSpins, scatters, autoSpins)

struct WinningLine {
  std::int32_t index = 0;  ///< the line's number, from 1
  std::int32_t type = 0;   ///< 1: two symbols; any other: three
  std::int32_t id = 0;     ///< of the symbol

  bool isBigWin() const { return type != 1; }
};
FIELDS(WinningLine, index, type, id)

struct SpinResultVO {
  /// Reads a reply; nothing for one with neither an error nor nine known symbols. Lines that do not
  /// exist are dropped.
  static std::optional<SpinResultVO> from(const Value& json);

  List<std::int32_t> matrix;  ///< symbol ids, row by row
  List<WinningLine> lines;
  std::int32_t scatters = 0;
  std::int32_t scattersWin = 0;  ///< not 0 when the spin won free spins
  std::int32_t winSum = 0;
  Text error;  ///< why the spin was refused
};
FIELDS(SpinResultVO, matrix, lines, scatters, scattersWin, winSum, error)

}  // namespace bg::Slots
