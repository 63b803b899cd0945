#pragma once

#include "popups/promotions/picture_popup.h"

namespace bg {

class BGLoaderEvent;

/// Looks the coupon `Globals->coupon()` up, shows its offer and redeems it, also when another
/// coupon has come meanwhile. A coupon that cannot be shown is kept for the next session; the
/// player's answer clears it.
class CouponPopup final : public PicturePopup {
 public:
  CouponPopup();

  void init() override;
  void onClickBackground() override { close(); }

 private:
  bool isAbout(const BGLoaderEvent& result) const;
  void gotOffer(const BGLoaderEvent& result);
  void loadImage(const Text& url);
  void placeImage(const Ref<DisplayObject>& image);
  void backgroundFailed(const Text& why) override;

  void accept();
  void claimed(const BGLoaderEvent& result);
  void playLocation(const BGLoaderEvent& event);
  void close();
  void forgetCoupon();

  Text coupon_;
};

}  // namespace bg
