/*
 * Reads the reply to a double-or-nothing game and works out the balances that the reply does not
 * state, for the result and the recoup offer after a loss.
 */
#include "model/match/don_data.h"

#include "app/edition/environment.h"
#include "framework/records/from_json.h"

namespace bg {

std::optional<DONData> DONData::from(const Value& reply) {
  const Value& coins = reply["coins"];
  if (coins["wallet"].isNull()) return std::nullopt;
  DONData data{.win = fromJson<bool>(reply["result"]),
               .walletBalance = fromJson<std::int32_t>(coins["wallet"]),
               .bet = fromJson<std::int32_t>(reply["bets"]),
               .oldPrice = fromJson<double>(reply["recoup"]["old_price"]),
               .newPrice = fromJson<double>(reply["recoup"]["new_price"])};
  data.currentBalance = data.walletBalance - fromJson<std::int32_t>(coins["reserved"]);
  // Undoes the result: a wallet of 900 after a bet of 100 was 800 before a win, or 1000 before a
  // loss.
  data.prevWalletBalance = data.walletBalance + (data.win ? -data.bet : data.bet);
  return data;
}

bool DONData::isWithRecoup() const {
  return !Environment::isMobile() && !win && oldPrice != 0 && newPrice != 0;
}

}  // namespace bg
