// Who plays when no person does, and its moves.

#include "localserver/api/api.h"
#include "localserver/api/features/features.h"
#include "localserver/game/bot/evaluation.h"
#include "localserver/game/match_states.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg::local {

namespace {

constexpr std::int32_t LOSSES_BEFORE_A_GOOD_DAY = 3;
constexpr std::int32_t CANDIDATES = 8;  ///< of the made-up players nearest to the player's level

std::int32_t randomBelow(std::int32_t limit) {
  return World::current().random().below(limit);
}

Profile botFor(const Profile& player, const Location& location) {
  std::vector<Profile> nearest = madeUpPlayers();
  std::ranges::stable_sort(
      nearest, {}, [&](const Profile& each) { return std::abs(each.level - player.level); });
  Profile bot = nearest.at(static_cast<std::size_t>(randomBelow(CANDIDATES)));
  bot.level = std::max(bot.level, location.min_xp_level);
  const std::int32_t usual = std::max(location.max_bet, 1000);
  bot.coins = usual + 5 * randomBelow(usual / 2);
  return bot;
}

/// The clients play the first two kinds by random moves.
const char* matchingFor(const Account& account, bool isFirstMatch) {
  if (isFirstMatch) return "Welcome";
  const bool isUnlucky = account.load<MatchCounts>().lossesInRow >= LOSSES_BEFORE_A_GOOD_DAY;
  return isUnlucky ? "GoodDay" : "WinsGoalRatioBalance";
}

Value getOpponent(const Call& call) {
  const Location location = call.venue("location");
  const Profile player = call.account.profile();
  const bool isFirstMatch = player.wins + player.losses == 0;
  if (!isFirstMatch && !call.get<bool>("force") && call.api.isAnotherOnline(call.account)) {
    return Dict{{"user_id", -1}};
  }
  const Profile bot = botFor(player, location);
  call.account.save(OfferedBot{.maxBet = location.max_bet, .coins = bot.coins, .level = bot.level});
  return Dict{{"user_id", bot.id},
              {"matching", matchingFor(call.account, isFirstMatch)},
              {"params", bot.params(call.config)}};
}

Value placeOnWire(int place) {
  if (place == Pieces::BAR) return "bar";
  if (place == Pieces::OFF) return "off";
  return place;
}

Value getOpponentMove(const Call& call) {
  const auto state = ReportedState::read(call.fields["state"]);
  const auto isDie = [](int die) { return die >= 1 && die <= 6; };
  demand(state && std::ranges::all_of(state->dice, isDie) && state->red.farthest() != Pieces::OFF &&
             state->green.farthest() != Pieces::OFF,
         "The state is a position of a running game");

  const BoardView board = state->viewOfMover();
  const Play play = bestPlay(board, state->dice);
  auto steps = List<Value>::make();
  for (const Play::Step& step : play.steps()) {
    steps.add(Dict{{"from", placeOnWire(step.from)}, {"to", placeOnWire(step.to)}});
  }
  const double chance = winningChance(board);
  const double redWin = state->isRedOnTurn ? chance : 1 - chance;
  return Dict{{"move", steps},
              {"probabilities", Dict{{"redWin", redWin}, {"greenWin", 1 - redWin}}}};
}

}  // namespace

void addBots(Api& api) {
  api.add("getOpponent", getOpponent);
  api.add("getOpponentMove", getOpponentMove);
}

}  // namespace bg::local
