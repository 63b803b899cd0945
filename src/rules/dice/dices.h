#pragma once

#include <cstdint>
#include <string>

namespace bg {

class Side;

/// A roll of two dice.
struct Dices {
  static constexpr std::int32_t OUTCOMES = 36;

  /// From one of the 36 outcomes, 0 to 35.
  explicit Dices(std::int32_t value);

  bool isDouble() const { return biggerDice == smallerDice; }
  std::string toString() const {
    return std::to_string(biggerDice) + "-" + std::to_string(smallerDice);
  }

  std::int32_t biggerDice;
  std::int32_t smallerDice;
};

/// The remaining dice of a turn, and the rules' constraints on them.
class TurnDice {
 public:
  TurnDice(const Side& side, Dices roll);

  Dices dices;
  bool mustUseBothDice = false;
  bool mustUseBigDice = false;

  /// The number of distinct values left to play; getMove(0) is the bigger one.
  std::int32_t numOfDistinctMovesLeft() const;
  std::int32_t getMove(std::int32_t i) const;
  void madeMove(std::int32_t die);

  /// The uses left of the bigger die (1) and the smaller one (2).
  std::int32_t getDiceRemain(std::int32_t i) const { return i == 1 ? dice1Remain_ : dice2Remain_; }
  /// The uses left of a double.
  std::int32_t getDoubleRemain() const { return doubleRemain_; }

 private:
  std::int32_t dice1Remain_ = 1;
  std::int32_t dice2Remain_ = 1;
  std::int32_t doubleRemain_ = 4;
};

}  // namespace bg
