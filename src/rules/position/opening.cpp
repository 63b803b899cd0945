/*
 * Supplies the starting positions of a game, either from a fixed table or converted from a
 * BoardState snapshot. Both forms describe a colour as stacks of a count and a shared board
 * column. Only custom openings have their piece totals checked here; table entries are returned as
 * they stand.
 */
#include "rules/position/opening.h"

#include "rules/back_gammon_board.h"
#include "rules/runtime_exception.h"

#include <algorithm>
#include <map>

namespace bg {

namespace {

// White's stacks come first, then Black's, each as count and column, so {5, 13} puts five pieces
// on column 13. In Original and Nackgammon the two sides mirror each other: a white stack on
// column c has a black one on 27 - c, as with 13 and 14.
const std::map<std::int32_t, Opening> OPENINGS{
    {OpeningType::Original,
     {{{2, 2}, {5, 13}, {3, 18}, {5, 20}},  //
      {{2, 25}, {5, 14}, {3, 9}, {5, 7}}}},
    {OpeningType::Nackgammon,
     {{{2, 2}, {2, 3}, {4, 13}, {3, 18}, {4, 20}},  //
      {{2, 25}, {2, 24}, {4, 14}, {3, 9}, {4, 7}}}},
    {OpeningType::TestingTwoDice,
     {{{13, 27}, {1, 2}, {1, 24}},  //
      {{13, 0}, {2, 6}}}},
    {OpeningType::TestingBiggerDice,
     {{{14, 27}, {1, 2}},  //
      {{12, 0}, {1, 4}, {2, 8}}}},
    {OpeningType::TestingSmallerDice,
     {{{12, 27}, {2, 24}, {1, 22}},  //
      {{14, 0}, {1, 25}}}},
    {OpeningType::TestingFullHouse,
     {{{2, 1}, {2, 21}, {3, 22}, {3, 23}, {3, 20}, {2, 24}},
      {{2, 7}, {2, 6}, {3, 5}, {3, 4}, {3, 7}, {2, 3}},
      13}},
    {OpeningType::TestingEnding,
     {{{3, 20}, {3, 21}, {2, 22}, {4, 23}, {3, 24}},  //
      {{3, 25}, {12, 2}}}},
    {OpeningType::TestingBug53,
     {{{2, 27}, {4, 24}, {5, 23}, {3, 22}, {1, 20}},  //
      {{1, 25}, {1, 2}, {13, 3}},
      16}},
    {OpeningType::TestingBug54,
     {{{4, 23}, {3, 22}, {5, 21}, {2, 20}, {1, 16}},  //
      {{3, 25}, {2, 2}, {5, 3}, {5, 4}},
      22}},
    {OpeningType::TestingBug63,
     {{{2, 25}, {2, 24}, {2, 23}, {2, 22}, {2, 21}, {3, 20}, {1, 17}, {1, 2}},
      {{1, 26}, {2, 3}, {2, 4}, {3, 6}, {3, 7}, {2, 8}, {2, 9}},
      17}},
    {OpeningType::TestingBug64,
     {{{3, 25}, {2, 24}, {3, 23}, {2, 22}, {2, 21}, {2, 20}, {1, 19}},
      {{5, 2}, {5, 3}, {5, 4}},
      23}},
    {OpeningType::TestingBug15,
     {{{1, 23}, {1, 21}, {13, 27}},  //
      {{2, 24}, {13, 0}},
      24}},
    {OpeningType::TestingBug12,
     {{{1, 25}, {1, 22}, {13, 27}},  //
      {{2, 24}, {13, 0}},
      6}},
    {OpeningType::TestingOneDice,
     {{{2, 3}, {2, 5}, {2, 8}, {2, 10}, {2, 13}, {1, 27}, {4, 19}}, {{1, 2}, {1, 11}, {13, 0}}}},
    {OpeningType::TestingTurkishMars,
     {{{2, 3}, {2, 5}, {2, 8}, {2, 10}, {2, 13}, {1, 27}, {4, 19}},  //
      {{1, 2}, {14, 0}}}},
};

bool isComplete(const std::vector<Opening::Stack>& stacks) {
  std::int32_t pieces = 0;
  // Negative counts are raised to 0 so that they cannot hide a surplus: 16 and -1 would otherwise
  // add up to 15.
  for (const Opening::Stack& stack : stacks) pieces += std::max(stack.count, 0);
  return pieces == BackGammonBoard::NUM_OF_PIECES;
}

}  // namespace

const Opening& Opening::fixed(OpeningType type) {
  // A type without an entry makes at throw. The reference points into the constant table, so it is
  // not tied to the caller's lifetime.
  return OPENINGS.at(type.ordinal());
}

Opening Opening::custom(const BoardState& state) {
  Opening opening;
  for (std::int32_t i = 0; i < 24; ++i) {
    const std::int32_t count = state.points[static_cast<std::size_t>(i)];
    if (count > 0) opening.white.push_back({count, i + 2});
    // The sign selects the colour and is dropped: -3 at index 5 becomes three black pieces on
    // column 7.
    if (count < 0) opening.black.push_back({-count, i + 2});
  }
  // Tray and bar stacks are added even when their count is 0, so an opening can contain empty
  // stacks.
  opening.white.insert(opening.white.end(), {{state.whiteOff, 27}, {state.whiteBar, 1}});
  opening.black.insert(opening.black.end(), {{state.blackOff, 0}, {state.blackBar, 26}});
  // Each colour is checked on its own, with tray and bar included, so 16 white and 14 black pieces
  // do not pass.
  if (!isComplete(opening.white) || !isComplete(opening.black)) {
    throw RuntimeException("A custom opening needs 15 pieces of each colour");
  }
  return opening;
}

}  // namespace bg
