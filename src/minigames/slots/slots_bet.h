#pragma once

#include "minigames/slots/slots_data.h"

namespace bg::Slots {

struct FreeSpins {
  std::int32_t count = 0;
  std::int32_t bet = 0;  ///< per line; 0: none is fixed
  std::int32_t lines = 1;
};

/// The bet per line and the number of lines, kept within what the balance allows.
struct SlotsBet {
  /// Works the range out from the balance, and lifts a bet that the player has not set to the
  /// default.
  void updateBetsAndStep(const SlotsConfig& config, std::int32_t balance);
  /// Clamps the bet and the lines, and decides which of them the player may change.
  void updateState(const SlotsConfig& config, std::int32_t balance, const FreeSpins& free);
  double totalBet() const { return static_cast<double>(currentBet) * linesNum; }

  std::int32_t minBet = 0;
  std::int32_t maxBet = 0;
  std::int32_t defaultBet = 0;
  std::int32_t step = 0;
  std::int32_t currentBet = 0;
  bool isChosen = false;  ///< the player has set the bet
  std::int32_t linesNum = 1;

  bool canRaise = false;
  bool canLower = false;
  bool canAddLine = false;
  bool canRemoveLine = false;
};

}  // namespace bg::Slots
