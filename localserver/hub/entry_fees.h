#pragma once

#include "localserver/accounts/accounts.h"

#include <cstdint>

namespace bg::local {

/// The entry fees of the players who are still in the running. They are kept with the accounts, so
/// that a server that starts again, even after a crash, pays back what its tournaments have left.
class EntryFees final {
 public:
  explicit EntryFees(const Ref<Accounts>& accounts);

  /// Throws Declined when the coins do not suffice.
  void take(const Account& player, std::int32_t tournamentId, std::int32_t fee);
  /// Each fee is either paid back or kept, once; what comes later has no effect.
  void payBack(const Account& player, std::int32_t tournamentId);
  void keep(const Account& player, std::int32_t tournamentId);

 private:
  const Ref<Accounts> accounts_;
};

}  // namespace bg::local
