#pragma once

#include "runtime/core/object.h"

#include <vector>

namespace bg {

class Clip;
class DisplayObject;

/// Advances playing clips and dispatches the frame event; requests frames while either is needed.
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
