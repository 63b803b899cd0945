/*
 * Asks a service for the bot's move and reports back through one callback, leaving either a move
 * with its win probability or no move. A usable reply, a failure and a timeout all end in finish,
 * which removes the listeners and the timer before it calls back. Bots of two matching types skip
 * the service and finish at once without a move. The colour has to be set before a reply is read,
 * because it decides the columns and the probability.
 */
#include "match/bot/bot.h"

#include "app/debug/test_unit.h"
#include "app/services/factory.h"
#include "app/services/kont_agent.h"
#include "config/locations/level.h"
#include "framework/logs/logger.h"
#include "framework/records/from_json.h"
#include "match/bot/bot_user.h"
#include "match/bot/matching_type.h"
#include "runtime/formats/json.h"
#include "runtime/world/world.h"

namespace bg {

namespace {

const PerWorld<Logger> botLog{"BotLogger", 200};

constexpr std::array RESULTS{BGLoaderEvent::GOT_OPPONENT_MOVE_SUCCESS,
                             BGLoaderEvent::GOT_OPPONENT_MOVE_FAIL};

bool oneIn(std::int32_t count) {
  // The draw runs from 0 to count - 1, so count must be at least 2 for a hit to be possible.
  return World::current().random().below(count) == 1;
}

}  // namespace

bool Bot::isStupidBot() {
  return BotUser->matchingType == MatchingType::WELCOME ||
         BotUser->matchingType == MatchingType::GOOD_DAY;
}

void Bot::setColor(bool isWhite) {
  isWhite_ = isWhite;
  serviceCallsCounter_ = serviceSuccessCounter_ = 0;
}

void Bot::getBotMove(const Dict& state, const Callback<>& callback) {
  botLog->info("getMove, state= ", jsonText(state));
  KontAgent::trackEvent("Bot", "Get Move");
  callback_ = callback;
  move_ = nullptr;
  winProbability_ = UNKNOWN;
  if (isStupidBot()) return finish();

  state_ = state;
  askedOn_.setTime();
  // Half of the time for a move, in milliseconds: 30 seconds give 15000.
  timeout_.start({this, &Bot::onTimeout},
                 Level::locations->currentLevel->secondsPerMove * 1000 / 2);
  ++serviceCallsCounter_;
  // Listening starts before the request, so even an immediate reply is heard.
  for (const char* result : RESULTS) service()->listen(result, {this, &Bot::onReply});
  service()->getOpponentMove(state);
}

/// The reply to a request that has timed out is about another position, and is ignored.
void Bot::onReply(const BGLoaderEvent& event) {
  if (!state_ || !event.request || event.request["state"] != Value(state_)) return;
  // Success and failure events both arrive here. The content decides, not the event type.
  if (!readReply(event.data)) return fail("Server Failure");
  ++serviceSuccessCounter_;
  botLog->info("getMove request took ", askedOn_.milliPassed(), "ms");
  finish();
}

bool Bot::readReply(const Value& reply) {
  const Value& red = reply["probabilities"]["redWin"];
  const Value& green = reply["probabilities"]["greenWin"];
  if (red.isNull() || green.isNull() || !reply["move"].isList()) return false;
  auto columns = List<std::int32_t>::make();
  for (const Value& step : reply["move"].as<List<Value>>()) {
    if (step["from"].isNull() || step["to"].isNull()) return false;
    columns.add(toColumn(step["from"]));
    columns.add(toColumn(step["to"]));
  }
  // Set only after every step was read, so a malformed reply leaves no partial move.
  move_ = columns;
  winProbability_ = fromJson<double>(isWhite_ ? red : green);
  return true;
}

/// The service counts the points from the bot's bearing-off side, as Black's columns run.
std::int32_t Bot::toColumn(const Value& cell) const {
  std::int32_t column = 0;
  if (cell == Value("bar")) {
    column = 26;
  } else if (cell != Value("off")) {
    column = std::clamp(fromJson<std::int32_t>(cell), -1, 26) + 1;
  }
  // Point 5 is column 6 for Black and 27 - 6 = 21 for White. The bar is 26 or 1, and off is 0 or
  // 27.
  return isWhite_ ? 27 - column : column;
}

void Bot::onTimeout() {
  fail("Vexel Timeout");
}

void Bot::fail(const Text& reason) {
  KontAgent::trackEvent("Bot", "Get Move Failure", reason);
  finish();
}

void Bot::finish() {
  // Copied because dispose clears the member. Disposing first also lets the callback ask for the
  // next move without losing that new request.
  const Callback<> callback = callback_;
  dispose();
  if (!TestUnit::isActive(TestUnitsEnum::BOT_STUCK)) callback();
}

bool Bot::useDice() const {
  return !isStupidBot() && oneIn(90);
}

bool Bot::useMascot() const {
  return isStupidBot() || oneIn(200);
}

bool Bot::sendGift() const {
  return oneIn(200);
}

void Bot::dispose() {
  for (const char* result : RESULTS) service()->unlisten(result, {this, &Bot::onReply});
  timeout_.clear();
  // The move and the probability stay, since the callback runs after this.
  state_ = nullptr;
  callback_ = nullptr;
}

}  // namespace bg
