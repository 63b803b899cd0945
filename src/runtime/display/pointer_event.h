#pragma once

#include "runtime/core/event.h"
#include "runtime/display/geometry.h"

namespace bg {

/// A touch or mouse event. It goes to the deepest pointer target and bubbles to the stage.
class PointerEvent : public Event {
 public:
  static constexpr const char* DOWN = "down";
  static constexpr const char* UP = "up";
  static constexpr const char* MOVE = "move";
  /// The pointer has come over an object, or left it.
  static constexpr const char* OVER = "over";
  static constexpr const char* OUT = "out";
  /// Down and up over the same object.
  static constexpr const char* CLICK = "click";

  PointerEvent(const char* type, Point onStage) : Event(type, true), place(onStage) {}

  const Point place;  ///< in stage coordinates
};

}  // namespace bg
