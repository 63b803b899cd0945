#pragma once

#include "popups/game_screen.h"
#include "popups/popup.h"

namespace bg {

/// Offers double or nothing for what the player has just taken from the table. It stays until the
/// game screen replaces it.
class OfferPlayDONPopup final : public Popup {
 public:
  OfferPlayDONPopup(std::int32_t bet, const Ref<GameScreen>& game, Callback<> onClose);
  void init() override;

 private:
  void accept();

  const std::int32_t bet_;
  const Weak<GameScreen> game_;
  const Callback<> onClose_;
};

}  // namespace bg
