#pragma once

#include "runtime/inject/components.h"

namespace bg {

/// Holds a received coupon back until the player is in the lobby.
class CouponController final : public Object, public Injected {
 public:
  void postConstruct() override;

 private:
  void onCouponRecieved();
  void stateChanged();
};

}  // namespace bg
