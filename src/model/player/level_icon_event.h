#pragma once

#include "runtime/core/event.h"

#include <cstdint>

namespace bg {

/// Raised on the shared dispatcher when a location's icon is tapped.
class LevelIconEvent final : public Event {
 public:
  static constexpr const char* CLICK = "LevelIconEventClick";

  explicit LevelIconEvent(std::int32_t locationId) : Event(CLICK), data(locationId) {}

  const std::int32_t data;  ///< the location's id
};

}  // namespace bg
