#pragma once

#include "runtime/callback.h"

namespace bg {

/// Brings what happens to the window to the game, once a frame: pointer, keys, size and closing.
class WindowEvents : public Object {
 public:
  explicit WindowEvents(Callback<> closed);

 private:
  void poll();
  void followFocus();

  Callback<> closed_;
};

}  // namespace bg
