#pragma once

#include "app/widgets/controls.h"
#include "minigames/slots/line.h"
#include "minigames/slots/slots_data.h"
#include "minigames/slots/wheel.h"

#include <vector>

namespace bg::Slots {

/// The three reels of the playfield, and the winning lines over them.
class Reels final : public Object, public IDisposable {
 public:
  struct Callbacks {
    Callback<> allStopped;
    Callback<> lineReplayed;
  };
  Reels(const Ref<Container>& playfield, const Callbacks& callbacks);

  /// All symbols, in the order of their ids.
  const std::vector<Symbol>& symbols() const { return symbols_; }

  /// Ends the last win's animations, and starts the reels one after another.
  void startSpin();
  void setWheelSymbols(const List<std::int32_t>& matrix);
  /// Lets the reels stop on random symbols.
  void runOut() { isSpinError_ = true; }
  /// Lights the line, and plays the symbols that have won on it.
  void showWin(const WinningLine& win);
  void dispose() override { ui.dispose(); }

 private:
  void step();
  void wheelStopped();

  Controls ui;
  const Callback<> allStopped_;
  std::vector<Symbol> symbols_;
  std::vector<Ref<Wheel>> wheels_;
  std::vector<Ref<Line>> lines_;
  std::size_t stoppedCount_ = 0;
  bool isSpinError_ = false;
};

}  // namespace bg::Slots
