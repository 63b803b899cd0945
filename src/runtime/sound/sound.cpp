#include "runtime/sound/sound.h"

#include "runtime/sound/sound_stream.h"
#include "runtime/sound/speakers.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg {

namespace {

constexpr std::int64_t FOREVER = 100'000'000'000;  // three years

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
  voice_ = sound.send(std::move(stream), wishes_.volume);
  sound.running_.push_back(this);
}

void Playback::end() {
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
}

Sound::~Sound() = default;

Ref<Playback> Sound::play(const Ref<Recording>& recording, const Playback::Wishes& wishes) {
  return make<Playback>(recording, wishes);
}

void Sound::setVolume(double volume) {
  volume_ = std::clamp(volume, 0.0, 1.0);
  if (speakers_) speakers_->setVolume(volume_);
}

std::shared_ptr<Voice> Sound::send(SoundStream stream, double volume) {
  if (!opened_ && World::current().setup().visible) {
    speakers_ = Speakers::open();
    if (speakers_) speakers_->setVolume(volume_);
  }
  opened_ = true;
  if (!speakers_) return nullptr;
  feeder_->start();
  return speakers_->play(std::move(stream), volume);
}

void Sound::feed() {
  if (!speakers_->feed()) feeder_->stop();
}

}  // namespace bg
