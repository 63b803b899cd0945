#pragma once

#include "runtime/core/per_world.h"
#include "runtime/data/record.h"

#include <cstdint>
#include <vector>

namespace bg::local {

class GameConfig;

/// What others see of a player, real or made up.
struct Profile {
  std::int32_t id = 0;
  Text name;
  bool isMale = false;
  Text picture;  ///< a path of this server
  std::int32_t level = 1;
  std::int32_t coins = 0;  ///< spendable
  std::int32_t wins = 0;
  std::int32_t losses = 0;
  Text since;  ///< "December 2026"

  std::int32_t rating() const;
  /// The "params" object from which the client reads a user.
  Dict params(const GameConfig& config) const;
};
FIELDS(Profile, id, name, isMale, picture, level, coins, wins, losses, since)

/// Players without an account: bots, contacts, rows of a leaderboard. They are always the same,
/// sorted by level, and their ids are below those of all accounts.
const std::vector<Profile>& madeUpPlayers();
/// Whether the made-up players have Hebrew or long names and eight-digit sums, to check layouts.
inline const PerWorld<bool> hasExtremePlayers{false};

/// The path of one of the server's faces; any number gives one.
Text facePicture(std::int32_t number, bool isMale);

}  // namespace bg::local
