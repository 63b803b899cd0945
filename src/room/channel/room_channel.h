#pragma once

#include "app/helpers/time_measure.h"
#include "connection/server_channel.h"
#include "framework/timers/my_timeout.h"
#include "room/channel/channel_users.h"
#include "runtime/data/handles.h"

namespace bg {

class RoomLogic;
class ServerConnection;

/// One channel of the game server: the room's, with its tables, or that of a table's game. It is
/// entered and left repeatedly.
class RoomChannel final : public ServerChannel, public TableHost, public Printable {
 public:
  static constexpr std::int32_t CHAT_GRAPHICS_CHAT_LINE = 0;

  RoomChannel(const Ref<RoomLogic>& roomLogic, bool isGame);
  void iOS_Reset();

  /// Registers with the server; the requests that enter the room or the game follow. `table` is set
  /// only for a game.
  void do_connect(const Ref<XML_room>& room, const Ref<XML_FromTable>& tableInfo,
                  const Ref<ServerConnection>& serverConnection);
  /// Leaves, and calls back once the server has confirmed it, or at once when there is nothing to
  /// leave. Only the latest caller is called back.
  void callDisconnect(const Text& reason, const Callback<>& then);
  EnumConnection state() const { return state_; }
  /// Null unless a game is entered.
  const Ref<XML_FromTable>& tableInfo() const { return tableInfo_; }

  /// Requests are sent only while the channel is entered.
  void send(const Record& message) override;
  void gotServerCallback(const Record& message) override;

  // Users.

  List<std::int32_t> getChannelUsers() const { return users_.getIds(); }
  bool isUserOnline(std::int32_t userId) const { return users_.contains(userId); }
  bool isBlocking(std::int32_t userId) const { return blocking_user_ids_.contains(userId); }
  bool isBlockedBy(std::int32_t userId) const { return blocked_by_user_ids_.contains(userId); }
  /// The user's profile has arrived, on any channel.
  void gotUserData(std::int32_t userId) { users_.becameKnown(userId); }

  // Tables.

  /// Null when there is no such table.
  Ref<Table> getTable(std::int32_t tableId) const;
  const List<Ref<Table>>& getTableList() const { return data_table_list_; }
  bool canOpenOrSit() const override;
  void changeMyInvolvedNum(bool isAdd, std::int32_t tableId) override;
  void tableChanged(const Ref<Table>& table, EnumChangeType changeType) override;

  // Time stamps of the server.

  /// Whether the time stamp precedes the player's arrival.
  bool isHistoryChat(std::int32_t timeStamp) const { return timeStamp < java_connect_time_; }
  std::int32_t java_connect_time() const { return java_connect_time_; }
  Date javaTime2VexelTime(std::int32_t timeStamp) const;

  Text toString() const override;

  // Server messages.

  void got_my_channel_id(const Got_my_channel_id& mine);
  void got_user_connected(const Got_user_connected& connected);
  void got_stored_channel_data(const Got_stored_channel_data& stored);
  void got_stored_user_data(const Got_stored_user_data& stored);
  void got_user_disconnected(const Got_user_disconnected& disconnected);
  void got_blocking(const Got_blocking& blocking);
  void got_blocked(const Got_blocked& blocked);
  void got_punished(const Got_punished& punished);
  void got_chat(const Got_chat& chat);

  void got_configuration(const Got_configuration& configuration);
  void got_opened(const Got_opened& opened);
  void got_sit(const Got_sit& sit);
  void got_stand(const Got_stand& stand);
  void got_stored_table_info(const Got_stored_table_info& stored);
  void got_closed(const Got_closed& closed);

  void got_operation_done(const Got_operation_done& done);
  void got_switch_server(const Got_switch_server& change);

 private:
  bool isAcceptable(const Record& message) const;
  void changeState(EnumConnection from, EnumConnection to);
  void announceConnection(bool isConnected);
  void finishDisconnect();
  void runWhenDisconnected();
  void reset();
  void enterAgain();

  Ref<Table> tableOf(std::int32_t tableId) const;
  void updateAllTables();
  void updateCanOpenTable();

  Weak<RoomLogic> roomLogic_;
  const bool isGame_;
  Ref<ServerConnection> serverConnection_;
  Ref<XML_room> room_;
  Ref<XML_FromTable> tableInfo_;
  EnumConnection state_ = EnumConnection::NOT_CONNECTED;
  Callback<> doWhenDisconnected_;
  MyTimeout reconnect_{"reconnectToRoom"};

  // State that lasts until the channel is left.
  std::int32_t my_channel_id_ = 0;
  std::int32_t curr_op_id_ = 0;
  TimeMeasure connectedOn_;
  std::int32_t java_connect_time_ = 0;
  ChannelUsers users_;
  List<std::int32_t> blocking_user_ids_;
  List<std::int32_t> blocked_by_user_ids_;
  List<Ref<Table>> data_table_list_;  ///< in the order of their opening
  std::int32_t maxTablesPerUser_ = 0;
  List<std::int32_t> my_involved_tables_;  ///< where the player sits or waits to
};
HANDLES(RoomChannel, got_my_channel_id, got_user_connected, got_stored_channel_data,
        got_stored_user_data, got_user_disconnected, got_blocking, got_blocked, got_punished,
        got_chat, got_configuration, got_opened, got_sit, got_stand, got_stored_table_info,
        got_closed, got_operation_done, got_switch_server)

}  // namespace bg
