#pragma once

#include "rules/cell.h"
#include "rules/game_result.h"
#include "rules/history_random.h"
#include "rules/piece.h"
#include "rules/user_move.h"
#include "runtime/core/object.h"
#include "runtime/data/list.h"

#include <cstdint>
#include <string>
#include <vector>

namespace bg {

/// A board for two with dice: it builds a turn choice by choice, keeps all turns and steps through
/// them. What a choice means is said by the game, in the operations that end in _override.
class Board : public Object {
 public:
  Board(std::int32_t rows, std::int32_t cols);

  /// Starts a game from the seed of its dice and the turns already played, as columns. A turn that
  /// cannot be played is an error; those before it stand.
  void load(std::int32_t seed,
            const List<List<std::int32_t>>& savedGame = List<List<std::int32_t>>::make());

  /// Opens the turn of the player to move. Then choose cells until none is possible, and finish.
  MoveStep newMove();
  MoveStep chooseCell(const Ref<Cell>& cell);
  /// What may be chosen now; null when no turn is open.
  const VectorCell& getPossibleCells() const { return possibleCells_; }
  bool isFinalMove() const { return possibleCells_.empty(); }
  /// Commits the open turn. True when the next player cannot roll and has been passed over.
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

  /// Steps through the turns played. A turn committed meanwhile replaces those stepped back.
  bool isBack() const { return currMoveNum() > 0; }
  void back();
  void backToStart();
  bool isForward() const { return movedBackNum_ > 0; }
  Ref<const UserMove> forward();

  /// A turn as it travels: the columns of its cells, source and target by turns.
  static List<std::int32_t> userMove2Array(const Ref<const UserMove>& userMove);
  Ref<UserMove> array2UserMove(const List<std::int32_t>& columns) const;

  std::int32_t getRows() const { return rows_; }
  std::int32_t getCols() const { return cols_; }
  bool isInsideBoard(std::int32_t row, std::int32_t col) const;
  const Ref<Cell>& getCell(std::int32_t row, std::int32_t col) const;
  const Ref<Cell>& getCell(Position position) const { return getCell(position.row, position.col); }
  /// All pieces by their ids.
  VectorPiece getPieces() const { return allPieces_.copy(); }

  /// The board as text, with the places of the given cells in their list.
  std::string toStringWithPossibleCells(const VectorCell& cells) const;

 protected:
  /// Whether the player to move needs dice. One who does not is passed over.
  virtual bool isSeedCurrentlyNeeded() const { return true; }
  /// Drops what the game knows of the open turn.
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
  /// Ends a step of the turn with all that was moved since the last one.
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
