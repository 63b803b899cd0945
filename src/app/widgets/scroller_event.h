#pragma once

#include "runtime/core/event.h"

namespace bg {

/// Dispatched when other items scroll into view, so that their pictures can be loaded.
class ScrollerEvent final : public Event {
 public:
  static constexpr const char* SCROLL_BAR = "scrollBar";

  using Event::Event;
};

}  // namespace bg
