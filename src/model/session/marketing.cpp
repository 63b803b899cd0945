/*
 * Keeps a single source record per world, which a later source replaces only if its priority
 * number is equal or smaller.
 */
#include "model/session/marketing.h"

#include "app/services/factory.h"
#include "config/static_config.h"

#include <string>

namespace bg {

namespace {

struct Source {
  std::int32_t priority = 0;  // 0: none was recorded
  std::string name;
  std::string affId;
};
const PerWorld<Source> recorded;

}  // namespace

void Marketing::setSource(std::int32_t priority, const Text& source, const Text& affId) {
  // With 2 recorded, a 3 is dropped, while a 1 or another 2 replaces it, even after clear().
  if (recorded->priority != 0 && priority > recorded->priority) return;
  *recorded = {priority, source, affId};
}

void Marketing::trySendSource() {
  if (recorded->name.empty() || !StaticConfig->config) return;
  service()->setUserSource(recorded->name, recorded->affId);
}

void Marketing::clear() {
  *recorded = {.priority = recorded->priority};
}

}  // namespace bg
