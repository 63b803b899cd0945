/*
 * Until a starter is set for this world, callers get a new one that does nothing.
 */
#include "popups/match_start.h"

#include "runtime/core/per_world.h"

namespace bg {

namespace {
const PerWorld<Ref<MatchStart>> current{};
}

Ref<MatchStart> MatchStart::instance() {
  return *current ? *current : make<MatchStart>();
}

void MatchStart::setInstance(const Ref<MatchStart>& start) {
  *current = start;
}

}  // namespace bg
