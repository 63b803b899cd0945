/*
 * Follows a network controller through outages: it shows a message while the network is gone and
 * resets the app when an outage has lasted too long. Length is judged when the network returns or
 * the user retries, not by a timer that fires meanwhile.
 */
#include "messenger/mobile_network_controller.h"

#include "popups/app_popups.h"
#include "runtime/device/device.h"
#include "runtime/network/network.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

class Outages : public ViewTest {
 protected:
  void setOnline(bool online) { world().network().setOnline(online); }
  static bool tells() { return AppPopups::instance()->msm()->isShowing(); }
  std::ptrdiff_t resets() const { return std::ranges::count(shell_->calls, "resetApp"); }

  const Ref<MobileNetworkController> controller_ = make<MobileNetworkController>();
};

TEST_F(Outages, ShowAMessageUntilTheyEnd) {
  setOnline(false);
  EXPECT_FALSE(controller_->connected());
  EXPECT_TRUE(tells());
  clock().wind(10'000);
  setOnline(true);
  EXPECT_TRUE(controller_->connected());
  EXPECT_FALSE(tells());
  // Time spent online must not count towards the next outage, which is over at once.
  clock().wind(60'000);
  setOnline(false);
  setOnline(true);
  EXPECT_EQ(resets(), 0);
}

TEST_F(Outages, EndTheSessionWhenTheyAreLong) {
  setOnline(false);
  clock().wind(40'000);
  // Forty seconds are over the limit, but nothing is reset until the network is back.
  EXPECT_EQ(resets(), 0);
  setOnline(true);
  EXPECT_EQ(resets(), 1);
  EXPECT_FALSE(tells()) << "though the shell had begun a session already";
  setOnline(false);
  EXPECT_TRUE(tells());
}

TEST_F(Outages, CountAnewFromEachRetry) {
  setOnline(false);
  clock().wind(5'000);
  tap("Retry");
  EXPECT_TRUE(tells());
  // 33 seconds have passed in all, but only 28 since the last retry, which is still within the
  // limit. The 30 seconds that follow reach it.
  clock().wind(28'000);
  tap("Retry");
  EXPECT_EQ(resets(), 0);
  clock().wind(30'000);
  tap("Retry");
  EXPECT_EQ(resets(), 1);
  EXPECT_FALSE(tells());
  // Coming back to the app must not raise the message again after the reset, though the network is
  // still gone.
  world().device().deactivate();
  world().device().activate();
  EXPECT_FALSE(tells());
  setOnline(true);
  EXPECT_EQ(resets(), 2);
}

TEST_F(Outages, CanHaveBegunBeforeTheGame) {
  setOnline(false);
  // Made while offline, it hears of no change and has to ask for the state itself.
  const auto late = make<MobileNetworkController>();
  EXPECT_FALSE(late->connected());
}

}  // namespace
}  // namespace bg
