#pragma once

#include "runtime/core/callback.h"
#include "runtime/core/text.h"

namespace bg {

/// What the device says of itself. On a desk it says what it is told to.
class DeviceInfo : public Object {
 public:
  DeviceInfo();

  /// The operating system; on iOS it ends with the model, as in "iPhone OS 9.1 iPhone7,2".
  Text system;

  // Known once they have been read.
  Text manufacturer = "";
  Text brand = "Desk";
  Text model = "PC";
  Text systemVersion;

  /// Reads them, and tells so in a later step. Some devices never answer.
  virtual void parse(const Callback<const DeviceInfo&>& done);
};

}  // namespace bg
