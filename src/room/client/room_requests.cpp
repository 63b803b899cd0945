/*
 * Connects the room's screens with its channels and the running match. Events for the screens go
 * through passToRoomGraphics to the listeners; what the screens do comes back through passEvent,
 * which sends protocol messages on the chat channel and dispatches other events to handlers of
 * RoomLogic. Table requests use roomChannel_, while chat, blocks and punishments use chatChannel_.
 * The listeners, the displayed messages and the match can be absent, and calls meant for them then
 * do nothing.
 */
#include "config/static_config.h"
#include "connection/server_connection_listener.h"
#include "framework/errors/error_handler.h"
#include "framework/t.h"
#include "protocol/requests.h"
#include "room/client/room_logic.h"
#include "room/game/game_main.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg {

using StaticFunctions::assert_;

namespace {

const PerWorld<Logger> roomRequestsLog{"RoomLogicLogger", 100};

/// Whether the message tells of a link that was open and now fails.
bool tellsOfLostLink(EnumMessage message) {
  return message == EnumMessage::ConnectionLost || message == EnumMessage::ConnectionClosed ||
         message == EnumMessage::NetworkIsSlow;
}

}  // namespace

// Listeners.

void RoomLogic::addGraphics(const Ref<RoomGraphicsI>& listener) {
  roomRequestsLog->info("addGraphics", listener->getName());
  // Only a listener that add() accepts has the messages repeated to it. The temporary Ref keeps
  // the messages alive if the listener resets the session meanwhile.
  if (listeners_ && listeners_->add(listener)) Ref(messages_)->repeatTo(*listener);
}

void RoomLogic::removeGraphics(const Ref<RoomGraphicsI>& listener) {
  if (listeners_) listeners_->remove(listener);
}

void RoomLogic::passToRoomGraphics(const Record& event) {
  // A listener may reset the session.
  const Ref<RoomListeners> listeners = listeners_;
  if (!listeners) return;
  if (event.is<GotConnectedToRoom>()) {
    // Set before the listeners are told, so a listener that asks during the event gets the new
    // answer. An event without a current room means that the room was left.
    isConnectedToRoom_ = event.as<GotConnectedToRoom>().current_room != nullptr;
    // What arrived before the connection was closed may be handled after it.
    const bool hasLink =
        connectionListener_ && connectionListener_->serverConnection()->isConnected();
    if (isConnectedToRoom_ && hasLink) Ref(messages_)->roomEntered();
  }
  listeners->pass(event);
}

void RoomLogic::tableChanged(const Ref<Table>& table, EnumChangeType changeType) {
  // All players are checked before the first listener hears of the table, so a failed check leaves
  // no screen half updated.
  for (const Ref<User>& player : table->getPlayers()) player->assertHasParams();
  passToRoomGraphics(GotTableChanged{table, changeType});
}

void RoomLogic::gotUserChanged(const GotUserChanged& change) {
  change.user->assertHasParams();
  passToRoomGraphics(change);
  // An id that stayed here would keep later chat lines addressed to a user who is gone. The
  // listeners are told first, while the set still holds the user.
  if (change.changeType == EnumChangeType::REMOVED) privateUsers_.remove(change.user->id);
  if (gameMain_) gameMain_->gotUserChanged(change);
}

void RoomLogic::passEvent(const Record& event) {
  ErrorHandler::catchErrors("GraphicPassedEvent", [&] {
    roomRequestsLog->info(event);
    // A type with a nonzero id is a protocol message and goes to the chat channel as it is. The
    // null check comes first because a null event has no type to ask for.
    const bool isMessage = event && event.type().id != 0;
    isMessage ? chatChannel_->send(event) : DoDispatch::dispatch(event, *this);
  });
}

// Messages to the player.

std::int32_t RoomLogic::passDisplayMessage(EnumMessage message, const Record& replacement) {
  if (replacement) roomRequestsLog->info("passDisplayMessage", message, replacement);
  // A lost link matters to the player only while some channel uses it. Otherwise nothing is shown,
  // the link is dropped and -1 is returned, the same result as when there are no messages to show
  // on.
  if (tellsOfLostLink(message) && !isLinkUsed()) {
    dropLink();
    return -1;
  }
  const Ref<DisplayMessages> messages = messages_;
  return messages ? messages->show(message, replacement) : -1;
}

/// A channel that is being left still needs the link.
bool RoomLogic::isLinkUsed() const {
  return std::ranges::any_of(getAllRoomChannels(), [](const Ref<RoomChannel>& channel) {
    return channel && channel->state() != EnumConnection::NOT_CONNECTED;
  });
}

/// The next room then opens a new link at once, instead of waiting for a failing one. In a later
/// step, because the connection is about to plan its return.
void RoomLogic::dropLink() {
  World& world = World::current();
  world.clock().wakeAt(world.clock().now(), world, [self = Ref(this)] {
    // Asked again because a channel may have started to connect between the request and this step;
    // closing would then cut off the new room.
    if (!self->isLinkUsed()) self->closeConnection();
  });
}

void RoomLogic::closeMessage(std::int32_t messageId) {
  if (const Ref<DisplayMessages> messages = messages_) messages->close(messageId);
}

