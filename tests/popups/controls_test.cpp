/*
 * Checks the wiring a popup gets through ui: buttons, app events, timers and the wait for an
 * answer. The wiring is made in init() at each showing and ends when the popup is cleared, so one
 * popup object can be shown repeatedly without old handlers firing.
 */
#include "app/app.h"
#include "app/edition/globals.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

using ::testing::HasSubstr;
using ::testing::ThrowsMessage;

/// Counts all that its wiring calls.
class Counting final : public Popup {
 public:
  Counting() : Popup(assets()->newGeneralPopup()) {}
  void init() override {
    ui.button("accept_btn", "accept", {this, &Counting::count});
    ui.onApp(AppEvent::ON_COUPON, {this, &Counting::count});
    ui.later(1, {this, &Counting::count});
  }
  void count() { ++calls; }

  using Popup::ui;
  // One counter for all sources, so a handler left over from an earlier showing makes the number
  // too high.
  int calls = 0;
};

using ViewWiring = ViewTest;

TEST_F(ViewWiring, EndsWithThePopupAndIsRenewedAtEachShowing) {
  const auto popup = show<Counting>();
  popup->ui.answer().begin({popup, &Counting::count});
  screenPopups_->clear();
  App::dispatchEvent(AppEvent::ON_COUPON);
  // Long enough for both the timer from init() and the wait for an answer to run out, had they
  // survived.
  clock().wind(20000);
  EXPECT_EQ(popup->calls, 0);

  screenPopups_->showPopup(popup);
  tap("accept");
  EXPECT_EQ(popup->calls, 1);
  screenPopups_->clear();
  clock().wind(2000);
  EXPECT_EQ(popup->calls, 1);
}

TEST_F(ViewWiring, NamesTheSymbolAndTheChildThatIsMissing) {
  const auto popup = show<Counting>();
  EXPECT_THAT([&] { popup->ui.text("price", ""); },
              ThrowsMessage<Error>(HasSubstr("general_popup.svg has no child price")));
}

TEST_F(ViewWiring, GivesUpWaitingOnceAndAsksForTheBalance) {
  Globals->setGuid("g-1");
  const auto popup = show<Counting>();
  // Lets the timer from init() fire first, so that its call can be dropped from the count.
  clock().wind(2000);
  popup->calls = 0;
  popup->ui.answer().begin({popup, &Counting::count}, {.coinsAtStake = true});
  clock().wind(14900);
  EXPECT_EQ(popup->calls, 0);
  // The wait ends between 14.9 s and 15.1 s; giving up by hand afterwards must not call back
  // again.
  clock().wind(200);
  popup->ui.answer().giveUp();
  EXPECT_EQ(popup->calls, 1);
  clock().wind(100);
  EXPECT_THAT(service_->calls, ::testing::ElementsAre("getCoins"));
}

TEST_F(ViewWiring, ADisabledButtonStaysSilentWhenItIsDisposed) {
  const auto popup = show<Counting>();
  const auto button = popup->ui.get<Button>("accept_btn");
  button->setEnabled(false);
  EXPECT_FALSE(canTap("accept"));
  button->dispose();
  tapAt(button->localToGlobal({}));
  EXPECT_EQ(popup->calls, 0);
}

}  // namespace
}  // namespace bg
