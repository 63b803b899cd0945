/*
 * Plays coin purchases through the app's store, from the tap on the buy button through billing and
 * the report to the server to the consumed purchase, and checks that each payment is credited
 * once. The fixture starts an app over a folder that outlives it, so a second launch() finds what
 * the killed app had stored. A Watcher inside the app collects what it announces, and endings()
 * waits, closes the result popup and empties that list. Balances are read from the server,
 * purchases still owned from the billing. The last two tests play the web edition, where the page
 * sells, and do without launch().
 */
#include "app/app.h"
#include "app/edition/globals.h"
#include "app/screens/screens.h"
#include "app/services/factory.h"
#include "app/shell.h"
#include "config/locations/level.h"
#include "desktop/phone/desktop_billing.h"
#include "framework/logs/logger.h"
#include "localserver/items/inventory.h"
#include "messenger/billing/purchase_data.h"
#include "store/sales/sale.h"
#include "tests/flows/flow_test.h"
#include "tests/support/temp_folder.h"

namespace bg {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::Not;

// The balance before any purchase. One preselected package brings it to 5,000 + 38,500 = 43,500,
// the amount some tests look for on screen.
constexpr std::int32_t START = 5000;
constexpr std::int32_t PACKAGE = 38'500;  // the preselected one, with its bonus
constexpr const char* SUCCESS = "PurchaseSuccess";
constexpr const char* FAIL = "PurchaseFail";

/// What one app's purchases announce.
struct Watcher final : Object {
  // Must run inside the app, as launch() does it, because the listeners go to that app's own
  // events and service.
  Watcher() {
    for (const char* type : {SUCCESS, FAIL, AppEvent::PURCHASE_CANCEL}) {
      App::addEventListener(type, {this, [this, type] { endings.emplace_back(type); }});
    }
    for (const char* type : {BGLoaderEvent::PURCHASE_COMPLETE, BGLoaderEvent::PURCHASE_ITEM_FAIL}) {
      // Keeps the request instead of the reply, so that a test can compare the receipt and the
      // store_id which the app sent.
      service()->listen(
          type, {this, [this](const BGLoaderEvent& event) { reports.push_back(event.request); }});
    }
  }
  // In the order of their arrival. Fixture::endings() empties this list, while reports keeps
  // growing until the next launch() makes a new Watcher.
  std::vector<std::string> endings;
  std::vector<Dict> reports;
};

class Purchase : public FlowTest {
 protected:
  void launch() {
    // The old app must be gone before the new one opens the same files. What is announced before
    // the player is in the lobby escapes the new watcher, which is made after that.
    if (app_) kill(*app_);
    app_ = &playerInLobby({.files = files_.path});
    watcher_ = app_->run([] { return make<Watcher>(); });
  }
  void openStore() {
    app_->tap("lobbyTopBar.buyBtn");
    app_->see("coinsStore.buyBtn");
  }
  void buy() { app_->tap("coinsStore.buyBtn"); }
  /// Waits for everything that may still happen, and closes the result popup.
  std::vector<std::string> endings() {
    // Longer than the slowest reply ordered here, 17 seconds, so a second ending that comes late
    // is still caught in the list.
    app_->command("wait 25000");
    for (const char* button : {"AWESOME!", "CLOSE"}) app_->command(std::string("tap-if ") + button);
    EXPECT_TRUE(app_->canTap("coinsStore.closeBtn"));
    EXPECT_FALSE(app_->run([] { return Globals->isPurchaseProcessing; }));
    // Hands the list over and leaves it empty, so the next call tells only of what came after this
    // one.
    return std::exchange(watcher_->endings, {});
  }
  // What is paid but not yet consumed. An empty list means that a purchase was settled to its end.
  List<BillingPurchase> owned() { return app_->run(DesktopBilling::inventory); }
  // The balance in the server's books, which can differ from the one on screen while a reply is
  // lost or late.
  std::int32_t wallet() {
    return onServer([](local::Backend& server) {
      return server.accounts->get(local::Accounts::FIRST_ID).coins().wallet;
    });
  }

