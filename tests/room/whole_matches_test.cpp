/*
 * Plays whole matches between players and a server in one process and checks how they end for both
 * sides. Four tests join a MemoryNetwork and wind a HandClock themselves, while one runs many
 * pairs over TCP on a Loop. The order is the same in each: clock, network, server, then players
 * that are given the server's address. The test then lets time pass until a condition holds or a
 * limit is reached. What is compared afterwards are the stories of the two players, the reason for
 * the end, or the violations that the server noted.
 */
#include "runtime/network/memory_network.h"
#include "runtime/network/real_network.h"
#include "runtime/world/loop.h"
#include "tests/room/player.h"
#include "tests/room/server.h"
#include "tests/support/long_runs.h"
#include "tests/support/quick_clock.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <memory>
#include <vector>

namespace bg {
namespace {

/// The differences between two players' records, and any connection trouble; empty when all is
/// well.
std::string differences(Player& one, Player& other) {
  // Equal stories are not enough: if one player is still there, the match has not ended and counts
  // as different.
  const bool isWell = one.hasLeft() && other.hasLeft() && one.story() == other.story();
  if (isWell) return "";
  // The line break alone makes this text non-empty, so two empty stories also fail the test when a
  // player has not left.
  std::string text = one.story() + "\n" + other.story();
  // Troubles do not fail a test by themselves, since equal stories have returned above; they only
  // help to explain a difference.
  for (const Player* player : {&one, &other}) {
    for (const std::string& trouble : player->troubles()) text += "\n" + trouble;
  }
  return text;
}

const std::uint64_t SEEDS = runSize<std::uint64_t>(2, 100);
// Pairs, not players: 200 pairs are 400 clients.
const std::int32_t PAIRS = runSize(5, 200);
const std::int32_t PATIENCE = runSize(60000, 0);

TEST(WholeMatches, EndAlikeForBothPlayersWhateverHappensToTheirLinks) {
  // One seed feeds the network, the server and the choices below, so the seed in the trace is
  // enough to repeat a failure.
  for (std::uint64_t seed = 1; seed <= SEEDS; ++seed) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    HandClock clock;
    MemoryNetwork network(clock, seed);
    Server server(clock, network.join(), seed);
    Network& oneLink = network.join();
    Network& otherLink = network.join();
    Player one({.clock = clock, .network = oneLink, .userId = 11, .server = server.address()});
    Player other({.clock = clock, .network = otherLink, .userId = 12, .server = server.address()});

    // Five seconds pass before the conditions below apply, so the players start to connect without
    // them.
    clock.wind(5000);
    network.setConditions({.shortest = 1, .longest = 150, .torn = 0.2});
    Random random(seed);
    const auto areDone = [&] { return one.hasLeft() && other.hasLeft(); };
    // At most 200 rounds of 20 to just under 40 seconds each. Running out of rounds is not checked
    // here; differences() reports it, because a player has then not left.
    for (int i = 0; i < 200 && !areDone(); ++i) {
      // A draw of 3 leaves the links alone, so about one round in four passes without a drop.
      switch (random.below(4)) {
        case 0:
          server.dropLinks();
          break;
        case 1:
          oneLink.drop();
          break;
        case 2:
          otherLink.drop();
          break;
        default:
          break;
      }
      clock.windUntil(areDone, 20000 + random.below(20000));
    }
    ASSERT_EQ(differences(one, other), "");
    // Two stories that both stop early would be equal, too, so these parts must occur. Looking
    // into one story is enough, as the two are the same by now.
    for (const char* part : {"match 2", "for 7:100:"}) {
      ASSERT_NE(one.story().find(part), std::string::npos) << part;
    }
  }
}

TEST(WholeMatches, ArePlayedByManyAtOnceOverTcp) {
  QuickClock clock(10);
  Loop loop(clock);
  RealNetwork serverNetwork(loop);
  Server server(clock, serverNetwork, 1);
  // Declared before the players, so the networks outlive them. The pointers keep a network at its
  // address while the vector grows.
  std::vector<std::unique_ptr<RealNetwork>> networks;
  std::vector<std::unique_ptr<Player>> players;
  for (std::int32_t i = 0; i < 2 * PAIRS; ++i) {
    networks.push_back(std::make_unique<RealNetwork>(loop));
    // Two neighbours form a pair: players 6 and 7 both get the match string "3". Twenty players
    // share a room, and as 20 is even, no pair is split between rooms.
    players.push_back(std::make_unique<Player>(Player::Setup{.clock = clock,
                                                             .network = *networks.back(),
                                                             .userId = 100 + i,
                                                             .server = server.address(),
                                                             .room = i / 20,
                                                             .matchString = std::to_string(i / 2),
                                                             .matches = 1,
                                                             .patience = PATIENCE}));
    // On this clock a client soon gives up, so 400 must not connect in the same moment.
    loop.runUntil([] { return false; }, 100);
  }
  const auto haveLeft = [&] {
    return std::all_of(players.begin(), players.end(),
                       [](const auto& player) { return player->hasLeft(); });
  };
  // One hour on the quick clock. The result is not looked at, because a player who is still there
  // shows up as a difference below.
  loop.runUntil(haveLeft, 3600 * 1000);
  for (std::size_t i = 0; i < players.size(); i += 2) {
    EXPECT_EQ(differences(*players[i], *players[i + 1]), "");
  }
}

TEST(WholeMatches, EndAlsoWhenAPlayerStartsTheAppAgain) {
  for (const bool hasBegun : {false, true}) {
    SCOPED_TRACE(hasBegun);
    HandClock clock;
    MemoryNetwork network(clock);
    Server server(clock, network.join(), 1);
    // Joins the network anew with each call, so an app that starts again also gets a new link.
    const auto start = [&](std::int32_t userId) {
      return std::make_unique<Player>(Player::Setup{.clock = clock,
                                                    .network = network.join(),
                                                    .userId = userId,
                                                    .server = server.address(),
                                                    .matches = 1});
    };
    auto one = start(11);
    const auto other = start(12);
    const auto isInGame = [&] {
      // Several players live in this process, so the singleton is looked up inside the world of
      // this one.
      return one->world().run([] { return RoomLogic::SINGLETON()->isConnectedToGame(); });
    };
    EXPECT_TRUE(clock.windUntil([&] { return hasBegun ? other->isPlaying() : isInGame(); }));
    // The old app must be gone before the new one is made. Assigning start(11) directly would
    // build the second player while the first still exists, and user 11 would be there twice.
    one = nullptr;
    one = start(11);
    EXPECT_TRUE(clock.windUntil([&] { return other->hasLeft(); }, 1800 * 1000));
    // A match that had begun is lost with the old app, whereas one that had not is played to its
    // end by the new app.
    EXPECT_EQ(other->lastReason(),
              hasBegun ? EnumMatchOver::DISCONNECTED : EnumMatchOver::NORMAL_FINISH);
  }
}

TEST(WholeMatches, AreWonWithinAMinuteWhenTheOpponentIsGoneForGood) {
  // A silent player loses by the clock, before the server takes the session for lost.
  for (const bool closesTheApp : {true, false}) {
    SCOPED_TRACE(closesTheApp);
    HandClock clock;
    MemoryNetwork network(clock);
    Server server(clock, network.join(), 1);
    auto leaver = std::make_unique<Player>(Player::Setup{
        .clock = clock, .network = network.join(), .userId = 11, .server = server.address()});
    Player winner(
        {.clock = clock, .network = network.join(), .userId = 12, .server = server.address()});
    EXPECT_TRUE(clock.windUntil([&] { return winner.isPlaying(); }));
    clock.wind(20000);
    if (closesTheApp) {
      leaver.reset();
    } else {
      // What follows a lost message is lost, too, and there is no other way to the server.
      network.setConditions({.lost = 1});
      // This chat message is the one that gets lost, so it has to be sent between the two changes
      // of conditions.
      leaver->world().run([] { RoomLogic::SINGLETON()->passEvent(DoSendChat{"Hello?"}); });
      network.setConditions({.refused = 1});
    }
    // The minute from the test's name and one second to spare.
    EXPECT_TRUE(clock.windUntil([&] { return !winner.isPlaying(); }, 61000));
    EXPECT_EQ(winner.lastReason(),
              closesTheApp ? EnumMatchOver::DISCONNECTED : EnumMatchOver::MOVE_TIMEOUT);
  }
}

TEST(WholeMatches, EndWhenTheGamesOfTheTwoDiffer) {
  HandClock clock;
  MemoryNetwork network(clock);
  Server server(clock, network.join(), 1);
  Player one({.clock = clock, .network = network.join(), .userId = 11, .server = server.address()});
  Player other(
      {.clock = clock, .network = network.join(), .userId = 12, .server = server.address()});
  EXPECT_TRUE(clock.windUntil([&] { return one.isPlaying() && other.isPlaying(); }));
  clock.wind(20000);
  // Sets the turn to user 11 in the game of one player alone. The other player's game does not get
  // this change, so the two states differ from here on.
  one.world().run([] {
    const API_DoFinishedCallback answered{"gotStateChanged", 5};
    RoomLogic::SINGLETON()->passEvent(API_Transaction{answered, {API_DoAllSetTurn{11}}});
  });
  EXPECT_TRUE(clock.windUntil([&] { return !one.isPlaying() && !other.isPlaying(); }));
  EXPECT_EQ(other.lastReason(), EnumMatchOver::FOUND_HACKER);
  EXPECT_EQ(server.takeViolations().size(), 1);
}

}  // namespace
}  // namespace bg
