#pragma once

#include "runtime/data/record.h"

#include <cstdint>

namespace bg::local {

/// What the game server can be told to do wrong.
struct Faults final : Object {
  bool refuse = false;              ///< closes every new connection
  bool silent = false;              ///< accepts and hears, and keeps to itself what it says
  std::int32_t delay = 0;           ///< of all that it says, in milliseconds
  std::int32_t lateResumption = 0;  ///< the same for the answer to who resumes a session
  std::int32_t brokenFrames = 0;    ///< so many of the next ones
};
FIELDS(Faults, refuse, silent, delay, lateResumption, brokenFrames)

}  // namespace bg::local
