#pragma once

#include "runtime/core/text.h"

/// The player's sound switches. Each applies the choice, stores it for this player on the device,
/// and reports it to analytics with `place` as the label.
namespace bg::SoundSettings {

/// The `place` of the switches in the lobby.
inline constexpr const char* LOBBY = "World";

void setMusicOn(bool on, const Text& place);
void setEffectsOn(bool on, const Text& place);
void toggleMusic(const Text& place);
void toggleEffects(const Text& place);
/// Applies what this player has stored.
void restore();

}  // namespace bg::SoundSettings
