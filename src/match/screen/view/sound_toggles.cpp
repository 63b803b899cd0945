/*
 * Switches sound effects or music on and off, then saves and reports the new state.
 */
#include "match/screen/view/sound_toggles.h"

#include "app/services/cookie.h"
#include "app/services/kont_agent.h"
#include "app/sounds/sound_manager.h"
#include "config/static_config.h"

namespace bg {

namespace {

// The cookie's name is built from the player's id, so players sharing a device keep separate
// settings. The cookie stores the mute flag itself, while analytics gets its opposite: muted is
// "Off".
void record(const char* cookie, const char* event, bool isMute, const Text& place) {
  Cookie::write(Cookie::ofPlayer(StaticConfig->my_user_id, cookie), isMute);
  KontAgent::trackEvent(event, isMute ? "Off" : "On", place);
}

}  // namespace

void SoundToggles::toggleSfx(const Text& place) {
  const Ref<SoundManager> sounds = SoundManager::instance();
  sounds->muteSoundSfxs(!sounds->isMuteSfxs());
  record(Cookie::MUTE_SFX, "SFX Mute Toggle", sounds->isMuteSfxs(), place);
}

void SoundToggles::toggleMusic(const Text& place) {
  const Ref<SoundManager> sounds = SoundManager::instance();
  sounds->muteSoundTracks(!sounds->isMuteTracks());
  record(Cookie::MUTE_TRACKS, "Music Mute Toggle", sounds->isMuteTracks(), place);
}

}  // namespace bg
