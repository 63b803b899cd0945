/*
 * Translates SDL's keys into the codes, locations and characters of key events. keyOf() looks in
 * the table of special keys first, then among the function keys, then takes ASCII keys by their
 * capital; another key keeps the default code. keyNamed() builds a key press without modifiers and
 * sends it the same way.
 */
#include "runtime/input/keyboard.h"

#include "runtime/core/error.h"

#include <SDL2/SDL_keyboard.h>

#include <algorithm>
#include <cctype>
#include <iterator>

namespace bg {

namespace {

struct SpecialKey {
  std::int32_t sdlKey;
  std::int32_t code;
  std::int32_t location = 0;
};

// The location tells apart keys that share a code: 1 is left, 2 is right and 3 is the numeric
// keypad.
constexpr SpecialKey SPECIAL_KEYS[] = {
    {SDLK_KP_ENTER, KeyEvent::ENTER, 3},  {SDLK_PAGEUP, KeyEvent::PAGE_UP},
    {SDLK_PAGEDOWN, KeyEvent::PAGE_DOWN}, {SDLK_END, KeyEvent::END},
    {SDLK_HOME, KeyEvent::HOME},          {SDLK_LEFT, KeyEvent::LEFT},
    {SDLK_UP, KeyEvent::UP_ARROW},        {SDLK_RIGHT, KeyEvent::RIGHT},
    {SDLK_DOWN, KeyEvent::DOWN_ARROW},    {SDLK_DELETE, KeyEvent::DELETE},
    {SDLK_AC_BACK, KeyEvent::BACK},       {SDLK_LSHIFT, KeyEvent::SHIFT, 1},
    {SDLK_RSHIFT, KeyEvent::SHIFT, 2},    {SDLK_LCTRL, KeyEvent::CONTROL, 1},
    {SDLK_RCTRL, KeyEvent::CONTROL, 2},   {SDLK_LALT, KeyEvent::ALT, 1},
    {SDLK_RALT, KeyEvent::ALT, 2},
};

constexpr SDL_Keycode LATIN_END = 0x250;  // of the Latin letters in Unicode

// On a Cyrillic layout the key at the place of C yields 0x441, beyond the Latin letters. Its
// scancode is two after that of A, so the result is 'c'. Keys outside the letter block, such as
// arrows, stay as they are.
SDL_Keycode latinKey(const SDL_Keysym& pressed) {
  const bool isLatin = pressed.sym < LATIN_END;
  const bool isLetter = pressed.scancode >= SDL_SCANCODE_A && pressed.scancode <= SDL_SCANCODE_Z;
  return isLatin || !isLetter ? pressed.sym : SDLK_a + (pressed.scancode - SDL_SCANCODE_A);
}

}  // namespace

KeyEvent::Key keyOf(const SDL_Keysym& pressed) {
  KeyEvent::Key key;
  key.shift = (pressed.mod & KMOD_SHIFT) != 0;
  key.control = (pressed.mod & KMOD_CTRL) != 0;
  key.alt = (pressed.mod & KMOD_ALT) != 0;
  const SDL_Keycode sdlKey = key.control ? latinKey(pressed) : pressed.sym;
  const auto* special = std::find_if(std::begin(SPECIAL_KEYS), std::end(SPECIAL_KEYS),
                                     [&](const SpecialKey& each) { return each.sdlKey == sdlKey; });
  if (special != std::end(SPECIAL_KEYS)) {
    key.code = special->code;
    key.location = special->location;
  } else if (sdlKey >= SDLK_F1 && sdlKey <= SDLK_F12) {
    key.code = KeyEvent::F1 + sdlKey - SDLK_F1;
  } else if (sdlKey < 128) {
    const int capital = std::toupper(sdlKey);
    key.code = capital;
    // Shift and Caps Lock cancel each other out: with both, the A key writes "a", while its code
    // remains 65.
    const bool writesCapital = key.shift != ((pressed.mod & KMOD_CAPS) != 0);
    // Control characters such as Tab and Return get a code but no character.
    if (sdlKey >= ' ')
      key.character = std::string(1, static_cast<char>(writesCapital ? capital : sdlKey));
  }
  return key;
}

KeyEvent::Key keyNamed(const std::string& name) {
  const std::string sdlName = name == "Enter" ? "Return" : name == "Back" ? "AC Back" : name;
  const SDL_Keycode sdlKey = SDL_GetKeyFromName(sdlName.c_str());
  if (sdlKey == SDLK_UNKNOWN) throw Error("no key is called " + name);
  SDL_Keysym pressed{};
  pressed.sym = sdlKey;
  return keyOf(pressed);
}

}  // namespace bg
