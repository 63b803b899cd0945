/*
 * Runs the coins store from the server's offer to the purchase, and checks the ways in which it
 * closes. A test alters the dictionary from offer(), passes it to open() and taps what the popup
 * shows; products records what was bought and service_ what was asked. A valid offer is kept
 * between openings, so open(), which answers a request, suits the first opening, and later ones
 * call App::openCoinsStore() alone.
 */
#include "store/coins/coins_store_popup.h"

#include "app/app.h"
#include "app/edition/globals.h"
#include "app/loaders/cache.h"
#include "runtime/data/bytes.h"
#include "runtime/formats/json.h"
#include "store/coins/coins_store_controller.h"
#include "store/coins/coins_store_mediator.h"
#include "store/coins/radio_button.h"
#include "store/setup.h"
#include "tests/support/match_screen.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

using ::testing::ElementsAre;

constexpr const char* SHOWCASE = "http://127.0.0.1/showcase.vxf";
constexpr const char* ICON = "http://127.0.0.1/icon.vxf";

// A valid offer of two packages, with 7 preselected. Package 8 has no "icons", which are optional,
// unlike the "chip" that both carry.
Dict offer() {
  Dict store = parseJson(R"({"id": 12, "tabTitle": "", "btnTitle": "Get them", "isSale": false,
      "hzDiscountInPercent": 0, "hzRequestId": 1, "defaultItemId": 7, "topDefaultItemId": 7,
      "coinsAmountColor": 0, "priceColor": 0, "items": [
        {"id": 7, "name": "", "category": "coins", "url": "", "price": 19.9, "amount": 150000,
         "mobile_store_id": "big", "chip": "", "icons": ["", "", ""]},
        {"id": 8, "name": "", "category": "coins", "url": "", "price": 1, "amount": 500,
         "mobile_store_id": "small", "chip": ""}]})")
                   .as<Dict>();
  store.set("background_dynamic", SHOWCASE);
  return store;
}

