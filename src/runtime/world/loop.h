#pragma once

#include "runtime/world/clock.h"

#include <functional>
#include <memory>

namespace boost::asio {
class io_context;
}

namespace bg {

/// Waits in real time: serves what is due on its clock, and answers from outside as they come.
class Loop {
 public:
  explicit Loop(Clock& clock);
  ~Loop();

  /// Serves until `stop`, or until the process is asked to end.
  void run();
  void stop() { running_ = false; }
  /// Serves until the condition holds, for so long at most; tells whether it holds.
  bool runUntil(const std::function<bool()>& condition, std::int64_t atMost = 10000);

  Clock& clock() { return clock_; }
  /// Where sockets and other things outside wait; only the machine itself uses it. What completes
  /// there runs in a world through World::serve.
  boost::asio::io_context& io() { return *io_; }

 private:
  void step(std::int64_t atMost);

  Clock& clock_;
  std::unique_ptr<boost::asio::io_context> io_;
  bool running_ = false;
};

}  // namespace bg
