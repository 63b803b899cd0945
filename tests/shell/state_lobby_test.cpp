/*
 * Plays through the lobby with a scripted service: a session is loaded, the lobby opened and the
 * balance answered, then locations are tapped and the requests for a match are counted. Many cases
 * are about order, since answers, level-ups and new lists of locations can arrive while a match
 * start or a popup is still under way. The later tests repeat the parts that differ on the web,
 * where a scripted page stands behind the JavaScript calls.
 */
#include "shell/state_lobby.h"

#include "app/app.h"
#include "app/edition/environment.h"
#include "app/screens/screens.h"
#include "framework/t.h"
#include "lobby/carousel/lobby_locations.h"
#include "lobby/carousel/tournament_location_icon.h"
#include "model/player/my_xp.h"
#include "popups/coins/zero_coins_popup.h"
#include "popups/entry/popups_model.h"
#include "runtime/art/art.h"
#include "runtime/input/input.h"
#include "shell/location_updates.h"
#include "tests/support/scripted_page.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

using ::testing::ElementsAre;

class Lobby : public ViewTest {
 protected:
  explicit Lobby(const TestDevice& device = PHONE) : ViewTest(device) {
    Screens::add({Screens::LOBBY, "", [] { return make<StateLobby>(); }});
    Screens::add({Screens::SINGLE, Screens::GAME, [] { return make<StateBase>(); }});
  }
  // The balance is answered after the lobby has opened, so a test begins with the coins already
  // known.
  void enter(const SessionOptions& options = {}) {
    loadSession(options);
    Screens::setState(Screens::LOBBY);
    answerBalance(options.coins);
  }
  // Answers a getCoins request. A test that changes the balance on its own calls getCoins first.
  void answerBalance(std::int32_t coins) {
    service_->answer("getCoins", R"({"reserved": 0, "wallet": )" + std::to_string(coins) + "}");
  }
  /// The location of the latest match start; 0 when there was none.
  std::int32_t started() const {
    if (service_->count("getRoom") == 0) return 0;
    return service_->last("getRoom")["locationId"].as<std::int32_t>();
  }
  // Sends a message as if it came from the server, without any request before it.
  void raise(const char* type, const Text& json) {
    service_->dispatch(BGLoaderEvent(type, parseJson(json)));
  }
  /// The server replaces all locations by these.
  void push(const std::vector<std::int32_t>& ids) {
    auto locations = List<Value>::make();
    for (const std::int32_t id : ids) {
      locations.add(
          Dict{{"room_id", 1}, {"min_bet", 100}, {"level_name", "New"}, {"level_id", id}});
    }
    const Dict rooms{{"rooms", List<Value>{Dict{{"room_id", 1}}}}};
    service_->dispatch(
        BGLoaderEvent(BGLoaderEvent::LOCATIONS_LOADED, Dict{{"r", rooms}, {"l", locations}}));
  }
  // The ids in the order of the carousel, which shows what is hidden as well as what is offered.
  static std::vector<std::int32_t> shownIds() {
    std::vector<std::int32_t> ids;
    for (const auto& icon : StateLobby::current()->locations()->icons()) {
      ids.push_back(icon->levelId());
    }
    return ids;
  }
};

TEST_F(Lobby, OpensOnTheHighestAffordableLocationAndHidesTheOutgrownOne) {
  enter({.coins = 5000, .level = 20});
  EXPECT_THAT(shownIds(), ElementsAre(2, 3, 4, 5, 6));
  EXPECT_TRUE(sees("$5,000") && sees("location_5/highlight") && canTap("location_5"));

  service_->getCoins(1001);
  // With 499 coins location 5 is out of reach, and the highlight moves down to location 2 without
  // entering the lobby again.
  answerBalance(499);
  EXPECT_TRUE(sees("$499") && sees("location_2/highlight"));
  EXPECT_FALSE(sees("location_5/highlight"));
}

