#pragma once

#include "runtime/core/per_world.h"

#include <cstdint>

namespace bg {

/// Counters that last until the app ends: `Stats->isWinner`.
struct RunStats {
  bool isWinner = false;            ///< of the last match
  std::int32_t playDONCounter = 0;  ///< games of double or nothing since the match began
  // How the player signed in; kept until it is sent to analytics.
  bool loginBtnClicked = false;
  bool guestLoginBtnClicked = false;
};
inline const PerWorld<RunStats> Stats;

}  // namespace bg
