/*
 * Applies a sound choice at once through the sound manager, then stores it in the player's cookie
 * and reports it to analytics. Music and effects share that last step and differ in their key and
 * event name.
 */
#include "lobby/settings/sound_settings.h"

#include "app/services/cookie.h"
#include "app/services/kont_agent.h"
#include "app/sounds/sound_manager.h"
#include "config/static_config.h"

namespace bg::SoundSettings {

namespace {

void record(const char* muteKey, const char* event, bool on) {
  // The cookie holds the mute state, so switching on stores false.
  Cookie::write(Cookie::ofPlayer(StaticConfig->my_user_id, muteKey), !on);
  KontAgent::trackEvent(event, on ? "On" : "Off", "World");
}

}  // namespace

void setMusicOn(bool on) {
  SoundManager::instance()->muteSoundTracks(!on);
  record(Cookie::MUTE_TRACKS, "Music Mute Toggle", on);
}

void setEffectsOn(bool on) {
  SoundManager::instance()->muteSoundSfxs(!on);
  record(Cookie::MUTE_SFX, "SFX Mute Toggle", on);
}

}  // namespace bg::SoundSettings
