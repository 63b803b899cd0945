/*
 * Plays backgammon without a screen, driven by server messages and timers. A started match asks
 * for a seed, and the seed sets up the board. The player on turn then stores a roll and a move
 * after short delays. Each client replays the move when it comes back from the server, and either
 * begins the next turn or stores the win, whose return ends the match. The board thus advances
 * only on what all clients receive, which keeps their records alike.
 */
#pragma once

#include "framework/errors/error_handler.h"
#include "framework/t.h"
#include "room/game/client_game_api.h"
#include "rules/back_gammon_board.h"
#include "runtime/display/stage.h"
#include "runtime/world/world.h"

#include <string>

namespace bg {

/// Plays matches by random legal moves. It stores and asks for the same as the real game, in the
/// same order.
class RandomPlayer final : public ClientGameAPI {
 public:
  RandomPlayer() : ClientGameAPI(&World::current().stage()) {
    // Both sides get 15 checkers: 2 + 5 + 3 + 5 above zero and 5 + 3 + 5 + 2 below. It must be set
    // before startBoard loads a board with the custom opening.
    BackGammonBoard::setCustomOpen(
        {.points = {2, 0, 0, 0, 0, -5, 0, -3, 0, 0, 0, 5, -5, 0, 0, 0, 3, 0, 5, 0, 0, 0, 0, -2}});
  }

  /// All that was played, and how it ended: the same in every client of the match.
  const std::string& record() const { return record_; }
  bool isGameInProgress() const { return isGameInProgress_; }

  void gotMatchStarted(const API_GotMatchStarted& match) override {
    isGameInProgress_ = true;
    players_ = match.allPlayerIds;
    // Starts at 1, so the first match gives White to players_[0], the second to players_[1], and
    // so on in turn.
    firstPlayer_ = 1 - firstPlayer_;
    record_ += "\nmatch of " + QDRJSON::stringify(players_);
    send(API_DoAllRequestRandomState{"seed"});
  }

  void gotStateChanged(const API_GotStateChanged& change) override {
    // Only the first entry is looked at. Keys without a branch, such as "roll" and "boardState",
    // come back and are ignored.
    const ServerEntry& entry = change.serverEntries.first();
    if (entry.key == Value("seed")) {
      startBoard(entry.value.as<std::int32_t>());
    } else if (entry.key == Value("move")) {
      animationStarted("moveAnimation");
      columns_ = entry.value.as<List<std::int32_t>>();
      // The own move ends at once, within this callback. An opponent's move takes 700 ms, so the
      // clients finish it at different times but send the same requests.
      after(entry.storedByUserId == myUserId() ? 0 : 700, &RandomPlayer::endMoveAnimation);
    } else if (entry.key == Value("winType")) {
      endMatch();
    }
  }

  void gotMatchEnded(const API_GotMatchEnded&) override {
    isGameInProgress_ = false;
    record_ += " ended";
  }

 private:
  // Without the setting it is -1, which matches no ordinary player id, so this client would never
  // roll.
  static std::int32_t myUserId() { return T::custom("CONTAINER_myUserId", -1).as<std::int32_t>(); }

  void startBoard(std::int32_t seed) {
    record_ += " seed " + std::to_string(seed);
    board_ = make<BackGammonBoard>(OpeningType::Custom);
    board_->load(seed);
    board_->newMove();
    beginTurn();
    storeBoardState();
  }

  // All clients send the turn, but only the one whose turn it is starts the timer that leads to a
  // roll.
  void beginTurn() {
    send(API_DoAllSetTurn{playerOf(board_->getCurrColor())});
    if (playerOf(board_->getCurrColor()) == myUserId()) after(400, &RandomPlayer::roll);
  }

  void roll() {
    // The match may have ended during the delay, for instance because a player resigned.
    if (!isGameInProgress_) return;
    send(API_DoStoreState{{{"roll", Dict{{"userId", myUserId()}, {"blessId", -1}}}}});
    after(900, &RandomPlayer::move);
  }

  void move() {
    if (!isGameInProgress_) return;
    while (!board_->isFinalMove()) {
      const VectorCell& cells = board_->getPossibleCells();
      const auto count = static_cast<std::int32_t>(cells.size());
      // Draws from the client's own World. The others need not draw alike, as they replay the
      // stored columns.
      board_->chooseCell(cells[static_cast<std::size_t>(World::current().random().below(count))]);
    }
    const Value columns = Board::userMove2Array(board_->getCurrentMove());
    // Takes the trial move back. The board must stand as before the move, because endMoveAnimation
    // plays the columns again when the store returns, just as for an opponent's move.
    board_->undoMove();
    board_->newMove();
    send(API_DoStoreState{{{"move", columns}}});
  }

  void endMoveAnimation() {
    record_ += " " + QDRJSON::stringify(columns_);
    for (const std::int32_t column : columns_) board_->chooseCell(board_->getCell2(column));
    board_->finishedMove();
    const GameResult result = board_->getGameResult();
    board_->newMove();
    if (result.isInProgress()) {
      beginTurn();
    } else {
      send(API_DoAllSetTurn{playerOf(board_->getCurrColor())});
      // The price may be negative, so its size is stored: -2 becomes 2. When this entry returns,
      // gotStateChanged calls endMatch.
      send(API_DoAllStoreState{{{"winType", std::abs(result.white_price)}}});
    }
    storeBoardState();
    // Comes last, after all requests of this move have been sent.
    animationEnded("moveAnimation");
  }

  void endMatch() {
    const GameResult result = board_->getGameResult();
    record_ += " " + result.toString();
    send(API_DoAllEndMatch{{{playerOf(result.winningColor()), 100, 100},
                            {playerOf(result.winningColor().oppositeColor()), 0, 0}}});
  }

  void storeBoardState() {
    const BoardState state = BoardState::createFromLogic(*board_);
    const Ref<const CurrMove> turn = board_->currBgMove();
    const bool isWhite = board_->getCurrColor().isWhite();
    List<Value> points = List<Value>::make();
    for (const std::int32_t count : state.points) points.add(count);
    // White is stored as red and Black as green. Without a current move both dice are 0.
    send(API_DoAllStoreState{{{"boardState", Dict{{"red_user_id", playerOf(PlayerColor::White)},
                                                  {"green_user_id", playerOf(PlayerColor::Black)},
                                                  {"move_number", board_->currMoveNum()},
                                                  {"whosOn", isWhite ? "red" : "green"},
                                                  {"red_dice", turn ? turn->dices.smallerDice : 0},
                                                  {"green_dice", turn ? turn->dices.biggerDice : 0},
                                                  {"bar_red", state.whiteBar},
                                                  {"bar_green", state.blackBar},
                                                  {"off_red", state.whiteOff},
                                                  {"off_green", state.blackOff},
                                                  {"points", points}}}}});
  }

  /// Who moves first plays White.
  std::int32_t playerOf(PlayerColor color) const {
    return players_[color.isWhite() ? firstPlayer_ : 1 - firstPlayer_];
  }

  // With 0 the step runs before this method returns; otherwise a timer calls it later. Steps take
  // no arguments, which is why the move waits in columns_.
  void after(std::int32_t milliseconds, void (RandomPlayer::*step)()) {
    if (milliseconds == 0) return (this->*step)();
    ErrorHandler::myTimeout("RandomPlayer", {this, step}, milliseconds);
  }

  Ref<BackGammonBoard> board_;
  List<std::int32_t> players_;
  std::size_t firstPlayer_ = 1;
  List<std::int32_t> columns_;
  bool isGameInProgress_ = false;
  std::string record_;
};

}  // namespace bg
