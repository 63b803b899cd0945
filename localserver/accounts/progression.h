#pragma once

#include <cstdint>

/// The pace of the game. A match earns some 60 XP, so the second location opens after two or three.
/// The level bonuses add up to ten or more stakes of each location by the time that it opens.
namespace bg::local::progression {

constexpr std::int32_t STARTING_COINS = 5000;
constexpr std::int32_t HIGHEST_LEVEL = 999;

/// The XP that leads from a level to the next.
constexpr std::int32_t xpToLeave(std::int32_t level) {
  return 50 * (level + 2);
}

/// The coins for reaching a level. They stop growing once all locations are open.
constexpr std::int32_t bonusFor(std::int32_t level) {
  const std::int32_t counted = level < 16 ? level : 16;
  return 100 * counted * counted;
}

}  // namespace bg::local::progression
