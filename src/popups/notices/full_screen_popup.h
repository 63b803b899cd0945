#pragma once

#include "popups/popup.h"

namespace bg {

/// Offers full screen before a match. Show it with `closeOnClickBackground`.
class FullScreenPopup final : public Popup {
 public:
  /// The callback runs whichever way the player goes on.
  explicit FullScreenPopup(Callback<> onClose = {});
  void init() override;
  void onClickBackground() override { proceed(); }

 private:
  void accept();
  void proceed();

  const Callback<> onClose_;
};

}  // namespace bg
