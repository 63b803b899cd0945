#pragma once

#include "app/services/answer_wait.h"
#include "lobby/start/match_request.h"
#include "lobby/start/start_popups.h"
#include "room/client/room_listeners.h"
#include "runtime/core/per_world.h"
#include "runtime/world/timer.h"

namespace bg {

class Table;
struct GotTableChanged;

/// Finds a person to play: opens a table for a match string, waits until the server seats a second
/// player there, and brings both into its game. A stalled match is searched again. When nobody
/// comes in time, a bot plays instead, unless the player waits for a friend or a tournament match.
class QuickPlay final : public Object, public RoomGraphicsI {
 public:
  /// Milliseconds from the latest table opening to the bot; the configuration may replace it.
  static inline const PerWorld<std::int32_t> BOT_TIMER_DELAY{26000};

  QuickPlay();
  ~QuickPlay() override;
  static Ref<QuickPlay> getInstance();
  /// Drops the instance with all that is pending.
  static void iOS_Reset();

  /// Calls back with true when the game is ready, and with false when the search was closed or the
  /// server did not answer. When a bot steps in, the matcher changes the screen itself.
  void start(const Ref<PopupManager>& msm, const Callback<bool>& callback,
             const MatchRequest& request = {});

  /// Moves the running search to the table where a friend waits for that match, as their guest.
  /// False, and without effect, while there is no such table.
  bool joinFriend(const Text& matchString);

  void passEvent(const Record& event) override;
  Text getName() const override { return "QuickPlay"; }

 private:
  enum class State { EnterRoom, ExitGame, OpenTable, WaitForAllToConnect, Finish, PlayBot, Abort };
  class BotFallback;

  void setState(State state);
  void openTable();
  void requestTable();
  void onTableChanged(const GotTableChanged& change);
  bool isMatch(const Table& table) const;
  void enterGame(const Ref<Table>& table);
  bool waitsWithoutLimit() const;
  void onRematchTimer();
  void onBotTimer();
  void succeed();
  void abort();
  void onAborted();
  void giveUp();
  void stopTimers();
  void report(bool success);
  void end();

  StartPopups popups_;
  Callback<bool> callback_;
  MatchRequest request_;
  State state_ = State::Abort;
  bool isRunning_ = false;
  bool restartsAfterAbort_ = false;
  std::int64_t startTime_ = 0;
  std::int32_t openings_ = 0;  ///< of a table in this search
  Ref<Table> table_;           ///< where the player sits with an opponent

  const Ref<Timer> screenTimer_;  ///< keeps the screen on during a search, for ten minutes at most
  Pending botTimer_;
  Pending rematchTimer_;
  Pending success_;
  const Ref<AnswerWait> roomEntry_ = make<AnswerWait>();
  Ref<BotFallback> botFallback_;
};

}  // namespace bg
