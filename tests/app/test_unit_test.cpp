#include "app/debug/test_unit.h"

#include "app/debug/test_panel.h"
#include "app/display/display_port.h"
#include "runtime/display/stage.h"
#include "tests/support/world_test.h"

namespace bg {
namespace {

class Panel : public TestPanel {
 public:
  Panel() { setArea(Rect{0, 0, 720, 600}); }
  void addTest(const Ref<TestInfo>& info) override { tests.push_back(info); }
  // Buttons become children of the panel, which is how the test below finds the first one with
  // at(0).
  void addButton(const Ref<Button>& btn) override { add(btn); }
  void render() override {}
  std::vector<Ref<TestInfo>> tests;
};

class Version : public VersionPanel {
 public:
  void showVersionNumber() override {}
  void hideVersionNumber() override {}
  void showFPSCounter() override {}
  void hideFPSCounter() override {}
  // Called with the opening button, which is kept here because the test has no other way to reach
  // it.
  void onResize(const Ref<Button>& button) override { openBtn = button; }
  Ref<Button> openBtn;
};

class Switches : public WorldTest {
 protected:
  void tap(const Ref<DisplayObject>& button) {
    // The event goes straight to the button, so its position and what lies over it play no part.
    button->dispatch(PointerEvent(PointerEvent::CLICK, {}));
  }
};

TEST_F(Switches, AreOffUntilTheyAreRegistered) {
  // Setting an unknown switch has no effect and does not throw, while registering one twice does.
  TestUnit::setActive(TestUnitsEnum::SLOW_JAVA, true);
  EXPECT_FALSE(TestUnit::isActive(TestUnitsEnum::SLOW_JAVA));

  const auto owner = make<Container>();
  int actions = 0;
  const Callback<> act{owner, [&] { ++actions; }};
  TestUnit::addTest(TestUnitsEnum::SLOW_JAVA, false, act, act);
  EXPECT_THROW(TestUnit::addTest(TestUnitsEnum::SLOW_JAVA, true), Error);
  TestUnit::setActive(TestUnitsEnum::SLOW_JAVA, true);
  EXPECT_TRUE(TestUnit::isActive(TestUnitsEnum::SLOW_JAVA));
  // Both callbacks count in the same variable, so 0 shows that setActive() ran neither.
  EXPECT_EQ(actions, 0);
}

TEST_F(Switches, ShowInAPanelWithItsButtonInTheCorner) {
  const Ref<DisplayPort> port = DisplayPort::create(&world().stage());
  const auto panel = make<Panel>();
  const auto version = make<Version>();
  TestUnit::init(port, panel, version);
  for (const double width : {960, 1400}) {
    world().stage().resize(width, 640);
    port->updateWebSize();
    world().stage().dispatch(DisplayEvent(DisplayEvent::RESIZE));
    // Places are measured from the middle of the port: 4 from its left edge and 46 above its
    // bottom. A port of 960 x 640 would give -476, 274.
    EXPECT_EQ(version->openBtn->place(),
              (Point{4 - port->portWidth() / 2.0, port->portHeight() / 2.0 - 46}));
  }
  // The panel is 720 x 600, so half of each puts its middle at 0,0.
  EXPECT_EQ(panel->place(), (Point{-360, -300}));
  EXPECT_FALSE(panel->visible());
  tap(version->openBtn);
  EXPECT_TRUE(panel->visible());

  int clicks = 0;
  TestUnit::addButton("quick match", {panel, [&] { ++clicks; }});
  tap(panel->at(0));
  EXPECT_EQ(clicks, 1);
  TestUnit::addTest("MUTE", true);
  EXPECT_EQ(panel->tests.size(), 1u);
}

}  // namespace
}  // namespace bg
