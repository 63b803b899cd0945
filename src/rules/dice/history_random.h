#pragma once

#include <cstdint>
#include <vector>

namespace bg {

/// The generator that both clients of a match start from one seed.
class RandomGenerator {
 public:
  explicit RandomGenerator(std::int32_t seed);

  std::int32_t nextInRange(std::int32_t fromInclusive, std::int32_t toExclusive);
  std::uint32_t nextInt();

 private:
  std::uint32_t seed_;
};

/// The dice of a game: value k is the roll of turn k, one of the 36 outcomes.
class HistoryRandom {
 public:
  explicit HistoryRandom(std::int32_t seed) : seed_(seed), random_(seed) {}
  static HistoryRandom backgammonRandom(std::int32_t seed);

  std::int32_t nextInt(std::int32_t pos);

 private:
  std::int32_t draw();

  std::int32_t seed_;
  RandomGenerator random_;
  std::vector<std::int32_t> values_;
};

}  // namespace bg
