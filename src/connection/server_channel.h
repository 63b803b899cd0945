#pragma once

#include "runtime/data/value.h"

#include <cstdint>

namespace bg {

/// An endpoint that talks to the server under its own channel number, such as a room channel.
class ServerChannel : public Object {
 public:
  std::int32_t callback_channel_id = -1;  ///< assigned by the connection; -1: not registered
  /// Receives a server message from the scheduler.
  virtual void gotServerCallback(const Record& message) = 0;
};

}  // namespace bg
