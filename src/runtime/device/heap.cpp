/*
 * Tunes the C library's allocator and hands unused heap pages back on request.
 */
#include "runtime/device/heap.h"

#include "runtime/device/device.h"
#include "runtime/world/world.h"

#include <malloc.h>

namespace bg {

void keepLargeBlocks() {
  ::mallopt(M_MMAP_THRESHOLD, 32 << 20);
  ::mallopt(M_TRIM_THRESHOLD, 64 << 20);
}

bool trimHeap(double unusedShare) {
  // The free part cannot exceed the whole, so the slow walk is spared.
  if (unusedShare >= 1) return false;
  const Device::Memory heap = World::current().device().memory();
  const bool isDue = static_cast<double>(heap.free) > unusedShare * static_cast<double>(heap.total);
  return isDue && ::malloc_trim(0) == 1;
}

}  // namespace bg
