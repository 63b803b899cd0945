#pragma once

#include "runtime/core/event.h"
#include "runtime/network/network.h"
#include "runtime/world/clock.h"

#include <cstdint>
#include <optional>

namespace bg {

/// The base of requests and sockets: they fail when the network is lost or on a time-out.
class NetworkTask : public EventDispatcher {
 public:
  ~NetworkTask() override;

 protected:
  NetworkTask();

  /// Returns false when offline; the task then fails in the next step.
  bool begin();
  void end();
  bool open() const { return open_; }
  /// Fails the task after that many milliseconds, unless the time-out is renewed or cleared.
  void expectWithin(std::int64_t milliseconds);
  void expectNothing();
  /// Whether an answer is outstanding.
  virtual bool awaits() const { return alarm_.has_value(); }
  /// Releases the connection.
  virtual void hangUp() = 0;
  /// Called when the task has failed.
  virtual void failed(const Text& why) = 0;

  Network& network() { return *network_; }

 private:
  friend Network;
  void drop(const char* why);
  void failIn(std::int64_t milliseconds, const char* why);

  World& world_;
  Clock& clock_;
  Network* network_;  // null once it is gone
  bool open_ = false;
  std::optional<Clock::Alarm> alarm_;
};

}  // namespace bg
