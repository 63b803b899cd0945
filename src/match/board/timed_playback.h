#pragma once

#include "runtime/display/clip.h"

#include <cstdint>

namespace bg {

/// Plays a clip once by elapsed time, one frame for each 30 ms. Unlike `Animation`, it can be
/// stopped, and it leaves the clip on the display.
class TimedPlayback final : public Object {
 public:
  /// Starts at frame 1. `onStep` is called after each step; the last frame ends the playback first.
  void play(const Ref<Clip>& clip, const Callback<>& onStep);
  void stop();
  bool isPlaying() const { return clip_ != nullptr; }

 private:
  void tick();

  Ref<Clip> clip_;
  Callback<> onStep_;
  std::int64_t oldTime_ = 0;
};

}  // namespace bg
