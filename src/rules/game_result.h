#pragma once

#include "rules/position/player_color.h"

#include <cstdint>
#include <optional>
#include <string>

namespace bg {

/// The state of a game: in progress, won or tied.
class GameResult {
 public:
  static GameResult inProgress();
  /// The level is 1 for a single win, 2 for a gammon, 3 for a backgammon.
  static GameResult win(PlayerColor color, std::int32_t level);
  static GameResult winColor(PlayerColor color) { return win(color, 1); }
  static GameResult lostColor(PlayerColor color) { return winColor(color.oppositeColor()); }
  static GameResult tie(std::int32_t score = 0) { return whoWin(score, score); }
  /// Empty when neither has lost.
  static std::optional<GameResult> lost(bool didWhiteLose, bool didBlackLose);
  /// The higher score wins.
  static GameResult whoWin(std::int32_t whiteScore, std::int32_t blackScore);

  bool isInProgress() const { return isInProgress_; }
  bool isWin() const { return !winningColor().isNull(); }
  bool isTie() const { return !isInProgress_ && winningColor().isNull(); }
  /// Null when there is none.
  PlayerColor winningColor() const;
  /// A colour's gain; negative when it loses.
  std::int32_t price(PlayerColor color) const {
    return color.isWhite() ? white_price : black_price;
  }
  std::string toString() const;

  std::int32_t white_price = 0;
  std::int32_t black_price = 0;

 private:
  bool isInProgress_ = false;
};

}  // namespace bg
