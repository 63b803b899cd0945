#include "match/board/timed_playback.h"

#include "app/helpers/static_gui.h"
#include "runtime/display/stage.h"
#include "runtime/world/world.h"

namespace bg {

void TimedPlayback::play(const Ref<Clip>& clip, const Callback<>& onStep) {
  clip_ = clip;
  onStep_ = onStep;
  oldTime_ = World::now();
  clip->stopAt(1);
  World::current().stage().listen(DisplayEvent::FRAME, {this, &TimedPlayback::tick});
}

void TimedPlayback::stop() {
  clip_ = nullptr;
  World::current().stage().unlisten(DisplayEvent::FRAME, {this, &TimedPlayback::tick});
}

void TimedPlayback::tick() {
  const Ref<Clip> clip = clip_;
  if (!clip) return;
  const std::int64_t now = World::now();
  const std::int32_t frame = StaticGUI::getCurAnimFrame(clip, now, oldTime_);
  // The time of an early tick is kept, or ticks less than 30 ms apart would never move the clip.
  if (frame != clip->frame()) oldTime_ = now;
  clip->stopAt(frame);
  if (frame == clip->frameCount()) stop();
  onStep_();
}

}  // namespace bg
