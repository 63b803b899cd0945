#pragma once

#include "runtime/sound/sound.h"
#include "runtime/tween/frame_clock.h"

namespace bg {

/// One registered sound and its latest playback.
class NamedSound final : public Object {
 public:
  explicit NamedSound(Ref<Recording> recording) : recording_(std::move(recording)) {}

  /// Throws an Error when the sound cannot be decoded.
  void play(Playback::Wishes wishes);
  void stop();
  void fadeOut(double seconds);

  void setVolume(double volume);
  void mute(bool isMuted);

 private:
  void apply();

  const Ref<Recording> recording_;
  Weak<Playback> playback_;  // gone once it has ended or was stopped
  double volume_ = 1;        // as requested, or less during a fade
  bool isMuted_ = false;
  Pending fade_;
};

}  // namespace bg
