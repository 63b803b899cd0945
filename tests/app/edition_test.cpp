/*
 * Checks how the environment's state, the device description and the screen determine what the
 * game reports and how large it is drawn. The state comes from Environment::init, so the tests
 * call it before they read other values. The screen cases are a table of parameters, and each row
 * gets a World of its own size. Version comparison stands apart and needs no World.
 */
#include "app/display/display_port.h"
#include "app/edition/environment.h"
#include "app/edition/version.h"
#include "runtime/display/stage.h"
#include "tests/support/world_test.h"

namespace bg {
namespace {

class Edition : public WorldTest {};

TEST_F(Edition, DependsOnTheState) {
  // Before init the state is null, which is different from the default "LOCAL".
  EXPECT_TRUE(Environment::getState().isNull());
  Environment::init();
  EXPECT_EQ(Environment::getState(), "LOCAL");
  EXPECT_EQ(Environment::getVersion(), "");
  // The local edition is neither mobile nor web, yet it passes the combined check on the next
  // line.
  EXPECT_FALSE(Environment::isMobile() || Environment::isWeb());
  EXPECT_TRUE(Environment::isWebOrLocal());
  Environment::init("TESTFLIGHT", "1.84.11");
  // "TESTFLIGHT" counts as production as well as mobile.
  EXPECT_TRUE(Environment::isProduction() && Environment::isMobile());
  EXPECT_EQ(Environment::getVersion(), "1.84.11");
}

TEST_F(Edition, ReadsTheDeviceDescription) {
  Environment::init("PROD");
  DeviceInfo& info = *Environment::shared->deviceInfo;
  info.manufacturer = "Amazon";
  info.brand = "Fire";
  info.model = "HD8";
  info.systemVersion = "5.1";
  const auto environment = make<MobileEnvironment>();
  // Making the environment does not yet read the description: the device is "PC" until the clock
  // runs what is due. Winding by 0 is enough for that.
  EXPECT_EQ(Environment::device(), "PC");
  clock().wind(0);
  EXPECT_EQ(Environment::device(), "Fire HD8");
  EXPECT_EQ(Environment::os(), "5.1");
  EXPECT_TRUE(Environment::isAmazonDevice());
  EXPECT_FALSE(Environment::isAndroidDevice());
}

// Parts compare as numbers, so 9 is below 11. "1.84" is below "1.84.11", and a part that is no
// number counts as 0, which makes "1.x.2" equal to "1.0.2". Each pair is also compared in reverse
// and must give the opposite sign.
TEST(Versions, CompareOverTheLongerOne) {
  struct Case {
    const char* one;
    const char* other;
    int result;
  };
  for (const Case& each : {Case{"1.85", "1.84.11", 1},
                           {"1.84.11", "1.84.11", 0},
                           {"1.84", "1.84.11", -1},
                           {"1.84.9", "1.84.11", -1},
                           {"1.x.2", "1.0.2", 0}}) {
    EXPECT_EQ(Version::compare(each.one, each.other), each.result) << each.one;
    EXPECT_EQ(Version::compare(each.other, each.one), -each.result) << each.one;
  }
}

/// A device, and how the game must look on it.
struct Screen {
  const char* system;
  double width, height, dpi;
  const char* name;
  bool isPhone;
  double scale;
  int portWidth, portHeight;
  double panelScaleX, panelScaleY;
};

// Does not build on WorldTest, because the World must be created with the width, height and dpi of
// the row.
class DeviceScreens : public ::testing::TestWithParam<Screen> {};

TEST_P(DeviceScreens, ScaleTheGame) {
  const Screen& screen = GetParam();
  HandClock clock;
  World world({.clock = clock, .width = screen.width, .height = screen.height, .dpi = screen.dpi});
  world.run([&] {
    Environment::init("PROD");
    Environment::shared->deviceInfo->system = screen.system;
    const Ref<DisplayPort> port = DisplayPort::create(&world.stage());
    EXPECT_EQ(Environment::getDeviceName(), screen.name);
    EXPECT_EQ(Environment::isPhone(), screen.isPhone);
    // The port's size is the screen's divided by this scale, with the fraction dropped: 1920 /
    // 1.4724 gives 1304, and 1080 / 1.4724 gives 733.5, hence 733.
    EXPECT_NEAR(port->scale(), screen.scale, 1e-4);
    EXPECT_EQ(port->portWidth(), screen.portWidth);
    EXPECT_EQ(port->portHeight(), screen.portHeight);
    // In the phone rows the panel scales equal the undivided port size over 960 by 640: 1304 / 960
    // = 1.3583 and 733.5 / 640 = 1.1461.
    EXPECT_NEAR(port->panelScaleX(), screen.panelScaleX, 1e-4);
    EXPECT_NEAR(port->panelScaleY(), screen.panelScaleY, 1e-4);
    EXPECT_EQ(port->place(), (Point{screen.width / 2, screen.height / 2}));
  });
}

constexpr const char* ANDROID = "Linux 3.4";
// The second and third rows have the same physical size at different densities and get the same
// port of 1400 by 875. The two iPad rows have equal pixels but differ in model and dpi, and one
// counts as a tablet, the other as a phone.
INSTANTIATE_TEST_SUITE_P(
    Devices, DeviceScreens,
    ::testing::Values(
        Screen{ANDROID, 1920, 1080, 480, "MirvoAndroid", true, 1.4724, 1304, 733, 1.3583, 1.1461},
        Screen{ANDROID, 2560, 1600, 320, "MirvoAndroidTablet", false, 1.8286, 1400, 875, 1, 1},
        Screen{ANDROID, 1280, 800, 160, "MirvoAndroidTablet", false, 0.9143, 1400, 875, 1, 1},
        Screen{"iPhone OS 9.1 iPad4,1", 2048, 1536, 264, "MirvoIPad", false, 1, 2048, 1536, 1.4629,
               1.4629},
        Screen{"iPhone OS 9.1 iPad4,4", 2048, 1536, 326, "MirvoIPhone", true, 1.4629, 1400, 1050,
               1.4583, 1.6406},
        Screen{"iPhone OS 9.1 iPhone5,1", 1136, 640, 326, "MirvoIPhone", true, 1, 1136, 640, 1.1833,
               1}));

}  // namespace
}  // namespace bg
