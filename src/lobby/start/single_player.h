#pragma once

#include "app/services/answer_wait.h"
#include "lobby/start/start_popups.h"
#include "room/client/room_listeners.h"

namespace bg {

/// Starts a match against the bot that the server has just given. To the player it looks like a
/// search that finds a person.
class SinglePlayer final : public Object, public RoomGraphicsI {
 public:
  static Ref<SinglePlayer> getInstance();

  /// Calls back once: true 2 s after the game was entered, false when the start was closed or the
  /// server did not answer.
  void start(const Ref<PopupManager>& msm, const Callback<bool>& onComplete);
  /// Ends the start that is under way, without calling back.
  void cancel();

  void passEvent(const Record& event) override;
  Text getName() const override { return "SinglePlayer"; }

 private:
  void onRoomEntered();
  void reveal();
  void onGameEntered();
  void abort();
  void giveUp();
  void stopWaiting();
  void fail();
  void complete(bool success);

  StartPopups popups_;
  Callback<bool> onComplete_;
  Pending pause_;  ///< before the reveal, or before the success
  const Ref<AnswerWait> answer_ = make<AnswerWait>();
};

}  // namespace bg
