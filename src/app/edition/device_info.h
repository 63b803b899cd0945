#pragma once

#include "runtime/core/callback.h"
#include "runtime/core/text.h"

namespace bg {

/// The device's description of itself. On a desktop the values can be set.
class DeviceInfo : public Object {
 public:
  DeviceInfo();

  /// The operating system; on iOS it ends with the model, as in "iPhone OS 9.1 iPhone7,2".
  Text system;

  // Valid after parse().
  Text manufacturer = "";
  Text brand = "Desk";
  Text model = "PC";
  Text systemVersion;

  /// Reads the values and calls `done` in a later step. Some devices never answer.
  virtual void parse(const Callback<const DeviceInfo&>& done);
};

}  // namespace bg
