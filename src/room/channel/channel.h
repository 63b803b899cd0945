#pragma once

#include "runtime/data/record.h"

namespace bg {

/// The sending side of a channel to the game server.
///
///     channel.send(Do_close{tableId});
class Channel {
 public:
  virtual ~Channel() = default;
  /// Sends requests and transactions in order while the channel is open; drops everything else.
  virtual void send(const Record& message) = 0;
};

}  // namespace bg
