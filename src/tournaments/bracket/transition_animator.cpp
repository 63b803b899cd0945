/*
 * Plays the animation of one match as a chain of callbacks. Both lines start together, an event
 * label on the top one starts the panel's frame, and the end of the frame reports the name to the
 * caller. Unless both lines exist, the frame starts straight away.
 */
#include "tournaments/bracket/transition_animator.h"

namespace bg {

TransitionAnimator::TransitionAnimator(const Ref<Clip>& top, const Ref<Clip>& bottom,
                                       const Ref<Clip>& frame, Text name)
    : top_(make<LabelAnimator>(top)),
      bottom_(make<LabelAnimator>(bottom)),
      frame_(make<LabelAnimator>(frame)),
      name_(std::move(name)),
      hasLines_(top && bottom) {
  for (const auto& clip : {top_, bottom_, frame_}) clip->stop(MatchAnimationsEnum::BEFORE_SHOW);
}

void TransitionAnimator::play(const Callback<const Text&>& onComplete) {
  // Later calls are ignored, along with their callbacks.
  if (std::exchange(isPlaying_, true)) return;
  onComplete_ = onComplete;
  if (!hasLines_) return showFrame();
  // The listener is set before the line starts, so that the label cannot pass unnoticed. Only the
  // top line has one, which starts the frame once.
  top_->onEvent(MatchAnimationsEnum::START_NEXT_FRAME, {this, &TransitionAnimator::showFrame});
  show(top_);
  show(bottom_);
}

void TransitionAnimator::show(const Ref<LabelAnimator>& clip, const Callback<>& onShown) {
  const auto frameShown = [clip = clip.get(), onShown] {
    clip->stop(MatchAnimationsEnum::SHOWN);
    onShown();
  };
  clip->play(MatchAnimationsEnum::SHOW_FRAME, false, {clip, frameShown});
}

void TransitionAnimator::showFrame() {
  show(frame_, {this, [this] { onComplete_(name_); }});
}

void TransitionAnimator::dispose() {
  for (const auto& clip : {top_, bottom_, frame_}) clip->dispose();
}

}  // namespace bg
