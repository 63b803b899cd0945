#pragma once

#include "protocol/notifications.h"
#include "room/game/match_state.h"

#include <cstddef>
#include <cstdint>
#include <span>

namespace bg {

/// All that the server recorded of a match, oldest first. Each Got_set_move begins a move: position
/// p lies before the p-th of them, position 0 before everything, and size() is the present.
class MatchHistory final : public Object {
 public:
  explicit MatchHistory(const List<HistoryEntry>& history) : history_(history.copy()) {}

  std::int32_t size() const;
  void addHistory(const Got_history_added& added);

  /// What leads from a position to the next.
  List<Record> getMessages(std::int32_t move) const;
  /// The milliseconds that passed before a position of the past.
  std::int32_t getNextUpdateTime(std::int32_t move) const;
  MatchState getStateUntilMove(std::int32_t move) const;
  /// Who had finished by then.
  List<std::int32_t> getFinishedIdsUntilMove(std::int32_t move) const;

  /// Goes back to that position; below 0, by so many moves, of which the first is the one in
  /// progress. What tells of finished players stays.
  void removeFromHistory(std::int32_t rollBackToMoveNum);

  Text toString() const;

 private:
  std::size_t move2Index(std::int32_t move) const;
  std::span<const HistoryEntry> until(std::int32_t move) const;

  List<HistoryEntry> history_;
};

}  // namespace bg
