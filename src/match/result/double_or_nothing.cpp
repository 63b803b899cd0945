/*
 * Stages a dice duel whose outcome is given in advance. The constructor fits dice and labels to
 * the screen, and playAnimation draws two pairs of dice, orders them to suit the outcome and puts
 * both rolls and the end on timers, so the closing callback does not wait for the dice.
 */
#include "match/result/double_or_nothing.h"

#include "app/display/display_port.h"
#include "app/edition/environment.h"
#include "app/services/factory.h"
#include "app/sounds/sound_manager.h"
#include "app/widgets/dice.h"
#include "framework/texts.h"
#include "runtime/art/art.h"

#include <cmath>

namespace bg {

namespace {

// Seconds from the start of the animation.
constexpr double PLAYER_ROLLS = 0.4;
constexpr double DEALER_ROLLS = 2;
constexpr double DUEL_ENDS = 6;

constexpr double DRAWN_PORT_HEIGHT = 500;
constexpr double BAR_WIDTH_SHARE = 0.37;
/// A phone's width in relation to its height, below which GameView makes the board smaller.
constexpr double NEARLY_SQUARE = 1.49;

/// Two random dice.
struct Pair {
  std::int32_t first = General::random(1, 7);
  std::int32_t second = General::random(1, 7);
  std::int32_t sum() const { return first + second; }
};

}  // namespace

DoubleOrNothing::DoubleOrNothing(double topBarWidth)
    : ui(assets()->newDONGamePopup()),
      whiteDice_(ui.own(make<Dice>(Art::create("white_dice")))),
      redDice_(ui.own(make<Dice>(Art::create("red_dice")))) {
  add(redDice_);
  add(whiteDice_);
  add(ui.art());
  ui.hide("my_score");
  ui.hide("dealer_score");

  // Nearly square phones have much higher ports, so there the labels grow like the dice.
  const DisplayPort& port = *DisplayPort::instance();
  // A port of 700 by 500 counts as nearly square, since 700 is below 745; one of 800 by 500 does
  // not.
  const bool isNearlySquare =
      Environment::isPhone() && port.portWidth() < NEARLY_SQUARE * port.portHeight();
  if (isNearlySquare) ui.art()->setScale(port.portHeight() / DisplayPort::DEFAULT_PHONE_HEIGHT);
  const double scale =
      Environment::isAndroidPhone() || isNearlySquare ? port.portHeight() / DRAWN_PORT_HEIGHT : 1;
  // A bar of width 50 gives 18.5, cut to 18.
  const double shift = Environment::isPhone() ? std::trunc(topBarWidth * BAR_WIDTH_SHARE) : 0;
  ui.art()->setX(shift);
  whiteDice_->moveTo(14 * scale + shift, -19);
  whiteDice_->setScale(scale);
  redDice_->moveTo(-15 * scale + shift, -19);
  redDice_->setScale(scale);
  // Mirrors the red dice; it has to follow setScale, which sets both directions.
  redDice_->setScaleX(-scale);
}

void DoubleOrNothing::playAnimation(bool win, const Callback<>& onComplete) {
  Pair mine;
  Pair dealers;
  while (dealers.sum() == mine.sum()) dealers = Pair();
  // The loop has ruled out a tie, so one swap is enough. With win true, 4 for the player and 9 for
  // the dealer change places, and the player gets 9.
  if (win != (mine.sum() > dealers.sum())) std::swap(mine, dealers);

  const auto roll = [this](const Ref<Dice>& dice, Pair pair, const char* score) {
    const Callback<> showSum{this, [this, pair, score] {
                               ui.text(score, std::to_string(pair.sum()));
                               ui.show(score);
                             }};
    // Builds the roll without starting it; the sum appears when the dice call back.
    return Callback<>(this,
                      [dice, pair, showSum] { dice->roll(pair.first, pair.second, showSum); });
  };
  SoundManager::instance()->playSoundSfx("bg_drum_roll_ending");
  ui.later(PLAYER_ROLLS, roll(whiteDice_, mine, "my_score"));
  ui.later(DEALER_ROLLS, roll(redDice_, dealers, "dealer_score"));
  ui.later(DUEL_ENDS, onComplete);
}

void DoubleOrNothing::dispose() {
  ui.dispose();
  removeAll();
}

}  // namespace bg
