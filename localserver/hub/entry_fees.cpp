/*
 * Keeps one row for each entry fee that may still have to be returned, and moves coins and row in
 * one transaction. take writes the row; payBack and keep remove it, with or without a refund. Rows
 * found at construction belong to tournaments of an earlier run and are refunded there.
 */
#include "localserver/hub/entry_fees.h"

namespace bg::local {

namespace {

constexpr const char* ENTRY_FEES_SCHEMA = R"(
  CREATE TABLE IF NOT EXISTS entry_fees (
    account INTEGER, tournament INTEGER, fee INTEGER NOT NULL, PRIMARY KEY (account, tournament));
)";

void refund(const Account& player, const Value& fee) {
  player.credit(fee.as<std::int32_t>(), "tournament refund");
}

}  // namespace

EntryFees::EntryFees(const Ref<Accounts>& accounts) : accounts_(accounts) {
  Database& database = accounts->database();
  database.define(ENTRY_FEES_SCHEMA);
  accounts->transaction([&] {
    for (const Dict& left : database.rows("DELETE FROM entry_fees RETURNING account, fee")) {
      refund(accounts->get(left["account"].as<std::int32_t>()), left["fee"]);
    }
  });
}

void EntryFees::take(const Account& player, std::int32_t tournamentId, std::int32_t fee) {
  accounts_->transaction([&] {
    // The debit comes first: when it throws, no row is written.
    player.debit(fee, "tournament fee");
    accounts_->database().run("INSERT INTO entry_fees VALUES (?, ?, ?)",
                              {player.id(), tournamentId, fee});
  });
}

void EntryFees::payBack(const Account& player, std::int32_t tournamentId) {
  accounts_->transaction([&] {
    const Value fee = accounts_->database().value(
        "DELETE FROM entry_fees WHERE account = ? AND tournament = ? RETURNING fee",
        {player.id(), tournamentId});
    // The deletion returns the fee only while the row exists, so a second call, or one after keep,
    // pays nothing.
    if (!fee.isNull()) refund(player, fee);
  });
}

void EntryFees::keep(const Account& player, std::int32_t tournamentId) {
  // The coins were already debited by take, so removing the row is enough.
  accounts_->database().run("DELETE FROM entry_fees WHERE account = ? AND tournament = ?",
                            {player.id(), tournamentId});
}

}  // namespace bg::local
