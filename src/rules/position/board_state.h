#pragma once

#include <array>
#include <cstdint>

namespace bg {

class BackGammonBoard;

/// A snapshot of a backgammon position: the number of pieces on each column.
struct BoardState {
  std::array<std::int32_t, 24>
      points{};  ///< columns 2 to 25; positive for White, negative for Black
  std::int32_t whiteBar = 0;
  std::int32_t blackBar = 0;
  std::int32_t whiteOff = 0;
  std::int32_t blackOff = 0;

  static BoardState createFromLogic(const BackGammonBoard& board);
  friend bool operator==(const BoardState&, const BoardState&) = default;
};

}  // namespace bg
