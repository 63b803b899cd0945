#pragma once

/// The player's sound switches in the lobby. Each applies the choice, stores it for this player on
/// the device, and reports it to the analytics service.
namespace bg::SoundSettings {

void setMusicOn(bool on);
void setEffectsOn(bool on);

}  // namespace bg::SoundSettings
