#pragma once

#include "runtime/display/key_event.h"

#include <string>

struct SDL_Keysym;

namespace bg {

/// With Ctrl, a key without a Latin letter has the one that stands there on a Latin keyboard.
KeyEvent::Key keyOf(const SDL_Keysym& pressed);

/// The key of that name: "Enter", "Left", "Back", "A". An Error when there is none.
KeyEvent::Key keyNamed(const std::string& name);

}  // namespace bg
