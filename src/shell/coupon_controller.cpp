/*
 * Announces a received coupon as ON_COUPON, at once in the lobby, otherwise at the first change of
 * state that finds the player there.
 */
#include "shell/coupon_controller.h"

#include "app/app.h"
#include "app/screens/screens.h"

namespace bg {

void CouponController::postConstruct() {
  App::addEventListener(AppEvent::COUPON_RECIEVED, {this, &CouponController::onCouponRecieved});
}

void CouponController::onCouponRecieved() {
  if (Screens::currentStateIs(Screens::LOBBY)) return App::dispatchEvent(AppEvent::ON_COUPON);
  App::addEventListener(AppEvent::CHANGE_STATE, {this, &CouponController::stateChanged});
}

void CouponController::stateChanged() {
  if (!Screens::currentStateIs(Screens::LOBBY)) return;
  // Removed before the dispatch, so that later visits to the lobby do not announce the coupon
  // again.
  App::removeEventListener(AppEvent::CHANGE_STATE, {this, &CouponController::stateChanged});
  App::dispatchEvent(AppEvent::ON_COUPON);
}

}  // namespace bg
