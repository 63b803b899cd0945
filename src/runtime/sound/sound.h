#pragma once

#include "runtime/core/event.h"
#include "runtime/sound/recording.h"
#include "runtime/world/timer.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace bg {

class SoundStream;
class Speakers;
class Voice;

/// One time that a recording is played.
class Playback final : public EventDispatcher {
 public:
  /// It has come to its end by itself.
  static constexpr const char* COMPLETE = "soundComplete";

  struct Wishes {
    double volume = 1;         ///< 1 is as recorded, more is louder
    std::int64_t start = 0;    ///< milliseconds into the recording, in each round
    std::int32_t repeats = 0;  ///< more rounds after the first
  };
  Playback(Ref<Recording> recording, const Wishes& wishes)
      : recording_(std::move(recording)), wishes_(wishes) {}

  double volume() const { return wishes_.volume; }
  void setVolume(double volume);
  void stop();

 private:
  void created() override;
  void loaded();
  void begin();
  void end();

  Ref<Recording> recording_;  // null once it was stopped
  Wishes wishes_;
  Ref<Timer> end_;
  std::shared_ptr<Voice> voice_;  // null where nobody listens
};

/// What the player hears: any number of recordings at once. The device opens with the first of
/// them. Without a window or a device they run in silence, and end when they should.
class Sound final : public Object {
 public:
  Sound();
  ~Sound() override;

  /// An Error when it cannot be decoded. One that is still to arrive plays as soon as it has.
  Ref<Playback> play(const Ref<Recording>& recording, const Playback::Wishes& wishes = {});

  /// What sounds now, and what will as soon as it has arrived.
  const std::vector<Ref<Playback>>& playing() const { return running_; }

  /// Of everything together, from 0 to 1.
  double volume() const { return volume_; }
  void setVolume(double volume);

 private:
  friend class Playback;
  std::shared_ptr<Voice> send(SoundStream stream, double volume);
  void feed();

  double volume_ = 1;
  bool opened_ = false;
  std::unique_ptr<Speakers> speakers_;
  Ref<Timer> feeder_;
  std::vector<Ref<Playback>> running_;
};

}  // namespace bg
