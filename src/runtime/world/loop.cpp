#include "runtime/world/loop.h"

#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/signal_set.hpp>

#include <algorithm>
#include <chrono>
#include <csignal>

namespace bg {

Loop::Loop(Clock& clock) : clock_(clock), io_(std::make_unique<boost::asio::io_context>(1)) {}

Loop::~Loop() = default;

void Loop::run() {
  boost::asio::signal_set signals(*io_, SIGINT, SIGTERM);
  signals.async_wait([this](const boost::system::error_code& failure, int) {
    if (!failure) stop();
  });
  running_ = true;
  while (running_) step(1000);
}

bool Loop::runUntil(const std::function<bool()>& condition, std::int64_t atMost) {
  const std::int64_t end = clock_.now() + atMost;
  while (!condition()) {
    const std::int64_t left = end - clock_.now();
    if (left <= 0) return false;
    step(left);
  }
  return true;
}

void Loop::step(std::int64_t atMost) {
  const std::int64_t latest = clock_.now() + atMost;
  const std::int64_t wait = clock_.waitFor(std::min(clock_.next().value_or(latest), latest));
  const auto guard = boost::asio::make_work_guard(*io_);
  io_->restart();
  io_->run_one_for(std::chrono::milliseconds(std::max<std::int64_t>(wait, 0)));
  // Answers that take long are spread over several frames. `clock_` may stand still meanwhile.
  using RealTime = std::chrono::steady_clock;
  const RealTime::time_point end = RealTime::now() + std::chrono::milliseconds(10);
  while (RealTime::now() < end && io_->poll_one() > 0) {
  }
  // Serve only what was due at the start, so that timers and I/O cannot starve each other.
  const std::int64_t due = clock_.now();
  while (clock_.next().value_or(due + 1) <= due && clock_.serveOne()) {
  }
}

}  // namespace bg
