/*
 * Builds game outcomes as a pair of prices, one for each colour, and derives the winner by
 * comparing them.
 */
#include "rules/game_result.h"

namespace bg {

GameResult GameResult::inProgress() {
  GameResult result;
  result.isInProgress_ = true;
  return result;
}

GameResult GameResult::win(PlayerColor color, std::int32_t level) {
  // The loser's price mirrors the winner's: a win for Black at level 2 gives White -2 and Black 2.
  return color.isWhite() ? whoWin(level, -level) : whoWin(-level, level);
}

std::optional<GameResult> GameResult::lost(bool didWhiteLose, bool didBlackLose) {
  // Tested first, because the next line alone would hand Black the win when both have lost.
  if (didWhiteLose && didBlackLose) return tie();
  if (didWhiteLose) return lostColor(PlayerColor::White);
  if (didBlackLose) return lostColor(PlayerColor::Black);
  return std::nullopt;
}

GameResult GameResult::whoWin(std::int32_t whiteScore, std::int32_t blackScore) {
  GameResult result;
  result.white_price = whiteScore;
  result.black_price = blackScore;
  return result;
}

PlayerColor GameResult::winningColor() const {
  // Equal prices also occur while a game is in progress, so a null colour alone does not mean a
  // tie.
  if (white_price == black_price) return {};
  return white_price > black_price ? PlayerColor::White : PlayerColor::Black;
}

std::string GameResult::toString() const {
  return std::string("isInProgress=") + (isInProgress_ ? "true" : "false") +
         " winningColor=" + (winningColor().isNull() ? "null" : winningColor().toString()) + " " +
         std::to_string(white_price) + " vs. " + std::to_string(black_price);
}

}  // namespace bg
