/*
 * Keeps sounds under unique names and passes play, stop, volume and mute on to them. A sound comes
 * from a game file or from a download, which is read from storage first and fetched only when the
 * stored data cannot be played. The address doubles as the recording's name, which is the key
 * under which loaded() stores the fetched file.
 */
#include "app/sounds/sound_group.h"

#include "app/services/factory.h"
#include "app/sounds/named_sound.h"
#include "framework/logs/logger.h"
#include "runtime/network/url.h"
#include "runtime/storage/art_folder.h"

namespace bg {

namespace {

const PerWorld<Logger> soundGroupLog{"SoundManager", 50};

}  // namespace

bool SoundGroup::attach(std::string_view file, const Text& name) {
  if (sounds_.contains(name)) return false;
  // A failure here is logged and leaves the name free, so the same name can be attached again
  // later.
  try {
    add(name, Recording::ofFile(soundFile(file)));
  } catch (const Error& error) {
    soundGroupLog->error("failed to attach ", name, ": ", error.message());
    return false;
  }
  return true;
}

bool SoundGroup::load(const Text& url, const Text& name) {
  if (sounds_.contains(name)) return false;
  auto recording = make<Recording>(url, Factory::getInstance()->getStorage()->read(url));
  // The fetched recording is added at once, so true means that the name was free, not that the
  // sound has arrived.
  if (!recording->isPlayable()) recording = fetch(url);
  add(name, recording);
  return true;
}

Ref<Recording> SoundGroup::fetch(const Text& url) {
  Factory::getInstance()->getStorage()->remove(url);  // the cached file is damaged
  const auto recording = Recording::ofAddress(url);
  recording->listen(Recording::LOADED, {this, &SoundGroup::loaded});
  return recording;
}

void SoundGroup::loaded(const Event& event) {
  const auto recording = event.target().as<Recording>();
  if (!recording->file()) {
    soundGroupLog->error("failed to load url=", urlForLog(recording->name()));
    return;
  }
  Factory::getInstance()->getStorage()->write(recording->name(), recording->file());
}

void SoundGroup::add(const Text& name, const Ref<Recording>& recording) {
  const auto sound = make<NamedSound>(recording);
  // A sound that joins a muted group has to start out muted, since mute() reaches only the sounds
  // present at that time.
  sound->mute(isMuted_);
  sounds_.emplace(name, sound);
}

Ref<NamedSound> SoundGroup::find(const Text& name) const {
  const auto found = sounds_.find(name);
  return found == sounds_.end() ? nullptr : found->second;
}

void SoundGroup::play(const Text& name, const Playback::Wishes& wishes) {
  const Ref<NamedSound> sound = find(name);
  if (!sound) return;
  // NamedSound::play() throws on a sound that cannot be decoded; caught here, it costs the caller
  // only the sound.
  try {
    sound->play(wishes);
  } catch (const Error& error) {
    soundGroupLog->error("failed to play ", name, ": ", error.message());
  }
}

void SoundGroup::stop(const Text& name, std::int32_t fade) {
  const Ref<NamedSound> sound = find(name);
  if (!sound) return;
  // The fade is in whole seconds; zero or less stops at once.
  fade > 0 ? sound->fadeOut(fade) : sound->stop();
}

void SoundGroup::stopAll() {
  for (const auto& [name, sound] : sounds_) sound->stop();
}

void SoundGroup::setVolume(const Text& name, double volume) {
  if (const Ref<NamedSound> sound = find(name)) sound->setVolume(volume);
}

void SoundGroup::mute(bool isMute) {
  isMuted_ = isMute;
  for (const auto& [name, sound] : sounds_) sound->mute(isMute);
}

}  // namespace bg
