/*
 * Listens to the clip's frames while a section plays and detects its end when a different label
 * appears. Both callbacks are cleared before they run, so a handler may start the next section or
 * register a new event.
 */
#include "app/helpers/label_animator.h"

#include "runtime/display/display_event.h"

#include <utility>

namespace bg {

void LabelAnimator::play(const Text& label, bool loop, const Callback<>& onComplete) {
  if (!asset_) return;
  current_ = label;
  loop_ = loop;
  onComplete_ = onComplete;
  playing_ = true;
  asset_->listen(DisplayEvent::FRAME, {this, &LabelAnimator::moved});
  asset_->playFrom(label);
}

void LabelAnimator::onEvent(const Text& label, const Callback<>& onEvent) {
  event_ = label;
  onEvent_ = onEvent;
}

void LabelAnimator::stop(const Text& label) {
  if (!asset_) return;
  playing_ = false;
  asset_->stop();
  asset_->unlisten(DisplayEvent::FRAME, {this, &LabelAnimator::moved});
  if (!label.isNull()) asset_->stopAt(label);
  onComplete_ = {};
}

void LabelAnimator::dispose() {
  stop();
  asset_ = nullptr;
  onEvent_ = {};
}

void LabelAnimator::moved() {
  if (asset_->label().isNull()) return;
  if (asset_->label() == event_) {
    event_ = nullptr;
    std::exchange(onEvent_, {})();
  }
  // The event handler may have disposed of the animator. Testing playing_ first avoids using an
  // asset_ that is then null.
  if (!playing_ || asset_->label() == current_) return;
  if (loop_) return asset_->playFrom(current_);
  // The clip is already past the section: at frame 12 it steps back to 11, and at frame 1 it goes
  // to its last frame.
  const std::int32_t frame = asset_->frame();  // 1 when the section is the clip's last
  // stop() clears onComplete_, so it is copied first.
  const Callback<> done = onComplete_;
  stop();
  asset_->stopAt(frame > 1 ? frame - 1 : asset_->frameCount());
  done();
}

}  // namespace bg
