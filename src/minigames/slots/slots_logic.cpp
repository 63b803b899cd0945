/*
 * Runs a spin from the click to the next spin. doSpin starts the reels and sends the request,
 * gotResult hands the symbols to the reels, and onWheelStopped presents the outcome once they
 * stand. What follows depends on that outcome: after a plain loss the next spin may start at once,
 * after a win it waits for the callbacks of the line replay or the win animation. These paths meet
 * in tryToDoSpin, which continues an auto-spin run or plays a free spin. The bet itself lives in
 * the view, and isSpinning_ keeps it from changing between request and result.
 */
#include "minigames/slots/slots_logic.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/services/cookie.h"
#include "app/services/factory.h"
#include "app/services/kont_agent.h"
#include "app/services/social_event.h"
#include "app/shell.h"
#include "app/sounds/sound_manager.h"
#include "framework/records/from_json.h"
#include "minigames/common/wins_in_row_message.h"
#include "minigames/slots/slots_view.h"

#include <set>
#include <string>
#include <utility>

namespace bg::Slots {

namespace {

void trackSlots(const Text& action, double value = 0) {
  KontAgent::trackEvent("Slots", action, "", value);
}

void publish(void (ISocial::*story)()) {
  if (Environment::isMirvo()) return;
  (social().get()->*story)();
  service()->trackEvent("social", "Open Graph", ShareSource::MINI_GAMES, 1,
                        Dict{{"userId", Globals->userId}});
}

Text freeSpinsBetKey() {
  return Cookie::ofPlayer(Globals->userId, Cookie::FREE_SPINS_BET);
}

}  // namespace

SlotsLogic::SlotsLogic(SlotsView& view) : view_(view) {
  ui.onService(BGLoaderEvent::SLOTS_SPIN_RESULT, {this, &SlotsLogic::gotResult});
  ui.onService(BGLoaderEvent::SLOTS_SPIN_FAIL, {this, [this] { ui.answer().giveUp(); }});
}

// The configuration brings the count and the lines of pending free spins, but not their bet, which
// comes from the player's cookie.
void SlotsLogic::setSpinsData(const SlotsConfig& config) {
  config_ = config;
  freeSpins_.count = config.freeSpins;
  freeSpins_.lines = config.lines;
  if (config.freeSpins > 0)
    freeSpins_.bet = fromJson<std::int32_t>(Cookie::read(freeSpinsBetKey()));
}

bool SlotsLogic::isLowBallance() const {
  if (freeSpins_.count > 0) return false;
  return view_.bet().currentBet == 0 || view_.balance() < config_.minBetAbs;
}

void SlotsLogic::doSpin() {
  if (view_.isSpinDisabled() || isSpinning_) return;
  isFreeSpin_ = freeSpins_.count > 0;
  // The last free spin releases the fixed bet here, yet is still played with it: the request below
  // takes the bet from the view, which does not update it during a spin.
  if (isFreeSpin_ && --freeSpins_.count == 0) freeSpins_.bet = 0;
  isSpinning_ = true;
  result_.reset();
  view_.startSpin();
  ui.answer().begin({this, [this] { view_.reels().runOut(); }}, {.coinsAtStake = true});
  service()->spinSlots(view_.bet().linesNum, view_.bet().currentBet);
}

void SlotsLogic::gotResult(const BGLoaderEvent& reply) {
  const std::optional<SpinResultVO> result = SpinResultVO::from(reply.data);
  if (!result) return ui.answer().giveUp();
  if (!ui.answer().isWaiting()) {
    // This reply is too late for the reels. The wallet has its coins already, but not its free
    // spins.
    if (result->scattersWin == 0) return;
    // The bet and lines come from the request, as the view may hold other values by now.
    takeFreeSpins(fromJson<std::int32_t>(reply.request["bet"]),
                  fromJson<std::int32_t>(reply.request["lines"]));
    return view_.updateButtonsAfterWinning();
  }
  ui.answer().end();
  result_ = result;
  if (result->error.empty()) return view_.reels().setWheelSymbols(result->matrix);
  view_.lowBalanceAlert(true);
  view_.reels().runOut();
}

void SlotsLogic::onWheelStopped() {
  // Cleared first, because the view ignores updates of the bet and its controls during a spin.
  isSpinning_ = false;
  const bool hasLines = result_ && !result_->lines.empty();
  const bool hasFreeSpins = result_ && result_->scattersWin != 0;
  if (hasLines) {
    presentWin();
  } else {
    winsInRow_ = 0;
    view_.lockUI(false);
    trackSlots("Lose Amount", view_.bet().totalBet());
  }
  // Must precede the update below, which would otherwise clamp the bet before it is fixed for the
  // free spins and leave the new ones out of the spin label.
  if (hasFreeSpins) takeFreeSpins(view_.bet().currentBet, view_.bet().linesNum);
  view_.updateButtonsAfterWinning();

  // A failed spin does not lead to another by itself. After a win the replay or animation
  // callbacks go on from here.
  if (!result_ || hasLines || hasFreeSpins) return;
  if (isLowBallance()) return view_.lowBalanceAlert(true);
  tryToDoSpin();
}

// Needs a result with lines. The streak grows by one per spin, however many lines won, and each
// sound plays at most once: two small wins and a big one give one "slots_win" and one
// "slots_big_win".
void SlotsLogic::presentWin() {
  ++winsInRow_;
  view_.updateWinState(result_->winSum);
  std::set<std::string_view> playedSounds;
  for (const WinningLine& line : result_->lines) {
    if (line.isBigWin()) view_.winAnimation().showAnimation(WinAnimation::BIG_WIN_ANIMATION);
    view_.reels().showWin(line);
    const char* sound = line.isBigWin() ? "slots_big_win" : "slots_win";
    if (view_.isOpened() && playedSounds.insert(sound).second) {
      SoundManager::instance()->playSoundSfx(sound);
    }
    publish(line.isBigWin() ? &ISocial::shareSlotsBigWin : &ISocial::shareSlotsWin);
    trackSlots("Symbol " + std::to_string(line.id));
  }
  trackSlots("Win Amount", result_->winSum);
  if (!isFreeSpin_) return;
  publish(&ISocial::shareSlotsFreeSpins);
  trackSlots("Win amount Free Spins", result_->winSum);
}

void SlotsLogic::takeFreeSpins(std::int32_t bet, std::int32_t lines) {
  freeSpins_.count += config_.scatters;
  view_.winAnimation().showAnimation(WinAnimation::FREE_SPINS_ANIMATION);
  trackSlots("Number of Free Spins", config_.scatters);
  // Free spins won during free spins only add to the count; the bet and lines of the first win
  // stay until the last one is used.
  if (freeSpins_.bet != 0) return;
  freeSpins_.bet = bet;
  freeSpins_.lines = lines;
  Cookie::write(freeSpinsBetKey(), bet);
}

void SlotsLogic::onLineReplayed() {
  view_.lockUI(false);
  // Unlocking enables the bet and line buttons regardless of the limits, so they are narrowed
  // again here.
  view_.updateState();
  if (WinsInRowMessage::isDue(winsInRow_, config_.publishWinInRow)) {
    view_.showWinsInRow(std::exchange(winsInRow_, 0));
  }
  // If the message has just opened, spins are disabled: an auto-spin run pauses itself here, and
  // closing the message resumes it.
  tryToDoSpin();
}

// With scatters, the end of the big-win animation brings on the free-spins one; the type check
// keeps the latter from restarting itself. If the line replay has already started a spin, the
// check of isSpinning_ stops a second start.
void SlotsLogic::onWinAnimationFinished() {
  if (!result_) return;
  WinAnimation& animation = view_.winAnimation();
  if (result_->scatters <= 0) {
    if (result_->scattersWin > 0) tryToDoSpin();
  } else if (animation.curAnimationType() == WinAnimation::BIG_WIN_ANIMATION) {
    animation.showAnimation(WinAnimation::FREE_SPINS_ANIMATION);
  }
}

void SlotsLogic::onWinInRowMessageComplete() {
  autoSpinsPaused_ = false;
  tryToDoSpin();
}

// A running auto-spin run comes first and counts free spins among its steps. While it is paused,
// free spins are still played.
void SlotsLogic::tryToDoSpin() {
  if (autoSpinsActive_ && !autoSpinsPaused_) return doAutoSpin();
  if (freeSpins_.count > 0) doSpin();
}

void SlotsLogic::onAutoSpinClick() {
  // Reads the old autoSpinsActive_, so it must precede the next line: the first click starts, the
  // second pauses, the third resumes.
  autoSpinsPaused_ = autoSpinsActive_ && !autoSpinsPaused_;
  autoSpinsActive_ = true;
  if (!autoSpinsPaused_) doAutoSpin();
}

// Ends the run on the call after its last step: with autoSpins at 10, steps 1 to 10 spin and the
// next call resets. A pause is decided before the step is counted, so none is lost.
void SlotsLogic::doAutoSpin() {
  if (isSpinning_) return;
  if (curAutoSpinStep_ >= config_.autoSpins) return endAutoSpins();
  if (view_.isSpinDisabled() || mustKeepCoins()) {
    autoSpinsPaused_ = true;
    return;
  }
  view_.updateAutoSpinButton(++curAutoSpinStep_);
  doSpin();
}

/// A run goes on unseen behind the search for an opponent, and would bet the stake of the match.
bool SlotsLogic::mustKeepCoins() const {
  return freeSpins_.count == 0 && Shell::instance()->isStakePending();
}

void SlotsLogic::endAutoSpins() {
  autoSpinsActive_ = autoSpinsPaused_ = false;
  curAutoSpinStep_ = 0;
  view_.resetAutoSpinsButton();
}

}  // namespace bg::Slots
