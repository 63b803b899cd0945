/*
 * Adds up the running periods of watches, which are shared by name.
 */
#include "app/helpers/stop_watch.h"

#include "runtime/world/world.h"

#include <map>

namespace bg {

namespace {

const PerWorld<std::map<std::string, Ref<StopWatch>>> watches;

}  // namespace

Ref<StopWatch> StopWatch::getWatch(const Text& name) {
  // An unknown name inserts a null entry, which the next line fills.
  Ref<StopWatch>& watch = (*watches)[name];
  if (!watch) watch = make<StopWatch>(name);
  return watch;
}

void StopWatch::run() {
  // Restarting a running watch would move its start and lose the time since then.
  if (isRunning_) return;
  startedOn_ = World::now();
  isRunning_ = true;
}

void StopWatch::stop() {
  // The total must be taken before the flag is cleared, since time() adds the current period only
  // while running.
  time_ = time();
  isRunning_ = false;
}

void StopWatch::reset() {
  time_ = 0;
  isRunning_ = false;
}

std::int64_t StopWatch::time() const {
  return isRunning_ ? time_ + World::now() - startedOn_ : time_;
}

Text StopWatch::toString() const {
  return name_ + ": " + std::to_string(time()) + "ms " + (isRunning_ ? "(running)" : "");
}

}  // namespace bg
