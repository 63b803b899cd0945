#pragma once

#include "app/widgets/controls.h"

#include <span>

namespace bg {

/// A short animation over the board that tells how a bet ended, and then removes itself. Taps go
/// through it.
class InGameBettingResultPopup : public Container, public IDisposable {
 public:
  struct Motion;

  /// Stops the animation and leaves the board.
  void dispose() override;

 protected:
  InGameBettingResultPopup(const Ref<Clip>& art, std::span<const Motion> motions, double seconds);

  Controls ui;
};

class InGameBettingWinPopup final : public InGameBettingResultPopup {
 public:
  explicit InGameBettingWinPopup(std::int32_t winValue);

 private:
  void writeMoney(std::int32_t amount);
  void pulse();
};

class InGameBettingLosePopup final : public InGameBettingResultPopup {
 public:
  InGameBettingLosePopup();
};

}  // namespace bg
