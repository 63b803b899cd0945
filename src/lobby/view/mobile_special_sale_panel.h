#pragma once

#include "app/widgets/controls.h"
#include "lobby/view/special_sale_countdown.h"

namespace bg {

/// The mobile top bar's "Special Deal" button and time left. It shows only while it counts.
class MobileSpecialSalePanel final : public Object, public IDisposable {
 public:
  explicit MobileSpecialSalePanel(const Ref<Container>& asset);

  Ref<Button> saleBtn() const { return ui.get<Button>("sale_btn"); }
  void start();
  void stop();
  void dispose() override;

 private:
  Controls ui;
  const Ref<SpecialSaleCountdown> countdown_;
};

}  // namespace bg
