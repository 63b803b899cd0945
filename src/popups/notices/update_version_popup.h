#pragma once

#include "popups/popup.h"

namespace bg {

/// Says that the app must be updated. It cannot be closed.
class UpdateVersionPopup final : public Popup {
 public:
  UpdateVersionPopup();
  void init() override;

 private:
  void update();
};

}  // namespace bg
