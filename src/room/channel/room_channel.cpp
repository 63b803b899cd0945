/*
 * Runs the client's side of one channel to the server, either the room or a game, from entering to
 * leaving. The state goes from NOT_CONNECTED through CONNECTING and CONNECTED to DISCONNECTING and
 * back, and it decides which requests leave and which messages are accepted. Incoming messages
 * reach gotServerCallback, update the users, tables and block lists kept here, and then go on to
 * RoomLogic. After a disconnection reset clears the data of the connection but keeps the room, so
 * that the same room can be entered again.
 */
#include "room/channel/room_channel.h"

#include "config/static_config.h"
#include "connection/server_connection.h"
#include "framework/errors/my_error_handler.h"
#include "framework/t.h"
#include "protocol/catalogue.h"
#include "protocol/message_parameters.h"
#include "room/client/room_logic.h"
#include "room/game/static_graphics.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg {

using StaticFunctions::assert_;

namespace {

const PerWorld<Logger> roomChannelLog{"RoomChannelLogger", 100};
const PerWorld<Logger> ignoredLog{"IgnoredWhenDisconnecting", 10};
const PerWorld<Logger> stateLog{"RoomChannel-STATE", 10};
const PerWorld<Logger> involvedLog{"InvolvedTables", 10};

/// The reason used when the server closed the channel; never sent.
constexpr const char* GOT_THROWN_OUT = "the java threw me out";

/// Whether the server reports that the player has also entered with another client.
bool isDoubleConnection(const Record& message) {
  // These two answers are taken out before the ordinary handling of answers, so they show one
  // specific message and go no further.
  if (!message.is<Got_operation_done>()) return false;
  const EnumOperationAnswer answer = message.as<Got_operation_done>().operation_answer;
  return answer == EnumOperationAnswer::Illegal_player_user_id ||
         answer == EnumOperationAnswer::Channel_Error;
}

}  // namespace

RoomChannel::RoomChannel(const Ref<RoomLogic>& roomLogic, bool isGame)
    : roomLogic_(roomLogic), isGame_(isGame), users_({roomLogic, &RoomLogic::gotUserChanged}) {
  // Gives the lists and counters their first values; the state is not touched by it.
  reset();
}

void RoomChannel::reset() {
  users_.clear();
  // The list is still null when the constructor calls this. Later, the tables are told that they
  // are disposed of before the list lets go of them.
  if (data_table_list_) {
    for (const Ref<Table>& table : data_table_list_) table->disposed();
  }
  data_table_list_ = List<Ref<Table>>::make();
  // With a limit of 0, canOpenOrSit stays false until got_configuration arrives.
  maxTablesPerUser_ = 0;
  my_involved_tables_ = List<std::int32_t>::make();
  involvedLog->info("cleared");
  blocking_user_ids_ = List<std::int32_t>::make();
  blocked_by_user_ids_ = List<std::int32_t>::make();
  serverConnection_ = nullptr;
  // The next request gets number 1 again, because send increments before use.
  curr_op_id_ = 0;
  my_channel_id_ = 0;
  connectedOn_.clearTime();
  java_connect_time_ = 0;
}

void RoomChannel::iOS_Reset() {
  // On top of the ordinary reset, this cancels a pending re-entry and drops the owner, the room,
  // the table and the waiting callback.
  reset();
  reconnect_.clear();
  roomLogic_ = nullptr;
  room_ = nullptr;
  tableInfo_ = nullptr;
  doWhenDisconnected_ = {};
}

// Entering and leaving.

void RoomChannel::do_connect(const Ref<XML_room>& room, const Ref<XML_FromTable>& tableInfo,
                             const Ref<ServerConnection>& serverConnection) {
  // A game channel needs a table and a room channel must not have one.
  assert_(isGame_ == (tableInfo != nullptr), "When connecting to game you must pass tableInfo!");
  // Comes first, so that a channel already in use is caught before anything is created or
  // replaced.
  changeState(EnumConnection::NOT_CONNECTED, EnumConnection::CONNECTING);
  serverConnection->do_create_channel(this);
  serverConnection_ = serverConnection;
  room_ = room;
  tableInfo_ = tableInfo;
}

void RoomChannel::got_my_channel_id(const Got_my_channel_id& mine) {
  // The player may have left while the channel was still connecting. The state then stays
  // DISCONNECTING, but the id below is still needed, as finishDisconnect runs when that id
  // disconnects.
  if (state_ != EnumConnection::DISCONNECTING) {
    changeState(EnumConnection::CONNECTING, EnumConnection::CONNECTED);
  }
  my_channel_id_ = mine.my_channel_id;
  connectedOn_.setTime();
  // The local time above and this server time mark the same moment; javaTime2VexelTime converts
  // between the clocks with the pair.
  java_connect_time_ = mine.time_stamp_milliseconds;
  announceConnection(true);
}

