#pragma once

#include "runtime/core/text.h"

/// Flips a mute flag, stores it for the player, and reports it to analytics with `place` as label.
namespace bg::SoundToggles {

void toggleSfx(const Text& place);
void toggleMusic(const Text& place);

}  // namespace bg::SoundToggles
