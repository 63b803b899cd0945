#pragma once

#include "runtime/inject/components.h"

namespace bg {

/// Lets a coupon that has come wait until the player is in the lobby.
class CouponController final : public Object, public Injected {
 public:
  void postConstruct() override;

 private:
  void onCouponRecieved();
  void stateChanged();
};

}  // namespace bg
