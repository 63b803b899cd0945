#pragma once

#include "match/bot/bot.h"

namespace bg {

class BGGame;

/// Plays the bot's side for the match controller, which owns it: decides when the bot rolls, moves,
/// doubles and takes items, with random delays that imitate a person.
class BotPlayer final : public Object {
 public:
  explicit BotPlayer(BGGame& game) : game_(game) {}

  /// The colours are decided. Against the bot, it may take items now.
  void matchSetUp();
  /// The turn has passed to the bot: it doubles or rolls.
  void startTurn();
  /// The bot's dice have stopped.
  void botMove();
  /// The player has offered a double.
  void considerDouble();
  /// The player has rolled and can move.
  void maybeSendGift();
  /// Cancels all that the bot was about to do.
  void stop();

  /// The value of the "opService" entry.
  Dict serviceCounters() const;

 private:
  /// A range of seconds, without its upper end.
  struct Delay {
    double from;
    double to;
  };

  void botNewTurn();
  bool wantsToDouble() const;
  void botOfferDouble();
  void roll();
  List<std::int32_t> chooseMove() const;
  void botResponseToDouble();
  bool acceptsDouble() const;
  void botUseItem(const char* category, const Callback<>& onLoad = {});
  static void randomDelayCall(const Callback<>& action, Delay delay);

  BGGame& game_;
  const Ref<Bot> bot_ = make<Bot>();
  bool hasSentGift_ = false;
};

}  // namespace bg
