// Who plays when no person does, and its moves.

#include "localserver/api/api.h"
#include "localserver/api/features/features.h"
#include "localserver/game/bot/evaluation.h"
#include "localserver/game/match/match_states.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg::local {

namespace {

constexpr std::int32_t LOSSES_BEFORE_A_GOOD_DAY = 3;
constexpr std::int32_t CANDIDATES = 8;  ///< of the made-up players nearest to the player's level

/// What the order "bot" has laid down for a player's bots; an empty text leaves it to chance.
struct BotHabits {
  Text doubles;  ///< "decline" or "offer"
  Text rematch;  ///< "always" or "never"
  Text chat;     ///< the same

  bool declinesDoubles() const { return doubles == "decline"; }
};
FIELDS(BotHabits, doubles, rematch, chat)

Profile botFor(const Profile& player, const Location& location) {
  Random& random = World::current().random();
  std::vector<Profile> nearest = madeUpPlayers();
  std::ranges::stable_sort(
      nearest, {}, [&](const Profile& each) { return std::abs(each.level - player.level); });
  Profile bot = nearest.at(static_cast<std::size_t>(random.below(CANDIDATES)));
  bot.level = std::max(bot.level, location.min_xp_level);
  const std::int32_t usual = std::max(location.max_bet, 1000);
  bot.coins = usual + 5 * random.below(usual / 2);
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
  Dict chances{{"redWin", redWin}, {"greenWin", 1 - redWin}};
  // Whichever side it plays, a bot that sees no chance declines every double and offers none.
  // One that is sure to win does the opposite.
  const auto habits = call.account.load<BotHabits>();
  if (habits.declinesDoubles()) chances = Dict{{"redWin", 0}, {"greenWin", 0}};
  if (habits.doubles == "offer") chances = Dict{{"redWin", 1}, {"greenWin", 1}};
  return Dict{{"move", steps}, {"probabilities", chances}};
}

void setHabits(const Call& call) {
  const auto habit = [&](const char* name) { return call.get<Text>(name, ""); };
  call.account.save(BotHabits{habit("doubles"), habit("rematch"), habit("chat")});
}

void addBotHabits(const Account& account, const Dict& config) {
  const auto habits = account.load<BotHabits>();
  auto opponent = config["opponent"].as<Dict>();
  const auto setChance = [&](const char* part, const char* key, const Text& habit) {
    if (!habit.empty()) opponent[part].as<Dict>().set(key, habit == "always" ? 1 : 0);
  };
  setChance("rematch", "accept_rematch_probability", habits.rematch);
  setChance("chat", "probabilty", habits.chat);
  // The bot accepts at once only with so many times the stake to spare.
  if (habits.declinesDoubles()) opponent.set("double_cube_offer_auto_accept", INT32_MAX);
}

}  // namespace

void addBots(Api& api) {
  api.add("getOpponent", getOpponent);
  api.add("getOpponentMove", getOpponentMove);
  api.addToConfig(addBotHabits);
  api.addOrder("bot", setHabits);
}

}  // namespace bg::local
