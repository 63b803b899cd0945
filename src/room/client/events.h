#pragma once

#include "config/messages/enum_message.h"
#include "protocol/notifications.h"
#include "room/channel/table.h"
#include "room/texts/chat_line.h"

namespace bg {

// The events that the screens get in addition to the server's messages.

/// The room was entered; null: it was left.
struct GotConnectedToRoom {
  Ref<XML_room> current_room;
};
FIELDS(GotConnectedToRoom, current_room)

/// The same for the game at a table.
struct GotConnectedToGame {
  Ref<XML_FromTable> tableInfo;
};
FIELDS(GotConnectedToGame, tableInfo)

/// A user of the game's channel.
struct GotUserChanged {
  Ref<User> user;
  EnumChangeType changeType;
};
FIELDS(GotUserChanged, user, changeType)

/// A table of the room has changed. The event holds the live table, not a copy.
struct GotTableChanged {
  Ref<Table> table;
  EnumChangeType changeType;
};
FIELDS(GotTableChanged, table, changeType)

/// Whether the player can open or join one more table.
struct GotCanOpenTable {
  bool canOpen = true;
};
FIELDS(GotCanOpenTable, canOpen)

struct GotChatLine {
  ChatLine chatLine;
};
FIELDS(GotChatLine, chatLine)

/// A message to show until the close event with the same id.
struct GotDisplayMessage {
  std::int32_t message_id = 0;
  EnumMessage message;
  Record replacement;  ///< the message's subject; see EnumMessage::getText
  bool is_text_selectable = true;
};
FIELDS(GotDisplayMessage, message_id, message, replacement, is_text_selectable)

struct GotCloseDisplayMessage {
  std::int32_t message_id = 0;
};
FIELDS(GotCloseDisplayMessage, message_id)

/// The player was punished by a supervisor.
struct GotPunished {
  Text explanation;
  EnumSeverity severity;
  std::int32_t how_long_seconds = 0;
  std::int32_t adminId = 0;
};
FIELDS(GotPunished, explanation, severity, how_long_seconds, adminId)

/// The configuration blocks the player.
struct GotBlocked {};
FIELDS(GotBlocked)

/// The match container waits for the game.
struct GotLocalConnectionEstablished {};
FIELDS(GotLocalConnectionEstablished)

/// Whether the player can make the opponent an offer.
struct GotDisableOffers {
  bool is_enabled = true;
};
FIELDS(GotDisableOffers, is_enabled)

/// The move that is showing, and the number of moves.
struct GotMoveNum {
  std::int32_t current_move_num = 0;
  std::int32_t total_moves_num = 0;
};
FIELDS(GotMoveNum, current_move_num, total_moves_num)

/// The game has finished its end-of-match animations.
struct GotMatchOverAnimationsFinished {
  Got_match_over_info info;
};
FIELDS(GotMatchOverAnimationsFinished, info)

// Nothing sends these.

struct GotConfigXML {};
FIELDS(GotConfigXML)

struct GotRoomList {
  List<Ref<XML_room>> room_list;
};
FIELDS(GotRoomList, room_list)

}  // namespace bg
