#pragma once

#include "protocol/enumerations.h"
#include "protocol/stake.h"

namespace bg {

/// A room of the game server. It is shared, so all holders see its updates.
struct XML_room final : Object {
  std::int32_t room_id = 0;
  Text all_java_ips;  ///< its servers, "host:port:protocol" each, in the order in which to try them
  Text room_name;
  std::int32_t buddiesCount = 0;  ///< the number of the player's friends in the room
  Text language;
  std::int32_t min_bet = 0;
  std::int32_t cur_users = 0;
  std::int32_t max_users = 0;  ///< per table
  EnumGameKind game_kind;
  Text game_name;
  Text room_md5;  ///< its signature
  std::int32_t open_status = 0;
  Text opening_date;
  Text closing_date;
  std::int32_t open_in_seconds = 0;
  std::int32_t close_in_seconds = 0;

  /// Replaces all fields; missing keys reset theirs. Null changes nothing.
  void update(const Value& json);
};
FIELDS(XML_room, room_id, all_java_ips, room_name, buddiesCount, language, min_bet, cur_users,
       max_users, game_kind, game_name, room_md5, open_status, opening_date, closing_date,
       open_in_seconds, close_in_seconds)

struct XML_room_parameters {
  List<Ref<XML_room>> rooms = List<Ref<XML_room>>::make();
};
FIELDS(XML_room_parameters, rooms)

/// The table from which a game is entered. The bot's is table 0.
struct XML_FromTable final : Object {
  std::int32_t table_id = 0;
  Text view_password;
  Text play_password;
  List<std::int32_t> player_ids;
  Stake stakes;
};
FIELDS(XML_FromTable, table_id, view_password, play_password, player_ids, stakes)

}  // namespace bg