void RoomLogic::closeAllMessages() {
  if (const Ref<DisplayMessages> messages = messages_) messages->closeAll();
}

void RoomLogic::displayStartUpMsg(EnumMessage message) {
  closeAllMessages();
  // A null message only clears what was shown.
  if (!message.isNull()) passDisplayMessage(message);
}

// Tables.

void RoomLogic::doOpenTable(const TableInfo& tableInfo, const TableUserInfo& myInfo,
                            std::int32_t maxUsers, bool canSitFreely, bool isVisible) {
  roomRequestsLog->info("doOpenTable", tableInfo, myInfo, maxUsers, canSitFreely, isVisible);
  roomChannel_->send(
      Do_open{myInfo, maxUsers, canSitFreely, tableInfo, isVisible, List<InfoUserId>::make()});
}

void RoomLogic::doClickedTable(const Ref<Table>& table, EnumTableAction action) {
  table->didAction(action);
}

void RoomLogic::leaveAllTables(std::int32_t exceptionTableId) {
  const std::int32_t me = StaticConfig->my_user_id;
  for (const Ref<Table>& table : getTableList()) {
    // Tables are skipped when they are the exception, when the player is not at them, or when the
    // player's id is connected there. Of the rest, an own table is closed and another's is only
    // left by standing up.
    if (table->id == exceptionTableId || !table->hasUser(me) || table->isIdConnected(me)) continue;
    if (table->isPlayerOwner(me)) {
      roomChannel_->send(Do_close{table->id});
    } else {
      roomChannel_->send(Do_stand{table->id, me});
    }
  }
}

// Chat.

void RoomLogic::sendToAll(const Value& line) {
  List<Value> userIds;
  // Without private users the list stays null. Otherwise the own id is put first: with own id 5
  // and private users 7 and 9, the line goes to 5, 7 and 9.
  if (!privateUsers_.empty()) {
    userIds = List<Value>{StaticConfig->my_user_id};
    for (const std::int32_t userId : privateUsers_) userIds.add(userId);
  }
  sendChat(userIds, RoomChannel::CHAT_GRAPHICS_CHAT_LINE, line);
}

void RoomLogic::sendChat(const List<Value>& toUserIds, std::int32_t chatType, const Value& line) {
  // A text is sent bare, without its chat type, so it must be an ordinary chat line. Other values
  // travel as a pair of type and line.
  assert_(!line.isText() || chatType == RoomChannel::CHAT_GRAPHICS_CHAT_LINE, "sendChat", chatType);
  chatChannel_->send(Do_chat{toUserIds, line.isText() ? line : Value(List<Value>{chatType, line})});
}

void RoomLogic::doSetPrivateChat(const Ref<User>& user, bool isPrivate) {
  General::addOrRemove(privateUsers_, user->id, isPrivate);
}

void RoomLogic::addChatLine(const ChatLine& line) {
  // Lines stamped at or before the time the channel connected count as old. Muting hides only new
  // taunts, so old ones still reach the listeners.
  const bool isNew = line.java_time_stamp_milliseconds > chatChannel_->java_connect_time();
  if (isTauntMuted_ && isNew && line.isTaunt()) return;
  passToRoomGraphics(GotChatLine{line});
}

void RoomLogic::doChatIsInFocus(bool isInFocus) {
  if (gameMain_) gameMain_->doChatIsInFocus(isInFocus);
}

// Users.

bool RoomLogic::isUserOnline(std::int32_t userId, bool inChat) const {
  const Ref<RoomChannel>& channel = inChat ? chatChannel_ : roomChannel_;
  return channel && channel->isUserOnline(userId);
}

void RoomLogic::doBlock(const Ref<User>& user, bool isBlock) {
  // A setting that tests error handling. It throws before anything is sent, so the block is then
  // neither requested nor applied.
  if (T::custom("testThrow doBlock", false).as<bool>()) {
    StaticFunctions::throwError("testThrow doBlock");
  }
  chatChannel_->send(Do_block{user->id, isBlock, true});
  // Applies the block locally at once, through the channel's own handler, instead of waiting for
  // the server.
  chatChannel_->got_blocking({user->id, isBlock});
}

void RoomLogic::doPunish(const Ref<User>& user, const Text& explanation, EnumSeverity severity,
                         std::int32_t howLongSeconds) {
  assert_(user->id > 0, "You punished a user with non-positive user_id=", user->id);
  chatChannel_->send(Do_punish{user->id, explanation, severity, howLongSeconds, true});
}

// The match.

void RoomLogic::doSendOffer(const Record& offer) {
  // The calls from here on are passed to the match and ignored when there is none.
  if (gameMain_) gameMain_->doSendOffer(offer);
}

void RoomLogic::doChooseToLose() {
  if (gameMain_) gameMain_->doChooseToLose();
}

void RoomLogic::doJumpToMove(std::int32_t move) {
  if (gameMain_) gameMain_->doJumpToMove(move);
}

void RoomLogic::doSetAutoJumpSpeed(double speed) {
  if (gameMain_) gameMain_->doSetAutoJumpSpeed(speed);
}

void RoomLogic::passCustomInfo(const Dict& info) {
  if (gameMain_) gameMain_->passCustomInfo(info);
}

}  // namespace bg
