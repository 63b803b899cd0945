#pragma once

#include "runtime/core/event.h"
#include "runtime/network/network.h"
#include "runtime/world/clock.h"

#include <cstdint>
#include <optional>

namespace bg {

/// What requests and sockets have in common: they fail when the network is lost, or when nothing
/// has come for too long.
class NetworkTask : public EventDispatcher {
 public:
  ~NetworkTask() override;

 protected:
  NetworkTask();

  /// False when there is no network; then it fails in the next step.
  bool begin();
  void end();
  bool open() const { return open_; }
  /// Fails when nothing more is expected, or has come, within so many milliseconds.
  void expectWithin(std::int64_t milliseconds);
  void expectNothing();
  /// Whether an answer from outside is awaited.
  virtual bool awaits() const { return alarm_.has_value(); }
  /// Lets the connection go.
  virtual void hangUp() = 0;
  /// It has ended, and not as it should.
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
