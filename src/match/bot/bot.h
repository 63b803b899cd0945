#pragma once

#include "app/helpers/time_measure.h"
#include "framework/timers/my_timeout.h"
#include "runtime/data/value.h"

namespace bg {

class BGLoaderEvent;

/// Asks the game server's bot service for the bot's move and its winning chance, one request at a
/// time. When the service fails or is late there is neither, and the bot plays without it.
class Bot final : public Object {
 public:
  static constexpr double UNKNOWN = -1;

  /// Whether the current bot plays random moves and never asks the service.
  static bool isStupidBot();

  /// Starts a match; the counters return to 0.
  void setColor(bool isWhite);
  bool isWhite() const { return isWhite_; }

  /// Calls back once, when the results below are there. `state` is the board state.
  void getBotMove(const Dict& state, const Callback<>& callback);
  /// Engine columns in (source, target) pairs, not yet checked against the rules; null without one.
  const List<std::int32_t>& getMove() const { return move_; }
  /// The bot's chance to win, from 0 to 1, or UNKNOWN.
  double getWinProbability() const { return winProbability_; }

  // Draws for the bot's items.
  bool useDice() const;
  bool useMascot() const;
  bool sendGift() const;

  std::int32_t serviceCallsCounter() const { return serviceCallsCounter_; }
  std::int32_t serviceSuccessCounter() const { return serviceSuccessCounter_; }

  /// Drops the pending request: its callback never runs.
  void dispose();

 private:
  void onReply(const BGLoaderEvent& event);
  bool readReply(const Value& reply);
  std::int32_t toColumn(const Value& cell) const;
  void onTimeout();
  void fail(const Text& reason);
  void finish();

  bool isWhite_ = false;
  List<std::int32_t> move_;
  double winProbability_ = UNKNOWN;
  std::int32_t serviceCallsCounter_ = 0;
  std::int32_t serviceSuccessCounter_ = 0;

  // The pending request.
  Dict state_;  // null: there is none
  Callback<> callback_;
  MyTimeout timeout_{"botMoveTimeout"};
  TimeMeasure askedOn_;
};

}  // namespace bg
