/*
 * Books passing time on whoever the match waits for, and keeps one timer for the player on turn.
 * Time is booked late, so whatever changes the payer must call charge() first and restartTimer()
 * afterwards, or the time gone by lands on the wrong player.
 */
#include "localserver/game/match/match_clock.h"

#include "runtime/world/world.h"

#include <algorithm>

namespace bg::local {

void MatchClock::startTurn(std::int32_t userId, std::int64_t moveTime) {
  charge();
  turnOf_ = userId;
  moveTime_ = moveTime;
  usedInTurn_ = 0;
  restartTimer();
}

void MatchClock::setDebtor(std::int32_t userId) {
  if (userId == debtor_) return;
  charge();
  debtor_ = userId;
  restartTimer();
}

std::int32_t MatchClock::secondsPlayed(std::int32_t userId) {
  charge();
  return static_cast<std::int32_t>(played_[userId] / 1000);
}

void MatchClock::charge() {
  const std::int64_t now = World::now();
  const std::int64_t passed = now - std::exchange(chargedUntil_, now);
  // Before the first turn nobody pays, but chargedUntil_ has already moved on.
  if (turnOf_ == NOBODY) return;
  played_[payer()] += passed;
  if (payer() == turnOf_) usedInTurn_ += passed;
}

void MatchClock::restartTimer() {
  timer_.clear();
  // The client that plays the bot watches the bot's match clock itself.
  const bool hasMatchTime = matchTime_ > 0 && turnOf_ != BOT;
  if (turnOf_ == NOBODY || payer() != turnOf_ || (moveTime_ <= 0 && !hasMatchTime)) return;
  // Leaves room for GRACE, so that the sum below fits 32 bits. With a move time of 30000 and 12000
  // used, 18000 are left and the timer runs for 28000.
  std::int64_t left = INT32_MAX - GRACE;
  if (moveTime_ > 0) left = std::min(left, moveTime_ - usedInTurn_);
  if (hasMatchTime) left = std::min(left, matchTime_ - played_[turnOf_]);
  timer_.start({this, &MatchClock::expired},
               static_cast<std::int32_t>(std::max<std::int64_t>(left + GRACE, 1)));
}

void MatchClock::expired() {
  charge();
  if (turnOf_ == BOT) return timeIsOver_(NOBODY, EnumMatchOver::HACKER_IN_SET_TURN);
  const bool isMatchTime = matchTime_ > 0 && played_[turnOf_] >= matchTime_;
  timeIsOver_(turnOf_, isMatchTime ? EnumMatchOver::MATCH_TIMEOUT : EnumMatchOver::MOVE_TIMEOUT);
}

}  // namespace bg::local
