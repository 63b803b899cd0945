#pragma once

#include "runtime/core/event.h"

namespace bg {

/// Tells that other items have come into view, whose pictures may still have to be loaded.
class ScrollerEvent final : public Event {
 public:
  static constexpr const char* SCROLL_BAR = "scrollBar";

  using Event::Event;
};

}  // namespace bg
