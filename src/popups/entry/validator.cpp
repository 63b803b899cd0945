/*
 * Answers whether each lobby-entry popup may show, going by the configuration's switches, the
 * platform, the player's record and the coupons. Nearly all the rules are settled at once from
 * what is already loaded. The one for sending gifts returns a provisional yes and leaves the final
 * answer to an event, so its caller should be listening to this object before asking.
 */
#include "popups/entry/validator.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "framework/t.h"
#include "popups/entry/validator_event.h"

namespace bg {

namespace {

bool isOn(const char* section, const char* name) {
  return fromJson<bool>(StaticConfig->config->popups[section][name]);
}

}  // namespace

bool Validator::welcomeValid() {
  return StaticConfig->config->user_info.params.is_new && isOn("welcome", "popup");
}

bool Validator::premiumValid() {
  return Environment::isWebOrLocal() && isOn("premium", "popup");
}

bool Validator::storeValid() {
  return isOn("order", "store");
}

bool Validator::collectGiftsValid() {
  return isOn("order", "collectGifts");
}

bool Validator::sendGiftsValid() {
  if (!Environment::isWebOrLocal()) return false;
  // The listeners are attached once, together with the helper. Attaching them on each call would
  // pass the same answer on several times.
  if (!freeGifts_) {
    freeGifts_ = make<FreeGiftsValidator>();
    const auto passOn = [this](const ValidatorEvent& event) {
      // A new event carries its own deep copy of the data, so listeners here share nothing with
      // those of the helper.
      dispatch(ValidatorEvent(event.type(), event.data));
    };
    freeGifts_->listen(ValidatorEvent::FREE_GIFTS_LOADED, {this, passOn});
    freeGifts_->listen(ValidatorEvent::FREE_GIFTS_FAILED, {this, passOn});
  }
  // Runs on each call that gets past the platform test, not only on the one that makes the helper.
  freeGifts_->getFreegiftsValidCallback();
  return true;
}

bool Validator::likeValid() {
  return !Environment::isMobile() && isOn("order", "like");
}

bool Validator::promoteEmailValid() {
  return !Environment::isMobile() && isOn("order", "email");
}

bool Validator::slotmachineValid() {
  return T::custom("open_slot", false) == Value(true);
}

/// "bg" is the address of the picture: without one there is nothing to show.
bool Validator::vipValid() {
  const Value& vip = StaticConfig->config->user_info.vip;
  return Environment::isWebOrLocal() && fromJson<bool>(vip["show"]) && fromJson<bool>(vip["bg"]);
}

bool Validator::couponsValid() {
  return !Globals->coupon().empty();
}

}  // namespace bg
