#pragma once

#include "room/room_listeners.h"
#include "runtime/core/callback.h"
#include "runtime/core/per_world.h"

namespace bg {

/// Leaves the room and then the game, before the player goes anywhere else. The server has to
/// confirm it; a connection that is lost for good ends the session instead.
///
///     Disconnect->disconnect({this, &PlayBoard::left});
class RoomExit final : public Object, public RoomGraphicsI {
 public:
  /// Calls back once both are left, at once when there is nothing to leave. Only the last who asked
  /// is called.
  void disconnect(const Callback<>& onComplete, bool fromRoom = true, bool fromGame = true);

  void passEvent(const Record& event) override;
  Text getName() const override { return "Disconnect"; }

 private:
  void next();

  Callback<> onComplete_;
  bool fromRoom_ = false;
  bool fromGame_ = false;
};
inline const PerWorld<RoomExit> Disconnect;

}  // namespace bg
