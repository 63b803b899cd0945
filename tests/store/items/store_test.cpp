/*
 * Exercises the store of dice, mascots and gifts: which button an item gets, paging, buying,
 * selecting and using, and the slide of the panel that holds it. load() feeds one list to the
 * catalogue and to the player's items, taps then lead to server requests in service_ and to calls
 * on the match side, recorded by Choices. The fixture opens the panel and waits out its slide,
 * because taps during it do not count. Tests that tap twice wind the clock between the taps for a
 * similar reason.
 */
#include "store/items/store.h"

#include "app/display/layers.h"
#include "app/edition/globals.h"
#include "app/popup_queue.h"
#include "config/static_config.h"
#include "model/player/my_wallet.h"
#include "runtime/display/stage.h"
#include "runtime/driver/control.h"
#include "runtime/formats/json.h"
#include "runtime/input/input.h"
#include "store/items/item_choices.h"
#include "store/items/store_container.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class Choices final : public ItemChoices {
 public:
  void sendDice(std::int32_t id) override { calls.push_back("dice " + std::to_string(id)); }
  void sendCup(std::int32_t) override {}
  void sendMascot(std::int32_t) override {}
  void sendRemoveDice() override { calls.push_back("no dice"); }
  void sendRemoveCup() override {}
  void sendRemoveMascot() override {}
  void useBless(std::int32_t) override {}
  void sendGift(std::int32_t id) override { calls.push_back("gift " + std::to_string(id)); }

  // Empties the record as it returns it, so the next check sees just the calls made since.
  std::vector<std::string> take() { return std::exchange(calls, {}); }
  std::vector<std::string> calls;
};

class ItemsStore : public ViewTest {
 protected:
  ItemsStore() {
    loadSession({.coins = 900, .level = 3});
    // Set before items are loaded, because loading dice that are in use already sends them to the
    // choices.
    Store::INSTANCE()->setChoices(choices_);
    StoreContainer::INSTANCE()->setLayer(Layers::get(Layers::STATES), 320);
    StoreContainer::INSTANCE()->open();
    clock().wind(800);
  }

  /// Each entry serves as the catalogue's and as the player's. Unless it says otherwise, it is a
  /// pair of dice for 100 coins, whose id is its position from 1.
  void load(const std::vector<const char*>& entries) {
    auto items = List<Value>::make();
    for (const char* json : entries) {
      const auto id = static_cast<std::int32_t>(items.size()) + 1;
      Dict item{{"id", id},           {"name", "Item " + std::to_string(id)},
                {"category", "Dice"}, {"currency", "Coins"},
                {"price", 100},       {"isInStore", true}};
      // The given fields replace the defaults, so "{}" yields plain dice for 100 coins and an
      // entry may even change its category.
      for (const auto& [key, value] : parseJson(json).as<Dict>()) item.set(key, value);
      items.add(item);
    }
    Store::INSTANCE()->getVirtualItems();
    // The catalogue is answered first, since entries of the player's that it lacks are skipped.
    service_->answer("getVirtualItems", jsonText(Dict{{"items", items}}));
    service_->answer("getItemsStore", jsonText(Dict{{"data", items}}));
  }

  const Ref<Choices> choices_ = make<Choices>();
};

TEST_F(ItemsStore, ShowsTheButtonThatFitsEachItem) {
  // Cards are numbered by place, not by id. The third entry, priced in dollars, and the fourth,
  // neither sold nor owned, get no card, so ids 5, 6 and 7 appear as item_3, item_4 and item_5.
  // Uses left outweigh the shop flag and the level: id 5 can be used despite both. With no uses
  // left, id 7 is for sale again although it is marked as in use.
  load({R"({"price": 1500})", R"({"minXpLevel": 4})", R"({"currency": "Dollars"})",
        R"({"isInStore": false})", R"({"isInStore": false, "minXpLevel": 9, "usesLeft": 2})",
        R"({"usesLeft": -1, "isInUse": true})", R"({"usesLeft": 0, "isInUse": true})"});
  for (const char* shown : {"item_1/$1,500", "item_2/Unlock level 4", "item_3/Use (2 games)",
                            "item_3/Owned", "item_4/In-Use (unlimited)", "item_5/$100"}) {
    EXPECT_TRUE(sees(shown)) << shown;
  }
  // Dice 6 came in use from the server, so they go to the match without a request to select them.
  EXPECT_THAT(choices_->take(), ElementsAre("dice 6"));
  EXPECT_EQ(service_->count("selectUserItem"), 0u);
}