  TempFolder files_;
  TestApp* app_ = nullptr;
  Ref<Watcher> watcher_;
};

// Package 5 adds 12,000 coins, 5,000 + 12,000 = 17,000, so the preselected package with its 38,500
// would be noticed. The logs are read last, when the whole purchase has passed through them.
TEST_F(Purchase, CreditsTheChosenPackageAndLogsNoReceipt) {
  launch();
  openStore();
  app_->tap("coinsStore.package_5");
  buy();
  app_->see("YOU ARE RICH!");
  app_->see("$17,000");
  EXPECT_THAT(endings(), ElementsAre(SUCCESS));
  EXPECT_TRUE(owned().empty());
  ASSERT_EQ(watcher_->reports.size(), 1u);
  const Dict report = watcher_->reports[0];
  EXPECT_EQ(report["store_id"], "1");
  EXPECT_EQ(report["source"], "Buy Panel");
  const std::string logs = app_->run(StaticFunctions::getTraces);
  EXPECT_THAT(logs, Not(HasSubstr("purchaseToken")));
  EXPECT_THAT(logs, Not(HasSubstr(report["signature"].as<Text>())));
}

// All cases share one app, so a purchase that left its state behind would spoil the next case. One
// look at the wallet after the last is enough, since a wrong credit would still be there.
TEST_F(Purchase, EndsOnceAndCostsNothingWhenItIsNotPaid) {
  const std::pair<const char*, const char*> cases[] = {
      {"billing cancel", AppEvent::PURCHASE_CANCEL},
      {"billing error", FAIL},
      {"billing fail details", FAIL},
      {"server faults?api=billingDetails&fail=silence&times=1", FAIL}};
  launch();
  openStore();
  for (const auto& [order, ending] : cases) {
    app_->command(order);
    buy();
    EXPECT_THAT(endings(), ElementsAre(ending)) << order;
  }
  app_->run([] { Factory::getInstance()->getCoinsStore()->purchaseProduct("unknown"); });
  EXPECT_THAT(endings(), ElementsAre(FAIL));
  EXPECT_EQ(wallet(), START);
}

// An open payment dialog has no time limit: it is held for a minute while the purchase of an item
// fails beside it. The single SUCCESS at the end covers the whole time since the launch, so a FAIL
// in between would show.
TEST_F(Purchase, WaitsForTheDialogAndIgnoresOtherFailures) {
  launch();
  openStore();
  app_->command("billing hold");
  buy();
  app_->command("server faults?api=purchaseItem&fail=garbage");
  app_->run([] { service()->purchaseItem(1); });
  app_->command("wait 60000");
  EXPECT_FALSE(app_->canTap("coinsStore.closeBtn"));
  app_->command("billing pay");
  EXPECT_THAT(endings(), ElementsAre(SUCCESS));
}

// After each failure the purchase stays owned, and the next tap settles it instead of asking for
// money. Every round therefore adds one package for two taps: 43,500, then 82,000, up to 159,000
// after the fourth.
TEST_F(Purchase, TryingAgainAfterAFailureDeliversWhatWasPaidWithoutASecondPayment) {
  launch();
  openStore();
  std::int32_t expected = START;
  for (const char* order :
       {"billing fail inventory", "server faults?api=reportPurchase&fail=garbage&times=1",
        "server faults?api=reportPurchase&fail=lost&times=1",
        "server faults?api=reportPurchase&fail=silence&times=1"}) {
    SCOPED_TRACE(order);
    app_->command("wait 1000");
    app_->command(order);
    buy();
    EXPECT_THAT(endings(), ElementsAre(FAIL));
    EXPECT_EQ(owned().size(), 1u);
    buy();
    EXPECT_THAT(endings(), ElementsAre(SUCCESS));
    // The macro evaluates its arguments once, so the sum grows by one package a round.
    EXPECT_EQ(wallet(), expected += PACKAGE);
    EXPECT_TRUE(owned().empty());
  }
}

// The first purchase is credited but stays owned. Two payments must give 5,000 + 2 * 38,500 =
// 82,000. Taking the old one for the second would leave 43,500, and paying it out again would give
// 120,500.
TEST_F(Purchase, APurchaseThatWasNotConsumedIsNeitherPaidOutAgainNorTakenForTheNext) {
  launch();
  openStore();
  app_->command("billing fail consume");
  buy();
  EXPECT_THAT(endings(), ElementsAre(SUCCESS));
  buy();
  EXPECT_THAT(endings(), ElementsAre(SUCCESS));
  EXPECT_EQ(wallet(), START + 2 * PACKAGE);
}

// The app gives up before the reply comes after 17 seconds. The coins still show and the purchase
// is consumed, but the player hears of no second result.
TEST_F(Purchase, ALateConfirmationIsTakenWithoutASecondEnding) {
  launch();
  openStore();
  app_->command("server faults?api=reportPurchase&delay=17000");
  buy();
  EXPECT_THAT(endings(), ElementsAre(FAIL));
  EXPECT_TRUE(app_->sees("$43,500"));
  EXPECT_TRUE(owned().empty());
}

TEST_F(Purchase, AReplyWithAnotherTokenFailsAndLeavesThePurchaseOwned) {
  launch();
  openStore();
  // With no limit on its times, the silence lasts, so the only reply the app gets is the one
  // dispatched below.
  app_->command("server faults?api=reportPurchase&fail=silence");
  buy();
  app_->command("wait 3000");
  // Carries the receipt of the purchase that is waiting, so that the reply differs in its token
  // and not in what was asked.
  const Dict request{{"receipt", owned().first().json}};
  const Dict reply{{"success", true},
                   {"receipt", R"({"productId": "coins_35000", "purchaseToken": "other"})"}};
  app_->run([&] {
    service()->dispatch(BGLoaderEvent(BGLoaderEvent::PURCHASE_COMPLETE, reply, request));
  });
  EXPECT_TRUE(app_->sees("PAYMENT UNSUCCESSFUL"));
  EXPECT_THAT(endings(), ElementsAre(FAIL));
  EXPECT_EQ(owned().size(), 1u);
}

// Each order stops the purchase one step later, and the app is killed there. Whatever step was
// reached, the next launch must bring the wallet up by exactly one package, to 197,500 after five
// rounds.
TEST_F(Purchase, TheCoinsArriveOnceWheneverTheAppIsKilled) {
  const char* const beforeTheKill[] = {
      "billing fail inventory",                                 // paid
      "server faults?api=reportPurchase&fail=silence&times=1",  // reported
      "server faults?api=reportPurchase&fail=lost&times=1",     // credited
      "billing fail consume",                                   // confirmed
      "wait 0"};                                                // consumed
  std::int32_t expected = START;
  launch();
  openStore();
  for (const char* order : beforeTheKill) {
    SCOPED_TRACE(order);
    app_->command("wait 1000");
    app_->command(order);
    buy();
    app_->command("wait 6000");
    launch();
    openStore();
    // Called for its waiting and for closing the popup. The list is not compared, because a kill
    // after the last step leaves nothing to announce.
    endings();
    EXPECT_EQ(wallet(), expected += PACKAGE);
    EXPECT_TRUE(owned().empty());
  }
}

TEST_F(Purchase, ASessionThatEndsDuringThePaymentLeavesTheCoinsToTheNextOne) {
  std::int32_t expected = START;
  for (const bool expires : {true, false}) {
    launch();
    openStore();
    app_->command("billing hold");
    buy();
    app_->command("wait 1000");
    // Either the server ends the session while the dialog is open, or the report stays unanswered
    // and the test resets the app itself. The silence holds for one request, so the next session's
    // report gets its reply.
    app_->command(expires ? "server expire"
                          : "server faults?api=reportPurchase&fail=silence&times=1");
    app_->command("billing pay");
    if (!expires) {
      app_->command("wait 1000");
      app_->run([] { Shell::instance()->resetApp(); });
    }
    app_->see("YOU ARE RICH!");
    EXPECT_EQ(wallet(), expected += PACKAGE);
    EXPECT_TRUE(owned().empty());
  }
}

TEST_F(Purchase, WhatIsPaidBetweenTwoSessionsIsReportedInTheNextLobby) {
  launch();
  openStore();
  app_->command("billing hold");
  buy();
  app_->command("wait 1000");
  // Ordered before the reset, so that the new sign-in takes 3 seconds and the payment falls into
  // the gap. The look after 2 seconds still lies within it.
  app_->command("server faults?api=mobileLogin&delay=3000");
  app_->run([] { Shell::instance()->resetApp(); });
  app_->command("billing pay");
  app_->command("wait 2000");
  EXPECT_FALSE(app_->sees("PAYMENT UNSUCCESSFUL"));
  app_->see("YOU ARE RICH!");
  EXPECT_EQ(watcher_->reports.size(), 1U);
  EXPECT_EQ(wallet(), START + PACKAGE);
}

TEST_F(Purchase, ReportsWhatIsOwnedAtTheStartOneByOneAndUnchanged) {
  launch();
  for (const char* order : {"subscribe coins_80000", "own coins_5000", "own coins_12000"}) {
    app_->command(std::string("billing ") + order);
    app_->command("wait 1000");
  }
  // Read before the store opens, while all three are in the list. The subscription comes first,
  // hence paid[i + 1] below, and it is not credited: 5,000 + 5,000 + 12,000 = 22,000.
  const List<BillingPurchase> paid = owned();
  openStore();
  EXPECT_THAT(endings(), ElementsAre(SUCCESS, SUCCESS));
  ASSERT_EQ(watcher_->reports.size(), 2u);
  for (std::size_t i = 0; i < 2; ++i) {
    EXPECT_EQ(watcher_->reports[i]["store_id"], "afterCrash");
    // A signature fits only the exact text it was made for, so the receipt must arrive unchanged,
    // character by character.
    EXPECT_EQ(watcher_->reports[i]["receipt"], Value(paid[i + 1].json));
  }
  EXPECT_EQ(wallet(), START + 17'000);

  app_->run([&] {
    // Pairs another receipt with the signature of a real purchase. The two do not match, so the
    // wallet must stay at 22,000.
    const Text forged = R"({"productId": "coins_500000", "purchaseToken": "1"})";
    App::dispatchEvent(AppEvent::REPORT_PURCHASE,
                       make<GooglePlayPurchaseData>(
                           BillingPurchase{.json = forged, .signature = paid[1].signature}, ""));
  });
  endings();
  EXPECT_EQ(wallet(), START + 17'000);
}

TEST_F(Purchase, ASessionResetForgetsTheOfferAndTheSpecialSale) {
  launch();
  openStore();
  app_->run([] {
    Sale::getInstance()->gotSpecialSaleStarted(Dict{{"expiresOn", 600}, {"serverTime", 0}});
    Shell::instance()->resetApp();
  });
  app_->until(isInLobby);
  EXPECT_FALSE(app_->sees("Special Deal"));
  // With its store request failing, the app could open the store only from an offer kept from
  // before the reset.
  app_->command("server faults?api=tryGetStore&fail=garbage");
  app_->tap("lobbyTopBar.buyBtn");
  app_->command("wait 2000");
  EXPECT_FALSE(app_->sees("coinsStore.buyBtn"));
}

// Uses its own app, because app_ is null without launch(). The package brings 43,500 and the offer
// for idle players 10,000 more, together 53,500, along with uses of item 1.
TEST_F(Purchase, ThePageSellsPackagesAndTheOfferForIdlePlayers) {
  TestApp& ann = startApp({.device = TABLET, .launch = {.edition = "web"}});
  ann.tap("lobbyTopBar.buyBtn");
  ann.tap("coinsStore.buyBtn");
  EXPECT_THAT(ann.command("page-called qdr.bg.user.facebook.purchase"),
              HasSubstr(R"({"product":"coins","item_id":"item_4","source":"Coins Store",)"
                        R"("click_source":"Buy Panel","store_id":1})"));
  ann.command("wait 2000");
  ann.tap("AWESOME!");
  ann.tap("coinsStore.closeBtn");
  ann.command("page showAFKMessage");
  ann.tap("specialSaleAFKPopup.buyBtn");
  ann.see("$53,500");
  EXPECT_GT(onServer([](local::Backend& server) {
              const local::Inventory items(server.accounts->get(local::Accounts::FIRST_ID));
              return items.entryOf(*local::findItem(1)).usesLeft;
            }),
            0);
}

TEST_F(Purchase, ThePageSellsALockedLocation) {
  TestApp& ann = startApp({.device = TABLET, .launch = {.edition = "web"}});
  ann.see("location_2");
  settle();
  ann.command("move 470 400");
  ann.tap("unlockPopup.buyBtn");
  // The app's own flag comes first, then the server's books are asked, so both sides must know of
  // the purchase.
  ann.until([] { return Level::getLevel(2)->unlockPurchased; });
  EXPECT_TRUE(onServer([](local::Backend& server) {
    return server.accounts->get(local::Accounts::FIRST_ID).hasBought(2);
  }));
}

}  // namespace
}  // namespace bg
