/*
 * Draws the move and match clocks of the player on turn. startTurn() takes the time left from the
 * server's message and registers updateTimer(), which runs each frame and works out the rest from
 * one start time; pause() or stopGameTimer() ends that. newMatch() has to come between matches, so
 * that the bot's timeout can be stored again.
 */
#include "match/screen/play/game_clocks.h"

#include "app/sounds/sound_manager.h"
#include "match/controller/entry_event.h"
#include "match/screen/features/game_features.h"
#include "model/match/game.h"
#include "runtime/device/device.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg {

namespace {

constexpr const char* TICK_SOUND = "bg_clock_tick";

}  // namespace

void GameClocks::startTurn(const Got_match_start_turn_of& turn) {
  World::current().device().keepScreenOn();  // a player without a legal move taps nothing
  t0_ = World::current().clock().nowWithSleep();
  isMyTurn_ = session->isMe(turn.user_id);
  // The time passed need not be 0: with 30 seconds a move and 12 gone, the clock starts at 18.
  secondsPerMove_ = Game->secondsPerMove - turn.seconds_passed_in_move;
  secondsPerMatch_ = Game->secondsPerMatch - turn.seconds_passed_in_match;
  // Without a match clock the match's time is 0 from the start, and the bot would lose at once.
  canTimeOutBot_ = session->isSingle && !isMyTurn_ && GameFeatures->tournament->hasMatchClock();

  GameBar& bar = *view().topBar();
  bar.setTurn(isMyTurn_ ? GameBar::MY_TURN : GameBar::OP_TURN);
  // On the first turn both sides are filled in, since updateTimer() touches only the side on turn.
  if (session->turnNumber == 0) {
    bar.setMyMatchTime(secondsPerMatch_);
    bar.setOpMatchTime(secondsPerMatch_);
  }
  gameTimerActive_ = true;
  view().listen(DisplayEvent::FRAME, {this, &GameClocks::updateTimer});
}

void GameClocks::updateTimer() {
  if (!gameTimerActive_) return;
  const auto elapsed = static_cast<double>(World::current().clock().nowWithSleep() - t0_);
  const double total = secondsPerMove_ * 1000.0;
  const double remaining = std::max(total - elapsed, 0.0);
  // The flag goes up only when the limit is passed and survives pause(), so the sound is not
  // started again until stopGameTimer() lowers it.
  if (remaining < TimerBar::LAST_MILLISECONDS && !std::exchange(isLastTenSeconds_, true)) {
    SoundManager::instance()->playSoundSfx(TICK_SOUND, 1, 0, 100);
  }

  const double matchSeconds = secondsPerMatch_ - elapsed / 1000;
  GameBar& bar = *view().topBar();
  if (isMyTurn_) {
    bar.setMyTime(remaining, total);
    bar.setMyMatchTime(static_cast<std::int32_t>(matchSeconds));
  } else {
    bar.setOpTime(remaining, total);
    bar.setOpMatchTime(static_cast<std::int32_t>(matchSeconds));
  }

  // The display cuts off fractions and reads 0 during the last second, but the bot loses only when
  // the exact value gets there.
  if (canTimeOutBot_ && matchSeconds <= 0 && !std::exchange(didStoreBotLose_, true)) {
    session->game->doStore(MatchKey::BOT_LOSE, "matchTimeout");
  }
}

void GameClocks::pause() {
  gameTimerActive_ = false;
  view().unlisten(DisplayEvent::FRAME, {this, &GameClocks::updateTimer});
}

void GameClocks::stopGameTimer() {
  pause();
  isLastTenSeconds_ = false;
  SoundManager::instance()->stopSoundSfx(TICK_SOUND);
}

void GameClocks::dispose() {
  // The frame listener is set on the view and not through ui, so it is taken off here.
  stopGameTimer();
  ScreenPart::dispose();
}

}  // namespace bg
