#pragma once

#include "localserver/accounts/accounts.h"

#include <vector>

namespace bg::local {

/// A span of time, in milliseconds since 1970.
struct Period {
  double begin = 0;
  double end = 0;

  /// "daily" and "weekly" follow UTC; any other name is all time. Archive -1 is the previous one.
  static Period of(const Text& name, std::int32_t archive = 0);
};

struct Place {
  Profile player;
  double value = 0;
  std::int32_t position = 0;
};

/// The board of a type, best first: "earns" and "winners" count the ledger's match wins in the
/// period, "richest" the coins, any other type the level. It holds the viewer, all accounts with a
/// value, and the made-up players.
std::vector<Place> ranking(Accounts& accounts, const Account& viewer, const Text& type,
                           const Period& period);
/// The player's place among the earners.
Place placeOf(Accounts& accounts, const Account& player, const Period& period);
/// Pushes "upd_tournament_moved_up" if the player has never stood so high in today's earnings.
void announceRise(Accounts& accounts, const Account& player);

}  // namespace bg::local
