#pragma once

#include "runtime/core/event.h"

#include <cstdint>

namespace bg {

/// The doubling events of the board and the cube.
class DoubleEvent final : public Event {
 public:
  /// The player offers to double; `doubleCube` is the offered value.
  static constexpr const char* DOUBLE = "double";
  /// The board has hidden its buttons.
  static constexpr const char* HIDE_BUTTON = "HideButton";
  /// On the shared dispatcher: the cube's value was set to `doubleCube`.
  static constexpr const char* UPDATE_DOUBLE_SCORE = "UpdateDoubleScore";

  explicit DoubleEvent(std::string type, std::int32_t value = 0)
      : Event(std::move(type)), doubleCube(value) {}

  const std::int32_t doubleCube;
};

}  // namespace bg
