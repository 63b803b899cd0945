/*
 * Checks the button widgets: how they take over a piece of art, follow the pointer, fit their
 * labels and report clicks. The fixture puts art on a screen at a known place, the widget built
 * from it takes that place, and taps are sent through the real input to this spot. The screen
 * counts clicks and keeps the states it is told, which shows both missing and surplus calls.
 */
#include "app/edition/environment.h"
#include "app/helpers/i18n.h"
#include "app/widgets/button.h"
#include "app/widgets/switch_button.h"
#include "app/widgets/tab_button.h"
#include "app/widgets/toggle_button.h"
#include "runtime/art/art.h"
#include "runtime/display/stage.h"
#include "runtime/input/input.h"
#include "tests/support/pointer.h"
#include "tests/support/world_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::ElementsAre;

// Lies just inside art that place() has put at 100,100.
constexpr Point ON_BUTTON{110, 110};

class Buttons : public WorldTest {
 protected:
  class Screen : public Container {
   public:
    void clicked() { ++clicks; }
    void switched(bool on) { states.push_back(on); }
    int clicks = 0;
    std::vector<bool> states;
  };

  Buttons() { world().stage().add(screen_); }

  /// A piece of art between two others, at 100,100.
  Ref<Clip> place(std::string_view symbol) {
    const Ref<Clip> art = Art::create(symbol);
    art->moveTo(100, 100);
    // The neighbours give the art the index 1, so a widget that is simply added at the end, or at
    // the front, is noticed.
    screen_->add(make<Container>());
    screen_->add(art);
    screen_->add(make<Container>());
    return art;
  }

  const Ref<Screen> screen_ = make<Screen>();
};

TEST_F(Buttons, TakeThePlaceOfTheirArt) {
  const Ref<Clip> art = place("yellow_button");
  const auto button = make<Button>(art, "endGamePopup.rematchBtn");
  EXPECT_EQ(screen_->indexOf(button), 1);
  EXPECT_EQ(button->place(), (Point{100, 100}));
  // The art goes back to 0,0 because the button now has the offset. Otherwise it would count
  // twice.
  EXPECT_EQ(art->place(), Point());
  EXPECT_EQ(screen_->child("endGamePopup.rematchBtn"), button);
}

TEST_F(Buttons, ShowWhatThePointerDoes) {
  const Ref<Clip> art = place("yellow_button");
  const auto button = make<Button>(art);
  Input& input = Input::current();
  input.move({110, 110});
  EXPECT_EQ(art->label(), "over");
  input.press({110, 110});
  EXPECT_EQ(art->label(), "down");
  // Leaving while pressed returns to "up", so a button cannot stay down when the pointer is lost.
  input.leave();
  EXPECT_EQ(art->label(), "up");

  // In the mobile edition the same move leaves the art at "up", as there is no hovering.
  Environment::init(Environment::MOBILE_PROD);
  input.move({110, 110});
  EXPECT_EQ(art->label(), "up");
}

TEST_F(Buttons, SwallowClicksWhileDisabled) {
  const auto button = make<Button>(place("yellow_button"));
  button->listen(PointerEvent::CLICK, {screen_, &Screen::clicked});
  tapAt(ON_BUTTON);
  button->setEnabled(false);
  tapAt(ON_BUTTON);
  EXPECT_EQ(button->getAsset()->label(), "disabled");
  EXPECT_EQ(screen_->clicks, 1);
  // Clears the spot, because the next widget is placed at the same point and has to get the taps
  // there.
  screen_->removeAll();

  const auto toggle = make<ToggleButton>(place("toggle_button"));
  toggle->listen(PointerEvent::CLICK, {screen_, &Screen::clicked});
  toggle->setEnabled(false);
  tapAt(ON_BUTTON);
  EXPECT_EQ(screen_->clicks, 1);
  // The swallowed tap must not flip the toggle either, which is on from the start.
  EXPECT_TRUE(toggle->isOn());
}

