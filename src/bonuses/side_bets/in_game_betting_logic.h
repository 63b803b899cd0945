#pragma once

#include "bonuses/side_bets/in_game_betting_states.h"

namespace bg {

/// The rules of one match's side bets: which event is offered, for how much, and whether the roll
/// wins. It raises FINISH_BETTING, WIN_BETTING and LOSE_BETTING.
class InGameBettingLogic final : public EventDispatcher {
 public:
  static constexpr std::int32_t DOUBLE_EVENT_ROLLS = 8;

  /// `offer` raises the player's answers; `entries` is the configuration's "game_bettings".
  InGameBettingLogic(EventDispatcher& offer, const List<Value>& entries);

  const InGameBettingStates& states() const { return states_; }
  /// The match bet: the stake on the table, else the location's minimum.
  static std::int32_t currentBet();

  // Called before an own roll. Each offers its event if that is enabled and the player can pay for
  // it.
  void checkForServerEvents(std::string_view name) { tryActivate(name); }
  void checkForBarEvents(std::size_t openEntryPoints);
  void checkForDoubleEvent();
  /// Takes the distance of the farthest own piece from bearing off.
  void checkForLastPiecesEvents(std::int32_t position);
  void countRolls();

  bool isDoubleEventEnabled() const { return double_->enabled && !double_->occured; }
  bool isActiveEvent() const { return getActiveEventState() != nullptr; }
  bool isAcceptedEvent() const;
  Ref<InGameBettingState> getActiveEventState() const;
  /// Withdraws the offer, and raises nothing.
  void deactivate() { states_.deactivate(); }

  // Called after an own roll.
  void checkDices(const Dices& dices, bool canMoveFromBar);
  void checkDicesForDouble(const Dices& dices);

 private:
  void tryActivate(std::string_view name);
  void onBettingAccept(const InGameBettingEvent& answer);
  void onBettingCancel(const InGameBettingEvent& answer);

  InGameBettingStates states_;
  const Ref<InGameBettingState> double_ = states_.find(InGameBettingStates::DOUBLE);
  std::int32_t rolls_ = 0;  // own ones, since "double" was last tried
};

}  // namespace bg
