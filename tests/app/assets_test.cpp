/*
 * Checks the drawings that the asset classes build: each call gives a new object, a missing
 * drawing throws an error with its name, and the web variant leaves some out. The last test
 * measures how a popup's icon and label are laid out.
 */
#include "app/services/i_assets.h"
#include "runtime/display/text/text_field.h"
#include "tests/support/world_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::HasSubstr;
using ::testing::ThrowsMessage;

class Assets : public WorldTest {};

TEST_F(Assets, GiveANewDrawingAtEachCall) {
  const auto assets = make<IAssets>();
  EXPECT_NE(assets->closeBtn(), assets->closeBtn());
  EXPECT_TRUE(assets->newDONOfferPopup() && assets->newSettingsPopup());
  EXPECT_THAT([&] { assets->tournamentTree(); },
              ThrowsMessage<Error>(HasSubstr("tournament_tree")));
}

TEST_F(Assets, OfTheWebLackWhatThePageProvides) {
  const Ref<WebAssets> assets = WebAssets::getInstance();
  EXPECT_FALSE(assets->newSettingsPopup());
  EXPECT_TRUE(assets->closeBtn());
  EXPECT_EQ(assets->lobbyBckShelfY(), 32);
}

TEST_F(Assets, KeepAPrizeAndItsIconCentred) {
  const Ref<Clip> popup = make<IAssets>()->tournamentWonPopup();
  const auto label = popup->child<TextField>("label");
  const auto icon = popup->child("icon");
  for (const char* prize : {"$1", "$1,234,567"}) {
    label->setText(prize);
    // Uses the width of the text rather than of its field, so that the midpoint follows the
    // prize's length.
    const double right = label->x() + label->textWidth();
    EXPECT_NEAR((icon->bounds().x + right) / 2, -7, 1) << prize;
    // The label starts 8 to the left of the icon's right edge, for short and long prizes alike.
    EXPECT_NEAR(label->x() - icon->bounds().right(), -8, 1e-9) << prize;
  }
}

}  // namespace
}  // namespace bg
