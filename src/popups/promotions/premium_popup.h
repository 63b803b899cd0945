#pragma once

#include "popups/promotions/picture_popup.h"

namespace bg {

/// Shows the premium subscription, which the hosting page sells and cancels.
class PremiumPopup final : public PicturePopup {
 public:
  // The states of the subscription.
  static constexpr const char* NORMAL = "normal";
  static constexpr const char* TRIAL = "trial";
  static constexpr const char* ACTIVE = "active";

  static Ref<PremiumPopup> getInstance();
  PremiumPopup();

  void init() override;

 private:
  void backgroundLoaded(const Ref<Container>& picture) override;

  Text state_;
};

}  // namespace bg
