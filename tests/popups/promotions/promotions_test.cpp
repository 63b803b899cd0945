/*
 * Checks which popups wait when a player enters, and what the promotion popups send to the
 * service. The EntryQueue tests build the model's queue from the loaded session and Globals, then
 * let service answers or a saved queue change it. The Promotions tests tap through a popup step by
 * step and compare the number of requests before and after. Session and coupon have to be set
 * before the queue is built or the popup shown.
 */
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "popups/popup_controller.h"
#include "popups/promotions/coupon_popup.h"
#include "popups/promotions/rate_us_flow.h"
#include "popups/promotions/register_email_popup.h"
#include "popups/setup.h"
#include "runtime/display/stage.h"
#include "tests/support/view_test.h"
#include "tests/support/web_files.h"

namespace bg {
namespace {

using ::testing::ElementsAre;

class EntryQueue : public ViewTest {
 protected:
  static std::vector<Text> build() {
    // Builds the queue anew from the session and Globals as they are at this moment, so a later
    // call drops what an earlier one found.
    PopupsModel::getInstance()->inits();
    std::vector<Text> types;
    for (const PopupData& popup : PopupsModel::getInstance()->queue()) types.push_back(popup.type);
    return types;
  }
};

TEST_F(EntryQueue, HoldsOnlyTheMobilePopupsInTheMobileEdition) {
  loadSession({.isNew = true});
  Globals->setCoupon("gift");
  EXPECT_THAT(build(), ElementsAre("wellcomeBonus", "coinsStore", "specialSale", "collectGifts",
                                   "slotMachine", "coupon"));
}

TEST_F(EntryQueue, KeepsWhatReadsNoSwitchWhenTheSwitchesAreMissing) {
  loadSession({.isNew = true, .change = [](Dict config) { config.remove("popups"); }});
  // Without the switches wellcomeBonus, coinsStore and collectGifts are gone from the list above;
  // coupon is absent because none was set.
  EXPECT_THAT(build(), ElementsAre("specialSale", "slotMachine"));
}

TEST_F(EntryQueue, IsPurgedOnlyByASessionsFirstAnswerIfItNamesAnInvitor) {
  loadSession();
  const auto survives = [this](const char* answer) {
    build();
    service_->getInvitation();
    service_->answer("getInvites", answer);
    // A purge caused by the answer leaves the queue disabled, and that is what is read here.
    return PopupController::getInstance()->queueEnabled();
  };
  EXPECT_TRUE(survives(R"({"invitor": ""})"));
  // The answer without an invitor was this session's first, so a name in a later one no longer
  // purges. After reset() the same answer is a first one again and does.
  EXPECT_TRUE(survives(R"({"invitor": "Bob"})"));
  PopupsSetup::reset();
  EXPECT_FALSE(survives(R"({"invitor": "Bob"})"));
}

TEST_F(EntryQueue, TakesNothingFromAnEarlierSession) {
  loadSession();
  Globals->setCoupon("gift");
  build();
  // The saved queue holds the coupon. Building again has to discard it, or loadQueue() would bring
  // back a coupon that is no longer set.
  PopupController::getInstance()->saveQueue();
  Globals->setCoupon("");
  build();
  PopupController::getInstance()->loadQueue();
  EXPECT_FALSE(PopupsModel::getInstance()->hasData(PopupData::COUPON));
}

TEST_F(EntryQueue, KeepsTheFreeGiftsUnlessTheAnswerRefusesThem) {
  loadSession();
  // The mobile list in the first test has no free gifts, so the edition is switched before the
  // queue is built.
  Environment::shared->edition = {.mobile = false, .web = true, .mirvo = false};
  // Just an explicit false refuses, either bare or as "show"; an empty object keeps the gifts.
  for (const auto& [answer, isKept] : {std::pair{"true", true},
                                       {R"({"show": true})", true},
                                       {"{}", true},
                                       {"false", false},
                                       {R"({"show": false})", false}}) {
    for (const bool isSaved : {false, true}) {
      build();
      // The answer may arrive while the queue is put aside. A refusal must then reach the saved
      // entries too, or loading them would restore the gifts.
      if (isSaved) PopupController::getInstance()->saveQueue();
      service_->answer("tryForceFreeGiftsPromotion", answer);
      PopupController::getInstance()->loadQueue();
      EXPECT_EQ(PopupsModel::getInstance()->hasData(PopupData::FREE_GIFTS), isKept) << answer;
    }
  }
}

class Promotions : public ViewTest {
 protected:
  Promotions() : ViewTest(TABLET) {
    loadSession({.change = [](const Dict& config) {
      config["user_info"]["vip"].as<Dict>().set("bg", "");
    }});
  }
};

TEST_F(Promotions, TheSignUpSendsOnlyAWellFormedAddress) {
  // Capital letters and a plus sign are refused, and so is a last part that is missing, holds a
  // digit, or is as long as the 7 letters of "abcdefg".
  const std::pair<const char*, bool> cases[] = {{"a.b-c_d@mail.example.org", true},
                                                {"Ann@example.org", false},
                                                {"ann+x@example.org", false},
                                                {"ann@example", false},
                                                {"ann@example.abcdefg", false},
                                                {"ann@example.or1", false},
                                                {"", false}};
  for (const auto& [address, isSent] : cases) {
    // The service counts over the whole test, so each address is judged by the increase.
    const auto before = service_->count("vipEmail");
    const auto popup = show<RegisterEmailPopup>();
    EXPECT_TRUE(sees("Free Monthly Gift!"));
    tap("Type your email");
    popup->getField("input_txt")->type(address);
    tap("registerEmailPopup.joinBtn");
    EXPECT_EQ(service_->count("vipEmail") > before, isSent) << address;
  }
}

TEST_F(Promotions, ALowRatingIsSentAtOnceAndAHighOneOnlyFromTheLastStep) {
  const auto layer = make<Container>();
  layer->moveTo(700, 525);
  world().stage().add(layer);
  auto flow = make<RateUsFlow>(layer, [] { return false; });
  // A marker among the taps and no control: the loop below compares against it and swaps the flow
  // instead of tapping.
  const Text newSession = "a new session, while the player is in the store";
  // Each row pairs the taps with the stars that must be sent, null for no request. Tapping "stars"
  // picks 3, which goes out straight from the first step; left alone, the rating is 5 and leads to
  // a second step. The three refusals there send nothing, while rateBtn leads to a last popup that
  // ends in a 5 whether it is closed or collected.
  const std::pair<std::vector<Text>, Value> cases[] = {
      {{"rateUsStars.closeBtn"}, {}},
      {{"stars", "rateUsStars.sendBtn"}, 3},
      {{"rateUsStars.sendBtn", "rateUsConfirm.dontBtn"}, {}},
      {{"rateUsStars.sendBtn", "rateUsConfirm.maybeBtn"}, {}},
      {{"rateUsStars.sendBtn", "rateUsConfirm.closeBtn"}, {}},
      {{"rateUsStars.sendBtn", "rateUsConfirm.rateBtn", "rateUsPopup.closeBtn"}, 5},
      {{"rateUsStars.sendBtn", "rateUsConfirm.rateBtn", newSession, "rateUsPopup.collectBtn"}, 5}};
  for (const auto& [taps, stars] : cases) {
    const auto before = service_->count("rateApp");
    flow->ask();
    service_->answer("showRatePopup", R"({"show": true})");
    for (const Text& control : taps) {
      clock().wind(500);
      if (control != newSession) {
        tap(control);
        continue;
      }
      // The new flow gets no ask(), so the last popup has to come back by itself for the tap on
      // collectBtn to find it.
      flow->dispose();
      flow = make<RateUsFlow>(layer, [] { return false; });
      clock().wind(1000);
    }
    EXPECT_FALSE(layer->visible()) << taps.back();
    // Stops the test on a mismatch, because last() below needs the request to be there.
    ASSERT_EQ(service_->count("rateApp") - before, stars.isNull() ? 0 : 1) << taps.back();
    if (!stars.isNull()) {
      EXPECT_EQ(service_->last("rateApp")["stars"], stars);
    }
  }
}

TEST_F(Promotions, ACouponWithoutItsPictureClosesWithAnError) {
  const auto host = make<WebFiles>();
  Globals->setCoupon("gift");
  show<CouponPopup>();
  // The host was given no files, so the picture fails to load; the popup must then close itself
  // and report the error.
  service_->answer("issueCoupon", R"({"background": ")" + host->url("/missing") + R"("})");
  clock().wind(5000);
  EXPECT_FALSE(screenPopups_->isShowing());
  EXPECT_EQ(expectError(), "Coupon message: failed to load url= , e=XLoader failed to load");
}

}  // namespace
}  // namespace bg
