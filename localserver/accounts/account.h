#pragma once

#include "framework/records/from_json.h"
#include "localserver/accounts/profile.h"

#include <cstdint>
#include <functional>

namespace bg::local {

class Accounts;
class Database;

/// An honest request that cannot be granted, such as a purchase beyond the balance. Throwing it
/// undoes the transaction; the API answers {"status": "error", "message": ...}.
class Declined final : public Error {
 public:
  using Error::Error;
};

struct Coins {
  std::int32_t wallet = 0;
  std::int32_t reserved = 0;  ///< part of the wallet
  std::int32_t spendable() const { return wallet - reserved; }
};
FIELDS(Coins, wallet, reserved)

struct Experience {
  std::int32_t xp = 0;  ///< collected towards the next level
  std::int32_t level = 1;
  std::int32_t next_level_xp = 0;
};
FIELDS(Experience, xp, level, next_level_xp)

/// One player's account. It is a handle: cheap to copy, and never out of date, since all lives in
/// the database. Each call is a transaction; `Accounts::transaction` joins several.
class Account final {
 public:
  Account(Accounts& accounts, std::int32_t id) : accounts_(&accounts), id_(id) {}

  std::int32_t id() const { return id_; }
  Profile profile() const;
  void setName(const Text& name) const;

  // Coins. Each change pushes "upd_coins"; each change of the wallet is a line of the ledger, with
  // its reason: a fixed word such as "match" or "level bonus".
  Coins coins() const;
  void credit(std::int32_t amount, const Text& reason) const;
  /// Throws Declined when the spendable coins do not suffice.
  void debit(std::int32_t amount, const Text& reason) const;
  /// Holds coins back for a purpose, such as a match id, in place of what it held before. False,
  /// and no change, when the coins do not suffice. No reservation survives a restart.
  bool reserve(const Text& purpose, std::int32_t amount) const;
  void release(const Text& purpose) const;
  /// Releases the reservation, if there is one, and books a win or a (negative) loss. A loss is
  /// capped by the spendable coins. Returns what was booked.
  std::int32_t settle(const Text& purpose, std::int32_t delta, const Text& reason) const;

  // Experience and statistics.
  Experience experience() const;
  /// Each level reached pays its bonus, leaves its level-up and unlock messages, and pushes
  /// "upd_xp".
  void addXp(std::int32_t xp) const;
  /// Jumps to the start of a level, without bonuses or messages.
  void setLevel(std::int32_t level) const;
  void countMatches(std::int32_t wins, std::int32_t losses) const;
  /// Whether the location is open by level or by purchase.
  bool isUnlocked(std::int32_t locationId) const;
  bool hasBought(std::int32_t locationId) const;
  void buyLocation(std::int32_t locationId) const;

  // A feature's own state: one record of each class. Fields that were never saved have their
  // defaults, lists are empty.
  template <Described State>
  State load() const {
    return fromJson<State>(loadOver(State()));
  }
  void save(const Record& state) const;

  /// Sends an update with the player's next reply. A later value of a key replaces the earlier.
  void push(const Text& key, const Value& value = true) const;
  /// The "events" of a reply; each is handed out once.
  Dict takeUpdates() const;

  /// Keeps a user message, an object with "category" and "type", until it is removed.
  void leaveMessage(const Dict& message) const;
  using MessageFilter = std::function<bool(const Value& message)>;
  List<Value> messages(const MessageFilter& filter) const;
  /// Removes the messages and returns them.
  List<Value> takeMessages(const MessageFilter& filter) const;

 private:
  Database& database() const;
  void book(std::int32_t amount, const Text& reason) const;
  void reachLevel(const Experience& reached) const;
  Value loadOver(const Record& defaults) const;

  Accounts* accounts_;
  std::int32_t id_;
};

}  // namespace bg::local
