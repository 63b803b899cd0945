#pragma once

#include "config/track_display_message.h"

namespace bg {

/// Tells the screens what happens in the room and in the match. The room client does it.
class RoomDisplay : public MessageDisplay {
 public:
  virtual void closeAllMessages() = 0;
  /// Takes a message of the server or an event of events.h.
  virtual void passToRoomGraphics(const Record& event) = 0;
};

}  // namespace bg
