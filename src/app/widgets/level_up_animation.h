#pragma once

#include "runtime/display/container.h"

#include <cstdint>

namespace bg {

/// Shows a new level and its coin bonus for 5.5 s. Only one shows at a time.
class LevelUpAnimation final {
 public:
  /// The cover dims the whole port behind it. A tap on the plaque only closes that; where taps must
  /// reach what lies below, as during a match, the layer's children are disabled.
  static void show(const Ref<Container>& layer, std::int32_t level, double bonus,
                   bool withCover = false);
  static void remove();
};

}  // namespace bg
