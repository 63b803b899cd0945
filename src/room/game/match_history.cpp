/*
 * Keeps the recorded messages of a match in one list and answers questions about any position in
 * it. Positions count moves, not entries, so each query first translates its position into an
 * index and then reads the entries before or after it. State and finished players are not stored
 * per position but rebuilt from the start each time.
 */
#include "room/game/match_history.h"

#include "framework/errors/assertions.h"
#include "protocol/game_api.h"

#include <algorithm>

namespace bg {

namespace {

constexpr std::size_t MAX_HISTORY_TO_STRING = 50;

bool isMove(const HistoryEntry& entry) {
  return entry.message.is<Got_set_move>();
}

}  // namespace

std::int32_t MatchHistory::size() const {
  // An empty history has size 1, and two moves give 3, so the valid positions run from 0 to size()
  // inclusive.
  return static_cast<std::int32_t>(std::count_if(history_.begin(), history_.end(), isMove)) + 1;
}

void MatchHistory::addHistory(const Got_history_added& added) {
  const std::int32_t position = added.position;
  // A position equal to the number of entries is allowed and appends.
  StaticFunctions::assert_(position >= 0 && static_cast<std::size_t>(position) <= history_.size(),
                           "Illegal Got_history_added=", added);
  history_.edit().insert(history_.begin() + position, added.historyEntry.as<HistoryEntry>());
}

std::size_t MatchHistory::move2Index(std::int32_t move) const {
  if (move == 0) return 0;
  if (move == size()) return history_.size();
  StaticFunctions::assert_(move > 0 && move < size(), "MathcHistory.move2Index: move_num=", move,
                           " size=", size(), " history=", toString());
  // For the entries state, move, state, move, state, position 1 gives index 1 and position 2 gives
  // index 3; position 3 is the present and gave 5 above. The range check guarantees that the loop
  // finds its move before the end.
  std::size_t index = 0;
  while (!isMove(history_[index]) || --move > 0) ++index;
  return index;
}

std::span<const HistoryEntry> MatchHistory::until(std::int32_t move) const {
  // The span points into history_, so it must not be used after the list is changed.
  return std::span(history_.items()).first(move2Index(move));
}

List<Record> MatchHistory::getMessages(std::int32_t move) const {
  List<Record> messages = List<Record>::make();
  // The position must be before the present, because the one after it is looked up too.
  for (const HistoryEntry& entry : until(move + 1).subspan(move2Index(move))) {
    messages.add(entry.message);
  }
  return messages;
}

std::int32_t MatchHistory::getNextUpdateTime(std::int32_t move) const {
  // The position must be a past one, as the present has no entry at its index. If the entry there
  // has time 4000 and the one before it 3200, the result is 800.
  const std::size_t index = move2Index(move);
  const std::int32_t time = history_[index].gotTimeInMilliSeconds;
  return index == 0 ? time : time - history_[index - 1].gotTimeInMilliSeconds;
}

MatchState MatchHistory::getStateUntilMove(std::int32_t move) const {
  MatchState state;
  for (const HistoryEntry& entry : until(move)) {
    if (!entry.message.is<API_GotStateChanged>()) continue;
    // Entries are applied oldest first, so a later value replaces an earlier one.
    state.updateState(entry.message.as<API_GotStateChanged>().serverEntries);
  }
  return state;
}

List<std::int32_t> MatchHistory::getFinishedIdsUntilMove(std::int32_t move) const {
  List<std::int32_t> ids = List<std::int32_t>::make();
  for (const HistoryEntry& entry : until(move)) {
    if (!entry.message.is<Got_match_over_info>()) continue;
    for (const auto& player : entry.message.as<Got_match_over_info>().finishedPlayers) {
      ids.add(player.playerId);
    }
  }
  return ids;
}

void MatchHistory::removeFromHistory(std::int32_t rollBackToMoveNum) {
  if (rollBackToMoveNum >= size()) return;
  // With size 3, rolling back to 1 undoes one move, and so does -2; both 2 and -1 undo none and
  // drop just what followed the last move.
  std::int32_t movesToUndo =
      rollBackToMoveNum < 0 ? -(rollBackToMoveNum + 1) : size() - rollBackToMoveNum - 1;
  std::vector<HistoryEntry>& entries = history_.edit();
  // The counter goes down only at moves, from the newest back. The move found stays, since base()
  // points just after it. If there are too few moves, the search ends at the front and the whole
  // list is up for removal.
  const auto lastToStay =
      std::find_if(entries.rbegin(), entries.rend(),
                   [&](const HistoryEntry& entry) { return isMove(entry) && movesToUndo-- == 0; });
  const auto isUndone = [](const HistoryEntry& entry) {
    return !entry.message.is<Got_match_over_info>();
  };
  entries.erase(std::remove_if(lastToStay.base(), entries.end(), isUndone), entries.end());
}

Text MatchHistory::toString() const {
  const std::size_t shown = std::min(history_.size(), MAX_HISTORY_TO_STRING);
  std::string text = std::to_string(size()) + " Got_set_move in MatchHistory:";
  if (shown < history_.size()) {
    text += "(SHOWING ONLY " + std::to_string(shown) + " most recent history entries)";
  }
  for (std::size_t i = history_.size() - shown; i < history_.size(); ++i) {
    text += "\n" + QDRJSON::logText(history_[i]);
  }
  return text;
}

}  // namespace bg
