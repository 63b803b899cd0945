#pragma once

#include "app/i_disposable.h"
#include "minigames/slots/symbol.h"

#include <array>
#include <optional>
#include <vector>

namespace bg::Slots {

namespace SlotsEvent {
/// A reel has stopped.
inline constexpr const char* SPIN_DONE = "SpinDone";
}  // namespace SlotsEvent

/// One reel. It turns until its final symbols are in, then slows down and stops on them.
class Wheel final : public Container, public IDisposable {
 public:
  /// The speeds of a reel as it slows down, in units per frame.
  static constexpr double ALLSPEEDS[] = {40, 26, 18, 7};
  /// The cells that pass between the result and the stop.
  static constexpr std::int32_t SPIN_LIMIT = 20;

  /// Takes the place of the reel clip. `symbols` are in the order of their ids.
  Wheel(std::int32_t id, const Ref<Container>& clip, std::vector<Symbol> symbols);

  /// Keeps final symbols that have come before it.
  void roll();
  /// Moves the reel on; called once a frame. After an error the reel runs out with random symbols.
  void updatePosition(bool isSpinError);
  /// Ids from top to bottom.
  void addFinalSymbols(const std::array<std::int32_t, 3>& ids);
  bool isSpinning() const { return isSpinning_; }

  /// Plays the win animation of the symbol in a row, from 1 at the top.
  void animateSymbol(std::size_t row);
  void stopAnimation();
  void dispose() override;

 private:
  void wrap(bool isSpinError);
  Ref<DisplayObject> nextSymbol(bool isSpinError);
  const Symbol& randomSymbol() const;
  Ref<DisplayObject> symbolIn(std::size_t cell) const { return cells_.at(cell)->at(1); }
  void put(std::size_t cell, const Ref<DisplayObject>& symbol);
  void stop();

  const Ref<Container> clip_;
  const std::vector<Symbol> symbols_;
  const Text sound_;
  std::array<Ref<Container>, 4> cells_;
  std::optional<std::vector<std::int32_t>> finalSymbols_;  // those that are still to enter
  double speed_ = 0;
  std::int32_t wraps_ = 0;
  bool isSpinning_ = false;
};

}  // namespace bg::Slots