TEST_F(Lobby, AfterAMatchWithAFriendOrATournamentItShowsTheHighestAffordableLocation) {
  enter({.coins = 5000, .level = 20});
  const std::tuple<Ref<Level>, std::int32_t, const char*> cases[] = {
      {StaticConfig->config->tournamentLocations()[0], 90000, "location_6"},
      {Level::getInviteLevel(), 300, "location_2"}};
  for (const auto& [last, coins, highest] : cases) {
    service_->getCoins(1001);
    answerBalance(coins);
    // Neither a tournament nor the invite level is in the carousel, so the lobby cannot simply
    // return to the last location and has to choose one by the coins.
    Level::locations->currentLevel = last;
    Screens::setState(Screens::LOBBY);
    EXPECT_TRUE(canTap(highest)) << highest;
  }
}

TEST_F(Lobby, ALockedLocationNamesItsLevelWhilePressedAndStartsNothing) {
  enter();
  // Held down without a release, because the hint shows only for as long as the finger stays.
  Input::current().press({480, 200});
  EXPECT_TRUE(sees("Unlocks at\nlevel 2"));
  EXPECT_FALSE(sees("unlockPopup.buyBtn"));
  Input::current().release({480, 200});
  EXPECT_TRUE(sees("location_2/lock"));
  EXPECT_EQ(started(), 0);
}

TEST_F(Lobby, StartsOneMatchAtATime) {
  enter({.level = 2});
  tap("location_1");
  // Arrives while the first start is still running and is dropped, so the latest request remains
  // the one for location 1.
  App::dispatchEvent(AppEvent::OPEN_CAROUSEL_LOCATION, "2");
  EXPECT_EQ(started(), 1);

  App::dispatchEvent(AppEvent::PLAY_BOARD_FAILED);
  // An unknown id starts nothing and does not block the lobby either: the request that follows it
  // goes through.
  App::dispatchEvent(AppEvent::OPEN_CAROUSEL_LOCATION, "99");
  App::dispatchEvent(AppEvent::OPEN_CAROUSEL_LOCATION, "2");
  EXPECT_EQ(started(), 2);
}

TEST_F(Lobby, TooFewCoinsOfferALowerTableOrTheStore) {
  enter({.coins = 249, .level = 2, .change = [](Dict config) {
           config["ftrs"].as<Dict>().set("roomupdate", {});
         }});
  tap("location_2");
  // Too little for location 2, but enough for the lower table that is offered instead.
  answerBalance(249);
  clock().wind(1000);
  tap("Play lower table");
  EXPECT_EQ(Level::locations->currentLevel->id, 1);

  // Now even location 1 is too expensive, so no lower table is left and the popup about coins
  // appears.
  answerBalance(99);
  EXPECT_TRUE(StateLobby::current()->view()->msm()->getCurrentPopup().is<ZeroCoinsPopup>());
  EXPECT_THAT(service_->calls, testing::Contains("bgEvent suffocation/Royal Palace"));
}

TEST_F(Lobby, ANewPlayerWithoutAWelcomePopupGoesStraightIntoAMatch) {
  enter({.isNew = true});
  // No match yet, because a welcome popup is still configured. Clearing the popups below removes
  // that obstacle.
  EXPECT_EQ(started(), 0);
  StaticConfig->config->popups = {};
  standInFor(PopupData::SLOT_MACHINE);
  // Queued to prove that the match goes first: the popup must not show even though it is waiting.
  PopupsModel::getInstance()->add({PopupData::SLOT_MACHINE}, /*isFirst=*/true);
  Screens::setState(Screens::LOBBY);
  EXPECT_EQ(started(), 1);
  EXPECT_FALSE(sees(PopupData::SLOT_MACHINE));
}

TEST_F(Lobby, ALevelUpOpensALocationAndOffersIt) {
  enter();
  // The unknown id 99 stands before the valid one on purpose: it is reported, and the unlock of
  // location 2 after it still happens.
  raise(BGLoaderEvent::GOT_MESSAGES, R"({"messages": [
      {"category": "XPMessage", "type": "LevelUp", "xp": 3, "level": 2, "next_level_xp": 200},
      {"category": "XPMessage", "type": "LevelUnlock", "level_id": 99},
      {"category": "XPMessage", "type": "LevelUnlock", "level_id": 2}]})");
  EXPECT_EQ(expectReport(), "Unlock Location Error, level id doesn't exist!");
  EXPECT_FALSE(sees("location_2/lock"));
  clock().wind(4000);
  tap("Play the new location");
  EXPECT_EQ(started(), 2);

  // The news was shown once and must not come back on the next visit.
  Screens::setState(Screens::LOBBY);
  EXPECT_FALSE(sees("Unlocked"));
}

