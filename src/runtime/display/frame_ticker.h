#pragma once

#include "runtime/core/object.h"

#include <vector>

namespace bg {

class Clip;
class DisplayObject;

/// Moves the clips that play and tells the frame event, and asks for frames while there is anyone
/// to serve.
class FrameTicker : public Object {
 public:
  FrameTicker();
  static void play(Clip* clip);
  static void tell(DisplayObject* listener);

 private:
  void moveClips();
  void tellFrame();

  std::vector<Weak<Clip>> playing_;
  std::vector<Weak<DisplayObject>> listening_;
};

}  // namespace bg
