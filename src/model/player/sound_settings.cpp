/*
 * Switches music and effects on and off, and remembers the choice in a cookie per player. The
 * setters apply the choice to the sound manager and then record it; the toggles go through the
 * setters. The cookies and the sound manager hold "muted", the opposite of the `on` that callers
 * pass.
 */
#include "model/player/sound_settings.h"

#include "app/services/cookie.h"
#include "app/services/kont_agent.h"
#include "app/sounds/sound_manager.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"

namespace bg::SoundSettings {

namespace {

Text cookieOf(const char* muteKey) {
  // The player's id is part of the lookup, so players sharing a device keep their own choices.
  return Cookie::ofPlayer(StaticConfig->my_user_id, muteKey);
}

bool isMuted(const char* muteKey) {
  return fromJson<bool>(Cookie::read(cookieOf(muteKey)));
}

void record(const char* muteKey, const char* event, bool on, const Text& place) {
  Cookie::write(cookieOf(muteKey), !on);
  KontAgent::trackEvent(event, on ? "On" : "Off", place);
}

}  // namespace

void setMusicOn(bool on, const Text& place) {
  SoundManager::instance()->muteSoundTracks(!on);
  record(Cookie::MUTE_TRACKS, "Music Mute Toggle", on, place);
}

void setEffectsOn(bool on, const Text& place) {
  SoundManager::instance()->muteSoundSfxs(!on);
  record(Cookie::MUTE_SFX, "SFX Mute Toggle", on, place);
}

void toggleMusic(const Text& place) {
  // Muted now means on next, so the mute state is passed without negation.
  setMusicOn(SoundManager::instance()->isMuteTracks(), place);
}

void toggleEffects(const Text& place) {
  setEffectsOn(SoundManager::instance()->isMuteSfxs(), place);
}

void restore() {
  // Goes past record(): restoring neither writes the cookies again nor counts as a toggle in
  // analytics.
  SoundManager::instance()->muteSoundTracks(isMuted(Cookie::MUTE_TRACKS));
  SoundManager::instance()->muteSoundSfxs(isMuted(Cookie::MUTE_SFX));
}

}  // namespace bg::SoundSettings
