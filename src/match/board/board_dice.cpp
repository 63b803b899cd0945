/*
 * Carries a roll from the cup to the resting dice. `roll` installs waiting art, then either shakes
 * the roller's cup, which calls `throwDice` at a set frame, or calls `throwDice` directly; that
 * starts the dice, which call back once they stop. `isInCup_` joins the two halves: `roll` sets
 * it, `throwDice` takes it, and `reset` clears it to drop a throw still to come. Each side needs
 * art from `setColor` or `setDice` before its first roll.
 */
#include "match/board/board_dice.h"

#include "app/edition/environment.h"
#include "app/helpers/animation.h"
#include "app/services/kont_agent.h"
#include "app/sounds/sound_manager.h"
#include "match/board/board_container.h"
#include "runtime/tween/delayed_call.h"

#include <algorithm>
#include <utility>

namespace bg {

namespace {

constexpr double BOARD_CENTER_SHIFT_X = 700;  // from the board's centre to a cup
constexpr double CUP_MOBILE_SHIFT_X = 100;
constexpr std::int32_t CUP_THROW_FRAME = 21;
constexpr double CUP_VOLUME = 3;

}  // namespace

void BoardDice::Side::setDice(const Ref<Clip>& art, std::int32_t id) {
  pendingDice_ = art;
  diceId_ = id;
}

void BoardDice::Side::setCup(const Ref<Clip>& art, std::int32_t id) {
  cup_ = art;
  cupId_ = id;
}

void BoardDice::Side::installPendingArt() {
  // Emptying `pendingDice_` installs the art once; later rolls keep the dice they have.
  if (pendingDice_) dice->setAsset(std::exchange(pendingDice_, nullptr));
}

BoardDice::BoardDice() {
  mine.dice->isMine = true;
  mine.dice->setName("game.myDice");
  mine.dice->moveTo(14, -19);
  opponents.dice->setName("game.opDice");
  opponents.dice->moveTo(-15, -19);
  opponents.dice->setScaleX(-1);
  diceLayer->add(mine.dice);
  diceLayer->add(opponents.dice);
  cupsLayer->setPointerEnabled(false);
  cupsLayer->setChildrenEnabled(false);
  reset();
}

void BoardDice::setColor(bool isWhite) {
  mine.isWhite_ = isWhite;
  opponents.isWhite_ = !isWhite;
  // This replaces dice set earlier, so item dice must be set after the colour.
  mine.setStandardDice();
  opponents.setStandardDice();
}

void BoardDice::roll(bool isMine, const Ref<const CurrMove>& move, const Callback<>& onComplete) {
  isMyRoll_ = isMine;
  move_ = move;
  onComplete_ = onComplete;
  side(!isMine).dice->setVisible(false);
  mine.installPendingArt();
  opponents.installPendingArt();
  cupsLayer->removeAll();

  // Must be set before the cup or the direct throw below, because `throwDice` does nothing without
  // it.
  isInCup_ = true;
  const Side& roller = side(isMine);
  if (roller.cup_) {
    shakeCup(roller.cup_);
    onItemUsed(roller.cupId_, isMine);
  }
  if (isMine) KontAgent::trackEvent("Install", "Match", "ClickRoll");
  if (!roller.cup_) throwDice();
}

void BoardDice::shakeCup(const Ref<Clip>& cup) {
  // 134 + 700 puts the player's cup at x 834, or 734 on mobile; the opponent's is mirrored at -834
  // or -734.
  const double distance = BoardContainer::BOARD_CENTER_X + BOARD_CENTER_SHIFT_X -
                          (Environment::isMobile() ? CUP_MOBILE_SHIFT_X : 0);
  const double direction = isMyRoll_ ? 1 : -1;
  cup->moveTo(direction * distance, 0);
  cup->setScaleX(direction);
  cupsLayer->add(cup);
  // A cup with too few frames throws the dice at its last one.
  const Callback<> throwDice{this, &BoardDice::throwDice};
  Animation::playAndRemove(cup, {}, throwDice, std::min(CUP_THROW_FRAME, cup->frameCount()));
  cupSound_ = callAfterFrames(
      2, {this, [] { SoundManager::instance()->playSoundSfx("bg_cup_shake", CUP_VOLUME); }});
}

void BoardDice::throwDice() {
  // A cup that reaches its throw frame after `reset` ends here, and one roll cannot throw twice.
  if (!std::exchange(isInCup_, false)) return;
  const Side& roller = side(isMyRoll_);
  roller.dice->setVisible(true);
  side(!isMyRoll_).dice->setVisible(false);
  if (roller.diceId_ != NO_ITEM) onItemUsed(roller.diceId_, isMyRoll_);
  roller.dice->roll(move_, onComplete_);
}

void BoardDice::reset() {
  isInCup_ = false;
  cupsLayer->removeAll();
  for (const Ref<DiceGraphics>& dice : {mine.dice, opponents.dice}) {
    dice->stop();
    dice->setVisible(false);
  }
  diceLayer->setVisible(true);
}

void BoardDice::dispose() {
  // `reset` does not cancel a cup sound that is still waiting, so it is done here.
  stopCupSound();
  reset();
  mine.dice->dispose();
  opponents.dice->dispose();
}

}  // namespace bg
