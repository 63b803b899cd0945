#pragma once

#include "bonuses/side_bets/in_game_betting.h"
#include "rules/board_analyzer.h"

namespace bg {

/// The side bets as the match controller drives them: who has them, and which event a position
/// calls for.
class SideBets final : public InGameBetting {
 public:
  static constexpr std::int32_t IGB_MIN_LEVEL = 7;

  /// Starts the side bets of a match; null when this player or device has none.
  static Ref<SideBets> start(const Setup& setup);
  using InGameBetting::InGameBetting;

  /// Looks for a bet to offer before the player's roll.
  void beforeRoll(const BoardAnalyzer& analyzer, const BackGammonBoard& board, PlayerColor mine);
  /// Judges the player's roll.
  void afterRoll(const BackGammonBoard& board, PlayerColor mine);

 private:
  void checkPosition(const BoardAnalyzer& analyzer, const BackGammonBoard& board, PlayerColor mine);

  bool isFirstTurn_ = true;
};

}  // namespace bg
