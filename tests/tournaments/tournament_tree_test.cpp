/*
 * Checks how tournament JSON becomes rounds, matches and players, and how an eight-player bracket
 * shows them. The fixture builds one tree for user 1001 and reads label texts and clip frames back
 * from its sprite by path. The drawing tests pass updateTree parsed data together with a map of
 * latest turns, keyed by the match string that ties a turn to its match.
 */
#include "tournaments/bracket/tournament_tree.h"

#include "app/edition/globals.h"
#include "runtime/art/art.h"
#include "runtime/formats/json.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

// The id does not fit in 32 bits, so narrowing it anywhere on the way would show up in the
// lookups.
constexpr const char* PLAYERS =
    R"("players": [{"id": 5000000001, "avatar_url": "", "name": "Bo", "is_bot": "false"}])";

Ref<TournamentData> dataOf(const std::string& rounds) {
  return make<TournamentData>(
      parseJson(R"({"id": 1, "status": "started", "rounds": )" + rounds + "," + PLAYERS + "}"));
}

class TournamentTreeTest : public ViewTest {
 protected:
  TournamentTreeTest() : ViewTest(TABLET) {
    Globals->userId = 1001;
    Art::setDevice("web");
    const auto location = make<TournamentLocation>();
    location->name = "Masters";
    location->prizeAmount = 72000;
    tree_ = make<TournamentTree8Players>(location);
    art_.setArt(tree_->treeSprite());
  }

  Text textOf(const std::string& path) const { return art_.get<TextField>(path)->text(); }
  /// The label of the section in which a seat's clip stands.
  Text stateOf(const std::string& panel, int seat) const {
    const auto clip = art_.get<Clip>(panel + "/player" + std::to_string(seat) + "_avatar/states");
    Text state;
    // Relies on labels coming in ascending frame order, since a later match overwrites an earlier
    // one. With labels at frames 1, 10 and 20 and the clip on 12, the label at 10 remains.
    for (const auto& [frame, name] : clip->labels()) {
      if (frame <= clip->frame()) state = name;
    }
    return state;
  }

  Ref<AbstractTournamentTree> tree_;
  Controls art_;
};

TEST_F(TournamentTreeTest, ReadsSeatsWinnersAndPlayers) {
  const auto data = dataOf(R"([{"index": 1, "matches": [
    {"id": 0, "status": "", "players": [5000000001, "1001"], "winner": 1001},
    {"id": 1, "status": "", "players": [null, 7], "matchString": "m", "winner": null}]}])");
  const auto& matches = data->getRoundByIndex(1)->matches;
  // The id sent as a string is read as a number, and 1001 comes first although it was listed
  // second.
  EXPECT_THAT(matches[0].players, testing::ElementsAre(1001, 5000000001));
  EXPECT_FALSE(matches[0].hasWinner());  // it has no match string
  // The null seat stays empty, so 7 alone does not fill the match, and a null winner counts as
  // none.
  EXPECT_FALSE(matches[1].hasWinner() || matches[1].isFull());
  EXPECT_TRUE(data->getPlayerByID(5000000001)->isBot);
  EXPECT_EQ(data->getPlayerByID(705032705), nullptr);  // its lower 32 bits
}

TEST_F(TournamentTreeTest, RefusesBrokenData) {
  // The case with three players also lacks a status, so its message shows that seats are counted
  // before the status is looked for. A match id must be below the number of matches listed: with
  // one match, only 0 has a place.
  const std::pair<const char*, const char*> cases[] = {
      {"[]", "TournamentTreeData there is no rounds!"},
      {"[{}]", "TournamentRound there is no id!"},
      {R"([{"index": 1, "matches": [{"id": 0}]}])", "TournamentMatch there is no field status"},
      {R"([{"index": 1, "matches": [{"id": 0, "players": [1, 2, 3]}]}])", "more than two"},
      {R"([{"index": 1, "matches": [{"id": 1, "status": ""}]}])", "no place for match 1"},
      {R"([{"index": 1, "matches": [{"id": -1, "status": ""}]}])", "no place for match -1"},
  };
  for (const auto& each : cases) {
    EXPECT_THAT([&] { dataOf(each.first); },
                testing::ThrowsMessage<Error>(testing::HasSubstr(each.second)));
  }
}

