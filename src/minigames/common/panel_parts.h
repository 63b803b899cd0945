#pragma once

#include "runtime/display/container.h"
#include "runtime/display/text/text_field.h"

#include <cstdint>

namespace bg {

/// A text field whose text changes often: each new text is fitted anew from the drawn size.
class FittedText final {
 public:
  explicit FittedText(const Ref<TextField>& field);
  void set(const Text& text, double minSize = 8) const;
  void setColour(std::uint32_t colour) const { field_->setFormat({.colour = colour}); }

 private:
  Ref<TextField> field_;
  double size_;
  double y_;
};

/// What the panels of all mini-games share.
namespace MiniGamePanel {

inline constexpr const char* BUY_LABEL = "$ Buy Coins $";
inline constexpr std::uint32_t RED = 0xFF0000;
inline constexpr std::uint32_t YELLOW = 0xFFFF00;

/// Adds a layer that is clipped to the playing window.
Ref<Container> addWindowLayer(Container& panel);

/// Rounds a bet up below 10, else down.
std::int32_t roundBet(double amount);
/// Cuts an amount toward zero, within the range of a wallet.
std::int32_t cutAmount(double amount);
/// "$1,000"
Text dollars(double amount);
/// "Free $1,000 (3)"
Text freeBetText(std::int32_t bet, std::int32_t spins);

/// Asks the container to close the open panel.
void requestClose();
void openCoinsStore(const Text& purchaseSource);

}  // namespace MiniGamePanel

}  // namespace bg
