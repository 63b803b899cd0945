/*
 * Drives the lobby footer's banner carousel with taps, a swipe and a wound clock. showBanners
 * writes the frames and the rotation period into the configuration, shows the footer and waits for
 * the first dot; tappedLocation then taps the picture and returns the location carried by the
 * resulting event. Since a banner's id is its position, that location tells which banner is in
 * front.
 */
#include "app/app.h"
#include "app/display/layers.h"
#include "lobby/view/mobile_lobby_footer.h"
#include "runtime/display/stage.h"
#include "runtime/driver/control.h"
#include "runtime/input/input.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

class Banners : public ViewTest {
 protected:
  /// Each banner's id is its position, from 1. None of the pictures can be loaded.
  void showBanners(const std::vector<const char*>& types, const Value& rotation) {
    auto frames = List<Value>::make();
    for (const char* type : types) {
      frames.edit().emplace_back(Dict{{"type", type},
                                      {"id", std::to_string(frames.size() + 1)},
                                      {"url", "http://127.0.0.1:1/banner.png"}});
    }
    loadSession();
    StaticConfig->config->carousel = Dict{{"frames", frames}, {"rotation", rotation}};
    footer_ = make<MobileLobbyFooter>();
    Layers::get(Layers::STATES)->add(footer_);
    App::addEventListener(AppEvent::OPEN_CAROUSEL_LOCATION,
                          {footer_, [this](const AppEvent& event) { opened_ = event.data; }});
    // Gives the carousel up to 600 steps of 50 ms, or 30 seconds, to get past the failing
    // pictures.
    for (int i = 0; i < 600 && !sees("point1/active"); ++i) clock().wind(50);
  }
  Text tappedLocation() {
    // Cleared first, so that a tap which opens nothing returns an empty text and not the previous
    // location.
    opened_ = "";
    tap("carousel_panel/image");
    return opened_.as<Text>();
  }

  Ref<MobileLobbyFooter> footer_;
  Value opened_;
};

TEST_F(Banners, RotatesTheFirstFiveAndGivesAChosenOneAFullPeriod) {
  showBanners(std::vector<const char*>(7, "board"), 8);
  clock().wind(8500);
  EXPECT_EQ(tappedLocation(), "2");
  clock().wind(7000);
  // It is now 15.5 s, just short of the change due at 16 s. Choosing a dot restarts the 8 seconds,
  // so banner 5 is still there 7.9 s later.
  tap("point5");
  clock().wind(7900);
  EXPECT_EQ(tappedLocation(), "5");
  clock().wind(600);
  EXPECT_EQ(tappedLocation(), "1");
  tap("lobbyFooter.carouselPanel.btnLeft");
  EXPECT_EQ(tappedLocation(), "5");
}

TEST_F(Banners, StandsStillWithoutARotation) {
  showBanners({"board", "board", "board"}, {});
  tap("lobbyFooter.carouselPanel.btnRight");
  clock().wind(61000);
  EXPECT_EQ(tappedLocation(), "2");
  opened_ = "";
  tapAt(placeOf(world().stage(), "point3") - Point{0, 15});  // beside the dot
  // A tap 15 units above the dot still selects banner 3, and the same tap opens nothing.
  EXPECT_EQ(opened_, Value(""));
  EXPECT_EQ(tappedLocation(), "3");
}

TEST_F(Banners, ASwipeOpensNothing) {
  showBanners({"board"}, {});
  const Point place = placeOf(world().stage(), "carousel_panel/image");
  Input::current().press(place + Point{30, 0});
  Input::current().move(place);
  Input::current().release(place - Point{30, 0});
  EXPECT_EQ(opened_, Value());
}

TEST_F(Banners, ATappedAdvertLeavesTheRotation) {
  showBanners({"board", "board", "ads", "board"}, 8);
  tap("point3");
  EXPECT_EQ(tappedLocation(), "");
  EXPECT_EQ(tappedLocation(), "1");
  EXPECT_FALSE(sees("point4"));
  // With the advert gone, the third dot belongs to banner 4.
  tap("point3");
  EXPECT_EQ(tappedLocation(), "4");
}

TEST_F(Banners, SurvivesTheLossOfItsOnlyBanner) {
  showBanners({"ads"}, 8);
  tappedLocation();
  tap("lobbyFooter.carouselPanel.btnLeft");
  // Two rotation periods pass with nothing left to show.
  clock().wind(20000);
  EXPECT_EQ(tappedLocation(), "");
}

}  // namespace
}  // namespace bg