TEST_F(TournamentTreeTest, LabelsAMatchByItsStateAndLatestTurn) {
  EXPECT_EQ(textOf("round1_match0/label"), "Searching...");
  EXPECT_EQ(textOf("round2_match0/label"), "");
  EXPECT_EQ(textOf("round3_match0/label_amount"), "72,000");

  struct Case {
    const char* match;
    std::int32_t piecesOff;
    const char* label;
  };
  constexpr const char* PLAYING = R"("status": "started", "players": [2, 3], "matchString": "m")";
  // The number of pieces off picks the label of a running match: 6 still reads as taking out,
  // while 7 switches to a countdown, 15 - 7 = 8. A winner who is in neither seat, such as 4
  // against 2 and 3, leaves the label blank.
  const Case cases[] = {
      {R"("status": "wait", "players": [2])", 0, "Awaiting players"},
      {R"("status": "wait", "players": [2, 3])", 0, "Starting..."},
      {PLAYING, 0, "Playing..."},
      {PLAYING, 6, "Taking out pieces"},
      {PLAYING, 7, "8 pieces left"},
      {R"("status": "", "players": [2, 3], "matchString": "m", "winner": 3)", 7, "Winner!"},
      {R"("status": "", "players": [2, 1001], "matchString": "m", "winner": 1001)", 7, "You Won!"},
      {R"("status": "", "players": [2, 3], "matchString": "m", "winner": 4)", 7, ""},
  };
  for (const auto& [match, piecesOff, label] : cases) {
    // One tree serves all the cases, so each update must also replace whatever label the previous
    // case left.
    tree_->updateTree(*dataOf(R"([{"index": 1, "matches": [{"id": 0, )" + Text(match) + "}]}]"),
                      {{"m", {1, 3, "m", "UserTurn", piecesOff}}});
    EXPECT_EQ(textOf("round1_match0/label"), label);
  }
}

TEST_F(TournamentTreeTest, SeatsPlayersOnTheirSideAndHidesResultsAfterTheOwnLoss) {
  // Match 2 was called off, and a bot goes on.
  const auto data = dataOf(R"([
    {"index": 1, "matches": [
      {"id": 0, "status": "", "players": [2, 1001], "matchString": "a", "winner": 2},
      {"id": 1, "status": "", "players": [3, 4], "matchString": "b", "winner": 4},
      {"id": 2, "status": "", "players": [5, 6], "matchString": "c", "winner": 10},
      {"id": 3, "status": "", "players": [7, 5000000001], "matchString": "d", "winner": 5000000001},
      {"id": 4, "status": "", "players": [8, 9]}]},
    {"index": 2, "matches": [
      {"id": 0, "status": "", "players": [2, 4], "matchString": "e", "winner": 4},
      {"id": 1, "status": "started", "players": [5000000001, 10], "matchString": "f"}]},
    {"index": 3, "matches": [{"id": 0, "status": "", "players": [4]}]}])");
  // Match 4 of round 1 is valid data, being the fifth of five, but an eight-player bracket draws
  // only four there, so the update has to pass over it.
  tree_->updateTree(*data, {{"f", {1, 5000000001, "f", "UserTurn", 0}}});
  clock().wind(2000);

  // User 1001 is listed second but takes seat 0, which is why the loser's state is expected there.
  EXPECT_EQ(stateOf("round1_match0", 0), "#Lost");
  EXPECT_EQ(stateOf("round1_match0", 1), "#Won");
  // Seats follow the feeding matches: 10 came from match 2 and sits in seat 0, 5000000001 from
  // match 3 in seat 1, the reverse of the listed order. The turn names 5000000001, so seat 1 is
  // active.
  EXPECT_EQ(stateOf("round2_match1", 0), "#Inactive");
  EXPECT_EQ(stateOf("round2_match1", 1), "#Active");
  // This match already has winner 4, but the user went out in round 1, so its result and the final
  // stay hidden.
  EXPECT_EQ(textOf("round2_match0/label"), "Starting...");
  EXPECT_EQ(textOf("round3_match0/label"), "");
  EXPECT_EQ(art_.get<Clip>("round2_match1/frame_animation")->label(), "#Shown");
  EXPECT_EQ(art_.get<Clip>("round3_match0/frame_animation")->label(), "#BeforeShow");
}

}  // namespace
}  // namespace bg
