/*
 * Shows a draw's outcome as two counts, one after the other: first the stake runs to its double or
 * to zero, then the balance runs from its old to its new value. The buttons are set up before the
 * counting starts, so the player need not wait for it to end. Two of them call the game screen,
 * the other two raise an app event that `DonRounds` answers.
 */
#include "match/result/win_don_popup.h"

#include "app/app.h"
#include "app/services/factory.h"
#include "app/services/kont_agent.h"
#include "match/result/end_game_popup.h"
#include "match/result/result_texts.h"
#include "model/player/tokens_animation.h"
#include "runtime/data/number.h"

namespace bg {

namespace {

constexpr const char* WIN_PLAY_BTN = "buttons/play_btn";
constexpr const char* WIN_DOUBLE_BTN = "buttons/double_btn";
constexpr const char* RECOUP_BTN = "buttons/recoup_btn";

// The places of a button in art that has a recoup button, in the units of its row.
constexpr double BESIDE_RECOUP_X = 2;
constexpr double ALONE_X = -85;

}  // namespace

WinDONPopup::WinDONPopup(const Ref<GameScreen>& game, const DONData& data)
    : Popup(assets()->newDONResultPopup()), game_(game), data_(data) {}

void WinDONPopup::init() {
  ui.text("result_txt", data_.win ? "You Won" : "You Lost");
  ui.show("rays", data_.win);
  if (!data_.win) ui.get<TextField>("win_txt")->setFormat({.colour = LOST_AMOUNT_COLOUR});
  EndGamePopup::playCueSound(data_.win);
  addButtons();
  showAmount(data_.bet);
  ui.text("balance_txt", balanceText(data_.prevWalletBalance));
  // A stake of 500 counts to 1,000 on a win and to 0 on a loss. The factor 2.0 makes the product a
  // real, so the doubling itself cannot overflow 32 bits before `wrapToInt` converts it.
  TokensAnimation::addAnimation(this, {.from = data_.bet,
                                       .to = data_.win ? wrapToInt(2.0 * data_.bet) : 0,
                                       .onUpdate = {this, &WinDONPopup::showAmount},
                                       .onComplete = {this, &WinDONPopup::countBalance}});
}

void WinDONPopup::addButtons() {
  ui.button("close_btn", "winDonPopup.closeBtn", {this, &WinDONPopup::close});
  const Ref<Button> again =
      ui.button(WIN_DOUBLE_BTN, "winDonPopup.doubleBtn", I18n::getVar("Double Again!"),
                {this, &WinDONPopup::doubleAgain});
  const Ref<Button> play =
      ui.button(WIN_PLAY_BTN, "winDonPopup.playAgainBtn", I18n::getVar("Play New Opponent"),
                {this, &WinDONPopup::playNewOpponent});
  // They lie where the draw was started, and the player may have been tapping there since.
  ui.hide(data_.win ? WIN_PLAY_BTN : WIN_DOUBLE_BTN);
  // The winner gets the double button and the loser the new-opponent button, so one of the two
  // stays hidden.
  showOnceCalm(data_.win ? WIN_DOUBLE_BTN : WIN_PLAY_BTN);
  // Art without a recoup button keeps its own layout: the moves below are only for art that has
  // one.
  if (!ui.has(RECOUP_BTN)) return;

  ui.button(RECOUP_BTN, "winDonPopup.recoupBtn", I18n::getVar("Recoup Your Loss"),
            {this, &WinDONPopup::recoup});
  ui.hide(RECOUP_BTN);
  if (data_.isWithRecoup()) showOnceCalm(RECOUP_BTN);
  again->setX(ALONE_X);
  // The play button makes room only if recoup is offered: x is 2 beside it and -85 without it.
  play->setX(data_.isWithRecoup() ? BESIDE_RECOUP_X : ALONE_X);
}

void WinDONPopup::showAmount(std::int32_t amount) {
  // The plus sign stays while a lost stake counts down, and `amountText` drops it at zero: "+$500"
  // ends as "$0".
  ui.text("win_txt", amountText("+", amount));
}

void WinDONPopup::countBalance() {
  const auto show = [this](std::int32_t coins) { ui.text("balance_txt", balanceText(coins)); };
  TokensAnimation::addAnimation(
      this, {.from = data_.prevWalletBalance, .to = data_.walletBalance, .onUpdate = {this, show}});
}

void WinDONPopup::doubleAgain() {
  // Unlike the other three handlers, this one leaves the popup in place.
  game_.lock()->playDoubleOrNothing();
}

void WinDONPopup::playNewOpponent() {
  game_.lock()->playAgain();
  KontAgent::trackEvent("Click Find New Opponent", "From DON Message");
  removeMyself();
}

void WinDONPopup::close() {
  // With false, `DonRounds` reports that it is done; with true, as in `recoup`, it opens the
  // recoup offer instead.
  App::dispatchEvent(AppEvent::CLOSE_WIN_DON, Dict{{"recoup", false}});
  removeMyself();
}

void WinDONPopup::recoup() {
  App::dispatchEvent(AppEvent::CLOSE_WIN_DON, Dict{{"recoup", true}});
  KontAgent::trackEvent("Recoup loss button", "Click");
  removeMyself();
}

void WinDONPopup::dispose() {
  Popup::dispose();
  // The counts call back into this popup, so they must not outlive it.
  TokensAnimation::removeAll(this);
}

}  // namespace bg
