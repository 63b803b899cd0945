#pragma once

#include "popups/popup.h"

#include <cstdint>

namespace bg {

/// Asks the player to answer the opponent's offer to double.
class DoublePopup final : public Popup {
 public:
  /// Takes "double" or "beaver", and the cube's value after that answer.
  using DoubleFunc = Callback<const Text&, std::int32_t>;

  /// `multiplier` is the cube value on offer, 2 to 64.
  DoublePopup(DoubleFunc doubleFunc, std::int32_t multiplier, Callback<> rejectFunc);
  void init() override;

  /// The "Yes" button, while the popup shows.
  Ref<Button> doubleBtn() const { return ui.find<Button>("double_btn"); }

 private:
  void accept();
  void beaver();
  void reject();

  const DoubleFunc doubleFunc_;
  const std::int32_t multiplier_;
  const Callback<> rejectFunc_;
};

}  // namespace bg
