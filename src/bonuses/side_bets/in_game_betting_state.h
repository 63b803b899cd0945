#pragma once

#include "rules/dice/dices.h"
#include "runtime/core/event.h"
#include "runtime/core/text.h"

#include <cstdint>

namespace bg {

/// One event that the player can bet on, such as "Will you get double 6?".
class InGameBettingState final : public Object {
 public:
  /// Whether a roll wins the bet.
  using Condition = bool (*)(const Dices& dices, bool canMoveFromBar);

  InGameBettingState(Text wireName, Text question, Condition condition)
      : name(std::move(wireName)), text(std::move(question)), wins(condition) {}

  const Text name;
  const Text text;  ///< the question, translated
  const Condition wins;

  // The configured stake and prize, as fractions of the match bet.
  double betPercent = 0;
  double winPercent = 0;
  bool isServer = false;
  bool enabled = false;

  bool active = false;    ///< offered for the coming roll
  bool accepted = false;  ///< the player has placed the bet
  bool occured = false;   ///< "double" only: the player has rolled one in this match
  bool isWon = false;

  // The match bet at the last activation, in coins.
  std::int32_t curGameBet = 0;
  std::int32_t betValue = 0;
  std::int32_t winValue = 0;
};

/// What the parts of the side bets tell each other about an event.
class InGameBettingEvent final : public Event {
 public:
  // The player's answers, from the offer to the logic.
  static constexpr const char* ACCEPT_BETTING = "AcceptBetting";
  static constexpr const char* CANCEL_BETTING = "CancelBetting";
  // From the logic to InGameBetting.
  static constexpr const char* FINISH_BETTING = "FinishBetting";  ///< the dice are to roll
  static constexpr const char* WIN_BETTING = "WinBetting";
  static constexpr const char* LOSE_BETTING = "LoseBetting";

  InGameBettingEvent(const char* type, Ref<InGameBettingState> about)
      : Event(type), state(std::move(about)) {}

  const Ref<InGameBettingState> state;
};

}  // namespace bg
