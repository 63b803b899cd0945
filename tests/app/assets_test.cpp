#include "app/services/i_assets.h"
#include "runtime/display/text/text_field.h"
#include "tests/support/world_test.h"

namespace bg {
namespace {

class Assets : public WorldTest {};

TEST_F(Assets, GiveANewDrawingAtEachCall) {
  const auto assets = make<IAssets>();
  EXPECT_NE(assets->closeBtn(), assets->closeBtn());
  EXPECT_TRUE(assets->newDONOfferPopup() && assets->newSettingsPopup());
  EXPECT_FALSE(assets->tournamentTree());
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
    const double right = label->x() + label->textWidth();
    EXPECT_NEAR((icon->bounds().x + right) / 2, -7, 1) << prize;
    EXPECT_NEAR(label->x() - icon->bounds().right(), -8, 1e-9) << prize;
  }
}

}  // namespace
}  // namespace bg
