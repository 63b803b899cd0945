#pragma once

#include "popups/popup.h"

namespace bg {

/// Asks for confirmation before a double is refused, which loses the match.
class WarningPopup final : public Popup {
 public:
  WarningPopup(Callback<> onAccept, Callback<> onCancel);
  void init() override;

 private:
  const Callback<> onAccept_;
  const Callback<> onCancel_;
};

}  // namespace bg
