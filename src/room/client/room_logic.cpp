/*
 * Runs a session of the room client: loading the configuration, entering rooms and games, and
 * passing on what the server says. initStatic must come first, then createRoomLogic, and iOS_Reset
 * has to end the session before another is created. The room and the game each have their own
 * channel, and both use the one connection held by connectionListener_. Entering starts by
 * leaving, with the remaining steps handed to the channel's disconnect as a continuation. Server
 * messages reach the match first and the listeners second.
 */
#include "room/client/room_logic.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "config/static_config.h"
#include "connection/server_connection_listener.h"
#include "framework/errors/error_handler.h"
#include "framework/rt3_vs_rt2.h"
#include "framework/start_up.h"
#include "framework/t.h"
#include "protocol/catalogue.h"
#include "room/client/init_code.h"
#include "room/client/invite.h"
#include "room/client/keyboard_commands.h"
#include "room/game/game_main.h"
#include "room/game/static_graphics.h"
#include "runtime/data/date.h"
#include "runtime/device/device.h"
#include "runtime/network/url.h"
#include "runtime/world/world.h"

namespace bg {

using StaticFunctions::assert_;

namespace {

const PerWorld<Logger> initLog{"INIT", 50};

/// The client's address and parameters.
Text vexelUrl(const Text& url, const Dict& urlParameters) {
  const Device& device = World::current().device();
  return url + "?" + formText(urlParameters) + "&" +
         formText({{"revision", StaticFunctions::getRevision()},
                   {"vexelVersion", device.system()},
                   {"capabilitiesString", device.description()},
                   {"nowDateGMT", dateText(World::current().clock().date())}});
}

/// The player's information for the other users of a channel.
Text userChannelInfo() {
  const auto info = T::custom("user_channel_info").as<Text>();
  // Only the inviting player has the friend's id; it is null on the invited side.
  if (!Invite->isInvitor) return info;
  return info + "&vsFbFriendId=" + Invite->vsFbFriendId;
}

}  // namespace

// A session.

Dict RoomLogic::initStatic(const Dict& urlParameters, const Text& url,
                           const Ref<Container>& stage) {
  // The stored parameters also mark that set-up has run, and createRoomLogic tests them for that.
  if (shared->url_parameters) return shared->url_parameters;
  shared->url_parameters = urlParameters;
  StaticFunctions::setRootContainer(stage);
  ErrorHandler::catchErrors("initStatic2", [&] {
    KeyboardCommands->initListener(stage);
    ServerConnection::initAll();
    initCode();
    ServerConnection::shared->vexel_url = vexelUrl(url, urlParameters);
    initLog->info(urlForLog(ServerConnection::shared->vexel_url));
  });
  return urlParameters;
}

Ref<RoomLogic> RoomLogic::createRoomLogic(const Value& document, std::source_location location) {
  assert_(bool(shared->url_parameters),
          "You must call RoomLogic.initStatic before creating RoomLogic!");
  assert_(!SINGLETON(), "You created RoomLogic twice! previousLocation=", shared->createdIn);
  shared->createdIn = location.function_name();
  const auto logic = make<RoomLogic>();
  // Set before load, so that code called during loading can already find the session through
  // SINGLETON().
  shared->singleton = logic;
  logic->load(document);
  return logic;
}

void RoomLogic::load(const Value& document) {
  watchFreezes();
  StaticFunctions::allowDomains();
  XML_RegisterAll::registerAll();
  T::initI18n({}, document["custom_init_info"]["custom"].as<Dict>());

  // Emptied first, so that nothing from an earlier session's document is left for update to build
  // on.
  shared->rootXML = {};
  shared->rootXML.update(document);
  StaticConfig->config = shared->rootXML.config;
  StaticConfig->loaded();
  // A fully blocked player gets no channels. doEnterRoom and doEnterGame use them, so neither may
  // be called in this state.
  if (StaticConfig->blockType() == "full") return passToRoomGraphics(GotBlocked{});

  roomChannel_ = make<RoomChannel>(this, false);
  chatChannel_ = make<RoomChannel>(this, true);
  // Kept until the first game is entered, when sendBlocks sends them.
  blockedByConfiguration_ = T::custom("block_user_ids").as<List<std::int32_t>>();
}

/// Only the web edition tells the player about freezes.
void RoomLogic::watchFreezes() {
  if (!Environment::isWeb()) {
    ErrorHandler::shared->IGNORE_FREEZE_BUG = true;
    return;
  }
  // The callback can outlive the session, so it holds only a weak reference. It keeps the id of
  // its last message between calls, and a further freeze closes that message before showing a new
  // one.
  ErrorHandler::shared->FREEZE_CALLBACK = [logic = Weak<RoomLogic>(this),
                                           shown = -1](std::int32_t) mutable {
    const Ref<RoomLogic> self = logic.lock();
    if (!self) return;
    self->closeMessage(shown);
    shown = self->passDisplayMessage(EnumMessage::VexelFrozeMsg);
  };
}

void RoomLogic::iOS_Reset() {
  // Clearing the singleton permits the next session, while self keeps this object alive for the
  // rest of the reset.
  const Ref<RoomLogic> self = std::exchange(shared->singleton, nullptr);
  // Members may still be null here: the match before a first game, the connection before a first
  // room, the channels after a full block.
  if (gameMain_) gameMain_->iOS_Reset();
  if (connectionListener_) connectionListener_->AppReset();
  if (roomChannel_) roomChannel_->iOS_Reset();
  if (chatChannel_) chatChannel_->iOS_Reset();
  if (listeners_) listeners_->clear();
  // The current event may still be passing through them, so keep them alive until it is delivered.
  World& world = World::current();
  // The callback does nothing when it runs; it exists for its captures, which own the session and
  // the match.
  world.clock().wakeAt(world.clock().now(), world,
                       [self, match = std::exchange(gameMain_, nullptr)] {});
  connectionListener_ = nullptr;
  roomChannel_ = nullptr;
  chatChannel_ = nullptr;
  listeners_ = nullptr;
  messages_ = nullptr;
  current_room_ = nullptr;
}

// Rooms.

void RoomLogic::doEnterRoom(const Ref<XML_room>& room) {
  privateUsers_ = List<std::int32_t>::make();
  // Stays null until the new room is entered, so doEnterGame refuses a table in between.
  current_room_ = nullptr;
  const auto then = [this, room] {
    if (!room) return;
    current_room_ = room;
    // Must precede enter, which takes the connection from connectionListener_.
    connect();
    enter(roomChannel_, nullptr);
  };
  roomChannel_->callDisconnect("Called doEnterRoom(null)", {this, then});
}

/// Connects to the room's servers, unless there is a link to them that still works.
void RoomLogic::connect() {
  const ServerConnectionListenerImpl::Target target{current_room_->all_java_ips,
                                                    rootXML().config->extra_args};
  if (!connectionListener_) {
    connectionListener_ = make<ServerConnectionListenerImpl>(target, this);
    return;
  }
  const ServerConnection& link = *connectionListener_->serverConnection();
  // Staleness counts only against an idle link. A connected but stale link is kept while a room or
  // game uses it, and is reset otherwise.
  const bool works = link.isConnected() && (isLinkUsed() || !link.isStale());
  // A working link is also replaced when the new room has other server addresses. A change in
  // extra_args alone does not cause a reset.
  if (!works || connectionListener_->all_java_ips() != target.all_java_ips) {
    connectionListener_->reset(target, this);
  }
}

void RoomLogic::closeConnection() {
  if (connectionListener_) connectionListener_->closeConnection();
}

// Null tableInfo enters the room itself, otherwise the table's game. The channel has to be
// connected before the requests are sent, and its configuration and the user's data go ahead of
// the request to connect.
void RoomLogic::enter(const Ref<RoomChannel>& channel, const Ref<XML_FromTable>& tableInfo) {
  const bool isGame = tableInfo != nullptr;
  const XML_room& room = *current_room_;
  channel->do_connect(current_room_, tableInfo, connectionListener_->serverConnection());
  channel->send(Do_set_configuration{.can_view_freely = true,
                                     .can_play_freely = true,
                                     .with_tables = true,
                                     .with_chat = isGame,
                                     .with_user_connected = true,
                                     .with_channel_data = isGame,
                                     .with_user_data = true,
                                     .only_users = List<Value>::make()});
  channel->send(Do_store_user_channel_info{userChannelInfo()});
  channel->send(Do_set_room{room.room_md5, room.room_id, room.max_users, room.open_in_seconds,
                            room.close_in_seconds, room.game_kind, room.game_name});
  channel->send(Do_store_user_data{StaticConfig->my_user->asPairs(), Globals->USER_DATA_KEY});
  if (!isGame) return channel->send(Do_connect_to_room{});
  // A negative table id is sent as 0: -1 becomes 0, while 7 stays 7.
  channel->send(Do_connect_to_game{std::max(tableInfo->table_id, 0), EnumPlayType::MultiPlayer,
                                   tableInfo->view_password, tableInfo->play_password});
  sendBlocks();
  channel->send(Do_store_channel_data{CONNECTED_ROOM_USER, true});
}

void RoomLogic::sendBlocks() {
  // The exchange leaves null behind, so the blocks go out with the first game of the session and
  // later games skip them.
  const auto userIds = std::exchange(blockedByConfiguration_, nullptr);
  if (!userIds) return;
  for (const std::int32_t userId : userIds) chatChannel_->send(Do_block{userId, true, false});
}

// Games.

void RoomLogic::doEnterGame(const Ref<XML_FromTable>& tableInfo) {
  assert_(!tableInfo || current_room_, "You must call doEnterRoom before calling doEnterGame!");
  // Done before the disconnect, while the channel still knows which table is being left.
  if (const auto left = chatChannel_->tableInfo()) storeTableInfo(left->table_id, {});
  if (!gameMain_) gameMain_ = make<GameMain>(this, chatChannel_);
  assert_(
      !tableInfo || getGameChannelState() == EnumConnection::NOT_CONNECTED,
      "doEnterGame only when state is NOT_CONNECTED, chatChannel.state=", getGameChannelState());
  const auto then = [this, tableInfo] {
    // Checked in the continuation and not on the call, so a match may still be running when
    // leaving begins but must have ended by this point.
    assert_(!StaticGraphics->isGameInProgress(),
            "You cannot exit a game when a game is in progress!");
    if (!tableInfo) return;
    storeTableInfo(tableInfo->table_id, List<Value>{CONNECTED_ROOM_USER});
    enter(chatChannel_, tableInfo);
  };
  chatChannel_->callDisconnect("Called doEnterGame(null)", {this, then});
}

/// Tells the room who is in a table's game. The bot's table is in no room.
void RoomLogic::storeTableInfo(std::int32_t tableId, const Value& info) {
  if (tableId > 0) roomChannel_->send(Do_store_table_info{tableId, info});
}

// Server messages.

void RoomLogic::gotServerCallback(const Record& message) {
  assert_(!isRequest(message.type()),
          "Should I send the do operation to roomChannel or chatChannel?", message);
  // The room is left before the message is passed on, so current_room_ has been cleared by the
  // time the match and the listeners see it.
  if (message.is<Got_room_closed>()) {
    passDisplayMessage(EnumMessage::RoomClosed);
    doEnterRoom(nullptr);
  }
  if (gameMain_) gameMain_->gotServerCallback(message);
  passToRoomGraphics(message);
  // A history entry wraps another message. Listeners get the wrapper first, then the inner message
  // takes this same path, as if it had come by itself.
  if (!message.is<Got_history_added>()) return;
  const auto& added = message.as<Got_history_added>();
  gotServerCallback(added.historyEntry.as<HistoryEntry>().message);
}

void RoomLogic::got_could_not_connect() {
  passDisplayMessage(EnumMessage::CouldNotConnect);
}

void RoomLogic::got_connection_closed(const Text& reason) {
  // The reason is searched for the name of each answer, in the order of the enumeration. The first
  // name found that has a configured message decides what is shown; a name without one does not
  // stop the search. If nothing fits, the general message is used.
  for (std::int32_t i = 0; i < EnumOperationAnswer::count(); ++i) {
    const EnumOperationAnswer answer = EnumOperationAnswer::at(i);
    if (reason.find(answer.name()) == Text::npos) continue;
    const EnumMessage message = StaticConfig->getMessageDescription(answer);
    if (message.isNull()) continue;
    passDisplayMessage(message);
    return;
  }
  passDisplayMessage(EnumMessage::ConnectionClosed);
}

}  // namespace bg
