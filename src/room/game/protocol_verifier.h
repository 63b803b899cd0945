#pragma once

#include "app/helpers/time_measure.h"
#include "framework/timers/my_timeout.h"
#include "room/game/current_players.h"

#include <cstdint>

namespace bg {

struct API_Transaction;

/// Checks all messages between the match container and the game, and throws at the first violation:
/// the game registers first; it gets one callback at a time and answers it in time with one
/// transaction; messages that change the match are complete and allowed at that point.
class ProtocolVerifier final : public Object, public Printable {
 public:
  static constexpr std::int32_t MAX_ANIMATION_MILLISECONDS = 60000;
  /// A transaction that took longer is reported.
  static constexpr std::int32_t WARN_ANIMATION_MILLISECONDS = 40000;

  ProtocolVerifier();

  void msgToGame(const Record& message);
  void msgFromGame(const Record& message);

  /// Whether the game may send it at any time.
  static bool isPassThrough(const Record& message);

  /// Stops the time-out check permanently.
  void iOS_Reset();

  Text toString() const override;

 private:
  void verifyStore(const Record& message) const;
  void verifyTransaction(const API_Transaction& transaction);
  void verifyAnswer(const API_Transaction& transaction) const;
  void checkAnimationInterval();

  Record currentCallback_;
  TimeMeasure transactionStartedOn_;
  bool didRegisterOnServer_ = false;
  bool isMatchRunning_ = false;  ///< from the answer to its start to the answer to its end
  CurrentPlayers currentPlayers_;
  MyInterval interval_{"ProtocolVerifier.checkAnimationInterval"};
};

}  // namespace bg
