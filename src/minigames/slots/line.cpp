/*
 * Alternates a line's clip between being lit and being replayed: its last frame calls hold, which
 * waits three seconds, and replay then starts it from frame 1 again, until stopAnimation cancels
 * the wait.
 */
#include "minigames/slots/line.h"

namespace bg::Slots {

Line::Line(const Ref<Container>& clip, const Callback<>& onReplay)
    : clip_(clip), mcLine_(clip->child<Clip>("mcLine")), onReplay_(onReplay) {
  mcLine_->onFrame(mcLine_->frameCount(), {this, &Line::hold});
  stopAnimation();
}

void Line::showAnimation() {
  clip_->setVisible(true);
  mcLine_->stopAt(mcLine_->frameCount());
  hold();
}

void Line::hold() {
  mcLine_->stop();
  timer_.cancel();
  timer_ = callLater(ANIMATION_DELAY / 1000, {this, &Line::replay});
}

void Line::replay() {
  mcLine_->playFrom(1);
  onReplay_();
}

void Line::stopAnimation() {
  timer_.cancel();
  mcLine_->stopAt(1);
  clip_->setVisible(false);
}

}  // namespace bg::Slots
