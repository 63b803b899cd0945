#pragma once

#include "popups/popup.h"

namespace bg {

/// Says that the balance is below the minimum bet of every location, and offers the coins store and
/// gifts to friends.
class ZeroCoinsPopup final : public Popup {
 public:
  ZeroCoinsPopup();
  void init() override;

 private:
  void giftFriends();
  void buy();
  void close();
};

}  // namespace bg
