#pragma once

#include "runtime/core/object.h"

namespace bg {

/// The component "NetworkController": whether the device is online. A page in a browser always is.
class WebNetworkController : public Object {
 public:
  bool connected() const { return connected_; }

 protected:
  bool connected_ = true;
};

}  // namespace bg