TEST_F(Buttons, TakeTapsAroundTheirArt) {
  const auto button = make<Button>(place("yellow_button"));
  button->listen(PointerEvent::CLICK, {screen_, &Screen::clicked});
  const Rect box = button->bounds();
  button->growHitArea(5, 5, 20);
  // The taps lie in pairs, one unit to each side of an edge. The upper edge is at 80, which is 20
  // above the art's place at 100, and the lower one at 164. One tap of each pair counts.
  for (const double y : {79.0, 81.0, 163.0, 165.0}) tapAt({110, y});
  EXPECT_EQ(screen_->clicks, 2);
  // The larger area is for taps only. Layout that reads the bounds must not see it.
  EXPECT_EQ(button->bounds(), box);
}

TEST_F(Buttons, MakeALongLabelSmallerInEachFrameAndNeverLargerAgain) {
  const auto button = make<Button>(place("yellow_button"));
  button->setLabel("Play a rematch");
  const double size = *button->getTextField()->format().size;
  EXPECT_LT(size, 20);
  EXPECT_EQ(button->getTextField()->lineCount(), 1U);
  button->setState(Button::DISABLED);
  // The short text would have room for larger letters but keeps the reduced size, even in another
  // frame. A longer text can still reduce it, down to 13 below.
  button->setLabel("Play");
  EXPECT_EQ(button->getTextField()->format().size, size);
  button->setLabel("Play a rematch against the same opponent");
  EXPECT_EQ(button->getTextField()->format().size, 13);
}

TEST_F(Buttons, BreakOrCutAWordOnlyWhereItWouldBeTooSmallToRead) {
  // isWhole tells whether the label must show without being cut and without a break inside a word.
  struct Case {
    const char* art;
    double scale;
    Text label;
    bool isWhole;
  };
  // The same long label fails at scale 1 and fits at 1.5, because the size on the screen counts. A
  // format size of 7 is 10.5 when scaled by 1.5, but would be under the limit of 10 without it.
  const Case cases[] = {
      {"yellow_button", 1, "Спецпредложение", true},
      {"blue_button_tall", 1, "ARKADAŞLARINLA OYNA", false},
      {"blue_button_tall", 1.5, "ARKADAŞLARINLA OYNA", true},
      {"game_store_tab", 1, "Магазин", true},
      {"game_store_tab", 1, "Магазинчик", false},
  };
  for (const auto& [symbol, scale, label, isWhole] : cases) {
    const Ref<Clip> art = place(symbol);
    art->setScale(scale);
    const auto button = make<Button>(art);
    button->setLabel(label);
    const auto size = button->getTextField()->format().size;
    const bool isCut = button->getTextField()->overflows();
    EXPECT_EQ(!isCut && !button->getTextField()->breaksWord(), isWhole) << label;
    EXPECT_GE(*size * scale, 10) << label;
    // The size found in the first state has to hold in all of them, or the text would jump under
    // the pointer.
    for (const char* state : {Button::OVER, Button::DOWN, Button::DISABLED, Button::UP}) {
      button->setState(state);
      EXPECT_EQ(button->getTextField()->format().size, size) << label << " " << state;
    }
  }
}

TEST_F(Buttons, KeepTheMiddleOfASmallerLabelWhereItCannotWrap) {
  const auto tab = make<TabButton>(place("tab_button"), "earns");
  // Read while the text still has its full size of 20, as the origin for both labels.
  const double top = tab->getTextField()->y();
  for (const char* label : {"The best of all", "The best of all players"}) {
    tab->setLabel(label);
    const double size = *tab->getTextField()->format().size;
    EXPECT_LT(size, 20);
    EXPECT_FALSE(tab->getTextField()->overflows());
    // Half of the lost height goes above the text: at a size of 14 it moves down by 3. The second
    // label is measured from the same top, so the shifts must not add up.
    EXPECT_EQ(tab->getTextField()->y(), top + (20 - size) / 2);
  }
}

