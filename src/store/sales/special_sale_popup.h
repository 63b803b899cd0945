#pragma once

#include "store/sales/sale_popup.h"
#include "store/sales/special_sale_offer.h"

namespace bg {

class ICoinsStore;
class Timer;
class ValidatorEvent;

/// Asks the server for the timed special sale and offers it with a countdown. It closes unseen when
/// none runs.
class SpecialSalePopup final : public SalePopup {
 public:
  SpecialSalePopup();
  ~SpecialSalePopup() override;
  void init() override;
  void dispose() override;

 private:
  void gotAnswer(const ValidatorEvent& answer);
  void showOffer();
  void showcaseLoaded(const Ref<DisplayObject>& picture) override;
  void showTime();
  void buy();
  void track(const char* action) const;

  SpecialSaleOffer offer_;
  std::int64_t endsAt_ = 0;  // on Clock::nowWithSleep()
  Ref<Timer> timer_;
  Ref<ICoinsStore> coinsStore_;  // null outside the mobile edition
};

}  // namespace bg
