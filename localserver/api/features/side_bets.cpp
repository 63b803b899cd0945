// Side bets. The client judges the roll, since the server does not replay matches; the server
// checks the report and computes the amounts. Every bet costs its stake, and a won one pays its
// prize.

#include "app/edition/globals.h"
#include "localserver/api/api.h"
#include "localserver/api/features/features.h"

#include <algorithm>

namespace bg::local {

namespace {

constexpr const char* SKIP_KEY = "isSkipFeelLuckyGB";

struct SideBetEvent {
  Text event;
  double bet = 0;  ///< the stake, in percent of the match bet
  double win = 0;  ///< the prize, likewise
  bool enabled = false;
};
FIELDS(SideBetEvent, event, bet, win, enabled)

struct SideBetState {
  bool isPlaced = false;  ///< a bet awaits its report
  bool skipsButton = false;
};
FIELDS(SideBetState, isPlaced, skipsButton)

SideBetEvent eventOf(const Call& call) {
  const auto events = fromJson<List<SideBetEvent>>(call.config["game_bettings"]);
  const auto found = std::ranges::find(events, call.get<Text>("event"), &SideBetEvent::event);
  demand(found != events.end() && found->enabled, "A side bet is on an enabled event");
  return *found;
}

/// Computed as the client computes it.
std::int32_t shareOf(std::int32_t bet, double percent) {
  return wrapToInt(bet * (percent * 0.01));
}

Value checkGbEvent(const Call& call) {
  const std::int32_t stake = shareOf(call.get<std::int32_t>("bet"), eventOf(call).bet);
  return Dict{{"enable", stake <= call.account.coins().spendable()}};
}

Value betRollGbEvent(const Call& call) {
  auto state = call.account.load<SideBetState>();
  state.isPlaced = true;
  call.account.save(state);
  return nullptr;
}

Value processGbEvent(const Call& call) {
  const SideBetEvent event = eventOf(call);
  const auto bet = call.get<std::int32_t>("bet");
  const auto isWon = call.get<bool>("win");
  call.checkSignature("hash", std::to_string(call.account.id()) + event.event +
                                  (isWon ? "true" : "false") + std::to_string(bet) +
                                  Globals->STATIC_KEY);
  const Location highest = std::ranges::max(call.config.locations(), {}, &Location::max_bet);
  demand(bet > 0 && bet <= highest.max_bet, "A side bet is on a possible match bet");

  auto state = call.account.load<SideBetState>();
  if (!std::exchange(state.isPlaced, false)) throw Declined("No side bet was placed");
  call.account.save(state);
  call.account.debit(shareOf(bet, event.bet), "side bet");
  if (isWon) call.account.credit(shareOf(bet, event.win), "side bet");
  return nullptr;
}

Value setVxfFeature(const Call& call) {
  demand(call.get<Text>("key") == SKIP_KEY, "A player sets only the side bets' skip setting");
  auto state = call.account.load<SideBetState>();
  state.skipsButton = call.get<bool>("value");
  call.account.save(state);
  return nullptr;
}

}  // namespace

void addSideBets(Api& api) {
  api.add("checkGbEvent", checkGbEvent);
  api.add("betRollGbEvent", betRollGbEvent);
  api.add("processGbEvent", processGbEvent);
  api.add("setVxfFeature", setVxfFeature);
  api.addToConfig([](const Account& account, const Dict& config) {
    config["features"].as<Dict>().set(SKIP_KEY, account.load<SideBetState>().skipsButton);
  });
}

}  // namespace bg::local
