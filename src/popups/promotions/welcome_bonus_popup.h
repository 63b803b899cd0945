#pragma once

#include "popups/popup.h"

namespace bg {

/// Greets a new player with the welcome bonus. Both its play and its close button lead into the
/// first match.
class WelcomeBonusPopup final : public Popup {
 public:
  explicit WelcomeBonusPopup(Callback<> playNewPlayerGame);

  void init() override;

 private:
  void showAmount(const Text& amount);
  void play();
  void close();
  void startMatch();

  const Callback<> playNewPlayerGame_;
};

}  // namespace bg
