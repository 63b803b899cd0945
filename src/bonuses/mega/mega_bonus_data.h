#pragma once

#include "runtime/data/value.h"

#include <cstdint>
#include <optional>

namespace bg {

/// Where the player stands in the mega bonus.
struct MegaBonusData {
  static constexpr std::int32_t MEGA_STAGE = 5;

  std::int32_t stage = 0;  ///< 1 to MEGA_STAGE; 0 when the reply names none
  std::int32_t delay = 0;  ///< seconds until the collect, rounded up
  double cooldown = 0;     ///< seconds for which the widget is off

  /// Reads the server's reply; nothing for an empty one: the player has no mega bonus.
  static std::optional<MegaBonusData> from(const Value& reply);
};

}  // namespace bg