TEST_F(Buttons, ToggleBeforeListenersRun) {
  const auto toggle = make<ToggleButton>(place("toggle_button"));
  // Captures a plain pointer, as a Ref inside the button's own listener would let the button keep
  // itself alive. The pointer is valid whenever the button calls.
  toggle->listen(PointerEvent::CLICK,
                 {screen_, [this, toggle = toggle.get()] { screen_->switched(toggle->isOn()); }});
  tapAt(ON_BUTTON);
  EXPECT_EQ(toggle->getAsset()->label(), "off_over");
  tapAt(ON_BUTTON);
  // Setting the state from code changes the art but does not call the listener, so only the two
  // taps are in the list.
  toggle->toggle(false);
  EXPECT_EQ(toggle->getAsset()->label(), "off");
  EXPECT_THAT(screen_->states, ElementsAre(false, true));
}

TEST_F(Buttons, TellTheScreenOfEachClickOnATab) {
  const auto tab = make<TabButton>(place("tab_button"), "earns");
  const Text frame = tab->getAsset()->label();
  tab->listen(PointerEvent::CLICK, {screen_, &Screen::clicked});
  tab->setCurrent(true);
  // Unlike a plain button, a disabled tab still reports its clicks, so the screen can react to
  // them.
  tab->setEnabled(false);
  tapAt(ON_BUTTON);
  EXPECT_EQ(screen_->clicks, 1);
  // Being current wins over being disabled in the choice of the frame. The disabled look appears
  // once the tab is no longer current.
  EXPECT_EQ(tab->getAsset()->label(), "on");
  tab->setCurrent(false);
  EXPECT_EQ(tab->getAsset()->label(), "disabled");
  EXPECT_EQ(frame, "off");
}

TEST_F(Buttons, CallTheHandlerAfterTheSlide) {
  // Has to be set before the switch is built. The label shows the word in capitals.
  I18n::addVar("off", "kapalı");
  const Ref<Clip> art = place("switch_button");
  const auto knob = art->child("switcher");
  const double on = knob->x();
  auto button = make<SwitchButton>(art, Callback<bool>(screen_, &Screen::switched));
  tapAt(ON_BUTTON);
  // Falls into the running slide and is ignored, so the handler hears one false and not a false
  // and a true.
  tapAt(ON_BUTTON);
  EXPECT_TRUE(button->tweened() && screen_->states.empty());
  EXPECT_EQ(button->label(), "KAPALI");
  clock().wind(300);
  EXPECT_EQ(knob->x(), on - 63);
  EXPECT_THAT(screen_->states, ElementsAre(false));

  // A change from code moves the knob at once and does not call the handler: no true appears in
  // the final list.
  button->changeState();
  EXPECT_EQ(knob->x(), on);
  button->setEnabled(false);
  tapAt(ON_BUTTON);
  EXPECT_FALSE(button->tweened());
  button->setEnabled(true);

  // Its popup is closed before the knob has arrived.
  tapAt(ON_BUTTON);
  screen_->removeAll();
  // Gives up the test's own reference as well. The handler must still get its second false, or a
  // change made just before closing would be lost.
  button = nullptr;
  clock().wind(300);
  EXPECT_THAT(screen_->states, ElementsAre(false, false));
}

TEST_F(Buttons, FinishASlideBeforeTheGameMovesTheSwitch) {
  const auto button =
      make<SwitchButton>(place("switch_button"), Callback<bool>(screen_, &Screen::switched));
  tapAt(ON_BUTTON);
  // The running slide is completed first, so the handler hears false, and then the switch goes
  // back to on. Winding the clock afterwards must not move it again or repeat the call.
  button->changeState();
  EXPECT_EQ(button->label(), "ON");
  clock().wind(300);
  EXPECT_THAT(screen_->states, ElementsAre(false));
  EXPECT_EQ(button->label(), "ON");
}

}  // namespace
}  // namespace bg
