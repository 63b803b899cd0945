#pragma once

#include "popups/promotions/picture_popup.h"

namespace bg {

class BGLoaderEvent;

/// Invites the player to join the VIP club with an e-mail address, which earns a coupon.
class RegisterEmailPopup final : public PicturePopup {
 public:
  /// Without an address it takes the configuration's. The callback is not called when another popup
  /// replaces this one.
  explicit RegisterEmailPopup(Text bgUrl = "", Callback<> closeCallback = {});

  void init() override;

 private:
  /// Shows the built-in background.
  void backgroundFailed(const Text& why) override;
  void wireInput();
  void join();
  void registered(const BGLoaderEvent& result);
  void close();

  const Text bgUrl_;
  Callback<> closeCallback_;
  const Text placeholder_;
  Text typed_;
  Ref<TextField> input_;
};

}  // namespace bg