TEST_F(Lobby, OpeningPlayWithFriendsKeepsTheCurrentLocation) {
  enter();
  tap("invite_friends_btn");
  EXPECT_TRUE(sees("PlayWithFriendsPopup"));
  // The invite level becomes current for a match with a friend; merely opening the popup must not
  // select it.
  EXPECT_FALSE(Level::locations->currentLevel->invite);
}

TEST_F(Lobby, ANewLevelShowsDuringASearchAndItsLocationAfterTheNoticeThatFollows) {
  enter({.coins = 249, .level = 2});
  tap("location_2");
  // The player already has 8 points in level 3 when the message about reaching it arrives with 0.
  // The message must not set the points back.
  MyXp::instance()->setXp(/*xp=*/8, /*nextLevelXp=*/300, /*level=*/3);
  raise(BGLoaderEvent::GOT_MESSAGES, R"({"messages": [
      {"category": "XPMessage", "type": "LevelUp", "xp": 0, "level": 3, "next_level_xp": 300},
      {"category": "XPMessage", "type": "LevelUnlock", "level_id": 3}]})");
  EXPECT_TRUE(sees("Please wait"));
  clock().wind(1500);
  EXPECT_TRUE(sees("Bonus $0 coins"));
  EXPECT_EQ(MyXp::instance()->xp(), 8);

  // Ends the search. 249 coins are too few, so the popup about coins comes first, and the one
  // about the new location waits until it is closed.
  service_->answer("getRoom", R"({"room": {"room_id": 2}})");
  answerBalance(249);
  clock().wind(1000);
  EXPECT_FALSE(sees("UnlockLevelPopup"));
  tap("lowOnCoinsPopup.closeBtn");
  clock().wind(100);
  EXPECT_TRUE(sees("UnlockLevelPopup"));
}

TEST_F(Lobby, PushedLocationsApplyAtOnceInTheLobbyAndWaitDuringAMatch) {
  // Has to exist before the locations are pushed and to live until the end of the test, since it
  // is what applies them.
  const auto updates = make<LocationUpdates>();
  enter({.level = 12});
  // A message without locations leaves the six present ones alone instead of emptying the
  // carousel.
  raise(BGLoaderEvent::LOCATIONS_LOADED, "{}");
  EXPECT_EQ(shownIds().size(), 6U);
  push({8});
  EXPECT_THAT(shownIds(), ElementsAre(8));
  EXPECT_TRUE(canTap("location_8") && sees("location_8/highlight"));

  Screens::setState(Screens::SINGLE);
  push({9});
  // Only the latest list counts: on the way back to the lobby 10 is shown and 9 is passed over.
  push({10});
  EXPECT_EQ(Level::locations->currentLevel->id, 8);
  Screens::setState(Screens::LOBBY);
  EXPECT_THAT(shownIds(), ElementsAre(10));
}

TEST_F(Lobby, PushedLocationsWaitUntilAMatchStartHasEnded) {
  const auto updates = make<LocationUpdates>();
  enter({.coins = 249, .level = 2});
  tap("location_2");
  // Comes while the start for location 2 is under way. Applying it now would take that location
  // away from under the start.
  push({8});
  service_->answer("getRoom", R"({"room": {"room_id": 2}})");
  answerBalance(249);
  EXPECT_TRUE(sees("Play lower table"));
  // Every pushed location is called "New", so this name shows that the start was finished with the
  // old list.
  EXPECT_THAT(service_->calls, testing::Contains("bgEvent suffocation/Old Harbour"));
  clock().wind(100);
  EXPECT_THAT(shownIds(), ElementsAre(8));
}

