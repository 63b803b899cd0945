/*
 * Leaves the room and then the game, one request at a time. next() asks for one departure,
 * passEvent() hears that it happened and calls next() again, until neither channel is left to
 * leave. finish() is reached from there or from the answer wait, whichever comes first.
 */
#include "room/client/disconnect.h"

#include "framework/logs/logger.h"
#include "room/client/room_logic.h"

namespace bg {

namespace {
const PerWorld<Logger> disconnectLog{"Disconnect", 20};
}

void RoomExit::disconnect(const Callback<>& onComplete, bool fromRoom, bool fromGame) {
  onComplete_ = onComplete;
  fromRoom_ = fromRoom;
  fromGame_ = fromGame;
  RoomLogic::SINGLETON()->addGraphics(this);
  isConfirmed_ = false;
  answer_->begin({this, &RoomExit::finish});
  next();
}

void RoomExit::next() {
  const Ref<RoomLogic> room = RoomLogic::SINGLETON();
  if (fromRoom_ && room->getRoomChannelState() != EnumConnection::NOT_CONNECTED) {
    disconnectLog->debug("doEnterRoom(null)");
    room->doEnterRoom(nullptr);
  } else if (fromGame_ && room->getGameChannelState() != EnumConnection::NOT_CONNECTED) {
    disconnectLog->debug("doEnterGame(null)");
    room->doEnterGame(nullptr);
  } else {
    // Set only here, so an end through the answer wait leaves it false.
    isConfirmed_ = true;
    finish();
  }
}

void RoomExit::finish() {
  disconnectLog->debug("finish");
  // Copied because cancel() clears the member. Calling it last lets the callback start a new
  // disconnect().
  const Callback<> onComplete = onComplete_;
  cancel();
  onComplete();
}

void RoomExit::cancel() {
  if (const Ref<RoomLogic> room = RoomLogic::SINGLETON()) room->removeGraphics(this);
  answer_->end();
  onComplete_ = nullptr;
}

void RoomExit::passEvent(const Record& event) {
  const bool leftRoom =
      event.is<GotConnectedToRoom>() && !event.as<GotConnectedToRoom>().current_room;
  const bool leftGame = event.is<GotConnectedToGame>() && !event.as<GotConnectedToGame>().tableInfo;
  if (leftRoom || leftGame) next();
}

}  // namespace bg
