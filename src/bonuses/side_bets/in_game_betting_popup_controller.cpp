/*
 * Manages the views around the Roll button: the lucky button opens and closes the offer popup, an
 * answer removes both and is raised as an event, and a judged bet brings up a result popup. state_
 * holds the event on offer from showLuckyButton until answer passes it on, and showOfferPopup
 * needs it set. Opening the offer hides the Roll button; backToRollButton shows it again, while
 * closeOfferPopup alone does not.
 */
#include "bonuses/side_bets/in_game_betting_popup_controller.h"

#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "bonuses/side_bets/betting_options.h"
#include "bonuses/side_bets/in_game_betting_lucky_button.h"
#include "bonuses/side_bets/in_game_betting_offer_popup.h"
#include "bonuses/side_bets/in_game_betting_result_popups.h"
#include "popups/popup_manager.h"
#include "popups/popup_type.h"

#include <utility>

namespace bg {

namespace {

using Controller = InGameBettingPopupController;

constexpr double WIN_POPUP_SHIFT = 90;
/// The match's popup layer is enlarged with the board, and the general art is drawn for the port.
constexpr double NOTICE_SCALE = 0.55;
/// At full size the offer would hide the pip counts, and reach under an open mini-game panel.
constexpr double OFFER_SCALE = 0.7;

void trackDisplay() {
  BettingOptions::track("Display", "");
  BettingOptions::track("Display", "Popup");
}

}  // namespace

InGameBettingPopupController::InGameBettingPopupController(const Ref<PopupManager>& popups,
                                                           const Ref<Button>& rollBtn)
    : popups_(popups),
      rollBtn_(rollBtn),
      luckyButton_(
          make<InGameBettingLuckyButton>(rollBtn, Callback<>(this, &Controller::showOfferPopup),
                                         Callback<>(this, &Controller::backToRollButton))) {}

InGameBettingPopupController::~InGameBettingPopupController() = default;

double InGameBettingPopupController::centreX() const {
  return rollBtn_->x() + rollBtn_->width() / 2;
}

// The offer.

void InGameBettingPopupController::showLuckyButton(const Ref<InGameBettingState>& state) {
  state_ = state;
  luckyButton_->show(true);
  // show(true) has just put the button in its closed state, so this flip opens it, and its
  // callback runs showOfferPopup.
  if (BettingOptions::skipsButton()) return luckyButton_->changeState();
  BettingOptions::track("Display", "Feeling Lucky button");
}

void InGameBettingPopupController::hideLuckyButton() {
  // This closes the button without its callback, so an open offer popup stays until
  // closeOfferPopup is called.
  luckyButton_->show(false);
}

void InGameBettingPopupController::showOfferPopup() {
  closeOfferPopup();
  rollBtn_->setVisible(false);
  // The close button flips the lucky button, whose own callback runs backToRollButton, so the two
  // views stay in step. A lack of coins leaves the offer in place under a notice.
  offer_ = make<InGameBettingOfferPopup>(
      *state_, InGameBettingOfferPopup::Answers{
                   .onAccept = {this, [this] { answer(InGameBettingEvent::ACCEPT_BETTING); }},
                   .onCancel = {this, [this] { answer(InGameBettingEvent::CANCEL_BETTING); }},
                   .onClose = {luckyButton_, &InGameBettingLuckyButton::changeState},
                   .onNotEnoughCoins = {this, &Controller::showNotEnoughCoins}});
  offer_->setScale(OFFER_SCALE);
  offer_->moveTo(centreX(), rollBtn_->y() + offer_->height() / 4);
  // Index 0 puts the offer behind the parent's other children, so the lucky button stays in front
  // of it.
  rollBtn_->parent()->addAt(offer_, 0);
  trackDisplay();
}

void InGameBettingPopupController::closeOfferPopup() {
  // The member is emptied before dispose runs, so a nested call finds nothing to close.
  if (offer_) std::exchange(offer_, nullptr)->dispose();
}

void InGameBettingPopupController::backToRollButton() {
  closeOfferPopup();
  rollBtn_->setVisible(true);
}

void InGameBettingPopupController::answer(const char* type) {
  if (!offer_) return;  // it was withdrawn while the notice showed
  hideLuckyButton();
  backToRollButton();
  // state_ is emptied before any listener runs, so an event that a listener puts on offer is not
  // wiped afterwards.
  dispatch(InGameBettingEvent(type, std::exchange(state_, nullptr)));
}

void InGameBettingPopupController::showNotEnoughCoins() {
  const Ref<Clip> art = assets()->newGeneralPopup();
  art->setScale(NOTICE_SCALE);
  // Closing the notice counts as declining the bet, just as "Just Roll" does.
  const GeneralPopupOptions notice{
      .texts = {{"txt", I18n::getVar("Sorry, you don't have enough coins")}},
      .onClose = {this, [this] { answer(InGameBettingEvent::CANCEL_BETTING); }}};
  popups_->showPopup(make<GeneralPopup>(art, notice),
                     {.background = true, .tween = true, .type = PopupType::IGB_NOT_ENOUGH_COINS});
}

// The result.

void InGameBettingPopupController::showWinPopup(const InGameBettingState& state) {
  showResult(make<InGameBettingWinPopup>(state.winValue));
}

void InGameBettingPopupController::showLosePopup() {
  showResult(make<InGameBettingLosePopup>());
}

void InGameBettingPopupController::showResult(const Ref<InGameBettingResultPopup>& popup) {
  // A result that ended on its own timer is still held here, so its dispose can run twice and has
  // to allow for that.
  if (result_) result_->dispose();
  result_ = popup;
  popup->moveTo(centreX(), rollBtn_->y() - WIN_POPUP_SHIFT);
  rollBtn_->parent()->add(popup);
  trackDisplay();
}

// An open offer is closed without raising an answer.
void InGameBettingPopupController::dispose() {
  rollBtn_->setEnabled(true);
  closeOfferPopup();
  if (result_) std::exchange(result_, nullptr)->dispose();
  state_ = nullptr;
  luckyButton_->dispose();
}

}  // namespace bg
