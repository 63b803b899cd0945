#pragma once

#include "runtime/data/list.h"
#include "runtime/data/value.h"

#include <cstdint>

namespace bg {

/// The players of the current match, according to the messages to the game.
class CurrentPlayers final {
 public:
  /// Tracks the starts and ends of matches; other messages are ignored.
  void gotMessage(const Record& message);

  bool isInProgress() const { return !stillPlaying_.isNull(); }
  /// The players who have not finished; null between matches.
  const List<std::int32_t>& getCurrentPlayerIds() const { return stillPlaying_; }
  /// Throws when no match is in progress, or the list is empty.
  bool isAllInPlayers(const List<std::int32_t>& userIds) const;
  void assertInProgress(bool expected, const Record& message) const;

  Text toString() const;

 private:
  void finishedPlayerIds(const List<std::int32_t>& userIds);

  List<std::int32_t> allPlayers_;
  List<std::int32_t> stillPlaying_;
};

}  // namespace bg
