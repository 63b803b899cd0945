#pragma once

#include "runtime/data/record.h"

namespace bg {

/// Where requests leave for the game server.
///
///     channel.send(Do_close{tableId});
class Channel {
 public:
  virtual ~Channel() = default;
  /// Sends requests and transactions, in the order in which they come and as long as the channel is
  /// open; drops everything else.
  virtual void send(const Record& message) = 0;
};

}  // namespace bg
