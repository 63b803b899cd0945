/*
 * Ties each message class to its numeric id and answers questions about it. TYPES lists the
 * classes; byId turns that list into a map for type(), while all() and registerAll() use the list
 * itself. func_id2name() adds the names of ids that have no class. handlerName() derives a
 * handler's name from the class name and isRequest() builds on that result, so renaming a class
 * can change whether its message counts as a request.
 */
#include "protocol/catalogue.h"

#include "framework/records/serializable_class.h"
#include "protocol/reward_info.h"

#include <cctype>
#include <map>

namespace bg {

namespace {

#define TYPE(Class) &recordType<Class>(),

// A class missing from this list is unknown to type() and is not registered by registerAll(), even
// if it has a MESSAGE line. The order shows through all(), but does not matter for lookups by id.
const RecordType* const TYPES[] = {FOR_EACH(
    TYPE, API_DoFinishedCallback, API_DoRegisterOnServer, API_DoTrace, API_GotKeyboardEvent,
    API_GotCustomInfo, API_GotUserInfo, API_GotUserDisconnected, API_GotMatchStarted,
    API_GotMatchEnded, API_GotStateChanged, API_DoStoreState, API_DoAllStoreState,
    API_DoAllEndMatch, API_DoAllSetTurn, API_DoAllSetMove, API_DoAllRevealState,
    API_DoAllShuffleState, API_DoAllRequestRandomState, API_DoAllFoundHacker,
    API_DoAllRequestStateCalculation, API_GotRequestStateCalculation,
    API_DoAllStoreStateCalculation, API_DoConnectedSetScore, API_DoConnectedEndMatch,
    API_Do_graphic_command_without_enum, API_Got_graphic_command, API_Got_save_graphic_command,
    API_Got_old_move_turn_of, API_Got_no_available_moves, API_Got_score, API_Got_move_number,
    API_Got_can_cancel_move, API_Do_cancel, API_Got_can_roll_dice, API_Do_roll_dice,
    API_Do_automatic_roll, API_Do_chess_3D_or_2D, API_Do_make_move_animations,
    API_Do_make_dice_animations, API_Do_make_animations_on_forward, PlayerMatchOver, InfoEntry,
    RevealEntry, UserEntry, ServerEntry, HistoryEntry, API_Transaction, MainMessages,
    TopAliveMessage, TopDoConnect, TopGotConnected, TopGotReconnected, TopDoSendUnloadEvent,
    TopDoSendBugReport, TopDoApiMessage, TopGotApiMessage, ContainerMatchOver, StakeChange,
    InfoUserId, StringEntry, StakeData, StakeElementData, IntPair, PauseInfo, StoreInVexelTraces,
    GotOperationError, Do_set_room, Do_store_user_channel_info, Do_set_configuration,
    Got_md5_explanation, Got_operation_done, Got_my_channel_id, Got_user_connected, Do_disconnect,
    Got_user_disconnected, Do_chat, Got_chat, Do_ping, Do_block, Got_blocked, Got_blocking,
    Do_punish, Got_punished, Got_switch_server, Do_store_channel_data, Got_stored_channel_data,
    Do_store_user_data, Got_stored_user_data, Got_web_message, Do_connect_to_room,
    Got_configuration, Do_open, Got_opened, Do_close, Got_closed, Do_wish_to_sit, Do_allow_sit,
    Got_sit, Got_stand, Do_store_table_info, Got_stored_table_info, Do_stand, Got_room_closed,
    Do_connect_to_game, Do_agree_on, Do_clear_agreement, Got_agreement_change, Do_agree_new_match,
    Do_agree_load_match, Got_new_match, Got_match_start_turn_of, Got_match_end_turn_of,
    Got_set_move, Got_state_change_verified, Got_history_added, Do_reserve_stakes,
    Got_reserved_stakes, Do_agree_on_stakes, Got_stakes_changed, Do_chose_to_lose,
    Do_agree_on_players_match_over, Got_match_over_info, Got_saved_match_over_info,
    Do_agree_add_player, Do_agree_rollback_state, Do_agree_pause, Got_paused, Got_directly_to_game,
    Do_jump_to_move, Do_get_game_state, Got_game_state, Do_connect_to_im,
    Do_set_my_disconnect_message)};

/// Ids that are taken, but have no class.
constexpr std::pair<std::int32_t, std::string_view> RESERVED[]{
    {-81, "TopRequestPingAliveMessage"},
    {13, "TopEchoBytes"},
    {14, "TopEchoMsg"},
    {-52, "Do_admin_switch_server"},
    {-46, "Do_admin_simulate_got_stored_user_data"},
    {-45, "Do_admin_debug_server"},
    {-44, "Do_admin_simulate_web_message"},
    {-29, "Do_admin_close_room"},
    {-20, "Do_admin_simulate_timeout"},
    {-16, "Do_admin_simulate_reserve_stakes"},
    {-2, "Do_admin_simulate_got_im_message"},
    {-1, "Got_im_message"},
    {0, "Do_admin_simulate_got_im_status_change"},
    {1, "Got_im_status_change"},
    {2, "Do_im_message"},
};

std::map<std::int32_t, const RecordType*> byId() {
  std::map<std::int32_t, const RecordType*> types;
  for (const RecordType* type : TYPES) {
    // emplace leaves an existing entry alone and returns false, so a second class with the same id
    // raises an Error instead of silently losing its place. The Error names the later class of the
    // list. RESERVED is not consulted here, so keep new ids clear of it by hand.
    const bool isNew = types.emplace(type->id, type).second;
    if (!isNew) throw Error("The id of " + std::string(type->name) + " is taken");
  }
  return types;
}

}  // namespace

const RecordType& Catalogue::type(std::int32_t id) {
  // Built once, on first use; if byId throws, the static stays uninitialised and the next call
  // tries again.
  static const auto types = byId();
  const auto found = types.find(id);
  if (found == types.end()) throw Error("Illegal id=" + std::to_string(id));
  return *found->second;
}

std::string_view Catalogue::func_id2name(std::int32_t id) {
  // The reserved ids go first because type() would throw for them: -52 gives
  // Do_admin_switch_server here, but an Error there.
  for (const auto& [reserved, name] : RESERVED) {
    if (reserved == id) return name;
  }
  return type(id).name;
}

std::span<const RecordType* const> Catalogue::all() {
  return TYPES;
}

void Catalogue::registerAll() {
  for (const RecordType* type : TYPES) SerializableClass::register_(*type);
  // These are not in TYPES, so they have to be named one by one.
  SerializableClass::registerAll<Stake, RewardInfo, EnumAllEnums, EnumPlayType, EnumOperationAnswer,
                                 EnumSupervisor, EnumMatchOver, EnumSeverity, EnumGameKind,
                                 EnumObjectType>();
}

Text handlerName(const RecordType& type) {
  std::string_view name = type.name;
  // Only the four characters API_ go: API_DoTrace gives doTrace and API_Got_score gives got_score.
  // Other names merely get a small first letter, so TopDoConnect gives topDoConnect.
  if (name.starts_with("API_Do") || name.starts_with("API_Got")) name.remove_prefix(4);
  std::string handler(name);
  // tolower needs a value in the range of unsigned char, hence the inner cast.
  handler[0] = static_cast<char>(std::tolower(static_cast<unsigned char>(handler[0])));
  return handler;
}

bool isRequest(const RecordType& type) {
  // API_Transaction becomes aPI_Transaction, which does not start with "do", so its id is compared
  // instead.
  return handlerName(type).starts_with("do") || type.id == recordType<API_Transaction>().id;
}

}  // namespace bg
