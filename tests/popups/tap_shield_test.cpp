/*
 * Checks how long the screen ignores taps after a popup has gone. The fixture puts a lobby of one
 * large button under the popups; each test closes a popup in some way, moves the clock and asks
 * whether the button beneath, or the close button of the next popup, takes a tap.
 */
#include "popups/tap_shield.h"

#include "app/screens/screens.h"
#include "app/screens/state_base.h"
#include "runtime/device/device.h"
#include "runtime/display/pointer_event.h"
#include "runtime/driver/control.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

constexpr const char* BENEATH = "beneath";
constexpr const char* CLOSE = "close_btn";

/// A screen that is one large button.
class Screen final : public StateBase {
 public:
  Screen() {
    const auto button = make<Container>();
    button->setName(BENEATH);
    button->setArea(Rect{-480, -320, 960, 640});
    button->listen(PointerEvent::CLICK, {button, [] {}});
    add(button);
  }
};

class AfterAPopup : public ViewTest {
 protected:
  AfterAPopup() {
    Screens::add({Screens::LOBBY, "", [] { return make<Screen>(); }});
    Screens::setState(Screens::LOBBY);
  }
  Ref<Popup> open() {
    return screenPopups_->showGeneralPopup({.withClose = true}, {.background = true});
  }
};

TEST_F(AfterAPopup, TheScreenTakesNoTapsForHalfASecondUnlessThePlayerClosedIt) {
  open();
  tap(CLOSE);
  EXPECT_TRUE(canTap(BENEATH));
  // Read while the button can be tapped, for the tap further down that must go unanswered.
  const Point place = findControl(world().stage(), BENEATH).place;

  const Ref<Popup> stillLoading = open();
  // With its content hidden the player has seen no popup, so its going leaves the screen open to
  // taps.
  stillLoading->at(0)->setVisible(false);
  stillLoading->removeMyself();
  EXPECT_TRUE(canTap(BENEATH));

  // Each round begins 400 ms after the last close, while taps are still ignored, and must start a
  // new half second of its own.
  for (const bool closesItself : {true, false, true}) {
    const Ref<Popup> popup = open();
    closesItself ? popup->removeMyself() : screenPopups_->clear();
    clock().wind(400);
    EXPECT_FALSE(canTap(BENEATH));
  }
  // A tap in the waiting time must not prolong it: 400 and 100 ms make the half second, and the
  // next tap arrives.
  tapAt(place);
  clock().wind(100);
  tap(BENEATH);

  open()->removeMyself();
  world().device().suspend();
  // The half second also runs out while the device is suspended.
  clock().wind(500);
  world().device().activate();
  EXPECT_TRUE(canTap(BENEATH));
}

TEST_F(AfterAPopup, TheNextPopupAndTheNextScreenTakeTapsAtOnce) {
  open()->removeMyself();
  // Setting the same state again makes a new screen, which takes taps without any wind of the
  // clock.
  Screens::setState(Screens::LOBBY);
  EXPECT_TRUE(canTap(BENEATH));

  // A popup may open the next one before it closes itself.
  const auto layer = make<Container>();
  Screens::getState()->add(layer);
  // A second manager, on a layer inside the screen, so the next popup does not come from the
  // manager whose popup closed.
  const auto ofTheScreen = make<PopupManager>(layer);
  for (const bool opensFirst : {false, true}) {
    const Ref<Popup> popup = open();
    const auto openNext = [&] { ofTheScreen->showGeneralPopup({.withClose = true}); };
    if (opensFirst) openNext();
    popup->removeMyself();
    if (!opensFirst) openNext();
    EXPECT_TRUE(canTap(CLOSE)) << opensFirst;
    ofTheScreen->clear();
  }
}

}  // namespace
}  // namespace bg
