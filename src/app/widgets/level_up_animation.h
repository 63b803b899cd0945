#pragma once

#include "runtime/display/container.h"

#include <cstdint>

namespace bg {

/// Tells a player of a new level and of the coins that come with it, for five and a half seconds.
/// There is one at a time.
class LevelUpAnimation final {
 public:
  /// The cover darkens the whole port behind it.
  static void show(const Ref<Container>& layer, std::int32_t level, double bonus,
                   bool withCover = false);
  static void remove();
};

}  // namespace bg
