#pragma once

#include "runtime/data/value.h"

#include <cstdint>
#include <optional>

namespace bg {

/// The result of a game of double or nothing.
struct DONData {
  bool win = false;
  std::int32_t walletBalance = 0;
  std::int32_t currentBalance = 0;
  std::int32_t bet = 0;
  std::int32_t prevWalletBalance = 0;
  // The prices of the offer to recoup a loss; 0 without one.
  double oldPrice = 0;
  double newPrice = 0;

  /// Reads the server's reply. Nothing when it holds no balance, as a refusal does.
  static std::optional<DONData> from(const Value& reply);
  /// Whether the recoup offer follows the result.
  bool isWithRecoup() const;
};

}  // namespace bg
