/*
 * Declares what the client hears about connections, tables, turns, stakes and results. The structs
 * only hold data; the MESSAGE line after each sets the id and the field order by which values are
 * matched. All the names start with Got, so isRequest is false for each of these messages. Nested
 * data travels as lists of other message classes, or as a Record where the class is open until run
 * time.
 */
#pragma once

#include "protocol/enumerations.h"
#include "protocol/records.h"

namespace bg {

// The room server's notifications, each sent in a TopGotApiMessage.

/// Created by the client: the server's answer paired with its request.
struct GotOperationError {
  Record msgSent;
  Record answerReceived;
};
// Both fields are Records, so swapping them here would compile but present the answer as the
// request.
MESSAGE(19, GotOperationError, msgSent, answerReceived)

struct Got_md5_explanation {
  // Minutes since 1970 fit in 32 bits for about 4000 years; milliseconds would not fit.
  std::int32_t javaMinutesSince1970 = 0;
  List<Value> md5_arguments;
  Text recieved_md5;
  Text correct_md5;
  Text md5_secret;
};
MESSAGE(-66, Got_md5_explanation, javaMinutesSince1970, md5_arguments, recieved_md5, correct_md5,
        md5_secret)

/// Answers a request; without an answer code and an explanation it succeeded.
struct Got_operation_done {
  std::int32_t operation_id = 0;
  Value result;
  // Null differs from the first member, Agreement: null means that no code was given, while
  // Agreement is a code like the others.
  EnumOperationAnswer operation_answer;
  Value free_text_explanation;
  // As milliseconds in 32 bits this covers about 24.8 days (2147483647 / 86400000), so it cannot
  // be a full count from 1970.
  std::int32_t time_stamp_milliseconds = 0;
};
MESSAGE(-65, Got_operation_done, operation_id, result, operation_answer, free_text_explanation,
        time_stamp_milliseconds)

/// The channel is connected.
struct Got_my_channel_id {
  std::int32_t my_channel_id = 0;
  std::int32_t my_user_id = 0;
  std::int32_t time_stamp_milliseconds = 0;
};
// The channel comes before the user here, while Got_user_connected and Got_user_disconnected put
// the user first. Values are matched by position, so copying the order from there would swap the
// two ids without an error.
MESSAGE(-64, Got_my_channel_id, my_channel_id, my_user_id, time_stamp_milliseconds)

struct Got_user_connected {
  std::int32_t user_id = 0;
  std::int32_t channel_id = 0;
};
MESSAGE(-63, Got_user_connected, user_id, channel_id)

struct Got_user_disconnected {
  std::int32_t user_id = 0;
  std::int32_t channel_id = 0;
  Text message;
};
MESSAGE(-61, Got_user_disconnected, user_id, channel_id, message)

struct Got_chat {
  std::int32_t from_user_id = 0;
  Value chat_line;
  bool is_private = false;
  std::int32_t time_stamp_milliseconds = 0;
};
MESSAGE(-59, Got_chat, from_user_id, chat_line, is_private, time_stamp_milliseconds)

struct Got_blocked {
  std::int32_t blocking_user_id = 0;
  bool is_blocked = false;
};
MESSAGE(-56, Got_blocked, blocking_user_id, is_blocked)

struct Got_blocking {
  // The id is that of the blocked user here and of the blocking one in Got_blocked. The two
  // messages are otherwise alike, so only the message id tells the direction.
  std::int32_t blocked_user_id = 0;
  bool is_blocked = false;
};
MESSAGE(-55, Got_blocking, blocked_user_id, is_blocked)

struct Got_punished {
  std::int32_t supervisor_id = 0;
  Text explanation;
  EnumSeverity severity;
  std::int32_t how_long_seconds = 0;
};
MESSAGE(-53, Got_punished, supervisor_id, explanation, severity, how_long_seconds)

struct Got_switch_server {
  List<Text> server_urls;
};
MESSAGE(-51, Got_switch_server, server_urls)

struct Got_stored_channel_data {
  std::int32_t user_id = 0;
  std::int32_t channel_id = 0;
  Text key;
  Value data;
};
MESSAGE(-49, Got_stored_channel_data, user_id, channel_id, key, data)

struct Got_stored_user_data {
  std::int32_t user_id = 0;
  // Got_new_match reuses this class for its players, so a change to its fields also changes that
  // message.
  List<StringEntry> pairs;
};
MESSAGE(-47, Got_stored_user_data, user_id, pairs)

struct Got_web_message {
  Text web_message;
};
MESSAGE(-43, Got_web_message, web_message)

struct Got_configuration {
  std::int32_t max_tables_per_user = 0;
};
MESSAGE(-41, Got_configuration, max_tables_per_user)

struct Got_opened {
  std::int32_t table_id = 0;
  std::int32_t max_users = 0;
  bool can_sit_freely = false;
  Value extra_table_info;
  Text view_password;
  Text play_password;
  List<InfoUserId> infoIds;
};
MESSAGE(-39, Got_opened, table_id, max_users, can_sit_freely, extra_table_info, view_password,
        play_password, infoIds)

struct Got_closed {
  std::int32_t table_id = 0;
};
MESSAGE(-37, Got_closed, table_id)

/// A wish is only a request to sit. Null passwords keep those of the table.
struct Got_sit {
  std::int32_t table_id = 0;
  std::int32_t user_id = 0;
  Value extra_user_info;
  bool is_owner = false;
  Text view_password;
  Text play_password;
  bool is_wish = false;
};
MESSAGE(-34, Got_sit, table_id, user_id, extra_user_info, is_owner, view_password, play_password,
        is_wish)

struct Got_stand {
  std::int32_t table_id = 0;
  std::int32_t user_id = 0;
  bool is_wish = false;
};
MESSAGE(-33, Got_stand, table_id, user_id, is_wish)

struct Got_stored_table_info {
  std::int32_t table_id = 0;
  std::int32_t from_channel_id = 0;
  std::int32_t from_user_id = 0;
  Value table_user_info;
};
MESSAGE(-31, Got_stored_table_info, table_id, from_channel_id, from_user_id, table_user_info)

struct Got_room_closed {};
MESSAGE(-28, Got_room_closed)

/// The agreement is reached when no player is awaited any more.
struct Got_agreement_change {
  Record rejectedMessage;
  Record message;
  std::int32_t lastUser = 0;
  // With players 7 and 9, agreedByUsers [7] and waitingForUsers [9] is still open; [7, 9] and an
  // empty second list is agreed.
  List<std::int32_t> agreedByUsers;
  List<std::int32_t> waitingForUsers;
};
MESSAGE(-24, Got_agreement_change, rejectedMessage, message, lastUser, agreedByUsers,
        waitingForUsers)

struct Got_new_match {
  std::int32_t match_id = 0;
  std::int32_t seconds_per_move = 0;
  std::int32_t seconds_per_match = 0;
  Text oldBoardGameName;
  List<Got_stored_user_data> allPlayers;
  List<HistoryEntry> history;
  Record startedMsg;
};
MESSAGE(-21, Got_new_match, match_id, seconds_per_move, seconds_per_match, oldBoardGameName,
        allPlayers, history, startedMsg)

struct Got_match_start_turn_of {
  std::int32_t user_id = 0;
  std::int32_t seconds_passed_in_move = 0;
  std::int32_t seconds_passed_in_match = 0;
  std::int32_t seconds_per_move = 0;
  std::int32_t seconds_per_match = 0;
};
// The elapsed times come before the limits, each with the move before the match. All are plain
// integers, so a wrong order would compile. With seconds_per_move 30 and seconds_passed_in_move
// 12, 18 seconds are left.
MESSAGE(-19, Got_match_start_turn_of, user_id, seconds_passed_in_move, seconds_passed_in_match,
        seconds_per_move, seconds_per_match)

struct Got_match_end_turn_of {
  std::int32_t user_id = 0;
  std::int32_t seconds_passed_in_match = 0;
  std::int32_t next_turn_of_player_id = 0;
};
MESSAGE(-18, Got_match_end_turn_of, user_id, seconds_passed_in_match, next_turn_of_player_id)

/// Marks the start of a move in the history.
struct Got_set_move {
  std::int32_t msgNum = 0;
};
MESSAGE(5, Got_set_move, msgNum)

struct Got_state_change_verified {
  std::int32_t msgNum = 0;
};
MESSAGE(12, Got_state_change_verified, msgNum)

struct Got_history_added {
  // Declared as a Record and not as a HistoryEntry, unlike the history of Got_new_match, so the
  // class has to be established at run time.
  Record historyEntry;
  std::int32_t position = 0;
};
MESSAGE(6, Got_history_added, historyEntry, position)

struct Got_reserved_stakes {
  std::int32_t user_id = 0;
  Stake total_reserved;
  Stake reserve_left;
  Stake wishToReserveMissing;
};
MESSAGE(-15, Got_reserved_stakes, user_id, total_reserved, reserve_left, wishToReserveMissing)

struct Got_stakes_changed {
  List<StakeChange> newStakes;
  Stake pot;
};
// The sign is part of the id: 13 is reserved for TopEchoBytes.
MESSAGE(-13, Got_stakes_changed, newStakes, pot)

struct Got_match_over_info {
  std::int32_t msgNum = 0;
  std::int32_t match_id = 0;
  List<Value> saved_players;
  List<std::int32_t> ongoingPlayerIds;
  std::int32_t turn_of_user_id = 0;
  // Each entry carries its own stakes and endScore; players still in the match are listed only by
  // id, in ongoingPlayerIds.
  List<ContainerMatchOver> finishedPlayers;
  Stake current_pot;
};
MESSAGE(-10, Got_match_over_info, msgNum, match_id, saved_players, ongoingPlayerIds,
        turn_of_user_id, finishedPlayers, current_pot)

struct Got_saved_match_over_info {
  Text savedMatch;
};
MESSAGE(7, Got_saved_match_over_info, savedMatch)

struct Got_paused {
  Record oldPause;
  Record currentPause;
};
// Both pauses are Records, so the compiler does not tie them to PauseInfo.
MESSAGE(8, Got_paused, oldPause, currentPause)

struct Got_directly_to_game {
  Record message;
};
MESSAGE(-6, Got_directly_to_game, message)

struct Got_game_state {
  Text state;
};
MESSAGE(11, Got_game_state, state)

}  // namespace bg
