#pragma once

#include "app/widgets/controls.h"
#include "minigames/common/panel_parts.h"

#include <cstdint>

namespace bg {

class Dice;
class MiniGameMessage;

namespace HOLEvent {
/// The left pair has landed, and its sum shows.
inline constexpr const char* GAME_STARTED = "gameStarted";
/// The turn's result has been shown, or the wins-in-a-row popup was left.
inline constexpr const char* GAME_ENDED = "gameEnded";
}  // namespace HOLEvent

/// The panel of high-or-low: two pairs of dice, their sums, and the result.
class HOLView final : public Container, public IDisposable {
 public:
  HOLView();
  ~HOLView() override;

  void rollLeftDice(std::int32_t larger, std::int32_t smaller);
  void rollRightDice(std::int32_t first, std::int32_t second, const Text& result);
  /// Offers the coins store in place of the game.
  void showBuy(bool show);
  void showWinsInRow(std::int32_t count);
  void dispose() override;

  /// The game wires the buttons.
  Controls ui;
  const FittedText betTxt;
  const FittedText balanceTxt;
  const FittedText lowPotentialWinTxt;
  const FittedText highPotentialWinTxt;

 private:
  Ref<Dice> addDice(const char* symbol, double side);
  void showScore(const char* field, const Text& score);
  void showResult(const Text& result);
  void endGame();

  Ref<Container> diceLayer_;
  Ref<Dice> leftDice_;
  Ref<Dice> rightDice_;
  Ref<MiniGameMessage> message_;
};

}  // namespace bg
