#pragma once

#include "model/match/don_data.h"
#include "popups/game_screen.h"
#include "popups/popup.h"

namespace bg {

/// The outcome of one double-or-nothing draw. Its close and recoup buttons raise
/// AppEvent::CLOSE_WIN_DON with the data {"recoup": bool}.
class WinDONPopup final : public Popup {
 public:
  WinDONPopup(const Ref<GameScreen>& game, const DONData& data);
  void init() override;
  void dispose() override;

 private:
  void addButtons();
  void showAmount(std::int32_t amount);
  void countBalance();

  void doubleAgain();
  void playNewOpponent();
  void close();
  void recoup();

  const Weak<GameScreen> game_;
  const DONData data_;
};

}  // namespace bg
