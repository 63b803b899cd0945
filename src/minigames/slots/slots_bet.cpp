/*
 * Derives a bet range from the balance, then fits the bet and the number of lines into it.
 * updateState clamps to the limits that updateBetsAndStep left behind, so a new balance needs both
 * calls, in that order.
 */
#include "minigames/slots/slots_bet.h"

#include "minigames/common/panel_parts.h"

#include <algorithm>

namespace bg::Slots {

void SlotsBet::updateBetsAndStep(const SlotsConfig& config, std::int32_t balance) {
  const std::int32_t lineBase = balance / SlotsConst::NUM_LINES;
  // A step above 50 percent counts as 50: a balance of 9000 gives a line base of 1000, and a
  // stepPerc of 80 then yields 500 before rounding.
  const auto share = [lineBase](double percent, double most) {
    return MiniGamePanel::roundBet(lineBase * (std::min(percent, most) * 0.01));
  };
  minBet = share(config.minBetPerc, 100);
  maxBet = share(config.maxBetPerc, 100);
  defaultBet = share(config.defaultBetPerc, 100);
  step = share(config.stepPerc, 50);

  const std::int32_t fixed = config.minBetAbs;
  if (fixed > minBet && fixed < defaultBet) minBet = fixed;
  // Has no effect once the line above has applied, as minBet then equals fixed.
  if (fixed > minBet && fixed > defaultBet && fixed < maxBet) minBet = defaultBet = fixed;
  if (!isChosen) currentBet = std::max(currentBet, defaultBet);
}

void SlotsBet::updateState(const SlotsConfig& config, std::int32_t balance, const FreeSpins& free) {
  const bool isFree = free.count > 0;
  const std::int32_t actualMaxBet = std::min(maxBet, balance);
  currentBet = std::min(std::max(currentBet, minBet), actualMaxBet);
  if (isFree && free.bet != 0) currentBet = free.bet;
  // Comes last, so the absolute minimum wins even over maxBet and the balance; the number of lines
  // gives way instead.
  currentBet = std::max({currentBet, config.minBetAbs, 0});

  const auto covers = [balance](std::int64_t lines, std::int64_t bet) {
    return lines * bet <= balance;
  };
  if (isFree) {
    linesNum = free.lines;
  } else {
    // With a balance of 100 and a bet of 30, nine lines shrink to three. Zero is left when not
    // even one line can be paid.
    linesNum = std::max(linesNum, 1);
    while (linesNum > 0 && !covers(linesNum, currentBet)) --linesNum;
  }

  canAddLine = !isFree && linesNum < SlotsConst::NUM_LINES && covers(linesNum + 1, currentBet);
  canRemoveLine = !isFree && linesNum > 1;
  canRaise = !isFree && currentBet <= actualMaxBet - step && covers(linesNum, currentBet + step);
  canLower = !isFree && step > 0 && currentBet > minBet &&
             currentBet - step >= std::max(config.minBetAbs, 0);
}

}  // namespace bg::Slots
