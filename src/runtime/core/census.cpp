/*
 * Routes the static note functions to the calling thread's running census through one thread-local
 * pointer, which the constructor sets and the destructor clears; without it they record nothing.
 */
#include "runtime/core/census.h"

#include "runtime/core/error.h"

#include <algorithm>

namespace bg {

namespace {
thread_local Census* active = nullptr;
}

Census::Census() {
  // Throwing here leaves the first census active, since no destructor runs for an object whose
  // constructor failed.
  if (active != nullptr) throw Error("A census is already running");
  active = this;
}

Census::~Census() {
  active = nullptr;
}

/// A dispatcher replaces its list at each change, so the lists that still exist are those in use.
std::size_t Census::countListeners() {
  std::erase_if(listenerLists_, [](const auto& list) { return list.expired(); });
  std::ptrdiff_t count = 0;
  for (const auto& list : listenerLists_) {
    count += std::ranges::count_if(*list.lock(), [](const auto& each) { return !each.dead(); });
  }
  return static_cast<std::size_t>(count);
}

void Census::noteMade(const Object* object) {
  if (active != nullptr) active->objects_.insert(object);
}

void Census::noteDestroyed(const Object* object) noexcept {
  // Erasing an object made before the census began does nothing.
  if (active != nullptr) active->objects_.erase(object);
}

void Census::noteListeners(const std::shared_ptr<const Listeners>& listeners) {
  if (active != nullptr) active->listenerLists_.push_back(listeners);
}

}  // namespace bg
