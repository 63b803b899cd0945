#pragma once

#include "runtime/world/clock.h"

#include <functional>
#include <memory>

namespace boost::asio {
class io_context;
}

namespace bg {

/// The real-time event loop: serves the clock's alarms and I/O completions.
class Loop {
 public:
  explicit Loop(Clock& clock);
  ~Loop();

  /// Runs until `stop`, or until the process is asked to terminate.
  void run();
  void stop() { running_ = false; }
  /// Runs until the condition holds or the time is up; returns whether it holds.
  bool runUntil(const std::function<bool()>& condition, std::int64_t atMost = 10000);

  /// The I/O context, for the runtime only. Its handlers enter a world through World::serve.
  boost::asio::io_context& io() { return *io_; }

 private:
  void step(std::int64_t atMost);

  Clock& clock_;
  std::unique_ptr<boost::asio::io_context> io_;
  bool running_ = false;
};

}  // namespace bg
