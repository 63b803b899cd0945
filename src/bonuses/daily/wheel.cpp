/*
 * Turns a reel by moving posY_ along the strip and copying one cell of it into the window. A spin
 * adds velocity_ to posY_ on each frame; a roll lets that go on for its delay, then hands posY_ to
 * a tween that ends on the chosen cell. Frames are followed only while the reel has a velocity and
 * is on the stage, so a spinning reel that was taken off turns again once it is added.
 */
#include "bonuses/daily/wheel.h"

#include "app/sounds/sound_manager.h"
#include "bonuses/daily/slot_sounds.h"
#include "framework/texts.h"
#include "runtime/display/picture.h"
#include "runtime/display/pixels.h"
#include "runtime/tween/tween.h"

namespace bg {

namespace {

constexpr std::int32_t FAST_VELOCITY = 30;
constexpr std::int32_t ROLL_SOUND_LOOPS = 100;
constexpr double ROLL_SECONDS = 0.5;
constexpr double OVERSHOOT = 8;

}  // namespace

Wheel::Wheel(std::int32_t id, Strip strip)
    : rollSound_(SlotSounds::ROLL[id]),
      strip_(std::move(strip)),
      window_(make<Pixels>(CELL_PIXELS, CELL_PIXELS, 0xFFFFFFFF)),
      posY_(StaticFunctions::random(0, CELL * strip_.totalItems)) {
  setName("wheel_" + std::to_string(id));
  const auto picture = make<Bitmap>(window_);
  picture->setScale(1.0 / DENSITY);
  add(picture);
  // The machine outlives its popup; an idling reel must not ask for frames meanwhile.
  listen(DisplayEvent::ADDED, {this, &Wheel::followFrames});
  listen(DisplayEvent::REMOVED, {this, &Wheel::ignoreFrames});
}

Wheel::~Wheel() = default;

void Wheel::spinFast() {
  halt();
  spin(State::SpinFast, FAST_VELOCITY);
  SoundManager::instance()->playSoundSfx(rollSound_, 1, 0, ROLL_SOUND_LOOPS);
}

void Wheel::spinSlow(std::int32_t velocity) {
  roll_.cancel();
  spin(State::SpinSlow, velocity);
}

void Wheel::spin(State state, std::int32_t velocity) {
  state_ = state;
  velocity_ = velocity;
  followFrames();
}

void Wheel::followFrames() {
  if (velocity_ != 0 && stage()) listen(DisplayEvent::FRAME, {this, &Wheel::turn});
}

void Wheel::ignoreFrames() {
  unlisten(DisplayEvent::FRAME, {this, &Wheel::turn});
}

// The remainder keeps posY_ on the strip: with 10 prizes, 990 + 30 becomes 20. The first prize
// repeated at the end hides the jump.
void Wheel::turn() {
  posY_ = (posY_ + velocity_) % (CELL * strip_.totalItems);
  draw();
}

// Leaves velocity_ alone, so a spinning reel turns until approach puts it half a cell before the
// target: for index 3 at 250, from where the tween runs past 300 and back.
void Wheel::rollTo(std::int32_t index, double delay, const Callback<>& onComplete) {
  state_ = State::RollTo;
  const auto approach = [this, index] {
    velocity_ = 0;
    ignoreFrames();
    SoundManager::instance()->stopSoundSfx(rollSound_);
    posY_ = index * CELL - CELL / 2;
  };
  const auto settled = [this, onComplete] {
    state_ = State::Idle;
    onComplete();
  };
  roll_.cancel();
  roll_ = tween<&Wheel::posY_>(this, index * CELL, ROLL_SECONDS,
                               {.delay = delay,
                                .ease = ease::backOut(OVERSHOOT),
                                .start = {this, approach},
                                .update = {this, &Wheel::draw},
                                .complete = {this, settled}});
}

void Wheel::jumpTo(std::int32_t index) {
  halt();
  posY_ = index * CELL;
  draw();
}

void Wheel::halt() {
  state_ = State::Idle;
  velocity_ = 0;
  ignoreFrames();
  roll_.cancel();
  SoundManager::instance()->stopSoundSfx(rollSound_);
}

/// The approach to the first prize starts above the strip, and wraps around to its end.
void Wheel::draw() {
  // A roll to index 0 starts at -50: with 10 prizes, (-50 + 1000) % 1000 gives 950, where the
  // window spans half of the last prize and half of the repeated first one.
  const std::int32_t length = CELL * strip_.totalItems;
  const double top = (posY_ + length) % length;
  // A settling reel is drawn sharp, as approach has set velocity_ to 0.
  const Pixels& strip = velocity_ == FAST_VELOCITY ? *strip_.blurred : *strip_.sharp;
  window_->copy(strip, {0, top * DENSITY, CELL_PIXELS, CELL_PIXELS}, {});
}

}  // namespace bg