TEST_F(ItemsStore, KeepsThePageOfEachTab) {
  // A page holds five items, so twelve make three pages, and two taps to the right lead to items
  // 11 and 12.
  load(std::vector<const char*>(12, "{}"));
  tap("store.rightBtn");
  tap("store.rightBtn");
  // The same point is tapped twice: at first it hits no tab and the page stays, but after
  // fitToLobby(1) the tap changes the view.
  const Point aboveCups = placeOf(world().stage(), "Cups") - Point{0, 50};
  tapAt(aboveCups);
  EXPECT_TRUE(sees("Item 11"));
  clock().wind(500);
  Store::INSTANCE()->fitToLobby(1);
  tapAt(aboveCups);
  EXPECT_FALSE(sees("Item 11"));
  Store::INSTANCE()->openCategory("Mascots");  // phones have no such tab
  // The unknown category leads back to the dice, still on their third page. Item 12 is second
  // there, no third card follows, and one page to the left begins with item 6.
  EXPECT_TRUE(sees("item_2/Item 12"));
  EXPECT_FALSE(sees("item_3/item.buyWithCoinsBtn"));
  EXPECT_FALSE(canTap("store.rightBtn"));
  tap("store.leftBtn");
  EXPECT_TRUE(sees("item_1/Item 6"));
}

TEST_F(ItemsStore, BuysOnlyWhatTheBalanceCovers) {
  standInFor(PopupData::COINS_STORE);
  // The balance is 900. Item 1 costs exactly that and can be bought, item 5 costs one more and
  // brings up the message.
  load({R"({"price": 900})", "{}", "{}", "{}", R"({"price": 901})"});
  tap("item_5/item.buyWithCoinsBtn");
  EXPECT_TRUE(sees("You have only $900 coins"));
  // The open message follows the balance: its text is renewed at 300, and it goes away once the
  // balance is back at 900.
  MyWallet::instance()->setBalance(900, 300);
  EXPECT_TRUE(sees("You have only $300 coins"));
  MyWallet::instance()->setBalance(900, 900);
  EXPECT_FALSE(sees("Low on coins..."));
  EXPECT_EQ(service_->count("purchaseItem"), 0u);

  const Point price = placeOf(world().stage(), "item_1/item.buyWithCoinsBtn");
  Input::current().press(price);
  // A release 40 to the side of the press does not count as a tap on the price.
  Input::current().release(price + Point{40, 0});
  EXPECT_EQ(service_->count("purchaseItem"), 0u) << "for a swipe";

  tap("item_1/item.buyWithCoinsBtn");
  EXPECT_FALSE(sees("Low on coins..."));
  EXPECT_EQ(service_->last("purchaseItem")["itemId"], 1);
  // While a purchase awaits its answer, the other items cannot be bought.
  EXPECT_FALSE(canTap("item_2/item.buyWithCoinsBtn"));
  service_->answer("purchaseItem");
  load({R"({"usesLeft": 5})", "{}", "{}", "{}", R"({"price": 901})"});
  tap("item_5/item.buyWithCoinsBtn");
  tap("storeLowOnCoins.buyBtn");
  EXPECT_TRUE(sees(PopupData::COINS_STORE));
  // The source tells the coins store and the reports what led the player there.
  EXPECT_EQ(Globals->purchaseSource, "VI Store Low On Coins");
}

TEST_F(ItemsStore, IgnoresATapThatWasMeantForTheScreenBelow) {
  load({"{}", R"({"usesLeft": 5})"});
  tap("store.closeBtn");
  clock().wind(500);
  StoreContainer::INSTANCE()->open();
  clock().wind(1000);
  // From here a tap may date from up to 300 ms ago, when the panel was still on its way in. Such
  // taps neither buy nor select; once the earliest time is now, the same tap buys.
  Input::current().setEarliestTime(clock().now() - 300);  // as if the game had stood still
  tap("item_1/item.buyWithCoinsBtn");
  EXPECT_EQ(service_->count("purchaseItem"), 0u);
  tap("item_2/item.selectBtn");
  EXPECT_THAT(choices_->take(), IsEmpty());
  Input::current().setEarliestTime(clock().now());
  tap("item_1/item.buyWithCoinsBtn");
  EXPECT_EQ(service_->count("purchaseItem"), 1u);
}

