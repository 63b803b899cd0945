#pragma once

#include "config/messages/track_display_message.h"

namespace bg {

/// Passes room and match events to the screens; implemented by the room client.
class RoomDisplay : public MessageDisplay {
 public:
  virtual void closeAllMessages() = 0;
  /// Takes a message of the server or an event of events.h.
  virtual void passToRoomGraphics(const Record& event) = 0;
};

}  // namespace bg
