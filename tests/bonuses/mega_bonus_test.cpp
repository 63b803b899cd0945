/*
 * The mega bonus panel of the lobby footer is followed through its cycle: a countdown, a button to
 * collect, rising coins, the request to collect and the next stage. Each test starts the bonus
 * with a reply to its load request, then winds the clock and looks at what is seen, can be tapped
 * or was sent.
 */
#include "bonuses/mega/mega_bonus.h"

#include "app/display/layers.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

using ::testing::Contains;

constexpr const char* LOAD = "getMegaBonusStage";
constexpr const char* COLLECT = "collectMegaBonusStage";

class MegaBonusWidget : public ViewTest {
 protected:
  MegaBonusWidget() {
    loadSession();
    layer_->add(panel_);
    panel_->moveTo(0, 0);
  }

  // Each init() sends a load request of its own, which the reply then answers, so the order
  // matters and a test may start several times.
  void start(const char* reply) {
    MegaBonus::getInstance()->init(layer_, make<TextField>("$5,000"), panel_);
    service_->answer(LOAD, reply);
  }

  const Ref<Container> layer_ = Layers::get(Layers::STATES);
  const Ref<Container> panel_ = assets()->newLobbyFooter()->child<Container>("megabonus_panel");
};

TEST_F(MegaBonusWidget, CountsDownInTurnsWithTheBarAndThenOffersTheButton) {
  start(R"({"stage": 3, "delay": 2.3})");
  // The 2.3 seconds are rounded up to 3. After 1.5 seconds one has been counted off, after 2.5 the
  // bar has its turn, and after 3.1 the button appears.
  EXPECT_TRUE(sees("00:00:03"));
  clock().wind(1500);
  EXPECT_TRUE(sees("00:00:02") && !sees("stages"));
  clock().wind(1000);
  EXPECT_TRUE(sees("stages") && !sees("timer") && !canTap("megaBonus.collectBtn"));
  clock().wind(600);
  EXPECT_TRUE(canTap("megaBonus.collectBtn") && !sees("stages") && !sees("timer"));
}

TEST_F(MegaBonusWidget, HidesForACooldownAndAsksAgainASecondAfterIt) {
  start(R"({"stage": 1, "delay": 5, "cooldown": 10})");
  // A cooldown of 10 seconds leads to a request at 11: none has gone out at 10.9, but one has at
  // 11.1.
  clock().wind(10900);
  EXPECT_FALSE(sees("megabonus_panel"));
  EXPECT_EQ(service_->count(LOAD), 1U);
  clock().wind(200);
  service_->answer(LOAD, R"({"stage": 5, "delay": 0})");
  EXPECT_TRUE(canTap("megaBonus.megaCollectBtn"));
}

TEST_F(MegaBonusWidget, HidesForAnEmptyReply) {
  for (const char* reply : {"null", "[]", R"("none")", R"({"success": true})"}) {
    // A proper stage comes first in each pass, so that the reply under test has a panel to hide.
    start(R"({"stage": 1})");
    start(reply);
    EXPECT_FALSE(sees("megabonus_panel")) << reply;
  }
}

TEST_F(MegaBonusWidget, CollectsOnceWhenTheCoinsHaveRisen) {
  start(R"({"stage": 3, "delay": 0})");
  tap("megaBonus.collectBtn");
  clock().wind(500);
  // The request waits for the coins to rise, and the second set of coins waits for its success.
  EXPECT_EQ(service_->count(COLLECT), 0U);
  clock().wind(3000);
  EXPECT_EQ(service_->count(COLLECT), 1U);
  EXPECT_FALSE(sees("coin0"));
  EXPECT_THAT(takeAnalytics(), Contains("Mega Bonus/MegaCollect 3"));
  service_->answer(COLLECT, R"({"success": true})");
  EXPECT_TRUE(sees("coin0"));
  service_->answer(LOAD, R"({"stage": 4, "delay": 125})");
  EXPECT_TRUE(sees("00:02:05"));
}

TEST_F(MegaBonusWidget, OffersTheButtonAgainAfterARefusalOrSilence) {
  start(R"({"stage": 1, "delay": 0})");
  for (const bool isAnswered : {true, false}) {
    tap("megaBonus.collectBtn");
    clock().wind(3000);
    if (isAnswered) service_->answer(COLLECT, R"({"success": false})");
    clock().wind(15'000);
    EXPECT_FALSE(sees("coin0"));
    // Both a refusal and 15 seconds of silence lead to a new load request. Even when that fails
    // too, the button must return.
    service_->fail(LOAD);
    EXPECT_TRUE(canTap("megaBonus.collectBtn"));
  }
}

TEST_F(MegaBonusWidget, SendsNothingAfterItsScreenHasEnded) {
  start(R"({"stage": 1, "delay": 0})");
  tap("megaBonus.collectBtn");
  MegaBonus::getInstance()->dispose();
  clock().wind(5000);
  start(R"({"cooldown": 1})");
  MegaBonus::getInstance()->dispose();
  clock().wind(5000);
  EXPECT_EQ(service_->count(COLLECT), 0U);
  // These two are the requests of the two starts. The one due after the cooldown was dropped by
  // dispose().
  EXPECT_EQ(service_->count(LOAD), 2U);
}

}  // namespace
}  // namespace bg
