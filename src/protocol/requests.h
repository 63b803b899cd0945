/*
 * Defines the plain data that the client fills in to ask for something: setting up a room,
 * chatting and moderating, opening and joining tables, and negotiating a match. Each struct is
 * followed by a MESSAGE line with its number and its fields in declaration order, so a change to
 * the fields touches both places. A sender hands the struct as a Record to Channel::send, which
 * passes requests on while the channel is open. Numbers start as 0 and flags as false, so a field
 * that is left alone still carries a meaning.
 */
#pragma once

#include "protocol/enumerations.h"
#include "protocol/records.h"

namespace bg {

// The client's requests to the room server. Most are sent in a TopDoApiMessage; the offers
// Do_agree_* are the content of Do_agree_on.

struct Do_set_room {
  Text md5;
  std::int32_t room_id = 0;
  std::int32_t max_users = 0;
  std::int32_t open_in_seconds = 0;
  std::int32_t close_in_seconds = 0;
  EnumGameKind game_kind;
  Text game_name;
};
MESSAGE(-68, Do_set_room, md5, room_id, max_users, open_in_seconds, close_in_seconds, game_kind,
        game_name)

struct Do_store_user_channel_info {
  Value info;
};
MESSAGE(18, Do_store_user_channel_info, info)

struct Do_set_configuration {
  // Every flag starts as false, so a sender has to turn on each permission and each kind of data
  // that it wants.
  bool can_view_freely = false;
  bool can_play_freely = false;
  bool with_tables = false;
  bool with_chat = false;
  bool with_user_connected = false;
  bool with_channel_data = false;
  bool with_user_data = false;
  List<Value> only_users;
};
MESSAGE(-67, Do_set_configuration, can_view_freely, can_play_freely, with_tables, with_chat,
        with_user_connected, with_channel_data, with_user_data, only_users)

struct Do_disconnect {
  // RoomChannel::callDisconnect puts its reason here and sends this before it changes to
  // DISCONNECTING, because send drops requests after that.
  Text message;
};
MESSAGE(-62, Do_disconnect, message)

/// Null ids: a line for everyone.
struct Do_chat {
  // A default-made List is null, while List::make() gives an empty one, so leaving this field
  // alone addresses everyone.
  List<Value> to_user_ids;
  Value chat_line;
};
MESSAGE(-60, Do_chat, to_user_ids, chat_line)

struct Do_ping {};
MESSAGE(-58, Do_ping)

struct Do_block {
  std::int32_t target_user_id = 0;
  // One request serves both directions: true blocks the target and false lifts the block.
  bool should_block = false;
  bool store_in_db = false;
};
MESSAGE(-57, Do_block, target_user_id, should_block, store_in_db)

struct Do_punish {
  std::int32_t user_id = 0;
  Text explanation;
  // On the receiving side, RoomChannel::got_punished treats ThrowOut apart; it shows the other
  // severities as a chat punishment.
  EnumSeverity severity;
  std::int32_t how_long_seconds = 0;
  bool store_in_db = false;
};
MESSAGE(-54, Do_punish, user_id, explanation, severity, how_long_seconds, store_in_db)

struct Do_store_channel_data {
  // RoomChannel::got_stored_channel_data accepts just the key RoomLogic::CONNECTED_ROOM_USER with
  // the value true, which marks a connection as online; it logs other pairs and ignores them.
  Text key;
  Value data;
};
MESSAGE(-50, Do_store_channel_data, key, data)

struct Do_store_user_data {
  List<StringEntry> pairs;
  Text md5;
};
MESSAGE(-48, Do_store_user_data, pairs, md5)

struct Do_connect_to_room {};
MESSAGE(-42, Do_connect_to_room)

/// Opens a table.
struct Do_open {
  Value my_extra_user_info;
  std::int32_t max_users = 0;
  bool can_sit_freely = false;
  Value extra_table_info;
  bool is_visible = false;
  List<InfoUserId> infoIds;
};
MESSAGE(-40, Do_open, my_extra_user_info, max_users, can_sit_freely, extra_table_info, is_visible,
        infoIds)

struct Do_close {
  std::int32_t table_id = 0;
};
MESSAGE(-38, Do_close, table_id)

struct Do_wish_to_sit {
  std::int32_t table_id = 0;
  Value extra_user_info;
};
MESSAGE(-36, Do_wish_to_sit, table_id, extra_user_info)

struct Do_allow_sit {
  std::int32_t table_id = 0;
  std::int32_t user_id = 0;
  Value extra_user_info;
  bool give_ownership = false;
};
MESSAGE(-35, Do_allow_sit, table_id, user_id, extra_user_info, give_ownership)

struct Do_store_table_info {
  std::int32_t table_id = 0;
  Value table_user_info;
};
MESSAGE(-32, Do_store_table_info, table_id, table_user_info)

struct Do_stand {
  std::int32_t table_id = 0;
  std::int32_t user_id = 0;
};
MESSAGE(-30, Do_stand, table_id, user_id)

struct Do_connect_to_game {
  std::int32_t table_id = 0;
  EnumPlayType play_type;
  Text view_password;
  Text play_password;
};
MESSAGE(-27, Do_connect_to_game, table_id, play_type, view_password, play_password)

/// Proposes a request to the players who must agree on it.
struct Do_agree_on {
  // Holds a whole request as a Record, so one message type can carry different offers, for example
  // a Do_agree_pause with 30 seconds.
  Record msg;
  // The order can matter: AgreeSetMustStartWithPlayer is one of the server's answers, and
  // RoomChannel::got_operation_done also reports it as an error.
  List<std::int32_t> agreeSet;
};
MESSAGE(-26, Do_agree_on, msg, agreeSet)

struct Do_clear_agreement {};
MESSAGE(-25, Do_clear_agreement)

struct Do_agree_new_match {
  bool is_with_match_state_history = false;
  bool shuffle_player_ids = false;
  List<std::int32_t> players_user_id;
  std::int32_t seconds_per_move = 0;
  std::int32_t seconds_per_match = 0;
  Text oldBoardGameName;
};
MESSAGE(-23, Do_agree_new_match, is_with_match_state_history, shuffle_player_ids, players_user_id,
        seconds_per_move, seconds_per_match, oldBoardGameName)

struct Do_agree_load_match {
  bool is_with_match_state_history = false;
  List<std::int32_t> players_user_id;
  std::int32_t saved_match_id = 0;
  Text match_state;
  Text md5;
};
MESSAGE(-22, Do_agree_load_match, is_with_match_state_history, players_user_id, saved_match_id,
        match_state, md5)

struct Do_reserve_stakes {
  // Null until it is set, which Conversion<Stake> keeps apart from an empty stake.
  Stake reserve_stake;
};
MESSAGE(-17, Do_reserve_stakes, reserve_stake)

struct Do_agree_on_stakes {
  List<StakeChange> newStakes;
};
MESSAGE(-14, Do_agree_on_stakes, newStakes)

/// Resigns.
struct Do_chose_to_lose {};
MESSAGE(-12, Do_chose_to_lose)

struct Do_agree_on_players_match_over {
  EnumMatchOver reason;
  List<PlayerMatchOver> finishedPlayers;
};
MESSAGE(-11, Do_agree_on_players_match_over, reason, finishedPlayers)

struct Do_agree_add_player {
  std::int32_t player_user_id = 0;
};
MESSAGE(-9, Do_agree_add_player, player_user_id)

/// -1 cancels the current move; -2 and below go back that many moves; any other value goes to that
/// move.
struct Do_agree_rollback_state {
  // With -3 the match goes back three moves and with 5 it goes to move 5. The default 0 is itself
  // a target, move 0, and does not mean "no change".
  std::int32_t rollBackToMoveNum = 0;
};
MESSAGE(-8, Do_agree_rollback_state, rollBackToMoveNum)

/// 0 or less ends a pause.
struct Do_agree_pause {
  // A real pause needs at least 1, since the default already means the end of one.
  std::int32_t secondsForPause = 0;
};
MESSAGE(-7, Do_agree_pause, secondsForPause)

struct Do_jump_to_move {
  std::int32_t move_num = 0;
};
MESSAGE(-5, Do_jump_to_move, move_num)

struct Do_get_game_state {
  Text format;
};
MESSAGE(10, Do_get_game_state, format)

struct Do_connect_to_im {
  Text md5;
  std::int32_t im_id = 0;
  std::int32_t qdr_id = 0;
  Text email;
};
MESSAGE(-3, Do_connect_to_im, md5, im_id, qdr_id, email)

struct Do_set_my_disconnect_message {
  Text message;
};
MESSAGE(3, Do_set_my_disconnect_message, message)

}  // namespace bg
