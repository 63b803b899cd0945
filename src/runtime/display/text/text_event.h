#pragma once

#include "runtime/core/event.h"
#include "runtime/core/text.h"

namespace bg {

/// The user events of a text field.
class TextEvent : public Event {
 public:
  /// The player has changed the text; setText() does not raise it.
  static constexpr const char* CHANGE = "change";
  /// A link was tapped.
  static constexpr const char* LINK = "link";

  explicit TextEvent(const char* type, Text linkName = {})
      : Event(type, true), link(std::move(linkName)) {}

  const Text link;  ///< the link's part after "event:"
};

}  // namespace bg