void RoomChannel::callDisconnect(const Text& reason, const Callback<>& then) {
  // Replaces an earlier callback that is still waiting, so only the latest one runs.
  doWhenDisconnected_ = then;
  // A player who leaves voluntarily does not follow the room to its new servers.
  if (reason != GOT_THROWN_OUT) reconnect_.clear();
  // Nothing has to be closed, so the callback runs at once.
  if (state_ == EnumConnection::NOT_CONNECTED) return runWhenDisconnected();
  // The first call has already sent its request; the new callback waits for the same end.
  if (state_ == EnumConnection::DISCONNECTING) return;
  // Must precede the change of state, since send drops requests once the channel is DISCONNECTING.
  if (reason != GOT_THROWN_OUT) send(Do_disconnect{reason});
  tableInfo_ = nullptr;
  changeState(state_, EnumConnection::DISCONNECTING);
}

void RoomChannel::got_user_disconnected(const Got_user_disconnected& disconnected) {
  users_.disconnected(disconnected.user_id, disconnected.channel_id);
  // The comparison is by channel and not by user, so another client of the same player can leave
  // without ending this one.
  if (disconnected.channel_id == my_channel_id_) finishDisconnect();
}

void RoomChannel::finishDisconnect() {
  // Still CONNECTED here means that the server closed the channel. This call moves on to
  // DISCONNECTING without sending a request and leaves a pending re-entry in place.
  if (state_ == EnumConnection::CONNECTED) callDisconnect(GOT_THROWN_OUT, {});
  changeState(EnumConnection::DISCONNECTING, EnumConnection::NOT_CONNECTED);
  assert_(!isGame_ || !StaticGraphics->isGameInProgress(),
          "The java must first send Got_match_over_info, only then got_user_disconnected with my "
          "user!");
  // Has to come before reset, which sets serverConnection_ to null.
  serverConnection_->clearChannelId(callback_channel_id);
  reset();
  // A pending re-entry has started by the time that the screens are told.
  runWhenDisconnected();
  announceConnection(false);
}

void RoomChannel::runWhenDisconnected() {
  // Emptied before the call, so that the callback can set a new one without losing it or running
  // twice.
  const Callback<> then = std::exchange(doWhenDisconnected_, {});
  then();
}

void RoomChannel::changeState(EnumConnection from, EnumConnection to) {
  // Each caller names the state it expects, so a step taken out of order shows up here instead of
  // spreading.
  assert_(state_ == from, "The state of a Channel is incorrect! It should be=", from,
          " but it is=", state_);
  state_ = to;
  stateLog->info(isGame_ ? "Game" : "Room", to);
}

void RoomChannel::announceConnection(bool isConnected) {
  const Ref<RoomLogic> owner = roomLogic_.lock();
  if (isGame_) {
    // A null table, or a null room below, tells the screens that the connection has ended.
    owner->passToRoomGraphics(GotConnectedToGame{isConnected ? tableInfo_ : nullptr});
  } else {
    owner->passToRoomGraphics(GotConnectedToRoom{isConnected ? room_ : nullptr});
  }
}

// Messages.

void RoomChannel::send(const Record& message) {
  // Filters by type first, so other messages are dropped in silence, while requests that come
  // outside a connection are logged.
  if (!isRequest(message.type())) return;
  if (state_ == EnumConnection::NOT_CONNECTED || state_ == EnumConnection::DISCONNECTING) {
    return ignoredLog->info("state=", state_, " message=", message);
  }
  assert_(callback_channel_id != -1, "callback_channel_id was not set!");
  // The numbers grow by one with each request that is really passed on; dropped ones use none.
  serverConnection_->call_api_message(++curr_op_id_, message, callback_channel_id);
}

void RoomChannel::gotServerCallback(const Record& message) {
  if (isDoubleConnection(message)) {
    roomLogic_.lock()->passDisplayMessage(EnumMessage::Illegal_player_user_id);
    return;
  }
  // Checked after the double connection, which is reported in any state.
  assert_(isAcceptable(message), "The java can't pass msg=", message, "when the state is=", state_);
  if (message.is<StoreInVexelTraces>()) {
    return General::handleStoreInVexelTraces(message.as<StoreInVexelTraces>());
  }
  // The channel updates its own data first, so RoomLogic sees the new state when it gets the
  // message.
  deliver(*this, message);
  if (const auto owner = roomLogic_.lock()) owner->gotServerCallback(message);
}

