#pragma once

#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"

#include <cmath>
#include <cstdint>

namespace bg {

constexpr std::uint32_t LOST_AMOUNT_COLOUR = 0xFFF6DF;  // in place of a win's gold

/// An amount that was won or lost: "+$1,500" with that sign, but "$0" without one.
inline Text amountText(const char* sign, std::int32_t amount) {
  return std::string(amount == 0 ? "" : sign) + "$" +
         StaticGUI::commaNum(std::abs(static_cast<double>(amount)));
}

/// "Balance: $10,950"
inline Text balanceText(std::int32_t balance) {
  return I18n::getVar("Balance") + ": $" + StaticGUI::commaNum(balance);
}

}  // namespace bg
