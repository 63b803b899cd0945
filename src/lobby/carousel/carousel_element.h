#pragma once

#include "runtime/display/container.h"

namespace bg {

/// One element of a Carousel. Under a finger the carousel tells a tap from a drag and calls these
/// methods; under a mouse it passes on the element's own pointer events.
class CarouselElement : public Container {
 public:
  virtual void rollOver() = 0;
  virtual void rollOut() = 0;
  virtual void click() = 0;
};

}  // namespace bg
