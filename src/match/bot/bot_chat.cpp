/*
 * Holds at most one planned chat line at a time: a match draws its turn, and asking for that turn
 * uses the plan up. When the player writes, the turn moves and the line comes from the answers,
 * not the questions.
 */
#include "match/bot/bot_chat.h"

#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "runtime/world/world.h"

namespace bg {

namespace {

// The turns for which a line is planned, both included.
constexpr std::int32_t FIRST_TURN = 2;
constexpr std::int32_t LAST_TURN = 11;

}  // namespace

Ref<BotChat> BotChat::getInstance() {
  static const PerWorld<BotChat> chat;
  return &*chat;
}

XML_opponent_chat BotChat::configuredLines() {
  return StaticConfig->config->opponent.chat;
}

void BotChat::gotNewMatch() {
  Random& random = World::current().random();
  if (!(random.next() < lines_.probabilty)) return;
  isPlanned_ = true;
  // The + 1 keeps LAST_TURN within reach: a draw from 0 to 9 gives turns 2 to 11.
  plannedTurn_ = FIRST_TURN + random.below(LAST_TURN - FIRST_TURN + 1);
}

Text BotChat::getChatLine(std::int32_t turnNumber) {
  if (!isPlanned_ || turnNumber != plannedTurn_) return {};
  // The plan is spent even if the list proves empty.
  isPlanned_ = false;
  List<Value>& list = std::exchange(isAnswer_, false) ? lines_.answers : lines_.questions;
  if (list.empty()) return {};
  const Text line = fromJson<Text>(list.last());
  list.edit().pop_back();
  return line;
}

void BotChat::shouldAnswer(std::int32_t turnNumber) {
  if (lines_.answers.empty()) return;
  isAnswer_ = true;
  plannedTurn_ = turnNumber + 1 + World::current().random().below(2);
}

}  // namespace bg