bool RoomChannel::isAcceptable(const Record& message) const {
  // Answers to requests are accepted in every state, even after the channel has closed.
  if (message.is<Got_operation_done>() || message.is<GotOperationError>()) return true;
  if (state_ == EnumConnection::CONNECTING) {
    // Before the channel has its id, the server may only explain, punish or assign that id.
    return message.is<Got_md5_explanation>() || message.is<Got_punished>() ||
           message.is<Got_my_channel_id>();
  }
  // While DISCONNECTING, messages keep coming until the player's own disconnection, and they are
  // still handled.
  return state_ != EnumConnection::NOT_CONNECTED;
}

void RoomChannel::got_operation_done(const Got_operation_done& done) {
  const EnumOperationAnswer answer = done.operation_answer;
  // Neither an answer nor an explanation means success, and there is nothing to show.
  if (answer.isNull() && done.free_text_explanation.isNull()) return;
  if (answer == EnumOperationAnswer::AgreeSetMustStartWithPlayer) {
    MyErrorHandler::sendReport(
        "got_operation_error AgreeSetMustStartWithPlayer, operation_answer= " +
        QDRJSON::logText(answer));
  }
  const EnumMessage message = StaticConfig->getMessageDescription(answer);
  // Falls back to a general message for answers that have no description of their own.
  roomLogic_.lock()->passDisplayMessage(message.isNull() ? EnumMessage::ServerUnspecifiedError
                                                         : message);
}

void RoomChannel::got_switch_server(const Got_switch_server& change) {
  const Ref<XML_room> wanted = roomLogic_.lock()->current_room();
  if (!wanted) return;  // the room is being left, or was left for the match
  // Written into the room object itself, so that whoever uses this room next finds the new
  // servers.
  wanted->all_java_ips = StaticFunctions::join(change.server_urls, ",");
  // Spread the reconnections over time. A running match does not survive this.
  const std::int32_t delay = StaticFunctions::random(1000, 1000 * std::max(users_.size(), 1));
  reconnect_.start({this, &RoomChannel::enterAgain}, delay);
}

void RoomChannel::enterAgain() {
  // The room is still known here even if the server has closed the channel meanwhile, because
  // reset does not clear it.
  roomLogic_.lock()->passEvent(DoEnterRoom{room_});
}

// Users.

void RoomChannel::got_user_connected(const Got_user_connected& connected) {
  users_.connected(connected.user_id, connected.channel_id);
}

void RoomChannel::got_stored_channel_data(const Got_stored_channel_data& stored) {
  // Every player of the game can store such data, so it must not end this player's game.
  const bool isLegal = stored.key == RoomLogic::CONNECTED_ROOM_USER && stored.data == Value(true);
  if (!isLegal) return roomChannelLog->warn("Illegal got_stored_channel_data", stored);
  users_.cameOnline(stored.user_id, stored.channel_id);
}

void RoomChannel::got_stored_user_data(const Got_stored_user_data& stored) {
  // The shared user is updated before the channels are told, so that what they announce already
  // has the new data. More than one channel may hold the same user.
  User::staticGet(stored.user_id)->updateFromPairs(stored.pairs);
  for (const Ref<RoomChannel>& channel : roomLogic_.lock()->getAllRoomChannels()) {
    channel->gotUserData(stored.user_id);
  }
}

void RoomChannel::got_blocking(const Got_blocking& blocking) {
  // is_blocked chooses between adding and removing. This list holds those whom the player blocks,
  // the next handler's list those who block the player.
  General::addOrRemove(blocking_user_ids_, blocking.blocked_user_id, blocking.is_blocked);
}

void RoomChannel::got_blocked(const Got_blocked& blocked) {
  General::addOrRemove(blocked_by_user_ids_, blocked.blocking_user_id, blocked.is_blocked);
}

void RoomChannel::got_punished(const Got_punished& punished) {
  const bool isThrownOut = punished.severity == EnumSeverity::ThrowOut;
  // Set before the screens are told, so it already holds while they react.
  if (isThrownOut) MyErrorHandler::shared->DISABLE_ERROR_HANDLER = true;
  const GotPunished event{punished.explanation, punished.severity, punished.how_long_seconds,
                          punished.supervisor_id};
  const Ref<RoomLogic> owner = roomLogic_.lock();
  owner->passDisplayMessage(
      isThrownOut ? EnumMessage::GotThrownOutPunished : EnumMessage::GotChatPunished, event);
  owner->passToRoomGraphics(event);
}

void RoomChannel::got_chat(const Got_chat& chat) {
  // A chat line comes either bare or as a list of a type and a content; a bare one counts as an
  // ordinary line.
  const bool isTyped = chat.chat_line.isList();
  const Value type = isTyped ? chat.chat_line[0] : Value(CHAT_GRAPHICS_CHAT_LINE);
  if (type != Value(CHAT_GRAPHICS_CHAT_LINE)) {
    // Lines of other types are logged and not shown.
    return roomChannelLog->warn("Forgot chat_type=", QDRJSON::logText(type));
  }
  const std::int32_t timeStamp = chat.time_stamp_milliseconds;
  roomLogic_.lock()->addChatLine(
      ChatLine::createChat(User::staticGet(chat.from_user_id), chat.is_private,
                           isTyped ? chat.chat_line[1] : chat.chat_line,
                           javaTime2VexelTime(timeStamp), isHistoryChat(timeStamp), timeStamp));
}

