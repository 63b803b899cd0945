#pragma once

#include "runtime/data/enumeration.h"

namespace bg {

// The protocol's enumerations. A member is sent as its type's index in EnumAllEnums and its own
// ordinal, so no order here may change. Odd spellings are the server's.

ENUMERATION(EnumAllEnums, AllEnums, PlayType, OperationAnswer, Supervisor, MatchOver, Severity,
            GameKind, ObjectType, IM_Type, WebCommands, GameDeveloperError, ChannelType,
            ClosedReason)

ENUMERATION(EnumPlayType, ReviewMatch, TurnBased, MultiPlayer)

ENUMERATION(EnumOperationAnswer, Agreement, FloodControl, Chat_AllChatDisabled,
            Chat_OnlyGlobalChatDisabled, WrongMD5, InstantMessenger_CouldNotSendMessage,
            Room_NotOpened, Room_Closed, Room_IsFull, Room_UserIsTooInvolved, Room_SomeOwnerBlocked,
            IllegalParameter, Channel_Error, Channel_Priveledges, UserList_WasThrownOut,
            UserList_AlreadyBlocked, MAX_SIZE_OF_DICTIONARY, MAX_CHANNELS_PER_USER,
            MAX_BLOCKED_USERS, OldBoard_AnimationsRemaining, OldBoard_NextEvent, OldBoard_do_cancel,
            OldBoard_do_jump_to_move, OldBoard_NoDice, IllegalTableId, IllegalOldBoardMovieId,
            IllegalOldBoardIsDragging, IllegalAPI_doFinishedCallback, Illegal_severity,
            Illegal_server_urls, Illegal_how_long_seconds, Illegal_game_name,
            Illegal_extra_user_info, GameInProgress, GameNotInProgress, Illegal_view_password,
            Illegal_player_user_id, Illegal_play_type, Not_A_Player,
            Illegal_agree_on_players_match_over, NotEnoughReserved, Illegal_newStakes,
            Illegal_delta_stakes, NoReponseFromWEB_do_reserve_stakes, Illegal_reserve_stake,
            Illegal_0_table_id, Illegal_play_password, Illegal_positivePlayersNum,
            Illegal_startMatch_user_id, Illegal_max_users, Illegal_do_open_user_ids,
            Illegal_my_extra_user_info, Illegal_do_allow_sit, IllegalSitter, OnlyForOwners,
            MaxUsersSitting, DidNotWishToSit, AlreadyWishedToSit, AlreadySittingInTable,
            AgreeSetMustStartWithPlayer, AgreeSetMustContainAllPlayers, WrongAckNumber,
            UserChannelErr, UserList_notFound, MaxLongPollingOutOfOrder,
            OldBoard_TurnBased_notMyTurn)

ENUMERATION(EnumSupervisor, NormalUser, MiniSupervisor, Supervisor, Admin)

ENUMERATION(EnumMatchOver, NORMAL_FINISH, DISCONNECTED, CHOSE_TO_LOSE, MOVE_TIMEOUT, MATCH_TIMEOUT,
            CANCELED_MATCH, SAVED_GAME, SAVED_ON_TurnBased, AGREED, FOUND_HACKER,
            HACKER_IN_SET_TURN, HACKER_IN_QUEUE_TIMEOUT)

ENUMERATION(EnumSeverity, OnlyGlobalChatDisabled, AllChatDisabled, ThrowOut)

ENUMERATION(EnumGameKind, OldBoard, ClientBoard)

ENUMERATION(EnumObjectType, HD_NULL, HD_STRING, HD_Byte, HD_Short, HD_INT, HD_Float, HD_Double,
            HD_TRUE, HD_FALSE, HD_BYTE_ARRAY, HD_ARRAY, HD_Object, HD_MY_CLASS, HD_MY_ENUM,
            HD_SAVED_OBJECT, HD_DO_SAVE_OBJECT)

}  // namespace bg
