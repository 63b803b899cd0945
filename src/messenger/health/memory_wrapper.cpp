/*
 * Reads the heap and process figures from the device at each call and formats them.
 */
#include "messenger/health/memory_wrapper.h"

#include "runtime/device/device.h"
#include "runtime/world/world.h"

namespace bg {

Text MemoryWrapper::format(std::int64_t bytes) {
  // 5,000,000 bytes give 4 MB, and the remaining 805,696 bytes give 786 KB. Fractions of a KB are
  // cut off.
  return std::to_string(bytes / MB) + " MB " + std::to_string(bytes % MB / KB) + " KB";
}

Text MemoryWrapper::freeMemoryString() const {
  return format(World::current().device().memory().free);
}

Text MemoryWrapper::appMemoryString() const {
  return format(World::current().device().ownMemory());
}

Text MemoryWrapper::vexelPlayerMemoryString() const {
  return format(World::current().device().memory().total);
}

}  // namespace bg
