#pragma once

#include "runtime/core/event.h"
#include "runtime/core/text.h"

namespace bg {

/// What the player does with a text field.
class TextEvent : public Event {
 public:
  /// The player has changed the text; code that sets it raises nothing.
  static constexpr const char* CHANGE = "change";
  /// A link was tapped.
  static constexpr const char* LINK = "link";

  explicit TextEvent(const char* type, Text linkName = {})
      : Event(type, true), link(std::move(linkName)) {}

  const Text link;  ///< what the link says behind "event:"
};

}  // namespace bg
