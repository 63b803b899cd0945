#pragma once

#include "localserver/accounts/account.h"
#include "runtime/world/world.h"

#include <algorithm>
#include <limits>

namespace bg::local {

/// The free plays that a player has left in each mini-game, beginning with a welcome gift.
struct FreePlays {
  std::int32_t highOrLow = 3;
  std::int32_t blackjack = 3;
  std::int32_t slots = 0;
  /// Free spins are played with the bet and at most the lines of the spin that won them.
  std::int32_t slotsBet = 10;
  std::int32_t slotsLines = 9;
};
FIELDS(FreePlays, highOrLow, blackjack, slots, slotsBet, slotsLines)

/// Dice, cards or symbols that an order has laid down for a player, to be used before random ones.
struct RiggedDraws {
  List<std::int32_t> next;
};
FIELDS(RiggedDraws, next)

/// Takes the next rigged draw of the player, kept within the limits; `drawn` when there is none.
inline std::int32_t riggedOr(const Account& account, std::int32_t drawn, std::int32_t least,
                             std::int32_t most) {
  const auto rigged = account.load<RiggedDraws>();
  if (rigged.next.size() == 0) return drawn;
  RiggedDraws rest{List<std::int32_t>::make()};
  for (std::size_t i = 1; i < rigged.next.size(); ++i) rest.next.add(rigged.next[i]);
  account.save(rest);
  return std::clamp(rigged.next[0], least, most);
}

/// A draw from `least` to `most`, each as likely as the others.
inline std::int32_t drawFor(const Account& account, std::int32_t least, std::int32_t most) {
  return riggedOr(account, least + World::current().random().below(most - least + 1), least, most);
}

/// Pays a win as far as the wallet can hold it, and returns what was paid.
inline std::int32_t payOut(const Account& account, std::int64_t amount, const Text& reason) {
  const std::int64_t room = std::numeric_limits<std::int32_t>::max() - account.coins().wallet;
  const auto paid = static_cast<std::int32_t>(std::min(amount, room));
  if (paid > 0) account.credit(paid, reason);
  return paid;
}

}  // namespace bg::local
