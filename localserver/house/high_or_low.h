#pragma once

#include <cstdint>

namespace bg::local::HighOrLowRules {

// The sums of the player's pair.
inline constexpr std::int32_t MIN_SUM = 3;
inline constexpr std::int32_t MAX_SUM = 11;

enum class Side { Lower, Higher };

/// What a right guess wins, in percent of the bet: 92 % of the fair odds. A tie returns the bet.
constexpr std::int32_t prizePercent(std::int32_t sum, Side side) {
  std::int32_t lower = 0;
  std::int32_t higher = 0;
  for (std::int32_t pair = 0; pair < 36; ++pair) {
    const std::int32_t rolled = pair / 6 + pair % 6 + 2;
    lower += rolled < sum;
    higher += rolled > sum;
  }
  return side == Side::Lower ? 92 * higher / lower : 92 * lower / higher;
}

}  // namespace bg::local::HighOrLowRules
