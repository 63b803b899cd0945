#include "runtime/sound/sound.h"

#include "runtime/sound/sound_stream.h"
#include "runtime/sound/speakers.h"
#include "runtime/world/world.h"

#include <algorithm>
#include <chrono>
#include <thread>

namespace bg {

namespace {

constexpr std::int64_t FOREVER = 100'000'000'000;  // three years

// In milliseconds. The rest of an effect is not worth hearing once its beginning was missed.
constexpr double LONGEST_EFFECT = 5000;

// Between two attempts to open the device, in milliseconds.
constexpr std::int64_t SHORTEST_WAIT = 1000;
constexpr std::int64_t LONGEST_WAIT = 60'000;

// A device usually opens within 100 ms.
constexpr std::chrono::milliseconds LONGEST_OPENING{500};

}  // namespace

void Playback::created() {
  if (recording_->file()) return begin();
  World::current().sound().running_.push_back(this);
  recording_->listen(Recording::LOADED, {this, &Playback::loaded});
  recording_->fetch();
}

void Playback::loaded() {
  std::erase(World::current().sound().running_, this);
  if (!recording_) return;
  recording_->unlisten(Recording::LOADED, {this, &Playback::loaded});
  if (recording_->file()) return begin();
  dispatch(Event(COMPLETE));
}

void Playback::begin() {
  Sound& sound = World::current().sound();
  SoundStream stream(recording_->file(), recording_->name(), wishes_.start, wishes_.repeats);
  end_ = make<Timer>(static_cast<double>(std::min(stream.milliseconds(), FOREVER)), 1);
  end_->listen(Timer::COMPLETE, {this, &Playback::end});
  end_->start();
  begun_ = World::now();
  voice_ = sound.send(std::move(stream), wishes_.volume);
  sound.running_.push_back(this);
}

void Playback::rejoin() {
  if (!end_ || end_->delay() <= LONGEST_EFFECT) return;  // without end_, it waits for its download
  SoundStream stream(recording_->file(), recording_->name(), wishes_.start, wishes_.repeats);
  stream.skip(World::now() - begun_);
  voice_ = World::current().sound().send(std::move(stream), wishes_.volume);
}

void Playback::end() {
  if (voice_) voice_->finish();
  voice_ = nullptr;
  std::erase(World::current().sound().running_, this);
  dispatch(Event(COMPLETE));
}

void Playback::setVolume(double volume) {
  wishes_.volume = volume;
  if (voice_) voice_->setVolume(volume);
}

void Playback::stop() {
  recording_ = nullptr;
  if (end_) end_->stop();
  if (voice_) voice_->stop();
  voice_ = nullptr;
  std::erase(World::current().sound().running_, this);
}

Sound& World::sound() {
  static const PerWorld<Sound> sound;
  return run([]() -> Sound& { return *sound; });
}

Sound::Sound() : feeder_(make<Timer>(Speakers::FEED_PERIOD)) {
  feeder_->listen(Timer::TICK, {this, &Sound::feed});
  if (!World::current().setup().visible) return;
  lost_ = World::now();
  open();
}

Sound::~Sound() = default;

Ref<Playback> Sound::play(const Ref<Recording>& recording, const Playback::Wishes& wishes) {
  return make<Playback>(recording, wishes);
}

void Sound::setVolume(double volume) {
  volume_ = std::clamp(volume, 0.0, 1.0);
  if (speakers_) speakers_->setVolume(volume_);
}

/// A device that is still opening has to be awaited: Android stops the program right after this.
void Sound::pause() {
  if (std::exchange(isPaused_, true)) return;
  for (const Ref<Playback>& playback : running_) playback->voice_ = nullptr;
  if (speakers_) return speakers_->pause();
  if (opening_.valid()) opening_.wait_for(LONGEST_OPENING);
  reconnect();
}

void Sound::resume() {
  if (!std::exchange(isPaused_, false) || !speakers_) return;
  speakers_->resume();
  for (const Ref<Playback>& playback : running_) playback->rejoin();
}

std::shared_ptr<Voice> Sound::send(SoundStream stream, double volume) {
  if (!World::current().setup().visible) return nullptr;
  if (!speakers_) reconnect();
  feeder_->start();
  return speakers_ && !isPaused_ ? speakers_->play(std::move(stream), volume) : nullptr;
}

void Sound::feed() {
  if (speakers_ && !speakers_->areConnected()) disconnect();
  if (!speakers_) reconnect();
  const bool isBusy = speakers_ ? speakers_->feed() : !running_.empty();
  if (!isBusy) feeder_->stop();
}

/// A device that opens but is lost at once is as good as absent.
void Sound::disconnect() {
  for (const Ref<Playback>& playback : running_) playback->voice_ = nullptr;
  speakers_ = nullptr;
  if (World::now() - tried_ > SHORTEST_WAIT) lost_ = World::now();
}

/// Tries to open the device: at once, then after 1 s and each time that its absence has doubled.
void Sound::reconnect() {
  if (!opening_.valid()) {
    if (isPaused_) return;
    const auto wait = std::clamp(tried_ - lost_, SHORTEST_WAIT, LONGEST_WAIT);
    if (World::now() - tried_ < wait) return;
    open();
  }
  if (opening_.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
  speakers_ = opening_.get();
  if (!speakers_) return;
  speakers_->setVolume(volume_);
  if (isPaused_) return speakers_->pause();
  for (const Ref<Playback>& playback : running_) playback->rejoin();
}

/// On another thread, since it can take long. The program's end does not wait for it: a sound
/// server that hangs would keep the player's account in use.
void Sound::open() {
  tried_ = World::now();
  std::packaged_task<std::unique_ptr<Speakers>()> task(Speakers::open);
  opening_ = task.get_future();
  std::thread(std::move(task)).detach();
}

}  // namespace bg
