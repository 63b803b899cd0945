#pragma once

#include "app/sounds/sound_group.h"
#include "runtime/display/display_event.h"

namespace bg {

/// Plays the app's sounds by name. Music ("soundtracks") and effects ("sfx") are muted apart from
/// each other, and a name can stand in both.
///
///     SoundManager::instance()->playSoundSfx("bg_mouse_click");
class SoundManager final : public Object {
 public:
  static Ref<SoundManager> instance();

  /// Plays the sounds of clips on the stage from now on, as effects.
  void listenToClips();

  // Each returns whether the name was free; the first sound under a name stays.

  /// A sound that comes with the game: art/sounds/<file>.ogg.
  bool attachSoundTrack(std::string_view file, const Text& name) {
    return tracks_->attach(file, name);
  }
  bool attachSoundSfx(std::string_view file, const Text& name) { return sfxs_->attach(file, name); }
  /// Loads from the download cache, or else from the address.
  bool loadSoundTrack(const Text& url, const Text& name) { return tracks_->load(url, name); }
  bool loadSoundSfx(const Text& url, const Text& name) { return sfxs_->load(url, name); }

  void removeSoundTrack(const Text& name) { tracks_->remove(name); }
  void removeSoundSfx(const Text& name) { sfxs_->remove(name); }
  void removeAllSoundsTracks() { tracks_->removeAll(); }
  void removeAllSfxs() { sfxs_->removeAll(); }

  // An unknown name does nothing.

  /// `startTime` is in milliseconds, `loops` counts extra repetitions. A volume above 1 amplifies.
  /// An earlier playback of the sound continues.
  void playSoundTrack(const Text& name, double volume = 1, std::int64_t startTime = 0,
                      std::int32_t loops = 0) {
    tracks_->play(name, {volume, startTime, loops});
  }
  void playSoundSfx(const Text& name, double volume = 1, std::int64_t startTime = 0,
                    std::int32_t loops = 0) {
    sfxs_->play(name, {volume, startTime, loops});
  }
  /// `fade` is in seconds.
  void stopSoundTrack(const Text& name, std::int32_t fade = 0) { tracks_->stop(name, fade); }
  void stopSoundSfx(const Text& name, std::int32_t fade = 0) { sfxs_->stop(name, fade); }
  void stopAllSounds();

  void setSoundTrackVolume(const Text& name, double volume) { tracks_->setVolume(name, volume); }
  void setSoundSfxVolume(const Text& name, double volume) { sfxs_->setVolume(name, volume); }
  /// Muted sounds keep playing silently.
  void muteSoundTracks(bool isMute) { tracks_->mute(isMute); }
  void muteSoundSfxs(bool isMute) { sfxs_->mute(isMute); }
  bool isMuteTracks() const { return tracks_->isMuted(); }
  bool isMuteSfxs() const { return sfxs_->isMuted(); }
  /// Scales all sounds, from 0 to 1.
  void setMasterVolume(double masterVolume);

 private:
  void clipSounds(const SoundEvent& event);

  const Ref<SoundGroup> tracks_ = make<SoundGroup>();
  const Ref<SoundGroup> sfxs_ = make<SoundGroup>();
};

}  // namespace bg
