#pragma once

#include "runtime/sound/sound_stream.h"

#include <AL/alc.h>

#include <memory>
#include <vector>

namespace bg {

/// One sound that is playing on the device.
class Voice {
 public:
  Voice(SoundStream stream, double volume);
  ~Voice();
  Voice(const Voice&) = delete;
  Voice& operator=(const Voice&) = delete;

  void setVolume(double volume);
  void stop();
  /// Plays the rest, unless that is long: after the program stood still, nobody waits for it.
  void finish();

  /// Decodes ahead of the playback; false once all has been played.
  bool feed();

 private:
  SoundStream stream_;
  unsigned source_ = 0;
  int queued_ = 0;
  bool stopped_ = false;
};

/// The sound device. One program has at most one.
class Speakers {
 public:
  /// Null when there is no device. It can take 100 ms, or much longer while a sound server starts,
  /// and may run on another thread while there are no other Speakers.
  static std::unique_ptr<Speakers> open();
  Speakers(ALCdevice* device, ALCcontext* context) : device_(device), context_(context) {}
  ~Speakers();
  Speakers(const Speakers&) = delete;
  Speakers& operator=(const Speakers&) = delete;

  /// False once the device is lost, as when the sound server ends. These Speakers stay silent then.
  bool areConnected() const;

  /// Ends all sounds and stops the output, until it is resumed.
  void pause();
  void resume();

  void setVolume(double volume);
  std::shared_ptr<Voice> play(SoundStream stream, double volume);

  /// Call it every FEED_PERIOD milliseconds until it returns that nothing is playing.
  static constexpr int FEED_PERIOD = 100;
  bool feed();

 private:
  ALCdevice* device_;
  ALCcontext* context_;
  std::vector<std::shared_ptr<Voice>> voices_;
};

}  // namespace bg
