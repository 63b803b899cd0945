#pragma once

#include "match/screen/game_session.h"
#include "protocol/notifications.h"

namespace bg {

/// Counts the move and match time down between the server's turn messages. The server keeps the
/// true time and ends a match that runs out of it; only the bot's match clock in a tournament is
/// watched here.
class GameClocks final : public ScreenPart {
 public:
  using ScreenPart::ScreenPart;

  void newMatch() { didStoreBotLose_ = false; }
  void startTurn(const Got_match_start_turn_of& turn);
  /// Freezes both clocks until the next turn starts. The ticking goes on.
  void pause();
  void stopGameTimer();
  void dispose() override;

 private:
  void updateTimer();

  std::int64_t t0_ = 0;  // Clock::nowWithSleep() at the start of the turn
  bool isMyTurn_ = false;
  // Left at the start of the turn.
  std::int32_t secondsPerMove_ = 0;
  std::int32_t secondsPerMatch_ = 0;
  bool gameTimerActive_ = false;
  bool isLastTenSeconds_ = false;
  bool canTimeOutBot_ = false;
  bool didStoreBotLose_ = false;
};

}  // namespace bg
