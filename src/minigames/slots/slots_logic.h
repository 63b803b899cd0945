#pragma once

#include "app/services/bg_loader_event.h"
#include "app/widgets/controls.h"
#include "minigames/slots/slots_bet.h"

#include <optional>

namespace bg::Slots {

class SlotsView;

/// The flow of the slot machine: one spin at a time, the presentation of its result, free spins and
/// auto-spin runs.
class SlotsLogic final : public Object, public IDisposable {
 public:
  /// The view owns the logic.
  explicit SlotsLogic(SlotsView& view);

  void setSpinsData(const SlotsConfig& config);
  /// Free spins are played whatever the balance.
  bool isLowBallance() const;
  /// True from the request until the reels stand.
  bool isSpinning() const { return isSpinning_; }
  bool autoSpinsActive() const { return autoSpinsActive_; }
  const FreeSpins& freeSpins() const { return freeSpins_; }

  void doSpin();
  /// Starts, pauses or resumes a run.
  void onAutoSpinClick();
  void endAutoSpins();

  void onWheelStopped();
  void onLineReplayed();
  void onWinAnimationFinished();
  void onWinInRowMessageComplete();

  void dispose() override { ui.dispose(); }

 private:
  void gotResult(const BGLoaderEvent& reply);
  void presentWin();
  /// Takes the bet and the lines of the spin that won them.
  void takeFreeSpins(std::int32_t bet, std::int32_t lines);
  void tryToDoSpin();
  void doAutoSpin();
  bool mustKeepCoins() const;

  Controls ui;
  SlotsView& view_;
  SlotsConfig config_;
  FreeSpins freeSpins_;
  std::optional<SpinResultVO> result_;  // of the current spin; none after a failure
  std::int32_t winsInRow_ = 0;
  std::int32_t curAutoSpinStep_ = 0;
  bool isSpinning_ = false;
  bool isFreeSpin_ = false;
  bool autoSpinsActive_ = false;
  bool autoSpinsPaused_ = false;
};

}  // namespace bg::Slots
