#pragma once

#include "popups/popup.h"

namespace bg {

class GameScreen;

/// Congratulates the player after a match, and offers to post the pending shares.
class SharePopup final : public Popup {
 public:
  SharePopup(const Ref<GameScreen>& game, Callback<> onClose);
  void init() override;

 private:
  void addRows();
  void goToMainMenu();
  void playAgain();

  const Weak<GameScreen> game_;
  const Callback<> onClose_;
};

}  // namespace bg
