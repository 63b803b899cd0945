#include "localserver/accounts/accounts.h"

#include "localserver/accounts/progression.h"
#include "localserver/random_secret.h"
#include "runtime/world/world.h"

#include <glib.h>

#include <algorithm>
#include <array>
#include <ctime>

namespace bg::local {

namespace {

/// The faces below it are those of the made-up players.
constexpr std::int32_t FIRST_FACE = 30;

/// The temporary tables take part in transactions like the others, and end with the process.
constexpr const char* ACCOUNTS_SCHEMA = R"(
  CREATE TABLE IF NOT EXISTS accounts (
    id INTEGER PRIMARY KEY,
    identity TEXT NOT NULL UNIQUE,
    name TEXT NOT NULL,
    isMale INTEGER NOT NULL,
    picture TEXT NOT NULL,
    since TEXT NOT NULL,
    wallet INTEGER NOT NULL DEFAULT 0 CHECK (wallet >= 0),
    xp INTEGER NOT NULL DEFAULT 0,
    level INTEGER NOT NULL DEFAULT 1,
    wins INTEGER NOT NULL DEFAULT 0,
    losses INTEGER NOT NULL DEFAULT 0);
  CREATE TABLE IF NOT EXISTS ledger (
    id INTEGER PRIMARY KEY,
    account INTEGER NOT NULL,
    date INTEGER NOT NULL,  -- milliseconds since 1970
    amount INTEGER NOT NULL,
    reason TEXT NOT NULL);
  CREATE INDEX IF NOT EXISTS ledgerOfAccounts ON ledger (account, date);
  CREATE TABLE IF NOT EXISTS states (
    account INTEGER, name TEXT, json TEXT NOT NULL, PRIMARY KEY (account, name));
  CREATE TABLE IF NOT EXISTS messages (
    id INTEGER PRIMARY KEY, account INTEGER NOT NULL, json TEXT NOT NULL);

  CREATE TEMP TABLE sessions (guid TEXT PRIMARY KEY, account INTEGER NOT NULL);
  CREATE TEMP TABLE reservations (
    account INTEGER, purpose TEXT NOT NULL, amount INTEGER NOT NULL,
    PRIMARY KEY (account, purpose));
  CREATE TEMP TABLE updates (
    account INTEGER, key TEXT, json TEXT NOT NULL, PRIMARY KEY (account, key));
)";

Text hashOf(const Text& identity) {
  const std::unique_ptr<char, decltype(&g_free)> hash(
      g_compute_checksum_for_string(G_CHECKSUM_SHA256, identity.data(), std::ssize(identity)),
      g_free);
  return hash.get();
}

Text thisMonth() {
  const auto seconds =
      static_cast<std::time_t>(World::current().clock().date().milliseconds / 1000);
  std::tm date{};
  std::array<char, 32> text{};
  std::strftime(text.data(), text.size(), "%B %Y", localtime_r(&seconds, &date));
  return text.data();
}

}  // namespace

Accounts::Accounts(const Ref<GameConfig>& config, const std::filesystem::path& file)
    : config_(config), database_(file) {
  transaction([this] { database_.define(ACCOUNTS_SCHEMA); });
}

Account Accounts::create(const Text& identity) {
  const auto lastId = database_.value("SELECT max(id) FROM accounts").as<std::int32_t>();
  const std::int32_t id = std::max(lastId + 1, FIRST_ID);
  const bool isMale = id % 2 == 1;
  const Account account(*this, id);
  transaction([&] {
    database_.run(
        "INSERT INTO accounts (id, identity, name, isMale, picture, since) VALUES (?,?,?,?,?,?)",
        {id, hashOf(identity), "Guest " + std::to_string(id), isMale,
         facePicture(FIRST_FACE + (id - FIRST_ID) / 2, isMale), thisMonth()});
    account.credit(progression::STARTING_COINS, "welcome");
  });
  return account;
}

std::optional<Account> Accounts::findByIdentity(const Text& identity) {
  return accountAt(
      database_.value("SELECT id FROM accounts WHERE identity = ?", {hashOf(identity)}));
}

std::optional<Account> Accounts::find(std::int32_t id) {
  return accountAt(database_.value("SELECT id FROM accounts WHERE id = ?", {id}));
}

Account Accounts::get(std::int32_t id) {
  const std::optional<Account> account = find(id);
  if (!account) throw Error("There is no account " + std::to_string(id));
  return *account;
}

std::optional<Profile> Accounts::findProfile(std::int32_t id) {
  if (const auto account = find(id)) return account->profile();
  const auto found = std::ranges::find(madeUpPlayers(), id, &Profile::id);
  return found == madeUpPlayers().end() ? std::nullopt : std::optional(*found);
}

Text Accounts::openSession(const Account& account) {
  const Text guid = randomSecret();
  database_.run("INSERT INTO sessions VALUES (?, ?)", {guid, account.id()});
  return guid;
}

std::optional<Account> Accounts::findBySession(const Text& guid) {
  return accountAt(database_.value("SELECT account FROM sessions WHERE guid = ?", {guid}));
}

void Accounts::endSessions(const Account& account) {
  database_.run("DELETE FROM sessions WHERE account = ?", {account.id()});
}

std::optional<Account> Accounts::accountAt(const Value& id) {
  if (id.isNull()) return std::nullopt;
  return Account(*this, id.as<std::int32_t>());
}

}  // namespace bg::local
