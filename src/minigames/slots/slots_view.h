#pragma once

#include "minigames/common/panel_parts.h"
#include "minigames/hub/i_mini_game.h"
#include "minigames/slots/reels.h"
#include "minigames/slots/slots_logic.h"
#include "minigames/slots/win_animation.h"

namespace bg {
class MyWallet;
}

namespace bg::Slots {

/// The panel of the slot machine: its controls and fields, and its three screens.
class SlotsView final : public IMiniGame {
 public:
  SlotsView();
  ~SlotsView() override;

  /// Takes the first configuration, and ignores later ones.
  void setConfig(const Value& config) override;
  void dispose() override;

  // For the logic.

  const SlotsBet& bet() const { return bet_; }
  std::int32_t balance() const;
  bool isSpinDisabled() const { return winsInRow_ || isClosed(); }
  Reels& reels() const { return *reels_; }
  WinAnimation& winAnimation() const { return *winAnimation_; }

  /// Locks the controls, takes the last win away and starts the reels.
  void startSpin();
  void lockUI(bool on);
  /// Shows or leaves the screen that offers the coins store.
  void lowBalanceAlert(bool show);
  /// Shows a win in place of the total bet.
  void updateWinState(std::int32_t winSum);
  /// Updates the spin label, the bet range and the state.
  void updateButtonsAfterWinning();
  /// Clamps the bet, and updates controls and fields. No effect during a spin.
  void updateState();
  void updateAutoSpinButton(std::int32_t step);
  void resetAutoSpinsButton();
  void showWinsInRow(std::int32_t count);

 private:
  enum class Screen { Playfield, LowBalance, Paytable };

  void wireControls();
  void show(Screen screen);
  void walletUpdated();
  void changeBet(std::int32_t amount, const char* label);
  void changeLines(std::int32_t count, const char* label);
  bool maySpin(const char* label);
  void buyCoins();

  void setWinFieldText(const Text& caption, double amount);
  void updateTotalBetText();
  void updateSpinButton();
  Ref<Button> button(const char* name) const { return playfield_.get<Button>(name); }

  Controls ui;
  Controls playfield_;
  const FittedText betTxt_;
  const FittedText winTxt_;
  const FittedText winLabel_;
  const FittedText balanceTxt_;
  const Ref<MyWallet> wallet_;
  const Ref<SlotsLogic> logic_;
  Ref<Reels> reels_;
  Ref<WinAnimation> winAnimation_;
  Ref<Container> winsInRow_;  // the popup, until it is left

  SlotsConfig config_;
  SlotsBet bet_;
  Screen screen_ = Screen::Playfield;
  bool isConfigured_ = false;
  bool isWinShown_ = false;
};

}  // namespace bg::Slots
