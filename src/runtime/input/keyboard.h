#pragma once

#include "runtime/display/key_event.h"

#include <cstdint>
#include <string>

namespace bg {

/// Converts an SDL key code and its modifiers.
KeyEvent::Key keyOf(std::int32_t sdlKey, std::uint16_t sdlModifiers = 0);

/// The key of that name: "Enter", "Left", "Back", "A". An Error when there is none.
KeyEvent::Key keyNamed(const std::string& name);

}  // namespace bg
