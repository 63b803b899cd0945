#pragma once

#include "rules/dice/dices.h"
#include "rules/position/side.h"

#include <cstdint>
#include <vector>

namespace bg {

/// The rules of a turn: a plain value of the position and the remaining dice, in the mover's
/// numbering. The board asks it for the legal choices; whole turns are tried on copies.
class Turn {
 public:
  Turn(const Side& side, const TurnDice& dice) : side(side), dice(dice) {}

  Side side;
  TurnDice dice;

  /// The places from which a piece can move, by ascending board column.
  std::vector<std::int32_t> availableMoves() const;
  /// Where the top piece of a place can go: with one die, the bigger first, then with several.
  std::vector<std::int32_t> findMoves(std::int32_t source) const;

  /// Moves a piece by one die towards a target, and returns its new place.
  std::int32_t step(std::int32_t from, std::int32_t target);
  /// Moves it all the way.
  void move(std::int32_t from, std::int32_t target);

 private:
  /// Where one die takes a piece from a place, if the rules allow it now.
  std::int32_t legalTarget(std::int32_t from, std::int32_t die) const;
  bool isMoveLegal(std::int32_t from, std::int32_t target, std::int32_t die) const;
  bool canMove(std::int32_t source) const;
  bool canGoOn(const std::vector<std::int32_t>& targets) const;
  void addCombinedMoves(std::int32_t source, std::vector<std::int32_t>& targets) const;
  std::int32_t nextDie(std::int32_t from, std::int32_t target) const;
};

}  // namespace bg
