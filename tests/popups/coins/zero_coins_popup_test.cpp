/*
 * Checks the popup for a player without coins, shown over a match. Its text holds a link to the
 * gifts, which open above it, while buying replaces it with the store.
 */
#include "popups/coins/zero_coins_popup.h"

#include "app/edition/globals.h"
#include "app/popup_queue.h"
#include "tests/support/match_screen.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

class ZeroCoins : public ViewTest {
 protected:
  ZeroCoins() { popup_ = show<ZeroCoinsPopup>(); }

  const Ref<MatchScreen> match_ = MatchScreen::enter();
  Ref<Popup> popup_;
};

TEST_F(ZeroCoins, ItsLinkOpensTheGiftsAboveIt) {
  standInFor(PopupData::FREE_GIFTS);
  const Ref<TextField> advice = popup_->getField("txt1");
  // The link is part of the text, not a button, so the tap aims at the middle of the second
  // character, converted to stage coordinates.
  const Rect letter = advice->characterBounds(1);
  tapAt(advice->localToGlobal({letter.x + letter.width / 2, letter.y + letter.height / 2}));
  EXPECT_TRUE(sees("freeGifts"));
  EXPECT_TRUE(sees("You ran out of coins"));
}

TEST_F(ZeroCoins, BuyingClosesItButOnlyClosingLeavesTheGameScreen) {
  tap("zeroCoinsPopup.closeBtn");
  EXPECT_EQ(match_->exits, 1);

  show<ZeroCoinsPopup>();
  standInFor(PopupData::COINS_STORE);
  tap("zeroCoinsPopup.buyBtn");
  EXPECT_TRUE(sees("coinsStore"));
  EXPECT_EQ(Globals->purchaseSource, "OutOfTokens");
  EXPECT_FALSE(sees("You ran out of coins"));
  // The one exit dates from the first popup; buying added none.
  EXPECT_EQ(match_->exits, 1);
}

}  // namespace
}  // namespace bg
