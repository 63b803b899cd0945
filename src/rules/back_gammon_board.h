#pragma once

#include "rules/board.h"
#include "rules/position/board_state.h"
#include "rules/position/opening.h"
#include "rules/turns/curr_move.h"
#include "rules/turns/turn.h"

#include <cstdint>
#include <functional>

namespace bg {

/// The board with the rules of backgammon.
class BackGammonBoard : public Board {
 public:
  static constexpr std::int32_t NUM_OF_PIECES = 15;
  static constexpr std::int32_t COLS = 28;

  /// In a new player's first match the first roll is 6-1. The condition is checked each time that
  /// the first turn opens.
  explicit BackGammonBoard(OpeningType openingType = OpeningType::Original,
                           std::function<bool()> isUserFirstMatch = nullptr);

  /// Sets the position from which Custom boards start when they are loaded.
  static void setCustomOpen(const BoardState& state);

  /// The dice of the open turn; null when none is open or the player to move cannot roll.
  Ref<const CurrMove> currBgMove() const { return currBgMove_; }
  /// The rules for the current state of the open turn.
  Turn turn() const { return {Side(*this, getCurrColor()), *currBgMove_}; }

  const Ref<Cell>& getCell2(std::int32_t col) const { return getCell(0, col); }
  const Ref<Cell>& getBar(PlayerColor color) const;
  const Ref<Cell>& getOut(PlayerColor color) const;
  static bool isNormalCell(const Ref<Cell>& cell);

  /// Whether a piece on the bar can enter with the dice of the open turn.
  bool canMoveFromBar(PlayerColor color) const;
  /// The distance to the tray of a colour's farthest piece.
  std::int32_t getMaxBearOff(PlayerColor color) const { return Side(*this, color).maxBearOff(); }
  /// The pip count.
  std::int32_t getPlayerScore(PlayerColor color) const override;

 protected:
  bool isSeedCurrentlyNeeded() const override;
  void clearMoveData() override { currBgMove_ = nullptr; }
  void resetBoard_override() override;
  void doEntireMove_override(const UserMove& userMove) override;
  VectorCell newMove_override() override;
  VectorCell chooseCell_override(const Ref<Cell>& cell) override;
  GameResult getGameResult_override() const override;

 private:
  const Opening& opening() const;
  std::int32_t rollValue();
  /// Moves a cell's top piece to a target, die by die, hitting blots on the way.
  void walk(const Ref<Cell>& source, const Ref<Cell>& target);
  VectorCell availableMoves() const;
  std::int32_t placeOf(const Ref<Cell>& cell) const;
  VectorCell toCells(const std::vector<std::int32_t>& places) const;

  OpeningType openingType_;
  std::function<bool()> isUserFirstMatch_;
  Ref<CurrMove> currBgMove_;
};

}  // namespace bg
