#pragma once

#include "runtime/core/callback.h"

#include <cstdint>
#include <memory>

struct SDL_Cursor;

namespace bg {

/// Polls the window's events once a frame: pointer, keys, size and closing.
class WindowEvents : public Object {
 public:
  explicit WindowEvents(Callback<> closed);

 private:
  void poll();
  void followFocus();
  void followPointer();

  Callback<> closed_;
  std::int64_t polled_ = 0;  // when the last poll began
  bool keyWrites_ = true;    // false while a shortcut is pressed
  std::shared_ptr<SDL_Cursor> hand_;
  bool handShows_ = false;
};

}  // namespace bg
