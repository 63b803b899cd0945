#pragma once

#include "room/channel/table.h"
#include "room/texts/chat_line.h"

namespace bg {

/// The screens' requests to the room client.
class DoInterface {
 public:
  virtual ~DoInterface() = default;

  // Chat. It goes to everyone at the table, or to the partners of a private conversation.

  virtual void doSendSerializable(const Record& serializable) = 0;
  virtual void doSendChat(const Text& line) = 0;
  virtual void doMuteTaunt(bool isMute) = 0;
  virtual void doChatIsInFocus(bool isInFocus) = 0;

  // Other users.

  virtual void doOpenUserStatistics(const Ref<User>& user) = 0;
  virtual void doSetPrivateChat(const Ref<User>& user, bool isPrivate) = 0;
  virtual void doBlock(const Ref<User>& user, bool isBlock) = 0;
  virtual void doPunish(const Ref<User>& user, const Text& explanation, EnumSeverity severity,
                        std::int32_t howLongSeconds) = 0;
  virtual void doClickedChat(const ChatLine& line) = 0;

  // Rooms and tables.

  /// Leaves the current room, then enters this one unless it is null.
  virtual void doEnterRoom(const Ref<XML_room>& room) = 0;
  virtual void doLoadRoomsXML() = 0;
  virtual void doOpenTable(const TableInfo& tableInfo, const TableUserInfo& myInfo,
                           std::int32_t maxUsers, bool canSitFreely, bool isVisible) = 0;
  virtual void doClickedTable(const Ref<Table>& table, EnumTableAction action) = 0;

  // The match.

  /// Leaves the current game, then enters this table's unless it is null. Leave one game before
  /// entering another.
  virtual void doEnterGame(const Ref<XML_FromTable>& tableInfo) = 0;
  /// Proposes something to the players; null withdraws the offer.
  virtual void doSendOffer(const Record& offer) = 0;
  virtual void doChooseToLose() = 0;
  virtual void doJumpToMove(std::int32_t move) = 0;
  virtual void doSetAutoJumpSpeed(double speed) = 0;
};

// The same requests as events.

struct DoSendSerializable {
  Record serializable;
};
FIELDS(DoSendSerializable, serializable)

struct DoSendChat {
  Text line;
};
FIELDS(DoSendChat, line)

struct DoMuteTaunt {
  bool is_mute = true;
};
FIELDS(DoMuteTaunt, is_mute)

struct DoChatIsInFocus {
  bool is_in_focus = true;
};
FIELDS(DoChatIsInFocus, is_in_focus)

struct DoOpenUserStatistics {
  Ref<User> user;
};
FIELDS(DoOpenUserStatistics, user)

struct DoSetPrivateChat {
  Ref<User> user;
  bool is_private = true;
};
FIELDS(DoSetPrivateChat, user, is_private)

struct DoBlock {
  Ref<User> user;
  bool is_block = true;
};
FIELDS(DoBlock, user, is_block)

struct DoPunish {
  Ref<User> user;
  Text explanation;
  EnumSeverity severity;
  std::int32_t how_long_seconds = 0;
};
FIELDS(DoPunish, user, explanation, severity, how_long_seconds)

struct DoClickedChat {
  ChatLine line;
};
FIELDS(DoClickedChat, line)

struct DoEnterRoom {
  Ref<XML_room> room;
};
FIELDS(DoEnterRoom, room)

struct DoLoadRoomsXML {};
FIELDS(DoLoadRoomsXML)

struct DoOpenTable {
  TableInfo tableInfo;
  TableUserInfo myInfo;
  std::int32_t max_users = 0;
  bool can_sit_freely = true;
  bool is_visible = true;
};
FIELDS(DoOpenTable, tableInfo, myInfo, max_users, can_sit_freely, is_visible)

struct DoClickedTable {
  Ref<Table> table;
  EnumTableAction action;
};
FIELDS(DoClickedTable, table, action)

struct DoEnterGame {
  Ref<XML_FromTable> tableInfo;
};
FIELDS(DoEnterGame, tableInfo)

struct DoSendOffer {
  Record offer;
};
FIELDS(DoSendOffer, offer)

struct DoChooseToLose {};
FIELDS(DoChooseToLose)

struct DoJumpToMove {
  std::int32_t move_num = 0;
};
FIELDS(DoJumpToMove, move_num)

struct DoSetAutoJumpSpeed {
  double speed = 0;
};
FIELDS(DoSetAutoJumpSpeed, speed)

namespace DoDispatch {

/// Runs the request that the event stands for; other events are ignored.
void dispatch(const Record& event, DoInterface& target);

}  // namespace DoDispatch

}  // namespace bg
