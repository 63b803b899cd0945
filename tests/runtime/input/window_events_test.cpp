/*
 * Pushes real SDL events into SDL's queue and checks what reaches the world: typed text, pointer
 * place, focus, repainting, stage size and the screen saver. The fixture opens a world on SDL's
 * dummy driver, finds its window and puts an editable field of 100 by 30 on the stage. A test
 * makes a WindowEvents, queues events through the helpers and then winds the hand clock, as queued
 * events take effect only when a frame runs. The place SDL is given for text input is caught in a
 * global by a replaced SDL function.
 */
#include "runtime/input/window_events.h"

#include "runtime/display/drawing.h"
#include "runtime/display/picture.h"
#include "runtime/display/pixels.h"
#include "runtime/display/stage.h"
#include "runtime/display/text/text_field.h"
#include "runtime/input/input.h"
#include "runtime/world/clock.h"
#include "runtime/world/world.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include <cstring>

namespace {
SDL_Rect textPlace;
}

/// Replaces SDL's function: SDL has none that returns the place.
void SDL_SetTextInputRect(const SDL_Rect* rect) {
  textPlace = *rect;
}

namespace bg {
namespace {

struct HiddenDisplay {
  HiddenDisplay() { SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy"); }
  ~HiddenDisplay() { SDL_ResetHint(SDL_HINT_VIDEODRIVER); }
};

/// SDL 2 over SDL 3 crashes when a program sends a text. Its versions end in 50 and more.
bool canSendText() {
  // Only the patch number counts: 49 passes, 50 does not.
  SDL_version version{};
  SDL_GetVersion(&version);
  return version.patch < 50;
}

/// A window that nobody sees, and the events of a player.
class WindowEventsTest : public testing::Test {
 protected:
  WindowEventsTest() {
    while (SDL_GetWindowFromID(window_) == nullptr) ++window_;
    world_.stage().add(field_);
    field_->setWidth(100);
    field_->setHeight(30);
    field_->setEditable(true);
  }

  // The place is in pixels of the window, not of the stage. The device tells a mouse, 0 in these
  // tests, from a finger, SDL_TOUCH_MOUSEID.
  void button(std::uint32_t type, int x, int y, std::uint32_t device) {
    SDL_Event event{};
    event.button = {.type = type, .windowID = window_, .which = device, .button = SDL_BUTTON_LEFT};
    event.button.state = type == SDL_MOUSEBUTTONDOWN ? SDL_PRESSED : SDL_RELEASED;
    event.button.x = x;
    event.button.y = y;
    SDL_PushEvent(&event);
  }

  void write(const char* text) {
    SDL_Event event{};
    event.type = SDL_TEXTINPUT;
    // Copies at most one byte less than the buffer holds. The event starts zeroed, so even a text
    // that is cut stays terminated.
    std::strncpy(event.text.text, text, sizeof(event.text.text) - 1);
    SDL_PushEvent(&event);
  }

  // The key code depends on the keyboard's layout, the scancode names the physical key. Passing
  // both lets a test press the V key of a layout that has another letter there.
  void key(SDL_Keycode key, SDL_Scancode place = SDL_SCANCODE_UNKNOWN, int modifiers = 0) {
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    event.key.keysym.sym = key;
    event.key.keysym.scancode = place;
    event.key.keysym.mod = static_cast<std::uint16_t>(modifiers);
    SDL_PushEvent(&event);
  }

