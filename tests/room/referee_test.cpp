/*
 * Feeds short lists of entries to a Referee and checks whether one more entry counts. countsAfter
 * makes a new Referee for each case, admits the seed and the earlier entries, passes the turn
 * after them, and returns the verdict on the last entry. One table of cases has two people who
 * write for themselves, the other has one client that writes for both sides against the bot. The
 * last test calls the Referee directly, to cover who may write the seed and the win level.
 */
#include "room/referee/referee.h"

#include "tests/room/room_test.h"

#include <gtest/gtest.h>

#include <vector>

namespace bg {
namespace {

constexpr std::int32_t OP = 8;
// The writer of entries that come from neither player; a seed from OP is refused, and the same
// seed from ALL counts.
constexpr std::int32_t ALL = -1;

struct Step {
  std::int32_t writer;
  const char* key;
  Value value;
};
using Steps = std::vector<Step>;

/// Passes the turn as the controller does. The player is first.
bool countsAfter(const MatchPlayers& players, const Steps& before, const Step& last) {
  Referee referee(players);
  const auto admit = [&](const Step& step) {
    const bool counts = referee.admit({step.key, step.value, step.writer});
    // A roll leaves the turn where it is, since the same player still has to move. An offer passes
    // it, because the opponent must answer. The seed passes it too, and leaves ME as the one to
    // act.
    if (counts && Text(step.key) != "roll")
      referee.turnPassed(players.other(referee.playerOnTurn()));
    return counts;
  };
  EXPECT_TRUE(admit({ALL, "seed", 7}));
  // The earlier entries must count, or a refusal of the last one could have the wrong cause.
  for (const Step& step : before) EXPECT_TRUE(admit(step)) << step.key;
  return admit(last);
}

struct Case {
  const char* what;
  Steps before;
  Step entry;
  bool counts;
};

// The first offer open to ME between people: 1 and 4 are refused at the start of a match.
const Step OFFER{ME, "offerDouble", 2};

TEST(Referee, CountsOnlyWhatTheRulesAllowBetweenPeople) {
  // Each beaver doubles the offer and gives the cube to the one who beavers: ME offers 2, OP makes
  // it 4 and may later offer 8, ME makes that 16 and later offers 32. OP is left to answer, and
  // may still beaver to 64.
  const Steps upTo32{OFFER,
                     {OP, "beaver", 4},
                     {ME, "move", {}},
                     {OP, "offerDouble", 8},
                     {ME, "beaver", 16},
                     {OP, "move", {}},
                     {ME, "offerDouble", 32}};
  Steps upTo64 = upTo32;
  upTo64.insert(upTo64.end(), {{OP, "double", 32}, {ME, "move", {}}, {OP, "offerDouble", 64}});
  // OP holds the cube at 2 and is on turn. An offer of 3 is refused, while one of 2, which leaves
  // the value as it is, counts.
  const Steps ownCube{OFFER, {OP, "double", 2}, {ME, "move", {}}};
  const Case cases[] = {
      {"a move out of turn", {}, {OP, "move", {}}, false},
      {"a move instead of an answer", {OFFER}, {OP, "move", {}}, false},
      {"a roll out of turn", {}, {OP, "roll", {}}, false},
      {"a second roll", {{ME, "roll", {}}}, {ME, "roll", {}}, false},
      {"an offer out of turn", {}, {OP, "offerDouble", 2}, false},
      {"an offer after the roll", {{ME, "roll", {}}}, OFFER, false},
      {"an offer instead of an answer", {OFFER}, {OP, "offerDouble", 2}, false},
      {"an offer that skips a value", {}, {ME, "offerDouble", 4}, false},
      {"an offer that is no number", {}, {ME, "offerDouble", "2"}, false},
      {"an offer without the cube", {OFFER, {OP, "double", 2}}, {ME, "offerDouble", 4}, false},
      {"an offer that nobody can answer", {}, {ME, "offerDouble", 1}, false},
      {"an offer between two values", ownCube, {OP, "offerDouble", 3}, false},
      {"the developer panel's offer", ownCube, {OP, "offerDouble", 2}, true},
      {"accepting the own offer", {OFFER}, {ME, "double", 2}, false},
      {"accepting without an offer", {}, {ME, "double", 2}, false},
      {"accepting another value", {OFFER}, {OP, "double", 64}, false},
      {"a beaver that does not double", {OFFER}, {OP, "beaver", 2}, false},
      {"a beaver at 32", upTo32, {OP, "beaver", 64}, true},
      {"a beaver at 64", upTo64, {ME, "beaver", 128}, false},
      {"accepting 64", upTo64, {ME, "double", 64}, true},
      {"rejecting", {OFFER}, {OP, "reject", "rejectDouble"}, true},
      {"rejecting the own offer", {OFFER}, {ME, "reject", "rejectDouble"}, false},
      {"rejecting without an offer", {}, {ME, "reject", "rejectDouble"}, false},
      {"a win without a winner", {}, {ME, "winType", 1}, false},
      {"a second seed", {}, {ALL, "seed", 9}, false},
      {"the bot's offer", {}, {ME, "offerDouble_bot", 2}, false},
      {"the bot's acceptance", {OFFER}, {OP, "double_bot", 2}, false},
      {"the bot's loss", {}, {ME, "botLose", "matchTimeout"}, false},
      {"the stake of a bot match", {}, {OP, "bet", 1600}, false},
      {"a balance out of turn", {}, {OP, "setBalance", 300}, true},
  };
  for (const Case& each : cases) {
    EXPECT_EQ(countsAfter({ME, OP, ME}, each.before, each.entry), each.counts) << each.what;
  }
}

TEST(Referee, LetsOneClientWriteForBothSidesAgainstTheBot) {
  // ME writes all entries here, so the writer does not show whose side acts. The first move passes
  // the turn to the bot, and the same entry then counts as the bot's. An offer on that turn must
  // have the key offerDouble_bot.
  const Step move{ME, "move", {}};
  const Case cases[] = {
      {"the bot's move", {move}, move, true},
      {"the bot's acceptance", {OFFER}, {ME, "double_bot", 2}, true},
      {"the developer panel's offer", {}, {ME, "offerDouble", 1}, true},
      {"the bot's rejection", {OFFER}, {ME, "reject", "rejectDouble"}, true},
      {"a beaver of the bot's offer", {move, {ME, "offerDouble_bot", 2}}, {ME, "beaver", 4}, true},
      {"the bot's loss", {}, {ME, "botLose", "matchTimeout"}, true},
      {"an offer on the bot's turn", {move}, OFFER, false},
  };
  for (const Case& each : cases) {
    const MatchPlayers players{ME, MatchPlayers::BOT, ME, true};
    EXPECT_EQ(countsAfter(players, each.before, each.entry), each.counts) << each.what;
  }
}

TEST(Referee, TakesTheSeedFromTheServerAndTheWinLevelFromTheEngine) {
  Referee referee({ME, OP, ME});
  EXPECT_FALSE(referee.admit({"seed", 7, OP}));
  EXPECT_TRUE(referee.admit({"seed", 7, ALL}));
  // Puts OP on turn, so that the offer below is not refused for being out of turn.
  referee.turnPassed(OP);
  referee.matchWon(1);
  EXPECT_FALSE(referee.admit({"offerDouble", 2, OP}));
  EXPECT_FALSE(referee.admit({"winType", 3, ME}));
  // The level given to matchWon counts from ALL, and just once.
  EXPECT_TRUE(referee.admit({"winType", 1, ALL}));
  EXPECT_FALSE(referee.admit({"winType", 1, ALL}));
}

}  // namespace
}  // namespace bg
