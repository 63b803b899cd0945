#pragma once

#include "runtime/core/callback.h"

#include <cstdint>

namespace bg {

/// What the match controller asks of the items that players show in a match: dice, cups, mascots,
/// blessings and gifts. This base class stands for a match without items.
class MatchItems : public Object {
 public:
  static constexpr std::int32_t NONE = -1;
  enum class BotItem { Dice, Mascot, Gift };

  virtual void matchStarted() {}
  /// The board is set up: the player's items are to be announced to the opponent.
  virtual void announce() {}
  virtual void matchEnded() {}

  /// The blessing for the player's next roll.
  virtual std::int32_t armedBlessing() const { return NONE; }
  virtual void disarmBlessing() {}
  /// Plays a user's blessing, and calls back when it has ended or failed to load.
  virtual void playBlessing(std::int32_t, std::int32_t, const Callback<>& onComplete) {
    onComplete();
  }
  /// Gives the bot a random item of that kind, and calls back when it has loaded or failed to.
  virtual void loadBotItem(BotItem, const Callback<>& onLoad) { onLoad(); }
};

}  // namespace bg
