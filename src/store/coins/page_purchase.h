#pragma once

#include "app/services/java_script.h"

namespace bg {

inline constexpr const char* PAGE_PURCHASE = "qdr.bg.user.facebook.purchase";

/// Lets the hosting page take the payment. It ends with the page callback "purchaseComplete".
inline void purchaseThroughPage(const Dict& purchase) {
  JavaScript::call(PAGE_PURCHASE, purchase);
}

}  // namespace bg
