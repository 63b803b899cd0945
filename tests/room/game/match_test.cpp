/*
 * Plays whole matches between two clients, each in a World of its own, and checks that both end
 * with the same record. Match acts as the server: a player's own store goes out to both clients at
 * once, while other messages queue per seat until both have sent one, and such a pair must be
 * equal before it is carried out. Each Client hears the results after its own latency, and winding
 * the shared HandClock drives it all.
 */
#include "config/static_config.h"
#include "protocol/requests.h"
#include "room/game/game_main.h"
#include "room/game/static_graphics.h"
#include "tests/room/game/random_player.h"

#include <gtest/gtest.h>

#include <deque>
#include <functional>

namespace bg {
namespace {

/// One player's app, as far as a match needs it. What the server says arrives after a while.
class Client final : public Object, public Channel, public RoomDisplay {
 public:
  Client(std::int32_t userId, std::int32_t latency,
         const std::function<void(std::int32_t, const Record&)>& server)
      : userId_(userId), latency_(latency), server_(server) {
    StaticConfig->config = make<AppConfig>();
    StaticConfig->config->extra_args.user_id = userId;
    StaticConfig->config->league_stage_id = "7";
    StaticConfig->loaded();
    gameMain = make<GameMain>(this, this);
    game = make<RandomPlayer>();
    game->send(API_DoRegisterOnServer{});
  }

  // A client's latency is constant, so it hears messages in the order they were told, though the
  // other client hears them at another time.
  void hear(const Record& message) {
    World& world = World::current();
    world.clock().wakeAt(world.clock().now() + latency_, world, [this, message] {
      gameMain->gotServerCallback(message);
      passToRoomGraphics(message);
    });
  }

  void send(const Record& message) override { server_(userId_, message); }
  std::int32_t passDisplayMessage(EnumMessage, const Record&) override { return 1; }
  void closeMessage(std::int32_t) override {}
  void closeAllMessages() override {}
  void passToRoomGraphics(const Record& event) override {
    if (event.is<GotMatchOverAnimationsFinished>()) ++matchesShown;
  }

  Ref<GameMain> gameMain;
  Ref<RandomPlayer> game;
  std::int32_t matchesShown = 0;

 private:
  std::int32_t userId_;
  std::int32_t latency_;
  std::function<void(std::int32_t, const Record&)> server_;
};

/// Orders what two clients store and carries out once what both have answered alike.
class Match {
 public:
  explicit Match(std::uint64_t seed) : random_(seed) {
    for (std::size_t i = 0; i < 2; ++i) {
      Seat& seat = seats_[i];
      seat.world = std::make_unique<World>(World::Setup{.clock = clock_, .seed = seed + i});
      seat.world->onError([](const Error& error) { ADD_FAILURE() << error.message(); });
      seat.world->run([&] {
        seat.client = make<Client>(
            IDS[i], 30 + 50 * static_cast<std::int32_t>(i),
            [this](std::int32_t userId, const Record& message) { got(userId, message); });
      });
    }
  }
  // Both parts are reset and the client released inside the World they were made in, before that
  // World itself goes.
  ~Match() {
    for (Seat& seat : seats_) {
      seat.world->run([&] {
        seat.client->game->iOS_Reset();
        seat.client->gameMain->iOS_Reset();
        seat.client = nullptr;
      });
    }
  }

  void play() {
    const Do_agree_new_match offer{.players_user_id = IDS, .seconds_per_move = 30};
    for (Seat& seat : seats_) seat.world->run([&] { seat.client->gameMain->doSendOffer(offer); });
    // Counts over the whole life of the clients, as matchesShown does, so the second call waits
    // for the second match to be shown.
    const std::int32_t matches = ++matches_;
    const auto isOver = [&] {
      return seats_[0].client->matchesShown == matches && seats_[1].client->matchesShown == matches;
    };
    // Allows an hour of simulated time. The extra second lets messages still under way arrive, as
    // the longer latency is 30 + 50 = 80 ms.
    EXPECT_TRUE(clock_.windUntil(isOver, 3600 * 1000));
    clock_.wind(1000);
  }

  const Client& client(std::size_t i) const { return *seats_[i].client; }
  // Asks inside the seat's World, so that the answer is that of this seat's client.
  bool isGameInProgress(std::size_t i) {
    return seats_[i].world->run([] { return StaticGraphics->isGameInProgress(); });
  }

 private:
  static inline const List<std::int32_t> IDS{11, 12};