TEST_F(ItemsStore, DroppedDiceLeaveTheBoardButSpentOnesStay) {
  load({R"({"usesLeft": -1})", R"({"usesLeft": 1})"});
  tap("item_1/item.selectBtn");
  // Without this guard the second tap would land on the button that has just changed to in-use and
  // put the dice away again.
  tap("item_1/item.selectBtn");  // of a double tap, which only selects
  // Use does not exhaust unlimited dice: they stay selected, and it takes the tap below to drop
  // them.
  Store::INSTANCE()->useItem(1);
  clock().wind(500);
  tap("item_1/In-Use (unlimited)");
  tap("item_2/item.selectBtn");
  Store::INSTANCE()->useItem(2);
  EXPECT_THAT(choices_->take(), ElementsAre("dice 1", "no dice", "dice 2"));
  // Both dice are selected and deselected on the server, which makes four requests. Spending the
  // last use of item 2 sends the fourth, but no "no dice" to the match, so the board keeps them
  // while the store offers them for sale again.
  EXPECT_EQ(service_->count("selectUserItem"), 4u);
  EXPECT_EQ(service_->last("selectUserItem")["selected"], false);
  EXPECT_TRUE(sees("item_2/$100"));
}

TEST_F(ItemsStore, SendsGiftsOnlyWhileTheyAreEnabled) {
  load({R"({"category": "Gifts", "usesLeft": 3})"});
  tap("Gifts");
  EXPECT_FALSE(canTap("Send (3 times)"));
  Store::INSTANCE()->enableGifts(true);
  tap("Send (3 times)");
  // Lets the time pass in which a second tap would be taken for part of a double tap. The label
  // still says three, so sending does not lower the count by itself.
  clock().wind(500);
  tap("Send (3 times)");
  EXPECT_THAT(choices_->take(), ElementsAre("gift 1", "gift 1"));
}

TEST_F(ItemsStore, SignsAUseWithTheOwnIdWhoeverUsedTheItem) {
  StaticConfig->my_user_id = 1000;
  Globals->HASH_KEY = "ABCDEFGHIJ0123456789";
  // An id of -1 sends no request, which leaves the one for user 2000.
  Store::INSTANCE()->reportUseItem(-1, 7, true);
  Store::INSTANCE()->reportUseItem(2000, 7, false);
  ASSERT_EQ(service_->count("useItem"), 1u);
  EXPECT_EQ(service_->last("useItem")["userId"], 2000);
  // Compared as fixed text, so a change in what is hashed, or in its order, shows up here.
  EXPECT_EQ(service_->last("useItem")["hash"], "acecd2453a116bfa67783898648ef818");
}

TEST_F(ItemsStore, SkipsPlayerEntriesThatTheCatalogueLacks) {
  Item::setAllItems(parseJson(R"([{"id": 2, "category": "Mascots", "usual_coord_x": 1036}])"));
  // Id 1 is not in the catalogue and null is no entry, so one item remains. Its category comes
  // from the catalogue, as the player's entry names none.
  Item::setCurItems(parseJson(R"([{"id": 1}, null, {"id": 2, "currency": "Coins"}])"));
  ASSERT_EQ(Item::getCurItems("Mascots").size(), 1u);
  // The horizontal place comes out 700 lower than it was sent, 1036 as 336, and a missing
  // coordinate counts as 0.
  EXPECT_EQ(Item::getItem(2)->usualCoordX, 336);
  EXPECT_EQ(Item::getItem(2)->usualCoordY, 0);
}

TEST_F(ItemsStore, AChangeOfScreenEndsASlideAtTheNewPosition) {
  const Ref<StoreContainer> holder = StoreContainer::INSTANCE();
  tap("store.closeBtn");
  // The call comes while the panel slides out and is not made up for later, so the panel ends up
  // hidden.
  holder->open();  // dropped during the slide
  clock().wind(500);
  EXPECT_FALSE(holder->visible());
  holder->open();
  // The panel is moved in mid-slide, within the same parent. It has to come to rest at 269, not at
  // the 320 for which the slide began.
  holder->setLayer(holder->parent(), 269);
  clock().wind(500);
  EXPECT_EQ(holder->y(), 269);
}

}  // namespace
}  // namespace bg
