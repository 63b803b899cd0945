#pragma once

#include <cstdint>

namespace bg {

/// Decides after a lost match whether the coins store opens at the next lobby entry.
class DropPotential final {
 public:
  /// Takes the coins before and after the lost match.
  static void analyze(std::int32_t tokensHad, std::int32_t tokensLeft);
  /// Whether the last loss went from more than 100 coins to fewer than 100.
  static bool isDrop100();
};

}  // namespace bg
