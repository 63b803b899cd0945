#pragma once

#include "runtime/display/container.h"

#include <cstdint>

namespace bg {

/// Shows a new level and its coin bonus for 5.5 s. Only one shows at a time.
class LevelUpAnimation final {
 public:
  /// The cover dims the whole port behind it. With one, a tap on the plaque only closes that;
  /// without, all taps reach what lies below.
  static void show(const Ref<Container>& layer, std::int32_t level, double bonus,
                   bool withCover = false);
  static void remove();
};

}  // namespace bg