Date RoomChannel::javaTime2VexelTime(std::int32_t timeStamp) const {
  // Works only after got_my_channel_id, which records the two times that the conversion starts
  // from.
  assert_(connectedOn_.isTimeSet(), "javaTime2VexelTime");
  // Treats the time stamps as seconds.
  const double sinceConnect = 1000.0 * timeStamp - 1000.0 * java_connect_time_;
  // The age of the event: the time since connecting less the time from connecting to the event. A
  // line from before the connection has a negative sinceConnect and so comes out older than the
  // connection.
  const double passed = static_cast<double>(connectedOn_.milliPassed()) - sinceConnect;
  return {World::current().clock().date().milliseconds - passed};
}

// Tables.

void RoomChannel::got_configuration(const Got_configuration& configuration) {
  const auto own = T::custom("MaxTablesInGraphic", 3).as<std::int32_t>();
  // The client's own limit, 3 unless customized, is the one applied; the server's limit only has
  // to be no lower.
  assert_(own <= configuration.max_tables_per_user,
          "got_configuration, MaxTablesInGraphic must be <= max_tables_per_user");
  maxTablesPerUser_ = own;
  updateCanOpenTable();
}

Ref<Table> RoomChannel::getTable(std::int32_t tableId) const {
  // Null when there is no such table; got_opened relies on that, while tableOf insists on a table.
  return General::equality_find(data_table_list_, tableId);
}

Ref<Table> RoomChannel::tableOf(std::int32_t tableId) const {
  const Ref<Table> table = getTable(tableId);
  assert_(table != nullptr, "There is no table ", tableId);
  return table;
}

void RoomChannel::got_opened(const Got_opened& opened) {
  roomChannelLog->info(opened);
  // An id may be opened again only after got_closed has removed its table.
  assert_(!getTable(opened.table_id), "got_opened", opened.table_id);
  data_table_list_.add(make<Table>(opened, room_, this));
}

void RoomChannel::got_sit(const Got_sit& sit) {
  tableOf(sit.table_id)->got_sit(sit);
}

void RoomChannel::got_stand(const Got_stand& stand) {
  tableOf(stand.table_id)->got_stand(stand);
}

void RoomChannel::got_stored_table_info(const Got_stored_table_info& stored) {
  tableOf(stored.table_id)->got_stored_table_info(stored);
}

void RoomChannel::got_closed(const Got_closed& closed) {
  const Ref<Table> table = tableOf(closed.table_id);
  // The table handles its closing while it is still in the list, and is removed afterwards.
  table->got_closed();
  data_table_list_.remove(table);
}

void RoomChannel::tableChanged(const Ref<Table>& table, EnumChangeType changeType) {
  roomLogic_.lock()->tableChanged(table, changeType);
}

bool RoomChannel::canOpenOrSit() const {
  // With a limit of 3, a player involved in two tables may open or join another; one involved in
  // three may not.
  return std::ssize(my_involved_tables_) < maxTablesPerUser_;
}

void RoomChannel::changeMyInvolvedNum(bool isAdd, std::int32_t tableId) {
  // Remembered before the change, because the other tables only matter when the limit is crossed.
  // With a limit of 3, going from 2 to 3 or back updates them, going from 1 to 2 does not.
  const bool could = canOpenOrSit();
  General::addOrRemove(my_involved_tables_, tableId, isAdd);
  involvedLog->info(isAdd ? "add" : "remove", tableId);
  if (canOpenOrSit() != could) updateAllTables();
}

void RoomChannel::updateAllTables() {
  // Goes through a copy, so that a table may change the list while it works out its actions.
  for (const Ref<Table>& table : data_table_list_.copy()) {
    if (table->is_SIT_Or_SIT_TOO_INVOLVED()) table->calcActions();
  }
  updateCanOpenTable();
}

void RoomChannel::updateCanOpenTable() {
  roomLogic_.lock()->passToRoomGraphics(GotCanOpenTable{canOpenOrSit()});
}

Text RoomChannel::toString() const {
  return QDRJSON::instanceToString("RoomChannel", {{"numOfTables", data_table_list_.size()},
                                                   {"my_involved_tables", my_involved_tables_},
                                                   {"blocking_user_ids", blocking_user_ids_},
                                                   {"blocked_by_user_ids", blocked_by_user_ids_},
                                                   {"state", state_},
                                                   {"curr_op_id", curr_op_id_},
                                                   {"data_user_list", users_.list()}});
}

}  // namespace bg
