/*
 * Lists held objects per world without counting holds: one release drops all entries of that
 * worker.
 */
#include "runtime/world/keep_alive.h"

#include "runtime/core/per_world.h"

#include <vector>

namespace bg {

namespace {
const PerWorld<std::vector<Ref<Object>>> workers{};
}

void KeepAlive::hold(const Ref<Object>& worker) {
  workers->push_back(worker);
}

void KeepAlive::release(const Ref<Object>& worker) {
  std::erase(*workers, worker);
}

}  // namespace bg
