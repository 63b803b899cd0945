/*
 * Takes a double from the offer to its answer. Offers and answers are first stored as entries, and
 * the cube, the turn and the popups follow in the got methods once an entry has been admitted. The
 * turn goes to the answerer for the reply and returns to the offerer on acceptance, so who is on
 * turn tells the two apart.
 */
#include "match/doubling/doubling.h"

#include "app/helpers/i18n.h"
#include "app/services/kont_agent.h"
#include "config/static_config.h"
#include "match/board/board_container.h"
#include "match/board/prompts/black_popup.h"
#include "match/board/prompts/double_popup.h"
#include "match/board/prompts/warning_popup.h"
#include "match/bot/bot_player.h"
#include "match/controller/bg_game.h"
#include "match/controller/entry_event.h"
#include "match/controller/game_play.h"
#include "match/controller/side_bets.h"
#include "match/doubling/double_prompt.h"
#include "popups/popup_manager.h"

namespace bg {

Doubling::Doubling(BGGame& game) : game_(game) {}

Doubling::~Doubling() = default;

void Doubling::matchStarted() {
  doubleCube_ = 1;
  // Without this setting hint_ stays null, which the hint methods below take as nothing to do.
  if (!StaticConfig->config->double_prompt) return;
  hint_ = make<DoublePrompt>(Callback<>(this, &Doubling::dropHint));
}

void Doubling::onBoardOffer(const DoubleEvent& event) {
  offerDouble(event.doubleCube);
}

void Doubling::onDeveloperOffer() {
  offerDouble(controller_->score());
}

void Doubling::offerDouble(std::int32_t value) {
  // Doubling is possible only before the roll of the turn.
  if (!game_.isGameInProgress || game_.turn_.hasRolled) return;
  game_.doStore(MatchKey::OFFER_DOUBLE, value);
  closeHint();
  if (game_.sideBets_) game_.sideBets_->closeOffer();
  KontAgent::trackEvent("Double", "button clicked");
}

void Doubling::gotOffer(const EntryEvent& entry) {
  // The offerer is still on turn here. After setTurn, isMyTurn means that this player has to
  // answer.
  const std::int32_t offered = game_.players().other(game_.referee_.playerOnTurn());
  game_.setTurn(offered, BGGame::TurnFor::AnsweringDouble);
  doubleCube_ = entry.value.as<std::int32_t>();
  GamePlay::log(game_.isMyTurn() ? "op offer double x" : "I offer double x", doubleCube_);
  if (game_.isMyTurn()) return askPlayer();
  game_.popups_->showPopup(make<BlackPopup>(I18n::getVar("Asking to double...")));
  if (offered == MatchPlayers::BOT) game_.bot_->considerDouble();
}

// This popup and the warning can lead back to each other as often as the player likes; nothing is
// stored until one of them sends an answer.
void Doubling::askPlayer() {
  game_.popups_->showPopup(
      make<DoublePopup>(DoublePopup::DoubleFunc(this, &Doubling::sendAcceptDouble), doubleCube_,
                        Callback<>(this, &Doubling::warnPlayer)));
}

void Doubling::warnPlayer() {
  game_.popups_->showPopup(make<WarningPopup>(Callback<>(this, &Doubling::sendRejectDouble),
                                              Callback<>(this, &Doubling::askPlayer)));
}

Ref<Button> Doubling::acceptButton() const {
  const Ref<DoublePopup> popup = game_.popups_->getCurrentPopup().as<DoublePopup>();
  return popup ? popup->doubleBtn() : nullptr;
}

void Doubling::sendAcceptDouble(const Text& type, std::int32_t value) {
  game_.popups_->clear();
  game_.doStore(type, value);
  KontAgent::trackEvent("Double", "double button accepted");
}

void Doubling::sendRejectDouble() {
  game_.popups_->clear();
  game_.doStore(MatchKey::REJECT, MatchKey::REJECT_VALUE);
}

/// The acceptor owns the cube now, so the offerer cannot double again and rolls at once.
void Doubling::gotAcceptance(const EntryEvent& entry) {
  // Read while the answerer is still on turn; after setTurn the same call would speak of the
  // offerer.
  const bool isMine = game_.isMyTurn();
  const auto value = entry.value.as<std::int32_t>();
  game_.popups_->clear();
  game_.setTurn(game_.players().other(game_.referee_.playerOnTurn()));
  game_.board_->setDoublingCube(isMine ? DoublingCube::DOWN : DoublingCube::UP, value);
  GamePlay::log(isMine ? "I" : "op", " accepted ", entry.key, " x", value);
  // The offerer is on turn again. This client rolls for the player, and against the bot for the
  // bot as well.
  if (game_.isMyTurn() || game_.players().isSinglePlayer) game_.autoRollDice();
}

void Doubling::gotRejection() {
  game_.popups_->clear();
  // The answerer is on turn, so other() gives endMatch the offerer.
  game_.endMatch(game_.players().other(game_.referee_.playerOnTurn()));
  GamePlay::log(game_.isMyTurn() ? "I" : "op", " rejected double offer");
}

void Doubling::tryToShowDoublePrompt() {
  const Ref<BoardContainer>& board = game_.board_;
  const bool isFirstDouble = board->doublingCube()->getSide() == DoublingCube::CENTER;
  // Turns that fail here are not counted by the hint, since checkEnabling adds one with each call.
  // For the same reason this must not run twice in a turn.
  if (!hint_ || !board->canDouble() || !isFirstDouble) return;
  const PlayerColor mine = game_.players().myColor();
  hint_->checkEnabling(game_.logic_->getPlayerScore(mine),
                       game_.logic_->getPlayerScore(mine.oppositeColor()));
  if (hint_->isEnabled() && !hint_->isActive()) hint_->show(*board->doubleBtn());
}

void Doubling::closeHint() {
  // A hint that has not been shown yet is kept and goes on counting turns.
  if (hint_ && hint_->isActive()) dropHint();
}

void Doubling::dropHint() {
  // The bubble's own close button can lead here. Moving the reference out empties hint_ first, yet
  // keeps the prompt alive until hide has returned.
  if (hint_) std::exchange(hint_, nullptr)->hide();
}

}  // namespace bg
