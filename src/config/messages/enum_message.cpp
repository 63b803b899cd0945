/*
 * Gives each message its text, its display type and whether the player can close it, all from one
 * constant table indexed by the message's ordinal. A row holds either a fixed text, which is
 * translated, or null, and then an installed formatter builds the text from a record. The caller
 * of getText must pass a record for the second kind and none for the first. The table's order is
 * checked at compile time, so a new message needs its row at the matching place.
 */
#include "config/messages/enum_message.h"

#include "framework/errors/assertions.h"
#include "framework/t.h"

namespace bg {

namespace {

// Empty until setFormatter is called. getText tests for that, because calling an empty
// std::function throws.
const PerWorld<EnumMessage::Formatter> formatter{};

// What the table knows about one message. The message itself is stored only for the order check;
// lookups go by index and do not compare it.
struct Row {
  EnumMessage::Member message;
  EnumDisplayMessageType::Member type;
  const char* text;  ///< null: the message describes a record
};

using enum EnumDisplayMessageType::Member;

// The rows follow the order of MEMBERS in the header. The six rows at the end have no text of
// their own and need a record.
constexpr Row ROWS[] = {
    {EnumMessage::CouldNotConnect, REPORT_ERROR, "Could not connect to server."},
    {EnumMessage::ConnectionClosed, REPORT_ERROR, "The server closed the connection."},
    {EnumMessage::ConnectionLost, NORMAL,
     "The connection to the server was lost, attempting to reconnect..."},
    {EnumMessage::VexelFrozeMsg, NORMAL,
     "The application froze because your computer is overloaded. Please close some programs or "
     "some browser windows. If this problem keeps happening, please send us a bug report."},
    {EnumMessage::NetworkIsSlow, NORMAL, "Network connection is slow, please wait."},
    {EnumMessage::OpponentNetworkIsSlow, NORMAL,
     "The opponent's network connection is running slowly or they have disconnected.\n"
     "Please wait a few moments and the game will continue or you will be awarded a win."},
    {EnumMessage::CHESS_SCORE_ONLY_KNIGHT_OR_BISHOP, NORMAL,
     "Game tied because no-one can checkmate the other"},
    {EnumMessage::CHESS_SCORE_Rule50, NORMAL,
     "Game tied because in the last 50 consecutive moves no pawn moved and no piece was captured."},
    {EnumMessage::CHESS_SCORE_ThreefoldRepetition, NORMAL,
     "Game tied because the same position occurred three times."},
    {EnumMessage::ServerUnspecifiedError, NOT_SHOW,
     "The server had an error while processing your command."},
    {EnumMessage::TauntIOError, NORMAL, "Could not load taunt."},
    {EnumMessage::RoomClosed, NORMAL, "The room was closed."},
    {EnumMessage::PressedControl, AUTO_CLOSES,
     "You should not press on CONTROL because some combinations of CONTROL close the game window."},
    {EnumMessage::SavedMatchLoaded, AUTO_CLOSES, "Saved match loaded."},
    {EnumMessage::StartUp_1_LoadingBoard, NORMAL, "Loading game..."},
    {EnumMessage::StartUp_2_CalledDoRegister, NORMAL, "Game Loaded, connecting to server..."},
    {EnumMessage::StartUp_3_WaitingForOpponents, NORMAL, "Waiting for everyone to connect..."},
    {EnumMessage::CantBetAgainstYourself, NORMAL,
     "The bet was canceled because you can't bet against yourself"},
    {EnumMessage::Illegal_player_user_id, CRITICAL,
     "You can be connected to the game only once, and you probably opened the game window several "
     "times."},
    {EnumMessage::Illegal_0_table_id, REPORT_ERROR,
     "The vexel had an unexpected internal error, please refresh your browser."},
    {EnumMessage::OldBoard_TurnBased_notMyTurn, CRITICAL, "It is not your turn."},
    {EnumMessage::FloodControl, NORMAL,
     "You flooded the server with messages,the server will ignore your messages for the next 10 "
     "seconds."},
    {EnumMessage::Chat_AllChatDisabled, AUTO_CLOSES, "Chat is disabled."},
    {EnumMessage::Chat_OnlyGlobalChatDisabled, AUTO_CLOSES, "Global chat is disabled."},
    {EnumMessage::UserList_WasThrownOut, CRITICAL,
     "You were thrown out and therefore you cannot yet connect."},
    {EnumMessage::WrongMD5, REPORT_ERROR, "The ASP supplied incorrect MD5."},
    {EnumMessage::WindowLimitReached, CRITICAL, "Too many windows are opened"},
    {EnumMessage::Agreement_message, NORMAL, nullptr},
    {EnumMessage::GotChatPunished, NORMAL, nullptr},
    {EnumMessage::GotThrownOutPunished, CRITICAL, nullptr},
    {EnumMessage::BetChangedSucceeded_message, NORMAL, nullptr},
    {EnumMessage::BetChangedFailed_message, NORMAL, nullptr},
    {EnumMessage::GotPaused_message, NORMAL, nullptr},
};

/// Checks that each row's index is its message's ordinal.
constexpr bool isInOrder() {
  std::int32_t place = 0;
  for (const Row& row : ROWS) {
    // Row 0 must hold the message with ordinal 0, row 1 the one with ordinal 1, and so on, so a
    // swapped, doubled or skipped row ends the check with false.
    if (row.message != place++) return false;
  }
  // The loop alone would accept a table that lacks rows at its end. GotPaused_message has ordinal
  // 32, so 33 rows are required; a message added after it must be named here in its place.
  return place == EnumMessage::GotPaused_message + 1;
}
// rowOf indexes the table without a bounds check and relies on this.
static_assert(isInOrder());

const Row& rowOf(EnumMessage message) {
  // A null message has no row, so it must be stopped before its ordinal is used as an index.
  if (message.isNull()) throw Error("There is no message");
  return ROWS[message.ordinal()];
}

}  // namespace

Text EnumMessage::getText(const Record& replacement) const {
  const char* text = rowOf(*this).text;
  if (replacement.isNull()) {
    // Without a record there must be a fixed text, since there is nothing else to translate.
    // Agreement_message without a record fails here.
    General::assert_(text != nullptr, "__text must be a String!", name());
    return T::i18n(text);
  }
  // The reverse case: a record passed with NetworkIsSlow fails here, because its fixed text would
  // leave the record unused.
  General::assert_(text == nullptr, "__text must be a Function!", name());
  return *formatter ? (*formatter)(replacement) : "";
}

EnumDisplayMessageType EnumMessage::getType() const {
  return rowOf(*this).type;
}

bool EnumMessage::canBeClosed() const {
  const EnumDisplayMessageType type = getType();
  // ConnectionLost has the type NORMAL and is therefore excluded by name. NetworkIsSlow, also
  // NORMAL, can be closed; WrongMD5 cannot, being REPORT_ERROR.
  return *this != ConnectionLost && type != CRITICAL && type != REPORT_ERROR;
}

// Replaces the former formatter; an empty one makes the texts for records empty again.
void EnumMessage::setFormatter(const Formatter& newFormatter) {
  *formatter = newFormatter;
}

}  // namespace bg
