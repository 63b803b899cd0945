#pragma once

#include "match/board/board_side_bets.h"
#include "rules/board_analyzer.h"

#include <functional>

namespace bg {

class Button;
class PopupManager;

/// The side bets of one match, as the match controller drives them.
class SideBets : public Object, public BoardSideBets {
 public:
  static constexpr std::int32_t IGB_MIN_LEVEL = 7;

  struct Setup {
    Ref<PopupManager> popups;
    Ref<Button> rollBtn;
    Callback<> onFinish;  ///< the player has answered an offer: the dice are to roll
  };
  /// Makes the side bets of a match, or null when the configuration enables none. Without a maker
  /// there are no side bets.
  static inline const PerWorld<std::function<Ref<SideBets>(const Setup&)>> maker{};

  /// Starts the side bets of a match; null when this player or device has none.
  static Ref<SideBets> start(const Setup& setup);
  /// Looks for a bet to offer before the player's roll.
  void beforeRoll(const BoardAnalyzer& analyzer, const BackGammonBoard& logic, PlayerColor mine);
  /// Judges the player's roll.
  void afterRoll(const BackGammonBoard& logic, PlayerColor mine);

  virtual bool isEventAccepted() const = 0;
  virtual void cancelBetting() = 0;
  virtual void closeOffer() = 0;
  virtual void dispose() = 0;

 protected:
  virtual void checkServerEventsEnabling() = 0;
  virtual void checkForServerEvents() = 0;
  virtual void checkForBarEvents(const VectorCell& openEntryPoints) = 0;
  virtual bool isDoubleEventEnabled() const = 0;
  virtual void checkForDoubleEvent() = 0;
  virtual void checkForLastPiecesEvents(std::int32_t farthestPiece) = 0;
  virtual void countRolls() = 0;
  virtual void checkDices(const Dices& dices, bool canMoveFromBar) = 0;
  virtual void checkDicesForDouble(const Dices& dices) = 0;

 private:
  void checkPosition(const BoardAnalyzer& analyzer, const BackGammonBoard& logic, PlayerColor mine);

  bool isFirstTurn_ = true;
};

}  // namespace bg
