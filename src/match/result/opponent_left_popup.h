#pragma once

#include "popups/game_screen.h"
#include "popups/popup.h"

namespace bg {

/// Says, on phones, that the opponent left before the match started.
class OpponentLeftPopup final : public Popup {
 public:
  explicit OpponentLeftPopup(const Ref<GameScreen>& game);
  void init() override;

 private:
  void playNow();
  void close();

  const Weak<GameScreen> game_;
};

}  // namespace bg
