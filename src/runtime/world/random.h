#pragma once

#include <cstdint>
#include <random>

namespace bg {

/// The game's seeded random number generator.
class Random {
 public:
  explicit Random(std::uint64_t seed) : engine_(seed) {}

  /// In [0, 1).
  double next() { return static_cast<double>(engine_() >> 11) * 0x1.0p-53; }
  /// In [0, limit).
  std::int32_t below(std::int32_t limit) { return static_cast<std::int32_t>(next() * limit); }

 private:
  std::mt19937_64 engine_;
};

}  // namespace bg
