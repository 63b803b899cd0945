/*
 * Plays a whole match against the bot over a local test server: RoomLogic enters the room, takes a
 * table and sends an offer, while QuickWin acts as the game. QuickWin moves the match along by
 * answering callbacks: it asks for a random seed, then sets the turn and stores state, then ends
 * the match.
 */
#include "framework/errors/error_handler.h"
#include "protocol/requests.h"
#include "room/client/room_logic.h"
#include "room/game/client_game_api.h"
#include "runtime/display/stage.h"
#include "tests/room/server.h"
#include "tests/support/report_test.h"

namespace bg {
namespace {

constexpr std::int32_t PLAYER = 11;

/// Gives the bot the first turn, and claims a win without a move.
class QuickWin final : public ClientGameAPI {
 public:
  QuickWin() : ClientGameAPI(&World::current().stage()) {}

  void gotMatchStarted(const API_GotMatchStarted& match) override {
    EXPECT_EQ(match.allPlayerIds.items(), std::vector{PLAYER});
    send(API_DoAllRequestRandomState{"seed"});
  }
  void gotStateChanged(const API_GotStateChanged& change) override {
    const List<ServerEntry>& entries = change.serverEntries;
    // Two state changes are expected: the first carries the seed requested above, the second the
    // entries stored in answer to it.
    if (entries.first().key == Value("seed")) {
      send(API_DoAllSetTurn{-1, 60000});
      send(API_DoAllStoreState{{{"boardState", 1}, {"opService", 2, true}}});
    } else {
      EXPECT_EQ(entries[0].value, Value(1));
      // opService was stored as 2 with its third field true, and arrives without its value.
      EXPECT_TRUE(entries[1].value.isNull());
      send(API_DoAllEndMatch{{{PLAYER, 100, 100}}});
    }
  }
  void gotMatchEnded(const API_GotMatchEnded&) override { hasEnded = true; }

  bool hasEnded = false;
};

class BotMatchTest : public ReportTest {};

TEST_F(BotMatchTest, IsPlayedAtATableOfOnesOwn) {
  Server server(clock(), network().join(), 1);
  RoomLogic::initStatic(Dict::make(), "http://127.0.0.1/backgammon", &world().stage());
  const Ref<RoomLogic> room = RoomLogic::createRoomLogic(
      Dict{{"config", Dict{{"extra_args", Dict{{"user_id", PLAYER}}}, {"league_stage_id", "7"}}}});
  room->doEnterGame(nullptr);
  const auto game = make<QuickWin>();
  game->send(API_DoRegisterOnServer{});

  const auto place = make<XML_room>();
  place->all_java_ips = server.address();
  // The offer names the player alone, so no other person has to agree.
  const Do_agree_new_match offer{.players_user_id = {PLAYER}, .seconds_per_move = 30};
  const std::function<void()> steps[] = {
      [&] { room->doEnterRoom(place); },
      [&] { room->doEnterGame(make<XML_FromTable>()); },
      [&] { room->doSendOffer(offer); },
  };
  for (const auto& step : steps) {
    ErrorHandler::catchErrors("step", step);
    // Winding the clock after a step lets its network traffic and timers run before the next step
    // builds on them.
    clock().wind(2000);
  }
  EXPECT_TRUE(game->hasEnded);
  EXPECT_EQ(server.takeViolations().size(), 1);
  game->iOS_Reset();
  room->iOS_Reset();
}

}  // namespace
}  // namespace bg
