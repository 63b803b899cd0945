/*
 * Checks the order in which screens are created, sized, announced and disposed, also when one
 * change is asked for within another or during a fade. The fixture registers three screens with
 * Screens and creates the StateMachine that shows them in a layer. Pages and event listeners write
 * to one shared journal, so the tests can compare the exact sequence of steps.
 */
#include "app/screens/state_machine.h"

#include "app/app.h"
#include "app/display/display_port.h"
#include "app/edition/environment.h"
#include "app/helpers/static_gui.h"
#include "runtime/display/pixels.h"
#include "runtime/display/pointer_event.h"
#include "runtime/display/stage.h"
#include "runtime/input/input.h"
#include "tests/support/world_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::ElementsAre;
using Journal = std::vector<std::string>;

/// A screen that records its lifecycle, and can run an action in init().
class Page final : public StateBase {
 public:
  // The journal is held by reference and must outlive the page. The action is copied, so the page
  // can run it even after the fixture has changed its own.
  Page(std::string name, Journal& journal, std::function<void()> whenShown)
      : name_(std::move(name)), journal_(journal), whenShown_(std::move(whenShown)) {}

  void init() override {
    StateBase::init();
    journal_.push_back("init " + name_);
    if (whenShown_) whenShown_();
    // Asked after the action, because that may have put another screen in this one's place. The
    // screen then has no state machine any more.
    journal_.push_back(name_ + (stateMachine() ? " is there" : " is gone"));
  }
  void setSize(std::int32_t width, std::int32_t height) override {
    StateBase::setSize(width, height);
    journal_.push_back("size " + name_);
  }
  void dispose() override {
    StateBase::dispose();
    journal_.push_back("dispose " + name_);
  }

 private:
  const std::string name_;
  Journal& journal_;
  const std::function<void()> whenShown_;
};

class ScreenChanges : public WorldTest {
 protected:
  ScreenChanges() {
    Environment::init(Environment::MOBILE_PROD);
    port_->add(layer_);
    machine_ = StateMachine::create(layer_);
    for (const char* name : {"A", "B", "C"}) {
      // The factory reads whenShown_ when a screen is created, not here, so a test can still set
      // it after the constructor.
      Screens::add({name, "Page", [this, name] { return make<Page>(name, journal_, whenShown_); }});
    }
    world().components().find<EventDispatcher>()->listen(
        AppEvent::STATES_TRANSITION, {machine_, [this](const AppEvent& event) {
                                        journal_.push_back(event.data["prev_state"].as<Text>() +
                                                           " to " +
                                                           event.data["curr_state"].as<Text>());
                                      }});
    App::addEventListener(AppEvent::CHANGE_STATE,
                          {machine_, [this] { journal_.push_back("told"); }});
  }
  // Takes the entries and leaves the journal empty, so each expectation sees only what came after
  // the previous one.
  Journal happened() { return std::exchange(journal_, {}); }

  // Declared before machine_ and so destroyed after it, which keeps the pages' reference valid.
  Journal journal_;
  std::function<void()> whenShown_;
  const Ref<DisplayPort> port_ = DisplayPort::create(&world().stage());
  const Ref<Container> layer_ = make<Container>();
  Ref<StateMachine> machine_;
};

TEST_F(ScreenChanges, EndOneScreenAndBeginTheNext) {
  EXPECT_FALSE(Screens::currentStateIs("A"));
  Screens::setState("A");
  // The transition is announced before init(), when the new screen has not started yet, and
  // CHANGE_STATE comes last, when it has its size. With no screen before it, the old name reads
  // "null".
  EXPECT_THAT(happened(), ElementsAre("null to A", "init A", "A is there", "size A", "told"));
  EXPECT_TRUE(Screens::getState()->isSizeSet(port_->portWidth(), port_->portHeight()));

  const Ref<StateBase> old = Screens::getState();
  // Asking for the current screen is not skipped: the old one is disposed and a new object takes
  // its place.
  Screens::setState("A");
  EXPECT_THAT(happened(),
              ElementsAre("A to A", "dispose A", "init A", "A is there", "size A", "told"));
  EXPECT_NE(Screens::getState(), old);
  EXPECT_THAT(layer_->children(), ElementsAre(Screens::getState()));
  // A screen answers to the second name of its registration as well as to the first.
  EXPECT_TRUE(Screens::currentStateIs("Page"));
  // A second create() returns the existing machine and does not use the new container.
  EXPECT_EQ(StateMachine::create(make<Container>()), machine_);
}

TEST_F(ScreenChanges, CanBeRequestedDuringInit) {
  whenShown_ = [this] {
    // Cleared before the request, or B would be created with the same action and ask for itself
    // without end. What runs here is the page's copy, so the assignment does not destroy it.
    whenShown_ = nullptr;
    Screens::setState("B");
  };
  Screens::setState("A");
  // The change to B runs completely inside A's init(). When control returns, the outer change goes
  // on with the screen that is now current, so B is sized and announced a second time.
  EXPECT_THAT(happened(),
              ElementsAre("null to A", "init A", "A to B", "dispose A", "init B", "B is there",
                          "size B", "told", "A is gone", "size B", "told"));
  EXPECT_THAT(layer_->children(), ElementsAre(Screens::getState()));
}

TEST_F(ScreenChanges, FadeTheOldScreenOut) {
  // Pixels are read with the opacity in the highest byte, while drawRect() below takes the colour
  // without it.
  constexpr std::uint32_t RED = 0xFFFF0000;
  const auto colour = [this] { return world().stage().picture()->at(480, 320); };
  Screens::setState("A");
  StaticGUI::drawRect(Screens::getState()->drawing(), {-700, -500, 1400, 1000}, 0xFF0000);
  Screens::setState("B", true);
  // B is still empty and the fade has just begun, so the red of A must show at full strength.
  EXPECT_EQ(colour(), RED);

  bool tapped = false;
  StaticGUI::drawRect(Screens::getState()->drawing(), {-700, -500, 1400, 1000}, 0x0000FF);
  Screens::getState()->listen(PointerEvent::CLICK, {machine_, [&] { tapped = true; }});
  // The tap must reach the new screen although the old one is still fading.
  Input::current().press({480, 320});
  Input::current().release({480, 320});
  EXPECT_TRUE(tapped);
  clock().wind(500);
  Screens::setState("C", true);  // while the fade still runs
  clock().wind(500);
  // C and one fading screen are left, 500 ms after C was asked for. At 900 ms only C remains, so
  // repeated changes do not pile up old screens.
  EXPECT_EQ(layer_->size(), 2u);
  clock().wind(400);
  EXPECT_THAT(layer_->children(), ElementsAre(Screens::getState()));
}

TEST_F(ScreenChanges, KnowTheirLayersByName) {
  const auto page = make<Page>("A", journal_, nullptr);
  EXPECT_THROW(page->init(), Error) << "nobody shows it";
  page->addLayers({"low", "high"});
  // Layers are added one by one up to the name that exists. "top" therefore stays, and "never" is
  // not reached.
  EXPECT_THROW(page->addLayers({"top", "low", "never"}), Error);
  EXPECT_THAT(page->children(),
              ElementsAre(page->getLayer("low"), page->getLayer("high"), page->getLayer("top")));
}

}  // namespace
}  // namespace bg
