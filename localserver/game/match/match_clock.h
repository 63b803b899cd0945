#pragma once

#include "framework/timers/my_timeout.h"
#include "localserver/game/match/match_outcome.h"

#include <cstdint>
#include <map>

namespace bg::local {

/// The move clock and the match clocks of one match; all times are milliseconds. Time is charged to
/// the player on turn, except while another player owes the answer to a callback.
class MatchClock final : public Object {
 public:
  /// Milliseconds that a turn may take longer, for messages on their way.
  static constexpr std::int32_t GRACE = 10000;

  /// Hears whose time is over, and why.
  using TimeIsOver = Callback<std::int32_t, EnumMatchOver>;

  /// A match time of 0 is no limit.
  MatchClock(std::int64_t matchTime, const TimeIsOver& timeIsOver)
      : matchTime_(matchTime), timeIsOver_(timeIsOver) {}

  /// A move time of 0 is no limit.
  void startTurn(std::int32_t userId, std::int64_t moveTime);
  /// The player whom the match waits for; NOBODY when there is none.
  void setDebtor(std::int32_t userId);
  void stop() { timer_.clear(); }

  /// NOBODY before the first turn.
  std::int32_t turnOf() const { return turnOf_; }
  std::int32_t secondsPlayed(std::int32_t userId);

 private:
  std::int32_t payer() const { return debtor_ == NOBODY ? turnOf_ : debtor_; }
  void charge();
  void restartTimer();
  void expired();

  const std::int64_t matchTime_;
  const TimeIsOver timeIsOver_;
  std::int32_t turnOf_ = NOBODY;
  std::int32_t debtor_ = NOBODY;
  std::int64_t moveTime_ = 0;
  std::int64_t usedInTurn_ = 0;
  std::map<std::int32_t, std::int64_t> played_;
  std::int64_t chargedUntil_ = 0;
  MyTimeout timer_{"turn"};
};

}  // namespace bg::local
