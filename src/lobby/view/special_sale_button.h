#pragma once

#include "app/widgets/button.h"
#include "lobby/view/special_sale_countdown.h"

namespace bg {

/// The web top bar's way to the special sale: a button whose label is the time left.
class SpecialSaleButton final : public Button {
 public:
  SpecialSaleButton();

  void start() { countdown_->start(); }
  void stop() { countdown_->stop(); }
  void dispose() override;

 private:
  const Ref<SpecialSaleCountdown> countdown_;
};

}  // namespace bg
