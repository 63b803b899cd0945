/*
 * Plays the dice clip from frame 1 and uses its frames as a timetable: frame 24 puts the rolled
 * faces on the dots, and frame 27 stops the clip and reports to the caller.
 */
#include "app/widgets/dice.h"

#include "app/sounds/sound_manager.h"

#include <utility>

namespace bg {

namespace {
constexpr std::int32_t FACES_FRAME = 24;
constexpr std::int32_t LAST_FRAME = 27;
}  // namespace

Dice::Dice(const Ref<Clip>& asset) : SpriteWrapper(asset), asset_(asset) {
  asset_->stopAt(LAST_FRAME);
  asset_->onFrame(FACES_FRAME, {this, &Dice::turnUp});
  asset_->onFrame(LAST_FRAME, {this, &Dice::rest});
  setVisible(false);
}

void Dice::roll(std::int32_t biggerDice, std::int32_t smallerDice,
                const Callback<>& onDropComplete) {
  biggerDice_ = biggerDice;
  smallerDice_ = smallerDice;
  onDropComplete_ = onDropComplete;
  setVisible(true);
  asset_->playFrom(1);
  SoundManager::instance()->playSoundSfx("bg_dice_roll_1");
}

void Dice::turnUp() {
  asset_->child<Clip>("dots1")->stopAt(biggerDice_);
  asset_->child<Clip>("dots2")->stopAt(smallerDice_);
}

void Dice::rest() {
  asset_->stop();
  // The callback is emptied before it runs, so one that starts another roll() does not lose the
  // new callback.
  std::exchange(onDropComplete_, {})();
}

void Dice::dispose() {
  asset_->onFrame(FACES_FRAME, nullptr);
  asset_->onFrame(LAST_FRAME, nullptr);
  asset_->detach();
  onDropComplete_ = {};
}

}  // namespace bg