class WebLobby : public Lobby {
 protected:
  // page_ is already made here, because member initializers run before the body of the
  // constructor.
  WebLobby() : Lobby(TABLET) {
    Environment::shared->edition = {.mobile = false, .web = true, .mirvo = false};
    Art::setDevice("web");
    JavaScript::setPage(page_);
    // The page has to know this function, since the lobby calls it; the tests need no result from
    // it.
    page_->functions["qdr.backgammon.stateChanged"] = [](const auto&) { return Value(); };
  }
  const Ref<ScriptedPage> page_ = make<ScriptedPage>();
};

TEST_F(WebLobby, TheArrowsShowWhileTheyCanMoveTheCarousel) {
  enter();
  StateLobby::current()->setSize(1000, 800);
  EXPECT_FALSE(sees("lobbyView.leftBtn"));
  // Three steps reach the right end, where that arrow goes away. One step back is enough to bring
  // it up again.
  for (int i = 0; i < 3; ++i) tap("lobbyView.rightBtn");
  EXPECT_FALSE(sees("lobbyView.rightBtn"));
  tap("lobbyView.leftBtn");
  EXPECT_TRUE(sees("lobbyView.rightBtn"));
}

TEST_F(WebLobby, AResizeKeepsThePlaceOfTheCarousel) {
  enter();
  const auto arrowsAt = [](std::int32_t width) {
    StateLobby::current()->setSize(width, 800);
    return std::pair(canTap("lobbyView.leftBtn"), canTap("lobbyView.rightBtn"));
  };
  arrowsAt(1000);
  tap("lobbyView.rightBtn");
  EXPECT_EQ(arrowsAt(900), std::pair(true, true));
  for (int i = 0; i < 2; ++i) tap("lobbyView.rightBtn");
  // Standing at the end must survive a narrower, a much wider and again a narrower view, with the
  // left arrow alone each time.
  for (const std::int32_t width : {900, 1400, 1000}) {
    EXPECT_EQ(arrowsAt(width), std::pair(true, false)) << width;
  }
}

TEST_F(WebLobby, ALockedLocationCanBeBoughtThroughThePage) {
  // The page answers at once, calling back into the app with the level it was asked for while the
  // purchase call is still running.
  page_->functions["qdr.backgammon.purchaseLevel"] = [](const List<Value>& arguments) {
    JavaScript::callApp("gotLevelUnlockPurchased", arguments[0]);
    return Value();
  };
  enter();
  // On the web it is enough to point at a locked location to get the popup with the buy button;
  // nothing is pressed.
  Input::current().move({470, 400});
  tap("unlockPopup.buyBtn");
  // Buying unlocks the location but does not start a match there; that takes a tap of its own.
  EXPECT_EQ(started(), 0);
  tap("location_2");
  EXPECT_EQ(started(), 2);
}

TEST_F(WebLobby, TheFullScreenPromptComesOnceBeforeAMatch) {
  const auto updates = make<LocationUpdates>();
  enter({.level = 2});
  T::getCustom().set("fullScreenPromptShow", true);
  tap("location_2");
  push({1, 2});  // makes the first location current
  EXPECT_EQ(started(), 0);
  // A tap beside the prompt lets the match go on. It must start at location 2, the one that was
  // tapped, although the pushed list has made another one current.
  tapAt({5, 400});
  EXPECT_EQ(started(), 2);
  EXPECT_EQ(T::custom("fullScreenPromptShow"), Value(false));
}

TEST_F(WebLobby, ATournamentsIconShowsItsPrizeInShortForm) {
  enter();
  const auto location = StaticConfig->config->tournamentLocations()[0];
  // Thousands and millions are shortened, with decimals kept where needed; 500 stays as it is.
  for (const auto& [prize, text] : {std::pair{500, "500"}, {1250, "1.25k"}, {1000000, "1M"}}) {
    location->prizeAmount = prize;
    StateLobby::current()->add(make<TournamentLocationIcon>(location));
    EXPECT_TRUE(sees(text)) << text;
  }
}

}  // namespace
}  // namespace bg
