#pragma once

#include "popups/popup.h"

namespace bg {

/// Shows the single SlotMachine. It closes on CLOSE_SLOT, and raises that event however it closes.
class SlotPopup final : public Popup {
 public:
  SlotPopup();
  void init() override;
  void dispose() override;
};

}  // namespace bg
