/*
 * Keeps the developer switches of a world in a map by name, together with an optional layer that
 * holds the panel and its open button. Callers ask for a state through the static methods, which
 * look the name up on each call. Switches can be registered before init(), but addTest() passes
 * them to the panel only when the layer exists, and addButton() does nothing without it.
 */
#include "app/debug/test_unit.h"

#include "app/debug/test_panel.h"
#include "app/display/display_port.h"
#include "runtime/art/art.h"
#include "runtime/display/stage.h"

#include <map>

namespace bg {

namespace {

/// The panel on its layer.
class TestLayer final : public Object {
 public:
  TestLayer(const Ref<Container>& container, const Ref<TestPanel>& testPanel,
            const Ref<VersionPanel>& version)
      : panel(testPanel), versionPanel(version) {
    panel->setVisible(false);
    container->add(panel);
    container->add(openBtn_);
    openBtn_->listen(PointerEvent::CLICK, {this, &TestLayer::openOrClose});
    container->stage()->listen(DisplayEvent::RESIZE, {this, &TestLayer::layOut});
    // The listener above covers later changes of size only, so the first layout is done by hand.
    layOut();
  }

  const Ref<TestPanel> panel;
  const Ref<VersionPanel> versionPanel;

 private:
  void openOrClose() {
    panel->setVisible(!panel->visible());
    panel->render();
  }

  void layOut() {
    const Ref<DisplayPort>& port = DisplayPort::instance();
    // The origin is the centre of the port: at 1400x1050 the button goes to x = -700 + 4 = -696
    // and y = 525 - 46 = 479, near the bottom left corner.
    openBtn_->moveTo(-port->portWidth() / 2.0 + 4, port->portHeight() / 2.0 - 46);
    panel->moveTo(-panel->width() / 2, -panel->height() / 2);
    versionPanel->onResize(openBtn_);
  }

  const Ref<Button> openBtn_ = make<Button>(Art::create("test_open_btn"), "testUnit.openBtn");
};

struct TestSwitches {
  Ref<TestLayer> layer;
  // The transparent std::less<> lets find() take a string_view without building a std::string.
  std::map<std::string, Ref<TestInfo>, std::less<>> tests;
};
const PerWorld<TestSwitches> testSwitches;

}  // namespace

bool TestUnit::isActive(std::string_view name) {
  const Ref<TestInfo> test = getTest(name);
  return test && test->isActive;
}

void TestUnit::setActive(std::string_view name, bool value) {
  if (const Ref<TestInfo> test = getTest(name)) test->isActive = value;
}

Ref<TestInfo> TestUnit::getTest(std::string_view name) {
  const auto found = testSwitches->tests.find(name);
  return found == testSwitches->tests.end() ? nullptr : found->second;
}

void TestUnit::init(const Ref<Container>& container, const Ref<TestPanel>& panel,
                    const Ref<VersionPanel>& versionPanel) {
  testSwitches->layer = make<TestLayer>(container, panel, versionPanel);
}

Ref<VersionPanel> TestUnit::versionPanel() {
  return testSwitches->layer ? testSwitches->layer->versionPanel : nullptr;
}

void TestUnit::addTest(const Text& testName, bool isActive, const Callback<>& turnOnFunc,
                       const Callback<>& turnOffFunc) {
  // emplace() would silently keep the old entry, so a duplicate has to be caught before it.
  if (getTest(testName)) throw Error("Test Already exists !! name=" + testName);
  const auto info = make<TestInfo>(testName, isActive, turnOnFunc, turnOffFunc);
  testSwitches->tests.emplace(testName, info);
  if (testSwitches->layer) testSwitches->layer->panel->addTest(info);
}

void TestUnit::addButton(const Text& label, const Callback<>& onClick) {
  if (!testSwitches->layer) return;
  const auto button = make<Button>(Art::create("test_button"), label);
  button->setLabel(label);
  button->listen(PointerEvent::CLICK, {button, [onClick] { onClick(); }});
  testSwitches->layer->panel->addButton(button);
}

}  // namespace bg
