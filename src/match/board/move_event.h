#pragma once

#include "runtime/core/event.h"
#include "runtime/data/list.h"

#include <cstdint>

namespace bg {

/// Raised by the board when the player has completed a turn.
class MoveEvent final : public Event {
 public:
  static constexpr const char* FINISHED = "finished";

  MoveEvent(const char* type, List<std::int32_t> columns)
      : Event(type), userMoveArr(std::move(columns)) {}

  const List<std::int32_t> userMoveArr;  ///< engine columns in (source, target) pairs
};

}  // namespace bg
