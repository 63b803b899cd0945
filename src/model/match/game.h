#pragma once

#include "config/user.h"
#include "room/channel/table.h"
#include "runtime/core/per_world.h"

#include <cstdint>

namespace bg {

/// The description of the running match, for everyone: `Game->opponent`.
struct RunningGame {
  Ref<Table> table;  ///< null against the bot
  List<std::int32_t> playerIds;
  Ref<User> opponent;
  std::int32_t secondsPerMove = 0;
  std::int32_t secondsPerMatch = 0;  ///< 0: no match clock

  std::int32_t botSecondsPerMove() const { return 2 * secondsPerMove; }
};
inline const PerWorld<RunningGame> Game;

}  // namespace bg
