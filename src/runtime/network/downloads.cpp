/*
 * Queues calls and starts the newest while fewer than four count as running. Adding, removing and
 * the timer's ticks all lead to startWaiting(), which alone starts calls. Only pointers are kept,
 * so a call must be removed before it is destroyed.
 */
#include "runtime/network/downloads.h"

#include "runtime/network/http.h"
#include "runtime/world/world.h"

namespace bg {

namespace {

constexpr std::size_t MOST_AT_ONCE = 4;
constexpr std::int64_t STALLED_AFTER = 4000;  // milliseconds without data

}  // namespace

Downloads::Downloads() : check_(make<Timer>(1000)) {
  check_->listen(Timer::TICK, {this, &Downloads::startWaiting});
}

void Downloads::add(HttpCall& call) {
  waiting_.push_back(&call);
  startWaiting();
}

void Downloads::moved(const HttpCall& call) {
  const auto found = running_.find(&call);
  if (found != running_.end()) found->second = World::now();
}

void Downloads::remove(const HttpCall& call) {
  std::erase(waiting_, &call);
  running_.erase(&call);
  startWaiting();
}

void Downloads::startWaiting() {
  const std::int64_t now = World::now();
  // With its last news at 1000, a call loses its place at 5000. Later data does not bring it back
  // into the map.
  std::erase_if(running_, [now](const auto& each) { return each.second + STALLED_AFTER <= now; });
  while (!waiting_.empty() && running_.size() < MOST_AT_ONCE) {
    HttpCall& next = *waiting_.back();
    waiting_.pop_back();
    running_[&next] = now;
    next.start();
  }
  waiting_.empty() ? check_->stop() : check_->start();
}

}  // namespace bg
