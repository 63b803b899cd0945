#pragma once

#include "runtime/data/value.h"

#include <cstdint>

namespace bg {

/// Whoever talks with the server under a number of its own. The room's channels are such.
class ServerChannel : public Object {
 public:
  std::int32_t callback_channel_id = -1;  ///< given by the connection; -1: not registered
  /// A message of the server, in its turn.
  virtual void gotServerCallback(const Record& message) = 0;
};

}  // namespace bg
