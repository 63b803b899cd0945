/*
 * Gets a bot from the game server and dresses it up as a user with a plausible profile. A request
 * is kept while the server is asked, and the reply ends it in one of three ways: failure, a notice
 * that the app is outdated, or a finished user who is set as the opponent before the caller hears
 * of it.
 */
#include "match/bot/bot_user.h"

#include "app/debug/test_unit.h"
#include "app/edition/environment.h"
#include "app/edition/version.h"
#include "app/services/factory.h"
#include "app/services/java_script.h"
#include "config/locations/level.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "model/match/game.h"
#include "runtime/formats/json.h"
#include "runtime/world/world.h"

#include <cmath>

namespace bg {

namespace {

const PerWorld<Logger> botUserLog{"BotUser", 10};

/// The most trophies that a bot has for each of its levels, by the trophy's priority.
constexpr std::array TROPHIES_PER_LEVEL{0.01, 0.025, 0.05, 0.05, 0.075, 0.1};
constexpr double FIRST_MATCH_MAX_LEVEL = 4;

/// The kinds of trophy in the player's own profile, with counts that suit the bot's level.
List<Value> makeUpTrophies(std::int32_t xpLevel) {
  // Works on a copy, because the loop overwrites the counts in place and the player's own trophies
  // must stay as they are.
  const List<Value> prizes = StaticConfig->my_user->params.copy().ld_prizes;
  for (const Value& prize : prizes) {
    if (!prize.isDict()) continue;
    const auto priority = static_cast<std::size_t>(fromJson<std::int32_t>(prize["priority"]));
    // A priority outside the table gives a count of 0. That includes negative ones, which the cast
    // turns into huge numbers.
    const double factor = priority < TROPHIES_PER_LEVEL.size() ? TROPHIES_PER_LEVEL[priority] : 0;
    const double luck = 1 + 4 * World::current().random().next();
    // Luck lies between 1 and 5 and only lowers the count. At level 40 and priority 5 the most is
    // 4; a draw of 0.375 makes luck 2.5, and 1.6 rounds to 2.
    prize.as<Dict>().set("count", std::round(xpLevel * factor / luck));
  }
  return prizes;
}

XML_params makeProfile(const Value& params) {
  XML_params profile;
  profile.update(params);
  profile.ld_prizes = makeUpTrophies(profile.xp_level);
  if (StaticConfig->isUserFirstMatch()) {
    const double level = std::ceil(FIRST_MATCH_MAX_LEVEL * World::current().random().next());
    // A draw of 0.6 gives 2.4 and so level 3. A draw of exactly 0 would give level 0, which the
    // lower bound turns into 1.
    profile.xp_level = std::max(1, static_cast<std::int32_t>(level));
  }
  return profile;
}

bool needsNewerApp(const Value& answer) {
  return Environment::isWeb() &&
         Version::compare(fromJson<Text>(answer["version"]), Environment::getVersion()) > 0;
}

}  // namespace

void BotUserSource::tryGetOpponent(const Request& request) {
  botUserLog->info("tryGetOpponent: force=", request.force,
                   ", matchingType=", request.matchingType);
  request_ = request;
  matchingType = request.matchingType;
  // Listens before asking, so that the reply finds its listener.
  service()->listen(BGLoaderEvent::GOT_OPPONENT, {this, &BotUserSource::onGotOpponent});
  service()->getOpponent(request.force, Level::locations->currentLevel->id);
}

void BotUserSource::onGotOpponent(const BGLoaderEvent& event) {
  service()->unlisten(BGLoaderEvent::GOT_OPPONENT, {this, &BotUserSource::onGotOpponent});
  // Taken out before any callback runs, since onFail may start a new search that stores its own
  // request here.
  const Request request = std::exchange(request_, {});
  const Value& answer = event.data;
  botUserLog->info("onGotOpponent:", jsonText(answer));
  const auto userId = fromJson<std::int32_t>(answer["user_id"]);
  if (TestUnit::isActive(TestUnitsEnum::PLAY_HUMAN) || answer["user_id"].isNull() || userId == -1) {
    return request.onFail();
  }
  isAppOutdated = needsNewerApp(answer);
  if (isAppOutdated) {
    JavaScript::call("qdr.backgammon.versionConflict");
    return;  // no failure, which would begin another search: the page has to load the newer app
  }
  matchingType = fromJson<Text>(answer["matching"]);
  user = User::staticGet(userId);
  user->isBot = true;
  user->updateParams(makeProfile(answer["params"]));
  Game->opponent = user;
  request.onComplete(user);
}

}  // namespace bg
