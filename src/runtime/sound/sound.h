#pragma once

#include "runtime/core/event.h"
#include "runtime/sound/recording.h"
#include "runtime/world/timer.h"

#include <cstdint>
#include <future>
#include <memory>
#include <vector>

namespace bg {

class SoundStream;
class Speakers;
class Voice;

/// One playback of a recording.
class Playback final : public EventDispatcher {
 public:
  /// The playback has reached its end.
  static constexpr const char* COMPLETE = "soundComplete";

  struct Wishes {
    double volume = 1;         ///< 1 is as recorded, more is louder
    std::int64_t start = 0;    ///< the offset in milliseconds, for each repetition
    std::int32_t repeats = 0;  ///< repetitions after the first playback
  };
  Playback(Ref<Recording> recording, const Wishes& wishes)
      : recording_(std::move(recording)), wishes_(wishes) {}

  double volume() const { return wishes_.volume; }
  void setVolume(double volume);
  void stop();

 private:
  friend class Sound;
  void created() override;
  void loaded();
  void begin();
  void rejoin();
  void end();

  Ref<Recording> recording_;  // null once it was stopped
  Wishes wishes_;
  Ref<Timer> end_;
  std::int64_t begun_ = 0;
  std::shared_ptr<Voice> voice_;  // null when there is no sound device
};

/// The mixer. It opens the sound device on another thread; without a window or a device, playbacks
/// run silently and end on time. Once there is a device, or a new one for one that was lost, the
/// long ones continue on it as if they had been heard all the time.
class Sound final : public Object {
 public:
  Sound();
  ~Sound() override;

  /// Throws when the recording cannot be decoded. One that is still downloading plays when it
  /// arrives.
  Ref<Playback> play(const Ref<Recording>& recording, const Playback::Wishes& wishes = {});

  /// The current playbacks, including those that wait for their download.
  const std::vector<Ref<Playback>>& playing() const { return running_; }

  /// The master volume, from 0 to 1.
  void setVolume(double volume);

  /// While a phone's app is in the background, the device stands still and playbacks run silently:
  /// its output would drain the battery, or never come back after a phone call. The long ones are
  /// heard again afterwards.
  void pause();
  void resume();

 private:
  friend class Playback;
  std::shared_ptr<Voice> send(SoundStream stream, double volume);
  void feed();
  void disconnect();
  void reconnect();
  void open();

  double volume_ = 1;
  std::unique_ptr<Speakers> speakers_;  // null when there is no sound device
  std::int64_t lost_ = 0;               // since when there is none
  std::int64_t tried_ = 0;              // the last attempt to open it
  std::future<std::unique_ptr<Speakers>> opening_;
  bool isPaused_ = false;
  Ref<Timer> feeder_;
  std::vector<Ref<Playback>> running_;
};

}  // namespace bg