  struct Seat {
    std::unique_ptr<World> world;
    Ref<Client> client;
    std::deque<Record> answers;
  };

  void got(std::int32_t userId, const Record& message) {
    if (message.is<API_DoStoreState>()) {
      change(message.as<API_DoStoreState>().userEntries, userId);
    } else {
      seats_[userId == IDS[0] ? 0 : 1].answers.push_back(message);
      while (!seats_[0].answers.empty() && !seats_[1].answers.empty()) carryOut();
    }
  }

  void carryOut() {
    const Record answer = seats_[0].answers.front();
    const Record other = seats_[1].answers.front();
    // Both answers are removed before they are compared: a failed ASSERT_EQ only leaves this
    // method, and the loop in got would then meet the same pair again without end.
    for (Seat& seat : seats_) seat.answers.pop_front();
    ASSERT_EQ(QDRJSON::stringify(answer), QDRJSON::stringify(other));
    if (answer.is<Do_agree_on>()) return startMatch();
    const auto& transaction = answer.as<API_Transaction>();
    const auto& callback = transaction.callback.as<API_DoFinishedCallback>();
    // Once both clients have answered a change it counts as verified, which is told under the
    // change's own number and before the requests that came with the answer.
    if (callback.callbackName == "gotStateChanged") {
      tell(Got_state_change_verified{callback.msgNum});
    }
    for (const Record& request : transaction.messages) carryOut(request);
  }

  // Requests without a branch here, such as API_DoAllSetTurn, have no effect. What both clients
  // asked for is stored under user -1, who is neither of the players.
  void carryOut(const Record& request) {
    if (request.is<API_DoAllRequestRandomState>()) {
      change({{request.as<API_DoAllRequestRandomState>().key, random_.below(1 << 30)}}, -1);
    } else if (request.is<API_DoAllStoreState>()) {
      change(request.as<API_DoAllStoreState>().userEntries, -1);
    } else if (request.is<API_DoAllEndMatch>()) {
      List<ContainerMatchOver> finished = List<ContainerMatchOver>::make();
      for (const auto& player : request.as<API_DoAllEndMatch>().finishedPlayers) {
        finished.add({.playerId = player.playerId, .reason = EnumMatchOver::NORMAL_FINISH});
      }
      tell(Got_match_over_info{.msgNum = ++msgNum_, .finishedPlayers = finished});
    }
  }

  void startMatch() {
    const List<Got_stored_user_data> players{{IDS[0], List<StringEntry>::make()},
                                             {IDS[1], List<StringEntry>::make()}};
    tell(Got_new_match{.seconds_per_move = 30,
                       .allPlayers = players,
                       .startedMsg = API_GotMatchStarted{++msgNum_, IDS, List<std::int32_t>::make(),
                                                         List<ServerEntry>::make()}});
  }

  // Takes one message number however many entries there are. The user id goes into each entry, and
  // by it RandomPlayer tells its own moves from the opponent's.
  void change(const List<UserEntry>& entries, std::int32_t userId) {
    List<ServerEntry> stored = List<ServerEntry>::make();
    for (const UserEntry& entry : entries) {
      stored.add({entry.key, entry.value, userId, {}, static_cast<std::int32_t>(clock_.now())});
    }
    tell(API_GotStateChanged{++msgNum_, stored});
  }

  void tell(const Record& message) {
    for (Seat& seat : seats_) seat.world->run([&] { seat.client->hear(message); });
  }

  // Declared before seats_ and so destroyed after the worlds that were set up with it.
  HandClock clock_;
  Random random_;
  std::int32_t msgNum_ = 0;
  std::int32_t matches_ = 0;
  Seat seats_[2];
};

#ifdef NDEBUG
constexpr std::uint64_t SEEDS = 100;
#else
constexpr std::uint64_t SEEDS = 3;
#endif

TEST(RandomMatches, EndAlikeInBothClients) {
  for (std::uint64_t seed = 1; seed <= SEEDS; ++seed) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    Match match(seed);
    match.play();
    // The second match runs on the same clients, so leftovers of the first would show.
    // RandomPlayer gives the first move to the other player this time.
    match.play();
    EXPECT_EQ(match.client(0).game->record(), match.client(1).game->record());
    for (const std::size_t i : {0, 1}) {
      EXPECT_FALSE(match.client(i).game->isGameInProgress());
      EXPECT_FALSE(match.isGameInProgress(i));
    }
    // Ends at the first seed that fails, which the trace names.
    if (::testing::Test::HasFailure()) return;
  }
}

}  // namespace
}  // namespace bg
