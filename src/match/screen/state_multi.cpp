/*
 * Fills in StateGame's open steps for play against a person: the usual offer goes out unchanged,
 * and a started match is tracked under one of two categories.
 */
#include "match/screen/state_multi.h"

#include "framework/logs/logger.h"
#include "model/match/game.h"

namespace bg {

namespace {

const PerWorld<Logger> stateMultiLog{"StateMulti", 100};

}  // namespace

Logger& StateMulti::getLogger() const {
  return *stateMultiLog;
}

void StateMulti::sendStartOffer() {
  sendOffer(usualOffer());
}

void StateMulti::matchStarted() {
  // A substring search, so RANDOM counts wherever it stands within autoMatch.
  const bool isRandom = Game->table->tableInfo.autoMatch.find(TableInfo::RANDOM) != Text::npos;
  trackMatch(isRandom ? "Random" : "PlayWithFriends");
}

}  // namespace bg
