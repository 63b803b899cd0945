#pragma once

#include "runtime/core/object.h"
#include "runtime/data/list.h"

#include <cstdint>

namespace bg {

/// What carries payloads to a game server and back: a socket, or requests that the server answers
/// when it has something to say.
class MyConnection : public Object {
 public:
  virtual void sendObject(const Bytes& payload) = 0;
  virtual void closeConnection() = 0;
  /// Requests that are not answered yet; -1 where there are none.
  virtual std::int32_t getWaitingCount() const { return -1; }
  /// A callback has ended, and all that it had to send is on its way.
  virtual void processingDone() {}
};

}  // namespace bg
