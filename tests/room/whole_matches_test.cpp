#include "localserver/game/room_server.h"
#include "localserver/judge.h"
#include "runtime/network/memory_network.h"
#include "tests/room/player.h"

#include <gtest/gtest.h>

#include <vector>

namespace bg {
namespace {

/// The game server in a world of its own.
class Server {
 public:
  Server(Clock& clock, Network& network, std::uint64_t seed)
      : world_({.clock = clock, .network = &network, .seed = seed}) {
    world_.onError([](const Error& error) { ADD_FAILURE() << "Server: " << error.message(); });
    world_.run([&] {
      game_ = make<GameServer>();
      rooms_ = make<RoomServer>(game_);
    });
  }
  ~Server() {
    world_.run([&] {
      for (const Text& complaint : complaints()) ADD_FAILURE() << complaint;
      rooms_ = nullptr;
      game_ = nullptr;
    });
  }

  std::string address() { return "127.0.0.1:" + std::to_string(game_->port()) + ":socket"; }
  void dropLinks() {
    world_.run([&] { game_->dropLinks(); });
  }

 private:
  World world_;
  Ref<GameServer> game_;
  Ref<RoomServer> rooms_;
};

TEST(WholeMatches, EndAlikeForBothPlayersWhateverHappensToTheirLinks) {
#ifdef NDEBUG
  constexpr std::uint64_t SEEDS = 100;
#else
  constexpr std::uint64_t SEEDS = 2;
#endif
  for (std::uint64_t seed = 1; seed <= SEEDS; ++seed) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    HandClock clock;
    MemoryNetwork network(clock, seed);
    Server server(clock, network.join(), seed);
    Network& oneLink = network.join();
    Network& otherLink = network.join();
    Player one({.clock = clock, .network = oneLink, .userId = 11, .server = server.address()});
    Player other({.clock = clock, .network = otherLink, .userId = 12, .server = server.address()});

    clock.wind(5000);
    network.setWeather({.shortest = 1, .longest = 150, .torn = 0.2});
    Random random(seed);
    const auto areDone = [&] { return one.hasLeft() && other.hasLeft(); };
    for (int i = 0; i < 200 && !areDone(); ++i) {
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
    EXPECT_TRUE(areDone());
    EXPECT_EQ(one.story(), other.story());
    EXPECT_NE(one.story().find("match 2"), std::string::npos);
    if (::testing::Test::HasFailure()) {
      for (const std::string& trouble : one.troubles()) std::cerr << "one: " << trouble << "\n";
      for (const std::string& trouble : other.troubles()) std::cerr << "other: " << trouble << "\n";
      std::cerr << one.story() << "\n" << other.story() << "\n";
      return;
    }
  }
}

}  // namespace
}  // namespace bg
