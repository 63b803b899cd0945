#pragma once

namespace bg {

/// What the board needs of the side bets when a turn starts.
class BoardSideBets {
 public:
  virtual ~BoardSideBets() = default;

  /// Whether a side bet is on offer for this roll.
  virtual bool isEventActive() const = 0;
  virtual void showLuckyButton(bool shown) = 0;
};

}  // namespace bg
