/*
 * Fills the offer art with one event's stake and prize, and turns the player's choice into one of
 * four callbacks. The popup does not remove itself on an answer; that is left to the owner behind
 * the callbacks. Ticking the box changes local state, which Bet & Roll and Just Roll save, while
 * the close button leaves the saved setting alone.
 */
#include "bonuses/side_bets/in_game_betting_offer_popup.h"

#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/factory.h"
#include "bonuses/side_bets/betting_options.h"
#include "model/player/my_wallet.h"

namespace bg {

using BettingOptions::track;

// The stake is copied, so the balance check at the tap does not need the state object any more.
InGameBettingOfferPopup::InGameBettingOfferPopup(const InGameBettingState& state, Answers answers)
    : betValue_(state.betValue), answers_(std::move(answers)), ui(assets()->newIGBOfferPopup()) {
  add(ui.art());
  ui.text("title_text", I18n::getVar(state.text));
  ui.text("bet_text", I18n::getVar("Bet:"));
  ui.text("win_text", I18n::getVar("Win:"));
  ui.text("bet_value_text", "$" + StaticGUI::commaNum(state.betValue));
  ui.text("win_value_text", "$" + StaticGUI::commaNum(state.winValue));
  ui.text("hint_text", I18n::getVar("Save Time: skip the button, show the popup"));
  ui.button("close_btn", "IGBOfferPopup.closeBtn", {this, &InGameBettingOfferPopup::close});
  ui.button("betandroll_btn", "IGBOfferPopup.betAndRollBtn", I18n::getVar("Bet & Roll"),
            {this, &InGameBettingOfferPopup::betAndRoll});
  ui.button("roll_btn", "IGBOfferPopup.rollBtn", I18n::getVar("Just Roll"),
            {this, &InGameBettingOfferPopup::justRoll});
  ui.get("checkbox")->setHandCursor(true);
  ui.on(ui.get("checkbox"), PointerEvent::CLICK, {this, &InGameBettingOfferPopup::toggleBox});
  setTicked(BettingOptions::skipsButton());
}

void InGameBettingOfferPopup::setTicked(bool isTicked) {
  isTicked_ = isTicked;
  // Frame 1 of the box is the empty one, frame 2 the ticked one.
  ui.get<Clip>("checkbox")->stopAt(isTicked ? 2 : 1);
}

void InGameBettingOfferPopup::toggleBox() {
  setTicked(!isTicked_);
  track("Checkbox", isTicked_ ? "Check" : "Uncheck");
}

/// The first bet of a run turns the skip setting on; after that the player's choice stands.
void InGameBettingOfferPopup::betAndRoll() {
  if (!Globals->isUncheckedIGB && !isTicked_) {
    Globals->isUncheckedIGB = true;
    // Going through toggleBox tracks this automatic tick like a tap, and the save below then
    // stores it.
    toggleBox();
  }
  BettingOptions::saveSkipsButton(isTicked_);
  // The balance is read again here because it may have changed since the offer was made.
  const bool canPay = MyWallet::instance()->currentBalance() >= betValue_;
  // The callback may dispose this popup, so the lines after it use no members. justRoll and close
  // keep the same order.
  canPay ? answers_.onAccept() : answers_.onNotEnoughCoins();
  service()->traceBetAndRollEvent();
  track("Click", "BetnRoll");
  track("Click", "Bet & Roll");
}

void InGameBettingOfferPopup::justRoll() {
  BettingOptions::saveSkipsButton(isTicked_);
  answers_.onCancel();
  track("Click", "Roll");
  track("Click", "Just Roll");
}

void InGameBettingOfferPopup::close() {
  answers_.onClose();
  track("Click", "Exit popup button");
}

void InGameBettingOfferPopup::dispose() {
  ui.dispose();
  detach();
}

}  // namespace bg
