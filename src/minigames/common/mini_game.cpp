/*
 * Keeps the current bet inside a range that is worked out from the balance, and shows both. A
 * wallet update recalculates the range and then goes through updateState, while a bet button or a
 * used free play goes to updateState alone, which clamps the bet before showing it. A derived
 * class has to call addEvents, or wallet changes go unnoticed.
 */
#include "minigames/common/mini_game.h"

#include "app/services/tracking.h"
#include "model/player/my_wallet.h"

#include <algorithm>

namespace bg {

MiniGame::MiniGame(const Ref<Container>& asset, const Text& idPrefix)
    : ui(asset),
      wallet_(MyWallet::instance()),
      betTxt_(ui.get<TextField>("bet_txt")),
      balanceTxt_(ui.get<TextField>("balance_txt")) {
  add(asset);
  ui.button("close_btn", idPrefix + ".closeBtn", {this, [] { MiniGamePanel::requestClose(); }});
  ui.button("buy_btn", idPrefix + ".buyBtn", MiniGamePanel::BUY_LABEL, {this, &MiniGame::buyCoins});
  ui.button("raise_bet_btn", idPrefix + ".raiseBetBtn", {this, [this] { changeBet(step_); }});
  ui.button("low_bet_btn", idPrefix + ".lowBetBtn", {this, [this] { changeBet(-step_); }});
  ui.hide("buy_btn");
}

MiniGame::~MiniGame() = default;

void MiniGame::addEvents() {
  ui.on(wallet_, MyWalletEvent::UPDATE, {this, &MiniGame::onWalletUpdate});
}

std::int32_t MiniGame::balance() const {
  return wallet_->currentBalance();
}

void MiniGame::onWalletUpdate() {
  updateBetsAndStep();
  updateState();
}

void MiniGame::changeBet(std::int32_t amount) {
  currentBet_ += amount;
  updateState();
}

void MiniGame::reduceSpin() {
  spins = std::max(spins - 1, 0);
  updateState();
}

void MiniGame::updateBetsAndStep() {
  minBet_ = MiniGamePanel::roundBet(balance() * minBetPrc);
  maxBet_ = MiniGamePanel::roundBet(balance() * maxBetPrc);
  defaultBet_ = MiniGamePanel::roundBet(balance() * defaultBetPrc);
  // The step follows the maximum bet: a balance of 1000 with fractions of 0.5 and 0.1 gives a
  // maximum of 500 and a step of 50.
  step_ = MiniGamePanel::roundBet(maxBet_ * stepPrc);
  currentBet_ = std::max(currentBet_, defaultBet_);
  actualMaxBet_ = maxBet_;
}

void MiniGame::updateState() {
  clampBet();
  betTxt_.set(spins > 0 ? MiniGamePanel::freeBetText(currentBet_, spins)
                        : MiniGamePanel::dollars(currentBet_));
  balanceTxt_.set(MiniGamePanel::dollars(balance()));
  // Free plays keep the play button unlocked whatever the balance.
  showCanBet(balance() > minBet_ || spins > 0);
}

void MiniGame::clampBet() {
  actualMaxBet_ = std::min(maxBet_, balance());
  // A bet that is no longer affordable falls to the minimum, not to the highest possible one.
  if (currentBet_ > actualMaxBet_) currentBet_ = minBet_;
  bool canRaise = false;
  bool canLower = false;
  if (spins > 0) {
    // Free plays are made at the default bet, with both bet buttons off.
    currentBet_ = defaultBet_;
  } else {
    canRaise = currentBet_ <= actualMaxBet_ - step_;
    // When no full step fits, the bet moves to the limit. With a maximum of 500 and a step of 50,
    // a raise from 430 gives 480, which becomes 500. The lower end works likewise.
    if (!canRaise) currentBet_ = actualMaxBet_;
    canLower = currentBet_ - step_ >= minBet_;
    if (!canLower) currentBet_ = minBet_;
  }
  ui.get<Button>("raise_bet_btn")->setEnabled(canRaise);
  ui.get<Button>("low_bet_btn")->setEnabled(canLower);
}

void MiniGame::showCanBet(bool canBet) {
  // Tested before the button is shown, so the event is sent when the offer appears and not on each
  // update while it stays.
  if (!canBet && !ui.get("buy_btn")->visible()) trackBoth(getName(), "Buy coins", "Display");
  ui.show("buy_btn", !canBet);
  for (const char* name : {"raise_bet_btn", "low_bet_btn", "bet_txt", "bet_bg"}) {
    ui.show(name, canBet);
  }
  balanceTxt_.setColour(canBet ? MiniGamePanel::YELLOW : MiniGamePanel::RED);
  lockPlayBtn(!canBet);
}

void MiniGame::buyCoins() {
  trackBoth(getName(), "Buy coins", "Click");
  MiniGamePanel::openCoinsStore(getPurchaseSource());
}

void MiniGame::dispose() {
  ui.dispose();
  removeAll();
}

}  // namespace bg
