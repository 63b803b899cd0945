/*
 * Checks the three ways on from the popup that warns of few coins during a match. The lower table
 * runs the caller's callback and stays in the match, the store opens on top, and closing exits the
 * match.
 */
#include "popups/coins/low_on_coins_popup.h"

#include "app/edition/globals.h"
#include "app/popup_queue.h"
#include "tests/support/match_screen.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

using ::testing::ElementsAre;

class LowOnCoins : public ViewTest {
 protected:
  LowOnCoins() {
    show<LowOnCoinsPopup>(Callback<>(match_, [this] { ++lowerTables_; }));
  }

  // Built before the constructor body shows the popup, so the match is already on screen by then.
  const Ref<MatchScreen> match_ = MatchScreen::enter();
  int lowerTables_ = 0;
};

TEST_F(LowOnCoins, PlaysALowerTable) {
  tap("Play lower table");
  EXPECT_EQ(lowerTables_, 1);
  EXPECT_FALSE(sees("Low on coins"));
  EXPECT_EQ(match_->exits, 0);
  EXPECT_THAT(takeAnalytics(), ElementsAre("Low Coins/Show Popup", "Low Coins/Play lower table"));
}

TEST_F(LowOnCoins, StaysBeneathTheStore) {
  standInFor(PopupData::COINS_STORE);
  tap("lowOnCoinsPopup.buyBtn");
  EXPECT_TRUE(sees("coinsStore"));
  EXPECT_EQ(Globals->purchaseSource, "LowOfTokens");
  EXPECT_TRUE(sees("Low on coins"));
  // The popup is still visible, but the store above it keeps taps away.
  EXPECT_FALSE(canTap("lowOnCoinsPopup.closeBtn"));
}

TEST_F(LowOnCoins, ClosingLeavesTheGameScreen) {
  tap("lowOnCoinsPopup.closeBtn");
  EXPECT_FALSE(sees("Low on coins"));
  EXPECT_EQ(match_->exits, 1);
}

}  // namespace
}  // namespace bg
