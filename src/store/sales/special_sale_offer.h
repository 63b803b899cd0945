#pragma once

#include "runtime/data/record.h"

#include <algorithm>
#include <cstdint>

namespace bg {

/// The server's answer to the question whether a special sale runs.
struct SpecialSaleOffer {
  bool result = false;
  double expiresOn = 0;   ///< in seconds on the server's clock
  double serverTime = 0;  ///< the same clock when the server answered
  Text btnTitle;
  Text title;
  Text expiresTitle;
  Value id;  ///< the product id on phones, the package id on the web
  Text background;
  Value items;  ///< for the hosting page

  /// When the server answered; 0 for a sale that is over or lacks its times.
  std::int64_t secondsLeft() const {
    const double seconds = expiresOn - serverTime;
    return seconds > 0 ? static_cast<std::int64_t>(std::min<double>(seconds, INT32_MAX)) : 0;
  }
};
FIELDS(SpecialSaleOffer, result, expiresOn, serverTime, btnTitle, title, expiresTitle, id,
       background, items)

}  // namespace bg
