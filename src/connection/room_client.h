#pragma once

#include "config/messages/track_display_message.h"

namespace bg {

/// The connection's callbacks to the room client, in addition to the messages for the player.
class RoomClient : public MessageDisplay {
 public:
  /// No server of the room could be reached.
  virtual void got_could_not_connect() = 0;
  /// The session is over; the reason may name an answer of the server.
  virtual void got_connection_closed(const Text& reason) = 0;
};

}  // namespace bg
