/*
 * Players get store items by purchase or by a server order, select them and play turns. The tests
 * then compare the owner's client, the opponent's client and the uses left in the server's
 * inventory. Lambdas passed to run and until act on the given app, so a singleton such as
 * Store::INSTANCE() is that player's own. An item has to be listed by the client's store before it
 * can be selected, and reports have to settle before the server's count means anything. Several
 * tests order a lost, late or silent reply to see that payment and use are still counted once.
 */
#include "app/helpers/display_utils.h"
#include "app/shell.h"
#include "app/widgets/image.h"
#include "localserver/items/inventory.h"
#include "match/board/board_container.h"
#include "match/board/dice_graphics.h"
#include "match/bot/bot_user.h"
#include "match/bot/matching_type.h"
#include "match/controller/bg_game.h"
#include "match/items/player_items.h"
#include "popups/game_screen.h"
#include "runtime/network/server.h"
#include "store/items/store.h"
#include "tests/flows/match_flow_test.h"

namespace bg {
namespace {

// Item ids as the catalogue and the store look them up. The row name item_1 that the tests tap is
// a position within the open tab, not an id: item_1 under Cups is item 31.
constexpr std::int32_t DICE = 1, CLOVER = 11, COFFEE = 21, ROSE = 22, CUP = 31, CAT = 41;

class Items : public MatchFlowTest {
 protected:
  /// Gives the player an item, and waits until the store lists it.
  static void give(TestApp& app, std::int32_t id, std::int32_t uses) {
    app.command("server item?itemId=" + std::to_string(id) + "&uses=" + std::to_string(uses));
    // The order changes the server's data, so the client has to ask for its items again.
    app.run([] { Store::INSTANCE()->updateVirtualItems(); });
    // The lookup gives null for an item the client has not listed yet, hence the check before
    // isOwned.
    app.until([id] { return Item::getItem(id) && Item::getItem(id)->isOwned(); });
  }
  static void select(TestApp& app, std::int32_t id) {
    app.run([id] { Store::INSTANCE()->selectItem(Item::getItem(id)); });
  }
  /// As the server has them, once the reports have arrived.
  std::int32_t usesLeft(TestApp& app, std::int32_t id) {
    settle();
    // The user id is read in the app before the lambda goes to the server. The item must be in the
    // catalogue, because the result of findItem is dereferenced.
    const std::int32_t userId = userIdOf(app);
    return onServer([&](local::Backend& server) {
      return local::Inventory(server.accounts->get(userId)).entryOf(*local::findItem(id)).usesLeft;
    });
  }
  static bool rollsItemDice(TestApp& app, const char* side) {
    return app.run([side] {
      // Searches the board for dice by display name, and the first match decides. False also comes
      // back when there are no dice of that name on the board.
      for (const auto& dice : Utils::findDisplayObjects<DiceGraphics>(BGGame::INSTANCE())) {
        if (dice->name() == side) return dice->isSpecial();
      }
      return false;
    });
  }
  void playTurns(const Players& players, int turns) {
    // Turns are counted over all the given players together. The match has to last that long,
    // since nextToAct returns null once it has ended.
    for (int turn = 0; turn < turns; ++turn) nextToAct(players)->command("turn");
  }
};

TEST_F(Items, BoughtItemsShowOnBothClientsAndCountOnceAMatch) {
  TestApp& ann = regularInLobby({.device = TABLET});
  TestApp& bob = regularInLobby({.device = TABLET});
  ann.tap("lobbyTopBar.storeBtn");
  for (const char* tab : {"Dice", "Cups", "Mascots"}) {
    ann.command("wait 800");
    ann.tap(tab);
    ann.tap("item_1/item.buyWithCoinsBtn");
    ann.tap("item_1/item.selectBtn");
  }
  ann.tap("store.closeBtn");
  // One item from each tab is paid for, which leaves 2900 of the 5000 coins.
  EXPECT_EQ(coinsOf(ann).wallet, 5000 - 500 - 600 - 1000);

  seekMatch(ann);
  seekMatch(bob);
  waitForMatch(ann);
  waitForMatch(bob);
  playTurns({ann, bob}, 6);
  EXPECT_TRUE(rollsItemDice(ann, "game.myDice"));
  // Ann's dice are the opponent's dice on Bob's board, and his own must stay plain.
  EXPECT_TRUE(rollsItemDice(bob, "game.opDice"));
  EXPECT_FALSE(rollsItemDice(bob, "game.myDice"));
  bob.run([] {
    const PlayerItems& items = PlayerItems::opponents();
    EXPECT_EQ(items.cup->id(), CUP);
    EXPECT_TRUE(items.mascot->getContent()->stage());
    EXPECT_EQ(items.mascot->x(), 364);
  });
  // The dice come with 5 games, and six turns in one match use up one of them, which leaves 4.
  EXPECT_EQ(usesLeft(ann, DICE), 4);
  EXPECT_EQ(usesLeft(ann, CUP), 9);
  EXPECT_EQ(usesLeft(ann, CAT), 9);

  ann.run([] {
    for (const auto id : {DICE, CAT}) Store::INSTANCE()->deselectItem(Item::getItem(id));
  });
  // Ann's deselection has to travel to Bob's client, so the test waits for his view to empty
  // instead of checking at once.
  bob.until([] { return !PlayerItems::opponents().mascot->getContent(); });
  playTurns({ann, bob}, 2);
  EXPECT_FALSE(rollsItemDice(bob, "game.opDice"));
}

// Four disturbances times two ways to go on make eight purchases, each with a freshly started app.
// In every one the price is taken once, so 4500 coins remain.
TEST_F(Items, AnItemIsPaidForOnceAndThenOffersItsUse) {
  // The last row is a purchase that ends while the player taps on.
  for (const char* fault : {"purchaseItem&fail=lost", "getVirtualItems&fail=lost",
                            "getItemsStore&fail=lost", "purchaseItem&delay=1500"}) {
    for (const bool reopens : {false, true}) {
      SCOPED_TRACE(Text(fault) + (reopens ? ", opened again" : ", tapped again"));
      TestApp& ann = regularInLobby();
      ann.tap("lobbyTopBar.storeBtn");
      // Opening the store sends requests of its own. They have to be over before the fault is
      // ordered, or one of them could use up its single time.
      settle();
      ann.command(Text("server faults?times=1&api=") + fault);
      ann.tap("item_1/item.buyWithCoinsBtn");
      // A second, impatient tap. The button may already be gone, which tap-if allows.
      ann.command("tap-if item_1/item.buyWithCoinsBtn");
      settle();
      if (reopens) {
        ann.tap("store.closeBtn");
        ann.command("wait 1000");
        ann.tap("lobbyTopBar.storeBtn");
      } else {
        ann.command("tap-if item_1/item.buyWithCoinsBtn");
      }
      ann.see("item_1/Use (5 games)");
      EXPECT_EQ(coinsOf(ann).wallet, 5000 - 500);
      kill(ann);
    }
  }
}

// The first purchase never gets its answer, and the reset cuts it off. Whether the server booked
// it is left open, so the test checks no coins, just that the new session is not blocked by the
// pending purchase.
TEST_F(Items, ANewSessionBuysWhateverBecameOfTheLastPurchase) {
  TestApp& ann = regularInLobby();
  ann.tap("lobbyTopBar.storeBtn");
  ann.command("wait 800");
  ann.command("server faults?api=purchaseItem&fail=silence&times=1");
  ann.tap("item_1/item.buyWithCoinsBtn");
  ann.run([] { Shell::instance()->resetApp(); });
  ann.tap("item_1/item.buyWithCoinsBtn");
  ann.see("item_1/Use (5 games)");
}

TEST_F(Items, BlessingsAndGiftsPlayOnBothClientsAndCountEachTime) {
  const auto [white, black] = playersInMatch({.device = TABLET}, {.device = PHONE});
  for (const std::int32_t id : {CLOVER, COFFEE, ROSE}) give(white, id, 5);
  // Each round spends one blessing on one roll, and the two turns bring the move back to White.
  // Two rounds take the clover from 5 uses to 3.
  for (int round = 0; round < 2; ++round) {
    select(white, CLOVER);
    white.tap("game.rollBtn");
    black.until([] { return PlayerItems::opponents().bless->getContent() != nullptr; });
    playTurns({white, black}, 2);
    EXPECT_TRUE(white.run([] { return Store::INSTANCE()->isEnabled("Blessings"); }));
  }
  EXPECT_EQ(usesLeft(white, CLOVER), 3);

  // A gift equal to the one before it is not counted. The coffee goes 5, 4, 4, stays at 4 during
  // the rose, and ends at 3 because the rose lies between.
  for (const std::int32_t id : {COFFEE, COFFEE, ROSE, COFFEE}) {
    select(white, id);
    // Gifts are disabled while one is under way, so the next selection has to wait until they are
    // enabled again.
    white.until([] { return Store::INSTANCE()->isEnabled("Gifts"); });
  }
  EXPECT_EQ(usesLeft(white, COFFEE), 3);  // not twice in a row
  // The clip of the last gift has to stay in the view, stopped at its final frame.
  black.until([] {
    const Ref<Clip> gift = PlayerItems::opponents().gift->getContent();
    return gift && gift->frame() == gift->frameCount();
  });
  black.tap("item");
  black.see("Pizza");
}

TEST_F(Items, TheNextMatchDropsSpentItemsAndCountsTheOthersAgain) {
  TestApp& ann = playerInBotMatch();
  give(ann, DICE, 1);
  give(ann, CUP, 5);
  select(ann, DICE);
  select(ann, CUP);
  playTurns({ann}, 3);
  EXPECT_EQ(usesLeft(ann, DICE), 0);
  // The single use is already spent on the server, yet the dice stay special for the rest of this
  // match. They are dropped when the next one begins.
  EXPECT_TRUE(rollsItemDice(ann, "game.myDice"));
  playToTheEnd({ann});

  ann.command("wait 5000");
  ann.run([] { GameScreen::current()->playAgain(); });
  waitForMatch(ann);
  playTurns({ann}, 2);
  EXPECT_FALSE(rollsItemDice(ann, "game.myDice"));
  // Two matches were played with the cup, so 5 uses became 4 and then 3, without selecting it
  // again.
  EXPECT_EQ(usesLeft(ann, CUP), 3);
}

TEST_F(Items, ASessionResetInAMatchKeepsTheChoicesAndCountsThemAgain) {
  TestApp& ann = playerInBotMatch({.device = TABLET});
  give(ann, CAT, 5);
  select(ann, CAT);
  // Selecting a mascot during a match counts at once, before any turn is played.
  EXPECT_EQ(usesLeft(ann, CAT), 4);
  ann.run([] { Shell::instance()->resetApp(); });
  ann.see("lobbyTopBar.storeBtn");
  EXPECT_FALSE(ann.run([] { return Store::INSTANCE()->isEnabled("Gifts"); }));
  seekMatch(ann);
  waitForMatch(ann);
  // The reset forgets that the first match was counted but keeps the choice, so the next match
  // takes 4 down to 3.
  EXPECT_EQ(usesLeft(ann, CAT), 3);
}

TEST_F(Items, ARandomMoveBotBringsAMascotAndChangesItsDice) {
  TestApp& ann = regularInLobby({.device = TABLET});
  seekMatch(ann);
  ann.until([] { return BGGame::INSTANCE()->isGameInProgress; });
  // The bot's type is set as soon as the game is in progress, before the wait for the agreed
  // stake, so that it applies from the first turns on.
  ann.run([] { BotUser->matchingType = MatchingType::GOOD_DAY; });
  waitForMatch(ann);
  const bool isBotSecond = ann.run([] { return BGGame::INSTANCE()->getFirstPlayerId() != -1; });
  playTurns({ann}, 5);
  // Turns are counted over both sides here. If the bot is second, Ann plays turns 1, 3, 5, 7 and
  // 9, and turn 6 was the bot's. If the bot is first, turn 6 is Ann's and its dice stay plain.
  EXPECT_EQ(rollsItemDice(ann, "game.opDice"), isBotSecond);  // it does so in the sixth turn
  EXPECT_TRUE(ann.run([] { return PlayerItems::opponents().mascot->getContent() != nullptr; }));
}

TEST_F(Items, AnOpponentsBadItemsDoNotStopTheMatch) {
  const auto [white, black] = playersInMatch();
  white.run([] {
    // Three kinds of bad data: a gift's id sent as dice, text where an id belongs, and an item
    // whose category does not fit its id.
    BGGame::INSTANCE()->doStore("sendDice", COFFEE);
    BGGame::INSTANCE()->doStore("sendCup", "cup");
    Store::INSTANCE()->selectItem(make<Item>(Dict{{"id", CAT}, {"category", "Blessings"}}));
  });
  white.command("wait 1000");
  playTurns({white, black}, 3);
  // The coffee must not be taken for dice, so Black's view of the opponent's dice keeps no item.
  EXPECT_EQ(black.run([] { return PlayerItems::opponents().dice->id(); }), Item::NONE);
}

TEST_F(Items, ABlessingThatDoesNotArriveIsSkippedAndNotCounted) {
  TestApp& ann = playerInBotMatch();
  give(ann, CLOVER, 5);
  nextToAct({ann});
  const auto silence = ann.run([] {
    // Requests are stored and never answered. Keeping the references leaves them open, so the
    // client sees a download that hangs and not one that fails.
    static const PerWorld<std::vector<Ref<HttpExchange>>> held;
    const auto server = HttpServer::open(
        {Store::INSTANCE(), [](const Ref<HttpExchange>& asked) { held->push_back(asked); }});
    Item::getItem(CLOVER)->assetUrl = "http://127.0.0.1:" + std::to_string(server->port()) + "/x";
    return server;
  });
  select(ann, CLOVER);
  ann.tap("game.rollBtn");
  ann.command("wait 4500");
  // The roll is held back for the blessing's art, but not for ever: after 4.5 seconds there are no
  // dice yet, and after 5.5 they have been thrown without it.
  EXPECT_FALSE(ann.sees("game.myDice"));
  ann.command("wait 1000");
  EXPECT_TRUE(ann.sees("game.myDice"));
  EXPECT_EQ(usesLeft(ann, CLOVER), 5);
}

TEST_F(Items, EveryCatalogueItemHasItsArt) {
  TestApp& ann = regularInLobby({.device = TABLET});
  ann.until([] { return Item::getItem(DICE) != nullptr; });
  for (const local::CatalogueItem& item : local::itemCatalogue()) {
    SCOPED_TRACE(item.name);
    const auto view = [&] { return PlayerItems::mine().getItem(std::string(item.category)); };
    Ref<Image> picture;
    ann.run([&] {
      // The view is emptied first, so that content found later belongs to this item and not to the
      // one before.
      view()->removeWithContent();
      view()->load(item.id);
      picture = make<Image>(view()->getItem()->url);
    });
    ann.until([&] { return view()->getContent() && picture->content(); }, 3000);
    // The picture was made inside the app, so its last reference is released there too.
    ann.run([&] { picture = nullptr; });
  }
}

}  // namespace
}  // namespace bg
