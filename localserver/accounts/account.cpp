/*
 * Keeps one player's account in the database: coins, experience, unlocked locations, saved states,
 * pending updates and messages. Methods work directly on the rows for id_. Changes of coins pass
 * through settle, which limits them, and book, which writes wallet and ledger. Experience passes
 * through addXp and reachLevel, which pays its bonus by credit and so enters a transaction within
 * a transaction. Changes the client should hear of are queued by push until takeUpdates collects
 * them.
 */
#include "localserver/accounts/account.h"

#include "localserver/accounts/accounts.h"
#include "localserver/accounts/progression.h"
#include "localserver/to_json.h"
#include "runtime/formats/json.h"
#include "runtime/world/world.h"

#include <algorithm>
#include <limits>

namespace bg::local {

namespace {

// The largest wallet a 32-bit column value can carry here; settle cuts a gain that would pass it.
constexpr std::int32_t FULL_WALLET = std::numeric_limits<std::int32_t>::max();

// Saved as one state per account. The flag records whether a location has already been announced
// as earned by level.
struct Unlocks {
  List<std::int32_t> bought;
  bool hasEarnedOne = false;
};
FIELDS(Unlocks, bought, hasEarnedOne)

void assertNotNegative(std::int32_t amount) {
  if (amount < 0) throw Error("An amount is negative: " + std::to_string(amount));
}

// Turns an empty result into an error, so callers can rely on having a row.
template <class Row>
Row onlyRow(const std::vector<Dict>& rows) {
  if (rows.empty()) throw Error("There is no such account");
  return fromJson<Row>(rows.front());
}

}  // namespace

Database& Account::database() const {
  return accounts_->database();
}

Profile Account::profile() const {
  auto profile = onlyRow<Profile>(database().rows("SELECT * FROM accounts WHERE id = ?", {id_}));
  // The profile shows what can be spent, not the whole wallet.
  profile.coins = coins().spendable();
  return profile;
}

void Account::setName(const Text& name) const {
  database().run("UPDATE accounts SET name = ? WHERE id = ?", {name, id_});
}

// Without reservations, SQL's sum gives NULL rather than 0.
Coins Account::coins() const {
  return onlyRow<Coins>(database().rows(
      "SELECT wallet, (SELECT sum(amount) FROM reservations WHERE account = ?1) AS reserved "
      "FROM accounts WHERE id = ?1",
      {id_}));
}

void Account::credit(std::int32_t amount, const Text& reason) const {
  assertNotNegative(amount);
  settle(nullptr, amount, reason);
}

// Refuses the whole amount when it is not covered, whereas settle by itself would take what there
// is.
void Account::debit(std::int32_t amount, const Text& reason) const {
  assertNotNegative(amount);
  if (amount > coins().spendable()) throw Declined("Not enough coins");
  settle(nullptr, -amount, reason);
}

// Sets the amount held for a purpose instead of adding to it. What is already held counts as
// available: with 70 spendable and 30 held, up to 100 can be reserved. Returns false and changes
// nothing if that is too little.
bool Account::reserve(const Text& purpose, std::int32_t amount) const {
  assertNotNegative(amount);
  const Value held = database().value(
      "SELECT amount FROM reservations WHERE account = ? AND purpose = ?", {id_, purpose});
  if (amount > coins().spendable() + held.as<std::int32_t>()) return false;
  database().run("REPLACE INTO reservations VALUES (?, ?, ?)", {id_, purpose, amount});
  push("upd_coins");
  return true;
}

void Account::release(const Text& purpose) const {
  const std::int32_t released =
      database().run("DELETE FROM reservations WHERE account = ? AND purpose = ?", {id_, purpose});
  if (released > 0) push("upd_coins");
}

// Ends a reservation and applies a gain or loss in one transaction. Returns the change really
// made, which can be smaller than asked: a loss of 50 with 30 spendable becomes -30.
std::int32_t Account::settle(const Text& purpose, std::int32_t delta, const Text& reason) const {
  database().transaction([&] {
    // Comes before coins() so that the amount held for this purpose can pay for the loss.
    release(purpose);
    const Coins before = coins();
    delta = std::clamp(delta, -before.spendable(), FULL_WALLET - before.wallet);
    if (delta != 0) book(delta, reason);
  });
  return delta;
}

// Wallet and ledger must change together, so this belongs inside settle's transaction.
void Account::book(std::int32_t amount, const Text& reason) const {
  database().run("UPDATE accounts SET wallet = wallet + ? WHERE id = ?", {amount, id_});
  database().run("INSERT INTO ledger (account, date, amount, reason) VALUES (?, ?, ?, ?)",
                 {id_, World::current().clock().date().milliseconds, amount, reason});
  push("upd_coins");
}

Experience Account::experience() const {
  auto now =
      onlyRow<Experience>(database().rows("SELECT xp, level FROM accounts WHERE id = ?", {id_}));
  // Not stored, but worked out from the level.
  now.next_level_xp = progression::xpToLeave(now.level);
  return now;
}

// Climbs as many levels as the points pay for. If two levels cost 100 and 150, then 90 + 300 = 390
// leaves 290 after the first and 140 after the second.
void Account::addXp(std::int32_t xp) const {
  assertNotNegative(xp);
  database().transaction([&] {
    Experience now = experience();
    // Summed in 64 bits, because two large 32-bit values could overflow.
    std::int64_t left = std::int64_t{now.xp} + xp;
    // Reads left and now afresh at each call. It keeps the reported points within the level's
    // cost: in the example above, the first message says 150, not 290. At the highest level it
    // discards the surplus.
    const auto capped = [&] { return std::min<std::int64_t>(left, now.next_level_xp); };
    while (left >= now.next_level_xp && now.level < progression::HIGHEST_LEVEL) {
      left -= now.next_level_xp;
      now.next_level_xp = progression::xpToLeave(++now.level);
      now.xp = static_cast<std::int32_t>(capped());
      reachLevel(now);
    }
    // Until this line the row still has the old level, so reachLevel must take its figures from
    // its argument.
    database().run("UPDATE accounts SET xp = ?, level = ? WHERE id = ?",
                   {capped(), now.level, id_});
  });
}

void Account::reachLevel(const Experience& reached) const {
  const std::int32_t bonus = progression::bonusFor(reached.level);
  credit(bonus, "level bonus");
  leaveMessage({{"category", "XPMessage"},
                {"type", "LevelUp"},
                {"bonus", bonus},
                {"xp", reached.xp},
                {"level", reached.level},
                {"next_level_xp", reached.next_level_xp}});
  for (const Location& location : accounts_->config().locations()) {
    if (location.min_xp_level != reached.level || hasBought(location.level_id)) continue;
    // Loaded and saved for each location, so if one level opens two, the first message has
    // is_first_level true and the second false.
    auto unlocks = load<Unlocks>();
    leaveMessage({{"category", "XPMessage"},
                  {"type", "LevelUnlock"},
                  {"level_id", location.level_id},
                  {"is_first_level", !std::exchange(unlocks.hasEarnedOne, true)}});
    save(unlocks);
  }
  push("upd_xp");
}

// Jumps straight to a level within the permitted range, with no bonus and no messages.
void Account::setLevel(std::int32_t level) const {
  database().run("UPDATE accounts SET xp = 0, level = ? WHERE id = ?",
                 {std::clamp(level, 1, progression::HIGHEST_LEVEL), id_});
  push("upd_xp");
}

void Account::countMatches(std::int32_t wins, std::int32_t losses) const {
  database().run("UPDATE accounts SET wins = wins + ?, losses = losses + ? WHERE id = ?",
                 {wins, losses, id_});
}

bool Account::isUnlocked(std::int32_t locationId) const {
  const Location* location = accounts_->config().findLocation(locationId);
  // An unknown location counts as locked.
  return location && (experience().level >= location->min_xp_level || hasBought(locationId));
}

bool Account::hasBought(std::int32_t locationId) const {
  return load<Unlocks>().bought.contains(locationId);
}

// Records the purchase without charging for it; buying twice leaves one entry.
void Account::buyLocation(std::int32_t locationId) const {
  auto unlocks = load<Unlocks>();
  if (!unlocks.bought.contains(locationId)) unlocks.bought.add(locationId);
  save(unlocks);
}

// Lays the saved fields over the defaults, so a field missing from an older save keeps its
// default.
Value Account::loadOver(const Record& defaults) const {
  auto state = toJson(defaults).as<Dict>();
  const Value saved = database().value("SELECT json FROM states WHERE account = ? AND name = ?",
                                       {id_, defaults.type().name});
  if (saved.isNull()) return state;
  for (const auto& [key, value] : parseJson(saved.as<Text>()).as<Dict>()) state.set(key, value);
  return state;
}

// Files the state under its type name, the same key that loadOver looks up.
void Account::save(const Record& state) const {
  database().run("REPLACE INTO states VALUES (?, ?, ?)",
                 {id_, state.type().name, jsonText(toJson(state))});
}

void Account::push(const Text& key, const Value& value) const {
  database().run("REPLACE INTO updates VALUES (?, ?, ?)", {id_, key, jsonText(toJson(value))});
}

// Deletes and returns the rows in one statement, so an update is handed out once.
Dict Account::takeUpdates() const {
  Dict updates = Dict::make();
  for (const Dict& row :
       database().rows("DELETE FROM updates WHERE account = ? RETURNING key, json", {id_})) {
    updates.set(row["key"].as<Text>(), parseJson(row["json"].as<Text>()));
  }
  // The queued entry serves as a marker; the coins are read now, so several changes arrive as one
  // current figure.
  if (updates.has("upd_coins")) updates.set("upd_coins", toJson(coins()));
  return updates;
}

void Account::leaveMessage(const Dict& message) const {
  database().run("INSERT INTO messages (account, json) VALUES (?, ?)", {id_, jsonText(message)});
}

List<Value> Account::messages(const MessageFilter& filter) const {
  auto found = List<Value>::make();
  for (const Dict& row :
       database().rows("SELECT json FROM messages WHERE account = ? ORDER BY id", {id_})) {
    const Value message = parseJson(row["json"].as<Text>());
    if (filter(message)) found.add(message);
  }
  return found;
}

// Deletes by text, which relies on jsonText printing a parsed message exactly as it was stored.
// Identical messages disappear together.
List<Value> Account::takeMessages(const MessageFilter& filter) const {
  const List<Value> taken = messages(filter);
  database().transaction([&] {
    for (const Value& message : taken) {
      database().run("DELETE FROM messages WHERE account = ? AND json = ?",
                     {id_, jsonText(message)});
    }
  });
  return taken;
}

}  // namespace bg::local
