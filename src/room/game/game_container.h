#pragma once

#include "protocol/notifications.h"
#include "room/client/room_display.h"
#include "room/game/local_connection_user.h"
#include "room/game/match_history.h"
#include "room/game/unverified_server_mirror.h"

#include <deque>

namespace bg {

class GameMain;

/// The container's end of the link to the game. It turns server messages into callbacks and passes
/// them one at a time: the next goes when the game has answered the last. It forwards the game's
/// requests to the server, and can replay any earlier position of the match.
class GameContainer final : public LocalConnectionUser {
 public:
  GameContainer(const Ref<GameMain>& logic, const Ref<RoomDisplay>& display,
                const Ref<Channel>& gameChannel);
  void iOS_Reset() override;

  /// Receives every server message.
  void gotServerCallback(const Record& message);
  /// Queues a callback for the game. Other messages pass through the queue undelivered.
  void sendCallback(const Record& message);

  // Positions are indices into the match history.

  void doJumpToMove(std::int32_t currentMove, std::int32_t move);
  std::int32_t getNextUpdateTime(std::int32_t move) const;

  Text toString() const override;

  // From the server

  void got_new_match(const Got_new_match& match);
  void got_agreement_change(const Got_agreement_change& change);
  void got_paused(const Got_paused& paused);
  void got_history_added(const Got_history_added& added);

 private:
  void madeConnection() override;

  void sendToLocalConnection();
  Record callbackOf(const Record& waiting);
  void gotMessage(const Record& message) override;
  void handle(const Record& message);
  void gotTransaction(const API_Transaction& transaction);
  void handleTransaction(const Record& answered, const API_Transaction& transaction);

  void showPresent();
  void endMatch();
  void restartMatch(std::int32_t move);
  void reportMove(std::int32_t move);

  Weak<GameMain> logic_;
  Weak<RoomDisplay> display_;
  Ref<UnverifiedServerMirror> unverifiedServerMirror_;
  std::deque<Record> waitingQueue_;  // the first one stays until the game has answered it
  bool isWaitingForAnswer_ = false;
  CurrentPlayers currentPlayers_;  // as the game will know them once the queue is empty
  List<std::int32_t> allPlayerIds_;
  Ref<MatchHistory> matchHistory_;  // null unless the server has sent one
  bool inReview_ = false;           // the game shows a past position; nothing is sent to the server
};
HANDLES(GameContainer, got_new_match, got_agreement_change, got_paused, got_history_added)

}  // namespace bg
