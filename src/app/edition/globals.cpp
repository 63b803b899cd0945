/*
 * Loads the session's settings and announces a new guid or coupon as an app event.
 */
#include "app/edition/globals.h"

#include "app/app.h"
#include "app/edition/app_settings.h"
#include "app/edition/environment.h"

namespace bg {

GlobalSettings::GlobalSettings() {
  readSettings(recordType<GlobalSettings>(), this);
}

SessionGlobals::SessionGlobals() : SOCIAL_NAME(Environment::isMirvo() ? "Mirvo" : "Facebook") {}

void SessionGlobals::setGuid(const Text& guid) {
  // A second guid is dropped without an event until resetApp() clears the first.
  if (!guid_.empty()) return;
  guid_ = guid;
  App::dispatchEvent(AppEvent::GOT_GUID, false);
}

void SessionGlobals::setCoupon(const Text& coupon) {
  coupon_ = coupon;
  if (!coupon.empty()) App::dispatchEvent(AppEvent::COUPON_RECIEVED);
}

}  // namespace bg
