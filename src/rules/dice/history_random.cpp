/*
 * Produces the dice of a game from its seed and remembers them by turn. HistoryRandom draws
 * missing rolls in order and keeps them, so stepping back and replaying a turn meets the same
 * dice. The same seed gives the same sequence.
 */
#include "rules/dice/history_random.h"

#include "framework/logs/logger.h"
#include "rules/dice/dices.h"
#include "runtime/core/error.h"

namespace bg {

namespace {

const PerWorld<Logger> historyRandomLog{"HistoryRandom", 20};

constexpr std::uint64_t MULTIPLIER = 16807;
constexpr std::uint32_t MODULUS = 2147483647;

}  // namespace

// A multiple of the modulus would yield only zeros.
RandomGenerator::RandomGenerator(std::int32_t seed) : seed_(static_cast<std::uint32_t>(seed)) {
  if (seed_ % MODULUS == 0) seed_ = 1;
}

std::int32_t RandomGenerator::nextInRange(std::int32_t fromInclusive, std::int32_t toExclusive) {
  if (toExclusive <= fromInclusive) throw Error("toExclusive must be bigger than fromInclusive!");
  const auto range = static_cast<std::uint32_t>(toExclusive - fromInclusive);
  return static_cast<std::int32_t>(nextInt() % range) + fromInclusive;
}

std::uint32_t RandomGenerator::nextInt() {
  // The 64-bit multiplier keeps the product from wrapping before the modulo. Seed 1 gives 16807,
  // and 16807 % 36 = 31 is the roll 6-2.
  seed_ = static_cast<std::uint32_t>(seed_ * MULTIPLIER % MODULUS);
  return seed_;
}

HistoryRandom HistoryRandom::backgammonRandom(std::int32_t seed) {
  historyRandomLog->info("Created backgammonRandom with seed=", seed);
  return HistoryRandom(seed);
}

std::int32_t HistoryRandom::nextInt(std::int32_t pos) {
  // The position must not be negative. Asking for turn 5 first also draws turns 0 to 4, so the
  // order of requests does not change a roll.
  const auto index = static_cast<std::size_t>(pos);
  while (values_.size() <= index) values_.push_back(draw());
  return values_[index];
}

std::int32_t HistoryRandom::draw() {
  const auto roll = [this] { return random_.nextInRange(0, Dices::OUTCOMES); };
  // A rejected opening double still advances the generator, which shifts the later rolls.
  std::int32_t value = roll();
  // A game never opens with a double.
  while (values_.empty() && Dices(value).isDouble()) value = roll();
  historyRandomLog->info("seed=", seed_, "pos=", values_.size(), "val=", value);
  return value;
}

}  // namespace bg
