/*
 * Folds lists of server entries into a dictionary by key, so the result depends on the order in
 * which they are applied.
 */
#include "room/game/match_state.h"

#include "protocol/message_parameters.h"

namespace bg {

void MatchState::updateKey(const ServerEntry& entry) {
  addEntry(*entries_, entry);
}

void MatchState::updateState(const List<ServerEntry>& entries) {
  for (const ServerEntry& entry : entries) updateKey(entry);
}

std::optional<ServerEntry> MatchState::getEntry(const Value& key) const {
  // An unknown key gives an empty optional, so callers need no separate check before asking.
  if (!entries_->hasKey(key)) return {};
  return entries_->getValue(key).as<ServerEntry>();
}

List<ServerEntry> MatchState::getEntries() const {
  return Value(entries_->getValues()).as<List<ServerEntry>>();
}

Text MatchState::toString() const {
  return "{MatchState: " + QDRJSON::logText(entries_->getValues()) + "}";
}

}  // namespace bg
