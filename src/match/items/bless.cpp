/*
 * Loads a blessing within a time limit, plays its clip once and takes the clip off again. Success,
 * failure and time-out each reset the timer, and both ends, step and onFail, report through
 * onAnimationComplete.
 */
#include "match/items/bless.h"

#include "match/board/board_container.h"
#include "match/board/timed_playback.h"
#include "runtime/world/timer.h"

namespace bg {

namespace {
constexpr double LOAD_TIMEOUT_MILLI = 5000;
}

Bless::Bless(bool isOwn)
    : VirtualItem(ItemCategory::BLESSINGS, isOwn),
      timeout_(make<Timer>(LOAD_TIMEOUT_MILLI, 1)),
      playback_(make<TimedPlayback>()) {
  moveTo((isMine ? 1 : -1) * BoardContainer::BOARD_CENTER_X, BoardContainer::BOARD_CENTER_Y);
  timeout_->listen(Timer::COMPLETE, {this, [this] { onFail("loading is timed out"); }});
}

Bless::~Bless() = default;

void Bless::load(std::int32_t itemId, const OnLoad& onLoadHandler) {
  removeWithContent();
  // Started before the load, because an unknown id fails inside that call: onFail must have a
  // running timer to reset, or it would fire later.
  timeout_->start();
  VirtualItem::load(itemId, onLoadHandler);
}

void Bless::remove() {
  timeout_->reset();
  playback_->stop();
  VirtualItem::remove();
}

void Bless::onSuccess() {
  timeout_->reset();
  playback_->play(getContent(), {this, &Bless::step});
}

void Bless::onFail(const Text& reason) {
  timeout_->reset();
  VirtualItem::onFail(reason);
  onAnimationComplete();
}

void Bless::step() {
  if (playback_->isPlaying()) return;
  removeContent();
  onAnimationComplete();
}

}  // namespace bg
