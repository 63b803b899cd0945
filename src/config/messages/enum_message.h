#pragma once

#include "runtime/core/per_world.h"
#include "runtime/data/enumeration.h"

#include <functional>

namespace bg {

/// How a message is shown. After one of the last two kinds no further message is shown until a room
/// is entered again.
ENUMERATION(EnumDisplayMessageType, NOT_SHOW, AUTO_CLOSES, NORMAL, CRITICAL, REPORT_ERROR)

/// The room framework's messages to the player. A message named like a server answer describes that
/// answer.
class EnumMessage : public Enumeration<EnumMessage> {
 public:
  MEMBERS(EnumMessage, CouldNotConnect, ConnectionClosed, ConnectionLost, VexelFrozeMsg,
          NetworkIsSlow, OpponentNetworkIsSlow, CHESS_SCORE_ONLY_KNIGHT_OR_BISHOP,
          CHESS_SCORE_Rule50, CHESS_SCORE_ThreefoldRepetition, ServerUnspecifiedError, TauntIOError,
          RoomClosed, PressedControl, SavedMatchLoaded, StartUp_1_LoadingBoard,
          StartUp_2_CalledDoRegister, StartUp_3_WaitingForOpponents, CantBetAgainstYourself,
          Illegal_player_user_id, Illegal_0_table_id, OldBoard_TurnBased_notMyTurn, FloodControl,
          Chat_AllChatDisabled, Chat_OnlyGlobalChatDisabled, UserList_WasThrownOut, WrongMD5,
          WindowLimitReached, Agreement_message, GotChatPunished, GotThrownOutPunished,
          BetChangedSucceeded_message, BetChangedFailed_message, GotPaused_message)

  /// The translated text. Only the last six messages take a record as their replacement.
  Text getText(const Record& replacement = {}) const;
  EnumDisplayMessageType getType() const;
  /// Whether the player can close it.
  bool canBeClosed() const;

  /// Describes a record. The room framework installs it; until then such texts are empty.
  using Formatter = std::function<Text(const Record& replacement)>;
  static void setFormatter(const Formatter& formatter);
};

}  // namespace bg
