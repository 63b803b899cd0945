#pragma once

#include "popups/entry/free_gifts_validator.h"

namespace bg {

/// The rule of each lobby-entry popup. A switch that the configuration lacks is off. Passes on the
/// events of its FreeGiftsValidator.
class Validator final : public EventDispatcher {
 public:
  static bool welcomeValid();
  static bool premiumValid();
  static bool storeValid();
  /// The popup itself asks the server whether a sale is running.
  static bool specialSaleValid() { return true; }
  static bool collectGiftsValid();
  /// Where the rule holds, this also asks the server, which has the last word.
  bool sendGiftsValid();
  static bool likeValid();
  static bool promoteEmailValid();
  static bool slotmachineValid();
  static bool vipValid();
  static bool couponsValid();

 private:
  Ref<FreeGiftsValidator> freeGifts_;  // made at its first use
};

}  // namespace bg
