#include "rules/game_result.h"

namespace bg {

GameResult GameResult::inProgress() {
  GameResult result;
  result.isInProgress_ = true;
  return result;
}

GameResult GameResult::win(PlayerColor color, std::int32_t level) {
  return color.isWhite() ? whoWin(level, -level) : whoWin(-level, level);
}

std::optional<GameResult> GameResult::lost(bool didWhiteLose, bool didBlackLose) {
  if (didWhiteLose && didBlackLose) return tie();
  if (didWhiteLose) return lostColor(PlayerColor::White);
  if (didBlackLose) return lostColor(PlayerColor::Black);
  return std::nullopt;
}

GameResult GameResult::whoWin(std::int32_t whiteScore, std::int32_t blackScore) {
  GameResult result;
  result.white_price = whiteScore;
  result.black_price = blackScore;
  if (whiteScore > blackScore) result.winningColor_ = PlayerColor::White;
  if (whiteScore < blackScore) result.winningColor_ = PlayerColor::Black;
  return result;
}

std::string GameResult::toString() const {
  return std::string("isInProgress=") + (isInProgress_ ? "true" : "false") +
         " winningColor=" + (winningColor_.isNull() ? "null" : winningColor_.toString()) + " " +
         std::to_string(white_price) + " vs. " + std::to_string(black_price);
}

}  // namespace bg