class CoinsStore : public ViewTest {
 protected:
  CoinsStore() {
    loadSession();
    World::current().components().start(
        {{make<CoinsStoreMediator>()}, {make<CoinsStoreController>()}});
    StoreSetup::start();
    // The pictures are put into the cache under their addresses before a store opens, so that it
    // finds them there.
    Cache::write(SHOWCASE, bytesOf(R"(<svg xmlns="http://www.w3.org/2000/svg"
        viewBox="0 0 830 550"><rect width="830" height="550"/></svg>)"));
    Cache::write(ICON, bytesOf(R"(<svg xmlns="http://www.w3.org/2000/svg"
        viewBox="0 0 72 72"><rect width="72" height="72"/></svg>)"));
  }
  // The popup opens before the answer comes, and the time wound afterwards lets it build its
  // content.
  void open(const Dict& store) {
    App::openCoinsStore();
    service_->answer("tryGetStore", jsonText(Dict{{"result", true}, {"data", store}}));
    clock().wind(200);
  }
  static bool isOpen() { return CoinsStorePopup::getInstance()->msm() != nullptr; }
};

TEST_F(CoinsStore, SellsTheChosenPackageAndAsksAgainOnlyAfterAnUpdate) {
  open(offer());
  // The price is drawn in parts: 19.9 becomes "19" and ".90", filled up to two decimals.
  EXPECT_TRUE(sees("150,000") && sees("complex_price/19") && sees(".90"));
  tap("coinsStore.package_8");
  tap("Get them");
  tap("coinsStore.closeBtn");

  App::openCoinsStore();
  clock().wind(200);
  // The choice of package 8 did not outlive the closing, so this tap buys the default package 7,
  // "big". The offer itself did: there is still one request.
  tap("Get them");
  EXPECT_THAT(factory_->coinsStore->products, ElementsAre("small", "big"));
  EXPECT_EQ(service_->count("tryGetStore"), 1u);

  // The server's notice makes the kept offer stale, and the next opening asks again.
  service_->push(R"({"upd_store": true})");
  App::openCoinsStore();
  EXPECT_EQ(service_->count("tryGetStore"), 2u);
}

TEST_F(CoinsStore, BonusIconsHideNeitherThePriceNorTheNextPackage) {
  const Dict store = offer();
  // The test relies on this dictionary being the one inside the store, so that the changes reach
  // open().
  Dict package = store["items"][0].as<Dict>();
  package.set("price", 199.99);
  package.set("icons", List<Value>{ICON, ICON});
  open(store);
  const Controls button(RadioButton::getButton("CoinsStore", 0)->wrapped().as<Container>());
  // The parts are measured in the button's own coordinates and taken from left to right. Each has
  // to start beyond the end of the one before, and the limit of 45 on the height keeps them out of
  // the next package.
  double end = 0;
  for (const char* part : {"place_holder_0", "place_holder_1", "complex_price"}) {
    const Rect box = button.get(part)->boundsIn(*button.art());
    EXPECT_GT(box.x, end) << part;
    EXPECT_LE(box.height, 45) << part;
    end = box.x + box.width;
  }
}

TEST_F(CoinsStore, BuysNothingWithoutAPackageAndHidesPricesInTheLegacyLayout) {
  Dict store = offer();
  // No package has the id 99, so nothing is selected and the button has nothing to buy.
  store.set("defaultItemId", 99);
  store.set("background_dynamic", "");
  // With the picture under "background" the store uses the layout that leaves out its own amounts
  // and prices.
  store.set("background", SHOWCASE);
  open(store);
  EXPECT_FALSE(sees("150,000") || sees(".90"));
  tap("Get them");
  EXPECT_TRUE(factory_->coinsStore->products.empty());
}

TEST_F(CoinsStore, ClosesWhenTheOfferCannotBeShown) {
  // One fault is enough to refuse the whole offer, even a missing field in the second package
  // while the first is complete. The functions change the dictionary that open() then sends.
  const std::function<void(Dict)> faults[] = {
      [](Dict store) { store.remove("btnTitle"); },
      [](Dict store) { store.set("items", List<Value>::make()); },
      [](Dict store) { store["items"][1].as<Dict>().remove("chip"); }};
  for (const auto& spoil : faults) {
    const Dict store = offer();
    spoil(store);
    open(store);
    EXPECT_FALSE(isOpen());
  }
  // Waiting for the answer keeps the popup open, but after 16 seconds without one it closes by
  // itself.
  App::openCoinsStore();
  EXPECT_TRUE(isOpen());
  clock().wind(16'000);
  EXPECT_FALSE(isOpen());
}

TEST_F(CoinsStore, ClosingLeavesTheScreenOfAPlayerWhoCannotPlayOn) {
  const auto match = MatchScreen::enter();
  // This first opening brings the offer in, so the loop can reopen the store without answering a
  // request.
  open(offer());
  tap("coinsStore.closeBtn");
  struct Case {
    const char* source;
    bool isGameInProgress;
    int exits;
  };
  // The exits add up over the loop, so the case that leaves the screen comes last. Leaving takes
  // both conditions: the store was opened for lack of tokens and no game is in progress.
  for (const auto& [source, isGameInProgress, exits] :
       {Case{"Buy Panel", false, 0}, {"OutOfTokens", true, 0}, {"OutOfTokens", false, 1}}) {
    Globals->purchaseSource = source;
    match->isPlaying = isGameInProgress;
    App::openCoinsStore();
    clock().wind(500);
    tap("coinsStore.closeBtn");
    EXPECT_EQ(match->exits, exits);
  }
}

TEST_F(CoinsStore, APurchaseIsTimedFromItsLastBeginning) {
  // Discards what the setup has reported, so that the later call returns the purchase events
  // alone.
  takeAnalytics();
  Globals->setGuid("g-1");
  Globals->purchaseSource = "Recoup";
  // The label is the range of seconds since the latest beginning, and a range includes its lower
  // end: 4999 ms falls into 0-5, 5000 ms into 5-10. The last wait, 300 seconds, gets a label that
  // starts with 25.
  for (const std::int64_t milliseconds : {4999, 5000, 300'000}) {
    App::dispatchEvent(AppEvent::PURCHASE_BEGIN);
    clock().wind(milliseconds);
    App::dispatchEvent(AppEvent::PURCHASE_CANCEL);
  }
  EXPECT_THAT(takeAnalytics(), ElementsAre("Purchase/Cancel/0-5", "Purchase/Cancel/5-10",
                                           ::testing::StartsWith("Purchase/Cancel/25")));
  const Dict event = service_->last("bgEvent");
  EXPECT_EQ(Value(valuesOf(event["evt"], event["t"], event["st"], event["n"])),
            Value(valuesOf("deposite", "Cancel", "Recoup", 0)));
}

}  // namespace
}  // namespace bg
