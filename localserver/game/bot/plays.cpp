#include "localserver/game/bot/plays.h"

#include <algorithm>

namespace bg::local {

namespace {

bool canStep(const BoardView& board, int from, int die, int farthest) {
  if (board.own.at[from] == 0 || (farthest == Pieces::BAR && from != Pieces::BAR)) return false;
  if (from > die) return board.other.at[Pieces::facing(from - die)] < 2;
  return farthest <= Pieces::HOME && (from == die || from == farthest);
}

Play withStep(Play play, int from, int die) {
  const int to = std::max(from - die, Pieces::OFF);
  auto& [own, other] = play.after;
  --own.at[from];
  ++own.at[to];
  if (to != Pieces::OFF && other.at[Pieces::facing(to)] == 1) {
    other.at[Pieces::facing(to)] = 0;
    ++other.at[Pieces::BAR];
  }
  play.allSteps[play.stepCount++] = {static_cast<std::int8_t>(from), static_cast<std::int8_t>(to)};
  return play;
}

/// Adds the plays that use the dice in this order. Steps go from the hindmost piece forward, which
/// reaches every position and leaves out most transpositions.
void extend(const Play& play, std::span<const int> dice, int hindmost, std::vector<Play>& plays) {
  const int farthest = play.after.own.farthest();
  bool hasMoved = false;
  for (int from = std::min(hindmost, farthest); !dice.empty() && from > Pieces::OFF; --from) {
    if (!canStep(play.after, from, dice.front(), farthest)) continue;
    hasMoved = true;
    extend(withStep(play, from, dice.front()), dice.subspan(1), from, plays);
  }
  if (!hasMoved) plays.push_back(play);
}

/// How well a play meets the rule that as many dice as possible are used, and of a single one the
/// bigger.
int obligation(const Play& play, bool beginsWithBiggerDie) {
  if (play.after.own.at[Pieces::OFF] == Pieces::COUNT) return 8;
  return 2 * static_cast<int>(play.stepCount) + (play.stepCount == 1 && beginsWithBiggerDie);
}

}  // namespace

std::vector<Play> legalPlays(const BoardView& board, std::array<int, 2> dice) {
  const auto [small, big] = std::minmax(dice[0], dice[1]);
  std::vector<Play> all;
  if (small == big) {
    extend({board}, std::array{big, big, big, big}, Pieces::BAR, all);
  } else {
    extend({board}, std::array{big, small}, Pieces::BAR, all);
  }
  const std::size_t biggerFirst = all.size();
  if (small != big) extend({board}, std::array{small, big}, Pieces::BAR, all);

  std::vector<Play> legal;
  int highest = 0;
  for (std::size_t i = 0; i < all.size(); ++i) {
    const int level = obligation(all[i], i < biggerFirst);
    if (level > highest) legal.clear();
    highest = std::max(highest, level);
    if (level == highest) legal.push_back(all[i]);
  }
  std::ranges::stable_sort(legal, {}, &Play::after);
  legal.erase(std::ranges::unique(legal, {}, &Play::after).begin(), legal.end());
  return legal;
}

}  // namespace bg::local
