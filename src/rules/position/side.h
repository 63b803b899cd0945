#pragma once

#include "rules/dice/dices.h"
#include "rules/position/player_color.h"

#include <array>
#include <cstdint>

namespace bg {

class BackGammonBoard;

/// A position in one colour's own numbering: 1 is its bar, 2 to 25 are the points in playing order,
/// 27 is its tray. It is a plain value, so moves are tried on a copy.
class Side {
 public:
  static constexpr std::int32_t NOWHERE = 0;
  static constexpr std::int32_t BAR = 1;
  static constexpr std::int32_t LAST_POINT = 25;
  static constexpr std::int32_t OPPONENTS_BAR = 26;
  static constexpr std::int32_t TRAY = 27;

  Side(const BackGammonBoard& board, PlayerColor color);

  PlayerColor color;

  std::int32_t count(std::int32_t place) const { return own_[index(place)]; }
  /// Whether a single opposing piece is there.
  bool isBlot(std::int32_t place) const { return others_[index(place)] == 1; }
  /// The distance to the tray of the farthest piece: 25 from the bar, 0 when all are borne off.
  std::int32_t maxBearOff() const;
  /// The sum of all distances to the tray.
  std::int32_t pipCount() const;

  /// Whether a piece on the bar could enter with any die at all.
  bool canEnter() const;
  /// Where a die takes a piece from a place: a point, the tray or NOWHERE.
  std::int32_t target(std::int32_t from, std::int32_t die) const;
  bool canUse(std::int32_t die) const;
  /// Whether both dice can be played, in one order or the other.
  bool canUseEntireDice(const Dices& dices) const;
  /// Whether a die can be played after a move.
  bool canUseAfter(std::int32_t from, std::int32_t to, std::int32_t die) const;

  /// Moves a piece; a blot on its target goes to the bar.
  void move(std::int32_t from, std::int32_t to);

  friend bool operator==(const Side&, const Side&) = default;

 private:
  static std::size_t index(std::int32_t place) { return static_cast<std::size_t>(place); }
  bool canLand(std::int32_t place) const {
    return place <= LAST_POINT && others_[index(place)] < 2;
  }

  std::array<std::int8_t, 28> own_{};
  std::array<std::int8_t, 28> others_{};
};

}  // namespace bg
