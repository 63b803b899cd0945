/*
 * Follows the start of a game from PlayBoard::play through getRoom and getCoins to the loading of
 * the board file. The service answers or fails when a test says so, and the clock is wound to
 * reach retries and time limits. The two failure events are collected in raised_, so an empty list
 * means that play has neither run out of coins nor given up.
 */
#include "lobby/start/play_board.h"

#include "app/app.h"
#include "app/loaders/x_loader.h"
#include "config/locations/level.h"
#include "lobby/start/setup.h"
#include "tests/support/view_test.h"
#include "tests/support/web_files.h"

#include <algorithm>

namespace bg {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class PlayBoardTest : public ViewTest {
 protected:
  PlayBoardTest() {
    loadSession();
    for (const char* type : {AppEvent::PLAY_BOARD_NO_COINS, AppEvent::PLAY_BOARD_FAILED}) {
      App::addEventListener(type, {service_, [this, type] { raised_.emplace_back(type); }});
    }
  }

  /// At the first location, whose minimum bet is 100.
  void play() {
    Level::locations->currentLevel = Level::getFirst();
    PlayBoard::getInstance()->play(Level::getFirst(), screenPopups_);
  }
  void answerRoom() { service_->answer("getRoom", R"({"room": {"room_id": 1, "cur_users": 7}})"); }
  void answerCoins(std::int32_t wallet) {
    service_->answer("getCoins", R"({"reserved": 50, "wallet": )" + std::to_string(wallet) + "}");
  }

  std::vector<std::string> raised_;
};

TEST_F(PlayBoardTest, GoesOnWithExactlyTheMinimumBet) {
  play();
  answerRoom();
  // Of the wallet, 50 are reserved: 149 leaves 99, one short of the bet of 100, while 150 leaves
  // exactly 100.
  answerCoins(149);
  EXPECT_THAT(raised_, ElementsAre("PlayBoardNoCoins"));
  EXPECT_FALSE(sees("Please wait"));

  play();
  answerRoom();
  answerCoins(150);
  EXPECT_TRUE(sees("Loading Board..."));
  EXPECT_EQ(raised_.size(), 1);
}

TEST_F(PlayBoardTest, AsksForTheRoomAgainFiveSecondsAfterEachFailure) {
  play();
  for (const std::size_t made : {1u, 2u}) {
    service_->fail("getRoom");
    clock().wind(4900);
    // At 4.9 s no new request has gone out; the next 200 ms pass the five seconds.
    EXPECT_EQ(service_->count("getRoom"), made);
    clock().wind(200);
  }
  answerRoom();
  EXPECT_EQ(Level::getFirst()->room->cur_users, 7);
  EXPECT_EQ(service_->count("getCoins"), 1);
}

TEST_F(PlayBoardTest, GoesOnWithTheKnownRoomAfterThreeFailures) {
  play();
  for (int i = 0; i < 3; ++i) {
    service_->fail("getRoom");
    clock().wind(5100);
  }
  EXPECT_EQ(expectReport(), "failed to get room");
  // The third failure is reported and not followed by a fourth request; the balance is asked for
  // with the room already known.
  EXPECT_EQ(service_->count("getRoom"), 3);
  EXPECT_EQ(service_->count("getCoins"), 1);
}

TEST_F(PlayBoardTest, KeepsTheKnownRoomWhenTheAnswerNamesNone) {
  play();
  service_->answer("getRoom", "{}");
  EXPECT_EQ(service_->count("getCoins"), 1);
  EXPECT_EQ(Level::getFirst()->room->room_id, 1);
}

TEST_F(PlayBoardTest, GivesUpOnABalanceThatNeverComesAndIgnoresItLater) {
  play();
  answerRoom();
  clock().wind(15100);
  EXPECT_THAT(raised_, ElementsAre("PlayBoardFailed"));
  // Plenty of coins, but the attempt has ended, so no popup may come back.
  answerCoins(5000);
  EXPECT_FALSE(screenPopups_->isShowing());
}

TEST_F(PlayBoardTest, WaitsForTheBoardAsLongAsDataArrives) {
  const auto host = make<WebFiles>();
  host->files["/board"] = bytesOf("broken");
  Level::getFirst()->boardUrl = host->url("/board");
  network().slowDown(world(), 10000);
  for (int i = 0; i < 9; ++i) make<XLoader>()->load(host->url("/icon"));  // must not hold it up
  play();
  answerRoom();
  answerCoins(5000);
  clock().wind(12000);
  EXPECT_EQ(std::ranges::count(host->asked, "/board nocache"), 1);  // the second try
  // Makes 19 seconds in total, longer than the wait that fails below when nothing arrives.
  clock().wind(7000);
  EXPECT_THAT(raised_, IsEmpty());

  // Nothing gets through now, so play gives up between 14.5 and 15.5 s.
  network().setConditions({.lost = 1});
  play();
  answerRoom();
  answerCoins(5000);
  clock().wind(14500);
  EXPECT_TRUE(sees("Loading Board..."));
  clock().wind(1000);
  EXPECT_THAT(raised_, ElementsAre("PlayBoardFailed"));
  EXPECT_FALSE(screenPopups_->isShowing());
  clock().wind(300000);  // no late error
}

TEST_F(PlayBoardTest, AResetCancelsWhatIsPending) {
  play();
  answerRoom();
  MatchStartSetup::reset();
  // Would raise PlayBoardNoCoins if the balance were still awaited, just as the 20 seconds would
  // raise PlayBoardFailed.
  answerCoins(0);
  clock().wind(20000);
  EXPECT_THAT(raised_, IsEmpty());
}

}  // namespace
}  // namespace bg
