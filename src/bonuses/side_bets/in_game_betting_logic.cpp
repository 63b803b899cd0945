/*
 * Decides which side bet is offered, prices it from the match bet and judges it against the dice.
 * A check before the roll leads to tryActivate, which marks a state active; the player's answer
 * then accepts or withdraws it, and checkDices raises the result and ends the offer. The events
 * carry the state object itself, so the views and the rules work on the same one.
 */
#include "bonuses/side_bets/in_game_betting_logic.h"

#include "config/locations/level.h"
#include "model/player/my_wallet.h"
#include "popups/game_screen.h"

namespace bg {

InGameBettingLogic::InGameBettingLogic(EventDispatcher& offer, const List<Value>& entries) {
  states_.setConfigValues(entries);
  offer.listen(InGameBettingEvent::ACCEPT_BETTING, {this, &InGameBettingLogic::onBettingAccept});
  offer.listen(InGameBettingEvent::CANCEL_BETTING, {this, &InGameBettingLogic::onBettingCancel});
}

std::int32_t InGameBettingLogic::currentBet() {
  const Ref<GameScreen> screen = GameScreen::current();
  // A table stake of 0 falls through to the location's minimum. Without a location the result is
  // 0, which tryActivate refuses.
  if (screen && screen->currentBet() > 0) return screen->currentBet();
  const Ref<Level>& location = Level::locations->currentLevel;
  return location ? location->minBet : 0;
}

void InGameBettingLogic::checkForBarEvents(std::size_t openEntryPoints) {
  if (openEntryPoints == 2) tryActivate(InGameBettingStates::TWO_PLACES_TO_ENTER);
  if (openEntryPoints == 1) tryActivate(InGameBettingStates::ONE_PLACE_TO_ENTER);
}

void InGameBettingLogic::checkForDoubleEvent() {
  if (!isDoubleEventEnabled() || rolls_ < DOUBLE_EVENT_ROLLS) return;
  // The count restarts even if tryActivate then turns the event down, so the next try comes eight
  // counted rolls later.
  rolls_ = 0;
  tryActivate(InGameBettingStates::DOUBLE);
}

void InGameBettingLogic::checkForLastPiecesEvents(std::int32_t position) {
  // Position 1 takes entry 0 and position 6 entry 5; other positions offer nothing.
  if (position >= 1 && position <= 6) tryActivate(InGameBettingStates::LAST_PIECES[position - 1]);
}

void InGameBettingLogic::countRolls() {
  if (isDoubleEventEnabled()) ++rolls_;
}

void InGameBettingLogic::tryActivate(std::string_view name) {
  const Ref<InGameBettingState> state = states_.find(name);
  const Ref<GameScreen> screen = GameScreen::current();
  if (!state->enabled || !screen || screen->isChangeBetRequestPending()) return;
  const std::int32_t bet = currentBet();
  // betPercent is a plain factor: a bet of 500 with 0.5 gives a stake of 250, and a balance of
  // exactly 250 is enough.
  const std::int32_t stake = wrapToInt(bet * state->betPercent);
  if (bet <= 0 || MyWallet::instance()->currentBalance() < stake) return;
  state->curGameBet = bet;
  state->betValue = stake;
  state->winValue = wrapToInt(bet * state->winPercent);
  state->active = true;
}

bool InGameBettingLogic::isAcceptedEvent() const {
  return states_.firstThatIs(&InGameBettingState::accepted) != nullptr;
}

Ref<InGameBettingState> InGameBettingLogic::getActiveEventState() const {
  return states_.firstThatIs(&InGameBettingState::active);
}

void InGameBettingLogic::onBettingAccept(const InGameBettingEvent& answer) {
  answer.state->accepted = true;
  dispatch(InGameBettingEvent(InGameBettingEvent::FINISH_BETTING, answer.state));
}

void InGameBettingLogic::onBettingCancel(const InGameBettingEvent& answer) {
  deactivate();
  dispatch(InGameBettingEvent(InGameBettingEvent::FINISH_BETTING, answer.state));
}

void InGameBettingLogic::checkDices(const Dices& dices, bool canMoveFromBar) {
  const Ref<InGameBettingState> state = getActiveEventState();
  if (!state || !isAcceptedEvent()) return;
  state->isWon = state->wins(dices, canMoveFromBar);
  // The result is raised before deactivate, so listeners get the state while its offer still
  // stands.
  dispatch(InGameBettingEvent(
      state->isWon ? InGameBettingEvent::WIN_BETTING : InGameBettingEvent::LOSE_BETTING, state));
  deactivate();
}

void InGameBettingLogic::checkDicesForDouble(const Dices& dices) {
  if (dices.isDouble()) double_->occured = true;
}

}  // namespace bg
