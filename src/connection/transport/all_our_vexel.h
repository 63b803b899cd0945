#pragma once

#include <cstdint>

namespace bg {

/// The long-polling slots of the apps on this device: five at most. A slot that is not renewed
/// expires after a minute.
class AllOurVexel final {
 public:
  static constexpr std::int32_t SLOTS = 5;
  static constexpr std::int32_t RENEW_MILLI = 30000;

  /// This app's slot, acquired if necessary; -1 when all are taken.
  static std::int32_t getNextAvailableId();
  /// Writes the current time into this app's slot.
  static void renew();
};

}  // namespace bg