  // Stands before world_, because the driver must be chosen before the window opens, and the hint
  // is reset only after the world has gone.
  const HiddenDisplay display_;
  HandClock clock_;
  World world_{{.clock = clock_, .width = 320, .height = 200, .visible = true}};
  const World::Entered inside_{world_};
  const Ref<TextField> field_ = make<TextField>();
  std::uint32_t window_ = 1;
};

TEST_F(WindowEventsTest, ReachTheGameOnceAFrame) {
  if (!canSendText()) GTEST_SKIP();
  bool closed = false;
  const auto events = make<WindowEvents>(Callback<>(field_, [&] { closed = true; }));
  clock_.wind(100);
  // The tap focuses the field, "Ana!" is typed into it, and the backspace takes the "!" away:
  // "Ana" is left. The lift is one pixel beside the press, so the place checked below can only
  // come from the second event.
  button(SDL_MOUSEBUTTONDOWN, 50, 10, SDL_TOUCH_MOUSEID);
  button(SDL_MOUSEBUTTONUP, 51, 10, SDL_TOUCH_MOUSEID);
  write("Ana!");
  key(SDLK_BACKSPACE);
  EXPECT_EQ(field_->text(), "");
  clock_.wind(33);
  EXPECT_EQ(field_->text(), "Ana");
  EXPECT_EQ(Input::current().place(), (Point{51, 10}));
  EXPECT_TRUE(SDL_IsTextInputActive());

  SDL_Event close{};
  close.type = SDL_QUIT;
  SDL_PushEvent(&close);
  clock_.wind(33);
  EXPECT_TRUE(closed);
  EXPECT_EQ(world_.errorCount(), 0);
}

TEST_F(WindowEventsTest, ShortcutsWorkOnAKeyboardWithoutLatinLetters) {
  if (!canSendText()) GTEST_SKIP();
  const auto events = make<WindowEvents>(Callback<>());
  // Sends the key and then its text, so a shortcut also has to keep that text out of the field.
  // Returns the whole text of the field, not just what was added.
  const auto hold = [&](int modifiers, SDL_Keycode letter, SDL_Scancode place, const char* text) {
    key(letter, place, modifiers);
    write(text);
    clock_.wind(100);
    return field_->text();
  };
  world_.stage().setFocus(field_);
  EXPECT_EQ(hold(0, 0x43C, SDL_SCANCODE_V, "м"), "м");
  // Control with the keys at A, X and V selects all, cuts and pastes, whatever letters they bear.
  // The text goes from "м" to "", then to "м" and "мм".
  EXPECT_EQ(hold(KMOD_LCTRL, 0x444, SDL_SCANCODE_A, "ф"), "м");
  EXPECT_EQ(hold(KMOD_LCTRL, 0x447, SDL_SCANCODE_X, "ч"), "");
  EXPECT_EQ(hold(KMOD_LCTRL, 0x43C, SDL_SCANCODE_V, "м"), "м");
  EXPECT_EQ(hold(KMOD_LCTRL, 0x43C, SDL_SCANCODE_V, "м"), "мм");
  // As some systems report AltGr.
  EXPECT_EQ(hold(KMOD_LCTRL | KMOD_RALT, SDLK_a, SDL_SCANCODE_A, "ą"), "ммą");
}

TEST_F(WindowEventsTest, TheOnScreenKeyboardLeavesTheTextInSightAndCanBeHidden) {
  const auto events = make<WindowEvents>(Callback<>());
  SDL_SetWindowSize(SDL_GetWindowFromID(window_), 640, 500);  // the stage shows at twice its size
  field_->moveTo(20, 150);
  const auto shows = [&] {
    clock_.wind(100);
    return SDL_IsTextInputActive() == SDL_TRUE;
  };
  EXPECT_FALSE(shows());
  world_.stage().setFocus(field_);
  EXPECT_TRUE(shows());
  // The window of 640 by 500 shows the stage of 320 by 200 at scale 2, the smaller of 2 and 2.5.
  // That leaves 100 pixels of height, 50 above and 50 below. The field at (20, 150) is thus at 2 *
  // 20 = 40 and 50 + 2 * 150 = 350, and measures 200 by 60.
  const SDL_Rect place{40, 350, 200, 60};
  EXPECT_TRUE(SDL_RectEquals(&textPlace, &place)) << textPlace.x << ',' << textPlace.y;

  SDL_StopTextInput();  // as SDL does when the player hides the keyboard
  EXPECT_FALSE(shows());
  // The field must lose the focus along with the keyboard. Setting the focus below is then a
  // change again and brings the keyboard back.
  EXPECT_FALSE(world_.stage().focus());
  world_.stage().setFocus(field_);
  EXPECT_TRUE(shows());
}

TEST_F(WindowEventsTest, TypingBeginsAndEndsWithThePressOfAMouseButTheLiftOfAFinger) {
  const auto events = make<WindowEvents>(Callback<>());
  constexpr Point FIELD{50, 10};
  constexpr Point ELSEWHERE{300, 190};
  clock_.wind(100);  // SDL begins with text input on
  for (const std::uint32_t device : {std::uint32_t{0}, SDL_TOUCH_MOUSEID}) {
    const bool isFinger = device == SDL_TOUCH_MOUSEID;
    const auto showsAfter = [&](std::uint32_t type, Point place) {
      button(type, static_cast<int>(place.x), static_cast<int>(place.y), device);
      clock_.wind(100);
      return SDL_IsTextInputActive() == SDL_TRUE;
    };
    // A mouse starts typing at the press. With a finger nothing shows until the lift, which is the
    // next line.
    EXPECT_EQ(showsAfter(SDL_MOUSEBUTTONDOWN, FIELD), !isFinger);
    EXPECT_TRUE(showsAfter(SDL_MOUSEBUTTONUP, FIELD));
    // The same holds for leaving the field: after a press elsewhere, text input is still on for a
    // finger but already off for a mouse. Both rounds end with it off, so the second starts like
    // the first.
    EXPECT_EQ(showsAfter(SDL_MOUSEBUTTONDOWN, ELSEWHERE), isFinger);
    EXPECT_FALSE(showsAfter(SDL_MOUSEBUTTONUP, ELSEWHERE));
  }
}

TEST_F(WindowEventsTest, TheDeviceMaySleepTwoMinutesAfterTheLastTap) {
  const auto events = make<WindowEvents>(Callback<>());
  const auto maySleepAfter = [&](int milliseconds) {
    clock_.wind(milliseconds);
    return SDL_IsScreenSaverEnabled() == SDL_TRUE;
  };
  // 119 seconds are below the two minutes, and 2 more make 121. The tap starts the count anew: 100
  // ms and 119 seconds make 119.1 seconds, and 2 more exceed the limit again.
  EXPECT_FALSE(maySleepAfter(119'000));
  EXPECT_TRUE(maySleepAfter(2000));
  button(SDL_MOUSEBUTTONDOWN, 300, 190, SDL_TOUCH_MOUSEID);
  EXPECT_FALSE(maySleepAfter(100));
  EXPECT_FALSE(maySleepAfter(119'000));
  EXPECT_TRUE(maySleepAfter(2000));
}

/// Red art that counts how often it is drawn.
class RedArt : public PictureSource {
 public:
  Rect bounds() const override { return {0, 0, 320, 200}; }
  void draw(Canvas& canvas) const override {
    ++drawn;
    make<Drawing>()->fill(0xFF0000).rect(bounds()).draw(canvas);
  }
  mutable int drawn = 0;
};

// As after a visit to another app on a phone, where the GPU may have lost all pictures as well.
TEST_F(WindowEventsTest, ANewSurfaceShowsThePictureAgain) {
  const auto events = make<WindowEvents>(Callback<>());
  const auto art = make<RedArt>();
  world_.stage().add(make<Picture>(art));
  clock_.wind(100);
  const SDL_Surface* surface = SDL_GetWindowSurface(SDL_GetWindowFromID(window_));
  const auto showsAfter = [&](SDL_Event event) {
    // Blackens the first pixel, so that it can only be red afterwards if the window has been
    // painted again.
    std::memset(surface->pixels, 0, 4);
    SDL_PushEvent(&event);
    clock_.wind(33);
    return *static_cast<const std::uint32_t*>(surface->pixels) == 0xFF0000;
  };
  SDL_Event restored{};
  restored.window.type = SDL_WINDOWEVENT;
  restored.window.event = SDL_WINDOWEVENT_RESTORED;
  EXPECT_TRUE(showsAfter(restored));
  // After a mere restore the picture kept from the first drawing is enough. After the device reset
  // below, the art itself has to be drawn a second time.
  EXPECT_EQ(art->drawn, 1);
  EXPECT_TRUE(showsAfter({.type = SDL_RENDER_DEVICE_RESET}));
  EXPECT_EQ(art->drawn, 2);
}

TEST_F(WindowEventsTest, TheStageIsScaledIntoTheWindowUnlessItFollows) {
  const auto events = make<WindowEvents>(Callback<>());
  const auto resize = [&](int width, int height) {
    SDL_SetWindowSize(SDL_GetWindowFromID(window_), width, height);
    clock_.wind(100);
    return Point{world_.stage().stageWidth(), world_.stage().stageHeight()};
  };
  // The red reaches 50 beyond the stage on the left and above, so it would show in the margin if
  // the stage were not cut off at its edge.
  world_.stage().drawing()->fill(0xFF0000).rect({-50, -50, 500, 500});
  EXPECT_EQ(resize(840, 400), (Point{320, 200}));
  const Ref<Pixels> picture = world_.stage().picture();
  // At 840 by 400 the scale is 2, set by the height. The stage takes 640 of the 840 pixels, which
  // leaves 100 on each side: column 99 is still black margin, column 100 is the stage.
  EXPECT_EQ(picture->at(99, 399), 0xFF000000);
  EXPECT_EQ(picture->at(100, 399), 0xFFFF0000);
  button(SDL_MOUSEBUTTONDOWN, 200, 20, 0);
  clock_.wind(33);
  // The press is mapped back the same way: (200 - 100) / 2 = 50 and 20 / 2 = 10.
  EXPECT_EQ(Input::current().place(), (Point{50, 10}));

  world_.stage().followWindow();
  EXPECT_EQ(resize(700, 500), (Point{700, 500}));
}

}  // namespace
}  // namespace bg
