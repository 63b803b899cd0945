// Side bets. The client reports the result; the server checks a win against the player's dice, and
// computes the amounts. Every bet costs its stake, and a won one pays its prize.

#include "app/edition/globals.h"
#include "localserver/api/api.h"
#include "localserver/api/features/features.h"
#include "localserver/game/match/match_states.h"

#include <algorithm>
#include <span>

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
  bool skipsButton = false;
};
FIELDS(SideBetState, skipsButton)

/// When the clock of a session's app began, as a date in milliseconds.
struct AppClock {
  Text guid;
  double start = 0;
};
FIELDS(AppClock, guid, start)

SideBetEvent eventOf(const Call& call) {
  const auto events = fromJson<List<SideBetEvent>>(call.config["game_bettings"]);
  const auto found = std::ranges::find(events, call.get<Text>("event"), &SideBetEvent::event);
  demand(found != events.end() && found->enabled, "A side bet is on an enabled event");
  return *found;
}

/// "double_four" and its like are won by that double or a higher one.
bool wins(const Roll& roll, const Text& event) {
  constexpr const char* DOUBLES[] = {"double_one",  "double_two",  "double_three",
                                     "double_four", "double_five", "double_six"};
  if (event.ends_with("_to_enter")) return roll.entersFromBar;
  if (event == "five_and_six") return roll.bigger == 6 && roll.smaller == 5;
  if (event == "six_and_one") return roll.bigger == 6 && roll.smaller == 1;
  const auto reached = std::span(DOUBLES).first(static_cast<std::size_t>(roll.bigger));
  return roll.bigger == roll.smaller &&
         (event == "double" || std::ranges::count(reached, event) > 0);
}

/// When the request left the client, however late it is.
double departureOf(const Call& call) {
  const auto clock = call.account.load<AppClock>();
  if (clock.guid != call.get<Text>("guid")) return dateNow();
  return std::min(clock.start + call.get<double>("time"), dateNow());
}

/// A bet is on the player's latest roll when its report leaves. Each roll settles one at most, so
/// that a report that arrives twice changes nothing.
void spendRoll(const Call& call, const Text& event, bool isWon) {
  auto recent = call.account.load<RecentRolls>();
  std::vector<Roll>& rolls = recent.rolls.edit();
  const auto isEarlier = [departure = departureOf(call)](const Roll& roll) {
    return roll.date <= departure;
  };
  const auto roll = std::find_if(rolls.rbegin(), rolls.rend(), isEarlier);
  const bool fits = roll != rolls.rend() && !roll->isSettled && wins(*roll, event) == isWon;
  demand(fits || !isWon, "A side bet is won by the player's dice");
  if (!fits) throw Declined("The bet was settled already");
  roll->isSettled = true;
  call.account.save(recent);
}

/// Computed as the client computes it.
std::int32_t shareOf(std::int32_t bet, double percent) {
  return wrapToInt(bet * (percent * 0.01));
}

Value checkGbEvent(const Call& call) {
  const std::int32_t stake = shareOf(call.get<std::int32_t>("bet"), eventOf(call).bet);
  return Dict{{"enable", stake <= call.account.coins().spendable()}};
}

/// A bet is placed. Its report settles it.
Value betRollGbEvent(const Call& call) {
  call.account.save(AppClock{call.get<Text>("guid"), dateNow() - call.get<double>("time")});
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

  spendRoll(call, event.event, isWon);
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
