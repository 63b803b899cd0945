#pragma once

#include "runtime/data/record.h"

#include <cstdint>

namespace bg::local {

/// The faults that can be ordered of the game server.
struct Faults final : Object {
  bool refuse = false;              ///< closes every new connection
  bool silent = false;              ///< accepts and reads, but sends nothing
  std::int32_t delay = 0;           ///< of all that it sends, in milliseconds
  std::int32_t lateResumption = 0;  ///< the same for the answer to a resumption
  std::int32_t brokenFrames = 0;    ///< corrupts that many of the next frames
};
FIELDS(Faults, refuse, silent, delay, lateResumption, brokenFrames)

}  // namespace bg::local
