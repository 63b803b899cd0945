#pragma once

#include <cstdint>

namespace bg {

/// The apps on this device that talk with game servers over HTTP: five at most, each in a slot of
/// its own. Who does not renew a slot loses it after a minute.
class AllOurVexel final {
 public:
  static constexpr std::int32_t SLOTS = 5;
  static constexpr std::int32_t RENEW_MILLI = 30000;

  /// The slot of this app, taken when it has none; -1 when all are taken.
  static std::int32_t getNextAvailableId();
  /// Writes the time into the slot of this app.
  static void renew();
};

}  // namespace bg
