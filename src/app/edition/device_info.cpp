/*
 * Describes the device from the world's data. parse() here changes no values; it answers through
 * the clock and keeps the object alive until then.
 */
#include "app/edition/device_info.h"

#include "runtime/device/device.h"
#include "runtime/world/world.h"

namespace bg {

DeviceInfo::DeviceInfo() : system(World::current().device().system()), systemVersion(system) {}

void DeviceInfo::parse(const Callback<const DeviceInfo&>& done) {
  World& world = World::current();
  world.clock().wakeAt(world.clock().now(), world,
                       [self = Ref<DeviceInfo>(this), done] { done(*self); });
}

}  // namespace bg
