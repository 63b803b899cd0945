#pragma once

#include "runtime/core/event.h"
#include "runtime/data/value.h"

namespace bg {

/// What happens in a match.
class GameEvent final : public Event {
 public:
  // Raised by the match controller.
  static constexpr const char* MOVE_PIECE = "MovePiece";
  static constexpr const char* XP_DOUBLE = "XPDouble";  ///< {dice}: the value of both dice
  static constexpr const char* XP_NO_MOVES = "XPNoMoves";
  static constexpr const char* XP_CAPTURE = "XPCapture";  ///< {count}: the captured pieces

  // Raised by the game screen on the shared dispatcher.
  static constexpr const char* GOT_NEW_MATCH = "GotNewMatch";
  static constexpr const char* GAME_OVER = "GameOver";           ///< whether the player won
  static constexpr const char* USER_TURN = "GameEventUserTurn";  ///< the id of the user to move

  explicit GameEvent(std::string type, Value with = {})
      : Event(std::move(type)), data(std::move(with)) {}

  const Value data;
};

namespace MatchEvent {
/// Raised on the shared dispatcher, without data: the game screen is to leave the match.
inline constexpr const char* MATCH_LEAVE = "MatchEventLeave";
}  // namespace MatchEvent

/// Raised by the chat's output when it is tapped.
class ChatClickEvent final : public Event {
 public:
  static constexpr const char* CLICK = "click123";

  explicit ChatClickEvent(bool opened) : Event(CLICK), isOpened(opened) {}

  const bool isOpened;
};

}  // namespace bg
