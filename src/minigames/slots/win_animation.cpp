/*
 * Plays one clip over the reels, runs the callback after its last frame and is then ready for the
 * next.
 */
#include "minigames/slots/win_animation.h"

#include "runtime/art/art.h"

namespace bg::Slots {

WinAnimation::WinAnimation(const Callback<>& onFinished) : onFinished_(onFinished) {
  setPointerEnabled(false);
  setChildrenEnabled(false);
}

void WinAnimation::showAnimation(const Text& type) {
  if (clip_) return;
  type_ = type;
  clip_ = Art::create(type == BIG_WIN_ANIMATION ? "slots_big_win" : "slots_free_spins");
  clip_->setName(type);
  clip_->onFrame(clip_->frameCount(), {this, &WinAnimation::finish});
  add(clip_);
  clip_->playFrom(1);
}

void WinAnimation::finish() {
  // Comes before the callback: clip_ must be null by then, or showAnimation called from inside it
  // would return at once.
  dispose();
  onFinished_();
  if (!clip_) type_ = nullptr;  // the callback may have started the next one
}

void WinAnimation::dispose() {
  if (clip_) clip_->stop();
  clip_ = nullptr;
  removeAll();
}

}  // namespace bg::Slots
