#pragma once

#include "protocol/notifications.h"
#include "room/game/match_state.h"

#include <cstddef>
#include <cstdint>
#include <span>

namespace bg {

/// The server's record of a match, oldest first. Each Got_set_move starts a move: position p lies
/// before the p-th of them, position 0 before everything, and size() is the present.
class MatchHistory final : public Object {
 public:
  explicit MatchHistory(const List<HistoryEntry>& history) : history_(history.copy()) {}

  std::int32_t size() const;
  void addHistory(const Got_history_added& added);

  /// The messages from a position to the next.
  List<Record> getMessages(std::int32_t move) const;
  /// The milliseconds that passed before a past position.
  std::int32_t getNextUpdateTime(std::int32_t move) const;
  MatchState getStateUntilMove(std::int32_t move) const;
  /// The players who had finished by then.
  List<std::int32_t> getFinishedIdsUntilMove(std::int32_t move) const;

  /// Rolls back to that position; if it is negative, by that many moves, counting the one in
  /// progress. Entries about finished players stay.
  void removeFromHistory(std::int32_t rollBackToMoveNum);

  Text toString() const;

 private:
  std::size_t move2Index(std::int32_t move) const;
  std::span<const HistoryEntry> until(std::int32_t move) const;

  List<HistoryEntry> history_;
};

}  // namespace bg
