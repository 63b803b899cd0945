#pragma once

#include "framework/logs/logger.h"

namespace bg {

struct BoardState;

/// The log of the match, which travels with error reports.
class GamePlay final {
 public:
  template <class... Parts>
  static void log(const Parts&... parts) {
    logger->log(parts...);
  }
  /// Logs nothing for an empty move.
  static void logMove(bool isMine, const List<std::int32_t>& moves);
  static void logBoardState(const BoardState& state);
  static void logEndMatch(std::int32_t winnerId, std::int32_t loserId, const Text& reason);

 private:
  static inline const PerWorld<Logger> logger{"GAMEPLAY", 500};
};

}  // namespace bg
