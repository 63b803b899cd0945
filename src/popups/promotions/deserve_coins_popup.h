#pragma once

#include "popups/popup.h"

namespace bg {

/// Offers three coin packs, which the hosting page sells.
class DeserveCoinsPopup final : public Popup {
 public:
  DeserveCoinsPopup();

  void init() override;

 private:
  void buy(const Text& itemId, std::size_t packNumber);
  void close();
};

}  // namespace bg
