#pragma once

#include "app/helpers/object_util.h"
#include "runtime/core/event.h"

namespace bg {

/// The server's answer to whether a popup may show.
class ValidatorEvent final : public Event {
 public:
  static constexpr const char* SPECIAL_SALE_LOADED = "specialSaleLoaded";  ///< data: the answer
  static constexpr const char* SPECIAL_SALE_FAILED = "specialSaleFailed";
  static constexpr const char* FREE_GIFTS_LOADED = "freegiftsLoaded";  ///< data: the answer
  static constexpr const char* FREE_GIFTS_FAILED = "freegiftsFailed";
  static constexpr const char* ON_COUPON = "onCoupon";
  static constexpr const char* COUPON_RECIEVED = "couponRecieved";

  explicit ValidatorEvent(std::string type, const Value& with = {})
      : Event(std::move(type), true), data(ObjectUtil::clone(with)) {}

  const Value data;  ///< a deep copy, which listeners may keep or change
};

}  // namespace bg
