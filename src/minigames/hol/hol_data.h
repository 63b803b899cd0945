#pragma once

#include "runtime/data/record.h"

#include <cstdint>

namespace bg {

/// The results of a turn of high-or-low.
namespace HOL {
inline constexpr const char* WIN = "Win";
inline constexpr const char* TIE = "Tie";
inline constexpr const char* LOSE = "Lose";
}  // namespace HOL

/// What a right guess pays against one left sum, in percent of the bet.
struct HOLPrize {
  std::int32_t Dices = 0;
  double Lower = 0;
  double Higher = 0;
};
FIELDS(HOLPrize, Dices, Lower, Higher)

struct HOLConfig {
  double minBetPerc = 0;  ///< of the balance, like the next two
  double maxBetPerc = 0;
  double defaultBetPerc = 0;
  double minBetAbs = 0;  ///< in coins; also the bet of a free play
  double stepPerc = 0;   ///< of the minimum bet
  std::int32_t spins = 0;
  std::int32_t publishWinInRow = 0;
  List<HOLPrize> winPrizes;
};
FIELDS(HOLConfig, minBetPerc, maxBetPerc, defaultBetPerc, minBetAbs, stepPerc, spins,
       publishWinInRow, winPrizes)

struct HOLResponse {
  Text result;
  std::int32_t currentBet = 0;  ///< won or lost
  List<std::int32_t> dices;
};
FIELDS(HOLResponse, result, currentBet, dices)

}  // namespace bg
