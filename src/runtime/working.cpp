/*
 * Lists the held objects per world; one letGo removes all entries of a worker held repeatedly.
 */
#include "runtime/working.h"

#include "runtime/per_world.h"

#include <vector>

namespace bg {

namespace {
const PerWorld<std::vector<Ref<Object>>> workers{};
}

void Working::hold(const Ref<Object>& worker) {
  workers->push_back(worker);
}

void Working::letGo(const Ref<Object>& worker) {
  std::erase(*workers, worker);
}

}  // namespace bg
