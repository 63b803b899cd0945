#include "messenger/mobile_network_controller.h"

#include "app/display/display_port.h"
#include "app/helpers/display_utils.h"
#include "app/shell.h"
#include "app/widgets/button.h"
#include "popups/app_popups.h"
#include "runtime/device/device.h"
#include "runtime/display/stage.h"
#include "runtime/network/network.h"
#include "tests/world_test.h"

namespace bg {
namespace {

class TheShell final : public Shell {
 public:
  void resetApp() override { ++resets; }
  void showConnectionPopup(const Callback<>& retry) override {
    AppPopups::instance()->showConnectionPopup(retry);
  }
  int resets = 0;
};

class Outages : public WorldTest {
 protected:
  Outages() {
    for (const auto& layer : {layers_.messages, layers_.purchase, layers_.oops}) port_->add(layer);
    AppPopups::create(layers_, {});
    Shell::setInstance(shell_);
  }

  void setOnline(bool online) { world().network().setOnline(online); }
  static bool tells() { return AppPopups::instance()->msm()->isShowing(); }
  static void retry() {
    const Ref<Popup> popup = AppPopups::instance()->msm()->getCurrentPopup();
    Utils::findDisplayObject<Button>(popup)->dispatch(PointerEvent(PointerEvent::CLICK, {}));
  }

  const Ref<DisplayPort> port_ = DisplayPort::create(&world().stage());
  const AppPopups::Layers layers_{make<Container>(), make<Container>(), make<Container>()};
  const Ref<TheShell> shell_ = make<TheShell>();
  const Ref<MobileNetworkController> controller_ = make<MobileNetworkController>();
};

TEST_F(Outages, AreToldUntilTheyEnd) {
  setOnline(false);
  EXPECT_FALSE(controller_->connected());
  EXPECT_TRUE(tells());
  clock().wind(10'000);
  setOnline(true);
  EXPECT_TRUE(controller_->connected());
  EXPECT_FALSE(tells());
  clock().wind(60'000);
  setOnline(false);
  setOnline(true);
  EXPECT_EQ(shell_->resets, 0);
}

TEST_F(Outages, EndTheSessionWhenTheyAreLong) {
  setOnline(false);
  clock().wind(40'000);
  EXPECT_EQ(shell_->resets, 0);
  setOnline(true);
  EXPECT_EQ(shell_->resets, 1);
  EXPECT_FALSE(tells()) << "though the shell had begun a session already";
  setOnline(false);
  EXPECT_TRUE(tells());
}

TEST_F(Outages, CountAnewFromEachRetry) {
  setOnline(false);
  clock().wind(5'000);
  retry();
  EXPECT_TRUE(tells());
  clock().wind(28'000);
  retry();
  EXPECT_EQ(shell_->resets, 0);
  clock().wind(30'000);
  retry();
  EXPECT_EQ(shell_->resets, 1);
  EXPECT_FALSE(tells());
  world().device().deactivate();
  world().device().activate();
  EXPECT_FALSE(tells());
  setOnline(true);
  EXPECT_EQ(shell_->resets, 2);
}

TEST_F(Outages, CanHaveBegunBeforeTheGame) {
  setOnline(false);
  const auto late = make<MobileNetworkController>();
  EXPECT_FALSE(late->connected());
}

}  // namespace
}  // namespace bg
