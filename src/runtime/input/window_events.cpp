#include "runtime/input/window_events.h"

#include "runtime/device/device.h"
#include "runtime/display/stage.h"
#include "runtime/display/text/text_field.h"
#include "runtime/input/input.h"
#include "runtime/input/keyboard.h"
#include "runtime/world/world.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <utility>

namespace bg {

namespace {

/// Maps a place in the window to the stage.
Point onStage(std::int32_t x, std::int32_t y) {
  return World::current().stage().viewInUnits().inverse() *
         Point{static_cast<double>(x), static_cast<double>(y)};
}

void press(const SDL_MouseButtonEvent& button) {
  if (button.button != SDL_BUTTON_LEFT) return;
  const Point place = onStage(button.x, button.y);
  Input& input = Input::current();
  if (button.state == SDL_PRESSED) return input.press(place);
  input.release(place);
  if (button.which == SDL_TOUCH_MOUSEID) input.leave();
}

/// Ctrl and Alt together are the AltGr key of some systems, which writes.
bool isShortcut(const SDL_Keysym& pressed) {
  const bool hasCharacter = (pressed.sym & SDLK_SCANCODE_MASK) == 0;
  return hasCharacter && (pressed.mod & KMOD_CTRL) != 0 && (pressed.mod & KMOD_ALT) == 0;
}

void changed(const SDL_WindowEvent& window) {
  if (window.event == SDL_WINDOWEVENT_LEAVE) Input::current().leave();
  // When the player comes back to the app, Android gives the window a new surface and tells only
  // that it was restored.
  if (window.event == SDL_WINDOWEVENT_EXPOSED || window.event == SDL_WINDOWEVENT_RESTORED) {
    World::current().stage().expose();
  }
  if (window.event != SDL_WINDOWEVENT_SIZE_CHANGED) return;
  int width = 0;
  int height = 0;
  SDL_GetWindowSizeInPixels(SDL_GetWindowFromID(window.windowID), &width, &height);
  World::current().stage().windowResized({static_cast<double>(width), static_cast<double>(height)});
}

}  // namespace

WindowEvents::WindowEvents(Callback<> closed)
    : closed_(std::move(closed)),
      hand_(SDL_CreateSystemCursor(SDL_SYSTEM_CURSOR_HAND), SDL_FreeCursor) {
  Frames& frames = World::current().frames();
  frames.join(Frames::Phase::Input, {this, &WindowEvents::poll});
  frames.request();
  World::current().device().keepScreenOn();
}

/// SDL stamps most events when it fetches them, so a late poll only knows when it was due.
void WindowEvents::poll() {
  World::current().frames().request();
  Input& input = Input::current();
  const std::int64_t due = std::exchange(polled_, World::now()) + Frames::PERIOD;
  input.setEarliestTime(std::min(due, polled_));
  for (SDL_Event event; SDL_PollEvent(&event) != 0;) {
    World::current().device().take(event);
    switch (event.type) {
      case SDL_MOUSEMOTION:
        input.move(onStage(event.motion.x, event.motion.y));
        break;
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP:
        isFinger_ = event.button.which == SDL_TOUCH_MOUSEID;
        press(event.button);
        break;
      case SDL_KEYDOWN:
        keyWrites_ = !isShortcut(event.key.keysym);
        input.keyDown(keyOf(event.key.keysym));
        break;
      case SDL_KEYUP:
        keyWrites_ = true;
        input.keyUp(keyOf(event.key.keysym));
        break;
      case SDL_TEXTINPUT:
        // A shortcut on a keyboard without Latin letters comes with a text as well.
        if (keyWrites_) input.type(validText(event.text.text));
        break;
      case SDL_WINDOWEVENT:
        changed(event.window);
        break;
      case SDL_RENDER_DEVICE_RESET:
        World::current().stage().drawAnew();
        break;
      case SDL_DROPFILE:
        SDL_free(event.drop.file);
        break;
      case SDL_QUIT:
        closed_();
        break;
      default:
        break;
    }
  }
  // Phones move the picture when the keyboard shows or hides. Under a finger that would turn a tap
  // on a button into a miss, and one on a text into a selection. With a mouse, whoever types at
  // once would lose the first letters.
  if (!isFinger_ || !input.isPressed()) followFocus();
  followPointer();
}

/// Shows the on-screen keyboard while an input field has the focus.
void WindowEvents::followFocus() {
  Stage& stage = World::current().stage();
  const bool isShown = SDL_IsTextInputActive() == SDL_TRUE;
  const Ref<TextField> last = typedInto_.lock();
  // The player has hidden the keyboard: SDL then ends the text input by itself.
  if (last && last == stage.focus() && !isShown) stage.setFocus(nullptr);

  const Ref<TextField> focus = stage.focus();
  const bool wanted = focus && focus->editable();
  typedInto_ = wanted ? focus : nullptr;
  if (wanted) tellPlace(*focus);
  if (wanted == isShown) return;
  wanted ? SDL_StartTextInput() : SDL_StopTextInput();
}

/// Phones move the picture up until this place is in sight above the keyboard.
void WindowEvents::tellPlace(const TextField& field) {
  const Stage& stage = World::current().stage();
  const Rect place = stage.viewInUnits() * field.boundsIn(stage);
  if (place == typingPlace_) return;
  typingPlace_ = place;
  const SDL_Rect box{static_cast<int>(place.x), static_cast<int>(place.y),
                     static_cast<int>(place.width), static_cast<int>(place.height)};
  SDL_SetTextInputRect(&box);
}

/// Shows a hand cursor over buttons.
void WindowEvents::followPointer() {
  const bool hand = Input::current().onButton();
  if (hand == handShows_) return;
  handShows_ = hand;
  SDL_SetCursor(hand ? hand_.get() : SDL_GetDefaultCursor());
}

}  // namespace bg
