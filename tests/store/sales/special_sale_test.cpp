/*
 * Follows a timed sale from the request through the countdown to its purchase, its expiry or its
 * early end. showSpecialSalePopup() sends the request, answerWith() supplies an offer with the
 * given time left, and winding or sleeping the clock uses that time up. Sale is a singleton, so
 * the fixture points it at the current screenPopups_ before a test shows anything.
 */
#include "app/edition/globals.h"
#include "app/loaders/cache.h"
#include "app/popup_queue.h"
#include "popups/app_popups.h"
#include "runtime/data/bytes.h"
#include "runtime/formats/json.h"
#include "store/sales/sale.h"
#include "store/setup.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

constexpr const char* BACKGROUND = "http://127.0.0.1/sale.vxf";

class SpecialSale : public ViewTest {
 protected:
  SpecialSale() {
    loadSession();
    StoreSetup::start();
    sale_->setMessageManager(screenPopups_);
    Cache::write(BACKGROUND, bytesOf(R"(<svg xmlns="http://www.w3.org/2000/svg"
        viewBox="0 0 660 500"><rect width="660" height="500"/></svg>)"));
  }
  // The time left is the difference between the two server times, whatever the device's own clock
  // says; 400 is just a base. Zero or negative seconds make an offer that is over on arrival.
  void answerWith(double seconds, bool result = true) {
    service_->answer("tryGetSpecialSale", jsonText(Dict{{"result", result},
                                                        {"id", 21},
                                                        {"serverTime", 400},
                                                        {"expiresOn", 400 + seconds},
                                                        {"title", "Sale"},
                                                        {"expiresTitle", "Ends in"},
                                                        {"btnTitle", "Take it"},
                                                        {"background", BACKGROUND}}));
  }

  const Ref<Sale> sale_ = Sale::getInstance();
};

TEST_F(SpecialSale, CountsDownAndSellsTheOffer) {
  sale_->showSpecialSalePopup();
  answerWith(3);
  // Half a second in, 2.5 seconds remain and the clock still shows 3; at the full second it
  // changes to 2.
  clock().wind(500);
  EXPECT_TRUE(sees("00:00:03"));
  clock().wind(500);
  EXPECT_TRUE(sees("00:00:02"));
  tap("Take it");
  // The shop gets the offer's id as text, while the stored data keeps it as a number.
  EXPECT_THAT(factory_->coinsStore->products, ::testing::ElementsAre("21"));
  EXPECT_EQ(factory_->coinsStore->storeData["id"], 21);
  EXPECT_EQ(Globals->purchaseSource, "Special sale");
  // Together with the two half seconds above this makes three seconds, the whole life of the
  // offer.
  clock().wind(2000);
  EXPECT_FALSE(screenPopups_->isShowing());
}

TEST_F(SpecialSale, CountsTheTimeInWhichTheDeviceSlept) {
  sale_->showSpecialSalePopup();
  answerWith(60);
  // Sleep passes without running timers. A count of ticks would stand at 59 after the next second;
  // taken from the clock it is 60 - 30 - 1 = 29.
  clock().sleep(30'000);
  clock().wind(1000);
  EXPECT_TRUE(sees("00:00:29"));
  clock().sleep(30'000);
  clock().wind(1000);
  EXPECT_FALSE(screenPopups_->isShowing());
}

TEST_F(SpecialSale, ClosesUnseenWithoutARunningOffer) {
  // A refusal, an offer without time left, one already over, a failed request and 16 seconds of
  // silence. The same sale is shown again after each, so a failed attempt must not block the next.
  const std::function<void()> answers[] = {
      [&] { answerWith(600, false); }, [&] { answerWith(0); }, [&] { answerWith(-5); },
      [&] { service_->fail("tryGetSpecialSale"); }, [&] { clock().wind(16'000); }};
  for (const auto& answer : answers) {
    sale_->showSpecialSalePopup();
    answer();
    EXPECT_FALSE(screenPopups_->isShowing() || sale_->isSpecialSaleActive());
  }
}

TEST_F(SpecialSale, ALongSaleRunsUntilItIsEndedOnBothManagers) {
  // 25 days are 2,160,000,000 ms, more than a signed 32-bit number can hold, so the time left
  // needs a wider type. They are also 600 hours, which the clock shows without days: 599:59:59
  // after one second.
  constexpr std::int64_t SECONDS = 25 * 24 * 3600;
  sale_->showSpecialSalePopup();
  // Queued before the answer arrives, so the one offer serves a popup on each of the two managers,
  // and ending the sale has to close both.
  PopupQueue::addMessage({PopupData::SPECIAL_SALE});
  answerWith(SECONDS);
  clock().wind(1000);
  EXPECT_TRUE(sees("599:59:59"));
  EXPECT_EQ(sale_->getSpecialSalePackage()->getTimeLeft(), (SECONDS - 1) * 1000);
  ASSERT_TRUE(screenPopups_->isShowing() && AppPopups::instance()->msm()->isShowing());
  sale_->deactivateSpecialSale();
  EXPECT_FALSE(screenPopups_->isShowing() || AppPopups::instance()->msm()->isShowing());
}

}  // namespace
}  // namespace bg
