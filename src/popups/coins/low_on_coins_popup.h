#pragma once

#include "popups/popup.h"

namespace bg {

/// Says that the balance is below the minimum bet of the chosen location, and offers the coins
/// store or a cheaper location.
class LowOnCoinsPopup final : public Popup {
 public:
  explicit LowOnCoinsPopup(Callback<> playLowerTable);
  void init() override;

 private:
  void play();
  void buy();
  void close();

  const Callback<> playLowerTable_;
};

}  // namespace bg
