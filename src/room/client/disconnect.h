#pragma once

#include "app/services/answer_wait.h"
#include "room/client/room_listeners.h"
#include "runtime/core/callback.h"
#include "runtime/core/per_world.h"

namespace bg {

/// Leaves the room and then the game, before the player goes anywhere else. The server has to
/// confirm it; when it does not, the caller is called back all the same after a while.
///
///     Disconnect->disconnect({this, &PlayBoard::left});
class RoomExit final : public Object, public RoomGraphicsI {
 public:
  /// Calls back once both are left, or at once when there is nothing to leave. Only the latest
  /// caller is called back.
  void disconnect(const Callback<>& onComplete, bool fromRoom = true, bool fromGame = true);
  /// Whether the server confirmed the last request that ended.
  bool isConfirmed() const { return isConfirmed_; }
  /// Forgets the request that is under way.
  void cancel();

  void passEvent(const Record& event) override;
  Text getName() const override { return "Disconnect"; }

 private:
  void next();
  void finish();

  Callback<> onComplete_;
  bool fromRoom_ = false;
  bool fromGame_ = false;
  bool isConfirmed_ = false;
  const Ref<AnswerWait> answer_ = make<AnswerWait>();
};
inline const PerWorld<RoomExit> Disconnect;

}  // namespace bg
