/*
 * Leads the player through a cooldown, a countdown or an offered button, as the last loaded stage
 * says. A click disables its button and plays the button coins, and the collect is sent only at
 * their end; its outcome comes back as collected or offerCollect. The end of a cooldown asks for
 * the stage again, whereas the end of a countdown offers the button without a request.
 */
#include "bonuses/mega/mega_bonus_logic.h"

#include "app/helpers/time_format.h"
#include "app/sounds/sound_manager.h"
#include "runtime/world/world.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace bg {

namespace {

double secondsNow() {
  return World::current().clock().date().milliseconds / 1000;
}

}  // namespace

MegaBonusLogic::MegaBonusLogic(Ref<IMegaBonusGraphics> graphics, Callback<> loadStageCallback,
                               Callback<> collectStageCallback)
    : graphics_(std::move(graphics)),
      loadStage_(std::move(loadStageCallback)),
      collectStage_(std::move(collectStageCallback)) {
  ui.on(countdown_, MegaBonusEvent::TIMER_TICK, {this, &MegaBonusLogic::tick});
  for (const char* click : {MegaBonusEvent::COLLECT_CLICK, MegaBonusEvent::MEGA_COLLECT_CLICK}) {
    ui.on(graphics_, click, {this, &MegaBonusLogic::collectClicked});
  }
  ui.on(graphics_, CoinsAnimationEvent::ANIMATION_COMPLETE,
        {this, &MegaBonusLogic::buttonCoinsRose});
}

void MegaBonusLogic::updateState(const MegaBonusData& data) {
  // A reply without a stage keeps the one known before.
  if (data.stage != 0) {
    stage_ = data.stage;
    graphics_->updateBar(stage_);
  }
  // Must come before show(true), which does nothing on a disabled view.
  graphics_->enable(data.cooldown <= 0);
  if (data.cooldown > 0) return setCooldown(data.cooldown);
  graphics_->show(true);
  // The stage may have changed since the last offer, so both buttons go and offerCollect brings
  // back the one that fits.
  graphics_->showCollectButton(false);
  graphics_->showMegaCollectButton(false);
  data.delay > 0 ? startTimer(data.delay) : offerCollect();
}

/// The extra second lets the server's cooldown end first.
void MegaBonusLogic::setCooldown(double delay) {
  // A cooldown of 12.4 seconds waits 13, and one of 12 also waits 13.
  cooldown_ = make<Timer>(std::trunc(delay + 1) * 1000, 1);
  cooldown_->listen(Timer::COMPLETE, {this, [this] { loadStage_(); }});
  cooldown_->start();
}

void MegaBonusLogic::startTimer(std::int32_t delay) {
  secondsLeft_ = delay;
  readyAt_ = secondsNow() + delay;
  countdown_->start();
  writeTime();
  graphics_->showTimer(true);
}

/// The ticks stand still while the device sleeps, and the date may be set back.
void MegaBonusLogic::tick() {
  // With 10 seconds left a tick gives at most 9, even if the date was set back by an hour, and 0
  // after a long sleep. The upper limit does not fall below 0, because a countdown starts at 1 or
  // more and is stopped once it reaches 0.
  secondsLeft_ = static_cast<std::int32_t>(
      std::clamp(std::ceil(readyAt_ - secondsNow()), 0.0, secondsLeft_ - 1.0));
  if (secondsLeft_ < 1) offerCollect();
  writeTime();
}

void MegaBonusLogic::writeTime() {
  graphics_->updateTimer(TimeFormat::formatTime(secondsLeft_));
}

// Serves the end of a countdown, a stage without a delay and a collect without success. In the
// last case the button is still disabled from the click, so it is enabled here too.
void MegaBonusLogic::offerCollect() {
  countdown_->stop();
  graphics_->showTimer(false);
  if (stage_ == MegaBonusData::MEGA_STAGE) {
    graphics_->showMegaCollectButton(true);
    graphics_->enableMegaCollectButton(true);
  } else {
    graphics_->showCollectButton(true);
    graphics_->enableCollectButton(true);
  }
}

void MegaBonusLogic::collectClicked(const MegaBonusEvent& event) {
  const bool isMega = event.type() == MegaBonusEvent::MEGA_COLLECT_CLICK;
  // Keeps a second click from starting another collect before this one is answered.
  isMega ? graphics_->enableMegaCollectButton(false) : graphics_->enableCollectButton(false);
  awaitsButtonCoins_ = true;
  graphics_->showButtonCoinsAnimation(event.button);
  SoundManager::instance()->playSoundSfx(isMega ? "success_playful_13" : "coin_magic_06");
}

void MegaBonusLogic::buttonCoinsRose() {
  // Both coin clips raise the same event. The flag is set for the button coins alone and cleared
  // here, so the end of the field coins does not send another collect.
  if (!std::exchange(awaitsButtonCoins_, false)) return;
  collectStage_();
}

void MegaBonusLogic::collected() {
  graphics_->showFieldCoinsAnimation();
  SoundManager::instance()->playSoundSfx("coin_silver_in_hands_06");
}

void MegaBonusLogic::dispose() {
  ui.dispose();
  countdown_->stop();
  cooldown_ = nullptr;
}

}  // namespace bg
