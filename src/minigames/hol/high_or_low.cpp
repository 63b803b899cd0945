/*
 * Runs turns in which the player bets that a second pair of dice will be lower or higher than the
 * first. startTurn rolls the left pair, the view's GAME_STARTED unlocks the buttons, and play
 * locks them and sends the bet. gotReply checks the answer and has the right pair rolled, and
 * GAME_ENDED leads to endTurn and the next pair. Two fields hold this together: leftSum_ tells
 * which pair an answer belongs to, and isLocked_ keeps the bet still while it is set.
 */
#include "minigames/hol/high_or_low.h"

#include "app/helpers/static_gui.h"
#include "app/services/factory.h"
#include "app/services/java_script.h"
#include "app/services/kont_agent.h"
#include "app/services/mini_game_failures.h"
#include "app/services/purchase_source.h"
#include "framework/errors/my_error_handler.h"
#include "framework/records/from_json.h"
#include "minigames/common/wins_in_row_message.h"
#include "model/player/my_wallet.h"
#include "runtime/formats/json.h"
#include "runtime/world/world.h"

#include <algorithm>
#include <string>
#include <utility>

namespace bg {

namespace {

const PerWorld<Logger> highOrLowLog{"HOL", 10};

constexpr const char* HILO = PurchaseSource::MINIGAME_HILO;

/// Two dice in ascending order, whose sum lies within the limits.
List<std::int32_t> drawPair(std::int32_t minSum, std::int32_t maxSum) {
  Random& random = World::current().random();
  while (true) {
    const std::int32_t one = random.below(6) + 1;
    const std::int32_t other = random.below(6) + 1;
    // Drawing again keeps the natural odds among the allowed sums, so 7 comes three times as often
    // as 3. The limits must admit some sum from 2 to 12, or the loop never ends.
    if (one + other < minSum || one + other > maxSum) continue;
    return {std::min(one, other), std::max(one, other)};
  }
}

bool isValid(const HOLResponse& reply) {
  const auto isDie = [](std::int32_t die) { return die >= 1 && die <= 6; };
  // showReply reads two dice without checking, so a missing or short list has to fail here. The
  // list is tested for null before its size.
  return reply.dices && reply.dices.size() == 2 && std::ranges::all_of(reply.dices, isDie) &&
         (reply.result == HOL::WIN || reply.result == HOL::TIE || reply.result == HOL::LOSE);
}

Text spacedDollars(std::int32_t amount) {
  return "$ " + StaticGUI::commaNum(amount);
}

}  // namespace

HighOrLow::HighOrLow() : wallet_(MyWallet::instance()) {
  add(ui.own(view_));
  Controls& panel = view_->ui;
  panel.button("low_btn", "hol.lowBtn", {this, [this] { play(Side::Low); }});
  panel.button("high_btn", "hol.highBtn", {this, [this] { play(Side::High); }});
  panel.button("raise_bet_btn", "hol.raiseBetBtn", {this, [this] { changeBet(step_); }});
  panel.button("low_bet_btn", "hol.lowBetBtn", {this, [this] { changeBet(-step_); }});
  panel.button("close_btn", "hol.closeBtn", {this, [] { MiniGamePanel::requestClose(); }});
  panel.button("buy_btn", "hol.buyBtn", MiniGamePanel::BUY_LABEL, {this, &HighOrLow::buyCoins});
  panel.hide("buy_btn");
  // The buttons stay off until the first pair has been rolled.
  lock();

  ui.on(view_, HOLEvent::GAME_STARTED, {this, &HighOrLow::unlock});
  ui.on(view_, HOLEvent::GAME_ENDED, {this, &HighOrLow::endTurn});
  ui.on(wallet_, MyWalletEvent::UPDATE, {this, &HighOrLow::walletUpdated});
  ui.onService(BGLoaderEvent::HIGH_OR_LOW_PLAY, {this, &HighOrLow::gotReply});
  ui.onService(MiniGameFailure::HIGH_OR_LOW, {this, &HighOrLow::playFailed});
}

HighOrLow::~HighOrLow() = default;

void HighOrLow::setConfig(const Value& config) {
  readFields(config_, config);
  spins_ = config_.spins;
  // A default of 5 percent with a balance of 2000 gives 100. The limits are applied later, in
  // updateBets.
  bet_ = MiniGamePanel::cutAmount(config_.defaultBetPerc / 100 * wallet_->currentBalance());
  // While the buttons are locked this refreshes only the balance; the new bet is then clamped and
  // shown by unlock.
  walletUpdated();
}

void HighOrLow::open() {
  IMiniGame::open();
  KontAgent::trackEvent(HILO, "Display");
  // Opening the panel again keeps the pair on the table; later turns are started by endTurn.
  if (std::exchange(isFirstOpen_, false)) startTurn();
}

void HighOrLow::startTurn() {
  // Sums of 2 and 12 are left out, since nothing is lower than 2 or higher than 12 and one of the
  // two bets could not win.
  const List<std::int32_t> pair = drawPair(3, 11);
  leftSum_ = pair[0] + pair[1];
  view_->rollLeftDice(pair[1], pair[0]);
}

void HighOrLow::unlock() {
  // Cleared before updateBets, which does nothing while it is set. This also runs when a play is
  // given up, so the player can bet again on the same pair.
  isLocked_ = false;
  for (const char* button : {"low_btn", "high_btn"}) enable(button, true);
  updateBets();
}

void HighOrLow::lock() {
  isLocked_ = true;
  for (const char* button : {"low_btn", "high_btn", "raise_bet_btn", "low_bet_btn"}) {
    enable(button, false);
  }
}

void HighOrLow::enable(const char* button, bool isEnabled) {
  view_->ui.get<Button>(button)->setEnabled(isEnabled);
}

void HighOrLow::walletUpdated() {
  view_->balanceTxt.set(MiniGamePanel::dollars(wallet_->currentBalance()));
  updateBets();
}

void HighOrLow::changeBet(std::int32_t amount) {
  bet_ += amount;
  updateBets();
}

void HighOrLow::updateBets() {
  // Going on would switch the bet buttons back on and could change a bet that has already been
  // sent, so a wallet update during a play stops here.
  if (isLocked_) return;
  const std::int32_t balance = wallet_->currentBalance();
  const std::int32_t fixedMinimum = MiniGamePanel::cutAmount(config_.minBetAbs);
  const std::int32_t minimum =
      std::max(fixedMinimum, MiniGamePanel::cutAmount(config_.minBetPerc / 100 * balance));
  // Never below the minimum, as the clamp below requires. With a fixed minimum of 20 and limits of
  // 1 and 10 percent, a balance of 1000 gives 20 to 100, while a balance of 100 gives 20 to 20.
  const std::int32_t maximum =
      std::max(minimum, MiniGamePanel::cutAmount(config_.maxBetPerc / 100 * balance));
  const bool isFree = spins_ > 0;
  const bool mustBuy = !isFree && balance < minimum;
  view_->showBuy(mustBuy);
  if (mustBuy) return KontAgent::trackEvent(HILO, "Buy coins", "Display");

  // Free plays are made at the fixed minimum, whatever the player had chosen.
  bet_ = isFree ? fixedMinimum : std::clamp(bet_, minimum, maximum);
  // The step is a share of the minimum: 50 percent of 20 is 10. A share of 4 percent is cut to 0,
  // which turns both bet buttons off.
  step_ = MiniGamePanel::cutAmount(config_.stepPerc / 100 * minimum);
  showPotentialWins();
  view_->betTxt.set(isFree ? MiniGamePanel::freeBetText(bet_, spins_) : spacedDollars(bet_));
  enable("low_bet_btn", !isFree && step_ > 0 && bet_ - step_ >= minimum);
  enable("raise_bet_btn", !isFree && step_ > 0 && bet_ <= maximum - step_);
}

void HighOrLow::showPotentialWins() {
  const List<HOLPrize> prizes = config_.winPrizes ? config_.winPrizes : List<HOLPrize>::make();
  const auto prize = std::ranges::find(prizes, leftSum_, &HOLPrize::Dices);
  if (prize == prizes.end()) {
    // The configuration needs a prize for each sum from 3 to 11 that startTurn can draw; an absent
    // list counts as empty and ends here too.
    throw Error("hol, missing win prize, dices=" + std::to_string(leftSum_));
  }
  // Prizes are percentages of the bet: 150 with a bet of 20 shows 30.
  view_->lowPotentialWinTxt.set(spacedDollars(MiniGamePanel::cutAmount(prize->Lower / 100 * bet_)));
  view_->highPotentialWinTxt.set(
      spacedDollars(MiniGamePanel::cutAmount(prize->Higher / 100 * bet_)));
}

void HighOrLow::play(Side side) {
  const bool isLow = side == Side::Low;
  lock();
  // The free play stays used even if no answer comes, since unlock doesn't give it back.
  spins_ = std::max(spins_ - 1, 0);
  highOrLowLog->info("play, isLow=", isLow, ", bet=", bet_,
                     ", balance=", wallet_->currentBalance());
  ui.answer().begin({this, &HighOrLow::unlock}, {.coinsAtStake = true});
  service()->highOrLowPlay(bet_, leftSum_, isLow);

  JavaScript::call("qdr.facebook.events.publishHolPlay");
  KontAgent::trackEvent(HILO, "Bet", "", bet_);
  KontAgent::trackEvent(HILO, "Click", isLow ? "Low" : "High");
  KontAgent::trackEvent(HILO, "LeftDiceSum_" + std::to_string(leftSum_),
                        isLow ? "Click_Low" : "Click_High");
}

bool HighOrLow::isAboutThisPair(const BGLoaderEvent& answer) const {
  return fromJson<std::int32_t>(answer.request["dices"]) == leftSum_;
}

/// The play of an earlier pair may fail only now, which says nothing about this one.
void HighOrLow::playFailed(const BGLoaderEvent& failure) {
  if (isAboutThisPair(failure)) ui.answer().giveUp();
}

/// A late reply is still shown while the pair that it answers waits for a bet.
void HighOrLow::gotReply(const BGLoaderEvent& reply) {
  highOrLowLog->info("result= ", jsonText(reply.data));
  // Locked without waiting is, for example, the time while the right dice roll, and a further
  // reply is dropped then.
  const bool isOpenTurn = ui.answer().isWaiting() || !isLocked_;
  if (!isOpenTurn || !isAboutThisPair(reply)) return;
  const bool isRefused = reply.data["status"] == Value("error");
  const HOLResponse response = isRefused ? refusedAsTie() : fromJson<HOLResponse>(reply.data);
  if (!isValid(response)) return ui.answer().giveUp();
  ui.answer().end();
  // A late reply may find the buttons unlocked after the wait was given up, so they are locked
  // again for the roll.
  lock();
  view_->showBuy(false);
  showReply(response);
}

HOLResponse HighOrLow::refusedAsTie() {
  wallet_->getCoins();
  MyErrorHandler::sendReport("HOL: user doesn't have enough coins", "BugHOLNotEnoughCoins");
  // Equal limits force the right pair to the left one's sum, so the dice agree with the tie: a
  // left sum of 7 may give 3 and 4.
  return {.result = HOL::TIE, .dices = drawPair(leftSum_, leftSum_)};
}

void HighOrLow::showReply(const HOLResponse& reply) {
  const bool isWin = reply.result == HOL::WIN;
  // A tie ends the run just as a loss does, and so does a refused play.
  winsInRow_ = isWin ? winsInRow_ + 1 : 0;
  view_->rollRightDice(reply.dices[0], reply.dices[1], reply.result);
  if (isWin) JavaScript::call("qdr.facebook.events.publishHolWin", 1);
  KontAgent::trackEvent(HILO, reply.result);
  if (reply.result != HOL::TIE) {
    KontAgent::trackEvent(HILO, isWin ? "Win_Amount" : "Lose_Amount", "", reply.currentBet);
  }
}

void HighOrLow::endTurn() {
  if (!WinsInRowMessage::isDue(winsInRow_, config_.publishWinInRow)) return startTurn();
  // The next turn isn't started here. With the run back at 0, the next call of this method starts
  // it.
  view_->showWinsInRow(std::exchange(winsInRow_, 0));
}

void HighOrLow::buyCoins() {
  highOrLowLog->info("click buy");
  MiniGamePanel::openCoinsStore(HILO);
  KontAgent::trackEvent(HILO, "Buy coins", "Click");
}

void HighOrLow::dispose() {
  ui.dispose();
}

}  // namespace bg
