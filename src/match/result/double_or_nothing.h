#pragma once

#include "app/i_disposable.h"
#include "app/widgets/controls.h"

namespace bg {

class Dice;

/// The dice duel that stages a double-or-nothing draw. The server has decided the outcome; the dice
/// are drawn to match it.
class DoubleOrNothing final : public Container, public IDisposable {
 public:
  /// On a phone the duel moves right by a part of the bar's width, to stay on the board.
  explicit DoubleOrNothing(double topBarWidth = 0);

  /// Calls back after six seconds, unless it is disposed before.
  void playAnimation(bool win, const Callback<>& onComplete);
  void dispose() override;

 private:
  Controls ui;
  Ref<Dice> whiteDice_;  // the player's
  Ref<Dice> redDice_;    // the dealer's
};

}  // namespace bg
