#pragma once

#include <cstdint>
#include <cstdlib>

namespace bg {

/// The size of a random test: `usual`, or `inLongRun` when BG_LONG_RUNS is set in the environment,
/// as `./check --long` does.
template <class Count>
Count runSize(Count usual, Count inLongRun) {
  return std::getenv("BG_LONG_RUNS") ? inLongRun : usual;
}

/// BG_SEED in the environment, 0 without it: each number gives the flow tests other delays.
inline std::uint64_t delaySeed() {
  const char* const given = std::getenv("BG_SEED");
  return given ? std::strtoull(given, nullptr, 10) : 0;
}

}  // namespace bg
