// The turns of BGGame. The player on turn rolls and stores "roll"; the other client replays the
// roll. The mover plays and stores "move"; the other client replays it; then both pass the turn.

#include "app/helpers/i18n.h"
#include "app/services/kont_agent.h"
#include "app/sounds/sound_manager.h"
#include "framework/errors/my_error_handler.h"
#include "framework/records/from_json.h"
#include "match/board/board_container.h"
#include "match/board/effects/effects_container.h"
#include "match/board/move_event.h"
#include "match/board/prompts/black_popup.h"
#include "match/board/roll_dice_event.h"
#include "match/bot/bot_player.h"
#include "match/controller/bg_game.h"
#include "match/controller/entry_event.h"
#include "match/controller/first_match_guide.h"
#include "match/controller/game_play.h"
#include "match/controller/side_bets.h"
#include "match/doubling/doubling.h"
#include "match/items/match_items.h"
#include "model/match/game.h"
#include "model/match/game_event.h"
#include "popups/game_screen.h"
#include "popups/popup_manager.h"
#include "room/referee/turn_trial.h"

namespace bg {

namespace {

const PerWorld<Logger> turnFlowLog{"BGGame", 20};

/// Keeps the callback of a "move" entry open, so that the next turn leaves with its answer.
constexpr const char* MOVE_ANIMATION = "moveAnimation";
constexpr double NO_MOVES_SECONDS = 1;
// Sent with setTurn in place of a bot's time, which is in milliseconds.
constexpr std::int32_t MOVE_TIME_OF_MATCH = -1;

}  // namespace

// The engine's new move has to be opened first, because the number and the colour on turn are read
// from it. Assigning a whole new turn_ also puts the members not named here, such as hasRolled and
// pendingMove, back to their defaults.
void BGGame::beginTurn() {
  board_->newMove();
  turn_ = {.number = logic_->currMoveNum(),
           .totalCaptured = board_->getOpponentTotalCapturedPieces()};
  setTurn(players_.idOf(logic_->getCurrColor()));
}

// Doubling calls this as well, to hand the turn to the answerer and back within one move. That is
// why it clears just the side bet flags and leaves the rest of turn_ to beginTurn. The referee is
// told first, since isMyTurn has to answer for the new player in the lines below.
void BGGame::setTurn(std::int32_t playerId, TurnFor purpose) {
  const bool withRoll = purpose == TurnFor::Rolling;
  referee_.turnPassed(playerId);
  turn_.isSideBetOffered = turn_.isSideBetPlaced = false;
  if (isMyTurn() && withRoll && sideBets_) {
    sideBets_->beforeRoll(*boardAnalyzer_, *logic_, players_.myColor());
    turn_.isSideBetOffered = sideBets_->isEventActive();
  }
  if (isMyTurn()) FirstMatchGuide::myTurnBegan();
  board_->setTurn(isMyTurn(), withRoll, sideBets_);
  const bool isBot = playerId == MatchPlayers::BOT;
  send(API_DoAllSetTurn{playerId, isBot ? Game->botSecondsPerMove() * 1000 : MOVE_TIME_OF_MATCH});
}

// Rolls.

void BGGame::autoRollDice() {
  // While a side bet is on offer the roll waits for the answer; onSideBetAnswered then clicks
  // without this check.
  if (isGameInProgress && !turn_.isSideBetOffered) board_->onClickRoll();
}

void BGGame::onSideBetAnswered() {
  turn_.isSideBetPlaced = sideBets_->isEventAccepted();
  board_->onClickRoll();
}

void BGGame::onRoll(const RollDiceEvent& event) {
  // A second click in the same turn ends here, as rollDice sets hasRolled at once.
  if (!isGameInProgress || turn_.hasRolled) return;
  // Read before the roll and disarmed after it, so that the dice thrown here and the stored entry
  // carry the same blessing.
  const std::int32_t blessId = items_->armedBlessing();
  rollDice(blessId);
  doStore(MatchKey::ROLL, Dict{{"userId", players_.myUserId}, {"blessId", blessId}});
  if (isMyTurn()) items_->disarmBlessing();
  if (turn_.isSideBetOffered) {
    sideBets_->showLuckyButton(false);
    if (event.isButtonClicked) sideBets_->cancelBetting();
  }
  doubling_->closeHint();
}

void BGGame::gotRoll(const EntryEvent& entry) {
  // In these cases onRoll has already thrown the dice on this client, and a second throw must not
  // follow.
  if (players_.isSinglePlayer || isMyTurn()) return;
  rollDice(wholeNumber(entry.value["blessId"]).value_or(Item::NONE));
}

void BGGame::rollDice(std::int32_t blessId) {
  // Both flags are set before a blessing plays, not when the dice fly. A move that arrives during
  // the blessing is then held back by gotMove, and a further click is refused.
  turn_.hasRolled = turn_.diceAreRolling = true;
  const std::int32_t roller = referee_.playerOnTurn();
  if (blessId != Item::NONE && roller != MatchPlayers::BOT) {
    items_->playBlessing(roller, blessId, {this, &BGGame::throwDice});
  } else {
    throwDice();
  }
  if (isMyTurn()) FirstMatchGuide::myRollBegan();
}

void BGGame::throwDice() {
  if (!turn_.diceAreRolling) return;  // the match ended during the blessing
  board_->rollDice({this, &BGGame::onRollComplete});
  const Dices dices = logic_->currBgMove()->dices;
  GamePlay::log(isMyTurn() ? "I" : "op", " roll dice [", dices.biggerDice, ", ", dices.smallerDice,
                "]");
}

void BGGame::onRollComplete() {
  // The flag is cleared before the turn goes on, so from here gotMove replays a move at once
  // instead of holding it.
  if (!std::exchange(turn_.diceAreRolling, false)) return;  // the match ended during the roll
  try {
    const Dices dices = logic_->currBgMove()->dices;
    isMyTurn() ? finishMyRoll() : finishOpponentsRoll();
    // Picks up a move whose entry came in while the dice were still rolling; without one it does
    // nothing.
    replayPendingMove();
    KontAgent::trackEvent(
        "Dice result", std::to_string(dices.smallerDice) + "-" + std::to_string(dices.biggerDice));
  } catch (const Error& error) {
    turnFlowLog->error("onRollComplete: ", error.message());
    MyErrorHandler::sendReport("Bug in BGGame/onRollComplete", "BugOnRollComplete");
  }
}

// Ends in one of three ways: the player chooses among the possible cells, the single option left
// is played for them, or an empty move is sent. A move that is final right after the roll means
// that nothing can be played.
void BGGame::finishMyRoll() {
  const Dices dices = logic_->currBgMove()->dices;
  const bool canMove = !logic_->isFinalMove();
  FirstMatchGuide::myRollEnded(*board_);
  if (sideBets_) sideBets_->afterRoll(*logic_, players_.myColor());
  if (canMove && boardEffects_) boardEffects_->checkDicesForDouble(dices);
  if (dices.isDouble()) dispatch(GameEvent(GameEvent::XP_DOUBLE, Dict{{"dice", dices.biggerDice}}));
  if (canMove && players_.isSinglePlayer) bot_->maybeSendGift();

  const bool isForced =
      canMove && !FirstMatchGuide::isAtFirstMove() && boardAnalyzer_->isOneOptionLeft();
  if (canMove && !isForced) return board_->showPossibleCells();
  board_->deactivateAllCells();
  board_->clearDiceRings();
  if (isForced) {
    // Copied into the callback before the pieces move, so the columns sent are the ones that were
    // played.
    const Columns columns = boardAnalyzer_->getMoves();
    return board_->movePieces(columns, {this, [this, columns] { sendMyMove(columns); }});
  }
  showNoMoves();
  // The engine finishes the empty move before it is sent, because gotMove expects the player's own
  // move to be there already. The sending waits as long as the notice stays up.
  logic_->finishedMove();
  callLater(NO_MOVES_SECONDS, {this, &BGGame::sendEmptyMove});
  GamePlay::log("I have no moves");
}

void BGGame::finishOpponentsRoll() {
  FirstMatchGuide::opponentsRollEnded(*board_);
  if (logic_->isFinalMove()) {
    showNoMoves();
    dispatch(GameEvent(GameEvent::XP_NO_MOVES));
    GamePlay::log("op have no moves");
  }
  // Against a person the move comes later as an entry. Against the bot this client has to produce
  // it, and with one option left the bot need not choose. The pieces stay put until the stored
  // move returns through gotMove.
  if (!players_.isSinglePlayer) return;
  if (boardAnalyzer_->isOneOptionLeft()) {
    sendMove(boardAnalyzer_->getMoves());
  } else {
    bot_->botMove();
  }
}

/// The notice would cover the result of a side bet.
void BGGame::showNoMoves() {
  if (turn_.isSideBetPlaced) return;
  const auto notice = make<BlackPopup>(I18n::getVar("No available moves"));
  notice->setTime(NO_MOVES_SECONDS);
  popups_->showPopup(notice);
  SoundManager::instance()->playSoundSfx("bg_no_moves");
}

// Moves.

void BGGame::onMovePiece() {
  if (isMyTurn() && !boardAnalyzer_->isFirstMove()) FirstMatchGuide::pieceMoved();
  dispatch(GameEvent(GameEvent::MOVE_PIECE));
}

void BGGame::onMoveFinished(const MoveEvent& event) {
  sendMyMove(event.userMoveArr);
}

void BGGame::sendMyMove(const Columns& columns) {
  // The difference to the total noted in beginTurn gives this turn's captures: 3 then and 5 now
  // make 2.
  const std::int32_t captured = board_->getOpponentTotalCapturedPieces() - turn_.totalCaptured;
  if (captured > 0) {
    dispatch(GameEvent(GameEvent::XP_CAPTURE, Dict{{"count", captured}}));
    SoundManager::instance()->playSoundSfx("bg_piece_captured");
  }
  sendMove(columns);
}

// Only stores the move. The turn passes when the entry comes back to gotMove, on the mover's
// client too.
void BGGame::sendMove(const Columns& columns) {
  doStore(MatchKey::MOVE, List<Value>(std::vector<Value>(columns.begin(), columns.end())));
}

void BGGame::sendEmptyMove() {
  sendMove(Columns::make());
}

/// The player's own move is on the engine already when its entry returns.
void BGGame::gotMove(const Value& move) {
  animationStarted(MOVE_ANIMATION);
  isMoveCallbackOpen_ = true;
  // With turn_.number at 7, an engine at 8 has played this move already, so just the end of the
  // turn is left. An engine still at 7 needs the replay.
  if (logic_->currMoveNum() > turn_.number) {
    GamePlay::logMove(true, fromJson<Columns>(move));
    return endMoveAnimation();
  }
  if (players_.isSinglePlayer) {
    if (const Ref<GameScreen> screen = GameScreen::current()) screen->stopGameTimer();
  }
  turn_.pendingMove = move;
  if (!turn_.diceAreRolling) replayPendingMove();
}

void BGGame::replayPendingMove() {
  // Taken out as it is read, so one entry cannot be replayed twice.
  const std::optional<Value> move = std::exchange(turn_.pendingMove, std::nullopt);
  if (!move) return;
  // The move is checked against the engine's position before the board is touched; an empty result
  // means that the rules refuse it.
  if (const std::optional<Columns> columns = TurnTrial::legalTurnIn(*logic_, *move)) {
    GamePlay::logMove(isMyTurn(), *columns);
    return board_->movePieces(*columns, {this, &BGGame::endMoveAnimation});
  }
  GamePlay::log("illegal move ", *move);
  // endMoveAnimation will not run on this path, so the callback has to be closed here.
  closeMoveCallback();
  constexpr const char* ERROR = "Got a move that the rules do not allow";
  // Against a person the player only has to wait, and leaving would cost the stake: the server ends
  // the match, at the latest when the other's time is over. Against the bot it would stand still.
  if (players_.isSinglePlayer) return MyErrorHandler::throwError(ERROR, /*needReload=*/false);
  MyErrorHandler::sendReport(ERROR, "IllegalMove");
}

void BGGame::endMoveAnimation() {
  // Result and position belong to the move just ended, so both are taken before beginTurn opens
  // the next one.
  const GameResult result = logic_->getGameResult();
  GamePlay::logBoardState(BoardState::createFromLogic(*logic_));
  beginTurn();
  if (result.isWin()) {
    // The sign is dropped, so -2 and 2 both give level 2.
    const std::int32_t level = std::abs(result.white_price);
    referee_.matchWon(level);
    send(API_DoAllStoreState{{UserEntry{MatchKey::WIN_TYPE, level}}});
    board_->finish();
  } else {
    board_->updateDoubleCube();
    doubling_->tryToShowDoublePrompt();
    // A player who cannot double has nothing to decide before the roll. One who can must click, as
    // rolling would give up the chance to offer.
    if (isMyTurn() && !board_->canDouble()) autoRollDice();
    if (referee_.playerOnTurn() == MatchPlayers::BOT) bot_->startTurn();
  }
  // The board state goes out while the callback is still open, so it leaves with the answer to the
  // move.
  storeBoardState();
  closeMoveCallback();
}

/// The next entry may be handled before this returns.
void BGGame::closeMoveCallback() {
  // Both are cleared before animationEnded. An entry handled inside that call may set them again,
  // and clearing them afterwards would lose its move.
  turn_.pendingMove.reset();
  if (std::exchange(isMoveCallbackOpen_, false)) animationEnded(MOVE_ANIMATION);
}

}  // namespace bg
