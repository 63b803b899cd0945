/*
 * Plays matches in which one app, the cheat, sends entries, offers and chat lines past its own
 * buttons, and checks that the victim's game, stake, coins and way to the next match hold. The
 * first player that playersInMatch returns is on turn, so the order of the names in each binding
 * decides who starts. Code given to run acts in that app's world, where BGGame::INSTANCE and
 * RoomLogic::SINGLETON are that app's own. Messages are delayed, so the checks come after settle,
 * a wound clock or a wait.
 */
#include "config/static_config.h"
#include "connection/scheduler.h"
#include "framework/timers/my_timeout.h"
#include "match/controller/bg_game.h"
#include "match/controller/entry_event.h"
#include "model/match/game.h"
#include "popups/game_screen.h"
#include "protocol/requests.h"
#include "room/client/room_logic.h"
#include "room/referee/turn_trial.h"
#include "rules/back_gammon_board.h"
#include "tests/flows/match_flow_test.h"

namespace bg {
namespace {

/// A chat line that just fits a request. It is full of broken letters, and the server cannot pass
/// it on once it has mended them.
List<Value> noise() {
  // The seed is fixed, so the line has the same bytes in each run and its size stays just within
  // the limit.
  Random random(1);
  List<Value> line{0};
  for (int part = 0; part < 3; ++part) {
    // The byte 0xFF is never valid in UTF-8. The three parts make 570,000 bytes, about half of
    // them broken. If a broken byte is mended to U+FFFD, which takes three bytes, the text grows
    // to about 1,140,000 bytes, which is how a line that fits on the way in can be too long on the
    // way out.
    std::string text(190'000, '\xFF');
    for (char& letter : text) {
      if (random.below(2) == 0) letter = static_cast<char>(' ' + random.below(90));
    }
    line.add(Text(text));
  }
  return line;
}

class Cheating : public MatchFlowTest {
 protected:
  /// An offer of twice the stake.
  static Do_agree_on_stakes raiseOf(TestApp& cheat, TestApp& victim) {
    const Stake raised = cheat.run([] { return Stake::createStakeFromTokens(200); });
    return {{{userIdOf(cheat), raised}, {userIdOf(victim), raised}}};
  }
  /// Stores an entry that no button would, and agrees to the stake that it would lead to.
  void forge(TestApp& cheat, TestApp& victim, const Text& key, const Value& value) {
    SCOPED_TRACE(key);
    // Messages of an earlier step that are still on their way would otherwise change the victim's
    // game between the two snapshots.
    settle();
    // raiseOf enters the cheat's world by itself, so it is called ahead of the run below and not
    // inside it.
    const Do_agree_on_stakes stakes = raiseOf(cheat, victim);
    // One tuple of whether the match runs, whose turn it is and how many moves were made, so that
    // a single comparison catches a change in any of them.
    const auto victimsTurn = [&] {
      return victim.run([] {
        const Ref<BGGame> game = BGGame::INSTANCE();
        return std::tuple(game->isGameInProgress, game->isMyTurn(),
                          game->getLogic()->currMoveNum());
      });
    };
    const auto before = victimsTurn();
    // The entry and the matching agreement leave in one run, with no time between them, as they
    // would if the raise were genuine.
    cheat.run([&] {
      BGGame::INSTANCE()->doStore(key, value);
      RoomLogic::SINGLETON()->doSendOffer(stakes);
    });
    // Without this wait the checks would pass simply because the entry had not yet arrived.
    settle();
    EXPECT_EQ(victimsTurn(), before);
    EXPECT_EQ(victim.run([] { return GameScreen::current()->currentBet(); }), 100);
    EXPECT_EQ(coinsOf(victim).reserved, 100);
  }
};

TEST_F(Cheating, NeitherRaisesTheOthersStakeNorEndsTheMatch) {
  const auto [victim, cheat] = playersInMatch();
  // The turn is drawn from the cheat's own game logic while the victim is on turn, so what is
  // wrong with it is the sender.
  const Value victimsMove =
      cheat.run([] { return TurnTrial::randomTurn(*BGGame::INSTANCE()->getLogic()); });
  const std::pair<const char*, Value> outOfTurn[] = {
      {"move", victimsMove}, {"offerDouble", 2}, {"offerDouble_bot", 2},      {"double", 2},
      {"winType", 3},        {"bet", 200},       {"botLose", "matchTimeout"}, {"seed", 1}};
  for (const auto& [key, value] : outOfTurn) forge(cheat, victim, key, value);

  // The turn passes to the cheat, who may now offer a double. The values 1 and 3 still have to be
  // refused, as the true offer is 2.
  victim.command("turn");
  for (const std::int32_t value : {1, 3}) forge(cheat, victim, "offerDouble", value);
  cheat.tap("game.doubleBtn");
  victim.see("doublePopup.doubleBtn");
  // The cheat's offer is open on the victim's screen, so these are answers that belong to the
  // victim, sent by the one who made the offer.
  const std::pair<const char*, Value> ownOffer[] = {
      {"double", 2}, {"double_bot", 2}, {"beaver", 4}, {"reject", "rejectDouble"}};
  for (const auto& [key, value] : ownOffer) forge(cheat, victim, key, value);
  // No notice of a raise that is offered and withdrawn covers the answer.
  cheat.run([stakes = raiseOf(cheat, victim)] {
    // The offer and its withdrawal go out back to back, so the victim's app gets both within a
    // short time while the popup is open.
    RoomLogic::SINGLETON()->doSendOffer(stakes);
    RoomLogic::SINGLETON()->chatChannel()->send(Do_clear_agreement{});
  });
  clock().wind(1000);
  EXPECT_TRUE(victim.canTap("doublePopup.doubleBtn"));
}

TEST_F(Cheating, CannotAnswerWithMoreThanWasOffered) {
  const auto [cheat, victim] = playersInMatch();
  cheat.command("turn");
  victim.tap("game.doubleBtn");
  cheat.see("doublePopup.doubleBtn");
  // An offer of 2 is open and the cheat is the one to answer. The kinds of answer are right for
  // him, but 16 stands where 2 belongs, and 64 where the test above has 4.
  forge(cheat, victim, "double", 16);
  forge(cheat, victim, "beaver", 64);
}

TEST_F(Cheating, CannotKeepTheOtherFromPlaying) {
  const auto [victim, cheat] = playersInMatch();
  const std::vector<Value> manyTimes(8000, userIdOf(victim));
  const struct {
    const char* name;
    Record request;
    // How often the request is sent in one go. Entries that leave it out are sent once; the list
    // of 8000 ids goes out 5 times, which makes 40,000 ids.
    int count = 1;
  } tricks[] = {
      {"data that no client stores", Do_store_channel_data{"x", true}},
      {"an entry without a key", API_DoStoreState{{{nullptr, 1}}}},
      {"a chat line too long to be passed on", Do_chat{.chat_line = noise()}},
      {"a chat line that no message can hold",
       Do_chat{.chat_line = Dict{{"__CLASS_NAME__", "Date"}, {"millis", 5}}}},
      {"a chat line to the same player over and over", Do_chat{List<Value>(manyTimes), ""}, 5},
      {"a flood of entries", API_DoStoreState{{{"x", 1}}}, 6000},
  };
  // Read while the stake is already reserved, so a higher wallet at the end means that the victim
  // has won.
  const std::int32_t wallet = coinsOf(victim).wallet;
  const auto send = [](const Record& request) {
    RoomLogic::SINGLETON()->chatChannel()->send(request);
  };
  for (const auto& trick : tricks) {
    SCOPED_TRACE(trick.name);
    cheat.run([&] {
      for (int i = 0; i < trick.count; ++i) send(trick.request);
    });
    // After each trick both players make one turn. This shows that the match still works, and
    // gives the turn back to the victim, so that each trick starts from the same state.
    clock().wind(500);
    victim.command("turn");
    ASSERT_EQ(nextToAct({victim, cheat}), &cheat);
    cheat.command("turn");
    ASSERT_EQ(nextToAct({victim, cheat}), &victim);
  }

  MyInterval chatter("chatter");
  const auto chat = [&] {
    Scheduler::iOS_Reset();  // the cheat does not wait for the end of a burst
    send(Do_chat{.chat_line = ""});
  };
  cheat.run([&] { chatter.start({BGGame::INSTANCE(), chat}, 20); });
  // The victim moves and the cheat then only chats. His steady messages must not count as play, so
  // the match has to end within 120 seconds of the wound clock.
  victim.command("turn");
  victim.until([] { return !BGGame::INSTANCE()->isGameInProgress; }, 120'000);
  EXPECT_GT(coinsOf(victim).wallet, wallet);
  // The callback refers to locals of this test, so the interval is stopped, in the world that
  // started it, before they go out of scope.
  cheat.run([&] { chatter.clear(); });
  // The tricks may count as protocol violations. Taking them here keeps TearDown from failing the
  // test for them.
  takeViolations();
}

/// Otherwise the other's game would load the address, such as an order of the server.
TEST_F(Cheating, UnderAnotherNameAndPictureChangesNothing) {
  TestApp& victim = regularInLobby();
  TestApp& cheat = regularInLobby();
  const Text order = "/timeout?user=" + std::to_string(userIdOf(victim));
  cheat.run([&] {
    XML_params& own = StaticConfig->my_user->params;
    own.name = "The house";
    // Keeps the part of the address before "/client" and puts the order behind it, so for user
    // 1001 the picture ends in "/timeout?user=1001" on the same server.
    own.avatar_url = own.avatar_url.substr(0, own.avatar_url.find("/client")) + order;
  });
  // Both have to seek before either is waited for, since they are to be each other's opponents.
  for (TestApp* app : {&victim, &cheat}) seekMatch(*app);
  for (TestApp* app : {&victim, &cheat}) waitForMatch(*app);
  clock().wind(1000);
  // The victim reads a name made from the cheat's user id, not "The house".
  EXPECT_TRUE(victim.sees("Guest " + std::to_string(userIdOf(cheat))));
  EXPECT_NE(nextToAct({victim, cheat}), nullptr);
}

/// The winner, who reads "Opponent left", may be away or at double or nothing by then.
TEST_F(Cheating, CannotAcceptARematchAfterSeemingToLeave) {
  const auto [winner, cheat] = playersInMatch();
  cheat.run([] { RoomLogic::SINGLETON()->doChooseToLose(); });
  winner.tap("endGamePopup.rematchBtn");
  cheat.see("rematch_bubble");
  // The notice is handed straight to the winner's room logic, so the cheat seems to have left
  // although he is still connected and can send.
  winner.run([id = userIdOf(cheat)] {  // as one of his two connections ends
    RoomLogic::SINGLETON()->passToRoomGraphics(Got_user_disconnected{.user_id = id});
  });
  winner.see("Opponent left");
  settle();
  cheat.run([] {
    // Sends the agreement to a new match directly, with the players and the time per move of the
    // match that has just ended.
    RoomLogic::SINGLETON()->doSendOffer(Do_agree_new_match{.shuffle_player_ids = true,
                                                           .players_user_id = Game->playerIds,
                                                           .seconds_per_move = Game->secondsPerMove,
                                                           .oldBoardGameName = ""});
  });
  clock().wind(1000);
  EXPECT_FALSE(winner.run([] { return GameScreen::current()->isGameInProgress(); }));
}

/// The other's game would send the description on in each profile, which the server then refuses.
TEST_F(Cheating, WithALongNameForTheCoinsBarsNoLaterMatch) {
  const auto [victim, cheat] = playersInMatch();
  cheat.run([] { RoomLogic::SINGLETON()->doChooseToLose(); });
  victim.see("endGamePopup.playAgainBtn");
  cheat.run([] {
    // The prefix has 18 characters, so the whole description has 49,418.
    const Text name = "isToken=true&name=" + std::string(49'400, 'x');
    const StakeData coins{{{Stake::default_league_stage_id(), 1, name}}};
    RoomLogic::SINGLETON()->chatChannel()->send(Do_chat{.chat_line = List<Value>{0, coins}});
  });
  clock().wind(1000);
  victim.tap("endGamePopup.playAgainBtn");
  waitForMatch(victim);
}

TEST_F(Cheating, WithAnIllegalMoveLosesTheMatch) {
  for (const bool answers : {true, false}) {
    SCOPED_TRACE(answers ? "which the cheat's game answers" : "whose answer is withheld");
    const auto [cheat, victim] = playersInMatch();
    const std::int32_t wallet = coinsOf(victim).wallet;
    cheat.run([&] {
      const Ref<BGGame> game = BGGame::INSTANCE();
      // The listener starts an animation that nothing ends, which keeps the cheat's game from
      // answering the move. It captures a plain pointer, so the closure holds no Ref to the game
      // it is registered with.
      const auto withhold = [game = game.get()](const EntryEvent& entry) {
        if (entry.key == MatchKey::MOVE) game->animationStarted("endless");
      };
      // Registered before the move is stored, or the acceptance could pass unheard.
      if (!answers) game->listen(EntryEvent::ACCEPTED, {game, withhold});
      game->doStore("move", List<Value>{2, 27});
    });
    // Both games check the move, so each is expected to report it. An unexpected report would fail
    // the test.
    for (TestApp* app : {&victim, &cheat}) app->expectReport("the rules do not allow");
    victim.until([] { return !BGGame::INSTANCE()->isGameInProgress; }, 90'000);
    victim.see("endGamePopup.closeBtn");
    EXPECT_FALSE(victim.sees("Oops"));
    // The stake of 100 was already reserved when the wallet was read, and the win adds the cheat's
    // 100.
    EXPECT_EQ(coinsOf(victim).wallet, wallet + 100);
  }
}

}  // namespace
}  // namespace bg
