#pragma once

#include "runtime/inject/components.h"

namespace bg {

/// Tells the player that the messenger app answered a sign-in without a token.
class MirvoNullTokenController final : public Object, public Injected {
 public:
  void postConstruct() override;

 private:
  void showPopup();
};

}  // namespace bg
