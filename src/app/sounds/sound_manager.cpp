#include "app/sounds/sound_manager.h"

#include "runtime/display/stage.h"
#include "runtime/world/world.h"

namespace bg {

Ref<SoundManager> SoundManager::instance() {
  static const PerWorld<SoundManager> manager;
  return &*manager;
}

void SoundManager::listenToClips() {
  World::current().stage().listen(SoundEvent::BEGIN, {this, &SoundManager::clipSounds});
}

/// Clips use a name of their own, so that the game can still stop a sound that it started itself.
void SoundManager::clipSounds(const SoundEvent& event) {
  const Text name = "clip/" + event.sound;
  attachSoundSfx(event.sound, name);
  playSoundSfx(name);
}

void SoundManager::stopAllSounds() {
  tracks_->stopAll();
  sfxs_->stopAll();
}

void SoundManager::setMasterVolume(double masterVolume) {
  World::current().sound().setVolume(masterVolume);
}

}  // namespace bg
