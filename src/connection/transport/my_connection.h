#pragma once

#include "runtime/core/object.h"
#include "runtime/data/list.h"

#include <cstdint>

namespace bg {

/// A transport for payloads to and from a game server: a socket, or long polling.
class MyConnection : public Object {
 public:
  virtual void sendObject(const Bytes& payload) = 0;
  virtual void closeConnection() = 0;
  /// The number of unanswered requests; -1 for a transport without requests.
  virtual std::int32_t getWaitingCount() const { return -1; }
  /// Called after a callback has ended and its messages were sent.
  virtual void processingDone() {}
};

}  // namespace bg
