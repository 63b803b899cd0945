#pragma once

#include "popups/popup.h"

namespace bg {

/// A plain notice on a dark panel.
class BlackPopup final : public Popup {
 public:
  /// `txt` is already translated.
  explicit BlackPopup(const Text& txt);
};

}  // namespace bg
