#pragma once

#include <cstdlib>

namespace bg {

/// The size of a random test: `usual`, or `inLongRun` when BG_LONG_RUNS is set in the environment,
/// as `./check --long` does.
template <class Count>
Count runSize(Count usual, Count inLongRun) {
  return std::getenv("BG_LONG_RUNS") ? inLongRun : usual;
}

}  // namespace bg
