#pragma once

#include "localserver/accounts/account.h"
#include "localserver/accounts/database.h"
#include "localserver/game_config.h"

#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>

namespace bg::local {

/// The accounts of all players, and their sessions.
///
///     accounts.transaction([&] {
///       const std::int32_t lost = -loser.settle(matchId, -stake, "match");
///       winner.settle(matchId, lost, "match");
///     });
class Accounts final : public Object {
 public:
  static constexpr std::int32_t FIRST_ID = 1001;

  /// Without a file the accounts are kept in memory.
  explicit Accounts(const Ref<GameConfig>& config, const std::filesystem::path& file = {});

  /// Opens an account with the starting coins. The identity is what its owner signs in with, such
  /// as a device id; only its hash is stored.
  Account create(const Text& identity);
  std::optional<Account> findByIdentity(const Text& identity);
  std::optional<Account> find(std::int32_t id);
  /// An Error when there is none.
  Account get(std::int32_t id);
  /// The profile of an account or of a made-up player.
  std::optional<Profile> findProfile(std::int32_t id);

  /// Returns the guid of a new session. No session survives a restart.
  Text openSession(const Account& account);
  std::optional<Account> findBySession(const Text& guid);
  void endSessions(const Account& account);

  /// Keeps all that `changes` does to any accounts, or nothing if it throws.
  void transaction(const std::function<void()>& changes) { database_.transaction(changes); }
  /// The database itself, for queries of the ledger and for tables that several players share.
  Database& database() { return database_; }
  const GameConfig& config() const { return *config_; }

 private:
  std::optional<Account> accountAt(const Value& id);

  Ref<GameConfig> config_;
  Database database_;
};

}  // namespace bg::local
