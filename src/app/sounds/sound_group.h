/*
 * Declares a set of sounds that share one mute state. A name must be added by attach() or load()
 * before play(), stop() or setVolume() has an effect on it. The first sound under a name stays
 * until it is removed, which frees the name again.
 */
#pragma once

#include "runtime/core/text.h"
#include "runtime/sound/sound.h"

#include <cstdint>
#include <map>
#include <string_view>

namespace bg {

class NamedSound;

/// A group of named sounds that are muted together: the music, or the effects.
class SoundGroup final : public Object {
 public:
  bool attach(std::string_view file, const Text& name);
  bool load(const Text& url, const Text& name);
  void remove(const Text& name) { sounds_.erase(name); }
  void removeAll() { sounds_.clear(); }

  void play(const Text& name, const Playback::Wishes& wishes);
  void stop(const Text& name, std::int32_t fade);
  void stopAll();

  void setVolume(const Text& name, double volume);
  void mute(bool isMute);
  bool isMuted() const { return isMuted_; }

 private:
  void add(const Text& name, const Ref<Recording>& recording);
  Ref<Recording> fetch(const Text& url);
  void loaded(const Event& event);
  Ref<NamedSound> find(const Text& name) const;

  std::map<Text, Ref<NamedSound>> sounds_;
  // Kept apart from the sounds, so that it also holds for an empty group.
  bool isMuted_ = false;
};

}  // namespace bg
