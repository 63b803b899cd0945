/*
 * Shows the popup for level 2 to a player with a chosen number of coins, taps its buttons and
 * reads the outcome from the two callbacks: played_ keeps the id of the level played, closes_
 * counts the closings.
 */
#include "popups/xp/unlock_level_popup.h"

#include "app/edition/environment.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

class UnlockedLocation : public ViewTest {
 protected:
  void showPopup(std::int32_t coins) {
    loadSession({.coins = coins});
    show<UnlockLevelPopup>(
        Level::getLevel(2),
        UnlockLevelPopup::Options{
            .onPlay = {shell_, [this](const Ref<Level>& level) { played_ = level->id; }},
            .onClose = {shell_, [this] { ++closes_; }}});
  }

  std::int32_t played_ = 0;
  int closes_ = 0;
};

TEST_F(UnlockedLocation, APlayerWhoCanPayPlaysAtOnce) {
  showPopup(250);
  tap("Play the new location");
  EXPECT_EQ(played_, 2);
  EXPECT_EQ(closes_, 0);
  EXPECT_EQ(service_->count("tryGiveFreeMatch"), 0U);
}

TEST_F(UnlockedLocation, APlayerWhoCannotPayPlaysOnceTheServerHasAnsweredInAnyWay) {
  showPopup(249);
  tap("Play first round free");
  EXPECT_EQ(played_, 0);
  // A failed answer is enough: played_ is 0 until it arrives and 2 afterwards, so trouble at the
  // server does not keep the player out.
  service_->fail("tryGiveFreeMatch");
  EXPECT_EQ(played_, 2);
  EXPECT_FALSE(screenPopups_->isShowing());
}

TEST_F(UnlockedLocation, WhereItOffersSharingTheFirstCloseRevealsThePlayButton) {
  Environment::shared->edition.mirvo = false;
  showPopup(5000);
  EXPECT_FALSE(sees("unlockLevelPopup.playBtn"));
  tap("unlockLevelPopup.closeBtn");
  clock().wind(1000);
  EXPECT_TRUE(canTap("unlockLevelPopup.playBtn"));
  EXPECT_FALSE(sees("Share"));
  // The first tap on the close button was spent on revealing the play button; this second one
  // reaches onClose, hence one closing for two taps.
  tap("unlockLevelPopup.closeBtn");
  EXPECT_EQ(closes_, 1);
}

}  // namespace
}  // namespace bg
