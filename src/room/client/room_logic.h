#pragma once

#include "config/document/app_config.h"
#include "connection/room_client.h"
#include "room/channel/room_channel.h"
#include "room/client/do_interface.h"
#include "room/client/room_display.h"
#include "room/texts/display_messages.h"
#include "runtime/display/container.h"

#include <source_location>

namespace bg {

class GameMain;
class ServerConnectionListenerImpl;

/// The room server's client, one per session: `RoomLogic::SINGLETON()`. It enters rooms and their
/// tables' games, maintains the connection, and passes all events to its listeners.
class RoomLogic final : public Object, public RoomClient, public RoomDisplay, public DoInterface {
 public:
  /// The value that a user stores in a game's channel to be seen there.
  static constexpr const char* CONNECTED_ROOM_USER = "CONN";

  // A session.

  /// Called once at start-up; later calls change nothing. Returns the parameters in effect.
  static Dict initStatic(const Dict& urlParameters, const Text& url, const Ref<Container>& stage);
  /// Starts a session with the configuration document. The previous one must have been reset.
  static Ref<RoomLogic> createRoomLogic(
      const Value& document, std::source_location location = std::source_location::current());
  /// Null between two sessions.
  static const Ref<RoomLogic>& SINGLETON() { return shared->singleton; }
  static const XML_root& rootXML() { return shared->rootXML; }
  void iOS_Reset();

  // Listeners. A second registration of the same one is ignored. A new one is told at once of a
  // critical message that still holds.

  void addGraphics(const Ref<RoomGraphicsI>& listener);
  void removeGraphics(const Ref<RoomGraphicsI>& listener);

  // Where the player is.

  const Ref<XML_room>& current_room() const { return current_room_; }
  bool isConnectedToRoom() const { return isConnectedToRoom_; }
  bool isConnectedToGame() const {
    return chatChannel_ && getGameChannelState() == EnumConnection::CONNECTED;
  }
  bool isConnectingToGame() const {
    return chatChannel_ && getGameChannelState() == EnumConnection::CONNECTING;
  }
  EnumConnection getRoomChannelState() const { return roomChannel_->state(); }
  EnumConnection getGameChannelState() const { return chatChannel_->state(); }
  const Ref<RoomChannel>& roomChannel() const { return roomChannel_; }
  const Ref<RoomChannel>& chatChannel() const { return chatChannel_; }  ///< the game's channel
  List<Ref<RoomChannel>> getAllRoomChannels() const { return {roomChannel_, chatChannel_}; }
  bool isUserOnline(std::int32_t userId, bool inChat) const;
  void closeConnection();

  void doEnterRoom(const Ref<XML_room>& room) override;
  void doEnterGame(const Ref<XML_FromTable>& tableInfo) override;
  void doLoadRoomsXML() override {}

  // Tables.

  const List<Ref<Table>>& getTableList() const { return roomChannel_->getTableList(); }
  Ref<Table> getTable(std::int32_t tableId) const { return roomChannel_->getTable(tableId); }
  void doOpenTable(const TableInfo& tableInfo, const TableUserInfo& myInfo, std::int32_t maxUsers,
                   bool canSitFreely, bool isVisible) override;
  void doClickedTable(const Ref<Table>& table, EnumTableAction action) override;
  /// Stays at the tables whose game is entered.
  void leaveAllTables(std::int32_t exceptionTableId = -1);

  // Chat.

  void doSendChat(const Text& line) override { sendToAll(line); }
  void doSendSerializable(const Record& serializable) override { sendToAll(serializable); }
  /// Null ids: to everyone.
  void sendChat(const List<Value>& toUserIds, std::int32_t chatType, const Value& line);
  void doSetPrivateChat(const Ref<User>& user, bool isPrivate) override;
  bool isPrivate(std::int32_t userId) const { return privateUsers_.contains(userId); }
  const List<std::int32_t>& getPrivateUsers() const { return privateUsers_; }
  void doMuteTaunt(bool isMute) override { isTauntMuted_ = isMute; }
  void doChatIsInFocus(bool isInFocus) override;
  void doClickedChat(const ChatLine&) override {}

  // Users.

  void doBlock(const Ref<User>& user, bool isBlock) override;
  bool isBlocking(std::int32_t userId) const { return chatChannel_->isBlocking(userId); }
  bool isBlockedBy(std::int32_t userId) const { return chatChannel_->isBlockedBy(userId); }
  void doPunish(const Ref<User>& user, const Text& explanation, EnumSeverity severity,
                std::int32_t howLongSeconds) override;
  void doOpenUserStatistics(const Ref<User>&) override {}

  // The match. These do nothing before a game was entered.

  void doSendOffer(const Record& offer) override;
  void doChooseToLose() override;
  void doJumpToMove(std::int32_t move) override;
  void doSetAutoJumpSpeed(double speed) override;
  void passCustomInfo(const Dict& info);

  // Messages to the player.

  /// A lost, closed or slow link that neither a room nor a game uses is not told, but closed.
  std::int32_t passDisplayMessage(EnumMessage message, const Record& replacement = {}) override;
  void closeMessage(std::int32_t messageId) override;
  void closeAllMessages() override;
  /// Replaces all shown messages; null shows nothing.
  void displayStartUpMsg(EnumMessage message);

  // From the connection, the channels and the match.

  void got_could_not_connect() override;
  void got_connection_closed(const Text& reason) override;
  void gotServerCallback(const Record& message);
  void passToRoomGraphics(const Record& event) override;
  /// Takes an event of do_interface.h, or a request for the game's channel.
  void passEvent(const Record& event);
  void tableChanged(const Ref<Table>& table, EnumChangeType changeType);
  void gotUserChanged(const GotUserChanged& change);
  void addChatLine(const ChatLine& line);

 private:
  struct Shared {
    Ref<RoomLogic> singleton;
    Text createdIn;  ///< the function that created it
    XML_root rootXML;
    Dict url_parameters;
  };
  static inline const PerWorld<Shared> shared{};

  void load(const Value& document);
  void watchFreezes();
  void connect();
  bool isLinkUsed() const;
  void dropLink();
  void enter(const Ref<RoomChannel>& channel, const Ref<XML_FromTable>& tableInfo);
  void sendBlocks();
  void storeTableInfo(std::int32_t tableId, const Value& info);
  void sendToAll(const Value& line);

  Ref<RoomListeners> listeners_ = make<RoomListeners>();  ///< null after the reset
  Ref<DisplayMessages> messages_ = make<DisplayMessages>(listeners_);
  Ref<ServerConnectionListenerImpl> connectionListener_;
  Ref<RoomChannel> roomChannel_;
  Ref<RoomChannel> chatChannel_;
  Ref<GameMain> gameMain_;
  Ref<XML_room> current_room_;
  bool isConnectedToRoom_ = false;
  List<std::int32_t> blockedByConfiguration_;  ///< until they are sent to the server
  List<std::int32_t> privateUsers_ = List<std::int32_t>::make();
  bool isTauntMuted_ = false;
};

}  // namespace bg
