#pragma once

#include "model/match/don_data.h"
#include "popups/popup.h"

namespace bg {

/// Offers, in the web edition, to buy back the coins of a lost draw at a reduced price.
class RecoupLossPopup final : public Popup {
 public:
  RecoupLossPopup(Text matchId, const DONData& donData, Callback<> onClose);
  void init() override;

 private:
  void showOldPrice();
  void recoup();
  void close();

  const Text matchId_;
  const DONData donData_;
  const Callback<> onClose_;
};

}  // namespace bg
