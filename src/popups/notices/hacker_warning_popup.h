#pragma once

#include "popups/popup.h"

namespace bg {

/// Warns a player whom the server suspects of cheating, with a link that writes to support.
class HackerWarningPopup final : public Popup {
 public:
  HackerWarningPopup();
  void init() override;

 private:
  void writeToSupport();
};

}  // namespace bg
