#pragma once

#include "runtime/core/callback.h"
#include "runtime/display/geometry.h"

#include <cstdint>
#include <memory>

struct SDL_Cursor;

namespace bg {

class TextField;

/// Polls the window's events once a frame: pointer, keys, size and closing.
class WindowEvents : public Object {
 public:
  explicit WindowEvents(Callback<> closed);

 private:
  void poll();
  void followFocus();
  void tellPlace(const TextField& field);
  void followPointer();

  Callback<> closed_;
  std::int64_t polled_ = 0;    // when the last poll began
  bool keyWrites_ = true;      // false while a shortcut is pressed
  bool isFinger_ = false;      // whether the pointer was last pressed or released by a finger
  Weak<TextField> typedInto_;  // the field for which the on-screen keyboard shows
  Rect typingPlace_;           // where the system knows the text to be, in the window's units
  std::shared_ptr<SDL_Cursor> hand_;
  bool handShows_ = false;
};

}  // namespace bg
