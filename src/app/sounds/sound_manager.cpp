#include "app/sounds/sound_manager.h"

#include "runtime/world.h"

namespace bg {

Ref<SoundManager> SoundManager::instance() {
  static const PerWorld<SoundManager> manager;
  return &*manager;
}

void SoundManager::stopAllSounds() {
  tracks_->stopAll();
  sfxs_->stopAll();
}

void SoundManager::setMasterVolume(double masterVolume) {
  World::current().sound().setVolume(masterVolume);
}

}  // namespace bg
