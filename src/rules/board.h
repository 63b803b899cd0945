#pragma once

#include "rules/dice/history_random.h"
#include "rules/game_result.h"
#include "rules/position/cell.h"
#include "rules/position/piece.h"
#include "rules/turns/user_move.h"
#include "runtime/core/object.h"
#include "runtime/data/list.h"

#include <cstdint>
#include <string>
#include <vector>

namespace bg {

/// A generic two-player dice board: it builds a turn choice by choice, keeps all turns and steps
/// through them. The game defines what a choice means in the operations that end in _override.
class Board : public Object {
 public:
  Board(std::int32_t rows, std::int32_t cols);

  /// Starts a game from its dice seed and the turns already played, as columns. An illegal turn
  /// throws; those before it stay applied.
  void load(std::int32_t seed,
            const List<List<std::int32_t>>& savedGame = List<List<std::int32_t>>::make());

  /// Opens the turn of the player to move. Then choose cells until none is possible, and finish.
  MoveStep newMove();
  MoveStep chooseCell(const Ref<Cell>& cell);
  /// What may be chosen now; null when no turn is open.
  const VectorCell& getPossibleCells() const { return possibleCells_; }
  bool isFinalMove() const { return possibleCells_.empty(); }
  /// Commits the open turn. Returns true when the next player cannot roll and was skipped.
  bool finishedMove();
  /// Takes the open turn back.
  void undoMove();
  /// The open turn, or null.
  Ref<const UserMove> getCurrentMove() const { return currMove_; }
  std::int32_t moveStepsNum() const;

  /// The number of the turn to play, from 0, empty ones included.
  std::int32_t currMoveNum() const { return getTotalMovesMade() - movedBackNum_; }
  PlayerColor getCurrColor() const { return PlayerColor::at(currMoveNum() % 2); }
  std::int32_t getTotalMovesMade() const { return static_cast<std::int32_t>(userMoves_.size()); }
  /// The outcome of the dice for the turn to play.
  std::int32_t getRandomSeed();

  GameResult getGameResult() const;
  GameResult winHigherScore() const;
  virtual std::int32_t getPlayerScore(PlayerColor color) const;

  /// Navigation through the played turns. Committing a turn meanwhile discards the later ones.
  bool isBack() const { return currMoveNum() > 0; }
  void back();
  void backToStart();
  bool isForward() const { return movedBackNum_ > 0; }
  Ref<const UserMove> forward();

  /// A turn in wire form: the columns of its cells, alternating source and target.
  static List<std::int32_t> userMove2Array(const Ref<const UserMove>& userMove);
  Ref<UserMove> array2UserMove(const List<std::int32_t>& columns) const;

  std::int32_t getRows() const { return rows_; }
  std::int32_t getCols() const { return cols_; }
  bool isInsideBoard(std::int32_t row, std::int32_t col) const;
  const Ref<Cell>& getCell(std::int32_t row, std::int32_t col) const;
  const Ref<Cell>& getCell(Position position) const { return getCell(position.row, position.col); }
  /// All pieces by their ids.
  VectorPiece getPieces() const { return allPieces_.copy(); }

  /// The board as text, with the given cells marked by their index.
  std::string toStringWithPossibleCells(const VectorCell& cells) const;

 protected:
  /// Whether the player to move needs dice. One who does not is skipped.
  virtual bool isSeedCurrentlyNeeded() const { return true; }
  /// Clears the game's state of the open turn.
  virtual void clearMoveData() {}
  virtual void resetBoard_override() {}
  /// Plays the chosen cells of a stored turn.
  virtual void doEntireMove_override(const UserMove& userMove);
  /// Starts a turn; returns the first possible cells.
  virtual VectorCell newMove_override() { return VectorCell::make(); }
  /// Applies a choice; returns the next possible cells.
  virtual VectorCell chooseCell_override(const Ref<Cell>& cell);
  virtual GameResult getGameResult_override() const { return GameResult::tie(); }

  const Ref<Piece>& createPiece(PlayerColor color);
  /// Moves a piece as part of the turn.
  void movePiece(const Ref<Piece>& piece, const Ref<Cell>& target);
  /// Ends a step of the turn, with all moves since the previous step.
  MoveStep completePartMove(const Ref<Cell>& cell, VectorCell possibleCells);

 private:
  void doEntireMove(const Ref<UserMove>& userMove);
  void closeMove();
  bool addMove(const Ref<UserMove>& userMove);
  bool isPassedOver() const;

  std::int32_t rows_;
  std::int32_t cols_;
  std::vector<Ref<Cell>> cells_;  // row by row
  VectorPiece allPieces_ = VectorPiece::make();
  HistoryRandom random_{0};

  std::vector<Ref<UserMove>> userMoves_;
  std::int32_t movedBackNum_ = 0;
  Ref<UserMove> currMove_;
  VectorCell possibleCells_;
  std::vector<Action> actions_;  // since the current step began
};

}  // namespace bg
