/*
 * Shows the lobby's top bar and checks its texts, mask and buttons as experience, name and sales
 * change. MyXp and Sale are shared instances that the tests change directly, before showBar to
 * test the first drawing and after it to test an update.
 */
#include "app/display/layers.h"
#include "app/popup_queue.h"
#include "lobby/view/mobile_lobby_top_bar.h"
#include "model/player/my_xp.h"
#include "store/sales/sale.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

class TopBar : public ViewTest {
 protected:
  TopBar() { loadSession(); }
  void showBar() {
    bar_ = make<MobileLobbyTopBar>();
    Layers::get(Layers::STATES)->add(bar_);
  }
  // Winds 1 ms at a time until the callback comes, so the clock stops at the wanted frame. Needs
  // showBar first, as the callback is tied to bar_.
  void frames(int count) {
    bool isDone = false;
    callAfterFrames(count, {bar_, [&] { isDone = true; }});
    while (!isDone) clock().wind(1);
  }

  Ref<MobileLobbyTopBar> bar_;
};

TEST_F(TopBar, TheXpBarRisesOnePointAFrameAcrossALevelUp) {
  MyXp::instance()->setXp(95, 100, 3);
  showBar();
  EXPECT_TRUE(sees("95/100"));
  MyXp::instance()->setXp(20, 150, 4);
  // Four frames lift 95 to 99; the fifth completes the old level and starts the new one at 0, and
  // 19 more reach 19.
  frames(4);
  EXPECT_TRUE(sees("99/100"));
  frames(1);
  EXPECT_TRUE(sees("0/150") && sees("xp_bar_mc/4"));
  frames(19);
  EXPECT_TRUE(sees("19/150"));
  // Setting the same values midway must not restart the climb or carry it past 20.
  MyXp::instance()->setXp(20, 150, 4);
  frames(10);
  EXPECT_TRUE(sees("20/150"));

  MyXp::instance()->setXp(5, 150, 4);
  frames(10);
  EXPECT_TRUE(sees("20/150"));
}

TEST_F(TopBar, TheXpBarIsEmptyWithoutANextLevel) {
  MyXp::instance()->setXp(0, 0, 0);
  showBar();
  // 0 of 0 has no ratio; the mask must still end up with a scale of 0.
  EXPECT_EQ(bar_->xpBar()->asset()->child("mask_mc")->scaleX(), 0);
}

TEST_F(TopBar, ALongNameIsShrunkBeforeItIsCut) {
  const std::pair<const char*, const char*> cases[] = {
      {"Christopher Montgomery", "Christopher Montgomery"},
      {"Wilhelmina Featherstonehaugh-Cholmondeley of Wessex",
       "Wilhelmina Featherstonehaugh-Cholmondeley"}};
  for (const auto& [name, shown] : cases) {
    StaticConfig->my_user->params.name = name;
    showBar();
    EXPECT_TRUE(sees(shown)) << name;
  }
}

TEST_F(TopBar, HotSaleReplacesBuyOnlyWhenTheServerReportsASale) {
  standInFor(PopupData::COINS_STORE);
  showBar();
  // isSale alone is not enough: a reply whose result is false leaves the button as it was.
  service_->answer("tryGetStore", R"({"result": false, "data": {"isSale": true}})");
  EXPECT_TRUE(sees("BUY"));
  service_->getCoinsStore();
  service_->answer("tryGetStore", R"({"result": true, "data": {"isSale": true}})");
  EXPECT_FALSE(sees("BUY"));
  tap("HOT SALE");
  EXPECT_TRUE(sees(PopupData::COINS_STORE));
}

TEST_F(TopBar, MakesRoomForASpecialSaleWhileItRuns) {
  showBar();
  const double storeX = bar_->storeBtn()->x();
  // Expires at the server's own time, so nothing is left and no sale starts. The second one has
  // 1000 - 400 = 600 seconds, shown as ten minutes.
  Sale::getInstance()->gotSpecialSaleStarted(Dict{{"expiresOn", 400}, {"serverTime", 400}});
  EXPECT_FALSE(sees("Special Deal"));

  Sale::getInstance()->gotSpecialSaleStarted(Dict{{"expiresOn", 1000}, {"serverTime", 400}});
  EXPECT_TRUE(canTap("Special Deal") && sees("00:10:00"));
  EXPECT_LT(bar_->storeBtn()->x(), storeX);
  clock().wind(599'900);
  EXPECT_TRUE(sees("00:00:00"));
  clock().wind(100);
  EXPECT_FALSE(Sale::getInstance()->isSpecialSaleActive());
  EXPECT_FALSE(sees("Special Deal"));
  EXPECT_EQ(bar_->storeBtn()->x(), storeX);
}

}  // namespace
}  // namespace bg
