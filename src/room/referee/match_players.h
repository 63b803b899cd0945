#pragma once

#include "rules/position/player_color.h"

#include <cstdint>

namespace bg {

/// Who plays the current match.
struct MatchPlayers {
  /// The bot's id in turns and results. Its user record has another one.
  static constexpr std::int32_t BOT = -1;

  std::int32_t myUserId = -1;
  std::int32_t opUserId = BOT;
  std::int32_t firstPlayerId = -1;  ///< plays White
  bool isSinglePlayer = false;
  bool mayDouble = true;  ///< not in a tournament

  std::int32_t other(std::int32_t id) const { return id == myUserId ? opUserId : myUserId; }
  std::int32_t idOf(PlayerColor color) const {
    return color.isWhite() ? firstPlayerId : other(firstPlayerId);
  }
  PlayerColor colorOf(std::int32_t id) const {
    return id == firstPlayerId ? PlayerColor::White : PlayerColor::Black;
  }
  PlayerColor myColor() const { return colorOf(myUserId); }
};

}  // namespace bg
