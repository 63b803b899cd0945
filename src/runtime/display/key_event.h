#pragma once

#include "runtime/core/event.h"
#include "runtime/core/text.h"

#include <cstdint>

namespace bg {

/// A key event, dispatched on the focused object, else on the stage.
class KeyEvent : public Event {
 public:
  static constexpr const char* DOWN = "keyDown";
  static constexpr const char* UP = "keyUp";

  /// Non-printing keys; the others have the code of their upper-case character.
  enum Code : std::int32_t {
    BACKSPACE = 8,
    TAB = 9,
    ENTER = 13,
    SHIFT = 16,
    CONTROL = 17,
    ALT = 18,
    ESCAPE = 27,
    SPACE = 32,
    PAGE_UP = 33,
    PAGE_DOWN = 34,
    END = 35,
    HOME = 36,
    LEFT = 37,
    UP_ARROW = 38,
    RIGHT = 39,
    DOWN_ARROW = 40,
    DELETE = 46,
    F1 = 112,           ///< F2 to F12 follow
    BACK = 0x01000016,  ///< the device's back key
  };
  struct Key {
    std::int32_t code = 0;
    Text character;             ///< null for a non-printing key
    std::int32_t location = 0;  ///< 1: left, 2: right, 3: number pad
    bool shift = false;
    bool control = false;
    bool alt = false;
  };

  KeyEvent(const char* type, Key pressed) : Event(type, true), key(std::move(pressed)) {}

  const Key key;
};

}  // namespace bg
