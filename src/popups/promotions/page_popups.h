#pragma once

#include "popups/popup.h"

namespace bg {

/// An empty popup that holds the queue while the hosting page shows its own like form.
class LikePopup final : public Popup {
 public:
  static Ref<LikePopup> getInstance();
  LikePopup();

  void init() override;
};

/// Promotes the game's e-mail subscription, and hands over to the hosting page.
class EmailPopup final : public Popup {
 public:
  EmailPopup();

  void init() override;

 private:
  void subscribe();
};

}  // namespace bg
